// A full pack: 330 people of 90 pictures each and a thousand things. How long the game takes to open it, to show its
// first frame, and to bring in a person that was not seen yet.
#include <benchmark/benchmark.h>
#include <chrono>
#include <filesystem>
#include <string>

#include "engine/App.h"
#include "engine/Pack.h"
#include "engine/Texture.h"

using namespace Engine;

namespace {

// With the thousand things this makes 330 * 90 + 1000 = 30,700 pictures, and one less than People
// is also the number of iterations of MeetAStranger.
constexpr int People = 330, Poses = 90;

// A figure of some forty colours with folds and dither, about as busy as the game's own.
Image Figure(int person, int pose) {
  Image image(32, 48);
  for (int y = 3; y < 46; y++) {
    // Rows 3 to 13 reach 5 to each side, rows 14 to 29 from 8 to 10, the rest from 6 to 9. The
    // middle sways from 14 to 18, so x stays between 4 and 27, inside the 32 columns.
    const int half = y < 14 ? 5 : y < 30 ? 8 + (pose + y) % 3 : 6 + (pose * y) % 4, middle = 16 + pose % 5 - 2;
    for (int x = middle - half; x < middle + half; x++) {
      const uint32_t grain =
          uint32_t(x * 73856093 ^ y * 19349663 ^ (pose / 2) * 83492791 ^ person * 7919) * 2654435761u >> 28;
      // fold runs from 0 to 4 and cloth from 0 to 8. The brightest red is thus 60 + 8 * 12 + 4 *
      // 14 = 212, which still fits in a byte.
      const int fold = ((x * 3 + y * (1 + pose % 4)) / 5 + (grain < 4)) % 5, cloth = (person * 5 + y / 8) % 9;
      const bool edge = x == middle - half || x == middle + half - 1;
      image.At(x, y) = edge ? Rgba{30, 20, 24, 255}
                            : Rgba{uint8_t(60 + cloth * 12 + fold * 14), uint8_t(50 + person % 60 + fold * 11),
                                   uint8_t(40 + cloth * 9 + fold * 8), 255};
    }
  }
  return image;
}

std::string Name(int person, int pose) {
  return "Chars/P" + std::to_string(person) + "_" + std::to_string(pose);
}

const std::string& FullPack() {
  // A static local is filled on the first call only, so the benchmarks of one process share one
  // file.
  static const std::string path = [] {
    PackWriter writer;
    for (int person = 0; person < People; person++) {
      for (int pose = 0; pose < Poses; pose++) {
        writer.AddPicture(Name(person, pose), Figure(person, pose), {{16, 2}}, "P" + std::to_string(person));
      }
    }
    for (int i = 0; i < 1000; i++) writer.AddPicture("Art/" + std::to_string(i), Figure(i, i), {}, "things");
    const std::string file = (std::filesystem::temp_directory_path() / "cinderwake-bench.pack").string();
    const std::string trouble = writer.Write(file);
    // Without a pack the timings would mean nothing, so a complaint from Write ends the program.
    if (!trouble.empty()) std::abort();
    return file;
  }();
  return path;
}

void Open(benchmark::State& state) {
  // Writes the pack before the loop, or the first iteration would pay for it.
  FullPack();
  for (auto _ : state) {
    Pack pack;
    benchmark::DoNotOptimize(pack.Open(FullPack()));
  }
  state.counters["megabytes"] = double(std::filesystem::file_size(FullPack())) / 1e6;
}

void FirstFrame(benchmark::State& state) {
  struct Nothing : Game {
    void Start() override { FindSprite(Name(7, 0)); }
    void Frame() override {}
    void Quitting() override {}
  } game;
  Options options;
  options.headless = true;
  options.pack = FullPack();
  options.frames = 1;
  options.frameTime = 1 / 60.f;
  // An iteration is a whole Run, from start to shutdown, with a single frame in it.
  for (auto _ : state) Run(game, options);
}

void MeetAStranger(benchmark::State& state) {
  struct Meeting : Game {
    benchmark::State& state;
    int next = 0;
    explicit Meeting(benchmark::State& s) : state(s) {}
    void Start() override {}
    void Frame() override {
      if (next == People || !state.KeepRunning()) return Quit();
      const auto start = std::chrono::steady_clock::now();
      FindSprite(Name(next++, 0));
      state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    void Quitting() override {}
  } game(state);
  Options options;
  options.headless = true;
  options.width = options.height = 16;
  options.pack = FullPack();
  options.frameTime = 1 / 60.f;
  Run(game, options);
}

}  // namespace

BENCHMARK(Open)->Unit(benchmark::kMillisecond);
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime();
// Each iteration takes a new person. After 329 of them next stands at 329, KeepRunning returns
// false and the game quits before the names run out. What counts is the time given to
// SetIterationTime, not the frame around it.
BENCHMARK(MeetAStranger)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(People - 1);
