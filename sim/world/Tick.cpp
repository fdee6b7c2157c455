#include <algorithm>

#include "sim/combat/Bombs.h"
#include "sim/combat/Explosions.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Hazards.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Target.h"
#include "sim/enemies/Voss.h"
#include "sim/enemies/VossScene.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Rails.h"
#include "sim/player/Control.h"
#include "sim/player/Mounts.h"
#include "sim/player/Relics.h"
#include "sim/player/Trigger.h"
#include "sim/player/Walking.h"
#include "sim/state/Bomb.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/town/People.h"
#include "sim/town/Scenes.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Rooms.h"
#include "sim/world/CheckDeeds.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

// The order of all updates. A run depends on it: another order plays another run from the same seed.
namespace Dravo::Sim {

namespace {

constexpr float SlowPace = 0.35f;   // of enemies, while the player slows time
constexpr float LessonPace = 0.6f;  // of enemies in the tutorial
constexpr float GrownPace = 1.5f;   // of an enemy that has grown
constexpr float CampIsDark = 1.2f;  // the screen is dark when so many seconds of CampTime are left

// The player cannot move or be hurt. A roll or a pull ends where he is.
void Freeze(World& w, InputState& input) {
  input = {.aimPoint = input.aimPoint};
  LowerWeapon(w);
  Player& p = w.player;
  p.vel = {};
  p.iframes = std::max(p.iframes, 0.1f);
  if (!p.Rolling() && p.pullT <= 0) return;
  p.rollT = p.pullT = 0;
  if (w.Blocked(p.pos, p.r)) p.pos = ClosestWalkable(w, p.pos);
}

void Camp(World& w, InputState& input) {
  w.campT -= World::DT;
  if (w.campT < CampIsDark && w.campTent) {  // the player does not see how the tent is put up
    w.campTent->sprite = w.Indoor() ? "prop_bedroll" : "prop_tent_v0";
    w.campTent = nullptr;
  }
  Freeze(w, input);
}

void UpdateOne(World& w, Enemy& e, float dt) {
  const Vec2 before = e.pos;
  UpdateEnemy(w, e, TargetOf(w, e), e.grown ? GrownPace * dt : dt);
  // No wall stops those that fly, so they are kept near their room. One that is too far out already may move, so that
  // it can come back.
  if (e.def->flying && Strayed(w, e, e.pos) && !Strayed(w, e, before)) e.pos = before;
}

void WalkNpcs(World& w) {
  for (Npc* n : w.npcs) {
    if (n->speed <= 0) continue;
    const Vec2 next = Toward(n->pos, n->to, n->speed * World::DT);
    n->pos = w.run.town ? Town::AroundPlayer(w, *n, next) : next;
  }
}

}  // namespace

void World::Tick(InputState input) {
  if (playerDead || floorDone) {  // nothing happens here any more
    events.clear();
    return;
  }
  time += DT;
  run.time += DT;
  NavSync(*this);  // checks every prop, hence here and only once
  ++ticks;
  if (ticks % 20 == 0) {  // what need not be noticed at once
    CheckDeeds(*this);
    BossWarning(*this);
  }

  enemyTimeScale = enemiesSlowT > 0 ? SlowPace : run.tutorial ? LessonPace : 1;
  if (enemiesSlowT > 0) enemiesSlowT -= DT;
  const float enemyDt = enemyTimeScale * DT;
  if (run.town) {
    Town::UpdateScenes(*this, input);
    input.fire = input.firePressed = input.dynamite = input.utility = false;  // weapons stay down in town
  }
  if (campT > 0) Camp(*this, input);
  if (voss && voss->scene < Voss::Fight) UpdateVossScene(*this, DT);
  if (entranceT > 0) {
    entranceT -= DT;
    if (input.readsCard) entranceT = std::max(entranceT, BossEntrance::CardHeld);
    Freeze(*this, input);
  }

  UpdatePlayer(*this, input, DT);  // in town this moves its people, too
  UpdateRooms(*this);
  for (size_t i = 0; i < enemies.size(); ++i) {  // during an entrance only the boss moves: he has to land
    if (entranceT <= 0 || enemies[i] == boss) UpdateOne(*this, *enemies[i], enemyDt);
  }

  UpdateBullets(*this, DT);
  UpdateBombs(*this, enemyDt);  // the player's among them keep his pace
  UpdateBossDangers(*this, enemyDt);
  UpdateEncounters(*this, DT);
  UpdateReveal(*this, DT);
  UpdateBurning(*this, enemyDt);  // props
  UpdateCarts(*this, DT);
  UpdateBoats(*this, DT);
  PullGold(*this, DT);  // the coins of a cleared room fly to the player
  UpdateDog(*this, DT);
  WalkNpcs(*this);
  UpdateHazards(*this, DT);
  UpdatePickups(*this, DT);
  UpdateCavalry(*this, DT);
  if (entranceT <= 0) {
    UpdateAllies(*this, DT);
    UpdateBouncers(*this, DT);
  }
  UpdateChainBlasts(*this, DT);
  UpdateHorse(*this, DT);
  UpdateHourglass(*this);

  bool broken = false;
  for (Prop* prop : props) {
    if (prop->flash > 0) prop->flash -= DT;
    broken |= prop->dead;
  }
  Sweep(enemies);
  Sweep(allies);
  Sweep(bullets);
  if (broken) {
    Sweep(props);
    terrain->propGrid.Refresh(props);
  }
  Sweep(pickups);
  Sweep(bombs);
  Sweep(hazards);
  Sweep(cavalry);
  Sweep(bouncers);
  terrain->outline.Refresh(*this);
}

}  // namespace Dravo::Sim
