#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "forge/sound/Instruments.h"

// Music is written as text: chords, tunes and patterns of steps. Players read it.
namespace Forge {

struct Note {
  double at, length;  // beats
  float pitch, force;
};
using Line = std::vector<Note>;

struct Chord {
  double at, length;
  int root;                // 0 to 11 from C
  std::vector<int> tones;  // above the root
  int string[6];           // of a guitar: the pitch of each, 0 = not played

  bool Has(int pitch) const;
};

// A pattern is one bar, one character a step, '.' for none; the order names the pattern of each bar and starts again at
// its end; a name without a pattern is a bar of rest.
using Patterns = std::map<char, std::string>;

class Song {
 public:
  // Choose a tempo that divides 2880000: then a beat is a whole number of samples, and a loop has no seam. Chords are a
  // word a bar, "Dm,E7" for two in one; force is a digit a bar. Swung: the second half of a beat comes late.
  Song(int bpm, int beats, std::string_view chords, std::string_view force, bool swung = false);

  const int bpm, beats;
  int bars;
  std::vector<Chord> chords;

  double Second(double beat) const { return beat * 60 / bpm; }
  size_t Length() const { return size_t(Rate) * 60 / size_t(bpm) * size_t(beats * bars); }
  float Force(double beat) const;  // between bars it swells, it does not jump
  const Chord& At(double beat) const;

  // A tune is written in phrases of whole bars, such as "e5 c6:1.5 d6:.5 g5 | a5:3 -": a note, its beats if not one, !
  // for an accent, - for a rest. The order names the phrases; - rests for four bars. A bar that does not add up and a
  // held note that quarrels with its chord stop the build.
  Line Tune(const Patterns& phrases, std::string_view order, int octaves = 0) const;
  // r root, 5 fifth, 8 octave, 3 third, n the fifth of the chord to come; from the lowest pitch up.
  Line Low(const Patterns& patterns, std::string_view order, int lowest) const;
  // A harmonica player covers two holes: under each longer note sounds the next tone of the chord.
  Line Double(Line line) const;

  void Steps(const Patterns& patterns, std::string_view order, const std::function<void(double, char)>& step) const;

 private:
  std::string strength;
  bool swung;
};

// Each note at most so long: strokes of a bow, a tongue that stops.
Line Short(Line line, double beats);

using Hit = Wave (*)(float force, Dice& dice);
Wave FrameDrum(float f, Dice&d), Hoof(float f, Dice&d), Clap(float f, Dice&d), Seeds(float f, Dice&d),
    Spurs(float f, Dice&d), Snare(float f, Dice&d), BigDrum(float f, Dice&d), Anvil(float f, Dice&d),
    Chain(float f, Dice&d), Stamp(float f, Dice&d), Washboard(float f, Dice&d), LogDrum(float f, Dice&d),
    Steam(float f, Dice&d), Castanet(float f, Dice&d), Tick(float f, Dice&d), Toll(float f, Dice&d),
    PickOnRock(float f, Dice&d);

// The players of one piece. Balance by measure, not by fader: each is brought to a stated loudness while playing.
class Players {
 public:
  Players(const Song& written, std::string_view seed);

  struct Place {
    float lufs, side, send;  // -1 left to 1 right; how much goes into the room
  };
  // b bass string, a the string above it, 1 to 4 from the highest string, P bass and top pinched, D and U strokes.
  void Guitar(const String& kind, const Body& body, const Patterns& patterns, std::string_view order, Place place);
  // A line picked on one string; quick: strokes a beat that keep a long note alive.
  void Pick(const String& kind, const Body& body, const Line& line, int quick, Place place);
  // Piano: the left hand plays r root, 5 fifth, 8 octaves; the right c a chord, C a strong one, 1 to 3 its tones, B
  // both.
  void Keys(const String& kind, const Patterns& patterns, std::string_view order, Place place);
  // Notes without a rest between them are one breath. Glide: seconds from tone to tone, 0 for a reed each.
  void Sing(Voice voice, const Line& line, float glide, Place place);
  // Chords held through the bar, all tones at once.
  void Hold(Voice voice, std::string_view order, int octave, Place place);
  // X strong, x plain, o soft.
  void Drum(Hit hit, const Patterns& patterns, std::string_view order, Place place);
  void Ring(const Solidity& thing, const Line& line, float ring, Place place);  // a music box, bells

  // A loop unless it is played once; then it ends with its last note.
  Stereo In(const Room& room) const;

 private:
  void Mix(Wave track, Place place);
  void Agree(const Line& line);

  const Song& song;
  Line heard;  // what sang or was picked so far
  Dice dice;
  Stereo out;
  Wave send;
};

}  // namespace Forge
