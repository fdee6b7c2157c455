#include <algorithm>
#include <string_view>

#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/progress/Progress.h"
#include "sim/town/Town.h"
#include "sim/world/Boons.h"
#include "sim/world/Grip.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/PlayerActions.h"
#include "sim/world/Relics.h"
#include "sim/world/RunState.h"
#include "sim/world/World.h"

// What items are worth, and what taking one does at once.
namespace Dravo::Sim {

namespace {

void ApplyBoon(Stats& s, StatBoon boon) {
  switch (boon) {
    case StatBoon::Heart:
      s.bonusHearts += 1;
      break;
    case StatBoon::Damage:
      s.dmg *= 1.15f;
      break;
    case StatBoon::FireRate:
      s.rate *= 1.12f;
      break;
    case StatBoon::Speed:
      s.speed += 0.1f;
      break;
    case StatBoon::Reload:
      s.reload *= 1.25f;
      break;
    case StatBoon::Luck:
      s.luck += 0.4f;
      break;
    case StatBoon::HeartLoss:
      s.bonusHearts -= 1;
      break;
  }
}

// The rider's full health in half hearts, before any item takes some away.
int FullHealth(const WorldState& w, const Stats& s) {
  return 2 * (w.player.hero->hearts + s.bonusHearts) + (w.run.difficulty == World::Easy ? 2 : 0);
}

}  // namespace

void World::Recalc() {
  Stats s;
  for (const RelicDef* relic : player.relics) relic->effect(s);
  for (const StatBoon boon : run.statBoons) ApplyBoon(s, boon);

  const HeroDef& hero = *player.hero;
  s.speed *= hero.speed;
  s.luck += hero.luck;
  s.rollCd *= hero.rollCd;
  s.reload *= hero.reload;
  s.rollTime *= hero.rollTime;
  s.rate *= hero.rate;
  s.enemyBulletSpeed *= hero.bulletSlow;

  using Town::Service;
  const auto bought = [this](std::string_view service) { return run.services.count(service) > 0; };
  if (bought(Service::LuckyCoin)) s.luck += 0.5f;
  if (bought(Service::LooseTalk)) s.revealMap = true;
  if (bought(Service::OiledAction)) s.reload *= 1.2f;
  if (bought(Service::HotLoads)) s.dmg *= 1.25f;
  if (bought(Service::Tonic)) s.bonusHearts += 1;
  if (bought(Service::SurgeonsKit)) s.bonusHearts += 2;

  *player.st = s;
  player.maxHp = std::max(FullHealth(*this, s) + (s.medal ? player.boons->medalBase : 0), 2);
  if (s.devil) player.maxHp = std::min(player.maxHp, 4);
  for (WeaponInst& gun : player.weapons) gun.magMult = s.magMult;
  player.hp = std::min(player.hp, player.maxHp);
}

// What a relic gives at the moment when it is found.
static void TakeRelic(World& w, const RelicDef& relic) {
  Player& p = w.player;
  p.relics.push_back(&relic);
  w.Recalc();
  const Stats gives = relic.Alone();
  p.hp += gives.healNow;
  p.keys += gives.keysNow;
  p.gold += gives.goldNow;
  w.run.goldEarned += gives.goldNow;
  if (gives.medal && p.boons->medalBase == 0) p.boons->medalBase = std::min(0, 2 - FullHealth(w, *p.st));
  if (gives.armorNow > 0) p.armor = std::min(p.armor + gives.armorNow, Player::MostArmor);
  if (gives.freeChest) p.boons->freeChestLeft = true;
  if (gives.specialSense || gives.oldMap) RevealRooms(w);
  if (gives.findsVault) w.ArmVault(true);
  if (gives.krellProof) w.progress->krellProof = true;
}

void World::AddItem(ItemKind kind, std::string_view id) {
  static constexpr size_t MostWeapons = 99;
  const Vec2 below = player.pos - Vec2{0, 0.8f};
  switch (kind) {
    case ItemKind::Utility: {
      const UtilityDef& utility = Content::Utility(id);
      if (player.utility) SpawnItem({kind, player.utility->id, player.utility->rarity}, below, /*quiet=*/true);
      player.utility = &utility;
      player.utilCharge = utility.rooms;
      run.found.push_back(utility.name);
      break;
    }
    case ItemKind::Relic: {
      const RelicDef& relic = Content::Relic(id);
      TakeRelic(*this, relic);
      run.found.push_back(relic.name);
      break;
    }
    case ItemKind::Weapon: {
      const WeaponDef& weapon = Content::Weapon(id);
      if (player.weapons.size() >= MostWeapons) {
        const size_t given = player.Weapon().def->starter ? player.weapons.size() - 1 : size_t(player.cur);
        const WeaponDef& old = *player.weapons[given].def;
        player.weapons.erase(player.weapons.begin() + std::ptrdiff_t(given));
        SpawnItem({kind, old.id, old.rarity}, below, /*quiet=*/true);
      }
      player.Carry(weapon);
      player.grip->reloading = false;
      LowerWeapon(*this);
      player.cur = int(player.weapons.size()) - 1;
      run.found.push_back(weapon.name);
      break;
    }
  }
  Recalc();
}

}  // namespace Dravo::Sim
