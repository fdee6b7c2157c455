#include <algorithm>

#include "sim/content/Content.h"
#include "sim/progress/Progress.h"

namespace Dravo::Sim {
namespace {

bool Owns(const HeroDef& hero, std::string_view item) {
  return hero.utility == item || Has(hero.weapons, item) || Has(hero.relics, item) || Has(hero.weaponOpts, item) ||
         Has(hero.hatOpts, item) || Has(hero.amuletOpts, item);
}

}  // namespace

int Progress::Stat(std::string_view key) const {
  return CountOf(stats, key);
}
int Progress::KillsOf(std::string_view enemy) const {
  return CountOf(enemyKills, enemy);
}
int Progress::Wins(std::string_view hero) const {
  return CountOf(heroWins, hero);
}

bool Progress::IsBuilt(std::string_view building) const {
  return devMode || Has(built, building);
}

bool Progress::BiomeCleared(const BiomeDef& biome) const {
  return beaten.contains(biome.boss) || (!biome.boss2.empty() && beaten.contains(biome.boss2));
}
bool Progress::BiomeMastered(const BiomeDef& biome) const {
  return beaten.contains(biome.boss) && (biome.boss2.empty() || beaten.contains(biome.boss2));
}

bool Progress::Locked(std::string_view item) const {
  if (devMode) return false;
  if (LockedRidersOwn(item)) return true;
  if (const DeedDef* deed = Content::DeedFor(item)) return !deedsDone.contains(deed->id);
  for (const BiomeDef& biome : Content::Biomes) {
    if (biome.unlockWeapon == item) return !BiomeCleared(biome);
    if (biome.unlockBonus == item) return !BiomeMastered(biome);
  }
  return false;
}

// An item of several riders is open as soon as one of them is.
bool Progress::LockedRidersOwn(std::string_view item) const {
  bool owned = false;
  for (const HeroDef& hero : Content::Heroes) {
    if (!Owns(hero, item)) continue;
    if (!HeroLocked(hero)) return false;
    owned = true;
  }
  return owned;
}

bool Progress::HeroLocked(const HeroDef& hero, const RunState* run) const {
  if (hero.id == "poncho" || devMode) return false;
  if (hero.id == "tracker") {
    const bool winning = run && !run->banked && run->victory;
    return Stat("wins") + (winning ? 1 : 0) < 3;
  }
  const std::string_view stop = Content::HeroBiome(hero.id);
  return !stop.empty() && !BiomeCleared(Content::BiomeByKey(stop));
}

// The second weapon opens with the rider's first boss, the second hat with the second, the second amulet with the
// third.
bool Progress::LoadoutOpen(const HeroDef& hero, int slot, int option) const {
  return option == 0 || devMode || Wins(hero.id) >= slot + 1;
}

Loadout Progress::LoadoutOf(const HeroDef& hero) const {
  Loadout chosen{};
  const auto it = loadouts.find(hero.id);
  if (it == loadouts.end()) return chosen;
  for (int slot = 0; slot < int(chosen.size()); ++slot) {
    chosen[size_t(slot)] = it->second[size_t(slot)] > 0 && LoadoutOpen(hero, slot, 1) ? 1 : 0;
  }
  return chosen;
}

bool Progress::FirstTrailDone() const {
  return BiomeCleared(Content::BiomeByKey("city"));
}
bool Progress::SecondTrailDone() const {
  return BiomeCleared(Content::BiomeByKey("fort"));
}
bool Progress::SecondTrailOpen() const {
  return devMode || FirstTrailDone();
}
bool Progress::FinalKnown() const {
  return devMode || Stat("finalKnown") > 0;
}
int Progress::LastStage() const {
  return FinalKnown() && !Content::Route(Content::Stages).empty() ? Content::Stages : Content::Stages - 1;
}

int Progress::CountHeroWins(std::string_view also) const {
  constexpr std::string_view won = "won_";
  int riders = 0;
  bool counted = false;
  for (auto it = stats.lower_bound(won); it != stats.end() && it->first.starts_with(won); ++it) {
    if (it->second <= 0) continue;
    ++riders;
    counted = counted || std::string_view(it->first).substr(won.size()) == also;
  }
  return riders + (!also.empty() && !counted ? 1 : 0);
}

int Progress::DeedValue(const DeedDef& deed, const RunState* run, const HeroDef* hero) const {
  const std::string& stat = deed.stat;
  const bool live = run && !run->banked && !run->town;  // a walk through town is no ride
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
  if (stat == "floor") return std::max(banked, run->floor + 1);
  if (stat == "wins") return banked + (run->victory ? 1 : 0);
  if (stat == "hardWins") return banked + (run->victory && run->difficulty == 2 ? 1 : 0);
  return banked;
}

void Progress::BankRun(RunState& run, const HeroDef* hero) {
  if (run.banked || run.tutorial) return;
  stats["kills"] += run.kills;
  stats["rooms"] += run.roomsCleared;
  stats["chests"] += run.chestsOpened;
  stats["gold"] += run.goldEarned;
  stats["bosses"] += run.bossKills;
  stats["buys"] += run.shopBuys;
  stats["shopItems"] += run.shopItems;
  stats["secrets"] += run.secretsFound;
  stats["runs"] += 1;
  stats["floor"] = std::max(Stat("floor"), run.floor + 1);
  if (run.victory) {
    stats["wins"] += 1;
    if (run.difficulty == 2) stats["hardWins"] += 1;
    if (hero) stats["won_" + hero->id] = 1;
  }
  run.banked = true;
}

}  // namespace Dravo::Sim
