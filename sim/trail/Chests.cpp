/*
 * Opens chests: chooses the loot, creates it as pickups and sends each piece flying to a free
 * spot. OpenChest takes one of three kinds of loot, for the tutorial, for supplies or for a prize,
 * and hands the list to Scatter. Scatter puts all of it back into the chest and then gives the
 * pieces their places one after another, so that each keeps clear of those placed before it.
 */
#include "sim/trail/Chests.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/content/Stats.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

// Opening a chest, and where its loot lands.
namespace Dravo::Sim {
namespace {

using Loot = std::vector<Pickup*>;

// Weights and kinds go together by index; the weights add up to 100.
constexpr std::array SupplyWeights{38.f, 37.f, 25.f};
constexpr std::array SupplyKinds{PickupKind::Ammo, PickupKind::Dynamite, PickupKind::Key};
constexpr int ChestGoldMax = 20;
constexpr int Attempts = 60;
const Vec2 InFront{0, -1.4f};

void Add(World& w, Loot& loot, const Chest& c, PickupKind kind) {
  loot.push_back(SpawnPickup(w, kind, c.pos));
}

void AddCoins(World& w, Loot& loot, const Chest& c, int n) {
  // Each coin is a pickup of its own, so the number is capped: 25 coins become 20 and the rest is
  // lost. Zero or less adds none.
  for (int i = std::min(n, ChestGoldMax); i > 0; --i) Add(w, loot, c, PickupKind::Coin);
}

// The tutorial's chests teach: keys open chests, secrets are worth the search.
Loot LessonLoot(World& w, const Chest& c) {
  Loot loot;
  w.Emit(ChestOpenEvent{c.pos, c.tier});
  // RoomAt gives a negative number outside the rooms; such a chest gets the ordinary lesson of a
  // key and 8 coins.
  const int room = w.map->RoomAt(c.pos);
  if (room >= 0 && w.map->rooms[size_t(room)].secret) {
    loot.push_back(SpawnItem(w, {ItemKind::Weapon, "shotgun", Rarity::Rare}, c.pos + InFront));
  } else {
    Add(w, loot, c, PickupKind::Key);
    AddCoins(w, loot, c, 8);
  }
  return loot;
}

Loot SupplyLoot(World& w, const Chest& c) {
  Loot loot;
  // A chest that was not meant for supplies gets here only by being blasted, and then the player
  // is told that its prize is lost.
  if (!c.supply) {
    w.TellAt(c.pos + Vec2{0, 1.3f}, "Blasted! The prize is ruined, the supplies are not.", 0xFFE0A070, 1.6f);
  }
  w.Emit(ChestOpenEvent{c.pos});
  Add(w, loot, c, w.rng.Chance(0.75f) ? PickupKind::Heart : PickupKind::Armor);
  Add(w, loot, c, SupplyKinds[size_t(w.rng.Weighted(SupplyWeights))]);
  AddCoins(w, loot, c, w.rng.RangeInt(2, 5) + c.bonusGold);
  return loot;
}

Loot PrizeLoot(World& w, const Chest& c) {
  Loot loot;
  w.Emit(ChestOpenEvent{c.pos, c.tier});
  Rarity tier = c.tier;
  // The nail raises the tier by one step in half of the cases. Tiers above Epic are left as they
  // are, without a draw.
  if (w.player.st->chestNail && tier <= Rarity::Epic && w.rng.Chance(0.5f)) {
    w.TellAt(c.pos + Vec2{0, 1.6f}, "Lucky nail!", 0xFFFFE080);
    tier = Rarity(int(tier) + 1);
  }
  const ItemRef item = RandomItem(w, tier);
  loot.push_back(SpawnItem(w, item, c.pos + InFront));
  // Coins go by the chest's own tier, not by the one the nail has raised.
  AddCoins(w, loot, c, w.rng.RangeInt(1, 3) + int(c.tier) + c.bonusGold);
  return loot;
}

// A random place in front of the chest, close to the given angle. After some failed attempts it may be anywhere in
// front of the chest, and then anywhere around it.
Vec2 TryPoint(World& w, Vec2 from, float fanAngle, int attempt) {
  // Straight in front is -90 degrees. Tries 0 to 5 stay within 8 degrees of the fan angle, tries 6
  // to 35 use the front half, and later ones the full circle. The reach grows sooner, from try 24
  // on.
  const float angle = attempt < 6    ? fanAngle + w.rng.Range(-8, 8)
                      : attempt < 36 ? w.rng.Range(-178, -2)
                                     : w.rng.Range(0, 360);
  const float distance = w.rng.Range(1.25f, attempt < 6 ? 2.1f : attempt < 24 ? 2.5f : 3.4f);
  return from + Rot({distance, 0}, angle);
}

bool Lands(World& w, const Chest& c, const Loot& loot, const Pickup& p, Vec2 q) {
  constexpr float size = 0.35f;
  // The spot needs room for the pickup, and a clear line from the chest so that loot does not land
  // behind a wall.
  const bool open = !w.Blocked(q, size) && !w.terrain->outline.CutsOff(q, size);
  if (!open || !ClearOfChest(c.pos, q) || !w.LineClear(c.pos, q, /*coverBlocks=*/false)) return false;
  for (const Pickup* o : w.pickups) {
    // Loot that has no target yet still lies in the chest.
    const bool counts = o != &p && !o->dead && (o->flyT > 0 || !Has(loot, o));
    if (counts && Dist(o->Rest(), q) < Gap(*o, p)) return false;
  }
  return std::all_of(w.chests.begin(), w.chests.end(),
                     [&](const Chest* d) { return d == &c || ClearOfChest(d->pos, q); });
}

Vec2 LandingSpot(World& w, const Chest& c, const Loot& loot, size_t k) {
  // The pieces go out from the middle by turns. With 3 pieces the step is 50 degrees, which gives
  // -90, -140 and -40.
  const int slot = int(k + k % 2) / 2 * (k % 2 ? -1 : 1);  // 0, -1, +1, -2, +2 ...
  const float fanAngle = 150 / float(std::max<size_t>(loot.size(), 2)) * float(slot) - 90;
  for (int i = 0; i < Attempts; ++i) {
    const Vec2 q = TryPoint(w, c.pos, fanAngle, i);
    if (Lands(w, c, loot, *loot[k], q)) return q;
  }
  // When 60 tries fail, a free place near the front is taken without the checks of Lands, so loot
  // may lie close together there.
  return w.ClosestFree(c.pos + InFront, 0.3f);
}

}  // namespace

Chest* SpawnChest(World& w, Vec2 p, Rarity tier) {
  Chest* c = w.Make<Chest>();
  c->pos = p;
  c->r = 0.45f;
  c->tier = tier;
  return c;
}

static void Scatter(World& w, const Chest& c, const Loot& loot) {
  // All pieces must be reset before the first spot is sought, because Lands takes a flyT of 0 to
  // mean that a piece has no place yet. SpawnItem was also given a place in front of the chest,
  // not the chest itself.
  for (Pickup* p : loot) {
    p->pos = p->from = p->to = c.pos;
    p->vel = {};
    p->flyT = 0;
  }
  for (size_t k = 0; k < loot.size(); ++k) {
    Pickup& p = *loot[k];
    p.to = LandingSpot(w, c, loot, k);
    // Farther and later pieces fly longer: the third piece, landing 2 units away, takes 0.04 +
    // 0.14 + 0.32 = 0.5.
    p.flyT = p.flyDur = float(k) * 0.02f + Dist(p.to, c.pos) * 0.07f + 0.32f;
  }
}

void OpenChest(World& w, Chest& c, bool blasted) {
  // A chest gives its loot once; further calls change nothing.
  if (c.opened) return;
  c.opened = true;
  ++w.run.chestsOpened;
  // The tutorial comes first, so a blasted chest there still gives its lesson. Elsewhere blasting
  // turns a prize chest into supplies.
  Scatter(w, c, w.run.tutorial ? LessonLoot(w, c) : c.supply || blasted ? SupplyLoot(w, c) : PrizeLoot(w, c));
}

}  // namespace Dravo::Sim
