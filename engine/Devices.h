#pragma once
// Inside the engine only: what the devices report becomes what a frame reads.
#include "engine/Input.h"

union SDL_Event;

namespace Engine {

// Devices.cpp: turns an event of the system into calls of Send (Input.h). `scale` is the number of pixels to one of the
// window's own points, `height` the window's height in pixels.
void TakeEvent(const SDL_Event& event, Vec2 scale, int height);
void CloseControllers();

// Input.cpp: BeginInputFrame turns all that was sent since the last frame into what this frame reads.
void StartInput(bool mouseIsFinger);
void StopInput();
void BeginInputFrame();
void SendGamepadLost();
void SendEscapeOfPad(bool down);  // for a button of the gamepad that stands for the Escape key

// Between input (Input.cpp) and interface (UiFocus.cpp)
void NoteFocusMoved();  // the player moved the focus to another button, so he has seen what is there
enum class Clickable : uint8_t { Nothing, Button, BackButton };
Clickable ClickableAt(Vec2 screen);

}  // namespace Engine
