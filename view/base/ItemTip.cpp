#include "view/base/ItemTip.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "view/base/ItemText.h"
#include "view/base/Spacing.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

std::optional<Vec2> PointedAt() {
  if (const auto focus = Engine::FocusPoint()) return focus;
  if (Engine::TheMouse().present) return Engine::TheMouse().pos;
  return {};
}

// Whether it is seen there: a list may have scrolled it out of its view.
bool IsAt(const Node& node, Vec2 pointer) {
  if (!node.Contains(pointer) || !node.Visible()) return false;
  for (const Node* n = node.Parent(); n; n = n->Parent()) {
    if (n->clips && !n->Contains(pointer)) return false;
  }
  return true;
}

// Where a part of a node lies, or all of it, in units of the page.
Engine::Rect BoxOf(const Node& node, const Engine::Rect& part, const Node& page) {
  const Engine::Affine toScreen = node.ToScreen(), pageToScreen = page.ToScreen();
  const Vec2 low = pageToScreen.Inverse(toScreen({part.x, part.y})),
             high = pageToScreen.Inverse(toScreen({part.Right(), part.Top()}));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
Engine::Rect BoxOf(const Node& node, const Node& page) {
  return BoxOf(node, {0, 0, node.Size().x, node.Size().y}, page);
}

// Marks what the tip should not hide: other items, what is written, and above all what can be pressed.
void TakeOthers(const Node& in, const Node& page, Spacing& room) {
  constexpr int itemWorth = 1, wordsWorth = 2, buttonWorth = 12;
  if (!in.Shown()) return;
  const Text* words = dynamic_cast<const Text*>(&in);
  if (words && !words->text.empty()) room.Take(BoxOf(in, words->Extent(), page), wordsWorth);
  const Engine::Button* button = in.TheButton();
  if (button && IsAt(in, in.ScreenCentre())) room.Take(BoxOf(in, page), button->onClick ? buttonWorth : itemWorth);
  for (const auto& child : in.Children()) TakeOthers(*child, page, room);
}

}  // namespace

ItemTip::ItemTip(Node& on, Place where) : place(where), page(on) {}

void ItemTip::Add(Node& node, Item item) {
  if (!node.TheButton()) node.MakeButton().focused = {5, 4, 3, 1};
  if (shown == Engine::Ref<Node>(node)) Hide();
  std::erase_if(targets, [&](const Target& t) { return !t.node || t.node.Get() == &node; });
  targets.push_back({node, std::move(item)});
}

// A tap on an item opens its tip. The next tap closes it, and so does a finger that scrolls.
void ItemTip::FollowFinger() {
  const Touch::Finger& finger = Touch::Pointing();
  const bool onTip = panel && panel->Contains(finger.at);
  if (finger.tapped) {
    Hide();
    if (!onTip) Update(finger.at);
  } else if (panel && (!shown || finger.drags)) {
    Hide();
  }
}

void ItemTip::Update() {
  if (Engine::IsTouchDevice() && !Engine::FocusPoint()) return FollowFinger();
  const std::optional<Vec2> pointer = PointedAt();
  pointer ? Update(*pointer) : Hide();
}

void ItemTip::Update(Vec2 pointer) {
  const auto target =
      std::find_if(targets.begin(), targets.end(), [&](const Target& t) { return t.node && IsAt(*t.node, pointer); });
  if (target == targets.end()) return Hide();
  if (!panel || !(shown == target->node)) {
    Hide();
    target->item.state == Item::Known ? Build(target->item) : BuildUnknown(target->item);
    shown = target->node;
    placedFor.reset();
  }
  const Vec2 middle = shown->ScreenCentre();
  if (placedFor == middle) return;  // else the panel is new, or the list has scrolled
  placedFor = middle;
  if (place == BesideIt) return PutBeside(*shown);
  panel->SetAnchor(BottomRight);
  panel->pivot = BottomRight, panel->pos = {-Edge().x, Edge().y};
}

void ItemTip::Hide() {
  if (panel) panel->Destroy();
  panel = shown = {};
}

// Puts the panel beside, below or above its target, inside the page, where it hides least. For targets in the page's
// lower half it prefers to open upwards: there are buttons at the foot of a page.
void ItemTip::PutBeside(const Node& target) {
  constexpr float gap = 6;
  constexpr int never = 1000;  // worth more than all else on the page
  const Vec2 edge = Edge(), whole = page->Size(), size = panel->Size() * panel->scale;
  const Engine::Rect of = BoxOf(target, *page);
  Spacing free({edge.x, edge.y, whole.x - 2 * edge.x, whole.y - 2 * edge.y});
  free.Take(of, never);
  TakeOthers(*page, *page, free);
  const float left = of.x, right = of.Right() - size.x, middle = (left + right) / 2;
  const float below = of.y - gap - size.y, above = of.Top() + gap;
  const bool low = of.Centre().y < whole.y / 2;
  const float first = low ? above : below, second = low ? below : above;
  const float hangs = of.Top() - size.y, stands = of.y, after = of.Right() + gap, before = of.x - gap - size.x;
  const auto at = [&](float x, float y) { return Engine::Rect{x, y, size.x, size.y}; };
  const Engine::Rect ways[] = {at(left, first),    at(right, first),  at(middle, first), at(left, second),
                               at(right, second),  at(after, hangs),  at(after, stands), at(before, hangs),
                               at(before, stands), at(middle, second)};
  const Engine::Rect box = free.Choose(ways);
  panel->pos = {box.x, box.Top()};
  panel->ToFront();
}

Picture& ItemTip::AddPanel(Vec2 size) {
  Picture& added = GrowForTouch(Panel(*page, {BottomLeft, {}, size}), place == BesideIt ? 1.25f : 1.1f);
  added.name = "Tip";
  added.pivot = TopLeft;
  added.takesHits = Engine::IsTouchDevice();  // so that a tap on it presses nothing below
  panel = added;
  return added;
}

void ItemTip::Build(const Item& item) {
  constexpr float tallest = 390, margin = 22;
  // Only a weapon has a table, which needs the width.
  const bool narrow = item.kind != ItemKind::Weapon && !Engine::IsTouchDevice();
  const float width = narrow ? 520 : 660, lines = width - 2 * margin;
  const ItemText about = Describe(item.kind, item.id);
  const Color color = RarityColor(about.rarity);
  Picture& tip = AddPanel({width, tallest});
  ItemIcon(tip, about.sprite, At(margin - 8, margin, 112, 96));
  const float head = item.mag.empty() ? width - 160 : 360;
  Text& name = Write(tip, about.name, Label(32, color), At(136, 18, head, 44), Align::UpperLeft);
  name.wrap = false, name.minSize = 14;
  Write(tip, about.type, Body(22, color), At(136, 66, head, 28), Align::UpperLeft).minSize = 12;
  Write(tip, item.mag, Label(32, Straw), At(506, 18, 132, 44), Align::UpperRight);
  Write(tip, item.spare, Body(22, {0.85f, 0.76f, 0.6f, 1}), At(506, 66, 132, 28), Align::UpperRight);

  float y = 132;
  if (item.kind == ItemKind::Weapon) {
    y = 122 + StatGrid(tip, {margin, -122}, Content::Weapon(item.id), 21, 308, 160, 30, item.forge) + 10;
  }
  // The panel ends below its text, to hide as little of the page as possible.
  Text& text = Write(tip, about.desc, Body(26), At(margin, y, lines, tallest - y - 10), Align::UpperLeft);
  text.minSize = 14;
  tip.size.y = std::min(y + text.PreferredHeight(lines) + margin, tallest);
  if (item.foot.empty()) return;
  tip.size.y += 34;  // room for the last line
  Write(tip, item.foot, Body(20, Green), {BottomLeft, {margin, 16}, {lines, 30}}, Align::MiddleLeft).minSize = 12;
}

void ItemTip::BuildUnknown(const Item& item) {
  constexpr Color warning{1, 0.6f, 0.45f, 1};
  Picture& tip = AddPanel({700, 190});
  Symbol(tip, "ui_lock", At(22, 22, 96, 96));
  Write(tip, "? ? ?", Label(32), At(136, 18, 540, 44), Align::MiddleLeft);
  if (item.state != Item::Locked) return;
  Write(tip, "Locked", Body(22, warning), At(136, 66, 540, 28), Align::MiddleLeft);
  Write(tip, item.foot, Body(22, warning), At(22, 128, 656, 50), Align::MiddleLeft).minSize = 14;
}

}  // namespace Dravo::View
