/*
 * Builds the settings page out of rows that show a value between two arrows, and works directly on
 * the variables in Settings. AddPercentage and AddSwitch turn a number or a bool into the two
 * functions that AddRow wants: one gives the text, the other changes the value by a step. Every
 * arrow saves right after its change, so nothing waits for the page to close. `rowCount` places
 * the rows, so the order of the calls in Build is the order on the page.
 */
#include "view/pages/SettingsPage.h"

#include <cmath>

#include "engine/App.h"
#include "view/base/Settings.h"
#include "view/pages/ControlsPage.h"
#include "view/pages/QuestionPage.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr int ClicksForDevMode = 5;

// On touch devices the rows are twice as high, in two columns.
struct RowLayout {
  int rowsInColumn;
  float columnX;  // of the second column; the first lies on the other side of the middle
  float firstY, width, height, margin;
  float nameWidth, valueWidth;
  Vec2 arrowSize;
};
// With 99 rows to a column the mouse layout has only one, in the middle. The touch layout has room
// for 2 * 4 = 8 rows, and Build fills them all; a ninth would land on the fifth.
constexpr RowLayout MouseLayout{99, 0, 302, 1376, 68, 28, 520, 220, {64, 50}},
    TouchLayout{4, 458, 238, 900, 132, 10, 410, 216, {116, 114}};

}  // namespace

void SettingsPage::AddRow(Node& root, const char* name, Value value, Change change) {
  const RowLayout& layout = Engine::IsTouchDevice() ? TouchLayout : MouseLayout;
  const int line = rowCount % layout.rowsInColumn;
  const float x = rowCount < layout.rowsInColumn ? -layout.columnX : layout.columnX;
  rowCount++;
  const float y = layout.firstY - layout.height * float(line);
  Picture& row = Box(root, Centred(layout.width, layout.height, x, y), {0, 0, 0, 0});
  Box(row, FromBottom(0, layout.width - 40, 2), Ink.Fade(0.28f));  // leads the eye from the name to its value
  WritePlain(row, name, Label(32, Ink), {Left, {28, 0}, {layout.nameWidth, 50}}, Align::MiddleLeft);
  const float valueRight = layout.margin + layout.arrowSize.x;
  BindText(WritePlain(row, " ", Label(32, Ink), {Right, {-valueRight, 0}, {layout.valueWidth, 50}}), std::move(value));
  const auto addArrow = [&](const char* label, float right, int step) {
    OnPress(Button(row, label, {Right, {-right, 0}, layout.arrowSize}),
            [change, step] { change(step), Settings::Save(); });
  };
  addArrow("<", valueRight + layout.valueWidth, -1);
  addArrow(">", layout.margin, 1);
}

void SettingsPage::AddPercentage(Node& root, const char* name, float& value, const Range& range) {
  const auto text = [&value] { return std::to_string(RoundEven(value * 100)) + "%"; };
  // `range` is copied, because the caller's is gone after the call; `value` stays a reference and
  // must outlive the page.
  AddRow(root, name, text, [=, &value](int step) {
    const float wanted = value + range.step * float(step);
    // Rounding to whole parts of `perUnit` keeps float errors from adding up. Music at 0.35 goes
    // to 0.45, which is 9 / 20; at 0 a step down gives -0.1, and the clamp makes it 0 again.
    value = Clamp(std::nearbyint(wanted * range.perUnit) / range.perUnit, range.low, range.high);
  });
}

void SettingsPage::AddSwitch(Node& root, const char* name, bool& on, const char* yes, const char* no) {
  AddRow(
      root, name, [=, &on] { return on ? yes : no; }, [&on](int) { on = !on; });
}

void SettingsPage::Build(Node& root) {
  const bool touch = Engine::IsTouchDevice();
  // Must come before the first AddRow, or a second Build would go on where the first one stopped.
  rowCount = 0;
  LamplitWall(root);
  PaperSheet(root, touch ? Centred(1850, 562, 0, 40) : Centred(1410, 738, 0, -13));
  Text& title = Write(root, "SETTINGS", Headline(96), FromTop(touch ? 60 : 56, 1200, 120));
  OnPointer(title).click = [this] { titleClicks++; };

  AddRow(
      root, "Language", [] { return Settings::language == Settings::Turkish ? "Türkçe" : "English"; },
      [](int) { Settings::language = Settings::language == Settings::Turkish ? 0 : Settings::Turkish; });
  AddPercentage(root, "Sound volume", Settings::volume, {.low = 0, .high = 1, .step = 0.1f, .perUnit = 10});
  AddPercentage(root, "Music volume", Settings::music, {.low = 0, .high = 1, .step = 0.1f, .perUnit = 20});
  AddPercentage(root, "Screen shake", Settings::shake, {.low = 0, .high = 1.5f, .step = 0.25f, .perUnit = 4});
  if (!touch) AddSwitch(root, "Display", Settings::fullscreen, "Fullscreen", "Windowed");
  AddSwitch(root, "Glow and colour effects", Settings::postFx);
  AddSwitch(root, "Damage numbers", Settings::damageNumbers);
  AddPercentage(root, "Camera zoom", Settings::zoom, {.low = 1, .high = 2, .step = 0.25f, .perUnit = 4});
  if (touch) {
    // The 3 that is added keeps the sum from going below 0: from mode 0 a step of -1 gives 2 % 3 =
    // 2, while -1 % 3 is -1 in C++.
    AddRow(
        root, "Aiming", [] { return std::string(Settings::AimNames[size_t(Settings::aimMode)]); },
        [](int step) { Settings::aimMode = (Settings::aimMode + step + 3) % 3; });
  } else {
    AddSwitch(root, "Camera follows the cursor", Settings::lookAhead);
  }

  const auto addButton = [&](const char* label, float x, std::function<void()> onClick) {
    if (!onClick) return;
    OnPress(Button(root, label, touch ? FromBottom(96, 420, 120, x) : FromBottom(184, 420, 60, x), 26),
            std::move(onClick));
  };
  touch ? addButton("Touch controls", -225, actions.editTouchControls)
        : addButton("Controls", -225, [this] { pages->Open<ControlsPage>(); });
  // Asked here, because the lambda is never empty and addButton would accept it even without
  // `deleteSave`.
  if (actions.deleteSave) addButton("Delete save file", 225, [this] { ConfirmDelete(); });
  AddBackButton(root, FromBottom(60, 420, 80));
}

// The clicks on the title take effect only now, so five and nine of them both toggle once.
void SettingsPage::OnClosed() {
  if (titleClicks >= ClicksForDevMode && actions.toggleDevMode) actions.toggleDevMode();
}

void SettingsPage::ConfirmDelete() {
  const QuestionPage::Question question{
      "Delete the save file?",
      "Everything you have earned is lost for good: bosses beaten, deeds, riders, kits, "
      "paper dollars, Dusty Hollow and "
      "the ride in progress. The game starts again from the tutorial.",
      "Yes, delete it", "No"};
  pages->Open<QuestionPage>(question, actions.deleteSave);
}

}  // namespace Dravo::View
