#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Ui.h"
#include "sim/content/Kinds.h"
#include "view/base/Art.h"

namespace Dravo::Sim {
struct EnemyDef;
struct HeroDef;
struct WeaponDef;
}  // namespace Dravo::Sim

// The parts of every page: colours, layout, text, pictures, surfaces and buttons. A page is built once and then stays:
// each call adds one node to `parent`, in front of those that it has, and returns it for further changes. Lengths are
// in units of a screen of 1920 x 1080. A surface whose picture is missing is a plain rectangle.
namespace Dravo::View::UiKit {

using Engine::Align;
using Engine::Node;
using Engine::Picture;
using Engine::Text;

inline constexpr Color Paper{0.95f, 0.89f, 0.76f, 1}, Ink{0.16f, 0.1f, 0.06f, 1}, Leather{0.17f, 0.1f, 0.06f, 0.92f},
    Brass{0.86f, 0.66f, 0.32f, 1}, Blood{0.75f, 0.16f, 0.12f, 1}, Soft{0.94f, 0.9f, 0.82f, 1}, Gold{1, 0.84f, 0.45f, 1},
    Straw{1, 0.88f, 0.6f, 1}, Muted{0.72f, 0.64f, 0.52f, 1}, Faint{0.6f, 0.52f, 0.44f, 1}, Green{0.7f, 0.95f, 0.6f, 1},
    Red{1, 0.5f, 0.38f, 1}, Soot{0.05f, 0.03f, 0.02f, 1};
// For text on paper
inline constexpr Color InkSoft{0.34f, 0.25f, 0.17f, 1}, InkRed{0.52f, 0.1f, 0.07f, 1}, InkGreen{0.1f, 0.27f, 0.12f, 1},
    InkFaded{0.38f, 0.31f, 0.24f, 1}, RuledLine{0.49f, 0.6f, 0.64f, 0.5f};
// For what is inset into a page: a tile, and the ground behind a figure
inline constexpr Color Tile{0.13f, 0.08f, 0.05f, 1}, Recess{0.07f, 0.045f, 0.03f, 1};
inline constexpr Color FocusInRecess{5, 4, 3, 1};  // tint of a button there: a fainter one would not show
inline constexpr Color ChosenRim{1, 0.82f, 0.4f, 1}, OpenRim{0.45f, 0.33f, 0.2f, 1}, ClosedRim{0.3f, 0.25f, 0.2f, 1};

inline constexpr Vec2 TopLeft{0, 1}, TopRight{1, 1}, BottomLeft{0, 0}, BottomRight{1, 0}, Top{0.5f, 1}, Bottom{0.5f, 0},
    Middle{0.5f, 0.5f}, Left{0, 0.5f}, Right{1, 0.5f};

// === Layout. Anchor and pivot are the same point: what is anchored to its parent's upper left corner is placed by its
// own upper left corner.

struct Spot {
  Vec2 anchor, pos, size;
};
constexpr Spot At(float x, float y, float w, float h) {  // right and down from the upper left corner
  return {TopLeft, {x, -y}, {w, h}};
}
constexpr Spot FromTop(float y, float w, float h, float x = 0) {  // down from the middle of the upper edge
  return {Top, {x, -y}, {w, h}};
}
constexpr Spot FromBottom(float y, float w, float h, float x = 0) {  // up from the middle of the lower edge
  return {Bottom, {x, y}, {w, h}};
}
constexpr Spot Centred(float w, float h, float x = 0, float y = 0) {
  return {Middle, {x, y}, {w, h}};
}

template <class T = Node>
T& AddAt(Node& parent, std::string name, const Spot& spot) {
  T& node = parent.Add<T>(std::move(name));
  node.SetAnchor(spot.anchor);
  node.pivot = spot.anchor, node.pos = spot.pos, node.size = spot.size;
  return node;
}

// === For touch devices

inline constexpr float FingerSize = 110;  // what a finger hits without looking: 7 mm on a phone
float LetterSize();                       // the smallest text that can be read there: 1.6 mm
float ScaleOnPage(const Node& node);      // how large one of the node's units is, in units of the page
Vec2 SafeArea();                          // the size of a page without the margins of Edge()
// On touch devices it scales a card up as far as there is room, `most` times at most. Call it before anything is put on
// the card.
Picture& GrowForTouch(Picture& card, float most = 2);

// === Text

struct Lettering {
  const Font* font;
  int size;
  Color color = Paper;
  float wordGap = 0;  // more room between words, as a share of the size
};
inline Lettering Headline(int size, Color color = Paper) {
  return {Art::Headline(), size, color};
}
inline Lettering Label(int size, Color color = Paper) {
  return {Art::Label(), size, color};
}
inline Lettering Body(int size, Color color = Paper) {
  return {Art::Body(), size, color};
}
inline Lettering Hand(int size, Color color) {  // a handwriting, whose long strokes need wider gaps between words
  return {Art::FontNamed("HomemadeApple-Regular"), size, color, 0.22f};
}

// Text that shrinks by up to a third to fit its box. Write gives it a dark outline; WritePlain does not, for paper.
Text& Write(Node& parent, std::string text, const Lettering& type, const Spot& spot, Align align = Align::MiddleCentre);
Text& WritePlain(Node& parent, std::string text, const Lettering& type, const Spot& spot,
                 Align align = Align::MiddleCentre);
// Replaces the outline that Write gives.
Text& Outline(Text& text, Vec2 offset, Color color = {0.1f, 0.05f, 0.02f, 0.95f});

// === Pictures

Picture& Fill(Node& parent, Color color, const Sprite* sprite = nullptr);  // covers the whole parent
Picture& Draw(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
Picture& Box(Node& parent, const Spot& spot, Color color);  // a plain rectangle
// A symbol of the interface, such as a lock. They are painted to be shown at any size from 24 on.
Picture& Symbol(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
// Pixel art, scaled by a whole number as far as it fits, so that its pixels are all the same size.
Picture& Icon(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
void ChangeIcon(Picture& icon, const Sprite* sprite);
// An item. All guns in slots of one size are scaled alike, and so are all other items.
Picture& ItemIcon(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
void FitFigure(Picture& figure, Vec2 box);  // scales and centres its visible pixels

// A scrolling list. Fill its `content`, which starts at the upper left corner and is `length` long.
Engine::ScrollView& Scroll(Node& parent, const Spot& spot, float length);
// The list of a whole page, below y. On touch devices it is as wide as the screen and reaches down to its end.
Engine::ScrollView& ScrollPage(Node& root, float y, Vec2 size);
// Call it when all rows are in the list: then no row is cut off at its start and its end, where it fades.
void ShowWholeRows(Engine::ScrollView& view);

// === Surfaces

Picture& Panel(Node& parent, const Spot& spot, float alpha = 1);  // a dark plate over the game
Picture& Boards(Node& parent, const Spot& spot);                  // a wooden board
Picture& PaperSheet(Node& parent, const Spot& spot);              // write on it with WritePlain
Picture& Book(Node& parent, const Spot& spot);                    // an open one, with two pages
Picture& Button(Node& parent, std::string label, const Spot& spot, int size = 34);
void LabelColor(Picture& button, Color color);
void MarkChosen(Picture& card, bool on);  // a bright rim: of several cards, this is the chosen one
void PolishPanel(Picture& picture);       // light from above, and a shadow below it

// A plate that lies deeper than the page, in the shadow of its upper edge.
Picture& Inset(Node& parent, const Spot& spot, Color color, Color rim, float wide = 2);
// A figure in a frame, or a rider. Below, Mugshot shows an enemy as on his poster, HostPortrait whom the player visits.
Picture& FigureFrame(Node& parent, const Spot& spot, const Sprite* figure, Color rim = Brass);
Picture& Portrait(Node& parent, const Spot& spot, const Sim::HeroDef& rider, Color rim = Brass);
// The evening desert, with a rider standing in front of it. Returns his picture, whose sprite the caller sets. Each
// painted pixel is `pixel` units large.
Picture& RiderStage(Node& parent, const Spot& spot, float pixel);
Picture& Mugshot(Node& parent, const Spot& spot, const Sim::EnemyDef& who, Color rim = Brass);
Picture& HostPortrait(Node& parent, const Spot& spot, const Sprite& bust);
Picture& Slot(Node& parent, const Spot& spot, std::string_view sprite, Color rim);  // an item on a tile

// === Buttons and behaviour

// A small picture then also reacts to a finger that lands just beside it.
void WidenForFinger(Picture& picture);
// Makes a picture a button: it grows and shines under the pointer, and clicks when it is pressed.
Picture& OnPress(Picture& button, std::function<void()> go);
Picture& OnPressBack(Picture& button,
                     std::function<void()> close);   // leaves a page, so it works from the first frame on
void Disable(Picture& button, Color label = Faint);  // greys it out. Call it after OnPress

// Sets the text again in each frame.
Text& BindText(Text& text, std::function<std::string()> words);

// Whether the player pressed something that means "go on" in this frame: E, Enter, Space, Escape, a click, a tap, or
// south on a gamepad.
bool ContinuePressed();
// Whether any key or button of the mouse was pressed, south or start on a gamepad, or a finger came down.
bool AnythingPressed();

// Calls `step` once a frame while the node is visible, also below another page.
void EachFrame(Node& node, std::function<void()> step);

// For what is more than a button: OnPointer(node).enter = ...
struct Pointer : Engine::Behaviour {
  std::function<void()> enter, exit, click;
  void Enter() override;
  void Exit() override;
  void Click() override;
  bool TakesClicks() const override { return click != nullptr; }
};
Pointer& OnPointer(Engine::Graphic& node);

// Texts that shrink to fit their boxes: all become as small as the smallest of them.
void MatchSizes(Node& parent, std::vector<Text*> labels);

// === What pages have in common

void LamplitWall(Node& root);               // the background of a page: a dark wall, lit from above
void Dim(Node& root, float alpha = 0.78f);  // darkens the game behind a page
// Dims, too, and a click there closes the page. Call it before the card is added, which then takes its own clicks.
void OnClickOutside(Node& root, float alpha, std::function<void()> close);
void Heading(Node& parent, std::string text, float y, float x, float w);   // over a group, with a rule below it
Picture& Card(Node& root, float w, float h, std::function<void()> close);  // a board with an X, over the dimmed game
// A word stamped on paper, askew and in red. The spot gives the place of its middle.
Text& Stamp(Node& paper, std::string word, int size, const Spot& spot);
// The table of a weapon's strengths, in two columns; `label` is the part of a column that the names take. Returns its
// height.
float StatGrid(Node& parent, Vec2 topLeft, const Sim::WeaponDef& weapon, int font = 21, float column = 330,
               float label = 165, float row = 30, float forge = 1);

// The margins that pages and HUD keep free, left and right (x), above and below (y). On a phone they clear the notch.
Vec2 Edge();
Engine::Rect OnScreen(const Node& node);  // in pixels
float UpperEdge();                        // the upper margin alone: a phone's bar at the bottom does not count

Color RarityColor(Sim::Rarity rarity);
const Sprite* FrontView(std::string_view figure);  // "CH:NAME" is a person, any other name an animal
std::string WithCommas(int number);                // 18,250
std::string Money(int gold);                       // $5
std::string PaperDollars(int amount);              // a banknote and the number: "$" is gold
std::string Clock(int seconds);                    // 3:05

}  // namespace Dravo::View::UiKit
