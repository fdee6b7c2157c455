#include "sim/town/TownDoors.h"

#include "sim/player/Mounts.h"
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Furnish.h"
#include "sim/town/Scenes.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// Walking into a door leads through it, and walking to the end of the street to the trail.
namespace Dravo::Sim::Town {
namespace {

constexpr float WarpRest = 0.7f, TrailRest = 0.8f, RefusedRest = 1.6f;
// The player takes the trail within TrailReach of it, but only after he has been ArmReach away from it.
constexpr float TrailReach = 1.4f, ArmReach = 2.5f;

void Warp(World& w, const Npc& door) {
  w.player.interactCd = 0.5f;
  PutPlayer(w, door.to, door.index == StreetDoor);
}

void Refuse(World& w, std::string_view why) {
  if (!Escorting(w)) w.Emit(NoticeEvent{std::string(why)});
}

void TakeTrail(World& w) {
  w.town->trailArmed = false;
  w.town->warpCd = TrailRest;
  if (SheriffQuest(*w.progress)) return Refuse(w, "You should find the sheriff first before you ride out.");
  w.player.vel = {};
  w.player.interactCd = 0.6f;
  w.Emit(TrailStartEvent{});
}

// The sand goes on beside the end of the road, so walking against the edge of the town there leads out of it, too.
bool LeavesBeside(Vec2 at, Vec2 move) {
  constexpr float beside = 3, edge = float(Street.y) + 0.6f;
  return at.y < edge && -move.y > std::abs(move.x) && std::abs(at.x - RoadX(TrailHead.y)) < beside;
}

// To go in, the player must walk against the door; to go out, it is enough to step onto the threshold.
bool Enters(const Npc& door, Vec2 at, float push) {
  const float dx = std::abs(at.x - door.pos.x), dy = at.y - door.pos.y;
  if (door.index == StreetDoor) return dx < 0.85f && -0.7f < dy && dy < 0.6f && push > 0.3f;
  return dx < 1 && dy > -1.6f && (dy < 0.45f || (dy < 0.95f && push < -0.3f));
}

}  // namespace

// Developer mode opens houses that are not built. Once it is off, their rooms have no doors, and a player who stood in
// one could not get out.
Vec2 OpenPlace(const WorldState& w, Vec2 at) {
  for (const Lot& lot : Lots) {
    if (lot.inside.Contains(CellOf(at)) && !w.progress->IsBuilt(lot.id)) return {lot.x, lot.feet - lot.forecourt};
  }
  return at;
}

void PutPlayer(World& w, Vec2 at, bool intoHouse) {
  Player& p = w.player;
  p.pos = p.safePos = at;
  p.vel = {};
  p.rollT = 0;
  w.curRoom = w.map->RoomAt(at);
  w.town->warpCd = WarpRest;
  w.Emit(WarpEvent{intoHouse});
  DogToHeel(w);
}

void UpdateDoors(World& w, const InputState& input) {
  TownLife& town = *w.town;
  town.warpCd -= World::DT;
  if (town.warpCd > 0) return;
  const Vec2 at = w.player.pos;
  // The road winds past the trail head. A player who follows the road to its end has taken the trail, too.
  const float toTrail = Dist(at, {Clamp(at.x, TrailHead.x, RoadX(TrailHead.y)), TrailHead.y});
  if (toTrail > ArmReach) town.trailArmed = true;
  if (town.trailArmed && (toTrail < TrailReach || LeavesBeside(at, input.move))) return TakeTrail(w);
  for (const Npc* n : w.npcs) {
    if (n->kind != Interact::Door || !Enters(*n, at, input.move.y)) continue;
    if (n->index == InnerDoor || !SheriffQuest(*w.progress) || n->of == House::Sheriff) return Warp(w, *n);
    town.warpCd = RefusedRest;
    return Refuse(w, "You should find the sheriff first before you go knocking on doors.");
  }
}

}  // namespace Dravo::Sim::Town
