#pragma once
#include <vector>

#include "engine/Scene.h"
#include "sim/state/Names.h"
#include "view/base/Art.h"
#include "view/land/Ground.h"
#include "view/world/Effects.h"

namespace Dravo::View {

// What only the screen knows of: grass that rustles, lanterns and signs on walls, small animals that mind their own
// business until a shot scares them.
class Scenery {
 public:
  Scenery(Effects& effects, const Lights& lightMap) : fx(effects), lights(lightMap) {}

  void Bind(const WorldState& world, const Ground& ground);
  // Grass rustles round the player while he runs.
  void Draw(Engine::Scene& scene, const Engine::Rect& view, double time, float dt, bool playerRuns);
  void Scare(Vec2 at);  // the animals around a shot

  struct Fixture {  // a lantern or sign on a wall
    SpriteItem body, glow;
    const Art::Frames* frames = nullptr;
    float framesPerSecond = 0, seed = 0;  // seed: so that neighbours do not move in step
    bool swings = false;                  // to and fro; others flicker
  };
  const std::vector<Fixture>& Fixtures() const { return fixtures; }

 private:
  friend struct Peek;  // of the tests

  struct Tuft {
    SpriteItem item;
    const Art::Frames* frames;
    float phase, rustleT = 0;
  };
  enum class Kind { Lizard, Chicken, Rat, Butterfly, Crow };
  enum State { Resting, Wandering, Fleeing, Gone };
  struct Critter {
    SpriteItem item;
    const Art::Frames* frames;
    Kind kind;
    int room;
    Vec2 pos, vel, home;
    float stateT, seed, lift;  // stateT: seconds until its state ends; lift: height above the ground
    State state = Resting;
  };
  struct Scared {
    bool startled;
    Vec2 away;  // the direction in which it flees
  };

  void GrowTufts(const Ground& ground);
  void HangOnWalls(const Ground& ground);
  void AddLantern(Int2 wall);
  void AddCitySign(Int2 wall, int chance);
  void FurnishShops();
  void NameStores();
  void AddCritters();
  Kind CritterFor(int chance) const;
  bool IsHutWall(int x, int y) const;

  void DrawTufts(Engine::Scene& scene, const Engine::Rect& near, double time, float dt, bool playerRuns);
  void DrawFixtures(Engine::Scene& scene, const Engine::Rect& near, double time);
  void UpdateCritter(Critter& c, double time, float dt);
  void UpdateButterfly(Critter& c, const Scared& scared, double time, float dt);
  void UpdateCrow(Critter& c, const Scared& scared, double time, float dt);
  void UpdateRunner(Critter& c, const Scared& scared, double time, float dt);

  Effects& fx;
  const Lights& lights;
  const WorldState* w = nullptr;
  std::vector<Tuft> tufts;
  std::vector<Fixture> fixtures;
  std::vector<Critter> critters;
  std::vector<SpriteItem> storeParts;
  std::vector<Engine::TextItem> storeNames;
  Vec2 scarePos;     // where the last shot was,
  float scareT = 0;  // and for how many seconds it still frightens animals
};

}  // namespace Dravo::View
