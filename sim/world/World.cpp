/*
 * Builds a world, saves and restores its run, and owns its entities. The public constructor hands
 * over to the private one, which ends in one of three ways: a restored save, a floor that was
 * passed in, or a new run on floor 0. Make takes entities from one pool per type and lists them,
 * Sweep takes the dead off a list, and LeaveFloor empties the pools, which ends every pointer into
 * them. The other functions turn words into events for the shell, or move the player to another
 * room.
 */
#include "sim/world/World.h"

#include <algorithm>
#include <charconv>
#include <tuple>
#include <type_traits>

#include "sim/base/Pool.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Voss.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Rails.h"
#include "sim/floors/Setup.h"
#include "sim/player/Recalc.h"
#include "sim/player/Relics.h"
#include "sim/player/Walking.h"
#include "sim/progress/Progress.h"
#include "sim/state/Bomb.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/Track.h"
#include "sim/town/Services.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Robbery.h"
#include "sim/trail/Rooms.h"
#include "sim/trail/Tutorial.h"
#include "sim/world/Navigation.h"
#include "sim/world/SaveData.h"

namespace Dravo::Sim {

// === What lives in the world

struct World::Pools {
  // Looked up by type, so no type may stand here twice. A new kind of entity needs a place here,
  // one in ListOf and its own instantiations below.
  std::tuple<Pool<Enemy>, Pool<Ally>, Pool<Bullet>, Pool<Prop>, Pool<Pickup>, Pool<Chest>, Pool<Hazard>, Pool<Bomb>,
             Pool<Npc>, Pool<Trooper>, Pool<Bouncer>>
      all;
};

// No rule keeps a pointer to these from one tick to the next, so their places are filled again.
template <class T>
static constexpr bool Reused = std::is_same_v<T, Bullet> || std::is_same_v<T, Hazard> || std::is_same_v<T, Bomb>;

template <class T>
static Refs<T>& ListOf(World& w) {
  // The tuple is temporary, but it holds references, so what is returned is the world's own list.
  return std::get<Refs<T>&>(std::tie(w.enemies, w.allies, w.bullets, w.props, w.pickups, w.chests, w.hazards, w.bombs,
                                     w.npcs, w.cavalry, w.bouncers));
}

template <class T>
T* World::Make() {
  Pool<T>& pool = std::get<Pool<T>>(pools->all);
  T* item = Reused<T> ? pool.NewOrRecycled() : pool.New();
  // One counter serves all types as well as the player and the dog, so an id names one entity
  // across all lists. LeaveFloor does not set it back.
  item->id = nextId++;
  ListOf<T>(*this).push_back(item);
  return item;
}

template <class T>
void World::Sweep(Refs<T>& list) {
  Pool<T>& pool = std::get<Pool<T>>(pools->all);
  std::erase_if(list.All(), [&pool](T* item) {
    if (item->dead && Reused<T>) pool.Recycle(item);
    return item->dead;
  });
}

// The templates are defined only in this file, so others can link just to what is listed here.
// Chest and Npc have no Sweep: a call for them would fail to link.
template Enemy* World::Make();
template Ally* World::Make();
template Bullet* World::Make();
template Prop* World::Make();
template Pickup* World::Make();
template Chest* World::Make();
template Hazard* World::Make();
template Bomb* World::Make();
template Npc* World::Make();
template Trooper* World::Make();
template Bouncer* World::Make();
template void World::Sweep(Refs<Enemy>&);
template void World::Sweep(Refs<Ally>&);
template void World::Sweep(Refs<Bullet>&);
template void World::Sweep(Refs<Prop>&);
template void World::Sweep(Refs<Pickup>&);
template void World::Sweep(Refs<Hazard>&);
template void World::Sweep(Refs<Bomb>&);
template void World::Sweep(Refs<Trooper>&);
template void World::Sweep(Refs<Bouncer>&);

// The map is not made here; until SetMap supplies one, code that reads it has nothing to read.
Floor::Floor()
    : terrain(std::make_unique<Terrain>()),
      tut(std::make_unique<Tutorial>()),
      duel(std::make_unique<Duel>()),
      bossDangers(std::make_unique<BossDangers>()),
      boatTrip(std::make_unique<BoatTrip>()),
      relicState(std::make_unique<RelicState>()),
      robbery(std::make_unique<Robbery>()) {}
// Stands here because a unique_ptr must know the whole type to delete it, and the headers above
// provide that.
Floor::~Floor() = default;
Floor& Floor::operator=(Floor&&) = default;

// Everything that stands on the old floor goes, and everything that points at it.
void World::LeaveFloor() {
  // Assigns only the base part, so the run, the events and the id counter go on. The same holds
  // for the player below, who keeps what is not in PlayerOnFloor.
  static_cast<Floor&>(*this) = Floor{};
  static_cast<PlayerOnFloor&>(player) = PlayerOnFloor{};
  if (dog) dog->target = nullptr;
  // Comes last: until the lines above have run, the old floor, the player and the dog may still
  // point into the pools.
  std::apply([](auto&... pool) { (pool.Clear(), ...); }, pools->all);
}

void World::Emit(SimEvent event) {
  events.push_back(std::move(event));
}

// The words are copied into the event, so the caller may pass text that does not outlive the call.
void World::TellRider(std::string_view words, uint32_t color, float seconds) {
  Emit(TextEvent{player.id, player.pos, seconds, std::string(words), color});
}
void World::Tell(const Enemy& who, std::string_view words, uint32_t color, float seconds) {
  constexpr float overTorso = 0.8f;  // for one who has just died; the screen puts words over the heads of the living
  Emit(TextEvent{who.id, Torso(who) + Vec2{0, overTorso}, seconds, std::string(words), color});
}
void World::Say(const Enemy& who, std::string_view words, uint32_t color, float seconds) {
  Emit(TextEvent{who.id, who.pos, seconds, std::string(words), color, /*said=*/true});
}
void World::Talk(const Ent& who, std::string_view name, std::string_view line) {
  // Name and line travel as one text, such as "Cook|Hello", for the reader to split at the bar.
  Emit(TalkEvent{who.id, who.pos, std::string(name) + "|" + std::string(line)});
}
void World::TellAt(Vec2 place, std::string_view words, uint32_t color, float seconds) {
  // Id 0 means nobody, as the counter starts at 1.
  Emit(TextEvent{0, place, seconds, std::string(words), color});
}
void World::TellOver(const Ent& who, float height, std::string_view words, uint32_t color, float seconds) {
  Emit(TextEvent{who.id, who.pos + Vec2{0, height}, seconds, std::string(words), color});
}

// === Construction

World::World(Start start) : World(std::move(start), nullptr) {}
World::~World() = default;

World::World(Start start, const SaveData* save)
    : WorldState(start.seed, start.progress, start.visit),
      run(*itsRun),
      player(*itsPlayer),
      floorSave(std::make_unique<SaveData>()),
      nav(std::make_unique<Nav>()),
      pools(std::make_unique<Pools>()) {
  // Without a player's progress the world makes one and owns it, so the pointer is set from here
  // on.
  if (!progress) {
    ownProgress = std::make_unique<Progress>();
    progress = ownProgress.get();
  }
  run.difficulty = Clamp(start.difficulty, Easy, Hard);
  MakeKit(start);
  run.tutorial = start.tutorial;
  run.town = start.town;
  // MakeKit has already run, and Restore relies on it: it takes the hero's first weapon if the
  // save lists none.
  if (save) {
    Restore(*save);
    NewFloor(*this, save->floor, save->biomeKey);
    return;
  }
  // A floor that was passed in skips NewFloor, so the chance and the player's place are set by
  // hand.
  if (start.floor) {
    SetMap(std::move(start.floor));
    rng = Rng(start.seed);
    player.pos = map->rooms[size_t(map->startRoom)].center;
    return;
  }
  if (!run.town) ApplyTown(*this);
  NewFloor(*this, 0);
}

void World::MakeKit(const Start& start) {
  // The first id given, so the player is 1 and a dog, if the hero has one, is 2.
  player.id = nextId++;
  player.hero = start.hero ? start.hero : &Content::Heroes.front();
  const HeroDef& hero = *player.hero;
  // Clamps the choice to the options there are: of three, 5 picks the last and -1 the first. An
  // empty list has no valid index, so each use below first asks whether there are options.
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
    dog->id = nextId++;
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
    // Adds to the hero's own gold, which must therefore be set before this loop.
    player.gold += relic->Alone().rideGold;
    run.seen.insert(relic->id);
  }
  for (const WeaponInst& gun : player.weapons) run.seen.insert(gun.def->id);
  if (player.utility) run.seen.insert(player.utility->id);
  // All gear must be in place before this, and health is filled only afterwards, to the maximum
  // that then holds.
  Recalc(*this);
  player.hp = player.maxHp;
}

void World::SetMap(std::unique_ptr<FloorMap> floor) {
  map = std::move(floor);
  // These sets hold one entry per tile, 1200 for a map of 40 by 30, so they must be sized anew
  // with each map.
  const size_t tiles = size_t(map->w) * size_t(map->h);
  Terrain& t = *terrain;
  for (TileSet* set : {&t.lockedDoors, &t.pits}) set->Resize(tiles);
  t.water.Resize(tiles);
  t.propGrid.Resize(map->w, map->h);
}

std::unique_ptr<World> World::Load(const SaveData& save, Progress* progress) {
  save.Check();
  Start start;
  // If the text holds no number, from_chars leaves the default seed of 1 as it is.
  std::from_chars(save.seed.data(), save.seed.data() + save.seed.size(), start.seed);
  start.hero = &Content::Hero(save.hero);
  start.difficulty = save.difficulty;
  start.progress = progress;
  // make_unique cannot reach the private constructor, hence the plain new.
  return std::unique_ptr<World>(new World(std::move(start), &save));
}

SaveData World::MakeSave() const {
  // Hero, relics, guns and utility are stored by id, since a pointer into Content means nothing to
  // the next process.
  SaveData save{run, player, *player.buffs, std::to_string(run.seed), player.hero->id};
  if (player.utility) save.utility = player.utility->id;
  for (const RelicDef* relic : player.relics) save.relics.push_back(relic->id);
  for (const WeaponInst& gun : player.weapons)
    save.guns.push_back({gun.def->id, gun.mag, gun.ammo, gun.shots, gun.forge});
  return save;
}

void World::Restore(const SaveData& save) {
  run = save;
  run.difficulty = Clamp(save.difficulty, Easy, Hard);
  // An enemy that Content does not know cannot be hunted, so such a bounty is dropped.
  if (!Content::FindEnemy(run.bounty)) run.bounty.clear();
  player = save;
  *player.buffs = save;

  // Removes the starting weapons from MakeKit, which would otherwise be carried beside the saved
  // ones.
  player.weapons.clear();
  for (const SavedGun& saved : save.guns) {
    WeaponInst& gun = player.Carry(Content::Weapon(saved.id));
    gun.mag = saved.mag;
    gun.ammo = saved.ammo;
    gun.shots = saved.shots;
    gun.forge = saved.forge > 0 ? saved.forge : 1;
  }
  // At least one weapon is needed for the clamp below: with none, its upper bound would be -1.
  if (player.weapons.empty()) player.Carry(Content::Weapon(player.hero->weapons.front()));
  player.cur = Clamp(save.cur, 0, int(player.weapons.size()) - 1);
  player.relics.clear();
  for (const std::string& id : save.relics) player.relics.push_back(&Content::Relic(id));
  player.utility = save.utility.empty() ? nullptr : &Content::Utility(save.utility);
  Recalc(*this);
  // Waits for Recalc, because the saved gear decides the maximum. The lower bound of 1 keeps a
  // loaded player alive.
  player.hp = Clamp(save.hp, 1, player.maxHp);
}

// The way back through a floor whose boss is dead. A fight is never left, nor a pit while falling into it.
bool World::TravelTo(int roomId) {
  if (!run.bossDead || roomId < 0 || size_t(roomId) >= map->rooms.size() || roomId == curRoom) return false;
  const Room& room = map->rooms[size_t(roomId)];
  // Any room, not only his own: through a wall that a blast opened he may have left the fight for a hidden room.
  const bool fight = std::any_of(map->rooms.begin(), map->rooms.end(), [](const auto& r) { return r.fighting; });
  if (player.hp <= 0 || player.fallT > 0 || !room.visited || fight) return false;
  // Boat and cart are left before he is moved, so that neither still holds him in the new room.
  if (player.boat) LeaveBoat(*this);
  if (player.cart) LeaveCart(*this);
  boatTrip->rollingAshore = false;
  player.leftCart = nullptr;
  // Sent twice, once from where he leaves and once from where he arrives, so the position must
  // change in between.
  Emit(TravelEvent{player.pos});
  player.pos = ClosestWalkable(*this, room.center);
  player.vel = {};
  // A roll or pull begun in the old room would otherwise carry on in the new one.
  player.rollT = player.pullT = 0;
  curRoom = roomId;
  Emit(TravelEvent{player.pos});
  return true;
}

}  // namespace Dravo::Sim
