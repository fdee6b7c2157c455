#pragma once
#include <vector>

#include "sim/world/WorldState.h"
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
  // The world's clock stands. Whoever is stopped like this still has his speed, and nobody may
  // see or hear him run on the spot.
  bool frozen = false;

  Figures figures;
  Lights lights;
  Effects fx{lights};
  Ground ground;
  Fog fog;

  std::vector<Engine::Rect> plates;  // with names, and with prices of wares: other names keep clear of them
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
  // Whether the camera shows p, or would if its view were larger by this much: above it for what hangs down into it,
  // below it for what stands up into it.
  bool InView(Vec2 p, float side, float above, float below) const;
  static bool Often(float perSecond, float dt) { return Chance(perSecond * dt); }  // true so often on average
  Engine::Rect RiderBox() const;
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
