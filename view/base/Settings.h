#pragma once
#include <array>
#include <string_view>

// The player's settings. They are stored under keys that begin with "set.".
namespace Dravo::View::Settings {

extern float volume, music;                                // 0 to 1
extern float shake;                                        // 0 to 1.5
extern bool fullscreen, postFx, damageNumbers, lookAhead;  // lookAhead: the camera leans towards the mouse
inline constexpr int Turkish = 1;
extern int language;  // Turkish, else English
extern int aimMode;   // of the touch controls: an index into AimNames
extern float zoom;    // 1 to 2

inline constexpr int AutoAim = 1, FreeAim = 2;
inline constexpr std::array<std::string_view, 3> AimNames{"Classic", "Auto aim", "Free aim"};

void Load();
void Save();

// Brings sound, language, colour grading and window in line with the values.
void Apply();

}  // namespace Dravo::View::Settings
