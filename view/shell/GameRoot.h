#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/world/SaveData.h"
#include "view/dev/DevPanel.h"
#include "view/hud/Hud.h"
#include "view/hud/TouchPad.h"
#include "view/pages/BossCard.h"
#include "view/pages/IrisWipe.h"
#include "view/pages/Pages.h"
#include "view/pages/TalkBox.h"
#include "view/pages/TrailMap.h"
#include "view/pages/UnlockBox.h"
#include "view/shell/Session.h"

namespace Dravo::View {

class WorldView;

// The one object that the engine runs. It owns the world that is being played, turns time and devices into ticks of the
// simulation, and hands what happened to everything that shows it. An open page stops the world. Each heading names the
// .cpp file with the code of what stands below it. Tests and tools use only what is public.
//
// One part of the game owns the input at a time: an announcement, the developer panel, the top page, the map, the
// dialogue, a boss's card or the player (CurrentOwner, in GameRootDriver.cpp); the engine's Input.h tells what that
// means for a press. The simulation runs in ticks of a 60th of a second, as many as fit into the frame; after each,
// HandleEvent handles its events. Then everything is drawn as it is now.
//
// What must hold:
// - Handling an event can replace `world` or leave it null: read it again afterwards.
// - What the player earns is stored in the frame in which it happens, not when the run ends: he may quit at any time.
// - HUD, world view and pages get data and callbacks, never this object.
class GameRoot : public Engine::Game {
 public:
  GameRoot();
  ~GameRoot() override;
  void Start() override;
  void Frame() override;
  void Quitting() override { StoreBeforeLeaving(); }

  // Play is the same for the town and for a run. The title has no world, or one that is over and already stored.
  enum class State {
    Title,  // and all loading pages that lead to town or to a run
    Play,
    Route,   // a boss is beaten, and the player picks the next stop
    Gallop,  // on the way to that stop, or into the sunset
    End,     // the last pages of a run
  };
  State state = State::Title;

  std::unique_ptr<World> world;  // none on the title page
  Session session;               // both are reset with the world (ReplaceWorld), and `shown` with each floor
  ShownFloor shown;
  const WorldState& ConstWorld() const;  // files that only read the world do not need World.h, and compile less often
  void ReplaceWorld(std::unique_ptr<World> next);

  Progress progress;
  std::unique_ptr<Hud> hud;
  std::unique_ptr<WorldView> view;
  std::unique_ptr<Pages> pages;
  std::unique_ptr<BossCard> bossCard;

  // For tests, pictures and developers. god: nothing hurts the player; oneShot: each of his hits kills.
  bool god = false, oneShot = false;
  bool autoplay = false;  // the bot plays (sim/bot)
  float autoSpeed = 1;
  std::function<InputState(World&)> testInput;  // replaces the devices

  // --- GameRootRuns.cpp: from the title to the end of a run
  struct RunSetup {
    std::optional<uint64_t> seed;    // none: a new one, or the tutorial while that is not done
    const HeroDef* hero = nullptr;   // null: the one that was selected last
    std::optional<Loadout> loadout;  // none: this hero's last one
  };
  RunSetup firstRun;  // if it has a seed, the game starts with it instead of the title; autoplay repeats it
  void ToTitle(const std::string& notice = {});
  void NewRun(const RunSetup& how);
  void EnterTown();
  void SwitchTownHero(const HeroDef& hero, const Loadout& loadout);  // in town, where the last hero stood
  void Forfeit();
  void ContinueRun();         // at the last camp; to the title when that cannot be restored
  void ForfeitSavedToTown();  // from the title: gives up the saved run
  void PickRoute(int way);    // an index into `stopsToPick`
  void FinishGallop();        // the way to the next stop, or into the sunset, is over
  void ShowEnd(bool victory);
  void LeaveEnd();
  void EnterFloor();

  // --- GameRootSavedRun.cpp: the run that was saved at a camp
  std::optional<SaveData> savedRun;
  void SaveRun();
  void ReadRun();

  // --- GameRootUnlocks.cpp: announcements of unlocks wait for a quiet moment
  std::unique_ptr<UnlockBox> unlocks;
  void QueueUnlock(const UnlockEvent& e);

  // --- GameRootPages.cpp: pages, and what is said over the game
  // Menus that open over the game and over the title.
  void OpenPause();
  void OpenSettings();
  void OpenAlmanac();
  void OpenDeeds();
  void ToggleDevMode();
  bool Paused() const;  // by the pause menu: all movement on the screen stops. Other pages stop only the world

  // Pages before, between and after runs. Behind each stand the functions that it calls.
  void OpenSplash();                          // ToTitle
  void OpenTitle(const std::string& notice);  // ContinueRun, EnterTown, ForfeitSavedToTown, OpenSettings ...
  void OpenTutorialLoading();                 // NewRun({})
  void OpenLoading(const std::string& place, const std::string& sub, float seconds, std::function<void()> then);
  void OpenGallop(const BiomeDef* to, float seconds);  // FinishGallop; null: into the sunset
  void OpenEnd(bool victory);                          // LeaveEnd
  void OpenThanks();                                   // LeaveEnd
  bool longOpening = true;                             // the next title begins at night
  double gallopBegan = 0;  // seconds; the next page goes on from it, so that the landscape does not jump

  void OpenHeroSelect();                                                       // NewRun, SwitchTownHero
  void OpenRoute();                                                            // PickRoute with one of `stopsToPick`
  void OpenTownPage(TownMenuEvent::Page page, const std::string& house = {});  // never during a talk

  // What is said.
  std::unique_ptr<TalkBox> talk;
  bool UpdateTalk();                               // returns whether a talk is open, which stops the world
  void OpenTalk(std::string_view words, Vec2 at);  // "name|line"
  std::optional<Vec2> TalkFocus() const;           // where the speaker is; none: no talk is open
  void Narrate(std::string_view line);             // while the game runs on; an empty line ends it

  // --- GameRootInput.cpp: what the HUD needs to know of devices and pages
  void UpdateHud();
  Vec2 MovePointer();                  // once a frame, as sticks move it on the open map; in pixels of the screen
  std::unique_ptr<TouchPad> touchPad;  // null without a touch screen

  // --- GameRootDeveloper.cpp: shortcuts for trying things out
  std::unique_ptr<DevPanel> devPanel;
  void DevJump(std::string_view stop, std::string_view boss, bool lake, std::string_view place);

  // --- GameRootDriver.cpp: turns real time and devices into ticks of the simulation
  // Who owns the input. For a page it is FirstPage plus its `pageId`.
  enum Owner : uint32_t { Nobody, Playing, Map, Card, Talker, Unlocks, Developer, FirstPage };
  Engine::InputOwner CurrentOwner() const;
  uint32_t OwnerId() const { return CurrentOwner().id; }

  // --- GameRootEvents.cpp
  void HandleEvent(const SimEvent& e);

  // --- GameRootBossEntrance.cpp: from the boss's door to the fight
  void StartBossEntrance(const EnemyDef& boss, Vec2 at);

 private:
  // --- GameRoot.cpp
  void AutoPress();  // for autoplay: presses keys to get past cards and pages
  double autoPressedAt = 0;

  // --- GameRootEvents.cpp
  // The shell answers the events that change the state of the game, its music or the camera.
  void On(const UnlockEvent& e);
  void On(const PickupEvent& e);
  void On(const BossDieEvent& e);
  void On(const WarpEvent& e);
  void On(const TalkEvent& e);
  void On(const NarrateEvent& e);
  void On(const TownMenuEvent& e);
  void On(const TrailStartEvent& e);
  void On(const SavedEvent& e);
  void On(const BossEntranceEvent& e);
  void On(const PosseComesEvent& e);
  void On(const LastFightEvent& e);
  template <class Event>
  void On(const Event& e);        // any other, which Feedback answers
  bool saveProgressSoon = false;  // at the end of this frame

  // --- GameRootRuns.cpp
  const HeroDef& UnlockedOrFirst(const HeroDef& hero) const;
  void StoreBeforeLeaving();
  void StartWorld(std::unique_ptr<World> next, bool quiet = false);  // quiet: the name of the place is not shown
  std::unique_ptr<World> RestoreRun();                               // null: the saved run is unreadable
  void FloorDone();
  void RideOn(const BiomeDef* to);
  void ApplyCheatRules();
  void EndRun(bool victory);
  void Settle(World& ridden, RideEnd how);
  void PlacePlayer(Vec2 at);
  void ShowPlaceName();
  bool endLeaving = false;  // the player has left the last page, but unlocks are still announced over it
  double endShownAt = 0;
  int lastPapers = 0;  // paper dollars into which the last run's gold was changed

  // --- GameRootSavedRun.cpp
  void ClearRun();
  void MarkRunUnreadable(const std::string& why);
  void MoveUnreadableAside();
  void WriteRun(SaveData camp);
  void ReportSaving();
  static constexpr char Unreadable[] =
      "The saved ride cannot be read. Its file stays where it is, in case somebody can.";
  bool runUnreadable = false;  // there is a file, but no run can be restored from it
  bool savingRun = false;      // the file is being written in the background

  // --- GameRootUnlocks.cpp
  void ShowUnlocks(float dt);
  std::vector<Unlocked> unlockQueue;
  float unlockWait = 0;  // seconds for which the moment has been quiet

  // --- GameRootPages.cpp
  void RemoveBadge(const std::string& key);  // the "new" badge of something that was unlocked
  void DeleteProgress();

  std::unique_ptr<IrisWipe> iris;
  static constexpr float IrisOpen = IrisWipe::Open;
  // Moves the radius of the black screen's hole to `target`, as IrisWipe::Start does.
  void Iris(float target, float seconds, std::optional<Vec2> middle = {}, std::optional<float> from = {});

  TrailMap::Trail CurrentTrail() const;  // for maps

  // --- GameRootInput.cpp
  void UpdateTouchPad();  // before anything else reads input
  void LatchTouchPresses();
  void AddTouchInput(InputState& input);
  Vec2 TouchPointer() const;  // in pixels of the screen
  Vec2 touchAim;              // a point in the world; zero: none yet

  // --- GameRootDeveloper.cpp
  Engine::Text* devLabel = nullptr;
  void MakeDevPanel();
  bool UpdateDevPanel();

  // --- GameRootDriver.cpp
  // How many tiles from the player's hand the aim point lies while a stick aims, and while it rests. Bullets only take
  // its direction; dynamite lands there.
  static constexpr float StickAimDistance = 4, RestingAimDistance = 3;
  static bool PadAims();  // the gamepad's right stick is pushed
  static float PadAimDistance() { return PadAims() ? StickAimDistance : RestingAimDistance; }
  void AdvanceWorld(float dt);
  InputState TakeInput();
  void LatchPresses();
  bool Tick();

  // --- GameRootBossEntrance.cpp
  void UpdateBossEntrance(float dt);
  bool BossCardTakesPress() const;  // not at once: the player has to see the card first

  // --- GameRootCamera.cpp: where the camera looks
  void SnapCamera();
  void UpdateCamera(float dt);
  Vec2 CameraTarget(float dt);
};

}  // namespace Dravo::View
