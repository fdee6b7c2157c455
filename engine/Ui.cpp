/*
 * Holds the tree of interface nodes and works out where they lie, what they show and what a click
 * reaches. Sizes and transforms are not stored: a question about them walks up to the canvas root,
 * which is fitted to the screen as a frame begins. Text keeps its last layout and makes a new one
 * when its words or measures have changed. A destroyed node leaves the tree at once but waits in a
 * shared list until the frame ends, so code still running on it keeps valid memory. Canvases are
 * sorted before the pointer is updated, since hit tests rely on their order.
 */
#include "engine/Ui.h"

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "engine/Subsystems.h"
#include "engine/UiTree.h"

namespace Engine {

namespace {

std::vector<std::unique_ptr<Node>> destroyed;
std::function<std::string(const std::string&)> translation;
// Starts at 1 because 0 marks text that is not translated, and a new cache starts at 0.
uint32_t translationVersion = 1;  // counts its changes

bool Inside(const Affine& space, Vec2 size, Vec2 screen) {
  // A space squashed to a line or a point has no inverse, so nothing is inside it.
  if (space.right.x * space.up.y == space.right.y * space.up.x) return false;
  const Vec2 p = space.Inverse(screen);
  return p.x >= 0 && p.y >= 0 && p.x < size.x && p.y < size.y;
}

void FitToScreen(Canvas& canvas) {
  const float scale = canvas.Scale();
  if (scale <= 0) return;  // minimised: pages keep their last measures
  // With these at zero the root's lower-left corner lies at its `pos`, in pixels.
  canvas.root.anchorMin = canvas.root.anchorMax = canvas.root.pivot = {};
  canvas.root.scale = {scale, scale};
  canvas.root.size = {float(TheScreen().w) / scale, float(TheScreen().h) / scale};
}

}  // namespace

// ---- The tree

Node::Node() = default;

// Nodes freed without Destroy, such as those of a cleared canvas, expire their WeakRefs here. The
// flag is shared, so it outlives the node.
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

bool Node::Visible() const {
  for (const Node* n = this; n; n = n->parent) {
    if (!n->shown) return false;
  }
  return true;
}

// Subtrees that are already hidden are skipped, as they were told when they were switched off.
// Loops go by index because Hidden may add to these lists.
void Node::NotifyHidden() {
  if (!shown) return;
  if (button) button->fadeLeft = -1;
  for (size_t i = 0; i < behaviours.size(); i++) behaviours[i]->Hidden();
  for (size_t i = 0; i < children.size(); i++) children[i]->NotifyHidden();
}

void Node::Show(bool on) {
  if (shown == on) return;
  // Has to come before the switch, since NotifyHidden does nothing on a node that is not shown.
  if (!on && Visible()) NotifyHidden();
  shown = on;
}

void Node::Stretch(float inset) {
  anchorMin = {0, 0}, anchorMax = {1, 1}, pivot = {0.5f, 0.5f}, pos = {};
  // Inset 10 in a parent 400 wide: 400 - 20 = 380, centred, which leaves 10 on either side.
  size = {-2 * inset, -2 * inset};
}

// Needs a parent. Leaves the `parent` pointer as it was: ToFront goes back to the same one,
// Destroy clears it.
std::unique_ptr<Node> Node::Detach() {
  auto& row = parent->children;
  const auto at = std::find_if(row.begin(), row.end(), [&](const auto& n) { return n.get() == this; });
  // Taken out before the erase, which would otherwise delete the node.
  std::unique_ptr<Node> self = std::move(*at);
  row.erase(at);
  return self;
}

void Node::ToFront() {
  if (!parent) return;
  Node& p = *parent;
  p.children.push_back(Detach());
}

// The destructor runs only when the frame ends, so without this a WeakRef would go on reaching a
// node that has left the tree.
void Node::ExpireRefs() {
  *life = false;
  for (const auto& child : children) child->ExpireRefs();
}

// Behaviours hear of it first, while the node is still in its place and its WeakRefs still work. A
// canvas root has no parent and is left alone, as is a node destroyed before.
void Node::Destroy() {
  if (!parent) return;
  if (Visible()) NotifyHidden();
  shown = false;
  ExpireRefs();
  destroyed.push_back(Detach());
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

Affine Node::ToParent(Vec2 parentSize) const {
  Affine space = Placed((anchorMin + (anchorMax - anchorMin) * pivot) * parentSize + pos, angle, scale);
  // Moves the origin from the pivot to the lower-left corner. A node 100 wide, centred in a parent
  // of 1000, has its pivot at 500 and its origin at 500 - 50 = 450.
  space.at = space(-(pivot * SizeIn(parentSize)));
  return space;
}

// Walks up anew at each level, so code that goes down the tree, like HitIn, passes space and size
// along instead.
Affine Node::ToScreen() const {
  return parent ? parent->ToScreen() * ToParent(parent->Size()) : ToParent({});
}

bool Node::Contains(Vec2 screen) const {
  return Inside(ToScreen(), Size(), screen);
}

// ---- Long pages

ScrollView::ScrollView() : content(Add("Content")) {
  clips = true;
  content.view = this;
  content.anchorMin = {0, 1}, content.anchorMax = {1, 1}, content.pivot = {0.5f, 1}, content.size = {};
}

void ScrollView::ScrollTo(float fromTop) {
  // Content of 1500 in a view of 600 scrolls from 0 to 900. The inner max keeps the upper limit at
  // 0 for content shorter than the view.
  content.pos.y = std::clamp(fromTop, 0.f, std::max(content.size.y - Size().y, 0.f));
}

void ScrollView::Reveal(const Node& inside) {
  const Affine space = content.ToScreen(), there = inside.ToScreen();
  const float a = space.Inverse(there({0, 0})).y, b = space.Inverse(there(inside.Size())).y;
  // Turns heights into distances from the top. In content of 1000, a node from 440 to 500 has top
  // 500 and bottom 560; a view of 400 at the start then scrolls to 560 + 24 - 400 = 184.
  const float top = content.size.y - std::max(a, b), bottom = content.size.y - std::min(a, b);
  constexpr float air = 24;  // so that one sees that there is more
  // The upper edge is tested first, so a node taller than the view shows its beginning.
  if (top - air < Scrolled()) {
    ScrollTo(top - air);
  } else if (bottom + air > Scrolled() + Size().y) {
    ScrollTo(bottom + air - Size().y);
  }
}

// All heights are measured along the content, up from its lower end. `spread` is the share of it over which the row
// stretches.
bool ScrollView::Shows(const Node& row) const {
  constexpr float rim = 40;  // how far a row may reach out of its rectangle
  const float length = content.size.y, spread = row.anchorMax.y - row.anchorMin.y,
              height = spread * length + row.size.y;
  // The row's own angle and scale do not count. In content of 1000, a row of 60 hung 500 below the
  // top has low = 440. A view of 400 sees down to 600 at first, and 440 + 60 + 40 is less, so the
  // row is skipped; scrolled by 100 it sees down to 500 and shows it.
  const float low = (row.anchorMin.y + spread * row.pivot.y) * length + row.pos.y - row.pivot.y * height;
  const float top = length - Scrolled();
  return low - rim < top && low + height + rim > top - Size().y;
}

// ---- Texts

void SetTranslation(std::function<std::string(const std::string&)> translate) {
  translation = std::move(translate);
  // Each text compares this number when it is next asked, so no list of texts is needed.
  translationVersion++;
}

// Two steps are kept: the words, which depend on text and translation, and the layout, which
// depends on the words and `inputs`. New words make the layout invalid.
struct Text::Cache {
  std::string text, words;
  uint32_t version = 0;  // of the translation
  // All that the layout depends on besides the words
  struct Inputs {
    TextStyle style;
    Vec2 box;
    bool bestFit = false, cutLines = false, shrinks = false;
    int minSize = 0, maxSize = 0, readableSize = 0;
    bool operator==(const Inputs&) const = default;
  } inputs;
  bool valid = false;  // `layout` was made from these inputs
  int shownSize = 0;
  bool whole = true;
  TextLayout layout;
};

Text::Text() = default;
Text::~Text() = default;

const std::string& Text::ShownText() const {
  if (!cache) cache = std::make_unique<Cache>();
  Cache& s = *cache;
  const uint32_t version = translates ? translationVersion : 0;
  if (s.version == version && s.text == text) return s.words;
  s.text = text, s.version = version;
  s.words = translates && translation ? translation(text) : text;
  s.valid = false;
  return s.words;
}

const Text::Cache& Text::LaidOut() const {
  // Must come first: it creates the cache and clears `valid` when the words have changed.
  ShownText();
  Cache& s = *cache;
  const Vec2 box = Size();
  // At least 1, because a wrap of 0 means no wrapping.
  TextStyle style{font, float(fontSize), align, rich, lineSpacing, wrap ? std::max(box.x, 1.f) : 0, 0, wordGap};
  // Copied before `style` is changed below, so that the next call compares like with like.
  const Cache::Inputs inputs{style, box, bestFit, cutLines, shrinks, minSize, maxSize, readableSize};
  if (s.valid && s.inputs == inputs) return s;
  s.inputs = inputs, s.valid = true;

  int most = fontSize, low = fontSize;
  if (bestFit) most = std::max(maxSize, minSize), low = minSize;
  most = std::max(most, readableSize);
  bool cuts = cutLines, oneLine = false;
  constexpr float narrowest = 24;                      // boxes below this width are left as they are
  constexpr float lineHeight = 0.9f, twoLines = 1.9f;  // the least height of a box for them, in sizes of its letters
  if (shrinks && box.x >= narrowest && s.words != text) {
    // The box was made for the English words. One line stays one line.
    oneLine = text.find('\n') == std::string::npos && (!wrap || box.y < twoLines * float(most));
    const float leastShare = oneLine ? 0.55f : 0.5f;  // of the size that the English words have
    // One line at size 40 may go down to 22, or to minSize where best fit allows less.
    low = std::min(low, int(std::nearbyint(float(most) * leastShare)));
    // Unwrapped, a long translation becomes too wide and so gets smaller letters, not a second
    // line.
    if (oneLine) style.wrap = 0;
    // A text without its end is better than one that covers what lies below.
    cuts |= !oneLine && box.y >= lineHeight * float(most);
  }
  // Lays the words out in that size. Returns whether they fit the box.
  const auto fitsAt = [&](int letterSize) {
    // The layout of the last size tried stays in the cache, whether it fits or not.
    style.size = float(letterSize), s.shownSize = letterSize;
    LayOut(s.words, style, s.layout);
    if (s.layout.cutsWord) return false;
    return s.layout.size.x <= box.x + 0.5f && (oneLine || s.layout.size.y <= box.y + 0.5f);
  };
  // Looks for the largest size that fits, from `least` up to below `tooLarge`. What fits at one size fits at every
  // smaller one, so each try halves the range.
  const auto shrink = [&](int tooLarge, int least) {
    // `least` is accepted without a test. From 10 up to below 40, where 23 is the largest that
    // fits, it tries 25, 17, 21, 23 and 24.
    int fitting = least;
    while (tooLarge - fitting > 1) {
      const int middle = (fitting + tooLarge) / 2;
      if (fitsAt(middle)) {
        fitting = middle;
      } else {
        tooLarge = middle;
      }
    }
    // The last try may have been one that failed, like 24 in that case, so the words are laid out
    // again at 23.
    if (s.shownSize != fitting) fitsAt(fitting);
  };
  // Leaves out the lines that run past the box, where that is allowed.
  const auto cut = [&] {
    s.whole = true;
    if (!cuts || s.layout.size.y <= box.y + 0.5f) return;
    style.cut = std::max(box.y, 0.01f);
    // Counting letters before and after tells whether the cut really took something away.
    const size_t all = s.layout.letters.size();
    LayOut(s.words, style, s.layout);
    s.whole = s.layout.letters.size() == all;
    // Later tries have to measure the full text again.
    style.cut = 0;
  };
  // With minSize 10, maxSize 40 and readableSize 18 it tries 40, then 39 down to 18. Sizes from 17
  // down to 10 come only if lines had to be left out at 18.
  const int readable = std::max(low, readableSize);
  if (!fitsAt(most) && readable < most) shrink(most, readable);
  cut();
  if (!s.whole && low < readable) {  // rather small than without its end
    shrink(readable, low);
    cut();
  }
  s.whole &= !s.layout.cutsWord;
  return s;
}

float Text::PreferredWidth() const {
  return Measure(ShownText(), {font, float(fontSize), align, rich, lineSpacing, 0, 0, wordGap}).x;
}

float Text::PreferredHeight(float boxWidth) const {
  return Measure(ShownText(), {font, float(fontSize), align, rich, lineSpacing, boxWidth, 0, wordGap}).y;
}

int Text::ShownSize() const {
  return LaidOut().shownSize;
}

// Relies on the order of Align: three columns from the left, in rows from the top. Value 5 in a
// box of 200 x 100 is column 2, row 1, so the point is (200, 50).
Vec2 PointOf(Align align, Vec2 size) {
  return {size.x * float(int(align) % 3) / 2, size.y * (1 - float(int(align) / 3) / 2)};
}

Rect Text::Extent() const {
  const Vec2 point = PointOf(align, Size());
  const Rect& box = LaidOut().layout.box;
  return {point.x + box.x, point.y + box.y, box.w, box.h};
}

const TextLayout& UiTree::LayoutOf(const Text& text) {
  return text.LaidOut().layout;
}

bool Text::Whole() const {
  return LaidOut().whole;
}

// ---- Canvases

std::vector<std::unique_ptr<Canvas>> UiTree::canvases;

// The tighter side decides: 2560 x 1080 pixels give min(1.33, 1) = 1, so the root becomes 2560
// units wide and 1080 high.
float UnitScale(Vec2 reference) {
  // Never less room than the reference, or the corners of pages would overlap.
  return std::max(std::min(float(TheScreen().w) / reference.x, float(TheScreen().h) / reference.y), 0.01f);
}

float Canvas::Scale() const {
  return UnitScale(reference);
}

Canvas& MakeCanvas(std::string name, int order, Vec2 reference) {
  auto canvas = std::make_unique<Canvas>();
  canvas->root.name = std::move(name);
  canvas->order = order;
  canvas->reference = reference;
  // Done at once, so a page can be measured before the next frame begins.
  FitToScreen(*canvas);
  UiTree::canvases.push_back(std::move(canvas));
  return *UiTree::canvases.back();
}

std::vector<Canvas*> Canvases() {
  std::vector<Canvas*> all;
  for (const auto& canvas : UiTree::canvases) all.push_back(canvas.get());
  return all;
}

// ---- What is under a point, and what a click or a walk of the focus may reach

std::vector<WeakRef<Node>> UiTree::HitTest(Vec2 screen) {
  std::vector<WeakRef<Node>> path;
  for (size_t i = UiTree::canvases.size(); i-- > 0;) {
    Canvas& canvas = *UiTree::canvases[i];
    if (!canvas.takesHits) continue;
    Node* hit = HitIn(canvas.root, canvas.root.ToScreen(), canvas.root.Size(), screen);
    if (!hit) continue;
    for (Node* n = hit; n; n = n->parent) path.emplace_back(n);
    break;
  }
  return path;
}

bool UiTree::TakesClicks(const Node& node) {
  if (node.button) return true;
  return std::any_of(node.behaviours.begin(), node.behaviours.end(), [](const auto& b) { return b->TakesClicks(); });
}

bool UiTree::TakesInput(const Node& node) {
  for (const Node* n = &node; n; n = n->parent) {
    if (!n->takesInput) return false;
  }
  return node.Visible();
}

void UiTree::Click(Node& node) {
  if (!TakesInput(node)) return;
  const WeakRef<Node> alive(node);
  // A behaviour may destroy the node in its Click, so this is checked before each step.
  for (size_t i = 0; alive && i < node.behaviours.size(); i++) {
    if (node.behaviours[i]->TakesClicks()) node.behaviours[i]->Click();
  }
  if (!alive || !node.button || !node.button->enabled) return;
  // The action may destroy the button that holds it.
  const std::function<void()> action = node.button->onClick;
  if (action) action();
}

void UiTree::Notify(const WeakRef<Node>& node, void (Behaviour::*what)()) {
  for (size_t i = 0; node && i < node->behaviours.size(); i++) (node->behaviours[i].get()->*what)();
}

// Behaviours may add nodes or behaviours meanwhile, which would break iterators; hence the
// indices.
void UiTree::NotifySeen(Node& node, void (Behaviour::*what)()) {
  if (!node.shown) return;
  for (size_t i = 0; i < node.behaviours.size(); i++) (node.behaviours[i].get()->*what)();
  for (size_t i = 0; i < node.children.size(); i++) {
    if (InView(node, *node.children[i])) NotifySeen(*node.children[i], what);
  }
}

// Looks only downwards: whether a node above the first one is hidden or takes no input is up to
// the caller.
void UiTree::ListButtons(Node& node, std::vector<Node*>& out) {
  if (!node.shown || !node.takesInput) return;
  if (node.button && node.button->enabled) out.push_back(&node);
  for (const auto& child : node.children) ListButtons(*child, out);
}

bool UiTree::CanFocus(const Node& node, const Node& page) {
  if (!node.button || !node.button->enabled || !TakesInput(node)) return false;
  const Node* n = &node;
  while (n && n != &page) n = n->parent;
  return n != nullptr;
}

void UiTree::ListScrollViews(Node& node, std::vector<ScrollView*>& out) {
  if (!node.shown) return;
  // Does not look inside a scroll view, so nested ones are not listed.
  if (auto* list = dynamic_cast<ScrollView*>(&node)) return out.push_back(list);
  for (const auto& child : node.children) ListScrollViews(*child, out);
}

Node* UiTree::HitIn(Node& node, const Affine& space, Vec2 size, Vec2 screen) {
  if (!node.shown || node.hitsPassThrough) return nullptr;
  if (!node.clips || Inside(space, size, screen)) {
    // Children lie in front of their node and later ones in front of earlier ones, so the search
    // goes backwards and tries the node itself last.
    for (size_t i = node.children.size(); i-- > 0;) {
      Node& child = *node.children[i];
      if (!InView(node, child)) continue;
      if (Node* hit = HitIn(child, space * child.ToParent(size), child.SizeIn(size), screen)) return hit;
    }
  }
  const auto* graphic = dynamic_cast<const Graphic*>(&node);
  return graphic && graphic->takesHits && graphic->enabled && Inside(space, size, screen) ? &node : nullptr;
}

// ---- A frame

void BeginUiFrame() {
  // Stable, so canvases of equal order stay in the order they were made.
  std::stable_sort(UiTree::canvases.begin(), UiTree::canvases.end(),
                   [](const auto& a, const auto& b) { return a->order < b->order; });
  for (const auto& canvas : UiTree::canvases) FitToScreen(*canvas);
  UpdatePointerAndFocus();
}

void UpdateUi() {
  const auto& canvases = UiTree::canvases;
  for (size_t i = 0; i < canvases.size(); i++) UiTree::NotifySeen(canvases[i]->root, &Behaviour::Update);
  // A second pass over every canvas, so that LateUpdate finds the work of all Updates done.
  for (size_t i = 0; i < canvases.size(); i++) UiTree::NotifySeen(canvases[i]->root, &Behaviour::LateUpdate);
  TintButtons();
}

void EndUiFrame() {
  destroyed.clear();
}

void StopUi() {
  // Comes first, while the nodes still exist.
  ForgetPointerAndFocus();
  translation = nullptr;
  UiTree::canvases.clear();
  destroyed.clear();
}

}  // namespace Engine
