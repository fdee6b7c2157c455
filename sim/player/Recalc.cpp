/*
 * Adds up the player's Stats from scratch and puts a found item into his hands. Recalc collects
 * relics, run changes, hero factors and town services into a fresh Stats, writes it to Player::st
 * and derives the health limits from it. AddItem stores the item by kind, sends relics through
 * TakeRelic for their one-time gifts, and ends with another Recalc, which brings health and
 * weapons in line with the new state.
 */
#include "sim/player/Recalc.h"

#include <algorithm>
#include <string_view>

#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Town.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Relics.h"
#include "sim/player/Trigger.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Vault.h"
#include "sim/world/World.h"

// What items are worth, and what taking one does at once.
namespace Dravo::Sim {

namespace {

// Recalc replays every stored change on fresh Stats, so duplicates stack: two Damage entries give
// 1.15 * 1.15 = 1.3225. HeartLoss may push bonusHearts below zero; Recalc keeps the final health
// from falling too low.
void ApplyChange(Stats& s, StatChange change) {
  switch (change) {
    case StatChange::Heart:
      s.bonusHearts += 1;
      break;
    case StatChange::Damage:
      s.dmg *= 1.15f;
      break;
    case StatChange::FireRate:
      s.rate *= 1.12f;
      break;
    case StatChange::Speed:
      s.speed += 0.1f;
      break;
    case StatChange::Reload:
      s.reload *= 1.25f;
      break;
    case StatChange::Luck:
      s.luck += 0.4f;
      break;
    case StatChange::HeartLoss:
      s.bonusHearts -= 1;
      break;
  }
}

// The player's full health in half hearts, before any item takes some away.
int FullHealth(const WorldState& w, const Stats& s) {
  // A hero of 3 hearts with one bonus heart has 2 * 4 = 8 half hearts, and 10 on Easy.
  return 2 * (w.player.hero->hearts + s.bonusHearts) + (w.run.difficulty == World::Easy ? 2 : 0);
}

}  // namespace

void Recalc(World& w) {
  Stats s;
  for (const RelicDef* relic : w.player.relics) relic->effect(s);
  for (const StatChange change : w.run.statChanges) ApplyChange(s, change);

  // The hero's factors come after relics and run changes, so they scale what those have added: a
  // Speed change of 0.1 counts as 0.11 for a hero whose speed is 1.1.
  const HeroDef& hero = *w.player.hero;
  s.speed *= hero.speed;
  s.luck += hero.luck;
  s.rollCd *= hero.rollCd;
  s.reload *= hero.reload;
  s.rollTime *= hero.rollTime;
  s.rate *= hero.rate;
  s.enemyBulletSpeed *= hero.bulletSlow;

  using Town::Service;
  const auto bought = [&w](std::string_view service) { return w.run.services.count(service) > 0; };
  if (bought(Service::LuckyCoin)) s.luck += 0.5f;
  if (bought(Service::LooseTalk)) s.revealMap = true;
  if (bought(Service::OiledAction)) s.reload *= 1.2f;
  if (bought(Service::HotLoads)) s.dmg *= 1.25f;
  if (bought(Service::Tonic)) s.bonusHearts += 1;
  if (bought(Service::SurgeonsKit)) s.bonusHearts += 2;

  *w.player.st = s;
  // The medal's base is zero or negative, so it takes health away. The floor of 2 leaves one whole
  // heart whatever the losses, and the cap of the next line comes after it.
  w.player.maxHp = std::max(FullHealth(w, s) + (s.medal ? w.player.buffs->medalBase : 0), 2);
  if (s.devil) w.player.maxHp = std::min(w.player.maxHp, 4);
  for (WeaponInst& gun : w.player.weapons) gun.magMult = s.magMult;
  // Health is only cut here. A higher maximum does not heal by itself.
  w.player.hp = std::min(w.player.hp, w.player.maxHp);
}

// What a relic gives at the moment when it is found.
static void TakeRelic(World& w, const RelicDef& relic) {
  Player& p = w.player;
  p.relics.push_back(&relic);
  // The relic must be in the list by now, because the lines below read a Player::st and a maximum
  // health that already include it.
  Recalc(w);
  // The gifts are read from this relic alone. Player::st sums up all relics, and would pay the
  // gifts of earlier ones again.
  const Stats gives = relic.Alone();
  p.hp += gives.healNow;
  p.keys += gives.keysNow;
  p.gold += gives.goldNow;
  w.run.goldEarned += gives.goldNow;
  // Brings the maximum down to one heart at this moment, while later hearts still count: full
  // health of 6 gives a base of -4, so 2 remain, and one more heart makes it 8 - 4 = 4. A base
  // already set is kept.
  if (gives.medal && p.buffs->medalBase == 0) p.buffs->medalBase = std::min(0, 2 - FullHealth(w, *p.st));
  if (gives.armorNow > 0) p.armor = std::min(p.armor + gives.armorNow, Player::MostArmor);
  if (gives.freeChest) p.buffs->freeChestLeft = true;
  if (gives.specialSense || gives.oldMap) RevealRooms(w);
  if (gives.findsVault) ArmVault(w, true);
  if (gives.krellProof) w.progress->krellProof = true;
}

void AddItem(World& w, ItemKind kind, std::string_view id) {
  static constexpr size_t MostWeapons = 99;
  const Vec2 below = w.player.pos - Vec2{0, 0.8f};
  switch (kind) {
    case ItemKind::Utility: {
      const UtilityDef& utility = Content::Utility(id);
      if (w.player.utility) SpawnItem(w, {kind, w.player.utility->id, w.player.utility->rarity}, below, /*quiet=*/true);
      w.player.utility = &utility;
      w.player.utilCharge = utility.rooms;
      w.run.found.push_back(utility.name);
      break;
    }
    case ItemKind::Relic: {
      const RelicDef& relic = Content::Relic(id);
      TakeRelic(w, relic);
      w.run.found.push_back(relic.name);
      break;
    }
    case ItemKind::Weapon: {
      const WeaponDef& weapon = Content::Weapon(id);
      if (w.player.weapons.size() >= MostWeapons) {
        // With a starter in hand the last weapon of the list goes instead of it.
        const size_t given = w.player.Weapon().def->starter ? w.player.weapons.size() - 1 : size_t(w.player.cur);
        const WeaponDef& old = *w.player.weapons[given].def;
        w.player.weapons.erase(w.player.weapons.begin() + std::ptrdiff_t(given));
        SpawnItem(w, {kind, old.id, old.rarity}, below, /*quiet=*/true);
      }
      w.player.Carry(weapon);
      // The hand changes here without SwapTo, so the reload, charge and queued shots of the former
      // weapon have to be ended here.
      w.player.trigger->reloading = false;
      LowerWeapon(w);
      w.player.cur = int(w.player.weapons.size()) - 1;
      w.run.found.push_back(weapon.name);
      break;
    }
  }
  // Cuts health that a relic's healing raised above the maximum, applies the medal's base, and
  // gives a new weapon its magMult.
  Recalc(w);
}

}  // namespace Dravo::Sim
