/*
 * Makes the display that lies over the game and, while the game is in play, fills a HudFrame for
 * it from devices, pages and test switches.
 */
#include "view/hud/Display.h"

#include "engine/Input.h"
#include "view/base/Touch.h"
#include "view/shell/GameRoot.h"

// What the display over the game hears of devices and pages.
namespace Dravo::View {

using Engine::Key;
using Engine::PadButton;

void GameRoot::MakeHud() {
  if (!hud) hud = std::make_unique<Display>();
  hud->Show(false);
}

void GameRoot::UpdateHud() {
  if (state != State::Play) return;
  const Engine::Mouse& mouse = Engine::TheMouse();
  const Engine::Screen& screen = Engine::TheScreen();
  // Without a mouse the pointer rests in the middle: 960, 540 on a screen of 1920 by 1080.
  HudFrame frame{.pointer = mouse.present ? Vec2(mouse.pos) : Vec2{float(screen.w), float(screen.h)} * 0.5f,
                 .clicked = mouse.leftDown,
                 .mapHeld = Engine::Held(Key::Tab) || Engine::Held(PadButton::Back),
                 .paused = !pages->Empty() || unlocks->open,
                 .covered = !pages->Empty(),
                 .talking = talk->open || talk->narrating,
                 .god = god,
                 .bot = autoplay,
                 .oneShot = oneShot};
  // The comma puts both assignments under the condition, so thumb and tap replace the mouse
  // together.
  if (touch) frame.pointer = ThumbPointer(), frame.clicked = Touch::First().tapped;
  hud->Update(frame);
}

}  // namespace Dravo::View
