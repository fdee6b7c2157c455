#include "forge/sound/Measure.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <complex>
#include <cstring>

namespace Forge {

namespace {

// How loud the loudest twentieth of a second should be, how many seconds a sound may last, and how many milliseconds
// it may take to be there. The first row that fits counts.
struct Kind {
  const char* start;
  float loud, longest, attack;
};
constexpr Kind Kinds[] = {{"Shot_gatling", -12, 0.4f, 5},
                          {"Shot_heavy", -7, 1.3f, 5},
                          {"Shot_enemy", -11, 0.7f, 5},
                          {"Shot_", -9, 1, 5},
                          {"Melee", -12, 0.6f, 5},
                          {"Boom", -9, 3, 5},
                          {"Door", -13, 1, 5},
                          {"Hit_", -12, 0.25f, 5},
                          {"Step_", -14, 0.25f, 5},
                          {"Coin", -17, 0.3f, 5},
                          {"Reload_", -17, 0.8f, 5},
                          {"Roll", -16, 0.4f, 80},
                          {"Denied", -16, 0.3f, 5},
                          {"Room_clear", -11, 2, 80},
                          {"Death", -12, 3, 80},
                          {"Boss_", -11, 3, 80},
                          {"Kill", -12, 0.4f, 5},
                          {"AmbFx_", -20, 4, 900},
                          {"Ui", -18, 0.2f, 10},
                          {"Type", -17, 0.1f, 10},
                          {"Talk_tick", -17, 0.07f, 10},
                          {"", -14, 4, 80}};

float Db(double power) {
  return float(10 * std::log10(power + 1e-12));
}

// The curve between the samples may rise above them.
float TruePeak(const Stereo& s) {
  float top = 0, peak = 0;
  for (const Wave* w : {&s.l, &s.r}) {
    for (const float x : *w) top = std::max(top, std::abs(x));
  }
  for (const Wave* w : {&s.l, &s.r}) {
    for (size_t i = 0; i + 1 < w->size(); i++) {
      if (std::max(std::abs((*w)[i]), std::abs((*w)[i + 1])) < 0.75f * top) continue;
      for (int q = 0; q < 4; q++) {
        double y = 0;
        const double t = q / 4.0;
        for (int k = -11; k <= 12; k++) {
          const int64_t at = int64_t(i) + k;
          if (at < 0 || at >= int64_t(w->size())) continue;
          const double d = k - t, pi = 3.14159265358979, sinc = std::abs(d) < 1e-9 ? 1 : std::sin(pi * d) / (pi * d);
          y += double((*w)[size_t(at)]) * sinc * (0.5 + 0.5 * std::cos(pi * d / 13));
        }
        peak = std::max(peak, float(std::abs(y)));
      }
    }
  }
  return Db(double(peak) * double(peak));
}

void Fft(std::vector<std::complex<float>>& a) {
  const size_t n = a.size();
  for (size_t i = 1, j = 0; i < n; i++) {
    size_t bit = n >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) std::swap(a[i], a[j]);
  }
  for (size_t length = 2; length <= n; length <<= 1) {
    for (size_t k = 0; k < length / 2; k++) {
      const auto turn = std::polar(1.f, -WholeTurn * float(k) / float(length));
      for (size_t i = k; i < n; i += length) {
        const auto u = a[i], v = a[i + length / 2] * turn;
        a[i] = u + v;
        a[i + length / 2] = u - v;
      }
    }
  }
}

constexpr size_t Window = 2048;
Wave Spectrum(const Stereo& s, size_t at) {
  std::vector<std::complex<float>> a(Window);
  for (size_t i = 0; i < Window; i++) {
    const size_t k = at + i;
    const float x = k < s.l.size() ? s.l[k] + s.r[k] : 0;
    a[i] = x * (0.5f - 0.5f * std::cos(WholeTurn * float(i) / float(Window)));
  }
  Fft(a);
  Wave power(Window / 2);
  for (size_t i = 1; i < Window / 2; i++) power[i] = std::norm(a[i]);
  return power;
}

// How differently two moments sound, over octaves.
float Jump(const Wave& a, const Wave& b) {
  float d = 0;
  for (size_t from = 2; from < 512; from *= 2) {
    double x = 1e-7, y = 1e-7;
    for (size_t i = from; i < 2 * from; i++) {
      x += double(a[i]);
      y += double(b[i]);
    }
    d += std::abs(Db(x) - Db(y));
  }
  return d / 8;
}

// Whether the end of a loop can be heard: the curve bends more sharply there than around it, or its tone changes more
// than at almost any other moment.
bool SeamStandsOut(const Stereo& s) {
  const size_t n = s.l.size(), near = Rate / 200;
  float here = 0, around = 1e-6f;
  for (const Wave* w : {&s.l, &s.r}) {
    for (size_t i = 0; i < 2 * near; i++) {
      const size_t k = (n + i - near) % n;
      const float bend = std::abs((*w)[k] - 2 * (*w)[(k + n - 1) % n] + (*w)[(k + n - 2) % n]);
      float& most = k < 2 ? here : around;
      most = std::max(most, bend);
    }
  }
  std::vector<Wave> moments;
  for (size_t i = 0; i + Window <= n; i += Window / 4) moments.push_back(Spectrum(s, i));
  const float seam = Jump(Spectrum(s, n - Window), moments.front());
  size_t bigger = 0;
  for (size_t i = 4; i < moments.size(); i++) bigger += Jump(moments[i - 4], moments[i]) >= seam;
  return here / around > 1.2f || double(bigger) / double(moments.size()) < 0.002;
}

struct Source {
  std::string_view bytes;
  size_t at = 0;
};

}  // namespace

float Punch(const Stereo& sound) {
  return Loudness(sound, 0.05f);
}

std::vector<std::string> Faults(const std::string& name, const Stereo& s) {
  std::vector<std::string> faults;
  const auto fault = [&](bool is, const char* what) {
    if (is) faults.push_back(what);
  };
  const bool once = name == "Mus_victory" || name == "Mus_death",
             loop = !once && (name.starts_with("Mus_") || name.starts_with("Amb_"));
  Wave level;  // the outline of the sound, one value a millisecond
  size_t clipped = 0, quiet = 0, silence = 0;
  constexpr size_t ms = Rate / 1000;
  for (size_t k = 0; k < s.l.size(); k += ms) {
    float top = 0;
    for (size_t j = k; j < std::min(s.l.size(), k + ms); j++) {
      top = std::max({top, std::abs(s.l[j]), std::abs(s.r[j])});
      clipped += j && std::abs(s.l[j]) > 0.999f && s.l[j] == s.l[j - 1];
    }
    level.push_back(top);
    quiet = top < 0.001f ? quiet + 1 : 0;
    silence = std::max(silence, quiet);
  }
  const float punch = Punch(s), seconds = float(s.l.size()) / Rate;
  fault(TruePeak(s) > -0.5f || clipped, "clips");
  if (loop) {
    fault(SeamStandsOut(s), "the seam stands out");
    fault(silence > 500, "falls silent");
    fault(punch > -13, "strikes as hard as a shot");
    return faults;
  }
  const Kind* kind = Kinds;
  while (!name.starts_with(kind->start)) kind++;
  const size_t strongest = size_t(std::max_element(level.begin(), level.end()) - level.begin());
  size_t first = 0, attack = 0;
  while (level[first] < 0.1f * level[strongest]) first++;
  while (level[attack] < 0.7f * level[strongest]) attack++;
  fault(first > (kind->attack > 100 ? 50 : 5) || (!once && float(attack) > kind->attack), "starts late");
  fault(!once && std::abs(punch - kind->loud) > 1, "is not as loud as its kind");
  fault(seconds > (once ? 6.01f : kind->longest), "is too long");
  fault(std::abs(s.l.back()) > 0.001f, "is cut off at its end");
  Wave octave(9);
  for (size_t at = 0; at < std::min(s.l.size(), size_t(Rate) / 5); at += 1024) {
    const Wave p = Spectrum(s, at);
    for (size_t k = 2; k < p.size(); k++)
      octave[size_t(std::clamp(std::log2(float(k) * Rate / Window / 44), 0.f, 8.f))] += p[k];
  }
  const float middle = octave[3] + octave[4] + octave[5] + octave[6] + octave[7],
              low = octave[0] + octave[1] + octave[2];
  fault(Db(double(middle)) < Db(double(low)) - 12, "is lost on a small loudspeaker");
  return faults;
}

Stereo ReadOgg(std::string_view bytes, size_t more) {
  Source source{bytes, 0};
  ov_callbacks calls{};
  calls.read_func = [](void* to, size_t size, size_t count, void* from) {
    Source& in = *static_cast<Source*>(from);
    const size_t n = std::min(size * count, in.bytes.size() - in.at);
    std::memcpy(to, in.bytes.data() + in.at, n);
    in.at += n;
    return n / size;
  };
  calls.seek_func = [](void* from, ogg_int64_t by, int origin) {
    Source& in = *static_cast<Source*>(from);
    const int64_t base = origin == SEEK_SET ? 0 : int64_t(origin == SEEK_CUR ? in.at : in.bytes.size());
    if (base + by < 0 || base + by > int64_t(in.bytes.size())) return -1;
    in.at = size_t(base + by);
    return 0;
  };
  calls.tell_func = [](void* from) { return long(static_cast<Source*>(from)->at); };
  OggVorbis_File file;
  Stereo sound;
  if (ov_open_callbacks(&source, &file, nullptr, 0, calls)) return sound;
  const bool both = ov_info(&file, -1)->channels == 2;
  float** pcm = nullptr;
  int part = 0;
  const auto read = [&](size_t most) {
    while (sound.l.size() < most) {
      const long n = ov_read_float(&file, &pcm, int(std::min<size_t>(4096, most - sound.l.size())), &part);
      if (n <= 0) break;
      sound.l.insert(sound.l.end(), pcm[0], pcm[0] + n);
      sound.r.insert(sound.r.end(), pcm[both], pcm[both] + n);
    }
  };
  read(size_t(-1));
  if (more && ov_pcm_seek_lap(&file, 0) == 0) read(sound.l.size() + more);
  ov_clear(&file);
  return sound;
}

}  // namespace Forge
