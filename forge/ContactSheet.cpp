#include "forge/ContactSheet.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <vector>

#include "engine/Pack.h"

namespace Forge {

namespace {

constexpr int Zoom = 3, Gap = 6, Width = 1560;
constexpr Engine::Rgba Ground{196, 152, 104, 255};

}  // namespace

void WriteContactSheets(const std::string& pack, const std::string& folder) {
  Engine::Pack file;
  if (!file.Open(pack).empty()) return;
  std::map<std::string, std::vector<const Engine::Pack::Picture*>> groups;
  for (const auto& picture : file.Pictures()) {
    if (picture.page >= 0) groups[std::string(file.Pages()[size_t(picture.page)].group)].push_back(&picture);
  }
  std::filesystem::create_directories(folder);
  for (auto& [group, pictures] : groups) {
    struct Placed {
      const Engine::Pack::Picture* picture;
      int x, y;
    };
    std::vector<Placed> places;
    int x = Gap, y = Gap, row = 0;
    for (const auto* p : pictures) {
      if (x + p->w * Zoom + Gap > Width && x > Gap) {
        x = Gap;
        y += row + Gap;
        row = 0;
      }
      places.push_back({p, x, y});
      x += p->w * Zoom + Gap;
      row = std::max(row, p->h * Zoom);
    }
    Engine::Image sheet(Width, y + row + Gap, Ground);
    for (const Placed& place : places) {
      const Engine::Image image = file.ReadPicture(*place.picture);
      for (int py = 0; py < place.picture->h * Zoom; py++) {
        for (int px = 0; px < place.picture->w * Zoom; px++) {
          const Engine::Rgba c = image.At(place.picture->left + px / Zoom, place.picture->top + py / Zoom);
          if (!c.a || !sheet.Inside(place.x + px, place.y + py)) continue;
          Engine::Rgba& out = sheet.At(place.x + px, place.y + py);
          const auto over = [&](uint8_t to, uint8_t from) { return uint8_t((to * c.a + from * (255 - c.a)) / 255); };
          out = {over(c.r, out.r), over(c.g, out.g), over(c.b, out.b), 255};
        }
      }
    }
    std::string name = group;
    std::replace(name.begin(), name.end(), '/', '-');
    Engine::SavePng(sheet, folder + "/" + name + ".png");
  }
}

}  // namespace Forge
