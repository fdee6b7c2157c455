#pragma once
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

#include "engine/Files.h"
#include "engine/Mixer.h"
#include "engine/Pack.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/world/World.h"
#include "view/shell/GameRoot.h"

// Runs the whole game for some frames, without a window. It has only the pictures that the test names, each filled with
// noise: a missing picture is not drawn, and most rules need none.
//
// Run() does so in a process of its own, because the game keeps what it has once loaded. So set `start`, `frame` and
// `end`, and put every expectation in there.
struct PlayOptions {
  int w = 320, h = 180;
  float frameTime = 1 / 60.f;
  float building = 0;  // how long the frame takes in which a floor is made, in seconds; 0: as long as the others
  uint64_t frames = 60;
  int drawEvery = 1;                 // 1000 for tests that need no picture, which is faster
  std::optional<uint64_t> seed = 5;  // of the run that it starts with; without one it starts at the title
  const char* savedRun = nullptr;    // the content of the file with the saved run
  std::initializer_list<const char*> pictures = {};
  bool fonts = false;                              // with the real fonts and texts, so that text has its size
  std::initializer_list<const char*> sounds = {};  // all of them the same tone, for Engine::Record to hear
  const char* pack = nullptr;                      // a file with all pictures and sounds, in place of the above
};

class Play : public Dravo::View::GameRoot {
 public:
  std::function<void(Play&)> start, frame, end;

  void Start() override {
    if (heard) {
      Engine::StopSound();
      Engine::StartSound(Engine::SoundOutput::Recorder);
    }
    GameRoot::Start();
    if (start) start(*this);
  }
  void Frame() override {
    if (frame) frame(*this);
    const uint32_t floor = world ? world->map->serial : 0;
    GameRoot::Frame();
    const bool built = building > 0 && world && world->map->serial != floor;
    options.frameTime = built ? building : usual;
  }
  void Quitting() override {
    GameRoot::Quitting();
    if (end) end(*this);
  }

  // Shows a boss's card. The boss waits until a press closes it.
  void MeetBoss() {
    static Dravo::Sim::Enemy boss;
    boss.def = &Dravo::Sim::Content::Enemy(Dravo::Sim::Content::BiomeByKey("desert").boss);
    world->boss = &boss;
    world->entranceT = Dravo::Sim::BossEntrance::Lasts;
    StartBossEntrance(*boss.def, {});
  }

  void Run(const PlayOptions& wishes) {
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
      RunHere(wishes);
      std::fflush(nullptr);
      _exit(testing::Test::HasFailure() ? 1 : 0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_TRUE(WIFEXITED(status)) << "stopped by signal " << WTERMSIG(status);
    EXPECT_EQ(WEXITSTATUS(status), 0);
  }

 private:
  bool heard = false;
  Engine::Options options;
  float usual = 0, building = 0;

  void RunHere(const PlayOptions& wishes) {
    const std::string home = testing::TempDir() + "play" + std::to_string(getpid()), pack = home + "/small.pack";
    std::filesystem::create_directories(home);
    Engine::PackWriter writer;
    for (const char* table : {"props_manifest", "props_manifest3", "map_layout"}) {
      writer.AddBytes(table, Engine::ReadFile("resources/" + std::string(table) + ".txt").value());
    }
    if (wishes.fonts) {
      EXPECT_EQ(Engine::AddFonts(writer, "resources/fonts"), "");
      for (const char* table : {"loc_tr", "tutorial"}) {
        writer.AddBytes(table, Engine::ReadFile("resources/" + std::string(table) + ".txt").value());
      }
    }
    uint32_t noise = 1;
    for (const char* name : wishes.pictures) {
      Engine::Image image(32, 32);
      for (Engine::Rgba& c : image.px) {
        noise = noise * 1664525 + 1013904223;
        c = {uint8_t(noise >> 24), uint8_t(noise >> 16), uint8_t(noise >> 8), 255};
      }
      writer.AddPicture(name, image, {{16, 0}}, "test");
    }
    for (const char* name : wishes.sounds) {
      writer.AddBytes(name, Engine::ReadFile("tests/engine/sounds/stereo.ogg").value());
    }
    heard = wishes.sounds.size() > 0;
    EXPECT_EQ(writer.Write(pack), "");
    setenv("CINDERWAKE_HOME", home.c_str(), 1);
    options.headless = true;
    options.width = wishes.w, options.height = wishes.h;
    options.frameTime = usual = wishes.frameTime;
    building = wishes.building;
    options.frames = wishes.frames;
    options.drawEvery = wishes.drawEvery;
    options.pack = wishes.pack ? wishes.pack : pack;
    firstRun.seed = wishes.seed;
    if (wishes.savedRun) Engine::WriteFile(home + "/run.json", wishes.savedRun);
    testing::internal::CaptureStderr();  // the game logs a line for each missing picture
    EXPECT_EQ(Engine::Run(*this, options), 0);
    testing::internal::GetCapturedStderr();
    unsetenv("CINDERWAKE_HOME");
    std::filesystem::remove_all(home);
  }
};
