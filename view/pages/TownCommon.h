#pragma once
#include <functional>
#include <string>

#include "sim/content/Town.h"
#include "view/pages/Pages.h"

// What the pages that open in town share.
namespace Dravo::View {

// These pages change the player's progress; the shell, which opens them, stores it.
struct TownActions {
  std::function<void()> save;
  std::function<void(const std::string& boss)> onBountyTaken;  // called after the page has closed
  std::function<void()> onWorkStarted;                         // the carpenters were paid
};

// A card on the dimmed town. A click beside it closes the page.
Engine::Picture& TownCard(Page& page, Engine::Node& root, float width, float height);

}  // namespace Dravo::View
