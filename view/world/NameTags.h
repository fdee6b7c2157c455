#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// The names over people in town.
class NameTags : Painter {
 public:
  explicit NameTags(Frame& f) : Painter(f) {}

  void Write(Figure& a, const Npc& n, float dt);
  void Space();  // after all of them

 private:
  bool HidesFace(const Engine::Rect& plate, const Npc& own) const;
  Vec2 OffWall(Engine::Rect name) const;

  std::vector<Figure*> tagged;  // in this frame
};

}  // namespace Dravo::View
