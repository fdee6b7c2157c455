#pragma once
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Ui.h"
#include "sim/world/Names.h"
#include "sim/world/Prop.h"
#include "sim/world/WorldState.h"
#include "view/base/Feel.h"
#include "view/hud/Hud.h"
#include "view/world/BossArms.h"
#include "view/world/Effects.h"
#include "view/world/Fog.h"
#include "view/world/Ground.h"
#include "view/world/Lights.h"
#include "view/world/Outside.h"
#include "view/world/Pits.h"
#include "view/world/Scenery.h"
#include "view/world/Warnings.h"
#include "view/world/Water.h"

namespace Dravo::View {

// Shows whatever world is being played: mirrors everything in it once a frame, and answers what happened with pictures,
// sounds and shakes. It reads the simulation and never writes to it. Each heading names its file.
//
// The shell binds it to each new floor, hands it every event once (On...), and calls Sync once a frame. What must hold:
// - Whatever can be read off the world is read anew in each frame. Only what the world does not know is kept here: how
//   far a step or a door has come, what flies about. So a ride that was loaded looks like one that went on.
// - An event may speak of somebody who is gone. Numbers begin anew in each world, so Bind forgets everybody.
// - Only what the camera sees costs anything (Near), and nothing of a hidden room is shown or heard (Fog::Hides).
// - Orders.h says what lies over what.
class WorldView {
 public:
  WorldView(Feel& felt, Hud& display) : feel(felt), hud(display) {}

  void Bind(const WorldState& world);  // for each new floor
  void Sync(float dt);                 // once a frame; no time passes in a pause

  Effects& Fx() { return fx; }

  // What is seen and heard of each event, once, after the step that it came from.

  // --- Events.cpp: the rider's own shots, blows and reloads
  void OnShot(const SimEvent& e);
  void OnSlash(const SimEvent& e);
  void OnMeleeHit(const MeleeHitEvent& e);
  void OnReload();
  void OnPerfectReload();
  void OnReloadFail();
  void OnDice(const SimEvent& e);
  void OnCard(const CardEvent& e);
  void OnBlocked(const SimEvent& e);
  void OnDry();
  void OnSwap();
  void OnHandCalled(const SimEvent& e);
  void OnGraze();
  void OnWindup(const SimEvent& e);
  void OnFull();
  void OnRecoil(const SimEvent& e);

  // --- Wounds.cpp: hits, wounds and deaths
  void OnHit(const HitEvent& e);
  void OnEnemyHurt(const EnemyHurtEvent& e);
  void OnEnemyDie(const EnemyDieEvent& e);
  void OnPlayerHurt(const SimEvent& e);
  void OnPlayerDie(const SimEvent& e);
  void OnExplosion(const SimEvent& e);
  void OnRoll(const SimEvent& e);
  void OnRoot();
  void OnHeal(const SimEvent& e);
  void OnRevive(const SimEvent& e);
  void OnRicochet(const SimEvent& e);
  void OnHooked(const SimEvent& e);
  void OnFall(const SimEvent& e);
  void OnGore(const SimEvent& e);
  void OnGib(const SimEvent& e);
  void OnStick(const SimEvent& e);
  void OnArc(const SimEvent& e);
  void OnVenom(const SimEvent& e);
  void OnWrap(const SimEvent& e);
  void OnCannonFire(const SimEvent& e);

  // --- Attacks.cpp: how enemies attack, and what bosses do
  void OnEnemyShot(const EnemyShotEvent& e);
  void OnBossPhase(const SimEvent& e);
  void OnSlam(const SimEvent& e);
  void OnTarget(const SimEvent& e);
  void OnLane(const SimEvent& e);
  void OnThrow(const ThrowEvent& e);
  void OnRockFall(const SimEvent& e);
  void OnRally(const SimEvent& e);
  void OnTelegraph(const SimEvent& e);
  void OnSpawn();
  void OnFire(const SimEvent& e);
  void OnBite(const BiteEvent& e);
  void OnSwipe();
  void OnCharge(const ChargeEvent& e);
  void OnOrder(const SimEvent& e);
  void OnAlert(const AlertEvent& e);
  void OnShock(const SimEvent& e);
  void OnDaze(const SimEvent& e);
  void OnMaul(const MaulEvent& e);
  bool Snap(const Enemy& e);
  void OnSpawnMark(const SimEvent& e);
  void OnSmoke(const SimEvent& e);
  void OnLasso(const SimEvent& e);
  void OnBugle();
  void OnFlash(const SimEvent& e);
  void OnSlowTime();

  // --- Story.cpp: finds, doors, prizes, people
  void OnPickup(const SimEvent& e);
  void OnPropBreak(const PropBreakEvent& e, float force = 1);
  void OnReveal(const RevealEvent& e);
  void OnChestOpen(const SimEvent& e);
  void OnSecretOpen(const SimEvent& e);
  void OnBell();
  void OnDoorsLock();
  void OnDoorsOpen();
  void OnRoomClear();
  void OnBossDie(const SimEvent& e);
  void OnLegendary(const SimEvent& e);
  void OnText(const TextEvent& e);
  void OnFlip(const SimEvent& e);
  void OnBuy();
  void OnDenied(const SimEvent& e);
  void OnStable();
  void OnEncounter(const EncounterEvent& e);
  void OnSaved(const SimEvent& e);
  void OnTravel(const SimEvent& e);
  void OnBountyCleared();
  void OnNotice(const SimEvent& e);
  void OnMount(const MountEvent& e);
  void OnOverheat(const SimEvent& e);
  void OnVault(const SimEvent& e);
  void OnRebake(const SimEvent& e);
  void OnSlip(const SimEvent& e);
  void OnClock(const SimEvent& e);
  void OnGhostGone(const SimEvent& e);
  void OnCart(const CartEvent& e);

 private:
  friend struct Peek;  // of the tests

  // --- Actors.cpp: what stands for a thing of the world on the screen, kept from frame to frame
  struct Actor {
    Vec2 at;    // of its feet
    Vec2 lift;  // of the body above them
    SpriteItem body, shadow, extra, glow, bar, barFill, tag, tag2;
    Engine::LineItem line;
    std::array<Engine::Vec2, 14> points;
    Engine::TextItem label, label2;

    bool seen = false;  // in this frame
    bool fresh = true;  // since it came into view
    bool wasSpawning = false, wasOpen = false;
    float hurtT = 0, castT = 0, moveT = 0, walkT = 0, recoil = 0;
    Art::Stride stride;
    std::string_view lead;  // the picture of what an enemy's gun fires
    float rise = 0;         // of the step that he takes
    float gunUp = 0;        // 1: levelled at somebody, 0: lowered
    float ghostT = 0, emitT = 0, openT = 0, rustle = 0;
    Vec2 lastPos;
    int lastStep = -1, lastAct = 0;
    float workT = 0;      // the clock of what somebody does
    float travelled = 0;  // by cart
    float side = 0;       // of the rider's way, on which it passes him
    float lean = 0;       // from -1, drawn back for a blow, to 1, thrown into it
    float aside = 0;      // by how much, off its own way
    Vec2 apart;           // from others: so far off his place he is drawn
    Vec2 shoved;          // by a shot that hit him
    Vec2 path;            // the way an animal has been running
    Vec2 looks, heads;    // where a boss is seen to look, and where a great beast is turning to
    float whirlT = 0;     // until it has whirled round once, tail and all
    float turnedT = 9;    // since a great beast last turned about
    float swapT = 0;      // until an animal is seen from its other side, or from another one
    float skidT = 0;      // until it stands again after a charge
    Vec2 charged;         // where that went
    float landT = 0;      // until he has straightened up after a leap, or the rider after his last step
    float before = 0;     // 1: somebody stands right behind him, or anywhere near the rider
    float barLift = 0;    // off the bars of others
    float barLeft = 1;    // the health that it shows
    double barNews = -9;  // when that changed
    bool unhurt = false;
    float barSeen = 1;    // 0: there is no room for it
    float named = 1;      // 0: the name keeps off somebody's face
    float lies = 0;       // so deep in water where there is some
    float flare = 0;      // how high it burns
    float flown = 0;      // seconds since a shot came into view
    Vec2 leaves;          // so far off its path it left the barrel
    float ahead = 0;      // of its place, as it leaves
    bool close = false;   // to another shot: its tail is thin
    float warned = 0;     // seconds from a warning to its blow
    bool armed = false;   // with a gun that stays when he dies; what may blow up does not
    float gone = 0;       // 1: not shown while a boss has his card
    Color dye{0, 0, 0};   // of his clothes, off the ground's colour
    bool rammed = false;  // by a boss
    float faint = 0;      // 1: a lamp before somebody's face
    bool low = false;     // fell in where a boss stood behind it
    float lowT = 0;       // since then
    bool singed = false;  // a boss stands in flames
    bool lost = false;    // behind something
    float appears = 0;    // 1: he shines through it
    bool casts = true;    // a shadow of its shape, besides the one below it
  };
  Actor& Get(int id);
  Actor* Find(int id) const;   // none before it is first seen
  Actor* Shown(int id) const;  // none while nothing is seen of its body
  static void Reset(Actor& a);
  static void Line(Actor& a, Vec2 from, Vec2 to, float width, Color c0, Color c1, Shader shader = Shader::Additive);
  static bool Moving(Actor& a, Vec2 pos, float dt, float& speed);
  static void SetFlash(Actor& a, float amount, Color c);
  static void LightUp(Actor& a, float amount);  // who or what is hit
  static void Shadow(Actor& a, Vec2 feet, float width, float lift);
  static void Show(SpriteItem& item, const Sprite* sprite, Vec2 at, int order);
  static float Passed(Actor& a, float left);  // the share of a warning's time, which is as long as at its first sight
  void Light(Actor& a, Vec2 at, float size, Color c, int order) const;
  void Glow(Actor& a, Vec2 fire, float strength) const;  // on the ground around it
  void Draw(Actor& a);
  void Edge(const SpriteItem& body, Color c);
  static SpriteItem Body(const Actor& a);                // where it really is
  static Engine::Rect Shape(const SpriteItem& upright);  // what is visible of its picture, in the world
  static float Top(const Actor& a);                      // the upper edge of its picture in the world
  std::map<int, std::unique_ptr<Actor>>
      actors;  // drawn in this order: of two at one height, the same is always in front

  // --- Projectiles.cpp
  static bool OnRope(const Bullet& b);
  void Smoulders(Actor& a, const Bullet& b) const;
  void Trails(Actor& a, const Bullet& b) const;
  bool PassesBehind(const Bullet& b) const;
  int BehindOthers(const Actor& a, const Bullet& b) const;
  static Vec2 SeenAt(const Actor& a, const Bullet& b);
  void KeepsClear(Actor& a, const Bullet& b, float dt);
  Vec2 OffPath(const Bullet& b) const;
  void FansOut(Actor& a, const Bullet& b) const;
  void SyncBullet(const Bullet& b, float dt);
  float FliesOn(Actor& a, const Bullet& b, float dt);
  void DressBullet(Actor& a, const Bullet& b, float degrees);
  void HoldsRope(Actor& a, const Bullet& b);
  void Smokes(const Bullet& b, float dt);
  void DrawsTail(Actor& a, const Bullet& b, float degrees, float dt);
  void RollsCart(Actor& a, const Bullet& b, float dt);
  static void WhipLine(Actor& a, Vec2 hand, Vec2 tip, float sag);

  // --- PropView.cpp
  void SyncProp(const Prop& p, float dt);
  const Sprite* PropPicture(const Prop& p) const;
  bool TiedOnRight(const Prop& rail) const;
  void Brush(Actor& a, const Prop& p, float dt);
  void Rammed(Actor& a, const Prop& p);
  bool CrossesFace(const Actor& post) const;
  void FallsIn(Actor& a, const Prop& p, float dt);

  // --- TownProps.cpp: houses, lots, the way out
  bool SyncTownProp(Actor& a, const Prop& p);
  void PaneGlow(Actor& a, const std::string& key, int id);
  void PaintedSign(Actor& a, std::string_view house);
  float UnderDisplay(const Engine::Rect& part) const;
  void TrailSign(Actor& a);

  // --- Vehicles.cpp: carts and boats
  static bool Across(const Prop& p) { return std::abs(p.axis.x) >= std::abs(p.axis.y); }
  static float SeatLift(const Prop& p) { return Across(p) ? 0.06f : -0.26f; }
  static float VehicleFoot(const Prop& p) { return Across(p) ? -0.32f : -0.64f; }
  float Rumble(const Prop& p) const;  // of a fast cart, and of who sits in it
  void SyncCart(const Prop& c, Actor& a, float dt);
  void SyncBoat(const Prop& b, Actor& a, float dt);
  void VehicleLayers(Actor& a, const Prop& p, const std::string& key, float glimmer);

  // --- Loot.cpp: pickups and chests
  void SyncPickup(const Pickup& k, float dt);
  void SyncChest(const Chest& c, float dt);
  void Plate(SpriteItem& plate, Vec2 at, Vec2 size, Color c, int order);
  void ChooseOne(const Pickup& k);
  void NamePlate(Actor& a, const Pickup& k, float height, Color c);

  // --- Dangers.cpp: hazards and bombs
  void SyncHazard(const Hazard& h, float dt);
  void SyncBomb(const Bomb& b, float dt);
  void BreaksAtWall(Actor& a, const Bomb& b);
  void SyncFalling();
  void Falls(SpriteItem item, Vec2 to, float left);

  // --- Blazes.cpp: what burns
  void SyncFire(Actor& a, const Hazard& h, float dt);
  void FireBed(Actor& a, const Hazard& h, Vec2 at, float light);
  struct Bed {  // of a fire
    Vec2 at;
    int shape;
    bool flipX;
    float t = 0;  // since it went out
  };
  void Char(const Bed& bed);
  void SyncBurnt(float dt);
  std::vector<Bed> burnt;  // where fires were
  bool charred = false;    // some ground that is seen in this frame
  bool Aimed(Vec2 at) const;
  bool OverBoss(Vec2 foot) const;
  bool BehindBurning(Vec2 foot) const;
  int FlameRoom(Vec2 foot) const;  // so high may it stand
  void Burn(Vec2 foot, int height, int own, int order);
  void BurnProp(Actor& a, const Prop& p, float dt);
  bool InFlames(const Enemy& e) const;
  void BurnBody(const Actor& a, const Enemy& e, int behind, float dt);

  // --- HeroView.cpp
  void SyncPlayer(float dt);
  int HeroOrder(Vec2 at) const;
  void HeroBody(Actor& a, Vec2 at, float dt);
  void ShowHero();  // wherever he is
  struct Hidden {
    Actor* who;
    const Enemy* boss = nullptr;  // if it is one
    float covered = 0;            // the share of him
  };
  std::vector<Hidden> mayBeLost;  // behind something, in this frame
  void FindHidden();
  static float Covered(const SpriteItem& thing, const Engine::Rect& who);
  static Engine::Rect FigureAt(Vec2 feet);
  void ShineThrough(const SpriteItem& thing);
  void MaskBody(const Hidden& one, int edgeOrder, int insideOrder);
  void LetThrough(float dt);
  void DimShots(const Engine::Rect& house, float from);
  void HideShots(const SpriteItem& wagon);
  void KeepLane(Actor& horse, bool comes) const;
  void HeroDead(Actor& a, Vec2 at, float dt);
  void HeroFalls(Actor& a, Vec2 at);
  float HeroRolls(Actor& a, Vec2 at, std::string_view skin, float dt);
  std::string_view HeroSkin() const;
  std::string_view StepSound() const;
  Vec2 viewPos, boardFrom;
  float boardT = 0;
  const Prop* wasIn = nullptr;  // the cart or boat of the last frame
  bool diveDown = false;
  float deadT = 0;
  float recoil = 0, spin = 0, throwT = 0;
  struct Swing {
    std::string id;
    Vec2 dir;
    float reach = 0, t = 0, length = 0.16f;
  } swing;

  // --- Hands.cpp: what the rider holds, and his hands on it
  void HeroWeapon(Actor& a, Vec2 feet, float dt);
  struct Hold;  // Hands.cpp
  bool Strikes(const Hold& h) const;
  void Strike(Actor& a, Hold& h);
  static void WhirlWhip(Actor& a, Hold& h);
  void HoldThrown(Hold& h) const;
  static void DrawBow(Actor& a, Hold& h, int order);
  void ShowWeapon(Actor& a, const Hold& h, int order, float dt);
  void ShowHands(Actor& a, const Hold& h);
  static bool HeldBehind(Vec2 aim) { return aim.y > 0.383f; }  // the body, of which one sees the back
  static Vec2 GripAt(Vec2 aim, float kick);                    // a weapon, from the feet
  // After the shot has left: until then the barrel points where it flies.
  static float KicksUp(float recoil) { return 4 * Clamp01(recoil) * (1 - Clamp01(recoil)); }
  int heroFrame = 0;  // of his body
  SpriteItem barrel, hand, otherHand, round;
  std::array<SpriteItem*, 4> HeroHands() { return {&barrel, &hand, &otherHand, &round}; }
  void SyncItemKit(float dt);
  void ItemPose(Actor& a, const Enemy& e, float dt);
  float ringT = 0, sparkT = 0;

  // --- Mount.cpp
  float MountLift() const;
  void SyncMount(Actor& a, Vec2 real, float dt);
  void SyncRodeo();
  struct Mount {
    enum { None, Horse, Bull, Arriving };
    int kind = None;
    int view = 0;  // from the side, the front, the back
    bool moving = false;
    float face = 1, hoofT = 0;
    SpriteItem item;
    const Art::Frames* frames = nullptr;
  } mount;
  struct MountLook {
    const Art::Frames* frames = nullptr;
    const Art::Frames* over = nullptr;  // what of the animal lies over the rider
  };
  int MountKind() const;
  void TurnMount();
  MountLook LookOfMount(const std::string& coat);
  void DrawMount(const MountLook& look, Vec2 real);
  void MountDust(float dt);
  void Seat(Actor& a, Vec2 real);
  void Hooves(float dt);
  void MountLeaves(const Art::Frames* run);
  Engine::Picture* rodeoMark = nullptr;  // the bull over the grey picture

  // --- Huts.cpp
  struct HutView {
    int room;
    IntRect at;
    SpriteItem roof, door, boards, sign;
    Engine::TextItem name, signWords;
    float open = 0;     // 1: the roof is gone
    float swingT = 99;  // since the door was pushed
    float swingDir = 1;
    int side = 0;  // of the doorway where the rider stood: 1 inside, -1 outside, 0 elsewhere
  };
  std::vector<HutView> huts;
  void BuildHuts();
  void SwingDoor(HutView& hut, float dt);
  void SyncHuts(float dt);

  // --- EnemyView.cpp: enemies and bosses, step by step
  void SyncEnemy(const Enemy& e, float dt, const Ally* ally = nullptr);
  static Vec2 TurnsTo(Actor& a, Vec2 dir, float dt);
  bool EnemyArrives(Actor& a, const Enemy& e, Vec2 dir, float dt);
  void EnemyLands(Actor& a, const Enemy& e);
  void EnemyBody(Actor& a, const Enemy& e, Vec2 dir, float pace, float dt);
  struct Walk {
    Vec2 went;  // since the last frame
    float speed = 0;
    bool moves = false, runs = false;  // runs: also on the spot, or on wings
    bool gallops = false;              // a great beast
    int cycle = 0, step = 0;           // pictures of it, and which one this is
  };
  Walk EnemyWalks(Actor& a, const Enemy& e, Vec2 dir, float pace, float dt) const;
  int PersonFrame(const Actor& a, const Enemy& e, const Walk& walk) const;
  void PersonPose(Actor& a, const Enemy& e, Vec2 dir, const Walk& walk) const;
  void EnemyLeans(Actor& a, const Enemy& e, Vec2 dir, float dt);
  static void EnemyScale(Actor& a, const Enemy& e, float dt);
  static void EnemyTrips(Actor& a, const Enemy& e, Vec2 dir);
  void EnemySteps(Actor& a, const Enemy& e, const Walk& walk, float dt);
  void BossEnters(Actor& a, const Enemy& e);
  static void BossCalls(Actor& a, const Enemy& e, Vec2 dir, float t);
  int introStep = -1;                             // as he enters; the last one is a stomp
  void HealthBar(Actor& a, float left, Color c);  // none below 0
  void EnemyStates(Actor& a, const Enemy& e, bool friendly, float dt);
  void EnemyShadow(Actor& a, const Enemy& e);
  void EnemyArms(Actor& a, const Enemy& e, const Ally* ally, Vec2 dir, Color edge, float dt);
  void EnemyWeapon(Actor& a, const Enemy& e, const Ally* ally, Vec2 dir);
  static constexpr float LongGun = 25;  // pixels

  // --- EnemyColors.cpp: how they stand out from the ground
  void EnemyColors(Actor& a, const Enemy& e, bool friendly);
  Color EnemyEdge(const Actor& a, const Enemy& e) const;
  void DrawRim(SpriteItem body, int order, Vec2 side, Color light);
  void EnemyOutline(const Actor& a, const Enemy& e, Color edge, float dt);

  // --- Beasts.cpp: animals, above all the great ones
  struct Snout {
    Vec2 at;      // from its feet
    float heads;  // the way it points, in degrees, as long as its picture is not turned round
  };
  static Snout SnoutOf(const Actor& a);
  static Vec2 BeastHeads(Actor& a, const Enemy& e, Vec2 dir, Vec2 went, float dt);
  void BeastTurns(Actor& a, const Enemy& e, Vec2 dir, float dt);
  void BeastBreathes(const Actor& a, const Enemy& e, float dt);
  void BeastPasses(const Enemy& e, Vec2 way, float dt);
  static float BeastBounds(const Actor& a, int step);
  void BeastLands(const Actor& a, const Enemy& e, int step);
  void BeastSkids(Actor& a, const Enemy& e, float dt);
  static int BeastStrikes(const Actor& a, const Enemy& e, int frame, Art::Gait& gait);
  static const Sprite* BeastBetween(const Actor& a, const Enemy& e, Vec2 dir);
  static constexpr float WhirlTime = 0.36f;
  void BeastBody(Actor& a, const Enemy& e, Vec2 dir, int step, Art::Gait moves);
  void BeastPose(Actor& a, const Enemy& e, Vec2 dir, const Walk& walk, float dt);
  void BeastShadow(Actor& a, const Enemy& e);

  // --- SightLines.cpp: where enemies aim, and what they tie or reel in
  struct Aim {
    bool boss, ends;  // ends: in the open, where the danger does
    float passed;     // of the time to the blow
    float fades;      // how much of it is left at its end
  };
  void DrawAim(Vec2 from, Vec2 end, const Aim& aim);
  void EnemyLines(Actor& a, const Enemy& e, Vec2 dir);

  // --- Friends.cpp: allies, and what the rider throws that comes back
  void SyncMounted(const Ally& ally, float dt);
  void SyncAlly(const Ally& ally, float dt);
  void Haunt(Actor& a, const Ally& ghost, float dt);
  void SyncBouncer(const Bouncer& b, float dt);

  // --- Crowd.cpp: who stands close to others
  struct Standing {
    Actor* actor = nullptr;  // none: is drawn exactly where he is
    Vec2 at, apart;
    float half = 0;  // of its width
    bool flies = false, yields = false;
    bool before = false;  // somebody else
  };
  static void Part(Standing& one, Standing& other);
  void KeepOffWalls(Standing& one) const;
  void StandApart(float dt);
  std::vector<Standing> crowd;  // in this frame
  void SpaceBars(float dt);
  std::vector<Actor*> barred;  // in this frame

  // --- Townsfolk.cpp: everybody who is no enemy, their animals, coaches and doors
  void SyncNpc(const Npc& n, float dt);
  void SyncPerson(Actor& a, const Npc& n, float dt);
  void SyncAnimal(Actor& a, const Npc& n);
  void SyncTraveller(Actor& a, const Npc& n, float dt);
  void GoRound(Actor& coach, const Npc& n, float dt) const;
  void SyncBoughtHorse(Actor& a, const Npc& n, float dt);
  void SyncDoor(Actor& a, const Npc& n);
  void Doorstep(Actor& a, const Npc& n);
  void Perch(Actor& a, const Npc& n);
  void SitSideways(Actor& a, const Npc& n);
  void Busy(Actor& a, const Npc& n, float dt);  // what he holds and does
  struct Halves {
    Sprite upper, lower, lap;
  };
  std::map<const Sprite*, Halves> seated;  // of people who sit

  // --- Encounters.cpp: three cards and the lady, the smith at his anvil
  struct Monte {
    enum State { Open, Shuffling, Waiting, Turned };
    const Npc* dealer = nullptr;
    std::array<const Npc*, 3> cards{};  // by their places on the cloth
    std::array<int, 3> place{0, 1, 2};  // of each face
    int lady = 1, state = Open, done = 0;
    std::vector<Int2> swaps;
    float t = 0;
  };
  std::vector<Monte> montes;
  int Dealt(const Monte& table) const;  // 0: no game; else the lady's place and 1
  Monte* MonteOf(const Npc& dealer);
  void MonteStart(Vec2 at);
  static void MonteSwap(Monte& table, int until);
  void SyncMonte(Monte& table, float dt);
  void SyncSmith(Actor& a, const Npc& n);

  // --- Weather.cpp
  void Weather(float dt);
  void HarmonicaNote();
  float airT = 0, weedT = 0;
  std::array<int, 7> tune{};  // in semitones
  int tuneAt = 7;

  // --- Bystanders.cpp: names, riders, the dog
  void SyncRider(const Rider& r, float dt);
  void SyncDog(const Dog& d, float dt);
  bool HidesFace(const Engine::Rect& plate, const Npc& own) const;
  void NameTag(Actor& a, const Npc& n, float dt);
  Vec2 OffWall(Engine::Rect name) const;
  void SpaceNameTags(float dt);
  std::vector<Actor*> nameTagged;    // in this frame
  std::vector<Engine::Rect> plates;  // of wares and people in this frame: other words keep clear of them
  Spacing written;                   // where in the world there is something to read
  void KeepOffDisplay();
  void KeepOffPeople();
  void ShowToSight();

  // --- Events.cpp, Wounds.cpp, Attacks.cpp, Story.cpp: what the answers share
  void MarkedCard(Vec2 p, int card);
  Color StuffAt(Vec2 p) const;
  Color Stone() const;  // of the walls
  void Sheds(const Enemy* who, Vec2 at, Vec2 away);
  Effects::Fx& Muzzle(Vec2 p, Vec2 dir, std::string_view kind, int order, int clouds);
  static int FlashOrderOf(const Actor& a, Vec2 aim);
  Vec2 BarrelEnd(Vec2 muzzle, Vec2 aim) const;
  struct Fired {  // since the last frame
    int by;
    Vec2 muzzle, tip;  // of the rules, and where the barrel is seen to end
    bool enemy;
  };
  std::vector<Fired> fired;
  void FiresFrom(int by, const Guns& tips);
  static Vec2 TipOf(const SpriteItem& gun);
  static void GoesWith(Effects::Fx& mark, const Enemy* who);
  void ShowDamage(const EnemyHurtEvent& e, Vec2 top);
  const Enemy* Fighter(int id) const;
  std::vector<Engine::Rect> Covering(Vec2 p) const;  // the ground there
  Vec2 OverHead(const Enemy& who, float room) const;
  float HarmAt(Vec2 marked) const;
  void Mark(const Enemy* who, Color c, float life, float rise);
  void SpeaksUp(const Enemy* who, std::string_view text, float life);
  void TellWhenSafe();
  bool roomCleared = false, gateNear = false;  // to be told
  double toldT = -9;
  void Says(const Enemy* who, float room, std::string_view text, Color c, float size, float life);
  void OverRider(std::string_view words, Color c, float size, float life);
  void Recoil(int who);
  void Fires(const EnemyShotEvent& e, std::string_view whose, Color light);

  // --- WorldView.cpp
  void SyncDecoy();
  void SyncDoors(float dt);
  bool Near(Vec2 p, float side, float above, float below) const;
  bool Often(float perSecond, float dt) const { return Chance(perSecond * dt); }

  Feel& feel;
  Hud& hud;
  const WorldState* w = nullptr;
  double time = 0;  // seconds seen; in a pause nobody hammers or saws on
  double shoutEnds = 0;
  // During a talk, behind the full map and while a boss introduces himself, who waits keeps his speed: nobody may see
  // or hear him move then. The steps of townsfolk go by the world's clock.
  float worldTime = 0, stoodT = 0;
  bool Stands() const { return stoodT > 0.1f || w->introT > 0; }
  Engine::Rect seen;
  Engine::Scene* scene = nullptr;

  Lights lights;
  Effects fx{lights};
  Ground ground;
  Fog fog;
  Warnings warnings;
  Pits pits;
  Water water;
  Outside outside;
  Scenery scenery{fx, lights};
  BossArms bossArms;
  struct Door {
    Int2 tile;
    SpriteItem bars, shade;
  };
  std::vector<Door> doors;
  struct Entrance {
    SpriteItem glow;
    Color color;
    bool boss;
    std::vector<SpriteItem> lamps;
  };
  void HangLamps(Entrance& e, Int2 door);
  std::vector<Entrance> entrances;
};

}  // namespace Dravo::View
