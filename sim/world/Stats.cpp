#include "sim/world/Stats.h"

#include <algorithm>
#include <string_view>
#include <unordered_map>

#include "sim/content/Content.h"
#include "sim/world/World.h"

// What items are worth, and what taking one does at once.
namespace Dravo::Sim {

using Apply = void (*)(Stats&);

static const std::unordered_map<std::string_view, Apply>& RelicEffects() {
  static const std::unordered_map<std::string_view, Apply> effects{
      {"amulet_bearclaw", [](Stats& s) { s.rateOnKill = true; }},
      {"amulet_compass", [](Stats& s) { s.compass2 = true; }},
      {"amulet_dice", [](Stats& s) { s.crit += 0.2f, s.dice = true; }},
      {"amulet_feather", [](Stats& s) { s.speed += 0.4f, s.glide = true; }},
      {"amulet_gator", [](Stats& s) { s.gator = true; }},
      {"amulet_glove", [](Stats& s) { s.glove = true; }},
      {"amulet_goldtooth", [](Stats& s) { s.goldArmor = true; }},
      {"amulet_horseshoe", [](Stats& s) { s.horseshoe = true; }},
      {"amulet_hourglass", [](Stats& s) { s.hourglass = true; }},
      {"amulet_knuckles", [](Stats& s) { s.knuckles = true; }},
      {"amulet_lastbullet", [](Stats& s) { s.lastBullet = true; }},
      {"amulet_locket", [](Stats& s) { s.bonusHearts += 1; }},
      {"amulet_mirror", [](Stats& s) { s.mirrorVolley = true; }},
      {"amulet_mulebells", [](Stats& s) { s.muleBells = true; }},
      {"amulet_nail", [](Stats& s) { s.chestNail = true; }},
      {"amulet_oldmap", [](Stats& s) { s.oldMap = true; }},
      {"amulet_peso", [](Stats& s) { s.peso = true; }},
      {"amulet_plumb", [](Stats& s) { s.steady = true; }},
      {"amulet_rabbitfoot", [](Stats& s) { s.luck += 0.5f; }},
      {"amulet_rosary", [](Stats& s) { s.rosary = true; }},
      {"amulet_sleeve", [](Stats& s) { s.sleeve = true; }},
      {"amulet_spurs", [](Stats& s) { s.killRoll = true; }},
      {"amulet_stchristopher", [](Stats& s) { s.medal = true; }},
      {"amulet_whetstone", [](Stats& s) { s.whet = true; }},
      {"amulet_wolftooth", [](Stats& s) { s.wolf = true; }},

      {"bullet_brand", [](Stats& s) { s.heat = true; }},
      {"bullet_buckshot", [](Stats& s) { s.rate *= 0.75f, s.extraPellets += 2; }},
      {"bullet_explosive", [](Stats& s) { s.chainBlast = true; }},
      {"bullet_frag", [](Stats& s) { s.frag2 = true; }},
      {"bullet_golden", [](Stats& s) { s.golden75 = true; }},
      {"bullet_hollow", [](Stats& s) { s.dmg *= 1.2f; }},
      {"bullet_incendiary", [](Stats& s) { s.incendiary = true; }},
      {"bullet_judgement", [](Stats& s) { s.judgement = true; }},
      {"bullet_poison", [](Stats& s) { s.poison = 1; }},
      {"bullet_powder", [](Stats& s) { s.powder = true; }},
      {"bullet_ricochet", [](Stats& s) { s.bounce += 2, s.aimAssist = true; }},
      {"bullet_salt", [](Stats& s) { s.saltSlow = true; }},
      {"bullet_silver", [](Stats& s) { s.silver = true; }},
      {"bullet_twin", [](Stats& s) { s.twinChance += 0.15f; }},
      {"bullet_wadcutter", [](Stats& s) { s.dmg *= 1.1f, s.knock *= 1.5f; }},

      {"flawless_eye", [](Stats& s) { s.dmg *= 1.1f; }},
      {"flawless_heart", [](Stats& s) { s.bonusHearts += 1; }},

      {"hat_blackhat", [](Stats& s) { s.priceOnHead = true; }},
      {"hat_bowler", [](Stats& s) { s.bowler = true; }},
      {"hat_coonskin", [](Stats& s) { s.bulletSpeed *= 1.25f, s.range *= 1.5f; }},
      {"hat_derby", [](Stats& s) { s.derby = true; }},
      {"hat_devil", [](Stats& s) { s.devil = true; }},
      {"hat_kepi", [](Stats& s) { s.kepi = true; }},
      {"hat_lampcap", [](Stats& s) { s.secretSense = s.specialSense = true; }},
      {"hat_sombrero", [](Stats& s) { s.sombrero = true; }},
      {"hat_stetson", [](Stats& s) { s.crit += 0.2f; }},
      {"hat_tophat", [](Stats& s) { s.price *= 0.75f, s.tophat = true; }},
      {"hat_trapper", [](Stats& s) { s.beastFriend = true; }},
      {"hat_undertaker", [](Stats& s) { s.killStack = true; }},
      {"hat_veil", [](Stats& s) { s.veil = true; }},

      {"h_burt_am1", [](Stats& s) { s.meleeBlast = true; }},
      {"h_burt_am2", [](Stats& s) { s.bonusHearts += 1; }},
      {"h_burt_hat1", [](Stats& s) { s.meleeReach = true; }},
      {"h_burt_hat2", [](Stats& s) { s.navvy = true; }},
      {"h_crane_am1", [](Stats& s) { s.floorKeys += 1; }},
      {"h_crane_am2", [](Stats& s) { s.markFirst = true; }},
      {"h_crane_hat1", [](Stats& s) { s.floorArmor += 1; }},
      {"h_crane_hat2", [](Stats& s) { s.bulletSpeed *= 1.3f, s.range *= 1.3f; }},
      {"h_doc_am1", [](Stats& s) { s.execute = true; }},
      {"h_doc_am2", [](Stats& s) { s.calmHand = true; }},
      {"h_doc_hat1", [](Stats& s) { s.utilFaster = true; }},
      {"h_doc_hat2", [](Stats& s) { s.clearHeal = true; }},
      {"h_jim_am1", [](Stats& s) { s.crit += 0.1f, s.critMult = 2.5f; }},
      {"h_jim_am2", [](Stats& s) { s.gold *= 1.3f; }},
      {"h_jim_hat1", [](Stats& s) { s.jimLuck = true; }},
      {"h_jim_hat2", [](Stats& s) { s.sweetWide = true; }},
      {"h_mike_am1", [](Stats& s) { s.floorDynamite += 2; }},
      {"h_mike_am2", [](Stats& s) { s.dynaKills = true; }},
      {"h_mike_hat1", [](Stats& s) { s.blastImmune = true; }},
      {"h_mike_hat2", [](Stats& s) { s.blastSize *= 1.3f, s.blastDmg *= 1.3f; }},
      {"h_poncho_am1", [](Stats& s) { s.reloadCrit = true; }},
      {"h_poncho_am2", [](Stats& s) { s.gold *= 1.25f; }},
      {"h_poncho_hat1", [](Stats& s) { s.rollCd *= 0.8f; }},
      {"h_poncho_hat2", [](Stats& s) { s.rollShot = true; }},
      {"h_sadie_am1", [](Stats& s) { s.dmg *= 1.1f; }},
      {"h_sadie_am2", [](Stats& s) { s.closeRound = true; }},
      {"h_sadie_hat1", [](Stats& s) { s.mourning = true; }},
      {"h_sadie_hat2", [](Stats& s) { s.reload *= 1.25f; }},
      {"h_tracker_am1", [](Stats& s) { s.dogBite *= 2; }},
      {"h_tracker_am2", [](Stats& s) { s.fullDraw = true; }},
      {"h_tracker_hat1", [](Stats& s) { s.farShot = true; }},
      {"h_tracker_hat2", [](Stats& s) { s.quietStep = true; }},

      {"poncho_apron", [](Stats& s) { s.apron = true; }},
      {"poncho_bear", [](Stats& s) { s.bonusHearts += 1, s.bearPelt = true; }},
      {"poncho_blood", [](Stats& s) { s.bloodPoncho = true; }},
      {"poncho_coyote", [](Stats& s) { s.coyotePelt = true; }},
      {"poncho_duster", [](Stats& s) { s.speed += 0.1f, s.fireImmune = s.poisonImmune = true; }},
      {"poncho_ghost", [](Stats& s) { s.ghosts = true; }},
      {"poncho_mourning", [](Stats& s) { s.vengeance = true; }},
      {"poncho_oilskin", [](Stats& s) { s.oilskin = true; }},
      {"poncho_pockets", [](Stats& s) { s.magMult = 1.5f; }},
      {"poncho_preacher", [](Stats& s) { s.lastPrayer = true; }},
      {"poncho_rattleboots", [](Stats& s) { s.rattleBoots = true; }},
      {"poncho_serape", [](Stats& s) { s.rollCd *= 0.6f, s.rollTime *= 1.2f; }},
      {"poncho_stranger", [](Stats& s) { s.fanHammer = true; }},
      {"poncho_wool", [](Stats& s) { s.bonusHearts += 1; }},

      {"star_bounty", [](Stats& s) { s.bountyGold += 1; }},
      {"star_chief", [](Stats& s) { s.badge = true; }},
      {"star_deputy", [](Stats& s) { s.panic = true; }},
      {"star_marshal", [](Stats& s) { s.marshal = true; }},
      {"star_notice", [](Stats& s) { s.notice = true; }},
      {"star_pinkerton", [](Stats& s) { s.agent = true; }},
      {"star_posse", [](Stats& s) { s.posse = true; }},
      {"star_railroad", [](Stats& s) { s.freeChest = s.railroadPlus = true; }},
      {"star_ranger", [](Stats& s) { s.ranger = true; }},
      {"star_sheriff", [](Stats& s) { s.bossDmg *= 1.25f; }},
      {"star_tin", [](Stats& s) { s.tinStar = true; }},
  };
  return effects;
}

static void ApplyBoon(Stats& s, StatBoon boon) {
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

// The most health before any item takes some away.
static int FullHealth(const World& w, const Stats& s) {
  return 2 * (w.player.hero->hearts + s.bonusHearts) + (w.run.difficulty == World::Easy ? 2 : 0);
}

void World::Recalc() {
  Stats s;
  for (const RelicDef* relic : player.relics) {
    const auto effect = RelicEffects().find(relic->id);
    if (effect != RelicEffects().end()) effect->second(s);
  }
  for (const StatBoon boon : run.boons) ApplyBoon(s, boon);

  const HeroDef& hero = *player.hero;
  s.speed *= hero.speed;
  s.luck += hero.luck;
  s.rollCd *= hero.rollCd;
  s.reload *= hero.reload;
  s.rollTime *= hero.rollTime;
  s.rate *= hero.rate;
  s.enemyBulletSpeed *= hero.bulletSlow;

  const auto bought = [this](std::string_view service) { return run.services.count(service) > 0; };
  if (bought("s_luck")) s.luck += 0.5f;
  if (bought("s_talk")) s.revealMap = true;
  if (bought("g_oil")) s.reload *= 1.2f;
  if (bought("g_hot")) s.dmg *= 1.25f;
  if (bought("d_tonic")) s.bonusHearts += 1;
  if (bought("d_surgeon")) s.bonusHearts += 2;

  player.st = s;
  player.maxHp = std::max(FullHealth(*this, s) + (s.medal ? player.medalBase : 0), 2);
  if (s.devil) player.maxHp = std::min(player.maxHp, 4);
  for (WeaponInst& gun : player.weapons) gun.magMult = s.magMult;
  player.hp = std::min(player.hp, player.maxHp);
}

// What a relic gives at the moment when it is taken.
static void TakeRelic(World& w, std::string_view id) {
  Player& p = w.player;
  if (id == "poncho_wool" || id == "amulet_locket" || id == "poncho_bear" || id == "h_burt_am2") {
    w.Recalc();
    p.hp += 2;
  } else if (id == "hat_lampcap" || id == "amulet_oldmap") {
    w.Recalc();
    w.RevealRooms();
  } else if (id == "amulet_compass") {
    w.Recalc();
    w.ArmVault(true);
  } else if (id == "amulet_stchristopher" && p.medalBase == 0) {
    p.medalBase = std::min(0, 2 - FullHealth(w, p.st));
  } else if (id == "amulet_peso") {
    p.gold += 50;
    w.run.goldEarned += 50;
  } else if (id == "amulet_horseshoe") {
    p.keys += 2;
  } else if (id == "poncho_buffalo") {
    p.armor = std::min(p.armor + 2, 4);
  } else if (id == "star_railroad") {
    p.freeChestLeft = true;
  } else if (id == "krell_coin") {
    w.progress->krellProof = true;
  }
}

void World::AddItem(ItemKind kind, std::string_view id) {
  static constexpr size_t MostWeapons = 99;
  const Vec2 below = player.pos - Vec2{0, 0.8f};
  switch (kind) {
    case ItemKind::Utility: {
      const UtilityDef& utility = Content::Utility(id);
      if (player.utility) SpawnItem({kind, player.utility->id, player.utility->rarity}, below, true);
      player.utility = &utility;
      player.utilCharge = utility.rooms;
      run.found.push_back(utility.name);
      break;
    }
    case ItemKind::Relic: {
      const RelicDef& relic = Content::Relic(id);
      player.relics.push_back(&relic);
      TakeRelic(*this, relic.id);
      run.found.push_back(relic.name);
      break;
    }
    case ItemKind::Weapon: {
      const WeaponDef& weapon = Content::Weapon(id);
      if (player.weapons.size() >= MostWeapons) {
        const size_t given = player.W().def->starter ? player.weapons.size() - 1 : size_t(player.cur);
        const WeaponDef& old = *player.weapons[given].def;
        player.weapons.erase(player.weapons.begin() + std::ptrdiff_t(given));
        SpawnItem({kind, old.id, old.rarity}, below, true);
      }
      player.Carry(weapon);
      player.reloading = false;
      player.cur = int(player.weapons.size()) - 1;
      run.found.push_back(weapon.name);
      break;
    }
  }
  Recalc();
}

}  // namespace Dravo::Sim
