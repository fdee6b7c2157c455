// Every effect, by the bank that the game asks for: how many variants, how loud, and what it is made of.
#include "forge/sound/Effects.h"

#include <algorithm>

#include "forge/sound/Instruments.h"

namespace Forge {

namespace {

// --- Guns

Stereo Gun(const Charge& charge, float echo, const Room& room, Dice& d) {
  return Outside(Blast(charge, d), echo, room, d);
}
Stereo Revolver(Dice& d) {
  return Gun({0.5f, 0.034f, 8000, 130, 0.8f, 1.5f}, 0.55f, Yard, d);
}
Stereo Pistol(Dice& d) {
  return Gun({0.34f, 0.026f, 9500, 170, 0.5f, 1.3f}, 0.45f, Yard, d);
}
Stereo Rifle(Dice& d) {
  return Gun({0.7f, 0.042f, 10000, 110, 0.8f, 1.9f}, 0.7f, {16, 1, 3500}, d);
}
Stereo Shotgun(Dice& d) {
  return Gun({1.3f, 0.06f, 5000, 90, 1, 1.9f}, 0.6f, {12, 0.8f, 3000}, d);
}
Stereo Heavy(Dice& d) {
  return Gun({1.6f, 0.07f, 7000, 74, 1.1f, 2.2f}, 0.8f, {22, 1.2f, 2800}, d);
}
Stereo Gatling(Dice& d) {
  Wave dry = Blast({0.55f, 0.02f, 7000, 140, 0.7f, 1.6f}, d);
  Add(dry, Strike(Bar, {d.Near(900, 0.1f), 0.05f, 6000, 0.25f}, d), 1, 0.012);
  return Outside(dry, 0.25f, {5, 0.2f, 3000}, d);
}
Stereo EnemyShot(Dice& d) {
  Wave dry = Blast({0.7f, 0.035f, 5000, 160, 0.6f, 1}, d);
  Low a, b;
  for (float& x : dry) x = b(a(x, 2600), 5000);  // distance takes the top first
  return Outside(dry, 0.9f, {7, 0.45f, 3500}, d);
}
Stereo Explosion(Dice& d) {
  Wave dry = Blast({4.5f, 0.22f, 2600, 58, 1.3f, 2}, d);
  Add(dry, Grains(1.7f, 90, 1900, 1.5f, d), 0.12f, 0.12);  // what went up comes down
  return Outside(dry, 0.6f, {20, 1.3f, 1300}, d);
}
Stereo BigExplosion(Dice& d) {
  Wave dry = Blast({7, 0.3f, 2200, 44, 1.5f, 2.4f}, d);
  Add(dry, Blast({3, 0.18f, 2000, 60, 1, 1.6f}, d), 0.5f, 0.09);
  Add(dry, Grains(1.4f, 130, 1500, 1.3f, d), 0.14f, 0.15);
  dry.resize(Samples(1.9));
  return Outside(dry, 0.6f, {26, 1.1f, 1100}, d);
}

// --- Hands on iron

void Latch(Wave& out, float bar, float wood, float force, double at, Dice& d) {
  Add(out, Strike(Bar, {d.Near(bar, 0.1f), 0.06f, 9000, force}, d), 1, at);
  Add(out, Strike(Board, {d.Near(wood, 0.1f), 0.05f, 2500, force}, d), 1, at);
}
Stereo ReloadStart(Dice& d) {
  Wave out;
  const double then = double(d(0.045f, 0.06f));
  Latch(out, 2300, 420, 1, 0, d);
  Latch(out, 3100, 610, 0.8f, then, d);
  Add(out, Grains(0.07f, 1500, 3800, 3, d), 0.15f, then + 0.012);
  return Plain(out);
}
Stereo ReloadDone(Dice& d) {
  Wave out;
  const double then = double(d(0.03f, 0.04f));
  Latch(out, 1900, 330, 1, 0, d);
  Latch(out, 2700, 520, 0.7f, then, d);
  return Plain(out);
}
Stereo ReloadShell(Dice& d) {
  Wave out;
  Latch(out, 3400, 700, 0.5f, 0, d);
  Add(out, Strike(Plate, {d.Near(4200, 0.05f), 0.09f, 12000, 0.3f}, d), 1, 0.03);
  return Plain(out);
}
Stereo ReloadPerfect(Dice& d) {
  Wave out;
  Latch(out, 2500, 700, 0.5f, 0, d);
  Add(out,
      Strike({{1, 1, 1}, {2.003f, 0.4f, 0.6f}, {2.76f, 0.35f, 0.4f}, {5.4f, 0.2f, 0.2f}}, {1760, 0.7f, 9000, 0.8f}, d));
  Add(out, Strike({{1, 1, 1}, {2.76f, 0.3f, 0.4f}}, {2637, 0.55f, 9000, 0.5f}, d), 1, 0.055);
  return Plain(out);
}
Stereo Cock(Dice& d) {
  Wave out;
  Latch(out, 2900, 560, 0.6f, 0, d);
  Latch(out, 3500, 640, 0.9f, 0.038, d);
  return Plain(out);
}
Stereo Dry(Dice& d) {
  Wave out;
  Latch(out, 3300, 620, 1, 0, d);
  return Plain(out);
}
Stereo Swap(Dice& d) {
  Wave out = Rush(0.16f, 0.04f, 700, 1900, d);
  Latch(out, 2100, 400, 0.5f, 0.002, d);
  return Plain(out);
}

// --- What is hit

Stereo Flesh(Dice& d) {
  Wave out = Strike(Skin, {d.Near(95, 0.15f), 0.13f, 500, 0.9f, 0.8f}, d);
  Add(out, Grains(0.115f, 9000, d.Near(520, 0.2f), 0.7f, d), 0.8f);  // cloth
  Add(out, Grains(0.085f, 5000, d.Near(1700, 0.2f), 1, d), 0.4f, 0.002);
  for (float& x : out) x = std::tanh(0.6f * x);
  return Plain(out);
}
Stereo Wood(Dice& d) {
  Wave out = Strike(Board, {d.Near(310, 0.2f), 0.13f, 3200, 1}, d);
  Add(out, Strike(Skin, {d.Near(120, 0.1f), 0.08f, 300, 0.5f}, d));
  Add(out, Grains(0.2f, 500, 2900, 2, d), 0.22f);  // splinters
  return Plain(out);
}
Stereo Metal(Dice& d) {
  Wave out = Strike(Bar, {d.Near(1500, 0.2f), 0.2f, 9000, 0.9f}, d);
  Add(out, Strike(Plate, {d.Near(2600, 0.2f), 0.12f, 12000, 0.5f}, d));
  return Plain(out);
}
Stereo Earth(Dice& d) {
  Wave out = Strike(Skin, {d.Near(130, 0.1f), 0.08f, 400, 0.6f, 0.4f}, d);
  Add(out, Grains(0.2f, 3500, d.Near(1500, 0.2f), 0.8f, d), 0.5f);
  return Plain(out);
}
Stereo Ricochet(Dice& d) {
  Wave out(Samples(0.5));
  const float from = d(2600, 3600), fall = d(0.45f, 0.65f);
  float phase = 0;
  Band air;
  for (size_t i = 0; i < out.size(); i++) {
    const float t = float(i) / Rate, hz = from * std::exp(-t * 2 * fall) * (1 + 0.03f * std::sin(WholeTurn * 31 * t));
    phase += WholeTurn * hz / Rate;
    out[i] = std::exp(-t * 8) * (0.5f * std::sin(phase) + 0.25f * std::sin(2 * phase) + air(d(), hz, 8));
  }
  Add(out, Strike(Bar, {d.Near(2400, 0.1f), 0.05f, 9000, 0.8f}, d));
  return Outside(out, 0.3f, Yard, d);
}
Stereo Kill(Dice& d) {
  Wave out = Strike(Skin, {d.Near(72, 0.1f), 0.2f, 450, 1.1f, 0.9f}, d);
  Add(out, Grains(0.1f, 7000, 900, 0.7f, d), 0.5f);
  Add(out, Strike(Bar, {d.Near(1300, 0.03f), 0.12f, 7000, 0.3f}, d));
  return Plain(out);
}
Stereo Crit(Dice& d) {
  Wave out = Strike(Bar, {d.Near(880, 0.01f), 0.3f, 9000, 0.8f}, d);
  Add(out, Strike(Bar, {d.Near(1318, 0.01f), 0.3f, 9000, 0.6f}, d), 1, 0.012);
  Add(out, Strike(Skin, {90, 0.12f, 500, 0.8f, 0.5f}, d));
  return Plain(out);
}

// --- Steps: heel, then sole; weight on the ground, and what the ground is made of

template <class Ground>
Stereo Step(Dice& d, Ground ground) {
  Wave out;
  const double sole = double(d(0.045f, 0.07f));
  for (const double at : {0.0, sole}) {
    const float weight = at > 0 ? d(0.3f, 0.5f) : 1;
    Add(out, Strike(Skin, {d.Near(95, 0.15f), 0.07f, 420, 0.7f * weight, 0.4f}, d), 1, at);
    ground(out, weight, at);
  }
  return Plain(out);
}
Stereo StepDirt(Dice& d) {
  return Step(d, [&](Wave& out, float weight, double at) {
    Add(out, Grains(0.14f, 2500, d.Near(at > 0 ? 1100.f : 750.f, 0.25f), 0.8f, d), 0.4f * weight, at);
  });
}
Stereo StepGrass(Dice& d) {
  return Step(d, [&](Wave& out, float weight, double at) {
    Add(out, Grains(0.16f, 5500, d.Near(2600, 0.2f), 0.6f, d), 0.3f * weight, at);
  });
}
Stereo StepStone(Dice& d) {
  return Step(d, [&](Wave& out, float weight, double at) {
    Add(out, Strike(Board, {d.Near(620, 0.15f), 0.05f, 4500, 0.9f * weight}, d), 1, at);
    Add(out, Grains(0.06f, 1500, 3200, 1, d), 0.15f * weight, at);
  });
}
Stereo StepWood(Dice& d) {
  return Step(d, [&](Wave& out, float weight, double at) {
    Add(out, Strike(Board, {d.Near(165, 0.15f), 0.12f, 1500, 1.2f * weight}, d), 1, at);
  });
}

// --- Blows by hand

Stereo Blow(const Solidity& thing, float hz, float ring, float body, Dice& d) {
  Wave out = Strike(thing, {d.Near(hz, 0.08f), ring, 9000, 0.9f}, d);
  Add(out, Strike(Skin, {d.Near(body, 0.1f), 0.14f, 500, 1, 0.6f}, d));
  Add(out, Grains(0.07f, 6000, 1300, 0.8f, d), 0.3f);
  return Plain(out);
}
Stereo Bonk(Dice& d) {
  return Blow(Board, 420, 0.12f, 110, d);
}
Stereo Clang(Dice& d) {
  return Blow(Bar, 1250, 0.4f, 130, d);
}
Stereo Sledge(Dice& d) {
  Stereo s = Blow(Bar, 640, 0.35f, 66, d);
  for (Wave* w : {&s.l, &s.r}) {
    for (float& x : *w) x = std::tanh(1.4f * x);
  }
  return s;
}
Stereo Parry(Dice& d) {
  Wave out = Strike(Bar, {d.Near(2100, 0.05f), 0.35f, 12000, 0.9f}, d);
  Add(out, Rush(0.12f, 0.02f, 1800, 4200, d), 0.3f);
  return Plain(out);
}
Stereo WhipCrack(Dice& d) {  // the tip outruns sound
  Wave out = Blast({0.1f, 0.006f, 18000, 900, 0.2f, 1.6f}, d);
  Add(out, Rush(0.16f, 0.015f, 900, 2600, d), 0.25f, 0.004);
  return Outside(out, 0.5f, {6, 0.35f, 4000}, d);
}
Stereo Whirl(Dice& d) {
  Wave out;
  for (int i = 0; i < 3; i++) Add(out, Rush(0.2f, 0.06f, 420, 1500, d), 1 - 0.12f * float(i), i * 0.11);
  return Plain(out);
}

// --- Air, ground, water, doors

Stereo Roll(Dice& d) {
  return Plain(Rush(0.32f, d(0.05f, 0.075f), 240, 1000, d));
}
Stereo Throw(Dice& d) {
  return Plain(Rush(0.2f, d(0.025f, 0.04f), 1100, 3200, d));
}
Stereo Bow(Dice& d) {
  Wave out = Pluck(Gut, d.Near(120, 0.06f), 1, 0.1f, d);
  Add(out, Rush(0.18f, 0.02f, 900, 2600, d), 0.5f, 0.004);
  return Plain(out);
}
Stereo Splash(Dice& d) {
  Wave out = Grains(0.5f, 2600, d.Near(1400, 0.15f), 1.2f, d);
  for (int i = 0; i < 14; i++) {
    const float hz = d(500, 1500), at = d(0.01f, 0.35f);
    Wave drop(Samples(0.04));
    float phase = 0;
    for (size_t k = 0; k < drop.size(); k++) {
      const float t = float(k) / Rate;
      phase += WholeTurn * hz * (1 + 18 * t) / Rate;
      drop[k] = std::sin(phase) * std::exp(-t * 90);
    }
    Add(out, drop, 0.4f, double(at));
  }
  return Plain(out);
}
Stereo Gate(Dice& d) {  // a barred gate strikes the sill, bounces, and the iron bar drops into its hooks
  Wave out;
  const auto slam = [&](float force, double at) {
    Add(out, Strike(Skin, {d.Near(66, 0.05f), 0.32f, 170, 1.1f * force, 0.5f}, d), 1, at);
    Add(out, Strike(Board, {d.Near(165, 0.06f), 0.3f, 1800, 1.2f * force}, d), 1, at);
    Add(out, Grains(0.23f, 900, 1300, 1, d), 0.5f * force, at);
  };
  slam(1, 0);
  slam(0.35f, double(d(0.1f, 0.12f)));
  double bar = double(d(0.23f, 0.26f));
  for (const float force : {0.5f, 0.2f}) {
    Add(out, Strike(Bar, {d.Near(520, 0.05f), 0.4f, 4500, 0.55f * force}, d), 1, bar);
    Add(out, Strike(Board, {d.Near(260, 0.05f), 0.12f, 1500, force}, d), 1, bar);
    bar += double(d(0.06f, 0.08f));
  }
  for (float& x : out) x = std::tanh(1.3f * x);
  return Outside(out, 0.3f, {8, 0.35f, 3500}, d);
}
Stereo DoorOpen(Dice& d) {
  Wave out = Strike(Board, {d.Near(210, 0.06f), 0.16f, 1600, 1}, d);
  Add(out, Strike(Bar, {d.Near(1500, 0.06f), 0.07f, 7000, 0.4f}, d));
  Add(out, Creak(0.42f, 55, 150, d), 0.9f, 0.04);
  return Plain(out);
}
Stereo HouseDoor(Dice& d) {
  Wave out = Strike(Board, {d.Near(150, 0.06f), 0.2f, 1100, 1}, d);
  Add(out, Strike(Bar, {d.Near(2300, 0.06f), 0.05f, 7000, 0.4f}, d), 1, 0.03);
  return Plain(out);
}
Stereo ChestOpen(Dice& d) {
  Wave out = Strike(Board, {d.Near(240, 0.08f), 0.14f, 2000, 1}, d);
  Add(out, Creak(0.26f, 70, 190, d), 0.8f, 0.03);
  for (int i = 0; i < 7; i++) {
    const float hz = d(3600, 5600), at = d(0.2f, 0.5f);
    Add(out, Strike(Plate, {hz, 0.2f, 14000, 0.4f}, d), 1, double(at));
  }
  return Plain(out);
}

// --- Small things

Stereo Coin(Dice& d) {
  const double then = double(d(0.035f, 0.055f));
  Wave out = Strike(Plate, {d.Near(4300, 0.04f), 0.2f, 14000, 0.8f}, d);
  Add(out, Strike(Plate, {d.Near(5200, 0.04f), 0.22f, 14000, 0.7f}, d), 1, then);
  Add(out, Strike(Board, {1250, 0.03f, 3000, 0.3f}, d));
  return Plain(out);
}
Stereo Panned(Dice& d) {
  Wave out = Grains(0.2f, 2500, 2600, 1, d);
  Add(out, Strike(Plate, {d.Near(4700, 0.04f), 0.25f, 14000, 0.6f}, d));
  return Plain(out);
}
Stereo Cartridges(Dice& d) {
  Wave out;
  for (int i = 0; i < 4; i++) {
    const float hz = d(2600, 4200), at = i ? d(0.01f, 0.11f) : 0;
    Add(out, Strike(Plate, {hz, 0.07f, 10000, 0.5f}, d), 1, double(at));
  }
  Add(out, Strike(Board, {d.Near(500, 0.1f), 0.05f, 2500, 0.6f}, d));
  return Plain(out);
}
Stereo Glass(Dice& d) {
  Wave out = Strike({{1, 1, 1}, {2.3f, 0.6f, 0.6f}, {4.2f, 0.4f, 0.4f}}, {d.Near(1900, 0.06f), 0.2f, 9000, 0.8f}, d);
  Add(out, Strike(Board, {600, 0.04f, 2500, 0.4f}, d));
  return Plain(out);
}
Stereo Key(Dice& d) {
  Wave out;
  for (int i = 0; i < 3; i++) {
    const float hz = d(3000, 4600);
    Add(out, Strike(Bar, {hz, 0.1f, 12000, 0.6f}, d), 1, i * 0.045);
  }
  return Plain(out);
}
Stereo Card(Dice& d) {
  Wave out = Rush(0.09f, 0.012f, 1600, 3600, d);
  Add(out, Strike(Board, {d.Near(1100, 0.1f), 0.02f, 5000, 0.7f}, d));
  return Plain(out);
}
Stereo Buy(Dice& d) {
  Wave out = Strike(Board, {380, 0.08f, 2500, 0.8f}, d);
  Add(out, Strike(Bar, {2093, 0.6f, 9000, 0.7f}, d), 1, 0.03);
  Add(out, Cartridges(d).l, 0.6f, 0.09);
  return Plain(out);
}
Stereo Heal(Dice& d) {  // three swallows
  Wave out;
  for (int i = 0; i < 3; i++) {
    Wave gulp(Samples(0.09));
    float phase = 0;
    const float from = d.Near(190, 0.1f);
    for (size_t k = 0; k < gulp.size(); k++) {
      const float t = float(k) / Rate;
      phase += WholeTurn * from * (1 + 9 * t) / Rate;
      gulp[k] =
          (std::sin(phase) + 0.6f * std::sin(3 * phase) + 0.35f * std::sin(5 * phase)) * std::sin(HalfTurn * t / 0.09f);
    }
    Add(out, gulp, 1, i * 0.13);
  }
  return Plain(out);
}
Stereo Fuse(Dice& d) {
  Wave out = Grains(0.6f, 9000, 5200, 0.6f, d);
  Add(out, Grains(0.6f, 160, 3000, 3, d), 0.5f);
  return Plain(out);
}
Stereo Zap(Dice& d) {
  Wave out(Samples(0.22));
  Band crackle;
  for (size_t i = 0; i < out.size(); i++) {
    const float t = float(i) / Rate, gate = std::sin(WholeTurn * 120 * t) > 0.3f ? 1 : 0.1f;
    out[i] = gate * std::exp(-t * 14) * crackle(d(), 2800 + 1500 * std::sin(t * 190), 1.4f) * 3;
  }
  Add(out, Blast({0.08f, 0.004f, 16000, 1200, 0.1f, 1.4f}, d), 0.7f);
  return Plain(out);
}
Stereo Rattle(Dice& d) {
  Wave out;
  for (int i = 0; i < 22; i++)
    Add(out, Grains(0.03f, 6000, d.Near(5600, 0.1f), 1.4f, d), 1 - 0.03f * float(i), i * 0.021);
  return Plain(out);
}

// --- Carts and spikes

Stereo CartClack(Dice& d) {
  Wave out;
  for (const double at : {0.0, 0.055}) {
    Add(out, Strike(Bar, {d.Near(430, 0.05f), 0.13f, 3000, 0.8f}, d), 1, at);
    Add(out, Strike(Skin, {90, 0.1f, 300, 0.8f, 0.3f}, d), 1, at);
  }
  return Plain(out);
}
Stereo CartPush(Dice& d) {
  Wave out = Strike(Board, {d.Near(140, 0.05f), 0.2f, 900, 1}, d);
  Add(out, Creak(0.3f, 40, 130, d), 0.6f, 0.02);
  Add(out, Grains(0.35f, 1800, 700, 1, d), 0.3f);
  return Plain(out);
}
Stereo CartBang(Dice& d) {
  Stereo s = Sledge(d);
  Add(s.l, Grains(0.5f, 700, 1500, 1, d), 0.4f);
  s.r = s.l;
  return s;
}
Stereo Spike(Dice& d) {
  Wave out = Strike(Bar, {d.Near(980, 0.03f), 0.35f, 9000, 1}, d);
  Add(out, Strike(Skin, {80, 0.16f, 400, 1, 0.6f}, d));
  return Plain(out);
}

// --- Throats

Stereo Grunt(Dice& d) {
  const float hz = d.Near(125, 0.2f);
  return Plain(Throat(d.Near(0.34f, 0.15f),
                      {{0, hz * 1.5f, 620, 1250, 1}, {0.35f, hz, 560, 1000, 0.8f}, {1, hz * 0.7f, 420, 900, 0.2f}},
                      0.35f, d));
}
Stereo Growl(Dice& d) {
  const float hz = d.Near(74, 0.12f);
  return Plain(Throat(0.7f, {{0, hz, 420, 900, 0.8f}, {0.3f, hz * 1.25f, 620, 1200, 1}, {1, hz * 0.8f, 380, 800, 0.2f}},
                      0.8f, d));
}
Stereo Roar(Dice& d) {
  const float hz = d.Near(92, 0.08f);
  return Outside(
      Throat(1.2f, {{0, hz, 380, 800, 0.9f}, {0.25f, hz * 1.6f, 700, 1150, 1}, {1, hz * 0.8f, 400, 800, 0.2f}}, 0.7f,
             d),
      0.4f, Yard, d);
}
Stereo Neigh(Dice& d) {  // a squeal that falls and flutters out into a snort
  const float hz = d.Near(760, 0.1f);
  Wave out = Throat(d.Near(1.1f, 0.1f),
                    {{0, hz * 1.2f, hz * 1.2f, 2400, 1},
                     {0.12f, hz * 1.75f, hz * 1.75f, 2700, 1},
                     {0.5f, hz * 1.25f, hz * 1.3f, 2300, 0.8f},
                     {0.85f, hz * 0.7f, 800, 1800, 0.5f},
                     {1, hz * 0.45f, 600, 1500, 0.1f}},
                    0.12f, d, 0.07f);
  Add(out, Throat(0.3f, {{0, 95, 500, 1200, 0.5f}, {0.3f, 80, 700, 1500, 0.6f}, {1, 60, 450, 1000, 0.1f}}, 0.9f, d),
      0.5f, 1.02);
  return Plain(out);
}
Stereo TalkTick(Dice& d) {
  return Plain(Throat(0.05f, {{0, d.Near(210, 0.1f), 600, 1400, 1}, {1, 170, 550, 1300, 0.3f}}, 0.15f, d));
}

// --- Signals. Open fifths up to the octave, no third: at any pitch they quarrel with no music under them.

Wave Strum(const String& kind, std::initializer_list<float> pitches, float apart, float seconds, Dice& d) {
  Wave out;
  float at = 0, gain = 1;
  for (const float p : pitches) {
    Add(out, Pluck(kind, Hz(p), d.Near(0.85f, 0.06f), seconds, d), gain, double(at));
    at += d.Near(apart, 0.12f);
    gain = gain == 1 ? 0.5f : 0.88f * gain;  // the first one is the blow, the others its colour
  }
  Through(out, GuitarBox, 0.5f);
  return out;
}
Stereo RoomClear(Dice& d) {
  Wave out = Strum(Steel, {45, 52, 57, 64, 69}, 0.07f, 1.2f, d);
  Add(out, Strike(Skin, {70, 0.3f, 200, 0.9f, 0.3f}, d), 0.6f);
  return Outside(out, 0.35f, Porch, d);
}
Stereo Item(std::initializer_list<float> pitches, float apart, Dice& d) {
  Wave out = Strum(Steel, pitches, apart, 0.7f, d);
  for (const float p : pitches)
    Add(out, Strike(Bar, {Hz(p + 24), 0.5f, 9000, 0.1f}, d), 1, double(apart * float(pitches.size())));
  return Outside(out, 0.25f, Porch, d);
}
Stereo ItemCommon(Dice& d) {
  return Item({57, 64}, 0.08f, d);
}
Stereo ItemRare(Dice& d) {
  return Item({57, 64, 69}, 0.075f, d);
}
Stereo ItemEpic(Dice& d) {
  return Item({52, 57, 64, 69, 76}, 0.07f, d);
}
Stereo ItemUnique(Dice& d) {
  return Item({45, 57, 64, 69, 76, 81}, 0.075f, d);
}
Stereo Legendary(Dice& d) {
  return Item({45, 52, 57, 64, 69, 76, 81, 88}, 0.08f, d);
}
Stereo Death(Dice& d) {
  Wave out = Strum(Twang, {45, 40}, 0.34f, 1.6f, d);
  Add(out, Strike(Skin, {52, 0.9f, 180, 1, 0.4f}, d));
  return Outside(out, 0.4f, {16, 1, 2500}, d);
}
Stereo Denied(Dice& d) {  // two dull knocks on the counter, the second lower
  Wave out;
  for (int i = 0; i < 2; i++) {
    Add(out, Strike(Board, {d.Near(i ? 165.f : 210.f, 0.03f), 0.09f, 520, 1}, d), 1, i * 0.095);
    Add(out, Pluck(Gut, i ? Hz(44) : Hz(47), 0.8f, 0.05f, d), 0.5f, i * 0.095);
  }
  return Plain(out);
}
// A horn call on the notes of one tube.
Wave Call(std::initializer_list<std::pair<float, float>> notes, float loud, Dice& d) {
  Wave out;
  double at = 0;
  for (const auto& [pitch, seconds] : notes) {
    Breath b{Wave(Samples(double(seconds) + 0.05), pitch), Wave(Samples(double(seconds) + 0.05))};
    float air = 0;
    for (size_t i = 0; i < b.air.size(); i++) {
      const float want = float(i) < seconds * Rate * 0.92f ? loud : 0;
      air += (want - air) / (Rate * 0.008f);
      b.air[i] = air;
    }
    Add(out, Cornet(b, d), 1, at);
    at += double(seconds);
  }
  return out;
}
Stereo Cue(Dice& d) {
  return Outside(Call({{69, 0.1f}, {76, 0.34f}}, 0.8f, d), 0.4f, Yard, d);
}
Stereo Bugle(Dice& d) {
  return Outside(Call({{64, 0.12f}, {69, 0.12f}, {73, 0.12f}, {76, 0.3f}, {73, 0.12f}, {76, 0.6f}}, 0.9f, d), 0.5f,
                 {20, 1, 3000}, d);
}
Stereo BossIntro(Dice& d) {
  Wave out = Strike(Skin, {48, 1.2f, 300, 1.2f, 0.5f}, d);
  Add(out, Strum(Twang, {45, 52, 57}, 0.012f, 1.6f, d), 1.6f);
  Add(out, Strike(Bell, {146, 1.8f, 2400, 0.35f}, d));
  return Outside(out, 0.5f, {20, 1.1f, 2200}, d);
}
Stereo BossPhase(Dice& d) {
  Wave out = Strike(Skin, {56, 0.8f, 400, 1.2f, 0.6f}, d);
  Add(out, Strike(Skin, {70, 0.6f, 500, 1, 0.6f}, d), 1, 0.16);
  Add(out, Strum(Twang, {45, 52, 57}, 0.01f, 1.2f, d), 1.4f);
  return Outside(out, 0.4f, {18, 1, 2200}, d);
}
Stereo BossDie(Dice& d) {
  Wave out = Blast({3.2f, 0.12f, 3000, 56, 1.2f, 1.7f}, d);
  Add(out, Strum(Twang, {45, 40, 33}, 0.22f, 1.6f, d), 0.6f, 0.05);
  return Outside(out, 0.5f, {22, 1.2f, 1800}, d);
}
Stereo Alert(Dice& d) {
  Wave out = Pluck(Twang, Hz(76), 0.9f, 0.12f, d);
  Add(out, Strike(Board, {d.Near(900, 0.05f), 0.04f, 5000, 0.7f}, d));
  return Plain(out);
}
Stereo Tone(float hz, float ring, Dice& d) {  // no beating, no two pitches
  Wave out(Samples(double(ring) * 1.05));
  const float gains[] = {1, 0.25f, 0.12f};
  const float ratios[] = {1, 2, 3};
  for (int k = 0; k < 3; k++) {
    float phase = 0;
    for (size_t i = 0; i < out.size(); i++) {
      phase += WholeTurn * hz * ratios[k] / Rate;
      out[i] += gains[k] * std::sin(phase) * Left(float(i) / Rate, ring / (1 + float(k)));
    }
  }
  Add(out, Grains(0.004f, 9000, 5000, 1, d), 0.1f);
  return Plain(out);
}
Stereo Ching(Dice& d) {
  return Tone(1046.5f, 0.8f, d);
}
Stereo TinyBell(Dice& d) {
  return Tone(2349, 0.9f, d);
}
Stereo ChargeFull(Dice& d) {
  return Tone(1318.5f, 0.5f, d);
}
Stereo HarpNote(Dice& d) {
  Breath b{Wave(Samples(0.7), 60 + 12), Wave(Samples(0.7))};
  float air = 0;
  for (size_t i = 0; i < b.air.size(); i++) {
    air += ((float(i) < 0.55f * Rate ? 0.75f : 0) - air) / (Rate * 0.006f);
    b.air[i] = air;
  }
  return Plain(Harmonica(b, d));
}
Stereo TypeKey(Dice& d) {
  Wave out = Strike(Bar, {d.Near(2600, 0.1f), 0.03f, 9000, 0.7f}, d);
  Add(out, Strike(Board, {d.Near(700, 0.1f), 0.03f, 3500, 0.8f}, d));
  return Plain(out);
}
Stereo UiClick(Dice& d) {
  return Plain(Strike(Board, {d.Near(520, 0.04f), 0.07f, 2400, 1}, d));
}
Stereo UiMove(Dice& d) {
  return Plain(Strike(Board, {d.Near(1250, 0.04f), 0.03f, 4200, 1}, d));
}
Stereo UiBack(Dice& d) {
  return Plain(Strike(Board, {d.Near(300, 0.04f), 0.1f, 1200, 1}, d));
}

// --- What is heard from far away

Stereo Far(const Wave& dry, const Room& room, Dice& d) {
  Wave dull = dry;
  Low a;
  for (float& x : dull) x = a(x, 2600);
  return Outside(dull, 1.1f, room, d);
}
Stereo Coyote(Dice& d) {  // a few yips, then the howl
  const float hz = d.Near(620, 0.1f);
  const int yips = int(d(1, 2.99f));
  Wave out;
  double at = 0;
  for (int i = 0; i < yips; i++) {
    const float yip = d.Near(hz * 1.5f, 0.1f);
    Add(out,
        Throat(0.11f,
               {{0, yip * 0.7f, 800, 1600, 0.6f}, {0.4f, yip * 1.3f, 1000, 1800, 1}, {1, yip * 0.8f, 700, 1500, 0.1f}},
               0.05f, d),
        0.95f, at);
    at += double(d(0.17f, 0.26f));
  }
  Add(out,
      Throat(1.7f,
             {{0, hz * 0.7f, 600, 1300, 0.2f},
              {0.16f, hz * 1.3f, 900, 1700, 1},
              {0.3f, hz * 1.22f, 900, 1700, 1},
              {0.75f, hz * 1.15f, 850, 1600, 0.7f},
              {1, hz * 0.7f, 600, 1300, 0.05f}},
             0.03f, d, 0.006f),
      1, at);
  return Far(out, Gorge, d);
}
Stereo DogBark(Dice& d) {
  Wave out;
  for (int i = 0; i < 2; i++) {
    const float hz = d.Near(330, 0.08f);
    Add(out, Throat(0.15f, {{0, hz, 800, 1500, 1}, {1, hz * 0.6f, 500, 1100, 0.2f}}, 0.35f, d), 1, i * 0.32);
  }
  return Far(out, Hall, d);
}
Stereo Owl(Dice& d) {
  Wave out;
  const float hz = d.Near(340, 0.08f);
  constexpr std::pair<double, float> hoots[] = {{0, 0.24f}, {0.4, 0.13f}, {0.56, 0.24f}, {1.1, 0.36f}, {1.75, 0.4f}};
  for (const auto& [at, seconds] : hoots) {
    Add(out,
        Throat(seconds,
               {{0, hz * 0.96f, 380, 700, 0.05f}, {0.35f, hz * 1.03f, 400, 700, 1}, {1, hz * 0.95f, 380, 700, 0.05f}},
               0.02f, d),
        1, at);
  }
  Low soft;
  for (float& x : out) x = soft(x, 500);
  return Far(out, Woods, d);
}
Stereo ChurchBell(Dice& d) {
  return Far(Strike(Bell, {d.Near(262, 0.01f), 3, 1800, 1}, d), Hall, d);
}
Stereo SteamWhistle(Dice& d) {
  Wave out(Samples(1.3));
  Band a, b;
  float phase = 0;
  const float hz = d.Near(440, 0.06f);
  for (size_t i = 0; i < out.size(); i++) {
    const float t = float(i) / Rate, air = std::min(1.f, t * 14) * std::min(1.f, (1.3f - t) * 5);
    phase += WholeTurn * hz * (0.94f + 0.06f * air) / Rate;
    out[i] = air * (std::sin(phase) + 0.7f * std::sin(1.26f * phase) + 0.4f * std::sin(1.5f * phase) +
                    0.8f * a(d(), hz * 2, 2) + 0.3f * b(d(), 3500, 1));
  }
  return Far(out, Gorge, d);
}
Stereo Rockfall(Dice& d) {
  Wave out = Grains(1.6f, 60, d.Near(700, 0.2f), 2, d);
  for (int i = 0; i < 6; i++) {
    const float hz = d(160, 420), at = d(0, 1);
    Add(out, Strike(Board, {hz, 0.12f, 1500, 0.9f}, d), 1, double(at * at));
  }
  return Far(out, Cave, d);
}
Stereo Eagle(Dice& d) {
  const float hz = d.Near(2100, 0.06f);
  return Far(Throat(0.9f,
                    {{0, hz * 1.05f, 2300, 3400, 0.5f},
                     {0.12f, hz * 1.35f, 2700, 3800, 1},
                     {0.7f, hz * 1.1f, 2400, 3500, 0.8f},
                     {1, hz * 0.8f, 2000, 3200, 0.05f}},
                    0.2f, d, 0.012f),
             Gorge, d);
}
Stereo Loon(Dice& d) {
  const float hz = d.Near(760, 0.06f);
  return Far(Throat(1.5f,
                    {{0, hz, 800, 1600, 0.5f},
                     {0.25f, hz * 1.5f, 1200, 1800, 1},
                     {0.75f, hz * 1.5f, 1200, 1800, 0.8f},
                     {1, hz, 800, 1500, 0.1f}},
                    0.02f, d),
             Woods, d);
}
Stereo FarBugle(Dice& d) {
  return Far(Call({{64, 0.3f}, {69, 0.3f}, {73, 0.9f}}, 0.5f, d), Gorge, d);
}

struct Bank {
  const char* name;
  int variants;
  float lufs;  // of the loudest 50 ms
  Stereo (*make)(Dice&);
};

// clang-format off
constexpr Bank Banks[] = {
    {"Shot_revolver", 4, -9, Revolver},   {"Shot_pistol", 4, -9, Pistol},        {"Shot_rifle", 4, -9, Rifle},
    {"Shot_shotgun", 4, -8.5f, Shotgun},  {"Shot_heavy", 3, -7, Heavy},          {"Shot_gatling", 5, -12, Gatling},
    {"Shot_enemy", 4, -11, EnemyShot},    {"Boom", 3, -9, Explosion},            {"Boom_big", 3, -9, BigExplosion},
    {"Reload_start", 3, -17, ReloadStart}, {"Reload_done", 3, -17, ReloadDone},  {"Reload_shell", 3, -17, ReloadShell},
    {"Reload_perfect", 3, -17, ReloadPerfect}, {"Cock", 3, -14, Cock},           {"Dry", 3, -14, Dry},
    {"Swap", 3, -14, Swap},
    {"Hit_flesh", 5, -12, Flesh},         {"Hit_wood", 4, -12, Wood},            {"Hit_metal", 4, -12, Metal},
    {"Hit_dirt", 4, -12, Earth},          {"Ricochet", 4, -14, Ricochet},        {"Kill", 3, -12, Kill},
    {"Crit", 3, -14, Crit},
    {"Step_dirt", 6, -14, StepDirt},      {"Step_grass", 6, -14, StepGrass},     {"Step_stone", 6, -14, StepStone},
    {"Step_wood", 6, -14, StepWood},
    {"MeleeBonk", 3, -12, Bonk},          {"MeleeClang", 3, -12, Clang},         {"MeleeBang", 3, -12, Sledge},
    {"MeleeParry", 3, -12, Parry},        {"MeleeCrack", 3, -12, WhipCrack},     {"MeleeCrit", 3, -12, Crit},
    {"Whip_whirl", 3, -14, Whirl},        {"Roll", 4, -16, Roll},                {"Throw", 4, -14, Throw},
    {"Bow", 3, -14, Bow},                 {"Splash", 4, -14, Splash},
    {"Door_lock", 3, -13, Gate},          {"Door_open", 3, -13, DoorOpen},       {"Door", 3, -13, HouseDoor},
    {"Chest_open", 3, -14, ChestOpen},
    {"Coin", 4, -17, Coin},               {"CoinPickup", 3, -17, Panned},        {"Ammo", 3, -14, Cartridges},
    {"Bottle", 3, -14, Glass},            {"Key", 3, -14, Key},                  {"Card", 3, -14, Card},
    {"Buy", 3, -14, Buy},                 {"Heal", 3, -14, Heal},                {"Fuse", 3, -14, Fuse},
    {"Zap", 3, -14, Zap},                 {"Rattle", 3, -14, Rattle},
    {"Cart_clack", 4, -14, CartClack},    {"Cart_push", 3, -14, CartPush},       {"Cart_board", 3, -14, HouseDoor},
    {"Cart_bang", 3, -14, CartBang},      {"Spike_bam", 3, -14, Spike},
    {"Die", 5, -14, Grunt},               {"Growl", 4, -14, Growl},              {"Roar", 3, -14, Roar},
    {"Neigh", 3, -14, Neigh},             {"Talk_tick", 3, -17, TalkTick},
    {"Room_clear", 3, -11, RoomClear},    {"Item_common", 3, -14, ItemCommon},   {"Item_rare", 3, -14, ItemRare},
    {"Item_epic", 3, -14, ItemEpic},      {"Item_unique", 3, -14, ItemUnique},   {"Legendary", 3, -14, Legendary},
    {"Death", 3, -12, Death},             {"Denied", 3, -16, Denied},            {"Cue", 3, -14, Cue},
    {"Bugle", 3, -14, Bugle},             {"Boss_intro", 3, -11, BossIntro},     {"Boss_phase", 3, -11, BossPhase},
    {"Boss_die", 3, -11, BossDie},        {"Alert", 3, -14, Alert},
    {"Ching", 1, -14, Ching},             {"Bell_tiny", 1, -14, TinyBell},       {"Charge_full", 1, -14, ChargeFull},
    {"Harp_note", 1, -14, HarpNote},
    {"Type", 4, -17, TypeKey},            {"Ui_click", 3, -18, UiClick},         {"Ui_move", 3, -18, UiMove},
    {"UiBack", 1, -18, UiBack},
    {"AmbFx_desert", 4, -20, Coyote},     {"AmbFx_town", 4, -20, DogBark},       {"AmbFx_forest", 4, -20, Owl},
    {"AmbFx_plantation", 3, -20, ChurchBell}, {"AmbFx_city", 4, -20, SteamWhistle}, {"AmbFx_mine", 4, -20, Rockfall},
    {"AmbFx_canyon", 4, -20, Eagle},      {"AmbFx_bayou", 4, -20, Loon},         {"AmbFx_fort", 3, -20, FarBugle},
};
// clang-format on

// All variants are equally loud; what nobody hears is cut off, at the front as well.
Stereo Finish(Stereo s, float lufs) {
  Level(s, lufs, 0.05f);
  size_t n = s.l.size(), from = 0;
  const size_t fade = Samples(0.012);
  const auto silent = [&](size_t i, float db) { return std::abs(s.l[i]) < Gain(db) && std::abs(s.r[i]) < Gain(db); };
  while (n > fade + 1 && silent(n - 1, -60)) n--;
  while (from + fade + 1 < n && silent(from, -50)) from++;
  for (Wave* w : {&s.l, &s.r}) {
    w->resize(n);
    w->erase(w->begin(), w->begin() + std::ptrdiff_t(from));
    for (size_t k = 0; k < fade && k < w->size(); k++) (*w)[w->size() - 1 - k] *= float(k) / float(fade);
    w->resize(w->size() + Samples(0.005));
  }
  return s;
}

}  // namespace

std::vector<Sound> Effects() {
  std::vector<Sound> all;
  for (const Bank& bank : Banks) {
    for (int i = 0; i < bank.variants; i++) {
      const std::string name = std::string(bank.name) + "_" + std::to_string(i);
      all.push_back({"Sfx/" + name, [&bank, name] {
                       Dice dice(name);
                       return Finish(bank.make(dice), bank.lufs);
                     }});
    }
  }
  return all;
}

}  // namespace Forge
