#pragma once
#include <string>
#include <string_view>

#include "sim/base/Strings.h"
#include "sim/state/Ent.h"

// People who do not fight, and things that are used like them: a pump, a card table, a door. Npcs.cpp says what each
// kind offers; in town TownLife moves them.
namespace Dravo::Sim {

// A Traveler comes on a horse or a coach; a Mount is a horse whose rider has got off.
enum class Creature { Thing, Person, Horse, Mount, Cow, Pig, Hen, Traveler };

// What a person does with his hands in a house. What each looks like stands in view/world/ActsIndoors.cpp.
enum class Doing {
  None,  // he is outdoors
  Idle,
  Walk,
  Look,
  Take,
  Mug,
  Tend,
  Wipe,
  Scrub,
  Sing,
  Fork,
  Pump,
  Chat,
  Tray,
  Reach,
  Slide,
  Water,
  Drink,
  ChatDrink,
  Carry,
  Waltz,
  Write,
  Serve,
  PourBeer,
  PourRye,
  Count,
};

// The service that an Npc offers when the player uses it.
enum class Interact {
  None,
  Stable,  // the horse that comes once a boss is dead, to ride on
  Shopkeeper,
  Bargain,
  Camp,  // a fire that heals
  Smith,
  Gallery,
  Monte,
  MonteCard,
  Board,
  Pan,
  SaveTent,  // the player's own camp
  Doctor,
  Peddler,
  Prospector,
  Widow,
  HighCard,
  Challenge,
  Roulette,
  Wheel,
  PokerMachine,
  Chat,
  Town,  // the owner of a house
  Door,
  Hero,  // one who is not being played
  Graves,
  Armorer,
};

struct Npc : Ent {
  static constexpr std::string_view TentKit = "prop_tentkit";

  Interact kind = Interact::None;
  Creature creature = Creature::Thing;
  bool used = false;  // offers nothing any more
  std::string sprite;
  Vec2 to;  // where he walks
  float speed = 0;
  int index = 0;  // which one of several: a card, a door
  int uses = 0;   // how often his service can still be used; without one it counts up, for a change of words or load
  std::string name, talk;  // talk: what he says
  Id of;                   // the id of the house whose owner or door this is, or of the hero
  bool talked = false, seated = false;
  bool roam = false;  // walks about town
  bool act = false;   // is busy with his hands
  bool load = false;  // carries something
  Vec2 face{0, -1};
  float waitT = 0;    // until he goes on
  std::string chore;  // what he is busy with in town, by id
  float fade = 1;     // 0: out of sight behind a door; 1: in full view
  Doing indoor = Doing::None;

  bool Packed() const { return sprite == TentKit; }  // a tent that has not been used yet
  bool Arrived() const { return speed <= 0 || DistSq(pos, to) < 0.05f; }
};

}  // namespace Dravo::Sim
