/*
 * Finds the one thing near the player that the interact button can use, writes its prompt, and
 * uses it when he presses. Nearest returns an Offer, and UpdateInteract passes it on with a flag
 * that is true if this press counts; the functions that take it write the prompt on every tick but
 * act on a press alone. interactCd keeps presses apart. A shop's free swap has a button of its own
 * and checks the cooldown itself.
 */
#include "sim/player/Interaction.h"

#include "sim/content/Stats.h"
#include "sim/player/Relics.h"
#include "sim/state/Buffs.h"
#include "sim/state/Ent.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

namespace Dravo::Sim {
namespace {

constexpr float Reach = 1.3f;         // of whatever the button uses
constexpr Vec2 ChestRim{0.4f, 0.7f};  // from the middle of a chest to its rim, where it is reached
constexpr float PersonLead = 0.4f;    // a person wins over a thing that is this much nearer
constexpr float OwnerReach = 1.2f;    // added for the owners of the town's houses, who stand behind counters
constexpr float PressGap = 0.3f, TalkGap = 0.4f;

// Each better find replaces the whole struct, so at most one pointer is set.
struct Offer {
  Chest* chest = nullptr;
  Pickup* pickup = nullptr;
  Npc* npc = nullptr;
  Prop* table = nullptr;
};

// Measures from the nearest point of a box around the chest. From (0, 1.9) to a chest at (0, 0)
// the middle is too far, but the rim is at (0, 0.7), and 1.2 is within the reach of 1.3.
bool AtRim(const Chest& c, Vec2 p) {
  const Vec2 low = c.pos - ChestRim, high = c.pos + ChestRim;
  return Dist(p, {Clamp(p.x, low.x, high.x), Clamp(p.y, low.y, high.y)}) < Reach;
}

Offer Nearest(World& w) {
  Offer best;
  float d = Reach;
  // Lowers d when it says yes, so it must stay the last test in a condition: a thing refused after
  // it would still have pushed others out.
  const auto nearer = [&](const Ent& e) {
    const float t = Dist(e.pos, w.player.pos);
    if (t >= d) return false;
    d = t;
    return true;
  };
  if (!w.run.town) {
    for (Chest* c : w.chests) {
      // A chest reached by its rim leaves d as it was, so another thing within Reach by its middle
      // wins over it.
      if (!c->opened && (nearer(*c) || (!best.chest && AtRim(*c, w.player.pos)))) best = {.chest = c};
    }
    for (Pickup* k : w.pickups) {
      const bool offered = k->kind == PickupKind::Item ? !StillAppearing(w, *k) : k->price > 0;
      if (k->flyT <= 0 && offered && nearer(*k)) best = {.pickup = k};
    }
  }
  // The limit is fixed before the people are compared. With a chest at 0.8, a person wins up to
  // 1.2; in town, with nothing else near, an owner behind a counter is reached up to 1.3 + 0.4 +
  // 1.2 = 2.9.
  const float within = d + PersonLead;
  float nearest = within + OwnerReach;
  for (Npc* n : w.npcs) {
    const bool serves = n->kind != Interact::None && n->kind != Interact::Shopkeeper && n->kind != Interact::Door;
    if (n->used || !serves || !(n->roam || n->Arrived())) continue;
    const float t = Dist(n->pos, w.player.pos), counter = n->kind == Interact::Town ? OwnerReach : 0;
    if (t >= nearest || t - counter >= within) continue;
    nearest = t;
    // A table must now be nearer than the person, less his counter.
    d = t - counter;
    best = {.npc = n};
  }
  for (Prop* prop : w.terrain->propGrid.Near(w.props, w.player.pos, d)) {
    if (prop->kind == PropKind::Table && !prop->flipped && nearer(*prop)) best = {.table = prop};
  }
  return best;
}

void OfferChest(World& w, Chest& c, bool press) {
  Player& p = w.player;
  // The shield's one free opening is not wasted on supplies that a key opens too.
  const bool shield = !c.free && p.st->freeChest && p.buffs->freeChestLeft && !(c.supply && p.keys > 0);
  const bool key = !c.free && !shield;
  if (key && p.keys <= 0) {
    w.prompt = "Locked: needs a key. Dynamite [Q] blows it open, but only the supplies survive";
    if (press) w.Emit(DeniedEvent{0, c.pos, "Locked"});
    return;
  }
  w.prompt = shield     ? "[E] Open chest (Railroad Detective's Shield)"
             : !key     ? "[E] Open chest"
             : c.supply ? "[E] Unlock supply cache (1 key)"
                        : "[E] Unlock chest (1 key)";
  if (!press) return;
  if (key) --p.keys;
  if (shield) {
    p.buffs->freeChestLeft = false;
    if (p.st->railroadPlus) ExtraGold(w, c);
  }
  OpenChest(w, c, /*blasted=*/false);
}

void OfferPrize(World& w, Pickup& k, bool press) {
  w.prompt = "[E] Take " + k.ItemName();
  if (k.LeavesOthers(w.player.bargain)) w.prompt += "  (the other prizes are left behind)";
  if (press) Collect(w, k);
}

// Sets store even when the answer is no; it is null if the ware lies in no room.
bool OffersSwap(World& w, const Pickup& k, Room*& store) {
  const int id = w.map->RoomAt(k.pos);
  store = id < 0 ? nullptr : &w.map->rooms[size_t(id)];
  return w.player.st->tophat && k.kind == PickupKind::Item && store && store->type == RoomType::Shop &&
         !store->rerollUsed;
}

struct Refusal {
  std::string_view prompt, denied;  // while he stands at the ware, and when he tries to buy it
};
Refusal WhyNoUse(PickupKind kind) {
  switch (kind) {
    case PickupKind::Heart:
      return {"Whiskey: you are not hurt", "You are not hurt"};
    case PickupKind::Armor:
      return {"Steel plate: you can wear no more", "You can wear no more"};
    default:
      return {"Ammunition: your guns need none", "Your guns need none"};
  }
}

void OfferWare(World& w, Pickup& k, bool press, bool swap) {
  Player& p = w.player;
  // Asked before the price, so that he cannot pay for what he has no use for.
  if (!CanUse(w, k)) {
    const Refusal no = WhyNoUse(k.kind);
    w.prompt = no.prompt;
    if (press) w.Emit(DeniedEvent{k.id, k.pos, std::string(no.denied)});
    return;
  }
  const int price = Price(w, k);
  w.prompt = "[E] Buy " + PickupName(k) + " for $" + std::to_string(price);
  Room* store = nullptr;
  if (OffersSwap(w, k, store)) {
    w.prompt += "   ·   [R] Swap it for something else, free";
    // press stands for the interact button alone, so the cooldown is checked here for the swap. If
    // both are pressed, the cooldown has just been set, and press lets the swap pass; nothing is
    // bought then.
    if (swap && (press || p.interactCd <= 0)) {
      p.interactCd = PressGap;
      SwapWare(w, k, *store);
      return;
    }
  }
  if (!press) return;
  if (p.gold < price) {
    w.Emit(DeniedEvent{k.id, k.pos, "Not enough money"});
    return;
  }
  p.gold -= price;
  k.price = 0;
  ++w.run.shopBuys;
  if (k.kind == PickupKind::Item) ++w.run.shopItems;
  w.Emit(BuyEvent{});
  Collect(w, k);
}

void OfferTable(World& w, Prop& table, bool press) {
  w.prompt = "[E] Flip the table for cover";
  if (!press) return;
  table.flipped = true;
  table.half = {0.48f, 0.22f};
  table.blocksShots = true;
  table.hp = 26;
  w.terrain->propGrid.Refresh(w.props);
  w.PushOutOf(table);  // it is wider now
  w.Emit(FlipEvent{table.pos});
}

}  // namespace

void ClearPrompt(World& w) {
  w.prompt.clear();
  w.nearItem = nullptr;
}

void UpdateInteract(World& w, const InputState& input) {
  ClearPrompt(w);
  const Offer offer = Nearest(w);
  // A press with nothing in reach does not start the cooldown.
  const bool act =
      input.interact && w.player.interactCd <= 0 && (offer.chest || offer.pickup || offer.npc || offer.table);
  if (act) w.player.interactCd = offer.npc ? TalkGap : PressGap;
  if (offer.chest) OfferChest(w, *offer.chest, act);
  if (offer.npc) {
    w.prompt = NpcPrompt(w, *offer.npc);
    if (act) UseNpc(w, *offer.npc);
  }
  if (offer.table) OfferTable(w, *offer.table, act);
  if (Pickup* k = offer.pickup) {
    if (k->kind == PickupKind::Item) w.nearItem = k;
    if (k->price > 0) {
      OfferWare(w, *k, act, /*swap=*/input.reload);
    } else {
      OfferPrize(w, *k, act);
    }
  }
}

}  // namespace Dravo::Sim
