/*
 * Sends each event of the simulation to the one place that answers it. Happened picks by type:
 * many events go straight to the view, while those that concern saving, camera, pages or talk go
 * to a handler of GameRoot, which may pass them on to the view as well. The handlers share
 * keepSoon, which is raised when something worth keeping has happened, and townPage, a page that
 * waits for a talk to end. While autoplay is on, talk, narration, town menus and the trail start
 * are ignored.
 */
#include "sim/world/Events.h"
#include "sim/world/Pickup.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

// Nothing is stored here: the flag is only raised, so several unlocks at once ask for the same
// single thing.
void GameRoot::OnUnlock(const UnlockEvent& e) {
  QueueUnlock(e);
  keepSoon = true;
}

// Paper dollars are kept from here on, together with what they were paid for.
void GameRoot::OnPickup(const SimEvent& e) {
  // The view hears of every pickup; only paper raises the flag. The flag is joined with |=, so
  // that a later pickup of another kind does not clear it.
  view->OnPickup(e);
  keepSoon |= int(e.value) == int(PickupKind::Paper);
}

// The view answers first, then the sound of the place is set again. The flag is raised so that the
// kill is kept.
void GameRoot::OnBossDie(const SimEvent& e) {
  view->OnBossDie(e);
  BiomeAudio(0.6f);
  keepSoon = true;
}

// The camera jumps, as it would otherwise have to travel from the old place to the new one. The
// iris starts from 0, fully shut, and opens within 0.4 seconds to cover that jump. A positive
// value of the event gives the door sound 1.15 instead of 1.
void GameRoot::OnWarp(const SimEvent& e) {
  SnapCamera();
  Iris(IrisOpen, 0.4f, Vec2{0.5f, 0.5f}, 0);
  Snd::Play("Door", 0.7f, e.value > 0 ? 1.15f : 1, 0.06f);
}

// While the rider plays by itself nobody talks to it: it would wait for an answer for ever.
void GameRoot::OnTalk(const SimEvent& e) {
  if (autoplay) return;
  // A talk in town raises the flag; one on the trail leaves it as it was.
  keepSoon |= Seen().run.town;
  OpenTalk(e.text, e.pos);
}

// An empty text ends the narration, and only that end raises the flag.
void GameRoot::OnNarrate(const SimEvent& e) {
  if (autoplay) return;
  keepSoon |= e.text.empty();
  Narrate(e.text);
}

// The page may open later than the event, so the lambda holds its own copies of the page kind and
// of the house name. While somebody talks it stays in townPage, and a newer menu event replaces
// it.
void GameRoot::OnTownMenu(const TownMenuEvent& e) {
  if (autoplay) return;
  townPage = [this, page = e.page, house = std::string(e.house)] { OpenTownPage(page, house); };
  // The exchange empties townPage before the page is opened, so that the same request cannot run a
  // second time.
  if (!TalkFocus()) std::exchange(townPage, nullptr)();
}

// Unlike a town menu this is not remembered: a trail start during a talk is dropped, and the next
// such event has to bring it up again.
void GameRoot::OnTrailStart() {
  if (!autoplay && !TalkFocus()) OpenHeroSelect();
}

// Who answers what happened: the shell what moves the game on, the world's view what is seen and heard of it. There is
// no default, so that a new kind of event does not build before somebody answers it.
// clang-format off
void GameRoot::Happened(const SimEvent& e) {
  // Events that carry more than the plain fields are turned into their own type with Of before
  // they are handed on.
  switch (e.type) {
    case Ev::Shot: return view->OnShot(e);
    case Ev::EnemyShot: return view->OnEnemyShot(EnemyShotEvent::Of(e));
    case Ev::Hit: return view->OnHit(HitEvent::Of(e));
    case Ev::EnemyHurt: return view->OnEnemyHurt(EnemyHurtEvent::Of(e));
    case Ev::EnemyDie: return view->OnEnemyDie(EnemyDieEvent::Of(e));
    case Ev::PlayerHurt: return view->OnPlayerHurt(e);
    case Ev::PlayerDie: return view->OnPlayerDie(e);
    case Ev::Explosion: return view->OnExplosion(e);
    case Ev::Pickup: return OnPickup(e);
    case Ev::ChestOpen: return view->OnChestOpen(e);
    case Ev::Roll: return view->OnRoll(e);
    case Ev::Reload: return view->OnReload();
    case Ev::PerfectReload: return view->OnPerfectReload();
    case Ev::ReloadFail: return view->OnReloadFail();
    case Ev::SecretOpen: return view->OnSecretOpen(e);
    case Ev::Dice: return view->OnDice(e);
    case Ev::Smoke: return view->OnSmoke(e);
    case Ev::Lasso: return view->OnLasso(e);
    case Ev::BossPhase: return view->OnBossPhase(e);
    case Ev::Slam: return view->OnSlam(e);
    case Ev::Target: return view->OnTarget(e);
    case Ev::Lane: return view->OnLane(e);
    case Ev::Throw: return view->OnThrow(ThrowEvent::Of(e));
    case Ev::Root: return view->OnRoot();
    case Ev::RockFall: return view->OnRockFall(e);
    case Ev::Rally: return view->OnRally(e);
    case Ev::DoorsLock: return view->OnDoorsLock();
    case Ev::DoorsOpen: return view->OnDoorsOpen();
    case Ev::RoomClear: return view->OnRoomClear();
    // The shell answers this one itself, with the value of the event cut to a whole number.
    case Ev::BossIntro: return BossIntro(e.text, int(e.value), e.pos);
    case Ev::BossDie: return OnBossDie(e);
    case Ev::Legendary: return view->OnLegendary(e);
    case Ev::Telegraph: return view->OnTelegraph(e);
    case Ev::Text: return view->OnText(TextEvent::Of(e));
    case Ev::Heal: return view->OnHeal(e);
    case Ev::Flip: return view->OnFlip(e);
    case Ev::PropBreak: return view->OnPropBreak(PropBreakEvent::Of(e));
    case Ev::Card: return view->OnCard(CardEvent::Of(e));
    case Ev::Revive: return view->OnRevive(e);
    case Ev::Bugle: return view->OnBugle();
    case Ev::Flash: return view->OnFlash(e);
    case Ev::SlowTime: return view->OnSlowTime();
    case Ev::Spawn: return view->OnSpawn();
    case Ev::Fire: return view->OnFire(e);
    case Ev::Blocked: return view->OnBlocked(e);
    case Ev::Ricochet: return view->OnRicochet(e);
    case Ev::Dry: return view->OnDry();
    case Ev::Swap: return view->OnSwap();
    case Ev::Buy: return view->OnBuy();
    case Ev::Denied: return view->OnDenied(e);
    case Ev::HandCalled: return view->OnHandCalled(e);
    case Ev::Bite: return view->OnBite(BiteEvent::Of(e));
    case Ev::Swipe: return view->OnSwipe();
    case Ev::Stable: return view->OnStable();
    case Ev::Graze: return view->OnGraze();
    case Ev::Unlock: return OnUnlock(UnlockEvent::Of(e));
    case Ev::Slash: return view->OnSlash(e);
    case Ev::Charge: return view->OnCharge(ChargeEvent::Of(e));
    case Ev::Hooked: return view->OnHooked(e);
    case Ev::CannonFire: return view->OnCannonFire(e);
    case Ev::Order: return view->OnOrder(e);
    case Ev::Alert: return view->OnAlert(AlertEvent::Of(e));
    case Ev::Shock: return view->OnShock(e);
    case Ev::Daze: return view->OnDaze(e);
    case Ev::Maul: return view->OnMaul(MaulEvent::Of(e));
    case Ev::Encounter: return view->OnEncounter(EncounterEvent::Of(e));
    // The comma keeps the order: the view shows the camp, then SaveRun writes world->floorSave,
    // which must be filled by the time this event is handled.
    case Ev::Saved: return view->OnSaved(e), SaveRun();
    case Ev::Travel: return view->OnTravel(e);
    case Ev::SpawnMark: return view->OnSpawnMark(e);
    case Ev::Talk: return OnTalk(e);
    case Ev::Reveal: return view->OnReveal(RevealEvent::Of(e));
    case Ev::TownMenu: return OnTownMenu(TownMenuEvent::Of(e));
    case Ev::Warp: return OnWarp(e);
    // Nothing to do, but it is named so that the list of cases stays complete.
    case Ev::HeroPick: return;
    case Ev::TrailStart: return OnTrailStart();
    case Ev::BountyCleared: return view->OnBountyCleared();
    case Ev::MeleeHit: return view->OnMeleeHit(MeleeHitEvent::Of(e));
    case Ev::Fall: return view->OnFall(e);
    case Ev::Gore: return view->OnGore(e);
    case Ev::Gib: return view->OnGib(e);
    case Ev::Stick: return view->OnStick(e);
    case Ev::Arc: return view->OnArc(e);
    case Ev::Venom: return view->OnVenom(e);
    case Ev::Windup: return view->OnWindup(e);
    case Ev::Full: return view->OnFull();
    case Ev::Wrap: return view->OnWrap(e);
    case Ev::Recoil: return view->OnRecoil(e);
    case Ev::Cart: return view->OnCart(CartEvent::Of(e));
    case Ev::Mount: return view->OnMount(MountEvent::Of(e));
    case Ev::Overheat: return view->OnOverheat(e);
    case Ev::Vault: return view->OnVault(e);
    case Ev::Rebake: return view->OnRebake(e);
    case Ev::Slip: return view->OnSlip(e);
    case Ev::Clock: return view->OnClock(e);
    case Ev::Notice: return view->OnNotice(e);
    case Ev::Narrate: return OnNarrate(e);
    // The value serves as a yes or no: 1 gives true, 0 gives false.
    case Ev::PosseRide: return PosseRide(e.value > 0);
    case Ev::GhostGone: return view->OnGhostGone(e);
    case Ev::Bell: return view->OnBell();
  }
}
// clang-format on

}  // namespace Dravo::View
