#pragma once
#include <string>
#include <string_view>

#include "sim/state/Prop.h"
#include "view/world/FireView.h"

namespace Dravo::View {

// What stands about: rocks, furniture, houses, carts and boats.
class PropView : Painter {
 public:
  PropView(Frame& f, FireView& burning) : Painter(f), fireView(burning) {}

  void Sync(float dt);

  // === PropViewVehicles.cpp: carts and boats, and who sits in them
  static bool Across(const Prop& p) { return std::abs(p.axis.x) >= std::abs(p.axis.y); }  // it is seen from the side
  static float SeatHeight(const Prop& p) { return Across(p) ? 0.06f : -0.26f; }
  static int VehicleFrontOrder(const Prop& p) { return Order(p.pos.y + (Across(p) ? -0.3f : -0.56f), 0); }
  float Rumble(const Prop& p) const;  // how far the rails lift a fast cart in this frame

 private:
  struct Thing : Figure {
    // Of a cart or boat: what lies behind the player, and an outline that tells that one can board it.
    SpriteItem &farSide = parts[0], &outline = parts[1];
    // windowGlow: of a house; arrow: of the sign at the trail.
    SpriteItem &windowGlow = parts[2], &arrow = parts[0];
    float rustleT = 0;    // seconds until a bush stands still again
    Vec2 lastPos;         // of a cart, in the last frame
    float travelled = 0;  // by a cart, in units of the world
  };
  void Sync(const Prop& p, float dt);
  bool StandsAlone(const Prop& piece) const;
  const Sprite* PictureOf(const Prop& p) const;
  void SyncScenery(const Prop& p, Thing& a, float dt);
  void Rustle(Thing& a, const Prop& p, float dt);

  // === PropViewTown.cpp: houses, lots, the way out
  bool SyncInTown(Thing& a, const Prop& p);
  void AddWindowGlow(Thing& a, const std::string& key, int id);
  void AddHouseName(Thing& a, std::string_view house);
  void SyncTrailSign(Thing& a);

  // === PropViewVehicles.cpp
  static float VehicleFoot(const Prop& p) { return Across(p) ? -0.32f : -0.64f; }
  void SyncCart(const Prop& c, Thing& a, float dt);
  void RollCart(const Prop& c, Thing& a, float dt);
  void SyncBoat(const Prop& b, Thing& a, float dt);
  void AddVehicleLayers(Thing& a, const Prop& p, const std::string& key, float farOpacity);

  FireView& fireView;
};

}  // namespace Dravo::View
