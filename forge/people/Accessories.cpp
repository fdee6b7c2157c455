#include <algorithm>

#include "forge/people/PersonModel.h"

namespace Forge {

Accessory hatInHands(int c, int b) {
  return [=](Model& m, const Joints& j) {
    const Vec3 at =
        j.walking ? j.leftHand + Vec3{0, -0.03f, -0.03f} : (j.leftHand + j.rightHand) * 0.5f + Vec3{0, -0.04f, -0.04f};
    m.Ellipsoid(at, {0.15f, 0.03f, 0.1f}, c);
    m.Ellipsoid(at + Vec3{0, -0.05f, 0}, {0.085f, 0.06f, 0.06f}, c);
    m.Ellipsoid(at + Vec3{0, -0.035f, 0}, {0.095f, 0.02f, 0.07f}, b);
  };
}

Accessory basket(std::string_view goods) {
  int c = Ramp("straw"), g = Ramp(goods);
  return [=](Model& m, const Joints& j) {
    const Vec3 at{j.shoulderX + 0.07f, -0.13f, j.hip + 0.04f};
    m.Box(at, {0.085f, 0.07f, 0.035f}, 0.03f, c);
    m.Ring(at + Vec3{0, 0, 0.07f}, 0.1f, 0.016f, c, 1);
    m.Ellipsoid(at + Vec3{-0.03f, -0.01f, 0.06f}, {0.06f, 0.06f, 0.045f}, g);
    m.Ellipsoid(at + Vec3{0.05f, 0, 0.05f}, {0.05f, 0.05f, 0.04f}, Ramp("linen"));
  };
}

Accessory sack(std::string_view r) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    const Vec3 at{j.shoulderX * 0.95f, 0.06f, j.shoulder + 0.12f};
    m.Ellipsoid(at, {0.13f, 0.2f, 0.11f}, c);
    m.Ellipsoid(at + Vec3{0.02f, -0.2f, 0.02f}, {0.05f, 0.05f, 0.05f}, c);
  };
}

Accessory parcel(std::string_view r, std::string_view string) {
  int c = Ramp(r), b = Ramp(string);
  return [=](Model& m, const Joints& j) {
    const Vec3 at = j.leftHand + Vec3{0.02f, -0.02f, 0.07f};
    m.Box(at, {0.1f, 0.05f, 0.07f}, 0.012f, c);
    m.Box(at + Vec3{0, -0.05f, 0}, {0.012f, 0.016f, 0.08f}, 0.004f, b);
    m.Box(at + Vec3{0, -0.05f, 0}, {0.108f, 0.016f, 0.01f}, 0.004f, b);
  };
}

Accessory shaft(std::string_view head, float broad) {
  int c = Ramp("hide"), h = Ramp(head);
  return [=](Model& m, const Joints& j) {
    const Vec3 low{j.shoulderX + 0.17f, -0.1f, 0.03f}, top = low + Vec3{0.02f, 0, j.shoulder + 0.38f};
    m.Capsule(low, top, 0.022f, 0.022f, c);
    m.Cone(top + Vec3{0, 0, -0.02f}, top + Vec3{0, 0, 0.17f}, 0.035f, broad, h, 0.5f);
  };
}

Accessory tools(std::string_view r) {
  int c = Ramp(r), steel = Ramp("steel"), rule = Ramp("mustard");
  return [=](Model& m, const Joints& j) {
    const float w = j.waistX / 0.125f * 0.165f;
    m.Capsule({-w - 0.01f, -0.08f, j.hip + 0.04f}, {-w - 0.04f, -0.09f, j.hip - 0.16f}, 0.02f, 0.02f, c);
    m.Capsule({-w - 0.07f, -0.08f, j.hip + 0.06f}, {-w + 0.05f, -0.1f, j.hip + 0.06f}, 0.032f, 0.03f, steel);
    m.Capsule({w * 0.7f, -0.12f, j.hip - 0.02f}, {w * 0.75f, -0.13f, j.hip + 0.12f}, 0.02f, 0.02f, rule);
  };
}

Accessory star(std::string_view r, float x, float proud) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    const Vec3 at{x, -0.165f - proud, j.shoulder - 0.07f};
    for (int i = 0; i < 5; i++) {
      const float a = i * 1.2566f;
      m.Capsule(at, at + Vec3{sinf(a) * 0.062f, 0, cosf(a) * 0.062f}, 0.03f, 0.012f, c);
    }
  };
}

Accessory bandolier(std::string_view r, int side, std::string_view sh) {
  int c = Ramp(r), b = Ramp(sh);
  return [=](Model& m, const Joints& j) {
    Vec3 p{-side * j.shoulderX * 0.8f, -0.10f, j.shoulder + 0.0f}, q{side * 0.14f, -0.135f, j.hip + 0.06f};
    m.Capsule(p, q, 0.03f, 0.03f, c);
    for (int i = 1; i < 5; i++) m.Ellipsoid(p + (q - p) * (i / 5.f) + Vec3{0, -0.03f, 0}, {0.014f, 0.012f, 0.022f}, b);
    Vec3 p2{-side * j.shoulderX * 0.8f, 0.1f, j.shoulder}, q2{side * 0.14f, 0.12f, j.hip + 0.06f};
    m.Capsule(p2, q2, 0.03f, 0.03f, c);
  };
}

Accessory strap(std::string_view r, int side) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Capsule({-side * j.shoulderX * 0.75f, -0.10f, j.shoulder + 0.01f}, {side * 0.15f, -0.14f, j.hip + 0.05f}, 0.024f,
              0.024f, c);
    m.Capsule({-side * j.shoulderX * 0.75f, 0.1f, j.shoulder + 0.01f}, {side * 0.15f, 0.12f, j.hip + 0.05f}, 0.024f,
              0.024f, c);
  };
}

Accessory braces(std::string_view r) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (int q = -1; q <= 1; q += 2) {
      m.Capsule({q * 0.095f, -0.115f, j.shoulder + 0.035f}, {q * 0.085f, -0.145f, j.hip + 0.04f}, 0.02f, 0.02f, c);
      m.Capsule({q * 0.09f, 0.1f, j.shoulder + 0.035f}, {q * 0.06f, 0.135f, j.hip + 0.04f}, 0.02f, 0.02f, c);
    }
  };
}

Accessory stud(std::string_view r, float x) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) { m.Ellipsoid({x, -0.155f, j.shoulder - 0.07f}, {0.036f, 0.015f, 0.036f}, c); };
}

Accessory buttons(std::string_view r, float gap, int n, float proud) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    const float tall = j.shoulder - j.hip;
    for (int i = 0; i < n; i++) {
      const float down = 0.04f + float(i) * (tall - 0.06f) / float(n), off = 2 * down / tall - 1.15f;
      const float y = -0.158f - proud * std::max(0.f, 1 - off * off);
      for (const float q : {-1.f, 1.f}) m.Ellipsoid({q * gap, y, j.shoulder - down}, {0.017f, 0.012f, 0.017f}, c);
    }
  };
}

Accessory apron(std::string_view r, float low, float w, float hi) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Cone({0, -0.06f, low}, {0, -0.035f, j.hip + 0.06f}, w + 0.035f, w + 0.02f, c, 0.75f, 0, -9);
    m.Box({0, -0.135f, (j.hip + j.shoulder + hi) * 0.5f}, {w * 0.75f, 0.014f, (j.shoulder - j.hip) * 0.42f}, 0.012f, c);
  };
}

Accessory chaps(std::string_view r, float w) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (const int i : {0, 1}) {
      const Vec3 hip{i ? 0.085f : -0.085f, 0, j.hip - 0.03f}, cuff = j.foot[i] + (j.knee[i] - j.foot[i]) * 0.6f;
      m.Capsule(hip, j.knee[i], 0.09f, 0.09f + w * 0.08f, c);
      m.Capsule(j.knee[i], cuff, 0.09f + w * 0.08f, 0.09f + w * 0.18f, c);
    }
  };
}

Accessory pack(std::string_view r, float w, float top, float d) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Box({0, 0.16f + d * 0.5f, (j.hip + j.shoulder) * 0.5f + top}, {w, d * 0.6f, (j.shoulder - j.hip) * 0.5f}, 0.04f,
          c);
  };
}

Accessory keg(std::string_view r, float sc, float up) {
  int c = Ramp(r), s = Ramp("steel");
  return [=](Model& m, const Joints& j) {
    float z = j.shoulder - 0.2f + up, R0 = 0.155f * sc, y = 0.27f;
    m.Cone({0, y, z - 0.16f * sc}, {0, y, z}, R0 * 0.86f, R0, c, 1);
    m.Cone({0, y, z}, {0, y, z + 0.18f * sc}, R0, R0 * 0.86f, c, 1);
    for (float k : {-0.11f, 0.12f})
      m.Cone({0, y, z + k * sc}, {0, y, z + (k + 0.03f) * sc}, R0 * 0.98f, R0 * 0.98f, s, 1);
    m.Capsule({0, y, z + 0.18f * sc}, {0.03f, y, z + 0.29f * sc}, 0.018f, 0.014f, Ramp("linen"));
  };
}

Accessory bedroll(std::string_view r, std::string_view stripe, float z, float w, float t) {
  int c = Ramp(r), s = Ramp(stripe.empty() ? r : stripe);
  return [=](Model& m, const Joints& j) {
    m.Capsule({-w, 0.17f, j.shoulder + z}, {w, 0.17f, j.shoulder + z}, t, t, c)
        .SetPattern(stripe.empty() ? Pattern::None : Pattern::Stripes, s, 0.09f);
  };
}

Accessory blanket(std::string_view r) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    Vec3 p{-j.shoulderX * 0.8f, -0.11f, j.shoulder + 0.02f}, q{0.17f, -0.14f, j.hip + 0.02f};
    m.Capsule(p, q, 0.058f, 0.058f, c);
    m.Capsule({-j.shoulderX * 0.8f, 0.1f, j.shoulder + 0.02f}, {0.17f, 0.13f, j.hip + 0.02f}, 0.058f, 0.058f, c);
    m.Capsule({-j.shoulderX * 0.8f, -0.1f, j.shoulder + 0.03f}, {-j.shoulderX * 0.8f, 0.1f, j.shoulder + 0.03f}, 0.058f,
              0.058f, c);
  };
}

Accessory coil(std::string_view r, int side) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (int k = 0; k < 2; k++) {
      float o = k * 0.035f;
      m.Capsule({-side * j.shoulderX * 0.9f, -0.1f, j.shoulder + 0.02f - o}, {side * 0.19f, -0.15f, j.hip - 0.02f - o},
                0.028f, 0.028f, c);
      m.Capsule({-side * j.shoulderX * 0.9f, 0.1f, j.shoulder + 0.02f - o}, {side * 0.19f, 0.14f, j.hip - 0.02f - o},
                0.028f, 0.028f, c);
    }
    m.Capsule({side * 0.2f, -0.14f, j.hip - 0.04f}, {side * 0.22f, 0.13f, j.hip - 0.04f}, 0.035f, 0.035f, c);
  };
}

Accessory bag(std::string_view r, int side, float s, float z) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Box({side * (j.waistX + 0.12f), 0.02f, j.hip - 0.04f + z}, {0.035f * s, 0.075f * s, 0.06f * s}, 0.025f, c);
  };
}

Accessory fur(std::string_view r, float w, float t) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Ellipsoid({0, 0.015f, j.shoulder + 0.03f}, {(j.shoulderX + 0.085f) * w, 0.17f * t, 0.08f * t}, c);
  };
}

Accessory cape(std::string_view r, float low, float rad, float cut) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Cone({0, 0.04f, low}, {0, 0.02f, j.shoulder + 0.05f}, rad, j.shoulderX * 0.95f, c, 0.8f, 0, cut);
  };
}

Accessory shoulderCape(std::string_view r, float rad, float low) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Cone({0, 0, j.shoulder - low}, {0, 0, j.shoulder + 0.07f}, rad * (j.shoulderX / 0.2f), 0.11f, c, 0.78f);
  };
}

Accessory epaulettes(std::string_view r, float s) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (int q = -1; q <= 1; q += 2)
      m.Ellipsoid({q * (j.shoulderX + 0.01f), 0, j.shoulder + 0.045f}, {0.068f * s, 0.07f * s, 0.028f * s}, c);
  };
}

Accessory feather(std::string_view r, float x, float tilt, float l, float up) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    Vec3 p = j.head + Vec3{x, 0.04f, up};
    m.Capsule(p, p + Vec3{tilt, 0.06f, l}, 0.022f, 0.03f, c);
    m.Ellipsoid(p + Vec3{tilt * 0.7f, 0.045f, l * 0.72f}, {0.028f, 0.02f, 0.08f}, c);
  };
}

Accessory sash(std::string_view r, int side, float l) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.Cone({0, 0, j.hip - 0.01f}, {0, 0, j.hip + 0.07f}, j.waistX / 0.125f * 0.165f + 0.016f,
           j.waistX / 0.125f * 0.16f + 0.016f, c, 0.82f);
    m.Capsule({side * 0.15f, -0.08f, j.hip + 0.01f}, {side * 0.19f, -0.09f, j.hip - l}, 0.035f, 0.03f, c);
    m.Capsule({side * 0.13f, -0.11f, j.hip + 0.01f}, {side * 0.14f, -0.13f, j.hip - l * 0.8f}, 0.03f, 0.028f, c);
  };
}

Accessory gunbelt(std::string_view r, bool two) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    float w = j.waistX / 0.125f * 0.165f + 0.015f;
    m.Cone({0.015f, 0, j.hip - 0.045f}, {0, 0, j.hip + 0.0f}, w, w, c, 0.84f);
    m.Capsule({w + 0.012f, -0.01f, j.hip - 0.03f}, {w + 0.02f, -0.03f, j.hip - 0.15f}, 0.035f, 0.026f, c);
    if (two) m.Capsule({-w - 0.012f, -0.01f, j.hip - 0.03f}, {-w - 0.02f, -0.03f, j.hip - 0.15f}, 0.035f, 0.026f, c);
  };
}

Accessory goggles(std::string_view r, float z) {
  int c = Ramp(r), k = Ramp("ink");
  return [=](Model& m, const Joints& j) {
    m.Cone(j.head + Vec3{0, 0, z - 0.02f}, j.head + Vec3{0, 0, z + 0.02f}, 0.19f, 0.188f, k, 1);
    for (int q = -1; q <= 1; q += 2) m.Ellipsoid(j.head + Vec3{q * 0.065f, -0.175f, z}, {0.045f, 0.025f, 0.04f}, c);
  };
}

Accessory patch(std::string_view r, Vec3 at, Vec3 e) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) { m.Ellipsoid(Vec3{at.x, at.y, j.shoulder + at.z}, e, c); };
}

Accessory woven(std::string_view cloth, Pattern pattern, std::string_view second, float size) {
  const int c = Ramp(cloth), b = Ramp(second);
  return [=](Model& m, const Joints& j) {
    for (Solid& s : m.solids) {
      if (s.mat == c && s.kind == Solid::Cone) s.SetPattern(pattern, b, size);
    }
  };
}

Accessory poncho(std::string_view r, std::string_view r2, std::string_view r3, float low, float rad) {
  int c = Ramp(r), c2 = Ramp(r2), c3 = Ramp(r3);
  return [=](Model& m, const Joints& j) {
    m.Ellipsoid({0, 0, j.shoulder - 0.005f}, {j.shoulderX + 0.085f, 0.155f, 0.095f}, c);
    const float hem = low + j.lateBob, top = j.shoulder + 0.075f, H = top - hem, wide = j.falling ? 0.75f * rad : rad;
    auto ring = [&](float z0, float z1, int mat) {
      const auto hangs = [&](float z) { return (top - z) / H; };
      const auto at = [&](float z) { return j.hem * (hangs(z) * hangs(z)) + Vec3{0, 0, z}; };
      const auto rr = [&](float z) { return 0.115f + (wide - 0.115f) * hangs(z); };
      m.Cone(at(z0), at(z1), rr(z0), rr(z1), mat, 0.74f);
    };
    // On a person who falls it hangs close to the legs, because an open one looks like a bowl.
    if (j.falling) m.Ellipsoid({0, 0, hem}, {0.95f * wide, 0.7f * wide, 0.06f}, c).pattern = Pattern::Shaded;
    ring(hem, hem + 0.035f, c3);
    ring(hem + 0.035f, hem + H * 0.22f, c);
    ring(hem + H * 0.22f, hem + H * 0.32f, c2);
    ring(hem + H * 0.32f, hem + H * 0.50f, c);
    ring(hem + H * 0.50f, hem + H * 0.58f, c2);
    ring(hem + H * 0.58f, top, c);
  };
}

}  // namespace Forge
