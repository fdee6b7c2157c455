#include "sim/world/Events.h"
#include "sim/world/Pickup.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

void GameRoot::OnUnlock(const UnlockEvent& e) {
  QueueUnlock(e);
  saveProgressSoon = true;
}

// Paper dollars are stored at once, together with what they were paid for.
void GameRoot::OnPickup(const SimEvent& e) {
  view->answers.OnPickup(e);
  saveProgressSoon |= int(e.value) == int(PickupKind::Paper);
}

void GameRoot::OnBossDie(const SimEvent& e) {
  view->answers.OnBossDie(e);
  BiomeAudio(0.6f);
  saveProgressSoon = true;
}

void GameRoot::OnWarp(const SimEvent& e) {
  SnapCamera();
  Iris(IrisOpen, 0.4f, Vec2{0.5f, 0.5f}, 0);
  Snd::Play("Door", 0.7f, e.value > 0 ? 1.15f : 1, 0.06f);
}

void GameRoot::OnTalk(const SimEvent& e) {
  saveProgressSoon |= ConstWorld().run.town;  // a talk there may be a step of the story
  OpenTalk(e.text, e.pos);
}

void GameRoot::OnNarrate(const SimEvent& e) {
  saveProgressSoon |= e.text.empty();  // it has ended, and is not told again
  Narrate(e.text);
}

// The page opens at once, or when nobody speaks any more (in Frame).
void GameRoot::OnTownMenu(const TownMenuEvent& e) {
  townPage = [this, page = e.page, house = std::string(e.house)] { OpenTownPage(page, house); };
  if (!TalkFocus()) std::exchange(townPage, nullptr)();
}

// Nothing opens while somebody speaks: then the player has to step off the trail and onto it again.
void GameRoot::OnTrailStart() {
  if (!TalkFocus()) OpenHeroSelect();
}

// The shell handles the events that change the state of the game, the world's view those that are only seen and heard.
// There is no default case, so that the compiler finds a new kind of event that nobody handles.
// clang-format off
void GameRoot::HandleEvent(const SimEvent& e) {
  switch (e.type) {
    case Ev::Shot: return view->answers.OnShot(e);
    case Ev::EnemyShot: return view->answers.OnEnemyShot(EnemyShotEvent::Of(e));
    case Ev::Hit: return view->answers.OnHit(HitEvent::Of(e));
    case Ev::EnemyHurt: return view->answers.OnEnemyHurt(EnemyHurtEvent::Of(e));
    case Ev::EnemyDie: return view->answers.OnEnemyDie(EnemyDieEvent::Of(e));
    case Ev::PlayerHurt: return view->answers.OnPlayerHurt(e);
    case Ev::PlayerDie: return view->answers.OnPlayerDie(e);
    case Ev::Explosion: return view->answers.OnExplosion(e);
    case Ev::Pickup: return OnPickup(e);
    case Ev::ChestOpen: return view->answers.OnChestOpen(e);
    case Ev::Roll: return view->answers.OnRoll(e);
    case Ev::Reload: return view->answers.OnReload();
    case Ev::PerfectReload: return view->answers.OnPerfectReload();
    case Ev::ReloadFail: return view->answers.OnReloadFail();
    case Ev::SecretOpen: return view->answers.OnSecretOpen(e);
    case Ev::Dice: return view->answers.OnDice(e);
    case Ev::Smoke: return view->answers.OnSmoke(e);
    case Ev::Lasso: return view->answers.OnLasso(e);
    case Ev::BossPhase: return view->answers.OnBossPhase(e);
    case Ev::Slam: return view->answers.OnSlam(e);
    case Ev::Target: return view->answers.OnTarget(e);
    case Ev::Lane: return view->answers.OnLane(e);
    case Ev::Throw: return view->answers.OnThrow(ThrowEvent::Of(e));
    case Ev::Root: return view->answers.OnRoot();
    case Ev::RockFall: return view->answers.OnRockFall(e);
    case Ev::Rally: return view->answers.OnRally(e);
    case Ev::DoorsLock: return view->answers.OnDoorsLock();
    case Ev::DoorsOpen: return view->answers.OnDoorsOpen();
    case Ev::RoomClear: return view->answers.OnRoomClear();
    case Ev::BossIntro: return BossIntro(e.text, int(e.value), e.pos);
    case Ev::BossDie: return OnBossDie(e);
    case Ev::Legendary: return view->answers.OnLegendary(e);
    case Ev::Telegraph: return view->answers.OnTelegraph(e);
    case Ev::Text: return view->answers.OnText(TextEvent::Of(e));
    case Ev::Heal: return view->answers.OnHeal(e);
    case Ev::Flip: return view->answers.OnFlip(e);
    case Ev::PropBreak: return view->answers.OnPropBreak(PropBreakEvent::Of(e));
    case Ev::Card: return view->answers.OnCard(CardEvent::Of(e));
    case Ev::Revive: return view->answers.OnRevive(e);
    case Ev::Bugle: return view->answers.OnBugle();
    case Ev::Flash: return view->answers.OnFlash(e);
    case Ev::SlowTime: return view->answers.OnSlowTime();
    case Ev::Spawn: return view->answers.OnSpawn();
    case Ev::Fire: return view->answers.OnFire(e);
    case Ev::Blocked: return view->answers.OnBlocked(e);
    case Ev::Ricochet: return view->answers.OnRicochet(e);
    case Ev::Dry: return view->answers.OnDry();
    case Ev::Swap: return view->answers.OnSwap();
    case Ev::Buy: return view->answers.OnBuy();
    case Ev::Denied: return view->answers.OnDenied(e);
    case Ev::HandCalled: return view->answers.OnHandCalled(e);
    case Ev::Bite: return view->answers.OnBite(BiteEvent::Of(e));
    case Ev::Swipe: return view->answers.OnSwipe();
    case Ev::Stable: return view->answers.OnStable();
    case Ev::Graze: return view->answers.OnGraze();
    case Ev::Unlock: return OnUnlock(UnlockEvent::Of(e));
    case Ev::Slash: return view->answers.OnSlash(e);
    case Ev::Charge: return view->answers.OnCharge(ChargeEvent::Of(e));
    case Ev::Hooked: return view->answers.OnHooked(e);
    case Ev::CannonFire: return view->answers.OnCannonFire(e);
    case Ev::Order: return view->answers.OnOrder(e);
    case Ev::Alert: return view->answers.OnAlert(AlertEvent::Of(e));
    case Ev::Shock: return view->answers.OnShock(e);
    case Ev::Daze: return view->answers.OnDaze(e);
    case Ev::Maul: return view->answers.OnMaul(MaulEvent::Of(e));
    case Ev::Encounter: return view->answers.OnEncounter(EncounterEvent::Of(e));
    case Ev::Saved: view->answers.OnSaved(e); return SaveRun();
    case Ev::Travel: return view->answers.OnTravel(e);
    case Ev::SpawnMark: return view->answers.OnSpawnMark(e);
    case Ev::Talk: return OnTalk(e);
    case Ev::Reveal: return view->answers.OnReveal(RevealEvent::Of(e));
    case Ev::TownMenu: return OnTownMenu(TownMenuEvent::Of(e));
    case Ev::Warp: return OnWarp(e);
    case Ev::HeroPick: return;
    case Ev::TrailStart: return OnTrailStart();
    case Ev::BountyCleared: return view->answers.OnBountyCleared();
    case Ev::MeleeHit: return view->answers.OnMeleeHit(MeleeHitEvent::Of(e));
    case Ev::Fall: return view->answers.OnFall(e);
    case Ev::Gore: return view->answers.OnGore(e);
    case Ev::Gib: return view->answers.OnGib(e);
    case Ev::Stick: return view->answers.OnStick(e);
    case Ev::Arc: return view->answers.OnArc(e);
    case Ev::Venom: return view->answers.OnVenom(e);
    case Ev::Windup: return view->answers.OnWindup(e);
    case Ev::Full: return view->answers.OnFull();
    case Ev::Wrap: return view->answers.OnWrap(e);
    case Ev::Recoil: return view->answers.OnRecoil(e);
    case Ev::Cart: return view->answers.OnCart(CartEvent::Of(e));
    case Ev::Mount: return view->answers.OnMount(MountEvent::Of(e));
    case Ev::Overheat: return view->answers.OnOverheat(e);
    case Ev::Vault: return view->answers.OnVault(e);
    case Ev::Rebake: return view->answers.OnRebake(e);
    case Ev::Slip: return view->answers.OnSlip(e);
    case Ev::Clock: return view->answers.OnClock(e);
    case Ev::Notice: return view->answers.OnNotice(e);
    case Ev::Narrate: return OnNarrate(e);
    case Ev::PosseRide: return PosseRide(e.value > 0);
    case Ev::GhostGone: return view->answers.OnGhostGone(e);
    case Ev::Bell: return view->answers.OnBell();
  }
}
// clang-format on

}  // namespace Dravo::View
