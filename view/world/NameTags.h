#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// The names over people in town and over friends.
class NameTags : Painter {
 public:
  explicit NameTags(Frame& f) : Painter(f) {}

  void Write(Figure& a, const Npc& n, float dt);
  void Add(Figure& a) { tagged.push_back(&a); }  // one that is written already
  void Space(float dt);                          // after all of them

 private:
  bool HidesFace(const Engine::Rect& plate, const Npc& own) const;
  Vec2 OffWall(Engine::Rect name) const;

  std::vector<Figure*> tagged;  // in this frame
};

}  // namespace Dravo::View
