/*
 * Draws random items and prices them, then uses both for the extra and the swapped ware of a
 * store. A draw takes two steps: RollRarity picks a rarity, and RandomItem finds an item of it
 * that is neither locked nor already owned or offered. The roll reads and changes the pity
 * counters in RunState, so a call can shift the odds of later ones. A ware's stored price holds
 * the floor's rise; Price adds the player's and the biome's factors when it is asked.
 */
#include "sim/trail/Shops.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/floors/PropFactory.h"
#include "sim/progress/Progress.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/world/World.h"

// What turns up, what it costs, and what a store does for good and bad customers.
namespace Dravo::Sim {
namespace {

// Indexed by ItemKind: RandomItem casts the drawn index straight to it, so both must keep the same
// order.
constexpr std::array<float, 3> KindWeights{38, 50, 12};  // weapon, relic, active item
constexpr std::array<int, 4> BasePrices{22, 41, 68, 112};
constexpr float PriceRise = 0.15f;  // with each floor

constexpr float MostPityLeg = 10, MostPityEpic = 25, MostPityRare = 45;

// Each chest without a good item makes the next ones better, until one comes.
void Pity(RunState& run, Rarity rolled, bool chest) {
  // The legendary and epic counters reach their caps after five such chests, the rare one after
  // three: 15, 30, 45. The resets below ask for no chest, so a rare ware drawn for a store ends
  // that pity too.
  if (chest && rolled < Rarity::Legendary) run.pityLeg = std::min(MostPityLeg, run.pityLeg + 2);
  if (chest && rolled != Rarity::Epic) run.pityEpic = std::min(MostPityEpic, run.pityEpic + 5);
  if (chest && rolled == Rarity::Common) run.pityRare = std::min(MostPityRare, run.pityRare + 15);
  if (rolled == Rarity::Rare) run.pityRare = 0;
  if (rolled == Rarity::Epic) run.pityEpic = 0;
}

template <class Table, class Excluded>
std::vector<Id> Pool(const WorldState& w, const Table& table, ItemKind kind, Rarity rarity, Excluded excluded) {
  std::vector<Id> ids;
  for (const auto& def : table) {
    if (def.rarity != rarity || excluded(def) || w.progress->Locked(def.id) || w.OwnedOrOffered(kind, def.id)) continue;
    ids.push_back(def.id);
  }
  return ids;
}

std::vector<Id> PoolOf(const WorldState& w, ItemKind kind, Rarity rarity) {
  switch (kind) {
    case ItemKind::Weapon:
      return Pool(w, Content::Weapons, kind, rarity, [](const WeaponDef& def) { return def.starter; });
    case ItemKind::Relic:
      return Pool(w, Content::Relics, kind, rarity, [](const RelicDef& def) { return def.origin != Origin::Trail; });
    default:
      return Pool(w, Content::Utilities, kind, rarity, [](const UtilityDef& def) { return def.retired; });
  }
}

// Where the next ware stands: right of the others, under the roof.
Vec2 NextPlace(World& w, const Room& room) {
  float last = room.center.x;
  bool any = false;
  for (const Pickup* k : w.pickups) {
    if (k->dead || k->price <= 0 || k->kind != PickupKind::Item || w.map->RoomAt(k->pos) != room.id) continue;
    last = std::max(last, k->pos.x);
    any = true;
  }
  // With wares 2.9 left of the centre, on it and 2.9 right of it, the next goes 5.8 to the right.
  // Where that leaves the room or the roof, the closest free spot near the centre serves instead.
  const Vec2 at{any ? last + 2.9f : room.center.x, room.center.y + 0.3f};
  const auto hut = w.huts.find(room.id);
  const bool outside = hut != w.huts.end() && !World::UnderRoof(hut->second, at + Vec2{0.5f, 0});
  return room.Contains(at, 0.5f) && !outside ? at : w.ClosestFree(room.center - Vec2{0, 1}, 0.35f);
}

}  // namespace

Rarity RollRarity(World& w, int bonus, bool chest) {
  const float luck = float(bonus) * 0.2f + w.player.st->luck + float(w.run.floor) * 0.03f;
  const float legendary = w.run.trailLeg + w.run.pityLeg + (1 + luck) * 1.2f;
  const float epic = w.run.pityEpic + (1 + 0.8f * luck) * 11.5f;
  const float rare = w.run.pityRare + (1 + 0.5f * luck) * 35;
  // These are weights, not percentages. With luck 1, no pity and trailLeg 0 they are 24.4, 52.5,
  // 20.7 and 2.4. Common keeps at least 4, so high pity can lift the sum above 100.
  const float common = std::max(4.f, 100 - legendary - epic - rare);
  const Rarity rolled = Rarity(w.rng.Weighted(std::array<float, 4>{common, rare, epic, legendary}));
  if (rolled == Rarity::Legendary) LegendaryRolled(w);
  Pity(w.run, rolled, chest);
  return rolled;
}

void LegendaryRolled(World& w) {
  w.run.pityLeg = 0;
  w.run.trailLeg *= 0.5f;
  w.run.legendaryOffered = true;
}

ItemRef RandomItem(World& w, Rarity rarity) {
  // Steps down a rarity when all three kinds have run out, and returns the level it found, so that
  // the price fits the item and not the roll. If first is 2, the kinds are tried as 2, 0, 1.
  for (int level = int(rarity); level >= 0; --level) {
    const int first = w.rng.Weighted(KindWeights);
    for (int i = 0; i < 3; ++i) {
      const ItemKind kind = ItemKind((first + i) % 3);
      const std::vector<Id> pool = PoolOf(w, kind, Rarity(level));
      if (!pool.empty()) return {kind, w.rng.Pick(pool), Rarity(level)};
    }
  }
  return {ItemKind::Relic, "poncho_wool", Rarity::Common};
}

int ItemPrice(const WorldState& w, Rarity rarity) {
  return Scaled(w, BasePrices[size_t(rarity)]);
}

int Scaled(const WorldState& w, int basePrice) {
  // On floor 2 a base of 41 gives 1.3 * 41 = 53.3, so 53.
  return RoundEven((float(w.run.floor) * PriceRise + 1) * float(basePrice));
}
int WantedFee(const WorldState& w) {
  return Scaled(w, 40 * w.run.wanted);
}

int Price(const WorldState& w, const Pickup& k) {
  // At least 1, so a discount cannot make a ware free. An unpriced pickup would give 1 as well;
  // k.price tells whether it is for sale.
  return std::max(1, RoundEven(w.player.st->price * float(k.price) * w.CurBiome().priceMult));
}

void GoodCustomer(World& w, Room& room) {
  if (room.type != RoomType::Shop || room.shopBonus || !w.player.st->tophat || w.run.shopRobbed || w.run.tutorial)
    return;
  room.shopBonus = true;
  const Vec2 at = NextPlace(w, room);
  const ItemRef item = RandomItem(w, RollRarity(w, 1, /*chest=*/false));
  w.run.seen.emplace(item.id);
  Pickup* k = LayItem(w, item, at);
  k->price = ItemPrice(w, item.rarity);
  k->age = 99;
  w.TellAt(at + Vec2{0, 1.4f}, "For a good customer", PaleGold, 1.8f);
}

// Sets rerollUsed but does not ask for it, so the caller must check it first.
void SwapWare(World& w, Pickup& k, Room& room) {
  room.rerollUsed = true;
  const ItemRef item = RandomItem(w, RollRarity(w, 1, /*chest=*/false));
  w.run.seen.emplace(item.id);
  k.itemKind = item.kind;
  k.itemId = item.id;
  k.price = ItemPrice(w, item.rarity);
  w.Emit(BuyEvent{});
  w.TellOver(k, 1.4f, "Something else, then.", PaleGold);
}

}  // namespace Dravo::Sim
