#pragma once
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

void BiomeAudio(const WorldState& w, float fade);  // the music and the ambience of a stop
void BossMusic(const WorldState& w);
void PosseMusic();  // friends gallop in to help against the last boss

// Changes the music of a floor with what happens there, and lets its ambience be heard now and then.
class GameMusic {
 public:
  void Update(const WorldState* w, float dt);  // once a frame; null while the game does not go on

 private:
  bool huntMusic = false, shopFight = false;
  float shopCalmT = 0, ambienceT = 6;
};

}  // namespace Dravo::View
