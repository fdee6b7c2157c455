// Which pictures of animals the game asks for.
#include <algorithm>
#include <cmath>

#include "forge/Canvas.h"
#include "forge/Jobs.h"
#include "forge/beasts/Beast.h"
#include "forge/painted/Enlarged.h"
#include "forge/painted/Portraits.h"
#include "forge/people/Figure.h"

namespace Forge {

namespace {

struct View {
  const char* name;
  float turn;
  From from;
};
constexpr View Views[] = {{"side", 0, From::Side}, {"front", -Pi / 2, From::Front}, {"back", Pi / 2, From::Back}};
// Seen from its very ends an animal is a sack on two legs: coming or going it leans to the right, and is mirrored for
// the left. Great ones lean further, or they would seem to be seen from the side and tipped.
constexpr float Leans = 0.55f, GreatLeans = 0.68f;

// Boss animals are shown twice as large, with pixels as small as everybody's.
float PerUnit(const std::string& name) {
  return name.starts_with("an_boss") ? 64 : 32;
}

// Great beasts, and what is flat, are seen from a little higher up the more they point to the viewer or away: all four
// legs show. Much more, and they would no longer stand on the ground.
Stand Seen(const std::string& name, float turn) {
  const bool tipped = PerUnit(name) > 32 || name.find("gator") != std::string::npos;
  const float tips = tipped ? 0.1f * std::abs(std::sin(turn)) : 0;
  const Stand level = Stand::Facing(turn);
  return {TurnX(level.x, tips), TurnX(level.y, tips), TurnX(level.z, tips), {}};
}

// What lies behind the saddle, to be drawn over the rider of an animal that runs away; framed like the whole animal.
void TakeHind(Engine::PackWriter& writer, const std::string& name, const Model& model, float from,
              const std::string& group) {
  Model hind;
  for (const Solid& s : model.p) {
    if (s.a.x < from && (!s.Long() || s.b.x < from)) hind.p.push_back(s);
  }
  const Shot shot = Whole(model, Stand::Facing(Pi / 2));
  Add(writer, name, Render(hind, shot), float(shot.w) / 2, float(shot.h - shot.foot), group);
}

using Body = std::function<Model(const Gait&)>;

// Where pixels are fine enough, fur has strands and a hide has plates.
Body Coated(const std::string& key, const Body& body) {
  const Pattern coat = key == "an_bossgator" ? Pattern::Rough : Pattern::Fur;
  return [=](const Gait& gait) {
    Model model = body(gait);
    for (Solid& s : model.p) {
      if (s.pat == Pattern::None && std::max(s.r1, s.e.x) > 0.05f) s.pat = coat;
    }
    return model;
  };
}

// As on a poster: as much of it as there is room for behind its nose.
void Sitting(Engine::PackWriter& writer, const std::string& key, const Model& model) {
  constexpr int side = 96;
  const Shot shot = Whole(model, Level(-0.75f, 0.85f), key == "an_bossgator" ? 118 : 76);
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

// A beast as large as a house shows what it is about to do: down, pawing the ground, drawn back, the blow, and what
// that leaves it in; then how it calls, charges and drops in.
void GreatAttack(const std::string& name, const std::function<void(const std::string&, Gait)>& take) {
  const int calls = name.starts_with("an_bossbison") ? 4 : 2;
  const Gait moments[] = {{.attack = 1, .much = 0.5f},
                          {.attack = 1},
                          {.phase = Pi / 2, .attack = 1},
                          {.phase = Pi, .attack = 1},
                          {.phase = Pi * 1.5f, .attack = 1},
                          {.attack = 2, .much = 0.5f},
                          {.attack = 2},
                          {.attack = 4},
                          {.attack = 4, .much = 0.5f},
                          {.attack = calls}};
  for (size_t i = 0; i < std::size(moments); i++) take(Numbered(name + "_attack", int(i)), moments[i]);
  for (int i = 0; i < 12; i++) {
    take(Numbered(name + "_charge", i), {.run = true, .phase = float(i) * Pi / 6, .gallop = true});
  }
  take(name + "_drop_0", {.attack = 3});
}

void Animal(Engine::PackWriter& writer, const std::string& key, const Body& body) {
  const std::string group = "beasts/" + key;
  // Where the feet are not under the animal, it stands on the lowest thing that shows.
  const auto grounded = [&](const std::string& name, const Model& model, const Stand& stand) {
    const Shot shot = Whole(model, stand, PerUnit(name));
    const Engine::Image image = Render(model, shot);
    int last = 0;
    for (int y = 0; y < shot.h; y++) {
      for (int x = 0; x < shot.w; x++) last = image.At(x, y).a ? y : last;
    }
    Add(writer, name, image, float(shot.w) / 2, float(last) - 3 * shot.perUnit / 32, group, shot.perUnit);
  };
  // Of wings only one shows from the side.
  const float aside = key == "an_bat" ? -1.1f : key == "an_vulture" ? -0.6f : 0;
  const bool great = PerUnit(key) > 32, flat = key.ends_with("gator");
  const auto views = [&](const std::string& view, float turn, From from) {
    const std::string name = key + "_" + view;
    const auto take = [&](const std::string& as, Gait gait) {
      gait.from = from;
      Photograph(writer, as, body(gait), turn, group);
    };
    for (int i = 0; i < 12; i++) take(Numbered(name + "_run", i), {.run = true, .phase = float(i) * Pi / 6});
    for (int i = 0; i < (great ? 4 : 2); i++) {  // great ones breathe out, too, and drop in
      const float stirs = great ? 0 : float(i);
      take(Numbered(name + "_idle", i), {.phase = float(i) * 0.8f, .bow = 0.15f * stirs, .swish = 0.3f * stirs});
    }
    if (great) return GreatAttack(name, take);
    take(name + "_attack_0", {.attack = 1});
    take(name + "_attack_1", {.attack = 2});
  };
  // Wings spread to both sides, and a snake has bends of its own.
  const bool straight = aside != 0 || key == "an_snake" || key == "an_cottonmouth";
  for (const auto& [view, full, from] : Views) {
    const float turn = straight ? full : full * (1 - (great ? GreatLeans : Leans) / (Pi / 2));
    // Slender ones are then as long as they are from the side.
    const From built = straight || great || flat ? from : From::Side;
    views(view, from == From::Side ? aside : turn, built);
    if (straight || from == From::Side) continue;
    // On its way round: halfway from its side, and between the two sides that it leans to.
    const Model turns = body({.run = true, .phase = 0.6f, .from = built});
    const std::string name = key + "_" + view + "_turn_";
    const bool tall = great && !flat;  // in a step that shows all its legs
    const Gait shown{.run = true, .phase = from == From::Front ? 4.2f : 5.6f};
    Photograph(writer, name + "0", tall ? body(shown) : turns, turn / 2, group);
    if (great) Photograph(writer, name + "1", turns, std::copysign(Pi / 2, turn), group);
  }
  if (great) Sitting(writer, key, body({.attack = 4, .much = 0.5f}));  // with its head up
  // Under a rider, who sits straight.
  for (int i = 0; i < 12 && key == "an_bison"; i++) {
    for (const auto& [view, turn, from] : {Views[1], Views[2]}) {
      const Gait seen{.run = true, .phase = float(i) * Pi / 6, .from = from};
      const std::string name = key + "_" + view + "_ride";
      Photograph(writer, Numbered(name, i), body(seen), turn, group);
      if (from == From::Back) TakeHind(writer, Numbered(name + "_over", i), body(seen), -0.12f, group);
    }
  }
  // The older names serve as stand-bys.
  for (int i = 0; i < 4; i++)
    Photograph(writer, Numbered(key, i), body({.run = i % 2 == 0, .phase = float(i) * Pi / 2}), aside, group);

  // Legs lie flat beside a body on its flank; wings fall as they will, and what is flat shows its belly.
  const bool belly = flat || key == "an_snake" || key == "an_cottonmouth" || key == "an_scorpion";
  const float tipped = aside != 0 ? 2.65f : belly ? -1.9f : -1.2f;
  // Its forelegs give way, it rolls further than it will lie, and drops back. What flies is thrown over backwards.
  struct Fall {
    float roll, rear;
  };
  constexpr Fall buckles[] = {{0.05f, -0.35f}, {0.45f, -0.3f}, {1.2f, -0.1f}, {1, 0}},
                 thrown[] = {{0.25f, 0.5f}, {0.65f, 0.35f}, {1.3f, -0.2f}, {1, 0}};
  for (int i = 0; i < 4; i++) {
    const auto [roll, rear] = (aside != 0 ? thrown : buckles)[i];
    const Stand stand = Stand::Facing(aside).Turned(TurnY({1, 0, 0}, -rear), {0, 1, 0}, TurnY({0, 0, 1}, -rear), {});
    grounded(Numbered(key + "_fall", i), body({.phase = 1, .attack = i ? 0 : 1, .dead = i > 0}),
             stand.Tipped(tipped * roll, {}));
  }
}

// Cows look to the left, the others to the right. They stand and chew, go down for a mouthful and up again, and walk.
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
    const auto take = [&](const std::string& as, const Gait& gait) {
      Photograph(writer, as, Build(beast, gait), turn, "beasts/farm");
    };
    take(name, {});
    for (int i = 0; i < (cow ? 6 : 4); i++) {
      const Moment& m = cow ? chews[i] : roots[i];
      take(Numbered(name, i), {.phase = float(i), .bow = m.bow, .swish = m.swish});
    }
    for (int i = 0; i < 4; i++) {
      take(Numbered(name + "_walk", i), {.phase = float(i) * Pi / 2, .walk = true, .swish = i % 2 ? 0.2f : -0.1f});
    }
  }
}

void HorseOf(Engine::PackWriter& writer, const std::string& coat, bool ridden) {
  const std::string group = "beasts/horse_" + coat;
  const auto sequence = [&](const std::string& name, int frames, HorsePose pose, const View& view = Views[0],
                            bool saddled = true) {
    for (int i = 0; i < frames; i++) {
      const float phase =
          pose == HorsePose::Rears ? float(i) * Pi / float(frames - 1) : float(i) * 2 * Pi / float(frames);
      Photograph(writer, Numbered(name, i), Horse(coat, pose, phase, saddled, view.from), view.turn, group);
    }
  };
  sequence("horse_c_" + coat, 4, HorsePose::Stands);
  if (coat == "chestnut") {
    sequence("horse", 4, HorsePose::Stands);
    Photograph(writer, "horse", Horse(coat, HorsePose::Stands, 0), 0, group);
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
      TakeHind(writer, Numbered("horse_rbo_" + coat, i),
               Horse(coat, HorsePose::Gallops, float(i) * 2 * Pi / 15, true, From::Back), -0.12f, group);
    for (int i = 0; i < 4; i++)
      TakeHind(writer, Numbered("horse_cbo_" + coat, i),
               Horse(coat, HorsePose::Stands, float(i) * Pi / 2, true, From::Back), -0.12f, group);
  }
  if (!ridden && coat != "black") return;
  sequence("horse_ns_" + coat, 4, HorsePose::Stands, Views[0], false);
  sequence("horse_ne_" + coat, 4, HorsePose::Eats, Views[0], false);
  sequence("horse_nl_" + coat, 4, HorsePose::Lies, Views[0], false);
  sequence("horse_nz_" + coat, 4, HorsePose::Sleeps, Views[0], false);
}

}  // namespace

void Photograph(Engine::PackWriter& writer, const std::string& name, const Model& model, float turn,
                const std::string& group) {
  const Shot shot = Whole(model, Seen(name, turn), PerUnit(name));
  Add(writer, name, Render(model, shot), float(shot.w) / 2, float(shot.h - shot.foot), group, shot.perUnit);
}

void BeastJobs(Jobs& jobs) {
  const auto add = [&](const std::string& key, const Body& body) {
    jobs.push_back({"beasts/" + key, [key, body = PerUnit(key) > 32 ? Coated(key, body) : body](
                                         Engine::PackWriter& writer) { Animal(writer, key, body); }});
  };
  for (const Beast& beast : Beasts()) {
    add("an_" + std::string(beast.id), [beast](const Gait& gait) { return Build(beast, gait); });
  }
  add("an_snake", [](const Gait& gait) { return Snake(Ramp("saddle"), Ramp("boot"), true, gait); });
  add("an_cottonmouth", [](const Gait& gait) { return Snake(Ramp("ink"), Ramp("duster"), false, gait); });
  add("an_scorpion", Scorpion);
  add("an_vulture", Vulture);
  add("an_bat", Bat);
  add("an_gator", [](const Gait& gait) { return Gator(Ramp("ink"), Ramp("duster"), Ramp("duster"), gait); });
  add("an_bossgator", [](const Gait& gait) { return Gator(Ramp("ink"), Ramp("duster"), Ramp("steel"), gait); });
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
