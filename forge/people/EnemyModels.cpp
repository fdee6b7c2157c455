#include "forge/people/PersonModel.h"

namespace Forge {

using enum Hat;
using enum Hair;
using enum Face;
using enum LeftHand;
using enum Pattern;

std::vector<Person> EnemyPeople() {
  std::vector<Person> cast;
  const auto F = [&](const char* id) -> Person& { return cast.emplace_back(id); };
  // Desert: brick neckcloths, dust and saddle leather
  F("ENBANDIT")
      .size({.trunk = 0.98f, .shoulders = 1.08f})
      .skin("tan")
      .hair(Jaw, "ink")
      .face(Masked, "brick")
      .top("duster")
      .legs("denim", "boot", 0.5f)
      .with(bandolier("boot"))
      .hat(Slouch, "saddle", "boot", 1.05f)
      .stance(0.02f, 1.1f)
      .stoops(0.6f);
  F("ENDYNAMITER")
      .size({.legs = 0.86f, .trunk = 0.95f, .belly = 1.15f})
      .skin("fair")
      .hair(Jaw, "ash")
      .face(LongBeard, "linen")
      .top("duster")
      .legs("saddle", "boot", 0.35f, 1.1f)
      .with(braces("boot"))
      .with([=](Model& m, const Joints& j) {
        m.Ellipsoid({0, -0.03f, j.shoulder + 0.04f}, {0.16f, 0.13f, 0.05f}, Ramp("brick"));
        for (int q = -1; q <= 1; q += 2)
          m.Capsule({q * 0.12f, -0.12f, j.shoulder + 0.02f}, {q * 0.15f, -0.16f, j.shoulder - 0.12f}, 0.035f, 0.02f,
                    Ramp("brick"));
      })
      .with(pack("hide", 0.2f, 0.13f, 0.16f))
      .with(bedroll("linen", "brick", 0.13f, 0.31f, 0.075f))
      .hat(HighCrown, "hide", "boot", 1.05f)
      .stoops(0.9f);
  F("ENPISTOLERO")
      .size({.legs = 1.08f, .trunk = 0.96f, .shoulders = 0.95f, .belly = 0.85f, .arms = 0.95f})
      .skin("brown")
      .hair(Short, "ink")
      .face(Moustache, "ink")
      .vest("ink", "linen")
      .sleeve("ink")
      .legs("ink", "boot", 0.2f, 1.05f)
      .with(sash("brick", -1, 0.18f))
      .with(blanket("brick"))
      .with(buttons("brass", 0.085f, 3))
      .hat(Sombrero, "ink", "brass", 1)
      .stance(0.04f, 1.2f);
  // Perdition: wine cloth, black and white, brass
  F("ENGUNSLINGER")
      .size({.legs = 1.08f, .trunk = 0.98f, .shoulders = 0.95f, .belly = 0.9f, .arms = 0.95f})
      .skin("fair")
      .hair(Jaw, "ink")
      .coat("ink", 0.6f, 0.24f, 0.12f)
      .shirt("wine")
      .legs("slate", "boot", 0.5f)
      .with(gunbelt("saddle"))
      .scarf("wine", 1, true)
      .hat(FlatHat, "ink", "wine", 1.08f)
      .stance(0.05f, 1.3f);
  F("ENSHOTGUNNER")
      .size({.legs = 0.95f, .shoulders = 1.35f, .belly = 1.25f, .arms = 1.25f})
      .skin("tan")
      .hair(Short, "chestnut")
      .face(Walrus, "chestnut")
      .coat("wine", 0.2f, 0.22f, 0.04f)
      .shirt("linen")
      .legs("slate", "boot", 0.5f, 1.15f)
      .with(fur("linen", 0.8f, 0.85f))
      .with(stud("brass", 0.1f))
      .hat(HighCrown, "boot", "wine", 1);
  F("ENDRUNK")
      .size({.legs = 0.95f, .shoulders = 1.1f, .belly = 1.6f, .arms = 1.3f})
      .skin("fair")
      .hair(Wild, "straw")
      .face(Stubble, "straw")
      .top("linen")
      .sleeve("linen", 0.5f)
      .legs("wine", "boot", 0.2f, 1.1f)
      .with(braces("boot"))
      .stance(0.05f, 1.3f);
  F("ENRIFLEMAN")
      .size({.legs = 1.12f, .trunk = 1.02f, .shoulders = 0.95f, .belly = 0.95f, .arms = 0.95f})
      .skin("fair")
      .hair(Short, "ink")
      .face(Masked, "wine")
      .coat("duster", 0.8f, 0.23f, 0.03f)
      .legs("slate")
      .with(shoulderCape("duster", 0.28f, 0.17f))
      .hat(Bowler, "boot", "ink", 1.05f)
      .stance(0, 0.85f);
  F("ENCARDSHARP")
      .size({.legs = 1.08f, .trunk = 0.96f, .shoulders = 0.85f, .belly = 0.8f, .arms = 0.85f})
      .skin("brown")
      .hair(Short, "ink")
      .face(Goatee, "ink")
      .vest("wine", "linen")
      .sleeve("wine")
      .legs("linen", "ink", 0.45f, 0.9f)
      .legPattern(Stripes, "slate")
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q += 2)
          m.Capsule({q * 0.05f, 0.13f, j.hip}, {q * 0.11f, 0.2f, j.hip - 0.24f}, 0.06f, 0.045f, Ramp("wine"));
        m.Ellipsoid({0, -0.15f, j.shoulder - 0.0f}, {0.06f, 0.04f, 0.07f}, Ramp("linen"));
      })
      .hat(TopHat, "slate", "wine", 0.95f)
      .stance(0.0f, 0.9f, OnHip);
  F("ENPOWDERKID")
      .size({.legs = 0.72f, .trunk = 0.88f, .shoulders = 0.9f, .belly = 0.95f, .arms = 0.9f})
      .skin("fair")
      .hair(Jaw, "chestnut")
      .face(Stubble, "chestnut")
      .vest("wine", "linen")
      .sleeve("linen", 0.5f)
      .legs("slate", "boot", 0.2f)
      .with(keg("saddle", 1.15f, 0.08f))
      .with(strap("boot"))
      .hat(Slouch, "slate", "boot", 1.08f)
      .stance(0.04f, 1.2f)
      .stoops(0.5f);
  // Forest: blanket wool, hide and fur
  F("ENTRAPPER")
      .size({.legs = 0.92f, .trunk = 0.97f, .shoulders = 1.1f, .belly = 1.1f, .arms = 1.1f})
      .skin("tan")
      .hair(Jaw, "rust")
      .face(Moustache, "rust")
      .coat("brick", 0.35f, 0.22f, 0.03f)
      .legs("duster", "saddle", 0.5f)
      .with(pack("saddle", 0.24f, 0, 0.14f))
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q++) {
          Vec3 p{q * 0.19f, 0.3f, j.shoulder + 0.08f};
          m.Capsule(p + Vec3{-0.06f, 0, 0}, p + Vec3{0.06f, 0, 0}, 0.035f, 0.035f, Ramp("steel"));
          m.Capsule(p, p + Vec3{0, 0, -0.2f}, 0.018f, 0.018f, Ramp("steel"));
        }
        m.Cone({0, 0, j.shoulder - 0.13f}, {0, 0, j.shoulder + 0.07f}, 0.27f, 0.12f, Ramp("linen"), 0.8f)
            .SetPattern(ThinHoops, Ramp("brick"), 0.11f);
      })
      .hat(EarFlaps, "hide", "saddle", 1)
      .stoops(0.3f);
  F("ENMOUNTAINMAN")
      .size({.legs = 0.95f, .trunk = 1.08f, .shoulders = 1.5f, .belly = 1.45f, .arms = 1.5f})
      .skin("fair")
      .hair(Wild, "rust")
      .face(Bushy, "rust")
      .coat("saddle", 0.6f, 0.3f, 0.02f)
      .legs("hide", "saddle", 0.5f, 1.2f)
      .with(fur("linen", 1.05f, 1.2f))
      .with([=](Model& m, const Joints& j) {
        m.Cone({0, 0, j.hip - 0.02f}, {0, 0, j.hip + 0.1f}, 0.262f, 0.255f, Ramp("linen"), 0.84f)
            .SetPattern(ThinHoops, Ramp("brick"), 0.12f);
      })
      .stance(0.02f, 1.1f)
      .necked(0.5f);
  F("ENPOACHER")
      .size({.legs = 1.14f, .shoulders = 0.9f, .belly = 0.85f, .arms = 0.9f})
      .skin("fair")
      .hair(Jaw, "rust")
      .face(Goatee, "rust")
      .top("linen")
      .legs("saddle", "boot", 0.6f)
      .with(cape("linen", 0.3f, 0.27f, -0.3f))
      .with([=](Model& m, const Joints& j) {
        m.solids.back().SetPattern(ThinHoops, Ramp("brick"), 0.16f);
        m.Capsule({0.2f, -0.06f, j.hip}, {0.23f, -0.1f, j.hip - 0.2f}, 0.05f, 0.03f, Ramp("straw"));
        m.Capsule({0.24f, 0.02f, j.hip}, {0.27f, 0.0f, j.hip - 0.18f}, 0.045f, 0.03f, Ramp("straw"));
      })
      .hat(Slouch, "moss", "boot", 0.95f)
      .with(feather("rust", 0.1f, 0.2f, 0.12f, 0.16f));
  // Plantation
  F("ENOVERSEER")
      .size({.legs = 0.95f, .shoulders = 1.2f, .belly = 1.5f, .arms = 1.3f})
      .skin("fair")
      .hair(Short, "rust")
      .face(Whiskers, "rust")
      .vest("bottle", "linen")
      .sleeve("linen", 0.5f)
      .legs("linen", "boot", 0.85f, 1.1f)
      .hat(Planter, "straw", "boot", 1)
      .stance(0.05f, 1.25f, OnHip);
  F("ENMILITIA")
      .size({.legs = 1.14f, .shoulders = 0.92f, .belly = 0.88f})
      .skin("tan")
      .hair(Jaw, "straw")
      .face(Stubble, "straw")
      .coat("duster", 0.7f, 0.2f, 0.04f)
      .legs("duster", "boot", 0.5f)
      .with(strap("bottle"))
      .with(strap("bottle", -1))
      .hat(Campaign, "duster", "bottle", 0.95f)
      .stance(0, 0.85f);
  F("ENTORCHER")
      .size({.trunk = 0.95f, .shoulders = 0.95f, .belly = 0.95f})
      .skin("fair")
      .hair(Short, "ink")
      .face(Masked, "bottle")
      .top("linen")
      .sleeve("boot", 1)
      .legs("duster", "boot", 0.4f)
      .with(apron("boot", 0.2f, 0.12f))
      .with(pack("saddle", 0.23f, 0.16f, 0.12f))
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q++) {
          Vec3 p{q * 0.15f, 0.25f, j.shoulder + 0.14f};
          m.Capsule(p, p + Vec3{0, 0, 0.14f}, 0.05f, 0.022f, Ramp("moss"));
          m.Ellipsoid(p + Vec3{0, 0, 0.2f}, {0.028f, 0.028f, 0.04f}, Ramp("linen"));
        }
      });
  F("ENDUELIST")
      .size({.legs = 1.12f, .trunk = 0.98f, .shoulders = 0.87f, .belly = 0.76f, .arms = 0.85f})
      .skin("fair")
      .hair(Tail, "ink")
      .face(Moustache, "ink")
      .vest("linen", "bottle")
      .sleeve("linen", 1, 0.6f)
      .legs("linen", "boot", 0.85f, 0.9f)
      .with([=](Model& m, const Joints& j) {
        m.Cone({0.1f, 0.03f, 0.22f}, {0.08f, 0.02f, j.shoulder + 0.06f}, 0.22f, 0.15f, Ramp("bottle"), 0.7f, 0, -0.03f);
      })
      .stance(0.02f, 0.9f, OnHip);
  F("ENBUTLER")
      .size({.legs = 1.08f, .trunk = 1.02f, .shoulders = 1.15f})
      .skin("fair")
      .hair(Sides, "ash")
      .face(Whiskers, "ash")
      .top("ink")
      .legs("slate", "ink", 0.2f)
      .with([=](Model& m, const Joints& j) {
        m.Ellipsoid({0, -0.15f, j.shoulder + 0.01f}, {0.035f, 0.03f, 0.05f}, Ramp("linen"));
        m.Capsule({-0.04f, -0.14f, j.shoulder + 0.02f}, {-0.05f, -0.165f, j.shoulder - 0.07f}, 0.02f, 0.02f,
                  Ramp("linen"));
        m.Capsule({0.04f, -0.14f, j.shoulder + 0.02f}, {0.05f, -0.165f, j.shoulder - 0.07f}, 0.02f, 0.02f,
                  Ramp("linen"));
        m.Cone({0, 0.05f, 0.13f}, {0, 0, j.hip + 0.05f}, 0.23f, 0.165f, Ramp("ink"), 0.85f, 0, -0.0f);
        m.Ellipsoid(j.rightHand, {0.06f, 0.06f, 0.06f}, Ramp("linen"));
        m.Ellipsoid(j.leftHand, {0.06f, 0.06f, 0.06f}, Ramp("linen"));
      });
  // City: white collars, hard hats, slate and black
  F("ENPINKERTON")
      .size({.legs = 1.02f, .shoulders = 1.08f})
      .skin("fair")
      .hair(Short, "chestnut")
      .face(Moustache, "chestnut")
      .coat("rust", 0.4f, 0.25f, 0.1f)
      .shirt("linen")
      .legs("ink", "ink", 0.2f)
      .with([=](Model& m, const Joints& j) {
        m.Ellipsoid({0, -0.04f, j.shoulder + 0.06f}, {0.105f, 0.11f, 0.03f}, Ramp("linen"));
        m.Ellipsoid({0.085f, -0.15f, j.shoulder - 0.06f}, {0.025f, 0.012f, 0.03f}, Ramp("brass"));
      })
      .stance(0.04f, 1.2f)
      .hat(Bowler, "ink", "slate", 1.05f);
  F("ENGATLINGGUNNER")
      .size({.legs = 0.84f, .trunk = 1.05f, .shoulders = 1.4f, .belly = 1.35f, .arms = 1.45f})
      .skin("tan")
      .hair(Short, "ink")
      .face(Beard, "ink")
      .top("linen")
      .sleeve("linen", 0.5f)
      .legs("slate", "boot", 0.4f, 1.2f)
      .with(apron("boot", 0.16f, 0.16f))
      .with(pack("steel", 0.21f, 0.08f, 0.14f))
      .with(bandolier("boot", 1, "brass"))
      .with(bandolier("boot", -1, "brass"))
      .with(goggles())
      .hat(FlatCap, "slate", {}, 1)
      .necked(0.6f);
  F("ENSTREETTHUG")
      .size({.legs = 0.95f, .shoulders = 1.2f, .arms = 1.4f})
      .skin("fair")
      .hair(Short, "chestnut")
      .face(Stubble, "chestnut")
      .hat(FlatCap, "saddle", "boot", 1.05f)
      .top("linen", Hoops, "slate", 0.06f)
      .sleeve("linen", 0.5f)
      .legs("slate", "boot", 0.3f)
      .with(braces("brick"))
      .stance(0.08f, 1.35f)
      .necked(0.6f);
  F("ENANARCHIST")
      .size({.legs = 1.04f, .shoulders = 0.95f, .belly = 1.1f})
      .skin("fair")
      .hair(Long, "ink")
      .face(Goatee, "ink")
      .coat("slate", 0.8f, 0.28f, 0.02f)
      .legs("ink")
      .scarf("brick", 1.1f, true)
      .hat(Slouch, "ink", "slate", 1.08f)
      .with(bag("ink", 1, 2, -0.05f))
      .with(bag("ink", -1, 2, -0.05f))
      .stoops(0.6f);
  F("ENCOPPER")
      .size({.legs = 1.1f, .trunk = 1.02f, .shoulders = 1.0f, .arms = 0.95f})
      .skin("fair")
      .hair(Short, "rust")
      .face(Walrus, "rust")
      .coat("army", 0.75f, 0.2f, 0)
      .legs("slate", "ink", 0.3f)
      .with(buttons("brass", 0.045f, 4))
      .belt("ink", "brass")
      .hat(Helmet, "army", "brass", 1)
      .stance(0, 0.9f, BehindBack);
  F("ENBODYGUARD")
      .size({.trunk = 1.15f, .shoulders = 1.7f, .belly = 1.5f, .arms = 1.75f})
      .skin("tan")
      .hair(Bald, "ink")
      .face(Stubble, "ink")
      .coat("ink", 0.2f, 0.2f, 0.12f)
      .shirt("linen")
      .legs("ink", "ink", 0.2f, 1.35f)
      .scarf("ink", 0.7f, true)
      .hat(Bowler, "ink", "slate", 0.85f)
      .stance(0.06f, 1.2f)
      .necked(0.35f);
  // Mine: a light on every hat, canvas
  F("ENCLAIMJUMPER")
      .size({.belly = 0.95f})
      .skin("tan")
      .hair(Jaw, "chestnut")
      .face(Stubble, "chestnut")
      .coat("duster", 0.3f, 0.21f, 0.07f)
      .shirt("brick")
      .legs("saddle", "boot", 0.6f)
      .with(gunbelt("boot", false))
      .with(strap("boot"))
      .with(bag("linen", 1, 1.8f, -0.03f))
      .hat(Stetson, "duster", "boot", 1)
      .with([=](Model& m, const Joints& j) {
        m.Capsule(j.head + Vec3{0, -0.2f, 0.2f}, j.head + Vec3{0, -0.21f, 0.27f}, 0.03f, 0.03f, Ramp("brass"));
        m.Ellipsoid(j.head + Vec3{0, -0.22f, 0.32f}, {0.03f, 0.03f, 0.05f}, Ramp("mustard"));
      })
      .stance(0.05f, 1.35f)
      .stoops(0.5f);
  F("ENPICKMAN")
      .size({.legs = 0.95f, .trunk = 1.05f, .shoulders = 1.45f, .belly = 1.1f, .arms = 1.6f})
      .skin("fair")
      .hair(Bald, "rust")
      .face(Beard, "rust")
      .top("duster")
      .sleeve("duster", 0)
      .legs("mustard", "boot", 0.4f, 1.2f)
      .with(braces("boot"))
      .hat(LampCap, "boot", {}, 1)
      .stance(0.05f, 1.2f)
      .necked(0.5f);
  F("ENBLASTER")
      .size({.legs = 0.98f, .trunk = 0.98f, .shoulders = 1.08f, .belly = 1.25f, .arms = 1.1f})
      .skin("fair")
      .hair(Short, "ink")
      .face(Masked, "duster")
      .coat("mustard", 0.7f, 0.28f, 0)
      .legs("boot")
      .belt("boot", "brass")
      .with(coil("linen"))
      .with(goggles("steel", 0.02f))
      .hat(HardHat, "steel", "brass", 1.08f);
  F("ENFOREMAN")
      .size({.legs = 1.12f, .trunk = 1.02f, .shoulders = 1.02f, .belly = 1.05f})
      .skin("deep")
      .hair(Short, "ash")
      .face(Whiskers, "ash")
      .coat("ink", 0.8f, 0.2f, 0.12f)
      .shirt("mustard")
      .legs("ink", "boot", 0.5f)
      .hat(Bowler, "boot", "mustard", 1.05f)
      .with([=](Model& m, const Joints& j) {
        m.Capsule(j.head + Vec3{0, -0.2f, 0.19f}, j.head + Vec3{0, -0.2f, 0.25f}, 0.03f, 0.03f, Ramp("brass"));
        m.Ellipsoid(j.head + Vec3{0, -0.21f, 0.3f}, {0.03f, 0.03f, 0.05f}, Ramp("mustard"));
        m.Ellipsoid({0, -0.16f, j.hip + 0.1f}, {0.09f, 0.02f, 0.02f}, Ramp("brass"));
      })
      .stance(0, 0.9f, OnHip);
  F("ENPOWDERMONKEY")
      .size({.legs = 0.72f, .trunk = 0.88f, .shoulders = 0.95f, .belly = 0.9f})
      .skin("tan")
      .hair(Bald, "ink")
      .face(Moustache, "ink")
      .top("duster")
      .sleeve("duster", 0)
      .legs("mustard", "boot", 0.15f)
      .with(keg("boot", 1.15f, 0.04f))
      .with(braces("boot"))
      .hat(LampCap, "steel", {}, 1.05f)
      .stance(0.05f, 1.25f)
      .stoops(0.6f);
  // Canyon: pale chaps, blue neckcloths
  F("ENRUSTLER")
      .size({.legs = 1.06f, .trunk = 0.95f, .shoulders = 0.98f, .belly = 0.9f})
      .skin("tan")
      .hair(Short, "chestnut")
      .face(Moustache, "chestnut")
      .vest("boot", "denim")
      .legs("denim", "boot", 0.3f)
      .with(chaps("linen", 0.1f))
      .with(coil("straw"))
      .scarf("denim", 0.95f, true)
      .hat(TallHat, "saddle", "boot", 1)
      .stance(0.02f, 1.35f);
  F("ENBUSHWHACKER")
      .size({.legs = 1.06f, .shoulders = 0.95f, .belly = 0.95f})
      .skin("fair")
      .hair(Jaw, "straw")
      .face(Masked, "denim")
      .coat("linen", 0.85f, 0.27f, 0.04f)
      .legs("saddle")
      .with(shoulderCape("linen", 0.29f, 0.2f))
      .hat(FlatHat, "boot", "denim", 1.1f)
      .stoops(0.5f);
  F("ENDESPERADO")
      .size({.legs = 0.95f, .shoulders = 1.2f, .belly = 1.05f, .arms = 1.25f})
      .skin("fair")
      .hair(Wild, "ink")
      .face(Beard, "ink")
      .vest("saddle", "fair")
      .sleeve("fair", 0)
      .legs("linen", "boot", 0.5f, 1.1f)
      .scarf("denim", 1, true)
      .with(bandolier("boot"))
      .with(bandolier("boot", -1))
      .with([=](Model& m, const Joints& j) {
        m.Ellipsoid({0, 0.25f, j.shoulder - 0.0f}, {0.31f, 0.035f, 0.25f}, Ramp("boot"));
        m.Ellipsoid({0, 0.3f, j.shoulder - 0.0f}, {0.15f, 0.08f, 0.14f}, Ramp("boot"));
      })
      .stance(0.06f, 1.25f);
  // Bayou: faded pink underwear, straw, bare shins
  F("ENMOONSHINER")
      .size({.legs = 0.9f, .shoulders = 1.1f, .belly = 1.6f, .arms = 1.2f})
      .skin("fair")
      .hair(Jaw, "straw")
      .face(LongBeard, "straw")
      .top("rose")
      .sleeve("rose", 0.5f)
      .legs("denim", "fair", 0.35f, 1.15f)
      .with(braces("denim"))
      .with(bag("hide", 1, 1.7f, 0))
      .with(bag("hide", -1, 1.7f, 0))
      .hat(StrawHat, "straw", "boot", 1)
      .stance(0.05f, 1.2f);
  F("ENRIVERPIRATE")
      .size({.legs = 1.06f, .trunk = 0.95f, .shoulders = 0.92f, .belly = 0.85f, .arms = 0.95f})
      .skin("tan")
      .hair(Short, "ink")
      .vest("ink", "linen")
      .sleeve("tan", 0)
      .legs("linen", "tan", 0.25f)
      .legPattern(Stripes, "slate")
      .with(sash("rose", 1, 0.22f))
      .hat(Kerchief, "rose", "rose", 1)
      .stance(0.05f, 1.3f);
  F("ENSWAMPTRAPPER")
      .size({.legs = 0.92f, .trunk = 0.95f, .belly = 1.1f})
      .skin("fair")
      .hair(Long, "ash")
      .face(Stubble, "ash")
      .top("rose")
      .legs("moss", "boot", 0.9f, 1.25f)
      .with(pack("straw", 0.21f, 0.14f, 0.18f))
      .with(strap("boot"))
      .hat(SunHat, "duster", "moss", 1)
      .stoops(1.1f);
  // Fort
  F("ENTROOPER")
      .size({.belly = 0.95f})
      .skin("brown")
      .hair(Short, "ink")
      .top("army")
      .legs("slate", "boot", 0.6f)
      .legPattern(Pattern::None, "mustard")
      .scarf("mustard", 0.9f, true)
      .belt("linen", "brass")
      .with(strap("linen"))
      .hat(Kepi, "army", "mustard", 1)
      .stance(0.05f, 1.25f);
  F("ENSERGEANT")
      .size({.legs = 1.06f, .trunk = 1.03f, .shoulders = 1.2f, .belly = 1.15f, .arms = 1.1f})
      .skin("tan")
      .hair(Short, "ash")
      .face(Walrus, "ash")
      .coat("army", 0.45f, 0.22f, 0.03f)
      .legs("slate", "boot", 0.6f)
      .with(sash("mustard", -1, 0.12f))
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q += 2)
          for (int i = 0; i < 2; i++)
            m.Ellipsoid({q * (j.shoulderX + 0.06f), -0.04f, j.shoulder - 0.06f - i * 0.055f}, {0.075f, 0.06f, 0.014f},
                        Ramp("mustard"));
      })
      .hat(Campaign, "duster", "mustard", 1.05f)
      .stance(0, 1, BehindBack);
  F("ENCANNONCREW")
      .size({.legs = 0.84f, .trunk = 1.05f, .shoulders = 1.35f, .belly = 1.3f, .arms = 1.4f})
      .skin("fair")
      .hair(Short, "rust")
      .face(Bushy, "rust")
      .top("brick")
      .sleeve("brick", 0.5f)
      .legs("army", "boot", 0.4f, 1.2f)
      .with(braces("mustard"))
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q++) {
          Vec3 p{q * 0.14f, 0.25f, j.hip + 0.1f};
          m.Capsule(p, p + Vec3{0, 0, 0.42f}, 0.07f, 0.05f, Ramp("steel"));
          m.Ellipsoid(p + Vec3{0, 0, 0.46f}, {0.03f, 0.03f, 0.05f}, Ramp("brass"));
        }
        m.Box({0, 0.2f, j.hip + 0.12f}, {0.2f, 0.08f, 0.06f}, 0.03f, Ramp("boot"));
      })
      .hat(Kerchief, "mustard", "mustard", 1)
      .necked(0.6f);
  F("ENSABER")
      .size({.legs = 1.1f, .trunk = 0.96f, .shoulders = 1.02f, .belly = 0.86f, .arms = 1.05f})
      .skin("fair")
      .hair(Long, "straw")
      .face(Goatee, "straw")
      .top("army")
      .legs("linen", "boot", 0.9f)
      .with(buttons("mustard", 0.06f, 4))
      .with([=](Model& m, const Joints& j) {
        m.Cone({0.1f, 0.03f, 0.3f}, {0.08f, 0.02f, j.shoulder + 0.06f}, 0.25f, 0.17f, Ramp("mustard"), 0.7f, 0, -0.03f);
      })
      .with(epaulettes("mustard", 0.6f))
      .stance(0.07f, 1.35f, OnHip);
  F("ENSHARPSHOOTER")
      .size({.legs = 1.16f, .trunk = 1.02f, .shoulders = 0.86f, .belly = 0.82f, .arms = 0.9f})
      .skin("deep")
      .hair(Short, "ink")
      .coat("army", 0.85f, 0.2f, 0.03f)
      .legs("slate")
      .with(blanket("linen"))
      .hat(HighCrown, "slate", "mustard", 0.95f)
      .stance(0, 0.8f);
  // Hunted by
  F("ENHUNTER")
      .size({.legs = 1.06f, .shoulders = 1.05f, .belly = 0.95f})
      .skin("tan")
      .hair(Short, "ink")
      .face(Stubble, "ink")
      .coat("duster", 0.8f, 0.28f, 0.12f)
      .shirt("boot")
      .legs("ink", "boot", 0.6f)
      .with(gunbelt("boot"))
      .with(blanket("rust"))
      .hat(Stetson, "ink", "steel", 1.05f)
      .stance(0.05f, 1.25f);
  F("ENHUNTER_SNIPER")
      .size({.legs = 1.14f, .trunk = 1.02f, .shoulders = 0.9f, .belly = 0.82f, .arms = 0.9f})
      .skin("deep")
      .hair(Short, "ash")
      .face(Beard, "ash")
      .coat("hide", 0.85f, 0.2f, 0.03f)
      .shirt("boot")
      .legs("ink", "boot", 0.6f)
      .with(shoulderCape("rust", 0.4f, 0.25f))
      .hat(HighCrown, "ink", "steel", 0.95f)
      .stance(0, 0.85f);
  F("ENHUNTER_BRAWLER")
      .size({.trunk = 1.1f, .shoulders = 1.6f, .belly = 1.3f, .arms = 1.6f})
      .skin("fair")
      .hair(Short, "rust")
      .face(Beard, "rust")
      .vest("duster", "boot")
      .sleeve("fair", 0)
      .legs("ink", "boot", 0.6f, 1.3f)
      .with([=](Model& m, const Joints& j) {
        for (auto h : {j.rightHand, j.leftHand}) m.Ellipsoid(h, {0.095f, 0.095f, 0.085f}, Ramp("linen"));
      })
      .hat(Bowler, "ink", "steel", 0.9f)
      .stance(0.05f, 1.2f)
      .necked(0.4f);
  F("ENSHOPKEEPER")
      .size({.legs = 1.02f, .trunk = 1.05f, .shoulders = 1.25f, .belly = 1.3f, .arms = 1.2f})
      .skin("fair")
      .hair(Short, "ink")
      .face(Walrus, "ink")
      .vest("wine", "linen")
      .sleeve("linen", 0.5f)
      .legs("slate", "boot", 0.2f, 1.1f)
      .with(apron("linen", 0.13f, 0.15f))
      .with(bandolier("boot"))
      .stance(0.08f, 1.35f);
  return cast;
}

}  // namespace Forge
