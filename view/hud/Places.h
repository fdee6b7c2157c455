#pragma once
#include <algorithm>
#include <iterator>

#include "engine/App.h"
#include "view/base/UiKit.h"

// Where each part of the HUD lies over the game, and how large it may become. No two places overlap, unless their parts
// are never seen together. So no message has to look for room, or to make way for another. The test `Places` measures
// it.
namespace Dravo::View::HudParts {

enum class Part {
  // The hearts, and below them what is in the player's pockets. Both grow with their content: their place is as large
  // as they can get.
  Supplies,
  Status,     // the effects that act on the player
  Gun,        // in hand
  GunBadges,  // all guns, small
  ActiveItem,
  ItemCard,
  Poster,      // tells that the player is wanted
  Map,         // lies in the poster's place while there is no poster
  FloorLabel,  // the floor's name, and the run's time
  FloorClock,  // on the same board
  TownLabel,
  Quest,
  Lesson,
  PokerCards,
  PokerHand,
  BossBar,
  BossWords,
  Banner,
  BannerSub,
  Toast,
  SmallLine,
  Notice,
  Prompt,
  FightPrompt,  // where the prompt stands while there is a boss's bar
};

// When a part can be seen.
enum When : unsigned {
  InTown = 1,
  OnTheTrail = 2,
  InALesson = 4,
  AgainstABoss = 8,  // on the trail or in the lesson
  InARun = OnTheTrail | InALesson | AgainstABoss,
  Always = InTown | InARun
};

struct PlaceRow {
  Part part;
  When seen;
  UiKit::Spot desktop, phone;  // a phone's lower corners are full of thumbs and their buttons
};

namespace Places {
using namespace UiKit;
inline constexpr float MapSide = 214;
// Distances from the named corner, inwards.
constexpr Spot UpperLeft(float x, float y, float w, float h) {
  return {TopLeft, {x, -y}, {w, h}};
}
constexpr Spot LowerLeft(float x, float y, float w, float h) {
  return {BottomLeft, {x, y}, {w, h}};
}
constexpr Spot UpperRight(float x, float y, float w, float h) {
  return {TopRight, {-x, -y}, {w, h}};
}
constexpr Spot LowerRight(float x, float y, float w, float h) {
  return {BottomRight, {-x, y}, {w, h}};
}

// FromTop and FromBottom take the distance from that edge, width, height, and how far right of the middle it lies.
inline constexpr PlaceRow All[] = {
    // The left edge
    {Part::Supplies, Always, UpperLeft(24, 24, 470, 114), UpperLeft(24, 20, 466, 98)},
    {Part::Status, InARun, UpperLeft(24, 138, 450, 200), UpperLeft(24, 126, 466, 36)},
    {Part::Gun, Always, LowerRight(24, 24, 320, 132), UpperLeft(24, 168, 320, 100)},
    {Part::GunBadges, Always, LowerRight(24, 164, 568, 34), UpperLeft(24, 276, 568, 46)},
    {Part::ActiveItem, Always, LowerRight(358, 24, 132, 132), UpperLeft(352, 168, 132, 100)},
    {Part::ItemCard, When(OnTheTrail | AgainstABoss), UpperLeft(24, 342, 520, 330), UpperLeft(24, 330, 480, 230)},
    // The task stands where it hides least: a lesson leads to the right, and houses have their signs at the top. On a
    // phone an item's card lies in the same place and hides the task meanwhile.
    {Part::Lesson, InALesson, LowerLeft(24, 100, 470, 230), UpperLeft(24, 326, 690, 132)},
    {Part::Quest, InTown, LowerLeft(24, 100, 470, 132), UpperLeft(24, 326, 470, 132)},
    // The right edge
    {Part::Poster, InARun, UpperRight(24, 24, 40, MapSide), UpperRight(24, 24, 40, MapSide)},
    {Part::Map, InARun, UpperRight(70, 24, MapSide, MapSide), UpperRight(70, 24, MapSide, MapSide)},
    {Part::FloorLabel, InARun, UpperRight(24, 242, 300, 74), UpperRight(24, 242, 400, 40)},
    {Part::FloorClock, OnTheTrail, UpperRight(24, 316, 300, 34), UpperRight(24, 282, 400, 34)},
    {Part::TownLabel, InTown, UpperRight(24, 24, 300, 40), UpperRight(24, 24, 270, 40)},
    {Part::PokerCards, OnTheTrail, LowerRight(24, 206, 242, 56), UpperRight(24, 324, 242, 56)},
    {Part::PokerHand, OnTheTrail, LowerRight(24, 266, 360, 30), UpperRight(24, 384, 360, 30)},
    // The middle. On a phone a boss is half as high as the picture. At the lower edge the bar hides no more than his
    // feet, and left of the middle he stands least often.
    {Part::BossBar, AgainstABoss, FromTop(24, 912, 54), FromBottom(4, 604, 54, -140)},
    {Part::BossWords, AgainstABoss, FromTop(80, 764, 34), FromBottom(60, 604, 62, -140)},
    {Part::Notice, InTown, FromTop(24, 860, 76), FromBottom(122, 590, 76)},
    {Part::Banner, Always, FromTop(114, 900, 84), FromTop(14, 590, 62, -8)},
    {Part::BannerSub, Always, FromTop(200, 900, 34), FromTop(78, 570, 56, 2)},
    {Part::Toast, Always, FromTop(238, 900, 40), FromTop(136, 600, 38)},
    {Part::SmallLine, Always, FromTop(280, 900, 34), FromTop(176, 600, 56)},
    {Part::Prompt, When(Always & ~AgainstABoss), FromBottom(24, 930, 54), FromBottom(24, 660, 94)},
    {Part::FightPrompt, AgainstABoss, FromBottom(24, 930, 54), FromBottom(124, 526, 94, -50)},
};
}  // namespace Places

inline const UiKit::Spot& PlaceOf(Part part) {
  const PlaceRow& row = *std::find_if(std::begin(Places::All), std::end(Places::All),
                                      [=](const PlaceRow& other) { return other.part == part; });
  return Engine::IsTouchDevice() ? row.phone : row.desktop;
}

}  // namespace Dravo::View::HudParts
