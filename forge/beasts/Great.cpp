// The three animals that are bosses: bison, grizzly and alligator. They are shown at twice the size, so each has a more
// detailed model of its own.
#include <algorithm>
#include <cmath>

#include "forge/beasts/Beast.h"

namespace Forge {

namespace {

// How much shorter and broader an animal is made when it is seen from the front or from behind: without that it looks
// like a pole.
struct Foreshortening {
  float deep, wide;
  Vec3 operator()(float x, float y, float z) const { return {x * deep, y * wide, z}; }
};
Foreshortening ForeshorteningOf(View from, float deep, float wide) {
  return from == View::Side ? Foreshortening{1, 1} : Foreshortening{deep, wide};
}

// From 0 to 1, always the same for the same n.
float Random(int n) {
  const float v = std::sin(float(n) * 12.9898f) * 43758.5453f;
  return v - std::floor(v);
}

constexpr float HeadGrows = 1.2f;  // heads are enlarged

// How far it turns its head to the viewer, so that the face shows from behind, too.
float Glance(const BeastPose& g) {
  return g.dead ? 0 : g.view == View::Front ? -0.5f : g.view == View::Back ? -1.2f : -0.25f;
}

// Rotates and scales all solids from `first` on around a point.
void RotateAndScale(Model& m, size_t first, Vec3 about, float yaw, float grows) {
  const auto moved = [&](Vec3 p) { return about + RotateZ(p - about, yaw) * grows; };
  for (size_t i = first; i < m.solids.size(); i++) {
    Solid& s = m.solids[i];
    s.a = moved(s.a);
    if (s.kind == Solid::Capsule) s.b = moved(s.b);
    if (s.kind == Solid::Ellipsoid) s.shape = s.shape * grows, s.yaw += yaw;
    s.r1 *= grows;
    s.r2 *= grows;
  }
}

// Makes near parts larger when the animal comes towards the viewer: without perspective it looks tilted.
void ExaggeratePerspective(Model& m, const BeastPose& g) {
  if (g.view != View::Front) return;  // from behind this would make the head small
  constexpr float much = 0.1f;
  for (Solid& s : m.solids) {
    const auto grows = [&](Vec3 p) { return 1 + much * p.x; };
    const float k = grows(s.a);
    s.r1 *= k;
    s.r2 *= s.kind == Solid::Capsule ? grows(s.b) : k;
    s.shape = s.shape * k;
    s.a = s.a * k;
    if (s.kind == Solid::Capsule) s.b = s.b * grows(s.b);
  }
}

// A small dark eye under a heavy brow, which looks more dangerous than one with white. `out` is the direction it looks
// in.
void EyeUnderBrow(Model& m, int brow, Vec3 at, Vec3 out, float r, float side, bool dead) {
  m.Ellipsoid(at, {r, r, r * 0.8f}, Ramp("eye"));
  if (dead) return;
  m.Ellipsoid(at + out * (0.75f * r) + Vec3{0, 0, 0.3f * r}, {0.45f * r, 0.45f * r, 0.4f * r}, Ramp("lamp"));
  m.Capsule(at + Vec3{-0.3f * r, 1.1f * side * r, 1.5f * r}, at + Vec3{0.6f * r, -0.9f * side * r, 0.75f * r}, 0.5f * r,
            0.4f * r, brow);
}

// Threads of spittle that swing.
void Drool(Model& m, Vec3 jaw, const BeastPose& g) {
  if (g.dead) return;
  const float swings = 0.03f * std::sin(g.phase + 1);
  for (const float s : {-1.f, 1.f}) {
    const Vec3 from = jaw + Vec3{0, 0.06f * s, 0}, to = from + Vec3{-swings, swings, s < 0 ? -0.08f : -0.05f};
    m.Capsule(from, to, 0.012f, 0.008f, Ramp("paint"));
  }
}

// The movement of the whole body, from the pose.
struct Motion {
  explicit Motion(const BeastPose& g)
      : crouch(g.attack == 1 || g.attack == 2 ? g.attackProgress : 0),
        drawn(g.attack == 2 ? g.attackProgress : 0),
        strike(g.attack == 3 ? g.attackProgress : 0),
        sways(g.attack == 1 ? std::sin(g.phase) : 0) {}
  float crouch, drawn, strike;
  float sways;  // from side to side, while it crouches
};

struct Step {
  float reach = 0, fold = 0;
};
// The position of a foot. Two feet are always on the ground, since the animal is too heavy to leap.
Step StepOf(const BeastPose& pose, bool hind, bool left) {
  if (!pose.run) return {};
  const float p = pose.phase + (left ? Pi : 0) + (hind ? Pi / 2 : 0);
  // From the front and from behind, long steps look as if it walked on stilts.
  const float seen = pose.view == View::Side ? 1 : 0.42f;
  return {0.3f * seen * std::sin(p), seen * std::max(0.f, std::cos(p))};
}

// From the side, the far legs stand further in, so that they show between the near ones.
float FarLeg(const BeastPose& pose, bool far) {
  return !far || pose.view != View::Side ? 0 : pose.run ? 0.07f : 0.2f;
}

// Darkens the legs behind the others, so that near and far ones do not look like one.
void ShadeFarLegs(Model& m, size_t first, const BeastPose& pose, int coat, int dark) {
  for (size_t i = first; i < m.solids.size(); i++) {
    Solid& s = m.solids[i];
    s.pattern = Pattern::Shaded;
    if (pose.view == View::Side && s.mat == coat) s.mat = dark;
  }
}

// Locks of fur that hang from an ellipsoid, in rows between the heights `high` and `low`, where 1 is its top.
struct Locks {
  Vec3 at, half;
  float high, low;
  int rows, around;
  float length, thick, back;  // back: how far they lean towards the tail
  int mat;
};
void AddLocks(Model& m, const Locks& c) {
  const auto on = [&](float up, Vec3 out) {
    const float ring = std::sqrt(std::max(0.f, 1 - up * up));
    return Vec3{c.half.x * ring * out.x, c.half.y * ring * out.y, c.half.z * up};
  };
  for (int row = 0; row < c.rows; row++) {
    const float up = c.high + (c.low - c.high) * float(row) / float(std::max(1, c.rows - 1));
    for (int i = 0; i < c.around; i++) {
      const int n = row * 31 + i;
      const float a = (float(i) + 0.5f * float(row & 1) + 0.4f * Random(n)) * 2 * Pi / float(c.around);
      const float length = c.length * (0.7f + 0.6f * Random(n + 7)), end = up - length / c.half.z;
      const Vec3 out{std::cos(a), std::sin(a), 0};
      // On the upper half the locks lie on the body; on the lower half they hang.
      Vec3 tip = on(up > 0 ? std::max(end, 0.f) : up, out);
      tip = Vec3{tip.x * 1.04f - c.back * (0.5f - 0.5f * out.x) * length, tip.y * 1.04f, c.half.z * end};
      m.Capsule(c.at + on(up, out) * (1 - 1.15f * c.thick / c.half.y), c.at + tip, c.thick, c.thick * 0.25f, c.mat);
    }
  }
}

}  // namespace

Model WhiteBison(const BeastPose& pose) {
  Model m;
  const int coat = Ramp("bone"), mane = Ramp("linen"), dark = Ramp("chestnut"), mop = Ramp("boot"), hoof = Ramp("ink");
  const bool ahead = pose.view != View::Side, front = pose.view == View::Front, back = pose.view == View::Back;
  const Foreshortening at = ForeshorteningOf(pose.view, 0.95f, 1.18f);
  const float swing = pose.run ? std::sin(pose.phase) : 0, beat = pose.run ? std::cos(2 * pose.phase) : 0;
  const float breath = pose.run || pose.attack || pose.dead ? 0 : 0.03f * std::sin(pose.phase * 2);
  const Motion motion(pose);
  const float rear = 0.02f * beat + 0.09f * motion.crouch,
              fore = -0.025f * beat + breath - 0.03f * motion.crouch + 0.1f * motion.strike;

  // Narrow hips and a huge hump.
  const Vec3 rump = at(-0.54f, 0, 0.74f + rear), rumpHalf{0.33f * at.deep, 0.27f * at.wide, front ? 0.27f : 0.32f};
  m.Ellipsoid(rump, rumpHalf, coat);
  m.Capsule(rump + Vec3{0.04f, 0, 0.02f}, at(0.02f, 0, 0.98f + fore), 0.29f, 0.37f, coat);
  const Vec3 hump = at(0.12f, 0, 0.98f + fore), humpHalf{0.43f * at.deep, 0.39f * at.wide, 0.43f};
  const Vec3 chest = at(0.34f, 0, 0.7f + fore), chestHalf{0.33f * at.deep, 0.31f * at.wide, 0.36f};
  m.Ellipsoid(hump, humpHalf, mane);
  m.Ellipsoid(chest, chestHalf, mane);
  const float stirs = 8 * breath;  // of its wool
  AddLocks(m, {hump + Vec3{0.05f * at.deep, 0, 0}, humpHalf * 1.06f, 0.55f, -0.4f, 4, 14, 0.3f, 0.075f, 0.45f + stirs,
               mane});
  AddLocks(m, {chest, chestHalf, -0.1f, -0.6f, 3, 13, 0.14f, 0.06f, 0.2f + stirs, mane});  // above the knees
  AddLocks(m, {rump, rumpHalf, 0.1f, -0.5f, 3, 11, 0.09f, 0.045f, 0.4f, coat});

  // The head is low and in front of everything.
  const bool bellows = motion.strike > 0.6f;
  const float down = back ? 0.05f : 0.18f;  // higher from behind, where the wool would hide it
  const float toss = 0.36f * motion.strike - down * motion.crouch - 0.06f * motion.drawn +
                     (pose.dead ? 0 : 0.06f * beat + breath);  // nods while it walks
  const float crown = back ? 0.74f : front ? 0.88f : 0.62f;    // from behind it has to show over the hump
  const Vec3 head = at((front  ? 0.7f
                        : back ? 0.92f
                               : 0.82f) -
                           0.07f * motion.drawn,
                       ahead ? 0.04f * swing + 0.05f * motion.sways : 0, crown + fore * 0.5f + toss);
  const float r = 0.25f;
  const Vec3 nape = at(0.45f, 0, (back ? 0.92f : 0.8f) + fore);
  m.Capsule(nape, head, 0.28f, 0.2f, back ? dark : mane);
  AddLocks(m, {(nape + head) * 0.5f, {0.2f * at.deep, 0.27f, 0.26f}, 0.2f, -0.5f, 3, 12, 0.2f, 0.055f, 0.2f, mane});
  const size_t face = m.solids.size();
  m.Ellipsoid(head, {r * (ahead ? 0.9f : 0.95f), r, r * 1.2f}, Ramp("leather"));
  const Vec3 nose = head + (ahead ? Vec3{0.16f, 0, -0.2f} : Vec3{0.17f, 0, -0.24f}) +
                    Vec3{0, 0, 0.14f * motion.strike} + Vec3{-0.08f, 0, 0} * motion.drawn;
  m.Capsule(head + Vec3{0.05f, 0, -0.06f}, nose, 0.17f, 0.12f, Ramp("hide"));
  m.Ellipsoid(nose + Vec3{0.075f, 0, 0.01f}, {0.05f, 0.085f, 0.05f}, hoof);
  if (bellows) m.Capsule(nose + Vec3{-0.06f, 0, -0.12f}, nose + Vec3{0.04f, 0, -0.13f}, 0.06f, 0.05f, Ramp("brick"));
  if (bellows) Drool(m, nose + Vec3{0.03f, 0, -0.17f}, pose);
  m.Ellipsoid(head + Vec3{-0.03f, 0, 0.2f}, {0.17f, 0.19f, 0.13f}, mop);
  const Vec3 chin = (head + nose) * 0.5f + Vec3{-0.06f, 0, -0.12f};
  for (const float s : {-1.f, 0.f, 1.f}) {
    m.Capsule(chin + Vec3{0, s * 0.06f, 0},
              chin + Vec3{-0.03f - 0.05f * swing, s * 0.04f, -0.3f - (s == 0 ? 0.07f : 0)}, 0.1f, 0.015f, mop);
  }
  for (const float s : {-1.f, 1.f}) {
    EyeUnderBrow(m, mop, head + Vec3{r * 0.72f, s * r * 0.62f, 0.02f}, {0.75f, 0.5f * s, -0.1f}, 0.036f, s, pose.dead);
    // Horns that bend out, then up, with pale tips. From the side and from behind the far one is shorter and points
    // forward; the near one has a dark outline, to stand out from the wool.
    const bool far = s > 0 && !front;
    Vec3 last = head + (front ? Vec3{-0.03f, s * r * 0.75f, 0.17f} : Vec3{far ? 0.1f : -0.07f, s * r * 0.6f, 0.15f});
    constexpr Vec3 Ahead[] = {{0, 0.13f, 0.02f}, {0.01f, 0.11f, 0.09f}, {0.015f, 0.04f, 0.14f}, {0.02f, -0.04f, 0.15f}};
    constexpr Vec3 Aside[] = {{0.05f, 0.06f, 0}, {0.09f, 0.02f, 0.03f}, {0.06f, 0, 0.09f}, {-0.02f, 0, 0.11f}};
    constexpr Vec3 Far[] = {{0.05f, 0.04f, 0.01f}, {0.06f, 0.02f, 0.04f}, {0.04f, 0, 0.08f}, {0, 0, 0.09f}};
    const Vec3 beyond = front ? Vec3{-0.06f, 0, -0.03f} : Vec3{-0.015f, 0.06f, -0.03f};
    for (int i = 0; i < 4; i++) {
      const Vec3 step = (far ? Far : front ? Ahead : Aside)[i], next = last + Vec3{step.x, s * step.y, step.z};
      const float thick = 0.07f - 0.013f * float(i), thin = thick - 0.013f;
      m.Capsule(last, next, thick, thin, i == 0 ? hoof : Ramp("bone"));
      if (s < 0) m.Capsule(last + beyond, next + beyond, thick + 0.016f, thin + 0.016f, hoof);
      last = next;
    }
  }
  RotateAndScale(m, face, (nape + head) * 0.5f, Glance(pose), HeadGrows);

  // Locks that cover the seams between cheek, fleece and forehead.
  constexpr float Locks[] = {0.2f, 0.12f, 0.24f, 0.15f};
  for (int i = 0; i < 4 && !ahead; i++) {
    const Vec3 root = head + Vec3{-0.25f, -0.26f, 0.08f - 0.1f * float(i)};
    m.Capsule(root, root + Vec3{Locks[i], -0.07f, -0.07f - 0.4f * Locks[i]}, 0.085f, 0.012f, mane);
    const Vec3 crest = head + Vec3{-0.1f, -0.16f, 0.26f - 0.05f * float(i)};
    m.Capsule(crest, crest + Vec3{-0.13f - 0.4f * Locks[i], -0.14f, -0.05f}, 0.06f, 0.012f, mop);
  }

  // From behind the tail points to the side: down it looks like a fifth leg.
  const Vec3 tail = at(back ? -0.9f : -0.83f, back ? 0.08f : 0, 0.86f + rear);
  const float lashes = 0.05f * std::sin(pose.phase * 2);
  const Vec3 hang =
      tail + (back ? Vec3{-0.08f, 0.2f, 0.02f + lashes} : Vec3{-0.1f * at.deep, lashes, pose.run ? -0.16f : -0.3f});
  m.Capsule(tail, hang, 0.035f, 0.028f, ahead && !back ? mane : coat);
  m.Capsule(hang, hang + (back ? Vec3{-0.04f, 0.06f, -0.14f} : Vec3{-0.04f, 0, -0.13f}), 0.05f, 0.015f, mop);

  for (int i = 0; i < 4; i++) {
    const bool hind = i > 1;
    const float s = i & 1 ? 1.f : -1.f;
    auto [reach, fold] = StepOf(pose, hind, i & 1);
    if (motion.strike > 0) reach = hind ? -0.1f : 0.12f;
    if (motion.crouch > 0) reach = hind ? 0.05f : 0;
    if (motion.crouch > 0 && motion.drawn == 0 && i == 0) {  // this foot paws the ground: up and ahead, down, and back
      reach = 0.32f * motion.sways - 0.12f;
      fold = 1.2f * std::max(0.f, std::cos(pose.phase));
    }
    const float inward = FarLeg(pose, s > 0);
    float x = hind ? -0.6f + inward : 0.34f - inward, y = s * (hind ? 0.17f : ahead ? 0.24f : 0.2f);
    if (front) x += hind ? 0 : 0.08f, y = s * (hind ? 0.24f : 0.28f);  // apart, so that they show beside the head
    // From behind, the feet are closer together than the rump is wide.
    const float under = back && hind ? 0.1f : 0, steps = !hind ? 0.02f : front ? 0.08f : back ? -0.02f : -0.04f;
    const Vec3 hip = at(x + under, y, 0.6f + (hind ? rear : fore));
    Vec3 foot = at(x + under + reach + steps, y, 0.05f + (ahead ? 0.34f : 0.15f) * fold);
    if (pose.dead) foot.z = hip.z - (s < 0 ? 0.52f : 0.4f);
    const Vec3 knee = (hip + foot) * 0.5f + Vec3{(hind ? -0.07f : 0.06f + 0.08f * fold) * at.deep, 0, 0.02f};
    const size_t first = m.solids.size();
    m.Capsule(hip, knee, hind ? 0.2f : 0.15f, 0.09f, hind ? coat : mane);
    m.Capsule(knee, foot + Vec3{0, 0, 0.06f}, 0.08f, 0.06f, dark);
    m.Capsule(foot + Vec3{0, 0, 0.02f}, foot + Vec3{0.03f, 0, -0.01f}, 0.065f, 0.07f, hoof);
    if (ahead ? hind == front : s > 0) ShadeFarLegs(m, first, pose, coat, Ramp("duster"));
  }
  // From the front and from behind it is made broader and lower.
  if (ahead) Resize(m, {1, 1, 0.84f}, 1);
  ExaggeratePerspective(m, pose);
  return m;
}

Model Grizzly(const BeastPose& pose) {
  Model m;
  const int fur = Ramp("chestnut"), tips = Ramp("leather"), dark = Ramp("boot"), pale = Ramp("hide"),
            claw = Ramp("bone");
  const bool ahead = pose.view != View::Side, front = pose.view == View::Front,
             rears = pose.attack == 2 || (pose.attack == 3 && pose.attackProgress > 0.6f);
  const Motion motion(pose);
  const Foreshortening at = ForeshorteningOf(pose.view, rears ? 0.7f : 0.9f, rears ? 1.08f : 1.15f);
  const float swing = pose.run ? std::sin(pose.phase) : 0, beat = pose.run ? std::cos(pose.phase) : 0;
  const float breath = pose.run || pose.attack || pose.dead ? 0 : 0.03f * std::sin(pose.phase * 2);
  const float low = pose.attack == 1 ? -0.14f * pose.attackProgress : rears ? 0 : -0.2f * motion.strike;
  const float pitch = -0.05f * beat;
  const float rear = (pose.attack == 1 ? 0.04f * pose.attackProgress : 0) - pitch, fore = pitch + breath + low;

  // It rears by turning around its hips.
  const Vec3 hips{-0.5f, 0, 0.6f + rear};
  const float lift = rears ? 1.2f * motion.drawn + 0.55f * motion.strike : 0;
  const auto trunk = [&](float x, float y, float z) {
    const Vec3 p = hips + RotateY(Vec3{x, y, z} - hips, -lift);
    return at(p.x, p.y, p.z);
  };
  const Vec3 rump = trunk(-0.5f, 0, 0.64f + rear), ribs = trunk(0.16f, 0, 0.68f + fore),
             hump = trunk(0.2f, 0, 0.88f + fore);
  m.Ellipsoid(rump, {0.38f * at.deep, 0.33f * at.wide, 0.37f}, fur);
  if (rears) {  // upright it shows a waist and a paler belly
    const Vec3 waist = trunk(-0.2f, 0, 0.66f);
    m.Capsule(rump + Vec3{0.05f, 0, 0.02f}, waist, 0.35f, 0.29f, fur);
    m.Capsule(waist, ribs, 0.29f, 0.36f, fur);
    const float girth = ahead ? 0.25f : 0.22f, under = ahead ? 0.3f : 0.42f;
    m.Capsule(trunk(-0.36f, 0, under), trunk(0.34f, 0, under + 0.06f), girth, girth * 0.7f, Ramp("hide"));
  } else {
    m.Capsule(rump + Vec3{0.08f, 0, 0.08f}, ribs, 0.28f, 0.38f, fur);  // the belly
  }
  m.Ellipsoid(hump, {0.36f * (ahead ? 0.75f : 1), 0.31f * at.wide, 0.32f}, tips);
  AddLocks(m,
           {hump, {0.36f * (ahead ? 0.75f : 1), 0.31f * at.wide, 0.32f}, 0.7f, -0.2f, 4, 13, 0.16f, 0.05f, 0.5f, tips});
  AddLocks(m, {rump, {0.38f * at.deep, 0.33f * at.wide, 0.37f}, 0.5f, 0, 3, 12, 0.07f, 0.05f, 0.5f, fur});
  AddLocks(m, {ribs, {0.37f * at.deep, 0.36f, 0.36f}, 0.3f, -0.2f, 3, 12, 0.08f, 0.055f, 0.5f, fur});  // a smooth belly

  // A heavy shoulder.
  if (!ahead && !rears) m.Ellipsoid(trunk(0.28f, -0.17f, 0.62f + fore), {0.24f, 0.22f, 0.32f}, fur);

  // From the front the ears have to show above the back.
  const float r = 0.27f;
  const Vec3 head = rears ? trunk(0.62f, 0, 0.74f) + Vec3{0.1f * at.deep, 0, 0.04f}
                          : at(0.74f, 0.07f * motion.sways,
                               0.8f + fore + low +
                                   (front   ? 0.16f
                                    : ahead ? 0.06f
                                            : 0) +
                                   0.02f * swing);
  m.Capsule(rears ? trunk(0.25f, 0, 0.76f) : at(0.36f, 0, 0.78f + fore), head, 0.33f, 0.24f, fur);
  const size_t face = m.solids.size();
  m.Ellipsoid(head, {r, r * 1.02f, r * 0.85f}, fur);
  const Vec3 nose = head + (ahead ? Vec3{0.28f, 0, -0.12f} : Vec3{0.31f, 0, -0.12f});
  m.Capsule(head + Vec3{0.08f, 0, -0.02f}, nose + Vec3{-0.06f, 0, 0.04f}, 0.2f, 0.125f, fur);  // a broad bridge
  m.Capsule(head + Vec3{0.16f, 0, -0.1f}, nose, 0.155f, 0.12f, pale);
  m.Ellipsoid(nose + Vec3{0.09f, 0, 0.06f}, {0.055f, 0.08f, 0.05f}, Ramp("ink"));
  m.Ellipsoid(nose + Vec3{0.12f, -0.02f, 0.095f}, {0.02f, 0.03f, 0.015f}, Ramp("steel"));  // wet
  const bool snarls = rears || pose.attack == 1;
  if (snarls) {
    const Vec3 jaw = nose + Vec3{-0.05f, 0, -0.2f};
    m.Capsule(head + Vec3{0.1f, 0, -0.2f}, jaw, 0.1f, 0.07f, pale);
    m.Capsule(head + Vec3{0.16f, 0, -0.16f}, jaw + Vec3{0.01f, 0, 0.07f}, 0.07f, 0.06f, Ramp("brick"));
  }
  for (const float s : {-1.f, 1.f}) {
    const Vec3 ear = head + Vec3{-0.1f, s * 0.2f, 0.18f};  // half in its fur
    m.Ellipsoid(ear, {0.05f, 0.075f, 0.08f}, fur);
    m.Ellipsoid(ear + Vec3{0.035f, 0, -0.01f}, {0.025f, 0.045f, 0.05f}, dark);
    // From the side only the near eye: the far brow looks like a horn on the nose.
    if (front) {
      EyeUnderBrow(m, tips, head + Vec3{r * 0.84f, s * r * 0.46f, 0.06f}, {0.9f, 0, -0.1f}, 0.036f, s, pose.dead);
    } else if (s < 0) {
      EyeUnderBrow(m, dark, head + Vec3{r * 0.66f, s * r * 0.7f, 0.07f}, {0.75f, -0.6f, -0.1f}, 0.036f, s, pose.dead);
    }
    if (snarls)
      m.Capsule(nose + Vec3{0.04f, s * 0.06f, -0.06f}, nose + Vec3{0.04f, s * 0.06f, -0.14f}, 0.02f, 0.01f, claw);
  }
  if (rears) Drool(m, nose + Vec3{0, 0, -0.25f}, pose);
  RotateAndScale(m, face, (head + ribs) * 0.5f, Glance(pose), HeadGrows);
  m.Ellipsoid(trunk(-0.9f, 0, 0.72f + rear), {0.08f, 0.08f, 0.08f}, fur);
  for (int i = 0; i < 4 && !ahead; i++) {  // the silver hairs on its back
    const float x = 0.02f - 0.09f * float(i);
    m.Capsule(trunk(x, -0.31f, 0.84f + fore), trunk(x - 0.07f, -0.355f, 0.62f + fore), 0.02f, 0.012f, tips);
  }

  for (int i = 0; i < 4; i++) {
    const bool hind = i > 1;
    const float s = i & 1 ? 1.f : -1.f;
    auto [reach, fold] = StepOf(pose, hind, i & 1);
    // Shifts its weight from one front paw to the other.
    if (pose.attack == 1 && !hind) fold = 0.5f * std::max(0.f, s * motion.sways);
    const float inward = FarLeg(pose, s > 0);
    // Closer together from the side, where the far feet seem to float otherwise.
    const float apart = s > 0 && !ahead ? 0.4f : 1;
    const float x = hind ? -0.55f + 1.3f * inward : 0.34f - inward, y = s * (hind ? 0.2f : 0.23f) * apart;
    const Vec3 hip = hind ? at(x, y, 0.5f + rear) : trunk(x, y, 0.56f + fore);
    Vec3 foot = at(x + reach + 0.03f, y * (ahead ? 1.15f : 1), 0.07f + (ahead || pose.attack ? 0.24f : 0.15f) * fold);
    if (rears && !hind)
      foot = hip + Vec3{0.36f * (ahead ? 0.6f : 1), s * (ahead ? 0.2f : 0.06f), ahead ? 0.1f : s < 0 ? -0.12f : 0.06f};
    if (rears && i == 0 && motion.strike > 0)  // the paw that strikes
      foot = hip + Vec3{0.56f * (ahead ? 0.6f : 1), ahead ? 0.16f : 0, front ? -0.42f : -0.3f};
    if (pose.dead) foot.z = hip.z - (s < 0 ? 0.46f : 0.36f);
    // Hind legs have a heel above the paw.
    const Vec3 knee = hind && !pose.dead ? foot + Vec3{-0.08f * at.deep, 0, 0.17f}
                                         : (hip + foot) * 0.5f + Vec3{(hind ? -0.05f : 0.04f) * at.deep, 0, 0};
    const size_t first = m.solids.size();
    m.Capsule(hip, knee, 0.19f, hind ? 0.115f : 0.14f, fur);
    m.Capsule(knee, foot + Vec3{0, 0, 0.03f}, hind ? 0.105f : 0.14f, hind ? 0.085f : 0.11f, dark);
    m.Ellipsoid(foot + Vec3{0.05f, 0, 0}, {0.15f, 0.125f, 0.085f}, dark);
    for (int k = 0; k < 4; k++) {
      const Vec3 toe = foot + Vec3{0.16f, (float(k) - 1.5f) * 0.055f, 0};
      m.Capsule(toe, toe + Vec3{0.06f, 0, -0.035f}, 0.026f, 0.012f, claw);
    }
    if (ahead ? hind == front : s > 0) ShadeFarLegs(m, first, pose, fur, fur);
  }
  if (ahead && !rears) Resize(m, {1, 1, 0.88f}, 1);  // lower, so that it does not seem to stand on two legs
  ExaggeratePerspective(m, pose);
  return m;
}

Model Gator(int skin, int belly, int jaw, const BeastPose& pose) {
  Model m;
  const int claw = Ramp("bone"), ridge = Ramp("moss");  // the ridge of its back is green
  const bool aside = pose.view == View::Side;
  const Motion motion(pose);
  const float wave = pose.run          ? std::sin(pose.phase)
                     : pose.attack > 0 ? 1.5f * motion.sways + 1.6f * motion.drawn - 1.2f * motion.strike  // coils up
                                       : 0.3f * std::sin(pose.phase * 2);
  const float stout = aside ? 0.045f : 0;  // thicker from the side
  const float z = 0.21f + stout + (pose.run ? 0.015f * std::cos(2 * pose.phase) : 0) - (pose.attack == 1 ? 0.02f : 0);
  const float gape = motion.drawn > 0    ? 0.3f * motion.drawn
                     : motion.crouch > 0 ? 0.09f + 0.08f * (1 - std::cos(pose.phase))
                     : aside             ? 0.06f
                                         : 0.02f;
  const float high = z + 0.03f + 0.04f * motion.drawn;
  // A point of its tail, from 0 at the root to 1 at the tip.
  const auto tail = [&](float t) {
    const float swings = std::sin(t * 4.4f) * (wave + (aside ? 0 : 0.7f));
    // From the side, the swing shows as a movement up and down.
    const float lifts = aside ? (0.5f + 0.16f * wave) * t * t * t - 0.12f * std::sin(Pi * t) : 0;
    return Vec3{-0.4f - 0.96f * t, (0.06f + 0.13f * t) * swings, z + lifts - 0.13f * t * t};
  };

  // A broad flat body with a pale belly.
  for (const float s : {-1.f, 1.f}) {
    m.Capsule({-0.36f, s * 0.08f, z + 0.04f}, {0.28f, s * 0.08f, z + 0.04f}, 0.16f + stout, 0.155f + stout, skin);
    if (!aside) m.Capsule({-0.36f, s * 0.1f, z - 0.065f}, {0.3f, s * 0.1f, z - 0.06f}, 0.12f, 0.12f, belly);
  }
  if (aside) m.Ellipsoid({-0.04f, -0.02f, z - 0.04f}, {0.5f, 0.29f, 0.215f}, belly);
  if (!aside) {  // a lit ridge along the back, without which it looks flat from above
    for (Solid& flank : m.solids) flank.pattern = Pattern::Shaded;
    m.Capsule({-0.4f, 0, z + 0.1f}, {0.3f, 0, z + 0.1f}, 0.13f, 0.12f, skin);
  }
  constexpr int joints = 5;
  for (int i = 0; i < joints; i++) {
    const float t = float(i) / joints, next = float(i + 1) / joints;
    m.Capsule(tail(t), tail(next), (0.2f + stout) * (1 - 0.85f * t), (0.2f + stout) * (1 - 0.85f * next), skin);
  }
  m.Capsule(tail(0) + Vec3{0, 0, -0.08f}, tail(0.4f) + Vec3{0, 0, -0.05f}, 0.155f, 0.09f, belly);
  const size_t face = m.solids.size();
  m.Capsule({0.26f, 0, z}, {0.48f, 0, high}, 0.18f, 0.15f, skin);
  m.Capsule({0.26f, 0, z - 0.08f}, {0.5f, 0, high - 0.09f}, 0.15f, 0.12f, belly);
  m.Ellipsoid({0.53f, 0, high + 0.03f}, {0.15f, 0.19f, 0.11f}, skin);

  // Long broad jaws.
  const Vec3 snout{1.06f - gape * 0.25f, 0, high + 0.01f + gape},
      chin{1.03f - gape * 0.2f, 0, high - 0.1f - gape * 0.2f};
  for (const float s : {-1.f, 1.f}) {
    m.Capsule({0.5f, s * 0.08f, high - 0.08f}, chin + Vec3{0, s * 0.04f, 0}, 0.075f, 0.055f, jaw);
    m.Capsule({0.56f, s * 0.08f, high + 0.03f}, snout + Vec3{0, s * 0.05f, 0}, 0.085f, 0.06f, skin);
  }
  if (gape > 0.1f) m.Capsule({0.56f, 0, high - 0.02f}, chin + Vec3{-0.06f, 0, 0.04f}, 0.1f, 0.05f, Ramp("brick"));
  for (const float s : {-1.f, 1.f}) {
    m.Ellipsoid(snout + Vec3{-0.01f, s * 0.045f, 0.06f}, {0.04f, 0.032f, 0.03f}, skin);
    // Half-closed eyes, which look more dangerous.
    m.Ellipsoid({0.5f, s * 0.1f, high + 0.125f}, {0.065f, 0.052f, 0.05f}, skin);
    m.Ellipsoid({0.545f, s * 0.135f, high + 0.125f}, {0.034f, 0.03f, 0.024f}, pose.dead ? skin : Ramp("lamp"));
    m.Ellipsoid({0.57f, s * 0.155f, high + 0.125f}, {0.011f, 0.013f, 0.02f}, skin);
    for (int i = 0; i < 5; i++) {
      const float t = 0.2f + 0.19f * float(i);
      const Vec3 above = Vec3{0.56f, s * 0.15f, high} * (1 - t) + (snout + Vec3{0, s * 0.095f, -0.03f}) * t;
      m.Capsule(above, above + Vec3{0, s * 0.01f, -0.08f}, 0.032f, 0.01f, claw);
      const Vec3 below = Vec3{0.56f, s * 0.11f, high - 0.05f} * (1 - t) + (chin + Vec3{0, s * 0.07f, 0.04f}) * t;
      if (gape > 0.05f) m.Capsule(below, below + Vec3{0, 0, 0.08f}, 0.026f, 0.01f, claw);
    }
  }

  RotateAndScale(m, face, {0.3f, 0, z}, 0.25f * Glance(pose), HeadGrows);

  // Three rows of scutes on its back, and one along the tail.
  for (int i = 0; i < 6; i++) {
    for (const float y : {-0.13f, 0.f, 0.13f}) {
      const bool crest = y == 0 && !aside;
      const Vec3 at{-0.34f + 0.115f * float(i), y, z + stout + (crest ? 0.23f : y == 0 ? 0.185f : 0.17f)};
      m.Capsule(at, at + Vec3{-0.02f, 0, crest ? 0.1f : 0.055f}, 0.05f, 0.02f, ridge);
    }
  }
  for (int i = 0; i < 8; i++) {
    const float t = float(i) / 8;
    const Vec3 top = tail(t) + Vec3{0, 0, (0.18f + stout) * (1 - 0.78f * t)};
    m.Capsule(top, top + Vec3{-0.03f, 0, 0.09f - 0.03f * t}, 0.048f - 0.015f * t, 0.016f, ridge);
  }

  for (int i = 0; i < 4; i++) {
    const bool hind = i > 1;
    const float s = i & 1 ? 1.f : -1.f, p = pose.phase + (i == 0 || i == 3 ? 0 : Pi);
    const float step = pose.run ? 0.11f * std::sin(p) : 0, up = pose.run ? 0.06f * std::max(0.f, std::cos(p)) : 0;
    const bool far = aside && s > 0;  // the far feet stand further out, so that they show beside the body
    const float x = hind ? (far ? -0.48f : aside ? -0.32f : -0.5f) : far ? 0.38f : 0.2f, y = far ? -0.13f : s * 0.36f;
    const Vec3 elbow{x - 0.03f, far ? -0.08f : s * 0.29f, 0.15f}, foot{x + 0.05f + step, y, 0.035f + up};
    const size_t first = m.solids.size();
    m.Capsule({x, far ? 0 : s * 0.14f, z - 0.02f}, elbow, 0.095f, 0.085f, skin);
    m.Capsule(elbow, foot, 0.08f, 0.055f, skin);
    for (const float toe : {-0.045f, 0.f, 0.045f}) {
      m.Capsule(foot + Vec3{0.02f, toe, -0.005f}, foot + Vec3{0.1f, toe * 1.7f, -0.02f}, 0.028f, 0.012f,
                toe == 0 ? skin : claw);
    }
    for (size_t k = first; far && k < m.solids.size(); k++) m.solids[k].pattern = Pattern::Shaded;
  }
  ExaggeratePerspective(m, pose);
  return m;
}

}  // namespace Forge
