#include "engine/Input.h"
#include "sim/content/EnemyDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/enemies/Voss.h"
#include "sim/town/TownLife.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "sim/world/Room.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/base/Touch.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

constexpr float FollowRate = 8, KickRate = 14, LookRate = 2;  // of exponential decay, per second
constexpr float TraumaFade = 1.6f, ShakeDistance = 1.2f, ShakeSpeed = 25;
constexpr float AimReach = 9, LookAheadShare = 0.22f;
constexpr float StickDeadZone = 0.1f;  // squared

// Lengths in the world
constexpr Vec2 Chest{0, 0.5f};                              // what the camera looks at, from the rider's feet
constexpr float BossFace = 1.6f;                            // above that of others
constexpr float TallestBoss = 3.4f;                         // with his hat
constexpr float FeetMargin = 0.3f;                          // between the rider's feet and the dialogue box
constexpr float BackWall = 2.2f, FrontWall = 1, Porch = 4;  // of a house in town, around its floor
constexpr float BelowChest = 3;                             // what has to stay visible below the rider in a house

}  // namespace

void GameRoot::BossIntro(const std::string& name, int reward, Vec2 at) {
  const EnemyDef* boss = ConstWorld().boss ? ConstWorld().boss->def : nullptr;
  bossCard->Show(name, "WANTED — DEAD OR ALIVE — $" + UiKit::WithCommas(reward) + " REWARD",
                 boss ? std::string_view(boss->line) : "", boss);
  introT = 2.6f;
  view->feedback.OnBossIntro();
  feel.Focus(at + Up * BossFace, 2.5f);  // higher than usual: on a phone the card's bar would cover his face
  Snd::Play("Boss_intro", 1, 1, 0);
  BossMusic();
}

void GameRoot::PosseRide(bool on) {
  if (!on) return BossMusic();
  Snd::MusicLayer({});
  Snd::Music("Mus_posse", 0.3f);
  Snd::Play("Bugle", 0.8f, 1, 0);
}

void GameRoot::SnapCamera() {
  camPos = KeepHouseInView(ConstWorld().player.pos + Chest);
}

// While the rider is in a house that fits on the screen, all of it stays visible, from its back wall to the porch.
Vec2 GameRoot::KeepHouseInView(Vec2 chest) const {
  const Room* room = ConstWorld().run.town ? ConstWorld().CurRoom() : nullptr;
  const float half = Engine::TheStage().camera.halfHeight;
  if (!room || room->interior.empty() || float(room->rect.h) + BackWall + FrontWall > 2 * half) return chest;
  const float low = float(room->rect.y + room->rect.h) + BackWall - half;
  const float high = std::max(low, float(room->rect.y) - Porch + half);
  return {chest.x, std::min(Clamp(chest.y, low, high), chest.y + half - BelowChest)};
}

// Moves the camera so that the dialogue box does not cover the rider, if what is being looked at, up to the height
// `top`, stays on the screen.
Vec2 GameRoot::AboveDialogue(Vec2 look, float top) const {
  const float half = Engine::TheStage().camera.halfHeight;
  const float wanted = ConstWorld().player.pos.y - FeetMargin + half * (1 - 2 * talk->CoveredHeight());
  if (wanted < look.y && wanted > top - half) look.y = wanted;
  return look;
}

// Where the camera looks while somebody speaks. Before the last fight friends speak to the boss, who stands east of
// them: then he is visible, too, left of the map and below his bar, and the speaker is above the dialogue box.
Vec2 GameRoot::DialogueTarget(Vec2 speaker) const {
  if (!VossStaged(ConstWorld())) {
    return AboveDialogue(speaker, speaker.y + TallestBoss);
  }
  constexpr float leftOfMap = 0.57f, aboveBox = 0.45f;  // shares of half the screen
  const Engine::Camera& camera = Engine::TheStage().camera;
  const float half = camera.halfHeight, wide = camera.View().w / 2;
  const Vec2 boss = ConstWorld().boss->pos;
  const Vec2 both{boss.x - leftOfMap * wide, std::max(speaker.y, boss.y + TallestBoss - half)};
  const Vec2 look{std::min(both.x, speaker.x + wide - 1), std::min(both.y, speaker.y - 1 + aboveBox * half)};
  return AboveDialogue(look, boss.y + TallestBoss);
}

Vec2 GameRoot::CameraTarget(float dt) {
  const Vec2 chest = ConstWorld().player.pos + Chest;
  if (feel.focusT > 0) {
    feel.focusT -= dt;
    return Lerp(chest, feel.Focused(chest), feel.FocusShare());
  }
  if (const std::optional<Vec2> look = VossLook(ConstWorld())) return Lerp(chest, *look + Up, 0.85f);
  if (const std::optional<Vec2> speaker = TalkFocus()) return DialogueTarget(*speaker);
  // The camera stays there between two lines of the same scene, too.
  if (const std::optional<Vec2> look = Town::EscortLook(ConstWorld())) return DialogueTarget(*look);
  if (VossStaged(ConstWorld()) && ConstWorld().voss->line > 0) return DialogueTarget(talk->focus);
  const Vec2 rest = KeepHouseInView(chest);
  if (state != State::Play || Paused() || Town::Escorting(ConstWorld()) || !Settings::lookAhead) return rest;
  // A hand aims elsewhere in a moment. If the picture followed at once, whoever he aims at would slip away.
  lookedAhead = Lerp(lookedAhead, LookAhead(rest), Clamp01(1 - std::exp(-LookRate * dt)));
  Vec2 at = rest + lookedAhead;
  if (rest.y > chest.y) at.y = std::min(at.y, chest.y + Engine::TheStage().camera.halfHeight - BelowChest);
  return at;
}

// Towards where the player aims. A gamepad's stick only gives a direction, and only while it is pushed.
Vec2 GameRoot::LookAhead(Vec2 from) const {
  const Engine::Mouse& mouse = Engine::TheMouse();
  const Engine::Camera& camera = Engine::TheStage().camera;
  const Engine::Gamepad& pad = Engine::TheGamepad();
  const bool town = ConstWorld().run.town;
  if (Touch::StickFires()) return town ? Vec2() : TowardsFight();
  if (autoplay) return {};
  Vec2 ahead;
  if (pad.inUse) {
    if (!town && LengthSq(Vec2(pad.right)) > StickDeadZone)
      ahead = {pad.right.x * AimReach, pad.right.y * camera.halfHeight};
  } else if (mouse.present) {
    ahead = Vec2(camera.ToWorld(mouse.pos)) - from;
  } else if (touchPad && !town) {
    ahead = Vec2(camera.ToWorld(touchPad->cursor)) - from;
  }
  return Capped(ahead, AimReach) * LookAheadShare;
}

// A phone's picture is small, and thumbs cover its sides. With the rider in its middle it would show a boss's feet, or
// the land behind the wall. Thumbs aim by direction, so nothing slips away from them as it moves.
Vec2 GameRoot::TowardsFight() const {
  constexpr float share = 0.45f;        // of the way to them
  constexpr Vec2 furthest{4.5f, 2.2f};  // else the rider would come under a thumb
  const WorldState& w = ConstWorld();
  Vec2 sum;
  float foes = 0;
  for (const Enemy* e : w.enemies) {
    if (!e->InPlay() || e->room != w.curRoom || (w.boss && e != w.boss)) continue;
    sum += e->pos, foes++;
  }
  if (foes == 0) return {};
  const Vec2 way = (sum / foes - w.player.pos) * share;
  return {Clamp(way.x, -furthest.x, furthest.x), Clamp(way.y, -furthest.y, furthest.y)};
}

void GameRoot::UpdateCamera(float dt) {
  Engine::TheStage().calm = Paused();
  Engine::Camera& camera = Engine::TheStage().camera;
  const float height = float(Engine::TheScreen().h);
  float scale = std::max(1.f, std::nearbyint(height / 540));  // screen pixels to an art pixel
  if (state != State::Title) scale *= Settings::zoom;
  camera.halfHeight = height / (64 * scale);
  if (state == State::Title) {
    camera.pos = {};
    return;
  }

  const Vec2 target = CameraTarget(dt);
  if (Town::Escorting(ConstWorld())) {
    const bool shows = TalkFocus() || Town::EscortLook(ConstWorld());
    camSmooth = Engine::MoveTowards(camSmooth, shows ? 1 : 0.45f, 0.3f * dt);
    const float step = std::max(dt, 0.0001f);
    Engine::Follow(camPos.x, camVel.x, target.x, camSmooth, step);
    Engine::Follow(camPos.y, camVel.y, target.y, camSmooth, step);
  } else {
    camSmooth = 1, camVel = {};
    camPos = Lerp(camPos, target, Clamp01(1 - std::exp(-FollowRate * dt)));
  }
  feel.kick = feel.kick * std::exp(-KickRate * dt);
  feel.trauma = std::max(0.f, feel.trauma - TraumaFade * dt);
  const double t = Engine::Now() * double(ShakeSpeed);
  const Vec2 shake =
      Vec2{Engine::Noise(t, 0) - 0.5f, Engine::Noise(0, t) - 0.5f} * (feel.trauma * feel.trauma * ShakeDistance);

  // Snapped to screen pixels, so that pixel art does not shimmer while the camera moves.
  const Vec2 at = camPos + shake + feel.kick;
  const float grid = 32 * scale;
  camera.pos = {std::nearbyint(at.x * grid) / grid, std::nearbyint(at.y * grid) / grid};
}

}  // namespace Dravo::View
