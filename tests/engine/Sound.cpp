#include <AL/alc.h>
#include <gtest/gtest.h>
#include <unistd.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <optional>
#include <thread>

#include "engine/Files.h"
#include "engine/Mixer.h"
#include "engine/Pack.h"
#include "engine/Sound.h"
#include "tests/engine/FileLimit.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

namespace {

// Both hold half a second of the same tone, 440 waves a second, so that its end meets its start.
constexpr int Whole = 24000;

struct SoundTest : testing::Test {
  std::string path = testing::TempDir() + "sounds" + std::to_string(getpid());

  SoundTest() {
    PackWriter writer;
    for (const char* name : {"mono", "stereo"}) {
      writer.AddBytes(name, ReadFile("tests/engine/sounds/" + std::string(name) + ".ogg").value());
    }
    writer.AddBytes("noise", "this is no recording");
    EXPECT_EQ(writer.Write(path), "");
  }
  ~SoundTest() override { unlink(path.c_str()); }

  // Runs `play` with the mixer recording.
  void Listen(const std::function<void()>& play) {
    RunFrames({.pack = path}, {}, [&] {
      StopSound();
      StartSound(SoundOutput::Recorder);
      play();
    });
  }
};

float Loudness(const std::vector<float>& mix, size_t from, size_t to) {
  double sum = 0;
  for (size_t i = from * 2; i < to * 2; i++) sum += double(mix[i]) * double(mix[i]);
  return float(std::sqrt(sum / double((to - from) * 2)));
}

// The largest step between two samples that follow each other: a click where it is larger than the wave's own.
float Roughest(const std::vector<float>& mix, size_t from, size_t to) {
  float most = 0;
  for (size_t i = from * 2 + 2; i < to * 2; i++) most = std::max(most, std::abs(mix[i] - mix[i - 2]));
  return most;
}

}  // namespace

TEST_F(SoundTest, MonoIsAsLoudAsStereo) {
  Listen([] {
    float loudness[2] = {};
    for (int i = 0; i < 2; i++) {
      Voice voice;
      voice.clip = FindClip(i ? "stereo" : "mono");
      ASSERT_TRUE(voice.clip);
      EXPECT_EQ(Samples(*voice.clip), Whole);
      voice.Play();
      loudness[i] = Loudness(Record(9600), 4800, 9600);
      voice.SetVolume(0.5f);
      Record(4800);
      EXPECT_NEAR(Loudness(Record(4800), 0, 4800), loudness[i] / 2, 0.01f);
    }
    EXPECT_GT(loudness[0], 0.1f);
    EXPECT_NEAR(loudness[0], loudness[1], 0.01f * loudness[1]);
  });
}

// Barrels in a chain: what adds up to far more than a loudspeaker can give comes out whole.
TEST_F(SoundTest, ManyLoudSoundsStayUnderFullScale) {
  Listen([] {
    const auto peak = [](int frames) {
      float most = 0;
      for (const float x : Record(frames)) most = std::max(most, std::abs(x));
      return most;
    };
    std::vector<Voice> voices(40);
    for (Voice& voice : voices) {
      voice.clip = FindClip("stereo");
      voice.loop = true;
    }
    voices[0].Play();
    EXPECT_GT(40 * peak(9600), 3);
    for (Voice& voice : voices) voice.Play();
    EXPECT_LT(peak(48000), 1.0001f);
  });
}

TEST_F(SoundTest, LoopsWithoutASeamAndKeepsItsPlace) {
  Listen([] {
    Voice voice;
    voice.clip = FindClip("mono");
    voice.loop = true;
    // The first time it is unpacked while it plays, the second time it lies ready.
    for (int round = 0; round < 2; round++) {
      voice.Play(1000);
      const std::vector<float> mix = Record(Whole * 3);
      EXPECT_LT(Roughest(mix, 4800, Whole * 3), 1.1f * Roughest(mix, 4800, 12000)) << round;
      EXPECT_NEAR(float(voice.Position()), 1000, 1100) << round;
      EXPECT_TRUE(voice.Playing());
      voice.Stop();
      EXPECT_FALSE(voice.Playing());
      EXPECT_LT(Loudness(Record(9600), 4800, 9600), 1e-4f);
    }
  });
}

TEST_F(SoundTest, EndsByItselfAndSoonerAtAHigherPitch) {
  std::unique_ptr<Voice> voice;  // may outlive the engine
  Listen([&] {
    voice = std::make_unique<Voice>();
    voice->clip = FindClip("stereo");
    for (float pitch : {1.f, 2.f}) {
      voice->SetPitch(pitch);
      voice->Play();
      Record(int(float(Whole) / pitch) - 2400);
      EXPECT_TRUE(voice->Playing()) << pitch;
      Record(4800);
      EXPECT_FALSE(voice->Playing()) << pitch;
    }
  });
}

namespace {

// A loudspeaker that is a file. The library looks for its settings once, when it is first used.
const std::string LoudspeakerFile = testing::TempDir() + "loudspeaker" + std::to_string(getpid());
const bool loudspeakerIsFile = [] {
  const std::string settings = LoudspeakerFile + ".conf";
  setenv("ALSOFT_CONF", settings.c_str(), 1);
  std::atexit([] { unlink((LoudspeakerFile + ".conf").c_str()), unlink(LoudspeakerFile.c_str()); });
  return WriteFile(settings, "[general]\ndrivers = wave\n[wave]\nfile = " + LoudspeakerFile + "\n").empty();
}();

}  // namespace

// It is lost when its file may grow no more, and can be opened again when that is over.
TEST_F(SoundTest, GoesOnWhenTheLoudspeakerIsBack) {
  ASSERT_TRUE(loudspeakerIsFile);
  const auto heard = [] {
    const std::string sound = ReadFile(LoudspeakerFile).value_or("");
    return sound.size() > 100 && sound.find_first_not_of('\0', 100) != std::string::npos;
  };
  std::unique_ptr<Voice> voice;
  std::optional<FileLimit> limit;
  enum { Starts, Lost, Back } state = Starts;
  RunFrames(
      {.pack = path, .frames = 2000},
      [&] {
        StopSound();
        StartSound(SoundOutput::Default);
        voice = std::make_unique<Voice>();
        voice->clip = FindClip("stereo");
        voice->loop = true;
        voice->Play();
      },
      [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (state == Starts && !limit && heard()) {
          limit.emplace(std::filesystem::file_size(LoudspeakerFile));
          unlink(LoudspeakerFile.c_str());
        } else if (state == Starts && !alcGetCurrentContext()) {
          limit.reset();
          state = Lost;
        } else if (state == Lost && heard()) {
          state = Back;
          Quit();
        }
      });
  EXPECT_EQ(state, Back);
}

TEST_F(SoundTest, RunsOnWithoutALoudspeaker) {
  Voice* voice = nullptr;
  int frame = 0;
  RunFrames(
      {.pack = path, .frames = 40},
      [&] {
        EXPECT_EQ(FindClip("absent"), nullptr);
        EXPECT_EQ(FindClip("noise"), nullptr);
        voice = new Voice;
        voice->clip = FindClip("mono");
        voice->Play();
      },
      [&] {
        if (frame == 15) {
          EXPECT_NEAR(float(voice->Position()), 12000, 2);
        }
        EXPECT_EQ(voice->Playing(), frame < 30) << frame;
        frame++;
      });
  delete voice;
}
