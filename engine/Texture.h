#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Image.h"
#include "engine/Pack.h"
#include "engine/Vec.h"

namespace Engine {

enum class Filter : uint8_t { Point, Linear };
enum class Wrap : uint8_t { Clamp, Repeat };

// Pixels on the graphics card, painted by the game. Row 0 is the lowest, as y grows upward.
class Texture {
 public:
  Texture(int width, int height, Filter filter = Filter::Point, Wrap wrap = Wrap::Clamp);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // All pixels, or a part of them.
  void Upload(std::span<const Rgba> pixels);
  void Upload(int x, int y, int width, int height, std::span<const Rgba> pixels);

  const int w, h;

 private:
  friend struct TextureAccess;
  unsigned array = 0;  // the card's own name for it
};

// A picture that can be drawn: a part of a texture or of a page of the pack, with its place relative to a point.
struct Sprite {
  std::string name;
  const Texture* texture = nullptr;
  int page = -1;       // of the pack, when there is no `texture`; without both, nothing of it is visible
  float w = 0, h = 0;  // the whole picture, pixels
  Rect visible;        // the part that has pixels, from the picture's lower-left corner
  Vec2 source;         // the lower-left corner of that part in the texture or page, pixels
  Vec2 pivot;          // pixels from the picture's lower-left corner
  float perUnit = 32;  // pixels to a world unit
  Border border;

  bool Visible() const { return texture || page >= 0; }
  Vec2 Size() const { return {w / perUnit, h / perUnit}; }
  // The whole picture in world units, seen from the pivot.
  Rect Bounds() const { return {-pivot.x / perUnit, -pivot.y / perUnit, w / perUnit, h / perUnit}; }
};

// The picture of that name in the pack; null when there is none. Its pixels are loaded when it is drawn, and dropped
// when it has not been drawn for a while.
const Sprite* FindSprite(std::string_view name);

// The pixels of a picture of the pack, the lowest row first; empty when it is absent.
std::vector<Rgba> ReadPixels(const Sprite& sprite);

// Makes a picture from pixels, the lowest row first, and keeps it until the program ends. With Filter::Point it shares
// a texture with the pack's pictures, so that all are drawn in one go.
const Sprite* KeepSprite(int w, int h, std::span<const Rgba> pixels, Vec2 pivot, float perUnit,
                         Filter filter = Filter::Point);

// A whole texture, or a part of it, as a picture.
Sprite MakeSprite(const Texture& texture, Vec2 pivot, float perUnit);
Sprite MakeSprite(const Texture& texture, Rect pixels, Vec2 pivot, float perUnit);

// A part of a picture, as a picture with a pivot of its own (pixels from the part's lower-left corner).
Sprite Cut(const Sprite& sprite, Rect pixels, Vec2 pivot);

// The raw bytes of a text or other file in the pack. If it is absent, data() is null.
std::string_view FindBytes(std::string_view name);

}  // namespace Engine
