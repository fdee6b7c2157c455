#pragma once
// Inside the engine only: what the devices report becomes what a frame reads.
#include "engine/Input.h"

union SDL_Event;

namespace Engine {

// Devices.cpp: from the system's events to Send. `scale` leads from the window's own points to pixels.
void TakeEvent(const SDL_Event& event, Vec2 scale, int height);
void CloseControllers();

// Input.cpp: from everything that was sent since the last frame to what this one reads.
void StartInput(bool mouseIsFinger);
void StopInput();
void BeginInputFrame();
void SendGamepadLost();
void SendEscapeOfPad(bool down);  // for a button of the gamepad that stands for the Escape key

// Between input and interface (UiFocus.cpp)
void NoteFocusMoved();  // the player moved the focus to another button, so he has seen what is there
enum class Clickable : uint8_t { Nothing, Button, BackButton };
Clickable ClickableAt(Vec2 screen);

}  // namespace Engine
