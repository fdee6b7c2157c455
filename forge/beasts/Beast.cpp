#include "forge/beasts/Beast.h"

#include <algorithm>
#include <cmath>

namespace Forge {

namespace {

int Eye() {
  return Ramp("eye");
}

// A leg of three pieces between hip, two joints and foot. Hind legs bend forward at the knee and back at the hock.
struct Leg {
  float x, y, phase;
  bool hind;
};

// Builds the model of a four-legged animal.
struct BeastBuilder {
  const Beast& b;
  const BeastPose& pose;

  // From the front and from behind, the model is made shorter and broader: otherwise it looks like a pole.
  const bool ahead = pose.view != View::Side, front = pose.view == View::Front;
  const bool cat = b.tailTip >= 0, heavy = b.hump > 0;
  const float deep = ahead ? 0.55f : 1, wide = ahead ? 1.22f : 1, half = b.length * deep;
  const float swing = pose.run ? std::sin(pose.phase) : 0, beat = pose.run ? std::cos(pose.phase) : 0;
  const float crouch = pose.attack == 1 ? -0.3f * b.leg : 0, leap = pose.attack != 2 ? 0 : heavy ? 0.03f : 0.1f;
  const float breath = pose.run || pose.attack || pose.dead ? 0 : 0.012f * std::sin(pose.phase * 2);
  const float z = pose.dead ? b.chest * 0.9f + 0.08f : b.leg + b.chest * 0.62f + 0.04f * swing + crouch + leap;
  const float stretch = (pose.attack == 2 ? 0.08f : 0.05f * swing) * deep;
  // The back bends and stretches with the stride: shoulders and hips rise in turn.
  const float hips = z + 0.01f - 0.04f * beat + (pose.attack == 1 ? 0.05f : 0), ribs = z + 0.03f * beat + breath;
  const Vec3 chest{half * 0.52f + stretch, 0, ribs}, rump{-half * 0.78f - stretch, 0, hips};
  const Pattern fleece = b.mane > 0 ? Pattern::Stalks : Pattern::None;
  const float big = ahead ? 1.2f : 1, r = b.head * big;  // r: of the skull
  Vec3 neck, head;
  Model m;

  void Trunk() {
    // A cat arches its back with each leap.
    const float arch = !cat || pose.dead ? 0 : pose.attack == 2 ? 0.08f : pose.run ? 0.05f - 0.05f * swing : 0.03f;
    const auto trunk = [&](Vec3 from, Vec3 to, float r1, float r2, int mat) {
      const Vec3 middle = (from + to) * 0.5f + Vec3{0, 0, arch};
      m.Capsule(from, middle, r1, (r1 + r2) / 2, mat);
      m.Capsule(middle, to, (r1 + r2) / 2, r2, mat);
    };
    trunk(rump + Vec3{0.02f, 0, 0.01f}, chest + Vec3{0, 0, 0.02f}, b.waist * wide, b.waist * 1.05f * wide, b.body);
    m.Ellipsoid(chest, {b.chest * 1.45f * deep, b.chest * 0.88f * wide, b.chest * 1.1f}, b.body);
    m.Ellipsoid(rump, {b.rump * 1.25f * deep, b.rump * 0.88f * wide, b.rump * 1.08f}, b.body);
    if (b.belly != b.body) {
      trunk(rump + Vec3{0.1f * deep, -0.01f, -b.waist * 0.5f}, chest + Vec3{0.04f, -0.01f, -b.chest * 0.42f},
            b.waist * 0.7f, b.chest * 0.74f, b.belly);
    }
    if (b.back != b.body) {
      trunk(rump + Vec3{-0.03f, 0, b.rump * 0.42f}, chest + Vec3{0.03f, 0, b.chest * 0.45f}, b.rump * 0.72f * wide,
            b.chest * 0.72f * wide, b.back);
    }
  }

  void Hump() {
    if (b.hump <= 0) return;
    const Vec3 middle = chest + Vec3{-0.06f * deep, 0, b.hump * 0.6f};
    const Vec3 size{b.chest * 1.3f * (ahead ? 0.7f : 1), b.chest * 0.85f * wide, b.hump + b.chest * 0.5f};
    m.Ellipsoid(middle, size, b.mane > 0 ? b.maneMat : b.back).pattern = fleece;
    for (int i = 0; i < 20 && b.mane > 0; i++) {  // locks of the mane
      const float a = float(i) * 0.314f, length = i % 3 == 1 ? 0.24f : i % 3 ? 0.19f : 0.14f;
      const Vec3 root = middle + Vec3{std::cos(a) * size.x * 0.9f, std::sin(a) * size.y * 0.94f, -0.2f * size.z};
      m.Capsule(root, root + Vec3{-0.03f - 0.02f * swing, std::sin(a) * 0.06f, -length}, 0.07f, 0.016f, b.maneMat);
    }
  }

  void Head() {
    const float nod = pose.dead          ? -b.chest * 0.4f
                      : pose.attack == 1 ? -0.1f
                      : pose.attack == 2 ? 0.06f
                      : pose.run         ? 0.03f * std::cos(pose.phase + 0.7f)
                                         : breath * 2;
    // From behind the horns have to show above the back.
    const float rise = pose.dead                 ? -0.15f
                       : pose.view == View::Back ? std::max(b.neckRise, 0.1f)
                                                 : b.neckRise - pose.headDown;
    neck = chest + Vec3{b.chest * 0.85f * deep, 0, b.chest * 0.35f};
    head =
        neck + Vec3{std::cos(rise) * b.neck * deep + (pose.attack == 2 ? 0.05f : 0), 0, std::sin(rise) * b.neck + nod};
    const int face = b.face >= 0 ? b.face : b.body, snout = b.snout >= 0 ? b.snout : face;
    m.Capsule(neck + Vec3{-b.chest * 0.3f * deep, 0, 0}, head, b.chest * 0.78f, r * 0.85f, b.body);
    if (b.mane > 0) {
      m.Capsule(neck + Vec3{-0.05f, 0, 0.02f}, head + Vec3{-0.07f * deep, 0, 0}, b.chest * 0.86f * b.mane, r * b.mane,
                b.maneMat)
          .pattern = fleece;
    }
    m.Ellipsoid(head, {r * 1.12f, r * (ahead ? 1.08f : 0.95f), r}, face);
    const float jaw = b.muzzleR * big;
    const Vec3 muzzle = head + (ahead ? Vec3{r * 0.85f + b.muzzle * 0.2f, 0, -r * 0.4f - b.muzzle * 0.14f}
                                      : Vec3{b.muzzle, 0, -b.muzzle * 0.36f});
    if (b.hump > 0 && b.mane > 0) {  // a beard
      const Vec3 chin = (head + muzzle) * 0.5f - Vec3{0, 0, r * 0.7f};
      m.Capsule(chin, chin - Vec3{0.05f + 0.03f * swing, 0, r * 1.2f}, r * 0.5f, 0.02f, b.maneMat);
    }
    if (pose.attack == 2) {
      m.Capsule(head + Vec3{r * 0.4f, 0, 0}, muzzle + Vec3{0, 0, 0.05f}, jaw * 1.15f, jaw * 0.85f, snout);
      m.Capsule(head + Vec3{r * 0.3f, 0, -0.06f}, muzzle + Vec3{-0.03f, 0, -0.09f}, jaw * 0.8f, jaw * 0.55f, snout);
      m.Capsule(muzzle + Vec3{-0.09f, 0, -0.015f}, muzzle + Vec3{-0.01f, 0, -0.02f}, jaw * 0.6f, jaw * 0.5f,
                Ramp("brick"));
      for (const float s : {-1.f, 1.f}) {
        m.Capsule(muzzle + Vec3{0, s * jaw * 0.5f, 0.01f}, muzzle + Vec3{0, s * jaw * 0.5f, -0.03f}, 0.016f, 0.008f,
                  Ramp("bone"));
      }
    } else {
      m.Capsule(head + Vec3{r * 0.4f, 0, -r * 0.2f}, muzzle, jaw * 1.3f, jaw, snout);
    }
    m.Ellipsoid(muzzle + Vec3{jaw * 0.75f, 0, pose.attack == 2 ? 0.06f : jaw * 0.35f},
                {0.032f, ahead ? 0.038f : 0.03f, 0.028f}, Eye());
  }

  void EyesEarsAndHorns() {
    for (const float s : {-1.f, 1.f}) {
      if (!pose.dead) {
        m.Ellipsoid(
            head + (ahead ? Vec3{r * 0.82f, s * r * 0.58f, r * 0.3f} : Vec3{r * 0.6f, s * r * 0.84f, r * 0.25f}),
            {0.025f, 0.022f, 0.027f}, b.eye >= 0 ? b.eye : Eye());
      }
      const Vec3 ear = head + Vec3{-r * 0.35f, s * r * (ahead ? 0.72f : 0.55f), r * 0.7f};
      const float k = b.earSize, laid = pose.attack || pose.dead ? -0.1f : pose.run ? -0.06f : -0.02f;
      if (b.ears == Beast::Pricked) {
        m.Capsule(ear, ear + Vec3{laid * k, s * 0.025f, 0.13f * k}, 0.05f * k, 0.014f, b.back);
      }
      if (b.ears == Beast::Hanging) {
        m.Capsule(ear + Vec3{0, s * 0.02f, 0}, ear + Vec3{-0.03f, s * 0.05f, -0.19f * k - 0.05f * swing}, 0.035f * k,
                  0.055f * k, b.back);
      }
      if (b.ears == Beast::Round) m.Ellipsoid(ear + Vec3{0, 0, 0.02f}, {0.045f * k, 0.045f * k, 0.05f * k}, b.back);
      if (b.horns < 0) continue;
      const float size = b.head / 0.17f, out = (ahead ? 0.16f : 0.1f) * size;
      const Vec3 horn = head + Vec3{-0.03f, s * r * 0.85f, r * 0.5f}, turn = horn + Vec3{0.03f, s * out, 0.03f};
      m.Capsule(horn, turn, 0.05f * size, 0.042f * size, b.horns);
      m.Capsule(turn, turn + Vec3{0.05f, s * 0.02f, 0.15f * size * size}, 0.042f * size, 0.014f, b.horns);
    }
  }

  void Tail() {
    const Vec3 root = rump + Vec3{-b.rump * 1.1f * deep, 0, b.rump * 0.45f};
    const float lift = pose.dead ? -0.9f : b.tailRise + (pose.run ? 0.35f + 0.15f * swing : pose.tailSwing);
    const float wag = pose.run ? 0.05f * std::cos(pose.phase) : 0.06f * std::sin(pose.phase * 2);
    const Vec3 along{-std::cos(lift) * b.tail * (ahead ? 0.5f : 1), wag, std::sin(lift) * b.tail};
    const Vec3 bend = root + along * 0.5f + Vec3{-0.03f * deep, 0, -0.02f}, tip = root + along;
    m.Capsule(root, bend, b.tailR * 0.8f, b.tailR * 1.15f, b.back);
    m.Capsule(bend, tip, b.tailR * 1.15f, b.tailR * (cat ? 0.9f : 0.45f), b.back);
    if (cat) m.Capsule(tip, tip + (tip - bend) * 0.22f, b.tailR, b.tailR * 0.8f, b.tailTip);
  }

  void AddLeg(const Leg& leg) {
    const float p = pose.phase + leg.phase, air = std::max(0.f, std::cos(p));
    const float fold = pose.run ? air : pose.attack == 1 ? 0.4f : 0;
    float reach = pose.run ? 0.8f * std::sin(p) : pose.attack == 2 ? (leg.hind ? -0.75f : 0.8f) * (cat ? 1.6f : 1) : 0;
    if (ahead) reach *= 0.35f;  // shorter steps from the front, where long ones look like stilts
    if (pose.dead) reach = leg.hind ? -0.25f : 0.25f;
    const float bow = leg.hind ? 1.f : 0.3f, k = b.legR;
    const Vec3 hip{leg.x + (leg.hind ? -stretch : stretch), leg.y * wide, leg.hind ? hips : ribs - 0.02f};
    Vec3 foot{hip.x + reach * b.leg * 0.9f * deep + (leg.hind && !ahead ? -0.02f : 0),
              leg.y * wide * (ahead ? 1.15f : 1), 0.035f + fold * b.leg * 0.42f + leap * 0.9f};
    if (pose.dead) foot.z = hip.z - b.leg * (leg.y < 0 ? 0.95f : 0.7f);
    const Vec3 knee = hip + (foot - hip) * 0.42f + Vec3{(leg.hind ? 0.05f : -0.02f) * deep * (1 + fold), 0, 0};
    const Vec3 hock =
        hip + (foot - hip) * 0.72f + Vec3{(bow * -0.06f + (leg.hind ? 0 : 0.04f)) * deep * (1 + fold), 0, 0};
    const size_t first = m.solids.size();
    m.Capsule(hip, knee, k * (leg.hind ? 2.1f : 1.8f), k * 1.35f, leg.hind ? b.body : b.legs);
    m.Capsule(knee, hock, k * 1.3f, k * 0.95f, b.legs);
    m.Capsule(hock, foot, k * 0.95f, k * 0.9f, b.legs);
    m.Ellipsoid(foot + Vec3{0.025f, 0, -0.005f}, {k * 1.45f, k * 1.1f, k * 0.95f}, b.legs);
    if (ahead ? leg.hind == front : leg.y > 0) {
      for (size_t i = first; i < m.solids.size(); i++) m.solids[i].pattern = Pattern::Shaded;
    }
  }
};

}  // namespace

Model Build(const Beast& b, const BeastPose& pose) {
  BeastBuilder a{b, pose};
  a.Trunk();
  a.Hump();
  a.Head();
  a.EyesEarsAndHorns();
  a.Tail();
  a.AddLeg({a.half * 0.5f, -b.chest * 0.5f, 0, false});
  a.AddLeg({a.half * 0.5f, b.chest * 0.5f, 0.7f, false});
  a.AddLeg({-a.half * 0.8f, -b.rump * 0.5f, 3.3f, true});
  a.AddLeg({-a.half * 0.8f, b.rump * 0.5f, 4.0f, true});
  if (b.extras) b.extras(a.m, {a.neck, a.head});
  return std::move(a.m);
}

Model Snake(const BeastPose& pose) {
  Model m;
  const int skin = Ramp("boot"), marks = Ramp("ink");
  // An S-shaped body that slides along its own curve. It coils before an attack and strikes as a straight line. From
  // the front and from behind it has fewer bends, since they hide one another.
  const bool ahead = pose.view != View::Side;
  const float strike = pose.attack == 2 ? 1 : 0,
              length = (pose.attack == 1 ? 0.5f : 0.84f + 0.1f * strike) * (ahead ? 1.2f : 1);
  const float wide = pose.attack == 1 ? 0.24f : 0.2f - 0.17f * strike, bends = ahead ? 8.5f : 11;
  const auto at = [&](float t) {
    return Vec3{-0.5f + t * length, wide * std::sin(t * bends - pose.phase) * std::min(1.f, 0.5f + t), 0.05f};
  };
  constexpr int pieces = 36;
  const auto thick = [](float t) { return 0.022f + 0.05f * std::sin(std::min(t * 2.4f + 0.1f, 1.9f)); };
  for (int i = 0; i < pieces; i++) {
    const float t = float(i) / pieces, next = t + 1.f / pieces;
    m.Capsule(at(t), at(next), thick(t), thick(next), i % 6 < 2 ? marks : skin);
  }
  // A flat head, which it lifts only to threaten.
  const Vec3 neck = at(1);
  const float high = pose.dead ? 0.05f : pose.attack == 1 ? 0.34f : pose.attack == 2 ? 0.1f : 0.09f;
  const Vec3 head{neck.x + 0.08f + 0.06f * strike, neck.y * 0.4f, high};
  m.Capsule(neck, head, thick(1), 0.05f, skin);
  m.Capsule(head, head + Vec3{0.05f, 0, 0}, 0.088f, 0.085f, skin);
  m.Capsule(head + Vec3{0.05f, 0, 0}, head + Vec3{0.16f, 0, -0.02f}, 0.08f, 0.05f, skin);
  if (pose.attack) {  // an open mouth with two fangs
    m.Capsule(head + Vec3{0.04f, 0, -0.07f}, head + Vec3{0.16f, 0, -0.11f}, 0.055f, 0.04f, Ramp("bone"));
    for (const float s : {-1.f, 1.f})
      m.Capsule(head + Vec3{0.17f, s * 0.03f, -0.03f}, head + Vec3{0.17f, s * 0.03f, -0.09f}, 0.018f, 0.01f,
                Ramp("bone"));
  } else if (!pose.dead) {
    m.Capsule(head + Vec3{0.2f, 0, -0.03f}, head + Vec3{0.25f, 0, -0.04f}, 0.008f, 0.006f, Ramp("wine"));
  }
  for (const float s : {-1.f, 1.f}) m.Ellipsoid(head + Vec3{0.08f, s * 0.065f, 0.05f}, {0.022f, 0.02f, 0.022f}, Eye());
  const Vec3 tail = at(0);
  m.Capsule(tail, tail + Vec3{-0.09f, 0, 0.07f + 0.03f * std::sin(pose.phase * 5)}, 0.028f, 0.034f, Ramp("linen"));
  return m;
}

Model Scorpion(const BeastPose& pose) {
  Model m;
  const int body = Ramp("straw"), limb = Ramp("rust");
  m.Ellipsoid({0, 0, 0.1f}, {0.16f, 0.1f, 0.065f}, body);
  for (int i = 0; i < 4; i++) {
    for (const float s : {-1.f, 1.f}) {
      const float step = pose.run ? 0.05f * std::sin(pose.phase + float(i) * 1.6f + s) : 0;
      const Vec3 hip{-0.09f + float(i) * 0.06f, s * 0.07f, 0.1f};
      const Vec3 knee = hip + Vec3{step + 0.02f * float(i - 2), s * 0.13f, 0.05f};
      m.Capsule(hip, knee, 0.02f, 0.018f, limb);
      m.Capsule(knee, knee + Vec3{step * 0.6f + 0.02f * float(i - 2), s * 0.07f, -0.14f}, 0.018f, 0.012f, limb);
    }
  }
  Vec3 last{-0.15f, 0, 0.11f};
  const float whip = pose.attack == 2 ? 0.26f : 0;
  for (const Vec3 joint : {Vec3{-0.24f, 0, 0.17f},
                           {-0.28f + whip * 0.4f, 0, 0.27f},
                           {-0.24f + whip * 0.8f, 0, 0.37f},
                           {-0.15f + whip * 1.2f, 0, 0.4f},
                           {-0.07f + whip * 1.5f, 0, 0.35f - whip * 0.4f}}) {
    m.Capsule(last, joint, 0.038f, 0.034f, body);
    last = joint;
  }
  m.Capsule(last, last + Vec3{0.03f, 0, -0.05f}, 0.03f, 0.008f, Ramp("boot"));
  const float open = pose.attack ? 0.06f : 0.01f * std::sin(pose.phase);
  for (const float s : {-1.f, 1.f}) {
    // Bent arms, each with a claw of two fingers.
    const Vec3 elbow{0.2f, s * (0.15f + open), 0.13f}, hand{0.27f, s * (0.12f + open), 0.15f};
    m.Capsule({0.12f, s * 0.06f, 0.1f}, elbow, 0.026f, 0.03f, limb);
    m.Capsule(elbow, hand, 0.034f, 0.05f, limb);
    for (const float side : {-1.f, 1.f}) {
      const Vec3 bend = hand + Vec3{0.06f, side * (0.035f + open * 0.4f), 0.01f};
      m.Capsule(hand, bend, 0.036f, 0.028f, limb);
      m.Capsule(bend, hand + Vec3{0.13f, side * (0.02f + open * 0.4f), 0.01f}, 0.026f, 0.01f, limb);
    }
  }
  return m;
}

Model Vulture(const BeastPose& pose) {
  Model m;
  const int body = Ramp("boot"), wing = Ramp("ink"), skin = Ramp("rose"), ruff = Ramp("linen");
  const float up = pose.attack ? 1.6f : std::sin(pose.phase), drop = pose.attack == 2 ? -0.1f : 0;
  const auto at = [&](float x, float y, float z) { return Vec3{x, y, z + drop}; };
  m.Ellipsoid(at(0, 0, 0.4f), {0.16f, 0.11f, 0.11f}, body);
  m.Capsule(at(0.13f, 0, 0.44f), at(0.23f, 0, 0.42f), 0.045f, 0.035f, skin);
  m.Ellipsoid(at(0.26f, 0, 0.43f), {0.05f, 0.045f, 0.045f}, skin);
  m.Capsule(at(0.3f, 0, 0.43f), at(0.35f, 0, 0.39f), 0.02f, 0.01f, ruff);
  m.Ellipsoid(at(0.12f, 0, 0.45f), {0.05f, 0.08f, 0.06f}, ruff);
  for (const float s : {-1.f, 1.f}) {
    m.Ellipsoid(at(0.27f, s * 0.04f, 0.44f), {0.012f, 0.012f, 0.014f}, Eye());
    const Vec3 a = at(0, s * 0.08f, 0.45f), b = at(-0.02f, s * 0.3f, 0.45f + up * 0.2f),
               c = at(-0.1f, s * 0.5f, 0.45f + up * 0.32f);
    m.Capsule(a, b, 0.06f, 0.055f, body);
    m.Capsule(b, c, 0.055f, 0.03f, wing);
    for (int i = 0; i < 3; i++) {
      const Vec3 from = b + (c - b) * (float(i) / 2);
      m.Capsule(from, from + Vec3{-0.13f, s * 0.03f * float(i), -0.01f}, 0.04f, 0.016f, wing);
    }
    if (pose.attack)
      m.Capsule(at(0.06f, s * 0.05f, 0.32f), at(0.16f, s * 0.05f, 0.2f), 0.022f, 0.014f, Ramp("mustard"));
  }
  m.Capsule(at(-0.14f, 0, 0.4f), at(-0.28f, 0, 0.38f), 0.05f, 0.06f, wing);
  return m;
}

Model Bat(const BeastPose& pose) {
  Model m;
  const int fur = Ramp("saddle"), skin = Ramp("ink"), edge = Ramp("linen"), bone = Ramp("ash");
  const float up = pose.attack ? 0.9f : std::sin(pose.phase), span = pose.attack ? 0.7f : 1;
  m.Ellipsoid({0, 0, 0.3f}, {0.075f, 0.075f, 0.11f}, fur);
  m.Ellipsoid({0.06f, 0, 0.42f}, {0.07f, 0.075f, 0.065f}, fur);
  for (const float s : {-1.f, 1.f}) {
    m.Capsule({0.05f, s * 0.045f, 0.46f}, {0.05f, s * 0.075f, 0.58f}, 0.034f, 0.012f, fur);
    m.Ellipsoid({0.12f, s * 0.035f, 0.43f}, {0.016f, 0.016f, 0.016f}, Ramp("lamp"));
    m.Ellipsoid({0.13f, s * 0.02f, 0.375f}, {0.014f, 0.014f, 0.02f}, edge);
    // One finger runs along the edge of the wing to its tip, two down to the points of the skin.
    const auto at = [&](float out, float z) { return Vec3{-0.02f, s * (0.04f + out * span), z + 0.3f * up * out}; };
    const Vec3 shoulder = at(0, 0.36f), wrist = at(0.17f, 0.48f), tip = at(0.46f, 0.36f);
    constexpr int strips = 16;
    for (int i = 0; i <= strips; i++) {
      const float out = 0.46f * float(i) / strips;
      const float top = out < 0.17f ? 0.36f + 0.12f * out / 0.17f : 0.48f - 0.12f * (out - 0.17f) / 0.29f;
      const float between = std::fmod(out / 0.155f, 1.f), scallop = 0.09f * std::sin(between * 3.14f);
      const float low = 0.15f + 0.2f * std::max(0.f, out - 0.3f) / 0.16f + scallop;
      m.Capsule(at(out, top), at(out, std::min(top, low)), 0.022f, 0.018f, skin);
    }
    // A pale edge, so that it shows on dark ground.
    m.Capsule(shoulder, wrist, 0.028f, 0.028f, edge);
    m.Capsule(wrist, tip, 0.028f, 0.022f, edge);
    for (const Vec3 side : {Vec3{0.024f, 0, 0}, Vec3{-0.024f, 0, 0}}) {
      for (const Vec3 end : {at(0.155f, 0.17f), at(0.31f, 0.18f)})
        m.Capsule(wrist + side, end + side, 0.014f, 0.01f, bone);
    }
  }
  return m;
}

std::vector<Beast> FarmBeasts() {
  const int linen = Ramp("linen"), rust = Ramp("rust"), ink = Ramp("ink"), rose = Ramp("rose");
  const auto bell = [](Model& m, const Beast::Parts& at) {
    const Vec3 throat = (at.neck + at.head) * 0.5f;
    m.Ring(throat, 0.15f, 0.025f, Ramp("saddle"), 0);
    m.Cone(throat + Vec3{0.03f, 0, -0.26f}, 0.06f, 0.035f, 0.1f, Ramp("brass"));
  };
  // clang-format off
  const Beast cow{
      .horns = linen, .length = 0.5f, .leg = 0.34f, .legR = 0.05f, .chest = 0.22f, .waist = 0.2f, .rump = 0.21f,
      .neck = 0.24f, .neckRise = 0.15f, .head = 0.125f, .muzzle = 0.17f, .muzzleR = 0.075f, .ears = Beast::Hanging,
      .earSize = 0.5f, .tail = 0.4f, .tailR = 0.02f, .tailRise = -1.35f, .extras = bell};
  const Beast pig{
      .length = 0.26f, .leg = 0.13f, .legR = 0.035f, .chest = 0.15f, .waist = 0.15f, .rump = 0.15f, .neck = 0.12f,
      .neckRise = 0.1f, .head = 0.11f, .muzzle = 0.12f, .muzzleR = 0.05f, .earSize = 0.7f, .tail = 0.08f,
      .tailR = 0.014f, .tailRise = 0.6f};
  // clang-format on
  const auto dyed = [](Beast b, std::string_view id, int body, int under, int back, int face) {
    b.id = id;
    b.body = b.legs = body;
    b.belly = under;
    b.back = back;
    b.face = face;
    return b;
  };
  return {dyed(cow, "prop_cow_v0", rust, rust, rust, linen), dyed(cow, "prop_cow_v1", linen, linen, ink, linen),
          dyed(pig, "pig_0", rose, rose, rose, rose), dyed(pig, "pig_1", ink, linen, ink, ink)};
}

std::vector<Beast> Beasts() {
  const int ash = Ramp("ash"), slate = Ramp("slate"), linen = Ramp("linen"), hide = Ramp("hide"), rust = Ramp("rust"),
            ink = Ramp("ink"), boot = Ramp("boot"), teal = Ramp("teal"), steel = Ramp("steel"),
            mustard = Ramp("mustard"), sack = Ramp("sack"), saddle = Ramp("saddle");
  const auto collar = [=](Model& m, const Beast::Parts& at) {
    m.Ring((at.neck + at.head) * 0.5f, 0.1f, 0.03f, steel, 0);
  };
  const auto neckcloth = [=](Model& m, const Beast::Parts& at) {
    const Vec3 throat = (at.neck + at.head) * 0.5f;
    m.Ellipsoid(throat + Vec3{0.01f, 0, -0.02f}, {0.08f, 0.115f, 0.075f}, teal);
    m.Capsule(throat + Vec3{0.08f, 0, -0.04f}, throat + Vec3{0.08f, 0, -0.17f}, 0.055f, 0.02f, teal);
  };
  // clang-format off
  return {
      {.id = "wolf", .body = steel, .belly = linen, .back = slate, .legs = steel, .snout = linen, .eye = mustard,
       .length = 0.37f, .chest = 0.165f, .waist = 0.115f, .rump = 0.125f, .neck = 0.17f, .neckRise = 0.35f,
       .head = 0.1f, .muzzle = 0.17f, .earSize = 1.1f, .tail = 0.34f, .tailR = 0.062f, .tailRise = -0.75f,
       .mane = 1.05f, .maneMat = slate},
      {.id = "coyote", .body = sack, .belly = sack, .back = saddle, .legs = sack, .snout = linen,
       .length = 0.33f, .leg = 0.31f, .legR = 0.034f, .chest = 0.14f, .waist = 0.1f, .rump = 0.11f, .neck = 0.16f,
       .neckRise = 0.4f, .head = 0.09f, .muzzle = 0.16f, .muzzleR = 0.042f, .earSize = 1.05f, .tail = 0.36f,
       .tailR = 0.085f, .tailRise = -0.8f, .mane = 1, .maneMat = saddle},
      {.id = "cougar", .body = hide, .belly = linen, .back = hide, .legs = hide, .snout = linen,
       .length = 0.4f, .leg = 0.3f, .legR = 0.044f, .chest = 0.135f, .waist = 0.1f, .rump = 0.14f, .neck = 0.16f,
       .neckRise = 0.5f, .head = 0.135f, .muzzle = 0.11f, .muzzleR = 0.06f, .ears = Beast::Round, .tail = 0.62f,
       .tailR = 0.042f, .tailRise = 0.25f, .tailTip = boot},
      {.id = "hound", .body = rust, .belly = rust, .back = ink, .legs = rust, .snout = hide,
       .length = 0.35f, .leg = 0.32f, .waist = 0.115f, .rump = 0.125f, .neck = 0.18f, .neckRise = 0.15f, .head = 0.1f,
       .muzzle = 0.17f, .muzzleR = 0.062f, .ears = Beast::Hanging, .earSize = 0.95f, .tail = 0.36f, .tailR = 0.028f,
       .tailRise = 1.05f, .extras = collar},
      {.id = "dog", .body = ash, .belly = linen, .back = slate, .legs = linen, .snout = linen,
       .length = 0.31f, .leg = 0.3f, .chest = 0.14f, .waist = 0.105f, .rump = 0.115f, .neck = 0.16f, .neckRise = 0.8f,
       .head = 0.1f, .muzzle = 0.13f, .earSize = 1.1f, .tail = 0.34f, .tailR = 0.062f, .tailRise = 1.2f,
       .extras = neckcloth},
      {.id = "bison", .body = boot, .belly = boot, .back = boot, .legs = ink, .face = boot,
       .snout = boot, .eye = mustard, .horns = linen, .length = 0.62f, .leg = 0.42f, .legR = 0.06f, .chest = 0.33f,
       .waist = 0.24f, .rump = 0.24f, .neck = 0.26f, .neckRise = -0.45f, .head = 0.17f, .muzzle = 0.19f,
       .muzzleR = 0.1f, .ears = Beast::None, .tail = 0.34f, .tailR = 0.025f, .tailRise = -1.2f, .hump = 0.22f,
       .mane = 1.05f, .maneMat = boot},
  };
  // clang-format on
}

}  // namespace Forge
