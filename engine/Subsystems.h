#pragma once
// Inside the engine only: what App.cpp starts, draws and ends in turn.
#include "engine/Files.h"
#include "engine/Gpu.h"

namespace Engine {

void StartStage();
void StopStage();
void DrawStage(const Target& screen);
inline constexpr double CalmRate = 10;  // pictures a second of a calm stage

void BeginUiFrame();  // fits pages to the screen, then lets pointer and focus act
void UpdateUi();      // runs the behaviours of all nodes that are seen
void DrawUi(const Target& screen);
void EndUiFrame();  // frees what was destroyed
void StopUi();

bool LockStore();     // false: another program uses the store, and would overwrite what this one saves
void CloseStore();    // writes what has changed
void FinishWrites();  // waits until the disk has taken, or refused, everything

}  // namespace Engine
