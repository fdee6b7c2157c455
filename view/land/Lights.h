#pragma once
#include <string>
#include <vector>

#include "sim/content/Kinds.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

class Fog;

// Some stops are dark, with pools of light wherever something burns, shines or shoots. The lights are drawn on their
// own; the finished world is multiplied by them.
class Lights {
 public:
  // Whether the current frame is drawn with lights.
  bool Dark() const { return dark; }

  // Whoever fights is a little brighter than dark ground, or dark coats sink into it. In the mine lamps would dye
  // everybody orange: there half of a lamp's hue is taken back where he stands.
  Color OnFigures(Vec2 at) const;

  void Flash(Vec2 at, float radius, Color c, float life);

  // On the walls of this floor.
  struct Lantern {
    Vec2 at;
    float seed;
  };
  void Hang(std::vector<Lantern> all) {
    lanterns = std::move(all);
    flashes.clear();
  }

  // Of the fires of this frame.
  struct Fire {
    const Hazard* hazard = nullptr;
    float crowd = 1;    // itself, and those around it by how near they are
    bool leads = true;  // the tall flame of those right beside it

    // Side by side they share their light, or a burning row would drown the ground under it.
    float Share() const { return 2 / (1 + crowd); }
  };
  Fire Of(const Hazard& fire) const;
  Vec2 FireBeside(Vec2 at) const;  // the way to what burns near somebody; longer than 1 where it lights him

  // Every light of the world as it is now. Goes before everything that asks Dark().
  void Update(const WorldState& w, const Fog& fog, double time, float dt);

  static Color AmbientFor(Biome biome);
  static bool Indoors(const WorldState& w);                            // in one of the town's houses
  static std::string HouseKey(const WorldState& w, const Prop& prop);  // its picture; nothing for what is no house
  struct Pane {
    Vec2 at, size;  // from the foot of the house
    bool lamp;
  };
  static const std::vector<Pane>& PanesOf(const std::string& house);  // by its picture
  static constexpr float LowWindow = 2.6f;                            // only what lies below lights the street

 private:
  void FindFires(const WorldState& w, const Engine::Rect& view);
  void At(Vec2 p, float radius, Color c, float wide = 1);
  void Shine(const Sprite* shape, Vec2 p, float radius, Color c, float wide);
  void Dapples(const WorldState& w, double time);
  void InTown(const WorldState& w, const Engine::Rect& view, double time);
  void Panes(const Prop& house, const std::string& front, double time);

  struct FlashLight {
    Vec2 pos;
    float radius, t, life;
    Color c;
  };
  struct Disc {
    Vec2 at, reach;
    Color c;
  };
  std::vector<FlashLight> flashes;
  std::vector<Disc> discs;  // of this frame, where they dye figures
  std::vector<Fire> fires;
  std::vector<Lantern> lanterns;
  bool dark = false, dyes = false;
  Color onFigures;
  Color dusk{0, 0, 0, 0};  // over the town; nothing before the first visit
  uint32_t dappleMap = 0;
  int dappleRoom = -1;  // the last room that the rider stood in
};

}  // namespace Dravo::View
