#include "view/world/Crowd.h"

#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "view/world/Foe.h"

namespace Dravo::View {

namespace {

// Nobody is drawn nearer to another than this, from side to side and in depth. Nor further from his true place than
// MaxNudge, or shots would seem to miss him.
constexpr float MinWidth = 0.95f, MinDepth = 1.15f, MaxNudge = 0.5f;
constexpr float PushUp = 0.8f;                       // for each unit to the side: bodies are tall
constexpr float ReturnSpeed = 1.5f, NudgeSpeed = 3;  // a second
constexpr int Passes = 4;                            // of pushes in a frame: they go on through a crowd
constexpr float EdgeTime = 0.2f;                     // until an edge sets him off
constexpr float Shoulder = 0.3f;                     // stays out of walls
constexpr Vec2 Among{1.1f, 1.7f};                    // from the rider to somebody near him

}  // namespace

// Both give way; to the rider, who is always where he is seen, and to bosses the other does.
void Crowd::PushApart(Standing& one, Standing& other) {
  if (one.flies != other.flies || (!one.yields && !other.yields)) return;
  const Vec2 off = one.at + one.nudge - other.at - other.nudge;
  const float deep = std::abs(off.y) / MinDepth;
  if (deep >= 1 || std::abs(off.x) >= MinWidth) return;
  (off.y < 0 ? one : other).inFront = true;
  const float lacks = MinWidth * std::sqrt(1 - deep * deep) - std::abs(off.x);
  if (lacks <= 0) return;
  const Vec2 push{off.x < 0 ? -lacks : lacks, off.y < 0 ? -PushUp * lacks : PushUp * lacks};
  const float share = !one.yields ? 0 : !other.yields ? 1 : 0.5f;
  one.nudge = one.nudge + push * share;
  other.nudge = other.nudge - push * (1 - share);
}

// Also the whole length of an animal.
void Crowd::KeepOffWalls(Standing& one) const {
  const auto wall = [&](Vec2 feet) { return w->Solid(FloorInt(feet.x), FloorInt(feet.y)); };
  for (const float side : {-1.f, 1.f}) {
    const Vec2 flank = one.at + one.nudge + Vec2{side * one.halfWidth, 0},
               sole = one.at + one.nudge + Vec2{0, side * Shoulder};
    if (wall(flank)) one.nudge.x -= side < 0 ? flank.x - std::ceil(flank.x) : flank.x - std::floor(flank.x);
    if (wall(sole)) one.nudge.y -= side < 0 ? sole.y - std::ceil(sole.y) : sole.y - std::floor(sole.y);
  }
}

void Crowd::StandApart(float dt) {
  crowd.clear();
  crowd.push_back({.at = w->player.pos});
  for (const Enemy* e : w->enemies) {
    Foe* foe = Find<Foe>(e->id);
    if (!foe || !e->Touchable()) continue;
    const EnemyDef& def = *e->def;
    Standing& one = crowd.emplace_back(Standing{.at = e->pos, .flies = def.flying, .yields = !def.boss});
    if (def.boss && !def.animal) continue;
    one.foe = foe;
    one.nudge = foe->nudge * (1 - std::min(1.f, ReturnSpeed * dt));
    one.halfWidth = def.animal && foe->body.sprite ? Shape(foe->body).w / 2 : Shoulder;
  }
  for (int pass = 0; pass < Passes; pass++) {
    for (size_t i = 0; i < crowd.size(); i++) {
      for (size_t j = i + 1; j < crowd.size(); j++) PushApart(crowd[i], crowd[j]);
    }
    for (Standing& one : crowd) {
      if (!one.foe) continue;
      if (!one.flies) KeepOffWalls(one);
      one.nudge = Capped(one.nudge, MaxNudge);
    }
  }
  for (const Standing& one : crowd) {
    if (!one.foe) continue;
    Foe& foe = *one.foe;
    foe.crowded = MoveTowards(foe.crowded, one.inFront ? 1 : 0, dt / EdgeTime);
    foe.nudge = foe.nudge + Capped(one.nudge - foe.nudge, NudgeSpeed * dt);
  }
  const bool among = std::any_of(crowd.begin() + 1, crowd.end(), [&](const Standing& one) {
    const Vec2 off = one.at + one.nudge - w->player.pos;
    return std::abs(off.x) < Among.x && std::abs(off.y) < Among.y;
  });
  Fighter& rider = *Find<Fighter>(w->player.id);
  rider.crowded = MoveTowards(rider.crowded, among ? 1 : 0, dt / EdgeTime);
}

}  // namespace Dravo::View
