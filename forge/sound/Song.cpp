#include "forge/sound/Song.h"

#include <algorithm>
#include <stdexcept>

namespace Forge {

namespace {

std::vector<std::string> SplitWords(std::string_view text, char split = ' ') {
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

// Reads the name of a note from the start of a word, and removes it: 0 to 11 half-tones above C.
int ReadPitchClass(std::string_view& word) {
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
  Chord c{at, length, ReadPitchClass(word), {}, {}};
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
  // The fingering: the lowest frets that have a tone of the chord, with the root on the lowest string.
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

// A compressor: reduces what is far louder than the track is on average.
void Compress(Wave& track, float above) {
  float follow = 0;
  FilterLooped(track, [&](float x) {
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
    : bpm(tempo), beats(beatsToABar), dynamics(force), swung(swings) {
  if (2880000 % bpm) throw std::runtime_error("a beat at this tempo is no whole number of samples");
  double at = 0;
  const std::vector<std::string> words = SplitWords(chordText);
  bars = int(words.size());
  for (const std::string& bar : words) {
    const std::vector<std::string> names = SplitWords(bar, ',');
    for (const std::string& name : names) {
      const double length = double(beats) / double(names.size());
      chords.push_back(ReadChord(name, at, length));
      at += length;
    }
  }
}

float Song::Dynamics(double beat) const {
  const size_t bar = size_t(beat / beats), n = dynamics.size();
  const float part = float(beat / beats - std::floor(beat / beats));
  return 0.1f * (float(dynamics[bar % n] - '0') * (1 - part) + float(dynamics[(bar + 1) % n] - '0') * part);
}

const Chord& Song::ChordAt(double beat) const {
  size_t i = chords.size() - 1;
  while (i && chords[i].start > beat + 1e-6) i--;
  return chords[i];
}

namespace {

// In any octave.
bool AreSemitoneApart(float a, float b) {
  const int apart = int(std::lround(a) - std::lround(b) + 240) % 12;
  return apart == 1 || apart == 11;
}
double Overlap(double at, double length, double from, double span) {
  return std::min(at + length, from + span) - std::max(at, from);
}
constexpr double MinHeld = 1.25;  // beats for which two notes have to overlap for a clash to be heard

}  // namespace

Notes Song::Melody(const Patterns& phrases, std::string_view order, int octaves) const {
  Notes tune;
  double at = 0;
  const auto fail = [&](const std::string& what) {
    throw std::runtime_error("bar " + std::to_string(1 + int(at / beats)) + " " + what);
  };
  for (const char name : order) {
    if (name == '-') {
      at += 4 * beats;
      continue;
    }
    for (const std::string& word : SplitWords(phrases.at(name))) {
      if (word == "|") {
        if (std::abs(std::remainder(at, beats)) > 1e-6) fail("does not add up");
        continue;
      }
      const size_t colon = word.find(':');
      const double length = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
      if (word[0] != '-') {
        std::string_view rest = word;
        const int tone = ReadPitchClass(rest), octave = rest.at(0) - '0' + 1 + octaves;
        const bool accent = rest.size() > 1 && rest[1] == '!';
        tune.push_back({at, length, float(12 * octave + tone), accent ? 1 : 0.8f});
        for (const Chord& c : chords) {
          for (const int own : c.tones) {
            if (Overlap(at, length, c.start, c.length) >= MinHeld && AreSemitoneApart(float(tone), float(c.root + own)))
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
    const double end = swing(n.start + n.length);
    n.start = swing(n.start);
    n.length = end - n.start;
  }
  return tune;
}

Notes Song::BassLine(const Patterns& patterns, std::string_view order, int lowest) const {
  Notes notes;
  ForEachStep(patterns, order, [&](double beat, char step) {
    const Chord& now = ChordAt(beat);
    const size_t next = size_t(&now - chords.data() + 1) % chords.size();
    const int third = now.tones.size() > 2 ? now.tones[1] : 7;
    const int tone = step == 'n' ? chords[next].root + 7 : now.root + (step == '5' ? 7 : step == '3' ? third : 0);
    if (!notes.empty()) notes.back().length = std::min(notes.back().length, beat - notes.back().start);
    const int pitch = lowest + ((tone - lowest) % 12 + 12) % 12 + (step == '8' ? 12 : 0);
    notes.push_back({beat, 4, float(pitch), step == 'r' ? 0.9f : 0.75f});
  });
  return notes;
}

Notes Song::Harmonize(Notes notes) const {
  for (size_t i = 0, n = notes.size(); i < n; i++) {
    const Note note = notes[i];
    int under = int(note.pitch) - 3;
    while (!ChordAt(note.start).Has(under)) under--;
    if (note.length >= 1) notes.push_back({note.start, note.length, float(under), note.force * 0.6f});
  }
  return notes;
}

Notes Staccato(Notes notes, double beats) {
  for (Note& n : notes) n.length = std::min(n.length, beats);
  return notes;
}

void Song::ForEachStep(const Patterns& patterns, std::string_view order,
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

// === The ensemble

Ensemble::Ensemble(const Song& written, std::string_view seed)
    : song(written), rng(seed), out{Wave(written.Length()), Wave(written.Length())}, reverbSend(written.Length()) {}

void Ensemble::CheckHarmony(const Notes& notes) {
  for (const Note& n : notes) {
    for (const Note& m : melodies) {
      if (Overlap(n.start, n.length, m.start, m.length) >= MinHeld && AreSemitoneApart(n.pitch, m.pitch))
        throw std::runtime_error("two voices quarrel in bar " + std::to_string(1 + int(n.start / song.beats)));
    }
  }
  melodies.insert(melodies.end(), notes.begin(), notes.end());
}

void Ensemble::AddTrack(Wave track, Channel channel) {
  Compress(track, DbToGain(Loudness({track, track}) + 4));
  const float gain = DbToGain(channel.lufs - Loudness({track, track})), tape = DbToGain(channel.lufs + 15);
  for (float& x : track) x = tape * std::tanh(gain * x / tape);  // limits the clicks of a pick
  const float l = std::cos((channel.pan + 1) * Pi / 4) * 1.414f, r = std::sin((channel.pan + 1) * Pi / 4) * 1.414f;
  for (size_t i = 0; i < track.size(); i++) {
    out.l[i] += l * track[i];
    out.r[i] += r * track[i];
    reverbSend[i] += channel.reverb * track[i];
  }
}

void Ensemble::Guitar(const String& kind, const Body& body, const Patterns& patterns, std::string_view order,
                      Channel channel) {
  struct Touch {
    double second;
    float pitch, force;  // force 0: the string is muted
  };
  std::vector<Touch> strings[6];
  for (size_t k = 0; k < song.chords.size(); k++) {
    const Chord &now = song.chords[k], &before = song.chords[(k ? k : song.chords.size()) - 1];
    for (int s = 0; s < 6; s++) {
      if (now.string[s] != before.string[s]) strings[s].push_back({song.ToSeconds(now.start) - 0.004, 0, 0});
    }
  }
  song.ForEachStep(patterns, order, [&](double beat, char step) {
    const Chord& c = song.ChordAt(beat);
    int bass = 0;
    while (bass < 3 && !c.string[bass]) bass++;
    const float strong = song.Dynamics(beat) * (std::fmod(beat, 1) < 1e-6 ? 1.05f : 0.85f);
    const double second = song.ToSeconds(beat) + 0.005 * double(rng());
    const auto touch = [&](int s, float part, double late = 0) {
      if (s < 6 && c.string[s])
        strings[s].push_back({second + late, float(c.string[s]), strong * part * rng.Vary(1, 0.12f)});
    };
    if (step == 'b' || step == 'P') touch(bass, 1);
    if (step == 'a') touch(bass + 1, 0.9f);
    if (step == 'P') {
      touch(5, 0.8f, 0.004);
      touch(4, 0.7f, 0.002);
    }
    if (step >= '1' && step <= '4') touch(6 - (step - '0'), 0.8f);
    for (int s = bass; s < 6 && step == 'D'; s++) touch(s, 0.75f, (s - bass) * 0.01);
    for (int s = 5; s > 1 && step == 'U'; s--) touch(s, 0.55f, (5 - s) * 0.008);
  });
  Wave track(song.Length());
  for (auto& touches : strings) {
    std::stable_sort(touches.begin(), touches.end(),
                     [](const Touch& a, const Touch& b) { return a.second < b.second; });
    for (size_t i = 0; i < touches.size(); i++) {  // a string sounds until its next touch
      const Touch& t = touches[i];
      const double until =
          i + 1 < touches.size() ? touches[i + 1].second : touches[0].second + song.ToSeconds(song.beats * song.bars);
      const float length = float(std::clamp(until - t.second, 0.02, 4.0));
      if (t.force > 0) MixLooped(track, Pluck(kind, PitchToHz(t.pitch), std::min(t.force, 1.f), length, rng), t.second);
    }
  }
  Resonate(track, body, 0.5f);
  AddTrack(std::move(track), channel);
}

void Ensemble::Pick(const String& kind, const Body& body, const Notes& notes, int tremolo, Channel channel) {
  CheckHarmony(notes);
  Wave track(song.Length());
  for (const Note& n : notes) {
    const int strokes = tremolo && n.length >= 2 ? int(n.length * tremolo) : 1;
    for (int i = 0; i < strokes; i++) {
      const double beat = n.start + n.length * i / strokes,
                   second = song.ToSeconds(beat) + 0.005 + 0.004 * double(rng());
      const float swell =
          strokes > 1 ? 0.6f + 0.4f * std::sin(Pi * float(i + 1) / float(strokes + 1)) - (i % 2 ? 0.1f : 0) : 1;
      const float strong = std::min(1.f, n.force * swell * song.Dynamics(beat) * 1.3f * rng.Vary(1, 0.1f));
      MixLooped(track, Pluck(kind, PitchToHz(n.pitch), strong, float(song.ToSeconds(n.length / strokes)) * 0.95f, rng),
                second);
    }
  }
  Resonate(track, body, 0.5f);
  AddTrack(std::move(track), channel);
}

void Ensemble::Piano(const String& kind, const Patterns& patterns, std::string_view order, Channel channel) {
  struct Finger {
    double beat;
    float pitch, force;
  };
  std::vector<Finger> left, right;
  song.ForEachStep(patterns, order, [&](double beat, char step) {
    const Chord& c = song.ChordAt(beat);
    const float strong = song.Dynamics(beat) * (step == 'C' || step == 'B' ? 1.1f : 0.85f);
    const int root = 36 + c.root - (c.root > 8 ? 12 : 0), fifth = root + (root < 39 ? 7 : -5);
    if (step == 'r' || step == '8' || step == 'B') left.push_back({beat, float(root), strong});
    if (step == '8' || step == 'B') left.push_back({beat, float(root + 12), strong * 0.8f});
    if (step == '5') left.push_back({beat, float(fifth), strong * 0.9f});
    std::vector<int> chord;
    for (int pitch = 57; pitch < 69; pitch++) {
      if (c.Has(pitch)) chord.push_back(pitch);
    }
    for (size_t i = 0; i < chord.size(); i++) {
      if (step == 'c' || step == 'C' || step == 'B' || step == char('1' + i))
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
      const float length = float(std::min(song.ToSeconds(until - f.beat), 2.5)), late = 0.005f + 0.004f * rng();
      MixLooped(track, Pluck(kind, PitchToHz(f.pitch), std::min(1.f, f.force * rng.Vary(1, 0.1f)), length, rng),
                song.ToSeconds(f.beat) + double(late));
    }
  }
  Resonate(track, PianoBox, 0.5f);
  AddTrack(std::move(track), channel);
}

void Ensemble::Play(Instrument instrument, const Notes& notes, float glide, Channel channel) {
  CheckHarmony(notes);
  Wave track(song.Length());
  for (size_t first = 0, end = 0; first < notes.size(); first = end) {
    end = first + 1;
    while (glide > 0 && end < notes.size() && notes[end].start >= notes[end - 1].start &&
           notes[end].start < notes[end - 1].start + notes[end - 1].length + 0.01)
      end++;
    const double start = notes[first].start, stop = notes[end - 1].start + notes[end - 1].length,
                 early = 0.02 + 0.006 * double(rng());
    const size_t n = Samples(song.ToSeconds(stop - start));
    size_t now = first;
    Phrase b{Wave(n + Samples(0.15)), Wave(n + Samples(0.15))};
    float pitch = notes[first].pitch - (glide > 0 ? 0.5f : 0), air = 0, drift = 0;  // starts a little too low
    for (size_t i = 0; i < b.air.size(); i++) {
      const double beat = start + double(i) / SampleRate * song.bpm / 60;
      if (now + 1 < end && beat >= notes[now + 1].start) now++;
      const float swell =
          0.8f + 0.2f * float(std::sin(double(Pi) * std::min((beat - notes[now].start) / notes[now].length, 1.0)));
      const bool tongue = now + 1 < end && song.ToSeconds(notes[now + 1].start - beat) < 0.03;
      const float want = i < n ? notes[now].force * song.Dynamics(beat) * swell * (tongue ? 0.55f : 1) : 0;
      drift += 0.0004f * (rng() - drift * 0.02f);
      air += (want - air) / (SampleRate * (want > air ? 0.022f : 0.03f));
      pitch += (notes[now].pitch + 0.4f * drift - pitch) / (SampleRate * std::max(glide, 0.006f));
      b.air[i] = air;
      b.pitch[i] = pitch;
    }
    MixLooped(track, instrument(b, rng), song.ToSeconds(start) - early);
  }
  AddTrack(std::move(track), channel);
}

void Ensemble::Pad(Instrument instrument, std::string_view order, int octave, Channel channel) {
  Notes notes;
  const double end = song.beats * song.bars;
  for (const Chord& c : song.chords) {
    if (order[size_t(c.start / song.beats) % order.size()] == '-') continue;
    for (const int tone : c.tones) {
      // A tone that two chords share is held, also from the last chord to the first.
      const float pitch = float(12 * octave + (c.root + tone) % 12);
      const auto tied = std::find_if(notes.begin(), notes.end(), [&](const Note& n) {
        return n.pitch == pitch && std::abs(n.start + n.length - c.start) < 1e-6;
      });
      if (tied != notes.end())
        tied->length += c.length;
      else
        notes.push_back({c.start, c.length, pitch, 0.6f});
    }
  }
  for (Note& last : notes) {
    const auto first =
        std::find_if(notes.begin(), notes.end(), [&](const Note& n) { return n.start == 0 && n.pitch == last.pitch; });
    if (first == notes.end() || &*first == &last || std::abs(last.start + last.length - end) > 1e-6) continue;
    last.length += first->length;
    first->length = 0;
  }
  std::erase_if(notes, [](const Note& n) { return n.length <= 0; });
  Play(instrument, notes, 0, channel);
}

void Ensemble::Drum(Percussion hit, const Patterns& patterns, std::string_view order, Channel channel) {
  Wave track(song.Length());
  song.ForEachStep(patterns, order, [&](double beat, char step) {
    const float accent = step == 'X' ? 1 : step == 'x' ? 0.65f : 0.35f;
    const double second = song.ToSeconds(beat) + 0.007 + 0.003 * double(rng());
    MixLooped(track, hit(accent * (0.4f + 0.75f * song.Dynamics(beat)) * rng.Vary(1, 0.1f), rng), second);
  });
  AddTrack(std::move(track), channel);
}

void Ensemble::Bells(const Modes& thing, const Notes& notes, float ring, Channel channel) {
  CheckHarmony(notes);
  Wave track(song.Length());
  for (const Note& n : notes) {
    const float force = n.force * song.Dynamics(n.start);
    const double at = song.ToSeconds(n.start) + 0.006 + 0.002 * double(rng());
    MixLooped(track, Strike(thing, {PitchToHz(n.pitch), ring, 9000, force}, rng), at);
  }
  AddTrack(std::move(track), channel);
}

Stereo Ensemble::Render(const Room& room) const {
  Stereo whole = out;
  Reverb reverb(room);
  for (const float x : reverbSend) reverb(x);
  for (size_t i = 0; i < reverbSend.size(); i++) {
    const auto [l, r] = reverb(reverbSend[i]);
    whole.l[i] += l;
    whole.r[i] += r;
  }
  return whole;
}

// === Percussion

Wave FrameDrum(float f, Rng& d) {  // played with the hand
  Wave w = Strike(Skin, {d.Vary(82, 0.02f), 0.45f, 200 + 450 * f, f, 0.25f * f}, d);
  Mix(w, Grains(0.05f, 6000, 800, 0.8f, d), 0.25f * f);
  return w;
}
Wave Hoof(float f, Rng& d) {
  Wave w = Strike(Board, {d.Vary(440, 0.08f), 0.11f, 900 + 1100 * f, f}, d);
  Mix(w, Strike(Skin, {105, 0.09f, 250, 0.8f * f, 0.3f}, d));
  Mix(w, Grains(0.1f, 1500, 1800, 1, d), 0.08f * f);
  return w;
}
Wave Clap(float f, Rng& d) {  // four hands that are not quite together
  Wave w;
  for (int i = 0; i < 4; i++) {
    const float late = i ? d(0, 0.02f) : 0, hz = d.Vary(1250, 0.15f);
    Mix(w, Grains(0.09f, 9000, hz, 1.6f, d), 0.2f * f, late);
  }
  return w;
}
Wave Seeds(float f, Rng& d) {  // a rattle: the seeds fly, then land
  Wave w;
  Mix(w, Grains(0.05f, 1500, d.Vary(5000, 0.05f), 1.5f, d), 0.2f * f);
  Mix(w, Grains(0.12f, 3500, d.Vary(5200, 0.05f), 1.5f, d), f, 0.025);
  return w;
}
Wave Spurs(float f, Rng& d) {
  Wave w;
  for (int i = 0; i < 5; i++) {
    const float late = i ? d(0, 0.03f) : 0, hz = d(5200, 7800), ring = d(0.12f, 0.3f);
    Mix(w, Strike(Plate, {hz, ring, 15000, f * 0.3f}, d), 1, late);
  }
  return w;
}
Wave Snare(float f, Rng& d) {
  Wave w = Strike(Skin, {d.Vary(190, 0.02f), 0.16f, 1500, f, 0.2f}, d);
  Mix(w, Grains(0.16f + 0.06f * f, 14000, 3300, 0.5f, d), 0.5f * f);
  return w;
}
Wave BigDrum(float f, Rng& d) {  // mostly its beater, which small loudspeakers can play
  Wave w = Strike(Skin, {d.Vary(58, 0.02f), 0.55f, 420 + 500 * f, f, 0.35f * f}, d);
  Mix(w, Strike(Board, {d.Vary(205, 0.04f), 0.09f, 900, 0.7f * f}, d));
  Mix(w, Grains(0.07f, 6000, 700, 0.7f, d), 0.45f * f);
  return w;
}
Wave Anvil(float f, Rng& d) {
  return Strike(Bar, {d.Vary(1150, 0.01f), 0.7f, 9000, f}, d);
}
Wave Chain(float f, Rng& d) {
  Wave w;
  for (int i = 0; i < 7; i++) {
    const float late = d(0, 0.14f), hz = d(1800, 4200);
    Mix(w, Strike(Plate, {hz, 0.08f, 9000, 0.4f * f}, d), 1, late);
  }
  return w;
}
Wave Stamp(float f, Rng& d) {  // a boot on boards
  Wave w = Strike(Board, {d.Vary(120, 0.05f), 0.2f, 700, f}, d);
  Mix(w, Strike(Skin, {70, 0.2f, 200, 0.8f * f, 0.3f}, d));
  return w;
}
Wave Washboard(float f, Rng& d) {
  Wave w;
  for (int i = 0; i < 6; i++) Mix(w, Strike(Bar, {d.Vary(2600, 0.1f), 0.02f, 9000, 0.4f * f}, d), 1, i * 0.012);
  return w;
}
Wave LogDrum(float f, Rng& d) {
  return Strike({{1, 1, 1}, {2.4f, 0.4f, 0.5f}, {4.1f, 0.2f, 0.3f}},
                {d.Vary(f > 0.6f ? 147.f : 196.f, 0.01f), 0.34f, 900, f, 0.05f}, d);
}
Wave Steam(float f, Rng& d) {
  Wave w = Grains(0.3f, 20000, 5200, 0.5f, d);
  for (float& x : w) x *= 0.5f * f;
  return w;
}
Wave Castanet(float f, Rng& d) {
  return Strike(Board, {d.Vary(1500, 0.05f), 0.045f, 6000, f}, d);
}
Wave Tick(float f, Rng& d) {
  return Strike(Bar, {d.Vary(3200, 0.02f), 0.03f, 9000, f}, d);
}
Wave Toll(float f, Rng& d) {
  return Strike(Bell, {294, 3.5f, 2600, f}, d);
}
Wave PickOnRock(float f, Rng& d) {
  Wave w = Strike(Bar, {d.Vary(1900, 0.06f), 0.16f, 9000, 0.8f * f}, d);
  Mix(w, Grains(0.12f, 1200, 1500, 1, d), 0.4f * f);
  return w;
}

}  // namespace Forge
