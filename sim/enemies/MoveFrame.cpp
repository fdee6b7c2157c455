/*
 * Carries out the larger steps of boss moves: blows over an arc, calls for helpers, and a leap
 * that spans many ticks. They share the frame's enemy, target, clock and act. LeapUntil has to be
 * called again each tick, since it goes on from where the clock and act stand.
 */
#include "sim/enemies/MoveFrame.h"

#include "sim/enemies/BossDangers.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Terrain.h"

// The longer operations that scripts are written in.
namespace Dravo::Sim {

namespace {

// Whether the boss has come down in a wall, or in a thing that his landing will not break.
bool Wedged(World& w, const Enemy& e) {
  if (w.WallBlocked(e.pos, e.r)) return true;
  const std::vector<Prop*>& near = w.terrain->propGrid.Near(w.props, e.pos, World::PropShare * e.r);
  return std::any_of(near.begin(), near.end(), [](const Prop* p) { return p->blocksMove && !p->destructible; });
}

}  // namespace

bool MoveFrame::InArc(Vec2 feet, Vec2 dir, float reach, float halfAngle) const {
  const Vec2 way = feet - e.pos;
  // The reach is measured to the target's edge. A full circle skips the angle.
  return Length(way) <= reach + Target::r && (halfAngle >= 180 || AngleBetween(dir, way) <= halfAngle);
}

void MoveFrame::Strike(Vec2 dir, float reach, float halfAngle) {
  hands.Strike(dir);
  w.Emit(MaulEvent{e.pos + Vec2{0, 0.4f}, dir, reach, /*around=*/halfAngle >= 180});
  if (InArc(target.pos, dir, reach, halfAngle)) StrikeAt(w, e, target, 1, e.pos);
}

int MoveFrame::RoomForHelpers(int most) const {
  // Each living enemy in the room, except the boss, takes one place. The result may fall below
  // zero; the calling loops then spawn nobody.
  for (const Enemy* other : w.enemies) most -= other != &e && !other->dead && other->room == e.room;
  return most;
}

void MoveFrame::CallIn(std::string_view id, int n, const std::function<Vec2(int)>& where) const {
  n = std::min(n, RoomForHelpers(MostHelpers));
  for (int i = 0; i < n; ++i) {
    Vec2 p = where(i);
    if (w.Blocked(p, 0.45f)) p = RandomFloorIn(w, room, 1.5f);
    SpawnEnemy(w, Content::Enemy(id), p, e.room, 0.8f);
  }
}

int MoveFrame::CallAnywhere(std::string_view id, int n, int most, float rally) const {
  n = std::min(n, RoomForHelpers(most));
  for (int i = 0; i < n; ++i) {
    const Vec2 p = RandomFloorIn(w, room, 1.5f);
    SpawnEnemy(w, Content::Enemy(id), p, e.room, 0.8f)->rally = rally;
  }
  return n;
}

Vec2 MoveFrame::Inward(Vec2 from, Vec2 step) const {
  // Gives up after 14 steps, so the point may still lie in a wall.
  for (int i = 0; i < 14 && w.WallBlocked(from, 0.3f); ++i) from += step;
  return from;
}

bool MoveFrame::LeapUntil(float end) {
  enum { Leaps, Landed };
  if (First()) {
    e.move.from = e.pos;
    e.goal = targetFeet;
    MarkGround(e.goal, 1.1f);
  }
  Telegraph(0.55f);
  if (clock > 0.55f && act == Leaps) {
    // After 0.55 seconds of warning the flight takes another 0.55. Halfway, at 0.825, the boss is
    // 2.2 high.
    const float k = Clamp01((clock - 0.55f) / 0.55f);
    e.pos = Lerp(e.move.from, e.goal, k);
    e.air = 2.2f * std::sin(k * Pi);
    if (k >= 1) {
      act = Landed;
      e.air = 0;
      if (Wedged(w, e)) e.pos = w.ClosestFree(e.pos, e.r);
      SlamGround();
      Shockwave(w, e.pos, float(phase) + 5, 7);
      if (Dist(target.pos, e.pos) <= 1.6f) StrikeAt(w, e, target, 1, e.pos);
      // The blow may have cut the move short, so this is asked before anything more is done.
      if (Interrupted()) return false;
      BreakProps(e.pos, 1.2f);
    }
  }
  return act == Landed && clock > end;
}

}  // namespace Dravo::Sim
