#pragma once
#include "forge/town/Front.h"

namespace Forge {

// The eight houses of the street: as they were founded, poor and half finished, and grown rich.
Front Stable(bool rich);
Front Bank(bool rich);
Front Store(bool rich);
Front Gunsmith(bool rich);
Front Saloon(bool rich);
Front Sheriff(bool rich);
Front Doctor(bool rich);
Front Church(bool rich);

struct House {
  const char* id;
  Front (*build)(bool rich);
};
extern const House Houses[8];

Front Home(int style);

constexpr int VerandaStep = 14;
struct Veranda {
  const char* house;
  int tiles;              // the width of its room
  Front (*build)(int w);  // as wide as the house, in cells
};
extern const Veranda Verandas[8];

Front TrailStore();  // a store on the trail, its doorway open and its board empty

struct Lot {
  const char* id;
  int width, depth;  // of the ground that it covers, in cells
};
extern const Lot Lots[5];
Engine::Image Site(const Lot& lot);    // a frame going up
Engine::Image Staked(const Lot& lot);  // twine and trodden earth, seen from above

}  // namespace Forge
