#include "view/world/BossArms.h"

#include <algorithm>
#include <array>
#include <sstream>

#include "sim/content/EnemyDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/enemies/InHand.h"
#include "sim/world/Enemy.h"
#include "sim/world/Ent.h"
#include "sim/world/Player.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Orders.h"
#include "view/world/Effects.h"

namespace Dravo::View {

namespace {

constexpr float Behind = 0.45f, SeenFromBehind = 0.38f;
// For a boss of size 1
constexpr float Longest = 0.8f;   // of an arm
constexpr float StaffLeans = 13;  // away from a face
constexpr float Chin = 0.7f, HalfFace = 0.3f;
constexpr float BesideHat = 0.46f, Shoulder = 0.8f;     // of a gun that he raises, seen from behind
constexpr float Spans[] = {0.618f, 0.487f, 0.379f};     // of the pictures of arms, from the shoulder to the wrist
constexpr float TwirlEvery = 2.6f, TwirlTime = 0.42f;   // of a pistol around his finger, on his card
constexpr float ChangeTime = 0.28f, SwingTime = 0.14f;  // to another weapon, or to another hold of it
constexpr float DrawnUp = 0.42f;                        // from his hip to over his head
constexpr float Sheathed = 0.25f;                       // so much of its length still shows then
constexpr float HipAt = 0.35f;                          // of a change: one thing is put away, the other drawn

// Where a fist closes round a pistol, in pixels from the point that its picture hangs from.
struct Butt {
  std::string_view pistol;
  Vec2 at;
};
constexpr Butt Butts[] = {{InHand::Peacemaker, {-6.5f, -2.5f}}, {InHand::NavyColt, {-5.5f, -2}},
                          {InHand::LeMat, {-8, -4.5f}},         {InHand::Schofield, {-2.5f, -3}},
                          {InHand::LadyLuck, {1, -2}},          {InHand::Derringer, {-8, -5}}};

bool In(std::string_view key, std::initializer_list<std::string_view> list) {
  return std::find(list.begin(), list.end(), key) != list.end();
}
const Butt* ButtOf(std::string_view w) {
  const auto* found = std::find_if(std::begin(Butts), std::end(Butts), [&](const Butt& b) { return b.pistol == w; });
  return found == std::end(Butts) ? nullptr : found;
}
bool Pistol(std::string_view w) {
  return ButtOf(w) != nullptr;
}
bool Upright(std::string_view w) {
  return In(w, {InHand::Staff, InHand::Rod, InHand::Flag});
}
bool LongGun(std::string_view w) {
  return In(w, {InHand::Sharps, InHand::Winchester, InHand::Shotgun, InHand::CoachGun, InHand::Blunderbuss,
                InHand::Bayonet, InHand::Gatling, InHand::Cannon});
}
bool TwoHanded(std::string_view w) {
  return LongGun(w) || In(w, {InHand::Staff, InHand::Pickaxe});
}
bool Glows(std::string_view w) {
  return In(w, {InHand::Brand, InHand::Torch, InHand::Censer});
}
bool InFist(std::string_view w) {
  return w.starts_with("bw_c_") || w.starts_with("bw_g_");
}

int Dir8(Vec2 dir) {
  const float degrees = Angle(dir);
  return RoundEven((degrees < 0 ? degrees + 360 : degrees) / 45) % 8;
}
float Turn(float from, float to) {  // the shorter way
  float d = std::fmod(to - from + 540, 360.f);
  if (d < 0) d += 360;
  return d - 180;
}

// At rest: hanging down and a little forward.
float CarryAngle(std::string_view weapon, Vec2 dir, bool right) {
  if (Upright(weapon)) return right == (dir.y < 0.3f) ? 90 + StaffLeans : 90 - StaffLeans;
  const bool across = std::abs(dir.x) > 0.3f;
  const float s = across ? (dir.x < 0 ? -1.f : 1.f) : (dir.y > 0) == right ? 1.f : -1.f;
  if (weapon == InHand::Cane) return 4 * s - 90;
  if (Pistol(weapon)) return 22 * s - 90;
  return std::atan2(-0.62f, (across ? 0.9f : 0.3f) * s) * Rad2Deg;
}

Vec2 Or(Vec2 v, float least, Vec2 other) {
  return Length(v) > least ? Normalized(v) : other;
}

}  // namespace

// One frame of one boss: where everything is put before it is drawn.
struct BossArms::Rig : BossPosture {
  struct Held {
    std::string weapon, variant;
    Vec2 at;
    float angle = 0;
    int order = 0;
    bool flipX = false, flipY = false;
    float out = 1;       // how much of its length
    bool far = false;    // the further one of two: in shade
    bool hangs = false;  // by its butt; else its muzzle is where it must be, and the hand goes to the butt
  };
  struct Reach {
    bool on = false;
    Vec2 shoulder, grip;
    int order = 0;
    bool far = false;     // its shoulder is behind the body
    bool beyond = false;  // and so is its sleeve, which would cover his chin
  };

  const Enemy& e;
  Move& move;
  std::string_view name;
  const Body& body;
  double time;
  Vec2 d;  // facing
  bool mainRight;
  bool onCard;  // on his card
  bool struck;  // with this stroke
  float s = 1, bob = 0;
  Vec2 feet{}, chest{};
  int front = 0, behind = 0;
  Hand lowA, lowB;
  Held main, off;
  Reach a, b;
  bool rope = false;
  std::array<Vec2, 10> ropeAt;
  SpriteItem wake;

  bool FromSide() const { return std::abs(d.x) > 0.9f; }
  // Seen from behind, his body hides what he holds before his chest.
  int Side(Vec2 aim) const { return aim.y > (d.y > SeenFromBehind ? -0.3f : Behind) ? behind : front; }
  // What he strikes with passes over whatever lies between him and its head.
  int Across(Vec2 aim) const {
    const int side = Side(aim);
    return side == front ? std::max(front, Order(e.pos.y + aim.y * OfWeapon(), 0)) : side;
  }
  Vec2 Grip(ArmHold how, Vec2 aim, int side) const { return ArmGrip(e, how, aim, side) + (feet - e.pos); }
  // Beside the shoulder of the main hand, away from where he strikes: no arm covers a face.
  Vec2 Cocked(Vec2 aim) const {
    const float side = std::abs(aim.x) > 0.5f ? -aim.x : ShoulderOf(e, name, d, mainRight, Stance::Stands).at.x;
    return feet + Vec2{side < 0 ? -HalfFace : HalfFace, Chin} * s;
  }
  Reach Arm(bool right, Vec2 grip, int order) const {
    const Hand shoulder = ShoulderOf(e, name, d, right, stance);
    return {true, feet + shoulder.at, grip, order, !shoulder.front};
  }
  void ArmA(Vec2 grip, int order) { a = Arm(mainRight, grip, order); }
  void ArmB(Vec2 grip, int order) { b = Arm(!mainRight, grip, order); }

  static bool Turned(const Held& held) { return (std::cos(held.angle * Deg2Rad) < -0.001f) != held.flipY; }
  Vec2 ToButt(const Held& held) const {
    constexpr float perUnit = 64;
    const Butt* butt = ButtOf(held.weapon);
    if (!butt) return {};
    const Vec2 ahead = Direction(held.angle), over = Vec2{-ahead.y, ahead.x} * (Turned(held) ? -1.f : 1.f);
    return (ahead * butt->at.x + over * butt->at.y) * (s / perUnit);
  }

  void HoldRope(Vec2 from, Vec2 to, float sag) {
    rope = true;
    for (int i = 0; i < 10; i++) {
      const float t = float(i) / 9;
      ropeAt[size_t(i)] = Lerp(from, to, t) + Down * (sag * std::sin(Pi * t));
    }
  }

  // What hangs from his hand is drawn over his coat, and his fist over that. Only when he is seen from behind may it
  // lie behind him.
  int Hanging(const Hand& hand) const { return hand.front || d.y <= SeenFromBehind ? front : behind; }

  void RestOff() {
    if (arm.off.empty()) return;
    off = {std::string(arm.off), "", feet + lowB.at + Up * bob, CarryAngle(arm.off, d, !mainRight) - Swings(arm.off),
           Hanging(lowB)};
    off.hangs = true;
  }
  // What hangs from a hand is never quite still.
  float Swings(std::string_view weapon) const {
    return Pistol(weapon) && body.moveT <= 0 ? 5 * float(std::sin(2.4 * time + e.id)) : 0;
  }
  // A long gun lies across his belly in both hands, its muzzle low.
  void CarryAcross() {
    const float ahead = std::abs(d.x) > 0.3f ? d.x : -ShoulderOf(e, name, d, mainRight, stance).at.x;
    const Vec2 along = Normalized({ahead < 0 ? -0.9f : 0.9f, -0.5f});
    main.angle = Angle(along);
    main.at = chest + Up * bob + (d * 0.12f - along * 0.14f + Down * 0.05f) * s;
    main.order = Side(d);
    ArmA(main.at, main.order);
    HoldAhead(along);
  }
  // The other hand, further along a long gun or shaft.
  void HoldAhead(Vec2 along) {
    ArmB(main.at + along * (0.26f * s), main.order);
    if (Dot(a.shoulder - b.shoulder, along) > 0) {  // or his arms would cross
      std::swap(a.shoulder, b.shoulder);
      std::swap(a.far, b.far);
    }
    a.beyond = a.far, b.beyond = b.far;
  }
  // In a fight his weapon is half up between two moves, its head towards whom he fights. Of whom one sees the front it
  // leans away from his face; of whom one sees the back it shows beside him.
  void Ready() {
    const bool aslant = std::abs(d.x) > 0.3f, away = d.y > SeenFromBehind, across = aslant && !away;
    const bool large = TwoHanded(main.weapon) && !Upright(main.weapon);
    const bool levels = Pistol(main.weapon) && !away;  // lowered towards his foe, never into the sky
    const float side = aslant && (across || large)                          ? (d.x < 0 ? -1.f : 1.f)
                       : ShoulderOf(e, name, d, mainRight, stance).at.x < 0 ? -1.f
                                                                            : 1.f;
    const float rises = levels ? 60 * d.y : Upright(main.weapon) ? 62 : across ? 35 : large ? 32 : 58;
    const float sways = 2.5f * float(std::sin(2.4 * time + e.id));
    const auto lift = [&](Held& held, float to, float up, Vec2 from) {
      held.angle = to < 0 ? 180 - up - sways : up + sways;
      held.at = feet + Vec2{to * from.x, from.y} * s + View::Up * bob;
      held.order = away ? behind : front;
    };
    if (large) {
      lift(main, side, rises, {-0.06f, 0.36f});
      ArmA(main.at, main.order);
      HoldAhead(Direction(main.angle));
      return;
    }
    const float high = InFist(main.weapon) ? 0.6f : 0.46f;  // about to be thrown
    lift(main, side, rises, {across ? 0.26f : 0.36f, high});
    ArmA(main.at + ToButt(main), main.order);
    if (arm.off.empty()) {
      ArmB(feet + lowB.at + (d * 0.08f + View::Up * 0.1f) * s + View::Up * bob, Hanging(lowB));
      if (b.far && aslant) b.order = behind;  // or a fist without an arm would lie on his weapon
      return;
    }
    off.weapon = arm.off;
    lift(off, across ? side : -side, across ? rises - 20 : rises, {across ? 0.1f : 0.36f, across ? 0.36f : 0.46f});
    ArmB(off.at + ToButt(off), off.order);
  }
  void Rest() {
    if (!onCard) return Ready();
    if (TwoHanded(main.weapon) && !Upright(main.weapon)) return CarryAcross();
    main.at = feet + lowA.at + Up * bob;
    main.angle = CarryAngle(main.weapon, d, mainRight) + Swings(main.weapon);
    main.order = Hanging(lowA);
    main.hangs = true;
    RestOff();
    const float turn = float(std::fmod(time, double(TwirlEvery))) / TwirlTime;
    if (onCard && turn < 1 && Pistol(main.weapon))
      main.angle += 360 * turn * (std::cos(main.angle * Deg2Rad) < 0 ? 1.f : -1.f);
  }

  // Seen from behind he would hide his gun: he raises it beside his hat, which lies before it.
  void RaiseBeside(Held& held, Vec2 aim, float side) const {
    if (held.order == behind) held.at = feet + Vec2{side * BesideHat, Shoulder} * s + aim * (0.1f * s);
  }

  void Aim() {
    const bool up = hold == ArmHold::Up;
    const Vec2 aim = up ? View::Up : arm.follow && strokeAge < 0.5f ? Or(e.gunDir, 0.1f, d) : d;
    const float kick = Clamp01(1 - strokeAge / 0.16f), side = up ? (d.x >= 0 ? -1.f : 1.f) : aim.x < 0 ? -1.f : 1.f;
    main.at = Grip(hold, aim, 1) - aim * (0.06f * kick * s);
    main.angle = Angle(aim) + 14 * kick * side;
    if (up) {  // from beside his face it leans over to where the shots leave
      const Vec2 muzzle = ArmMuzzle(e, arm, aim, 1) + (feet - e.pos);
      main.at.x = feet.x + (main.at.x < feet.x ? -HalfFace : HalfFace) * s;
      main.angle = Angle(muzzle - main.at) + 14 * kick * side;
    }
    main.variant = kick > 0.45f ? "fire" : !up && std::abs(aim.y) > 0.82f ? "top" : "";
    main.order = up ? front : Side(aim);
    RaiseBeside(main, aim, aim.x < -0.383f ? -1.f : 1.f);
    ArmA(main.at + ToButt(main), main.order);
    if (!TwoHanded(main.weapon)) return;
    Vec2 grip = main.at + aim * (0.24f * s);
    if (main.weapon == InHand::Gatling) {
      grip = main.at - aim * (0.02f * s) + Down * (0.04f * s);
      if (strokeAge < 0.3f) grip += Direction(float(std::fmod(1100 * time, 360))) * (0.05f * s);
    }
    ArmB(grip, main.order);
  }

  void Twin() {
    const bool follows = arm.follow && strokeAge < 0.5f;
    const float kick = Clamp01(1 - strokeAge / 0.14f);
    const auto gun = [&](Held& held, Vec2 aim, int side, float k) {
      held.at = Grip(ArmHold::Twin, aim, side) - aim * (0.06f * k * s);
      held.angle = Angle(aim) + 16 * k * (aim.x < 0 ? -1.f : 1.f);
      held.variant = k > 0.45f ? "fire" : std::abs(aim.y) > 0.82f ? "top" : "";
      held.order = Side(aim);
      RaiseBeside(held, aim, float(-side));
    };
    off.weapon = arm.off.empty() ? main.weapon : std::string(arm.off);
    gun(main, follows ? Or(e.gunDir, 0.1f, d) : d, 1, e.armSide >= 0 ? kick : 0);
    gun(off, follows ? Or(e.gunDir2, 0.1f, d) : d, -1, e.armSide >= 0 ? 0 : kick);
    if (std::abs(d.x) > 0.5f && main.order == front && off.order == front) {  // or they would tangle
      constexpr float apart = 0.07f;
      Held& further = main.at.y > off.at.y ? main : off;
      further.far = true;
      further.at.y += apart * s;
    }
    a = Arm(false, main.at + ToButt(main), main.order);
    b = Arm(true, off.at + ToButt(off), off.order);
  }

  void Swing() {
    const Vec2 u = strokeAge < 0.5f ? Or(e.armDir, 0.1f, d) : d;
    const float side = Cocked(u).x < feet.x ? -1.f : 1.f;  // where he draws back
    if (winds) return WindUp(u, side);
    constexpr float backwards = 118;  // from where he aims, as the blow begins: on the side to which he drew back
    const float drawn = Leaning(side), ahead = Angle(u);
    const float way = std::abs(Turn(drawn, ahead + backwards)) <= std::abs(Turn(drawn, ahead - backwards)) ? 1 : -1;
    float turn = 0, y = 0;
    if (arm.follow && strokeAge < 0.08f && Length(e.gunDir) > 0.1f) {
      turn = Angle(e.gunDir);
    } else {
      y = strokeAge < 0.1f    ? 1 - 2 * Clamp01(strokeAge / 0.1f)
          : strokeAge < 0.36f ? -1
                              : -1 + 1.4f * Clamp01((strokeAge - 0.36f) / 0.2f);
      const float by = y >= 0 ? (backwards - 25) * std::min(y, 1.f) + 25 : -103 * std::min(-y, 1.f) + 25;
      turn = ahead + by * way;
    }
    main.angle = turn;
    main.at = chest + Direction(turn) * (0.2f * s) + View::Up * (0.14f * s * std::max(y, 0.f));
    main.order = Across(Direction(turn));
    ArmA(main.at, main.order);
    constexpr float grip = 0.2f, longOnes = 1.8f;
    if (!struck) return;
    const bool reaches = OfWeapon() > longOnes;
    const std::string_view art = Glows(main.weapon) ? reaches ? "fx_wake_hot_long" : "fx_wake_hot"
                                 : reaches          ? "fx_wake_long"
                                                    : "fx_wake";
    Wake(art, main.at - Direction(turn) * (grip * s), way < 0);
  }
  static float Leaning(float side) { return 90 - 42 * side; }  // of what he has drawn back
  // High beside his face, in the fist that one sees: the weapon leans away from him.
  void WindUp(Vec2 aim, float side) {
    const float k = Clamp01(windUp), rest = CarryAngle(main.weapon, d, mainRight);
    main.at = Lerp(feet + lowA.at, Cocked(aim), k);
    main.angle = rest + k * Turn(rest, Leaning(side));
    main.order = Side(d);
    ArmA(main.at, main.order);
  }

  float OfWeapon() const {  // from the grip to the head
    const Vec2 ahead = Direction(main.angle);
    return Dot(ArmMuzzle(e, arm, ahead, 1) - ArmGrip(e, arm.hold, ahead, 1), ahead);
  }

  // The head of what he strikes with draws it.
  void Wake(std::string_view art, Vec2 at, bool mirrored) {
    constexpr float upTo[] = {0.035f, 0.08f, 0.11f, 0.135f, 0.16f};  // with the swing
    const auto frame = size_t(std::upper_bound(std::begin(upTo), std::end(upTo), strokeAge) - std::begin(upTo));
    const Art::Frames* frames = Art::SeqOpt(art, 5);
    if (!frames || winds || frame >= std::size(upTo)) return;
    wake.sprite = (*frames)[frame];
    wake.pos = at;
    wake.order = main.order - 2;
    wake.angle = main.angle;
    wake.flipY = mirrored;
    wake.unlit = true;
  }

  void Thrust() {
    const float lunge = winds                                ? -0.1f * windUp
                        : strokeAge < 0.25f                  ? 0.16f
                        : strokeAge < 0.9f && body.moveT > 0 ? 0.12f
                                                             : 0;
    main.at = Grip(ArmHold::Thrust, d, 1) + d * (lunge * s);
    main.angle = Angle(d);
    main.order = winds ? Side(d) : Across(d);
    ArmA(main.at, main.order);
    if (TwoHanded(main.weapon)) ArmB(main.at + d * (0.24f * s), main.order);
    constexpr float middle = 1;  // of the wake, behind its point
    if (struck) Wake("fx_thrust", main.at + d * (OfWeapon() - middle), false);
  }

  void Throw() {
    const Vec2 u = strokeAge < 0.4f ? Or(e.armDir, 0.1f, d) : d, ready = feet + lowA.at, wound = Cocked(u);
    const bool follows = !winds && strokeAge < FollowThrough;
    if (follows) {
      Vec2 from = Grip(ArmHold::Throw, u, 1);
      from.y = std::min(from.y, feet.y + Chin * s);
      main.at = Lerp(from, chest + u * (0.3f * s) + Down * (0.1f * s), strokeAge / FollowThrough);
    } else {
      main.at = Lerp(ready, wound, winds ? Clamp01(windUp) : acted ? 0 : 1);
    }
    main.order = Side(follows ? u : d);
    ArmA(main.at, main.order);
    main.angle = Angle(u) + (u.x < 0 ? -105.f : 105.f);
    if (main.weapon == InHand::Loop && !follows) {  // it turns over his hat
      const Vec2 hand = main.at;
      main.at = feet + View::Up * (1.5f * s) + u * (0.05f * s);
      HoldRope(hand, main.at + Vec2{hand.x < feet.x ? -HalfFace : HalfFace, 0} * s, 0);
    }
    if (follows) main.weapon.clear();
    RestOff();
  }

  void Raise() {
    const float k = Clamp01((clock - 0.05f) / 0.13f), shake = k >= 1 ? 1.5f * Wave(time, 42) : 0;
    const Hand high = HandOf(e, name, d, mainRight, true);
    const float z = std::abs(d.x) > 0.3f ? (d.x > 0 ? -1.f : 1.f) : (d.y > 0) == mainRight ? 1.f : -1.f;
    main.at = feet + Lerp(lowA.at, high.at, k) + View::Up * (InFist(main.weapon) ? 0.1f * s * k : 0);
    const float rest = CarryAngle(main.weapon, d, mainRight);
    main.angle = rest + k * Turn(rest, 8 * z + 90 + shake);
    main.order = high.front ? front : behind;
    main.hangs = true;
    RestOff();
    const auto grips = AllGrips().find(name);
    if (grips == AllGrips().end() || grips->second.raises != 3 || off.weapon.empty()) return;
    const Hand other = HandOf(e, name, d, !mainRight, true);
    off.at = feet + Lerp(lowB.at, other.at, k);
    off.angle += k * Turn(off.angle, 90 - 8 * z);
    off.order = other.front ? front : behind;
  }

  void Slam() {
    const float n = d.x >= 0 ? 1 : -1;
    const float down = Angle({0.9f * d.x + (std::abs(d.x) < 0.3f ? 0.25f * n : 0), 0.25f * d.y - 0.8f});
    const Vec2 low = chest + Vec2{0.3f * d.x, 0.16f * d.y - 0.06f} * s, over = Cocked(d);
    const float high = over.x < feet.x ? 114 : 66;
    const float k = winds ? Clamp01(windUp) : 1 - Clamp01(strokeAge / 0.12f);
    main.at = Lerp(low, over, k);
    main.angle = down + Turn(down, high) * k;
    main.order = Side(d);
    ArmA(main.at, main.order);
    if (TwoHanded(main.weapon)) ArmB(main.at + Direction(main.angle) * ((0.2f - 0.3f * k) * s), main.order);
    if (!winds && InFist(main.weapon)) main.weapon.clear();
  }

  void Spin() {
    const Vec2 g = strokeAge < 0.3f ? Or(e.gunDir, 0.1f, d) : d;
    main.order = Side(g);
    if (main.weapon == InHand::Censer) {
      const float turn = float(std::fmod(760 * time, 360));
      main.at = Cocked(g) + Vec2{0.05f * s * std::cos(turn * Deg2Rad), 0};
      main.angle = turn;
      main.order = Side(Direction(turn));
    } else if (main.weapon == InHand::Loop) {
      main.at = Cocked(-g);
      if (strokeAge < 0.3f && !winds) HoldRope(main.at, Torso(e) + g * 3.2f, 0.12f);
    } else {
      main.at = chest + g * ((main.weapon == InHand::Cards ? 0.2f : 0.3f) * s) +
                View::Up * (main.weapon == InHand::Cards ? 0.2f * s : 0);
      main.angle = Angle(g);
      const float u = 1 - strokeAge / 0.12f;
      if (Pistol(main.weapon) && u >= 0) {
        main.angle += 12 * std::min(u, 1.f) * (g.x < 0 ? -1.f : 1.f);
        if (u > 0.45f) main.variant = "fire";
      }
    }
    ArmA(main.at + ToButt(main), main.order);
  }

  void Push() {
    const float reach = (winds ? 0.36f - 0.06f * windUp : strokeAge < 0.3f ? 0.46f : 0.36f) * s;
    const Vec2 centre = chest + d * reach, spread = Vec2{-d.y, 0.6f * d.x} * (0.1f * s);
    main.weapon.clear();
    ArmA(centre + spread, Side(d));
    ArmB(centre - spread, Side(d));
  }

  void Ground() {
    const Vec2 g = Or(e.gunDir, 0.1f, d), p = Grip(ArmHold::Ground, g, 1);
    main.at = p + Down * (strokeAge < 0.1f ? 0.06f : 0);
    main.order = Order(p.y, 0);
    ArmA(p + View::Up * 0.5f - g * 0.12f, front);
  }

  void Place() {
    switch (hold) {
      case ArmHold::None:
      case ArmHold::Rest:
        return Rest();
      case ArmHold::Aim:
      case ArmHold::Hip:
      case ArmHold::Up:
        return Aim();
      case ArmHold::Twin:
        return Twin();
      case ArmHold::Swing:
        return Swing();
      case ArmHold::Thrust:
        return Thrust();
      case ArmHold::Throw:
        return Throw();
      case ArmHold::Raise:
        return Raise();
      case ArmHold::Slam:
        return Slam();
      case ArmHold::Spin:
        return Spin();
      case ArmHold::Push:
        return Push();
      case ArmHold::Ground:
        return Ground();
    }
  }

  // Hands and what they hold flash and darken with the body.
  SpriteItem Part(const Sprite* sprite, Vec2 at, int order) const {
    SpriteItem item = body.item;
    item.sprite = sprite;
    item.pos = at;
    item.order = order;
    item.angle = 0;
    item.scale = {s, s};
    item.flipX = item.flipY = false;
    return item;
  }

  void Show(Engine::Scene& scene, const SpriteItem& part) const {
    // What stands on the ground behind him is further away than that.
    const int edge = std::min(body.item.order + EdgeOrder, part.order - 1);
    if (body.edge.a > 0) DrawEdge(scene, part, body.edge, edge);
    scene.Draw(part);
    move.parts.push_back(part);
  }

  // The hand that has nothing to do hangs, with what it holds.
  void HangOther() {
    if (!a.on || b.on) return;
    if (off.weapon.empty()) RestOff();
    const float hangs = off.weapon.empty() ? 0.1f * s : 0;
    ArmB(feet + lowB.at + Up * (bob - hangs), lowB.front ? front : behind);
    if (b.far && FromSide()) b.order = behind;  // all of it, or a fist would lie on his coat
  }

  // An empty hand never lies on what the other one holds.
  void PassBehind() {
    constexpr int hand = 3;  // a sleeve, its fist and what it holds
    const bool crosses = b.on && off.weapon.empty() && b.order >= front && main.order == front;
    if (!crosses || main.weapon.empty() || TwoHanded(main.weapon)) return;
    main.order += hand;
    a.order += hand;
  }

  // Where a hand leaves what it held and gets what comes next: at his hip, or over the shoulder if that is long.
  Kept Stowed(const std::string& weapon, bool right) const {
    if (TwoHanded(weapon) || Upright(weapon)) {
      const Hand shoulder = ShoulderOf(e, name, d, right, stance);
      return {weapon, shoulder.at + View::Up * (0.04f * s), 90, d.y > Behind};
    }
    const Hand hangs = HandOf(e, name, d, right, false);
    return {weapon, hangs.at + View::Up * (0.04f * s), CarryAngle(weapon, d, right), hangs.front};
  }
  static Kept Between(const Kept& from, const Kept& to, float t) {
    const float k = Smooth(t);
    return {to.weapon, Lerp(from.at, to.at, k), from.angle + k * Turn(from.angle, to.angle), from.front && to.front,
            std::lerp(from.out, to.out, k)};
  }
  static Kept Between(const Kept& from, const Kept& to, Kept stowed, float t) {
    if (from.weapon == to.weapon) return Between(from, to, t);
    stowed.weapon = t < HipAt ? from.weapon : to.weapon;
    stowed.out = Glows(stowed.weapon) ? 1 : Sheathed;  // nobody has hot iron in his belt
    return t < HipAt ? Between(from, stowed, t / HipAt) : Between(stowed, to, (t - HipAt) / (1 - HipAt));
  }
  void Apply(const Kept& now, bool right, Held& held, Reach& reach) {
    reach = Arm(right, feet + now.at, now.front ? front : behind);
    if (held.weapon != now.weapon) held.variant.clear();
    const Vec2 turns = held.weapon == InHand::Loop ? held.at : reach.grip;
    held.weapon = now.weapon;
    held.at = reach.grip, held.angle = now.angle, held.order = reach.order, held.out = now.out;
    held.hangs = true;
    if (now.weapon == InHand::Loop) Uncoils(held, turns, (now.out - Sheathed) / (1 - Sheathed));
  }
  // A coil in his hand, it widens as it rises to where it turns.
  void Uncoils(Held& loop, Vec2 turns, float risen) {
    const Vec2 hand = loop.at;
    loop.at = Lerp(hand, turns, risen);
    HoldRope(hand, loop.at + Vec2{hand.x < feet.x ? -HalfFace : HalfFace, 0} * (s * loop.out), 0);
  }

  // No hand jumps from one move to the next: it swings there, by way of his hip if it needs another weapon.
  void Settle() {
    const bool twin = hold == ArmHold::Twin, grounded = hold == ArmHold::Ground;
    const bool sides[] = {twin ? false : mainRight, twin ? true : !mainRight};
    const Vec2 hands[] = {a.on ? a.grip : main.at, b.on ? b.grip : off.weapon.empty() ? feet + lowB.at : off.at};
    const Held* const holds[] = {&main, &off};
    Kept to[2];  // left and right
    for (int i = 0; i < 2; i++) {
      const int order = (i ? b : a).on ? (i ? b : a).order : holds[i]->order;
      to[sides[i]] = {i == 0 && grounded ? "" : holds[i]->weapon, hands[i] - feet, holds[i]->angle, order >= front};
    }
    const float t = Changed(to);
    if (t < 1) {
      rope = false;
      for (int i = 0; i < 2; i++) {
        const bool right = sides[i];
        const std::string& next = to[right].weapon.empty() ? move.before[right].weapon : to[right].weapon;
        to[right] = Between(move.before[right], to[right], Stowed(next, right), t);
        Held beside;  // what stands on the ground stays there
        Apply(to[right], right, i ? off : grounded ? beside : main, i ? b : a);
      }
    }
    std::copy(std::begin(to), std::end(to), std::begin(move.now));
  }
  // How far he has come from one hold to the next; from 1 on he is there.
  float Changed(const Kept (&to)[2]) const {
    if (hold != move.hold || main.weapon != move.drawn) {
      const bool threw = main.weapon.empty() && hold == move.hold;
      const bool rises = hold == ArmHold::Raise && main.weapon == move.drawn;  // it swings up by itself
      std::copy(std::begin(move.now), std::end(move.now), std::begin(move.before));
      move.began = threw || rises || move.hold == ArmHold::None ? -ChangeTime : time;
      move.hold = hold, move.drawn = main.weapon;
    }
    const int faces = Dir8(d);
    if (faces != move.faces && hold == ArmHold::Rest && time - move.began > ChangeTime) {  // nor does it as he turns
      std::copy(std::begin(move.now), std::end(move.now), std::begin(move.before));
      move.began = time;
    }
    move.faces = faces;
    if (onCard || (e.state >= 0 && strokeAge < 0.06f)) move.began = -ChangeTime;  // a shot leaves the muzzle
    const bool other = move.before[0].weapon != to[0].weapon || move.before[1].weapon != to[1].weapon;
    const bool up = hold == ArmHold::Swing && winds;
    return float(time - move.began) / (!other ? SwingTime : up ? DrawnUp : ChangeTime);
  }

  // The rest is still in his belt or behind his back.
  const Sprite* HalfOut(const Sprite& whole, const Held& held) const {
    Sprite& part = move.drawnOut[&held == &off];
    part = whole;
    part.visible.w = std::lerp(whole.pivot.x, whole.visible.Right(), held.out) - whole.visible.x;
    return &part;
  }
  void Put(Engine::Scene& scene, const Held& held) const {
    if (held.weapon.empty()) return;
    const Sprite* sprite = held.variant.empty() ? nullptr : Art::TryGet(held.weapon + "_" + held.variant);
    if (!sprite) sprite = Art::TryGet(held.weapon);
    if (!sprite) return;
    const Vec2 butt = ToButt(held), hand = held.hangs ? held.at : held.at + butt;
    SpriteItem item = Part(sprite, hand - butt, held.order);
    item.flipX = held.flipX;
    if (held.weapon == InHand::Loop) {
      item.scale = Vec2(item.scale) * held.out;
    } else if (held.out < 1) {
      item.sprite = HalfOut(*sprite, held);
    }
    if (held.far) item.color = item.color * Color{0.66f, 0.64f, 0.74f, 1};
    if (!InFist(held.weapon)) {
      item.angle = held.angle;
      item.flipY = Turned(held);
    }
    Show(scene, item);
    if (!a.on && !InFist(held.weapon)) Fist(scene, hand, held.order + 1);  // the body's own hand is behind it
  }
  void Fist(Engine::Scene& scene, Vec2 at, int order) const {
    if (const Sprite* fist = Art::TryGet("bw_hand_" + std::string(name))) Show(scene, Part(fist, at, order));
  }

  // There is a picture for a long reach, a short one and one between; the elbow hangs, or points away from the body.
  void Put(Engine::Scene& scene, const Reach& reach) const {
    if (!reach.on) return;
    const Vec2 way = reach.grip - reach.shoulder;
    const float length = std::clamp(Length(way), 0.1f * s, Longest * s);
    const int bend = length > 0.55f * s ? 0 : length > 0.43f * s ? 1 : 2;
    const Sprite* sleeve = Art::TryGet("bw_arm_" + std::string(name) + "_" + std::to_string(bend));
    if (!sleeve) return;
    const bool across = FromSide();
    const float out = (across ? -d.x : reach.shoulder.x - feet.x) < 0 ? -0.8f : 0.8f;
    SpriteItem item =
        Part(sleeve, reach.shoulder, (across && reach.far) || reach.beyond ? behind - 1 : reach.order - 1);
    item.angle = Angle(way);
    item.scale = {length / Spans[bend], s};
    item.flipY = way.y * out + way.x < 0;
    Show(scene, item);
    Fist(scene, reach.grip, reach.order + 1);
  }

  void Draw(Engine::Scene& scene) {
    if (main.weapon == InHand::OpenParasol) main.flipY = !(Beat(time, 16) & 1);
    if (main.weapon == InHand::Loop) main.flipX = !(Beat(time, 14) & 1);
    Put(scene, main);
    Put(scene, off);
    Put(scene, a);
    Put(scene, b);
    if (wake.sprite) scene.Draw(wake);
    if (!rope) return;
    Engine::LineItem line;
    std::array<Engine::Vec2, 10> points;
    std::copy(ropeAt.begin(), ropeAt.end(), points.begin());
    line.points = points;
    line.width = 0.09f;
    line.from = {0.62f, 0.47f, 0.28f, 1};
    line.to = {0.78f, 0.62f, 0.38f, 1};
    line.order = Order(std::min(e.pos.y, ropeAt[9].y), 3);
    line.shader = Shader::Sprite;
    scene.Draw(line);
  }
};

// Written by the maker of the pictures: a boss a line, its name, which hands it raises, then x, y and in front for each
// facing: the hands, lowered and raised, right and left, then the shoulders in each stance.
const std::map<std::string, BossArms::Grips, std::less<>>& BossArms::AllGrips() {
  static const std::map<std::string, Grips, std::less<>> all = [] {
    std::map<std::string, Grips, std::less<>> read;
    std::istringstream lines{std::string(Engine::FindBytes("boss_grips"))};
    lines.imbue(std::locale::classic());
    std::string name;
    while (lines >> name) {
      Grips& grips = read[name];
      lines >> grips.raises;
      const auto both = [&](Hand(&sides)[2]) {
        for (Hand& side : sides) lines >> side.at.x >> side.at.y >> side.front;
      };
      for (int facing = 0; facing < 8; facing++) {
        for (auto& pose : grips.hands[facing]) both(pose);
        for (auto& stance : grips.shoulders[facing]) both(stance);
      }
    }
    return read;
  }();
  return all;
}

BossArms::Hand BossArms::HandOf(const Enemy& e, std::string_view name, Vec2 dir, bool right, bool raised) {
  const float k = float(e.def->scale) / 32;
  const auto it = AllGrips().find(name);
  if (it != AllGrips().end()) {
    const Hand& hand = it->second.hands[Dir8(dir)][raised][!right];
    return {hand.at * k, hand.front};
  }
  const float side = right ? 7.f : -7.f;
  return {Vec2{side * dir.y, 15 - 0.4f * side * dir.x} * k, side * dir.x > -0.6f};
}

BossArms::Hand BossArms::ShoulderOf(const Enemy& e, std::string_view name, Vec2 dir, bool right, Stance stance) {
  const float k = float(e.def->scale) / 32;
  const auto it = AllGrips().find(name);
  if (it != AllGrips().end()) {
    const Hand& shoulder = it->second.shoulders[Dir8(dir)][size_t(stance)][!right];
    return {shoulder.at * k, shoulder.front};
  }
  const float side = right ? 1.f : -1.f;
  return {Vec2{6.5f * side * dir.y, 28 - 2.6f * side * dir.x} * k, side * dir.x > -0.6f};
}

bool BossArms::Human(const Enemy& e) {
  return e.def->boss && !e.def->animal;
}

bool BossArms::HasGun(const Enemy& e) {
  const BossArm arm = ArmOf(e);
  return Pistol(arm.weapon) || LongGun(arm.weapon) || arm.weapon == InHand::Mortar;
}

Vec2 BossArms::Facing(const Enemy& e, Vec2 dir) const {
  const auto move = moves.find(e.id);
  if (move != moves.end() && move->second.past.last.hold == ArmHold::Swing && !e.telegraph && e.armT < KeepsPose) {
    return Or(e.armDir, 0.1f, dir);  // until his arm comes back, or it would reach round him
  }
  if (!Human(e) || e.state < 0 || e.armT > 0.35f || Length(e.gunDir) < 0.1f) return dir;
  const BossArm arm = ArmOf(e);
  if (arm.hold == ArmHold::Twin && arm.follow) {  // between his two guns, or after one of them
    const Vec2 both = e.gunDir + e.gunDir2;
    return Normalized(Length(both) > 0.6f ? both : e.gunDir);
  }
  const bool turns = arm.hold == ArmHold::Aim || arm.hold == ArmHold::Hip || arm.hold == ArmHold::Spin;
  return arm.follow && turns ? Normalized(e.gunDir) : dir;
}

bool BossArms::Casting(const Enemy& e, float teleT, float& t) {
  t = teleT;
  const ArmHold hold = Human(e) ? ArmOf(e).hold : ArmHold::None;
  if (hold == ArmHold::Raise) {
    if (e.state < 0 || e.transT > 0) return false;
    t = e.clock;
    return true;
  }
  return hold == ArmHold::None && e.telegraph;
}

float BossArms::Calling(const WorldState& w, const Enemy& e) {
  float t = -1, length = 0.88f;  // done before the card waits for a press: he breathes then
  if (w.boss == &e && w.introT > 0) {
    t = WorldState::IntroTime - w.introT - 1.2f;
  } else if (e.def->boss && e.transT > 0) {
    t = PhaseTime - e.transT - 0.12f, length = 1.3f;
  }
  return t < length ? t : -1;
}

BossArms::Warning BossArms::Warns(const Enemy& e, Vec2 dir) const {
  const BossArm arm = Human(e) ? ArmOf(e) : BossArm{};
  if (e.teleReach > 0) return {arm.hold == ArmHold::Thrust ? Tip(e) : Torso(e), e.pos, e.teleReach};
  if (arm.hold == ArmHold::Aim || arm.hold == ArmHold::Hip) {
    const Vec2 muzzle = ArmMuzzle(e, arm, dir, 1);
    return {muzzle, muzzle, SightLine};
  }
  return {arm.weapon.empty() ? Torso(e) : Tip(e), Torso(e), SightLine};
}

BossArms::Drawn BossArms::Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir, const Body& body,
                               double time) {
  if (!Human(e)) return Drawn::Nothing;
  Move& move = moves[e.id];
  move.parts.clear();
  if (e.tripT > 0 || ArmOf(e).hold == ArmHold::None) return Drawn::Nothing;

  const std::string_view name = std::string_view(e.def->sprite).substr(3);
  const bool onCard = w.boss == &e && w.introT > 0;
  const Vec2 d = onCard ? Or(w.player.pos - e.pos, 0.1f, Down) : Length(dir) > 0.1f ? Normalized(dir) : Down;
  move.past.See(e);
  const BossPosture posture = PostureOf(e, move.past,
                                        {.onCard = onCard,
                                         .calls = Calling(w, e),
                                         .canRaise = Art::CharCast(name, d, 1) != nullptr,
                                         .walks = body.moveT > 0,
                                         .warnedFor = body.warnT});
  if (posture.hold != ArmHold::Rest) move.past.last = posture.arm;
  move.stance = posture.stance;

  const auto grips = AllGrips().find(name);
  const bool mainRight = grips == AllGrips().end() || grips->second.raises != 2;
  Rig rig{posture, e, move, name, body, time, d, mainRight, onCard, move.past.blow == e.armN};
  rig.s = float(e.def->scale);
  rig.feet = body.item.pos;
  rig.chest = rig.feet + Up * (0.42f * rig.s);
  rig.bob = body.moveT > 0 ? 0.03f * std::sin(0.785f * body.walkPhase) : 0;
  rig.front = body.item.order + 2;
  rig.behind = body.item.order - 2;
  rig.lowA = HandOf(e, name, d, mainRight, false);
  rig.lowB = HandOf(e, name, d, !mainRight, false);
  rig.main.weapon = rig.arm.weapon;
  rig.Place();
  rig.HangOther();
  rig.Settle();
  rig.PassBehind();
  rig.Draw(scene);
  const auto end = [&](const Rig::Held& held) { return held.at + Direction(held.angle) * rig.OfWeapon(); };
  move.tip = end(rig.main) - rig.feet;
  move.order = rig.main.order;
  move.barrels.reset();
  if (rig.hold == ArmHold::Twin) {
    move.barrels = {end(rig.main), end(rig.off)};
  } else if (rig.hold == ArmHold::Aim || rig.hold == ArmHold::Hip || rig.hold == ArmHold::Up) {
    move.barrels = {end(rig.main), end(rig.main)};
  }
  return rig.a.on ? Drawn::Arms : Drawn::Weapons;
}

Vec2 BossArms::Tip(const Enemy& e) const {
  const auto it = moves.find(e.id);
  return it != moves.end() ? e.pos + it->second.tip : Torso(e);
}

int BossArms::Before(const Enemy& e, Vec2 feet, int order) const {
  constexpr float body = 0.42f, near = 0.75f;
  constexpr int hands = 3;  // his fist lies over the weapon, and the rider's over that
  const auto it = moves.find(e.id);
  const Vec2 off = feet - e.pos;
  if (it == moves.end() || std::abs(off.x) < body * float(e.def->scale)) return order;
  const Vec2 from = Up * (0.42f * float(e.def->scale)), along = it->second.tip - from, to = off + Up * 0.6f - from;
  const float t = Clamp01(Dot(to, along) / std::max(LengthSq(along), 0.01f));
  return Dist(to, along * t) < near ? std::max(order, it->second.order + hands) : order;
}

std::optional<Guns> BossArms::Barrels(const Enemy& e) const {
  const auto it = moves.find(e.id);
  return it != moves.end() ? it->second.barrels : std::nullopt;
}

const std::vector<SpriteItem>& BossArms::Parts(const Enemy& e) const {
  static const std::vector<SpriteItem> none;
  const auto it = moves.find(e.id);
  return it != moves.end() ? it->second.parts : none;
}

BossArms::Stance BossArms::StanceOf(const Enemy& e) const {
  const auto it = moves.find(e.id);
  return it != moves.end() ? it->second.stance : Stance::Stands;
}

void BossArms::Struck(const Enemy& e) {
  moves[e.id].past.blow = e.armN;
}

void BossArms::Forget(const WorldState& w) {
  std::erase_if(moves, [&](const auto& move) {
    return std::none_of(w.enemies.begin(), w.enemies.end(), [&](const Enemy* e) { return e->id == move.first; });
  });
}

}  // namespace Dravo::View
