#pragma once
#include <memory>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

// Rockets that rise at both sides of a page and burst into sparks, painted in cells as large as those of the land
// behind them.
class Fireworks {
 public:
  Fireworks(Engine::Node& page, Engine::Vec2 places);  // the two where they rise, from -1 to 1 across it

 private:
  struct Spark {
    Engine::Vec2 pos, speed;  // in cells, up from the middle
    float life;
    int color;
    float trails;  // for so many seconds
    bool rocket = false, flash = false;
    float age = 0;
  };
  void Update(float dt);
  void Launch();
  void Burst(const Spark& rocket);
  void Ring(const Spark& rocket, int count, float speed, int color);
  void Paint(const Spark& spark);
  void Shine(const Spark& spark);
  void Put(Engine::Vec2 at, int size, Engine::Rgba color);

  const Engine::Vec2 places;
  Engine::Texture sky;
  const Engine::Sprite picture;
  std::vector<Engine::Rgba> cells;
  std::vector<Spark> sparks;
  float next = 0.3f;  // seconds until the next rocket
};

}  // namespace Dravo::View
