#pragma once
#include <string_view>

// Every sound by name. Some names play the recordings of another one (Aliases in Snd.cpp); a name without any is
// silent.
namespace Dravo::View::Snd {

extern float master, musicVolume;  // the settings write both

// Plays one of the recordings that share the name, never the same one twice in a row. `variation` is how far the pitch
// may be off at random, and a sound that was last played less than `gap` seconds ago stays silent.
void Play(std::string_view name, float volume = 1, float pitch = 1, float variation = 0.06f, float gap = 0);

// Music and ambience repeat until they are told otherwise. An empty name stops them.
bool HasMusic(std::string_view name);
void Music(std::string_view name, float fade = 0.6f);  // crossfades; fade: volume that the new piece gains in a second
void MusicNow(std::string_view name);                  // without a fade
void MusicLayer(std::string_view name);                // the drums of a fight, in time with the music
void Fight(float amount);                              // how loud that layer is, 0 to 1
void Ambience(std::string_view name);
void Stinger(std::string_view name, float volume);  // a short piece over the music, which is turned down for it

void Update(float dt);

}  // namespace Dravo::View::Snd
