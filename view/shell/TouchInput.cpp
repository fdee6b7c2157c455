/*
 * Turns the touch pad into an InputState. UpdateTouchPad brings the pad up to date,
 * LatchTouchPresses gathers its presses, and AddTouchInput writes movement, aim and fire for the
 * simulation. The last aim stays in touchAim, from which TouchPointer places the crosshair when
 * the aim is not free.
 */
#include "engine/App.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Settings.h"
#include "view/base/Touch.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

void GameRoot::UpdateTouchPad() {
  const uint32_t now = OwnerId();
  const bool camps = world && ConstWorld().campT > 0;  // the screen is dark
  touchPad->Update(
      {.playing = (now == Rider || now == Map) && !camps, .map = hud->mapOpen, .town = world && ConstWorld().run.town});
  if (touchPad->pressed.map) hud->mapPinned = !hud->mapPinned;
  if (touchPad->pressed.pause) OpenPause();
}

void GameRoot::LatchTouchPresses() {
  const TouchPad::Presses& p = touchPad->pressed;
  // Or, not assignment: a press has to outlast frames in which no tick runs.
  latched.firePressed |= p.fire;
  latched.dodge |= p.dodge;
  latched.reload |= p.reload;
  latched.dynamite |= p.dynamite;
  latched.utility |= p.utility;
  latched.interact |= p.interact;
  latched.next |= p.next;
  quickShot |= p.quickShot;
}

void GameRoot::AddTouchInput(InputState& input) {
  const Player& p = ConstWorld().player;
  if (LengthSq(touchPad->move) > 0) input.move = touchPad->move;
  input.stickFires = Settings::aimMode != Settings::FreeAim;
  if (!input.stickFires) {
    input.aimPoint = hud->aimHelp.AimPoint(Engine::TheStage().camera.ToWorld(touchPad->cursor));
  } else {
    const Vec2 from = p.Hand();
    const std::optional<Vec2> nearest = quickShot ? NearestTarget(ConstWorld()) : std::nullopt;
    // A quick shot turns the pad's own direction, which then stays that way until something else
    // turns it.
    if (nearest) touchPad->aimDir = Normalized(*nearest - from);
    const bool autoAim = Settings::aimMode == Settings::AutoAim;
    const std::optional<Vec2> target = autoAim ? TargetToward(ConstWorld(), from, touchPad->aimDir) : std::nullopt;
    // At rest he does not turn to whatever he passes.
    const bool shoots = touchPad->fire || quickShot;
    // Aim help bends the direction only for a shot without a target; with one, the aim point is
    // the target itself.
    if (!target && shoots) touchPad->aimDir = hud->aimHelp.AimDir(from, touchPad->aimDir);
    input.aimPoint = target ? *target : from + touchPad->aimDir * StickAimDistance;
  }
  touchAim = input.aimPoint;
  input.fire |= touchPad->fire;
  if (quickShot) input.fire = input.firePressed = true;
}

Vec2 GameRoot::TouchPointer() const {
  if (hud->mapOpen) return Touch::Pointing().at;
  if (Settings::aimMode == Settings::FreeAim) return touchPad->cursor;
  // A zero touchAim counts as no aim yet, and the point is then worked out from the hand.
  const Vec2 aim = LengthSq(touchAim) > 0 ? touchAim : ConstWorld().player.Hand() + touchPad->aimDir * StickAimDistance;
  return Engine::TheStage().camera.ToScreen(aim);
}

}  // namespace Dravo::View
