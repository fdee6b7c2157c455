#pragma once
#include "view/base/Common.h"

// Every picture and font by name. Looking one up is a hash lookup, cheap enough for every frame. For a picture that is
// not in the pack the answer is null, and null draws nothing.
namespace Dravo::View::Art {

const Sprite* Get(std::string_view key);     // logs a warning, once for each name, when it is missing
const Sprite* TryGet(std::string_view key);  // for pictures that may be missing

// The frames of an animation: prefix_0 to prefix_(n-1).
using Frames = std::vector<const Sprite*>;
const Frames& Seq(std::string_view prefix, int n);
// Null when the first frame is missing. Any other missing frame shows the one before it.
const Frames* SeqOpt(std::string_view prefix, int n);

// A weapon in a state ("open", "fire", "top"). Without a picture for that state: the weapon as it lies on the ground.
const Sprite* Gun(std::string_view key, std::string_view state);

const Font* Label();
const Font* Body();
const Font* Headline();
const Font* FontNamed(std::string_view file);  // the body font when there is no such file

Color ColorOf(uint32_t argb);

// White shapes, made here, to be tinted. The sizes are in units of the world.
const Sprite* White();  // a square, one unit wide
const Sprite* Glow();   // a soft disc, two units wide
const Sprite* Sky();    // a vertical gradient: opaque at the bottom, clear at the top
const Sprite* Vignette();

// Scaled up, the ring "fx_ring" would show pixels larger than all others: this swaps in a ring that is painted larger.
// Leaves every other picture as it is.
void Sharpen(SpriteItem& item);

// === People are drawn in eight directions, animals from the side, the front and the back

// The nearest of the eight: 0 is east, then counter-clockwise to 7, south-east.
int Dir(float x, float y);

inline constexpr int Steps = 8;  // frames of a walk cycle
// Frames for Char and Actor: from 0 the walk cycle, or one of these poses.
inline constexpr int Stand = -1, Hurt = 100, Fire = 101, Aim = 102, Fire2 = 103, Hurt2 = 104, Idle = 200;
inline constexpr int ShiftsWeight = 3;  // a frame of the walk cycle, for a player who stands
inline constexpr int IdleFrames = 4;    // of an enemy that stands still: from Idle on
const Sprite* Char(std::string_view name, Vec2 dir, int frame);
const Sprite* Actor(std::string_view key, Vec2 dir, int frame);  // "CH:NAME" is a person, any other key an animal
std::string_view PersonName(std::string_view key);  // NAME of "CH:NAME", which is a person; of other keys empty
float WalkBob(int frame);  // tiles by which the body rises in that frame of a walk; what it holds rises, too
int DeathCount(std::string_view name);  // frames in which a person dies; 0: none are painted
const Sprite* CharDeath(std::string_view name, Vec2 dir, int i);
const Sprite* CharRoll(std::string_view name, Vec2 dir, int i);
const Sprite* CharCast(std::string_view name, Vec2 dir, float t);  // t: seconds since the gesture began
const Sprite* Fist(std::string_view name);  // a rider's hand, drawn over the weapon that it holds

enum class Gait { Rests, Runs, Attacks };
// Sets flipX for an animal that faces left. One that comes or goes almost straight keeps the flipX that it has.
const Sprite* Beast(std::string_view key, Vec2 dir, Gait gait, int frame, bool& flipX);
inline constexpr int GallopFrames = 15;
int Gallop(double time, float fps);  // the frame at that time

bool HasPictures(std::string_view key);  // whether the pack can show this person ("CH:NAME") or animal

}  // namespace Dravo::View::Art
