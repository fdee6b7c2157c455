#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

enum class UtilityKind {
  SnakeOil,
  PocketWatch,
  FlashPowder,
  Kerosene,
  Bugle,
  BearTrap,
  Smoke,
  DynaBundle,
  Lasso,
  Tonic,
  Bandolier,
  Deck,
  Horn,
  Plate,
  WhiskeyBarrel,
  Telegraph,
  DecoyHat,
  MedWagon,
  Stampede,
};

// What an active item is: used at the press of a key, and charged by cleared rooms.
struct UtilityDef {
  std::string id, name, desc, sprite;
  Rarity rarity = Rarity::Common;
  UtilityKind kind = UtilityKind::SnakeOil;
  int rooms = 0;         // to clear before it can be used again
  bool retired = false;  // no longer found, but old saved runs may hold it
};

}  // namespace Dravo::Sim
