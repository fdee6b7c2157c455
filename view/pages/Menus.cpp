/*
 * Builds the question, pause, settings and controls pages and wires their buttons to the callbacks
 * each page was given. Most callbacks may be empty, and a button whose callback is empty is left
 * out. A step that cannot be undone first opens a QuestionPage, which closes itself and only then
 * runs the callback. Settings rows change the shared values in place and save after each press.
 * Buttons and rows are placed by a running count, so the order of the calls in a Build is their
 * order on the screen.
 */
#include "view/pages/Menus.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/App.h"
#include "engine/Input.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/base/Touch.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;

// === A question

// How far above its middle the pointer lies on it, or nearly so: hands are not still.
static std::optional<float> PointedAt(const Node& button) {
  const Engine::Vec2 corner = button.ToScreen()(button.Size()), middle = button.ScreenCentre();
  const Engine::Mouse mouse = Engine::TheMouse();
  // Without a mouse the place of the touch stands in for it.
  const Engine::Vec2 off = (mouse.present ? mouse.pos : Engine::Vec2(Touch::Pointing().at)) - middle;
  const float rim = corner.y - middle.y;
  // The rim is half the button's height, added on every side. A button 360 by 76 on the screen
  // reaches 180 and 38 from its middle, so the pointer counts up to 218 sideways and 76 up or
  // down.
  if (std::abs(off.x) > corner.x - middle.x + rim || std::abs(off.y) > 2 * rim) return {};
  return off.y;
}

// The sound belongs to the making of the page, not to Build, so building it again stays silent.
QuestionPage::QuestionPage(Words what, std::function<void()> ifYes) : words(std::move(what)), yes(std::move(ifYes)) {
  Snd::Play("UiMove", 0.7f);
}

void QuestionPage::Build(Node& root) {
  Dim(root, 0.6f);
  Picture& card = GrowForTouch(Boards(root, Centred(900, 420)), 1.5f);
  Write(card, words.title, Poster(54, {0.98f, 0.86f, 0.6f, 1}), FromTop(36, 820, 70));
  Write(card, words.body, Body(28), FromTop(120, 800, 170), Align::UpperCentre);
  // With an empty `no` the one button moves to the middle, and everything below the early return,
  // the shift away from the pointer included, is left out.
  const bool both = !words.no.empty();
  Picture& go = Press(Button(card, words.yes, FromBottom(40, 360, 76, both ? -200 : 0)), [this] {
    const std::function<void()> then = yes;  // may well open the next question
    // Back closes whatever page is on top, so it has to come before the callback: a page opened by
    // `then` would otherwise be the one that closes. The local copy keeps the callback independent
    // of this page, which is closed by the time it runs.
    pages->Back();
    if (then) then();
  });
  if (!both) return;
  PressBack(Button(card, words.no, FromBottom(40, 360, 76, 200)), [this] { pages->Back(); });
  // A press too many does no harm: the focus begins on the "no", and a finger that asked from here has no answer below.
  go.TheButton()->turn = 2;
  // Moves the whole card by one button height, away from the side on which the pointer lies. With
  // a height of 76 and a scale of 1, a pointer 10 above the middle ends up 86 above it, well past
  // the edge at 38. The button's size is in the card's own units, hence the factor of the card's
  // scale.
  if (const auto above = PointedAt(go)) card.pos.y -= std::copysign(go.size.y * card.scale.y, *above);
}

// === Pause

void PausePage::Build(Node& root) {
  // The upper edge of the sign, measured upwards from the middle of the screen. The chains and the
  // sign's final height both depend on it.
  constexpr float top = 410;
  Dim(root, 0.62f);
  Fill(root, {0, 0, 0, 0.5f}, Art::Vignette());
  // The height stays 0 until the buttons are placed, since their number decides it.
  Picture& sign = Boards(root, Centred(Engine::IsTouchDevice() ? 1060 : 560, 0));
  for (const float side : {-0.5f, 0.5f}) {
    // Each chain hangs from the top of the screen to the sign's upper edge and 8 further, so that
    // no gap shows. On a root 1080 high that is 540 - 410 + 8 = 138.
    const float x = side * (sign.size.x - 130), length = root.Size().y / 2 - top + 8;
    Picture& chain = Draw(root, "ui_chain", FromTop(0, 18, length, x));
    chain.mode = Picture::Mode::Sliced, chain.borderScale = 0.5f, chain.repeats = true;
  }
  Write(root, "PAUSED", Poster(96), Centred(500, 130, 0, 330));
  Draw(root, "ui_rule", Centred(384, 32, 0, 260));
  int ways = 0;
  Node* last = nullptr;
  // Only buttons that are really added take a number, so a missing one leaves no hole. The fourth
  // has i = 3: with a mouse it lies at y = 190 - 270 = -80, by touch in the right column at y =
  // 150 - 140 = 10.
  const auto way = [&](const char* label, bool open, std::function<void()> go) {
    if (!open) return;
    const int i = ways++;
    const Spot spot = Engine::IsTouchDevice() ? Centred(480, 120, i % 2 ? 252.f : -252.f, 150 - 140 * float(i / 2))
                                              : Centred(400, 76, 0, 190 - 90 * float(i));
    last = &Press(Button(root, label, spot), std::move(go));
  };
  way("Resume", true, [this] { pages->Back(); });
  way("Settings", bool(ride.settings), ride.settings);
  way("Almanac", bool(ride.ledger), ride.ledger);
  way("Deeds", bool(ride.deeds), ride.deeds);
  way(ride.tutorial ? "Retry Tutorial" : "Forfeit", ride.forfeit && !ride.town, [this] { AskForfeit(); });
  way("Quit to Main Menu", bool(ride.title), [this] { AskTitle(); });
  // An odd count leaves the last button alone in its line, so it goes to the middle.
  if (Engine::IsTouchDevice() && ways % 2) last->pos.x = 0;
  // "Resume" is added unconditionally, so `last` is never null here. With a mouse and six buttons
  // the last lies at -260 and ends at -298, which makes the sign 410 + 298 + 44 = 752 high. Its
  // middle then goes to 410 - 376 = 34, which keeps the upper edge at 410.
  sign.size.y = top - (last->pos.y - last->size.y / 2) + 44;
  sign.pos.y = top - sign.size.y / 2;
  if (!ride.devMode) return;
  Write(root, "Developer mode: F10 opens the test panel", Body(16, {0.9f, 0.7f, 0.5f, 0.6f}), FromBottom(24, 1800, 30));
}

void PausePage::Update(float) {
  if (Engine::Pressed(Engine::PadButton::Start)) pages->Back();
}

// The question closes before `ride.forfeit` runs, but nothing here closes the pause page: it is
// still open when the callback is called.
void PausePage::AskForfeit() {
  const QuestionPage::Words retry{"RETRY THE TUTORIAL?",
                                  "Are you sure you want to start the tutorial again from the beginning?", "Retry",
                                  "Keep riding"};
  const QuestionPage::Words forfeit{"FORFEIT?",
                                    "Are you sure you want to end this ride?\n"
                                    "Everything you carry is lost, and you ride back to Dusty Hollow.",
                                    "Forfeit", "Keep riding"};
  pages->Open<QuestionPage>(ride.tutorial ? retry : forfeit, ride.forfeit);
}

void PausePage::AskTitle() {
  const QuestionPage::Words quit{"QUIT TO MAIN MENU?", SaveNote() + "\nAre you sure?", "Quit", "Stay"};
  pages->Open<QuestionPage>(quit, ride.title);
}

// What a player who leaves now will find again.
std::string PausePage::SaveNote() const {
  // The order of the tests matters: the town comes before the tutorial, and the camp counts only
  // when neither applies. `campNumber` is read only when `camp` has a name.
  if (ride.town) return "Everything you have done in Dusty Hollow is kept. You will be right where you left off.";
  if (ride.tutorial) return "The tutorial is not saved. Next time you will start it from the beginning.";
  if (ride.camp.empty()) return "Nothing on this ride has been saved. Quitting now loses it for good.";
  return "Your last save is the camp at the start of " + ride.camp + " (stop " + std::to_string(ride.campNumber) +
         "). Anything since then will be lost.";
}

// === Settings

namespace {

// By finger the rows are twice as high, in two columns.
struct RowLook {
  // Rows fill the left column up to this number, and the rest go to the right one.
  int inColumn;
  float aside;  // of each column
  float top, wide, pitch, rim;
  float name, value;  // their widths
  Engine::Vec2 arrow;
};
// With a mouse 99 is more than there are rows, so all stay in one column, and `aside` 0 puts it in
// the middle. By touch Build adds eight rows, which fill two columns of four.
constexpr RowLook ByMouse{99, 0, 302, 1376, 68, 28, 520, 220, {64, 50}},
    ByThumb{4, 458, 238, 900, 132, 10, 410, 216, {116, 114}};

}  // namespace

// Adds one line with a name, a value and two arrows. `value` is asked for the text to show, and
// `change` gets -1 or 1 from the arrows.
void SettingsPage::Row(Node& root, const char* name, Value value, Change change) {
  const RowLook& look = Engine::IsTouchDevice() ? ByThumb : ByMouse;
  const int line = rows % look.inColumn;
  const float x = rows < look.inColumn ? -look.aside : look.aside;
  // Counted before the arrows are made, so that `rows == 1` below means the first row.
  rows++;
  Picture& row = Box(root, Centred(look.wide, look.pitch, x, look.top - look.pitch * float(line)), {0, 0, 0, 0});
  // Ruled: the eye has far to go from the name to its value.
  Box(row, FromBottom(0, look.wide - 40, 2), Ink.Fade(0.28f));
  WritePlain(row, name, Title(32, Ink), {Left, {28, 0}, {look.name, 50}}, Align::MiddleLeft);
  // The text is bound to `value`, so an arrow only has to change the setting, and the page need
  // not be built again.
  BindText(WritePlain(row, " ", Title(32, Ink), {Right, {-look.rim - look.arrow.x, 0}, {look.value, 50}}),
           std::move(value));
  const auto press = [&](const char* label, float right, int way) {
    Picture& arrow = Button(row, label, {Right, {-right, 0}, look.arrow});
    Press(arrow, [change, way] { change(way), Settings::Save(); });
    // The first row is the language, which nobody wants to lose by a press too many.
    arrow.TheButton()->turn = rows == 1 ? 2 : 1;
  };
  // Distances run from the row's right edge. With a mouse ">" covers 28 to 92, the value 92 to
  // 312, and "<" begins at 312.
  press("<", look.rim + look.arrow.x + look.value, -1);
  press(">", look.rim, 1);
}

// Each press moves by `step`, and the value stays on the grid.
void SettingsPage::Share(Node& root, const char* name, float& share, float step, float grid, float low, float high) {
  // The setting is captured by reference and read after this method has returned, so `share` must
  // outlive the page. With language 1 the sign goes in front: "%40" instead of "40%".
  const auto words = [&share] {
    const std::string number = std::to_string(RoundEven(share * 100));
    return Settings::language == 1 ? "%" + number : number + "%";
  };
  // Rounding to 1/grid keeps small float errors from adding up over many presses. From 0.7 with
  // step 0.1 and grid 10, one press up gives 0.8 * 10 = 8, then 8 / 10 = 0.8. The clamp comes
  // last, so a press at either end changes nothing.
  Row(root, name, words,
      [=, &share](int way) { share = Clamp(std::nearbyint((share + step * float(way)) * grid) / grid, low, high); });
}

// Both arrows flip the value, whatever their direction. Only the pointers `yes` and `no` are kept,
// so they must be literals or live as long as the row.
void SettingsPage::Flag(Node& root, const char* name, bool& on, const char* yes, const char* no) {
  Row(
      root, name, [=, &on] { return on ? yes : no; }, [&on](int) { on = !on; });
}

void SettingsPage::Build(Node& root) {
  const bool touch = Engine::IsTouchDevice();
  // Row goes on counting from here, so building the page again has to start at 0, or the rows
  // would be laid out below the earlier ones.
  rows = 0;
  LamplitWall(root);
  PaperSheet(root, touch ? Centred(1850, 562, 0, 40) : Centred(1410, 738, 0, -13));
  Write(root, "SETTINGS", Poster(96), FromTop(touch ? 60 : 56, 1200, 120)).takesHits = true;
  // The title is the last child only because Write has just added it. Nothing may be added to the
  // root between these two lines.
  root.Children().back()->Attach<Pointer>().click = [this] { titlePresses++; };

  Row(
      root, "Language", [] { return Settings::language == 1 ? "Türkçe" : "English"; },
      [](int) { Settings::language = Settings::language == 1 ? 0 : 1; });
  Share(root, "Sound volume", Settings::volume, 0.1f, 10, 0, 1);
  Share(root, "Music volume", Settings::music, 0.1f, 20, 0, 1);
  Share(root, "Screen shake", Settings::shake, 0.25f, 4, 0, 1.5f);
  if (!touch) Flag(root, "Display", Settings::fullscreen, "Fullscreen", "Windowed");
  Flag(root, "Glow and colour effects", Settings::postFx);
  Flag(root, "Damage numbers", Settings::damageNumbers);
  Share(root, "Camera zoom", Settings::zoom, 0.25f, 4, 1, 2);
  if (touch) {
    // Adding 3 before the remainder keeps it from going negative: from mode 0 a step back gives (0
    // - 1 + 3) % 3 = 2.
    Row(
        root, "Aiming", [] { return std::string(Settings::AimNames[size_t(Settings::aimMode)]); },
        [](int way) { Settings::aimMode = (Settings::aimMode + way + 3) % 3; });
  } else {
    Flag(root, "Camera follows the cursor", Settings::lookAhead);
  }

  const auto way = [&](const char* label, float x, std::function<void()> go) {
    if (go)
      Press(Button(root, label, touch ? FromBottom(96, 420, 120, x) : FromBottom(184, 420, 60, x), 26), std::move(go));
  };
  // By touch this button depends on the callback given to the page, while the page with keys and
  // gamepad buttons can be opened in any case.
  touch ? way("Touch controls", -225, ways.touchControls)
        : way("Controls", -225, [this] { pages->Open<ControlsPage>(); });
  // `ways.wipe` has to be tested here: the lambda around it is never empty, so `way` would add the
  // button regardless.
  if (ways.wipe) way("Delete save file", 225, [this] { AskWipe(); });
  AddBack(root, FromBottom(60, 420, 80));
}

// The presses are weighed once, at the end, so five and nine both flip the mode a single time.
void SettingsPage::Gone() {
  if (titlePresses >= 5 && ways.flipDevMode) ways.flipDevMode();
}

void SettingsPage::AskWipe() {
  const QuestionPage::Words words{"Delete the save file?",
                                  "Everything you have earned is lost for good: bosses beaten, deeds, riders, kits, "
                                  "paper dollars, Dusty Hollow and "
                                  "the ride in progress. The game starts again from the tutorial.",
                                  "Yes, delete it", "No"};
  pages->Open<QuestionPage>(words, ways.wipe);
}

// === Controls

// A key with its name on it, which ends at `right`. Returns where it begins.
static float KeyCap(Node& row, std::string name, float right) {
  // The label comes first because its measured width decides the width of the cap.
  Text& label = WritePlain(row, std::move(name), Title(26, Ink), {Right, {-right, 3}, {300, 44}});
  // A single letter is the name of a key, not a word, and is not translated.
  label.translates = label.text.size() > 1;
  const float wide = std::max(label.PreferredWidth() + 24, 42.f);
  Picture& cap = Draw(row, "ui_key9", {Right, {-right, 0}, {wide, 44}});
  cap.mode = Picture::Mode::Sliced, cap.borderScale = 0.5f;
  label.size.x = wide;
  // The cap was added after the label and would cover it.
  label.ToFront();
  return right + wide;
}

void ControlsPage::Build(Node& root) {
  // `Said` writes the text plainly, `Key` puts all of it on one cap, and `Keys` gives each letter
  // its own.
  enum Drawn { Said, Keys, Key };  // each word is a key, or all of it
  constexpr struct {
    const char* key;
    Drawn drawn;
    const char *action, *button, *other = nullptr;
  } rows[] = {
      {"W A S D", Keys, "Move", "{LStick}"},
      {"Mouse", Said, "Aim", "{RStick}"},
      {"Left click", Said, "Shoot / swing", "{RTrigger}"},
      {"Right click", Said, "Dodge roll", "{East}", "{LTrigger}"},
      {"R", Key, "Reload", "{West}"},
      {"Q", Key, "Throw dynamite", "{RShoulder}"},
      {"Space", Key, "Use the active item", "{LShoulder}"},
      {"E", Key, "Interact: pick up, open, buy, talk, ride on", "{North}"},
      {"1 - 9  or  mouse wheel", Said, "Switch weapon", "{Sideways}"},
      {"TAB (hold)", Key, "Map and gear; the game waits", "{Back}"},
      {"Click a room on the TAB map", Said, "Go there (after the boss is dead)", "{South}"},
      {"Esc", Key, "Pause", "{Start}"},
  };
  constexpr float pitch = 50, buttons = -66;
  LamplitWall(root);
  PaperSheet(root, Centred(1610, 660, 0, -12));
  Write(root, "CONTROLS", Poster(96), FromTop(104, 1200, 120));
  // Twelve rows, 50 apart, run from 264 down to -286. The paper reaches from 318 to -342, so one
  // more row needs a new layout.
  float y = 264;
  for (const auto& row : rows) {
    Node& keys = AddAt(root, "Keys", Centred(620, pitch, -450, y));
    if (row.drawn == Said) WritePlain(keys, row.key, Title(30, Ink), Centred(620, 44), Align::MiddleRight);
    if (row.drawn == Key) KeyCap(keys, row.key, 0);
    if (row.drawn == Keys) {
      float right = 0;
      // Caps are set from right to left, so the text is read backwards, two characters at a time
      // to skip the spaces. That needs single letters with one space between them. If each cap is
      // 42 wide, D ends at 0, S at 48, A at 96 and W at 144.
      for (const char* letter = row.key + std::strlen(row.key) - 1; letter >= row.key; letter -= 2) {
        right = KeyCap(keys, {*letter}, right) + 6;
      }
    }
    // Two pictures lie 24 to either side of -66, at -90 and -42. Being 44 wide, they leave a gap
    // of 4.
    const float apart = row.other ? 24 : 0;
    Icon(root, Words::KeyPicture(row.button), Centred(44, 44, buttons - apart, y));
    if (row.other) Icon(root, Words::KeyPicture(row.other), Centred(44, 44, buttons + apart, y));
    WritePlain(root, row.action, Body(30, Ink), Centred(760, 44, 390, y), Align::MiddleLeft);
    // A rule above every row but the first. The test compares addresses, so `row` must stay a
    // reference into the table.
    if (&row != rows) Box(root, Centred(1500, 2, 0, y + pitch / 2), Ink.Fade(0.2f));
    y -= pitch;
  }
  Draw(root, "ui_hand", Centred(248, 136, -626, 164));
  AddBack(root, FromBottom(110, 420, 80));
}

}  // namespace Dravo::View
