#include "view/world/BossPosture.h"

#include <gtest/gtest.h>

#include <functional>

#include "sim/content/EnemyDef.h"
#include "sim/enemies/InHand.h"
#include "sim/enemies/Moves.h"
#include "sim/world/Enemy.h"

using namespace Dravo::View;
namespace InHand = Dravo::Sim::InHand;
namespace Move = Dravo::Sim::Move;
using Dravo::Sim::ArmHold;
using Dravo::Sim::Brain;
using Dravo::Sim::Enemy;

namespace {

void Acted(Enemy& e, float ago) {
  e.arms.acts++;
  e.arms.t = ago;
}

}  // namespace

TEST(BossPosture, FollowsHisMoveAndWhatHeDidBefore) {
  constexpr auto Stands = BossPosture::Stance::Stands, DrawsBack = BossPosture::Stance::DrawsBack,
                 Strikes = BossPosture::Stance::Strikes;
  const Dravo::Sim::BossArm shotgun{InHand::Shotgun, {}, ArmHold::Aim};
  struct Case {
    const char* what;
    Brain boss;
    int move;
    std::function<void(Enemy&, BossPast&, BossSituation&)> happens;  // since his move began
    ArmHold hold;
    std::string_view weapon;
    BossPosture::Stance stance;
  };
  const Case cases[] = {
      {"on his card he is at ease", Brain::BossSergeant, Move::Grenades,
       [](Enemy& e, BossPast&, BossSituation& now) { e.telegraph = now.enters = true; }, ArmHold::Rest, InHand::Flag,
       Stands},
      {"and calls out", Brain::BossSergeant, Move::Idle,
       [](Enemy&, BossPast&, BossSituation& now) { now.enters = true, now.callTime = 0.3f; }, ArmHold::Raise,
       InHand::Flag, Stands},
      {"nobody drew him with his hands up", Brain::BossChief, Move::Wall,
       [](Enemy&, BossPast&, BossSituation& now) { now.callTime = 0.3f, now.canRaise = false; }, ArmHold::Up,
       InHand::Truncheon, Stands},
      {"he leans into his aim", Brain::BossChief, Move::RiotVolley,
       [](Enemy& e, BossPast&, BossSituation&) { e.telegraph = true; }, ArmHold::Aim, InHand::Shotgun, Strikes},
      {"but not as he walks", Brain::BossChief, Move::RiotVolley,
       [](Enemy& e, BossPast&, BossSituation& now) { e.telegraph = now.walks = true; }, ArmHold::Aim, InHand::Shotgun,
       Stands},
      {"a shot throws him back", Brain::BossChief, Move::RiotVolley,
       [](Enemy& e, BossPast&, BossSituation&) { Acted(e, 0.1f); }, ArmHold::Aim, InHand::Shotgun, DrawsBack},
      {"he stays in his last shot for a moment", Brain::BossChief, Move::Idle,
       [&](Enemy& e, BossPast& past, BossSituation&) { past.last = shotgun, e.arms.t = 0.3f; }, ArmHold::Aim,
       InHand::Shotgun, Stands},
      {"and no longer", Brain::BossChief, Move::Idle,
       [&](Enemy& e, BossPast& past, BossSituation&) { past.last = shotgun, e.arms.t = 0.4f; }, ArmHold::Rest,
       InHand::Truncheon, Stands},
      {"he runs at somebody with his weapon raised", Brain::BossChief, Move::Truncheon,
       [](Enemy& e, BossPast& past, BossSituation&) { e.aimHeld = true, past.Update(e); }, ArmHold::Swing,
       InHand::Truncheon, DrawsBack},
      {"until the blow", Brain::BossChief, Move::Truncheon,
       [](Enemy& e, BossPast& past, BossSituation&) {
         Acted(e, 0.1f), e.aimHeld = true, past.Update(e), past.lastBlow = e.arms.acts;
       },
       ArmHold::Swing, InHand::Truncheon, Strikes},
      {"he stands up after a slam", Brain::BossProphet, Move::Slam,
       [](Enemy& e, BossPast&, BossSituation&) { Acted(e, 0.6f); }, ArmHold::Rest, InHand::Staff, Stands},
      {"he takes the next hatchet", Brain::BossTrapper, Move::Hatchets,
       [](Enemy& e, BossPast&, BossSituation&) { Acted(e, 0.5f); }, ArmHold::Throw, InHand::Hatchet, Stands},
      {"but has only one net", Brain::BossTrapper, Move::ThrowNet,
       [](Enemy& e, BossPast&, BossSituation&) { Acted(e, 0.5f); }, ArmHold::Rest, InHand::Sharps, Stands},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.what);
    Dravo::Sim::EnemyDef boss;
    boss.brain = row.boss;
    Enemy e;
    e.def = &boss;
    e.move.id = row.move;
    BossPast past;
    BossSituation now;
    past.Update(e);
    row.happens(e, past, now);
    const BossPosture p = PostureOf(e, past, now);
    EXPECT_EQ(p.hold, row.hold);
    EXPECT_EQ(p.arm.weapon, row.weapon);
    EXPECT_EQ(p.stance, row.stance);
  }
}
