/*
 * Starts, saves, continues and ends rides. NewRun and ContinueRun both hand a complete World to
 * StartWorld, which clears the old session and enters the floor. After a floor, FloorDone either
 * goes on through PickRoute, which advances the same world and enters it again, or ends in
 * ShowEnd. ShowEnd and Forfeit settle the old world before NewRun replaces it, so the player goes
 * straight into another ride.
 */
#include <chrono>
#include <random>

#include "engine/Files.h"
#include "sim/content/Content.h"
#include "view/base/Kept.h"
#include "view/base/PostFx.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

constexpr Color Sand{1, 0.88f, 0.6f, 1};

}  // namespace

std::string GameRoot::SavePath() {
  return Engine::DataFolder() + "run.json";
}

void GameRoot::NewRun(const Ride& how) {
  const uint64_t seed = how.seed ? *how.seed : std::random_device{}();
  // A rider that is still locked, or none at all, gives way to the first of Content::Heroes.
  const HeroDef* hero = how.hero && !progress.HeroLocked(*how.hero) ? how.hero : &Content::Heroes.front();
  StartWorld(std::make_unique<World>(World::Start{
      .seed = seed, .hero = hero, .difficulty = how.difficulty, .loadout = how.loadout, .progress = &progress}));
}

// The file stays where it is, whatever happens: only a finished run removes it.
std::optional<SaveData> GameRoot::SavedRun() {
  const std::optional<std::string> text = Engine::ReadFile(SavePath());
  if (!text) return {};
  try {
    return SaveData::FromJson(*text);
  } catch (const BadSave& bad) {
    Engine::Warn(std::string("Load failed: ") + bad.what());
    return {};
  }
}

bool GameRoot::ContinueRun() {
  const std::optional<SaveData> saved = SavedRun();
  if (!saved) return false;
  std::unique_ptr<World> next;
  try {
    // The new world is built aside, so a failed load leaves the one being played as it was.
    next = World::Load(*saved, &progress);
  } catch (const std::exception& bad) {
    Engine::Warn(std::string("Load failed: ") + bad.what());
    return false;
  }
  StartWorld(std::move(next));
  return true;
}

void GameRoot::SaveRun() {
  const std::string trouble = Engine::WriteFile(SavePath(), world->floorSave.ToJson());
  if (trouble.empty()) {
    hud->Toast("RUN SAVED", {0.7f, 1, 0.6f, 1});
    hud->Small("Continue from the title screen. It starts again from this camp.");
    Snd::Play("UiConfirm", 0.9f);
  } else {
    Engine::Warn("Save failed: " + trouble);
    hud->Toast("Could not save", {1, 0.5f, 0.4f, 1});
    hud->Small({});
  }
}

void GameRoot::StartWorld(std::unique_ptr<World> next) {
  pages->CloseAll();
  // Only the Session part of GameRoot is reset. The old bot goes with it, before the old world
  // does, and the new bot needs the new world in place.
  static_cast<Session&>(*this) = Session{};
  world = std::move(next);
  bot = std::make_unique<Bot>(*world, world->run.seed);
  EnterFloor();
  Snd::Play("Cue", 0.75f);
  hud->Banner(world->CurBiome().name, {}, Sand, 3.2f);
}

// Everything that shows the world starts afresh with each floor.
void GameRoot::EnterFloor() {
  view->Bind(*world);
  SnapCamera();
  PostFx::SetBiome(world->CurBiome().biome, true, world->run.town);
  BiomeAudio(0.6f);
}

void GameRoot::FloorDone() {
  trails = world->victory ? std::vector<const BiomeDef*>{} : world->NextBiomes();
  if (trails.empty()) {
    // A floor with nothing after it counts as won too, so both flags are set before the run is
    // settled.
    world->victory = world->run.victory = true;
    return ShowEnd(true);
  }
  PickRoute(0);  // there is no map to choose on yet
}

void GameRoot::PickRoute(int way) {
  if (way < 0 || way >= int(trails.size())) return;
  const std::string next = trails[size_t(way)]->key;
  // With the list empty, a second pick fails the range check above and cannot advance another
  // floor.
  trails.clear();
  world->AdvanceFloor(next);
  EnterFloor();
  Snd::Play("Cue", 0.75f);
  hud->Banner(world->CurBiome().name, {}, Sand, 3.2f);
}

// What a ride leaves behind, however it ended.
void GameRoot::Settle() {
  // Before the tutorial check: a finished tutorial removes the file too, but banks nothing.
  Engine::EraseFile(SavePath());
  if (world->run.tutorial) return;
  world->CheckDeeds();
  progress.BankRun(world->run, world->player.hero);
  Keep(progress);
}

void GameRoot::Forfeit() {
  Settle();
  NewRun(ride);
}

void GameRoot::ShowEnd(bool victory) {
  Settle();
  if (Snd::Has("Death")) {
    Snd::Stinger(victory ? "Mus_victory" : "Mus_death", 1);
  } else {
    Snd::Play(victory ? "StingWin" : "StingLose");
  }
  NewRun(ride);
}

}  // namespace Dravo::View
