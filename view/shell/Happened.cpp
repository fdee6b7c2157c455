#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

// What moves the game on is answered here, what is seen and heard of it in the world's view.
void GameRoot::Happened(const SimEvent& e) {
  if (e.type == Ev::Saved) SaveRun();
  view->Handle(e);
  if (e.type == Ev::BossIntro) BossIntro(e.text, int(e.value), e.pos);
  if (e.type == Ev::BossDie) BiomeAudio(0.6f);
  if (e.type == Ev::PosseRide) PosseRide(e.value > 0);
}

}  // namespace Dravo::View
