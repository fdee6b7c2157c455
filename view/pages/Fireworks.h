#pragma once
#include <memory>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

// Rockets that rise at two places of a page and burst into sparks: pixel art, with pixels as large as those of the
// landscape behind it.
class Fireworks {
 public:
  // The rockets rise at firstX or secondX: from -1 at the left edge of the page to 1 at the right edge.
  Fireworks(Engine::Node& page, float firstX, float secondX);

 private:
  struct Spark {
    Vec2 pos, speed;  // in pixels of the art; pos counts from the middle of the page
    float lifetime;   // seconds
    int color;        // a row of Colors
    float trailTime;  // seconds of its way that a spark's trail shows
    bool rocket = false, flash = false;
    float age = 0;
  };
  void Update(float dt);
  void Launch();
  void Burst(const Spark& rocket);
  void AddRing(const Spark& rocket, int count, float speed, int color);
  void Draw(const Spark& spark);
  void DrawFlash(const Spark& spark);
  void DrawSquare(Vec2 at, int size, Engine::Rgba color);

  const float launchX[2];
  Engine::Texture texture;
  const Engine::Sprite sprite;
  std::vector<Engine::Rgba> pixels;
  std::vector<Spark> sparks;
  float nextRocketIn = 0.3f;  // seconds
};

}  // namespace Dravo::View
