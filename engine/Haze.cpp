#include "engine/Haze.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/App.h"

namespace Engine {

// Pixels to a unit of the world. Clouds are soft anyway. A pixel of the haze is as wide as two of the art, so that the
// haze looks like a part of the ground.
constexpr int CloudPixels = 4, HazePixels = 16;
constexpr double CloudTime = 0.1;  // seconds that a picture of the clouds is kept: they drift by less than a pixel

HazePicture::~HazePicture() {
  if (!GpuRunning()) return;
  clouds.Free(), picture.Free();
}

void HazePicture::PaintClouds(float size) {
  clouds.Resize(int(area.w) * CloudPixels, int(area.h) * CloudPixels, {});
  DrawState state;
  state.blend = Blend::Replaces;
  state.program = Program::Clouds;
  state.params = 0;
  for (const Vec2 corner : {Vec2{0, 0}, Vec2{area.w, 0}, Vec2{area.w, area.h}, Vec2{0, area.h}}) {
    Vertex& v = batch.vertices.emplace_back();
    v.x = area.x + corner.x, v.y = area.y + corner.y;
  }
  batch.params.push_back({{{size, float(std::fmod(Now() * 0.02, 4096.0)), 0, 0}}});
  batch.Use(state);
  batch.Quad(0);
  batch.Draw(clouds.AsTarget(), {area.x, area.y}, Vec2{1, 1} * CloudPixels);
  EndPass();
}

bool HazePicture::Paint(const Haze& haze, const Rect& seen, const std::vector<Vertex>& quads) {
  const auto samePlace = [](const Vertex& a, const Vertex& b) { return a.x == b.x && a.y == b.y; };
  // On whole units of the world, so that nothing shimmers while the camera moves.
  const Rect whole{std::floor(seen.x), std::floor(seen.y), std::ceil(seen.w) + 1, std::ceil(seen.h) + 1};
  if (!(whole == area) || Now() >= cloudsUntil) {
    area = whole;
    cloudsUntil = Now() + CloudTime;
    PaintClouds(haze.wispSize);
  } else if (haze == painted && std::equal(quads.begin(), quads.end(), paintedOn.begin(), paintedOn.end(), samePlace)) {
    return false;
  }
  painted = haze, paintedOn = quads;
  picture.Resize(int(area.w) * HazePixels, int(area.h) * HazePixels, {.sharp = true});
  DrawState state;
  state.blend = Blend::Replaces;
  state.program = Program::Haze;
  state.params = 0;
  state.array = TextureAccess::Array(*haze.field);
  const Color h = haze.haze, f = haze.fog;
  batch.params.push_back({{{haze.area.x, haze.area.y, 1 / haze.area.w, 1 / haze.area.h},
                           {h.r, h.g, h.b, haze.fullAt},
                           {f.r, f.g, f.b, 1},
                           {haze.amount, haze.wisps, haze.edge, haze.start},
                           {area.x, area.y, 1 / area.w, 1 / area.h}}});
  batch.vertices = quads;
  batch.Use(state);
  for (uint32_t i = 0; i < uint32_t(quads.size()); i += 4) batch.Quad(i);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D_ARRAY, clouds.texture);
  batch.Draw(picture.AsTarget(), {area.x, area.y}, Vec2{1, 1} * HazePixels);
  EndPass();
  return true;
}

}  // namespace Engine
