#pragma once
#include <cstdint>
#include <memory>
#include <string_view>

namespace Engine {

// A recording of the pack, in Ogg Vorbis.
class Clip;

// The recording of that name, such as "Sfx/Step_dirt_0"; none when there is none. What is heard often lies unpacked in
// memory if it is short.
const Clip* FindClip(std::string_view name, bool often = true);
float Seconds(const Clip& clip);
int64_t Samples(const Clip& clip);  // of each channel

// Plays one clip at a time. Without a loudspeaker all calls work, and positions run on.
class Voice {
 public:
  Voice();
  ~Voice();
  Voice(const Voice&) = delete;
  Voice& operator=(const Voice&) = delete;

  const Clip* clip = nullptr;
  bool loop = false;  // without a seam

  // From a sample of the clip, at the start if none is given. What the voice was playing is cut.
  void Play(int64_t from = 0);
  void Stop();
  bool Playing() const;

  // 0 to 1; takes effect at once, also while it plays.
  void SetVolume(float volume);
  float Volume() const;

  // 2 is an octave up and half as long.
  void SetPitch(float pitch);

  int64_t Position() const;  // in samples of the clip

 private:
  std::unique_ptr<class Channel> channel;
};

}  // namespace Engine
