/*
 * Attack scripts for six bosses, from a rider's rope tricks to drilled gunfire, each a set of
 * marks and windows on the clock of its move. A script warns first where it telegraphs, fixes a
 * direction in e.aim or e.heading, then runs, strikes or shoots. Writing to the clock cuts a rush
 * short, and act records which stage has been reached. After a Strike the script leaves at once if
 * the blow has interrupted the boss. DeathRoll and BugleCharge share the local Spray for their
 * shots to both sides.
 */
#include "sim/content/Missile.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/world/Bullet.h"

// The rustler, the white bison, the bayou queen, the old alligator, the general, the sergeant-major.
namespace Dravo::Sim::Scripts {

namespace {

// Bullets to both sides of a body that rushes along its aim.
void Spray(F& f, Vec2 from, float speed, float life, Missile missile) {
  const Vec2 aim = f.e.aim;
  f.Shot(from, {-aim.y, aim.x}, speed, life, missile);
  f.Shot(from, {aim.y, -aim.x}, speed, life, missile);
}

}  // namespace

bool BrandingIron(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.45f, AimLine);
  if (f.clock < 0.4f) e.aim = f.toFeet;
  if (f.Between(0.45f, 0.8f)) {
    f.Rush(12);
    // Every spaces the fires by plain time, 0.08 seconds apart, so their number depends on how
    // long the rush really lasts.
    if (f.Every(0.08f)) f.DropFire(e.pos, 0.15f, /*marked=*/false);
  }
  if (f.At(0.82f)) {
    f.Strike(e.aim, 1.8f, 80);
    if (f.Interrupted()) return false;
  }
  return f.clock > 1.4f;
}

bool RideCircle(F& f) {
  if (f.First()) {
    // Fixes the centre at the target's place in this first tick; a target that walks away leaves
    // the circle behind.
    f.BeginCircle();
    f.Say("Yee-haw!");
  }
  if (f.clock < 2.2f) {
    f.Circle(125, 4, 9);
    if (f.Every(0.32f - 0.03f * float(f.phase))) {
      f.Shot(f.torso, f.toTorso, 9, 3);
      f.Bang(f.toTorso);
    }
  }
  return f.clock > 2.4f;
}

bool RopeSweep(F& f) {
  if (f.First()) {
    f.Say("*the rope starts to sing*");
    f.MarkGround(f.e.pos, 0.5f);
  }
  f.Telegraph(0.5f);
  if (f.Between(0.5f, 2)) {
    const Vec2 dir = Rot(f.toTorso, 330 * (f.clock - 0.5f));
    f.hands.Point(dir);
    for (int l = 1; l <= 5; ++l) {
      const Vec2 p = f.torso + dir * (0.62f * float(l));
      if (f.w.SolidAt(p)) break;
      // PlaceBullet and not Shot, so that each link lies exactly at its distance along the rope.
      f.PlaceBullet(p, Right, 0.01f, 0.045f, Missile::Bola);
    }
  }
  return f.clock > 2.2f;
}

bool DynamiteSteer(F& f) {
  if (f.First()) {
    f.StartTelegraph(0.4f);
    f.Say("Git along, little dogie!");
    const Vec2 q = f.e.pos + f.toFeet * 1.2f;
    if (!f.w.Blocked(q, 0.6f)) {
      f.SendBison(q, f.toFeet, 0.6f, 2.4f);
      Vec2 to = q + f.toFeet * 7;
      // The throw goes 7 past the bison's start along the same line; a landing place outside the
      // room is replaced by a random one inside.
      if (!f.room.Contains(to, 0.5f)) to = f.w.RandomFloorIn(f.room, 1);
      f.Dynamite(q, to, 1.1f, 0.8f, 1.8f);
    }
  }
  return f.clock > 1.6f;
}

bool HornToss(F& f) {
  if (f.Telegraph(0.45f)) {
    for (int l = 0; l < f.phase + 3; ++l) {
      // The first rock always aims at the feet, the rest at a random distance of 1.2 to 2.8 around
      // them.
      const Vec2 p = l == 0 ? f.quarryFeet : f.Around(f.quarryFeet, 1.2f, 2.8f);
      if (f.OpenFloor(p, 0.4f)) f.DropRock(p, 0.8f + 0.12f * float(l));
    }
  }
  return f.clock > 1.6f;
}

bool Thunder(F& f) {
  f.Telegraph(0.6f);
  for (int l = 0; l < 3; ++l) {
    if (!f.At(0.6f + 0.5f * float(l))) continue;
    f.Thud();
    // The three waves come at 0.6, 1.1 and 1.6, with sizes 3.5, 5.1 and 6.7.
    Shockwave(f.w, f.e.pos, 3.5f + 1.6f * float(l), 7, 0.55f);
  }
  return f.clock > 2.6f;
}

bool HerdCall(F& f) {
  if (f.At(0.2f)) {
    f.Say("*a bellow, and the herd answers*");
    const bool right = f.quarryFeet.x > f.room.center.x, up = f.quarryFeet.y > f.room.center.y;
    f.SendBisonFrom({right ? f.xMin + 1 : f.xMax - 1, f.quarryFeet.y}, right ? Right : Left);
    f.SendBisonFrom({f.quarryFeet.x, up ? f.yMin + 1 : f.yMax - 1}, up ? Up : Down);
  }
  return f.clock > 1.6f;
}

bool DustCircuit(F& f) {
  Enemy& e = f.e;
  if (f.clock < 2.6f) {
    const Vec2 corners[] = {{f.xMin + 1.5f, f.yMin + 1.5f},
                            {f.xMax - 1.5f, f.yMin + 1.5f},
                            {f.xMax - 1.5f, f.yMax - 1.5f},
                            {f.xMin + 1.5f, f.yMax - 1.5f}};
    // Counts corners without limit, and the remainder by 4 makes the round start over. He heads
    // for the first corner from wherever he stands.
    int& passed = f.act;
    const Vec2 goal = corners[passed % 4];
    if (f.StepTo(goal, 9.5f) || Dist(e.pos, goal) <= 0.4f) ++passed;
    if (f.Every(0.16f))
      F::Hold(f.PlaceBullet(e.pos + Vec2{0, 0.3f}, f.quarryFeet - e.pos, 2.6f, 3.5f, Missile::Pellet), 0.55f,
              /*reaim=*/true);
  }
  return f.clock > 2.8f;
}

bool Gumbo(F& f) {
  if (f.Telegraph(0.4f)) {
    f.Threw();
    for (int l = 0; l < f.phase + 1; ++l) {
      Vec2 p = f.quarryFeet;
      // Later pots land exactly 2.2 from the feet in a random direction, each 0.2 seconds after
      // the one before.
      if (l > 0) p += Rot(Right, f.w.rng.Range(0, 360)) * 2.2f;
      if (f.OpenFloor(p, 0.4f)) f.DropRing(p, 0.9f + 0.2f * float(l), 8);
    }
  }
  return f.clock > 1.7f;
}

bool LineWhip(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph(0.45f);
    e.heading = f.toTorso;
  }
  const auto lash = [&](float from, float side) {
    const float k = Clamp01((f.clock - from) / 0.4f);
    f.Shot(f.torso, Rot(e.heading, side * (150 * k - 75)), 9, 0.55f);
  };
  if (f.Burst(0.45f, 0.85f, 0.025f)) {
    lash(0.45f, 1);
  }
  // Every stands last, so the shot timer is touched only inside the window of this second lash.
  if (f.phase == 2 && f.Between(1, 1.4f) && f.Every(0.025f)) lash(1, -1);
  return f.clock > (f.phase == 2 ? 1.7f : 1.2f);
}

bool BaitBall(F& f) {
  if (f.At(0.3f)) {
    const Vec2 way = f.quarryTorso - f.torso;
    // The centre is the target itself if it is within 3, otherwise the point 3 along the way to
    // it.
    const Vec2 c = Length(way) <= 3 ? f.quarryTorso : f.torso + Normalized(way) * 3;
    for (int k = 0; k < 8; ++k) {
      const Vec2 d = Rot(Right, 45 * float(k));
      const Vec2 p = c + d * 1.2f;
      if (f.w.SolidAt(p)) continue;
      Bullet* bait = f.Shot(p, {-d.y, d.x}, 4, 4, Missile::Pellet);
      bait->tag = "bait";
      bait->flight.curve = 191;
    }
    f.Threw();
  }
  if (f.At(1.6f)) f.Recall("bait");
  return f.clock > 2;
}

bool MuddyWaves(F& f) {
  Enemy& e = f.e;
  if (f.First()) e.heading = f.quarryFeet.x > f.room.center.x ? Right : Left;
  f.Telegraph(0.5f);
  for (int i = 0; i < 3; ++i) {
    if (!f.At(0.5f + 0.75f * float(i))) continue;
    const float x = e.heading.x > 0 ? f.xMin + 0.5f : f.xMax - 0.5f;
    const float gap = f.w.rng.Range(f.yMin + 1.5f, f.yMax - 1.5f);
    for (float y = f.yMin + 0.4f; y <= f.yMax - 0.4f; y += 0.6f) {
      if (std::abs(y - gap) < 0.85f) continue;
      // Where the edge of the room is walled, the pellet starts at the first free place along the
      // wave's direction.
      const Vec2 p = Inward(f.w, {x, y}, e.heading);
      if (!f.w.SolidAt(p)) f.Shot(p, e.heading, 3.4f, 8, Missile::Pellet);
    }
  }
  return f.clock > 2.6f;
}

bool DeathRoll(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.5f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toFeet;
  if (f.Between(0.5f, 1.5f)) {
    const bool blocked = f.Rush(8);
    if (f.Every(0.1f)) Spray(f, e.pos + Vec2{0, 0.3f}, 5, 2.5f, Missile::Pellet);
    if (blocked) {
      f.clock = 1.5f;
      f.Thud();
    }
  }
  return f.clock > 1.8f;
}

bool Wake(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.Dive();
  if (f.act == F::Below) {
    const float weave = 60 * std::sin(5 * f.clock);
    // The goal lies 0.5 from the target's feet, at an angle that swings 60 degrees to either side,
    // so his trail of mines winds.
    f.Walk(f.quarryFeet + Rot(f.toFeet, weave) * 0.5f, 6.5f);
    if (f.Every(0.22f)) {
      Bullet* mine = f.PlaceBullet(e.pos + Vec2{0, 0.2f}, Up, 0.01f, 0.05f, Missile::Pellet);
      mine->flight.split = 4;
      F::Hold(mine, 0.9f);
      f.MarkGround(e.pos, 0.9f);
    }
    if (f.clock > 1.7f) {
      f.act = F::Above;
      e.hidden = false;
      f.Thud();
      f.Strike(f.toFeet, 2.3f, 120);
      if (f.Interrupted()) return false;
    }
  }
  return f.clock > 2.4f;
}

bool Jaws(F& f) {
  if (f.Telegraph(0.45f, AimLine) || f.At(0.95f)) {
    // The step is made all at once, before the bite. toFeet was measured at the start of the tick,
    // so lunge and bite share one direction.
    f.Step(f.toFeet * 1.5f);
    f.Strike(f.toFeet, 3.2f, 45);
    if (f.Interrupted()) return false;
  }
  return f.clock > 1.6f;
}

bool Grapeshot(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.6f, AimLine);
  if (f.clock < 0.5f) e.aim = f.toTorso;
  if (warned || (f.phase == 2 && f.At(1.3f))) {
    for (int i = 0; i < 16; ++i) {
      // Angle and speed are drawn in separate statements, which fixes the order of the random
      // numbers. Speeds from 4 to 9 pull the blast apart into a deep cloud.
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
    // The index less 1 gives -1, 0 and 1, so the troopers stand 1.6 apart in a row across his way,
    // 2.2 ahead of him.
    CallIn(f.w, f.e, "trooper", 3, [&](int i) { return f.e.pos + f.toFeet * 2.2f + f.perp * (float(i - 1) * 1.6f); });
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
    if (f.Every(0.09f)) Spray(f, f.torso, 3.2f, 3, {});
    // The blow falls only if he hits something or comes within 1.2 of the target; a charge that
    // runs its full time ends without one. Setting the clock to 1.4 closes the rush window, so the
    // blow cannot repeat.
    if (blocked || Dist(f.quarryFeet, e.pos) <= 1.2f) {
      f.clock = 1.4f;
      f.Strike(e.aim, 2, 90);
      if (f.Interrupted()) return false;
    }
  }
  return f.clock > 1.9f;
}

bool ChainShot(F& f) {
  f.Telegraph(0.5f, AimLine);
  for (int l = 0; l < (f.phase == 2 ? 3 : 2); ++l) {
    if (!f.At(0.5f + 0.55f * float(l))) continue;
    // Five shots side by side, 0.4 apart, all flying the same way, so the row stays 1.6 wide
    // between the centres of its two cannonballs.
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

bool Bayonet(F& f) {
  Enemy& e = f.e;
  for (int l = 0; l < 2; ++l) {
    const float start = 0.75f * float(l);
    // Begins and not At: the first thrust starts at 0, and At(0) is never true because the clock
    // before a tick is not below 0.
    if (f.Begins(start)) f.StartTelegraph(0.45f, AimLine);
    if (f.Between(start, start + 0.4f)) e.aim = f.toFeet;
    if (f.Between(start + 0.45f, start + 0.65f)) {
      f.EndTelegraph();
      f.Rush(12);
    }
    // The thrust comes just after the dash window closes at 0.65. With the second start at 0.75,
    // the whole pattern repeats from there.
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
  if (f.clock < 2.4f) f.Walk(f.quarryFeet, 2.2f);
  for (int l = 0; l < 4; ++l) {
    if (!f.At(0.3f + 0.55f * float(l))) continue;
    const bool left = l % 2 == 0;
    f.Say(left ? "LEFT!" : "RIGHT!");
    // The direction to the target turned by a quarter, to his left on even beats and to his right
    // on odd ones.
    const Vec2 side = Vec2{-f.toFeet.y, f.toFeet.x} * (left ? 1.f : -1.f);
    // The bullets start in a file along the line to the target, from 0.9 behind him to 0.9 ahead,
    // and fly off sideways as a broad front.
    for (int m = -2; m <= 2; ++m) f.Shot(f.torso + f.toFeet * (0.45f * float(m)), side, 6, 3);
  }
  return f.clock > 2.6f;
}

bool Suppress(F& f) {
  if (f.First()) f.StartTelegraph(0.5f, AimLine);
  // At clock 1.2 this is 3 % 3 = 0 and he fires; at 1.7 it is 5 % 3 = 2 and he pauses.
  const bool rests = int(3 * f.clock) % 3 == 2;  // in the last third of each second
  if (f.Between(0.5f, 2.4f) && f.Every(0.1f) && !rests) {
    f.EndTelegraph();
    // Aims where the target will be in 0.3 seconds if it keeps its velocity.
    const Vec2 dir = Normalized(f.quarryTorso + f.quarry.vel * 0.3f - f.torso);
    f.Shot(f.torso, dir, 10, 3);
    f.Bang(dir);
  }
  return f.clock > 2.6f;
}

bool LastBelt(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph(0.45f);
    e.heading = f.toTorso;
  }
  if (f.Burst(0.45f, 2.3f, 0.05f)) {
    // The stream starts where the target was in the first tick and turns about 536 degrees by 2.3,
    // one and a half rounds, without following the target.
    const Vec2 dir = Rot(e.heading, 290 * (f.clock - 0.45f));
    f.Shot(f.torso, dir, 3.5f, 4)->flight.accel = 4;
    f.Bang(dir);
  }
  return f.clock > 2.5f;
}

}  // namespace Dravo::Sim::Scripts
