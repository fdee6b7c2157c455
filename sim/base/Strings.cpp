#include "sim/base/Strings.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <unordered_set>

namespace Dravo::Sim {

Id Intern(std::string_view text) {
  static std::unordered_set<std::string> kept;
  return text.empty() ? Id{} : Id{*kept.emplace(text).first};
}

std::string Upper(std::string_view text) {
  std::string upper(text);
  for (char& c : upper) {
    if (c >= 'a' && c <= 'z') c = char(c - 'a' + 'A');
  }
  return upper;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blank = " \t\r\n\v\f";
  const size_t first = text.find_first_not_of(blank);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(blank) - first + 1);
}

int CountLetters(std::string_view text) {
  return int(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

std::string WithoutEpithet(std::string name) {
  name.resize(std::min(name.find(','), name.size()));
  return name;
}

std::string Fixed(double value, int decimals) {
  const double unit = std::pow(10.0, decimals);
  char text[64];
  const auto end =
      std::to_chars(text, text + sizeof text, std::round(value * unit) / unit, std::chars_format::fixed, decimals);
  return {text, end.ptr};
}

std::string Fill(std::string text, const std::vector<std::string>& values) {
  for (size_t i = 0; i < values.size(); ++i) {
    const std::string mark = "{" + std::to_string(i) + "}";
    const size_t at = text.find(mark);
    if (at != std::string::npos) text.replace(at, mark.size(), values[i]);
  }
  return text;
}

}  // namespace Dravo::Sim
