// What a player hears: ten minutes of play with fights in five places, then the title and both ends of a run, mixed as
// the game mixes them; and how its sounds stand to each other. Loudness is in LUFS.
//   measure_mix [SEED] [FILE for the recording: floats, 48 kHz, left and right in turn]
// Needs the game's pack: run it from the root of the repository after a build.
#include <AL/al.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "bench/Median.h"
#include "engine/Mixer.h"
#include "engine/Sound.h"
#include "forge/sound/Measure.h"
#include "sim/floors/Setup.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"

namespace {

using namespace Dravo::View;
using Engine::PlayedClip;
using Forge::SampleRate;
using Forge::Stereo;

constexpr int Picture = SampleRate / 60;
// Start sets the gain to 1 / 4 and Append multiplies by 4, so a mix over full scale shows as
// samples above 1.
constexpr float Softer = 4;  // recorded so much quieter and scaled up again, so that the limiter has no work

// Sounds that begin in one frame are heard as one, which is named after the first of this list that is loud enough.
struct Kind {
  const char* name;
  std::vector<std::string_view> sounds;
  float least = 0;
};
// A frame counts for a kind if sounds[0] is in it; the others are just recorded along with it.
// Sounds played at a volume below least are passed over.
const Kind Kinds[] = {{"the rider's gun", {"Sfx/Shot_revolver"}, 0.3f},
                      {"an enemy's shot", {"Sfx/Shot_enemy"}},
                      {"an explosion", {"Sfx/Boom"}},
                      {"a kill", {"Sfx/Kill", "Sfx/Hit_flesh", "Sfx/Die", "Sfx/Growl"}},
                      {"being hit", {"Sfx/Hit_flesh"}, 0.7f},
                      {"a warning", {"Sfx/Alert"}},
                      {"something far away", {"Sfx/AmbFx"}}};

// Takes a power; for an amplitude the result must be doubled. The small addend keeps silence at
// -120 instead of minus infinity.
float Db(double power) {
  return float(10 * std::log10(power + 1e-12));
}

void Append(Stereo& to, const std::vector<float>& both) {
  for (size_t i = 0; i < both.size(); i += 2) {
    to.l.push_back(Softer * both[i]);
    to.r.push_back(Softer * both[i + 1]);
  }
}

float Peak(const Stereo& s, size_t from, size_t to) {
  float peak = 0;
  for (size_t i = from; i < std::min(to, s.l.size()); i++) peak = std::max({peak, std::abs(s.l[i]), std::abs(s.r[i])});
  return peak;
}

// Records these sounds again, without all others.
Stereo Alone(const std::vector<PlayedClip>& sounds) {
  // Held by pointer, so that no voice moves while the vector grows, and kept until the recording
  // is done.
  std::vector<std::unique_ptr<Engine::Voice>> voices;
  for (const PlayedClip& b : sounds) {
    Engine::Voice& voice = *voices.emplace_back(std::make_unique<Engine::Voice>());
    voice.clip = Engine::FindClip(b.clip);
    voice.SetVolume(b.volume);
    voice.SetPitch(b.pitch);
    voice.Play();
  }
  Stereo heard;
  Append(heard, Engine::Record(SampleRate / 2));
  return heard;
}

// The spectrum of a sound's attack: its power in each half octave from 125 Hz to 8 kHz.
struct Spectrum {
  static constexpr int Bands = 13;
  std::array<double, Bands> power = {};
  int count = 0;

  void Add(const Stereo& s) {
    count++;
    for (int k = 0; k < Bands; k++) {
      Forge::BandPass band;
      // The first 50 ms of the left channel, so s must be at least that long. Each band starts
      // with a new filter, and nothing carries over from the one before.
      for (int i = 0; i < SampleRate / 20; i++) {
        const double y = double(band(s.l[size_t(i)], 125 * std::exp2(float(k) / 2), 2.9f));
        power[size_t(k)] += y * y;
      }
    }
  }
  // Compares mean powers, so both sides need at least one Add before.
  float From(const Spectrum& other) const {  // the median difference, in dB
    std::vector<float> apart;
    for (size_t k = 0; k < power.size(); k++)
      apart.push_back(std::abs(Db(power[k] / count) - Db(other.power[k] / other.count)));
    return Median(apart);
  }
};

// Goes through its parts by the clock. Frame starts the next part when the time of the last is up,
// plays one frame and records just as much sound; at Done it reports and quits.
struct Listener : GameRoot {
  enum Part { Desert, Town, Mine, Canyon, Fort, Title, Death, Thanks, Done };
  static constexpr const char* Names[] = {"desert", "town",  "mine",  "canyon",
                                          "fort",   "title", "death", "the last page"};
  // In the order of Part, like Names. Done has an entry because Frame reads Seconds[part] before
  // it checks for the end.
  static constexpr int Seconds[] = {120, 120, 120, 120, 120, 40, 20, 20, 1};
  std::string file;
  int part = -1;
  double next = 0;
  Stereo all, fight[Title];
  // In samples of all. The entry for Done marks the end of the last part.
  size_t begins[Done + 1] = {};

  void Start() override {
    Engine::StopSound();
    Engine::StartSound(Engine::SoundOutput::Recorder);
    // OpenAL needs a context for this, so it follows StartSound. It precedes GameRoot::Start, so
    // that the first sounds are softened too.
    alListenerf(AL_GAIN, 1 / Softer);
    GameRoot::Start();
  }

  void Frame() override {
    if (Engine::Now() >= next) {
      begins[++part] = all.l.size();
      next = Engine::Now() + Seconds[part];
      if (part == Done) {
        Report();
        return Engine::Quit();
      }
      Begin();
    }
    if (part < Title) world->player.hp = std::max(world->player.hp, 4);  // he is hit, and goes on
    GameRoot::Frame();
    // All that is recorded here must go into all, because ReportKind uses the start of a clip as
    // an index into it.
    const std::vector<float> heard = Engine::Record(Picture);
    Append(all, heard);
    const Room* room = part < Title ? world->CurRoom() : nullptr;
    if (room && room->fighting) Append(fight[part], heard);
  }

  void Begin() {
    autoplay = part < Title;
    if (part == Title) return ToTitle();
    // Death and Thanks get a new run. A place gets one if no run is being played, as at the very
    // start; otherwise the last run goes on there.
    if (part > Title || state != State::Play) NewRun(firstRun);
    if (part == Death) return ShowEnd(false);
    NewFloor(*world, world->run.floor, part == Thanks ? "outskirts" : Names[part]);
    EnterFloor();
    if (part == Thanks) ShowEnd(true);
  }

  void Report() {
    if (!file.empty()) {
      std::ofstream out(file, std::ios::binary);
      for (size_t i = 0; i < all.l.size(); i++) {
        for (const float x : {all.l[i], all.r[i]}) out.write(reinterpret_cast<const char*>(&x), sizeof x);
      }
    }
    Snd::MusicNow({});
    Snd::Ambience({});
    // Ten seconds of sound are thrown away. Alone records whatever is sounding, so leftover music
    // would be measured as part of a clip.
    for (int i = 0; i < 600; i++) {  // until nothing rings
      Snd::Update(1 / 60.f);
      Engine::Record(Picture);
    }
    std::printf("%-19s times  loudness  brings the mix over full scale\n", "");
    std::map<std::string_view, Spectrum> colours;
    // ReportKind fills colours, so the kinds must be through before two of them are compared.
    for (const Kind& kind : Kinds) ReportKind(kind, colours);
    std::printf("a kill and being hit are %.1f dB apart in a half octave\n\n",
                double(colours["a kill"].From(colours["being hit"])));
    for (int i = 0; i < Done; i++) ReportPart(i);
  }

  void ReportKind(const Kind& kind, std::map<std::string_view, Spectrum>& colours) {
    // A copy, so that the clips Alone plays can't change the list under the loop.
    const std::vector<PlayedClip> begun = Engine::Recorded();
    std::vector<float> loud, noticed;
    int toFullScale = 0;
    // The inner loop moves i past the clips that begin together. It takes at least the first one,
    // so this loop ends.
    for (size_t i = 0; i < begun.size();) {
      const int64_t at = begun[i].at;
      std::vector<PlayedClip> together;
      bool is = false, kill = false, blow = false;
      for (; i < begun.size() && begun[i].at == at; i++) {
        const PlayedClip& b = begun[i];
        kill |= b.clip.starts_with("Sfx/Kill");
        blow |= b.clip.starts_with("Sfx/Melee") || b.clip.starts_with("Sfx/Boom");
        for (const std::string_view sound : kind.sounds) {
          if (!b.clip.starts_with(sound) || b.volume < kind.least) continue;
          together.push_back(b);
          is |= sound == kind.sounds[0];
        }
      }
      // Counts the five places alone. The title's sound then still follows in all, so the half
      // second cut out below doesn't run past its end.
      if (!is || size_t(at) >= begins[Title]) continue;
      // Thuds have many uses; two strong ones at once are the player's own wound. Of kills, those by a shot are
      // counted.
      if (kind.sounds[0] == "Sfx/Hit_flesh" && (kill || together.size() != 2)) continue;
      if (kind.sounds[0] == "Sfx/Kill" && blow) continue;
      const Stereo alone = Alone(together);
      loud.push_back(Forge::Punch(alone));
      colours[kind.name].Add(alone);
      constexpr long before = SampleRate / 10;
      // Copies the mix from 100 ms before the sound to its end and subtracts the sound recorded
      // alone, which Append has scaled like the mix.
      const auto without = [&](const Forge::Wave& whole, const Forge::Wave& one) {
        const auto from = whole.begin() + long(at) - before;
        Forge::Wave rest(from, from + before + long(one.size()));
        for (size_t k = 0; k < one.size(); k++) rest[before + k] -= one[k];
        return rest;
      };
      const Stereo rest{without(all.l, alone.l), without(all.r, alone.r)};
      // Counts a sound if the 100 ms from its start pass 1 with it but not without it: 1.2 against
      // 0.9 counts, 1.2 against 1.1 doesn't. Index before in rest is the same moment as at in all.
      toFullScale += Peak(all, size_t(at), size_t(at) + before) > 1 && Peak(rest, before, 2 * before) <= 1;
      if (kind.sounds[0] == "Sfx/Alert") noticed.push_back(Forge::AudibleFor(alone.l, rest.l, before));
    }
    // Without any sound there is neither a median nor a share, so the kind gets no line.
    if (loud.empty()) return;
    std::printf("%-19s %5zu %9.1f %12.0f %%", kind.name, loud.size(), double(Median(loud)),
                100 * double(toFullScale) / double(loud.size()));
    if (!noticed.empty()) {
      const auto missed = std::count_if(noticed.begin(), noticed.end(), [](float ms) { return ms < 40; });
      std::printf("  stands out for %.0f ms, for less than 40 in %.0f %%", double(Median(noticed)),
                  100 * double(missed) / double(noticed.size()));
    }
    std::printf("\n");
  }

  void ReportPart(int i) {
    const auto from = [&](size_t first) {
      const auto cut = [&](const Forge::Wave& w) {
        return Forge::Wave(w.begin() + long(first), w.begin() + long(begins[i + 1]));
      };
      return Stereo{cut(all.l), cut(all.r)};
    };
    // An amplitude, hence twice Db below: 0.5 gives -6 dB.
    const float peak = Peak(all, begins[i], begins[i + 1]);
    std::printf("%-15s %6.1f  peak %5.1f dB", Names[i], double(Forge::Loudness(from(begins[i]))),
                double(2 * Db(double(peak))));
    if (i < Title) {
      std::printf("  fights %6.1f, %zu s", double(Forge::Loudness(fight[i])), fight[i].l.size() / SampleRate);
    } else if (i > Title) {
      int silent = 0;
      // Adds up the tenths of a second in which both channels stay below 1e-4, which is -80 dB.
      for (size_t at = begins[i]; at < begins[i + 1]; at += SampleRate / 10)
        silent += Peak(all, at, at + SampleRate / 10) < 1e-4f;
      // The first 7 s can be left out because the parts that get here last 20.
      std::printf("  silent for %.1f s, after 7 s %6.1f", silent / 10.0,
                  double(Forge::Loudness(from(begins[i] + 7 * SampleRate))));
    }
    std::printf("\n");
  }
};

}  // namespace

int main(int count, char** words) {
  // The player's own settings and town have no part in it.
  const std::filesystem::path home = std::filesystem::temp_directory_path() / "cinderwake_mix";
  // Also removed at the start, in case an earlier run ended before it came to the removal below.
  std::filesystem::remove_all(home);
  // Set before the game is built and run, so that both find the new place.
  setenv("XDG_DATA_HOME", home.c_str(), 1);
  Listener game;
  // A word that isn't a number gives seed 0.
  game.firstRun.seed = count > 1 ? strtoull(words[1], nullptr, 10) : 1;
  if (count > 2) game.file = words[2];
  Engine::Options options;
  options.headless = true;
  options.width = 640, options.height = 360;
  // Must match Picture: each frame records 1 / 60 s of sound, and with another step play and sound
  // would drift apart.
  options.frameTime = 1 / 60.f;
  options.drawEvery = 600;
  options.pack = "build/cinderwake.pack";
  const int result = Engine::Run(game, options);
  std::filesystem::remove_all(home);
  return result;
}
