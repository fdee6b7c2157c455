#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Room.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

namespace {

constexpr float Fade = 0.6f, CalmFade = 0.1f, CalmTime = 1.6f;

}  // namespace

void GameRoot::BiomeAudio(float fade) {
  const std::string& look = ConstWorld().CurBiome().Look();
  const std::string_view special = ConstWorld().run.town ? "Mus_hollow" : ConstWorld().Final() ? "Mus_outskirts" : "";
  if (!special.empty()) {
    Snd::Music(special, fade);
    Snd::MusicLayer({});
  } else {
    Snd::Music("Mus_" + look, fade);
    Snd::MusicLayer("Mus_" + look + "_fight");
  }
  Snd::Ambience("Amb_" + look);
}

void GameRoot::BossMusic() {
  const std::string own = ConstWorld().boss ? ConstWorld().boss->def->Music() : std::string();
  Snd::MusicLayer({});
  Snd::Music(Snd::HasMusic(own) ? own : "Mus_boss", Fade);
}

// Friends gallop in to help against the last boss.
void GameRoot::PosseMusic() {
  Snd::MusicLayer({});
  Snd::Music("Mus_posse", 0.3f);
  Snd::Play("Bugle", 0.8f, 1, 0);
}

void GameRoot::UpdateAudio(float dt) {
  const bool playing = state == State::Play && !Paused();
  const Room* room = world ? ConstWorld().CurRoom() : nullptr;
  const bool fight = playing && room && room->fighting && !ConstWorld().boss;
  Snd::Fight(fight ? 1 : 0);
  if (!playing) return;

  // A fight in a store cuts the music, and a silence follows it.
  if (ConstWorld().robbedKeeper && !shopFight && !ConstWorld().boss) {
    shopFight = true;
    shopCalmT = 0;
    Snd::MusicLayer({});
    Snd::MusicNow("Mus_shopfight");
  } else if (!ConstWorld().robbedKeeper && shopFight && shopCalmT <= 0) {
    shopCalmT = CalmTime;
    Snd::MusicNow({});
  }
  if (shopFight && shopCalmT > 0) {
    shopCalmT -= dt;
    if (shopCalmT <= 0) {
      shopFight = false;
      if (!ConstWorld().boss) BiomeAudio(CalmFade);
    }
  }
  if (shopFight) return;

  const bool hunted = fight && room->hunters;
  if (hunted != huntMusic) {
    huntMusic = hunted;
    if (hunted) {
      Snd::MusicLayer({});
      Snd::Music("Mus_hunters", Fade);
    } else if (!ConstWorld().boss) {
      BiomeAudio(Fade);
    }
  }

  ambienceT -= dt;
  if (ambienceT <= 0) {
    ambienceT = Random(7, 16);
    if (!fight) Snd::Play("AmbFx_" + ConstWorld().CurBiome().Look(), Random(0.5f, 0.85f), 1, 0.08f);
  }
}

}  // namespace Dravo::View
