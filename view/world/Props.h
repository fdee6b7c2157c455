#pragma once
#include <string>
#include <string_view>

#include "sim/world/Prop.h"
#include "view/world/Blazes.h"

namespace Dravo::View {

// What stands about: rocks, furniture, houses, carts and boats.
class Props : Painter {
 public:
  Props(Frame& f, Blazes& burning) : Painter(f), blazes(burning) {}

  void Sync(float dt);
  void Break(const PropBreakEvent& e, float force = 1);  // into pieces that fly about

  // === Vehicles.cpp: carts and boats, and who sits in them
  static bool Across(const Prop& p) { return std::abs(p.axis.x) >= std::abs(p.axis.y); }
  static float SeatLift(const Prop& p) { return Across(p) ? 0.06f : -0.26f; }
  float Rumble(const Prop& p) const;  // of a fast cart

 private:
  struct Thing : Figure {
    float rustle = 0;     // until it hangs still again
    float burning = 0;    // seconds
    bool rammed = false;  // by a boss
    float gone = 0;       // 1: not shown while a boss has his card
    float faint = 0;      // 1: a lamp before somebody's face
    bool low = false;     // fell in where a boss stood behind it
    float lowT = 0;       // since then
    Vec2 lastPos;         // of a cart
    float travelled = 0;
  };
  void Sync(const Prop& p, float dt);
  const Sprite* PictureOf(const Prop& p) const;
  bool TiedOnRight(const Prop& rail) const;
  void Brush(Thing& a, const Prop& p, float dt);
  void Rammed(Thing& a, const Prop& p);
  bool CrossesFace(const Thing& post) const;
  void FallsIn(Thing& a, const Prop& p, float dt);

  // === TownProps.cpp: houses, lots, the way out
  bool SyncInTown(Thing& a, const Prop& p);
  void PaneGlow(Thing& a, const std::string& key, int id);
  void PaintedSign(Thing& a, std::string_view house);
  void TrailSign(Thing& a);

  static float VehicleFoot(const Prop& p) { return Across(p) ? -0.32f : -0.64f; }
  void SyncCart(const Prop& c, Thing& a, float dt);
  void SyncBoat(const Prop& b, Thing& a, float dt);
  void VehicleLayers(Thing& a, const Prop& p, const std::string& key, float glimmer);

  Blazes& blazes;
};

}  // namespace Dravo::View
