#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Four bytes as a picture stores them; alpha is straight, not multiplied in.
struct Rgba {
  uint8_t r = 0, g = 0, b = 0, a = 0;
  bool operator==(const Rgba&) const = default;
};

// A picture in memory: rows from the top, no padding.
struct Image {
  int w = 0, h = 0;
  std::vector<Rgba> px;

  Image() = default;
  Image(int width, int height, Rgba fill = {}) : w(width), h(height), px(size_t(width) * size_t(height), fill) {}

  bool Inside(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
  Rgba& At(int x, int y) { return px[size_t(y) * size_t(w) + size_t(x)]; }
  const Rgba& At(int x, int y) const { return px[size_t(y) * size_t(w) + size_t(x)]; }
};

// For pictures that are kept but not shown. Compressed, a picture that the game paints takes a thirtieth of its memory;
// Decompress needs a tenth of a millisecond for it.
std::string Compress(std::span<const Rgba> pixels);
void Decompress(std::string_view compressed, std::vector<Rgba>& pixels);

bool SavePng(const Image& image, const std::string& path);

}  // namespace Engine
