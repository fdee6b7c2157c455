#include "engine/App.h"
#include "engine/Texture.h"
#include "sim/world/Room.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Lights.h"
#include "view/land/Orders.h"
#include "view/land/Outside.h"

// Indoors one looks out over the cut walls into the evening: a porch, light from the windows, and what there is in that
// part of the street. All of it is painted on the land.
namespace Dravo::View {

static constexpr Color Dark{0.24f, 0.19f, 0.25f};

// Its four parts come one in a frame; until then, and beyond them, the picture is cleared with the same dark.
void Outside::OpenLand(const Room* house) {
  constexpr const char* parts[] = {"_front", "_back", "_left", "_right"};
  const int room = house ? house->id : -1;
  if (room != landOf) lands.clear(), landOf = room;
  if (!house || lands.size() == std::size(parts)) return;
  Land& land = lands.emplace_back();
  const Sprite* sprite = Art::TryGet("yard_" + std::string(house->interior) + parts[lands.size() - 1]);
  if (!sprite) return;
  land.texture = std::make_unique<Engine::Texture>(int(sprite->w), int(sprite->h));
  land.texture->Upload(Engine::ReadPixels(*sprite));
  const Engine::Rect box = sprite->Bounds();
  const Vec2 foot{house->center.x, float(house->rect.y - 3)};  // of its porch
  land.area = {foot.x + box.x, foot.y + box.y, box.w, box.h};
}

bool Outside::DrawYard(Engine::Scene& scene) {
  const bool indoors = Lights::Indoors(*w);
  Engine::TheStage().camera.clear = indoors ? Dark : Color{0, 0, 0};
  OpenLand(indoors ? w->CurRoom() : nullptr);
  if (!indoors) return false;
  for (const Land& land : lands) {
    scene.Draw(Engine::GroundItem{{&land.area, 1}, LandOrder, land.texture.get(), land.area, {}, true});
  }
  return true;
}

}  // namespace Dravo::View
