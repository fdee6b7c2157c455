#pragma once
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

// What every sound is made of: samples, chance, a few filters, rooms.
namespace Forge {

inline constexpr int Rate = 48000;
inline constexpr float HalfTurn = 3.14159265f, WholeTurn = 2 * HalfTurn;

using Wave = std::vector<float>;
struct Stereo {
  Wave l, r;
};

// The only source of chance, one for each sound. Never two draws in the arguments of one call: their order is open.
class Dice {
 public:
  explicit Dice(std::string_view name);
  float operator()(float a = -1, float b = 1);
  float Near(float x, float part) { return x * (1 + part * (*this)()); }

 private:
  uint64_t state;
};

inline size_t Samples(double seconds) {
  return seconds > 0 ? size_t(seconds * Rate + 0.5) : 0;
}
inline float Gain(float db) {
  return std::pow(10.f, db / 20);
}
inline float Hz(float pitch) {
  return 440 * std::exp2((pitch - 69) / 12);
}
// What is left after t seconds of something that takes `ring` seconds to fade by 60 dB.
inline float Left(float t, float ring) {
  return std::exp(-6.908f * t / ring);
}

struct Low {
  float y = 0;
  float operator()(float x, float hz) {
    const float w = WholeTurn * hz / Rate;
    return y += w / (1 + w) * (x - y);
  }
};

// One resonance that may move while it sounds, with a gain of one at its peak.
struct Band {
  float s1 = 0, s2 = 0, low = 0, high = 0, at = 0, g = 0;
  float operator()(float x, float hz, float q) {
    if (hz != at) {
      at = hz;
      g = std::tan(HalfTurn * std::min(hz, 0.45f * Rate) / Rate);
    }
    const float k = 1 / q, a = 1 / (1 + g * (g + k)), v = a * (s1 + g * (x - s2));
    low = s2 + g * v;
    s1 = 2 * v - s1;
    s2 = 2 * low - s2;
    high = x - k * v - low;
    return k * v;
  }
};

void Add(Wave& to, const Wave& from, float gain = 1, double second = 0);  // grows as it must

// A loop is a circle: what runs over its end sounds at its start ...
void Put(Wave& track, const Wave& sound, double second, float gain = 1);
// ... and a filter or room goes round twice, so that the second time it starts as it ended.
template <class Filter>
void Round(Wave& track, Filter filter) {
  for (const float x : track) filter(x);
  for (float& x : track) x = filter(x);
}

struct Peak {
  float hz, q, gain;
};
using Body = std::vector<Peak>;
// A string alone is a wire; wood or skin makes it an instrument.
void Through(Wave& track, const Body& body, float wire);

struct Room {
  float size;   // metres to the walls
  float decay;  // seconds to fade by 60 dB
  float dull;   // Hz above which walls and air swallow
};
inline constexpr Room Porch{4, 0.5f, 3500}, Yard{9, 0.6f, 4000}, Gorge{31, 2.2f, 2200}, Parlour{6, 0.9f, 4000},
    Cave{14, 2.6f, 1800}, Hall{11, 1.6f, 3000}, Woods{17, 1.1f, 1600};

// Eight echoes that feed each other, each as long as one way across.
class Echoes {
 public:
  explicit Echoes(const Room& room);
  std::pair<float, float> operator()(float x);

 private:
  float dullAt, keep[8];
  std::vector<Wave> line, blur;
  size_t at[8] = {}, blurAt[4] = {};
  Low dull[8];
};

inline Stereo Plain(const Wave& w) {
  return {w, w};
}
// A short sound in the open: itself in the middle, then what ground, walls and rocks send back.
Stereo Outside(const Wave& dry, float echo, const Room& room, Dice& dice);

// Loudness as an ear weighs it (ITU-R BS.1770): of the whole, silence left out, or of the loudest `window` seconds.
float Loudness(const Stereo& sound, float window = 0);
// To a loudness, under a ceiling: what would stick out is bent over, not cut.
void Level(Stereo& sound, float lufs, float window);

std::string Ogg(const Stereo& sound, float quality, bool loop = false);

}  // namespace Forge
