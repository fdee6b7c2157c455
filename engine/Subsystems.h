#pragma once
// Inside the engine only: what the application starts, draws and ends in turn.
#include "engine/Files.h"
#include "engine/Gpu.h"

namespace Engine {

void StartStage();
void StopStage();
void DrawStage(const Target& screen);
inline constexpr double CalmRate = 10;  // pictures a second of a calm stage

void BeginUiFrame();  // sizes, then what the pointer does
void UpdateUi();      // behaviours
void DrawUi(const Target& screen);
void EndUiFrame();  // frees what was destroyed
void StopUi();

bool LockStore();     // false: another program has it, and would overwrite what this one stores
void CloseStore();    // writes what has changed
void FinishWrites();  // waits until the disk has taken, or refused, everything

}  // namespace Engine
