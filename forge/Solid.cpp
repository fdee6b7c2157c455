#include "forge/Solid.h"

#include <algorithm>
#include <array>
#include <span>

#include "forge/Cache.h"
#include "forge/Palette.h"

namespace Forge {

namespace {

constexpr float PerUnit = 32;
constexpr int Samples = 3;    // each way in a pixel
constexpr int Cell = 4;       // pixels that share a list of the solids behind them
constexpr float Edge = 0.1f;  // a part so far in front of the next one gets a dark line
constexpr float Near = 0.004f;

const float Cos = std::cos(0.46f), Sin = std::sin(0.46f);  // of the camera's tilt

V3 Unit(V3 a) {
  const float l = Length(a);
  return l > 0 ? a * (1 / l) : a;
}

float Distance(const Solid& s, V3 p) {
  const auto over = [](float v) { return std::max(v, 0.f); };
  V3 d = p - s.a;
  switch (s.kind) {
    case Solid::Capsule: {
      const V3 along = s.b - s.a;
      const float h = std::clamp(Dot(d, along) / std::max(Dot(along, along), 1e-9f), 0.f, 1.f);
      return Length(d - along * h) - (s.r1 + (s.r2 - s.r1) * h);
    }
    case Solid::Ellipsoid: {
      if (s.yaw) d = TurnZ(d, -s.yaw);
      const V3 k{d.x / s.e.x, d.y / s.e.y, d.z / s.e.z}, k2{k.x / s.e.x, k.y / s.e.y, k.z / s.e.z};
      const float k0 = Length(k), k1 = Length(k2);
      return k1 > 0 ? k0 * (k0 - 1) / k1 : -std::min({s.e.x, s.e.y, s.e.z});
    }
    case Solid::Disc: {
      d.y /= s.b.z;
      d.z -= s.b.x * d.x * d.x * 4 + s.b.y * d.y * d.y * 4;
      const float dr = std::hypot(d.x, d.y) - s.r1, dz = std::abs(d.z) - s.r2;
      return (std::hypot(over(dr), over(dz)) + std::min(std::max(dr, dz), 0.f) - 0.012f) * 0.8f;
    }
    case Solid::Box: {
      if (s.yaw) d = TurnZ(d, -s.yaw);
      const float x = std::abs(d.x) - s.e.x, y = std::abs(d.y) - s.e.y, z = std::abs(d.z) - s.e.z;
      return Length({over(x), over(y), over(z)}) + std::min(std::max({x, y, z}), 0.f) - s.r1;
    }
    case Solid::Cone: {
      const float height = s.b.z - s.a.z, h = std::clamp(d.z / height, 0.f, 1.f);
      d.x -= (s.b.x - s.a.x) * h;
      d.y = (d.y - (s.b.y - s.a.y) * h) / s.e.x;
      const float r = s.r1 + (s.r2 - s.r1) * h, slope = height / std::hypot(height, s.r1 - s.r2);
      const float dr = (std::hypot(d.x, d.y) - r) * slope, dz = std::max(-d.z, d.z - height);
      float o = std::hypot(over(dr), over(dz)) + std::min(std::max(dr, dz), 0.f) - 0.01f;
      o *= std::min(1.f, s.e.x);
      if (s.e.y > 0) o = std::max(o, -std::max(std::abs(d.x) - s.e.y * (1.15f - h), d.y + 0.02f));
      if (s.e.z > -5) o = std::max(o, s.e.z - d.y);
      return o;
    }
    case Solid::Ring: {
      float a = d.x, b = d.y, c = d.z;
      if (s.e.x == 1) std::swap(b, c);
      if (s.e.x == 0) std::swap(a, c);
      return std::hypot(std::hypot(a, b) - s.r1, c) - s.r2;
    }
  }
  return 1e9f;
}

int Material(const Solid& s, V3 p) {
  const V3 d = p - s.a;
  const auto band = [&](float v) { return int(std::floor(v / s.per)); };
  const auto around = [&] { return std::atan2(d.x, -d.y) * 0.2f + 5; };
  int n = 0;
  switch (s.pat) {
    default:
      return s.mat;
    case Pattern::Hoops:
      n = band(p.z);
      break;
    case Pattern::Stripes:
      n = band(around());
      break;
    case Pattern::Checks:
      n = band(p.z) + band(around());
      break;
    case Pattern::ThinHoops:
      n = std::fmod(p.z + 5, s.per) < s.per * 0.34f;
      break;
    case Pattern::Patches: {
      const int x = int(std::floor((p.x + 2.03f) * 6.5f)), z = int(std::floor(p.z * 6.2f));
      n = (x * 7 + z * 5 + (p.y > 0.05f) * 3) % 5 < 2;
      break;
    }
  }
  return n & 1 ? s.mat2 : s.mat;
}

float Chance(float x, float y, float z) {
  uint32_t n = uint32_t(int(std::floor(x))) * 374761393u + uint32_t(int(std::floor(y))) * 668265263u +
               uint32_t(int(std::floor(z))) * 2246822519u;
  n = (n ^ (n >> 13)) * 1274126177u;
  return float((n ^ (n >> 16)) & 255) / 255;
}

// What boards, joints, leaves and grain add to the light.
float Tone(const Solid& s, V3 p) {
  constexpr float Seam = 0.034f, Dark = -0.55f, Far = 32;
  V3 d = p - s.a;
  if (s.yaw) d = TurnZ(d, -s.yaw);
  // Across the surface: east-west in front and on top, away from the viewer at the sides; round things by their angle.
  const bool side = s.kind == Solid::Box && std::abs(d.x) > s.e.x && std::abs(d.y) < s.e.y;
  const bool top = s.kind == Solid::Box && d.z > s.e.z;
  const float across = s.kind == Solid::Cone ? std::atan2(d.x, -d.y) * s.r1 : side ? d.y : d.x;
  const auto boards = [&](float v) {
    const float at = (v + Far) / s.per;
    return (at - std::floor(at)) * s.per < Seam ? Dark : 0.3f * Chance(at, 3, 1) - 0.15f;
  };
  switch (s.pat) {
    case Pattern::Planks:
      return boards(across);
    case Pattern::Courses:
      return boards(top ? d.y : d.z);
    case Pattern::Bricks: {
      const float row = std::floor((d.z + Far) / s.per), joint = boards(top ? d.y : d.z);
      const float at = (across + Far + row * s.per) / (s.per * 2);
      return joint < -0.3f || (at - std::floor(at)) * s.per * 2 < Seam ? Dark : 0.4f * Chance(at, row, 2) - 0.2f;
    }
    case Pattern::Grain:
      return 0.4f * Chance(p.x * 24, p.y * 24, p.z * 5) - 0.2f;
    case Pattern::Rough:
      return 0.34f * Chance(p.x * 9 + p.z * 3, p.y * 9, p.z * 8) - 0.17f;
    case Pattern::Leaves:
      return 0.75f * Chance(p.x * 12 + p.z * 5, p.y * 12, p.z * 13) - 0.4f;
    case Pattern::Stalks:
      return 0.7f * Chance(p.x * 22 + p.z * 9, p.y * 9, p.z * 8) - 0.35f;
    case Pattern::Shaded:
      return -0.38f;
    default:
      return 0;
  }
}

// A ball around a solid.
struct Ball {
  V3 at;
  float r;
};
Ball Around(const Solid& s) {
  switch (s.kind) {
    case Solid::Capsule:
      return {(s.a + s.b) * 0.5f, Length(s.b - s.a) / 2 + std::max(s.r1, s.r2)};
    case Solid::Ellipsoid:
      return {s.a, std::max({s.e.x, s.e.y, s.e.z})};
    case Solid::Disc: {
      const float bend = 4 * s.r1 * s.r1 * std::max(std::abs(s.b.x), std::abs(s.b.y));
      return {s.a, std::hypot(s.r1, s.r2 + bend) + 0.02f};
    }
    case Solid::Box:
      return {s.a, Length(s.e) + s.r1};
    case Solid::Cone:
      return {(s.a + s.b) * 0.5f, std::hypot(Length(s.b - s.a) / 2, std::max(s.r1, s.r2)) + 0.03f};
    case Solid::Ring:
      return {s.a, s.r1 + s.r2};
  }
  return {};
}

struct Hit {
  int mat = -1;
  float depth = 0, light = 0;
};

struct Camera {
  const Stand& stand;
  std::span<const Solid* const> seen;  // what may lie behind this ray
  float from, to;                      // their depths

  V3 Nearest(V3 world, float& distance, const Solid*& solid) const {
    const V3 p = stand.Back(world);
    distance = 1e9f;
    for (const Solid* s : seen) {
      const float d = Distance(*s, p);
      if (d < distance) {
        distance = d;
        solid = s;
      }
    }
    return p;
  }

  Hit Ray(float u, float v) const {
    const V3 forward{0, Cos, -Sin}, start = V3{u, Sin * v, Cos * v};
    float t = from;
    for (int i = 0; i < 60 && t < to; i++) {
      float d = 0;
      const Solid* solid = nullptr;
      const V3 world = start + forward * t, p = Nearest(world, d, solid);
      if (d >= Near) {
        t += d * 0.88f;
        continue;
      }
      const auto slope = [&](V3 step) {
        float high = 0, low = 0;
        const Solid* any = nullptr;
        Nearest(world + step, high, any);
        Nearest(world - step, low, any);
        return high - low;
      };
      constexpr float e = 0.012f;
      const V3 n = Unit({slope({e, 0, 0}), slope({0, e, 0}), slope({0, 0, e})});
      static const V3 sun = Unit({-0.45f, -0.35f, 0.85f});
      const int mat = Material(*solid, p);
      return {mat, t, Dot(n, sun) + n.z * 0.15f + (IsSkin(mat) ? 0.36f : 0) + Tone(*solid, p)};
    }
    return {};
  }
};

// One pixel: the material that covers most of it, and how bright it is.
struct Texel {
  int mat = -1, step = 0;
  float depth = 0;
};

Texel Cover(const Camera& camera, float x, float y) {
  std::array<Hit, Samples * Samples> hits;
  int n = 0;
  for (int i = 0; i < Samples * Samples; i++) {
    const float dx = (float(i % Samples) + 0.5f) / Samples, dy = (float(i / Samples) + 0.5f) / Samples;
    const Hit hit = camera.Ray((x + dx) / PerUnit, (y - dy) / PerUnit);
    if (hit.mat >= 0) hits[size_t(n++)] = hit;
  }
  if (n * 2 <= Samples * Samples) return {};
  Texel best;
  int most = 0;
  for (int i = 0; i < n; i++) {
    int count = 0;
    float light = 0, depth = 0;
    for (int j = 0; j < n; j++) {
      if (hits[size_t(j)].mat != hits[size_t(i)].mat) continue;
      count++;
      light += hits[size_t(j)].light;
      depth += hits[size_t(j)].depth;
    }
    if (count <= most) continue;
    most = count;
    light /= float(count);
    best = {hits[size_t(i)].mat, light < 0.25f ? 1 : light < 0.62f ? 2 : light < 0.95f ? 3 : 4, depth / float(count)};
  }
  return best;
}

}  // namespace

V3 TurnX(V3 p, float a) {
  const float c = std::cos(a), s = std::sin(a);
  return {p.x, c * p.y - s * p.z, s * p.y + c * p.z};
}
V3 TurnY(V3 p, float a) {
  const float c = std::cos(a), s = std::sin(a);
  return {c * p.x + s * p.z, p.y, -s * p.x + c * p.z};
}
V3 TurnZ(V3 p, float a) {
  const float c = std::cos(a), s = std::sin(a);
  return {c * p.x - s * p.y, s * p.x + c * p.y, p.z};
}

Stand Stand::Tipped(float radians, V3 about) const {
  Stand tipped = *this;
  const auto through = [&](V3 axis) {
    const V3 t = TurnX(axis, radians);
    return x * t.x + y * t.y + z * t.z;
  };
  tipped.x = through({1, 0, 0});
  tipped.y = through({0, 1, 0});
  tipped.z = through({0, 0, 1});
  tipped.at = (*this)(about) - (tipped.x * about.x + tipped.y * about.y + tipped.z * about.z);
  return tipped;
}

Solid& Model::cap(V3 a, V3 b, float r1, float r2, int mat) {
  return p.emplace_back(Solid{Solid::Capsule, a, b, r1, r2, mat});
}
Solid& Model::ell(V3 centre, V3 half, int mat, float yaw) {
  Solid& s = p.emplace_back(Solid{Solid::Ellipsoid, centre, {}, 0, 0, mat, half});
  s.yaw = yaw;
  return s;
}
Solid& Model::disc(V3 centre, float r, float half, int mat, float curl, float dip, float sq) {
  return p.emplace_back(Solid{Solid::Disc, centre, {curl, dip, sq}, r, half, mat});
}
Solid& Model::box(V3 centre, V3 half, float round, int mat, float yaw) {
  Solid& s = p.emplace_back(Solid{Solid::Box, centre, {}, round, 0, mat, half});
  s.yaw = yaw;
  return s;
}
Solid& Model::cone(V3 a, V3 b, float r1, float r2, int mat, float sq, float open, float back) {
  return p.emplace_back(Solid{Solid::Cone, a, b, r1, r2, mat, {sq, open, back}});
}
Solid& Model::ring(V3 centre, float r, float thick, int mat, int axis) {
  return p.emplace_back(Solid{Solid::Ring, centre, {}, r, thick, mat, {float(axis), 0, 0}});
}

V3 Project(const Stand& stand, V3 p) {
  const V3 w = stand(p);
  return {w.x * PerUnit, (Sin * w.y + Cos * w.z) * PerUnit, Cos * w.y - Sin * w.z};
}

Shot Whole(const Model& model, const Stand& stand) {
  float half = 1, up = 1, down = 1;
  for (const Solid& s : model.p) {
    const Ball ball = Around(s);
    const V3 at = Project(stand, ball.at);
    half = std::max(half, std::abs(at.x) + ball.r * PerUnit);
    up = std::max(up, at.y + ball.r * PerUnit);
    down = std::max(down, ball.r * PerUnit - at.y);
  }
  return {2 * int(half) + 4, int(up) + int(down) + 4, int(down) + 2, stand};
}

static Engine::Image Draw(const Model& model, const Shot& shot) {
  const int w = shot.w, h = shot.h;
  std::vector<Texel> texels(size_t(w * h));
  std::vector<Ball> balls;  // in the picture: x, y in pixels from its upper left corner, z the depth
  for (const Solid& s : model.p) {
    const Ball ball = Around(s);
    const V3 at = Project(shot.stand, ball.at);
    balls.push_back({{at.x + float(w) / 2, float(h - shot.foot) - at.y, at.z}, ball.r});
  }
  std::vector<const Solid*> seen;
  for (int cy = 0; cy < h; cy += Cell) {
    for (int cx = 0; cx < w; cx += Cell) {
      seen.clear();
      float from = 1e9f, to = -1e9f;
      for (size_t i = 0; i < balls.size(); i++) {
        const Ball& b = balls[i];
        const float x = b.at.x - std::clamp(b.at.x, float(cx), float(cx + Cell));
        const float y = b.at.y - std::clamp(b.at.y, float(cy), float(cy + Cell));
        if (x * x + y * y > b.r * b.r * PerUnit * PerUnit) continue;
        seen.push_back(&model.p[i]);
        from = std::min(from, b.at.z - b.r);
        to = std::max(to, b.at.z + b.r);
      }
      if (seen.empty()) continue;
      const Camera camera{shot.stand, seen, from - 0.02f, to};
      for (int y = cy; y < std::min(cy + Cell, h); y++) {
        for (int x = cx; x < std::min(cx + Cell, w); x++) {
          texels[size_t(y * w + x)] = Cover(camera, float(x) - float(w) / 2, float(h - shot.foot - y));
        }
      }
    }
  }

  Engine::Image image(w, h);
  const auto at = [&](int x, int y) -> const Texel* {
    if (x < 0 || y < 0 || x >= w || y >= h || texels[size_t(y * w + x)].mat < 0) return nullptr;
    return &texels[size_t(y * w + x)];
  };
  constexpr std::array<std::pair<int, int>, 4> sides{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const Texel* own = at(x, y);
      bool behind = false;
      for (const auto& [dx, dy] : sides) {
        const Texel* next = at(x + dx, y + dy);
        if (!own && next) image.At(x, y) = Outline(next->mat);
        behind |= own && next && own->depth - next->depth > Edge;
      }
      if (own) image.At(x, y) = Shade(own->mat, behind ? std::max(0, own->step - 2) : own->step);
    }
  }
  return image;
}

Engine::Image Render(const Model& model, const Shot& shot) {
  const uint64_t key = Cache::KeyOf(model, shot);
  if (std::optional<Engine::Image> known = Cache::Find(key)) return *known;
  Engine::Image image = Draw(model, shot);
  Cache::Keep(key, image);
  return image;
}

}  // namespace Forge
