#pragma once
#include <string>
#include <vector>

#include "forge/sound/Wave.h"

// Ears for those who have none: what is wrong with a finished sound, in words. The rules go by the start of its name.
namespace Forge {

std::vector<std::string> Faults(const std::string& name, const Stereo& sound);

// How loud its loudest twentieth of a second is: what a blow feels like.
float Punch(const Stereo& sound);

// By how many dB two short sounds differ in an octave, on average.
float Apart(const Stereo& a, const Stereo& b);

// For how many milliseconds a sound that begins there is noticed: in some half octave it is at least half as strong as
// all the rest.
float Noticed(const Wave& sound, const Wave& rest, size_t at);

// As the game plays it: a loop goes on from its start for so many samples more.
Stereo ReadOgg(std::string_view bytes, size_t more = 0);

}  // namespace Forge
