#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/content/Kinds.h"

// Everything that exists, by id: weapons, relics, enemies, heroes, biomes, deeds and props. The tables stand in the
// files that are named after them (Items.cpp, Enemies.cpp ...), and a row says all about its thing, also what a relic
// does or how an enemy thinks. What a row holds is in the header of its record: WeaponDef.h, EnemyDef.h and so on.
//
// The game, the forge and the tests call Build once; ever after they are only read. What must hold:
// - Stored files know a thing by its id: one that has been released is never renamed or used again.
// - A seed draws from these tables in their order: a new row anywhere changes what some seeds draw.
namespace Dravo::Sim {
struct BiomeDef;
struct DeedDef;
struct EnemyDef;
struct HeroDef;
struct PropDef;
struct RelicDef;
struct UtilityDef;
struct WeaponDef;
}  // namespace Dravo::Sim

namespace Dravo::Sim::Content {

// Fills the tables. Call once at start-up, before anything else here. The prop tables are handed in as text, because
// the rules of the game open no files; an empty text stands for no table.
void Build(std::string_view props, std::string_view props3);

// Gives enemies and active items pictures of their own, if the pack has them: painted(key) tells. Call it once, before
// anything is shown.
void Dress(bool (*painted)(std::string_view key));

// Rows keep their address. Table order is also the order of every list that the game shows or draws from.
extern const std::deque<WeaponDef>& Weapons;
extern const std::deque<RelicDef>& Relics;
extern const std::deque<UtilityDef>& Utilities;
extern const std::deque<EnemyDef>& Enemies;
extern const std::deque<BiomeDef>& Biomes;
extern const std::deque<HeroDef>& Heroes;  // the first is the one to start with
extern const std::vector<DeedDef>& Deeds;

// Deeds that the page of deeds shows together: those that count one of these stats.
struct DeedGroup {
  std::string title;
  std::vector<Tally> stats;
  std::string icon;
};
extern const std::vector<DeedGroup>& DeedGroups;

// These throw std::out_of_range for an id that no row has.
const WeaponDef& Weapon(std::string_view id);
const RelicDef& Relic(std::string_view id);
const UtilityDef& Utility(std::string_view id);
const EnemyDef& Enemy(std::string_view id);
// For ids from stored files: none, instead of a throw, for an id that no row has.
const WeaponDef* FindWeapon(std::string_view id);
const RelicDef* FindRelic(std::string_view id);
const UtilityDef* FindUtility(std::string_view id);
const EnemyDef* FindEnemy(std::string_view id);
// Hero and BiomeByKey give the first row for an id that no row has.
const HeroDef& Hero(std::string_view id);
const BiomeDef& BiomeByKey(std::string_view key);
const BiomeDef& Stop(Biome biome);

const PropDef* Prop(std::string_view name);     // none: the prop tables do not know it
const std::vector<const PropDef*>& PropDefs();  // in the order of the prop tables
std::vector<const BiomeDef*> Route(int stage);  // the biomes to choose from at that place on the trail

inline constexpr int Stages = 5;  // of a trail, 0 to 4; the last boss waits after them, at stage 5
inline constexpr std::string_view FinalKey = "outskirts";  // the biome of the last boss

// Rewards that are no item: one more thing in every general store.
inline constexpr std::string_view MoreSupplies = "shop_supply", MoreItems = "shop_item";

std::string ItemName(std::string_view id);
std::string ItemIcon(std::string_view id);
std::string_view RarityName(Rarity rarity);
uint32_t RarityColor(Rarity rarity);

const DeedDef* DeedFor(std::string_view item);  // the deed that unlocks the item, if one does
std::string HeroLockText(const HeroDef& hero);
const Names& LoadoutOpts(const HeroDef& hero, int slot);  // slot 0 weapon, 1 hat, 2 amulet
bool OnSecondTrail(std::string_view biomeKey);

}  // namespace Dravo::Sim::Content
