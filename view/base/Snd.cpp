#include "view/base/Snd.h"

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Motion.h"
#include "engine/Sound.h"
#include "sim/base/Vec.h"

namespace Dravo::View::Snd {

using Engine::Clip;
using Engine::Voice;
using Sim::Clamp01;
using Sim::MoveTowards;

float master = 0.8f, musicVolume = 0.55f;

namespace {

constexpr float MusicOut = 0.6f, AmbienceFade = 0.5f, LayerIn = 1, LayerOut = 0.5f;  // change of volume in a second
constexpr float DuckedVolume = 0.25f, LongestDuck = 6;  // volume of the music under a stinger; seconds
// By how many samples the layer may be out of time before it jumps back into it. The jump can be heard, so an audible
// layer is left alone for longer.
constexpr int64_t Drift = 2048, DriftUnheard = 48;

// Names that play the recordings of another sound. Each name has its own gap and last pick, so one does not keep the
// other silent.
constexpr std::pair<std::string_view, std::string_view> Aliases[] = {
    {"Gunshot", "Shot_revolver"},
    {"HitThud", "Hit_flesh"},
    {"KnifeHit", "Hit_metal"},
    {"KnifeSwish", "Throw"},
    {"CylinderClose", "Reload_done"},
    {"ReloadClick", "Reload_start"},
    {"HammerCock", "Cock"},
    {"Perfect", "Reload_perfect"},
    {"Fail", "Denied"},
    {"Gulp", "Heal"},
    {"Sand", "Step_dirt"},
    {"TypeTick", "Type"},
    {"UiConfirm", "Ui_click"},
    {"UiMove", "Ui_move"},
    {"Whoosh", "Roll"},
    {"StingWin", "Room_clear"},
    {"StingLose", "Death"},
    {"StingLevel", "Item_epic"},
};

struct Bank {
  std::vector<const Clip*> clips;
  int last = 0;
  double playedAt = -1000;
};

Bank& Load(std::string_view name) {
  static std::map<std::string, Bank, std::less<>> banks;
  const auto it = banks.find(name);
  if (it != banks.end()) return it->second;
  Bank& bank = banks[std::string(name)];
  const std::string file = "Sfx/" + std::string(name);
  // Each place has many sounds of its own, heard minutes apart: not worth keeping unpacked in memory.
  const bool keep = !name.starts_with("AmbFx_");
  for (int i = 0; i < 8; i++) {
    const Clip* clip = Engine::FindClip(file + "_" + std::to_string(i), keep);
    if (!clip) break;
    bank.clips.push_back(clip);
  }
  if (bank.clips.empty()) {
    if (const Clip* clip = Engine::FindClip(file)) bank.clips.push_back(clip);
  }
  return bank;
}

const Clip* MusicClip(std::string_view name) {
  return name.empty() ? nullptr : Engine::FindClip("Music/" + std::string(name));
}

// Two voices: one fades in while the other fades out.
struct Crossfade {
  std::array<Voice, 2> voices;
  size_t current = 0;
  std::string name;

  void FadeTo(std::string_view to) {
    name = to;
    current = 1 - current;
    Start(0);
  }
  void Start(float volume) {
    Voice& v = voices[current];
    v.Stop();
    v.clip = MusicClip(name);
    v.loop = true;
    v.SetVolume(v.clip ? volume : 0);
    if (v.clip) v.Play();
  }
  void Update(float target, float in, float out) {
    for (size_t i = 0; i < 2; i++) {
      Voice& v = voices[i];
      const float to = i == current && v.clip ? target : 0;
      v.SetVolume(MoveTowards(v.Volume(), to, to > v.Volume() ? in : out));
      if (i != current && v.Volume() == 0 && v.Playing()) v.Stop();
    }
  }
};

struct Sounds {
  std::array<Voice, 40> pool;  // used in turn: the oldest sound makes way for the newest
  size_t next = 0;
  Crossfade music, ambience;
  float musicFade = 0.6f;
  Voice layer;
  std::string layerName;
  float layerVolume = 0;  // as a share of the music's volume
  float duck = 0;         // seconds for which the music stays turned down

  Voice& Next() {
    Voice& v = pool[next];
    next = (next + 1) % pool.size();
    v.Stop();
    return v;
  }
};

Sounds& TheSounds() {
  static Sounds sounds;
  return sounds;
}

}  // namespace

void Play(std::string_view name, float volume, float pitch, float variation, float gap) {
  Bank& own = Load(name);
  const std::vector<const Clip*>* clips = &own.clips;
  for (const auto& [alias, bank] : Aliases) {
    if (alias == name && !Load(bank).clips.empty()) clips = &Load(bank).clips;
  }
  if (clips->empty()) return;
  const double now = Engine::Now();
  if (gap > 0 && now - own.playedAt < double(gap)) return;
  own.playedAt = now;
  int pick = 0;
  if (clips->size() > 1) {
    pick = Engine::RandomInt(0, int(clips->size()) - 1);
    if (pick >= own.last) pick++;
    own.last = pick;
  }
  Voice& v = TheSounds().Next();
  v.clip = (*clips)[size_t(pick)];
  v.SetPitch(pitch * (1 + Engine::Random(-variation, variation)));
  v.SetVolume(Clamp01(master * volume));
  v.Play();
}

bool HasMusic(std::string_view name) {
  return MusicClip(name) != nullptr;
}

void Music(std::string_view name, float fade) {
  Sounds& s = TheSounds();
  if (s.music.name == name) return;
  s.musicFade = fade;
  s.music.FadeTo(name);
}

void MusicNow(std::string_view name) {
  Sounds& s = TheSounds();
  s.musicFade = 0.6f;
  for (Voice& v : s.music.voices) {
    v.Stop();
    v.SetVolume(0);
  }
  s.music.name = name;
  s.music.Start(musicVolume);
}

void MusicLayer(std::string_view name) {
  Sounds& s = TheSounds();
  if (s.layerName == name) return;
  s.layerName = name;
  s.layer.Stop();
  s.layer.clip = MusicClip(name);
  s.layer.loop = true;
  s.layer.SetVolume(0);
  s.layerVolume = 0;
  if (s.layer.clip) s.layer.Play();
}

void Fight(float amount) {
  TheSounds().layerVolume = Clamp01(amount);
}

void Ambience(std::string_view name) {
  if (TheSounds().ambience.name != name) TheSounds().ambience.FadeTo(name);
}

void Stinger(std::string_view name, float volume) {
  const Clip* clip = MusicClip(name);
  if (!clip) return;
  Voice& v = TheSounds().Next();
  v.clip = clip;
  v.SetPitch(1);
  v.SetVolume(Clamp01(musicVolume * volume * 1.3f));
  v.Play();
  TheSounds().duck = std::max(TheSounds().duck, std::min(Engine::Seconds(*clip), LongestDuck));
}

void Update(float dt) {
  Sounds& s = TheSounds();
  Voice &layer = s.layer, &music = s.music.voices[s.music.current];
  if (layer.clip && !music.clip) {
    layer.Stop();
    layer.clip = nullptr;
    s.layerName.clear();
  } else if (layer.clip) {
    if (!layer.Playing() && music.Playing()) layer.Play();
    const int64_t at = music.Position(), off = std::abs(layer.Position() - at);
    // The mixer runs on its own thread. If the music has moved on while the two were compared, the next frame decides.
    if (layer.Playing() && music.Playing() && at < Engine::Samples(*layer.clip) && music.Position() == at &&
        off > (layer.Volume() > 0 ? Drift : DriftUnheard)) {
      layer.Play(at);
    }
    const float to = s.layerVolume * music.Volume();
    layer.SetVolume(MoveTowards(layer.Volume(), to, dt * (to > layer.Volume() ? LayerIn : LayerOut)));
  }
  if (s.duck > 0) s.duck -= dt;
  s.music.Update(musicVolume * (s.duck > 0 ? DuckedVolume : 1), s.musicFade * dt, MusicOut * dt);
  s.ambience.Update(master * 0.5f, AmbienceFade * dt, AmbienceFade * dt);
}

}  // namespace Dravo::View::Snd
