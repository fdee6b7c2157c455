#include <gtest/gtest.h>
#include <atomic>
#include <filesystem>
#include <mutex>
#include <regex>
#include <set>
#include <thread>

#include "engine/Files.h"
#include "forge/sound/Instruments.h"
#include "forge/sound/Measure.h"
#include "forge/sound/Song.h"
#include "forge/sound/Sounds.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Tables.h"

using namespace Forge;

namespace {

bool Has(const std::vector<std::string>& faults, const std::string& what) {
  return std::find(faults.begin(), faults.end(), what) != faults.end();
}

// A knock that breaks no rule of its kind.
Stereo Good() {
  Rng rng("good");
  Stereo s = ToStereo(Strike(Board, {700, 0.2f, 4000, 1}, rng));
  Normalize(s, -14, 0.05f);
  s.l.resize(s.l.size() + 200);
  s.r.resize(s.l.size());
  return s;
}
Stereo Hum(float seconds, float hz) {  // a loop when hz * seconds is whole
  Wave w(Samples(double(seconds)));
  Rng rng("hum");
  for (size_t i = 0; i < w.size(); i++)
    w[i] = 0.1f * std::sin(Tau * hz * float(i) / SampleRate) + 0.01f * rng() +
           0.03f * std::sin(Tau * 3 * hz * float(i) / SampleRate);
  return ToStereo(w);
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
      w[i] = 0.4f * std::sin(Tau * 60 * float(i) / SampleRate) * Decay(float(i) / SampleRate, 0.2f);
  };
  EXPECT_TRUE(Has(Faults("Swap_0", broken(deep)), "is lost on a small loudspeaker"));

  // What belongs to one sound alone.
  EXPECT_TRUE(Has(Faults("Kill_0", broken(deep)), "sounds like being hit"));
  EXPECT_TRUE(Has(Faults("Alert_0", Hum(0.2f, 200)), "has a pitch"));
  for (const float hz : {200.f, 2000.f}) {
    Stereo far = Hum(0.2f, hz);
    Normalize(far, -30, 0.05f);
    EXPECT_EQ(Has(Faults("AmbFx_town_0", far), "pierces a saloon's walls"), hz > 1000);
  }

  const Stereo loop = Hum(4, 100);
  EXPECT_TRUE(Has(Faults("Mus_x", loop), "is dull"));
  EXPECT_TRUE(Has(Faults("Mus_title", loop), "is not as loud as its kind"));
  EXPECT_FALSE(Has(Faults("Amb_x", loop), "the seam stands out"));
  Stereo cut = loop;
  for (Wave* w : {&cut.l, &cut.r}) w->resize(w->size() - 170);
  EXPECT_TRUE(Has(Faults("Amb_x", cut), "the seam stands out"));
  Stereo gap = loop;
  for (Wave* w : {&gap.l, &gap.r}) std::fill_n(w->begin() + SampleRate, SampleRate, 0.f);
  EXPECT_TRUE(Has(Faults("Amb_x", gap), "falls silent"));
  Stereo hard = loop;
  Mix(hard.l, Good().l, 3, 1);
  EXPECT_TRUE(Has(Faults("Amb_x", hard), "strikes as hard as a shot"));
}

// What comes back from the file is as long as what went in, to the sample, and where a loop closes nothing clicks.
TEST(Sound, FilesKeepLengthAndSeam) {
  for (const size_t n : {size_t(4800), size_t(48001), size_t(100003)}) {
    Rng rng("length");
    Wave w(n);
    for (float& x : w) x = 0.1f * rng();
    EXPECT_EQ(ReadOgg(EncodeOgg(ToStereo(w), 0.3f)).l.size(), n);
    EXPECT_EQ(ReadOgg(EncodeOgg(ToStereo(w), 0.3f, true)).l.size(), n);
  }
  for (const Sound& sound : Music()) {
    if (sound.name != "Music/Mus_plantation") continue;  // long quiet notes over its seam
    const Stereo played = ReadOgg(EncodeOgg(sound.make(), 0.25f, true), SampleRate);
    const size_t n = played.l.size() - SampleRate;
    float seam = 0, around = 0;
    for (size_t i = n - 500; i < n + 1500; i++) {
      const float bend = std::abs(played.l[i] - 2 * played.l[i - 1] + played.l[i - 2]);
      float& most = i == n || i == n + 1 ? seam : around;
      most = std::max(most, bend);
    }
    EXPECT_LT(seam, 0.5f * around);
  }
}

namespace {

// How far the tone is from where it should be: the shift at which the wave best repeats itself eight periods later.
float CentsOff(const Wave& w, float hz) {
  constexpr size_t from = SampleRate / 5, n = SampleRate / 2;
  double best = -1e30;
  float off = 0;
  for (float cents = -60; cents <= 60; cents++) {
    const double lag = 8.0 * SampleRate / double(hz * std::exp2(cents / 1200));
    const size_t whole = size_t(lag);
    const double part = lag - double(whole);
    double alike = 0;
    for (size_t i = from; i + whole + 1 < from + n; i++)
      alike += double(w[i]) * ((1 - part) * double(w[i + whole]) + part * double(w[i + whole + 1]));
    if (alike <= best) continue;
    best = alike;
    off = cents;
  }
  return off;
}

}  // namespace

TEST(Sound, EveryBossHasHisMusic) {
  std::set<std::string> pieces;
  for (const Sound& piece : Music()) {
    if (piece.name.starts_with("Music/Mus_boss_")) pieces.insert(piece.name);
  }
  for (const auto& enemy : Dravo::Sim::Content::EnemyTable()) {
    if (!enemy.boss) continue;
    EXPECT_EQ(pieces.erase("Music/" + enemy.Music()), 1u) << enemy.id << " has no theme in Music.cpp";
  }
  for (const std::string& piece : pieces) ADD_FAILURE() << piece << " is nobody's";
}

// Over the whole range that the pieces use: in tune, and no note much louder than another.
TEST(Sound, InstrumentsAreInTune) {
  struct Player {
    const char* name;
    int lowest, highest;
    const String* string;
    const Body* body;
    Instrument voice;
  };
  const Player players[] = {{"steel guitar", 40, 76, &Steel, &GuitarBox, nullptr},
                            {"twang guitar", 33, 76, &Twang, &GuitarBox, nullptr},
                            {"gut guitar", 33, 88, &Gut, &GuitarBox, nullptr},
                            {"banjo", 50, 86, &BanjoWire, &BanjoHead, nullptr},
                            {"piano", 33, 88, &PianoWire, &PianoBox, nullptr},
                            {"hammered strings", 40, 84, &Hammered, &PianoBox, nullptr},
                            {"bottleneck", 55, 81, &Bottleneck, &GuitarBox, nullptr},
                            {"whistle", 69, 91, nullptr, nullptr, Whistle},
                            {"flute", 69, 88, nullptr, nullptr, Flute},
                            {"fife", 74, 96, nullptr, nullptr, Fife},
                            {"ocarina", 69, 88, nullptr, nullptr, Ocarina},
                            {"harmonica", 45, 84, nullptr, nullptr, Harmonica},
                            {"organ", 50, 81, nullptr, nullptr, Organ},
                            {"accordion", 50, 84, nullptr, nullptr, Accordion},
                            {"fiddle", 45, 91, nullptr, nullptr, Fiddle},
                            {"cornet", 55, 84, nullptr, nullptr, Cornet},
                            {"jaw harp", 38, 64, nullptr, nullptr, JawHarp}};
  for (const Player& p : players) {
    float least = 99, most = -99;
    for (int pitch = p.lowest; pitch <= p.highest; pitch += 3) {
      Rng rng("tuning");
      Wave w;
      if (p.string) {
        w = Pluck(*p.string, PitchToHz(float(pitch)), 0.7f, 1.2f, rng);
      } else {
        Phrase b{Wave(SampleRate, float(pitch)), Wave(SampleRate, 0.7f)};
        for (size_t i = 0; i < 2000; i++) b.air[i] *= float(i) / 2000;
        w = p.voice(b, rng);
      }
      EXPECT_LE(std::abs(CentsOff(w, PitchToHz(float(pitch)))), 5) << p.name << " at " << pitch;
      if (p.body) Resonate(w, *p.body, 0.5f);
      w.resize(SampleRate);
      const float loud = Loudness(ToStereo(w));
      least = std::min(least, loud);
      most = std::max(most, loud);
    }
    EXPECT_LT(most - least, 8) << p.name;
  }
}

// Releasing a string makes no click.
TEST(Sound, ReleasedStringsDoNotTick) {
  for (const String* string : {&Steel, &Twang, &BanjoWire, &Gut}) {
    Rng rng("finger");
    const Wave w = Pluck(*string, PitchToHz(45), 0.9f, 1, rng);
    BandPass a, b;
    Wave top;
    for (const float x : w) top.push_back(std::abs(b(a(x, 5000, 1), 5000, 1)));
    const auto most = [&](float from, float to) {
      return *std::max_element(top.begin() + int(from * SampleRate), top.begin() + int(to * SampleRate));
    };
    EXPECT_LT(most(1, 1.1f), 1.5f * most(0.9f, 1));
  }
}

// A typing error in a melody stops the build.
TEST(Sound, MusicAsTextIsChecked) {
  const Song song(120, 4, "Am Am Dm,E7 Am", "5");
  const auto tune = [&](const char* text) { return song.Melody({{'A', text}}, "A"); };
  EXPECT_EQ(tune("e4 c5:1.5 d5:.5 g4 | a4:3 - | -:4 | a4!:4").size(), 6u);
  for (const char* wrong : {"e4 c5:1.5 d5:.5 | a4:4 | -:4 | -:4", "a4:4 | -:4 | -:4", "a4:4 | a#4:2 -:2 | -:4 | -:4",
                            "a4:4 | -:4 | -:2 f4:2 | -:4", "h4:4 | -:4 | -:4 | -:4"})
    EXPECT_THROW(tune(wrong), std::runtime_error) << wrong;
  Ensemble players(song, "test");
  players.Pick(Gut, GuitarBox, tune("a4:4 | -:4 | -:4 | -:4"), 0, {-24, 0, 0});
  EXPECT_THROW(players.Pick(Gut, GuitarBox, tune("b4:2 -:2 | -:4 | -:4 | -:4"), 0, {-24, 0, 0}), std::runtime_error);
  EXPECT_THROW(Song(110, 4, "Am", "5"), std::runtime_error);  // a beat would be no whole number of samples
}

// Whatever the game asks for by name is there. Names are text that starts with a capital, in a call that plays sound or
// with an underscore, and those of every floor's look and every boss.
TEST(Sound, EveryNameThatIsAskedForExists) {
  std::set<std::string> have;
  for (const auto list : {Effects, Ambience, Music}) {
    for (const Sound& sound : list()) {
      const std::string name = sound.name.substr(sound.name.find('/') + 1);
      have.insert(sound.name.starts_with("Sfx/") ? name.substr(0, name.rfind('_')) : name);
    }
  }
  std::set<std::string> asked;
  std::map<std::string, std::string> aliases;
  const std::regex alias("\\{\"(\\w+)\", \"(\\w+)\"\\}"), call("Snd::[^;]*;"), word("\"([A-Z][A-Za-z]*(_[a-z]+)*)\""),
      marked("\"([A-Z][a-z]+(_[a-z]+)+)\""), boss("\"(Boss[A-Z][a-z]+)\"");
  const auto each = [](const std::string& text, const std::regex& what, auto take) {
    for (std::sregex_iterator i(text.begin(), text.end(), what), end; i != end; ++i) take(*i);
  };
  for (const auto& file : std::filesystem::recursive_directory_iterator("view")) {
    if (file.path().extension() != ".cpp") continue;
    const std::string text = *Engine::ReadFile(file.path().string());
    if (file.path().filename() == "Snd.cpp") {
      each(text, alias, [&](const std::smatch& m) { aliases[m[1]] = m[2]; });
      continue;
    }
    each(text, marked, [&](const std::smatch& m) { asked.insert(m[1]); });
    each(text, boss, [&](const std::smatch& m) { asked.insert("Mus_boss_" + m[1].str()); });
    each(text, call,
         [&](const std::smatch& m) { each(m.str(), word, [&](const std::smatch& name) { asked.insert(name[1]); }); });
  }
  EXPECT_GT(asked.size(), 80u);
  EXPECT_EQ(aliases.size(), 18u);
  Dravo::Sim::Content::Build(*Engine::ReadFile("resources/props_manifest.txt"),
                             *Engine::ReadFile("resources/props_manifest3.txt"));
  for (const Dravo::Sim::BiomeDef& biome : Dravo::Sim::Content::Biomes) {
    for (const char* name : {"Mus_*", "Mus_*_fight", "Amb_*", "AmbFx_*"})
      asked.insert(std::regex_replace(name, std::regex("\\*"), biome.Look()));
  }
  for (const std::string& name : asked) {
    const auto other = aliases.find(name);
    EXPECT_TRUE(have.contains(other == aliases.end() ? name : other->second)) << name;
  }
}

// A busy fight at the game's own volumes: whatever else fires, falls, runs and plays, the hero's gun is heard, and so
// is the warning before an enemy shoots.
TEST(Sound, NothingBuriesTheHerosGunOrAWarning) {
  constexpr float master = 0.8f, music = 0.55f, seconds = 12;
  std::map<std::string, Wave> clips;
  for (const auto list : {Effects, Music, Ambience}) {
    for (const Sound& sound : list()) {
      const std::string name = sound.name.substr(sound.name.find('/') + 1);
      for (const char* wanted : {"Shot_revolver", "Shot_enemy", "Hit_flesh", "Hit_dirt", "Step_dirt", "Die", "Kill",
                                 "Alert", "Amb_fort", "Mus_fort", "Mus_fort_fight"}) {
        const bool bank = std::string_view(wanted).find("fort") == std::string_view::npos;
        if (bank ? name.starts_with(std::string(wanted) + "_") : name == wanted) clips[name] = sound.make().l;
      }
    }
  }
  Wave gun(Samples(double(seconds))), warning(gun.size()), rest(gun.size());
  Rng rng("fight");
  const auto fire = [&](Wave& track, const std::string& bank, int variants, float volume, float every) {
    std::vector<size_t> starts;
    for (float at = every / 2; at < seconds - 1; at += rng.Vary(every, 0.3f)) {
      const int variant = int(rng(0, float(variants) - 0.01f));
      Mix(track, clips.at(bank + "_" + std::to_string(variant)), master * volume, double(at));
      starts.push_back(Samples(double(at)));
    }
    return starts;
  };
  const std::vector<size_t> shots = fire(gun, "Shot_revolver", 4, 0.55f, 0.45f);
  fire(rest, "Shot_enemy", 4, 0.32f, 0.35f);
  fire(rest, "Hit_flesh", 5, 0.35f, 0.4f);
  fire(rest, "Hit_dirt", 4, 0.28f, 0.3f);
  fire(rest, "Step_dirt", 6, 0.16f, 0.2f);
  fire(rest, "Die", 5, 0.4f, 1.2f);
  fire(rest, "Kill", 3, 0.85f, 1.2f);
  const std::vector<size_t> warnings = fire(warning, "Alert", 6, 0.4f, 0.5f);
  for (const auto& [name, volume] : {std::pair{"Mus_fort", music}, {"Mus_fort_fight", music}, {"Amb_fort", master / 2}})
    for (size_t i = 0; i < rest.size(); i++) rest[i] += volume * clips.at(name)[i + 20 * SampleRate];
  gun.resize(rest.size());
  warning.resize(rest.size());

  Wave others = rest;
  for (size_t i = 0; i < rest.size(); i++) {
    others[i] += gun[i];
    rest[i] += warning[i];
  }
  const auto late = std::count_if(warnings.begin(), warnings.end(), [&](size_t at) {
    const auto from = warning.begin() + std::ptrdiff_t(at);
    return AudibleFor(Wave(from, from + SampleRate / 4), others, at) < 40;
  });
  EXPECT_LT(10 * size_t(late), warnings.size());

  // In each octave: how far the gun stands over all the rest while a shot is struck.
  for (const float hz : {250.f, 500.f, 1000.f, 2000.f, 4000.f, 8000.f}) {
    BandPass one, other;
    std::vector<double> mine{0}, theirs{0}, over;
    for (size_t i = 0; i < gun.size(); i++) {
      const double a = double(one(gun[i], hz, 1.4f)), b = double(other(rest[i], hz, 1.4f));
      mine.push_back(mine.back() + a * a);
      theirs.push_back(theirs.back() + b * b);
    }
    for (const size_t from : shots) {
      const size_t to = from + SampleRate / 20;
      over.push_back(10 * std::log10((mine[to] - mine[from]) / (theirs[to] - theirs[from])));
    }
    std::nth_element(over.begin(), over.begin() + std::ptrdiff_t(over.size() / 2), over.end());
    EXPECT_GT(over[over.size() / 2], 3) << hz << " Hz";
  }
}

namespace {

// What begins in one frame, at the game's own volumes, with any of the variants.
struct Moment {
  struct Part {
    std::string bank;
    float volume, pitch;
  };
  std::map<std::string, std::vector<Wave>> banks;
  Rng dice{"moment"};

  Moment() {
    for (const Sound& sound : Effects()) {
      const std::string bank = sound.name.substr(4, sound.name.rfind('_') - 4);
      for (const char* wanted : {"Shot_revolver", "Boom", "Hit_flesh", "Step_dirt", "Die", "Kill"})
        if (bank == wanted) banks[bank].push_back(sound.make().l);
    }
  }
  Wave operator()(const std::vector<Part>& parts) {
    Wave all(SampleRate / 2);
    for (const Part& part : parts) {
      const std::vector<Wave>& bank = banks.at(part.bank);
      const Wave& one = bank[size_t(dice(0, float(bank.size()) - 0.01f))];
      const float pitch = dice.Vary(part.pitch, 0.06f);
      for (size_t i = 0; i < all.size(); i++) {
        const size_t at = size_t(float(i) * pitch);
        if (at < one.size()) all[i] += 0.8f * part.volume * one[at];
      }
    }
    return all;
  }
};

}  // namespace

// A player who shoots hears his gun first, then that it killed. And barrels that burst between men leave the limiter
// little to do.
TEST(Sound, WhatBeginsTogetherFits) {
  Moment moment;
  const std::vector<Moment::Part> gun{{"Shot_revolver", 0.55f, 1}},
      kill{{"Hit_flesh", 0.35f, 1.3f}, {"Hit_flesh", 0.7f, 0.8f}, {"Die", 0.4f, 1}, {"Kill", 0.85f, 1}},
      barrels{{"Boom", 1, 1},         {"Hit_flesh", 0.7f, 1.1f}, {"Step_dirt", 0.4f, 1}, {"Hit_flesh", 0.7f, 1.1f},
              {"Step_dirt", 0.4f, 1}, {"Hit_flesh", 0.7f, 0.8f}, {"Die", 0.4f, 1},       {"Kill", 0.85f, 1}};
  float shots = 0, kills = 0;
  int over = 0;
  constexpr int times = 100;
  for (int i = 0; i < times; i++) {
    shots += Punch(ToStereo(moment(gun))) / times;
    kills += Punch(ToStereo(moment(kill))) / times;
    const Wave burst = moment(barrels);
    over += std::any_of(burst.begin(), burst.end(), [](float x) { return std::abs(x) > 1; });
  }
  EXPECT_LT(kills, shots);
  EXPECT_LT(over, times / 4);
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
  std::vector<Stereo> ticks;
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
          if (name.starts_with("Talk_tick")) ticks.push_back(s);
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
  // So many follow each other in a second that two alike would make the speaker sound like a machine.
  for (size_t i = 0; i < ticks.size(); i++) {
    for (size_t k = 0; k < i; k++) EXPECT_GT(SpectralDistance(ticks[i], ticks[k]), 3);
  }
  EXPECT_GT(lengths["Mus_hollow"], Samples(150));  // people stay in town for longer than on a floor
  for (const auto& [name, length] : lengths) {
    if (name.ends_with("_fight")) {
      EXPECT_EQ(length, lengths[name.substr(0, name.size() - 6)]) << name;
    }
  }
}
