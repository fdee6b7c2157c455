#pragma once
#include <vector>

#include "engine/Scene.h"
#include "sim/world/Names.h"
#include "view/base/Art.h"
#include "view/land/Ground.h"
#include "view/world/Effects.h"

namespace Dravo::View {

// What the rules of the game know nothing of: grass that rustles, lanterns and signs on walls, small animals that mind
// their own business until somebody shoots.
class Scenery {
 public:
  Scenery(Effects& effects, const Lights& lightMap) : fx(effects), lights(lightMap) {}

  void Bind(const WorldState& world, const Ground& ground);
  // Grass rustles round a rider who runs.
  void Draw(Engine::Scene& scene, const Engine::Rect& seen, double time, float dt, bool runs);
  void Scare(Vec2 at);
  void BurnGrass(Vec2 at);

  // The lanterns on the walls, for the light map.
  struct Lamp {
    SpriteItem body, glow;
    const Art::Frames* frames = nullptr;
    float seed = 0, speed = 0;
  };
  const std::vector<Lamp>& Lamps() const { return lamps; }

 private:
  friend struct Peek;  // of the tests

  struct Tuft {
    SpriteItem item;
    const Art::Frames* frames;
    float phase, rustle = 0;
  };
  enum class Kind { Lizard, Chicken, Rat, Butterfly, Crow };
  enum State { Resting, Wandering, Fleeing, Gone };
  struct Critter {
    SpriteItem item;
    const Art::Frames* frames;
    Kind kind;
    int room;
    Vec2 pos, vel, home;
    float stateT, seed, lift;
    State state = Resting;
  };

  void GrowTufts(const Ground& ground);
  void HangOnWalls(const Ground& ground);
  void FurnishShops();
  void FrameArena();
  void SetLoose();
  bool HutWall(int x, int y) const;

  void Live(Critter& c, double time, float dt);
  void Flutter(Critter& c, bool startled, Vec2 away, double time, float dt);
  void Crow(Critter& c, bool startled, Vec2 away, double time, float dt);
  void Run(Critter& c, bool startled, Vec2 away, double time, float dt);

  Effects& fx;
  const Lights& lights;
  const WorldState* w = nullptr;
  std::vector<Tuft> tufts;
  std::vector<Lamp> lamps;
  std::vector<Critter> critters;
  std::vector<SpriteItem> still;
  std::vector<Engine::TextItem> names;
  Vec2 scarePos;
  float scareT = 0;
};

}  // namespace Dravo::View
