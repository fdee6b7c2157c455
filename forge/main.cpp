// Makes all pictures and sounds of the game and writes them into one pack, together with the hand-written resources.
//   cinderforge RESOURCES OUT.pack [WORD]    makes the pack; with WORD only jobs that start with it
//   cinderforge --sheets OUT.pack FOLDER     draws the pictures of a pack as contact sheets
//   cinderforge --sounds FOLDER [WORD]      writes sounds as Ogg files; with WORD those whose names contain it
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <map>
#include <string_view>
#include <thread>

#include "engine/Files.h"
#include "forge/Cache.h"
#include "forge/ContactSheet.h"
#include "forge/Jobs.h"
#include "sim/content/Content.h"

namespace {

int Fail(const std::string& why) {
  std::fprintf(stderr, "cinderforge: %s\n", why.c_str());
  return 1;
}

}  // namespace

int main(int count, char** words) {
  if (count == 4 && std::string_view(words[1]) == "--sheets") {
    Forge::WriteContactSheets(words[2], words[3]);
    return 0;
  }
  if (count >= 3 && std::string_view(words[1]) == "--sounds") {
    Forge::WriteSounds(words[2], count == 4 ? words[3] : "");
    return 0;
  }
  if (count != 3 && count != 4) return Fail("RESOURCES OUT.pack [WORD]");
  const std::string resources = words[1], only = count == 4 ? words[3] : "";

  Engine::PackWriter writer;
  std::map<std::string, std::string> texts;
  for (const auto& entry : std::filesystem::directory_iterator(resources)) {
    if (entry.path().extension() != ".txt") continue;
    const std::optional<std::string> text = Engine::ReadFile(entry.path());
    if (!text) return Fail("cannot read " + entry.path().string());
    texts[entry.path().stem()] = *text;
  }
  for (const char* name : {"props_manifest", "props_manifest3"}) {
    if (!texts.contains(name)) return Fail(std::string("no ") + name);
  }
  for (const auto& [name, text] : texts) writer.AddBytes(name, text);
  Dravo::Sim::Content::Build(texts["props_manifest"], texts["props_manifest3"]);
  const std::string trouble = Engine::AddFonts(writer, resources + "/fonts");
  if (!trouble.empty()) return Fail(trouble);

  Forge::Cache::Open(std::string(words[2]) + ".pictures");
  Forge::Jobs jobs;
  Forge::SoundJobs(jobs);
  Forge::PeopleJobs(jobs);
  Forge::ItemJobs(jobs, resources);
  Forge::EffectJobs(jobs);
  Forge::GroundJobs(jobs, resources);
  Forge::ArenaJobs(jobs, resources);
  Forge::LandJobs(jobs);
  Forge::FloorDecalJobs(jobs);
  Forge::FixtureJobs(jobs, resources);
  Forge::PropJobs(jobs);
  Forge::BeastJobs(jobs);
  Forge::InterfaceJobs(jobs, resources);
  Forge::PaintedJobs(jobs);
  Forge::TownJobs(jobs, resources);
  std::erase_if(jobs, [&](const Forge::Job& job) { return !job.name.starts_with(only); });
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    for (size_t i = next++; i < jobs.size(); i = next++) jobs[i].make(writer);
  };
  {
    std::vector<std::jthread> threads;
    for (unsigned i = 1; i < std::max(1u, std::thread::hardware_concurrency()); i++) threads.emplace_back(work);
    work();
  }
  Forge::Cache::Save();
  const std::string failed = writer.Write(words[2]);
  return failed.empty() ? 0 : Fail(failed);
}
