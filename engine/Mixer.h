#pragma once
// Where sounds go. For the engine itself, and for programs that measure what it plays. The code is in Sound.cpp.
#include <cstdint>
#include <string_view>
#include <vector>

namespace Engine {

enum class SoundOutput {
  Default,   // what the system plays on; Silent when there is none
  Silent,    // nothing is mixed, positions follow the game's clock
  Recorder,  // mixed only when Record asks for it
};
void StartSound(SoundOutput where);
void UpdateSound();  // once for each frame: a loudspeaker that is lost is replaced as soon as there is another
void StopSound();

// The next `frames` of the mix, 48,000 a second; each is a number for the left side and one for the right. One thread,
// also another than the game's, may call this while the game goes on.
std::vector<float> Record(int frames);

// What a voice began to play while the recorder ran, in order.
struct PlayedClip {
  std::string_view clip;
  float volume, pitch;
  int64_t at;  // in frames of the recording
};
const std::vector<PlayedClip>& Recorded();

}  // namespace Engine
