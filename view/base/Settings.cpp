#include "view/base/Settings.h"

#include <type_traits>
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

namespace {

// Calls each(key in the store, setting, default) for all of them.
template <class Each>
void EachSetting(const Each& each) {
  each("set.volume", volume, 0.8f);
  each("set.music", music, 0.55f);
  each("set.shake", shake, 1.f);
  each("set.fullscreen", fullscreen, Engine::TheScreen().full);
  each("set.postfx", postFx, true);
  each("set.numbers", damageNumbers, true);
  each("set.look", lookAhead, true);
  each("set.lang", language, 0);
  each("set.aim", aimMode, int(AutoAim));
  each("set.zoom", zoom, Engine::IsTouchDevice() ? 1.5f : 1.f);
}

}  // namespace

void Load() {
  EachSetting([](std::string_view key, auto& setting, auto standard) {
    if constexpr (std::is_same_v<decltype(standard), bool>) {
      setting = Engine::Stored(key, int(standard)) == 1;
    } else {
      setting = Engine::Stored(key, standard);
    }
  });
  aimMode = Sim::Clamp(aimMode, 0, int(AimNames.size()) - 1);
  zoom = Sim::Clamp(zoom, 1.f, 2.f);
  Apply();
}

void Save() {
  EachSetting([](std::string_view key, const auto& setting, auto standard) {
    Engine::Store(key, std::conditional_t<std::is_same_v<decltype(standard), bool>, int, decltype(standard)>(setting));
  });
  Engine::FlushStore();
  Apply();
}

void Apply() {
  Snd::master = volume;
  Snd::musicVolume = music;
  PostFx::SetEnabled(postFx);
  static int shownLanguage = -1;
  if (std::exchange(shownLanguage, language) != language) Words::Refresh();

  const Engine::Screen& screen = Engine::TheScreen();
  if (screen.full == fullscreen) return;
  if (fullscreen) {
    Engine::SetWindow(screen.nativeW, screen.nativeH, true);
    return;
  }
  // The largest window that leaves some of the desktop free.
  constexpr std::pair<int, int> sizes[] = {{2560, 1440}, {1920, 1080}, {1600, 900}, {1280, 720}};
  for (const auto& [w, h] : sizes) {
    const bool fits = float(w) <= 0.92f * float(screen.nativeW) && float(h) <= 0.88f * float(screen.nativeH);
    if (fits || w == 1280) return Engine::SetWindow(w, h, false);
  }
}

}  // namespace Dravo::View::Settings
