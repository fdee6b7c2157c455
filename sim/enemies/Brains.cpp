#include <algorithm>

#include "sim/content/Content.h"
#include "sim/world/World.h"

// How each kind fights. One state a tick: 0 takes up a place, 1 shows that an attack comes, 2 and 9 are the attack.
namespace Dravo::Sim {

static Vec2 AtPlayer(const World& w, const Enemy& e) {
  return Normalized(Torso(w.player) - Torso(e, 1));
}
static Vec2 WayTo(const World& w, const Enemy& e) {
  return Normalized(w.player.pos - e.pos);
}
static float Near(const World& w, const Enemy& e) {
  return Dist(w.player.pos, e.pos);
}
static float SideOf(const Enemy& e) {
  return e.id % 2 == 0 ? 1.f : -1.f;
}

// Walks between firing spots, chosen anew after a while.
static void HoldSpot(World& w, Enemy& e, float dt, float minD, float maxD, float minT, float maxT) {
  if (e.t2 <= 0) {
    e.target = w.PickPosition(e, minD, maxD);
    e.t2 = minT == maxT ? minT : w.rng.Range(minT, maxT);
  }
  w.Walk(e, e.target, e.def->speed, dt);
}

// Steps out of cover to where the player can be seen.
static void SideStep(World& w, Enemy& e) {
  const Vec2 u = WayTo(w, e);
  for (const float side : {SideOf(e), -SideOf(e)}) {
    const Vec2 p = e.pos + Rot(u, 90 * side) * 1.5f;
    if (w.CircleBlocked(p, e.r, true, false) || !w.LineClear(p + Vec2{0, 0.45f}, Torso(w.player), true)) continue;
    e.state = 3;
    e.target = p;
    e.t = 1.3f;
    return;
  }
  e.t = 0.5f;
  e.t2 = 0;
}

static void LayTrap(World& w, Enemy& e) {
  if (e.counter++ % 420 != 200 || w.hazards.size() >= 30) return;
  w.LayHazard(HazardKind::Trap, e.pos, 0.4f)->layer = &e;
}

void World::Gunman(Enemy& e, float dt) {
  e.t -= dt;
  switch (e.state) {
    case 0: {
      const bool pressed = Near(*this, e) < 3.2f;
      if (pressed || e.t2 <= 0) {
        e.target = e.from = PickPosition(e, 5, 9);
        e.t2 = rng.Range(2.4f, 3.6f);
      }
      Walk(e, e.target, e.def->speed * (pressed ? 1.25f : 1), dt);
      if (e.t <= 0) {
        if (SeesPlayer(e)) {
          StartTelegraph(e, e.def->telegraph, false);
        } else if (Dist(e.pos, e.target) <= 0.5f) {
          SideStep(*this, e);
        } else {
          e.t = 0.3f;
        }
      }
      if (e.def->brain == Brain::Trapper) LayTrap(*this, e);
      break;
    }
    case 1:
      if (e.t > 0) break;
      e.telegraph = false;
      e.state = 2;
      e.counter = e.def->burst;
      e.t = 0;
      break;
    case 2:
      if (e.t > 0) break;
      EnemyFire(e, AtPlayer(*this, e), e.def->shots, e.def->spread, e.def->bulletSpeed, true);
      --e.counter;
      e.t = 0.16f;
      if (e.counter > 0) break;
      e.state = 0;
      e.t = e.def->fireEvery * rng.Range(0.8f, 1.2f);
      e.target = e.from;
      e.t2 = rng.Range(1.6f, 2.6f);
      break;
    case 3:
      Walk(e, e.target, 1.5f * e.def->speed, dt);
      if (SeesPlayer(e) && (Dist(e.pos, e.target) <= 0.25f || e.t < 0.9f)) {
        StartTelegraph(e, e.def->telegraph, false);
      } else if (e.t <= 0) {
        e.state = 0;
        e.t = 0.4f;
        e.t2 = 0;
      }
      break;
  }
}

void World::Officer(Enemy& e, float dt) {
  Gunman(e, dt);
  e.t3 -= dt;
  if (e.t3 > 0 || e.state != 0) return;
  e.t3 = 7;
  for (Enemy* other : enemies) {
    if (other != &e && !other->dead && !other->def->boss && other->room == e.room) other->rally = 4;
  }
  Emit(Ev::Rally, e.pos, {}, 0, "Fire at will!");
  const Room& room = map->rooms[size_t(e.room)];
  const Names& men = CurBiome().enemies;  // none on the last stop
  if (e.elite || room.cells.size() < 2 || men.empty()) return;
  e.elite = true;
  const EnemyDef& man = Content::Enemy(men.front());
  for (int i = 0; i < 2; ++i) SpawnEnemy(man, SpawnSpot(room, 0), e.room, 0.9f);
}

void World::Shotgunner(Enemy& e, float dt) {
  e.t -= dt;
  const float d = Near(*this, e);
  if (e.state == 0) {
    if (d > 3.5f) Walk(e, player.pos, e.def->speed, dt);
    if (e.t <= 0 && d < 7 && SeesPlayer(e)) StartTelegraph(e, e.def->telegraph + 0.1f, false);
  } else if (e.t <= 0) {
    e.telegraph = false;
    EnemyFire(e, AtPlayer(*this, e), e.def->shots, e.def->spread, 0.9f * e.def->bulletSpeed, false);
    e.state = 0;
    e.t = e.def->fireEvery;
  }
}

void World::Rifleman(Enemy& e, float dt) {
  e.t -= dt;
  if (e.state == 0) {
    HoldSpot(*this, e, dt, 6, 10, 3, 4.5f);
    if (e.t > 0) return;
    if (SeesPlayer(e)) {
      StartTelegraph(e, e.def->telegraph, true);
    } else {
      e.t = 0.5f;
      e.t2 = 0;
    }
  } else if (e.t > 0.22f) {
    e.aim = AtPlayer(*this, e);
  } else if (e.t <= 0) {
    e.telegraph = false;
    EnemyFire(e, e.aim, 1, 0, e.def->bulletSpeed, true);
    e.state = 0;
    e.t = e.def->fireEvery;
  }
}

void World::Lobber(Enemy& e, float dt) {
  e.t -= dt;
  const float d = Near(*this, e);
  if (e.state == 0) {
    HoldSpot(*this, e, dt, 4.5f, 7.5f, 2, 3);
    if (e.t <= 0 && d < 10) StartTelegraph(e, 0.5f, false);
  } else if (e.t <= 0) {
    e.telegraph = false;
    Bomb* bomb = Make<Bomb>();
    bomb->kind = e.def->brain == Brain::Bottler ? BombKind::Bottle : BombKind::Dynamite;
    bomb->from = bomb->pos = Torso(e);
    bomb->to = player.pos + player.vel * 0.5f;
    bomb->dur = 0.8f;
    bomb->fuse = 0.9f;
    bomb->radius = 1.6f;
    bomb->dmg = 0;
    e.state = 0;
    e.t = e.def->fireEvery * rng.Range(0.8f, 1.2f);
  }
}

void World::BolaThrower(Enemy& e, float dt) {
  e.t -= dt;
  if (e.state == 0) {
    HoldSpot(*this, e, dt, 4, 7, 2, 3);
    if (e.t > 0) return;
    if (SeesPlayer(e)) {
      StartTelegraph(e, 0.6f, true);
    } else {
      e.t = 0.4f;
      e.t2 = 0;
    }
  } else if (e.t > 0.2f) {
    e.aim = AtPlayer(*this, e);
  } else if (e.t <= 0) {
    e.telegraph = false;
    const Vec2 from = Torso(e) + e.aim * 0.35f;
    Bullet* bola = FireBullet(from, e.aim, e.def->bulletSpeed, 1, true, 3);
    bola->proj = "bola";
    bola->root = true;
    bola->r = 0.22f;
    Emit(Ev::Throw, from, e.aim);
    e.state = 0;
    e.t = e.def->fireEvery;
  }
}

void World::MortarCrew(Enemy& e, float dt) {
  e.t -= dt;
  if (e.state == 0) {
    HoldSpot(*this, e, dt, 6, 10, 5, 5);
    if (e.t <= 0) StartTelegraph(e, 0.7f, false);
  } else if (e.t <= 0) {
    e.telegraph = false;
    for (int i = 0; i < e.def->shots; ++i) {
      Vec2 to = player.pos + player.vel * 0.7f;
      if (i > 0) {
        const float angle = rng.Range(0, 360);
        const float distance = rng.Range(1.2f, 3);
        to = player.pos + Rot({1, 0}, angle) * distance;
      }
      if (!map->rooms[size_t(e.room)].Contains(to, 0.5f)) to = player.pos;
      Bomb* shell = Make<Bomb>();
      shell->kind = BombKind::Shell;
      shell->from = shell->pos = Torso(e);
      shell->to = to;
      shell->dur = 1.2f + 0.25f * float(i);
      shell->radius = 1.4f;
      shell->dmg = 0;
    }
    Emit(Ev::EnemyShot, Torso(e), {0, 1}, 6);
    e.state = 0;
    e.t = e.def->fireEvery;
  }
}

void World::GatlingCrew(Enemy& e, float dt) {
  e.t -= dt;
  switch (e.state) {
    case 0:
      HoldSpot(*this, e, dt, 5, 8, 4, 4);
      if (e.t <= 0 && SeesPlayer(e)) StartTelegraph(e, 0.9f, true);
      break;
    case 1:
      if (e.t > 0) break;
      e.telegraph = false;
      e.state = 2;
      e.counter = 0;
      e.t = 2.2f;
      e.target = e.aim;
      break;
    case 2:
      if (e.t2 <= 0) {
        e.t2 = 0.085f;
        const float sweep = 35 * std::sin(2.4f * (2.2f - e.t));
        EnemyFire(e, Rot(e.target, sweep), 1, 4, 8.5f, true);
      }
      if (e.t > 0) break;
      e.state = 0;
      e.t2 = 0;
      e.t = e.def->fireEvery;
      break;
  }
}

void World::Knifer(Enemy& e, float dt) {
  e.t -= dt;
  if (e.state == 0) {
    const float d = Near(*this, e);
    const Vec2 goal = d > 5.5f ? player.pos
                      : d < 3  ? e.pos + (e.pos - player.pos)
                               : e.pos + Rot(WayTo(*this, e), 90) * (2 * SideOf(e));
    Walk(e, goal, e.def->speed, dt);
    if (e.t <= 0 && d < 8 && SeesPlayer(e)) StartTelegraph(e, 0.35f, false);
  } else if (e.t <= 0) {
    e.telegraph = false;
    const Vec2 dir = AtPlayer(*this, e);
    const Vec2 from = Torso(e) + dir * 0.35f;
    for (const float angle : {-13.f, 0.f, 13.f}) {
      Bullet* knife = FireBullet(from, Rot(dir, angle), e.def->bulletSpeed, 1, true, 4);
      knife->proj = e.def->proj.empty() ? Id{"knife"} : Id{e.def->proj};
    }
    Emit(Ev::Throw, from, dir);
    e.state = 0;
    e.t = e.def->fireEvery * rng.Range(0.8f, 1.2f);
  }
}

void World::Brute(Enemy& e, float dt) {
  e.t -= dt;
  const float d = Near(*this, e);
  if (e.state == 0) {
    Walk(e, player.pos, e.def->speed, dt);
    if (e.t <= 0 && d < 3.2f) StartTelegraph(e, 0.8f, false);
  } else if (e.t <= 0) {
    e.telegraph = false;
    Emit(Ev::Slam, e.pos);
    RingBurst(Torso(e), 14, 1, true, 6, 0);
    if (d <= 1.4f) HurtPlayer(1, e.pos);
    e.state = 0;
    e.t = e.def->fireEvery;
  }
}

void World::Kamikaze(Enemy& e, float dt) {
  e.t3 += dt;  // alive for
  if (e.state == 0) {
    const float d = Near(*this, e);
    Walk(e, player.pos, e.def->speed, dt);
    if (d < 1.3f || e.t3 > 7) StartTelegraph(e, 0.45f, false);
    return;
  }
  e.t -= dt;
  if (e.t <= 0) Kill(e, nullptr);
}

// The attack that was shown becomes a straight run to where the player is now. False: it is still being shown.
static bool BeginRush(World& w, Enemy& e, float seconds) {
  e.aim = WayTo(w, e);
  if (e.t > 0) return false;
  e.telegraph = false;
  e.state = Enemy::Rush;
  e.target = e.aim;
  e.t = seconds;
  return true;
}

static void EndRush(Enemy& e, float rest) {
  e.state = 0;
  e.t = rest;
}

void World::Brawler(Enemy& e, float dt) {
  const bool hunter = e.def->id == "hunter_brawler";
  e.t -= dt;
  switch (e.state) {
    case 0: {
      Vec2 goal = player.pos;
      const float d = Near(*this, e);
      if (hunter) {
        const Vec2 u = d < 0.01f ? Vec2{1, 0} : WayTo(*this, e);
        const float id = float(e.id);
        const float weave = std::sin(7.5f * time + 1.7f * id) + 0.6f * std::sin(13.1f * time + id);
        goal += Rot(u, 90) * (weave * std::min(d / 2, 2.6f));
      }
      Walk(e, goal, e.def->speed, dt);
      if (e.t <= 0 && d > 1.2f && d < (hunter ? 6.5f : 5) && SeesPlayer(e)) {
        StartTelegraph(e, hunter ? 0.28f : 0.55f, false);
      }
      break;
    }
    case 1:
      BeginRush(*this, e, hunter ? 0.45f : 0.6f);
      break;
    case Enemy::Rush: {
      const bool blocked = Move(e.pos, e.target * ((hunter ? 15 : 9.5f) * dt), e.r, true, e.def->flying);
      if (!blocked && e.t > 0) break;
      const bool stampede = e.counter == Enemy::Stampede;
      if (blocked || stampede) Emit(HitEvent{e.pos, -e.target, HitEvent::Heavy});
      if (stampede) {
        e.dead = true;
        break;
      }
      if (blocked) e.stun = 0.9f;
      EndRush(e, hunter ? 0.7f : 2);
      break;
    }
  }
}

void World::Biter(Enemy& e, float dt) {
  e.t -= dt;
  switch (e.state) {
    case 0: {
      const float d = Near(*this, e);
      const Vec2 round = Rot(WayTo(*this, e), 90) * (1.2f * SideOf(e));
      Walk(e, d > 2.6f ? player.pos + round : player.pos, e.def->speed, dt);
      if (e.t <= 0 && d < 2.6f) StartTelegraph(e, e.def->id == "rattler" ? 0.45f : 0.32f, false);
      break;
    }
    case 1:
      if (BeginRush(*this, e, 0.28f)) Emit(Ev::Bite, e.pos, e.aim);
      break;
    case Enemy::Rush:
      if (Move(e.pos, e.target * (10 * dt), e.r, true, e.def->flying) || e.t <= 0) EndRush(e, rng.Range(0.9f, 1.5f));
      break;
  }
}

void World::Pouncer(Enemy& e, float dt) {
  e.t -= dt;
  switch (e.state) {
    case 0: {
      const float d = Near(*this, e);
      const Vec2 round = Rot(WayTo(*this, e), 90) * (2 * SideOf(e));
      const Vec2 goal = d > 5 ? player.pos + round : d < 3 ? e.pos + round - WayTo(*this, e) : e.pos + round;
      Walk(e, goal, e.def->speed, dt);
      if (e.t <= 0 && d < 6.5f && LineClear(e.pos, player.pos, false)) StartTelegraph(e, 0.5f, false);
      break;
    }
    case 1:
      if (BeginRush(*this, e, 0.45f)) Emit(Ev::Bite, e.pos, e.aim);
      break;
    case Enemy::Rush:
      if (Move(e.pos, e.target * (13 * dt), e.r, true, false) || e.t <= 0) {
        EndRush(e, e.def->fireEvery * rng.Range(0.8f, 1.2f));
      }
      break;
  }
}

void World::Flyer(Enemy& e, float dt) {
  e.t -= dt;
  switch (e.state) {
    case 0:
      Walk(e, player.pos + Rot({1, 0}, 60 * time + 50 * float(e.id)) * 3.2f, e.def->speed, dt);
      if (e.t <= 0) StartTelegraph(e, 0.45f, false);
      break;
    case 1:
      if (e.t > 0) break;
      e.telegraph = false;
      e.state = 2;
      e.target = WayTo(*this, e);
      e.t = 0.7f;
      Emit(Ev::Bite, e.pos, e.target);
      break;
    case 2:
      Move(e.pos, e.target * (8.5f * dt), e.r, false, true);
      if (e.t <= 0) EndRush(e, e.def->fireEvery * rng.Range(0.8f, 1.3f));
      break;
  }
}

static void SpillStock(World& w, Enemy& e, float health) {
  static constexpr PickupKind Goods[] = {PickupKind::Heart, PickupKind::Ammo, PickupKind::Dynamite, PickupKind::Key};
  while (e.spill < FloorInt((1 - health) * 10)) {
    ++e.spill;
    for (int i = 0; i < 5; ++i) {
      const float angle = w.rng.Range(0, 360);
      const float distance = w.rng.Range(0.3f, 1.1f);
      w.SpawnPickup(PickupKind::Coin, e.pos + Rot({1, 0}, angle) * distance, 1, true);
    }
    if (e.spill % 3 != 0) continue;
    const PickupKind kind = w.rng.Pick(Goods);
    const float angle = w.rng.Range(0, 360);
    w.SpawnPickup(kind, e.pos + Rot({1, 0}, angle) * 0.8f, 1, true);
  }
}

static void LeaveTheCounter(World& w, Enemy& e, float dt) {
  const Vec2 goal = e.exit == 1 ? e.exitA : e.exitB;
  w.Move(e.pos, Capped(goal - e.pos, 3.6f * dt), e.r, false, false);
  if (DistSq(e.pos, goal) > 0.03f && e.t2 > 0) return;
  if (e.exit == 1) {
    e.exit = 2;
    e.t2 = 3;
    return;
  }
  e.exit = 0;
  e.t2 = 0;
  if (w.CircleBlocked(e.pos, e.r, true, false)) e.pos = w.ClosestFree(e.pos, e.r);
}

void World::Shopkeeper(Enemy& e, float dt) {
  static constexpr std::string_view Shouts[] = {"You asked for this!", "I warned you, mister!",
                                                "Nobody robs Barnaby Quill!", "That was imported glass!",
                                                "Get out of my store!"};
  e.t -= dt;
  e.t2 -= dt;
  e.t3 -= dt;
  if (e.t3 <= 0) {
    e.t3 = rng.Range(4, 6.5f);
    Emit(Ev::Text, e.pos + Vec2{0, 2.4f}, {}, 1.8f, rng.Pick(Shouts), 0xFFFF9070);
  }
  const float health = Clamp01(e.hp / e.maxHp);
  const int anger = health < 0.34f ? 2 : health < 0.67f ? 1 : 0;
  if (e.exit != 0) {
    LeaveTheCounter(*this, e, dt);
  } else if (e.t2 <= 0 || Dist(e.pos, e.target) <= 0.4f) {
    e.target = HutSide(e, PickPosition(e, 4.5f, 8.5f));
    e.t2 = rng.Range(0.7f, 1.2f);
  }
  switch (e.state) {
    case 0:
      if (e.exit == 0) Walk(e, e.target, (1 + 0.12f * float(anger)) * e.def->speed, dt);
      if (e.t <= 0 && SeesPlayer(e)) StartTelegraph(e, 0.5f, false);
      break;
    case 1:
      if (e.t > 0) break;
      e.telegraph = false;
      EnemyFire(e, AtPlayer(*this, e), 5 + anger, 34, 8.5f, false);
      ++e.counter;
      if (health < 0.34f && e.counter % 2 == 1) {
        e.state = 2;
        e.t = 0.32f;
      } else {
        e.state = 0;
        e.t = 1.5f - 0.25f * float(anger);
      }
      break;
    case 2:
      if (e.t > 0) break;
      EnemyFire(e, AtPlayer(*this, e), 6, 40, 8.5f, false);
      e.state = 0;
      e.t = 1.3f;
      break;
  }
  SpillStock(*this, e, health);
}

}  // namespace Dravo::Sim
