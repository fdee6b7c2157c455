/*
 * Gives a run what its player bought in town. ApplyTown copies the accepted bounty and the bought
 * services from the progress into the run, lets Grant turn services into keys, gold, weapons,
 * relics or another utility, then recalculates the player and fills his health. Random gifts come
 * from a generator made for this step, which stands in w.rng only while Grant runs. A tutorial run
 * gets none of it.
 */
#include "sim/town/Services.h"

#include "sim/content/Content.h"
#include "sim/content/Town.h"
#include "sim/content/UtilityDef.h"
#include "sim/player/Recalc.h"
#include "sim/progress/Progress.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

// What was bought in town for this run.
namespace Dravo::Sim {
namespace {

constexpr uint64_t ServicesSeed = 0x70A7;
constexpr int MostDraws = 41;  // until an item of the wanted kind comes up

std::optional<ItemRef> Draw(World& w, ItemKind kind, Rarity rarity) {
  // The wanted kind may not come up in the whole loop. The result is then empty, and GiveWeapon
  // and GiveRelic add nothing to the player or to `seen`.
  for (int i = 0; i < MostDraws; ++i) {
    const ItemRef item = RandomItem(w, rarity);
    if (item.kind == kind) return item;
  }
  return {};
}

void GiveWeapon(World& w, Rarity rarity) {
  const auto item = Draw(w, ItemKind::Weapon, rarity);
  if (!item) return;
  w.player.Carry(Content::Weapon(item->id));
  w.run.seen.emplace(item->id);
}

void GiveRelic(World& w, Rarity rarity) {
  const auto item = Draw(w, ItemKind::Relic, rarity);
  if (!item) return;
  w.player.relics.push_back(&Content::Relic(item->id));
  w.run.seen.emplace(item->id);
}

void SwapUtility(World& w) {
  std::vector<const UtilityDef*> others;
  // Retired and locked utilities and the carried one are left out, so a swap gives a different
  // one. With none left, the player keeps his utility and its charge.
  for (const UtilityDef& u : Content::Utilities) {
    if (!u.retired && !w.progress->Locked(u.id) && &u != w.player.utility) others.push_back(&u);
  }
  if (others.empty()) return;
  w.player.utility = w.rng.Pick(others);
  w.player.utilCharge = w.player.utility->rooms;
  w.run.seen.insert(w.player.utility->id);
}

void Grant(World& w) {
  Player& p = w.player;
  using Town::Service;
  const auto has = [&w](std::string_view id) { return w.run.services.contains(id); };
  if (has(Service::SpareKeys)) p.keys += 2;
  if (has(Service::PowderBox)) p.dynamite += 4;
  if (has(Service::Laudanum)) p.armor = std::min(p.armor + 1, Player::MostArmor);
  if (has(Service::SmallLoan)) p.gold += 50;
  if (has(Service::LetterOfCredit)) p.gold += 120;
  if (has(Service::BankDraft)) p.gold += 200;
  // From here on the order counts: the random gifts share one generator, so moving a check changes
  // what the later ones give.
  if (has(Service::HiredGun)) GiveWeapon(w, Rarity::Rare);
  if (has(Service::RackGun)) GiveWeapon(w, Rarity::Epic);
  if (has(Service::RareFind)) GiveRelic(w, Rarity::Rare);
  if (has(Service::Mustang)) SwapUtility(w);
  if (has(Service::Appaloosa)) {
    GiveWeapon(w, Rarity::Rare);
    GiveRelic(w, Rarity::Rare);
  }
  if (has(Service::Thoroughbred)) {
    GiveWeapon(w, Rarity::Epic);
    GiveRelic(w, Rarity::Epic);
  }
}

}  // namespace

void ApplyTown(World& w) {
  if (w.run.tutorial) return;
  w.run.bounty = w.progress->accepted;
  w.run.services.insert(w.progress->bought.begin(), w.progress->bought.end());

  // A generator of its own: what is given depends on the seed and the purchases alone.
  const Rng floorRng = std::exchange(w.rng, Rng(w.run.seed ^ ServicesSeed));
  Grant(w);
  w.rng = floorRng;

  Recalc(w);
  w.player.hp = w.player.maxHp;
}

}  // namespace Dravo::Sim
