// A fight with the boss of each place, drawn whole at 1280 x 720, beside SDL2's own renderer drawing 2,000 plain
// sprites between our pictures; and the memory that the game holds by then. Processor time of all threads, so that a
// machine without a graphics card pays for every pixel.
//   bench_view_places [PICTURES for each place]
// Needs the game's pack: run it from the root of the repository after a build.
#include <SDL.h>
#include <epoxy/gl.h>
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "bench/Median.h"
#include "engine/App.h"
#include "sim/floors/Setup.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "view/shell/GameRoot.h"

namespace {

using namespace Dravo::View;

constexpr int Width = 1280, Height = 720, Figures = 2000, FigureW = 32, FigureH = 48;

double ProcessorTime() {
  timespec t;
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &t);
  return double(t.tv_sec) * 1000 + double(t.tv_nsec) / 1e6;
}

double Megabytes(const std::string& what) {
  std::ifstream status("/proc/self/status");
  std::string word;
  while (status >> word) {
    double kilobytes = 0;
    if (word == what && status >> kilobytes) return kilobytes / 1024;
  }
  return 0;
}

// What our time is compared with: SDL2's own renderer drawing plain moving sprites.
struct Baseline {
  SDL_Window* window = SDL_CreateWindow("", 0, 0, Width, Height, SDL_WINDOW_OPENGL);
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
  SDL_Texture* figure = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, FigureW, FigureH);

  Baseline() {
    std::vector<uint32_t> pixels(FigureW * FigureH);
    for (int i = 0; i < FigureW * FigureH; i++) pixels[size_t(i)] = i % FigureW > 5 && i % FigureW < 26 ? ~0u - i : 0;
    SDL_UpdateTexture(figure, nullptr, pixels.data(), FigureW * 4);
    SDL_SetTextureBlendMode(figure, SDL_BLENDMODE_BLEND);
  }

  void Draw(int frame) const {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (int i = 0; i < Figures; i++) {
      const float t = float(frame) * 0.02f + float(i) * 1.7f;
      const SDL_FRect where{float(i * 7919 % Width) + 20 * std::sin(t), float(i * 104729 % Height) + 20 * std::cos(t),
                            FigureW, FigureH};
      SDL_RenderCopyF(renderer, figure, nullptr, &where);
    }
    SDL_RenderFlush(renderer);
    glFinish();
  }
};

struct Tour : GameRoot {
  static constexpr const char* Stops[] = {"desert", "town",   "forest", "plantation", "city",
                                          "mine",   "canyon", "bayou",  "fort",       "home"};
  static constexpr int WarmUp = 180;  // the boss's entrance is over by then
  int pictures = 300, stop = -1, frame = 0;
  double mark = 0;
  std::vector<double> ours, theirs;  // of each picture
  std::unique_ptr<Baseline> baseline;

  // Between the runs: the town with all its houses, seen from its middle.
  void Home() {
    progress.tutorialDone = progress.arrived = progress.sheriffMet = progress.ledgerSeen = progress.sheriffPaid = true;
    progress.built = {"sheriff"};
    for (const char* house : {"saloon", "church", "store", "stable", "bank", "gunsmith", "doctor"}) {
      progress.built.emplace_back(house);
      progress.tier[house] = 2, progress.spent[house] = 60;
    }
    EnterTown();
    world->player.pos = world->ClosestFree({80, 36}, 0.35f);
  }

  void Next() {
    if (stop < 0) Engine::SetWindow(Width, Height, false);  // whatever the player's settings say
    if (stop >= 0) {
      const double own = Median(ours), measure = Median(theirs);
      std::printf("%-11s %5.2f ms  %5.2f ms  ratio %.2f  memory %.0f MB\n", Stops[stop], own, measure, own / measure,
                  Megabytes("VmRSS:"));
    }
    if (++stop == int(std::size(Stops))) return Engine::Quit();
    frame = 0, ours.clear(), theirs.clear();
    if (Stops[stop] == std::string_view("home")) return Home();
    NewFloor(*world, world->run.floor, Stops[stop]);
    EnterFloor();
    for (const Room& room : world->map->rooms) {
      if (room.type == RoomType::Boss) world->player.pos = room.center - Vec2{0, 3};
    }
  }

  void Frame() override {
    glFinish();
    const double now = ProcessorTime();
    if (frame > WarmUp) ours.push_back(now - mark);
    if (stop < 0 || frame == WarmUp + pictures) Next();
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext context = SDL_GL_GetCurrentContext();
    if (!baseline) baseline = std::make_unique<Baseline>();
    const double before = ProcessorTime();
    baseline->Draw(frame);
    if (frame >= WarmUp) theirs.push_back(ProcessorTime() - before);
    SDL_GL_MakeCurrent(window, context);
    frame++;
    mark = ProcessorTime();
    GameRoot::Frame();
  }
};

}  // namespace

int main(int count, char** words) {
  // The player's own settings and town have no part in it.
  const std::filesystem::path home = std::filesystem::temp_directory_path() / "cinderwake_bench";
  std::filesystem::remove_all(home);
  setenv("XDG_DATA_HOME", home.c_str(), 1);
  Tour tour;
  tour.autoplay = tour.god = true;
  tour.firstRun.seed = 3;
  if (count > 1) tour.pictures = std::max(1, std::atoi(words[1]));
  Engine::Options options;
  options.headless = true;
  options.width = Width, options.height = Height;
  options.frameTime = 1 / 60.f;
  options.pack = "build/cinderwake.pack";
  const int result = Engine::Run(tour, options);
  std::filesystem::remove_all(home);
  std::printf("the most memory at any time: %.0f MB\n", Megabytes("VmHWM:"));
  return result;
}
