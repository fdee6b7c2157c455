#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// The names over people.
class NameTags : Painter {
 public:
  explicit NameTags(Frame& f) : Painter(f) {}

  void Write(Figure& figure, const Npc& n);
  void KeepApart();  // call it once all names of a frame are written

 private:
  std::vector<Figure*> tagged;  // in this frame
};

}  // namespace Dravo::View
