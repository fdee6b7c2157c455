#pragma once
#include "sim/progress/Progress.h"

// Loads and saves the player's progress; nothing else reads or writes it. Sim's Keys.h lists the keys.
namespace Dravo::View {

Sim::Progress LoadProgress();                // repairs values that a damaged store has out of range
void SaveProgress(Sim::Progress& progress);  // in developer mode only the player's choices, nothing that was earned
// Saves only what was met and unlocked. Cheap enough for a fight: the disk is written with the next SaveProgress.
void SaveMarks(Sim::Progress& progress);
void SetDevMode(Sim::Progress& progress, bool on);  // leaving it brings back the progress from before
void ResetProgress(Sim::Progress& progress);        // erases what was earned, and keeps what Keys.h says lasts

}  // namespace Dravo::View
