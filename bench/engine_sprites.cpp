// Moving sprites of one crowd, sorted, tinted and flashing, beside SDL2's own renderer drawing the same pictures at the
// same places without any of that.
#include <SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <cmath>
#include <filesystem>
#include <string>

#include "engine/App.h"
#include "engine/Pack.h"
#include "engine/Scene.h"

using namespace Engine;

namespace {

constexpr int Width = 1920, Height = 1080, FigureW = 32, FigureH = 48, Kinds = 16;

// A figure as the game has them: people in a frame that leaves room for hats and guns.
Image Figure(int kind) {
  Image image(FigureW, FigureH);
  for (int y = 3; y < FigureH - 2; y++) {
    const int half = y < 12 ? 6 : y < 30 ? 10 : 7;
    for (int x = FigureW / 2 - half; x < FigureW / 2 + half; x++) {
      image.At(x, y) = {uint8_t(40 + kind * 12), uint8_t(x * y % 251), uint8_t(90 + kind), 255};
    }
  }
  return image;
}

std::string WritePack() {
  PackWriter writer;
  for (int k = 0; k < Kinds; k++) writer.AddPicture(std::to_string(k), Figure(k), {{FigureW / 2, 0}}, "figures");
  const std::string path = (std::filesystem::temp_directory_path() / "cinderwake-sprites.pack").string();
  writer.Write(path);
  return path;
}

// Where figure i stands in a frame, in pixels of the screen.
Vec2 Spot(int i, int frame) {
  const float t = float(frame) * 0.02f + float(i) * 1.7f;
  // The figure circles 20 pixels around a fixed spot. The products are ints: the last of 20,000
  // figures gives 19,999 * 104,729 = 2,094,475,271, just below the limit of 2,147,483,647, so a
  // much larger crowd would need a wider type.
  return {float(i * 7919 % Width) + 20 * std::sin(t), float(i * 104729 % Height) + 20 * std::cos(t)};
}

struct Crowd : Game {
  benchmark::State& state;
  std::vector<const Sprite*> figures;
  int frame = 0;

  explicit Crowd(benchmark::State& s) : state(s) {}
  void Start() override {
    for (int k = 0; k < Kinds; k++) figures.push_back(FindSprite(std::to_string(k)));
    TheStage().grade.on = false;
    // Half of the screen's height is 16.875 units, so a unit is 32 pixels; the positions in Frame
    // are divided by the same 32.
    TheStage().camera.halfHeight = Height / 64.f;
  }
  void Frame() override {
    // Waits for the drawing of the frame before, so that its cost falls into the iteration that
    // KeepRunning is about to close.
    glFinish();
    if (!state.KeepRunning()) return Quit();
    Stage& stage = TheStage();
    SpriteItem item;
    for (int i = 0; i < int(state.range(0)); i++) {
      const Vec2 spot = Spot(i, frame);
      item.sprite = figures[size_t(i % Kinds)];
      item.pos = {(spot.x - Width / 2) / 32, (spot.y - Height / 2) / 32};
      // One step of order for each pixel of height, with higher numbers for lower figures: y = 2
      // gives -64, y = -2 gives 64.
      item.order = int(std::nearbyint(-32 * item.pos.y));
      item.color = {1, 1, i % 3 ? 1.f : 0.8f, 1};
      item.flash = i % 16 ? 0.f : 0.5f;
      stage.world.Draw(item);
    }
    frame++;
  }
  void Quitting() override {}
};

void Ours(benchmark::State& state) {
  Options options;
  options.headless = true;
  options.width = Width, options.height = Height;
  options.frameTime = 1 / 60.f;
  options.pack = WritePack();
  Crowd crowd(state);
  Run(crowd, options);
}

void Sdl(benchmark::State& state) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
  // SDL2 turns batching off by default when a render driver is named, as it is here, so it has to
  // be asked for.
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_Init(SDL_INIT_VIDEO);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, Width, Height, SDL_WINDOW_OPENGL);
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
  if (!renderer) {
    state.SkipWithError(SDL_GetError());
    return;
  }
  // All figures on one texture, as a careful user of that renderer would have them.
  SDL_Texture* texture =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, FigureW * Kinds, FigureH);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  for (int k = 0; k < Kinds; k++) {
    const SDL_Rect part{k * FigureW, 0, FigureW, FigureH};
    SDL_UpdateTexture(texture, &part, Figure(k).px.data(), FigureW * 4);
  }
  int frame = 0;
  while (state.KeepRunning()) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (int i = 0; i < int(state.range(0)); i++) {
      const Vec2 spot = Spot(i, frame);
      const SDL_Rect part{i % Kinds * FigureW, 0, FigureW, FigureH};
      // SDL counts y downwards and places a picture by its upper left corner, while Spot counts
      // upwards and gives the middle of the lower edge. A spot at y = 0 gives a top of 1032 and a
      // lower edge at 1080.
      const SDL_FRect where{spot.x - 16, Height - spot.y - FigureH, FigureW, FigureH};
      SDL_RenderCopyF(renderer, texture, &part, &where);
    }
    // Nothing is presented: the flush hands over the batch and glFinish waits until it is drawn,
    // so each iteration pays for its own pixels.
    SDL_RenderFlush(renderer);
    glFinish();
    frame++;
  }
  SDL_DestroyTexture(texture);
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_Quit();
}

}  // namespace

// The processor time is that of all threads, as a driver that paints in software may use several.
BENCHMARK(Ours)->Arg(2000)->Arg(20000)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(Sdl)->Arg(2000)->Arg(20000)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
