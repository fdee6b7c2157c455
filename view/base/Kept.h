#pragma once
#include "sim/progress/Progress.h"

// The player's progress in the store: the only way there. Sim's Keys.h says what lies under which name.
namespace Dravo::View {

Sim::Progress Kept();                     // what a damaged store invents is left out
void Keep(Sim::Progress& progress);       // in developer mode only what was chosen, nothing that was earned
void KeepMarks(Sim::Progress& progress);  // only what was met and unlocked; reaches the disk with the next writing
void SetDevMode(Sim::Progress& progress, bool on);  // what was earned in it is gone when it ends
void Forget(Sim::Progress& progress);               // all of it, but for what outlasts that

}  // namespace Dravo::View
