/*
 * Holds the game's tables in file-private containers and answers look-ups by id, by key or by a
 * walk in table order. Build fills the containers, then the indexes that point into their rows,
 * and last hands over the prop texts; Dress may afterwards change pictures and tints, but no ids.
 * The public tables are const references to the same containers, so readers see what these two
 * write. Look-ups differ in how they meet an unknown id: with null, a throw, the first row or a
 * plain text.
 */
#include "sim/content/Content.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "sim/content/BiomeDef.h"
#include "sim/content/DeedDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Tables.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"

namespace Dravo::Sim::Content {

namespace {

std::deque<WeaponDef> weapons;
std::deque<RelicDef> relics;
std::deque<UtilityDef> utilities;
std::deque<EnemyDef> enemies;
std::deque<BiomeDef> biomes;
std::deque<HeroDef> heroes;
std::vector<DeedDef> deeds;
std::vector<DeedGroup> deedGroups;

// Finds rows by id without walking the table. The first of two rows with one id wins.
template <class Row>
class Index {
 public:
  // Keys are views of the rows' own id strings and values are pointers to the rows, so nothing is
  // copied. The table must therefore outlive the index unchanged: adding, replacing or renaming
  // rows calls for a new Fill.
  void Fill(const std::deque<Row>& table, std::string Row::*id) {
    rows.clear();
    for (const Row& row : table) rows.emplace(row.*id, &row);
  }
  const Row* Find(std::string_view id) const {
    const auto it = rows.find(id);
    return it == rows.end() ? nullptr : it->second;
  }

 private:
  std::unordered_map<std::string_view, const Row*> rows;
};

Index<WeaponDef> weaponById;
Index<RelicDef> relicById;
Index<UtilityDef> utilityById;
Index<EnemyDef> enemyById;
Index<HeroDef> heroById;
Index<BiomeDef> biomeByKey;

// Turns a missing row into an exception whose text names the kind and the id: Weapon("nope")
// throws with: There is no weapon called "nope".
template <class Row>
const Row& Must(const Index<Row>& index, std::string_view id, const char* what) {
  if (const Row* row = index.Find(id)) return *row;
  throw std::out_of_range("There is no " + std::string(what) + " called \"" + std::string(id) + "\".");
}

}  // namespace

const std::deque<WeaponDef>& Weapons = weapons;
const std::deque<RelicDef>& Relics = relics;
const std::deque<UtilityDef>& Utilities = utilities;
const std::deque<EnemyDef>& Enemies = enemies;
const std::deque<BiomeDef>& Biomes = biomes;
const std::deque<HeroDef>& Heroes = heroes;
const std::vector<DeedDef>& Deeds = deeds;
const std::vector<DeedGroup>& DeedGroups = deedGroups;

void Build(std::string_view props, std::string_view props3) {
  weapons = WeaponTable();
  relics = RelicTable();
  utilities = UtilityTable();
  enemies = EnemyTable();
  biomes = BiomeTable();
  heroes = HeroTable();
  deeds = DeedTable();
  deedGroups = DeedGroupTable();

  // Only now, since assigning a table replaces its rows and would leave an index pointing at the
  // old ones.
  weaponById.Fill(Weapons, &WeaponDef::id);
  relicById.Fill(Relics, &RelicDef::id);
  utilityById.Fill(Utilities, &UtilityDef::id);
  enemyById.Fill(Enemies, &EnemyDef::id);
  biomeByKey.Fill(Biomes, &BiomeDef::key);
  heroById.Fill(Heroes, &HeroDef::id);

  // The biomes go along as a pointer to the writable table, so this has to follow their assignment
  // above, which would overwrite whatever was put in them.
  if (!props.empty()) LoadProps(props, &biomes);
  if (!props3.empty()) LoadProps(props3);
}

void Dress(bool (*painted)(std::string_view key)) {
  for (EnemyDef& enemy : enemies) {
    // painted is asked last, so here it never gets an empty key or the picture already in use.
    if (enemy.skin.empty() || enemy.skin == enemy.sprite || !painted(enemy.skin)) continue;
    enemy.sprite = enemy.skin;
    enemy.tint = 0xFFFFFFFF;
  }
  for (UtilityDef& utility : utilities) {
    if (painted("ut_" + utility.id)) utility.sprite = "ut_" + utility.id;
  }
}

const WeaponDef* FindWeapon(std::string_view id) {
  return weaponById.Find(id);
}
const RelicDef* FindRelic(std::string_view id) {
  return relicById.Find(id);
}
const UtilityDef* FindUtility(std::string_view id) {
  return utilityById.Find(id);
}
const EnemyDef* FindEnemy(std::string_view id) {
  return enemyById.Find(id);
}

const WeaponDef& Weapon(std::string_view id) {
  return Must(weaponById, id, "weapon");
}
const RelicDef& Relic(std::string_view id) {
  return Must(relicById, id, "relic");
}
const UtilityDef& Utility(std::string_view id) {
  return Must(utilityById, id, "active item");
}
const EnemyDef& Enemy(std::string_view id) {
  return Must(enemyById, id, "enemy");
}

const DeedDef* DeedFor(std::string_view item) {
  const auto it = std::find_if(Deeds.begin(), Deeds.end(), [&](const DeedDef& deed) { return deed.reward == item; });
  return it == Deeds.end() ? nullptr : &*it;
}

const HeroDef& Hero(std::string_view id) {
  const HeroDef* hero = heroById.Find(id);
  return hero ? *hero : Heroes.front();
}
const BiomeDef& BiomeByKey(std::string_view key) {
  const BiomeDef* biome = biomeByKey.Find(key);
  return biome ? *biome : Biomes.front();
}

const BiomeDef& Stop(Biome biome) {
  return *std::find_if(Biomes.begin(), Biomes.end(), [&](const BiomeDef& row) { return row.biome == biome; });
}
bool OnSecondTrail(std::string_view biomeKey) {
  return BiomeByKey(biomeKey).secondTrail;
}

std::vector<const BiomeDef*> Route(int stage) {
  std::vector<const BiomeDef*> stops;
  for (const BiomeDef& biome : Biomes) {
    if (biome.stage == stage) stops.push_back(&biome);
  }
  return stops;
}

// The two store rewards are no items, so they are tested before the tables. An id found in no
// table comes back as it is, which still leaves something to show.
std::string ItemName(std::string_view id) {
  if (id == MoreSupplies) return "Store: third supply";
  if (id == MoreItems) return "Store: third item";
  if (const WeaponDef* weapon = FindWeapon(id)) return weapon->name;
  if (const UtilityDef* utility = FindUtility(id)) return utility->name;
  if (const RelicDef* relic = FindRelic(id)) return relic->name;
  return std::string(id);
}

std::string ItemIcon(std::string_view id) {
  if (id == MoreSupplies || id == MoreItems) return "mm_shop";
  if (const WeaponDef* weapon = FindWeapon(id)) return weapon->Sprite();
  // Read from the row, not built from the id, because Dress may have put another picture there.
  if (const UtilityDef* utility = FindUtility(id)) return utility->sprite;
  if (const RelicDef* relic = FindRelic(id)) return relic->Sprite();
  return "";
}

std::string_view RarityName(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return "Common";
    case Rarity::Rare:
      return "Rare";
    case Rarity::Epic:
      return "Epic";
    // Whatever is not named above lands here: a rarity added to the enum reads as UNIQUE until it
    // gets a case, here and in RarityColor.
    default:
      return "UNIQUE";
  }
}

uint32_t RarityColor(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return 0xFFD8CDB8;
    case Rarity::Rare:
      return 0xFF6FA8E0;
    case Rarity::Epic:
      return 0xFFB878E0;
    default:
      return 0xFFFFC840;
  }
}

}  // namespace Dravo::Sim::Content
