#pragma once
#include "sim/state/Npc.h"
#include "view/world/Effects.h"

// What people in town do, made visible: what they hold, how they move with it, what flies about. The simulation only
// says who does what and where.
namespace Dravo::View {

inline float SitsDown(const Npc& n) {  // how far a standing figure comes down to sit
  return n.seated ? -0.3f : 0;
}

inline int WalkFrame(const Npc& n, double time) {  // for Art::Char
  return n.speed > 0 ? Beat(time, 9, n.id) & 7 : Art::Stand;
}

// A person who is busy, and what is remembered about him from frame to frame.
struct Performer {
  const Npc& n;
  Effects& fx;
  double time;
  int order;         // the drawing order of his body
  float playerDist;  // to the player, who hears the work only from nearby
  float& wait;       // seconds until the next effect
  float& clock;  // of a chore: the phase of its swing in the last frame, 0 to 1; indoors: seconds since the act began
  int& lastAct;  // indoors: the act that `clock` belongs to
};

// What he has in a hand.
struct Held {
  std::string_view picture;  // empty: nothing
  Vec2 at;                   // from his feet
  float angle = 0;
  int order = 0;
  Color color{};
  Vec2 size{};  // in units of the world; {0, 0}: as large as it is painted
};

struct Pose {
  Held hand, second;             // second: what he holds besides, or has put on a table
  Vec2 shift;                    // how far the work moves his body
  const Sprite* body = nullptr;  // shown in place of his usual picture; none: the usual one
};

Pose ChorePose(const Performer& self);   // of Npc::chore
Pose IndoorPose(const Performer& self);  // of Npc::indoor

}  // namespace Dravo::View
