#pragma once
#include <array>
#include <cstddef>
#include <cstdint>

// Enumerations that many files use. Their numbers are stored in files or index tables: append, never reorder.
namespace Dravo::Sim {

enum class Rarity { Common, Rare, Epic, Legendary };

enum class Biome { Desert, Town, Forest, Plantation, City, Mine, Canyon, Bayou, Fort };
inline constexpr size_t BiomeCount = size_t(Biome::Fort) + 1;  // Fort is the last one

enum class ItemKind { Weapon, Relic, Utility };

enum class Missile : uint8_t;  // Missile.h
enum class Course : uint8_t;

enum class PropKind;    // PropDef.h
enum class PickupKind;  // Pickup.h
enum class Tally;       // Tally.h

enum class Tile : uint8_t { Void, Floor, Wall, Cracked };

// The weapon, hat and amulet that the player chose for a hero, as indices into the hero's options.
using Loadout = std::array<int, 3>;

}  // namespace Dravo::Sim
