#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"

// The output of a tick: what happened, in order. The shell passes each event to the code that shows it or plays its
// sound (EventHandler.cpp) and empties the list. An event holds what may be gone by then; the rest is
// read off the world. The rules never read the list.
namespace Dravo::Sim {

// A plain event has a place and a direction, which its comment names in this order; one with * has a struct below.
// clang-format off
enum class Ev {
  Shot,           // * the rider fires
  EnemyShot,      // * an enemy or an ally fires
  HitThing,       // * a shot or blow ends on something without a wound; also a thud (Heavy)
  EnemyHurt,      // * an enemy or ally is wounded
  EnemyDie,       // * an enemy or ally
  PlayerHurt,     // * the rider is hit, if only on his armour
  PlayerDie,      // rider
  Explosion,      // *
  Pickup,         // * the rider takes something up
  ChestOpen,      // *
  Roll,           // * the rider, or the last boss
  Reload,         // rider
  PerfectReload,  // rider
  ReloadFail,     // rider
  SecretOpen,     // * a blast opens the wall of a secret room or of the vault
  Dice,           // * a die is thrown for the damage of a bullet
  Smoke,          // * from where the rider stands
  Lasso,          // rider; way to the one he throws it at
  BossPhase,      // * a boss's second or third phase begins
  Slam,           // where something heavy landed
  LandingMark,    // * something will land there
  Lane,           // * a shot will pass along it
  Throw,          // * something leaves a hand
  Root,           // where a net or bola holds the rider
  RockFall,       // where it landed
  Order,          // * an officer gives an order
  DoorsLock,      // middle of the room
  DoorsOpen,      // middle of the room
  RoomClear,      // rider
  BossEntrance,   // boss
  BossDie,        // *
  Legendary,      // * the rider first sees a legendary item
  Telegraph,      // * somebody is about to strike
  Text,           // * words in the air
  Heal,           // * the rider
  Flip,           // table
  PropBreak,      // * a prop breaks or burns away
  PlayingCard,    // * a card is drawn or thrown
  Revive,         // * something saves the rider from death
  Bugle,          // rider
  Flash,          // rider
  SlowTime,       // rider
  Spawn,          // where somebody will appear
  Fire,           // where it starts
  MirrorShot,     // rider, whose pocket mirror answers a wound
  Ricochet,       // where; new way
  Dry,            // rider
  Swap,           // rider
  Buy,            // seller or ware
  Denied,         // * the rider does not get what he wants
  PokerHand,      // * the drawn cards make a poker hand
  Bite,           // * teeth, or a trap
  Swipe,          // who; way
  Stable,         // the horse on which the rider leaves this floor
  Graze,          // no rule emits it. The screen has its answer ready for one that will
  Unlock,         // * something opens for good
  Slash,          // * the rider strikes by hand
  Rodeo,          // * the ride on the bull
  Hooked,         // * somebody hangs on a rope
  CannonFire,     // * a cannon is about to fire
  Shout,          // * a boss calls to others
  Alert,          // * an enemy that fights by hand has seen the rider
  Shock,          // * a wave runs out along the ground
  Daze,           // * a boss is dazed
  Maul,           // * a boss strikes by hand
  Encounter,      // * somebody on a floor does what he is paid for
  Saved,          // * the rider makes camp: the ride is saved, and the screen darkens
  Travel,         // rider, once where he leaves and once where he arrives
  WarningRing,    // * something is about to come there
  Talk,           // * opens a box that stops the world
  Reveal,         // * a boss's prizes come out
  TownMenu,       // * somebody opens a page
  Warp,           // * the rider goes through a door in town
  TrailStart,     // rider
  BountyCleared,  // boss
  MeleeHit,       // * a blow lands or turns a bullet away
  Fall,           // * the rider falls into a pit
  Gore,           // * a blow draws blood
  Gib,            // torso; way
  Stick,          // * a missile is left where it ends
  Arc,            // from; way to the other end
  Venom,          // from; way to the next victim
  Windup,         // * the rider swings back
  Full,           // rider, whose weapon is fully charged; aim
  Wrap,           // * a bola winds round legs
  Recoil,         // rider; way
  Cart,           // * carts and boats
  Mount,          // * the horse comes and goes
  Overheat,       // rider; aim
  Vault,          // the middle of the vault, as it opens
  Rebake,         // * the ground has changed, and is painted anew
  Slip,           // * oil is spilled, or somebody slips on it
  Hourglass,      // * prizes that were left are remembered, or come back
  Notice,         // * why the rider may not go on, in town
  Narrate,        // * a box of words, while the world goes on; no words: it closes
  PosseComes,     // the last boss's door, through which the posse rides in; way in
  LastFight,      // the last boss speaks, and then fights: his music comes back after the posse's
  GhostGone,      // *
  Bell,           // the enemy whose wound makes the gun ring
};
// clang-format on

// Colours of words, as 0xAARRGGBB.
inline constexpr uint32_t White = 0xFFFFFFFF, PaleGold = 0xFFFFE0A0, Salmon = 0xFFFF9070;

struct SimEvent {
  Ev type;
  Vec2 pos, dir;

  // Only the structs below write and read these
  int code = 0;
  int who = 0;
  float value = 0;
  std::string text = {};
  uint32_t color = White;
};

// How an enemy was wounded, for the screen.
enum class Wound { Plain, Crit, Burn, Poison, Blast, Arc, Count };

// Causes of death without a killer. Deaths are stored by these ids, or by the id of the killer.
namespace Cause {
inline constexpr std::string_view OwnDynamite = "self_dynamite", Fire = "fire", Oil = "oil", OwnOil = "oilskin",
                                  Trap = "trap", Rockfall = "rockfall", Pit = "pit", Explosion = "explosion";
}

// === Emit(CartEvent{...}) makes one, CartEvent::Of(e) reads it. `who` is the id of whoever does it, or to whom it
// happens; he may be gone by then. Names and words are for the player, weapons are ids.

// Something that lasts for `seconds`, or comes after them.
template <Ev Kind>
struct TimedEvent {
  Vec2 at;
  float seconds = 0;
  Vec2 dir = {};
  static TimedEvent Of(const SimEvent& e) { return {e.pos, e.value, e.dir}; }
  operator SimEvent() const { return {Kind, at, dir, 0, 0, seconds}; }
};
using SmokeEvent = TimedEvent<Ev::Smoke>;
using LandingMarkEvent = TimedEvent<Ev::LandingMark>;
using LaneEvent = TimedEvent<Ev::Lane>;
using CannonFireEvent = TimedEvent<Ev::CannonFire>;
using DazeEvent = TimedEvent<Ev::Daze>;
using SavedEvent = TimedEvent<Ev::Saved>;
using WarningRingEvent = TimedEvent<Ev::WarningRing>;
using WrapEvent = TimedEvent<Ev::Wrap>;

template <Ev Kind>
struct WordsEvent {
  int who = 0;
  Vec2 at;
  std::string_view words = {};  // of a talk: his name, "|" and what he says
  static WordsEvent Of(const SimEvent& e) { return {e.who, e.pos, e.text}; }
  operator SimEvent() const { return {Kind, at, {}, 0, who, 0, std::string(words)}; }
};
using OrderEvent = WordsEvent<Ev::Order>;
using DeniedEvent = WordsEvent<Ev::Denied>;
using ShoutEvent = WordsEvent<Ev::Shout>;
using TalkEvent = WordsEvent<Ev::Talk>;
using NoticeEvent = WordsEvent<Ev::Notice>;
using NarrateEvent = WordsEvent<Ev::Narrate>;

template <Ev Kind>
struct NamedEvent {
  Vec2 at;
  std::string_view name;
  uint32_t color = White;
  static NamedEvent Of(const SimEvent& e) { return {e.pos, e.text, e.color}; }
  operator SimEvent() const { return {Kind, at, {}, 0, 0, 0, std::string(name), color}; }
};
using BossDieEvent = NamedEvent<Ev::BossDie>;
using LegendaryEvent = NamedEvent<Ev::Legendary>;
using PokerHandEvent = NamedEvent<Ev::PokerHand>;

template <Ev Kind>
struct HealthEvent {
  Vec2 at;
  int halves = 0;  // of a heart
  Vec2 dir = {};   // of the blow
  static HealthEvent Of(const SimEvent& e) { return {e.pos, int(e.value), e.dir}; }
  operator SimEvent() const { return {Kind, at, dir, 0, 0, float(halves)}; }
};
using PlayerHurtEvent = HealthEvent<Ev::PlayerHurt>;
using HealEvent = HealthEvent<Ev::Heal>;

template <Ev Kind>
struct RoundEvent {
  Vec2 middle;
  float radius = 0;
  static RoundEvent Of(const SimEvent& e) { return {e.pos, e.value}; }
  operator SimEvent() const { return {Kind, middle, {}, 0, 0, radius}; }
};
using ExplosionEvent = RoundEvent<Ev::Explosion>;
using RebakeEvent = RoundEvent<Ev::Rebake>;

struct ShotEvent {
  Vec2 muzzle, aim;
  std::string_view weapon;
  int bullets = 1;
  uint32_t flash = White;
  static ShotEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.text, int(e.value), e.color}; }
  operator SimEvent() const { return {Ev::Shot, muzzle, aim, 0, 0, float(bullets), std::string(weapon), flash}; }
};

struct SlashEvent {
  Vec2 hands, aim;
  std::string_view weapon;
  float reach = 0;
  static SlashEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.text, e.value}; }
  operator SimEvent() const { return {Ev::Slash, hands, aim, 0, 0, reach, std::string(weapon)}; }
};

struct WindupEvent {
  Vec2 at, aim;
  std::string_view weapon;
  static WindupEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.text}; }
  operator SimEvent() const { return {Ev::Windup, at, aim, 0, 0, 0, std::string(weapon)}; }
};

struct DiceEvent {
  Vec2 at;
  int number = 1;  // half of it is the factor on the damage
  static DiceEvent Of(const SimEvent& e) { return {e.pos, int(e.value)}; }
  operator SimEvent() const { return {Ev::Dice, at, {}, 0, 0, float(number)}; }
};

struct TelegraphEvent {
  int who = 0;
  Vec2 torso;
  static TelegraphEvent Of(const SimEvent& e) { return {e.who, e.pos}; }
  operator SimEvent() const { return {Ev::Telegraph, torso, {}, 0, who}; }
};

struct BossPhaseEvent {
  Vec2 at;
  int phase = 1;  // 1 as the second begins
  std::string_view title;
  static BossPhaseEvent Of(const SimEvent& e) { return {e.pos, int(e.value), e.text}; }
  operator SimEvent() const { return {Ev::BossPhase, at, {}, 0, 0, float(phase), std::string(title)}; }
};

struct GhostGoneEvent {
  Vec2 torso;
  bool large = false;
  static GhostGoneEvent Of(const SimEvent& e) { return {e.pos, e.code > 0}; }
  operator SimEvent() const { return {Ev::GhostGone, torso, {}, large}; }
};

struct HitThingEvent {
  enum On {
    Dirt,
    Metal,  // also where an enemy's shot ends on a wall, which leaves no hole
    Wood,
    Heavy,  // a thud, lighter than Slam
  };
  Vec2 at, dir;
  On on = Dirt;
  std::string_view weapon = {};  // the bullet's, if the rider's side fired it
  static HitThingEvent Of(const SimEvent& e) { return {e.pos, e.dir, On(e.code), e.text}; }
  operator SimEvent() const { return {Ev::HitThing, at, dir, on, 0, 0, std::string(weapon)}; }
};

struct EnemyShotEvent {
  int who = 0;
  Vec2 muzzle, dir;
  bool ally = false;
  static EnemyShotEvent Of(const SimEvent& e) { return {e.who, e.pos, e.dir, e.code > 0}; }
  operator SimEvent() const { return {Ev::EnemyShot, muzzle, dir, ally, who}; }
};

struct EnemyHurtEvent {
  Vec2 at, dir;  // torso; way of the blow
  float damage = 0;
  Wound kind = Wound::Plain;
  static EnemyHurtEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.value, Wound(e.code)}; }
  operator SimEvent() const { return {Ev::EnemyHurt, at, dir, int(kind), 0, damage}; }
};

struct EnemyDieEvent {
  enum Build { Plain, Boss, Flyer };
  Vec2 at, dir;
  Build build = Plain;
  std::string_view sprite;
  uint32_t tint = White;
  bool animal = false;
  static EnemyDieEvent Of(const SimEvent& e) { return {e.pos, e.dir, Build(e.code), e.text, e.color, e.value > 0}; }
  operator SimEvent() const { return {Ev::EnemyDie, at, dir, build, 0, float(animal), std::string(sprite), tint}; }
};

struct PickupEvent {
  Vec2 at;
  PickupKind kind{};
  std::string_view name;
  uint32_t color = White;
  Rarity rarity = Rarity::Common;  // of an item
  static PickupEvent Of(const SimEvent& e) {
    return {e.pos, PickupKind(e.code), e.text, e.color, Rarity(int(e.value))};
  }
  operator SimEvent() const { return {Ev::Pickup, at, {}, int(kind), 0, float(int(rarity)), std::string(name), color}; }
};

struct ChestOpenEvent {
  Vec2 at;
  Rarity tier = Rarity::Common;
  static ChestOpenEvent Of(const SimEvent& e) { return {e.pos, Rarity(e.code)}; }
  operator SimEvent() const { return {Ev::ChestOpen, at, {}, int(tier)}; }
};

struct RollEvent {
  Vec2 at, dir;
  bool byBoss = false;
  static RollEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.code > 0}; }
  operator SimEvent() const { return {Ev::Roll, at, dir, byBoss}; }
};

struct SecretOpenEvent {
  Vec2 door;
  bool vault = false;
  static SecretOpenEvent Of(const SimEvent& e) { return {e.pos, e.code > 0}; }
  operator SimEvent() const { return {Ev::SecretOpen, door, {}, vault}; }
};

struct ReviveEvent {
  Vec2 at;
  std::string_view savedBy;  // the item or the service, as the banner names it
  bool blast = false;
  static ReviveEvent Of(const SimEvent& e) { return {e.pos, e.text, e.code > 0}; }
  operator SimEvent() const { return {Ev::Revive, at, {}, blast, 0, 0, std::string(savedBy)}; }
};

struct HookedEvent {
  Vec2 at, rope;  // at: who holds the rope; rope: from him to its hook
  bool byBoss = false;
  static HookedEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.code > 0}; }
  operator SimEvent() const { return {Ev::Hooked, at, rope, byBoss}; }
};

struct ShockEvent {
  Vec2 middle;
  float speed = 0, reach = 0;  // speed: tiles a second
  static ShockEvent Of(const SimEvent& e) { return {e.pos, e.dir.x, e.value}; }
  operator SimEvent() const { return {Ev::Shock, middle, {speed, 0}, 0, 0, reach}; }
};

struct WarpEvent {
  Vec2 at;  // his new place
  bool intoHouse = false;
  static WarpEvent Of(const SimEvent& e) { return {e.pos, e.code > 0}; }
  operator SimEvent() const { return {Ev::Warp, at, {}, intoHouse}; }
};

struct FallEvent {
  enum What { OverTheEdge, BackOnTheGround };
  Vec2 at;
  What what = OverTheEdge;
  static FallEvent Of(const SimEvent& e) { return {e.pos, What(e.code)}; }
  operator SimEvent() const { return {Ev::Fall, at, {}, what}; }
};

struct GoreEvent {
  Vec2 at, dir;  // torso; way of the blow
  bool crit = false;
  static GoreEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.code > 0}; }
  operator SimEvent() const { return {Ev::Gore, at, dir, crit}; }
};

struct StickEvent {
  Vec2 at, dir;
  bool atRangeEnd = false;  // otherwise in a wall
  static StickEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.code > 0}; }
  operator SimEvent() const { return {Ev::Stick, at, dir, atRangeEnd}; }
};

struct SlipEvent {
  enum What { OilSpilled, SomebodySlips };
  Vec2 at;
  What what = OilSpilled;
  Vec2 dir = {};  // which way the one who slips looks
  static SlipEvent Of(const SimEvent& e) { return {e.pos, What(e.code), e.dir}; }
  operator SimEvent() const { return {Ev::Slip, at, dir, what}; }
};

struct HourglassEvent {
  Vec2 at;            // one of the prizes
  bool back = false;  // the prizes come back; otherwise they are remembered
  static HourglassEvent Of(const SimEvent& e) { return {e.pos, e.code > 0}; }
  operator SimEvent() const { return {Ev::Hourglass, at, {}, back}; }
};

struct ThrowEvent {
  int who = 0;
  Vec2 from, dir;
  enum What { Thing, Wolf } what = Thing;
  static ThrowEvent Of(const SimEvent& e) { return {e.who, e.pos, e.dir, What(e.code)}; }
  operator SimEvent() const { return {Ev::Throw, from, dir, what, who}; }
};

struct BiteEvent {
  Vec2 at, dir;
  enum What { Teeth, TrapShuts, TrapSet } what = Teeth;
  static BiteEvent Of(const SimEvent& e) { return {e.pos, e.dir, What(e.code)}; }
  operator SimEvent() const { return {Ev::Bite, at, dir, what}; }
};

struct AlertEvent {
  enum Kind { Fuse, Growl, Blade };
  int who = 0;
  Vec2 at;
  float seconds = 0;  // how long it stands and shows itself
  Kind kind = Blade;
  static AlertEvent Of(const SimEvent& e) { return {e.who, e.pos, e.value, Kind(e.code)}; }
  operator SimEvent() const { return {Ev::Alert, at, {}, kind, who, seconds}; }
};

struct MaulEvent {
  Vec2 middle, dir;
  float reach = 1;
  bool around = false;
  static MaulEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.value, e.code > 0}; }
  operator SimEvent() const { return {Ev::Maul, middle, dir, around, 0, reach}; }
};

struct TextEvent {
  int who = 0;  // over whose head the words stand: they follow the rider or a living enemy
  Vec2 at;      // the place of words that follow nobody
  float seconds = 0;
  std::string_view words;
  uint32_t color = White;
  bool said = false;  // he says it aloud; otherwise it tells what befalls him
  static TextEvent Of(const SimEvent& e) { return {e.who, e.pos, e.value, e.text, e.color, e.code > 0}; }
  operator SimEvent() const { return {Ev::Text, at, {}, said, who, seconds, std::string(words), color}; }
};

struct EncounterEvent {
  enum Kind { Smith, Gallery, Monte, Board, Pan, Armor };
  Vec2 at;
  Kind kind = Smith;
  static EncounterEvent Of(const SimEvent& e) { return {e.pos, Kind(e.code)}; }
  operator SimEvent() const { return {Ev::Encounter, at, {}, kind}; }
};

struct PropBreakEvent {
  Vec2 at;
  PropKind kind{};
  static PropBreakEvent Of(const SimEvent& e) { return {e.pos, PropKind(e.code)}; }
  operator SimEvent() const { return {Ev::PropBreak, at, {}, int(kind)}; }
};

struct PlayingCardEvent {
  Vec2 at;
  int card = 0;         // 0 to 51; in the marked deck 0 to 4
  bool marked = false;  // dealt from the marked deck, otherwise drawn for the hand
  static PlayingCardEvent Of(const SimEvent& e) { return {e.pos, int(e.value), e.code > 0}; }
  operator SimEvent() const { return {Ev::PlayingCard, at, {}, marked, 0, float(card)}; }
};

struct UnlockEvent {
  enum Kind { Weapon, Bonus, Kit, Deed, Rider };  // how it was earned. The id is that of the item, or of the rider
  Vec2 at;
  Kind kind = Weapon;
  std::string_view id;
  static UnlockEvent Of(const SimEvent& e) { return {e.pos, Kind(e.code), e.text}; }
  operator SimEvent() const { return {Ev::Unlock, at, {}, kind, 0, 0, std::string(id)}; }
};

struct RodeoEvent {
  enum What { SetsOff, Rams, Ends };
  Vec2 at, dir;
  What what = SetsOff;
  static RodeoEvent Of(const SimEvent& e) { return {e.pos, e.dir, What(e.code)}; }
  operator SimEvent() const { return {Ev::Rodeo, at, dir, what}; }
};

struct TownMenuEvent {
  enum Page { House, Graveyard, Map, Ledger };
  Vec2 at;
  Page page = House;
  std::string_view house = {};  // the id of the house that opens its page
  static TownMenuEvent Of(const SimEvent& e) { return {e.pos, Page(e.code), e.text}; }
  operator SimEvent() const { return {Ev::TownMenu, at, {}, page, 0, 0, std::string(house)}; }
};

struct RevealEvent {
  enum What { Opens, OpensFlawless, OpensOnNothing, Prize, FlawlessPrize };
  Vec2 at;
  What what = Prize;
  std::string_view words = {};
  Vec2 half = {};  // half the size of the ground that is cleared of corpses
  static RevealEvent Of(const SimEvent& e) { return {e.pos, What(e.code), e.text, e.dir}; }
  operator SimEvent() const { return {Ev::Reveal, at, half, what, 0, 0, std::string(words)}; }
};

struct MeleeHitEvent {
  Vec2 at, dir;
  std::string_view weapon;
  enum What { Wounds, Crit, Parries } what = Wounds;  // the last: it turns a bullet away
  int struck = 1;                                     // enemies
  static MeleeHitEvent Of(const SimEvent& e) { return {e.pos, e.dir, e.text, What(e.code), int(e.value)}; }
  operator SimEvent() const { return {Ev::MeleeHit, at, dir, what, 0, float(struck), std::string(weapon)}; }
};

struct CartEvent {
  enum What { Boarded, Crashed, Shoved, Rammed, BoatBoarded, BoatStopped };
  Vec2 at, dir;
  What what = Boarded;
  static CartEvent Of(const SimEvent& e) { return {e.pos, e.dir, What(e.code)}; }
  operator SimEvent() const { return {Ev::Cart, at, dir, what}; }
};

struct MountEvent {
  enum What { Leaves, Called, Mounted };
  Vec2 at, dir;
  What what = Called;
  static MountEvent Of(const SimEvent& e) { return {e.pos, e.dir, What(e.code)}; }
  operator SimEvent() const { return {Ev::Mount, at, dir, what}; }
};

}  // namespace Dravo::Sim
