// The pictures of animals that the game needs.
#include <algorithm>
#include <cmath>

#include "forge/Canvas.h"
#include "forge/Jobs.h"
#include "forge/beasts/Beast.h"
#include "forge/painted/Portraits.h"
#include "forge/painted/SideView.h"
#include "forge/people/PersonModel.h"

namespace Forge {

namespace {

struct Angle {
  const char* name;
  float turn;
  View view;
};
constexpr Angle Angles[] = {{"side", 0, View::Side}, {"front", -Pi / 2, View::Front}, {"back", Pi / 2, View::Back}};
// The camera angles. An animal that is seen exactly from the front or from behind has no recognisable shape, so it is
// turned a little to the right; the game mirrors it for the left. Boss animals are turned further.
constexpr float Leans = 0.55f, GreatLeans = 0.68f;

// Boss animals are shown at twice the size, so they have twice the pixels.
float PerUnit(const std::string& name) {
  return name.starts_with("an_boss") ? 64 : 32;
}

// Large and flat animals are tilted a little when they face the viewer or look away, so that all four legs show.
Transform Tilted(const std::string& name, float turn) {
  const bool tipped = PerUnit(name) > 32 || name.find("gator") != std::string::npos;
  const float tips = tipped ? 0.1f * std::abs(std::sin(turn)) : 0;
  const Transform level = Transform::Yaw(turn);
  return {RotateX(level.x, tips), RotateX(level.y, tips), RotateX(level.z, tips), {}};
}

// The part behind the saddle, which the game draws over the rider of an animal that runs away. It has the framing of
// the whole animal.
void AddHindPart(Engine::PackWriter& writer, const std::string& name, const Model& model, float from,
                 const std::string& group) {
  Model hind;
  for (const Solid& s : model.solids) {
    if (s.a.x < from && (!s.HasTwoEnds() || s.b.x < from)) hind.solids.push_back(s);
  }
  const Framing shot = FramingFor(model, Transform::Yaw(Pi / 2));
  Add(writer, name, Render(hind, shot), float(shot.w) / 2, float(shot.h - shot.pivotY), group);
}

using Body = std::function<Model(const BeastPose&)>;

// Gives boss animals, which have enough pixels for it, fur or scales.
Body Coated(const std::string& key, const Body& body) {
  const Pattern coat = key == "an_bossgator" ? Pattern::Rough : Pattern::Fur;
  return [=](const BeastPose& pose) {
    Model model = body(pose);
    for (Solid& s : model.solids) {
      if (s.pattern == Pattern::None && std::max(s.r1, s.shape.x) > 0.05f) s.pattern = coat;
    }
    return model;
  };
}

// A portrait for the posters: the head, and as much of the body as fits.
void AddPortrait(Engine::PackWriter& writer, const std::string& key, const Model& model) {
  constexpr int side = 96;
  const Framing shot = FramingFor(model, SideView(-0.75f, 0.85f), key == "an_bossgator" ? 118 : 76);
  const Engine::Image whole = Render(model, shot);
  int right = 0, top = shot.h, bottom = 0;
  for (int y = 0; y < shot.h; y++) {
    for (int x = 0; x < shot.w; x++) {
      if (whole.At(x, y).a) right = std::max(right, x), top = std::min(top, y), bottom = y;
    }
  }
  const int left = right + 6 - side, up = std::min(top - 8, bottom + 1 - side);
  Engine::Image sitter(side, side);
  for (int y = 0; y < side; y++) {
    for (int x = 0; x < side; x++) {
      const int fromX = left + x, fromY = up + y;
      if (fromX >= 0 && fromX < shot.w && fromY >= 0 && fromY < shot.h) sitter.At(x, y) = whole.At(fromX, fromY);
    }
  }
  AddCentred(writer, "pt_" + key, Printed(sitter), "painted/faces");
}

void Animal(Engine::PackWriter& writer, const std::string& key, const Body& body) {
  const std::string group = "beasts/" + key;
  // Animals without feet below them stand on their lowest visible pixel.
  const auto grounded = [&](const std::string& name, const Model& model, const Transform& transform) {
    const Framing shot = FramingFor(model, transform, PerUnit(name));
    const Engine::Image image = Render(model, shot);
    int last = 0;
    for (int y = 0; y < shot.h; y++) {
      for (int x = 0; x < shot.w; x++) last = image.At(x, y).a ? y : last;
    }
    Add(writer, name, image, float(shot.w) / 2, float(last) - 3 * shot.perUnit / 32, group, shot.perUnit);
  };
  // From the side only one wing shows.
  const float aside = key == "an_bat" ? -1.1f : key == "an_vulture" ? -0.6f : 0;
  const bool great = PerUnit(key) > 32, flat = key.ends_with("gator");
  const auto views = [&](const std::string& view, float turn, View from) {
    const std::string name = key + "_" + view;
    const auto take = [&](const std::string& as, BeastPose pose) {
      pose.view = from;
      AddAnimal(writer, as, body(pose), turn, group);
    };
    for (int i = 0; i < 12; i++) take(Numbered(name + "_run", i), {.run = true, .phase = float(i) * Pi / 6});
    for (int i = 0; i < 2; i++) {
      const float stirs = great ? 0 : float(i);  // boss animals breathe
      take(Numbered(name + "_idle", i),
           {.phase = float(i) * 0.8f, .headDown = 0.15f * stirs, .tailSwing = 0.3f * stirs});
    }
    take(name + "_attack_0", {.attack = great ? 2 : 1});
    take(name + "_attack_1", {.attack = great ? 3 : 2});
  };
  // Flying animals and snakes are easy to recognise from exactly the front and the back.
  const bool straight = aside != 0 || key == "an_snake";
  for (const auto& [view, full, from] : Angles) {
    const float turn = straight ? full : full * (1 - (great ? GreatLeans : Leans) / (Pi / 2));
    // Small animals keep their full length.
    const View built = straight || great || flat ? from : View::Side;
    views(view, from == View::Side ? aside : turn, built);
  }
  if (great) AddPortrait(writer, key, body({.attack = 3, .attackProgress = 0.5f}));  // with raised head
  // To be ridden: exactly from the front and from behind.
  for (int i = 0; i < 12 && key == "an_bison"; i++) {
    for (const auto& [view, turn, from] : {Angles[1], Angles[2]}) {
      const BeastPose seen{.run = true, .phase = float(i) * Pi / 6, .view = from};
      const std::string name = key + "_" + view + "_ride";
      AddAnimal(writer, Numbered(name, i), body(seen), turn, group);
      if (from == View::Back) AddHindPart(writer, Numbered(name + "_over", i), body(seen), -0.12f, group);
    }
  }
  // Older names, which the game uses when a picture of its own is missing.
  for (int i = 0; i < 4; i++)
    AddAnimal(writer, Numbered(key, i), body({.run = i % 2 == 0, .phase = float(i) * Pi / 2}), aside, group);

  // Dead animals lie on their side; flat ones on their back.
  const bool belly = flat || key == "an_snake" || key == "an_scorpion";
  const float tipped = aside != 0 ? 2.65f : belly ? -1.9f : -1.2f;
  // The fall: the front legs give way, it rolls too far and drops back. Flying animals tumble backwards.
  struct Fall {
    float roll, rear;
  };
  constexpr Fall buckles[] = {{0.05f, -0.35f}, {0.45f, -0.3f}, {1.2f, -0.1f}, {1, 0}},
                 thrown[] = {{0.25f, 0.5f}, {0.65f, 0.35f}, {1.3f, -0.2f}, {1, 0}};
  for (int i = 0; i < 4; i++) {
    const auto [roll, rear] = (aside != 0 ? thrown : buckles)[i];
    const Transform transform =
        Transform::Yaw(aside).Rotated(RotateY({1, 0, 0}, -rear), {0, 1, 0}, RotateY({0, 0, 1}, -rear), {});
    grounded(Numbered(key + "_fall", i), body({.phase = 1, .attack = i ? 0 : 1, .dead = i > 0}),
             transform.RotatedX(tipped * roll, {}));
  }
}

// Farm animals stand and graze. Cows face left, the others right.
void Farm(Engine::PackWriter& writer) {
  struct Moment {
    float bow, swish;
  };
  constexpr Moment chews[] = {{0, 0}, {0.08f, 0.35f}, {0.35f, 0.1f}, {0.55f, 0}, {0.5f, -0.12f}, {0.2f, 0.25f}};
  constexpr Moment roots[] = {{0, 0}, {0.25f, 0.4f}, {0.6f, 0}, {0.3f, -0.4f}};
  for (const Beast& beast : FarmBeasts()) {
    const std::string name(beast.id);
    const bool cow = name.starts_with("prop_cow");
    const float turn = cow ? Pi : 0;
    const auto take = [&](const std::string& as, const BeastPose& pose) {
      AddAnimal(writer, as, Build(beast, pose), turn, "beasts/farm");
    };
    take(name, {});
    for (int i = 0; i < (cow ? 6 : 4); i++) {
      const Moment& m = cow ? chews[i] : roots[i];
      take(Numbered(name, i), {.phase = float(i), .headDown = m.bow, .tailSwing = m.swish});
    }
  }
}

void HorseOf(Engine::PackWriter& writer, const std::string& coat, bool ridden) {
  const std::string group = "beasts/horse_" + coat;
  const auto sequence = [&](const std::string& name, int frames, HorsePose pose, const Angle& view = Angles[0],
                            bool saddled = true) {
    for (int i = 0; i < frames; i++) {
      const float phase =
          pose == HorsePose::Rears ? float(i) * Pi / float(frames - 1) : float(i) * 2 * Pi / float(frames);
      AddAnimal(writer, Numbered(name, i), Horse(coat, pose, phase, saddled, view.view), view.turn, group);
    }
  };
  sequence("horse_c_" + coat, 4, HorsePose::Stands);
  if (coat == "thoroughbred") {  // the horse of the posse
    sequence("horse", 4, HorsePose::Stands);
    AddAnimal(writer, "horse", Horse(coat, HorsePose::Stands, 0), 0, group);
  }
  if (ridden) {
    sequence("horse_r_" + coat, 15, HorsePose::Gallops);
    sequence("horse_w_" + coat, 6, HorsePose::Rears);
    for (const Angle& view : {Angles[1], Angles[2]}) {
      const char letter = view.name[0];
      sequence(std::string("horse_r") + letter + "_" + coat, 15, HorsePose::Gallops, view);
      sequence(std::string("horse_c") + letter + "_" + coat, 4, HorsePose::Stands, view);
    }
    for (int i = 0; i < 15; i++)
      AddHindPart(writer, Numbered("horse_rbo_" + coat, i),
                  Horse(coat, HorsePose::Gallops, float(i) * 2 * Pi / 15, true, View::Back), -0.12f, group);
    for (int i = 0; i < 4; i++)
      AddHindPart(writer, Numbered("horse_cbo_" + coat, i),
                  Horse(coat, HorsePose::Stands, float(i) * Pi / 2, true, View::Back), -0.12f, group);
  }
  if (!ridden && coat != "black") return;
  sequence("horse_ns_" + coat, 4, HorsePose::Stands, Angles[0], false);
  sequence("horse_ne_" + coat, 4, HorsePose::Eats, Angles[0], false);
  sequence("horse_nl_" + coat, 4, HorsePose::Lies, Angles[0], false);
  sequence("horse_nz_" + coat, 4, HorsePose::Sleeps, Angles[0], false);
}

}  // namespace

void AddAnimal(Engine::PackWriter& writer, const std::string& name, const Model& model, float turn,
               const std::string& group) {
  const Framing shot = FramingFor(model, Tilted(name, turn), PerUnit(name));
  Add(writer, name, Render(model, shot), float(shot.w) / 2, float(shot.h - shot.pivotY), group, shot.perUnit);
}

void BeastJobs(Jobs& jobs) {
  const auto add = [&](const std::string& key, const Body& body) {
    jobs.push_back({"beasts/" + key, [key, body = PerUnit(key) > 32 ? Coated(key, body) : body](
                                         Engine::PackWriter& writer) { Animal(writer, key, body); }});
  };
  for (const Beast& beast : Beasts()) {
    add("an_" + std::string(beast.id), [beast](const BeastPose& pose) { return Build(beast, pose); });
  }
  add("an_snake", Snake);
  add("an_scorpion", Scorpion);
  add("an_vulture", Vulture);
  add("an_bat", Bat);
  add("an_gator", [](const BeastPose& pose) { return Gator(Ramp("ink"), Ramp("duster"), Ramp("duster"), pose); });
  add("an_bossgator", [](const BeastPose& pose) { return Gator(Ramp("ink"), Ramp("duster"), Ramp("steel"), pose); });
  add("an_bossbison", WhiteBison);
  add("an_bossbear", Grizzly);

  jobs.push_back({"beasts/farm", Farm});
  jobs.push_back({"beasts/rider", Posse});
  for (const char* name : {"tr_freight", "tr_covered", "tr_stage", "tr_buck", "tr_rancher", "tr_vaquero", "tr_drover",
                           "tr_scout", "tr_circuit", "tr_oldman"}) {
    jobs.push_back({std::string("beasts/") + name, [name](Engine::PackWriter& writer) { Traveller(writer, name); }});
  }
  for (const char* coat : {"dapple", "chestnut", "appaloosa", "thoroughbred"}) {
    jobs.push_back({"beasts/horse", [coat](Engine::PackWriter& writer) { HorseOf(writer, coat, true); }});
  }
  for (const char* coat : {"black", "white", "palomino", "pinto"}) {
    jobs.push_back({"beasts/horse", [coat](Engine::PackWriter& writer) { HorseOf(writer, coat, false); }});
  }
}

}  // namespace Forge
