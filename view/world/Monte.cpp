#include "view/world/Monte.h"

#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"

namespace Dravo::View {

namespace {

// Seconds since a game began: the cards are shown, turned down and shuffled.
constexpr float FaceUpFrom = 0.25f, FaceDownFrom = 1, ShuffleFrom = 1.25f;
constexpr float TurnTime = 0.2f, SwapTime = 0.17f;
constexpr int Swaps = 10;
constexpr int OverBoots = 12;  // orders from the player's body to the cards that lie before him

// Never the same two cards twice in a row: that would undo the swap.
std::vector<Int2> RandomSwaps() {
  constexpr Int2 pairs[] = {{0, 1}, {1, 2}, {0, 2}};
  std::vector<Int2> swaps;
  for (int last = -1; swaps.size() < Swaps;) {
    const int pair = RandomInt(0, 3);
    if (pair != last) swaps.push_back(pairs[pair]);
    last = pair;
  }
  return swaps;
}

}  // namespace

int Monte::LadysPlace(const Table& table) const {
  const int room = w->map->RoomAt(table.dealer->pos);
  return room < 0 ? 0 : w->map->rooms[size_t(room)].monte.queen;
}

Monte::Table* Monte::TableOf(const Npc& dealer) {
  for (Table& table : tables) {
    if (table.dealer == &dealer) return &table;
  }
  Table table;
  table.dealer = &dealer;
  const int room = w->map->RoomAt(dealer.pos);
  for (const Npc* n : w->npcs) {
    const bool card = n->kind == Interact::MonteCard && n->index >= 0 && n->index < 3;
    if (card && w->map->RoomAt(n->pos) == room) table.cards[size_t(n->index)] = n;
  }
  for (const Npc* card : table.cards) {
    if (!card) return nullptr;
  }
  if (const int place = LadysPlace(table); place > 0) {  // the cards were shuffled before this table was first shown
    table.state = Table::Waiting;
    table.lady = std::min(place - 1, 2);
  }
  tables.push_back(table);
  return &tables.back();
}

// The simulation has decided where the lady ends. So the swaps are drawn first, and the lady becomes the card that they
// take there.
void Monte::Start(Vec2 at) {
  for (const Npc* n : w->npcs) {
    if (n->kind != Interact::Monte || DistSq(n->pos, at) > 1) continue;
    Table* table = TableOf(*n);
    if (!table) return;
    table->swaps = RandomSwaps();
    table->place = {0, 1, 2};
    table->swapsMade = 0;
    const int end = Clamp(LadysPlace(*table) - 1, 0, 2);
    MakeSwaps(*table, Swaps);
    for (int card = 0; card < 3; card++) {
      if (table->place[size_t(card)] == end) table->lady = card;
    }
    table->place = {0, 1, 2};
    table->swapsMade = 0;
    table->state = Table::Shuffling;
    table->t = 0;
    return;
  }
}

void Monte::MakeSwaps(Table& table, int until) {
  for (; table.swapsMade < until; table.swapsMade++) {
    const Int2 swap = table.swaps[size_t(table.swapsMade)];
    for (int& place : table.place) place = place == swap.x ? swap.y : place == swap.y ? swap.x : place;
  }
}

void Monte::Sync(float dt) {
  for (const Npc* n : w->npcs) {
    if (n->kind == Interact::Monte) TableOf(*n);
  }
  for (Table& table : tables) Sync(table, dt);
}

void Monte::Sync(Table& table, float dt) {
  const float before = table.t;
  table.t += dt;
  if (table.state == Table::Shuffling && table.t >= ShuffleFrom + Swaps * SwapTime) {
    MakeSwaps(table, Swaps);
    table.state = Table::Waiting;
    table.t = 0;
  }
  if (table.state == Table::Waiting && LadysPlace(table) == 0) {
    table.state = Table::Turned;
    table.t = 0;
  }

  float face = 1, moved = 0;  // how far the cards lie face up, and how far the running swap is
  int running = -1;
  if (table.state == Table::Waiting) face = 0;
  if (table.state == Table::Turned) face = Clamp01(table.t / 0.22f);
  if (table.state == Table::Shuffling) {
    face =
        table.t < FaceDownFrom ? Clamp01((table.t - FaceUpFrom) / TurnTime) : Clamp01(1 - 4 * (table.t - FaceDownFrom));
    if (table.t >= ShuffleFrom) {
      const float s = (table.t - ShuffleFrom) / SwapTime;
      running = std::min(Swaps - 1, int(s));
      moved = Clamp01(s - float(running));
      MakeSwaps(table, running);
      if (before < ShuffleFrom + float(running) * SwapTime) Snd::Play("Card", 0.55f, 1.15f, 0.12f);
    }
  }

  const Figure* middle = Find(table.cards[1]->id);
  if (!middle || !middle->synced) return;
  if (const Sprite* cloth = Art::TryGet("sc_montecloth")) {
    SpriteItem item;
    Show(item, cloth, table.cards[1]->pos + Down * 0.95f, DecalOrder + 2);
    scene->Draw(item);
  }

  const Sprite *back = Art::TryGet("pk_monte_back"), *lady = Art::TryGet("pk_monte_lady");
  if (!back || !lady) return;
  // The player pays from the place of the middle card. When he stands further below, the cards would lie on his chest:
  // they do so only while he has to watch them.
  const Figure* player = Find(w->player.id);
  const bool over = table.state == Table::Shuffling || w->player.pos.y > table.cards[1]->pos.y - 0.4f;
  const int order = player && over ? player->body.order + OverBoots : DebrisOrder;
  const float way = Smooth(moved), arc = 0.34f * std::sin(way * Pi);
  for (int i = 0; i < 3; i++) {
    Figure* card = Find(table.cards[size_t(i)]->id);
    if (!card || !card->synced) continue;
    Figure& a = *card;
    const int at = table.place[size_t(i)];
    a.at = table.cards[size_t(at)]->pos;
    a.lift = {};
    a.body.order = order;
    if (running >= 0) {
      const Int2 swap = table.swaps[size_t(running)];
      if (at == swap.x || at == swap.y) {
        const bool first = at == swap.x;
        a.at = a.at + (table.cards[size_t(first ? swap.y : swap.x)]->pos - a.at) * way + Up * (first ? -arc : arc);
        a.body.order += first ? 2 : 1;
      }
    }
    const Sprite* other = Art::TryGet(i == (table.lady + 1) % 3 ? "pk_monte_ace" : "pk_monte_seven");
    a.body.sprite = face <= 0.5f ? back : i == table.lady ? lady : other ? other : back;
    a.body.scale = {std::max(std::abs(std::cos(face * Pi)), 0.08f), 1};
    a.body.color = {};
    a.shadow.on = false;
    a.glow.on &= table.state == Table::Waiting;
  }
  Figure* dealer = Find(table.dealer->id);
  if (running >= 0 && dealer) dealer->lift.y = -0.03f * std::abs(Wave(table.t, 18));
}

}  // namespace Dravo::View
