#include "forge/painted/Portraits.h"

#include <algorithm>
#include <cmath>

#include "forge/painted/Landscape.h"
#include "forge/painted/SideView.h"

namespace Forge {

namespace {

// Facial expressions: how far the brows and the lids come down, and whether the corners of the mouth go up or down.
struct Mood {
  std::string_view id;
  float frown = 0.01f, lid = 0.008f, mouth = 0.004f;
  std::string_view extra = {};
};
constexpr Mood Moods[] = {
    {"BOSSTUTOR", 0.012f, 0.01f, 0.012f},
    {"BOSSBANDIT", 0.024f, 0.012f, 0.01f, "scar"},
    {"BOSSPROPHET", 0.006f, -0.006f, -0.008f},
    {"BOSSMARSHAL", 0.026f, 0.014f, -0.012f, "cigar"},
    {"BOSSDENTIST", -0.014f, 0.006f, 0.016f},
    {"BOSSTRAPPER", 0.024f, 0.006f, -0.01f, "scar"},
    {"BOSSCOLONEL", 0.016f, 0.016f, -0.006f},
    {"BOSSLADY", -0.008f, 0.014f, 0.008f, "lips"},
    {"BOSSBARON", 0.02f, 0.012f, -0.01f, "cigar"},
    {"BOSSCHIEF", 0.026f, 0.01f, -0.01f},
    {"BOSSMINER", 0.022f, 0.002f, -0.01f, "dirt"},
    {"BOSSPOWDER", 0.026f, 0.004f, 0.014f, "dirt"},
    {"BOSSRUSTLER", 0.014f, 0.014f, 0.014f},
    {"BOSSMADAME", -0.012f, 0.016f, 0.01f, "lips"},
    {"BOSSGENERAL", 0.022f, 0.01f, -0.012f},
    {"BOSSSERGEANT", 0.03f, 0.01f, -0.014f, "scar"},
    {"BOSSVOSS", 0.018f, 0.02f, 0.006f, "scar"},
    {"WIDOW", 0.004f, 0.012f, 0.004f, "lips"},
    {"PONCHO", 0.016f, 0.014f, 0.002f},
    {"GAMBLER", -0.008f, 0.01f, 0.016f},
    {"MIKE", 0.008f, -0.002f, 0.014f},
    {"HOLIDAY", -0.006f, 0.016f, 0.008f},
    {"TOWNLADY", -0.006f, 0.012f, 0.014f, "lips"},
    {"BLACKSMITH", 0.02f, 0.006f, 0.004f, "dirt"},
    {"BARKEEP", -0.004f, 0.006f, 0.012f},
    {"DOC", 0.004f, 0.002f, 0.01f},
    {"TOWNSMAN", 0.012f, 0.014f, -0.008f},
    {"BOONE", 0.014f, 0.014f, -0.004f},
    {"ENBUTLER", -0.008f, 0.008f, 0.008f},
    {"COWHAND", 0, 0.006f, 0.014f},
};

Mood MoodOf(const Person& person) {
  for (const Mood& mood : Moods) {
    if (person.id.starts_with(mood.id)) return mood;
  }
  return {};
}

// Gives hair and fur a texture, which only a portrait is large enough for.
void Comb(Model& sitter, const Person& person, Vec3 head) {
  const bool cap = person.hatKind == Hat::FurCap;
  for (Solid& s : sitter.solids) {
    if (s.pattern != Pattern::None || (s.kind != Solid::Ellipsoid && s.kind != Solid::Capsule)) continue;
    // A fur collar: no other part is as wide and flat.
    const bool collar = s.kind == Solid::Ellipsoid && s.shape.x > 0.3f && s.shape.z < 0.12f;
    const bool hair = (s.mat == person.hairMat || s.mat == person.faceMat) && Length(s.a - head) < 0.24f;
    if (hair) s.pattern = Pattern::Stalks;
    if (collar || (cap && s.mat == person.hatMat)) s.pattern = Pattern::Leaves;
  }
  if (person.hatKind != Hat::Bareheaded || person.hairKind != Hair::Short) return;
  const Vec3 parting[] = {{-0.03f, -0.115f, 0.146f}, {-0.03f, -0.046f, 0.19f}, {-0.03f, 0.04f, 0.203f}};
  for (const int i : {0, 1}) {
    sitter.Capsule(head + parting[i], head + parting[i + 1], 0.01f, 0.009f, person.skinMat).pattern = Pattern::Shaded;
  }
}

Model Sitter(Person person, const Pose& pose, Vec3& head) {
  const Mood mood = MoodOf(person);
  const int skin = person.skinMat, brows = person.faceKind == Face::Shaven ? person.hairMat : person.faceMat;
  const int torso = person.torso;
  const bool lady = mood.extra == "lips";
  person.sits = true;
  person.with([&](Model& m, const Joints& j) {
    head = j.head;
    std::erase_if(m.solids, [](const Solid& s) { return s.mat == Ramp("eye"); });
    const auto at = [&](float x, float y, float z) { return j.head + Vec3{x, y, z}; };
    for (const float s : {-1.f, 1.f}) {  // sloping shoulders
      m.Capsule({s * 0.05f, 0, j.shoulder + 0.06f}, {s * j.shoulderX, 0, j.shoulder - 0.005f}, 0.055f, 0.084f, torso);
    }
    const float jaw = lady ? 0.115f : 0.14f;
    m.Ellipsoid(at(0, -0.035f, -0.085f), {jaw, 0.125f, lady ? 0.11f : 0.12f}, skin);
    for (const float s : {-1.f, 1.f}) {
      m.Ellipsoid(at(s * 0.176f, 0, -0.02f), {0.024f, 0.032f, 0.042f}, skin);  // ears
      m.Ellipsoid(at(s * 0.082f, -0.134f, -0.048f), {0.042f, 0.03f, 0.028f}, skin);
      m.Ellipsoid(at(s * 0.072f, -0.148f, 0.002f), {0.037f, 0.022f, 0.021f}, Ramp("linen"));
      m.Ellipsoid(at(s * 0.072f + 0.008f, -0.166f, 0.001f), {0.016f, 0.01f, 0.02f}, Ramp("eye"));
      m.Capsule(at(s * 0.036f, -0.164f, 0.026f - mood.lid), at(s * 0.106f, -0.146f, 0.024f - mood.lid), 0.012f, 0.012f,
                skin);
      m.Capsule(at(s * 0.03f, -0.172f, 0.05f - mood.frown), at(s * 0.115f, -0.142f, 0.052f + mood.frown * 0.5f),
                lady ? 0.009f : 0.017f, lady ? 0.006f : 0.011f, brows);
    }
    m.Capsule(at(0, -0.165f, 0.02f), at(0, -0.196f, -0.045f), 0.017f, 0.028f, skin);
    m.Ellipsoid(at(0, -0.2f, -0.05f), {0.032f, 0.024f, 0.02f}, skin);
    const int lips = Ramp(lady ? "brick" : "wine");
    m.Capsule(at(-0.042f, -0.148f, -0.112f + mood.mouth), at(0, -0.16f, -0.112f), lady ? 0.014f : 0.008f,
              lady ? 0.016f : 0.009f, lips);
    m.Capsule(at(0, -0.16f, -0.112f), at(0.042f, -0.148f, -0.112f + mood.mouth), lady ? 0.016f : 0.009f,
              lady ? 0.014f : 0.008f, lips);
    if (mood.extra == "scar") {
      m.Capsule(at(0.1f, -0.148f, 0.07f), at(0.088f, -0.158f, -0.075f), 0.007f, 0.006f, Ramp("rose"));
    }
    if (mood.extra == "cigar") {
      m.Capsule(at(0.05f, -0.17f, -0.12f), at(0.11f, -0.27f, -0.13f), 0.016f, 0.018f, Ramp("saddle"));
      m.Ellipsoid(at(0.114f, -0.278f, -0.13f), {0.019f, 0.014f, 0.019f}, Ramp("fire"));
    }
    if (mood.extra == "dirt") {
      m.Ellipsoid(at(-0.1f, -0.132f, -0.05f), {0.035f, 0.03f, 0.016f}, Ramp("boot"));
    }
  });
  Model sitter = Build(person, pose);
  Comb(sitter, person, head);
  return sitter;
}

}  // namespace

std::vector<Owner> Owners() {
  constexpr std::pair<std::string_view, const char*> houses[] = {
      {"TOWNLADY", "saloon"}, {"BLACKSMITH", "gunsmith"}, {"BARKEEP", "store"},   {"DOC", "doctor"},
      {"TOWNSMAN", "bank"},   {"BOONE", "sheriff"},       {"ENBUTLER", "church"}, {"COWHAND", "stable"}};
  std::vector<Owner> owners;
  for (const std::vector<Person>& cast : {Townsfolk(), EnemyPeople()}) {
    for (const Person& person : cast) {
      for (const auto& [id, house] : houses) {
        if (person.id == id) owners.push_back({house, person});
      }
    }
  }
  return owners;
}

Engine::Image Portrait(const Person& person, int size) {
  Vec3 middle;
  Person upright = person;
  upright.neck += 0.6f;  // in the game, seen from above, people have hardly any neck
  Model sitter = Sitter(upright, {}, middle);
  // Moves the head to the origin.
  for (Solid& s : sitter.solids) s.Apply([&](Vec3 p) { return p - middle; });
  float high = 0.3f, wide = 0.3f;
  const Transform level = SideView(0.42f, 0.85f);
  for (const Solid& s : sitter.solids) {
    if (s.a.z < 0.05f) continue;  // only the head and the hat have to fit into the picture
    const float r = s.kind == Solid::Ellipsoid ? s.shape.z : s.kind == Solid::Capsule ? std::max(s.r1, s.r2) : 0.02f;
    const float end = s.HasTwoEnds() ? std::max(s.a.z, s.b.z) : s.a.z;
    high = std::max(high, end + r);
    wide = std::max(wide, (s.kind == Solid::Disc ? s.r1 : 0) + std::abs(s.a.x));
  }
  high = std::min(high, 0.48f);  // antlers may be cut off: otherwise the face gets too small
  const float pixels = float(size), most = 0.039f;
  // How far down in the picture the middle of the face lies.
  const float head = std::clamp(0.05f + high * 32 * most, 0.43f, 0.55f);
  const float times = std::min({pixels * most, pixels * (head - 0.03f) / (high * 32), pixels * 0.48f / (wide * 32)});
  return Render(Scaled(sitter, times), {size, size, size - int(pixels * head), level});
}

Engine::Image FullLength(const Person& person, int size, const Pose& pose) {
  Vec3 head;
  Model figure = Sitter(person, pose, head);
  // Removes the bands around sleeves, flat discs that stick out in a large picture.
  std::erase_if(figure.solids, [](const Solid& s) {
    return s.kind == Solid::Ellipsoid && s.shape.z < 0.3f * s.shape.x && std::abs(s.a.x) > 0.15f;
  });
  return Render(Scaled(figure, 0.02f * float(size)), {size, size, size / 17, SideView(0.42f, 0.85f)});
}

Engine::Image Printed(const Engine::Image& portrait) {
  constexpr uint32_t inks[] = {0x2A1812, 0x4E3122, 0x7E5638, 0xAC835A, 0xD2B07E, 0xEAD4A4};
  Engine::Image print = portrait;
  for (int y = 0; y < print.h; y++) {
    for (int x = 0; x < print.w; x++) {
      Rgba& c = print.At(x, y);
      if (!c.a) continue;
      const float light = (0.3f * float(c.r) + 0.55f * float(c.g) + 0.15f * float(c.b)) / 255;
      const float line = (x + y) % 3 == 0 ? -0.55f : 0.12f;  // the lines of an engraving
      const float tone = std::pow(light, 0.8f) * 5.4f + (light > 0.1f && light < 0.62f ? line : 0);
      c = Lerp(Hex(inks[std::clamp(int(tone), 0, 5)]), c, 0.46f);
    }
  }
  return print;
}

}  // namespace Forge
