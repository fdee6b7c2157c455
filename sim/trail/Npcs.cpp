/*
 * Creates the people and things the player can use on the trail, words their prompts and carries
 * out what they offer. UseNpc passes town folk on to the town code, lets those with something to
 * say speak first, and otherwise runs one service for the kind of Npc. NpcPrompt makes the same
 * choices in the same order, and both take prices from Fee, so the prompt fits what the key will
 * do. Games with a time limit keep their state in the room, and UpdateEncounters runs it down.
 */
#include "sim/trail/Npcs.h"

#include <algorithm>

#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/floors/PropFactory.h"
#include "sim/player/Recalc.h"
#include "sim/progress/Progress.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/town/Owners.h"
#include "sim/trail/Casino.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Shops.h"
#include "sim/trail/Wanted.h"
#include "sim/world/World.h"

namespace Dravo::Sim {

static constexpr uint32_t Gold = 0xFFFFD080, Yellow = 0xFFFFD060, Nugget = 0xFFFFD040, Cream = 0xFFF0E0C0,
                          Green = 0xFFB0F0A0, DullRed = 0xFFE08070, Steel = 0xFFC0C8E0;

Npc* AddThing(World& w, Interact kind, Vec2 at, std::string_view art, float r, int uses) {
  Npc* n = w.Make<Npc>();
  n->kind = kind;
  // `to` equals the position, so it starts with nowhere to go.
  n->pos = n->to = at;
  n->r = r;
  n->sprite = art;
  // A sprite name that starts with "CH:" marks a person; for other art the creature keeps its
  // default.
  if (art.starts_with("CH:")) n->creature = Creature::Person;
  n->uses = uses;
  return n;
}
// With a non-empty `talk` the first use only makes him speak, and the service follows from the
// second use on.
Npc* AddPerson(World& w, Interact kind, Vec2 at, std::string_view sprite, std::string_view name, std::string_view talk,
               int uses) {
  Npc* n = AddThing(w, kind, at, sprite, 0.5f, uses);
  n->name = name;
  n->talk = talk;
  return n;
}
// Chat has no service, so he repeats his words at each use and needs no count of uses.
Npc* AddBystander(World& w, Vec2 at, std::string_view sprite, std::string_view name, std::string_view talk) {
  return AddPerson(w, Interact::Chat, at, sprite, name, talk, 0);
}

static bool OfTown(const Npc& n) {
  return n.kind == Interact::Town || n.kind == Interact::Hero || n.kind == Interact::Graves;
}
static bool SpeaksFirst(const Npc& n) {
  // Chat speaks every time, the others once, until `talked` is set by UseNpc.
  return !n.talk.empty() && (n.kind == Interact::Chat || !n.talked);
}

// The one place for these prices, read by the prompt, the services here and the casino. Most grow
// through Scaled, while the armorer's is fixed. Kinds not listed give 0, and the board is one of
// them: its price is WantedFee.
int Fee(const WorldState& w, Interact kind) {
  switch (kind) {
    case Interact::Smith:
      return Scaled(w, 40);
    case Interact::Widow:
      return Scaled(w, 30);
    case Interact::Doctor:
      return Scaled(w, 25);
    case Interact::Monte:
    case Interact::Roulette:
      return Scaled(w, 20);
    case Interact::Gallery:
    case Interact::HighCard:
      return Scaled(w, 15);
    case Interact::Wheel:
      return Scaled(w, 12);
    case Interact::PokerMachine:
      return Scaled(w, 8);
    case Interact::Armorer:
      return 50;
    default:
      return 0;
  }
}

std::string NpcPrompt(const WorldState& w, const Npc& n) {
  const std::string fee = std::to_string(Fee(w, n.kind)), uses = std::to_string(n.uses);
  // Keep these two tests in the order of UseNpc, or the prompt would offer a service where the key
  // starts a talk.
  if (OfTown(n)) return Town::TownPrompt(n);
  if (SpeaksFirst(n)) return "[E] Talk to " + n.name;
  switch (n.kind) {
    case Interact::Stable:
      if (w.run.tutorial) return "[E] Ride to Dusty Hollow";
      return w.Final() ? "[E] Ride into the sunset" : "[E] Mount up and ride on";
    case Interact::Bargain:
      return "[E] Blood Money: lose 1 heart for good, take a second prize";
    case Interact::Camp:
      return "[E] Rest by the fire: heal 2 hearts";
    case Interact::Smith:
      // A forge value above 1 marks a gun that was reworked, and Forge refuses on the same test.
      if (w.player.Weapon().forge > 1) return "The smith has already worked on this gun. Hold another one.";
      return Fill("[E] Blacksmith: ${0} to rework {1}  (+25% damage for good)", {fee, w.player.Weapon().def->name});
    case Interact::Gallery:
      return Fill("[E] Shooting gallery: ${0}. Break 5 bottles in 6 seconds, win a prize", {fee});
    case Interact::Monte:
      return Fill("[E] Three-card monte: ${0}. Find the lady, win a prize", {fee});
    case Interact::MonteCard:
      return "[E] Turn this card";
    case Interact::Board:
      // The board has two sides: below 1 wanted it offers a contract, from 1 on it offers to clear
      // the name. ReadBoard splits at the same value.
      if (w.run.wanted < 1) return "[E] Take the contract: the next fight has an extra wave and pays a bounty";
      return Fill("[E] Pay ${0} to take your name off the board", {std::to_string(WantedFee(w))});
    case Interact::Pan:
      return Fill("[E] Pan for gold  ({0} left)", {uses});
    case Interact::SaveTent:
      return "[E] Make camp: save the run here";
    case Interact::Doctor:
      return Fill("[E] Doctor: ${0} to heal 3 hearts", {fee});
    case Interact::Peddler:
      return Fill("[E] Trade 1 key for 3 dynamite  ({0} left)", {uses});
    case Interact::Prospector:
      return "[E] Give 1 dynamite: he blasts the vein and you get the gold";
    case Interact::Widow:
      return Fill("[E] Buy her late husband's gun for ${0}", {fee});
    case Interact::HighCard:
      return Fill("[E] High card: bet ${0}, win double  ({1} left)", {fee, uses});
    case Interact::Challenge:
      return "[E] Ring the bell: 2 waves in 40 seconds for a prize";
    case Interact::Roulette:
      return Fill("[E] Roulette: bet ${0} on red  ({1} left)", {fee, uses});
    case Interact::Wheel:
      return Fill("[E] Wheel of fortune: ${0} a spin  ({1} left)", {fee, uses});
    case Interact::PokerMachine:
      return Fill("[E] Poker machine: ${0} a pull  ({1} left)", {fee, uses});
    case Interact::Armorer:
      if (w.player.armor >= Player::MostArmor) return "You can carry no more plate.";
      return Fill("[E] Armorer: ${0} for a steel plate  (+1 armor)", {fee});
    default:
      return {};
  }
}

namespace {

// A service while the player uses it.
struct Service {
  World& w;
  Npc& n;
  Player& p;
  Room* room;  // where it stands; none: outside

  void Deny(std::string_view why) const { w.Emit(DeniedEvent{n.id, n.pos, std::string(why)}); }
  // Takes the whole price or nothing, and tells the player itself when he is short. Services make
  // their other refusals before they call this, so that nobody pays for something he does not get.
  bool Pay(int cost) const {
    if (p.gold < cost) {
      Deny("Not enough money");
      return false;
    }
    p.gold -= cost;
    w.Emit(BuyEvent{});
    return true;
  }
  void Tell(std::string_view words, float height, uint32_t color, float seconds = World::ReadTime) const {
    w.TellOver(n, height, words, color, seconds);
  }
  void Cue(EncounterEvent::Kind kind) const { w.Emit(EncounterEvent{n.pos, kind}); }
  // For services with a limited number of uses: at 2 left the Npc stays open, at 1 left this use
  // closes it.
  void UseOne() const { n.used = --n.uses <= 0; }

  void RideOn() {
    // The tutorial cannot be left before the proof is picked up.
    if (w.run.tutorial && !w.player.st->krellProof) return Deny("Krell dropped something. Pick it up first.");
    w.floorDone = true;
    // On the last stage or beyond, riding on also wins the run. The floor is marked done in either
    // case.
    if (w.run.floor >= w.progress->LastStage()) w.run.victory = true;
    w.Emit(StableEvent{});
  }
  void BloodMoney() {
    // Two points of health are one heart, so a player with two hearts or fewer is turned away.
    if (p.maxHp <= 4) return Deny("You've no blood to spare");
    n.used = true;
    p.bargain = true;
    // The loss is recorded as a change of stats and takes effect through Recalc, so it must be
    // pushed before that call.
    w.run.statChanges.push_back(StatChange::HeartLoss);
    Recalc(w);
    w.Emit(PlayerHurtEvent{p.pos, 2});
    Tell("A pleasure doing business.", 1.5f, Salmon, 1.5f);
  }
  void Rest() {
    if (p.hp >= p.maxHp) return Deny("You are not hurt");
    n.used = true;
    // 4 points are the 2 hearts of the prompt. A player in full health is refused first, so the
    // fire is not wasted.
    Heal(w, 4);
    Tell("Coffee, beans and an hour's sleep.", 1.5f, Cream);
  }
  void Forge() {
    // The gun in hand is the one reworked, and the factor stays in that gun. One smith does one
    // gun, and one gun is reworked once, even by another smith.
    WeaponInst& gun = p.Weapon();
    if (gun.forge > 1) return Deny("Already reworked");
    if (!Pay(Fee(w, n.kind))) return;
    n.used = true;
    gun.forge = 1.25f;
    Cue(EncounterEvent::Smith);
    Tell(gun.def->name + ": +25% damage", 1.6f, Gold, 1.5f);
  }
  void StartGallery() {
    // Without a room there is nowhere to put the bottles, so it ends before any money is taken.
    if (!room || !Pay(Fee(w, n.kind))) return;
    n.used = true;
    // Replaces the whole contest, so nothing is left over from an earlier one.
    room->contest = {.underWay = true, .timeLeft = 6};
    for (int i = -2; i <= 2; ++i) {
      // Five bottles in a row, at -2.3, -1.15, 0, 1.15 and 2.3 from the middle. UpdateGallery
      // finds them again by their role and room.
      AddProp(w, "targetbottle", room->center + Vec2{1.15f * float(i), 1.75f})->role = Prop::Target;
    }
    Cue(EncounterEvent::Gallery);
    Tell("Five bottles! Six seconds!", 1.6f, PaleGold);
  }
  // Runs `act` on the monte cards in this room only. It reads the room's id, so callers must make
  // sure first that there is a room.
  template <class Do>
  void EachCard(const Do& act) {
    for (Npc* card : w.npcs) {
      if (card->kind == Interact::MonteCard && w.map->RoomAt(card->pos) == room->id) act(*card);
    }
  }
  void DealMonte() {
    if (!room || !Pay(Fee(w, n.kind))) return;
    n.used = true;
    // The queen is counted from 1, because 0 means that no game is on.
    room->monte.queen = w.rng.RangeInt(0, 3) + 1;
    // Opens the cards for one turn; TurnCard closes them again.
    EachCard([](Npc& card) { card.used = false; });
    room->monte.readyAt = w.time + MonteShuffle;
    Cue(EncounterEvent::Monte);
    Tell("Keep your eye on the lady...", 1.6f, PaleGold);
  }
  void TurnCard() {
    if (!room) return;
    // Too early a turn is refused without closing the cards, so the player can still choose after
    // the shuffle.
    if (w.time < room->monte.readyAt) return Deny("He is still shuffling");
    // All cards close before the result is known, so there is one guess for each deal.
    EachCard([](Npc& card) { card.used = true; });
    // Card indexes count from 0 and the queen from 1: with queen 2, the card with index 1 wins.
    if (n.index + 1 == room->monte.queen) {
      // The roll can give something better than Rare, but nothing below it.
      const Rarity rarity = std::max(RollRarity(w, 1, /*chest=*/false), Rarity::Rare);
      SpawnItem(w, RandomItem(w, rarity), n.pos - Vec2{0, 1.1f});
      Tell("The lady! Well, I'll be damned.", 1.4f, Green, 1.5f);
    } else {
      Tell("Not this time, friend.", 1.4f, DullRed, 1.5f);
    }
    room->monte.queen = 0;
  }
  void ReadBoard() {
    if (w.run.wanted >= 1) {
      if (!Pay(WantedFee(w))) return;
      // The board is not marked used here, so the player can come back to it and take a contract.
      w.run.wanted = 0;
      return Tell("Your name comes off the board.", 1.6f, Gold, 2);
    }
    n.used = true;
    w.run.contract = true;
    Cue(EncounterEvent::Board);
    Tell("Contract taken. The next fight pays.", 1.6f, Yellow, 1.6f);
  }
  void PanGold() {
    UseOne();
    const bool nugget = w.rng.Chance(0.07f);
    // A nugget comes in 7 of 100 pans and is always 25 gold. The use is counted whatever comes up.
    SpawnGold(w, n.pos - Vec2{0, 0.6f}, nugget ? 25 : w.rng.RangeInt(4, 13));
    Cue(EncounterEvent::Pan);
    Tell(nugget ? "A nugget!" : "Colour in the pan.", 1.4f, nugget ? Nugget : Cream);
  }
  void MakeCamp() {
    p.interactCd = 1.7f;
    p.vel = {};
    w.campT = World::CampTime;
    // The tent is remembered only when it is a packed one; otherwise the pointer is cleared, so
    // that none stays from an earlier camp.
    w.campTent = n.Packed() ? &n : nullptr;
    w.Emit(SavedEvent{n.pos, World::CampTime});
  }
  void Stitch() {
    // Health is tested before the money, so an unhurt player is not charged. The 6 points healed
    // are 3 hearts.
    if (p.hp >= p.maxHp) return Deny("You are not hurt");
    if (!Pay(Fee(w, n.kind))) return;
    n.used = true;
    Heal(w, 6);
    Tell("Hold still. This will sting.", 1.6f, Cream, 1.6f);
  }
  void Trade() {
    // The trade is paid with a key, not gold, so it does not go through Pay. A refusal costs no
    // use.
    if (p.keys < 1) return Deny("No key to trade");
    --p.keys;
    p.dynamite += 3;
    UseOne();
    w.Emit(BuyEvent{});
    Tell("Mind the fuses, they run short.", 1.6f, Cream, 1.5f);
  }
  void Blast() {
    if (p.dynamite < 1) return Deny("No dynamite");
    --p.dynamite;
    n.used = true;
    w.Emit(ExplosionEvent{n.pos + Vec2{2.2f, 0.4f}, 1.4f});
    // The amount is drawn first and then scaled as the fees are. The gold drops by the prospector,
    // not at the blast.
    SpawnGold(w, n.pos - Vec2{0, 1.1f}, Scaled(w, w.rng.RangeInt(45, 76)));
    Tell("Fire in the hole! ...There she is.", 1.6f, Gold, 1.6f);
  }
  void BuyHisGun() {
    if (!Pay(Fee(w, n.kind))) return;
    n.used = true;
    const auto draw = [&] {
      const Rarity rarity = w.rng.Chance(0.35f) ? Rarity::Rare : Rarity::Common;
      return RandomItem(w, rarity);
    };
    ItemRef item = draw();
    // RandomItem may give something other than a weapon, so it is drawn again up to 30 times, with
    // a new rarity each time. The limit keeps this from running on for ever; after it, the last
    // item is sold whatever it is.
    for (int i = 0; i < 30 && item.kind != ItemKind::Weapon; ++i) item = draw();
    SpawnItem(w, item, n.pos - Vec2{0, 1.2f});
    Tell("He never missed with it. Until he did.", 1.6f, Cream, 1.8f);
  }
  void DrawHighCard() {
    const int stake = Fee(w, n.kind);
    if (!Pay(stake)) return;
    UseOne();
    if (w.rng.Chance(0.5f)) {
      // Half of the draws win. The stake was paid before, so a bet of 15 drops 30 and leaves the
      // player 15 ahead.
      SpawnGold(w, n.pos - Vec2{0, 1.1f}, 2 * stake);
      Tell("Ace high. The pot is yours.", 1.6f, Gold, 1.5f);
    } else {
      Tell("A deuce. House takes it.", 1.6f, Salmon, 1.5f);
    }
  }
  void RingBell() {
    // The challenge belongs to a room, so outside of one the bell stays unused.
    if (!room) return;
    n.used = true;
    StartChallenge(w, *room);
  }
  void BuyPlate() {
    // The armorer is never marked used here; what ends his trade is the limit on armor, tested
    // before payment.
    if (p.armor >= Player::MostArmor) return Deny("You can carry no more plate");
    if (!Pay(Fee(w, n.kind))) return;
    ++p.armor;
    Cue(EncounterEvent::Armor);
    Tell("+1 armor", 1.6f, Steel, 1.5f);
  }
};

}  // namespace

void UseNpc(World& w, Npc& n) {
  // Town kinds leave here first, so they take no part in the rule about speaking first, nor in the
  // services below.
  if (OfTown(n)) return Town::UseTownNpc(w, n);
  if (SpeaksFirst(n)) {
    // Set before the talk, so that the next use reaches the service. Chat ignores it and talks
    // again.
    n.talked = true;
    if (!n.chore.empty()) n.waitT = 4;
    w.Talk(n, n.name, n.talk);
    return;
  }
  const int at = w.map->RoomAt(n.pos);
  // RoomAt is negative outside the rooms, and the service then gets no room. Services that need
  // one test for it themselves.
  Service s{w, n, w.player, at < 0 ? nullptr : &w.map->rooms[size_t(at)]};
  switch (n.kind) {
    case Interact::Stable:
      return s.RideOn();
    case Interact::Bargain:
      return s.BloodMoney();
    case Interact::Camp:
      return s.Rest();
    case Interact::Smith:
      return s.Forge();
    case Interact::Gallery:
      return s.StartGallery();
    case Interact::Monte:
      return s.DealMonte();
    case Interact::MonteCard:
      return s.TurnCard();
    case Interact::Board:
      return s.ReadBoard();
    case Interact::Pan:
      return s.PanGold();
    case Interact::SaveTent:
      return s.MakeCamp();
    case Interact::Doctor:
      return s.Stitch();
    case Interact::Peddler:
      return s.Trade();
    case Interact::Prospector:
      return s.Blast();
    case Interact::Widow:
      return s.BuyHisGun();
    case Interact::HighCard:
      return s.DrawHighCard();
    case Interact::Challenge:
      return s.RingBell();
    case Interact::Roulette:
      return PlayRoulette(w, n);
    case Interact::Wheel:
      return SpinWheel(w, n);
    case Interact::PokerMachine:
      return PullPoker(w, n);
    case Interact::Armorer:
      return s.BuyPlate();
    default:
      return;
  }
}

static void UpdateGallery(World& w, Room& room, float dt) {
  room.contest.timeLeft -= dt;
  std::vector<Prop*> targets;
  for (Prop* prop : w.props) {
    // Bottles are counted afresh at each step, so it does not matter how they were broken. Those
    // in other rooms are left out.
    if (!prop->dead && prop->role == Prop::Target && w.map->RoomAt(prop->pos) == room.id) targets.push_back(prop);
  }
  // Goes on only when the bottles or the time have run out. If both end in the same step, the
  // empty list is tested first below and the player wins.
  if (!targets.empty() && room.contest.timeLeft > 0) return;
  // Ends the contest before the prize is given, so UpdateEncounters does not come back and give a
  // second one.
  room.contest.underWay = false;
  const auto tell = [&](std::string_view text, uint32_t color) {
    w.TellAt(room.center + Vec2{0, 2.2f}, text, color, 1.6f);
  };
  if (targets.empty()) {
    const Rarity rarity = std::max(RollRarity(w, 1, /*chest=*/false), Rarity::Rare);
    SpawnItem(w, RandomItem(w, rarity), room.center + Vec2{0, 0.3f});
    return tell("Every one! Take your prize.", Green);
  }
  // The bottles that still stand are removed, so they cannot be shot after the time is up.
  for (Prop* target : targets) target->dead = true;
  tell("Time! Better luck next town.", DullRed);
}

void UpdateEncounters(World& w, float dt) {
  for (Room& room : w.map->rooms) {
    if (!room.contest.underWay) continue;
    // For a challenge only the clock runs here. The gallery takes off its own time in
    // UpdateGallery, so subtracting it here as well would make it run twice as fast.
    if (room.encounter == Encounter::Challenge) room.contest.timeLeft -= dt;
    if (room.encounter == Encounter::Gallery) UpdateGallery(w, room, dt);
  }
}

}  // namespace Dravo::Sim
