#include "view/world/Huts.h"

#include "sim/town/Dealings.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

namespace {

constexpr float RoofSpeed = 4.5f, SwingTime = 2.4f;
constexpr int ShutDoor = 3;
constexpr float FrameTurn = 24;                // degrees to a picture of the door
enum FrontLayer { Roof, Name, Door, Boards };  // orders of a store's front, from its roof on

int FrontOrder(IntRect hut) {
  return Order(float(hut.y) + 0.3f, 0);
}

Engine::TextItem Letters(Vec2 at, int size, float charSize, Color c, int order) {
  Engine::TextItem item;
  item.font = Art::Title();
  item.size = size;
  item.charSize = charSize;
  item.color = c;
  item.pos = at;
  item.order = order;
  return item;
}

}  // namespace

int Huts::ClearOfFront(const WorldState& w, Vec2 feet, int order) {
  for (const auto& [room, hut] : w.huts) {
    const int first = FrontOrder(hut) - BodyLayers, last = FrontOrder(hut) + Boards + BodyLayers;
    const bool meets = feet.x > float(hut.x) && feet.x < float(hut.x + hut.w) && order >= first && order <= last;
    if (meets) return order > FrontOrder(hut) + Door ? last + 1 : first - 1;
  }
  return order;
}

void Huts::Build() {
  huts.clear();
  const Sprite* roof = Art::TryGet("sc_hut");
  if (!roof) return;
  for (const auto& [room, o] : w->huts) {
    const Vec2 at{float(o.x) + 5, float(o.y)};
    const int order = FrontOrder(o);
    Hut& hut = huts.emplace_back();
    hut.room = room;
    hut.at = o;
    Show(hut.roof, roof, at, order + Roof);
    hut.name = Letters(at + Up * 2.21875f, 96, 0.05f, {0.2f, 0.09f, 0.05f, 1}, order + Name);
    Show(hut.door, nullptr, at, order + Door);
    Show(hut.boards, Art::TryGet("sc_hutboards"), at + Down * 0.05f, order + Boards);
    const float back = float(o.y + o.h - 1);
    Show(hut.sign, Art::TryGet("sc_hutsign"), {float(o.x) + 2.9f, back + 0.06f}, Order(back + 0.02f, 0));
    hut.signWords =
        Letters(Vec2(hut.sign.pos) + Up * 0.359375f, 64, 0.04f, {0.93f, 0.82f, 0.5f, 1}, hut.sign.order + 1);
  }
}

void Huts::SwingDoor(Hut& hut, float dt) {
  const Vec2 hero = w->player.pos, door{float(hut.at.x) + 5, float(hut.at.y) + 0.3f};
  const bool near = std::abs(hero.x - door.x) < 1.05f && std::abs(hero.y - door.y) < 1.3f;
  const int side = !near ? 0 : hero.y > door.y ? 1 : -1;
  if (side && hut.side == -side && !w->dealings->hutsShut.count(hut.room)) {
    hut.swingT = 0;
    hut.swingDir = float(side);
    Snd::Play("Door_open", 0.5f, 1.15f, 0.08f);
  }
  hut.side = side;
  const Art::Frames* frames = Art::SeqOpt("sc_hutdoor", 7);
  if (!frames) return;
  float turn = 0;
  if (hut.swingT < SwingTime) {
    hut.swingT += dt;
    turn = std::min(hut.swingT / 0.06f, 1.f) * std::cos(7.5f * hut.swingT) * std::exp(-2.5f * hut.swingT) *
           hut.swingDir * 72;
  }
  hut.door.sprite = (*frames)[size_t(Clamp(RoundEven(turn / FrameTurn) + ShutDoor, 0, 6))];
  hut.door.on = true;
}

void Huts::Sync(float dt) {
  for (Hut& hut : huts) {
    const Vec2 keeper = w->miniBoss ? w->miniBoss->pos : Vec2{-1, -1};
    const Int2 tile = CellOf(keeper);
    const bool robbed =
        w->map->Inside(tile.x, tile.y) && w->map->roomOf[size_t(w->map->Key(tile.x, tile.y))] == hut.room;
    const bool open = WorldState::UnderRoof(hut.at, w->player.pos) || w->map->rooms[size_t(hut.room)].locked || robbed;
    const float step = RoofSpeed * dt;
    hut.open = open ? std::min(1.f, hut.open + step) : std::max(0.f, hut.open - step);
    const float alpha = 1 - Smooth(hut.open);
    hut.roof.color.a = hut.name.color.a = alpha;
    SwingDoor(hut, dt);
    // What is under the roof keeps its words to itself.
    if (hut.open < 0.5f) {
      const auto hush = [&](int id, Vec2 at) {
        Figure* a = WorldState::UnderRoof(hut.at, at) ? Find(id) : nullptr;
        if (a) a->label.on = a->label2.on = a->tag.on = a->tag2.on = a->glow.on = a->extra.on = false;
        return a;
      };
      for (const Pickup* k : w->pickups) {
        if (Figure* a = hush(k->id, k->pos)) a->emitT = std::max(a->emitT, 0.3f);
      }
      for (const Npc* n : w->npcs) hush(n->id, n->pos);
    }
    if (alpha > 0.004f) {
      scene->Draw(hut.roof);
      hut.name.text = Words::Translated("GENERAL STORE");
      scene->Draw(hut.name);
    }
    if (hut.door.on) scene->Draw(hut.door);
    if (hut.boards.on && w->dealings->hutsShut.count(hut.room)) scene->Draw(hut.boards);
    if (hut.sign.on) {
      scene->Draw(hut.sign);
      hut.signWords.text = Words::Translated("GUNS & GOODS");
      scene->Draw(hut.signWords);
    }
  }
}

}  // namespace Dravo::View
