#include "sim/world/World.h"

#include <algorithm>
#include <atomic>
#include <charconv>

#include "sim/content/Content.h"

namespace Dravo::Sim {

const std::array<std::string_view, 3> World::DifficultyName{"EASY", "NORMAL", "HARD"};
const std::array<std::string_view, 3> World::DifficultyText{
    "Enemies have 25% less health, their bullets fly 12% slower, and you start with one more heart.", "",
    "Enemies have 25% more health, their bullets fly 10% faster, and every wave brings one more gun."};

static uint32_t NextWorldSerial() {
  static std::atomic<uint32_t> last{0};
  return ++last;
}

World::World(Start start) : World(std::move(start), nullptr) {}

World::World(Start start, const SaveData* save)
    : serial(NextWorldSerial()), progress(start.progress), run(start.seed), visit(start.visit) {
  if (!progress) {
    ownProgress = std::make_unique<Progress>();
    progress = ownProgress.get();
  }
  run.difficulty = Clamp(start.difficulty, Easy, Hard);
  MakeKit(start);
  run.tutorial = start.tutorial || (save && save->tutorial);
  run.town = start.town;
  if (save) {
    Restore(*save);
    NewFloor(save->floor, save->biomeKey);
    return;
  }
  if (start.floor) {
    SetMap(std::move(start.floor));
    rng = Rng(start.seed);
    player.pos = map->rooms[size_t(map->start)].center;
    return;
  }
  if (!run.town) ApplyTown();
  NewFloor(0);
}

void World::MakeKit(const Start& start) {
  player.id = NewId();
  player.hero = start.hero ? start.hero : &Content::Heroes.front();
  const HeroDef& hero = *player.hero;
  const auto choice = [&](int slot) -> const std::string& {
    const Names& options = Content::LoadoutOpts(hero, slot);
    return options[size_t(Clamp(start.loadout[size_t(slot)], 0, int(options.size()) - 1))];
  };
  if (!hero.weaponOpts.empty()) {
    player.Carry(Content::Weapon(choice(0)));
  } else {
    for (const std::string& id : hero.weapons) player.Carry(Content::Weapon(id));
  }
  if (!hero.hatOpts.empty()) player.relics.push_back(&Content::Relic(choice(1)));
  if (!hero.amuletOpts.empty()) player.relics.push_back(&Content::Relic(choice(2)));
  for (const std::string& id : hero.relics) player.relics.push_back(&Content::Relic(id));
  if (hero.dog) {
    dog = std::make_unique<Dog>();
    dog->id = NewId();
    dog->r = 0.28f;
  }
  if (!hero.utility.empty()) {
    player.utility = &Content::Utility(hero.utility);
    player.utilCharge = player.utility->rooms;
  }
  player.keys = hero.keys;
  player.dynamite = hero.dynamite;
  player.gold = hero.gold;
  player.armor = hero.armor;
  for (const RelicDef* relic : player.relics) {
    if (relic->id == "h_jim_am2") player.gold += 40;
    run.seen.insert(relic->id);
  }
  for (const WeaponInst& gun : player.weapons) run.seen.insert(gun.def->id);
  if (player.utility) run.seen.insert(player.utility->id);
  player.hp = 99;
  Recalc();
  player.hp = player.maxHp;
}

void World::SetMap(std::unique_ptr<FloorMap> floor) {
  map = std::move(floor);
  const size_t tiles = size_t(map->w) * size_t(map->h);
  for (TileSet* set : {&lockedDoors, &pits, &wetTiles, &deepTiles}) set->Resize(tiles);
  wetCount = -1;
  propGrid.Resize(map->w, map->h);
}

std::unique_ptr<World> World::Load(const SaveData& save, Progress* progress) {
  save.Check();
  Start start;
  std::from_chars(save.seed.data(), save.seed.data() + save.seed.size(), start.seed);
  start.hero = &Content::Hero(save.hero);
  start.difficulty = save.difficulty;
  start.progress = progress;
  return std::unique_ptr<World>(new World(std::move(start), &save));
}

const BiomeDef& World::CurBiome() const {
  if (!curBiome || curBiome->key != run.biomeKey) curBiome = &Content::BiomeByKey(run.biomeKey);
  return *curBiome;
}

struct Room* World::CurRoom() {
  return curRoom < 0 ? nullptr : &map->rooms[size_t(curRoom)];
}

SaveData World::MakeSave(int floor, std::string_view biomeKey) const {
  SaveData save;
  save.seed = std::to_string(run.seed);
  save.hero = player.hero->id;
  save.difficulty = run.difficulty;
  save.floor = floor;
  save.biomeKey = biomeKey;
  save.path = run.path;
  save.seen.assign(run.seen.begin(), run.seen.end());
  save.found = run.found;
  for (const StatBoon boon : run.boons) save.boons.push_back(int(boon));
  save.secretsFound = run.secretsFound;
  save.kills = run.kills;
  save.bossKills = run.bossKills;
  save.roomsVisited = run.roomsVisited;
  save.roomsCleared = run.roomsCleared;
  save.goldEarned = run.goldEarned;
  save.hits = run.hits;
  save.chestsOpened = run.chestsOpened;
  save.shotsFired = run.shotsFired;
  save.shopBuys = run.shopBuys;
  save.shopItems = run.shopItems;
  save.wanted = run.wanted;
  save.shopRobbed = run.shopRobbed;
  save.time = run.time;
  save.pityLeg = run.pityLeg;
  save.pityEpic = run.pityEpic;
  save.pityRare = run.pityRare;
  save.trailLeg = run.trailLeg;
  save.encChance = run.encChance;
  save.contract = run.contract;
  save.bounty = run.bounty;
  save.bountyDone = run.bountyDone;
  save.ritesUsed = run.ritesUsed;
  save.hunterRaids = run.hunterRaids;
  save.services.assign(run.services.begin(), run.services.end());
  save.hp = player.hp;
  save.armor = player.armor;
  save.keys = player.keys;
  save.dynamite = player.dynamite;
  save.gold = player.gold;
  save.cur = player.cur;
  save.utilCharge = player.utilCharge;
  save.goldCounter = player.goldCounter;
  save.hatKills = player.hatKills;
  save.rangerKills = player.rangerKills;
  save.stChristopherUsed = player.medalUsed;
  save.locketUsed = player.locketUsed;
  save.medalBase = player.medalBase;
  save.posseRooms = player.posseRooms;
  save.bargain = player.bargain;
  if (player.utility) save.utility = player.utility->id;
  for (const RelicDef* relic : player.relics) save.relics.push_back(relic->id);
  for (const WeaponInst& gun : player.weapons)
    save.guns.push_back({gun.def->id, gun.mag, gun.ammo, gun.shots, gun.forge});
  return save;
}

void World::Restore(const SaveData& save) {
  run.secretsFound = save.secretsFound;
  run.kills = save.kills;
  run.bossKills = save.bossKills;
  run.roomsVisited = save.roomsVisited;
  run.roomsCleared = save.roomsCleared;
  run.goldEarned = save.goldEarned;
  run.hits = save.hits;
  run.chestsOpened = save.chestsOpened;
  run.shotsFired = save.shotsFired;
  run.shopBuys = save.shopBuys;
  run.shopItems = save.shopItems;
  run.wanted = save.wanted;
  run.shopRobbed = save.shopRobbed;
  run.time = save.time;
  run.pityLeg = save.pityLeg;
  run.pityEpic = save.pityEpic;
  run.pityRare = save.pityRare;
  run.trailLeg = save.trailLeg;
  run.encChance = save.encChance;
  run.contract = save.contract;
  run.bounty = save.bounty;
  run.bountyDone = save.bountyDone;
  run.ritesUsed = save.ritesUsed;
  run.hunterRaids = save.hunterRaids;
  run.services = NameSet(save.services.begin(), save.services.end());
  run.path = save.path;
  run.seen = NameSet(save.seen.begin(), save.seen.end());
  run.found = save.found;
  run.boons.clear();
  for (const int boon : save.boons) run.boons.push_back(StatBoon(boon));

  player.weapons.clear();
  for (const SavedGun& saved : save.guns) {
    WeaponInst& gun = player.Carry(Content::Weapon(saved.id));
    gun.mag = saved.mag;
    gun.ammo = saved.ammo;
    gun.shots = saved.shots;
    gun.forge = saved.forge > 0 ? saved.forge : 1;
  }
  if (player.weapons.empty()) player.Carry(Content::Weapon(player.hero->weapons.front()));
  player.cur = Clamp(save.cur, 0, int(player.weapons.size()) - 1);
  player.relics.clear();
  for (const std::string& id : save.relics) player.relics.push_back(&Content::Relic(id));
  player.utility = save.utility.empty() ? nullptr : &Content::Utility(save.utility);
  player.armor = save.armor;
  player.keys = save.keys;
  player.dynamite = save.dynamite;
  player.gold = save.gold;
  player.utilCharge = save.utilCharge;
  player.goldCounter = save.goldCounter;
  player.hatKills = save.hatKills;
  player.rangerKills = save.rangerKills;
  player.medalUsed = save.stChristopherUsed;
  player.locketUsed = save.locketUsed;
  player.medalBase = save.medalBase;
  player.posseRooms = save.posseRooms;
  player.bargain = save.bargain;
  player.hp = 99;
  Recalc();
  player.hp = Clamp(save.hp, 1, player.maxHp);
}

// The way back through a floor whose boss is dead. A fight is never left, nor a pit while falling into it.
bool World::TravelTo(int roomId) {
  if (!run.bossDead || roomId < 0 || size_t(roomId) >= map->rooms.size() || roomId == curRoom) return false;
  const struct Room& room = map->rooms[size_t(roomId)];
  // Not only the room he is in: a blast may have opened a hidden one beside the fight.
  const bool fight = std::any_of(map->rooms.begin(), map->rooms.end(), [](const auto& r) { return r.locked; });
  if (player.hp <= 0 || player.fallT > 0 || !room.visited || fight) return false;
  if (player.boat) LeaveBoat();
  if (player.cart) LeaveCart();
  boatLeft = nullptr;
  boatRoll = false;
  player.passCart = nullptr;
  Emit(Ev::Travel, player.pos);
  player.pos = Ashore(room.center, 0.35f);
  player.vel = {};
  player.rollT = 0;
  curRoom = roomId;
  Emit(Ev::Travel, player.pos);
  return true;
}

}  // namespace Dravo::Sim
