#include "sim/base/Text.h"

#include <unordered_set>

namespace Dravo::Sim {

Id Intern(std::string_view text) {
  static std::unordered_set<std::string> kept;
  return text.empty() ? Id{} : Id{*kept.emplace(text).first};
}

}  // namespace Dravo::Sim
