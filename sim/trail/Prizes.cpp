/*
 * Runs what follows a boss's death. BossDefeated ends the fight, records the victory, pays the
 * papers and leaves a Reveal in the world. From then on UpdateReveal moves its time forward and
 * lets the prizes, the heart, the horse and perhaps the gambler appear as their moments pass. At
 * the last moment the Reveal is deleted, and StillAppearing then holds nothing back. UpdateBargain
 * must run after a boss's prize is taken, as Collect does it, because it looks for prizes that are
 * not dead.
 */
#include "sim/trail/Prizes.h"

#include <algorithm>

#include "sim/combat/Flight.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Voss.h"
#include "sim/player/Walking.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Progress.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Shops.h"
#include "sim/world/CheckDeeds.h"
#include "sim/world/World.h"

// After a boss's death: the other enemies die, prizes appear one by one, and a horse comes for the way on.
namespace Dravo::Sim {
namespace {

// When things happen in the reveal of the prizes, in seconds of Reveal::t.
constexpr float FirstPrize = 0.6f, LastPrize = 1.65f;
constexpr float FlawlessFirst = 2.2f, FlawlessRest = 0.5f;
// Each end lies after the last prize before it: 2.1 after 1.65, and 3.4 after the second flawless
// prize at 2.7.
constexpr float End = 2.1f, FlawlessEnd = 3.4f;

constexpr float PrizeGap = 2.6f;  // from one to the next
constexpr float BargainChance = 0.1f;

void EndFight(World& w, const Enemy& boss) {
  ClearShots(w);
  for (Enemy* e : w.enemies) {
    if (e == &boss || e->dead || e->room != boss.room) continue;
    e->dead = true;
    const auto build = e->def->flying ? EnemyDieEvent::Flyer : EnemyDieEvent::Plain;
    w.Emit(EnemyDieEvent{e->pos, Normalized(e->pos - boss.pos), build, e->def->sprite, e->def->tint, e->def->animal});
  }
  // With waves left, CheckCleared would send the next one into the room instead of clearing it.
  w.map->rooms[size_t(boss.room)].wavesLeft = 0;
}

// The paper dollars on the boss's poster; 0 if the player has not taken it, or was paid already.
int ClaimBounty(World& w, const Enemy& boss) {
  RunState& run = w.run;
  if (run.bountyDone || boss.def->id != run.bounty) return 0;
  // Set before the poster is checked, so the bounty is settled once in a run, paid or not.
  run.bountyDone = true;
  std::string& accepted = w.progress->accepted;
  if (accepted != run.bounty) return 0;  // paid already
  accepted.clear();
  const int bounty = Town::BountyOf(boss.def->id);
  w.Emit(BountyClearedEvent{});
  return bounty;
}

// A run that continues from an old camp meets its bosses again, and must not earn their papers twice: Progress records
// the papers when the boss dies. If the game is closed before they are picked up they are still owed: the next boss
// drops them, or the sheriff pays.
void PayPapers(World& w, const Enemy& boss, bool flawless) {
  Progress& p = *w.progress;
  int papers = ClaimBounty(w, boss);
  if (papers > 0) p.pendingBoss = boss.def->id;
  // The insert succeeds only the first time, so the extra paper is earned once per boss.
  if (flawless && p.earned.insert("flawless:" + boss.def->id).second) ++papers;
  // Adds to the papers still owed and drops the whole debt: 2 owed from before, a bounty of 3 and
  // 1 for a flawless fight make 6. TakePapers lowers the debt as they are picked up.
  p.pendingPapers += papers;
  DropPapers(w, boss.pos, p.pendingPapers);
}

void HealByRosary(World& w) {
  const Player& p = w.player;
  if (p.st->rosary && p.hp < p.maxHp) Heal(w, p.maxHp - p.hp);
}

// The time of the reveal before and after this tick.
struct Clock {
  float before, now;
  // The start is left out and the end counts, so a moment falls into a single tick: 0.6 passes in
  // the tick from 0.59 to 0.61 and not in the next.
  bool Passes(float moment) const { return before < moment && moment <= now; }
};

Rarity RollPrize(World& w) {
  const float roll = w.rng.Range(0, 1);
  if (roll < 0.03f) {
    LegendaryRolled(w);
    return Rarity::Legendary;
  }
  // Beside the 3% above, this gives 42% common, 35% rare and 20% epic.
  return roll < 0.45f ? Rarity::Common : roll < 0.8f ? Rarity::Rare : Rarity::Epic;
}

void ShowPrizes(World& w, const Clock& clock, Vec2 c) {
  const bool more = w.player.st->priceOnHead;
  const int n = more ? 4 : 3;
  for (int slot = 0; slot < n; ++slot) {
    // Three prizes come at 0.6, 1.05 and 1.5; four come at 0.6, 0.95, 1.3 and 1.65, which is
    // LastPrize.
    if (!clock.Passes(FirstPrize + (more ? 0.35f : 0.45f) * float(slot))) continue;
    const ItemRef item = RandomItem(w, RollPrize(w));
    const Vec2 at = c + Vec2{(float(slot) - float(n - 1) / 2) * PrizeGap, -0.6f};
    Pickup* k = SpawnItem(w, item, at);
    // The whole row shares this number: LeaveTheOthers finds the rest of the row by it, and
    // StillAppearing tells by it which prizes must wait.
    k->choice = Pickup::BossPrizes + w.run.floor;
    k->choiceSlot = slot;
    w.Emit(RevealEvent{at});
  }
}

void ShowFlawless(World& w, const Clock& clock, Vec2 c) {
  for (int i = 0; i < 2; ++i) {
    if (!clock.Passes(FlawlessFirst + FlawlessRest * float(i))) continue;
    const Vec2 at = w.ClosestFree(c + Vec2{i ? 1.4f : -1.4f, -2.8f}, 0.35f);
    const ItemRef item{ItemKind::Relic, i ? "flawless_eye" : "flawless_heart", Rarity::Legendary};
    Pickup* k = SpawnItem(w, item, at);
    k->choice = Pickup::FlawlessPrizes + w.run.floor;
    k->choiceSlot = i;
    w.Emit(RevealEvent{at, RevealEvent::FlawlessPrize, i ? "" : "Not a scratch on you"});
  }
}

// The horse gallops in from beyond one side of the room, through whatever stands there.
void BringHorse(World& w, const Room& room) {
  const Vec2 c = room.center;
  // Tries 4.2 from the middle, then 2.8, then a place to the side, which is not tested but still
  // goes through ClosestWalkable.
  Vec2 goal = c + Vec2{0, 4.2f};
  if (!room.Contains(goal, 1.6f)) goal = c + Vec2{0, 2.8f};
  if (!room.Contains(goal, 1.6f)) goal = c + Vec2{5, 1.2f};
  goal = ClosestWalkable(w, goal);  // the player must get to it
  const IntRect& cells = room.cellRect;
  const int from = w.rng.Chance(0.5f) ? cells.x + cells.w + 3 : cells.x - 3;
  Npc* horse = AddThing(w, Interact::Stable, {float(from), goal.y}, "horse", 1.2f);
  horse->speed = 10;
  horse->to = goal;
}

void BringGambler(World& w, Vec2 c) {
  AddThing(w, Interact::Bargain, w.ClosestFree(c + Vec2{-5, -0.6f}, 0.35f), "CH:GAMBLER", 0.5f);
  UpdateBargain(w);  // the player may have taken his prize already
}

}  // namespace

static void RecordVictory(World& w, const EnemyDef& def) {
  const BiomeDef& biome = w.CurBiome();
  // Read before the boss goes into `beaten`, so that the tests below can tell how things stood
  // before this victory.
  const bool cleared = w.progress->BiomeCleared(biome), mastered = w.progress->BiomeMastered(biome);
  w.progress->beaten.insert(def.id);

  const HeroDef& hero = *w.player.hero;
  const int wins = w.progress->Wins(hero.id);
  // A boss counts once for all heroes together: if its id is in `earned` already, no hero's wins
  // rise.
  const bool counts = w.progress->earned.insert(def.id).second;
  if (counts) w.progress->heroWins[hero.id] = wins + 1;
  // The first three counted wins of a hero belong to slots 0 to 2. A slot with a single option has
  // nothing new to announce.
  if (counts && wins < 3) {
    const int slot = wins;  // Progress::LoadoutOpen
    const Names& options = Content::LoadoutOpts(hero, slot);
    if (options.size() > 1) w.Emit(UnlockEvent{UnlockEvent::Kit, options[1]});
  }
  if (!cleared && !biome.unlockWeapon.empty()) w.Emit(UnlockEvent{UnlockEvent::Weapon, biome.unlockWeapon});
  if (!mastered && w.progress->BiomeMastered(biome) && !biome.unlockBonus.empty()) {
    w.Emit(UnlockEvent{UnlockEvent::Bonus, biome.unlockBonus});
  }
  CheckDeeds(w);
}

static void VossOver(World& w) {
  if (!w.voss || w.voss->beaten) return;
  w.voss->beaten = true;
  for (Ally* a : w.voss->posse) {
    if (a->dead || !a->down) continue;
    a->down = false;
    a->hp = 1;
    w.Emit(HitThingEvent{a->pos + Vec2{0, 0.4f}, {0, 1}, HitThingEvent::Heavy});
  }
}

void BossDefeated(World& w, Enemy& e) {
  const bool earns = !w.run.tutorial;
  // Needs the duel to exist still: the player's count of wounds must be the same as when it was
  // noted there.
  const bool flawless = earns && w.run.timesHurt == w.duel->woundsBefore;
  ++w.run.bossKills;
  VossOver(w);
  w.Emit(BossDieEvent{e.pos, e.def->name});  // before BountyCleared, whose banner replaces the one of this event
  EndFight(w, e);
  if (earns) {
    RecordVictory(w, *e.def);
    PayPapers(w, e, flawless);
  }
  w.run.bossDead = true;
  DismissAllies(w, AllyKind::Agent);
  DismissAllies(w, AllyKind::Beast);
  // The agents were just dismissed, so the duel must not keep pointing at one.
  w.duel->agent = nullptr;
  HealByRosary(w);
  if (!earns) {
    SpawnItem(w, {ItemKind::Relic, "krell_coin"}, e.pos + Vec2{0, -0.4f});
    w.TellAt(e.pos + Vec2{0, 2.4f}, "He dropped something...", 0xFFFFE080, 2.4f);
  }
  w.reveal = std::make_unique<Reveal>();
  w.reveal->room = e.room;
  // The tutorial and the last stage give no prizes to choose from, but the reveal still runs and
  // brings the horse.
  w.reveal->prizes = earns && w.run.floor < w.progress->LastStage();
  w.reveal->flawless = flawless;
  WipeBossDangers(w);
  w.boss = nullptr;
}

void UpdateBargain(World& w) {
  const auto toChoose = [](const Pickup* k) { return k->BossPrize() && !k->dead; };
  if (std::any_of(w.pickups.begin(), w.pickups.end(), toChoose)) return;
  for (Npc* n : w.npcs) {
    if (n->kind == Interact::Bargain) n->used = true;
  }
}

void DropPapers(World& w, Vec2 at, int n) {
  for (int i = 0; i < n; ++i) {
    const float angle = w.rng.Range(0, 360);
    const float distance = w.rng.Range(0.2f, 0.7f);
    PopPickup(w, PickupKind::Paper, at + Rot({1, 0}, angle) * distance)->vel *= 1.3f;
  }
}

Pickup* SpawnItem(World& w, const ItemRef& item, Vec2 p, bool quiet) {
  if (w.run.tutorial && item.id != "krell_coin" && item.id != "shotgun") {
    // In the tutorial three coins take the place of other items. The caller gets the last of them,
    // so it must not count on an item.
    PopPickup(w, PickupKind::Coin, p);
    PopPickup(w, PickupKind::Coin, p);
    return PopPickup(w, PickupKind::Coin, p);
  }
  w.run.seen.emplace(item.id);
  const Vec2 at = w.ClosestFree(p, 0.35f);
  Pickup* k = LayItem(w, item, at);
  if (quiet || k->ItemRarity() != Rarity::Legendary) return k;
  // If the player is in that room he hears of it now; otherwise the flag waits until EnterRoom in
  // Rooms.cpp announces it.
  if (w.curRoom >= 0 && w.map->RoomAt(at) == w.curRoom) {
    w.Emit(LegendaryEvent{at, k->ItemName()});
  } else {
    k->announce = true;
  }
  return k;
}

bool StillAppearing(const WorldState& w, const Pickup& k) {
  if (!w.reveal) return false;
  if (k.choice == Pickup::BossPrizes + w.run.floor) return w.reveal->t < LastPrize;
  return k.choice == Pickup::FlawlessPrizes + w.run.floor && w.reveal->t < FlawlessFirst + FlawlessRest;
}

void UpdateReveal(World& w, float dt) {
  if (!w.reveal) return;
  // In the tutorial the time stops once it reaches 2, shortly before End, so the horse does not
  // come until krellProof is set.
  const bool waits = w.run.tutorial && w.reveal->t >= 2 && !w.player.st->krellProof;
  if (waits) return;
  const Clock clock{w.reveal->t, w.reveal->t + dt};
  w.reveal->t = clock.now;
  const Room& room = w.map->rooms[size_t(w.reveal->room)];
  const Vec2 c = room.center;
  const bool prizes = w.reveal->prizes, both = prizes && w.reveal->flawless;
  if (clock.Passes(0)) {
    const Vec2 half{float(room.rect.w) * 0.5f + 1, float(room.rect.h) * 0.5f + 1};
    const auto what = both ? RevealEvent::OpensFlawless : prizes ? RevealEvent::Opens : RevealEvent::OpensOnNothing;
    w.Emit(RevealEvent{c, what, {}, half});
  }
  if (prizes) ShowPrizes(w, clock, c);
  if (both) ShowFlawless(w, clock, c);
  if (!clock.Passes(both ? FlawlessEnd : End)) return;

  if (!w.run.tutorial) SpawnPickup(w, PickupKind::Heart, w.ClosestFree(c + Vec2{0, -2.6f}, 0.35f));
  BringHorse(w, room);
  if (prizes && w.rng.Chance(BargainChance)) BringGambler(w, c);
  w.reveal.reset();
}

}  // namespace Dravo::Sim
