/*
 * Plays the last boss's entrance as a chain of scenes kept in w.voss, up to the moment his fight
 * starts. MakeVoss has to come first: it creates that state and fixes the door and the direction
 * into the room. UpdateVossScene then moves on from Entrance through the posse's ride, their lines
 * and his own to Fight, or straight to his line if nobody can come. Meanwhile it keeps w.entranceT
 * from running down, and lets it go once he has spoken.
 */
#include "sim/enemies/VossScene.h"

#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Voss.h"
#include "sim/progress/Progress.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Rooms.h"
#include "sim/world/World.h"

// The last boss arrives, and so do the riders who will not leave the player alone with him.
namespace Dravo::Sim {

namespace {

constexpr float RideSpeed = 10.5f, HorseSpeed = 11;
constexpr float SceneLimit = 12;  // seconds; then each of the posse is put where he belongs

// The key is the HeroDef::id that CallPosse stores as heroId. A hero without a row gets the
// general line at the end, so a new one works without an entry.
std::string_view PosseLine(std::string_view hero) {
  static constexpr std::pair<std::string_view, std::string_view> lines[] = {
      {"poncho", "Heard there was a fire planned for Dusty Hollow. Thought I'd come and stand in the way."},
      {"jim", "I have a tab at the Lucky Dollar I mean to keep running. Deal me in."},
      {"sadie", "I buried a husband in that town. Nobody burns the ground he lies in."},
      {"doc", "Somebody will need sewing up before this is over. I mean to see that it's him."},
      {"burt", "I laid the rails that brought half that town in. He doesn't get to send it back."},
      {"crane", "Reed asked for a rifle on this road. He's getting the best one in the territory."},
      {"mike", "I brought everything I had left. Stand well back from me, friend."},
      {"tracker", "Ash found his trail two days ago. We've been waiting for you to catch up."},
  };
  for (const auto& [who, line] : lines) {
    if (who == hero) return line;
  }
  return "I'm with you.";
}

// Heroes are compared by address, so player.hero has to point into Content::Heroes for the
// player's own to be left out. One without weapons is passed over because CallPosse takes
// weaponOpts.front().
std::vector<const HeroDef*> PosseFor(const WorldState& w) {
  std::vector<const HeroDef*> heroes;
  for (const HeroDef& hero : Content::Heroes) {
    if (&hero != w.player.hero && !hero.weaponOpts.empty() && !w.progress->HeroLocked(hero, &w.run))
      heroes.push_back(&hero);
  }
  return heroes;
}

Room& BossRoom(World& w) {
  return w.map->rooms[size_t(w.boss->room)];
}

// Takes the list by value because it cuts it down at random to four, the number of places in Fan.
void CallPosse(World& w, std::vector<const HeroDef*> heroes) {
  Voss& v = *w.voss;
  while (heroes.size() > 4) heroes.erase(heroes.begin() + w.rng.RangeInt(0, int(heroes.size())));
  const Room& room = BossRoom(w);
  v.entry = v.door;
  // Steps inward half a unit at a time, 20 units at most, until the point is inside the room with
  // a margin. The fan is measured from there, not from the door.
  for (int i = 0; i < 40 && !room.Contains(v.entry, 0.6f); ++i) v.entry += v.inward * 0.5f;

  // x counts into the room and y sideways. With inward {0, 1}, perp is {-1, 0}, so the first place
  // is entry + {-2.4, 3.4}.
  static constexpr Vec2 Fan[] = {{3.4f, 2.4f}, {3.4f, -2.4f}, {5.6f, 4.2f}, {5.6f, -4.2f}};
  const Vec2 perp{-v.inward.y, v.inward.x};
  for (size_t i = 0; i < heroes.size(); ++i) {
    const HeroDef& hero = *heroes[i];
    const Vec2 spot = w.ClosestFree(v.entry + v.inward * Fan[i].x + perp * Fan[i].y, 0.3f);
    const WeaponDef& gun = Content::Weapon(hero.weaponOpts.front());
    Ally* a = AddAlly(w, PersonDef("CH:" + hero.sprite), spot, AllyKind::Posse, /*hp=*/6, /*life=*/-1);
    // Moves him from his place to a line outside the door, 4, 7, 10 or 13 units back. With the
    // delays below, 0 to 1.35 seconds, the riders come in one after another.
    a->pos = v.door - v.inward * (3 * float(i) + 4);
    a->name = hero.name;
    a->gun = gun.HandToHand() ? nullptr : &gun;
    a->melee = false;
    a->gunMul = 0.4f;
    a->dmg = 6;
    a->mortal = a->mounted = true;
    a->aim = v.inward;
    a->TurnTo(v.inward);
    a->heroId = hero.id;
    // posse and arrivals grow together and share an index, on which UpdateRidingIn relies.
    // Removing from one alone would send riders to each other's places.
    v.posse.push_back(a);
    v.arrivals.push_back({spot, 0.45f * float(i)});
  }
}

// The rider's mount becomes an Npc of its own, set down behind him. It stands for 0.7 seconds
// before SendHorsesAway gives it a target.
void Dismount(World& w, Ally& a) {
  a.mounted = false;
  a.vel = {};
  a.aim = Normalized(w.boss->pos - a.pos);
  Npc* horse = AddThing(w, Interact::None, a.pos + Vec2{-0.9f * a.facing, 0.15f}, "horse", 0.6f);
  horse->creature = Creature::Mount;
  horse->face = {a.facing, 0};
  w.voss->horses.push_back({horse, 0.7f});
  w.Emit(HitThingEvent{a.pos + Vec2{0, 0.2f}, {0, 1}, HitThingEvent::Heavy});
}

// Through the door first, then to his place in the fan.
void RideIn(World& w, Ally& a, Voss::Arrival& arrival, float dt) {
  const Voss& v = *w.voss;
  const Vec2 threshold = v.entry + v.inward * 1.2f;
  // Once set, this stays set: from 0.2 short of the threshold onward he makes for his own place.
  // Heading there from outside would take him slantwise past the doorway.
  arrival.inside |= Dot(v.inward, a.pos - threshold) > -0.2f;
  const Vec2 goal = arrival.inside ? arrival.to : threshold;
  const Vec2 way = goal - a.pos;
  const Vec2 moved = Capped(way, RideSpeed * dt);
  const Vec2 dir = Normalized(way);
  a.pos += moved;
  a.vel = dir * RideSpeed;
  if (dir != Vec2{}) a.aim = dir;
  a.TurnTo(moved, 0.01f);
}

void BeginTalk(World& w) {
  w.voss->scene = Voss::PosseSpeaks;
  w.voss->pauseT = 0;
  LockDoors(w, BossRoom(w));
}

// Doors stay open until the last horse has gone, since the horses leave by the same door; only
// then does the pause run down and BeginTalk lock up.
void UpdateRidingIn(World& w, float dt) {
  Voss& v = *w.voss;
  bool riding = false;
  for (size_t i = 0; i < v.posse.size(); ++i) {
    Ally& a = *v.posse[i];
    if (!a.mounted) continue;
    riding = true;
    if (v.rideT < v.arrivals[i].delay) continue;
    if (v.arrivals[i].inside && Dist(a.pos, v.arrivals[i].to) <= 0.15f) {
      Dismount(w, a);
      v.pauseT = 0.9f;
    } else {
      RideIn(w, a, v.arrivals[i], dt);
    }
  }
  // A rider or horse that gets stuck can't hold up the scene for good. Riders still mounted are
  // put at their places without leaving a horse, and the horses still about are removed.
  if (v.rideT > SceneLimit) {
    for (size_t i = 0; i < v.posse.size(); ++i) {
      if (!v.posse[i]->mounted) continue;
      v.posse[i]->pos = v.arrivals[i].to;
      v.posse[i]->mounted = false;
    }
    for (const Voss::Leaving& leaving : v.horses) std::erase(w.npcs.All(), leaving.horse);
    v.horses.clear();
  } else if (riding || !v.horses.empty()) {
    return;
  }
  v.pauseT -= dt;
  if (v.pauseT <= 0) BeginTalk(w);
}

// Each horse stands, goes to the point just inside the door, then to one 7 units beyond it, and is
// removed there. Only targets and speed are set here. The loop runs backwards so that erasing an
// entry doesn't shift those still to be visited.
void SendHorsesAway(World& w, float dt) {
  for (size_t i = w.voss->horses.size(); i-- > 0;) {
    auto& [horse, standsT, leaves] = w.voss->horses[i];
    if (standsT > 0) {
      standsT -= dt;
      if (standsT > 0) continue;
      horse->speed = HorseSpeed;
      horse->to = w.voss->entry + w.voss->inward * 1.2f;
      horse->face = -w.voss->inward;
    } else if (DistSq(horse->pos, horse->to) > 0.1f) {
      continue;
    } else if (!leaves) {
      leaves = true;
      horse->to = w.voss->door - w.voss->inward * 7;
    } else {
      std::erase(w.npcs.All(), horse);
      w.voss->horses.erase(w.voss->horses.begin() + std::ptrdiff_t(i));
    }
  }
}

}  // namespace

void MakeVoss(World& w, Enemy& e) {
  w.voss = std::make_unique<Voss>();
  e.weaponSet = Voss::Pistols;
  const Room& room = w.map->rooms[size_t(e.room)];
  w.voss->door = NearestDoor(room, w.player.pos);
  const Vec2 v = room.center - w.voss->door;
  const auto sign = [](float x) { return x < 0 ? -1.f : 1.f; };
  // Keeps the longer axis alone, so inward is a unit vector along x or y: {-6, 2} gives {-1, 0}. A
  // tie goes to x, and sign never returns 0, so it can't be a zero vector.
  w.voss->inward = std::abs(v.x) >= std::abs(v.y) ? Vec2{sign(v.x), 0} : Vec2{0, sign(v.y)};
}

std::optional<Vec2> VossFocus(const WorldState& w) {
  if (!w.voss || w.voss->change == Voss::Armed || !w.boss || w.boss->dead) return {};
  return w.boss->pos;
}

// Call it only until the scene is Fight. That scene has no branch of its own, so a later call
// would reach the boss's line again.
void UpdateVossScene(World& w, float dt) {
  Voss& v = *w.voss;
  if (!w.boss || w.boss->dead) {
    v.scene = Voss::Fight;
    return;
  }
  if (v.scene == Voss::Entrance) {
    // entranceT counts down, so this waits until it has fallen to SceneBegins.
    if (w.entranceT > BossEntrance::SceneBegins) return;
    const std::vector<const HeroDef*> heroes = PosseFor(w);
    if (heroes.empty()) {
      v.scene = Voss::HeSpeaks;
      return;
    }
    CallPosse(w, heroes);
    v.scene = Voss::PosseRidesIn;
    v.rideT = 0;
    OpenDoors(w, BossRoom(w));
    w.Emit(PosseComesEvent{});
    return;
  }
  w.entranceT = std::max(w.entranceT, BossEntrance::SceneHeld);  // so that the fight does not begin yet
  v.rideT += dt;
  SendHorsesAway(w, dt);
  if (v.scene == Voss::PosseRidesIn) return UpdateRidingIn(w, dt);
  if (v.pauseT > 0) {
    v.pauseT -= dt;
    return;
  }
  // One rider speaks per call, in the order of riding in, with a short pause after each. The call
  // that finds nobody left hands over to the boss.
  if (v.scene == Voss::PosseSpeaks) {
    if (size_t(v.speaker) < v.posse.size()) {
      const Ally& a = *v.posse[size_t(v.speaker++)];
      w.Talk(a, a.name, PosseLine(a.heroId));
      v.pauseT = 0.15f;
    } else {
      v.scene = Voss::HeSpeaks;
      v.pauseT = 0.2f;
    }
    return;
  }
  w.Talk(*w.boss, WithoutEpithet(std::string(w.boss->def->name)),
         v.posse.empty()
             ? "So this is the hired hand. You have been expensive, friend. Stand aside, and I'll only burn half "
               "of it."
             : "So this is the hired hand, and friends. You have been expensive. Stand aside, all of you, and I'll "
               "only burn half of it.");
  w.Emit(LastFightEvent{});
  v.scene = Voss::Fight;
  // Ends the hold from the std::max above, so the entrance can run out and the fight begin.
  w.entranceT = BossEntrance::LastBreath;
  w.boss->stateT = 0.8f;
}

}  // namespace Dravo::Sim
