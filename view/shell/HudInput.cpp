#include <algorithm>

#include "engine/Input.h"
#include "sim/state/Player.h"
#include "sim/trail/Tutorial.h"
#include "sim/world/World.h"
#include "view/base/Bindings.h"
#include "view/base/ProgressStore.h"
#include "view/base/Touch.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

using Engine::PadButton;

// With a gamepad the crosshair lies where the rider aims. On the open map both sticks move the pointer, since the left
// thumb may be busy holding the map open.
Vec2 GameRoot::MovePointer() {
  if (Touch::InUse()) return TouchPointer();
  const Engine::Mouse& mouse = Engine::TheMouse();
  const Engine::Gamepad& pad = Engine::TheGamepad();
  const Engine::Screen& screen = Engine::TheScreen();
  const Vec2 size{float(screen.w), float(screen.h)}, push = Vec2(pad.left) + Vec2(pad.right);
  if (!pad.inUse) return mouse.present ? Vec2(mouse.pos) : size * 0.5f;
  if (!hud->mapOpen) {
    mapPointer.reset();
    return Engine::TheStage().camera.ToScreen(world->player.Hand() + world->player.aim * PadAimDistance());
  }
  const Vec2 at =
      mapPointer.value_or(size * 0.5f) + push * (1 / std::max(1.f, Length(push)) * size.y * Engine::Delta());
  return *(mapPointer = Vec2{Clamp(at.x, 0.f, size.x), Clamp(at.y, 0.f, size.y)});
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
  if (!hud->newQuestKey.empty()) {
    progress.knownQuest = hud->newQuestKey;
    SaveProgress(progress);
  }
  if (hud->travelTo) world->TravelTo(*hud->travelTo);
}

}  // namespace Dravo::View
