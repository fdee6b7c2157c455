/*
 * Tests how the engine starts, steps, fails and ends, by running small games and checking their
 * counters, the result and the error output. Moody runs a given function in each frame, and
 * StoreOfItsOwn points the store at a folder of its own and removes it afterwards. A test that
 * stores something must create that object before its run. A run returns 0 when all went well and
 * 1 when it could not start, failed on the way or could not save.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Pack.h"
#include "engine/Store.h"
#include "engine/Subsystems.h"
#include "tests/engine/FileLimit.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

TEST(App, ItsClockIsTheSumOfItsFrames) {
  double sum = 0;
  uint64_t frame = 0;
  RunFrames({.frames = 100}, {}, [&] {
    sum += double(Delta());
    // Exact equality of doubles holds only if the engine adds the same steps in the same order.
    EXPECT_EQ(Now(), sum);
    // The first frame has no time behind it, so after 100 frames the clock stands at 99 steps.
    EXPECT_EQ(Delta(), frame ? 1 / 60.f : 0.f);
    EXPECT_EQ(FrameNumber(), frame++);
  });
  EXPECT_EQ(frame, 100u);
}

namespace {

struct StoreOfItsOwn {
  // The process id keeps test processes that run side by side out of each other's folder.
  std::string folder = testing::TempDir() + "store" + std::to_string(getpid());
  StoreOfItsOwn() { setenv("CINDERWAKE_HOME", folder.c_str(), 1); }
  ~StoreOfItsOwn() {
    unsetenv("CINDERWAKE_HOME");
    std::filesystem::remove_all(folder);
  }
};

// Does one thing in each frame and notes how it ends.
struct Moody : Game {
  std::function<void(int)> frame;
  int frames = 0;
  bool saved = false;
  void Start() override {}
  // Counts from 1, unlike FrameNumber, which starts at 0. Play does not reset the count, so it
  // adds up over several runs.
  void Frame() override { frame(++frames); }
  void Quitting() override { saved = true; }

  int Play(std::function<void(int)> what, Options options = {}) {
    frame = std::move(what);
    options.headless = true;
    options.frameTime = 1 / 60.f;
    // Ends a run that nothing else ends. These three fields overwrite what the caller passed; only
    // the other options get through.
    options.frames = 1000;
    return Engine::Run(*this, options);
  }
};

}  // namespace

TEST(App, SavesWhateverEndsIt) {
  const StoreOfItsOwn store;
  testing::internal::CaptureStderr();
  Moody broken;
  // Every frame throws, so the engine must give up by itself, well before the 1000 frames are
  // over, and still save.
  EXPECT_EQ(broken.Play([](int) {
    Store("rides", 3);
    throw std::runtime_error("the bridge is out");
  }),
            1);
  EXPECT_LT(broken.frames, 100);
  EXPECT_TRUE(broken.saved);
  EXPECT_TRUE(FileExists(store.folder + "/store.json"));
  EXPECT_NE(testing::internal::GetCapturedStderr().find("the bridge is out"), std::string::npos);

  Moody hungUp;
  // By default this signal would kill the whole test process. It has to end the run like an
  // ordinary quit, within a few frames.
  EXPECT_EQ(hungUp.Play([](int) { std::raise(SIGHUP); }), 0);
  EXPECT_TRUE(hungUp.frames < 5 && hungUp.saved);
}

TEST(App, GoesOnAfterOneBadFrame) {
  testing::internal::CaptureStderr();
  Moody stumbling;
  const int result = stumbling.Play([](int frame) {
    // Frames 1, 3 and so on to 199 throw, with a good one after each. So 100 failures in all must
    // not end the run, and the message must appear only once.
    if (frame % 2) throw std::runtime_error("a loose shoe");
    if (frame == 200) Quit();
  });
  EXPECT_EQ(stumbling.frames, 200);
  EXPECT_EQ(result, 1);  // the caller is not told that all went well
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "The game stumbled: a loose shoe\n");
}

TEST(App, HasItsStoreForItself) {
  const StoreOfItsOwn store;
  const Options options{.alreadyOpen = "It is open already."};
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  const pid_t first = fork();
  if (first == 0) {
    // The child writes its byte only once it holds the lock, then keeps it until it is killed.
    if (LockStore() && write(ready[1], "x", 1) == 1) pause();
    // Leaves without running destructors, so the child does not delete the folder that the parent
    // still uses.
    _exit(1);
  }
  // If the child dies early, the read below then ends at once instead of waiting forever for a
  // byte.
  close(ready[1]);
  char is;
  ASSERT_EQ(read(ready[0], &is, 1), 1);
  Moody second;
  testing::internal::CaptureStderr();
  EXPECT_EQ(second.Play([](int) { Quit(); }, options), 1);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "It is open already.\n");
  EXPECT_EQ(second.frames, 0);

  // This signal leaves the child no chance to tidy up, so the lock has to end with its process.
  // Waiting for it makes sure that it is gone before the second try.
  kill(first, SIGKILL);
  waitpid(first, nullptr, 0);
  EXPECT_EQ(second.Play([](int) { Quit(); }, options), 0);
  EXPECT_EQ(second.frames, 1);
}

TEST(App, TellsWhatTheDiskRefused) {
  const StoreOfItsOwn store;
  testing::internal::CaptureStderr();
  {
    // The text of 5000 characters cannot fit into 2000 bytes. The inner block lifts the limit
    // again before the results are read.
    const FileLimit full(2000);
    Moody game;
    EXPECT_EQ(game.Play(
                  [](int) {
                    Store("rides", std::string(5000, 'x'));
                    Quit();
                  },
                  {.unsaved = "Your progress could not be saved."}),
              1);
  }
  const std::string said = testing::internal::GetCapturedStderr();
  EXPECT_NE(said.find("Your progress could not be saved.\n\n" + store.folder + "/store.json: File too large"),
            std::string::npos)
      << said;
  EXPECT_TRUE(FileExists(store.folder + "/store.json")) << "there is room now";
}

// A player who cannot play is told why, and the program that started the game learns it, too.
TEST(App, SaysWhatKeepsItFromStarting) {
  const std::string pack = testing::TempDir() + "starting" + std::to_string(getpid());
  PackWriter writer;
  writer.AddPicture("one", Image(8, 8, {1, 2, 3, 255}), {}, "all");
  writer.AddBytes("two", std::string(5000, 'x'));
  ASSERT_EQ(writer.Write(pack), "");
  const std::string whole = ReadFile(pack).value();
  const struct {
    const char* what;
    std::string bytes;
    bool screen;
    // An empty text means that the game must start; any other is what the error output must
    // contain.
    const char* says;
  } cases[] = {
      {"all is there", whole, true, ""},
      {"no screen", whole, false, "There is no screen to draw on"},
      {"no pack", "", true, "No such file"},
      {"a pack cut off", whole.substr(0, whole.size() - 1), true, "not a pack, or damaged"},
      {"half an index", whole.substr(0, 30), true, "not a pack, or damaged"},
      {"something else", "#!/bin/sh", true, "not a pack, or damaged"},
  };
  for (const auto& c : cases) {
    // Clears away the pack of the case before. Empty bytes then mean no file at all, not an empty
    // one.
    unlink(pack.c_str());
    if (!c.bytes.empty()) {
      ASSERT_EQ(WriteFile(pack, c.bytes), "");
    }
    struct : Game {
      int frames = 0;
      void Start() override {}
      void Frame() override { frames++; }
      void Quitting() override {}
    } game;
    Options options;
    options.headless = c.screen;
    options.frames = 3;
    options.pack = pack;
    options.packAdvice = "Build it again.";
    // What SDL falls back to on a machine without a display.
    if (!c.screen) setenv("SDL_VIDEODRIVER", "dummy", 1);
    testing::internal::CaptureStderr();
    // Looks at the first character of the expected message: if there is one, the run must return 1
    // without a single frame.
    EXPECT_EQ(Engine::Run(game, options), *c.says ? 1 : 0) << c.what;
    const std::string said = testing::internal::GetCapturedStderr();
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_EQ(game.frames, *c.says ? 0 : 3) << c.what;
    EXPECT_NE(said.find(c.says), std::string::npos) << c.what << ": " << said;
    EXPECT_EQ(said.empty(), !*c.says) << c.what << ": " << said;
    // The path and the advice are expected only where the pack is at fault, not where the screen
    // is missing.
    if (c.screen && *c.says) {
      EXPECT_NE(said.find(pack), std::string::npos) << c.what << ": " << said;
      EXPECT_NE(said.find("Build it again."), std::string::npos) << c.what << ": " << said;
    }
  }
  unlink(pack.c_str());
}

// The system may change a window at any moment, also between the start of a frame and a picture of it.
TEST(App, TakesPicturesOfAWindowThatShrinks) {
  // A display without a screen; it ends with the window.
  FILE* display = popen("exec Xvfb -displayfd 1 -terminate -screen 0 1920x1080x24 2>/dev/null", "r");
  // Xvfb prints its display number into the pipe once it is ready, so this read also waits for it.
  // If it cannot be started, nothing arrives and the test is skipped.
  char number[16] = "";
  if (!display || std::fscanf(display, "%15s", number) != 1) GTEST_SKIP() << "needs Xvfb";
  setenv("DISPLAY", (std::string(":") + number).c_str(), 1);
  struct : Game {
    int pictures = 0;
    void Start() override {}
    void Frame() override {
      SDL_Window* window = SDL_GL_GetCurrentWindow();
      // Even frames ask for a height of 1000 and odd ones for 16, so from the second frame on the
      // size changes right before the picture.
      const bool small = FrameNumber() % 2;
      SDL_SetWindowSize(window, 1600, small ? 16 : 1000);
      const Image picture = Capture();
      // Compared after the capture, so the picture must match the size that the engine then
      // reports.
      pictures += picture.w == TheScreen().w && picture.h == TheScreen().h;
    }
    void Quitting() override {}
  } game;
  Options options;
  options.width = 1600, options.height = 1000;
  options.frameTime = 1 / 60.f;
  options.frames = 6;
  EXPECT_EQ(Engine::Run(game, options), 0);
  EXPECT_EQ(game.pictures, 6);
  // Waits for the display to end, which it does when its last client has gone, so this must follow
  // the run.
  pclose(display);
}
