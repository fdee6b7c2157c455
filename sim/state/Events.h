#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"

// What happened in a tick, in order: w.Emit(FireEvent{at}). The shell hands each event to the function `On` that takes
// it, which shows it and plays its sound, and then empties the list. An event holds what may be gone by then, its words
// included; the rest is read off the world. The rules never read the list.
//
// Each heading is the file in view/world that answers the events below it. `at` is the place and `dir` the direction;
// `who` is the id of the enemy, the player or the person who does it, or to whom it happens. A weapon is an id, names
// and words are for the player to read.
namespace Dravo::Sim {

// Colours of words, as 0xAARRGGBB.
inline constexpr uint32_t White = 0xFFFFFFFF, PaleGold = 0xFFFFE0A0, Salmon = 0xFFFF9070;

// Causes of death without a killer. Deaths are stored by these ids, or by the id of the killer.
namespace Cause {
inline constexpr std::string_view OwnDynamite = "self_dynamite", Fire = "fire", Oil = "oil", OwnOil = "oilskin",
                                  Trap = "trap", Rockfall = "rockfall", Pit = "pit", Explosion = "explosion";
}

// === WeaponFeedback: the player's weapons

struct ShotEvent {
  Vec2 muzzle, aim;
  std::string weapon;
  int bullets = 1;
  uint32_t flash = White;
};

struct WindupEvent {  // the player swings back
  std::string weapon;
};

struct SlashEvent {
  Vec2 hands, aim;
  std::string weapon;
  float reach = 0;
};

struct MeleeHitEvent {  // a blow lands or turns a bullet away
  Vec2 at;
  std::string weapon;
  enum What { Wounds, Crit, Parries } what = Wounds;  // the last: it turns a bullet away
  int struck = 1;                                     // enemies
};

struct BellEvent {};  // a wound makes the gun ring
struct FullEvent {};  // the weapon is fully charged
struct RecoilEvent {
  Vec2 at, dir;
};
struct OverheatEvent {
  Vec2 at, aim;
};

struct DryEvent {};  // out of ammo
struct SwapEvent {};
struct ReloadEvent {};
struct PerfectReloadEvent {};
struct ReloadFailEvent {};

struct DiceEvent {  // a die is thrown for the damage of a bullet
  int number = 1;   // half of it is the factor on the damage
};

struct PlayingCardEvent {
  Vec2 at;
  int card = 0;         // 0 to 51; in the marked deck 0 to 4
  bool marked = false;  // dealt from the marked deck, otherwise drawn for the hand
};

struct PokerHandEvent {  // the drawn cards make a poker hand
  std::string name;
  uint32_t color = White;
};

struct MirrorShotEvent {  // the pocket mirror answers a wound
  Vec2 at;
};

struct GrazeEvent {};  // no rule emits it. The screen has its answer ready for one that will

// === PlayerFeedback: what happens to the player, and the items that he uses

struct PlayerHurtEvent {  // if only on his armour
  Vec2 at;
  int halves = 0;  // of a heart
  Vec2 dir = {};   // of the blow
};

struct PlayerDieEvent {
  Vec2 at;
};

struct HealEvent {
  Vec2 at;
  int halves = 0;  // of a heart
};

struct ReviveEvent {  // something saves the player from death
  Vec2 at;
  std::string savedBy;  // the item or the service, as the banner names it
  bool blast = false;
};

struct RollEvent {
  Vec2 at, dir;
  bool byBoss = false;  // the last one
};

struct FallEvent {  // into a pit
  enum What { OverTheEdge, BackOnTheGround };
  Vec2 at;
  What what = OverTheEdge;
};

struct RootEvent {};  // a net or bola holds the player

struct HookedEvent {  // an enemy or the player hangs on a rope
  Vec2 at, rope;      // at: who holds the rope; rope: from him to its hook
  bool byBoss = false;
};

struct SmokeEvent {
  Vec2 at;
  float seconds = 0;
};

struct FlashEvent {
  Vec2 at;
};

struct LassoEvent {};
struct BugleEvent {};
struct SlowTimeEvent {};

struct RodeoEvent {  // the ride on the bull
  enum What { SetsOff, Rams, Ends };
  Vec2 at, dir;
  What what = SetsOff;
};

struct MountEvent {  // the horse
  enum What { Leaves, Called, Mounted };
  Vec2 at;
  What what = Called;
};

// === HitFeedback: where shots end, blasts, and what breaks

struct HitThingEvent {  // a shot or blow ends on something without a wound; also a thud
  enum On {
    Dirt,
    Metal,  // also where an enemy's shot ends on a wall, which leaves no hole
    Wood,
    Heavy,  // a thud, lighter than Slam
  };
  Vec2 at, dir;
  On on = Dirt;
  std::string weapon = {};  // the bullet's, if the player's side fired it
};

struct RicochetEvent {
  Vec2 at;
};

struct StickEvent {  // a missile is left where it ends
  Vec2 at, dir;
  bool atRangeEnd = false;  // otherwise in a wall
};

struct ExplosionEvent {
  Vec2 middle;
  float radius = 0;
};

struct FireEvent {  // something catches fire
  Vec2 at;
};

struct PropBreakEvent {  // or burns away
  Vec2 at;
  PropKind kind{};
};

struct FlipEvent {  // of a table
  Vec2 at;
};

struct SlipEvent {
  enum What { OilSpilled, EnemySlips };
  Vec2 at;
  What what = OilSpilled;
  Vec2 dir = {};  // which way the enemy looks
};

// === EnemyFeedback: what enemies and allies do, and their wounds

struct EnemyShotEvent {
  int who = 0;
  Vec2 muzzle, dir;
  bool ally = false;
};

struct ThrowEvent {  // something leaves a hand, the player's as well
  int who = 0;
  Vec2 from;
  enum What { Thing, Wolf } what = Thing;
};

struct TelegraphEvent {  // an enemy is about to strike
  int who = 0;
  Vec2 torso;
};

struct AlertEvent {  // an enemy that fights by hand has seen the player
  enum Kind { Fuse, Growl, Blade };
  int who = 0;
  Vec2 at;
  float seconds = 0;  // how long it stands and shows itself
  Kind kind = Blade;
};

struct BiteEvent {  // teeth, or a trap
  Vec2 at;
  enum What { Teeth, TrapShuts, TrapSet } what = Teeth;
};

struct SwipeEvent {};
struct SpawnEvent {};  // an enemy or an ally will appear

struct OrderEvent {  // an officer gives an order
  int who = 0;
  Vec2 at;
  std::string words;
};

enum class Wound { Plain, Crit, Burn, Poison, Blast, Arc, Count };

struct EnemyHurtEvent {
  Vec2 at, dir;  // torso; way of the blow
  float damage = 0;
  Wound kind = Wound::Plain;
};

struct GoreEvent {  // a blow draws blood
  Vec2 at, dir;     // torso; way of the blow
  bool crit = false;
};

struct GibEvent {  // a cannon ball leaves nothing of an enemy
  Vec2 torso, dir;
};

struct ArcEvent {  // lightning leaps from one enemy to another
  Vec2 from, way;
};

struct VenomEvent {  // poison leaps in the same way
  Vec2 from, way;
};

struct WrapEvent {  // a bola winds round legs
  Vec2 at;
  float seconds = 0;
};

struct EnemyDieEvent {
  enum Build { Plain, Boss, Flyer };
  Vec2 at, dir;
  Build build = Plain;
  std::string sprite;
  uint32_t tint = White;
  bool animal = false;
};

struct GhostGoneEvent {
  Vec2 torso;
  bool large = false;
};

// === BossFeedback: what bosses do, and the warnings on the ground

struct BossPhaseEvent {
  Vec2 at;
  int phase = 1;  // 1 as the second begins
  std::string title;
};

struct ShoutEvent {  // a boss calls to others
  int who = 0;
  std::string words;
};

struct MaulEvent {  // a boss strikes by hand
  Vec2 middle, dir;
  float reach = 1;
  bool around = false;
};

struct DazeEvent {
  Vec2 at;
  float seconds = 0;
};

struct SlamEvent {  // something heavy lands
  Vec2 at;
};

struct ShockEvent {  // a wave runs out along the ground
  Vec2 middle;
  float speed = 0, reach = 0;  // speed: tiles a second
};

struct RockFallEvent {
  Vec2 at;
};

// Something comes there after so many seconds: it lands, it appears, a shot passes, a cannon fires.
struct LandingMarkEvent {
  Vec2 at;
  float seconds = 0;
};
struct WarningRingEvent {
  Vec2 at;
  float seconds = 0;
};
struct LaneEvent {
  Vec2 from, dir;
  float seconds = 0;
};
struct CannonFireEvent {
  Vec2 at, dir;
  float seconds = 0;
};

struct BossDieEvent {
  Vec2 at;
  std::string name;
};
struct BountyClearedEvent {};

// === FloorFeedback: loot, doors, folk, and words in the air

struct TextEvent {
  int who = 0;  // the words stand over his head, and follow the player or a living enemy
  Vec2 at;      // the place of all other words
  float seconds = 0;
  std::string words;
  uint32_t color = White;
  bool said = false;  // he says it aloud; otherwise it tells what befalls him
};

struct DeniedEvent {  // the player does not get what he wants
  int who = 0;
  Vec2 at;
  std::string words;
};

struct NoticeEvent {  // why the player may not go on, in town
  std::string words;
};

struct PickupEvent {
  Vec2 at;
  PickupKind kind{};
  std::string name;
  uint32_t color = White;
  Rarity rarity = Rarity::Common;  // of an item
};

struct LegendaryEvent {  // the player first sees a legendary item
  Vec2 at;
  std::string name;
};

struct ChestOpenEvent {
  Vec2 at;
  Rarity tier = Rarity::Common;
};

struct RevealEvent {  // a boss's prizes come out
  enum What { Opens, OpensFlawless, OpensOnNothing, Prize, FlawlessPrize };
  Vec2 at;
  What what = Prize;
  std::string words = {};
  Vec2 half = {};  // half the size of the ground that is cleared of corpses
};

struct HourglassEvent {
  Vec2 at;            // one of the prizes
  bool back = false;  // the prizes come back; otherwise they are remembered
};

struct BuyEvent {};
struct StableEvent {};  // the player leaves this floor on a horse

struct EncounterEvent {  // a person on this floor does what he is paid for
  enum Kind { Smith, Gallery, Monte, Board, Pan, Armor };
  Vec2 at;
  Kind kind = Smith;
};

struct DoorsLockEvent {};
struct DoorsOpenEvent {};
struct RoomClearEvent {};

struct SecretOpenEvent {  // a blast opens the wall of a secret room or of the vault
  Vec2 door;
  bool vault = false;
};

struct VaultEvent {  // the vault opens
  Vec2 middle;
};

struct RebakeEvent {  // the ground has changed, and is painted anew
  Vec2 middle;
  float radius = 0;
};

struct CartEvent {  // and boats
  enum What { Boarded, Crashed, Shoved, Rammed, BoatBoarded, BoatStopped };
  Vec2 at, dir;
  What what = Boarded;
};

struct TravelEvent {  // once where the player leaves and once where he arrives
  Vec2 at;
};

struct SavedEvent {  // the player makes camp: the run is saved, and the screen darkens
  Vec2 at;
  float seconds = 0;
};

// === GameRootEvents, in view/shell: pages, talks and music

struct UnlockEvent {                              // something opens for good
  enum Kind { Weapon, Bonus, Kit, Deed, Rider };  // how it was earned. The id is that of the item, or of the hero
  Kind kind = Weapon;
  std::string id;
};

struct TalkEvent {  // a box that stops the world
  int who = 0;
  Vec2 at;
  std::string words;  // his name, "|" and what he says
};

struct NarrateEvent {  // a box of words, while the world goes on
  std::string words;   // none: it closes
};

struct TownMenuEvent {  // a page opens
  enum Page { House, Graveyard, Map, Ledger };
  Page page = House;
  std::string house = {};  // the id of the house that opens its page
};

struct WarpEvent {  // the player goes through a door in town
  bool intoHouse = false;
};

struct TrailStartEvent {};

struct BossEntranceEvent {
  Vec2 at;
};
struct PosseComesEvent {};  // through the last boss's door
struct LastFightEvent {};   // the last boss speaks, and then fights: his music comes back after the posse's

// One of them. A struct, so that a header can name it without this one.
// clang-format off
struct SimEvent : std::variant<
    ShotEvent, WindupEvent, SlashEvent, MeleeHitEvent, BellEvent, FullEvent, RecoilEvent, OverheatEvent, DryEvent,
    SwapEvent, ReloadEvent, PerfectReloadEvent, ReloadFailEvent, DiceEvent, PlayingCardEvent, PokerHandEvent,
    MirrorShotEvent, GrazeEvent,
    PlayerHurtEvent, PlayerDieEvent, HealEvent, ReviveEvent, RollEvent, FallEvent, RootEvent, HookedEvent, SmokeEvent,
    FlashEvent, LassoEvent, BugleEvent, SlowTimeEvent, RodeoEvent, MountEvent,
    HitThingEvent, RicochetEvent, StickEvent, ExplosionEvent, FireEvent, PropBreakEvent, FlipEvent, SlipEvent,
    EnemyShotEvent, ThrowEvent, TelegraphEvent, AlertEvent, BiteEvent, SwipeEvent, SpawnEvent, OrderEvent,
    EnemyHurtEvent, GoreEvent, GibEvent, ArcEvent, VenomEvent, WrapEvent, EnemyDieEvent, GhostGoneEvent,
    BossPhaseEvent, ShoutEvent, MaulEvent, DazeEvent, SlamEvent, ShockEvent, RockFallEvent, LandingMarkEvent,
    WarningRingEvent, LaneEvent, CannonFireEvent, BossDieEvent, BountyClearedEvent,
    TextEvent, DeniedEvent, NoticeEvent, PickupEvent, LegendaryEvent, ChestOpenEvent, RevealEvent, HourglassEvent,
    BuyEvent, StableEvent, EncounterEvent, DoorsLockEvent, DoorsOpenEvent, RoomClearEvent, SecretOpenEvent, VaultEvent,
    RebakeEvent, CartEvent, TravelEvent, SavedEvent,
    UnlockEvent, TalkEvent, NarrateEvent, TownMenuEvent, WarpEvent, TrailStartEvent, BossEntranceEvent,
    PosseComesEvent, LastFightEvent> {
  using variant::variant;
  // Written out in Events.cpp, or each file that emits an event takes twice as long to compile.
  SimEvent(const SimEvent& other);
  SimEvent(SimEvent&& other) noexcept;
  SimEvent& operator=(const SimEvent& other);
  SimEvent& operator=(SimEvent&& other) noexcept;
  ~SimEvent();
};
// clang-format on

}  // namespace Dravo::Sim
