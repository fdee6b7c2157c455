#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "forge/Canvas.h"
#include "forge/Solid.h"

// Things that stand, lie or hang somewhere: models in units of 32 pixels, looking south, with their middle at 0.
namespace Forge {

namespace Mat {
inline const int Plank = Ramp("plank"), Board = Ramp("board"), Stain = Ramp("stain"), Bark = Ramp("bark"),
                 Whitewash = Ramp("paint"), Iron = Ramp("iron"), Steel = Ramp("steel"), Brass = Ramp("brass"),
                 Copper = Ramp("copper"), Sailcloth = Ramp("canvas"), Sacking = Ramp("sack"), Straw = Ramp("straw"),
                 Bone = Ramp("bone"), Rock = Ramp("stone"), Danger = Ramp("danger"), Baize = Ramp("baize"),
                 Glass = Ramp("glass"), Lamp = Ramp("lamp"), Fire = Ramp("fire"), Leather = Ramp("leather"),
                 Hide = Ramp("hide"), Water = Ramp("water"), Coal = Ramp("coal"), Plum = Ramp("plum"),
                 Linen = Ramp("linen"), ArmyBlue = Ramp("army"), Black = Ramp("ink"), Felt = Ramp("boot");
}

struct Thing : Model {
  // x and y of the middle, z of the lower side; width, depth and height.
  Solid& block(float x, float y, float z, float w, float d, float h, int mat, float yaw = 0);
  Solid& planks(float x, float y, float z, float w, float d, float h, int mat, float board = 0.2f);   // upright
  Solid& courses(float x, float y, float z, float w, float d, float h, int mat, float board = 0.2f);  // level
  void post(float x, float y, float z, float h, float r, int mat);
  void rod(V3 a, V3 b, float r, int mat) { cap(a, b, r, r, mat); }
  void ball(V3 at, float r, int mat) { ell(at, {r, r, r}, mat); }
  Solid& leaves(V3 at, V3 half, int mat);

  void crate(float x, float y, float z, float size, int wood, float yaw = 0);
  void barrel(float x, float y, float z, float r, float h, int wood, int band, int lid = Mat::Board);
  void wheel(V3 hub, float r, int mat, int spokes = 8, float from = 0.2f);  // upright, seen from its side
  void bottle(float x, float y, float z, int glass, float size = 1);
  void lantern(V3 top, float size = 1);
  void flames(V3 foot, float size, int frame);  // six frames
  void tent(float half, float depth, float height, int cloth, float wall = 0);
  void roof(V3 middle, float half, float depth, float rise, int mat);  // two slopes, the ridge runs east-west
  // One side of a boat: rows of boards below its rim, which runs from u = -1 to 1.
  void strakes(const std::function<V3(float u, float down)>& rim, int rows, int wood, int edge);
  void frame(float x, float y, float z, float w, float h, float thick, int mat);  // an upright rectangle of laths
};

// Everything in one list, by the name that the game asks for.
class Kinds {
 public:
  void add(std::string name, std::function<void(Thing&)> make);
  // Several looks of one thing: name_v0, name_v1 and so on.
  void variants(const std::string& name, int looks, const std::function<void(Thing&, int look)>& make);
  void moving(std::string name, int frames, std::function<void(Thing&, int frame)> make);
  // Runs out of both sides of its picture, to join the next one 32 pixels on.
  void joining(std::string name, std::function<void(Thing&)> make);
  // Pictures that lie exactly over each other; the last one, with the end "_o", is the white outline of all.
  struct Part {
    std::string end;
    std::function<void(Thing&)> make;
  };
  void parts(std::string name, std::vector<Part> all);
  // Painted flat: on the ground, or on a wall `up` pixels above its foot.
  void flat(std::string name, int w, int h, std::function<void(Canvas&)> paint, int up = 0);
  void dug(std::string name, int w, int h, std::function<void(Canvas&)> paint);  // into the ground: without a rim

  struct Kind {
    std::string name;
    int frames;  // 0: a still
    std::function<void(Thing&, int)> make;
    int w, h, up;  // w without a paint: the width to cut out of the middle
    std::function<void(Canvas&)> paint;
    std::vector<Part> parts = {};
    bool bare = false;

    Engine::Image Picture(int frame = 0) const;  // of one without parts
  };
  std::vector<Kind> all;
};

void Goods(Kinds& kinds);     // in every place
void Wild(Kinds& kinds);      // what grows and lies under the sky
void Works(Kinds& kinds);     // saloon, rail yards, mine, fort
void Roadside(Kinds& kinds);  // meetings and shops
void Street(Kinds& kinds);    // of the town
void Indoors(Kinds& kinds);   // its houses
Kinds AllKinds();

Engine::Image PictureOf(std::string_view kind);  // of a prop, by its name without "prop_"
int Bottom(const Engine::Image& image);          // below its lowest pixels

}  // namespace Forge
