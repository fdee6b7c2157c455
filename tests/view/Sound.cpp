#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <mutex>
#include <thread>

#include "engine/Mixer.h"
#include "tests/view/Play.h"
#include "view/base/Snd.h"

using namespace Dravo::View;

namespace {

float Strength(const std::vector<float>& heard) {
  double sum = 0;
  for (const float x : heard) sum += double(x) * double(x);
  return float(std::sqrt(sum / double(heard.size())));
}

// What is heard next, while the game's music goes on for so many sixtieths of a second.
float Loudness(int frames) {
  std::vector<float> heard;
  for (int i = 0; i < frames; i++) {
    Snd::Update(1 / 60.f);
    const std::vector<float> more = Engine::Record(800);
    heard.insert(heard.end(), more.begin(), more.end());
  }
  return Strength(heard);
}

}  // namespace

// The mixer takes its steps whether the game is ready or not: here some lie between the start of the music and that of
// its layer. By the time of a fight they are together again: one tone and the same tone make twice as much, and less
// when one of them is late. All is over before the tone begins anew, as that would bring them together, too.
TEST(Sound, TheDrumsOfAFightAreInTime) {
  using namespace std::chrono_literals;
  Play play;
  play.start = [](Play&) {
    std::mutex lock;
    std::vector<float> heard;
    std::atomic<int> steps = 0;
    const std::jthread mixer([&](const std::stop_token& stop) {
      for (auto next = std::chrono::steady_clock::now(); !stop.stop_requested(); next += 21333us) {
        std::this_thread::sleep_until(next);
        const std::vector<float> step = Engine::Record(1024);
        const std::lock_guard hold(lock);
        heard = step;
        steps++;
      }
    });
    const auto after = [&](int more) {
      const int until = steps + more;
      while (true) {
        Snd::Update(1);
        std::this_thread::sleep_for(3ms);
        const std::lock_guard hold(lock);
        if (steps >= until) return Strength(heard);
      }
    };
    for (int start = 0; start < 3; start++) {
      Snd::MusicNow({});
      after(1);
      Snd::Music("Mus_a");
      std::this_thread::sleep_for(30ms);
      Snd::MusicLayer("Mus_b");
      const float calm = after(6);
      EXPECT_GT(calm, 0.01f);
      Snd::Fight(1);
      EXPECT_NEAR(after(6), 2 * calm, 0.1f * calm);
    }
  };
  play.Run({.frames = 1, .sounds = {"Music/Mus_a", "Music/Mus_b"}});
}

// However long the player reads the last page.
TEST(Sound, OneStingerEndsTheMusicOfARide) {
  Play play;
  play.start = [](Play& p) { p.ShowEnd(false); };
  play.frame = [](Play&) { Engine::Record(4800); };
  play.end = [](Play& p) {
    EXPECT_EQ(p.state, GameRoot::State::End);
    EXPECT_EQ(std::ranges::count(Engine::Recorded(), "Music/Mus_death", &Engine::PlayedClip::clip), 1);
    EXPECT_LT(Loudness(30), 0.001f);
  };
  play.Run({.frameTime = 0.1f, .frames = 150, .sounds = {"Music/Mus_title", "Music/Mus_death"}});
}

TEST(Sound, ANameIsPlayedByItsOtherBankIfThereIsOne) {
  Play play;
  play.start = [](Play&) {
    Snd::Play("Gulp");
    Snd::Play("Whoosh");
    const std::vector<Engine::PlayedClip>& begun = Engine::Recorded();
    ASSERT_EQ(begun.size(), 2u);
    EXPECT_EQ(begun[0].clip, "Sfx/Heal_0");
    EXPECT_EQ(begun[1].clip, "Sfx/Whoosh_0");
  };
  play.Run({.frames = 1, .sounds = {"Sfx/Gulp_0", "Sfx/Heal_0", "Sfx/Whoosh_0"}});
}
