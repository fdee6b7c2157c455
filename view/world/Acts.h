#pragma once
#include "sim/world/Npc.h"
#include "view/world/Effects.h"

// What people in town do, made visible: what they hold, how they move with it, what flies about. The simulation only
// says who does what and where.
namespace Dravo::View {

inline float SitsDown(const Npc& n) {  // how far a standing figure comes down to sit
  return n.seated ? -0.3f : 0;
}

// Who does it, and what has to be kept of him from frame to frame.
struct Performer {
  const Npc& n;
  Effects& fx;
  double time;
  int order;         // of his body
  float playerDist;  // a player who is far away hears nothing of it
  float& wait;       // until the next effect
  float& clock;      // of a chore: where its swing was in the last frame; indoors: since the act began
  int& lastAct;      // whose clock that is
};

// What he has in a hand.
struct Held {
  std::string_view picture;  // empty: nothing
  Vec2 at;                   // from his feet
  float angle = 0;
  int order = 0;
  Color color{};
  Vec2 size{};  // in the world; {0, 0}: as it is painted
};

struct Pose {
  Held hand, second;
  Vec2 shift;                    // of the body
  const Sprite* body = nullptr;  // in place of its usual picture
};

Pose ChorePose(const Performer& self);
Pose IndoorPose(const Performer& self);

}  // namespace Dravo::View
