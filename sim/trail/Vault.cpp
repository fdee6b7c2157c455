/*
 * Finds the sealed link to the vault, sets its wall to suit the player's relics, and stocks the
 * room with one item and a ring of coins.
 */
#include "sim/trail/Vault.h"

#include <algorithm>

#include "sim/content/Stats.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

// A small room behind a wall that only the compass makes brittle.
namespace Dravo::Sim {

const Link* VaultLink(const WorldState& w) {
  const auto found =
      std::find_if(w.map->links.begin(), w.map->links.end(), [](const Link& link) { return link.vault; });
  return found == w.map->links.end() ? nullptr : &*found;
}

void ArmVault(World& w, bool tell) {
  const Link* link = VaultLink(w);
  if (!link || !link->sealedShut || link->tiles.size() < 2) return;
  // Works both ways: without the relic the tiles turn back into plain wall. An opened link has
  // returned above, so it is not walled up again.
  for (const Int2 tile : link->tiles) w.map->Set(tile.x, tile.y, w.player.st->findsVault ? Tile::Cracked : Tile::Wall);
  if (tell) w.Emit(RebakeEvent{link->Door(), 3});
}

void FillVault(World& w, Room& room) {
  const Rarity rarity = std::max(RollRarity(w, 2, /*chest=*/false), Rarity::Rare);
  ItemRef item = RandomItem(w, rarity);
  // Draws up to 40 times more for a relic, then keeps whatever came last.
  for (int i = 0; i < 40 && item.kind != ItemKind::Relic; ++i) item = RandomItem(w, rarity);
  SpawnItem(w, item, room.center);
  for (int j = 0; j < 8; ++j) {
    const Vec2 at = room.center + Rot({1, 0}, float(45 * j + 20)) * (j % 2 ? 1.5f : 2.1f);
    // j = 0 and 4 are nuggets, the others worth 1; spots outside the room are left out.
    if (room.Contains(at, 0.4f)) SpawnPickup(w, PickupKind::Coin, at, j % 4 ? 1 : NuggetValue);
  }
}

}  // namespace Dravo::Sim
