#pragma once
#include <array>
#include <map>
#include <memory>

#include "view/base/Art.h"
#include "view/land/Orders.h"

namespace Dravo::View {

// What stands for a thing of the world on the screen, kept from frame to frame. Whoever draws things of one kind adds
// what has to be remembered of them.
struct Figure {
  Figure();
  virtual ~Figure() = default;

  Vec2 at;    // of its feet
  Vec2 lift;  // of the body above them
  SpriteItem body, shadow, extra, glow, bar, barFill, tag, tag2;
  Engine::LineItem line;
  std::array<Engine::Vec2, 14> points;
  Engine::TextItem label, label2;

  bool seen = false;  // in this frame
  bool fresh = true;  // since it came into view
  bool casts = true;  // a shadow of its shape, besides the one below it
  float lies = 0;     // how deep it lies in water, where there is some
  float emitT = 0;    // until it next throws off sparks or dust
  Vec2 apart;         // how far off its place it is drawn, clear of others
  bool lost = false;  // hidden behind something
  float appears = 0;  // 1: it shines through that
};

// Somebody who fights: the rider and whoever is after him.
struct Fighter : Figure {
  float walkT = 0, moveT = 0;
  int lastStep = -1;
  float landT = 0;   // until he has straightened up after a leap, or the rider after his last step
  float ghostT = 0;  // until he next leaves his shape in the air
  float before = 0;  // 1: somebody stands right behind him, or anywhere near the rider
};

// All figures by the numbers of what they stand for, and drawn in that order: of two at one height, the same is always
// in front.
class Figures {
 public:
  // Made when it is first asked for. A number belongs to one kind for as long as its world lasts.
  template <class Kind>
  Kind& Get(int id) {
    std::unique_ptr<Figure>& figure = all[id];
    if (!figure) figure = std::make_unique<Kind>();
    figure->seen = true;
    return static_cast<Kind&>(*figure);
  }
  template <class Kind = Figure>
  Kind* Find(int id) const {  // none before it is first seen
    const auto it = all.find(id);
    return it == all.end() ? nullptr : static_cast<Kind*>(it->second.get());
  }
  template <class Kind = Figure>
  Kind* Shown(int id) const {  // none while nothing is seen of its body
    Kind* figure = Find<Kind>(id);
    return figure && figure->body.on && figure->body.sprite ? figure : nullptr;
  }
  void Clear() { all.clear(); }
  void BeginFrame();
  void ForgetUnseen();
  auto begin() const { return all.begin(); }
  auto end() const { return all.end(); }

 private:
  std::map<int, std::unique_ptr<Figure>> all;
};

void Show(SpriteItem& item, const Sprite* sprite, Vec2 at, int order);
void Line(Figure& a, Vec2 from, Vec2 to, float width, Color c0, Color c1, Shader shader = Shader::Additive);
void SetFlash(Figure& a, float amount, Color c);
void ShowHealth(Figure& a, float left, Color c);  // over his hat; none below 0
void Shadow(Figure& a, Vec2 feet, float width, float lift);
SpriteItem Body(const Figure& a);               // where it really is
Engine::Rect Shape(const SpriteItem& upright);  // what is visible of its picture, in the world
float Top(const Figure& a);                     // the upper edge of its picture in the world

}  // namespace Dravo::View
