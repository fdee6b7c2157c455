/*
 * Moves thrown things from enemy to enemy, plays random cards, unsettles first waves, and decides
 * which prizes, rooms and vaults are shown. A flight begins in Throw; UpdateBouncers then steps it
 * through FlyBouncer, which takes targets from NextTarget and leaves the impact to StrikeTarget.
 * The hourglass works in two steps that share relicState: GlassRemember stores the prizes left
 * behind, UpdateHourglass puts them back once FloorFought holds. Several of these functions read
 * Player::st, so Recalc has to run first when the relics change.
 */
#include "sim/player/Relics.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/combat/Hits.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Vault.h"
#include "sim/world/World.h"

// Relics that do more than change a number: what they throw, deal, frighten, remember and show.
namespace Dravo::Sim {
namespace {

constexpr float WolfSpeed = 16, ThrownSpeed = 24, ArriveReach = 0.25f;
constexpr float ThrownKnock = 2.5f;

struct Card {
  std::string_view name;
  uint32_t color;
};
// The index of a card is also its case in PlayCard, so both must keep the same order.
constexpr Card Deck[] = {
    {"Ace of Flames", 0xFFFF9050}, {"Snake Eyes", 0xFF90E070},    {"Queen of Hearts", 0xFFFF80A0},
    {"Joker", 0xFFE0E0FF},         {"King of Clubs", 0xFFFFD060},
};

struct Supper {
  PickupKind kind;
  std::string_view shout;
};
constexpr Supper Suppers[] = {
    {PickupKind::Heart, "Whiskey!"},
    {PickupKind::Key, "A key!"},
    {PickupKind::Dynamite, "Dynamite!"},
    {PickupKind::Armor, "A steel plate!"},
};

// The badge waits until an enemy has appeared.
void ThrowBadge(World& w) {
  // A negative room means that no badge is due. Leaving the room before an enemy can be touched
  // forfeits the throw.
  if (w.relicState->badgeRoom < 0) return;
  if (w.relicState->badgeRoom != w.curRoom) {
    w.relicState->badgeRoom = -1;
    return;
  }
  const auto there = [&](const Enemy* e) { return e->Touchable() && e->room == w.relicState->badgeRoom; };
  if (std::none_of(w.enemies.begin(), w.enemies.end(), there)) return;
  w.relicState->badgeRoom = -1;
  // The room was cleared just above, so the badge flies once. It has 3 hits, each of 3 * 2 + 8 =
  // 14 damage on floor 2.
  Throw(w, Bouncer::Badge, 3, float(3 * w.run.floor + 8));
}

// The nearest enemy of the current room that this thing has not hit yet, or null. The hit list
// keeps it from bouncing between the same two enemies.
Enemy* NextTarget(World& w, const Bouncer& b) {
  Enemy* best = nullptr;
  for (Enemy* e : w.enemies) {
    if (!e->Touchable() || e->room != w.curRoom) continue;
    if (Has(b.hit, e)) continue;
    if (!best || DistSq(e->pos, b.pos) < DistSq(best->pos, b.pos)) best = e;
  }
  return best;
}

void StrikeTarget(World& w, Bouncer& b, Vec2 at) {
  Enemy& e = *b.target;
  const Vec2 way = at - b.pos;
  // Thrown from almost the same spot, there is no direction to normalize, so the knock goes to the
  // right.
  const Vec2 dir = LengthSq(way) > 0.001f ? Normalized(way) : Vec2{1, 0};
  b.hit.push_back(&e);
  // Without a target, the next FlyBouncer call looks for another one, or turns home if no hits are
  // left.
  b.target = nullptr;
  --b.left;
  b.pos = at;
  HurtEnemy(w, e, b.dmg, dir * ThrownKnock);
  // A wolf is gone after one bite, whatever number of hits it still had.
  if (b.kind == Bouncer::Wolf) {
    w.Emit(BiteEvent{e.pos});
    b.dead = true;
    return;
  }
  w.Emit(HitThingEvent{at, -dir});
  // The mark is set after the damage, and only on an enemy that survived it.
  if (b.kind == Bouncer::Badge && !e.dead) {
    e.ails.marked = true;
    w.Tell(e, "MARKED", 0xFFA8C0F0);
  }
  if (b.left <= 0) b.home = true;
}

void FlyBouncer(World& w, Bouncer& b, float dt) {
  const bool wolf = b.kind == Bouncer::Wolf;
  b.spin += dt;
  // A target can die or hide during the flight, so it is checked before each move. With none left
  // a wolf vanishes, while other things turn home and stay on that course. Past this block a thing
  // that is not going home has a target, which the next lines rely on.
  if (!b.home && (!b.target || b.target->dead || b.target->hidden)) {
    b.target = b.left > 0 ? NextTarget(w, b) : nullptr;
    if (!b.target && wolf) {
      b.dead = true;
      return;
    }
    b.home = !b.target;
  }
  const Vec2 to = b.home ? Torso(w.player) : Torso(*b.target);
  const float speed = wolf ? WolfSpeed : ThrownSpeed;
  // Counting this step's length as arrival prevents overshooting: at 24 per second and a dt of
  // 1/60 the thing arrives within 0.4 + 0.25 = 0.65.
  if (Dist(to, b.pos) > speed * dt + ArriveReach) {
    b.vel = Normalized(to - b.pos) * speed;
    b.pos += b.vel * dt;
  } else if (b.home) {
    b.dead = true;
  } else {
    StrikeTarget(w, b, to);
  }
}

// The cards in the order of Deck.
void PlayCard(World& w, Enemy& e, int card) {
  switch (card) {
    case 0:
      e.ails.burn = std::max(e.ails.burn, 3.f);
      break;
    case 1:
      e.ails.poison = std::max(e.ails.poison, 3.f);
      break;
    case 2:
      // This card helps the enemy: with 20 of 50 health it rises to 35, and it stops at the
      // maximum.
      e.hp = std::min(e.maxHp, e.hp + 0.3f * e.maxHp);
      break;
    case 3:
      // A mini boss shows the card's name but is not stunned; a boss is stunned for 0.6 instead of
      // 2.
      if (IsMiniBoss(w, e)) break;
      e.telegraph = false;
      e.ails.stun = std::max(e.ails.stun, e.def->boss ? 0.6f : 2.f);
      break;
    default:
      e.grown = true;
      break;
  }
}

// Far from the player, and from the middle of the room.
Vec2 HidingPlace(World& w, const Room& room) {
  Vec2 best;
  // Scores are never negative, so the first of the 14 random spots is always taken and the result
  // is a real place in the room.
  float bestScore = -1;
  for (int i = 0; i < 14; ++i) {
    const Vec2 at = RandomFloorIn(w, room, 1);
    // Distance from the player weighs more: a spot 5 from both scores 8, one 7 from him and 1 from
    // the center scores 7.6.
    const float score = Dist(at, w.player.pos) + 0.6f * Dist(at, room.center);
    if (score <= bestScore) continue;
    best = at;
    bestScore = score;
  }
  return best;
}

}  // namespace

void Throw(World& w, Bouncer::Kind kind, int hits, float dmg) {
  Bouncer* b = w.Make<Bouncer>();
  b->kind = kind;
  b->left = hits;
  b->dmg = dmg;
  b->pos = Torso(w.player);
  w.Emit(ThrowEvent{w.player.id, w.player.pos, kind == Bouncer::Wolf ? ThrowEvent::Wolf : ThrowEvent::Thing});
}

void UpdateBouncers(World& w, float dt) {
  ThrowBadge(w);
  // The size is read anew on each pass and elements are reached by index, so the loop stays valid
  // if a hit adds another bouncer.
  for (size_t i = 0; i < w.bouncers.size(); ++i) FlyBouncer(w, *w.bouncers[i], dt);
}

void DealMarkedDeck(World& w) {
  for (Enemy* e : RoomEnemies(w)) {
    if (e->hidden) continue;
    const int card = w.rng.RangeInt(0, int(std::size(Deck)));
    PlayCard(w, *e, card);
    const Vec2 at = Torso(*e) + Vec2{0, 0.9f};
    w.TellAt(at, Deck[card].name, Deck[card].color);
    w.Emit(PlayingCardEvent{at, card, true});
  }
}

void CookThrows(World& w) {
  // The weights stand in the order of Suppers and add up to 100, so armor comes once in ten times
  // on average.
  const Supper& supper = Suppers[w.rng.Weighted(std::array<float, 4>{30, 30, 30, 10})];
  PopPickup(w, supper.kind, w.ClosestFree(w.player.pos + w.player.aim * 1.2f, 0.35f));
  w.TellRider(supper.shout, PaleGold);
}

// The shuffled wave is split from the front: up to two enemies are weakened, and the next one
// cowers. With both relics a wave of three gives two weak and one cowering, while a wave of two
// has nobody left to frighten. A lone enemy does not cower either.
void FirstWaveNerves(World& w, Room& room) {
  if (!w.player.st->panic && !w.player.st->marshalsStar) return;
  std::vector<Enemy*> wave;
  for (Enemy* e : w.enemies) {
    if (!e->dead && e->room == room.id && !e->def->boss && !IsMiniBoss(w, *e)) wave.push_back(e);
  }
  w.rng.Shuffle(wave);
  const size_t weak = w.player.st->marshalsStar ? std::min<size_t>(wave.size(), 2) : 0;
  for (size_t i = 0; i < weak; ++i) wave[i]->hp = std::max(1.f, 0.5f * wave[i]->maxHp);
  if (!w.player.st->panic || wave.size() < 2 || weak >= wave.size()) return;
  Enemy& e = *wave[weak];
  e.ails.cowerAt = HidingPlace(w, room);
  e.ails.cower = true;
  e.ails.cowerT = 4;
}

bool Cowering(const Enemy& e) {
  // The distance is squared, so this means within 0.5 of the hiding place.
  return e.ails.cower && DistSq(e.pos, e.ails.cowerAt) < 0.25f;
}

static bool FloorFought(const WorldState& w) {
  const auto open = [](const Room& r) {
    return !r.cleared && (r.type == RoomType::Combat || r.type == RoomType::Boss || r.guarded);
  };
  return std::none_of(w.map->rooms.begin(), w.map->rooms.end(), open) &&
         std::all_of(w.enemies.begin(), w.enemies.end(), [](const Enemy* e) { return e->dead; });
}

void GlassRemember(World& w, const Pickup& taken) {
  if (!taken.BossPrize() || !w.player.st->hourglass || w.relicState->glassUsed) return;
  // Set even when nothing was left to store, so one boss prize per floor uses up the hourglass.
  w.relicState->glassUsed = true;
  w.relicState->glassLeft.reset();
  std::vector<LeftPrize> left;
  for (const Pickup* k : w.pickups) {
    if (k == &taken || k->dead || k->kind != PickupKind::Item || k->choice != taken.choice) continue;
    left.push_back({{k->itemKind, k->itemId, k->ItemRarity()}, k->Rest(), k->choiceSlot});
  }
  if (left.empty()) return;
  w.relicState->glassLeft = std::move(left);
  // If the floor is already fought, UpdateHourglass can return the prizes at once and emits its
  // own event, so this one is left out.
  if (!FloorFought(w)) w.Emit(HourglassEvent{taken.Rest()});
}

void UpdateHourglass(World& w) {
  if (!w.relicState->glassLeft || w.reveal || !FloorFought(w)) return;
  const std::vector<LeftPrize> left = std::move(*w.relicState->glassLeft);
  // Moving the list out leaves the optional filled, so it must be reset or the prizes would be
  // brought back again.
  w.relicState->glassLeft.reset();
  for (const LeftPrize& prize : left) {
    Pickup* k = SpawnItem(w, prize.item, prize.at);
    // The returned prizes share one choice number, which differs from floor to floor.
    k->choice = Pickup::ReturnedPrizes + w.run.floor;
    k->choiceSlot = prize.slot;
    w.Emit(RevealEvent{prize.at});
  }
  // GlassRemember never stores an empty list, so there is a first prize.
  w.Emit(HourglassEvent{left.front().at, /*back=*/true});
}

void RevealRooms(World& w) {
  if (w.run.town || !w.map) return;
  const Stats& st = *w.player.st;
  for (Room& room : w.map->rooms) {
    if (room.vault) continue;
    const bool special = room.secret || room.type == RoomType::Treasure || room.type == RoomType::Shop ||
                         room.type == RoomType::Encounter;
    // The map relics open every room except secret ones and the vault; specialSense also opens
    // secret rooms, but only the special kinds.
    if ((st.revealMap || st.oldMap) && !room.secret) room.discovered = true;
    if (st.specialSense && special) room.discovered = true;
  }
}

void ExtraGold(World& w, Chest& c) {
  // The amount is set and not added, so a second call changes nothing. Floor 3 gives 16.
  c.bonusGold = 2 * w.run.floor + 10;
}

// Points to the vault's door while it is sealed, then to the center of the vault as long as an
// item still lies inside, and then nowhere.
std::optional<Vec2> CompassGoal(const WorldState& w) {
  if (!w.player.st->findsVault || w.run.town || w.run.tutorial) return {};
  const Link* link = VaultLink(w);
  if (!link || link->tiles.size() < 2) return {};
  if (link->sealedShut) return link->Door();
  // Either end of the link can be the vault.
  const Room& vault = w.map->rooms[size_t(w.map->rooms[size_t(link->a)].vault ? link->a : link->b)];
  const auto inside = [&](const Pickup* k) {
    return !k->dead && k->kind == PickupKind::Item && w.map->RoomAt(k->pos) == vault.id;
  };
  if (std::none_of(w.pickups.begin(), w.pickups.end(), inside)) return {};
  return vault.center;
}

}  // namespace Dravo::Sim
