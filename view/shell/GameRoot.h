#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "sim/bot/Bot.h"
#include "sim/world/World.h"
#include "view/hud/Hud.h"

namespace Dravo::View {

class WorldView;

// The one object that the engine runs. It owns the world that is being played, turns time and devices into steps of the
// simulation, and hands what happened to everything that shows it. Each heading names its file.
class GameRoot : public Engine::Game {
 public:
  enum class State { Title, Play, Pause, Reward, Ride, End };

  GameRoot();
  ~GameRoot() override;
  void Start() override;
  void Frame() override;
  void Quitting() override {}

  std::unique_ptr<World> world;
  std::unique_ptr<WorldView> view;
  std::unique_ptr<Hud> hud;
  State state = State::Title;

  // For tests, pictures and developers
  bool god = false, oneShot = false;
  bool autoplay = false;  // the rider plays by itself
  float autoSpeed = 1;
  std::function<InputState(World&)> testInput;  // comes before every device

  // --- Runs.cpp: from the first floor to the last
  std::vector<const BiomeDef*> trails;  // offered after a floor
  struct Ride {
    std::optional<uint64_t> seed;  // none: a new one each time
    const HeroDef* hero = nullptr;
    std::vector<int> loadout;
    int difficulty = World::Normal;
  };
  Ride ride;
  void NewRun(const Ride& how);
  bool ContinueRun();  // false when there is no stored run that can be restored
  void SaveRun();
  void StartWorld(bool quiet);
  void EnterFloor();
  void FloorDone();
  void PickRoute(int way);
  void ShowEnd(bool victory);

  // --- Driver.cpp: real time and devices into steps
  void PlayTick(float dt);

  // --- Camera.cpp: where the camera looks, and what the player feels
  void Shake(float amount);
  void HitStop(float seconds) { hitStop = std::max(hitStop, seconds); }
  void SlowMo(float seconds, float scale);
  void Kick(Vec2 by) { camKick += by; }
  void Focus(Vec2 at, float seconds);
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
  float acc = 0;
  float hitStop = 0, slowT = 0, slowScale = 1;
  float endT = -1;     // until the end of a run after its rider's death
  InputState latched;  // presses that no step has seen yet
  std::unique_ptr<Bot> bot;

  // --- Camera.cpp
  void SnapCamera();
  void UpdateCamera(float dt);
  Vec2 CameraTarget(float dt);
  Vec2 camPos, camKick;
  float trauma = 0;
  Vec2 focus;
  float focusT = 0, focusDur = 2.2f;
  float introT = 0;  // of a boss

  // --- Music.cpp
  void UpdateAudio(float dt);
  bool huntMusic = false;
  uint32_t shopFightIn = 0;  // the world whose store keeper is being fought; 0: none
  float shopCalmT = 0;
  float ambienceT = 6;
};

}  // namespace Dravo::View
