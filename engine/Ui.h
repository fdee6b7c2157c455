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
// A node belongs to its parent, the node that it lies in, and is destroyed with it. Code that needs a node for longer
// than a call keeps a WeakRef: pages come and go, also in the middle of a click on them. Fields can be written at any
// time; places, sizes and line breaks are worked out from them when the frame is drawn, or when code asks for them.

class Node;
class ScrollView;

// A weak pointer to a node: null as soon as the node is destroyed.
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
  virtual void Exit() {}        // the pointer has left them
  virtual void Click() {}       // pressed and released on it
  virtual void Hidden() {}      // the node is no longer seen, for whatever reason
  virtual void Update() {}      // each frame while the node is seen, after the game's own frame
  virtual void LateUpdate() {}  // after every Update
  // Whether this behaviour makes the node something to click on, as a Button does. Only then Click is called.
  virtual bool TakesClicks() const { return false; }

  Node* node = nullptr;  // whose behaviour it is
};

// Makes a node a push-button. The tint multiplies the node's colour and passes from state to state in `fade` seconds.
struct Button {
  std::function<void()> onClick;
  bool enabled = true;
  int focusOrder = 1;   // the focus begins on the button with the lowest; buttons that close their page have 2
  bool isBack = false;  // it only goes back, so a hasty click on it is not ignored as a mistake (Input.h)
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
  float angle = 0;  // degrees, counter-clockwise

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
  void NotifyHidden();             // its behaviours, and those of everything in it
  void ExpireRefs();               // those to it and to everything in it
  Vec2 SizeIn(Vec2 parentSize) const;
  Affine ToParent(Vec2 parentSize) const;

  Node* parent = nullptr;
  const ScrollView* view = nullptr;  // the scroll view whose content this is, or null
  std::vector<std::unique_ptr<Node>> children;
  std::vector<std::unique_ptr<Behaviour>> behaviours;
  std::unique_ptr<Button> button;
  bool shown = true;
  std::shared_ptr<bool> life = std::make_shared<bool>(true);
};

// Copies of a picture or text that lie behind it: four around it for an outline, or one for a shadow. They fade with
// what they copy.
struct Effect {
  Color color;
  Vec2 offset;
  bool outline = true;  // off: a shadow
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
  bool keepAspect = false;  // keeps the sprite's shape; the pivot says where in the node it then lies
  float borderScale = 1;    // Sliced: 2 draws the border at half its size
  bool repeats = false;     // Sliced: edges and middle repeat instead of stretching, as wood or cloth has to
  float fill = 1;           // Filled: the share that shows, 0 to 1
  float flash = 0;          // as in SpriteItem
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

  // Hangs from the upper edge; its height is the length that can be scrolled through. The nodes directly in it are its
  // rows. A row whose rectangle is out of sight is skipped with all that is in it, so a page may have hundreds. That is
  // why nothing in a row may reach far out of its rectangle.
  Node& content;

  float fade = 0;  // the length over which it fades out at an end where there is more

  void ScrollTo(float fromTop);  // no further than to the end
  float Scrolled() const { return content.pos.y; }
  void Reveal(const Node& inside);  // scrolls no farther than it has to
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
  // With bestFit, the letters get the largest size up to maxSize that fits the box. They get smaller than readableSize
  // only where the text would lose its end otherwise, and smaller than minSize only in a translation that `shrinks`.
  bool bestFit = false;
  int minSize = 10, maxSize = 40, readableSize = 0;
  bool shrinks = true;     // a translation may get smaller than minSize, and then lose lines as with cutLines
  bool translates = true;  // off: `text` is a name, or was translated before
  int lettersShown = -1;   // the first so many, each at its final place; below 0: all

  // These answer at once: no frame has to pass after a change.
  const std::string& ShownText() const;         // in the player's language; `lettersShown` counts its letters
  float PreferredWidth() const;                 // of the widest line without wrapping, at `fontSize`
  float PreferredHeight(float boxWidth) const;  // wrapped at that width, at `fontSize`
  int ShownSize() const;                        // the size of the letters after best fit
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

// From now on every text shows what `translate` returns for it, also those that are on the screen already. Call this
// again when the language changes. An empty function shows all texts as they are.
void SetTranslation(std::function<std::string(const std::string&)> translate);

// One layer of the interface. The higher order lies on top; of equal ones, the canvas that was made later.
struct Canvas {
  Node root;
  int order = 0;
  bool takesHits = true;  // off: the pointer passes through it
  Vec2 reference;         // the least room, in units, that a page can count on, whatever the shape of the screen

  float Scale() const;  // pixels to a unit
};

inline constexpr Vec2 PageSize{1920, 1080};
float UnitScale(Vec2 reference = PageSize);  // pixels of the screen to a unit; at least `reference` units fit
Canvas& MakeCanvas(std::string name, int order, Vec2 reference = PageSize);  // alive until the program ends
std::vector<Canvas*> Canvases();                                             // the lowest first

// The keys that a page reads by itself, so that they do not move its focus. In any case its lists scroll, and east
// counts as Escape.
enum class OwnKeys : uint8_t {
  None,
  Keyboard,  // arrows and Enter
  All,       // and the directions and south of a gamepad
};

// The page that has the player's attention, or none. There, the gamepad's directions and the arrow keys move a focus
// from button to button, south and Enter click, and east counts as Escape. The button in focus counts as under the
// pointer until the mouse moves. One always is in focus, unless the player uses the mouse or a finger.
void SetFocusPage(Node* page, OwnKeys own = OwnKeys::None);

// Where on the screen the focus is, and a way to bring it back there after a page was built anew.
std::optional<Vec2> FocusPoint();
void FocusNear(Vec2 screen);

}  // namespace Engine
