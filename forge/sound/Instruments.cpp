#include "forge/sound/Instruments.h"

#include <algorithm>
#include <string>

namespace Forge {

namespace {

// What a hammer leaves ringing: overtones that wire's stiffness draws apart, each fading in its own time, on strings
// that nobody has tuned for a while. The same key is always out by the same amount.
Wave Hammer(const String& s, float hz, float force, float seconds, Dice& dice) {
  constexpr size_t lanes = 8;
  Wave re, im, turn, lean;
  Dice key("key " + std::to_string(std::lround(hz)));
  const float out = key.Near(s.apart, 0.4f), felt = s.snap * (0.3f + 0.9f * force),
              stiff = 0.0001f * std::pow(hz / 262, 1.3f);
  for (int n = 1; n <= 30; n++) {
    const float f = hz * float(n) * std::sqrt((1 + stiff * float(n * n)) / (1 + stiff));
    if (f > 11000) break;
    const float reach = f / felt, place = std::abs(std::sin(HalfTurn * float(n) * s.pick));
    const float loud = (0.15f + place) / (1 + reach * reach) / std::sqrt(float(n));
    const float ring = 1 / (std::sqrt(hz / 110) / s.ring + std::pow(f / 4000, 1.2f) / s.shine);
    for (int k = 0; k < s.course; k++) {
      const float cents = s.course > 1 ? out * (2 * float(k) / float(s.course - 1) - 1) : 0;
      const float w = WholeTurn * f * std::exp2(cents / 1200) / Rate,
                  fade = Left(1.f / Rate, ring * (s.course == 3 && k == 1 ? 0.5f : 1));
      re.push_back(0);
      im.push_back(dice.Near(loud, 0.1f) / float(s.course));
      turn.push_back(fade * std::cos(w));
      lean.push_back(fade * std::sin(w));
    }
  }
  while (re.size() % lanes) {
    for (Wave* w : {&re, &im, &turn, &lean}) w->push_back(0);
  }
  Wave wave(Samples(seconds + 0.15f));
  const size_t released = Samples(seconds);
  const float damper = Left(1.f / Rate, 0.14f);
  float held = force * std::pow(hz / 110, 0.4f);
  for (size_t i = 0; i < wave.size(); i++) {
    float sum[lanes] = {};
    for (size_t k = 0; k < re.size(); k += lanes) {
      for (size_t j = 0; j < lanes; j++) {
        const float x = re[k + j], y = im[k + j];
        re[k + j] = x * turn[k + j] + y * lean[k + j];
        im[k + j] = y * turn[k + j] - x * lean[k + j];
        sum[j] += re[k + j];
      }
    }
    if (i > released) held *= damper;
    for (const float x : sum) wave[i] += held * x;
  }
  Add(wave, Strike(Board, {dice.Near(130, 0.1f), 0.05f, 900, s.scratch * force * force}, dice));
  wave.resize(Samples(seconds + 0.15f));
  return wave;
}

// Played from the tape: a little slow at first, and with a trembling hand once it has arrived.
Wave Slid(const Wave& wave, float from) {
  Wave out(wave.size());
  double at = 0;
  for (size_t i = 0; i < out.size() && at + 1 < double(wave.size()); i++) {
    const float t = float(i) / Rate, hand = 0.22f * std::clamp(3 * t - 0.9f, 0.f, 1.f) * std::sin(WholeTurn * 5.2f * t);
    const size_t k = size_t(at);
    const float part = float(at - double(k));
    out[i] = wave[k] + part * (wave[k + 1] - wave[k]);
    at += double(std::exp2((hand - from * std::exp(-t / 0.055f)) / 12));
  }
  return out;
}

}  // namespace

// A travelling wave goes round a loop as long as one period; each round the bridge takes a little, mostly from the top.
// What drives the bridge is a pulse as wide as the pluck is far from it.
Wave Pluck(const String& s, float hz, float force, float seconds, Dice& dice) {
  if (s.course > 1) return Hammer(s, hz, force, seconds, dice);
  Wave out(Samples(seconds + 0.12f));
  const float pick = dice.Near(s.pick, 0.12f), snap = s.snap * (0.35f + 0.65f * force), w = WholeTurn * hz / Rate;
  const float ring = s.ring * std::sqrt(110 / hz), loud = force * std::pow(hz / 110, 0.2f);
  Wave pulse(size_t(Rate / hz) + 200);
  Low a, b;
  for (size_t i = 0; i < pulse.size(); i++) {
    const float at = float(i) * hz / Rate, push = at < pick ? 1 - pick : at < 1 ? -pick : 0;
    const float scratch = at < 1 ? s.scratch * dice() : 0;
    pulse[i] = b(a(push + scratch, snap), snap);
  }
  // It swings towards the top, loud and short, and along it, soft and long: a hair apart, so that the tone breathes.
  for (int along = 0; along < 2; along++) {
    const float tone = along ? ring : ring * 0.4f, tune = along ? 1.0003f : 0.9998f;
    const float keep = Left(1 / hz, tone), top = std::min(Left(1 / hz, std::min(s.shine, tone)) / keep, 0.9999f);
    const float m = top * top, c = 1 - m * std::cos(WholeTurn * 4000 / Rate);
    const float dull = (c - std::sqrt(std::max(c * c - (1 - m) * (1 - m), 0.f))) / (1 - m);
    const float late = std::atan2(dull * std::sin(w), 1 - dull * std::cos(w)) / w, length = Rate / (hz * tune) - late;
    const size_t whole = size_t(length - 0.4f);
    const float part = length - float(whole), tuner = (1 - part) / (1 + part);
    size_t at = 0;
    float x1 = 0, y1 = 0, soft = 0;
    Wave loop(whole);
    const size_t released = Samples(seconds);
    const float stopped = Left(1 / hz, 0.1f);
    for (size_t i = 0; i < out.size(); i++) {
      const float x = loop[at], y = tuner * (x - y1) + x1;
      x1 = x;
      y1 = y;
      soft = (1 - dull) * y + dull * soft;
      const float now = (i < pulse.size() ? pulse[i] : 0) + soft * keep * (i > released ? stopped : 1);
      loop[at] = now;
      if (++at == whole) at = 0;
      out[i] += now * loud * (along ? 0.35f : 0.65f);
    }
  }
  return s.slide > 0 ? Slid(out, s.slide) : out;
}

namespace {

// Vibrato comes once a tone is held.
struct Vibrato {
  float swing = 0, held = 0, old;
  float depth, rate;
  float operator()(float pitch) {
    held = std::abs(pitch - old) > 0.002f ? 0 : held + 1.f / Rate;
    old += (pitch - old) * 0.002f;
    swing += WholeTurn * rate / Rate;
    return Hz(pitch + depth * std::clamp(held * 2.5f - 0.4f, 0.f, 1.f) * std::sin(swing));
  }
};

// Air that sings in a hollow: nearly a pure tone, its breath around it.
struct Pipe {
  float second, third;  // overtones
  float breath, edge;   // noise in the tone and over it
  float vibrato;
};
Wave Blow1(const Breath& b, const Pipe& pipe, Dice& dice) {
  Wave out(b.air.size());
  Band hollow, hiss;
  Vibrato hz{0, 0, b.pitch[0], pipe.vibrato, 5.1f};
  float phase = 0;
  for (size_t i = 0; i < out.size(); i++) {
    const float f = hz(b.pitch[i]), air = b.air[i], noise = dice();
    phase += WholeTurn * f / Rate;
    if (phase > WholeTurn) phase -= WholeTurn;
    const float tone =
        std::sin(phase) + pipe.second * air * std::sin(2 * phase) + pipe.third * air * std::sin(3 * phase);
    out[i] = air * (tone + pipe.breath * hollow(noise, f, 30) + pipe.edge * hiss(noise, 4200, 0.8f));
  }
  return out;
}

// A saw without the corners that would fold back.
struct Saw {
  float phase = 0;
  float operator()(float hz) {
    const float step = hz / Rate;
    phase += step;
    if (phase >= 1) phase -= 1;
    float y = 2 * phase - 1;
    if (phase < step) {
      const float t = phase / step;
      y -= t + t - t * t - 1;
    } else if (phase > 1 - step) {
      const float t = (phase - 1) / step;
      y -= t * t + t + t + 1;
    }
    return y;
  }
};

Wave Reeds(const Breath& b, float apart, float soft, Dice& dice) {
  Wave out(b.air.size());
  Saw one, two, low;
  Band box, mouth;
  Low dull;
  one.phase = dice(0, 1);
  for (size_t i = 0; i < out.size(); i++) {
    const float hz = Hz(b.pitch[i]), air = b.air[i];
    const float reeds = one(hz * (1 - apart / 2)) + two(hz * (1 + apart / 2)) + 0.4f * low(hz / 2);
    const float x = dull(reeds, soft + 2500 * air);
    out[i] = 0.35f * air * (0.5f * x + 0.8f * box(x, 700, 1) + 0.4f * mouth(x, 1900, 1.5f));
  }
  return out;
}

}  // namespace

Wave Whistle(const Breath& b, Dice& dice) {
  return Blow1(b, {0.03f, 0.01f, 0.5f, 0.02f, 0.28f}, dice);
}
Wave Flute(const Breath& b, Dice& dice) {
  return Blow1(b, {0.35f, 0.12f, 0.9f, 0.05f, 0.18f}, dice);
}
Wave Fife(const Breath& b, Dice& dice) {
  return Blow1(b, {0.3f, 0.15f, 0.6f, 0.07f, 0.06f}, dice);
}
Wave Ocarina(const Breath& b, Dice& dice) {
  return Blow1(b, {0.02f, 0.08f, 0.9f, 0.03f, 0.12f}, dice);
}
Wave Organ(const Breath& b, Dice& dice) {
  return Reeds(b, 0.0015f, 900, dice);
}
Wave Accordion(const Breath& b, Dice& dice) {
  return Reeds(b, 0.006f, 1600, dice);
}

// A reed is a springy tongue over a slot. Breath feeds its swing until the slot chokes it, and what is heard is the air
// let through, in puffs. More breath: wider swing, sharper puffs, brighter tone.
Wave Harmonica(const Breath& b, Dice& dice) {
  Wave out(b.air.size());
  float x = 0.05f, v = 0, last = 0;
  Band hands, plate, floor;
  for (size_t i = 0; i < out.size(); i++) {
    const float air = b.air[i], hz = Hz(b.pitch[i]), k = 2 * std::sin(HalfTurn * hz / Rate);
    const float feed = 0.11f * k * (air - x * x);
    v = (v * (1 + feed) - k * x) / (1 - feed);
    x += k * v;
    const float gap = x - 0.35f, open = 0.5f * (gap + std::sqrt(gap * gap + 0.008f));
    const float flow = air * open * (1 + 0.04f * dice()), puff = (flow - last) / k;
    last = flow;
    hands(puff, 1300 + 2400 * air, 0.9f);  // cupped hands open as the note grows
    floor(hands.low + 0.6f * plate(puff, 3100, 1.5f), 240, 0.7f);
    out[i] = floor.high;
  }
  return out;
}

// The bow drags the string along and lets it snap back, once a period; hair and rosin rustle along.
Wave Fiddle(const Breath& b, Dice& dice) {
  Wave out(b.air.size());
  Saw string;
  Vibrato hz{0, 0, b.pitch[0], 0.22f, 5.6f};
  Low bridge, settled, tremble;
  Band hair;
  for (size_t i = 0; i < out.size(); i++) {
    const float f = hz(b.pitch[i]), air = b.air[i], noise = dice();
    const float bite = std::max(0.f, air - settled(air, 4));  // hair scrapes until it has caught the string
    const float arm = 1 + 4 * tremble(noise, 7);
    const float drag = string(f * (1 + 0.0012f * noise)) + (0.1f + 1.2f * bite) * hair(noise, 3500, 1);
    out[i] = 0.5f * air * arm * bridge(drag, 1800 + 5200 * air);
  }
  Through(out, FiddleBox, 0.25f);
  return out;
}

// Lips buzz into a tube: the louder, the steeper the wave.
Wave Cornet(const Breath& b, Dice& dice) {
  Wave out(b.air.size());
  Vibrato hz{0, 0, b.pitch[0], 0.15f, 5.3f};
  float phase = 0;
  Low tube;
  Band bell, floor;
  for (size_t i = 0; i < out.size(); i++) {
    const float f = hz(b.pitch[i]), air = b.air[i];
    phase += WholeTurn * f / Rate;
    if (phase > WholeTurn) phase -= WholeTurn;
    const float drive = 1 + 5 * air, lips = std::tanh(drive * (std::sin(phase) + 0.25f)) + 0.02f * dice();
    const float x = tube(lips, 700 + 5500 * air * air);
    floor(0.7f * x + 0.7f * bell(x, 1300, 1.2f), 150, 0.7f);
    out[i] = 0.6f * air * floor.high;
  }
  return out;
}

// One low reed, and a mouth that changes its vowel.
Wave JawHarp(const Breath& b, Dice& dice) {
  Wave out(b.air.size());
  Saw reed;
  Band one, two;
  float wah = dice(0, WholeTurn);
  for (size_t i = 0; i < out.size(); i++) {
    const float hz = Hz(b.pitch[i]), air = b.air[i];
    wah += WholeTurn * 3.1f / Rate;
    const float open = 0.5f + 0.5f * std::sin(wah), x = reed(hz);
    out[i] = 0.5f * air * (0.3f * x + 1.6f * one(x, 500 + 1300 * open, 9) + 0.8f * two(x, 2300 + 500 * open, 6));
  }
  return out;
}

Wave Strike(const Solidity& thing, const Blow& b, Dice& dice) {
  Wave out(Samples(b.ring * 1.1f + 0.01f));
  for (const Mode& m : thing) {
    const float hz = dice.Near(b.hz * m.ratio, 0.004f), ring = b.ring * m.ring, reach = hz / b.hard;
    float level = dice.Near(m.gain, 0.3f) * b.force / (1 + reach * reach), phase = 0;  // no two blows hit one spot
    if (hz > 0.45f * Rate) continue;
    const float fall = Left(1.f / Rate, ring);
    for (size_t i = 0; i < out.size() && level > 1e-5f; i++, level *= fall) {
      out[i] += level * std::sin(phase);
      phase += WholeTurn * hz / Rate * (b.sag > 0 ? 1 + b.sag * Left(float(i) / Rate, 0.12f) : 1);
      if (phase > WholeTurn) phase -= WholeTurn;
    }
  }
  return out;
}

Wave Grains(float ring, float perSecond, float hz, float q, Dice& dice) {
  Wave out(Samples(ring));
  Band a, b;
  Low dust;
  for (size_t i = 0; i < out.size(); i++) {
    const bool knocks = dice(0, 1) < perSecond / Rate;
    const float knock = knocks ? 25 * dice() * Left(float(i) / Rate, ring) : 0;
    out[i] = dust(a(knock, hz, q) + 0.7f * b(knock, hz * 1.83f, q), 3 * hz);
  }
  return out;
}

Wave Blast(Charge g, Dice& dice) {
  for (float* part : {&g.blast, &g.gas, &g.top, &g.body}) *part = dice.Near(*part, 0.12f);  // no two loads are alike
  Wave out(Samples(g.gas * 11));
  const float ground = dice(0.0015f, 0.003f);  // the same wave again, off the ground
  float phase = 0;
  Low gas, again, air;
  Band chest;
  const auto wave = [&](float t) { return t < 0 ? 0 : (1 - t / g.blast * 1000) * std::exp(-t / g.blast * 1000); };
  for (size_t i = 0; i < out.size(); i++) {
    const float t = float(i) / Rate, noise = dice(), fade = std::exp(-t / g.gas);
    const float roar = gas(noise, 500 + g.top * std::exp(-t / g.gas * 2.2f)) * fade;
    const float body = chest(noise, g.body * 1.5f, 0.9f) * std::exp(-t / g.gas * 0.6f);
    phase += WholeTurn * g.body * (1 + 1.5f * std::exp(-t / 0.008f)) / Rate;
    const float thump = std::sin(phase) * std::exp(-t * g.body / 3.5f);
    const float x =
        1.6f * wave(t) + 0.8f * again(wave(t - ground), 3000) + 2.4f * roar + g.weight * (6 * body + thump / 2);
    out[i] = air(std::tanh(g.drive * x) + 1.2f * wave(t), 900 + g.top * fade);
  }
  return out;
}

Wave Rush(float seconds, float peak, float from, float to, Dice& d) {
  Wave out(Samples(seconds));
  Band a, b;
  const float flap = d(38, 60), reach = d.Near(to, 0.15f), start = d(0, WholeTurn);
  for (size_t i = 0; i < out.size(); i++) {
    const float t = float(i) / Rate, speed = t < peak ? 0.45f + 0.55f * t / peak : std::exp(0.9f - 0.9f * t / peak);
    const float cloth = 1 + 0.35f * std::sin(start + WholeTurn * flap * t), hz = from + (reach - from) * speed;
    out[i] = 2 * speed * cloth * std::min(1.f, 6 * (1 - t / seconds)) * b(a(d(), hz, 1), hz * 1.3f, 0.6f);
  }
  return out;
}

Wave Creak(float seconds, float from, float to, Dice& d) {
  Wave out;
  float at = 0;
  while (at < seconds) {
    const float k = at / seconds, hz = from + (to - from) * k;
    Add(out, Strike(Board, {d.Near(480, 0.05f), 0.02f, 3500, 0.35f + 0.2f * std::sin(HalfTurn * k)}, d), 1, double(at));
    at += d.Near(1 / hz, 0.2f);
  }
  return out;
}
Wave Throat(float seconds, const std::vector<Mouth>& points, float rough, Dice& dice, float flutter) {
  Wave out(Samples(seconds));
  Saw folds;
  Band one, two, teeth, chest, breath;
  Low hoarse, tremor, tremble;
  size_t at = 0;
  float rasp = dice(0, WholeTurn), swing = dice(0, WholeTurn);
  for (size_t i = 0; i < out.size(); i++) {
    const float t = float(i) / float(out.size());
    while (at + 2 < points.size() && t > points[at + 1].at) at++;
    const Mouth &a = points[at], &b = points[std::min(at + 1, points.size() - 1)];
    const float part = std::clamp((t - a.at) / std::max(b.at - a.at, 1e-3f), 0.f, 1.f),
                k = part * part * (3 - 2 * part);
    const auto mix = [&](float x, float y) { return x + (y - x) * k; };
    const float noise = dice();
    // No muscle holds still: pitch wanders, and a beast's voice flutters the more the less breath is left.
    const float wander = 9 * tremor(tremble(noise, 9), 9);
    swing += WholeTurn * (11 + 40 * wander) / Rate;
    const float hz = mix(a.hz, b.hz) * (1 + 0.25f * wander + 0.9f * rough * hoarse(noise, 60) +
                                        flutter * (0.4f + 0.6f * t) * std::sin(swing));
    // The harder it presses, the more every other pulse is swallowed: that is the growl in it.
    rasp += HalfTurn * hz / Rate;
    const float press = 1 - std::min(0.75f, rough) * (0.5f + 0.5f * std::sin(rasp));
    const float air =
        folds(hz) * press * (1 + rough * hoarse.y * 3) + (0.12f + rough) * 0.5f * breath(noise, 1800, 0.6f);
    const float loud = mix(a.loud, b.loud) * std::min(1.f, 8 * (1 - t)) * std::min(1.f, float(i) / 120) *
                       (1 + 2 * flutter * std::sin(swing + 1));
    const float first = mix(a.first, b.first), second = mix(a.second, b.second);
    out[i] = loud * (1.4f * one(air, first, 6) + 0.9f * two(air, second, 8) + 0.35f * teeth(air, 1500 + second, 5) +
                     0.5f * chest(air, 180, 2));
  }
  return out;
}

}  // namespace Forge
