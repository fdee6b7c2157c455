#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "forge/Palette.h"
#include "forge/Solid.h"

// Animals. They are modelled looking east, standing on their feet at 0.
namespace Forge {

struct Gait {
  bool run = false;
  float phase = 0;  // of the stride, radians
  int attack = 0;   // 1 crouched, 2 biting
};

// A beast on four legs: lengths in units of 32 pixels, from a wolf's.
struct Beast {
  std::string_view id;
  int body = 0, under = 0, back = 0, legs = 0;
  float length = 0.38f, leg = 0.34f, legR = 0.04f;
  float chest = 0.15f, waist = 0.11f, rump = 0.13f;
  float neck = 0.2f, neckRise = 0.7f;
  float head = 0.095f, muzzle = 0.16f, muzzleR = 0.05f;
  enum Ears { None, Pricked, Hanging, Round } ears = Pricked;
  float earSize = 1;
  float tail = 0.3f, tailR = 0.05f, tailRise = -0.5f;
  float hump = 0;
  int face = -1, horns = -1;
  float mane = 0;
  int maneMat = 0;
  std::function<void(Model&, float back)> more = {};  // what it wears or has grown; back is the height of its spine
};
Model Build(const Beast& beast, const Gait& gait);

Model Snake(int skin, int marks, const Gait& gait);
Model Scorpion(const Gait& gait);
Model Vulture(const Gait& gait);
Model Bat(const Gait& gait);
Model Gator(float size, int skin, int belly, bool trap, const Gait& gait);

std::vector<Beast> Beasts();
std::vector<Beast> FarmBeasts();

enum class HorsePose { Stands, Gallops, Rears, Eats, Lies };
Model Horse(std::string_view coat, HorsePose pose, float phase, bool saddled = true);

}  // namespace Forge
