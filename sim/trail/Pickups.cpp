/*
 * Creates the things that lie on the floor, moves them and applies their effect when taken.
 * UpdatePickups first pushes apart what lies too close, then goes through the living pickups: a
 * flying one follows its path, while a resting one ages, slides, drifts to the player and, at a
 * touch, passes CanUse and goes into Collect. Wares and items are not taken there and wait for a
 * call of Collect from elsewhere. Taking a pickup just marks it dead, so loops over the list must
 * skip dead ones.
 */
#include "sim/trail/Pickups.h"

#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Recalc.h"
#include "sim/player/Relics.h"
#include "sim/player/Walking.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Prizes.h"
#include "sim/world/World.h"

// What lies on the floor: it slides, keeps its distance, comes to the player and is taken.
namespace Dravo::Sim {

namespace {

constexpr float Touch = 0.6f, PullReach = 2.6f;
constexpr float Friction = 14;
constexpr float SeparateSpeed = 3.5f;  // of pickups that lie too close together
constexpr float ChestRange = 1.15f;
constexpr int PlateGold = 60;  // a relic gives a plate of armor for so much collected gold

bool Still(const Pickup& k) {
  return !k.dead && k.flyT <= 0 && !k.magnet;
}
// A ware or a prize to be chosen keeps its place, yet it still pushes loose pickups away from
// itself.
bool Loose(const Pickup& k) {
  return Still(k) && k.price == 0 && k.choice == 0;
}

void Push(World& w, Pickup& k, Vec2 by, float r = 0.2f) {
  const Vec2 from = k.pos;
  w.Move(k.pos, by, r);
  if (w.terrain->outline.CutsOff(k.pos, r)) k.pos = from;
}

bool SmallCoin(const Pickup& k) {
  return k.kind == PickupKind::Coin && k.amount < NuggetValue;
}

void Separate(World& w, Pickup& a, Pickup& b, float most) {
  const Vec2 between = b.pos - a.pos;
  const float gap = Gap(a, b);
  if (LengthSq(between) >= gap * gap) return;
  const bool looseA = Loose(a), looseB = Loose(b);
  if (!looseA && !looseB) return;
  const float dist = Length(between);
  // On the same spot the direction comes from their ids: it must be the same in each replay.
  const Vec2 way = dist > 0.02f ? between / dist : Rot({1, 0}, float((a.id * 47 + b.id * 101) % 360));
  const float step = std::min((gap - dist) * 0.5f + 0.002f, most);
  const bool coinA = SmallCoin(a), coinB = SmallCoin(b);
  // Between a small coin and something bigger, both loose, the coin gives way, so a heap of coins
  // cannot shove a heart about.
  const bool coinYields = looseA && looseB && coinA != coinB;
  if (looseA && (!coinYields || coinA)) Push(w, a, way * -step);
  if (looseB && (!coinYields || coinB)) Push(w, b, way * step);
}

// The direction in which a pickup slides out from behind or under a chest.
Vec2 AwayFromChest(const Pickup& k, Vec2 chest) {
  const Vec2 d = k.pos - chest;
  if (d.y <= -0.1f) return Length(d) > 0.02f ? Normalized(d) : Vec2{0, -1};
  // Beside or behind the chest the way out is sideways and slightly to the front. In the middle
  // the id's parity picks the side, so a replay gives the same one.
  const float side = d.x < -0.02f ? -1.f : d.x > 0.02f ? 1.f : k.id % 2 ? -1.f : 1.f;
  return Normalized({side, -0.2f});
}

// Where a thing comes to lie that would fall into deep water or a pit. From an islet only coins fly to the player;
// anything else is put where he can walk.
Vec2 Ashore(World& w, PickupKind kind, Vec2 p) {
  const Vec2 near = w.ClosestFree(p, 0.2f);
  const bool reached = kind == PickupKind::Coin || !w.Deep(p);
  return reached && !w.Blocked(near, 0.2f) ? near : ClosestWalkable(w, near);
}

// The path slows toward its end: at half the time, 1 - 0.5 * 0.5 gives 75% of the way. Walls do
// not matter in flight; a landing in deep water is corrected at the end.
void Fly(World& w, Pickup& k, float dt) {
  k.flyT -= dt;
  const float flown = Clamp01(1 - k.flyT / k.flyDur), left = 1 - flown;
  k.pos = k.from + (k.to - k.from) * (1 - left * left);
  if (k.flyT > 0) return;
  k.pos = w.Deep(k.to) ? Ashore(w, k.kind, k.to) : k.to;
  k.age = std::max(k.age, Pickup::AgeAfterFlight);
}

void Slide(World& w, Pickup& k, float dt) {
  if (LengthSq(k.vel) <= 0.001f) return;
  Push(w, k, k.vel * dt, 0.15f);
  const float speed = Length(k.vel);
  k.vel = speed <= Friction * dt ? Vec2{} : k.vel * ((speed - Friction * dt) / speed);
}

void Pull(Pickup& k, Vec2 to, float d, float dt) {
  float speed = 0;
  if (k.kind == PickupKind::Coin && k.magnet) {
    // The older the coin, the faster it comes: 16 at an age of one second.
    speed = 6 * k.age + 10;
  } else if ((k.kind == PickupKind::Coin || k.kind == PickupKind::Paper) && d < PullReach) {
    speed = 9 - 2 * d;
  } else {
    return;
  }
  // Set directly and not through Push, so walls do not hold it back. The first case also covers a
  // distance of 0, by which the second could not divide.
  k.pos = d <= speed * dt ? to : k.pos + (to - k.pos) * (speed * dt / d);
}

void TakeCoins(World& w, int amount) {
  Player& p = w.player;
  p.gold += amount;
  w.run.goldEarned += amount;
  if (!p.st->goldArmor) return;
  p.buffs->goldCounter += amount;
  // What is left over counts toward the next plate: 50 counted and 75 taken make two plates and
  // leave 5. With full armor the 60 are spent without a plate.
  while (p.buffs->goldCounter >= PlateGold) {
    p.buffs->goldCounter -= PlateGold;
    if (p.armor >= Player::MostArmor) continue;
    ++p.armor;
    w.TellRider("+1 armor", 0xFFC0C8E0);
  }
}

void TakePapers(Progress& p, int amount) {
  p.papers += amount;
  // Papers that were not owed could bring this below zero, hence the floor. Once nothing is owed,
  // the boss noted for the debt is forgotten too.
  p.pendingPapers = std::max(p.pendingPapers - amount, 0);
  if (p.pendingPapers == 0) p.pendingBoss.clear();
}

void TakeAmmo(Player& p) {
  for (WeaponInst& gun : p.weapons) {
    // Half of the maximum, rounded up: a gun that holds 15 gets 8, but not more than fits.
    if (!gun.Infinite()) gun.ammo = std::min(gun.def->maxAmmo, gun.ammo + (gun.def->maxAmmo + 1) / 2);
  }
}

// Collect has marked the taken prize dead already, so the loop passes over it. When LeavesOthers
// says no, the other prizes stay and the bargain is used up.
void LeaveTheOthers(World& w, const Pickup& taken) {
  if (!taken.LeavesOthers(w.player.bargain)) {
    w.player.bargain = false;
    return;
  }
  GlassRemember(w, taken);
  for (Pickup* k : w.pickups) {
    if (k->choice != taken.choice || k->dead) continue;
    k->dead = true;
    w.Emit(HitThingEvent{k->pos + Vec2{0, 0.3f}, {0, 1}, HitThingEvent::Wood});
  }
}

}  // namespace

Pickup* SpawnPickup(World& w, PickupKind kind, Vec2 p, int amount) {
  if (w.Deep(p) || w.PitAt(p) || w.terrain->outline.CutsOff(p, 0.2f)) p = Ashore(w, kind, p);
  Pickup* k = w.Make<Pickup>();
  k->pos = p;
  k->kind = kind;
  k->amount = amount;
  return k;
}

Pickup* PopPickup(World& w, PickupKind kind, Vec2 p, int amount) {
  Pickup* k = SpawnPickup(w, kind, p, amount);
  const float angle = w.rng.Range(0, 360);
  const float speed = w.rng.Range(1.5f, 4);
  k->vel = Rot({speed, 0}, angle);
  return k;
}

// Puts the item exactly at `at`, without the search for dry ground that SpawnPickup makes; the
// caller must choose a free place.
Pickup* LayItem(World& w, const ItemRef& item, Vec2 at) {
  Pickup* k = w.Make<Pickup>();
  k->kind = PickupKind::Item;
  k->itemKind = item.kind;
  k->itemId = item.id;
  k->pos = at;
  return k;
}

void SpawnGold(World& w, Vec2 at, int total) {
  for (; total >= BarValue; total -= BarValue) PopPickup(w, PickupKind::Coin, at, BarValue);
  for (; total >= NuggetValue; total -= NuggetValue) PopPickup(w, PickupKind::Coin, at, NuggetValue);
  for (; total > 0; --total) PopPickup(w, PickupKind::Coin, at);
}

void Heal(World& w, int halves) {
  if (w.playerDead) return;
  w.player.hp = std::min(w.player.maxHp, w.player.hp + halves);
  w.Emit(HealEvent{w.player.pos, halves});
}

static void SpreadPickups(World& w, float dt) {
  const float step = SeparateSpeed * dt;
  for (size_t i = 0; i < w.pickups.size(); ++i) {
    Pickup& a = *w.pickups[i];
    if (!Still(a)) continue;
    for (size_t j = i + 1; j < w.pickups.size(); ++j) {
      if (Still(*w.pickups[j])) Separate(w, a, *w.pickups[j], step);
    }
    if (!Loose(a)) continue;
    for (const Chest* c : w.chests) {
      // The first test is a cheap bound: the farthest spot that ClearOfChest rejects, 1.15 aside
      // and 2.2 behind, has a squared distance of about 6.16.
      if (DistSq(c->pos, a.pos) > 6.5f || ClearOfChest(c->pos, a.pos)) continue;
      Push(w, a, AwayFromChest(a, c->pos) * step);
    }
  }
}

void UpdatePickups(World& w, float dt) {
  SpreadPickups(w, dt);
  for (size_t i = 0; i < w.pickups.size(); ++i) {
    Pickup& k = *w.pickups[i];
    if (k.dead) continue;
    if (k.flyT > 0) {
      Fly(w, k, dt);
      continue;
    }
    k.age += dt;
    Slide(w, k, dt);
    if (k.price > 0 || k.kind == PickupKind::Item || k.age < Pickup::RestTime) continue;
    const float d = Dist(k.pos, w.player.pos);
    Pull(k, w.player.pos, d, dt);
    // Uses the distance from before the pull, so what Pull brings within reach is taken on a later
    // tick. What the player cannot use stays on the floor.
    if (d < Touch && CanUse(w, k)) Collect(w, k);
  }
}

bool CanUse(const WorldState& w, const Pickup& k) {
  switch (k.kind) {
    case PickupKind::Armor:
      return w.player.armor < Player::MostArmor;
    case PickupKind::Heart:
      return w.player.hp < w.player.maxHp;
    case PickupKind::Ammo:
      return std::any_of(w.player.weapons.begin(), w.player.weapons.end(),
                         [](const WeaponInst& gun) { return !gun.Infinite() && gun.ammo < gun.def->maxAmmo; });
    default:
      return true;
  }
}

void Collect(World& w, Pickup& k) {
  // Must come first: LeaveTheOthers and UpdateBargain both go by this flag and would otherwise
  // count the taken prize as still there.
  k.dead = true;
  if (k.choice > 0) LeaveTheOthers(w, k);
  if (k.BossPrize()) UpdateBargain(w);
  switch (k.kind) {
    case PickupKind::Coin:
      TakeCoins(w, k.amount);
      break;
    case PickupKind::Heart:
      Heal(w, 2);
      break;
    case PickupKind::Key:
      ++w.player.keys;
      break;
    case PickupKind::Dynamite:
      ++w.player.dynamite;
      break;
    case PickupKind::Ammo:
      TakeAmmo(w.player);
      break;
    case PickupKind::Armor:
      w.player.armor = std::min(w.player.armor + 1, Player::MostArmor);
      break;
    case PickupKind::Item:
      AddItem(w, k.itemKind, k.itemId);
      break;
    case PickupKind::Paper:
      TakePapers(*w.progress, k.amount);
      break;
    case PickupKind::Count:
      break;
  }
  const bool item = k.kind == PickupKind::Item;
  const Rarity rarity = item ? k.ItemRarity() : Rarity::Common;
  const uint32_t color = item ? Content::RarityColor(rarity) : White;
  w.Emit(PickupEvent{k.pos, k.kind, PickupName(k), color, rarity});
}

std::string PickupName(const Pickup& k) {
  switch (k.kind) {
    case PickupKind::Coin:
      return "Gold";
    case PickupKind::Heart:
      return "Whiskey (heal)";
    case PickupKind::Key:
      return "Key";
    case PickupKind::Dynamite:
      return "Dynamite";
    case PickupKind::Ammo:
      return "Ammunition";
    case PickupKind::Armor:
      return "Steel Plate (armor)";
    case PickupKind::Paper:
      return "+" + std::to_string(k.amount) + " Paper Dollar" + (k.amount == 1 ? "" : "s");
    default:
      return k.ItemName();
  }
}

float Gap(const Pickup& a, const Pickup& b) {
  const int coins = int(SmallCoin(a)) + int(SmallCoin(b));
  return coins == 2 ? 0.4f : coins == 1 ? 0.75f : 1.1f;
}

bool ClearOfChest(Vec2 chest, Vec2 q) {
  const Vec2 d = q - chest;
  // The chest hides what lies behind it: an offset of (0.5, 2) is more than 2 away but still not
  // clear.
  const bool behind = d.y > -0.1f && d.y < 2.2f && std::abs(d.x) < ChestRange;
  return Length(d) >= ChestRange && !behind;
}

}  // namespace Dravo::Sim
