#include "forge/people/Figure.h"

namespace Forge {

using enum Hat;
using enum Hair;
using enum Face;
using enum LeftHand;
using enum Pattern;

std::vector<Person> Riders() {
  std::vector<Person> cast;
  cast.reserve(100);  // the entries are written through references
  const auto F = [&](const char* id) -> Person& { return cast.emplace_back(id); };

  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "PONCHOH1" : "PONCHOH2")
                    .size(1, 1, 1, 1)
                    .sk("tan")
                    .hair(Jaw, "ink")
                    .face(Stubble, "ink")
                    .top("teal")
                    .sleeve("teal", 0.5f)
                    .legs("duster", "boot", 0.55f)
                    .with(poncho("teal", "linen", "brick", 0.26f, 0.335f))
                    .with([=](Model& m, const Joints& j) {
                      // Thrown back over the shoulder of the gun arm.
                      const V3 top{-j.shoulderX - 0.045f, -0.03f, j.shoulder - 0.03f};
                      const V3 e = (top + j.rightHand) * 0.5f + V3{-0.055f, -0.02f, 0};
                      m.cap(top, e, 0.07f, 0.066f, Ramp("linen"));
                      m.cap(e, j.rightHand + V3{-0.045f, -0.02f, 0.02f}, 0.062f, 0.055f, Ramp("linen"));
                      m.ell(j.rightHand + V3{-0.045f, -0.02f, -0.02f}, {0.05f, 0.053f, 0.053f}, Ramp("tan"));
                    });
    h == 1 ? s.hat(StrawHat, "hide", "boot", 1.08f) : s.hat(FlatHat, "ink", "brick", 1.18f);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s =
        F(h == 1 ? "GAMBLERH1" : "GAMBLERH2")
            .size(1.05f, 1, 0.92f, 0.85f, 0.95f)
            .st(0.03f, 1.25f, OnHip)
            .sk("brown")
            .hair(Jaw, "ink")
            .vest("mustard", "linen")
            .sleeve("linen", 1, 1)
            .legs("ink", "ink", 0.3f)
            .with([=](Model& m, const Joints& j) {
              for (int q = -1; q <= 1; q += 2) {
                m.ell({q * 0.055f, -0.14f, j.shoulder + 0.045f}, {0.055f, 0.025f, 0.038f}, Ramp("teal"));
                m.ell({q * (j.shoulderX + 0.055f), 0.0f, j.shoulder - 0.075f}, {0.085f, 0.085f, 0.02f}, Ramp("teal"));
              }
            });
    h == 1 ? s.hat(Bowler, "boot", "teal", 1) : s.hat(Visor, "moss", "boot", 1);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "WIDOWH1" : "WIDOWH2")
                    .size(1.04f, 0.95f, 0.95f, 0.82f, 0.9f)
                    .sk("fair")
                    .hair(Bun, "rust")
                    .top("ink")
                    .sleeve("ink", 1, 0.8f)
                    .skirted("ink", 0.31f)
                    .scarfs("linen", 0.85f, false)
                    .with(sash("teal", -1, 0.2f));
    s.skirtTop = 0.13f;
    h == 1 ? s.hat(Veil, "ink", "slate", 1) : s.hat(Bonnet, "ink", "teal", 1);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "HOLIDAYH1" : "HOLIDAYH2")
                    .size(1.14f, 1.02f, 0.88f, 0.85f, 0.9f)
                    .sk("fair")
                    .hair(Jaw, "ash")
                    .face(Moustache, "ash")
                    .coatd("wine", 0.78f, 0.2f, 0.07f)
                    .shirt("linen")
                    .legs("slate", "boot", 0.3f)
                    .scarfs("teal", 0.85f, true)
                    .with(strap("saddle", 1))
                    .with(bag("saddle", 1, 1.5f, 0.07f));
    s.stoops(0.5f);
    h == 1 ? s.hat(TopHat, "ink", "teal", 1) : s.hat(Kepi, "slate", "teal", 1);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "BURTH1" : "BURTH2")
                    .size(1, 1.1f, 1.5f, 1.35f, 1.75f)
                    .sk("tan")
                    .hair(Short, "ink")
                    .face(Beard, "ink")
                    .vest("denim", "tan")
                    .sleeve("tan", 0)
                    .legs("denim", "boot", 0.4f, 1.3f)
                    .scarfs("teal", 1.15f, true)
                    .with(braces("saddle"));
    s.with([=](Model& m, const Joints& j) {
      m.ell({j.shoulderX + 0.07f, 0.0f, j.shoulder - 0.11f}, {0.135f, 0.135f, 0.034f}, Ramp("teal"));
    });
    s.necked(0.6f);
    s.stance = 1.15f;
    h == 1 ? s.hat(EngineerCap, "denim", "linen", 1) : s.hat(Kerchief, "teal", "teal", 1);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "CRANEH1" : "CRANEH2")
                    .size(1.12f, 1.02f, 1.15f, 1, 1)
                    .sk("deep")
                    .hair(Short, "ash")
                    .face(Walrus, "ash")
                    .vest("boot", "brick")
                    .legs("slate", "boot", 0.6f)
                    .scarfs("teal", 0.9f, true)
                    .with(star("steel"))
                    .with(gunbelt("saddle", false));
    h == 1 ? s.hat(TallHat, "linen", "boot", 1.12f) : s.hat(Campaign, "hide", "boot", 1.05f);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "MIKEH1" : "MIKEH2")
                    .size(0.86f, 1.12f, 1.12f, 1.25f, 1.1f)
                    .sk("fair")
                    .hair(Wild, "rust")
                    .face(Bushy, "rust")
                    .top("moss")
                    .legs("duster", "boot", 0.4f, 1.1f)
                    .scarfs("teal", 0.8f, false)
                    .with([=](Model& m, const Joints& j) {
                      for (int i = 0; i < 9; i++) {
                        float t = (i - 4) * 0.36f;
                        V3 p{sinf(t) * 0.235f, -cosf(t) * 0.2f, j.hip + 0.0f};
                        m.cap(p, p + V3{0, 0, 0.11f}, 0.032f, 0.032f, Ramp("brick"));
                        m.ell(p + V3{0, 0, 0.145f}, {0.016f, 0.016f, 0.02f}, Ramp("linen"));
                      }
                      m.cone({0, 0, j.hip + 0.09f}, {0, 0, j.hip + 0.17f}, 0.235f, 0.225f, Ramp("teal"), 0.86f);
                    });
    s.necked(0.3f);
    h == 1 ? s.hat(LampCap, "saddle", {}, 1) : s.hat(Bowler, "ink", "boot", 1.1f);
  }
  for (int h = 1; h <= 2; h++) {
    Person& s = F(h == 1 ? "TRACKERH1" : "TRACKERH2")
                    .size(1.04f, 1, 1, 0.95f, 1)
                    .sk("brown")
                    .hair(Braids, "ink")
                    .top("hide")
                    .legs("hide", "saddle", 0.35f)
                    .scarfs("teal", 0.6f, false)
                    .with(fur("ash", 1.22f, 1.15f))
                    .with(cape("ash", 0.36f, 0.29f, 0.03f))
                    .with(sash("teal", 1, 0.14f))
                    .with([=](Model& m, const Joints& j) {
                      m.cone({0, 0, j.hip - 0.13f}, {0, 0, j.hip + 0.03f}, 0.19f, 0.165f, Ramp("hide"), 0.82f);
                    });
    h == 1 ? s.hat(FurCap, "ash", "ash", 1)
           : s.hat(Headband, "teal", {}, 1).with(feather("linen", 0.1f, 0.16f, 0.22f, 0.12f));
  }
  return cast;
}

}  // namespace Forge
