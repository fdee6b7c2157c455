/*
 * Gives a town page its card, and hands the same closing call to the card and to the ground around
 * it.
 */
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

}  // namespace Dravo::View
