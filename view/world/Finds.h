#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

// Pickups, wares, prizes and chests.
class Finds : Painter {
 public:
  explicit Finds(Frame& f) : Painter(f) {}
  void Sync(float dt);

 private:
  // Its colours tell what it is worth: no lamp dyes them.
  struct LootFigure : Figure {
    LootFigure() {
      for (SpriteItem* own : {&body, &glow, &barFill, &labelPlate}) own->unlit = true;
      for (SpriteItem& part : parts) part.unlit = true;
    }
    SpriteItem& pricePlate = parts[1];
    SpriteItem &lightBeam = parts[0], &priceShadow = parts[0];  // what is legendary has the beam
    SpriteItem &pedestal = bar, &aura = barFill;
    float side = 0;         // where a ware's plates hang: 1 above it, -1 below, 0 while there are none
    float platesShown = 0;  // how opaque they are
  };
  struct ChestFigure : LootFigure {
    bool wasOpen = false;
    float openT = 0;  // until its lid has come to rest
  };
  void Sync(const Pickup& k, float dt);
  void Sync(const Chest& c, float dt);
  void Plate(SpriteItem& plate, Vec2 at, Vec2 size, Color c, int order);
  void ChooseOne(Figure& a, const Pickup& k);
  void HangOnFarSide(LootFigure& a, const Pickup& k, float dt);
  void NamePlate(LootFigure& a, const Pickup& k, Color c);
};

}  // namespace Dravo::View
