#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "forge/Canvas.h"
#include "forge/Solid.h"

// Props: everything that stands, lies or hangs on a floor. Their models face south, with their middle at the origin.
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

// A model with the parts that props are built of. x and y are the middle of a part, z is its lower side; w, d and h are
// its width, depth and height.
struct PropModel : Model {
  Solid& Block(float x, float y, float z, float w, float d, float h, int mat, float yaw = 0);
  Solid& Planks(float x, float y, float z, float w, float d, float h, int mat, float board = 0.2f);   // upright
  Solid& Courses(float x, float y, float z, float w, float d, float h, int mat, float board = 0.2f);  // level
  void Post(float x, float y, float z, float h, float r, int mat);
  void Rod(Vec3 a, Vec3 b, float r, int mat) { Capsule(a, b, r, r, mat); }
  void Ball(Vec3 at, float r, int mat) { Ellipsoid(at, {r, r, r}, mat); }
  Solid& Leaves(Vec3 at, Vec3 half, int mat);

  void Crate(float x, float y, float z, float size, int wood, float yaw = 0);
  void Barrel(float x, float y, float z, float r, float h, int wood, int band, int lid = Mat::Board);
  // Upright, on an axle that runs north-south.
  void Wheel(Vec3 hub, float r, int mat, int spokes = 8, float from = 0.2f);
  void Bottle(float x, float y, float z, int glass, float size = 1);
  void Lantern(Vec3 top, float size = 1);
  void Flames(Vec3 foot, float size, int frame);  // a loop of six frames
  void Tent(float half, float depth, float height, int cloth, float wall = 0);
  void Roof(Vec3 middle, float half, float depth, float rise, int mat);  // two slopes, the ridge runs east-west
  // The planking of one side of a boat. rim gives its upper edge from stern to bow, u = -1 to 1, and the hull below it.
  void Strakes(const std::function<Vec3(float u, float down)>& rim, int rows, int wood, int edge);
  void Frame(float x, float y, float z, float w, float h, float thick, int mat);  // an upright rectangle of laths
};

// All props by the names that the game asks for.
class PropList {
 public:
  void Add(std::string name, std::function<void(PropModel&)> make);
  // Named name_v0, name_v1 and so on.
  void AddVariants(const std::string& name, int count, const std::function<void(PropModel&, int variant)>& make);
  // Plants in the wind, a loop of six frames. Each variant has its joints: heights in pixels, from the top down, at
  // which it bends by a pixel.
  using Joints = std::vector<int>;
  void AddSwaying(const std::string& name, const std::vector<Joints>& variants,
                  const std::function<void(PropModel&, int variant)>& make);
  void AddAnimated(std::string name, int frames, std::function<void(PropModel&, int frame)> make);
  // For fences and the like: the picture is cut to a width of 32 pixels, so that the next one continues it.
  void AddTiling(std::string name, std::function<void(PropModel&)> make);
  // A prop in layers of one size, between which the game draws a person, as in a cart. An extra picture, named with
  // "_o", is the white outline of the whole.
  struct Layer {
    std::string suffix;
    std::function<void(PropModel&)> make;
  };
  void AddLayers(std::string name, std::vector<Layer> all);
  // Painted instead of modelled: for what lies on the ground, or hangs on a wall `up` pixels above its foot.
  void AddFlat(std::string name, int w, int h, std::function<void(Canvas&)> paint, int up = 0);
  void AddHole(std::string name, int w, int h, std::function<void(Canvas&)> paint);  // the same without an outline

  struct Entry {
    std::string name;
    int frames;  // 0: not animated
    std::function<void(PropModel&, int)> make;
    int w, h, up;  // of a painted prop; for a modelled one w is the width it is cut to, or 0
    std::function<void(Canvas&)> paint;
    std::vector<Layer> layers = {};
    bool noOutline = false;
    Joints joints = {};

    Engine::Image ToImage(int frame = 0) const;  // not for props in layers
  };
  std::vector<Entry> entries;
};

// Each adds the props of one file.
void Goods(PropList& props);     // crates, wagons, lamps, tents and fences, which any place can have
void Wild(PropList& props);      // plants, rocks and ruins
void Works(PropList& props);     // of saloon, rail yards, mine and fort
void Roadside(PropList& props);  // of encounters on the trail, gaming tables and shops
void Street(PropList& props);    // outdoors in town
void Indoors(PropList& props);   // in the houses of the town
PropList AllProps();

Engine::Image PropImage(std::string_view kind);  // by the prop's name without "prop_"
int BottomRow(const Engine::Image& image);       // the row below the lowest pixel that shows

}  // namespace Forge
