#include "view/pages/TownPages.h"
#include "sim/progress/Growth.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLife.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/World.h"
#include "view/base/Kept.h"
#include "view/pages/Route.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

// The sheriff has the last word on a bounty, wherever he stands.
static Vec2 SheriffOf(const World& world) {
  for (const Npc* n : world.npcs) {
    if (n->kind == Interact::Town && n->talk == "sheriff") return n->pos;
  }
  return world.player.pos;
}

void GameRoot::OpenTownPage(const std::string& id) {
  const TownDeals deals{
      .keep = [this] { Keep(progress); },
      .hunted =
          [this](const std::string& boss) {
            const std::string words = std::string(Town::Get("sheriff").owner) + "|";
            OpenTalk(words + std::string(Town::OnBounty(boss)), SheriffOf(*world));
          },
      .workBegins = [this] { Town::WorkStarted(*world); },
  };
  if (id == "graveyard") {
    pages->Open<GraveyardPage>(progress);
  } else if (id == "map") {
    pages->Open<TownMapPage>(progress);
  } else if (id == "ledger") {
    pages->Open<TownLedgerPage>(progress, deals);
  } else if (const Town::Building* house = Town::Find(id)) {
    pages->Open<HousePage>(progress, *house, deals);
  }
}

}  // namespace Dravo::View
