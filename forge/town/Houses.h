#pragma once
#include "forge/town/Relief.h"
#include "sim/content/Town.h"

namespace Forge {

constexpr int Tile = 32;  // pixels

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
  Relief (*build)(int w);  // w: width of the house in pixels
};
extern const Veranda Verandas[8];

Relief TrailStore();  // the front of a store on the trail, with an open doorway

Engine::Image Site(const Dravo::Sim::Town::Lot& lot);    // the house while it is being built
Engine::Image Staked(const Dravo::Sim::Town::Lot& lot);  // an empty lot, marked with stakes and twine

}  // namespace Forge
