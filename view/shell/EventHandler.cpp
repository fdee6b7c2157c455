/*
 * Sends each event of the simulation, by its type, to what answers it: mostly the view's feedback,
 * otherwise a handler of the shell that opens pages, changes music, moves the camera or stores
 * something. The handlers do not write progress themselves; they raise saveProgressSoon, and Frame
 * writes once at its end and lowers the flag. Talk has precedence over pages: a town page that
 * arrives while somebody speaks waits in townPage until Frame finds the talk closed.
 */
#include "sim/content/Content.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

// Only queues the announcement, which may wait for a quiet moment. The progress does not wait for
// it: it is stored at the end of this frame, so quitting before the announcement loses nothing.
void GameRoot::OnUnlock(const UnlockEvent& e) {
  QueueUnlock(e);
  saveProgressSoon = true;
}

// Paper dollars are stored at once, together with what they were paid for.
void GameRoot::OnPickup(const PickupEvent& e) {
  view->feedback.OnPickup(e);
  // With |= a later pickup cannot lower the flag again. If paper and then another kind are picked
  // up in one frame, a plain assignment would leave false, and the paper would not be stored.
  saveProgressSoon |= e.kind == PickupKind::Paper;
}

// The view shows the death first; then the music and ambience of the floor take over from the
// boss's music. The world must still be there, because BiomeAudio reads the floor from it.
void GameRoot::OnBossDie(const BossDieEvent& e) {
  view->feedback.OnBossDie(e);
  BiomeAudio(ConstWorld(), 0.6f);
  saveProgressSoon = true;
}

// The player is somewhere else at once, so the camera jumps after him instead of travelling. The
// iris starts at radius 0 in the middle of the screen and opens within 0.4 seconds, which covers
// the jump.
void GameRoot::OnWarp(const WarpEvent& e) {
  SnapCamera();
  Iris(IrisOpen, 0.4f, Vec2{0.5f, 0.5f}, 0);
  Snd::Play("Door", 0.7f, e.intoHouse ? 1 : 1.15f, 0.06f);
}

void GameRoot::OnTalk(const TalkEvent& e) {
  saveProgressSoon |= ConstWorld().run.town;  // a talk there may be a step of the story
  // An open talk stops the world, so with autoplay none is opened and the bot plays on. The flag
  // above is set before this test, so that a step of the story is stored with autoplay, too.
  if (!autoplay) OpenTalk(e.words, e.at);
}

void GameRoot::OnNarrate(const NarrateEvent& e) {
  // Empty words are the signal for the end. Lines with text raise no flag, so a narration that is
  // broken off halfway has not asked for progress to be stored.
  saveProgressSoon |= e.words.empty();  // the narration has ended, and is not told again
  if (!autoplay) Narrate(e.words);
}

// The page opens at once, or when nobody speaks any more (in Frame).
void GameRoot::OnTownMenu(const TownMenuEvent& e) {
  // The closure may run many frames later, when the event is gone; so it holds its own copies of
  // the page and of the house's name. A second menu event during the same talk replaces the first,
  // and only the last page opens.
  townPage = [this, page = e.page, house = std::string(e.house)] { OpenTownPage(page, house); };
  // The exchange empties townPage before the page opens. Otherwise Frame would find the closure
  // still there and open the same page a second time.
  if (!talk->open) std::exchange(townPage, nullptr)();
}

// Nothing opens while somebody speaks: then the player has to step off the trail and onto it again.
void GameRoot::OnTrailStart() {
  if (!talk->open) OpenHeroSelect();
}

// The shell handles the events that change the state of the game, its music or the camera, the world's view the others.
// There is no default case, so that the compiler finds a new kind of event that nobody handles.
// clang-format off
void GameRoot::HandleEvent(const SimEvent& e) {
  // Each case returns, so nothing falls through into the next. Of(e) reads the general event as
  // its own kind; where a handler needs no more than the general event, e is passed as it is, and
  // where the type alone says enough, nothing is passed. A handler may replace the world, so a
  // reference into it must not be kept from one event to the next.
  switch (e.type) {
    case Ev::Shot: return view->feedback.OnShot(ShotEvent::Of(e));
    case Ev::EnemyShot: return view->feedback.OnEnemyShot(EnemyShotEvent::Of(e));
    case Ev::HitThing: return view->feedback.OnHitThing(HitThingEvent::Of(e));
    case Ev::EnemyHurt: return view->feedback.OnEnemyHurt(EnemyHurtEvent::Of(e));
    case Ev::EnemyDie: return view->feedback.OnEnemyDie(EnemyDieEvent::Of(e));
    case Ev::PlayerHurt: return view->feedback.OnPlayerHurt(PlayerHurtEvent::Of(e));
    case Ev::PlayerDie: return view->feedback.OnPlayerDie(e);
    case Ev::Explosion: return view->feedback.OnExplosion(ExplosionEvent::Of(e));
    case Ev::Pickup: return OnPickup(PickupEvent::Of(e));
    case Ev::ChestOpen: return view->feedback.OnChestOpen(ChestOpenEvent::Of(e));
    case Ev::Roll: return view->feedback.OnRoll(RollEvent::Of(e));
    case Ev::Reload: return view->feedback.OnReload();
    case Ev::PerfectReload: return view->feedback.OnPerfectReload();
    case Ev::ReloadFail: return view->feedback.OnReloadFail();
    case Ev::SecretOpen: return view->feedback.OnSecretOpen(SecretOpenEvent::Of(e));
    case Ev::Dice: return view->feedback.OnDice(DiceEvent::Of(e));
    case Ev::Smoke: return view->feedback.OnSmoke(SmokeEvent::Of(e));
    case Ev::Lasso: return view->feedback.OnLasso();
    case Ev::BossPhase: return view->feedback.OnBossPhase(BossPhaseEvent::Of(e));
    case Ev::Slam: return view->feedback.OnSlam(e);
    case Ev::LandingMark: return view->feedback.OnLandingMark(LandingMarkEvent::Of(e));
    case Ev::Lane: return view->feedback.OnLane(LaneEvent::Of(e));
    case Ev::Throw: return view->feedback.OnThrow(ThrowEvent::Of(e));
    case Ev::Root: return view->feedback.OnRoot();
    case Ev::RockFall: return view->feedback.OnRockFall(e);
    case Ev::Order: return view->feedback.OnOrder(OrderEvent::Of(e));
    case Ev::DoorsLock: return view->feedback.OnDoorsLock();
    case Ev::DoorsOpen: return view->feedback.OnDoorsOpen();
    case Ev::RoomClear: return view->feedback.OnRoomClear();
    // The event brings only the place. Which boss comes in is looked up in the world by floorBoss,
    // so the world has to be still on the boss's floor when this is handled.
    case Ev::BossEntrance: return OnBossEntrance(Content::Enemy(ConstWorld().floorBoss), e.pos);
    case Ev::BossDie: return OnBossDie(BossDieEvent::Of(e));
    case Ev::Legendary: return view->feedback.OnLegendary(LegendaryEvent::Of(e));
    case Ev::Telegraph: return view->feedback.OnTelegraph(TelegraphEvent::Of(e));
    case Ev::Text: return view->feedback.OnText(TextEvent::Of(e));
    case Ev::Heal: return view->feedback.OnHeal(HealEvent::Of(e));
    case Ev::Flip: return view->feedback.OnFlip(e);
    case Ev::PropBreak: return view->feedback.OnPropBreak(PropBreakEvent::Of(e));
    case Ev::PlayingCard: return view->feedback.OnPlayingCard(PlayingCardEvent::Of(e));
    case Ev::Revive: return view->feedback.OnRevive(ReviveEvent::Of(e));
    case Ev::Bugle: return view->feedback.OnBugle();
    case Ev::Flash: return view->feedback.OnFlash(e);
    case Ev::SlowTime: return view->feedback.OnSlowTime();
    case Ev::Spawn: return view->feedback.OnSpawn();
    case Ev::Fire: return view->feedback.OnFire(e);
    case Ev::MirrorShot: return view->feedback.OnMirrorShot(e);
    case Ev::Ricochet: return view->feedback.OnRicochet(e);
    case Ev::Dry: return view->feedback.OnDry();
    case Ev::Swap: return view->feedback.OnSwap();
    case Ev::Buy: return view->feedback.OnBuy();
    case Ev::Denied: return view->feedback.OnDenied(DeniedEvent::Of(e));
    case Ev::PokerHand: return view->feedback.OnPokerHand(PokerHandEvent::Of(e));
    case Ev::Bite: return view->feedback.OnBite(BiteEvent::Of(e));
    case Ev::Swipe: return view->feedback.OnSwipe();
    case Ev::Stable: return view->feedback.OnStable();
    case Ev::Graze: return view->feedback.OnGraze();
    case Ev::Unlock: return OnUnlock(UnlockEvent::Of(e));
    case Ev::Slash: return view->feedback.OnSlash(SlashEvent::Of(e));
    case Ev::Rodeo: return view->feedback.OnRodeo(RodeoEvent::Of(e));
    case Ev::Hooked: return view->feedback.OnHooked(HookedEvent::Of(e));
    case Ev::CannonFire: return view->feedback.OnCannonFire(CannonFireEvent::Of(e));
    case Ev::Shout: return view->feedback.OnShout(ShoutEvent::Of(e));
    case Ev::Alert: return view->feedback.OnAlert(AlertEvent::Of(e));
    case Ev::Shock: return view->feedback.OnShock(ShockEvent::Of(e));
    case Ev::Daze: return view->feedback.OnDaze(DazeEvent::Of(e));
    case Ev::Maul: return view->feedback.OnMaul(MaulEvent::Of(e));
    case Ev::Encounter: return view->feedback.OnEncounter(EncounterEvent::Of(e));
    // The one case with two steps: the view shows that the ride was saved, and then the shell
    // stores the run. SaveRun concerns the run, apart from the progress that saveProgressSoon
    // stands for.
    case Ev::Saved: view->feedback.OnSaved(SavedEvent::Of(e)); return SaveRun();
    case Ev::Travel: return view->feedback.OnTravel(e);
    case Ev::WarningRing: return view->feedback.OnWarningRing(WarningRingEvent::Of(e));
    case Ev::Talk: return OnTalk(TalkEvent::Of(e));
    case Ev::Reveal: return view->feedback.OnReveal(RevealEvent::Of(e));
    case Ev::TownMenu: return OnTownMenu(TownMenuEvent::Of(e));
    case Ev::Warp: return OnWarp(WarpEvent::Of(e));
    case Ev::TrailStart: return OnTrailStart();
    case Ev::BountyCleared: return view->feedback.OnBountyCleared();
    case Ev::MeleeHit: return view->feedback.OnMeleeHit(MeleeHitEvent::Of(e));
    case Ev::Fall: return view->feedback.OnFall(FallEvent::Of(e));
    case Ev::Gore: return view->feedback.OnGore(GoreEvent::Of(e));
    case Ev::Gib: return view->feedback.OnGib(e);
    case Ev::Stick: return view->feedback.OnStick(StickEvent::Of(e));
    case Ev::Arc: return view->feedback.OnArc(e);
    case Ev::Venom: return view->feedback.OnVenom(e);
    case Ev::Windup: return view->feedback.OnWindup(WindupEvent::Of(e));
    case Ev::Full: return view->feedback.OnFull();
    case Ev::Wrap: return view->feedback.OnWrap(WrapEvent::Of(e));
    case Ev::Recoil: return view->feedback.OnRecoil(e);
    case Ev::Cart: return view->feedback.OnCart(CartEvent::Of(e));
    case Ev::Mount: return view->feedback.OnMount(MountEvent::Of(e));
    case Ev::Overheat: return view->feedback.OnOverheat(e);
    case Ev::Vault: return view->feedback.OnVault(e);
    case Ev::Rebake: return view->feedback.OnRebake(RebakeEvent::Of(e));
    case Ev::Slip: return view->feedback.OnSlip(SlipEvent::Of(e));
    case Ev::Hourglass: return view->feedback.OnHourglass(HourglassEvent::Of(e));
    case Ev::Notice: return view->feedback.OnNotice(NoticeEvent::Of(e));
    case Ev::Narrate: return OnNarrate(NarrateEvent::Of(e));
    // These two change only the music, and the view is not told. The posse's music plays while it
    // gallops in; LastFight then goes back to the boss's own piece, or to the common one if he has
    // none.
    case Ev::PosseComes: return PosseMusic();
    case Ev::LastFight: return BossMusic(ConstWorld());
    case Ev::GhostGone: return view->feedback.OnGhostGone(GhostGoneEvent::Of(e));
    case Ev::Bell: return view->feedback.OnBell();
  }
}
// clang-format on

}  // namespace Dravo::View
