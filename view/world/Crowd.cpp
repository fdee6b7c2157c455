#include "view/world/Crowd.h"

#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "view/world/Foe.h"

namespace Dravo::View {

namespace {

// Nobody is drawn nearer to another than this, from side to side and in depth; nor further from his place than
// `Furthest`, or shots would seem to miss him.
constexpr float Apart = 0.95f, Deep = 1.15f, Furthest = 0.5f;
constexpr float Upwards = 0.8f;                // of a push to the side: bodies are tall
constexpr float Returns = 1.5f, Quickest = 3;  // a second
constexpr int Rounds = 4;                      // of pushes in a frame: they go on through a crowd
constexpr float EdgeTime = 0.2f;               // until an edge sets him off
constexpr float Shoulder = 0.3f;               // stays out of walls
constexpr Vec2 Close{1.1f, 1.7f};              // from the rider to somebody he is among

}  // namespace

// Both give way; to the rider, who is always where he is seen, and to bosses the other does.
void Crowd::Part(Standing& one, Standing& other) {
  if (one.flies != other.flies || (!one.yields && !other.yields)) return;
  const Vec2 off = one.at + one.nudge - other.at - other.nudge;
  const float deep = std::abs(off.y) / Deep;
  if (deep >= 1 || std::abs(off.x) >= Apart) return;
  (off.y < 0 ? one : other).before = true;
  const float lacks = Apart * std::sqrt(1 - deep * deep) - std::abs(off.x);
  if (lacks <= 0) return;
  const Vec2 push{off.x < 0 ? -lacks : lacks, off.y < 0 ? -Upwards * lacks : Upwards * lacks};
  const float share = !one.yields ? 0 : !other.yields ? 1 : 0.5f;
  one.nudge = one.nudge + push * share;
  other.nudge = other.nudge - push * (1 - share);
}

// Also the whole length of an animal.
void Crowd::KeepOffWalls(Standing& one) const {
  const auto wall = [&](Vec2 feet) { return w->Solid(FloorInt(feet.x), FloorInt(feet.y)); };
  for (const float side : {-1.f, 1.f}) {
    const Vec2 flank = one.at + one.nudge + Vec2{side * one.half, 0},
               sole = one.at + one.nudge + Vec2{0, side * Shoulder};
    if (wall(flank)) one.nudge.x -= side < 0 ? flank.x - std::ceil(flank.x) : flank.x - std::floor(flank.x);
    if (wall(sole)) one.nudge.y -= side < 0 ? sole.y - std::ceil(sole.y) : sole.y - std::floor(sole.y);
  }
}

void Crowd::StandApart(float dt) {
  crowd.clear();
  crowd.push_back({.at = w->player.pos});
  for (const Enemy* e : w->enemies) {
    Foe* a = Find<Foe>(e->id);
    if (!a || !e->Touchable()) continue;
    const EnemyDef& def = *e->def;
    Standing& one = crowd.emplace_back(Standing{.at = e->pos, .flies = def.flying, .yields = !def.boss});
    if (def.boss && !def.animal) continue;
    one.foe = a;
    one.nudge = a->nudge * (1 - std::min(1.f, Returns * dt));
    one.half = def.animal && a->body.sprite ? Shape(a->body).w / 2 : Shoulder;
  }
  for (int pass = 0; pass < Rounds; pass++) {
    for (size_t i = 0; i < crowd.size(); i++) {
      for (size_t j = i + 1; j < crowd.size(); j++) Part(crowd[i], crowd[j]);
    }
    for (Standing& one : crowd) {
      if (!one.foe) continue;
      if (!one.flies) KeepOffWalls(one);
      one.nudge = Capped(one.nudge, Furthest);
    }
  }
  for (const Standing& one : crowd) {
    if (!one.foe) continue;
    Foe& a = *one.foe;
    a.crowded = MoveTowards(a.crowded, one.before ? 1 : 0, dt / EdgeTime);
    a.nudge = a.nudge + Capped(one.nudge - a.nudge, Quickest * dt);
  }
  const bool among = std::any_of(crowd.begin() + 1, crowd.end(), [&](const Standing& one) {
    const Vec2 off = one.at + one.nudge - w->player.pos;
    return std::abs(off.x) < Close.x && std::abs(off.y) < Close.y;
  });
  Fighter& rider = *Find<Fighter>(w->player.id);
  rider.crowded = MoveTowards(rider.crowded, among ? 1 : 0, dt / EdgeTime);
}

}  // namespace Dravo::View
