#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Scene.h"
#include "engine/Text.h"
#include "engine/Texture.h"
#include "engine/Vec.h"

namespace Engine {

// The interface is a tree of rectangles on canvases above the world, built in code. Lengths are units of a screen of
// 1920 x 1080, from the lower left.
//
// A node belongs to the one that it lies in, and goes with it. Code that looks at it for longer than a call keeps a
// WeakRef: pages come and go, also in the middle of a click on them. Fields can be written at any time; places, sizes
// and line breaks are worked out from them when the frame is drawn, or when code asks for them.

class Node;
class ScrollView;

// A weak pointer to a node: none as soon as the node is destroyed.
template <class T>
class WeakRef {
 public:
  WeakRef() = default;
  WeakRef(T& node) : life(node.Life()), at(&node) {}
  WeakRef(T* node) : life(node ? node->Life() : nullptr), at(node) {}
  T* Get() const { return life && *life ? at : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const WeakRef& other) const { return Get() == other.Get(); }

 private:
  std::shared_ptr<const bool> life;
  T* at = nullptr;
};

// Something a node does by itself: grow under the pointer, shine, space its children evenly.
struct Behaviour {
  virtual ~Behaviour() = default;
  virtual void Enter() {}       // the pointer came onto the node or something in it
  virtual void Exit() {}        // and left
  virtual void Click() {}       // pressed and released on it
  virtual void Hidden() {}      // the node is no longer seen, for whatever reason
  virtual void Update() {}      // each frame while the node is seen, after the game's own frame
  virtual void LateUpdate() {}  // after every Update
  virtual bool TakesClicks() const { return false; }

  Node* node = nullptr;  // whose behaviour it is
};

// Makes a node a push-button. The tint multiplies the node's colour and passes from state to state in `fade` seconds.
struct Button {
  std::function<void()> onClick;
  bool enabled = true;
  int focusOrder = 1;   // the focus of a page begins on the lowest that has an onClick; those that close it have 2
  bool isBack = false;  // it goes back and nothing is lost by that: clicks in a row count, too (Input.h)
  Color normal, over, pressed, focused, disabled{0.78f, 0.78f, 0.78f, 0.5f};
  float fade = 0.1f;

  // The tint on its way from one state's colour to the next
  Color from, now, to;
  float fadeLeft = -1;  // seconds; below 0: it takes the next colour at once
};

class Node {
 public:
  std::string name;

  // The pivot (a point of the node, 0 to 1) lies at the anchor (a point of the parent, 0 to 1) plus `pos`. With two
  // different anchors the node stretches with its parent, and `size` is added. It is rotated and scaled about the
  // pivot, with all that is inside.
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, pos, size{100, 100};
  Vec2 scale{1, 1};
  float angle = 0;

  bool clips = false;  // what is inside shows only within the rectangle

  // For the node and everything in it.
  float alpha = 1;
  bool takesInput = true;        // otherwise buttons do not react, but still cover what lies behind
  bool hitsPassThrough = false;  // the pointer reaches what lies behind

  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;
  Node();
  virtual ~Node();

  // A new node in this one, in front of the others.
  template <class T = Node>
  T& Add(std::string childName) {
    return static_cast<T&>(Adopt(std::make_unique<T>(), std::move(childName)));
  }
  template <class B>
  B& Attach() {
    behaviours.push_back(std::make_unique<B>());
    behaviours.back()->node = this;
    return static_cast<B&>(*behaviours.back());
  }
  // The behaviour of that kind, or none.
  template <class B>
  B* Find() const {
    for (const auto& b : behaviours) {
      if (B* found = dynamic_cast<B*>(b.get())) return found;
    }
    return nullptr;
  }
  Button& MakeButton();
  Button* TheButton() const { return button.get(); }

  Node* Parent() const { return parent; }
  const std::vector<std::unique_ptr<Node>>& Children() const { return children; }

  void Show(bool on);
  bool Shown() const { return shown; }  // its own switch
  bool Visible() const;                 // and those of all nodes around it

  void SetAnchor(Vec2 anchor) { anchorMin = anchorMax = anchor; }  // one point
  void Stretch(float inset = 0);                                   // over the whole parent
  void ToFront();

  // Out of sight at once; the memory goes at the end of the frame, so a button may destroy itself in its own click.
  void Destroy();
  void Clear();  // destroys what is in it

  Vec2 Size() const;        // after stretching
  Affine ToScreen() const;  // from its own units (0, 0 is its lower-left corner) to pixels of the screen
  Vec2 ScreenCentre() const { return ToScreen()(Size() * 0.5f); }
  bool Contains(Vec2 screen) const;  // turned and scaled as it is

  std::shared_ptr<const bool> Life() const { return life; }  // for WeakRef

 private:
  friend class UiTree;
  friend class ScrollView;
  Node& Adopt(std::unique_ptr<Node> child, std::string childName);
  std::unique_ptr<Node> Detach();  // from the parent
  void NotifyHidden();             // everything in it, too
  void ExpireRefs();               // to it and to everything in it
  Vec2 SizeIn(Vec2 parentSize) const;
  Affine ToParent(Vec2 parentSize) const;

  Node* parent = nullptr;
  const ScrollView* view = nullptr;  // whose content this is
  std::vector<std::unique_ptr<Node>> children;
  std::vector<std::unique_ptr<Behaviour>> behaviours;
  std::unique_ptr<Button> button;
  bool shown = true;
  std::shared_ptr<bool> life = std::make_shared<bool>(true);
};

// A copy of the picture or letters behind themselves: four around it for an outline, or one for a shadow. It fades
// with what it copies.
struct Effect {
  Color color;
  Vec2 offset;
  bool outline = true;
};

// A node with something to see.
class Graphic : public Node {
 public:
  Color color;
  bool enabled = true;     // off: hides this, not what is inside the node
  bool takesHits = false;  // the pointer can be on it, however transparent it is
  std::vector<Effect> effects;
};

class Picture : public Graphic {
 public:
  enum class Mode : uint8_t {
    Simple,
    Sliced,  // corners keep their size, edges and middle stretch
    Filled,  // only the upper part, as much as `fill`
  };
  const Sprite* sprite = nullptr;  // none: a plain rectangle
  Mode mode = Mode::Simple;
  bool keepAspect = false;  // the spare room is shared out by the pivot
  float borderScale = 1;    // corners are drawn at 1 / this
  bool repeats = false;     // Sliced: edges and middle are laid side by side instead, as wood or cloth is
  float fill = 1;
  float flash = 0;
  Color flashColor;

  // With Shader::Iris: a hole around a point of the picture (0 to 1), its radius in heights of the picture.
  Shader shader = Shader::Sprite;
  Vec2 irisCentre{0.5f, 0.5f};
  float irisRadius = 5;
};

// A window onto content that is longer than itself. On the focus page the wheel, a finger, the right stick and the
// focus move it.
class ScrollView : public Node {
 public:
  ScrollView();

  // Hangs from the upper edge; its height is the length that can be scrolled through. What lies directly in it are its
  // rows. They keep to their rectangles, give or take a rim: those out of sight are skipped with all that is in them,
  // so a page may have hundreds.
  Node& content;

  float fade = 0;  // the length over which it fades out at an end where there is more

  void ScrollTo(float fromTop);  // no further than to the end
  float Scrolled() const { return content.pos.y; }
  void Reveal(const Node& inside);  // the shortest way
  bool Shows(const Node& row) const;
};

class Text : public Graphic {
 public:
  std::string text;  // in English; the box shows its translation
  const Font* font = nullptr;
  int fontSize = 14;
  Align align = Align::MiddleCentre;
  bool wrap = true;
  bool cutLines = false;  // leaves out lines that run past the box, but never the first
  bool rich = true;
  float lineSpacing = 1;
  float wordGap = 0;  // more room between words, in ems
  // The largest size up to maxSize that fits the box. It stops at readableSize, unless the text would lose its end, and
  // at minSize, unless it is a translation that `shrinks`.
  bool bestFit = false;
  int minSize = 10, maxSize = 40, readableSize = 0;
  bool shrinks = true;     // a translation may get smaller than minSize, and then lose lines as with cutLines
  bool translates = true;  // off: `text` is a name, or was translated before
  int lettersShown = -1;   // so far, each at its final place; below 0: all

  // At once, without a frame in between.
  const std::string& ShownText() const;         // as the player reads them; `lettersShown` counts these
  float PreferredWidth() const;                 // of the widest line without wrapping, at `fontSize`
  float PreferredHeight(float boxWidth) const;  // wrapped at that width, at `fontSize`
  int ShownSize() const;                        // after best fit
  Rect Extent() const;                          // what its lines take, in its own units; they may reach out of its box
  bool Whole() const;                           // no line was left out, no word cut

  Text();
  ~Text() override;

 private:
  friend class UiTree;
  struct Cache;
  const Cache& LaidOut() const;
  mutable std::unique_ptr<Cache> cache;  // as last laid out
};

// From now on every text shows what this makes of it, those that are on the screen too. Call it again when the language
// changes; none shows all texts as they are.
void SetTranslation(std::function<std::string(const std::string&)> translate);

// One layer of the interface. Higher orders lie on top, equal ones by age.
struct Canvas {
  Node root;
  int order = 0;
  bool takesHits = true;
  Vec2 reference;  // the least room that a page can count on, whatever the shape of the screen

  float Scale() const;  // pixels to a unit
};

inline constexpr Vec2 PageSize{1920, 1080};
float UnitScale(Vec2 reference = PageSize);  // pixels of the screen to a unit, with at least so much room
Canvas& MakeCanvas(std::string name, int order, Vec2 reference = PageSize);  // alive until the program ends
std::vector<Canvas*> Canvases();                                             // all of them, as they are drawn

// What a page reads by itself. Its lists scroll and east counts as Escape all the same.
enum class OwnKeys : uint8_t {
  None,
  Keyboard,  // arrows and Enter
  All,       // and the directions and south of a gamepad
};

// The page that has the player's attention, or none. There, directions and arrows move a focus from button to button,
// south and Enter click, and east counts as Escape. What is in focus counts as under the pointer until the mouse
// moves. Something always is, unless the player points at things.
void SetFocusPage(Node* page, OwnKeys own = OwnKeys::None);

// Where on the screen the focus is, and a way to bring it back there after a page was built anew.
std::optional<Vec2> FocusPoint();
void FocusNear(Vec2 screen);

}  // namespace Engine
