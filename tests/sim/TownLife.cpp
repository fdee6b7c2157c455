#include "sim/town/TownLife.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "sim/progress/Growth.h"
#include "sim/town/Town.h"
#include "tests/sim/TestFloor.h"

namespace Dravo::Sim {
namespace {

Progress Grown() {
  Progress p;
  p.stats["runs"] = 1;
  Town::GrandfatherAll(p);
  p.sheriffMet = p.arrived = true;
  return p;
}

bool OnFoot(const Npc& n) {
  return !n.sprite.empty() && n.kind != Interact::None && n.kind != Interact::Door;
}

TEST(TownLife, Probe) {
  Progress p = Grown();
  World w(World::Start{.seed = 1, .progress = &p, .town = true});
  printf("props %zu npcs %zu chores %zu errands %zu\n", w.props.size(), w.npcs.size(), w.town->chores.size(), w.town->errands.size());
  std::map<std::string, int> art;
  for (const Prop* q : w.props) if (q->art.starts_with("lit_") || q->art.starts_with("jk_")) ++art[std::string(q->art)];
  int n = 0;
  for (auto& [a, c] : art) printf("%s %d, ", a.c_str(), c), n += c;
  printf("\nlitter %d\n", n);
  std::map<const Npc*, Vec2> last;
  std::map<const Npc*, int> still, worst, moved, inProp;
  std::map<const Npc*, std::string> what;
  const size_t people0 = w.npcs.size();
  size_t lo = people0, hi = people0;
  for (int i = 0; i < 60 * 3600; ++i) {
    w.Tick({});
    w.events.clear();
    lo = std::min(lo, w.npcs.size()), hi = std::max(hi, w.npcs.size());
    for (const Npc* m : w.npcs) {
      if (DistSq(m->pos, last[m]) < 1e-8f) worst[m] = std::max(worst[m], ++still[m]); else still[m] = 0, ++moved[m];
      last[m] = m->pos;
      if (i % 6 == 0 && OnFoot(*m) && m->speed > 0) {
        for (const Prop* q : w.props) {
          if (!q->blocksMove) continue;
          if (std::abs(m->pos.x - q->pos.x) < q->half.x && std::abs(m->pos.y - q->pos.y) < q->half.y) {
            ++inProp[m];
            what[m] += (what[m].size() < 200 && what[m].find(std::string(q->art)) == std::string::npos) ? std::string(q->art) + "@" + std::to_string(int(q->pos.x)) + "," + std::to_string(int(q->pos.y)) + " " : "";
          }
        }
      }
    }
  }
  printf("npcs %zu..%zu\n", lo, hi);
  for (const Npc* m : w.npcs) {
    if (moved[m] == 0) continue;
    printf("%-20s %-18s %-8s moved %5.0f s, longest rest %5.1f s  inProp %d %s\n", m->sprite.c_str(), m->name.c_str(), m->chore.c_str(), moved[m] / 60.f, worst[m] / 60.f, inProp[m], what[m].c_str());
  }
}

}  // namespace
}  // namespace Dravo::Sim
