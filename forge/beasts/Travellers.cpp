// The posse in a fight, and the wagons and riders on the roads of the town. All models face east.
#include <cmath>
#include <stdexcept>

#include "forge/beasts/Beast.h"
#include "forge/people/PersonModel.h"
#include "forge/places/PropModel.h"

namespace Forge {

namespace {

// Adds another model at that position, with its limbs.
void Append(Model& to, const Model& more, Vec3 by = {}) {
  const auto limbs = uint8_t(to.limbs.size());
  for (Transform limb : more.limbs) {
    limb.origin = limb.origin + by;
    to.limbs.push_back(limb);
  }
  for (Solid s : more.solids) {
    if (s.limb) {
      s.limb = uint8_t(s.limb + limbs);
    } else {
      s.Apply([&](Vec3 p) { return p + by; });
    }
    to.solids.push_back(s);
  }
}

// Turns a person, whose model faces south, to the east. From the side, his chest and face turn a little to the viewer.
Model LookingEast(const Person& person, Pose pose, View from) {
  const Facing facing = FacingOf(0);
  if (from == View::Side) pose.legTurn = facing.legTurn;
  Model figure = Build(person, pose);
  figure.limbs = {from == View::Side ? facing.transform : Transform::Yaw(Pi / 2)};
  for (Solid& s : figure.solids) s.limb = 1;
  return figure;
}

// A person without legs, whose hips are at the height of the seat. The caller, who knows the seat, adds the legs.
Model Seated(const Person& person, const Pose& pose, Vec3 seat, View from) {
  Model seated = LookingEast(person, pose, from);
  std::erase_if(seated.solids, [](const Solid& s) { return s.a.z < 0.3f; });
  seated.limbs[0].origin = seat + Vec3{0, 0, -0.38f};
  return seated;
}

Model InTheSaddle(const Person& person, const Pose& pose, float up, View from) {
  Model rider = Seated(person, pose, {0.02f, 0, 1.24f + up}, from);
  // Horses are broader when seen from the front or from behind, so the knees stand further apart.
  const float out = from == View::Side ? 0 : 0.12f;
  for (const float s : {-1.f, 1.f}) {
    const float knee = s * (0.27f + out), foot = s * (0.28f + out);
    rider.Capsule({0.02f, s * 0.15f, 1.26f}, {0.12f, knee, 1.02f}, 0.08f, 0.07f, person.trousers);
    rider.Capsule({0.12f, knee, 1.02f}, {0.02f, foot, 0.8f}, 0.065f, 0.06f, person.boots);
    rider.Capsule({0.02f, foot, 0.78f}, {0.12f, foot, 0.77f}, 0.05f, 0.045f, person.boots);
  }
  return rider;
}

Model OnTheBox(const Person& person, Vec3 seat, View from) {
  Model driver = Seated(person, {.leanBack = -0.08f, .pointAhead = 0.5f}, seat, from);
  for (const float s : {-1.f, 1.f}) {
    const Vec3 hip = seat + Vec3{0.02f, s * 0.09f, 0}, knee = hip + Vec3{0.24f, 0, 0.02f},
               foot = knee + Vec3{0.08f, 0, -0.26f};
    driver.Capsule(hip, knee, 0.085f, 0.075f, person.trousers);
    driver.Capsule(knee, foot, 0.07f, 0.06f, person.boots);
    driver.Capsule(foot, foot + Vec3{0.08f, 0, 0}, 0.055f, 0.05f, person.boots);
  }
  return driver;
}

// === Riders

struct Mounted {
  const char* name;
  const char* coat;  // of the horse
  Person person;
  std::function<void(PropModel&)> kit = {};  // what is tied to the saddle
};

std::vector<Mounted> RidersOfTheRoad() {
  using enum Hat;
  using enum Hair;
  using enum Face;
  using namespace Mat;
  return {
      {"tr_rancher", "palomino",
       Person("")
           .skin("fair")
           .hair(Short, "ash")
           .face(Walrus, "ash")
           .vest("saddle", "linen")
           .legs("denim")
           .hat(Stetson, "linen", "saddle", 1.15f),
       [](PropModel& t) {
         t.Capsule({-0.24f, -0.24f, 1.24f}, {-0.24f, 0.24f, 1.24f}, 0.09f, 0.09f, ArmyBlue);
         t.Ring({0.2f, -0.25f, 1.12f}, 0.1f, 0.028f, Straw, 1);
       }},
      {"tr_vaquero", "black",
       Person("")
           .skin("brown")
           .hair(Jaw, "ink")
           .face(Moustache, "ink")
           .top("brick")
           .legs("ink", "saddle", 0.6f)
           .with(poncho("brick", "mustard", "ink", 0.34f, 0.26f))
           .hat(Sombrero, "straw", "brick", 1.1f),
       [](PropModel& t) {
         t.Ring({0.2f, -0.25f, 1.12f}, 0.1f, 0.028f, Hide, 1);
       }},
      {"tr_drover", "bay",
       Person("")
           .skin("tan")
           .hair(Short, "chestnut")
           .face(Masked, "teal")
           .top("duster")
           .coat("duster", 0.5f)
           .legs("saddle")
           .hat(Slouch, "boot", "ink", 1.05f),
       [](PropModel& t) {
         t.Capsule({-0.26f, -0.26f, 1.26f}, {-0.26f, 0.26f, 1.26f}, 0.1f, 0.1f, Sacking);
         for (const float s : {-1.f, 1.f}) t.Ellipsoid({-0.3f, s * 0.27f, 1.0f}, {0.13f, 0.06f, 0.13f}, Leather);
       }},
      {"tr_scout", "pinto",
       Person("")
           .skin("tan")
           .hair(Long, "straw")
           .face(Beard, "straw")
           .top("hide")
           .legs("hide")
           .hat(Slouch, "saddle", "ink", 1),
       [](PropModel& t) {  // a long rifle across the saddle, furs behind it
         t.Rod({0.42f, -0.34f, 1.3f}, {-0.5f, -0.32f, 1.06f}, 0.026f, Steel);
         t.Capsule({-0.2f, -0.33f, 1.13f}, {-0.52f, -0.32f, 1.03f}, 0.035f, 0.05f, Stain);
         t.Ellipsoid({-0.34f, 0, 1.26f}, {0.17f, 0.27f, 0.09f}, Ramp("chestnut")).pattern = Pattern::Stalks;
       }},
      {"tr_circuit", "white",
       Person("")
           .skin("fair")
           .hair(Sides, "ash")
           .face(Whiskers, "ash")
           .coat("ink", 0.4f)
           .shirt("linen")
           .legs("ink")
           .hat(FlatHat, "ink", "slate", 1.1f),
       [](PropModel& t) {  // saddlebags, and the book on top of them
         for (const float s : {-1.f, 1.f}) t.Box({-0.3f, s * 0.28f, 1.0f}, {0.12f, 0.03f, 0.1f}, 0.03f, Leather);
         t.Box({-0.3f, 0, 1.24f}, {0.13f, 0.16f, 0.03f}, 0.01f, Ramp("wine"));
         t.Box({-0.3f, 0, 1.285f}, {0.02f, 0.08f, 0.008f}, 0.004f, Brass);
         t.Box({-0.3f, 0, 1.285f}, {0.07f, 0.02f, 0.008f}, 0.004f, Brass);
       }},
  };
}

// An old man who walks in front of his mule.
Model OldManWithMule(float phase, View from) {
  PropModel packs;
  using namespace Mat;
  for (const float s : {-1.f, 1.f}) {
    packs.Ellipsoid({-0.08f, s * 0.29f, 1.02f}, {0.3f, 0.13f, 0.19f}, Sacking).pattern = Pattern::Grain;
    packs.Rod({-0.08f, s * 0.43f, 0.9f}, {-0.08f, s * 0.2f, 1.3f}, 0.018f, Leather);
  }
  packs.Capsule({-0.34f, 0, 1.32f}, {0.2f, 0, 1.32f}, 0.12f, 0.12f, Ramp("brick")).pattern = Pattern::Grain;
  packs.Rod({-0.42f, -0.18f, 1.26f}, {0.34f, -0.16f, 1.42f}, 0.022f, Plank);  // a pick and a pan
  packs.Capsule({0.3f, -0.28f, 1.38f}, {0.36f, -0.02f, 1.46f}, 0.024f, 0.02f, Steel);
  packs.Ellipsoid({-0.36f, -0.34f, 1.16f}, {0.11f, 0.03f, 0.11f}, Iron);

  Model all = Horse("mule", HorsePose::Walks, phase, false, from);
  Append(all, packs);
  Resize(all, {0.82f, 0.86f, 0.82f}, 0.84f);
  const bool side = from == View::Side;
  Model walk;
  Append(walk, all, {side ? -0.55f : -0.5f, 0, 0});

  Person old("");
  old.skin("fair")
      .size({.legs = 0.9f, .trunk = 0.95f, .shoulders = 0.95f, .belly = 1.05f})
      .hair(Hair::Sides, "linen")
      .face(Face::LongBeard, "linen")
      .top("brick")
      .legs("slate", "boot", 0.3f)
      .with(braces("saddle"))
      .hat(Hat::Slouch, "hide", "boot", 1.05f)
      .stoops(1);
  const Vec3 at{side ? 1.02f : 0.75f, side ? -0.12f : 0.34f, 0};
  Append(walk, LookingEast(old, {.walk = true, .phase = phase + Pi / 2, .leanBack = -0.06f}, from), at);
  // The rope of its halter.
  walk.Capsule(at + Vec3{-0.08f, 0.12f, 0.5f}, {side ? 0.42f : 0.2f, 0, 0.98f}, 0.018f, 0.018f, Straw);
  return walk;
}

// === Wagons

constexpr float Near = -0.4f, Far = 0.4f;  // y of the wheels

struct Wagon {
  const char* name;
  const char* horses[2];  // their coats, the near horse first
  Person driver;
  Vec3 seat;
  std::function<void(PropModel&, float turn, View)> build;  // turn: of the wheels, in radians
};

// Wheels that are seen from the front are turned a little: otherwise they look like posts.
void Wheel(PropModel& t, Vec3 hub, float r, int wood, float turn, View from) {
  if (from == View::Side) return t.Wheel(hub, r, wood, 6, turn);
  const float aslant = (hub.y > 0 ? 0.36f : -0.36f) * (from == View::Back ? 1.f : -1.f);
  hub.y *= 1.3f;
  const auto at = [&](float a, float far) {
    const float x = std::cos(a) * far;
    return hub + Vec3{x, aslant * x, std::sin(a) * far};
  };
  constexpr int pieces = 16;
  for (int i = 0; i < pieces; i++) {
    const float a = 2 * Pi * float(i) / pieces;
    t.Rod(at(a, r - 0.04f), at(a + 2 * Pi / pieces, r - 0.04f), 0.042f, wood);
  }
  for (int i = 0; i < 6; i++) t.Rod(hub, at(turn + float(i) * Pi / 3, r * 0.88f), 0.02f, wood);
  t.Ball(hub, 0.06f, Mat::Iron);
}

// Front wheels are smaller, as on real wagons, which need room to turn them.
void Wheels(PropModel& t, View from, float turn, float rear, float front, int wood, float back = -1.72f,
            float ahead = -0.42f) {
  for (const float side : {Far, Near}) {
    Wheel(t, {back, side, rear}, rear, wood, -turn, from);
    Wheel(t, {ahead, side, front}, front, wood, -turn * rear / front, from);
  }
  t.Rod({back, Near, rear}, {back, Far, rear}, 0.035f, Mat::Iron);
  t.Rod({ahead, Near, front}, {ahead, Far, front}, 0.035f, Mat::Iron);
  t.Rod({back, 0, rear}, {ahead, 0, front + 0.06f}, 0.04f, Mat::Stain);
  t.Rod({ahead, 0, front}, {1.4f, 0, 0.62f}, 0.03f, Mat::Stain);  // the pole between the horses
}

void Bench(PropModel& t, Vec3 seat) {
  t.Courses(seat.x - 0.04f, 0, seat.z - 0.14f, 0.26f, 0.66f, 0.05f, Mat::Stain);
  t.Courses(seat.x - 0.2f, 0, seat.z - 0.14f, 0.05f, 0.66f, 0.26f, Mat::Stain);
}

void Freight(PropModel& t, float turn, View from) {
  using namespace Mat;
  Wheels(t, from, turn, 0.42f, 0.34f, Bark);
  t.Courses(-1.15f, 0, 0.56f, 1.86f, 0.66f, 0.42f, Plank, 0.14f);
  for (const float x : {-2.04f, -1.45f, -0.86f, -0.27f}) t.Block(x, -0.35f, 0.52f, 0.06f, 0.04f, 0.5f, Stain);
  t.Crate(-1.82f, 0, 0.94f, 0.44f, Board);
  t.Barrel(-1.38f, -0.14f, 0.92f, 0.18f, 0.42f, Plank, Iron);
  t.Barrel(-1.34f, 0.2f, 0.92f, 0.18f, 0.42f, Plank, Iron);
  t.Ellipsoid({-0.84f, 0, 1.0f}, {0.36f, 0.3f, 0.26f}, Sailcloth).pattern = Pattern::Grain;
  t.Rod({-0.84f, -0.33f, 0.98f}, {-0.84f, 0, 1.29f}, 0.018f, Leather);
  t.Rod({-0.84f, 0.33f, 0.98f}, {-0.84f, 0, 1.29f}, 0.018f, Leather);
}

void Covered(PropModel& t, float turn, View from) {
  using namespace Mat;
  Wheels(t, from, turn, 0.42f, 0.34f, Danger);
  t.Courses(-1.15f, 0, 0.56f, 1.8f, 0.64f, 0.3f, ArmyBlue, 0.14f);
  // The canvas is higher at its ends and sags between the hoops.
  for (int i = 0; i < 10; i++) {
    const float s = float(i) / 4.5f - 1, x = -1.16f + 0.78f * s, z = 1.08f + 0.09f * s * s;
    t.Ellipsoid({x, 0, z}, {0.19f, 0.43f, 0.43f}, Sailcloth);
    if (i % 2) t.Ring({x - 0.087f, 0, z}, 0.395f, 0.035f, Linen, 0);
  }
  const bool side = from == View::Side;
  for (const float x : {-2.09f, -0.23f})
    t.Ellipsoid({x, 0, 1.16f}, side ? Vec3{0.05f, 0.26f, 0.27f} : Vec3{0.07f, 0.34f, 0.33f}, Coal);
  if (!side) {  // from the front one sees a chest and two sacks inside
    t.Box({-2.15f, 0.1f, 0.98f}, {0.03f, 0.14f, 0.1f}, 0.01f, Plank);
    t.Ellipsoid({-2.17f, -0.14f, 0.98f}, {0.05f, 0.12f, 0.14f}, Sacking);
    for (const float x : {-1.85f, -1.5f, -1.15f, -0.8f, -0.45f}) t.Ring({x, 0, 1.1f}, 0.43f, 0.03f, Hide, 0);
  }
  t.Barrel(-1.15f, -0.42f, 0.5f, 0.12f, 0.28f, Plank, Iron);  // water
  t.Rod({-2.06f, 0.1f, 0.5f}, {-2.06f, 0.1f, 0.36f}, 0.012f, Iron);
  t.Ellipsoid({-2.06f, 0.1f, 0.32f}, {0.07f, 0.07f, 0.07f}, Iron);  // a bucket of axle grease
}

void Stage(PropModel& t, float turn, View from) {
  using namespace Mat;
  const int red = Ramp("wine"), yellow = Ramp("mustard");
  Wheels(t, from, turn, 0.44f, 0.34f, yellow);
  // The body of the coach, rounded below.
  t.Capsule({-1.36f, 0, 0.72f}, {-0.84f, 0, 0.72f}, 0.28f, 0.28f, red);
  t.Box({-1.1f, 0, 1.08f}, {0.5f, 0.3f, 0.37f}, 0.05f, red);
  for (const float side : {-0.355f, 0.355f}) {
    for (const float x : {-1.42f, -1.1f, -0.78f}) {
      t.Block(x, side, 1.06f, 0.21f, 0.02f, 0.3f, Coal);
      t.Block(x, side * 1.02f, 1.27f, 0.21f, 0.02f, 0.1f, Sailcloth);  // half-closed blinds
    }
    for (const float x : {-1.25f, -0.95f}) t.Block(x, side, 0.72f, 0.02f, 0.03f, 0.68f, yellow);
    t.Block(-1.1f, side, 0.96f, 1.08f, 0.03f, 0.03f, yellow);
    t.Rod({-1.86f, side, 0.66f}, {-0.34f, side, 0.66f}, 0.022f, Leather);
    t.Ball({-0.5f, side * 1.1f, 1.2f}, 0.06f, Lamp);
  }
  t.Courses(-1.1f, 0, 1.5f, 1.2f, 0.74f, 0.05f, Stain);
  t.Crate(-1.44f, 0.06f, 1.55f, 0.3f, Leather);
  t.Box({-1.04f, -0.04f, 1.64f}, {0.17f, 0.2f, 0.07f}, 0.03f, Ramp("saddle"));
  t.Box({-1.0f, 0.02f, 1.8f}, {0.13f, 0.14f, 0.05f}, 0.02f, Ramp("teal"));
  t.Ellipsoid({-1.82f, 0, 0.96f}, {0.2f, 0.3f, 0.26f}, Leather);  // the luggage boot
  t.Courses(-0.36f, 0, 0.62f, 0.4f, 0.5f, 0.58f, red, 0.25f);
}

void Buckboard(PropModel& t, float turn, View from) {
  using namespace Mat;
  Wheels(t, from, turn, 0.38f, 0.36f, Plank);
  t.Courses(-1.1f, 0, 0.52f, 1.8f, 0.64f, 0.08f, Board, 0.16f);
  for (const float side : {-0.32f, 0.32f}) t.Block(-1.4f, side, 0.6f, 1.2f, 0.04f, 0.1f, Board);
  for (const Vec3 at : {Vec3{-1.84f, -0.16f, 0}, Vec3{-1.56f, -0.16f, 0}, Vec3{-1.7f, 0.16f, 0}})
    t.Barrel(at.x, at.y, 0.6f, 0.13f, 0.27f, Plank, Iron);  // nails
  t.Crate(-1.12f, 0, 0.6f, 0.42f, Plank);
  t.Crate(-1.1f, 0.02f, 1.02f, 0.28f, Board, 0.25f);
}

std::vector<Wagon> Wagons() {
  using enum Hat;
  using enum Hair;
  using enum Face;
  return {
      {"tr_freight",
       {"bay", "chestnut"},
       Person("")
           .skin("tan")
           .hair(Wild, "ink")
           .face(Beard, "ink")
           .top("brick")
           .legs("denim")
           .hat(Slouch, "boot", "ink", 1),
       {-0.34f, 0, 1.14f},
       Freight},
      {"tr_covered",
       {"dapple", "bay"},
       Person("")
           .skin("fair")
           .hair(Bun, "chestnut")
           .top("teal")
           .scarf("linen")
           .legs("teal")
           .hat(SunHat, "straw", "teal", 0.95f),
       {-0.14f, 0, 0.98f},
       Covered},
      {"tr_stage",
       {"black", "bay"},
       Person("")
           .skin("fair")
           .hair(Short, "ash")
           .face(Walrus, "ash")
           .top("duster")
           .legs("ink")
           .scarf("brick")
           .hat(TallHat, "ink", "brass", 1),
       {-0.3f, 0, 1.36f},
       Stage},
      {"tr_buck",
       {"chestnut", "palomino"},
       Person("").skin("brown").hair(Short, "ink").vest("ink", "linen").legs("slate").hat(Bowler, "boot", "ink", 1),
       {-0.5f, 0, 0.92f},
       Buckboard},
  };
}

Model Driven(const Wagon& wagon, float phase, View from) {
  const bool side = from == View::Side;
  PropModel cart;
  wagon.build(cart, phase / 2, from);  // the wheels turn by three spokes in each stride
  Bench(cart, wagon.seat);
  // From the front and from behind wagons are foreshortened like their horses.
  const Vec3 size = side ? Vec3{1, 1, 1} : Vec3{0.58f, 1.1f, 1}, seat{wagon.seat.x * size.x, 0, wagon.seat.z};
  Resize(cart, size, 1);

  Model all;
  Append(all, cart);
  Append(all, OnTheBox(wagon.driver, seat, from));
  const Vec3 team{side ? 1.22f : 1.05f, 0, 0};
  const float apart = side ? 0.26f : 0.4f;
  Append(all, Horse(wagon.horses[1], HorsePose::Walks, phase + 2.2f, false, from), team + Vec3{0.05f, apart, 0});
  Append(all, Horse(wagon.horses[0], HorsePose::Walks, phase, false, from), team - Vec3{0, apart, 0});
  for (const float y : {-apart, apart}) {  // reins and collars
    const float stretch = side ? 1 : 0.6f;
    all.Capsule(seat + Vec3{0.3f * stretch, y * 0.3f, 0.2f}, team + Vec3{0.86f * stretch, y, 1.42f}, 0.012f, 0.012f,
                Mat::Leather);
    all.Ring(team + Vec3{0.52f * stretch, y, 1.1f}, 0.25f, 0.04f, Mat::Leather, 0);
  }
  return all;
}

}  // namespace

void Posse(Engine::PackWriter& writer) {
  Person anybody("");
  anybody.skin("tan")
      .hair(Hair::Short, "ink")
      .top("duster")
      .coat("duster", 0.5f)
      .legs("saddle", "boot")
      .scarf("teal", 1.2f)
      .hat(Hat::Slouch, "boot", "ink");
  constexpr int gallop = 15;
  for (int i = 0; i < gallop; i++) {
    const float phase = float(i) * 2 * Pi / gallop;
    Model both = Horse("thoroughbred", HorsePose::Gallops, phase);
    Append(both, InTheSaddle(anybody, {.leanBack = -0.45f, .pointAhead = 0.55f}, 0.03f * std::sin(phase), View::Side));
    for (int k = 0; k < 3; k++) {
      const float x = -0.05f - 0.13f * float(k), wave = 0.05f * std::sin(phase * 2 + float(k));
      both.Capsule({x, 0, 1.72f + wave}, {x - 0.14f, 0, 1.71f - wave}, 0.045f - 0.01f * float(k),
                   0.035f - 0.01f * float(k), Ramp("teal"));
    }
    AddAnimal(writer, Numbered("horse_ride", i), both, 0, "beasts/rider");
  }
}

void Traveller(Engine::PackWriter& writer, const std::string& name) {
  const std::vector<Mounted> riders = RidersOfTheRoad();
  const std::vector<Wagon> wagons = Wagons();
  const auto make = [&](float phase, View from) {
    for (const Wagon& wagon : wagons) {
      if (name == wagon.name) return Driven(wagon, phase, from);
    }
    for (const Mounted& rider : riders) {
      if (name != rider.name) continue;
      Model both = Horse(rider.coat, HorsePose::Walks, phase, true, from);
      PropModel kit;
      rider.kit(kit);
      Append(both, kit);
      Append(both,
             InTheSaddle(rider.person, {.leanBack = -0.04f, .pointAhead = 0.3f}, 0.018f * std::sin(2 * phase), from));
      return both;
    }
    if (name != "tr_oldman") throw std::out_of_range("nobody is called " + name);
    return OldManWithMule(phase, from);
  };
  const bool wagon = std::any_of(wagons.begin(), wagons.end(), [&](const Wagon& w) { return name == w.name; });
  const struct {
    const char* end;
    View from;
    float turn;
  } views[] = {{"_side_", View::Side, 0}, {"_front_", View::Front, -Pi / 2}, {"_back_", View::Back, Pi / 2}};
  for (const auto& view : views) {
    for (int i = 0; i < 8; i++) {
      const Model model = make(float(i) * Pi / 4, view.from);
      Model placed;
      // The pivot is in the middle of the wagon's length, and the game places its shadow accordingly.
      const float up = wagon && view.from != View::Side ? 0.9f : 0;
      Append(placed, model, {view.from == View::Front ? -up : up, 0, 0});
      AddAnimal(writer, name + view.end + std::to_string(i), placed, view.turn, "beasts/travellers");
    }
  }
}

}  // namespace Forge
