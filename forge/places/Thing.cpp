#include "forge/places/Thing.h"

#include <numbers>

#include "forge/Jobs.h"

namespace Forge {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

int Bottom(const Engine::Image& image) {
  for (int y = image.h; y > 1; y--) {
    for (int x = 0; x < image.w; x++) {
      if (image.At(x, y - 1).a) return y;
    }
  }
  return image.h;
}

// The feet stand on the lowest row of what is seen.
void AddProp(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image, int up = 0) {
  Add(writer, name, image, float(image.w) / 2, float(Bottom(image) + up), "props");
}

Engine::Image Middle(const Engine::Image& image, int w) {
  Engine::Image cut(w, image.h);
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < w; x++) cut.At(x, y) = image.At((image.w - w) / 2 + x, y);
  }
  return cut;
}

Engine::Image WhiteRim(const Engine::Image& image) {
  Engine::Image rim(image.w, image.h);
  const auto clear = [&](int x, int y) { return !image.Inside(x, y) || !image.At(x, y).a; };
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const bool edge = !clear(x, y) && (clear(x - 1, y) || clear(x + 1, y) || clear(x, y - 1) || clear(x, y + 1));
      if (edge) rim.At(x, y) = {255, 255, 255, 255};
    }
  }
  return rim;
}

void MakeParts(Engine::PackWriter& writer, const Kinds::Kind& kind) {
  Thing whole;
  for (const Kinds::Part& part : kind.parts) part.make(whole);
  const Shot shot = Whole(whole);
  const Engine::Image all = Render(whole, shot);
  const auto add = [&](const std::string& end, const Engine::Image& image) {
    Add(writer, kind.name + end, image, float(all.w) / 2, float(Bottom(all)), "props");
  };
  for (const Kinds::Part& part : kind.parts) {
    Thing thing;
    part.make(thing);
    add(part.end, Render(thing, shot));
  }
  add("_o", WhiteRim(all));
}

void MakeKind(Engine::PackWriter& writer, const Kinds::Kind& kind) {
  if (!kind.parts.empty()) return MakeParts(writer, kind);
  if (kind.paint) {
    Canvas canvas(kind.w, kind.h);
    kind.paint(canvas);
    return AddProp(writer, kind.name, canvas.Outlined(), kind.up);
  }
  for (int i = 0; i < std::max(1, kind.frames); i++) {
    Thing thing;
    kind.make(thing, i);
    const Engine::Image full = Render(thing, Whole(thing)), image = kind.w ? Middle(full, kind.w) : full;
    if (kind.frames) AddProp(writer, kind.name + "_" + std::to_string(i), image);
    if (i == 0) AddProp(writer, kind.name, image);
  }
}

}  // namespace

Solid& Thing::block(float x, float y, float z, float w, float d, float h, int mat, float yaw) {
  constexpr float round = 0.012f;
  return box({x, y, z + h / 2}, {w / 2 - round, d / 2 - round, h / 2 - round}, round, mat, yaw);
}
Solid& Thing::planks(float x, float y, float z, float w, float d, float h, int mat, float board) {
  Solid& s = block(x, y, z, w, d, h, mat);
  s.pat = Pattern::Planks;
  s.per = board;
  return s;
}
Solid& Thing::courses(float x, float y, float z, float w, float d, float h, int mat, float board) {
  Solid& s = block(x, y, z, w, d, h, mat);
  s.pat = Pattern::Courses;
  s.per = board;
  return s;
}
void Thing::post(float x, float y, float z, float h, float r, int mat) {
  cone({x, y, z}, r, r * 0.92f, h, mat).pat = Pattern::Grain;
}
Solid& Thing::leaves(V3 at, V3 half, int mat) {
  Solid& s = ell(at, half, mat);
  s.pat = Pattern::Leaves;
  return s;
}

void Thing::crate(float x, float y, float z, float size, int wood, float yaw) {
  const float s = size / 2;
  const auto at = [&](float a, float b, float c) { return TurnZ({a, b, 0}, yaw) + V3{x, y, z + c}; };
  Solid& body = box(at(0, 0, s), {s * 0.92f, s * 0.92f, s * 0.95f}, 0.01f, wood, yaw);
  body.pat = Pattern::Courses;
  body.per = s * 0.42f;
  for (const float a : {-1.f, 1.f}) {
    for (const float b : {-1.f, 1.f})
      box(at(a * s * 0.95f, b * s * 0.95f, s), {s * 0.1f, s * 0.1f, s}, 0.01f, Mat::Stain, yaw);
    box(at(0, -s, s + a * s * 0.9f), {s, s * 0.09f, s * 0.1f}, 0.01f, Mat::Stain, yaw);
  }
  cap(at(-s * 0.75f, -s, s * 0.3f), at(s * 0.75f, -s, s * 1.7f), s * 0.1f, s * 0.1f, Mat::Stain);
}

void Thing::barrel(float x, float y, float z, float r, float h, int wood, int band, int lid) {
  for (const float up : {0.f, 1.f}) {
    Solid& half = cone({x, y, z + up * h / 2}, up > 0 ? r : r * 0.82f, up > 0 ? r * 0.82f : r, h / 2, wood);
    half.pat = Pattern::Planks;
    half.per = 0.11f;
  }
  cone({x, y, z + h * 0.16f}, r * 0.93f, r * 0.97f, h * 0.09f, band);
  cone({x, y, z + h * 0.75f}, r * 0.97f, r * 0.93f, h * 0.09f, band);
  disc({x, y, z + h + 0.005f}, r * 0.68f, 0.006f, lid);
}

void Thing::wheel(V3 hub, float r, int mat, int spokes, float from) {
  ring(hub, r - 0.04f, 0.045f, mat, 1);
  for (int i = 0; i < spokes; i++) {
    const float a = float(i) * 2 * Pi / float(spokes) + from;
    rod(hub, hub + V3{std::cos(a) * r * 0.88f, 0, std::sin(a) * r * 0.88f}, 0.021f, mat);
  }
  ell(hub + V3{0, -0.04f, 0}, {0.055f, 0.04f, 0.055f}, Mat::Iron);
}

void Thing::bottle(float x, float y, float z, int glass, float size) {
  cap({x, y, z + 0.05f * size}, {x, y, z + 0.14f * size}, 0.05f * size, 0.05f * size, glass);
  cap({x, y, z + 0.16f * size}, {x, y, z + 0.27f * size}, 0.024f * size, 0.022f * size, glass);
}

void Thing::lantern(V3 top, float size) {
  const auto down = [&](float z) { return top + V3{0, 0, -z * size}; };
  rod(top, down(0.1f), 0.012f, Mat::Iron);
  disc(down(0.12f), 0.09f * size, 0.02f, Mat::Iron);
  cap(down(0.3f), down(0.2f), 0.075f * size, 0.075f * size, Mat::Lamp);
  disc(down(0.4f), 0.085f * size, 0.02f, Mat::Iron);
}

void Thing::flames(V3 foot, float size, int frame) {
  for (int i = 0; i < 5; i++) {
    const float a = float(i) * 1.26f, lick = 0.75f + 0.3f * std::sin(float(frame) * Pi / 3 + float(i) * 2.1f);
    const V3 from = foot + V3{std::cos(a) * 0.1f * size, std::sin(a) * 0.08f * size, 0.03f};
    const V3 tip = foot + V3{std::cos(a) * 0.05f * size, 0, (i == 0 ? 0.62f : 0.42f) * size * lick};
    cap(from, tip, 0.09f * size, 0.012f, i == 0 ? Mat::Lamp : Mat::Fire);
  }
}

void Thing::tent(float half, float depth, float height, int cloth, float wall) {
  constexpr int strips = 22;
  for (int i = 0; i < strips; i++) {
    const float t = float(i) / (strips - 1), z = wall + height * t;
    for (const float s : {-1.f, 1.f})
      rod({s * half * (1 - t), -depth / 2, z}, {s * half * (1 - t), depth / 2, z}, 0.05f, cloth);
  }
  for (int i = 0; i < 16; i++) {
    const float t = float(i) / 15, z = wall + height * 0.97f * t, x = half * 0.95f * (1 - t);
    rod({-x, -depth / 2 + 0.02f, z}, {x, -depth / 2 + 0.02f, z}, 0.045f, cloth);
  }
  if (wall > 0) block(0, 0, 0, half * 2, depth, wall, cloth);
}

void Thing::roof(V3 middle, float half, float depth, float rise, int mat) {
  constexpr int rows = 9;
  for (int i = 0; i < rows; i++) {
    const float t = float(i) / (rows - 1);
    for (const float s : {-1.f, 1.f}) {
      Solid& row = cap(middle + V3{-half, s * depth * (1 - t), rise * t},
                       middle + V3{half, s * depth * (1 - t), rise * t}, 0.045f, 0.045f, mat);
      row.pat = Pattern::Grain;
    }
  }
}

void Thing::frame(float x, float y, float z, float w, float h, float thick, int mat) {
  for (const float s : {-1.f, 1.f}) {
    block(x + s * (w - thick) / 2, y, z, thick, thick, h, mat);
    block(x, y, s > 0 ? z + h - thick : z, w, thick, thick, mat);
  }
}

void Kinds::add(std::string name, std::function<void(Thing&)> make) {
  all.push_back({std::move(name), 0, [make = std::move(make)](Thing& t, int) { make(t); }, 0, 0, 0, {}});
}
void Kinds::moving(std::string name, int frames, std::function<void(Thing&, int frame)> make) {
  all.push_back({std::move(name), frames, std::move(make), 0, 0, 0, {}});
}
void Kinds::joining(std::string name, std::function<void(Thing&)> make) {
  add(std::move(name), std::move(make));
  all.back().w = 32;
}
void Kinds::parts(std::string name, std::vector<Part> parts) {
  all.push_back({std::move(name), 0, {}, 0, 0, 0, {}, std::move(parts)});
}
void Kinds::flat(std::string name, int w, int h, std::function<void(Canvas&)> paint, int up) {
  all.push_back({std::move(name), 0, {}, w, h, up, std::move(paint)});
}

void PropJobs(Jobs& jobs) {
  Kinds kinds;
  for (const auto fill : {Goods, Wild, Works, Roadside, Street, Indoors}) fill(kinds);
  for (const Kinds::Kind& kind : kinds.all) {
    jobs.push_back({"props/" + kind.name, [kind](Engine::PackWriter& writer) { MakeKind(writer, kind); }});
  }
}

}  // namespace Forge
