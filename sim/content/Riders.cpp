/*
 * Builds the table of riders and answers questions about a single one: what opens him, what a
 * loadout slot offers him, and whether an item is his. The answers come from the fields of his
 * row, without a look at the player's progress. A new rider therefore needs a row here, and his
 * `stop` or `wins` decides which text tells the player how to get him.
 */
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Tables.h"

namespace Dravo::Sim::Content {

// Each call builds a new table. The fields of a row must stand in the order in which HeroDef
// declares them, or it does not compile, and a field left out keeps its default. The perk is plain
// text, so a changed number has to be changed there as well: "15% faster" goes with a rate of
// 1.15, "12% slower" with a speed of 0.88.
std::deque<HeroDef> HeroTable() {
  std::deque<HeroDef> heroes{
      {.id = "poncho",
       .name = "Poncho",
       .sprite = "PONCHO",
       .perk = "Dodge roll travels 15% farther and loads 2 rounds into your gun.",
       .rollTime = 1.15f,
       .tagline = "The all-rounder. Mid range, steady aim, and a roll that carries him farther than anyone's.",
       .weaponOpts = {"peacemaker", "st_longtom"},
       .hatOpts = {"h_poncho_hat1", "h_poncho_hat2"},
       .amuletOpts = {"h_poncho_am1", "h_poncho_am2"},
       .rollLoads = 2},
      {.id = "jim",
       .name = "Swifthand Jim",
       .sprite = "GAMBLER",
       .perk = "Fires 15% faster. Starts with 2 keys.",
       .keys = 2,
       .rate = 1.15f,
       .tagline = "Fast hands, loose aim. Fills the air with lead and trusts his luck for the rest.",
       .weaponOpts = {"st_pepper", "st_derringer"},
       .hatOpts = {"h_jim_hat1", "h_jim_hat2"},
       .amuletOpts = {"h_jim_am1", "h_jim_am2"},
       .stop = "town"},
      {.id = "sadie",
       .name = "Sadie the Widow",
       .sprite = "WIDOW",
       .perk = "Reloads 25% faster. Carries a Smoke Pot.",
       .utility = "smoke",
       .reload = 1.25f,
       .tagline = "Up close or not at all. Walks in under her own smoke and empties both barrels.",
       .weaponOpts = {"st_scatter", "st_blunder"},
       .hatOpts = {"h_sadie_hat1", "h_sadie_hat2"},
       .amuletOpts = {"h_sadie_am1", "h_sadie_am2"},
       .stop = "plantation"},
      {.id = "doc",
       .name = "Doctor Holiday",
       .sprite = "HOLIDAY",
       .perk = "Carries Snake Oil. Heals 2 hearts between biomes instead of 1.",
       .utility = "snakeoil",
       .tagline = "A poor shot with a small gun, and the only one who can patch himself up in the field.",
       .weaponOpts = {"st_pocket", "st_syringe"},
       .hatOpts = {"h_doc_hat1", "h_doc_hat2"},
       .amuletOpts = {"h_doc_am1", "h_doc_am2"},
       .floorHeal = 4,
       .stop = "city"},
      {.id = "burt",
       .name = "Big Burt",
       .sprite = "BURT",
       .perk = "5 hearts. Fights hand to hand. Moves 12% slower.",
       .hearts = 5,
       .speed = 0.88f,
       .tagline = "No gun at all. Five hearts, a railroad hammer, and a long walk to get it where it is needed.",
       .weaponOpts = {"st_hammer", "st_whip"},
       .hatOpts = {"h_burt_hat1", "h_burt_hat2"},
       .amuletOpts = {"h_burt_am1", "h_burt_am2"},
       .stop = "mine"},
      {.id = "crane",
       .name = "Sheriff Crane",
       .sprite = "CRANE",
       .perk = "Enemy bullets fly 10% slower.",
       .bulletSlow = 0.9f,
       .tagline = "The long gun. Picks his man from across the room and does not hurry.",
       .weaponOpts = {"st_carbine", "st_betsy"},
       .hatOpts = {"h_crane_hat1", "h_crane_hat2"},
       .amuletOpts = {"h_crane_am1", "h_crane_am2"},
       .stop = "bayou"},
      {.id = "mike",
       .name = "Dyna Mike",
       .sprite = "MIKE",
       .perk = "Starts with 6 dynamite and 2 plates of armor.",
       .hearts = 2,
       .dynamite = 6,
       .armor = 2,
       .tagline = "Everything he owns goes bang. Slow to fire, never has to hit anything exactly.",
       .weaponOpts = {"st_flare", "st_powder"},
       .hatOpts = {"h_mike_hat1", "h_mike_hat2"},
       .amuletOpts = {"h_mike_am1", "h_mike_am2"},
       .stop = "fort"},
      {.id = "tracker",
       .name = "Chayton",
       .sprite = "TRACKER",
       .perk =
           "Starts with a plate of armor. Ash the dog attacks on his own; 5% chance per cleared room that he digs up "
           "a supply.",
       .hearts = 2,
       .armor = 1,
       .tagline = "A quiet bow and a dog called Ash, who picks his own fights and digs up what others walked over.",
       .weaponOpts = {"st_bow", "st_tomahawk"},
       .hatOpts = {"h_tracker_hat1", "h_tracker_hat2"},
       .amuletOpts = {"h_tracker_am1", "h_tracker_am2"},
       .dog = true,
       .wins = 3},
  };
  // The first weapon option is also the one he starts with, so Poncho gets "peacemaker" and Burt
  // "st_hammer". Every row needs at least one weapon option, because front() of an empty list is
  // undefined.
  for (HeroDef& hero : heroes) hero.weapons = {hero.weaponOpts.front()};
  return heroes;
}

// `wins` goes before `stop`: the tracker's 3 gives "Finish the trail 3 times." The text is the
// same whether or not the hero is open by now.
std::string HeroLockText(const HeroDef& hero) {
  if (hero.wins > 0) return "Finish the trail " + std::to_string(hero.wins) + " times.";
  // The test for an empty stop comes first, so that BiomeByKey is not asked for a biome that the
  // hero does not have.
  return hero.stop.empty() ? "" : "Beat " + BiomeByKey(hero.stop).name + ".";
}

// Slot 0 is the weapon, 1 the hat, and any other number the amulet, so a slot out of range is not
// noticed here. The result refers into `hero` and must not outlive him.
const Names& LoadoutOpts(const HeroDef& hero, int slot) {
  return slot == 0 ? hero.weaponOpts : slot == 1 ? hero.hatOpts : hero.amuletOpts;
}

}  // namespace Dravo::Sim::Content

namespace Dravo::Sim {

// Options count even while they are still closed to the player: "h_jim_hat2" is Jim's from the
// start. "smoke" is Sadie's through her utility.
bool HeroDef::Owns(std::string_view item) const {
  // HeroTable takes the starting weapon from weaponOpts, but `weapons` is searched too, so a
  // weapon that is no option would still count as his.
  return utility == item || Has(weapons, item) || Has(relics, item) || Has(weaponOpts, item) || Has(hatOpts, item) ||
         Has(amuletOpts, item);
}

}  // namespace Dravo::Sim
