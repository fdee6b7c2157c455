/*
 * Hangs the trail map over the town and tells it which stops the player knows, with the final one
 * selected at first.
 */
#include "view/pages/TownMapPage.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/progress/Marks.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

void TownMapPage::Build(Node& root) {
  OnClickOutside(root, 0.82f, [this] { pages->Back(); });
  const auto known = [this](const std::string& key) {
    // The final stop is known from the start; others need a "biome:" mark or a cleared biome.
    return key == Sim::Content::FinalKey || HasSeen(progress, "biome:" + key) ||
           progress.BiomeCleared(Sim::Content::BiomeByKey(key));
  };
  const Vec2 size = TrailMap::Size(), room = SafeArea();
  // The smaller ratio fits both sides: 1500 by 1000 in 1200 by 900 gives 0.8.
  const float scale = Engine::IsTouchDevice() ? std::min(room.x / size.x, room.y / size.y) : 1;
  map.emplace(root, progress, TrailMap::Trail{.here = std::string(TrailMap::Home), .known = known}, Vec2(), scale);
  map->selected = Sim::Content::FinalKey;
  map->Update();
  OnPressBack(Button(map->Root(), "X", {TopRight, {-44, -40}, {52, 52}}, 28), [this] { pages->Back(); });
  Snd::Play("Cue", 0.7f, 1, 0.06f);
}

}  // namespace Dravo::View
