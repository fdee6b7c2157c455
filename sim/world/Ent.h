#pragma once
#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// What everything that lives in a world has in common. The records are plain and stand in a small header for each kind
// (Player, Enemy, Bullet, Prop, Pickup, Hazard, Bomb, Npc, Companions); every rule that changes them is an operation of
// World or a function beside it. The world makes them, they keep their address until the next floor, and the dead stay
// readable until then: bullets, the dog, allies and the screen still point at them. Only dead bullets, hazards and bombs
// make room for new ones. Times are seconds of simulation and count down unless said otherwise; health is counted in
// half hearts.
namespace Dravo::Sim {

enum class Harm;

struct Ent {
  int id = 0;  // the player is 1
  Vec2 pos;
  float r = 0.3f;
  bool dead = false;
  float flash = 0;
};

// The middle of a body above its feet: where hits are tested and shown, and what others aim at.
inline Vec2 Torso(const Ent& e, float scale = 1) {
  return e.pos + Vec2{0, 0.45f * scale};
}

// Who harms the rider, and with what. Whoever strikes, lays or throws says it as he does: the last page tells it, and
// relics answer to it.
struct Striker {
  Enemy* who = nullptr;  // who strikes in person, and can be struck back
  Id what = {};          // what his death is told by; none: who struck
  Harm how{};
};

}  // namespace Dravo::Sim
