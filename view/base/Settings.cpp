#include "view/base/Settings.h"

#include <utility>

#include "engine/App.h"
#include "engine/Store.h"
#include "sim/base/Vec.h"
#include "view/base/PostFx.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View::Settings {

float volume = 0.8f, music = 0.55f;
float shake = 1;
bool fullscreen = false, postFx = true, damageNumbers = true, lookAhead = true;
int language = 0, aimMode = AutoAim;
float zoom = 1;

void Load() {
  using Engine::Stored;
  const auto flag = [](std::string_view key, bool fallback) { return Stored(key, fallback ? 1 : 0) == 1; };
  volume = Stored("set.volume", 0.8f);
  music = Stored("set.music", 0.55f);
  shake = Stored("set.shake", 1.f);
  fullscreen = flag("set.fullscreen", Engine::TheScreen().full);
  postFx = flag("set.postfx", true);
  damageNumbers = flag("set.numbers", true);
  lookAhead = flag("set.look", true);
  language = Stored("set.lang", 0);
  aimMode = Sim::Clamp(Stored("set.aim", AutoAim), 0, 2);
  zoom = Sim::Clamp(Stored("set.zoom", Engine::IsTouchDevice() ? 1.5f : 1.f), 1.f, 2.f);
  Apply();
}

void Save() {
  using Engine::Store;
  Store("set.volume", volume);
  Store("set.music", music);
  Store("set.shake", shake);
  Store("set.fullscreen", int(fullscreen));
  Store("set.postfx", int(postFx));
  Store("set.numbers", int(damageNumbers));
  Store("set.look", int(lookAhead));
  Store("set.lang", language);
  Store("set.aim", aimMode);
  Store("set.zoom", zoom);
  Engine::FlushStore();
  Apply();
}

void Apply() {
  Snd::master = volume;
  Snd::musicVolume = music;
  PostFx::SetEnabled(postFx);
  static int shown = -1;
  if (std::exchange(shown, language) != language) Words::Refresh();

  const Engine::Screen& screen = Engine::TheScreen();
  if (screen.full == fullscreen) return;
  if (fullscreen) {
    Engine::SetWindow(screen.nativeW, screen.nativeH, true);
    return;
  }
  constexpr std::pair<int, int> sizes[] = {{2560, 1440}, {1920, 1080}, {1600, 900}, {1280, 720}};
  for (const auto& [w, h] : sizes) {
    const bool fits = float(w) <= 0.92f * float(screen.nativeW) && float(h) <= 0.88f * float(screen.nativeH);
    if (fits || w == 1280) return Engine::SetWindow(w, h, false);
  }
}

}  // namespace Dravo::View::Settings
