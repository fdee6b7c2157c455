/*
 * Fills the large page of guns, active item and passive items, and keeps a strip of small icons
 * for the time when that page is closed. Open measures the free room and sets width, minSlot and
 * maxY, which Guns, Active and Passive then use to fill the panel from the top down. They share
 * nextY as the height reached so far and must run in this order, since Active also needs gunsEnd
 * from Guns. The page is built once per opening and shows the player as he was then.
 */
#include "view/hud/Gear.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/App.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Touch.h"
#include "view/hud/FloorPlan.h"
#include "view/hud/Vitals.h"
#include "view/hud/WeaponPanels.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float PanelWide = 1240, PanelHigh = 800, MostHigh = 930;
// From large to small, because Passive takes the first size that fits.
constexpr float PassiveSizes[] = {84, 72, 62, 54, 46, 40, 34};

std::string Rounds(const WeaponInst& gun) {
  return std::to_string(gun.mag) + "/" + std::to_string(gun.Cap());
}

// Each item once, with how many of it there are: sorted by slot, then from the rarest on, then by name.
std::vector<std::pair<const RelicDef*, int>> Counted(const Player& p) {
  std::vector<std::pair<const RelicDef*, int>> carried;
  for (const RelicDef* relic : p.relics) {
    // Compares ids, not pointers, so two definitions with the same id count as one item.
    const auto same =
        std::find_if(carried.begin(), carried.end(), [&](const auto& c) { return c.first->id == relic->id; });
    if (same == carried.end()) {
      carried.push_back({relic, 1});
    } else {
      same->second++;
    }
  }
  std::stable_sort(carried.begin(), carried.end(), [](const auto& a, const auto& b) {
    // The rarities stand on opposite sides to turn their order round: with 3 in a and 1 in b, the
    // test is 1 < 3 and a comes first.
    return std::tie(a.first->slot, b.first->rarity, a.first->name) <
           std::tie(b.first->slot, a.first->rarity, b.first->name);
  });
  return carried;
}

}  // namespace

Gear::Gear(Sheet& sheet, Node& stripLayer)
    : corner(stripLayer.Add("Strip")), layer(sheet.Layer("Gear")), tips(sheet.Layer("Tip")) {
  corner.Stretch();
}

void Gear::Close() {
  if (page) page->Destroy();
  tips.Clear();
  tip.reset();
}

void Gear::Open(const Context& ctx) {
  // A page that is still open is taken away first, so there are never two of them.
  Close();
  page = layer.Add("Gear");
  page->Stretch();
  tip.emplace(tips, 1.1f);
  Fill(*page, {0.03f, 0.02f, 0.01f, 0.78f});
  const Vec2 notch{Edge().x - 24, UpperEdge() - 24};
  // The panel lies below the board of what the player has in his pockets, and as far from the edge.
  const float left = Engine::IsTouchDevice() ? 40 : 50;
  const float top = notch.y + SuppliesEnd(ctx.p) + (Engine::IsTouchDevice() ? 24 : 54);
  panel = AddAt(*page, "Panel", At(left + notch.x, top, PanelWide, PanelHigh));
  // On a phone there is less room beside the map, and what lies there is as large as a finger.
  const float map = FloorPlan::LargeReach(ctx.w.run.wanted > 0) + 14;
  const float room = ctx.screen.x - left - map - 2 * notch.x, high = ctx.screen.y - (Edge().y - 24) - top - 8;
  // If 1116 of 1240 are free across and the height is enough, the panel shrinks to 0.9. On a phone
  // it keeps its scale and gets narrower instead, so that its slots stay large enough for a
  // finger.
  const float fits = Engine::IsTouchDevice() ? 1 : std::min({1.f, room / PanelWide, high / PanelHigh});
  panel->scale = {fits, fits};
  width = Engine::IsTouchDevice() ? room : PanelWide;
  // A value above 0 also tells the methods below that this is a touch device.
  minSlot = Engine::IsTouchDevice() ? std::ceil(FingerSize / ScaleOnPage(*panel)) : 0;
  // Positions in the panel are scaled along with it, so the free height is divided by the scale:
  // 800 at 0.9 is room for about 889.
  maxY = std::min(MostHigh, high / fits);
  nextY = 0;
  // Added before the contents so that they lie over it. Its height stays 0 until they are laid out
  // and nextY is known.
  Picture& boards = Boards(*panel, At(-26, -14, width + 40, 0));
  Guns(ctx.p);
  Active(ctx.p);
  Passive(ctx.p);
  boards.size.y = std::min(nextY, maxY - 14) + 34;
}

// Leaves nextY below the heading, where the caller puts its first row.
void Gear::Heading(const char* text, Color color) {
  Write(*panel, text, Label(30, color), At(0, nextY, width, 44), Align::MiddleLeft);
  nextY += 50;
}

Picture& Gear::Add(const Spot& spot, std::string_view sprite, Rarity rarity, ItemTip::Item item, bool lit) {
  Picture& slot = Slot(*panel, spot, sprite, RarityColor(rarity).Fade(0.85f));
  // Replaces the slot's first effect, so Slot has to return a picture that has one.
  if (lit) slot.effects[0] = {{1, 0.9f, 0.5f, 1}, {4, 4}};
  tip->Add(slot, std::move(item));
  return slot;
}

void Gear::Guns(const Player& p) {
  Heading("GUNS", Brass);
  const float room = minSlot > 0 ? width - 290 : width;  // on a phone the active item stands beside the guns
  // Shares the room out, less a gap of 12: ten guns on 1240 get 112 each, while six would get 194
  // and are held to 160. Counting at least one gun avoids a division by zero.
  const float w = Clamp(room / float(std::max<size_t>(p.weapons.size(), 1)) - 12, std::max(56.f, minSlot), 160.f);
  const float h = std::max(0.65f * w, minSlot);
  for (int i = 0; i < int(p.weapons.size()); i++) {
    const WeaponInst& gun = p.weapons[size_t(i)];
    const float x = (w + 12) * float(i);
    ItemTip::Item item{ItemKind::Weapon, gun.def->id, gun.forge};
    if (!gun.def->HandToHand()) {
      item.mag = Rounds(gun), item.spare = "+ " + (gun.Infinite() ? "∞" : std::to_string(gun.ammo));
    }
    Picture& slot = Add(At(x, nextY, w, h), gun.def->Sprite(), gun.def->rarity, std::move(item), i == p.cur);
    if (w >= 90 && i < 9) {
      Write(slot, std::to_string(i + 1), Label(20, {1, 1, 1, 0.85f}), At(8, 4, 60, 26), Align::UpperLeft);
    }
    if (gun.def->HandToHand()) continue;
    const Color color = gun.mag > 0 ? Straw : Color{1, 0.55f, 0.4f, 1};
    Text& rounds =
        Write(*panel, Rounds(gun), Label(w >= 90 ? 22 : 16, color), At(x, nextY + h + 4, w, 36), Align::UpperCentre);
    rounds.wrap = rounds.bestFit = rounds.cutLines = false;
  }
  // The extra 52 hold the line of rounds below the slots.
  nextY += h + 52;
  gunsEnd = (w + 12) * float(p.weapons.size());
}

void Gear::Active(const Player& p) {
  // On a phone there may be room beside the guns.
  const bool beside = minSlot > 0 && gunsEnd <= width - 280;
  // Guns left 290 free for this on a phone. Five guns on a width of 1000 get 130 each and end at
  // 710, within the limit of 720. If slots at their smallest size reach further, the item goes
  // below them.
  const float x = beside ? width - 280 : 0, top = beside ? 0 : nextY;
  Write(*panel, "ACTIVE ITEM", Label(30, {0.55f, 0.85f, 1, 1}), At(x, top, width - x, 44), Align::MiddleLeft);
  if (const UtilityDef* item = p.utility) {
    // An item that needs 4 rooms and has a charge of 1 shows 3 left. At 0 it is ready and its slot
    // lights up.
    const int left = std::max(0, item->rooms - p.utilCharge);
    Add(At(x, top + 50, 100, 100), item->sprite, item->rarity, {ItemKind::Utility, item->id}, !left);
    Write(*panel, Recharge(left), Label(30, left ? Color{0.8f, 0.72f, 0.6f, 1} : Color{1, 0.85f, 0.35f, 1}),
          At(x + 116, top + 78, width - x - 116, 44), Align::MiddleLeft);
  } else {
    Write(*panel, "none", Body(26, Faint), At(x, top + 80, width - x, 36), Align::MiddleLeft);
  }
  // Beside the guns it takes no height of its own, so nextY stays where Guns left it.
  if (!beside) nextY += 176;
}

void Gear::Passive(const Player& p) {
  Heading("PASSIVE ITEMS", {0.66f, 0.95f, 0.58f, 1});
  const auto carried = Counted(p);
  const int n = int(carried.size());
  if (!n) Write(*panel, "none", Body(26, Faint), At(0, nextY + 10, 400, 36), Align::MiddleLeft);
  const float gap = minSlot > 0 ? 3 : 8;
  // The last column needs no gap after it, hence the added one: (1240 + 8) / (84 + 8) gives 13
  // columns. At least 1 keeps the divisions below from failing.
  const auto columns = [&](float size) { return std::max(1, int((width + gap) / (size + gap))); };
  const auto fits = [&](float size) {
    // Rounds the rows up: 30 items in 13 columns take 3 rows, 276 high at size 84.
    return (size + gap) * float((n + columns(size) - 1) / columns(size)) <= maxY - nextY;
  };
  const float* found = std::find_if(std::begin(PassiveSizes), std::end(PassiveSizes), fits);
  float size = found == std::end(PassiveSizes) ? PassiveSizes[6] : *found;
  // On a phone the finger's size goes before the one found, even if that is larger, as long as all
  // rows fit.
  if (minSlot > 0 && fits(minSlot)) size = minSlot;
  const float pitch = size + gap;
  for (int i = 0; i < n; i++) {
    const auto& [relic, count] = carried[size_t(i)];
    const Spot spot = At(pitch * float(i % columns(size)), nextY + pitch * float(i / columns(size)), size, size);
    Picture& slot = Add(spot, relic->Sprite(), relic->rarity, {ItemKind::Relic, relic->id}, false);
    if (count < 2) continue;
    Text& times = Write(slot, "x" + std::to_string(count), Label(RoundEven(0.34f * size), {1, 0.88f, 0.45f, 1}),
                        {BottomRight, {-3, 1}, {0.6f * size, 0.4f * size}}, Align::LowerRight);
    times.effects.push_back({{0, 0, 0, 0.9f}, {1.5f, 1.5f}});
  }
  nextY += n ? pitch * float((n + columns(size) - 1) / columns(size)) : 50;
}

void Gear::Hover(const Context& ctx) {
  // The tip exists only while the page does. Touch has no resting pointer to follow, so its update
  // gets none.
  if (page) Touch::InUse() ? tip->Update() : tip->Update(ctx.frame.pointer);
}

// === Small in the corner

void Gear::UpdateStrip(const Context& ctx) {
  const std::vector<const RelicDef*>& relics = ctx.p.relics;
  corner.Show(!IsOpen());
  // The strip grows but never shrinks. Rows hold 22 icons, so number 23, counted from 0, stands
  // second in the second row, at 47, 47.
  while (strip.size() < relics.size()) {
    const int i = int(strip.size());
    strip.push_back(&Icon(corner, "", {BottomLeft, {24 + 23 * float(i % 22), 24 + 23 * float(i / 22)}, {20, 20}}));
    stripShown.push_back(nullptr);
  }
  for (size_t i = 0; i < strip.size(); i++) {
    // Places beyond the last relic get null, which empties icons left over from a longer list.
    const RelicDef* relic = i < relics.size() ? relics[i] : nullptr;
    // An icon is looked up again only when its place holds another relic. New places start with
    // null and an empty icon, so the two agree from the beginning.
    if (stripShown[i] == relic) continue;
    stripShown[i] = relic;
    ChangeIcon(*strip[i], relic ? Art::TryGet(relic->Sprite()) : nullptr);
  }
}

}  // namespace Dravo::View::HudParts
