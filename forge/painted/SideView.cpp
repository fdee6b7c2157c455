#include "forge/painted/SideView.h"

namespace Forge {

Model Scaled(Model model, float times) {
  for (Solid& s : model.solids) {
    s.Apply([&](Vec3 p) { return p * times; });
    s.r1 *= times;
    s.r2 *= times;
    s.patternSize *= times;
    if (s.kind == Solid::Ellipsoid || s.kind == Solid::Box) s.shape = s.shape * times;
    if (s.kind == Solid::Disc) {
      s.b.x /= times;  // curl and dip, which are curvatures
      s.b.y /= times;
    }
    if (s.kind == Solid::Cone) {  // the gap and the cut
      s.shape.y *= times;
      s.shape.z = s.shape.z > -5 ? s.shape.z * times : s.shape.z;
    }
  }
  return model;
}

Transform SideView(float radians, float share) {
  constexpr float tilt = 0.46f;
  Transform transform = Transform::Yaw(radians);
  const auto back = [&](Vec3 axis) { return RotateX(axis, -tilt * share); };
  transform.x = back(transform.x);
  transform.y = back(transform.y);
  transform.z = back(transform.z);
  return transform;
}

}  // namespace Forge
