#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

// Nobody is drawn nearer to another than this, from side to side and in depth; nor further from his place than
// `Furthest`, or shots would seem to miss him.
constexpr float Apart = 0.78f, Deep = 0.95f, Furthest = 0.5f;
constexpr float Upwards = 0.8f;                // of a push to the side: bodies are tall
constexpr float Returns = 1.5f, Quickest = 3;  // a second
constexpr int Rounds = 4;                      // of pushes in a frame: they go on through a crowd
constexpr float EdgeTime = 0.2f;               // until an edge sets him off
constexpr float Shoulder = 0.3f;               // stays out of walls

constexpr float BarWide = 0.86f, BarHigh = 0.19f, Narrowest = 0.5f;  // the last: a share of its width
constexpr float Thin = 0.6f;                                         // a share of its height
constexpr float BarLifts = 3, BarFades = 0.12f, BarNarrows = 4;

}  // namespace

// Both give way; to the rider, who is always where he is seen, and to bosses the other does.
void WorldView::Part(Standing& one, Standing& other) {
  if (one.flies != other.flies || (!one.yields && !other.yields)) return;
  const Vec2 off = one.at + one.apart - other.at - other.apart;
  const float deep = std::abs(off.y) / Deep;
  if (deep >= 1 || std::abs(off.x) >= Apart) return;
  (off.y < 0 ? one : other).before = true;
  const float lacks = Apart * std::sqrt(1 - deep * deep) - std::abs(off.x);
  if (lacks <= 0) return;
  const Vec2 push{off.x < 0 ? -lacks : lacks, off.y < 0 ? -Upwards * lacks : Upwards * lacks};
  const float share = !one.yields ? 0 : !other.yields ? 1 : 0.5f;
  one.apart = one.apart + push * share;
  other.apart = other.apart - push * (1 - share);
}

// Also the whole length of an animal.
void WorldView::KeepOffWalls(Standing& one) const {
  const auto wall = [&](Vec2 feet) { return w->Solid(FloorInt(feet.x), FloorInt(feet.y)); };
  for (const float side : {-1.f, 1.f}) {
    const Vec2 flank = one.at + one.apart + Vec2{side * one.half, 0},
               sole = one.at + one.apart + Vec2{0, side * Shoulder};
    if (wall(flank)) one.apart.x -= side < 0 ? flank.x - std::ceil(flank.x) : flank.x - std::floor(flank.x);
    if (wall(sole)) one.apart.y -= side < 0 ? sole.y - std::ceil(sole.y) : sole.y - std::floor(sole.y);
  }
}

// The rules let men stand so close that they would be one dark lump on the screen.
void WorldView::StandApart(float dt) {
  crowd.clear();
  crowd.push_back({.at = w->player.pos});
  for (const Enemy* e : w->enemies) {
    const auto it = actors.find(e->id);
    if (it == actors.end() || !e->Touchable()) continue;
    Actor& a = *it->second;
    const EnemyDef& def = *e->def;
    Standing& one = crowd.emplace_back(Standing{.at = e->pos, .flies = def.flying, .yields = !def.boss});
    if (def.boss && !def.animal) continue;
    one.actor = &a;
    one.apart = a.apart * (1 - std::min(1.f, Returns * dt));
    one.half = def.animal && a.body.sprite ? Shape(a.body).w / 2 : Shoulder;
  }
  for (int pass = 0; pass < Rounds; pass++) {
    for (size_t i = 0; i < crowd.size(); i++) {
      for (size_t j = i + 1; j < crowd.size(); j++) Part(crowd[i], crowd[j]);
    }
    for (Standing& one : crowd) {
      if (!one.actor) continue;
      if (!one.flies) KeepOffWalls(one);
      one.apart = Capped(one.apart, Furthest);
    }
  }
  for (const Standing& one : crowd) {
    if (!one.actor) continue;
    Actor& a = *one.actor;
    a.before = MoveTowards(a.before, one.before ? 1 : 0, dt / EdgeTime);
    a.apart = a.apart + Capped(one.apart - a.apart, Quickest * dt);
  }
}

// Side by side, bars are as narrow as lets each keep its own place; of bodies one behind another the further one's bar
// lies above the nearer one's, and whoever was hurt last has the thickest. One that would lie on a face or on what the
// rider has at his feet is gone for that moment.
void WorldView::SpaceBars(float dt) {
  std::vector<std::pair<const Actor*, Engine::Rect>> faces;
  const auto face = [&](const Actor& a) {
    const float size = std::abs(a.body.scale.y);
    if (a.body.on) faces.push_back({&a, {a.at.x - 0.2f * size, Top(a) - 0.75f * size, 0.4f * size, 0.7f * size}});
  };
  for (const Actor* a : barred) face(*a);
  if (const auto boss = w->boss ? actors.find(w->boss->id) : actors.end(); boss != actors.end()) face(*boss->second);
  const Vec2 rider = w->player.pos;
  faces.push_back({nullptr, {rider.x - 0.25f, rider.y + 0.1f, 0.5f, 1.2f}});  // all of him counts
  const auto last = actors.find(hurtLast);
  const Actor* struck = last == actors.end() ? nullptr : last->second.get();
  std::sort(barred.begin(), barred.end(), [](auto* a, auto* b) { return a->bar.pos.y < b->bar.pos.y; });
  for (size_t i = 0; i < barred.size(); i++) {
    Actor& a = *barred[i];
    const Vec2 own = a.bar.pos;
    float share = 1;
    for (const Actor* other : barred) {
      const float off = std::abs(other->at.x - own.x);
      const bool beside = off >= Narrowest * BarWide && std::abs(Top(*other) - Top(a)) < 2 * BarHigh;
      if (other != &a && beside) share = std::min(share, off / BarWide);
    }
    a.barShare = MoveTowards(a.barShare, share, BarNarrows * dt);
    a.bar.scale.x *= a.barShare, a.barFill.scale.x *= a.barShare;
    a.barFill.pos.x = own.x + (a.barFill.pos.x - own.x) * a.barShare;
    const bool crowded = share < 1 || a.barLift > 0;
    a.barThick = MoveTowards(a.barThick, crowded && &a != struck ? Thin : 1, BarNarrows * dt);
    a.bar.scale.y *= a.barThick, a.barFill.scale.y *= a.barThick;
    float y = own.y;
    for (size_t j = 0; j < i; j++) {
      const Vec2 other = barred[j]->bar.pos;
      const float wide = BarWide * (a.barShare + barred[j]->barShare) / 2;
      if (std::abs(other.x - own.x) < wide - 0.02f && std::abs(other.y - y) < BarHigh) y = other.y + BarHigh;
    }
    a.barLift = MoveTowards(a.barLift, y - own.y, BarLifts * dt);
    a.bar.pos.y += a.barLift, a.barFill.pos.y += a.barLift;
    const float wide = BarWide * a.barShare;
    const Engine::Rect box{own.x - wide / 2, a.bar.pos.y - BarHigh / 2, wide, BarHigh};
    const bool covers =
        (underRider && underRider->Touches(box)) ||
        std::any_of(faces.begin(), faces.end(), [&](auto& f) { return f.first != &a && f.second.Touches(box); });
    a.barSeen = MoveTowards(a.barSeen, covers ? 0 : 1, dt / BarFades);
    a.bar.color.a *= a.barSeen, a.barFill.color.a *= a.barSeen;
  }
  barred.clear();
}

}  // namespace Dravo::View
