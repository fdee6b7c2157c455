#include "view/pages/TownPages.h"
#include "sim/progress/Growth.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLife.h"
#include "sim/world/Events.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/WorldState.h"
#include "view/base/ProgressStore.h"
#include "view/pages/RoutePage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

// The sheriff has the last word on a bounty, wherever he stands.
static Vec2 SheriffOf(const WorldState& world) {
  for (const Npc* n : world.npcs) {
    if (n->kind == Interact::Town && n->of == Town::House::Sheriff) return n->pos;
  }
  return world.player.pos;
}

void GameRoot::OpenTownPage(TownMenuEvent::Page page, const std::string& house) {
  const TownDeals deals{
      .keep = [this] { SaveProgress(progress); },
      .hunted =
          [this](const std::string& boss) {
            const std::string words = std::string(Town::Get(Town::House::Sheriff).owner) + "|";
            OpenTalk(words + std::string(Town::OnBounty(boss)), SheriffOf(ConstWorld()));
          },
      .workBegins = [this] { Town::WorkStarted(*world); },
  };
  switch (page) {
    case TownMenuEvent::Graveyard:
      pages->Open<GraveyardPage>(progress);
      break;
    case TownMenuEvent::Map:
      pages->Open<TownMapPage>(progress);
      break;
    case TownMenuEvent::Ledger:
      pages->Open<TownLedgerPage>(progress, deals);
      break;
    case TownMenuEvent::House:
      pages->Open<HousePage>(progress, Town::Get(house), deals);
      break;
  }
}

}  // namespace Dravo::View
