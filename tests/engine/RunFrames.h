#pragma once
#include <gtest/gtest.h>
#include <functional>

#include "engine/App.h"

// Runs the engine for a few frames, without a window and at 60 frames a second, and returns the last frame's picture.
struct FrameOptions {
  int w = 320, h = 180;
  std::string pack = "";
  uint64_t frames = 1;
};

inline Engine::Image RunFrames(const FrameOptions& wishes, std::function<void()> start, std::function<void()> frame) {
  struct Recorded : Engine::Game {
    std::function<void()> start, frame;
    Engine::Image picture;
    void Start() override {
      if (start) start();
    }
    void Frame() override { frame(); }
    void Quitting() override { picture = Engine::Capture(); }
  };
  Recorded game;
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
