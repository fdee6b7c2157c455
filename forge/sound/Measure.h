#pragma once
#include <string>
#include <vector>

#include "forge/sound/Wave.h"

// Measures finished sounds, so that tests can judge them without listening.
namespace Forge {

// What is wrong with a sound, in words. The start of its name decides which rules hold for it.
std::vector<std::string> Faults(const std::string& name, const Stereo& sound);

// The loudness of its loudest 50 ms, which tells how hard it hits.
float Punch(const Stereo& sound);

// By how many dB two short sounds differ, on average over all octaves.
float SpectralDistance(const Stereo& a, const Stereo& b);

// For how many milliseconds a sound that starts at sample `at` is heard over the rest: in some half octave it has at
// least half of their power.
float AudibleFor(const Wave& sound, const Wave& rest, size_t at);

// Decodes a sound. A loop goes on from its start for `more` samples, as the game plays it.
Stereo ReadOgg(std::string_view bytes, size_t more = 0);

}  // namespace Forge
