#pragma once
#include <string>
#include <utility>
#include <vector>

#include "sim/world/Entities.h"

// Small records that a world keeps beside its entities.
namespace Dravo::Sim {

// Names one item without making it.
struct ItemRef {
  ItemKind kind = ItemKind::Weapon;
  Id id;
  Rarity rarity = Rarity::Common;
};

// The prizes of a beaten boss, coming out one by one.
struct Reveal {
  int room = 0;
  float t = -2.3f;
  bool prizes = false, flawless = false;
};

struct LeftPrize {
  ItemRef item;
  Vec2 at;
  int slot = 0;
};

struct ChainBlast {
  Vec2 at;
  float t = 0;
};

// What bosses have in the air: things that fall, rings that spread, cannons about to fire.
struct Falling {
  Vec2 pos;
  float t = 0;
  bool fire = false;
  int ring = 0;  // bullets that the landing throws; 0 without fire: a rock
};
struct Shock {
  Vec2 pos;
  float r = 0.6f, speed = 0, max = 0, wait = 0;
  bool hit = false;
};
struct CannonShot {
  Vec2 at, dir;
  float t = 0;
};

enum class ArmHold { None, Rest, Aim, Twin, Hip, Up, Swing, Thrust, Throw, Raise, Slam, Spin, Push, Ground };

// What a boss holds, and how.
struct BossArm {
  Id weapon, off;
  ArmHold hold = ArmHold::None;
  bool follow = false;  // turns with each shot
  bool once = false;    // leaves the hand
};

// The last fight.
struct Voss {
  int scene = 1;  // 1 intro, 2 the posse rides in, 3 it speaks, 4 he speaks, 5 the fight
  float t = 0, wait = 0;
  int line = 0;
  std::vector<Ally*> posse;
  struct Ride {
    Vec2 to;
    float delay = 0;
  };
  std::vector<Ride> rides;
  std::vector<std::pair<Npc*, float>> horses;
  Vec2 door, inward, entry;
  Ally *mark = nullptr, *mark2 = nullptr;  // none: the player
  Vec2 at;
  int shots = 12;
  float rollCd = 2, rollT = 0, hitT = 0, loadT = 0;
  int hitN = 0;
  Vec2 rollDir;
  int change = 0;
  bool allyTurn = true, again = false, over = false;
};

// How combat rooms are furnished.
struct Piece {
  Id kind;
  float x = 0, y = 0;
};
struct Theme {
  Id name;
  std::vector<std::vector<Piece>> scenes;
  std::vector<Id> groups, edge;
  int clumps = 2, pools = 0;
  bool rails = false;
  float open = 0;  // chance of a cell without a scene
};

// How a boss's room is laid out.
struct ArenaPlan {
  RoomShape shape = RoomShape::Round;
  Id layout;
  std::vector<Id> cover;
  Id edge;
  int pools = 0;
};

}  // namespace Dravo::Sim
