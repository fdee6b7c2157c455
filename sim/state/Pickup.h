#pragma once
#include <string>

#include "sim/base/Strings.h"
#include "sim/content/Kinds.h"
#include "sim/state/Ent.h"

// What lies about to be taken, bought or opened. An item is named by its kind and id and is made only when the player
// takes it.
namespace Dravo::Sim {

inline constexpr int NuggetValue = 25, BarValue = 100;  // of gold

enum class PickupKind { Coin, Heart, Key, Dynamite, Ammo, Armor, Item, Paper, Count };

struct Pickup : Ent {
  PickupKind kind = PickupKind::Coin;
  int amount = 1;
  ItemKind itemKind = ItemKind::Weapon;
  Id itemId;
  bool announce = false;  // legendary, and to be announced when its room is entered
  int price = 0;
  // Only one of a group may be taken. A boss's prizes, and those that the hourglass brings back, have a group for each
  // floor: these numbers plus that of the floor.
  static constexpr int BossPrizes = 100, FlawlessPrizes = 150, ReturnedPrizes = 300;
  int choice = 0, choiceSlot = 0;           // the group, 0 for none, and the place in it
  static constexpr float RestTime = 0.35f;  // seconds until a drop can be pulled or touched
  // Seconds in which a drop leaps out of where it came from. One that has flown is older, and does not leap again.
  static constexpr float PopTime = 0.45f, AgeAfterFlight = 0.46f;
  float age = 0;
  bool magnet = false;  // gold that flies to the player wherever he is
  Vec2 vel;
  Vec2 from, to;  // of its flight, as out of a chest
  float flyT = 0, flyDur = 0;

  bool BossPrize() const { return choice >= BossPrizes && choice < FlawlessPrizes; }
  // Whether the others of its group disappear when it is taken. The gambler's bargain saves a boss's prizes from that
  // once.
  bool LeavesOthers(bool bargain) const { return choice > 0 && !(bargain && BossPrize()); }
  // Where it lies, or will lie when it has landed.
  Vec2 Rest() const { return flyT > 0 ? to : pos; }
  Sim::Rarity ItemRarity() const;
  const std::string& ItemName() const;
  std::string ItemSprite() const;
};

struct Chest : Ent {
  Rarity tier = Rarity::Common;
  bool opened = false;
  bool free = false;    // needs no key
  bool supply = false;  // holds hearts, ammunition and the like, and needs one key
  int bonusGold = 0;
};

// Names one item without making it.
struct ItemRef {
  ItemKind kind = ItemKind::Weapon;
  Id id;
  Rarity rarity = Rarity::Common;
};

// A prize that was left for another one, until the hourglass brings it back.
struct LeftPrize {
  ItemRef item;
  Vec2 at;
  int slot = 0;
};

}  // namespace Dravo::Sim
