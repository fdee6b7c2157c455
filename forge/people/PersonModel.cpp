#include "forge/people/PersonModel.h"

#include <algorithm>

namespace Forge {

namespace {

constexpr float HeadR = 0.185f;
constexpr float Pixel = 1 / (32 * CameraCos);  // the height of one pixel, since the camera looks down

// How far the body is up in its step: lowest when a foot lands, highest when the other foot passes. In whole pixels,
// since smaller movements flicker.
float Bounce(const Pose& pose, float phase) {
  return Pixel * std::round(0.4f + pose.bounce * std::cos(2 * (phase - 0.5f)));
}

// Builds the model of a person from the feet up.
struct FigureBuilder {
  const Person& who;
  const Pose& pose;
  Model m;
  Joints j;
  float swing = 0, lift = 0;   // sine and cosine of the walk
  std::vector<size_t> pleats;  // indices of the folds of coat and skirt, which swing with the hem
  Vec3 rightShoulder, leftShoulder;

  bool FromBehind() const { return pose.viewer.y > 0.5f; }
  float LegSpread() const { return std::max(1.f, who.sizes.belly * 0.9f); }

  void Measure() {
    swing = pose.walk ? std::sin(pose.phase) : 0;
    lift = pose.walk ? std::cos(pose.phase) : 0;
    const bool springs = pose.walk && pose.bounce > 0;
    const float bob = springs ? Bounce(pose, pose.phase) : pose.walk ? 0.03f * std::abs(lift) : 0;
    if (springs) {
      j.bob = bob;
      j.lateBob = Bounce(pose, pose.phase - 0.6f);
      const float swings = who.rider ? 0.075f : 0.045f;
      j.hem =
          RotateZ({swings * std::sin(pose.phase - 0.8f), -0.05f * std::cos(2 * (pose.phase - 2.8f)), 0}, pose.legTurn);
    }
    j.walking = pose.walk;
    j.viewer = pose.viewer;
    j.falling = pose.fall.on;
    j.armless = pose.armless && !FromBehind();
    j.hip = (who.boss ? 0.49f : 0.36f) * who.sizes.legs + bob - pose.crouch;
    j.shoulder = j.hip + (who.boss ? 0.45f : 0.33f) * who.sizes.trunk + pose.breath;
    j.shoulderX = 0.2f * who.sizes.shoulders;
    j.waistX = 0.125f * who.sizes.belly;
    for (const int i : {0, 1}) {
      j.foot[i] = {i ? 0.12f : -0.12f, 0, 0.06f};
      j.knee[i] = {i ? 0.1f : -0.1f, 0, 0.03f + j.hip / 2};
    }
    j.head = {0, -0.01f - who.stoop * 0.14f,
              j.shoulder + (who.boss ? 0.035f : 0.08f) * who.neck + HeadR - who.stoop * 0.07f};
  }

  Vec3 Ahead(float far) const { return RotateZ({0, -far, 0}, pose.legTurn); }

  void DrawLeg(Vec3 hip, Vec3 knee, Vec3 foot, Vec3 toes) {
    const float thick = 0.082f * who.legWidth;
    // A lying person's skirt covers the thighs.
    const bool draped = who.skirtMat >= 0 && pose.fall.on;
    const int thigh = draped ? who.skirtMat : who.trousers, shin = draped ? who.boots : who.trousers;
    m.Capsule(hip, knee, thick + (draped ? 0.04f : 0.008f), thick - 0.008f, thigh)
        .SetPattern(who.trouserPattern, who.trouserMat2, 0.07f);
    m.Capsule(knee, foot, thick - 0.008f, thick - 0.016f, shin).SetPattern(who.trouserPattern, who.trouserMat2, 0.07f);
    if (who.bootHeight > 0) {
      m.Capsule(foot + (knee - foot) * std::min(1.f, who.bootHeight * 1.8f), foot, thick + 0.002f, thick - 0.004f,
                who.boots);
    }
    m.Capsule(foot, foot + toes, 0.066f, 0.058f, who.boots);
    if (!who.boss || pose.fall.on) return;
    // Bosses are large enough for their soles to show.
    const float ahead = std::atan2(toes.x, -toes.y);
    m.Box(foot + toes * 0.6f + Vec3{0, 0, -0.027f}, {0.06f, 0.09f, 0.024f}, 0.012f, who.boots, ahead);
  }

  // Moves the feet apart across the line of sight: one behind the other they look like a single leg.
  Vec3 SideBySide(Vec3 foot, float side) const {
    const Vec3 across{-pose.viewer.y, pose.viewer.x, 0};
    const float x = Dot(foot, across) + side * 0.001f, deep = std::clamp(Dot(foot, pose.viewer), -0.07f, 0.07f);
    return across * std::copysign(std::hypot(x, 0.12f), x) + pose.viewer * deep + Vec3{0, 0, foot.z};
  }

  // How far a heel flies up, from 0 to 1, for a person who runs away from the camera: the stride does not show
  // otherwise. Not in a skirt or a long coat, except for riders, whose coats fly aside.
  float HeelKick(float side) const {
    constexpr float early = 0.4f, knee = 0.4f;  // early: in radians before that foot passes the other
    if (!pose.walk || who.skirtMat >= 0 || (!who.rider && who.coatMat >= 0 && who.coatLength > knee)) return 0;
    const float away = -Dot(Ahead(1), pose.viewer);
    return pose.heelKick * std::max(0.f, away) * std::max(0.f, side * std::cos(pose.phase + early));
  }

  // One leg of a person who stands or walks. The foot swings forward in the air, then rolls from the heel to the toes.
  void StandingLeg(float side, float forward) {
    const float up = pose.walk ? std::max(0.f, side > 0 ? lift : -lift) : 0,
                stride = who.skirtMat < 0 ? 0.2f * pose.stride : 0.09f;
    // A boss has one foot ahead: side by side he seems to hang in the air.
    const float stands = who.boss && !pose.walk ? 0.045f : 0;
    const float ahead = forward * stride + side * (pose.lunge * 0.16f + stands);
    const auto beside = [&](float x, float z) { return RotateZ({side * x * LegSpread(), 0, z}, pose.legTurn); };
    const Vec3 hip = beside(0.085f, j.hip);
    Vec3 foot =
        beside(0.095f * who.feetApart, 0.06f + up * (who.boss || (who.rider && !FromBehind()) ? 0.04f : 0.08f)) +
        Ahead(ahead);
    if (who.rider) foot = SideBySide(foot, side);
    const float kick = HeelKick(side);
    foot = foot + Ahead(-0.25f * kick) + Vec3{0, 0, 0.19f * kick};
    // Knees must not show through a skirt.
    const float bend = who.skirtMat < 0 ? 0.02f + up * 0.09f + pose.crouch * 0.9f : 0;
    const Vec3 knee =
        (hip + foot) * 0.5f + Vec3{side * 0.01f * who.feetApart, 0, up * 0.03f} + Ahead(bend + 0.2f * kick);
    j.knee[side > 0] = knee, j.foot[side > 0] = foot;
    const float heel = pose.walk ? forward * (1 - up) : 0;
    DrawLeg(hip, knee, foot,
            Ahead(0.075f * (1 - kick)) + Vec3{0, 0, -0.005f + 0.035f * heel - 0.03f * up - 0.02f * kick});
    constexpr float shows = 0.3f;  // the least kick at which a sole shows
    if (kick > shows)
      m.Ellipsoid(foot + Ahead(-0.05f) + Vec3{0, 0, 0.005f}, {0.052f, 0.035f, 0.062f}, Ramp("boot"), pose.legTurn);
  }

  void TorsoPattern(Solid& s) const { s.SetPattern(who.torsoPattern, who.torsoMat2, who.torsoPatternSize); }

  // Gives a boss's coat or skirt folds. Plain cloth has dark ones, patterned cloth ones that stick out.
  void Folds(Solid cloth) {
    if (!who.boss) return;
    constexpr int all = 10;
    constexpr float turn = 0.628f, narrow = 0.008f;
    const bool plain = cloth.pattern == Pattern::None;
    const float broad = plain ? 0.02f : 0.045f, proud = plain ? 0.016f : 0.024f;
    const auto on = [&](float up, float inwards, float angle) {
      const float r = cloth.r1 + (cloth.r2 - cloth.r1) * up - inwards;
      return cloth.a + (cloth.b - cloth.a) * up + Vec3{r * std::cos(angle), cloth.shape.x * r * std::sin(angle), 0};
    };
    for (int i = 0; i < all; i++) {
      const float angle = float(i) * turn, top = i % 2 ? 0.85f : 0.55f;
      const Vec3 low = on(0, broad - proud, angle);
      if (low.y < 0 && std::abs(low.x) < 1.15f * cloth.shape.y + broad) continue;  // the gap of the coat
      pleats.push_back(m.solids.size());
      Solid& fold = m.Capsule(low + Vec3{0, 0, broad}, on(top, narrow - proud, angle), broad, narrow, cloth.mat);
      fold.SetPattern(plain ? Pattern::Shaded : cloth.pattern, cloth.mat2, cloth.patternSize);
    }
  }

  void Trunk() {
    const float mid = (j.hip + j.shoulder) / 2, tall = j.shoulder - j.hip, waist = 0.165f * who.sizes.belly;
    const float chest = 0.175f * (0.5f + 0.5f * who.sizes.shoulders);
    TorsoPattern(
        m.Cone({0, 0, j.hip - 0.02f}, {0, -who.stoop * 0.06f, j.shoulder + 0.01f}, waist, chest, who.torso, 0.78f));
    TorsoPattern(m.Ellipsoid({0, -who.stoop * 0.07f, j.shoulder - 0.02f},
                             {0.175f * who.sizes.shoulders + 0.015f, 0.125f, 0.075f}, who.torso));
    if (who.sizes.belly > 1.15f) {
      TorsoPattern(m.Ellipsoid({0, -0.03f - 0.06f * (who.sizes.belly - 1), mid - 0.04f},
                               {0.15f * who.sizes.belly, 0.14f * who.sizes.belly, tall * 0.42f}, who.torso));
    }
    if (who.front >= 0) {
      m.Ellipsoid({0, -0.07f - 0.05f * (who.sizes.belly - 1) - who.stoop * 0.05f, mid + 0.015f},
                  {0.06f, 0.1f + 0.09f * (who.sizes.belly - 1), tall * 0.52f}, who.front);
    }
    if (who.coatMat >= 0) {
      m.Cone({0, 0.015f, std::max(0.05f, j.hip - j.hip * who.coatLength)}, {0, 0, j.hip + 0.05f},
             who.coatR * LegSpread(), waist, who.coatMat, 0.85f, who.coatOpen);
      Folds(m.solids.back());
    }
    if (who.beltMat >= 0) {
      const float r = waist + 0.012f;
      m.Cone({0, 0, j.hip - 0.005f}, {0, 0, j.hip + 0.05f}, r, r, who.beltMat, 0.82f);
      m.Box({0, -r * 0.84f, j.hip + 0.022f}, {0.022f, 0.006f, 0.018f}, 0.008f, who.buckle);
    }
  }

  // Side -1 is the right arm.
  void Arm(float side, float forward) {
    const float r = 0.066f * who.sizes.arms, mid = (j.shoulder + j.hip) / 2;
    const Vec3 shoulder{side * j.shoulderX, -who.stoop * 0.07f, j.shoulder};
    Vec3 hand = Vec3{side * (j.shoulderX + 0.055f + who.armsOut), -0.05f - who.stoop * 0.05f,
                     j.hip + 0.075f + (who.boss ? 0.05f : 0) + 0.04f * std::abs(forward)} -
                Ahead(forward * 0.19f);
    const auto towards = [&](Vec3 to, float t) { hand = hand + (to - hand) * t; };
    towards({side * (j.shoulderX + 0.2f), -0.02f + 0.05f * side, j.shoulder + 0.05f - 0.12f * side}, pose.armsUp);
    towards({side * j.shoulderX * 0.5f, -0.3f, j.shoulder - 0.03f}, pose.pointAhead);
    const Vec3 risen{0, 0, j.bob};  // what he holds moves with his step
    side < 0 ? towards(BeforeLean(pose.grip + risen), pose.rightGrips)
             : towards(BeforeLean(pose.fore + risen), pose.leftGrips);
    const auto from = [&](Vec3 v) { return shoulder + Vec3{side * v.x, v.y, v.z}; };
    if (who.boss) towards(from(side < 0 ? who.castStyle.right : who.castStyle.left), pose.raise);
    if (pose.fall.on) {
      const Vec3 to = pose.fall.hand[side > 0];
      towards(from(to), Dot(to, to) > 0 ? 1 : 0);
    }
    Vec3 elbow = (shoulder + hand) * 0.5f + Vec3{side * (0.03f + who.armsOut * 0.4f), 0.03f, 0};
    if (pose.leftGrips > 0 && side * hand.x < 0) {  // an arm across the belly is bent
      elbow = {side * (j.shoulderX + 0.04f), hand.y / 2, mid};
    }
    const bool rests = (!pose.walk || who.left == LeftHand::Carries) && !pose.fall.on &&
                       pose.armsUp + pose.pointAhead + pose.leftGrips + pose.raise == 0;
    if (side > 0 && rests && who.left == LeftHand::Carries) {
      hand = {0.1f, -0.2f - 0.1f * std::max(0.f, who.sizes.belly - 1), j.hip + 0.14f};
      elbow = {j.shoulderX + 0.08f, 0, mid};
    } else if (rests && pose.rightGrips == 0 && who.left == LeftHand::Folded) {
      const float belly = 0.19f + 0.12f * std::max(0.f, who.sizes.belly - 1);
      hand = {side * 0.045f, -belly, j.hip + 0.13f};
      elbow = {side * (j.shoulderX + 0.06f), -0.04f, mid};
    } else if (side > 0 && rests) {
      if (who.left == LeftHand::OnHip) {
        hand = {j.waistX + 0.05f, -0.07f, j.hip + 0.06f};
        elbow = {j.shoulderX + 0.15f, 0.05f, mid + 0.06f};
      } else if (who.left == LeftHand::BehindBack) {
        hand = {0.04f, 0.17f, j.hip + 0.07f};
        elbow = {j.shoulderX + 0.02f, 0.12f, mid};
      } else if (who.left == LeftHand::InBelt) {
        hand = {0.08f, -0.16f, j.hip + 0.06f};
        elbow = {j.shoulderX + 0.07f, -0.02f, mid};
      }
    }
    (side < 0 ? j.rightHand : j.leftHand) = hand;
    (side < 0 ? rightShoulder : leftShoulder) = shoulder;
    if (pose.armless) {
      // From behind, the arms that the game draws are hidden by the body. These upper arms connect them to it. They are
      // dark and close to the body, since a pale elbow looks like a second head.
      if (!FromBehind()) return;
      hand = shoulder + Vec3{side * 0.01f, -0.06f, -0.21f};
      elbow = shoulder + Vec3{side * 0.02f, -0.02f, -0.1f};
    }
    const int upper = who.sleeveLength > 0.2f ? who.sleeves : who.skinMat,
              lower = who.sleeveLength > 0.7f ? who.sleeves : who.skinMat;
    const auto sleeve = [&](Vec3 a, Vec3 b, float r1, float r2, int mat) {
      Solid& s = m.Capsule(a, b, r1, r2, mat);
      if (mat == who.sleeves && who.sleeves == who.torso) TorsoPattern(s);
      if (pose.armless) s.pattern = Pattern::Shaded;
    };
    sleeve(shoulder, elbow, r + 0.006f + who.puff * 0.02f, r - 0.004f + who.puff * 0.035f, upper);
    // The thick sleeves of bosses end before the fist.
    const Vec3 wrist =
        who.boss ? hand + (elbow - hand) * std::min(0.5f, 0.07f * who.sizes.arms / Length(elbow - hand)) : hand;
    sleeve(elbow, wrist, r - 0.004f + who.puff * 0.02f, r - 0.014f, lower);
    if (!pose.armless)
      m.Ellipsoid(hand, {0.05f * who.sizes.arms, 0.053f * who.sizes.arms, 0.053f * who.sizes.arms}, who.skinMat);
  }

  void Scarf() {
    if (who.scarfMat < 0) return;
    const float y = -who.stoop * 0.09f, s = who.scarfSize;
    m.Ellipsoid({0, -0.01f + y, j.shoulder + 0.065f}, {0.118f * s, 0.11f * s, 0.048f * s}, who.scarfMat);
    if (who.scarfTail) {
      const Vec3 tip = Vec3{0, -0.135f + y, j.shoulder - 0.03f * s + j.lateBob - j.bob} + j.hem;
      m.Capsule({0, -0.1f + y, j.shoulder + 0.05f}, tip, 0.05f * s, 0.02f, who.scarfMat);
    }
  }

  Vec3 Head(float x, float y, float z) const { return j.head + Vec3{x, y, z}; }

  // Locks, for bosses: from behind, smooth hair looks like an egg.
  void Locks(float low) {
    constexpr int all = 8;
    for (int i = 0; i < all; i++) {
      const float a = -0.15f + 3.44f * float(i) / float(all - 1), x = std::cos(a), y = std::sin(a);
      const float end = low + (i % 2 ? 0.06f : 0) + 0.05f * std::abs(x);
      Solid& lock = m.Capsule(Head(0.165f * x, 0.08f + 0.1f * y, 0.03f), Head(0.22f * x, 0.1f + 0.15f * y, end), 0.055f,
                              0.014f, who.hairMat);
      if (i % 2) lock.pattern = Pattern::Shaded;
    }
  }

  void HairStyle() {
    const int c = who.hairMat;
    if (who.hairKind == Hair::Bald) return;
    if (who.hairKind == Hair::Sides) {
      for (const float s : {-1.f, 1.f}) m.Ellipsoid(Head(s * 0.16f, 0.05f, 0), {0.045f, 0.09f, 0.08f}, c);
      m.Ellipsoid(Head(0, 0.14f, -0.02f), {0.13f, 0.06f, 0.09f}, c);
      return;
    }
    // Far enough back that the cheeks show from the side.
    m.Ellipsoid(Head(0, 0.085f, 0.025f), {0.191f, 0.12f, 0.182f}, c);
    // Portraits show the forehead.
    m.Ellipsoid(Head(0.02f, who.sits ? 0.04f : -0.012f, 0.115f), {0.181f, 0.172f, 0.092f}, c);
    switch (who.hairKind) {
      case Hair::Jaw:
        m.Ellipsoid(Head(0, 0.085f, -0.06f), {0.21f, 0.115f, 0.15f}, c);
        if (who.boss) Locks(-0.2f);
        break;
      case Hair::Long:
        m.Ellipsoid(Head(0, 0.095f, who.boss ? -0.04f : -0.1f), {0.215f, 0.115f, who.boss ? 0.17f : 0.23f}, c);
        if (who.boss) Locks(-0.36f);
        break;
      case Hair::Bun:
        m.Ellipsoid(Head(0, 0.15f, 0.15f), {0.09f, 0.09f, 0.085f}, c);
        break;
      case Hair::Tail:
        m.Capsule(Head(0, 0.18f, -0.02f), Head(0, 0.22f, -0.3f), 0.05f, 0.03f, c);
        break;
      case Hair::Braids:
        for (const float s : {-1.f, 1.f}) {
          m.Capsule(Head(s * 0.17f, -0.03f, -0.06f), Head(s * 0.15f, -0.14f, -0.36f), 0.045f, 0.035f, c);
          m.Ellipsoid(Head(s * 0.15f, -0.14f, -0.38f), {0.034f, 0.034f, 0.035f}, who.scarfMat >= 0 ? who.scarfMat : c);
        }
        break;
      case Hair::Wild:
        m.Ellipsoid(Head(0, 0.06f, 0.04f), {0.24f, 0.17f, 0.215f}, c);
        m.Ellipsoid(Head(0, 0.09f, -0.1f), {0.25f, 0.14f, 0.16f}, c);
        break;
      default:
        break;
    }
  }

  // Bosses are large enough for white in their eyes, brows and a nose.
  void BossFace() {
    const bool lady = who.skirtMat >= 0 && who.faceKind == Face::Shaven;
    const float brow = lady ? 0.009f : 0.013f, tall = lady ? 1.3f : 1.2f;
    for (const float s : {-1.f, 1.f}) {
      m.Ellipsoid(Head(s * 0.084f, -0.144f, -0.002f), {0.04f, 0.03f, 0.03f * tall}, Ramp("bone"));
      m.Ellipsoid(Head(s * 0.073f, -0.158f, -0.002f), {0.022f, 0.024f, 0.032f * tall}, Ramp("eye"));
      m.Capsule(Head(s * 0.03f, -0.172f, lady ? 0.046f : 0.036f), Head(s * 0.128f, -0.134f, lady ? 0.052f : 0.062f),
                brow, 0.7f * brow, who.hairMat)
          .pattern = Pattern::Shaded;
    }
    m.Capsule(Head(0, -0.172f, 0.005f), Head(0, -0.192f, -0.035f), 0.014f, 0.024f, who.skinMat);
    if (who.faceKind == Face::Shaven) {
      m.Ellipsoid(Head(0, -0.155f, -0.092f), {lady ? 0.032f : 0.045f, 0.02f, lady ? 0.016f : 0.009f},
                  Ramp(lady ? "brick" : "wine"));
    }
  }

  void FaceFeatures() {
    const int c = who.faceMat, eye = Ramp("eye");
    if (who.boss && !who.sits) {
      BossFace();
    } else {
      for (const float s : {-1.f, 1.f}) m.Ellipsoid(Head(s * 0.08f, -0.148f, 0), {0.027f, 0.03f, 0.036f}, eye);
      m.Ellipsoid(Head(0, -0.178f, -0.03f), {0.022f, 0.02f, 0.022f}, who.skinMat);
    }
    if (who.hairKind == Hair::Bald) {  // ears
      for (const float s : {-1.f, 1.f})
        m.Ellipsoid(Head(s * 0.185f, 0.01f, -0.02f), {0.035f, 0.045f, 0.055f}, who.skinMat);
    }
    const auto lip = [&](float half, float z = -0.068f) { m.Ellipsoid(Head(0, -0.165f, z), {half, 0.03f, 0.022f}, c); };
    const auto chin = [&] { m.Ellipsoid(Head(0, -0.06f, -0.105f), {0.15f, 0.125f, 0.088f}, c); };
    switch (who.faceKind) {
      case Face::Shaven:
        break;
      case Face::Moustache:
        lip(0.085f);
        break;
      case Face::Beard:
        chin();
        break;
      case Face::Stubble:
        m.Ellipsoid(Head(0, -0.05f, -0.11f), {0.145f, 0.125f, 0.075f}, c);
        break;
      case Face::Walrus:
        m.Ellipsoid(Head(0, -0.165f, -0.072f), {0.115f, 0.04f, 0.035f}, c);
        for (const float s : {-1.f, 1.f}) {
          m.Capsule(Head(s * 0.09f, -0.155f, -0.08f), Head(s * 0.11f, -0.14f, -0.14f), 0.025f, 0.015f, c);
        }
        break;
      case Face::Bushy:
        m.Ellipsoid(Head(0, -0.07f, -0.13f), {0.205f, 0.13f, 0.13f}, c);
        lip(0.1f, -0.07f);
        break;
      case Face::LongBeard:
        chin();
        m.Cone(Head(0, -0.15f, -0.36f), Head(0, -0.1f, -0.08f), 0.03f, 0.12f, c, 0.6f);
        break;
      case Face::Goatee:
        lip(0.075f);
        m.Capsule(Head(0, -0.15f, -0.12f), Head(0, -0.165f, -0.21f), 0.045f, 0.018f, c);
        break;
      case Face::Whiskers:
        for (const float s : {-1.f, 1.f}) {
          if (who.sits) {
            m.Capsule(Head(s * 0.165f, -0.02f, 0.03f), Head(s * 0.125f, -0.075f, -0.115f), 0.026f, 0.05f, c);
          } else {
            m.Ellipsoid(Head(s * 0.155f, -0.05f, -0.085f), {0.065f, 0.08f, 0.105f}, c);
          }
        }
        lip(0.075f, -0.065f);
        break;
      case Face::Masked:
        m.Ellipsoid(Head(0, -0.035f, -0.09f), {0.178f, 0.158f, 0.105f}, c);
        m.Capsule(Head(0, -0.12f, -0.14f), Head(0, -0.15f, -0.26f), 0.1f, 0.02f, c);
        break;
    }
  }

  // Where the leaning upper body takes a point. The feet do not move.
  Vec3 Leaned(Vec3 v) const {
    const Vec3 pivot{0, 0, 0.3f};
    if (v.z < 0.2f) return v;
    const float f = std::min(1.f, (v.z - 0.2f) / 0.3f);
    const Vec3 turned = RotateZ(v - pivot, pose.twist * f);
    return RotateY(RotateX(turned, -pose.leanBack * f), pose.leanSide * f) + pivot + Vec3{pose.weightShift * f, 0, 0};
  }
  // The inverse: the point that Leaned takes there.
  Vec3 BeforeLean(Vec3 thrown) const {
    Vec3 v = thrown;
    for (int i = 0; i < 4; i++) v = v - (Leaned(v) - thrown);
    return v;
  }
  void Lean() {
    if (pose.leanBack == 0 && pose.leanSide == 0 && pose.twist == 0 && pose.weightShift == 0) return;
    for (Solid& s : m.solids) s.Apply([&](Vec3 v) { return Leaned(v); });
    for (Vec3* at : {&j.rightHand, &j.leftHand, &rightShoulder, &leftShoulder}) *at = Leaned(*at);
  }

  // Moves the lower edges of coat and skirt, which follow the legs one frame later.
  void SwingHems(size_t first) {
    const bool stirs = who.boss && pose.breath > 0;  // the wind moves the coat of a boss who stands
    if (!pose.walk && !stirs) return;
    // Skirts hardly move forward and back, so that the toes stay covered.
    const Vec3 by = stirs             ? Vec3{0.04f, 0.02f, 0}
                    : pose.bounce > 0 ? Vec3{1.3f * j.hem.x, who.skirtMat >= 0 ? -0.025f : 0.4f * j.hem.y, 0}
                                      : Ahead(-0.045f * std::sin(pose.phase - 0.8f));
    for (size_t i = first; i < m.solids.size(); i++) {
      Solid& s = m.solids[i];
      const bool hangs = s.kind == Solid::Cone || std::find(pleats.begin(), pleats.end(), i) != pleats.end();
      if (hangs && s.a.z < j.hip - 0.02f) s.a = s.a + by * std::min(1.f, (j.hip - s.a.z) * 4);
    }
  }

  // Turns the head with hair, hat and all accessories at its height.
  void TurnHead(size_t head, size_t worn, size_t hat) {
    if (pose.headNod == 0) return;
    const auto turn = [&](Vec3 v) { return RotateX(v, pose.headNod); };
    m.limbs = {Transform{}.Rotated(turn({1, 0, 0}), turn({0, 1, 0}), turn({0, 0, 1}), Leaned(j.head))};
    for (size_t i = head; i < m.solids.size(); i++) {
      const Solid& s = m.solids[i];
      const float low = s.HasTwoEnds() ? std::min(s.a.z, s.b.z) : s.a.z;
      if (i < worn || i >= hat || low > j.shoulder + 0.1f) m.solids[i].limb = 1;
    }
  }

  // === Falling. Solids above the waist turn with the trunk, coat tails and skirts with the hips. The hat and a load on
  // the back fall off.
  enum Limb : uint8_t { Free, Trunk_, Hips, Head_, Hat_, Load };

  void SetLimb(size_t first, Limb limb) {
    for (size_t i = first; i < m.solids.size(); i++) m.solids[i].limb = limb;
  }
  void SetLimbsOfAccessories(size_t first) {
    for (size_t i = first; i < m.solids.size(); i++) {
      Solid& s = m.solids[i];
      const bool bar = s.HasTwoEnds();
      const float top = bar ? std::max(s.a.z, s.b.z) : s.a.z, low = bar ? std::min(s.a.z, s.b.z) : s.a.z;
      const float front = bar ? std::min(s.a.y, s.b.y) : s.a.y;
      s.limb = front > 0.2f              ? Load
               : low > j.head.z + 0.09f  ? Hat_
               : low > j.shoulder + 0.1f ? Head_
               : top < j.hip + 0.1f      ? Hips
                                         : Trunk_;
    }
  }

  static Transform LimbTransform(Vec3 about, Vec3 to, float back, float roll) {
    const auto turn = [&](Vec3 v) { return RotateY(RotateX(v, -back), roll); };
    Transform s = Transform{}.Rotated(turn({1, 0, 0}), turn({0, 1, 0}), turn({0, 0, 1}), about);
    s.origin = s.origin + to - about;
    return s;
  }

  void FallDown(size_t hat) {
    const FallPose& f = pose.fall;
    const float lying = 0.12f * std::max(1.f, who.sizes.belly * 0.9f);
    const Vec3 waist{0, 0, j.hip}, hips{0, f.back, lying + (j.hip - lying) * f.height};
    const Vec3 neck{0, 0, j.shoulder + 0.05f};
    const Transform trunk = LimbTransform(waist, hips, f.trunk, f.roll),
                    under = LimbTransform(waist, hips, f.hips, f.roll * 0.7f);
    const Transform head = LimbTransform(neck, trunk(neck), f.trunk + f.head, f.roll * 1.3f);
    Transform off = head;
    if (f.hat > 0 && who.hatKind != Hat::Bareheaded) {
      // The hat falls off backwards, lands on its brim and tips over.
      const Vec3 top = j.head + Vec3{0, 0, 0.12f}, from = head(top);
      const float t = f.hat, lies = 0.03f;
      const Vec3 beside = from + Vec3{0, 0.42f * t, 0} + pose.viewer * (0.5f * t * who.hatSize);
      const Vec3 to{beside.x, beside.y, std::max(lies + 0.2f * (1 - t), from.z * (1 - t) + lies * t)};
      off = LimbTransform(top, to, (f.trunk + f.head) * (1 - t) + 0.25f * t, 1.2f * std::sin(t * 3.14f));
    }
    // A keg or pack slides off to the side, so that he does not lie on it.
    const Vec3 load{0, 0.27f, (j.hip + j.shoulder) / 2}, held = trunk(load);
    const float slips = std::clamp(f.trunk / 1.5f, 0.f, 1.f) * std::min(1.f, 1.4f - f.height);
    const Vec3 aside = held + pose.viewer * (-0.42f * slips);
    const Transform dropped = LimbTransform(load, {aside.x, aside.y, std::max(aside.z, 0.17f)},
                                            f.trunk * (1 - slips) + 0.3f * slips, 1.3f * slips);
    m.limbs = {trunk, under, head, off, dropped};
    for (size_t i = hat; i < m.solids.size(); i++) m.solids[i].limb = Hat_;

    const float length = (j.hip - 0.06f) * 0.62f;  // foreshortened by the camera
    for (const int i : {0, 1}) {
      const float side = i ? 1.f : -1.f, out = 0.02f + 0.05f * (1 - f.height);
      const auto along = [&](float angle, float far) {
        return Vec3{side * out, -std::sin(angle) * far, -std::cos(angle) * far};
      };
      const Vec3 hip = under({side * 0.085f * LegSpread(), 0, j.hip});
      Vec3 knee = hip + along(f.thigh[i], length), foot = knee + along(f.shin[i], length);
      knee.z = std::max(knee.z, 0.08f);
      foot.z = std::max(foot.z, 0.06f);
      const float toes = f.shin[i] + 1.4f;
      DrawLeg(hip, knee, foot, Vec3{side * 0.02f, -std::sin(toes) * 0.075f, -std::cos(toes) * 0.075f});
    }
  }

  void Body() {
    Measure();
    const bool falls = pose.fall.on;
    if (!falls) {
      StandingLeg(-1, swing);
      StandingLeg(1, -swing);
    }
    const size_t clothes = m.solids.size();
    if (who.skirtMat >= 0) {
      // A falling person's skirt collapses.
      const float hem = who.rider && !falls ? 0.2f : 0.05f;
      const float folds = falls ? 0.5f + 0.5f * pose.fall.height : 1,
                  top = who.skirtTop * std::max(1.f, who.sizes.belly);
      m.Cone({0, 0.02f, hem}, {0, 0, j.hip + 0.115f}, who.skirtR * folds, top, who.skirtMat, 0.82f)
          .SetPattern(who.skirtPattern, who.skirtMat2, who.skirtPatternSize);
      if (!falls) Folds(m.solids.back());
      if (falls) {
        m.Ellipsoid({0, 0.02f, 0.05f}, {who.skirtR * folds * 0.95f, who.skirtR * folds * 0.78f, 0.03f}, who.skirtMat)
            .pattern = Pattern::Shaded;
        SetLimb(clothes, Hips);
      }
    }
    const size_t trunk = m.solids.size();
    Trunk();
    Arm(-1, swing);  // opposite to the legs
    Arm(1, -swing);
    Scarf();
    m.Capsule({0, -who.stoop * 0.08f, j.shoulder}, j.head, 0.075f, 0.075f, who.skinMat);
    if (falls) SetLimb(trunk, Trunk_);
    const size_t head = m.solids.size();
    m.Ellipsoid(j.head, {0.183f, 0.17f, 0.183f}, who.skinMat);
    HairStyle();
    FaceFeatures();
    if (falls) SetLimb(head, Head_);
    const size_t worn = m.solids.size();
    for (const Accessory& accessory : who.accessories) accessory(m, j);
    if (falls) SetLimbsOfAccessories(worn);
    const size_t hat = m.solids.size();
    WearHat();
    SwingHems(clothes);
    if (falls) return FallDown(hat);
    TurnHead(head, worn, hat);
    Lean();
  }

  void WearHat();
};

// All hats fit the same head. Bosses have lower crowns.
void FigureBuilder::WearHat() {
  const int H = who.hatMat, B = who.bandMat < 0 ? who.hatMat : who.bandMat;
  const float s = who.hatSize, low = who.boss ? 0.82f : 0.95f;
  // Hats sit far back and high, and their brims are shorter in front, so that the face shows.
  const Vec3 h = j.head + Vec3{0, 0.03f, 0.042f + std::clamp(j.lateBob - j.bob, 0.f, Pixel)};
  const auto at = [&](float x, float y, float z) {
    return h + Vec3{x, y, z > 0.12f ? 0.12f + (z - 0.12f) * low : z} * s;
  };
  const auto brim = [&](float z, float r, float curl = 0, float dip = 0, float y = 0) {
    m.Disc(at(0, y, z), r * s, 0.014f, H, curl / s, dip / s, 0.84f);
  };
  const auto dome = [&](Vec3 c, Vec3 e, int mat) -> Solid& { return m.Ellipsoid(at(c.x, c.y, c.z), e * s, mat); };
  const auto tube = [&](float z0, float z1, float r1, float r2, int mat, float y1 = 0) -> Solid& {
    return m.Cone(at(0, 0, z0), at(0, y1, z1), r1 * s, r2 * s, mat, 1);
  };
  const auto band = [&](float z = 0.13f) { dome({0, 0, z}, {0.17f, 0.177f, 0.033f}, B); };
  const auto flame = [&](float y, float z) { dome({0, y, z}, {0.04f, 0.03f, 0.055f}, Ramp("lamp")); };
  switch (who.hatKind) {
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
      if (who.boss) {  // with a brim that is turned up over her face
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
      m.Disc(at(0, -0.15f, 0.1f), 0.11f * s, 0.012f, B);
      break;
    case Hat::Kepi:
      m.Cone(at(0, 0, 0.1f), at(0, -0.03f, 0.26f), 0.172f * s, 0.135f * s, H, 1);
      tube(0.09f, 0.13f, 0.178f, 0.175f, B);
      m.Disc(at(0, -0.16f, 0.095f), 0.11f * s, 0.012f, Ramp("ink"));
      break;
    case Hat::Helmet:
      brim(0.1f, 0.205f, -0.05f);
      dome({0, 0.01f, 0.14f}, {0.172f, 0.18f, 0.25f}, H);
      dome({0, 0.01f, 0.4f}, {0.03f, 0.03f, 0.04f}, Ramp("brass"));
      dome({0, -0.165f, 0.22f}, {0.05f, 0.03f, 0.055f}, B);
      break;
    case Hat::LampCap:
      dome({0, 0.01f, 0.11f}, {0.185f, 0.185f, 0.13f}, H);
      m.Disc(at(0, -0.15f, 0.1f), 0.1f * s, 0.012f, H);
      m.Capsule(at(0, -0.19f, 0.17f), at(0, -0.19f, 0.23f), 0.04f * s, 0.035f * s, Ramp("brass"));
      flame(-0.215f, 0.28f);
      break;
    case Hat::HardHat:
      brim(0.115f, 0.245f, -0.08f, -0.05f);
      dome({0, 0, 0.13f}, {0.18f, 0.185f, 0.15f}, H);
      m.Capsule(at(0, -0.18f, 0.2f), at(0, -0.19f, 0.27f), 0.035f * s, 0.035f * s, B);
      flame(-0.2f, 0.32f);
      break;
    case Hat::EngineerCap:
      tube(0.09f, 0.25f, 0.178f, 0.185f, H).SetPattern(Pattern::Stripes, B, 0.045f);
      m.Disc(at(0, -0.16f, 0.095f), 0.125f * s, 0.014f, H);
      break;
    case Hat::Kerchief:
      dome({0, 0.01f, 0.07f}, {0.197f, 0.19f, 0.145f}, H);
      dome({0.12f, 0.17f, 0.06f}, {0.06f, 0.05f, 0.05f}, B);
      m.Capsule(at(0.14f, 0.19f, 0.04f), at(0.22f, 0.22f, -0.1f), 0.04f * s, 0.03f * s, B);
      break;
    case Hat::FurCap:
      dome({0, 0.01f, 0.13f}, {0.215f, 0.21f, 0.105f}, H);
      dome({0, 0.02f, 0.19f}, {0.17f, 0.17f, 0.07f}, H);
      m.Capsule(at(0.15f, 0.14f, 0.12f), at(0.24f, 0.12f, -0.14f), 0.06f * s, 0.035f * s, B);
      break;
    case Hat::EarFlaps:
      dome({0, 0.02f, 0.12f}, {0.2f, 0.2f, 0.14f}, H);
      dome({0, -0.15f, 0.13f}, {0.14f, 0.06f, 0.07f}, B);
      for (const float q : {-1.f, 1.f}) dome({q * 0.19f, 0.01f, -0.03f}, {0.05f, 0.09f, 0.13f}, B);
      break;
    case Hat::Bonnet:
      dome({0, 0.075f, 0.045f}, {0.235f, 0.17f, 0.225f}, H);
      m.Disc(at(0, -0.06f, 0.19f), 0.17f * s, 0.014f, H, -0.5f / s);
      for (const float q : {-1.f, 1.f})
        m.Capsule(at(q * 0.17f, -0.07f, -0.02f), at(0, -0.13f, -0.19f), 0.025f, 0.025f, B);
      dome({0, -0.15f, -0.2f}, {0.07f, 0.03f, 0.035f}, B);
      break;
    case Hat::Veil:
      brim(0.13f, 0.19f, 0.05f);
      dome({0, 0, 0.17f}, {0.13f, 0.14f, 0.09f}, H);
      m.Cone(at(0, 0.035f, -0.27f), at(0, 0.02f, 0.15f), 0.29f * s, 0.175f * s, B, 0.8f, 0, -0.08f);
      break;
    case Hat::Visor:
      tube(0.06f, 0.11f, 0.192f, 0.19f, B);
      m.Disc(at(0, -0.17f, 0.08f), 0.17f * s, 0.012f, H);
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
  FigureBuilder builder{person, pose, {}, {}};
  builder.Body();
  return std::move(builder.m);
}

float WalkPhase(int frame) {
  constexpr float pace[] = {0, 0.96f, 1.57f, 2};  // the leg in the air moves faster than the one on the ground
  return Pi / 2 + pace[frame % 4] + float(frame / 4) * Pi;
}

Hands HandsOf(const Person& person, const Pose& pose) {
  FigureBuilder builder{person, pose, {}, {}};
  builder.Body();
  return {builder.j.rightHand, builder.j.leftHand, builder.rightShoulder, builder.leftShoulder};
}

Pose FightingPose(const Person& boss, Stance stance) {
  const float bends = boss.skirtMat >= 0 ? 0.65f : 1;  // a wide skirt would tip like a bell
  const float side = boss.raises == 2 ? -1.f : 1.f;    // of the hand with his weapon
  switch (stance) {
    case Stance::Ready:
      return {.armless = true, .leanBack = -0.1f, .crouch = 0.04f, .lunge = -0.4f};
    case Stance::RearsUp:
      return {.armless = true,
              .headNod = 0.1f,
              .leanBack = 0.3f * bends,
              .leanSide = 0.2f * side,
              .twist = -0.5f * side,
              .crouch = -0.02f,
              .lunge = -0.6f};
    case Stance::Strikes:
      return {.armless = true,
              .headNod = -0.2f,
              .leanBack = -0.42f * bends,
              .leanSide = -0.12f * side,
              .twist = 0.45f * side,
              .crouch = 0.1f,
              .lunge = -1.5f};
    case Stance::Reels:
      return {.armless = true,
              .headNod = 0.2f,
              .leanBack = 0.2f * bends,
              .leanSide = -0.12f * side,
              .crouch = 0.08f,
              .lunge = -0.6f};
  }
  return {};
}

Pose CastingPose(const Person& boss, float raise, float share, float crouch) {
  const CastStyle& b = boss.castStyle;
  return {.leanBack = b.leanBack * share,
          .leanSide = b.leanSide * share,
          .twist = b.twist * share,
          .raise = raise,
          .crouch = b.crouch * share + crouch,
          .lunge = b.lunge};
}

Facing FacingOf(int direction, bool open) {
  constexpr float pi = 3.14159265f, slant = 0.12f;
  const float side = open ? 0.95f : 0.49f;
  const float ahead = float(direction) * pi / 4 + pi / 2;
  // 0 is east, 4 west, 5 and 7 look towards the camera.
  const float turn = direction == 0   ? -side
                     : direction == 4 ? side
                     : direction == 7 ? -slant
                     : direction == 5 ? slant
                                      : 0;
  return {Transform::Yaw(ahead + turn), ahead + turn, -turn};
}

// === The chain that describes a person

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
  torsoPattern = pat;
  if (!mat2.empty()) torsoMat2 = Ramp(mat2);
  torsoPatternSize = per;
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
  trouserPattern = pat;
  trouserMat2 = Ramp(mat2);
  return *this;
}
Person& Person::skirt(Name mat, float r, Pattern pat, Name mat2, float per) {
  skirtMat = Ramp(mat);
  skirtR = r;
  skirtPattern = pat;
  if (!mat2.empty()) skirtMat2 = Ramp(mat2);
  skirtPatternSize = per;
  return *this;
}
Person& Person::coat(Name mat, float length, float r, float open) {
  coatMat = torso = sleeves = Ramp(mat);
  coatLength = length;
  coatR = r;
  coatOpen = open;
  return *this;
}
Person& Person::belt(Name mat, Name buckleMat) {
  beltMat = Ramp(mat);
  buckle = Ramp(buckleMat);
  return *this;
}
Person& Person::scarf(Name mat, float wide, bool tail) {
  scarfMat = Ramp(mat);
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
Person& Person::stance(float out, float feet, LeftHand hand) {
  armsOut = out;
  feetApart = feet;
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
Person& Person::raising(int hands, const CastStyle& style) {
  raises = hands;
  castStyle = style;
  return *this;
}
Person& Person::with(Accessory accessory) {
  accessories.push_back(std::move(accessory));
  return *this;
}

}  // namespace Forge
