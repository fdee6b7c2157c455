#include "view/shell/GameRoot.h"

#include "sim/content/Content.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Snd.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

void GameRoot::On(const UnlockEvent& e) {
  QueueUnlock(e);
  saveProgressSoon = true;
}

// Paper dollars are stored at once, together with what they were paid for.
void GameRoot::On(const PickupEvent& e) {
  view->feedback.On(e);
  saveProgressSoon |= e.kind == PickupKind::Paper;
}

void GameRoot::On(const BossDieEvent& e) {
  view->feedback.On(e);
  BiomeAudio(ConstWorld(), 0.6f);
  saveProgressSoon = true;
}

void GameRoot::On(const WarpEvent& e) {
  SnapCamera();
  Iris(IrisOpen, 0.4f, Vec2{0.5f, 0.5f}, 0);
  Snd::Play("Door", 0.7f, e.intoHouse ? 1 : 1.15f, 0.06f);
}

void GameRoot::On(const TalkEvent& e) {
  saveProgressSoon |= ConstWorld().run.town;  // a talk there may be a step of the story
  if (!autoplay) OpenTalk(e.words, e.at);
}

void GameRoot::On(const NarrateEvent& e) {
  saveProgressSoon |= e.words.empty();  // the narration has ended, and is not told again
  if (!autoplay) Narrate(e.words);
}

// The page opens at once, or after the talk (in Frame).
void GameRoot::On(const TownMenuEvent& e) {
  session.townPage = [this, page = e.page, house = e.house] { OpenTownPage(page, house); };
  if (!talk->open) std::exchange(session.townPage, nullptr)();
}

// Nothing opens during a talk: then the player has to step off the trail and onto it again.
void GameRoot::On(const TrailStartEvent&) {
  if (!talk->open) OpenHeroSelect();
}

void GameRoot::On(const SavedEvent& e) {
  view->feedback.On(e);
  SaveRun();
}

void GameRoot::On(const BossEntranceEvent& e) {
  StartBossEntrance(Content::Enemy(ConstWorld().floorBoss), e.at);
}

void GameRoot::On(const PosseComesEvent&) {
  PosseMusic();
}

void GameRoot::On(const LastFightEvent&) {
  BossMusic(ConstWorld());
}

template <class Event>
void GameRoot::On(const Event& e) {
  view->feedback.On(e);
}

void GameRoot::HandleEvent(const SimEvent& event) {
  std::visit([this](const auto& e) { On(e); }, event);
}

}  // namespace Dravo::View
