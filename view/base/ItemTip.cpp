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

bool IsAt(const Node& place, Vec2 pointer) {
  if (!place.Contains(pointer) || !place.Visible()) return false;
  for (const Node* n = place.Parent(); n; n = n->Parent()) {
    if (n->clips && !n->Contains(pointer)) return false;
  }
  return true;
}

// In the units of the page.
Engine::Rect BoxOf(const Node& node, const Node& page) {
  const Engine::Affine space = node.ToScreen(), back = page.ToScreen();
  const Vec2 low = back.Inverse(space({0, 0})), high = back.Inverse(space(node.Size()));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// What a tip had better not hide.
void TakeOthers(const Node& in, const Node& page, Spacing& room) {
  constexpr int item = 1, pressed = 12;
  if (!in.Shown()) return;
  const Engine::Button* button = in.TheButton();
  if (button && IsAt(in, in.ScreenCentre())) room.Take(BoxOf(in, page), button->onClick ? pressed : item);
  for (const auto& child : in.Children()) TakeOthers(*child, page, room);
}

}  // namespace

ItemTip::ItemTip(Node& page) : root(page), resting(Engine::TheMouse().pos) {}

void ItemTip::Add(Node& place, Item item) {
  if (!place.TheButton()) place.MakeButton().focused = {5, 4, 3, 1};
  if (shown == Engine::Ref<Node>(place)) Hide();
  std::erase_if(places, [&](const Place& p) { return !p.at || p.at.Get() == &place; });
  places.push_back({place, std::move(item)});
}

// A tap shows what an item is. The next one puts that away, and so does a finger that scrolls.
void ItemTip::FollowFinger() {
  const Touch::Finger& finger = Touch::Pointing();
  const bool onTip = tip && tip->Contains(finger.at);
  if (finger.tapped) {
    Hide();
    if (!onTip) Update(finger.at);
  } else if (tip && (!shown || finger.drags)) {
    Hide();
  }
}

void ItemTip::Update() {
  if (ByFinger() && !Engine::FocusPoint()) return FollowFinger();
  const std::optional<Vec2> pointer = PointedAt();
  if (pointer != resting) resting.reset();
  pointer && !resting ? Update(*pointer) : Hide();
}

void ItemTip::Update(Vec2 pointer) {
  const auto under =
      std::find_if(places.begin(), places.end(), [&](const Place& p) { return p.at && IsAt(*p.at, pointer); });
  if (under == places.end()) return Hide();
  if (!tip || !(shown == under->at)) {
    Hide();
    under->item.state == Item::Known ? Build(under->item) : BuildUnknown(under->item);
    shown = under->at;
    laidFor.reset();
  }
  const Vec2 middle = shown->ScreenCentre();
  if (laidFor == middle) return;  // else it is new, or the list has scrolled
  laidFor = middle;
  Lay(*shown);
}

void ItemTip::Hide() {
  if (tip) tip->Destroy();
  tip = shown = {};
}

// Beside, below or above what it tells about, inside the page: where it hides the fewest others. In the lower half it
// rather opens upwards: buttons stand at the foot of a page.
void ItemTip::Lay(const Node& place) {
  constexpr float gap = 6;
  const Vec2 rim = Edge();
  const Vec2 room = root->Size(), size = tip->Size() * tip->scale;
  const Engine::Rect of = BoxOf(place, *root);
  Spacing free({rim.x, rim.y, room.x - 2 * rim.x, room.y - 2 * rim.y});
  free.Take(of, 1000);
  TakeOthers(*root, *root, free);
  const float left = of.x, right = of.Right() - size.x, middle = (left + right) / 2;
  const float below = of.y - gap - size.y, above = of.Top() + gap;
  const bool low = of.Centre().y < room.y / 2;
  const float first = low ? above : below, second = low ? below : above;
  const float hangs = of.Top() - size.y, stands = of.y, after = of.Right() + gap, before = of.x - gap - size.x;
  const auto at = [&](float x, float y) { return Engine::Rect{x, y, size.x, size.y}; };
  const Engine::Rect ways[] = {at(left, first),    at(right, first),  at(middle, first), at(left, second),
                               at(right, second),  at(after, hangs),  at(after, stands), at(before, hangs),
                               at(before, stands), at(middle, second)};
  const Engine::Rect box = free.Choose(ways);
  tip->pos = {box.x, box.Top()};
  tip->ToFront();
}

Picture& ItemTip::Sheet(Vec2 size) {
  Picture& panel = Grow(Panel(*root, {BottomLeft, {}, size}), 1.25f);
  panel.name = "Tip";
  panel.pivot = TopLeft;
  panel.takesHits = ByFinger();  // what lies under it is not pressed
  tip = panel;
  return panel;
}

void ItemTip::Build(const Item& item) {
  constexpr float tallest = 390, margin = 22;
  // Only a gun has columns of figures.
  const bool narrow = item.kind != ItemKind::Weapon && !ByFinger();
  const float width = narrow ? 520 : 660, lines = width - 2 * margin;
  const ItemText about = Describe(item.kind, item.id);
  const Color color = RarityColor(about.rarity);
  Picture& panel = Sheet({width, tallest});
  ItemIcon(panel, about.sprite, At(margin - 8, margin, 112, 96));
  const float head = item.mag.empty() ? width - 160 : 360;
  Text& name = Write(panel, about.name, Title(32, color), At(136, 18, head, 44), Align::UpperLeft);
  name.wrap = false, name.minSize = 14;
  Write(panel, about.type, Body(22, color), At(136, 66, head, 28), Align::UpperLeft).minSize = 12;
  Write(panel, item.mag, Title(32, Straw), At(506, 18, 132, 44), Align::UpperRight);
  Write(panel, item.spare, Body(22, {0.85f, 0.76f, 0.6f, 1}), At(506, 66, 132, 28), Align::UpperRight);

  float y = 132;
  if (item.kind == ItemKind::Weapon) {
    y = 122 + StatGrid(panel, {margin, -122}, Content::Weapon(item.id), 21, 308, 160, 30, item.forge) + 10;
  }
  // Ends where its text ends, and so hides little of the page.
  Text& text = Write(panel, about.desc, Body(26), At(margin, y, lines, tallest - y - 10), Align::UpperLeft);
  text.minSize = 14;
  panel.size.y = std::min(y + text.PreferredHeight(lines) + margin, tallest);
  if (item.foot.empty()) return;
  panel.size.y += 34;
  Write(panel, item.foot, Body(20, Green), {BottomLeft, {margin, 16}, {lines, 30}}, Align::MiddleLeft).minSize = 12;
}

void ItemTip::BuildUnknown(const Item& item) {
  constexpr Color warning{1, 0.6f, 0.45f, 1};
  Picture& panel = Sheet({700, 190});
  Sign(panel, "ui_lock", At(22, 22, 96, 96));
  Write(panel, "? ? ?", Title(32), At(136, 18, 540, 44), Align::MiddleLeft);
  if (item.state != Item::Locked) return;
  Write(panel, "Locked", Body(22, warning), At(136, 66, 540, 28), Align::MiddleLeft);
  Write(panel, item.foot, Body(22, warning), At(22, 128, 656, 50), Align::MiddleLeft).minSize = 14;
}

}  // namespace Dravo::View
