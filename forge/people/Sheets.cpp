#include <algorithm>
#include <array>

#include "forge/Jobs.h"
#include "forge/people/Figure.h"
#include "sim/content/BrainLooks.h"
#include "sim/content/Content.h"
#include "sim/content/WeaponDef.h"

// Which pictures of a person the game asks for.
namespace Forge {

namespace {

constexpr std::array<const char*, 8> Dirs{"east", "north-east", "north", "north-west",
                                          "west", "south-west", "south", "south-east"};

// Knocked off his feet: hit, the knees go, the hips land, the shoulders, one small bounce, in which he
// loses his hat, and he lies.
// clang-format off
constexpr std::array<Fall, 8> Falls{{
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

// A rider's roll. He keeps his hat on, and at each moment his head is at one end of him and his boots at the other.
constexpr std::array<Fall, 7> Tumble{{
  //     back    height  trunk   hips    head    roll   thighs          shins            hands
    {true,  0.1f,  0.6f,  -0.8f,  -0.6f,   0.6f,  0,    {1.2f, -0.3f},  {-0.1f, -1.1f},  {{0.1f, -0.3f, 0.05f}, {0.1f, -0.3f, 0.05f}}},
    {true,  0.16f, 0.9f,  -1.35f, -1.5f,   1.2f,  0,    {-1.35f, -1.7f}, {-1.5f, -2},    {{0.02f, -0.1f, 0.52f}, {0.14f, -0.02f, 0.5f}}},
    {true,  0.08f, 0.5f,  -1.7f,  -1.4f,   1.6f,  0,    {-0.2f, -0.9f}, {-1.5f, -2.1f},  {{0.16f, -0.2f, 0.2f}, {0.16f, -0.2f, 0.16f}}},
    {true, -0.1f,  0.3f,  -4.6f,  -4.5f,  -0.5f,  0.3f, {2.5f, 2},      {1.7f, 1.1f},    {{0.2f, -0.12f, -0.1f}, {0.1f, -0.2f, -0.1f}}},
    {true, -0.1f,  0.1f,  -5.3f,  -5,     -0.4f,  0.1f, {2.2f, 1.7f},   {0.9f, 0.7f},    {{0.16f, -0.2f, -0.1f}, {0.1f, -0.25f, -0.05f}}},
    {true,  0.05f, 0.1f,  -0.6f,  -0.2f,   0.3f,  0,    {1.8f, 0.3f},   {0.3f, -1.5f},   {{0.16f, -0.25f, 0}, {0.1f, -0.25f, -0.15f}}},
    {true,  0.05f, 0.4f,  -0.45f, -0.1f,   0.3f,  0,    {1.5f, -0.2f},  {0.1f, -1.3f},   {{0.16f, -0.15f, -0.15f}, {0.1f, -0.2f, -0.15f}}},
}};
// clang-format on

// Light from behind: on whatever is dark just within an upper outline.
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

// How far who lies is turned, or one would see him from his end.
constexpr std::array<float, 8> Slants{0, 0, 1, 0, 0, -0.4f, 1, 0.4f};

// Who looks away raises his weapon beside his hat, or it would seem to grow out of it: his hand on the picture, to the
// north-east, north and north-west. The game draws the weapon there.
struct Raised {
  float x, y;
};
constexpr std::array<Raised, 3> Raises{{{0.46f, 0.64f}, {0.5f, 0.7f}, {-0.46f, 0.64f}}};

// Where the game draws a weapon, seen from the feet: the hand goes there, in front of the body if that is in the way.
struct Gun {
  float ahead = 0.22f, high = 0.42f, front = 0;
  bool back = false;  // over the shoulder
  bool up = false;    // as far as the arm goes

  V3 Seen(float angle) const {
    if (up) {
      constexpr float aside = 0.2f;
      const float deep = std::sin(angle) * ahead - std::cos(angle) * aside;
      return {std::cos(angle) * ahead + std::sin(angle) * aside, deep, (high - 0.444f * deep) / 0.896f};
    }
    if (back && std::sin(angle) < -0.4f) return {-0.34f, 0.08f, 0.85f};  // beside the face
    const bool away = std::sin(angle) > 0.45f;
    if (away && !back) {
      constexpr float held = 0.1f, stretched = 0.25f;
      const Raised& hand = Raises[size_t(std::lround(angle * 4 / Pi)) - 1];
      const float out = ahead - held;
      return {hand.x + std::cos(angle) * out, stretched,
              (hand.y + std::sin(angle) * out - 0.444f * stretched) / 0.896f};
    }
    const float hip = std::sin(angle) < -0.9f && !back ? -0.3f : 0;  // pointed at us, it leaves his legs free
    const float x = std::cos(angle) * ahead + hip, y = std::sin(angle) * ahead;
    const float deep = away ? std::max(y, 0.f) + front : std::min(y, 0.f) - front;
    return {x, deep, (high + y - 0.444f * deep) / 0.896f};
  }
};

// How the fallen come to lie, from the moment they hit the ground. The first lies as the table above leaves him.
struct Sprawl {
  float roll = 0;
  std::array<float, 2> thigh{}, shin{};
  std::array<V3, 2> hand{};
};
constexpr std::array<Sprawl, 3> Sprawls{{
    {},
    {-0.15f, {1.5f, 1.65f}, {1.5f, 1.55f}, {{{0.34f, 0.04f, 0.2f}, {0.36f, 0.02f, 0.1f}}}},  // arms and legs flung out
    {0.3f, {2.2f, 2.35f}, {0.8f, 1}, {{{-0.1f, -0.16f, -0.16f}, {0.24f, 0.05f, -0.2f}}}},    // a hand on the wound
}};

Fall FallOf(const Person& person, size_t frame) {
  Fall f = Falls[frame];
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

// What a rider's hands do while he stands and walks.
struct Hold {
  const char* name = "";
  bool right = false, left = false;
  Gun grip, fore;
  const char* apart = "";  // seldom seen: these pictures are loaded by themselves
};
constexpr std::array<Hold, 3> Holds{{
    {"_GUN", true, false, {0.1f, 0.42f, 0.2f}},
    {"_LONG", true, true, {0.1f, 0.42f, 0.2f}, {0.34f, 0.42f, 0.2f}},
    {"_BACK", true, false, {-0.3f, 0.64f, 0.1f, true}},  // to throw
}};

// The paper that he sells, waved overhead.
constexpr Hold Cries{"_NEWS", true, false, {.ahead = 0.2f, .high = 1.14f, .up = true}, {}, "/news"};

constexpr Hold Armed{"", true, false, Holds[0].grip};

// The weapon that the game draws in an enemy's hands: before his chest, where he is about to use it. A long gun takes
// both.
Hold HoldOf(const Person& enemy) {
  namespace Content = Dravo::Sim::Content;
  constexpr Gun grip{0.1f, 0.42f, 0.2f}, fore{0.34f, 0.42f, 0.2f};
  for (const Dravo::Sim::EnemyDef& def : Content::Enemies) {
    if (def.skin != "CH:" + enemy.id) continue;
    const std::string_view gun = LooksOf(def.brain).gun;
    if (gun.empty()) return {};
    const bool isLong = std::any_of(Content::Weapons.begin(), Content::Weapons.end(), [&](const auto& weapon) {
      return weapon.Sprite() == gun && !weapon.handgun && !weapon.thrown;
    });
    return isLong ? Hold{"", true, true, grip, fore} : Hold{"", true, false, grip};
  }
  return {};
}

// How somebody walks; his build does the rest.
struct Walking {
  float spring = 0, stride = 1, lean = 0.06f;
  float roll = 0;  // of the shoulders, over the foot that stands
  float heels = 0;
};
constexpr Walking Strides{}, Runs{1.7f, 1.35f, 0.09f, 0.1f, 1}, Marches{1.7f, 1.25f, 0.08f, 0, 0.6f},
    Strolls{1.3f, 1.1f, 0.05f, 0, 0.3f}, Stalks{0, 1, 0.12f};

constexpr Pose Breath{.breath = 0.035f, .nod = -0.06f};

struct Camera {
  Engine::PackWriter& writer;
  const Person& person;
  Hold hold;

  struct Place {
    int size = 64, foot = 4;
    V3 move;
    float aside = 0;         // who falls towards the viewer or away turns so far: seen from its end a body is a lump
    const char* apart = "";  // the same, of some of them
  };

  // In all eight directions.
  void Take(const std::string& folder, const std::string& end, Pose pose, Gun gun, const Place& place) const {
    const int dense = person.boss ? 2 : 1;  // shown twice as large, with pixels as small as everybody's
    const int size = (place.size + (person.boss ? 12 : 0)) * dense, foot = place.foot * dense;
    const float legs = pose.aside;
    for (int d = 0; d < 8; d++) {
      const Facing facing = FacingOf(d, pose.raise > 0.5f);
      const float angle = float(d) * Pi / 4, body = facing.body + Slants[size_t(d)] * place.aside;
      pose.aside = legs + facing.aside;
      pose.viewer = TurnZ({0, -1, 0}, -body);
      pose.grip = TurnZ(gun.Seen(angle), -body);
      pose.fore = TurnZ(hold.fore.Seen(angle), -body);
      Stand stand = Stand::Facing(body);
      stand.at = stand.at + TurnZ(place.move, body);
      Engine::Image image = Render(Build(person, pose), {size, size, foot, stand, 32.f * float(dense)});
      if (person.rim >= 0) LightRim(image, person.rim);
      writer.AddPicture("Chars/" + folder + person.id + hold.name + "_" + Dirs[size_t(d)] + end, image,
                        {{float(size) / 2, float(foot)}, 32.f * float(dense)},
                        "people/" + person.id + place.apart + hold.apart);
    }
  }
  void Take(const std::string& folder, const std::string& end, const Pose& pose, Gun gun = {0.22f, 0.42f}) const {
    Take(folder, end, pose, gun, Place{});
  }

  void Carry(const std::string& folder, const std::string& end, Pose pose) const {
    pose.reach = hold.right, pose.steady = hold.left;
    Take(folder, end, pose, hold.grip);
  }

  // The left hand lets go.
  void KeepHold(const std::string& folder, const std::string& end, Pose pose) const {
    pose.reach = hold.right;
    Take(folder, end, pose, hold.grip);
  }

  void Upright(const Pose& pose = {}) const { Take("", "", pose); }
  void Walk(Walking gait, const Pose& stands = {}) const { Walk(gait, stands, "Walk/", 0, 0); }
  // While he keeps his eyes on somebody: the legs turned to his left, then to his right.
  void Sidestep(Walking gait) const {
    constexpr float turned = Pi / 3;
    Walk(gait, {}, "Side/", 0, turned);
    Walk(gait, {}, "Side/", 8, -turned);
  }
  void Walk(Walking gait, const Pose& stands, const std::string& folder, int first, float aside) const {
    // The free leg hurries to the next contact.
    constexpr std::array<float, 4> pace{0, 0.96f, 1.57f, 2};
    // The stout roll from foot to foot, and nobody skips in a skirt.
    const float stout = gait.spring > 0 ? std::clamp(3 * (person.sizes.belly - 1.05f), 0.f, 1.f) : 0;
    const float spring = gait.spring * (person.skirt >= 0 ? 0.75f : 1);
    for (int i = 0; i < 8; i++) {
      const float phase = Pi / 2 + pace[size_t(i % 4)] + float(i / 4) * Pi;
      Carry(folder, "_" + std::to_string(first + i),
            {.walk = true,
             .armless = stands.armless,
             .phase = phase,
             .spring = spring,
             .stride = gait.stride * (1 - 0.15f * stout),
             .heels = gait.heels,
             .weight = -std::round(stout * std::cos(phase)) / 32,
             .throwBack = -gait.lean,
             .throwSide = -gait.roll * std::cos(phase),
             .twist = -(0.16f + gait.roll) * std::sin(phase),
             .wide = stands.wide,
             .aside = aside});
    }
  }
  // Closed around something.
  void Fist() const {
    Model fist;
    const float r = 0.05f + 0.02f * person.sizes.arms;
    fist.ell({0, 0, 0.15f}, {r, r, r}, person.skinMat);
    writer.AddPicture("Chars/Fist/" + person.id, Render(fist, {12, 12, 2, {}}), {{6, 6}}, "people/" + person.id);
  }

  void Hurt() const { KeepHold("Pose/", "_hurt", {.throwBack = 0.34f, .throwSide = 0.2f, .arms = 1, .sink = 0.03f}); }
  void Recover() const {
    KeepHold("Pose/", "_hurt2", {.throwBack = 0.2f, .throwSide = -0.26f, .arms = 0.8f, .sink = 0.05f});
  }

  void Fire() const {
    Take("Pose/", "_fire",
         {.throwBack = 0.24f,
          .throwSide = person.rider ? 0.16f : 0,  // one sees it from behind too
          .twist = -0.45f,
          .reach = 1,
          .steady = float(hold.left),
          .lunge = -0.9f},
         {0.12f, 0.44f});
  }

  // It has gone through the arm into the knees.
  void Recoil() const {
    Take("Pose/", "_fire2",
         {.throwBack = 0.1f,
          .throwSide = person.rider ? 0.07f : 0,
          .twist = -0.15f,
          .reach = 1,
          .steady = float(hold.left),
          .sink = 0.04f,
          .lunge = -0.9f},
         {0.18f, 0.42f});
  }

  // Whoever stands breathes in, and puts his weight on one foot and on the other.
  void Rest(const Pose& one, const Pose& other) const {
    const Pose poses[] = {Breath, one, other};
    for (size_t i = 0; i < std::size(poses); i++) Carry("Idle/", "_" + std::to_string(i), poses[i]);
  }
  // Those who fight stay ready, and a gunman glances aside between two shots ...
  void Wait() const {
    if (person.boss) {  // his hat dips and his coat swings as he shifts from leg to leg
      return Rest({.look = 0.35f,
                   .nod = 0.1f,
                   .weight = -0.06f,
                   .throwSide = 0.1f,
                   .sink = 0.03f,
                   .lunge = 0.4f,
                   .trail = 0.05f},
                  {.look = -0.35f,
                   .nod = 0.1f,
                   .weight = 0.06f,
                   .throwSide = -0.1f,
                   .sink = 0.03f,
                   .lunge = -0.4f,
                   .trail = -0.05f});
    }
    constexpr float shuffle = 0.6f, look = 0.6f;
    Rest({.look = look, .weight = -0.05f, .throwSide = 0.07f, .sink = 0.02f, .lunge = shuffle},
         {.look = -look, .weight = 0.05f, .throwSide = -0.07f, .sink = 0.02f, .lunge = -shuffle});
  }
  // ... the others look about.
  void Idle() const {
    Rest({.look = 0.65f, .weight = -0.045f, .throwSide = 0.05f},
         {.look = -0.65f, .weight = 0.045f, .throwSide = -0.05f});
  }

  // His knees give as he stops, and what he wears swings on.
  void Settle() const {
    Carry("Idle/", "_3", {.nod = 0.12f, .throwSide = 0.06f, .twist = 0.15f, .sink = 0.03f, .sway = {0.08f, -0.05f, 0}});
  }

  void Fight() const {
    // Into the aim with the whole body; the shot throws the shoulder back and the hand up.
    Take("Pose/", "_aim",
         {.throwBack = -0.12f, .twist = 0.4f, .reach = 1, .steady = float(hold.left), .sink = 0.04f, .lunge = -0.9f},
         hold.right ? hold.grip : Gun{0.34f, 0.52f});
    Fire();
    Recoil();
  }

  void Fallen(int frame, size_t fall, const char* apart = "") const {
    const float t = std::min(1.f, float(fall) / 4);
    Take("Death/", "_" + std::to_string(frame), {.fall = FallOf(person, fall)}, {},
         {.size = 104, .foot = 40, .move = {0, -0.42f * t, 0}, .aside = 0.95f * t, .apart = apart});
  }
  void Die(const char* apart = "") const {
    for (size_t i = 0; i < Falls.size(); i++) Fallen(int(i), i, apart);
  }
  // The hero's fall takes five pictures, and he stays as the fifth leaves him.
  void DieQuickly() const {
    constexpr std::array<size_t, 5> falls{0, 2, 3, 4, 7};
    for (size_t i = 0; i < falls.size(); i++) Fallen(int(i), falls[i]);
  }

  // He gathers, dives, lands on his shoulder, goes over his back and comes up on one knee.
  void Roll() const {
    // Seen from its end a body is a lump.
    constexpr std::array<float, 7> slant{0.5f, 0.95f, 0.95f, 0.95f, 0.95f, 0.6f, 0.3f};
    for (size_t i = 0; i < Tumble.size(); i++) {
      Take("Roll/", "_" + std::to_string(i), {.fall = Tumble[i]}, {}, {.size = 104, .foot = 40, .aside = slant[i]});
    }
  }

  // Down to gather, up, and there he shakes.
  void Cast() const {
    const auto take = [&](int i, const Pose& pose) { Take("Pose/", "_cast" + std::to_string(i), pose); };
    take(0, CastingPose(person, 0.25f, -0.5f, 0.07f));
    take(1, CastingPose(person, 0.75f, 0.5f, 0.03f));
    take(2, CastingPose(person));
    take(3, CastingPose(person, 1, 1.2f, 0.012f));
  }
};

// The men whom the town hires for a day.
bool MayCry(std::string_view id) {
  constexpr std::string_view men[] = {"TV03", "TV09", "TV10", "TV11", "TV17", "TV18", "TV20", "TV24"};
  return std::find(std::begin(men), std::end(men), id) != std::end(men);
}

template <class Shots>
void Plan(Jobs& jobs, const std::vector<Person>& cast, Shots shots) {
  for (const Person& person : cast) {
    jobs.push_back({"people/" + person.id, [person, shots](Engine::PackWriter& w) { shots(Camera{w, person}); }});
  }
}

}  // namespace

void PeopleJobs(Jobs& jobs) {
  std::vector<Person> riders = Riders();
  // Without a hat of the kit a rider wears the first.
  for (size_t i = 0, n = riders.size(); i < n; i += 2) {
    Person plain = riders[i];
    plain.id.resize(plain.id.size() - 2);
    riders.push_back(plain);
  }
  Plan(jobs, Bosses(), [](const Camera& c) {
    const Camera bare{c.writer, c.person, {"_BARE"}};  // the game draws arms that do something
    c.Upright();
    c.Walk(Strides);
    bare.Upright(ReadyPose());
    bare.Walk(Stalks, ReadyPose());
    bare.Carry("Idle/", "_0", ReadyPose(Breath.breath));
    bare.Take("Pose/", "_aim", StrikingPose(c.person, -1));
    bare.Take("Pose/", "_fire", StrikingPose(c.person, 1));
    c.Wait();
    c.Die();
    c.Cast();
  });
  Plan(jobs, riders, [](const Camera& c) {
    c.Upright();
    c.Walk(Runs);
    const Camera armed{c.writer, c.person, Armed};
    armed.Hurt();
    armed.Recover();
    c.Fight();
    c.Idle();
    c.Settle();
    c.DieQuickly();
    c.Roll();
    c.Fist();
    for (const Hold& hold : Holds) {
      const Camera holding{c.writer, c.person, hold};
      holding.Carry("", "", {});
      holding.Walk(Runs);
      if (!hold.grip.back) holding.Sidestep(Runs);
      holding.Idle();
      holding.Settle();
      if (hold.left) {
        holding.Fire();
        holding.Recoil();
      }
    }
  });
  Plan(jobs, EnemyPeople(), [](const Camera& c) {
    const Camera armed{c.writer, c.person, HoldOf(c.person)};
    c.Upright();
    armed.Walk(Marches);
    armed.Hurt();
    armed.Recover();
    armed.Fight();
    armed.Wait();
    if (armed.hold.right) {
      armed.Carry("Idle/", "_3", {});  // ready
      c.Fist();
    }
    c.Die();
  });
  Plan(jobs, Townsfolk(), [](const Camera& c) {
    c.Upright();
    c.Walk(Strolls);
    c.Hurt();
    c.Idle();
    c.Die("/falls");
    if (!MayCry(c.person.id)) return;
    const Camera crier{c.writer, c.person, Cries};
    crier.Carry("", "", {});
    crier.Walk(Strolls);
  });
}

}  // namespace Forge
