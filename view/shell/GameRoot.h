#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/world/SaveData.h"
#include "view/dev/DevPanel.h"
#include "view/hud/Hud.h"
#include "view/hud/TouchPad.h"
#include "view/pages/BossCard.h"
#include "view/pages/Pages.h"
#include "view/pages/TalkBox.h"
#include "view/pages/TrailMap.h"
#include "view/pages/UnlockBox.h"
#include "view/shell/Session.h"

namespace Dravo::View {

class WorldView;

// The one object that the engine runs. It owns the world that is being played, turns time and devices into steps of the
// simulation, and hands what happened to everything that shows it. An open page stops the world. Each heading names its
// file.
//
// One part of the game owns the input at a time: an announcement, the top page, whoever talks, the map, a boss's card
// or the rider (CurrentOwner, in Driver.cpp); the engine's Input.h tells what that means for a press. The game runs in
// steps of a 60th of a second, as many as fit into the frame; after each, Happened answers its events. Then everything
// is shown as it is now.
//
// What must hold:
// - An answer to what happened can bring another world, or none: whoever asked for it looks at `world` again.
// - What is earned is stored in the frame in which it happens, not when the ride ends: a player may leave at any time.
// - Display, view and pages are told things and hand wishes back. None of them is handed this object.
class GameRoot : public Engine::Game, public Session {
 public:
  GameRoot();
  ~GameRoot() override;
  void Start() override;
  void Frame() override;
  void Quitting() override { LeaveWorld(); }

  // In town the game is played as on a ride. Only the title has no world.
  enum class State {
    Title,
    Play,
    Reward,  // a boss is beaten: where next?
    Ride,    // on the way there
    End,     // of a run
  };
  State state = State::Title;

  Progress progress;
  std::unique_ptr<Hud> hud;
  std::unique_ptr<WorldView> view;
  std::unique_ptr<Pages> pages;
  std::unique_ptr<BossCard> bossCard;
  std::unique_ptr<IrisWipe> iris;

  // For tests, pictures and developers
  bool god = false, oneShot = false;
  bool autoplay = false;  // the rider plays by itself
  float autoSpeed = 1;
  std::function<InputState(World&)> testInput;  // comes before every device

  // --- Runs.cpp: from the title to the end of a run
  struct Ride {
    std::optional<uint64_t> seed;    // none: a new one, or the tutorial while that is not done
    const HeroDef* hero = nullptr;   // none: the last one chosen
    std::optional<Loadout> loadout;  // none: his last one
  };
  Ride ride;  // with a seed the game starts on it, without a title
  void ToTitle(const std::string& notice = {});
  void NewRun(const Ride& how);
  void EnterTown();
  void SwitchTownHero(const HeroDef& hero, const Loadout& loadout);  // in town, where he stands
  void LeaveWorld();
  void ContinueRun();         // to the title when it cannot be restored
  void ForfeitSavedToTown();  // from the title
  void Forfeit();
  void PickRoute(int way);
  void FinishRide();  // the way to the next stop, or into the sunset
  void ShowEnd(bool victory);
  void LeaveEnd();
  void StartWorld(std::unique_ptr<World> next, bool quiet = false);
  void EnterFloor();
  int lastPapers = 0;  // paper dollars that the last run brought

  // --- SavedRun.cpp: the ride that waits at a camp
  std::optional<SaveData> savedRun;
  void SaveRun();
  void ClearRun();
  void ReadRun();

  // --- UnlockQueue.cpp: what was unlocked waits for a quiet moment
  void QueueUnlock(const UnlockEvent& e);

  // --- Menus.cpp: pages that are not the game's own, and what their buttons do
  void OpenPause();
  void OpenSettings();
  void OpenLedger();
  void OpenDeeds();
  void Looked(const std::string& key);
  void FlipDevMode();
  void Wipe();
  bool Paused() const;  // nothing moves; under other pages the screen lives on

  // --- FrontPages.cpp: before, between and after the rides. Each page calls what stands behind it.
  void OpenSplash();                          // ToTitle
  void OpenTitle(const std::string& notice);  // ContinueRun, EnterTown, ForfeitSavedToTown, OpenSettings ...
  void OpenTutorialLoading();                 // NewRun({})
  void OpenLoading(const std::string& place, const std::string& sub, float seconds, std::function<void()> then);
  void OpenRide(const BiomeDef* to, float seconds);  // FinishRide; without a stop into the sunset
  void OpenEnd(bool victory);                        // LeaveEnd
  void OpenThanks();                                 // LeaveEnd
  void BossEntrance(float dt);
  bool CardWaits() const;   // for a press
  bool longOpening = true;  // the next title begins at night
  double rideBegan = 0;     // the land goes on where it was when the next page takes over
  static constexpr float IrisOpen = IrisWipe::Open;
  void Iris(float target, float seconds, std::optional<Vec2> middle = {}, std::optional<float> from = {});

  // --- RidePages.cpp
  void OpenHeroSelect();  // NewRun with what was chosen; SwitchTownHero
  TrailMap::Trail Ridden() const;
  void OpenRoute();  // PickRoute with one of `trails`

  // --- TalkPages.cpp: what is said and announced over the game
  std::unique_ptr<TalkBox> talk;
  std::unique_ptr<UnlockBox> unlocks;
  bool SomebodyTalks();  // once a frame, before pages and game read their keys; true: these keys are taken
  void OpenTalk(const std::string& words, Vec2 at);  // "name|line"
  std::optional<Vec2> TalkFocus() const;             // where to look; none: nobody speaks
  void Narrate(const std::string& line);             // over the running game; empty: that was all

  // --- TownPages.cpp
  void OpenTownPage(TownMenuEvent::Page page, const std::string& house = {});  // never during a talk

  // --- Display.cpp: what lies over the game
  void UpdateHud();
  Vec2 Pointer();  // pixels of the screen

  // --- Thumbs.cpp: the controls on a phone; none elsewhere
  std::unique_ptr<TouchPad> touch;
  void FollowThumbs();  // before anybody reads keys
  void LatchThumbs();
  void AddThumbs(InputState& input);
  Vec2 ThumbPointer() const;  // on the screen
  Vec2 thumbAim;              // in the world; zero: none yet

  // --- Developer.cpp: short cuts for trying things out
  std::unique_ptr<DevPanel> devPanel;
  Engine::Text* devLabel = nullptr;
  void MakeDevPanel();
  bool Developing();
  void DevJump(std::string_view stop, std::string_view boss, bool lake, std::string_view place);

  // --- Driver.cpp: real time and devices into steps
  enum Owner : uint32_t { Nobody, Rider, Map, Card, Talker, Announcer, Developer, FirstPage };
  Engine::InputOwner CurrentOwner() const;
  uint32_t OwnerId() const { return CurrentOwner().id; }
  void PlayTick(float dt);

  // --- Happened.cpp: who answers what happened
  void Happened(const SimEvent& e);

  // --- Camera.cpp: where the camera looks
  void BossIntro(const std::string& name, int reward, Vec2 at);
  void PosseRide(bool on);

  // --- Music.cpp
  void BiomeAudio(float fade);
  void BossMusic();

 private:
  void PressAlone();
  double pressedAt = 0;

  // --- Happened.cpp
  void OnUnlock(const UnlockEvent& e);
  void OnPickup(const SimEvent& e);
  void OnBossDie(const SimEvent& e);
  void OnWarp(const SimEvent& e);
  void OnTalk(const SimEvent& e);
  void OnNarrate(const SimEvent& e);
  void OnTownMenu(const TownMenuEvent& e);
  void OnTrailStart();
  bool saveProgressSoon = false;  // at the end of the frame

  // --- Runs.cpp
  std::unique_ptr<World> Restored();  // none: that ride is spoiled
  void FloorDone();
  void RideOn(const BiomeDef* to);
  void MindCheats();
  void EndRide(bool victory);
  void Settle(World& ridden, RideEnd how);
  void Place(Vec2 at);
  void Announce();
  bool endLeaving = false;
  double endShownAt = 0;

  // --- SavedRun.cpp
  void SpoiledRun(const std::string& why);
  void SetSpoiledAside();
  void StoreRun(SaveData camp);
  void TellOfSaving();
  static constexpr char Unreadable[] =
      "The saved ride cannot be read. Its file stays where it is, in case somebody can.";
  bool runSpoiled = false;  // there is a file, but no ride can be made from it
  bool savingRun = false;

  // --- UnlockQueue.cpp
  void ShowUnlocks(float dt);
  std::vector<Unlocked> unlocked;
  float unlockWait = 0;

  // --- Driver.cpp
  InputState BuildInput();
  void LatchPresses();
  bool Step();

  // --- Camera.cpp
  void SnapCamera();
  Vec2 InHouse(Vec2 chest) const;
  void UpdateCamera(float dt);
  Vec2 CameraTarget(float dt);
  Vec2 OverWords(Vec2 look, float hat) const;
  Vec2 TalkLook(Vec2 speaker) const;
  Vec2 LookAhead(Vec2 from) const;

  // --- Music.cpp
  void UpdateAudio(float dt);
};

}  // namespace Dravo::View
