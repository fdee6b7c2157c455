#pragma once

namespace Dravo::Sim {

// What the player's items, the run's statChanges and the services from town add up to. Recalc works all of it out
// anew after each change. What begins as 1 is a factor.
struct Stats {
  int bonusHearts = 0;
  float dmg = 1, rate = 1, reload = 1, speed = 1;
  float crit = 0.05f, critMult = 2;
  float luck = 0;
  float bulletSpeed = 1, range = 1;
  float gold = 1, price = 1;
  int bounce = 0, extraPellets = 0;
  float enemyBulletSpeed = 1;
  float rollCd = 1, rollTime = 1;
  float knock = 1, bossDmg = 1;
  float poison = 0;  // above 0: his bullets and blows poison
  float extraBulletChance = 0;
  int killGold = 0;
  float blastSize = 1, blastDmg = 1, dogBite = 1;
  int floorArmor = 0, floorKeys = 0, floorDynamite = 0;
  float magMult = 1;
  bool revealMap = false;

  // Each is set by one relic, and named after its effect, or after the relic if the effect has no short name.
  bool ranger = false, bloodPoncho = false, blastImmune = false, fireImmune = false, poisonImmune = false;
  bool sweetWide = false, utilFaster = false, goldArmor = false, lastBullet = false, judgement = false;
  bool freeChest = false, railroadPlus = false, mourning = false, vengeance = false, bearPelt = false;
  bool gator = false, rollShot = false, quietStep = false, reloadCrit = false, clearHeal = false;
  bool jimLuck = false, hurtsWeak = false, markFirst = false, farShot = false, saltSlow = false;
  bool splinters = false, meleeBlast = false, meleeReach = false, knuckles = false, apron = false;
  bool navvy = false, whet = false, steady = false, tinStar = false, peso = false;
  bool dice = false, derby = false, silver = false, aimAssist = false, incendiary = false;
  bool seeking = false, devil = false, fullDraw = false, powder = false, heat = false;
  bool muleBells = false, rattleBoots = false, oilskin = false, glide = false, sleeve = false;
  bool bowler = false, fanHammer = false, wolf = false, glove = false, veil = false;
  bool mirrorVolley = false, sombrero = false, lastPrayer = false, calmHand = false, medal = false;
  bool beastFriend = false, chainBlast = false, rateOnKill = false, killRoll = false, killStack = false;
  bool ghosts = false, closeRound = false, dynaKills = false, horseshoe = false, priceOnHead = false;
  bool chestNail = false, tophat = false, rosary = false, findsVault = false, oldMap = false;
  bool secretSense = false, specialSense = false, hourglass = false, panic = false, marshalsStar = false;
  bool kepi = false, coyotePelt = false, starRider = false, badge = false, rewardNotice = false;
  bool agent = false, locket = false;

  // Given once, at the moment when the player takes the relic. Their sums over all relics mean nothing.
  int healNow = 0, armorNow = 0, goldNow = 0, keysNow = 0;
  int rideGold = 0;  // gold at the start of a run that begins with the relic

  bool krellProof = false;  // he carries the coin that proves Krell's death, from the first run

  bool operator==(const Stats&) const = default;
};

}  // namespace Dravo::Sim
