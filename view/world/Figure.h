#pragma once
#include <array>
#include <map>
#include <memory>

#include "view/base/Art.h"
#include "view/land/Orders.h"

namespace Dravo::View {

// So many drawing orders in front of a body's own, and as many behind it, belong to its outline, its arms and what it
// holds.
inline constexpr int BodyLayers = 8;

// How one thing of the world is drawn, kept from frame to frame. If more must be remembered about things of one kind,
// their painter derives a type of its own.
struct Figure {
  Figure();
  virtual ~Figure() = default;

  Vec2 at;    // where its feet are drawn
  Vec2 lift;  // from there to where the body is drawn
  SpriteItem body, shadow, glow;
  SpriteItem bar, barFill;      // of its health
  Engine::LineItem line;        // a rope, a whip or the line of an aim
  std::array<Vec2, 14> points;  // of that line
  Engine::TextItem label;
  SpriteItem labelPlate;      // dark, behind the label. A label without a plate gets a dark edge
  Engine::TextItem signText;  // painted on a sign, or on a plate of its own
  SpriteItem signPlate;
  std::array<SpriteItem, 3> parts;  // each kind gives them names: a weapon, the far side of a cart

  bool synced = false;    // updated in this frame; any other figure is removed
  bool fresh = true;      // not drawn before
  float emitT = 0;        // seconds until it next throws off sparks or dust
  bool occluded = false;  // too much of it is behind something
  float silhouette = 0;   // opacity of its outline on what hides it
};

// The player, an enemy or an ally.
struct Fighter : Figure {
  SpriteItem& weapon = parts[0];
  float walkPhase = 0;    // how far he has walked, in pictures of the walk
  float moveT = 0;        // above 0 he counts as walking, also in a frame in which he did not move
  int lastStep = -1;      // the picture of the walk that he showed last
  float afterimageT = 0;  // seconds until he next leaves an afterimage
};

// All figures by the ids of what they show. They are drawn in that order, so of two at one height the same one is
// always in front.
class Figures {
 public:
  // Makes the figure if there is none. An id belongs to one kind for as long as its world lasts.
  template <class Kind>
  Kind& Get(int id) {
    std::unique_ptr<Figure>& figure = all[id];
    if (!figure) figure = std::make_unique<Kind>();
    figure->synced = true;
    return static_cast<Kind&>(*figure);
  }
  template <class Kind = Figure>
  Kind* Find(int id) const {  // none unless it was updated in this frame or the last one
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
void ShowHealth(Figure& a, float left, Color c);  // a bar over his hat, filled to the share `left`; below 0: no bar
void Shadow(Figure& a, Vec2 feet, float width, float lift);
SpriteItem Body(const Figure& a);               // at its place in the world
Engine::Rect Shape(const SpriteItem& upright);  // the box around its visible pixels, in the world
float Top(const Figure& a);                     // the upper edge of its picture in the world

}  // namespace Dravo::View
