#pragma once
#include "forge/sound/Wave.h"

// Small physical models: strings, pipes, reeds, bows, horns, and things that are struck.
namespace Forge {

struct String {
  float ring;       // seconds its tone lasts at 110 Hz
  float shine;      // seconds its partials at 4 kHz last
  float pick;       // place of the pluck, as part of the length from the bridge
  float snap;       // Hz that a hard pluck reaches: nail and plectrum high, thumb low
  float scratch;    // noise of the plectrum
  int course = 1;   // so many strings under one hammer,
  float apart = 0;  // and by how many cents they have drifted apart
  float slide = 0;  // half-tones below, from where a bottle's neck slides up to the note
};
inline constexpr String Steel{10, 0.7f, 0.16f, 5200, 0.05f}, Twang{11, 1.1f, 0.07f, 7000, 0.08f},
    BanjoWire{2.6f, 0.45f, 0.1f, 8000, 0.1f}, Gut{3.6f, 0.16f, 0.22f, 1800, 0.01f},
    PianoWire{11, 0.7f, 0.12f, 2600, 0.3f, 3, 2}, Saloon{9, 0.9f, 0.1f, 4600, 0.4f, 3, 7},
    Hammered{5, 1.1f, 0.09f, 7000, 0.2f, 2, 3}, Bottleneck{5, 0.7f, 0.12f, 5500, 0.04f, 1, 0, 1.6f};
Wave Pluck(const String& s, float hz, float force, float seconds, Dice& dice);  // or struck, or slid

inline const Body GuitarBox{{98, 5, 0.6f},   {204, 6, 1},     {392, 8, 0.8f}, {560, 8, 0.7f},
                            {1100, 3, 0.7f}, {2600, 1, 1.6f}, {5200, 1, 2}};
inline const Body BanjoHead{{290, 4, 0.7f}, {520, 3, 1.3f}, {880, 3, 1.2f}, {1700, 2, 0.8f}, {3400, 2, 0.6f}};
inline const Body BassBox{{68, 3, 0.3f}, {115, 4, 0.9f}, {230, 3, 1.2f}, {480, 2, 1.4f}, {1000, 1, 1.2f}};
inline const Body FiddleBox{{275, 6, 0.9f},  {460, 6, 1},        {700, 4, 0.6f},
                            {1200, 2, 0.7f}, {2500, 1.2f, 1.3f}, {4200, 2, 0.5f}};
inline const Body PianoBox{{90, 3, 0.5f}, {180, 3, 0.8f}, {400, 2, 0.8f}, {1000, 1, 1}, {3000, 1, 0.9f}};

// One phrase in one breath or bow: pitch glides from note to note, air swells, dips at the tongue and runs out.
struct Breath {
  Wave pitch, air;
};
using Voice = Wave (*)(const Breath&, Dice&);
Wave Whistle(const Breath& b, Dice& dice);
Wave Flute(const Breath& b, Dice& dice);
Wave Fife(const Breath& b, Dice& dice);
Wave Ocarina(const Breath& b, Dice& dice);
Wave Harmonica(const Breath& b, Dice& dice);
Wave Organ(const Breath& b, Dice& dice);      // reeds in pairs, no hands
Wave Accordion(const Breath& b, Dice& dice);  // the same, further apart
Wave Fiddle(const Breath& b, Dice& dice);
Wave Cornet(const Breath& b, Dice& dice);
Wave JawHarp(const Breath& b, Dice& dice);

// === Struck things
struct Mode {
  float ratio, gain, ring;
};
using Solidity = std::vector<Mode>;
inline const Solidity Skin{{1, 1, 1},          {1.59f, 0.6f, 0.55f}, {2.14f, 0.4f, 0.45f},
                           {2.3f, 0.3f, 0.4f}, {2.65f, 0.3f, 0.35f}, {3.5f, 0.2f, 0.3f}};
inline const Solidity Bar{{1, 1, 1}, {2.76f, 0.6f, 0.6f}, {5.4f, 0.4f, 0.35f}, {8.93f, 0.25f, 0.2f}};
inline const Solidity Board{{1, 1, 1},           {1.87f, 0.7f, 0.8f}, {2.71f, 0.7f, 0.6f},
                            {4.2f, 0.5f, 0.45f}, {6.1f, 0.4f, 0.3f},  {8.6f, 0.2f, 0.2f}};
inline const Solidity Plate{
    {1, 1, 1}, {1.73f, 0.7f, 0.8f}, {2.33f, 0.8f, 0.8f}, {3.91f, 0.5f, 0.5f}, {4.11f, 0.5f, 0.5f}};
inline const Solidity Bell{{0.5f, 0.5f, 1}, {1, 1, 0.8f},        {1.19f, 0.6f, 0.7f}, {1.5f, 0.4f, 0.5f},
                           {2, 0.7f, 0.5f}, {2.66f, 0.3f, 0.3f}, {4.1f, 0.2f, 0.2f}};

struct Blow {
  float hz, ring, hard, force = 1;  // hard: Hz that the striker reaches, a fist 200, a boot 600, iron 8000
  float sag = 0;                    // a skin struck hard is tighter at first and sags into its pitch
};
Wave Strike(const Solidity& thing, const Blow& blow, Dice& dice);

// Many small knocks, fading: gravel under a boot, seeds in a gourd, splinters coming down.
Wave Grains(float ring, float perSecond, float hz, float q, Dice& dice);

struct Charge {
  float blast;   // milliseconds of overpressure: the calibre
  float gas;     // seconds that the powder hisses
  float top;     // Hz the hiss starts at
  float body;    // Hz of the thump that is felt
  float weight;  // how much of it
  float drive;   // how far it overloads the ear
};
// A burst of hot gas: pressure jumps in no time, falls below rest and returns; powder roars on, duller and duller.
Wave Blast(Charge charge, Dice& dice);

// Air pushed aside by something that comes and goes.
Wave Rush(float seconds, float peak, float from, float to, Dice& dice);

// Wood that sticks and slips, so many times a second.
Wave Creak(float seconds, float from, float to, Dice& dice);

// Breath, throat and mouth: a rough pulse through moving vowels. Points are the way through the sound.
struct Mouth {
  float at, hz, first, second, loud;  // share of the time, pitch, the two vowel resonances, strength
};
Wave Throat(float seconds, const std::vector<Mouth>& points, float rough, Dice& dice, float flutter = 0);

}  // namespace Forge
