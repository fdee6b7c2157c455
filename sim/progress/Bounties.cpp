#include "sim/progress/Bounties.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/state/RunState.h"

namespace Dravo::Sim::Town {

namespace {

constexpr size_t Posters = 3, Remembered = 9;

}  // namespace

const BiomeDef* BiomeOfBoss(std::string_view boss) {
  if (boss.empty()) return nullptr;
  for (const BiomeDef& biome : Content::Biomes) {
    if (biome.boss == boss || biome.boss2 == boss) return &biome;
  }
  return nullptr;
}

int BountyOf(std::string_view boss) {
  const BiomeDef* biome = BiomeOfBoss(boss);
  return biome ? biome->stage + 1 : 1;
}

std::vector<std::string_view> AllBosses() {
  std::vector<std::string_view> bosses;
  for (const BiomeDef& biome : Content::Biomes) {
    if (biome.key == Content::FinalKey) continue;
    bosses.push_back(biome.boss);
    if (!biome.boss2.empty()) bosses.push_back(biome.boss2);
  }
  return bosses;
}

void RollOffers(Progress& p, Rng& rng) {
  Names& last = p.lastOffers;
  last.insert(last.end(), p.offers.begin(), p.offers.end());
  if (last.size() > Remembered) last.erase(last.begin(), last.end() - Remembered);
  p.offers.clear();
  const auto canHang = [&p](std::string_view boss) {
    const bool open = p.SecondTrailOpen() || !BiomeOfBoss(boss)->secondTrail;
    return open && boss != p.accepted && !Has(p.offers, boss);
  };
  std::vector<std::string_view> others = AllBosses();
  std::erase_if(others, [&](std::string_view boss) { return Has(last, boss) || !canHang(boss); });
  while (p.offers.size() < Posters && !others.empty()) {
    const int at = rng.RangeInt(0, int(others.size()));
    p.offers.emplace_back(others[size_t(at)]);
    others.erase(others.begin() + at);
  }
  // One trail has too few for that: those who were shown longest ago hang again.
  for (const std::string& boss : last) {
    if (p.offers.size() < Posters && canHang(boss)) p.offers.push_back(boss);
  }
}

std::string_view Carried(const Progress& p) {
  for (const std::string* boss : {&p.accepted, &p.stillOpen}) {
    if (!boss->empty() && !Has(p.offers, *boss)) return *boss;
  }
  return {};
}

std::vector<std::string_view> Board(const Progress& p) {
  std::vector<std::string_view> board(p.offers.begin(), p.offers.end());
  if (const std::string_view open = Carried(p); !open.empty()) board.insert(board.begin(), open);
  return board;
}

// A run that goes on from an old camp may still name a boss whose poster the player no longer has, because he was paid
// for it or took another one. Then there is nothing to settle.
void SettleBounty(Progress& p, const RunState& run) {
  p.stillOpen.clear();
  p.missedWarn = false;
  if (run.bounty.empty() || p.accepted != run.bounty) return;
  if (run.bountyDone) {
    p.accepted.clear();
    return;
  }
  p.stillOpen = run.bounty;
  p.missedWarn = true;
}

void LeavePapers(Progress& p) {
  p.pendingPapers = 0;
  p.pendingBoss.clear();
}

void RecordDeath(Progress& p, std::string_view cause) {
  if (!cause.empty()) ++p.deaths[std::string(cause)];
}

}  // namespace Dravo::Sim::Town
