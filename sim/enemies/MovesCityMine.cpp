/*
 * Runs boss attacks as functions that are called again and again with a frame F and return true
 * once its clock passes the move's end time. The functions hold no variables between calls: a
 * locked aim, heading or goal is stored in the enemy, and a stage in f.act. The clock decides when
 * something is thrown, dropped or called in, and in many moves f.phase adds shots or a second
 * round. Where f.Interrupted() is asked after a blow, a yes leaves the move at once with false.
 */
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Events.h"

// The railroad baron, the police chief, the mine boss, the powder widow.
namespace Dravo::Sim::Scripts {

namespace {

// A line of slow bullets that sweeps the room from the boss's side, with a gap near his target. An upright line
// moves sideways, a level one up or down.
void SweepWall(F& f) {
  const Vec2 way = f.targetFeet - f.e.pos;
  // The longer axis of the distance picks the line: with the target at (6, 2) from the boss, the
  // line is upright, starts near xMin and travels right.
  const bool upright = std::abs(way.x) > std::abs(way.y);
  const float lo = (upright ? f.yMin : f.xMin) + 0.4f, hi = (upright ? f.yMax : f.xMax) - 0.4f;
  // The gap's centre may lie up to 3 away from the target, so he may have to move. Clamping it 1.5
  // from the ends keeps the 1.25 left free on either side within the line; this needs a room at
  // least 3.8 across.
  const float gap = Clamp((upright ? f.targetFeet.y : f.targetFeet.x) + f.w.rng.Range(-3, 3), lo + 1.5f, hi - 1.5f);
  const float sign = (upright ? way.x : way.y) >= 0 ? 1.f : -1.f;
  const float start = sign > 0 ? (upright ? f.xMin : f.yMin) + 0.5f : (upright ? f.xMax : f.yMax) - 0.5f;
  const Vec2 across = upright ? Vec2{sign, 0} : Vec2{0, sign};
  for (float a = lo; a <= hi; a += 0.62f) {
    if (std::abs(a - gap) < 1.25f) continue;
    Vec2 p = upright ? Vec2{start, a} : Vec2{a, start};
    // across has length 1, so a bullet that would start in something solid is moved up to 12 units
    // along its path. If it is still stuck there, it is left out.
    for (int step = 0; step < 12 && f.w.SolidAt(p); ++step) p += across;
    if (!f.w.SolidAt(p)) f.Shot(p, across, 4.6f, 7);
  }
}

}  // namespace

bool HiredGuns(F& f) {
  if (f.At(0.3f)) {
    f.Shout("Gentlemen, earn your wages.");
    f.CallIn("pinkerton", 2, [&](int i) {
      const bool low = f.w.rng.Float() < 0.5f;
      return Vec2{i == 0 ? f.xMin + 1.5f : f.xMax - 1.5f, low ? f.yMin + 1.5f : f.yMax - 1.5f};
    });
  }
  return f.clock > 1.1f;
}

bool GatlingSweep(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.StartTelegraph(AimLine);
  if (f.clock < 0.6f) e.heading = f.toTorso;
  if (f.Burst(0.8f, 3.4f, 0.06f)) {
    // The sine starts at 0, so the first shots go straight along the locked heading. The stream
    // peaks at 50 degrees after about 0.7 seconds, and the 2.6 seconds of fire cover 5.7 of the
    // 6.3 radians of a full swing.
    const float angle = 50 * std::sin((f.clock - 0.8f) * 2.2f);
    f.Shot(f.torso, Rot(e.heading, angle), 8.5f, 5);
    if (f.phase == 2) f.Shot(f.torso, Rot(e.heading, -angle), 8.5f, 5);
    f.Bang(Rot(e.heading, angle));
  }
  return f.clock > 3.6f;
}

bool GoldRain(F& f) {
  if (f.First()) f.Say("Have some money, friend!");
  if (f.Telegraph(0.4f) || (f.phase == 2 && f.At(1.7f))) {
    const float gap = Clamp(f.targetFeet.x + f.w.rng.Range(-1.5f, 1.5f), f.xMin + 1.5f, f.xMax - 1.5f);
    for (float x = f.xMin + 0.5f; x <= f.xMax - 0.5f; x += 1.05f) {
      if (std::abs(x - gap) < 1.2f) continue;
      const Vec2 p = f.Inward({x, f.yMax - 0.5f}, Down);
      if (f.w.SolidAt(p)) continue;
      Bullet* coin = f.PlaceBullet(p, Down, 5, 6, Missile::Gold);
      F::Hold(coin, f.w.rng.Range(0.2f, 0.7f));
    }
  }
  return f.clock > (f.phase == 2 ? 3.f : 2.f);
}

bool Express(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph();
    // The shots start at the wall farther from the target, which gives him the longer warning.
    // Place and heading are fixed on this first call, so the lane shown is the lane fired on.
    const bool fromLeft = f.targetFeet.x > f.room.center.x;
    e.heading = fromLeft ? Right : Left;
    e.goal =
        f.Inward({fromLeft ? f.xMin + 0.6f : f.xMax - 0.6f, Clamp(f.targetFeet.y, f.yMin + 1, f.yMax - 1)}, e.heading);
    f.Lane(e.goal, e.heading, 1.3f);
    f.Say("*a train whistle*");
  }
  // Nine balls 0.07 seconds apart at speed 12 follow each other at 0.84, just over their width of
  // 0.8, so they pass like one train.
  for (int l = 0; l < 9; ++l) {
    if (f.At(1.3f + 0.07f * float(l))) f.Shot(e.goal, e.heading, 12, 3, Missile::CannonBall)->r = 0.4f;
  }
  return f.clock > 2.4f;
}

bool RailSpikes(F& f) {
  if (f.Telegraph(0.35f)) {
    for (int l = 0; l < 3; ++l) {
      const Vec2 p = l == 0 ? f.targetFeet : f.Around(f.targetFeet, 1.8f, 3);
      if (!f.OpenFloor(p, 0.5f)) continue;
      Bullet* spike = f.PlaceBullet(p, Up, 0.01f, 0.1f, Missile::Spike);
      spike->flight.split = 8;
      F::Hold(spike, 1 + 0.25f * float(l));
      // Reads the wait from the spike, so it has to come after F::Hold.
      f.MarkGround(p, spike->flight.wait);
    }
  }
  return f.clock > 2.1f;
}

bool MarketCrash(F& f) {
  if (f.At(0.4f)) {
    for (int k = 0; k < 16; ++k) {
      Bullet* coin = f.Shot(f.torso, Rot(Right, 22.5f * float(k)), 8.5f, 5, Missile::Gold);
      coin->tag = "crash";
      // Slowing by 10 a second uses up the speed of 8.5 after 0.85 seconds, about 3.6 units out,
      // so the coins have spent it before the recall 1 second after the shots.
      coin->flight.accel = -10;
    }
    f.Bang(Right);
  }
  if (f.At(1.4f)) f.Recall("crash");
  return f.clock > 2;
}

bool Truncheon(F& f) {
  f.Telegraph(0.4f);
  for (int l = 0; l < 3; ++l) {
    if (!f.At(0.4f + 0.4f * float(l))) continue;
    f.Step(f.toFeet * 0.9f);
    f.Strike(f.toFeet, 2, 70);
    if (f.Interrupted()) return false;
  }
  return f.clock > 1.7f;
}

bool Wall(F& f) {
  if (f.First()) f.StartTelegraph();
  if (f.At(0.7f) || (f.phase == 2 && f.At(1.7f))) {
    SweepWall(f);
    f.Bang(f.toTorso);
  }
  return f.clock > (f.phase == 2 ? 2.6f : 1.6f);
}

bool Rally(F& f) {
  if (f.At(0.3f)) {
    f.Shout("*a long blast on the whistle*");
    // Runs before the coppers are called, so those who arrive now are not rallied by it.
    for (Enemy* other : f.w.enemies) {
      if (other == &f.e || other->dead || other->room != f.e.room) continue;
      other->rally = 5;
      other->alert = 0;
    }
    f.CallAnywhere("copper", 2, F::MostHelpers, 6);
  }
  return f.clock > 1.1f;
}

bool Dragnet(F& f) {
  if (f.First()) {
    f.StartTelegraph();
    // Leaves out two neighbouring places and the one opposite the first: with gap 15 these are 15,
    // 0 and 7 of the 16.
    const int gap = f.w.rng.RangeInt(0, 16);
    for (int l = 0; l < 16; ++l) {
      if (l == gap || l == (gap + 1) % 16 || l == (gap + 8) % 16) continue;
      const Vec2 p = f.targetFeet + Rot(Right, 22.5f * float(l)) * 5;
      if (!f.w.SolidAt(p)) F::Hold(f.PlaceBullet(p, f.targetFeet - p, 3.2f, 2.2f), 0.6f);
    }
  }
  return f.clock > 2.2f;
}

bool RiotVolley(F& f) {
  f.Telegraph(0.4f, AimLine);
  for (int l = 0; l < 3; ++l) {
    if (!f.At(0.4f + 0.35f * float(l))) continue;
    f.Volley(Rot(f.toTorso, l == 1 ? 6 : 0), 5, 50, 8);  // the second volley fills the gaps of the others
  }
  return f.clock > 1.6f;
}

bool WarningShots(F& f) {
  if (f.First()) {
    f.Bang(Up);
    f.Say("Warning shots!");
    for (int l = 0; l < 5; ++l) {
      Vec2 p = f.targetFeet;
      if (l > 0) {
        const float angle = 72 * float(l) + f.w.rng.Range(-15, 15);
        const float distance = f.w.rng.Range(1.6f, 2.8f);
        p += Rot(Right, angle) * distance;
      }
      if (f.OpenFloor(p, 0.4f)) f.DropRing(p, 0.9f + 0.12f * float(l), 4);
    }
  }
  return f.clock > 1.9f;
}

bool PickThrow(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.55f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toTorso;
  if (warned) {
    const int picks = f.phase == 0 ? 1 : 2;
    for (int i = 0; i < picks; ++i) {
      const float angle = picks == 1 ? 0 : i == 0 ? -16.f : 16.f;
      Bullet* pick = f.Shot(f.torso + e.aim * 0.5f, Rot(e.aim, angle), 9.5f, 2.6f, Missile::Pickaxe);
      pick->flight.course = Course::Returns;
      pick->flight.backAt = 1.82f;  // 0.78 seconds after the throw
      pick->r = 0.34f;
    }
    f.Threw(e.aim);
  }
  return f.clock > 2.3f;
}

bool OreCart(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.6f, AimLine);
  if (f.clock < 0.5f) e.aim = f.toTorso;
  // The second cart of phase 2 takes the old aim, which has not followed the target since 0.5.
  if (warned || (f.phase == 2 && f.At(1.2f))) {
    Bullet* cart = f.Shot(f.torso + e.aim * 0.6f, e.aim, 8.5f, 5, Missile::Rock);
    cart->flight.bounce = 3;
    cart->r = 0.48f;
    f.Threw(e.aim);
  }
  return f.clock > (f.phase == 2 ? 1.9f : 1.4f);
}

bool CaveIn(F& f) {
  if (f.Telegraph(0.45f)) {
    f.SlamGround();
    for (int j = 0; j < 2 * f.phase + 5; ++j) {
      // The second rock leads the target by 0.8 seconds of his present speed. A spot outside the
      // room is traded for a random one, so none of the rocks is lost.
      Vec2 p = j == 0 ? f.targetFeet : j == 1 ? f.targetFeet + f.target.vel * 0.8f : f.Around(f.targetFeet, 1.5f, 4.5f);
      if (!f.room.Contains(p, 0.5f)) p = RandomFloorIn(f.w, f.room, 1);
      f.DropRock(p, 0.8f + 0.17f * float(j));
    }
  }
  return f.clock > 1.7f;
}

bool LanternSmash(F& f) {
  Enemy& e = f.e;
  if (f.First()) e.goal = f.targetFeet;
  if (f.Telegraph(0.4f)) {
    f.Lob(BombKind::Bottle, f.torso, e.goal, 0.7f);
    for (int k = 0; k < 6; ++k) {
      const Vec2 p = e.goal + Rot(Right, 60 * float(k)) * 1.7f;
      if (f.OpenFloor(p, 0.4f)) f.DropFire(p, 1.3f);
    }
  }
  return f.clock > 1.8f;
}

bool Tunnel(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.Dive();
  if (f.act == F::Below) {
    f.Walk(f.targetFeet, 7);
    // The walk ends once the act changes, so the mark stays over the place where he comes up half
    // a second later.
    if (f.clock > 1.1f) {
      f.act = F::Surfacing;
      f.MarkGround(e.pos, 0.5f);
    }
  }
  if (f.act == F::Surfacing && f.clock > 1.6f) {
    f.act = F::Above;
    e.hidden = false;
    f.SlamGround();
    f.Strike(f.toFeet, 1.8f, 180);
    if (f.Interrupted()) return false;
    for (int k = 0; k < 10; ++k) f.Shot(f.torso, Rot(Right, 18 + 36 * float(k)), 6.5f, 3, Missile::Rock);
  }
  return f.clock > 2.4f;
}

bool StrikeVein(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.5f, AimLine);
  if (f.clock < 0.4f) e.aim = f.toFeet;
  if (warned) {
    f.SlamGround();
    for (const float angle : {-30.f, 0.f, 30.f}) {
      const Vec2 dir = Rot(e.aim, angle);
      for (int m = 1; m <= 9; ++m) {
        const Vec2 p = e.pos + dir * (0.9f * float(m));
        // Something solid ends this arm alone; the other two go on. The delays grow by 0.07 for
        // each 0.9 of distance, so the rocks run outward.
        if (f.w.SolidAt(p)) break;
        f.DropRock(p, 0.15f + 0.07f * float(m));
      }
    }
  }
  return f.clock > 1.7f;
}

bool Rain(F& f) {
  if (f.Telegraph(0.4f)) {
    for (int j = 0; j < 2 * f.phase + 4; ++j) {
      const Vec2 to = j == 0 ? f.targetFeet : f.Around(f.targetFeet, 1.2f, 3);
      f.Dynamite(f.torso, to, 0.8f + 0.08f * float(j), 0.7f, 1.5f);
    }
  }
  return f.clock > 1.7f;
}

bool PowderKeg(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.45f, AimLine);
  if (f.clock < 0.4f) e.aim = f.toTorso;
  if (warned) {
    Bullet* keg = f.Shot(f.torso, e.aim, 5.2f, 2.3f, Missile::Dynamite);
    keg->impact.explode = true;
    keg->r = 0.36f;
    keg->flight.split = 10;
    f.Threw(e.aim);
  }
  return f.clock > 1.4f;
}

bool ChainBlast(F& f) {
  if (f.Telegraph(0.4f, AimLine)) {
    for (int l = 0; l < 7; ++l) {
      const float snake = 0.7f * std::sin(1.3f * float(l));
      const Vec2 p = f.e.pos + f.toFeet * (1.4f + 1.25f * float(l)) + f.perp * snake;
      if (!f.OpenFloor(p, 0.4f)) break;
      // All are thrown at once with fuses from 0.35 to 1.55, so the blasts walk outward. The last
      // is due at 0.4 + 0.45 + 1.55 = 2.4, just before the move ends.
      f.Dynamite(f.torso, p, 0.45f, 0.35f + 0.2f * float(l), 1.3f);
    }
  }
  return f.clock > 2.5f;
}

bool PowderTrail(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.BeginCircle();
  if (f.clock < 1.8f) {
    f.Circle(150, 3.4f, 8);
    if (f.Every(0.14f) && !f.w.SolidAt(e.pos)) f.DropFire(e.pos, 0.55f, /*marked=*/false);
  }
  return f.clock > 2.2f;
}

bool WidowsVeil(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    e.hidden = true;
    f.w.Emit(ExplosionEvent{e.pos, 0.8f});
    const float base = f.w.rng.Range(0, 360);
    for (const float k : {0.f, 120.f, 240.f}) {
      const Vec2 p = f.targetFeet + Rot(Right, base + k) * 1.8f;
      if (f.OpenFloor(p, 0.4f)) f.Dynamite(p + Vec2{0, 0.2f}, p, 0.05f, 1.25f, 1.5f);
    }
    e.goal = RandomFloorIn(f.w, f.room, 2);
  }
  // She stops walking at 1.5 and shows herself after 1.6, so she does not appear in motion.
  if (f.clock < 1.5f) f.Walk(e.goal, 9);
  if (f.clock > 1.6f) e.hidden = false;
  return f.clock > 2.1f;
}

bool BigCharge(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    e.goal = e.pos;
    f.Say("Run, dearie.", Salmon);
    f.w.Emit(WarningRingEvent{e.goal, 2.1f});
    f.MarkGround(e.goal, 2.1f);
    // With NeverFuse this bundle is a mere sign of the danger: the blast is made by hand at 2.1,
    // and the bundle is removed then.
    f.Dynamite(e.pos + Vec2{0, 0.2f}, e.pos, 0.05f, Bomb::NeverFuse, 0.1f);
  }
  if (f.clock < 1.9f) f.Dash(f.toFeet, -3.5f);
  if (f.At(2.1f)) {
    for (Bomb* bomb : f.w.bombs) {
      // Finds that bundle again by its landing place, within about 0.22, and by ByScript(), so
      // bombs lying elsewhere are left alone.
      if (DistSq(bomb->to, e.goal) <= 0.05f && bomb->ByScript()) bomb->dead = true;
    }
    const Vec2 at = e.goal;
    f.w.Emit(ExplosionEvent{at, 4.2f});
    if (Dist(f.target.pos, at) <= 3.6f) StrikeAt(f.w, f.e, f.target, 1, at, Harm::Blast);
    f.BreakProps(at, 3.4f);
    if (f.Interrupted()) return false;
  }
  return f.clock > 2.6f;
}

}  // namespace Dravo::Sim::Scripts
