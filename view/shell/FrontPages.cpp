#include "view/shell/GameRoot.h"

// Until these pages are there the game goes straight on.
namespace Dravo::View {

void GameRoot::OpenSplash() {
  ToTitle();
}

void GameRoot::OpenTitle(const std::string&) {
  savedRun ? ContinueRun() : EnterTown();
}

void GameRoot::OpenTutorialLoading() {
  NewRun({});
}

void GameRoot::OpenLoading(const std::string&, const std::string&, float, std::function<void()> then) {
  then();
}

void GameRoot::OpenRide(const BiomeDef*, float) {
  FinishRide();
}

void GameRoot::OpenEnd(bool, bool) {
  LeaveEnd();
}

void GameRoot::OpenThanks() {
  LeaveEnd();
}

void GameRoot::ShowBossCard(const std::string& name, const std::string& sub, std::string_view, const EnemyDef*) {
  hud->Banner(name, sub, {1, 0.88f, 0.6f, 1}, 2.6f);
}

void GameRoot::HideBossCard() {}

void GameRoot::Iris(float, float, std::optional<Vec2>, std::optional<float>) {}

}  // namespace Dravo::View
