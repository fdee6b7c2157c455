#include <array>
#include <numbers>

#include "forge/Jobs.h"
#include "forge/people/Figure.h"

// Which pictures of a person the game asks for.
namespace Forge {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr std::array<const char*, 8> Dirs{"east", "north-east", "north", "north-west",
                                          "west", "south-west", "south", "south-east"};

struct Camera {
  Engine::PackWriter& writer;
  const Person& person;

  // In all eight directions. Tip lays the whole body over, about a point of it. Who falls towards the viewer or away
  // turns aside by so much: seen from its end a body is a lump.
  void Take(const std::string& folder, const std::string& end, const Pose& pose, float tip = 0, V3 about = {},
            V3 move = {}, float aside = 0) const {
    const Model model = Build(person, pose);
    const int size = tip != 0 ? 104 : person.boss ? 76 : 64;
    for (int d = 0; d < 8; d++) {
      const float angle = float(d) * Pi / 4 + Pi / 2 + (d % 4 == 2 ? aside : 0);
      Stand stand = Stand::Facing(angle);
      if (tip != 0) stand = stand.Tipped(tip, about);
      stand.at = stand.at + TurnZ(move, angle);
      // Who lies reaches below the feet.
      const int foot = tip != 0 ? 40 : 4;
      const Engine::Image image = Render(model, {size, size, foot, stand});
      writer.AddPicture("Chars/" + folder + person.id + "_" + Dirs[size_t(d)] + end, image,
                        {{float(size) / 2, float(foot)}}, "people/" + person.id);
    }
  }

  void Walk() const {
    Take("", "", {});
    for (int i = 0; i < 8; i++)
      Take("Walk/", "_" + std::to_string(i), {.walk = true, .phase = float(i) * Pi / 4 + Pi / 2});
  }
  void Hurt() const { Take("Pose/", "_hurt", {.throwBack = 0.28f, .throwSide = 0.22f, .arms = 1}); }

  void Fight() const {
    Take("Pose/", "_hurt2", {.throwBack = 0.2f, .throwSide = -0.26f, .arms = 0.8f});
    Take("Pose/", "_fire", {.throwBack = 0.1f, .twist = -0.35f, .reach = 0.8f});
    Take("Pose/", "_fire2", {.throwBack = 0.04f, .twist = -0.18f, .reach = 0.9f});
    Take("Pose/", "_aim", {.throwBack = -0.05f, .reach = 1});
    constexpr std::array<float, 4> breath{0, 0.016f, 0.031f, 0.016f};
    for (size_t i = 0; i < breath.size(); i++) Take("Idle/", "_" + std::to_string(i), {.breath = breath[i]});
  }

  // Knocked back off the feet onto the ground.
  void Die() const {
    constexpr std::array<float, 5> fallen{0.25f, 0.7f, 1.15f, 1.42f, 1.5f};
    for (size_t i = 0; i < fallen.size(); i++) {
      const float t = fallen[i], half = (person.boss ? 0.62f : 0.5f) * std::sin(t);
      Take("Death/", "_" + std::to_string(i), {.throwBack = 0.2f * (1 - t / 1.5f), .arms = 0.9f}, -t, {0, 0.06f, 0.04f},
           {0, -half, 0.08f * std::sin(t)}, 0.95f * std::sin(t));
    }
  }

  void Roll() const {
    for (int i = 0; i < 6; i++) {
      Take("Roll/", "_" + std::to_string(i), {.crouch = 1}, i == 0 ? 0.35f : float(i) * 1.15f, {0, -0.05f, 0.36f},
           {0, 0, i == 0 ? 0 : -0.08f});
    }
  }

  void Cast() const {
    Take("Pose/", "_cast0", {.throwBack = -0.06f, .raise = 0.45f});
    Take("Pose/", "_cast1", {.throwBack = 0.08f, .raise = 0.85f});
    Take("Pose/", "_cast2", {.throwBack = 0.12f, .raise = 1});
    Take("Pose/", "_cast3", {.throwBack = 0.12f, .throwSide = 0.05f, .raise = 1});
  }
};

template <class Shots>
void Add(Jobs& jobs, const std::vector<Person>& cast, Shots shots) {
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
  Add(jobs, Bosses(), [](const Camera& c) {
    c.Walk();
    c.Hurt();
    c.Fight();
    c.Die();
    c.Cast();
  });
  Add(jobs, riders, [](const Camera& c) {
    c.Walk();
    c.Hurt();
    c.Fight();
    c.Die();
    c.Roll();
  });
  Add(jobs, EnemyPeople(), [](const Camera& c) {
    c.Walk();
    c.Hurt();
    c.Fight();
    c.Die();
  });
  Add(jobs, Townsfolk(), [](const Camera& c) {
    c.Walk();
    c.Hurt();
  });
}

}  // namespace Forge
