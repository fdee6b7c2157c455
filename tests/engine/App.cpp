#include "engine/App.h"

#include <gtest/gtest.h>
#include <unistd.h>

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

TEST(App, SavesWhateverEndsIt) {
  struct Broken : Game {
    bool quitting = false;
    void Start() override {}
    void Frame() override {
      Store("rides", 3);
      throw std::runtime_error("the bridge is out");
    }
    void Quitting() override { quitting = true; }
  } game;
  const std::string home = testing::TempDir() + "broken" + std::to_string(getpid());
  setenv("CINDERWAKE_HOME", home.c_str(), 1);
  Options options;
  options.headless = true;
  testing::internal::CaptureStderr();
  EXPECT_EQ(Engine::Run(game, options), 1);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("the bridge is out"), std::string::npos);
  EXPECT_TRUE(game.quitting);
  EXPECT_TRUE(FileExists(home + "/store.json"));
  unsetenv("CINDERWAKE_HOME");
  std::filesystem::remove_all(home);
}
