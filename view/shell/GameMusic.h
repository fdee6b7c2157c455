#pragma once
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

void BiomeAudio(const WorldState& w, float fade);  // the music and the ambience of a floor; `fade` as in Snd::Music
void BossMusic(const WorldState& w);
void PosseMusic();  // while the posse gallops in, against the last boss

// Changes a floor's music with what happens there, and now and then plays a single sound of the place.
class GameMusic {
 public:
  void Update(const WorldState* w, float dt);  // once a frame; null on the title, and while the game is paused

 private:
  bool huntMusic = false, shopFight = false;
  // Seconds: of silence that is left after a fight in a store, and until the next sound of the place.
  float shopCalmT = 0, ambienceT = 6;
};

}  // namespace Dravo::View
