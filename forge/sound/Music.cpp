// Every piece: its harmony, its tunes, who plays them, and when. Five notes belong to the game: up a sixth, a step on,
// down to the note below home, home. Each piece says them once, answers them, and then goes its own way.
#include "forge/sound/Effects.h"
#include "forge/sound/Song.h"

namespace Forge {

namespace {

// === The floors. A fight layer is written over the same song: drums and one lead, nothing that its floor already has.

const Song& DesertSong() {
  static const Song song(96, 4,
                         "Am Am G Em F C Dm E7 Am Am G C F Em Dm,E7 Am C,G Am Dm,Am G F C Dm E7 F F C G Dm Am E7 E7",
                         "45444566556656654555666744334456");
  return song;
}
Stereo Desert() {
  const Song& s = DesertSong();
  const Patterns whistle{{'A', "e5 c6:1.5 d6:.5 g5 | a5:3 - | d5 b5:1.5 c6:.5 f5 | g5:3 -"},
                         {'B', "f5 a5 c6:1.5 d6:.5 | e6:2 d6:.5 c6:.5 g5 | a5:1.5 f5:.5 d5 f5 | g#5:3 -"},
                         {'C', "e5 c6:1.5 d6:.5 c6 | e6:2.5 d6:.5 - | d6:1.5 b5:.5 g5 a5 | g5:3 -"},
                         {'D', "a5 c6:1.5 d6:.5 a5 | b5 g5:2 - | a5 f5 e5 g#5 | a5:3 -"},
                         {'E', "-:4 | - c6:1.5 d6:.5 f5 | g5:3 - | -:4"},
                         {'F', "- a5:1.5 b5:.5 d5 | e5:3 - | - b5:1.5 c6:.5 g#5 | e5:2 -:2"}};
  const Patterns harp{{'A', "g4 e5:1.5 f5:.5 b4 | c5:3 - | a4 f5:1.5 g5:.5 c5 | d5:3 -"},
                      {'B', "a4 c5 f5:1.5 e5:.5 | g5:2 e5 c5 | d5:1.5 f5:.5 a4 d5 | b4:2 g#4 -"},
                      {'C', "a4:3 - | -:4 | -:4 | g4:2 b4 -"}};
  Players p(s, "Mus_desert");
  p.Guitar(Steel, GuitarBox,
           {{'p', "b..3..2.a..3..1."}, {'q', "b..2..1.a..2.3.1"}, {'s', "b...D..Ua...D.U."}, {'h', "P...a.32"}},
           "pppqpppqpppqpppqsssssssshhhhpppq", {-23, -0.25f, 0.3f});
  p.Pick(Gut, BassBox,
         s.Low({{'a', "r.....5."}, {'b', "r...5.n."}, {'c', "r"}}, "aaabaaabaaabaaabbbbbbbbbccccaaab", 33), 0,
         {-27, 0, 0.1f});
  p.Sing(Whistle, s.Tune(whistle, "ABCD--EF"), 0.03f, {-26, 0.15f, 0.9f});
  p.Sing(Harmonica, s.Double(s.Tune(harp, "----ABC-")), 0, {-26, 0.3f, 0.7f});
  p.Drum(FrameDrum, {{'a', "o.....o...o....."}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-32, -0.1f, 0.5f});
  p.Drum(Seeds, {{'a', "o.x.o.x.o.x.o.x."}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-37, 0.45f, 0.3f});
  return p.In(Gorge);
}
Stereo DesertFight() {  // it answers where the whistle holds its breath
  const Song& s = DesertSong();
  const Patterns lead{
      {'A',
       "a2:.5 a2:.5 - e3:.5 g3:.5 - | a3:.5 c4:.5 d4:.5 e4! d4:.5 c4:.5 a3:.5 | g2:.5 g2:.5 - d3:.5 g3:.5 - | "
       "e3:.5 g3:.5 a3:.5 b3! a3:.5 g3:.5 e3:.5"},
      {'B',
       "f3:.5 f3:.5 - c3:.5 f3:.5 - | e3:.5 g3:.5 c4:.5 e4! d4:.5 c4:.5 g3:.5 | d3:.5 d3:.5 - a3:.5 d4:.5 - | "
       "e4:.5 f4:.5 e4:.5 d4:.5 b3:.5 g#3:.5 e3!"},
      {'C',
       "a2:.5 a2:.5 - e3:.5 g3:.5 - | e4!:.5 d4:.5 c4:.5 a3 c4:.5 d4:.5 a3:.5 | g2:.5 g2:.5 - d3:.5 g3:.5 - | "
       "c4:.5 d4:.5 e4! g4:.5 e4:.5 d4:.5 c4:.5"},
      {'D',
       "f3:.5 f3:.5 - c3:.5 f3:.5 - | e3:.5 e3:.5 - b3:.5 e4:.5 - | d3 a3:.5 f3:.5 e3 g#3 | "
       "a3:.5 a3:.5 c4:.5 e4:.5 a4! -"},
      {'E', "e4:2 d4:2 | e4:4 | f4:2 e4:2 | g4:4"},
      {'F', "a4:4 | g4:4 | a4:4 | g#4:2 b4:2"},
      {'G', "f2:2 -:2 | - c3:.5 f3:.5 a3! - | c3:2 -:2 | g2:.5 b2:.5 d3:.5 g3:.5 b3! -"},
      {'H',
       "d3:2 -:2 | a2:.5 c3:.5 e3:.5 a3:.5 c4! - | e3:.5 e3:.5 g#3:.5 e3:.5 b3:.5 g#3:.5 d4:.5 b3:.5 | "
       "e4:.5 f4:.5 e4:.5 d4:.5 b3:.5 b3:.5 g#3:.5 e3:.5"}};
  Players p(s, "Mus_desert_fight");
  p.Pick(Twang, GuitarBox, s.Tune(lead, "ABCDEFGH"), 6, {-24, 0.25f, 0.4f});
  p.Drum(FrameDrum, {{'a', "X.....x.X..x..x."}, {'b', "X.....x.X.xxX.xx"}, {'c', "X.o."}, {'d', "X.x.X.x.XxXxXXXX"}},
         "aaabaaabaaabaaadaaabaaadccccaabd", {-26, 0, 0.25f});
  p.Drum(Hoof, {{'a', "x.ooX.oox.ooX.oo"}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-29, -0.35f, 0.2f});
  p.Drum(Clap, {{'a', "....X.......X..."}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-30, 0.1f, 0.4f});
  p.Drum(Spurs, {{'a', "..x...x...x...x."}}, "a", {-38, 0.5f, 0.3f});
  return p.In(Gorge);
}

const Song& TownSong() {
  static const Song song(120, 4,
                         "Dm Dm Gm A7 Dm Bb Gm A7 Dm Dm Gm Dm Bb F Gm,A7 Dm F C Gm Dm Bb F Gm A7 Dm Gm C F Bb Gm A7 A7 "
                         "Dm Dm Gm A7 Dm Bb Gm,A7 Dm",
                         "5555566655555666566667775555677755556654");
  return song;
}
Stereo Town() {  // a saloon gone sour
  const Song& s = TownSong();
  const Patterns piano{{'A', "a4 f5:1.5 g5:.5 c5 | d5:2.5 a4:.5 c5:.5 d5:.5 | bb4 g5:1.5 a5:.5 d5 | c#5:2 e5 a4"},
                       {'B',
                        "f5:.5 e5:.5 f5 a5:1.5 f5:.5 | d5:1.5 f5:.5 bb5 f5 | g5:.5 f5:.5 g5 bb5 a5:.5 g5:.5 | "
                        "a5:1.5 g5:.5 e5 c#5"},
                       {'C', "a4 f5:1.5 g5:.5 c5 | d5:2.5 e5:.5 f5 | g5:1.5 f5:.5 d5 bb4 | a4:3 -"},
                       {'D', "bb4:.5 d5:.5 f5 bb5:1.5 a5:.5 | a5:.5 g5:.5 f5 c5:2 | bb4 d5 c#5 e5 | d5:3 -"},
                       {'E', "a5:1.5 c6:.5 a5 f5 | g5:1.5 e5:.5 c5 e5 | d5:1.5 g5:.5 bb5 g5 | f5:3 -"},
                       {'F', "f5:1.5 bb5:.5 d6 bb5 | c6:1.5 a5:.5 f5 a5 | g5 bb5 a5:.5 g5:.5 f5 | e5:2 c#5:2"},
                       {'G', "f5:.5 e5:.5 f5 a5:1.5 f5:.5 | d5:1.5 f5:.5 bb5 f5 | g5 bb4 a4 c#5 | d5:3 -"}};
  const Patterns banjo{
      {'A',
       "d5:.5 f5:.5 a5:.5 f5:.5 d5:.5 f5:.5 e5:.5 d5:.5 | bb4:.5 d5:.5 g5:.5 d5:.5 bb4:.5 d5:.5 c5:.5 bb4:.5 | "
       "c5:.5 e5:.5 g5:.5 e5:.5 c5:.5 e5:.5 d5:.5 c5:.5 | a4:.5 c5:.5 f5 c5 a4"},
      {'B',
       "bb4:.5 d5:.5 f5:.5 d5:.5 bb4:.5 d5:.5 f5:.5 a5:.5 | g5:.5 d5:.5 bb4:.5 d5:.5 g4 bb4 | "
       "a4:.5 c#5:.5 e5:.5 c#5:.5 g5:.5 e5:.5 c#5:.5 e5:.5 | a5 g5:.5 f5:.5 e5 c#5"},
      {'C', "-:4 | -:2 a4:.5 d5:.5 f5 | -:4 | -:2 c5:.5 f5:.5 a5"},
      {'D', "-:4 | -:2 g4:.5 c5:.5 e5 | -:4 | -:2 a4:.5 d5:.5 f5"}};
  Players p(s, "Mus_town");
  p.Keys(Saloon, {{'a', "r.c.5.c."}, {'b', "r.c.5.cc"}, {'c', "8.c.r.c."}, {'d', "r.1.5.2."}},
         "aaabaaabaaabaaabcccbcccbddddddddaaabaaab", {-24, -0.2f, 0.25f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r.5."}, {'b', "r.5n"}}, "aaab", 33), 0, {-27, 0, 0.05f});
  p.Pick(Saloon, PianoBox, s.Tune(piano, "ABCDEF--AG"), 0, {-24, -0.1f, 0.3f});
  p.Pick(BanjoWire, BanjoHead, s.Tune(banjo, "--C---AB--"), 0, {-27, 0.4f, 0.2f});
  return p.In(Hall);
}
Stereo TownFight() {
  Players p(TownSong(), "Mus_town_fight");
  p.Guitar(BanjoWire, BanjoHead, {{'a', "b321a321"}, {'b', "b3214321"}, {'c', "b132a132b3214321"}}, "abacabac",
           {-25, 0.25f, 0.2f});
  p.Drum(Stamp, {{'a', "X.o.x.o."}, {'b', "X.o.x.xx"}}, "aaab", {-26, 0, 0.2f});
  p.Drum(Washboard, {{'a', "..x...x."}, {'b', ".ox..oxx"}}, "ab", {-31, -0.3f, 0.15f});
  p.Drum(Clap, {{'a', "..X...X."}}, "a", {-32, 0.15f, 0.3f});
  return p.In(Hall);
}

const Song& ForestSong() {
  static const Song song(80, 4, "Em Em D Em Em A Em Em G D Em A G D Em Em Em A Em D G A Em Em Em D Em Em",
                         "3344455544556665444455554433");
  return song;
}
Stereo Forest() {  // old, and it watches
  const Song& s = ForestSong();
  const Patterns flute{{'A', "b4 g5:1.5 a5:.5 d5 | e5:3 - | a4 f#5:1.5 g5:.5 d5 | e5:3 -"},
                       {'B', "g5:1.5 a5:.5 b5:2 | a5:1.5 c#6:.5 e5:2 | g5:.5 f#5:.5 e5 b4 d5 | e5:3 -"},
                       {'C', "e5 g5 b5:1.5 a5:.5 | c#6:2 a5:2 | b5:1.5 g5:.5 e5 g5 | f#5:3 -"},
                       {'D', "g5:1.5 b5:.5 d6:2 | c#6:1.5 b5:.5 a5 e5 | g5 f#5:.5 e5:.5 b4 d5 | e5:3 -"},
                       {'E', "b4:2 g5:2 | f#5:1.5 e5:.5 d5:2 | b4 d5 e5:2 | -:4"}};
  const Patterns fiddle{{'A', "d5:2 b4:2 | a4:1.5 d5:.5 f#5:2 | g5:1.5 f#5:.5 e5 b4 | c#5:3 -"},
                        {'B', "b4 d5 g5:1.5 a5:.5 | f#5:1.5 e5:.5 d5:2 | e5:.5 f#5:.5 g5 b5:2 | e5:3 -"},
                        {'C', "g4:4 | a4:4 | g4:4 | a4:4"},
                        {'D', "b4:4 | a4:4 | g4:2 b4:2 | g4:4"}};
  Players p(s, "Mus_forest");
  p.Pick(Gut, GuitarBox, s.Low({{'a', "r"}}, "a", 28), 0, {-29, 0, 0.4f});
  p.Hold(Fiddle, "a", 3, {-29, 0, 0.5f});
  p.Sing(Flute, s.Tune(flute, "AB--CDE"), 0.014f, {-25, 0.2f, 0.8f});
  p.Sing(Fiddle, s.Tune(fiddle, "--ABCD-"), 0.018f, {-26, -0.25f, 0.5f});
  p.Guitar(Gut, GuitarBox, {{'a', "b...3...2...1..."}, {'b', "b...a...3...2.1."}}, "aaab", {-27, -0.3f, 0.4f});
  return p.In(Woods);
}
Stereo ForestFight() {
  const Song& s = ForestSong();
  Players p(s, "Mus_forest_fight");
  p.Drum(LogDrum, {{'a', "X..xo.x.X..xo.xo"}, {'b', "X..xX.x.XoxoX.xx"}}, "aaab", {-27, 0, 0.35f});
  p.Drum(FrameDrum, {{'a', "X...x...X...x.x."}}, "a", {-28, 0.1f, 0.3f});
  p.Sing(Fiddle, Short(s.Low({{'a', "r.rr..r.r.rr..r."}, {'b', "r.358.5.8.53r.rr"}}, "ab", 52), 0.2), 0,
         {-26, -0.25f, 0.3f});
  p.Drum(Seeds, {{'a', "x.oxx.oxx.oxx.ox"}}, "a", {-35, 0.4f, 0.2f});
  return p.In(Woods);
}

const Song& PlantationSong() {
  static const Song song(
      90, 3,
      "Fm Fm C7 Fm Bbm Fm C7 Fm Ab Eb Db Ab Bbm Fm C7 C7 Fm Db Ab Eb Bbm Fm C7 Fm Db Db Ab Ab Bbm C7 Fm Fm "
      "Fm Fm C7 Fm Bbm Fm C7 Fm",
      "4445555455666665555666654444555544444443");
  return song;
}
Stereo Plantation() {  // a ball that nobody left
  const Song& s = PlantationSong();
  const Patterns violin{{'A', "c5:.5 ab5:1.5 bb5:.5 eb5:.5 | f5:2 - | g5:.5 e5:1.5 g5:.5 bb5:.5 | ab5:2 f5"},
                        {'B', "db6:1.5 c6:.5 bb5 | c6:1.5 ab5:.5 f5 | g5 bb5 e5 | f5:2 -"},
                        {'C', "eb5 ab5 c6 | bb5:2 g5 | ab5:1.5 f5:.5 db5 | eb5:2 -"},
                        {'D', "f5 bb5 db6 | c6:2 ab5 | bb5:1.5 g5:.5 e5 | c5:2 -"},
                        {'G', "db6:1.5 c6:.5 bb5 | c6:1.5 ab5:.5 f5 | g5 bb5 e5 | f5 ab5 e5"},  // and round again
                        {'E', "f6:1.5 eb6:.5 db6 | ab5:2 f5 | eb6:1.5 db6:.5 c6 | ab5:2 -"},
                        {'F', "db6 bb5 f5 | e5 g5 bb5 | ab5:1.5 g5:.5 f5 | f5:2 -"}};
  const Patterns organ{{'A', "ab4 c5 f5 | f5:2 db5 | c5 eb5 ab5 | g5:2 eb5"},
                       {'B', "f5:1.5 db5:.5 bb4 | ab4:1.5 c5:.5 f5 | e5 g5 c5 | f5:2 -"}};
  Players p(s, "Mus_plantation");
  p.Hold(Organ, "a", 4, {-30, -0.1f, 0.4f});
  p.Sing(Organ, s.Tune(organ, "----AB----"), 0, {-25, -0.15f, 0.4f});
  p.Sing(Fiddle, s.Tune(violin, "ABCD--EFAG"), 0.018f, {-25, 0.2f, 0.5f});
  p.Guitar(Gut, GuitarBox, {{'a', "b.D.D."}, {'b', "b.3.1."}}, "aaabaaabbbbbbbbbaaab", {-26, -0.35f, 0.25f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r.."}, {'b', "r.n"}}, "aaab", 33), 0, {-28, 0, 0.1f});
  return p.In(Hall);
}
Stereo PlantationFight() {
  const Song& s = PlantationSong();
  Players p(s, "Mus_plantation_fight");
  p.Drum(Snare, {{'a', "X.oxox"}, {'b', "Xoxoxxxxoxxx"}}, "aaab", {-25, 0.1f, 0.3f});
  p.Drum(BigDrum, {{'a', "X....."}, {'b', "X...x."}}, "ab", {-26, 0, 0.3f});
  p.Sing(Fiddle, Short(s.Low({{'a', "rrrrrrrr5555"}, {'b', "88885555rrrr"}}, "ab", 53), 0.16), 0, {-26, -0.2f, 0.3f});
  return p.In(Hall);
}

const Song& CitySong() {
  static const Song song(
      125, 4,
      "Cm Cm Fm G7 Cm Ab Fm G7 Cm Eb Bb Fm Ab Eb G7 G7 Cm Cm Fm Cm Ab Bb G7 Cm Fm Cm Ab Eb Fm Cm G7 G7 "
      "Cm Cm Fm G7 Cm Ab G7 Cm",
      "5555666655667777666677775555666755556665");
  return song;
}
Stereo City() {  // steam and money
  const Song& s = CitySong();
  const Patterns cornet{{'A', "g4 eb5:1.5 f5:.5 bb4 | c5:3 - | ab4 f5:1.5 g5:.5 c5 | b4:2 d5 g4"},
                        {'B', "eb5:1.5 d5:.5 c5 g4 | c5 eb5 ab5:2 | ab5:1.5 g5:.5 f5 c5 | d5:2 b4:2"},
                        {'C', "g4 eb5:1.5 f5:.5 bb4 | c5:2 eb5 g5 | ab5:1.5 g5:.5 f5 ab4 | g4:3 -"},
                        {'D', "c5 eb5 ab5:1.5 g5:.5 | f5:1.5 d5:.5 bb4 f5 | g5:1.5 f5:.5 d5 b4 | c5:3 -"},
                        {'E', "c6:1.5 ab5:.5 f5 ab5 | g5:2 eb5:2 | c6:1.5 bb5:.5 ab5 eb5 | g5:3 -"},
                        {'F', "ab5 f5 c5 f5 | eb5 g5 c5:2 | b4 d5 f5 d5 | g5:3 -"},
                        {'G', "eb5:1.5 d5:.5 c5 g4 | ab4 c5 eb5:2 | d5 f5 b4 d5 | c5:3 -"}};
  const Patterns piano{{'A',
                        "c5:.5 eb5:.5 g5 c6:1.5 bb5:.5 | bb5:1.5 g5:.5 eb5 g5 | f5:.5 d5:.5 bb4 d5 f5 | "
                        "ab5:1.5 g5:.5 f5:2"},
                       {'B',
                        "eb5:.5 ab5:.5 c6:2 ab5 | bb5:1.5 g5:.5 eb5:2 | d5:.5 f5:.5 b5:2 g5 | "
                        "f5 d5 b4 g4"}};
  Players p(s, "Mus_city");
  p.Keys(PianoWire, {{'a', "8.c.8.c."}, {'b', "8.c.8cc."}}, "aaab", {-25, -0.2f, 0.2f});
  p.Pick(PianoWire, PianoBox, s.Low({{'a', "r8r8r8r8"}, {'b', "r8r8585n"}}, "aaab", 36), 0, {-26, -0.2f, 0.2f});
  p.Sing(Cornet, s.Tune(cornet, "AB--CDEFAG"), 0.01f, {-25, 0.2f, 0.6f});
  p.Pick(PianoWire, PianoBox, s.Tune(piano, "--AB------"), 0, {-24, -0.1f, 0.3f});
  p.Pick(PianoWire, PianoBox, s.Tune(piano, "--AB------", 1), 0, {-28, -0.1f, 0.3f});
  p.Drum(Seeds, {{'a', "x.x.x.x."}}, "a", {-36, 0.4f, 0.2f});
  return p.In(Yard);
}
Stereo CityFight() {
  const Song& s = CitySong();
  Players p(s, "Mus_city_fight");
  p.Drum(Anvil, {{'a', "..X...X."}, {'b', "..X..xXx"}}, "aaab", {-29, 0.3f, 0.25f});
  p.Drum(BigDrum, {{'a', "X...X..x"}, {'b', "X..xX.xx"}}, "aaab", {-25, 0, 0.2f});
  p.Drum(Steam, {{'a', "x.x.x.x."}}, "a", {-31, -0.35f, 0.1f});
  p.Pick(Twang, GuitarBox, s.Low({{'a', "rr8r..r."}, {'b', "r358.853"}}, "ab", 36), 0, {-26, 0.1f, 0.2f});
  return p.In(Yard);
}

const Song& MineSong() {
  static const Song song(72, 4, "Bm Bm C Bm Em Bm C C Bm C Em Em Am C Bm Bm Bm Bm C C Em Am Bm Bm",
                         "344445554555666544444433");
  return song;
}
Stereo Mine() {  // weight overhead
  const Song& s = MineSong();
  const Patterns harp{{'A', "f#3 d4:1.5 e4:.5 a3 | b3:3 - | g3 e4:1.5 d4:.5 c4 | b3:3 -"},
                      {'B', "e4:2 g4 e4 | d4:1.5 b3:.5 f#3:2 | g3 c4 e4:1.5 d4:.5 | c4:3 -"},
                      {'C', "f#4:1.5 e4:.5 d4 b3 | d4:2 f#3:2 | e4:2 c4 e4 | g4:3 -"},
                      {'D', "e4 g4 b4:2 | a4:1.5 e4:.5 c4 e4 | f#3 d4:1.5 e4:.5 a3 | b3:3 -"}};
  const Patterns wires{{'A', "f#5 b5:1.5 a5:.5 f#5 | g5:2 e5:2 | b5:1.5 a5:.5 g5 e5 | b4:3 -"},
                       {'B', "c5 e5 a5:1.5 g5:.5 | e5:2 g5:2 | f#5:1.5 e5:.5 d5 a4 | b4:3 -"}};
  Players p(s, "Mus_mine");
  p.Guitar(Hammered, PianoBox, {{'a', "b...3.2.a...1.2."}, {'b', "b...a.3.2...1..."}, {'c', "b...a.3.2.1.2.3."}},
           "aaabaaac", {-25, -0.25f, 0.7f});
  p.Sing(Harmonica, s.Double(s.Tune(harp, "AB--CD")), 0, {-25, 0.2f, 0.7f});
  p.Pick(Hammered, PianoBox, s.Tune(wires, "--AB--"), 8, {-25, 0.3f, 0.9f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r..."}, {'b', "r..n"}}, "aaab", 35), 0, {-26, 0, 0.2f});
  p.Drum(BigDrum, {{'a', "o......."}}, "a", {-33, 0, 0.7f});
  return p.In(Cave);
}
Stereo MineFight() {
  const Song& s = MineSong();
  Players p(s, "Mus_mine_fight");
  p.Drum(PickOnRock, {{'a', "..x...X...x...X."}, {'b', "..x...X...x.x.Xx"}}, "aaab", {-28, 0.35f, 0.5f});
  p.Drum(Chain, {{'a', "x.......x......."}}, "a", {-32, -0.4f, 0.4f});
  p.Drum(BigDrum, {{'a', "X..x..X.X..x..x."}, {'b', "X..x..X.X.xxX.xx"}}, "aaab", {-25, 0, 0.3f});
  p.Pick(Twang, GuitarBox, s.Low({{'a', "r..r..r.r..r...."}, {'b', "r..r..3.5.8.5.3."}}, "ab", 40), 0,
         {-25, -0.1f, 0.4f});
  return p.In(Cave);
}

const Song& CanyonSong() {
  static const Song song(100, 4, "Em Em F Em Am G F Em Em F G F Am G F Em C G F Em Am G F F Em F Em Em Am G F Em",
                         "44555666555666675566777655555554");
  return song;
}
Stereo Canyon() {  // proud and dizzy
  const Song& s = CanyonSong();
  const Patterns ocarina{{'A', "b4 g5:1.5 a5:.5 d5 | e5:3 - | a5:.5 g5:.5 f5 c5:1.5 f5:.5 | e5:3 -"},
                         {'B', "c6:1.5 b5:.5 a5 e5 | b5:1.5 a5:.5 g5 d5 | a5:1.5 g5:.5 f5 a5 | g5:.5 f5:.5 e5:2 -"},
                         {'C', "g5 c6:1.5 b5:.5 g5 | b5:2 d6:2 | c6 a5:1.5 g5:.5 f5 | e5:3 -"},
                         {'D', "a5:1.5 b5:.5 c6 e5 | d5:1.5 g5:.5 b5:2 | a5:1.5 g5:.5 f5 c5 | f5:3 -"},
                         {'E', "b4 g5:1.5 a5:.5 d5 | f5:2 c5:2 | b4:1.5 d5:.5 e5:2 | -:4"}};
  const Patterns gut{{'A', "e5:.5 g5:.5 b5:2 g5 | a5:1.5 g5:.5 f5 a5 | b5:1.5 a5:.5 g5 b5 | a5:3 -"},
                     {'B', "e6:1.5 d6:.5 c6 a5 | d6:1.5 c6:.5 b5 g5 | c6:1.5 b5:.5 a5 f5 | b5:.5 a5:.5 g5 e5:2"}};
  Players p(s, "Mus_canyon");
  p.Guitar(Gut, GuitarBox, {{'a', "b.3.2.1.a.3.2.1."}, {'b', "b.2.1.3.D...U.D."}}, "aaabaaabaaabaaabbbbbbbbbaaab",
           {-23, -0.2f, 0.5f});
  p.Sing(Ocarina, s.Tune(ocarina, "AB--CDEB"), 0.014f, {-25, 0.2f, 1});
  p.Pick(Gut, GuitarBox, s.Tune(gut, "--AB----"), 6, {-24, 0.3f, 0.6f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r...r.5."}, {'b', "r...5.n."}}, "aaab", 33), 0, {-27, 0, 0.2f});
  return p.In(Gorge);
}
Stereo CanyonFight() {
  Players p(CanyonSong(), "Mus_canyon_fight");
  p.Guitar(Steel, GuitarBox, {{'a', "D..D...."}, {'b', "D.UDUDUD"}}, "ab", {-25, 0.3f, 0.3f});
  p.Drum(Clap, {{'a', "x.xX.xxX.xX.x.X."}}, "a", {-29, -0.3f, 0.4f});
  p.Drum(FrameDrum, {{'a', "X..x..x.X..x..x."}, {'b', "X..x..x.X.xxXxXx"}}, "aaab", {-25, 0, 0.3f});
  p.Drum(Castanet, {{'a', "..xx..x...xx..x."}}, "a", {-33, 0.4f, 0.3f});
  return p.In(Gorge);
}

const Song& BayouSong() {
  static const Song song(75, 4, "Dm Dm G Dm Dm C G Dm F C G Dm Dm G Dm Dm F C Dm G Dm C Dm Dm",
                         "445555554566665544555544", true);
  return song;
}
Stereo Bayou() {  // sly and wet
  const Song& s = BayouSong();
  const Patterns slide{{'A', "a4 f5:1.5 g5:.5 c5 | d5:3 - | b4 g5:1.5 f5:.5 d5 | a4:2 -:2"},
                       {'B', "f5:.5 g5:.5 a5:2 f5 | e5:1.5 g5:.5 c5:2 | d5:.5 b4:.5 g4 b4 d5 | d5:3 -"},
                       {'C', "c5:.5 f5:.5 a5:2 f5 | g5:1.5 e5:.5 c5 e5 | d5:.5 f5:.5 a5:2 f5 | g5:3 -"},
                       {'D', "a5:1.5 g5:.5 f5 d5 | c5 e5 g5:2 | a4 f5:1.5 g5:.5 c5 | d5:3 -"}};
  const Patterns accordion{{'A',
                            "a4:.5 c5:.5 f5:1.5 e5:.5 c5 | e5:1.5 g5:.5 e5 c5 | d5:1.5 b4:.5 g4 d5 | "
                            "f5:1.5 e5:.5 d5:2"},
                           {'B', "a4 d5:.5 e5:.5 f5:2 | g5:1.5 f5:.5 d5 b4 | a4:.5 c5:.5 d5:2 a4 | d5:3 -"}};
  Players p(s, "Mus_bayou");
  p.Pick(Bottleneck, GuitarBox, s.Tune(slide, "AB--CD"), 0, {-24, -0.2f, 0.5f});
  p.Hold(Accordion, "aaa-", 4, {-31, 0.25f, 0.3f});
  p.Sing(Accordion, s.Tune(accordion, "--AB--"), 0, {-26, 0.25f, 0.3f});
  p.Sing(JawHarp, Short(s.Low({{'a', "r..r.rr..r.r"}}, "a-", 38), 0.6), 0, {-29, 0.35f, 0.3f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r..5..r....."}, {'b', "r..5..n....."}}, "aaab", 33), 0, {-26, 0, 0.1f});
  p.Drum(Seeds, {{'a', "x..o.ox..o.o"}}, "a", {-36, 0.4f, 0.3f});
  return p.In(Woods);
}
Stereo BayouFight() {
  const Song& s = BayouSong();
  Players p(s, "Mus_bayou_fight");
  p.Drum(Washboard, {{'a', "x.ox.ox.ox.o"}, {'b', "x.ox.oxxoxxx"}}, "aaab", {-29, 0.3f, 0.2f});
  p.Drum(Stamp, {{'a', "X..x..X..x.."}, {'b', "X..x..X.xX.x"}}, "aaab", {-25, 0, 0.2f});
  p.Sing(Fiddle, Short(s.Low({{'a', "r.r..r.r..r."}, {'b', "r.35.85.3r.r"}}, "ab", 50), 0.3), 0, {-25, -0.2f, 0.25f});
  return p.In(Woods);
}

const Song& FortSong() {
  static const Song song(
      120, 4,
      "Gm Gm D7 Gm Cm Gm D7 Gm Bb F Cm Gm Eb Bb D7 D7 Gm Cm F Bb Eb Cm D7 Gm Gm Gm D7 Gm Cm Gm D7 Gm "
      "Bb F Eb Bb Cm Gm D7 Gm",
      "4455556655667777666677775555666655666665");
  return song;
}
Stereo Fort() {  // order over fear
  const Song& s = FortSong();
  const Patterns fife{
      {'A', "d5 bb5:1.5 c6:.5 f5 | g5:3 - | a5:.75 f#5:.25 d5 f#5 a5 | bb5:1.5 a5:.5 g5:2"},
      {'B',
       "c6:.75 d6:.25 eb6 c6 g5 | bb5:.75 c6:.25 d6 bb5 g5 | a5:.75 bb5:.25 c6 a5 f#5 | "
       "g5:3 -"},
      {'C', "d6:.75 c6:.25 bb5 f5 bb5 | c6:.75 bb5:.25 a5 f5 a5 | eb6:.75 d6:.25 c6 g5 c6 | d6:2 bb5:2"},
      {'D', "bb5:.75 c6:.25 eb6:2 bb5 | d6:.75 c6:.25 bb5:2 f5 | f#5 a5 c6 a5 | d6:3 -"},
      {'E', "f5 d6:1.5 eb6:.5 c6 | a5:1.5 c6:.5 f5:2 | g5 eb6:1.5 d6:.5 bb5 | f5:3 -"}};
  const Patterns guitar{{'A', "bb4:.5 a4:.5 g4 d5 bb4 | c5:.5 d5:.5 eb5 c5 g4 | a4:.5 g4:.5 f4 c5 a4 | bb4:3 -"},
                        {'B', "g4:.5 bb4:.5 eb5 bb4 g4 | c5:.5 bb4:.5 g4 eb4 g4 | f#4:.75 g4:.25 a4 c5 f#4 | g4:3 -"}};
  Players p(s, "Mus_fort");
  p.Guitar(Steel, GuitarBox, {{'a', "b.D.a.D."}, {'b', "b.D.aDUD"}}, "aaab", {-24, -0.3f, 0.2f});
  p.Sing(Fife, s.Tune(fife, "ABCD--ABEB"), 0, {-25, 0.2f, 0.6f});
  p.Pick(Twang, GuitarBox, s.Tune(guitar, "----AB----"), 0, {-24, 0.1f, 0.5f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r.5."}, {'b', "r.5n"}}, "aaab", 31), 0, {-27, 0, 0.1f});
  p.Drum(Snare, {{'a', "o...o.oo"}, {'b', "o.ooo.oo"}}, "aaab", {-35, 0.35f, 0.9f});
  return p.In(Yard);
}
Stereo FortFight() {  // the bugle calls where the fife holds a note
  const Song& s = FortSong();
  const Patterns bugle{
      {'A', "-:4 | -:2 d5:.5 d5:.5 g5 | -:4 | -:2 d5:.5 g5:.5 bb5"},
      {'B', "-:4 | -:4 | -:2 a4:.5 a4:.5 d5 | d5:.5 d5:.5 g5:2 -"},
      {'C', "g5:.5 d5:.5 g5:2 d5 | g5:.5 eb5:.5 c5 eb5 g5 | f5:.5 c5:.5 f5:2 a5 | f5:.5 d5:.5 bb4:2 -"},
      {'D', "eb5:.5 g5:.5 bb5:2 g5 | g5:.5 eb5:.5 c5:2 eb5 | d5:.5 d5:.5 f#5 a5 f#5 | g5:3 -"}};
  Players p(s, "Mus_fort_fight");
  p.Drum(Snare, {{'a', "X.ooxoooX.ooxoxo"}, {'b', "XoooxoooXxxxXXXX"}}, "aaab", {-25, 0.15f, 0.2f});
  p.Drum(BigDrum, {{'a', "X...x..."}, {'b', "X..xX.x."}}, "aaab", {-25, 0, 0.25f});
  p.Sing(Cornet, s.Tune(bugle, "AB--CDAB-B"), 0, {-26, -0.25f, 0.5f});
  return p.In(Yard);
}

// === Moments

Stereo Hollow() {  // the same tune at home: in three, in major, nobody in a hurry
  const Song s(90, 3,
               "G Em C G C G Am D7 G Em C G C G Am,D7 G Em Bm C G Am Em A7 D7 G Em C G C G Am,D7 G C G Am Em C G D7 D7",
               "3434444344545443455555544455655444443332");
  const Patterns harp{{'A', "d4:.5 b4:1.5 c5:.5 f#4:.5 | g4:2 - | e4:.5 c5:1.5 d5:.5 a4:.5 | b4:2 -"},
                      {'B', "e5 g5:1.5 e5:.5 | d5:2 b4 | a4 c5:1.5 f#4:.5 | g4:2 -"},
                      {'C', "d4:.5 b4:1.5 c5:.5 f#4:.5 | g4:2 b4 | e4:.5 c5:1.5 e5:.5 d5:.5 | b4:2 -"},
                      {'D', "g5:1.5 e5:.5 c5 | d5 b4:1.5 g4:.5 | a4 c5:1.5 f#4:.5 | g4:2 -"}};
  const Patterns banjo{
      {'A', "-:9 | - a4:.5 b4:.5 c5:.5 a4:.5"},
      {'B', "-:9 | - b4:.5 d5:.5 g5"},
      {'C', "b4:.5 g5:1.5 a5:.5 d5:.5 | f#5 d5:.5 b4:.5 f#4 | g4:.5 e5:1.5 d5:.5 b4:.5 | d5 b4:.5 g4:.5 d4"},
      {'D', "a4 c5 e5 | g5:.5 e5:.5 b4 g4 | e5 c#5 a4 | f#4:.5 a4:.5 c5 d5"},
      {'E', "-:9 | - d4:.5 g4:.5 b4"},
      {'F', "e5 c5:1.5 g4:.5 | d5 b4 - | c5 a4:1.5 e4:.5 | g4 b4 -"},
      {'G', "e4 g4 c5 | b4 d4 - | f#4 a4 c5 | d5 -:2"}};
  Players p(s, "Mus_hollow");
  p.Guitar(Steel, GuitarBox, {{'p', "b.3.2."}, {'q', "b32123"}, {'w', "b.D.U."}, {'h', "P.3.2."}},
           "ppqpppqhppqpppqhwwwwwwwqqqpqqqqhppppppqh", {-23, -0.2f, 0.18f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r.."}, {'b', "r.n"}}, "aaab", 31), 0, {-28, 0, 0.05f});
  p.Sing(Harmonica, s.Double(s.Tune(harp, "--AB--CD--")), 0, {-25, 0.2f, 0.35f});
  p.Pick(BanjoWire, BanjoHead, s.Tune(banjo, "-A-BCD-EFG"), 0, {-26, 0.4f, 0.22f});
  p.Drum(Seeds, {{'a', "..o.o."}}, "--------aaaaaaaaaaaaaaaaaaaaaaaa--------", {-38, -0.4f, 0.1f});
  return p.In(Parlour);
}

Stereo Outskirts() {  // the tune at half speed
  const Song s(72, 4, "Am Am F Em Am G F E7 F C Dm Am F Dm E7 E7 Am Am G F Am E7 Am Am", "344445556666777655554444");
  const Patterns whistle{{'A', "e5:2 c6:3 d6 g5:2 | a5:4 | -:4"},
                         {'B', "-:2 c6:1.5 b5:.5 | b5:2 g5:2 | a5:2 f5:2 | e5:3 -"},
                         {'C', "e5:2 c6:3 d6 g5:2 | b5:2 d6:2 | c6:2 a5:2"},
                         {'D', "e5:2 c5:2 | b4:2 g#5:2 | a5:4 | -:4"}};
  const Patterns low{{'A', "a3:3 c4 | g3:4 | f3:3 a3 | e3:4"},
                     {'B', "c4:2 a3:2 | f3:2 a3:2 | g#3:3 b3 | e3:4"},
                     {'C', "a2:4 | a2:4 | f3:4 | e3:4"},
                     {'D', "a2:4 | e3:4 | a2:4 | a2:4"}};
  Players p(s, "Mus_outskirts");
  p.Sing(Whistle, s.Tune(whistle, "AB--CD"), 0.04f, {-25, 0.15f, 1});
  p.Sing(Fiddle, s.Tune(low, "C-AB-D"), 0.018f, {-25, -0.2f, 0.5f});
  p.Guitar(Twang, GuitarBox, {{'a', "b......."}, {'b', "b...a.32"}}, "ab", {-25, -0.1f, 0.6f});
  p.Drum(Toll, {{'a', "x..."}}, "a---", {-31, 0.3f, 0.6f});
  return p.In(Gorge);
}

Stereo Title() {  // the whole tune, one player after another; it ends where it began
  const Song s(80, 4, "Am Am G Em F C Dm E7 Am F C G Dm Am E7 Am F G Am Am Dm Am E7 Am", "334444555566777655554433");
  const Patterns whistle{{'A', "e5 c6:1.5 d6:.5 g5 | a5:3 - | d5 b5:1.5 c6:.5 f5 | g5:3 -"},
                         {'B', "f5 a5 c6:1.5 d6:.5 | e6:2 d6:.5 c6:.5 g5 | a5:1.5 f5:.5 d5 f5 | g#5:3 -"},
                         {'C', "f5:1.5 e5:.5 d5 a4 | c5:1.5 b4:.5 a4 e5 | g#4 b4 e5 d5 | a4:3 -"}};
  const Patterns harp{{'A', "e4 c5:1.5 d5:.5 g4 | a4:2 c5:2 | g4 e5:1.5 f5:.5 c5 | b4:3 -"},
                      {'B', "a4 f5:1.5 e5:.5 d5 | c5:2 a4 e4 | g#4 b4 d5:1.5 b4:.5 | a4:3 -"}};
  const Patterns fiddle{{'A', "a4 f5:1.5 g5:.5 c5 | d5:1.5 b4:.5 g4 b4 | e5 c6:1.5 d6:.5 g5 | a5:3 -"},
                        {'B', "a4:4 | e4:4 | e4:4 | e4:3 -"}};
  Players p(s, "Mus_title");
  p.Guitar(Steel, GuitarBox, {{'a', "b...3...2...1..."}, {'b', "b..3..2.a..3..1."}, {'c', "b...3...2.3.2.1."}},
           "aaaabbbbbbbbbbbbbbbbaaac", {-23, -0.25f, 0.4f});
  p.Sing(Whistle, s.Tune(whistle, "AB---C"), 0.03f, {-25, 0.1f, 1});
  p.Sing(Harmonica, s.Double(s.Tune(harp, "--AB--")), 0, {-25, 0.3f, 0.7f});
  p.Sing(Fiddle, s.Tune(fiddle, "----AB"), 0.018f, {-26, -0.3f, 0.5f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r......."}, {'b', "r...5..."}}, "ab", 33), 0, {-27, 0, 0.1f});
  return p.In(Gorge);
}

Stereo Ride() {  // four seconds are heard at a time: the tune starts on the first sample
  const Song s(144, 4, "Em Em D Bm C G Am B7 Em Em D C Am Em B7 Em G D C Em Am Em B7 B7", "777778887777788877788877");
  const Patterns tune{{'A', "b3 g4:1.5 a4:.5 d4 | e4:3 - | a3 f#4:1.5 g4:.5 d4 | d4:2 b3:2"},
                      {'B', "e4 g4 c5:1.5 b4:.5 | b4:1.5 a4:.5 g4 d4 | c4 e4 a4:1.5 g4:.5 | f#4:3 -"},
                      {'C', "b3 g4:1.5 a4:.5 d4 | e4 g4 b4:2 | a4:1.5 f#4:.5 d4 f#4 | g4:1.5 e4:.5 c4:2"},
                      {'D', "a4:1.5 c5:.5 a4 e4 | g4:1.5 b4:.5 g4 e4 | f#4 a4 d#4 f#4 | e4:3 -"},
                      {'E', "d5:1.5 b4:.5 g4 b4 | a4:1.5 f#4:.5 d4 a4 | g4:1.5 e4:.5 c5 g4 | b4:3 -"},
                      {'F', "c5 a4 e4 a4 | b4 g4 e4 g4 | a4 f#4 d#4 f#4 | b4:2 a4 f#4"}};
  Players p(s, "Mus_ride");
  p.Pick(Twang, GuitarBox, s.Tune(tune, "ABCDEF"), 4, {-23, 0.2f, 0.3f});
  p.Sing(Whistle, s.Tune(tune, "A-C-E-", 1), 0.02f, {-26, -0.1f, 0.8f});
  p.Guitar(Steel, GuitarBox, {{'a', "D.UDD.UD"}}, "a", {-25, -0.3f, 0.2f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r.rrr.55"}}, "a", 28), 0, {-25, 0, 0.1f});
  p.Drum(Hoof, {{'a', "X.xxX.xxX.xxX.xx"}}, "a", {-26, 0.1f, 0.15f});
  p.Drum(FrameDrum, {{'a', "X...x...X...x..."}}, "a", {-26, 0, 0.2f});
  return p.In(Gorge);
}

// What every fight with a boss shares: low strings, and drums in threes against four.
void BossBed(Players& p, const Song& s, float softer) {
  const bool waltz = s.beats == 3;
  const Patterns low{{'a', waltz ? "r.....r.5.8." : "r..r..r.r..r..5."},
                     {'b', waltz ? "r...8.5.3.r." : "r..r..8.5..3..r."}};
  const Patterns big{{'a', waltz ? "X...x...x..." : "X..x..x.X..x..x."},
                     {'b', waltz ? "X..x..X.x.xx" : "X..x..x.X.xxXxXx"}};
  const Patterns snare{{'a', waltz ? "....x...X..o" : "....X.......X..o"},
                       {'b', waltz ? "....X.ooXxXx" : "....X..oX.ooXxXx"}};
  p.Pick(Twang, GuitarBox, s.Low(low, "aaab", 38), 0, {-23 - softer, -0.1f, 0.25f});
  p.Drum(BigDrum, big, "aaab", {-24, 0, 0.25f});
  p.Drum(Snare, snare, "aaab", {-28, 0.2f, 0.25f});
}
Stereo Boss() {  // it grows for its whole length
  const Song s(128, 4,
               "Dm Dm Bb A7 Dm Dm Gm A7 Dm F C Gm Bb F A7 A7 Dm Dm Bb A7 Gm Dm A7 Dm Dm Eb Dm Eb Gm Dm A7 A7 Dm Dm Bb "
               "A7 Gm Dm A7 A7",
               "5566666677777777888888888889999999999999");
  const Patterns cornet{{'A', "a4 f5:1.5 g5:.5 c5 | a4:2 c5 f5 | e5:1.5 g5:.5 e5 c5 | d5:3 -"},
                        {'B', "d5 f5 bb5:2 | a5:1.5 f5:.5 c5 f5 | e5 g5 c#5 e5 | a5:3 -"},
                        {'C', "a4 f5:1.5 g5:.5 c5 | d5:2 f5 a5 | bb5:1.5 a5:.5 f5 d5 | c#5:2 e5:2"},
                        {'D', "g5:1.5 bb5:.5 g5 d5 | f5:1.5 a5:.5 f5 d5 | e5 c#5 a4 c#5 | d5:3 -"},
                        {'E', "d6:1.5 bb5:.5 g5 bb5 | a5:1.5 f5:.5 d5 f5 | g5:1.5 e5:.5 c#5 e5 | a5:2 g5 e5"}};
  const Patterns fiddle{
      {'A', "d5 - f5:.5 e5:.5 d5 | a4:3 - | bb4 d5 g5:1.5 f5:.5 | e5:3 -"},
      {'B', "d5:.5 f5:.5 a5:2 f5 | eb5:.5 g5:.5 bb5:2 g5 | d5:.5 f5:.5 a5:2 f5 | eb5:.5 g5:.5 bb5 g5 eb5"},
      {'C', "g5 bb5 d6:2 | a5 d5 f5:2 | g5 e5 c#5 e5 | a5:3 -"}};
  Players p(s, "Mus_boss");
  BossBed(p, s, 0);
  p.Sing(Cornet, s.Tune(cornet, "--ABCD--CE"), 0.01f, {-26, 0.25f, 0.5f});
  p.Sing(Fiddle, s.Tune(fiddle, "-A----BC--"), 0.018f, {-26, -0.3f, 0.4f});
  p.Sing(Fiddle, s.Tune(cornet, "--------CE", 1), 0.018f, {-27, -0.3f, 0.4f});
  return p.In({16, 1.2f, 2500});
}

Stereo Hunters() {
  const Song s(120, 4, "Em Em Em F Em Em D Em Am Em F Em C B7 Em Em Em Em F F Am Em B7 Em Em Em F Em Am B7 Em Em",
               "55556666777777778888888877777766");
  const Patterns lead{{'A', "b3 g4:1.5 a4:.5 d4 | e4:3 - | -:2 b3 d4 | f4:3 -"},
                      {'B', "e4:2 g4:2 | b4:1.5 a4:.5 g4 e4 | f#4:1.5 a4:.5 d4 f#4 | e4:3 -"},
                      {'C', "a4 c5:1.5 b4:.5 a4 | g4:2 e4:2 | f4 a4 c5 a4 | b4:3 -"},
                      {'D', "g4:1.5 e4:.5 c4 e4 | d#4 f#4 a4:2 | g4:.5 f#4:.5 e4 b3 d4 | e4:3 -"},
                      {'E', "b4:2 e5:2 | d5:1.5 b4:.5 g4 b4 | c5:2 a4:2 | f4:3 -"},
                      {'F', "c5:1.5 a4:.5 e4 a4 | b4:1.5 g4:.5 e4 g4 | f#4 a4 d#4 f#4 | e4:3 -"},
                      {'G', "b3 g4:1.5 a4:.5 d4 | e4:3 - | a4:1.5 c5:.5 a4 f4 | e4:3 -"},
                      {'H', "a4 c5 e5:2 | d#5 b4 a4 f#4 | g4 e4 b3 d4 | e4:3 -"}};
  Players p(s, "Mus_hunters");
  p.Sing(JawHarp, Short(s.Low({{'a', "r.rr.rr."}, {'b', "r.rr5.8."}}, "aaab", 40), 0.45), 0, {-25, 0.25f, 0.3f});
  p.Pick(Twang, GuitarBox, s.Tune(lead, "ABCDEFGH"), 0, {-24, -0.1f, 0.4f});
  p.Drum(Tick, {{'a', "x.x.x.x."}}, "a", {-32, -0.3f, 0.3f});
  p.Drum(FrameDrum, {{'a', "X.....x."}, {'b', "X..x..xx"}}, "aaab", {-24, 0, 0.4f});  // it comes nearer
  return p.In(Gorge);
}

Stereo ShopFight() {  // piano and banjo thrown down the stairs
  const Song s(150, 4,
               "Cm Cm Fm Cm G7 G7 Cm Cm Eb Bb Ab G7 Cm Fm G7 Cm Ab Eb Fm G7 Cm Fm G7 Cm Cm Cm Fm Cm Ab Fm G7 G7",
               "99988889888899988889999888899999");
  const Patterns tune{{'A',
                       "g4 eb5:1.5 f5:.5 bb4 | c5:.5 eb5:.5 g5:.5 eb5:.5 c5:.5 d5:.5 eb5:.5 c5:.5 | "
                       "f5:.5 ab5:.5 c6:.5 ab5:.5 f5:.5 g5:.5 ab5:.5 f5:.5 | g5:.5 eb5:.5 c5:.5 eb5:.5 g4:2"},
                      {'B',
                       "b4:.5 d5:.5 g5:.5 d5:.5 f5:.5 d5:.5 b4:.5 d5:.5 | g5:.5 f5:.5 d5:.5 b4:.5 g4 b4 | "
                       "c5:.5 eb5:.5 g5:.5 eb5:.5 c6 g5 | c5:2 -:2"},
                      {'C',
                       "g5:.5 bb5:.5 eb6 bb5 g5 | f5:.5 bb5:.5 d6 bb5 f5 | eb5:.5 ab5:.5 c6 ab5 eb5 | "
                       "d5:.5 g5:.5 b5 g5 f5"},
                      {'D', "eb5:.5 g5:.5 c6 g5 eb5 | f5:.5 ab5:.5 c6 ab5 f5 | g5:.5 f5:.5 d5 b4 d5 | c5:3 -"},
                      {'E',
                       "c5:.5 eb5:.5 ab5:.5 eb5:.5 c5:.5 eb5:.5 ab5:.5 c6:.5 | "
                       "bb5:.5 g5:.5 eb5:.5 g5:.5 bb4:.5 eb5:.5 g5:.5 eb5:.5 | "
                       "c5:.5 f5:.5 ab5:.5 f5:.5 c6:.5 ab5:.5 f5:.5 ab5:.5 | b4:.5 d5:.5 f5:.5 d5:.5 g5 b4"},
                      {'F',
                       "c6:.5 ab5:.5 eb5:.5 ab5:.5 c6 eb5 | ab5:.5 f5:.5 c5:.5 f5:.5 ab5 c5 | "
                       "g5:.5 f5:.5 d5:.5 b4:.5 g5 f5 | d5 b4 g4:2"}};
  Players p(s, "Mus_shopfight");
  p.Keys(Saloon, {{'a', "8.c.8.c."}, {'b', "8.cc8c.c"}}, "aaab", {-23, -0.25f, 0.15f});
  p.Pick(BanjoWire, BanjoHead, s.Tune(tune, "AB--EDAF"), 4, {-23, 0.3f, 0.15f});
  p.Pick(Saloon, PianoBox, s.Tune(tune, "--CD----"), 0, {-23, -0.2f, 0.15f});
  p.Drum(Stamp, {{'a', "X.x.X.x."}, {'b', "X.x.XxXx"}}, "aaab", {-25, 0, 0.15f});
  p.Drum(Washboard, {{'a', ".x.x.x.x"}}, "a", {-31, 0.2f, 0.1f});
  return p.In(Parlour);
}

Stereo Posse() {  // everybody, the tune in brass; the hook in the first bars, then room for talk
  const Song s(160, 4, "C,G7 C G C F C G7 C C Am F G C F G7 C Am Em F C F C G7 G7 C,G7 C G C F C G7 C",
               "99998888888899998888999999998888");
  const Patterns cornet{{'A', "g4 e5:1.5 f5:.5 b4 | c5:2 g4 c5 | d5:1.5 g5:.5 d5 b4 | c5:2 e5 g5"},
                        {'B', "a5:1.5 g5:.5 f5 a5 | g5:1.5 e5:.5 c5 e5 | d5 f5 b4 d5 | c5:3 -"},
                        {'C', "c5 e5 a5:2 | g5:1.5 e5:.5 b4 e5 | f5 a5 c6:2 | g5:3 -"},
                        {'D', "a5:1.5 f5:.5 c5 f5 | g5:1.5 e5:.5 c5 e5 | d5 g5 b5:2 | g5 f5 d5 b4"}};
  const Patterns banjo{
      {'A', "e5:.5 g5:.5 c6 g5 e5 | c5:.5 e5:.5 a5 e5 c5 | a4:.5 c5:.5 f5 c5 a5 | b4:.5 d5:.5 g5 d5 b5"},
      {'B', "c6 g5 e5 g5 | a5 f5 c5 f5 | b4:.5 d5:.5 f5 d5 g5 | e5 c5:2 -"}};
  Players p(s, "Mus_posse");
  p.Sing(Cornet, s.Double(s.Tune(cornet, "AB--CDAB")), 0, {-24, 0.15f, 0.4f});
  p.Sing(Whistle, s.Tune(cornet, "A-----AB", 1), 0.02f, {-28, -0.1f, 0.6f});
  p.Guitar(Steel, GuitarBox, {{'a', "D.UDD.UD"}}, "a", {-25, -0.3f, 0.2f});
  p.Pick(BanjoWire, BanjoHead, s.Tune(banjo, "--AB----"), 0, {-26, 0.4f, 0.2f});
  p.Pick(Gut, BassBox, s.Low({{'a', "r.5."}}, "a", 36), 0, {-25, 0, 0.1f});
  p.Drum(Hoof, {{'a', "X.xxX.xxX.xxX.xx"}}, "a", {-26, 0, 0.15f});
  p.Drum(Snare, {{'a', "..X...X."}, {'b', "..X.xxXx"}}, "aaab", {-28, 0.2f, 0.2f});
  return p.In(Yard);
}

// === Bosses: the key of their floor and one player of their own

// Each has a ground of its own under the player.
void March(Players& p, const Song& s) {
  p.Pick(Twang, GuitarBox, s.Low({{'a', "r.5.r.5."}, {'b', "r.5.8.53"}}, "aaab", 38), 0, {-24, -0.1f, 0.2f});
  p.Drum(Snare, {{'a', "X.ooX.ooX.ooXooo"}, {'b', "X.ooX.ooXxxxXXXX"}}, "aaab", {-27, 0.2f, 0.25f});
  p.Drum(BigDrum, {{'a', "X...X..."}, {'b', "X...X.xx"}}, "aaab", {-25, 0, 0.25f});
}
void Hunt(Players& p, const Song& s) {
  p.Pick(Twang, GuitarBox, s.Low({{'a', "r.rrr.rrr.rr5.53"}, {'b', "r.rrr.rr8.85r.53"}}, "ab", 38), 0,
         {-24, -0.1f, 0.2f});
  p.Drum(FrameDrum, {{'a', "X.xxX.xxX.xxX.xx"}, {'b', "X.xxX.xxXxXxXXXX"}}, "aaab", {-24, 0, 0.25f});
  p.Drum(Clap, {{'a', "....X.......X..x"}}, "a", {-30, 0.3f, 0.3f});
}
void Works(Players& p, const Song& s) {
  p.Pick(PianoWire, PianoBox, s.Low({{'a', "r8r8r8r8"}, {'b', "r8r85835"}}, "ab", 35), 0, {-24, -0.15f, 0.2f});
  p.Drum(BigDrum, {{'a', "X.x.X.x."}, {'b', "X.x.XxXx"}}, "aaab", {-24, 0, 0.2f});
  p.Drum(Steam, {{'a', "..x...x."}}, "a", {-32, 0.3f, 0.2f});
}
void Barn(Players& p, const Song& s) {
  p.Pick(Gut, BassBox, s.Low({{'a', "r.5.r.5."}, {'b', "r.5.r35n"}}, "aaab", 36), 0, {-24, 0, 0.15f});
  p.Drum(Stamp, {{'a', "X.x.X.x."}, {'b', "X.x.XxXx"}}, "aaab", {-26, 0, 0.2f});
  p.Drum(Washboard, {{'a', ".x.x.x.x"}, {'b', ".x.x.xxx"}}, "aaab", {-31, -0.3f, 0.15f});
}
void Creep(Players& p, const Song& s) {
  p.Pick(Twang, GuitarBox, s.Low({{'a', "r......."}, {'b', "r...r.3."}}, "ab", 38), 0, {-23, -0.1f, 0.5f});
  p.Drum(BigDrum, {{'a', "X......x"}, {'b', "X..x...x"}}, "ab", {-24, 0, 0.5f});
  p.Drum(LogDrum, {{'a', "..o.x..o"}, {'b', "..o.x.xo"}}, "ab", {-29, 0.3f, 0.5f});
}
void Siege(Players& p, const Song& s) {
  BossBed(p, s, 1);
}

using Own = void (*)(Players&, const Song&, const Patterns& tune);

template <Voice voice>
void Sings(Players& p, const Song& s, const Patterns& tune) {
  p.Sing(voice, s.Tune(tune, "ABCD--AB"), 0.012f, {-23, 0.2f, 0.5f});
}
void PicksBanjo(Players& p, const Song& s, const Patterns& tune) {
  p.Pick(BanjoWire, BanjoHead, s.Tune(tune, "ABCD--AB"), 4, {-22, 0.25f, 0.3f});
}
void Steals(Players& p, const Song& s, const Patterns& tune) {
  PicksBanjo(p, s, tune);
  p.Drum(Hoof, {{'a', "X.xxX.xxX.xxX.xx"}}, "a", {-26, -0.3f, 0.2f});
}
void PicksGut(Players& p, const Song& s, const Patterns& tune) {
  p.Pick(Gut, GuitarBox, s.Tune(tune, "ABCD--AB"), 6, {-22, 0.25f, 0.4f});
  p.Drum(Castanet, {{'a', "x.xxx.x.x.xxx.xx"}}, "a", {-29, 0.35f, 0.3f});
}
void Preaches(Players& p, const Song& s, const Patterns& tune) {
  p.Sing(Organ, s.Double(s.Tune(tune, "ABCDABCD")), 0, {-22, 0.15f, 0.5f});
  p.Drum(Castanet, {{'a', "x..x..x.x..x.xx."}}, "a", {-29, -0.35f, 0.4f});  // bones
}
void MusicBox(Players& p, const Song& s, const Patterns& tune) {
  p.Ring(Bar, s.Tune(tune, "ABCD--AB"), 1.1f, {-23, 0.2f, 0.5f});
}
void Tolls(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(Toll, {{'a', "X..."}}, "a-", {-26, 0.2f, 0.6f});
  p.Sing(Harmonica, s.Double(s.Tune(tune, "ABCD--AB")), 0, {-23, -0.2f, 0.5f});
}
void Hammers(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(Anvil, {{'a', "..X...X...X.X.X."}}, "a", {-28, 0.3f, 0.4f});
  p.Drum(Chain, {{'a', "x.......x......."}}, "a", {-30, -0.4f, 0.3f});
  p.Pick(Hammered, PianoBox, s.Tune(tune, "ABCD--AB"), 6, {-22, 0.1f, 0.4f});
}
void Hisses(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(Steam, {{'a', "x.x.x.x.x.x.xxxx"}}, "a", {-29, 0.35f, 0.2f});  // a fuse that burns in time
  p.Sing(Harmonica, s.Tune(tune, "ABCD--AB"), 0, {-22, -0.15f, 0.4f});
}
void Growls(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(LogDrum, {{'a', "X.xoX.xoX.xoXxXo"}}, "a", {-25, 0.2f, 0.5f});
  p.Sing(Fiddle, s.Tune(tune, "ABCD--AB"), 0.018f, {-22, -0.2f, 0.4f});
}
void Snaps(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(Anvil, {{'a', "X...x..."}}, "a", {-30, 0.35f, 0.2f});  // iron jaws
  p.Sing(JawHarp, s.Tune(tune, "ABCD--AB"), 0, {-21, 0.1f, 0.3f});
}
void Stampedes(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(LogDrum, {{'a', "X.xxX.xxX.xxXxxx"}, {'b', "XxxxXxxxXxXxXxXx"}}, "aaab", {-24, -0.2f, 0.5f});
  p.Sing(Ocarina, s.Tune(tune, "--ABCDAB"), 0.014f, {-22, 0.2f, 0.8f});
}
void Lurks(Players& p, const Song& s, const Patterns& tune) {
  p.Sing(Harmonica, s.Double(s.Tune(tune, "ABCDABCD", 1)), 0, {-21, -0.2f, 0.4f});
}
void PlaysFlat(Players& p, const Song& s, const Patterns& tune) {
  Line line = s.Tune(tune, "ABCD--AB");
  for (Note& n : line) n.pitch -= 0.22f;
  p.Sing(Fife, line, 0, {-22, 0.2f, 0.5f});
}
void Commands(Players& p, const Song& s, const Patterns& tune) {
  p.Sing(Cornet, s.Double(s.Tune(tune, "ABCD--AB")), 0, {-22, 0.2f, 0.5f});
  p.Drum(BigDrum, {{'a', "X......."}}, "-a", {-25, -0.2f, 0.8f});  // a cannon
}
void Drills(Players& p, const Song& s, const Patterns& tune) {
  p.Drum(Snare, {{'a', "X.ooxoooX.ooxoxo"}}, "a", {-25, -0.3f, 0.2f});
  p.Sing(Cornet, s.Tune(tune, "ABCD--AB"), 0, {-22, 0.2f, 0.4f});
}
void Ends(Players& p, const Song& s, const Patterns& tune) {  // the hymn, then whistled by the man himself
  p.Sing(Organ, s.Double(s.Tune(tune, "AB--ABAB")), 0, {-22, -0.1f, 0.5f});
  p.Sing(Whistle, s.Tune(tune, "--CD--CD"), 0.035f, {-23, 0.15f, 0.9f});
}

struct Theme {
  const char* brain;
  int bpm, beats;
  const char* chords;  // eight bars that go round four times
  void (*ground)(Players&, const Song&);
  Own own;
  const char *a, *b, *c, *d;  // a and c over the first four bars, b and d over the others
};
const Theme Themes[] = {
    {"BossTutor", 96, 4, "Am Am G Am F C E7 Am", Barn, PicksBanjo,
     "e4 c5:1.5 d5:.5 g4 | a4:.5 a4:.5 c5 a4:2 | g4:.5 b4:.5 d5:.5 b4:.5 g4 b4 | a4:3 -",
     "a4:.5 c5:.5 f5 c5 a4 | g4:.5 c5:.5 e5 c5 g4 | g#4:.5 b4:.5 e5 d5 b4 | a4:2 -:2",
     "a4:.5 c5:.5 e5:.5 c5:.5 a5 e5 | a4:.5 c5:.5 e5:.5 c5:.5 d5 c5 | b4:.5 d5:.5 g5:.5 d5:.5 b4 d5 | c5:.5 a4:.5 e4 "
     "a4:2",
     "f5:.5 c5:.5 a4 c5 f5 | e5:.5 c5:.5 g4 c5 e5 | d5:.5 b4:.5 g#4 b4 e5 | a4:3 -"},
    {"BossBandit", 128, 4, "Am G F E7 Am G F E7", Hunt, PicksGut,
     "e5 c6:1.5 d6:.5 a5 | b5:.5 a5:.5 g5:.5 d5:.5 b4 d5 | c5:.5 f5:.5 a5:.5 f5:.5 c6 a5 | g#5:.5 a5:.5 b5:2 -",
     "a5:.5 b5:.5 c6:.5 b5:.5 a5:.5 e5:.5 c5:.5 e5:.5 | g5:.5 a5:.5 b5:.5 a5:.5 g5:.5 d5:.5 b4:.5 d5:.5 | "
     "f5:.5 g5:.5 a5:.5 g5:.5 f5:.5 c5:.5 a4:.5 c5:.5 | e5:2 g#5 b5",
     "c6:1.5 b5:.5 a5 e5 | d6:1.5 c6:.5 b5 g5 | c6:1.5 b5:.5 a5 f5 | b5 a5:.5 g#5:.5 e5:2",
     "a4 c5 e5 a5 | g4 b4 d5 g5 | f4 a4 c5 f5 | e5:.5 f5:.5 e5:.5 d5:.5 c5:.5 b4:.5 g#4"},
    {"BossProphet", 96, 4, "Am Dm Am E7 F C E7 Am", Creep, Preaches, "e4:2 c5:2 | d5:2 f5:2 | e5:2 c5 a4 | b4:4",
     "c5:2 a4:2 | g4:2 c5:2 | b4:2 g#4:2 | a4:4", "a4:2 e5:2 | f5:3 e5 | c5:2 e5:2 | g#4:2 b4:2",
     "a5:2 f5:2 | e5:2 g5:2 | e5:1.5 d5:.5 b4:2 | a4:4"},
    {"BossMarshal", 96, 4, "Dm Dm Gm Dm Bb F A7 Dm", March, Tolls, "a4 f5:1.5 g5:.5 c5 | d5:3 - | bb4:2 d5 g5 | f5:3 -",
     "d5:2 f5:2 | c5:2 a4:2 | c#5:1.5 d5:.5 e5:2 | d5:3 -", "d5:2 a4:2 | f5:2 d5:2 | g5:1.5 f5:.5 d5 bb4 | a4:4",
     "bb4 d5 f5:2 | a5:2 f5:2 | e5 g5 c#5 e5 | d5:4"},
    {"BossDentist", 144, 3, "Dm A7 Dm Gm Dm Bb A7 Dm", Siege, MusicBox,
     "a5:.5 f6:1.5 g6:.5 c6:.5 | c#6 e6 a5 | d6:2 a5 | bb5 d6 g6", "f6:1.5 e6:.5 d6 | bb5 d6 f6 | e6 c#6 a5 | d6 f6 a5",
     "d6 a5 f6 | e6 a5 c#6 | f6 a5 d6 | d6 g5 bb5", "a5 d6 f6 | f6 d6 bb5 | a5 c#6 g6 | d6:2 -"},
    {"BossBear", 100, 4, "Em Em D Em G D Em Em", Siege, Growls, "e3:2 g3:2 | e3:3 - | d3:2 a3:2 | e3:3 -",
     "g3:1.5 a3:.5 b3 g3 | f#3:2 d3:2 | e3:.5 g3:.5 b3 g3 d3 | e3:3 -",
     "b2 g3:1.5 a3:.5 d3 | e3:3 - | a3:2 f#3:2 | g3 e3:2 -", "b3:2 g3:2 | a3:2 f#3:2 | g3:1.5 f#3:.5 e3 b2 | e3:3 -"},
    {"BossTrapper", 120, 4, "Em Em A Em G D A Em", Barn, Snaps,
     "e3:.5 e3:.5 g3 e3:.5 e3:.5 b3 | e3:.5 e3:.5 g3 a3 d3 | e3:.5 e3:.5 a3 c#4 a3 | e3:3 -",
     "g3 b3 d4 b3 | a3 f#3 d3 f#3 | a3:.5 a3:.5 c#4 e4 a3 | e3:3 -",
     "b3 g4:1.5 a4:.5 d4 | e4 b3 g3 e3 | c#4:1.5 e4:.5 a3 e3 | g3 e3:2 -",
     "b3:.5 b3:.5 d4 b3 g3 | a3:.5 a3:.5 d4 a3 f#3 | a3 e3 c#4 a3 | e3:3 -"},
    {"BossColonel", 120, 4, "Fm Fm C7 Fm Bbm Fm C7 Fm", March, PlaysFlat,
     "c5 ab5:1.5 bb5:.5 eb5 | f5:3 - | g5:.75 e5:.25 c5 e5 g5 | ab5:2 f5:2",
     "db6:.75 c6:.25 bb5 f5 bb5 | c6:.75 bb5:.25 ab5 f5 ab5 | bb5:.75 ab5:.25 g5 e5 g5 | f5:3 -",
     "f5:.5 g5:.5 ab5 c6 ab5 | f5:.5 ab5:.5 c6:2 ab5 | e5:.5 g5:.5 bb5 g5 e5 | f5:3 -",
     "bb5 db6 f6 db6 | c6 ab5 f5 ab5 | g5:.75 bb5:.25 c6 g5 e5 | f5:3 -"},
    {"BossLady", 150, 3, "Fm C7 Fm Bbm Db Ab C7 Fm", Siege, Sings<Fiddle>,  // a polite waltz that hurries
     "c5:.5 ab5:1.5 bb5:.5 eb5:.5 | e5:2 g5 | f5:2 c5 | db5 f5 bb5", "ab5:2 f5 | eb5:2 c5 | e5 g5 bb5 | ab5:2 f5",
     "f5:.5 ab5:.5 c6:.5 ab5:.5 f5:.5 ab5:.5 | g5:.5 bb5:.5 c6:.5 bb5:.5 g5:.5 e5:.5 | "
     "f5:.5 ab5:.5 c6:.5 ab5:.5 f5:.5 c5:.5 | db5:.5 f5:.5 bb5:.5 db6:.5 bb5:.5 f5:.5",
     "ab5:.5 db6:.5 f6:.5 db6:.5 ab5:.5 f5:.5 | eb5:.5 ab5:.5 c6:.5 eb6:.5 c6:.5 ab5:.5 | "
     "g5:.5 bb5:.5 e6:.5 c6:.5 bb5:.5 g5:.5 | f5 c6 f5"},
    {"BossBaron", 125, 4, "Cm Cm Fm G7 Ab Eb G7 Cm", Works, Commands,
     "g4 eb5:1.5 f5:.5 bb4 | c5 g4 c5 eb5 | f5:1.5 eb5:.5 c5 ab4 | b4:2 d5:2",
     "c5 eb5 ab5:2 | g5:1.5 eb5:.5 bb4 eb5 | d5 f5 g5 b4 | c5:3 -",
     "c5:.5 c5:.5 eb5 c5 g5 | c5:.5 c5:.5 eb5 g5 eb5 | ab5:1.5 g5:.5 f5 c5 | d5:.5 d5:.5 g5:2 -",
     "ab5:2 eb5 c5 | bb5:2 g5 eb5 | g5 f5 d5 b4 | c5:3 -"},
    {"BossChief", 120, 4, "Cm G7 Cm Fm Cm Ab G7 Cm", March, Sings<Whistle>,
     "c6:.5 c6:.5 g5 eb6 c6 | b5:.5 b5:.5 g5 d6 b5 | c6 eb6:1.5 d6:.5 c6 | ab5:2 c6:2",
     "g5 eb6:1.5 f6:.5 bb5 | c6:2 ab5 eb6 | d6 b5 g5 b5 | c6:3 -",
     "eb6:.5 d6:.5 c6 g5 c6 | d6:.5 c6:.5 b5 g5 b5 | eb6:.5 f6:.5 g6 eb6 c6 | f6:2 c6:2",
     "g6 eb6 c6 eb6 | eb6 c6 ab5 c6 | f6 d6 b5 g5 | c6:3 -"},
    {"BossMiner", 100, 4, "Bm Bm C Bm Em C Bm Bm", Works, Hammers,
     "b3:.5 b3:.5 d4 b3 f#4 | b3:.5 b3:.5 d4 e4 a3 | c4:.5 c4:.5 e4 g4 e4 | b3:3 -",
     "e4:.5 e4:.5 g4 b4 g4 | e4 g4 c5 g4 | f#4:1.5 e4:.5 d4 a3 | b3:3 -",
     "f#4 d5:1.5 e5:.5 a4 | b4:3 - | c5 g4 e4 g4 | f#4 d4 b3:2",
     "b4:1.5 g4:.5 e4 g4 | c5:1.5 g4:.5 e4 c4 | d4 f#4 b4 a4 | b4:3 -"},
    {"BossPowder", 128, 4, "Bm C Bm C Em C Bm Bm", Siege, Hisses,
     "f#4 d5:1.5 e5:.5 a4 | c5:2 g4:2 | b4 d5 f#5 d5 | e5:2 c5:2",
     "g5:1.5 f#5:.5 e5 b4 | e5 c5 g4 c5 | d5 f#5:.5 e5:.5 d5 a4 | b4:3 -",
     "b4:.5 c5:.5 b4 f#4 b4 | c5:.5 d5:.5 c5 g4 c5 | d5:.5 e5:.5 d5 b4 d5 | e5:.5 f#5:.5 e5 c5 e5",
     "g5 e5 b4 e5 | g5 e5 c5 e5 | f#5 d5 b4 a4 | b4:3 -"},
    {"BossRustler", 144, 4, "Em F G F Em F G Em", Hunt, Steals,
     "b4 g5:1.5 a5:.5 d5 | c5:.5 f5:.5 a5:.5 f5:.5 c5 f5 | d5:.5 g5:.5 b5:.5 g5:.5 d5 g5 | "
     "f5:.5 a5:.5 c6:.5 a5:.5 f5 c5",
     "e5:.5 g5:.5 b5:.5 g5:.5 e5 b4 | f5:.5 a5:.5 c6 a5 f5 | g5:.5 f5:.5 d5 b4 d5 | e5:3 -",
     "b5:.5 g5:.5 e5:.5 g5:.5 b5 g5 | c6:.5 a5:.5 f5:.5 a5:.5 c6 a5 | d6:.5 b5:.5 g5:.5 b5:.5 d6 b5 | c6 a5 f5 a5",
     "g5:.5 e5:.5 b4 e5 g5 | a5:.5 f5:.5 c5 f5 a5 | b5 g5 d5 f5 | e5:3 -"},
    {"BossBison", 100, 4, "Em Em F Em Am G F Em", Hunt, Stampedes,
     "b4 g5:1.5 a5:.5 d5 | e5:4 | a5:1.5 g5:.5 f5 c5 | e5:3 -", "c6:2 a5:2 | b5:2 g5:2 | a5:1.5 g5:.5 f5:2 | e5:4",
     "e5:2 b5:2 | g5:2 e5:2 | c5 f5 a5:2 | b5:4", "a5:1.5 b5:.5 c6 e5 | d6:1.5 b5:.5 g5 d5 | c6 a5 f5 a5 | e5:4"},
    {"BossMadame", 120, 4, "Dm G Dm C F C G Dm", Barn, Sings<Accordion>,
     "a4 f5:1.5 g5:.5 c5 | b4:1.5 d5:.5 g5:2 | f5:.5 e5:.5 d5 a4 d5 | e5:2 c5:2",
     "a5:1.5 g5:.5 f5 c5 | g5:1.5 e5:.5 c5 e5 | d5:.5 f5:.5 g5 d5 b4 | d5:3 -",
     "d5:.5 e5:.5 f5 a5 f5 | g5:.5 f5:.5 d5 b4 d5 | f5:.5 g5:.5 a5 f5 d5 | e5 g5 c5:2",
     "c5 f5 a5:2 | g5 e5 c5:2 | b4 d5 g5 f5 | d5:3 -"},
    {"BossGator", 80, 4, "Dm Dm C Dm G Dm C Dm", Creep, Lurks, "a2 f3:1.5 g3:.5 c3 | d3:2 -:2 | e3:2 c3 - | d3:2 -:2",
     "b2:2 d3 g3 | f3:2 -:2 | g3:1.5 e3:.5 c3 - | d3:2 -:2", "d3 - f3:2 | a3:2 -:2 | g3 - e3:2 | d3:2 -:2",
     "g3 - b3:2 | a3:2 f3 - | e3 - g3 c3 | d3:2 -:2"},
    {"BossGeneral", 128, 4, "Gm D7 Gm Cm Eb Bb D7 Gm", March, Commands,
     "d5 bb5:1.5 c6:.5 f5 | f#5:2 a5 d5 | g5:.75 g5:.25 bb5 g5 d5 | eb5:2 g5:2",
     "g5 bb5 eb5:2 | f5 bb5 d5:2 | a5:.75 g5:.25 f#5 a5 c5 | bb4:2 g4:2",
     "g4:.75 g4:.25 bb4 d5 g5 | a4:.75 a4:.25 d5 f#5 a5 | bb5:1.5 a5:.5 g5 d5 | c5 eb5 g5:2",
     "bb5:2 g5 eb5 | f5:2 d5 bb4 | c5 d5 f#5 a5 | g5:3 -"},
    {"BossSergeant", 125, 4, "Gm Gm Cm Gm Eb F D7 Gm", March, Drills,
     "g5:.5 g5:.5 - d5:.5 d5:.5 - | g5:.5 bb5:.5 g5:2 - | eb5:.5 eb5:.5 - c5:.5 c5:.5 - | d5:.5 g5:.5 d5:2 -",
     "g5:.5 g5:.5 - eb5:.5 eb5:.5 - | a5:.5 a5:.5 - f5:.5 f5:.5 - | f#5:.5 a5:.5 c6:2 - | bb5:.5 a5:.5 g5:2 -",
     "d5 bb5:1.5 c6:.5 f5 | g5:3 - | eb5:.5 g5:.5 c6:2 - | bb5:.5 g5:.5 d5:2 -",
     "bb5:1.5 g5:.5 eb5 g5 | c6:1.5 a5:.5 f5 a5 | d5:.5 f#5:.5 a5 c6 a5 | g5:3 -"},
    {"BossVoss", 96, 4, "Am F C E7 Dm Am E7 Am", Siege, Ends, "e4 c5:2 d5 | c5:2 a4:2 | g4 e5:2 c5 | b4:4",
     "a4:2 d5:2 | c5:2 e5:2 | d5 b4 g#4 b4 | a4:4", "e5 c6:1.5 d6:.5 g5 | a5:4 | g5 e5:2 c5 | g#5:4",
     "f5:2 a5:2 | e5 c6:2 a5 | b5:1.5 d6:.5 b5 g#5 | a5:4"},
};
Stereo Fight(const Theme& theme) {
  std::string chords = theme.chords;
  for (int i = 0; i < 2; i++) chords += " " + chords;
  const Song s(theme.bpm, theme.beats, chords, "56667777777788888888999988889999");
  Players p(s, theme.brain);
  theme.ground(p, s);
  theme.own(p, s, {{'A', theme.a}, {'B', theme.b}, {'C', theme.c}, {'D', theme.d}});
  return p.In({16, 1.2f, 2500});
}

// === Stingers: played once, so that nothing may run over their end

Stereo Once(Stereo out) {
  const size_t fade = Samples(0.5);
  for (Wave* w : {&out.l, &out.r}) {
    for (size_t i = 0; i < fade; i++) (*w)[w->size() - 1 - i] *= float(i) / float(fade);
  }
  return out;
}
Stereo Victory() {
  const Song s(120, 4, "A A A", "998");
  const Line tune = s.Tune({{'A', "c#5:.5 d5:.5 g#4 a4:4 -:2 | -:4"}}, "A");
  Players p(s, "Mus_victory");
  p.Sing(Cornet, s.Double(tune), 0, {-20, 0.1f, 0.5f});
  p.Guitar(Steel, GuitarBox, {{'a', "D.D.D.D."}, {'b', "D.D.D..."}}, "ab-", {-18, -0.2f, 0.3f});
  p.Drum(BigDrum, {{'a', "X.x.X.xx"}, {'b', "X......."}}, "ab-", {-24, 0, 0.3f});
  return Once(p.In(Gorge));
}
Stereo DeathSting() {  // four notes of the tune; the last one never comes
  const Song s(80, 4, "Am Am", "75");
  Players p(s, "Mus_death");
  p.Sing(Harmonica, s.Tune({{'A', "e4 c5:1.5 d5:.5 g4:3 -:2"}}, "A"), 0, {-19, 0.1f, 0.8f});
  p.Guitar(Twang, GuitarBox, {{'a', "b..."}}, "a-", {-22, 0, 0.4f});
  return Once(p.In(Gorge));
}

}  // namespace

std::vector<Sound> Music() {
  struct Piece {
    const char* name;
    float lufs;
    Stereo (*make)();
  };
  constexpr Piece pieces[] = {
      {"desert", -22, Desert},
      {"desert_fight", -22, DesertFight},
      {"town", -22, Town},
      {"town_fight", -22, TownFight},
      {"forest", -22, Forest},
      {"forest_fight", -22, ForestFight},
      {"plantation", -22, Plantation},
      {"plantation_fight", -22, PlantationFight},
      {"city", -22, City},
      {"city_fight", -22, CityFight},
      {"mine", -22, Mine},
      {"mine_fight", -22, MineFight},
      {"canyon", -22, Canyon},
      {"canyon_fight", -22, CanyonFight},
      {"bayou", -22, Bayou},
      {"bayou_fight", -22, BayouFight},
      {"fort", -22, Fort},
      {"fort_fight", -22, FortFight},
      {"hollow", -23, Hollow},
      {"outskirts", -22, Outskirts},
      {"title", -23, Title},
      {"ride", -21, Ride},
      {"boss", -21, Boss},
      {"hunters", -22, Hunters},
      {"shopfight", -21, ShopFight},
      {"posse", -21, Posse},
      {"victory", -18, Victory},
      {"death", -18, DeathSting},
  };
  std::vector<Sound> all;
  for (const Piece& piece : pieces) {
    all.push_back({std::string("Music/Mus_") + piece.name,
                   [piece] {
                     Stereo s = piece.make();
                     Level(s, piece.lufs, 0);
                     return s;
                   },
                   piece.make != Victory && piece.make != DeathSting});
  }
  for (const Theme& theme : Themes) {
    all.push_back({std::string("Music/Mus_boss_") + theme.brain,
                   [&theme] {
                     Stereo s = Fight(theme);
                     Level(s, -21, 0);
                     return s;
                   },
                   true});
  }
  return all;
}

}  // namespace Forge
