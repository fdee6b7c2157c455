#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "forge/Palette.h"
#include "forge/Solid.h"

// People: one skeleton with body sizes, clothes, hair, a hat and a pose. Their models face south, so the right hand has
// a negative x.
namespace Forge {

// clang-format off
enum class Hat {
  Bareheaded, Stetson, TallHat, Slouch, FlatHat, Sombrero, Bowler, TopHat, StrawHat, FlatCap, Kepi, Helmet, LampCap,
  HardHat, EngineerCap, Kerchief, FurCap, EarFlaps, Bonnet, Veil, Visor, Headband, Campaign, Bicorne, Planter,
  HighCrown, WideFlat, SunHat,
};
enum class Hair { Bald, Short, Jaw, Long, Bun, Braids, Tail, Wild, Sides };
enum class Face { Shaven, Moustache, Beard, LongBeard, Goatee, Whiskers, Walrus, Masked, Bushy, Stubble };
enum class LeftHand { Hangs, OnHip, BehindBack, InBelt, Folded, Carries };  // when standing
// clang-format on

// Cosine and sine of the angle at which the camera looks down: Solid.cpp.
inline constexpr float CameraCos = 0.896f, CameraSin = 0.444f;

// Where the parts of a posed body are, for accessories to be attached.
struct Joints {
  float hip = 0, shoulder = 0;      // heights
  float shoulderX = 0, waistX = 0;  // distances from the middle
  Vec3 head;
  Vec3 rightHand, leftHand;
  Vec3 knee[2], foot[2];  // right and left
  float bob = 0;          // how far the body is up in its step ...
  float lateBob = 0;      // ... and what hangs loosely on it, which follows a little later
  Vec3 hem;               // how far the lower edge of loose clothes swings
  Vec3 viewer{0, -1, 0};  // the direction of the camera, seen from this body
  bool walking = false, armless = false, falling = false;

  // Whether this side of the body (-1 right, 1 left) is turned away from the camera.
  bool Far(float side) const { return side * viewer.x < -0.3f; }
};
// Adds something worn or carried to the model.
using Accessory = std::function<void(Model&, const Joints&)>;

// A body that falls, lies or rolls. Angles are in radians, backwards from upright.
struct FallPose {
  bool on = false;
  float back = 0, height = 1;  // of the hips: how far behind the feet; 1 as when standing, 0 on the ground
  float trunk = 0, hips = 0, head = 0;
  float roll = 0;               // onto one side
  float thigh[2]{}, shin[2]{};  // right and left: forwards from straight down
  Vec3 hand[2]{};               // from the shoulder, x outwards; at 0 the arm hangs
  float hat = 0;                // from 0 on the head to 1 on the ground
};

struct Pose {
  bool walk = false;
  bool armless = false;  // the game draws the arms
  // Of the walk
  float phase = 0;     // radians
  float bounce = 0;    // how far the body rises with each step, in pixels
  float stride = 1;    // length
  float heelKick = 0;  // how far the heels fly up behind
  // Lengths in units, turns in radians
  float breath = 0;       // rise of the chest
  float headNod = 0;      // down
  float weightShift = 0;  // of the hips and all above them, over one foot
  float leanBack = 0;     // of the upper body
  float leanSide = 0;
  float twist = 0;  // of the shoulders
  // Where the hands are, each from 0 to 1
  float armsUp = 0;      // thrown up, as when hit
  float rightGrips = 0;  // the right hand is at `grip`
  float leftGrips = 0;   // the left hand is at `fore`
  float pointAhead = 0;  // both hands
  float raise = 0;       // as the boss's CastStyle says
  // Legs, in units but for the lunge
  float crouch = 0;                                  // the hips come down, the knees bend
  float lunge = 0;                                   // the left foot steps ahead, the right one back
  float legTurn = 0;                                 // the direction of the legs from that of the body, in radians
  Vec3 grip{0, -0.24f, 0.4f}, fore{0, -0.3f, 0.4f};  // where a weapon is held
  Vec3 viewer{0, -1, 0};                             // the direction of the camera, seen from this body
  FallPose fall = {};
};

// A boss's own pose when he summons, conjures or commands. Hands are measured from the shoulders, x outwards.
struct CastStyle {
  Vec3 right{0.2f, -0.04f, 0.4f}, left{0.12f, -0.02f, -0.25f};
  float leanBack = 0.08f, leanSide = 0, twist = 0, crouch = 0, lunge = 0;
};

struct Person {
  explicit Person(std::string sheet, bool tall = false);

  std::string id;
  bool boss = false;   // larger: a longer body under a head of the same size
  bool rider = false;  // one of the player's: both boots show from every side
  bool sits = false;   // for a portrait, which adds a face of its own
  int raises = 1;      // the hands that a boss raises when he casts: 1 right, 2 left, 3 both
  CastStyle castStyle;

  // 1 is the average.
  struct Sizes {
    float legs = 1, trunk = 1, shoulders = 1, belly = 1, arms = 1;
  };
  Sizes sizes;
  float neck = 1, stoop = 0, feetApart = 1, armsOut = 0;
  LeftHand left = LeftHand::Hangs;

  int skinMat, hairMat, faceMat;
  Hair hairKind = Hair::Short;
  Face faceKind = Face::Shaven;
  int torso, front = -1, sleeves;
  float sleeveLength = 1, puff = 0;
  Pattern torsoPattern = Pattern::None;
  int torsoMat2 = 0;
  float torsoPatternSize = 0.08f;
  int trousers, boots;
  float bootHeight = 0.5f, legWidth = 1;
  Pattern trouserPattern = Pattern::None;
  int trouserMat2 = 0;
  int skirtMat = -1;
  float skirtR = 0.3f, skirtTop = 0.15f, skirtPatternSize = 0.08f;
  Pattern skirtPattern = Pattern::None;
  int skirtMat2 = 0;
  int coatMat = -1;
  float coatLength = 0.6f, coatR = 0.22f, coatOpen = 0.06f;
  int beltMat = -1, buckle = -1, scarfMat = -1;
  float scarfSize = 1;
  bool scarfTail = true;
  Hat hatKind = Hat::Bareheaded;
  int hatMat = 0, bandMat = -1;
  float hatSize = 1;
  int rim = -1;  // the ramp of a rim light, for a person in black who would not be seen in a dark place
  std::vector<Accessory> accessories;

  // A person is written as a chain of these. They are in lower case because Hat, Hair and Face are types.
  using Name = std::string_view;  // of a ramp
  Person& size(const Sizes& of);
  Person& skin(Name mat);
  Person& hair(Hair kind, Name mat);
  Person& face(Face kind, Name mat = {});
  Person& top(Name mat, Pattern pat = Pattern::None, Name mat2 = {}, float per = 0.08f);
  Person& sleeve(Name mat, float length = 1, float puffed = 0);
  Person& shirt(Name mat);  // what shows under an open coat
  Person& vest(Name mat, Name shirtMat);
  Person& legs(Name mat, Name bootMat = "boot", float bootTop = 0.5f, float width = 1);
  Person& legPattern(Pattern pat, Name mat2);
  Person& skirt(Name mat, float r = 0.3f, Pattern pat = Pattern::None, Name mat2 = {}, float per = 0.08f);
  Person& coat(Name mat, float length, float r = 0.22f, float open = 0.06f);
  Person& belt(Name mat, Name buckleMat = "steel");
  Person& scarf(Name mat, float wide = 1, bool tail = true);
  Person& hat(Hat kind, Name mat, Name band = {}, float scale = 1);
  Person& stance(float out, float feet = 1, LeftHand hand = LeftHand::Hangs);
  Person& stoops(float amount);
  Person& necked(float length);
  Person& rimmed(Name mat);
  Person& raising(int hands, const CastStyle& style);
  Person& with(Accessory accessory);
};

Model Build(const Person& person, const Pose& pose = {});

constexpr int WalkFrames = 8;
float WalkPhase(int frame);  // for Pose::phase

// In the model's coordinates, for the arms that the game draws.
struct Hands {
  Vec3 right, left, rightShoulder, leftShoulder;
};
Hands HandsOf(const Person& person, const Pose& pose);

// A boss in a fight, whose arms the game draws. He rears up before a blow and throws himself into it.
enum class Stance { Ready, RearsUp, Strikes, Reels };
Pose FightingPose(const Person& boss, Stance stance);

// A boss who casts. raise is how far his hands are up, share how far his body has moved into the pose, both up to 1.
Pose CastingPose(const Person& boss, float raise = 1, float share = 1, float crouch = 0);

// The model's rotation for one of eight directions, counter-clockwise from the east. A person who looks sideways turns
// his chest and face a little to the camera; legTurn turns his legs and his gun back.
struct Facing {
  Transform transform;
  float body = 0, legTurn = 0;
};
Facing FacingOf(int direction, bool open = false);  // open: turned further, for spread arms

// === Accessories
Accessory hatInHands(int mat, int band);
Accessory basket(std::string_view goods);  // on the left arm
Accessory sack(std::string_view mat);      // over the left shoulder
Accessory parcel(std::string_view mat, std::string_view string);
Accessory shaft(std::string_view head, float broad);  // a broom, rake or fork, carried upright
Accessory tools(std::string_view handle);             // a hammer through the belt, a folded rule in the pocket
Accessory star(std::string_view mat, float x = -0.085f, float proud = 0);  // the star of the law, with five points
Accessory bandolier(std::string_view mat, int side = 1, std::string_view shells = "brass");
Accessory strap(std::string_view mat, int side = 1);
Accessory braces(std::string_view mat);
Accessory stud(std::string_view mat, float x = -0.085f);
Accessory buttons(std::string_view mat, float gap = 0.05f, int n = 4, float proud = 0);  // proud: over a belly
Accessory apron(std::string_view mat, float low = 0.12f, float width = 0.13f, float high = -0.02f);
Accessory chaps(std::string_view mat, float width = 0.075f);
Accessory pack(std::string_view mat, float width = 0.17f, float top = 0.08f, float deep = 0.1f);
Accessory keg(std::string_view mat, float scale = 1, float up = 0);
Accessory bedroll(std::string_view mat, std::string_view stripe = {}, float z = -0.02f, float width = 0.24f,
                  float r = 0.075f);
Accessory blanket(std::string_view mat);  // rolled over one shoulder
Accessory coil(std::string_view mat, int side = 1);
Accessory bag(std::string_view mat, int side = -1, float scale = 1, float z = 0);
Accessory fur(std::string_view mat, float width = 1, float thick = 1);
Accessory cape(std::string_view mat, float low = 0.3f, float r = 0.3f, float cut = 0);
Accessory shoulderCape(std::string_view mat, float r = 0.27f, float low = 0.14f);
Accessory epaulettes(std::string_view mat, float scale = 1);
Accessory feather(std::string_view mat, float x = 0.1f, float tilt = 0.12f, float length = 0.26f, float up = 0.16f);
Accessory sash(std::string_view mat, int side = 1, float length = 0.16f);
Accessory gunbelt(std::string_view mat, bool two = true);
Accessory goggles(std::string_view mat = "brass", float z = 0.1f);
Accessory patch(std::string_view mat, Vec3 at, Vec3 half);
// Skirts, coat tails, waists.
Accessory woven(std::string_view cloth, Pattern pattern, std::string_view second, float size);
Accessory poncho(std::string_view mat, std::string_view bands, std::string_view hem, float low = 0.27f,
                 float r = 0.33f);

// === The cast
std::vector<Person> Riders();
std::vector<Person> EnemyPeople();
std::vector<Person> Bosses();
std::vector<Person> Townsfolk();

}  // namespace Forge
