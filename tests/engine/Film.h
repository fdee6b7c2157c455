#pragma once
#include <gtest/gtest.h>

#include <functional>

#include "engine/App.h"

// Runs a few frames without a window, a sixtieth of a second each, and gives back the last picture.
struct FilmOptions {
  int w = 320, h = 180;
  std::string pack = "";
  uint64_t frames = 1;
};

inline Engine::Image Film(const FilmOptions& wishes, std::function<void()> start, std::function<void()> frame) {
  struct Filmed : Engine::Game {
    std::function<void()> start, frame;
    Engine::Image picture;
    void Start() override {
      if (start) start();
    }
    void Frame() override { frame(); }
    void Quitting() override { picture = Engine::Capture(); }
  };
  Filmed game;
  game.start = std::move(start), game.frame = std::move(frame);
  Engine::Options options;
  options.headless = true;
  options.width = wishes.w, options.height = wishes.h;
  options.pack = wishes.pack;
  options.frameTime = 1 / 60.f;
  options.frames = wishes.frames;
  EXPECT_EQ(Engine::Run(game, options), 0);
  return std::move(game.picture);
}
