#pragma once
#include <string_view>

// Every sound by name. A name without a recording is silent.
namespace Dravo::View::Snd {

extern float master, musicVolume;  // the settings write both

// Once, at the next of the recordings that share the name. Within `gap` seconds of the last time it stays silent.
void Play(std::string_view name, float volume = 1, float pitch = 1, float variation = 0.06f, float gap = 0);

// An empty name is silence.
bool HasMusic(std::string_view name);
void Music(std::string_view name, float fade = 0.6f);  // fades over; `fade` is the volume gained in a second
void MusicNow(std::string_view name);                  // cuts
void MusicLayer(std::string_view name);                // plays in step with the music, as loud as Fight says
void Fight(float amount);
void Ambience(std::string_view name);
void Stinger(std::string_view name, float volume);  // over the music, which steps back

void Update(float dt);

}  // namespace Dravo::View::Snd
