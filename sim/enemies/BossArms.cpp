/*
 * Picks the weapon and hold a boss has for his current move, then shifts what he fired this tick
 * so that it starts at that weapon. ArmOf finds the move in ArmRows; ArmGrip and ArmMuzzle turn a
 * hold and a direction into points in the world. ArmsAfter builds a Rearm and passes it the new
 * bullets, then bombs, then events, in that order, because events reuse the place where a shot was
 * put. The outcome stays on the enemy in gunDir, gunDir2, armSide, armDir, armT and armN.
 */
#include <optional>

#include "sim/enemies/BossFight.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Moves.h"
#include "sim/world/Bomb.h"
#include "sim/world/Bullet.h"
#include "sim/world/Companions.h"

// What a boss holds in each move, and how shots are made to leave the weapon instead of the chest.
namespace Dravo::Sim {

namespace {

using enum ArmHold;

// Rows are tried from top to bottom and the first fit wins. A timed row must stand above the
// untimed one for the same move, and a row without moves must come last for its brain or stage, or
// it would hide those below it.
struct ArmRow {
  Brain brain;
  MoveList moves;  // none: every other move, and rest
  BossArm arm;
  // TenPaces with 1.4: a clock of 1.0 gives the raised lemat, while 1.4 or more falls through to
  // the next row, where it is aimed.
  float before = 1e9f;  // only while the move's clock is below
  // Compared with the whole part of the enemy's t3; -1 fits any value.
  int stage = -1;       // of the last boss's weapons
};

// Names for the bare trues at the end of a BossArm. They are filled by position, so a row that
// wants Once without Follow must write false first.
constexpr bool Follow = true, Once = true;

constexpr auto ArmRows = [] {
  using namespace Move;
  return std::to_array<ArmRow>({
      {Brain::BossBandit, {Akimbo, BanditSting, BanditPinwheel}, {"bw_peacemaker", "bw_peacemaker", Twin, Follow}},
      {Brain::BossBandit, {Fan, BanditRoll}, {"bw_peacemaker", "bw_peacemaker", Twin}},
      {Brain::BossBandit, {BanditBundle}, {"bw_c_dynamite", "bw_peacemaker", ArmHold::Throw}},
      {Brain::BossBandit, {}, {"bw_peacemaker", "bw_peacemaker", Rest}},

      {Brain::BossMarshal, {Quick, Deadeye, TrickShot}, {"bw_navycolt", {}, Aim}},
      {Brain::BossMarshal, {Posse}, {"bw_navycolt", {}, Raise}},
      {Brain::BossMarshal, {Warrant}, {"bw_winchester", {}, Aim, Follow}},
      {Brain::BossMarshal, {FanHammer}, {"bw_navycolt", {}, Aim, Follow}},
      {Brain::BossMarshal, {}, {"bw_navycolt", {}, Rest}},

      {Brain::BossColonel, {Bottles}, {"bw_c_bottle", "bw_sabre", ArmHold::Throw}},
      {Brain::BossColonel, {Lunge}, {"bw_sabre", {}, Thrust}},
      {Brain::BossColonel, {SabreSweep}, {"bw_sabre", {}, Swing}},
      {Brain::BossColonel, {Hounds}, {"bw_sabre", {}, Raise}},
      {Brain::BossColonel, {TorchRing}, {"bw_torch", {}, ArmHold::Throw, false, Once}, 1},
      {Brain::BossColonel, {TorchRing}, {"bw_lemat", {}, Aim}},
      {Brain::BossColonel, {TenPaces}, {"bw_lemat", {}, ArmHold::Up}, 1.4f},
      {Brain::BossColonel, {TenPaces}, {"bw_lemat", {}, Aim}},
      {Brain::BossColonel, {}, {"bw_sabre", {}, Rest}},

      {Brain::BossBaron, {GatlingSweep}, {"bw_gatling", {}, Hip, Follow}},
      {Brain::BossBaron, {HiredGuns, Express}, {"bw_cane", {}, Raise}},
      {Brain::BossBaron, {GoldRain}, {"bw_c_moneybag", "bw_cane", ArmHold::Throw}},
      {Brain::BossBaron, {RailSpikes}, {"bw_c_spike", "bw_cane", ArmHold::Throw}},
      {Brain::BossBaron, {MarketCrash}, {"bw_c_moneybag", {}, ArmHold::Slam}},
      {Brain::BossBaron, {}, {"bw_cane", {}, Rest}},

      {Brain::BossMiner, {PickThrow}, {"bw_pickaxe", {}, ArmHold::Throw, false, Once}},
      {Brain::BossMiner, {CaveIn, Tunnel, StrikeVein}, {"bw_pickaxe", {}, ArmHold::Slam}},
      {Brain::BossMiner, {OreCart}, {{}, {}, Push}},
      {Brain::BossMiner, {LanternSmash}, {"bw_c_lantern", "bw_pickaxe", ArmHold::Throw, false, Once}},
      {Brain::BossMiner, {}, {"bw_pickaxe", {}, Rest}},

      {Brain::BossRustler, {Stampede, DynamiteSteer}, {"bw_schofield", {}, Raise}},
      {Brain::BossRustler, {Lasso}, {"bw_c_loop", {}, ArmHold::Throw, false, Once}},
      {Brain::BossRustler, {BrandingIron}, {"bw_brand", {}, Swing}},
      {Brain::BossRustler, {RideCircle}, {"bw_schofield", {}, Aim}},
      {Brain::BossRustler, {RopeSweep}, {"bw_c_loop", {}, Spin, Follow}},
      {Brain::BossRustler, {}, {"bw_schofield", {}, Rest}},

      {Brain::BossMadame, {Summon, MuddyWaves}, {"bw_rod", {}, Raise}},
      {Brain::BossMadame, {FishHook}, {"bw_rod", {}, Swing}},
      {Brain::BossMadame, {LineWhip}, {"bw_rod", {}, Swing, Follow}},
      {Brain::BossMadame, {Gumbo}, {"bw_c_pot", "bw_rod", ArmHold::Throw, false, Once}},
      {Brain::BossMadame, {BaitBall}, {"bw_c_bait", "bw_rod", ArmHold::Throw, false, Once}},
      {Brain::BossMadame, {}, {"bw_rod", {}, Rest}},

      {Brain::BossGeneral, {Move::Cross}, {"bw_navycolt", {}, Spin, Follow}},
      {Brain::BossGeneral, {Cannonade, FiringLine}, {"bw_sabre", {}, Raise}},
      {Brain::BossGeneral, {Grapeshot, ChainShot}, {"bw_cannon", {}, Hip}},
      {Brain::BossGeneral, {BugleCharge}, {"bw_sabre", {}, Thrust}},
      {Brain::BossGeneral, {}, {"bw_sabre", {}, Rest}},

      {Brain::BossProphet, {Ring}, {"bw_censer", {}, Spin, Follow}},
      {Brain::BossProphet, {FireLine}, {"bw_censer", {}, Swing}},
      {Brain::BossProphet, {Move::Slam}, {"bw_staff", {}, ArmHold::Slam}},
      {Brain::BossProphet, {Locusts}, {"bw_blunderbuss", {}, Aim}},
      {Brain::BossProphet, {PillarFire, Parting}, {"bw_staff", {}, Raise}},
      {Brain::BossProphet, {}, {"bw_staff", {}, Rest}},

      {Brain::BossDentist, {Spiral}, {"bw_cards", {}, Spin, Follow}},
      {Brain::BossDentist, {Knives}, {"bw_knife", {}, ArmHold::Throw}},
      {Brain::BossDentist, {DealCards, AllIn}, {"bw_cards", {}, Raise}},
      {Brain::BossDentist, {LaughingGas}, {"bw_c_ether", {}, ArmHold::Throw}},
      {Brain::BossDentist, {PullTooth}, {"bw_forceps", {}, Thrust}},
      {Brain::BossDentist, {}, {"bw_forceps", {}, Rest}},

      {Brain::BossPowder, {Rain, Move::ChainBlast}, {"bw_c_dynamite", {}, ArmHold::Throw}},
      {Brain::BossPowder, {PowderKeg}, {"bw_c_keg", {}, ArmHold::Throw, false, Once}},
      {Brain::BossPowder, {}, {"bw_c_dynamite", {}, Rest}},

      {Brain::BossTrapper, {Traps}, {"bw_c_trap", {}, ArmHold::Throw}},
      {Brain::BossTrapper, {Hatchets}, {"bw_hatchet", {}, ArmHold::Throw}},
      {Brain::BossTrapper, {WolfWhistle}, {"bw_sharps", {}, Raise}},
      {Brain::BossTrapper, {ThrowNet}, {"bw_c_net", {}, ArmHold::Throw, false, Once}, 1.05f},
      {Brain::BossTrapper, {ThrowNet, LongRifle}, {"bw_sharps", {}, Aim}},
      {Brain::BossTrapper, {Ambush}, {"bw_bowie", {}, Swing}},
      {Brain::BossTrapper, {}, {"bw_sharps", {}, Rest}},

      {Brain::BossLady, {Swipe}, {"bw_coachgun", {}, Aim}},
      {Brain::BossLady, {Teacups}, {"bw_c_teacup", "bw_parasol", ArmHold::Throw}},
      {Brain::BossLady, {TheHelp, RoseHedge}, {"bw_parasol", {}, Raise}},
      {Brain::BossLady, {ParasolSpin}, {"bw_parasol_open", {}, Spin, Follow}},
      {Brain::BossLady, {Faint}, {"bw_parasol", {}, Rest}, 1.1f},
      {Brain::BossLady, {Faint}, {"bw_ladyluck", {}, Spin, Follow}},
      {Brain::BossLady, {}, {"bw_parasol", {}, Rest}},

      {Brain::BossChief, {Wall, Rally, Dragnet}, {"bw_truncheon", {}, Raise}},
      {Brain::BossChief, {Truncheon}, {"bw_truncheon", {}, Swing}},
      {Brain::BossChief, {RiotVolley}, {"bw_shotgun", {}, Aim}},
      {Brain::BossChief, {WarningShots}, {"bw_navycolt", {}, ArmHold::Up}},
      {Brain::BossChief, {}, {"bw_truncheon", {}, Rest}},

      {Brain::BossSergeant, {Mortar}, {"bw_g_mortar", {}, Ground}},
      {Brain::BossSergeant, {Bayonet}, {"bw_bayonet", {}, Thrust}},
      {Brain::BossSergeant, {Grenades}, {"bw_c_dynamite", "bw_bayonet", ArmHold::Throw}},
      {Brain::BossSergeant, {Drill}, {"bw_bayonet", {}, Aim, Follow}},
      {Brain::BossSergeant, {Suppress, LastBelt}, {"bw_gatling", {}, Hip, Follow}},
      {Brain::BossSergeant, {}, {"bw_bayonet", {}, Rest}},

      {Brain::BossTutor, {TutorShots}, {"bw_peacemaker", {}, Aim}},
      {Brain::BossTutor, {}, {"bw_peacemaker", {}, Rest}},

      {Brain::BossVoss, {VLeftRight, VCrossfire, VRollFire}, {"bw_navycolt", "bw_navycolt", Twin}, 1e9f, 0},
      {Brain::BossVoss, {VFan}, {"bw_navycolt", {}, Aim, Follow}, 1e9f, 0},
      {Brain::BossVoss, {}, {"bw_navycolt", "bw_navycolt", Rest}, 1e9f, 0},
      {Brain::BossVoss, {VBuffalo, VLever, VThrough}, {"bw_sharps", {}, Aim}, 1e9f, 1},
      {Brain::BossVoss, {VFallBack}, {"bw_sharps", {}, Swing}, 1e9f, 1},
      {Brain::BossVoss, {}, {"bw_sharps", {}, Rest}, 1e9f, 1},
      {Brain::BossVoss, {VClose, VWaltz, VRollThrough, VLunge}, {"bw_bowie", "bw_bowie", Swing}, 1e9f, 2},
      {Brain::BossVoss, {VThrow}, {"bw_bowie", "bw_bowie", ArmHold::Throw, false, Once}, 1e9f, 2},
      {Brain::BossVoss, {VFetch}, {"bw_bowie", {}, Rest}, 1e9f, 2},
      {Brain::BossVoss, {}, {"bw_bowie", "bw_bowie", Rest}, 1e9f, 2},
  });
}();
static_assert(
    [] {
      for (const ArmRow& row : ArmRows) {
        const BossKit& kit = *KitOf(row.brain);
        for (const int move : row.moves.All()) {
          // A kit that lists no moves is passed over, since there is nothing to compare with.
          if (kit.moves.count > 0 && !Has(kit.moves.All(), move)) return false;
        }
      }
      return true;
    }(),
    "a boss is armed for a move that is not in his kit");

// From the grip to the muzzle: along the weapon and across it.
struct MuzzleRow {
  Id weapon;
  float along, across;
};
// World units, not scaled by the enemy's size. A negative across puts the muzzle below the line of
// a level weapon.
constexpr MuzzleRow Muzzles[] = {
    {"bw_bayonet", 2.25f, 0.159f},     {"bw_blunderbuss", 1.375f, 0.159f},   {"bw_bowie", 1.375f, 0.066f},
    {"bw_brand", 2.188f, 0.003f},      {"bw_cane", 1.188f, 0.003f},          {"bw_cannon", 1.375f, 0.128f},
    {"bw_cards", 1.125f, -0.012f},     {"bw_censer", 1.938f, 0.003f},        {"bw_coachgun", 1.062f, 0.191f},
    {"bw_derringer", 0.438f, 0.113f},  {"bw_flag", 2.625f, 0.164f},          {"bw_forceps", 1.438f, 0.003f},
    {"bw_gatling", 1.5f, 0.159f},      {"bw_hatchet", 1.062f, 0.019f},       {"bw_knife", 1.125f, 0.066f},
    {"bw_ladyluck", 0.938f, 0.222f},   {"bw_lemat", 0.875f, 0.222f},         {"bw_navycolt", 0.875f, 0.222f},
    {"bw_parasol", 2.125f, 0.034f},    {"bw_parasol_open", 1.875f, -0.016f}, {"bw_peacemaker", 0.812f, 0.222f},
    {"bw_pickaxe", 1.375f, 0.066f},    {"bw_rod", 1.562f, 0.113f},           {"bw_sabre", 1.562f, 0.206f},
    {"bw_schofield", 0.938f, 0.222f},  {"bw_sharps", 1.562f, 0.222f},        {"bw_shotgun", 1.438f, 0.191f},
    {"bw_staff", 2.5f, 0.003f},        {"bw_torch", 2.25f, 0.019f},          {"bw_truncheon", 1.5f, 0.003f},
    {"bw_winchester", 1.562f, 0.191f},
};
// Null for a weapon without a row, such as bw_c_dynamite or bw_g_mortar, so callers bring their
// own default length.
const MuzzleRow* MuzzleOf(Id weapon) {
  for (const MuzzleRow& row : Muzzles) {
    if (row.weapon == weapon) return &row;
  }
  return nullptr;
}

// Keeps vectors too short to have a direction from being normalized; a length of exactly least
// also gives the fallback.
Vec2 DirectionOr(Vec2 v, float least, Vec2 otherwise) {
  return Length(v) > least ? Normalized(v) : otherwise;
}

// Distance from the torso for holds without a barrel. bw_derringer gives 0.438 + 0.35 = 0.788;
// bw_navycolt would give 1.225 and is cut to 1.1.
float ArmReach(const BossArm& arm) {
  const MuzzleRow* row = MuzzleOf(arm.weapon);
  return row ? Clamp(row->along + 0.35f, 0.6f, 1.1f) : 0.7f;
}

// One tick's shots, bombs and events of a boss, moved to where the weapon is.
struct Rearm {
  World& w;
  Enemy& e;
  const BossArm arm;
  const Vec2 torso, playerTorso, aim;
  // Farthest a bullet may be put from the torso, so that it does not start beyond the player: 2
  // away gives 1.45, 0.7 away gives the floor of 0.35.
  const float reach;
  Vec2 ground;  // where a weapon on the ground points
  Vec2 armDir;
  bool acted = false;
  // Place of the latest bullet or bomb that was really shifted; empty until there is one.
  std::optional<Vec2> moved;

  // The limit is squared, so the radius is about 1.02. Shots that start farther out stay where
  // they were made.
  bool Near(Vec2 p) const { return DistSq(p, torso) <= 1.05f; }
  // Holds that point at nothing: shots keep their origin but still set armDir.
  bool NoAim() const { return arm.hold == Rest || arm.hold == Raise || arm.hold == Push; }
  // The first direction of the tick wins, so a fan leaves the arm on its first bullet. MoveBomb
  // and the Maul case write armDir directly and override it.
  void Act(Vec2 dir) {
    if (!acted) armDir = dir;
    acted = true;
  }
  Vec2 Held(Vec2 p, float most) const {
    const Vec2 off = p - torso;
    return Length(off) > most ? torso + Normalized(off) * most : p;
  }

  // The muzzle, and the direction that the weapon takes.
  Vec2 MuzzleFor(Vec2 v, Vec2& dir) {
    // Within 65 degrees of the aim the barrel stays on the aim and only the bullet's heading
    // differs; beyond that the weapon turns to the shot.
    const bool wide = AngleBetween(v, aim) > 65;
    switch (arm.hold) {
      case Aim:
      case Hip:
      case ArmHold::Up:
        dir = arm.hold == ArmHold::Up ? Sim::Up : arm.follow || wide ? v : aim;
        e.gunDir = dir;
        return ArmMuzzle(e, arm, dir, 1);
      case Twin: {
        // The sign tells on which side of the aim the shot goes, and so which hand fires. Nearly
        // straight shots alternate: an armSide of -1 gives 1, and the next one gives -1.
        const float c = Cross(aim, v);
        const int side = std::abs(c) < 0.02f ? (e.armSide < 0 ? 1 : -1) : c > 0 ? 1 : -1;
        dir = arm.follow ? v : aim;
        e.armSide = side;
        (side > 0 ? e.gunDir : e.gunDir2) = dir;
        return ArmMuzzle(e, arm, dir, side);
      }
      case Thrust:
        dir = wide ? v : aim;
        // A thrust weapon is not turned to a wide shot; that shot leaves from the body instead,
        // 0.6 out in its own direction.
        return wide ? torso + v * 0.6f : ArmMuzzle(e, arm, aim, 1);
      case ArmHold::Throw:
        dir = e.gunDir = v;
        return ArmMuzzle(e, arm, v, 1);
      case Ground:
        dir = v;
        return ArmMuzzle(e, arm, ground, 1);
      default:
        // Swing, Slam and Spin come here. Without a barrel the shot starts ArmReach out along its
        // own path, and the weapon turns with it only under Follow.
        dir = v;
        if (arm.follow) e.gunDir = v;
        return torso + v * ArmReach(arm);
    }
  }

  void MoveBullet(Bullet& b) {
    const float speed = Length(b.vel);
    // Such a bullet has no heading worth using, and dividing by its speed could blow up. In a
    // Spin, the first one more than 0.2 out turns the weapon towards where it sits.
    if (speed < 1) {
      if (arm.hold == Spin && Dist(b.pos, torso) > 0.2f && !acted) {
        e.gunDir = Normalized(b.pos - torso);
        Act(e.gunDir);
      }
      return;
    }
    // A bullet still waiting is left alone and does not count as an act.
    if (b.wait > 0) return;
    const Vec2 v = b.vel / speed;
    // Comes before the NoAim test so that a raised arm also registers the shot.
    Act(v);
    if (NoAim()) return;
    Vec2 dir;
    Vec2 muzzle = MuzzleFor(v, dir);
    // Within its volley the bullet keeps its place to the side.
    const Vec2 off = b.pos - torso;
    // Drops the part of the offset along dir and keeps the rest: with dir (1, 0), an offset of
    // (0.4, 0.3) adds only (0, 0.3) to the muzzle.
    muzzle = Held(muzzle + off - dir * Dot(off, dir), reach);
    // Inside a wall the bullet would start stuck, so it keeps its old place and velocity.
    if (w.SolidAt(muzzle)) return;
    // The bullet is turned to meet its old path at the player's distance. Fired from (0, 0) along
    // (1, 0) with the player 5 away and the muzzle at (1.1, 0.2), it heads along (3.9, -0.2). The
    // extra 0.6 keeps the meeting point beyond the muzzle.
    const float distance = std::max(Dist(playerTorso, torso), Dist(muzzle, torso) + 0.6f);
    const Vec2 heading = b.pos + v * distance - muzzle;
    if (Length(heading) > 0.2f) b.vel = Normalized(heading) * speed;
    // Only now, because the heading above is worked out from the old position.
    b.pos = muzzle;
    moved = muzzle;
  }

  void MoveBomb(Bomb& b) {
    const Vec2 dir = DirectionOr(b.to - torso, 0.1f, aim);
    // Set even when the bomb itself is not shifted below; with several bombs the last one decides.
    armDir = dir;
    acted = true;
    if (b.dur < 0.2f || !Near(b.from) || (arm.hold != ArmHold::Throw && arm.hold != Ground)) return;
    const Vec2 hand = ArmMuzzle(e, arm, arm.hold == Ground ? ground : dir, 1);
    if (w.SolidAt(hand)) return;
    // Both change so that the flight begins at the hand; b.to is untouched, so the landing place
    // stays the same.
    b.from = b.pos = hand;
    moved = hand;
  }

  void MoveEvent(SimEvent& event) {
    const Vec2 v = DirectionOr(event.dir, 0.1f, aim);
    Act(v);
    if (NoAim()) return;
    Vec2 at;
    // Follows the latest shifted shot, so that the flash sits on the bullet. Other events work out
    // their own place from the hold.
    if (event.value < 8 && moved) {
      at = *moved;
    } else {
      switch (arm.hold) {
        case Aim:
        case Twin:
        case Hip:
        case Thrust:
          at = ArmMuzzle(e, arm, arm.follow ? v : aim, 1);
          break;
        case ArmHold::Up:
          event.dir = Sim::Up;
          at = ArmMuzzle(e, arm, Sim::Up, 1);
          break;
        case ArmHold::Throw:
          at = ArmMuzzle(e, arm, v, 1);
          break;
        case Ground:
          at = ArmMuzzle(e, arm, ground, 1);
          break;
        // With no shot to follow, the remaining holds leave the event where it was emitted.
        default:
          return;
      }
    }
    // Allows 0.3 more than a bullet gets, still measured from the torso.
    event.pos = Held(at, reach + 0.3f);
  }
};

}  // namespace

BossArm ArmOf(const Enemy& e) {
  // No row names Idle, so during a transition the boss gets his row without moves.
  const int move = e.transT > 0 ? Move::Idle : e.state;
  for (const ArmRow& row : ArmRows) {
    if (row.brain != e.def->brain || (row.stage >= 0 && row.stage != int(e.t3))) continue;
    const bool named = Has(row.moves.All(), move);
    // A row without moves ignores the clock. An enemy whose brain has no row drops out of the loop
    // with an empty BossArm.
    if (row.moves.count == 0 || (named && e.t < row.before)) return row.arm;
  }
  return {};
}

// g must be a unit vector, because the offsets along it grow with its length. Every offset is
// multiplied by the enemy's scale.
Vec2 ArmGrip(const Enemy& e, ArmHold hold, Vec2 g, int side) {
  const float s = float(e.def->scale);
  const Vec2 shoulder = e.pos + Vec2{0, 0.42f * s};
  switch (hold) {
    case Twin:
      // The hands part across g, with the vertical part squeezed to 0.6. At scale 1 and g (1, 0),
      // side 1 is at (0.2, 0.522) from e.pos and side -1 at (0.2, 0.318).
      return shoulder + g * (0.2f * s) + Vec2{-g.y, 0.6f * g.x} * (float(side) * 0.17f * s);
    case Hip:
      return e.pos + Vec2{0, 0.31f * s} + g * (0.12f * s);
    case ArmHold::Up:
      return e.pos + Vec2{(e.aim.x < 0 ? -0.16f : 0.16f) * s, 0.66f * s};
    case Thrust:
      return shoulder + g * (0.3f * s);
    case ArmHold::Throw:
      return e.pos + Vec2{0, 0.74f * s} + g * (0.26f * s);
    case Ground:
      return e.pos + g * (0.6f * s);
    default:
      return shoulder + g * (0.22f * s);
  }
}

Vec2 ArmMuzzle(const Enemy& e, const BossArm& arm, Vec2 g, int side) {
  const Vec2 grip = ArmGrip(e, arm.hold, g, side);
  // A thrown thing leaves from the hand itself, so its length plays no part.
  if (arm.hold == ArmHold::Throw) return grip;
  if (arm.hold == Ground) return grip + Vec2{0.15f * g.x, 0.6f};
  const Id weapon = side < 0 && !arm.off.empty() ? arm.off : arm.weapon;
  const MuzzleRow* row = MuzzleOf(weapon);
  float along = row ? row->along : 0.4f;
  const float across = row ? row->across : 0;
  // Held any other way it reaches less far forward: 2.25 - 0.9 = 1.35.
  if (weapon == "bw_bayonet" && arm.hold != Thrust) along -= 0.9f;
  // The normal flips with the facing so that across points upwards both to the left and to the
  // right.
  const Vec2 n = g.x >= 0 ? Vec2{-g.y, g.x} : Vec2{g.y, -g.x};
  return grip + g * along + n * across;
}

// The three counts are list sizes: entries from there on are taken as this tick's, so nothing
// before them may be removed in between. tele0 is the earlier value of e.telegraph.
void ArmsAfter(World& w, Enemy& e, Vec2 torso, size_t bullets0, size_t bombs0, size_t events0, bool tele0) {
  if (e.def->animal) return;
  const BossArm arm = ArmOf(e);
  if (arm.hold == ArmHold::None) return;
  const Vec2 aim = DirectionOr(e.aim, 0.1f, Down);
  const Vec2 playerTorso = Torso(w.player);
  // Fixes the direction when the telegraph starts, so a weapon on the ground does not turn after
  // the player. It must come before Rearm is built, which reads gunDir for its ground field.
  if (arm.hold == Ground && !tele0 && e.telegraph) e.gunDir = aim;
  Rearm rearm{w,
              e,
              arm,
              torso,
              playerTorso,
              aim,
              std::max(Dist(playerTorso, torso) - 0.55f, 0.35f),
              DirectionOr(e.gunDir, 0.1f, aim),
              aim,
              false,
              {}};

  for (size_t i = bullets0; i < w.bullets.size(); ++i) {
    Bullet& b = *w.bullets[i];
    if (b.enemy && !b.dead && rearm.Near(b.pos)) rearm.MoveBullet(b);
  }
  for (size_t i = bombs0; i < w.bombs.size(); ++i) {
    if (!w.bombs[i]->byPlayer && !w.bombs[i]->dead) rearm.MoveBomb(*w.bombs[i]);
  }
  std::optional<Vec2> flash;  // one muzzle flash for each place
  for (size_t i = events0; i < w.events.size();) {
    SimEvent& event = w.events[i];
    // Needs no shot near the torso: the bite or blow itself gives the arm its direction.
    if (event.type == Ev::Maul) {
      if (Length(event.dir) > 0.1f) rearm.armDir = Normalized(event.dir);
      rearm.acted = true;
    } else if ((event.type == Ev::EnemyShot || event.type == Ev::Throw) && rearm.Near(event.pos)) {
      rearm.MoveEvent(event);
      if (event.type == Ev::EnemyShot) {
        if (flash && DistSq(*flash, event.pos) <= 0.02f) {
          // The next event slides into this slot, so i must not advance.
          w.events.erase(w.events.begin() + std::ptrdiff_t(i));
          continue;
        }
        if (!flash) flash = event.pos;
      }
    }
    ++i;
  }
  // The end of a telegraph counts as an act even without a shot; armDir is then the aim.
  if (!rearm.acted && !(tele0 && !e.telegraph)) return;
  e.armT = 0;
  e.armDir = rearm.armDir;
  ++e.armN;
}

}  // namespace Dravo::Sim
