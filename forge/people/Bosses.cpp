#include "forge/people/Figure.h"

namespace Forge {

using enum Hat;
using enum Hair;
using enum Face;
using enum LeftHand;
using enum Pattern;

std::vector<Person> Bosses() {
  std::vector<Person> cast;
  cast.reserve(100);  // the entries are written through references
  const auto F = [&](const char* id) -> Person& { return cast.emplace_back(id, true); };
  F("BOSSTUTOR")
      .size(0.95f, 0.95f, 1.15f, 1.45f, 1.1f)
      .sk("fair")
      .hair(Jaw, "straw")
      .face(Bushy, "straw")
      .coatd("saddle", 0.75f, 0.3f, 0.08f)
      .legs("duster", "boot", 0.4f, 1.1f)
      .with([=](Model& m, const Joints& j) {
        for (auto& q : m.p)
          if (q.mat == Ramp("saddle") && q.kind != Solid::Disc) q.pat = Patches, q.mat2 = Ramp("duster");
        for (int i = -2; i <= 2; i++)
          m.ell(j.head + V3{i * 0.075f, -0.155f + abs(i) * 0.03f, 0.165f}, {0.028f, 0.02f, 0.028f}, Ramp("brass"));
        m.cap({-0.13f, -0.2f, j.shoulder - 0.04f}, {0, -0.26f, j.shoulder - 0.13f}, 0.022f, 0.022f, Ramp("brass"));
        m.cap({0.13f, -0.2f, j.shoulder - 0.04f}, {0, -0.26f, j.shoulder - 0.13f}, 0.022f, 0.022f, Ramp("brass"));
      })
      .hat(HighCrown, "boot", "boot", 1.2f)
      .st(0.05f, 1.2f, OnHip);
  F("BOSSBANDIT")
      .size(1, 1, 1.05f, 0.9f, 1)
      .sk("brown")
      .hair(Jaw, "ink")
      .face(Moustache, "ink")
      .coatd("brick", 0.35f, 0.24f, 0.06f)
      .shirt("linen")
      .legs("ink", "boot", 0.3f, 1.05f)
      .legPattern(Pattern::None, "brass")
      .with(bandolier("boot"))
      .with(bandolier("boot", -1))
      .with(epaulettes("brass", 0.7f))
      .hat(Sombrero, "ink", "brass", 1.18f)
      .st(0.06f, 1.3f);
  F("BOSSPROPHET")
      .size(1.1f, 1, 0.95f, 0.85f, 0.9f)
      .sk("tan")
      .hair(Long, "linen")
      .face(LongBeard, "linen")
      .top("linen")
      .sleeve("linen", 1, 1.5f)
      .skirted("linen", 0.3f)
      .legs("tan", "tan", 0)
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q += 2)
          m.cap({q * 0.09f, -0.14f, j.shoulder}, {q * 0.11f, -0.24f, 0.2f}, 0.045f, 0.05f, Ramp("brick"));
        m.cone({0, 0, j.hip}, {0, 0, j.hip + 0.035f}, 0.17f, 0.17f, Ramp("boot"), 0.85f);
      })
      .hat(Bareheaded, "linen");
  F("BOSSMARSHAL")
      .size(1.08f, 1.02f, 1.15f, 0.95f, 1)
      .sk("fair")
      .hair(Jaw, "ash")
      .face(Walrus, "ash")
      .coatd("wine", 0.85f, 0.33f, 0.14f)
      .shirt("ink")
      .legs("ink", "boot", 0.7f)
      .with(star("steel", -0.1f))
      .with([=](Model& m, const Joints& j) {
        m.ell({-0.1f, -0.16f, j.shoulder - 0.07f}, {0.055f, 0.02f, 0.055f}, Ramp("steel"));
      })
      .with(gunbelt("boot"))
      .hat(TallHat, "ink", "steel", 1.15f)
      .st(0.05f, 1.15f);
  F("BOSSDENTIST")
      .size(1.1f, 1, 0.85f, 0.78f, 0.85f)
      .sk("fair")
      .hair(Short, "ink")
      .face(Goatee, "ink")
      .coatd("wine", 0.3f, 0.2f, 0.05f)
      .legs("linen", "ink", 0.2f, 0.9f)
      .legPattern(Stripes, "slate")
      .with(apron("linen", 0.26f, 0.11f))
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q += 2)
          m.cap({q * 0.06f, 0.14f, j.hip}, {q * 0.16f, 0.26f, j.hip - 0.34f}, 0.07f, 0.045f, Ramp("wine"));
        m.ell(j.head + V3{0.07f, -0.19f, 0.13f}, {0.06f, 0.02f, 0.06f}, Ramp("steel"));
      })
      .hat(TopHat, "wine", "ink", 0.95f)
      .st(0, 0.9f, OnHip);
  F("BOSSTRAPPER")
      .size(1, 1.03f, 1.35f, 1.2f, 1.35f)
      .sk("tan")
      .hair(Wild, "chestnut")
      .face(Bushy, "chestnut")
      .coatd("hide", 0.45f, 0.27f, 0.03f)
      .legs("saddle", "saddle", 0.5f, 1.15f)
      .with(cape("linen", 0.25f, 0.4f, -0.02f))
      .with([=](Model& m, const Joints& j) {
        auto& q = m.p.back();
        q.pat = ThinHoops;
        q.mat2 = Ramp("brick");
        q.per = 0.2f;
      })
      .with(fur("chestnut", 1.08f, 1.15f))
      .with([=](Model& m, const Joints& j) {
        m.cone(j.head + V3{0, 0.02f, 0.12f}, j.head + V3{0, 0.03f, 0.25f}, 0.205f, 0.17f, Ramp("chestnut"), 1);
        for (int q = -1; q <= 1; q += 2) {
          m.cap(j.head + V3{q * 0.14f, 0.05f, 0.2f}, j.head + V3{q * 0.33f, 0.07f, 0.27f}, 0.034f, 0.028f,
                Ramp("linen"));
          m.cap(j.head + V3{q * 0.33f, 0.07f, 0.27f}, j.head + V3{q * 0.42f, 0.07f, 0.42f}, 0.028f, 0.016f,
                Ramp("linen"));
          m.cap(j.head + V3{q * 0.25f, 0.06f, 0.25f}, j.head + V3{q * 0.25f, 0.06f, 0.41f}, 0.024f, 0.015f,
                Ramp("linen"));
        }
        for (int i = -2; i <= 2; i++)
          m.cap({i * 0.07f, -0.2f, j.shoulder - 0.07f + abs(i) * 0.02f},
                {i * 0.075f, -0.21f, j.shoulder - 0.13f + abs(i) * 0.02f}, 0.016f, 0.008f, Ramp("steel"));
      })
      .necked(0.5f);
  F("BOSSCOLONEL")
      .size(1.08f, 1.02f, 1.05f, 0.95f, 1)
      .sk("fair")
      .hair(Jaw, "ash")
      .face(Goatee, "linen")
      .coatd("linen", 0.55f, 0.28f, 0.06f)
      .legs("linen", "boot", 0.9f)
      .with(buttons("brass", 0.06f, 4))
      .with(cape("bottle", 0.3f, 0.33f, 0.04f))
      .with(sash("bottle", 1, 0.25f))
      .with(epaulettes("brass", 1))
      .hat(Planter, "linen", "bottle", 1)
      .with(feather("bottle", -0.08f, -0.25f, 0.1f, 0.2f))
      .st(0, 0.95f, BehindBack);
  F("BOSSLADY")
      .size(1.02f, 0.95f, 0.92f, 0.72f, 0.85f)
      .sk("fair")
      .hair(Bun, "rust")
      .top("bottle")
      .sleeve("linen", 1, 0.9f)
      .skirted("bottle", 0.45f, ThinHoops, "linen", 0.2f)
      .with([=](Model& m, const Joints& j) {
        m.ell({0, -0.13f, j.shoulder - 0.0f}, {0.10f, 0.05f, 0.05f}, Ramp("linen"));
      })
      .hat(SunHat, "linen", "bottle", 1.0f)
      .skirtTop = 0.12f;
  F("BOSSBARON")
      .size(0.88f, 1.02f, 1.25f, 1.95f, 1.2f)
      .sk("fair")
      .hair(Short, "ash")
      .face(Whiskers, "ash")
      .vest("slate", "linen")
      .sleeve("ink")
      .legs("ink", "ink", 0.2f, 1.2f)
      .legPattern(Stripes, "slate")
      .with(fur("ash", 1.05f, 1))
      .with(cape("ink", 0.15f, 0.42f, 0.03f))
      .with([=](Model& m, const Joints& j) {
        m.cap({-0.1f, -0.33f, j.hip + 0.16f}, {0.12f, -0.33f, j.hip + 0.14f}, 0.022f, 0.022f, Ramp("brass"));
      })
      .hat(TopHat, "ink", "brass", 1.12f)
      .necked(0.45f);
  F("BOSSCHIEF")
      .size(1.05f, 1.03f, 1.25f, 1.2f, 1.15f)
      .sk("fair")
      .hair(Short, "rust")
      .face(Whiskers, "rust")
      .coatd("slate", 0.7f, 0.27f, 0)
      .legs("slate", "boot", 0.4f, 1.1f)
      .with(buttons("brass", 0.055f, 5))
      .belts("ink", "brass")
      .with(shoulderCape("slate", 0.28f, 0.17f))
      .hat(Kepi, "slate", "brass", 1.18f)
      .st(0.03f, 1.1f);
  F("BOSSMINER")
      .size(0.92f, 1.02f, 1.45f, 1.15f, 1.55f)
      .sk("fair")
      .hair(Long, "ink")
      .face(Beard, "ink")
      .coatd("ink", 0.8f, 0.3f, 0.12f)
      .shirt("mustard")
      .scarfs("mustard", 1.2f, true)
      .legs("duster", "boot", 0.5f, 1.2f)
      .with([=](Model& m, const Joints& j) {
        for (int q = -1; q <= 1; q += 2)
          for (int i = 0; i < 3; i++)
            m.cap({q * (j.shoulderX + 0.02f + i * 0.03f), 0.04f, j.shoulder + 0.08f - i * 0.03f},
                  {q * (j.shoulderX + 0.14f + i * 0.03f), 0.12f, j.shoulder + 0.06f - i * 0.07f}, 0.05f, 0.025f,
                  Ramp("ink"));
        m.ell({0, -0.17f, j.shoulder - 0.08f}, {0.05f, 0.03f, 0.05f}, Ramp("brass"));
      })
      .hat(HardHat, "steel", "brass", 1.15f)
      .stoops(0.7f);
  F("BOSSPOWDER")
      .size(0.88f, 1, 1.3f, 1.45f, 1.3f)
      .sk("fair")
      .hair(Bun, "ash")
      .top("ink")
      .sleeve("ink", 0.5f)
      .skirted("mustard", 0.38f, ThinHoops, "ink", 0.2f)
      .with(apron("duster", 0.16f, 0.17f))
      .with([=](Model& m, const Joints& j) {
        V3 b = j.head + V3{0, 0.08f, 0.23f};
        m.ell(b, {0.12f, 0.11f, 0.09f}, Ramp("ash"));
        for (int q = -1; q <= 1; q += 2) {
          m.cap(b + V3{-q * 0.2f, -0.03f, -0.07f}, b + V3{q * 0.2f, -0.03f, 0.09f}, 0.03f, 0.03f, Ramp("brick"));
          m.ell(b + V3{q * 0.235f, -0.03f, 0.12f}, {0.022f, 0.022f, 0.03f}, Ramp("linen"));
        }
        for (int q = -1; q <= 1; q += 2) {
          m.cap({q * 0.33f, 0.0f, j.hip - 0.17f}, {q * 0.33f, 0.0f, j.hip - 0.02f}, 0.09f, 0.09f, Ramp("saddle"));
          m.cap({q * 0.33f, 0.0f, j.hip - 0.1f}, {q * 0.33f, 0.0f, j.hip - 0.085f}, 0.096f, 0.096f, Ramp("steel"));
        }
      })
      .necked(0.5f);
  F("BOSSRUSTLER")
      .size(1.08f, 0.98f, 1.08f, 0.92f, 1)
      .sk("tan")
      .hair(Jaw, "straw")
      .face(Moustache, "straw")
      .coatd("denim", 0.15f, 0.2f, 0.05f)
      .shirt("linen")
      .legs("denim", "boot", 0.3f)
      .with(chaps("linen", 0.16f))
      .with(fur("linen", 0.95f, 1))
      .with([=](Model& m, const Joints& j) {
        auto& q = m.p.back();
        q.pat = Patches;
        q.mat2 = Ramp("boot");
        for (int s = -1; s <= 1; s += 2) {
          m.cap(j.head + V3{s * 0.15f, 0, 0.2f}, j.head + V3{s * 0.32f, -0.02f, 0.22f}, 0.04f, 0.03f, Ramp("linen"));
          m.cap(j.head + V3{s * 0.32f, -0.02f, 0.22f}, j.head + V3{s * 0.38f, -0.04f, 0.36f}, 0.03f, 0.014f,
                Ramp("linen"));
        }
      })
      .hat(TallHat, "saddle", "brass", 1)
      .st(0.04f, 1.4f);
  F("BOSSMADAME")
      .size(1.05f, 0.98f, 1, 1.05f, 1)
      .sk("tan")
      .hair(Long, "ash")
      .top("rose")
      .sleeve("rose", 0.5f, 0.7f)
      .skirted("rose", 0.39f, ThinHoops, "ink", 0.16f)
      .with([=](Model& m, const Joints& j) {
        m.cone({0, 0, j.shoulder - 0.22f}, {0, 0, j.shoulder + 0.07f}, 0.33f, 0.12f, Ramp("moss"), 0.8f);
        auto& q = m.p.back();
        q.pat = Checks;
        q.mat2 = Ramp("ink");
        q.per = 0.05f;
        for (int i = -2; i <= 2; i++) {
          V3 p = j.head + V3{i * 0.08f, -0.16f + abs(i) * 0.035f, 0.17f};
          m.ell(p, {0.024f, 0.02f, 0.024f}, i & 1 ? Ramp("brass") : Ramp("brick"));
        }
        for (int s = -1; s <= 1; s += 2)
          m.cap(j.head + V3{s * 0.24f, -0.02f, 0.12f}, j.head + V3{s * 0.25f, -0.02f, -0.04f}, 0.014f, 0.022f,
                Ramp("brass"));
      })
      .hat(TopHat, "ink", "ink", 1.05f);
  F("BOSSGENERAL")
      .size(1.02f, 1.05f, 1.25f, 1.3f, 1.1f)
      .sk("fair")
      .hair(Short, "linen")
      .face(Bushy, "linen")
      .coatd("army", 0.6f, 0.28f, 0.05f)
      .legs("linen", "boot", 0.9f, 1.05f)
      .with(buttons("brass", 0.065f, 5))
      .with(sash("mustard", 1, 0.2f))
      .with(epaulettes("brass", 1.25f))
      .hat(Bicorne, "ink", "brass", 1.12f)
      .with(feather("linen", 0.02f, 0.12f, 0.12f, 0.24f))
      .st(0, 1, BehindBack);
  F("BOSSSERGEANT")
      .size(0.9f, 1.05f, 1.5f, 1.35f, 1.55f)
      .sk("fair")
      .hair(Bald, "rust")
      .face(Walrus, "rust")
      .top("army")
      .legs("army", "boot", 0.6f, 1.25f)
      .with([=](Model& m, const Joints& j) {
        m.ell({0, -0.03f, (j.shoulder + j.hip) * 0.5f + 0.05f}, {0.24f, 0.2f, 0.2f}, Ramp("steel"));
        for (int q = -1; q <= 1; q += 2)
          for (int i = 0; i < 3; i++)
            m.ell({q * (j.shoulderX + 0.06f), -0.05f, j.shoulder - 0.08f - i * 0.06f}, {0.1f, 0.08f, 0.015f},
                  Ramp("mustard"));
      })
      .with(bedroll("linen", "mustard", 0.06f, 0.33f, 0.085f))
      .hat(Helmet, "steel", "brass", 0.95f)
      .st(0.05f, 1.15f)
      .necked(0.4f);
  F("BOSSVOSS")
      .size(1.16f, 1.02f, 1, 0.85f, 0.95f)
      .sk("fair")
      .hair(Long, "linen")
      .coatd("ink", 0.97f, 0.3f, 0.07f)
      .legs("ink")
      .with([=](Model& m, const Joints& j) {
        m.ell({0, -0.02f, j.shoulder + 0.07f}, {0.1f, 0.11f, 0.035f}, Ramp("linen"));
        m.ell({0, -0.14f, j.shoulder + 0.035f}, {0.035f, 0.02f, 0.035f}, Ramp("linen"));
      })
      .hat(WideFlat, "ink", "teal", 1)
      .st(0, 0.9f);
  return cast;
}

}  // namespace Forge
