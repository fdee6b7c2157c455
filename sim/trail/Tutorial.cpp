/*
 * Runs the tutorial as a gate on doors. On each update Watch records what the player does in his
 * present room, JudgeRoom shuts that room if its lesson is still owed, and the end of
 * UpdateTutorialGate opens the held room once TutorialOwes says no. The three share the Tutorial
 * struct: gateRoom is the one room held now, and gateDone keeps a finished room from shutting
 * again. TutorialStep and TutorialHolds only read this state.
 */
#include "sim/trail/Tutorial.h"

#include "sim/combat/Flight.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Bomb.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Rooms.h"
#include "sim/world/World.h"

// Each room stays shut until its lesson is done.
namespace Dravo::Sim {
namespace {

constexpr float StepsOwed = 5;  // units to walk in the first room
constexpr int MostReloads = 8;  // after so many the lesson asks for no perfect one any more
constexpr float SettleTime = 0.25f;

using enum Tutorial::Lesson;

bool ChestLeft(const WorldState& w, int roomId, bool orFree) {
  for (const Chest* c : w.chests) {
    if (!c->opened && (orFree || !c->free) && w.map->RoomAt(c->pos) == roomId) return true;
  }
  return false;
}

// Owed for the gun in hand now: one that loads itself or strikes by hand asks for nothing, nor
// does one without ammo before the first reload.
bool OwesReload(const WorldState& w) {
  const WeaponInst& gun = w.player.Weapon();
  const bool byHand = !gun.def->autoLoad && !gun.def->HandToHand();
  const bool hasAmmo = gun.Infinite() || gun.ammo > 0 || w.tut->reloads > 0;
  return byHand && hasAmmo && !w.tut->perfect && w.tut->reloads < MostReloads;
}

void Watch(World& w, const Room& room) {
  Tutorial& tut = *w.tut;
  const Player& p = w.player;
  // A new room starts the count afresh, so what he did elsewhere does not pay for this lesson. A
  // reload already running as he enters is not counted either.
  if (room.id != tut.room) {
    tut.room = room.id;
    tut.walked = 0;
    tut.last = p.pos;
    tut.reloads = 0;
    tut.shots0 = w.run.shotsFired;
    tut.gear = tut.rolled = tut.perfect = false;
    tut.wasReloading = p.trigger->reloading;
  }
  // A jump counts for 0.5 at most, so the five units take at least ten updates.
  tut.walked += std::min(Dist(tut.last, p.pos), 0.5f);
  tut.last = p.pos;
  if (p.rollT > 0) tut.rolled = true;
  if (p.trigger->reloading && !tut.wasReloading) ++tut.reloads;
  tut.wasReloading = p.trigger->reloading;
  // A buff that he brings along does not count until he has begun a reload here.
  if (p.trigger->perfectBuff && tut.reloads > 0) tut.perfect = true;
}

bool TutorialOwes(const WorldState& w, const Room* room) {
  if (!w.run.tutorial || !room) return false;
  switch (room->id) {
    case Walking:
      return w.tut->room != Walking || w.tut->walked < StepsOwed;
    case Shooting:
      return w.tut->room != Shooting || w.run.shotsFired == w.tut->shots0 || !w.tut->rolled;
    case Reloading:
      return w.tut->room != Reloading || OwesReload(w);
    case Chests:
      // Judged by the world and not by tut.room, so he can finish this lesson while he stands in
      // the secret room.
      return w.run.secretsFound == 0 || ChestLeft(w, Chests, true) || ChestLeft(w, Secret, true);
    case Store:
      return w.tut->room != Store || !w.tut->gear;
    default:
      return false;
  }
}

void JudgeRoom(World& w, const Room& room) {
  Tutorial& tut = *w.tut;
  // A running fight is left alone; the room is judged once it is over.
  if (room.fighting || room.id == tut.gateRoom || tut.gateDone.contains(room.id)) return;
  if (!TutorialOwes(w, &room)) {
    tut.gateDone.insert(room.id);
    return;
  }
  tut.gateRoom = room.id;
  for (const Int2 door : room.doors) w.terrain->lockedDoors.Add(w.map->Key(door.x, door.y));
  // The first room shuts about SettleTime after the start, and so without the event.
  if (w.time > 1) w.Emit(DoorsLockEvent{});
}

// The player never gets stuck before the cracked wall or a locked chest.
void HandOverTools(World& w) {
  Player& p = w.player;
  const bool bombLive = std::any_of(w.bombs.begin(), w.bombs.end(), [](const Bomb* b) { return !b->dead; });
  // While a bomb is live he gets no second stick; if it goes off and the secret is still not
  // found, the next update hands him another.
  if (w.run.secretsFound == 0 && p.dynamite <= 0 && !bombLive) {
    p.dynamite = 1;
    w.TellRider("One more stick of dynamite.", PaleGold, 1.6f);
  }
  if (p.keys <= 0 && ChestLeft(w, Chests, false)) p.keys = 1;
}

}  // namespace

bool TutorialHolds(const WorldState& w, const Room* room) {
  return room && w.run.tutorial && !w.tut->gateDone.contains(room->id) && TutorialOwes(w, room);
}

void UpdateTutorialGate(World& w) {
  if (!w.run.tutorial) return;
  // Taken and cleared before any return, so that a flag from an earlier frame cannot count later.
  const bool gearSeen = std::exchange(w.tut->gearSeen, false);
  if (w.time < SettleTime) return;
  if (const Room* room = w.CurRoom()) {
    Watch(w, *room);
    // Must follow Watch, which clears gear when he enters a new room.
    if (gearSeen) w.tut->gear = true;
    JudgeRoom(w, *room);
  }
  if (w.tut->gateRoom < 0) return;
  // The held room need not be the one he is in.
  const Room& gate = w.map->rooms[size_t(w.tut->gateRoom)];
  if (gate.id == Chests) HandOverTools(w);
  if (TutorialOwes(w, &gate)) return;
  OpenDoors(w, gate);
  // Without this the lesson could be owed again, for instance after a change of guns.
  w.tut->gateDone.insert(gate.id);
  w.tut->gateRoom = -1;
}

// Between rooms the step of the last room holds.
std::string_view TutorialStep(const WorldState& w) {
  if (!w.run.tutorial || w.playerDead) return {};
  if (w.run.bossDead) return "boss_prize";
  const Room* room = w.CurRoom();
  if (!room && w.tut->room >= 0) room = &w.map->rooms[size_t(w.tut->room)];
  if (!room) return {};
  const auto shut = [](const Chest* c) { return !c->opened && !c->free; };
  switch (room->id) {
    case Walking:
      return w.time < 6 ? "start_move" : "start_tent";
    case Shooting:
      return room->cleared ? "fight_cleared" : "fight_controls";
    case Reloading:
      return room->cleared ? "fight_tab" : "fight_waves";
    case Chests:
      if (std::ranges::any_of(w.chests, shut)) return "chest_key";
      return w.run.secretsFound > 0 ? "secret_after" : "secret_wall";
    case Store:
      return "shop";
    case Secret:
      return "secret_room";
    default:
      return "boss";
  }
}

void TutorMercy(World& w) {
  // While he is still stunned a further call does nothing, so the hearts do not pile up. There
  // must be a boss.
  if (w.boss->ails.stun > 0) return;
  w.boss->ails.stun = 4.5f;
  w.boss->move = {};
  w.boss->stateT = 1.5f;
  w.boss->telegraph = false;
  ClearShots(w);
  w.Say(*w.boss, "*trips over his own spurs*", 0xFFFFE080, 2.6f);
  const Room& room = w.map->rooms[size_t(w.map->bossRoom)];
  for (int k = 0; k < 8; ++k) {
    // A ring in steps of 45 degrees: k = 0 lies at 22 degrees and 2.2 units, k = 1 at 67 degrees
    // and 3.3.
    Vec2 at = w.player.pos + Rot({k % 2 == 0 ? 2.2f : 3.3f, 0}, 22 + 45 * float(k));
    if (!room.Contains(at, 1) || w.Blocked(at, 0.3f)) at = RandomFloorIn(w, room, 1.5f);
    PopPickup(w, PickupKind::Heart, at);
  }
}

}  // namespace Dravo::Sim
