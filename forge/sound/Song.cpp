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
  const char letter = word.empty() ? ' ' : char(word[0] | 32);
  if (letter < 'a' || letter > 'g') throw std::runtime_error("no note " + std::string(word));
  int pitch = steps[letter - 'a'];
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

Song::Song(int tempo, int beatsToABar, std::string_view chordText, std::string_view force, bool swings)
    : bpm(tempo), beats(beatsToABar), strength(force), swung(swings) {
  if (2880000 % bpm) throw std::runtime_error("a beat at this tempo is no whole number of samples");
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

namespace {

// A half-tone apart in any octave.
bool Close(float a, float b) {
  const int apart = int(std::lround(a) - std::lround(b) + 240) % 12;
  return apart == 1 || apart == 11;
}
double Shared(double at, double length, double from, double span) {
  return std::min(at + length, from + span) - std::max(at, from);
}
constexpr double Held = 1.25;  // beats from which an ear catches a wrong note

}  // namespace

Line Song::Tune(const Patterns& phrases, std::string_view order, int octaves) const {
  Line tune;
  double at = 0;
  const auto fail = [&](const std::string& what) {
    throw std::runtime_error("bar " + std::to_string(1 + int(at / beats)) + " " + what);
  };
  for (const char name : order) {
    if (name == '-') {
      at += 4 * beats;
      continue;
    }
    for (const std::string& word : Words(phrases.at(name))) {
      if (word == "|") {
        if (std::abs(std::remainder(at, beats)) > 1e-6) fail("does not add up");
        continue;
      }
      const size_t colon = word.find(':');
      const double length = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
      if (word[0] != '-') {
        std::string_view rest = word;
        const int tone = Letter(rest), octave = rest.at(0) - '0' + 1 + octaves;
        const bool accent = rest.size() > 1 && rest[1] == '!';
        tune.push_back({at, length, float(12 * octave + tone), accent ? 1 : 0.8f});
        for (const Chord& c : chords) {
          for (const int own : c.tones) {
            if (Shared(at, length, c.at, c.length) >= Held && Close(float(tone), float(c.root + own)))
              fail("quarrels with its chord: " + word);
          }
        }
      }
      at += length;
    }
    if (std::abs(std::remainder(at, beats)) > 1e-6) fail("does not add up");
  }
  if (std::abs(at - beats * bars) > 1e-6) fail("is not the end of the piece");
  const auto swing = [](double beat) { return std::abs(beat - std::floor(beat) - 0.5) < 1e-6 ? beat + 1 / 6.0 : beat; };
  for (Note& n : tune) {
    if (!swung) break;
    const double end = swing(n.at + n.length);
    n.at = swing(n.at);
    n.length = end - n.at;
  }
  return tune;
}

Line Song::Low(const Patterns& patterns, std::string_view order, int lowest) const {
  Line line;
  Steps(patterns, order, [&](double beat, char what) {
    const Chord& now = At(beat);
    const size_t next = size_t(&now - chords.data() + 1) % chords.size();
    const int third = now.tones.size() > 2 ? now.tones[1] : 7;
    const int tone = what == 'n' ? chords[next].root + 7 : now.root + (what == '5' ? 7 : what == '3' ? third : 0);
    if (!line.empty()) line.back().length = std::min(line.back().length, beat - line.back().at);
    const int pitch = lowest + ((tone - lowest) % 12 + 12) % 12 + (what == '8' ? 12 : 0);
    line.push_back({beat, 4, float(pitch), what == 'r' ? 0.9f : 0.75f});
  });
  return line;
}

Line Song::Double(Line line) const {
  for (size_t i = 0, n = line.size(); i < n; i++) {
    const Note note = line[i];
    int under = int(note.pitch) - 3;
    while (!At(note.at).Has(under)) under--;
    if (note.length >= 1) line.push_back({note.at, note.length, float(under), note.force * 0.6f});
  }
  return line;
}

Line Short(Line line, double beats) {
  for (Note& n : line) n.length = std::min(n.length, beats);
  return line;
}

void Song::Steps(const Patterns& patterns, std::string_view order,
                 const std::function<void(double, char)>& step) const {
  for (int bar = 0; bar < bars; bar++) {
    const auto found = patterns.find(order[size_t(bar) % order.size()]);
    if (found == patterns.end()) continue;
    const std::string& steps = found->second;
    for (size_t i = 0; i < steps.size(); i++) {
      if (steps[i] != '.') step(bar * beats + double(i) * beats / double(steps.size()), steps[i]);
    }
  }
}

// === Players

Players::Players(const Song& written, std::string_view seed)
    : song(written), dice(seed), out{Wave(written.Length()), Wave(written.Length())}, send(written.Length()) {}

// Two voices that hold notes a half-tone apart.
void Players::Agree(const Line& line) {
  for (const Note& n : line) {
    for (const Note& m : heard) {
      if (Shared(n.at, n.length, m.at, m.length) >= Held && Close(n.pitch, m.pitch))
        throw std::runtime_error("two voices quarrel in bar " + std::to_string(1 + int(n.at / song.beats)));
    }
  }
  heard.insert(heard.end(), line.begin(), line.end());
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
  song.Steps(patterns, order, [&](double beat, char what) {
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
  Agree(line);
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

void Players::Keys(const String& kind, const Patterns& patterns, std::string_view order, Place place) {
  struct Finger {
    double beat;
    float pitch, force;
  };
  std::vector<Finger> left, right;
  song.Steps(patterns, order, [&](double beat, char what) {
    const Chord& c = song.At(beat);
    const float strong = song.Force(beat) * (what == 'C' || what == 'B' ? 1.1f : 0.85f);
    const int root = 36 + c.root - (c.root > 8 ? 12 : 0), fifth = root + (root < 39 ? 7 : -5);
    if (what == 'r' || what == '8' || what == 'B') left.push_back({beat, float(root), strong});
    if (what == '8' || what == 'B') left.push_back({beat, float(root + 12), strong * 0.8f});
    if (what == '5') left.push_back({beat, float(fifth), strong * 0.9f});
    std::vector<int> chord;
    for (int pitch = 57; pitch < 69; pitch++) {
      if (c.Has(pitch)) chord.push_back(pitch);
    }
    for (size_t i = 0; i < chord.size(); i++) {
      if (what == 'c' || what == 'C' || what == 'B' || what == char('1' + i))
        right.push_back({beat, float(chord[i]), strong * 0.8f});
    }
  });
  Wave track(song.Length());
  for (const auto* hand : {&left, &right}) {
    for (size_t i = 0; i < hand->size(); i++) {
      const Finger& f = (*hand)[i];
      size_t next = i;
      while (next < hand->size() && (*hand)[next].beat < f.beat + 1e-6) next++;
      const double until = next < hand->size() ? (*hand)[next].beat : double(song.beats * song.bars);
      const float length = float(std::min(song.Second(until - f.beat), 2.5)), late = 0.005f + 0.004f * dice();
      Put(track, Pluck(kind, Hz(f.pitch), std::min(1.f, f.force * dice.Near(1, 0.1f)), length, dice),
          song.Second(f.beat) + double(late));
    }
  }
  Through(track, PianoBox, 0.5f);
  Mix(std::move(track), place);
}

void Players::Sing(Voice voice, const Line& line, float glide, Place place) {
  Agree(line);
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
    float pitch = line[first].pitch - (glide > 0 ? 0.5f : 0), air = 0, drift = 0;  // reaches up
    for (size_t i = 0; i < b.air.size(); i++) {
      const double beat = start + double(i) / Rate * song.bpm / 60;
      if (now + 1 < end && beat >= line[now + 1].at) now++;
      const float swell =
          0.8f + 0.2f * float(std::sin(double(HalfTurn) * std::min((beat - line[now].at) / line[now].length, 1.0)));
      const bool tongue = now + 1 < end && song.Second(line[now + 1].at - beat) < 0.03;
      const float want = i < n ? line[now].force * song.Force(beat) * swell * (tongue ? 0.55f : 1) : 0;
      drift += 0.0004f * (dice() - drift * 0.02f);
      air += (want - air) / (Rate * (want > air ? 0.022f : 0.03f));
      pitch += (line[now].pitch + 0.4f * drift - pitch) / (Rate * std::max(glide, 0.006f));
      b.air[i] = air;
      b.pitch[i] = pitch;
    }
    Put(track, voice(b, dice), song.Second(start) - early);
  }
  Mix(std::move(track), place);
}

void Players::Hold(Voice voice, std::string_view order, int octave, Place place) {
  Line line;
  const double end = song.beats * song.bars;
  for (const Chord& c : song.chords) {
    if (order[size_t(c.at / song.beats) % order.size()] == '-') continue;
    for (const int tone : c.tones) {
      // What two chords share goes on, also from the last to the first.
      const float pitch = float(12 * octave + (c.root + tone) % 12);
      const auto tied = std::find_if(line.begin(), line.end(), [&](const Note& n) {
        return n.pitch == pitch && std::abs(n.at + n.length - c.at) < 1e-6;
      });
      if (tied != line.end())
        tied->length += c.length;
      else
        line.push_back({c.at, c.length, pitch, 0.6f});
    }
  }
  for (Note& last : line) {
    const auto first =
        std::find_if(line.begin(), line.end(), [&](const Note& n) { return n.at == 0 && n.pitch == last.pitch; });
    if (first == line.end() || &*first == &last || std::abs(last.at + last.length - end) > 1e-6) continue;
    last.length += first->length;
    first->length = 0;
  }
  std::erase_if(line, [](const Note& n) { return n.length <= 0; });
  Sing(voice, line, 0, place);
}

void Players::Drum(Hit hit, const Patterns& patterns, std::string_view order, Place place) {
  Wave track(song.Length());
  song.Steps(patterns, order, [&](double beat, char what) {
    const float accent = what == 'X' ? 1 : what == 'x' ? 0.65f : 0.35f;
    const double second = song.Second(beat) + 0.007 + 0.003 * double(dice());
    Put(track, hit(accent * (0.4f + 0.75f * song.Force(beat)) * dice.Near(1, 0.1f), dice), second);
  });
  Mix(std::move(track), place);
}

void Players::Ring(const Solidity& thing, const Line& line, float ring, Place place) {
  Agree(line);
  Wave track(song.Length());
  for (const Note& n : line) {
    const float force = n.force * song.Force(n.at);
    const double at = song.Second(n.at) + 0.006 + 0.002 * double(dice());
    Put(track, Strike(thing, {Hz(n.pitch), ring, 9000, force}, dice), at);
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
Wave BigDrum(float f, Dice& d) {  // most of what is heard of it is the beater, or small loudspeakers would lose it
  Wave w = Strike(Skin, {d.Near(58, 0.02f), 0.55f, 420 + 500 * f, f, 0.35f * f}, d);
  Add(w, Strike(Board, {d.Near(205, 0.04f), 0.09f, 900, 0.7f * f}, d));
  Add(w, Grains(0.07f, 6000, 700, 0.7f, d), 0.45f * f);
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
