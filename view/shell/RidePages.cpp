#include "view/shell/GameRoot.h"

// Until these pages are there the last rider takes the first trail.
namespace Dravo::View {

void GameRoot::OpenHeroSelect() {
  NewRun({});
}

void GameRoot::OpenRoute() {
  PickRoute(0);
}

}  // namespace Dravo::View
