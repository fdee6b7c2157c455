#pragma once
#include "forge/town/Relief.h"

namespace Forge {

// The fronts of the eight houses in town: each starts poor, and the player can help it to grow rich.
Relief Stable(bool rich);
Relief Bank(bool rich);
Relief Store(bool rich);
Relief Gunsmith(bool rich);
Relief Saloon(bool rich);
Relief Sheriff(bool rich);
Relief Doctor(bool rich);
Relief Church(bool rich);

struct House {
  const char* id;
  Relief (*build)(bool rich);
};
extern const House Houses[8];

Relief Home(int style);

constexpr int VerandaStep = 14;
struct Veranda {
  const char* house;
  int tiles;               // width of its room
  Relief (*build)(int w);  // w: width of the house in pixels
};
extern const Veranda Verandas[8];

Relief TrailStore();  // the front of a store on the trail, with an open doorway

struct Lot {
  const char* id;
  int width, depth;  // of the ground that it covers, in pixels
};
extern const Lot Lots[5];
Engine::Image Site(const Lot& lot);    // the house while it is being built
Engine::Image Staked(const Lot& lot);  // an empty lot, marked with stakes and twine

}  // namespace Forge
