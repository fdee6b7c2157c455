/*
 * Opens the town page that a TownMenuEvent asks for. The ledger and the houses also get
 * TownActions, through which they save progress, start work in the town and let the sheriff speak;
 * the graveyard and the map get progress alone.
 */
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"
#include "sim/town/Sites.h"
#include "sim/town/Talk.h"
#include "view/base/ProgressStore.h"
#include "view/pages/GraveyardPage.h"
#include "view/pages/HousePage.h"
#include "view/pages/TownLedgerPage.h"
#include "view/pages/TownMapPage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

namespace {

// Where the sheriff stands, who comments on a bounty that was taken.
Vec2 SheriffOf(const WorldState& world) {
  for (const Npc* n : world.npcs) {
    if (n->kind == Interact::Town && n->of == Town::House::Sheriff) return n->pos;
  }
  // With no sheriff in the world the words appear at the player instead.
  return world.player.pos;
}

}  // namespace

void GameRoot::OpenTownPage(TownMenuEvent::Page page, const std::string& house) {
  const TownActions actions{
      .save = [this] { SaveProgress(progress); },
      .onBountyTaken =
          [this](const std::string& boss) {
            // The owner and a bar go before the words, in one string for OpenTalk. The sheriff is
            // looked up when the bounty is taken, not when the page opens.
            const std::string words = std::string(Town::Get(Town::House::Sheriff).owner) + "|";
            OpenTalk(words + std::string(Town::OnBounty(boss)), SheriffOf(ConstWorld()));
          },
      .onWorkStarted = [this] { Town::WorkStarted(*world); },
  };
  switch (page) {
    case TownMenuEvent::Graveyard:
      pages->Open<GraveyardPage>(progress);
      break;
    case TownMenuEvent::Map:
      pages->Open<TownMapPage>(progress);
      break;
    case TownMenuEvent::Ledger:
      pages->Open<TownLedgerPage>(progress, actions);
      break;
    case TownMenuEvent::House:
      pages->Open<HousePage>(progress, Town::Get(house), actions);
      break;
  }
}

}  // namespace Dravo::View
