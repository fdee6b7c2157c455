/*
 * Drives the last boss through three weapons, from choosing a move to the scripts that carry it
 * out. VossTick runs one thing per tick, in this order: fetching a weapon, a roll, the pause
 * between moves, or the script of the current move. BeginMove picks the targets before a move
 * starts, and the scripts read them as f.target or from w.voss, which also holds the shots left,
 * the roll and a remembered place. BeginVossPhase starts the walk to the next weapon, and
 * ChangeWeapon ends it.
 */
#include "sim/enemies/VossFight.h"

#include <algorithm>

#include "sim/combat/Hits.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Voss.h"
#include "sim/enemies/VossScene.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Events.h"

// Harlan Voss: two guns, then the long rifle, then cold steel. He picks his target as he begins a move.
namespace Dravo::Sim {

namespace {

using enum Voss::Weapons;

// A roll covers this times its duration: 0.36 s gives about 5 units.
constexpr float RollSpeed = 14;
constexpr int RifleShots = 7;
constexpr float AtBayHealth = 0.08f;  // below this share of his health he only lunges
// Both are indexed by phase: the distance he keeps between moves, and the factor on his walking
// speed.
constexpr float KeepAway[] = {6.5f, 11, 2.2f}, Pace[] = {1.15f, 1, 1.6f};

bool AtBay(const Enemy& e) {
  return e.phase == Blades && e.hp < AtBayHealth * e.maxHp;
}

// Accepts null, and also serves as the predicate for searching and counting the posse.
bool Standing(const Ally* a) {
  return a && !a->dead && !a->down;
}

// One who lies on the ground is no target any more: then it is the player.
Target AsTarget(const World& w, Ally* ally) {
  // VossTick asks this anew in each tick of a move, so when an ally falls in mid-move the script
  // goes on against the player.
  return AllyOrPlayer(w, Standing(ally) ? ally : nullptr);
}

// The screen shows by these fields how the arm kicks, cuts or throws.
void ShowArm(Enemy& e, Vec2 dir) {
  e.arms.t = 0;
  e.arms.dir = dir;
  ++e.arms.strokes;
}

// Sets up the roll but does not move him: VossTick does that while rollT lasts, and holds back the
// move's script meanwhile. Callers that want a longer rest raise rollCd after this call, which
// overwrites it.
void Roll(World& w, Enemy& e, Vec2 dir, float time) {
  static constexpr float RollRest[] = {2.2f, 1.8f, 1.3f};
  Voss& v = *w.voss;
  v.rollDir = Normalized(dir);
  v.rollT = time;
  v.hitsInARow = 0;
  v.rowEndsT = 0;
  v.rollCd = RollRest[e.phase];
  e.telegraph = false;
  e.aim = v.rollDir;
  w.Emit(RollEvent{e.pos, v.rollDir, /*byBoss=*/true});
}

// To one side of a direction, or to the other where the room ends.
Vec2 SideOf(World& w, const Enemy& e, Vec2 dir, float angle) {
  const float side = w.rng.Chance(0.5f) ? angle : -angle;
  const Vec2 r = Rot(dir, side);
  // Only the first side is tested, at a point 4 units away; the other is taken as it is.
  return w.map->rooms[size_t(e.room)].Contains(e.pos + r * 4, 1.2f) ? r : Rot(dir, -side);
}

}  // namespace

namespace Scripts {

namespace {

Bullet* Fire(F& f, Vec2 from, Vec2 dir, float speed) {
  f.e.arms.gunDir = f.e.arms.gunDir2 = Normalized(dir);
  // Counts bullets, not volleys, and may go below 0. VCrossfire fires 20, so from 12 it ends at
  // -8, and NextMove then picks VLoad.
  --f.w.voss->shots;
  return f.Shot(from, dir, speed, 3);
}

void ShowShot(F& f, Vec2 dir) {
  f.Bang(dir);
  // Changes hands with each shown shot, so that the guns kick in turn.
  f.e.arms.side = f.e.arms.side > 0 ? -1 : 1;
  ShowArm(f.e, dir);
}

// Hits the player and all of the posse in reach, not only his target.
void Slash(F& f, Vec2 dir, float reach, float halfAngle) {
  f.w.Emit(MaulEvent{f.e.pos + Vec2{0, 0.4f}, dir, reach});
  ShowArm(f.e, dir);
  if (f.InArc(f.w.player.pos, dir, reach, halfAngle)) HurtPlayer(f.w, 1, f.e.pos, {.who = &f.e});
  for (size_t i = 0; i < f.w.voss->posse.size(); ++i) {
    Ally& a = *f.w.voss->posse[i];
    if (!Standing(&a) || !f.InArc(a.pos, dir, reach, halfAngle)) continue;
    // Cleared so that an earlier hit does not hold this one off; the two cuts of VClose come 0.14
    // s apart.
    a.hitCd = 0;
    HurtAlly(f.w, a, 1, f.e.pos);
  }
}

Bullet* HeavyShot(F& f, float speed) {
  Bullet* b = Fire(f, f.torso + f.e.aim * 0.7f, f.e.aim, speed);
  b->impact.hurt = 2;
  b->r = 0.2f;
  // Lets the bullet go on through the posse, which VThrough relies on to reach the player behind
  // one of them.
  b->impact.passesAllies = true;
  ShowShot(f, f.e.aim);
  return b;
}

// Shows for so many seconds where he will run.
void ShowTheWay(F& f, float seconds) {
  // The aim is locked here, and the scripts dash along it later, so the run follows the lane that
  // was shown.
  f.e.aim = f.ToFeetNow();
  f.StartTelegraph();
  f.Lane(f.e.pos, f.e.aim, seconds);
}

}  // namespace

// --- Two guns
bool VLeftRight(F& f) {
  if (f.First()) {
    f.e.aim = f.toTorso;
    f.StartTelegraph();
  }
  f.Dash(f.perp, f.e.id % 2 ? -3.2f : 3.2f);  // to the same side for the whole fight
  for (int k = 0; k < 6; ++k) {
    if (!f.At(0.28f + 0.15f * float(k))) continue;
    f.EndTelegraph();
    // Even shots go at his target, odd ones at the other. If that one has fallen or there is none,
    // they go at the player.
    const Vec2 dir = k % 2 ? Normalized(AsTarget(f.w, f.w.voss->otherTarget).Torso() - f.torso) : f.toTorso;
    f.e.aim = dir;
    // The spread of up to 2.5 degrees applies to the bullet; the arm and the aim keep the exact
    // direction.
    Fire(f, f.torso + dir * 0.5f, Rot(dir, f.w.rng.Range(-2.5f, 2.5f)), 16.5f);
    ShowShot(f, dir);
  }
  return f.clock > 1.3f;
}

bool VCrossfire(F& f) {
  Vec2& spot = f.w.voss->spot;
  if (f.First()) {
    f.e.aim = f.toTorso;
    f.StartTelegraph();
  }
  for (const float start : {0.45f, 0.95f}) {
    if (f.At(start - 0.18f)) {
      // Fixed 0.18 s before the volley, which gives the target that long to leave the spot. It is
      // kept in w.voss because volley and mark fall in different ticks.
      spot = f.targetTorso;
      f.MarkGround(f.targetFeet, 0.5f);
    }
    if (!f.At(start)) continue;
    f.EndTelegraph();
    // Five shots from each hand, which cross those of the other around the spot.
    const Vec2 dir = Normalized(spot - f.torso), q{-dir.y, dir.x};
    for (const float side : {-1.f, 1.f}) {
      const Vec2 hand = f.torso + q * (side * 0.7f);
      // For k = -2 to 2 a hand aims 1.4 to its own side of the spot, then 0.1, 1.6, 3.1 and 4.6 to
      // the far side. So one bullet of each hand passes almost through the spot, and the rest
      // close the ways out to left and right.
      for (int k = -2; k <= 2; ++k) Fire(f, hand, spot - q * (side * (1.6f + 1.5f * float(k))) - hand, 13.5f);
    }
    ShowShot(f, dir);
  }
  return f.clock > 1.2f;  // after the second volley
}

bool VFan(F& f) {
  enum { FromRight, FromLeft };
  if (f.First()) {
    f.act = f.w.rng.Chance(0.5f) ? FromRight : FromLeft;
    f.e.aim = f.toTorso;
    f.StartTelegraph(AimLine);
  }
  // The aim locks 0.07 s before the first shot. The fan is then laid around that direction, not
  // around where the target runs.
  if (f.clock < 0.38f) f.e.aim = f.toTorso;
  for (int j = 0; j < 12; ++j) {
    if (!f.At(0.45f + 0.06f * float(j))) continue;
    f.EndTelegraph();
    const float angle = 6.3636365f * float(j) - 35;  // twelve shots over 70 degrees
    const Vec2 dir = Rot(f.e.aim, f.act == FromLeft ? -angle : angle);
    Fire(f, f.torso + dir * 0.5f, dir, 17.5f);
    if (j % 3 == 0) ShowShot(f, dir);
  }
  if (f.clock <= 1.27f) return false;
  // The guns count as empty whatever was left, so NextMove must choose VLoad next.
  f.w.voss->shots = 0;
  return true;
}

bool VRollFire(F& f) {
  Enemy& e = f.e;
  Voss& v = *f.w.voss;
  if (f.First()) {
    Roll(f.w, e, SideOf(f.w, e, f.toTorso, 62), 0.36f);
    v.rollCd = std::max(v.rollCd, 1.5f);
    // From the next tick the roll holds the script back, so the times below count from the end of
    // the roll.
    return false;
  }
  for (int j = 0; j < 3; ++j) {
    if (!f.At(0.12f + 0.13f * float(j))) continue;
    e.aim = f.toTorso;
    for (const float angle : {6.f, -6.f}) Fire(f, f.torso + f.toTorso * 0.5f, Rot(f.toTorso, angle), 16.5f);
    ShowShot(f, f.toTorso);
  }
  if (f.clock <= 0.55f) return false;
  // One round takes six bullets, three pairs. He goes again at most once, only below 80% of his
  // health and with enough bullets for a full round. VossTick clears `repeats` when the move is
  // over.
  if (v.repeats || e.hp >= 0.8f * e.maxHp || v.shots < 6) return true;
  v.repeats = true;
  f.clock = 0;
  return false;
}

// --- The long rifle
bool VBuffalo(F& f) {
  if (f.First()) f.e.aim = f.toTorso;
  const bool fires = f.Telegraph(0.7f, AimLine);
  // The aim locks 0.18 s before the heavy bullet leaves.
  if (f.clock < 0.52f) f.e.aim = f.toTorso;
  if (fires) HeavyShot(f, 33);
  return f.clock > 0.95f;
}

bool VLever(F& f) {
  if (f.First()) {
    f.e.aim = f.toTorso;
    f.StartTelegraph();
  }
  for (int k = 0; k < 5; ++k) {
    // The rifle holds seven, so after one full series a second has two shots left, and its other
    // times pass without one.
    if (!f.At(0.3f + 0.3f * float(k)) || f.w.voss->shots < 1) continue;
    f.EndTelegraph();
    // Flight time at speed 24, which must match the speed in Fire below. At distance 12 it is 0.5
    // s, and he leads by 85% of that, 0.425 s of the target's movement.
    const float lead = Dist(f.targetTorso, f.torso) / 24;
    const Vec2 dir = Normalized(f.targetTorso + f.target.vel * (lead * 0.85f) - f.torso);
    f.e.aim = dir;
    Fire(f, f.torso + dir * 0.7f, dir, 24);
    ShowShot(f, dir);
  }
  return f.clock > 1.92f;
}

// Puts one of the posse between himself and the player, and shoots through.
bool VThrough(F& f) {
  enum { Walks, Aims };
  Enemy& e = f.e;
  Voss& v = *f.w.voss;
  if (f.First()) {
    // His own place is the fallback: then the walk is over at once and he shoots from where he
    // stands.
    v.spot = e.pos;
    if (v.otherTarget) {
      const Vec2 line = v.otherTarget->pos - f.w.player.pos;
      // Six units behind the ally, seen from the player, so that the three stand in one line. If
      // player and ally are closer than 0.5, the line has no useful direction.
      const Vec2 p = v.otherTarget->pos + Normalized(line) * 6;
      if (Length(line) > 0.5f && f.room.Contains(p, 1.5f) && !f.w.Blocked(p, e.r)) v.spot = p;
    }
  }
  if (f.act == Walks) {
    f.Walk(v.spot, 9);
    // The walk is cut off after 1.3 s, so that an obstacle cannot hold up the move.
    if (Dist(e.pos, v.spot) > 0.4f && f.clock <= 1.3f) return false;
    f.act = Aims;
    f.clock = 0;
    e.aim = f.toTorso;
    f.StartTelegraph(AimLine);
    return false;
  }
  if (f.clock < 0.46f) e.aim = f.toTorso;
  if (f.At(0.62f)) {
    f.EndTelegraph();
    Bullet* b = HeavyShot(f, 31);
    // With nobody left to shoot through, the bullet bounces once instead.
    if (PosseStanding(f.w) == 0) b->flight.bounce = 1;
  }
  return f.clock > 1.25f;
}

bool VFallBack(F& f) {
  Enemy& e = f.e;
  Player& p = f.w.player;
  Voss& v = *f.w.voss;
  // PickTargets sets no ally for this move, so the direction to the target is the direction to the
  // player.
  const Vec2 toPlayer = f.ToFeetNow();
  if (f.First()) e.aim = toPlayer;
  if (f.Telegraph(0.25f)) {
    // Tested before the blow, which leaves the player invulnerable for a while.
    const bool shoved = !p.Invulnerable(f.w.god) && f.InArc(p.pos, e.aim, 1.7f, 65);
    Slash(f, e.aim, 1.7f, 65);
    if (f.Interrupted()) return false;
    if (shoved) {
      p.pullT = 0.18f;
      // The pull leads away from him here: it carries the player 2.4 further along the blow.
      p.pullTo = p.pos + e.aim * 2.4f;
    }
    Roll(f.w, e, -e.aim, 0.38f);
    v.rollCd = std::max(v.rollCd, 2.f);
  }
  // The clock stands still during the roll, so these shots come after he has landed. One bullet is
  // enough for all three; the count then ends at -2.
  if (f.At(0.55f) && v.shots >= 1) {
    e.aim = toPlayer;
    for (const float angle : {-10.f, 0.f, 10.f}) Fire(f, f.torso + toPlayer * 0.6f, Rot(toPlayer, angle), 17);
    ShowShot(f, toPlayer);
  }
  return f.clock > 0.8f;
}

// --- Cold steel
bool VClose(F& f) {
  enum { Runs, Strikes };
  Enemy& e = f.e;
  if (f.First()) ShowTheWay(f, 0.36f);
  if (f.clock < 0.36f) return false;
  if (f.act == Runs) {
    const bool blocked = f.Dash(e.aim, 20);
    // The player stops the run too if he is in the way, even when it is aimed at an ally.
    const bool there = Dist(f.target.pos, e.pos) <= 1.5f || Dist(f.w.player.pos, e.pos) <= 1.5f;
    if (there || blocked || f.clock > 1.15f) {
      f.act = Strikes;
      // However long the run took, the cuts come 0.06 and 0.2 s after this and the move ends 0.5 s
      // after it. The jump also lies beyond the time limit of the run.
      f.clock = 2;  // the blows are timed from here on the clock
      if (blocked) f.SlamGround();
    }
  } else if (f.At(2.06f) || f.At(2.2f)) {
    Slash(f, e.aim, 1.9f, 75);
    if (f.Interrupted()) return false;
  }
  return f.act == Strikes && f.clock > 2.5f;
}

bool VWaltz(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    e.aim = f.ToFeetNow();
    f.StartTelegraph();
  }
  for (int j = 0; j < 3; ++j) {
    const float beat = 0.32f + 0.32f * float(j);
    // He takes new aim and closes in for 0.26 s before each beat, but stops at 1.1 so as not to
    // run past the target.
    if (f.Between(beat - 0.26f, beat) && Dist(f.target.pos, e.pos) > 1.1f) {
      e.aim = f.ToFeetNow();
      f.Dash(e.aim, 11);
    }
    if (!f.At(beat)) continue;
    f.EndTelegraph();
    if (j < 2) {
      Slash(f, e.aim, 1.8f, 60);
    } else {
      // The last cut reaches further and covers 200 degrees, so stepping to his side is not
      // enough.
      Slash(f, e.aim, 2.3f, 100);
    }
    if (f.Interrupted()) return false;
  }
  return f.clock > 1.51f;
}

bool VThrow(F& f) {
  Enemy& e = f.e;
  Voss& v = *f.w.voss;
  if (f.First()) e.aim = f.toTorso;
  const bool throws = f.Telegraph(0.38f, AimLine);
  if (f.clock < 0.3f) e.aim = f.toTorso;
  if (throws) {
    // The knife flies 2.5 past the target, at most 13. Its life is that length over its speed: for
    // a target 6 away, 8.5 / 21, about 0.4 s.
    const float far = std::min(Dist(f.targetTorso, f.torso) + 2.5f, 13.f);
    f.PlaceBullet(f.torso + e.aim * 0.5f, e.aim, 21, far / 21, Missile::Knife);
    v.spot = e.pos;
    // Searches back from the end of the flight in steps of 0.5 for a place where he can stand,
    // since he has to walk there. If there is none, the knife counts as lying at his feet.
    for (float l = far; l > 1; l -= 0.5f) {
      const Vec2 p = e.pos + e.aim * l;
      if (!f.room.Contains(p, 0.8f) || f.w.Blocked(p, e.r)) continue;
      v.spot = p;
      break;
    }
    f.Threw(e.aim);
    ShowArm(e, e.aim);
  }
  if (f.clock <= 0.7f) return false;
  // Goes straight on without BeginMove, so no new target is picked and the turn between posse and
  // player does not change. False is returned because a move is still running: he gets no rest
  // before he fetches the knife.
  StartMove(f.w, e, Move::VFetch);
  return false;
}

bool VFetch(F& f) {
  enum { Walks, HasIt };
  Enemy& e = f.e;
  const Vec2 knife = f.w.voss->spot;
  if (f.First()) f.MarkGround(knife, 1.2f);
  if (f.act == Walks) {
    // After 2.6 s he has the knife even if he could not reach it, so he cannot get stuck here.
    if (Dist(e.pos, knife) > 0.5f && f.clock < 2.6f) {
      f.Walk(knife, 8);
      e.aim = Normalized(knife - e.pos);
    } else {
      f.act = HasIt;
      f.clock = 3;  // the end is timed from here on the clock
    }
  }
  return f.clock > 3.2f;
}

bool VRollThrough(F& f) {
  enum { Rolls, Strikes };
  Enemy& e = f.e;
  if (f.First()) {
    const Vec2 way = f.target.pos - e.pos;
    // He ends 1.7 behind the target, with a limit of 8 units: from 4 away he rolls 5.7, which
    // takes about 0.41 s.
    Roll(f.w, e, way, std::min(Length(way) + 1.7f, 8.f) / RollSpeed);
    f.w.voss->rollCd = std::max(f.w.voss->rollCd, 1.2f);
    return false;
  }
  if (f.act == Rolls) {  // the roll is over: no script runs during one (VossTick)
    f.act = Strikes;
    f.clock = 0;
    // After the roll the target is usually behind him, so he takes aim again before the cut.
    e.aim = f.ToFeetNow();
    f.StartTelegraph();
    return false;
  }
  if (f.At(0.18f)) {
    f.EndTelegraph();
    Slash(f, e.aim, 1.8f, 55);
    if (f.Interrupted()) return false;
  }
  return f.clock > 0.55f;
}

bool VLunge(F& f) {
  Enemy& e = f.e;
  if (f.First()) ShowTheWay(f, 0.7f);
  // A short run of 0.25 s, about 3 units, along the lane shown. After the cut he stands open for
  // 1.25 s, the longest such pause among his knife moves.
  if (f.Between(0.7f, 0.95f)) f.Dash(e.aim, 12);
  if (f.At(0.95f)) {
    f.EndTelegraph();
    Slash(f, e.aim, 1.7f, 60);
    if (f.Interrupted()) return false;
  }
  return f.clock > 2.2f;
}

bool VLoad(F& f) {
  // BeginMove sets loadT. The shots are filled only at the end, so a reload that is broken off
  // gives none.
  if (f.clock < f.w.voss->loadT) return false;
  f.w.voss->shots = f.e.phase == Pistols ? Voss::PistolShots : RifleShots;
  return true;
}

}  // namespace Scripts

namespace {

// One of the posse, or none: the player. The more of them stand, the less often it is the player.
Ally* AnyOfPosse(World& w, const Ally* otherThan) {
  std::vector<Ally*> standing;
  for (Ally* a : w.voss->posse) {
    if (Standing(a) && a != otherThan) standing.push_back(a);
  }
  if (standing.empty()) return nullptr;
  // With four standing the player is chosen with a chance of 0.4, with two 0.7. The one excluded
  // by otherThan still counts here.
  if (w.rng.Chance(Clamp01(1 - 0.15f * float(PosseStanding(w))))) return nullptr;
  return w.rng.Pick(standing);
}

Ally* WeakestOfPosse(Voss& v) {
  Ally* weakest = nullptr;
  for (Ally* a : v.posse) {
    if (Standing(a) && (!weakest || a->hp < weakest->hp)) weakest = a;
  }
  return weakest;
}

// Whom his next move is aimed at; none: the player.
void PickTargets(World& w, const Enemy& e, int move) {
  Voss& v = *w.voss;
  v.target = v.otherTarget = nullptr;
  if (e.phase == Blades) {  // in turn the weakest of the posse and the player; at bay only the player
    if (move == Move::VLunge) return;
    // playerTurn starts as true, so the first knife move goes at the posse. When none of them
    // stands, the target stays empty, which means the player.
    v.playerTurn = !v.playerTurn;
    if (!v.playerTurn) v.target = WeakestOfPosse(v);
    return;
  }
  // VThrough and VFallBack are meant for the player, so their main target stays empty.
  if (move != Move::VThrough && move != Move::VFallBack) v.target = AnyOfPosse(w, nullptr);
  v.otherTarget = AnyOfPosse(w, v.target);
  // The draw may have come out for the player, but this move needs an ally to shoot through, so
  // the first who stands is taken.
  if (move == Move::VThrough && !v.otherTarget) {
    const auto first = std::find_if(v.posse.begin(), v.posse.end(), Standing);
    if (first != v.posse.end()) v.otherTarget = *first;
  }
}

void BeginMove(World& w, Enemy& e, int move) {
  PickTargets(w, e, move);
  // Must be set before the script runs, which compares the clock with it. Emptying the guns with
  // VFan costs 0.2 s more than another reload of the pistols.
  if (move == Move::VLoad) w.voss->loadT = e.phase == Rifle ? 1.3f : w.duel->lastMove == Move::VFan ? 1.2f : 1;
  StartMove(w, e, move);
}

bool DodgesAway(World& w, Enemy& e) {
  const bool dynamite = std::any_of(w.bombs.begin(), w.bombs.end(), [&](const Bomb* b) {
    // Counts by where the player's bomb will land, not where it is now, so he leaves before it
    // arrives.
    return b->byPlayer && !b->dead && Dist(b->to, e.pos) <= 2.6f;
  });
  if (AtBay(e) || w.voss->rollCd > 0 || (w.voss->hitsInARow < 3 && !dynamite)) return false;
  Roll(w, e, SideOf(w, e, Normalized(e.pos - w.player.pos), 80), 0.36f);
  // Shortens the rest, so that he attacks soon after the roll.
  e.stateT = std::min(e.stateT, 0.15f);
  return true;
}

void CircleTarget(World& w, Enemy& e, float dt) {
  // With the knives he circles the player, even if his last move went at one of the posse.
  const Vec2 center = AsTarget(w, e.phase == Blades ? nullptr : w.voss->target).pos;
  if (e.nextSpot <= 0) {
    e.nextSpot = 0.25f;
    // When he stands on the center there is no direction to normalize, so a fixed one is used.
    const Vec2 toCenter = Dist(center, e.pos) < 0.01f ? Down : Normalized(center - e.pos);
    for (int i = 0; i < 10; ++i) {
      const float angle = w.rng.Range(-55, 55);
      const float distance = KeepAway[e.phase] + w.rng.Range(-1, 1);
      // A place on a ring around the center, at most 55 degrees to either side of where he is now:
      // with the rifle 10 to 12 away. If ten draws fail, the old goal stays.
      const Vec2 p = center - Rot(toCenter, angle) * distance;
      if (!w.map->rooms[size_t(e.room)].Contains(p, 1.6f) || w.Blocked(p, e.r)) continue;
      e.goal = p;
      break;
    }
  }
  Walk(w, e, e.goal, e.def->speed * (AtBay(e) ? 0.7f : Pace[e.phase]), dt);
  if (Dist(center, e.pos) > 0.01f) e.aim = Normalized(center - e.pos);
}

int NextMove(World& w, const Enemy& e) {
  using namespace Move;
  static constexpr int twoGuns[] = {VLeftRight, VCrossfire, VFan, VRollFire};
  static constexpr int longRifle[] = {VBuffalo, VLever, VThrough, VBuffalo, VLever};  // the first two more often
  static constexpr int coldSteel[] = {VClose, VWaltz, VThrow, VRollThrough};
  static constexpr int atBay[] = {VLunge};  // a single one, but it also draws a random number
  // Comes before the draw, so that he does not begin a shooting move with nothing loaded. Knives
  // need no shots.
  if (e.phase != Blades && w.voss->shots <= 0) return VLoad;
  if (AtBay(e)) return PickMove(w, atBay);
  return e.phase == Pistols ? PickMove(w, twoGuns) : e.phase == Rifle ? PickMove(w, longRifle) : PickMove(w, coldSteel);
}

void VossBetweenMoves(World& w, Enemy& e, float dt) {
  // While he dodges, the rest does not run down and no move begins.
  if (DodgesAway(w, e)) return;
  CircleTarget(w, e, dt);
  e.stateT -= dt;
  // Passes over NextMove, so it also comes when the rifle is empty; VFallBack then strikes and
  // rolls without shooting. Rests with the rifle last at most 0.7 s, so this can follow directly
  // on the last move.
  if (e.phase == Rifle && Dist(w.player.pos, e.pos) <= 3 && e.stateT < 0.9f) {
    return BeginMove(w, e, Move::VFallBack);
  }
  if (e.stateT <= 0) BeginMove(w, e, NextMove(w, e));
}

float VossRestAfter(World& w, const Enemy& e) {
  if (e.phase == Pistols) return w.rng.Range(0.45f, 0.75f);
  if (e.phase == Rifle) return w.rng.Range(0.4f, 0.7f);
  return AtBay(e) ? 0.9f : w.rng.Range(0.22f, 0.45f);
}

// Walks to the crates for the next weapon and says why.
void ChangeWeapon(World& w, Enemy& e, float dt) {
  Voss& v = *w.voss;
  v.changeT += dt;
  if (v.change == Voss::WalksToWeapon) {
    const Vec2 goal = w.duel->vossCrates - Vec2{0, 1.5f};
    // After 6 s he takes the weapon from wherever he has got to, so a blocked way cannot stop the
    // fight.
    if (Dist(e.pos, goal) > 0.5f && v.changeT < 6) {
      Walk(w, e, goal, v.changeT < 0.4f ? 12 : 7.5f, dt);
      e.aim = Normalized(goal - e.pos);
      e.TurnTo(e.aim, 0.05f);
      return;
    }
    // From here changeT counts from his arrival: the weapon is in his hand at 0.7 s, and he fights
    // again at 2.1.
    v.changeT = 0;
    v.change = Voss::TakesItUp;
    e.aim = Up;
    w.Emit(PropBreakEvent{w.duel->vossCrates + Vec2{0, 0.3f}, PropKind::Crate});
    return;
  }
  // The comparison makes this run once, since weaponSet equals the phase afterwards.
  if (v.changeT >= 0.7f && e.weaponSet < e.phase) {
    e.weaponSet = e.phase;
    if (e.phase == Rifle) v.shots = RifleShots;
    w.Say(e,
          e.phase == Rifle ? "Guns are tools. I brought more than one."
                           : "No more lead. Good. I never liked doing this from a distance.",
          Salmon, 2.4f);
    e.aim = Normalized(w.player.pos - e.pos);
  }
  if (v.changeT < 2.1f) return;
  v.change = Voss::Armed;
  // Ends the long wait that BeginVossPhase set.
  e.phaseRestT = 0;
  e.stateT = 0.7f;
  v.rollCd = 1.5f;
  v.hitsInARow = 0;
}

// Spawned from the developer panel, he comes without his scene.
void FightAlone(World& w, Enemy& e) {
  MakeVoss(w, e);
  w.voss->scene = Voss::Fight;
}

}  // namespace

int PosseStanding(const WorldState& w) {
  return w.voss ? int(std::count_if(w.voss->posse.begin(), w.voss->posse.end(), Standing)) : 0;
}

void VossTick(World& w, Enemy& e, float dt) {
  if (!w.voss) FightAlone(w, e);
  Voss& v = *w.voss;
  // These two run on during a roll or a change of weapon, because they come before the early
  // returns.
  if (v.rowEndsT > 0) v.rowEndsT -= dt;
  if (v.rollCd > 0) v.rollCd -= dt;
  // Goes before the roll and the move, so neither continues while he fetches a weapon.
  if (v.change != Voss::Armed) return ChangeWeapon(w, e, dt);
  if (v.rollT > 0) {  // his move waits: its clock goes on after the roll
    v.rollT -= dt;
    w.Move(e.pos, v.rollDir * (RollSpeed * dt), e.r);
    e.TurnTo(v.rollDir, 0.05f);
    return;
  }
  if (e.move.id == Move::Idle) return VossBetweenMoves(w, e, dt);
  // The lines below run only in the tick in which the move has ended.
  if (!MoveTick(w, e, AsTarget(w, v.target), dt)) return;
  v.repeats = false;
  e.stateT = VossRestAfter(w, e);
}

void BeginVossPhase(World& w, Enemy& e) {
  if (!w.voss) FightAlone(w, e);
  Voss& v = *w.voss;
  e.phaseRestT = 99;  // until he has fetched the next weapon
  v.change = Voss::WalksToWeapon;
  // Breaks off a roll under way, which would otherwise go on after the change of weapon.
  v.rollT = v.changeT = v.loadT = 0;
  w.Emit(BossPhaseEvent{e.pos, e.phase, std::string(PhaseTitle(e))});
}

}  // namespace Dravo::Sim
