/*
 * Runs a boss from tick to tick. BossTick chooses between the rest after a new phase, the walk
 * around his target, and a move, whose script MoveTick calls each tick until it reports its end.
 * WalkBetweenMoves waits for e.stateT to run out and then calls StartMove; the end of a move sets
 * e.stateT again through RestAfter. BeginPhase cuts all of this short, clears his attacks from the
 * air, and on entering the second phase has ArenaShift change the room. BossVoss branches off to
 * his own code in both BossTick and BeginPhase.
 */
#include "sim/enemies/Bosses.h"

#include "sim/combat/Flight.h"
#include "sim/combat/Hazards.h"
#include "sim/content/BiomeDef.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Voss.h"
#include "sim/enemies/VossFight.h"
#include "sim/floors/Partitions.h"
#include "sim/floors/PropFactory.h"
#include "sim/state/Bomb.h"
#include "sim/state/Companions.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/Terrain.h"

// When a boss makes which of his moves (Kits.h), and how he goes from phase to phase.
namespace Dravo::Sim {

namespace {

// BOSS_MOVES expands to one case per move, so a move added there needs a script of the same name.
// Anything else gives null, which MoveTick treats as a move that has ended.
MoveScript ScriptOf(int move) {
  switch (move) {
#define MOVE_CASE(name) \
  case Move::name:      \
    return Scripts::name;
    BOSS_MOVES(MOVE_CASE)
#undef MOVE_CASE
    default:
      return nullptr;
  }
}

// Between two moves a boss walks around his target at a distance; then he chooses his next move.
void WalkBetweenMoves(World& w, Enemy& e, const Target& target, const BossKit& kit, float dt) {
  // At a tempo of 1.25 a wait of 1 is over after 0.8 seconds.
  e.stateT -= kit.tempo[size_t(e.phase)] * dt;
  if (e.nextSpot <= 0) {
    for (int i = 0; i < 10; ++i) {
      const float angle = w.rng.Range(0, 360);
      const float distance = w.rng.Range(4, 6);
      const Vec2 p = target.pos + Rot(Right, angle) * distance;
      if (!w.map->rooms[size_t(e.room)].Contains(p, 1.5f) || w.Blocked(p, e.r)) continue;
      e.goal = p;
      break;
    }
    e.nextSpot = 1.6f;
  }
  Walk(w, e, e.goal, e.def->speed, dt);
  if (e.stateT > 0) return;

  const std::span<const int> moves = kit.Moves(e.phase);
  // In the first phase his first two moves alternate. This line runs in every phase, so each
  // phase's list needs a second entry.
  const int inTurn = moves[0] == w.duel->lastMove ? moves[1] : moves[0];
  StartMove(w, e, e.phase == 0 ? inTurn : PickMove(w, moves));
}

// The rest runs down at the phase's tempo. From the third phase on, nearly half of the moves
// follow the last almost at once, after 0.22.
float RestAfter(World& w, int phase) {
  if (phase == 0) return w.rng.Range(1.3f, 1.7f);
  if (phase == 1) return w.rng.Range(0.75f, 1.05f);
  return w.rng.Chance(0.45f) ? 0.22f : w.rng.Range(0.5f, 0.8f);
}

// How an arena changes when its boss enters his second phase.
struct Shift {
  World& w;
  Enemy& e;
  Room& room;
  const Vec2 c;
  std::vector<Vec2> blocking;  // new pits and barricades

  // The distance of 2.2 keeps new pits and crates away from the player, whom FreeTheStuck does not
  // move.
  bool Free(Vec2 q) const {
    return room.Contains(q, 1.2f) && w.map->Get(q) == Tile::Floor && Dist(q, w.player.pos) > 2.2f &&
           Dist(q, e.pos) > 2.2f && !w.PropAt(q, 0.6f);
  }
  // Three by two tiles.
  std::array<Vec2, 6> Patch(Vec2 offset) const {
    // Snaps to the centres of tiles: with c.x = 10 and an offset of -5.5, floor(4.5) + 0.5 gives
    // 4.5, and the columns are 3.5, 4.5 and 5.5.
    const float x = std::floor(c.x + offset.x) + 0.5f, y = std::floor(c.y + offset.y) + 0.5f;
    return {Vec2{x - 1, y}, {x - 1, y + 1}, {x, y}, {x, y + 1}, {x + 1, y}, {x + 1, y + 1}};
  }

  // Each of these changes the ground and returns the words for it.
  std::string_view Quicksand() {
    for (int i = 0; i < 6; ++i) {
      const Vec2 p = c + Rot(Right, 20 + 60 * float(i)) * 5.2f;
      if (Free(p)) LayHazard(w, HazardKind::Quicksand, p, 0.8f);
    }
    return "The sand opens up.";
  }

  std::string_view Fire() {
    for (int i = 0; i < 16; ++i) {
      // Every fourth place stays empty, so at most 12 of the 16 burn and gaps remain.
      if (i % 4 == 3) continue;
      const Vec2 way = Rot(Right, 22.5f * float(i));
      const Vec2 p = c + Vec2{8.5f * way.x, 6.5f * way.y};
      if (Free(p)) LayHazard(w, HazardKind::Fire, p, 0.5f);
    }
    return "Fire takes the edges.";
  }

  std::string_view Pits() {
    // Marks where the new hazards begin, for the undo below, which counts on LayHazard adding at
    // the end.
    const size_t hazards0 = w.hazards.size();
    for (const Vec2 offset : {Vec2{-5.5f, -3.5f}, {5.5f, -3.5f}, {-5.5f, 3.5f}, {5.5f, 3.5f}}) {
      const std::array<Vec2, 6> patch = Patch(offset);
      if (!std::all_of(patch.begin(), patch.end(), [&](Vec2 p) { return Free(p) && !w.PitAt(p); })) continue;
      for (const Vec2 p : patch) {
        w.terrain->pits.Add(w.map->Key(p));
        LayHazard(w, HazardKind::Pit, p, 0.5f);
        blocking.push_back(p);
      }
    }
    // If the new pits make the room unwalkable, all of them are taken back: from the terrain, the
    // hazards and the blocking list.
    if (!blocking.empty() && !RoomWalkable(w, room)) {
      for (const Vec2 p : blocking) w.terrain->pits.Remove(w.map->Key(p));
      w.hazards.resize(hazards0);
      blocking.clear();
    }
    SaveLoot();
    return "The floor gives way.";
  }

  // Loot above a new pit hops to its edge.
  void SaveLoot() const {
    for (Pickup* k : w.pickups) {
      if (!w.PitAt(k->Rest())) continue;
      k->from = k->pos;
      k->to = w.ClosestFree(k->Rest(), 0.3f);
      k->flyT = k->flyDur = 0.4f;
    }
  }

  // Unlike the other changes, water may come where the player or an enemy stands.
  std::string_view Water() {
    for (const Vec2 offset : {Vec2{-5, 0}, {5, 0}, {0, -3.5f}, {0, 3.5f}}) {
      for (const Vec2 p : Patch(offset)) {
        if (room.Contains(p, 1) && w.map->Get(p) == Tile::Floor) {
          LayHazard(w, HazardKind::Water, p, 0.5f);
        }
      }
    }
    w.terrain->water.Changed();
    return "The water rises.";
  }

  std::string_view Barricades() {
    const Id cover = w.rng.Pick(w.CurBiome().cover);
    const auto raise = [&](Id kind, Vec2 offset) {
      if (!Free(c + offset)) return;
      AddProp(w, kind, c + offset);
      blocking.push_back(c + offset);
    };
    for (const Vec2 offset : {Vec2{-6, 0}, {6, 0}, {0, -4.5f}, {0, 4.5f}}) raise(cover, offset);
    raise("tnt", {-3.5f, 3});
    raise("tnt", {3.5f, -3});
    return "Barricades!";
  }

  // Moves enemies, allies and the dog out of new pits and crates.
  void FreeTheStuck() const {
    const auto move = [&](Vec2& pos, float r) {
      const bool close = std::any_of(blocking.begin(), blocking.end(), [&](Vec2 p) { return Dist(p, pos) < 1.5f + r; });
      if (close && w.Blocked(pos, r)) pos = w.ClosestFree(pos, r);
    };
    for (Enemy* other : w.enemies) {
      if (!other->dead && !other->def->flying) move(other->pos, other->r);
    }
    for (Ally* ally : w.allies) {
      if (!ally->dead && !ally->def->flying) move(ally->pos, ally->r);
    }
    if (w.dog) move(w.dog->pos, w.dog->r);
  }
};

void ArenaShift(World& w, Enemy& e) {
  if (e.room < 0 || size_t(e.room) >= w.map->rooms.size()) return;
  Room& room = w.map->rooms[size_t(e.room)];
  Shift shift{w, e, room, room.center, {}};
  std::string_view message;
  switch (w.CurBiome().biome) {
    case Biome::Desert:
      message = shift.Quicksand();
      break;
    case Biome::Forest:
    case Biome::Plantation:
      message = shift.Fire();
      break;
    case Biome::Mine:
    case Biome::Canyon:
      message = shift.Pits();
      break;
    case Biome::Bayou:
      message = shift.Water();
      break;
    case Biome::Town:  // Perdition: at home there is no boss
    case Biome::City:
    case Biome::Fort:
      message = shift.Barricades();
      break;
  }
  // Comes after the change, when blocking lists what was really built; pits that were taken back
  // move no one.
  shift.FreeTheStuck();
  w.Emit(SlamEvent{room.center});
  w.TellAt(room.center + Vec2{0, 4.2f}, message, 0xFFFFD080, 2.4f);
}

}  // namespace

std::string_view PhaseTitle(const Enemy& e) {
  return KitOf(e.def->brain)->titles[size_t(e.phase)];
}

std::string PhaseNumeral(int phase) {
  return std::string(size_t(phase) + 1, 'I');
}

// Draws again up to four times, so a repeat is rare but possible: with two moves at even odds, 1
// in 32. A list of one move returns that move.
int PickMove(World& w, std::span<const int> moves) {
  int move = w.rng.Pick(moves);
  for (int i = 0; i < 4 && move == w.duel->lastMove && moves.size() > 1; ++i) move = w.rng.Pick(moves);
  return move;
}

void StartMove(World& w, Enemy& e, int move) {
  w.duel->lastMove = move;
  e.move = {.id = move};
  e.nextShot = e.nextSpot;  // the reason stands at Enemy::nextShot
  e.telegraph = false;
}

bool MoveTick(World& w, Enemy& e, const Target& target, float dt) {
  const float before = e.move.clock;
  e.move.clock += KitOf(e.def->brain)->tempo[size_t(e.phase)] * dt;
  MoveFrame frame(w, e, target, w.map->rooms[size_t(e.room)], before, dt);
  const MoveScript script = ScriptOf(e.move.id);
  const bool ended = !script || script(frame);
  // An interrupted move returns false and skips the clean-up below, so BossTick does not overwrite
  // e.stateT, which a new phase sets for itself.
  if (frame.Interrupted() || !ended) return false;
  e.move = {};
  e.telegraph = false;
  e.air = 0;
  e.hidden = false;
  return true;
}

void BossTick(World& w, Enemy& e, const Target& target, float dt) {
  e.arms.t += dt;
  if (w.entranceT > 0 && &e == w.boss) return;  // he only shows himself (BossEntrance.h)
  if (e.def->brain == Brain::BossVoss) return VossTick(w, e, dt);
  if (e.phaseRestT > 0) {
    e.phaseRestT -= dt;
    // The rest ends with a ring around him: from radius 0.6 to 5.5 at a speed of 6.5 it spreads
    // for about 0.75 seconds, after a warning of 1.3.
    if (e.phaseRestT <= 0) Shockwave(w, e.pos, 5.5f, 6.5f);
    return;
  }
  if (e.move.id == Move::Idle) return WalkBetweenMoves(w, e, target, *KitOf(e.def->brain), dt);
  if (MoveTick(w, e, target, dt)) e.stateT = RestAfter(w, e.phase);
}

void BeginPhase(World& w, Enemy& e) {
  e.phaseRestT = PhaseTime;
  e.move = {};
  // Raised before the code below reads it: the title, the taunt and the check for the second phase
  // all mean the new phase.
  ++e.phase;
  e.stateT = 1;
  e.telegraph = false;
  // A leap that is cut short ends where it is, and that may be in a rock.
  if (e.air > 0 && w.Blocked(e.pos, e.r)) e.pos = w.ClosestFree(e.pos, e.r);
  e.air = 0;
  e.ails.burnStep = 0;
  e.ails.poison = e.ails.burn = e.ails.stun = 0;
  ClearShots(w);
  // The player's own bombs stay lit.
  for (Bomb* b : w.bombs) b->dead |= !b->byPlayer;
  WipeBossDangers(w);
  e.hidden = false;
  if (e.def->brain == Brain::BossVoss) return BeginVossPhase(w, e);
  w.Emit(BossPhaseEvent{e.pos, e.phase, std::string(PhaseTitle(e))});
  // The first phase has no taunt, so index 0 belongs to the second.
  w.Say(e, KitOf(e.def->brain)->taunts[size_t(e.phase) - 1], Salmon, PhaseTime);
  if (e.phase == 1 && e.def->brain != Brain::BossTutor) ArenaShift(w, e);
}

}  // namespace Dravo::Sim
