#include "engine/Scene.h"

#include <gtest/gtest.h>

#include <functional>

#include "engine/App.h"

using namespace Engine;

namespace {

// Runs a few frames without a window and keeps the last picture.
struct Filmed : Game {
  std::function<void()> start, frame;
  Image picture;
  void Start() override {
    if (start) start();
  }
  void Frame() override { frame(); }
  void Quitting() override { picture = Capture(); }
};

Image Film(int w, int h, std::function<void()> start, std::function<void()> frame) {
  Filmed game;
  game.start = std::move(start), game.frame = std::move(frame);
  Options options;
  options.headless = true;
  options.width = w, options.height = h;
  options.frameTime = 1 / 60.f;
  options.frames = 2;
  EXPECT_EQ(Run(game, options), 0);
  return game.picture;
}

}  // namespace

TEST(Scene, FillsAPixel) {
  const Sprite* white = nullptr;
  const Image picture = Film(
      64, 32,
      [&] {
        white = KeepSprite(1, 1, std::vector<Rgba>{{255, 255, 255, 255}}, {0, 0}, 1);
      },
      [&] {
        Stage& stage = TheStage();
        stage.grade.on = false;
        stage.camera.half = 16;
        SpriteItem item;
        item.sprite = white;
        item.color = {1, 0.5f, 0, 1};
        item.scale = {4, 4};
        stage.world.Draw(item);
      });
  EXPECT_EQ(picture.At(32, 15), (Rgba{255, 128, 0, 255}));
  EXPECT_EQ(picture.At(31, 15), (Rgba{0, 0, 0, 255}));
  EXPECT_EQ(picture.At(32, 16), (Rgba{0, 0, 0, 255}));
}
