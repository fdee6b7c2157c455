#pragma once
#include <string>
#include <vector>

#include "forge/painted/Landscape.h"

// The parallax background while the player rides to the next floor: a sky that does not move, and three strips that
// scroll at 90, 260 and 620 units a second. The horse runs between the second and the third, with its hooves 79 pixels
// above the lower edge.
namespace Forge {

struct GallopBackground {
  Scene sky{640, 360}, far{640, 200}, mid{640, 147}, near{640, 93};
};
struct GallopPainter {
  std::string place;
  void (*paint)(GallopBackground&);
};
std::vector<GallopPainter> GallopPainters();

}  // namespace Forge
