#include "forge/people/Figure.h"

#include <algorithm>

namespace Forge {

Wear hatInHands(int c, int b) {
  return [=](Model& m, const Joints& j) {
    const V3 at =
        j.walking ? j.leftHand + V3{0, -0.03f, -0.03f} : (j.leftHand + j.rightHand) * 0.5f + V3{0, -0.04f, -0.04f};
    m.ell(at, {0.15f, 0.03f, 0.1f}, c);
    m.ell(at + V3{0, -0.05f, 0}, {0.085f, 0.06f, 0.06f}, c);
    m.ell(at + V3{0, -0.035f, 0}, {0.095f, 0.02f, 0.07f}, b);
  };
}

Wear basket(std::string_view goods) {
  int c = Ramp("straw"), g = Ramp(goods);
  return [=](Model& m, const Joints& j) {
    const V3 at{j.shoulderX + 0.07f, -0.13f, j.hip + 0.04f};
    m.box(at, {0.085f, 0.07f, 0.035f}, 0.03f, c);
    m.ring(at + V3{0, 0, 0.07f}, 0.1f, 0.016f, c, 1);
    m.ell(at + V3{-0.03f, -0.01f, 0.06f}, {0.06f, 0.06f, 0.045f}, g);
    m.ell(at + V3{0.05f, 0, 0.05f}, {0.05f, 0.05f, 0.04f}, Ramp("linen"));
  };
}

Wear sack(std::string_view r) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    const V3 at{j.shoulderX * 0.95f, 0.06f, j.shoulder + 0.12f};
    m.ell(at, {0.13f, 0.2f, 0.11f}, c);
    m.ell(at + V3{0.02f, -0.2f, 0.02f}, {0.05f, 0.05f, 0.05f}, c);
  };
}

Wear parcel(std::string_view r, std::string_view string) {
  int c = Ramp(r), b = Ramp(string);
  return [=](Model& m, const Joints& j) {
    const V3 at = j.leftHand + V3{0.02f, -0.02f, 0.07f};
    m.box(at, {0.1f, 0.05f, 0.07f}, 0.012f, c);
    m.box(at + V3{0, -0.05f, 0}, {0.012f, 0.016f, 0.08f}, 0.004f, b);
    m.box(at + V3{0, -0.05f, 0}, {0.108f, 0.016f, 0.01f}, 0.004f, b);
  };
}

Wear shaft(std::string_view head, float broad) {
  int c = Ramp("hide"), h = Ramp(head);
  return [=](Model& m, const Joints& j) {
    const V3 low{j.shoulderX + 0.17f, -0.1f, 0.03f}, top = low + V3{0.02f, 0, j.shoulder + 0.38f};
    m.cap(low, top, 0.022f, 0.022f, c);
    m.cone(top + V3{0, 0, -0.02f}, top + V3{0, 0, 0.17f}, 0.035f, broad, h, 0.5f);
  };
}

Wear tools(std::string_view r) {
  int c = Ramp(r), steel = Ramp("steel"), rule = Ramp("mustard");
  return [=](Model& m, const Joints& j) {
    const float w = j.waistX / 0.125f * 0.165f;
    m.cap({-w - 0.01f, -0.08f, j.hip + 0.04f}, {-w - 0.04f, -0.09f, j.hip - 0.16f}, 0.02f, 0.02f, c);
    m.cap({-w - 0.07f, -0.08f, j.hip + 0.06f}, {-w + 0.05f, -0.1f, j.hip + 0.06f}, 0.032f, 0.03f, steel);
    m.cap({w * 0.7f, -0.12f, j.hip - 0.02f}, {w * 0.75f, -0.13f, j.hip + 0.12f}, 0.02f, 0.02f, rule);
  };
}

Wear badge(std::string_view r, float x, float proud) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    const V3 at{x, -0.165f - proud, j.shoulder - 0.07f};
    for (int i = 0; i < 5; i++) {
      const float a = i * 1.2566f;
      m.cap(at, at + V3{sinf(a) * 0.062f, 0, cosf(a) * 0.062f}, 0.03f, 0.012f, c);
    }
  };
}

Wear bandolier(std::string_view r, int side, std::string_view sh) {
  int c = Ramp(r), b = Ramp(sh);
  return [=](Model& m, const Joints& j) {
    V3 p{-side * j.shoulderX * 0.8f, -0.10f, j.shoulder + 0.0f}, q{side * 0.14f, -0.135f, j.hip + 0.06f};
    m.cap(p, q, 0.03f, 0.03f, c);
    for (int i = 1; i < 5; i++) m.ell(p + (q - p) * (i / 5.f) + V3{0, -0.03f, 0}, {0.014f, 0.012f, 0.022f}, b);
    V3 p2{-side * j.shoulderX * 0.8f, 0.1f, j.shoulder}, q2{side * 0.14f, 0.12f, j.hip + 0.06f};
    m.cap(p2, q2, 0.03f, 0.03f, c);
  };
}

Wear strap(std::string_view r, int side) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.cap({-side * j.shoulderX * 0.75f, -0.10f, j.shoulder + 0.01f}, {side * 0.15f, -0.14f, j.hip + 0.05f}, 0.024f,
          0.024f, c);
    m.cap({-side * j.shoulderX * 0.75f, 0.1f, j.shoulder + 0.01f}, {side * 0.15f, 0.12f, j.hip + 0.05f}, 0.024f, 0.024f,
          c);
  };
}

Wear braces(std::string_view r) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (int q = -1; q <= 1; q += 2) {
      m.cap({q * 0.095f, -0.115f, j.shoulder + 0.035f}, {q * 0.085f, -0.145f, j.hip + 0.04f}, 0.02f, 0.02f, c);
      m.cap({q * 0.09f, 0.1f, j.shoulder + 0.035f}, {q * 0.06f, 0.135f, j.hip + 0.04f}, 0.02f, 0.02f, c);
    }
  };
}

Wear star(std::string_view r, float x) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) { m.ell({x, -0.155f, j.shoulder - 0.07f}, {0.036f, 0.015f, 0.036f}, c); };
}

Wear buttons(std::string_view r, float gap, int n, float proud) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    const float tall = j.shoulder - j.hip;
    for (int i = 0; i < n; i++) {
      const float down = 0.04f + float(i) * (tall - 0.06f) / float(n), off = 2 * down / tall - 1.15f;
      const float y = -0.158f - proud * std::max(0.f, 1 - off * off);
      for (const float q : {-1.f, 1.f}) m.ell({q * gap, y, j.shoulder - down}, {0.017f, 0.012f, 0.017f}, c);
    }
  };
}

Wear apron(std::string_view r, float low, float w, float hi) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.cone({0, -0.06f, low}, {0, -0.035f, j.hip + 0.06f}, w + 0.035f, w + 0.02f, c, 0.75f, 0, -9);
    m.box({0, -0.135f, (j.hip + j.shoulder + hi) * 0.5f}, {w * 0.75f, 0.014f, (j.shoulder - j.hip) * 0.42f}, 0.012f, c);
  };
}

Wear chaps(std::string_view r, float w) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (const int i : {0, 1}) {
      const V3 hip{i ? 0.085f : -0.085f, 0, j.hip - 0.03f}, cuff = j.foot[i] + (j.knee[i] - j.foot[i]) * 0.6f;
      m.cap(hip, j.knee[i], 0.09f, 0.09f + w * 0.08f, c);
      m.cap(j.knee[i], cuff, 0.09f + w * 0.08f, 0.09f + w * 0.18f, c);
    }
  };
}

Wear pack(std::string_view r, float w, float top, float d) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.box({0, 0.16f + d * 0.5f, (j.hip + j.shoulder) * 0.5f + top}, {w, d * 0.6f, (j.shoulder - j.hip) * 0.5f}, 0.04f,
          c);
  };
}

Wear keg(std::string_view r, float sc, float up) {
  int c = Ramp(r), s = Ramp("steel");
  return [=](Model& m, const Joints& j) {
    float z = j.shoulder - 0.2f + up, R0 = 0.155f * sc, y = 0.27f;
    m.cone({0, y, z - 0.16f * sc}, {0, y, z}, R0 * 0.86f, R0, c, 1);
    m.cone({0, y, z}, {0, y, z + 0.18f * sc}, R0, R0 * 0.86f, c, 1);
    for (float k : {-0.11f, 0.12f})
      m.cone({0, y, z + k * sc}, {0, y, z + (k + 0.03f) * sc}, R0 * 0.98f, R0 * 0.98f, s, 1);
    m.cap({0, y, z + 0.18f * sc}, {0.03f, y, z + 0.29f * sc}, 0.018f, 0.014f, Ramp("linen"));
  };
}

Wear bedroll(std::string_view r, std::string_view stripe, float z, float w, float t) {
  int c = Ramp(r), s = Ramp(stripe.empty() ? r : stripe);
  return [=](Model& m, const Joints& j) {
    m.cap({-w, 0.17f, j.shoulder + z}, {w, 0.17f, j.shoulder + z}, t, t, c)
        .Marked(stripe.empty() ? Pattern::None : Pattern::Stripes, s, 0.09f);
  };
}

Wear blanket(std::string_view r) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    V3 p{-j.shoulderX * 0.8f, -0.11f, j.shoulder + 0.02f}, q{0.17f, -0.14f, j.hip + 0.02f};
    m.cap(p, q, 0.058f, 0.058f, c);
    m.cap({-j.shoulderX * 0.8f, 0.1f, j.shoulder + 0.02f}, {0.17f, 0.13f, j.hip + 0.02f}, 0.058f, 0.058f, c);
    m.cap({-j.shoulderX * 0.8f, -0.1f, j.shoulder + 0.03f}, {-j.shoulderX * 0.8f, 0.1f, j.shoulder + 0.03f}, 0.058f,
          0.058f, c);
  };
}

Wear coil(std::string_view r, int side) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (int k = 0; k < 2; k++) {
      float o = k * 0.035f;
      m.cap({-side * j.shoulderX * 0.9f, -0.1f, j.shoulder + 0.02f - o}, {side * 0.19f, -0.15f, j.hip - 0.02f - o},
            0.028f, 0.028f, c);
      m.cap({-side * j.shoulderX * 0.9f, 0.1f, j.shoulder + 0.02f - o}, {side * 0.19f, 0.14f, j.hip - 0.02f - o},
            0.028f, 0.028f, c);
    }
    m.cap({side * 0.2f, -0.14f, j.hip - 0.04f}, {side * 0.22f, 0.13f, j.hip - 0.04f}, 0.035f, 0.035f, c);
  };
}

Wear bag(std::string_view r, int side, float s, float z) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.box({side * (j.waistX + 0.12f), 0.02f, j.hip - 0.04f + z}, {0.035f * s, 0.075f * s, 0.06f * s}, 0.025f, c);
  };
}

Wear fur(std::string_view r, float w, float t) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.ell({0, 0.015f, j.shoulder + 0.03f}, {(j.shoulderX + 0.085f) * w, 0.17f * t, 0.08f * t}, c);
  };
}

Wear cape(std::string_view r, float low, float rad, float cut) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.cone({0, 0.04f, low}, {0, 0.02f, j.shoulder + 0.05f}, rad, j.shoulderX * 0.95f, c, 0.8f, 0, cut);
  };
}

Wear shoulderCape(std::string_view r, float rad, float low) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.cone({0, 0, j.shoulder - low}, {0, 0, j.shoulder + 0.07f}, rad * (j.shoulderX / 0.2f), 0.11f, c, 0.78f);
  };
}

Wear epaulettes(std::string_view r, float s) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    for (int q = -1; q <= 1; q += 2)
      m.ell({q * (j.shoulderX + 0.01f), 0, j.shoulder + 0.045f}, {0.068f * s, 0.07f * s, 0.028f * s}, c);
  };
}

Wear feather(std::string_view r, float x, float tilt, float l, float up) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    V3 p = j.head + V3{x, 0.04f, up};
    m.cap(p, p + V3{tilt, 0.06f, l}, 0.022f, 0.03f, c);
    m.ell(p + V3{tilt * 0.7f, 0.045f, l * 0.72f}, {0.028f, 0.02f, 0.08f}, c);
  };
}

Wear sash(std::string_view r, int side, float l) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    m.cone({0, 0, j.hip - 0.01f}, {0, 0, j.hip + 0.07f}, j.waistX / 0.125f * 0.165f + 0.016f,
           j.waistX / 0.125f * 0.16f + 0.016f, c, 0.82f);
    m.cap({side * 0.15f, -0.08f, j.hip + 0.01f}, {side * 0.19f, -0.09f, j.hip - l}, 0.035f, 0.03f, c);
    m.cap({side * 0.13f, -0.11f, j.hip + 0.01f}, {side * 0.14f, -0.13f, j.hip - l * 0.8f}, 0.03f, 0.028f, c);
  };
}

Wear gunbelt(std::string_view r, bool two) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) {
    float w = j.waistX / 0.125f * 0.165f + 0.015f;
    m.cone({0.015f, 0, j.hip - 0.045f}, {0, 0, j.hip + 0.0f}, w, w, c, 0.84f);
    m.cap({w + 0.012f, -0.01f, j.hip - 0.03f}, {w + 0.02f, -0.03f, j.hip - 0.15f}, 0.035f, 0.026f, c);
    if (two) m.cap({-w - 0.012f, -0.01f, j.hip - 0.03f}, {-w - 0.02f, -0.03f, j.hip - 0.15f}, 0.035f, 0.026f, c);
  };
}

Wear goggles(std::string_view r, float z) {
  int c = Ramp(r), k = Ramp("ink");
  return [=](Model& m, const Joints& j) {
    m.cone(j.head + V3{0, 0, z - 0.02f}, j.head + V3{0, 0, z + 0.02f}, 0.19f, 0.188f, k, 1);
    for (int q = -1; q <= 1; q += 2) m.ell(j.head + V3{q * 0.065f, -0.175f, z}, {0.045f, 0.025f, 0.04f}, c);
  };
}

Wear patch(std::string_view r, V3 at, V3 e) {
  int c = Ramp(r);
  return [=](Model& m, const Joints& j) { m.ell(V3{at.x, at.y, j.shoulder + at.z}, e, c); };
}

Wear woven(std::string_view cloth, Pattern pattern, std::string_view second, float size) {
  const int c = Ramp(cloth), b = Ramp(second);
  return [=](Model& m, const Joints& j) {
    for (Solid& s : m.p) {
      if (s.mat == c && s.kind == Solid::Cone) s.Marked(pattern, b, size);
    }
  };
}

Wear poncho(std::string_view r, std::string_view r2, std::string_view r3, float low, float rad) {
  int c = Ramp(r), c2 = Ramp(r2), c3 = Ramp(r3);
  return [=](Model& m, const Joints& j) {
    m.ell({0, 0, j.shoulder - 0.005f}, {j.shoulderX + 0.085f, 0.155f, 0.095f}, c);
    const float hem = low + j.late, top = j.shoulder + 0.075f, H = top - hem, wide = j.falls ? 0.75f * rad : rad;
    auto ring = [&](float z0, float z1, int mat) {
      const auto hangs = [&](float z) { return (top - z) / H; };
      const auto at = [&](float z) { return j.hem * (hangs(z) * hangs(z)) + V3{0, 0, z}; };
      const auto rr = [&](float z) { return 0.115f + (wide - 0.115f) * hangs(z); };
      m.cone(at(z0), at(z1), rr(z0), rr(z1), mat, 0.74f);
    };
    // Off his feet it closes around his legs: open it would be a bowl.
    if (j.falls) m.ell({0, 0, hem}, {0.95f * wide, 0.7f * wide, 0.06f}, c).pat = Pattern::Shaded;
    ring(hem, hem + 0.035f, c3);
    ring(hem + 0.035f, hem + H * 0.22f, c);
    ring(hem + H * 0.22f, hem + H * 0.32f, c2);
    ring(hem + H * 0.32f, hem + H * 0.50f, c);
    ring(hem + H * 0.50f, hem + H * 0.58f, c2);
    ring(hem + H * 0.58f, top, c);
  };
}

}  // namespace Forge
