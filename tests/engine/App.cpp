#include "engine/App.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/Store.h"
#include "tests/engine/Film.h"

using namespace Engine;

TEST(App, ItsClockIsTheSumOfItsFrames) {
  double sum = 0;
  uint64_t frame = 0;
  Film({.frames = 100}, {}, [&] {
    sum += double(Delta());
    EXPECT_EQ(Now(), sum);
    EXPECT_EQ(Delta(), frame ? 1 / 60.f : 0.f);
    EXPECT_EQ(FrameNumber(), frame++);
  });
  EXPECT_EQ(frame, 100u);
}

namespace {

// Does one thing in each frame and notes how it ends.
struct Moody : Game {
  std::function<void(int)> frame;
  int frames = 0;
  bool saved = false;
  void Start() override {}
  void Frame() override { frame(++frames); }
  void Quitting() override { saved = true; }

  int Play(std::function<void(int)> what) {
    frame = std::move(what);
    Options options;
    options.headless = true;
    options.frameTime = 1 / 60.f;
    options.frames = 1000;
    return Engine::Run(*this, options);
  }
};

}  // namespace

TEST(App, SavesWhateverEndsIt) {
  const std::string home = testing::TempDir() + "broken" + std::to_string(getpid());
  setenv("CINDERWAKE_HOME", home.c_str(), 1);
  testing::internal::CaptureStderr();
  Moody broken;
  EXPECT_EQ(broken.Play([](int) {
    Store("rides", 3);
    throw std::runtime_error("the bridge is out");
  }),
            1);
  EXPECT_LT(broken.frames, 100);
  EXPECT_TRUE(broken.saved);
  EXPECT_TRUE(FileExists(home + "/store.json"));
  EXPECT_NE(testing::internal::GetCapturedStderr().find("the bridge is out"), std::string::npos);
  unsetenv("CINDERWAKE_HOME");
  std::filesystem::remove_all(home);

  Moody hungUp;
  EXPECT_EQ(hungUp.Play([](int) { std::raise(SIGHUP); }), 0);
  EXPECT_TRUE(hungUp.frames < 5 && hungUp.saved);
}

TEST(App, GoesOnAfterOneBadFrame) {
  testing::internal::CaptureStderr();
  Moody stumbling;
  const int result = stumbling.Play([](int frame) {
    if (frame % 2) throw std::runtime_error("a loose shoe");
    if (frame == 200) Quit();
  });
  EXPECT_EQ(stumbling.frames, 200);
  EXPECT_EQ(result, 1);  // nobody is told that all went well
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "The game stumbled: a loose shoe\n");
}
