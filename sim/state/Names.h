#pragma once

// Forward declarations, for headers that only pass these types on. The type Names is in
// sim/base/Strings.h: a list of strings.
namespace Dravo::Sim {

class World;
struct WorldState;
struct RunState;
struct InputState;
struct Progress;

// Rows of the content
struct BiomeDef;
struct DeedDef;
struct EnemyDef;
struct HeroDef;
struct RelicDef;
struct UtilityDef;
struct WeaponDef;

// The ground
struct FloorMap;
struct Link;
struct Room;
struct Track;
struct ArenaPlan;

// What lives on it
struct Ally;
struct Bomb;
struct Bouncer;
struct Bullet;
struct Chest;
struct Dog;
struct Enemy;
struct Ent;
struct Hazard;
struct ItemRef;
struct LeftPrize;
struct Npc;
struct Pickup;
struct Player;
struct Prop;
struct Target;
struct Trooper;
struct WeaponInst;

// What happened to it
struct SimEvent;
struct EnemyDieEvent;
struct EnemyShotEvent;
struct ThrowEvent;

}  // namespace Dravo::Sim
