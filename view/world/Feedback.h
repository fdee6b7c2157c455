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

// Shows the events of Events.h that are only seen or heard, once, after their tick; GameRootEvents.cpp takes the
// others. The enemy or thing that an event is about may be gone by then. `fx`, `feel`, `hud` and the like come from
// Painter.
class Feedback : Painter {
 public:
  Feedback(Frame& f, PlayerView& player, Doors& gates, Monte& dealers, Scenery& land)
      : Painter(f), playerView(player), doors(gates), monte(dealers), scenery(land) {}

  // === WeaponFeedback.cpp: the player's weapons
  void On(const ShotEvent& e);
  void On(const WindupEvent& e);
  void On(const SlashEvent& e);
  void On(const MeleeHitEvent& e);
  void On(const BellEvent& e);
  void On(const FullEvent& e);
  void On(const RecoilEvent& e);
  void On(const OverheatEvent& e);
  void On(const DryEvent& e);
  void On(const SwapEvent& e);
  void On(const ReloadEvent& e);
  void On(const PerfectReloadEvent& e);
  void On(const ReloadFailEvent& e);
  void On(const DiceEvent& e);
  void On(const PlayingCardEvent& e);
  void On(const PokerHandEvent& e);
  void On(const MirrorShotEvent& e);
  void On(const GrazeEvent& e);

  // === PlayerFeedback.cpp: what happens to the player, and the items that he uses
  void On(const PlayerHurtEvent& e);
  void On(const PlayerDieEvent& e);
  void On(const HealEvent& e);
  void On(const ReviveEvent& e);
  void On(const RollEvent& e);
  void On(const FallEvent& e);
  void On(const RootEvent& e);
  void On(const HookedEvent& e);
  void On(const SmokeEvent& e);
  void On(const FlashEvent& e);
  void On(const LassoEvent& e);
  void On(const BugleEvent& e);
  void On(const SlowTimeEvent& e);
  void On(const RodeoEvent& e);
  void On(const MountEvent& e);

  // === HitFeedback.cpp: where shots end, blasts, and what breaks
  void On(const HitThingEvent& e);
  void On(const RicochetEvent& e);
  void On(const StickEvent& e);
  void On(const ExplosionEvent& e);
  void On(const FireEvent& e);
  void On(const PropBreakEvent& e);
  void On(const FlipEvent& e);
  void On(const SlipEvent& e);

  // === EnemyFeedback.cpp: what enemies and allies do, and their wounds
  void On(const EnemyShotEvent& e);
  void On(const ThrowEvent& e);
  void On(const TelegraphEvent& e);
  void On(const AlertEvent& e);
  void On(const BiteEvent& e);
  void On(const SwipeEvent& e);
  void On(const SpawnEvent& e);
  void On(const OrderEvent& e);
  void On(const EnemyHurtEvent& e);
  void On(const GoreEvent& e);
  void On(const GibEvent& e);
  void On(const ArcEvent& e);
  void On(const VenomEvent& e);
  void On(const WrapEvent& e);
  void On(const EnemyDieEvent& e);
  void On(const GhostGoneEvent& e);

  // === BossFeedback.cpp: what bosses do, and the warnings on the ground
  void On(const BossPhaseEvent& e);
  void On(const ShoutEvent& e);
  void On(const MaulEvent& e);
  void On(const DazeEvent& e);
  void On(const SlamEvent& e);
  void On(const ShockEvent& e);
  void On(const RockFallEvent& e);
  void On(const LandingMarkEvent& e);
  void On(const WarningRingEvent& e);
  void On(const LaneEvent& e);
  void On(const CannonFireEvent& e);
  void On(const BossDieEvent& e);
  void On(const BountyClearedEvent& e);

  // === FloorFeedback.cpp: loot, doors, folk, and words in the air
  void On(const TextEvent& e);
  void On(const DeniedEvent& e);
  void On(const NoticeEvent& e);
  void On(const PickupEvent& e);
  void On(const LegendaryEvent& e);
  void On(const ChestOpenEvent& e);
  void On(const RevealEvent& e);
  void On(const HourglassEvent& e);
  void On(const BuyEvent& e);
  void On(const StableEvent& e);
  void On(const EncounterEvent& e);
  void On(const DoorsLockEvent& e);
  void On(const DoorsOpenEvent& e);
  void On(const RoomClearEvent& e);
  void On(const SecretOpenEvent& e);
  void On(const VaultEvent& e);
  void On(const RebakeEvent& e);
  void On(const CartEvent& e);
  void On(const TravelEvent& e);
  void On(const SavedEvent& e);

 private:
  // === Speech.cpp: text in the world, and where it has room
  // Shows what an enemy or ally says: over his head, or by the health bar if he is the boss.
  void ShowSpeech(const Enemy* speaker, std::string_view text, const Effects::TextLook& look);
  // Shows over an owner's head what happens to him. For the player and his enemies `at` is not used. For a person or
  // thing in view only its height counts. Without an owner (id 0), or with one out of view, the text appears there.
  void ShowText(int ownerId, Vec2 at, std::string_view text, const Effects::TextLook& look);
  void ShowPlayerText(std::string_view text, const Effects::TextLook& look);
  void PlaceText(Effects::Fx& text, int ownerId, Vec2 at);
  Engine::Rect BodyBox(const Enemy& who) const;
  Engine::Rect OwnerBox(int ownerId, Vec2 at) const;
  void AvoidHud(Spacing& spacing, const Engine::Rect& view) const;
  void AvoidWorld(Spacing& spacing) const;

  // === WeaponFeedback.cpp
  Effects::Fx& MuzzleFlash(Vec2 muzzle, Vec2 dir, std::string_view kind, float life);
  void PlayHarmonicaNote();
  void ShowMarkedCard(Vec2 p, int card);

  // === EnemyFeedback.cpp
  const Enemy* LivingFighter(int id) const;
  EnemyFigure* FindEnemy(int id) const;  // also finds an enemy that has just died
  Vec2 AboveHead(const Enemy& who) const;
  void Recoil(int shooterId);
  void ShowAlertSign(const Enemy* who, float life);
  Vec2 RestingPlace(const EnemyDieEvent& e) const;

  // === BossFeedback.cpp
  // A ring on the ground. Its width goes from width.x to width.y, and its colour from the first to the last.
  Effects::Fx& ShowRing(Vec2 at, float seconds, int order, Vec2 width, Color first, Color last);

  PlayerView& playerView;
  Doors& doors;
  Monte& monte;
  Scenery& scenery;

  std::array<int, 7> tune{};  // the notes that the harmonica plays, in semitones
  int nextNote = 7;           // the place in `tune`; 7: a new tune comes first
};

}  // namespace Dravo::View
