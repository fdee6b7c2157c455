#pragma once
// Inside the engine only: where sounds go.
#include <cstdint>
#include <vector>

namespace Engine {

enum class Loudspeaker {
  Default,   // what the system plays on; Silent when there is none
  Silent,    // nothing is mixed, positions follow the game's clock
  Recorder,  // mixed only when Record asks for it
};
void StartSound(Loudspeaker where);
void StopSound();

// The next frames of the mix, left and right in turn, 48,000 a second.
std::vector<float> Record(int frames);

}  // namespace Engine
