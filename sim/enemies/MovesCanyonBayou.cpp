/*
 * Attack scripts for four bosses, built on the clock of the move: a step fires when the clock
 * passes a mark, or repeats while it stays inside a window. What has to last from tick to tick
 * goes into act, e.heading, e.goal or e.move, since locals are lost between calls. Strike is
 * followed at once by a check of Interrupted, because a blow can end the boss's phase or life, and
 * nothing more may then happen in this move. Higher phases add shots, repeat attacks or shorten
 * waits.
 */
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Spawning.h"

// The rustler, the white bison, the catfish widow, the old alligator.
namespace Dravo::Sim::Scripts {

bool Lasso(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.5f, AimLine);
  // The aim follows the target until 0.4 and then stands still for the last 0.1, but it only
  // places the hand; the bolas themselves fan out around the target's direction in this tick.
  if (f.clock < 0.4f) e.aim = f.toTorso;
  if (warned || (f.phase >= 1 && f.At(1.1f))) {
    const Vec2 hand = f.torso + e.aim * 0.4f;
    for (const float angle : {-16.f, 0.f, 16.f}) {
      Bullet* bola = f.Shot(hand, Rot(f.toTorso, angle), 9, 3, Missile::Bola);
      bola->impact.root = true;
      bola->r = 0.22f;
    }
    f.Threw();
  }
  return f.clock > 1.7f;
}

bool BrandingIron(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.45f, AimLine);
  if (f.clock < 0.4f) e.aim = f.toFeet;
  // The rush runs along the aim frozen at 0.4, so a sidestep after that avoids it. The fires drop
  // on his own trail with a delay of only 0.15, hence no landing marks.
  if (f.Between(0.45f, 0.8f)) {
    f.Rush(12);
    if (f.Every(0.08f)) f.DropFire(e.pos, 0.15f, /*marked=*/false);
  }
  if (f.At(0.82f)) {
    f.Strike(e.aim, 1.8f, 80);
    if (f.Interrupted()) return false;
  }
  return f.clock > 1.4f;
}

bool Stampede(F& f) {
  if (f.First()) {
    f.StartTelegraph();
    f.Say("STAMPEDE!");
    const bool left = f.w.rng.Chance(0.5f);
    const float lo = f.yMin + 1, hi = f.yMax - 1;
    for (int j = 0; j < f.phase + 2; ++j) {
      // The first bison runs in line with the target, clamped to stay 1 away from the upper and
      // lower edges; the others take random rows. All come from the one side drawn above, phase +
      // 2 of them at most, as a start that stays blocked sends none.
      const float y = j == 0 ? Clamp(f.targetFeet.y, lo, hi) : f.w.rng.Range(lo, hi);
      f.SendBisonFrom({left ? f.xMin + 1 : f.xMax - 1, y}, left ? Right : Left);
    }
  }
  return f.clock > 1.6f;
}

bool RideCircle(F& f) {
  if (f.First()) {
    f.BeginCircle();
    f.Say("Yee-haw!");
  }
  if (f.clock < 2.2f) {
    // The point he chases moves at about 8.7 a second (125 degrees is 2.18 radians, times the
    // radius 4), just under his speed of 9, so he can keep up with it.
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
    // The sweep is added to the target's present direction, so the rope turns 495 degrees in its
    // 1.5 of clock and also shifts as the target moves.
    const Vec2 dir = Rot(f.toTorso, 330 * (f.clock - 0.5f));
    f.hands.Point(dir);
    // The rope is laid anew in each tick from bolas that live 0.045 seconds, at distances 0.62 to
    // 3.1. It stops at the first wall, so it never reaches behind one.
    for (int l = 1; l <= 5; ++l) {
      const Vec2 p = f.torso + dir * (0.62f * float(l));
      if (f.w.SolidAt(p)) break;
      f.PlaceBullet(p, Right, 0.01f, 0.045f, Missile::Bola);
    }
  }
  return f.clock > 2.2f;
}

bool DynamiteSteer(F& f) {
  if (f.First()) {
    f.StartTelegraph();
    f.Say("Git along, little dogie!");
    const Vec2 q = f.e.pos + f.toFeet * 1.2f;
    // Bison and dynamite share this starting point; if it is blocked, neither comes and he only
    // telegraphs.
    if (!f.w.Blocked(q, 0.6f)) {
      f.SendBison(q, f.toFeet, 0.6f, 2.4f);
      Vec2 to = q + f.toFeet * 7;
      if (!f.room.Contains(to, 0.5f)) to = RandomFloorIn(f.w, f.room, 1);
      f.Dynamite(q, to, 1.1f, 0.8f, 1.8f);
    }
  }
  return f.clock > 1.6f;
}

// One charge, or two from phase 2 on. Each aims for 0.33, holds that aim until 0.65, then runs
// until something blocks him or 1.5 has passed since its start.
bool Charge(F& f) {
  enum { Once, Again };
  constexpr float secondStart = 1.6f;
  Enemy& e = f.e;
  const float start = f.act == Once ? 0 : secondStart;
  if (f.Begins(start)) f.StartTelegraph(AimLine);
  if (f.clock < start + 0.65f) {
    if (f.clock < start + 0.33f) e.aim = f.ToFeetNow();
    return false;
  }
  f.EndTelegraph();
  const bool blocked = f.Rush(11.5f);
  f.BreakProps(e.pos, e.r);
  if (f.Interrupted()) return false;
  if (blocked) {
    f.SlamGround();
    Shockwave(f.w, e.pos, float(f.phase) + 4, 7);
  }
  if (!blocked && f.clock <= start + 1.5f) return false;
  if (f.phase < 2 || f.act == Again) return true;
  f.act = Again;
  // Sets the clock to the second start whether the first run ended early at a wall or ran its full
  // time. Begins is then true in the next tick, which starts the new telegraph.
  f.clock = secondStart;
  return false;
}

bool HornToss(F& f) {
  if (f.Telegraph(0.45f)) {
    for (int l = 0; l < f.phase + 3; ++l) {
      const Vec2 p = l == 0 ? f.targetFeet : f.Around(f.targetFeet, 1.2f, 2.8f);
      // A spot in a wall or too near the edge is skipped and not drawn again, so fewer rocks may
      // fall. The delays grow by 0.12, so they land one after another.
      if (f.OpenFloor(p, 0.4f)) f.DropRock(p, 0.8f + 0.12f * float(l));
    }
  }
  return f.clock > 1.6f;
}

bool TripleCharge(F& f) {
  Enemy& e = f.e;
  // Each charge owns 0.82 of the clock: at 1.0 this gives charge 1, with 0.18 gone. The cap keeps
  // the index at 2 once the clock passes 2.46.
  const int charge = std::min(int(f.clock / 0.82f), 2);
  const float since = f.clock - 0.82f * float(charge);
  int& begun = f.act;
  // True once for each charge, because act holds the number of charges begun. Clearing over here
  // lets him run again after the last charge hit a wall.
  if (charge >= begun) {
    begun = charge + 1;
    e.move.over = false;
    f.StartTelegraph(AimLine);
  }
  if (since < 0.17f) e.aim = f.ToFeetNow();
  if (since >= 0.34f && !e.move.over) {
    f.EndTelegraph();
    const bool blocked = f.Rush(13.5f);
    f.BreakProps(e.pos, e.r);
    if (f.Interrupted()) return false;
    if (blocked) {
      e.move.over = true;
      f.SlamGround();
      for (int j = 0; j < f.phase + 2; ++j) {
        // The first rock leads the target by 0.4 seconds of its present velocity; the others fall
        // anywhere in the room.
        const Vec2 p = j == 0 ? f.target.pos + f.target.vel * 0.4f : RandomFloorIn(f.w, f.room, 1.5f);
        f.DropRock(p, 0.75f + 0.16f * float(j));
      }
    }
  }
  if (f.clock <= 2.46f) return false;
  // The price of the move: he is stunned for 2.3 seconds in phase 0, 1.95 in phase 1 and 1.6 in
  // phase 2.
  e.ails.stun = 2.3f - 0.35f * float(f.phase);
  f.w.Emit(DazeEvent{e.pos, e.ails.stun});
  return true;
}

bool Thunder(F& f) {
  f.Telegraph(0.6f);
  for (int l = 0; l < 3; ++l) {
    if (!f.At(0.6f + 0.5f * float(l))) continue;
    f.SlamGround();
    Shockwave(f.w, f.e.pos, 3.5f + 1.6f * float(l), 7, 0.55f);
  }
  return f.clock > 2.6f;
}

bool HerdCall(F& f) {
  if (f.At(0.2f)) {
    f.Say("*a bellow, and the herd answers*");
    // Each bison starts at the edge farther from the target, which leaves more room to see it
    // coming. Their lanes cross at the target's feet.
    const bool right = f.targetFeet.x > f.room.center.x, up = f.targetFeet.y > f.room.center.y;
    f.SendBisonFrom({right ? f.xMin + 1 : f.xMax - 1, f.targetFeet.y}, right ? Right : Left);
    f.SendBisonFrom({f.targetFeet.x, up ? f.yMin + 1 : f.yMax - 1}, up ? Up : Down);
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
    int& passed = f.act;
    const Vec2 goal = corners[passed % 4];
    // A blocked step also counts as a corner passed, so an obstacle turns him to the next corner
    // and cannot hold him in place.
    if (f.StepTo(goal, 9.5f) || Dist(e.pos, goal) <= 0.4f) ++passed;
    if (f.Every(0.16f))
      F::Hold(f.PlaceBullet(e.pos + Vec2{0, 0.3f}, f.targetFeet - e.pos, 2.6f, 3.5f, Missile::Pellet), 0.55f,
              /*reaim=*/true);
  }
  return f.clock > 2.8f;
}

bool FishHook(F& f) {
  enum { Fishes, HasCaught, HasFired };
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.6f, AimLine);
  if (f.clock < 0.5f) e.aim = f.toTorso;
  if (warned || (f.phase == 2 && f.At(1.5f))) {
    Bullet* hook = f.Shot(f.torso + e.aim * 0.5f, e.aim, 13.5f, 1.1f, Missile::Hook);
    hook->impact.pull = true;
    hook->r = 0.26f;
    f.Threw(e.aim);
  }
  // Only the first catch counts, as act leaves Fishes for the rest of the move. The volley follows
  // 0.45 seconds later, with 7 bullets in phase 0 and 11 in phase 2.
  if (f.w.player.pullT > 0 && f.act == Fishes) {
    f.act = HasCaught;
    e.move.left = 0.45f;
  }
  if (f.act == HasCaught) {
    e.move.left -= f.dt;
    if (e.move.left <= 0) {
      f.act = HasFired;
      f.Volley(f.toTorso, 2 * f.phase + 7, 70, 7);
      f.w.Emit(SwipeEvent{});
    }
  }
  return f.clock > (f.phase == 2 ? 2.6f : 1.9f);
}

bool Gumbo(F& f) {
  if (f.Telegraph(0.4f)) {
    f.Threw();
    for (int l = 0; l < f.phase + 1; ++l) {
      Vec2 p = f.targetFeet;
      if (l > 0) p += Rot(Right, f.w.rng.Range(0, 360)) * 2.2f;
      if (f.OpenFloor(p, 0.4f)) f.DropRing(p, 0.9f + 0.2f * float(l), 8);
    }
  }
  return f.clock > 1.7f;
}

bool Summon(F& f) {
  if (f.At(0.3f) && f.CallAnywhere("gator", f.phase + 2) > 0) f.Say("Get in here!");
  return f.clock > 1.f;
}

bool LineWhip(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph();
    // Kept in heading because the aim turns to the target again once the telegraph ends, and the
    // lash must sweep around one fixed direction.
    e.heading = f.toTorso;
  }
  const auto lash = [&](float from, float side) {
    // k runs from 0 to 1 over 0.4 of the clock, so the angle goes from -75 to 75 degrees: at 0.65
    // it is 0. A side of -1 sweeps back.
    const float k = Clamp01((f.clock - from) / 0.4f);
    f.Shot(f.torso, Rot(e.heading, side * (150 * k - 75)), 9, 0.55f);
  };
  if (f.Burst(0.45f, 0.85f, 0.025f)) {
    lash(0.45f, 1);
  }
  if (f.phase == 2 && f.Between(1, 1.4f) && f.Every(0.025f)) lash(1, -1);
  return f.clock > (f.phase == 2 ? 1.7f : 1.2f);
}

bool BaitBall(F& f) {
  if (f.At(0.3f)) {
    const Vec2 way = f.targetTorso - f.torso;
    const Vec2 c = Length(way) <= 3 ? f.targetTorso : f.torso + Normalized(way) * 3;
    for (int k = 0; k < 8; ++k) {
      const Vec2 d = Rot(Right, 45 * float(k));
      const Vec2 p = c + d * 1.2f;
      if (f.w.SolidAt(p)) continue;
      Bullet* bait = f.Shot(p, {-d.y, d.x}, 4, 4, Missile::Pellet);
      bait->tag = "bait";
      // Speed 4 over radius 1.2 is 3.33 radians or 191 degrees a second, so the pellets keep
      // circling the centre. Change one of the three and the ring opens or closes.
      bait->flight.curve = 191;
    }
    f.Threw();
  }
  if (f.At(1.6f)) f.Recall("bait");
  return f.clock > 2;
}

bool MuddyWaves(F& f) {
  Enemy& e = f.e;
  // The side is chosen once, so all three waves come from the same edge even if the target crosses
  // the middle.
  if (f.First()) e.heading = f.targetFeet.x > f.room.center.x ? Right : Left;
  f.Telegraph(0.5f);
  for (int i = 0; i < 3; ++i) {
    if (!f.At(0.5f + 0.75f * float(i))) continue;
    const float x = e.heading.x > 0 ? f.xMin + 0.5f : f.xMax - 0.5f;
    const float gap = f.w.rng.Range(f.yMin + 1.5f, f.yMax - 1.5f);
    for (float y = f.yMin + 0.4f; y <= f.yMax - 0.4f; y += 0.6f) {
      // Leaves a gap 1.7 wide in the wave, at a new random height each time and at least 1.5 from
      // the edges at its middle.
      if (std::abs(y - gap) < 0.85f) continue;
      const Vec2 p = f.Inward({x, y}, e.heading);
      if (!f.w.SolidAt(p)) f.Shot(p, e.heading, 3.4f, 8, Missile::Pellet);
    }
  }
  return f.clock > 2.6f;
}

bool TailSpin(F& f) {
  if (f.First()) f.MarkGround(f.e.pos, 0.55f);
  if (f.Telegraph(0.55f) || (f.phase == 2 && f.At(1.05f))) {
    f.Strike(f.e.aim, 3.1f, 180);
    if (f.Interrupted()) return false;
    Shockwave(f.w, f.e.pos, 4.2f, 9);
  }
  return f.clock > (f.phase == 2 ? 1.6f : 1.2f);
}

bool Jaws(F& f) {
  // Telegraph has to stand first: it must be called in each tick, and the second bite at 0.95 has
  // no telegraph of its own.
  if (f.Telegraph(0.45f, AimLine) || f.At(0.95f)) {
    f.Step(f.toFeet * 1.5f);
    f.Strike(f.toFeet, 3.2f, 45);
    if (f.Interrupted()) return false;
  }
  return f.clock > 1.6f;
}

bool Submerge(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.EndTelegraph();
    f.Dive();
  }
  if (f.act == F::Below) {
    f.Walk(f.targetFeet, float(f.phase) + 6.5f);
    if (f.clock > (f.phase == 2 ? 1.1f : 1.4f)) {
      f.act = F::Surfacing;
      e.move.left = 0.5f;
      f.MarkGround(e.pos, 0.5f);
    }
  } else if (f.act == F::Surfacing) {
    e.move.left -= f.dt;
    if (e.move.left <= 0) {
      // He is visible again and marked as Above before the blow, so an early return cannot leave
      // him hidden.
      e.hidden = false;
      f.act = F::Above;
      f.SlamGround();
      f.Strike(e.aim, 2.3f, 180);
      if (f.Interrupted()) return false;
      Shockwave(f.w, e.pos, float(f.phase) + 4, 7.5f);
    }
  }
  // The clock alone is not enough: the surfacing wait counts separately in move.left, and the move
  // must not end while he is below.
  return f.act == F::Above && f.clock > 2.4f;
}

bool DeathRoll(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.5f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toFeet;
  if (f.Between(0.5f, 1.5f)) {
    const bool blocked = f.Rush(8);
    if (f.Every(0.1f)) f.Spray(e.pos + Vec2{0, 0.3f}, 5, 2.5f, Missile::Pellet);
    if (blocked) {
      // Moves the clock to the end of the window, which stops the roll in the next tick and leaves
      // 0.3 of rest.
      f.clock = 1.5f;
      f.SlamGround();
    }
  }
  return f.clock > 1.8f;
}

bool Leap(F& f) {
  return f.LeapUntil(1.6f);
}

bool Wake(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.Dive();
  if (f.act == F::Below) {
    const float weave = 60 * std::sin(5 * f.clock);
    f.Walk(f.targetFeet + Rot(f.toFeet, weave) * 0.5f, 6.5f);
    if (f.Every(0.22f)) {
      // The mine hardly moves. Hold adds 0.9 to its life of 0.05, so it hangs as long as its mark
      // shows and then has only an instant left.
      Bullet* mine = f.PlaceBullet(e.pos + Vec2{0, 0.2f}, Up, 0.01f, 0.05f, Missile::Pellet);
      mine->flight.split = 4;
      F::Hold(mine, 0.9f);
      f.MarkGround(e.pos, 0.9f);
    }
    if (f.clock > 1.7f) {
      f.act = F::Above;
      e.hidden = false;
      f.SlamGround();
      f.Strike(f.toFeet, 2.3f, 120);
      if (f.Interrupted()) return false;
    }
  }
  return f.clock > 2.4f;
}

}  // namespace Dravo::Sim::Scripts
