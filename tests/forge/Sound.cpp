#include "forge/sound/Effects.h"

#include <gtest/gtest.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "forge/sound/Instruments.h"
#include "forge/sound/Measure.h"

using namespace Forge;

namespace {

bool Has(const std::vector<std::string>& faults, const std::string& what) {
  return std::find(faults.begin(), faults.end(), what) != faults.end();
}

// A knock that breaks no rule of its kind.
Stereo Good() {
  Dice dice("good");
  Stereo s = Plain(Strike(Board, {700, 0.2f, 4000, 1}, dice));
  Level(s, -14, 0.05f);
  s.l.resize(s.l.size() + 200);
  s.r.resize(s.l.size());
  return s;
}
Stereo Hum(float seconds, float hz) {  // a loop when hz * seconds is whole
  Wave w(Samples(double(seconds)));
  Dice dice("hum");
  for (size_t i = 0; i < w.size(); i++)
    w[i] = 0.1f * std::sin(WholeTurn * hz * float(i) / Rate) + 0.01f * dice() +
           0.03f * std::sin(WholeTurn * 3 * hz * float(i) / Rate);
  return Plain(w);
}

}  // namespace

// Each rule is broken on purpose once.
TEST(Sound, MeasuringFindsWhatIsWrong) {
  ASSERT_TRUE(Faults("Swap_0", Good()).empty()) << Faults("Swap_0", Good())[0];
  const auto broken = [](auto change) {
    Stereo s = Good();
    for (Wave* w : {&s.l, &s.r}) change(*w);
    return s;
  };
  EXPECT_TRUE(Has(Faults("Swap_0", broken([](Wave& w) { w.insert(w.begin(), Samples(0.05), 0.f); })), "starts late"));
  EXPECT_TRUE(Has(Faults("Swap_0", broken([](Wave& w) {
                           for (float& x : w) x *= 0.5f;
                         })),
                  "is not as loud as its kind"));
  EXPECT_TRUE(Has(Faults("Swap_0", broken([](Wave& w) {
                           for (float& x : w) x = std::clamp(40 * x, -1.f, 1.f);
                         })),
                  "clips"));
  EXPECT_TRUE(Has(Faults("Swap_0", broken([](Wave& w) { w.resize(Samples(5)); })), "is too long"));
  EXPECT_TRUE(Has(Faults("Swap_0", broken([](Wave& w) {
                           w.resize(Samples(0.011));
                           w.back() = 0.2f;
                         })),
                  "is cut off at its end"));
  const auto deep = [](Wave& w) {
    for (size_t i = 0; i < w.size(); i++)
      w[i] = 0.4f * std::sin(WholeTurn * 60 * float(i) / Rate) * Left(float(i) / Rate, 0.2f);
  };
  EXPECT_TRUE(Has(Faults("Swap_0", broken(deep)), "is lost on a small loudspeaker"));

  const Stereo loop = Hum(4, 100);
  EXPECT_FALSE(Has(Faults("Amb_x", loop), "the seam stands out"));
  Stereo cut = loop;
  for (Wave* w : {&cut.l, &cut.r}) w->resize(w->size() - 170);
  EXPECT_TRUE(Has(Faults("Amb_x", cut), "the seam stands out"));
  Stereo gap = loop;
  for (Wave* w : {&gap.l, &gap.r}) std::fill_n(w->begin() + Rate, Rate, 0.f);
  EXPECT_TRUE(Has(Faults("Amb_x", gap), "falls silent"));
  Stereo hard = loop;
  Add(hard.l, Good().l, 3, 1);
  EXPECT_TRUE(Has(Faults("Amb_x", hard), "strikes as hard as a shot"));
}

// What comes back from the file is as long as what went in, to the sample: a loop would click otherwise.
TEST(Sound, FilesKeepTheirLength) {
  for (const size_t n : {size_t(4800), size_t(48001), size_t(100003)}) {
    Dice dice("length");
    Wave w(n);
    for (float& x : w) x = 0.1f * dice();
    EXPECT_EQ(ReadOgg(Ogg(Plain(w), 0.3f)).l.size(), n);
  }
}

// Every effect of the game, and every piece of music, as they are played.
TEST(Sound, EverythingKeepsTheRules) {
  std::vector<Sound> all = Effects();
  for (const auto list : {Ambience, Music}) {
    for (Sound& sound : list()) all.push_back(std::move(sound));
  }
  std::atomic<size_t> next = 0;
  std::mutex guard;
  std::map<std::string, size_t> lengths;
  std::map<std::string, std::pair<float, float>> banks;
  {
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
      threads.emplace_back([&] {
        for (size_t k = next++; k < all.size(); k = next++) {
          const std::string name = all[k].name.substr(all[k].name.find('/') + 1);
          const Stereo s = all[k].make();
          const std::vector<std::string> faults = Faults(name, s);
          const float punch = Punch(s);
          const std::lock_guard lock(guard);
          for (const std::string& fault : faults) ADD_FAILURE() << name << " " << fault;
          lengths[name] = s.l.size();
          if (!all[k].name.starts_with("Sfx/")) continue;
          auto& [least, most] = banks.try_emplace(name.substr(0, name.rfind('_')), punch, punch).first->second;
          least = std::min(least, punch);
          most = std::max(most, punch);
        }
      });
    }
  }
  for (const auto& [bank, range] : banks)
    EXPECT_LT(range.second - range.first, 1) << bank << ": variants of unequal strength";
  for (const auto& [name, length] : lengths) {
    if (name.ends_with("_fight")) {
      EXPECT_EQ(length, lengths[name.substr(0, name.size() - 6)]) << name;
    }
  }
}
