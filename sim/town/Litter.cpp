/*
 * Scatters junk and flat litter about the street with random numbers of its own. Litter builds one
 * Scatter, then goes round the houses, along the road and over the whole street; each pass
 * proposes a kind and a place, and Scatter::Drop decides. What Drop puts down joins things, so
 * later pieces keep clear of earlier ones. A pass ends at its target or at its limit of tries, so
 * a crowded street cannot hold it up.
 */
#include "sim/town/Litter.h"

#include <algorithm>

#include "sim/base/Vec.h"
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/floors/Dressing.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/town/Edges.h"
#include "sim/town/Errands.h"
#include "sim/town/Furnish.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// What lies about in the street. Larger things keep clear of doors, roads and footpaths.
namespace Dravo::Sim::Town {
namespace {

struct HouseJunk {
  Id house;
  std::vector<Id> pieces;  // a piece that stands twice is twice as likely
  int most = 20;
};
const HouseJunk ByHouse[] = {
    {House::Saloon,
     {"jk_bottles", "jk_bottles", "jk_barrel", "jk_chair", "lit_glass", "lit_glass2", "lit_cards", "lit_stain",
      "lit_hat", "jk_cans", "lit_glass"}},
    {House::Sheriff,
     {"lit_casings", "lit_casings", "lit_paper_0", "lit_paper_1", "jk_cans", "lit_plank_2", "jk_chair", "lit_hat"}},
    {House::Store,
     {"jk_boxes", "jk_boxes2", "jk_crate", "jk_sack", "lit_paper_0", "lit_plank_0", "jk_barrel", "lit_straw",
      "jk_boxes2"}},
    {House::Stable,
     {"lit_dung", "lit_dung", "lit_straw", "lit_straw", "jk_wheel", "jk_pail", "lit_plank_1", "jk_barrel",
      "lit_straw"}},
    {House::Gunsmith,
     {"lit_casings", "lit_casings", "jk_crate", "jk_cans", "jk_boxes2", "lit_plank_2", "lit_ash", "lit_casings"}},
    {House::Doctor, {"jk_bottles", "lit_rag", "lit_rag2", "jk_pail", "lit_glass2", "lit_bones", "lit_rag2"}},
    {House::Bank, {"lit_paper_0", "lit_paper_1", "lit_casings", "lit_plank_2", "jk_boxes2", "lit_paper_1"}, 12},
    {House::Church, {"lit_plank_0", "lit_paper_1", "lit_rag2", "jk_pail", "lit_plank_2"}, 12},
};
// Compares the counts only. AroundHouse uses the row it finds without a test, so each id in Lots
// needs a row of its own.
static_assert(std::size(ByHouse) == Lots.size(), "a house has no litter of its own");
constexpr Id Anywhere[] = {
    "lit_plank_0", "lit_plank_1", "lit_plank_2", "lit_paper_0", "lit_paper_1", "lit_rag",     "lit_rag2",  "lit_dung",
    "lit_dung",    "lit_glass",   "lit_bones",   "lit_ash",     "lit_stain",   "lit_casings", "lit_hat",   "lit_straw",
    "jk_trash",    "jk_cans",     "jk_crate",    "jk_barrel",   "jk_wheel",    "jk_pail",     "jk_sack",   "jk_boxes2",
    "lit_plank_0", "lit_paper_0", "jk_boxes",    "jk_crate",    "jk_boxes2",   "lit_plank_1", "jk_bottles"};

// The prefix alone decides: a flat piece whose name does not begin with lit_ is held to the rules
// for large junk.
bool Loose(Id kind) {  // lies flat: people walk over it
  return kind.starts_with("lit_");
}
bool InHouse(Vec2 p, float pad) {
  for (const Lot& lot : Lots) {
    if (std::abs(p.x - lot.x) < lot.hw + pad && lot.feet - pad < p.y && p.y < lot.feet + lot.tall + pad) return true;
  }
  for (const Home& home : Homes) {
    if (std::abs(p.x - home.x) < pad + 2.75f && home.y - pad <= p.y && p.y < home.y + 5.6f + pad) return true;
  }
  return false;
}
// The door counts as the middle of the front: 1.6 tiles to either side, from 3.8 before the front
// to 0.3 behind it.
bool BeforeDoor(Vec2 p) {
  return std::any_of(Lots.begin(), Lots.end(), [&](const Lot& lot) {
    return std::abs(p.x - lot.x) < 1.6f && lot.feet - 3.8f < p.y && p.y < lot.feet + 0.3f;
  });
}
// pad widens the strips by the size of the piece. With a pad of 0.5, a barrel must be 2.8 tiles
// from the middle of the main road, which ends at the church front, and 1.9 from that of the cross
// street. The circle of 4 around the trail head takes no pad.
bool OnRoad(Vec2 p, float pad) {
  constexpr float across = 5.2f;
  if (p.y < LotOf(House::Church).feet && std::abs(p.x - RoadX(p.y)) < pad + 2.3f) return true;
  return std::abs(p.y - across) < pad + 1.4f || std::abs(p.x - WestStreet) < pad + 1 ||
         std::abs(p.x - EastStreet) < pad + 1 || Dist(p, TrailHead) < 4;
}

class Scatter {
 public:
  explicit Scatter(World& world) : w(world), paths(Footpaths(world)) {
    for (const TownLife::Traveler& t : w.town->traffic) {
      if (t.stopAt) halts.push_back(t.path[*t.stopAt]);
    }
    // House fronts are left out, as InHouse tests the houses by their own measures.
    for (const Prop* prop : w.props) {
      if (prop->role != Prop::HouseFront && prop->role != Prop::HomeFront) things.push_back(prop);
    }
  }

  Rng rng{1890};  // always the same mess

  // Returns whether the piece was put down, which the passes add to their count. kind must be in
  // the prop tables. Flat pieces skip Hinders, so they may lie on roads and before doors, but not
  // in houses or in the yard.
  bool Drop(Id kind, Vec2 p) {
    const PropDef& def = *Content::Prop(kind);
    const float wide = def.half.x, r = Loose(kind) ? 0.1f : wide;
    if (!OnStreet(p) || InHouse(p, wide + 0.1f) || yard.Contains(p)) return false;
    if (!Loose(kind) && Hinders(p, def)) return false;
    if (Crowded(p, r)) return false;
    things.push_back(Put(w, kind, p));
    return true;
  }

 private:
  bool OnStreet(Vec2 p) const {
    constexpr float margin = 1.5f;
    const Vec2 low{float(Street.x) + margin, float(Street.y) + margin};
    const Vec2 high{float(Street.x + Street.w) - margin, float(Street.y + Street.h) - margin};
    return Area{low, high}.Contains(p) && w.map->Get(p) == Tile::Floor;
  }
  bool Hinders(Vec2 p, const PropDef& def) const {
    const auto here = [&](const Area& area) { return area.Contains(p); };
    // Room for a traveler's stop: 1.5 to each side plus half the piece, 2.6 below and 4.4 above.
    const auto inBay = [&](Vec2 halt) {
      return std::abs(p.x - halt.x) < def.half.x + 1.5f && halt.y - 2.6f <= p.y && p.y < halt.y + 4.4f;
    };
    const float pad = def.blocksMove ? def.half.x : 0.1f;
    return BeforeDoor(p) || OnRoad(p, pad) || std::any_of(std::begin(Pens), std::end(Pens), here) ||
           std::any_of(paths.begin(), paths.end(), here) || std::any_of(halts.begin(), halts.end(), inBay);
  }
  // Boxes for things, a circle for people. A flat piece, with r 0.1, must be 0.65 away in x or
  // 0.75 in y from a prop of half size 0.3, and 1 tile from anyone.
  bool Crowded(Vec2 p, float r) const {
    const auto touches = [&](const Prop* prop) {
      const Vec2 gap = p - prop->pos;
      return std::abs(gap.x) < prop->half.x + r + 0.25f && std::abs(gap.y) < prop->half.y + r + 0.35f;
    };
    const float room = r + 0.9f;
    return std::any_of(things.begin(), things.end(), touches) ||
           std::any_of(w.npcs.begin(), w.npcs.end(), [&](const Npc* n) { return DistSq(n->pos, p) < room * room; });
  }

  World& w;
  std::vector<Area> paths;
  std::vector<Vec2> halts;
  std::vector<const Prop*> things;
  const Area yard = BehindDoctors();

  static Area BehindDoctors() {
    const Lot& doctor = LotOf(House::Doctor);
    const Vec2 low{doctor.x - 9.4f, doctor.feet + doctor.tall + 0.6f};
    return {low, low + Vec2{11.4f, 7}};
  }
};

void AroundHouse(Scatter& s, const Lot& lot) {
  const auto junk =
      std::find_if(std::begin(ByHouse), std::end(ByHouse), [&](const auto& j) { return j.house == lot.id; });
  const int target = junk->most;
  int placed = 0;
  for (int tries = 0; tries < 8 * target && placed < target; ++tries) {
    const bool own = s.rng.RangeInt(0, 4) != 0;
    const Id kind = own ? s.rng.Pick(junk->pieces) : s.rng.Pick(Anywhere);
    const bool before = s.rng.RangeInt(0, 10) <= 5;
    const float side = s.rng.RangeInt(0, 2) ? 1.f : -1.f;
    const float a = s.rng.Float();
    const float b = s.rng.Float();
    const bool loose = Loose(kind);
    // Offsets from the middle of the front, mirrored by side. With hw 3, deep 5, and a and b at
    // 0.5, a flat piece lands at 3.25, -1.35 before the house or at 4.45, 1.55 beside it. The 1.9
    // keeps clear of the 1.6 in BeforeDoor; large junk stays closer to the walls.
    const Vec2 at = before ? Vec2{1.9f + a * (lot.hw - 0.3f), -0.3f - b * (loose ? 2.1f : 0.6f)}
                           : Vec2{lot.hw + 0.5f + a * (loose ? 1.9f : 0.7f), -0.4f + b * (lot.deep - 1.1f)};
    placed += s.Drop(kind, {lot.x + side * at.x, lot.feet + at.y});
  }
  const float side = s.rng.RangeInt(0, 2) ? 1.f : -1.f;
  const float back = s.rng.Float();
  // One heap of trash beside the house, on top of the target; if Drop refuses the place, there is
  // none.
  s.Drop("jk_trash", {lot.x + side * (lot.hw + 0.8f), lot.feet + 1.5f + back * (lot.deep - 2.5f)});
}

void AlongRoad(Scatter& s) {
  int placed = 0;
  for (int tries = 0; tries < 400 && placed < 48; ++tries) {
    const float y = 7 + s.rng.Float() * (LotOf(House::Church).feet - 9);
    const float side = s.rng.RangeInt(0, 2) ? 1.f : -1.f;
    const float aside = 3.7f * s.rng.Float() + 0.3f;
    const Id kind = s.rng.Pick(Anywhere);
    // aside runs from 0.3 to 4. Large junk nearer than 2.2 would lie on the road, so that try is
    // spent without asking Drop.
    if (Loose(kind) || aside >= 2.2f) placed += s.Drop(kind, {RoadX(y) + side * aside, y});
  }
}

void AllOver(Scatter& s) {
  int placed = 0;
  for (int tries = 0; tries < 700 && placed < 80; ++tries) {
    const Id kind = s.rng.Pick(Anywhere);
    const float x = float(Street.x) + 2 + s.rng.Float() * float(Street.w - 4);
    const float y = float(Street.y) + 2 + s.rng.Float() * float(Street.h - 4);
    placed += s.Drop(kind, {x, y});
  }
}

}  // namespace

void Litter(World& w) {
  // All passes share this one Scatter, its random numbers and its list of things. One draw more or
  // less in a pass shifts everything that comes after it.
  Scatter s(w);
  for (const Lot& lot : Lots) AroundHouse(s, lot);
  AlongRoad(s);
  AllOver(s);
}

}  // namespace Dravo::Sim::Town
