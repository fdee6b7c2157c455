// Which pictures of animals the game asks for.
#include <cmath>
#include <numbers>

#include "forge/Canvas.h"
#include "forge/Jobs.h"
#include "forge/beasts/Beast.h"
#include "forge/people/Figure.h"

namespace Forge {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
struct View {
  const char* name;
  float turn;
  From from;
};
constexpr View Views[] = {{"side", 0, From::Side}, {"front", -Pi / 2, From::Front}, {"back", Pi / 2, From::Back}};

// The feet are where the model's are, so that no frame jumps.
void Take(Engine::PackWriter& writer, const std::string& name, const Model& model, float turn,
          const std::string& group) {
  const Shot shot = Whole(model, Stand::Facing(turn));
  const Engine::Image image = Render(model, shot);
  Add(writer, name, image, float(shot.w) / 2, float(shot.h - shot.foot), group);
}
std::string Frame(const std::string& name, int i) {
  return name + "_" + std::to_string(i);
}

// What lies behind the saddle, to be drawn over the rider of an animal that runs away; framed like the whole animal.
void TakeHind(Engine::PackWriter& writer, const std::string& name, const Model& model, float from,
              const std::string& group) {
  Model hind;
  for (const Solid& s : model.p) {
    const bool bar = s.kind == Solid::Capsule || s.kind == Solid::Cone;
    if (s.a.x < from && (!bar || s.b.x < from)) hind.p.push_back(s);
  }
  const Shot shot = Whole(model, Stand::Facing(Pi / 2));
  Add(writer, name, Render(hind, shot), float(shot.w) / 2, float(shot.h - shot.foot), group);
}

using Body = std::function<Model(const Gait&)>;

void Animal(Engine::PackWriter& writer, const std::string& key, const Body& body) {
  const std::string group = "beasts/" + key;
  // Where the feet are not under the animal, it stands on the lowest thing that shows.
  const auto grounded = [&](const std::string& name, const Model& model, const Stand& stand) {
    const Shot shot = Whole(model, stand);
    const Engine::Image image = Render(model, shot);
    int last = 0;
    for (int y = 0; y < shot.h; y++) {
      for (int x = 0; x < shot.w; x++) last = image.At(x, y).a ? y : last;
    }
    Add(writer, name, image, float(shot.w) / 2, float(last - 3), group);
  };
  for (const auto& [view, full, from] : Views) {
    // Seen from their ends small things are lumps, and of wings only one shows from the side.
    const bool small = key == "an_snake" || key == "an_scorpion";
    const float aside = key == "an_bat" ? -1.1f : key == "an_vulture" ? -0.6f : 0;
    const float turn = small ? full * 0.6f : from == From::Side ? aside : full;
    const std::string name = key + "_" + view;
    for (int i = 0; i < 12; i++)
      Take(writer, Frame(name + "_run", i), body({.run = true, .phase = float(i) * Pi / 6, .from = from}), turn, group);
    for (int i = 0; i < 2; i++)
      Take(writer, Frame(name + "_idle", i), body({.phase = float(i) * 0.8f, .from = from}), turn, group);
    Take(writer, name + "_attack_0", body({.attack = 1, .from = from}), turn, group);
    const Model bite = body({.attack = 2, .from = from});
    if (key == "an_bossbear") {
      grounded(name + "_attack_1", bite, Stand::Reared(turn, from == From::Side ? 0.85f : 0.6f));
    } else {
      Take(writer, name + "_attack_1", bite, turn, group);
    }
  }
  if (key == "an_bison") {
    for (int i = 0; i < 12; i++)
      TakeHind(writer, Frame(key + "_back_run_over", i),
               body({.run = true, .phase = float(i) * Pi / 6, .from = From::Back}), -0.12f, group);
  }
  // The older names serve as stand-bys.
  for (int i = 0; i < 4; i++)
    Take(writer, Frame(key, i), body({.run = i % 2 == 0, .phase = float(i) * Pi / 2}), 0, group);

  // On its back, legs in the air.
  grounded(key + "_dead", body({.phase = 1, .dead = true}), Stand::Facing(0).Tipped(2.65f, {}));
}

// Cows look to the left, the others to the right; they chew, root and walk.
void Farm(Engine::PackWriter& writer) {
  for (const Beast& beast : FarmBeasts()) {
    const std::string name(beast.id);
    const bool cow = name.starts_with("prop_cow");
    const float turn = cow ? Pi : 0;
    const int frames = cow ? 6 : 4;
    for (int i = 0; i < frames; i++) {
      const float phase = float(i) * 2 * Pi / float(frames);
      const Model model = Build(beast, {.phase = phase, .attack = i == 2 || i == 4 ? 1 : 0});
      Take(writer, Frame(name, i), model, turn, "beasts/farm");
      if (i == 0) Take(writer, name, model, turn, "beasts/farm");
    }
  }
}

// Whoever it is: bent low over the neck, hat over the face.
Model RidingFigure(float phase) {
  Person rider("RIDER");
  rider.sk("tan")
      .hair(Hair::Short, "ink")
      .top("duster")
      .coatd("duster", 0.5f)
      .legs("saddle", "boot")
      .scarfs("teal", 1.2f)
      .hat(Hat::Slouch, "boot", "ink");
  const Model figure = Build(rider, {.throwBack = -0.45f, .reach = 0, .both = 0.55f});
  Model seated;
  for (Solid s : figure.p) {
    if (s.a.z < 0.3f) continue;
    // People look south, horses east.
    const V3 up{0.02f, 0, 0.86f + 0.03f * std::sin(phase)};
    s.a = TurnZ(s.a, Pi / 2) + up;
    if (s.kind == Solid::Capsule || s.kind == Solid::Cone) s.b = TurnZ(s.b, Pi / 2) + up;
    s.yaw += Pi / 2;
    seated.p.push_back(s);
  }
  const int trousers = Ramp("saddle"), boot = Ramp("boot"), teal = Ramp("teal");
  for (const float s : {-1.f, 1.f}) {
    seated.cap({0.02f, s * 0.15f, 1.26f}, {0.12f, s * 0.27f, 1.02f}, 0.08f, 0.07f, trousers);
    seated.cap({0.12f, s * 0.27f, 1.02f}, {0.02f, s * 0.28f, 0.8f}, 0.065f, 0.06f, boot);
    seated.cap({0.02f, s * 0.28f, 0.78f}, {0.12f, s * 0.28f, 0.77f}, 0.05f, 0.045f, boot);
  }
  for (int i = 0; i < 3; i++) {
    const float x = -0.05f - 0.13f * float(i), wave = 0.05f * std::sin(phase * 2 + float(i));
    seated.cap({x, 0, 1.72f + wave}, {x - 0.14f, 0, 1.71f - wave}, 0.045f - 0.01f * float(i), 0.035f - 0.01f * float(i),
               teal);
  }
  return seated;
}

void Rider(Engine::PackWriter& writer) {
  constexpr int gallop = 15;
  for (int i = 0; i < gallop; i++) {
    const float phase = float(i) * 2 * Pi / gallop;
    Model both = Horse("thoroughbred", HorsePose::Gallops, phase);
    const Model rider = RidingFigure(phase);
    both.p.insert(both.p.end(), rider.p.begin(), rider.p.end());
    Take(writer, Frame("horse_ride", i), both, 0, "beasts/rider");
  }
}

void HorseOf(Engine::PackWriter& writer, const std::string& coat, bool ridden) {
  const std::string group = "beasts/horse_" + coat;
  const auto sequence = [&](const std::string& name, int frames, HorsePose pose, const View& view = Views[0],
                            bool saddled = true) {
    for (int i = 0; i < frames; i++) {
      const float phase =
          pose == HorsePose::Rears ? float(i) * Pi / float(frames - 1) : float(i) * 2 * Pi / float(frames);
      Take(writer, Frame(name, i), Horse(coat, pose, phase, saddled, view.from), view.turn, group);
    }
  };
  sequence("horse_c_" + coat, 4, HorsePose::Stands);
  if (coat == "chestnut") {
    sequence("horse", 4, HorsePose::Stands);
    Take(writer, "horse", Horse(coat, HorsePose::Stands, 0), 0, group);
  }
  if (ridden) {
    sequence("horse_r_" + coat, 15, HorsePose::Gallops);
    sequence("horse_w_" + coat, 6, HorsePose::Rears);
    for (const View& view : {Views[1], Views[2]}) {
      const char letter = view.name[0];
      sequence(std::string("horse_r") + letter + "_" + coat, 15, HorsePose::Gallops, view);
      sequence(std::string("horse_c") + letter + "_" + coat, 4, HorsePose::Stands, view);
    }
    for (int i = 0; i < 15; i++)
      TakeHind(writer, Frame("horse_rbo_" + coat, i),
               Horse(coat, HorsePose::Gallops, float(i) * 2 * Pi / 15, true, From::Back), -0.12f, group);
    for (int i = 0; i < 4; i++)
      TakeHind(writer, Frame("horse_cbo_" + coat, i),
               Horse(coat, HorsePose::Stands, float(i) * Pi / 2, true, From::Back), -0.12f, group);
  }
  if (!ridden && coat != "black") return;
  sequence("horse_ns_" + coat, 4, HorsePose::Stands, Views[0], false);
  sequence("horse_ne_" + coat, 4, HorsePose::Eats, Views[0], false);
  sequence("horse_nl_" + coat, 4, HorsePose::Lies, Views[0], false);
  sequence("horse_nz_" + coat, 4, HorsePose::Sleeps, Views[0], false);
}

}  // namespace

void BeastJobs(Jobs& jobs) {
  const auto add = [&](const std::string& key, Body body) {
    jobs.push_back(
        {"beasts/" + key, [key, body = std::move(body)](Engine::PackWriter& writer) { Animal(writer, key, body); }});
  };
  for (const Beast& beast : Beasts()) {
    add("an_" + std::string(beast.id), [beast](const Gait& gait) { return Build(beast, gait); });
  }
  add("an_snake", [](const Gait& gait) { return Snake(Ramp("hide"), Ramp("boot"), gait); });
  add("an_scorpion", Scorpion);
  add("an_vulture", Vulture);
  add("an_bat", Bat);
  add("an_gator", [](const Gait& gait) { return Gator(1, Ramp("moss"), Ramp("duster"), false, gait); });
  add("an_bossgator", [](const Gait& gait) { return Gator(1.1f, Ramp("slate"), Ramp("duster"), true, gait); });

  jobs.push_back({"beasts/farm", Farm});
  jobs.push_back({"beasts/rider", Rider});
  for (const char* coat : {"dapple", "chestnut", "appaloosa", "thoroughbred"}) {
    jobs.push_back({"beasts/horse", [coat](Engine::PackWriter& writer) { HorseOf(writer, coat, true); }});
  }
  for (const char* coat : {"black", "white", "palomino", "pinto"}) {
    jobs.push_back({"beasts/horse", [coat](Engine::PackWriter& writer) { HorseOf(writer, coat, false); }});
  }
}

}  // namespace Forge
