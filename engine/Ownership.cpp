#include "engine/Ownership.h"

#include <algorithm>
#include <utility>

namespace Engine {

void Ownership::BeginFrame(float delta) {
  constexpr float longestFrame = 0.1f;  // seconds: the rest of a longer one is a hitch, which showed nothing new
  afterHitch = delta > longestFrame;
  clock += double(std::min(delta, longestFrame));
  const InputOwner before = std::exchange(owner, Now());
  if (before.id == owner.id && before.revision == owner.revision) return;
  previousKind = before.kind;
  changedBefore = std::exchange(changedAt, clock);
}

bool Ownership::Repeats(const Press& last) const {
  if (!last.repeated && last.pressedAt >= changedAt) return false;
  double pause = double(owner.repeatGap);
  if (owner.kind == InputOwner::Play) {
    // Back in the game only a press that was made on the page can be repeated: the one that closed it.
    if (last.pressedAt < changedBefore) return false;
    // One press closes a menu, so the player does not go on pressing; but it may have been a double click.
    constexpr double doubleClickTime = 0.25;
    if (previousKind == InputOwner::Menu) pause = doubleClickTime;
  }
  return clock - last.lastDownAt < pause;
}

uint32_t Ownership::Record(Press& press, bool repeats, bool isBack, bool onClickable) {
  const bool inMenu = owner.kind == InputOwner::Menu, onPage = owner.kind == InputOwner::Page;
  press.pressedAt = press.lastDownAt = clock;
  // In a dialogue or on a page, a press of another key or button is a repeat, too. But if the player points at a button
  // on the page, he means it.
  const bool answersToAnyButton = owner.kind == InputOwner::Dialogue || (onPage && !onClickable);
  press.repeated = answersToAnyButton ? anyRepeats : repeats;
  press.inFight = owner.kind == InputOwner::Play || (press.repeated && press.inFight);

  const double age = clock - changedAt;
  if (age < double(owner.deafFor)) return Ignored;
  if (age >= double(owner.graceTime)) return owner.id;
  // What closes a page is always meant. But Escape also leads through a dialogue: then it closes the page that follows
  // only after a pause.
  const bool skipsDialogue = repeats && previousKind == InputOwner::Dialogue;
  if (isBack && !skipsDialogue && (onPage || inMenu)) return owner.id;
  const bool unseen = age == 0 && afterHitch;  // pressed during the hitch in which the owner changed
  return press.repeated || unseen ? Ignored : owner.id;
}

}  // namespace Engine
