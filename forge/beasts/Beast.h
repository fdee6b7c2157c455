#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Pack.h"
#include "forge/Palette.h"
#include "forge/Solid.h"

// Animals. Their models face east, with their feet on the ground at z = 0.
namespace Forge {

enum class View : uint8_t { Side, Front, Back };

struct BeastPose {
  bool run = false;
  float phase = 0;           // of the stride, in radians
  int attack = 0;            // 1 crouches, 2 bites or draws back, 3 strikes
  float attackProgress = 1;  // of that stage of the attack, from 0 to 1
  View view = View::Side;
  bool dead = false;
  float headDown = 0;   // radians, to graze
  float tailSwing = 0;  // radians
};

// A four-legged animal. The default sizes are those of a wolf, in units of the game's world.
struct Beast {
  std::string_view id;
  int body = 0, belly = 0, back = 0, legs = 0;      // ramps
  int face = -1, snout = -1, eye = -1, horns = -1;  // ramps of what not all have
  float length = 0.38f, leg = 0.34f, legR = 0.04f;
  float chest = 0.15f, waist = 0.11f, rump = 0.13f;
  float neck = 0.2f, neckRise = 0.7f;
  float head = 0.095f, muzzle = 0.16f, muzzleR = 0.05f;
  enum Ears { None, Pricked, Hanging, Round } ears = Pricked;
  float earSize = 1;
  float tail = 0.3f, tailR = 0.05f, tailRise = -0.5f;
  int tailTip = -1;  // a ramp; an animal that has one is a big cat and gets a cat's head
  float hump = 0;
  float mane = 0;
  int maneMat = 0;
  struct Parts {
    Vec3 neck, head;
  };
  std::function<void(Model&, const Parts&)> extras = {};  // adds what only this animal has, such as a collar
};
Model Build(const Beast& beast, const BeastPose& pose);

Model Snake(const BeastPose& pose);
Model Scorpion(const BeastPose& pose);
Model Vulture(const BeastPose& pose);
Model Bat(const BeastPose& pose);

Model WhiteBison(const BeastPose& pose);
Model Grizzly(const BeastPose& pose);
Model Gator(int skin, int belly, int jaw, const BeastPose& pose);

std::vector<Beast> Beasts();
std::vector<Beast> FarmBeasts();

enum class HorsePose { Stands, Walks, Gallops, Rears, Eats, Lies, Sleeps };
Model Horse(std::string_view coat, HorsePose pose, float phase, bool saddled = true, View view = View::Side);
void Resize(Model& model, Vec3 size, float girth);

// Renders a model and stores it. The pivot is the model's origin in every frame, so that an animation does not jump.
void AddAnimal(Engine::PackWriter& writer, const std::string& name, const Model& model, float turn,
               const std::string& group);
void Posse(Engine::PackWriter& writer);                               // the riders of the posse in a fight
void Traveller(Engine::PackWriter& writer, const std::string& name);  // who rides or drives on the roads of the town

}  // namespace Forge
