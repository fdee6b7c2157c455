#include "view/shell/GameRoot.h"

#include <random>

#include "engine/App.h"
#include "engine/Files.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Town.h"
#include "sim/floors/Setup.h"
#include "sim/progress/History.h"
#include "sim/progress/Rides.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/town/Scenes.h"
#include "sim/town/TownDoors.h"
#include "sim/world/CheckDeeds.h"
#include "sim/world/World.h"
#include "view/base/PostFx.h"
#include "view/base/ProgressStore.h"
#include "view/base/Snd.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

constexpr Color Sand{1, 0.88f, 0.6f, 1};
constexpr float Fade = 0.6f;                        // volume that new music gains in a second
constexpr float GallopTime = 4, SunsetTime = 4.5f;  // seconds
constexpr Vec2 Middle{0.5f, 0.5f};

// For what does not depend on the seed of a run.
Rng RandomRng() {
  return Rng(std::random_device{}());
}

}  // namespace

// === Title, town, new runs

void GameRoot::ToTitle(const std::string& notice) {
  StoreBeforeLeaving();
  state = State::Title;
  pages->CloseAll();
  talk->Close();
  ReplaceWorld(nullptr);
  hud->Show(false);
  PostFx::Neutral();
  Engine::TheStage().ambient.reset();
  Engine::TheStage().camera.clear = {0, 0, 0};
  Snd::MusicLayer({});
  Snd::Music("Mus_title", Fade);
  Snd::Ambience({});
  Iris(IrisOpen, 0.8f, Middle, 0);
  OpenTitle(notice);
}

const HeroDef& GameRoot::UnlockedOrFirst(const HeroDef& hero) const {
  return progress.HeroLocked(hero) ? Content::Heroes.front() : hero;
}

void GameRoot::NewRun(const RunSetup& how) {
  const HeroDef& hero = UnlockedOrFirst(how.hero ? *how.hero : Content::Hero(progress.rider));
  const uint64_t seed = how.seed ? *how.seed : std::random_device{}();
  auto next = std::make_unique<World>(World::Start{.seed = seed,
                                                   .hero = &hero,
                                                   .difficulty = progress.difficulty,
                                                   .loadout = how.loadout ? *how.loadout : progress.LoadoutOf(hero),
                                                   .progress = &progress,
                                                   .tutorial = !progress.tutorialDone && !how.seed});
  progress.place.reset();
  progress.settled.clear();
  Rng rng = RandomRng();
  RunStarted(progress, *next, rng);
  SaveProgress(progress);
  StartWorld(std::move(next));
}

static std::unique_ptr<World> MakeTown(Progress& progress, const HeroDef& hero, const Loadout& loadout) {
  return std::make_unique<World>(World::Start{.seed = 1,
                                              .hero = &hero,
                                              .difficulty = progress.difficulty,
                                              .loadout = loadout,
                                              .progress = &progress,
                                              .town = true,
                                              .visit = std::random_device{}()});
}

void GameRoot::EnterTown() {
  if (!progress.tutorialDone) return NewRun({});
  const HeroDef& hero = UnlockedOrFirst(Content::Hero(progress.rider));
  StartWorld(MakeTown(progress, hero, progress.LoadoutOf(hero)));
  if (Town::Arriving(*world) || !progress.place) return;
  if (world->map->RoomAt(*progress.place) >= 0) PlacePlayer(*progress.place);
}

void GameRoot::SwitchTownHero(const HeroDef& hero, const Loadout& loadout) {
  const std::optional<Vec2> at = world ? std::optional(world->player.pos) : std::nullopt;
  StartWorld(MakeTown(progress, hero, loadout), true);
  if (at) PlacePlayer(*at);
  hud->Toast(Upper(hero.name) + " RIDES OUT NEXT", {1, 0.86f, 0.5f, 1});
}

void GameRoot::PlacePlayer(Vec2 at) {
  at = world->ClosestFree(Town::OpenPlace(*world, at), world->player.r);
  world->player.pos = world->player.safePos = at;
  SnapCamera();
}

void GameRoot::ContinueRun() {
  if (!savedRun) return ToTitle(runUnreadable ? Unreadable : "");
  if (std::unique_ptr<World> next = RestoreRun()) {
    StartWorld(std::move(next));
  } else {
    ToTitle(Unreadable);
  }
}

std::unique_ptr<World> GameRoot::RestoreRun() {
  try {
    return World::Load(*savedRun, &progress);
  } catch (const std::exception& bad) {
    MarkRunUnreadable(bad.what());
    return {};
  }
}

// Where the player will stand when he comes back to town; none: where he arrives after a run.
static std::optional<Vec2> PlaceToReturnTo(const World& town) {
  if (Town::Arriving(town)) return {};
  if (!Town::Escorting(town)) return town.player.pos;
  const IntRect office = Town::LotOf(Town::House::Sheriff).inside;
  return Vec2{float(office.x) + 5, float(office.y + office.h) - 5.1f};
}

void GameRoot::StoreBeforeLeaving() {
  if (!world || state == State::Title) return;
  if (world->run.town) progress.place = PlaceToReturnTo(*world);
  SaveProgress(progress);
}

// A run in which developer mode was ever on earns nothing, also when it goes on from a camp. Once the mode is off, the
// run writes into a copy of the progress that is never stored.
void GameRoot::ApplyCheatRules() {
  if (!world || world->run.town) return;
  if (progress.devMode && !world->run.cheated) {
    world->run.cheated = true;
    if (savedRun) WriteRun(*savedRun);
  }
  world->progress = &progress;
  if (!world->run.cheated || progress.devMode) return;
  session.unsavedProgress = progress;
  world->progress = &session.unsavedProgress;
}

// === Floors

void GameRoot::StartWorld(std::unique_ptr<World> next, bool quiet) {
  pages->CloseAll();
  talk->Close();
  ReplaceWorld(std::move(next));
  session.bot = std::make_unique<Bot>(*world, world->run.seed);
  ApplyCheatRules();
  EnterFloor();
  if (!quiet) ShowPlaceName();
}

void GameRoot::EnterFloor() {
  state = State::Play;
  shown = {};
  view->Bind(*world);
  hud->Bind(*world);
  hud->Show(true);
  SnapCamera();
  PostFx::SetBiome(world->CurBiome().biome, world->run.town);
  Iris(IrisOpen, 1, Middle, 0);
  BiomeAudio(*world, Fade);
  Engine::TidyMemory();
}

void GameRoot::ShowPlaceName() {
  Snd::Play("Cue", 0.75f);
  hud->Banner(world->PlaceName(), {}, Sand, Hud::PlaceNameTime);
}

void GameRoot::FloorDone() {
  hud->Show(false);
  if (world->run.tutorial) {
    state = State::Title;
    progress.tutorialDone = true;
    SaveProgress(progress);
    ClearRun();
    return OpenLoading("Dusty Hollow", "You finally made it.", 3, [this] { EnterTown(); });
  }
  session.stopsToPick = world->run.victory ? std::vector<const BiomeDef*>{} : NextBiomes(*world);
  if (session.stopsToPick.empty()) {
    world->run.victory = true;
    EndRun(true);
    return RideOn(nullptr);
  }
  state = State::Route;
  OpenRoute();
}

void GameRoot::PickRoute(int way) {
  if (state != State::Route || way < 0 || way >= int(session.stopsToPick.size())) return;
  const BiomeDef* to = session.stopsToPick[size_t(way)];
  session.stopsToPick.clear();
  Iris(IrisOpen, 0.6f, Middle, 0);
  RideOn(to);
}

void GameRoot::RideOn(const BiomeDef* to) {
  state = State::Gallop;
  session.nextStop = to;
  pages->CloseAll();
  if (to) {
    Snd::MusicLayer({});
    Snd::Music("Mus_ride", Fade);
    Snd::Ambience({});
  }
  OpenGallop(to, to ? GallopTime : SunsetTime);
}

void GameRoot::FinishGallop() {
  if (state != State::Gallop) return;
  if (world->run.victory) return ShowEnd(true);
  try {
    AdvanceFloor(*world, session.nextStop->key);
  } catch (const std::exception& failed) {
    Engine::Warn(failed.what());
    return ToTitle("There is no way on from here. Your ride starts again from its last camp.");
  }
  pages->CloseAll();
  EnterFloor();
  ShowPlaceName();
}

// === The end of a run

// Adds the result of a run to the progress, however it ended. The progress is stored before the saved run is deleted,
// so that a power cut between the two costs nothing: a saved run that is settled is not offered again. The last unlocks
// are queued here, as no tick follows that would do it.
void GameRoot::Settle(World& ridden, RideEnd how) {
  progress.settled = std::to_string(ridden.run.seed);
  lastPapers = 0;
  if (ridden.run.cheated && !progress.devMode) return;  // while the mode is on, this progress is never stored
  CheckDeeds(ridden);
  for (const SimEvent& e : ridden.events) {
    if (const auto* unlock = std::get_if<UnlockEvent>(&e)) QueueUnlock(*unlock);
  }
  ridden.events.clear();
  progress.BankRun(ridden.run, ridden.player.hero);
  LogRun(progress, ridden, how);
  Rng rng = RandomRng();
  lastPapers = SettleRun(progress, ridden, how == RideEnd::Lost, rng);
}

// Called at the moment of victory or death: closing the game before the last page does not undo it.
void GameRoot::EndRun(bool victory) {
  if (std::exchange(session.runSettled, true)) return;
  Settle(*world, victory ? RideEnd::Won : RideEnd::Lost);
  const int score = world->run.Score();
  if (score > progress.best && !world->run.cheated) {
    progress.best = score;
    progress.bestSeed = RunState::SeedText(world->run.seed);
  }
  SaveProgress(progress);
  ClearRun();
}

void GameRoot::Forfeit() {
  if (world && world->run.town) return;
  const bool tutorial = world && world->run.tutorial;
  if (world && !tutorial && !session.runSettled) Settle(*world, RideEnd::Quit);
  SaveProgress(progress);
  ClearRun();
  state = State::Title;
  hud->Show(false);
  pages->CloseAll();
  if (tutorial) return OpenTutorialLoading();
  OpenLoading("Dusty Hollow", {}, 2, [this] { EnterTown(); });
}

void GameRoot::ForfeitSavedToTown() {
  if (const auto ridden = savedRun ? RestoreRun() : nullptr) Settle(*ridden, RideEnd::Quit);
  SaveProgress(progress);
  ClearRun();
  EnterTown();
}

void GameRoot::ShowEnd(bool victory) {
  EndRun(victory);
  hud->Show(false);
  state = State::End;
  endLeaving = false;
  endShownAt = Engine::Now();
  Snd::Music({}, Fade);
  Snd::Ambience({});
  Snd::Stinger(victory ? "Mus_victory" : "Mus_death", 1);
  pages->CloseAll();
  victory ? Iris(IrisOpen, 0.1f) : Iris(0, 0.35f);
  victory && world->Final() ? OpenThanks() : OpenEnd(victory);
}

// Unlocks are announced first; then ShowUnlocks enters the town.
void GameRoot::LeaveEnd() {
  if (autoplay) return NewRun(firstRun);
  if (state == State::End && (!unlockQueue.empty() || unlocks->open)) {
    endLeaving = true;
    pages->Top()->rootNode->takesInput = false;  // a press that closes an announcement presses nothing on this page
  } else {
    EnterTown();
  }
}

}  // namespace Dravo::View
