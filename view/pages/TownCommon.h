#pragma once
#include <functional>
#include <string>

#include "sim/town/Town.h"
#include "view/pages/Pages.h"

// What the pages that open in town share.
namespace Dravo::View {

// These pages change the player's progress; whoever opens them stores it.
struct TownActions {
  std::function<void()> save;
  std::function<void(const std::string& boss)> onBountyTaken;  // its page has closed
  std::function<void()> onWorkStarted;                         // the carpenters were paid
};

// A card on the dimmed town. A click beside it closes the page.
Engine::Picture& TownCard(Page& page, Engine::Node& root, float width, float height);

std::string DescriptionOf(const Town::Service& service);  // what it gives

// Lets keys and gamepads select one of several cards just by moving the focus there, and then leads them on to the
// button that confirms it. The mouse may point at all cards while one stays selected. The card on which the focus
// begins is not selected yet.
class CardSelection {
 public:
  void Add(Engine::Node& card, const std::string& id);
  std::string TakeFocused();  // the card to which the focus has moved since the last call, or nothing
  void FocusConfirmButton(Page& page) const;

  Engine::Ref<Engine::Node> confirmButton;  // null: the selected one cannot be had

 private:
  std::string focused;
};

}  // namespace Dravo::View
