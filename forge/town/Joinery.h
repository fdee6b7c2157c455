#pragma once
#include "forge/town/Relief.h"

// What the houses of the town are built of: materials, and parts such as windows, doors and roofs. For mid, y and depth
// see Relief.h.
namespace Forge {

// === Materials. `step` is their main shade, from 0 dark to 4 light; `board` the width of a board in pixels.

Shader Plain(int ramp, int step);
Shader LevelBoards(int ramp, int step, int seed, int board = 7);
Shader UprightBoards(int ramp, int step, int seed, int board = 9);
Shader Battens(int ramp, int step, int seed, int board = 14);  // upright boards with a strip over every joint
Shader Bricks(int ramp, int step, int seed);
Shader Ashlar(int ramp, int step, int seed, int block = 30, int course = 14);
Shader Shingles(int ramp, int step, int seed);
Shader PorchFloor(int ramp, int seed);
Shader Stripes(int one, int other, int width);  // for awnings: the lower edge is scalloped
// Paint that peels off the boards below it; a negative `board` means upright boards.
Shader Peeling(Shader paint, Shader under, float share, int seed, int board = 7);
Shader Masked(Shader shader, std::function<bool(int x, int y)> keeps);

// === What is seen through a window

// A room in lamplight. The lamp hangs there, in shares of w and h; with lampY = 0 only its light is seen.
Canvas Room(int w, int h, float lampX = 0.5f, float lampY = 0.35f);
void Curtains(Canvas& view, int ramp, float share);
void Blind(Canvas& view, int ramp, float share);
void Bottles(Canvas& view, int y, int seed);
void Tins(Canvas& view, int y, int seed);
void Guest(Canvas& view, int x, int hat);  // a silhouette
void Legs(Canvas& view, int x);
void Sheen(Canvas& view);  // the sky reflected in the glass

// === Parts

struct Sash {
  int trim;  // ramp of the frame
  int step = 3;
  int columns = 2, rows = 2;
  bool head = false;  // a ledge above the window
  float depth = 3;
};
void Window(Relief& f, int mid, int y, const Canvas& view, const Sash& sash);
void Shutters(Relief& f, int mid, int y, int w, int h, int ramp);  // beside a window of that size
void Nailed(Relief& f, int mid, int y, int w, int h, int seed);    // boards over a window

void Door(Relief& f, int mid, int y, int w, int h, int leaf, int trim, bool glazed);
void SignBoard(Relief& f, int y, int inside, int board, int frame, bool dark, float depth);  // y: of its middle
void Post(Relief& f, int mid, int y, int h, int ramp, int step, float depth, int thick = 6);
void Railing(Relief& f, int mid, int y, int w, int h, int ramp, int step, float depth, bool turned, float missing = 0);
void Cornice(Relief& f, int mid, int y, int w, int ramp, int step, int brackets);
void Porch(Relief& f, int w, int ramp, int seed);  // boards in front of the wall, with a step at the door
void Awning(Relief& f, int mid, int y, int w, int h, float reach, const Shader& cloth);
void FlowerBox(Relief& f, int mid, int y, int w, int flower, float depth);
void Chimney(Relief& f, int mid, int y, int w, int h, float depth);

// The outline of a gable: its height at each x, from `low` at the eaves to `high` in the middle.
std::function<int(int x)> Gable(int w, int low, int high);
// A wall with that outline, and with boards along it.
void GableFront(Relief& f, int w, int foot, const std::function<int(int x)>& profile, const Shader& wall, int trim,
                int step);

// A roof seen from above, which runs back from a front whose upper outline is `profile`, counted from the left end. It
// shows `length` pixels of its length; its far end slopes down so that nothing rises above `top`.
struct Roof {
  int w, length, top, ramp, seed;
  float worn = 0;
};
void RoofBehind(Relief& f, const Roof& roof, const std::function<int(int x)>& profile);

// A roof that rises to a ridge parallel to the front.
void RoofAcross(Relief& f, int mid, int y, int w, int h, int ramp, int seed, float worn = 0);

constexpr int PorchHeight = 12;

}  // namespace Forge
