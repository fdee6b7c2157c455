#include "forge/items/PixelArt.h"

#include <array>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/Files.h"

namespace Forge {

namespace {

using Legend = std::array<Ink, 128>;

Legend ReadLegend(const std::string& line, const std::string& place) {
  Legend legend;
  std::istringstream words(line);
  int ramp = -1;
  for (std::string word; words >> word;) {
    const bool letter = word.size() == 2 && word[1] >= '1' && word[1] <= '5';
    if (!letter) {
      ramp = Ramp(word[0] == '@' ? place + "." + word.substr(1) : "i." + word);
    } else {
      legend.at(size_t(word[0])) = {ramp, word[1] - '1'};
    }
  }
  return legend;
}

}  // namespace

std::string ArtFile(const std::string& resources, const std::string& name) {
  const std::optional<std::string> text = Engine::ReadFile(resources + "/art/" + name + ".art");
  if (!text) throw std::runtime_error("no art of " + name);
  return *text;
}

Paintings ReadArt(std::string_view text, const std::string& place) {
  Paintings all;
  std::istringstream lines{std::string(text)};
  std::string line;
  while (std::getline(lines, line)) {
    if (line.empty() || line[0] == '#') continue;
    std::istringstream head(line);
    head.imbue(std::locale::classic());
    std::string name;
    float x = 0, y = 0;
    if (!(head >> name >> x >> y) || !std::getline(lines, line)) throw std::runtime_error("no picture: " + line);
    const Legend legend = ReadLegend(line, place);
    std::vector<std::string> rows;
    size_t width = 0;
    while (std::getline(lines, line) && !line.empty()) {
      rows.push_back(line);
      width = std::max(width, line.size());
    }
    Canvas canvas(int(width), int(rows.size()));
    canvas.Sprite(0, 0, rows, [&](char c) {
      if (c != '.' && !legend.at(size_t(c)).Opaque()) throw std::runtime_error(name + ": no colour " + c);
      return legend.at(size_t(c));
    });
    all.emplace(name, Painting{canvas, x, y});
  }
  return all;
}

}  // namespace Forge
