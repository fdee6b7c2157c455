#include "forge/people/Figure.h"

#include <algorithm>

namespace Forge {

namespace {

constexpr float HeadR = 0.185f;
constexpr float Pixel = 1 / (32 * 0.896f);  // of height, in a picture taken from above

// Down on the foot that lands, and highest when the other has passed it. Whole pixels: a body that moves by less
// flickers.
float Rise(const Pose& pose, float phase) {
  return Pixel * std::round(0.4f + pose.spring * std::cos(2 * (phase - 0.5f)));
}

// Puts one person together from the feet up.
struct Tailor {
  const Person& k;
  const Pose& pose;
  Model m;
  Joints j;
  float swing = 0, lift = 0;   // of the walk
  std::vector<size_t> pleats;  // of coat and skirt: they swing with the hem
  V3 rightShoulder, leftShoulder;

  bool FromBehind() const { return pose.viewer.y > 0.5f; }
  float Legs() const { return std::max(1.f, k.sizes.belly * 0.9f); }

  void Measure() {
    swing = pose.walk ? std::sin(pose.phase) : 0;
    lift = pose.walk ? std::cos(pose.phase) : 0;
    const bool springs = pose.walk && pose.spring > 0;
    const float bob = springs ? Rise(pose, pose.phase) : pose.walk ? 0.03f * std::abs(lift) : 0;
    if (springs) {
      j.rise = bob;
      j.late = Rise(pose, pose.phase - 0.6f);
      const float swings = k.rider ? 0.075f : 0.045f;
      j.hem = TurnZ({swings * std::sin(pose.phase - 0.8f), -0.05f * std::cos(2 * (pose.phase - 2.8f)), 0}, pose.aside);
    }
    if (!pose.walk) j.hem = pose.sway;
    j.walking = pose.walk;
    j.viewer = pose.viewer;
    j.falls = pose.fall.on;
    j.armless = pose.armless && !FromBehind();
    j.hip = (k.boss ? 0.49f : 0.36f) * k.sizes.legs + bob - pose.sink;
    j.shoulder = j.hip + (k.boss ? 0.45f : 0.33f) * k.sizes.trunk + pose.breath;
    j.shoulderX = 0.2f * k.sizes.shoulders;
    j.waistX = 0.125f * k.sizes.belly;
    for (const int i : {0, 1}) {
      j.foot[i] = {i ? 0.12f : -0.12f, 0, 0.06f};
      j.knee[i] = {i ? 0.1f : -0.1f, 0, 0.03f + j.hip / 2};
    }
    j.head = {0, -0.01f - k.stoop * 0.14f, j.shoulder + (k.boss ? 0.035f : 0.08f) * k.neck + HeadR - k.stoop * 0.07f};
  }

  V3 Ahead(float far) const { return TurnZ({0, -far, 0}, pose.aside); }

  void Shank(V3 hip, V3 knee, V3 foot, V3 toes) {
    const float thick = 0.082f * k.legWidth;
    // A skirt falls over the thighs of who lies.
    const bool draped = k.skirt >= 0 && pose.fall.on;
    const int thigh = draped ? k.skirt : k.trousers, shin = draped ? k.boots : k.trousers;
    m.cap(hip, knee, thick + (draped ? 0.04f : 0.008f), thick - 0.008f, thigh).Marked(k.legPat, k.legMat2, 0.07f);
    m.cap(knee, foot, thick - 0.008f, thick - 0.016f, shin).Marked(k.legPat, k.legMat2, 0.07f);
    if (k.bootHeight > 0) {
      m.cap(foot + (knee - foot) * std::min(1.f, k.bootHeight * 1.8f), foot, thick + 0.002f, thick - 0.004f, k.boots);
    }
    m.cap(foot, foot + toes, 0.066f, 0.058f, k.boots);
    if (!k.boss || pose.fall.on) return;
    // So large that one sees their soles, which lie flat.
    const float ahead = std::atan2(toes.x, -toes.y);
    m.box(foot + toes * 0.6f + V3{0, 0, -0.027f}, {0.06f, 0.09f, 0.024f}, 0.012f, k.boots, ahead);
  }

  // Two boots side by side on the picture, whichever way he looks: one behind the other they are a peg.
  V3 Apart(V3 foot, float side) const {
    const V3 across{-pose.viewer.y, pose.viewer.x, 0};
    const float x = Dot(foot, across) + side * 0.001f, deep = std::clamp(Dot(foot, pose.viewer), -0.07f, 0.07f);
    return across * std::copysign(std::hypot(x, 0.12f), x) + pose.viewer * deep + V3{0, 0, foot.z};
  }

  // Who runs away from us throws his heels up, or one would see no stride: 1 shows the whole sole. A skirt
  // keeps them down, and so does a long coat, but a rider's flies aside.
  float Kick(float side) const {
    constexpr float early = 0.4f, knee = 0.4f;  // highest before that foot passes the other
    if (!pose.walk || k.skirt >= 0 || (!k.rider && k.coat >= 0 && k.coatLength > knee)) return 0;
    const float away = -Dot(Ahead(1), pose.viewer);
    return pose.heels * std::max(0.f, away) * std::max(0.f, side * std::cos(pose.phase + early));
  }

  // In a walk the foot swings through in the air and rolls from the heel over the toes on the ground.
  void Leg(float side, float forward) {
    const float up = pose.walk ? std::max(0.f, side > 0 ? lift : -lift) : 0,
                stride = k.skirt < 0 ? 0.2f * pose.stride : 0.09f;
    const float stands = k.boss && !pose.walk ? 0.045f : 0;  // his left foot before the other, or he seems to hang
    const float ahead = forward * stride + side * (pose.lunge * 0.16f + stands);
    const auto beside = [&](float x, float z) { return TurnZ({side * x * Legs(), 0, z}, pose.aside); };
    const V3 hip = beside(0.085f, j.hip);
    V3 foot =
        beside(0.095f * k.stance + pose.wide, 0.06f + up * (k.boss || (k.rider && !FromBehind()) ? 0.04f : 0.08f)) +
        Ahead(ahead);
    if (k.rider) foot = Apart(foot, side);
    const float kick = Kick(side);
    foot = foot + Ahead(-0.25f * kick) + V3{0, 0, 0.19f * kick};
    // No knee comes through a skirt: only the toes show.
    const float bend = k.skirt < 0 ? 0.02f + up * 0.09f + pose.sink * 0.9f : 0;
    const V3 knee = (hip + foot) * 0.5f + V3{side * 0.01f * k.stance, 0, up * 0.03f} + Ahead(bend + 0.2f * kick);
    j.knee[side > 0] = knee, j.foot[side > 0] = foot;
    const float heel = pose.walk ? forward * (1 - up) : 0;
    Shank(hip, knee, foot, Ahead(0.075f * (1 - kick)) + V3{0, 0, -0.005f + 0.035f * heel - 0.03f * up - 0.02f * kick});
    constexpr float shows = 0.3f;  // of a sole
    if (kick > shows)
      m.ell(foot + Ahead(-0.05f) + V3{0, 0, 0.005f}, {0.052f, 0.035f, 0.062f}, Ramp("boot"), pose.aside);
  }

  void Cloth(Solid& s) const { s.Marked(k.torsoPat, k.torsoMat2, k.torsoPer); }

  // What hangs from a boss is large enough to fall in folds: dark ones, or where it is striped, ridges.
  void Folds(Solid cloth) {
    if (!k.boss) return;
    constexpr int all = 10;
    constexpr float turn = 0.628f, narrow = 0.008f;
    const bool plain = cloth.pat == Pattern::None;
    const float broad = plain ? 0.02f : 0.045f, proud = plain ? 0.016f : 0.024f;
    const auto on = [&](float up, float inwards, float angle) {
      const float r = cloth.r1 + (cloth.r2 - cloth.r1) * up - inwards;
      return cloth.a + (cloth.b - cloth.a) * up + V3{r * std::cos(angle), cloth.e.x * r * std::sin(angle), 0};
    };
    for (int i = 0; i < all; i++) {
      const float angle = float(i) * turn, top = i % 2 ? 0.85f : 0.55f;
      const V3 low = on(0, broad - proud, angle);
      if (low.y < 0 && std::abs(low.x) < 1.15f * cloth.e.y + broad) continue;  // there it is open
      pleats.push_back(m.p.size());
      Solid& fold = m.cap(low + V3{0, 0, broad}, on(top, narrow - proud, angle), broad, narrow, cloth.mat);
      fold.Marked(plain ? Pattern::Shaded : cloth.pat, cloth.mat2, cloth.per);
    }
  }

  void Trunk() {
    const float mid = (j.hip + j.shoulder) / 2, tall = j.shoulder - j.hip, waist = 0.165f * k.sizes.belly;
    const float chest = 0.175f * (0.5f + 0.5f * k.sizes.shoulders);
    Cloth(m.cone({0, 0, j.hip - 0.02f}, {0, -k.stoop * 0.06f, j.shoulder + 0.01f}, waist, chest, k.torso, 0.78f));
    Cloth(m.ell({0, -k.stoop * 0.07f, j.shoulder - 0.02f}, {0.175f * k.sizes.shoulders + 0.015f, 0.125f, 0.075f},
                k.torso));
    if (k.sizes.belly > 1.15f) {
      Cloth(m.ell({0, -0.03f - 0.06f * (k.sizes.belly - 1), mid - 0.04f},
                  {0.15f * k.sizes.belly, 0.14f * k.sizes.belly, tall * 0.42f}, k.torso));
    }
    if (k.front >= 0) {
      m.ell({0, -0.07f - 0.05f * (k.sizes.belly - 1) - k.stoop * 0.05f, mid + 0.015f},
            {0.06f, 0.1f + 0.09f * (k.sizes.belly - 1), tall * 0.52f}, k.front);
    }
    if (k.coat >= 0) {
      m.cone({0, 0.015f, std::max(0.05f, j.hip - j.hip * k.coatLength)}, {0, 0, j.hip + 0.05f}, k.coatR * Legs(), waist,
             k.coat, 0.85f, k.coatOpen);
      Folds(m.p.back());
    }
    if (k.belt >= 0) {
      const float r = waist + 0.012f;
      m.cone({0, 0, j.hip - 0.005f}, {0, 0, j.hip + 0.05f}, r, r, k.belt, 0.82f);
      m.box({0, -r * 0.84f, j.hip + 0.022f}, {0.022f, 0.006f, 0.018f}, 0.008f, k.buckle);
    }
  }

  // Side -1 is the right arm.
  void Arm(float side, float forward) {
    const float r = 0.066f * k.sizes.arms, mid = (j.shoulder + j.hip) / 2;
    const V3 shoulder{side * j.shoulderX, -k.stoop * 0.07f, j.shoulder};
    V3 hand = V3{side * (j.shoulderX + 0.055f + k.armsOut), -0.05f - k.stoop * 0.05f,
                 j.hip + 0.075f + (k.boss ? 0.05f : 0) + 0.04f * std::abs(forward)} -
              Ahead(forward * 0.19f);
    const auto towards = [&](V3 to, float t) { hand = hand + (to - hand) * t; };
    towards({side * (j.shoulderX + 0.2f), -0.02f + 0.05f * side, j.shoulder + 0.05f - 0.12f * side}, pose.arms);
    towards({side * j.shoulderX * 0.5f, -0.3f, j.shoulder - 0.03f}, pose.both);
    const V3 risen{0, 0, j.rise};  // what he holds goes up and down with him
    side < 0 ? towards(Before(pose.grip + risen), pose.reach) : towards(Before(pose.fore + risen), pose.steady);
    const auto from = [&](V3 v) { return shoulder + V3{side * v.x, v.y, v.z}; };
    if (k.boss) towards(from(side < 0 ? k.casts.right : k.casts.left), pose.raise);
    if (pose.fall.on) {
      const V3 to = pose.fall.hand[side > 0];
      towards(from(to), Dot(to, to) > 0 ? 1 : 0);
    }
    V3 elbow = (shoulder + hand) * 0.5f + V3{side * (0.03f + k.armsOut * 0.4f), 0.03f, 0};
    if (pose.steady > 0 && side * hand.x < 0) {  // across the belly it bends, or it is a plank
      elbow = {side * (j.shoulderX + 0.04f), hand.y / 2, mid};
    }
    const bool rests = (!pose.walk || k.left == LeftHand::Carries) && !pose.fall.on &&
                       pose.arms + pose.both + pose.steady + pose.raise == 0;
    if (side > 0 && rests && k.left == LeftHand::Carries) {
      hand = {0.1f, -0.2f - 0.1f * std::max(0.f, k.sizes.belly - 1), j.hip + 0.14f};
      elbow = {j.shoulderX + 0.08f, 0, mid};
    } else if (rests && k.left == LeftHand::Folded) {
      const float belly = 0.19f + 0.12f * std::max(0.f, k.sizes.belly - 1);
      hand = {side * 0.045f, -belly, j.hip + 0.13f};
      elbow = {side * (j.shoulderX + 0.06f), -0.04f, mid};
    } else if (side > 0 && rests) {
      if (k.left == LeftHand::OnHip) {
        hand = {j.waistX + 0.05f, -0.07f, j.hip + 0.06f};
        elbow = {j.shoulderX + 0.15f, 0.05f, mid + 0.06f};
      } else if (k.left == LeftHand::BehindBack) {
        hand = {0.04f, 0.17f, j.hip + 0.07f};
        elbow = {j.shoulderX + 0.02f, 0.12f, mid};
      } else if (k.left == LeftHand::InBelt) {
        hand = {0.08f, -0.16f, j.hip + 0.06f};
        elbow = {j.shoulderX + 0.07f, -0.02f, mid};
      }
    }
    (side < 0 ? j.rightHand : j.leftHand) = hand;
    (side < 0 ? rightShoulder : leftShoulder) = shoulder;
    if (pose.armless) {
      // Seen from behind, the game's arms are beyond the body: these join them to it. They stay close and in shade, or
      // a pale elbow under a golden shoulder looks like a second head.
      if (!FromBehind()) return;
      hand = shoulder + V3{side * 0.01f, -0.06f, -0.21f};
      elbow = shoulder + V3{side * 0.02f, -0.02f, -0.1f};
    }
    const int upper = k.sleeveLength > 0.2f ? k.sleeves : k.skinMat,
              lower = k.sleeveLength > 0.7f ? k.sleeves : k.skinMat;
    const auto sleeve = [&](V3 a, V3 b, float r1, float r2, int mat) {
      Solid& s = m.cap(a, b, r1, r2, mat);
      if (mat == k.sleeves && k.sleeves == k.torso) Cloth(s);
      if (pose.armless) s.pat = Pattern::Shaded;
    };
    sleeve(shoulder, elbow, r + 0.006f + k.puff * 0.02f, r - 0.004f + k.puff * 0.035f, upper);
    // The thick sleeves of bosses would swallow a fist.
    const V3 wrist =
        k.boss ? hand + (elbow - hand) * std::min(0.5f, 0.07f * k.sizes.arms / Length(elbow - hand)) : hand;
    sleeve(elbow, wrist, r - 0.004f + k.puff * 0.02f, r - 0.014f, lower);
    if (!pose.armless) m.ell(hand, {0.05f * k.sizes.arms, 0.053f * k.sizes.arms, 0.053f * k.sizes.arms}, k.skinMat);
  }

  void Scarf() {
    if (k.scarf < 0) return;
    const float y = -k.stoop * 0.09f, s = k.scarfSize;
    m.ell({0, -0.01f + y, j.shoulder + 0.065f}, {0.118f * s, 0.11f * s, 0.048f * s}, k.scarf);
    if (k.scarfTail) {
      const V3 tip = V3{0, -0.135f + y, j.shoulder - 0.03f * s + j.late - j.rise} + j.hem;
      m.cap({0, -0.1f + y, j.shoulder + 0.05f}, tip, 0.05f * s, 0.02f, k.scarf);
    }
  }

  V3 Head(float x, float y, float z) const { return j.head + V3{x, y, z}; }

  // So large a head of hair would be an egg from behind, were it smooth.
  void Locks(float low) {
    constexpr int all = 8;
    for (int i = 0; i < all; i++) {
      const float a = -0.15f + 3.44f * float(i) / float(all - 1), x = std::cos(a), y = std::sin(a);
      const float end = low + (i % 2 ? 0.06f : 0) + 0.05f * std::abs(x);
      Solid& lock = m.cap(Head(0.165f * x, 0.08f + 0.1f * y, 0.03f), Head(0.22f * x, 0.1f + 0.15f * y, end), 0.055f,
                          0.014f, k.hairMat);
      if (i % 2) lock.pat = Pattern::Shaded;
    }
  }

  void Hairdo() {
    const int c = k.hairMat;
    if (k.hairKind == Hair::Bald) return;
    if (k.hairKind == Hair::Sides) {
      for (const float s : {-1.f, 1.f}) m.ell(Head(s * 0.16f, 0.05f, 0), {0.045f, 0.09f, 0.08f}, c);
      m.ell(Head(0, 0.14f, -0.02f), {0.13f, 0.06f, 0.09f}, c);
      return;
    }
    // Far enough back that a cheek shows from the side.
    m.ell(Head(0, 0.085f, 0.025f), {0.191f, 0.12f, 0.182f}, c);
    m.ell(Head(0.02f, k.sits ? 0.04f : -0.012f, 0.115f), {0.181f, 0.172f, 0.092f}, c);  // near by, a forehead shows
    switch (k.hairKind) {
      case Hair::Jaw:
        m.ell(Head(0, 0.085f, -0.06f), {0.21f, 0.115f, 0.15f}, c);
        if (k.boss) Locks(-0.2f);
        break;
      case Hair::Long:
        m.ell(Head(0, 0.095f, k.boss ? -0.04f : -0.1f), {0.215f, 0.115f, k.boss ? 0.17f : 0.23f}, c);
        if (k.boss) Locks(-0.36f);
        break;
      case Hair::Bun:
        m.ell(Head(0, 0.15f, 0.15f), {0.09f, 0.09f, 0.085f}, c);
        break;
      case Hair::Tail:
        m.cap(Head(0, 0.18f, -0.02f), Head(0, 0.22f, -0.3f), 0.05f, 0.03f, c);
        break;
      case Hair::Braids:
        for (const float s : {-1.f, 1.f}) {
          m.cap(Head(s * 0.17f, -0.03f, -0.06f), Head(s * 0.15f, -0.14f, -0.36f), 0.045f, 0.035f, c);
          m.ell(Head(s * 0.15f, -0.14f, -0.38f), {0.034f, 0.034f, 0.035f}, k.scarf >= 0 ? k.scarf : c);
        }
        break;
      case Hair::Wild:
        m.ell(Head(0, 0.06f, 0.04f), {0.24f, 0.17f, 0.215f}, c);
        m.ell(Head(0, 0.09f, -0.1f), {0.25f, 0.14f, 0.16f}, c);
        break;
      default:
        break;
    }
  }

  // A boss is seen from near by: his eyes have whites, and he frowns over a nose.
  void Stare() {
    const bool lady = k.skirt >= 0 && k.faceKind == Face::Shaven;
    const float brow = lady ? 0.009f : 0.013f, tall = lady ? 1.3f : 1.2f;
    for (const float s : {-1.f, 1.f}) {
      m.ell(Head(s * 0.084f, -0.144f, -0.002f), {0.04f, 0.03f, 0.03f * tall}, Ramp("bone"));
      m.ell(Head(s * 0.073f, -0.158f, -0.002f), {0.022f, 0.024f, 0.032f * tall}, Ramp("eye"));
      m.cap(Head(s * 0.03f, -0.172f, lady ? 0.046f : 0.036f), Head(s * 0.128f, -0.134f, lady ? 0.052f : 0.062f), brow,
            0.7f * brow, k.hairMat)
          .pat = Pattern::Shaded;
    }
    m.cap(Head(0, -0.172f, 0.005f), Head(0, -0.192f, -0.035f), 0.014f, 0.024f, k.skinMat);
    if (k.faceKind == Face::Shaven) {
      m.ell(Head(0, -0.155f, -0.092f), {lady ? 0.032f : 0.045f, 0.02f, lady ? 0.016f : 0.009f},
            Ramp(lady ? "brick" : "wine"));
    }
  }

  void Countenance() {
    const int c = k.faceMat, eye = Ramp("eye");
    if (k.boss && !k.sits) {
      Stare();
    } else {
      for (const float s : {-1.f, 1.f}) m.ell(Head(s * 0.08f, -0.148f, 0), {0.027f, 0.03f, 0.036f}, eye);
      m.ell(Head(0, -0.178f, -0.03f), {0.022f, 0.02f, 0.022f}, k.skinMat);
    }
    if (k.hairKind == Hair::Bald) {  // a bare skull without them is an egg
      for (const float s : {-1.f, 1.f}) m.ell(Head(s * 0.185f, 0.01f, -0.02f), {0.035f, 0.045f, 0.055f}, k.skinMat);
    }
    const auto lip = [&](float half, float z = -0.068f) { m.ell(Head(0, -0.165f, z), {half, 0.03f, 0.022f}, c); };
    const auto chin = [&] { m.ell(Head(0, -0.06f, -0.105f), {0.15f, 0.125f, 0.088f}, c); };
    switch (k.faceKind) {
      case Face::Shaven:
        break;
      case Face::Moustache:
        lip(0.085f);
        break;
      case Face::Beard:
        chin();
        break;
      case Face::Stubble:
        m.ell(Head(0, -0.05f, -0.11f), {0.145f, 0.125f, 0.075f}, c);
        break;
      case Face::Walrus:
        m.ell(Head(0, -0.165f, -0.072f), {0.115f, 0.04f, 0.035f}, c);
        for (const float s : {-1.f, 1.f}) {
          m.cap(Head(s * 0.09f, -0.155f, -0.08f), Head(s * 0.11f, -0.14f, -0.14f), 0.025f, 0.015f, c);
        }
        break;
      case Face::Bushy:
        m.ell(Head(0, -0.07f, -0.13f), {0.205f, 0.13f, 0.13f}, c);
        lip(0.1f, -0.07f);
        break;
      case Face::LongBeard:
        chin();
        m.cone(Head(0, -0.15f, -0.36f), Head(0, -0.1f, -0.08f), 0.03f, 0.12f, c, 0.6f);
        break;
      case Face::Goatee:
        lip(0.075f);
        m.cap(Head(0, -0.15f, -0.12f), Head(0, -0.165f, -0.21f), 0.045f, 0.018f, c);
        break;
      case Face::Whiskers:
        for (const float s : {-1.f, 1.f}) {
          if (k.sits) {
            m.cap(Head(s * 0.165f, -0.02f, 0.03f), Head(s * 0.125f, -0.075f, -0.115f), 0.026f, 0.05f, c);
          } else {
            m.ell(Head(s * 0.155f, -0.05f, -0.085f), {0.065f, 0.08f, 0.105f}, c);
          }
        }
        lip(0.075f, -0.065f);
        break;
      case Face::Masked:
        m.ell(Head(0, -0.035f, -0.09f), {0.178f, 0.158f, 0.105f}, c);
        m.cap(Head(0, -0.12f, -0.14f), Head(0, -0.15f, -0.26f), 0.1f, 0.02f, c);
        break;
    }
  }

  // The upper body leans and turns; the feet stay.
  V3 Thrown(V3 v) const {
    const V3 pivot{0, 0, 0.3f};
    if (v.z < 0.2f) return v;
    const float f = std::min(1.f, (v.z - 0.2f) / 0.3f);
    const V3 turned = TurnZ(v - pivot, pose.twist * f);
    return TurnY(TurnX(turned, -pose.throwBack * f), pose.throwSide * f) + pivot + V3{pose.weight * f, 0, 0};
  }
  // What lands there when the body is thrown.
  V3 Before(V3 thrown) const {
    V3 v = thrown;
    for (int i = 0; i < 4; i++) v = v - (Thrown(v) - thrown);
    return v;
  }
  void Throw() {
    if (pose.throwBack == 0 && pose.throwSide == 0 && pose.twist == 0 && pose.weight == 0) return;
    for (Solid& s : m.p) s.Move([&](V3 v) { return Thrown(v); });
    for (V3* at : {&j.rightHand, &j.leftHand, &rightShoulder, &leftShoulder}) *at = Thrown(*at);
  }

  // Hems swing one frame after the legs.
  void Sway(size_t first) {
    const bool stirs = k.boss && pose.breath > 0;  // in the wind, while he stands
    const bool settles = !pose.walk && Length(pose.sway) > 0;
    if (!pose.walk && !stirs && !settles && pose.trail == 0) return;
    // A skirt keeps its front before the toes.
    const V3 by = pose.trail != 0   ? Ahead(-pose.trail)
                  : stirs           ? V3{0.04f, 0.02f, 0}
                  : settles         ? pose.sway
                  : pose.spring > 0 ? V3{1.3f * j.hem.x, k.skirt >= 0 ? -0.025f : 0.4f * j.hem.y, 0}
                                    : Ahead(-0.045f * std::sin(pose.phase - 0.8f));
    for (size_t i = first; i < m.p.size(); i++) {
      Solid& s = m.p[i];
      const bool hangs = s.kind == Solid::Cone || std::find(pleats.begin(), pleats.end(), i) != pleats.end();
      if (hangs && s.a.z < j.hip - 0.02f) s.a = s.a + by * std::min(1.f, (j.hip - s.a.z) * 4);
    }
  }

  // The head turns with its hair and its hat, and with what else is worn up there.
  void Look(size_t head, size_t worn, size_t hat) {
    if (pose.look == 0 && pose.nod == 0) return;
    const auto turn = [&](V3 v) { return TurnZ(TurnX(v, pose.nod), pose.look); };
    m.limbs = {Stand{}.Turned(turn({1, 0, 0}), turn({0, 1, 0}), turn({0, 0, 1}), Thrown(j.head))};
    for (size_t i = head; i < m.p.size(); i++) {
      const Solid& s = m.p[i];
      const float low = s.Long() ? std::min(s.a.z, s.b.z) : s.a.z;
      if (i < worn || i >= hat || low > j.shoulder + 0.1f) m.p[i].limb = 1;
    }
  }

  // === Falling. Everything above the waist turns with the trunk, coat tails and skirts with the hips; a hat and a
  // load on the back go their own ways.
  enum Limb : uint8_t { Free, Trunk_, Hips, Head_, Hat_, Load };

  void Belongs(size_t first, Limb limb) {
    for (size_t i = first; i < m.p.size(); i++) m.p[i].limb = limb;
  }
  void Clothes(size_t first) {
    for (size_t i = first; i < m.p.size(); i++) {
      Solid& s = m.p[i];
      const bool bar = s.Long();
      const float top = bar ? std::max(s.a.z, s.b.z) : s.a.z, low = bar ? std::min(s.a.z, s.b.z) : s.a.z;
      const float front = bar ? std::min(s.a.y, s.b.y) : s.a.y;
      s.limb = front > 0.2f              ? Load
               : low > j.head.z + 0.09f  ? Hat_
               : low > j.shoulder + 0.1f ? Head_
               : top < j.hip + 0.1f      ? Hips
                                         : Trunk_;
    }
  }

  static Stand Bent(V3 about, V3 to, float back, float roll) {
    const auto turn = [&](V3 v) { return TurnY(TurnX(v, -back), roll); };
    Stand s = Stand{}.Turned(turn({1, 0, 0}), turn({0, 1, 0}), turn({0, 0, 1}), about);
    s.at = s.at + to - about;
    return s;
  }

  void Drop(size_t hat) {
    const Fall& f = pose.fall;
    const float lying = 0.12f * std::max(1.f, k.sizes.belly * 0.9f);
    const V3 waist{0, 0, j.hip}, hips{0, f.back, lying + (j.hip - lying) * f.height};
    const V3 neck{0, 0, j.shoulder + 0.05f};
    const Stand trunk = Bent(waist, hips, f.trunk, f.roll), under = Bent(waist, hips, f.hips, f.roll * 0.7f);
    const Stand head = Bent(neck, trunk(neck), f.trunk + f.head, f.roll * 1.3f);
    Stand off = head;
    if (f.hat > 0 && k.hatKind != Hat::Bareheaded) {
      // Off the back of the head, on its brim, and round until it lies.
      const V3 top = j.head + V3{0, 0, 0.12f}, from = head(top);
      const float t = f.hat, lies = 0.03f;
      const V3 beside = from + V3{0, 0.42f * t, 0} + pose.viewer * (0.5f * t * k.hatSize);
      const V3 to{beside.x, beside.y, std::max(lies + 0.2f * (1 - t), from.z * (1 - t) + lies * t)};
      off = Bent(top, to, (f.trunk + f.head) * (1 - t) + 0.25f * t, 1.2f * std::sin(t * 3.14f));
    }
    // A keg or a pack slips aside and rolls over, or he would lie on it.
    const V3 load{0, 0.27f, (j.hip + j.shoulder) / 2}, held = trunk(load);
    const float slips = std::clamp(f.trunk / 1.5f, 0.f, 1.f) * std::min(1.f, 1.4f - f.height);
    const V3 aside = held + pose.viewer * (-0.42f * slips);
    const Stand dropped =
        Bent(load, {aside.x, aside.y, std::max(aside.z, 0.17f)}, f.trunk * (1 - slips) + 0.3f * slips, 1.3f * slips);
    m.limbs = {trunk, under, head, off, dropped};
    for (size_t i = hat; i < m.p.size(); i++) m.p[i].limb = Hat_;

    const float length = (j.hip - 0.06f) * 0.62f;  // seen from above they are short
    for (const int i : {0, 1}) {
      const float side = i ? 1.f : -1.f, out = 0.02f + 0.05f * (1 - f.height);
      const auto along = [&](float angle, float far) {
        return V3{side * out, -std::sin(angle) * far, -std::cos(angle) * far};
      };
      const V3 hip = under({side * 0.085f * Legs(), 0, j.hip});
      V3 knee = hip + along(f.thigh[i], length), foot = knee + along(f.shin[i], length);
      knee.z = std::max(knee.z, 0.08f);
      foot.z = std::max(foot.z, 0.06f);
      const float toes = f.shin[i] + 1.4f;
      Shank(hip, knee, foot, V3{side * 0.02f, -std::sin(toes) * 0.075f, -std::cos(toes) * 0.075f});
    }
  }

  void Body() {
    Measure();
    const bool falls = pose.fall.on;
    if (!falls) {
      Leg(-1, swing);
      Leg(1, -swing);
    }
    const size_t clothes = m.p.size();
    if (k.skirt >= 0) {
      // On the ground it folds up over the legs.
      const float hem = k.rider && !falls ? 0.2f : 0.05f;
      const float folds = falls ? 0.5f + 0.5f * pose.fall.height : 1, top = k.skirtTop * std::max(1.f, k.sizes.belly);
      m.cone({0, 0.02f, hem}, {0, 0, j.hip + 0.115f}, k.skirtR * folds, top, k.skirt, 0.82f)
          .Marked(k.skirtPat, k.skirtMat2, k.skirtPer);
      if (!falls) Folds(m.p.back());
      if (falls) {
        m.ell({0, 0.02f, 0.05f}, {k.skirtR * folds * 0.95f, k.skirtR * folds * 0.78f, 0.03f}, k.skirt).pat =
            Pattern::Shaded;
        Belongs(clothes, Hips);
      }
    }
    const size_t trunk = m.p.size();
    Trunk();
    Arm(-1, swing);  // against the legs
    Arm(1, -swing);
    Scarf();
    m.cap({0, -k.stoop * 0.08f, j.shoulder}, j.head, 0.075f, 0.075f, k.skinMat);
    if (falls) Belongs(trunk, Trunk_);
    const size_t head = m.p.size();
    m.ell(j.head, {0.183f, 0.17f, 0.183f}, k.skinMat);
    Hairdo();
    Countenance();
    if (falls) Belongs(head, Head_);
    const size_t worn = m.p.size();
    for (const Wear& wear : k.wears) wear(m, j);
    if (falls) Clothes(worn);
    const size_t hat = m.p.size();
    WearHat();
    Sway(clothes);
    if (falls) return Drop(hat);
    Look(head, worn, hat);
    Throw();
  }

  void WearHat();
};

// Every hat sits on a head of the same size; crowns of the tall are a little lower.
void Tailor::WearHat() {
  const int H = k.hatMat, B = k.bandMat < 0 ? k.hatMat : k.bandMat;
  const float s = k.hatSize, low = k.boss ? 0.82f : 0.95f;
  // Set back and a little high, with brims shorter in front than at the sides: they must not swallow the face.
  const V3 h = j.head + V3{0, 0.03f, 0.042f + std::clamp(j.late - j.rise, 0.f, Pixel)} + Ahead(-0.4f * pose.trail);
  const auto at = [&](float x, float y, float z) {
    return h + V3{x, y, z > 0.12f ? 0.12f + (z - 0.12f) * low : z} * s;
  };
  const auto brim = [&](float z, float r, float curl = 0, float dip = 0, float y = 0) {
    m.disc(at(0, y, z), r * s, 0.014f, H, curl / s, dip / s, 0.84f);
  };
  const auto dome = [&](V3 c, V3 e, int mat) -> Solid& { return m.ell(at(c.x, c.y, c.z), e * s, mat); };
  const auto tube = [&](float z0, float z1, float r1, float r2, int mat, float y1 = 0) -> Solid& {
    return m.cone(at(0, 0, z0), at(0, y1, z1), r1 * s, r2 * s, mat, 1);
  };
  const auto band = [&](float z = 0.13f) { dome({0, 0, z}, {0.17f, 0.177f, 0.033f}, B); };
  const auto flame = [&](float y, float z) { dome({0, y, z}, {0.04f, 0.03f, 0.055f}, Ramp("lamp")); };
  switch (k.hatKind) {
    case Hat::Bareheaded:
      break;
    case Hat::Stetson:
      brim(0.105f, 0.285f, 0.14f);
      dome({0, 0, 0.17f}, {0.155f, 0.17f, 0.15f}, H);
      band();
      break;
    case Hat::TallHat:
      brim(0.105f, 0.28f, 0.24f);
      tube(0.11f, 0.32f, 0.165f, 0.125f, H);
      tube(0.11f, 0.16f, 0.172f, 0.168f, B);
      break;
    case Hat::HighCrown:
      brim(0.105f, 0.235f, 0.1f);
      dome({0, 0, 0.18f}, {0.15f, 0.16f, 0.185f}, H);
      band();
      break;
    case Hat::Slouch:
      brim(0.125f, 0.29f, -0.22f, -0.1f, -0.01f);
      dome({0, 0.02f, 0.16f}, {0.165f, 0.17f, 0.11f}, H);
      dome({0, 0.02f, 0.135f}, {0.175f, 0.18f, 0.03f}, B);
      break;
    case Hat::FlatHat:
      brim(0.11f, 0.28f);
      tube(0.11f, 0.24f, 0.165f, 0.155f, H);
      tube(0.11f, 0.155f, 0.172f, 0.17f, B);
      break;
    case Hat::WideFlat:
      brim(0.125f, 0.35f, 0, 0, 0.045f);
      tube(0.11f, 0.25f, 0.17f, 0.16f, H);
      tube(0.12f, 0.185f, 0.18f, 0.178f, B);
      break;
    case Hat::Sombrero:
      brim(0.1f, 0.38f, 0.1f, 0.1f);
      tube(0.11f, 0.31f, 0.165f, 0.07f, H, 0.01f);
      tube(0.12f, 0.16f, 0.172f, 0.16f, B);
      break;
    case Hat::Bowler:
      brim(0.11f, 0.205f, 0.08f);
      dome({0, 0, 0.15f}, {0.165f, 0.17f, 0.15f}, H);
      band(0.135f);
      break;
    case Hat::TopHat:
      brim(0.115f, 0.225f, 0.08f);
      tube(0.12f, 0.345f, 0.145f, 0.155f, H);
      tube(0.12f, 0.18f, 0.155f, 0.155f, B);
      break;
    case Hat::StrawHat:
      brim(0.11f, 0.3f, -0.06f);
      dome({0, 0, 0.16f}, {0.155f, 0.16f, 0.12f}, H);
      band(0.135f);
      break;
    case Hat::Planter:
      brim(0.11f, 0.33f, 0.03f);
      tube(0.11f, 0.27f, 0.16f, 0.15f, H);
      tube(0.11f, 0.165f, 0.17f, 0.166f, B);
      break;
    case Hat::SunHat:
      if (k.boss) {  // seen from higher up: it turns up over her face
        brim(0.13f, 0.335f, -0.05f, 0.03f, 0.05f);
        dome({0, 0.04f, 0.2f}, {0.16f, 0.165f, 0.11f}, H);
        dome({0, 0.04f, 0.18f}, {0.18f, 0.185f, 0.035f}, B);
        break;
      }
      brim(0.12f, 0.36f, -0.12f, -0.12f, 0.02f);
      dome({0, 0.02f, 0.15f}, {0.16f, 0.165f, 0.11f}, H);
      dome({0, 0.02f, 0.14f}, {0.18f, 0.185f, 0.03f}, B);
      break;
    case Hat::FlatCap:
      dome({0, 0, 0.14f}, {0.205f, 0.2f, 0.07f}, H);
      m.disc(at(0, -0.15f, 0.1f), 0.11f * s, 0.012f, B);
      break;
    case Hat::Kepi:
      m.cone(at(0, 0, 0.1f), at(0, -0.03f, 0.26f), 0.172f * s, 0.135f * s, H, 1);
      tube(0.09f, 0.13f, 0.178f, 0.175f, B);
      m.disc(at(0, -0.16f, 0.095f), 0.11f * s, 0.012f, Ramp("ink"));
      break;
    case Hat::Helmet:
      brim(0.1f, 0.205f, -0.05f);
      dome({0, 0.01f, 0.14f}, {0.172f, 0.18f, 0.25f}, H);
      dome({0, 0.01f, 0.4f}, {0.03f, 0.03f, 0.04f}, Ramp("brass"));
      dome({0, -0.165f, 0.22f}, {0.05f, 0.03f, 0.055f}, B);
      break;
    case Hat::LampCap:
      dome({0, 0.01f, 0.11f}, {0.185f, 0.185f, 0.13f}, H);
      m.disc(at(0, -0.15f, 0.1f), 0.1f * s, 0.012f, H);
      m.cap(at(0, -0.19f, 0.17f), at(0, -0.19f, 0.23f), 0.04f * s, 0.035f * s, Ramp("brass"));
      flame(-0.215f, 0.28f);
      break;
    case Hat::HardHat:
      brim(0.115f, 0.245f, -0.08f, -0.05f);
      dome({0, 0, 0.13f}, {0.18f, 0.185f, 0.15f}, H);
      m.cap(at(0, -0.18f, 0.2f), at(0, -0.19f, 0.27f), 0.035f * s, 0.035f * s, B);
      flame(-0.2f, 0.32f);
      break;
    case Hat::EngineerCap:
      tube(0.09f, 0.25f, 0.178f, 0.185f, H).Marked(Pattern::Stripes, B, 0.045f);
      m.disc(at(0, -0.16f, 0.095f), 0.125f * s, 0.014f, H);
      break;
    case Hat::Kerchief:
      dome({0, 0.01f, 0.07f}, {0.197f, 0.19f, 0.145f}, H);
      dome({0.12f, 0.17f, 0.06f}, {0.06f, 0.05f, 0.05f}, B);
      m.cap(at(0.14f, 0.19f, 0.04f), at(0.22f, 0.22f, -0.1f), 0.04f * s, 0.03f * s, B);
      break;
    case Hat::FurCap:
      dome({0, 0.01f, 0.13f}, {0.215f, 0.21f, 0.105f}, H);
      dome({0, 0.02f, 0.19f}, {0.17f, 0.17f, 0.07f}, H);
      m.cap(at(0.15f, 0.14f, 0.12f), at(0.24f, 0.12f, -0.14f), 0.06f * s, 0.035f * s, B);
      break;
    case Hat::EarFlaps:
      dome({0, 0.02f, 0.12f}, {0.2f, 0.2f, 0.14f}, H);
      dome({0, -0.15f, 0.13f}, {0.14f, 0.06f, 0.07f}, B);
      for (const float q : {-1.f, 1.f}) dome({q * 0.19f, 0.01f, -0.03f}, {0.05f, 0.09f, 0.13f}, B);
      break;
    case Hat::Bonnet:
      dome({0, 0.075f, 0.045f}, {0.235f, 0.17f, 0.225f}, H);
      m.disc(at(0, -0.06f, 0.19f), 0.17f * s, 0.014f, H, -0.5f / s);
      for (const float q : {-1.f, 1.f}) m.cap(at(q * 0.17f, -0.07f, -0.02f), at(0, -0.13f, -0.19f), 0.025f, 0.025f, B);
      dome({0, -0.15f, -0.2f}, {0.07f, 0.03f, 0.035f}, B);
      break;
    case Hat::Veil:
      brim(0.13f, 0.19f, 0.05f);
      dome({0, 0, 0.17f}, {0.13f, 0.14f, 0.09f}, H);
      m.cone(at(0, 0.035f, -0.27f), at(0, 0.02f, 0.15f), 0.29f * s, 0.175f * s, B, 0.8f, 0, -0.08f);
      break;
    case Hat::Visor:
      tube(0.06f, 0.11f, 0.192f, 0.19f, B);
      m.disc(at(0, -0.17f, 0.08f), 0.17f * s, 0.012f, H);
      break;
    case Hat::Headband:
      tube(0.05f, 0.1f, 0.195f, 0.193f, H);
      break;
    case Hat::Campaign:
      brim(0.11f, 0.285f, 0.03f);
      tube(0.11f, 0.3f, 0.165f, 0.06f, H);
      tube(0.11f, 0.15f, 0.172f, 0.165f, B);
      break;
    case Hat::Bicorne:
      dome({0, 0, 0.15f}, {0.3f, 0.09f, 0.1f}, H);
      dome({0, 0, 0.2f}, {0.17f, 0.12f, 0.14f}, H);
      dome({0, -0.05f, 0.12f}, {0.27f, 0.08f, 0.035f}, B);
      break;
  }
}

}  // namespace

Model Build(const Person& person, const Pose& pose) {
  Tailor tailor{person, pose, {}, {}};
  tailor.Body();
  return std::move(tailor.m);
}

Hands HandsOf(const Person& person, const Pose& pose) {
  Tailor tailor{person, pose, {}, {}};
  tailor.Body();
  return {tailor.j.rightHand, tailor.j.leftHand, tailor.rightShoulder, tailor.leftShoulder};
}

Pose CastingPose(const Person& boss, float raise, float share, float sink) {
  const Bearing& b = boss.casts;
  return {.throwBack = b.back * share,
          .throwSide = b.side * share,
          .twist = b.twist * share,
          .raise = raise,
          .sink = b.sink * share + sink,
          .lunge = b.lunge};
}

Pose ReadyPose(float breath) {
  return {.armless = true,
          .breath = breath,
          .nod = -1.5f * breath,
          .throwBack = -0.12f,
          .sink = 0.05f - breath / 2,
          .lunge = -0.4f,
          .wide = 0.035f};
}

Pose StrikingPose(const Person& boss, float share) {
  const bool back = share < 0;
  const float bends = boss.skirt >= 0 ? 0.65f : 1;  // a wide skirt would tip like a bell
  return {.armless = true,
          .throwBack = (back ? -0.32f : -0.36f) * bends * share,
          .twist = (boss.raises == 2 ? -0.35f : 0.35f) * share,
          .sink = back ? 0.07f : 0.1f,
          .lunge = back ? -0.5f : -1.5f,  // further apart his feet would be one leg in the air
          .wide = back ? 0.05f : 0,
          .trail = 0.08f * (2 * bends - 1) * share};
}

Facing FacingOf(int direction, bool open) {
  constexpr float pi = 3.14159265f, slant = 0.12f;
  const float side = open ? 0.95f : 0.49f;
  const float ahead = float(direction) * pi / 4 + pi / 2;
  // 0 east, 4 west, 5 and 7 towards the viewer.
  const float turn = direction == 0   ? -side
                     : direction == 4 ? side
                     : direction == 7 ? -slant
                     : direction == 5 ? slant
                                      : 0;
  return {Stand::Facing(ahead + turn), ahead + turn, -turn};
}

// === The sentence

Person::Person(std::string sheet, bool tall)
    : id(std::move(sheet)),
      boss(tall),
      skinMat(Ramp("fair")),
      hairMat(Ramp("chestnut")),
      faceMat(hairMat),
      torso(Ramp("linen")),
      sleeves(torso),
      trousers(Ramp("denim")),
      boots(Ramp("boot")) {}

Person& Person::size(const Sizes& of) {
  sizes = of;
  if (of.legs > 1) sizes.legs = 1 + (of.legs - 1) * 0.6f;
  return *this;
}
Person& Person::skin(Name mat) {
  skinMat = Ramp(mat);
  return *this;
}
Person& Person::hair(Hair kind, Name mat) {
  hairKind = kind;
  hairMat = faceMat = Ramp(mat);
  return *this;
}
Person& Person::face(Face kind, Name mat) {
  faceKind = kind;
  if (!mat.empty()) faceMat = Ramp(mat);
  return *this;
}
Person& Person::top(Name mat, Pattern pat, Name mat2, float per) {
  torso = sleeves = Ramp(mat);
  torsoPat = pat;
  if (!mat2.empty()) torsoMat2 = Ramp(mat2);
  torsoPer = per;
  return *this;
}
Person& Person::sleeve(Name mat, float length, float puffed) {
  sleeves = Ramp(mat);
  sleeveLength = length;
  puff = puffed;
  return *this;
}
Person& Person::shirt(Name mat) {
  front = Ramp(mat);
  return *this;
}
Person& Person::vest(Name mat, Name shirtMat) {
  torso = Ramp(mat);
  front = sleeves = Ramp(shirtMat);
  return *this;
}
Person& Person::legs(Name mat, Name bootMat, float bootTop, float width) {
  trousers = Ramp(mat);
  boots = Ramp(bootMat);
  bootHeight = bootTop;
  legWidth = width;
  return *this;
}
Person& Person::legPattern(Pattern pat, Name mat2) {
  legPat = pat;
  legMat2 = Ramp(mat2);
  return *this;
}
Person& Person::skirted(Name mat, float r, Pattern pat, Name mat2, float per) {
  skirt = Ramp(mat);
  skirtR = r;
  skirtPat = pat;
  if (!mat2.empty()) skirtMat2 = Ramp(mat2);
  skirtPer = per;
  return *this;
}
Person& Person::coatd(Name mat, float length, float r, float open) {
  coat = torso = sleeves = Ramp(mat);
  coatLength = length;
  coatR = r;
  coatOpen = open;
  return *this;
}
Person& Person::belts(Name mat, Name buckleMat) {
  belt = Ramp(mat);
  buckle = Ramp(buckleMat);
  return *this;
}
Person& Person::scarfs(Name mat, float wide, bool tail) {
  scarf = Ramp(mat);
  scarfSize = wide;
  scarfTail = tail;
  return *this;
}
Person& Person::hat(Hat kind, Name mat, Name band, float scale) {
  hatKind = kind;
  hatMat = Ramp(mat);
  bandMat = band.empty() ? -1 : Ramp(band);
  hatSize = scale;
  return *this;
}
Person& Person::st(float out, float feet, LeftHand hand) {
  armsOut = out;
  stance = feet;
  left = hand;
  return *this;
}
Person& Person::stoops(float amount) {
  stoop = amount;
  return *this;
}
Person& Person::necked(float length) {
  neck = length;
  return *this;
}
Person& Person::rimmed(Name mat) {
  rim = Ramp(mat);
  return *this;
}
Person& Person::raising(int hands, const Bearing& bearing) {
  raises = hands;
  casts = bearing;
  return *this;
}
Person& Person::with(Wear wear) {
  wears.push_back(std::move(wear));
  return *this;
}

}  // namespace Forge
