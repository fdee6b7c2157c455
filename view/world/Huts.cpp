/*
 * Keeps one Hut for each store of the world and draws it anew in every frame. Build must run
 * first, since Sync works on the list it makes. Sync then moves the roof, swings the door, hides
 * what a shut roof covers and draws the result. How far the roof is open and how the door swings
 * last from frame to frame in the Hut. ClearOfFront needs none of this and works from the world's
 * state alone.
 */
#include "view/world/Huts.h"

#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/trail/Robbery.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

namespace {

// At 4.5 a second the roof takes about 0.22 seconds to open or shut fully.
constexpr float RoofSpeed = 4.5f, SwingTime = 2.4f;
constexpr int DoorFrames = 7, ShutDoor = 3;
constexpr float FrameTurn = 24;                // degrees from one picture of the door to the next
enum FrontLayer { Roof, Name, Door, Boards };  // orders of a store's front, from its roof on

int FrontOrder(IntRect hut) {
  return Order(float(hut.y) + 0.3f, 0);
}

Engine::TextItem Letters(Vec2 at, float em, Color c, int order) {
  Engine::TextItem item;
  item.font = Art::Label();
  item.em = em;
  item.color = c;
  item.pos = at;
  item.order = order;
  return item;
}

}  // namespace

// If the front starts at order F, its layers reach to F + 3, and BodyLayers are added on both
// sides for the parts of a figure. Within that range, orders up to F + 2, the door, go below the
// whole range, and higher ones go above it. Other orders come back unchanged.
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
  for (const auto& [room, tiles] : w->huts) {
    const Vec2 at{float(tiles.x) + 5, float(tiles.y)};
    const int order = FrontOrder(tiles);
    // The reference holds for this pass only, as the next emplace_back may move the whole list.
    Hut& hut = huts.emplace_back();
    hut.room = room;
    hut.tiles = tiles;
    Show(hut.roof, roof, at, order + Roof);
    hut.name = Letters(at + Up * 2.21875f, 0.48f, {0.2f, 0.09f, 0.05f, 1}, order + Name);
    // The door gets no picture yet: SwingDoor chooses it in every frame and turns it on.
    Show(hut.door, nullptr, at, order + Door);
    Show(hut.boards, Art::TryGet("sc_hutboards"), at + Down * 0.05f, order + Boards);
    const float back = float(tiles.y + tiles.h - 1);
    Show(hut.sign, Art::TryGet("sc_hutsign"), {float(tiles.x) + 2.9f, back + 0.3f}, Order(back + 0.02f, 0));
    hut.signWords = Letters(hut.sign.pos + Up * 0.359375f, 0.256f, {0.93f, 0.82f, 0.5f, 1}, hut.sign.order + 1);
  }
}

void Huts::SwingDoor(Hut& hut, float dt) {
  const Vec2 player = w->player.pos, door{float(hut.tiles.x) + 5, float(hut.tiles.y) + 0.3f};
  const bool near = std::abs(player.x - door.x) < 1.05f && std::abs(player.y - door.y) < 1.3f;
  const Hut::Side side = !near ? Hut::Elsewhere : player.y > door.y ? Hut::Inside : Hut::Outside;
  // He must have been near the door in the last frame too, on its other side. Coming near from
  // elsewhere does not push it.
  const bool passed = side != Hut::Elsewhere && hut.side != Hut::Elsewhere && side != hut.side;
  if (passed && !w->robbery->closedHuts.count(hut.room)) {
    hut.swingT = 0;
    hut.swingDir = float(side);
    Snd::Play("Door_open", 0.5f, 1.15f, 0.08f);
  }
  hut.side = side;
  const Art::Frames* frames = Art::SeqOpt("sc_hutdoor", DoorFrames);
  if (!frames) return;
  float turn = 0;
  if (hut.swingT < SwingTime) {
    hut.swingT += dt;
    // A swing that dies away, with a start eased over 0.06 seconds. At that moment it is 0.90 *
    // 0.86 * 72, about 56 degrees or 2.3 pictures, so picture 5 on the way in and 1 on the way
    // out. By SwingTime less than one degree is left, and the door can rest without a jump.
    turn = std::min(hut.swingT / 0.06f, 1.f) * std::cos(7.5f * hut.swingT) * std::exp(-2.5f * hut.swingT) *
           hut.swingDir * 72;
  }
  hut.door.sprite = (*frames)[size_t(Clamp(RoundEven(turn / FrameTurn) + ShutDoor, 0, DoorFrames - 1))];
  hut.door.on = true;
}

// The roof is open while the player is under it, during a fight in the room, and while its robbed keeper is there.
bool Huts::IsOpen(const Hut& hut) const {
  // A keeper who stands in no room gets a negative number, which matches no store's room.
  const bool robbed = w->robbedKeeper && w->map->RoomAt(w->robbedKeeper->pos) == hut.room;
  return WorldState::UnderRoof(hut.tiles, w->player.pos) || w->map->rooms[size_t(hut.room)].fighting || robbed;
}

void Huts::Sync(float dt) {
  for (Hut& hut : huts) {
    hut.open = MoveTowards(hut.open, IsOpen(hut) ? 1 : 0, RoofSpeed * dt);
    hut.roof.color.a = hut.name.color.a = 1 - Smooth(hut.open);
    SwingDoor(hut, dt);
    // This must follow the step of hut.open above, so that labels and roof go by the same frame.
    if (hut.open < 0.5f) HideLabels(hut);
    Draw(hut);
  }
}

// Else the names and prices of what is under the roof would lie on it.
void Huts::HideLabels(const Hut& hut) {
  // Gives back the figure it has hidden, or null if the thing is not under this roof or has no
  // figure.
  const auto hide = [&](int id, Vec2 at) {
    Figure* figure = WorldState::UnderRoof(hut.tiles, at) ? Find(id) : nullptr;
    if (!figure) return figure;
    figure->label.on = figure->labelPlate.on = figure->signText.on = figure->signPlate.on = figure->glow.on = false;
    for (SpriteItem& part : figure->parts) part.on = false;
    return figure;
  };
  for (const Pickup* k : w->pickups) {
    if (Figure* figure = hide(k->id, k->pos)) figure->emitT = std::max(figure->emitT, 0.3f);  // no sparks, either
  }
  for (const Npc* n : w->npcs) hide(n->id, n->pos);
}

void Huts::Draw(Hut& hut) {
  constexpr float leastVisible = 0.004f;
  // The name goes with the roof it is written on. Door, boards and sign do not fade.
  if (hut.roof.color.a > leastVisible) {
    scene->Draw(hut.roof);
    hut.name.text = Words::Translated("GENERAL STORE");
    scene->Draw(hut.name);
  }
  if (hut.door.on) scene->Draw(hut.door);
  if (hut.boards.on && w->robbery->closedHuts.count(hut.room)) scene->Draw(hut.boards);
  if (hut.sign.on) {
    scene->Draw(hut.sign);
    hut.signWords.text = Words::Translated("GUNS & GOODS");
    scene->Draw(hut.signWords);
  }
}

}  // namespace Dravo::View
