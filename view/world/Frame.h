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
#include "view/world/Warnings.h"

namespace Dravo::View {

// The frame that is being drawn, and what all who draw in it share.
struct Frame {
  Frame(Feel& felt, Hud& display) : feel(felt), hud(display) {}

  Feel& feel;
  Hud& hud;
  const WorldState* w = nullptr;
  Engine::Scene* scene = nullptr;
  Engine::Rect seen;   // of the world
  double time = 0;     // what moves by itself goes by it, also in a pause
  float enemyDt = 0;   // seconds in the enemies' lives: they may be slowed, and wait behind the map
  bool still = false;  // nobody moves; see Painter::Stands

  Figures figures;
  Lights lights;
  Effects fx{lights};
  Ground ground;
  Fog fog;
  Warnings warnings;

  std::vector<Engine::Rect> plates;  // of wares in this frame: names keep clear of them
};

// The base of all who draw a part of the world: gives them what the frame holds, under the same names.
class Painter {
 protected:
  explicit Painter(Frame& f);

  template <class Kind = Figure>
  Kind* Find(int id) const {
    return figures.Find<Kind>(id);
  }
  template <class Kind = Figure>
  Kind* Shown(int id) const {
    return figures.Shown<Kind>(id);
  }
  bool Near(Vec2 p, float side, float above, float below) const;
  static bool Often(float perSecond, float dt) { return Chance(perSecond * dt); }
  // During a talk, behind the full map and while a boss introduces himself, who waits keeps his speed: nobody may see
  // or hear him move then. The steps of townsfolk go by the world's clock.
  bool Stands() const { return still; }
  void Light(Figure& a, Vec2 at, float size, Color c, int order) const;
  void Glow(Figure& a, Vec2 fire, float strength) const;  // on the ground around it
  void Edge(const SpriteItem& body, Color c) const;
  void DrawRim(SpriteItem body, int order, Vec2 side, Color light) const;  // by a pixel to one side
  Color Stone() const;                                                     // of the walls

  const WorldState* const& w;
  Engine::Scene* const& scene;
  const Engine::Rect& seen;
  const double& time;
  const float& enemyDt;
  const bool& still;
  Feel& feel;
  Hud& hud;
  Figures& figures;
  Lights& lights;
  Effects& fx;
  Ground& ground;
  Fog& fog;
  Warnings& warnings;
  std::vector<Engine::Rect>& plates;
};

}  // namespace Dravo::View
