#include <gtest/gtest.h>
#include <algorithm>
#include <map>
#include <memory>
#include <type_traits>

#include "sim/bot/Bot.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/HeroDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/floors/Setup.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/progress/Keys.h"
#include "sim/progress/Rides.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/town/Owners.h"
#include "sim/world/DevCommands.h"
#include "sim/world/SaveData.h"
#include "sim/world/World.h"

using namespace Dravo::Sim;

namespace {

// What the game knows when it is started again.
Progress Reopened(Progress& p) {
  std::map<std::string, std::string, std::less<>> store;
  EachKey(p, [&](std::string_view key, KeyKind, auto& value) {
    if constexpr (std::is_arithmetic_v<std::remove_reference_t<decltype(value)>>) {
      store.emplace(key, std::to_string(int(value)));
    } else {
      store.emplace(key, ToText(value));
    }
  });
  Progress again;
  EachKey(again, [&](std::string_view key, KeyKind, auto& value) {
    const std::string& text = store.find(key)->second;
    using Value = std::remove_reference_t<decltype(value)>;
    if constexpr (std::is_arithmetic_v<Value>) {
      value = Value(std::stoi(text));
    } else {
      FromText(text, value);
    }
  });
  Repair(again);
  return again;
}

// They are lost to whoever goes on.
int PapersLeft(const World& w) {
  return int(std::count_if(w.pickups.begin(), w.pickups.end(),
                           [](const Pickup* k) { return k->kind == PickupKind::Paper && !k->dead; }));
}

struct Regular {
  Progress p;
  Rng rng;
  int earned = 0, closed = 0;  // counted here, by rules of its own

  void VisitTown() {
    World town(World::Start{.progress = &p, .town = true});
    for (size_t i = 0; i < town.npcs.size(); ++i) {
      Npc& n = *town.npcs[i];
      if (n.kind == Interact::Town && n.of == Town::House::Sheriff) Town::UseTownNpc(town, n);
    }
    p.newBuilt.clear();
    const std::string_view house = rng.Pick(std::vector(std::begin(Town::LedgerOrder), std::end(Town::LedgerOrder)));
    const int cost = Town::PlanFor(p, house).cost;
    if (Town::Invest(p, house)) earned -= cost;
    const Town::Service& service = Town::Services[size_t(rng.RangeInt(0, int(Town::Services.size())))];
    if (Town::BuyService(p, service.id)) earned -= service.cost;
    if (rng.Chance(0.8f)) p.accepted = rng.Pick(p.offers);
  }

  // Straight to each boss, who has the money, and on again whether it was picked up or not. True: he rode until the end
  // of the ride; false: the game was closed.
  bool Play(World& w, const std::string& poster, NameSet& paid, std::optional<SaveData>& camp) {
    Bot bot(w, rng.NextU());
    w.god = w.oneShot = true;
    DevGoto(w, "boss");
    const int closes = rng.RangeInt(0, 8000), dies = rng.RangeInt(0, 20000);
    int leaves = closes;
    for (int tick = 0; tick < closes; ++tick) {
      BotTick(w, bot);
      for (const SimEvent& e : w.events) {
        if (std::holds_alternative<BossEntranceEvent>(e)) w.run.timesHurt += rng.RangeInt(0, 2);
        if (!std::holds_alternative<BossDieEvent>(e)) continue;
        leaves = tick + rng.RangeInt(0, 600);
        const bool clean = w.run.timesHurt == w.duel->woundsBefore;
        if (w.floorBoss == poster && paid.insert(poster).second) earned += Town::BountyOf(poster);
        if (clean && paid.insert("clean " + w.floorBoss).second) ++earned;
      }
      w.events.clear();
      if (tick == dies) return true;
      if (tick < leaves && !w.floorDone) continue;
      const std::vector<const BiomeDef*> ways = NextBiomes(w);
      if (ways.empty()) return true;
      earned -= PapersLeft(w);
      AdvanceFloor(w, rng.Pick(ways)->key);
      DevGoto(w, "boss");
      bot.path.reset();
      leaves = closes;
      if (rng.Chance(0.5f)) camp = *w.floorSave;
    }
    return false;
  }

  void RideOut() {
    const std::string poster = p.accepted;
    auto w = std::make_unique<World>(World::Start{.seed = rng.NextU(), .progress = &p});
    RunStarted(p, *w, rng);
    NameSet paid;
    std::optional<SaveData> camp = *w->floorSave;
    while (!Play(*w, poster, paid, camp)) {
      w.reset();
      p = Reopened(p);
      w = World::Load(SaveData::FromJson(camp->ToJson()), &p);
      ++closed;
    }
    earned += w->player.gold / 500 - PapersLeft(*w);
    p.BankRun(w->run, w->player.hero);
    SettleRun(p, *w, rng.Chance(0.5f), rng);
  }
};

}  // namespace

// One player's rides with the town between them. The game is closed at any moment and goes on from a camp; whatever
// happens, he has the paper dollars that he earned and did not leave lying, and each of them once.
TEST(Money, IsPaidOnceHoweverOftenTheGameIsClosed) {
  Regular player{.p = {}, .rng = Rng(12)};
  Progress& p = player.p;
  p.stats["runs"] = 1;
  p.sheriffMet = p.arrived = p.ledgerSeen = true;
  Town::RollOffers(p, player.rng);
  for (int ride = 1; ride <= 10; ++ride) {
    player.RideOut();
    player.VisitTown();
    ASSERT_EQ(p.papers + p.pendingPapers, player.earned) << "after ride " << ride;
  }
  EXPECT_GT(player.closed, 10);
}
