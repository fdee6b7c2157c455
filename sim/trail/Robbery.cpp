/*
 * Turns shots fired in a store into warnings and, at the third, into a robbery.
 * ShopkeeperHearsShot counts them per room; Rob then moves the wares into the stock of w.robbery,
 * locks the doors and replaces the shopkeeper with an enemy. ShopkeeperKilled gives a few of these
 * wares to the player and empties the stock, so it must be left alone in between. CloseShop stands
 * apart from this: it locks a store and nails a note to it.
 */
#include "sim/trail/Robbery.h"

#include <algorithm>

#include "sim/content/Content.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/PropFactory.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Rooms.h"
#include "sim/trail/Wanted.h"
#include "sim/world/World.h"

namespace Dravo::Sim {
namespace {

constexpr float ShotGap = 1.2f;  // a shopkeeper counts one shot in this time

void TakeBackStock(World& w, const Room& store) {
  w.robbery->stock.clear();
  // Backward, because erasing shifts only pickups that were already looked at. The wares keep
  // their price in the stock until ShopkeeperKilled sets it to 0 for those he leaves.
  for (size_t i = w.pickups.size(); i-- > 0;) {
    Pickup* k = w.pickups[i];
    if (k->price <= 0 || w.map->RoomAt(k->pos) != store.id) continue;
    w.robbery->stock.push_back(k);
    w.pickups.erase(w.pickups.begin() + int(i));
  }
}

// The robbed shopkeeper comes around the counter on the player's side, unless a wall stands there.
void StepOut(World& w, Enemy& keeper, const Room& store) {
  // He goes right unless the player stands more than 0.3 to the left. If a wall is in the way he
  // takes the other side, which is not tested.
  float side = w.player.pos.x - keeper.pos.x < -0.3f ? -1.f : 1.f;
  if (w.WallBlocked(keeper.pos + Vec2{side * 2.2f, 0}, 0.4f)) side = -side;
  keeper.shopkeeper.exit = 1;
  keeper.shopkeeper.exitA = keeper.pos + Vec2{side * 2.2f, 0};
  keeper.shopkeeper.exitB = w.ClosestFree(store.center + Vec2{side * 2.2f, 1.2f}, 0.45f);
  keeper.stateT = 0.1f;
  keeper.shopkeeper.leaveT = 1.5f;
  keeper.facing = side;
}

void Rob(World& w, Npc& keeper, Room& store) {
  // Copied, because the keeper leaves the list of npcs before the enemy appears in his place.
  const Vec2 at = keeper.pos;
  w.run.shopRobbed = true;
  TakeBackStock(w, store);
  std::erase(w.npcs.All(), &keeper);
  w.TellAt(at + Vec2{0, 2.2f}, "I warned you.", 0xFFFF6050, 2.6f);
  LockForFight(w, store);
  AddWanted(w, 1);
  w.robbedKeeper = SpawnEnemy(w, Content::Enemy("shopkeeper"), at, store.id, 0);
  StepOut(w, *w.robbedKeeper, store);
}

void NailNote(World& w, Vec2 at) {
  Npc* note = AddBystander(
      w, at, "prop_closednote", "A note nailed to the door",
      "CLOSED ON ACCOUNT OF A ROBBERY. Word has come down the line about a stranger who shoots up stores. No credit, "
      "no service, no exceptions. - The Management");
  note->r = 0.7f;
}

void ShutHut(World& w, Room& room, IntRect hut) {
  w.terrain->lockedDoors.Add(w.map->Key(hut.x + 4, hut.y));
  w.terrain->lockedDoors.Add(w.map->Key(hut.x + 5, hut.y));
  w.robbery->closedHuts.insert(room.id);
  NailNote(w, HutDoor(hut) + Vec2{0, -0.75f});
}

}  // namespace

void ShopkeeperHearsShot(World& w) {
  Room* store = w.CurRoom();
  if (!store || store->type != RoomType::Shop || store->fighting || w.run.tutorial || w.time < w.robbery->nextShot)
    return;
  Npc* keeper = nullptr;
  for (Npc* n : w.npcs) {
    if (n->kind == Interact::Shopkeeper && w.map->RoomAt(n->pos) == store->id) keeper = n;
  }
  const auto hut = w.huts.find(store->id);
  // With a hut, a shot counts if the player is under its roof; without one, anywhere in the room.
  if (!keeper || (hut != w.huts.end() && !World::UnderRoof(hut->second, w.player.pos))) return;
  w.robbery->nextShot = w.time + ShotGap;
  // The first two counted shots bring warnings, the third the robbery. After that no keeper is
  // found here, so the count stops.
  switch (++store->shotsHeard) {
    case 1:
      return w.Talk(*keeper, "Barnaby Quill",
                    "Mind where you point that, friend. This is a place of business, not a shooting "
                    "gallery.");
    case 2:
      return w.Talk(*keeper, "Barnaby Quill",
                    "That is your last warning. One more shot in my store and you will be paying for it "
                    "in blood.");
    default:
      Rob(w, *keeper, *store);
  }
}

void ShopkeeperKilled(World& w, Enemy& e) {
  w.robbedKeeper = nullptr;
  AddWanted(w, 1);
  std::vector<Pickup*> items, goods;
  for (Pickup* k : w.robbery->stock) (k->kind == PickupKind::Item ? items : goods).push_back(k);
  w.rng.Shuffle(items);
  w.rng.Shuffle(goods);
  // Cut after the shuffle, so chance decides what remains: of 3 items and 5 other goods the player
  // gets 1 and 2.
  items.resize(std::min<size_t>(items.size(), 1));
  goods.resize(std::min<size_t>(goods.size(), 2));
  items.insert(items.end(), goods.begin(), goods.end());

  for (size_t i = 0; i < items.size(); ++i) {
    Pickup& k = *items[i];
    // They lie in a fan 50 degrees apart: three at -50, 0 and 50, a single one at 0.
    const float angle = (float(i) - float(items.size() - 1) / 2) * 50;
    k.price = 0;
    // From age 0 they must rest again before a touch can take them.
    k.age = 0;
    k.pos = w.ClosestFree(e.pos + Rot({0, -1}, angle) * 1.4f, 0.3f);
    w.pickups.push_back(&k);
  }
  w.robbery->stock.clear();
  w.TellAt(e.pos + Vec2{0, 1.8f}, "The store is yours.", 0xFFFFD080, 2.2f);
}

void CloseShop(World& w, Room& room) {
  if (const auto hut = w.huts.find(room.id); hut != w.huts.end()) {
    ShutHut(w, room, hut->second);
    return;
  }
  for (const Int2 tile : room.doors) {
    w.terrain->lockedDoors.Add(w.map->Key(tile.x, tile.y));
    const Vec2 door = MiddleOf(tile);
    // A door tile within about 2.4 of a recorded one gets no note of its own, so a wide door does
    // not carry several.
    const bool noted = std::any_of(w.robbery->chainedDoors.begin(), w.robbery->chainedDoors.end(),
                                   [door](Vec2 other) { return DistSq(other, door) < 6; });
    if (!noted) {
      const Vec2 out = door - room.center;
      const bool sideways = std::abs(out.x) > std::abs(out.y);
      NailNote(w, door + (sideways ? Vec2{out.x < 0 ? -0.45f : 0.45f, 0} : Vec2{0, out.y < 0 ? -0.45f : 0.45f}));
    }
    w.robbery->chainedDoors.push_back(door);
  }
}

}  // namespace Dravo::Sim
