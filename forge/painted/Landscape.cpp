#include "forge/painted/Landscape.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "forge/painted/SideView.h"
#include "forge/places/PropModel.h"

namespace Forge {

Rgba Lerp(Rgba a, Rgba b, float share) {
  const auto mix = [&](uint8_t p, uint8_t q) { return uint8_t(std::lround(float(p) + (float(q) - float(p)) * share)); };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), 255};
}

float FractalNoise(float x, float y, int seed, int wrap) {
  float sum = 0, size = 0.5f;
  for (int i = 0; i < 4; i++) {
    sum += Noise(x, y, seed + i, wrap) * size;
    x = x * 2 + 0.37f;  // the offset keeps the grids of two octaves from lining up
    y = y * 2 + 0.61f;
    wrap *= 2;
    size /= 2;
  }
  return sum / 0.9375f;
}

Rgba Air::Apply(Rgba c) const {
  const auto lit = [](uint8_t p, uint8_t q) { return uint8_t(int(p) * int(q) / 255); };
  return Lerp({lit(c.r, light.r), lit(c.g, light.g), lit(c.b, light.b), 255}, haze, depth);
}

void Scene::Rect(int x, int y, int width, int height, Ink ink) {
  for (int j = 0; j < height; j++) {
    for (int i = 0; i < width; i++) Set(x + i, y + j, ink);
  }
}

void Scene::Line(float x0, float y0, float x1, float y1, Ink ink, float thick) {
  const float dx = x1 - x0, dy = y1 - y0, length = std::max(1e-3f, dx * dx + dy * dy), r = thick * 0.5f + 0.08f;
  for (int y = int(std::min(y0, y1) - r) - 1; y <= int(std::max(y0, y1) + r) + 1; y++) {
    for (int x = int(std::min(x0, x1) - r) - 1; x <= int(std::max(x0, x1) + r) + 1; x++) {
      const float px = float(x) + 0.5f - x0, py = float(y) + 0.5f - y0;
      const float t = std::clamp((px * dx + py * dy) / length, 0.f, 1.f);
      if (std::hypot(px - dx * t, py - dy * t) <= r) Set(x, y, ink);
    }
  }
}

void Scene::Ellipse(float cx, float cy, float rx, float ry, Ink ink) {
  for (int y = int(cy - ry) - 1; y <= int(cy + ry) + 1; y++) {
    for (int x = int(cx - rx) - 1; x <= int(cx + rx) + 1; x++) {
      const float u = (float(x) + 0.5f - cx) / rx, v = (float(y) + 0.5f - cy) / ry;
      if (u * u + v * v <= 1) Set(x, y, ink);
    }
  }
}

void Scene::Draw(const Engine::Image& image, int x, int foot) {
  int last = 0;
  for (int j = 0; j < image.h; j++) {
    for (int i = 0; i < image.w; i++) last = image.At(i, j).a ? j : last;
  }
  for (int j = 0; j <= last; j++) {
    for (int i = 0; i < image.w; i++) {
      if (image.At(i, j).a) Set(x - image.w / 2 + i, foot - last + j, air.Apply(image.At(i, j)));
    }
  }
}

void Scene::Glow(float cx, float cy, float r, Rgba color, float strength) {
  constexpr float rings = 4;
  for (int y = std::max(0, int(cy - r)); y <= std::min(h - 1, int(cy + r)); y++) {
    for (int x = int(cx - r); x <= int(cx + r); x++) {
      const float near = 1 - std::hypot(float(x) + 0.5f - cx, float(y) + 0.5f - cy) / r;
      const float share = std::floor(near * rings + Dither(x, y) * 0.5f + 0.5f) / rings * strength;
      if (share <= 0) continue;
      Rgba& c = At(x, y);
      if (c.a == 255) {
        c = Lerp(c, color, share);
      } else {
        const float alpha = std::max(float(c.a) / 255, share);
        c = {color.r, color.g, color.b, uint8_t(alpha * 255)};
      }
    }
  }
}

void Paint(Scene& scene, const Sky& sky) {
  const float last = float(sky.bands.size() - 1);
  for (int y = 0; y < scene.h; y++) {
    for (int x = 0; x < scene.w; x++) {
      float band = std::min(1.f, float(y) / float(sky.horizon)) * last;
      if (sky.sunR > 0) {
        const float d = std::hypot((float(x) - sky.sunX) * 0.72f, float(y) - sky.sunY);
        const float near = std::max(0.f, 1 - d / sky.reach);
        band += near * near * sky.lift;
      }
      const int i = int(std::floor(band + Dither(x, y) * 0.55f + 0.5f));
      scene.Set(x, y, Hex(sky.bands[size_t(std::clamp(i, 0, int(last)))]));
    }
  }
  for (int y = int(sky.sunY - sky.sunR); y <= int(sky.sunY + sky.sunR); y++) {
    for (int x = int(sky.sunX - sky.sunR); x <= int(sky.sunX + sky.sunR); x++) {
      const float v = (float(y) + 0.5f - sky.sunY) / sky.sunR, u = (float(x) + 0.5f - sky.sunX) / sky.sunR;
      if (u * u + v * v > 1) continue;
      const int i = std::clamp(int(std::floor((v + 1) * 2 + Dither(x, y) * 0.6f + 0.5f)), 0, 4);
      scene.Set(x, y, Lerp(Hex(sky.sun), Hex(sky.sunLow), float(i) / 4));
    }
  }
}

void Paint(Scene& scene, const Cloudbank& c) {
  const int wrap = std::max(1, int(std::lround(float(scene.w) / c.length)));
  const float length = float(scene.w) / float(wrap), middle = float(c.top + c.bottom) / 2,
              half = float(c.bottom - c.top) / 2;
  const auto thick = [&](float x, float y) {
    const float u = x / length, away = std::abs(y - middle) / half;
    // So that the clouds do not lie in a straight line.
    const float v = y / c.height + 0.9f * Noise(u * 2, 3.3f, c.seed + 8, wrap * 2);
    return FractalNoise(u, v, c.seed, wrap) - (1 - c.cover) - 0.3f * away * away * away;
  };
  for (int y = c.top; y < c.bottom; y++) {
    for (int x = 0; x < scene.w; x++) {
      const float here = thick(float(x), float(y));
      if (here <= 0) continue;
      const float towards = thick(float(x) + c.sunX * length * 0.022f, float(y) + c.sunY * c.height * 0.17f);
      const float light = 1.8f + (here - towards) * 19 - here * 4 + Dither(x, y) * 0.5f;
      scene.Set(x, y, Hex(c.tones[size_t(std::clamp(int(std::floor(light)), 0, 3))]));
    }
  }
}

void Stars(Scene& scene, int bottom, int count, Rgba color, int seed) {
  for (int i = 0; i < count; i++) {
    const int x = int(Hash(i, 1, seed) * float(scene.w)), y = int(Hash(i, 2, seed) * float(bottom));
    const float bright = Hash(i, 3, seed) * (1 - 0.6f * float(y) / float(bottom));
    scene.Set(x, y, Lerp(scene.At(x, y), color, 0.3f + 0.7f * bright));
    if (bright < 0.8f) continue;
    for (const auto& [dx, dy] : Neighbours) {
      if (y + dy >= 0) scene.Set(x + dx, y + dy, Lerp(scene.At(x + dx, y + dy), color, 0.3f));
    }
  }
}

Engine::Image PropFromSide(const std::string& name, float times, float level) {
  static const PropList props = [] {
    PropList all;
    Goods(all);
    Wild(all);
    Works(all);
    Roadside(all);
    Street(all);
    return all;
  }();
  const auto kind = std::find_if(props.entries.begin(), props.entries.end(), [&](const PropList::Entry& k) {
    return k.name == "prop_" + name || k.name == "prop_" + name + "_v0";
  });
  if (kind == props.entries.end() || !kind->make) throw std::out_of_range("no thing " + name);
  PropModel thing;
  kind->make(thing, 0);
  const Model model = Scaled(thing, times);
  return Render(model, FramingFor(model, SideView(0, level)));
}

}  // namespace Forge
