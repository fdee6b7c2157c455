/*
 * Turns the touches of each frame into a move vector, an aim direction or cursor, a held fire flag
 * and presses that last one frame. Update clears these results, shows the controls that fit the
 * situation, forgets fingers that are gone and hands the rest to Track. There a new touch goes to
 * the button under it or to the stick of its side, and a stick's finger goes on to Steer or Aim.
 * The finger ids in the sticks and in fireFinger carry a hold from one frame to the next. While
 * the layout is edited, Update passes the frame to Edit and reports nothing.
 */
#include "view/hud/TouchPad.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Texture.h"
#include "sim/base/List.h"
#include "view/base/Settings.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using Engine::Phase;
using Engine::Picture;

namespace {

constexpr Color Cream{1, 0.93f, 0.78f, 1}, Rose{1, 0.7f, 0.5f, 1};
constexpr Color Resting{0.12f, 0.07f, 0.04f, 0.62f}, Lit{0.9f, 0.6f, 0.25f, 0.85f};

constexpr float StickRadius = 110;
constexpr float MoveFrom = 0.15f, AimFrom = 0.25f, FireFrom = 0.6f, CursorFrom = 0.12f;  // of StickRadius
constexpr float CursorSpeed = 1.6f;  // heights of the screen a second
constexpr float SideDivide = 0.45f;  // of the screen's width: left of it thumbs move, right of it they aim

// A disc, soft at the rim. A hollow one is a ring that keeps a fifth of its strength inside.
const Sprite* CircleSprite(bool hollow) {
  constexpr int size = 96;
  std::vector<Engine::Rgba> pixels(size * size);
  for (int i = 0; i < size * size; i++) {
    // Measured from the middle in shares of 48 pixels. A disc is solid up to 23/24 of that, or 46
    // pixels, and fades out over the last two.
    const float far = std::hypot(float(i % size) - 47.5f, float(i / size) - 47.5f) / 48;
    float alpha = Clamp01((1 - far) * 24);
    // Inside 0.86 a ring keeps 0.22 of its strength; at its band the factor reaches 0.9 + 0.22 =
    // 1.12. Hence the limit below, without which 255 * 1.12 would not fit into a byte.
    if (hollow) alpha *= Clamp01((far - 0.86f) * 24) * 0.9f + 0.22f;
    pixels[size_t(i)] = {255, 255, 255, uint8_t(255 * std::min(alpha, 1.f))};
  }
  return Engine::KeepSprite(size, size, pixels, {48, 48}, 100, Engine::Filter::Linear);
}

Vec2 ScreenSize() {
  return {float(Engine::TheScreen().w), float(Engine::TheScreen().h)};
}

bool FreeAim() {
  return Settings::aimMode == Settings::FreeAim;
}

}  // namespace

// Indexed by the number of the ControlId, so the rows must stand in the order of the enum; the
// assertion in the constructor checks it. Load finds controls by these names, so a renamed one
// loses its stored place.
constexpr TouchPad::ControlRow TouchPad::ControlRows[] = {
    {ControlId::Move, "move"},
    {ControlId::Aim, "aim"},
    {ControlId::Dodge, "dodge", &Presses::dodge},
    {ControlId::Reload, "reload", &Presses::reload},
    {ControlId::Next, "next", &Presses::next},
    {ControlId::Dynamite, "dynamite", &Presses::dynamite},
    {ControlId::Interact, "interact", &Presses::interact},
    {ControlId::Utility, "utility", &Presses::utility},
    {ControlId::Map, "map", &Presses::map},
    {ControlId::Pause, "pause", &Presses::pause},
    {ControlId::Fire, "fire", &Presses::fire},
};

TouchPad::TouchPad() : canvas(Engine::MakeCanvas("Touch", 12)) {
  static_assert(InOrder(ControlRows, &ControlRow::id));
  using namespace UiKit;
  canvas.takesHits = false;
  controls.reserve(size_t(ControlId::Count));  // `left` and `right` point into it, so it must not move
  // An empty label makes a stick, which has a knob; the rest of the code tells sticks from buttons
  // by that knob.
  left.control = &Add(ControlId::Move, "", BottomLeft, {230, 230}, 300);
  right.control = &Add(ControlId::Aim, "", BottomRight, {-470, 300}, 300);
  Add(ControlId::Dodge, Touch::RollLabel, BottomRight, {-110, 130}, 190);
  Add(ControlId::Reload, Touch::LoadLabel, BottomRight, {-90, 320}, 130);
  Add(ControlId::Next, "SWAP", BottomRight, {-90, 460}, 120);
  Add(ControlId::Dynamite, Touch::DynamiteLabel, BottomRight, {-235, 470}, 120);
  Add(ControlId::Interact, "USE", BottomRight, {-300, 90}, 150);
  Add(ControlId::Utility, "ITEM", BottomRight, {-480, 80}, 120);
  Add(ControlId::Map, "MAP", TopRight, {-350, -60}, 110);
  Add(ControlId::Pause, "II", TopRight, {-480, -60}, 110);
  Add(ControlId::Fire, "FIRE", BottomRight, {-240, 300}, 140);
  // Comes after the last Add, as it looks up each stored entry among the controls that exist.
  Load();
  canvas.root.Show(false);
}

TouchPad::Control& TouchPad::Add(ControlId id, const char* label, Vec2 corner, Vec2 at, float size) {
  using namespace UiKit;
  static const Sprite *disc = CircleSprite(/*hollow=*/false), *ring = CircleSprite(/*hollow=*/true);
  const Vec2 edge = Edge();
  // The edge pushes a control inward from whichever side it hangs on: with an edge of 40, x = -110
  // at a right corner becomes -150, and x = 230 at a left one becomes 270.
  const Vec2 home{at.x + edge.x * (1 - 2 * corner.x), at.y + (corner.y > 0 ? -UpperEdge() : edge.y)};
  const auto addCircle = [&](Node& parent, const Spot& spot, const Sprite* sprite, Color color) -> Picture& {
    Picture& picture = Box(parent, spot, color);
    picture.sprite = sprite, picture.pivot = Middle;
    return picture;
  };
  const Spot spot{corner, home, {size, size}};
  Control control{id, nullptr, nullptr, home, home};
  if (*label) {
    control.disc = &addCircle(canvas.root, spot, disc, Resting);
    control.disc->name = "Disc";
    addCircle(*control.disc, Centred(size, size), ring, Brass.Fade(0.8f));
    Write(*control.disc, label, Label(int(std::nearbyint(0.22f * size)), Cream), Centred(0.86f * size, 0.5f * size))
        .minSize = 10;
  } else {
    const Color color = corner.x > 0 ? Rose : Cream;
    control.disc = &addCircle(canvas.root, spot, ring, color.Fade(0.5f));
    control.disc->name = "Stick";
    control.knob = &addCircle(canvas.root, {corner, home, {120, 120}}, disc, color.Fade(0.45f));
  }
  controls.push_back(std::move(control));
  return controls.back();
}

// Also brings a stick home: MoveStick shifts only the pictures and leaves control.pos as it was.
void TouchPad::Place(const Control& control) const {
  for (Picture* picture : {control.disc, control.knob}) {
    if (!picture) continue;
    picture->pos = control.pos;
    picture->scale = {control.scale, control.scale};
  }
}

Vec2 TouchPad::MiddleOf(const Control& control) const {
  return control.disc->ToScreen()(control.disc->Size() * 0.5f);
}

// === What can be seen

void TouchPad::ShowControls(const Game& game) {
  const bool map = game.map, town = game.town;
  // Serves as a key, such as "map town free", so that visibility is set only when the situation
  // changes. Plain play gives an empty key, which is why "none" can stand for nothing shown yet.
  const std::string situation =
      editing ? "all" : std::string(map ? "map " : "") + (town ? "town " : "") + (FreeAim() ? "free" : "");
  if (situation == shownFor) return;
  shownFor = situation;
  for (const Control& control : controls) {
    const ControlId id = control.id;
    const bool isMap = id == ControlId::Map;
    bool shown = editing || !map || isMap;
    if (!editing && town) {
      shown &= isMap || id == ControlId::Move || id == ControlId::Dodge || id == ControlId::Interact ||
               id == ControlId::Pause;
    }
    // Without free aim the right stick fires by itself when pushed far enough, so this button
    // would have no use.
    if (!editing && id == ControlId::Fire) shown &= FreeAim() && !town;
    control.disc->Show(shown);
    if (control.knob) control.knob->Show(shown);
  }
}

std::vector<Engine::Rect> TouchPad::ControlBoxes() const {
  std::vector<Engine::Rect> boxes;
  for (const Control& control : controls) {
    if (control.disc->Visible()) boxes.push_back(UiKit::OnScreen(*control.disc));
  }
  return boxes;
}

// === Fingers

void TouchPad::Update(const Game& game) {
  // Presses hold for this frame only and must be read before the next Update. aimDir and cursor
  // are kept.
  pressed = {};
  move = {};
  fire = false;
  if (editing) return Edit();
  canvas.root.Show(game.playing);
  if (!game.playing) {
    for (const Stick* stick : {&left, &right}) Place(*stick->control);
    return;
  }
  ShowControls(game);
  // Before the touches, so that Aim moves a cursor that has been placed; the second call below
  // brings it back inside after the move.
  if (FreeAim()) KeepCursor();
  for (Control& control : controls) {
    if (control.knob) continue;
    // The glow of a press fades within a fifth of a second.
    control.lit = std::max(0.f, control.lit - 5 * Engine::Delta());
    control.disc->color = Mix(Resting, Lit, control.lit);
  }
  const std::vector<Engine::Touch> fingers = Engine::Touches();
  // While the map is open, no thumb on a stick is reported here: it has to come down anew.
  for (int64_t* held : {&left.finger, &right.finger, &fireFinger}) {
    // An id without a captured touch in this frame is dropped, or its stick would stay taken and
    // refuse the next thumb.
    const auto isHere = [&](const Engine::Touch& finger) { return finger.captured && finger.id == *held; };
    if (std::none_of(fingers.begin(), fingers.end(), isHere)) *held = -1;
  }
  if (game.town) right.finger = fireFinger = -1;  // the town has no aim stick and no FIRE
  for (const Engine::Touch& finger : fingers) Track(finger, game.map);
  if (game.map) return;
  if (FreeAim()) KeepCursor();
  // Only the first frame of a hold counts as a press: with the stick past FireFrom for three
  // frames, fire is true in all three and pressed.fire in the first.
  pressed.fire |= fire && !fired;
  fired = fire;
  for (const Stick* stick : {&left, &right}) {
    if (stick->finger < 0) Place(*stick->control);
  }
}

TouchPad::Control* TouchPad::ButtonAt(Vec2 finger) {
  const float scale = canvas.Scale();
  for (Control& control : controls) {
    if (control.knob || !control.disc->Shown()) continue;
    // Reaches a little beyond the rim: a button of size 190 at scale 1 answers within 106 units,
    // not 95. Where two overlap, the one added first wins.
    const float reach = scale * 0.56f * control.disc->size.x * control.scale;
    if (Length(MiddleOf(control) - finger) < reach) return &control;
  }
  return nullptr;
}

void TouchPad::Press(ControlId id, int64_t finger) {
  if (const auto flag = ControlRows[int(id)].pressed) pressed.*flag = true;
  if (id == ControlId::Fire) fireFinger = finger;
}

void TouchPad::Track(const Engine::Touch& finger, bool mapOpen) {
  const bool ends = finger.phase == Phase::Ended;
  // Capturing marks a touch as dealt with, so a button is pressed once and not again in each frame
  // the finger stays.
  if (!finger.captured && !ends) {
    Control* button = ButtonAt(finger.pos);
    if (mapOpen && !button) return;  // the finger points at a room
    // Of all buttons, a thumb that lay there before they were shown presses only Fire.
    if (button && finger.phase != Phase::Began && !(button->id == ControlId::Fire && finger.held)) return;
    Engine::CaptureTouch(finger.id);
    if (button) {
      button->lit = 1;
      Press(button->id, finger.id);
    } else {
      TakeStick(finger);
    }
  }
  // Adds to fire, whereas Aim sets it outright. The two don't clash, as FIRE is shown only in free
  // aim and there Aim leaves the flag alone.
  if (finger.id == fireFinger) fire |= !ends;
  if (finger.id == left.finger) Steer(finger);
  if (finger.id == right.finger) Aim(finger);
}

// The thumb takes the stick of its side. It may have come down before there was a stick, and have waited for it.
void TouchPad::TakeStick(const Engine::Touch& finger) {
  // The side is decided by where the finger came down, not where it is now: on a screen 2000
  // pixels wide, a start left of 900 takes the move stick.
  Stick& stick = finger.start.x < SideDivide * ScreenSize().x ? left : right;
  if (stick.finger >= 0 || !stick.control->disc->Shown()) return;
  stick.finger = finger.id;
  stick.from = finger.start;
  if (&stick == &right) aimed = finger.phase != Phase::Began;  // a thumb that lay there before is no tap
}

// The stick stands where the finger came down; its knob follows. Both sticks reach as far as the left one's size says.
Vec2 TouchPad::MoveStick(Stick& stick, const Engine::Touch& finger) {
  // The lower limit keeps the divisions below from dividing by a canvas scale of 0.
  const float scale = std::max(canvas.Scale(), 0.01f), radius = scale * StickRadius * left.control->scale;
  Vec2 push = (finger.pos - stick.from) * (1 / radius);
  if (LengthSq(push) > 1) push = Normalized(push);
  const Vec2 corner = stick.control->disc->anchorMin, screen = ScreenSize();
  // From pixels to canvas units, counted from the control's corner. At scale 2 on a screen 2000
  // wide, a touch at x = 1400 gives (1400 - 2000) / 2 = -300 for the right stick.
  const Vec2 at{(stick.from.x - corner.x * screen.x) / scale, (stick.from.y - corner.y * screen.y) / scale};
  stick.control->disc->pos = at;
  stick.control->knob->pos = at + push * (radius / scale);
  return push;
}

void TouchPad::Steer(const Engine::Touch& finger) {
  const Vec2 push = MoveStick(left, finger);
  if (finger.phase == Phase::Ended) {
    left.finger = -1;
  } else if (Length(push) >= MoveFrom) {
    move = push;
  }
}

void TouchPad::Aim(const Engine::Touch& finger) {
  const Vec2 push = MoveStick(right, finger);
  const float far = Length(push);
  const bool ends = finger.phase == Phase::Ended;
  if (FreeAim()) {
    if (far > CursorFrom) {
      aimed = true;
      // As push is multiplied by its own length, speed grows with the square: half a push moves
      // 0.4 screen heights a second, a full one 1.6. Small pushes thus allow fine aim.
      cursor += push * (far * ScreenSize().y * CursorSpeed * Engine::Delta());
    }
  } else {
    // A push too weak to aim keeps the last direction. Between AimFrom and FireFrom the player can
    // turn without shooting.
    if (far > AimFrom) aimed = true, aimDir = Normalized(push);
    fire = !ends && far > FireFrom;
  }
  if (!ends) return;
  // Only a thumb that lifts without having aimed, and was not held, counts as a tap.
  pressed.quickShot |= !aimed && !finger.held;
  right.finger = -1;
}

void TouchPad::KeepCursor() {
  const Vec2 screen = ScreenSize();
  // The limits below keep a placed cursor above 0, so a negative x can only mean that it has no
  // place yet.
  if (cursor.x < 0) cursor = {0.62f * screen.x, 0.55f * screen.y};
  const float margin = 0.04f * std::min(screen.x, screen.y);
  cursor = {Clamp(cursor.x, margin, screen.x - margin), Clamp(cursor.y, margin, screen.y - margin)};
}

}  // namespace Dravo::View
