#pragma once
#include <algorithm>
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "forge/Canvas.h"

// Soft bodies: smoke, dust and fire. Lobes flow into one another, are lit from the upper left as one mass, and tear.
namespace Forge {

// What effects are painted on. Painters count in pixels of 1/32 unit; what the game shows at twice its size has `dense`
// of them to each, so that it is as fine as everything else on the screen.
class Plate {
 public:
  Plate(int width, int height, int density = 1)
      : w(width), h(height), dense(density), canvas(width * density, height * density) {}

  const int w, h, dense;
  Canvas canvas;

  void Fill(const std::function<Ink(float x, float y)>& ink);  // asked at the middle of each cell
  void Put(float x, float y, Ink ink) { Box(std::floor(x), std::floor(y), 1, 1, ink); }
  void Box(float x, float y, float width, float height, Ink ink);
  void Disc(float x, float y, float r, Ink ink) { Oval(x, y, r, r, ink); }
  void Oval(float x, float y, float rx, float ry, Ink ink);
  void Line(float x0, float y0, float x1, float y1, Ink ink, float thick = 1);
};

struct Lobe {
  float x, y, r;
  float heat = -1;  // 1 white-hot, 0 the last red, below that it smokes
};

struct Mass {
  int ramp;             // of what does not burn
  float light = 0;      // lighter or darker by so many steps
  float rough = 3;      // so many pixels does its rim wander
  float grain = 0.2f;   // billows to a pixel
  float torn = 0;       // 0 whole, 1 gone
  float drift = 0;      // moves its grain upward, so that no two frames tear alike
  float melt = 1.3f;    // so many pixels wide does one lobe run into the next
  float rim = 0;        // its edge is so much cooler than its heart
  float under = 0.14f;  // what lies in its own shade is so much cooler
  float crust = 0;      // what stands out cools first: fire is left in the clefts
  int seed = 1;
};

int White();           // the ramp of flashes and smoke
Ink Glow(float heat);  // the colour of fire; none below 0
void Billow(Plate& plate, const std::vector<Lobe>& lobes, const Mass& mass);

// Shapes that are longer than wide: a flame, a jet, a splash. Its spine bends on the way; heat falls to its rim and
// tip.
struct Tongue {
  float x, y, angle, length, width;
  float bend = 0;      // radians from root to tip
  float heat = 1;      // at its heart
  float belly = 0.3f;  // where along it is widest
};
// Calls ink(heat, along) where a tongue covers the cell: heat from 0 at the rim to 1, along from 0 to 1.
void Tongues(Plate& plate, const std::vector<Tongue>& tongues, float rough, float drift, int seed,
             const std::function<Ink(float heat, float along)>& ink);

// Bits thrown from a point: each is as long as it is fast, and falls.
struct Spray {
  float x, y;
  int count;
  float from = 0, to = 6.2832f;  // the fan
  float reach = 8;               // of the fastest, in pixels
  float fall = 3;                // how far all sink until the end
  float tail = 0.25f;            // a share of its way
  int seed = 1;
  float die = 0.45f;  // when the first is gone; the last lives to the end
  float clear = 0;    // none is seen nearer than this to where they come from
};
// t runs from 0 to 1; ink is asked with along from 0 at a bit's tail to 1 at its head.
void Scattered(Plate& plate, const Spray& spray, float t, const std::function<Ink(int i, float along)>& ink);

// Takes away what a painter would not have set: single cells that differ from all round them.
void Tidy(Canvas& canvas);

// Its picture with all that is painted in the given ramp see-through, so that people show through smoke; what catches
// the light stays a little thicker.
Engine::Image Veil(const Canvas& canvas, int ramp, float share);

// The value between two of the keys that belong to the frames.
template <size_t N>
float Between(const std::array<float, N>& keys, float at) {
  const size_t i = std::min(N - 1, size_t(at)), j = std::min(N - 1, i + 1);
  return keys[i] + (keys[j] - keys[i]) * (at - float(i));
}

// The same of dust: it thins towards its rim, and light and shade lie close together.
Engine::Image Haze(const Canvas& canvas, int ramp, float share);

// How large the game shows it. What is shown at both sizes has a second, finer set under the name with "_big".
enum class Shown { Plain, Double, Both };
struct Sequence {
  std::string name;
  int frames, w, h;
  Shown shown = Shown::Plain;
};
// Each frame is painted on a clean plate, and developed into a picture: as it is, unless told otherwise.
void Frames(Engine::PackWriter& writer, const Sequence& sequence,
            const std::function<void(Plate& plate, int frame)>& paint,
            const std::function<Engine::Image(const Canvas& canvas, int frame)>& develop = {});
void Still(Engine::PackWriter& writer, const std::string& name, int w, int h,
           const std::function<void(Plate& plate)>& paint);

}  // namespace Forge
