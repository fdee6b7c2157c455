/*
 * Chooses what plays from the state of the world: the floor's music, a boss's, the posse's, or
 * that of hunters and of a fight in a store. Update remembers what it started and acts only on a
 * change; a fight in a store goes before hunters and single sounds, and an open boss fight keeps
 * its music.
 */
#include "view/shell/GameMusic.h"

#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Snd.h"

namespace Dravo::View {

namespace {

constexpr float Fade = 0.6f, CalmFade = 0.1f, CalmTime = 1.6f;  // volume that music gains a second; seconds

}  // namespace

void BiomeAudio(const WorldState& w, float fade) {
  const std::string& look = w.CurBiome().Look();
  const std::string_view special = w.run.town ? "Mus_hollow" : w.Final() ? "Mus_outskirts" : "";
  if (!special.empty()) {
    Snd::Music(special, fade);
    Snd::MusicLayer({});
  } else {
    Snd::Music("Mus_" + look, fade);
    Snd::MusicLayer("Mus_" + look + "_fight");
  }
  Snd::Ambience("Amb_" + look);
}

void BossMusic(const WorldState& w) {
  // Without a boss the name is empty, and the common piece plays.
  const std::string own = w.boss ? w.boss->def->Music() : std::string();
  Snd::MusicLayer({});
  Snd::Music(Snd::HasMusic(own) ? own : "Mus_boss", Fade);
}

void PosseMusic() {
  Snd::MusicLayer({});
  Snd::Music("Mus_posse", 0.3f);
  Snd::Play("Bugle", 0.8f, 1, 0);
}

void GameMusic::Update(const WorldState* w, float dt) {
  const Room* room = w ? w->CurRoom() : nullptr;
  const bool fight = room && room->fighting && !w->boss;
  Snd::Fight(fight ? 1 : 0);
  if (!w) return;

  // A fight in a store cuts the music, and a silence follows it.
  if (w->robbedKeeper && !shopFight && !w->boss) {
    shopFight = true;
    shopCalmT = 0;
    Snd::MusicLayer({});
    Snd::MusicNow("Mus_shopfight");
  } else if (!w->robbedKeeper && shopFight && shopCalmT <= 0) {
    // Set once, as the test for shopCalmT keeps the silence from starting anew each frame. After
    // 1.6 seconds the floor's music returns slowly: at 0.1 a second, half volume takes 5 seconds.
    shopCalmT = CalmTime;
    Snd::MusicNow({});
  }
  if (shopFight && shopCalmT > 0) {
    shopCalmT -= dt;
    if (shopCalmT <= 0) {
      shopFight = false;
      if (!w->boss) BiomeAudio(*w, CalmFade);
    }
  }
  if (shopFight) return;

  const bool hunted = fight && room->hunters;
  if (hunted != huntMusic) {
    huntMusic = hunted;
    if (hunted) {
      Snd::MusicLayer({});
      // The floor's fight layer is taken off first, or it would belong to the wrong piece.
      Snd::Music("Mus_hunters", Fade);
    } else if (!w->boss) {
      BiomeAudio(*w, Fade);
    }
  }

  ambienceT -= dt;
  if (ambienceT <= 0) {
    ambienceT = Random(7, 16);
    if (!fight) Snd::Play("AmbFx_" + w->CurBiome().Look(), Random(0.5f, 0.85f), 1, 0.08f);
  }
}

}  // namespace Dravo::View
