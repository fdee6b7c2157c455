/*
 * Fills the three item tabs of the almanac. AddItems collects the entries of the chosen tab,
 * AddGroup sorts them and lays them out in a grid, and AddSlot draws each one as locked, fresh or
 * known, with a tip that takes its last line from HowUnlocked. Fresh items are handed to the
 * padlocks, which open them later and call back to show the real rim and tip. Heights are passed
 * along from group to group, so each starts where the one before it ended.
 */
#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/App.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/progress/Marks.h"
#include "view/pages/AlmanacPage.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1800, Gap = 10;
constexpr Color LockedColor{0.12f, 0.1f, 0.09f, 1}, RidersOwnRim{0.7f, 0.65f, 0.55f, 1};

}  // namespace

float AlmanacPage::AddItems(Node& list) {
  std::vector<Entry> own, found;
  if (tab == Guns) {
    for (const WeaponDef& gun : Content::Weapons) {
      (gun.starter ? own : found)
          .push_back({ItemKind::Weapon, gun.id, gun.name, gun.Sprite(), gun.rarity, gun.starter});
    }
    // Returns the y below the heading, where its group begins.
    const auto addHeading = [&](const char* words, Color color, float y) {
      Write(list, words, Label(28, color), At(25, y, 900, 38), Align::MiddleLeft);
      return y + 46;
    };
    const Vec2 slot{150, Engine::IsTouchDevice() ? 94.f : 86.f};  // a finger needs 7 mm
    const float end = AddGroup(list, addHeading("RIDERS' OWN", {0.8f, 0.75f, 0.65f, 1}, 6), std::move(own), slot);
    return AddGroup(list, addHeading("FOUND ON THE TRAIL", Brass, end), std::move(found), slot);
  }
  if (tab == ActiveItems) {
    for (const UtilityDef& item : Content::Utilities) {
      if (!item.retired) found.push_back({ItemKind::Utility, item.id, item.name, item.sprite, item.rarity});
    }
    return AddGroup(list, 6, std::move(found), {104, 104});
  }
  for (const RelicDef& relic : Content::Relics) {
    // Quest relics are left out altogether, so the player gets no hint of them here. Others that
    // do not come from the trail are marked as riders' own.
    if (relic.origin == Origin::Quest) continue;
    found.push_back(
        {ItemKind::Relic, relic.id, relic.name, relic.Sprite(), relic.rarity, relic.origin != Origin::Trail});
  }
  return AddGroup(list, 6, std::move(found), {96, 96});
}

// Locked items come last, in rows of their own.
float AlmanacPage::AddGroup(Node& list, float y, std::vector<Entry> entries, Vec2 slotSize) {
  const Vec2 pitch{slotSize.x + Gap, slotSize.y + Gap};
  const int columns = int((Width - 8) / pitch.x);
  // The last column needs no gap after it, so one is given back before centring. Slots of 96 have
  // a pitch of 106, which gives 16 columns and a left edge of (1800 - 1696 + 10) / 2 = 57.
  const float left = std::nearbyint((Width - pitch.x * float(columns) + Gap) / 2);
  const auto order = [](const Entry& a, const Entry& b) {
    return std::tie(a.rarity, a.name) < std::tie(b.rarity, b.name);
  };
  // Sorted first and split after. The split is stable, so open and locked items each stay in order
  // of rarity, then name.
  std::stable_sort(entries.begin(), entries.end(), order);
  const auto locked = std::stable_partition(entries.begin(), entries.end(),
                                            [&](const Entry& entry) { return !progress.Locked(entry.id); });
  int cell = 0;
  for (auto entry = entries.begin(); entry != entries.end(); ++entry, cell++) {
    // Rounds up to a full row: with 16 columns, cell 18 becomes 32, while 32 stays 32. If all
    // items are locked, the first cell stays 0 and no row is left empty.
    if (entry == locked) cell = (cell + columns - 1) / columns * columns;  // the next row
    AddSlot(list, *entry,
            At(left + pitch.x * float(cell % columns), y + pitch.y * float(cell / columns), slotSize.x, slotSize.y));
  }
  // A last row that is only partly filled counts as a whole one. An empty group takes up just the
  // 20.
  return y + pitch.y * float((cell + columns - 1) / columns) + 20;
}

void AlmanacPage::AddSlot(Node& list, const Entry& entry, const Spot& spot) {
  const bool locked = progress.Locked(entry.id), fresh = !locked && progress.fresh.contains("item:" + entry.id);
  const Color rim = entry.ridersOwn ? RidersOwnRim : RarityColor(entry.rarity).Fade(0.9f);
  // A fresh item looks closed at first, too; its own rim comes when the padlock opens.
  Picture& slot = Inset(list, spot, Tile, locked || fresh ? ClosedRim : rim);
  const float inset = entry.kind == ItemKind::Weapon ? 2 : 18;
  Picture& icon =
      ItemIcon(slot, entry.sprite, Centred(spot.size.x - inset, spot.size.y - inset), locked ? LockedColor : Color{});
  if (locked) Symbol(slot, "ui_lock", Centred(36, 36));
  ItemTip::Item item{.kind = entry.kind, .id = entry.id, .foot = HowUnlocked(entry)};
  if (fresh) {
    // Copies `item` as it is now, with its foot and before a state is set. It has to stand above
    // the lines that clear the foot and move the item away. The slot is held by reference, so the
    // padlocks must be cleared when the page is built anew.
    const auto onOpened = [this, item, rim, &slot] {
      slot.effects[0].color = rim;
      tip->Add(slot, item);  // from now on the tip says what it is
    };
    padlocks.Add("item:" + entry.id, slot,
                 {.icon = &icon, .locked = LockedColor, .open = {}, .lockSize = 36, .onOpened = onOpened});
    // Until it is opened, the tip must not tell how the item was won.
    item.foot.clear();
  }
  item.state = locked ? item.Locked : fresh ? item.Fresh : item.Known;
  tip->Add(slot, std::move(item));
}

// Later finds replace earlier ones: a stop goes before a deed, and the rider who starts with a gun
// goes before both. The text is empty if none of them applies.
std::string AlmanacPage::HowUnlocked(const Entry& entry) const {
  const bool locked = progress.Locked(entry.id);
  const std::string how = locked ? "LOCKED: " : "Unlocked: ";
  std::string text;
  if (const DeedDef* deed = Content::DeedFor(entry.id)) text = how + deed->desc;
  for (const BiomeDef& stop : Content::Biomes) {
    // A locked item must not give away the name of a stop where the player has not been.
    const std::string where = locked ? StopName(stop) : stop.name;
    if (stop.unlockWeapon == entry.id) text = how + "beat a boss of " + where + ".";
    if (stop.unlockBonus == entry.id) text = how + "beat both bosses of " + where + ".";
  }
  // The kind is tested first, so that only ids of weapons are looked up among the weapons.
  if (entry.kind == ItemKind::Weapon && Content::Weapon(entry.id).starter) {
    for (const HeroDef& rider : Content::Heroes) {
      if (Has(rider.weapons, entry.id)) text = "Only " + rider.name + " carries it.";
    }
  }
  return text;
}

}  // namespace Dravo::View
