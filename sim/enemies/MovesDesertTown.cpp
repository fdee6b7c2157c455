/*
 * Times boss attacks against the clock of the frame F: a call acts on the moments that have come
 * and returns true once the end time has passed. Aimed moves let e.aim or e.heading follow the
 * target during the warning and then freeze it, which gives him a moment to step aside, while
 * others aim anew for each volley. Shots that belong to a pattern get their angle from the loop
 * index or the clock. TutorRush differs: it moves the clock itself to change from running to
 * resting.
 */
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Spawning.h"

// The bandit, the prophet, the marshal, the dentist, and the road agent of the tutorial.
namespace Dravo::Sim::Scripts {

bool Fan(F& f) {
  if (f.Telegraph(0.45f) || f.At(1.f) || f.At(1.55f) || (f.phase >= 1 && f.At(2.1f))) {
    f.Volley(f.toTorso, 2 * f.phase + 7, 70, 7.5f);
  }
  return f.clock > (f.phase >= 1 ? 2.75f : 2.2f);
}

bool Akimbo(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.StartTelegraph(AimLine);
  if (f.clock < 0.4f) e.heading = f.toTorso;
  if (f.Burst(0.45f, 2.2f, 0.085f)) {
    // Closes from 48 degrees on both sides to 6 degrees past the middle at 2.2. The two streams
    // cross on the locked heading at about 2.0, so standing still there is safe only until then.
    const float angle = 48 - 54 * Clamp01((f.clock - 0.45f) / 1.75f);
    f.Shot(f.torso, Rot(e.heading, angle), 9, 4);
    f.Shot(f.torso, Rot(e.heading, -angle), 9, 4);
    f.Bang(e.heading);
  }
  return f.clock > 2.4f;
}

bool BanditRoll(F& f) {
  Enemy& e = f.e;
  const int rolls = f.phase == 2 ? 2 : 1;
  for (int i = 0; i < rolls; ++i) {
    const float start = 0.8f * float(i);
    if (f.Begins(start)) {
      f.StartTelegraph();
      const float side = f.w.rng.Chance(0.5f) ? 1.f : -1.f;  // drawn anew: both rolls may go the same way
      e.heading = Rot(f.perp, i == 0 ? 0 : 180) * side;
    }
    if (f.Between(start + 0.35f, start + 0.75f)) f.Dash(e.heading, 8.5f);
    // Both volleys fall within the dash from 0.35 to 0.75, so he fires while rolling, and each is
    // aimed from where he is by then.
    if (f.At(start + 0.45f) || f.At(start + 0.7f)) {
      f.EndTelegraph();
      f.Volley(f.toTorso, 3, 26, 9);
    }
  }
  return f.clock > 0.8f * float(rolls) + 0.4f;
}

bool BanditSting(F& f) {
  if (f.Telegraph(0.5f) || (f.phase == 2 && f.At(1.1f))) {
    // The bullets leave wide on both sides and bend back toward the line of aim.
    for (const float side : {-1.f, 1.f}) {
      for (const float angle : {62.f, 68.f, 74.f, 80.f}) {
        f.Shot(f.torso, Rot(f.toTorso, side * angle), 7, 3.6f)->flight.curve = -side * 58;
      }
    }
    f.Bang(f.toTorso);
  }
  return f.clock > (f.phase == 2 ? 1.8f : 1.3f);
}

bool BanditBundle(F& f) {
  Enemy& e = f.e;
  if (f.First()) e.goal = f.targetFeet;
  if (f.Telegraph(0.4f)) {
    f.Dynamite(f.torso, e.goal, 0.8f, 0.55f, 1.8f);
  }
  // The first bundle is due at 0.4 + 0.8 + 0.55 = 1.75, so the four smaller ones fly out of its
  // blast just afterwards, from the same locked spot.
  if (f.At(1.8f)) {
    for (const float base : {45.f, 135.f, 225.f, 315.f}) {
      const float angle = base + f.w.rng.Range(-15, 15);
      const Vec2 q = e.goal + Rot(Right, angle) * 2.4f;
      if (f.room.Contains(q, 0.5f)) f.Dynamite(e.goal, q, 0.45f, 0.55f, 1.3f);
    }
  }
  return f.clock > 3;
}

bool BanditPinwheel(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph();
    e.heading = f.toTorso;
  }
  if (f.Burst(0.45f, 2.45f, 0.1f)) {
    const float s = f.clock - 0.45f;
    for (const float k : {0.f, 180.f}) {
      f.Shot(f.torso, Rot(e.heading, 170 * s + k), 6.2f, 4);
      // This pair of arms turns the other way, at 95 degrees a second against 170, and its bullets
      // are slower, so the gaps between the arms keep shifting.
      f.Shot(f.torso, Rot(e.heading, 90 - 95 * s + k), 4.6f, 4);
    }
    f.Bang(Rot(e.heading, 170 * s));
  }
  return f.clock > 2.7f;
}

bool Slam(F& f) {
  constexpr float secondStart = 1.6f;
  // Starts the ring and its warning together. The stamp below follows ShockWarning later, so a
  // change to either start time has to be made in both places.
  const auto raise = [&] {
    f.StartTelegraph();
    Shockwave(f.w, f.e.pos, float(f.phase) + 6.5f, 6.5f);
  };
  if (f.First()) raise();
  if (f.phase >= 1 && f.At(secondStart)) raise();
  // The move's clock runs faster in later phases: then he stamps a little before the ring breaks out.
  if (f.At(ShockWarning) || (f.phase >= 1 && f.At(secondStart + ShockWarning))) {
    f.EndTelegraph();
    f.SlamGround();
  }
  return f.clock > (f.phase >= 1 ? 3.4f : 1.8f);
}

bool FireLine(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.55f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toTorso;
  if (warned) {
    for (const float angle : {-26.f, 0.f, 26.f}) {
      if (f.phase == 0 && angle != 0) continue;
      const Vec2 dir = Rot(e.aim, angle);
      for (int i = 1; i <= 11; ++i) {
        const Vec2 p = e.pos + dir * (0.95f * float(i));
        if (f.w.SolidAt(p)) break;
        // The delay grows by 0.06 for each 0.95 of distance, so the fire runs outward; the
        // eleventh patch comes after 0.66.
        f.DropFire(p, 0.06f * float(i), /*marked=*/false);
      }
    }
    f.Threw(e.aim);
  }
  return f.clock > 1.6f;
}

bool Ring(F& f) {
  if (f.At(0.2f) || f.At(0.75f) || f.At(1.3f)) {
    // Counts the rings in act, which turns them by 9, 18 and 27 degrees. With the 18 bullets of
    // phase 0, 20 degrees apart, the second ring flies almost through the middle of the first
    // one's gaps.
    const int ring = ++f.act;
    f.Ring(4 * f.phase + 18, 6.5f, 9 * float(ring));
    f.Bang(Right);
  }
  return f.clock > 1.7f;
}

bool Locusts(F& f) {
  if (f.First()) f.Say("And the locusts came.");
  if (f.Telegraph(0.5f)) {
    const int n = 10 + 2 * f.phase;
    for (int i = 0; i < n; ++i) {
      const float angle = 160 * float(i) / float(n - 1) - 80;
      f.Shot(f.torso, Rot(f.toTorso, angle), 4.2f, 4.6f, Missile::Pellet)->flight.seeksPlayerT = 1.3f;
    }
    f.Bang(f.toTorso);
  }
  return f.clock > 1.7f;
}

bool PillarFire(F& f) {
  if (f.First()) {
    f.StartTelegraph();
    const auto drop = [&](Vec2 offset) {
      if (f.OpenFloor(f.targetFeet + offset, 0.4f)) f.DropFire(f.targetFeet + offset, 1);
    };
    drop({});
    for (const float d : {1.f, 2.f}) {
      for (const Vec2 way : {Right, Left, Up, Down}) drop(way * d);
    }
    if (f.phase == 2) {
      for (const float d : {0.8f, 1.6f}) {
        // The ways have length 1.41, so these spots lie about 1.13 and 2.26 out, between the arms
        // of the cross.
        for (const Vec2 way : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{-1, -1}}) drop(way * d);
      }
    }
  }
  return f.clock > 1.6f;
}

bool Parting(F& f) {
  if (f.First()) f.Say("The waters part for the righteous.");
  if (f.Telegraph(0.6f) || (f.phase == 2 && f.At(1.9f))) {
    // Without a random offset the gap opens right over the target, unless he stands within 1.5 of
    // a side wall; then he has to step inward.
    const float gap = Clamp(f.targetFeet.x, f.xMin + 1.5f, f.xMax - 1.5f);
    for (float x = f.xMin + 0.4f; x <= f.xMax - 0.4f; x += 0.62f) {
      if (std::abs(x - gap) < 1.25f) continue;
      const Vec2 top = f.Inward({x, f.yMax - 0.5f}, Down);
      const Vec2 bottom = f.Inward({x, f.yMin + 0.5f}, Up);
      if (!f.w.SolidAt(top)) f.Shot(top, Down, 3.6f, 7);
      if (!f.w.SolidAt(bottom)) f.Shot(bottom, Up, 3.6f, 7);
    }
    f.Bang(Up);
  }
  return f.clock > (f.phase == 2 ? 3.2f : 2.2f);
}

bool Quick(F& f) {
  Enemy& e = f.e;
  for (int k = 0; k < 3; ++k) {
    const float start = 0.9f * float(k);
    if (f.Begins(start)) f.StartTelegraph(AimLine);
    // The aim follows for half a second and then rests for 0.2 before the shot.
    if (f.Between(start, start + 0.5f)) e.aim = f.toTorso;
    if (!f.At(start + 0.7f)) continue;
    f.EndTelegraph();
    f.Shot(f.torso + e.aim * 0.4f, e.aim, 16, 3);
    if (f.phase >= 1) {
      f.Shot(f.torso, Rot(e.aim, 12), 13, 3);
      f.Shot(f.torso, Rot(e.aim, -12), 13, 3);
    }
    f.Bang(e.aim);
  }
  return f.clock > 2.8f;
}

bool Deadeye(F& f) {
  Enemy& e = f.e;
  f.Telegraph(1.05f, AimLine);
  if (f.clock < 0.9f) e.aim = Normalized(f.targetTorso + f.target.vel * 0.12f - f.torso);
  for (int j = 0; j < 6; ++j) {
    if (!f.At(1.05f + 0.09f * float(j))) continue;
    // Spreads the six shots evenly around the aim: from -3 to 3 degrees in phase 0 and from -8 to
    // 8 in phase 2. None goes exactly down the middle.
    f.Shot(f.torso + e.aim * 0.4f, Rot(e.aim, (float(f.phase) + 1.2f) * (float(j) - 2.5f)), 17, 3);
    f.Bang(e.aim);
  }
  return f.clock > 2.1f;
}

bool CallLawmen(F& f) {
  if (f.At(0.3f)) {
    f.Shout(KitOf(Brain::BossMarshal)->taunts[0]);  // his taunt again
    f.CallIn("shotgunner", 2, [&](int i) {
      const std::vector<Int2>& doors = f.room.doors;
      if (doors.empty()) return RandomFloorIn(f.w, f.room, 1.5f);
      const Int2 door = doors[size_t(i) % doors.size()];
      const Vec2 at = MiddleOf(door);
      const Vec2 inward = f.room.center - at;
      // 2.56 is 1.6 squared: with a door this close to the centre, a full step inward would
      // overshoot it. The check also keeps a zero vector away from Normalized.
      return LengthSq(inward) <= 2.56f ? f.room.center : at + Normalized(inward) * 1.6f;
    });
  }
  return f.clock > 1.1f;
}

bool Warrant(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.StartTelegraph(AimLine);
  if (f.clock < 1.25f) {
    e.goal = f.targetFeet;
    e.move.left -= f.dt;
    if (e.move.left <= 0) {
      e.move.left = 0.3f;
      f.MarkGround(f.targetFeet, 0.35f);
    }
  }
  // The goal no longer moves from here on. The mark's 0.45 seconds run out at 1.7, when the first
  // shot leaves.
  if (f.At(1.25f)) f.MarkGround(e.goal, 0.45f);
  for (int i = 0; i < 3; ++i) {
    if (!f.At(1.7f + 0.12f * float(i))) continue;
    f.EndTelegraph();
    const Vec2 d = Normalized(e.goal + Vec2{0, 0.5f} - f.torso);
    f.Shot(f.torso + d * 0.4f, Rot(d, 3 * float(i) - 3), 17, 3);
    f.Bang(d);
  }
  return f.clock > 2.3f;
}

bool FanHammer(F& f) {
  Enemy& e = f.e;
  if (f.First()) e.heading = f.toTorso;
  f.Telegraph(0.45f, AimLine);
  for (int i = 0; i < (f.phase == 2 ? 12 : 6); ++i) {
    if (!f.At(0.45f + 0.1f * float(i))) continue;
    // Shots 0 to 5 sweep from -40 to 40 degrees, and 6 to 11 run back from 40 to -40, so the far
    // end is hit twice in a row.
    const int thereAndBack = i < 6 ? i : 11 - i;
    const Vec2 d = Rot(e.heading, 16 * float(thereAndBack) - 40);
    f.Shot(f.torso + d * 0.4f, d, 11.5f, 3);
    f.Bang(d);
  }
  return f.clock > (f.phase == 2 ? 1.8f : 1.2f);
}

bool TrickShot(F& f) {
  f.Telegraph(0.5f, AimLine);
  for (int i = 0; i < 3; ++i) {
    if (!f.At(0.5f + 0.4f * float(i))) continue;
    for (const float angle : {-38.f, 0.f, 38.f}) f.Shot(f.torso, Rot(f.toTorso, angle), 9.5f, 4.5f)->flight.bounce = 2;
    f.Bang(f.toTorso);
  }
  return f.clock > 1.9f;
}

bool Knives(F& f) {
  f.Telegraph(0.35f);
  for (int k = 0; k < f.phase + 3; ++k) {
    if (!f.At(0.35f + 0.24f * float(k))) continue;
    const Vec2 hand = f.torso + f.toTorso * 0.35f;
    for (int i = -2; i <= 2; ++i) {
      // The knives are 11 degrees apart, so turning the odd throws by 5.5 sends them through the
      // gaps of the even ones.
      f.Shot(hand, Rot(f.toTorso, 11 * float(i) + (k % 2 ? 5.5f : 0)), 10.5f, 4, Missile::Knife);
    }
    f.Threw();
  }
  return f.clock > 1.5f + 0.24f * float(f.phase);
}

bool Spiral(F& f) {
  if (f.Between(0.3f, 2.8f) && f.Every(0.075f)) {
    const int n = f.phase + 2;
    for (int j = 0; j < n; ++j) {
      f.Shot(f.torso, Rot(Right, float(j) * 360 / float(n) + f.clock * 150), 6, 5, Missile::Card);
    }
    f.Bang(Right);
  }
  return f.clock > 3.f;
}

bool DealCards(F& f) {
  if (f.At(0.3f)) {
    for (int i = 0; i < 5; ++i) {
      const Vec2 p = f.torso + Rot(f.toTorso, 30 * float(i) - 60) * 1.5f;
      // A card whose place is solid is dropped, but the others keep their own waits, from 0.55 to
      // 1.43.
      if (!f.w.SolidAt(p))
        F::Hold(f.PlaceBullet(p, f.toTorso, 12, 4, Missile::Card), 0.55f + 0.22f * float(i), /*reaim=*/true);
    }
  }
  return f.clock > 1.9f;
}

bool LaughingGas(F& f) {
  if (f.Telegraph(0.45f)) {
    for (int i = 0; i < f.phase + 4; ++i) {
      const float angle = f.w.rng.Range(-55, 55);
      const float speed = f.w.rng.Range(4.5f, 7);
      Bullet* cloud = f.Shot(f.torso, Rot(f.toTorso, angle), speed, 5.5f, Missile::Pellet);
      // Uses up the starting speed after 1.4 seconds at 4.5 and 2.2 seconds at 7, well within the
      // 5.5 seconds the clouds live, so they end up at different distances.
      cloud->flight.accel = -3.2f;
      cloud->r = 0.3f;
    }
    f.Threw();
  }
  return f.clock > 1.4f;
}

bool PullTooth(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.5f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toFeet;
  if (f.Between(0.5f, 0.8f)) {
    f.Rush(13);
  }
  if (f.At(0.85f)) {
    f.Strike(e.aim, 1.9f, 180);
    if (f.Interrupted()) return false;
    for (int k = 0; k < 8; ++k) f.Shot(f.torso, Rot(Right, 22 + 45 * float(k)), 5.5f, 3, Missile::Pellet);
  }
  return f.clock > 1.6f;
}

bool AllIn(F& f) {
  if (f.At(0.35f)) {
    for (int i = 0; i < 12; ++i) {
      const Vec2 p = f.torso + Rot(Right, 30 * float(i)) * 2.2f;
      if (!f.w.SolidAt(p))
        F::Hold(f.PlaceBullet(p, Right, 8.5f, 4, Missile::Gold), 0.75f + 0.06f * float(i), /*reaim=*/true);
    }
  }
  return f.clock > 2.1f;
}

bool TutorShots(F& f) {
  f.Telegraph(0.6f, AimLine);
  const int n = f.phase + 3;
  for (int i = 0; i < n; ++i) {
    if (!f.At(0.6f + 0.45f * float(i))) continue;
    f.Volley(f.toTorso, 1, 0, 7 + float(f.phase));
  }
  // The last shot falls at 0.45 * n + 0.15, so 0.95 seconds of rest follow it in any phase.
  return f.clock > 0.45f * float(n) + 1.1f;
}

bool TutorRush(F& f) {
  enum { Runs, Dazed, Rests };
  constexpr float dazeFrom = 10, restFrom = 20;  // on the clock, which jumps there
  Enemy& e = f.e;
  f.Telegraph(0.8f, AimLine);
  // Returning here keeps the aim and the rush below from running once he is dazed or resting.
  if (f.act == Dazed) return f.clock > dazeFrom + 1.5f;
  if (f.act == Rests) return f.clock > restFrom + 0.5f;
  if (f.clock < 0.55f) e.aim = f.ToFeetNow();
  if (f.clock >= 0.8f) {
    if (f.Rush(9.5f + float(f.phase))) {
      f.SlamGround();
      f.Say("*sees stars*", 0xFFFFE080);
      f.act = Dazed;
      // Jumping to 10 starts the daze at a known time, whenever he hit something: the move then
      // ends after 11.5. A run that hits nothing jumps to 20 instead and rests for only half a
      // second.
      f.clock = dazeFrom;
    } else if (f.clock > 2.1f) {
      f.act = Rests;
      f.clock = restFrom;
    }
  }
  return false;
}

}  // namespace Dravo::Sim::Scripts
