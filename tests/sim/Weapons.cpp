/*
 * Holds every weapon to a table of what one press of the trigger does: the damage to the first
 * dummy, the rounds left and the set of side effects. For each row the test builds a fresh world
 * with that weapon alone and two dummies in line, and Fire runs the weapon, the bullets and the
 * hazards by hand until all is over. What it saw comes back as a Seen, which is compared with the
 * row. A last count makes sure that no weapon lacks a row.
 */
#include <gtest/gtest.h>
#include <set>

#include "sim/combat/Flight.h"
#include "sim/combat/Hazards.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Trigger.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

// Every weapon is fired once in each of its modes at a dummy an arm's length away, with another one behind it.
namespace {

// One bit for each effect, so that a row can join several with | and the test can compare the
// whole set at once. An effect that is not in the row fails it just as a missing one does.
enum Effect : unsigned {
  None = 0,
  Burns = 1 << 0,
  Poisons = 1 << 1,
  Stuns = 1 << 2,
  Slams = 1 << 3,
  Reels = 1 << 4,
  Brands = 1 << 5,
  Trips = 1 << 6,
  Slows = 1 << 7,
  Drags = 1 << 8,
  Blasts = 1 << 9,
  LaysFire = 1 << 10,
  // Set for any hazard that is not fire.
  LaysTrap = 1 << 11,
  HurtsSecond = 1 << 12,
  KicksBack = 1 << 13,
  Dices = 1 << 14,
  DealsCard = 1 << 15,
  ComesBack = 1 << 16,  // through a reload
};

// Tap holds the trigger for a single tick, Full for 75, which is what charged weapons need. A
// weapon with two modes has a row for each.
enum Press { Tap, Full };

struct Case {
  std::string_view id;
  Press press;
  // With most at 0 the damage must match within 0.02. Otherwise the two are the ends of a range:
  // deadmanshand may do anything from 3.53 to 7.55.
  float damage, most;  // most: 0 where nothing is left to chance or distance
  // A value of -1 means that the count is not checked, as for gamblerpepper.
  int left;            // in the magazine
  unsigned effects;
};

// clang-format off
const Case cases[] = {
    {"peacemaker",      Tap,  5,     0,     5,   None},
    {"st_derringer",    Tap,  5.3f,  0,     1,   None},
    {"st_scatter",      Tap,  16,    0,     1,   None},
    {"st_pocket",       Tap,  3.8f,  0,     2,   None},
    {"st_betsy",        Tap,  10.3f, 0,     0,   HurtsSecond},
    {"st_carbine",      Tap,  4.9f,  0,     6,   None},
    {"derringer",       Tap,  7.3f,  0,     1,   None},
    {"pepperbox",       Tap,  4.5f,  0,     4,   None},
    {"throwknife",      Tap,  5,     0,     0,   ComesBack},
    {"navycolt",        Tap,  12.4f, 0,     5,   None},
    {"schofield",       Tap,  4.4f,  0,     5,   None},
    {"winchester",      Tap,  8,     0,     7,   HurtsSecond},
    {"shotgun",         Tap,  39,    0,     1,   None},
    {"spencer",         Tap,  6.2f,  0,     7,   None},
    {"coachgun",        Tap,  54.9f, 0,     1,   None},
    {"volcanic",        Tap,  3,     0,     29,  None},
    {"lemat",           Tap,  6.2f,  0,     4,   None},
    {"sharps",          Tap,  37.4f, 0,     0,   HurtsSecond},
    {"gatling",         Tap,  2,     0,     119, None},
    {"widowmaker",      Tap,  15.3f, 0,     5,   HurtsSecond},
    {"deadmanshand",    Tap,  3.53f, 7.55f, 4,   DealsCard},
    {"undertaker",      Tap,  11.2f, 0,     3,   HurtsSecond},
    {"preacher",        Tap,  40,    0,     1,   None},
    {"pocket38",        Tap,  4.1f,  0,     4,   None},
    {"sawedoff",        Tap,  26,    0,     1,   None},
    {"bow",             Tap,  4,     4.2f,  0,   ComesBack},
    {"bow",             Full, 10,    0,     0,   ComesBack},
    {"hatchet",         Tap,  6,     6.2f,  0,   ComesBack},
    {"hatchet",         Full, 14,    0,     0,   ComesBack},
    {"henry",           Tap,  6,     0,     9,   None},
    {"lightning",       Tap,  3,     0,     11,  None},
    {"blunderbuss",     Tap,  50.6f, 0,     0,   KicksBack},
    {"dragoon",         Tap,  14.72f, 0,    5,   None},
    {"buntline",        Tap,  6,     0,     5,   None},
    {"elephant",        Tap,  22.5f, 0,     1,   HurtsSecond},
    {"maresleg",        Tap,  6.4f,  0,     8,   None},
    {"howdah",          Tap,  17,    0,     0,   None},
    {"dynabow",         Tap,  4,     4.3f,  0,   ComesBack},
    {"dynabow",         Full, 25.2f, 0,     0,   Blasts | ComesBack},
    {"dragonsbreath",   Tap,  46.8f, 0,     1,   Burns},
    {"ladyluck",        Tap,  2.45f, 14.7f, 5,   Dices},
    {"themule",         Tap,  13.7f, 0,     4,   Slams},
    {"ironhorse",       Tap,  10.5f, 0,     4,   Stuns | HurtsSecond},
    {"trapgun",         Tap,  15,    0,     2,   LaysTrap | Stuns},
    {"pickaxe",         Tap,  10.5f, 0,     1,   None},
    {"pickaxe",         Full, 28,    0,     1,   HurtsSecond | ComesBack},
    {"sabre",           Tap,  7.1f,  0,     4,   None},
    {"rod",             Tap,  16.4f, 0,     0,   Reels | Stuns | Brands},
    {"cannon",          Full, 45,    0,     0,   Blasts},
    {"twins",           Tap,  4,     0,     7,   Burns},
    {"twins",           Full, 16,    0,     0,   Burns | Poisons},
    {"brother",         Tap,  10,    0,     5,   None},
    {"gamblerpepper",   Tap,  7,     28,    -1,  None},
    {"bellringer",      Tap,  6,     0,     5,   None},
    {"rattlerifle",     Tap,  6.5f,  0,     7,   Poisons | Slows},
    {"huntersharps",    Tap,  45.7f, 0,     0,   HurtsSecond},
    {"stelmo",          Tap,  36,    0,     1,   None},
    {"spikegun",        Tap,  22.4f, 0,     2,   None},
    {"surveyor",        Tap,  4,     0,     6,   None},
    {"coyotebow",       Tap,  4,     4.2f,  0,   HurtsSecond | ComesBack},
    {"coyotebow",       Full, 30,    0,     0,   HurtsSecond | ComesBack},
    {"undertakerderr",  Tap,  70.2f, 0,     0,   None},
    {"prairiefire",     Tap,  9.4f,  0,     9,   LaysFire | HurtsSecond},
    {"thunderer",       Tap,  8,     0,     11,  HurtsSecond},
    {"hangingjudge",    Tap,  34.2f, 0,     1,   None},
    {"lonestar",        Tap,  12,    12.5f, 5,   HurtsSecond},
    {"st_longtom",      Tap,  4.5f,  0,     5,   HurtsSecond},
    {"st_pepper",       Tap,  3.8f,  0,     4,   None},
    {"st_blunder",      Tap,  26.1f, 0,     0,   None},
    {"st_syringe",      Tap,  3,     0,     2,   Poisons},
    {"bowie",           Tap,  7.8f,  0,     6,   None},
    {"cleaver",         Tap,  16.5f, 0,     4,   None},
    {"machete",         Tap,  5.5f,  0,     5,   None},
    {"lance",           Tap,  21.4f, 0,     3,   HurtsSecond},
    {"warclub",         Tap,  16.8f, 0,     3,   Stuns},
    {"prospick",        Tap,  34.9f, 0,     2,   Drags},
    {"st_hammer",       Tap,  20.7f, 0,     3,   Stuns},
    {"st_whip",         Tap,  12,    0,     5,   None},
    {"st_flare",        Tap,  3,     0,     0,   Burns},
    {"st_powder",       Tap,  11.88f, 0,    1,   Blasts},
    {"st_bow",          Tap,  4,     4.2f,  0,   HurtsSecond | ComesBack},
    {"st_bow",          Full, 10,    0,     0,   HurtsSecond | ComesBack},
    {"st_tomahawk",     Tap,  4.6f,  0,     2,   None},
    {"st_tomahawk",     Full, 12,    0,     2,   ComesBack},
    {"harmonica",       Tap,  5,     0,     6,   None},
    {"volleygun",       Tap,  63,    0,     0,   None},
    {"harpoon",         Tap,  26.6f, 0,     0,   Reels | Stuns},
    {"bolas",           Tap,  15,    0,     0,   Stuns | Trips | ComesBack},
};
// clang-format on

}  // namespace

namespace {

struct Seen {
  float damage = 0;
  // Stays -1 if no shot is ever fired, which then also fails the check for exactly one.
  int left = -1;
  unsigned effects = None;
};

// Presses the trigger once and waits until everything that came of it is over.
Seen Fire(World& w, Press press, Enemy& first, Enemy& second) {
  // Only the weapon, bullets and hazards are moved on here, in that order, and not the whole world
  // through Step. So the dummies stay where they were put and do not act.
  Seen seen;
  InputState input;
  const WeaponInst& gun = w.player.Weapon();
  const int hold = press == Full ? 75 : 1;
  // Even after a full hold of 75 ticks another 160 remain for the flight, the blast and whatever
  // is left on the ground.
  for (int tick = 0; tick < 235; ++tick) {
    // Kept from before the update, so that the tick in which the gun goes off can be told from the
    // others.
    const int shots = gun.shots;
    input.fire = tick < hold;
    input.firePressed = tick == 0;
    UpdateWeapon(w, input, World::DT);
    // The magazine is read in the very tick of the shot, because a reload that follows would fill
    // it again.
    if (gun.shots != shots) seen.left = gun.mag;
    // Only a reload after the shot counts. An empty magazine alone is not enough: st_betsy ends at
    // 0 and its row has no ComesBack.
    if (gun.shots > 0 && w.player.trigger->reloading) seen.effects |= ComesBack;
    UpdateBullets(w, World::DT);
    // Looked at after the bullets, which may have laid something, and before UpdateHazards, which
    // may end it in the same tick.
    for (const Hazard* h : w.hazards) seen.effects |= h->kind == HazardKind::Fire ? LaysFire : LaysTrap;
    UpdateHazards(w, World::DT);
    // Without Step nobody else clears away what is spent, and the check for empty bullets below
    // relies on it.
    w.Sweep(w.bullets);
    w.Sweep(w.hazards);
  }
  // However long the trigger is held, one press is one shot. More would spoil the damage and the
  // count.
  EXPECT_EQ(gun.shots, 1);
  EXPECT_TRUE(w.bullets.empty());
  // Adds the bit if the thing happened and never takes one away, so what the loop has gathered
  // stays.
  const auto note = [&seen](bool happened, Effect effect) { seen.effects |= happened ? effect : None; };
  seen.damage = first.maxHp - first.hp;
  note(first.ails.burn > 0, Burns);
  note(first.ails.poison > 0, Poisons);
  note(first.ails.stun > 0, Stuns);
  note(first.ails.slamT > 0, Slams);
  note(first.ails.reelT > 0, Reels);
  note(first.ails.brand > 0, Brands);
  note(first.ails.tripT > 0, Trips);
  note(first.ails.slowT > 0, Slows);
  note(first.ails.dragT > 0, Drags);
  // For the second dummy only being hurt counts, not how much. It tells whether the shot went
  // through, spread or leapt on.
  note(second.hp < second.maxHp, HurtsSecond);
  // These four leave no mark on the dummies, so they are read from the events. That is why the
  // test empties the list before it fires.
  note(Find<ExplosionEvent>(w.events), Blasts);
  note(Find<RecoilEvent>(w.events), KicksBack);
  note(Find<DiceEvent>(w.events), Dices);
  note(Find<PlayingCardEvent>(w.events), DealsCard);
  return seen;
}

// The damage is read as hp lost, so the dummy needs far more than any weapon here takes. Stun is
// set to 0, since one that it had from the start would pass for an effect of the weapon.
Enemy& Dummy(World& w, float ahead) {
  Enemy& e = *AddDummy(w, w.player.pos + Vec2{ahead, 0}, 1000);
  e.r = 0.5f;
  e.ails.stun = 0;
  return e;
}

}  // namespace

TEST(Weapons, EachHitsAsHardAsItSaysAndDoesWhatItIsKnownFor) {
  // A set, because weapons with two modes come twice. bow adds one id for its two rows.
  std::set<std::string_view> fired;
  for (const Case& c : cases) {
    SCOPED_TRACE(std::string(c.id) + (c.press == Full ? ", fully charged" : ""));
    fired.insert(c.id);
    const auto w = SmallWorld();
    // The gun is made anew for each row, so its shots start at 0 and nothing carries over from the
    // row before.
    w->player.weapons = {WeaponInst(Content::Weapon(c.id))};
    *w->player.st = {};
    w->player.st->crit = -1;  // nothing is left to luck but what the weapon itself rolls
    // With a radius of 0.5 the first begins 0.9 ahead of the player's middle and the second 3.5
    // ahead, right behind it in the line of fire.
    Enemy &first = Dummy(*w, 1.4f), &second = Dummy(*w, 4);
    w->events.clear();

    const Seen seen = Fire(*w, c.press, first, second);
    // The range has slack only at its lower end, so most must be given high enough for rounding
    // too.
    if (c.most > 0) {
      EXPECT_GE(seen.damage, c.damage - 0.01f);
      EXPECT_LE(seen.damage, c.most);
    } else {
      EXPECT_NEAR(seen.damage, c.damage, 0.02f);
    }
    if (c.left >= 0) {
      EXPECT_EQ(seen.left, c.left);
    }
    EXPECT_EQ(seen.effects, c.effects);
  }
  // Fails as soon as a weapon is added to Content::Weapons without a row in the table.
  EXPECT_EQ(fired.size(), Content::Weapons.size());
}
