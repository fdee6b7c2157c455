#pragma once
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "forge/Numbers.h"

// The basics of sound synthesis: sample buffers, random numbers, filters, reverb, loudness and the encoder.
namespace Forge {

inline constexpr int SampleRate = 48000;

using Wave = std::vector<float>;  // samples from -1 to 1
struct Stereo {
  Wave l, r;
};

// Each sound has a generator of its own, seeded by its name, so that every build makes the same sounds. Never call it
// twice in the arguments of one function: C++ leaves open which call comes first.
class Rng {
 public:
  explicit Rng(std::string_view name);
  float operator()(float a = -1, float b = 1);                            // between a and b
  float Vary(float x, float part) { return x * (1 + part * (*this)()); }  // x, more or less by up to that part of it

 private:
  uint64_t state;
};

inline size_t Samples(double seconds) {
  return seconds > 0 ? size_t(seconds * SampleRate + 0.5) : 0;
}
inline float DbToGain(float db) {
  return std::pow(10.f, db / 20);
}
inline float PitchToHz(float pitch) {  // a MIDI note: 69 is the A of 440 Hz
  return 440 * std::exp2((pitch - 69) / 12);
}
// An exponential envelope: the gain after t seconds of what fades by 60 dB in `decay` seconds.
inline float Decay(float t, float decay) {
  return std::exp(-6.908f * t / decay);
}

// Filters are called sample by sample, and their frequency may change at any time.

struct LowPass {
  float y = 0;
  float operator()(float x, float hz) {
    const float w = Tau * hz / SampleRate;
    return y += w / (1 + w) * (x - y);
  }
};

// A state-variable filter with a gain of 1 at its peak. Its low-pass and high-pass outputs are in `low` and `high`.
struct BandPass {
  float s1 = 0, s2 = 0, low = 0, high = 0, at = 0, g = 0;
  float operator()(float x, float hz, float q) {
    if (hz != at) {
      at = hz;
      g = std::tan(Pi * std::min(hz, 0.45f * SampleRate) / SampleRate);
    }
    const float k = 1 / q, a = 1 / (1 + g * (g + k)), v = a * (s1 + g * (x - s2));
    low = s2 + g * v;
    s1 = 2 * v - s1;
    s2 = 2 * low - s2;
    high = x - k * v - low;
    return k * v;
  }
};

void Mix(Wave& to, const Wave& from, float gain = 1, double second = 0);  // makes `to` longer if it has to

// For loops without a seam: what runs over the end of the track goes on at its start ...
void MixLooped(Wave& track, const Wave& sound, double second, float gain = 1);
// ... and a filter runs over the track twice, so that it starts in the state in which it ends.
template <class Filter>
void FilterLooped(Wave& track, Filter filter) {
  for (const float x : track) filter(x);
  for (float& x : track) x = filter(x);
}

struct Resonance {
  float hz, q, gain;
};
using Body = std::vector<Resonance>;
// Sends the sound of a string through the body of its instrument; `direct` is the gain of the string itself.
void Resonate(Wave& track, const Body& body, float direct);

struct Room {
  float size;     // metres to the walls
  float decay;    // seconds in which the reverb fades by 60 dB
  float damping;  // Hz above which walls and air absorb the sound
};
inline constexpr Room Porch{4, 0.5f, 3500}, Yard{9, 0.6f, 4000}, Gorge{31, 2.2f, 2200}, Parlour{6, 0.9f, 4000},
    Cave{14, 2.6f, 1800}, Hall{11, 1.6f, 3000}, Woods{17, 1.1f, 1600};

// A feedback delay network: eight delay lines, as long as different ways across the room, that feed each other.
class Reverb {
 public:
  explicit Reverb(const Room& room);
  std::pair<float, float> operator()(float x);

 private:
  float dampingHz, keep[8];
  std::vector<Wave> line, blur;
  size_t at[8] = {}, blurAt[4] = {};
  LowPass dull[8];
};

inline Stereo ToStereo(const Wave& w) {
  return {w, w};
}
// A short sound outdoors: itself in the middle, then single echoes from all sides and a tail of reverb.
Stereo WithReflections(const Wave& dry, float echo, const Room& room, Rng& rng);

// In LUFS (ITU-R BS.1770): of the whole sound without its silence, or of the loudest `window` seconds.
float Loudness(const Stereo& sound, float window = 0);
// Brings a sound to that loudness. Peaks are limited softly, not clipped.
void Normalize(Stereo& sound, float lufs, float window);

std::string EncodeOgg(const Stereo& sound, float quality, bool loop = false);

}  // namespace Forge
