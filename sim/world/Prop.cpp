#include "sim/world/Prop.h"

#include "sim/base/List.h"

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

}  // namespace Dravo::Sim
