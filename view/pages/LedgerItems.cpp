/*
 * Lays out the item tabs as grids of slots and tells what a slot holds when it is pointed at.
 * Items picks the entries for the open tab, Group sorts and places them, and AddSlot draws each
 * one and records it in slots. Point looks the pointer up in those records and shows either the
 * item's tip or a riddle panel. A fresh item looks closed until its padlock is opened, which
 * updates its record as well.
 */
#include <algorithm>
#include <cmath>
#include <tuple>

#include "sim/content/Content.h"
#include "sim/progress/Marks.h"
#include "view/pages/Ledger.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1800, Gap = 10;
constexpr Color Unlit{0.12f, 0.1f, 0.09f, 1}, Own{0.7f, 0.65f, 0.55f, 1}, Warning{1, 0.6f, 0.45f, 1};

}  // namespace

float LedgerPage::Items(Node& list) {
  std::vector<Entry> own, found;
  if (tab == Guns) {
    for (const WeaponDef& gun : Content::Weapons) {
      (gun.starter ? own : found)
          .push_back({ItemKind::Weapon, gun.id, gun.name, gun.Sprite(), gun.rarity, gun.starter});
    }
    const auto heading = [&](const char* words, Color color, float y) {
      Write(list, words, Title(28, color), At(25, y, 900, 38), Align::MiddleLeft);
      return y + 46;
    };
    const float end = Group(list, heading("RIDERS' OWN", {0.8f, 0.75f, 0.65f, 1}, 6), std::move(own), {150, 86});
    return Group(list, heading("FOUND ON THE TRAIL", Brass, end), std::move(found), {150, 86});
  }
  if (tab == ActiveItems) {
    for (const UtilityDef& item : Content::Utilities) {
      if (!item.retired) found.push_back({ItemKind::Utility, item.id, item.name, item.sprite, item.rarity});
    }
    return Group(list, 6, std::move(found), {104, 104});
  }
  for (const RelicDef& relic : Content::Relics) {
    if (relic.hero == "quest") continue;
    found.push_back({ItemKind::Relic, relic.id, relic.name, relic.Sprite(), relic.rarity, !relic.hero.empty()});
  }
  return Group(list, 6, std::move(found), {96, 96});
}

// What is locked stands behind the rest, in rows of its own.
float LedgerPage::Group(Node& list, float y, std::vector<Entry> entries, Engine::Vec2 size) {
  const Engine::Vec2 pitch{size.x + Gap, size.y + Gap};
  // For guns the pitch is 160, so 1792 / 160 gives 11 columns, and left becomes (1800 - 1760 + 10)
  // / 2 = 25, the x of their headings.
  const int columns = int((Width - 8) / pitch.x);
  const float left = std::nearbyint((Width - pitch.x * float(columns) + Gap) / 2);
  const auto order = [](const Entry& a, const Entry& b) {
    return std::tie(a.rarity, a.name) < std::tie(b.rarity, b.name);
  };
  std::stable_sort(entries.begin(), entries.end(), order);
  // Sorting comes first and the partition is stable, so open and locked items each stay in order
  // of rarity, then name.
  const auto locked = std::stable_partition(entries.begin(), entries.end(),
                                            [&](const Entry& entry) { return !progress.Locked(entry.id); });
  int cell = 0;
  for (auto entry = entries.begin(); entry != entries.end(); ++entry, cell++) {
    // Rounds up to the next full row: with 11 columns, 13 open items move the first locked one
    // from cell 13 to 22. With 0 or 11 open it stays put.
    if (entry == locked) cell = (cell + columns - 1) / columns * columns;
    AddSlot(list, *entry,
            At(left + pitch.x * float(cell % columns), y + pitch.y * float(cell / columns), size.x, size.y));
  }
  // A row that is begun counts as a whole one, and an empty group adds just the 20 of spacing.
  return y + pitch.y * float((cell + columns - 1) / columns) + 20;
}

void LedgerPage::AddSlot(Node& list, const Entry& entry, const Spot& spot) {
  const bool locked = progress.Locked(entry.id), fresh = !locked && progress.fresh.contains("item:" + entry.id);
  const Color rim = entry.ridersOwn ? Own : RarityColor(entry.rarity).Fade(0.9f);
  // A fresh slot gets the closed rim as well; its own colour arrives in the opened callback.
  Picture& slot = Sink(list, spot, Tile, locked || fresh ? Closed : rim);
  Picture& icon = Icon(slot, Art::TryGet(entry.sprite) ? entry.sprite : "ui_slot",
                       Centred(spot.size.x - 18, spot.size.y - 18), locked ? Unlit : Color{});
  if (locked) Sign(slot, "ui_lock", Centred(36, 36));
  // The callback keeps the index, which stays right while more slots are pushed.
  const size_t i = slots.size();
  slots.push_back({slot, entry.kind, entry.id, locked, fresh});
  if (!fresh) return;
  const auto opened = [this, i, rim, &slot] {
    slots[i].fresh = false;
    slot.effects[0].color = rim;
    riddleOf = -1;  // whoever points at it now sees what it is
  };
  padlocks.Add("item:" + entry.id, slot, {.icon = &icon, .locked = Unlit, .open = {}, .size = 36, .opened = opened});
}

// Later matches replace earlier ones: a deed, then a stop's reward, then the rider who carries a
// starter gun. Without a match the text is empty.
std::string LedgerPage::HowUnlocked(const Slot& slot) const {
  const std::string how = slot.locked ? "LOCKED: " : "Unlocked: ";
  std::string text;
  if (const DeedDef* deed = Content::DeedFor(slot.id)) text = how + deed->desc;
  for (const BiomeDef& stop : Content::Biomes) {
    // A locked item must not give away the name of a stop the player has not seen.
    const std::string where = slot.locked ? NameOf(stop) : stop.name;
    if (stop.unlockWeapon == slot.id) text = how + "beat a boss of " + where + ".";
    if (stop.unlockBonus == slot.id) text = how + "beat both bosses of " + where + ".";
  }
  if (slot.kind == ItemKind::Weapon && Content::Weapon(slot.id).starter) {
    for (const HeroDef& rider : Content::Heroes) {
      if (Has(rider.weapons, slot.id)) text = "Only " + rider.name + " carries it.";
    }
  }
  return text;
}

void LedgerPage::Point(Engine::Vec2 pointer) {
  int hit = -1;
  for (size_t i = 0; view && view->Contains(pointer) && hit < 0 && i < slots.size(); i++) {
    if (slots[i].node && slots[i].node->Contains(pointer)) hit = int(i);
  }
  const Slot* slot = hit < 0 ? nullptr : &slots[size_t(hit)];
  const bool unknown = slot && (slot->locked || slot->fresh);
  if (slot && !unknown) {
    tip->Show(slot->kind, slot->id, 1, pointer, HowUnlocked(*slot));
  } else {
    tip->Hide();
  }
  // The panel stays while the same unknown slot is pointed at and only moves; anything else under
  // the pointer drops it.
  if (riddle && (!unknown || hit != riddleOf)) riddle->Destroy();
  if (!unknown) return;
  if (!riddle) {
    Picture& panel = Panel(*sheet, {BottomLeft, {}, {700, 190}});
    panel.pivot = TopLeft;
    Sign(panel, "ui_lock", At(22, 22, 96, 96));
    Write(panel, "? ? ?", Title(32), At(136, 18, 540, 44), Align::MiddleLeft);
    if (slot->locked) {
      Write(panel, "Locked", Body(22, Warning), At(136, 66, 540, 28), Align::MiddleLeft);
      Write(panel, HowUnlocked(*slot), Body(22, Warning), At(22, 128, 656, 50), Align::MiddleLeft).minSize = 14;
    }
    riddle = panel;
    riddleOf = hit;
  }
  PlaceTip(*sheet, *riddle, pointer);
}

}  // namespace Dravo::View
