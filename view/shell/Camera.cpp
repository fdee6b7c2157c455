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

constexpr float FollowRate = 8, KickRate = 14;  // a second; e to the power of it is left over
constexpr float TraumaFade = 1.6f, ShakeReach = 1.2f, ShakeSpeed = 25;
constexpr float FocusIn = 0.3f, FocusOut = 0.4f, FocusMost = 0.8f;
constexpr float LookReach = 9, LookShare = 0.22f;
constexpr float Tallest = 3.4f, Soles = 0.3f;  // of a boss with his hat; what the rider's feet keep clear of
constexpr float Face = 1.6f;                   // of a boss, over where the camera looks at others
constexpr float Pushed = 0.1f;                 // from there on a stick aims; squared
constexpr Vec2 Chest{0, 0.5f};                 // what the camera looks at, above the rider's feet
constexpr float BackWall = 2.2f, FrontWall = 1, Porch = 4;  // of a house in town, around its floor
constexpr float BelowChest = 3;                             // that stay in the picture there

}  // namespace

void GameRoot::BossIntro(const std::string& name, int reward, Vec2 at) {
  const EnemyDef* boss = ConstWorld().boss ? ConstWorld().boss->def : nullptr;
  bossCard->Show(name, "WANTED — DEAD OR ALIVE — $" + UiKit::WithCommas(reward) + " REWARD",
                 boss ? std::string_view(boss->line) : "", boss);
  introT = 2.6f;
  feel.Focus(at + Up * Face, 2.5f);  // which the card's bar would cover on a phone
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
  camPos = InHouse(ConstWorld().player.pos + Chest);
}

// A house that fits into the picture stays in it, from its back wall to the porch, wherever the rider stands.
Vec2 GameRoot::InHouse(Vec2 chest) const {
  const Room* room = ConstWorld().run.town ? ConstWorld().CurRoom() : nullptr;
  const float half = Engine::TheStage().camera.halfHeight;
  if (!room || room->interior.empty() || float(room->rect.h) + BackWall + FrontWall > 2 * half) return chest;
  const float low = float(room->rect.y + room->rect.h) + BackWall - half;
  const float high = std::max(low, float(room->rect.y) - Porch + half);
  return {chest.x, std::min(Clamp(chest.y, low, high), chest.y + half - BelowChest)};
}

// The rider is above the words if whoever they are about fits into the picture with him.
Vec2 GameRoot::OverWords(Vec2 look, float hat) const {
  const float half = Engine::TheStage().camera.halfHeight;
  const float both = ConstWorld().player.pos.y - Soles + half * (1 - 2 * talk->Covers());
  if (both < look.y && both > hat - half) look.y = both;
  return look;
}

// Friends speak to the last boss, who stands east of them: he is in the picture, between his bar and the map, and
// whoever speaks is above the words.
Vec2 GameRoot::TalkLook(Vec2 speaker) const {
  if (!VossStaged(ConstWorld())) {
    return OverWords(speaker, speaker.y + Tallest);
  }
  constexpr float beforeMap = 0.57f, overWords = 0.45f;  // shares of half the picture
  const Engine::Camera& camera = Engine::TheStage().camera;
  const float half = camera.halfHeight, wide = camera.View().w / 2;
  const Vec2 boss = ConstWorld().boss->pos;
  const Vec2 both{boss.x - beforeMap * wide, std::max(speaker.y, boss.y + Tallest - half)};
  const Vec2 look{std::min(both.x, speaker.x + wide - 1), std::min(both.y, speaker.y - 1 + overWords * half)};
  return OverWords(look, boss.y + Tallest);
}

Vec2 GameRoot::CameraTarget(float dt) {
  const Vec2 chest = ConstWorld().player.pos + Chest;
  if (feel.focusT > 0) {
    feel.focusT -= dt;
    const float leaving = Clamp01(feel.focusT / FocusOut), coming = Clamp01((feel.focusDur - feel.focusT) / FocusIn);
    return Lerp(chest, feel.focus + Up, FocusMost * leaving * coming);
  }
  if (const std::optional<Vec2> look = VossLook(ConstWorld())) return Lerp(chest, *look + Up, 0.85f);
  if (const std::optional<Vec2> speaker = TalkFocus()) return TalkLook(*speaker);
  if (const std::optional<Vec2> look = Town::EscortLook(ConstWorld())) return TalkLook(*look);  // between two lines
  if (VossStaged(ConstWorld()) && ConstWorld().voss->line > 0) return TalkLook(talk->focus);    // there, too
  const bool free = state == State::Play && !Paused() && !autoplay && !Town::Escorting(ConstWorld());
  const Vec2 rest = InHouse(chest);
  if (!free || !Settings::lookAhead) return rest;
  Vec2 ahead = LookAhead(rest);
  if (Length(ahead) > LookReach) ahead = Normalized(ahead) * LookReach;
  Vec2 at = rest + ahead * LookShare;
  if (rest.y > chest.y) at.y = std::min(at.y, chest.y + Engine::TheStage().camera.halfHeight - BelowChest);
  return at;
}

// To where the player points. A stick and a thumb only tell the way, as long as they do. The buttons on the right of a
// phone must hide nobody: there no thumb turns the camera away from them.
Vec2 GameRoot::LookAhead(Vec2 from) const {
  const Engine::Mouse& mouse = Engine::TheMouse();
  const Engine::Camera& camera = Engine::TheStage().camera;
  const Engine::Gamepad& pad = Engine::TheGamepad();
  if (pad.inUse) {  // the mouse lies still and counts as absent
    const bool aims = !ConstWorld().run.town && LengthSq(Vec2(pad.right)) > Pushed;
    return aims ? Vec2{pad.right.x * LookReach, pad.right.y * camera.halfHeight} : Vec2();
  }
  if (mouse.present) return Vec2(camera.ToWorld(mouse.pos)) - from;
  if (!touch || ConstWorld().run.town) return {};
  Vec2 ahead;
  if (touch->aiming) ahead = {touch->aimDir.x * LookReach, touch->aimDir.y * camera.halfHeight};
  if (Settings::aimMode == Settings::FreeAim) ahead = Vec2(camera.ToWorld(touch->cursor)) - from;
  return {std::max(ahead.x, 0.f), ahead.y};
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
      Vec2{Engine::Noise(t, 0) - 0.5f, Engine::Noise(0, t) - 0.5f} * (feel.trauma * feel.trauma * ShakeReach);

  // On whole screen pixels, so that nothing shimmers while the camera moves.
  const Vec2 at = camPos + shake + feel.kick;
  const float grid = 32 * scale;
  camera.pos = {std::nearbyint(at.x * grid) / grid, std::nearbyint(at.y * grid) / grid};
}

}  // namespace Dravo::View
