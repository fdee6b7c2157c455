/*
 * Puts the state of the people, riders and dogs of a town on the screen, each through an Actor
 * that lasts from frame to frame. Names take two steps: NameTag writes a label with its dark plate
 * and notes the actor in nameTagged, then SpaceNameTags moves or hides those that would overlap
 * and empties the list. So it has to run after the NameTag calls whose names it is to space.
 * Riders and dogs carry no names; their methods choose picture, tint, depth and shadow.
 */
#include <algorithm>

#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/town/Town.h"
#include "sim/town/TownLife.h"
#include "sim/world/Companions.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/WorldState.h"
#include "view/base/Words.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

// Names nearer than TagGap count as touching; one that would have to rise by more than TagStepMost
// is hidden instead.
constexpr float TagGap = 0.08f, TagStepMost = 0.95f;

// Empty for a kind without a trade, and NameTag shows no name then.
std::string_view Trade(const Npc& n) {
  switch (n.kind) {
    case Interact::Shopkeeper:
      return "Storekeeper";
    case Interact::Smith:
      return "Blacksmith";
    case Interact::Board:
      return "Clerk";
    case Interact::Doctor:
      return "Doctor";
    case Interact::Peddler:
      return "Peddler";
    case Interact::Prospector:
      return "Prospector";
    case Interact::Widow:
      return "Widow";
    case Interact::HighCard:
      return "Gambler";
    case Interact::Armorer:
      return "Armorer";
    case Interact::Town:
      return Town::Trade(n.of);
    default:
      return {};
  }
}

// In his own house an owner's name hangs over the back wall where it would cover something over his head, or would
// follow him from one wall to the next: how far from the room's left side.
struct OverWall {
  std::string_view house;
  float x;
  // False: the name goes to the wall only when it would cover something over his head.
  bool always = true;
};
constexpr OverWall WallPlaces[] = {{Town::House::Saloon, 5.4f},
                                   {Town::House::Sheriff, 5, false},
                                   {Town::House::Doctor, 11.6f},
                                   {Town::House::Stable, 20.6f}};
OverWall PlaceOf(std::string_view house) {
  for (const OverWall& place : WallPlaces) {
    if (place.house == house) return place;
  }
  return {house, 7, false};  // the middle of all others
}

// Grows each box by the gap, so near misses count too: a box that ends at 2 touches one that
// begins at 2.05, but not one that begins at 2.08.
bool Touch(const Engine::Rect& a, const Engine::Rect& b) {
  return a.x < b.Right() + TagGap && b.x < a.Right() + TagGap && a.y < b.Top() + TagGap && b.y < a.Top() + TagGap;
}

}  // namespace

// Whether a name lies over what stands in a house or hangs on its walls.
bool WorldView::HidesThings(const Actor& a) const {
  // Measures the label as it is now, so its text, size and position must be set before.
  const Engine::Rect box = a.label.Bounds();
  return std::any_of(w->props.begin(), w->props.end(), [&](const Prop* p) {
    // Spares the lookup for props more than 10 units away.
    if (DistSq(p->pos, box.Centre()) > 100) return false;
    const auto it = actors.find(p->id);
    if (it == actors.end() || !it->second->body.sprite) return false;
    const Engine::Rect own = it->second->body.sprite->Bounds();
    return Touch(box, {it->second->at.x + own.x, it->second->at.y + own.y, own.w, own.h});
  });
}

// Moves a name down from the upper edge of the screen. False where it would then cover what hangs on the wall.
bool WorldView::FitPlate(Actor& a) const {
  constexpr float rim = 0.12f;
  // How far the name, with its rim, sticks out of the view: with the view's top at 10 and the
  // name's at 10.3 it comes down by 0.42, to 9.88.
  const float over = a.label.Bounds().Top() + rim - Engine::TheStage().camera.Seen().Top();
  if (over <= 0) return true;
  a.label.pos.y -= over;
  return !HidesThings(a);
}

void WorldView::NameTag(Actor& a, const Npc& n) {
  const std::string_view trade = Trade(n);
  // On the way through town his words have his name above them, and he himself may walk below them.
  a.label.on = !trade.empty() && !n.name.empty() && n.creature == Creature::Person && !n.used && !Town::Escorting(*w);
  // Set before the early return, or a plate would stay behind without its name.
  a.tag.on = a.label.on;
  if (!a.label.on) return;
  a.label.text = Words::Translated(n.name) + "\n<size=34>" + Words::Translated(std::string(trade)) + "</size>";
  a.label.font = Art::Title();
  a.label.charSize = 0.066f;
  a.label.align = Engine::Align::LowerCentre;
  a.label.rich = true;
  a.label.color = {1, 0.87f, 0.5f, 1};
  a.label.pos = n.pos + Up * (n.seated ? 1.5f : 1.85f);
  const Room* room = Lights::Indoors(*w) ? w->CurRoom() : nullptr;
  const OverWall wall = PlaceOf(n.of);
  // HidesThings judges the place over his head, set just above; where the wall is fixed it isn't
  // asked at all.
  const bool overWall = room && room->interior == n.of && (wall.always || HidesThings(a));
  if (overWall) {
    a.label.pos = {float(room->rect.x) + wall.x, float(room->rect.y + room->rect.h) + 2.15f};
  }
  a.label.order = GlowOrder + 11;
  // Leaves before the actor is noted, so a hidden name takes no room from others.
  if (overWall && !FitPlate(a)) {
    a.label.on = a.tag.on = false;
    return;
  }
  const Engine::Rect box = a.label.Bounds();
  Show(a.tag, Art::White(), box.Centre(), GlowOrder + 9);
  // The same margins are added again in SpaceNameTags; change both together.
  a.tag.scale = {box.w + 0.3f, box.h + 0.1f};
  a.tag.color = {0, 0, 0, 0.5f};
  nameTagged.push_back(&a);
}

// The nearest names keep their place; the others move up, or go where there is no room.
void WorldView::SpaceNameTags() {
  const Vec2 hero = w->player.pos;
  // Whoever comes first in this order claims his place first.
  std::sort(nameTagged.begin(), nameTagged.end(),
            [&](const Actor* a, const Actor* b) { return DistSq(a->label.pos, hero) < DistSq(b->label.pos, hero); });
  for (Actor* a : nameTagged) {
    Engine::Rect box = a->label.Bounds();
    box = {box.x - 0.15f, box.y - 0.05f, box.w + 0.3f, box.h + 0.1f};
    float lift = 0;
    // Sees box by reference, so each call tests the place it has been raised to.
    const auto touched = [&] {
      return std::find_if(plates.begin(), plates.end(), [&](const Engine::Rect& p) { return Touch(box, p); });
    };
    for (int pass = 0; pass < 3; pass++) {
      const auto hit = touched();
      if (hit == plates.end()) break;
      // 0.09 is just more than TagGap, so this plate is cleared: over a top of 5 the box starts at
      // 5.09, and touching needs less than 5.08.
      const float by = hit->Top() + 0.09f - box.y;
      box.y += by;
      lift += by;
    }
    // Three lifts may still end on another plate, hence the second test.
    if (lift > TagStepMost || touched() != plates.end()) {
      a->label.on = a->tag.on = false;
      continue;
    }
    a->label.pos.y += lift;
    a->tag.pos.y += lift;
    plates.push_back(box);
  }
  nameTagged.clear();
}

// Cattle without pictures of their own fall back to the horse, but keep their brown tint.
void WorldView::SyncRider(const Rider& r, float dt) {
  Actor& a = Get(r.id);
  const Art::Frames* cattle = r.cattle ? Art::SeqOpt("an_bison_side_run", 12) : nullptr;
  if (!Stands()) a.walkT += dt;
  a.body.sprite = cattle ? (*cattle)[size_t(Beat(a.walkT, 30, 5.0 * r.id) % 12)]
                         : Art::Seq("horse_ride", Art::GallopFrames)[size_t(Art::Gallop(a.walkT + 0.07 * r.id, 30))];
  a.body.flipX = r.vel.x < 0;
  a.body.color = r.cattle ? Color{0.85f, 0.7f, 0.55f, 1} : Color{0.75f, 0.8f, 1, 1};
  a.at = r.pos + Down * 0.4f;
  a.body.order = Order(a.at.y, 0);
  Shadow(a, a.at, 2.2f, 0);
  // Runs on while the world stands, but dust waits; at most one puff a frame, 0.04 seconds apart
  // or more.
  a.emitT -= dt;
  if (a.emitT > 0 || Stands()) return;
  a.emitT = 0.04f;
  const float side = r.vel.x < 0 ? -1 : 1;
  // Starts behind the animal and drifts backwards.
  fx.Dust(a.at - Vec2{0.6f * side, 0}, 1, 1.2f, {-2 * side, 0});
}

void WorldView::SyncDog(const Dog& d, float dt) {
  Actor& a = Get(d.id);
  const bool own = Art::TryGet("an_dog_side_run_0") != nullptr;
  // Counts pictures here, 28 a second, and not seconds as for riders.
  if (d.running && !Stands()) a.walkT += 28 * dt;
  Vec2 dir = d.target ? d.target->pos - d.pos : Vec2{d.facing, 0};
  // Too close to the target to give a direction.
  if (Length(dir) < 0.1f) dir = {d.facing, 0};
  // A bite goes before running, here and in the choice of the frame.
  const Art::Gait gait = d.biting ? Art::Gait::Attacks : d.running ? Art::Gait::Runs : Art::Gait::Rests;
  const int frame = d.biting ? 1 : d.running ? int(a.walkT) : Beat(time, 2);
  bool flip = false;
  a.body.sprite = Art::Beast(own ? "an_dog" : "an_hound", dir, gait, frame, flip);
  a.body.flipX = flip;
  a.body.color = own ? Color{} : Color{1, 0.92f, 0.75f, 1};
  a.at = d.pos;
  a.body.order = Order(d.pos.y, 0);
  Shadow(a, d.pos, 0.8f, 0);
}

}  // namespace Dravo::View
