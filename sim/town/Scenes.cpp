/*
 * Runs the arrival and the sheriff's scenes as state machines kept in w.town, stepped by
 * UpdateScenes, which then swaps in an input that makes the player walk and look as scripted. The
 * arrival follows a path while its narration runs beside it, and ends when both are through. A
 * sheriff's scene is an Escort: first its office lines, then its tour of halts, if it has one.
 * Done writes the outcome to the progress when the scene is over, and that decides what
 * SheriffNews starts next. After a tour the Escort lives on until the sheriff is home, but the
 * player is already free.
 */
#include "sim/town/Scenes.h"

#include <algorithm>
#include <array>

#include "sim/content/Stats.h"
#include "sim/content/Tally.h"
#include "sim/player/Mounts.h"
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Furnish.h"
#include "sim/town/People.h"
#include "sim/town/TownDoors.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// The scripted scenes in town: the first walk in, and the sheriff's walks. One that runs
// replaces the player's input.
namespace Dravo::Sim::Town {
namespace {

using Escort = TownLife::Escort;
using Halt = Escort::Halt;

constexpr float SheriffPace = 3.6f;
constexpr Vec2 FollowOffset{-1.4f, 0.25f};  // where the player walks, seen from the sheriff
constexpr uint32_t PaperText = 0xFFFFE080;
// Seconds of patience before the player is moved by force: on the arrival to his next waypoint, at
// a halt to the sheriff's side.
constexpr float StuckOnWay = 1.5f, StuckAtStop = 2.5f;

constexpr Id ArrivalLines[] = {
    "A long road lies behind you, and at the end of it, this: Dusty Hollow.",
    "A handful of roofs and a row of staked lots. A new town, but one that means to grow.",
    "A place like this has more work than hands. Maybe this is where your luck turns.",
    "They say a gang rides these hills, and every one of them has a price on his head.",
    "Clear them out, and there might be a future in it. First things first: you need to see the sheriff."};
// InOffice goes by position here: the dollar is paid with the second line, and the poster menu
// opens with the last but one. Moving or adding lines shifts both.
constexpr Id OfficeLines[] = {
    "We haven't met. Amos Reed, sheriff of Dusty Hollow. And that there is Two-Bit Krell's lucky quarter: he bit every "
    "coin he ever stole. So you're the one who put him in the dirt. Every coach on the south road owes you.",
    "The county pays for that kind of work. Here's a paper dollar, and don't look at it like that. Paper's good "
    "anywhere in Dusty Hollow.",
    "Not that there's much of Dusty Hollow yet. A jail, a saloon and a chapel: that's the town. We're new, and there's "
    "more work to do here than there are hands to do it.",
    "Here's how the bounties go. Those posters on my wall are the worst men in the territory. Take one down, and that "
    "man will be waiting somewhere along your trail. I see to it he hears you're coming.",
    "The trail has five stops, each worse than the last. A man found at the first stop is worth one paper dollar. At "
    "the last, five. Bring him down, come back to this desk, and I count it out.",
    "Come home without him, and the poster's still yours to try again. Whichever way it goes, you come back to this "
    "office after every ride. I'll have more to show you than posters.",
    "Come on. I'll walk you down to the trail, and show you what there is of the town on the way."};
// Takes the place of the first office line when the player has no krellProof.
constexpr Id OfficeNoCoin =
    "We haven't met. Amos Reed, sheriff of Dusty Hollow. Word came up the south road ahead of you. Two-Bit Krell is in "
    "the dirt, and you put him there. Every coach on that road owes you.";

constexpr Id Trail = "trail";  // the sheriff points at it as he does at buildings

// Each line is paired with what the camera shows meanwhile: a house, the trail, or with an empty
// id the sheriff himself.
const std::vector<Halt>& WelcomeTour() {
  static const std::vector<Halt> tour{
      {{80.6f, 33.2f},
       {
           {House::Sheriff, "That's my office, the one with the bars in the window. Come by when you want work."},
           {House::Saloon,
            "Across the way, the Lucky Dollar. Wanda Pierce pours, and half the riders in the territory drink at her "
            "tables. Buy the right one a drink and he might ride with you."},
           {House::Church, "And the chapel at the top of the street. The Reverend buries what the trail sends back."},
           {House::Doctor,
            "See the pegs and the twine up there? That's a doctor's surgery, the day somebody pays for it."},
       }},
      {{80.6f, 21.2f},
       {
           {House::Store,
            "Staked for a general store, this one. Right now a man rides two days for a box of cartridges and a sack "
            "of flour."},
           {House::Gunsmith, "And a gunsmith across from it. I have the man. I have the lot. I don't have the lumber."},
       }},
      {{80.6f, 8.8f},
       {
           {House::Stable,
            "A livery here, a bank over there. On paper. Everything in this town is on paper, in a ledger on my desk."},
       }},
      {{80.6f, 5.4f},
       {
           {Trail,
            "And this is where the trail starts. Ride it far enough and you'll meet every wanted man in the "
            "territory."},
           {"",
            "Good luck out there, stranger. Bring one in and come straight back to me. I'll pay you, and then I'll "
            "show you that ledger."},
       }},
  };
  return tour;
}

constexpr Id NewHouseOffice =
    "Before anything else: put your hat back on. The carpenters finished while you were away, and I want you to see "
    "what your money built.";
// The first two lines are spoken with the view on the house, the third with the view on the
// sheriff.
struct Praise {
  Id house;
  std::array<Id, 3> lines;
};
// A house without a row here gets no scene: ShowNewHouse just drops it from the list of new ones.
constexpr Praise NewHouses[] = {
    {House::Store,
     {"There she is. Quill's General Store, built with your dollars and my nagging.",
      "Hollis Quill came out from Missouri with a wagon of nails and no place to sell them. Now he has a counter. "
      "He'll fit you out for the trail: spare keys to start with, more once his shelves fill.",
      "Go in and shake his hand. And when you've money again, the ledger's on my desk. His shelves don't stock "
      "themselves."}},
    {House::Doctor,
     {"Doc Pratt's surgery. Until last week he was pulling teeth off the tailgate of a wagon.",
      "Josiah Pratt, late of the Union Army. He's seen worse than you'll bring him, and he'll send you out harder to "
      "kill. Laudanum to begin with. The rest when the ledger says so.",
      "Go on in. Try not to bleed on his new floor."}},
    {House::Gunsmith,
     {"Kane & Sons, Gunsmiths. There are no sons. Ezra says the sign sells better that way.",
      "Ezra Kane can make any iron run smoother. He'll oil your action for a dollar today. Give him a forge worth the "
      "name and he'll do a deal more.",
      "Go and meet him. Keep your hands where he can see them. He's a nervous man around loaded strangers."}},
    {House::Stable,
     {"Ortega's Livery. Biggest roof in Dusty Hollow, and the horses got it before the people did. That tells you "
      "about this territory.",
      "Lupe Ortega knows horses the way I know liars. Your old nag is in there already, eating on credit. Lupe will "
      "hire you something faster, and better stock as the barn fills.",
      "Go say hello. Mind the grey mare. She bites lawmen, and I don't know her views on bounty hunters."}},
    {House::Bank,
     {"The First Bank of Dusty Hollow. A real vault and a real safe. It took two mule teams to get them up the south "
      "road.",
      "Thaddeus Grey runs it. He'll lend against a rider's prospects: a small loan now, more when his vault's worth "
      "robbing. Don't tell him I put it that way.",
      "Go introduce yourself. Count your fingers after the handshake."}},
};

// The last line has to stay last, since ShowLedger puts the gift right before it.
constexpr Id LedgerLines[] = {
    "Back in one piece, or near enough. Good. Now sit down, I want to show you something.",
    "This is the town ledger. Every line in it is something Dusty Hollow needs and hasn't got: a store, a doctor, a "
    "gunsmith, a livery, a bank. I've had the lots staked since spring. What I haven't had is money.",
    "The county pays you in paper dollars. Put them against a line, and the carpenters start the same hour. Ride out, "
    "and by the time you're back it stands. One job at a time: I've only the one crew.",
    "You choose what gets built first. It's your money. Have a look."};

constexpr Id SecondTrailLines[] = {
    "You rode the whole trail and came back breathing. In this county that makes you the first.",
    "There's a second road out of the desert. South, through the Lucky Strike Mine, and on to Fort Defiance. I kept it "
    "off your map until I knew you could finish one. It's on there now."};

constexpr Id FinalLines[] = {
    "Sit down. This one isn't a poster. Every gang you ran to ground, on both trails, paid a cut to the same man. "
    "Harlan Voss. They call him the Deacon.",
    "You've cost him two trails' worth of income, and he knows whose town you sleep in. Word is he means to ride on "
    "Dusty Hollow himself and burn it, for the lesson.",
    "He won't come while you're here. He'll come when you're at the far end of a trail, tired, and the town thinks "
    "it's safe. So that's where we stop him: on the road, just outside town.",
    "I've drawn it on your map. Both trails end there now. And you won't stand alone. Anyone at Wanda's tables who has "
    "ridden with you will ride out when the day comes."};
constexpr Id LedgerGift =
    "A house costs seven dollars, and you're short. I've been putting a little by for this town. Whatever you lack of "
    "the seven comes out of my own pocket. This once, mind.";

// Seconds a line stays up: 24 characters a second and 1.7 on top, so 72 characters take 3 + 1.7 =
// 4.7. StartArrival adds up the same values to plan the walk.
float ArrivalRead(Id line) {
  return float(line.size()) / 24 + 1.7f;
}

// Fields not named here keep their defaults, so the buttons the player presses don't get through.
// The aim point lies 3 ahead of the hand, which turns him to `facing` even when he stands still.
InputState ScriptedInput(const Player& p, Vec2 move, Vec2 facing) {
  return {.move = move, .aimPoint = p.Hand() + facing * 3};
}

}  // namespace

bool Arriving(const WorldState& w) {
  return w.town && w.town->arrival;
}

// An escort on its way home no longer counts: the sheriff still walks, but the player has his
// input back.
bool Escorting(const WorldState& w) {
  return Arriving(w) || (w.town && w.town->escort && !w.town->escort->home);
}

// Empty during the arrival, and also between two talks, because StepOut and AtHalt clear `look`.
std::optional<Vec2> EscortFocus(const WorldState& w) {
  if (!w.town || !w.town->escort || w.town->escort->home) return {};
  return w.town->escort->look;
}

// === The arrival: from the south road up to the sheriff's, while the words run on a clock of their own

void StartArrival(World& w) {
  const Lot& office = LotOf(House::Sheriff);
  TownLife::Arrival walk;
  walk.path = {{42.5f, 5.25f}, {RoadX(5.25f) - 0.6f, 5.25f}};
  const float last = office.feet - 3.4f;
  // A waypoint every 3 up the road, following its bends. The loop stops 1.5 short of the last
  // stretch, so that no waypoint crowds the turn towards the office.
  for (float y = 9; y < last - 1.5f; y += 3) walk.path.push_back({RoadX(y) + 0.5f, y});
  walk.path.push_back({RoadX(last) + 0.8f, last});
  walk.path.push_back({office.x - office.hw - 0.2f, office.feet - 2.6f});

  for (size_t i = 1; i < walk.path.size(); ++i) walk.len += Dist(walk.path[i - 1], walk.path[i]);
  // The time before the first line counts as reading time, too.
  walk.read = walk.lineT;
  for (const Id line : ArrivalLines) walk.read += ArrivalRead(line);
  // The pace is the share of full speed at which path and words end together. A path of 90 with 30
  // seconds of reading and a speed stat of 1 gives 90 / 30 / 5 = 0.6. The floor of 0.5 under the
  // stat keeps the divisor above zero, and the clamp keeps him from crawling or running.
  walk.pace = Clamp(walk.len / walk.read / (5 * std::max(w.player.st->speed, 0.5f)), 0.5f, 0.8f);
  walk.last = w.player.pos = w.player.safePos = walk.path.front();
  w.player.vel = {};
  w.player.rollT = 0;
  w.town->arrival = std::move(walk);
}

// `cut` means the player skipped the walk: he is put at the end of the path, or at the nearest
// free spot. The end is copied first because the path goes away with the arrival, and so does any
// reference a caller holds to it.
static void EndArrival(World& w, bool cut) {
  const Vec2 end = w.town->arrival->path.back();
  w.town->arrival.reset();
  if (cut) PutPlayer(w, w.ClosestFree(end, 0.35f));
  w.progress->arrived = true;
  w.Emit(NarrateEvent{});
}

// Sets the pace so that the rest of the way takes about as long as the lines that are left.
static void FitPace(TownLife::Arrival& walk, Vec2 at) {
  // Set before the early return, so this is tried just once. A player who has hardly moved keeps
  // the first estimate, as so short a way says nothing about his speed.
  walk.paced = true;
  const float covered = Dist(at, walk.path.front());
  if (covered <= 0.5f) return;
  // The 1.2 seconds let him arrive a little before the words end, and the lower bound of 1 avoids
  // a zero or negative time.
  const float wanted = (walk.len - covered) / std::max(walk.read - walk.t - 1.2f, 1.f);
  // Scales the pace by wanted over measured speed. If he covered 4 in the first second at pace
  // 0.6, and 90 are left for 30 seconds, he needs 3 a second: 0.6 * 3 / 4 = 0.45.
  walk.pace = Clamp(walk.pace * wanted / (covered / walk.t), 0.4f, 0.85f);
}

static void UpdateArrival(World& w, const InputState& input) {
  TownLife::Arrival& walk = *w.town->arrival;
  Player& p = w.player;
  if (!walk.begun) DogToHeel(w);
  walk.begun = true;
  walk.t += World::DT;
  // Interact or dodge skips the walk, but not within the first second. The return matters: `walk`
  // is gone after EndArrival.
  if (walk.t > 1 && (input.interact || input.dodge)) return EndArrival(w, true);
  if (!walk.paced && walk.t >= 1) FitPace(walk, p.pos);

  walk.lineT -= World::DT;
  constexpr int lines = int(std::size(ArrivalLines));
  // After the last line lineT just runs on below zero, which the check at the end of this function
  // waits for.
  if (walk.lineT <= 0 && walk.line + 1 < lines) {
    const Id line = ArrivalLines[++walk.line];
    walk.lineT = ArrivalRead(line);
    w.Emit(NarrateEvent{std::string(line)});
  }

  const bool there = walk.at >= walk.path.size();
  // Counts the time he moves less than 0.02 a tick. At the end of the path he is meant to stand
  // still, so nothing counts there, and the index used below stays within the path.
  walk.stuck = !there && Dist(p.pos, walk.last) < 0.02f ? walk.stuck + World::DT : 0;
  if (walk.stuck > StuckOnWay) {
    p.pos = w.ClosestFree(walk.path[walk.at++], 0.35f);
    walk.stuck = 0;
  }
  walk.last = p.pos;
  // Whichever finishes later, the way or the words, ends the scene.
  if (there && walk.line == lines - 1 && walk.lineT <= 0) EndArrival(w, false);
}

// Passes over the waypoints he is within 0.35 of, then steers straight for the next. The facing
// covers only a part of the turn each tick, so he swings round gently at corners. With the path
// used up he stands and turns to the office.
static InputState ArrivalInput(World& w) {
  TownLife::Arrival& walk = *w.town->arrival;
  const Vec2 at = w.player.pos;
  while (walk.at < walk.path.size() && Dist(at, walk.path[walk.at]) < 0.35f) ++walk.at;
  if (walk.at >= walk.path.size()) {
    walk.facing = Normalized(walk.facing + (Vec2{0.75f, 0.65f} - walk.facing) * 0.1f);
    return ScriptedInput(w.player, {}, walk.facing);
  }
  const Vec2 dir = Normalized(walk.path[walk.at] - at);
  walk.facing = Normalized(walk.facing + (dir - walk.facing) * 0.12f);
  return ScriptedInput(w.player, dir * walk.pace, walk.facing);
}

// === The sheriff's scenes

static Escort& StartEscort(World& w, Escort::Scene scene, std::vector<Id> office) {
  w.town->escort = TownLife::Escort{};
  w.town->escort->scene = scene;
  w.town->escort->office = std::move(office);
  return *w.town->escort;
}

// The spot in the street before the office: a tour sets out from here, and the sheriff's way home
// leads back to it.
static Vec2 SheriffDoorStreet() {
  const Lot& office = LotOf(House::Sheriff);
  return {office.x, office.feet - 1.5f};
}

void StartSheriffWelcome(World& w) {
  std::vector<Id> lines(std::begin(OfficeLines), std::end(OfficeLines));
  // Swapping the line instead of adding one keeps the positions InOffice relies on.
  if (!w.progress->krellProof) lines.front() = OfficeNoCoin;
  StartEscort(w, Escort::Welcome, std::move(lines)).tour = WelcomeTour();
}

// Shows one house, the first in the list; others wait for a later call. The id is copied because
// the list entry is erased while it is still needed.
static bool ShowNewHouse(World& w) {
  Progress& p = *w.progress;
  const std::string house = p.newBuilt.front();
  const auto praise =
      std::find_if(std::begin(NewHouses), std::end(NewHouses), [&](const Praise& row) { return row.house == house; });
  if (praise == std::end(NewHouses)) {
    p.newBuilt.erase(p.newBuilt.begin());
    return false;
  }
  const Lot& lot = LotOf(house);
  const auto& [first, second, last] = praise->lines;
  Escort& escort = StartEscort(w, Escort::NewHouse, {NewHouseOffice});
  escort.house = house;
  // The first two halts have no lines and only keep the walk on the street, though the sheriff
  // waits there for the player, too. At the third he stands 1.3 to the street side of the lot's
  // middle, which is east of a western lot and west of an eastern one.
  escort.tour = {
      {{StreetX, SheriffDoorStreet().y - 3.2f}, {}},
      {{StreetX, lot.feet - 3.2f}, {}},
      {{lot.x + (lot.West() ? 1.3f : -1.3f), lot.feet - 2}, {{lot.id, first}, {lot.id, second}, {"", last}}}};
  return true;
}

// The gift goes in before the last line. With four lines giftAt is 3: the gift takes index 3 and
// the old last line moves to 4. Without a gift giftAt stays -1, which no line index matches.
static void ShowLedger(World& w) {
  std::vector<Id> lines(std::begin(LedgerLines), std::end(LedgerLines));
  int giftAt = -1;
  if (!w.progress->purseFilled && w.progress->papers < HouseCost) {
    giftAt = int(lines.size()) - 1;
    lines.insert(lines.end() - 1, LedgerGift);
  }
  StartEscort(w, Escort::Ledger, std::move(lines)).giftAt = giftAt;
}

// The order sets what comes first: a new house, the ledger, the second trail, then the final. At
// most one scene starts per call, and an escort still walking home also counts as running. If the
// new house has no praise, this call returns false and the other news waits for the next one.
bool SheriffNews(World& w) {
  if (w.town->escort) return true;
  const Progress& p = *w.progress;
  if (!p.newBuilt.empty()) return ShowNewHouse(w);
  if (!p.ledgerSeen && !FirstRun(p)) {
    ShowLedger(w);
  } else if (p.FirstTrailDone() && p.Stat(Tally::SecondTold) == 0) {
    StartEscort(w, Escort::SecondTrail, {std::begin(SecondTrailLines), std::end(SecondTrailLines)});
  } else if (p.FirstTrailDone() && p.SecondTrailDone() && p.Stat(Tally::FinalKnown) == 0) {
    StartEscort(w, Escort::Final, {std::begin(FinalLines), std::end(FinalLines)});
  }
  return w.town->escort.has_value();
}

// Marks the scene as told, so that SheriffNews won't start it again. This happens at the end of a
// scene and not at its start, so one that never got this far is still due.
static void Done(World& w, Escort::Scene scene, const std::string& house) {
  Progress& p = *w.progress;
  switch (scene) {
    case Escort::Welcome:
      p.sheriffMet = true;
      p.met.emplace(House::Sheriff);
      return;
    case Escort::NewHouse:
      std::erase(p.newBuilt, house);
      return;
    case Escort::Ledger:
      p.ledgerSeen = true;
      return w.Emit(TownMenuEvent{TownMenuEvent::Ledger});
    case Escort::SecondTrail:
      p.Note(Tally::SecondTold);
      return;
    case Escort::Final:
      p.Note(Tally::FinalKnown);
      return w.Emit(TownMenuEvent{TownMenuEvent::Map});
  }
}

// Null if he isn't among the people present; InOffice then places the talk at the player.
static const Npc* AtHisDesk(const WorldState& w) {
  const auto desk = std::find_if(w.npcs.begin(), w.npcs.end(),
                                 [](const Npc* n) { return n->kind == Interact::Town && n->of == House::Sheriff; });
  return desk == w.npcs.end() ? nullptr : *desk;
}

// Points the camera 0.8 above `at` and sends speaker and words as one string, split by a bar.
// Without a speaker the id is 0. An escort must exist.
static void OpenTalk(World& w, const Npc* who, Vec2 at, Id line) {
  w.town->escort->look = at + Vec2{0, 0.8f};
  const std::string words = std::string(Get(House::Sheriff).owner) + "|" + std::string(line);
  w.Emit(TalkEvent{who ? who->id : 0, at, words});
}

static void GivePapers(World& w, int n) {
  w.progress->papers += n;
  w.TellRider("+" + std::to_string(n) + " Paper Dollar" + (n == 1 ? "" : "s"), PaperText, 2.2f);
}

// The sheriff leaves his office, with the player beside him.
static void StepOut(World& w) {
  const Vec2 door = SheriffDoorStreet();
  Escort& escort = *w.town->escort;
  escort.who = Owner(w, House::Sheriff, door);
  escort.step = 0;
  escort.line = 0;
  escort.wait = 0.7f;
  escort.look.reset();
  PutPlayer(w, door + Vec2{-1.4f, 0.2f});
}

// Speaks one line per call. When they are used up, a scene with a tour moves outside, and one
// without a tour is over.
static void InOffice(World& w) {
  Escort& escort = *w.town->escort;
  if (escort.line >= escort.office.size()) {
    if (!escort.tour.empty()) return StepOut(w);
    // Moved out before the reset, since Done still needs the scene and the house, and `escort`
    // refers to nothing afterwards.
    const Escort ended = std::move(escort);
    w.town->escort.reset();
    return Done(w, ended.scene, ended.house);
  }
  Progress& p = *w.progress;
  const Npc* desk = AtHisDesk(w);
  OpenTalk(w, desk, desk ? desk->pos : w.player.pos, escort.office[escort.line]);
  // sheriffPaid keeps the dollar from being paid twice if the welcome is played again.
  if (escort.scene == Escort::Welcome && escort.line == 1 && !p.sheriffPaid) {
    p.sheriffPaid = true;
    GivePapers(w, 1);
  }
  // Fills the purse up to the price of one house: with 3 papers he adds HouseCost - 3. The
  // purseFilled flag makes this a single gift, as ShowLedger checks it before it offers the line.
  if (int(escort.line) == escort.giftAt && p.papers < HouseCost) {
    p.purseFilled = true;
    GivePapers(w, HouseCost - p.papers);
  }
  // He has told all about his posters: one can be taken before he sets out.
  if (escort.scene == Escort::Welcome && escort.line + 2 == escort.office.size())
    w.Emit(TownMenuEvent{TownMenuEvent::House, std::string(House::Sheriff)});
  escort.wait = 0.1f;
  ++escort.line;
}

// The sheriff walks ahead and waits at the halt. If the player gets stuck on the way, he is put beside the sheriff.
static void LeadOn(World& w, Escort& escort, Vec2 stop) {
  Npc& sheriff = *escort.who;
  sheriff.to = stop;
  sheriff.speed = SheriffPace;
  const Vec2 way = stop - sheriff.pos;
  if (Length(way) > 0.1f) sheriff.face = Normalized(way);
  // Still more than about 0.14 away: he is walking, so the player's time to catch up hasn't begun.
  if (LengthSq(way) > 0.02f) {
    escort.stuck = 0;
    return;
  }
  escort.stuck += World::DT;
  const Vec2 beside = sheriff.pos + FollowOffset;
  // Moved exactly beside him, the player passes the distance check below in the same tick, so the
  // talk can't be held up for good.
  if (escort.stuck > StuckAtStop) {
    w.player.pos = beside;
    w.player.vel = {};
  }
  if (Dist(w.player.pos, beside) >= 0.6f) return;
  escort.stuck = 0;
  sheriff.speed = 0;
  sheriff.face = Normalized(w.player.pos - sheriff.pos);
  // Hands over to AtHalt, which reads its lines from the index reset here.
  escort.talking = true;
  escort.line = 0;
  escort.wait = 0.25f;
}

// The trail is no house and has no lot, so it must be caught before LotOf.
static Vec2 LookAt(std::string_view id) {
  if (id == Trail) return TrailHead + Vec2{-1.5f, 2.2f};
  const Lot& lot = LotOf(id);
  return {lot.x, lot.feet + 2.2f};
}

// One line per call. When none are left, or the halt had none, the next step begins and the camera
// is let go.
static void AtHalt(World& w, Escort& escort, const Halt& halt) {
  if (escort.line >= halt.lines.size()) {
    escort.talking = false;
    ++escort.step;
    escort.wait = 0.2f;
    escort.look.reset();
    return;
  }
  const auto& [about, line] = halt.lines[escort.line++];
  // The 0.8 taken off here is added again by OpenTalk, so the camera ends up exactly on the point
  // from LookAt.
  OpenTalk(w, escort.who, about.empty() ? escort.who->pos : LookAt(about) - Vec2{0, 0.8f}, line);
  escort.wait = 0.1f;
}

// Back from halt to halt, as they came. A player who leaves the street finds the sheriff at his desk.
static void GoHome(World& w, Escort& escort) {
  Npc* sheriff = escort.who;
  // The street is the map's start room. Once the player is elsewhere the walk is cut short and the
  // sheriff taken off at once.
  const bool seen = w.map->RoomAt(w.player.pos) == w.map->startRoom;
  if (seen && !Reached(w, *sheriff, 0.05f)) {
    sheriff->face = Normalized(sheriff->to - sheriff->pos);
    return;
  }
  // The step counts down from the size of the tour. With four halts it goes from 4 to 3, 2, 1 and
  // 0, then to -1 for the office door; reaching the door ends the escort.
  if (seen && escort.step >= 0) {
    --escort.step;
    sheriff->to = escort.step < 0 ? SheriffDoorStreet() + Vec2{0, 1.2f} : escort.tour[size_t(escort.step)].at;
    return;
  }
  std::erase(w.npcs.All(), sheriff);
  w.town->escort.reset();
}

// The order of the checks matters: the way home comes before all else, then a pause holds
// everything up, and only then does the step choose between office, halt and the end of the tour.
static void UpdateEscort(World& w) {
  Escort& escort = *w.town->escort;
  if (escort.home) return GoHome(w, escort);
  if (escort.wait > 0) {
    escort.wait -= World::DT;
    return;
  }
  if (escort.step < 0) return InOffice(w);
  if (size_t(escort.step) >= escort.tour.size()) {
    // The player gets his input back in this same tick, because Escorting is false from here on.
    escort.home = true;
    escort.who->speed = SheriffPace;
    return Done(w, escort.scene, escort.house);
  }
  const Halt& halt = escort.tour[size_t(escort.step)];
  if (escort.talking) {
    AtHalt(w, escort, halt);
  } else {
    LeadOn(w, escort, halt.at);
  }
}

static InputState EscortInput(World& w, const InputState& input) {
  Escort& escort = *w.town->escort;
  // In the office nobody leads yet: the player stands still but may still aim.
  if (!escort.who) return {.aimPoint = input.aimPoint};
  const Vec2 at = w.player.pos, way = escort.who->pos + FollowOffset - at;
  const float d = Length(way);
  // He slows down over the last 1.1 and stops within 0.15, so he doesn't jitter around his place.
  // At a distance of 0.55 he moves at half speed.
  const Vec2 move = d > 0.15f ? way / d * std::min(d / 1.1f, 1.f) : Vec2{};
  if (Length(move) > 0.1f) {
    escort.facing = Normalized(move);
  } else if (escort.talking) {
    escort.facing = Normalized(escort.who->pos - at);
  }
  return ScriptedInput(w.player, move, escort.facing);
}

// Needs w.town to be set. Each scene is looked up again after its update, which may have ended it;
// the player's own input then stays as it was. The doors come last and get the input as the scene
// left it.
void UpdateScenes(World& w, InputState& input) {
  if (w.town->arrival) {
    UpdateArrival(w, input);
    if (w.town->arrival) input = ArrivalInput(w);
  }
  if (w.town->escort) {
    UpdateEscort(w);
    if (Escorting(w)) input = EscortInput(w, input);
  }
  UpdateDoors(w, input);
}

}  // namespace Dravo::Sim::Town
