#include <algorithm>

#include "sim/content/Missile.h"
#include "sim/enemies/BossFight.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Duel.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Reach.h"
#include "sim/enemies/Voss.h"
#include "sim/world/Bomb.h"
#include "sim/world/Bullet.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/World.h"

// Harlan Voss: two guns, then the long rifle, then cold steel.
namespace Dravo::Sim {

static constexpr float RollSpeed = 14;
static constexpr int PistolShots = 12, RifleShots = 7, NoShots = 99;
static constexpr float AtBayHealth = 0.08f;  // the share with which he only lunges
static constexpr float KeepAway[] = {6.5f, 11, 2.2f}, Pace[] = {1.15f, 1, 1.6f};

namespace {

// One tick of his fight: what his moves read, and the operations that they are written in. e.clock and e.step are used
// as in MoveFrame.h; e.wait runs down to his next place, and e.stage is the last phase for which he has changed his
// weapons.
struct Fight {
  World& w;
  Enemy& e;
  Voss& v;
  const float dt;
  float before = 0;  // the move's clock a tick ago
  Vec2 hands;        // where his shots start
  Vec2 toMark;       // the direction from there to v.mark

  const Room& Yard() const { return w.map->rooms[size_t(e.room)]; }
  bool At(float x) const { return before < x && x <= e.clock; }
  bool AtBay() const { return e.phase == 2 && e.hp < AtBayHealth * e.maxHp; }
  bool Interrupted() const { return e.dead || e.transT > 0; }

  static bool Standing(const Ally* a) { return a && !a->dead && !a->down; }
  Vec2 MarkPos(const Ally* a) const { return Standing(a) ? Torso(*a, 1) : Torso(w.player); }
  Vec2 MarkFeet(const Ally* a) const { return Standing(a) ? a->pos : w.player.pos; }
  Vec2 MarkVel(const Ally* a) const { return Standing(a) ? a->vel : w.player.vel; }
  Vec2 ToFeet() const { return Normalized(MarkFeet(v.mark) - e.pos); }

  void Begin(float time, Warning how = Warning::Flash) {
    e.step = std::max(e.step, 1);
    Tele(w, e, time, how);
  }
  void EndTelegraph() const { e.telegraph = false; }
  Bullet* Shot(Vec2 from, Vec2 dir, float speed, int halves, float life) {
    Bullet* b = ShotOf(w, e, from, dir, speed, life);
    b->hurt = halves;
    e.gunDir = e.gunDir2 = Normalized(dir);
    --v.shots;
    return b;
  }
  void Bang(Vec2 dir, float value) {
    w.Emit(EnemyShotEvent{e.id, hands, dir, value});
    e.armSide = e.armSide > 0 ? -1 : 1;
    ShowArm(dir);
  }
  // The screen shows by these fields how the arm kicks, cuts or throws.
  void ShowArm(Vec2 dir) {
    e.armT = 0;
    e.armDir = dir;
    ++e.armN;
  }

  bool InReach(Vec2 p, Vec2 dir, float reach, float halfAngle) const {
    return Dist(p, e.pos) <= reach + Reach::Body && AngleBetween(dir, p - e.pos) <= halfAngle;
  }
  void Slash(Vec2 dir, float reach, float halfAngle) {
    w.Emit(MaulEvent{e.id, e.pos + Vec2{0, 0.4f}, dir, reach});
    ShowArm(dir);
    if (InReach(w.player.pos, dir, reach, halfAngle)) w.HurtPlayer(1, e.pos, {.who = &e});
    for (size_t i = 0; i < v.posse.size(); ++i) {
      Ally& a = *v.posse[i];
      if (!Standing(&a) || !InReach(a.pos, dir, reach, halfAngle)) continue;
      a.hitCd = 0;
      w.HurtAlly(a, 1, e.pos);
    }
  }

  void Roll(Vec2 dir, float time) {
    static constexpr float RollRest[] = {2.2f, 1.8f, 1.3f};
    v.rollDir = Normalized(dir);
    v.rollT = time;
    v.hitN = 0;
    v.hitT = 0;
    v.rollCd = RollRest[Clamp(e.phase, 0, 2)];
    EndTelegraph();
    e.aim = v.rollDir;
    w.Emit(Ev::Roll, e.pos, v.rollDir, 1);
  }
  // To one side of a direction, or to the other where the room ends.
  Vec2 SideOf(Vec2 dir, float angle) {
    const float side = w.rng.Chance(0.5f) ? angle : -angle;
    const Vec2 r = Rot(dir, side);
    return Yard().Contains(e.pos + r * 4, 1.2f) ? r : Rot(dir, -side);
  }

  // Whom he shoots at: the more of the posse stand, the less often the player.
  Ally* Pick(const Ally* otherThan) {
    std::vector<Ally*> standing;
    for (Ally* a : v.posse) {
      if (Standing(a) && a != otherThan) standing.push_back(a);
    }
    if (standing.empty()) return nullptr;
    if (w.rng.Chance(Clamp01(1 - 0.15f * float(PosseStanding(w))))) return nullptr;
    return w.rng.Pick(standing);
  }
  // With the knife he takes turns: the player, then the weakest.
  Ally* Prey() {
    v.allyTurn = !v.allyTurn;
    if (v.allyTurn) return nullptr;
    Ally* weakest = nullptr;
    for (Ally* a : v.posse) {
      if (Standing(a) && (!weakest || a->hp < weakest->hp)) weakest = a;
    }
    return weakest;
  }

  void Start(int move) {
    if (e.phase == 2) {
      v.mark = move == Move::VLunge ? nullptr : Prey();
      v.mark2 = nullptr;
    } else {
      v.mark = move == Move::VThrough || move == Move::VFallBack ? nullptr : Pick(nullptr);
      v.mark2 = Pick(v.mark);
      if (move == Move::VThrough && !v.mark2) {
        const auto first = std::find_if(v.posse.begin(), v.posse.end(), Standing);
        if (first != v.posse.end()) v.mark2 = *first;
      }
    }
    if (move == Move::VLoad) v.loadT = e.phase > 0 ? 1.3f : w.duel->lastMove == Move::VFan ? 1.2f : 1;
    w.duel->lastMove = e.state = move;
    e.step = 0;
    e.clock = 0;
    EndTelegraph();
  }

  bool First() const { return e.step == 0; }

  // --- Two guns
  bool LeftRight() {
    if (First()) {
      e.aim = toMark;
      Begin(0.28f);
    }
    w.Move(e.pos, Vec2{-toMark.y, toMark.x} * ((e.id % 2 ? -3.2f : 3.2f) * dt), e.r);
    for (int k = 0; k < 6; ++k) {
      if (!At(0.28f + 0.15f * float(k))) continue;
      EndTelegraph();
      const Vec2 dir = Normalized(MarkPos(k % 2 ? v.mark2 : v.mark) - hands);
      e.aim = dir;
      Shot(hands + dir * 0.5f, Rot(dir, w.rng.Range(-2.5f, 2.5f)), 16.5f, 1, 3);
      Bang(dir, 3);
    }
    return e.clock > 1.3f;
  }

  bool Crossfire() {
    if (First()) {
      e.aim = toMark;
      Begin(0.45f);
    }
    for (const float start : {0.45f, 0.95f}) {
      if (At(start - 0.18f)) {
        v.at = MarkPos(v.mark);
        w.Emit(Ev::Target, MarkFeet(v.mark), {Reach::Shots, 0}, 0.5f);
      }
      if (!At(start)) continue;
      EndTelegraph();
      const Vec2 f = Normalized(v.at - hands), q{-f.y, f.x};
      for (const float side : {-1.f, 1.f}) {
        const Vec2 hand = hands + q * (side * 0.7f);
        for (int k = -2; k <= 2; ++k) {
          Shot(hand, v.at - q * (side * (1.6f + 1.5f * float(k))) - hand, 13.5f, 1, 3);
        }
      }
      Bang(f, 4);
    }
    return e.clock > 1.2f;  // after the second volley
  }

  bool Fan() {
    if (First()) {
      e.step = w.rng.Chance(0.5f) ? 1 : 2;
      e.aim = toMark;
      Begin(0.45f, Warning::AimLine);
    }
    if (e.clock < 0.38f) e.aim = toMark;
    for (int j = 0; j < 12; ++j) {
      if (!At(0.45f + 0.06f * float(j))) continue;
      EndTelegraph();
      const float angle = 6.3636365f * float(j) - 35;
      const Vec2 dir = Rot(e.aim, e.step == 2 ? -angle : angle);
      Shot(hands + dir * 0.5f, dir, 17.5f, 1, 3);
      if (j % 3 == 0) Bang(dir, 3);
    }
    if (e.clock <= 1.27f) return false;
    v.shots = 0;
    return true;
  }

  bool RollFire() {
    if (First()) {
      e.step = 1;
      Roll(SideOf(toMark, 62), 0.36f);
      v.rollCd = std::max(v.rollCd, 1.5f);
      return false;
    }
    for (int j = 0; j < 3; ++j) {
      if (!At(0.12f + 0.13f * float(j))) continue;
      e.aim = toMark;
      for (const float angle : {6.f, -6.f}) Shot(hands + toMark * 0.5f, Rot(toMark, angle), 16.5f, 1, 3);
      Bang(toMark, 3);
    }
    if (e.clock <= 0.55f) return false;
    if (v.again || e.hp >= 0.8f * e.maxHp || v.shots < 6) return true;
    v.again = true;
    e.step = 0;
    e.clock = 0;
    return false;
  }

  // --- The long rifle
  bool Buffalo() {
    if (First()) {
      e.aim = toMark;
      Begin(0.7f, Warning::AimLine);
    }
    e.vel = {};
    if (e.clock < 0.52f) e.aim = toMark;
    if (At(0.7f)) {
      EndTelegraph();
      HeavyShot(33);
    }
    return e.clock > 0.95f;
  }
  Bullet* HeavyShot(float speed) {
    Bullet* b = Shot(hands + e.aim * 0.7f, e.aim, speed, 2, 3);
    b->r = 0.2f;
    b->through = true;
    Bang(e.aim, 6);
    return b;
  }

  bool Lever() {
    if (First()) {
      e.aim = toMark;
      Begin(0.3f);
    }
    e.vel = {};
    for (int k = 0; k < 5; ++k) {
      if (!At(0.3f + 0.3f * float(k)) || v.shots < 1) continue;
      EndTelegraph();
      const Vec2 p = MarkPos(v.mark);
      const float lead = Dist(p, hands) / 24;
      const Vec2 dir = Normalized(p + MarkVel(v.mark) * (lead * 0.85f) - hands);
      e.aim = dir;
      Shot(hands + dir * 0.7f, dir, 24, 1, 3);
      Bang(dir, 4);
    }
    return e.clock > 1.92f;
  }

  // Puts one of the posse between himself and the player, and shoots through.
  bool Through() {
    if (First()) {
      e.step = 1;
      v.at = e.pos;
      if (v.mark2) {
        const Vec2 line = v.mark2->pos - w.player.pos;
        const Vec2 p = v.mark2->pos + Normalized(line) * 6;
        if (Length(line) > 0.5f && Yard().Contains(p, 1.5f) && !w.Blocked(p, e.r)) v.at = p;
      }
    }
    if (e.step == 1) {
      w.Walk(e, v.at, 9, dt);
      if (Dist(e.pos, v.at) > 0.4f && e.clock <= 1.3f) return false;
      e.step = 2;
      e.clock = 0;
      e.aim = Normalized(Torso(w.player) - hands);
      Tele(w, e, 0.62f, Warning::AimLine);
      return false;
    }
    e.vel = {};
    if (e.clock < 0.46f) e.aim = Normalized(Torso(w.player) - hands);
    if (At(0.62f)) {
      EndTelegraph();
      Bullet* b = HeavyShot(31);
      if (PosseStanding(w) == 0) b->bounce = 1;
    }
    return e.clock > 1.25f;
  }

  bool FallBack() {
    const Vec2 f = Normalized(w.player.pos - e.pos);
    if (First()) {
      e.aim = f;
      Begin(0.25f);
    }
    if (At(0.25f)) {
      EndTelegraph();
      // Tested before the blow, which leaves the player invulnerable for a while.
      const bool shoved = !w.player.Invulnerable(w.god) && InReach(w.player.pos, e.aim, 1.7f, 65);
      Slash(e.aim, 1.7f, 65);
      if (Interrupted()) return false;
      if (shoved) {
        w.player.pullT = 0.18f;
        w.player.pullTo = w.player.pos + e.aim * 2.4f;
      }
      Roll(-e.aim, 0.38f);
      v.rollCd = std::max(v.rollCd, 2.f);
    }
    if (At(0.55f) && v.shots >= 1) {
      e.aim = f;
      for (const float angle : {-10.f, 0.f, 10.f}) Shot(hands + f * 0.6f, Rot(f, angle), 17, 1, 3);
      Bang(f, 4);
    }
    return e.clock > 0.8f;
  }

  // --- Cold steel
  bool Close() {
    if (First()) {
      e.aim = ToFeet();
      Begin(0.36f);
      w.Emit(Ev::Lane, e.pos, e.aim, 0.36f);
    }
    if (e.clock < 0.36f) {
      e.vel = {};
    } else if (e.step == 1) {
      const bool blocked = w.Move(e.pos, e.aim * (20 * dt), e.r);
      const bool there = Dist(MarkFeet(v.mark), e.pos) <= 1.5f || Dist(w.player.pos, e.pos) <= 1.5f;
      if (there || blocked || e.clock > 1.15f) {
        e.step = 2;
        e.clock = 2;
        if (blocked) w.Emit(Ev::Slam, e.pos);
      }
    } else if (At(2.06f) || At(2.2f)) {
      Slash(e.aim, 1.9f, 75);
      if (Interrupted()) return false;
    }
    return e.step == 2 && e.clock > 2.5f;
  }

  bool Waltz() {
    if (First()) {
      e.aim = ToFeet();
      Begin(0.32f);
    }
    for (int j = 0; j < 3; ++j) {
      const float beat = 0.32f + 0.32f * float(j);
      if (beat - 0.26f < e.clock && e.clock < beat && Dist(MarkFeet(v.mark), e.pos) > 1.1f) {
        e.aim = ToFeet();
        w.Move(e.pos, e.aim * (11 * dt), e.r);
      }
      if (!At(beat)) continue;
      EndTelegraph();
      if (j < 2) {
        Slash(e.aim, 1.8f, 60);
      } else {
        Slash(e.aim, 2.3f, 100);
      }
      if (Interrupted()) return false;
    }
    return e.clock > 1.51f;
  }

  bool Throw() {
    if (First()) {
      e.aim = toMark;
      Begin(0.38f, Warning::AimLine);
    }
    e.vel = {};
    if (e.clock < 0.3f) e.aim = toMark;
    if (At(0.38f)) {
      EndTelegraph();
      const float far = std::min(Dist(MarkPos(v.mark), hands) + 2.5f, 13.f);
      Bullet* knife = ShotOf(w, e, hands + e.aim * 0.5f, e.aim, 21, far / 21);
      knife->proj = Missile::Knife;
      v.at = e.pos;
      for (float l = far; l > 1; l -= 0.5f) {
        const Vec2 p = e.pos + e.aim * l;
        if (!Yard().Contains(p, 0.8f) || w.Blocked(p, e.r)) continue;
        v.at = p;
        break;
      }
      w.Emit(ThrowEvent{e.id, hands, e.aim});
      ShowArm(e.aim);
    }
    if (e.clock <= 0.7f) return false;
    w.duel->lastMove = e.state = Move::VFetch;
    e.step = 0;
    e.clock = 0;
    EndTelegraph();
    return false;
  }

  bool Fetch() {
    if (At(0.01f)) w.Emit(Ev::Target, v.at, {Reach::Shots, 0}, 1.2f);
    if (e.step == 0) {
      if (Dist(e.pos, v.at) > 0.5f && e.clock < 2.6f) {
        w.Walk(e, v.at, 8, dt);
        e.aim = Normalized(v.at - e.pos);
      } else {
        e.step = 1;
        e.clock = 3;
        e.vel = {};
      }
    }
    return e.clock > 3.2f;
  }

  bool RollThrough() {
    if (First()) {
      e.step = 1;
      const Vec2 way = MarkFeet(v.mark) - e.pos;
      Roll(way, std::min(Length(way) + 1.7f, 8.f) / RollSpeed);
      v.rollCd = std::max(v.rollCd, 1.2f);
      return false;
    }
    if (e.step == 1) {
      e.step = 2;
      e.clock = 0;
      e.aim = ToFeet();
      Tele(w, e, 0.18f, Warning::Flash);
      return false;
    }
    if (At(0.18f)) {
      EndTelegraph();
      Slash(e.aim, 1.8f, 55);
      if (Interrupted()) return false;
    }
    return e.clock > 0.55f;
  }

  bool Lunge() {
    if (First()) {
      e.aim = Normalized(w.player.pos - e.pos);
      Begin(0.7f);
      w.Emit(Ev::Lane, e.pos, e.aim, 0.7f);
    }
    if (0.7f < e.clock && e.clock < 0.95f) w.Move(e.pos, e.aim * (12 * dt), e.r);
    if (At(0.95f)) {
      EndTelegraph();
      Slash(e.aim, 1.7f, 60);
      if (Interrupted()) return false;
    }
    return e.clock > 2.2f;
  }

  bool Load() {
    e.vel = {};
    if (e.clock < v.loadT) return false;
    v.shots = e.phase == 0 ? PistolShots : RifleShots;
    return true;
  }

  bool Perform() {
    switch (e.state) {
      case Move::VLeftRight:
        return LeftRight();
      case Move::VCrossfire:
        return Crossfire();
      case Move::VFan:
        return Fan();
      case Move::VRollFire:
        return RollFire();
      case Move::VBuffalo:
        return Buffalo();
      case Move::VLever:
        return Lever();
      case Move::VThrough:
        return Through();
      case Move::VFallBack:
        return FallBack();
      case Move::VClose:
        return Close();
      case Move::VWaltz:
        return Waltz();
      case Move::VThrow:
        return Throw();
      case Move::VFetch:
        return Fetch();
      case Move::VRollThrough:
        return RollThrough();
      case Move::VLunge:
        return Lunge();
      case Move::VLoad:
        return Load();
      default:
        return true;
    }
  }

  bool DodgesAway() {
    const bool dynamite = std::any_of(w.bombs.begin(), w.bombs.end(), [&](const Bomb* b) {
      return b->byPlayer && !b->dead && Dist(b->to, e.pos) <= 2.6f;
    });
    if (AtBay() || v.rollCd > 0 || (v.hitN < 3 && !dynamite)) return false;
    Roll(SideOf(Normalized(e.pos - w.player.pos), 80), 0.36f);
    e.clock = std::min(e.clock, 0.15f);
    return true;
  }

  void CircleMark() {
    const int phase = Clamp(e.phase, 0, 2);
    const Vec2 g = MarkFeet(phase == 2 ? nullptr : v.mark);
    e.wait -= dt;
    if (e.wait <= 0) {
      e.wait = 0.5f;
      const Vec2 u = Dist(g, e.pos) < 0.01f ? Vec2{0, -1} : Normalized(g - e.pos);
      for (int i = 0; i < 10; ++i) {
        const float angle = w.rng.Range(-55, 55);
        const float distance = KeepAway[phase] + w.rng.Range(-1, 1);
        const Vec2 p = g - Rot(u, angle) * distance;
        if (!Yard().Contains(p, 1.6f) || w.Blocked(p, e.r)) continue;
        e.target = p;
        break;
      }
    }
    w.Walk(e, e.target, e.def->speed * (AtBay() ? 0.7f : Pace[phase]), dt);
    if (Dist(g, e.pos) > 0.01f) e.aim = Normalized(g - e.pos);
  }

  int Choose() {
    static const std::vector<int> lists[] = {
        {Move::VLeftRight, Move::VCrossfire, Move::VFan, Move::VRollFire},
        {Move::VBuffalo, Move::VLever, Move::VThrough, Move::VBuffalo, Move::VLever},
        {Move::VClose, Move::VWaltz, Move::VThrow, Move::VRollThrough},
        {Move::VLunge},
    };
    if (e.phase < 2 && v.shots <= 0) return Move::VLoad;
    const std::vector<int>& list = lists[AtBay() ? 3 : Clamp(e.phase, 0, 2)];
    int move = w.rng.Pick(list);
    for (int i = 0; i < 4 && move == w.duel->lastMove && list.size() > 1; ++i) move = w.rng.Pick(list);
    return move;
  }

  void WalkBetweenMoves() {
    if (DodgesAway()) return;
    CircleMark();
    e.clock -= dt;
    if (e.phase == 1 && Dist(w.player.pos, e.pos) <= 3 && e.clock < 0.9f) return Start(Move::VFallBack);
    if (e.clock <= 0) Start(Choose());
  }

  float RestAfter() {
    if (e.phase == 0) return w.rng.Range(0.45f, 0.75f);
    if (e.phase == 1) return w.rng.Range(0.4f, 0.7f);
    return AtBay() ? 0.9f : w.rng.Range(0.22f, 0.45f);
  }

  // Walks to the crates for the next weapon and says why.
  void Change() {
    v.t += dt;
    if (v.change == Voss::WalksToWeapon) {
      const Vec2 goal = w.duel->lastCover - Vec2{0, 1.5f};
      if (Dist(e.pos, goal) > 0.5f && v.t < 6) {
        w.Walk(e, goal, v.t < 0.4f ? 12 : 7.5f, dt);
        e.aim = Normalized(goal - e.pos);
        if (std::abs(e.aim.x) > 0.05f) e.facing = e.aim.x < 0 ? -1.f : 1.f;
        return;
      }
      v.t = 0;
      v.change = Voss::TakesItUp;
      e.vel = {};
      e.aim = {0, 1};
      // Held up on the way, he draws what he has on him.
      if (Dist(e.pos, goal) < 1) w.Emit(PropBreakEvent{w.duel->lastCover + Vec2{0, 0.3f}, PropKind::Crate});
      return;
    }
    e.vel = {};
    if (v.t >= 0.7f && e.stage < e.phase) {
      e.stage = e.phase;
      v.shots = e.phase == 1 ? RifleShots : NoShots;
      w.Emit(TextEvent{e.id, e.pos + Vec2{0, 3}, 2.4f,
                       e.phase == 1 ? "Guns are tools. I brought more than one."
                                    : "No more lead. Good. I never liked doing this from a distance.",
                       0xFFFF9070, true});
      e.aim = Normalized(w.player.pos - e.pos);
    }
    if (v.t < 2.1f) return;
    v.change = Voss::Armed;
    e.state = Move::Idle;
    e.transT = 0;
    e.clock = 0.7f;
    v.rollCd = 1.5f;
    v.hitN = 0;
  }
};

}  // namespace

// Spawned from the developer panel, he comes without his scene.
static void VossFightsAlone(World& w, Enemy& e) {
  VossBegin(w, e);
  w.voss->scene = Voss::Fight;
}

void VossTick(World& w, Enemy& e, float dt) {
  if (!w.voss) VossFightsAlone(w, e);
  Fight f{w, e, *w.voss, dt, 0, Torso(e, 2), {}};
  VossHorses(w, dt);
  if (f.v.hitT > 0) f.v.hitT -= dt;
  if (f.v.rollCd > 0) f.v.rollCd -= dt;
  if (f.v.change != Voss::Armed) return f.Change();
  if (f.v.rollT > 0) {
    f.v.rollT -= dt;
    w.Move(e.pos, f.v.rollDir * (RollSpeed * dt), e.r);
    if (std::abs(f.v.rollDir.x) > 0.05f) e.facing = f.v.rollDir.x < 0 ? -1.f : 1.f;
    return;
  }
  if (e.state == Move::Idle) return f.WalkBetweenMoves();
  f.before = e.clock;
  e.clock += dt;
  f.toMark = Normalized(f.MarkPos(f.v.mark) - f.hands);
  if (!f.Perform() || f.Interrupted()) return;
  f.EndTelegraph();
  e.state = Move::Idle;
  f.v.again = false;
  e.clock = f.RestAfter();
}

void VossPhase(World& w, Enemy& e) {
  if (!w.voss) VossFightsAlone(w, e);
  Voss& v = *w.voss;
  e.transT = 99;  // until he has fetched the next weapon
  v.change = Voss::WalksToWeapon;
  v.rollT = v.t = v.loadT = 0;
  w.ClearShots();
  w.Emit(Ev::BossPhase, e.pos, {}, float(e.phase), PhaseTitle(e));
}

}  // namespace Dravo::Sim
