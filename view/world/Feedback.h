#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "sim/state/Events.h"
#include "view/base/Spacing.h"
#include "view/world/Frame.h"

namespace Dravo::View {

class Doors;
struct EnemyFigure;
class PlayerView;
class Monte;
class Scenery;

// Shows each event and plays its sound, once, after the tick that it came from. Whoever the event is about may be gone
// by then. `fx`, `feel`, `hud` and the like come from Painter.
class Feedback : Painter {
 public:
  Feedback(Frame& f, PlayerView& rider, Doors& gates, Monte& dealers, Scenery& land)
      : Painter(f), playerView(rider), doors(gates), monte(dealers), scenery(land) {}

  // === RiderAttacks.cpp: the rider's own shots, blows and reloads
  void OnShot(const ShotEvent& e);
  void OnSlash(const SlashEvent& e);
  void OnMeleeHit(const MeleeHitEvent& e);
  void OnBell();
  void OnReload();
  void OnPerfectReload();
  void OnReloadFail();
  void OnDice(const DiceEvent& e);
  void OnPlayingCard(const PlayingCardEvent& e);
  void OnMirrorShot(const SimEvent& e);
  void OnOverheat(const SimEvent& e);
  void OnDry();
  void OnSwap();
  void OnPokerHand(const PokerHandEvent& e);
  void OnGraze();
  void OnWindup(const WindupEvent& e);
  void OnFull();
  void OnRecoil(const SimEvent& e);

  // === Wounds.cpp: hits, wounds and deaths
  void OnHitThing(const HitThingEvent& e);
  void OnEnemyHurt(const EnemyHurtEvent& e);
  void OnEnemyDie(const EnemyDieEvent& e);
  void OnPlayerHurt(const PlayerHurtEvent& e);
  void OnPlayerDie(const SimEvent& e);
  void OnExplosion(const ExplosionEvent& e);
  void OnRoll(const RollEvent& e);
  void OnRoot();
  void OnHeal(const HealEvent& e);
  void OnRevive(const ReviveEvent& e);
  void OnRicochet(const SimEvent& e);
  void OnHooked(const HookedEvent& e);
  void OnFall(const FallEvent& e);
  void OnGore(const GoreEvent& e);
  void OnGib(const SimEvent& e);
  void OnStick(const StickEvent& e);
  void OnArc(const SimEvent& e);
  void OnVenom(const SimEvent& e);
  void OnWrap(const WrapEvent& e);

  // === Attacks.cpp: how enemies attack, what bosses do, and the rider's active items
  void OnEnemyShot(const EnemyShotEvent& e);
  void OnBossPhase(const BossPhaseEvent& e);
  void OnSlam(const SimEvent& e);
  void OnLandingMark(const LandingMarkEvent& e);
  void OnLane(const LaneEvent& e);
  void OnThrow(const ThrowEvent& e);
  void OnRockFall(const SimEvent& e);
  void OnOrder(const OrderEvent& e);
  void OnTelegraph(const TelegraphEvent& e);
  void OnSpawn();
  void OnFire(const SimEvent& e);
  void OnBite(const BiteEvent& e);
  void OnSwipe();
  void OnRodeo(const RodeoEvent& e);
  void OnShout(const ShoutEvent& e);
  void OnAlert(const AlertEvent& e);
  void OnShock(const ShockEvent& e);
  void OnDaze(const DazeEvent& e);
  void OnMaul(const MaulEvent& e);
  void OnWarningRing(const WarningRingEvent& e);
  void OnCannonFire(const CannonFireEvent& e);
  void OnSmoke(const SmokeEvent& e);
  void OnLasso();
  void OnBugle();
  void OnFlash(const SimEvent& e);
  void OnSlowTime();

  // === Happenings.cpp: loot, doors, prizes, people, words in the air, a boss's death
  void OnPickup(const PickupEvent& e);
  void OnPropBreak(const PropBreakEvent& e);
  void OnReveal(const RevealEvent& e);
  void OnChestOpen(const ChestOpenEvent& e);
  void OnSecretOpen(const SecretOpenEvent& e);
  void OnDoorsLock();
  void OnDoorsOpen();
  void OnRoomClear();
  void OnBossDie(const BossDieEvent& e);
  void OnLegendary(const LegendaryEvent& e);
  void OnText(const TextEvent& e);
  void OnFlip(const SimEvent& e);
  void OnBuy();
  void OnDenied(const DeniedEvent& e);
  void OnStable();
  void OnEncounter(const EncounterEvent& e);
  void OnSaved(const SavedEvent& e);
  void OnTravel(const SimEvent& e);
  void OnBountyCleared();
  void OnNotice(const NoticeEvent& e);
  void OnMount(const MountEvent& e);
  void OnVault(const SimEvent& e);
  void OnRebake(const RebakeEvent& e);
  void OnSlip(const SlipEvent& e);
  void OnHourglass(const HourglassEvent& e);
  void OnGhostGone(const GhostGoneEvent& e);
  void OnCart(const CartEvent& e);

 private:
  // === Speech.cpp: text in the world, and where it has room
  // Shows what somebody says: over his head, or by the boss's health bar if that is his.
  void ShowSpeech(const Enemy* speaker, std::string_view text, const Effects::TextLook& look);
  // Shows over somebody's head what happens to him. For the rider and his enemies `at` is not used. For anybody else in
  // view only its height counts. For nobody (id 0), or somebody out of view, the text appears there.
  void ShowText(int ownerId, Vec2 at, std::string_view text, const Effects::TextLook& look);
  void ShowRiderText(std::string_view text, const Effects::TextLook& look);
  void PlaceText(Effects::Fx& text, int ownerId, Vec2 at);
  Engine::Rect BodyBox(const Enemy& who) const;
  Engine::Rect OwnerBox(int ownerId, Vec2 at) const;
  void AvoidHud(Spacing& spacing, const Engine::Rect& view) const;
  void AvoidWorld(Spacing& spacing) const;

  // === RiderAttacks.cpp
  Effects::Fx& MuzzleFlash(Vec2 muzzle, Vec2 dir, std::string_view kind, float life);
  void PlayHarmonicaNote();
  void ShowMarkedCard(Vec2 p, int card);

  // === Wounds.cpp
  Vec2 RestingPlace(const EnemyDieEvent& e) const;
  const Enemy* LivingFighter(int id) const;
  EnemyFigure* FindEnemy(int id) const;  // also finds somebody who has just died
  Vec2 AboveHead(const Enemy& who) const;

  // === Attacks.cpp
  void Recoil(int shooterId);
  // A ring on the ground. Its width goes from width.x to width.y, and its colour from the first to the last.
  Effects::Fx& ShowRing(Vec2 at, float seconds, int order, Vec2 width, Color first, Color last);
  void ShowAlertSign(const Enemy* who, float life);

  PlayerView& playerView;
  Doors& doors;
  Monte& monte;
  Scenery& scenery;

  std::array<int, 7> tune{};  // the notes that the harmonica plays, in semitones
  int nextNote = 7;           // the place in `tune`; 7: a new tune comes first
};

}  // namespace Dravo::View
