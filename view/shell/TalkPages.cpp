/*
 * Passes talk between the game and the talk box: what is said and where, whether the open map
 * hides it, and where its focus lies.
 */
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

namespace {

constexpr Vec2 HeadOffset{0, 0.8f};  // from the feet of a speaker

}  // namespace

bool GameRoot::UpdateTalk() {
  talk->Hide(hud->mapOpen);
  talk->Animate();
  if (!talk->open) return false;
  talk->Update();
  return true;
}

void GameRoot::OpenTalk(std::string_view words, Vec2 at) {
  talk->Show(words, at + HeadOffset);
}

std::optional<Vec2> GameRoot::TalkFocus() const {
  return talk->open ? std::optional(talk->focus) : std::nullopt;
}

void GameRoot::Narrate(std::string_view line) {
  // An empty line is the sign to end the narration.
  line.empty() ? talk->EndNarration() : talk->Narrate(line);
}

}  // namespace Dravo::View
