#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

// Pickups, wares, prizes and chests.
class PickupView : Painter {
 public:
  explicit PickupView(Frame& f) : Painter(f) {}
  void Sync(float dt);

 private:
  struct PickupFigure : Figure {
    SpriteItem& lightBeam = parts[0];             // of legendary items
    SpriteItem& priceShadow = parts[1];           // under the plate with the price; all others have it
    SpriteItem &pedestal = bar, &aura = barFill;  // in place of a health bar
    float side = 0;         // where a ware's plates hang: 1 above it, -1 below, 0 while there are none
    float platesShown = 0;  // how opaque they are
  };
  struct ChestFigure : PickupFigure {
    bool wasOpen = false;
    float openT = 0;  // seconds until its lid has come to rest
  };
  void Sync(const Pickup& pickup, float dt);
  void Sync(const Chest& chest, float dt);
  float HoverHeight(const Pickup& pickup) const;
  float ShowPedestal(PickupFigure& figure, const Pickup& pickup);
  void ShowGlow(PickupFigure& figure, const Pickup& pickup, float height);
  void EmitSparks(PickupFigure& figure, const Pickup& pickup, float height, float dt);
  void ShowLightBeam(PickupFigure& figure, const Pickup& pickup);
  void ShowLabels(PickupFigure& figure, const Pickup& pickup, float dt);
  void ShowPlate(SpriteItem& plate, Vec2 at, Vec2 size, Color c, int order);
  void ShowChoice(Figure& figure, const Pickup& pickup);
  void PlaceOnFarSide(PickupFigure& figure, const Pickup& pickup, float dt);
  void ShowNameAndPrice(PickupFigure& figure, const Pickup& pickup, Color c);
};

}  // namespace Dravo::View
