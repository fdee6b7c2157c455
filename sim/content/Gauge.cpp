/*
 * Turns a weapon's numbers into text for the player by ranking them against the other weapons.
 * Build collects the values of Content::Weapons by stat, Level counts how many of them a value
 * beats, Cells picks the stats that suit the weapon, and Lines draws them as dots. Effects takes a
 * separate path and lists the special traits that EffectLines finds. The collected table is the
 * only shared state; it is built once, at the first call of Level.
 */
#include "sim/content/Gauge.h"

#include <algorithm>
#include <map>

#include "sim/base/Vec.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/content/WeaponDef.h"

namespace Dravo::Sim {

float WeaponDef::Punch() const {
  // Two barrels count once even if both flags are set. With damage 3, 2 pellets and parallel the
  // volley is 12; a chargedDmg of 20 would replace it, not add to it, and is not multiplied.
  const float barrels = parallel || bothBarrels ? 2.f : 1.f;
  return std::max(damage * float(pellets) * barrels, chargedDmg);
}

std::string WeaponDef::Stats() const {
  return Gauge::Lines(*this, 1);
}

namespace Gauge {
namespace {

// Stands in for unlimited ammo, which a WeaponDef marks with a negative maxAmmo. It must stay
// above every finite stock, or endless weapons would rank too low.
constexpr float Endless = 9999;

std::map<std::string_view, std::vector<float>> Build() {
  std::map<std::string_view, std::vector<float>> table;
  for (const WeaponDef& weapon : Content::Weapons) {
    table["dmg"].push_back(weapon.Punch());
    table["rate"].push_back(1 / weapon.interval);
    // Melee weapons count for damage and rate only, so the lists differ in length and the ranks
    // for magazine to ammo compare guns with guns.
    if (weapon.HandToHand()) continue;
    table["mag"].push_back(float(weapon.magSize));
    table["reload"].push_back(weapon.reload);
    table["spread"].push_back(weapon.spread);
    table["ammo"].push_back(weapon.maxAmmo < 0 ? Endless : float(weapon.maxAmmo));
  }
  return table;
}

std::string Repeat(std::string_view text, int times) {
  std::string all;
  for (int i = 0; i < times; ++i) all += text;
  return all;
}

// An empty result means nothing to say, and EffectLines then leaves the line out.
std::string_view SpecialLine(WeaponSpecial special) {
  switch (special) {
    case WeaponSpecial::Gatling:
      return "Fires faster the longer you hold";
    case WeaponSpecial::Widowmaker:
      return "First and last bullet: x3 damage, jumps to 3 enemies";
    case WeaponSpecial::DeadMansHand:
      return "Every 5th shot is an exploding poker hand";
    case WeaponSpecial::LeMat:
      return "Every 5th shot is a shotgun blast";
    case WeaponSpecial::LadyLuck:
      return "Each shot rolls a die for its damage";
    case WeaponSpecial::Twins:
      return "Alternates poison and fire";
    case WeaponSpecial::Sabre:
    case WeaponSpecial::Melee:
      return "Blocks enemy bullets";
    case WeaponSpecial::Ramp:
      return "Each shot is faster than the last";
    case WeaponSpecial::TrapShot:
      return "Places a bear trap in front of you";
    case WeaponSpecial::None:
      break;
  }
  return {};
}

std::string_view CourseLine(Course course) {
  switch (course) {
    case Course::Hook:
      return "Pulls enemies to you";
    case Course::Harpoon:
      return "Pulls the enemy back to you";
    case Course::Returns:
      return "Returns to your hand";
    case Course::Straight:
    case Course::CannonBall:  // EffectLines says "Explodes on impact"
      break;
  }
  return {};
}

std::vector<std::string> EffectLines(const WeaponDef& d) {
  std::vector<std::string> lines;
  // The calls below run in the order of the lines on screen. The text is built even when the
  // condition fails, so it must be valid for any weapon.
  const auto add = [&](bool holds, std::string line) {
    if (holds) lines.push_back(std::move(line));
  };
  add(d.HandToHand(), "Melee: no reload");
  add(d.pellets > 1, "Fires " + std::to_string(d.pellets) + " pellets");
  add(d.saysAutomatic, "Automatic: hold to fire");
  add(d.hold == HoldMode::Draw, "Hold to charge, tap for a quick shot");
  add(d.hold == HoldMode::FullCharge, "Fires only when fully charged");
  add(d.hold == HoldMode::Throw, "Hold to throw");
  add(d.hold == HoldMode::AllAtOnce, "Hold to fire everything at once");
  add(d.saysShortReload, "Short reload");
  add(d.thrust && !d.lineFirst, "Stabs in a straight line");
  add(d.lineFirst, "Hits the first enemy in line");
  add(d.firstCrit, "First shot of each cylinder is a critical hit");
  add(d.closePunch, "More damage up close");
  add(d.farGrow, "More damage at long range");
  add(d.aimLine, "Shows its line of fire");
  add(d.lightning, "Lightning jumps to every enemy in the room");
  add(d.slowPoison > 0, "Poison slows by 60%");
  add(d.poisonHop > 0, "Poison spreads to 2 nearby enemies");
  add(d.burnsHit, "Sets enemies on fire");
  add(d.drag, "Drags enemies along the swing");
  add(d.trip > 0, "Trips enemies for 2s");
  add(d.sticks, "Sticks where it lands");
  add(d.selfKick > 0, "Kicks you back too");
  add(d.bothBarrels, "Fires both barrels at once");
  // From 99 up, pierce means no limit. The three conditions exclude one another, so a weapon gets
  // at most one of these lines, and none at 0.
  add(d.pierce >= 99, "Pierces every enemy");
  add(d.pierce == 1, "Pierces 1 enemy");
  add(d.pierce > 1 && d.pierce < 99, "Pierces " + std::to_string(d.pierce) + " enemies");
  add(d.bounce >= 1, "Bounces off walls");
  add(d.poisons, "Poisons enemies");
  add(d.stunOnHit > 0 || d.meleeStun > 0, "Stuns enemies");
  add(d.critBonus > 0, "+" + std::to_string(RoundEven(d.critBonus * 100)) + "% critical chance");
  add(d.knock >= 2, "Strong knockback");
  add(d.maxAmmo < 0 && !d.HandToHand(), "Never runs out of ammo");
  add(d.parallel, "Fires two bullets side by side");
  add(d.randomVolley, "Fires 1 to 4 bullets per shot");
  add(d.bell, "Every 3rd hit on an enemy throws it far back");
  add(d.throughWalls, "Goes through walls and cover");
  add(d.groundFire, d.pellets == 1 ? "Leaves a line of fire" : "Sets the ground on fire");
  add(d.pin, "Pins enemies to walls");
  add(d.seeksAfterBounce, "More damage after a bounce, and homes in");
  add(d.chargedBlast, "A full draw explodes");
  add(d.executeLow, "Kills enemies below 25% health");
  add(d.tombstones, "Kills leave a tombstone you can use as cover");
  add(d.killBlast, "Kills explode");
  // Joined in one condition so that a cannon ball that also explodes says it once; CourseLine
  // stays silent for it.
  add(d.explodes || d.course == Course::CannonBall, "Explodes on impact");
  add(d.slams, "Throws enemies into walls and stuns them");
  add(d.playerStun > 0, "Pierces everything and pins enemies");
  const std::string_view course = CourseLine(d.course);
  add(!course.empty(), std::string(course));
  const std::string_view special = SpecialLine(d.special);
  add(!special.empty(), std::string(special));
  return lines;
}

}  // namespace

int Level(std::string_view stat, float value, bool lowerIsBetter) {
  // Built once and then kept, so later changes to the weapons do not show in the levels.
  static const auto table = Build();
  // Throws std::out_of_range for an unknown stat. A list that exists holds at least one value, so
  // the division below never meets zero.
  const std::vector<float>& others = table.at(stat);
  const auto beaten = std::count_if(others.begin(), others.end(), [&](float other) {
    // The margin keeps equal values, the weapon's own among them, from counting as beaten through
    // rounding.
    return lowerIsBetter ? other > value + 0.0001f : other < value - 0.0001f;
  });
  // Beating 16 of 40 gives 5 * 16 / 40 = 2, so level 3. A forged weapon can beat all 40, which
  // would give 6, hence the cap.
  return std::min(int(5 * beaten / std::ssize(others)) + 1, 5);
}

std::vector<std::pair<std::string, int>> Cells(const WeaponDef& weapon, float forge) {
  std::vector<std::pair<std::string, int>> cells{
      {"Damage", Level("dmg", weapon.Punch() * forge, false)},
      {"Fire rate", Level("rate", 1 / weapon.interval, false)},
  };
  if (weapon.HandToHand()) return cells;
  cells.emplace_back("Magazine", Level("mag", float(weapon.magSize), false));
  cells.emplace_back("Reload speed", Level("reload", weapon.reload, true));
  cells.emplace_back("Accuracy", Level("spread", weapon.spread, true));
  // Endless weapons do not beat each other: with 4 of them among 10 guns, Level would give only 4.
  cells.emplace_back("Ammo", weapon.maxAmmo < 0 ? 5 : Level("ammo", float(weapon.maxAmmo), false));
  return cells;
}

std::string Dots(int filled, int size) {
  constexpr std::string_view dot = "\u2022";
  const int n = Clamp(filled, 0, 5);
  return "<size=" + std::to_string(size) + "><color=#FFD27A>" + Repeat(dot, n) + "</color><color=#5E4838>" +
         Repeat(dot, 5 - n) + "</color></size>";
}

std::string Lines(const WeaponDef& weapon, float forge) {
  std::string text;
  const auto cells = Cells(weapon, forge);
  for (size_t i = 0; i < cells.size(); ++i) {
    // Odd cells continue the row and even ones start a new one, so a gun fills three rows of two
    // and a melee weapon a single row.
    if (i > 0) text += i % 2 ? "      " : "\n";
    text += cells[i].first + " " + Dots(cells[i].second);
  }
  return text;
}

std::string Effects(const WeaponDef& weapon) {
  std::string text;
  for (const std::string& line : EffectLines(weapon)) {
    if (!text.empty()) text += "\n<size=9> </size>\n";
    text += "- " + line;
  }
  // The closing gap is added only when there is text, so an empty result still means that nothing
  // is special.
  return text.empty() ? text : text + "\n<size=12> </size>\n";
}

}  // namespace Gauge
}  // namespace Dravo::Sim
