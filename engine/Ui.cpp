#include "engine/Ui.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/App.h"
#include "engine/Devices.h"
#include "engine/Glyphs.h"
#include "engine/Gpu.h"
#include "engine/Input.h"
#include "engine/Stages.h"

namespace Engine {

// ---- The tree

Node::Node() = default;

Node::~Node() {
  *life = false;
}

Node& Node::Adopt(std::unique_ptr<Node> child, std::string childName) {
  child->name = std::move(childName);
  child->parent = this;
  children.push_back(std::move(child));
  return *children.back();
}

Button& Node::MakeButton() {
  if (!button) button = std::make_unique<Button>();
  return *button;
}

bool Node::Seen() const {
  for (const Node* n = this; n; n = n->parent) {
    if (!n->shown) return false;
  }
  return true;
}

void Node::Vanish() {
  if (!shown) return;
  if (button) button->left = -1;
  for (size_t i = 0; i < behaviours.size(); i++) behaviours[i]->Hidden();
  for (size_t i = 0; i < children.size(); i++) children[i]->Vanish();
}

void Node::Show(bool on) {
  if (shown == on) return;
  if (!on && Seen()) Vanish();
  shown = on;
}

void Node::Stretch(float inset) {
  anchorMin = {0, 0}, anchorMax = {1, 1}, pivot = {0.5f, 0.5f}, pos = {};
  size = {-2 * inset, -2 * inset};
}

std::unique_ptr<Node> Node::Leave() {
  auto& row = parent->children;
  const auto at = std::find_if(row.begin(), row.end(), [&](const auto& n) { return n.get() == this; });
  std::unique_ptr<Node> self = std::move(*at);
  row.erase(at);
  return self;
}

void Node::ToFront() {
  if (!parent) return;
  Node& p = *parent;
  p.children.push_back(Leave());
}

static std::vector<std::unique_ptr<Node>> destroyed;

void Node::Kill() {
  *life = false;
  for (const auto& child : children) child->Kill();
}

void Node::Destroy() {
  if (!parent) return;
  if (Seen()) Vanish();
  shown = false;
  Kill();
  destroyed.push_back(Leave());
  parent = nullptr;
}

void Node::Clear() {
  while (!children.empty()) children.back()->Destroy();
}

Vec2 Node::SizeIn(Vec2 parentSize) const {
  return (anchorMax - anchorMin) * parentSize + size;
}

Vec2 Node::Size() const {
  return parent ? SizeIn(parent->Size()) : size;
}

Affine Node::InParent(Vec2 parentSize) const {
  Affine space = Placed((anchorMin + (anchorMax - anchorMin) * pivot) * parentSize + pos, angle, scale);
  space.at = space(-(pivot * SizeIn(parentSize)));
  return space;
}

Affine Node::Space() const {
  return parent ? parent->Space()(InParent(parent->Size())) : InParent({});
}

static bool Inside(const Affine& space, Vec2 size, Vec2 screen) {
  if (space.right.x * space.up.y == space.right.y * space.up.x) return false;
  const Vec2 p = space.Back(screen);
  return p.x >= 0 && p.y >= 0 && p.x < size.x && p.y < size.y;
}

bool Node::Contains(Vec2 screen) const {
  return Inside(Space(), Size(), screen);
}

// ---- Long pages

ScrollView::ScrollView() : content(Add("Content")) {
  clips = true;
  content.view = this;
  content.anchorMin = {0, 1}, content.anchorMax = {1, 1}, content.pivot = {0.5f, 1}, content.size = {};
}

void ScrollView::ScrollTo(float fromTop) {
  content.pos.y = std::clamp(fromTop, 0.f, std::max(content.size.y - Size().y, 0.f));
}

void ScrollView::Reveal(const Node& inside) {
  const Affine space = content.Space(), there = inside.Space();
  const float a = space.Back(there({0, 0})).y, b = space.Back(there(inside.Size())).y;
  const float top = content.size.y - std::max(a, b), bottom = content.size.y - std::min(a, b);
  constexpr float air = 24;  // so that one sees that there is more
  if (top - air < Scrolled()) {
    ScrollTo(top - air);
  } else if (bottom + air > Scrolled() + Size().y) {
    ScrollTo(bottom + air - Size().y);
  }
}

bool ScrollView::Shows(const Node& row) const {
  constexpr float rim = 40;
  const float length = content.size.y, spread = row.anchorMax.y - row.anchorMin.y,
              height = spread * length + row.size.y;
  const float low = (row.anchorMin.y + spread * row.pivot.y) * length + row.pos.y - row.pivot.y * height;
  const float top = length - Scrolled();
  return low - rim < top && low + height + rim > top - Size().y;
}

// ---- Texts

static std::function<std::string(const std::string&)> translation;
static uint32_t language = 1;  // counts the changes of the translation

void SetTranslation(std::function<std::string(const std::string&)> translate) {
  translation = std::move(translate);
  language++;
}

struct Text::Setting {
  std::string text, words;
  uint32_t language = 0;  // that the words are in
  bool laidOut = false;
  TextStyle style;  // as wished
  Vec2 box;
  bool bestFit = false, cutLines = false, shrinks = false;
  int minSize = 0, maxSize = 0, floor = 0;
  int shownSize = 0;
  bool whole = true;
  TextLayout layout;
};

Text::Text() = default;
Text::~Text() = default;

const std::string& Text::Words() const {
  if (!setting) setting = std::make_unique<Setting>();
  Setting& s = *setting;
  const uint32_t now = translates ? language : 0;
  if (s.language == now && s.text == text) return s.words;
  s.text = text, s.language = now;
  s.words = translates && translation ? translation(text) : text;
  s.laidOut = false;
  return s.words;
}

const Text::Setting& Text::Set() const {
  Words();
  Setting& s = *setting;
  const Vec2 box = Size();
  const TextStyle wish{font, float(fontSize), align, rich, lineSpacing, wrap ? std::max(box.x, 1.f) : 0, 0, wordGap};
  const bool same = s.laidOut && s.style == wish && s.box == box && s.bestFit == bestFit && s.cutLines == cutLines &&
                    s.shrinks == shrinks && s.minSize == minSize && s.maxSize == maxSize && s.floor == least;
  if (same) return s;
  s.style = wish, s.box = box, s.bestFit = bestFit, s.cutLines = cutLines, s.shrinks = shrinks;
  s.minSize = minSize, s.maxSize = maxSize, s.floor = least, s.laidOut = s.whole = true;

  int most = fontSize, low = fontSize;
  if (bestFit) most = std::max(maxSize, minSize), low = minSize;
  most = std::max(most, least);
  TextStyle style = wish;
  bool cuts = cutLines, oneLine = false;
  if (shrinks && box.x >= 24 && s.words != text) {
    // The box was made for the English words. One line stays one line.
    oneLine = text.find('\n') == std::string::npos && (!wrap || box.y < 1.9f * float(most));
    low = std::min(low, int(std::nearbyint(float(most) * (oneLine ? 0.55f : 0.5f))));
    if (oneLine) style.wrap = 0;
    cuts |= !oneLine && box.y >= 0.9f * float(most);
  }
  const auto fits = [&](int wanted) {
    style.size = float(wanted), s.shownSize = wanted;
    LayOut(s.words, style, s.layout);
    if (s.layout.cutsWord) return false;
    return s.layout.size.x <= box.x + 0.5f && (oneLine || s.layout.size.y <= box.y + 0.5f);
  };
  // Most texts fit at once. Otherwise: what fits at one size fits at every smaller one.
  const auto shrink = [&](int high, int to) {
    while (high - to > 1) {
      const int middle = (to + high) / 2;
      (fits(middle) ? to : high) = middle;
    }
    if (s.shownSize != to) fits(to);
  };
  const auto cut = [&] {
    s.whole = true;
    if (!cuts || s.layout.size.y <= box.y + 0.5f) return;
    style.cut = std::max(box.y, 0.01f);
    const size_t all = s.layout.letters.size();
    LayOut(s.words, style, s.layout);
    s.whole = s.layout.letters.size() == all;
    style.cut = 0;
  };
  const int readable = std::max(low, least);
  if (!fits(most) && readable < most) shrink(most, readable);
  cut();
  if (!s.whole && low < readable) {  // rather small than without its end
    shrink(readable, low);
    cut();
  }
  s.whole &= !s.layout.cutsWord;
  return s;
}

float Text::PreferredWidth() const {
  return Measure(Words(), {font, float(fontSize), align, rich, lineSpacing, 0, 0, wordGap}).x;
}

float Text::PreferredHeight(float boxWidth) const {
  return Measure(Words(), {font, float(fontSize), align, rich, lineSpacing, boxWidth, 0, wordGap}).y;
}

int Text::ShownSize() const {
  return Set().shownSize;
}

// The point of a box that a text is aligned to.
static Vec2 PointOf(Align align, Vec2 size) {
  return {size.x * float(int(align) % 3) / 2, size.y * (1 - float(int(align) / 3) / 2)};
}

Rect Text::Extent() const {
  const Vec2 point = PointOf(align, Size());
  const Rect& box = Set().layout.box;
  return {point.x + box.x, point.y + box.y, box.w, box.h};
}

bool Text::Whole() const {
  return Set().whole;
}

// ---- Canvases

static std::vector<std::unique_ptr<Canvas>> canvases;  // as they are drawn

float Canvas::Scale() const {
  // Never less room than the reference, or the corners of pages would overlap.
  return std::min(float(TheScreen().w) / reference.x, float(TheScreen().h) / reference.y);
}

static void FitToScreen(Canvas& canvas) {
  const float scale = canvas.Scale();
  if (scale <= 0) return;  // minimised: pages keep their last measures
  canvas.root.anchorMin = canvas.root.anchorMax = canvas.root.pivot = {};
  canvas.root.scale = {scale, scale};
  canvas.root.size = {float(TheScreen().w) / scale, float(TheScreen().h) / scale};
}

Canvas& MakeCanvas(std::string name, int order, Vec2 reference) {
  auto canvas = std::make_unique<Canvas>();
  canvas->root.name = std::move(name);
  canvas->order = order;
  canvas->reference = reference;
  FitToScreen(*canvas);
  canvases.push_back(std::move(canvas));
  return *canvases.back();
}

std::vector<Canvas*> Canvases() {
  std::vector<Canvas*> all;
  for (const auto& canvas : canvases) all.push_back(canvas.get());
  return all;
}

// ---- Everything that walks the tree

class Ui {
 public:
  // The nodes from the hit one up to the root; empty when the pointer is on nothing.
  static std::vector<Ref<Node>> Find(Vec2 screen) {
    std::vector<Ref<Node>> path;
    for (size_t i = canvases.size(); i-- > 0;) {
      Canvas& canvas = *canvases[i];
      if (!canvas.takesHits) continue;
      Node* hit = FindIn(canvas.root, canvas.root.Space(), canvas.root.Size(), screen);
      if (!hit) continue;
      for (Node* n = hit; n; n = n->parent) path.emplace_back(n);
      break;
    }
    return path;
  }

  static bool TakesClicks(const Node& node) {
    if (node.button) return true;
    return std::any_of(node.behaviours.begin(), node.behaviours.end(), [](const auto& b) { return b->TakesClicks(); });
  }

  static bool Reacts(const Node& node) {
    for (const Node* n = &node; n; n = n->parent) {
      if (!n->takesInput) return false;
    }
    return node.Seen();
  }

  static void Click(Node& node) {
    if (!Reacts(node)) return;
    const Ref<Node> alive(node);
    for (size_t i = 0; alive && i < node.behaviours.size(); i++) {
      if (node.behaviours[i]->TakesClicks()) node.behaviours[i]->Click();
    }
    if (!alive || !node.button || !node.button->enabled) return;
    // The action may destroy the button that holds it.
    const std::function<void()> action = node.button->onClick;
    if (action) action();
  }

  static void Tell(const Ref<Node>& node, void (Behaviour::*what)()) {
    for (size_t i = 0; node && i < node->behaviours.size(); i++) (node->behaviours[i].get()->*what)();
  }

  static void Walk(Node& node, void (Behaviour::*what)()) {
    if (!node.shown) return;
    for (size_t i = 0; i < node.behaviours.size(); i++) (node.behaviours[i].get()->*what)();
    for (size_t i = 0; i < node.children.size(); i++) {
      if (InView(node, *node.children[i])) Walk(*node.children[i], what);
    }
  }

  // Whether it is worth looking at: rows of a long page that are out of sight are not.
  static bool InView(const Node& parent, const Node& child) { return !parent.view || parent.view->Shows(child); }

  static void ListButtons(Node& node, std::vector<Node*>& out) {
    if (!node.shown || !node.takesInput) return;
    if (node.button && node.button->enabled) out.push_back(&node);
    for (const auto& child : node.children) ListButtons(*child, out);
  }

  static bool CanFocus(const Node& node, const Node& page) {
    if (!node.button || !node.button->enabled || !Reacts(node)) return false;
    const Node* n = &node;
    while (n && n != &page) n = n->parent;
    return n != nullptr;
  }

  static void ListViews(Node& node, std::vector<ScrollView*>& out) {
    if (!node.shown) return;
    if (auto* list = dynamic_cast<ScrollView*>(&node)) return out.push_back(list);
    for (const auto& child : node.children) ListViews(*child, out);
  }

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
      // Lines across the view that it fades beyond, in pixels up from its lower edge.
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

    // Colours change evenly between corners, so a shape is cut where it begins to fade. What lies behind others as
    // their outline is gone much sooner, or would shine through.
    void AddFading(const DrawState& state, const Clip& view, bool effect) {
      const Vec2 across{view.up.y, -view.up.x};
      const auto height = [&](const Vertex& v) {
        return (v.x - view.corners[0].x) * view.up.x + (v.y - view.corners[0].y) * view.up.y;
      };
      const auto fades = [&](const Vertex& v) { return height(v) < view.low || height(v) > view.high; };
      if (std::none_of(shape.begin(), shape.end(), fades)) return AddShape(state);
      const auto beyond = [&](float line, float side) {  // keeps what lies up from it, or with -1 down
        const Vec2 on = view.corners[0] + view.up * line;
        return Cut(on, on + across * side);
      };
      const auto end = [&](float edge, float inner, float outwards) {
        if (edge == inner) return;
        shape = whole;
        const float none = effect ? inner + (edge - inner) / 4 : edge;
        if (!beyond(inner, outwards) || !beyond(none, -outwards)) return;
        for (Vertex& v : shape) {
          const float share = std::clamp((height(v) - none) / (inner - none), 0.f, 1.f);
          for (uint16_t& part : v.mul) part = uint16_t(float(part) * share);
          for (int16_t& part : v.add) part = int16_t(float(part) * share);
        }
        AddShape(state);
      };
      whole = shape;
      if (beyond(view.low, 1) && beyond(view.high, -1)) AddShape(state);
      end(0, view.low, -1);
      end(view.top, view.high, 1);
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

  static void Draw(const Node& node, const Affine& space, Vec2 size, float alpha, const Brush::Clip* clip,
                   Brush& brush) {
    if (!node.shown) return;
    alpha *= node.alpha;
    if (alpha <= 0) return;
    if (const auto* graphic = dynamic_cast<const Graphic*>(&node); graphic && graphic->enabled) {
      DrawGraphic(*graphic, space, size, alpha, clip, brush);
    }
    if (node.children.empty()) return;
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
    for (const auto& child : node.children) {
      if (!InView(node, *child)) continue;
      Draw(*child, space(child->InParent(size)), child->SizeIn(size), alpha, clip, brush);
    }
  }

 private:
  static Node* FindIn(Node& node, const Affine& space, Vec2 size, Vec2 screen) {
    if (!node.shown || node.letsHitsBy) return nullptr;
    if (!node.clips || Inside(space, size, screen)) {
      for (size_t i = node.children.size(); i-- > 0;) {
        Node& child = *node.children[i];
        if (!InView(node, child)) continue;
        if (Node* hit = FindIn(child, space(child.InParent(size)), child.SizeIn(size), screen)) return hit;
      }
    }
    const auto* graphic = dynamic_cast<const Graphic*>(&node);
    return graphic && graphic->takesHits && graphic->enabled && Inside(space, size, screen) ? &node : nullptr;
  }

  // The copies that make an outline lie on one another. While letters fade they go sooner, or would shine through.
  static const std::vector<Layer>& LayersOf(const Graphic& graphic, Color own, bool letters) {
    static std::vector<Layer> layers, copies;
    const float sooner = letters ? own.a * own.a * own.a : 1;
    layers.assign(1, {{}, own, false});
    for (const Effect& e : graphic.effects) {
      copies.clear();
      // An effect copies all that is there by then, so a shadow falls from the outline too.
      const Vec2 d = e.offset;
      const Vec2 offsets[4] = {d, {d.x, -d.y}, {-d.x, d.y}, -d};
      for (int i = 0; i < (e.outline ? 4 : 1); i++) {
        for (const Layer& l : layers) copies.push_back({l.offset + offsets[i], e.color.Fade(l.color.a * sooner), true});
      }
      layers.insert(layers.begin(), copies.begin(), copies.end());
    }
    return layers;
  }

  static void DrawGraphic(const Graphic& graphic, const Affine& space, Vec2 size, float alpha, const Brush::Clip* clip,
                          Brush& brush) {
    Color color = graphic.color.Fade(alpha);
    if (graphic.button) color = color * graphic.button->now;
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
      DrawPicture(*picture, space({{1, 0}, {0, 1}, -wide}), size + wide * 2, behind, clip, brush);
      return DrawPicture(*picture, space, size, layers.back(), clip, brush);
    }
    for (const Layer& layer : layers) {
      DrawPicture(*picture, space({{1, 0}, {0, 1}, layer.offset}), size, layer, clip, brush);
    }
  }

  static void DrawText(const Text& text, const Affine& space, Vec2 size, const std::vector<Layer>& layers,
                       const Brush::Clip* clip, Brush& brush) {
    if (text.text.empty() || !text.font || text.letters == 0) return;
    const Text::Setting& set = text.Set();
    const Affine start = space({{1, 0}, {0, 1}, PointOf(text.align, size)});
    const Rect& box = set.layout.box;
    const float swash = float(set.shownSize) / 2;  // letters may reach out of their lines
    if (Brush::Hides(clip, start, {box.x - swash, box.y - swash, box.w + 2 * swash, box.h + 2 * swash}, layers)) return;
    const std::vector<PlacedLetter>& letters = PlaceLetters(set.layout, start, text.letters);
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
  static void Cut(Cuts& cuts, float whole, float low, float high, float length, float borderLow, float borderHigh,
                  float border, bool repeats) {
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

  static void DrawPicture(const Picture& picture, Affine space, Vec2 size, const Layer& layer, const Brush::Clip* clip,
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
    SetTint(look, layer.color, layer.effect ? 0 : picture.flash, picture.flashColor,
            picture.shader == Shader::Additive);
    DrawState state;
    state.array = surface.array;
    const bool iris = picture.shader == Shader::Iris;
    if (iris) {
      state.program = Program::Iris;
      state.params = int16_t(brush.batch.params.size());
      brush.batch.params.push_back(
          {{{picture.irisCentre.x, picture.irisCentre.y, size.x / size.y, picture.irisRadius}}});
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
          const Vec2 uv = iris ? Vec2(across.to[x] / size.x, up.to[y] / size.y)
                               : (surface.corner + Vec2(across.from[x] - seen.x, up.from[y] - seen.y)) * surface.texel;
          v[corner].x = at.x, v[corner].y = at.y, v[corner].u = uv.x, v[corner].v = uv.y;
        }
        brush.Add(v, state, clip, layer.effect);
      }
    }
  }
};

// ---- Pointer and focus

namespace {

struct Hand {
  // Under the pointer, or in focus: the innermost first. There is never both, so that one thing on a page shines.
  std::vector<Ref<Node>> over;
  Ref<Node> pressed;  // what a release would click
  Ref<Node> page, focus;
  Ref<Node> stepFrom, stepTo;   // the last step of the focus: a direction that leads there takes it back
  Vec2 step;                    // none: it was sent there
  OwnKeys own = OwnKeys::None;  // of the page
  double nextStep = 0;          // when a held direction moves on
  Vec2 direction;
  bool eastHeld = false;
  bool fresh = false;  // the focus has just begun on this page
};
Hand hand;

struct Pointer {
  bool present = false, pressed = false, released = false, moved = false;
  Vec2 pos;
};

Pointer ReadPointer() {
  const Mouse& mouse = TheMouse();
  const bool moved = mouse.moved != Vec2() && PointerInUse();
  if (mouse.present) return {true, mouse.leftDown, mouse.leftUp, moved, mouse.pos};
  const std::optional<Touch> touch = PointingTouch();
  if (!touch) return {};
  return {true, touch->phase == Phase::Began, touch->phase == Phase::Ended, true, touch->pos};
}

std::vector<Ref<Node>> PathTo(Node& node) {
  std::vector<Ref<Node>> path;
  for (Node* n = &node; n; n = n->Parent()) path.emplace_back(n);
  return path;
}

Ref<Node> ClickedBy(const std::vector<Ref<Node>>& path) {
  for (const Ref<Node>& node : path) {
    if (node && Ui::TakesClicks(*node)) return node;
  }
  return {};
}

bool Holds(const std::vector<Ref<Node>>& path, const Ref<Node>& node) {
  return std::find(path.begin(), path.end(), node) != path.end();
}

void MovePointer(const Pointer& pointer) {
  const std::vector<Ref<Node>> before = hand.over;
  const std::vector<Ref<Node>> now = hand.focus        ? PathTo(*hand.focus)
                                     : pointer.present ? Ui::Find(pointer.pos)
                                                       : std::vector<Ref<Node>>();
  hand.over = now;
  for (const Ref<Node>& node : before) {
    if (node && !Holds(now, node)) Ui::Tell(node, &Behaviour::Exit);
  }
  for (const Ref<Node>& node : now) {
    if (node && !Holds(before, node)) Ui::Tell(node, &Behaviour::Enter);
  }
  if (pointer.pressed) {
    hand.pressed = ClickedBy(now);
    const std::optional<Touch> finger = PointingTouch();
    if (hand.pressed && finger) TakeTouch(finger->id);
  }
  if (pointer.released) {
    const Ref<Node> target = std::exchange(hand.pressed, {});
    if (target && ClickedBy(now) == target) Ui::Click(*target);
  }
}

// ---- Long pages

// Of the page's lists: the one under the pointer, or the one in front.
ScrollView* ListAt(Vec2 screen) {
  std::vector<ScrollView*> lists;
  if (hand.page && hand.page->Seen()) Ui::ListViews(*hand.page, lists);
  for (ScrollView* list : lists) {
    if (list->Contains(screen)) return list;
  }
  return lists.empty() ? nullptr : lists.back();
}

constexpr float WheelStep = 110;

void Scroll(const Pointer& pointer) {
  const float stick = TheGamepad().right.y;
  float down = -TheMouse().scroll * WheelStep;
  if (std::abs(stick) > 0.25f) down -= stick * 1500 * Delta();
  const std::optional<Touch> finger = TheMouse().present ? std::nullopt : PointingTouch();
  if (down == 0 && (!finger || finger->moved.y == 0)) return;
  ScrollView* list = ListAt(finger ? finger->start : pointer.pos);
  if (!list) return;
  if (finger) down += finger->moved.y / std::max(Length(list->Space().up), 0.01f);
  const float before = list->Scrolled();
  list->ScrollTo(before + down);
  // What the finger took hold of came along under it, but was not meant to be clicked.
  const float still = 0.03f * float(TheScreen().h);
  if (finger && list->Scrolled() != before && Length(finger->pos - finger->start) > still) hand.pressed = {};
}

ScrollView* ListOf(const Node& node) {
  for (Node* n = node.Parent(); n; n = n->Parent()) {
    if (auto* list = dynamic_cast<ScrollView*>(n)) return list;
  }
  return nullptr;
}

// ---- From button to button

Vec2 CentreOf(const Node& node) {
  return node.Space()(node.Size() * 0.5f);
}

// The nearest button that way; one straight ahead beats a closer one off to the side. Rows out of sight count only for
// whoever is in their list.
Node* Next(const std::vector<Node*>& buttons, const Node& from, Vec2 direction) {
  const Vec2 start = CentreOf(from);
  const ScrollView* home = ListOf(from);
  Node* best = nullptr;
  float least = 0;
  for (Node* node : buttons) {
    const Vec2 centre = CentreOf(*node), d = centre - start;
    const float ahead = d.x * direction.x + d.y * direction.y, aside = std::abs(d.x * direction.y - d.y * direction.x);
    if (node == &from || ahead < 1 || ahead < aside / 8) continue;  // beside it is not below it
    // Nobody wants to close a page on the way across it.
    const float last = node->TheButton()->turn > 1 && from.TheButton()->turn <= 1 ? 2 : 1;
    const float cost = last * (ahead + 4 * aside);
    if (best && cost >= least) continue;
    const ScrollView* list = ListOf(*node);
    if (list && list != home && !list->Contains(centre)) continue;
    best = node, least = cost;
  }
  return best;
}

bool Towards(const Node& from, const Node& to, Vec2 direction) {
  const Vec2 way = CentreOf(to) - CentreOf(from);
  return way.x * direction.x + way.y * direction.y > 0.5f * Length(way);
}

// A direction counts when it is first pushed, then again and again while it is held.
Vec2 ReadDirection() {
  // A quick tap may be over before the frame sees it.
  const auto axis = [](auto up, auto down) {
    return float(Held(up) || Pressed(up)) - float(Held(down) || Pressed(down));
  };
  Vec2 d{axis(PadButton::Right, PadButton::Left), axis(PadButton::Up, PadButton::Down)};
  if (hand.own == OwnKeys::None) {
    d += {axis(Key::Right, Key::Left), axis(Key::Up, Key::Down)};
    d = {std::clamp(d.x, -1.f, 1.f), std::clamp(d.y, -1.f, 1.f)};
  }
  const Vec2 stick = TheGamepad().left;
  if (d == Vec2() && Length(stick) > 0.6f) {
    d = std::abs(stick.x) > std::abs(stick.y) ? Vec2(stick.x > 0 ? 1.f : -1.f, 0) : Vec2(0, stick.y > 0 ? 1.f : -1.f);
  }
  if (d.x != 0) d.y = 0;
  const bool fresh = d != hand.direction;
  if (d == Vec2() || (!fresh && Now() < hand.nextStep)) {
    hand.direction = d;
    return {};
  }
  hand.nextStep = Now() + (fresh ? 0.4 : 0.12);
  hand.direction = d;
  return d;
}

Node* FirstOf(const std::vector<Node*>& buttons) {
  Node* first = nullptr;
  for (Node* node : buttons) {
    const Button& button = *node->TheButton();
    if (button.onClick && (!first || button.turn < first->TheButton()->turn)) first = node;
  }
  return first;
}

void MoveFocus(const Pointer& pointer) {
  const bool active = hand.page && hand.page->Seen();
  const bool east = hand.eastHeld ? Held(PadButton::East) : active && Pressed(PadButton::East);
  if (east != hand.eastHeld) SendEscapeOfPad(hand.eastHeld = east);
  const Vec2 direction = ReadDirection();
  const bool taken = pointer.pressed || pointer.moved;
  if (!active || hand.own == OwnKeys::All || taken) hand.focus = {};
  if (!active || hand.own == OwnKeys::All) return;
  if (hand.focus && !Ui::CanFocus(*hand.focus, *hand.page)) hand.focus = {};
  const bool steers = hand.own == OwnKeys::None ? !PointerInUse() : TheGamepad().inUse;
  const bool begins = !hand.focus && steers && !taken;
  if (direction == Vec2() && !begins) return;

  std::vector<Node*> buttons;
  Ui::ListButtons(*hand.page, buttons);
  if (begins && direction == Vec2()) {
    hand.focus = FirstOf(buttons);
    hand.stepTo = {};
    hand.fresh = true;
    return;
  }
  // Whoever changes from the mouse goes on from where it points.
  Ref<Node> from = hand.focus ? hand.focus : ClickedBy(hand.over);
  if (from && std::find(buttons.begin(), buttons.end(), from.Get()) == buttons.end()) from = {};
  const bool back = from && hand.stepTo == from &&
                    std::find(buttons.begin(), buttons.end(), hand.stepFrom.Get()) != buttons.end() &&
                    (hand.step == Vec2() ? Towards(*from, *hand.stepFrom, direction) : direction == hand.step * -1);
  Node* next = back ? hand.stepFrom.Get() : from ? Next(buttons, *from, direction) : FirstOf(buttons);
  if (next) {
    hand.stepFrom = from, hand.stepTo = next, hand.step = direction;
    hand.focus = next;
    SeeFocusWalk();
    for (ScrollView* list = ListOf(*next); list; list = ListOf(*list)) list->Reveal(*next);
  } else if (ScrollView* list = from ? ListOf(*from) : ListAt(pointer.pos); list && direction.y != 0) {
    list->ScrollTo(list->Scrolled() - direction.y * WheelStep);
  }
}

void PressFocus() {
  const bool key = hand.own == OwnKeys::None && Pressed(Key::Enter);
  if (std::exchange(hand.fresh, false)) return;  // nobody has seen it yet
  if (!hand.focus || !(key || Pressed(PadButton::South))) return;
  const Ref<Node> target = hand.focus;
  Ui::Click(*target);
}

void Tint(Node& node, Button& b) {
  const bool under = Holds(hand.over, Ref<Node>(node));
  const Color wanted = !b.enabled                                 ? b.disabled
                       : hand.pressed == Ref<Node>(node) && under ? b.pressed
                       : hand.focus == Ref<Node>(node)            ? b.focused
                       : under && Ui::Reacts(node)                ? b.over
                                                                  : b.normal;
  if (b.left < 0) {
    b.from = b.to = wanted;
    b.left = 0;
  }
  if (!(wanted == b.to)) b.from = b.now, b.to = wanted, b.left = b.fade;
  b.left = std::max(b.left - Delta(), 0.f);
  const float t = b.fade > 0 ? 1 - b.left / b.fade : 1;
  const auto mix = [&](float x, float y) { return x + (y - x) * t; };
  b.now = {mix(b.from.r, b.to.r), mix(b.from.g, b.to.g), mix(b.from.b, b.to.b), mix(b.from.a, b.to.a)};
}

void TintAll(Node& node) {
  if (!node.Shown()) return;
  if (Button* b = node.TheButton()) Tint(node, *b);
  for (const auto& child : node.Children()) {
    if (Ui::InView(node, *child)) TintAll(*child);
  }
}

}  // namespace

void SetFocusPage(Node* page, OwnKeys own) {
  hand.own = own;
  if (hand.page == Ref<Node>(page)) return;
  hand.page = page;
  hand.focus = {};
  hand.nextStep = std::numeric_limits<double>::max();  // a stick that is still held meant what was before
}

bool LeadsBack(Vec2 screen) {
  const Ref<Node> under = ClickedBy(Ui::Find(screen));
  return under && under->TheButton() && under->TheButton()->leadsBack;
}

std::optional<Vec2> FocusPoint() {
  return hand.focus ? std::optional(CentreOf(*hand.focus)) : std::nullopt;
}

bool FocusWasLed() {
  return hand.focus && hand.focus == hand.stepTo && hand.step != Vec2();
}

void FocusNear(Vec2 screen) {
  std::vector<Node*> buttons;
  if (hand.page) Ui::ListButtons(*hand.page, buttons);
  const auto nearer = [&](const Node* a, const Node* b) {
    return Length(CentreOf(*a) - screen) < Length(CentreOf(*b) - screen);
  };
  const auto nearest = std::min_element(buttons.begin(), buttons.end(), nearer);
  Node* next = nearest == buttons.end() ? nullptr : *nearest;
  hand.stepFrom = hand.focus, hand.stepTo = next, hand.step = {};
  hand.focus = next;
}

void BeginUiFrame() {
  std::stable_sort(canvases.begin(), canvases.end(), [](const auto& a, const auto& b) { return a->order < b->order; });
  for (const auto& canvas : canvases) FitToScreen(*canvas);
  const Pointer pointer = ReadPointer();
  Scroll(pointer);
  MoveFocus(pointer);
  MovePointer(pointer);
  PressFocus();
}

void UpdateUi() {
  for (size_t i = 0; i < canvases.size(); i++) Ui::Walk(canvases[i]->root, &Behaviour::Update);
  for (size_t i = 0; i < canvases.size(); i++) Ui::Walk(canvases[i]->root, &Behaviour::LateUpdate);
  for (const auto& canvas : canvases) TintAll(canvas->root);
}

void DrawUi(const Target& screen) {
  static Batch batch;
  Ui::Brush brush(batch);
  for (const auto& canvas : canvases) {
    Ui::Draw(canvas->root, canvas->root.Space(), canvas->root.Size(), 1, nullptr, brush);
  }
  batch.Draw(screen, {0, 0}, {1, 1});
}

void EndUiFrame() {
  destroyed.clear();
}

void StopUi() {
  hand = {};
  translation = nullptr;
  canvases.clear();
  destroyed.clear();
}

}  // namespace Engine
