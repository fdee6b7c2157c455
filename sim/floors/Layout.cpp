/*
 * Draws random room layouts on a coarse grid until one meets all rules. Generate gives each try a
 * new map and generator; Attempt::Run places the start, a chain of fights, the boss, side rooms,
 * specials, a secret room and perhaps a vault, then has the tiles built and checks them. A failed
 * step gives up the whole try, as nothing is taken back. Nearly all choices come from one
 * generator, so moving, adding or dropping a draw changes the floors that seeds give.
 */
#include "sim/floors/Layout.h"

#include <algorithm>
#include <array>
#include <deque>

#include "sim/floors/Carve.h"
#include "sim/floors/Flood.h"

// Which rooms a floor has and where they lie on the grid. Nothing is carved before the layout stands.
namespace Dravo::Sim::FloorGen {

namespace {

// How many whole layouts are tried, and how often Place tries to fit one room.
constexpr int Tries = 200, PlaceTries = 40;
// Stands for a room that could not be placed, for having no parent, and for a free cell in
// `owner`.
constexpr int None = -1;

// Cells of each shape, relative to its origin. The last L does not contain the origin itself.
const std::vector<Int2> Footprints[] = {
    {{0, 0}},
    {{0, 0}, {1, 0}},
    {{0, 0}, {0, 1}},
    {{0, 0}, {1, 0}, {0, 1}, {1, 1}},
    {{0, 0}, {1, 0}, {0, 1}},  // the four L shapes
    {{0, 0}, {1, 0}, {1, 1}},
    {{0, 0}, {0, 1}, {1, 1}},
    {{1, 0}, {0, 1}, {1, 1}},
};
// Indices into Footprints, which must keep its order: the 2x2 block, then the first of the four L
// shapes, which stand last.
constexpr int BigBlock = 3, FirstL = 4;

// How likely a room has each shape, in percent: Rect, Chamfer, Round, Cave.
constexpr std::array<float, 4> ShapeWeights[] = {
    {15, 20, 25, 40},  // Desert
    {45, 40, 15, 0},   // Town
    {0, 10, 40, 50},   // Forest
    {35, 35, 30, 0},   // Plantation
    {45, 50, 5, 0},    // City
    {0, 10, 20, 70},   // Mine
    {0, 20, 20, 60},   // Canyon
    {0, 5, 40, 55},    // Bayou
    {35, 45, 20, 0},   // Fort
};
// The rows are indexed by the number of the biome, so a new biome needs a row at its own place.
static_assert(std::size(ShapeWeights) == BiomeCount);

// One try at a layout. `owner` has the room id for each grid cell, and a room's id is its index in
// map.rooms.
struct Attempt {
  FloorMap& map;
  Rng& rng;
  const int floor;
  const RoomShape bossShape;
  std::array<int, GridW * GridH> owner{};
  int bossDepth = 0;
  std::vector<int> chestRooms;

  Room& RoomById(int id) { return map.rooms[size_t(id)]; }
  static bool InGrid(Int2 c) { return c.x >= 0 && c.y >= 0 && c.x < GridW && c.y < GridH; }
  int& RoomAt(Int2 c) { return owner[size_t(c.x + c.y * GridW)]; }
  // Tests the bounds first, since RoomAt does not.
  bool Free(Int2 c) { return InGrid(c) && RoomAt(c) < 0; }

  int PickFootprint(RoomType type) {
    if (type == RoomType::Boss) return BigBlock;
    if (type != RoomType::Combat) return 0;
    // Big rooms become more likely on later floors. On floor 2, x is 22, so the weights are 46,
    // 14, 14, 11 and 22, and an L comes up in 22 of 107 cases. The last weight stands for all four
    // L shapes, which then share it evenly.
    const float x = (float(floor) * 0.05f + 0.12f) * 100;
    const int pick = rng.Weighted(std::array<float, 5>{46, 14, 14, x / 2, x});
    return pick < FirstL ? pick : FirstL + int(rng.NextU() % 4);
  }

  RoomShape PickShape(RoomType type, int footprint) {
    if (type == RoomType::Boss) return bossShape;
    if (type == RoomType::Secret) return RoomShape(rng.NextU() % 4);
    const RoomShape shape = RoomShape(rng.Weighted(ShapeWeights[int(map.biome)]));
    const bool square = footprint == 0 || footprint == BigBlock;
    // A round room needs a square footprint, one cell or the 2x2 block. Elsewhere it gets cut
    // corners instead.
    return shape == RoomShape::Round && !square ? RoomShape::Chamfer : shape;
  }

  // Makes one random guess. All tests come before the first change, so a guess that fails leaves
  // the map as it was, though its draws are spent.
  int TryPlace(RoomType type, int parent, bool leafOnly) {
    const int footprint = type == RoomType::Secret ? 0 : PickFootprint(type);
    Int2 anchor, cell;
    if (parent != None) {
      anchor = rng.Pick(RoomById(parent).cells);
      cell = anchor + rng.Pick(Neighbours);
    } else {
      // The upper bounds are left out: x is 1 to 6, y is 1 to 5.
      cell.x = rng.RangeInt(1, 7);
      cell.y = rng.RangeInt(1, 6);
    }
    if (!Free(cell)) return None;
    const std::vector<Int2>& shape = Footprints[footprint];
    // Shifts the shape so that a random one of its cells lies on `cell`. With cell (4, 2), the
    // wide shape and offset (1, 0), the origin is (3, 2), and the room covers (3, 2) and (4, 2).
    const Int2 origin = cell - rng.Pick(shape);
    std::vector<Int2> cells;
    for (const Int2 offset : shape) {
      cells.push_back(origin + offset);
      if (!Free(cells.back())) return None;
    }
    // A leaf may touch no room but its parent. Its own cells are not in `owner` yet and so do not
    // count.
    if (leafOnly) {
      for (const Int2 c : cells) {
        for (const Int2 d : Neighbours) {
          if (InGrid(c + d) && RoomAt(c + d) >= 0 && RoomAt(c + d) != parent) return None;
        }
      }
    }
    const int id = int(map.rooms.size());
    Room& room = map.rooms.emplace_back();
    room.id = id;
    room.map = &map;
    room.type = type;
    room.secret = type == RoomType::Secret;
    room.shape = PickShape(type, footprint);
    room.cells = cells;
    for (const Int2 c : cells) RoomAt(c) = id;
    if (parent != None) {
      map.links.push_back({.a = parent, .b = id, .cellA = anchor, .cellB = cell, .sealedShut = room.secret});
      // Sealed rooms get an entry in map.links but none in the rooms' own links. That keeps them
      // out of the ways that Hops follows.
      if (!room.secret) {
        RoomById(parent).links.push_back(id);
        RoomById(id).links.push_back(parent);
      }
    }
    return id;
  }

  // None means that 40 guesses failed, not that there is no space.
  int Place(RoomType type, int parent, bool leafOnly) {
    for (int i = 0; i < PlaceTries; ++i) {
      const int id = TryPlace(type, parent, leafOnly);
      if (id != None) return id;
    }
    return None;
  }

  // The rooms of the list that are at least two nearer to the start than the boss: what is added there does not lie
  // behind him.
  std::vector<int> Shallow(const std::vector<int>& list) {
    // With the boss at depth 6, rooms up to depth 4 stay. The start has depth 0 and bossDepth is
    // at least 2, so a list with the start in it never comes back empty, and callers may pick from
    // it.
    const std::vector<int> depth = Hops(map, map.startRoom);
    std::vector<int> shallow;
    for (const int id : list) {
      if (depth[size_t(id)] <= bossDepth - 2) shallow.push_back(id);
    }
    return shallow;
  }

  // Far from the boss and from each other.
  bool PlaceTreasure(const std::vector<int>& fights) {
    std::vector<int> hosts = Shallow(fights);
    // Twice the distance from the boss plus three times that from each chest. A host 5 from the
    // boss and 2 from a chest gets 16 and beats one at 6 and 1, which gets 15.
    std::vector<int> score = Hops(map, map.bossRoom);
    for (int& s : score) s *= 2;
    for (const int chest : chestRooms) {
      const std::vector<int> hops = Hops(map, chest);
      for (size_t i = 0; i < score.size(); ++i) score[i] += 3 * hops[i];
    }
    const auto better = [&](int a, int b) { return score[size_t(a)] > score[size_t(b)]; };
    if (hosts.size() == 3) {
      // The best first, as below, but equals may change places. Keep it: this order decides which floor a seed gives.
      for (const auto& [a, b] : {std::pair{0, 1}, {0, 2}, {1, 2}}) {
        if (better(hosts[size_t(b)], hosts[size_t(a)])) std::swap(hosts[size_t(a)], hosts[size_t(b)]);
      }
    } else {
      std::stable_sort(hosts.begin(), hosts.end(), better);
    }
    for (const int host : hosts) {
      for (int i = 0; i < 3; ++i) {
        const int id = Place(RoomType::Treasure, host, /*leafOnly=*/true);
        if (id == None) continue;
        chestRooms.push_back(id);
        return true;
      }
    }
    return false;
  }

  bool PlaceSpecial(RoomType type, const std::vector<int>& fights) {
    // If no host near the top of that order has space, a treasure room is placed like any other
    // special.
    if (type == RoomType::Treasure && PlaceTreasure(fights)) return true;
    for (int i = 0; i < 12; ++i) {
      if (Place(type, rng.Pick(Shallow(fights)), /*leafOnly=*/true) != None) return true;
    }
    return false;
  }

  std::vector<int> SecretHosts() {
    std::vector<int> hosts;
    for (const Room& room : map.rooms) {
      if (room.type != RoomType::Start && room.type != RoomType::Boss && !room.secret) hosts.push_back(room.id);
    }
    return Shallow(hosts);
  }

  // The demands drop step by step: first a leaf beside a random host, then one that may touch
  // other rooms, at last any free cell beside the start.
  bool PlaceSecret() {
    std::vector<int> hosts = SecretHosts();
    if (hosts.empty()) hosts.push_back(map.startRoom);
    for (int i = 0; i < 30; ++i) {
      if (Place(RoomType::Secret, rng.Pick(hosts), i < 15) != None) return true;
    }
    for (int i = 0; i < 10; ++i) {
      if (Place(RoomType::Secret, map.startRoom, /*leafOnly=*/false) != None) return true;
    }
    return false;
  }

  // The vault lies two cells from a room, behind a wall of its own. Some floors have none. It has a generator of its
  // own, which needs no seed: the rooms differ by it already.
  void PlaceVault() {
    const int mixed = floor * 104729 + int(map.rooms.size()) * 7919 + int(map.biome) * 31 + 12345;
    Rng own{uint64_t(int64_t(mixed))};
    std::vector<int> hosts = SecretHosts();
    // Shuffled by its own generator, so placing the vault takes no draw from rng.
    own.Shuffle(hosts);
    for (const int host : hosts) {
      for (const Int2 cell : RoomById(host).cells) {
        for (const Int2 d : Neighbours) {
          if (!Free(cell + d) || !Free(cell + d + d)) continue;
          const int id = int(map.rooms.size());
          Room& vault = map.rooms.emplace_back();
          vault.id = id;
          vault.map = &map;
          vault.type = RoomType::Secret;
          vault.shape = RoomShape::Round;
          vault.secret = vault.vault = true;
          vault.cells = {cell + d + d};
          // The cell between is claimed for the vault as well, but is not among its cells.
          RoomAt(cell + d) = RoomAt(cell + d + d) = id;
          map.links.push_back(
              {.a = host, .b = id, .cellA = cell, .cellB = cell + d + d, .sealedShut = true, .vault = true});
          return;
        }
      }
    }
  }

  void DrawEncounters() {
    for (Room& room : map.rooms) {
      if (room.type != RoomType::Encounter) continue;
      std::vector<Encounter> left;
      for (int i = int(Encounter::Camp); i < int(Encounter::Count); ++i) left.push_back(Encounter(i));
      // Drops what other rooms have been given already, so two encounter rooms on a floor differ.
      for (const Room& other : map.rooms) std::erase(left, other.encounter);
      room.encounter = rng.Pick(left);
    }
  }

  bool BossIsFarthest() {
    const std::vector<int> hops = Hops(map, map.startRoom);
    return std::all_of(map.rooms.begin(), map.rooms.end(), [&](const Room& room) {
      // A tie counts as failure. Secret rooms are left out, since Hops gives them 99.
      return room.id == map.bossRoom || room.secret || hops[size_t(room.id)] < hops[size_t(map.bossRoom)];
    });
  }

  // Every room can be walked to, but for those behind cracked walls.
  bool Connected() {
    const Flood flood({0, 0, map.w, map.h}, CellOf(RoomById(map.startRoom).center),
                      [&](Int2 t) { return map.Get(t.x, t.y) == Tile::Floor; });
    return std::all_of(map.rooms.begin(), map.rooms.end(), [&](const Room& room) {
      // Works both ways: an open room that cannot be reached fails the try, and so does a secret
      // room that can.
      return map.Get(room.center) == Tile::Floor && flood.Reaches(CellOf(room.center)) == !room.secret;
    });
  }

  bool Run(const FloorRequest& request) {
    // The array starts with zeros, which would mean that room 0 owns every cell.
    owner.fill(None);
    std::vector<RoomType> specials{RoomType::Treasure, RoomType::Treasure, RoomType::Shop};
    if (request.encounter) specials.push_back(RoomType::Encounter);
    if (request.extraShop) specials.push_back(RoomType::Shop);
    if (request.extraEncounter) specials.push_back(RoomType::Encounter);
    // More specials mean fewer fights. On floor 3 with four specials n is 10: six rooms form the
    // chain to the boss, and four branch off it.
    const int n = std::max(1, 2 * floor + 8 - int(specials.size()));
    const int main = std::max(1, RoundEven(float(n) * 0.6f));

    map.startRoom = Place(RoomType::Start, None, /*leafOnly=*/false);
    if (map.startRoom == None) return false;
    std::vector<int> fights{map.startRoom};
    for (int i = 0; i < main; ++i) {
      const int id = Place(RoomType::Combat, fights.back(), /*leafOnly=*/false);
      if (id == None) return false;
      fights.push_back(id);
    }
    map.bossRoom = Place(RoomType::Boss, fights.back(), /*leafOnly=*/true);
    if (map.bossRoom == None) return false;
    // The start has depth 0 and the boss follows the last fight, so his depth equals the number of
    // rooms before him. Rooms added to `fights` later would make this wrong.
    bossDepth = int(fights.size());  // so far the rooms are one chain
    for (int i = 0; i < n - main; ++i) {
      const int id = Place(RoomType::Combat, rng.Pick(Shallow(fights)), false);
      if (id == None) return false;
      fights.push_back(id);
    }

    rng.Shuffle(specials);
    // Treasure comes last, so that its scores already see the other specials. The rest keep their
    // shuffled order.
    std::stable_partition(specials.begin(), specials.end(), [](RoomType t) { return t != RoomType::Treasure; });
    for (const RoomType special : specials) {
      if (!PlaceSpecial(special, fights)) return false;
    }
    if (!PlaceSecret()) return false;
    PlaceVault();
    if (!BossIsFarthest()) return false;
    // Connected reads tiles and so has to come after this. The encounters are drawn after it from
    // the same generator.
    Build(map, rng);
    DrawEncounters();
    return Connected();
  }
};

}  // namespace

// Breadth-first search over open links. 99 means not visited, and stays for rooms that cannot be
// reached, such as sealed ones.
std::vector<int> Hops(const FloorMap& map, int from) {
  std::vector<int> hops(map.rooms.size(), 99);
  std::deque<int> open{from};
  hops[size_t(from)] = 0;
  while (!open.empty()) {
    const int id = open.front();
    open.pop_front();
    for (const int next : map.rooms[size_t(id)].links) {
      if (hops[size_t(next)] != 99) continue;
      hops[size_t(next)] = hops[size_t(id)] + 1;
      open.push_back(next);
    }
  }
  return hops;
}

std::unique_ptr<FloorMap> Generate(const FloorRequest& request) {
  for (int t = 0; t < Tries; ++t) {
    auto map = std::make_unique<FloorMap>();
    map->w = GridW * CellW;
    map->h = GridH * CellH;
    map->gridW = GridW;
    map->gridH = GridH;
    map->biome = request.biome;
    // The number of the try goes into the seed, so each try differs while the same request still
    // gives the same floor.
    Rng rng(request.seed ^ (uint64_t(request.biome) * 0x9E3779B1u) ^
            (uint64_t(int64_t(request.floor + 1)) * 0xA24BAED4963EE407u) ^ (uint64_t(t) * 7919u));
    Attempt attempt{*map, rng, request.floor, request.bossShape};
    if (attempt.Run(request)) return map;
  }
  // Thrown after 200 failed tries, so a caller never gets a null map.
  throw Failed();
}

}  // namespace Dravo::Sim::FloorGen
