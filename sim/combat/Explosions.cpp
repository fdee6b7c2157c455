/*
 * Carries a blast through what it can reach, and breaks props. Explode scales the blast if it is
 * the player's, then deals with enemies, oil, the player, bullets, props, sealed walls and chests
 * in that order. A prop that breaks may call Explode again from inside, so blasts can nest. Those
 * of slain enemies wait in w.chainBlasts until UpdateChainBlasts sets them off.
 */
#include "sim/combat/Explosions.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/content/Stats.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Bomb.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Rooms.h"
#include "sim/trail/Vault.h"
#include "sim/world/World.h"

// One rule for every blast, and what it does to props.
namespace Dravo::Sim {
namespace {

constexpr float PropReach = 0.85f, ChestReach = 0.9f;        // shares of the blast's radius
constexpr float OilReach = 0.4f, SecretReach = 0.9f;         // added to the radius
constexpr float OwnShotReach = 1.6f, OtherShotReach = 0.6f;  // shares of it within which enemies' bullets disappear
constexpr float BlastKnock = 2;
constexpr float KegRadius = 2.2f, KegDamage = 14;
constexpr float ChainDelay = 0.16f, ChainRadius = 1.5f;
constexpr float KeyChance = 0.06f, CoinChance = 0.1f;

// The radius and damage that the helpers see are already scaled. `by` is only a reference, so a
// Blast must not outlive the call to Explode that made it.
struct Blast {
  Vec2 at;
  float radius, dmg;
  bool byPlayer, hurtsPlayer;
  const Striker& by;
};

void HitEnemies(World& w, const Blast& blast) {
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.InPlay() || Dist(e.pos, blast.at) >= blast.radius + e.r) continue;
    HurtEnemy(w, e, blast.dmg, Normalized(e.pos - blast.at) * BlastKnock, Wound::Blast);
    // The follow-up blast is queued here and not set off, so it comes 0.16 seconds later and not
    // in the middle of this loop.
    if (blast.byPlayer && e.dead && !e.def->boss && w.player.st->chainBlast) {
      w.chainBlasts.push_back({e.pos + Vec2{0, 0.3f}, ChainDelay});
    }
  }
}

void LightOil(World& w, const Blast& blast) {
  for (size_t i = 0; i < w.hazards.size(); ++i) {
    Hazard& h = *w.hazards[i];
    if (h.kind == HazardKind::Oil && !h.dead && Dist(h.pos, blast.at) < blast.radius + OilReach) Ignite(w, h);
  }
}

void HitPlayer(World& w, const Blast& blast) {
  const Player& p = w.player;
  if (!blast.hurtsPlayer || p.st->blastImmune || Dist(p.pos, blast.at) >= blast.radius * BlastReach) return;
  // The player loses 2 half hearts whatever the blast's `dmg` is, since that number is meant for
  // enemies.
  HurtPlayer(w, 2, blast.at, {blast.by.who, blast.by.what.empty() ? Cause::Explosion : blast.by.what, Harm::Blast});
}

void BlowUp(World& w, const Prop& prop, const Striker& by) {
  // The blast belongs to Others even if the player set it off, so it can hurt him and his blast
  // bonuses do not apply. `by` only passes on the blame.
  if (prop.Explosive()) Explode(w, prop.pos, KegRadius, KegDamage, BlastBy::Others, by);
}

void BreakProps(World& w, const Blast& blast) {
  // A copy: what blows up may add props.
  const std::vector<Prop*> inside = w.terrain->propGrid.Near(w.props, blast.at, blast.radius * PropReach);
  for (Prop* prop : inside) {
    // A nested blast may already have broken a prop that is still in this copy. Dead props must
    // therefore stay in memory until the loop is over.
    if (prop->dead) continue;
    if (prop->destructible) {
      DamageProp(w, *prop, 999, blast.by);
    } else if (BlastBreaks(w, *prop)) {
      // Marked dead before it blows up, so that the nested blast passes over it and does not set
      // it off again.
      prop->dead = true;
      w.Emit(PropBreakEvent{prop->pos, prop->Stony() ? PropKind::Rock : prop->kind});
      BlowUp(w, *prop, blast.by);
    }
  }
}

void OpenDoorway(World& w, Link& link) {
  Room* room = w.map->OpenSecret(link);
  ++w.run.secretsFound;
  w.Emit(SecretOpenEvent{link.Door(), link.vault});
  // Without a room to show, the opened wall only counts as a secret and sends its event.
  if (!room) return;
  Discover(w, *room);
  if (!link.vault) return;
  FillVault(w, *room);
  w.Emit(VaultEvent{room->center});
}

void OpenWalls(World& w, const Blast& blast) {
  const auto near = [&blast](Int2 tile) { return Dist(MiddleOf(tile), blast.at) < blast.radius + SecretReach; };
  for (Link& link : w.map->links) {
    // A vault's wall stays shut, however near the blast, unless the player has findsVault.
    if (!link.sealedShut || (link.vault && !w.player.st->findsVault)) continue;
    // One tile of the wall is enough. A blast of radius 2.2 opens it if the middle of that tile is
    // less than 3.1 away.
    if (std::any_of(link.tiles.begin(), link.tiles.end(), near)) OpenDoorway(w, link);
  }
}

void OpenChests(World& w, const Blast& blast) {
  if (!blast.byPlayer) return;
  for (size_t i = 0; i < w.chests.size(); ++i) {
    Chest& c = *w.chests[i];
    if (!c.opened && Dist(c.pos, blast.at) < blast.radius * ChestReach) OpenChest(w, c, /*blasted=*/true);
  }
}

constexpr Vec2 LargestBroken{0.95f, 0.62f};  // half the size of the largest prop that a blast breaks

}  // namespace

void Explode(World& w, Vec2 p, float radius, float dmg, BlastBy whose, const Striker& by) {
  // Two separate questions: a `whose` that is neither Player nor Others gets no bonuses and spares
  // the player as well.
  const bool byPlayer = whose == BlastBy::Player, hurtsPlayer = whose == BlastBy::Others;
  Blast blast{p, radius, dmg, byPlayer, hurtsPlayer, by};
  if (byPlayer) {
    blast.radius *= w.player.st->blastSize;
    blast.dmg *= w.player.st->blastDmg;
  }
  w.Emit(ExplosionEvent{p, blast.radius});

  HitEnemies(w, blast);
  LightOil(w, blast);
  HitPlayer(w, blast);
  // The player's blasts clear more than they hit, others' less: with a radius of 2 that is 3.2
  // against 1.2 tiles.
  ClearShots(w, p, blast.radius * (byPlayer ? OwnShotReach : OtherShotReach));
  BreakProps(w, blast);
  OpenWalls(w, blast);
  OpenChests(w, blast);
}

void DamageProp(World& w, Prop& prop, float dmg, const Striker& by) {
  if (!prop.destructible || prop.dead) return;
  prop.flash = 0.08f;
  prop.hp -= dmg;
  if (prop.hp > 0) return;
  if (prop.art == "bottleshelf") {  // it stays, with nothing left on it
    prop.art = "bottleshelf_broken";
    // From now on DamageProp turns back at once for this shelf. It never becomes dead, so it drops
    // no loot and does not blow up.
    prop.destructible = false;
    prop.hp = 0;
    w.Emit(PropBreakEvent{prop.pos + Vec2{0, 0.6f}, PropKind::Barrel});
    return;
  }
  prop.dead = true;
  w.Emit(PropBreakEvent{prop.pos, prop.kind});
  if (!w.run.town && prop.HoldsLoot()) {
    if (w.rng.Chance(KeyChance)) {
      PopPickup(w, PickupKind::Key, prop.pos);
    } else if (w.rng.Chance(CoinChance)) {
      PopPickup(w, PickupKind::Coin, prop.pos);
    }
  }
  BlowUp(w, prop, by);
}

void UpdateChainBlasts(World& w, float dt) {
  // Goes backwards, so erasing an entry moves only those already dealt with. Blasts added
  // meanwhile go to the end and wait for the next call.
  for (size_t i = w.chainBlasts.size(); i-- > 0;) {
    w.chainBlasts[i].t -= dt;
    if (w.chainBlasts[i].t > 0) continue;
    const Vec2 at = w.chainBlasts[i].at;
    w.chainBlasts.erase(w.chainBlasts.begin() + std::ptrdiff_t(i));  // the blast may add more
    // 10 damage on the first floor and 3 more on each one after it, before the player's blastDmg.
    Explode(w, at, ChainRadius, float(3 * w.run.floor + 10), BlastBy::Player);
  }
}

bool BlastBreaks(const WorldState& w, const Prop& prop) {
  // Rules out what can move or has a role of its own. The player's boat and cart and the world's
  // boats are told apart by address below, not by their art.
  if (w.run.town || prop.pushable || prop.track || prop.role != Prop::Scenery) return false;
  if (&prop == w.player.boat || &prop == w.player.cart) return false;
  const PropDef* def = Content::Prop(prop.art);
  if (!def || def->stays) return false;
  if (Has(w.boats, &prop)) return false;
  // `half` is measured from the middle, so the limit is a prop 1.9 tiles wide and 1.24 high.
  return prop.half.x <= LargestBroken.x && prop.half.y <= LargestBroken.y;
}

}  // namespace Dravo::Sim
