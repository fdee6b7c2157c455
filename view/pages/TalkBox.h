#pragma once
#include <string>
#include <string_view>

#include "view/base/UiKit.h"

namespace Dravo::View {

// Every spoken line, at the bottom of the screen: the camera and the display make room for it. It types itself out, a
// press shows the rest, the next one closes it. Narration is a line without a speaker, which comes and goes with the
// scene that tells it.
class TalkBox {
 public:
  TalkBox();

  void Show(std::string_view line, Vec2 speaker);  // "name|words"; the camera looks at the speaker
  float Covers() const;                            // so much of the screen's height, from below
  void Narrate(std::string_view words);            // not while somebody speaks
  void EndNarration();
  void Close();  // both

  // Once a frame, `Tick` first.
  void Tick();
  void Update();
  void Hide(bool on);  // behind the full map; nothing is typed or pressed meanwhile

  bool open = false;  // somebody speaks
  bool narrating = false;
  Vec2 focus;
  uint32_t revision = 0;                   // counts what was said
  static constexpr float DeafFor = 0.25f;  // seconds before a press counts
  // Of whoever presses on. Showing him the rest of a line takes nothing from him.
  float GraceTime() const { return whole ? 0.6f : 0; }

 private:
  void Lay(bool thought);
  void Begin(std::string_view words);
  void Type(float dt);
  void Reveal(int letters);
  void ShowBox();

  Engine::Canvas& canvas;
  Engine::Picture& box;
  Engine::Text &name, &body;
  Engine::Picture& rule;
  Engine::Text& turn;     // what goes on, once the line is whole
  Engine::Picture& skip;  // the walk on which thoughts come: apart from them, as it leads on to no other
  double openedAt = 0;
  double closesFrom = 0;  // whoever presses before it has not seen that the line is whole
  float budget = 0;       // letters are typed while it is not below 0
  float pitch = 1;
  std::u32string letters;  // of the line as the player reads it
  size_t shown = 0;
  bool whole = true, hidden = false;
};

}  // namespace Dravo::View
