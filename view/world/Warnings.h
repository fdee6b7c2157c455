#pragma once
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "view/base/Common.h"

namespace Dravo::View {

class Fog;
class Ground;

// Where something is about to strike: the place fills up from its middle, and is full with the blow. Places that touch
// each other show one outline, and at a wall it closes along the wall's foot.
class Warnings {
 public:
  struct Zone {
    Vec2 at, size;
    float passed = 0;  // the share of its time
    bool own = false;  // the rider threw it himself
  };
  void Show(const Zone& zone) { zones.push_back(zone); }  // in this frame
  void Warn(Vec2 at, Vec2 size, float seconds, bool boss);
  // A wave runs out from there along the ground, over a true circle.
  void Spread(Vec2 from, float reach, float speed);
  void CallOff();  // no blow follows from a boss
  void Draw(Engine::Scene& scene, const Engine::Rect& seen, const Ground& ground, const Fog& fog, float dt);

 private:
  struct Timed {
    Vec2 at, size;
    float seconds, t;
    bool boss;
  };
  std::vector<Timed> timed;
  std::vector<Zone> zones;

  struct Wave {
    Vec2 at;
    float r, reach, speed;
    std::vector<Engine::Rect> edge, rim, wake;  // rows of its pixels
  };
  void Draw(Engine::Scene& scene, const Engine::Rect& seen, Wave& wave) const;
  std::vector<Wave> waves;
  std::unique_ptr<Engine::Texture> plain;  // what they are filled with

  // An ellipse on the grid of the world's pixels, and its picture. That is painted anew when it has filled up further,
  // or when another one has that it touches.
  struct Disc {
    int x, y, halfWide, halfDeep;  // its middle
    bool own;
    int stage = 0;
    bool shown = true;
    uint32_t look = 0;          // what its picture was painted from
    std::vector<uint8_t> room;  // pixels from the nearest wall, as far as that counts
    std::unique_ptr<Engine::Texture> texture;
    Sprite sprite;

    bool Same(const Disc& o) const;
    bool Touches(const Disc& o) const;
  };
  void Paint(Disc& disc, const std::vector<const Disc*>& touching);
  std::vector<Disc> discs;
  std::vector<Engine::Rgba> pixels;
};

}  // namespace Dravo::View
