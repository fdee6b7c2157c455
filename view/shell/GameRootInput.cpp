/*
 * Tells the HUD each frame where the pointer is and what is open, carries out what the player
 * chose there, and turns touches into the input of a tick. Touch presses are gathered frame by
 * frame in LatchTouchPresses until TakeInput calls AddTouchInput for the next tick. The aim found
 * there is kept in `touchAim`, from which TouchPointer places the crosshair between ticks.
 */
#include "view/shell/GameRoot.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "sim/trail/Tutorial.h"
#include "sim/world/World.h"
#include "view/base/Bindings.h"
#include "view/base/ProgressStore.h"
#include "view/base/Settings.h"
#include "view/base/Touch.h"

namespace Dravo::View {

// === What the HUD needs to know

using Engine::PadButton;

// With a gamepad the crosshair lies where the player aims. On the open map both sticks move the pointer, since the left
// thumb may be busy holding the map open.
Vec2 GameRoot::MovePointer() {
  if (Touch::InUse()) return TouchPointer();
  const Engine::Mouse& mouse = Engine::TheMouse();
  const Engine::Gamepad& pad = Engine::TheGamepad();
  const Engine::Screen& screen = Engine::TheScreen();
  const Vec2 size{float(screen.w), float(screen.h)}, push = pad.left + pad.right;
  if (!pad.inUse) return mouse.present ? mouse.pos : size * 0.5f;
  if (!hud->mapOpen) {
    // Forgotten while the map is closed, so the pointer starts in the middle of the screen at each
    // opening.
    session.mapPointer.reset();
    return Engine::TheStage().camera.ToScreen(world->player.Hand() + world->player.aim * PadAimDistance());
  }
  // A full push crosses one screen height per second. Both sticks fully right add up to 2, which
  // is divided by 2 and so is no faster than one; a push of 0.5 is divided by 1 and moves at half
  // speed.
  const Vec2 at =
      session.mapPointer.value_or(size * 0.5f) + push * (1 / std::max(1.f, Length(push)) * size.y * Engine::Delta());
  return *(session.mapPointer = Vec2{Clamp(at.x, 0.f, size.x), Clamp(at.y, 0.f, size.y)});
}

void GameRoot::UpdateHud() {
  if (state != State::Play) return;
  const bool clicked =
      Touch::InUse() ? Touch::Pointing().tapped : Engine::TheMouse().leftPressed || Engine::Pressed(PadButton::South);
  hud->Update({.pointer = MovePointer(),
               .clicked = clicked && OwnerId() == Map,
               .mapHeld = Bindings::Map.Held(),
               .pageOpen = !pages->Empty(),
               .anythingOpen = !pages->Empty() || unlocks->open || devPanel->open || bossCard->IsOpen(),
               .bossEnters = bossCard->IsOpen(),
               .god = god,
               .autoplay = autoplay,
               .oneShot = oneShot,
               .speech = talk->open || talk->narrating ? std::optional(talk->Place()) : std::nullopt,
               .controls = touchPad ? touchPad->ControlBoxes() : std::vector<Engine::Rect>()});
  // The HUD changes nothing in the game: what the player does on it is carried out here.
  if (hud->mapOpen) world->tut->gearSeen = true;
  // Saved at once, so the quest does not count as new again after a restart.
  if (!hud->newQuestKey.empty()) {
    progress.knownQuest = hud->newQuestKey;
    SaveProgress(progress);
  }
  if (hud->travelTo) world->TravelTo(*hud->travelTo);
}

// === A touch screen

void GameRoot::UpdateTouchPad() {
  const uint32_t now = OwnerId();
  const bool camps = world && ConstWorld().campT > 0;  // the screen is dark
  touchPad->Update({.playing = (now == Playing || now == Map) && !camps,
                    .map = hud->mapOpen,
                    .town = world && ConstWorld().run.town});
  // Reads the presses that Update has just gathered, so it has to come after it.
  if (touchPad->pressed.map) hud->mapPinned = !hud->mapPinned;
  if (touchPad->pressed.pause) OpenPause();
}

// The quick shot is kept outside `latched`, since TakeInput empties that before AddTouchInput
// runs; TakeInput clears it afterwards.
void GameRoot::LatchTouchPresses() {
  const TouchPad::Presses& p = touchPad->pressed;
  session.latched.firePressed |= p.fire;
  session.latched.dodge |= p.dodge;
  session.latched.reload |= p.reload;
  session.latched.dynamite |= p.dynamite;
  session.latched.utility |= p.utility;
  session.latched.interact |= p.interact;
  session.latched.next |= p.next;
  session.quickShot |= p.quickShot;
}

void GameRoot::AddTouchInput(InputState& input) {
  const Player& p = ConstWorld().player;
  // A resting thumb leaves the movement from keys or gamepad as it is.
  if (LengthSq(touchPad->move) > 0) input.move = touchPad->move;
  input.stickFires = Settings::aimMode != Settings::FreeAim;
  if (!input.stickFires) {
    input.aimPoint = hud->aimHelp.AimPoint(Engine::TheStage().camera.ToWorld(touchPad->cursor));
  } else {
    const Vec2 from = p.Hand();
    const std::optional<Vec2> nearest = session.quickShot ? NearestTarget(ConstWorld()) : std::nullopt;
    // Turns the pad itself, so the direction outlasts this tick. It comes before the search for a
    // target, which starts from this direction. With nobody near, the old direction stays.
    if (nearest) touchPad->aimDir = Normalized(*nearest - from);
    const bool autoAim = Settings::aimMode == Settings::AutoAim;
    const std::optional<Vec2> target = autoAim ? TargetToward(ConstWorld(), from, touchPad->aimDir) : std::nullopt;
    // While his thumb rests, the player does not turn to what he passes.
    const bool shoots = touchPad->fire || session.quickShot;
    // Aim help bends the direction only for a shot without a target of its own.
    if (!target && shoots) touchPad->aimDir = hud->aimHelp.AimDir(from, touchPad->aimDir);
    input.aimPoint = target ? *target : from + touchPad->aimDir * StickAimDistance;
  }
  touchAim = input.aimPoint;
  input.fire |= touchPad->fire;
  // A tap has no held button behind it, so both flags are set for this one tick.
  if (session.quickShot) input.fire = input.firePressed = true;
}

Vec2 GameRoot::TouchPointer() const {
  if (hud->mapOpen) return Touch::Pointing().at;
  if (Settings::aimMode == Settings::FreeAim) return touchPad->cursor;
  // A zero `touchAim` means that no tick has aimed yet; then the crosshair lies at a fixed
  // distance along the pad's direction.
  const Vec2 aim = LengthSq(touchAim) > 0 ? touchAim : ConstWorld().player.Hand() + touchPad->aimDir * StickAimDistance;
  return Engine::TheStage().camera.ToScreen(aim);
}

}  // namespace Dravo::View
