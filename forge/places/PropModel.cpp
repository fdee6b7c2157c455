#include "forge/places/PropModel.h"

#include <stdexcept>

#include "forge/Jobs.h"

namespace Forge {

namespace {

// The pivot is in the middle of the lowest row that shows.
void AddProp(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image, int up = 0) {
  Add(writer, name, image, float(image.w) / 2, float(BottomRow(image) + up), "props");
}

Engine::Image CropMiddle(const Engine::Image& image, int w) {
  Engine::Image cut(w, image.h);
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < w; x++) cut.At(x, y) = image.At((image.w - w) / 2 + x, y);
  }
  return cut;
}

Engine::Image WhiteOutline(const Engine::Image& image) {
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

void AddLayeredProp(Engine::PackWriter& writer, const PropList::Entry& prop) {
  PropModel whole;
  for (const PropList::Layer& part : prop.layers) part.make(whole);
  const Framing framing = FramingFor(whole);
  const Engine::Image all = Render(whole, framing);
  const auto add = [&](const std::string& end, const Engine::Image& image) {
    Add(writer, prop.name + end, image, float(all.w) / 2, float(BottomRow(all)), "props");
  };
  for (const PropList::Layer& part : prop.layers) {
    PropModel thing;
    part.make(thing);
    add(part.suffix, Render(thing, framing));
  }
  add("_o", WhiteOutline(all));
}

// For half of the loop all above a joint leans to the right; the highest joint gives way first.
Engine::Image InWind(const Engine::Image& plant, const PropList::Joints& joints, int frame) {
  const int foot = BottomRow(plant);
  const auto shift = [&](int row) {
    int pixels = 0, start = 1;
    for (const int height : joints) {
      pixels += foot - row > height && frame >= start && frame < start + 3;
      start++;
    }
    return pixels;
  };
  const auto at = [&](int x, int y) { return plant.Inside(x, y) ? plant.At(x, y) : Engine::Rgba{}; };
  const auto outlined = [&](int x, int y) {
    return at(x, y).a && at(x - 1, y).a && at(x + 1, y).a && at(x, y - 1).a && at(x, y + 1).a;
  };
  Engine::Image bent(plant.w, plant.h);
  for (int y = 0; y < plant.h; y++) {
    for (int x = 0; x < plant.w; x++) {
      Engine::Rgba& pixel = bent.At(x, y) = at(x - shift(y), y);
      // The rows beside a joint take the outline between them along, so that it has no gap.
      for (const int row : {y - 1, y + 1}) {
        if (!pixel.a && outlined(x - shift(row), row)) pixel = at(x - shift(row), y);
      }
    }
  }
  return bent;
}

void AddSwayingProp(Engine::PackWriter& writer, const PropList::Entry& prop) {
  const Engine::Image still = prop.ToImage();
  AddProp(writer, prop.name, still);
  for (int i = 0; i < 6; i++) AddProp(writer, Numbered(prop.name, i), InWind(still, prop.joints, i));
}

void AddPropPictures(Engine::PackWriter& writer, const PropList::Entry& prop) {
  if (!prop.layers.empty()) return AddLayeredProp(writer, prop);
  if (!prop.joints.empty()) return AddSwayingProp(writer, prop);
  for (int i = 0; i < std::max(1, prop.frames); i++) {
    const Engine::Image image = prop.ToImage(i);
    if (prop.frames) AddProp(writer, Numbered(prop.name, i), image, prop.up);
    if (i == 0) AddProp(writer, prop.name, image, prop.up);
  }
}

}  // namespace

Solid& PropModel::Block(float x, float y, float z, float w, float d, float h, int mat, float yaw) {
  constexpr float round = 0.012f;
  return Box({x, y, z + h / 2}, {w / 2 - round, d / 2 - round, h / 2 - round}, round, mat, yaw);
}
Solid& PropModel::Planks(float x, float y, float z, float w, float d, float h, int mat, float board) {
  Solid& s = Block(x, y, z, w, d, h, mat);
  s.pattern = Pattern::Planks;
  s.patternSize = board;
  return s;
}
Solid& PropModel::Courses(float x, float y, float z, float w, float d, float h, int mat, float board) {
  Solid& s = Block(x, y, z, w, d, h, mat);
  s.pattern = Pattern::Courses;
  s.patternSize = board;
  return s;
}
void PropModel::Post(float x, float y, float z, float h, float r, int mat) {
  Cone({x, y, z}, r, r * 0.92f, h, mat).pattern = Pattern::Grain;
}
Solid& PropModel::Leaves(Vec3 at, Vec3 half, int mat) {
  Solid& s = Ellipsoid(at, half, mat);
  s.pattern = Pattern::Leaves;
  return s;
}

void PropModel::Crate(float x, float y, float z, float size, int wood, float yaw) {
  const float s = size / 2;
  const auto at = [&](float a, float b, float c) { return RotateZ({a, b, 0}, yaw) + Vec3{x, y, z + c}; };
  Solid& body = Box(at(0, 0, s), {s * 0.92f, s * 0.92f, s * 0.95f}, 0.01f, wood, yaw);
  body.pattern = Pattern::Courses;
  body.patternSize = s * 0.42f;
  for (const float a : {-1.f, 1.f}) {
    for (const float b : {-1.f, 1.f})
      Box(at(a * s * 0.95f, b * s * 0.95f, s), {s * 0.1f, s * 0.1f, s}, 0.01f, Mat::Stain, yaw);
    Box(at(0, -s, s + a * s * 0.9f), {s, s * 0.09f, s * 0.1f}, 0.01f, Mat::Stain, yaw);
  }
  Capsule(at(-s * 0.75f, -s, s * 0.3f), at(s * 0.75f, -s, s * 1.7f), s * 0.1f, s * 0.1f, Mat::Stain);
}

void PropModel::Barrel(float x, float y, float z, float r, float h, int wood, int band, int lid) {
  for (const float up : {0.f, 1.f}) {
    Solid& half = Cone({x, y, z + up * h / 2}, up > 0 ? r : r * 0.82f, up > 0 ? r * 0.82f : r, h / 2, wood);
    half.pattern = Pattern::Planks;
    half.patternSize = 0.11f;
  }
  Cone({x, y, z + h * 0.16f}, r * 0.93f, r * 0.97f, h * 0.09f, band);
  Cone({x, y, z + h * 0.75f}, r * 0.97f, r * 0.93f, h * 0.09f, band);
  Disc({x, y, z + h + 0.005f}, r * 0.68f, 0.006f, lid);
}

void PropModel::Wheel(Vec3 hub, float r, int mat, int spokes, float from) {
  Ring(hub, r - 0.04f, 0.045f, mat, 1);
  for (int i = 0; i < spokes; i++) {
    const float a = float(i) * 2 * Pi / float(spokes) + from;
    Rod(hub, hub + Vec3{std::cos(a) * r * 0.88f, 0, std::sin(a) * r * 0.88f}, 0.021f, mat);
  }
  Ellipsoid(hub + Vec3{0, -0.04f, 0}, {0.055f, 0.04f, 0.055f}, Mat::Iron);
}

void PropModel::Bottle(float x, float y, float z, int glass, float size) {
  Capsule({x, y, z + 0.05f * size}, {x, y, z + 0.14f * size}, 0.05f * size, 0.05f * size, glass);
  Capsule({x, y, z + 0.16f * size}, {x, y, z + 0.27f * size}, 0.024f * size, 0.022f * size, glass);
}

void PropModel::Lantern(Vec3 top, float size) {
  const auto down = [&](float z) { return top + Vec3{0, 0, -z * size}; };
  Rod(top, down(0.1f), 0.012f, Mat::Iron);
  Disc(down(0.12f), 0.09f * size, 0.02f, Mat::Iron);
  Capsule(down(0.3f), down(0.2f), 0.075f * size, 0.075f * size, Mat::Lamp);
  Disc(down(0.4f), 0.085f * size, 0.02f, Mat::Iron);
}

void PropModel::Flames(Vec3 foot, float size, int frame) {
  for (int i = 0; i < 5; i++) {
    const float a = float(i) * 1.26f, beat = float(frame) * Pi / 3 + float(i) * 2.1f,
                lick = 0.84f + 0.1f * std::sin(beat);
    const Vec3 from = foot + Vec3{std::cos(a) * 0.1f * size, std::sin(a) * 0.08f * size, 0.03f};
    const Vec3 tip =
        foot + Vec3{(std::cos(a) * 0.07f + 0.035f * std::cos(beat)) * size, 0, (i == 0 ? 0.62f : 0.42f) * size * lick};
    Capsule(from, tip, 0.09f * size, 0.012f, i == 0 ? Mat::Lamp : Mat::Fire);
  }
}

void PropModel::Tent(float half, float depth, float height, int cloth, float wall) {
  constexpr int strips = 22;
  for (int i = 0; i < strips; i++) {
    const float t = float(i) / (strips - 1), z = wall + height * t;
    for (const float s : {-1.f, 1.f})
      Rod({s * half * (1 - t), -depth / 2, z}, {s * half * (1 - t), depth / 2, z}, 0.05f, cloth);
  }
  for (int i = 0; i < 16; i++) {
    const float t = float(i) / 15, z = wall + height * 0.97f * t, x = half * 0.95f * (1 - t);
    Rod({-x, -depth / 2 + 0.02f, z}, {x, -depth / 2 + 0.02f, z}, 0.045f, cloth);
  }
  if (wall > 0) Block(0, 0, 0, half * 2, depth, wall, cloth);
}

void PropModel::Roof(Vec3 middle, float half, float depth, float rise, int mat) {
  const int rows = std::max(9, int(rise * 18));  // enough to leave no gaps
  for (int i = 0; i < rows; i++) {
    const float t = float(i) / float(rows - 1);
    for (const float s : {-1.f, 1.f}) {
      Solid& row = Capsule(middle + Vec3{-half, s * depth * (1 - t), rise * t},
                           middle + Vec3{half, s * depth * (1 - t), rise * t}, 0.045f, 0.045f, mat);
      row.pattern = Pattern::Grain;
    }
  }
}

void PropModel::Strakes(const std::function<Vec3(float u, float down)>& rim, int rows, int wood, int edge) {
  constexpr int parts = 14;
  for (int i = 0; i < parts; i++) {
    const float from = float(i) * 2 / parts - 1, to = float(i + 1) * 2 / parts - 1;
    for (int row = 0; row < rows; row++) {
      const float down = 0.09f + 0.115f * float(row);
      Capsule(rim(from, down), rim(to, down), 0.06f, 0.06f, wood);
    }
    Capsule(rim(from, 0), rim(to, 0), 0.042f, 0.042f, edge);
  }
}

void PropModel::Frame(float x, float y, float z, float w, float h, float thick, int mat) {
  for (const float s : {-1.f, 1.f}) {
    Block(x + s * (w - thick) / 2, y, z, thick, thick, h, mat);
    Block(x, y, s > 0 ? z + h - thick : z, w, thick, thick, mat);
  }
}

Engine::Image PropList::Entry::ToImage(int frame) const {
  if (paint) {
    Canvas canvas(w, h);
    paint(canvas);
    return noOutline ? canvas.ToImage() : canvas.ToOutlinedImage();
  }
  PropModel thing;
  make(thing, frame);
  const Engine::Image full = Render(thing, FramingFor(thing));
  return w ? CropMiddle(full, w) : full;
}

void PropList::Add(std::string name, std::function<void(PropModel&)> make) {
  entries.push_back({std::move(name), 0, [make = std::move(make)](PropModel& t, int) { make(t); }, 0, 0, 0, {}});
}
void PropList::AddVariants(const std::string& name, int looks, const std::function<void(PropModel&, int look)>& make) {
  for (int v = 0; v < looks; v++) Add(name + "_v" + std::to_string(v), [=](PropModel& t) { make(t, v); });
}
void PropList::AddSwaying(const std::string& name, const std::vector<Joints>& variants,
                          const std::function<void(PropModel&, int look)>& make) {
  const size_t first = entries.size();
  AddVariants(name, int(variants.size()), make);
  for (size_t v = 0; v < variants.size(); v++) entries[first + v].joints = variants[v];
}
void PropList::AddAnimated(std::string name, int frames, std::function<void(PropModel&, int frame)> make) {
  entries.push_back({std::move(name), frames, std::move(make), 0, 0, 0, {}});
}
void PropList::AddTiling(std::string name, std::function<void(PropModel&)> make) {
  Add(std::move(name), std::move(make));
  entries.back().w = 32;
}
void PropList::AddLayers(std::string name, std::vector<Layer> parts) {
  entries.push_back({std::move(name), 0, {}, 0, 0, 0, {}, std::move(parts)});
}
void PropList::AddFlat(std::string name, int w, int h, std::function<void(Canvas&)> paint, int up) {
  entries.push_back({std::move(name), 0, {}, w, h, up, std::move(paint)});
}
void PropList::AddHole(std::string name, int w, int h, std::function<void(Canvas&)> paint) {
  AddFlat(std::move(name), w, h, std::move(paint));
  entries.back().noOutline = true;
}

PropList AllProps() {
  PropList props;
  for (const auto fill : {Goods, Wild, Works, Roadside, Street, Indoors}) fill(props);
  return props;
}

Engine::Image PropImage(std::string_view prop) {
  static const PropList props = AllProps();
  const std::string name = "prop_" + std::string(prop);
  for (const PropList::Entry& k : props.entries) {
    if (k.name == name) return k.ToImage();
  }
  throw std::runtime_error("no thing called " + name);
}

int BottomRow(const Engine::Image& image) {
  for (int y = image.h; y > 1; y--) {
    for (int x = 0; x < image.w; x++) {
      if (image.At(x, y - 1).a) return y;
    }
  }
  return image.h;
}

void PropJobs(Jobs& jobs) {
  for (const PropList::Entry& prop : AllProps().entries) {
    jobs.push_back({"props/" + prop.name, [prop](Engine::PackWriter& writer) { AddPropPictures(writer, prop); }});
  }
}

}  // namespace Forge
