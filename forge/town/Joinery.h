#pragma once
#include "forge/town/Front.h"

// What the town is built of: surfaces, and the parts that every house has.
namespace Forge {

// === Surfaces. `step` is their usual shade, 0 dark to 4 light.

Surface Plain(int ramp, int step);
Surface LevelBoards(int ramp, int step, int seed, int board = 7);
Surface UprightBoards(int ramp, int step, int seed, int board = 9);
Surface Battens(int ramp, int step, int seed, int board = 14);  // upright boards with a lath over every joint
Surface Bricks(int ramp, int step, int seed);
Surface Ashlar(int ramp, int step, int seed, int block = 30, int course = 14);
Surface Shingles(int ramp, int step, int seed);
Surface PorchFloor(int ramp, int seed);
Surface Stripes(int one, int other, int width);  // of an awning, its lower edge scalloped
// Paint that has come off along the boards; a width below 0 is that of upright ones.
Surface Peeling(Surface paint, Surface under, float share, int seed, int board = 7);
Surface Cut(Surface surface, std::function<bool(int x, int y)> keeps);

// === Views through glass

Canvas Room(int w, int h, float lampX = 0.5f,
            float lampY = 0.35f);  // lamplight; at 0 the lamp itself hangs out of sight
void Curtains(Canvas& view, int ramp, float share);
void Blind(Canvas& view, int ramp, float share);
void Bottles(Canvas& view, int y, int seed);
void Tins(Canvas& view, int y, int seed);
void Guest(Canvas& view, int x, int hat);  // somebody stands there, dark before the lamp
void Legs(Canvas& view, int x);
void Sheen(Canvas& view);  // the sky in the glass

// === Parts

struct Sash {
  int trim;  // ramp of the frame
  int step = 3;
  int columns = 2, rows = 2;
  bool head = false;  // a board with a ledge above
  float out = 3;
};
void Window(Front& f, int mid, int y, const Canvas& view, const Sash& sash);
void Shutters(Front& f, int mid, int y, int w, int h, int ramp);  // beside a window of that size
void Nailed(Front& f, int mid, int y, int w, int h, int seed);    // boards over a window

void Door(Front& f, int mid, int y, int w, int h, int leaf, int trim, bool glazed);
void SignBoard(Front& f, int y, int inside, int board, int frame, bool dark, float out);  // its middle at that height
void Post(Front& f, int mid, int y, int h, int ramp, int step, float out, int thick = 6);
void Railing(Front& f, int mid, int y, int w, int h, int ramp, int step, float out, bool turned, float missing = 0);
void Cornice(Front& f, int mid, int y, int w, int ramp, int step, int brackets);
void Porch(Front& f, int w, int ramp, int seed);  // boards in front of the wall, with a step at the door
void Awning(Front& f, int mid, int y, int w, int h, float reach, const Surface& cloth);
void FlowerBox(Front& f, int mid, int y, int w, int flower, float out);
void Chimney(Front& f, int mid, int y, int w, int h, float out);

// The upper line of a gable: `low` at the eaves, `high` in the middle.
std::function<int(int x)> Gable(int w, int low, int high);
// A wall under such a line, with boards along its edge.
void GableFront(Front& f, int w, int foot, const std::function<int(int x)>& profile, const Surface& wall, int trim,
                int step);

// A roof seen from above behind a front whose upper line is `profile`, counted from the left end; it runs back as far
// as `depth` cells show, and its far end slopes so that nothing rises above `top`. Its left side is lit.
struct Roof {
  int w, depth, top, ramp, seed;
  float worn = 0;
};
void RoofBehind(Front& f, const Roof& roof, const std::function<int(int x)>& profile);

// A roof that rises to a ridge behind a straight front.
void RoofAcross(Front& f, int mid, int y, int w, int h, int ramp, int seed, float worn = 0);

constexpr int PorchHeight = 12;

}  // namespace Forge
