#pragma once
#include "sim/enemies/BossFight.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

inline constexpr float FollowThrough = 0.22f;  // after a throw
inline constexpr float KeepsPose = 0.35f;      // after the last shot or blow of a move

// What a boss did before, as far as it shows in his posture. The simulation counts his shots and strokes in
// `arms.acts`.
struct BossPast {
  int move = -99, actsBefore = 0;  // the move that he is in, and the count when that began
  int lastBlow = -1;               // the count at his last blow
  int lastRun = -1;                // the count when he last ran at somebody
  BossArm last;                    // what he last shot or struck with

  void Update(const Enemy& e);  // once a frame, before PostureOf
};

// What his posture depends on besides himself.
struct BossSituation {
  bool enters = false;   // before his fight
  float callTime = -1;   // how long he has been calling out to all; below 0 he does not
  bool canRaise = true;  // there are pictures of him with his hands up
  bool walks = false;
  float warnT = 0;  // since his telegraph began
};

// What a human boss does with his arms in one frame.
struct BossPosture {
  enum class Stance { Stands, DrawsBack, Strikes };

  BossArm arm;                   // what he holds
  ArmHold hold = ArmHold::None;  // and how: not always as his move has it
  float strokeAge = 9;           // seconds since his last stroke or shot
  float windUp = 0;              // how far he has drawn back for it, up to 1
  float clock = 0;               // of the move, or of his call
  bool windsUp = false;          // before a blow or shot
  bool acted = false;            // he has shot or struck in this move
  Stance stance = Stance::Stands;
};
BossPosture PostureOf(const Enemy& e, const BossPast& past, const BossSituation& now);

}  // namespace Dravo::View
