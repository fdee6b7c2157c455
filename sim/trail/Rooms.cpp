#include "sim/trail/Rooms.h"

#include "sim/combat/Kills.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Spawning.h"
#include "sim/player/Mounts.h"
#include "sim/player/Relics.h"
#include "sim/player/Walking.h"
#include "sim/state/Buffs.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Shops.h"
#include "sim/trail/Tutorial.h"
#include "sim/trail/Wanted.h"
#include "sim/world/World.h"

// Entering a room, the fight behind its locked doors, and what winning it gives.
namespace Dravo::Sim {
static void ClearRoom(World& w, Room& room);

namespace {

constexpr float InsideBy = 0.6f;    // how far past its edge a room counts as entered
constexpr float GoldDelay = 0.25f;  // from the last kill until the gold comes
constexpr float WarnDistSq = 30;    // to a door of the boss room
constexpr float AmmoBack = 0.15f;   // of each reserve, for a cleared room
constexpr uint32_t GoldText = 0xFFFFD060;

int PlanWaves(World& w, Room& room) {
  int waves = 1;
  if (w.run.floor > 0 && w.rng.Chance(0.45f)) ++waves;
  if (w.run.floor > 2 && w.rng.Chance(0.3f)) ++waves;
  if (w.run.tutorial) waves = room.id == Tutorial::Reloading ? 2 : 1;
  if (w.run.contract && room.type == RoomType::Combat) {
    w.run.contract = false;
    room.contract = true;
    ++waves;
    w.TellRider("The contract: they knew you were coming.", 0xFFFFB070, 1.6f);
  }
  return std::min(waves, room.cells.size() > 2 ? 3 : 2);
}

void StartWaves(World& w, Room& room) {
  const Stats& st = *w.player.st;
  room.wavesLeft = PlanWaves(w, room);
  LockForFight(w, room);
  if (!HuntersArrive(w, room)) SpawnWave(w, room, false);
  FirstWaveNerves(w, room);
  if (st.badge) w.relicState->badgeRoom = room.id;
  if (st.starRider && !w.run.tutorial && ++w.player.buffs->starRiderRooms % 3 == 0) SummonStarRider(w);
  if (!st.coyotePelt) return;
  for (Enemy* e : w.enemies) {
    if (!e->dead && e->room == room.id) e->ails.blind = std::max(e->ails.blind, e->spawnT + 2);
  }
}

void FirstVisit(World& w, Room& room) {
  Player& p = w.player;
  room.visited = true;
  Discover(w, room);
  if (p.st->kepi) {
    p.buffs->kepiT = 3;
    w.TellRider("Charge!", 0xFFA8C0F0);
  }
  DogToHeel(w);
  ++w.run.roomsVisited;
  if (!room.cleared && (room.type == RoomType::Combat || room.guarded)) {
    StartWaves(w, room);
  } else if (!room.cleared && room.type == RoomType::Boss) {
    LockForFight(w, room);
    SpawnBoss(w, room);  // what follows stands in BossEntrance.h
    if (p.st->badge) w.relicState->badgeRoom = room.id;
  } else {
    room.cleared = true;
  }
}

// The tent is gone once the player enters another room: it saves the run as it was at the start of the floor, and so
// would lose what he has won since.
void PackTent(World& w) {
  for (size_t i = 0; i < w.npcs.size();) {
    if (w.npcs[i]->kind != Interact::SaveTent) {
      ++i;
      continue;
    }
    w.Emit(HitThingEvent{w.npcs[i]->pos, {0, 1}, HitThingEvent::Heavy});
    w.npcs.erase(w.npcs.begin() + int(i));
  }
}

void CheckCleared(World& w) {
  Room* room = w.CurRoom();
  if (!room || !room->fighting) return;
  for (const Enemy* e : w.enemies) {
    if (!e->dead && e->room == room->id) return;
  }
  if (room->wavesLeft <= 0) {
    ClearRoom(w, *room);
  } else {
    SpawnWave(w, *room, true);
  }
}

void Refill(World& w) {
  Player& p = w.player;
  if (p.utility && p.utilCharge < p.utility->rooms) ++p.utilCharge;
  for (WeaponInst& gun : p.weapons) {
    if (gun.Infinite()) continue;
    gun.ammo = std::min(gun.def->maxAmmo, gun.ammo + CeilInt(float(gun.def->maxAmmo) * AmmoBack));
  }
  if (p.st->clearHeal && p.hp <= 4) Heal(w, 1);
}

void DogDigs(World& w) {
  if (!w.dog || !w.rng.Chance(0.05f)) return;
  const std::array kinds{PickupKind::Heart, PickupKind::Key, PickupKind::Dynamite, PickupKind::Ammo, PickupKind::Armor};
  PopPickup(w, w.rng.Pick(kinds), w.dog->pos);
  w.TellAt(w.dog->pos + Vec2{0, 1.1f}, "Ash dug something up!", PaleGold);
}

void BiomeDrop(World& w) {
  const BiomeDef& biome = w.CurBiome();
  if (biome.roomDropChance <= 0 || !w.rng.Chance(biome.roomDropChance)) return;
  const Vec2 way = Rot({1.4f, 0}, w.rng.Range(0, 360));
  PopPickup(w, biome.roomDrop, w.ClosestFree(w.player.pos + way, 0.35f));
}

void PayContract(World& w, Room& room) {
  if (!room.contract) return;
  room.contract = false;
  const int pay = 30 + 12 * w.run.floor;
  SpawnGold(w, room.center, pay);
  w.TellRider("Contract paid: $" + std::to_string(pay), GoldText, 1.6f);
}

// The middle of a room may lie in a lake, or on an islet in one. Then the reward lies at the nearest place that the
// player can walk to.
Vec2 RewardPlace(World& w, Vec2 p) {
  return ClosestWalkable(w, w.ClosestFree(p, 0.35f));
}

void DropSupplies(World& w, const Room& room) {
  if (w.run.tutorial || !w.rng.Chance(0.11f + 0.04f * w.player.st->luck)) return;
  const Vec2 at = RewardPlace(w, room.center);
  switch (w.rng.Weighted(std::array{3.f, 4.f, 4.f})) {
    case 0:
      SpawnPickup(w, PickupKind::Key, at);
      break;
    case 1:
      SpawnPickup(w, PickupKind::Dynamite, at);
      break;
    default:
      SpawnChest(w, at, Rarity::Common)->supply = true;
  }
}

void Rewards(World& w, Room& room) {
  const Stats& st = *w.player.st;
  const bool combat = room.type == RoomType::Combat;
  if (st.jimLuck && w.rng.Chance(0.2f)) {
    SpawnGold(w, room.center, 10);
    w.TellRider("Game of chance: +$10", GoldText);
  }
  if (st.horseshoe && combat && w.rng.Chance(0.04f)) {
    SpawnPickup(w, PickupKind::Key, RewardPlace(w, room.center + Vec2{1, 0}));
  }
  DogDigs(w);
  if (combat) BiomeDrop(w);
  PayContract(w, room);
  if (combat) DropSupplies(w, room);
}

void EnterRoom(World& w, Room& room) {
  w.curRoom = room.id;
  // After a fall the player comes back here, and not to a place outside the doors that lock now.
  if (w.player.fallT <= 0) w.player.safePos = w.player.pos;
  for (Pickup* k : w.pickups) {
    if (!k->announce || k->dead || w.map->RoomAt(k->pos) != room.id) continue;
    k->announce = false;
    w.Emit(LegendaryEvent{k->pos, k->ItemName()});
  }
  GoodCustomer(w, room);
  if (room.id != w.map->startRoom) PackTent(w);
  if (!room.visited) FirstVisit(w, room);
}

}  // namespace

void UpdateRooms(World& w) {
  const int here = w.map->RoomAt(w.player.pos);
  if (here >= 0 && here != w.curRoom) {
    Room& room = w.map->rooms[size_t(here)];
    if (room.Contains(w.player.pos, InsideBy)) EnterRoom(w, room);
  }
  // While a lesson shuts its doors, the passage up to them counts as part of the room. Otherwise the steps that the
  // player takes there would not count for the lesson in walking.
  if (here < 0 && w.curRoom >= 0 && !w.CurRoom()->fighting && w.curRoom != w.tut->gateRoom) w.curRoom = -1;
  CheckCleared(w);
  UpdateTutorialGate(w);
}

void LockForFight(World& w, Room& room) {
  room.fighting = true;
  LockDoors(w, room);
}

void LockDoors(World& w, const Room& room) {
  w.lockedAt = w.run.time;
  for (const Int2 door : room.doors) w.terrain->lockedDoors.Add(w.map->Key(door.x, door.y));
  w.Emit(DoorsLockEvent{});
}

void OpenDoors(World& w, const Room& room) {
  for (const Int2 door : room.doors) w.terrain->lockedDoors.Remove(w.map->Key(door.x, door.y));
  w.Emit(DoorsOpenEvent{});
}

void Discover(World& w, Room& room) {
  room.discovered = true;
  for (const int id : room.links) w.map->rooms[size_t(id)].discovered = true;
}

// Called when the last enemy of the room is gone.
static void ClearRoom(World& w, Room& room) {
  ChallengeCleared(w, room);
  room.cleared = true;
  room.fighting = false;
  if (TutorialHolds(w, &room)) {
    w.tut->gateRoom = room.id;
  } else {
    OpenDoors(w, room);
  }
  w.Emit(RoomClearEvent{});
  w.goldPull = std::make_unique<GoldPull>(GoldPull{room.id, GoldDelay});
  ++w.run.roomsCleared;
  Refill(w);
  DismissAllies(w, AllyKind::StarRider);
  DismissAllies(w, AllyKind::Beast);
  DismissGhosts(w);
  Rewards(w, room);
}

void PullGold(World& w, float dt) {
  if (!w.goldPull) return;
  w.goldPull->wait -= dt;
  if (w.goldPull->wait > 0) return;
  const int room = w.goldPull->room;
  w.goldPull.reset();
  for (Pickup* k : w.pickups) {
    if (k->kind != PickupKind::Coin || k->price > 0 || k->flyT > 0 || w.map->RoomAt(k->pos) != room) continue;
    k->magnet = true;
    k->age = std::max(k->age, Pickup::RestTime);
    k->vel = {};
  }
}

void BossWarning(World& w) {
  if (w.map->bossRoom == w.map->startRoom) return;  // no boss is on this floor
  Room& room = w.map->rooms[size_t(w.map->bossRoom)];
  if (room.visited || room.warned) return;
  for (const Int2 door : room.doors) {
    if (DistSq(MiddleOf(door), w.player.pos) > WarnDistSq) continue;
    room.warned = true;
    w.TellRider("DANGER", 0xFFFF4030, 2.6f);
    return;
  }
}

void ForceClearRoom(World& w) {
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.dead && e.room == w.curRoom) Kill(w, e, nullptr);
  }
  if (Room* room = w.CurRoom()) room->wavesLeft = 0;
}

}  // namespace Dravo::Sim
