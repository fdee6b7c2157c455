#pragma once
#include <array>
#include <cstdint>

// The kinds of things that many speak of; those of one record stand in its header. The numbers of all of them are
// stored in files or drive tables: append, never reorder.
namespace Dravo::Sim {

enum class Rarity { Common, Rare, Epic, Legendary };

enum class Biome { Desert, Town, Forest, Plantation, City, Mine, Canyon, Bayou, Fort };

enum class ItemKind { Weapon, Relic, Utility };

enum class Missile : uint8_t;  // Missile.h

enum class PropKind {
  Crate,
  Barrel,
  Tnt,
  Table,
  Rock,
  Hay,
  Stump,
  Bush,
  Wagon,
  Cactus,
  Pine,
  DeadTree,
  Cotton,
  Lamp,
  Tombstone,
  Scenery,  // everything that the prop tables add
};

enum class PickupKind { Coin, Heart, Key, Dynamite, Ammo, Armor, Item, Paper };

enum class Tally;  // Tally.h

enum class Tile : uint8_t { Void, Floor, Wall, Cracked };

using Loadout = std::array<int, 3>;  // which of the weapons, hats and amulets that a rider may choose from

}  // namespace Dravo::Sim
