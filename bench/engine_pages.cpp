// A long page, of which ten rows are in sight: what a frame costs with few rows and with many, and when one of its
// texts changes in every frame.
#include <benchmark/benchmark.h>
#include <filesystem>
#include <string>

#include "engine/App.h"
#include "engine/Pack.h"
#include "engine/Subsystems.h"
#include "engine/Ui.h"

using namespace Engine;

namespace {

struct Page : Game {
  benchmark::State& state;
  Text* counter = nullptr;
  int frame = 0;

  explicit Page(benchmark::State& s) : state(s) {}
  void Start() override {
    const Font* font = FindFont("Fonts/SpecialElite-Regular");
    Node& root = MakeCanvas("Page", 1).root;
    ScrollView& list = root.Add<ScrollView>("List");
    list.size = {1200, 1000};
    const auto write = [&](Node& in, std::string words, Vec2 at) -> Text& {
      Text& text = in.Add<Text>("Text");
      text.text = std::move(words), text.font = font, text.fontSize = text.maxSize = 24;
      text.pos = at, text.size = {300, 40}, text.bestFit = true;
      text.effects.push_back({{0, 0, 0, 1}, {1.2f, -1.2f}});
      return text;
    };
    const int rows = int(state.range(0));
    // Rows stand 100 apart, so 500 of them make a content 50,000 high, of which the list shows
    // 1000.
    list.content.size.y = 100 * float(rows);
    for (int i = 0; i < rows; i++) {
      Picture& row = list.content.Add<Picture>("Row");
      // Anchor and pivot are both the middle of the upper edge: row 0 hangs at 0, row 3 at -300. A
      // height of 96 leaves a gap of 4.
      row.SetAnchor({0.5f, 1}), row.pivot = {0.5f, 1}, row.pos = {0, -100 * float(i)}, row.size = {1180, 96};
      row.color = {0.2f, 0.1f, 0.05f, 1}, row.effects.push_back({{0.8f, 0.6f, 0.3f, 1}, {2, 2}});
      row.MakeButton();
      for (int column = 0; column < 3; column++) {
        write(row, "Nobody rides here twice", {400 * float(column - 1), 0});
        row.Add<Picture>("Icon").pos = {400 * float(column - 1) - 180, 0};
      }
    }
    if (state.range(1)) counter = &write(root, "0", {0, 510});
  }
  void Frame() override {
    // The benchmark's whole loop runs inside one frame of the engine, so what the engine does
    // between frames is not timed. Quit comes only after KeepRunning has returned false.
    while (state.KeepRunning()) {
      // The number grows with each pass, so the text is never the same twice in a row.
      if (counter) counter->text = std::to_string(frame++) + " dollars";
      BeginUiFrame();
      UpdateUi();
      DrawUi({0, 1, 1});  // nothing is painted: what counts is the tree
    }
    Quit();
  }
  void Quitting() override {}
};

void Rows(benchmark::State& state) {
  const std::string path = (std::filesystem::temp_directory_path() / "cinderwake-pages.pack").string();
  PackWriter writer;
  // The folder is looked for from the working directory, so this has to run from the root of the
  // repository.
  AddFonts(writer, "resources/fonts");
  writer.Write(path);
  Options options;
  options.headless = true;
  options.width = 1920, options.height = 1080;
  options.frameTime = 1 / 60.f;
  options.pack = path;
  Page page(state);
  Run(page, options);
}

}  // namespace

// The first number is the count of rows, the second tells whether the changing text is there.
BENCHMARK(Rows)->Args({20, 0})->Args({500, 0})->Args({20, 1})->Unit(benchmark::kMicrosecond);
