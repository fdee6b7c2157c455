#include "forge/places/Thing.h"
#include "forge/town/Houses.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

// What stands before the near wall of a room, which is cut away: rails, steps at the door, two lamps. `w` is the
// house's width; its lowest step lies `VerandaStep` below the boards.
Front Veranda(int w) {
  constexpr int Lamps = 56, RailHeight = 17, Steps = 92;
  Front f(w + 16, VerandaStep + 66);
  f.Part(0, 5, w, VerandaStep - 5, 0, [](int x, int y) {  // a lattice below the boards
    const bool lath = (x + y) % 8 < 2 || (x - y + 800) % 8 < 2;
    return Ink{lath ? Board : Coal, lath ? 2 : 0};
  });
  f.Part(0, VerandaStep - 2, w + 4, 4, 5, LevelBoards(Board, 3, 2, 4));
  const int rail = (w - Steps) / 2, middle = (Steps + rail) / 2;
  for (const int side : {-1, 1}) {
    Railing(f, side * middle, VerandaStep + 2, rail, RailHeight, Plank, 3, 7, true);
    for (int x = Steps / 2; x <= w / 2; x += rail / std::max(1, rail / 72)) {
      Post(f, side * x, VerandaStep, RailHeight + 8, Plank, 3, 9, 7);
    }
    Post(f, side * Lamps, VerandaStep, 44, Plank, 3, 11, 6);
    f.Lamp(side * Lamps, VerandaStep + 52, 14);
  }
  for (int i = 0; i < 3; i++) {
    f.Part(0, VerandaStep - 5 * i - 3, Steps + 4 * i, 5, float(10 + 5 * i), [](int x, int y) {
      return Ink{Board, y > 2 ? 4 : x % 31 == 0 ? 1 : 2};
    });
  }
  return f;
}

}  // namespace Forge
