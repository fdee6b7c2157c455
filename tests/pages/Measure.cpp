/*
 * Walks trees of nodes and turns what can be seen of them into one flat list of things with boxes
 * in screen pixels, in the order in which they are drawn. Then it holds each thing against the
 * edges, the size of fingers and letters, and the things after it in the list. The walk has to be
 * over before the judging starts, since what covers a thing comes later in the list. Findings are
 * strings in a set, so that the same one found twice is told once.
 */
#include "tests/pages/Measure.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/App.h"
#include "view/base/UiKit.h"

using Dravo::View::UiKit::Pointer;
using Engine::Affine;
using Engine::Node;
using Engine::Overlap;
using Engine::Picture;
using Engine::Rect;
using Engine::Text;
using Engine::Vec2;

namespace {

constexpr float FingerMm = 7, LetterMm = 1.6f;
constexpr float RingRim = 0.86f;  // where it begins, of the radius of a touch control
constexpr float Air = 1.5f;       // pixels: as much may everything be out of place

// Something that lies on the screen, in pixels.
struct Thing {
  enum Kind { Words, Tap, Surface } kind;
  const Node* node;
  std::string name;
  Rect box;
  Rect clip;            // of what is around it
  bool listed = false;  // in a list, which scrolls
  float size = 0;       // of words
};

// Takes the extremes of the four corners, so a turned rectangle gets the upright box around it: a
// square of 10 turned by 45 degrees measures about 14.1 each way.
Rect BoxOf(const Affine& space, const Rect& in) {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vec2 corner :
       {Vec2{in.x, in.y}, Vec2{in.Right(), in.y}, Vec2{in.x, in.Top()}, Vec2{in.Right(), in.Top()}}) {
    const Vec2 p = space(corner);
    low = {std::min(low.x, p.x), std::min(low.y, p.y)}, high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect BoxOf(const Node& node) {
  const Vec2 size = node.Size();
  return BoxOf(node.ToScreen(), {0, 0, size.x, size.y});
}

Rect Around(const Rect& a, const Rect& b) {
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

bool TakesClicks(const Node& node) {
  if (const Engine::Button* button = node.TheButton()) return button->enabled;
  const Pointer* pointer = node.Find<Pointer>();
  return pointer && pointer->click;
}

// Where a finger means this node: itself and what in it takes hits, but for buttons of their own.
Rect Reach(const Node& node) {
  Rect reach = BoxOf(node);
  for (const auto& child : node.Children()) {
    if (!child->Shown() || TakesClicks(*child)) continue;
    const auto* picture = dynamic_cast<const Picture*>(child.get());
    if (picture && picture->takesHits) reach = Around(reach, BoxOf(*child));
  }
  return reach;
}

std::string Quoted(std::string words) {
  for (char& c : words) c = c == '\n' ? ' ' : c;
  if (words.size() > 44) words = words.substr(0, 44) + "...";
  return "\"" + words + "\"";
}

std::string NameOf(const Node& node) {
  for (const auto& child : node.Children()) {
    const Text* text = dynamic_cast<const Text*>(child.get());
    if (text && !text->text.empty()) return Quoted(text->text);
  }
  for (const auto& child : node.Children()) {
    for (const auto& inner : child->Children()) {
      if (dynamic_cast<const Picture*>(inner.get()) && inner->name != "Fade") return node.name + " of " + inner->name;
    }
  }
  return node.name;
}

bool Within(const Node& node, const Node& outer) {
  for (const Node* n = &node; n; n = n->Parent()) {
    if (n == &outer) return true;
  }
  return false;
}

class Eye {
 public:
  // Edges come from the engine's screen, but millimetres from the w and h of the one handed in, so
  // both must have the same size. Both arguments are kept by reference and must outlive the Eye.
  Eye(const Screen& on, std::set<std::string>& out) : screen(on), faults(out) {
    const Engine::Screen& s = Engine::TheScreen();
    whole = {0, 0, float(s.w), float(s.h)};
    safe = s.safe;
  }

  void Look(const Node& node, float alpha, Rect clip, bool listed) {
    // Alpha multiplies down the tree: a node of 0.5 in one of 0.15 has 0.075 and ends the branch
    // there, children included.
    if (!node.Shown() || (alpha *= node.alpha) < 0.1f) return;
    if (node.name == "Bubbles") return;  // they stand where people do, behind the boards
    const auto* text = dynamic_cast<const Text*>(&node);
    const auto* picture = dynamic_cast<const Picture*>(&node);
    if (text && text->enabled && text->color.a * alpha > 0.1f && text->lettersShown != 0) See(*text, clip, listed);
    const Rect box = BoxOf(node);
    // Of pictures, just a plain or sliced one that is nearly opaque can hide something. One as
    // large as the screen is left out, or it would be said to cover the words listed before it.
    if (picture && picture->enabled && picture->color.a * alpha > 0.85f &&
        (!picture->sprite || picture->mode == Picture::Mode::Sliced) && !Covers(box, whole)) {
      things.push_back({Thing::Surface, &node, NameOf(node), box, clip, listed});
    }
    if (node.name == "Stick") sticks.push_back(box);
    if (TakesClicks(node) && !Covers(box, whole)) {
      things.push_back({Thing::Tap, &node, NameOf(node), Reach(node), clip, listed});
    }
    // Narrowed only after the node itself was listed: its own clipping binds its children, not
    // itself. Its surface also comes before its children's words, so the face of a button does not
    // count as covering the label inside it.
    if (node.clips) clip = Overlap(clip, box);
    const bool list = dynamic_cast<const Engine::ScrollView*>(&node);
    for (const auto& child : node.Children()) Look(*child, alpha, clip, listed || list);
  }

  void Judge() {
    for (size_t i = 0; i < things.size(); i++) {
      // An entry of a list must lie within the clip from bottom to top: with a clip from 100 to
      // 400, one from 390 to 420 is passed over instead of being called cut off. Sideways nothing
      // is excused.
      const Thing& thing = things[i];
      // What is scrolled out of sight gets its turn later.
      const bool seen = !thing.listed || (thing.box.y > thing.clip.y - Air && thing.box.Top() < thing.clip.Top() + Air);
      if (!seen || Hidden(i)) continue;
      Edges(thing);
      if (thing.kind == Thing::Words) Letters(thing), Covered(i), Thumbs(thing);
      if (thing.kind == Thing::Tap) Finger(thing);
      for (size_t j = i + 1; j < things.size(); j++) Together(i, j);
    }
  }

 private:
  static bool Covers(const Rect& a, const Rect& b) {
    return a.x <= b.x + Air && a.y <= b.y + Air && a.Right() >= b.Right() - Air && a.Top() >= b.Top() - Air;
  }
  void Say(const char* fault, const std::string& where) { faults.insert(std::string(fault) + ": " + where); }

  void See(const Text& text, const Rect& clip, bool listed) {
    if (text.text.empty() || text.ShownText().find_first_not_of(" \n") == std::string::npos) return;
    const Affine space = text.ToScreen();
    Rect lines = text.Extent();
    // Lines are higher than their letters.
    const float size = float(text.ShownSize()), air = std::min(0.2f * size, lines.h / 4);
    lines.y += air, lines.h -= 2 * air;
    things.push_back({Thing::Words, &text, Quoted(text.text), BoxOf(space, lines), clip, listed,
                      size * std::hypot(space.up.x, space.up.y)});
    if (!text.Whole()) Say("lines are missing", Quoted(text.text));
  }

  static Rect Seen(const Thing& thing) { return Overlap(thing.box, thing.clip); }

  // The tip of an item lies over all of it.
  bool Hidden(size_t i) const {
    return std::any_of(things.begin() + long(i) + 1, things.end(),
                       [&](const Thing& over) { return over.node->name == "Tip" && Covers(over.box, things[i].box); });
  }

  void Covered(size_t i) {
    for (size_t j = i + 1; j < things.size(); j++) {
      const Rect both = Overlap(Seen(things[i]), Seen(things[j]));
      if (things[j].kind != Thing::Surface || things[j].node->name == "Tip") continue;
      if (both.w > 2 * Air && both.h > 2 * Air) Say("covered", things[i].name + " by " + things[j].name);
    }
  }

  void Edges(const Thing& thing) {
    if (thing.kind == Thing::Surface && thing.box.x < 0 && thing.box.Right() > whole.w) return;  // land and bars
    Rect room = thing.kind == Thing::Surface ? whole : Overlap(safe, thing.clip);
    if (thing.kind == Thing::Surface && thing.listed) room = Overlap(room, thing.clip);
    if (!Covers(room, thing.box)) Say("cut off", thing.name);
  }

  void Letters(const Thing& words) {
    const Text& text = static_cast<const Text&>(*words.node);
    if (text.Extent().w > text.Size().x + 3) Say("wider than its box", words.name);
    const bool printed = text.name == "Printed";  // part of a picture, and said in a text besides
    if (screen.inches > 0 && !printed && words.size < LetterMm * screen.PerMm() - 0.05f) {
      char mm[32];
      std::snprintf(mm, sizeof mm, " %.1f mm", double(words.size / screen.PerMm()));
      Say("small letters", words.name + mm);
    }
    // The surface that it is written on
    const Node* on = words.node->Parent();
    // Only ancestors count as the surface, and faint or disabled pictures among them are passed
    // over. With none found there is nothing to run over.
    while (on) {
      const auto* picture = dynamic_cast<const Picture*>(on);
      if (picture && picture->enabled && picture->color.a > 0.5f) break;
      on = on->Parent();
    }
    if (on && on->name == "Disc") return Ring(BoxOf(*on), words);
    if (on && !Covers(BoxOf(*on), words.box)) Say("runs over its surface", words.name);
  }

  void Ring(const Rect& disc, const Thing& words) {
    const Vec2 middle = words.box.Centre(), half = Vec2{words.box.w, words.box.h} * 0.5f;
    const Vec2 off = middle - disc.Centre();
    // Takes the corner farthest from the middle of the disc, as a share of its radius. On a disc
    // 100 wide, centred words of 60 by 40 reach 36 / 50 = 0.72 and fit; 80 by 40 reach 0.89 and do
    // not.
    const float far = std::hypot(std::abs(off.x) + half.x, std::abs(off.y) + half.y) / (disc.w / 2);
    if (far <= RingRim) return;
    char share[32];
    std::snprintf(share, sizeof share, " reaches %.2f", double(far));
    Say("runs over its ring", words.name + share);
  }

  void Thumbs(const Thing& words) {
    for (const Rect& stick : sticks) {
      const Vec2 middle = stick.Centre();
      // Clamping gives the point of the words nearest to the stick, or its middle itself when the
      // words lie over that, at distance 0.
      const Vec2 nearest{std::clamp(middle.x, words.box.x, words.box.Right()),
                         std::clamp(middle.y, words.box.y, words.box.Top())};
      if (std::hypot(nearest.x - middle.x, nearest.y - middle.y) < RingRim * stick.w / 2)
        Say("under a thumb", words.name);
    }
  }

  void Finger(const Thing& tap) {
    if (screen.inches <= 0) return;
    const float w = tap.box.w / screen.PerMm(), h = tap.box.h / screen.PerMm();
    if (std::min(w, h) > FingerMm - 0.05f) return;
    char mm[48];
    std::snprintf(mm, sizeof mm, " %.1f x %.1f mm", double(w), double(h));
    Say("small for a finger", tap.name + mm);
  }

  void Together(size_t i, size_t j) {
    const Thing &a = things[i], &b = things[j];
    if (a.kind == Thing::Surface || b.kind == Thing::Surface || a.kind != b.kind) return;
    if (Within(*a.node, *b.node) || Within(*b.node, *a.node) || Hidden(j)) return;
    const Rect both = Overlap(Seen(a), Seen(b));
    if (both.w <= 2 * Air || both.h <= 2 * Air) return;
    // A panel drawn between the two hides the first one there, so the second, drawn on that panel,
    // does not clash with it. A surface that the first stands on does not count.
    for (size_t k = i + 1; k < j; k++) {  // one lies on something that covers the other
      if (things[k].kind == Thing::Surface && !Within(*a.node, *things[k].node) && Covers(things[k].box, both)) return;
    }
    Say(a.kind == Thing::Words ? "words on words" : "two under one finger", a.name + " and " + b.name);
  }

  const Screen& screen;
  std::set<std::string>& faults;
  Rect whole, safe;
  std::vector<Thing> things;  // as they are drawn
  std::vector<Rect> sticks;
};

}  // namespace

// 1600 by 1200 pixels at 10 inches have a diagonal of 2000, so 200 to an inch and 7.87 to a
// millimetre. Divides by inches, so callers have to rule out 0 first.
float Screen::PerMm() const {
  return std::hypot(float(w), float(h)) / inches / 25.4f;
}

std::set<std::string> Faults(const std::vector<Node*>& roots, const Screen& screen) {
  std::set<std::string> faults;
  Eye eye(screen, faults);
  const Engine::Screen& s = Engine::TheScreen();
  // All roots go into one list before the judging, so things of different roots are held against
  // each other. The nodes must live until Judge is done, as things point to them.
  for (const Node* root : roots) eye.Look(*root, 1, {0, 0, float(s.w), float(s.h)}, false);
  eye.Judge();
  return faults;
}
