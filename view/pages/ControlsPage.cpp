/*
 * Builds a fixed table of keys and actions on a sheet of paper. Each row names a style that
 * decides whether its keys are written as plain text, set in one key cap or split into a cap per
 * letter. Names of rebindable actions come from Bindings, so the table follows them.
 */
#include "view/pages/ControlsPage.h"

#include <algorithm>
#include <cstring>

#include "view/base/Bindings.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// A key with its name on it, `right` away from the right end of the row. Returns how far away its left edge is.
float KeyCap(Node& row, std::string name, float right) {
  // Written with a provisional width of 300, because the cap can be sized only once the label has
  // been measured.
  Text& label = WritePlain(row, std::move(name), Label(26, Ink), {Right, {-right, 3}, {300, 44}});
  label.translates = label.text.size() > 1;
  // The lower limit keeps narrow letters such as "I" on a cap about as wide as it is high.
  const float width = std::max(label.PreferredWidth() + 24, 42.f);
  Picture& cap = Draw(row, "ui_key9", {Right, {-right, 0}, {width, 44}});
  cap.mode = Picture::Mode::Sliced, cap.borderScale = 0.5f;
  label.size.x = width;
  // The cap was drawn after the label and would cover it.
  label.ToFront();
  return right + width;
}

}  // namespace

void ControlsPage::Build(Node& root) {
  enum Style { Plain, OneKey, KeyPerLetter };
  constexpr struct {
    const char* keys;
    Style style;
    const char* action;
  } rows[] = {
      {"W A S D", KeyPerLetter, "Move"},
      {"Mouse", Plain, "Aim"},
      {Bindings::Fire.keyName, Plain, "Shoot / swing"},
      {Bindings::Roll.keyName, Plain, "Dodge roll"},
      {Bindings::Reload.keyName, OneKey, "Reload"},
      {Bindings::Dynamite.keyName, OneKey, "Throw dynamite"},
      {Bindings::Utility.keyName, OneKey, "Use the active item"},
      {Bindings::Interact.keyName, OneKey, "Interact: pick up, open, buy, talk, ride on"},
      {"1 - 9  or  mouse wheel", Plain, "Switch weapon"},
      {"TAB (hold)", OneKey, "Map and gear; the game waits"},
      {"Click a room on the TAB map", Plain, "Go there (after the boss is dead)"},
      {"Esc", OneKey, "Pause"},
  };
  constexpr float rowHeight = 50;
  LamplitWall(root);
  PaperSheet(root, Centred(1610, 660, 0, -12));
  Write(root, "CONTROLS", Headline(96), FromTop(104, 1200, 120));
  float y = 264;
  for (const auto& row : rows) {
    // The keys end 20 left of the middle (-330 + 310) and the actions begin 20 right of it (400 -
    // 380).
    Node& keys = AddAt(root, "Keys", Centred(620, rowHeight, -330, y));
    if (row.style == Plain) WritePlain(keys, row.keys, Label(30, Ink), Centred(620, 44), Align::MiddleRight);
    if (row.style == OneKey) KeyCap(keys, row.keys, 0);
    if (row.style == KeyPerLetter) {  // from right to left, without the spaces between them
      float right = 0;
      // Steps by two, so the letters must have exactly one space between them. "W A S D" gives D,
      // S, A, W; with caps of 42 they start at 0, 48, 96 and 144 from the right.
      for (const char* letter = row.keys + std::strlen(row.keys) - 1; letter >= row.keys; letter -= 2) {
        right = KeyCap(keys, {*letter}, right) + 6;
      }
    }
    WritePlain(root, row.action, Body(30, Ink), Centred(760, 44, 400, y), Align::MiddleLeft);
    // The line lies above its row, so the first row goes without.
    if (&row != rows) Box(root, Centred(1500, 2, 0, y + rowHeight / 2), Ink.Fade(0.2f));
    y -= rowHeight;
  }
  Draw(root, "ui_hand", Centred(248, 136, -626, 164));
  AddBackButton(root, FromBottom(110, 420, 80));
}

}  // namespace Dravo::View
