/*
 * Holds the factors that lie between a weapon's damage and the health an enemy loses. PlainDamage
 * and DamageFactor only read the player and his gun, SpendBuffs also uses up what was saved for
 * one shot, and DamageTo and DamageTaken look at the enemy that is hit.
 */
#include "sim/combat/Damage.h"

#include "sim/content/EnemyDef.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Buffs.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/world/World.h"

// Another order of these multiplications changes the last digit of some damage, and so plays another run from the same
// seed.
namespace Dravo::Sim {
namespace {

constexpr float ApronDamage = 0.25f, PesoDamage = 1.25f;
constexpr int PesoGold = 100;
constexpr float StarDamage = 1.3f, DevilDamage = 2;

constexpr float AmbushDamage = 3, RollDamage = 1.3f;

constexpr float WeakHealth = 0.5f, WeakDamage = 1.25f;
constexpr float FarDistance = 7, FarDamage = 1.4f;

constexpr float BrandDamage = 1.4f, MarkDamage = 2, MarkBossDamage = 1.25f;

}  // namespace

float PlainDamage(const Player& p, const WeaponInst& gun) {
  return gun.def->damage * p.st->dmg * gun.forge;
}

float DamageFactor(const Player& p, const WeaponInst& gun) {
  float factor = p.st->dmg * gun.forge;
  // Bonuses multiply and are not added up: a streak of 4 gives 1.2 and two apron stacks give 1.5,
  // together 1.8.
  factor *= 1 + StreakDamage * float(p.buffs->killStreak);
  factor *= 1 + ApronDamage * float(p.buffs->apronStacks);
  if (p.st->bloodPoncho && p.hp < PonchoHealth) factor *= PonchoDamage;
  if (p.trigger->perfectBuff) factor *= PerfectDamage;
  if (p.st->peso && p.gold >= PesoGold) factor *= PesoDamage;
  if (p.st->tinStar && gun.def->handgun) factor *= StarDamage;
  if (p.st->devil) factor *= DevilDamage;
  return factor;
}

void SpendBuffs(World& w, float& factor) {
  Player& p = w.player;
  // Clears the buff along with applying it, so it counts for one call only.
  const auto spend = [&factor](bool& buff, float by) {
    if (buff) factor *= by;
    buff = false;
  };
  spend(p.buffs->lastBulletBuff, LastBulletDamage);
  if (p.st->gator && p.buffs->ambush) {
    p.stillFor = 0;
    w.TellRider("Ambush!", 0xFFB8E0A0);
    spend(p.buffs->ambush, AmbushDamage);
  }
  spend(p.buffs->rollBuff, RollDamage);
}

float DamageTo(const World& w, const Enemy& e, float dmg) {
  const Stats& st = *w.player.st;
  if (e.def->boss) dmg *= st.bossDmg;
  // Gathered apart from `dmg` and multiplied in once at the end. Folding it into `dmg` step by
  // step would round differently.
  float factor = 1;
  if (st.hurtsWeak && e.hp < e.maxHp * WeakHealth) factor = WeakDamage;
  if (st.farShot && Dist(w.player.pos, e.pos) > FarDistance) factor *= FarDamage;
  if (e.ails.vengeUntil > w.time) factor *= e.def->boss ? MarkBossDamage : MarkDamage;
  return dmg * factor;
}

float DamageTaken(const Enemy& e, float dmg) {
  if (e.ails.brand > 0) dmg *= BrandDamage;
  // Comes on top of the brand: 10 damage becomes 14 and then 28, or 17.5 on a boss.
  if (e.ails.marked) dmg *= e.def->boss ? MarkBossDamage : MarkDamage;
  return dmg;
}

}  // namespace Dravo::Sim
