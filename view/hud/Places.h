#pragma once
#include <algorithm>
#include <iterator>

#include "engine/App.h"
#include "view/base/UiKit.h"

// Where everything has its place over the game, and how much of it at most. No two places meet, unless what lies there
// is never seen together; so nothing that is said has to look for room, or to make way. The test `Places` measures it.
namespace Dravo::View::HudParts {

enum class Part {
  Pockets,  // these three are laid out where they are drawn; here stands how much they take
  Status,
  Map,
  Plate,  // below it: the floor's name and the time
  Gun,    // in hand
  Guns,   // a badge for each
  Item,   // the active one
  Cards,  // of the gun that deals poker
  Hand,   // what they are worth
  Boss,
  Notice,
  Title,
  Subtitle,
  Toast,
  Small,
  Find,
  Prompt,
  Lesson,
  Quest,
};

enum Seen : unsigned { InTown = 1, OnARide = 2, InALesson = 4, Riding = OnARide | InALesson, Always = InTown | Riding };

struct PlaceRow {
  Part part;
  Seen seen;
  UiKit::Spot desktop, phone;  // by finger the lower corners are full of thumbs and their buttons
};

namespace Places {
using namespace UiKit;
// From the right edge, and down from the upper or up from the lower one.
constexpr Spot UpperRight(float x, float y, float w, float h) {
  return {TopRight, {-x, -y}, {w, h}};
}
constexpr Spot LowerRight(float x, float y, float w, float h) {
  return {BottomRight, {-x, y}, {w, h}};
}

inline constexpr PlaceRow All[] = {
    // The left edge
    {Part::Pockets, Always, At(24, 24, 470, 114), At(24, 20, 466, 98)},
    {Part::Status, OnARide, At(24, 138, 450, 200), At(24, 126, 466, 36)},
    {Part::Gun, Always, LowerRight(24, 24, 320, 132), At(24, 168, 320, 100)},
    {Part::Guns, Always, LowerRight(24, 164, 568, 34), At(24, 276, 440, 46)},
    {Part::Item, Always, LowerRight(358, 24, 132, 132), At(352, 168, 132, 100)},
    {Part::Find, Riding, At(24, 342, 520, 330), At(24, 330, 520, 230)},
    // The right edge
    {Part::Map, Riding, UpperRight(24, 24, 260, 214), UpperRight(24, 24, 260, 214)},
    {Part::Plate, Always, UpperRight(24, 242, 300, 74), UpperRight(24, 242, 300, 74)},
    {Part::Quest, InTown, UpperRight(24, 24, 470, 132), UpperRight(24, 106, 470, 132)},
    {Part::Lesson, InALesson, UpperRight(24, 322, 470, 230), UpperRight(24, 318, 570, 112)},
    {Part::Cards, OnARide, LowerRight(24, 206, 242, 56), UpperRight(24, 354, 242, 56)},
    {Part::Hand, OnARide, LowerRight(24, 266, 360, 30), UpperRight(24, 414, 360, 30)},
    // The middle
    {Part::Boss, Riding, Under(24, 764, 54), Under(17, 604, 54, -5)},
    {Part::Notice, InTown, Under(24, 860, 76), Under(14, 590, 76)},
    {Part::Title, Always, Under(102, 900, 84), Under(92, 600, 62)},
    {Part::Subtitle, Always, Under(190, 900, 34), Under(156, 600, 56)},
    {Part::Toast, Always, Under(230, 900, 40), Under(214, 600, 38)},
    {Part::Small, Always, Under(274, 900, 34), Under(254, 600, 56)},
    {Part::Prompt, Always, Above(24, 930, 54), Above(24, 680, 94)},
};
}  // namespace Places

inline const UiKit::Spot& PlaceOf(Part part) {
  const PlaceRow& row = *std::find_if(std::begin(Places::All), std::end(Places::All),
                                      [=](const PlaceRow& other) { return other.part == part; });
  return Engine::IsTouchDevice() ? row.phone : row.desktop;
}

}  // namespace Dravo::View::HudParts
