// The three animals that are bosses. They are shown twice as large as others and looked at longest, so each has a body
// of its own.
#include <algorithm>
#include <cmath>

#include "forge/beasts/Beast.h"

namespace Forge {

namespace {

// Seen along its length an animal is drawn shorter and broader than it is, or it would be a pole.
struct Frame {
  float deep, wide;
  V3 operator()(float x, float y, float z) const { return {x * deep, y * wide, z}; }
};
Frame FrameOf(From from, float deep, float wide) {
  return from == From::Side ? Frame{1, 1} : Frame{deep, wide};
}

// Between 0 and 1, the same for the same number.
float Any(int n) {
  const float v = std::sin(float(n) * 12.9898f) * 43758.5453f;
  return v - std::floor(v);
}

constexpr float HeadGrows = 1.2f;  // the star of every picture

// By how much it looks round at the viewer, who would see the back of its head otherwise.
float Glance(const Gait& g) {
  return g.dead ? 0 : g.from == From::Front ? -0.5f : g.from == From::Back ? -1.2f : -0.25f;
}

// All that was added since `first` turns about a point, and grows from there.
void Turn(Model& m, size_t first, V3 about, float yaw, float grows) {
  const auto moved = [&](V3 p) { return about + TurnZ(p - about, yaw) * grows; };
  for (size_t i = first; i < m.p.size(); i++) {
    Solid& s = m.p[i];
    s.a = moved(s.a);
    if (s.kind == Solid::Capsule) s.b = moved(s.b);
    if (s.kind == Solid::Ellipsoid) s.e = s.e * grows, s.yaw += yaw;
    s.r1 *= grows;
    s.r2 *= grows;
  }
}

// What is nearer to the viewer is larger, or a beast on its way to him would seem to be seen from the side and tipped.
void Nearer(Model& m, const Gait& g) {
  if (g.from != From::Front) return;  // going away its head would be small
  constexpr float much = 0.1f;
  for (Solid& s : m.p) {
    const auto grows = [&](V3 p) { return 1 + much * p.x; };
    const float k = grows(s.a);
    s.r1 *= k;
    s.r2 *= s.kind == Solid::Capsule ? grows(s.b) : k;
    s.e = s.e * k;
    s.a = s.a * k;
    if (s.kind == Solid::Capsule) s.b = s.b * grows(s.b);
  }
}

// Small, dark and wet under a heavy brow: white around it would make a toy of an animal. `out` is where it points.
void EyeUnder(Model& m, int brow, V3 at, V3 out, float r, float side, bool dead) {
  m.ell(at, {r, r, r * 0.8f}, Ramp("eye"));
  if (dead) return;
  m.ell(at + out * (0.75f * r) + V3{0, 0, 0.3f * r}, {0.45f * r, 0.45f * r, 0.4f * r}, Ramp("lamp"));
  m.cap(at + V3{-0.3f * r, 1.1f * side * r, 1.5f * r}, at + V3{0.6f * r, -0.9f * side * r, 0.75f * r}, 0.5f * r,
        0.4f * r, brow);
}

// Threads from a jaw, which swing as it moves.
void Drool(Model& m, V3 jaw, const Gait& g) {
  if (g.dead) return;
  const float swings = 0.03f * std::sin(g.phase + 1);
  for (const float s : {-1.f, 1.f}) {
    const V3 from = jaw + V3{0, 0.06f * s, 0}, to = from + V3{-swings, swings, s < 0 ? -0.08f : -0.05f};
    m.cap(from, to, 0.012f, 0.008f, Ramp("paint"));
  }
}

// What the body of a great beast does as a whole.
struct Bearing {
  explicit Bearing(const Gait& g)
      : crouch(g.attack == 1 || g.attack == 2 ? g.much : 0),
        drawn(g.attack == 2 ? g.much : 0),
        strike(g.attack == 4 ? g.much : 0),
        // Coming or going one sees it by little else.
        pitch(g.gallop ? (g.from == From::Side ? 0.35f : 1.1f) * std::sin(g.phase) : 0),
        stirs(g.attack == 1 ? std::sin(g.phase) : 0) {}
  float crouch, drawn, strike;
  float pitch;  // of a gallop: 1 with its forefeet out ahead
  float stirs;  // from side to side, while it is crouched
};

struct Step {
  float reach = 0, fold = 0;
};
// In a gallop two feet are always on the ground: it is too heavy to leap.
Step StepOf(const Gait& gait, bool hind, bool left) {
  if (!gait.run) return {};
  const float p = gait.gallop ? gait.phase + (left ? Pi / 5 : 0) + (hind ? Pi : 0)
                              : gait.phase + (left ? Pi : 0) + (hind ? Pi / 2 : 0);
  // On the way to the viewer or from him long steps look like stilts.
  const float seen = gait.from == From::Side ? 1 : gait.gallop ? 0.6f : 0.42f;
  // Gathered under its belly, fore and hind feet stay apart, or it would balance on a peg.
  const float reach = !gait.gallop ? 0.3f : hind == (std::sin(p) > 0) ? 0.3f : 0.42f;
  return {reach * seen * std::sin(p), seen * std::max(0.f, std::cos(p) - (gait.gallop ? 0.2f : 0))};
}

// From the side the far legs show between the near ones: so much further in they stand.
float FarLeg(const Gait& gait, bool far) {
  return !far || gait.from != From::Side ? 0 : gait.run ? 0.07f : 0.2f;
}

// The legs that stand behind the others: in shade, and those beyond the body of a cloth of their own, two tones darker,
// or near and far ones would be one leg.
void Behind(Model& m, size_t first, const Gait& gait, int coat, int dark) {
  for (size_t i = first; i < m.p.size(); i++) {
    Solid& s = m.p[i];
    s.pat = Pattern::Shaded;
    if (gait.from == From::Side && s.mat == coat) s.mat = dark;
  }
}

// Locks that hang from a round body, in rows from `high` down to `low`: parts of its height, 1 at the top.
struct Coat {
  V3 at, half;
  float high, low;
  int rows, around;
  float length, thick, back;  // back: by how much they are combed towards the tail
  int mat;
};
void Hang(Model& m, const Coat& c) {
  const auto on = [&](float up, V3 out) {
    const float ring = std::sqrt(std::max(0.f, 1 - up * up));
    return V3{c.half.x * ring * out.x, c.half.y * ring * out.y, c.half.z * up};
  };
  for (int row = 0; row < c.rows; row++) {
    const float up = c.high + (c.low - c.high) * float(row) / float(std::max(1, c.rows - 1));
    for (int i = 0; i < c.around; i++) {
      const int n = row * 31 + i;
      const float a = (float(i) + 0.5f * float(row & 1) + 0.4f * Any(n)) * 2 * Pi / float(c.around);
      const float length = c.length * (0.7f + 0.6f * Any(n + 7)), end = up - length / c.half.z;
      const V3 out{std::cos(a), std::sin(a), 0};
      // Its root is under the skin; it lies on the upper half and hangs from the lower one.
      V3 tip = on(up > 0 ? std::max(end, 0.f) : up, out);
      tip = V3{tip.x * 1.04f - c.back * (0.5f - 0.5f * out.x) * length, tip.y * 1.04f, c.half.z * end};
      m.cap(c.at + on(up, out) * (1 - 1.15f * c.thick / c.half.y), c.at + tip, c.thick, c.thick * 0.25f, c.mat);
    }
  }
}

}  // namespace

Model WhiteBison(const Gait& gait) {
  Model m;
  const int coat = Ramp("bone"), mane = Ramp("linen"), dark = Ramp("chestnut"), mop = Ramp("boot"), hoof = Ramp("ink");
  const bool ahead = gait.from != From::Side, front = gait.from == From::Front, back = gait.from == From::Back;
  const Frame at = FrameOf(gait.from, 0.95f, 1.18f);
  const float swing = gait.run ? std::sin(gait.phase) : 0, beat = gait.run ? std::cos(2 * gait.phase) : 0;
  const float breath = gait.run || gait.attack || gait.dead ? 0 : 0.03f * std::sin(gait.phase * 2);
  const Bearing bears(gait);
  const float rear = 0.02f * beat + 0.09f * bears.crouch - 0.16f * bears.pitch,
              fore = -0.025f * beat + breath - 0.03f * bears.crouch + 0.1f * bears.strike + 0.14f * bears.pitch -
                     (gait.gallop ? 0.05f : 0);
  const float drawnIn = -0.2f * bears.pitch;  // its hindquarters, between two bounds

  // Narrow behind, a mountain in front.
  const V3 rump = at(-0.54f + drawnIn, 0, 0.74f + rear),
           rumpHalf{0.33f * at.deep, 0.27f * at.wide, front ? 0.27f : 0.32f};
  m.ell(rump, rumpHalf, coat);
  m.cap(rump + V3{0.04f, 0, 0.02f}, at(0.02f, 0, 0.98f + fore), 0.29f, 0.37f, coat);
  const V3 hump = at(0.12f, 0, 0.98f + fore), humpHalf{0.43f * at.deep, 0.39f * at.wide, 0.43f};
  const V3 chest = at(0.34f, 0, 0.7f + fore), chestHalf{0.33f * at.deep, 0.31f * at.wide, 0.36f};
  m.ell(hump, humpHalf, mane);
  m.ell(chest, chestHalf, mane);
  const float stirs = 8 * breath;  // its wool
  Hang(m, {hump + V3{0.05f * at.deep, 0, 0}, humpHalf * 1.06f, 0.55f, -0.4f, 4, 14, 0.3f, 0.075f, 0.45f + stirs, mane});
  Hang(m, {chest, chestHalf, -0.1f, -0.6f, 3, 13, 0.14f, 0.06f, 0.2f + stirs, mane});  // the knees stay free
  Hang(m, {rump, rumpHalf, 0.1f, -0.5f, 3, 11, 0.09f, 0.045f, 0.4f, coat});

  // Low, in front of everything.
  const bool bellows = bears.strike > 0.6f;
  const float down = back ? 0.05f : 0.18f;  // from behind it must not sink into its wool
  const float toss = 0.36f * bears.strike - down * bears.crouch - 0.06f * bears.drawn +
                     (gait.gallop ? -down + (ahead ? 0 : 0.13f * bears.pitch)  // up as its forefeet reach out below
                      : gait.dead ? 0
                                  : 0.06f * beat + breath);  // it nods as it walks
  const float crown = back ? 0.74f : front ? 0.88f : 0.62f;  // from behind it shows over the hump
  const V3 head = at((front  ? 0.7f
                      : back ? 0.92f
                             : 0.82f) -
                         0.07f * bears.drawn,
                     ahead ? 0.04f * swing + 0.05f * bears.stirs : 0, crown + fore * 0.5f + toss);
  const float r = 0.25f;
  const V3 nape = at(0.45f, 0, (back ? 0.92f : 0.8f) + fore);
  m.cap(nape, head, 0.28f, 0.2f, back ? dark : mane);
  Hang(m, {(nape + head) * 0.5f, {0.2f * at.deep, 0.27f, 0.26f}, 0.2f, -0.5f, 3, 12, 0.2f, 0.055f, 0.2f, mane});
  const size_t face = m.p.size();
  m.ell(head, {r * (ahead ? 0.9f : 0.95f), r, r * 1.2f}, Ramp("leather"));
  const V3 nose = head + (ahead ? V3{0.16f, 0, -0.2f} : V3{0.17f, 0, -0.24f}) + V3{0, 0, 0.14f * bears.strike} +
                  V3{-0.08f, 0, 0} * bears.drawn;
  m.cap(head + V3{0.05f, 0, -0.06f}, nose, 0.17f, 0.12f, Ramp("hide"));
  m.ell(nose + V3{0.075f, 0, 0.01f}, {0.05f, 0.085f, 0.05f}, hoof);
  if (bellows) m.cap(nose + V3{-0.06f, 0, -0.12f}, nose + V3{0.04f, 0, -0.13f}, 0.06f, 0.05f, Ramp("brick"));
  if (bellows) Drool(m, nose + V3{0.03f, 0, -0.17f}, gait);
  m.ell(head + V3{-0.03f, 0, 0.2f}, {0.17f, 0.19f, 0.13f}, mop);
  const V3 chin = (head + nose) * 0.5f + V3{-0.06f, 0, -0.12f};
  for (const float s : {-1.f, 0.f, 1.f}) {
    m.cap(chin + V3{0, s * 0.06f, 0}, chin + V3{-0.03f - 0.05f * swing, s * 0.04f, -0.3f - (s == 0 ? 0.07f : 0)}, 0.1f,
          0.015f, mop);
  }
  for (const float s : {-1.f, 1.f}) {
    EyeUnder(m, mop, head + V3{r * 0.72f, s * r * 0.62f, 0.02f}, {0.75f, 0.5f * s, -0.1f}, 0.036f, s, gait.dead);
    // Out, then up: wider than the head, and pale where they end. From the side and from behind the far one lies
    // forward and is shorter, or it would be a pole; the near one has a dark line around it, or it would be wool.
    const bool far = s > 0 && !front;
    V3 last = head + (front ? V3{-0.03f, s * r * 0.75f, 0.17f} : V3{far ? 0.1f : -0.07f, s * r * 0.6f, 0.15f});
    constexpr V3 Ahead[] = {{0, 0.13f, 0.02f}, {0.01f, 0.11f, 0.09f}, {0.015f, 0.04f, 0.14f}, {0.02f, -0.04f, 0.15f}};
    constexpr V3 Aside[] = {{0.05f, 0.06f, 0}, {0.09f, 0.02f, 0.03f}, {0.06f, 0, 0.09f}, {-0.02f, 0, 0.11f}};
    constexpr V3 Far[] = {{0.05f, 0.04f, 0.01f}, {0.06f, 0.02f, 0.04f}, {0.04f, 0, 0.08f}, {0, 0, 0.09f}};
    const V3 beyond = front ? V3{-0.06f, 0, -0.03f} : V3{-0.015f, 0.06f, -0.03f};
    for (int i = 0; i < 4; i++) {
      const V3 step = (far ? Far : front ? Ahead : Aside)[i], next = last + V3{step.x, s * step.y, step.z};
      const float thick = 0.07f - 0.013f * float(i), thin = thick - 0.013f;
      m.cap(last, next, thick, thin, i == 0 ? hoof : Ramp("bone"));
      if (s < 0) m.cap(last + beyond, next + beyond, thick + 0.016f, thin + 0.016f, hoof);
      last = next;
    }
  }
  Turn(m, face, (nape + head) * 0.5f, Glance(gait), HeadGrows);

  // Its fleece falls over its cheek in locks, and its mop over the fleece, or the two would meet in a seam.
  constexpr float Locks[] = {0.2f, 0.12f, 0.24f, 0.15f};
  for (int i = 0; i < 4 && !ahead; i++) {
    const V3 root = head + V3{-0.25f, -0.26f, 0.08f - 0.1f * float(i)};
    m.cap(root, root + V3{Locks[i], -0.07f, -0.07f - 0.4f * Locks[i]}, 0.085f, 0.012f, mane);
    const V3 crest = head + V3{-0.1f, -0.16f, 0.26f - 0.05f * float(i)};
    m.cap(crest, crest + V3{-0.13f - 0.4f * Locks[i], -0.14f, -0.05f}, 0.06f, 0.012f, mop);
  }

  // Up like a flag in a charge; from behind it would be a spot there, or hanging another leg, and lashes out aside.
  const bool flag = gait.gallop && !back;
  const V3 tail = at((back ? -0.9f : -0.83f) + drawnIn, back ? 0.08f : 0, 0.86f + rear);
  const float lashes = (gait.gallop ? 0.14f : 0.05f) * std::sin(gait.phase * (gait.gallop ? 1 : 2));
  const V3 hang = tail + (back ? V3{-0.08f, 0.2f, 0.02f + lashes}
                               : V3{-0.1f * at.deep, lashes,
                                    flag                       ? 0.22f
                                    : gait.run && !gait.gallop ? -0.16f
                                                               : -0.3f});
  m.cap(tail, hang, 0.035f, 0.028f, ahead && !back ? mane : coat);
  m.cap(hang, hang + (back ? V3{-0.04f, 0.06f, -0.14f} : V3{-0.04f, 0, flag ? 0.1f : -0.13f}), 0.05f, 0.015f, mop);

  for (int i = 0; i < 4; i++) {
    const bool hind = i > 1;
    const float s = i & 1 ? 1.f : -1.f;
    auto [reach, fold] = StepOf(gait, hind, i & 1);
    if (gait.attack == 3) reach = 0.18f, fold = 0.6f;
    if (bears.strike > 0) reach = hind ? -0.1f : 0.12f;
    if (bears.crouch > 0) reach = hind ? 0.05f : 0;
    if (bears.crouch > 0 && bears.drawn == 0 && i == 0) {  // it paws the ground: up and ahead, down, and back
      reach = 0.32f * bears.stirs - 0.12f;
      fold = 1.2f * std::max(0.f, std::cos(gait.phase));
    }
    const float inward = FarLeg(gait, s > 0);
    float x = hind ? -0.6f + drawnIn + inward : 0.34f - inward, y = s * (hind ? 0.17f : ahead ? 0.24f : 0.2f);
    if (front) x += hind ? 0 : 0.08f, y = s * (hind ? 0.24f : 0.28f);  // apart, to be seen beside its head
    // From behind they stand further in than its rump, or both would end in one straight line.
    const float under = back && hind ? 0.1f : 0, steps = !hind ? 0.02f : front ? 0.08f : back ? -0.02f : -0.04f;
    const V3 hip = at(x + under, y, 0.6f + (hind ? rear : fore));
    V3 foot = at(x + under + reach + steps, y, 0.05f + (ahead ? 0.34f : 0.15f) * fold);
    // Reaching out it passes before its low head, or that would hide both forelegs.
    if (gait.gallop && !ahead && !hind && s < 0) foot.y -= 0.8f * std::max(0.f, reach);
    if (gait.dead) foot.z = hip.z - (s < 0 ? 0.52f : 0.4f);
    const V3 knee = (hip + foot) * 0.5f + V3{(hind ? -0.07f : 0.06f + 0.08f * fold) * at.deep, 0, 0.02f};
    const size_t first = m.p.size();
    m.cap(hip, knee, hind ? 0.2f : 0.15f, 0.09f, hind ? coat : mane);
    m.cap(knee, foot + V3{0, 0, 0.06f}, 0.08f, 0.06f, dark);
    m.cap(foot + V3{0, 0, 0.02f}, foot + V3{0.03f, 0, -0.01f}, 0.065f, 0.07f, hoof);
    if (ahead ? hind == front : s > 0) Behind(m, first, gait, coat, Ramp("duster"));
  }
  // Seen along its length it is broad and low, or it would be a white pillar.
  if (ahead) Resize(m, {1, 1, 0.84f}, 1);
  Nearer(m, gait);
  return m;
}

Model Grizzly(const Gait& gait) {
  Model m;
  const int fur = Ramp("chestnut"), tips = Ramp("leather"), dark = Ramp("boot"), pale = Ramp("hide"),
            claw = Ramp("bone");
  const bool ahead = gait.from != From::Side, front = gait.from == From::Front,
             rears = gait.attack == 2 || (gait.attack == 4 && gait.much > 0.6f);
  const Bearing bears(gait);
  const Frame at = FrameOf(gait.from, rears ? 0.7f : 0.9f, rears ? 1.08f : 1.15f);
  const float swing = gait.run ? std::sin(gait.phase) : 0, beat = gait.run ? std::cos(gait.phase) : 0;
  const float breath = gait.run || gait.attack || gait.dead ? 0 : 0.03f * std::sin(gait.phase * 2);
  const float low = gait.attack == 1 ? -0.14f * gait.much : rears ? 0 : -0.2f * bears.strike;
  const float pitch = gait.gallop ? 0.08f * bears.pitch : -0.05f * beat;
  const float rear = (gait.attack == 1 ? 0.04f * gait.much : 0) - pitch, fore = pitch + breath + low;

  // It rears about its hips.
  const V3 hips{-0.5f, 0, 0.6f + rear};
  const float lift = rears ? 1.2f * bears.drawn + 0.55f * bears.strike : 0;
  const auto trunk = [&](float x, float y, float z) {
    const V3 p = hips + TurnY(V3{x, y, z} - hips, -lift);
    return at(p.x, p.y, p.z);
  };
  const V3 rump = trunk(-0.5f, 0, 0.64f + rear), ribs = trunk(0.16f, 0, 0.68f + fore),
           hump = trunk(0.2f, 0, 0.88f + fore);
  m.ell(rump, {0.38f * at.deep, 0.33f * at.wide, 0.37f}, fur);
  if (rears) {  // upright it has a waist, and a belly paler than its back
    const V3 waist = trunk(-0.2f, 0, 0.66f);
    m.cap(rump + V3{0.05f, 0, 0.02f}, waist, 0.35f, 0.29f, fur);
    m.cap(waist, ribs, 0.29f, 0.36f, fur);
    const float girth = ahead ? 0.25f : 0.22f, under = ahead ? 0.3f : 0.42f;
    m.cap(trunk(-0.36f, 0, under), trunk(0.34f, 0, under + 0.06f), girth, girth * 0.7f, Ramp("hide"));
  } else {
    m.cap(rump + V3{0.08f, 0, 0.08f}, ribs, 0.28f, 0.38f, fur);  // its belly rises to the back
  }
  m.ell(hump, {0.36f * (ahead ? 0.75f : 1), 0.31f * at.wide, 0.32f}, tips);
  Hang(m, {hump, {0.36f * (ahead ? 0.75f : 1), 0.31f * at.wide, 0.32f}, 0.7f, -0.2f, 4, 13, 0.16f, 0.05f, 0.5f, tips});
  Hang(m, {rump, {0.38f * at.deep, 0.33f * at.wide, 0.37f}, 0.5f, 0, 3, 12, 0.07f, 0.05f, 0.5f, fur});
  Hang(m, {ribs, {0.37f * at.deep, 0.36f, 0.36f}, 0.3f, -0.2f, 3, 12, 0.08f, 0.055f, 0.5f, fur});  // a smooth belly

  if (!ahead && !rears) m.ell(trunk(0.28f, -0.17f, 0.62f + fore), {0.24f, 0.22f, 0.32f}, fur);  // a heavy shoulder

  // From ahead the ears must show over the back.
  const float r = 0.27f;
  const V3 head = rears ? trunk(0.62f, 0, 0.74f) + V3{0.1f * at.deep, 0, 0.04f}
                        : at(0.74f, 0.07f * bears.stirs,
                             0.8f + fore + low +
                                 (front         ? 0.16f
                                  : ahead       ? 0.06f
                                  : gait.gallop ? -0.14f
                                                : 0) +
                                 0.02f * swing);
  m.cap(rears ? trunk(0.25f, 0, 0.76f) : at(0.36f, 0, 0.78f + fore), head, 0.33f, 0.24f, fur);
  const size_t face = m.p.size();
  m.ell(head, {r, r * 1.02f, r * 0.85f}, fur);
  const V3 nose = head + (ahead ? V3{0.28f, 0, -0.12f} : V3{0.31f, 0, -0.12f});
  m.cap(head + V3{0.08f, 0, -0.02f}, nose + V3{-0.06f, 0, 0.04f}, 0.2f, 0.125f, fur);  // a broad bridge
  m.cap(head + V3{0.16f, 0, -0.1f}, nose, 0.155f, 0.12f, pale);
  m.ell(nose + V3{0.09f, 0, 0.06f}, {0.055f, 0.08f, 0.05f}, Ramp("ink"));
  m.ell(nose + V3{0.12f, -0.02f, 0.095f}, {0.02f, 0.03f, 0.015f}, Ramp("steel"));  // wet
  const bool snarls = rears || gait.gallop || gait.attack == 1;
  if (snarls) {
    const V3 jaw = nose + V3{-0.05f, 0, -0.2f};
    m.cap(head + V3{0.1f, 0, -0.2f}, jaw, 0.1f, 0.07f, pale);
    m.cap(head + V3{0.16f, 0, -0.16f}, jaw + V3{0.01f, 0, 0.07f}, 0.07f, 0.06f, Ramp("brick"));
  }
  for (const float s : {-1.f, 1.f}) {
    const V3 ear = head + V3{-0.1f, s * 0.2f, 0.18f};  // half in its fur
    m.ell(ear, {0.05f, 0.075f, 0.08f}, fur);
    m.ell(ear + V3{0.035f, 0, -0.01f}, {0.025f, 0.045f, 0.05f}, dark);
    // From the side only the near one is seen, and the far brow would be a horn on its nose.
    if (front) {
      EyeUnder(m, tips, head + V3{r * 0.84f, s * r * 0.46f, 0.06f}, {0.9f, 0, -0.1f}, 0.036f, s, gait.dead);
    } else if (s < 0) {
      EyeUnder(m, dark, head + V3{r * 0.66f, s * r * 0.7f, 0.07f}, {0.75f, -0.6f, -0.1f}, 0.036f, s, gait.dead);
    }
    if (snarls) m.cap(nose + V3{0.04f, s * 0.06f, -0.06f}, nose + V3{0.04f, s * 0.06f, -0.14f}, 0.02f, 0.01f, claw);
  }
  if (rears) Drool(m, nose + V3{0, 0, -0.25f}, gait);
  Turn(m, face, (head + ribs) * 0.5f, Glance(gait), HeadGrows);
  m.ell(trunk(-0.9f, 0, 0.72f + rear), {0.08f, 0.08f, 0.08f}, fur);
  for (int i = 0; i < 4 && !ahead; i++) {  // what gave it its name
    const float x = 0.02f - 0.09f * float(i);
    m.cap(trunk(x, -0.31f, 0.84f + fore), trunk(x - 0.07f, -0.355f, 0.62f + fore), 0.02f, 0.012f, tips);
  }

  for (int i = 0; i < 4; i++) {
    const bool hind = i > 1;
    const float s = i & 1 ? 1.f : -1.f;
    auto [reach, fold] = StepOf(gait, hind, i & 1);
    if (gait.attack == 3) reach = 0.12f, fold = 1;
    if (gait.attack == 1 && !hind) fold = 0.5f * std::max(0.f, s * bears.stirs);  // from one paw to the other
    const float inward = FarLeg(gait, s > 0);
    const float apart = s > 0 && !ahead ? 0.4f : 1;  // or its far feet would stand in the air
    const float x = hind ? -0.55f + 1.3f * inward : 0.34f - inward, y = s * (hind ? 0.2f : 0.23f) * apart;
    const V3 hip = hind ? at(x, y, 0.5f + rear) : trunk(x, y, 0.56f + fore);
    V3 foot = at(x + reach + 0.03f, y * (ahead ? 1.15f : 1), 0.07f + (ahead || gait.attack ? 0.24f : 0.15f) * fold);
    if (rears && !hind)
      foot = hip + V3{0.36f * (ahead ? 0.6f : 1), s * (ahead ? 0.2f : 0.06f), ahead ? 0.1f : s < 0 ? -0.12f : 0.06f};
    if (rears && i == 0 && bears.strike > 0)  // this one comes down on somebody
      foot = hip + V3{0.56f * (ahead ? 0.6f : 1), ahead ? 0.16f : 0, front ? -0.42f : -0.3f};
    if (gait.dead) foot.z = hip.z - (s < 0 ? 0.46f : 0.36f);
    // Over a hind paw stands its heel, or the leg would be a post.
    const V3 knee = hind && !gait.dead ? foot + V3{-0.08f * at.deep, 0, 0.17f}
                                       : (hip + foot) * 0.5f + V3{(hind ? -0.05f : 0.04f) * at.deep, 0, 0};
    const size_t first = m.p.size();
    m.cap(hip, knee, 0.19f, hind ? 0.115f : 0.14f, fur);
    m.cap(knee, foot + V3{0, 0, 0.03f}, hind ? 0.105f : 0.14f, hind ? 0.085f : 0.11f, dark);
    m.ell(foot + V3{0.05f, 0, 0}, {0.15f, 0.125f, 0.085f}, dark);
    for (int k = 0; k < 4; k++) {
      const V3 toe = foot + V3{0.16f, (float(k) - 1.5f) * 0.055f, 0};
      m.cap(toe, toe + V3{0.06f, 0, -0.035f}, 0.026f, 0.012f, claw);
    }
    if (ahead ? hind == front : s > 0) Behind(m, first, gait, fur, fur);
  }
  if (ahead && !rears) Resize(m, {1, 1, 0.88f}, 1);  // or it would seem to stand on two legs
  Nearer(m, gait);
  return m;
}

Model Gator(int skin, int belly, int jaw, const Gait& gait) {
  Model m;
  const int claw = Ramp("bone"), ridge = Ramp("moss");  // what is dark elsewhere is green along its back
  const bool aside = gait.from == From::Side;
  const Bearing bears(gait);
  const float wave = gait.run          ? std::sin(gait.phase)
                     : gait.attack > 0 ? 1.5f * bears.stirs + 1.6f * bears.drawn - 1.2f * bears.strike  // coils up
                                       : 0.3f * std::sin(gait.phase * 2);
  const float stout = aside ? 0.045f : 0;  // seen from there it would be a plank
  const float z = 0.21f + stout + (gait.run ? 0.015f * std::cos(2 * gait.phase) : 0) - (gait.attack == 1 ? 0.02f : 0);
  const float gape = bears.drawn > 0    ? 0.3f * bears.drawn
                     : bears.crouch > 0 ? 0.09f + 0.08f * (1 - std::cos(gait.phase))
                     : aside            ? 0.06f
                                        : 0.02f;
  const float high = z + 0.03f + 0.04f * bears.drawn;
  // Where its tail is: 0 at the root, 1 at the tip.
  const auto tail = [&](float t) {
    const float swings = std::sin(t * 4.4f) * (wave + (aside ? 0 : 0.7f));
    // From the side a swing is seen by its height: it hangs, and its end whips up.
    const float lifts = aside ? (0.5f + 0.16f * wave) * t * t * t - 0.12f * std::sin(Pi * t) : 0;
    return V3{-0.4f - 0.96f * t, (0.06f + 0.13f * t) * swings, z + lifts - 0.13f * t * t};
  };

  // Broad and flat, pale where it nearly drags along the ground.
  for (const float s : {-1.f, 1.f}) {
    m.cap({-0.36f, s * 0.08f, z + 0.04f}, {0.28f, s * 0.08f, z + 0.04f}, 0.16f + stout, 0.155f + stout, skin);
    if (!aside) m.cap({-0.36f, s * 0.1f, z - 0.065f}, {0.3f, s * 0.1f, z - 0.06f}, 0.12f, 0.12f, belly);
  }
  if (aside) m.ell({-0.04f, -0.02f, z - 0.04f}, {0.5f, 0.29f, 0.215f}, belly);
  if (!aside) {  // its back rises to a ridge that catches the light, or from above it would be a plank
    for (Solid& flank : m.p) flank.pat = Pattern::Shaded;
    m.cap({-0.4f, 0, z + 0.1f}, {0.3f, 0, z + 0.1f}, 0.13f, 0.12f, skin);
  }
  constexpr int joints = 5;
  for (int i = 0; i < joints; i++) {
    const float t = float(i) / joints, next = float(i + 1) / joints;
    m.cap(tail(t), tail(next), (0.2f + stout) * (1 - 0.85f * t), (0.2f + stout) * (1 - 0.85f * next), skin);
  }
  m.cap(tail(0) + V3{0, 0, -0.08f}, tail(0.4f) + V3{0, 0, -0.05f}, 0.155f, 0.09f, belly);
  const size_t face = m.p.size();
  m.cap({0.26f, 0, z}, {0.48f, 0, high}, 0.18f, 0.15f, skin);
  m.cap({0.26f, 0, z - 0.08f}, {0.5f, 0, high - 0.09f}, 0.15f, 0.12f, belly);
  m.ell({0.53f, 0, high + 0.03f}, {0.15f, 0.19f, 0.11f}, skin);

  // Half of the head is jaw: long, and broad to its end.
  const V3 snout{1.06f - gape * 0.25f, 0, high + 0.01f + gape}, chin{1.03f - gape * 0.2f, 0, high - 0.1f - gape * 0.2f};
  for (const float s : {-1.f, 1.f}) {
    m.cap({0.5f, s * 0.08f, high - 0.08f}, chin + V3{0, s * 0.04f, 0}, 0.075f, 0.055f, jaw);
    m.cap({0.56f, s * 0.08f, high + 0.03f}, snout + V3{0, s * 0.05f, 0}, 0.085f, 0.06f, skin);
  }
  if (gape > 0.1f) m.cap({0.56f, 0, high - 0.02f}, chin + V3{-0.06f, 0, 0.04f}, 0.1f, 0.05f, Ramp("brick"));
  for (const float s : {-1.f, 1.f}) {
    m.ell(snout + V3{-0.01f, s * 0.045f, 0.06f}, {0.04f, 0.032f, 0.03f}, skin);
    // Under a heavy lid: open wide they would be a toy's.
    m.ell({0.5f, s * 0.1f, high + 0.125f}, {0.065f, 0.052f, 0.05f}, skin);
    m.ell({0.545f, s * 0.135f, high + 0.125f}, {0.034f, 0.03f, 0.024f}, gait.dead ? skin : Ramp("lamp"));
    m.ell({0.57f, s * 0.155f, high + 0.125f}, {0.011f, 0.013f, 0.02f}, skin);
    for (int i = 0; i < 5; i++) {
      const float t = 0.2f + 0.19f * float(i);
      const V3 above = V3{0.56f, s * 0.15f, high} * (1 - t) + (snout + V3{0, s * 0.095f, -0.03f}) * t;
      m.cap(above, above + V3{0, s * 0.01f, -0.08f}, 0.032f, 0.01f, claw);
      const V3 below = V3{0.56f, s * 0.11f, high - 0.05f} * (1 - t) + (chin + V3{0, s * 0.07f, 0.04f}) * t;
      if (gape > 0.05f) m.cap(below, below + V3{0, 0, 0.08f}, 0.026f, 0.01f, claw);
    }
  }

  Turn(m, face, {0.3f, 0, z}, 0.25f * Glance(gait), HeadGrows);

  // Scutes: three rows on the back, one fin along the tail.
  for (int i = 0; i < 6; i++) {
    for (const float y : {-0.13f, 0.f, 0.13f}) {
      const bool crest = y == 0 && !aside;
      const V3 at{-0.34f + 0.115f * float(i), y, z + stout + (crest ? 0.23f : y == 0 ? 0.185f : 0.17f)};
      m.cap(at, at + V3{-0.02f, 0, crest ? 0.1f : 0.055f}, 0.05f, 0.02f, ridge);
    }
  }
  for (int i = 0; i < 8; i++) {
    const float t = float(i) / 8;
    const V3 top = tail(t) + V3{0, 0, (0.18f + stout) * (1 - 0.78f * t)};
    m.cap(top, top + V3{-0.03f, 0, 0.09f - 0.03f * t}, 0.048f - 0.015f * t, 0.016f, ridge);
  }

  for (int i = 0; i < 4; i++) {
    const bool hind = i > 1;
    const float s = i & 1 ? 1.f : -1.f, p = gait.phase + (i == 0 || i == 3 ? 0 : Pi);
    const float step = gait.run ? 0.11f * std::sin(p) : 0, up = gait.run ? 0.06f * std::max(0.f, std::cos(p)) : 0;
    const bool far = aside && s > 0;  // these step out before and behind it
    const float x = hind ? (far ? -0.48f : aside ? -0.32f : -0.5f) : far ? 0.38f : 0.2f, y = far ? -0.13f : s * 0.36f;
    const V3 elbow{x - 0.03f, far ? -0.08f : s * 0.29f, 0.15f}, foot{x + 0.05f + step, y, 0.035f + up};
    const size_t first = m.p.size();
    m.cap({x, far ? 0 : s * 0.14f, z - 0.02f}, elbow, 0.095f, 0.085f, skin);
    m.cap(elbow, foot, 0.08f, 0.055f, skin);
    for (const float toe : {-0.045f, 0.f, 0.045f}) {
      m.cap(foot + V3{0.02f, toe, -0.005f}, foot + V3{0.1f, toe * 1.7f, -0.02f}, 0.028f, 0.012f,
            toe == 0 ? skin : claw);
    }
    for (size_t k = first; far && k < m.p.size(); k++) m.p[k].pat = Pattern::Shaded;
  }
  Nearer(m, gait);
  return m;
}

}  // namespace Forge
