#include "view/shell/GameRoot.h"

#include <stdexcept>
#include <utility>

#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/progress/Marks.h"
#include "sim/state/Player.h"
#include "sim/world/World.h"
#include "view/base/Art.h"
#include "view/base/PostFx.h"
#include "view/base/ProgressStore.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/hud/GameHud.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

using Engine::Key;
using Engine::PadButton;

GameRoot::GameRoot() = default;
GameRoot::~GameRoot() = default;

const WorldState& GameRoot::ConstWorld() const {
  return *world;
}

void GameRoot::ReplaceWorld(std::unique_ptr<World> next) {
  session = {};
  shown = {};
  world = std::move(next);
}

// Throws if the table is missing: without it a seed would give other floors.
static std::string_view PropTable(std::string_view name) {
  const std::string_view table = Engine::FindBytes(name);
  if (table.empty()) throw std::runtime_error("the pack lacks " + std::string(name));
  return table;
}

void GameRoot::Start() {
  const std::string_view props = PropTable("props_manifest"), props3 = PropTable("props_manifest3");
  Content::Build(props, props3);
  Engine::SetFrameRate(120);
  if (Engine::IsTouchDevice()) {
    Engine::SetFrameRate(Clamp(RoundEven(Engine::TheScreen().refreshRate), 60, 120));
    Engine::SetKeepAwake(true);
  }
  Engine::TheStage().camera.clear = {0.09f, 0.05f, 0.03f, 1};
  Words::Start();
  Settings::Load();
  progress = LoadProgress();
  Content::Dress(Art::HasPictures);
  hud = std::make_unique<GameHud>();
  hud->Show(false);
  view = std::make_unique<WorldView>(shown.feel, *hud);
  pages = std::make_unique<Pages>();
  talk = std::make_unique<TalkBox>();
  unlocks = std::make_unique<UnlockBox>();
  bossCard = std::make_unique<BossCard>();
  iris = std::make_unique<IrisWipe>();
  if (Engine::IsTouchDevice()) touchPad = std::make_unique<TouchPad>();
  MakeDevPanel();
  Engine::SetInputOwner([this] { return CurrentOwner(); });
  ReadRun();
  firstRun.seed ? NewRun(firstRun) : OpenSplash();
}

void GameRoot::Frame() {
  const float dt = Engine::Delta();
  Words::FollowDevice();
  if (touchPad) UpdateTouchPad();
  ReportSaving();
  // An announcement, the developer panel, a page, a talk: the first that is open takes the frame, in the order of
  // CurrentOwner. Only when none is open can the player pause, and the world goes on.
  if (unlocks->open) {
    unlocks->Update();
  } else if (!UpdateDevPanel() && !pages->Frame(dt) && state == State::Play && !UpdateTalk()) {
    if (Pressed(Key::Escape) || Pressed(PadButton::Start)) {
      OpenPause();
    } else {
      AdvanceWorld(dt);
    }
  }
  if (session.townPage && !talk->open) {
    std::exchange(session.townPage, nullptr)();
    pages->Top()->followsTalk = true;
  }
  ShowUnlocks(dt);
  if (autoplay) AutoPress();
  Engine::SetCursor(state != State::Play || !pages->Empty() || talk->open || unlocks->open || devPanel->open);
  Engine::TheStage().calm = Paused();
  UpdateBossEntrance(dt);
  UpdateCamera(dt);
  iris->Update(dt);
  if (world) {
    view->Sync(Paused() || shown.feel.hitStop > 0 ? 0 : dt * shown.feel.Pace());
    UpdateHud();
    if (SeeWorld(progress, *world)) SaveMarks(progress);
  }
  if (std::exchange(saveProgressSoon, false)) SaveProgress(progress);
  shown.music.Update(state == State::Play && !Paused() ? world.get() : nullptr, dt);
  Snd::Update(dt);
  PostFx::Update(dt, state == State::Play && !Paused() && !world->playerDead && world->player.hp < 3);
}

// For autoplay: presses keys to get past cards and pages. It leaves alone the pause menu and the developer panel, which
// a developer who watches has opened.
void GameRoot::AutoPress() {
  constexpr double PressInterval = 0.7, LastPageTime = 3;  // seconds
  const uint32_t owner = OwnerId();
  const bool page = owner >= FirstPage, playing = owner == Playing || owner == Map || owner == Developer;
  if (playing || state == State::Title || Paused() || Engine::Now() < autoPressedAt + PressInterval) return;
  if (state == State::End && Engine::Now() < endShownAt + LastPageTime) return;
  Key key = Key::E;
  if (page && state == State::Play) key = Key::Escape;
  if (page && state == State::Route)
    key = Key(int(Key::Digit1) + Engine::RandomInt(0, int(session.stopsToPick.size())));
  if (page && state == State::End) key = Key::R;
  Engine::Send(key, true);
  Engine::Send(key, false);
  autoPressedAt = Engine::Now();
}

}  // namespace Dravo::View
