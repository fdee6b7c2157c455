/*
 * Tells what a prop is made of or holds by reading one flag of its PropDef, found by its art.
 */
#include "sim/state/Prop.h"

#include "sim/content/Content.h"
#include "sim/content/PropDef.h"

namespace Dravo::Sim {

namespace {

bool Is(const Prop& prop, bool PropDef::*what) {
  const PropDef* def = Content::Prop(prop.art);
  // Art without a PropDef has none of these traits.
  return def && def->*what;
}

}  // namespace

bool Prop::Explosive() const {
  return Is(*this, &PropDef::powder);
}
bool Prop::Flammable() const {
  return Is(*this, &PropDef::wood);
}
bool Prop::HoldsLoot() const {
  return Is(*this, &PropDef::loot);
}
bool Prop::Lit() const {
  return Is(*this, &PropDef::lamp);
}
bool Prop::Stony() const {
  return Is(*this, &PropDef::stone);
}

}  // namespace Dravo::Sim
