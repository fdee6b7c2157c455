#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "forge/Palette.h"
#include "forge/Solid.h"

// People: one skeleton that takes a build, clothes, hair, a hat and a pose. They look south; their right hand is on the
// picture's left.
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

// Where the parts of a body are, for what is worn on them.
struct Joints {
  float hip = 0, shoulder = 0;      // heights
  float shoulderX = 0, waistX = 0;  // distances from the middle
  V3 head;
  V3 rightHand, leftHand;
  V3 knee[2], foot[2];  // right and left
  float rise = 0;       // how far up a step takes the body ...
  float late = 0;       // ... and what hangs on it, a little later
  V3 hem;               // and where its lower end swings
  V3 viewer{0, -1, 0};  // where whoever looks at it stands
  bool walking = false, armless = false, falls = false;

  bool Far(float side) const { return side * viewer.x < -0.3f; }  // what is worn on that side: 1 the left
};
using Wear = std::function<void(Model&, const Joints&)>;

// A body that has lost its feet. Angles are measured backwards from upright, in radians.
struct Fall {
  bool on = false;
  float back = 0, height = 1;  // of the hips: behind the feet; 1 is standing, 0 lying
  float trunk = 0, hips = 0, head = 0;
  float roll = 0;               // onto a side
  float thigh[2]{}, shin[2]{};  // right and left: forwards from hanging down
  V3 hand[2]{};                 // from the shoulders, x outwards; 0 hangs
  float hat = 0;                // 0 worn, 1 landed
};

struct Pose {
  bool walk = false;
  bool armless = false;  // the game draws the arms
  float phase = 0;       // of the walk, radians
  float spring = 0;      // of the walk: pixels that the body rises with each step; 0 glides
  float stride = 1;      // of the walk
  float heels = 0;       // of the walk: how far they fly up behind
  float breath = 0;      // rise of the chest
  float look = 0;        // the head turns, radians ...
  float nod = 0;         // ... and comes down
  float weight = 0;      // the hips and all above them go over one foot
  float throwBack = 0;   // the upper body bends back ...
  float throwSide = 0;   // ... and aside, radians
  float twist = 0;       // the shoulders turn, radians
  float arms = 0;        // 1: flung up
  float reach = 0;       // 1: the right hand is at `grip`
  float steady = 0;      // 1: the left hand is at `fore`
  float both = 0;        // 1: both hands point ahead
  float raise = 0;       // 1: the raised hands are up
  float sink = 0;        // the hips come down, the knees bend
  float lunge = 0;       // one foot ahead, the other behind
  float wide = 0;        // both feet further out
  float trail = 0;       // how far the hems are behind a sudden move
  V3 sway;               // where a cape still swings who has just stopped
  float aside = 0;       // where the legs go, when the body does not face there
  V3 grip{0, -0.24f, 0.4f}, fore{0, -0.3f, 0.4f};
  V3 viewer{0, -1, 0};  // where whoever looks at it stands
  Fall fall = {};
};

// What a boss does with his body when he calls, conjures or commands. Hands from the shoulders, x outwards.
struct Bearing {
  V3 right{0.2f, -0.04f, 0.4f}, left{0.12f, -0.02f, -0.25f};
  float back = 0.08f, side = 0, twist = 0, sink = 0, lunge = 0;
};

struct Person {
  explicit Person(std::string sheet, bool tall = false);

  std::string id;
  bool boss = false;   // a longer body under the same head
  bool rider = false;  // the player's: always on two boots that one can see
  bool sits = false;   // for a portrait, which paints the face itself
  int raises = 1;      // which hands a boss raises: 1 right, 2 left, 3 both
  Bearing casts;       // how

  // Against a plain figure of 1.
  struct Sizes {
    float legs = 1, trunk = 1, shoulders = 1, belly = 1, arms = 1;
  };
  Sizes sizes;
  float neck = 1, stoop = 0, stance = 1, armsOut = 0;
  LeftHand left = LeftHand::Hangs;

  int skinMat, hairMat, faceMat;
  Hair hairKind = Hair::Short;
  Face faceKind = Face::Shaven;
  int torso, front = -1, sleeves;
  float sleeveLength = 1, puff = 0;
  Pattern torsoPat = Pattern::None;
  int torsoMat2 = 0;
  float torsoPer = 0.08f;
  int trousers, boots;
  float bootHeight = 0.5f, legWidth = 1;
  Pattern legPat = Pattern::None;
  int legMat2 = 0;
  int skirt = -1;
  float skirtR = 0.3f, skirtTop = 0.15f, skirtPer = 0.08f;
  Pattern skirtPat = Pattern::None;
  int skirtMat2 = 0;
  int coat = -1;
  float coatLength = 0.6f, coatR = 0.22f, coatOpen = 0.06f;
  int belt = -1, buckle = -1, scarf = -1;
  float scarfSize = 1;
  bool scarfTail = true;
  Hat hatKind = Hat::Bareheaded;
  int hatMat = 0, bandMat = -1;
  float hatSize = 1;
  int rim = -1;  // what shines along his upper edges, where his black would be a hole in a dark place
  std::vector<Wear> wears;

  // A person is written as a sentence of these.
  using Name = std::string_view;
  Person& size(const Sizes& of);
  Person& skin(Name mat);
  Person& hair(Hair kind, Name mat);
  Person& face(Face kind, Name mat = {});
  Person& top(Name mat, Pattern pat = Pattern::None, Name mat2 = {}, float per = 0.08f);
  Person& sleeve(Name mat, float length = 1, float puffed = 0);
  Person& shirt(Name mat);  // shows where the coat is open
  Person& vest(Name mat, Name shirtMat);
  Person& legs(Name mat, Name bootMat = "boot", float bootTop = 0.5f, float width = 1);
  Person& legPattern(Pattern pat, Name mat2);
  Person& skirted(Name mat, float r = 0.3f, Pattern pat = Pattern::None, Name mat2 = {}, float per = 0.08f);
  Person& coatd(Name mat, float length, float r = 0.22f, float open = 0.06f);
  Person& belts(Name mat, Name buckleMat = "steel");
  Person& scarfs(Name mat, float wide = 1, bool tail = true);
  Person& hat(Hat kind, Name mat, Name band = {}, float scale = 1);
  Person& st(float out, float feet = 1, LeftHand hand = LeftHand::Hangs);
  Person& stoops(float amount);
  Person& necked(float length);
  Person& rimmed(Name mat);
  Person& raising(int hands, const Bearing& bearing);
  Person& with(Wear wear);
};

Model Build(const Person& person, const Pose& pose = {});

// Where a boss's empty hands and his shoulders are: of the model, not of the picture.
struct Hands {
  V3 right, left, rightShoulder, leftShoulder;
};
Hands HandsOf(const Person& person, const Pose& pose);

// A boss who raises his hands; share 1 is the height of it.
Pose CastingPose(const Person& boss, float raise = 1, float share = 1, float sink = 0);

// A boss in a fight: on bent knees, towards whom he fights. The game draws his arms.
Pose ReadyPose(float breath = 0);

// A boss who strikes: from -1, drawn back for it, to 1, thrown into it. The game draws his arms.
Pose StrikingPose(const Person& boss, float share);

// How people stand when they look in one of the eight directions, from the east to the left. Who goes sideways turns
// his chest and face a little to the viewer; `aside` is what is missing, for his legs and his gun.
struct Facing {
  Stand stand;
  float body = 0, aside = 0;
};
Facing FacingOf(int direction, bool open = false);  // open: who spreads his arms turns further

// === Things worn (Wear.cpp)
Wear hatInHands(int mat, int band);
Wear basket(std::string_view goods);  // on the left arm
Wear sack(std::string_view mat);      // over the left shoulder
Wear parcel(std::string_view mat, std::string_view string);
Wear shaft(std::string_view head, float broad);  // a broom, rake or fork, carried upright
Wear tools(std::string_view handle);             // a hammer through the belt, a folded rule in the pocket
Wear badge(std::string_view mat, float x = -0.085f, float proud = 0);  // the star of the law, with five points
Wear bandolier(std::string_view mat, int side = 1, std::string_view shells = "brass");
Wear strap(std::string_view mat, int side = 1);
Wear braces(std::string_view mat);
Wear star(std::string_view mat, float x = -0.085f);
Wear buttons(std::string_view mat, float gap = 0.05f, int n = 4, float proud = 0);  // proud: over a belly
Wear apron(std::string_view mat, float low = 0.12f, float width = 0.13f, float high = -0.02f);
Wear chaps(std::string_view mat, float width = 0.075f);
Wear pack(std::string_view mat, float width = 0.17f, float top = 0.08f, float deep = 0.1f);
Wear keg(std::string_view mat, float scale = 1, float up = 0);
Wear bedroll(std::string_view mat, std::string_view stripe = {}, float z = -0.02f, float width = 0.24f,
             float r = 0.075f);
Wear blanket(std::string_view mat);  // rolled over one shoulder
Wear coil(std::string_view mat, int side = 1);
Wear bag(std::string_view mat, int side = -1, float scale = 1, float z = 0);
Wear fur(std::string_view mat, float width = 1, float thick = 1);
Wear cape(std::string_view mat, float low = 0.3f, float r = 0.3f, float cut = 0);
Wear shoulderCape(std::string_view mat, float r = 0.27f, float low = 0.14f);
Wear epaulettes(std::string_view mat, float scale = 1);
Wear feather(std::string_view mat, float x = 0.1f, float tilt = 0.12f, float length = 0.26f, float up = 0.16f);
Wear sash(std::string_view mat, int side = 1, float length = 0.16f);
Wear gunbelt(std::string_view mat, bool two = true);
Wear goggles(std::string_view mat = "brass", float z = 0.1f);
Wear patch(std::string_view mat, V3 at, V3 half);
Wear woven(std::string_view cloth, Pattern pattern, std::string_view second, float size);  // skirts, coat tails, waists
Wear poncho(std::string_view mat, std::string_view bands, std::string_view hem, float low = 0.27f, float r = 0.33f);

// === The cast
std::vector<Person> Riders();
std::vector<Person> EnemyPeople();
std::vector<Person> Bosses();
std::vector<Person> Townsfolk();

}  // namespace Forge
