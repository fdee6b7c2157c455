/*
 * Shows a panel about the item that the player points at. A page registers its nodes with Add and
 * calls Update once a frame, which finds the node under the pointer, builds the panel when that
 * node changes and moves it along. On touch devices without a gamepad focus, taps open and close
 * it instead. The panel, the page and the nodes are held by weak references, so a node may be
 * destroyed while its target is still listed.
 */
#include "view/base/ItemTip.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "view/base/ItemText.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

std::optional<Vec2> PointedAt() {
  // A gamepad's focus goes before the mouse, which may be present but idle.
  if (const auto focus = Engine::FocusPoint()) return focus;
  if (Engine::TheMouse().present) return Engine::TheMouse().pos;
  return {};
}

// Whether the node is seen at the pointer: a list may have scrolled it out of its view.
bool IsAt(const Node& node, Vec2 pointer) {
  if (!node.Contains(pointer) || !node.Visible()) return false;
  // Any ancestor that clips can hide the node, not just the nearest, so the whole chain is
  // checked.
  for (const Node* n = node.Parent(); n; n = n->Parent()) {
    if (n->clips && !n->Contains(pointer)) return false;
  }
  return true;
}

}  // namespace

ItemTip::ItemTip(Node& on, float growth) : page(on), growthForTouch(growth) {}

void ItemTip::Add(Node& node, Item item) {
  if (!node.TheButton()) node.MakeButton().focused = FocusInRecess;
  // The open panel describes the old item. Closing it makes the next Update build it anew.
  if (shown == Engine::WeakRef<Node>(node)) Hide();
  // Leaves one target for each node, and clears out those whose node is gone.
  std::erase_if(targets, [&](const Target& t) { return !t.node || t.node.Get() == &node; });
  targets.push_back({node, std::move(item)});
}

// A tap on an item opens its tip. The next tap closes it, and so does a finger that scrolls.
void ItemTip::FollowFinger() {
  const Touch::Finger& finger = Touch::Pointing();
  // Must be known before Hide destroys the panel: a tap on the tip itself closes it and opens
  // nothing below.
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
  // Where nodes overlap, the one added first wins.
  const auto target =
      std::find_if(targets.begin(), targets.end(), [&](const Target& t) { return t.node && IsAt(*t.node, pointer); });
  if (target == targets.end()) return Hide();
  // Building is done only for a new target; on other frames the panel is just moved.
  if (!panel || !(shown == target->node)) {
    Hide();
    target->item.state == Item::Known ? Build(target->item) : BuildUnknown(target->item);
    // Set after Hide, which clears it.
    shown = target->node;
  }
  PutBeside(pointer);
}

void ItemTip::Hide() {
  if (panel) panel->Destroy();
  panel = shown = {};
}

// To the right of the pointer and a little above it; on its other sides where the page ends.
void ItemTip::PutBeside(Vec2 pointer) {
  constexpr float aside = 28, above = 20, margin = 10;
  // All in the page's own coordinates, with the scale for touch included in the size.
  const Vec2 at = page->ToScreen().Inverse(pointer), whole = page->Size(), size = panel->Size() * panel->scale;
  // On a page 1920 wide with a tip of 660, `right` is 1250. A pointer at 1300 would put the tip at
  // 1328, so it goes to 1300 - 28 - 660 = 612.
  const float right = whole.x - margin - size.x, x = at.x + aside > right ? at.x - aside - size.x : at.x + aside;
  // pos is the tip's upper left corner and y grows upward, so `low` is the least y at which the
  // whole tip fits.
  const float low = margin + size.y, y = at.y - above < low ? at.y + above + size.y : at.y - above;
  // The left and lower limits are applied last and win when the tip is larger than the page.
  panel->pos = {std::max(std::min(x, right), margin), std::max(std::min(y, whole.y - margin), low)};
  panel->ToFront();
}

Picture& ItemTip::AddPanel(Vec2 size) {
  Picture& added = GrowForTouch(Panel(*page, {BottomLeft, {}, size}), growthForTouch);
  // Measured from the page's lower left corner, as PutBeside reckons.
  added.name = "Tip";
  added.pivot = TopLeft;
  added.takesHits = Engine::IsTouchDevice();  // so that a tap on it presses nothing below
  panel = added;
  return added;
}

void ItemTip::Build(const Item& item) {
  constexpr float width = 660, height = 390, margin = 22, lines = width - 2 * margin;
  const ItemText about = Describe(item.kind, item.id);
  const Color color = RarityColor(about.rarity);
  // The last line gets 34 of its own, so the description has the same room with it or without.
  Picture& tip = AddPanel({width, height + (item.foot.empty() ? 0 : 34)});
  ItemIcon(tip, about.sprite, At(margin - 8, margin, 112, 96));
  // Rounds are written from x = 506; a name 360 wide ends at 496 and stays clear of them.
  const float head = item.mag.empty() ? width - 160 : 360;
  Text& name = Write(tip, about.name, Label(32, color), At(136, 18, head, 44), Align::UpperLeft);
  name.wrap = false, name.minSize = 14;
  Write(tip, about.type, Body(22, color), At(136, 66, head, 28), Align::UpperLeft).minSize = 12;
  Write(tip, item.mag, Label(32, Straw), At(506, 18, 132, 44), Align::UpperRight);
  Write(tip, item.spare, Body(22, {0.85f, 0.76f, 0.6f, 1}), At(506, 66, 132, 28), Align::UpperRight);

  float y = 132;
  if (item.kind == ItemKind::Weapon) {
    // The description starts below the stats and shrinks its letters to fit what is left: with y =
    // 222 it has 390 - 222 - 10 = 158.
    y = 122 + StatGrid(tip, {margin, -122}, Content::Weapon(item.id), 21, 308, 160, 30, item.forge) + 10;
  }
  Write(tip, about.desc, Body(26), At(margin, y, lines, height - y - 10), Align::UpperLeft).minSize = 14;
  Write(tip, item.foot, Body(20, Green), {BottomLeft, {margin, 16}, {lines, 30}}, Align::MiddleLeft).minSize = 12;
}

void ItemTip::BuildUnknown(const Item& item) {
  constexpr Color warning{1, 0.6f, 0.45f, 1};
  Picture& tip = AddPanel({700, 190});
  Symbol(tip, "ui_lock", At(22, 22, 96, 96));
  Write(tip, "? ? ?", Label(32), At(136, 18, 540, 44), Align::MiddleLeft);
  // A fresh item shows no more than the padlock and the question marks; `foot` is for locked ones.
  if (item.state != Item::Locked) return;
  Write(tip, "Locked", Body(22, warning), At(136, 66, 540, 28), Align::MiddleLeft);
  Write(tip, item.foot, Body(22, warning), At(22, 128, 656, 50), Align::MiddleLeft).minSize = 14;
}

}  // namespace Dravo::View
