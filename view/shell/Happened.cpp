#include "view/base/Kept.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

// What moves the game on is answered here, what is seen and heard of it in the world's view. While the rider plays by
// itself nobody talks to it: it would wait for an answer for ever.
void GameRoot::Happened(const SimEvent& e) {
  view->Handle(e);
  switch (e.type) {
    case Ev::Saved:
      return SaveRun();
    case Ev::BossIntro:
      return BossIntro(e.text, int(e.value), e.pos);
    case Ev::BossDie:
      return BiomeAudio(0.6f);
    case Ev::PosseRide:
      return PosseRide(e.value > 0);
    case Ev::Unlock:
      QueueUnlock({e.text, Unlocked::Kind(int(e.value))});
      return Keep(progress);
    case Ev::BountyCleared:
      return Keep(progress);
    case Ev::Warp:
      SnapCamera();
      return Iris(IrisOpen, 0.4f, Vec2{0.5f, 0.5f}, 0);
    case Ev::Talk:
      if (autoplay) return;
      if (world->run.town) Keep(progress);
      return OpenTalk(e.text, e.pos);
    case Ev::Narrate:
      if (autoplay) return;
      if (e.text.empty()) Keep(progress);
      return Narrate(e.text);
    case Ev::TownMenu:
      if (!autoplay) townPage = e.text;
      return;
    case Ev::TrailStart:
      if (!autoplay && !TalkFocus()) OpenHeroSelect();
      return;
    default:
      return;
  }
}

}  // namespace Dravo::View
