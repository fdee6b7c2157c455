#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "forge/beasts/Beast.h"

namespace Forge {

namespace {

constexpr float Size = 0.86f;

struct Coat {
  std::string_view name, body, mane, legs;
  Pattern pattern = Pattern::None;
  std::string_view second = "linen";
  bool socks = false, blaze = false;
  float slim = 1;
  std::string_view cloth = "teal";
  float ears = 1;
};
constexpr Coat Coats[] = {
    {"chestnut", "rust", "rust", "rust", Pattern::None, "linen", true, true},
    {"dapple", "ash", "slate", "slate", Pattern::Checks, "slate"},
    {"appaloosa", "chestnut", "boot", "chestnut"},
    {"thoroughbred", "saddle", "ink", "ink", Pattern::None, "linen", true, true, 0.9f},
    {"black", "coal", "ink", "coal", Pattern::None, "linen", false, true, 1, "brick"},
    {"white", "linen", "linen", "linen", Pattern::None, "linen", false, false, 1, "brick"},
    {"palomino", "straw", "linen", "straw", Pattern::None, "linen", false, false, 1, "brick"},
    {"pinto", "linen", "ink", "linen", Pattern::Patches, "chestnut", false, false, 1, "brick"},
    {"bay", "chestnut", "ink", "ink", Pattern::None, "linen", true},
    {"mule", "slate", "ink", "ash", Pattern::None, "linen", false, false, 0.9f, "mustard", 2.4f},
};

// The position of a foot in a walk. One leg after the other swings, while the others stay on the ground.
struct Step {
  float ahead, up;
};
Step StepOf(float phase, bool front, bool near) {
  constexpr float swing = 0.25f, reach = 0.24f;
  const float turns = phase / 6.2831853f + (front ? 0.5f : 0) + (near ? 0.25f : 0), u = turns - std::floor(turns);
  if (u >= swing) return {reach - 2 * reach * (u - swing) / (1 - swing), 0};
  const float t = u / swing;
  return {reach * (2 * t - 1), std::sin(3.1415927f * t)};
}

}  // namespace

void Resize(Model& model, Vec3 size, float girth) {
  const auto scaled = [&](Vec3 p) { return Vec3{p.x * size.x, p.y * size.y, p.z * size.z}; };
  for (Solid& s : model.solids) {
    s.Apply(scaled);
    if (s.kind == Solid::Ellipsoid || s.kind == Solid::Box) s.shape = scaled(s.shape);
    s.r1 *= girth;
    s.r2 *= girth;
  }
}

Model Horse(std::string_view name, HorsePose pose, float phase, bool saddled, View from) {
  const Coat* coat = std::find_if(std::begin(Coats), std::end(Coats), [&](const Coat& c) { return c.name == name; });
  if (coat == std::end(Coats)) throw std::out_of_range("no coat " + std::string(name));
  const int body = Ramp(coat->body), mane = Ramp(coat->mane), legs = Ramp(coat->legs), linen = Ramp("linen"),
            hoof = Ramp("boot");
  const bool gallop = pose == HorsePose::Gallops, walks = pose == HorsePose::Walks, sleeps = pose == HorsePose::Sleeps,
             lies = sleeps || pose == HorsePose::Lies, stands = pose == HorsePose::Stands;
  const float rise = gallop  ? 0.07f * std::sin(phase)
                     : walks ? 0.018f * std::sin(2 * phase)
                             : 0.015f * std::sin(phase),
              low = lies ? -0.72f : 0;
  const float rear = pose == HorsePose::Rears ? 0.75f * std::sin(std::min(phase, 3.14f))
                     : gallop                 ? 0.07f * std::cos(phase)
                                              : 0;
  Model m;
  // When the horse rears, the trunk turns around the hind legs.
  const Vec3 hip{-0.6f, 0, 1.05f};
  const auto at = [&](float x, float y, float z) {
    const Vec3 d = Vec3{x, y, z + rise} - hip;
    return Vec3{hip.x + d.x * std::cos(rear) - d.z * std::sin(rear), y,
                hip.z + d.x * std::sin(rear) + d.z * std::cos(rear) + low};
  };
  const auto coatOf = [&](Solid& s) {
    s.SetPattern(coat->pattern, Ramp(coat->second), coat->pattern == Pattern::Checks ? 0.05f : 0.1f);
  };
  const float slim = coat->slim;
  coatOf(m.Capsule(at(-0.55f, 0, 1.12f), at(0.48f, 0, 1.14f), 0.25f * slim, 0.26f * slim, body));
  Solid& rump = m.Ellipsoid(at(-0.62f, 0, 1.16f), {0.3f, 0.25f, 0.28f * slim}, body);
  coatOf(rump);
  if (name == "appaloosa") {
    rump.mat = linen;
    rump.SetPattern(Pattern::Checks, body, 0.055f);
  }
  coatOf(m.Ellipsoid(at(0.5f, 0, 1.12f), {0.26f, 0.23f, 0.3f * slim}, body));

  const bool behind = from == View::Back, ahead = from == View::Front, side = from == View::Side;
  const float nod = behind && walks ? 0.05f * std::sin(2 * phase + 0.8f) -
                                          0.4f  // seen from behind, so that the neck does not look like a pipe
                    : pose == HorsePose::Eats ? -1.5f
                    : sleeps                  ? -1.25f
                    : lies                    ? -0.1f
                    : gallop                  ? 0.08f * std::cos(phase + 0.6f) - 0.12f
                    : walks                   ? 0.05f * std::sin(2 * phase + 0.8f) - 0.04f
                    : stands                  ? 0.07f * std::sin(phase) - 0.05f
                                              : 0;
  const auto head = [&](float x, float y, float z) {  // a point of neck or head, which turn around the root of the neck
    const float dx = x - 0.6f, dz = z - 1.25f, c = std::cos(nod), s = std::sin(nod);
    return at(0.6f + dx * c - dz * s, y, 1.25f + dx * s + dz * c);
  };
  coatOf(m.Capsule(head(0.62f, 0, 1.28f), head(0.95f, 0, 1.74f), 0.18f * slim, 0.12f, body));
  m.Capsule(head(0.95f, 0, 1.76f), head(1.27f, 0, 1.58f), 0.125f, 0.075f, body);
  if (coat->blaze && ahead) {
    m.Capsule(head(1.05f, 0, 1.86f), head(1.29f, 0, 1.67f), 0.04f, 0.03f, linen);
  } else if (coat->blaze) {
    m.Capsule(head(1.06f, -0.1f, 1.78f), head(1.26f, -0.06f, 1.66f), 0.03f, 0.03f, linen);
  }
  for (const float s : {-1.f, 1.f}) {
    const float ear = 0.14f * coat->ears * (side ? 1 : 1.2f);
    m.Capsule(head(0.92f, s * (side ? 0.06f : 0.09f), 1.84f),
              head(0.93f - (gallop ? 0.06f : 0), s * (side ? 0.07f : 0.13f), 1.84f + ear), side ? 0.04f : 0.055f,
              0.015f, body);
    if (!sleeps) m.Ellipsoid(head(1.03f, s * 0.11f, 1.76f), {0.022f, 0.02f, 0.025f}, Ramp("eye"));
  }
  // A head that is wider than the neck.
  if (!side) coatOf(m.Ellipsoid(head(0.98f, 0, 1.77f), {0.13f, 0.165f, 0.13f}, body));
  const float blown = gallop ? 0.14f : 0;
  m.Capsule(head(0.52f - blown, 0, 1.5f), head(0.87f - blown * 0.5f, 0, 1.88f), 0.07f, 0.06f, mane);
  m.Capsule(at(-0.9f, 0, 1.25f),
            gallop ? at(-1.45f, 0, 1.12f + 0.1f * std::sin(phase + 1))
                   : at(-1.1f - 0.13f * std::sin(phase), 0.05f * std::cos(phase), 0.64f + 0.05f * std::sin(phase)),
            0.08f, 0.05f, mane);
  m.Ellipsoid(head(1.3f, 0, 1.56f), {0.06f, 0.07f, 0.06f}, hoof);
  if (saddled) {
    const int leather = Ramp("saddle"), cloth = Ramp(coat->cloth);
    for (const float s : {-1.f, 1.f}) {  // the straps across the chest
      if (ahead) m.Capsule(at(0.66f, s * 0.2f, 1.24f), at(0.79f, 0, 1.1f), 0.035f, 0.035f, cloth);
    }
    m.Box(at(-0.02f, 0, 1.38f), {0.2f, 0.2f, 0.03f}, 0.04f, cloth);
    m.Box(at(0, 0, 1.44f), {0.14f, 0.12f, 0.02f}, 0.05f, leather);
    m.Capsule(at(0.16f, 0, 1.48f), at(0.18f, 0, 1.56f), 0.04f, 0.035f, leather);
    for (const float s : {-1.f, 1.f}) {
      m.Capsule(at(0, s * 0.23f, 1.3f), at(0.02f, s * 0.27f, 1.02f), 0.018f, 0.018f, leather);
      m.Capsule(head(1.2f, s * 0.08f, 1.6f), at(0.18f, s * 0.1f, 1.5f), 0.012f, 0.012f, leather);
    }
  }

  for (int i = 0; i < 4; i++) {
    const bool front = i < 2, near = i % 2 == 0;
    const float x = front ? 0.5f : -0.6f, y = (near ? -1.f : 1.f) * (side ? 0.12f : 0.15f);
    const Vec3 top = at(x, y, 0.95f);
    Vec3 knee{x, y, 0.55f}, foot{x, y, 0.1f};
    if (gallop) {
      const float p = phase + (front ? 0 : 2.5f) + (near ? 0 : 0.7f), reach = std::sin(p),
                  fold = std::max(0.f, std::cos(p));
      knee = top + Vec3{0.34f * reach + (front ? 0.05f : -0.05f), 0, -0.4f + 0.1f * fold};
      foot = knee + Vec3{0.34f * reach - 0.36f * fold, 0, -0.42f + 0.24f * fold};
      foot.z = std::max(foot.z, 0.1f);
    } else if (walks) {
      const Step step = StepOf(phase, front, near);
      knee = {x + 0.6f * step.ahead + 0.14f * step.up, y, 0.55f + 0.05f * step.up};
      foot = {x + step.ahead - 0.06f * step.up, y, 0.1f + 0.16f * step.up};
    } else if (pose == HorsePose::Rears && front) {
      knee = top + Vec3{0.36f, 0, 0.02f};
      foot = knee + Vec3{0.06f, 0, -0.36f};
    } else if (stands && from == View::Side) {
      // The far legs stand a little beside the near ones, and one hind leg rests on its toe.
      const float beside = near ? 0.04f : front ? 0.16f : -0.14f, rests = near && !front ? 1 : 0;
      knee = {x + beside * 0.6f + 0.08f * rests, y, 0.55f};
      foot = {x + beside - 0.02f * rests, y, 0.1f + 0.05f * rests};
    } else if (lies) {
      knee = {x + 0.3f, y * 1.8f, 0.16f};
      foot = {x - 0.05f, y * 2.2f, 0.08f};
    }
    const Pattern light =
        (from == View::Side ? near : front == (from == View::Front)) ? Pattern::None : Pattern::Shaded;
    m.Capsule(top, knee, 0.125f, 0.065f, body).pattern = light;
    m.Capsule(knee, foot, 0.058f, 0.046f, coat->socks && front == near ? linen : legs).pattern = light;
    m.Capsule(foot, foot + Vec3{0.05f, 0, -0.05f}, 0.056f, 0.065f, hoof);
  }
  // From the front and from behind, the model is made shorter and broader: otherwise it looks like a pole.
  Resize(m, side ? Vec3{Size, Size, Size} : Vec3{Size * 0.6f, Size * 1.5f, Size}, side ? Size : Size * 1.25f);
  return m;
}

}  // namespace Forge
