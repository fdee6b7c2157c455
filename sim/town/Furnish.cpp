/*
 * Small builders with which the town is put up: places before a house, props, fronts, and the
 * various sorts of people and animals. By yields an empty Place for a house that is not built, and
 * the builders that take a Place answer it with a null pointer and add nothing. Callers can
 * therefore list everything and let the missing houses drop out, but must test the result before
 * they use it.
 */
#include "sim/town/Furnish.h"

#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/floors/PropFactory.h"
#include "sim/progress/Progress.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"

namespace Dravo::Sim::Town {

// `end` counts in half widths from the middle of the house: -1 and 1 are its two ends, 0 its
// middle. dx and dy are then added in plain units.
Place HousePlaces::By(std::string_view house, float end, float dx, float dy) const {
  const Lot& lot = LotOf(house);
  if (!p.IsBuilt(house)) return {};
  return Vec2{lot.x + end * lot.hw + dx, lot.feet + dy};
}

Prop* Put(World& w, Id kind, Place at) {
  if (!at) return nullptr;
  Prop* prop = NewProp(w, kind, *at);
  prop->destructible = false;
  return prop;
}

Prop* Put(World& w, Id kind, Place at, Vec2 half) {
  Prop* prop = Put(w, kind, at);
  if (prop) prop->half = half;
  return prop;
}

Prop* PutAny(World& w, Id kind, Place at) {
  if (!at) return nullptr;
  Prop* prop = AddProp(w, kind, *at);
  prop->destructible = false;
  return prop;
}

Prop* PutFront(World& w, Prop::Role role, Id house, Vec2 at, Vec2 half) {
  Prop* prop = NewScenery(w, "front", at, half);
  prop->role = role;
  prop->house = house;
  return prop;
}

Npc* Folk(World& w, Id sprite, Id name, Id line, Place at, Vec2 face, bool seated) {
  if (!at) return nullptr;
  Npc* n = AddBystander(w, *at, sprite, name, line);
  n->face = face;
  n->seated = seated;
  return n;
}

Npc* Owner(World& w, std::string_view building, Vec2 at) {
  const Building& house = Get(building);
  Npc* n = AddPerson(w, Interact::Town, at, house.ownerSprite, house.owner, {}, 0);
  n->of = house.id;
  return n;
}

Npc* Extra(World& w, Creature what, std::string_view sprite, Vec2 at, float r, Vec2 face) {
  Npc* n = AddPerson(w, Interact::None, at, sprite, {}, {}, 0);
  n->creature = what;
  n->r = r;
  n->face = face;
  // Marked as used from the start, in keeping with Interact::None: these are there to be looked
  // at.
  n->used = true;
  return n;
}

Npc* RiderInTown(World& w, const HeroDef& hero, Vec2 at) {
  Npc* n = AddPerson(w, Interact::Hero, at, "CH:" + hero.sprite, hero.name, {}, 0);
  n->of = hero.id;
  return n;
}

std::vector<const HeroDef*> TownRiders(const WorldState& w) {
  std::vector<const HeroDef*> riders;
  for (const HeroDef& hero : Content::Heroes) {
    // Compares addresses, so w.player.hero has to point into Content::Heroes itself; a copy would
    // let the player's own hero ride into town. The pointers returned point there too.
    if (&hero != w.player.hero && !w.progress->HeroLocked(hero)) riders.push_back(&hero);
  }
  return riders;
}

}  // namespace Dravo::Sim::Town
