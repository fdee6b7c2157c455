#include "view/shell/GameRoot.h"

namespace Dravo::View {

void GameRoot::OpenTownPage(const std::string&) {}

}  // namespace Dravo::View
