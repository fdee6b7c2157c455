#include "engine/App.h"
#include "engine/Texture.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Lights.h"
#include "view/land/Orders.h"
#include "view/land/Outside.h"

// Indoors one looks out over the cut walls into the evening: a porch, light from the windows, and what there is in that
// part of the street. All of it is painted on the land.
namespace Dravo::View {

namespace {

constexpr Color Evening{0.24f, 0.19f, 0.25f};

}  // namespace

// A yard has four parts, and each frame loads one. Until then, and beyond them, the screen shows the evening's dark.
void Outside::LoadYard(const Room* house) {
  constexpr const char* parts[] = {"_front", "_back", "_left", "_right"};
  const int room = house ? house->id : -1;
  if (room != yardRoom) yard.clear(), yardRoom = room;
  if (!house || yard.size() == std::size(parts)) return;
  YardPart& part = yard.emplace_back();
  const Sprite* sprite = Art::TryGet("yard_" + std::string(house->interior) + parts[yard.size() - 1]);
  if (!sprite) return;
  part.texture = std::make_unique<Engine::Texture>(int(sprite->w), int(sprite->h));
  part.texture->Upload(Engine::ReadPixels(*sprite));
  const Engine::Rect box = sprite->Bounds();
  const Vec2 porch{house->center.x, float(house->rect.y - 3)};  // the foot of the porch
  part.area = {porch.x + box.x, porch.y + box.y, box.w, box.h};
}

bool Outside::DrawYard(Engine::Scene& scene) {
  const bool indoors = Lights::Indoors(*w);
  Engine::TheStage().camera.clear = indoors ? Evening : Color{0, 0, 0};
  LoadYard(indoors ? w->CurRoom() : nullptr);
  if (!indoors) return false;
  for (const YardPart& part : yard) {
    scene.Draw(Engine::GroundItem{
        .rects = {&part.area, 1}, .order = LandOrder, .texture = part.texture.get(), .area = part.area, .solid = true});
  }
  return true;
}

}  // namespace Dravo::View
