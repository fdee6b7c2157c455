/*
 * Keeps the wanted level and runs two kinds of special fight. AddWanted raises the level, and
 * HuntersArrive turns it into a chance of a raid, until MostRaids ends both for the run. A
 * challenge goes from StartChallenge to ChallengeCleared, with its state in room.contest, whose
 * clock decides the prize.
 */
#include "sim/trail/Wanted.h"

#include <algorithm>

#include "sim/content/Content.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Rooms.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

// Being wanted, the bounty hunters who come for it, and the fight against the clock for which a bell is rung.
namespace Dravo::Sim {

static constexpr int MostRaids = 2;  // in a run
static constexpr uint32_t Gold = 0xFFFFD080, Alarm = 0xFFFF4030, HunterOrange = 0xFFFF7050;

void AddWanted(World& w, int n) {
  if (w.run.tutorial || w.run.hunterRaids >= MostRaids) return;
  const int before = w.run.wanted;
  w.run.wanted = Clamp(w.run.wanted + n, 0, 3);
  // Silent when the level was already 3 or n lowers it.
  if (w.run.wanted > before) w.TellRider("WANTED", Alarm, 2.4f);
}

bool HuntersArrive(World& w, Room& room) {
  if (w.run.wanted < 1 || w.run.tutorial || w.run.hunterRaids >= MostRaids) return false;
  // The chance is 0.5, 0.7 or 0.9 for levels 1 to 3.
  if (!w.rng.Chance(0.3f + 0.2f * float(w.run.wanted))) return false;
  ++w.run.hunterRaids;
  room.hunters = true;
  // The first raid leaves the level as it is, so a second can follow. After the last, AddWanted
  // refuses to raise it again.
  if (w.run.hunterRaids == MostRaids) w.run.wanted = 0;
  static constexpr std::pair<std::string_view, float> hunters[] = {
      {"hunter_sniper", 8}, {"hunter", 5.5f}, {"hunter_brawler", 3.5f}};
  for (const auto& [id, keep] : hunters) {
    const EnemyDef& def = Content::Enemy(id);
    const Vec2 at = SpawnSpot(w, def, room, keep);
    SpawnEnemy(w, def, at, room.id, 1.5f);
    w.Emit(WarningRingEvent{at, 1.5f});
  }
  // The hunters are the whole fight: the room's own waves are dropped.
  room.wavesLeft = 0;
  w.TellRider("Bounty hunters!", HunterOrange, 2);
  return true;
}

void StartChallenge(World& w, Room& room) {
  room.wavesLeft = 2;
  room.cleared = false;
  room.contest = {.underWay = true, .timeLeft = 40};
  w.TellAt(room.center + Vec2{0, 2}, "Two waves. Forty seconds.", Gold, 2);
  LockForFight(w, room);
  SpawnWave(w, room, false);
}

void ChallengeCleared(World& w, Room& room) {
  if (room.encounter != Encounter::Challenge || !room.contest.underWay) return;
  // Cleared before the prize is laid, so a second call pays nothing.
  room.contest.underWay = false;
  const bool won = room.contest.timeLeft > 0;
  if (won) {
    // Drawn without RollRarity, so the prize leaves the pity counters alone.
    const Rarity rarity = w.rng.Chance(0.3f) ? Rarity::Epic : Rarity::Rare;
    SpawnItem(w, RandomItem(w, rarity), w.ClosestFree(room.center - Vec2{0, 1.2f}, 0.3f));
  } else {
    // On floor 4 this is 1.6 * 25 = 40.
    SpawnGold(w, room.center - Vec2{0, 1}, Scaled(w, 25));
  }
  w.TellAt(room.center + Vec2{0, 2}, won ? "Challenge won!" : "Too slow. Take the consolation.", won ? Gold : Salmon,
           2.2f);
}

float ChallengeLeft(const WorldState& w) {
  const Room* room = w.CurRoom();
  if (!room || room->encounter != Encounter::Challenge || !room->contest.underWay) return -1;
  // Held at 0 once time is up, since a value below 0 means that there is no challenge.
  return std::max(room->contest.timeLeft, 0.f);
}

}  // namespace Dravo::Sim
