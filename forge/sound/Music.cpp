// Every piece: its harmony, who plays, and when. The five notes that belong to the game are in each.
#include "forge/sound/Effects.h"
#include "forge/sound/Song.h"

namespace Forge {

namespace {

// === The floors. A fight layer is written over the same song: drums and one lead, nothing that its floor already has.

const Song& DesertSong() {
  static const Song song(96, 4, "A minor",
                         "Am Am G Em F C Dm E7 Am Am G C F Em Dm,E7 Am C,G Am Dm,Am G F C Dm E7 F F C G Dm Am E7 E7",
                         "45444566556656654555666744334456");
  return song;
}
Stereo Desert() {
  const Song& s = DesertSong();
  Players p(s, "Mus_desert");
  p.Guitar(Steel, GuitarBox,
           {{'p', "b..3..2.a..3..1."}, {'q', "b..2..1.a..2.3.1"}, {'s', "b...D..Ua...D.U."}, {'h', "P...a.32"}},
           "pppqpppqpppqpppqsssssssshhhhpppq", {-23, -0.25f, 0.3f});
  p.Low(Gut, BassBox, {{'a', "r.....5."}, {'b', "r...5.n."}, {'c', "r"}}, "aaabaaabaaabaaabbbbbbbbbccccaaab", 33,
        {-27, 0, 0.1f});
  p.Sing(Whistle, s.Tune("TA-B--A-", 1, "desert"), 0.03f, {-26, 0.15f, 0.9f});
  p.Sing(Harmonica, s.Tune("--C-TCB-", 0, "desert harp"), 0, {-26, 0.3f, 0.7f});
  p.Drum(FrameDrum, {{'a', "o.....o...o....."}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-32, -0.1f, 0.5f});
  p.Drum(Seeds, {{'a', "o.x.o.x.o.x.o.x."}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-37, 0.45f, 0.3f});
  return p.In(Gorge);
}
Stereo DesertFight() {
  Players p(DesertSong(), "Mus_desert_fight");
  p.Low(Twang, GuitarBox, {{'a', "rr.58.5."}, {'b', "88535.r."}, {'c', "r...8..."}, {'d', "rr3r8538"}},
        "abababadabababadabababadccccabad", 40, {-24, 0.25f, 0.4f});
  p.Drum(FrameDrum, {{'a', "X.....x.X..x..x."}, {'b', "X.....x.X.xxX.xx"}, {'c', "X.o."}, {'d', "X.x.X.x.XxXxXXXX"}},
         "aaabaaabaaabaaadaaabaaadccccaabd", {-26, 0, 0.25f});
  p.Drum(Hoof, {{'a', "x.ooX.oox.ooX.oo"}}, "aaaaaaaaaaaaaaaaaaaaaaaa----aaaa", {-29, -0.35f, 0.2f});
  p.Drum(Clap, {{'a', "....X.......X..."}}, "a", {-30, 0.1f, 0.4f});
  p.Drum(Spurs, {{'a', "..x...x...x...x."}}, "a", {-38, 0.5f, 0.3f});
  return p.In(Gorge);
}

const Song& TownSong() {
  static const Song song(120, 4, "D minor",
                         "Dm Dm Gm A7 Dm Bb Gm A7 Dm Dm Gm Dm Bb F Gm,A7 Dm F C Gm Dm Bb F Gm A7 Dm Gm C F Bb Gm A7 A7 "
                         "Dm Dm Gm A7 Dm Bb Gm,A7 Dm",
                         "5555566655555666566667775555677755556654");
  return song;
}
Stereo Town() {
  const Song& s = TownSong();
  Players p(s, "Mus_town");
  p.Guitar(PianoWire, PianoBox, {{'a', "b.D.a.D."}, {'b', "b.D.b.UD"}, {'c', "b3D2a3D1"}},
           "aaabaaabaaabaaabcccbcccbaaabaaabaaabaaab", {-23, -0.2f, 0.25f});
  p.Low(Gut, BassBox, {{'a', "r.5."}, {'b', "r.5n"}}, "aaab", 33, {-27, 0, 0.05f});
  p.Pick(BanjoWire, BanjoHead, s.Tune("-A-B-AC-AB", 0, "town banjo"), 0, {-27, 0.4f, 0.2f});
  p.Pick(PianoWire, PianoBox, s.Tune("T-CAT-DBT-", 1, "town"), 0, {-25, -0.1f, 0.3f});
  return p.In(Hall);
}
Stereo TownFight() {
  Players p(TownSong(), "Mus_town_fight");
  p.Guitar(BanjoWire, BanjoHead, {{'a', "b321a321"}, {'b', "b3214321"}}, "aaab", {-25, 0.25f, 0.2f});
  p.Drum(Stamp, {{'a', "X.o.x.o."}, {'b', "X.o.x.xx"}}, "aaab", {-26, 0, 0.2f});
  p.Drum(Washboard, {{'a', "..x...x."}, {'b', ".ox..oxx"}}, "ab", {-31, -0.3f, 0.15f});
  p.Drum(Clap, {{'a', "..X...X."}}, "a", {-32, 0.15f, 0.3f});
  return p.In(Hall);
}

const Song& ForestSong() {
  static const Song song(80, 4, "E dorian", "Em Em D Em Em A Em Em G D Em A G D Em Em Em A Em D G A Em Em Em D Em Em",
                         "3344455544556665444455554433");
  return song;
}
Stereo Forest() {
  const Song& s = ForestSong();
  Players p(s, "Mus_forest");
  p.Hold(Fiddle, "a", 3, {-28, 0, 0.5f});
  p.Sing(Flute, s.Tune("TA-TB-A", 0, "forest"), 0.04f, {-25, 0.2f, 0.8f});
  p.Sing(Fiddle, s.Tune("--B-CTC", 0, "forest fiddle"), 0.05f, {-26, -0.25f, 0.5f});
  p.Guitar(Gut, GuitarBox, {{'a', "b...3...2...1..."}, {'b', "b...a...3...2.1."}}, "aaab", {-28, -0.3f, 0.4f});
  return p.In(Woods);
}
Stereo ForestFight() {
  Players p(ForestSong(), "Mus_forest_fight");
  p.Drum(LogDrum, {{'a', "X..xo.x.X..xo.xo"}, {'b', "X..xX.x.XoxoX.xx"}}, "aaab", {-28, 0, 0.35f});
  p.Drum(FrameDrum, {{'a', "X...x...X...x.x."}}, "a", {-29, 0.1f, 0.3f});
  p.Low(Hammered, FiddleBox, {{'a', "r.r5r.8."}, {'b', "r.r58585"}}, "aaab", 52, {-26, -0.25f, 0.3f});
  p.Drum(Seeds, {{'a', "x.oxx.oxx.oxx.ox"}}, "a", {-35, 0.4f, 0.2f});
  return p.In(Woods);
}

const Song& PlantationSong() {
  static const Song song(
      90, 3, "F minor",
      "Fm Fm C7 Fm Bbm Fm C7 Fm Ab Eb Db Ab Bbm Fm C7 C7 Fm Db Ab Eb Bbm Fm C7 Fm Db Db Ab Ab Bbm C7 Fm Fm "
      "Fm Fm C7 Fm Bbm Fm C7 Fm",
      "4445555455666665555666654444555544444443");
  return song;
}
Stereo Plantation() {
  const Song& s = PlantationSong();
  Players p(s, "Mus_plantation");
  p.Hold(Organ, "a", 4, {-28, -0.1f, 0.4f});
  p.Sing(Fiddle, s.Tune("-TA-BTC-AT", 1, "plantation"), 0.05f, {-25, 0.2f, 0.5f});
  p.Guitar(Gut, GuitarBox, {{'a', "b.D.D."}, {'b', "b.3.1."}}, "aaabaaabbbbbbbbbaaab", {-26, -0.35f, 0.25f});
  p.Low(Gut, BassBox, {{'a', "r.."}, {'b', "r.n"}}, "aaab", 33, {-28, 0, 0.1f});
  return p.In(Hall);
}
Stereo PlantationFight() {
  Players p(PlantationSong(), "Mus_plantation_fight");
  p.Drum(Snare, {{'a', "X.oxox"}, {'b', "Xoxoxxxxoxxx"}}, "aaab", {-25, 0.1f, 0.3f});
  p.Drum(BigDrum, {{'a', "X....."}, {'b', "X...x."}}, "ab", {-26, 0, 0.3f});
  p.Low(Hammered, FiddleBox, {{'a', "rrr888"}, {'b', "r5r8r5"}}, "ab", 53, {-26, -0.2f, 0.3f});
  return p.In(Hall);
}

const Song& CitySong() {
  static const Song song(
      125, 4, "C minor",
      "Cm Cm Fm G7 Cm Ab Fm G7 Cm Eb Bb Fm Ab Eb G7 G7 Cm Cm Fm Cm Ab Bb G7 Cm Fm Cm Ab Eb Fm Cm G7 G7 "
      "Cm Cm Fm G7 Cm Ab G7 Cm",
      "5555666655667777666677775555666755556665");
  return song;
}
Stereo City() {
  const Song& s = CitySong();
  Players p(s, "Mus_city");
  p.Low(PianoWire, PianoBox, {{'a', "r8r8r8r8"}, {'b', "r8r8585n"}}, "aaab", 36, {-24, -0.2f, 0.2f});
  p.Sing(Cornet, s.Tune("T-A-TB-AT-", 0, "city"), 0.02f, {-25, 0.2f, 0.6f});
  p.Pick(PianoWire, PianoBox, s.Tune("-C-B-CDC-A", 1, "city piano"), 0, {-26, -0.1f, 0.3f});
  p.Drum(Seeds, {{'a', "x.x.x.x."}}, "a", {-36, 0.4f, 0.2f});
  return p.In(Yard);
}
Stereo CityFight() {
  Players p(CitySong(), "Mus_city_fight");
  p.Drum(Anvil, {{'a', "..X...X."}, {'b', "..X..xXx"}}, "aaab", {-29, 0.3f, 0.25f});
  p.Drum(BigDrum, {{'a', "X...X..x"}, {'b', "X..xX.xx"}}, "aaab", {-25, 0, 0.2f});
  p.Drum(Steam, {{'a', "x.x.x.x."}}, "a", {-31, -0.35f, 0.1f});
  p.Low(Twang, GuitarBox, {{'a', "rr8r53r5"}, {'b', "rr8r8585"}}, "aaab", 36, {-26, 0.1f, 0.2f});
  return p.In(Yard);
}

const Song& MineSong() {
  static const Song song(72, 4, "B phrygian", "Bm Bm C Bm Em Bm C C Bm C Em Em Am C Bm Bm Bm Bm C C Em Am Bm Bm",
                         "344445554555666544444433");
  return song;
}
Stereo Mine() {
  const Song& s = MineSong();
  Players p(s, "Mus_mine");
  p.Guitar(Hammered, PianoBox, {{'a', "b...3.2.a...1.2."}, {'b', "b...a.3.2...1..."}}, "aaab", {-25, -0.25f, 0.7f});
  p.Sing(Harmonica, s.Tune("TA-TBA", -1, "mine"), 0, {-25, 0.2f, 0.7f});
  p.Low(Gut, BassBox, {{'a', "r..."}, {'b', "r..n"}}, "aaab", 35, {-26, 0, 0.2f});
  p.Drum(BigDrum, {{'a', "o......."}}, "a", {-33, 0, 0.7f});
  return p.In(Cave);
}
Stereo MineFight() {
  Players p(MineSong(), "Mus_mine_fight");
  p.Drum(PickOnRock, {{'a', "..x...X...x...X."}, {'b', "..x...X...x.x.Xx"}}, "aaab", {-28, 0.35f, 0.5f});
  p.Drum(Chain, {{'a', "x.......x......."}}, "a", {-32, -0.4f, 0.4f});
  p.Drum(BigDrum, {{'a', "X..x..X.X..x..x."}, {'b', "X..x..X.X.xxX.xx"}}, "aaab", {-25, 0, 0.3f});
  p.Low(Twang, GuitarBox, {{'a', "r..r..5.r..r..8."}, {'b', "r..r..5.8.5.3.r."}}, "aaab", 40, {-25, -0.1f, 0.4f});
  return p.In(Cave);
}

const Song& CanyonSong() {
  static const Song song(100, 4, "E phrygian",
                         "Em Em F Em Am G F Em Em F G F Am G F Em C G F Em Am G F F Em F Em Em Am G F Em",
                         "44555666555666675566777655555554");
  return song;
}
Stereo Canyon() {
  const Song& s = CanyonSong();
  Players p(s, "Mus_canyon");
  p.Guitar(Gut, GuitarBox, {{'a', "b.3.2.1.a.3.2.1."}, {'b', "b.2.1.3.D...U.D."}}, "aaabaaabaaabaaabbbbbbbbbaaab",
           {-23, -0.2f, 0.5f});
  p.Sing(Ocarina, s.Tune("TA-B-TAC", 0, "canyon"), 0.035f, {-25, 0.2f, 1});
  p.Low(Gut, BassBox, {{'a', "r...r.5."}, {'b', "r...5.n."}}, "aaab", 33, {-27, 0, 0.2f});
  return p.In(Gorge);
}
Stereo CanyonFight() {
  Players p(CanyonSong(), "Mus_canyon_fight");
  p.Guitar(Steel, GuitarBox, {{'a', "D..D.UD."}, {'b', "D.UDUDUD"}}, "aaab", {-25, 0.3f, 0.3f});
  p.Drum(Clap, {{'a', "x.xX.xxX.xX.x.X."}}, "a", {-29, -0.3f, 0.4f});
  p.Drum(FrameDrum, {{'a', "X..x..x.X..x..x."}, {'b', "X..x..x.X.xxXxXx"}}, "aaab", {-25, 0, 0.3f});
  p.Drum(Castanet, {{'a', "..xx..x...xx..x."}}, "a", {-33, 0.4f, 0.3f});
  return p.In(Gorge);
}

const Song& BayouSong() {
  static const Song song(75, 4, "D dorian", "Dm Dm G Dm Dm C G Dm F C G Dm Dm G Dm Dm F C Dm G Dm C Dm Dm",
                         "445555554566665544555544");
  return song;
}
Stereo Bayou() {
  const Song& s = BayouSong();
  Players p(s, "Mus_bayou");
  p.Pick(Twang, GuitarBox, s.Tune("TA-BTA", 0, "bayou"), 0, {-27, -0.2f, 0.5f});  // long notes, slid into
  p.Hold(Accordion, "aaa-", 4, {-29, 0.25f, 0.3f});
  p.Sing(JawHarp, s.Tune("--B-C-", -2, "bayou harp"), 0, {-28, 0.35f, 0.3f});
  p.Low(Gut, BassBox, {{'a', "r..5..r....."}, {'b', "r..5..n....."}}, "aaab", 33, {-26, 0, 0.1f});
  p.Drum(Seeds, {{'a', "x..o.ox..o.o"}}, "a", {-36, 0.4f, 0.3f});
  return p.In(Woods);
}
Stereo BayouFight() {
  Players p(BayouSong(), "Mus_bayou_fight");
  p.Drum(Washboard, {{'a', "x.ox.ox.ox.o"}, {'b', "x.ox.oxxoxxx"}}, "aaab", {-29, 0.3f, 0.2f});
  p.Drum(Stamp, {{'a', "X..x..X..x.."}, {'b', "X..x..X.xX.x"}}, "aaab", {-25, 0, 0.2f});
  p.Low(Hammered, FiddleBox, {{'a', "r.r5.58.85.5"}, {'b', "r.r8.85.53.3"}}, "ab", 50, {-25, -0.2f, 0.25f});
  return p.In(Woods);
}

const Song& FortSong() {
  static const Song song(
      120, 4, "G minor",
      "Gm Gm D7 Gm Cm Gm D7 Gm Bb F Cm Gm Eb Bb D7 D7 Gm Cm F Bb Eb Cm D7 Gm Gm Gm D7 Gm Cm Gm D7 Gm "
      "Bb F Eb Bb Cm Gm D7 Gm",
      "4455556655667777666677775555666655666665");
  return song;
}
Stereo Fort() {
  const Song& s = FortSong();
  Players p(s, "Mus_fort");
  p.Guitar(Steel, GuitarBox, {{'a', "b.D.a.D."}, {'b', "b.D.aDUD"}}, "aaab", {-24, -0.3f, 0.2f});
  p.Sing(Whistle, s.Tune("TA-BTA-CTA", 1, "fort"), 0, {-25, 0.2f, 0.6f});  // a fife
  p.Low(Gut, BassBox, {{'a', "r.5."}, {'b', "r.5n"}}, "aaab", 31, {-27, 0, 0.1f});
  p.Drum(Snare, {{'a', "o...o.oo"}, {'b', "o.ooo.oo"}}, "aaab", {-35, 0.35f, 0.9f});
  return p.In(Yard);
}
Stereo FortFight() {
  Players p(FortSong(), "Mus_fort_fight");
  p.Drum(Snare, {{'a', "X.ooxoooX.ooxoxo"}, {'b', "XoooxoooXxxxXXXX"}}, "aaab", {-25, 0.15f, 0.2f});
  p.Drum(BigDrum, {{'a', "X...x..."}, {'b', "X..xX.x."}}, "aaab", {-25, 0, 0.25f});
  p.Sing(Cornet, FortSong().Tune("-B-C-BA-B-", 0, "fort bugle"), 0, {-26, -0.25f, 0.5f});
  return p.In(Yard);
}

// === Moments

Stereo Hollow() {  // the same tune at home: in three, in major, nobody in a hurry
  const Song s(90, 3, "G major",
               "G Em C G C G Am D7 G Em C G C G Am,D7 G Em Bm C G Am Em A7 D7 G Em C G C G Am,D7 G C G Am Em C G D7 D7",
               "3434444344545443455555544455655444443332");
  Players p(s, "Mus_hollow");
  p.Guitar(Steel, GuitarBox, {{'p', "b.3.2."}, {'q', "b32123"}, {'w', "b.D.U."}, {'h', "P.3.2."}},
           "ppqpppqhppqpppqhwwwwwwwqqqpqqqqhppppppqh", {-23, -0.2f, 0.18f});
  p.Low(Gut, BassBox, {{'a', "r.."}, {'b', "r.n"}}, "aaab", 31, {-28, 0, 0.05f});
  p.Sing(Harmonica, s.Tune("--TA--TB--", 0, "hollow"), 0, {-25, 0.2f, 0.35f});
  p.Pick(BanjoWire, BanjoHead, s.Tune("----CA-BC-", 0, "hollow banjo"), 0, {-26, 0.4f, 0.22f});
  return p.In(Parlour);
}

Stereo Outskirts() {
  const Song s(72, 4, "A minor", "Am Am F Em Am G F E7 F C Dm Am F Dm E7 E7 Am Am G F Am E7 Am Am",
               "344445556666777655554444");
  Players p(s, "Mus_outskirts");
  p.Sing(Whistle, s.Tune("T-AT-B", 1, "outskirts"), 0.04f, {-25, 0.15f, 1});
  p.Sing(Fiddle, s.Tune("-A-BAA", -1, "outskirts low"), 0.06f, {-25, -0.2f, 0.5f});
  p.Guitar(Twang, GuitarBox, {{'a', "b......."}, {'b', "b...a.32"}}, "ab", {-25, -0.1f, 0.6f});
  p.Drum(Toll, {{'a', "x..."}}, "a---", {-31, 0.3f, 0.6f});
  return p.In(Gorge);
}

Stereo Title() {
  const Song s(80, 4, "A minor", "Am Am G Em F C Dm E7 Am F C G Dm Am E7 Am F G Am Am Dm Am E7 Am",
               "334444555566777655554433");
  Players p(s, "Mus_title");
  p.Guitar(Steel, GuitarBox, {{'a', "b...3...2...1..."}, {'b', "b..3..2.a..3..1."}}, "aaaabbbbbbbbbbbbbbbbaaaa",
           {-23, -0.25f, 0.4f});
  p.Sing(Whistle, s.Tune("T---T-", 1, "title"), 0.03f, {-25, 0.1f, 1});
  p.Sing(Harmonica, s.Tune("-TA---", 0, "title harp"), 0, {-25, 0.3f, 0.7f});
  p.Sing(Fiddle, s.Tune("--BTB-", 0, "title fiddle"), 0.05f, {-26, -0.3f, 0.5f});
  p.Low(Gut, BassBox, {{'a', "r......."}, {'b', "r...5..."}}, "ab", 33, {-27, 0, 0.1f});
  return p.In(Gorge);
}

Stereo Ride() {  // four seconds are heard at a time: the tune starts on the first sample
  const Song s(144, 4, "E minor", "Em Em D Bm C G Am B7 Em Em D C Am Em B7 Em G D C Em Am Em B7 B7",
               "777778887777788877788877");
  Players p(s, "Mus_ride");
  p.Pick(Twang, GuitarBox, s.Tune("TATBTA", -1, "ride"), 4, {-23, 0.2f, 0.3f});
  p.Guitar(Steel, GuitarBox, {{'a', "D.UDD.UD"}}, "a", {-25, -0.3f, 0.2f});
  p.Low(Gut, BassBox, {{'a', "r.rrr.55"}}, "a", 28, {-25, 0, 0.1f});
  p.Drum(Hoof, {{'a', "X.xxX.xxX.xxX.xx"}}, "a", {-26, 0.1f, 0.15f});
  p.Drum(FrameDrum, {{'a', "X...x...X...x..."}}, "a", {-26, 0, 0.2f});
  return p.In(Gorge);
}

// What every fight with a boss shares: low strings and drums in threes against four. It grows for its whole length.
void BossBed(Players& p, float weight) {
  p.Low(Twang, GuitarBox, {{'a', "r..r..r.r..r..5."}, {'b', "r..r..8.5..3..r."}}, "aaab", 38,
        {-23 - weight, -0.1f, 0.25f});
  p.Drum(BigDrum, {{'a', "X..x..x.X..x..x."}, {'b', "X..x..x.X.xxXxXx"}}, "aaab", {-24, 0, 0.25f});
  p.Drum(Snare, {{'a', "....X.......X..o"}, {'b', "....X..oX.ooXxXx"}}, "aaab", {-28, 0.2f, 0.25f});
}
Stereo Boss() {
  const Song s(128, 4, "D minor",
               "Dm Dm Bb A7 Dm Dm Gm A7 Dm F C Gm Bb F A7 A7 Dm Dm Bb A7 Gm Dm A7 Dm Dm Eb Dm Eb Gm Dm A7 A7 Dm Dm Bb "
               "A7 Gm Dm A7 A7",
               "5566666677777777888888888889999999999999");
  Players p(s, "Mus_boss");
  BossBed(p, 0);
  p.Sing(Cornet, s.Tune("--T-AT-BTA", 0, "boss"), 0.02f, {-26, 0.25f, 0.5f});
  p.Sing(Fiddle, s.Tune("-A-B-A-CAB", 1, "boss fiddle"), 0.03f, {-27, -0.3f, 0.4f});
  return p.In({16, 1.2f, 2500});
}

Stereo Hunters() {
  const Song s(120, 4, "E minor",
               "Em Em Em F Em Em D Em Am Em F Em C B7 Em Em Em Em F F Am Em B7 Em Em Em F Em Am B7 Em Em",
               "55556666777777778888888877777766");
  Players p(s, "Mus_hunters");
  p.Sing(JawHarp, s.Tune("-A-BT-AB", -2, "hunters"), 0, {-24, 0.25f, 0.3f});
  p.Drum(Tick, {{'a', "x.x.x.x."}}, "a", {-32, -0.3f, 0.3f});
  p.Drum(FrameDrum, {{'a', "X.....x."}, {'b', "X..x..xx"}}, "aaab", {-24, 0, 0.4f});
  p.Low(Twang, GuitarBox, {{'a', "r.r.r..."}, {'b', "r.r.8.5."}}, "aaab", 40, {-25, -0.1f, 0.3f});
  return p.In(Gorge);
}

Stereo ShopFight() {
  const Song s(150, 4, "C minor",
               "Cm Cm Fm Cm G7 G7 Cm Cm Eb Bb Ab G7 Cm Fm G7 Cm Ab Eb Fm G7 Cm Fm G7 Cm Cm Cm Fm Cm Ab Fm G7 G7",
               "99988889888899988889999888899999");
  Players p(s, "Mus_shopfight");
  p.Guitar(PianoWire, PianoBox, {{'a', "bDaDbDaD"}, {'b', "bDaDbUDU"}}, "aaab", {-23, -0.25f, 0.15f});
  p.Pick(BanjoWire, BanjoHead, s.Tune("TABATABC", 0, "shopfight"), 4, {-24, 0.3f, 0.15f});
  p.Drum(Stamp, {{'a', "X.x.X.x."}, {'b', "X.x.XxXx"}}, "aaab", {-25, 0, 0.15f});
  p.Drum(Washboard, {{'a', ".x.x.x.x"}}, "a", {-31, 0.2f, 0.1f});
  return p.In(Parlour);
}

Stereo Posse() {
  const Song s(160, 4, "C major", "C C G C F C G7 C C Am F G C F G7 C Am Em F C F C G7 G7 C C G C F C G7 C",
               "99998888888899998888999999998888");
  Players p(s, "Mus_posse");
  p.Sing(Cornet, s.Tune("T-ABT-BA", 0, "posse"), 0.015f, {-24, 0.15f, 0.4f});
  p.Guitar(Steel, GuitarBox, {{'a', "D.UDD.UD"}}, "a", {-25, -0.3f, 0.2f});
  p.Pick(BanjoWire, BanjoHead, s.Tune("-A-B-C-A", 0, "posse banjo"), 0, {-27, 0.4f, 0.2f});
  p.Low(Gut, BassBox, {{'a', "r.5."}}, "a", 36, {-25, 0, 0.1f});
  p.Drum(Hoof, {{'a', "X.xxX.xxX.xxX.xx"}}, "a", {-26, 0, 0.15f});
  p.Drum(Snare, {{'a', "..X...X."}, {'b', "..X.xxXx"}}, "aaab", {-28, 0.2f, 0.2f});
  return p.In(Yard);
}

// === Bosses: the key of their floor and one player of their own

struct Own {
  const char* brain;
  int bpm;
  const char *key, *chords;  // eight bars that go round four times
  void (*player)(Players&, const Song&);
};
std::string Repeated(const char* eight) {
  std::string all;
  for (int i = 0; i < 4; i++) all += std::string(i ? " " : "") + eight;
  return all;
}
template <Voice voice, int octave>
void Sings(Players& p, const Song& s) {
  p.Sing(voice, s.Tune("TATBTACB", octave, "own"), 0.03f, {-23, 0.2f, 0.5f});
}
void PicksBanjo(Players& p, const Song& s) {
  p.Pick(BanjoWire, BanjoHead, s.Tune("TATBTACB", 0, "own"), 4, {-23, 0.25f, 0.3f});
}
void PicksGut(Players& p, const Song& s) {
  p.Pick(Gut, GuitarBox, s.Tune("TABBTABC", 0, "own"), 6, {-23, 0.25f, 0.4f});
  p.Drum(Castanet, {{'a', "x.xxx.x.x.xxx.xx"}}, "a", {-29, 0.35f, 0.3f});
}
void MusicBox(Players& p, const Song& s) {
  p.Ring(Bar, s.Tune("TATBTACB", 1, "own"), 0.9f, {-24, 0.2f, 0.5f});
}
void Tolls(Players& p, const Song& s) {
  p.Drum(Toll, {{'a', "X..."}}, "a-", {-25, 0.2f, 0.6f});
  Sings<Harmonica, 0>(p, s);
}
void Hammers(Players& p, const Song& s) {
  p.Drum(Anvil, {{'a', "..X...X...X.X.X."}}, "a", {-27, 0.3f, 0.4f});
  p.Drum(Chain, {{'a', "x.......x......."}}, "a", {-29, -0.4f, 0.3f});
  p.Low(Hammered, PianoBox, {{'a', "r8r5r8r3"}}, "a", 47, {-24, 0.1f, 0.4f});
  (void)s;
}
void Skins(Players& p, const Song& s) {
  p.Drum(LogDrum, {{'a', "X.xoX.xoX.xoXxXo"}}, "a", {-24, 0.2f, 0.5f});
  p.Sing(Fiddle, s.Tune("-A-BTA-B", -2, "own"), 0.05f, {-23, -0.2f, 0.4f});
}

constexpr Own Bosses[] = {
    {"BossTutor", 96, "A minor", "Am Am G Am F C E7 Am", PicksBanjo},
    {"BossBandit", 128, "A minor", "Am G F E7 Am G F E7", PicksGut},
    {"BossProphet", 96, "A minor", "Am Dm Am E7 F C E7 Am", Sings<Organ, 0>},
    {"BossMarshal", 96, "D minor", "Dm Dm Gm Dm Bb F A7 Dm", Tolls},
    {"BossDentist", 120, "D minor", "Dm A7 Dm Gm Dm Bb A7 Dm", MusicBox},
    {"BossBear", 100, "E dorian", "Em Em D Em G D Em Em", Skins},
    {"BossTrapper", 120, "E dorian", "Em Em A Em G D A Em", Sings<JawHarp, -2>},
    {"BossColonel", 120, "F minor", "Fm Fm C7 Fm Bbm Fm C7 Fm", Sings<Whistle, 1>},
    {"BossLady", 144, "F minor", "Fm C7 Fm Bbm Db Ab C7 Fm", Sings<Fiddle, 1>},
    {"BossBaron", 125, "C minor", "Cm Cm Fm G7 Ab Eb G7 Cm", Sings<Cornet, 0>},
    {"BossChief", 120, "C minor", "Cm G7 Cm Fm Cm Ab G7 Cm", Sings<Whistle, 1>},
    {"BossMiner", 100, "B phrygian", "Bm Bm C Bm Em C Bm Bm", Hammers},
    {"BossPowder", 128, "B phrygian", "Bm C Bm C Em C Bm Bm", Sings<Harmonica, 0>},
    {"BossRustler", 144, "E phrygian", "Em F G F Em F G Em", PicksBanjo},
    {"BossBison", 100, "E phrygian", "Em Em F Em Am G F Em", Sings<Ocarina, 0>},
    {"BossMadame", 120, "D dorian", "Dm G Dm C F C G Dm", Sings<Accordion, 0>},
    {"BossGator", 80, "D dorian", "Dm Dm C Dm G Dm C Dm", Sings<Harmonica, -1>},
    {"BossGeneral", 128, "G minor", "Gm D7 Gm Cm Eb Bb D7 Gm", Sings<Cornet, 0>},
    {"BossSergeant", 125, "G minor", "Gm Gm Cm Gm Eb F D7 Gm", Sings<Cornet, 0>},
    {"BossVoss", 96, "A minor", "Am F C E7 Dm Am E7 Am", Sings<Organ, 0>},
};

// === Stingers: played once; their last note rings out

Stereo Once(const std::function<void(Players&, const Song&)>& play, const Song& s, const char* name, const Room& room) {
  Players p(s, name);
  play(p, s);
  Stereo out = p.In(room);
  const size_t fade = Samples(0.5);
  for (Wave* w : {&out.l, &out.r}) {
    for (size_t i = 0; i < fade; i++) (*w)[w->size() - 1 - i] *= float(i) / float(fade);
  }
  return out;
}
Line Notes(const Song& s, std::initializer_list<std::pair<int, double>> steps) {
  Line line;
  double at = 0;
  for (const auto& [step, length] : steps) {
    line.push_back({at, length, s.Step(step), 0.9f});
    at += length;
  }
  return line;
}
Stereo Victory() {
  const Song s(120, 4, "A major", "A,E A A", "998");
  return Once(
      [](Players& p, const Song& song) {
        p.Sing(Cornet, Notes(song, {{2, 0.5}, {3, 0.5}, {-1, 1}, {0, 4}}), 0, {-20, 0.1f, 0.5f});
        p.Guitar(Steel, GuitarBox, {{'a', "D.D.D.D."}, {'b', "D......."}}, "ab-", {-21, -0.2f, 0.3f});
        p.Drum(BigDrum, {{'a', "X.x.X.xx"}, {'b', "X......."}}, "ab-", {-24, 0, 0.3f});
      },
      s, "Mus_victory", Gorge);
}
Stereo DeathSting() {  // four notes of the tune; the last one never comes
  const Song s(80, 4, "A minor", "Am Am", "75");
  return Once(
      [](Players& p, const Song& song) {
        p.Sing(Harmonica, Notes(song, {{-3, 1}, {2, 1.5}, {3, 0.5}, {-1, 3}}), 0, {-19, 0.1f, 0.8f});
        p.Guitar(Twang, GuitarBox, {{'a', "b..."}}, "a-", {-22, 0, 0.4f});
      },
      s, "Mus_death", Gorge);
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
    all.push_back({std::string("Music/Mus_") + piece.name, [piece] {
                     Stereo s = piece.make();
                     Level(s, piece.lufs, 0);
                     return s;
                   }});
  }
  for (const Own& own : Bosses) {
    all.push_back({std::string("Music/Mus_boss_") + own.brain, [&own] {
                     const Song song(own.bpm, 4, own.key, Repeated(own.chords), "56667777777788888888999988889999");
                     Players p(song, own.brain);
                     BossBed(p, 1);
                     own.player(p, song);
                     Stereo s = p.In({16, 1.2f, 2500});
                     Level(s, -21, 0);
                     return s;
                   }});
  }
  return all;
}

}  // namespace Forge
