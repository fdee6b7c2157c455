#include "sim/floors/Setup.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Town.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Arenas.h"
#include "sim/floors/FixedMaps.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Layout.h"
#include "sim/floors/Populate.h"
#include "sim/floors/Themes.h"
#include "sim/floors/Ways.h"
#include "sim/player/Relics.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Companions.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"
#include "sim/town/Scenes.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Rooms.h"
#include "sim/trail/Vault.h"
#include "sim/world/SaveData.h"
#include "sim/world/World.h"

// From floor to floor.
namespace Dravo::Sim {

namespace {

// An encounter gets likelier with each floor that has none.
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

// What services and items give on each new floor.
void GiveStopBonuses(World& w, int floor) {
  Player& p = w.player;
  const bool road = !w.run.town && !w.run.tutorial;
  if (road && w.run.services.count(Town::Service::HolyWater)) p.armor = std::min(p.armor + 1, Player::MostArmor);
  // As the relic says: after the first floor.
  p.armor = std::min(p.armor + (floor >= 1 ? p.st->floorArmor : 0), Player::MostArmor);
  p.keys += p.st->floorKeys;
  p.dynamite += p.st->floorDynamite;
}

void EaseTutorial(World& w) {
  for (Chest* c : w.chests) c->tier = c->free ? Rarity::Rare : Rarity::Common;
  w.player.buffs->freeChestLeft = false;
  w.player.keys = std::max(w.player.keys, 1);
  w.player.dynamite = std::max(w.player.dynamite, 2);
  w.player.gold += 45;
}

// A new player arrives by the south road; one who has not ridden yet since then starts at the chapel.
void ComeToTown(World& w) {
  const Progress& p = *w.progress;
  if (!Town::FirstRun(p)) return;
  w.player.pos = w.player.safePos = w.ClosestFree(Town::ChurchStart, 0.35f);
  if (!p.sheriffMet && !p.arrived) Town::StartArrival(w);
}

}  // namespace

void NewFloor(World& w, int floor, std::string_view biomeKey) {
  w.run.floor = floor;
  std::string key(biomeKey);
  if (Content::BiomeByKey(key).key != key) {  // none was named, or there is no such biome
    const std::vector<const BiomeDef*> route = Content::Route(floor);
    key = route.empty() ? "desert" : route.front()->key;
  }
  if (w.run.tutorial) key = "desert";
  if (w.run.town) key = "town";
  w.run.biomeKey = key;
  *w.floorSave = w.MakeSave();  // before the rest changes: a loaded run begins its floor here once more
  w.run.path.push_back(w.run.biomeKey);
  std::string bossId = PickFloorBoss(w);
  std::unique_ptr<FloorMap> next = MapFor(w, floor, bossId);  // if this throws, the old floor still stands

  w.LeaveFloor();
  w.floorBoss = std::move(bossId);
  w.rng = Rng(uint64_t(int64_t(floor) * 1000003) + 31 * (w.run.seed + w.devSalt) + 17);
  w.SetMap(std::move(next));
  w.town = w.run.town ? std::make_unique<TownLife>(w.visit) : nullptr;
  for (Room& room : w.map->rooms) Populate(w, room);

  Room& start = w.map->rooms[size_t(w.map->startRoom)];
  w.player.pos = w.player.safePos = start.center;
  w.player.vel = {};
  FordDeepWater(w);
  if (w.run.town) ComeToTown(w);
  if (!w.run.town) OpenWays(w);
  start.visited = start.cleared = true;
  Discover(w, start);
  w.run.bossDead = false;
  GiveStopBonuses(w, floor);
  RevealRooms(w);
  ArmVault(w, false);
  if (w.dog) w.dog->pos = w.ClosestFree(start.center + Vec2{1.2f, 0}, 0.3f);
  w.player.buffs->freeChestLeft = true;
  w.player.keys += w.CurBiome().bonusKeys;
  if (w.run.tutorial) EaseTutorial(w);
  w.terrain->outline.Refresh(w);
  // Rooms were furnished before it was known which of their corners a slanted wall cuts off.
  for (Pickup* k : w.pickups) {
    if (w.terrain->outline.CutsOff(k->pos, 0.2f)) k->pos = w.ClosestFree(k->pos, 0.2f);
  }
}

void AdvanceFloor(World& w, std::string_view biomeKey) {
  int next = w.run.floor + 1;
  // For a program that goes on without the town. A player comes there after the tutorial (GameRoot::FloorDone).
  if (w.run.tutorial) {
    w.run.tutorial = false;
    w.run.path.clear();
    w.player.hp = w.player.maxHp;
    w.player.keys = std::max(w.player.keys, w.player.hero->keys);
    w.player.dynamite = std::max(w.player.dynamite, w.player.hero->dynamite);
    next = 0;
    biomeKey = {};
  }
  if (w.run.bossDead) Town::LeavePapers(*w.progress);
  if (!w.run.legendaryOffered) w.run.trailLeg += 10;
  w.run.legendaryOffered = false;
  Heal(w, w.player.hero->floorHeal + (w.run.services.count(Town::Service::Blessing) ? 2 : 0));
  NewFloor(w, next, biomeKey);
  w.events.clear();  // the healing above is not shown on the new floor
}

// The two trails, and where they fork and meet.
std::vector<const BiomeDef*> NextBiomes(const WorldState& w) {
  const int stage = w.run.tutorial ? 0 : w.run.floor + 1;
  if (stage > w.progress->LastStage()) return {};
  std::vector<const BiomeDef*> ways = Content::Route(stage);
  if (stage == 1 && !w.progress->SecondTrailOpen()) {
    std::erase_if(ways, [](const BiomeDef* way) { return Content::OnSecondTrail(way->key); });
  }
  if (w.run.tutorial || w.run.floor == 0 || ways.size() < 2) return ways;
  std::vector<const BiomeDef*> onTrail;
  for (const BiomeDef* way : ways) {
    if (Content::OnSecondTrail(way->key) == Content::OnSecondTrail(w.run.biomeKey)) onTrail.push_back(way);
  }
  return onTrail.empty() ? ways : onTrail;
}

const BiomeDef* BountyBiome(const WorldState& w) {
  const RunState& run = w.run;
  // The player may have earned it already, before he continued the run from an earlier camp.
  const bool done = run.bountyDone || w.progress->earned.contains(run.bounty);
  if (run.bounty.empty() || done || run.town || run.tutorial) return nullptr;
  const BiomeDef* biome = Town::BiomeOfBoss(run.bounty);
  return biome && run.floor < biome->stage ? biome : nullptr;
}

bool LeadsToBounty(const WorldState& w, const BiomeDef& way) {
  const BiomeDef* target = BountyBiome(w);
  if (!target) return false;
  if (&way == target) return true;
  return way.stage < target->stage && Content::OnSecondTrail(way.key) == Content::OnSecondTrail(target->key);
}

}  // namespace Dravo::Sim
