/*
 * Builds the fixed floor and the world that other tests run on, puts enemies, rocks and weapons
 * into it, and moves it forward. SmallWorld takes its floor from SmallFloor and leaves the player
 * in the cleared start room; the helpers then change that world directly, and Step runs its ticks.
 * Hash boils the state down to one number, so that two runs with the same input can be compared.
 */
#include <cstring>
#include <stdexcept>

#include "Resources.h"
#include "TestFloor.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/progress/Progress.h"
#include "sim/state/Bomb.h"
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
#include "sim/state/TriggerState.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

namespace Dravo::Sim::Test {

namespace {

// A room's floor is its cell less two tiles on each side, 16 by 12, which leaves four tiles of
// wall between neighbours.
constexpr int CellW = 20, CellH = 16;

}  // namespace

// The order of the types must match RoomId, because a room's place in the list is its id, and
// Enter uses that id as an index.
std::unique_ptr<FloorMap> SmallFloor() {
  auto map = std::make_unique<FloorMap>();
  const RoomType types[] = {RoomType::Start, RoomType::Combat, RoomType::Shop, RoomType::Treasure, RoomType::Boss};
  const int n = int(std::size(types));
  map->w = n * CellW;
  map->h = CellH;
  map->gridW = n;
  map->gridH = 1;
  map->tiles.assign(size_t(map->w * map->h), Tile::Wall);
  map->roomOf.assign(map->tiles.size(), -1);
  map->startRoom = StartRoom;
  map->bossRoom = BossRoom;
  for (int i = 0; i < n; ++i) {
    Room& room = map->rooms.emplace_back();
    room.id = i;
    room.type = types[i];
    // The pointer stays good when the map is handed over, since moving a unique_ptr does not move
    // the map itself.
    room.map = map.get();
    room.cells = {{i, 0}};
    room.rect = {i * CellW + 2, 2, CellW - 4, CellH - 4};
    room.cellRect = {i * CellW, 0, CellW, CellH};
    room.center = {float(i * CellW + CellW / 2), float(CellH / 2)};
    room.area = room.rect.w * room.rect.h;
    for (int y = room.rect.y; y < room.rect.y + room.rect.h; ++y) {
      for (int x = room.rect.x; x < room.rect.x + room.rect.w; ++x) {
        map->Set(x, y, Tile::Floor);
        map->roomOf[size_t(map->Key(x, y))] = int16_t(i);
      }
    }
  }
  // A passage cuts through the whole wall: between rooms 0 and 1, wall is 20, and x 18 to 21
  // becomes floor in rows 7 to 9. These tiles belong to no room, so roomOf stays -1 there. The
  // door tiles (20, 7) to (20, 9) are listed in the link and in both rooms.
  for (int i = 0; i + 1 < n; ++i) {
    Link link;
    link.a = i;
    link.b = i + 1;
    link.cellA = {i, 0};
    link.cellB = {i + 1, 0};
    const int wall = (i + 1) * CellW;
    for (int y = 7; y <= 9; ++y) {
      for (int x = wall - 2; x < wall + 2; ++x) map->Set(x, y, Tile::Floor);
      link.tiles.push_back({wall, y});
      map->rooms[size_t(i)].doors.push_back({wall, y});
      map->rooms[size_t(i + 1)].doors.push_back({wall, y});
    }
    map->rooms[size_t(i)].links.push_back(i + 1);
    map->rooms[size_t(i + 1)].links.push_back(i);
    map->links.push_back(link);
  }
  return map;
}

std::unique_ptr<World> SmallWorld(const char* hero, uint64_t seed) {
  if (Content::Weapons.empty()) BuildContent();  // other worlds point into what is there
  World::Start start;
  start.seed = seed;
  start.hero = &Content::Hero(hero);
  start.floor = SmallFloor();
  auto world = std::make_unique<World>(std::move(start));
  world->floorBoss = world->CurBiome().boss;
  world->progress->devMode = true;
  Enter(*world, StartRoom);
  return world;
}

// For an uncleared room all three flags are false and curRoom is -1, so the player stands in a
// room that does not count as entered yet.
void Enter(World& w, RoomId room, bool cleared) {
  Room& r = w.map->rooms[size_t(room)];
  r.visited = r.discovered = r.cleared = cleared;
  w.player.pos = r.center;
  w.curRoom = cleared ? room : -1;
}

// The def must be set first, because radius and health are read from it.
Enemy* AddEnemy(World& w, const char* id, Vec2 pos) {
  Enemy* e = w.Make<Enemy>();
  e->def = &Content::Enemy(id);
  e->pos = pos;
  e->r = e->def->radius;
  e->hp = e->maxHp = float(e->def->hp);
  e->room = w.map->RoomAt(pos);
  e->alerted = true;
  return e;
}

Enemy* AddDummy(World& w, Vec2 pos, float hp) {
  Enemy* e = AddEnemy(w, "bandit", pos);
  e->hp = e->maxHp = hp;
  // The stun is long enough to outlast a test, which is what keeps a dummy in its place.
  e->ails.stun = 1e9f;
  return e;
}

void BeginMove(Enemy& boss, int move) {
  // Assigning a whole new move also resets its clock and whatever else the last one left behind.
  boss.move = {.id = move};
  boss.nextShot = 0;
  boss.telegraph = false;
}

Prop* AddRock(World& w, Vec2 pos, Vec2 half) {
  Prop* rock = w.Make<Prop>();
  rock->kind = PropKind::Rock;
  rock->pos = pos;
  rock->half = half;
  rock->destructible = false;
  return rock;
}

WeaponInst& Arm(Player& p, std::string_view id) {
  p.weapons = {WeaponInst(Content::Weapon(id))};
  // The index must go back to 0, as the old one may lie beyond the new list of one weapon.
  p.cur = 0;
  p.trigger->fireCd = 0;
  p.trigger->reloading = false;
  return p.Weapon();
}

std::vector<SimEvent> Step(World& w, const InputState& input, int ticks) {
  std::vector<SimEvent> all;
  for (int i = 0; i < ticks; ++i) {
    w.Tick(input);
    // Checked after each tick and not once at the end, so the exception comes at the tick that
    // broke the world.
    if (const std::string broken = w.Check(); !broken.empty()) throw std::logic_error(broken);
    all.insert(all.end(), w.events.begin(), w.events.end());
    w.events.clear();
  }
  return all;
}

uint64_t Hash(const World& w) {
  uint64_t hash = FnvBasis;
  const auto mix = [&](auto... values) {
    const auto one = [&](auto value) {
      // Values are mixed byte by byte, so floats must agree to the last bit. Pass plain numbers
      // only: a pointer, or a struct with padding, could differ between equal runs.
      unsigned char bytes[sizeof value];
      std::memcpy(bytes, &value, sizeof value);
      for (const unsigned char byte : bytes) hash = FnvMix(hash, byte);
    };
    (one(values), ...);
  };
  const auto list = [&](const auto& entities, const auto& more) {
    // The size goes in first, so that an entity cannot slip from the end of one list to the start
    // of the next unnoticed.
    mix(entities.size());
    for (const auto* e : entities) {
      mix(e->id, e->pos.x, e->pos.y, e->dead);
      more(*e);
    }
  };
  const Player& p = w.player;
  mix(w.rng.s, w.nextId, w.time, w.curRoom, w.nav->ver, w.terrain->lockedDoors.Keys().size());
  mix(w.run.floor, w.run.kills, w.run.goldEarned, w.run.shotsFired, w.run.timesHurt, w.run.seen.size());
  mix(p.pos.x, p.pos.y, p.vel.x, p.vel.y, p.aim.x, p.aim.y, p.rollT, p.trigger->fireCd, p.trigger->reloadT);
  mix(p.hp, p.maxHp, p.armor, p.gold, p.keys, p.dynamite, p.utilCharge, p.cur, p.relics.size());
  for (const WeaponInst& gun : p.weapons) mix(gun.mag, gun.ammo, gun.shots);
  if (w.dog) mix(w.dog->pos.x, w.dog->pos.y, w.dog->biteT);
  const auto fighter = [&](const Enemy& e) {
    // A boss is told by its move, anybody else by his state. With a move id below 0 the state's
    // timer counts, from 0 up the move's clock.
    mix(e.hp, e.def->boss ? e.move.id : e.state, e.move.id < 0 ? e.stateT : e.move.clock, e.ails.stun, e.aim.x, e.aim.y,
        e.walk.path.size());
  };
  list(w.enemies, fighter);
  list(w.allies, fighter);
  list(w.bullets, [&](const Bullet& b) { mix(b.vel.x, b.vel.y, b.dmg, b.life); });
  list(w.props, [&](const Prop& prop) { mix(prop.hp, prop.burnT); });
  list(w.pickups, [&](const Pickup& k) { mix(k.kind, k.amount, k.price); });
  list(w.chests, [&](const Chest& c) { mix(c.tier, c.opened); });
  list(w.hazards, [&](const Hazard& h) { mix(h.kind, h.t, h.r); });
  list(w.bombs, [&](const Bomb& b) { mix(b.t, b.landed); });
  list(w.npcs, [&](const Npc& n) { mix(n.kind, n.uses); });
  list(w.cavalry, [&](const Trooper& r) { mix(r.life); });
  list(w.bouncers, [&](const Bouncer& b) { mix(b.left, b.vel.x, b.vel.y); });
  return hash;
}

}  // namespace Dravo::Sim::Test
