#include <sys/wait.h>
#include <unistd.h>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <fstream>
#include <sstream>
#include <string>
#include <thread>

#include "sim/bot/Soak.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"

// Plays runs by machine: soak --seed N[-M] --minutes M --rider ID --difficulty 0..2 --god
// Each run has a process of its own.
using namespace Dravo::Sim;

namespace {

// The prop tables, which the game gets from its pack. Without them a seed would give other floors than in the game.
std::string ReadTable(const std::string& name) {
  const std::string path = RESOURCES "/" + name + ".txt";
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  text << file.rdbuf();
  if (text.str().empty()) {
    fprintf(stderr, "soak: %s cannot be read\n", path.c_str());
    exit(2);
  }
  return text.str();
}

int PlayOne(const SoakOptions& options) {
  SoakReport report;
  try {
    report = Soak(options);
  } catch (const std::exception& error) {
    report = {std::string("EXCEPTION: ") + error.what() + "\n", true};
  }
  const std::string text = "seed " + std::to_string(options.seed) + "\n" + report.text;
  fwrite(text.data(), 1, text.size(), stdout);  // in one piece: the runs share the output
  fflush(stdout);
  return report.failed ? 1 : 0;
}

int Usage() {
  fprintf(stderr, "soak --seed N[-M] [--minutes M] [--rider ID] [--difficulty 0..2] [--god]\n");
  return 2;
}

}  // namespace

int main(int argc, char** argv) {
  const std::string props = ReadTable("props_manifest"), props3 = ReadTable("props_manifest3");
  Content::Build(props, props3);
  SoakOptions options;
  uint64_t last = 0;
  for (int i = 1; i < argc; ++i) {
    const std::string name = argv[i];
    if (name == "--god") {
      options.god = true;
      continue;
    }
    if (i + 1 == argc) return Usage();
    const char* value = argv[++i];
    if (name == "--seed") {
      char* end = nullptr;
      options.seed = last = strtoull(value, &end, 10);
      if (*end == '-') last = strtoull(end + 1, nullptr, 10);
    } else if (name == "--minutes") {
      options.minutes = float(atof(value));
    } else if (name == "--rider") {
      options.hero = &Content::Hero(value);
      if (options.hero->id != value) return Usage();
    } else if (name == "--difficulty") {
      options.difficulty = atoi(value);
    } else {
      return Usage();
    }
  }
  if (last < options.seed) last = options.seed;
  if (last == options.seed) return PlayOne(options);

  int failed = 0, running = 0, status = 0;
  const int cores = int(std::max(1u, std::thread::hardware_concurrency()));
  const auto reap = [&] {
    if (wait(&status) > 0) --running;
    // A run that crashed counts as failed, too.
    failed += !WIFEXITED(status) || WEXITSTATUS(status) != 0;
  };
  for (; options.seed <= last; ++options.seed) {
    if (running == cores) reap();
    if (fork() == 0) _exit(PlayOne(options));
    ++running;
  }
  while (running > 0) reap();
  fprintf(stderr, "%d failed\n", failed);
  return failed ? 1 : 0;
}
