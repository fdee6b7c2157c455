#pragma once
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What entities have in common, except bullets. Each kind is a plain record in a small header (Player, Enemy, Prop,
// Pickup, Hazard, Bomb, Npc, Companions); the rules are operations of World and functions beside it. World::Make
// creates them. They keep their address until the next floor, also when they are dead, since bullets, the dog, allies
// and the screen may still point at them; only bullets, hazards and bombs are reused. Times are seconds and count down
// unless said otherwise. The player's health is counted in half hearts.
namespace Dravo::Sim {

struct Ent {
  int id = 0;  // the player is 1
  Vec2 pos;
  float r = 0.3f;
  bool dead = false;
  float flash = 0;  // how long it still shows that it was hit, or begins to warn
};

// The middle of a body, from its feet: where hits are tested and shown, and what others aim at.
inline constexpr Vec2 TorsoOffset{0, 0.45f};
inline Vec2 Torso(const Ent& e, float scale = 1) {
  return e.pos + TorsoOffset * scale;
}

enum class Harm { Blow, Shot, Blast, Burn, Fall, Trap, Rock };

// Who harms the player, and with what: shown on the page after his death, and used by relics that strike back.
struct Striker {
  Enemy* who = nullptr;  // whom the player's relics may strike back at; none: no enemy
  Id what = {};          // the cause of death; empty: the kind of `who`
  Harm how = Harm::Blow;
};

// Whose blast it is. The player's own blast spares him, unless it is dynamite, and his items make it stronger.
enum class BlastBy { Player, Others, OthersAtDecoy };  // OthersAtDecoy: meant for his decoy, and spares him, too

}  // namespace Dravo::Sim
