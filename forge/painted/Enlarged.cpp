#include "forge/painted/Enlarged.h"

namespace Forge {

Model Enlarged(Model model, float times) {
  for (Solid& s : model.p) {
    s.Move([&](V3 p) { return p * times; });
    s.r1 *= times;
    s.r2 *= times;
    s.per *= times;
    if (s.kind == Solid::Ellipsoid || s.kind == Solid::Box) s.e = s.e * times;
    if (s.kind == Solid::Disc) {
      s.b.x /= times;  // the bend of a brim
      s.b.y /= times;
    }
    if (s.kind == Solid::Cone) {  // the gap in front and the cut behind
      s.e.y *= times;
      s.e.z = s.e.z > -5 ? s.e.z * times : s.e.z;
    }
  }
  return model;
}

Stand Level(float radians, float share) {
  constexpr float tilt = 0.46f;
  Stand stand = Stand::Facing(radians);
  const auto back = [&](V3 axis) { return TurnX(axis, -tilt * share); };
  stand.x = back(stand.x);
  stand.y = back(stand.y);
  stand.z = back(stand.z);
  return stand;
}

}  // namespace Forge
