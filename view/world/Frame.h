#pragma once
#include <vector>

#include "sim/state/WorldState.h"
#include "view/base/Feel.h"
#include "view/hud/Hud.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"
#include "view/land/Lights.h"
#include "view/world/Effects.h"
#include "view/world/Figure.h"

namespace Dravo::View {

// The frame that is being drawn, and what all who draw in it share.
struct Frame {
  Frame(Feel& itsFeel, Hud& itsHud) : feel(itsFeel), hud(itsHud) {}

  Feel& feel;
  Hud& hud;
  const WorldState* w = nullptr;
  Engine::Scene* scene = nullptr;
  Engine::Rect viewRect;  // what the camera shows of the world
  double time = 0;        // runs on in a pause: for flames, breath and whatever else moves by itself
  float enemyDt = 0;      // the frame's seconds for enemies: they may be slowed, and wait while the map is open
  // The world's clock stands. Enemies and people keep their speed meanwhile, so look here before you show or play
  // steps, or they would run on the spot.
  bool frozen = false;

  Figures figures;
  Lights lights;
  Effects fx{lights};
  Ground ground;
  Fog fog;

  std::vector<Engine::Rect> plates;  // where names and prices have been written: other names keep clear of them
};

// The base of all who draw a part of the world. It gives them the members of the frame under the same names.
class Painter {
 protected:
  explicit Painter(Frame& f);

  template <class Kind = Figure>
  Kind* Find(int id) const {
    return figures.Find<Kind>(id);
  }
  template <class Kind = Figure>
  Kind* FindVisible(int id) const {
    return figures.FindVisible<Kind>(id);
  }
  // Whether p lies in the camera's view, or so close to it that something large at p may reach into it. `above` is for
  // what hangs down into the view from above, `below` for what stands up into it from below.
  bool InView(Vec2 p, float side, float above, float below) const;
  static bool Often(float perSecond, float dt) { return Chance(perSecond * dt); }  // at random, so often on average
  Engine::Rect PlayerBox() const;
  void ShowHalo(Figure& a, Vec2 at, float size, Color c, int order) const;  // a soft halo around what shines

  const WorldState* const& w;
  Engine::Scene* const& scene;
  const Engine::Rect& viewRect;
  const double& time;
  const float& enemyDt;
  const bool& frozen;
  Feel& feel;
  Hud& hud;
  Figures& figures;
  Lights& lights;
  Effects& fx;
  Ground& ground;
  Fog& fog;
  std::vector<Engine::Rect>& plates;
};

}  // namespace Dravo::View
