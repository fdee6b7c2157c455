/*
 * Holds the fixed tables of the town and looks things up in them. Find searches the buildings by
 * id and gives null for an unknown one, while Get builds on it and throws. Reward builds on
 * BiomeOfBoss, and Lots gives the ground and the room of each building.
 */
#include "sim/town/Town.h"

#include <stdexcept>

#include "sim/content/Content.h"

namespace Dravo::Sim::Town {

const BiomeDef* BiomeOfBoss(std::string_view boss) {
  for (const BiomeDef& biome : Content::Biomes) {
    // An unset boss2 is skipped, as an empty id would otherwise match a biome with a single boss.
    if (biome.boss == boss || (!biome.boss2.empty() && biome.boss2 == boss)) return &biome;
  }
  return nullptr;
}

int Reward(std::string_view boss) {
  const BiomeDef* biome = BiomeOfBoss(boss);
  // A boss of stage 2 pays 3; one that no biome has pays 1.
  return biome ? biome->stage + 1 : 1;
}

const Building* Find(std::string_view id) {
  static constexpr Building buildings[] = {
      {"saloon", "The Lucky Dollar Saloon", "Wanda Pierce", "CH:TOWNLADY"},
      {"gunsmith", "Kane & Sons, Gunsmiths", "Ezra Kane", "CH:BLACKSMITH"},
      {"store", "Quill's General Store", "Hollis Quill", "CH:BARKEEP"},
      {"doctor", "Dr. Pratt, Physician", "Dr. Josiah Pratt", "CH:DOC"},
      {"bank", "First Bank of Dusty Hollow", "Thaddeus Grey", "CH:TOWNSMAN"},
      {"sheriff", "Sheriff's Office & Jail", "Sheriff Amos Reed", "CH:BOONE"},
      {"church", "Dusty Hollow Chapel", "Reverend Matthias Hale", "CH:ENBUTLER"},
      {"stable", "Ortega Livery & Stable", "Lupe Ortega", "CH:COWHAND"},
  };
  for (const Building& building : buildings) {
    if (building.id == id) return &building;
  }
  return nullptr;
}

const Building& Get(std::string_view id) {
  const Building* building = Find(id);
  if (!building) throw std::out_of_range("no building \"" + std::string(id) + "\"");
  return *building;
}

// The rooms lie in two rows from y 112 and 162, clear of each other and of the street, which ends
// at y 70. A new or larger room must stay so, and within MapW and MapH.
const std::vector<Lot>& Lots() {
  static const std::vector<Lot> lots{
      {"stable", 69.5f, 11, {10, 112, 24, 11}, 5.5f, 10.1f, 11.6f},
      {"bank", 89.6f, 13.4f, {80, 112, 14, 9}, 4.69f, 8, 9.5f},
      {"store", 70.9f, 25.5f, {150, 112, 14, 9}, 5, 8.3f, 9.85f},
      {"gunsmith", 88.2f, 26.3f, {220, 112, 14, 9}, 4.25f, 7.4f, 8.9f},
      {"saloon", 70.2f, 38.6f, {10, 162, 24, 13}, 5.5f, 9.2f, 10.7f},
      {"sheriff", 90.4f, 38, {80, 162, 16, 9}, 4.25f, 6.9f, 8.4f},
      {"doctor", 71.6f, 52.6f, {150, 162, 16, 10}, 3.875f, 6.7f, 8.2f},
      {"church", 81.2f, 57.4f, {220, 162, 14, 11}, 4.56f, 10.5f, 12},
  };
  return lots;
}

}  // namespace Dravo::Sim::Town
