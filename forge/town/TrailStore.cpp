/*
 * Builds the front of a shop in one Relief, from the roof and chimney through the painted wall and
 * its trim to the windows, lamps and name board. Rect takes the middle of the bottom edge, then
 * width, height, depth and a shader whose x and y start at the lower left corner. Loops over side
 * mirror the pieces about x = 0.
 */
#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

// The roof covers the room that the player walks into, ten by nine tiles.
Relief TrailStore() {
  constexpr int Width = 320, Height = 300, Eaves = 94, Doorway = 46, DoorTop = 54;
  Relief f(Width + 2, Height + 2);
  const Shader shingles = Shingles(Board, 2, 4);
  f.Rect(0, Eaves, Width, Height - Eaves, -70, [=](int x, int y) {
    if (x < 4 || x >= Width - 4) return Ink{Stain, x < 4 ? 3 : 1};
    if (y > Height - Eaves - 6) return Ink{Stain, y == Height - Eaves - 1 ? 4 : 2};
    Ink ink = shingles(x, y);
    if (y < 9) ink.step--;
    return ink;
  });
  Chimney(f, 98, 226, 26, 34, -40);

  const int paint = Ramp("shop.wall");
  // Doubling x keeps the test exact about a middle that falls between two pixels: with Width 320
  // and Doorway 46, columns 137 to 182 stay open, which is 46.
  const auto open = [=](int x, int y) { return std::abs(2 * x + 1 - Width) < Doorway && y < DoorTop; };
  f.Rect(0, 0, Width, Eaves, 0,
         Masked(Peeling(UprightBoards(paint, 2, 5), UprightBoards(Plank, 2, 5), 0.22f, 6, -9),
                [=](int x, int y) { return !open(x, y); }));
  for (const int side : {-1, 1}) {
    f.Rect(side * (Width / 2 - 4), 0, 8, Eaves, 3, Plain(Stain, 2));
    f.Rect(side * (Width / 4 + 12), 0, Width / 2 - Doorway / 2 - 14, 7, 3, Plain(Stain, 2));
    f.Rect(side * (Doorway / 2 + 3), 0, 6, DoorTop + 4, 4, Plain(Stain, 3));
  }
  f.Rect(0, DoorTop, Doorway + 12, 5, 4, Plain(Stain, 3));

  for (const int side : {-1, 1}) {  // goods beside the door
    Canvas view = Room(64, 36, 0.5f, 0.1f);
    if (side < 0) {
      Tins(view, 17, 3);
      Tins(view, 34, 8);
    } else {
      Bottles(view, 17, 4);
      Tins(view, 34, 5);
    }
    Sheen(view);
    Window(f, side * 94, 22, view, {Stain, 3, 3, 1});
  }
  for (const int x : {-40, 40}) f.Lamp(x, 40, 8);
  f.Rect(0, Eaves - 5, Width, 8, 9, Plain(Stain, 3));

  // The game writes the name on the board, whose middle is 71 pixels up.
  f.Rect(0, 58, 184, 26, 8, Plain(Stain, 2));
  // The y * 5 shifts the 15 pixel streaks sideways from row to row, so that their ends do not line
  // up.
  f.Rect(0, 60, 178, 22, 7, [](int x, int y) {
    return Ink{Plank, y == 10 || Hash((x + y * 5) / 15, y, 4) < 0.07f ? 3 : 4};
  });
  return f;
}

}  // namespace Forge
