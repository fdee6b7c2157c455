/*
 * Furnishes the land on both sides of the street and sets the through traffic going. PopulateEdges
 * puts up the house fronts, then the west and the east side with their pens, animals, props and
 * people, and last the travelers. Beasts also enters its animals in w.town->penned with the box
 * they belong to. Positions are written out or computed without a random draw, and several of them
 * match places used by the chores.
 */
#include "sim/town/Edges.h"

#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/town/Furnish.h"
#include "sim/town/TownLife.h"
#include "sim/town/Traffic.h"
#include "sim/world/World.h"

// Around the street: where people live, what they keep, and who only passes through.
namespace Dravo::Sim::Town {
namespace {

void Fence(World& w, const Area& pen) {
  const auto& [low, high] = pen;
  // Rails are one unit long and centered on the half unit. For the cattle pen, x runs from 42.5 to
  // 55.5, which gives 14 rails along each long side.
  for (float x = low.x + 0.5f; x < high.x; x += 1) {
    Put(w, "railh", Vec2{x, low.y});
    Put(w, "railh", Vec2{x, high.y});
  }
  for (float y = low.y + 0.5f; y < high.y; y += 1) {
    Put(w, "railv", Vec2{low.x, y});
    Put(w, "railv", Vec2{high.x, y});
  }
}

// The places are not drawn by lot: a pen looks the same at every visit.
void Beasts(World& w, Creature what, std::string_view sprite, int count, Vec2 low, Vec2 size, int kinds) {
  const auto part = [](float v) { return v - std::floor(v); };
  for (int i = 0; i < count; ++i) {
    const float k = float(i);
    // Keeping only the fraction of a steady step spreads the animals over the box and never leaves
    // it. For the cows, number 0 lands at 0.13 and 0.2 of the box, which is (45.3, 12.2), and
    // number 1 at 0.748 and 0.577, about (51.5, 14.5).
    const Vec2 at = low + Vec2{size.x * part(0.618f * k + 0.13f), size.y * part(0.377f * k + 0.2f)};
    std::string look(sprite);
    // With several kinds the sprite name is a stem that needs a digit, here 0 or 1 in turn. With
    // one kind the name is already complete.
    if (kinds > 1) look += std::to_string(i % kinds);
    Npc* n = Extra(w, what, look, at, 0.4f, i % 2 ? Left : Right);
    // Staggered as 1, 2.3, 3.6 and so on, so that the animals do not all stir at once.
    n->waitT = 1.3f * k + 1;
    // The box is smaller than the pen: cows get x 44 to 54 inside a fence from 42 to 56, which
    // leaves room between them and the rails.
    w.town->penned.push_back({n, low, low + size});
  }
}

void Homesteads(World& w) {
  static constexpr Id styles[] = {"0", "1", "2", "3"};
  for (const Home& home : Homes) {
    // The position is the middle of the front. Raising it by the half height of 2.5 puts the lower
    // edge at home.y. A home's style must be 0 to 3, as it indexes the table directly.
    PutFront(w, Prop::HomeFront, styles[home.style], {home.x, home.y + 2.5f}, {2.75f, 2.5f});
  }
}

void WestEdge(World& w) {
  Fence(w, CattlePen);
  Beasts(w, Creature::Cow, "prop_cow_v", 5, {44, 11}, {10, 6}, 2);
  PutAny(w, "trough", Vec2{45.6f, 10.6f});
  PutAny(w, "haystack", Vec2{53.6f, 16.6f});
  PutAny(w, "hay", Vec2{51.4f, 17.2f});
  Folk(w, "CH:TV22", "Ned Tully", "Five head, and every one of them smarter than the man I bought them from.",
       Vec2{57.4f, 13.4f}, Left);

  Fence(w, WestPigs);
  Beasts(w, Creature::Pig, "pig_", 6, {44, 32}, {6, 4}, 2);
  PutAny(w, "trough", Vec2{48.8f, 35.8f});
  PutAny(w, "barrel", Vec2{52.4f, 35.4f});
  Put(w, "bucket", Vec2{52.4f, 33.6f});
  Folk(w, "CH:TV07", "Silas Boone",
       "That black one with the belt is called Governor. He ate my hat, my lunch and part of a Bible.",
       Vec2{52.8f, 31.8f}, Left);

  PutAny(w, "woodpile", Vec2{56.6f, 25.2f});
  PutAny(w, "stump", Vec2{56.9f, 23.4f});
  PutAny(w, "wagon", Vec2{43.6f, 24.6f});
  PutAny(w, "well", Vec2{52.6f, 43.4f});
  for (const float x : {43.2f, 44.2f, 49.8f, 50.8f}) PutAny(w, "fence", Vec2{x, 41.6f});
  PutAny(w, "deadtree", Vec2{41.4f, 50.4f});
  PutAny(w, "deadtree", Vec2{58.2f, 45.6f});
  PutAny(w, "cactus", Vec2{40.8f, 28.4f});
  PutAny(w, "cactus", Vec2{58.4f, 65.4f});

  // These hens have no fence, just the box from (50, 45.6) to (55, 48). The "feed" chore walks
  // through it at about y 46.8, so the two belong together.
  Beasts(w, Creature::Hen, "cr_chicken", 4, {50, 45.6f}, {5, 2.4f}, 1);
  Folk(w, "CH:TV05", "Jasper Cole",
       "Split that whole pile this morning. Wife says it's the first useful thing I've done since the war, and I "
       "missed the war.",
       Vec2{57.6f, 22.4f}, Left);
  PutAny(w, "bench", Vec2{48.8f, 59.2f});
  PutAny(w, "barrel", Vec2{48.6f, 61.6f});
}

void EastEdge(World& w) {
  Fence(w, Corral);
  // Placed by hand through Extra, so unlike the cows and pigs they do not enter w.town->penned.
  // Their radius is 1 instead of 0.4.
  Extra(w, Creature::Horse, "horse_c_palomino", {107, 22.4f}, 1, Right);
  Extra(w, Creature::Horse, "horse_c_pinto", {111.4f, 21}, 1, Left);
  Extra(w, Creature::Horse, "horse_c_black", {113.4f, 24}, 1, Left);
  PutAny(w, "trough", Vec2{105.8f, 24.6f});
  PutAny(w, "hay", Vec2{114.6f, 20.2f});
  PutAny(w, "haystack", Vec2{117.8f, 22.4f});
  Folk(w, "CH:TV08", "Walter Finch", "I sell insurance. In this town. You'd think one of us would have learned by now.",
       Vec2{103, 10.4f}, Right);
  // The "paint" chore stands at (110.1, 7.95) and faces this fence. If it moves, the chore has to
  // move too.
  for (const float x : {108.6f, 109.6f, 110.6f, 111.6f}) PutAny(w, "fence", Vec2{x, 8.6f});

  PutAny(w, "woodpile", Vec2{107.6f, 34});
  PutAny(w, "cart", Vec2{117, 33});
  PutAny(w, "deadtree", Vec2{118.4f, 40});
  PutAny(w, "cactus", Vec2{102.6f, 27.6f});
  Beasts(w, Creature::Hen, "cr_chicken", 5, {108, 41}, {5, 3}, 1);
  PutAny(w, "well", Vec2{111, 46});
  PutAny(w, "barrelrow", Vec2{101.4f, 46.4f});
  PutAny(w, "stump", Vec2{110.5f, 50.4f});
  PutAny(w, "woodpile", Vec2{118.4f, 55.4f});

  Fence(w, EastPigs);
  Beasts(w, Creature::Pig, "pig_", 4, {103, 62}, {5, 3.4f}, 2);
  PutAny(w, "trough", Vec2{107.4f, 65.4f});
  PutAny(w, "deadtree", Vec2{116.6f, 64});
  PutAny(w, "cactus", Vec2{119.4f, 13});
}

// A path from the west or east end of the map up the road and back, each way on its own lane.
std::vector<Vec2> Round(float endX) {
  // The end of the map he comes from decides the lanes: from the west he arrives on the eastbound
  // one and leaves on the westbound one, from the east the other way round.
  const bool west = endX < StreetX;
  const float out = west ? EastboundY : WestboundY, home = west ? WestboundY : EastboundY;
  std::vector<Vec2> path{{endX, out}};
  for (float y = out; y < 55; y += 4) path.push_back({Northbound(y), y});
  // Starts just above the last point of the way up, which makes the turn, and comes down in steps
  // of 4: 55.4, 51.4 and on to 7.4, 13 points in all.
  for (float y = 55.4f; y > 6.5f; y -= 4) path.push_back({Southbound(y), y});
  path.push_back({Southbound(home), home});
  path.push_back({endX, home});
  return path;
}

}  // namespace

void PopulateEdges(World& w) {
  Homesteads(w);
  WestEdge(w);
  EastEdge(w);
  // Two travelers share each round. Their different start points keep them apart at first, and
  // each start must be a valid index into its path.
  const std::vector<Vec2> west = Round(43), east = Round(117);
  AddTraveler(w, "tr_freight", west, 1, 1.9f);  // the first one would stand where a new player comes to town
  AddTraveler(w, "tr_rancher", west, 12, 2.5f);
  AddTraveler(w, "tr_covered", east, 4, 1.8f);
  AddTraveler(w, "tr_vaquero", east, 20, 2.6f);
  AddTraveler(w, "tr_oldman",
              {{WestStreet, 6},
               {WestStreet, 30},
               {WestStreet, 56},
               {WestStreet, 30},
               {WestStreet, 6},
               {47, 5.2f},
               {WestStreet, 5.2f}},
              1, 2);
  // The middle point is listed twice because the path closes on itself: 8, 32, 57, 32 and then 8
  // again.
  AddTraveler(w, "tr_drover", {{EastStreet, 8}, {EastStreet, 32}, {EastStreet, 57}, {EastStreet, 32}}, 2, 2.2f);
}

}  // namespace Dravo::Sim::Town
