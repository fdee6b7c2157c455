#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Stats.h"
#include "sim/enemies/BossFight.h"
#include "sim/floors/FloorGen.h"
#include "sim/floors/Furnishing.h"
#include "sim/floors/Themes.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/town/Town.h"
#include "sim/town/TownLife.h"
#include "sim/world/Boons.h"
#include "sim/world/Companions.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/Relics.h"
#include "sim/world/RunState.h"
#include "sim/world/SaveData.h"
#include "sim/world/Steps.h"
#include "sim/world/Terrain.h"
#include "sim/world/World.h"

// From floor to floor.
namespace Dravo::Sim {

namespace {

// An encounter gets likelier with each stop that has none.
bool RollEncounter(World& w, int floor) {
  if (w.run.town || w.run.tutorial) return false;
  Rng own(((w.run.seed + w.devSalt) ^ 0x3F1D) * 0x9E3779B1u + uint64_t(int64_t(floor) * 40503) + 7);
  const bool hit = own.Chance(Clamp01(w.run.encChance / 100));
  w.run.encChance = hit ? w.run.encChance * 0.5f : std::min(w.run.encChance + 20, 100.f);
  return hit;
}

std::unique_ptr<FloorMap> MapFor(World& w, int floor, std::string_view boss) {
  const BiomeDef& biome = w.CurBiome();
  const ArenaPlan* arena = ArenaOf(boss);
  const bool encounter = RollEncounter(w, floor);
  if (w.run.town) return FloorGen::Town();
  if (w.run.tutorial) return FloorGen::Tutorial(w.run.seed);
  if (w.Final()) return FloorGen::Outskirts(w.run.seed);
  return FloorGen::Generate({.seed = w.run.seed + w.devSalt,
                             .floor = floor,
                             .biome = biome.biome,
                             .bossShape = arena ? arena->shape : RoomShape::Round,
                             .extraShop = biome.extraShop,
                             .extraEncounter = biome.extraShrine,
                             .encounter = encounter});
}

// What services and items give at each new stop.
void GiveStopBonuses(World& w, int floor) {
  Player& p = w.player;
  const bool road = !w.run.town && !w.run.tutorial;
  if (road && w.run.services.count(Town::Service::HolyWater)) p.armor = std::min(p.armor + 1, Player::MostArmor);
  // As the relic says: after the first stop.
  p.armor = std::min(p.armor + (floor >= 1 ? p.st->floorArmor : 0), Player::MostArmor);
  p.keys += p.st->floorKeys;
  p.dynamite += p.st->floorDynamite;
}

void EaseTutorial(World& w) {
  for (Chest* c : w.chests) c->tier = c->free ? Rarity::Rare : Rarity::Common;
  w.player.boons->freeChestLeft = false;
  w.player.keys = std::max(w.player.keys, 1);
  w.player.dynamite = std::max(w.player.dynamite, 2);
  w.player.gold += 45;
}

// A new player arrives by the south road; one who has not ridden yet since then starts at the chapel.
void ComeToTown(World& w) {
  const Progress& p = *w.progress;
  if (!Town::FirstHunt(p)) return;
  w.player.pos = w.player.safePos = w.ClosestFree(Town::ChurchStart, 0.35f);
  if (!p.sheriffMet && !p.arrived) Town::StartArrival(w);
}

}  // namespace

void World::NewFloor(int floor, std::string_view biomeKey) {
  run.floor = floor;
  std::string key(biomeKey);
  if (Content::BiomeByKey(key).key != key) {  // none was named, or there is no such stop
    const std::vector<const BiomeDef*> route = Content::Route(floor);
    key = route.empty() ? "desert" : route.front()->key;
  }
  if (run.tutorial) key = "desert";
  if (run.town) key = "town";
  run.biomeKey = key;
  *floorSave = MakeSave();  // before the rest changes: a loaded ride begins its floor here once more
  run.path.push_back(run.biomeKey);
  std::string bossId = PickFloorBoss(*this);
  std::unique_ptr<FloorMap> next = MapFor(*this, floor, bossId);  // if this throws, the old floor still stands

  LeaveFloor();
  floorBoss = std::move(bossId);
  rng = Rng(uint64_t(int64_t(floor) * 1000003) + 31 * (run.seed + devSalt) + 17);
  SetMap(std::move(next));
  town = run.town ? std::make_unique<TownLife>(visit) : nullptr;
  for (Room& room : map->rooms) Populate(*this, room);

  Room& start = map->rooms[size_t(map->startRoom)];
  player.pos = player.safePos = start.center;
  player.vel = {};
  FordDeepWater(*this);
  if (run.town) ComeToTown(*this);
  if (!run.town) OpenWays(*this);
  start.visited = start.cleared = true;
  Discover(*this, start);
  run.bossDead = false;
  GiveStopBonuses(*this, floor);
  RevealRooms(*this);
  ArmVault(false);
  if (dog) dog->pos = ClosestFree(start.center + Vec2{1.2f, 0}, 0.3f);
  player.boons->freeChestLeft = true;
  player.keys += CurBiome().bonusKeys;
  if (run.tutorial) EaseTutorial(*this);
  terrain->outline.Refresh(*this);
  // Rooms were furnished before it was known which of their corners a slanted wall cuts off.
  for (Pickup* k : pickups) {
    if (terrain->outline.CutsOff(k->pos, 0.2f)) k->pos = ClosestFree(k->pos, 0.2f);
  }
}

void World::AdvanceFloor(std::string_view biomeKey) {
  int next = run.floor + 1;
  // For a program that goes on without the town. A player comes there after the tutorial (GameRoot::FloorDone).
  if (run.tutorial) {
    run.tutorial = false;
    run.path.clear();
    player.hp = player.maxHp;
    player.keys = std::max(player.keys, player.hero->keys);
    player.dynamite = std::max(player.dynamite, player.hero->dynamite);
    next = 0;
    biomeKey = {};
  }
  if (run.bossDead) Town::LeavePapers(*progress);
  if (!run.legendaryOffered) run.trailLeg += 10;
  run.legendaryOffered = false;
  Heal(player.hero->floorHeal + (run.services.count(Town::Service::Blessing) ? 2 : 0));
  NewFloor(next, biomeKey);
  events.clear();  // the healing above is not shown on the new floor
}

}  // namespace Dravo::Sim
