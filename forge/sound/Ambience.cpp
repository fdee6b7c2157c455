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

// A scene is painted on two circles; what is added to it may run over the end.
struct Scene {
  explicit Scene(std::string_view name) : dice(name), l(Samples(Length)), r(l.size()) {}
  Dice dice;
  Wave l, r;

  // Noise through hollows that open with the wind. Each side hears it a little later.
  template <class Air>
  void Blow(float steady, float loud, Air air) {
    const Gust gust(dice, steady);
    for (Wave* side : {&l, &r}) {
      Wave noise(l.size());
      for (float& x : noise) x = dice();
      size_t i = 0;
      Band a, b, c;
      Round(noise, [&](float x) { return air(x, gust(i++, l.size(), side == &r ? 0.9f : 0), a, b, c); });
      for (size_t k = 0; k < noise.size(); k++) (*side)[k] += loud * noise[k];
    }
  }
  void Put2(const Wave& w, float second, float gain, float side) {
    Put(l, w, double(second), gain * (1 - side));
    Put(r, w, double(second), gain * side);
  }
  // n times a thing somewhere in the loop.
  template <class Make>
  void Strew(int n, float gain, Make make) {
    for (int i = 0; i < n; i++) {
      const float at = dice(0, Length), side = dice(0.1f, 0.9f), loud = gain * dice(0.4f, 1);
      Put2(make(), at, loud, side);
    }
  }
  Stereo In(const Room& room, float much) {
    Echoes echoes(room);
    const size_t n = l.size();
    for (size_t i = 0; i < n; i++) echoes(l[i] + r[i]);
    Stereo out{l, r};
    for (size_t i = 0; i < n; i++) {
      const auto [a, b] = echoes(l[i] + r[i]);
      out.l[i] += much * a;
      out.r[i] += much * b;
    }
    return out;
  }
};

Stereo Desert() {  // wind that sings on thorns and wire and carries sand
  Scene s("Amb_desert");
  s.Blow(0, 1, [](float x, float speed, Band& a, Band& b, Band& c) {
    const float blow = speed * speed;
    return (0.25f + blow) * 1.4f * a(x, 120 + 130 * speed, 0.6f) +
           blow * (1.6f * b(x, 430 + 420 * speed, 40) + 0.05f * c(x, 5200, 0.8f));
  });
  s.Blow(0, 0.8f, [](float x, float speed, Band& a, Band&, Band&) { return speed * a(x, 280 + 520 * speed, 1.3f); });
  return s.In(Gorge, 0.1f);
}

Stereo Canyon() {  // the same wind through a gap, lower, with the rocks answering
  Scene s("Amb_canyon");
  s.Blow(0, 1, [](float x, float speed, Band& a, Band& b, Band& c) {
    return 1.5f * speed * a(x, 90 + 90 * speed, 1.2f) +
           speed * speed * (1.8f * b(x, 230 + 160 * speed, 18) + 0.8f * c(x, 610 + 200 * speed, 26));
  });
  s.Strew(9, 0.3f, [&] { return Grains(0.5f, 60, s.dice(600, 1500), 3, s.dice); });
  return s.In(Gorge, 0.5f);
}

Stereo Town() {  // voices behind a door, glasses, a board that creaks
  Scene s("Amb_town");
  s.Blow(0.6f, 0.5f, [](float x, float speed, Band& a, Band&, Band&) { return speed * a(x, 140, 0.7f); });
  s.Strew(150, 0.5f, [&] {
    const float hz = s.dice(95, 210), one = s.dice(320, 700), two = s.dice(800, 1500), seconds = s.dice(0.1f, 0.34f);
    Wave word =
        Throat(seconds,
               {{0, hz, one, two, 0.5f}, {0.4f, hz * 1.1f, two * 0.5f, two, 1}, {1, hz * 0.9f, one, two * 0.8f, 0.2f}},
               0.2f, s.dice);
    Low wall;
    for (float& x : word) x = wall(x, 420);
    return word;
  });
  s.Strew(13, 0.05f, [&] {
    return Strike({{1, 1, 1}, {2.3f, 0.6f, 0.6f}}, {s.dice(1700, 2600), 0.2f, 9000, 1}, s.dice);
  });
  s.Strew(7, 0.12f, [&] { return Strike(Board, {s.dice(110, 190), 0.2f, 700, 1}, s.dice); });
  return s.In(Hall, 0.35f);
}

Stereo Forest() {  // leaves high up, a brook, small birds
  Scene s("Amb_forest");
  s.Blow(0.2f, 0.7f, [](float x, float speed, Band& a, Band& b, Band&) {
    return speed * (0.8f * a(x, 900 + 600 * speed, 0.5f) + 0.3f * b(x, 3600, 0.6f));
  });
  s.Blow(0.9f, 0.18f, [](float x, float, Band& a, Band& b, Band&) { return a(x, 700, 3) + b(x, 1500, 4); });
  s.Strew(420, 0.05f, [&] {
    Wave drop(Samples(0.03));
    float phase = 0;
    const float hz = s.dice(500, 1700);
    for (size_t i = 0; i < drop.size(); i++) {
      phase += WholeTurn * hz * (1 + float(i) * 0.0006f) / Rate;
      drop[i] = std::sin(phase) * std::exp(-float(i) * 0.003f);
    }
    return drop;
  });
  s.Strew(16, 0.05f, [&] {
    Wave song;
    const float hz = s.dice(2600, 4200);
    const int notes = 3 + int(s.dice(0, 3.9f));
    for (int i = 0; i < notes; i++) {
      const float from = hz * s.dice(0.9f, 1.2f);
      Add(song, Throat(0.07f, {{0, from, 3000, 4500, 1}, {1, from * 1.15f, 3000, 4500, 0.3f}}, 0.01f, s.dice), 1,
          i * 0.11);
    }
    return song;
  });
  return s.In(Woods, 0.3f);
}

// Insects that all sing in their own time.
void Crickets(Scene& s, int n, float loud) {
  for (int i = 0; i < n; i++) {
    const float hz = s.dice(3900, 5200), side = s.dice(0, 1), own = loud * s.dice(0.3f, 1);
    const int chirps = int(s.dice(40, 70));
    for (int k = 0; k < chirps; k++) {
      Wave chirp(Samples(0.11));
      float phase = 0;
      for (size_t j = 0; j < chirp.size(); j++) {
        const float t = float(j) / Rate;
        phase += WholeTurn * hz / Rate;
        chirp[j] = std::sin(phase) * std::max(0.f, std::sin(WholeTurn * 28 * t)) * std::sin(HalfTurn * t / 0.11f);
      }
      s.Put2(chirp, Length * float(k) / float(chirps), own, side);
    }
  }
}

Stereo Plantation() {
  Scene s("Amb_plantation");
  s.Blow(0.5f, 0.5f, [](float x, float speed, Band& a, Band& b, Band&) {
    return speed * (a(x, 260, 0.7f) + 0.3f * b(x, 1700, 0.6f));
  });
  Crickets(s, 9, 0.05f);
  return s.In(Yard, 0.15f);
}

Stereo City() {  // machines, wheels on stone, steam
  Scene s("Amb_city");
  s.Blow(0.8f, 0.9f,
         [](float x, float speed, Band& a, Band& b, Band&) { return a(x, 75, 1.5f) + 0.5f * speed * b(x, 310, 1); });
  constexpr int strokes = 66;  // an engine that never stops
  for (int i = 0; i < strokes; i++) {
    Wave puff = Grains(0.24f, 9000, i % 2 ? 520 : 640, 0.7f, s.dice);
    s.Put2(puff, Length * float(i) / strokes, 0.16f, 0.35f);
    s.Put2(Strike(Skin, {60, 0.2f, 200, 1, 0.2f}, s.dice), Length * float(i) / strokes, 0.2f, 0.4f);
  }
  s.Strew(9, 0.14f, [&] { return Steam(1, s.dice); });
  s.Strew(22, 0.08f, [&] { return Strike(Bar, {s.dice(400, 1200), 0.3f, 5000, 1}, s.dice); });
  return s.In(Yard, 0.5f);
}

Stereo Mine() {  // drips, timber that bears a mountain
  Scene s("Amb_mine");
  s.Blow(0.7f, 0.7f,
         [](float x, float speed, Band& a, Band& b, Band&) { return a(x, 62, 2) + 0.5f * speed * b(x, 170, 3); });
  s.Strew(46, 0.2f, [&] {
    Wave drop(Samples(0.09));
    float phase = 0;
    const float hz = s.dice(900, 2100);
    for (size_t i = 0; i < drop.size(); i++) {
      phase += WholeTurn * hz * (1 + float(i) * 0.0002f) / Rate;
      drop[i] = std::sin(phase) * std::exp(-float(i) * 0.0011f);
    }
    return drop;
  });
  s.Strew(6, 0.3f, [&] { return Strike(Board, {s.dice(70, 120), 0.5f, 500, 1}, s.dice); });
  s.Strew(6, 0.2f, [&] { return Grains(0.8f, 40, 900, 3, s.dice); });
  return s.In(Cave, 0.9f);
}

Stereo Bayou() {  // frogs that answer each other, and water
  Scene s("Amb_bayou");
  s.Blow(0.8f, 0.3f,
         [](float x, float speed, Band& a, Band& b, Band&) { return speed * a(x, 210, 1) + 0.2f * b(x, 1300, 2); });
  for (int frog = 0; frog < 7; frog++) {
    const float hz = s.dice(90, 190), side = s.dice(0, 1), loud = s.dice(0.07f, 0.2f);
    const int calls = int(s.dice(9, 22));
    for (int i = 0; i < calls; i++) {
      const float at = Length * (float(i) + s.dice(-0.2f, 0.2f)) / float(calls);
      s.Put2(Throat(0.2f, {{0, hz, 500, 1100, 0.7f}, {0.4f, hz * 1.2f, 750, 1300, 1}, {1, hz, 500, 1000, 0.2f}}, 0.5f,
                    s.dice),
             at + Length, loud, side);
    }
  }
  Crickets(s, 5, 0.03f);
  s.Strew(14, 0.12f, [&] { return Grains(0.4f, 900, 900, 2, s.dice); });
  return s.In(Woods, 0.3f);
}

Stereo Fort() {  // a flag, boots on gravel
  Scene s("Amb_fort");
  s.Blow(0.1f, 0.8f, [](float x, float speed, Band& a, Band& b, Band&) {
    return speed * (a(x, 160 + 90 * speed, 0.8f) + 0.3f * b(x, 900, 0.8f));
  });
  s.Strew(70, 0.16f, [&] { return Rush(0.14f, 0.03f, 500, 1300, s.dice); });
  constexpr int steps = 74;
  for (int i = 0; i < steps; i++) {
    const float t = float(i) / steps, near = 0.5f + 0.5f * std::sin(WholeTurn * t);  // he walks up and down
    s.Put2(Grains(0.12f, 2200, 1100, 0.8f, s.dice), Length * t, 0.03f + 0.09f * near, 0.2f + 0.6f * near);
  }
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
