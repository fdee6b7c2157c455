#include "view/base/ItemTip.h"

#include "sim/content/Content.h"
#include "view/base/ItemText.h"

namespace Dravo::View {

using namespace UiKit;

void ItemTip::Show(ItemKind kind, std::string_view id, float forge, Engine::Vec2 pointer, const std::string& foot,
                   const Ammo& ammo) {
  if (!root) return;
  if (!tip || id != shown) {
    Hide();
    Build(kind, id, forge, foot, ammo);
    shown = id;
  }
  PlaceTip(*root, *tip, pointer);
}

void ItemTip::Hide() {
  if (tip) tip->Destroy();
  tip = {};
  shown.clear();
}

void ItemTip::Build(ItemKind kind, std::string_view id, float forge, const std::string& foot, const Ammo& ammo) {
  constexpr float width = 660, tallest = 390, margin = 22, lines = width - 2 * margin;
  const ItemText item = Describe(kind, id);
  const Color color = RarityColor(item.rarity);
  Picture& panel = Panel(*root, {BottomLeft, {}, {width, tallest}});
  panel.pivot = TopLeft;
  tip = panel;
  Icon(panel, item.sprite, At(margin, margin, 96, 96));
  const float head = ammo.mag.empty() ? 500 : 360;
  Text& name = Write(panel, item.name, Title(32, color), At(136, 18, head, 44), Align::UpperLeft);
  name.wrap = false, name.minSize = 14;
  Write(panel, item.type, Body(22, color), At(136, 66, head, 28), Align::UpperLeft).minSize = 12;
  Write(panel, ammo.mag, Title(32, Straw), At(506, 18, 132, 44), Align::UpperRight);
  Write(panel, ammo.spare, Body(22, {0.85f, 0.76f, 0.6f, 1}), At(506, 66, 132, 28), Align::UpperRight);

  float y = 132;
  if (kind == ItemKind::Weapon) {
    y = 122 + StatGrid(panel, {margin, -122}, Content::Weapon(id), 21, 308, 160, 30, forge) + 10;
  }
  // Ends where its text ends, and so hides little of the page.
  Text& text = Write(panel, item.desc, Body(26), At(margin, y, lines, tallest - y - 10), Align::UpperLeft);
  text.minSize = 14;
  panel.size.y = std::min(y + text.PreferredHeight(lines) + margin, tallest);
  if (foot.empty()) return;
  panel.size.y += 34;
  Write(panel, foot, Body(20, Green), {BottomLeft, {margin, 16}, {lines, 30}}, Align::MiddleLeft).minSize = 12;
}

}  // namespace Dravo::View
