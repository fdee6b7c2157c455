#pragma once
#include <array>
#include <cstdint>

// The kinds of things that many speak of; those of one record stand in its header. The numbers of all of them are stored
// in files or drive tables: append, never reorder.
namespace Dravo::Sim {

enum class Rarity { Common, Rare, Epic, Legendary };

enum class Biome { Desert, Town, Forest, Plantation, City, Mine, Canyon, Bayou, Fort };

enum class ItemKind { Weapon, Relic, Utility };

// What flies. The screen knows the looks of each.
enum class Missile : uint8_t {
  Bullet,
  Pellet,
  Slug,
  Arrow,
  FireArrow,
  Hatchet,
  Knife,
  Card,
  Bola,
  Pickaxe,
  Spike,
  Harpoon,
  Hook,
  CannonBall,
  FirePellet,
  Flare,
  Venom,
  Ember,
  Gold,
  Rock,
  Dynamite,
  Bottle,
  Splinter,   // of a bullet that burst
  Judgement,  // comes out of somebody who died
  Count,      // stays last
};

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

// What is counted over all rides, for deeds and for the town.
enum class Tally {
  Kills,
  Rooms,
  Chests,
  Gold,
  Bosses,
  Buys,
  ShopItems,
  Secrets,
  Runs,
  Floor,  // the farthest
  Wins,
  HardWins,
  HeroWins,    // riders who came home
  SecondTold,  // the sheriff has spoken of the second trail
  FinalKnown,  // and of its end
  Count,       // stays last
};

enum class Tile : uint8_t { Void, Floor, Wall, Cracked };

using Loadout = std::array<int, 3>;  // which of the weapons, hats and amulets that a rider may choose from

}  // namespace Dravo::Sim
