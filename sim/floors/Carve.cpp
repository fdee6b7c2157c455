/*
 * Turns rooms and links given in cells into the floor's tiles. Build clears the map, has a Carver
 * cut each room, digs the links between them, and then puts walls around whatever is floor. The
 * doors of sealed links come last, as cracked tiles over those walls. A Carver works on masks and
 * touches the map only in its final step, when it also fills in the room's area, rectangles and
 * centre. Nearly all shapes draw from the shared Rng, so the order of rooms and of draws decides
 * what a seed yields.
 */
#include "sim/floors/Carve.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/floors/Flood.h"
#include "sim/floors/Layout.h"

// From a list of rooms and links to tiles.
namespace Dravo::Sim::FloorGen {

namespace {

// One byte per tile of the map. Reading outside the map gives false and writing there does
// nothing, so callers can ask for neighbours at the edge without checks. It refers to the map,
// which has to outlive it.
struct Mask {
  explicit Mask(const FloorMap& floor) : map(floor), on(size_t(floor.w) * size_t(floor.h), 0) {}
  bool Has(Int2 t) const { return map.Inside(t.x, t.y) && on[size_t(map.Key(t.x, t.y))]; }
  void Set(Int2 t, bool value) {
    if (map.Inside(t.x, t.y)) on[size_t(map.Key(t.x, t.y))] = value;
  }
  const FloorMap& map;
  std::vector<uint8_t> on;
};

// How far a room keeps from the edge of its cells.
Int2 Insets(const Room& room, Rng& rng) {
  // Gives a number from 0 to n - 1, so a secret room's x inset is 5 to 7 and its y inset 4 or 5.
  const auto of = [&](uint64_t n) { return int(rng.NextU() % n); };
  Int2 inset;
  if (room.type == RoomType::Boss) {
    inset = {7, 6};
  } else if (room.secret) {
    inset.x = 5 + of(3);
    inset.y = 4 + of(2);
  } else if (room.type == RoomType::Combat) {
    inset.x = 2 + of(2);
    inset.y = 2 + of(2);
  } else {
    inset = {3 + of(2), 3};
  }
  // After the draws above: seeds depend on them.
  if (room.insetX >= 0) inset = {room.insetX, room.insetY};
  // Stands last so that a shop keeps this inset even if the room brings its own.
  if (room.type == RoomType::Shop) inset = {2, 1};
  return inset;
}

// Cuts a single room. base is its cells less the insets, keep the tiles that no shape may take,
// and shaped what is left in the end. The bounds minX to maxY are inclusive and cover the base.
struct Carver {
  FloorMap& map;
  Room& room;
  Rng& rng;
  Mask base, keep, shaped;
  std::vector<Int2> tiles;  // of the base, in the order in which they came
  int minX = 0, maxX = 0, minY = 0, maxY = 0;

  Carver(FloorMap& floor, Room& itsRoom, Rng& draws)
      : map(floor), room(itsRoom), rng(draws), base(floor), keep(floor), shaped(floor) {}

  void LayBase() {
    const Int2 inset = Insets(room, rng);
    for (const Int2 cell : room.cells) {
      // Next to another cell of the same room the base runs on past the border by the inset,
      // exactly to where that cell's part begins. With an inset of 3 one part ends at CellW + 2
      // and the next starts at CellW + 3, so no seam is left.
      const bool right = Has(room.cells, cell + Int2{1, 0}), up = Has(room.cells, cell + Int2{0, 1});
      const int y1 = cell.y * CellH + CellH + (up ? inset.y : -inset.y);
      const int x1 = cell.x * CellW + CellW + (right ? inset.x : -inset.x);
      for (int y = cell.y * CellH + inset.y; y < y1; ++y) {
        for (int x = cell.x * CellW + inset.x; x < x1; ++x) {
          // tiles must hold each tile once: Write counts the area from it, and MakeCave draws per
          // entry.
          if (base.Has({x, y})) continue;
          base.Set({x, y}, true);
          tiles.push_back({x, y});
        }
      }
    }
    // Needs at least one tile, so a room must have a cell and insets that leave some of it.
    minX = maxX = tiles.front().x;
    minY = maxY = tiles.front().y;
    for (const Int2 t : tiles) {
      minX = std::min(minX, t.x);
      maxX = std::max(maxX, t.x);
      minY = std::min(minY, t.y);
      maxY = std::max(maxY, t.y);
    }
  }

  // True if the next cell belongs to this room or a link leads there, whichever end the link names
  // first. A vault may lie two cells away, hence the second test.
  bool Joined(Int2 cell, Int2 d) const {
    if (Has(room.cells, cell + d)) return true;
    return std::any_of(map.links.begin(), map.links.end(), [&](const Link& link) {
      const auto joins = [&](Int2 other) {
        return (link.cellA == cell && link.cellB == other) || (link.cellB == cell && link.cellA == other);
      };
      return joins(cell + d) || (link.vault && joins(cell + d + d));
    });
  }

  // The middle and the ways to the doors stay open whatever the shape removes.
  void KeepWays() {
    for (const Int2 cell : room.cells) {
      const Int2 c = FloorMap::MiddleOfCell(cell);
      for (int j = -1; j <= 1; ++j) {
        for (int i = -1; i <= 1; ++i) keep.Set(c + Int2{i, j}, true);
      }
      for (const Int2 d : Neighbours) {
        if (!Joined(cell, d)) continue;
        const Int2 across{d.y, d.x};
        // Three tiles wide, from the middle of the cell to its border. CarveLink digs along the
        // same line, so the two meet.
        for (int i = 0; i <= (d.x != 0 ? CellW / 2 : CellH / 2); ++i) {
          for (int j = -1; j <= 1; ++j) {
            keep.Set({c.x + i * d.x + j * across.x, c.y + i * d.y + j * across.y}, true);
          }
        }
      }
    }
  }

  // Steps along x plus steps along y to the nearest corner of the bounds. CutCorners(2) thus takes
  // 3 tiles from a full corner, and CutCorners(4) takes 10.
  int CornerDistance(Int2 t) const {
    const int left = t.x - minX, right = maxX - t.x, low = t.y - minY, high = maxY - t.y;
    return std::min(left, right) + std::min(low, high);
  }
  void CutCorners(int k) {
    for (const Int2 t : tiles) {
      if (CornerDistance(t) < k) shaped.Set(t, false);
    }
  }
  void MakeRound() {
    const float mx = float(minX + maxX + 1) / 2, my = float(minY + maxY + 1) / 2;
    // The radii get 0.35 extra, so the ellipse reaches slightly past the bounds. In a base of 10
    // by 10 they are 5.35: the corner tile scores about 1.41 and goes, while one in the middle of
    // a side scores about 0.72 and stays.
    const float ax = float(maxX - minX + 1) / 2 + 0.35f, ay = float(maxY - minY + 1) / 2 + 0.35f;
    for (const Int2 t : tiles) {
      const float dx = (float(t.x) + 0.5f - mx) / ax, dy = (float(t.y) + 0.5f - my) / ay;
      if (dx * dx + dy * dy > 1) shaped.Set(t, false);
    }
  }
  void MakeCave() {
    const auto edge = [&](Int2 t, int steps) {
      return std::any_of(std::begin(Neighbours), std::end(Neighbours), [&](Int2 d) {
        return !base.Has({t.x + steps * d.x, t.y + steps * d.y});
      });
    };
    // Gnaws at the two outermost rings, the outer one harder. The rings are measured on base, so
    // tiles already removed don't draw the damage further inward.
    for (const Int2 t : tiles) {
      const bool outer = edge(t, 1);
      if (!outer && !edge(t, 2)) continue;
      if (rng.Float() < (outer ? 0.5f : 0.22f)) shaped.Set(t, false);
    }
    // Smooths the edge: a tile is floor if at least 5 of the 9 around and including it were. On a
    // straight edge that count is 6 and the tile stays; in a square corner it is 4 and the tile
    // goes. Reading from a copy keeps the result independent of the order of tiles, and holes can
    // close again.
    for (int pass = 0; pass < 2; ++pass) {
      const Mask before = shaped;
      for (const Int2 t : tiles) {
        int around = 0;
        for (int j = -1; j <= 1; ++j) {
          for (int i = -1; i <= 1; ++i) around += before.Has(t + Int2{i, j});
        }
        shaped.Set(t, around >= 5);
      }
    }
    CutCorners(2);
  }

  void Shape() {
    for (const Int2 t : tiles) shaped.Set(t, true);
    // Shops stay rectangular whatever shape the room names.
    if (room.type == RoomType::Shop) return;
    switch (room.shape) {
      case RoomShape::Rect:
        break;
      case RoomShape::Chamfer:
        CutCorners(2 + int(rng.NextU() % 3));
        break;
      case RoomShape::Round:
        MakeRound();
        break;
      case RoomShape::Cave:
        MakeCave();
        break;
    }
  }

  // Removes floor one tile wide: each tile outside keep needs a neighbour along x and another
  // along y. Taking some away can expose others, so it repeats until a round finds none. It must
  // end, as every other round removes at least one tile.
  void DropSpurs() {
    for (;;) {
      std::vector<Int2> thin;
      for (const Int2 t : tiles) {
        if (!shaped.Has(t) || keep.Has(t)) continue;
        const bool across = shaped.Has(t + Int2{1, 0}) || shaped.Has(t - Int2{1, 0});
        const bool along = shaped.Has(t + Int2{0, 1}) || shaped.Has(t - Int2{0, 1});
        if (!across || !along) thin.push_back(t);
      }
      if (thin.empty()) return;
      for (const Int2 t : thin) shaped.Set(t, false);
    }
  }

  // The base of an L-shaped room also covers its inner corner, which may be another room's cell.
  void LeaveOthersTheirCells() {
    for (const Room& other : map.rooms) {
      if (other.id == room.id) continue;
      for (const Int2 cell : other.cells) {
        for (const Int2 t : tiles) {
          if (t.x / CellW == cell.x && t.y / CellH == cell.y) shaped.Set(t, false);
        }
      }
    }
  }

  // rect runs from the lowest tile to one past the highest: tiles 3 to 8 give x = 3, w = 6 and a
  // centre at 6.
  void Write() {
    room.area = 0;
    int x0 = map.w, y0 = map.h, x1 = 0, y1 = 0;
    for (const Int2 t : tiles) {
      if (!shaped.Has(t)) continue;
      map.Set(t.x, t.y, Tile::Floor);
      map.roomOf[size_t(map.Key(t.x, t.y))] = int16_t(room.id);
      ++room.area;
      x0 = std::min(x0, t.x);
      x1 = std::max(x1, t.x + 1);
      y0 = std::min(y0, t.y);
      y1 = std::max(y1, t.y + 1);
    }
    room.rect = {x0, y0, x1 - x0, y1 - y0};
    Int2 lo = room.cells.front(), hi = lo;
    for (const Int2 cell : room.cells) {
      lo = {std::min(lo.x, cell.x), std::min(lo.y, cell.y)};
      hi = {std::max(hi.x, cell.x), std::max(hi.y, cell.y)};
    }
    room.cellRect = {lo.x * CellW, lo.y * CellH, (hi.x - lo.x + 1) * CellW, (hi.y - lo.y + 1) * CellH};
    room.center = {float(x0) + float(room.rect.w) / 2, float(y0) + float(room.rect.h) / 2};
    // The middle of the rectangle may lie off the floor, as in an L. The first cell's middle is
    // used then, because KeepWays holds it open.
    if (room.cells.size() == 3 || !shaped.Has(CellOf(room.center))) {
      const Int2 c = FloorMap::MiddleOfCell(room.cells.front());
      room.center = {float(c.x), float(c.y)};
    }
  }

  // The kept ways go back in after shaping and before DropSpurs, which spares them. Giving other
  // rooms their cells comes last, so nothing can claim those tiles again.
  void Carve() {
    LayBase();
    KeepWays();
    Shape();
    for (const Int2 t : tiles) {
      if (keep.Has(t)) shaped.Set(t, true);
    }
    DropSpurs();
    LeaveOthersTheirCells();
    Write();
  }
};

// The cells must differ and lie in a straight line, since n divides the way between them. The
// strip runs from middle to middle, three tiles wide, and fills only Void, so rooms keep their
// tiles. What it digs keeps roomOf at -1.
void CarveLink(FloorMap& map, Link& link) {
  const Int2 way = link.cellB - link.cellA;
  const int n = std::max(std::abs(way.x), std::abs(way.y));
  const Int2 u{way.x / n, way.y / n};
  const bool across = u.x != 0;
  const Int2 from = FloorMap::MiddleOfCell(link.cellA);
  for (int i = 0; i <= n * (across ? CellW : CellH); ++i) {
    for (int j = -1; j <= 1; ++j) {
      const Int2 t{from.x + i * u.x + (across ? 0 : j), from.y + i * u.y + (across ? j : 0)};
      // The door is half a cell from cellA's middle, also when the link spans two cells.
      const bool door = i == (across ? CellW / 2 : CellH / 2);
      if (door) link.tiles.push_back(t);
      // A sealed door is left undug here; Build cracks it open to view after the walls are up.
      if (!(door && link.sealedShut) && map.Get(t.x, t.y) == Tile::Void) map.Set(t.x, t.y, Tile::Floor);
    }
  }
  if (link.sealedShut) return;
  // Both rooms list the same door tiles. a and b are used as indexes into map.rooms. Sealed links
  // have returned above, so neither room lists them as doors.
  for (const int id : {link.a, link.b}) {
    Room& room = map.rooms[size_t(id)];
    room.doors.insert(room.doors.end(), link.tiles.begin(), link.tiles.end());
  }
}

}  // namespace

void Build(FloorMap& map, Rng& rng) {
  map.tiles.assign(size_t(map.w) * size_t(map.h), Tile::Void);
  map.roomOf.assign(map.tiles.size(), -1);
  for (Room& room : map.rooms) {
    Rng vault(977);  // every vault looks alike
    // A vault's own generator also means that it takes no draws from the shared one, so the rooms
    // after it come out the same.
    Carver(map, room, room.vault ? vault : rng).Carve();
  }
  for (Link& link : map.links) CarveLink(map, link);
  Walls(map);
  for (const Link& link : map.links) {
    if (!link.sealedShut) continue;
    for (const Int2 t : link.tiles) map.Set(t.x, t.y, Tile::Cracked);
  }
}

// Needs all floor in place first. Diagonal neighbours count too, which closes the corners. Only
// Floor is tested for, so walls set in this pass don't spread. Get is also asked for tiles one
// step outside the map.
void Walls(FloorMap& map) {
  for (int y = 0; y < map.h; ++y) {
    for (int x = 0; x < map.w; ++x) {
      if (map.Get(x, y) != Tile::Void) continue;
      bool beside = false;
      for (int j = -1; j <= 1 && !beside; ++j) {
        for (int i = -1; i <= 1 && !beside; ++i) beside = map.Get(x + i, y + j) == Tile::Floor;
      }
      if (beside) map.Set(x, y, Tile::Wall);
    }
  }
}

}  // namespace Dravo::Sim::FloorGen
