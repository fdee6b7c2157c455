/*
 * Turns a cause of death into the picture, name and epitaph of the killer, and supplies the name
 * and health figure for boss posters. KillerOf folds related causes together, then searches a
 * fixed table of dangers, then the enemies, and ends with an unknown killer. EpitaphOf is used
 * only for enemies; the dangers carry their own lines.
 */
#include "view/pages/Killers.h"

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/Events.h"
#include "view/base/UiKit.h"
#include "view/base/Words.h"

namespace Dravo::View {

int PosterHp(const EnemyDef& boss) {
  return RoundEven(float(boss.hp) * 1.2f);
}

std::string PosterName(const EnemyDef& who) {
  std::string name = Words::Translated(who.name);
  if (Engine::IsTouchDevice()) return name;  // the letters are too large there to keep a nickname on one line
  bool quoted = false;
  for (size_t i = 0; i < name.size(); i++) {
    if (name[i] == '"') quoted = !quoted;
    // The no-break space takes two bytes in UTF-8, so the name grows here; neither byte is a quote
    // or a space, and size() is read afresh each round.
    if (quoted && name[i] == ' ') name.replace(i, 1, "\u00A0");
  }
  return name;
}

static std::string EpitaphOf(const EnemyDef& killer) {
  const bool hunts = killer.brain == Brain::Biter || killer.brain == Brain::Flyer || killer.brain == Brain::Pouncer;
  // Tested first, so a boss that hunts still gets the boss line.
  if (killer.boss) return "Another notch on the gun of " + WithoutEpithet(killer.name) + ".";
  if (hunts) return "The buzzards ate well that night.";
  return "He will be telling that one in every saloon from here to Tucson.";
}

std::string_view CauseGroup(std::string_view cause) {
  return cause == Cause::Oil ? Cause::Fire : cause;  // oil kills by burning
}

Killer KillerOf(std::string_view cause) {
  constexpr struct {
    std::string_view cause, picture, fallback;
    const char *name, *epitaph;
  } dangers[] = {
      {Cause::OwnDynamite, "pk_dynamite", "", "Your own dynamite", "Fire in the hole, they said. Nobody said whose."},
      {Cause::Fire, "pj_bottle_0", "pj_bottle", "Fire", "Smoke on the horizon, and you under it."},
      {Cause::Trap, "ut_beartrap", "rl_amulet_beartrap", "A bear trap", "Steel jaws do not care who steps in them."},
      {Cause::Rockfall, "pj_rock_0", "pj_rock", "Falling rock", "The mountain settled a score of its own."},
      {Cause::Pit, "", "", "A long fall", "Nobody heard the landing."},
      {Cause::Explosion, "pk_dynamite", "", "An explosion", "There was not much left for the undertaker."},
  };
  // Must come before the search: the table has a row for Fire but none for Oil.
  cause = CauseGroup(cause);
  for (const auto& danger : dangers) {
    if (danger.cause != cause) continue;
    const Sprite* picture = Art::TryGet(danger.picture);
    // The second picture is looked up only when the first is not found.
    return {picture ? picture : Art::TryGet(danger.fallback), danger.name, danger.epitaph};
  }
  if (const EnemyDef* enemy = Content::FindEnemy(cause)) {
    return {UiKit::FrontView(enemy->sprite), enemy->name, EpitaphOf(*enemy), enemy};
  }
  return {nullptr, "Persons unknown", "The coroner wrote 'lead poisoning' and went home."};
}

}  // namespace Dravo::View
