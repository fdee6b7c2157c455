#include <cmath>

#include "engine/Mixer.h"
#include "tests/view/Play.h"
#include "view/base/Snd.h"

using namespace Dravo::View;

namespace {

// What is heard next, while the game's music goes on for so many sixtieths of a second.
float Loudness(int frames) {
  double sum = 0;
  size_t count = 0;
  for (int i = 0; i < frames; i++) {
    Snd::Update(1 / 60.f);
    const std::vector<float> heard = Engine::Record(800);
    for (const float x : heard) sum += double(x) * double(x);
    count += heard.size();
  }
  return float(std::sqrt(sum / double(count)));
}

}  // namespace

// The mixer often moves on between the start of the music and that of its layer. By the time of a fight they are
// together again: one tone and the same tone make twice as much, and less when one of them is late.
TEST(Sound, TheDrumsOfAFightAreInTime) {
  Play play;
  play.start = [](Play&) {
    Snd::MusicLayer({});
    Snd::Music("Mus_a");
    Engine::Record(1000);
    Snd::MusicLayer("Mus_b");
    Loudness(120);
    const float calm = Loudness(30);
    EXPECT_GT(calm, 0.01f);
    Snd::Fight(1);
    Loudness(120);
    EXPECT_NEAR(Loudness(30), 2 * calm, 0.02f * calm);
  };
  play.Run({.frames = 1, .sounds = {"Music/Mus_a", "Music/Mus_b"}});
}

TEST(Sound, SoftMusicComesInBehindTheLastPage) {
  Play play;
  play.start = [](Play& p) { p.ShowEnd(false); };
  play.frame = [](Play&) { Engine::Record(4800); };
  play.end = [](Play& p) {
    EXPECT_EQ(p.state, GameRoot::State::End);
    const float soft = Loudness(30);
    EXPECT_GT(soft, 0.01f);
    p.ToTitle();
    Loudness(600);
    EXPECT_NEAR(Loudness(30), 2 * soft, 0.02f * soft);
  };
  play.Run({.frameTime = 0.1f, .frames = 150, .sounds = {"Music/Mus_title"}});
}
