#include "sim/progress/Marks.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/Tally.h"
#include "sim/state/Enemy.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"

namespace Dravo::Sim {

namespace {

std::string KeyOf(const EnemyDef& def) {
  return (def.boss ? "boss:" : "enemy:") + def.id;
}

}  // namespace

bool HasSeen(const Progress& p, std::string_view key) {
  return p.devMode || p.seen.contains(key);
}

void MarkFresh(Progress& p, std::string_view key) {
  if (!p.devMode) p.fresh.emplace(key);
}

bool SeeWorld(Progress& p, const WorldState& w) {
  if (p.devMode || w.run.town || w.run.cheated) return false;
  const size_t before = p.seen.size();
  if (!w.run.tutorial) p.seen.insert("biome:" + w.run.biomeKey);
  for (const Enemy* e : w.enemies) {
    if (e->Touchable() && e->room == w.curRoom) p.seen.insert(KeyOf(*e->def));
  }
  return p.seen.size() > before;
}

void SeenBefore(Progress& p) {
  for (const EnemyDef& def : Content::Enemies) {
    if (p.KillsOf(def.id) > 0 || p.deaths.contains(def.id) || p.beaten.contains(def.id)) p.seen.insert(KeyOf(def));
  }
  for (const BiomeDef& biome : Content::Biomes) {
    const auto met = std::count_if(biome.enemies.begin(), biome.enemies.end(),
                                   [&](const std::string& id) { return p.seen.contains("enemy:" + id); });
    const bool seen = p.BiomeCleared(biome) || p.seen.contains("boss:" + biome.boss) ||
                      (!biome.boss2.empty() && p.seen.contains("boss:" + biome.boss2)) ||
                      2 * size_t(met) > biome.enemies.size() || (biome.stage == 0 && p.Stat(Tally::Runs) > 0);
    if (seen) p.seen.insert("biome:" + biome.key);
  }
}

}  // namespace Dravo::Sim
