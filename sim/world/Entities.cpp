#include "sim/world/Entities.h"

#include "sim/content/Content.h"

namespace Dravo::Sim {

// Props that burn.
static constexpr Id Wood[] = {
    "crate",     "barrel",  "table",      "table_flipped", "hay",       "haystack",   "bush",
    "cotton",    "pine",    "birch",      "deadtree",      "magnolia",  "wagon",      "cart",
    "stool",     "fence",   "ropefence",  "cratestack",    "barrelrow", "woodpile",   "log",
    "stump",     "tent",    "tentarmy",   "bench",         "newsstand", "hedge",      "fern",
    "reeds",     "scrub",   "cypress",    "mangrove",      "canoe",     "pokertable", "longtable",
    "toolbench", "bedroll", "cottonbale", "fallentree",    "wheel",     "trough",     "hitch",
};

bool Prop::Explosive() const {
  return kind == PropKind::Tnt || art == "powderkeg" || art == "still" || art == "ammocrate";
}
bool Prop::Flammable() const {
  return !Explosive() && Has(Wood, art);
}

Rarity Pickup::ItemRarity() const {
  switch (itemKind) {
    case ItemKind::Weapon:
      return Content::Weapon(itemId).rarity;
    case ItemKind::Relic:
      return Content::Relic(itemId).rarity;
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
