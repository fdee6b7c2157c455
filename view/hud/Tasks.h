#pragma once
#include <string>
#include <vector>

#include "view/hud/Messages.h"

namespace Dravo::View::HudParts {

// The boards headed TASK, for a quest in town and a lesson of the tutorial; the bubbles over people
class Tasks {
 public:
  explicit Tasks(Sheet& sheet);
  std::string UpdateQuest(const Context& ctx, Messages& messages, bool mapOpen);  // a new quest's key, or empty
  void UpdateLesson(const Context& ctx, bool mapLarge);
  void UpdateBubbles(const Context& ctx, bool mapOpen);

 private:
  struct Bubble {
    Picture& box;
    Text& words;
  };
  Bubble& NextBubble(size_t used);

  Node &bubbleLayer, &safeArea;

  Picture& quest;
  Text &questTitle, &questDetail;
  std::string questKey;
  double questAt = Never;

  Picture& lesson;
  Node& lessonWords;
  std::string lessonShown;
  double lessonAt = Never;

  std::vector<Bubble> bubbles;
};

// The hint for a step of the tutorial, in the words for this device; empty: there is none.
std::string TutorialText(const std::string& step);
// Lays out words with the keys {E}, {LMB} and so on as pictures, whose pixels are `pixel` units large. Returns the
// height of it all.
float LayKeyText(Node& box, const std::string& text, const Lettering& type, int pixel = 2);

}  // namespace Dravo::View::HudParts
