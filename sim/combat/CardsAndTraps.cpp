/*
 * Lays the player's traps and plays out his poker hand. SetTrap finds where a throw comes to rest,
 * shoves enemies on the way and leaves a hazard there. DrawCard adds a random card to the hand
 * kept in the player's buffs. The fifth card makes CallHand rate the hand through HandName, empty
 * it and pay out its power as golden rings, blasts or burning.
 */
#include "sim/combat/CardsAndTraps.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/combat/Damage.h"
#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/combat/Melee.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"

// Weapons that lay traps or deal cards.
namespace Dravo::Sim {
namespace {

constexpr float TrapThrow = 1.7f, TrapBody = 0.34f, TrapStep = 0.1f;
constexpr float TrapLife = 20, TrapShove = 5;

constexpr size_t HandSize = 5;
constexpr float RingSpeed = 13;

int Rank(int card) {
  // Four cards in a row share a rank, and card % 4 is the suit. Card 0 gives 2, card 51 gives 51 /
  // 4 + 2 = 14.
  return card / 4 + 2;  // 14 is the ace
}

// How far a trap flies before a wall, a prop or a pit stops it.
float ThrowLength(World& w, float reach) {
  const Player& p = w.player;
  const auto free = [&](float d) { return !w.Blocked(p.pos + p.aim * d, TrapBody); };
  // If even the first step is blocked, the trap drops at the player's feet.
  if (reach < TrapStep || !free(TrapStep)) return 0;
  for (float d = TrapStep;; d += TrapStep) {
    const Vec2 at = p.pos + p.aim * d;
    // One step back, so the trap stays on the edge and does not fall in.
    if (w.PitAt(at)) return d - TrapStep;
    // Looks one step ahead and stops at the last free one: a reach of 0.35 on open ground gives
    // 0.3.
    if (d + TrapStep > reach || !free(d + TrapStep)) return d;
  }
}

void ShoveAside(World& w, float length) {
  const Player& p = w.player;
  for (Enemy* e : w.enemies) {
    if (!e->Touchable() || e->def->flying) continue;
    const Vec2 to = e->pos - p.pos;
    // `along` is how far ahead the enemy is on the line of the throw, and the cross product below
    // is how far he stands to the side. Both rely on `aim` having length 1.
    const float along = Dot(p.aim, to);
    if (along < -0.2f || along > length + e->r + 0.3f) continue;
    if (std::abs(Cross(to, p.aim)) > e->r + TrapBody) continue;
    if (!Immovable(*e)) e->vel += p.aim * TrapShove;
    w.Emit(HitThingEvent{Torso(*e), p.aim, HitThingEvent::Wood});
  }
}

// Sets off a blast at each enemy in the room. The blast itself does not hurt them: `dmg` does, or `bossDmg`.
void BlastAll(World& w, float dmg, float bossDmg) {
  for (Enemy* e : RoomEnemies(w)) {
    Explode(w, e->pos, 1.6f, 0, BlastBy::Player);
    HurtEnemy(w, *e, e->def->boss ? bossDmg : dmg, {}, Wound::Crit);
  }
}

}  // namespace

void SetTrap(World& w, WeaponInst& weapon) {
  const WeaponDef& def = *weapon.def;
  const Vec2 aim = w.player.aim;
  // The small extra keeps rounding in the summed steps of 0.1 from costing the last step.
  const float length = ThrowLength(w, std::min(w.player.st->range, MostReach) * TrapThrow + 0.001f);
  const Vec2 at = w.player.pos + aim * length;
  ShoveAside(w, length);

  // The new trap replaces the player's waiting ones within about 0.55 tiles (the root of 0.3), so
  // they do not stack. This must run before the new trap is laid, or it could remove that one too.
  for (Hazard* h : w.hazards) {
    const bool own = h->kind == HazardKind::Trap && h->byPlayer && !h->lethal && !h->sprung;
    if (own && DistSq(h->pos, at) < 0.3f) h->dead = true;
  }
  Hazard* trap = LayHazard(w, HazardKind::Trap, at, 0.4f, TrapLife);
  trap->byPlayer = true;
  // The damage is fixed now. What the player gains later does not change a trap already laid.
  trap->bite = PlainDamage(w.player, weapon);

  w.Emit(ShotEvent{w.player.Muzzle(), aim, def.id});
  w.Emit(BiteEvent{at, BiteEvent::TrapSet});
}

void GoldenRing(World& w, int bullets, float dmg, float speed) {
  for (int i = 0; i < bullets; ++i) {
    // The bullets share the full circle evenly: 8 of them fly 45 degrees apart.
    const Vec2 dir = Rot({1, 0}, float(i) * 360 / float(bullets));
    FireBullet(w, w.player.Hand(), dir, speed, dmg, /*enemy=*/false, 0.9f)->looksGolden = true;
  }
}

static void CallHand(World& w) {
  int power = 0;
  const std::string_view name = HandName(w.player.buffs->cards, power);
  // The name outlives the cards, because HandName returns views of literals.
  w.player.buffs->cards.clear();
  w.Emit(PokerHandEvent{std::string(name), power < 6 ? 0xFFF0E0C0 : 0xFFFFC840});

  // Grows by 2 with each floor: 6 on the first, where `floor` is 0, and 12 on the fourth.
  const float base = float(2 * w.run.floor + 6);
  switch (power) {
    case 1:
      return GoldenRing(w, 8, base, RingSpeed);
    case 2:
      return GoldenRing(w, 16, base, RingSpeed);
    case 3:
      // With no enemy within 14 tiles the hand is spent without effect.
      if (const Enemy* e = NearestEnemy(w, w.player.pos, 14)) Explode(w, e->pos, 2.4f, 4 * base, BlastBy::Player);
      return;
    case 4:
      return GoldenRing(w, 24, 1.5f * base, RingSpeed);
    case 5:
      for (Enemy* e : RoomEnemies(w)) e->ails.burn = 4;
      return GoldenRing(w, 16, base, RingSpeed);
    case 6:
      return BlastAll(w, 4 * base, 4 * base);
    case 7:
      return BlastAll(w, 6 * base, 6 * base);
    case 8:
      return BlastAll(w, 8 * base, 8 * base);
    case 9:
      // Bosses take 150 instead of 9999.
      return BlastAll(w, 9999, 150);
    default:
      return;
  }
}

float DrawCard(World& w) {
  const int card = w.rng.RangeInt(0, 52);
  w.player.buffs->cards.push_back(card);
  w.Emit(PlayingCardEvent{w.player.pos, card});
  if (w.player.buffs->cards.size() >= HandSize) CallHand(w);
  // From about 0.68 for a two to 1.45 for an ace.
  return float(Rank(card)) / 14 * 0.9f + 0.55f;
}

std::string_view HandName(const std::vector<int>& cards, int& power) {
  std::array<int, 15> ranks{};
  std::array<int, 4> suits{};
  for (const int card : cards) {
    ++ranks[size_t(Rank(card))];
    ++suits[size_t(card % 4)];
  }
  // Counts the ranks that occur exactly n times, so of(2) is the number of pairs.
  const auto of = [&ranks](int n) { return std::count(ranks.begin(), ranks.end(), n); };
  const bool flush = Has(suits, 5);
  bool straight = false;
  // Tries each window of five ranks, from 2 to 6 up to 10 to 14. Each rank in it must occur
  // exactly once.
  for (auto low = ranks.begin() + 2; low != ranks.begin() + 11; ++low) {
    straight = straight || std::count(low, low + 5, 1) == 5;
  }
  const auto hand = [&power](int value, std::string_view name) {
    power = value;
    return name;
  };
  // The strongest hand is asked for first, since the tests overlap: aces and eights would also
  // pass as Two Pair.
  if (ranks[14] == 2 && ranks[8] == 2) return hand(9, "DEAD MAN'S HAND");
  if (straight && flush) return hand(8, "Straight Flush");
  if (of(4) > 0) return hand(7, "Four of a Kind");
  if (of(3) > 0 && of(2) > 0) return hand(6, "Full House");
  if (flush) return hand(5, "Flush");
  if (straight) return hand(4, "Straight");
  if (of(3) > 0) return hand(3, "Three of a Kind");
  if (of(2) == 2) return hand(2, "Two Pair");
  if (of(2) == 1) return hand(1, "Pair");
  return hand(0, "High Card");
}

}  // namespace Dravo::Sim
