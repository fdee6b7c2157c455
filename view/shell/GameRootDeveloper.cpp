/*
 * Connects the developer panel to the running game and carries out the jumps chosen in it.
 * MakeDevPanel has to run first, because UpdateDevPanel uses the panel and its label without a
 * check. The panel itself only calls back into GameRoot: a jump goes to DevJump, which swaps or
 * rebuilds the world and then brings pages, screen and HUD into line with it.
 */
#include "view/shell/GameRoot.h"

#include <random>

#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "sim/world/DevCommands.h"
#include "sim/world/World.h"
#include "view/pages/RidersPage.h"

namespace Dravo::View {

void GameRoot::MakeDevPanel() {
  devPanel = std::make_unique<DevPanel>(
      DevPanel::Actions{.god = &god,
                        .jump = [this](const DevPanel::Jump& to) { DevJump(to.stop, to.boss, to.withLake, to.place); },
                        .playerMoved = [this] { SnapCamera(); },
                        .replayOpening =
                            [this] {
                              // Set before ToTitle, so that the flag already stands when the title
                              // begins.
                              longOpening = true;
                              ToTitle();
                            }});
  Engine::Canvas& canvas = Engine::MakeCanvas("Developer mode", 60);
  canvas.takesHits = false;
  devLabel = &UiKit::Write(canvas.root, "DEVELOPER MODE", UiKit::Label(22, {1, 0.45f, 0.3f, 0.9f}),
                           {UiKit::BottomRight, {}, {420, 30}}, Engine::Align::LowerRight);
}

// Returns whether the panel has used this frame's keys.
bool GameRoot::UpdateDevPanel() {
  const Vec2 edge = UiKit::Edge();
  const bool playing = state == State::Play;
  devLabel->Show(progress.devMode);
  const bool riders = pages->Find<RidersPage>() != nullptr;  // their page has a wide button in that corner
  devLabel->pos = {-edge.x - (playing && !riders ? 340 : 0), riders ? 142 : edge.y};
  // An open panel owns the input (CurrentOwner), so it has to close along with developer mode, or
  // the player could no longer act.
  if (!progress.devMode) {
    if (devPanel->open) devPanel->Close();
    return false;
  }
  if (devPanel->open) {
    devPanel->Update();
    return true;
  }
  // `playing` comes first, so the world is only touched during play. A dead player, an open page
  // or a talk keeps F10 from opening the panel.
  const bool free = playing && pages->Empty() && !talk->open && !world->playerDead;
  if (!free || !Engine::Pressed(Engine::Key::F10)) return false;
  hud->mapPinned = false;
  devPanel->Show(*world);
  return true;
}

// From town or the tutorial this starts a new run. A run that is under way goes on with all that the player carries.
void GameRoot::DevJump(std::string_view stop, std::string_view boss, bool lake, std::string_view place) {
  if (!world || world->run.town || world->run.tutorial) {
    const HeroDef& hero = UnlockedOrFirst(Content::Hero(progress.rider));
    progress.place.reset();
    StartWorld(std::make_unique<World>(World::Start{.seed = std::random_device{}(),
                                                    .hero = &hero,
                                                    .difficulty = progress.difficulty,
                                                    .loadout = progress.LoadoutOf(hero),
                                                    .progress = &progress}),
               true);
  }
  // The order matters: DevGoto looks for the place on the floor that DevFloor has just made, and
  // EnterFloor comes after both.
  DevFloor(*world, stop, boss, lake);
  if (!place.empty()) DevGoto(*world, place);
  pages->CloseAll();
  EnterFloor();
  Iris(IrisOpen, 0.6f, Vec2{0.5f, 0.5f});
  hud->Banner(world->CurBiome().name, {}, {1, 0.88f, 0.6f, 1}, 2.2f);
}

}  // namespace Dravo::View
