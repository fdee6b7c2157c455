#pragma once
// Inside the engine only: whom a press belongs to, and whether the player means it (see InputOwner in Input.h).
//
// Three frames, in which a player who fires with the left mouse button kills the last enemy:
//   1. The button goes down. The fight owns the input, so the press is the fight's, and a shot leaves the gun.
//   2. The shot has opened a page, which owns the input now. The player clicks on, as fast as before: a repeat of the
//      press that was the fight's. It belongs to Ignored, and presses nothing on the page.
//   3. Half a second later he has seen the page, and clicks again: this press is the page's.
#include "engine/Input.h"

namespace Engine {

constexpr uint32_t Ignored = ~uint32_t(0);  // stands for the owner of a press that is ignored
constexpr double LongAgo = 10;              // seconds: longer than every pause between two presses that belong together

// The last press of a key, button or finger.
struct Press {
  double pressedAt = -LongAgo;
  // The pause before the next press counts from here. Only triggers and fingers are followed until they are let go; for
  // everything else this is the same moment as `pressedAt`.
  double lastDownAt = -LongAgo;
  bool repeated = false;  // one of a series that began before the input changed its owner
  // The series began in the fight, where each press is aimed at another place. So a press in another place may still
  // belong to it.
  bool inFight = false;
};

struct Ownership {
  std::function<InputOwner()> current;
  InputOwner owner;                                  // when this frame began
  InputOwner::Kind previousKind = InputOwner::Play;  // of the owner before
  double clock = 0;          // seconds, without those of a hitch: the player saw nothing new then
  double changedAt = 0;      // when the input last changed its owner, on that clock
  double changedBefore = 0;  // when it changed its owner the time before
  bool anyRepeats = false;   // the player keeps on pressing something, whatever it is
  bool afterHitch = false;   // the last frame was so long that its presses were made before the player saw anything

  InputOwner Now() const { return current ? current() : InputOwner{.kind = InputOwner::Play}; }
  bool Holds(uint32_t id) const { return id == Now().id; }
  void BeginFrame(float delta);

  // Whether a press that went down now would repeat this one: the player has kept on pressing, without a pause, since
  // before the input changed its owner.
  bool Repeats(const Press& last) const;
  // Notes a press that goes down now, and returns its owner. `repeats`: as above, and in the same place. `isBack`: the
  // press can only go back. `onClickable`: the mouse or finger is on a button.
  uint32_t Record(Press& press, bool repeats, bool isBack, bool onClickable);
};

}  // namespace Engine
