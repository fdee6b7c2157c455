/*
 * Sorts things by what they are made for or of: each test looks at the kind, at the art, or at
 * both, so that a prop of a plain kind can still count through its picture. Nothing is stored, and
 * a change of kind or art shows at the next question.
 */
#include "sim/world/Prop.h"

#include "sim/base/List.h"

namespace Dravo::Sim {

// What things are made of. The test WhatTheCodeNamesExists knows these names, too.
static constexpr Id Wood[] = {
    "crate",      "barrel",     "table",   "hay",      "haystack", "bush",       "cotton",    "pine",       "birch",
    "deadtree",   "magnolia",   "wagon",   "cart",     "stool",    "fence",      "ropefence", "cratestack", "barrelrow",
    "woodpile",   "log",        "stump",   "tent",     "tentarmy", "bench",      "newsstand", "hedge",      "fern",
    "reeds",      "scrub",      "cypress", "mangrove", "canoe",    "pokertable", "longtable", "toolbench",  "bedroll",
    "cottonbale", "fallentree", "wheel",   "trough",   "hitch",
};

bool Prop::Explosive() const {
  static constexpr Id powder[] = {"powderkeg", "still", "ammocrate"};
  return kind == PropKind::Tnt || Has(powder, art);
}
// What explodes does not count as flammable, even with wooden art: a prop of kind Tnt that looks
// like a barrel is Explosive only.
bool Prop::Flammable() const {
  return !Explosive() && Has(Wood, art);
}
bool Prop::HoldsLoot() const {
  static constexpr Id boxes[] = {"cratestack", "barrelrow", "luggage"};
  return kind == PropKind::Crate || kind == PropKind::Barrel || Has(boxes, art);
}
bool Prop::Lit() const {
  static constexpr Id lamps[] = {"wall_lamp", "lanternpost", "streetlamp"};
  return kind == PropKind::Lamp || art == "lamp" || Has(lamps, art);
}

}  // namespace Dravo::Sim
