#include <algorithm>

#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Tally.h"
#include "sim/progress/Progress.h"
#include "sim/state/RunState.h"

namespace Dravo::Sim {
namespace {

// The name under which a tally is stored, and what a run adds to it.
struct TallyRow {
  Tally tally;
  std::string_view name;
  int (*of)(const RunState&) = nullptr;
};
constexpr TallyRow Tallies[] = {
    {Tally::Kills, "kills", [](const RunState& run) { return run.kills; }},
    {Tally::Rooms, "rooms", [](const RunState& run) { return run.roomsCleared; }},
    {Tally::Chests, "chests", [](const RunState& run) { return run.chestsOpened; }},
    {Tally::Gold, "gold", [](const RunState& run) { return run.goldEarned; }},
    {Tally::Bosses, "bosses", [](const RunState& run) { return run.bossKills; }},
    {Tally::Buys, "buys", [](const RunState& run) { return run.shopBuys; }},
    {Tally::ShopItems, "shopItems", [](const RunState& run) { return run.shopItems; }},
    {Tally::Secrets, "secrets", [](const RunState& run) { return run.secretsFound; }},
    {Tally::Runs, "runs", [](const RunState&) { return 1; }},
    {Tally::Floor, "floor", [](const RunState& run) { return run.floor + 1; }},
    {Tally::Wins, "wins", [](const RunState& run) { return int(run.victory); }},
    {Tally::HardWins, "hardWins", [](const RunState& run) { return int(run.victory && run.difficulty == 2); }},
    {Tally::HeroWins, "heroWins"},  // each hero has an entry of his own: "won_" and his id
    {Tally::SecondTold, "secondTold"},
    {Tally::FinalKnown, "finalKnown"},
};
static_assert(InOrder(Tallies, &TallyRow::tally));

int With(const TallyRow& row, int banked, const RunState& run) {
  if (!row.of) return banked;
  return row.tally == Tally::Floor ? std::max(banked, row.of(run)) : banked + row.of(run);
}

}  // namespace

int Progress::Stat(Tally tally) const {
  return CountOf(stats, Tallies[int(tally)].name);
}
void Progress::Note(Tally tally) {
  stats[std::string(Tallies[int(tally)].name)] = 1;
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

// An item of several heroes is open as soon as one of them is.
bool Progress::LockedRidersOwn(std::string_view item) const {
  bool owned = false;
  for (const HeroDef& hero : Content::Heroes) {
    if (!hero.Owns(item)) continue;
    if (!HeroLocked(hero)) return false;
    owned = true;
  }
  return owned;
}

bool Progress::HeroLocked(const HeroDef& hero, const RunState* run) const {
  if (devMode) return false;
  if (hero.wins > 0) {
    const bool winning = run && !run->banked && run->victory;
    return Stat(Tally::Wins) + (winning ? 1 : 0) < hero.wins;
  }
  return !hero.stop.empty() && !BiomeCleared(Content::BiomeByKey(hero.stop));
}

// The second weapon opens with the hero's first boss, the second hat with the second, the second amulet with the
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
  return BiomeCleared(Content::Stop(Biome::City));
}
bool Progress::SecondTrailDone() const {
  return BiomeCleared(Content::Stop(Biome::Fort));
}
bool Progress::SecondTrailOpen() const {
  return devMode || FirstTrailDone();
}
bool Progress::FinalKnown() const {
  return devMode || Stat(Tally::FinalKnown) > 0;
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
  const bool live = run && !run->banked && !run->town;  // a walk through town does not count
  if (deed.stat == Tally::HeroWins)
    return CountHeroWins(live && run->victory && hero ? std::string_view(hero->id) : "");
  const int banked = Stat(deed.stat);
  return live ? With(Tallies[int(deed.stat)], banked, *run) : banked;
}

void Progress::BankRun(RunState& run, const HeroDef* hero) {
  if (run.banked || run.tutorial) return;
  for (const TallyRow& row : Tallies) {
    if (row.of) stats[std::string(row.name)] = With(row, Stat(row.tally), run);
  }
  if (run.victory && hero) stats["won_" + hero->id] = 1;
  run.banked = true;
}

}  // namespace Dravo::Sim
