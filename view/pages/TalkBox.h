#pragma once
#include <string>
#include <string_view>

#include "view/base/UiKit.h"

namespace Dravo::View {

// Shows what is said while the world stands still, at the bottom of the screen; the HUD makes room for it. The line
// types itself out, a press shows the rest, the next one closes it. Narration has no speaker, and no press closes it:
// it ends with the scene that tells it.
class TalkBox {
 public:
  TalkBox();

  void Show(std::string_view line, Vec2 speaker);              // "name|words"; the camera looks at the speaker
  Engine::Rect Place() const { return UiKit::OnScreen(box); }  // in pixels
  void Narrate(std::string_view words);                        // ignored during a talk
  void EndNarration();
  void Close();  // speech and narration

  // Once a frame, `Animate` first.
  void Animate();      // types
  void Update();       // answers presses
  void Hide(bool on);  // while the full map is open; a hidden box neither types nor answers presses

  bool open = false;  // a speaker's line is shown
  bool narrating = false;
  Vec2 focus;                              // where the speaker is, for the camera
  uint32_t revision = 0;                   // goes up with each line of a speaker
  static constexpr float DeafFor = 0.25f;  // seconds before a press counts

 private:
  void Arrange(bool narration);
  void StartTyping(std::string_view words);
  void TypeOn(float dt);
  void ShowLetters(int count);
  void UpdateVisibility();

  Engine::Canvas& canvas;
  Engine::Picture& box;
  Engine::Text &name, &body;
  Engine::Picture& rule;
  double openedAt = 0;
  double closableFrom = 0;  // presses before this are ignored: one has just shown the rest of the line
  float typingTime = 0;     // seconds that are left to spend on letters; below 0: a pause
  float pitch = 1;
  std::u32string letters;  // of the line in the player's language
  size_t lettersShown = 0;
  bool complete = true, hidden = false;
};

}  // namespace Dravo::View
