#pragma once
#include <string>
#include <vector>

#include "sim/content/Kinds.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

class Fog;

// Some floors are dark, with pools of light wherever something burns, shines or shoots. The lights are drawn into a
// picture of their own, and the finished world is multiplied by it.
class Lights {
 public:
  // Whether the current frame is drawn with lights.
  bool Enabled() const { return enabled; }

  void AddFlash(Vec2 at, float radius, Color c, float life);

  struct Lantern {
    Vec2 at;
    float seed;  // so that each flickers in its own way
  };
  // Starts a new floor, which has these lanterns on its walls.
  void Bind(std::vector<Lantern> onWalls) {
    lanterns = std::move(onWalls);
    flashes.clear();
    dappleRoom = -1;
  }

  // Draws every light of the world as it is now. Call this before anything that asks Enabled().
  void Update(const WorldState& w, const Fog& fog, double time, float dt);

  static Color AmbientFor(Biome biome);
  static bool Indoors(const WorldState& w);  // whether the player is in one of the town's houses
  // The name of the picture that shows a house. Empty for props that are no house.
  static std::string HousePicture(const WorldState& w, const Prop& prop);
  struct FacadeLight {  // a lit window, or a lamp
    Vec2 at, size;      // `at` counts from the foot of the house
    bool lamp;
  };
  static const std::vector<FacadeLight>& FacadeLightsOf(const std::string& housePicture);

 private:
  struct Moment {  // what the lights of a frame are made from
    const WorldState& w;
    const Fog& fog;
    Engine::Rect view;
    double time;
    Biome biome;
    bool mine;
    float strength;  // of most lights

    bool Near(Vec2 p, float margin) const;  // whether p is in view, or at most `margin` away
    float Flicker(double speed, double seed) const;
  };
  void Add(Vec2 p, float radius, Color c);
  bool SetAmbient(const WorldState& w, float dt);
  void AddPlayer(const Moment& m);
  void AddLanterns(const Moment& m);
  void AddProps(const Moment& m);
  void AddFire(const Moment& m, const Ent& fire);
  void AddEnemies(const Moment& m);
  void AddFiresAndShots(const Moment& m);
  void AddFlashes(const Moment& m, float dt);
  void AddDapples(const Moment& m);
  void AddTown(const Moment& m);
  void AddFacade(const Prop& house, const std::string& picture, double time);

  struct FlashLight {
    Vec2 pos;
    float radius, t, life;  // t: seconds since the flash; it has gone out after `life`
    Color c;
  };
  std::vector<FlashLight> flashes;
  std::vector<Lantern> lanterns;
  bool enabled = false;
  Color dusk{0, 0, 0, 0};  // the town's light now; clear before the first visit
  int dappleRoom = -1;     // the last room that the player stood in
};

}  // namespace Dravo::View
