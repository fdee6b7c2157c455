/*
 * Turns enemies and causes of death into what is printed about them: hit points, names, faces and
 * gravestone lines. KillerOf first passes a cause through Blamed, then looks among the dangers,
 * then among the enemies, and ends with an unknown killer, so every cause gets an answer.
 */
#include "view/pages/Faces.h"

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Events.h"
#include "view/base/UiKit.h"
#include "view/base/Words.h"

namespace Dravo::View {

int BossHp(const EnemyDef& boss) {
  // 250 becomes 300.
  return RoundEven(float(boss.hp) * 1.2f);
}

std::string NameOnPaper(const EnemyDef& who) {
  std::string name = Words::Translated(who.name);
  if (Engine::IsTouchDevice()) return name;  // written too large for that
  bool quoted = false;
  for (size_t i = 0; i < name.size(); i++) {
    if (name[i] == '"') quoted = !quoted;
    // Spaces between straight double quotes become no-break spaces, so a nickname of two words is
    // not split. The new character takes two bytes in UTF-8, neither of which is a quote or a
    // space, so the loop may simply walk on over it.
    if (quoted && name[i] == ' ') name.replace(i, 1, "\u00A0");
  }
  return name;
}

static std::string GravestoneLine(const EnemyDef& killer) {
  // Tested before animal, so a boss that is an animal gets this line. The name is cut at its first
  // comma; without one, find returns npos and the whole name stays.
  if (killer.boss) return "Another notch on the gun of " + killer.name.substr(0, killer.name.find(',')) + ".";
  if (killer.animal) return "The buzzards ate well that night.";
  return "He will be telling that one in every saloon from here to Tucson.";
}

std::string_view Blamed(std::string_view cause) {
  return cause == Cause::Oil ? Cause::Fire : cause;  // it burned
}

Killer KillerOf(std::string_view cause) {
  constexpr struct {
    std::string_view cause, face, otherFace;
    const char *who, *line;
  } dangers[] = {
      {Cause::OwnDynamite, "pk_dynamite", "", "Your own dynamite", "Fire in the hole, they said. Nobody said whose."},
      {Cause::Fire, "pj_bottle_0", "pj_bottle", "Fire", "Smoke on the horizon, and you under it."},
      {Cause::Trap, "ut_beartrap", "rl_amulet_beartrap", "A bear trap", "Steel jaws do not care who steps in them."},
      {Cause::Rockfall, "pj_rock_0", "pj_rock", "Falling rock", "The mountain settled a score of its own."},
      {Cause::Pit, "", "", "A long fall", "Nobody heard the landing."},
      {Cause::Explosion, "pk_dynamite", "", "An explosion", "There was not much left for the undertaker."},
  };
  // Has to come before the search, as the table has a row for fire but none for oil.
  cause = Blamed(cause);
  for (const auto& danger : dangers) {
    if (danger.cause != cause) continue;
    const Sprite* face = Art::TryGet(danger.face);
    // The face may still be null if neither sprite exists. Killer::enemy stays null for dangers,
    // which tells them from enemies.
    return {face ? face : Art::TryGet(danger.otherFace), danger.who, danger.line};
  }
  if (const EnemyDef* enemy = Content::FindEnemy(cause)) {
    return {UiKit::FrontView(enemy->sprite), enemy->name, GravestoneLine(*enemy), enemy};
  }
  return {nullptr, "Persons unknown", "The coroner wrote 'lead poisoning' and went home."};
}

}  // namespace Dravo::View
