#include "view/shell/GameRoot.h"

// Until these pages are there the words pass in the line under the messages.
namespace Dravo::View {

void GameRoot::OpenTalk(const std::string& words, Vec2) {
  hud->Small(words.substr(words.find('|') + 1));
}

std::optional<Vec2> GameRoot::TalkFocus() const {
  return {};
}

void GameRoot::Narrate(const std::string& line) {
  hud->Small(line);
}

void GameRoot::OpenItemCards(const std::vector<Unlocked>&) {}

void GameRoot::OpenRiderPoster(const HeroDef&) {}

bool GameRoot::UnlocksOpen() const {
  return false;
}

}  // namespace Dravo::View
