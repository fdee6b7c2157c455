#include <algorithm>
#include <cmath>

#include "engine/Glyphs.h"
#include "engine/Gpu.h"
#include "engine/Subsystems.h"
#include "engine/UiTree.h"

namespace Engine {

namespace {

// One copy of a picture or text: the copy itself, or what an effect makes of it.
struct Layer {
  Vec2 offset;
  Color color;
  bool effect = false;
};

// What things in a canvas are drawn with.
struct Brush {
  explicit Brush(Batch& b) : batch(b) {}
  Batch& batch;
  struct Clip {
    Vec2 corners[4];
    const Clip* outer;
    // A long list fades out towards its ends: below `low` and above `high`. Both, and its upper edge `top`, are pixels
    // from its lower edge in the direction `up`.
    Vec2 up;
    float low = 0, high = 0, top = 0;
  };

  // Whether a clip leaves nothing of a rectangle and of its copies by effects. Far cheaper than cutting them.
  static bool Hides(const Clip* clip, const Affine& space, const Rect& box, const std::vector<Layer>& layers) {
    float reach = 0;
    for (const Layer& layer : layers) reach = std::max({reach, std::abs(layer.offset.x), std::abs(layer.offset.y)});
    const Vec2 low{box.x - reach, box.y - reach}, high{box.Right() + reach, box.Top() + reach};
    const Vec2 corners[4] = {space(low), space({high.x, low.y}), space(high), space({low.x, high.y})};
    for (; clip; clip = clip->outer) {
      for (int i = 0; i < 4; i++) {
        const Vec2 a = clip->corners[i], edge = clip->corners[(i + 1) % 4] - a;
        const auto outside = [&](Vec2 p) { return edge.x * (p.y - a.y) - edge.y * (p.x - a.x) < -Length(edge); };
        if (std::all_of(std::begin(corners), std::end(corners), outside)) return true;
      }
    }
    return false;
  }

  // Cuts a convex shape at the edges of all clips around it and adds what is left.
  void Add(const Vertex* quad, const DrawState& state, const Clip* clip, bool effect) {
    if (!clip) {
      batch.Use(state);
      batch.vertices.insert(batch.vertices.end(), quad, quad + 4);
      return batch.Quad(uint32_t(batch.vertices.size()) - 4);
    }
    shape.assign(quad, quad + 4);
    const Clip* soft = nullptr;
    for (; clip; clip = clip->outer) {
      for (int i = 0; i < 4; i++) {
        if (!Cut(clip->corners[i], clip->corners[(i + 1) % 4])) return;
      }
      if (clip->low > 0 || clip->high < clip->top) soft = clip;
    }
    if (soft) return AddFading(state, *soft, effect);
    AddShape(state);
  }

 private:
  void AddShape(const DrawState& state) {
    batch.Use(state);
    const uint32_t first = uint32_t(batch.vertices.size());
    batch.vertices.insert(batch.vertices.end(), shape.begin(), shape.end());
    for (uint32_t i = 2; i < shape.size(); i++) {
      batch.indices.insert(batch.indices.end(), {first, first + i - 1, first + i});
    }
  }

  // Colours change evenly between corners, so a shape is cut where it begins to fade. Outlines and shadows are gone
  // much sooner than what they lie behind, or they would shine through it.
  void AddFading(const DrawState& state, const Clip& view, bool effect) {
    const Vec2 across{view.up.y, -view.up.x};
    const auto height = [&](const Vertex& v) {
      return (v.x - view.corners[0].x) * view.up.x + (v.y - view.corners[0].y) * view.up.y;
    };
    const auto fades = [&](const Vertex& v) { return height(v) < view.low || height(v) > view.high; };
    if (std::none_of(shape.begin(), shape.end(), fades)) return AddShape(state);
    // Cuts the shape along a line and keeps what lies above it, or with side -1 below it. False: nothing is left.
    const auto cutAt = [&](float line, float side) {
      const Vec2 on = view.corners[0] + view.up * line;
      return Cut(on, on + across * side);
    };
    const auto addFadingEnd = [&](float edge, float inner, float outwards) {
      if (edge == inner) return;
      shape = whole;
      const float none = effect ? inner + (edge - inner) / 4 : edge;
      if (!cutAt(inner, outwards) || !cutAt(none, -outwards)) return;
      for (Vertex& v : shape) {
        const float share = std::clamp((height(v) - none) / (inner - none), 0.f, 1.f);
        for (uint16_t& part : v.mul) part = uint16_t(float(part) * share);
        for (int16_t& part : v.add) part = int16_t(float(part) * share);
      }
      AddShape(state);
    };
    whole = shape;
    if (cutAt(view.low, 1) && cutAt(view.high, -1)) AddShape(state);
    addFadingEnd(0, view.low, -1);
    addFadingEnd(view.top, view.high, 1);
  }

  // Keeps what lies to the left of the line; false when that is nothing.
  bool Cut(Vec2 a, Vec2 b) {
    const auto side = [&](const Vertex& v) { return (b.x - a.x) * (v.y - a.y) - (b.y - a.y) * (v.x - a.x); };
    if (std::none_of(shape.begin(), shape.end(), [&](const Vertex& v) { return side(v) < 0; })) return true;
    cut.clear();
    for (size_t i = 0; i < shape.size(); i++) {
      const Vertex &v = shape[i], &next = shape[(i + 1) % shape.size()];
      const float here = side(v), there = side(next);
      if (here >= 0) cut.push_back(v);
      if ((here >= 0) == (there >= 0)) continue;
      const float t = here / (here - there);
      Vertex middle = v;
      middle.x += (next.x - v.x) * t, middle.y += (next.y - v.y) * t;
      middle.u += (next.u - v.u) * t, middle.v += (next.v - v.v) * t;
      cut.push_back(middle);
    }
    shape.swap(cut);
    return shape.size() > 2;
  }
  std::vector<Vertex> shape, cut, whole;
};

// The picture or text itself, last, and before it the copies that its effects make. The copies of an outline lie on one
// another and so look less transparent than the letters in front: while a text fades, they have to fade sooner.
const std::vector<Layer>& LayersOf(const Graphic& graphic, Color own, bool letters) {
  static std::vector<Layer> layers, copies;
  const float copyOpacity = letters ? own.a * own.a * own.a : 1;
  layers.assign(1, {{}, own, false});
  for (const Effect& e : graphic.effects) {
    copies.clear();
    // An effect copies all that is there by then, so a shadow falls from the outline too.
    const Vec2 d = e.offset;
    const Vec2 offsets[4] = {d, {d.x, -d.y}, {-d.x, d.y}, -d};
    for (int i = 0; i < (e.outline ? 4 : 1); i++) {
      for (const Layer& l : layers)
        copies.push_back({l.offset + offsets[i], e.color.Fade(l.color.a * copyOpacity), true});
    }
    layers.insert(layers.begin(), copies.begin(), copies.end());
  }
  return layers;
}

void DrawText(const Text& text, const Affine& space, Vec2 size, const std::vector<Layer>& layers,
              const Brush::Clip* clip, Brush& brush) {
  if (text.text.empty() || !text.font || text.lettersShown == 0) return;
  const TextLayout& layout = UiTree::LayoutOf(text);
  const Affine start = space * Affine{.at = PointOf(text.align, size)};
  const Rect& box = layout.box;
  const float swash = float(text.ShownSize()) / 2;  // letters may reach out of their lines
  if (Brush::Hides(clip, start, {box.x - swash, box.y - swash, box.w + 2 * swash, box.h + 2 * swash}, layers)) return;
  const std::vector<PlacedLetter>& letters = PlaceLetters(layout, start, text.lettersShown);
  DrawState state;
  for (const Layer& layer : layers) {
    // Whole pixels, or the letters of an outline would be blurred.
    const Vec2 off = space(layer.offset) - space.at;
    const Vec2 shift{std::round(off.x), std::round(off.y)};
    for (const PlacedLetter& letter : letters) {
      // A tag's colour replaces the text's own, but fades with it; its outline fades along.
      Color color = layer.color;
      if (letter.picture && layer.effect) continue;
      if (letter.picture) color = Color().Fade(color.a);
      if (letter.colored) color = layer.effect ? color.Fade(letter.color.a) : letter.color.Fade(color.a);
      if (color.a <= 0) continue;
      Vertex look;
      SetTint(look, color);
      Vertex corners[4];
      for (int i = 0; i < 4; i++) {
        const Vertex& corner = letter.corners[i];
        corners[i] = look;
        corners[i].x = corner.x + shift.x, corners[i].y = corner.y + shift.y;
        corners[i].u = corner.u, corners[i].v = corner.v, corners[i].layer = corner.layer;
      }
      state.array = letter.array;
      brush.Add(corners, state, clip, layer.effect);
    }
  }
}

// The pieces that a picture is cut into along one axis: which part of it each shows, and where.
struct Cuts {
  struct Piece {
    float from[2], to[2];
  } pieces[48];
  int count = 0;
  void Add(float low, float high, float start, float end) {
    if (high > low && count < int(std::size(pieces))) pieces[count++] = {{low, high}, {start, end}};
  }
};

// Along one axis: the picture from `low` to `high` of `whole` pixels, with borders that keep their size.
void Cut(Cuts& cuts, float whole, float low, float high, float length, float borderLow, float borderHigh, float border,
         bool repeats) {
  float near = borderLow * border, far = borderHigh * border;
  if (near + far > length && near + far > 0) {
    const float shrink = length / (near + far);
    near *= shrink, far *= shrink;
  }
  const float inner = whole - borderLow - borderHigh, room = length - near - far;
  const auto place = [&](float p) {
    if (p < borderLow) return p / borderLow * near;
    if (p > whole - borderHigh) return length - (whole - p) / borderHigh * far;
    return near + (inner > 0 ? (p - borderLow) / inner : 0) * room;
  };
  const float first = std::max(low, borderLow), last = std::min(high, whole - borderHigh);
  cuts.Add(low, std::min(borderLow, high), place(low), near);
  if (repeats) {
    for (float at = 0; at < room - 0.01f && inner > 0; at += inner * border) {
      const float part = std::min(inner, (room - at) / border);
      cuts.Add(borderLow, borderLow + part, near + at, near + at + part * border);
    }
  } else {
    cuts.Add(first, last, place(first), place(last));
  }
  cuts.Add(std::max(whole - borderHigh, low), high, length - far, place(high));
}

void DrawPicture(const Picture& picture, Affine space, Vec2 size, const Layer& layer, const Brush::Clip* clip,
                 Brush& brush) {
  const Sprite& sprite = picture.sprite ? *picture.sprite : WhiteSprite();
  if (!sprite.Visible() || size.x <= 0 || size.y <= 0) return;
  if (picture.sprite && picture.keepAspect) {
    const float k = std::min(size.x / sprite.w, size.y / sprite.h);
    const Vec2 kept{sprite.w * k, sprite.h * k};
    space.at = space((size - kept) * picture.pivot);
    size = kept;
  }
  const bool sliced = picture.mode == Picture::Mode::Sliced;
  const Border b = sliced ? sprite.border : Border();
  const float border = 1 / std::max(picture.borderScale, 0.01f);
  const Rect& seen = sprite.visible;
  float low = seen.y;
  if (picture.mode == Picture::Mode::Filled) low = std::max(low, sprite.h * (1 - std::clamp(picture.fill, 0.f, 1.f)));
  if (low >= seen.Top()) return;
  const bool repeats = sliced && picture.repeats;
  Cuts xs, ys;
  Cut(xs, sprite.w, seen.x, seen.Right(), size.x, float(b.left), float(b.right), border, repeats);
  Cut(ys, sprite.h, low, seen.Top(), size.y, float(b.bottom), float(b.top), border, repeats);

  Vertex look;
  const Surface surface = SurfaceOf(sprite);
  look.layer = surface.layer;
  SetTint(look, layer.color, layer.effect ? 0 : picture.flash, picture.flashColor, picture.shader == Shader::Additive);
  DrawState state;
  state.array = surface.array;
  const bool iris = picture.shader == Shader::Iris;
  if (iris) {
    state.program = Program::Iris;
    state.params = int16_t(brush.batch.params.size());
    brush.batch.params.push_back({{{picture.irisCentre.x, picture.irisCentre.y, size.x / size.y, picture.irisRadius}}});
  }
  // The picture itself hides the middle of its shadow, or nearly so.
  constexpr float opaque = 0.9f, offset = 6;
  const bool hollow = layer.effect && sliced && picture.color.a > opaque &&
                      float(std::min({b.left, b.right, b.bottom, b.top})) * border >= offset;
  for (int j = 0; j < ys.count; j++) {
    for (int i = 0; i < xs.count; i++) {
      if (hollow && i > 0 && j > 0 && i + 1 < xs.count && j + 1 < ys.count) continue;
      const Cuts::Piece &across = xs.pieces[i], &up = ys.pieces[j];
      Vertex v[4] = {look, look, look, look};
      for (int corner = 0; corner < 4; corner++) {
        const int x = corner == 1 || corner == 2, y = corner > 1;
        const Vec2 at = space({across.to[x], up.to[y]});
        const Vec2 uv = iris ? Vec2{across.to[x] / size.x, up.to[y] / size.y}
                             : (surface.corner + Vec2{across.from[x] - seen.x, up.from[y] - seen.y}) * surface.texel;
        v[corner].x = at.x, v[corner].y = at.y, v[corner].u = uv.x, v[corner].v = uv.y;
      }
      brush.Add(v, state, clip, layer.effect);
    }
  }
}

void DrawGraphic(const Graphic& graphic, const Affine& space, Vec2 size, float alpha, const Brush::Clip* clip,
                 Brush& brush) {
  Color color = graphic.color.Fade(alpha);
  if (graphic.TheButton()) color = color * graphic.TheButton()->now;
  if (color.a <= 0) return;
  const auto* text = dynamic_cast<const Text*>(&graphic);
  const std::vector<Layer>& layers = LayersOf(graphic, color, text != nullptr);
  if (text) return DrawText(*text, space, size, layers, clip, brush);
  const auto* picture = dynamic_cast<const Picture*>(&graphic);
  if (!picture || Brush::Hides(clip, space, {0, 0, size.x, size.y}, layers)) return;
  const Effect* rim = graphic.effects.size() == 1 ? &graphic.effects[0] : nullptr;
  if (rim && rim->outline && !picture->sprite && color.a > 0.85f && size.x > 2 * rim->offset.x &&
      size.y > 2 * rim->offset.y) {
    // Four copies of a plain rectangle are a larger one.
    const Vec2 wide{std::abs(rim->offset.x), std::abs(rim->offset.y)};
    Layer behind = layers[0];
    behind.color.a = 1 - std::pow(1 - behind.color.a, 4.f);
    DrawPicture(*picture, space * Affine{.at = -wide}, size + wide * 2, behind, clip, brush);
    return DrawPicture(*picture, space, size, layers.back(), clip, brush);
  }
  for (const Layer& layer : layers) {
    DrawPicture(*picture, space * Affine{.at = layer.offset}, size, layer, clip, brush);
  }
}

void Draw(const Node& node, const Affine& space, Vec2 size, float alpha, const Brush::Clip* clip, Brush& brush) {
  if (!node.Shown()) return;
  alpha *= node.alpha;
  if (alpha <= 0) return;
  if (const auto* graphic = dynamic_cast<const Graphic*>(&node); graphic && graphic->enabled) {
    DrawGraphic(*graphic, space, size, alpha, clip, brush);
  }
  if (node.Children().empty()) return;
  Brush::Clip own{{}, clip, {}};
  if (node.clips) {
    const Vec2 corners[4] = {space({0, 0}), space({size.x, 0}), space(size), space({0, size.y})};
    // A mirrored node turns its corners the other way round.
    const bool mirrored = space.right.x * space.up.y < space.right.y * space.up.x;
    for (int i = 0; i < 4; i++) own.corners[i] = corners[mirrored ? 3 - i : i];
    if (const auto* list = dynamic_cast<const ScrollView*>(&node); list && list->fade > 0 && !mirrored) {
      const float unit = Length(space.up), above = list->Scrolled(), below = list->content.size.y - size.y - above;
      own.up = space.up / unit;
      own.top = size.y * unit;
      own.low = std::clamp(below, 0.f, list->fade) * unit;
      own.high = own.top - std::clamp(above, 0.f, list->fade) * unit;
    }
    clip = &own;
  }
  for (const auto& child : node.Children()) {
    if (!UiTree::InView(node, *child)) continue;
    Draw(*child, space * UiTree::SpaceIn(*child, size), UiTree::SizeIn(*child, size), alpha, clip, brush);
  }
}

}  // namespace

void DrawUi(const Target& screen) {
  static Batch batch;
  Brush brush(batch);
  for (const auto& canvas : UiTree::canvases) {
    Draw(canvas->root, canvas->root.ToScreen(), canvas->root.Size(), 1, nullptr, brush);
  }
  batch.Draw(screen, {0, 0}, {1, 1});
}

}  // namespace Engine
