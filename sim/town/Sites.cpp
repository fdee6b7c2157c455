/*
 * Puts up the building sites of the town and their workers. StakeLot marks a lot that waits,
 * RaiseSite and SiteCrew put up a frame with its crew, and GrowSite adds a scaffold and two
 * workers beside a house. Props carry the lot's id and a role, by which WorkStarted sees that a
 * site is already there and ClearGround finds the stakes to remove. Workers are entered in
 * w.town->chores with the waypoints they act at or walk between.
 */
#include "sim/town/Sites.h"

#include "sim/progress/Growth.h"
#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/town/Furnish.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"

// Lots that wait for a house, houses that are being built, and houses that are being extended.
namespace Dravo::Sim::Town {
namespace {

using Waypoint = TownLife::Waypoint;

// The values index Builders, so both lists must keep the same order.
enum Builder { Halvorsen, Brandt, Reck, Plumb, Baird, Cutter };
struct BuilderLook {
  Id sprite, name;
};
constexpr BuilderLook Builders[] = {{"CH:TV12", "Sven Halvorsen"}, {"CH:TV16", "Dutch Brandt"},
                                    {"CH:TV34", "Tobias Reck"},    {"CH:TV39", "Josiah Plumb"},
                                    {"CH:TV41", "Angus Baird"},    {"CH:TV43", "Lem Cutter"}};
constexpr float CrewOfFour = 4.6f;  // half the width of a front that has room for a fourth builder

// What belongs to a site knows it, and is cleared away with it.
void PutForSite(World& w, const Lot& lot, Id kind, Vec2 at, Prop::Role role = Prop::SiteThing) {
  Prop* prop = Put(w, kind, at);
  prop->role = role;
  prop->house = lot.id;
}

void AddBuilder(World& w, Builder who, Id job, Id line, std::vector<Waypoint> waypoints) {
  const Waypoint& first = waypoints.front();
  // A single waypoint means a worker who stays and acts there, starting with a random 3 to 7 on
  // his clock so that the crew does not work in step. With more waypoints he roams, and starts
  // with the wait of the first.
  const bool inPlace = waypoints.size() == 1;
  Npc* n = AddBystander(w, first.at, Builders[who].sprite, Builders[who].name, line);
  n->chore = job;
  n->roam = !inPlace;
  n->act = inPlace;
  n->face = first.face;
  const float left = inPlace ? 3 + w.rng.Range(0, 4) : first.wait;
  w.town->chores.push_back({.n = n, .waypoints = std::move(waypoints), .left = left, .speed = 1.2f});
}

}  // namespace

void StakeLot(World& w, const Lot& lot) {
  Prop* ground = PutFront(w, Prop::Lot, lot.id, {lot.x, lot.feet + 0.35f}, {0.05f, 0.05f});
  ground->blocksMove = ground->blocksShots = false;
  // With hw 5 and deep 8 the stakes stand 4.75 to either side of the middle, in rows 0.55 and 6.8
  // behind the foot of the front.
  for (const Vec2 corner : {Vec2{-1, 0}, {1, 0}, {-1, 1}, {1, 1}}) {
    const Vec2 at{lot.x + corner.x * (lot.hw - 0.25f), lot.feet + 0.55f + corner.y * (lot.deep - 1.75f)};
    PutForSite(w, lot, "n_stake", at, Prop::LotStake);
  }
}

void RaiseSite(World& w, const Lot& lot, bool crew) {
  PutFront(w, Prop::Site, lot.id, {lot.x, lot.feet + lot.deep / 2}, {lot.hw - 0.15f, lot.deep / 2});
  // Reck's first waypoint in SiteCrew lies 1.5 to the right of this pile and faces it, so the two
  // must be moved together.
  PutForSite(w, lot, "n_lumber", {lot.x - lot.hw + 3.6f, lot.feet - 1.7f});
  if (crew) SiteCrew(w, lot);
}

void SiteCrew(World& w, const Lot& lot) {
  const Vec2 foot{lot.x, lot.feet};
  const Vec2 saw = foot + Vec2{0.9f - lot.hw, -1.3f};
  PutForSite(w, lot, "n_sawhorse", saw + Vec2{0.95f, 0.05f});
  AddBuilder(w, Halvorsen, "saw", "Measure twice, cut once. The foreman measures once and has me cut twice.",
             {{.at = saw, .face = Right}});
  AddBuilder(w, Brandt, "post", "Four walls by the time you're back, mister. The roof is extra. I'm joking. Mostly.",
             {{.at = foot + Vec2{-lot.hw / 2, -0.5f}, .face = Up}});
  // Reck fetches planks from the pile and carries them to the frame.
  AddBuilder(w, Reck, "plank", "Pine, hauled all the way from Flagstaff. Costs more than I do, so I carry it careful.",
             {{.at = foot + Vec2{5.1f - lot.hw, -1.75f}, .face = Left, .wait = 1.4f},
              {.at = foot + Vec2{0, -0.55f}, .face = Up, .wait = 1.3f, .load = 1}});
  // A half width of 4.25 gets three workers; 5 gets the fourth as well.
  if (lot.hw < CrewOfFour) return;
  AddBuilder(w, Plumb, "post", "The sheriff pays by the day, so we build by the day. Don't tell him it's a joke.",
             {{.at = foot + Vec2{0.22f * lot.hw, -0.5f}, .face = Up}});
}

void GrowSite(World& w, const Lot& lot) {
  // The scaffold stands beside the house, towards the road. Where people walk close to that wall it stands farther back
  // on the other side.
  const bool narrow = lot.id == House::Gunsmith || lot.id == House::Store || lot.id == House::Saloon;
  // A lot on the west side gets its scaffold on the right and an east one on the left. A narrow
  // lot swaps the two, and the church has it on the right in either case. With hw 4.25 a narrow
  // lot has it 5.2 from the middle and 4.6 behind the foot of the front.
  const float side = lot.id == House::Church || lot.West() != narrow ? 1.f : -1.f;
  const Vec2 scaffold{lot.x + side * (lot.hw + 0.95f), lot.feet + (narrow ? 4.6f : 1.3f)};
  PutForSite(w, lot, "n_scaffold", scaffold);
  AddBuilder(
      w, Baird, "post",
      "New shelves and a back room, and your dollars paying for every nail. Mind the wet paint. There's no paint yet, "
      "but mind it.",
      {{.at = scaffold + Vec2{-0.15f, -0.5f}, .face = Up}});
  const Vec2 saw = scaffold - Vec2{0, 1.6f};
  PutForSite(w, lot, "n_sawhorse", saw + Vec2{0.2f, 0.05f});
  AddBuilder(w, Cutter, "saw", "A house is never finished. That's not philosophy, that's how I eat.",
             {{.at = saw - Vec2{0.75f, 0}, .face = Right}});
}

// Takes away the stakes, and the junk that lies where the builders will work.
static void ClearGround(World& w, const Lot& lot) {
  constexpr float beside = 2.2f, before = 2.6f;
  std::erase_if(w.props.All(), [&](const Prop* prop) {
    // Ground and stakes go only with their own lot. The return keeps those of a neighbour from
    // reaching the junk test below.
    if (prop->role == Prop::Lot || prop->role == Prop::LotStake) return prop->house == lot.id;
    const Vec2 at = prop->pos - Vec2{lot.x, lot.feet};
    return prop->art.starts_with("jk_") && std::abs(at.x) < lot.hw + beside && -before < at.y && at.y < lot.deep;
  });
  w.terrain->propGrid.Refresh(w.props);
}

void WorkStarted(World& w) {
  if (!w.run.town) return;
  const Progress& p = *w.progress;
  for (const Lot& lot : Lots) {
    // A site that stands already has such a prop, so a second call adds no second crew.
    const bool begun = std::any_of(w.props.begin(), w.props.end(), [&](const Prop* prop) {
      return (prop->role == Prop::SiteThing || prop->role == Prop::Site) && prop->house == lot.id;
    });
    if (begun || (!Raising(p, lot.id) && !Growing(p, lot.id))) continue;
    ClearGround(w, lot);
    if (Raising(p, lot.id)) RaiseSite(w, lot, true);
    if (Growing(p, lot.id)) GrowSite(w, lot);
  }
}

}  // namespace Dravo::Sim::Town
