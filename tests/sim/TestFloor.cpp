#include "TestFloor.h"

#include <cstring>

#include "Resources.h"

namespace Dravo::Sim::Test {

static constexpr int CellW = 20, CellH = 16;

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
  map->start = StartRoom;
  map->boss = BossRoom;
  for (int i = 0; i < n; ++i) {
    Room& room = map->rooms.emplace_back();
    room.id = i;
    room.type = types[i];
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
  BuildContent();
  Content::DevMode = true;
  World::Start start;
  start.seed = seed;
  start.hero = &Content::Hero(hero);
  start.floor = SmallFloor();
  auto world = std::make_unique<World>(std::move(start));
  Enter(*world, StartRoom);
  return world;
}

void Enter(World& w, RoomId room, bool cleared) {
  Room& r = w.map->rooms[size_t(room)];
  r.visited = r.discovered = r.cleared = cleared;
  w.player.pos = r.center;
  w.curRoom = cleared ? room : -1;
}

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
  e->stun = 1e9f;
  return e;
}

std::vector<SimEvent> Step(World& w, const InputState& input, int ticks) {
  std::vector<SimEvent> all;
  for (int i = 0; i < ticks; ++i) {
    w.introWait = false;
    w.Tick(input);
    all.insert(all.end(), w.events.begin(), w.events.end());
    w.events.clear();
  }
  return all;
}

int Count(const std::vector<SimEvent>& events, Ev type) {
  int n = 0;
  for (const SimEvent& event : events) n += event.type == type;
  return n;
}
const SimEvent* Find(const std::vector<SimEvent>& events, Ev type) {
  for (const SimEvent& event : events) {
    if (event.type == type) return &event;
  }
  return nullptr;
}

uint64_t Hash(const World& w) {
  uint64_t hash = 14695981039346656037u;
  const auto mix = [&](auto value) {
    unsigned char bytes[sizeof value];
    std::memcpy(bytes, &value, sizeof value);
    for (const unsigned char byte : bytes) hash = (hash ^ byte) * 1099511628211u;
  };
  const auto place = [&](const auto& list) {
    mix(list.size());
    for (const auto* e : list) {
      mix(e->id);
      mix(e->pos.x);
      mix(e->pos.y);
    }
  };
  mix(w.rng.s);
  mix(w.nextId);
  mix(w.time);
  mix(w.curRoom);
  mix(w.player.pos.x);
  mix(w.player.pos.y);
  mix(w.player.hp);
  mix(w.player.gold);
  mix(w.player.W().mag);
  place(w.enemies);
  for (const Enemy* e : w.enemies) {
    mix(e->hp);
    mix(e->state);
    mix(e->t);
  }
  place(w.allies);
  place(w.bullets);
  place(w.props);
  place(w.pickups);
  place(w.hazards);
  place(w.bombs);
  place(w.npcs);
  return hash;
}

}  // namespace Dravo::Sim::Test
