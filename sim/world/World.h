#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"
#include "sim/world/WorldState.h"

namespace Dravo::Sim {

enum class Ev;
enum class Wound;
enum class HazardKind;
enum class Interact;
struct Nav;
struct SaveData;

// A run on one of its floors, or a walk through town. What it holds, and what can be asked of it, stands in
// WorldState.h; here are the rules that change it, as far as many call them.
//
// What it owns: the rider, the run, and every entity (Ent.h) by address until the next floor. What ends with a floor
// stands in Floor.h. It speaks only through its fields and its list of events; nothing here knows of a screen. Code
// that only reads takes a const WorldState, as the screen does, and need not be compiled again when a rule changes.
//
// Who calls it: the shell calls Tick 60 times a second and hands it what was pressed; tests and the bot do
// as the shell does. Between two ticks all that Check tests holds.
//
// What must hold while a rule is written:
// - Lists hold pointers and grow while they are walked: walk by index, keep no reference into a list across a call.
// - The dead leave the lists at the end of a tick. They stay readable until the next floor. Only the places of
//   bullets, hazards and bombs are filled again from the next tick on.
// - Chance comes from `rng` alone, one draw for each statement: the same seed and presses give the same run.
//
// This header is the table of contents: each heading names the file. An operation stands here when many call it. What a
// few files share is a function in a small header beside them, so that a change to one concern builds only its readers:
//   Steps.h Stride.h PlayerActions.h Hits.h Loot.h Relics.h Folk.h Navigation.h DevCommands.h
//   ../floors: Furnishing.h BoatsAndCarts.h Route.h
//   ../enemies: Allies.h BossFight.h Brains.h Voss.h                   ../town: TownLife.h Services.h
class World : public WorldState {
 public:
  struct Start {
    uint64_t seed = 1;
    const HeroDef* hero = nullptr;  // none: the first rider
    int difficulty = 1;
    Loadout loadout = {};
    Progress* progress = nullptr;  // must outlive the world; none: a new player's
    bool tutorial = false, town = false;
    uint64_t visit = 0;               // to town: the seed that decides who is at work that day
    std::unique_ptr<FloorMap> floor;  // used instead of a generated floor; nothing is put on it
  };
  explicit World(Start start);
  ~World();
  static std::unique_ptr<World> Load(const SaveData& save, Progress* progress = nullptr);  // throws BadSave

  static constexpr float DT = 0.016666668f;

  // --- What is in the world
  RunState& run;
  Player& player;
  std::vector<SimEvent> events;  // the driver drains it after each tick
  int nextId = 1;

  // A new entity with the next id, at the end of its list.
  template <class T>
  T* Make();
  // Takes the dead off their list. The others keep their order.
  template <class T>
  void Sweep(Refs<T>& list);

  // --- Time
  int ticks = 0;

  // --- Developer commands
  std::string devBoss;   // the boss of the next floor, by id; empty: drawn as always
  uint64_t devSalt = 0;  // added to the seed, for another floor of the same ride

  // --- World.cpp: construction, the stored run, small accessors
  void SetMap(std::unique_ptr<FloorMap> floor);  // and empties everything that is kept by tile
  std::unique_ptr<SaveData> floorSave;           // the run as it was when this floor began
  SaveData MakeSave() const;
  bool TravelTo(int roomId);
  void LeaveFloor();

  // --- Tick.cpp; Emit: World.cpp
  void Tick(InputState input);
  void Emit(Ev type, Vec2 pos, Vec2 dir = {});
  void Emit(SimEvent event);

  // --- World.cpp: words in the air, for as long as it takes to read a few, or longer. Words that stay for more than
  // LargeAbove seconds are also larger. A banner on the screen is the view's answer to an event
  void TellRider(std::string_view words, uint32_t color, float seconds = ReadTime);
  void Tell(const Enemy& who, std::string_view words, uint32_t color, float seconds = ReadTime);  // what befalls him
  void Say(const Enemy& who, std::string_view words, uint32_t color, float seconds = ReadTime);   // what he says aloud
  void TellAt(Vec2 place, std::string_view words, uint32_t color, float seconds = ReadTime);
  // A conversation: the screen stops the world until it has been read
  void Talk(const Ent& who, std::string_view name, std::string_view line);
  // At `height` over somebody's feet, or above his sign or price if they reach higher
  void TellOver(const Ent& who, float height, std::string_view words, uint32_t color, float seconds = ReadTime);

  // --- Check.cpp: for tests and riders that play by themselves
  std::string Check() const;  // the first invariant that does not hold; empty: all do. Not in the middle of a tick

  // --- Rooms.cpp: entering, fighting and clearing
  void LockForFight(Room& room);

  // --- Collision.cpp: what is solid, where there is room, what can be seen
  Prop* PropAt(Vec2 p, float r);  // the prop that stops shots there
  // The prop that stops a shot there which is aimed at a body standing on `feet`; and whether a shot reaches that body.
  Prop* CoverOf(Vec2 feet, Vec2 p, float r);
  bool CanHit(Vec2 from, Vec2 feet);
  bool LineClear(Vec2 a, Vec2 b, bool coverBlocks) const;
  bool NearDoor(const Room& room, Vec2 p, float d) const;
  static constexpr float LongestStep = 0.15f;  // how far a body moves between two tests
  // Moves a circle until something stops it, and lets it slide along walls. Returns whether anything was in its way.
  bool Move(Vec2& p, Vec2 delta, float r, bool useProps, bool flying, Passes passes = {});
  // On foot
  bool Move(Vec2& p, Vec2 delta, float r, Passes passes = {}) {
    return Move(p, delta, r, /*useProps=*/true, /*flying=*/false, passes);
  }
  Vec2 ClosestFree(Vec2 p, float r);
  void PushOutOf(const Prop& prop);  // everybody whom it covers
  bool FreeSpot(const Room& room, Vec2 p, float clear, bool keepLanes, float inset);

  // --- Foothold.cpp
  Vec2 Foothold(Vec2 p);  // the nearest place from which the rider can walk on to a doorway

  // --- Navigation.cpp
  std::unique_ptr<Nav> nav;

  // --- Control.cpp: walking, rolling, aiming
  void StartRoll(Vec2 dir);

  // --- Mounts.cpp: horse, bull, dog
  std::unique_ptr<Enemy> bullLegs, dogLegs;  // enemies on no list, which find the way for the bull and the dog
  void Rodeo(float dt);
  void DogToHeel();

  // --- Firing.cpp. dmg: of the rider's side only; an enemy's bullet hurts by impact.hurt, and flies a little
  // slower than `speed`, by the difficulty and the rider
  Bullet* FireBullet(Vec2 pos, Vec2 dir, float speed, float dmg, bool enemy, float life);

  // --- Flight.cpp
  Enemy* NearestEnemy(Vec2 p, float maxDist, const Enemy* except = nullptr, const Refs<Enemy>* skip = nullptr);
  void ClearShots(Vec2 at = {}, float radius = 1e9f);  // removes the shots of enemies, or only those near a place

  // --- PlayerHurt.cpp
  void HurtPlayer(int halves, Vec2 from, const Striker& by = {});

  // --- Hits.cpp: what a shot or blow does to an enemy
  void HurtEnemy(Enemy& e, float dmg, Vec2 knock = {}, Wound kind = {}, Bullet* bullet = nullptr);
  std::vector<Enemy*> RoomEnemies();
  bool Immovable(const Enemy& e) const;   // a boss or the robbed keeper: no weapon drags, reels or trips him
  bool IsMiniBoss(const Enemy& e) const;  // a bounty hunter or the robbed keeper
  void HurtAlly(Ally& a, int halves, Vec2 from);

  // --- Kills.cpp
  void Kill(Enemy& e, Bullet* bullet);

  // --- Explosions.cpp. dmg: to enemies; the rider loses a heart, unless `whose` spares him
  void Explode(Vec2 p, float radius, float dmg, BlastBy whose, const Striker& by = {});
  void DamageProp(Prop& prop, float dmg, const Striker& by = {});  // `by`: who is to blame if it blows up

  // --- Hazards.cpp: fire, oil, traps, falling rocks
  Hazard* LayHazard(HazardKind kind, Vec2 at, float r, float life = -1);  // life below 0: it stays

  // --- Pickups.cpp
  Pickup* SpawnPickup(PickupKind kind, Vec2 p, int amount = 1);
  Pickup* PopPickup(PickupKind kind, Vec2 p, int amount = 1);  // the same, and it leaps aside as out of a chest
  void SpawnGold(Vec2 at, int total);
  void Heal(int halves);

  // --- Chests.cpp
  Chest* SpawnChest(Vec2 p, Rarity tier);
  void OpenChest(Chest& c, bool blasted);

  // --- Shops.cpp: item rolls, prices, wares
  Rarity RollRarity(int bonus, bool chest);
  ItemRef RandomItem(Rarity rarity);

  // --- Prizes.cpp: what lies there to be chosen
  Pickup* SpawnItem(const ItemRef& item, Vec2 p, bool quiet = false);  // quiet: a legendary item is not announced

  // --- Vault.cpp
  void ArmVault(bool tell);  // makes the vault's wall brittle, if the rider has the compass; tell: the screen shows it

  // --- Stats.cpp: what items are worth
  void Recalc();
  void AddItem(ItemKind kind, std::string_view id);

  // --- CheckDeeds.cpp
  // The riders whom CheckDeeds last found locked; none: it has not looked yet.
  std::optional<std::vector<const HeroDef*>> lockedRiders;
  void CheckDeeds();

  // --- Folk.cpp: people and what they offer
  Npc* Thing(Interact kind, Vec2 at, std::string_view art, float r, int uses = 0);  // a thing that offers a service
  Npc* Person(Interact kind, Vec2 at, std::string_view sprite, std::string_view name, std::string_view talk, int uses);
  Npc* Bystander(Vec2 at, std::string_view sprite, std::string_view name, std::string_view talk);

  // === floors/ ======================================================================================================

  // --- Setup.cpp: from floor to floor
  void NewFloor(int floor, std::string_view biomeKey = {});
  void AdvanceFloor(std::string_view biomeKey = {});

  // --- PropFactory.cpp: props and the huts of stores
  Prop* AddProp(Id kind, Vec2 p);
  Prop* NewScenery(Id art, Vec2 at, Vec2 half);
  void TakeAway(Prop* prop);  // while a floor is furnished; later a prop dies

  // --- Lakes.cpp: water, lakes, boats
  void LeaveBoat();

  // --- Rails.cpp: rails and carts
  void LeaveCart();

  // === enemies/ =====================================================================================================

  // --- Spawning.cpp: waves and floor bosses
  Enemy* SpawnEnemy(const EnemyDef& def, Vec2 pos, int room, float delay);  // may be a tame ally instead
  Vec2 RandomFloorIn(const Room& room, float margin);
  void SpawnWave(Room& room, bool later);
  void SpawnBoss(Room& room);

  // --- EnemyUpdate.cpp: what every enemy does, and how it walks
  void Walk(Enemy& e, Vec2 target, float speed, float dt);

 private:
  World(Start start, const SaveData* save);
  void MakeKit(const Start& start);
  void Restore(const SaveData& save);

  std::unique_ptr<Progress> ownProgress;

  struct Pools;
  std::unique_ptr<Pools> pools;
};

}  // namespace Dravo::Sim
