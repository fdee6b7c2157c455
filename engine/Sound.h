#pragma once
#include <cstdint>
#include <memory>
#include <string_view>

namespace Engine {

// A recording of the pack, in Ogg Vorbis.
class Clip;

// The recording of that name, such as "Sfx/Step_dirt_0"; null when there is none. Short recordings that are heard
// `often` lie unpacked in memory.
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

  // Plays the clip from its sample `from` on. What the voice was playing until now is cut off.
  void Play(int64_t from = 0);
  void Stop();
  bool Playing() const;

  // 0 to 1; takes effect at once, also while it plays.
  void SetVolume(float volume);
  float Volume() const;

  // 2 plays the clip an octave higher, in half the time.
  void SetPitch(float pitch);

  int64_t Position() const;  // in samples of the clip

 private:
  std::unique_ptr<class Channel> channel;
};

}  // namespace Engine
