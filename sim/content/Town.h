#pragma once
#include <array>
#include <cmath>
#include <string_view>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"

// What the town is made of: its houses and their owners, what they sell, and where everything stands. None of it
// changes; how far the town has grown is part of the player's progress.
namespace Dravo::Sim::Town {

// The ids of the houses, as files store them.
namespace House {
inline constexpr Id Stable = "stable", Bank = "bank", Store = "store", Gunsmith = "gunsmith", Saloon = "saloon",
                    Sheriff = "sheriff", Doctor = "doctor", Church = "church";
}
inline constexpr std::array Founding{House::Sheriff, House::Saloon, House::Church};  // they always stand

struct Building {
  Id id, name, owner, ownerSprite;
  Id action;  // what the owner offers once he has been spoken to
  Id trade;
};
extern const std::array<Building, 8> Buildings;
const Building* Find(std::string_view id);  // none: no row has it
const Building& Get(std::string_view id);   // throws std::out_of_range instead
Id Trade(std::string_view id);              // the trade of its owner; empty: no row has the id

// Help for the next run, paid in paper dollars. A house offers one service from the start and one more for each
// extension.
struct Service {
  Id id, building, name, desc;
  int cost = 0;
  Id group = {};  // "horse": one of the stable's mounts

  // The ids, as files store them.
  static constexpr Id LooseTalk = "s_talk", LuckyCoin = "s_luck", HiredGun = "s_hired", OiledAction = "g_oil",
                      HotLoads = "g_hot", RackGun = "g_rack", SpareKeys = "st_keys", PowderBox = "st_powder",
                      RareFind = "st_rare", Laudanum = "d_laud", Tonic = "d_tonic", SurgeonsKit = "d_surgeon",
                      SmallLoan = "b_loan", LetterOfCredit = "b_credit", BankDraft = "b_draft", Blessing = "c_bless",
                      HolyWater = "c_water", LastRites = "c_rites", Mustang = "h_mustang", Appaloosa = "h_appa",
                      Thoroughbred = "h_thor";
  static constexpr Id OldNag = "h_nag";  // costs nothing and is always there
};
extern const std::array<Service, 22> Services;
const Service* FindService(std::string_view id);

// --- The map, in tiles: the street lies in the south, and the rooms behind its doors in two rows north of it

inline constexpr int MapW = 272, MapH = 192;
inline constexpr IntRect Street{39, 1, 82, 69};
inline constexpr float StreetX = 80;  // the middle of the road; the west side has a smaller x
// The trail begins at TrailHead. The player comes to town at TownStart, and before his first run at ChurchStart.
inline constexpr Vec2 TrailHead{80, 1.9f}, TownStart{80, 8.6f}, ChurchStart{81.2f, 55.8f};

// The ground that a building stands on, and the room behind its door on the same map.
struct Lot {
  Id id;
  float x, feet;           // the middle and the foot of its front
  IntRect inside;          // the room
  float hw, deep, tall;    // half its width, its depth on the ground, and how far up its picture reaches
  float forecourt = 2.2f;  // people turn to the door this far before the front, clear of what stands there

  bool West() const { return x < StreetX; }
};
extern const std::array<Lot, 8> Lots;
const Lot& LotOf(std::string_view id);  // throws std::out_of_range for an id that no row has
const Lot* FindLot(std::string_view id);

inline constexpr int StreetDoor = 0, InnerDoor = 1;  // the two sides of a lot's door

// Where townspeople live, on the edges of the street.
struct Home {
  float x, y;
  int style;  // which of four pictures
};
extern const std::array<Home, 8> Homes;

inline constexpr float WestEnd = 39.6f, EastEnd = 120.4f;  // of the street: visitors and coaches come and go there
// The road winds. People, coaches and the painted ground all follow this.
inline float RoadX(float y) {
  return StreetX + 0.8f * std::sin(0.37f * y) + 0.55f * std::sin(0.13f * y + 1);
}
inline constexpr float CoachLane = 1.15f, FootLane = 2.1f;  // tiles from the middle of the road
inline float Northbound(float y) {
  return RoadX(y) + CoachLane;
}
inline float Southbound(float y) {
  return RoadX(y) - CoachLane;
}
// The road across, south of the houses, has a lane for each way. The side streets run behind the houses.
inline constexpr float EastboundY = 4.6f, WestboundY = 5.9f;
inline constexpr float WestStreet = 60.4f, EastStreet = 99.6f;

inline Vec2 Square() {  // its middle, where the well stands
  const Lot& office = LotOf(House::Sheriff);
  return {office.x - 1, office.feet + office.tall + 5};
}
inline Vec2 YardCorner() {  // the south-west corner of the graveyard behind the doctor's
  const Lot& doctor = LotOf(House::Doctor);
  return {doctor.x - 8.2f, doctor.feet + doctor.tall + 1.2f};
}
inline Vec2 RoamPoint(int k) {  // riders stroll between these; any k from 0 on gives one
  return {float((13 * k) % 7 - 3) * 0.8f + StreetX, float((37 * k) % 44 + 10)};
}

}  // namespace Dravo::Sim::Town
