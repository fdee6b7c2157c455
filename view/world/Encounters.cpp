/*
 * Moves the cards and the hammer to match what the simulation says. MonteOf collects a dealer and
 * his cards into a table on first use, MonteStart draws the swaps and works out which card must be
 * the lady, and SyncMonte then runs the table's clock and poses the cards. Dealt links the two
 * sides: its number fixes where the lady ends, and its return to zero turns the cards up.
 * SyncSmith keeps no such state beyond the last beat and takes the hammer's pose from the view's
 * time.
 */
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "view/base/Snd.h"
#include "view/world/WorldView.h"

// Two people whose hands tell what goes on: the dealer with three cards, and the smith.
namespace Dravo::View {

namespace {

// In seconds from the start of a shuffle: the cards turn up from 0.25 to 0.45, turn down from 1 to
// 1.25, and are then swapped ten times, which ends at 1.25 + 10 * 0.17 = 2.95.
constexpr float ShowFrom = 0.25f, Turn = 0.2f, HideFrom = 1, ShuffleFrom = 1.25f, SwapTime = 0.17f;
constexpr int Swaps = 10;

const Prop* AnvilNear(const WorldState& w, Vec2 at) {
  const Prop* best = nullptr;
  // A squared distance, so the anvil must be within about 2.55 of him.
  float nearest = 6.5f;
  for (const Prop* p : w.props) {
    if (p->art != "anvil" || DistSq(p->pos, at) >= nearest) continue;
    nearest = DistSq(p->pos, at);
    best = p;
  }
  return best;
}

}  // namespace

// === Three cards

int WorldView::Dealt(const Monte& table) const {
  // Above zero, the number is the lady's place plus one: 2 means the middle place. A dealer who
  // stands in no room counts as zero.
  const int room = w->map->RoomAt(table.dealer->pos);
  return room < 0 ? 0 : w->map->rooms[size_t(room)].encState;
}

// Null while one of the three cards is missing; nothing is stored then, so a later call tries
// again. The pointer leads into montes, and adding another table may move it.
WorldView::Monte* WorldView::MonteOf(const Npc& dealer) {
  for (Monte& table : montes) {
    if (table.dealer == &dealer) return &table;
  }
  Monte table;
  table.dealer = &dealer;
  const int room = w->map->RoomAt(dealer.pos);
  for (const Npc* n : w->npcs) {
    const bool card = n->kind == Interact::MonteCard && n->index >= 0 && n->index < 3;
    if (card && w->map->RoomAt(n->pos) == room) table.cards[size_t(n->index)] = n;
  }
  for (const Npc* card : table.cards) {
    if (!card) return nullptr;
  }
  if (const int dealt = Dealt(table); dealt > 0) {  // before anybody looked
    table.state = Monte::Waiting;
    table.lady = std::min(dealt - 1, 2);
  }
  montes.push_back(table);
  return &montes.back();
}

// The simulation knows where the lady ends; the shuffle is made to fit.
void WorldView::MonteStart(Vec2 at) {
  for (const Npc* n : w->npcs) {
    if (n->kind != Interact::Monte || DistSq(n->pos, at) > 1) continue;
    Monte* table = MonteOf(*n);
    if (!table) return;
    constexpr Int2 pairs[] = {{0, 1}, {1, 2}, {0, 2}};
    int last = -1;
    table->swaps.clear();
    while (table->swaps.size() < Swaps) {
      const int pair = RandomInt(0, 3);
      // The same pair twice in a row would only undo itself.
      if (pair == last) continue;
      last = pair;
      table->swaps.push_back(pairs[pair]);
    }
    table->place = {0, 1, 2};
    table->done = 0;
    const int end = Clamp(Dealt(*table) - 1, 0, 2);
    // A trial run of all swaps, to see which card ends at the lady's place; place and done are
    // then reset for the visible shuffle. With just the swaps (0, 1) and (1, 2), place would
    // become {2, 0, 1}, so for end = 1 the lady is card 2.
    MonteSwap(*table, Swaps);
    for (int card = 0; card < 3; card++) {
      if (table->place[size_t(card)] == end) table->lady = card;
    }
    table->place = {0, 1, 2};
    table->done = 0;
    table->state = Monte::Shuffling;
    table->t = 0;
    return;
  }
}

// Exchanges places, not cards: place[card] tells where that card lies. As done remembers the swaps
// already made, repeated calls with the same until change nothing.
void WorldView::MonteSwap(Monte& table, int until) {
  for (; table.done < until; table.done++) {
    const Int2 swap = table.swaps[size_t(table.done)];
    for (int& place : table.place) place = place == swap.x ? swap.y : place == swap.y ? swap.x : place;
  }
}

void WorldView::SyncMonte(Monte& table, float dt) {
  const float before = table.t;
  table.t += dt;
  // Makes up the swaps that a long frame skipped, so that the cards end where MonteStart reckoned.
  if (table.state == Monte::Shuffling && table.t >= ShuffleFrom + Swaps * SwapTime) {
    MonteSwap(table, Swaps);
    table.state = Monte::Waiting;
    table.t = 0;
  }
  if (table.state == Monte::Waiting && Dealt(table) == 0) {
    table.state = Monte::Turned;
    table.t = 0;
  }

  float face = 1, moved = 0;  // how far the cards lie face up, and how far the running swap is
  int running = -1;
  if (table.state == Monte::Waiting) face = 0;
  if (table.state == Monte::Turned) face = Clamp01(table.t / 0.22f);
  if (table.state == Monte::Shuffling) {
    face = table.t < HideFrom ? Clamp01((table.t - ShowFrom) / Turn) : Clamp01(1 - 4 * (table.t - HideFrom));
    if (table.t >= ShuffleFrom) {
      // At t = 1.5, s is about 1.47: swap 1 is running and is 0.47 done. MonteSwap applies only
      // the swaps before it, so the two moving cards still have their old places and are drawn
      // between them.
      const float s = (table.t - ShuffleFrom) / SwapTime;
      running = std::min(Swaps - 1, int(s));
      moved = Clamp01(s - float(running));
      MonteSwap(table, running);
      if (before < ShuffleFrom + float(running) * SwapTime) Snd::Play("Card", 0.55f, 1.15f, 0.12f);
    }
  }

  // Hidden cards stop the drawing here, but the clock and the swaps above have already gone on.
  const Actor* middle = Find(table.cards[1]->id);
  if (!middle || !middle->seen) return;
  if (const Sprite* cloth = Art::TryGet("sc_montecloth")) {
    SpriteItem item;
    Show(item, cloth, table.cards[1]->pos + Down * 0.95f, DecalOrder + 2);
    scene->Draw(item);
  }

  const Sprite *back = Art::TryGet("pk_monte_back"), *lady = Art::TryGet("pk_monte_lady");
  if (!back || !lady) return;
  const float way = Smooth(moved), arc = 0.34f * std::sin(way * Pi);
  for (int i = 0; i < 3; i++) {
    Actor* card = Find(table.cards[size_t(i)]->id);
    if (!card || !card->seen) continue;
    Actor& a = *card;
    const int at = table.place[size_t(i)];
    a.at = table.cards[size_t(at)]->pos;
    a.lift = {};
    a.body.order = DebrisOrder;
    if (running >= 0) {
      const Int2 swap = table.swaps[size_t(running)];
      if (at == swap.x || at == swap.y) {
        const bool first = at == swap.x;
        // One card passes below and the other above; the arc is zero at both ends and widest
        // halfway.
        a.at = a.at + (table.cards[size_t(first ? swap.y : swap.x)]->pos - a.at) * way + Up * (first ? -arc : arc);
        a.body.order += first ? 2 : 1;
      }
    }
    const Sprite* other = Art::TryGet(i == (table.lady + 1) % 3 ? "pk_monte_ace" : "pk_monte_seven");
    a.body.sprite = face <= 0.5f ? back : i == table.lady ? lady : other ? other : back;
    // The card narrows to 0.08 at the half turn, just where its picture changes, and widens again.
    a.body.scale = {std::max(std::abs(std::cos(face * Pi)), 0.08f), 1};
    a.body.color = {};
    a.shadow.on = false;
    a.glow.on &= table.state == Monte::Waiting;
  }
  Actor* dealer = Find(table.dealer->id);
  if (running >= 0 && dealer) dealer->lift.y = -0.03f * std::abs(Wave(table.t, 18));
}

// === The smith

void WorldView::SyncSmith(Actor& a, const Npc& n) {
  const Prop* anvil = AnvilNear(*w, n.pos);
  const Sprite* tool = Art::TryGet("ch_hammer");
  if (!anvil || !tool) return;
  const float s = anvil->pos.x >= n.pos.x ? 1 : -1;
  const Vec2 strike = anvil->pos + Vec2{-0.1f * s, 0.58f};
  float beat = 0;
  if (DistSq(w->player.pos, n.pos) < 2.4f) {  // he rests it while somebody talks to him
    Show(a.extra, tool, n.pos + Vec2{0.28f * s, 0.5f}, a.body.order + 1);
    a.extra.angle = 180 - 12 * s;
  } else {
    // A beat lasts 0.8 seconds, and the id shifts it so that two smiths do not strike in step.
    const double clock = time * 1.25 + n.id * 0.31;
    beat = float(std::fmod(clock, 1.0));
    const bool pause = Beat(clock, 1) % 4 == 3;
    float up = 0.15f;
    if (!pause) {
      // Up during the first half, down by 0.62, then small bounces that die away. At beat 0.56 the
      // hammer is halfway down: 1 - 0.06 / 0.12 = 0.5.
      up = beat < 0.5f    ? Smooth(2 * beat)
           : beat < 0.62f ? 1 - (beat - 0.5f) / 0.12f
                          : (1 - beat) * 0.04f * std::max(0.f, std::sin((beat - 0.62f) * 26));
    }
    const Vec2 grip = n.pos + Vec2{0.34f * s, 0.78f};
    Show(a.extra, tool, grip + Vec2{-0.1f * s * up, 0.14f * up}, a.body.order + 1);
    a.extra.angle = 105 * s * up + Angle(strike - grip) - 90;
    a.lift.y += 0.03f * up;
    // workT still holds the beat of the last call, so the blow sounds once, as the beat passes
    // 0.62. It must be updated after this test.
    if (!pause && beat >= 0.62f && a.workT < 0.62f) {
      for (int i = 0; i < 6; i++) {
        const float life = Random(0.25f, 0.45f), along = Random(-2.2f, 2.2f), rise = Random(1, 3);
        fx.Puff(strike, "px", {1, 0.72f, 0.25f, 1}, life, {along, rise}, 0.7f, 0.2f, a.body.order + 3, 0, 8);
      }
      if (Dist(w->player.pos, n.pos) < 12) Snd::Play("MeleeClang", 0.16f, 1.55f, 0.1f);
    }
  }
  a.workT = beat;
  const float hot = 0.82f + 0.18f * Wave(time, 5, n.id);
  Show(a.tag2, Art::TryGet("fx_hotiron"), strike + Vec2{0.12f * s, -0.02f}, Order(anvil->pos.y - 0.22f, 1));
  a.tag2.flipX = s > 0;
  a.tag2.color = {1, hot, hot, 1};
}

}  // namespace Dravo::View
