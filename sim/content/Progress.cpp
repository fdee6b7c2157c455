/*
 * Holds the progress that outlasts a run, as sets of names and maps of counters, and works out
 * from it what is open to the player. Questions about an item lead to its riders, its deed or its
 * biome, and end at Beaten, DeedsDone or a counter. BankRun adds a run's numbers to Stats and
 * marks the run as banked. Until then DeedValue and HeroLocked add the live numbers themselves, so
 * that flag keeps a run from being counted twice.
 */
#include <algorithm>

#include "sim/content/Content.h"

namespace Dravo::Sim::Content {

NameSet Beaten, DeedsDone;
// Stats also holds a "won_" entry for each hero who has won, and CountHeroWins needs the sorted
// order of the map to find them.
std::map<std::string, int, std::less<>> Stats, EnemyKills, HeroWins;
// Opens items, riders, loadout options, the second trail and the final. BiomeCleared and
// BiomeMastered ignore it.
bool DevMode = false;

namespace {

// Uses find, because operator[] would add an entry for each unknown key that is asked for.
int Look(const std::map<std::string, int, std::less<>>& counters, std::string_view key) {
  const auto it = counters.find(key);
  return it == counters.end() ? 0 : it->second;
}

bool Has(const Names& names, std::string_view id) {
  return std::find(names.begin(), names.end(), id) != names.end();
}

bool Owns(const HeroDef& hero, std::string_view item) {
  return hero.utility == item || Has(hero.weapons, item) || Has(hero.relics, item) || Has(hero.weaponOpts, item) ||
         Has(hero.hatOpts, item) || Has(hero.amuletOpts, item);
}

}  // namespace

int Stat(std::string_view key) {
  return Look(Stats, key);
}
int KillsOf(std::string_view enemy) {
  return Look(EnemyKills, enemy);
}
int Wins(std::string_view hero) {
  return Look(HeroWins, hero);
}

// One of two bosses is enough here, while BiomeMastered wants both. With a single boss the two
// agree.
bool BiomeCleared(const BiomeDef& biome) {
  return Beaten.contains(biome.boss) || (!biome.boss2.empty() && Beaten.contains(biome.boss2));
}
bool BiomeMastered(const BiomeDef& biome) {
  return Beaten.contains(biome.boss) && (biome.boss2.empty() || Beaten.contains(biome.boss2));
}

// The first rule that applies decides. An item whose owners are all locked stays shut whatever its
// deed says, and a deed goes before the biomes. What no rule names is open.
bool Locked(std::string_view item) {
  if (DevMode) return false;
  if (LockedRidersOwn(item)) return true;
  if (const DeedDef* deed = DeedFor(item)) return !DeedsDone.contains(deed->id);
  for (const BiomeDef& biome : Biomes) {
    if (biome.unlockWeapon == item) return !BiomeCleared(biome);
    if (biome.unlockBonus == item) return !BiomeMastered(biome);
  }
  return false;
}

// An item of several riders is open as soon as one of them is.
bool LockedRidersOwn(std::string_view item) {
  // Tells "all owners are locked" from "nobody owns it". Both end the loop, but the second must
  // give false, so that Locked goes on to deeds and biomes.
  bool owned = false;
  for (const HeroDef& hero : Heroes) {
    if (!Owns(hero, item)) continue;
    if (!HeroLocked(hero, nullptr)) return false;
    owned = true;
  }
  return owned;
}

const DeedDef* DeedFor(std::string_view item) {
  const auto it = std::find_if(Deeds.begin(), Deeds.end(), [&](const DeedDef& deed) { return deed.reward == item; });
  return it == Deeds.end() ? nullptr : &*it;
}

bool HeroLocked(const HeroDef& hero, const RunState* run) {
  if (hero.id == "poncho" || DevMode) return false;
  if (hero.id == "tracker") {
    // A victory counts before it is banked: 2 stored wins and this one make 3, which opens him.
    // Once banked, the 3 comes from Stats alone.
    const bool winning = run && !run->banked && run->victory;
    return Stat("wins") + (winning ? 1 : 0) < 3;
  }
  const std::string_view stop = HeroBiome(hero.id);
  return !stop.empty() && !BiomeCleared(BiomeByKey(stop));
}

std::string HeroLockText(const HeroDef& hero) {
  if (hero.id == "tracker") return "Finish the trail 3 times.";
  const std::string_view stop = HeroBiome(hero.id);
  return stop.empty() ? "" : "Beat " + BiomeByKey(stop).name + ".";
}

// The second weapon opens with the rider's first boss, the second hat with the second, the second amulet with the
// third.
bool LoadoutOpen(const HeroDef& hero, int slot, int option) {
  // Option 0 is open in every slot.
  return option == 0 || DevMode || Wins(hero.id) >= slot + 1;
}

bool OnSecondTrail(std::string_view biomeKey) {
  return biomeKey == "mine" || biomeKey == "canyon" || biomeKey == "bayou" || biomeKey == "fort";
}
bool FirstTrailDone() {
  return BiomeCleared(BiomeByKey("city"));
}
bool SecondTrailDone() {
  return BiomeCleared(BiomeByKey("fort"));
}
bool SecondTrailOpen() {
  return DevMode || FirstTrailDone();
}
bool FinalKnown() {
  return DevMode || Stat("finalKnown") > 0;
}
int LastStage() {
  return FinalKnown() && !Route(Stages).empty() ? Stages : Stages - 1;
}

// Keys with the same prefix lie side by side, so the loop stops at the first other key. `also`
// adds a hero unless he is counted already: with won_doc and won_jim stored, "jim" gives 2 and
// "burt" gives 3.
int CountHeroWins(std::string_view also) {
  constexpr std::string_view won = "won_";
  int riders = 0;
  bool counted = false;
  for (auto it = Stats.lower_bound(won); it != Stats.end() && it->first.starts_with(won); ++it) {
    if (it->second <= 0) continue;
    ++riders;
    counted = counted || std::string_view(it->first).substr(won.size()) == also;
  }
  return riders + (!also.empty() && !counted ? 1 : 0);
}

int DeedValue(const DeedDef& deed, const RunState* run, const HeroDef* hero) {
  const std::string& stat = deed.stat;
  const bool live = run && !run->banked && !run->town;  // a walk through town is no ride
  // Comes before the lookup below, because this value is counted from the "won_" entries.
  if (stat == "heroWins") return CountHeroWins(live && run->victory && hero ? std::string_view(hero->id) : "");

  const int banked = Stat(stat);
  if (!live) return banked;
  if (stat == "kills") return banked + run->kills;
  if (stat == "rooms") return banked + run->roomsCleared;
  if (stat == "chests") return banked + run->chestsOpened;
  if (stat == "gold") return banked + run->goldEarned;
  if (stat == "bosses") return banked + run->bossKills;
  if (stat == "buys") return banked + run->shopBuys;
  if (stat == "shopItems") return banked + run->shopItems;
  if (stat == "secrets") return banked + run->secretsFound;
  if (stat == "runs") return banked + 1;
  // A maximum, not a sum: run->floor 4 counts as 5, and a stored 7 stays 7.
  if (stat == "floor") return std::max(banked, run->floor + 1);
  if (stat == "wins") return banked + (run->victory ? 1 : 0);
  if (stat == "hardWins") return banked + (run->victory && run->difficulty == 2 ? 1 : 0);
  return banked;
}

// Must add up the same things as DeedValue, or a deed's value would jump at the moment of banking.
void BankRun(RunState& run, const HeroDef* hero) {
  if (run.banked || run.tutorial) return;
  Stats["kills"] += run.kills;
  Stats["rooms"] += run.roomsCleared;
  Stats["chests"] += run.chestsOpened;
  Stats["gold"] += run.goldEarned;
  Stats["bosses"] += run.bossKills;
  Stats["buys"] += run.shopBuys;
  Stats["shopItems"] += run.shopItems;
  Stats["secrets"] += run.secretsFound;
  Stats["runs"] += 1;
  Stats["floor"] = std::max(Stat("floor"), run.floor + 1);
  if (run.victory) {
    Stats["wins"] += 1;
    if (run.difficulty == 2) Stats["hardWins"] += 1;
    // Set, not added to: CountHeroWins asks just whether it is above 0.
    if (hero) Stats["won_" + hero->id] = 1;
  }
  run.banked = true;
}

}  // namespace Dravo::Sim::Content
