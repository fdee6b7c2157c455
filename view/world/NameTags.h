#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// The names over people.
class NameTags : Painter {
 public:
  explicit NameTags(Frame& f) : Painter(f) {}

  void Write(Figure& a, const Npc& n);
  void Space();  // after all of them

 private:
  std::vector<Figure*> tagged;  // in this frame
};

}  // namespace Dravo::View
