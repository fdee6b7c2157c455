#include <algorithm>

#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

// Two who stand closer than this, from side to side and in depth, are drawn apart: each by no more than `Furthest`, or
// shots would seem to miss him.
constexpr float Apart = 0.7f, Deep = 0.95f, Furthest = 0.5f;
constexpr float Pushes = 7, Returns = 1.5f, Quickest = 0.9f;  // a second
constexpr float Upwards = 0.75f;                              // of a push to the side
constexpr float EdgeTime = 0.2f;                              // until an edge sets him off
constexpr float Shoulder = 0.3f;                              // stays out of walls

constexpr float BarWide = 0.86f, BarHigh = 0.19f, Narrowest = 0.5f;  // the last: a share of its width
constexpr float BarLifts = 3, BarFades = 0.12f, BarNarrows = 4;

}  // namespace

// The rules let men stand so close that they would be one dark lump on the screen.
void WorldView::StandApart(float dt) {
  crowd.clear();
  for (const Enemy* e : w->enemies) {
    const auto it = actors.find(e->id);
    if (it != actors.end() && e->Touchable() && !e->def->boss) crowd.push_back({e, it->second.get()});
  }
  for (Standing& one : crowd) {
    for (const Standing& other : crowd) {
      if (&one == &other || one.who->def->flying != other.who->def->flying) continue;
      const Vec2 off = one.who->pos + one.actor->apart - other.who->pos - other.actor->apart;
      const Vec2 near{1 - std::abs(off.x) / Apart, 1 - std::abs(off.y) / Deep};
      if (near.x <= 0 || near.y <= 0) continue;
      const bool first = one.who->id < other.who->id;
      const bool left = std::abs(off.x) < 0.01f ? first : off.x < 0,
                 lower = std::abs(off.y) < 0.01f ? first : off.y < 0;
      one.before |= lower;
      // Rather aside than up: bodies are tall.
      const Vec2 push{Apart * near.x * std::min(1.f, 2 * near.y), Upwards * near.x * near.y};
      one.push = one.push + Vec2{left ? -push.x : push.x, lower ? -push.y : push.y};
    }
  }
  for (const Standing& one : crowd) {
    Vec2& apart = one.actor->apart;
    one.actor->before = MoveTowards(one.actor->before, one.before ? 1 : 0, dt / EdgeTime);
    const Vec2 wish = Capped(apart + (one.push * Pushes - apart * Returns) * dt, Furthest);
    const Vec2 next = apart + Capped(wish - apart, Quickest * dt), at = one.who->pos;
    const auto wall = [&](Vec2 feet) { return w->Solid(FloorInt(feet.x), FloorInt(feet.y)); };
    const auto beyond = [](float way) { return way + (way < 0 ? -Shoulder : Shoulder); };
    apart.x = wall(at + Vec2{beyond(next.x), 0}) ? MoveTowards(apart.x, 0, Quickest * dt) : next.x;
    apart.y = wall(at + Vec2{apart.x, beyond(next.y)}) ? MoveTowards(apart.y, 0, Quickest * dt) : next.y;
  }
}

// Side by side, bars are as narrow as lets each keep its own place; of bodies one behind another the further one's bar
// lies above the nearer one's. One that would lie on a face or on what the rider has at his feet is gone for that
// moment.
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
