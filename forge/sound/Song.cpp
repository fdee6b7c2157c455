#include "forge/sound/Song.h"

#include <algorithm>
#include <stdexcept>

namespace Forge {

namespace {

std::vector<std::string> Words(std::string_view text, char split = ' ') {
  std::vector<std::string> out;
  std::string word;
  for (const char c : text) {
    if (c != split) {
      word += c;
    } else if (!word.empty()) {
      out.push_back(std::move(word));
      word.clear();
    }
  }
  if (!word.empty()) out.push_back(word);
  return out;
}

// The pitch class of a letter with its sign; the rest of the word follows.
int Letter(std::string_view& word) {
  constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
  if (word.empty() || word[0] < 'A' || word[0] > 'G') throw std::runtime_error("no note " + std::string(word));
  int pitch = steps[word[0] - 'A'];
  word.remove_prefix(1);
  if (!word.empty() && (word[0] == '#' || word[0] == 'b')) {
    pitch += word[0] == '#' ? 1 : -1;
    word.remove_prefix(1);
  }
  return (pitch + 12) % 12;
}

Chord ReadChord(std::string_view word, double at, double length) {
  Chord c{at, length, Letter(word), {}, {}};
  if (word.empty())
    c.tones = {0, 4, 7};
  else if (word == "m")
    c.tones = {0, 3, 7};
  else if (word == "7")
    c.tones = {0, 4, 7, 10};
  else if (word == "m7")
    c.tones = {0, 3, 7, 10};
  else if (word == "5")
    c.tones = {0, 7};
  else if (word == "dim")
    c.tones = {0, 3, 6};
  else
    throw std::runtime_error("no chord of the kind " + std::string(word));
  // Fingered as low on the neck as it goes, the root in the bass.
  constexpr int open[] = {40, 45, 50, 55, 59, 64};
  bool rooted = false;
  for (int i = 0; i < 6; i++) {
    for (int fret = 0; fret < 5 && !c.string[i]; fret++) {
      const int pitch = open[i] + fret;
      if (rooted ? c.Has(pitch) : pitch % 12 == c.root) c.string[i] = pitch;
    }
    rooted |= c.string[i] != 0;
  }
  return c;
}

// A steady hand: what rises far above the track's own loudness is let through at less than half its height.
void Steady(Wave& track, float above) {
  float follow = 0;
  Round(track, [&](float x) {
    const float a = std::abs(x);
    follow += (a - follow) * (a > follow ? 0.01f : 0.0002f);
    return follow > above ? x * std::pow(follow / above, -0.6f) : x;
  });
}

}  // namespace

bool Chord::Has(int pitch) const {
  return std::any_of(tones.begin(), tones.end(), [&](int tone) { return (pitch - root - tone + 120) % 12 == 0; });
}

Song::Song(int tempo, int beatsToABar, std::string_view key, std::string_view chordText, std::string_view force)
    : bpm(tempo), beats(beatsToABar), strength(force) {
  if (2880000 % bpm) throw std::runtime_error("a beat at this tempo is no whole number of samples");
  tonic = Letter(key);
  key.remove_prefix(1);
  if (key == "minor")
    scale = {0, 2, 3, 5, 7, 8, 10};
  else if (key == "major")
    scale = {0, 2, 4, 5, 7, 9, 11};
  else if (key == "dorian")
    scale = {0, 2, 3, 5, 7, 9, 10};
  else if (key == "phrygian")
    scale = {0, 1, 3, 5, 7, 8, 10};
  else
    throw std::runtime_error("no scale " + std::string(key));
  double at = 0;
  const std::vector<std::string> words = Words(chordText);
  bars = int(words.size());
  for (const std::string& bar : words) {
    const std::vector<std::string> names = Words(bar, ',');
    for (const std::string& name : names) {
      const double length = double(beats) / double(names.size());
      chords.push_back(ReadChord(name, at, length));
      at += length;
    }
  }
}

float Song::Force(double beat) const {
  const size_t bar = size_t(beat / beats), n = strength.size();
  const float part = float(beat / beats - std::floor(beat / beats));
  return 0.1f * (float(strength[bar % n] - '0') * (1 - part) + float(strength[(bar + 1) % n] - '0') * part);
}

const Chord& Song::At(double beat) const {
  size_t i = chords.size() - 1;
  while (i && chords[i].at > beat + 1e-6) i--;
  return chords[i];
}

float Song::Step(int degree) const {
  const int n = int(scale.size()), octave = degree >= 0 ? degree / n : -((n - 1 - degree) / n);
  return float(60 + tonic + 12 * octave + scale[size_t(degree - octave * n)]);
}

// Up a sixth, a step on, down to the note below home, home.
Line Song::Quote(double from) const {
  constexpr int steps[] = {-3, 2, 3, -1, 0};
  const double four[] = {1, 1.5, 0.5, 1, 3}, three[] = {0.5, 1.5, 0.5, 0.5, 2};
  Line line;
  for (int i = 0; i < 5; i++) {
    const double length = (beats == 3 ? three : four)[i];
    line.push_back({from, length, Step(steps[i]), i == 1 ? 0.9f : 0.8f});
    from += length;
  }
  return line;
}

// Rhythms of a bar; below 0 a rest.
Line Song::Phrase(double from, Dice& dice, bool last) const {
  static const std::vector<std::vector<double>> four{{1, 1.5, 0.5, 1}, {2, 1, 1},        {1.5, 0.5, 2}, {-1, 1, 1, 1},
                                                     {0.5, 0.5, 1, 2}, {1, 0.5, 0.5, 2}, {3, 1}};
  static const std::vector<std::vector<double>> three{{1, 1.5, 0.5}, {2, 1},     {1, 1, 1},
                                                      {1.5, 0.5, 1}, {-1, 1, 1}, {0.5, 0.5, 2}};
  const auto& cells = beats == 3 ? three : four;
  const auto pick = [&] { return cells[size_t(dice(0, float(cells.size()) - 0.01f))]; };
  // Question, its echo elsewhere, a new turn, a close.
  const std::vector<double> question = pick(), turn = pick();
  const std::vector<double> close = beats == 3 ? std::vector<double>{2, -1}
                                    : last     ? std::vector<double>{3, -1}
                                               : std::vector<double>{2, -2};
  const std::vector<double>* rhythm[] = {&question, &turn, &question, &close};
  Line line;
  int degree = int(dice(0, 4.99f));
  double at = from;
  for (const std::vector<double>* bar : rhythm) {
    for (const double length : *bar) {
      const bool strong = std::fmod(at - from, beats) < 1e-6 || length >= 1.5;
      const float leap = dice(0, 1), way = dice();
      if (length > 0) {
        degree += leap < 0.16f ? (way > 0 ? 3 : -3) : leap < 0.4f ? 0 : way > 0 ? 1 : -1;
        degree = std::clamp(degree, -3, 7);
        // What is held belongs to the chord.
        const Chord& chord = At(at);
        for (int away = 0; strong && away < 4; away++) {
          const int up = degree + away, down = degree - away;
          if (chord.Has(int(Step(way > 0 ? up : down))))
            degree = way > 0 ? up : down;
          else if (chord.Has(int(Step(way > 0 ? down : up))))
            degree = way > 0 ? down : up;
          else
            continue;
          break;
        }
        line.push_back({at, length, Step(degree), strong ? 0.85f : 0.7f});
      }
      at += std::abs(length);
    }
  }
  return line;
}

Line Song::Tune(std::string_view phrases, int octaves, std::string_view seed) const {
  Line tune;
  for (size_t i = 0; i < phrases.size() && int(i) * 4 < bars; i++) {
    const double from = double(i) * 4 * beats;
    const char name = phrases[i];
    if (name == '-') continue;
    Dice dice(std::string(seed) + name);
    Line phrase = Phrase(from, dice, i + 1 == phrases.size());
    if (name == 'T') {
      std::erase_if(phrase, [&](const Note& n) { return n.at < from + 2 * beats - 1e-6; });
      const Line quote = Quote(from);
      phrase.insert(phrase.begin(), quote.begin(), quote.end());
    }
    tune.insert(tune.end(), phrase.begin(), phrase.end());
  }
  for (Note& n : tune) n.pitch += 12.f * float(octaves);
  return tune;
}

// === Players

Players::Players(const Song& written, std::string_view seed)
    : song(written), dice(seed), out{Wave(written.Length()), Wave(written.Length())}, send(written.Length()) {}

void Players::Steps(const Patterns& patterns, std::string_view order,
                    const std::function<void(double, char)>& step) const {
  for (int bar = 0; bar < song.bars; bar++) {
    const auto found = patterns.find(order[size_t(bar) % order.size()]);
    if (found == patterns.end()) continue;
    const std::string& steps = found->second;
    for (size_t i = 0; i < steps.size(); i++) {
      if (steps[i] != '.') step(bar * song.beats + double(i) * song.beats / double(steps.size()), steps[i]);
    }
  }
}

void Players::Mix(Wave track, Place place) {
  Steady(track, Gain(Loudness({track, track}) + 4));
  const float gain = Gain(place.lufs - Loudness({track, track})), tape = Gain(place.lufs + 15);
  for (float& x : track) x = tape * std::tanh(gain * x / tape);  // a pick's click may not rule the mix
  const float l = std::cos((place.side + 1) * HalfTurn / 4) * 1.414f,
              r = std::sin((place.side + 1) * HalfTurn / 4) * 1.414f;
  for (size_t i = 0; i < track.size(); i++) {
    out.l[i] += l * track[i];
    out.r[i] += r * track[i];
    send[i] += place.send * track[i];
  }
}

void Players::Guitar(const String& kind, const Body& body, const Patterns& patterns, std::string_view order,
                     Place place) {
  struct Touch {
    double second;
    float pitch, force;  // force 0: the finger leaves the fret
  };
  std::vector<Touch> strings[6];
  for (size_t k = 0; k < song.chords.size(); k++) {
    const Chord &now = song.chords[k], &before = song.chords[(k ? k : song.chords.size()) - 1];
    for (int s = 0; s < 6; s++) {
      if (now.string[s] != before.string[s]) strings[s].push_back({song.Second(now.at) - 0.004, 0, 0});
    }
  }
  Steps(patterns, order, [&](double beat, char what) {
    const Chord& c = song.At(beat);
    int bass = 0;
    while (bass < 3 && !c.string[bass]) bass++;
    const float strong = song.Force(beat) * (std::fmod(beat, 1) < 1e-6 ? 1.05f : 0.85f);
    const double second = song.Second(beat) + 0.005 * double(dice());
    const auto touch = [&](int s, float part, double late = 0) {
      if (s < 6 && c.string[s])
        strings[s].push_back({second + late, float(c.string[s]), strong * part * dice.Near(1, 0.12f)});
    };
    if (what == 'b' || what == 'P') touch(bass, 1);
    if (what == 'a') touch(bass + 1, 0.9f);
    if (what == 'P') {
      touch(5, 0.8f, 0.004);
      touch(4, 0.7f, 0.002);
    }
    if (what >= '1' && what <= '4') touch(6 - (what - '0'), 0.8f);
    for (int s = bass; s < 6 && what == 'D'; s++) touch(s, 0.75f, (s - bass) * 0.01);
    for (int s = 5; s > 1 && what == 'U'; s--) touch(s, 0.55f, (5 - s) * 0.008);
  });
  Wave track(song.Length());
  for (auto& touches : strings) {
    std::stable_sort(touches.begin(), touches.end(),
                     [](const Touch& a, const Touch& b) { return a.second < b.second; });
    for (size_t i = 0; i < touches.size(); i++) {  // a string sounds until it is touched again
      const Touch& t = touches[i];
      const double until =
          i + 1 < touches.size() ? touches[i + 1].second : touches[0].second + song.Second(song.beats * song.bars);
      const float length = float(std::clamp(until - t.second, 0.02, 4.0));
      if (t.force > 0) Put(track, Pluck(kind, Hz(t.pitch), std::min(t.force, 1.f), length, dice), t.second);
    }
  }
  Through(track, body, 0.5f);
  Mix(std::move(track), place);
}

void Players::Pick(const String& kind, const Body& body, const Line& line, int quick, Place place) {
  Wave track(song.Length());
  for (const Note& n : line) {
    const int strokes = quick && n.length >= 2 ? int(n.length * quick) : 1;
    for (int i = 0; i < strokes; i++) {
      const double beat = n.at + n.length * i / strokes, second = song.Second(beat) + 0.005 + 0.004 * double(dice());
      const float swell =
          strokes > 1 ? 0.6f + 0.4f * std::sin(HalfTurn * float(i + 1) / float(strokes + 1)) - (i % 2 ? 0.1f : 0) : 1;
      const float strong = std::min(1.f, n.force * swell * song.Force(beat) * 1.3f * dice.Near(1, 0.1f));
      Put(track, Pluck(kind, Hz(n.pitch), strong, float(song.Second(n.length / strokes)) * 0.95f, dice), second);
    }
  }
  Through(track, body, 0.5f);
  Mix(std::move(track), place);
}

void Players::Low(const String& kind, const Body& body, const Patterns& patterns, std::string_view order, int lowest,
                  Place place) {
  Line line;
  Steps(patterns, order, [&](double beat, char what) {
    const Chord& now = song.At(beat);
    const size_t next = size_t(&now - song.chords.data() + 1) % song.chords.size();
    const int third = now.tones.size() > 2 ? now.tones[1] : 7;
    const int tone = what == 'n' ? song.chords[next].root + 7 : now.root + (what == '5' ? 7 : what == '3' ? third : 0);
    if (!line.empty()) line.back().length = std::min(line.back().length, beat - line.back().at);
    const int pitch = lowest + ((tone - lowest) % 12 + 12) % 12 + (what == '8' ? 12 : 0);
    line.push_back({beat, 4, float(pitch), what == 'r' ? 0.9f : 0.75f});
  });
  Pick(kind, body, line, 0, place);
}

void Players::Sing(Voice voice, const Line& line, float glide, Place place) {
  Wave track(song.Length());
  for (size_t first = 0, end = 0; first < line.size(); first = end) {
    end = first + 1;
    while (glide > 0 && end < line.size() && line[end].at >= line[end - 1].at &&
           line[end].at < line[end - 1].at + line[end - 1].length + 0.01)
      end++;
    const double start = line[first].at, stop = line[end - 1].at + line[end - 1].length,
                 early = 0.02 + 0.006 * double(dice());
    const size_t n = Samples(song.Second(stop - start));
    size_t now = first;
    Breath b{Wave(n + Samples(0.15)), Wave(n + Samples(0.15))};
    float pitch = line[first].pitch - 0.6f, air = 0, drift = 0;  // reaches for the tone from below
    for (size_t i = 0; i < b.air.size(); i++) {
      const double beat = start + double(i) / Rate * song.bpm / 60;
      if (now + 1 < end && beat >= line[now + 1].at) now++;
      const float swell =
          0.8f + 0.2f * float(std::sin(double(HalfTurn) * std::min((beat - line[now].at) / line[now].length, 1.0)));
      const bool tongue = now + 1 < end && song.Second(line[now + 1].at - beat) < 0.03;
      const float want = i < n ? line[now].force * song.Force(beat) * swell * (tongue ? 0.55f : 1) : 0;
      drift += 0.0004f * (dice() - drift * 0.02f);
      air += (want - air) / (Rate * (want > air ? 0.022f : 0.03f));
      pitch += (line[now].pitch + 0.4f * drift - pitch) / (Rate * std::max(glide, 0.018f));
      b.air[i] = air;
      b.pitch[i] = pitch;
    }
    Put(track, voice(b, dice), song.Second(start) - early);
  }
  Mix(std::move(track), place);
}

void Players::Hold(Voice voice, std::string_view order, int octave, Place place) {
  Line line;
  for (const Chord& c : song.chords) {
    const size_t bar = size_t(c.at / song.beats);
    if (order[bar % order.size()] == '-') continue;
    for (const int tone : c.tones) {
      const int pitch = 12 * octave + (c.root + tone) % 12;
      line.push_back({c.at, c.length + 0.1, float(pitch), 0.6f});
    }
  }
  Sing(voice, line, 0, place);
}

void Players::Drum(Hit hit, const Patterns& patterns, std::string_view order, Place place) {
  Wave track(song.Length());
  Steps(patterns, order, [&](double beat, char what) {
    const float accent = what == 'X' ? 1 : what == 'x' ? 0.65f : 0.35f;
    const double second = song.Second(beat) + 0.007 + 0.003 * double(dice());
    Put(track, hit(accent * (0.4f + 0.75f * song.Force(beat)) * dice.Near(1, 0.1f), dice), second);
  });
  Mix(std::move(track), place);
}

void Players::Ring(const Solidity& thing, const Line& line, float ring, Place place) {
  Wave track(song.Length());
  for (const Note& n : line) {
    const float force = n.force * song.Force(n.at);
    Put(track, Strike(thing, {Hz(n.pitch), ring, 9000, force}, dice), song.Second(n.at));
  }
  Mix(std::move(track), place);
}

Stereo Players::In(const Room& room) const {
  Stereo whole = out;
  Echoes echoes(room);
  for (const float x : send) echoes(x);
  for (size_t i = 0; i < send.size(); i++) {
    const auto [l, r] = echoes(send[i]);
    whole.l[i] += l;
    whole.r[i] += r;
  }
  return whole;
}

// === Drums and what else can be struck in time

Wave FrameDrum(float f, Dice& d) {  // a wide frame drum, played with the hand
  Wave w = Strike(Skin, {d.Near(82, 0.02f), 0.45f, 200 + 450 * f, f, 0.25f * f}, d);
  Add(w, Grains(0.05f, 6000, 800, 0.8f, d), 0.25f * f);
  return w;
}
Wave Hoof(float f, Dice& d) {
  Wave w = Strike(Board, {d.Near(440, 0.08f), 0.11f, 900 + 1100 * f, f}, d);
  Add(w, Strike(Skin, {105, 0.09f, 250, 0.8f * f, 0.3f}, d));
  Add(w, Grains(0.1f, 1500, 1800, 1, d), 0.08f * f);
  return w;
}
Wave Clap(float f, Dice& d) {  // four hands, not quite together
  Wave w;
  for (int i = 0; i < 4; i++) {
    const float late = i ? d(0, 0.02f) : 0, hz = d.Near(1250, 0.15f);
    Add(w, Grains(0.09f, 9000, hz, 1.6f, d), 0.2f * f, late);
  }
  return w;
}
Wave Seeds(float f, Dice& d) {  // a gourd: the seeds fly, then land
  Wave w;
  Add(w, Grains(0.05f, 1500, d.Near(5000, 0.05f), 1.5f, d), 0.2f * f);
  Add(w, Grains(0.12f, 3500, d.Near(5200, 0.05f), 1.5f, d), f, 0.025);
  return w;
}
Wave Spurs(float f, Dice& d) {
  Wave w;
  for (int i = 0; i < 5; i++) {
    const float late = i ? d(0, 0.03f) : 0, hz = d(5200, 7800), ring = d(0.12f, 0.3f);
    Add(w, Strike(Plate, {hz, ring, 15000, f * 0.3f}, d), 1, late);
  }
  return w;
}
Wave Snare(float f, Dice& d) {
  Wave w = Strike(Skin, {d.Near(190, 0.02f), 0.16f, 1500, f, 0.2f}, d);
  Add(w, Grains(0.16f + 0.06f * f, 14000, 3300, 0.5f, d), 0.5f * f);
  return w;
}
Wave BigDrum(float f, Dice& d) {
  Wave w = Strike(Skin, {d.Near(52, 0.02f), 0.9f, 160 + 200 * f, f, 0.35f * f}, d);
  Add(w, Grains(0.06f, 5000, 500, 0.8f, d), 0.2f * f);
  return w;
}
Wave Anvil(float f, Dice& d) {
  return Strike(Bar, {d.Near(1150, 0.01f), 0.7f, 9000, f}, d);
}
Wave Chain(float f, Dice& d) {
  Wave w;
  for (int i = 0; i < 7; i++) {
    const float late = d(0, 0.14f), hz = d(1800, 4200);
    Add(w, Strike(Plate, {hz, 0.08f, 9000, 0.4f * f}, d), 1, late);
  }
  return w;
}
Wave Stamp(float f, Dice& d) {  // a boot on boards
  Wave w = Strike(Board, {d.Near(120, 0.05f), 0.2f, 700, f}, d);
  Add(w, Strike(Skin, {70, 0.2f, 200, 0.8f * f, 0.3f}, d));
  return w;
}
Wave Washboard(float f, Dice& d) {
  Wave w;
  for (int i = 0; i < 6; i++) Add(w, Strike(Bar, {d.Near(2600, 0.1f), 0.02f, 9000, 0.4f * f}, d), 1, i * 0.012);
  return w;
}
Wave LogDrum(float f, Dice& d) {
  return Strike({{1, 1, 1}, {2.4f, 0.4f, 0.5f}, {4.1f, 0.2f, 0.3f}},
                {d.Near(f > 0.6f ? 147.f : 196.f, 0.01f), 0.34f, 900, f, 0.05f}, d);
}
Wave Steam(float f, Dice& d) {
  Wave w = Grains(0.3f, 20000, 5200, 0.5f, d);
  for (float& x : w) x *= 0.5f * f;
  return w;
}
Wave Castanet(float f, Dice& d) {
  return Strike(Board, {d.Near(1500, 0.05f), 0.045f, 6000, f}, d);
}
Wave Tick(float f, Dice& d) {
  return Strike(Bar, {d.Near(3200, 0.02f), 0.03f, 9000, f}, d);
}
Wave Toll(float f, Dice& d) {
  return Strike(Bell, {294, 3.5f, 2600, f}, d);
}
Wave PickOnRock(float f, Dice& d) {
  Wave w = Strike(Bar, {d.Near(1900, 0.06f), 0.16f, 9000, 0.8f * f}, d);
  Add(w, Grains(0.12f, 1200, 1500, 1, d), 0.4f * f);
  return w;
}

}  // namespace Forge
