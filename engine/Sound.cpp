#include "engine/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Mixer.h"
#include "engine/Texture.h"

namespace Engine {

// A clip of up to ShortClip seconds is unpacked once, in the background. Until that is done, it is unpacked while it
// plays; longer clips always are. So neither the first shot of a gun nor a change of music holds up a frame.
constexpr float ShortClip = 6;
constexpr int PieceFrames = 4096;  // samples of each channel
constexpr size_t PiecesAhead = 8;
constexpr std::chrono::milliseconds RefillTime(15), SearchTime(2000);

class Clip {
 public:
  std::string_view name, bytes;
  int rate = 0, channels = 0;
  int64_t samples = 0;
  std::atomic<ALuint> unpacked = 0;  // the mixer's buffer with all of it; 0 until then
};

namespace {

// Reads a packed recording from memory.
class Decoder {
 public:
  explicit Decoder(std::string_view packed) : bytes(packed) {
    ov_callbacks calls = {};
    calls.read_func = [](void* out, size_t size, size_t count, void* self) {
      Decoder& r = *static_cast<Decoder*>(self);
      const size_t n = std::min(size * count, r.bytes.size() - r.at);
      std::copy_n(r.bytes.data() + r.at, n, static_cast<char*>(out));
      r.at += n;
      return size ? n / size : 0;
    };
    calls.seek_func = [](void* self, ogg_int64_t offset, int from) {
      Decoder& r = *static_cast<Decoder*>(self);
      const int64_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? int64_t(r.at) : int64_t(r.bytes.size());
      if (base + offset < 0 || base + offset > int64_t(r.bytes.size())) return -1;
      r.at = size_t(base + offset);
      return 0;
    };
    calls.tell_func = [](void* self) { return long(static_cast<Decoder*>(self)->at); };
    open = !bytes.empty() && ov_open_callbacks(this, &file, nullptr, 0, calls) == 0;
  }
  ~Decoder() {
    if (open) ov_clear(&file);
  }
  Decoder(const Decoder&) = delete;
  Decoder& operator=(const Decoder&) = delete;

  // Unpacks the next `frames` samples of each channel, or fewer at the end of a recording that does not `loop`. A
  // single channel is written to both sides: otherwise the mixer would place it in the room, and not play it as loud as
  // two.
  int Read(std::vector<int16_t>& out, int64_t frames, int channels, bool loop) {
    out.resize(size_t(frames) * size_t(channels));
    size_t done = 0;
    bool atStart = false;
    while (done < out.size()) {
      int part = 0;
      const int room = int(std::min<size_t>((out.size() - done) * 2, 1 << 20));
      const long got = ov_read(&file, reinterpret_cast<char*>(out.data() + done), room, 0, 2, 1, &part);
      if (got == OV_HOLE) continue;
      if (got > 0) {
        done += size_t(got) / 2;
        atStart = false;
      } else if (!loop || atStart || ov_pcm_seek_lap(&file, 0) != 0) {  // lapped: the end blends into the start
        break;
      } else {
        atStart = true;
      }
    }
    const int got = int(done) / channels;
    out.resize(size_t(got) * 2);
    for (size_t i = size_t(got); channels == 1 && i-- > 0;) out[i * 2] = out[i * 2 + 1] = out[i];
    return got;
  }

  OggVorbis_File file = {};
  bool open = false;

 private:
  std::string_view bytes;
  size_t at = 0;
};

// One source of the mixer. The game's thread tells it what to play, the background thread keeps it fed.
class Source {
 public:
  Source() { alGenSources(1, &id); }
  ~Source() {
    Reset();
    alDeleteSources(1, &id);
    alDeleteBuffers(ALsizei(spare.size()), spare.data());
  }

  void Start(const Clip& newClip, bool loops, int64_t from) {
    const std::lock_guard hold(lock);
    Reset();
    clip = &newClip, loop = loops, fading = false;
    alSourcei(id, AL_SOURCE_RELATIVE, AL_TRUE);
    unpacked = newClip.unpacked != 0;
    if (unpacked) {
      alSourcei(id, AL_BUFFER, ALint(newClip.unpacked.load()));
      alSourcei(id, AL_LOOPING, loop);
      alSourcei(id, AL_SAMPLE_OFFSET, ALint(from));
    } else {
      alSourcei(id, AL_LOOPING, AL_FALSE);
      decoder = std::make_unique<Decoder>(newClip.bytes);
      if (!decoder->open) return;
      if (from > 0) ov_pcm_seek(&decoder->file, from);
      next = from;
      AddPiece();
    }
    alSourcePlay(id);
  }

  // The mixer fades it out within its next step; Refill then frees what it played.
  void FadeOut() {
    const std::lock_guard hold(lock);
    alSourcef(id, AL_GAIN, 0);
    fading = true;
  }

  bool Playing() {
    const std::lock_guard hold(lock);
    return clip && !fading && (State() == AL_PLAYING || decoder);
  }

  int64_t Position() {
    const std::lock_guard hold(lock);
    if (!clip) return 0;
    ALint offset = 0;
    alGetSourcei(id, AL_SAMPLE_OFFSET, &offset);
    if (unpacked) return offset;
    if (starts.empty()) return next;
    const int64_t at = starts.front() + offset;
    return loop ? at % clip->samples : std::min(at, clip->samples);
  }

  // Keeps enough pieces unpacked ahead of what is heard.
  void Refill() {
    const std::lock_guard hold(lock);
    if (fading) {
      Reset();
      clip = nullptr;
      fading = false;
    }
    if (!decoder) return;
    ALint played = 0;
    alGetSourcei(id, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; played--) TakePiece();
    // Only two at a time: the game's thread may be waiting for the lock.
    for (int i = 0; i < 2 && starts.size() < PiecesAhead; i++) {
      if (!AddPiece()) break;
    }
    if (starts.empty()) {
      decoder.reset();
    } else if (State() != AL_PLAYING) {
      alSourcePlay(id);  // it had run dry
    }
  }

  ALuint id = 0;

 private:
  ALint State() const {
    ALint state = 0;
    alGetSourcei(id, AL_SOURCE_STATE, &state);
    return state;
  }

  void Reset() {
    alSourceStop(id);
    while (!starts.empty()) TakePiece();
    alSourcei(id, AL_BUFFER, 0);
    decoder.reset();
  }

  void TakePiece() {
    ALuint buffer = 0;
    alSourceUnqueueBuffers(id, 1, &buffer);
    spare.push_back(buffer);
    starts.pop_front();
  }

  bool AddPiece() {
    static thread_local std::vector<int16_t> samples;
    const int got = decoder->Read(samples, PieceFrames, clip->channels, loop);
    if (got == 0) return false;
    if (spare.empty()) alGenBuffers(1, &spare.emplace_back());
    const ALuint buffer = spare.back();
    spare.pop_back();
    alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * 2), clip->rate);
    alSourceQueueBuffers(id, 1, &buffer);
    starts.push_back(next);
    next = loop ? (next + got) % clip->samples : next + got;
    return true;
  }

  std::mutex lock;
  const Clip* clip = nullptr;
  bool loop = false, unpacked = false, fading = false;
  std::unique_ptr<Decoder> decoder;  // while there is more to unpack or to hear
  std::deque<int64_t> starts;        // where in the clip each queued piece starts, in samples
  std::vector<ALuint> spare;
  int64_t next = 0;  // the sample that the next piece starts with
};

}  // namespace

// What a voice plays on: two sources, so that a sound that is cut fades while the next one starts. Without a device
// there are none.
class Channel {
 public:
  std::unique_ptr<Source> sources[2];
  int current = 0;
  float volume = 1, pitch = 1;

  // Where in the clip it began (in samples), and when. Without a device, this tells how far it has come.
  const Clip* clip = nullptr;
  bool loop = false;
  double from = 0, since = 0;

  void Begin(double at) { from = at, since = Now(); }
  double Reckoned() const {
    const double at = from + (Now() - since) * clip->rate * double(pitch);
    return loop ? std::fmod(at, double(clip->samples)) : std::min(at, double(clip->samples));
  }
  bool ReckonedPlaying() const { return clip && (loop || Reckoned() < double(clip->samples)); }

  void OpenSources() {
    for (auto& source : sources) source = std::make_unique<Source>();
  }
  void StartSource() {
    current ^= 1;
    alSourcef(sources[current]->id, AL_GAIN, volume);
    alSourcef(sources[current]->id, AL_PITCH, pitch);
    sources[current]->Start(*clip, loop, int64_t(from));
  }
};

namespace {

// The background thread notices that a device is lost, and finds the next one. In between, the game's thread gives up
// what was made for the old one, and makes it anew. Each touches the mixer only in its own states.
enum class Link {
  None,       // silent from the start
  Plays,      // both threads
  Lost,       // the game's thread
  Searching,  // the background thread
  Found,      // the game's thread
};

struct Mixer {
  SoundOutput where = SoundOutput::Silent;
  std::atomic<Link> link = Link::None;
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::unordered_map<std::string, std::unique_ptr<Clip>> clips;
  std::vector<PlayedClip> played;  // only with SoundOutput::Recorder
  std::atomic<int64_t> recorded = 0;

  std::mutex lock;  // of the lists below
  std::vector<Channel*> channels;
  std::deque<Clip*> toUnpack;
  std::condition_variable wake;
  bool stop = false;
  std::thread worker;
};
std::unique_ptr<Mixer> mixer;

void Unpack(Clip& clip) {
  Decoder decoder(clip.bytes);
  std::vector<int16_t> samples;
  if (!decoder.open || decoder.Read(samples, clip.samples, clip.channels, false) == 0) return;
  ALuint buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * 2), clip.rate);
  clip.unpacked = buffer;
}

void RefillAll() {
  const std::lock_guard hold(mixer->lock);
  for (Channel* channel : mixer->channels) {
    for (auto& source : channel->sources) source->Refill();
  }
}

bool UnpackOne() {
  Clip* clip = nullptr;
  {
    const std::lock_guard hold(mixer->lock);
    if (mixer->toUnpack.empty()) return false;
    clip = mixer->toUnpack.front();
    mixer->toUnpack.pop_front();
  }
  Unpack(*clip);
  return true;
}

// What every device is asked for. Its limiter keeps many loud sounds at once from crackling; a mix that is not too loud
// stays as it is.
constexpr ALCint DeviceAttributes[] = {ALC_FREQUENCY, 48000,     ALC_STEREO_SOURCES,      128,
                                       ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};

bool OpenContext(std::initializer_list<ALCint> more) {
  std::vector<ALCint> attributes(more);
  attributes.insert(attributes.end(), std::begin(DeviceAttributes), std::end(DeviceAttributes));
  attributes.push_back(0);
  mixer->context = mixer->device ? alcCreateContext(mixer->device, attributes.data()) : nullptr;
  return mixer->context;
}

// A device that mixes into memory, when asked.
bool OpenRecorder() {
  const auto open =
      reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
  mixer->device = open ? open(nullptr) : nullptr;
  return OpenContext({ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT});
}

bool OpenDevice() {
  mixer->device = alcOpenDevice(nullptr);
  return OpenContext({});
}

void CloseDevice() {
  if (mixer->context) {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(mixer->context);
  }
  if (mixer->device) alcCloseDevice(mixer->device);
  mixer->context = nullptr, mixer->device = nullptr;
}

bool IsConnected() {
  ALCint connected = ALC_TRUE;
  alcGetIntegerv(mixer->device, ALC_CONNECTED, 1, &connected);
  return connected;
}

void WorkInBackground() {
  while (true) {
    if (mixer->link == Link::Plays) {
      RefillAll();
      if (!IsConnected()) mixer->link = Link::Lost;
    } else if (mixer->link == Link::Searching) {
      if (OpenDevice()) {
        mixer->link = Link::Found;
      } else {
        CloseDevice();
      }
    }
    const bool plays = mixer->link == Link::Plays;
    {
      std::unique_lock hold(mixer->lock);
      const bool searching = mixer->link == Link::Searching;
      if (!plays || mixer->toUnpack.empty()) mixer->wake.wait_for(hold, searching ? SearchTime : RefillTime);
      if (mixer->stop) return;
    }
    if (plays) UnpackOne();
  }
}

}  // namespace

void StartSound(SoundOutput where) {
  mixer = std::make_unique<Mixer>();
  mixer->where = where;
  if (where == SoundOutput::Silent) return;
  const bool works = where == SoundOutput::Recorder ? OpenRecorder() : OpenDevice();
  if (!works || !alcMakeContextCurrent(mixer->context)) return Warn("No loudspeaker: the game plays in silence");
  mixer->link = Link::Plays;
  if (where == SoundOutput::Default) mixer->worker = std::thread(WorkInBackground);
}

void StopSound() {
  if (!mixer) return;
  if (mixer->worker.joinable()) {
    {
      const std::lock_guard hold(mixer->lock);
      mixer->stop = true;
    }
    mixer->wake.notify_one();
    mixer->worker.join();
  }
  CloseDevice();
  mixer.reset();
}

void UpdateSound() {
  if (mixer->link == Link::Lost) {
    Warn("The loudspeaker is gone: the game plays in silence until there is one");
    for (Channel* channel : mixer->channels) {
      for (auto& source : channel->sources) source.reset();
    }
    const std::lock_guard hold(mixer->lock);
    for (const auto& [name, clip] : mixer->clips) {
      if (clip && clip->unpacked.exchange(0)) mixer->toUnpack.push_back(clip.get());
    }
    CloseDevice();
    mixer->link = Link::Searching;
  } else if (mixer->link == Link::Found) {
    alcMakeContextCurrent(mixer->context);
    for (Channel* channel : mixer->channels) {
      channel->OpenSources();
      if (!channel->ReckonedPlaying()) continue;
      channel->Begin(channel->Reckoned());
      channel->StartSource();
    }
    mixer->link = Link::Plays;
  }
}

std::vector<float> Record(int frames) {
  const auto render =
      reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(mixer->device, "alcRenderSamplesSOFT"));
  std::vector<float> out(size_t(frames) * 2);
  for (int done = 0; done < frames; done += 512) {
    while (UnpackOne()) {
    }
    RefillAll();
    render(mixer->device, out.data() + done * 2, std::min(512, frames - done));
  }
  mixer->recorded += frames;
  return out;
}

const std::vector<PlayedClip>& Recorded() {
  return mixer->played;
}

const Clip* FindClip(std::string_view name, bool often) {
  if (!mixer) return nullptr;
  const auto [place, fresh] = mixer->clips.try_emplace(std::string(name));
  if (!fresh) return place->second.get();
  const std::string_view bytes = FindBytes(name);
  if (bytes.empty()) return nullptr;
  Decoder decoder(bytes);
  const vorbis_info* info = decoder.open ? ov_info(&decoder.file, -1) : nullptr;
  const int64_t samples = info ? ov_pcm_total(&decoder.file, -1) : 0;
  if (samples <= 0 || info->channels > 2) {
    Warn("The sound " + std::string(name) + " cannot be read");
    return nullptr;
  }
  auto clip = std::make_unique<Clip>();
  clip->name = place->first, clip->bytes = bytes, clip->rate = int(info->rate), clip->channels = info->channels,
  clip->samples = samples;
  if (mixer->link != Link::None && often && Seconds(*clip) <= ShortClip) {
    const std::lock_guard hold(mixer->lock);
    mixer->toUnpack.push_back(clip.get());
    mixer->wake.notify_one();
  }
  place->second = std::move(clip);
  return place->second.get();
}

float Seconds(const Clip& clip) {
  return float(clip.samples) / float(clip.rate);
}
int64_t Samples(const Clip& clip) {
  return clip.samples;
}

Voice::Voice() : channel(std::make_unique<Channel>()) {
  if (!mixer) return;
  if (mixer->link == Link::Plays) channel->OpenSources();
  const std::lock_guard hold(mixer->lock);
  mixer->channels.push_back(channel.get());
}

Voice::~Voice() {
  if (!mixer) return;
  const std::lock_guard hold(mixer->lock);
  std::erase(mixer->channels, channel.get());
}

void Voice::Play(int64_t from) {
  Stop();
  if (!clip) return;
  Channel& c = *channel;
  c.clip = clip, c.loop = loop;
  c.Begin(double(std::clamp<int64_t>(from, 0, clip->samples - 1)));
  if (!c.sources[0]) return;
  c.StartSource();
  if (mixer->where == SoundOutput::Recorder) mixer->played.push_back({clip->name, c.volume, c.pitch, mixer->recorded});
  mixer->wake.notify_one();
}

void Voice::Stop() {
  Channel& c = *channel;
  if (c.sources[0] && c.clip) c.sources[c.current]->FadeOut();
  c.clip = nullptr;
}

bool Voice::Playing() const {
  const Channel& c = *channel;
  return c.clip && (c.sources[0] ? c.sources[c.current]->Playing() : c.ReckonedPlaying());
}

int64_t Voice::Position() const {
  const Channel& c = *channel;
  if (!c.clip) return 0;
  return c.sources[0] ? c.sources[c.current]->Position() : int64_t(c.Reckoned());
}

void Voice::SetVolume(float to) {
  Channel& c = *channel;
  c.volume = std::clamp(to, 0.f, 1.f);
  // After Stop the source is still fading out, and must not become loud again.
  if (c.sources[0] && c.clip) alSourcef(c.sources[c.current]->id, AL_GAIN, c.volume);
}

float Voice::Volume() const {
  return channel->volume;
}

void Voice::SetPitch(float to) {
  Channel& c = *channel;
  if (c.clip) c.Begin(c.Reckoned());
  c.pitch = std::clamp(to, 0.01f, 16.f);
  if (c.sources[0]) alSourcef(c.sources[c.current]->id, AL_PITCH, c.pitch);
}

}  // namespace Engine
