#include <algorithm>
#include <array>

#include "forge/Jobs.h"
#include "forge/people/PersonModel.h"
#include "sim/content/BrainGuns.h"
#include "sim/content/Content.h"
#include "sim/content/WeaponDef.h"
#include "sim/content/Workers.h"

// The pictures of people that the game needs.
namespace Forge {

namespace {

constexpr std::array<const char*, 8> Dirs{"east", "north-east", "north", "north-west",
                                          "west", "south-west", "south", "south-east"};

// A fall onto the back: hit, knees give way, hips land, shoulders land, a small bounce in which he loses his hat, and
// he lies still.
// clang-format off
constexpr std::array<FallPose, 8> FallFrames{{
  //     back   height  trunk  hips   head    roll   thighs         shins            hands                                        hat
    {true, 0.02f, 1,     0.42f, 0.15f,  0.3f,  0.05f, {0.1f, -0.1f}, {-0.05f, -0.2f}, {{0.2f, -0.1f, 0.1f}, {0.22f, 0, 0.04f}},        0},
    {true, 0.05f, 0.74f, 0.05f, 0.1f,  -0.4f,  0.1f,  {0.85f, 0.7f}, {-0.8f, -0.7f},  {{0.12f, -0.12f, -0.1f}, {0.14f, -0.1f, -0.16f}}, 0},
    {true, 0.14f, 0.34f, 0.42f, 0.5f,  -0.1f,  0.12f, {1.35f, 1.2f}, {-0.3f, 0},      {{0.14f, -0.2f, 0.02f}, {0.16f, -0.16f, -0.1f}}, 0},
    {true, 0.18f, 0.05f, 0.95f, 1,      0.1f,  0.12f, {1.7f, 1.5f},  {0.5f, 0.8f},    {{0.2f, -0.14f, 0.16f}, {0.24f, -0.1f, 0.02f}},  0},
    {true, 0.18f, 0.03f, 1.52f, 1.45f,  0.25f, 0.1f,  {2.25f, 2},    {1.5f, 1.2f},    {{0.2f, -0.1f, 0.24f}, {0.28f, -0.06f, 0.12f}},  0},
    {true, 0.2f,  0.16f, 1.42f, 1.55f, -0.2f,  0.05f, {1.9f, 1.8f},  {1.2f, 1.4f},    {{0.26f, 0, 0.2f}, {0.3f, 0, 0.06f}},            0.4f},
    {true, 0.2f,  0,     1.57f, 1.55f,  0.05f, 0.05f, {2, 1.6f},     {0.9f, 1.5f},    {{0.28f, 0.05f, 0.18f}, {0.3f, 0.05f, -0.02f}},  0.8f},
    {true, 0.2f,  0,     1.57f, 1.57f,  0,     0.08f, {2.1f, 1.55f}, {0.75f, 1.5f},   {{0.28f, 0.06f, 0.16f}, {0.26f, 0.06f, -0.12f}}, 1},
}};

// The dodge roll of a rider: he gathers himself and, after his dive, rolls over his back. His head and his boots are at
// opposite ends in each frame, so that the turn is easy to see.
constexpr std::array<FallPose, 6> RollFrames{{
  //     back    height  trunk   hips    head    roll   thighs          shins            hands
    {true,  0.1f,  0.6f,  -0.8f,  -0.6f,   0.6f,  0,    {1.2f, -0.3f},  {-0.1f, -1.1f},  {{0.1f, -0.3f, 0.05f}, {0.1f, -0.3f, 0.05f}}},
    {true,  0.08f, 0.5f,  -1.7f,  -1.4f,   1.6f,  0,    {-0.2f, -0.9f}, {-1.5f, -2.1f},  {{0.16f, -0.2f, 0.2f}, {0.16f, -0.2f, 0.16f}}},
    {true, -0.1f,  0.3f,  -4.6f,  -4.5f,  -0.5f,  0.3f, {2.5f, 2},      {1.7f, 1.1f},    {{0.2f, -0.12f, -0.1f}, {0.1f, -0.2f, -0.1f}}},
    {true, -0.1f,  0.1f,  -5.3f,  -5,     -0.4f,  0.1f, {2.2f, 1.7f},   {0.9f, 0.7f},    {{0.16f, -0.2f, -0.1f}, {0.1f, -0.25f, -0.05f}}},
    {true,  0.05f, 0.1f,  -0.6f,  -0.2f,   0.3f,  0,    {1.8f, 0.3f},   {0.3f, -1.5f},   {{0.16f, -0.25f, 0}, {0.1f, -0.25f, -0.15f}}},
    {true,  0.05f, 0.4f,  -0.45f, -0.1f,   0.3f,  0,    {1.5f, -0.2f},  {0.1f, -1.3f},   {{0.16f, -0.15f, -0.15f}, {0.1f, -0.2f, -0.15f}}},
}};
// clang-format on

// A rim light: colours the dark pixels just below upper outlines.
void LightRim(Engine::Image& image, int ramp) {
  constexpr int dark = 110;
  for (int x = 1; x + 1 < image.w; x++) {
    for (int y = 2; y + 1 < image.h; y++) {
      if (image.At(x, y - 2).a || !image.At(x, y - 1).a) continue;
      for (const int at : {y, y + 1}) {
        Engine::Rgba& c = image.At(x, at);
        const bool within = image.At(x - 1, at).a && image.At(x + 1, at).a;
        if (c.a && within && std::max({c.r, c.g, c.b}) < dark) c = Shade(ramp, at == y ? 4 : 3);
      }
    }
  }
}

// For each direction: how far a lying body is turned, because from its end it has no recognisable shape.
constexpr std::array<float, 8> Slants{0, 0, 1, 0, 0, -0.4f, 1, 0.4f};

// Where the game draws a weapon, measured from the feet. The hand goes there, but not into the body.
struct WeaponPoint {
  float ahead = 0.22f, high = 0.42f, front = 0;
  float aside = 0;  // to his right, for a hand that is raised beside his hat

  Vec3 HandAt(float angle) const {
    if (aside > 0) {
      const float deep = std::sin(angle) * ahead - std::cos(angle) * aside;
      return {std::cos(angle) * ahead + std::sin(angle) * aside, deep, (high - CameraSin * deep) / CameraCos};
    }
    const float x = std::cos(angle) * ahead, y = std::sin(angle) * ahead;
    const float deep = std::sin(angle) > 0.45f ? std::max(y, 0.f) + front : std::min(y, 0.f) - front;
    return {x, deep, (high + y - CameraSin * deep) / CameraCos};
  }
};

// Different ways to lie, which start when the body hits the ground. The first keeps the pose of FallFrames.
struct Sprawl {
  float roll = 0;
  std::array<float, 2> thigh{}, shin{};
  std::array<Vec3, 2> hand{};
};
constexpr std::array<Sprawl, 3> Sprawls{{
    {},
    {-0.15f, {1.5f, 1.65f}, {1.5f, 1.55f}, {{{0.34f, 0.04f, 0.2f}, {0.36f, 0.02f, 0.1f}}}},  // arms and legs flung out
    {0.3f, {2.2f, 2.35f}, {0.8f, 1}, {{{-0.1f, -0.16f, -0.16f}, {0.24f, 0.05f, -0.2f}}}},    // a hand on the wound
}};

FallPose FallPoseOf(const Person& person, size_t frame) {
  FallPose f = FallFrames[frame];
  size_t sum = 0;
  for (const char c : person.id) sum += size_t(c);
  const size_t way = person.boss ? 0 : sum % Sprawls.size();
  if (way == 0 || frame < 4) return f;
  const Sprawl& lies = Sprawls[way];
  const float t = float(frame - 3) / 4;
  const auto towards = [t](float a, float b) { return a + (b - a) * t; };
  f.roll = towards(f.roll, lies.roll);
  for (const size_t i : {0, 1}) {
    f.thigh[i] = towards(f.thigh[i], lies.thigh[i]);
    f.shin[i] = towards(f.shin[i], lies.shin[i]);
    f.hand[i] = f.hand[i] + (lies.hand[i] - f.hand[i]) * t;
  }
  return f;
}

// How weapons are held while a person stands and walks.
struct Hold {
  const char* name = "";
  bool right = false, left = false;
  WeaponPoint grip, fore;
};
constexpr std::array<Hold, 3> Holds{{
    {"_GUN", true, false, {0.1f, 0.42f, 0.2f}},
    {"_LONG", true, true, {0.1f, 0.42f, 0.2f}, {0.34f, 0.42f, 0.2f}},
    {"_BACK", true, false, {-0.3f, 0.64f, 0.1f}},  // to throw
}};

// A newspaper seller waves one.
constexpr Hold Waves{"_NEWS", true, false, {.ahead = 0.2f, .high = 1.1f, .aside = 0.2f}};

constexpr Hold Armed{"", true, false, Holds[0].grip};

// How an enemy holds the weapon that the game draws: in front of his chest, and long guns with both hands.
Hold HoldOf(const Person& enemy) {
  namespace Content = Dravo::Sim::Content;
  constexpr WeaponPoint grip{0.1f, 0.42f, 0.2f}, fore{0.34f, 0.42f, 0.2f};
  for (const Dravo::Sim::EnemyDef& def : Content::Enemies) {
    if (def.skin != "CH:" + enemy.id) continue;
    const std::string_view gun = GunOf(def.brain);
    if (gun.empty()) return {};
    const bool isLong = std::any_of(Content::Weapons.begin(), Content::Weapons.end(), [&](const auto& weapon) {
      return weapon.Sprite() == gun && !weapon.handgun && !weapon.throwsBlades;
    });
    return isLong ? Hold{"", true, true, grip, fore} : Hold{"", true, false, grip};
  }
  return {};
}

// Styles of walking. The build of a person changes them further.
struct WalkStyle {
  float bounce = 0, stride = 1, lean = 0.06f;
  float roll = 0;  // of the shoulders, towards the foot on the ground
  float heelKick = 0;
};
constexpr WalkStyle Strides{}, Runs{1.7f, 1.35f, 0.09f, 0.1f, 1}, Marches{1.7f, 1.25f, 0.08f, 0, 0.6f},
    Strolls{1.3f, 1.1f, 0.05f, 0, 0.3f};

struct SpriteSheet {
  Engine::PackWriter& writer;
  const Person& person;
  Hold hold;

  struct FrameOptions {
    int size = 64, pivotY = 4;
    Vec3 offset;
    float turn = 0;             // a factor for Slants
    const char* subgroup = "";  // for pictures that are seldom needed, which the game then loads separately
  };

  // Adds a pose in all eight directions.
  void Add(const std::string& folder, const std::string& end, Pose pose, WeaponPoint gun,
           const FrameOptions& place) const {
    const int dense = person.boss ? 2 : 1;  // bosses are shown at twice the size, so they have twice the pixels
    const int size = (place.size + (person.boss ? 12 : 0)) * dense, foot = place.pivotY * dense;
    for (int d = 0; d < 8; d++) {
      const Facing facing = FacingOf(d, pose.raise > 0.5f);
      const float angle = float(d) * Pi / 4, body = facing.body + Slants[size_t(d)] * place.turn;
      pose.legTurn = facing.legTurn;
      pose.viewer = RotateZ({0, -1, 0}, -body);
      pose.grip = RotateZ(gun.HandAt(angle), -body);
      pose.fore = RotateZ(hold.fore.HandAt(angle), -body);
      Transform transform = Transform::Yaw(body);
      transform.origin = transform.origin + RotateZ(place.offset, body);
      Engine::Image image = Render(Build(person, pose), {size, size, foot, transform, 32.f * float(dense)});
      if (person.rim >= 0) LightRim(image, person.rim);
      writer.AddPicture("Chars/" + folder + person.id + hold.name + "_" + Dirs[size_t(d)] + end, image,
                        {{float(size) / 2, float(foot)}, 32.f * float(dense)}, "people/" + person.id + place.subgroup);
    }
  }
  void Add(const std::string& folder, const std::string& end, const Pose& pose,
           WeaponPoint gun = {0.22f, 0.42f}) const {
    Add(folder, end, pose, gun, FrameOptions{});
  }

  void AddHolding(const std::string& folder, const std::string& end, Pose pose) const {
    pose.rightGrips = hold.right, pose.leftGrips = hold.left;
    Add(folder, end, pose, hold.grip);
  }

  // The same, but the left hand lets go of the weapon.
  void AddOneHanded(const std::string& folder, const std::string& end, Pose pose) const {
    pose.rightGrips = hold.right;
    Add(folder, end, pose, hold.grip);
  }

  void Upright(const Pose& pose = {}) const { Add("", "", pose); }
  void Walk(WalkStyle style, bool armless = false) const {
    // Stout people shift their weight from foot to foot, and people in skirts hardly bounce.
    const float stout = style.bounce > 0 ? std::clamp(3 * (person.sizes.belly - 1.05f), 0.f, 1.f) : 0;
    const float spring = style.bounce * (person.skirtMat >= 0 ? 0.75f : 1);
    for (int i = 0; i < WalkFrames; i++) {
      const float phase = WalkPhase(i);
      AddHolding("Walk/", "_" + std::to_string(i),
                 {.walk = true,
                  .armless = armless,
                  .phase = phase,
                  .bounce = spring,
                  .stride = style.stride * (1 - 0.15f * stout),
                  .heelKick = style.heelKick,
                  .weightShift = -std::round(stout * std::cos(phase)) / 32,
                  .leanBack = -style.lean,
                  .leanSide = -style.roll * std::cos(phase),
                  .twist = -(0.16f + style.roll) * std::sin(phase)});
    }
  }
  // A closed hand, which the game draws over the weapon.
  void Fist() const {
    Model fist;
    const float r = 0.05f + 0.02f * person.sizes.arms;
    fist.Ellipsoid({0, 0, 0.15f}, {r, r, r}, person.skinMat);
    writer.AddPicture("Chars/Fist/" + person.id, Render(fist, {12, 12, 2, {}}), {{6, 6}}, "people/" + person.id);
  }

  void Hurt() const {
    AddOneHanded("Pose/", "_hurt", {.leanBack = 0.34f, .leanSide = 0.2f, .armsUp = 1, .crouch = 0.03f});
  }
  void Recover() const {
    AddOneHanded("Pose/", "_hurt2", {.leanBack = 0.2f, .leanSide = -0.26f, .armsUp = 0.8f, .crouch = 0.05f});
  }

  void Fire() const {
    Add("Pose/", "_fire",
        {.leanBack = 0.24f,
         .leanSide = person.rider ? 0.16f : 0,  // also visible from behind
         .twist = -0.45f,
         .rightGrips = 1,
         .leftGrips = float(hold.left),
         .lunge = -0.9f},
        {0.12f, 0.44f});
  }

  // The recoil has reached the knees.
  void Recoil() const {
    Add("Pose/", "_fire2",
        {.leanBack = 0.1f,
         .leanSide = person.rider ? 0.07f : 0,
         .twist = -0.15f,
         .rightGrips = 1,
         .leftGrips = float(hold.left),
         .crouch = 0.04f,
         .lunge = -0.9f},
        {0.18f, 0.42f});
  }

  // Breathing in and out, in a second.
  void Breathe(Pose pose = {}) const {
    constexpr float full = 0.035f, share[] = {0, 0.6f, 1, 0.6f};
    for (size_t i = 0; i < std::size(share); i++) {
      pose.breath = full * share[i], pose.headNod = -0.06f * share[i];
      AddHolding("Idle/", "_" + std::to_string(i), pose);
    }
  }

  // He leans into it.
  void Aim() const {
    Add("Pose/", "_aim",
        {.leanBack = -0.12f,
         .twist = 0.4f,
         .rightGrips = 1,
         .leftGrips = float(hold.left),
         .crouch = 0.04f,
         .lunge = -0.9f},
        hold.right ? hold.grip : WeaponPoint{0.34f, 0.52f});
  }

  void Fallen(int frame, size_t fall, const char* subgroup = "") const {
    const float t = std::min(1.f, float(fall) / 4);
    Add("Death/", "_" + std::to_string(frame), {.fall = FallPoseOf(person, fall)}, {},
        {.size = 104, .pivotY = 40, .offset = {0, -0.42f * t, 0}, .turn = 0.95f * t, .subgroup = subgroup});
  }
  void Die(const char* subgroup = "") const {
    for (size_t i = 0; i < FallFrames.size(); i++) Fallen(int(i), i, subgroup);
  }
  // A rider's fall has only five frames.
  void DieQuickly() const {
    constexpr std::array<size_t, 5> falls{0, 2, 3, 4, 7};
    for (size_t i = 0; i < falls.size(); i++) Fallen(int(i), falls[i]);
  }

  void Roll() const {
    // Factors for Slants, as when a person lies.
    constexpr std::array<float, 6> slant{0.5f, 0.95f, 0.95f, 0.95f, 0.6f, 0.3f};
    for (size_t i = 0; i < RollFrames.size(); i++) {
      Add("Roll/", "_" + std::to_string(i), {.fall = RollFrames[i]}, {}, {.size = 104, .pivotY = 40, .turn = slant[i]});
    }
  }

  // Casting: down, up, and a tremble at the top.
  void Cast() const {
    const auto take = [&](int i, const Pose& pose) { Add("Pose/", "_cast" + std::to_string(i), pose); };
    take(0, CastingPose(person, 0.25f, -0.5f, 0.07f));
    take(1, CastingPose(person, 0.75f, 0.5f, 0.03f));
    take(2, CastingPose(person));
    take(3, CastingPose(person, 1, 1.2f, 0.012f));
  }
};

template <class Shots>
void AddJobs(Jobs& jobs, const std::vector<Person>& cast, Shots shots) {
  for (const Person& person : cast) {
    jobs.push_back({"people/" + person.id, [person, shots](Engine::PackWriter& w) { shots(SpriteSheet{w, person}); }});
  }
}

}  // namespace

void PeopleJobs(Jobs& jobs) {
  std::vector<Person> riders = Riders();
  // A rider without a hat item wears his first hat, under a name of its own.
  for (size_t i = 0, n = riders.size(); i < n; i += 2) {
    Person plain = riders[i];
    plain.id.resize(plain.id.size() - 2);
    riders.push_back(plain);
  }
  AddJobs(jobs, Bosses(), [](const SpriteSheet& c) {
    const SpriteSheet bare{c.writer, c.person, {"_BARE"}};  // without arms, which the game draws
    c.Upright();
    c.Walk(Strides);
    const auto pose = [&](Stance stance) { return FightingPose(c.person, stance); };
    bare.Upright(pose(Stance::Ready));
    bare.Walk(Strides, true);
    bare.Breathe(pose(Stance::Ready));
    bare.Add("Pose/", "_aim", pose(Stance::RearsUp));
    bare.Add("Pose/", "_fire", pose(Stance::Strikes));
    bare.Add("Pose/", "_hurt", pose(Stance::Reels));
    c.Breathe();
    c.Die();
    c.Cast();
  });
  AddJobs(jobs, riders, [](const SpriteSheet& c) {
    c.Upright();
    c.Walk(Runs);
    const SpriteSheet armed{c.writer, c.person, Armed};
    armed.Hurt();
    c.Aim();
    c.Fire();
    c.DieQuickly();
    c.Roll();
    c.Fist();
    for (const Hold& hold : Holds) {
      const SpriteSheet holding{c.writer, c.person, hold};
      holding.AddHolding("", "", {});
      holding.Walk(Runs);
      if (hold.left) holding.Fire();
    }
  });
  AddJobs(jobs, EnemyPeople(), [](const SpriteSheet& c) {
    const SpriteSheet armed{c.writer, c.person, HoldOf(c.person)};
    c.Upright();
    armed.Walk(Marches);
    armed.Hurt();
    armed.Recover();
    armed.Aim();
    armed.Fire();
    armed.Recoil();
    armed.Breathe();
    if (armed.hold.right) c.Fist();
    c.Die();
  });
  AddJobs(jobs, Townsfolk(), [](const SpriteSheet& c) {
    c.Upright();
    c.Walk(Strolls);
    const auto is = [&](const Dravo::Sim::Worker& man) { return man.sprite == "CH:" + c.person.id; };
    if (std::any_of(std::begin(Dravo::Sim::HiredMen), std::end(Dravo::Sim::HiredMen), is)) {
      const SpriteSheet seller{c.writer, c.person, Waves};
      seller.AddHolding("", "", {});
      seller.Walk(Strolls);
    }
    if (c.person.id.starts_with("TV")) return;  // only ever seen in town
    c.Hurt();
    c.Die("/falls");
  });
}

}  // namespace Forge
