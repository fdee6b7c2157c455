// Plays by itself, without a window, and saves pictures of what a player would see.
//   ride --out FOLDER [--seed N] [--stop KEY] [--at PLACE] [--seconds 60] [--every 5] [--size 1280x720] [--god]
//     [--hp N] [--fast N]
// --every is in seconds of the game, and --fast plays so many times faster. An unknown PLACE lists those of the floor;
// "arena" is beside the boss.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>

#include "sim/floors/Setup.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/DevCommands.h"
#include "sim/world/World.h"
#include "view/shell/GameRoot.h"

namespace {

struct Ride : Dravo::View::GameRoot {
  std::string folder, stop, place;
  double every = 5, nextPicture = 0, endsAt = 60;  // seconds of the game
  int pictures = 0, hp = 0;

  void Start() override {
    GameRoot::Start();
    if (!stop.empty()) {
      NewFloor(*world, world->run.floor, stop);
      EnterFloor();
    }
    if (hp > 0) world->player.hp = hp;
    if (place == "arena") {
      for (const Dravo::Sim::Room& room : world->map->rooms) {
        if (room.type == Dravo::Sim::RoomType::Boss) world->player.pos = room.center - Dravo::Sim::Vec2{0, 3};
      }
      return;
    }
    if (place.empty() || DevGoto(*world, place)) return;
    for (const auto& [key, label] : DevPlaces(*world))
      std::printf("%s: %s\n", std::string(key).c_str(), std::string(label).c_str());
  }

  void Frame() override {
    // Capture returns the frame before this one, so there is none in the first.
    if (Engine::Now() >= nextPicture && Engine::FrameNumber() > 1) {
      char name[64];
      std::snprintf(name, sizeof name, "/%03d-%s.png", pictures++, world->run.biomeKey.c_str());
      Engine::SavePng(Engine::Capture(), folder + name);
      nextPicture += every;
    }
    if (Engine::Now() >= endsAt) Engine::Quit();
    GameRoot::Frame();
  }
};

}  // namespace

int main(int count, char** words) {
  Ride game;
  game.autoplay = true;
  game.firstRun.seed = 1;
  Engine::Options options;
  options.headless = true;
  options.frameTime = 1 / 60.f;
  options.pack = (std::filesystem::path(words[0]).parent_path() / "../cinderwake.pack").lexically_normal().string();
  for (int i = 1; i < count; i++) {
    const std::string_view word = words[i];
    const char* value = i + 1 < count ? words[i + 1] : "0";
    if (word == "--out") game.folder = value;
    if (word == "--seed") game.firstRun.seed = std::strtoull(value, nullptr, 10);
    if (word == "--stop") game.stop = value;
    if (word == "--at") game.place = value;
    if (word == "--seconds") game.endsAt = std::atof(value);
    if (word == "--every") game.every = std::atof(value);
    if (word == "--fast") game.autoSpeed = float(std::atof(value));
    if (word == "--god") game.god = true;
    if (word == "--hp") game.hp = std::atoi(value);
    if (word == "--size") std::sscanf(value, "%dx%d", &options.width, &options.height);
  }
  if (game.folder.empty()) {
    std::fprintf(stderr, "ride: where do the pictures go? --out FOLDER\n");
    return 2;
  }
  std::filesystem::create_directories(game.folder);
  return Engine::Run(game, options);
}
