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

// A clip up to so many seconds is unpacked once, in the background. Until that is done, and longer ones always, it is
// unpacked while it plays. So neither the first shot of a gun nor a change of music holds up a frame.
static constexpr float ShortClip = 6;
static constexpr int PieceFrames = 4096;
static constexpr size_t PiecesAhead = 8;

class Clip {
 public:
  std::string_view name, bytes;
  int rate = 0, channels = 0;
  int64_t samples = 0;
  std::atomic<ALuint> whole = 0;  // all of it, once unpacked
};

namespace {

// Reads a packed recording from memory.
class Reader {
 public:
  explicit Reader(std::string_view packed) : bytes(packed) {
    ov_callbacks calls = {};
    calls.read_func = [](void* out, size_t size, size_t count, void* self) {
      Reader& r = *static_cast<Reader*>(self);
      const size_t n = std::min(size * count, r.bytes.size() - r.at);
      std::copy_n(r.bytes.data() + r.at, n, static_cast<char*>(out));
      r.at += n;
      return size ? n / size : 0;
    };
    calls.seek_func = [](void* self, ogg_int64_t offset, int from) {
      Reader& r = *static_cast<Reader*>(self);
      const int64_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? int64_t(r.at) : int64_t(r.bytes.size());
      if (base + offset < 0 || base + offset > int64_t(r.bytes.size())) return -1;
      r.at = size_t(base + offset);
      return 0;
    };
    calls.tell_func = [](void* self) { return long(static_cast<Reader*>(self)->at); };
    open = !bytes.empty() && ov_open_callbacks(this, &file, nullptr, 0, calls) == 0;
  }
  ~Reader() {
    if (open) ov_clear(&file);
  }
  Reader(const Reader&) = delete;
  Reader& operator=(const Reader&) = delete;

  // Fills up to so many frames. There are fewer at the end, unless it goes round. A single channel goes to both sides:
  // the mixer would place it in the room, and no longer play it as loud as two.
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
      } else if (!loop || atStart || ov_pcm_seek_lap(&file, 0) != 0) {  // lapped: rounding differs on both sides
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

// One sound of the mixer. Used by the game's thread and the one that unpacks.
class Player {
 public:
  Player() { alGenSources(1, &source); }
  ~Player() {
    Silence();
    alDeleteSources(1, &source);
    alDeleteBuffers(ALsizei(spare.size()), spare.data());
  }

  void Start(const Clip& what, bool round, int64_t from) {
    const std::lock_guard hold(lock);
    Silence();
    clip = &what, loop = round, fading = false;
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    whole = what.whole != 0;
    if (whole) {
      alSourcei(source, AL_BUFFER, ALint(what.whole.load()));
      alSourcei(source, AL_LOOPING, loop);
      alSourcei(source, AL_SAMPLE_OFFSET, ALint(from));
    } else {
      alSourcei(source, AL_LOOPING, AL_FALSE);
      reader = std::make_unique<Reader>(what.bytes);
      if (!reader->open) return;
      if (from > 0) ov_pcm_seek(&reader->file, from);
      next = from;
      AddPiece();
    }
    alSourcePlay(source);
  }

  // Fades within the mixer's next step; the thread that unpacks clears up.
  void Cut() {
    const std::lock_guard hold(lock);
    alSourcef(source, AL_GAIN, 0);
    fading = true;
  }

  bool Playing() {
    const std::lock_guard hold(lock);
    return clip && !fading && (State() == AL_PLAYING || reader);
  }

  int64_t Position() {
    const std::lock_guard hold(lock);
    if (!clip) return 0;
    ALint offset = 0;
    alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
    if (whole) return offset;
    if (queue.empty()) return next;
    const int64_t at = queue.front().start + offset;
    return loop ? at % clip->samples : std::min(at, clip->samples);
  }

  // Keeps enough ahead of what is heard.
  void Work() {
    const std::lock_guard hold(lock);
    if (fading) {
      Silence();
      clip = nullptr;
      fading = false;
    }
    if (!reader) return;
    ALint played = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; played--) TakePiece();
    // Two at a time: the game may be waiting to ask something.
    for (int i = 0; i < 2 && queue.size() < PiecesAhead; i++) {
      if (!AddPiece()) break;
    }
    if (queue.empty()) {
      reader.reset();
    } else if (State() != AL_PLAYING) {
      alSourcePlay(source);  // it had run dry
    }
  }

  ALuint source = 0;

 private:
  struct Piece {
    int64_t start;
    int frames;
  };

  ALint State() const {
    ALint state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state;
  }

  void Silence() {
    alSourceStop(source);
    while (!queue.empty()) TakePiece();
    alSourcei(source, AL_BUFFER, 0);
    reader.reset();
  }

  void TakePiece() {
    ALuint buffer = 0;
    alSourceUnqueueBuffers(source, 1, &buffer);
    spare.push_back(buffer);
    queue.pop_front();
  }

  bool AddPiece() {
    static thread_local std::vector<int16_t> samples;
    const int got = reader->Read(samples, PieceFrames, clip->channels, loop);
    if (got == 0) return false;
    if (spare.empty()) alGenBuffers(1, &spare.emplace_back());
    const ALuint buffer = spare.back();
    spare.pop_back();
    alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * 2), clip->rate);
    alSourceQueueBuffers(source, 1, &buffer);
    queue.push_back({next, got});
    next = loop ? (next + got) % clip->samples : next + got;
    return true;
  }

  std::mutex lock;
  const Clip* clip = nullptr;
  bool loop = false, whole = false, fading = false;
  std::unique_ptr<Reader> reader;  // while there is more to unpack or to hear
  std::deque<Piece> queue;
  std::vector<ALuint> spare;
  int64_t next = 0;  // the sample that the next piece starts with
};

}  // namespace

// What a voice plays on: two players, so that a sound that is cut fades while the next one starts.
class Channel {
 public:
  std::unique_ptr<Player> players[2];
  int current = 0;

  // Without a mixer: where it was at a moment.
  const Clip* clip = nullptr;
  bool loop = false;
  double from = 0, since = 0;
  float pitch = 1;

  double SilentPosition() const {
    const double at = from + (Now() - since) * clip->rate * double(pitch);
    return loop ? std::fmod(at, double(clip->samples)) : std::min(at, double(clip->samples));
  }
};

namespace {

struct Mixer {
  Loudspeaker where = Loudspeaker::Silent;
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::unordered_map<std::string, std::unique_ptr<Clip>> clips;
  std::vector<Begun> begun;  // only by the recorder
  std::atomic<int64_t> recorded = 0;

  std::mutex lock;  // of the lists below
  std::vector<Player*> players;
  std::deque<Clip*> toUnpack;
  std::condition_variable wake;
  bool stop = false;
  std::thread worker;

  bool Silent() const { return where == Loudspeaker::Silent; }
};
std::unique_ptr<Mixer> mixer;

void Unpack(Clip& clip) {
  Reader reader(clip.bytes);
  std::vector<int16_t> samples;
  if (!reader.open || reader.Read(samples, clip.samples, clip.channels, false) == 0) return;
  ALuint buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * 2), clip.rate);
  clip.whole = buffer;
}

void WorkOnPlayers() {
  const std::lock_guard hold(mixer->lock);
  for (Player* player : mixer->players) player->Work();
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

void WorkInBackground() {
  while (true) {
    WorkOnPlayers();
    {
      std::unique_lock hold(mixer->lock);
      if (mixer->toUnpack.empty()) mixer->wake.wait_for(hold, std::chrono::milliseconds(15));
      if (mixer->stop) return;
    }
    UnpackOne();
  }
}

// What every device is asked for. Many loud things at once lean on its limiter, or they would crackle; it does nothing
// to a mix that fits.
constexpr ALCint Wishes[] = {ALC_FREQUENCY, 48000,     ALC_STEREO_SOURCES,      128,
                             ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};

bool OpenContext(std::initializer_list<ALCint> more) {
  std::vector<ALCint> wishes(more);
  wishes.insert(wishes.end(), std::begin(Wishes), std::end(Wishes));
  wishes.push_back(0);
  mixer->context = mixer->device ? alcCreateContext(mixer->device, wishes.data()) : nullptr;
  return mixer->context;
}

// A device that mixes into memory, when asked.
bool OpenRecorder() {
  const auto open =
      reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
  mixer->device = open ? open(nullptr) : nullptr;
  return OpenContext({ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT});
}

bool OpenLoudspeaker() {
  mixer->device = alcOpenDevice(nullptr);
  return OpenContext({});
}

}  // namespace

void StartSound(Loudspeaker where) {
  mixer = std::make_unique<Mixer>();
  mixer->where = where;
  if (where == Loudspeaker::Silent) return;
  const bool works = where == Loudspeaker::Recorder ? OpenRecorder() : OpenLoudspeaker();
  if (!works || !alcMakeContextCurrent(mixer->context)) {
    Warn("No loudspeaker: the game plays in silence");
    mixer->where = Loudspeaker::Silent;
    return;
  }
  if (where == Loudspeaker::Default) mixer->worker = std::thread(WorkInBackground);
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
  if (mixer->context) {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(mixer->context);
  }
  if (mixer->device) alcCloseDevice(mixer->device);
  mixer.reset();
}

std::vector<float> Record(int frames) {
  const auto render =
      reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(mixer->device, "alcRenderSamplesSOFT"));
  std::vector<float> out(size_t(frames) * 2);
  for (int done = 0; done < frames; done += 512) {
    while (UnpackOne()) {
    }
    WorkOnPlayers();
    render(mixer->device, out.data() + done * 2, std::min(512, frames - done));
  }
  mixer->recorded += frames;
  return out;
}

const std::vector<Begun>& Recorded() {
  return mixer->begun;
}

const Clip* FindClip(std::string_view name, bool often) {
  if (!mixer) return nullptr;
  const auto [place, fresh] = mixer->clips.try_emplace(std::string(name));
  if (!fresh) return place->second.get();
  const std::string_view bytes = FindBytes(name);
  if (bytes.empty()) return nullptr;
  Reader reader(bytes);
  const vorbis_info* info = reader.open ? ov_info(&reader.file, -1) : nullptr;
  const int64_t samples = info ? ov_pcm_total(&reader.file, -1) : 0;
  if (samples <= 0 || info->channels > 2) {
    Warn("The sound " + std::string(name) + " cannot be read");
    return nullptr;
  }
  auto clip = std::make_unique<Clip>();
  clip->name = place->first, clip->bytes = bytes, clip->rate = int(info->rate), clip->channels = info->channels,
  clip->samples = samples;
  if (!mixer->Silent() && often && Seconds(*clip) <= ShortClip) {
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
  if (!mixer || mixer->Silent()) return;
  const std::lock_guard hold(mixer->lock);
  for (auto& player : channel->players) {
    player = std::make_unique<Player>();
    mixer->players.push_back(player.get());
  }
}

Voice::~Voice() {
  if (!mixer) return;
  const std::lock_guard hold(mixer->lock);
  for (auto& player : channel->players) std::erase(mixer->players, player.get());
}

void Voice::Play(int64_t from) {
  Stop();
  if (!clip) return;
  from = std::clamp<int64_t>(from, 0, clip->samples - 1);
  Channel& c = *channel;
  c.clip = clip, c.loop = loop, c.from = double(from), c.since = Now(), c.pitch = pitch;
  if (!c.players[0]) return;
  c.current ^= 1;
  SetVolume(volume);
  SetPitch(pitch);
  c.players[c.current]->Start(*clip, loop, from);
  if (mixer->where == Loudspeaker::Recorder) mixer->begun.push_back({clip->name, volume, pitch, mixer->recorded});
  mixer->wake.notify_one();
}

void Voice::Stop() {
  Channel& c = *channel;
  if (c.players[0] && c.clip) c.players[c.current]->Cut();
  c.clip = nullptr;
}

bool Voice::Playing() const {
  const Channel& c = *channel;
  if (!c.clip) return false;
  if (c.players[0]) return c.players[c.current]->Playing();
  return c.loop || c.SilentPosition() < double(c.clip->samples);
}

int64_t Voice::Position() const {
  const Channel& c = *channel;
  if (!c.clip) return 0;
  return c.players[0] ? c.players[c.current]->Position() : int64_t(c.SilentPosition());
}

void Voice::SetVolume(float to) {
  volume = std::clamp(to, 0.f, 1.f);
  const Channel& c = *channel;
  // A voice that was stopped is still fading out.
  if (c.players[0] && c.clip) alSourcef(c.players[c.current]->source, AL_GAIN, volume);
}

void Voice::SetPitch(float to) {
  Channel& c = *channel;
  if (c.clip && !c.players[0]) c.from = c.SilentPosition(), c.since = Now();
  pitch = c.pitch = std::clamp(to, 0.01f, 16.f);
  if (c.players[0]) alSourcef(c.players[c.current]->source, AL_PITCH, pitch);
}

}  // namespace Engine
