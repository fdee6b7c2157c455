/*
 * Makes the props of a floor and takes them away again, and builds the walls of a store's hut into
 * the map. A prop copies its qualities from the definition of its kind, while scenery gets its
 * size from the caller. Removal has to keep several lists and the grid for nearby props in step.
 */
#include "sim/floors/PropFactory.h"

#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// Creates props, and builds the huts of stores.
namespace Dravo::Sim {

Prop* NewProp(World& w, Id kind, Vec2 at) {
  Prop* prop = w.Make<Prop>();
  prop->pos = at;
  const PropDef* def = Content::Prop(kind);
  // An unknown kind gives a prop that looks like a crate and keeps the default values of Prop.
  prop->art = def ? kind : "crate";
  if (!def) return prop;
  prop->kind = def->kind;
  prop->half = def->half;
  prop->hp = def->hp;
  prop->blocksMove = def->blocksMove;
  prop->blocksShots = def->blocksShots;
  prop->destructible = def->destructible;
  return prop;
}

Prop* AddProp(World& w, Id kind, Vec2 p) {
  if (w.map->Get(p) != Tile::Floor) p = w.ClosestFree(p, 0.4f);
  Prop* prop = NewProp(w, kind, p);
  const PropDef* def = Content::Prop(kind);
  if (!def) return prop;
  // Some kinds draw twice and keep the second number. Dropping the first draw would shift all
  // later random numbers of the floor.
  for (int draw = 0; draw < (def->twice ? 2 : 1); ++draw) prop->variant = w.rng.RangeInt(0, std::max(1, def->variants));
  return prop;
}

Prop* NewScenery(World& w, Id art, Vec2 at, Vec2 half) {
  Prop* prop = w.Make<Prop>();
  prop->art = art;
  prop->pos = at;
  prop->half = half;
  prop->kind = PropKind::Scenery;
  prop->destructible = false;
  prop->hp = 999;
  return prop;
}

void TakeAway(World& w, Prop* prop) {
  // Carts and boats stand in a list of their own besides props, so a prop must leave all three,
  // and the grid is rebuilt from what remains.
  std::erase(w.props.All(), prop);
  std::erase(w.carts.All(), prop);
  std::erase(w.boats.All(), prop);
  w.terrain->propGrid.Refresh(w.props);
}

IntRect BuildHut(World& w, Room& room) {
  const int x0 = RoundEven(room.center.x) - 5, y0 = RoundEven(room.center.y) - 4;
  const int x1 = x0 + HutW, y1 = y0 + HutH;
  const IntRect& rect = room.rect;
  // Both tests are finished before the first wall is set, so a hut that does not fit leaves the
  // map untouched.
  if (x0 < rect.x + 2 || x1 > rect.x + rect.w - 2 || y0 < rect.y + 2 || y1 > rect.y + rect.h - 1) return {};
  for (int y = y0; y < y1; ++y) {
    for (int x = x0; x < x1; ++x) {
      if (w.map->Get(x, y) != Tile::Floor) return {};
    }
  }
  for (int y = y0; y < y1; ++y) {
    for (int x = x0; x < x1; ++x) {
      const bool border = y == y0 || y == y1 - 1 || x == x0 || x == x1 - 1;
      // The doorway is two tiles wide, in the middle of the lowest row: with x0 = 15 these are
      // tiles 19 and 20.
      const bool doorway = y == y0 && (x == x0 + 4 || x == x0 + 5);
      if (border && !doorway) w.map->Set(x, y, Tile::Wall);
    }
  }
  return w.huts[room.id] = {x0, y0, HutW, HutH};
}

void DressHut(World& w, IntRect hut) {
  const float x = float(hut.x), y = float(hut.y), x1 = float(hut.x + hut.w), y1 = float(hut.y + hut.h);
  AddProp(w, "shopsacks", {x + 1.62f, y1 - 1.75f});
  AddProp(w, "shopcrates", {x1 - 1.62f, y1 - 1.8f});
  AddProp(w, "shopbarrel", {x + 1.45f, y + 3.1f});
  AddProp(w, "shopbarrel", {x1 - 1.45f, y + 3.1f});
  // In front of the doorway
  AddProp(w, "shopcrates", {x + 1.5f, y - 0.45f});
  AddProp(w, "shopbarrel", {x1 - 1.4f, y - 0.4f});
  AddProp(w, "shopsacks", {x1 - 2.4f, y - 0.42f});
}

Vec2 HutDoor(IntRect hut) {
  // The line between the two doorway tiles, halfway through the wall.
  return {float(hut.x) + 5, float(hut.y) + 0.5f};
}

}  // namespace Dravo::Sim
