#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "forge/sound/Instruments.h"

// Music is written as text: a Song holds tempo and chords and reads melodies and patterns, which an Ensemble plays.
namespace Forge {

struct Note {
  double start, length;  // in beats
  float pitch, force;    // a MIDI note; how hard it is played, up to 1
};
using Notes = std::vector<Note>;

struct Chord {
  double start, length;
  int root;                // 0 to 11 half-tones above C
  std::vector<int> tones;  // in half-tones above the root
  int string[6];           // how a guitar plays it: the pitch of each string, 0 for none

  bool Has(int pitch) const;
};

// As in a step sequencer: a pattern is one bar with one character for each step, '.' for silence. An `order` names the
// pattern of each bar and repeats; a name without a pattern is a bar of rest.
using Patterns = std::map<char, std::string>;

class Song {
 public:
  // bpm must divide 2880000: then a beat is a whole number of samples, and a loop has no seam. `beats` is for a bar.
  // chords has one word for each bar, "Dm,E7" for two chords in one. dynamics has a digit for each bar, 9 the loudest.
  // swung: the second half of each beat comes late.
  Song(int bpm, int beats, std::string_view chords, std::string_view dynamics, bool swung = false);

  const int bpm, beats;
  int bars;
  std::vector<Chord> chords;

  double ToSeconds(double beat) const { return beat * 60 / bpm; }
  size_t Length() const { return size_t(SampleRate) * 60 / size_t(bpm) * size_t(beats * bars); }
  float Dynamics(double beat) const;  // from 0 to 1, changing gradually from bar to bar
  const Chord& ChordAt(double beat) const;

  // Reads phrases of whole bars, such as "e5 c6:1.5 d6:.5 g5 | a5:3 -": each note with its beats if that is not one, !
  // for an accent and - for a rest. The order names the phrases; - in it rests for four bars. Throws for a bar of the
  // wrong length, and for a long note a half-tone beside one of its chord, so that a typing error stops the build.
  Notes Melody(const Patterns& phrases, std::string_view order, int octaves = 0) const;
  // Steps: r root, 3 third, 5 fifth, 8 octave, n the fifth of the next chord. All lie in the octave above `lowest`.
  Notes BassLine(const Patterns& patterns, std::string_view order, int lowest) const;
  // Adds the next lower tone of the chord under each long note.
  Notes Harmonize(Notes melody) const;

  void ForEachStep(const Patterns& patterns, std::string_view order,
                   const std::function<void(double, char)>& step) const;

 private:
  std::string dynamics;
  bool swung;
};

Notes Staccato(Notes notes, double beats);  // no note is longer than that

using Percussion = Wave (*)(float force, Rng& rng);
Wave FrameDrum(float f, Rng&d), Hoof(float f, Rng&d), Clap(float f, Rng&d), Seeds(float f, Rng&d),
    Spurs(float f, Rng&d), Snare(float f, Rng&d), BigDrum(float f, Rng&d), Anvil(float f, Rng&d), Chain(float f, Rng&d),
    Stamp(float f, Rng&d), Washboard(float f, Rng&d), LogDrum(float f, Rng&d), Steam(float f, Rng&d),
    Castanet(float f, Rng&d), Tick(float f, Rng&d), Toll(float f, Rng&d), PickOnRock(float f, Rng&d);

// Plays and mixes one piece. Each call adds a track. Tracks are balanced by their measured loudness, not by gain.
class Ensemble {
 public:
  Ensemble(const Song& written, std::string_view seed);

  struct Channel {
    float lufs, pan, reverb;  // pan from -1 left to 1 right; the gain of its send to the reverb
  };
  // Steps: b the bass string, a the string above it, 1 to 4 counted from the highest, P bass and highest two at once, D
  // a strum down, U one up.
  void Guitar(const String& kind, const Body& body, const Patterns& patterns, std::string_view order, Channel channel);
  // A melody picked on strings; `tremolo` is how many times a beat long notes are picked, or 0.
  void Pick(const String& kind, const Body& body, const Notes& notes, int tremolo, Channel channel);
  // Steps of the left hand: r root, 5 fifth, 8 root in octaves; of the right: c a chord, C a loud one, 1 to 3 one of
  // its tones; B is a loud chord over the octaves.
  void Piano(const String& kind, const Patterns& patterns, std::string_view order, Channel channel);
  // A melody on a wind or bowed instrument. glide: seconds from one pitch to the next within a phrase; at 0 each note
  // starts anew.
  void Play(Instrument instrument, const Notes& notes, float glide, Channel channel);
  // Held chords. The order has a character for each bar, - for silence.
  void Pad(Instrument instrument, std::string_view order, int octave, Channel channel);
  // Steps: X strong, x normal, o soft.
  void Drum(Percussion hit, const Patterns& patterns, std::string_view order, Channel channel);
  void Bells(const Modes& modes, const Notes& notes, float decay, Channel channel);

  // The mix with its reverb, as a loop without a seam.
  Stereo Render(const Room& room) const;

 private:
  void AddTrack(Wave track, Channel channel);
  void CheckHarmony(const Notes& notes);  // throws for long notes a half-tone apart in two melodies

  const Song& song;
  Notes melodies;
  Rng rng;
  Stereo out;
  Wave reverbSend;
};

}  // namespace Forge
