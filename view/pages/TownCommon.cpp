#include "view/pages/TownCommon.h"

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

}  // namespace Dravo::View
