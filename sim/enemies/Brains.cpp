/*
 * Decides tick by tick what an enemy does, with one small state machine per kind of ordinary
 * enemy. A typical brain goes from TakePosition through Telegraph to Attack or Rush, and Rest
 * leads back to the beginning; stateT is the clock of whichever state is on, so a change of state
 * must set it anew. Most brains that need a clear shot let SeeksSight take over the whole tick
 * when the target has been hidden too long. Movement goes through Walk or World::Move, while
 * shots, bombs and events are handed to the world. The table at the end ties each Brain to its
 * function and traits, and RowOf reads it by index.
 */
#include "sim/enemies/Brains.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Kills.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Spawning.h"
#include "sim/enemies/Target.h"
#include "sim/floors/PropFactory.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/trail/Pickups.h"
#include "sim/world/World.h"

// How each kind fights.
namespace Dravo::Sim {

namespace {

// unseenT stops growing at the sum, 2.8. Once the target is seen, it takes 0.3 s to sink below
// 2.5, and that is the extra step out of cover.
constexpr float SeekAfter = 2.5f, StepOut = 0.3f;  // seconds

// For aiming: from torso to torso, whereas ToFeet measures along the ground and serves walking and
// rushing.
Vec2 ToTorso(const Enemy& e, const Target& target) {
  return Normalized(target.Torso() - PlainTorso(e));
}
Vec2 ToFeet(const Enemy& e, const Target& target) {
  return Normalized(target.pos - e.pos);
}
float DistanceTo(const Enemy& e, const Target& target) {
  return Dist(target.pos, e.pos);
}
// The side comes from the id, so it needs no memory and stays the same from tick to tick. Enemies
// 4 and 5 circle in opposite directions and do not bunch up.
float SideOf(const Enemy& e) {
  return e.id % 2 == 0 ? 1.f : -1.f;
}

// Ends an attack: the enemy takes position, and does not attack again for so many seconds.
void Rest(Enemy& e, float seconds) {
  // The wait before the next attack is the stateT of TakePosition. The telegraph flag is left as
  // it is, so a brain that attacks out of a telegraph must clear it first.
  e.state = Enemy::TakePosition;
  e.stateT = seconds;
}

// Walks to a firing position, and after a while to the next.
void TakePosition(World& w, Enemy& e, const Target& target, float dt, float minD, float maxD, float minT, float maxT) {
  // Setting nextSpot to 0 is therefore how the brains give up a spot from which they see nothing.
  if (e.nextSpot <= 0) {
    e.goal = PickPosition(w, e, target, minD, maxD);
    // Equal bounds draw no random number, as with the mortar (5, 5) and the Gatling (4, 4).
    e.nextSpot = minT == maxT ? minT : w.rng.Range(minT, maxT);
  }
  Walk(w, e, e.goal, e.def->speed, dt);
}

// Steps out of cover to where the target can be seen.
void SideStep(World& w, Enemy& e, const Target& target) {
  const Vec2 u = ToFeet(e, target);
  // His own side is tried first, then the other. A place 1.5 to the side will do if his body fits
  // there and a shot from torso height reaches the target.
  for (const float side : {SideOf(e), -SideOf(e)}) {
    const Vec2 p = e.pos + Rot(u, 90 * side) * 1.5f;
    if (w.Blocked(p, e.r) || !w.CanHit(p + TorsoOffset, target.pos)) continue;
    e.state = Enemy::SideStep;
    e.goal = p;
    e.stateT = 1.3f;
    return;
  }
  // Neither side will do: he asks again in half a second and meanwhile goes to a new spot.
  e.stateT = 0.5f;
  e.nextSpot = 0;
}

// A shooter who has not seen his target for a while walks towards it until he does, and then one step more: his bullets
// are wider than his sight, and would strike the edge of the cover. Returns whether he is doing that.
bool SeeksSight(World& w, Enemy& e, const Target& target, float dt) {
  // A telegraph or a burst counts as seeing, or the walk would break off an attack already begun.
  // A blinded enemy counts as seeing too, so that he does not set out to look.
  const bool attacks = e.state == Enemy::Telegraph || e.state == Enemy::Attack;
  const bool sees = attacks || e.ails.blind > 0 || SeesTarget(w, e, target);
  // Read before unseenT changes, so this tick still goes by the state of the last one.
  const bool seeks = e.unseenT >= SeekAfter;
  // Hidden: the time grows up to its cap. Seen while seeking: it runs down, 2.8 to 2.5, and he
  // keeps walking. Seen otherwise: it starts again from 0, so short glimpses of the target prevent
  // a search.
  e.unseenT = !sees ? std::min(e.unseenT + dt, SeekAfter + StepOut) : seeks ? e.unseenT - dt : 0;
  if (!seeks) return false;
  e.state = Enemy::TakePosition;
  // The caller returns before its own countdown, so the wait for the next attack must go on here.
  // Having found his target, he may attack at once.
  e.stateT -= dt;
  Walk(w, e, target.pos, e.def->speed, dt);
  // The goal and the post move along with him, or he would walk straight back behind the cover he
  // has just left.
  e.goal = e.gunman.post = e.pos;  // there he stays
  e.nextSpot = 1;
  return true;
}

// A gunman holds a post, fires a burst from where he sees the target, and goes back to the post.
// Only if he stands at his goal and still sees nothing does he step out sideways. Trapper and
// Officer run this first and then add their own tricks, depending on the state it leaves behind.
void Gunman(World& w, Enemy& e, const Target& target, float dt) {
  if (SeeksSight(w, e, target, dt)) return;
  e.stateT -= dt;
  switch (e.state) {
    case Enemy::TakePosition: {
      // With the target this close he draws a new spot every tick, whatever nextSpot says, and
      // walks a quarter faster.
      const bool pressed = DistanceTo(e, target) < 3.2f;
      if (pressed || e.nextSpot <= 0) {
        e.goal = e.gunman.post = PickPosition(w, e, target, 5, 9);
        e.nextSpot = w.rng.Range(2.4f, 3.6f);
      }
      Walk(w, e, e.goal, e.def->speed * (pressed ? 1.25f : 1), dt);
      if (e.stateT <= 0) {
        if (SeesTarget(w, e, target)) {
          EnterTelegraph(w, e, e.def->telegraph);
        } else if (Dist(e.pos, e.goal) <= 0.5f) {
          // He has arrived and sees nothing, so waiting longer would not help. While still on his
          // way he merely looks again after 0.3 s.
          SideStep(w, e, target);
        } else {
          e.stateT = 0.3f;
        }
      }
      break;
    }
    case Enemy::Telegraph:
      if (e.stateT > 0) break;
      e.telegraph = false;
      e.state = Enemy::Attack;
      e.gunman.shotsLeft = e.def->burst;
      // No delay before the first volley: it is fired on the next tick.
      e.stateT = 0;
      break;
    case Enemy::Attack:
      if (e.stateT > 0) break;
      // The aim is taken anew for each volley, so a burst follows a moving target.
      EnemyFire(w, e, ToTorso(e, target), e.def->shots, e.def->spread, e.def->bulletSpeed);
      e.stateT = 0.16f;
      // A burst of 3 counts 3, 2, 1 and fires three volleys 0.16 s apart. A burst of 1 fires once
      // and goes straight to Rest.
      if (--e.gunman.shotsLeft > 0) break;
      Rest(e, e.def->fireEvery * w.rng.Range(0.8f, 1.2f));
      // After a side step the goal is still the open place, so he is sent back to his post.
      e.goal = e.gunman.post;
      e.nextSpot = w.rng.Range(1.6f, 2.6f);
      break;
    case Enemy::SideStep:
      Walk(w, e, e.goal, 1.5f * e.def->speed, dt);
      // stateT starts at 1.3, so after 0.4 s he may stop and aim wherever he sees the target, even
      // short of his goal. If he never sees it, he gives up at 0 and draws a new spot.
      if (SeesTarget(w, e, target) && (Dist(e.pos, e.goal) <= 0.25f || e.stateT < 0.9f)) {
        EnterTelegraph(w, e, e.def->telegraph);
      } else if (e.stateT <= 0) {
        Rest(e, 0.4f);
        e.nextSpot = 0;
      }
      break;
  }
}

// Fights as a gunman and lays traps between bursts. The counter counts calls in TakePosition, not
// seconds, so its pace depends on the tick rate.
void Trapper(World& w, Enemy& e, const Target& target, float dt) {
  Gunman(w, e, target, dt);
  int& ticks = e.gunman.sinceBurst;
  if (e.state == Enemy::Attack) ticks = 0;
  if (e.state != Enemy::TakePosition) return;
  // The first trap comes at count 200 after a burst, the next at 620, then 1040; an attack starts
  // the count afresh. The counter goes up even when no trap is laid. With 30 hazards about, this
  // turn is lost and the next is 420 counts away.
  if (ticks++ % 420 != 200 || w.hazards.size() >= 30) return;
  Hazard* trap = LayHazard(w, HazardKind::Trap, e.pos, 0.4f);
  trap->laidBy = &e;
  trap->src = e.def->id;
}

// He gives orders, and calls for help once.
void Officer(World& w, Enemy& e, const Target& target, float dt) {
  Gunman(w, e, target, dt);
  // The time runs on during an attack, but an order that falls due then waits until he takes
  // position again.
  e.officer.nextOrder -= dt;
  if (e.officer.nextOrder > 0 || e.state != Enemy::TakePosition) return;
  e.officer.nextOrder = 7;
  for (Enemy* other : w.enemies) {
    // Only the living in his own room are rallied, neither he himself nor a boss.
    if (other != &e && !other->dead && !other->def->boss && other->room == e.room) other->rally = 4;
  }
  w.Emit(OrderEvent{e.id, e.pos, "Fire at will!"});
  const Room& room = w.map->rooms[size_t(e.room)];
  const Names& men = w.CurBiome().enemies;  // none on the last floor
  // calledHelp stays false when the room has fewer than two cells or the biome has no enemies; the
  // test then comes round again with the next order, 7 s later.
  if (e.officer.calledHelp || room.cells.size() < 2 || men.empty()) return;
  e.officer.calledHelp = true;
  const EnemyDef& man = Content::Enemy(men.front());
  // Two men of the biome's first kind. They are spawned after the loop over w.enemies has ended,
  // so that list does not grow while it is being walked.
  for (int i = 0; i < 2; ++i) SpawnEnemy(w, man, SpawnSpot(w, man, room, 0), e.room, 0.9f);
}

// He needs no firing position: he walks at the target until 3.5 away and may begin to aim from
// anywhere under 7, if he sees it.
void Shotgunner(World& w, Enemy& e, const Target& target, float dt) {
  if (SeeksSight(w, e, target, dt)) return;
  e.stateT -= dt;
  const float d = DistanceTo(e, target);
  if (e.state == Enemy::TakePosition) {
    if (d > 3.5f) Walk(w, e, target.pos, e.def->speed, dt);
    if (e.stateT <= 0 && d < 7 && SeesTarget(w, e, target)) EnterTelegraph(w, e, e.def->telegraph + 0.1f);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    EnemyFire(w, e, ToTorso(e, target), e.def->shots, e.def->spread, 0.9f * e.def->bulletSpeed, Pellets::Scattered);
    Rest(e, e.def->fireEvery);
  }
}

// Shoots one aimed bullet from afar. The aim follows the target until 0.22 s before the shot and
// is then fixed, which leaves that moment for stepping out of the line.
void Rifleman(World& w, Enemy& e, const Target& target, float dt) {
  if (SeeksSight(w, e, target, dt)) return;
  e.stateT -= dt;
  if (e.state == Enemy::TakePosition) {
    TakePosition(w, e, target, dt, 6, 10, 3, 4.5f);
    if (e.stateT > 0) return;
    if (SeesTarget(w, e, target)) {
      EnterTelegraph(w, e, e.def->telegraph, Warning::AimLine);
    } else {
      e.stateT = 0.5f;
      e.nextSpot = 0;
    }
  } else if (e.stateT > 0.22f) {
    e.aim = ToTorso(e, target);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    // Fires along the stored aim. Taking it anew here would undo the pause above.
    EnemyFire(w, e, e.aim, 1, 0, e.def->bulletSpeed);
    Rest(e, e.def->fireEvery);
  }
}

// Serves both Dynamiter and Bottler, who differ only in the kind of bomb. He throws without seeing
// his target, and so does without SeeksSight; distance alone decides.
void Lobber(World& w, Enemy& e, const Target& target, float dt) {
  e.stateT -= dt;
  const float d = DistanceTo(e, target);
  if (e.state == Enemy::TakePosition) {
    TakePosition(w, e, target, dt, 4.5f, 7.5f, 2, 3);
    if (e.stateT <= 0 && d < 10) EnterTelegraph(w, e, 0.5f);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    Bomb* bomb = w.Make<Bomb>();
    bomb->kind = e.def->brain == Brain::Bottler ? BombKind::Bottle : BombKind::Dynamite;
    bomb->from = bomb->pos = Torso(e);
    // Aims half a second ahead: at a target running at speed 4 the throw goes 2 units in front of
    // it.
    bomb->to = target.pos + target.vel * 0.5f;
    bomb->dur = 0.8f;
    bomb->fuse = 0.9f;
    bomb->radius = 1.6f;
    bomb->dmg = 0;
    bomb->src = e.def->id;
    Rest(e, e.def->fireEvery * w.rng.Range(0.8f, 1.2f));
  }
}

// Like the rifleman, he fixes his aim shortly before the throw, here for the last 0.2 s. The bola
// roots whomever it hits.
void BolaThrower(World& w, Enemy& e, const Target& target, float dt) {
  if (SeeksSight(w, e, target, dt)) return;
  e.stateT -= dt;
  if (e.state == Enemy::TakePosition) {
    TakePosition(w, e, target, dt, 4, 7, 2, 3);
    if (e.stateT > 0) return;
    if (SeesTarget(w, e, target)) {
      EnterTelegraph(w, e, 0.6f);
    } else {
      e.stateT = 0.4f;
      e.nextSpot = 0;
    }
  } else if (e.stateT > 0.2f) {
    e.aim = ToTorso(e, target);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    // It starts a little in front of his torso, and the event names the same point.
    const Vec2 from = Torso(e) + e.aim * 0.35f;
    Bullet* bola = ShotOf(w, e, from, e.aim, e.def->bulletSpeed, 3);
    bola->missile = Missile::Bola;
    bola->impact.root = true;
    bola->r = 0.22f;
    w.Emit(ThrowEvent{e.id, from});
    Rest(e, e.def->fireEvery);
  }
}

// Fires over cover without seeing the target, so sight is tested nowhere here. One salvo is
// def->shots shells.
void MortarCrew(World& w, Enemy& e, const Target& target, float dt) {
  e.stateT -= dt;
  if (e.state == Enemy::TakePosition) {
    TakePosition(w, e, target, dt, 6, 10, 5, 5);
    if (e.stateT <= 0) EnterTelegraph(w, e, 0.7f);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    for (int i = 0; i < e.def->shots; ++i) {
      // The first shell is aimed 0.7 s ahead of the target, the others 1.2 to 3 away from where it
      // stands now. Running straight on leads into the first, standing still leaves him among the
      // rest.
      Vec2 to = target.pos + target.vel * 0.7f;
      if (i > 0) {
        // Angle and distance are drawn in separate statements because C++ leaves the order of
        // operands open; in one expression the same seed could give different places.
        const float angle = w.rng.Range(0, 360);
        const float distance = w.rng.Range(1.2f, 3);
        to = target.pos + Rot({1, 0}, angle) * distance;
      }
      // A point outside the room, or too near its edge, is replaced by the target's own position.
      if (!w.map->rooms[size_t(e.room)].Contains(to, 0.5f)) to = target.pos;
      Bomb* shell = w.Make<Bomb>();
      shell->kind = BombKind::Shell;
      shell->from = shell->pos = Torso(e);
      shell->to = to;
      // The shells come down one after another: the first takes 1.2 s, the second 1.45, the third
      // 1.7.
      shell->dur = 1.2f + 0.25f * float(i);
      shell->radius = 1.4f;
      shell->dmg = 0;
      shell->src = e.def->id;
    }
    w.Emit(EnemyShotEvent{e.id, Torso(e), {0, 1}});
    Rest(e, e.def->fireEvery);
  }
}

// Fires a stream that swings about a direction fixed at the start of the burst. It does not follow
// the target, who can run round it.
void GatlingCrew(World& w, Enemy& e, const Target& target, float dt) {
  if (SeeksSight(w, e, target, dt)) return;
  e.stateT -= dt;
  switch (e.state) {
    case Enemy::TakePosition:
      TakePosition(w, e, target, dt, 5, 8, 4, 4);
      if (e.stateT <= 0 && SeesTarget(w, e, target)) EnterTelegraph(w, e, 0.9f, Warning::AimLine);
      break;
    case Enemy::Telegraph:
      if (e.stateT > 0) break;
      e.telegraph = false;
      e.state = Enemy::Attack;
      e.stateT = 2.2f;
      e.heading = e.aim;
      e.nextShot = e.nextSpot;  // the reason stands at Enemy::nextShot
      break;
    case Enemy::Attack:
      if (e.nextShot <= 0) {
        e.nextShot = 0.085f;
        // With stateT falling from 2.2, the swing starts at 0 degrees, reaches 35 after about 0.65
        // s, crosses the middle at 1.3 s, reaches -35 at about 1.96 s and ends near -30. The 2.2
        // here must equal the length set in Telegraph, or the burst would begin off its line.
        const float sweep = 35 * std::sin(2.4f * (2.2f - e.stateT));
        EnemyFire(w, e, Rot(e.heading, sweep), 1, 4, 8.5f);
      }
      if (e.stateT > 0) break;
      Rest(e, e.def->fireEvery);
      // Makes him leave his place at once after a burst.
      e.nextSpot = 0;
      break;
  }
}

void Knifer(World& w, Enemy& e, const Target& target, float dt) {
  if (SeeksSight(w, e, target, dt)) return;
  e.stateT -= dt;
  if (e.state == Enemy::TakePosition) {
    const float d = DistanceTo(e, target);
    // Beyond 5.5 he closes in, under 3 he backs away, and in between he circles. At distance 2 his
    // goal lies 2 units behind him, straight away from the target.
    const Vec2 goal = d > 5.5f ? target.pos
                      : d < 3  ? e.pos + (e.pos - target.pos)
                               : e.pos + Rot(ToFeet(e, target), 90) * (2 * SideOf(e));
    Walk(w, e, goal, e.def->speed, dt);
    if (e.stateT <= 0 && d < 8 && SeesTarget(w, e, target)) EnterTelegraph(w, e, 0.35f);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    const Vec2 dir = ToTorso(e, target);
    const Vec2 from = Torso(e) + dir * 0.35f;
    for (const float angle : {-13.f, 0.f, 13.f}) {
      Bullet* knife = ShotOf(w, e, from, Rot(dir, angle), e.def->bulletSpeed, 4);
      // A def that names no missile of its own, and so says Bullet, throws knives; any other
      // missile is kept.
      knife->missile = e.def->missile == Missile::Bullet ? Missile::Knife : e.def->missile;
    }
    w.Emit(ThrowEvent{e.id, from});
    Rest(e, e.def->fireEvery * w.rng.Range(0.8f, 1.2f));
  }
}

// Walks up without regard to sight and slams the ground. Since the telegraph begins at 3.2 and
// lasts 0.8 s, the target has time to get beyond the 1.4 of the blow itself.
void Brute(World& w, Enemy& e, const Target& target, float dt) {
  e.stateT -= dt;
  const float d = DistanceTo(e, target);
  if (e.state == Enemy::TakePosition) {
    Walk(w, e, target.pos, e.def->speed, dt);
    if (e.stateT <= 0 && d < 3.2f) EnterTelegraph(w, e, 0.8f);
  } else if (e.stateT <= 0) {
    e.telegraph = false;
    w.Emit(SlamEvent{e.pos});
    // A full ring, one bullet every 25.7 degrees or so, wherever the target stands.
    for (int i = 0; i < 14; ++i) ShotOf(w, e, Torso(e), Rot({1, 0}, float(i) * 360 / 14), 6, 4);
    if (d <= 1.4f) StrikeAt(w, e, target, 1, e.pos);
    Rest(e, e.def->fireEvery);
  }
}

// Once the fuse burns there is no way back to TakePosition: he stands still and dies 0.45 s later,
// whether or not the target has fled.
void Kamikaze(World& w, Enemy& e, const Target& target, float dt) {
  e.kamikaze.age += dt;
  if (e.state == Enemy::TakePosition) {
    const float d = DistanceTo(e, target);
    Walk(w, e, target.pos, e.def->speed, dt);
    // After 7 s he lights the fuse wherever he is, so he cannot be led about for ever.
    if (d < 1.3f || e.kamikaze.age > 7) EnterTelegraph(w, e, 0.45f);
    return;
  }
  e.stateT -= dt;
  // His death goes through Kill like others, with nullptr because no one dealt the blow; his row
  // in the table says that he explodes.
  if (e.stateT <= 0) Kill(w, e, nullptr);
}

// Ends the telegraph with a straight run to where the target is now. False while it still telegraphs.
bool BeginRush(Enemy& e, const Target& target, float seconds) {
  // The aim follows the target through the telegraph, but the run uses heading, which is set only
  // once. The target can therefore sidestep a rush under way.
  e.aim = ToFeet(e, target);
  if (e.stateT > 0) return false;
  e.telegraph = false;
  e.state = Enemy::Rush;
  e.heading = e.aim;
  e.stateT = seconds;
  return true;
}

// Runs straight at the target from a distance. The run covers a little more than the range it
// starts from: 9.5 * 0.6 = 5.7 against 5, and for a hunter 15 * 0.45 = 6.75 against 6.5.
void Brawler(World& w, Enemy& e, const Target& target, float dt) {
  const bool hunter = e.def->hunter;
  e.stateT -= dt;
  switch (e.state) {
    case Enemy::TakePosition: {
      Vec2 goal = target.pos;
      const float d = DistanceTo(e, target);
      if (hunter) {
        // Standing on the target there is no direction to normalize, so a fixed one is taken.
        const Vec2 u = d < 0.01f ? Vec2{1, 0} : ToFeet(e, target);
        const float id = float(e.id);
        // Two waves of different pace make the swaying hard to foresee, and the id shifts them so
        // that a pack does not sway in step. The sum lies between -1.6 and 1.6.
        const float weave = std::sin(7.5f * w.time + 1.7f * id) + 0.6f * std::sin(13.1f * w.time + id);
        // The sway narrows as he comes near: at distance 2 the factor is 1, so at most 1.6 to the
        // side; from 5.2 on it stays at 2.6.
        goal += Rot(u, 90) * (weave * std::min(d / 2, 2.6f));
      }
      Walk(w, e, goal, e.def->speed, dt);
      if (e.stateT <= 0 && d > 1.2f && d < (hunter ? 6.5f : 5) && SeesTarget(w, e, target)) {
        EnterTelegraph(w, e, hunter ? 0.28f : 0.55f);
      }
      break;
    }
    case Enemy::Telegraph:
      BeginRush(e, target, hunter ? 0.45f : 0.6f);
      break;
    case Enemy::Rush: {
      const bool blocked = w.Move(e.pos, e.heading * ((hunter ? 15 : 9.5f) * dt), e.r);
      if (!blocked && e.stateT > 0) break;
      if (blocked || e.runsThrough) w.Emit(HitThingEvent{e.pos, -e.heading, HitThingEvent::Heavy});
      // Such an enemy is gone when his run ends, by a wall or by time, and never gets to Rest.
      if (e.runsThrough) {
        e.dead = true;
        break;
      }
      // Luring him into a wall pays: he is stunned on top of his rest.
      if (blocked) e.ails.stun = 0.9f;
      Rest(e, hunter ? 0.7f : 2);
      break;
    }
  }
}

// Comes at the target from the side until within 2.6, then snaps forward. The snap reaches 10 *
// 0.28 = 2.8, just beyond that distance.
void Biter(World& w, Enemy& e, const Target& target, float dt) {
  e.stateT -= dt;
  switch (e.state) {
    case Enemy::TakePosition: {
      const float d = DistanceTo(e, target);
      const Vec2 round = Rot(ToFeet(e, target), 90) * (1.2f * SideOf(e));
      Walk(w, e, d > 2.6f ? target.pos + round : target.pos, e.def->speed, dt);
      if (e.stateT <= 0 && d < 2.6f) EnterTelegraph(w, e, e.def->telegraph);
      break;
    }
    case Enemy::Telegraph:
      // BeginRush returns true on one tick only, so the bite is announced once.
      if (BeginRush(e, target, 0.28f)) w.Emit(BiteEvent{e.pos});
      break;
    case Enemy::Rush:
      if (w.Move(e.pos, e.heading * (10 * dt), e.r) || e.stateT <= 0) Rest(e, w.rng.Range(0.9f, 1.5f));
      break;
  }
}

// Prowls round the target and leaps from afar. The leap covers 13 * 0.45 = 5.85, so one begun at
// nearly 6.5 falls short of a target that stands still.
void Pouncer(World& w, Enemy& e, const Target& target, float dt) {
  e.stateT -= dt;
  switch (e.state) {
    case Enemy::TakePosition: {
      const float d = DistanceTo(e, target);
      const Vec2 round = Rot(ToFeet(e, target), 90) * (2 * SideOf(e));
      // Beyond 5 he approaches a point beside the target, under 3 he gives ground while circling,
      // and in between he only circles.
      const Vec2 goal = d > 5 ? target.pos + round : d < 3 ? e.pos + round - ToFeet(e, target) : e.pos + round;
      Walk(w, e, goal, e.def->speed, dt);
      // Cover does not stop a leap, hence this line test in place of SeesTarget.
      if (e.stateT <= 0 && d < 6.5f && w.LineClear(e.pos, target.pos, /*coverBlocks=*/false))
        EnterTelegraph(w, e, 0.5f);
      break;
    }
    case Enemy::Telegraph:
      if (BeginRush(e, target, 0.45f)) w.Emit(BiteEvent{e.pos});
      break;
    case Enemy::Rush:
      if (w.Move(e.pos, e.heading * (13 * dt), e.r) || e.stateT <= 0) {
        Rest(e, e.def->fireEvery * w.rng.Range(0.8f, 1.2f));
      }
      break;
  }
}

void Flyer(World& w, Enemy& e, const Target& target, float dt) {
  e.stateT -= dt;
  switch (e.state) {
    case Enemy::TakePosition:
      // The goal circles the target once in 6 s at distance 3.2. The id shifts it by 50 degrees,
      // so flyers with neighbouring ids spread out.
      Walk(w, e, target.pos + Rot({1, 0}, 60 * w.time + 50 * float(e.id)) * 3.2f, e.def->speed, dt);
      if (e.stateT <= 0) EnterTelegraph(w, e, 0.45f);
      break;
    case Enemy::Telegraph:
      if (e.stateT > 0) break;
      e.telegraph = false;
      e.state = Enemy::Attack;
      e.heading = ToFeet(e, target);
      e.stateT = 0.7f;
      w.Emit(BiteEvent{e.pos});
      break;
    case Enemy::Attack:
      // The dive goes on for its full 0.7 s even if something blocks it. At 8.5 that is about 6
      // units, so it carries well past a target 3.2 away.
      w.Move(e.pos, e.heading * (8.5f * dt), e.r, /*useProps=*/false, /*flying=*/true);
      if (e.stateT <= 0) Rest(e, e.def->fireEvery * w.rng.Range(0.8f, 1.3f));
      break;
  }
}

// Pays out goods for each tenth of health lost. spill remembers how many tenths are paid and never
// falls, so healing and being hurt again pays nothing twice.
void SpillStock(World& w, Enemy& e, float health) {
  static constexpr PickupKind Goods[] = {PickupKind::Heart, PickupKind::Ammo, PickupKind::Dynamite, PickupKind::Key};
  // A loop, because one hit may cost several tenths: from full health to 0.55 makes four rounds,
  // 20 coins and one other item at the third.
  while (e.shopkeeper.spill < FloorInt((1 - health) * 10)) {
    ++e.shopkeeper.spill;
    for (int i = 0; i < 5; ++i) {
      const float angle = w.rng.Range(0, 360);
      const float distance = w.rng.Range(0.3f, 1.1f);
      PopPickup(w, PickupKind::Coin, e.pos + Rot({1, 0}, angle) * distance);
    }
    if (e.shopkeeper.spill % 3 != 0) continue;
    const PickupKind kind = w.rng.Pick(Goods);
    const float angle = w.rng.Range(0, 360);
    PopPickup(w, kind, e.pos + Rot({1, 0}, angle) * 0.8f);
  }
}

// Leads him to exitA and then to exitB; exit is 1 and 2 on the way, and 0 once he is free to fight
// as he likes.
void LeaveTheCounter(World& w, Enemy& e, float dt) {
  const Vec2 goal = e.shopkeeper.exit == 1 ? e.shopkeeper.exitA : e.shopkeeper.exitB;
  w.Move(e.pos, Capped(goal - e.pos, 3.6f * dt), e.r, /*useProps=*/false, /*flying=*/false);
  // A leg also ends when its time is up, so that he cannot hang on a corner for ever.
  if (DistSq(e.pos, goal) > 0.03f && e.shopkeeper.leaveT > 0) return;
  if (e.shopkeeper.exit == 1) {
    e.shopkeeper.exit = 2;
    e.shopkeeper.leaveT = 1.5f;
    return;
  }
  e.shopkeeper.exit = 0;
  e.shopkeeper.leaveT = 0;
  // Props do not count on this walk, so it may end inside one; from there Walk would have to begin
  // in a blocked place.
  if (w.Blocked(e.pos, e.r)) e.pos = w.ClosestFree(e.pos, e.r);
}

// The goal if it is on the player's side of the hut's wall, or another one that is.
Vec2 HutSide(World& w, Enemy& e, const Target& target, Vec2 goal) {
  const auto found = w.huts.find(e.room);
  if (found == w.huts.end()) return goal;
  const IntRect hut = found->second;
  const bool inside = w.UnderRoof(hut, w.player.pos);
  // A point must be on the same side of the wall as the player, and not where he already stands,
  // or he would stop moving.
  const auto fits = [&](Vec2 q) { return w.UnderRoof(hut, q) == inside && DistSq(q, e.pos) > 0.01f; };
  if (fits(goal)) return goal;
  for (int i = 0; i < 8; ++i) {
    const Vec2 q = PickPosition(w, e, target, 3.2f, 8.5f);
    if (fits(q)) return q;
  }
  // After eight vain draws he heads for the door, 2 units to the side of it where the player is.
  return w.ClosestFree(HutDoor(hut) + Vec2{0, inside ? 2.f : -2.f}, e.r);
}

// Three levels of anger make him faster and his volleys thicker as he loses health. Leaving the
// counter replaces only his walking: the states below run on, so he can shoot on the way out.
void Shopkeeper(World& w, Enemy& e, const Target& target, float dt) {
  static constexpr std::string_view Shouts[] = {"You asked for this!", "I warned you, mister!",
                                                "Nobody robs Barnaby Quill!", "That was imported glass!",
                                                "Get out of my store!"};
  e.stateT -= dt;
  e.shopkeeper.nextShout -= dt;
  if (e.shopkeeper.nextShout <= 0) {
    e.shopkeeper.nextShout = w.rng.Range(4, 6.5f);
    w.Say(e, w.rng.Pick(Shouts), Salmon, 1.8f);
  }
  const float health = Clamp01(e.hp / e.maxHp);
  // Health 0.8 gives 0, 0.5 gives 1 and 0.2 gives 2.
  const int anger = health < 0.34f ? 2 : health < 0.67f ? 1 : 0;
  if (e.shopkeeper.exit != 0) {
    LeaveTheCounter(w, e, dt);
  } else if (e.nextSpot <= 0 || Dist(e.pos, e.goal) <= 0.4f) {
    e.goal = HutSide(w, e, target, PickPosition(w, e, target, 4.5f, 8.5f));
    e.nextSpot = w.rng.Range(0.35f, 0.6f);
  }
  switch (e.state) {
    case Enemy::TakePosition:
      if (e.shopkeeper.exit == 0) Walk(w, e, e.goal, (1 + 0.12f * float(anger)) * e.def->speed, dt);
      if (e.stateT <= 0 && SeesTarget(w, e, target)) EnterTelegraph(w, e, 0.5f);
      break;
    case Enemy::Telegraph:
      if (e.stateT > 0) break;
      e.telegraph = false;
      EnemyFire(w, e, ToTorso(e, target), 5 + anger, 34, 8.5f, Pellets::Scattered);
      ++e.shopkeeper.volleys;
      // At the highest anger, odd volleys are followed by a second blast 0.32 s later. Even ones
      // lead to Rest, which is then 1.5 - 0.5 = 1 s.
      if (anger == 2 && e.shopkeeper.volleys % 2 == 1) {
        e.state = Enemy::Attack;
        e.stateT = 0.32f;
      } else {
        Rest(e, 1.5f - 0.25f * float(anger));
      }
      break;
    case Enemy::Attack:
      if (e.stateT > 0) break;
      EnemyFire(w, e, ToTorso(e, target), 6, 40, 8.5f, Pellets::Scattered);
      Rest(e, 1.3f);
      break;
  }
  // Stands after the switch, whose breaks leave only the switch, so goods are spilled in any
  // state.
  SpillStock(w, e, health);
}

constexpr float ByHandAlert = 1.05f, FuseAlert = 1.3f;

// The position of a row matters, since RowOf takes the Brain's number as the index: a new brain
// needs its row at the same place as in the enum. Traits not named in a row keep the defaults of
// BrainRow.
constexpr BrainRow Rows[] = {
    {.brain = Brain::Gunman, .think = Gunman, .strafes = true},
    {.brain = Brain::Shotgunner, .think = Shotgunner, .strafes = true},
    {.brain = Brain::Rifleman, .think = Rifleman, .strafes = true},
    {.brain = Brain::Dynamiter, .think = Lobber, .strafes = true},
    {.brain = Brain::Brawler, .think = Brawler, .alert = ByHandAlert, .byHand = true, .touch = BrainRow::Always},
    {.brain = Brain::Biter, .think = Biter, .alert = ByHandAlert, .byHand = true, .touch = BrainRow::Always},
    {.brain = Brain::Flyer, .think = Flyer, .byHand = true, .touch = BrainRow::Attacking},
    {.brain = Brain::Trapper, .think = Trapper, .strafes = true},
    {.brain = Brain::Bottler, .think = Lobber, .strafes = true},
    {.brain = Brain::Gatling, .think = GatlingCrew},
    {.brain = Brain::Knifer, .think = Knifer, .alert = ByHandAlert},
    {.brain = Brain::Brute, .think = Brute, .alert = ByHandAlert, .byHand = true},
    {.brain = Brain::Officer, .think = Officer, .strafes = true},
    {.brain = Brain::Kamikaze, .think = Kamikaze, .alert = FuseAlert, .byHand = true, .explodes = true},
    {.brain = Brain::Bola, .think = BolaThrower, .strafes = true},
    {.brain = Brain::Pouncer, .think = Pouncer, .alert = ByHandAlert, .byHand = true},
    {.brain = Brain::Mortar, .think = MortarCrew},
    {.brain = Brain::Shopkeeper, .think = Shopkeeper, .immovable = true},
    // The moves of bosses stand in Kits.h.
    {.brain = Brain::BossBandit, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossMarshal, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossBear, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossColonel, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossBaron, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossMiner, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossRustler, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossMadame, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossGeneral, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossProphet, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossDentist, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossPowder, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossTrapper, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossBison, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossLady, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossGator, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossChief, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossSergeant, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossTutor, .think = BossTick, .touch = BrainRow::Always},
    {.brain = Brain::BossVoss, .think = BossTick, .touch = BrainRow::Always},
};

}  // namespace
// Together these two checks make the index in RowOf right: a forgotten or misplaced row stops the
// build.
static_assert(std::size(Rows) == size_t(Brain::Count), "a brain has no row");
static_assert(InOrder(Rows, &BrainRow::brain), "the rows stand in the order of the brains");

// The brain must be below Brain::Count, as the index is not checked. The reference points into a
// constant table and stays valid throughout the program.
const BrainRow& RowOf(Brain brain) {
  return Rows[size_t(brain)];
}

}  // namespace Dravo::Sim
