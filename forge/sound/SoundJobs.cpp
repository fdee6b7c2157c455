#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include "forge/Cache.h"
#include "forge/Jobs.h"
#include "forge/sound/Sounds.h"

namespace Forge {

namespace {

constexpr float MusicQuality = 0.25f, EffectQuality = 0.4f;  // for the encoder, up to 1

std::string Encoded(const Sound& sound) {
  return EncodeOgg(sound.make(), sound.name.starts_with("Music/") ? MusicQuality : EffectQuality, sound.loop);
}

}  // namespace

void WriteSounds(const std::string& folder, const std::string& word) {
  std::filesystem::create_directories(folder);
  std::vector<Sound> wanted;
  for (const auto list : {Music, Ambience, Effects}) {
    for (Sound& sound : list()) {
      if (sound.name.find(word) != std::string::npos) wanted.push_back(std::move(sound));
    }
  }
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
    threads.emplace_back([&] {
      for (size_t k = next++; k < wanted.size(); k = next++) {
        const std::string bytes = Encoded(wanted[k]), name = wanted[k].name.substr(wanted[k].name.find('/') + 1);
        std::ofstream(folder + "/" + name + ".ogg", std::ios::binary)
            .write(bytes.data(), std::streamsize(bytes.size()));
      }
    });
  }
}

void SoundJobs(Jobs& jobs) {
  for (const auto list : {Music, Ambience, Effects}) {
    for (const Sound& sound : list()) {
      jobs.push_back({"sound/" + sound.name, [sound](Engine::PackWriter& writer) {
                        const uint64_t key = Cache::KeyOf(sound.name);
                        std::optional<std::string> bytes = Cache::FindBytes(key);
                        if (!bytes) {
                          bytes = Encoded(sound);
                          Cache::StoreBytes(key, *bytes);
                        }
                        writer.AddBytes(sound.name, *bytes);
                      }});
    }
  }
}

}  // namespace Forge
