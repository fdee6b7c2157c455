/*
 * Looks up the rarity, name and sprite of the item that a pickup stands for in the content's
 * tables, by kind and id, since the pickup holds no item of its own.
 */
#include "sim/state/Pickup.h"

#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"

namespace Dravo::Sim {

Rarity Pickup::ItemRarity() const {
  switch (itemKind) {
    case ItemKind::Weapon:
      return Content::Weapon(itemId).rarity;
    case ItemKind::Relic:
      return Content::Relic(itemId).rarity;
    // A utility leaves the switch for the return below it, so that every path ends in a return,
    // even for a value outside the enum.
    case ItemKind::Utility:
      break;
  }
  return Content::Utility(itemId).rarity;
}

const std::string& Pickup::ItemName() const {
  switch (itemKind) {
    case ItemKind::Weapon:
      return Content::Weapon(itemId).name;
    case ItemKind::Relic:
      return Content::Relic(itemId).name;
    case ItemKind::Utility:
      break;
  }
  return Content::Utility(itemId).name;
}

std::string Pickup::ItemSprite() const {
  switch (itemKind) {
    case ItemKind::Weapon:
      return Content::Weapon(itemId).Sprite();
    case ItemKind::Relic:
      return Content::Relic(itemId).Sprite();
    case ItemKind::Utility:
      break;
  }
  return Content::Utility(itemId).sprite;
}

}  // namespace Dravo::Sim
