#include <algorithm>
#include <limits>
#include <map>
#include <utility>

#include "engine/App.h"
#include "engine/Devices.h"
#include "engine/Input.h"
#include "engine/UiTree.h"

namespace Engine {

namespace {

struct PointerAndFocus {
  // The node in focus, or else the one under the pointer, and all nodes around it: the innermost first. It is never
  // both, so that only one thing on a page shines.
  std::vector<WeakRef<Node>> hovered;
  std::map<int64_t, WeakRef<Node>> presses;  // what each finger, or the mouse, clicks when it is lifted there
  WeakRef<Node> page, focus;
  WeakRef<Node> stepFrom, stepTo;   // the last step of the focus; the opposite direction takes it back
  Vec2 step;                        // its direction; (0, 0): FocusNear sent the focus there
  OwnKeys ownKeys = OwnKeys::None;  // of the page
  double nextStep = 0;              // when a held direction moves on
  Vec2 direction;
  bool eastHeld = false;
  bool justBegun = false;  // the focus has just appeared on the page
};
PointerAndFocus ui;

struct Pointer {
  bool present = false, pressed = false, moved = false;
  Vec2 pos;
};

Pointer ReadPointer() {
  const Mouse& mouse = TheMouse();
  const bool moved = mouse.moved != Vec2{} && PointerInUse();
  if (mouse.present) return {true, mouse.leftPressed, moved, mouse.pos};
  const std::optional<Touch> touch = PointingTouch();
  if (!touch) return {};
  return {true, touch->phase == Phase::Began, true, touch->pos};
}

std::vector<WeakRef<Node>> PathTo(Node& node) {
  std::vector<WeakRef<Node>> path;
  for (Node* n = &node; n; n = n->Parent()) path.emplace_back(n);
  return path;
}

WeakRef<Node> ClickedBy(const std::vector<WeakRef<Node>>& path) {
  for (const WeakRef<Node>& node : path) {
    if (node && UiTree::TakesClicks(*node)) return node;
  }
  return {};
}

bool Holds(const std::vector<WeakRef<Node>>& path, const WeakRef<Node>& node) {
  return std::find(path.begin(), path.end(), node) != path.end();
}

void MovePointer(const Pointer& pointer) {
  const std::vector<WeakRef<Node>> before = ui.hovered;
  const std::vector<WeakRef<Node>> after = ui.focus          ? PathTo(*ui.focus)
                                           : pointer.present ? UiTree::HitTest(pointer.pos)
                                                             : std::vector<WeakRef<Node>>();
  ui.hovered = after;
  for (const WeakRef<Node>& node : before) {
    if (node && !Holds(after, node)) UiTree::Notify(node, &Behaviour::Exit);
  }
  for (const WeakRef<Node>& node : after) {
    if (node && !Holds(before, node)) UiTree::Notify(node, &Behaviour::Enter);
  }
}

void Press(int64_t finger, Vec2 at) {
  ui.presses[finger] = ClickedBy(UiTree::HitTest(at));
}

void Release(int64_t finger, Vec2 at) {
  const WeakRef<Node> target = std::exchange(ui.presses[finger], {});
  if (target && ClickedBy(UiTree::HitTest(at)) == target) UiTree::Click(*target);
}

void PressAndRelease() {
  if (const Mouse mouse = TheMouse(); mouse.present) {
    constexpr int64_t id = -1;
    if (mouse.leftPressed) Press(id, mouse.pos);
    if (mouse.leftReleased) Release(id, mouse.pos);
    return;
  }
  const std::vector<Touch> touches = Touches();
  std::erase_if(ui.presses, [&](const auto& press) {
    return std::ranges::find(touches, press.first, &Touch::id) == touches.end();
  });
  for (const Touch& touch : touches) {
    if (touch.phase != Phase::Began) continue;
    Press(touch.id, touch.pos);
    if (ui.presses[touch.id]) CaptureTouch(touch.id);
  }
  for (const Touch& touch : touches) {
    if (touch.phase == Phase::Ended && !touch.rests) Release(touch.id, touch.pos);
  }
}

// ---- Long pages

// Of the page's lists: the one under the pointer, or the one in front.
ScrollView* ListAt(Vec2 screen) {
  std::vector<ScrollView*> lists;
  if (ui.page && ui.page->Visible()) UiTree::ListScrollViews(*ui.page, lists);
  for (ScrollView* list : lists) {
    if (list->Contains(screen)) return list;
  }
  return lists.empty() ? nullptr : lists.back();
}

constexpr float WheelStep = 110, StickSpeed = 1500;  // units: for a step of the wheel, and for a second
constexpr float ScrollDeadZone = 0.25f;

void Scroll(const Pointer& pointer) {
  const float stick = TheGamepad().right.y;
  float down = -TheMouse().scroll * WheelStep;
  if (std::abs(stick) > ScrollDeadZone) down -= stick * StickSpeed * Delta();
  const std::optional<Touch> finger = TheMouse().present ? std::nullopt : PointingTouch();
  if (down == 0 && (!finger || finger->moved.y == 0)) return;
  ScrollView* list = ListAt(finger ? finger->start : pointer.pos);
  if (!list) return;
  if (finger) down += finger->moved.y / std::max(Length(list->ToScreen().up), 0.01f);
  const float before = list->Scrolled();
  list->ScrollTo(before + down);
  // The button under the finger has moved along with the list, but the player did not mean to click it.
  const float still = TapSlack * float(TheScreen().h);
  if (finger && list->Scrolled() != before && Length(finger->pos - finger->start) > still) ui.presses.erase(finger->id);
}

ScrollView* ListOf(const Node& node) {
  for (Node* n = node.Parent(); n; n = n->Parent()) {
    if (auto* list = dynamic_cast<ScrollView*>(n)) return list;
  }
  return nullptr;
}

// ---- From button to button

Vec2 CentreOf(const Node& node) {
  return node.ScreenCentre();
}

// Whether the button closes its page, or is as seldom meant. Such a button is the last to get the focus, so that none
// is in the way across the page.
bool ComesLast(const Node& button) {
  return button.TheButton()->focusOrder > 1;
}

// The nearest button that way; one straight ahead beats a closer one off to the side. Rows out of sight count only when
// the focus is in their list already.
Node* Next(const std::vector<Node*>& buttons, const Node& from, Vec2 direction) {
  const Vec2 start = CentreOf(from);
  const ScrollView* home = ListOf(from);
  Node* best = nullptr;
  float least = 0;
  for (Node* node : buttons) {
    const Vec2 centre = CentreOf(*node), d = centre - start;
    const float ahead = d.x * direction.x + d.y * direction.y, aside = std::abs(d.x * direction.y - d.y * direction.x);
    if (node == &from || ahead < 1 || ahead < aside / 8) continue;  // what lies to the side is not ahead
    const float penalty = ComesLast(*node) && !ComesLast(from) ? 2 : 1;
    const float cost = penalty * (ahead + 4 * aside);
    if (best && cost >= least) continue;
    const ScrollView* list = ListOf(*node);
    if (list && list != home && !list->Contains(centre)) continue;
    best = node, least = cost;
  }
  return best;
}

bool Towards(const Node& from, const Node& to, Vec2 direction) {
  const Vec2 way = CentreOf(to) - CentreOf(from);
  return way.x * direction.x + way.y * direction.y > 0.5f * Length(way);
}

// A direction counts when it is first pushed, then again and again while it is held.
constexpr double FirstRepeat = 0.4, NextRepeat = 0.12;
constexpr float StickPushed = 0.6f;
Vec2 ReadDirection() {
  // A quick tap may be over before the frame sees it.
  const auto axis = [](auto up, auto down) {
    return float(Held(up) || Pressed(up)) - float(Held(down) || Pressed(down));
  };
  Vec2 d{axis(PadButton::Right, PadButton::Left), axis(PadButton::Up, PadButton::Down)};
  if (ui.ownKeys == OwnKeys::None) {
    d += {axis(Key::Right, Key::Left), axis(Key::Up, Key::Down)};
    d = {std::clamp(d.x, -1.f, 1.f), std::clamp(d.y, -1.f, 1.f)};
  }
  const Vec2 stick = TheGamepad().left;
  if (d == Vec2{} && Length(stick) > StickPushed) {
    d = std::abs(stick.x) > std::abs(stick.y) ? Vec2{stick.x > 0 ? 1.f : -1.f, 0} : Vec2{0, stick.y > 0 ? 1.f : -1.f};
  }
  if (d.x != 0) d.y = 0;
  const bool fresh = d != ui.direction;
  if (d == Vec2{} || (!fresh && Now() < ui.nextStep)) {
    ui.direction = d;
    return {};
  }
  ui.nextStep = Now() + (fresh ? FirstRepeat : NextRepeat);
  ui.direction = d;
  return d;
}

Node* FirstOf(const std::vector<Node*>& buttons) {
  Node* first = nullptr;
  for (Node* node : buttons) {
    const Button& button = *node->TheButton();
    if (button.onClick && (!first || button.focusOrder < first->TheButton()->focusOrder)) first = node;
  }
  return first;
}

bool IsAmong(const std::vector<Node*>& buttons, const WeakRef<Node>& node) {
  return std::find(buttons.begin(), buttons.end(), node.Get()) != buttons.end();
}

// Begins with the button that the mouse has left highlighted: that is what the player means by a press now.
void BeginFocus(const std::vector<Node*>& buttons) {
  const WeakRef<Node> pointed = ClickedBy(ui.hovered);
  ui.justBegun = !IsAmong(buttons, pointed);
  ui.focus = ui.justBegun ? WeakRef<Node>(FirstOf(buttons)) : pointed;
  ui.stepTo = {};
}

// To the next button that way. Where there is none, the list around it scrolls on.
void StepFocus(const std::vector<Node*>& buttons, Vec2 direction, Vec2 pointer) {
  // A player who changes from the mouse goes on from where it points.
  WeakRef<Node> from = ui.focus ? ui.focus : ClickedBy(ui.hovered);
  if (!IsAmong(buttons, from)) from = {};
  // The opposite direction takes the last step back, also where another button would be nearer.
  const bool back = from && ui.stepTo == from && IsAmong(buttons, ui.stepFrom) &&
                    (ui.step == Vec2{} ? Towards(*from, *ui.stepFrom, direction) : direction == ui.step * -1);
  Node* next = back ? ui.stepFrom.Get() : from ? Next(buttons, *from, direction) : FirstOf(buttons);
  if (next) {
    ui.stepFrom = from, ui.stepTo = next, ui.step = direction;
    ui.focus = next;
    NoteFocusMoved();
    for (ScrollView* list = ListOf(*next); list; list = ListOf(*list)) list->Reveal(*next);
  } else if (ScrollView* list = from ? ListOf(*from) : ListAt(pointer); list && direction.y != 0) {
    list->ScrollTo(list->Scrolled() - direction.y * WheelStep);
  }
}

void MoveFocus(const Pointer& pointer) {
  const bool active = ui.page && ui.page->Visible();
  // Pressed on a page, east is the Escape key until it is released, also when the page has closed by then.
  const bool east = ui.eastHeld ? Held(PadButton::East) : active && Pressed(PadButton::East);
  if (east != ui.eastHeld) SendEscapeOfPad(ui.eastHeld = east);
  const Vec2 direction = ReadDirection();
  const bool pointerUsed = pointer.pressed || pointer.moved;
  if (!active || ui.ownKeys == OwnKeys::All || pointerUsed) ui.focus = {};
  if (!active || ui.ownKeys == OwnKeys::All) return;
  if (ui.focus && !UiTree::CanFocus(*ui.focus, *ui.page)) ui.focus = {};
  const bool steers = ui.ownKeys == OwnKeys::None ? !PointerInUse() : TheGamepad().inUse;
  const bool begins = !ui.focus && steers && !pointerUsed;
  if (direction == Vec2{} && !begins) return;

  std::vector<Node*> buttons;
  UiTree::ListButtons(*ui.page, buttons);
  if (direction == Vec2{}) return BeginFocus(buttons);
  StepFocus(buttons, direction, pointer.pos);
}

void PressFocus() {
  const bool key = ui.ownKeys == OwnKeys::None && Pressed(Key::Enter);
  if (std::exchange(ui.justBegun, false)) return;  // the player has not seen the focus yet
  if (!ui.focus || !(key || Pressed(PadButton::South))) return;
  const WeakRef<Node> target = ui.focus;
  UiTree::Click(*target);
}

void Tint(Node& node, Button& b) {
  const WeakRef<Node> self(node);
  const bool under = Holds(ui.hovered, self);
  const bool pressed = std::ranges::any_of(ui.presses, [&](const auto& press) { return press.second == self; });
  const Color wanted = !b.enabled                          ? b.disabled
                       : pressed && under                  ? b.pressed
                       : ui.focus == self                  ? b.focused
                       : under && UiTree::TakesInput(node) ? b.over
                                                           : b.normal;
  if (b.fadeLeft < 0) {
    b.from = b.to = wanted;
    b.fadeLeft = 0;
  }
  if (!(wanted == b.to)) b.from = b.now, b.to = wanted, b.fadeLeft = b.fade;
  b.fadeLeft = std::max(b.fadeLeft - Delta(), 0.f);
  const float t = b.fade > 0 ? 1 - b.fadeLeft / b.fade : 1;
  const auto mix = [&](float x, float y) { return x + (y - x) * t; };
  b.now = {mix(b.from.r, b.to.r), mix(b.from.g, b.to.g), mix(b.from.b, b.to.b), mix(b.from.a, b.to.a)};
}

void TintAll(Node& node) {
  if (!node.Shown()) return;
  if (Button* b = node.TheButton()) Tint(node, *b);
  for (const auto& child : node.Children()) {
    if (UiTree::InView(node, *child)) TintAll(*child);
  }
}

}  // namespace

void SetFocusPage(Node* page, OwnKeys own) {
  ui.ownKeys = own;
  if (ui.page == WeakRef<Node>(page)) return;
  ui.page = page;
  ui.focus = {};
  ui.nextStep = std::numeric_limits<double>::max();  // a direction that is still held was meant for the page before
}

Clickable ClickableAt(Vec2 screen) {
  const WeakRef<Node> under = ClickedBy(UiTree::HitTest(screen));
  const Button* button = under ? under->TheButton() : nullptr;
  if (!button) return Clickable::Nothing;
  return button->isBack ? Clickable::BackButton : Clickable::Button;
}

std::optional<Vec2> FocusPoint() {
  return ui.focus ? std::optional(CentreOf(*ui.focus)) : std::nullopt;
}

void FocusNear(Vec2 screen) {
  std::vector<Node*> buttons;
  if (ui.page) UiTree::ListButtons(*ui.page, buttons);
  const auto nearer = [&](const Node* a, const Node* b) {
    return Length(CentreOf(*a) - screen) < Length(CentreOf(*b) - screen);
  };
  const auto nearest = std::min_element(buttons.begin(), buttons.end(), nearer);
  Node* next = nearest == buttons.end() ? nullptr : *nearest;
  ui.stepFrom = ui.focus, ui.stepTo = next, ui.step = {};
  ui.focus = next;
}

void UpdatePointerAndFocus() {
  const Pointer pointer = ReadPointer();
  Scroll(pointer);
  MoveFocus(pointer);
  MovePointer(pointer);
  PressAndRelease();
  PressFocus();
}

void TintButtons() {
  for (const auto& canvas : UiTree::canvases) TintAll(canvas->root);
}

void ForgetPointerAndFocus() {
  ui = {};
}

}  // namespace Engine
