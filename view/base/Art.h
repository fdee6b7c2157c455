#pragma once
#include "view/base/Common.h"

// Every picture and font by name. Looking one up costs a look into a table; a picture that is absent is none, and
// nothing is drawn in its place.
namespace Dravo::View::Art {

const Sprite* Get(std::string_view key);     // warns once when it is absent
const Sprite* TryGet(std::string_view key);  // for pictures that may be absent

// The pictures prefix_0 to prefix_(n-1).
using Frames = std::vector<const Sprite*>;
const Frames& Seq(std::string_view prefix, int n);
const Frames* SeqOpt(std::string_view prefix, int n);  // none without a first one; a gap repeats the one before it

// A weapon in a state ("open", "fire", "top"), or as it lies if there is no such picture.
const Sprite* Gun(std::string_view key, std::string_view state);

const Font* Title();
const Font* Body();
const Font* Poster();
const Font* FontNamed(std::string_view file);  // the body font if there is none of that name

Color C(uint32_t argb);

Color Stuff(const Sprite& of);  // what crumbles off it

const Sprite* White();  // a square of one unit
const Sprite* Glow();   // a soft disc, two units across
const Sprite* Tail();   // a unit long: fades and narrows away from what flies to the right
const Sprite* Sky();    // fades from the bottom up
const Sprite* Vignette();
const Sprite* ShotLight(bool big);      // lies on the ground
const Sprite* GroundLight(int pixels);  // the same around what burns or shines, so many pixels across

// The game's ring, shown large, gets a picture that is as large: its pixels stay small. Others stay as they are.
void Sharpen(SpriteItem& item);

// === People are drawn in eight directions, animals from the side, the front and the back

// The direction of a facing: 0 east, counter-clockwise to 7 south-east.
int Dir(float x, float y);

// Who looks one way and goes another turns his legs, or steps backwards.
inline constexpr int Steps = 8;  // frames of a walk
struct Stride {
  int first = 0;  // frame of the walk: ahead, or with the legs turned to his left or to his right
  bool backwards = false;
};
Stride StrideOf(Vec2 looks, Vec2 goes);

// What a person shows: a frame of a walk from 0, or one of these. Below 0 it stands. Ready: the same with his hands
// at his weapon; a rider comes to rest in it.
inline constexpr int Stand = -1, Hurt = 100, Fire = 101, Aim = 102, Fire2 = 103, Hurt2 = 104, Idle = 200, Ready = 203;
const Sprite* Char(std::string_view name, Vec2 dir, int frame);
const Sprite* Actor(std::string_view key, Vec2 dir, int frame);  // "CH:NAME" is a person
float Rise(int frame);   // how far a frame of the walk takes him up, and all that he holds
int Rest(double beats);  // what somebody shows who stands: he breathes, and shifts his weight now and then
int DeathCount(std::string_view name);
const Sprite* CharDeath(std::string_view name, Vec2 dir, int i);
const Sprite* CharRoll(std::string_view name, Vec2 dir, int i);
const Sprite* CharCast(std::string_view name, Vec2 dir, float t);
const Sprite* Fist(std::string_view name);  // of a rider, around what he holds

enum class Gait { Rests, Runs, Attacks, Drops, Charges };  // the last two are of great ones alone
// Of a great one's attack: it goes down, paws the ground, draws back, strikes and comes out of it.
enum GreatAttack { Crouches, Paws, DrawsBack = Paws + 4, Drawn, Strikes, Follows, Calls, GreatAttacks };
// Whether an animal that looks there is seen from its side. A great one is unless it comes or goes steeply.
inline constexpr float GreatSide = 50;  // degrees
bool FromSide(Vec2 dir, bool great = false);
const Sprite* Beast(std::string_view key, Vec2 dir, Gait gait, int frame, bool& flipX);
// An animal between its side and the view of it that comes or goes; `over`: between the two sides that this leans to,
// of great ones alone.
const Sprite* Turning(std::string_view key, Vec2 dir, bool over);

inline constexpr int GallopFrames = 15;
int Gallop(double time, float fps);

bool Painted(std::string_view key);  // whole; "CH:NAME" is a person

}  // namespace Dravo::View::Art
