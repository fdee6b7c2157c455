#pragma once
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/content/Definitions.h"
#include "sim/world/FloorMap.h"

// What lives in a world: plain records. Every rule that changes them is an operation of World. Times are seconds of
// simulation and count down unless said otherwise; health is counted in half hearts.
namespace Dravo::Sim {

struct Ent {
  int id = 0;  // the player is 1
  Vec2 pos;
  float r = 0.3f;
  bool dead = false;
  float flash = 0;
};

struct Enemy;
struct Ally;
struct Prop;

// A weapon in somebody's hands.
struct WeaponInst {
  WeaponInst() = default;
  explicit WeaponInst(const WeaponDef& weapon, float magFactor = 1)
      : def(&weapon), magMult(magFactor), mag(Cap()), ammo(weapon.maxAmmo < 0 ? 0 : weapon.maxAmmo) {}

  const WeaponDef* def = nullptr;
  float magMult = 1;  // its carrier's, as of his last stat rebuild
  int mag = 0, ammo = 0, shots = 0;
  float forge = 1;  // the smith's factor on damage

  int Cap() const { return def->HandToHand() || magMult <= 1 ? def->mag : CeilInt(magMult * float(def->mag)); }
  bool Infinite() const { return def->maxAmmo < 0; }
  bool Empty() const { return mag <= 0 && !Infinite() && ammo <= 0; }
};

// What happens to the rider on a floor, and ends with it.
struct PlayerOnFloor {
  float rollT = 0;
  float rootT = 0, downT = 0;
  float pullT = 0;
  Vec2 pullTo;
  static constexpr float FallTime = 1;
  float fallT = 0;
  float chargeT = 0;
  Enemy* bullAt = nullptr;
  Prop *boat = nullptr, *cart = nullptr;
  Prop* passCart = nullptr;  // the cart just left, which may still be overlapped
  float horseT = 0, horseWait = 0;
  float decoyT = 0;
  Vec2 decoyPos;
  float heatT = 0, overheatT = 0;
  bool prayerUsed = false;
};

struct Player : Ent, PlayerOnFloor {
  static constexpr int MostArmor = 4;
  const HeroDef* hero = nullptr;
  int hp = 8, maxHp = 8, armor = 0;
  Vec2 vel, aim{1, 0};

  Vec2 rollDir;
  float iframes = 0, rollCd = 0, rollTotal = 0;

  // Trigger and reload
  float fireCd = 0;
  float reloadT = 0, reloadTotal = 0;  // reloadT counts up
  bool reloading = false, perfectTried = false, perfectBuff = false;
  bool holdFire = false;
  float holdFireT = 0;
  float bowCharge = 0, heldT = 0, tapQ = 0, tapCharge = 0, semiQ = 0, windT = 0;
  bool drawing = false;
  int swing = 1;
  float gatlingSpin = 0;

  std::vector<WeaponInst> weapons;
  int cur = 0;
  std::vector<const RelicDef*> relics;
  const UtilityDef* utility = nullptr;
  int utilCharge = 0;  // rooms cleared toward its next use
  int keys = 1, dynamite = 2, gold = 0;
  Stats st;
  std::vector<int> cards;  // the poker hand, 0 to 51

  // Counters and one-shot bonuses of items
  int bounty = 0;  // kills in a row
  int rangerKills = 0, hatKills = 0, dynaCount = 0, goldCounter = 0;
  bool locketUsed = false, medalUsed = false;
  float tonicT = 0, kepiT = 0, calmT = 0, navvyT = 0, killSpeedT = 0, killRateT = 0;
  float oilT = 0, thornCd = 0;
  bool freeChestLeft = false, lastBulletBuff = false;
  bool ambush = false, rollBuff = false, reloadCritReady = false, powderReady = false, quietReady = false;
  int apronStacks = 0, navvyStacks = 0, medalBase = 0, posseRooms = 0;
  int strangerShots = 0;
  bool rerollPress = false;
  bool bargain = false;  // the next prize taken leaves the others
  float interactCd = 0;

  // What holds or carries the player
  float stillT = 0;
  Vec2 fallAt, safePos;
  float bullGoalT = 0;
  Vec2 bullGoal, chargeDir;
  float cartCd = 0;
  Vec2 driveFrom;

  WeaponInst& W() { return weapons[size_t(cur)]; }
  const WeaponInst& W() const { return weapons[size_t(cur)]; }
  WeaponInst& Carry(const WeaponDef& weapon) { return weapons.emplace_back(weapon, st.magMult); }
  bool Rolling() const { return rollT > 0; }
  bool RollSafe() const { return Rolling() && rollTotal - rollT >= 0.02f && rollT > 0.3f * rollTotal; }
  bool Invulnerable(bool god) const { return god || iframes > 0 || RollSafe() || fallT > 0; }
};

struct Enemy : Ent {
  const EnemyDef* def = nullptr;
  float hp = 0, maxHp = 0;

  static constexpr int Stampede = 99;  // the counter of a beast that only passes through
  // What these mean is up to the brain or the boss's move that owns them.
  static constexpr int Attack = 2, Rush = 9;  // of the two a rush is what nothing turns
  int state = 0;                              // 0 takes up a place, 1 shows an attack; of a boss: a Move
  int phase = 0, counter = 0;
  float t = 0;   // until the state ends; of a boss's move: since it began
  float t2 = 0;  // until the next shot, step or kick; of an ally: the damage that it does
  float t3 = 0;  // until it shouts, turns or goes off; of a boss: an angle or a leg of his way

  float stun = 0, burn = 0, burnTick = 0;
  int burnStep = 0;
  float spawnT = 0;
  Vec2 vel, aim, target;
  float facing = 1;
  float reelT = 0, ropeT = 0, ropeDur = 0, ropeHold = 0;
  float tripT = 0, slowK = 0;
  float dragT = 0, dragW = 0;  // swung about dragC at dragW degrees a second
  Vec2 dragC;
  int bellHits = 0, stabs = 0;
  float ramT = 0, cartAt = -9;
  bool noticed = false;
  int exit = 0;  // a shop keeper on the way out from behind the counter
  Vec2 exitA, exitB;
  bool telegraph = false, teleLine = false, elite = false;
  bool aimHeld = false;  // for one more tick the aim does not follow the player
  float poison = 0, poisonTick = 0, blind = 0;
  float slamT = 0, slamDmg = 0;
  float transT = 0, air = 0;
  float rally = 0, brand = 0, firedT = 0, alert = 0, slowT = 0, vengeT = 0, slipCd = 0, cowerT = 0;
  bool alerted = false, hidden = false, marked = false, cower = false, grown = false;
  Vec2 cowerAt, from;
  float armT = 9;
  Vec2 armDir, gunDir, gunDir2;
  int armSide = 0, armN = 0;
  int spill = 0;
  int room = 0;

  // The way it walks, and how it gets free
  std::vector<Vec2> path;
  int pathI = 0, navVer = 0;
  Vec2 pathGoal;
  float pathT = 0;
  bool pathLost = false;
  float walkAt = -9, stuckT = 0, sideT = 0, flipT = 0;
  int stuckN = 0;
  Vec2 lastAt;
  Vec2 sideDir;

  float Hurt() const { return hp / maxHp; }
  bool InPlay() const { return !dead && spawnT <= 0; }
  bool Touchable() const { return InPlay() && !hidden; }
};

struct Ally : Enemy {
  Id kind;
  std::string title;
  float life = -1;  // below 0: stays
  bool mortal = false, ghost = false, melee = false, down = false, mounted = false;
  std::string heroId;
  const WeaponDef* gun = nullptr;
  float gunMul = 1;
  float fireT = 0, hitCd = 0;
  Enemy* mark = nullptr;
  Vec2 walkTo;
  bool arriving = false;
  float arriveT = 0, lostT = 0;
  int home = -1;
};

// There are a thousand of these on a floor, and several rules look at all of them in each tick: what they look at
// stands in the first 64 bytes.
struct alignas(64) Prop : Ent {
  Vec2 half{0.4f, 0.3f};
  float hp = 10, burnT = 0;
  PropKind kind = PropKind::Crate;
  bool blocksMove = true, blocksShots = true, destructible = true;
  bool flipped = false, pushable = false;
  int variant = 0;
  Id art;
  Vec2 vel, axis;
  Track* track = nullptr;
  float s = 0, sv = 0;  // place and speed along the track
  int drive = 0;
  Id tag;

  bool Explosive() const;
  bool Flammable() const;
  bool Overlaps(Vec2 p, float radius) const {
    return std::abs(p.x - pos.x) < half.x + radius && std::abs(p.y - pos.y) < half.y + radius;
  }
};

struct Pickup : Ent {
  PickupKind kind = PickupKind::Coin;
  int amount = 1;
  ItemKind itemKind = ItemKind::Weapon;
  Id itemId;
  bool herald = false;  // announced when its room is entered
  int price = 0;
  // Of a group only one may be taken. What bosses leave and the hourglass brings back has a group for each stop.
  static constexpr int BossPrizes = 100, FlawlessPrizes = 150, ReturnedPrizes = 300;
  int choice = 0, choiceSlot = 0;  // the group, from 1, and the place in it
  float age = 0;
  bool magnet = false;
  Vec2 vel, from, to;
  float flyT = 0, flyDur = 0;

  bool BossPrize() const { return choice >= BossPrizes && choice < FlawlessPrizes; }
  Vec2 Rest() const { return flyT > 0 ? to : pos; }
  Sim::Rarity ItemRarity() const;
  const std::string& ItemName() const;
  std::string ItemSprite() const;
};

struct Chest : Ent {
  Rarity tier = Rarity::Common;
  bool opened = false, free = false, supply = false;
  int bonusGold = 0;
};

struct Hazard : Ent {
  HazardKind kind = HazardKind::Quicksand;
  float t = 0;  // counts up
  float life = -1;
  bool sprung = false, byPlayer = false;
  Id src;
  bool lethal = false, deep = false, slick = false, own = false;
  float bite = 0;
  const Enemy* layer = nullptr;  // still stands on the trap that he laid
};

struct Bomb : Ent {
  BombKind kind = BombKind::Dynamite;
  Vec2 from, to;
  float t = 0;  // counts up
  float dur = 0.7f, fuse = 0, height = 0;
  bool byPlayer = false, landed = false;
  Id src;
  float radius = 1.8f, dmg = 12;
  bool keg = false;
};

// A thrown thing that goes from enemy to enemy and home.
struct Bouncer : Ent {
  enum Kind { Sombrero, Badge, Wolf } kind = Sombrero;
  int left = 0;
  float dmg = 0, spin = 0;
  Enemy* target = nullptr;
  bool home = false;
  Vec2 vel;
  std::vector<Enemy*> hit;
};

struct Npc : Ent {
  Interact kind = Interact::None;
  bool used = false;
  std::string sprite;
  Vec2 to;
  float speed = 0;
  int index = 0, uses = 0;
  std::string name, talk;
  bool talked = false, seated = false, roam = false, act = false, load = false;
  Vec2 face{0, -1};
  float waitT = 0;
  std::string chore;
  float fade = 1;
  std::string indoor;  // what it does with its hands inside

  bool Arrived() const { return speed <= 0 || DistSq(pos, to) < 0.05f; }
};

struct Dog : Ent {
  Enemy* target = nullptr;
  float biteT = 0, facing = 1;
  bool running = false, biting = false;
};

struct Rider : Ent {
  Vec2 vel;
  float life = 0;
  bool cattle = false;
};

struct Bullet {
  int id = 0;
  Vec2 pos, vel;
  float dmg = 0, life = 0, r = 0.12f;
  bool enemy = false, dead = false;
  bool golden = false, homing = false, throughWalls = false, crit = false, knife = false;
  int pierce = 0, bounce = 0, chain = 0;
  int hurt = 1;
  bool through = false;
  float knock = 1;
  WeaponSpecial special = WeaponSpecial::None;
  Id proj, wid;
  bool explode = false, burns = false, slam = false, last = false, root = false, back = false, pull = false;
  float life0 = 0;
  const WeaponDef* wdef = nullptr;
  Id src;
  float wait = 0, curve = 0, accel = 0, seekT = 0;
  int split = 0;
  bool reaim = false;
  float poison = 0, stun = 0;
  Vec2 start;
  float outT = 0;
  float turn = 7;  // radians a second
  bool big = false, sureCrit = false, sureBlast = false;
  Vec2 trailAt;
  bool trailOn = false;
  Enemy* owner = nullptr;
  bool frag = false;
  float blastMul = 1;
  std::vector<Enemy*> hit;  // in the order of the hits

  bool HasHit(const Enemy* e) const { return Has(hit, e); }
  // As new, but with the memory of the list: hundreds fly at once.
  void Reset() {
    std::vector<Enemy*> kept = std::move(hit);
    kept.clear();
    *this = Bullet{};
    hit = std::move(kept);
  }
};

}  // namespace Dravo::Sim
