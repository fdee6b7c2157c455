#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "sim/progress/Progress.h"
#include "sim/town/Town.h"
#include "view/pages/Pages.h"

// The pages that open in town: what an owner sells, the sheriff's posters, the graveyard, the plan of the town. They
// change the player's record; whoever opens them stores it.
namespace Dravo::View {

struct TownDeals {
  std::function<void()> keep;                           // something was bought or taken
  std::function<void(const std::string& boss)> hunted;  // his poster was taken; the page has closed
  std::function<void()> workBegins;                     // the carpenters were paid
};

// Several things to choose from, and a button that takes the chosen one. With the mouse one may look at all of them
// while one is chosen. Whoever leads a focus on chooses by that, and a press leads on to the button; where the focus
// begins, nothing is chosen yet.
class Choice {
 public:
  void Add(Engine::Node& thing, const std::string& id);
  std::string Reached();  // where the focus has come since the last time; empty: it stays
  void LeadOn(Page& page) const;

  Engine::Ref<Engine::Node> button;  // if there is something to take

 private:
  std::string reached;
};

// One service from each house for each ride; at the sheriff's, one bounty.
class HousePage : public Page {
 public:
  HousePage(Progress& record, const Town::Building& what, TownDeals ways)
      : progress(record), house(what), deals(std::move(ways)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;

 private:
  struct Row;
  Engine::Picture& Office(Engine::Node& root);
  void Note(Engine::Node& card, std::string text) const;
  void Settle(Engine::Node& card, std::string label, bool can, std::function<void()> go);
  void Pick(const std::string& id);
  void Take(const std::string& id);  // by a press: it leads on to what is paid
  bool ForSale(const std::string& service) const;

  void Services(Engine::Node& page);
  void AddService(Engine::Node& page, const UiKit::Spot& spot, const Town::Service& service);
  void Buy();

  void Bounties(Engine::Node& page);
  void AddPoster(Engine::Node& page, const UiKit::Spot& spot, const std::string& boss);
  void Hunt();

  Progress& progress;
  const Town::Building& house;
  TownDeals deals;
  std::string picked;  // a service or a boss
  Choice choice;
};

class GraveyardPage : public Page {
 public:
  explicit GraveyardPage(const Progress& record) : progress(record) {}
  void Build(Engine::Node& root) override;

 private:
  void Tally(Engine::Node& card) const;
  const Progress& progress;
  static inline int leaf = 0;  // the last one that was read
};

// The sheriff's account book: the one place where the player pays for houses.
class TownLedgerPage : public Page {
 public:
  TownLedgerPage(Progress& record, TownDeals ways) : progress(record), deals(std::move(ways)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;

 private:
  void Look(const std::string& house);
  void AddHouse(Engine::Node& book, const std::string& id, float x, float ground);
  void Lines(Engine::Node& book) const;
  void Offer(Engine::Node& book);
  void Pay();

  Progress& progress;
  TownDeals deals;
  Choice choice;
  static inline std::string picked;  // the house on the right-hand page
};

}  // namespace Dravo::View
