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

// What every page is made of: colours, places, type, pictures, surfaces, and what reacts to the player. Each call adds
// one thing to `parent`, in front of what is there, and returns it for whatever else it should be. Lengths are units of
// a screen of 1920 x 1080. A surface whose picture is missing stays a plain one.
namespace Dravo::View::UiKit {

using Engine::Align;
using Engine::Node;
using Engine::Picture;
using Engine::Text;
using Engine::Vec2;

inline constexpr Color Paper{0.95f, 0.89f, 0.76f, 1}, Ink{0.16f, 0.1f, 0.06f, 1}, Leather{0.17f, 0.1f, 0.06f, 0.92f},
    Brass{0.86f, 0.66f, 0.32f, 1}, Blood{0.75f, 0.16f, 0.12f, 1}, Soft{0.94f, 0.9f, 0.82f, 1}, Gold{1, 0.84f, 0.45f, 1},
    Straw{1, 0.88f, 0.6f, 1}, Ember{1, 0.46f, 0.28f, 1}, Muted{0.72f, 0.64f, 0.52f, 1}, Faint{0.6f, 0.52f, 0.44f, 1},
    Green{0.7f, 0.95f, 0.6f, 1}, Red{1, 0.5f, 0.38f, 1}, Outline{0.05f, 0.03f, 0.02f, 1};
// On paper
inline constexpr Color InkSoft{0.34f, 0.25f, 0.17f, 1}, InkRed{0.52f, 0.1f, 0.07f, 1}, InkGreen{0.1f, 0.27f, 0.12f, 1},
    InkFaded{0.38f, 0.31f, 0.24f, 1}, RuledLine{0.49f, 0.6f, 0.64f, 0.5f};
// What is sunk into a page: a tile, and the ground behind a figure
inline constexpr Color Tile{0.13f, 0.08f, 0.05f, 1}, Recess{0.07f, 0.045f, 0.03f, 1};
// Rims: of what is chosen, open, closed
inline constexpr Color Chosen{1, 0.82f, 0.4f, 1}, Open{0.45f, 0.33f, 0.2f, 1}, Closed{0.3f, 0.25f, 0.2f, 1};

inline constexpr Vec2 TopLeft{0, 1}, TopRight{1, 1}, BottomLeft{0, 0}, BottomRight{1, 0}, Top{0.5f, 1}, Bottom{0.5f, 0},
    Middle{0.5f, 0.5f}, Left{0, 0.5f}, Right{1, 0.5f};

// === Where something lies. Its pivot is the same point of itself as the anchor is of its parent.

struct Spot {
  Vec2 anchor, pos, size;
};
constexpr Spot At(float x, float y, float w, float h) {  // right and down from the upper left corner, as one reads
  return {TopLeft, {x, -y}, {w, h}};
}
constexpr Spot Under(float y, float w, float h, float x = 0) {  // the upper edge
  return {Top, {x, -y}, {w, h}};
}
constexpr Spot Above(float y, float w, float h, float x = 0) {  // the lower edge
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

// === For fingers

// What a finger finds and an eye reads on a phone: 7 and 1.6 mm, in units of a page.
inline constexpr float FingerSize = 110;
float LetterSize();
bool ByFinger();                               // phones and tablets
float Magnified(const Node& node);             // a page's units to one of its own
Vec2 FreeRoom();                               // of a page, without what the display keeps free
Picture& Grow(Picture& card, float most = 2);  // by finger: as large as there is room, before anything is put on it

// === Text

struct Type {
  const Font* font;
  int size;
  Color color = Paper;
  float wordGap = 0;
};
inline Type Poster(int size, Color color = Paper) {
  return {Art::Poster(), size, color};
}
inline Type Title(int size, Color color = Paper) {
  return {Art::Title(), size, color};
}
inline Type Body(int size, Color color = Paper) {
  return {Art::Body(), size, color};
}
inline Type Hand(int size, Color color) {
  return {Art::FontNamed("HomemadeApple-Regular"), size, color, 0.22f};  // its long strokes reach into the next word
}

// Shrinks by up to a third to fit its box. With an outline, which text on paper never has.
Text& Write(Node& parent, std::string text, const Type& type, const Spot& spot, Align align = Align::MiddleCentre);
Text& Pen(Node& parent, std::string text, const Type& type, const Spot& spot, Align align = Align::MiddleCentre);
Text& Shadow(Text& text, Vec2 offset, Color color = {0.1f, 0.05f, 0.02f, 0.95f});  // instead of the outline

// === Pictures

Picture& Fill(Node& parent, Color color, const Sprite* sprite = nullptr);  // all of it
Picture& Draw(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
Picture& Bar(Node& parent, const Spot& spot, Color color);  // a plain rectangle
// A sign of the interface: it was painted for any size from 24 on.
Picture& Sign(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
// Pixel art, as large as fits with pixels that are all the same size.
Picture& Icon(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
void ChangeIcon(Picture& icon, const Sprite* sprite);  // another one in its place
// Something that is carried: in frames of one size all guns have pixels of one size, and so have all other things.
Picture& ItemIcon(Node& parent, std::string_view sprite, const Spot& spot, Color color = {});
void FitFigure(Picture& figure, Vec2 box);  // by its visible pixels

// A look at something longer than itself, such as a list: fill its `content`, whose upper left corner is where it
// starts.
Engine::ScrollView& Scroll(Node& parent, const Spot& spot, float length);
// The same for a whole page, from y on. By finger it is as wide as the screen, and ends where that ends.
Engine::ScrollView& ScrollPage(Node& root, float y, Vec2 size);
// When all rows are in it: at its start and at its end the view shows whole ones. It fades where the next one begins.
void ShowWholeRows(Engine::ScrollView& view);

// === Surfaces

Picture& Panel(Node& parent, const Spot& spot, float alpha = 1);  // over the game
Picture& Boards(Node& parent, const Spot& spot);                  // a sign, on a page
Picture& PaperSheet(Node& parent, const Spot& spot);              // of paper: to read, written on with Pen
Picture& Book(Node& parent, const Spot& spot);                    // open: two pages to write on
Picture& Button(Node& parent, std::string label, const Spot& spot, int size = 34);
void Label(Picture& button, Color color);  // of its words
void Choose(Picture& card, bool on);       // the one among its neighbours
void Polish(Picture& picture, bool button);

// Sunk into the page: lies in the shadow of its upper edge.
Picture& Sink(Node& parent, const Spot& spot, Color color, Color rim, float wide = 2);
Picture& Window(Node& parent, const Spot& spot, const Sprite* figure, Color rim = Brass);  // somebody in a frame
Picture& Portrait(Node& parent, const Spot& spot, const Sim::HeroDef& rider, Color rim = Brass);
// He stands whole before the evening desert, and is what it returns: his picture is up to the page. All of it has
// pixels of the same size.
Picture& Stage(Node& parent, const Spot& spot, float pixel);
Picture& Host(Node& parent, const Spot& spot, const Sprite& bust);  // face to face: he fills his frame
Picture& Mugshot(Node& parent, const Spot& spot, const Sim::EnemyDef& who, Color rim = Brass);  // as on his poster
Picture& Slot(Node& parent, const Spot& spot, std::string_view sprite, Color rim);              // something in a tray

// === What reacts

// Makes a button, or any picture, something to press: it grows under the pointer, shines and clicks. A finger may miss
// a small one by a little.
Picture& Press(Picture& button, std::function<void()> go);
Picture& PressBack(Picture& button, std::function<void()> close);  // the same, to leave a page: it never waits
void Off(Picture& button, Color label = Faint);  // it is there, but cannot be pressed; say so after Press

// The text follows a value, frame by frame.
Text& Live(Text& text, std::function<std::string()> words);

// A press that goes on with what is shown: E, Enter, Space, Escape, a click, a gamepad's south, north or trigger, a
// tap.
bool Onward();
Text& GoOn(Node& parent, const Spot& spot);  // says so: for what waits for such a press
// Any key, either button of the mouse, any of a gamepad, a finger.
bool AnyPress();

// What a page moves: once a frame while the node is seen, also under another page.
void EachFrame(Node& node, std::function<void()> step);

// For what is more than a button: node.Attach<Pointer>().enter = ... The node must take hits.
struct Pointer : Engine::Behaviour {
  std::function<void()> enter, exit, click;
  void Enter() override;
  void Exit() override;
  void Click() override;
  bool TakesClicks() const override { return click != nullptr; }
};

// Labels that shrink to fit all become as small as the smallest of them.
void Even(Node& parent, std::vector<Text*> labels);

// === What pages have in common

void Backed(Node& root);                    // a dark wall, with lamplight falling in from above
void Dim(Node& root, float alpha = 0.78f);  // over the game
void Outside(Node& root, float alpha, std::function<void()> close);        // the same, and a click there closes
void Heading(Node& parent, std::string text, float y, float x, float w);   // of a group, with its rule
Picture& Card(Node& root, float w, float h, std::function<void()> close);  // in the middle of the screen, with its X
// The paper dollar before a number, with a plus before what one earns.
void Paid(Node& parent, int dollars, const Type& type, const Spot& spot, const char* sign = "");
// Pressed on it askew, in red. The spot's place is that of its middle.
Text& Stamp(Node& paper, std::string word, int size, const Spot& spot);
float StatGrid(Node& parent, Vec2 topLeft, const Sim::WeaponDef& weapon, int font = 21, float column = 330,
               float label = 165, float row = 30, float forge = 1);

// What the display keeps free at its sides, and above and below: a strip that the eye wants, on a phone the notch.
Vec2 Edge();
float UpperEdge();  // above: a phone's bar at the bottom takes nothing there

Color RarityColor(Sim::Rarity rarity);
const Sprite* Standing(std::string_view figure);  // "CH:NAME" or an animal, from the front
std::string Grouped(int number);                  // 18,250
std::string Money(int dollars);
std::string Clock(int seconds);

}  // namespace Dravo::View::UiKit
