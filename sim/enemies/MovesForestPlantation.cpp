/*
 * Plays melee, thrown and summoning attacks as functions that are called repeatedly, compare the
 * frame's clock with fixed moments and return true when their time is up. What a later call needs
 * is kept in the enemy's aim, goal and e.move.over, or in f.act, which serves as a stage or as a
 * counter. Moves that strike step or rush in first, and leave with false when f.Interrupted() says
 * so, before anything that would follow the blow.
 */
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Spawning.h"

// The grizzly, the trapper, the colonel, the lady of the house.
namespace Dravo::Sim::Scripts {

bool Maul(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.45f);
  for (int k = 0; k < (f.phase >= 1 ? 3 : 2); ++k) {
    if (!f.At(0.45f + 0.42f * float(k))) continue;
    // Taken anew for each swipe, so he turns after a target who has walked around him since the
    // last.
    e.aim = f.ToFeetNow();
    f.Step(e.aim * 1.3f);
    f.Strike(e.aim, 2.5f, 75);
    if (f.Interrupted()) return false;
  }
  return f.clock > (f.phase >= 1 ? 1.92f : 1.5f);
}

bool Pounce(F& f) {
  return f.LeapUntil(1.5f);
}

bool Roar(F& f) {
  if (f.At(0.1f)) {
    f.Say("ROOAAARRR", Ember);
    f.SlamGround();
  }
  if (f.At(0.4f)) {
    Shockwave(f.w, f.e.pos, 6, 7);
    f.CallAnywhere("wolf", 2, 4);
  }
  return f.clock > 1.4f;
}

bool PineShake(F& f) {
  if (f.Telegraph(0.45f)) {
    f.SlamGround();
    const float base = f.w.rng.Range(0, 360);
    const int n = 8 + 2 * f.phase;
    for (int l = 0; l < n; ++l) {
      const float r = f.w.rng.Range(2.4f, 3.3f);
      // The ring is centred on the boss, not on the target. No rock is aimed closer than 2.4, so
      // standing next to him avoids them.
      const Vec2 p = f.e.pos + Rot(Right, base + 360 * float(l) / float(n)) * r;
      if (f.OpenFloor(p, 0.4f)) f.DropRock(p, 0.7f + 0.04f * float(l));
    }
  }
  return f.clock > 1.6f;
}

bool Rampage(F& f) {
  Enemy& e = f.e;
  const int run = std::min(int(f.clock / 0.55f), 3);
  int& begun = f.act;
  // begun holds the number of the next run, so the set-up happens once per run. Capping run at 3
  // above keeps a fifth from starting at 2.2, before the move ends.
  if (run >= begun) {
    begun = run + 1;
    f.StartTelegraph(AimLine);
    e.aim = Rot(f.toFeet, run % 2 == 0 ? 32 : -32);
  }
  const float start = 0.55f * float(run);
  if (f.Between(start + 0.2f, start + 0.5f)) {
    f.EndTelegraph();
    f.Rush(11.5f);
  }
  if (f.At(start + 0.5f)) {
    f.Strike(f.toFeet, 2, 70);
    if (f.Interrupted()) return false;
  }
  return f.clock > 2.5f;
}

bool Earthshaker(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.8f);
  if (f.clock < 0.8f) e.air = f.clock;  // rears up
  for (int l = 0; l < 2; ++l) {
    if (!f.At(0.8f + 0.8f * float(l))) continue;
    e.air = 0;
    f.SlamGround();
    for (int m = 0; m < 4; ++m) {
      // The second slam is turned by 45 degrees, so its four arms fall between those of the first.
      const Vec2 dir = Rot(Right, 45 * float(l) + 90 * float(m));
      for (int k = 1; k <= 7; ++k) {
        const Vec2 p = e.pos + dir * float(k);
        if (f.w.SolidAt(p)) break;
        f.DropRock(p, 0.35f + 0.08f * float(k));
      }
    }
  }
  return f.clock > 2.6f;
}

bool Traps(F& f) {
  f.Telegraph(0.4f);
  const int n = 2 * f.phase + 4;
  int& thrown = f.act;
  while (thrown < n && f.clock >= 0.4f + 0.09f * float(thrown)) {
    // Counted before the checks below, so a trap with no room is skipped and not tried again. The
    // loop therefore ends, and after a long frame it catches up on several throws.
    const int k = thrown++;
    const float angle = float(k) * 360 / float(n) + f.w.rng.Range(-20, 20);
    const float distance = f.w.rng.Range(1.5f, 3.1f);
    const Vec2 p = f.targetFeet + f.target.vel * 0.5f + Rot(Right, angle) * distance;
    if (!f.room.Contains(p, 0.6f) || f.w.Blocked(p, 0.4f)) continue;
    const Vec2 hand = f.torso + f.toTorso * 0.5f;
    // The flight takes longer the farther the trap goes: 0.65 seconds for a distance of 5, at
    // least 0.5 and at most 0.85.
    f.Lob(BombKind::Trap, hand, p, Clamp(0.05f * Dist(p, hand) + 0.4f, 0.5f, 0.85f));
    f.Threw(Normalized(p - f.torso));
  }
  return f.clock > 1.3f + 0.09f * float(n);
}

bool Hatchets(F& f) {
  if (f.Telegraph(0.45f) || (f.phase >= 1 && f.At(0.9f))) {
    for (const float side : {-1.f, 1.f}) {
      Bullet* hatchet = f.Shot(f.torso, Rot(f.toTorso, 50 * side), 8, 3, Missile::Hatchet);
      hatchet->r = 0.26f;
      hatchet->flight.curve = -52 * side;
    }
    f.Threw();
  }
  return f.clock > 1.5f;
}

bool WolfWhistle(F& f) {
  if (f.At(0.3f)) {
    f.Say("*a sharp whistle*");
    f.CallIn("wolf", 2, [&](int) {
      Vec2 far = RandomFloorIn(f.w, f.room, 1.2f);
      for (int i = 1; i < 7; ++i) {
        const Vec2 p = RandomFloorIn(f.w, f.room, 1.2f);
        // Keeps the farthest of seven random spots, so the wolves tend to arrive away from the
        // target.
        if (DistSq(p, f.targetFeet) > DistSq(far, f.targetFeet)) far = p;
      }
      return far;
    });
  }
  return f.clock > 1;
}

bool ThrowNet(F& f) {
  Enemy& e = f.e;
  if (f.First()) e.goal = f.targetFeet;
  if (f.Telegraph(0.4f)) {
    for (int i = 0; i < 12; ++i) {
      const Vec2 p = e.goal + Rot(Right, 30 * float(i)) * 2.6f;
      if (f.w.SolidAt(p)) continue;
      // The bolas start inward at 0.4 + 0.45 = 0.85 and need almost 0.9 seconds for the 2.6 to the
      // middle, so the volley at 1.45 comes while the net is closing.
      Bullet* bola = f.PlaceBullet(p, e.goal - p, 3, 2.4f, Missile::Bola);
      bola->impact.root = true;
      F::Hold(bola, 0.45f);
    }
    f.Threw();
  }
  if (f.At(1.45f)) f.Volley(f.toTorso, 5, 40, 8);
  return f.clock > 2;
}

bool Ambush(F& f) {
  Enemy& e = f.e;
  if (f.First()) f.Dive();
  if (f.act == F::Below) {
    f.Walk(f.targetFeet - f.toFeet * 1.6f, 8.5f);
    if (f.clock > 0.95f) {
      f.act = F::Surfacing;
      f.MarkGround(e.pos, 0.45f);
    }
  }
  if (f.act == F::Surfacing && f.clock > 1.4f) {
    f.act = F::Above;
    e.hidden = false;
    f.Strike(f.toFeet, 2.2f, 90);
    if (f.Interrupted()) return false;
  }
  return f.clock > 2;
}

bool LongRifle(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(1.2f, AimLine);
  if (f.clock < 1) e.aim = Normalized(f.targetTorso + f.target.vel * 0.1f - f.torso);
  if (warned) {
    f.Shot(f.torso + e.aim * 0.4f, e.aim, 19, 3, Missile::Slug)->r = 0.24f;
    f.Shot(f.torso, Rot(e.aim, 9), 14, 3);
    f.Shot(f.torso, Rot(e.aim, -9), 14, 3);
    f.Bang(e.aim);
  }
  return f.clock > 1.9f;
}

bool Lunge(F& f) {
  Enemy& e = f.e;
  for (int k = 0; k < (f.phase >= 1 ? 2 : 1); ++k) {
    const float start = 1.05f * float(k);
    if (f.Begins(start)) {
      e.move.over = false;
      f.StartTelegraph(AimLine);
    }
    if (f.Between(start, start + 0.42f)) e.aim = f.ToFeetNow();
    bool swing = false;
    if (start + 0.5f <= f.clock && f.clock < start + 0.8f && !e.move.over) {
      f.EndTelegraph();
      const bool blocked = f.Rush(14);
      // Swings early when something stops the rush or the target is within reach, so he does not
      // run on past him.
      swing = blocked || Dist(f.target.pos, e.pos) <= e.r + 0.7f;
    }
    // A lunge that did not reach its target still swings once.
    if (f.At(start + 0.8f) && !e.move.over) swing = true;
    if (!swing) continue;
    // Set before the strike, so this lunge cannot swing again on a later call, not even after an
    // interruption. The next lunge clears it when it begins.
    e.move.over = true;
    f.Strike(e.aim, 2.2f, 80);
    if (f.Interrupted()) return false;
  }
  return f.clock > (f.phase >= 1 ? 2.3f : 1.3f);
}

bool Bottles(F& f) {
  if (f.First()) f.StartTelegraph();
  if (f.At(0.4f)) {
    f.EndTelegraph();
    for (int j = 0; j < f.phase + 3; ++j) {
      const Vec2 to = j == 0 ? f.targetFeet : f.Around(f.targetFeet, 1.5f, 3.5f);
      f.Lob(BombKind::Bottle, f.torso, to, 0.7f + 0.1f * float(j));
    }
  }
  return f.clock > 1.4f;
}

bool SabreSweep(F& f) {
  if (f.Telegraph(0.55f)) {
    f.Step(f.toFeet * 1.2f);
    f.Strike(f.toFeet, 2.6f, 100);
    // Leaving here also holds back the volley, so an interrupted swing sends out no bullets.
    if (f.Interrupted()) return false;
    f.Volley(f.toFeet, 9, 120, 7);
    f.w.Emit(SwipeEvent{});
  }
  return f.clock > 1.3f;
}

bool Hounds(F& f) {
  if (f.At(0.3f)) {
    f.Shout("Loose the dogs!");
    f.CallIn("hound", 2, [&](int i) { return f.e.pos + Rot(f.toFeet, i == 0 ? 70 : -70) * 1.6f; });
  }
  return f.clock > 1;
}

bool TorchRing(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph();
    e.goal = f.targetFeet;
    const int gap = f.w.rng.RangeInt(0, 14);
    for (int l = 0; l < 14; ++l) {
      // The fires are about 26 degrees apart, so two missing neighbours open a way out of some 77
      // degrees; with gap 13 they are 13 and 0.
      if (l == gap || l == (gap + 1) % 14) continue;
      const Vec2 p = f.targetFeet + Rot(Right, float(l) * 360 / 14) * 3;
      if (f.OpenFloor(p, 0.4f)) f.DropFire(p, 0.8f);
    }
  }
  if (f.At(1.25f)) f.Volley(f.toTorso, 3, 20, 8.5f);
  return f.clock > 1.8f;
}

bool TenPaces(F& f) {
  if (f.At(0.2f)) f.Say("ONE...");
  if (f.At(0.8f)) f.Say("TWO...");
  if (f.At(1.4f)) {
    f.Say("THREE!", Ember);
    f.StartTelegraph(AimLine);
  }
  if (f.clock < 1.4f) f.Dash(f.toFeet, -2.6f);
  for (int l = 0; l < 3; ++l) {
    if (!f.At(1.6f + 0.13f * float(l))) continue;
    f.EndTelegraph();
    f.Shot(f.torso, f.toTorso, 15, 3);
    f.Bang(f.toTorso);
  }
  return f.clock > 2.2f;
}

bool CoachGun(F& f) {
  if (f.Telegraph(0.5f)) {
    f.Volley(f.toTorso, 11, 80, 8);
    f.w.Emit(SwipeEvent{});
  }
  if (f.At(0.85f)) f.Volley(f.toTorso, 9, 60, 6);
  // Aimed anew and slower than the first, so it catches a target who has just dodged.
  return f.clock > 1.4f;
}

bool Teacups(F& f) {
  if (f.Telegraph(0.4f)) {
    for (int cup = 0; cup < 3; ++cup) {
      const Vec2 to = cup == 0 ? f.targetFeet : f.Around(f.targetFeet, 1.2f, 2.6f);
      const Vec2 d = to - f.torso;
      // The life is the flight time divided by 0.9, so a cup outlives the way to its spot a
      // little: 7 units take 1 second, and it lives 1.11. The floor of 0.3 keeps a cup thrown at
      // close range from ending at once.
      f.Shot(f.torso, d, 7, std::max(Length(d) / 7, 0.3f) / 0.9f, Missile::Bottle)->flight.split = f.phase + 6;
    }
    f.Threw();
  }
  return f.clock > 1.6f;
}

bool TheHelp(F& f) {
  if (f.At(0.3f)) {
    f.Shout("Hobbs! See this gentleman out.");
    f.CallIn("butler", 2, [&](int) { return RandomFloorIn(f.w, f.room, 1.5f); });
  }
  return f.clock > 1;
}

bool ParasolSpin(F& f) {
  if (f.First()) f.StartTelegraph();
  if (f.Burst(0.4f, 2.2f, 0.13f)) {
    for (const float k : {0.f, 120.f, 240.f})
      f.Shot(f.torso, Rot(Right, 115 * f.clock + k), 5, 4.5f)->flight.curve = 42;
    f.Bang(Right);
  }
  return f.clock > 2.4f;
}

bool Faint(F& f) {
  if (f.At(0.1f)) f.Say("Oh! I feel quite faint...");
  if (f.At(1.1f)) {
    f.Ring(16, 5.5f, 0);
    f.Bang(Right);
  }
  // Sixteen bullets are 22.5 degrees apart, so a turn of 11.25 sends this ring through the gaps of
  // the first.
  if (f.At(1.45f)) f.Ring(16, 5.5f, 11.25f);
  return f.clock > 2;
}

bool RoseHedge(F& f) {
  Enemy& e = f.e;
  if (f.First()) e.goal = f.targetFeet;
  if (f.Telegraph(0.5f)) {
    const bool sideways = std::abs(f.toFeet.x) > std::abs(f.toFeet.y);
    const Vec2 along = sideways ? Up : Right, across = sideways ? Right : Up;
    for (const float side : {-1.f, 1.f}) {
      const float gap = f.w.rng.Range(-2.5f, 2.5f);
      for (int i = 0; i < 16; ++i) {
        const float b = -4.5f + 0.6f * float(i);
        // The places are 0.6 apart and 1.6 is kept free, so two or three spikes are missing. Each
        // hedge draws its own gap, so the two openings need not face each other.
        if (std::abs(b - gap) < 0.8f) continue;
        const Vec2 p = e.goal + across * (2.4f * side) + along * b;
        // Both hedges move inward over the locked goal from 2.4 away. At speed 3 they reach it 0.8
        // seconds after their wait.
        if (f.OpenFloor(p, 0.3f)) F::Hold(f.PlaceBullet(p, across * -side, 3, 2.2f, Missile::Spike), 0.8f);
      }
    }
  }
  return f.clock > 2.3f;
}

}  // namespace Dravo::Sim::Scripts
