#include "view/shell/GameRoot.h"

#include "engine/Input.h"
#include "sim/enemies/VossScene.h"
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"
#include "sim/town/Scenes.h"
#include "view/base/Settings.h"

namespace Dravo::View {

namespace {

constexpr float FollowRate = 8, KickRate = 14;    // of exponential decay, per second
constexpr float FocusIn = 0.3f, FocusOut = 0.4f;  // seconds in which the camera turns to a focus and back
// How much of the way the camera goes to a focus, to the last boss and to the pointer.
constexpr float FocusShare = 0.8f, VossShare = 0.85f, AimShare = 0.22f;
constexpr float AimReach = 9;                          // tiles; a pointer further away draws the camera no further
constexpr float ShowingTime = 1, WalkingTime = 0.45f;  // seconds in which the camera catches up with an escort
// The shaking: trauma that fades in a second, tiles from side to side, steps of noise in a second.
constexpr float TraumaFade = 1.6f, ShakeDistance = 1.2f, ShakeSpeed = 25;
constexpr Vec2 BodyMiddle{0, 0.5f};  // from the player's feet

}  // namespace

void GameRoot::SnapCamera() {
  shown.camPos = ConstWorld().player.pos + BodyMiddle;
}

// Where the camera looks: at the first of these targets that there is. The time of a focus runs down here.
Vec2 GameRoot::CameraTarget(float dt) {
  const WorldState& w = ConstWorld();
  const Vec2 player = w.player.pos + BodyMiddle;
  if (shown.feel.focusT > 0) {
    shown.feel.focusT -= dt;
    const float turned =
        Clamp01((shown.feel.focusDur - shown.feel.focusT) / FocusIn) * Clamp01(shown.feel.focusT / FocusOut);
    return Lerp(player, shown.feel.focus + Up, FocusShare * turned);
  }
  if (const std::optional<Vec2> boss = VossFocus(w)) return Lerp(player, *boss + Up, VossShare);
  if (const std::optional<Vec2> speaker = TalkFocus()) return *speaker;
  if (const std::optional<Vec2> escort = Town::EscortFocus(w)) return *escort;

  const Engine::Mouse mouse = Engine::TheMouse();
  const bool aims = mouse.present && !Engine::TheGamepad().inUse && state == State::Play && !Paused() && !autoplay;
  if (!aims || !Settings::lookAhead || Town::Escorting(w)) return player;
  return player + Capped(Engine::TheStage().camera.ToWorld(mouse.pos) - player, AimReach) * AimShare;
}

void GameRoot::UpdateCamera(float dt) {
  Engine::Camera& camera = Engine::TheStage().camera;
  const float height = float(Engine::TheScreen().h);
  float pixelSize = std::max(1.f, std::nearbyint(height / 540));  // of the art, in pixels of the screen
  if (state != State::Title) pixelSize *= Settings::zoom;
  const float unit = TilePixels * pixelSize;  // of the world
  camera.halfHeight = height / (2 * unit);
  if (state == State::Title) {
    camera.pos = {};
    return;
  }

  const Vec2 target = CameraTarget(dt);
  if (Town::Escorting(ConstWorld())) {
    const bool shows = TalkFocus() || Town::EscortFocus(ConstWorld());
    shown.camSmooth = MoveTowards(shown.camSmooth, shows ? ShowingTime : WalkingTime, 0.3f * dt);
    const float followDt = std::max(dt, 0.0001f);
    Engine::Follow(shown.camPos.x, shown.camVel.x, target.x, shown.camSmooth, followDt);
    Engine::Follow(shown.camPos.y, shown.camVel.y, target.y, shown.camSmooth, followDt);
  } else {
    shown.camSmooth = ShowingTime, shown.camVel = {};
    shown.camPos = Lerp(shown.camPos, target, 1 - std::exp(-FollowRate * dt));
  }

  shown.feel.kick = shown.feel.kick * std::exp(-KickRate * dt);
  shown.feel.trauma = std::max(0.f, shown.feel.trauma - TraumaFade * dt);
  const double t = Engine::Now() * double(ShakeSpeed);
  const Vec2 shake = Vec2{Engine::Noise(t, 0) - 0.5f, Engine::Noise(0, t) - 0.5f} *
                     (shown.feel.trauma * shown.feel.trauma * ShakeDistance);

  // Snapped to pixels of the screen, so that pixel art does not shimmer while the camera moves.
  const Vec2 at = shown.camPos + shake + shown.feel.kick;
  camera.pos = {std::nearbyint(at.x * unit) / unit, std::nearbyint(at.y * unit) / unit};
}

}  // namespace Dravo::View
