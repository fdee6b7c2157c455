#pragma once
// Inside the engine only: the one place that talks to the graphics card, in what OpenGL 3.3 and OpenGL ES 3.0 share.
#include <array>
#include <cstdint>
#include <vector>

#include "engine/Texture.h"
#include "engine/Vec.h"

namespace Engine {

// A pixel becomes texel * mul + texel.alpha * add. Texels and results carry their alpha multiplied in, so one formula
// tints, flashes, casts shadows and, with no alpha in the result, adds light.
struct Vertex {
  float x = 0, y = 0, u = 0, v = 0;
  uint16_t mul[4] = {};  // 16384 stands for 1, in `add` too
  int16_t add[4] = {};
  float layer = 0;  // of the texture
};
uint16_t ToFixed(float value);
void SetTint(Vertex& vertex, Color color, float flash = 0, Color flashColor = {}, bool additive = false);

// Sprite takes the place in the texture and the tint from each vertex. Ground takes them from the parameters: the area
// of the world that the texture covers, and one tint. Dithered is Ground in the pixels of the world's art, with few
// steps from clear to opaque.
enum class Program : uint8_t { Sprite, Ground, Dithered, Clouds, Haze, Iris, Count };
using Params = std::array<std::array<float, 4>, 5>;  // what they mean stands above each program in Gpu.cpp

// How a pixel meets the picture behind it.
enum class Blend : uint8_t {
  Over,      // covers it, as far as it is opaque
  Unlit,     // covers it, too, and keeps its own colours when the lights are laid over the picture later
  Replaces,  // nothing shines through
};

// How a stretch of triangles is drawn.
struct DrawState {
  Program program = Program::Sprite;
  Blend blend = Blend::Over;
  bool masked = false;  // only where the mask was drawn
  int16_t params = -1;  // its number in Batch::params; -1: none
  unsigned array = 0;   // the texture
  bool fresh = false;   // the texture is a picture that was drawn in this frame
  bool operator==(const DrawState&) const = default;
};

// What is drawn into. Its lower-left corner is pixel (0, 0).
struct Target {
  unsigned framebuffer = 0;  // 0: the window
  int w = 0, h = 0;
};

// Collects triangles and hands them over in as few pieces as their states allow.
class Batch {
 public:
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<Params> params;

  // The following indices are drawn like this.
  void Use(const DrawState& state);
  // Adds the two triangles of a quad. Its corners are the vertex `first` and the three after it, in order around it.
  void Quad(uint32_t first);
  // Until EndMask, pictures are not seen but write the mask, where they are at least as opaque as `cutoff`; with `hole`
  // they take that part out of the mask again. The mask, and what shows through it, stays inside `within`. `wipe`
  // empties that area first.
  void BeginMask(const DrawState& state, float cutoff, bool hole, const Rect& within, bool wipe);
  void EndMask();
  // Draws everything, with a point p of the vertices landing on pixel (p - origin) * scale, and empties the batch.
  void Draw(const Target& target, Vec2 origin, Vec2 scale);
  void Clear();

 private:
  struct Run {
    DrawState state;
    uint32_t first = 0;    // its first index
    float maskCutoff = 0;  // above 0: writes the mask
    bool hole = false;
    bool wipeMask = false;
    Rect within;  // the area that wipeMask empties
  };
  std::vector<Run> runs;
  float maskCutoff = 0;
};

// To be called after everything that draws into a picture of its own, and at the end of the frame.
void EndPass();

void StartGpu();
void StopGpu();
bool GpuRunning();                                   // false after StopGpu: then nothing is left to free
std::string StartTextures(const std::string& pack);  // empty, or why the pack cannot be used
void StopTextures();

// A program that paints the whole target; `uv` tells it the place of each pixel, from 0 to 1. Returns 0 when the device
// refuses it.
unsigned CompileFullScreen(const char* fragment);
// Runs the program that glUseProgram has chosen.
void DrawFullScreen();

// Finds room for rectangles on a sheet, row by row.
class ShelfPacker {
 public:
  ShelfPacker(int width, int height) : w(width), h(height) {}
  bool Place(int width, int height, int& x, int& y);  // false: there is no room

 private:
  struct Row {
    int y, h, x;  // x: where its free part starts
  };
  int w, h, top = 0;
  std::vector<Row> rows;
};

// Tells the engine which texture array a Texture stands for.
struct TextureAccess {
  static unsigned Array(const Texture& t) { return t.array; }
};

// Where the pixels of a picture are in this frame.
struct Surface {
  unsigned array = 0;
  float layer = 0;
  Vec2 corner;  // the lower-left corner of the visible part, pixels
  Vec2 texel;   // the size of a pixel, the whole texture being 1
};
Surface SurfaceOf(const Sprite& sprite);  // only for one that is Visible(); loads its page when needed

// Four opaque white pixels to a side, on a sheet of the pack, for everything without a picture.
const Sprite& WhiteSprite();

// A picture to draw into. It stays until Free.
struct Buffer {
  unsigned texture = 0, depth = 0, framebuffer = 0;
  int w = 0, h = 0;
  struct Kind {
    bool mask = false;   // has room for a mask
    bool sharp = false;  // not blended between pixels
    bool fine = false;   // 10 bits for each colour, and 2 for the alpha
  };
  void Resize(int width, int height, Kind kind);
  void Free();
  Target AsTarget() const { return {framebuffer, w, h}; }
};

}  // namespace Engine
