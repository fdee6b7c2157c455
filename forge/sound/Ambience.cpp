// The air of each place: loops without an end, under everything else.
#include "forge/sound/Effects.h"
#include "forge/sound/Song.h"

namespace Forge {

namespace {

constexpr float Length = 44;

// Something that swells and fades, in whole turns round the loop.
class Gust {
 public:
  Gust(Dice& d, float steady) : calm(steady) {
    for (int i = 0; i < 6; i++) {
      turn[i] = d(0, WholeTurn);
      share[i] = d(0.6f, 1);
    }
  }
  float operator()(size_t i, size_t n, float late = 0) const {  // from 0 to 1
    constexpr int turns[] = {1, 2, 3, 7, 12, 31};
    const float round = WholeTurn * float(i % n) / float(n) - late * WholeTurn / Length;
    float gust = 0;
    for (int k = 0; k < 6; k++) gust += share[k] / (1 + float(k) * 0.35f) * std::sin(float(turns[k]) * round + turn[k]);
    return 0.5f + 0.5f * std::tanh(gust * (1 - calm) * 0.5f);
  }

 private:
  float turn[6], share[6], calm;
};

// A scene is painted on two circles; what is added to it may run over the end. It is done in layers: each is brought to
// its loudness, and then the next begins.
struct Scene {
  explicit Scene(std::string_view name) : dice(name), l(Samples(Length)), r(l.size()), done{l, r} {}
  Dice dice;
  Wave l, r;
  Stereo done;

  void Layer(float lufs) {
    const float gain = Gain(lufs - Loudness({l, r}));
    for (const auto& [from, to] : {std::pair{&l, &done.l}, std::pair{&r, &done.r}}) {
      for (size_t i = 0; i < from->size(); i++) (*to)[i] += gain * (*from)[i];
      std::fill(from->begin(), from->end(), 0.f);
    }
  }
  // Noise through hollows that open with the wind. Each side hears it a little later.
  template <class Air>
  void Blow(float steady, Air air) {
    const Gust gust(dice, steady);
    for (Wave* side : {&l, &r}) {
      Wave noise(l.size());
      for (float& x : noise) x = dice();
      size_t i = 0;
      Band a, b, c;
      Low far;
      Round(noise, [&](float x) { return air(far(x, 2200), gust(i++, l.size(), side == &r ? 0.9f : 0), a, b, c); });
      for (size_t k = 0; k < noise.size(); k++) (*side)[k] += noise[k];
    }
  }
  void Put2(const Wave& w, float second, float gain, float side) {
    Put(l, w, double(second), gain * (1 - side));
    Put(r, w, double(second), gain * side);
  }
  // n times a thing somewhere in the loop.
  template <class Make>
  void Strew(int n, Make make) {
    for (int i = 0; i < n; i++) {
      const float at = dice(0, Length), side = dice(0.1f, 0.9f), loud = dice(0.4f, 1);
      Put2(make(), at, loud, side);
    }
  }
  Stereo In(const Room& room, float much) {
    Echoes echoes(room);
    const size_t n = l.size();
    for (size_t i = 0; i < n; i++) echoes(done.l[i] + done.r[i]);
    Stereo out = done;
    for (size_t i = 0; i < n; i++) {
      const auto [a, b] = echoes(done.l[i] + done.r[i]);
      out.l[i] += much * a;
      out.r[i] += much * b;
    }
    return out;
  }
};

// A bubble sings as it rises; a drop falls into one.
Wave Bubble(float hz, float seconds, float rise) {
  Wave drop(Samples(double(seconds)));
  float phase = 0;
  for (size_t i = 0; i < drop.size(); i++) {
    const float t = float(i) / Rate;
    phase += WholeTurn * hz * (1 + rise * t) / Rate;
    drop[i] = std::sin(phase) * std::min(1.f, t * 1500) * Left(t, seconds);
  }
  return drop;
}

void Breeze(Scene& s, float hz) {
  s.Blow(0.3f, [hz](float x, float speed, Band& a, Band& b, Band&) {
    return speed * (a(x, hz * (0.7f + 0.6f * speed), 0.8f) + 0.3f * b(x, hz * 3.1f, 0.8f));
  });
}

Stereo Desert() {  // wind that sings on thorns and wire and carries sand
  Scene s("Amb_desert");
  s.Blow(0, [](float x, float speed, Band& a, Band& b, Band&) {
    return (0.25f + speed * speed) * (a(x, 130 + 150 * speed, 0.7f) + 0.6f * b(x, 330 + 400 * speed, 1.2f));
  });
  s.Layer(-28);
  for (const float hz : {410.f, 560.f, 930.f}) {
    s.Blow(0, [hz](float x, float speed, Band& a, Band& b, Band&) {
      return speed * speed * speed * b(a(x, hz * (0.85f + 0.35f * speed), 30), hz * (0.85f + 0.35f * speed), 8);
    });
  }
  s.Layer(-31);
  s.Strew(70, [&] { return Grains(s.dice(0.3f, 0.9f), 1800, s.dice(3200, 5200), 0.8f, s.dice); });  // sand
  s.Layer(-41);
  return s.In(Gorge, 0.1f);
}

Stereo Canyon() {  // the same wind through a gap, lower, with the rocks answering
  Scene s("Amb_canyon");
  s.Blow(0.1f, [](float x, float speed, Band& a, Band& b, Band& c) {
    return speed * (1.5f * a(x, 90 + 90 * speed, 1.2f) +
                    speed * (2 * b(x, 230 + 160 * speed, 14) + 1.2f * c(x, 610 + 200 * speed, 22)));
  });
  s.Layer(-27);
  s.Strew(8, [&] {  // a stone that comes down in leaps
    Wave fall;
    float at = 0, hop = s.dice(0.25f, 0.4f);
    const float hz = s.dice(500, 1100);
    for (int i = 0; i < 7; i++) {
      Add(fall, Strike(Board, {s.dice.Near(hz, 0.15f), 0.05f, 3000, 1 - 0.11f * float(i)}, s.dice), 1, double(at));
      at += hop;
      hop *= 0.72f;
    }
    return fall;
  });
  s.Layer(-35);
  return s.In(Gorge, 0.5f);
}

Stereo Town() {  // voices behind a door, glasses, a sign that creaks
  Scene s("Amb_town");
  s.Strew(170, [&] {
    const float hz = s.dice(95, 210);
    Wave talk;
    const int syllables = 2 + int(s.dice(0, 4.9f));
    float at = 0;
    for (int i = 0; i < syllables; i++) {
      const float one = s.dice(320, 700), two = s.dice(800, 1700), seconds = s.dice(0.1f, 0.22f),
                  tone = s.dice(0.9f, 1.2f);
      Add(talk,
          Throat(seconds,
                 {{0, hz * tone, one, two, 0.4f},
                  {0.4f, hz * tone * 1.1f, one * 1.2f, two, 1},
                  {1, hz * tone * 0.9f, one, two, 0.2f}},
                 0.15f, s.dice),
          1, double(at));
      at += seconds * 1.05f;
    }
    Low wall, door;
    for (float& x : talk) x = door(wall(x, 600), 900);
    return talk;
  });
  s.Layer(-28);
  s.Strew(15, [&] { return Strike({{1, 1, 1}, {2.3f, 0.6f, 0.6f}}, {s.dice(1700, 2600), 0.2f, 9000, 1}, s.dice); });
  s.Layer(-40);
  for (int i = 0; i < 5; i++) {  // to and fro on two hooks
    const float at = Length * (float(i) + s.dice(0, 0.6f)) / 5;
    s.Put2(Creak(0.7f, 28, 75, s.dice), at, 1, 0.75f);
    s.Put2(Creak(0.8f, 70, 24, s.dice), at + 0.95f, 0.8f, 0.75f);
  }
  s.Layer(-37);
  Breeze(s, 180);
  s.Layer(-36);
  return s.In(Hall, 0.25f);
}

Stereo Forest() {  // leaves high up, a brook, small birds
  Scene s("Amb_forest");
  const Gust wind(s.dice, 0.1f);
  for (int i = 0; i < 900; i++) {  // each bough has its own rustle, and they come with the wind
    const float at = s.dice(0, Length), side = s.dice(0, 1), speed = wind(Samples(double(at)), s.l.size());
    s.Put2(Grains(s.dice(0.2f, 0.6f), 2500, s.dice(1500, 3400), 0.7f, s.dice), at, speed * speed, side);
  }
  s.Layer(-31);
  Breeze(s, 300);
  s.Layer(-33);
  s.Strew(2600, [&] {
    const float octave = s.dice(0, 3), seconds = s.dice(0.02f, 0.08f);
    Wave bubble = Bubble(330 * std::exp2(octave), seconds, s.dice(1, 9));
    for (float& x : bubble) x /= 1 + octave * octave;
    return bubble;
  });
  s.Layer(-31);
  s.Strew(15, [&] {
    Wave song;
    const float hz = s.dice(2400, 3900), turn = s.dice(0.7f, 1.4f);
    const int notes = 3 + int(s.dice(0, 4.9f));
    for (int i = 0; i < notes; i++) {
      const float from = i % 2 ? hz * turn : hz;
      Add(song,
          Throat(
              0.08f,
              {{0, from, from, 4500, 0.2f}, {0.4f, from * 1.12f, from, 4500, 1}, {1, from * 0.95f, from, 4500, 0.1f}},
              0.01f, s.dice),
          1, i * 0.12);
    }
    return song;
  });
  s.Layer(-35);
  return s.In(Woods, 0.3f);
}

// Insects that all sing in their own time.
void Crickets(Scene& s, int n) {
  for (int i = 0; i < n; i++) {
    const float hz = s.dice(3700, 5000), side = s.dice(0, 1), own = s.dice(0.3f, 1), first = s.dice(0, 1);
    const int chirps = int(s.dice(40, 70));
    for (int k = 0; k < chirps; k++) {
      Wave chirp(Samples(0.13));
      float phase = 0;
      for (size_t j = 0; j < chirp.size(); j++) {
        const float t = float(j) / Rate, wing = std::max(0.f, std::sin(WholeTurn * 31 * t));
        phase += WholeTurn * hz * (1 - 0.02f * wing) / Rate;
        chirp[j] = std::sin(phase) * wing * std::sin(HalfTurn * t / 0.13f);
      }
      s.Put2(chirp, Length * (float(k) + first + s.dice(-0.08f, 0.08f)) / float(chirps) + Length, own * s.dice(0.7f, 1),
             side);
    }
  }
}

Stereo Plantation() {  // crickets, and the heat that buzzes in the trees
  Scene s("Amb_plantation");
  Crickets(s, 9);
  s.Layer(-31);
  for (int i = 0; i < 7; i++) {
    const float seconds = s.dice(4, 8), hz = s.dice(2900, 3700), at = Length * (float(i) + s.dice(0, 0.5f)) / 7,
                side = s.dice(0.1f, 0.9f);
    Wave song(Samples(double(seconds)));
    Band shell;
    for (size_t k = 0; k < song.size(); k++) {
      const float t = float(k) / Rate, swell = std::sin(HalfTurn * t / seconds);
      song[k] = swell * swell * (0.4f + 0.6f * std::max(0.f, std::sin(WholeTurn * 96 * t))) * shell(s.dice(), hz, 9);
    }
    s.Put2(song, at, 1, side);
  }
  s.Layer(-37);
  Breeze(s, 260);
  s.Layer(-31);
  return s.In(Yard, 0.15f);
}

Stereo City() {  // machines, wheels on stone, steam
  Scene s("Amb_city");
  constexpr int strokes = 66;  // an engine that never stops
  for (int i = 0; i < strokes; i++) {
    const float at = Length * float(i) / strokes;
    s.Put2(Grains(0.26f, 9000, i % 2 ? 420 : 540, 0.7f, s.dice), at, 0.5f, 0.35f);
    s.Put2(Strike(Skin, {72, 0.2f, 300, 1, 0.2f}, s.dice), at, 0.6f, 0.4f);
  }
  s.Layer(-30);
  for (int i = 0; i < 4; i++) {  // a cart comes, passes and goes
    const float from = Length * (float(i) + s.dice(0, 0.4f)) / 4, way = s.dice() > 0 ? 1.f : -1.f;
    for (int k = 0; k < 130; k++) {
      const float t = float(k) / 130, near = std::sin(HalfTurn * t), hz = s.dice(260, 620);
      s.Put2(Strike(Board, {hz, 0.05f, 600 + 1600 * near, 1}, s.dice), from + 8 * t + s.dice(0, 0.03f), near * near,
             0.5f + 0.45f * way * (t * 2 - 1));
    }
  }
  s.Layer(-33);
  s.Strew(9, [&] { return Steam(1, s.dice); });
  s.Layer(-40);
  s.Strew(20, [&] { return Strike(Bar, {s.dice(400, 1200), 0.3f, 5000, 1}, s.dice); });
  s.Layer(-38);
  s.Blow(0.8f,
         [](float x, float speed, Band& a, Band& b, Band&) { return a(x, 95, 1.5f) + 0.5f * speed * b(x, 310, 1); });
  s.Layer(-33);
  return s.In(Yard, 0.4f);
}

Stereo Mine() {  // drips, timber that bears a mountain
  Scene s("Amb_mine");
  s.Blow(0.7f, [](float x, float speed, Band& a, Band& b, Band&) { return a(x, 85, 2) + 0.8f * speed * b(x, 190, 3); });
  s.Layer(-31);
  s.Strew(52, [&] {
    const float hz = s.dice(800, 1900);
    Wave drip = Bubble(hz, 0.09f, 4);
    Add(drip, Bubble(hz * 1.4f, 0.05f, 7), 0.5f, 0.03);
    return drip;
  });
  s.Layer(-31);
  s.Strew(7, [&] {
    Wave timber = Creak(s.dice(0.5f, 1), s.dice(14, 24), s.dice(30, 50), s.dice);
    Add(timber, Strike(Board, {s.dice(80, 130), 0.5f, 600, 0.6f}, s.dice));
    return timber;
  });
  s.Layer(-34);
  s.Strew(6, [&] { return Grains(0.8f, 40, 900, 3, s.dice); });
  s.Layer(-38);
  return s.In(Cave, 0.7f);
}

Stereo Bayou() {  // frogs that answer each other, and water
  Scene s("Amb_bayou");
  for (int frog = 0; frog < 8; frog++) {
    const float hz = s.dice(85, 190), side = s.dice(0, 1), loud = s.dice(0.3f, 1), voice = s.dice(420, 650);
    const int calls = int(s.dice(9, 24));
    for (int i = 0; i < calls; i++) {
      const float at = Length * (float(i) + s.dice(-0.2f, 0.2f)) / float(calls);
      s.Put2(Throat(0.24f,
                    {{0, hz, voice, 1100, 0.3f}, {0.4f, hz * 1.15f, voice * 1.3f, 1300, 1}, {1, hz, voice, 1000, 0.1f}},
                    0.4f, s.dice),
             at + Length, loud, side);
    }
  }
  s.Layer(-30);
  Crickets(s, 5);
  s.Layer(-37);
  s.Strew(700, [&] { return Bubble(s.dice(260, 800), s.dice(0.03f, 0.09f), s.dice(1, 6)); });
  s.Layer(-34);
  Breeze(s, 240);
  s.Layer(-34);
  return s.In(Woods, 0.3f);
}

Stereo Fort() {  // a flag, boots on gravel
  Scene s("Amb_fort");
  Breeze(s, 200);
  s.Layer(-30);
  const Gust wind(s.dice, 0);
  for (float at = 0; at < Length; at += s.dice(0.1f, 0.3f)) {  // it cracks when the wind is up
    const float speed = wind(Samples(double(at)), s.l.size());
    s.Put2(Rush(0.16f, 0.02f, 300, 600 + 900 * speed, s.dice), at, speed * speed, 0.7f);
  }
  s.Layer(-32);
  constexpr int steps = 74;
  for (int i = 0; i < steps; i++) {
    const float t = float(i) / steps, near = 0.5f + 0.5f * std::sin(WholeTurn * t);  // he walks up and down
    Wave step = Grains(0.13f, 2600, 900, 0.8f, s.dice);
    Add(step, Strike(Skin, {95, 0.06f, 400, 0.6f, 0.3f}, s.dice));
    s.Put2(step, Length * t, 0.2f + 0.8f * near, 0.2f + 0.6f * near);
  }
  s.Layer(-33);
  return s.In(Yard, 0.25f);
}

}  // namespace

std::vector<Sound> Ambience() {
  const std::pair<const char*, Stereo (*)()> places[] = {
      {"desert", Desert},         {"town", Town},   {"forest", Forest},
      {"plantation", Plantation}, {"city", City},   {"mine", Mine},
      {"canyon", Canyon},         {"bayou", Bayou}, {"fort", Fort}};
  std::vector<Sound> all;
  for (const auto& [name, make] : places) {
    all.push_back({std::string("Music/Amb_") + name,
                   [make = make] {
                     Stereo s = make();
                     Level(s, -26, 0);
                     return s;
                   },
                   true});
  }
  return all;
}

}  // namespace Forge
