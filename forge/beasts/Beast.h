#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Pack.h"
#include "forge/Palette.h"
#include "forge/Solid.h"

// Animals. They are modelled looking east, standing on their feet at 0.
namespace Forge {

enum class From : uint8_t { Side, Front, Back };

struct Gait {
  bool run = false;
  float phase = 0;      // of the stride, radians
  int attack = 0;       // 1 crouched, 2 biting or drawn back to, 3 in the air with its legs drawn up, 4 striking
  float much = 1;       // how far into that
  bool gallop = false;  // both forefeet, then both hind feet
  From from = From::Side;
  bool dead = false;
  bool walk = false;  // one foot after the other
  float bow = 0;      // its head comes down to the grass, radians
  float swish = 0;    // of its tail, radians
};

// A beast on four legs: lengths in units of 32 pixels, from a wolf's.
struct Beast {
  std::string_view id;
  int body = 0, under = 0, back = 0, legs = 0;  // ramps, and the ones that only some have
  int face = -1, snout = -1, eye = -1, horns = -1;
  float length = 0.38f, leg = 0.34f, legR = 0.04f;
  float chest = 0.15f, waist = 0.11f, rump = 0.13f;
  float neck = 0.2f, neckRise = 0.7f;
  float head = 0.095f, muzzle = 0.16f, muzzleR = 0.05f;
  enum Ears { None, Pricked, Hanging, Round } ears = Pricked;
  float earSize = 1;
  float tail = 0.3f, tailR = 0.05f, tailRise = -0.5f;
  int tailTip = -1;  // of a great cat, which also has a face of its own
  float hump = 0;
  float mane = 0;
  int maneMat = 0;
  struct Parts {
    V3 chest, neck, head;
    float deep;  // how much its length is shortened
  };
  std::function<void(Model&, const Parts&)> more = {};  // what it wears or has grown
};
Model Build(const Beast& beast, const Gait& gait);

Model Snake(int skin, int marks, bool rattles, const Gait& gait);
Model Scorpion(const Gait& gait);
Model Vulture(const Gait& gait);
Model Bat(const Gait& gait);

Model WhiteBison(const Gait& gait);
Model Grizzly(const Gait& gait);
Model Gator(int skin, int belly, int jaw, const Gait& gait);

std::vector<Beast> Beasts();
std::vector<Beast> FarmBeasts();

enum class HorsePose { Stands, Walks, Gallops, Rears, Eats, Lies, Sleeps };
Model Horse(std::string_view coat, HorsePose pose, float phase, bool saddled = true, From from = From::Side);
void Resize(Model& model, V3 size, float girth);

// The feet are where the model's are, so that no frame jumps.
void Photograph(Engine::PackWriter& writer, const std::string& name, const Model& model, float turn,
                const std::string& group);
void Posse(Engine::PackWriter& writer);                               // of the posse in a fight
void Traveller(Engine::PackWriter& writer, const std::string& name);  // on the roads of the town

}  // namespace Forge
