/*
 * Checks what pulling, holding and releasing the trigger does with the various weapons, and how
 * reloads, rolls and weapon changes cut into it. The fixture keeps one input that Hold, Wait and
 * Reload change and step with, handing back the events of those ticks. Instead of waiting for a
 * moment, tests often write the timers in p.trigger and then press. Many tables run through one
 * world, so shots are compared with a count taken just before.
 */
#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Control.h"
#include "sim/player/Recalc.h"
#include "sim/player/Trigger.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// The reference p points into *w, so w must stay declared before it: members are set up in the
// order they are declared.
struct Trigger : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  InputState input;

  // The stats go back to their defaults, so a test has just those extras that it turns on itself.
  Trigger() {
    *p.st = {};
    input.aimPoint = p.pos + Vec2{5, 0.5f};
  }
  // Holds the trigger for some ticks, the first being the press.
  std::vector<SimEvent> Hold(int ticks) {
    // The press lasts one tick and the hold all of them: Hold(15) is one tick with firePressed and
    // 14 without. The trigger stays down in the input until Wait lifts it, and a second Hold
    // counts as a new press even without a Wait between.
    input.fire = input.firePressed = true;
    std::vector<SimEvent> events = Step(*w, input);
    input.firePressed = false;
    for (SimEvent& event : Step(*w, input, ticks - 1)) events.push_back(std::move(event));
    return events;
  }
  // The first of these ticks is the release, which is what looses a drawn weapon. Wait(0) lifts
  // the trigger without a tick, so the release falls into whatever steps next.
  std::vector<SimEvent> Wait(int ticks) {
    input.fire = input.firePressed = false;
    return Step(*w, input, ticks);
  }
  // One tick with the key down. The trigger is left as it was, held or not.
  std::vector<SimEvent> Reload() {
    input.reload = true;
    auto events = Step(*w, input);
    input.reload = false;
    return events;
  }
  int Shots() const { return w->run.shotsFired; }
};

}  // namespace

TEST_F(Trigger, OneTryForAPerfectReload) {
  // The usual window takes 0.47 and 0.63 but not 0.3 or 0.7; the wide one reaches at least from
  // 0.37 to 0.73.
  const struct {
    float at;  // share of the reload
    bool wide, perfect;
  } cases[] = {
      {0.3f, false, false}, {0.47f, false, true}, {0.63f, false, true}, {0.7f, false, false},
      {0.3f, true, false},  {0.37f, true, true},  {0.73f, true, true},  {0.8f, true, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.at);
    Arm(p, "henry");
    p.st->sweetWide = c.wide;
    p.Weapon().mag = 3;
    EXPECT_EQ(Count<ReloadEvent>(Reload()), 1);
    const float needs = p.trigger->reloadTotal;
    // The clock is set to the moment of the try, and the second press of the key is the try
    // itself.
    p.trigger->reloadT = c.at * needs;
    const auto events = Reload();
    EXPECT_EQ(Count<PerfectReloadEvent>(events), c.perfect);
    EXPECT_EQ(Count<ReloadFailEvent>(events), !c.perfect);
    EXPECT_EQ(p.trigger->perfectBuff, c.perfect);
    // A perfect one loads at once: 3 rounds become 10, and the 7 come out of the 100 in reserve.
    // After a miss nothing has moved yet.
    EXPECT_EQ(p.Weapon().mag, c.perfect ? 10 : 3);
    EXPECT_EQ(p.Weapon().ammo, c.perfect ? 93 : 100);
    if (c.perfect) continue;
    // A miss costs 0.35 seconds more and uses up the one try.
    EXPECT_NEAR(p.trigger->reloadTotal, needs + 0.35f, 0.001f);
    EXPECT_TRUE(Reload().empty()) << "the second press does nothing";
    // What is left in seconds, turned into ticks, with two more for the rounding.
    Wait(int((p.trigger->reloadTotal - p.trigger->reloadT) * 60) + 2);
    EXPECT_EQ(p.Weapon().mag, 10);
  }
}

TEST_F(Trigger, PullingTheTriggerAlsoTriesAPerfectReload) {
  Arm(p, "henry");
  p.Weapon().mag = 0;
  EXPECT_EQ(Count<ReloadEvent>(Hold(1)), 1);
  p.trigger->reloadT = 0.1f;
  EXPECT_TRUE(Hold(1).empty()) << "too early to count";
  p.trigger->reloadT = 0.5f * p.trigger->reloadTotal;
  // The trigger stays down for 15 ticks after the perfect reload, and the full gun must still not
  // go off.
  EXPECT_EQ(Count<PerfectReloadEvent>(Hold(15)), 1);
  EXPECT_EQ(Shots(), 0) << "the same pull does not fire at once";
  EXPECT_EQ(p.Weapon().mag, 10);
  // The release in between is what makes the next one a new pull.
  Wait(2);
  Hold(1);
  EXPECT_EQ(Shots(), 1);
}

// Whoever finds his gun empty asks for a reload that has just begun by itself, and has tried nothing yet.
TEST_F(Trigger, AReloadThatBeginsByItselfIsSeenBeforeItIsTimed) {
  enum { Nothing, Perfect, Fumbled };
  // When the reload began by itself, the first press is forgiven, at 0.4 and even at 1.35. A
  // second one at 0.28 is still too early to count, but at 0.4 it is a fumble. A hit counts even
  // so early, as the schofield's at 0.25. After a reload he asked for, the very first press is
  // judged.
  const struct {
    std::string_view gun;
    bool asked;
    std::vector<float> presses;  // seconds
    int comes;                   // of the last one
  } cases[] = {
      {"henry", false, {0.2f, 0.28f}, Nothing}, {"henry", false, {1.35f}, Nothing},
      {"henry", false, {0.2f, 0.4f}, Fumbled},  {"henry", false, {0.4f, 0.5f}, Fumbled},
      {"henry", true, {0.2f}, Fumbled},         {"schofield", false, {0.18f, 0.25f}, Perfect},
  };
  for (const auto& c : cases) {
    for (const bool key : {false, true}) {
      SCOPED_TRACE(testing::Message() << c.gun << " after " << c.presses.back() << (key ? " by key" : " by trigger"));
      Arm(p, c.gun);
      Wait(1);
      p.Weapon().mag = 0;
      c.asked ? Reload() : Hold(2);
      std::vector<SimEvent> events;
      for (const float at : c.presses) {
        // Looks at the press before this one: only the last may fumble. The list is replaced with
        // each press, so the checks below see the last one alone.
        EXPECT_EQ(Count<ReloadFailEvent>(events), 0);
        p.trigger->reloadT = at;
        events = key ? Reload() : Hold(1);
      }
      EXPECT_EQ(Count<PerfectReloadEvent>(events), c.comes == Perfect);
      EXPECT_EQ(Count<ReloadFailEvent>(events), c.comes == Fumbled);
    }
  }
}

// He pushes the stick anew to aim elsewhere.
TEST_F(Trigger, AThumbThatAimsTriesNoPerfectReload) {
  Arm(p, "henry");
  p.Weapon().mag = 0;
  Reload();
  input.stickFires = true;
  // Half of the reload would be a perfect hit for a pressed trigger, yet here nothing happens.
  for (const float at : {0.3f, 0.5f, 0.8f}) {
    p.trigger->reloadT = at * p.trigger->reloadTotal;
    EXPECT_TRUE(Hold(1).empty()) << at;
  }
}

TEST_F(Trigger, APressWaitsForTheCooldownButNotLong) {
  Arm(p, "henry");
  Hold(60);
  EXPECT_EQ(Shots(), 1) << "one shot for each press";
  // With 0.1 seconds of cooldown left the press is remembered and fires later; with 0.2 it is
  // lost. The peacemaker remembers none, as the trigger is up again when it could fire.
  const struct {
    std::string_view gun;
    float early;
    int shots;
  } cases[] = {{"henry", 0.1f, 1}, {"henry", 0.2f, 0}, {"peacemaker", 0.1f, 0}};  // the last one fires while it is held
  for (const auto& c : cases) {
    Arm(p, c.gun);
    const int before = Shots();
    Wait(1);
    p.trigger->fireCd = c.early;
    Hold(1);
    Wait(30);
    EXPECT_EQ(Shots() - before, c.shots) << c.gun << " " << c.early;
  }
}

// A thumb that aims has no press for each shot.
TEST_F(Trigger, AStickThatIsHeldOutFiresOn) {
  input.stickFires = true;
  for (const WeaponDef& gun : Content::Weapons) {
    // Weapons that are drawn or charged go by the release, so holding the stick out would not fire
    // them on.
    if (gun.hold != HoldMode::None) continue;
    SCOPED_TRACE(gun.id);
    Arm(p, gun.id);
    const int before = Shots();
    Hold(15 * 60);
    EXPECT_GT(Shots(), before + 2);
    // A second for whatever was still under way; after that the count must stand still.
    Wait(60);
    const int after = Shots();
    Wait(60);
    EXPECT_EQ(Shots(), after);
    if (gun.HandToHand()) continue;
    Arm(p, gun.id);
    p.Weapon().mag = 0;
    // The weapon is still cooling down, and the reload must begin without waiting for that.
    p.trigger->fireCd = 0.5f;
    Hold(2);
    EXPECT_TRUE(p.trigger->reloading) << "empty, it loads at once";
  }
}

TEST_F(Trigger, DrawnWeaponsFireOnRelease) {
  const struct {
    std::string_view id;
    int held, shots;
  } cases[] = {
      {"bow", 3, 1},
      {"cannon", 3, 0},  // must be drawn fully
      {"cannon", 200, 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.id) + " " + std::to_string(c.held));
    Arm(p, c.id);
    const int before = Shots();
    const auto events = Hold(c.held);
    // Nothing leaves while it is held. Only the cannon held for 200 ticks reports a full draw, and
    // its charge stops growing at about 1.
    EXPECT_EQ(Shots(), before);
    EXPECT_EQ(Count<FullEvent>(events), c.held > 100);
    EXPECT_LT(p.trigger->charge, c.held > 100 ? 1.1f : 0.5f);
    Wait(10);
    EXPECT_EQ(Shots() - before, c.shots);
  }
}

// What was drawn, queued or wound up ends with the card of a boss, and nothing comes of it later.
TEST_F(Trigger, IsLetGoWhileTheRiderIsHeld) {
  const struct {
    std::string_view id;
    int held, after;  // ticks with the trigger, and since
  } cases[] = {
      {"bow", 20, 0},  {"cannon", 60, 0}, {"pickaxe", 60, 0},   {"pickaxe", 3, 0}, {"hatchet", 20, 0},
      {"twins", 5, 0}, {"bow", 20, 1},    {"throwknife", 1, 0}, {"st_whip", 2, 0}, {"harmonica", 1, 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    Wait(60);
    Arm(p, c.id);
    // Longer than the hold by a tenth of a second, so the release always finds the weapon busy:
    // for the bow, 20 ticks and 0.1 make 0.43 seconds.
    if (c.after > 0) p.trigger->fireCd = float(c.held) / 60 + 0.1f;  // the shot still waits for the weapon
    Hold(c.held);
    Wait(c.after);
    const int before = Shots();
    w->entranceT = 0.5f;
    // The card holds him for 30 ticks. The other 31 would bring out a shot that had only been put
    // off.
    Wait(61);
    EXPECT_EQ(Shots(), before);
  }
}

TEST_F(Trigger, AThrowIsATapOrAFullCharge) {
  Arm(p, "pickaxe");
  Hold(3);
  Wait(1);
  EXPECT_EQ(Count<ThrowEvent>(Wait(30)), 0) << "a tap swings";
  EXPECT_TRUE(w->bullets.empty());
  EXPECT_EQ(Count<FullEvent>(Hold(60)), 1);
  // A whole second of cooldown, and still the throw comes in the tick of the release.
  p.trigger->fireCd = 1;
  Wait(1);
  EXPECT_EQ(w->bullets.size(), 1u) << "a full charge waits for nothing";
}

TEST_F(Trigger, AThrownPickaxeIsNotInHandBeforeItIsBack) {
  Arm(p, "pickaxe");
  p.weapons.emplace_back(Content::Weapon("henry"));
  Hold(60);
  Wait(1);
  SwapTo(*w, 1);
  SwapTo(*w, 0);  // which ends the reload
  Wait(10);
  // The pickaxe is chosen again but still out, so a pull and a release do nothing. Three seconds
  // later the same pull swings it.
  const int before = Shots();
  Hold(2);
  Wait(2);
  EXPECT_EQ(Shots(), before);
  Wait(180);
  Hold(2);
  Wait(2);
  EXPECT_EQ(Shots(), before + 1);
}

TEST_F(Trigger, ASlowWeaponTakesItsTimeUnlessOneRolls) {
  // Takes the first weapon with a windup and no draw, so the test is not tied to one name.
  const auto slow = std::find_if(Content::Weapons.begin(), Content::Weapons.end(),
                                 [](const WeaponDef& def) { return def.windup > 0 && def.hold == HoldMode::None; });
  ASSERT_NE(slow, Content::Weapons.end());
  for (const bool rolls : {false, true}) {
    Arm(p, slow->id);
    const int before = Shots();
    EXPECT_EQ(Count<WindupEvent>(Hold(1)), 1);
    EXPECT_EQ(Shots(), before);
    if (rolls) StartRoll(*w, {1, 0});
    // The windup in ticks and two to spare. By then the shot has come, unless the roll called it
    // off.
    Wait(int(slow->windup * 60) + 2);
    EXPECT_EQ(Shots() - before, !rolls);
    p.rollT = 0;
  }
}

TEST_F(Trigger, AnEmptyWeaponGivesWayToALoadedOne) {
  Arm(p, "henry");
  p.weapons.emplace_back(Content::Weapon("winchester"));
  p.weapons.emplace_back(Content::Weapon("peacemaker"));
  // The second gun is empty as well and must be passed over for the third.
  for (size_t i = 0; i < 2; ++i) p.weapons[i].mag = p.weapons[i].ammo = 0;
  const auto events = Hold(1);
  EXPECT_EQ(Count<DryEvent>(events), 1);
  EXPECT_EQ(p.cur, 2);
  EXPECT_EQ(Shots(), 0) << "it must be taken up first";

  // With no loaded gun left he keeps the one in his hand.
  p.weapons.pop_back();
  p.cur = 0;
  Wait(2);
  EXPECT_EQ(Count<DryEvent>(Hold(30)), 1) << "one click for each press";
  EXPECT_EQ(p.cur, 0);
}

// What the hands did with one weapon is not done with the next one.
TEST_F(Trigger, AWeaponTakenUpWaitsForItsOwnPull) {
  const struct {
    std::string_view before;
    int held, since;  // ticks with the trigger, and after it
    std::string_view next;
    bool carried = false;
  } cases[] = {
      {"harmonica", 1, 1, "henry"},  // winding up
      {"bow", 20, 0, "hatchet"},     // drawn
      {"bow", 20, 1, "coyotebow"},   // loosed, and waiting for the string
      {"hatchet", 3, 1, "pickaxe"},  // a tap that waits
      {"henry", 1, 1, "winchester"}, {"henry", 1, 1, "winchester", /*carried=*/true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.before) + ", then " + std::string(c.next));
    Wait(60);
    Arm(p, c.before);
    // Keeps the first weapon busy past the release, so that its shot is still waiting when the
    // weapon changes. Where since is 0, the trigger is let go only after the change.
    if (c.since > 0) p.trigger->fireCd = float(c.held) / 60 + 0.1f;
    Hold(c.held);
    Wait(c.since);
    const int before = Shots();
    if (c.carried) p.weapons.emplace_back(Content::Weapon(c.next));
    c.carried ? SwapTo(*w, 1) : AddItem(*w, ItemKind::Weapon, c.next);
    Wait(60);
    EXPECT_EQ(Shots(), before);
  }
}

TEST_F(Trigger, SwitchingKeepsTheRounds) {
  Arm(p, "henry");
  p.weapons.emplace_back(Content::Weapon("winchester"));
  p.weapons.emplace_back(Content::Weapon("peacemaker"));
  p.Weapon().mag = 4;
  Reload();
  // Slots count from 1, so 2 means the second gun and next then leads to the third. The other way
  // round he would end at the second.
  input.slot = 2;
  input.next = true;
  Step(*w, input);
  input.slot = 0;
  input.next = false;
  EXPECT_EQ(p.cur, 2) << "the number first, then the next";
  EXPECT_FALSE(p.trigger->reloading);
  // Rounds move only when a reload is finished, so one that is broken off leaves 4 and 100 as they
  // were.
  EXPECT_EQ(p.weapons[0].mag, 4);
  EXPECT_EQ(p.weapons[0].ammo, 100);
}

TEST_F(Trigger, ABrandHeatsUpTheHand) {
  Arm(p, "volcanic");
  p.st->heat = true;
  // Enough rounds that no reload interrupts the firing.
  p.Weapon().mag = 1000;
  EXPECT_EQ(Count<OverheatEvent>(Hold(4 * 60 + 2)), 1);
  const int shots = Shots();
  Hold(50);
  EXPECT_EQ(Shots(), shots);
  Hold(20);
  EXPECT_GT(Shots(), shots);
}

// Neither a change of weapon nor a second press of the key makes another volley of the same reload; the other gun has
// its own.
TEST_F(Trigger, TheHammerIsFannedOnceForAReload) {
  const struct {
    const char* hands;  // r the reload key, n the next weapon, s a shot, w until the reload is over
    int volleys;
  } cases[] = {{"r", 1}, {"rnnr", 1}, {"rnr", 2}, {"rnrnrnr", 2}, {"rnsnr", 1}, {"rwsr", 2}};
  AddDummy(*w, p.pos + Vec2{4, 0});
  p.st->fanHammer = true;
  for (const auto& c : cases) {
    // Both guns and the trigger's state are made anew, or a volley used up in one case would be
    // missing in the next.
    p.weapons = {WeaponInst(Content::Weapon("henry")), WeaponInst(Content::Weapon("winchester"))};
    for (WeaponInst& gun : p.weapons) gun.mag = 3;
    *p.trigger = {};
    p.cur = 0;
    int volleys = 0;
    for (const char* hand = c.hands; *hand; ++hand) {
      // The change waits just 10 ticks, so it cuts into a reload that is still running, while w
      // gives it 200 to finish. Shots are counted only in the ticks of the reload key, so those of
      // s do not pass for a volley.
      const auto events = *hand == 'r' ? Reload() : *hand == 's' ? Hold(1) : Wait(*hand == 'w' ? 200 : 10);
      if (*hand == 'n') SwapTo(*w, 1 - p.cur);
      if (*hand == 'r') volleys += Count<ShotEvent>(events);
      if (*hand != 'r') Wait(20);
    }
    EXPECT_EQ(volleys, c.volleys) << c.hands;
  }
}
