/*
 * Decides from a table which weapon a boss holds in his current move and how, and moves the start
 * of his bullets, bombs and muzzle flash from his torso to that weapon. A BossHands serves a
 * single tick: it looks up the weapons once, then shifts and re-aims the shots and throws handed
 * to it. It notes the stroke in e.arms, which carries the weapon's direction and the hand used
 * last over to later ticks. PlaceFlash comes last because it reads the bullet count and the last
 * start that the other calls leave behind.
 */
#include "sim/enemies/BossHands.h"

#include "sim/enemies/InHand.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Voss.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"

// What a boss holds in each move, and where his shots and throws begin.
namespace Dravo::Sim {

namespace {

using enum ArmHold;  // Throw and Slam are written out: these names also mean other things
using enum Voss::Weapons;

constexpr float End = 1e9f;  // no move lasts as long

struct WeaponsRow {
  Brain brain;
  MoveList moves;  // none: this row is for every other move, and for rest
  BossWeapons weapons;
  float untilClock = End;  // the row holds until the move's clock gets here
  int weaponSet = -1;      // one of Voss::Weapons; -1: it does not matter
};

constexpr bool Follow = true, LeavesHand = true;
constexpr int RingOfBullets = 8;  // so many bullets in a tick are a ring or a wide fan: the flash is where he aims

// WeaponsIn takes the first row that fits, so order matters: a row limited by a clock stands
// before the row that follows it in time, and a row without moves stands after the others of the
// same boss and weapon set. In TorchRing the Colonel holds the torch while the clock is below 1,
// then the LeMat.
constexpr auto WeaponsRows = [] {
  using namespace Move;
  return std::to_array<WeaponsRow>({
      {Brain::BossBandit,
       {Akimbo, BanditSting, BanditPinwheel},
       {InHand::Peacemaker, InHand::Peacemaker, Twin, Follow}},
      {Brain::BossBandit, {Fan, BanditRoll}, {InHand::Peacemaker, InHand::Peacemaker, Twin}},
      {Brain::BossBandit, {BanditBundle}, {InHand::Dynamite, InHand::Peacemaker, ArmHold::Throw}},
      {Brain::BossBandit, {}, {InHand::Peacemaker, InHand::Peacemaker, Rest}},

      {Brain::BossMarshal, {Quick, Deadeye, TrickShot}, {InHand::NavyColt, {}, Aim}},
      {Brain::BossMarshal, {CallLawmen}, {InHand::NavyColt, {}, Raise}},
      {Brain::BossMarshal, {Warrant}, {InHand::Winchester, {}, Aim, Follow}},
      {Brain::BossMarshal, {FanHammer}, {InHand::NavyColt, {}, Aim, Follow}},
      {Brain::BossMarshal, {}, {InHand::NavyColt, {}, Rest}},

      {Brain::BossColonel, {Bottles}, {InHand::Bottle, InHand::Sabre, ArmHold::Throw}},
      {Brain::BossColonel, {Lunge}, {InHand::Sabre, {}, Thrust}},
      {Brain::BossColonel, {SabreSweep}, {InHand::Sabre, {}, Swing}},
      {Brain::BossColonel, {Hounds}, {InHand::Sabre, {}, Raise}},
      {Brain::BossColonel, {TorchRing}, {InHand::Torch, {}, ArmHold::Throw, false, LeavesHand}, 1},
      {Brain::BossColonel, {TorchRing}, {InHand::LeMat, {}, Aim}},
      {Brain::BossColonel, {TenPaces}, {InHand::LeMat, {}, Skyward}, 1.4f},
      {Brain::BossColonel, {TenPaces}, {InHand::LeMat, {}, Aim}},
      {Brain::BossColonel, {}, {InHand::Sabre, {}, Rest}},

      {Brain::BossBaron, {GatlingSweep}, {InHand::Gatling, {}, Hip, Follow}},
      {Brain::BossBaron, {HiredGuns, Express}, {InHand::Cane, {}, Raise}},
      {Brain::BossBaron, {GoldRain}, {InHand::MoneyBag, InHand::Cane, ArmHold::Throw}},
      {Brain::BossBaron, {RailSpikes}, {InHand::Spike, InHand::Cane, ArmHold::Throw}},
      {Brain::BossBaron, {MarketCrash}, {InHand::MoneyBag, {}, ArmHold::Slam}},
      {Brain::BossBaron, {}, {InHand::Cane, {}, Rest}},

      {Brain::BossMiner, {PickThrow}, {InHand::Pickaxe, {}, ArmHold::Throw, false, LeavesHand}},
      {Brain::BossMiner, {CaveIn, Tunnel, StrikeVein}, {InHand::Pickaxe, {}, ArmHold::Slam}},
      {Brain::BossMiner, {OreCart}, {{}, {}, Push}},
      {Brain::BossMiner, {LanternSmash}, {InHand::Lantern, InHand::Pickaxe, ArmHold::Throw, false, LeavesHand}},
      {Brain::BossMiner, {}, {InHand::Pickaxe, {}, Rest}},

      {Brain::BossRustler, {Stampede, DynamiteSteer}, {InHand::Schofield, {}, Raise}},
      {Brain::BossRustler, {Lasso}, {InHand::Loop, {}, ArmHold::Throw, false, LeavesHand}},
      {Brain::BossRustler, {BrandingIron}, {InHand::Brand, {}, Swing}},
      {Brain::BossRustler, {RideCircle}, {InHand::Schofield, {}, Aim}},
      {Brain::BossRustler, {RopeSweep}, {InHand::Loop, {}, Spin, Follow}},
      {Brain::BossRustler, {}, {InHand::Schofield, {}, Rest}},

      {Brain::BossMadame, {Summon, MuddyWaves}, {InHand::Rod, {}, Raise}},
      {Brain::BossMadame, {FishHook}, {InHand::Rod, {}, Swing}},
      {Brain::BossMadame, {LineWhip}, {InHand::Rod, {}, Swing, Follow}},
      {Brain::BossMadame, {Gumbo}, {InHand::Pot, InHand::Rod, ArmHold::Throw, false, LeavesHand}},
      {Brain::BossMadame, {BaitBall}, {InHand::Bait, InHand::Rod, ArmHold::Throw, false, LeavesHand}},
      {Brain::BossMadame, {}, {InHand::Rod, {}, Rest}},

      {Brain::BossGeneral, {Move::Cross}, {InHand::NavyColt, {}, Spin, Follow}},
      {Brain::BossGeneral, {Cannonade, FiringLine}, {InHand::Sabre, {}, Raise}},
      {Brain::BossGeneral, {Grapeshot, ChainShot}, {InHand::Cannon, {}, Hip}},
      {Brain::BossGeneral, {BugleCharge}, {InHand::Sabre, {}, Thrust}},
      {Brain::BossGeneral, {}, {InHand::Sabre, {}, Rest}},

      {Brain::BossProphet, {Ring}, {InHand::Censer, {}, Spin, Follow}},
      {Brain::BossProphet, {FireLine}, {InHand::Censer, {}, Swing}},
      {Brain::BossProphet, {Move::Slam}, {InHand::Staff, {}, ArmHold::Slam}},
      {Brain::BossProphet, {Locusts}, {InHand::Blunderbuss, {}, Aim}},
      {Brain::BossProphet, {PillarFire, Parting}, {InHand::Staff, {}, Raise}},
      {Brain::BossProphet, {}, {InHand::Staff, {}, Rest}},

      {Brain::BossDentist, {Spiral}, {InHand::Cards, {}, Spin, Follow}},
      {Brain::BossDentist, {Knives}, {InHand::Knife, {}, ArmHold::Throw}},
      {Brain::BossDentist, {DealCards, AllIn}, {InHand::Cards, {}, Raise}},
      {Brain::BossDentist, {LaughingGas}, {InHand::Ether, {}, ArmHold::Throw}},
      {Brain::BossDentist, {PullTooth}, {InHand::Forceps, {}, Thrust}},
      {Brain::BossDentist, {}, {InHand::Forceps, {}, Rest}},

      {Brain::BossPowder, {Rain, Move::ChainBlast}, {InHand::Dynamite, {}, ArmHold::Throw}},
      {Brain::BossPowder, {PowderKeg}, {InHand::Keg, {}, ArmHold::Throw, false, LeavesHand}},
      {Brain::BossPowder, {}, {InHand::Dynamite, {}, Rest}},

      {Brain::BossTrapper, {Traps}, {InHand::Trap, {}, ArmHold::Throw}},
      {Brain::BossTrapper, {Hatchets}, {InHand::Hatchet, {}, ArmHold::Throw}},
      {Brain::BossTrapper, {WolfWhistle}, {InHand::Sharps, {}, Raise}},
      {Brain::BossTrapper, {ThrowNet}, {InHand::Net, {}, ArmHold::Throw, false, LeavesHand}, 1.05f},
      {Brain::BossTrapper, {ThrowNet, LongRifle}, {InHand::Sharps, {}, Aim}},
      {Brain::BossTrapper, {Ambush}, {InHand::Bowie, {}, Swing}},
      {Brain::BossTrapper, {}, {InHand::Sharps, {}, Rest}},

      {Brain::BossLady, {CoachGun}, {InHand::CoachGun, {}, Aim}},
      {Brain::BossLady, {Teacups}, {InHand::Teacup, InHand::Parasol, ArmHold::Throw}},
      {Brain::BossLady, {TheHelp, RoseHedge}, {InHand::Parasol, {}, Raise}},
      {Brain::BossLady, {ParasolSpin}, {InHand::OpenParasol, {}, Spin, Follow}},
      {Brain::BossLady, {Faint}, {InHand::Parasol, {}, Rest}, 1.1f},
      {Brain::BossLady, {Faint}, {InHand::LadyLuck, {}, Spin, Follow}},
      {Brain::BossLady, {}, {InHand::Parasol, {}, Rest}},

      {Brain::BossChief, {Wall, Rally, Dragnet}, {InHand::Truncheon, {}, Raise}},
      {Brain::BossChief, {Truncheon}, {InHand::Truncheon, {}, Swing}},
      {Brain::BossChief, {RiotVolley}, {InHand::Shotgun, {}, Aim}},
      {Brain::BossChief, {WarningShots}, {InHand::NavyColt, {}, Skyward}},
      {Brain::BossChief, {}, {InHand::Truncheon, {}, Rest}},

      {Brain::BossSergeant, {Mortar}, {InHand::Mortar, {}, Ground}},
      {Brain::BossSergeant, {Bayonet}, {InHand::Bayonet, {}, Thrust}},
      {Brain::BossSergeant, {Grenades}, {InHand::Dynamite, InHand::Bayonet, ArmHold::Throw}},
      {Brain::BossSergeant, {Drill}, {InHand::Bayonet, {}, Aim, Follow}},
      {Brain::BossSergeant, {Suppress, LastBelt}, {InHand::Gatling, {}, Hip, Follow}},
      {Brain::BossSergeant, {}, {InHand::Bayonet, {}, Rest}},

      {Brain::BossTutor, {TutorShots}, {InHand::Peacemaker, {}, Aim}},
      {Brain::BossTutor, {}, {InHand::Peacemaker, {}, Rest}},

      {Brain::BossVoss, {VLeftRight, VCrossfire, VRollFire}, {InHand::NavyColt, InHand::NavyColt, Twin}, End, Pistols},
      {Brain::BossVoss, {VFan}, {InHand::NavyColt, {}, Aim, Follow}, End, Pistols},
      {Brain::BossVoss, {}, {InHand::NavyColt, InHand::NavyColt, Rest}, End, Pistols},
      {Brain::BossVoss, {VBuffalo, VLever, VThrough}, {InHand::Sharps, {}, Aim}, End, Rifle},
      {Brain::BossVoss, {VFallBack}, {InHand::Sharps, {}, Swing}, End, Rifle},
      {Brain::BossVoss, {}, {InHand::Sharps, {}, Rest}, End, Rifle},
      {Brain::BossVoss, {VClose, VWaltz, VRollThrough, VLunge}, {InHand::Bowie, InHand::Bowie, Swing}, End, Blades},
      {Brain::BossVoss, {VThrow}, {InHand::Bowie, InHand::Bowie, ArmHold::Throw, false, LeavesHand}, End, Blades},
      {Brain::BossVoss, {VFetch}, {InHand::Bowie, {}, Rest}, End, Blades},
      {Brain::BossVoss, {}, {InHand::Bowie, InHand::Bowie, Rest}, End, Blades},
  });
}();
// Runs while compiling, so a new row needs its move in the boss's kit as well. A kit with an empty
// move list is passed over.
static_assert(
    [] {
      for (const WeaponsRow& row : WeaponsRows) {
        const BossKit& kit = *KitOf(row.brain);
        for (const int move : row.moves.All()) {
          if (kit.moves.count > 0 && !Has(kit.moves.All(), move)) return false;
        }
      }
      return true;
    }(),
    "a boss is armed for a move that is not in his kit");

static_assert(
    [] {
      for (size_t i = 0; i < WeaponsRows.size(); ++i) {
        for (size_t later = i + 1; later < WeaponsRows.size(); ++later) {
          const WeaponsRow &all = WeaponsRows[i], &row = WeaponsRows[later];
          if (all.moves.count == 0 && all.brain == row.brain && all.weaponSet == row.weaponSet) return false;
        }
      }
      return true;
    }(),
    "a boss's row for every other move stands before one of his moves, which it hides");

// From the grip to the muzzle: along the weapon and across it.
struct MuzzleRow {
  Id weapon;
  float along, across;
};
constexpr MuzzleRow Muzzles[] = {
    {InHand::Bayonet, 2.25f, 0.159f},     {InHand::Blunderbuss, 1.375f, 0.159f},  {InHand::Bowie, 1.375f, 0.066f},
    {InHand::Brand, 2.188f, 0.003f},      {InHand::Cane, 1.188f, 0.003f},         {InHand::Cannon, 1.375f, 0.128f},
    {InHand::Cards, 1.125f, -0.012f},     {InHand::Censer, 1.938f, 0.003f},       {InHand::CoachGun, 1.062f, 0.191f},
    {InHand::Derringer, 0.438f, 0.113f},  {InHand::Flag, 2.625f, 0.164f},         {InHand::Forceps, 1.438f, 0.003f},
    {InHand::Gatling, 1.5f, 0.159f},      {InHand::Hatchet, 1.062f, 0.019f},      {InHand::Knife, 1.125f, 0.066f},
    {InHand::LadyLuck, 0.938f, 0.222f},   {InHand::LeMat, 0.875f, 0.222f},        {InHand::NavyColt, 0.875f, 0.222f},
    {InHand::Parasol, 2.125f, 0.034f},    {InHand::OpenParasol, 1.875f, -0.016f}, {InHand::Peacemaker, 0.812f, 0.222f},
    {InHand::Pickaxe, 1.375f, 0.066f},    {InHand::Rod, 1.562f, 0.113f},          {InHand::Sabre, 1.562f, 0.206f},
    {InHand::Schofield, 0.938f, 0.222f},  {InHand::Sharps, 1.562f, 0.222f},       {InHand::Shotgun, 1.438f, 0.191f},
    {InHand::Staff, 2.5f, 0.003f},        {InHand::Torch, 2.25f, 0.019f},         {InHand::Truncheon, 1.5f, 0.003f},
    {InHand::Winchester, 1.562f, 0.191f},
};
// Null for a weapon without a row, such as Dynamite or Loop; callers then fall back on fixed
// lengths.
const MuzzleRow* MuzzleOf(Id weapon) {
  for (const MuzzleRow& row : Muzzles) {
    if (row.weapon == weapon) return &row;
  }
  return nullptr;
}

// Keeps Normalized away from a vector too short to have a direction. The fallback comes back as
// given, so it must already have length 1.
Vec2 DirectionOr(Vec2 v, float least, Vec2 otherwise) {
  return Length(v) > least ? Normalized(v) : otherwise;
}

// Whether he holds his weapon so that it aims at no one target. What he shoots and throws then begins at his body.
bool PointsNowhere(ArmHold hold) {
  return hold == Rest || hold == Raise || hold == Push;
}

// How far from his torso a shot begins when the hold gives no exact muzzle. The NavyColt gives
// 0.875 + 0.35 = 1.225, cut to 1.1; a weapon without a row gives 0.7.
float WeaponReach(const BossWeapons& weapons) {
  const MuzzleRow* row = MuzzleOf(weapons.weapon);
  return row ? Clamp(row->along + 0.35f, 0.6f, 1.1f) : 0.7f;
}

BossWeapons WeaponsIn(const Enemy& e, int move) {
  for (const WeaponsRow& row : WeaponsRows) {
    if (row.brain != e.def->brain || (row.weaponSet >= 0 && row.weaponSet != e.weaponSet)) continue;
    const bool named = Has(row.moves.All(), move);
    // The clock is compared only for a row that names the move. Past untilClock the search goes on
    // to a later row, as from the Trapper's Net at 1.05 to his Sharps.
    if (row.moves.count == 0 || (named && e.move.clock < row.untilClock)) return row.weapons;
  }
  return {};
}

}  // namespace

// While he rests between phases his move counts as Idle, which no row names, so he gets his row
// for rest.
BossWeapons WeaponsOf(const Enemy& e) {
  return WeaponsIn(e, e.phaseRestT > 0 ? int(Move::Idle) : e.move.id);
}

// Heights and distances grow with the boss's scale. The aim must have length 1, and side matters
// only for Twin.
Vec2 ArmGrip(const Enemy& e, ArmHold hold, Vec2 aim, int side) {
  const float s = float(e.def->scale);
  const Vec2 shoulder = e.pos + Vec2{0, 0.42f * s};
  switch (hold) {
    case Twin:
      // The two guns sit to either side of the line of aim, the sideways part flattened to 0.6 in
      // height. Aiming right at scale 1, the hands are 0.2 ahead of the shoulder and 0.102 above
      // or below it.
      return shoulder + aim * (0.2f * s) + Vec2{-aim.y, 0.6f * aim.x} * (float(side) * 0.17f * s);
    case Hip:
      return e.pos + Vec2{0, 0.31f * s} + aim * (0.12f * s);
    case Skyward:
      // Reads e.aim, not the aim passed in: the callers here pass Up for this hold, which has no
      // left or right.
      return e.pos + Vec2{(e.aim.x < 0 ? -0.16f : 0.16f) * s, 0.66f * s};
    case Thrust:
      return shoulder + aim * (0.3f * s);
    case ArmHold::Throw:
      return e.pos + Vec2{0, 0.74f * s} + aim * (0.26f * s);
    case Ground:
      return e.pos + aim * (0.6f * s);
    default:
      return shoulder + aim * (0.22f * s);
  }
}

// The grip, moved along the weapon and across it by its row in Muzzles. For a NavyColt held in Aim
// at scale 1 and aimed right, the grip is at (0.22, 0.42) from his position and the muzzle at
// (1.095, 0.642).
Vec2 ArmMuzzle(const Enemy& e, const BossWeapons& weapons, Vec2 aim, int side) {
  const Vec2 grip = ArmGrip(e, weapons.hold, aim, side);
  if (weapons.hold == ArmHold::Throw) return grip;
  if (weapons.hold == Ground) return grip + Vec2{0.15f * aim.x, 0.6f};
  const Id weapon = side < 0 && !weapons.off.empty() ? weapons.off : weapons.weapon;
  const MuzzleRow* row = MuzzleOf(weapon);
  float along = row ? row->along : 0.4f;
  const float across = row ? row->across : 0;
  if (weapon == InHand::Bayonet && weapons.hold != Thrust) along -= 0.9f;
  // Of the two normals this takes the one that points upward, so that the muzzle stays above the
  // grip whether he faces left or right: an aim of (-1, 0) gives (0, 1).
  const Vec2 n = aim.x >= 0 ? Vec2{-aim.y, aim.x} : Vec2{aim.y, -aim.x};
  return grip + aim * along + n * across;
}

// The weapons are fixed here for the whole tick. Hold None, as an animal gets it, makes every
// public method return without doing anything.
BossHands::BossHands(World& world, Enemy& boss, const Target& itsTarget, Vec2 itsTorso)
    : w(world),
      e(boss),
      target(itsTarget),
      torso(itsTorso),
      // The last boss moves his arms himself (VossFight.cpp); what WeaponsOf says of him is for the screen.
      weapons(boss.def->animal || boss.def->brain == Brain::BossVoss ? BossWeapons{} : WeaponsOf(boss)) {}

Vec2 BossHands::AimNow() const {
  return DirectionOr(e.aim, 0.1f, Down);
}

bool BossHands::AtBody(Vec2 p) const {
  return DistSq(p, torso) <= 1.05f;
}

// How far from his torso a muzzle may be. It never lies behind the one at whom he aims.
float BossHands::MaxReach() const {
  // Stops 0.55 short of the target: at a distance of 3 a muzzle may be 2.45 away. At 0.8 that
  // would leave 0.25, so 0.35 holds instead.
  return std::max(Dist(target.Torso(), torso) - 0.55f, 0.35f);
}

// Pulls a point back toward the torso until it is at most that far away, its direction kept.
Vec2 BossHands::Within(float most, Vec2 p) const {
  const Vec2 off = p - torso;
  return Length(off) > most ? torso + Normalized(off) * most : p;
}

// Several shots in a tick make one stroke, but each call restarts the timer and replaces the
// direction.
void BossHands::NoteStroke(Vec2 dir) {
  if (!strokeCounted) ++e.arms.strokes;
  strokeCounted = true;
  e.arms.t = 0;
  e.arms.dir = dir;
}

// A stroke noted by StrokeAtAim leaves aimSettled false, so the first shot after it still replaces
// the direction; later bullets do not.
void BossHands::NoteShot(Vec2 dir) {
  if (!aimSettled) NoteStroke(dir);
  aimSettled = true;
}

void BossHands::AimIfOnGround() {
  if (weapons.hold == Ground) e.arms.gunDir = AimNow();
}

void BossHands::StrokeAtAim() {
  if (weapons.hold != ArmHold::None && !aimSettled) NoteStroke(AimNow());
}

void BossHands::Strike(Vec2 dir) {
  if (weapons.hold == ArmHold::None) return;
  NoteStroke(DirectionOr(dir, 0.1f, AimNow()));
  aimSettled = true;
}

void BossHands::Point(Vec2 dir) {
  if (weapons.hold == ArmHold::None) return;
  e.arms.gunDir = dir;
  NoteShot(dir);
}

// The muzzle for a bullet that flies along v, and the direction that the weapon takes.
Vec2 BossHands::MuzzleFor(Vec2 v, Vec2& dir) {
  const Vec2 aim = AimNow();
  // A shot more than 65 degrees off his aim does not fit the weapon as he holds it: in Aim or Hip
  // the weapon then turns to the shot, and in Thrust the shot starts near his body instead.
  const bool wide = AngleBetween(v, aim) > 65;
  switch (weapons.hold) {
    case Aim:
    case Hip:
    case Skyward:
      dir = weapons.hold == Skyward ? Up : weapons.follow || wide ? v : aim;
      e.arms.gunDir = dir;
      return ArmMuzzle(e, weapons, dir, 1);
    case Twin: {
      const float c = Cross(aim, v);
      // A shot along his aim, within about one degree, takes the hand that did not fire last, so
      // straight fire alternates. Another shot takes the hand by the side to which it veers. The
      // old e.arms.side must be read before it is overwritten below.
      const int side = std::abs(c) < 0.02f ? (e.arms.side < 0 ? 1 : -1) : c > 0 ? 1 : -1;
      dir = weapons.follow ? v : aim;
      e.arms.side = side;
      (side > 0 ? e.arms.gunDir : e.arms.gunDir2) = dir;
      return ArmMuzzle(e, weapons, dir, side);
    }
    case Thrust:
      dir = wide ? v : aim;
      return wide ? torso + v * 0.6f : ArmMuzzle(e, weapons, aim, 1);
    case ArmHold::Throw:
      dir = e.arms.gunDir = v;
      return ArmMuzzle(e, weapons, v, 1);
    case Ground:
      dir = v;
      return ArmMuzzle(e, weapons, DirectionOr(e.arms.gunDir, 0.1f, aim), 1);
    default:
      // Swing, Slam and Spin land here; PointsNowhere has already turned away Rest, Raise and
      // Push. The bullet starts on a circle around his torso, in the direction in which it flies.
      dir = v;
      if (weapons.follow) e.arms.gunDir = v;
      return torso + v * WeaponReach(weapons);
  }
}

// Moves one bullet to the muzzle and turns it so that it still heads for the point that its old
// path would have reached at the target's distance. Its speed stays the same.
void BossHands::StartAtMuzzle(Bullet& b) {
  if (weapons.hold == ArmHold::None || !AtBody(b.pos)) return;
  // Counted before the checks below, so bullets that hang in the air also add up to a ring for
  // PlaceFlash.
  ++bullets;
  const float speed = Length(b.vel);
  if (speed < 1) return;  // hangs in the air
  const Vec2 v = b.vel / speed;
  NoteShot(v);
  if (PointsNowhere(weapons.hold)) return;
  Vec2 dir;
  Vec2 muzzle = MuzzleFor(v, dir);
  // Within its volley the bullet keeps its place to the side.
  const Vec2 off = b.pos - torso;
  // Taking away the part of the offset along dir leaves only the part across it: with dir pointing
  // right, an offset of (0.3, 0.2) adds (0, 0.2).
  muzzle = Within(MaxReach(), muzzle + off - dir * Dot(off, dir));
  // A muzzle inside something solid is not used: the bullet flies from his body as the script
  // fired it.
  if (w.SolidAt(muzzle)) return;
  // At least 0.6 beyond the muzzle's distance, or a target close by could turn the bullet back
  // toward him. From (0, 0) to a target at (5, 0), with the muzzle at (1.1, 0.22), the heading is
  // (3.9, -0.22), which meets the old line at the target.
  const float distance = std::max(Dist(target.Torso(), torso), Dist(muzzle, torso) + 0.6f);
  const Vec2 heading = b.pos + v * distance - muzzle;
  if (Length(heading) > 0.2f) b.vel = Normalized(heading) * speed;
  b.pos = muzzle;
  lastStart = muzzle;
}

// Only the start of the flight moves; b.to stays, so the bomb is still thrown to the place that
// the script chose. Each throw sets the stroke's direction, even after a shot has settled it.
void BossHands::StartAtHand(Bomb& b) {
  if (weapons.hold == ArmHold::None) return;
  const Vec2 aim = AimNow(), dir = DirectionOr(b.to - torso, 0.1f, aim);
  NoteStroke(dir);
  aimSettled = true;
  if (b.dur < 0.2f || !AtBody(b.from) || (weapons.hold != ArmHold::Throw && weapons.hold != Ground)) return;
  const Vec2 hand = ArmMuzzle(e, weapons, weapons.hold == Ground ? DirectionOr(e.arms.gunDir, 0.1f, aim) : dir, 1);
  if (w.SolidAt(hand)) return;
  b.from = b.pos = hand;
  lastStart = hand;
}

void BossHands::PlaceFlash(Vec2& from, Vec2& dir) {
  if (weapons.hold == ArmHold::None || !AtBody(from)) return;
  const Vec2 aim = AimNow(), v = DirectionOr(dir, 0.1f, aim);
  NoteShot(v);
  if (PointsNowhere(weapons.hold)) return;
  Vec2 at;
  // A few shots or throws flash where the last one began. With 8 bullets or more, or when no start
  // was moved, the place is worked out from the hold.
  if (bullets < RingOfBullets && lastStart) {
    at = *lastStart;
  } else {
    switch (weapons.hold) {
      case Aim:
      case Twin:
      case Hip:
      case Thrust:
        at = ArmMuzzle(e, weapons, weapons.follow ? v : aim, 1);
        break;
      case Skyward:
        dir = Up;
        at = ArmMuzzle(e, weapons, Up, 1);
        break;
      case ArmHold::Throw:
        at = ArmMuzzle(e, weapons, v, 1);
        break;
      case Ground:
        at = ArmMuzzle(e, weapons, DirectionOr(e.arms.gunDir, 0.1f, aim), 1);
        break;
      default:
        return;
    }
  }
  from = Within(MaxReach() + 0.3f, at);
}

}  // namespace Dravo::Sim
