#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "view/hud/Hud.h"
#include "view/pages/Pages.h"
#include "view/shell/Session.h"

namespace Dravo::View {

class WorldView;

// The one object that the engine runs. It owns the world that is being played, turns time and devices into steps of the
// simulation, and hands what happened to everything that shows it. Without a world there are only pages: that is the
// title. An open page stops the world. Each heading names its file.
class GameRoot : public Engine::Game, public Session {
 public:
  GameRoot();
  ~GameRoot() override;
  void Start() override;
  void Frame() override;
  void Quitting() override {}

  Progress progress;
  std::unique_ptr<Hud> hud;
  std::unique_ptr<WorldView> view;
  std::unique_ptr<Pages> pages;

  // For tests, pictures and developers
  bool god = false, oneShot = false;
  bool autoplay = false;  // the rider plays by itself
  float autoSpeed = 1;
  std::function<InputState(World&)> testInput;  // comes before every device

  // --- Runs.cpp: from the first floor to the last
  struct Ride {
    std::optional<uint64_t> seed;  // none: a new one each time
    const HeroDef* hero = nullptr;
    Loadout loadout{};
    int difficulty = World::Normal;
  };
  Ride ride;
  void NewRun(const Ride& how);
  static std::string SavePath();
  std::optional<SaveData> SavedRun();  // none: there is none that can be read
  bool ContinueRun();                  // false when it cannot be restored
  void SaveRun();
  void StartWorld(std::unique_ptr<World> next);
  void EnterFloor();
  void FloorDone();
  void PickRoute(int way);
  void Settle();
  void Forfeit();
  void ShowEnd(bool victory);

  // --- Menus.cpp: pages that are not the game's own, and what their buttons do
  void OpenPause();
  void OpenSettings();
  void FlipDevMode();
  void Wipe();
  bool Paused() const;  // nothing moves; under other pages the screen lives on

  // --- Driver.cpp: real time and devices into steps
  void PlayTick(float dt);

  // --- Camera.cpp: where the camera looks
  void BossIntro(const std::string& name, int reward, Vec2 at);
  void PosseRide(bool on);

  // --- Music.cpp
  void BiomeAudio(float fade);
  void BossMusic();

 private:
  // --- Driver.cpp
  InputState BuildInput();
  void LatchPresses();
  void Step();

  // --- Happened.cpp
  void Happened(const SimEvent& e);

  // --- Camera.cpp
  void SnapCamera();
  void UpdateCamera(float dt);
  Vec2 CameraTarget(float dt);

  // --- Music.cpp
  void UpdateAudio(float dt);
};

}  // namespace Dravo::View
