#pragma once
#include <array>
#include <map>
#include <memory>

#include "view/base/Art.h"
#include "view/land/Orders.h"

namespace Dravo::View {

// A body takes up so many orders before and behind its own: with its outline, its arms and what it holds.
inline constexpr int BodyLayers = 8;

// How one thing of the world is drawn, kept from frame to frame. Whoever draws things of one kind derives from it what
// else must be remembered about them.
struct Figure {
  Figure();
  virtual ~Figure() = default;

  Vec2 at;    // where its feet are drawn
  Vec2 lift;  // from there to where the body is drawn
  SpriteItem body, shadow, glow;
  SpriteItem bar, barFill;  // of its health
  Engine::LineItem line;
  std::array<Engine::Vec2, 14> points;
  Engine::TextItem label;
  SpriteItem labelPlate;      // behind the label; without one that has a dark edge
  Engine::TextItem signText;  // painted on a sign, or on a plate of its own
  SpriteItem signPlate;
  std::array<SpriteItem, 3> parts;  // each kind gives them names: a weapon, the far side of a cart

  bool synced = false;    // updated in this frame; whatever is not is removed
  bool fresh = true;      // not drawn before
  float emitT = 0;        // until it next throws off sparks or dust
  bool occluded = false;  // too much of it is behind something
  float silhouette = 0;   // opacity of its outline on what hides it
};

// Somebody who fights: the rider and whoever is after him.
struct Fighter : Figure {
  SpriteItem& weapon = parts[0];
  float walkPhase = 0;  // in pictures of the walk
  float moveT = 0;      // above 0 he counts as walking, also in a frame in which he did not move
  int lastStep = -1;
  float afterimageT = 0;  // until he next leaves an afterimage
};

// All figures by the ids of what they show. They are drawn in that order, so of two at one height the same one is
// always in front.
class Figures {
 public:
  // Makes it when it is first asked for. An id belongs to one kind for as long as its world lasts.
  template <class Kind>
  Kind& Get(int id) {
    std::unique_ptr<Figure>& figure = all[id];
    if (!figure) figure = std::make_unique<Kind>();
    figure->synced = true;
    return static_cast<Kind&>(*figure);
  }
  template <class Kind = Figure>
  Kind* Find(int id) const {  // none if it was never in view
    const auto it = all.find(id);
    return it == all.end() ? nullptr : static_cast<Kind*>(it->second.get());
  }
  template <class Kind = Figure>
  Kind* FindVisible(int id) const {  // none while its body is not drawn
    Kind* figure = Find<Kind>(id);
    return figure && figure->body.on && figure->body.sprite ? figure : nullptr;
  }
  void Clear() { all.clear(); }
  void BeginFrame();
  void RemoveStale();
  auto begin() const { return all.begin(); }
  auto end() const { return all.end(); }

 private:
  std::map<int, std::unique_ptr<Figure>> all;
};

void Show(SpriteItem& item, const Sprite* sprite, Vec2 at, int order);
void Line(Figure& a, Vec2 from, Vec2 to, float width, Color c0, Color c1, Shader shader = Shader::Additive);
void SetFlash(Figure& a, float amount, Color c);
void ShowHealth(Figure& a, float left, Color c);  // a bar over his hat; none if `left` is below 0
void Shadow(Figure& a, Vec2 feet, float width, float lift);
SpriteItem Body(const Figure& a);               // at its place in the world
Engine::Rect Shape(const SpriteItem& upright);  // the box around its visible pixels, in the world
float Top(const Figure& a);                     // the upper edge of its picture in the world

}  // namespace Dravo::View
