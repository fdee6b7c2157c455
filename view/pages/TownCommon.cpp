#include "view/pages/TownCommon.h"

#include <utility>

namespace Dravo::View {

using namespace UiKit;

Picture& TownCard(Page& page, Node& root, float width, float height) {
  const auto close = [&page] { page.pages->Back(); };
  OnClickOutside(root, 0, close);
  Picture& card = Card(root, width, height, close);
  card.takesHits = true;
  return card;
}

std::string DescriptionOf(const Town::Service& service) {
  const std::string text(service.desc);
  return service.building == Town::House::Bank ? WithCoin(text) : text;  // the bank gives gold for paper
}

void CardSelection::Add(Node& card, const std::string& id) {
  card.Attach<Pointer>().enter = [this, id] {
    if (Engine::PlayerMovedFocus()) focused = id;
  };
}

std::string CardSelection::TakeFocused() {
  return std::exchange(focused, {});
}

void CardSelection::FocusConfirmButton(Page& page) const {
  if (!Engine::FocusPoint() || !confirmButton) return;
  Engine::FocusNear(confirmButton->ScreenCentre());
  page.revision++;
}

}  // namespace Dravo::View
