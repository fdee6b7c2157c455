/*
 * Runs the attacks of two bosses as scripts that are called again and again with the frame of the
 * move. They compare its clock with fixed times to warn, aim, fire or strike, and return true once
 * it has passed their end. What must last from one call to the next, such as a locked direction,
 * is kept on the enemy and not in locals.
 */
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Spawning.h"

// The general and the sergeant-major.
namespace Dravo::Sim::Scripts {

bool Cannonade(F& f) {
  if (f.First()) {
    f.StartTelegraph();
    f.Shout(f.w.rng.Chance(0.5f) ? "BATTERY... FIRE!" : "GUNNERS! ON MY MARK!");
    // The first two shots cross at the target's feet: k = 0 flies along x at his y, k = 1 along y
    // at his x. Later ones take a random line. In phase 2 there are four, with delays of 1.15,
    // 1.43, 1.71 and 1.99 s, so the last is due before the move ends at 2.4.
    for (int k = 0; k < f.phase + 2; ++k) {
      const bool flip = f.w.rng.Chance(0.5f);
      const bool alongX = k % 2 == 0;
      const Vec2 dir = alongX ? (flip ? Right : Left) : (flip ? Up : Down);
      Vec2 p = f.targetFeet;
      if (alongX) {
        p.x = flip ? f.xMin + 1 : f.xMax - 1;
        if (k > 0) p.y = f.w.rng.Range(f.yMin + 1.5f, f.yMax - 1.5f);
      } else {
        p.y = flip ? f.yMin + 1 : f.yMax - 1;
        if (k > 1) p.x = f.w.rng.Range(f.xMin + 1.5f, f.xMax - 1.5f);
      }
      // A start inside a wall is moved inward one unit at a time, at most 14 times. If that finds
      // no free place, this shot is dropped.
      for (int step = 0; step < 14 && f.w.WallBlocked(p, 0.5f); ++step) p += dir;
      if (f.w.WallBlocked(p, 0.5f)) continue;
      const float delay = 1.15f + 0.28f * float(k);
      f.w.bossDangers->cannonShots.push_back({p, dir, delay});
      f.Lane(p, dir, delay);
      f.w.Emit(CannonFireEvent{p, dir, delay});
    }
  }
  return f.clock > 2.4f;
}

bool Grapeshot(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.6f, AimLine);
  // The aim freezes 0.1 s before the first blast. The second blast of phase 2 uses the same frozen
  // aim, so it covers the same quarter circle.
  if (f.clock < 0.5f) e.aim = f.toTorso;
  if (warned || (f.phase == 2 && f.At(1.3f))) {
    for (int i = 0; i < 16; ++i) {
      const float angle = f.w.rng.Range(-45, 45);
      const float speed = f.w.rng.Range(4, 9);
      f.Shot(f.torso + e.aim * 0.5f, Rot(e.aim, angle), speed, 3, Missile::Pellet);
    }
    f.Bang(e.aim);
  }
  return f.clock > (f.phase == 2 ? 1.9f : 1.3f);
}

bool FiringLine(F& f) {
  if (f.At(0.3f)) {
    f.Shout("FORM A LINE!");
    f.CallIn("trooper", 3, [&](int i) { return f.e.pos + f.toFeet * 2.2f + f.perp * (float(i - 1) * 1.6f); });
  }
  return f.clock > 1.2f;
}

bool BugleCharge(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.Say("*a bugle sounds the charge*");
  f.Telegraph(0.6f, AimLine);
  if (f.clock < 0.5f) e.aim = f.toFeet;
  if (f.Between(0.6f, 1.4f)) {
    const bool blocked = f.Rush(12.5f);
    if (f.Every(0.09f)) f.Spray(f.torso, 3.2f, 3, {});
    if (blocked || Dist(f.targetFeet, e.pos) <= 1.2f) {
      // Moving the clock to the end of the rush stops the run and starts the recovery: if he
      // arrives at 0.9 s, the move ends 0.5 s later, not 1 s.
      f.clock = 1.4f;
      f.Strike(e.aim, 2, 90);
      if (f.Interrupted()) return false;
    }
  }
  return f.clock > 1.9f;
}

bool Cross(F& f) {
  if (f.First()) f.StartTelegraph();
  if (f.Burst(0.6f, 3.4f, 0.11f)) {
    const int arms = f.phase == 2 ? 6 : 4;
    for (int j = 0; j < arms; ++j) {
      // The pattern turns 34 degrees a second, about 95 over the whole burst. Four arms stand 90
      // degrees apart, so none of the gaps between them stays open throughout.
      f.Shot(f.torso, Rot(Right, float(j) * 360 / float(arms) + (f.clock - 0.6f) * 34), 7.5f, 4);
    }
    f.Bang(Right);
  }
  return f.clock > 3.6f;
}

bool ChainShot(F& f) {
  f.Telegraph(0.5f, AimLine);
  for (int l = 0; l < (f.phase == 2 ? 3 : 2); ++l) {
    if (!f.At(0.5f + 0.55f * float(l))) continue;
    // The five fly parallel, so the row keeps its width: balls at -0.8 and 0.8, pellets between
    // them like the chain.
    for (int m = -2; m <= 2; ++m) {
      const bool ball = std::abs(m) == 2;
      Bullet* b = f.Shot(f.torso + f.perp * (0.4f * float(m)), f.toTorso, 5.5f, 4,
                         ball ? Missile::CannonBall : Missile::Pellet);
      if (ball) b->r = 0.3f;
    }
    f.Bang(f.toTorso);
  }
  return f.clock > (f.phase == 2 ? 2.2f : 1.7f);
}

bool Mortar(F& f) {
  if (f.Telegraph(0.5f)) {
    for (int j = 0; j < 2 * f.phase + 3; ++j) {
      // The first shell leads the target by 0.6 s of his movement; the others scatter around him.
      Vec2 to = j == 0 ? f.targetFeet + f.target.vel * 0.6f : f.Around(f.targetFeet, 1.5f, 4.5f);
      if (!f.room.Contains(to, 0.5f)) to = RandomFloorIn(f.w, f.room, 1);
      Bomb* shell = f.Lob(BombKind::Shell, f.torso, to, 1.1f + 0.22f * float(j));
      shell->radius = 1.5f;
      shell->dmg = 0;
    }
    f.Bang(Up);
  }
  return f.clock > 2.f;
}

bool Bayonet(F& f) {
  Enemy& e = f.e;
  for (int l = 0; l < 2; ++l) {
    const float start = 0.75f * float(l);
    if (f.Begins(start)) f.StartTelegraph(AimLine);
    if (f.Between(start, start + 0.4f)) e.aim = f.toFeet;
    // Both thrusts follow the same plan, 0.75 s apart. The aim locks at 0.4 and 1.15 s, the rushes
    // start at 0.45 and 1.2, and the blows fall at 0.66 and 1.41.
    if (f.Between(start + 0.45f, start + 0.65f)) {
      f.EndTelegraph();
      f.Rush(12);
    }
    if (f.At(start + 0.66f)) {
      f.Strike(e.aim, 2.4f, 30);
      if (f.Interrupted()) return false;
    }
  }
  return f.clock > 1.8f;
}

bool Grenades(F& f) {
  if (f.Telegraph(0.4f)) {
    for (int j = 0; j < 3; ++j) {
      Bullet* grenade =
          f.Shot(f.torso, Rot(f.toTorso, 25 * float(j - 1)), 7, 1.5f + 0.2f * float(j), Missile::Dynamite);
      grenade->flight.bounce = 2;
      grenade->flight.split = 8;
      grenade->r = 0.2f;
    }
    f.Threw();
  }
  return f.clock > 2.2f;
}

bool Drill(F& f) {
  if (f.clock < 2.4f) f.Walk(f.targetFeet, 2.2f);
  for (int l = 0; l < 4; ++l) {
    if (!f.At(0.3f + 0.55f * float(l))) continue;
    const bool left = l % 2 == 0;
    f.Say(left ? "LEFT!" : "RIGHT!");
    const Vec2 side = Vec2{-f.toFeet.y, f.toFeet.x} * (left ? 1.f : -1.f);
    // The row lies along the line to the target and flies off sideways, so it sweeps the ground
    // beside him.
    for (int m = -2; m <= 2; ++m) f.Shot(f.torso + f.toFeet * (0.45f * float(m)), side, 6, 3);
  }
  return f.clock > 2.6f;
}

bool Suppress(F& f) {
  if (f.First()) f.StartTelegraph(AimLine);
  const bool rests = int(3 * f.clock) % 3 == 2;  // in the last third of each second
  // With the rests, shots fall between 0.5 and 0.67, 1.0 and 1.67, and 2.0 and 2.4 s.
  if (f.Between(0.5f, 2.4f) && f.Every(0.1f) && !rests) {
    f.EndTelegraph();
    const Vec2 dir = Normalized(f.targetTorso + f.target.vel * 0.3f - f.torso);
    f.Shot(f.torso, dir, 10, 3);
    f.Bang(dir);
  }
  return f.clock > 2.6f;
}

bool LastBelt(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph();
    e.heading = f.toTorso;
  }
  if (f.Burst(0.45f, 2.3f, 0.05f)) {
    // Turns at 290 degrees a second from the direction locked on the first tick, about one and a
    // half turns in 1.85 s.
    const Vec2 dir = Rot(e.heading, 290 * (f.clock - 0.45f));
    f.Shot(f.torso, dir, 3.5f, 4)->flight.accel = 4;
    f.Bang(dir);
  }
  return f.clock > 2.5f;
}

}  // namespace Dravo::Sim::Scripts
