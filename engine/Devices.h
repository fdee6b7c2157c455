#pragma once
// Inside the engine only: what the devices report becomes what a frame reads.
#include "engine/Input.h"

union SDL_Event;

namespace Engine {

void StartInput(bool mouseIsFinger);
void StopInput();
// `scale` leads from the window's own points to pixels.
void TakeEvent(const SDL_Event& event, Vec2 scale, int height);
// Makes a frame of everything that came since the last one.
void BeginInputFrame();
void SeeFocusWalk();              // somebody led the focus to another button: he has seen what is there
void SendEscapeOfPad(bool down);  // the key, pressed for a gamepad's button
bool LeadsBack(Vec2 screen);      // the button that lies there

}  // namespace Engine
