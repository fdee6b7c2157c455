#pragma once
// For the engine itself, and for those who measure what it plays: where sounds go.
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

// The next frames of the mix, left and right in turn, 48,000 a second. Any one thread may ask while the game goes on.
std::vector<float> Record(int frames);

// What a voice began to play while the recorder ran, in order.
struct PlayedClip {
  std::string_view clip;
  float volume, pitch;
  int64_t at;  // in frames of the recording
};
const std::vector<PlayedClip>& Recorded();

}  // namespace Engine
