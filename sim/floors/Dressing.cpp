/*
 * Fills a room with props, pits, water and hazards. DressCell handles one grid cell: it shuffles
 * six anchor places and offers them to scenes first, then clumps, then pools, so later steps get
 * only what is left. Scenes and clumps go through TryProp, which refuses a place that is not free,
 * lies on the rails or is too close to another kind of prop. PlaceHazards and DecorRun draw their
 * own places instead and give up after 60 tries. The draws come from w.rng, so adding, dropping or
 * moving one changes what is drawn after it.
 */
#include "sim/floors/Dressing.h"

#include <algorithm>

#include "sim/combat/Hazards.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Partitions.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Rails.h"
#include "sim/floors/Themes.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"

// Combat rooms: scenes, clumps, pits, pools, hazards and what leans on the walls.
namespace Dravo::Sim {

namespace {

// A kind without a definition counts as 0.4 by 0.3, so spacing still works for it.
Vec2 HalfBeside(Id kind) {
  const PropDef* def = Content::Prop(kind);
  return def ? def->beside : Vec2{0.4f, 0.3f};
}

// An empty id means that the kind has no wide form; PlaceClump then builds a row of single props.
Id Wide(Id kind) {
  static constexpr std::pair<Id, Id> wide[] = {{"rock", "boulder"}, {"crate", "cratestack"}, {"barrel", "barrelrow"},
                                               {"hay", "haystack"}, {"stump", "log"},        {"orepile", "rockpile"}};
  for (const auto& [one, many] : wide) {
    if (one == kind) return many;
  }
  return {};
}

// The places of a cell that are still free for something.
struct Anchors {
  std::vector<Vec2> places;
  size_t next = 0;
  bool Left() const { return next < places.size(); }
  // Does not check the end, so ask Left() first. A place is used up once taken, even if nothing
  // fits there.
  Vec2 Take() { return places[next++]; }
};

// Goes through the anchors until the first piece stands, then sets the others around it. `flip`
// mirrors the scene left to right. Refused anchors are not given back.
void PlaceScene(World& w, Room& room, const std::vector<Piece>& scene, bool flip, Anchors& anchors) {
  while (anchors.Left()) {
    const Vec2 anchor = anchors.Take();
    const float jx = w.rng.Range(-0.6f, 0.6f);
    const float jy = w.rng.Range(-0.4f, 0.4f);
    for (size_t i = 0; i < scene.size(); ++i) {
      const Piece& piece = scene[i];
      const Vec2 p{anchor.x + jx + (flip ? -piece.x : piece.x), anchor.y + jy + piece.y};
      // The first piece needs 1.4 clear and keeps the lanes open. The others make do with 0.5, and
      // one that does not fit is left out.
      const bool stood = TryProp(w, room, piece.kind, p, i == 0 ? 1.4f : 0.5f, i == 0);
      if (i == 0 && !stood) break;
      if (i + 1 == scene.size()) return;
    }
  }
}

void PlaceClump(World& w, Room& room, Vec2 anchor) {
  const Id kind = w.rng.Pick(w.roomTheme->groups);
  const int count = w.rng.RangeInt(2, 5);
  // One wide prop replaces the row. A count of 2 leaves it alone; a higher count adds a single
  // small one, 1.35 to either side.
  if (const Id wide = Wide(kind); !wide.empty()) {
    if (!TryProp(w, room, wide, anchor, 1.6f, true) || count == 2) return;
    const float side = w.rng.Sign();
    TryProp(w, room, kind, anchor + Vec2{side * 1.35f, -0.25f}, 0.6f, true);
    return;
  }
  if (!TryProp(w, room, kind, anchor, 1.6f, true)) return;
  const PropDef* def = Content::Prop(kind);
  // Distance within the row: with beside.x at 0.4 it is 0.92. The clearance below is 0.7 of that,
  // so a neighbour in the row does not block the next prop.
  const float d = def ? std::max(0.8f, 2 * def->beside.x + 0.12f) : 1;
  for (int g = 1; g < count; ++g) {
    const bool odd = g % 2 == 1;
    // Alternates outwards from the anchor: g = 1, 2, 3 gives d, -d, 2d.
    const float x = d * (odd ? 1.f : -1.f) * float((g + 1) / 2);
    TryProp(w, room, kind, anchor + Vec2{x, odd ? -0.22f : 0}, d * 0.7f, true);
  }
}

int PitsFor(World& w) {
  switch (w.CurBiome().biome) {
    case Biome::Mine:
    case Biome::Fort:
      return w.rng.Chance(0.4f) ? 1 : 0;
    case Biome::Canyon:
      return w.rng.Chance(0.45f) ? 2 : 1;
    default:
      return 0;
  }
}

// Whether water may lie on this tile of a patch.
bool WaterFits(World& w, const Room& room, Vec2 p, float deepDoor, float shallowDoor) {
  const bool deep = DeepHere(w, room);
  // Deep water needs more distance from the room's edge than shallow water, 2.2 instead of 1.
  return room.Contains(p, deep ? 2.2f : 1) && !w.NearDoor(room, p, deep ? deepDoor : shallowDoor) &&
         !w.OnRails(p, 0.5f, 0.5f);
}

void PlacePool(World& w, Room& room, Vec2 anchor) {
  const int width = w.rng.RangeInt(2, 5);
  const int height = w.rng.RangeInt(2, 4);
  for (int l = 0; l < width; ++l) {
    for (int j = 0; j < height; ++j) {
      // Snaps to tile middles: an anchor at x = 12.3 gives 12.5, 13.5 and so on. The anchor is
      // thus a corner of the patch, not its middle.
      const Vec2 p{std::floor(anchor.x) + 0.5f + float(l), std::floor(anchor.y) + 0.5f + float(j)};
      const bool corner = (l == 0 || l == width - 1) && (j == 0 || j == height - 1);
      // Dropping some corners makes the outline less square.
      if (corner && w.rng.Chance(0.6f)) continue;
      if (WaterFits(w, room, p, 3.2f, 2.2f) && !w.PropAt(p, 0.4f)) LayWater(w, p, DeepHere(w, room));
    }
  }
}

void PlaceHazard(World& w, Room& room, Danger danger, Vec2 p) {
  switch (danger) {
    case Danger::Quicksand:
      LayHazard(w, HazardKind::Quicksand, p, 0.8f);
      break;
    case Danger::Rockfall:
      // A random start for t, so that rockfalls in one room do not begin alike.
      LayHazard(w, HazardKind::Rockfall, p, 0.8f)->t = w.rng.Range(0, 4);
      break;
    case Danger::Trap:
      LayHazard(w, HazardKind::Trap, p, 0.4f);
      break;
    case Danger::Fire:
      LayHazard(w, HazardKind::Fire, p, 0.5f);
      break;
    case Danger::Tnt:
      AddProp(w, "tnt", p);
      break;
    case Danger::Water: {
      const int width = w.rng.RangeInt(2, 4);
      const int height = w.rng.RangeInt(2, 4);
      for (int i = 0; i < width; ++i) {
        for (int j = 0; j < height; ++j) {
          const Vec2 q{std::floor(p.x) + 0.5f + float(i), std::floor(p.y) + 0.5f + float(j)};
          if (WaterFits(w, room, q, 3.2f, 2)) LayWater(w, q, DeepHere(w, room));
        }
      }
      break;
    }
  }
}

}  // namespace

bool Crowded(const WorldState& w, Id kind, Vec2 p) {
  const Vec2 h = HalfBeside(kind);
  if (w.OnRails(p, h.x + 0.1f, h.y + 0.12f)) return true;
  return std::any_of(w.props.begin(), w.props.end(), [&](const Prop* prop) {
    // Both distances must be too small. For half sizes 0.4 by 0.3 and 0.5 by 0.3, that means less
    // than 1.2 across and 1.05 along y. Props of the same kind are skipped, or rows could not
    // stand close.
    return prop->art != kind && prop->blocksMove && std::abs(prop->pos.x - p.x) < h.x + prop->half.x + 0.3f &&
           std::abs(prop->pos.y - p.y) < h.y + prop->half.y + 0.45f;
  });
}

bool TryProp(World& w, Room& room, Id kind, Vec2 p, float clear, bool keepLanes) {
  if (kind.empty() || !w.FreeSpot(room, p, clear, keepLanes, 1.4f) || Crowded(w, kind, p)) return false;
  AddProp(w, kind, p);
  return true;
}

void DressCell(World& w, Room& room, Vec2 cell, bool main) {
  if (!w.roomTheme) return;
  const Theme& theme = *w.roomTheme;
  const Biome biome = w.CurBiome().biome;
  const bool wet = biome == Biome::Bayou || biome == Biome::Forest;
  const bool large = room.cells.size() > 1;
  Anchors anchors;
  for (const float i : {-1.f, 0.f, 1.f}) {
    for (const float s : {-1.f, 1.f}) anchors.places.push_back(cell + Vec2{i * 5.2f, s * 2.8f});
  }
  w.rng.Shuffle(anchors.places);
  // The track comes before the props and pools, since Crowded and WaterFits keep off rails that
  // are already there.
  if (theme.rails && main && biome != Biome::City) LayTrack(w, room);

  if (!theme.scenes.empty() && !w.rng.Chance(theme.open)) {
    const int count = 1 + (w.rng.Chance(0.45f) ? 1 : 0) + (large ? 1 : 0);
    for (int i = 0; i < count; ++i) {
      const std::vector<Piece>& scene = w.rng.Pick(theme.scenes);
      const bool flip = w.rng.Chance(0.5f);
      PlaceScene(w, room, scene, flip, anchors);
    }
  }
  // Never negative, even for a theme with 0 clumps. The loop also ends when the anchors run out.
  const int clumps = w.rng.RangeInt(std::max(theme.clumps - 1, 0), theme.clumps + 1) + (large ? 2 : 0) + (wet ? 1 : 0);
  for (int i = 0; i < clumps && anchors.Left(); ++i) PlaceClump(w, room, anchors.Take());

  if (room.type == RoomType::Combat && !w.run.tutorial) {
    const int pitCount = PitsFor(w);
    for (int i = 0; i < pitCount; ++i) {
      // A pit that finds no place in 14 tries is dropped.
      for (int tries = 0; tries < 14; ++tries) {
        const float x = w.rng.Range(-6.5f, 6.5f);
        const float y = w.rng.Range(-4, 4);
        if (DigPit(w, room, cell + Vec2{x, y})) break;
      }
    }
    const bool roomy = room.rect.w >= 14 && room.rect.h >= 10;
    if (biome == Biome::Bayou && roomy && w.rng.Chance(0.3f)) MakeLake(w, room);
  }
  for (int i = 0; i < theme.pools + (wet ? 1 : 0) && anchors.Left(); ++i) PlacePool(w, room, anchors.Take());
}

void PlaceHazards(World& w, Room& room, int n) {
  const std::vector<Danger>& kinds = w.CurBiome().hazards;
  const IntRect& r = room.rect;
  for (int tries = 0, placed = 0; tries < 60 && placed < n; ++tries) {
    const float x = w.rng.Range(float(r.x) + 1.5f, float(r.x + r.w) - 1.5f);
    const float y = w.rng.Range(float(r.y) + 1.5f, float(r.y + r.h) - 1.5f);
    if (!w.FreeSpot(room, {x, y}, 1.3f, true, 1.4f)) continue;
    // Tested after two draws; moving it up would change the random numbers that follow.
    if (kinds.empty()) return;
    PlaceHazard(w, room, w.rng.Pick(kinds), {x, y});
    ++placed;
  }
}

void DecorRun(World& w, Room& room, const std::vector<Id>& kinds, int runs) {
  if (kinds.empty()) return;
  const auto floor = [&w](int x, int y) { return w.map->Get(x, y) == Tile::Floor; };
  // A tile with floor on all four sides. Rows use only tiles where this is false, so each prop has
  // something other than floor beside it.
  const auto inTheOpen = [&](int x, int y) {
    return floor(x, y + 1) && floor(x, y - 1) && floor(x - 1, y) && floor(x + 1, y);
  };
  const IntRect& r = room.rect;
  for (int tries = 0, started = 0; tries < 60 && started < runs; ++tries) {
    const int tx = w.rng.RangeInt(r.x, r.x + r.w);
    const int ty = w.rng.RangeInt(r.y, r.y + r.h);
    const Vec2 p = MiddleOf({tx, ty});
    if (w.map->RoomAt(p) != room.id || inTheOpen(tx, ty)) continue;
    const Id kind = w.rng.Pick(kinds);
    if (!w.FreeSpot(room, p, 1.5f, true, 0.3f) || Crowded(w, kind, p)) continue;
    AddProp(w, kind, p);
    ++started;
    const PropDef* def = Content::Prop(kind);
    if (def && def->single) continue;
    // Follows the wall: along x if it lies above or below, otherwise along y. In a corner, x wins.
    const Vec2 dir = !floor(tx, ty + 1) || !floor(tx, ty - 1) ? Vec2{1, 0} : Vec2{0, 1};
    const float step = def ? std::max(1.f, 2 * def->beside.x + 0.25f) : 1.05f;
    const int extra = w.rng.RangeInt(0, 3);
    for (int q = 1; q <= extra; ++q) {
      const Vec2 p2 = p + dir * (step * float(q));
      // The first refusal ends the row, so it has no gaps.
      if (inTheOpen(FloorInt(p2.x), FloorInt(p2.y)) || !w.FreeSpot(room, p2, step * 0.8f, true, 0.3f) ||
          Crowded(w, kind, p2)) {
        break;
      }
      AddProp(w, kind, p2);
    }
  }
}

}  // namespace Dravo::Sim
