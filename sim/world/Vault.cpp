/*
 * Finds the floor's vault link, makes its wall cracked or solid by the player's stats, and
 * furnishes the room behind it with an item and a ring of coins.
 */
#include <algorithm>

#include "sim/content/Stats.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/World.h"

// A small room behind a wall that only the compass makes brittle.
namespace Dravo::Sim {

const Link* WorldState::VaultLink() const {
  const auto found = std::find_if(map->links.begin(), map->links.end(), [](const Link& link) { return link.vault; });
  return found == map->links.end() ? nullptr : &*found;
}

void World::ArmVault(bool tell) {
  const Link* link = VaultLink();
  if (!link || !link->sealedShut || link->tiles.size() < 2) return;
  // Writes either tile, so a later call can also turn cracked wall solid again.
  for (const Int2 tile : link->tiles) map->Set(tile.x, tile.y, player.st->findsVault ? Tile::Cracked : Tile::Wall);
  if (tell) Emit(RebakeEvent{link->Door(), 3});
}

void FillVault(World& w, Room& room) {
  const Rarity rarity = std::max(w.RollRarity(2, /*chest=*/false), Rarity::Rare);
  ItemRef item = w.RandomItem(rarity);
  // Draws again up to 40 times for a relic, then settles for the last item of any kind.
  for (int i = 0; i < 40 && item.kind != ItemKind::Relic; ++i) item = w.RandomItem(rarity);
  w.SpawnItem(item, room.center);
  for (int j = 0; j < 8; ++j) {
    // Angles run from 20 to 335 degrees in steps of 45, on alternating radii.
    const Vec2 at = room.center + Rot({1, 0}, float(45 * j + 20)) * (j % 2 ? 1.5f : 2.1f);
    if (room.Contains(at, 0.4f)) w.SpawnPickup(PickupKind::Coin, at, j % 4 ? 1 : NuggetValue);
  }
}

}  // namespace Dravo::Sim
