#pragma once
#include <algorithm>
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "forge/Canvas.h"

// The tools of all effects: smoke, dust, fire, splashes and sparks, painted frame by frame.
namespace Forge {

// A canvas whose coordinates are pixels of 1/32 unit at every scale. What the game shows at twice its size is painted
// at scale 2, so that all pixels on the screen are equally large.
class EffectCanvas {
 public:
  EffectCanvas(int width, int height, int pixelScale = 1)
      : w(width), h(height), scale(pixelScale), canvas(width * pixelScale, height * pixelScale) {}

  const int w, h, scale;
  Canvas canvas;

  void Fill(const std::function<Ink(float x, float y)>& ink);
  void Set(float x, float y, Ink ink) { Rect(std::floor(x), std::floor(y), 1, 1, ink); }
  void Rect(float x, float y, float width, float height, Ink ink);
  void Circle(float x, float y, float r, Ink ink) { Ellipse(x, y, r, r, ink); }
  void Ellipse(float x, float y, float rx, float ry, Ink ink);
  void Line(float x0, float y0, float x1, float y1, Ink ink, float thick = 1);
};

int WhiteRamp();          // for flashes and smoke; the game may tint it
Ink FireInk(float heat);  // from 1, white-hot, to 0, the darkest red; transparent below

// === Clouds: smoke, dust and fire as one lit body of balls that melt into one another

struct Lobe {
  float x, y, r;
  float heat = -1;  // as in FireInk; below 0 it is smoke
};

struct CloudStyle {
  int ramp;                    // of the smoke or dust
  float brightness = 0;        // shades to add
  float raggedness = 3;        // how far noise moves the outline, in pixels
  float grain = 0.2f;          // frequency of that noise, per pixel
  float erosion = 0;           // 0 whole to 1 gone: holes open where the cloud is thin
  float drift = 0;             // moves the noise upward; change it from frame to frame
  float blend = 1.3f;          // over how many pixels two lobes melt together
  float shadeCooling = 0.14f;  // heat that the side in shadow has lost
  int seed = 1;
};
void PaintCloud(EffectCanvas& target, const std::vector<Lobe>& lobes, const CloudStyle& style);

// === Jets: long shapes such as a flame, a muzzle flash or a splash

struct Jet {
  float x, y, angle, length, width;
  float bend = 0;  // radians by which it has turned at its tip
  float heat = 1;
  float widestAt = 0.3f;  // from 0 at its root to 1 at its tip
};
// ink gets the heat, which falls towards the outline and the tip, and how far along the jet the pixel lies, from 0
// to 1.
void PaintJets(EffectCanvas& target, const std::vector<Jet>& jets, float rough, float drift, int seed,
               const std::function<Ink(float heat, float along)>& ink);

// === Particles thrown from one point, each with a trail

struct ParticleBurst {
  float x, y;
  int count;
  float from = 0, to = 6.2832f;  // angles between which they fly
  float reach = 8;               // how far the fastest gets, in pixels
  float fall = 3;                // how far gravity has pulled them down at the end
  float tail = 0.25f;            // length of the trail, as a share of the time
  int seed = 1;
  float firstGone = 0.45f;  // the time at which the first disappears; the last stay to the end
  float hiddenWithin = 0;   // none is drawn nearer to the origin than this
};
// t is the time from 0 to 1. ink gets the particle's number and the place in its trail: 0 its end, 1 the particle.
void PaintParticles(EffectCanvas& target, const ParticleBurst& burst, float t,
                    const std::function<Ink(int i, float along)>& ink);

// === From a canvas to pictures

// Single pixels take the colour of their neighbours.
void RemoveStrayPixels(Canvas& canvas);

// The picture with one ramp at this alpha, so that people show through smoke. Its lightest shade is more opaque.
Engine::Image SmokeImage(const Canvas& canvas, int ramp, float alpha);
// The same for dust: it fades towards its outline and has only two shades.
Engine::Image DustImage(const Canvas& canvas, int ramp, float alpha);

// The value between two keyframes.
template <size_t N>
float Interpolate(const std::array<float, N>& keys, float at) {
  const size_t i = std::min(N - 1, size_t(at)), j = std::min(N - 1, i + 1);
  return keys[i] + (keys[j] - keys[i]) * (at - float(i));
}

// At which size the game shows an effect. Both: there is a second, finer set of frames, whose name ends in "_big".
enum class DisplaySize { Normal, Double, Both };
struct Animation {
  std::string name;
  int frames, w, h;
  DisplaySize size = DisplaySize::Normal;
};
// Paints each frame on an empty canvas. toImage is for frames that are not opaque.
void AddAnimation(Engine::PackWriter& writer, const Animation& animation,
                  const std::function<void(EffectCanvas& target, int frame)>& paint,
                  const std::function<Engine::Image(const Canvas& canvas, int frame)>& toImage = {});
void AddStill(Engine::PackWriter& writer, const std::string& name, int w, int h,
              const std::function<void(EffectCanvas& target)>& paint);

}  // namespace Forge
