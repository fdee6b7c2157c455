#pragma once
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "view/base/Common.h"

namespace Dravo::View {

class Fog;
class Ground;

// Where something is about to strike: scorched into the ground, it glows from its middle outwards, and all of it with
// the blow. Every harm reaches equally far to all sides, so each place is a true circle. Those that touch each other
// show one outline; walls hide what lies behind them, and it runs on there unseen.
class Warnings {
 public:
  enum class Kind : uint8_t {
    Foe,
    Own  // the rider threw it himself
  };
  struct Zone {
    Vec2 at;
    float reach;
    float progress = 0;  // from 0 to 1, with the blow
    Kind kind = Kind::Foe;
  };
  void Show(const Zone& zone) { zones.push_back(zone); }  // in this frame
  // A shock wave runs out from there along the ground, over a true circle.
  void StartWave(Vec2 from, float reach, float speed);
  void Clear();  // no blow follows: the boss is beaten, or begins a new phase
  // The time is that of the enemies, whose blows they announce: it may be slowed.
  void Draw(Engine::Scene& scene, const Engine::Rect& view, const Ground& ground, const Fog& fog, float dt);

 private:
  friend struct Peek;  // of the tests

  std::vector<Zone> zones;

  struct Wave {
    Vec2 at;
    float r, reach, speed;
    std::vector<Engine::Rect> edge, rim, wake;  // rows of its pixels
  };
  void PaintWaveTextures();
  void Draw(Engine::Scene& scene, const Engine::Rect& view, Wave& wave) const;
  std::vector<Wave> waves;
  std::unique_ptr<Engine::Texture> solid, broken, grain;  // what they are filled with

  // A zone on the grid of the world's pixels, with its picture. That is painted anew when it has filled up further, or
  // when another one has that it touches.
  struct Disc {
    int x, y, r;  // its middle
    Kind kind;
    int stage = 0;
    bool shown = true;
    uint32_t paintedFrom = 0;   // a hash of all that its picture depends on
    std::vector<float> toWall;  // from each of its pixels to the next that a wall hides; 0 for those
    std::unique_ptr<Engine::Texture> texture;
    Sprite sprite;

    bool SamePlace(const Disc& o) const;
    bool Touches(const Disc& o) const;
  };
  void UpdateDiscs(const Engine::Rect& view, const Ground& ground, const Fog& fog);
  void ShowDisc(const Zone& zone, const Ground& ground);
  struct Cover;
  static Cover CoverAt(const Disc& disc, const std::vector<const Disc*>& touching, int x, int y);
  void Paint(Disc& disc, const std::vector<const Disc*>& touching);
  std::vector<Disc> discs;
  std::vector<Engine::Rgba> pixels;
  std::vector<uint8_t> isRim;  // by pixel
};

}  // namespace Dravo::View
