/*
 * Sets up the casino room and plays its three machines. Each game asks Fee for its price and lets
 * Stake collect it before anything is drawn, so a player without the money changes nothing.
 * Winnings are dropped on the floor below the machine as gold, pickups or an item, and are not
 * added to the player directly. The result is then told over the machine.
 */
#include "sim/trail/Casino.h"

#include <array>

#include "sim/floors/PropFactory.h"
#include "sim/state/Events.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Room.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

// The games of the casino.
namespace Dravo::Sim {

static constexpr uint32_t Gold = 0xFFFFD080;

void PopulateCasino(World& w, Room& room) {
  const Vec2 c = room.center;
  // The last number is how many games the machine allows before Stake marks it used.
  AddThing(w, Interact::Roulette, c + Vec2{-3.4f, 0.9f}, "prop_roulette", 1.1f, 6);
  AddThing(w, Interact::Wheel, c + Vec2{0, 1.9f}, "prop_fortunewheel", 0.8f, 5);
  AddThing(w, Interact::PokerMachine, c + Vec2{3.3f, 1.3f}, "prop_pokermachine", 0.7f, 8);
  for (const auto& [art, at, half] : {std::tuple<Id, Vec2, Vec2>{"farotable", {-2.8f, -2.3f}, {1.15f, 0.45f}},
                                      {"chucklucks", {2.9f, -2.1f}, {0.45f, 0.3f}}}) {
    Prop* prop = NewScenery(w, art, c + at, half);
    // The tables are in the way of walkers, but shots pass over them.
    prop->blocksShots = false;
  }
}

// Takes the stake; false when the player cannot pay it.
static bool Stake(World& w, Npc& n, int stake) {
  if (w.player.gold < stake) {
    w.Emit(DeniedEvent{n.id, n.pos, "Not enough money"});
    return false;
  }
  w.player.gold -= stake;
  w.Emit(BuyEvent{});
  // The count falls only after payment. With one use left it becomes 0 and the machine is used up.
  n.used = --n.uses <= 0;
  return true;
}

void PlayRoulette(World& w, Npc& n) {
  const int stake = Fee(w, n.kind);
  if (!Stake(w, n, stake)) return;
  const int number = w.rng.RangeInt(0, 37);
  // Zero always loses, without a draw for the colour. For other numbers the colour is an even
  // chance of its own and does not follow from the number shown.
  const bool red = number != 0 && w.rng.Chance(0.5f);
  // The stake is already gone, so twice the stake is a gain of one: bet 20, get 40, and be 20
  // ahead.
  if (red) SpawnGold(w, n.pos - Vec2{0, 1.4f}, 2 * stake);
  const std::string text = number == 0 ? "Zero. The house wins."
                           : red       ? "Red " + std::to_string(number) + ". You win."
                                       : "Black " + std::to_string(number) + ". The house wins.";
  w.TellOver(n, 2, text, red ? Gold : Salmon, 1.8f);
}

void SpinWheel(World& w, Npc& n) {
  const int stake = Fee(w, n.kind);
  if (!Stake(w, n, stake)) return;
  // The weights add up to 100, so they read as percentages. Weights and texts share one order, and
  // a prize must have the same index in both.
  static constexpr std::array<float, 7> weights{30, 25, 12, 12, 12, 6, 3};
  static constexpr std::string_view texts[] = {"Nothing this time.", "Double your money.",    "A key.",
                                               "Dynamite.",          "A drink on the house.", "A plate of armor.",
                                               "The big prize!"};
  static constexpr PickupKind goods[] = {PickupKind::Key, PickupKind::Dynamite, PickupKind::Heart, PickupKind::Armor};
  const int prize = w.rng.Weighted(weights);
  const Vec2 at = n.pos - Vec2{0, 1.3f};
  if (prize == 1) SpawnGold(w, at, 2 * stake);
  // Prizes 2 to 5 are the pickups, and `goods` starts at prize 2: prize 3 is goods[1], dynamite.
  if (prize >= 2 && prize <= 5) PopPickup(w, goods[prize - 2], at);
  if (prize == 6) SpawnItem(w, RandomItem(w, Rarity::Rare), w.ClosestFree(at, 0.3f));
  w.TellOver(n, 2.6f, texts[prize], prize == 0 ? Salmon : Gold, prize == 6 ? 2 : 1.6f);
}

void PullPoker(World& w, Npc& n) {
  const int stake = Fee(w, n.kind);
  if (!Stake(w, n, stake)) return;
  // These also add up to 100 and must stay in step with the hands.
  static constexpr std::array<float, 6> weights{55, 25, 10, 6, 3, 1};
  static constexpr std::pair<std::string_view, int> hands[] = {{"Nothing.", 0},  {"A pair.", 2},
                                                               {"Two pair.", 3}, {"Three of a kind.", 5},
                                                               {"A flush.", 10}, {"Four of a kind!", 25}};
  const auto& [text, factor] = hands[w.rng.Weighted(weights)];
  // The factor includes the stake, so a pair at a stake of 8 drops 16, a gain of 8. A flush drops
  // 80.
  if (factor > 0) SpawnGold(w, n.pos - Vec2{0, 1.2f}, stake * factor);
  w.TellOver(n, 2.4f, text, factor > 0 ? Gold : Salmon, 1.8f);
}

}  // namespace Dravo::Sim
