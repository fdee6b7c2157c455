/*
 * Holds the table of boss fights, built and checked entirely at compile time. Each row ties a
 * brain to an ordered list of moves, and to the titles, taunts, number of known moves and tempo of
 * its three phases. KitOf finds the row by brain, and BossKit::Moves then cuts the list down to
 * what the phase allows. The order of the moves therefore decides when each one first appears. Two
 * assertions stop the build if bosses share a move or if a list does not fit the number known in
 * the last phase.
 */
#pragma once
#include <algorithm>
#include <array>
#include <initializer_list>
#include <span>
#include <string_view>

#include "sim/base/List.h"
#include "sim/content/EnemyDef.h"
#include "sim/enemies/Moves.h"

// How each boss fights through his three phases: each has a row.
namespace Dravo::Sim {

// A list of fixed size that needs no heap, so that the whole table can be a constant. Entries from
// `count` on are filler zeros and must not be read as moves; First and All leave them out.
struct MoveList {
  constexpr MoveList() = default;
  // There is room for six. A seventh in the table would be written past the array, which a
  // constant expression does not allow, so the build fails.
  constexpr MoveList(std::initializer_list<int> some) : count(some.size()) {
    std::copy(some.begin(), some.end(), moves.begin());
  }
  // Asking for more than the list has gives the whole list, and an empty list gives an empty span.
  constexpr std::span<const int> First(size_t n) const { return std::span(moves).first(std::min(n, count)); }
  constexpr std::span<const int> All() const { return First(count); }

  std::array<int, 6> moves{};
  size_t count = 0;
};

struct BossKit {
  Brain brain;
  // In the first phase the boss makes the first two in turn; in later phases he draws his next move. The last boss has
  // none here: VossFight.cpp picks his moves.
  MoveList moves;
  std::array<std::string_view, 3> titles;       // of the phases
  std::array<std::string_view, 2> taunts;       // as the second and the third phase begin
  // Counts from the start of the list, not additions: with 2, 4, 6 the second phase keeps the
  // first two moves and gains the third and fourth. The last number must equal the length of the
  // list, or the assertion below fails.
  std::array<size_t, 3> known{2, 4, 6};         // in each phase he makes only the first so many of his moves
  // At 1.25, a stretch of one second on the boss's clock passes in 0.8 seconds.
  std::array<float, 3> tempo{1, 1.12f, 1.25f};  // the factor on the clock of his moves and rests, not on his walk

  // The phase counts from 0 and must be at most 2, as the index is not checked.
  constexpr std::span<const int> Moves(int phase) const { return moves.First(known[size_t(phase)]); }
};

// A lambda, so that the names of Move are opened only inside it and do not spill into the files
// that include this one.
inline constexpr auto BossKits = [] {
  using namespace Move;  // Move::Cross and Move::ChainBlast are written out: these names also mean other things
  // Rows may stand in any order, since they are found by brain. A field left out keeps its default
  // from BossKit, so most rows name neither `known` nor `tempo`. Those that are named must follow
  // the order in which BossKit declares them. Within `moves` the order matters: BossBandit starts
  // with Fan and Akimbo, gains BanditRoll and BanditSting in his second phase, and the last two in
  // his third.
  return std::to_array<BossKit>({
      {.brain = Brain::BossTutor,
       .moves = {TutorShots, TutorRush},
       .titles = {"Road Agent", "Sore Loser", "Last Two Bits"},
       .taunts = {"Now you've gone and made me sore.", "That's my last two bits you're shooting at!"},
       .known = {2, 2, 2},
       .tempo = {1, 1.1f, 1.2f}},
      {.brain = Brain::BossBandit,
       .moves = {Fan, Akimbo, BanditRoll, BanditSting, BanditBundle, BanditPinwheel},
       .titles = {"The Gunfighter", "Short Fuse", "El Escorpión"},
       .taunts = {"You like fireworks, gringo?", "¡Ya basta! Now you die slow."}},
      {.brain = Brain::BossMarshal,
       .moves = {Quick, Deadeye, CallLawmen, Warrant, FanHammer, TrickShot},
       .titles = {"The Law", "The Posse", "Judge and Jury"},
       .taunts = {"Deputies! Earn your pay!", "I am the law in Perdition. And the law is tired."}},
      {.brain = Brain::BossBear,
       .moves = {Maul, Pounce, Roar, PineShake, Rampage, Earthshaker},
       .titles = {"Hungry", "The Pack", "Old Scratch"},
       .taunts = {"*a roar that shakes the pines*", "*blood on its muzzle, it rears up*"}},
      {.brain = Brain::BossColonel,
       .moves = {Lunge, Bottles, SabreSweep, Hounds, TorchRing, TenPaces},
       .titles = {"Southern Hospitality", "Burn It Down", "Last Stand"},
       .taunts = {"Somebody fetch the torches. And the dogs.", "This house stands, sir. This house stands!"}},
      {.brain = Brain::BossBaron,
       .moves = {HiredGuns, GatlingSweep, GoldRain, Express, RailSpikes, MarketCrash},
       .titles = {"Hired Guns", "Heavy Industry", "Everything Has a Price"},
       .taunts = {"Do you know what this costs me per minute?", "Everything has a price. Yours is a pine box."}},
      {.brain = Brain::BossProphet,
       .moves = {Slam, FireLine, Ring, Locusts, PillarFire, Parting},
       .titles = {"The Sermon", "Fire and Brimstone", "Revelation"},
       .taunts = {"The desert is a furnace, and you are the offering.", "I have seen your grave. It is shallow."}},
      {.brain = Brain::BossDentist,
       .moves = {Knives, Spiral, DealCards, LaughingGas, PullTooth, AllIn},
       .titles = {"A Friendly Game", "This Won't Hurt", "All In"},
       .taunts = {"Hold still. I am a professional.", "I never fold. Never."}},
      {.brain = Brain::BossPowder,
       .moves = {Rain, PowderKeg, Move::ChainBlast, PowderTrail, WidowsVeil, BigCharge},
       .titles = {"Short Fuses", "The Whole Magazine", "Widow's Wake"},
       .taunts = {"My husband died down here. So will you.", "Light them all!"}},
      {.brain = Brain::BossTrapper,
       .moves = {Traps, Hatchets, WolfWhistle, ThrowNet, Ambush, LongRifle},
       .titles = {"Snares", "The Hunt", "Skinning Season"},
       .taunts = {"Here, boys. Supper.", "I'll hang your hide on my wall."}},
      {.brain = Brain::BossBison,
       .moves = {Charge, HornToss, TripleCharge, Thunder, HerdCall, DustCircuit},
       .titles = {"The Herd Bull", "Thunder", "White Fury"},
       .taunts = {"*the ground begins to shake*", "*it lowers its horns and bellows*"}},
      {.brain = Brain::BossLady,
       .moves = {CoachGun, Teacups, TheHelp, ParasolSpin, Faint, RoseHedge},
       .titles = {"Afternoon Tea", "The Help", "Mistress of the House"},
       .taunts = {"Somebody see this gentleman out. In pieces.", "You have tracked mud on my carpet, sir."}},
      {.brain = Brain::BossGator,
       .moves = {TailSpin, Jaws, Submerge, DeathRoll, Leap, Wake},
       .titles = {"Still Water", "The Nest", "Old Ironjaw"},
       .taunts = {"*the water around you starts to move*", "*jaws wide, it lunges*"}},
      {.brain = Brain::BossChief,
       .moves = {Truncheon, Wall, Rally, Dragnet, RiotVolley, WarningShots},
       .titles = {"By the Book", "The Whole Precinct", "Off the Books"},
       .taunts = {"Every man on the street. Now!", "There won't be a report on this one."}},
      {.brain = Brain::BossSergeant,
       .moves = {Mortar, Bayonet, Grenades, Drill, Suppress, LastBelt},
       .titles = {"Colour Sergeant", "Fire for Effect", "Hold the Line"},
       .taunts = {"Range four hundred! Fire for effect!", "I've got one belt left, and it's yours."}},
      {.brain = Brain::BossMiner,
       .moves = {PickThrow, OreCart, CaveIn, LanternSmash, Tunnel, StrikeVein},
       .titles = {"Company Man", "Cave-In", "Buried Alive"},
       .taunts = {"This mountain's eaten better men than you.", "Then we both stay down here!"}},
      {.brain = Brain::BossRustler,
       .moves = {Lasso, BrandingIron, Stampede, RideCircle, RopeSweep, DynamiteSteer},
       .titles = {"Rope Trick", "Stampede", "King of Thieves"},
       .taunts = {"Open the gates, boys! Let 'em run!", "Nobody takes what's mine."}},
      {.brain = Brain::BossMadame,
       .moves = {FishHook, Gumbo, Summon, LineWhip, BaitBall, MuddyWaves},
       .titles = {"Gone Fishing", "Feeding Time", "The Catfish Widow"},
       .taunts = {"Here, babies! Supper is on the line!", "The bayou keeps what it catches, cher."}},
      {.brain = Brain::BossGeneral,
       .moves = {Cannonade, Grapeshot, FiringLine, BugleCharge, Move::Cross, ChainShot},
       .titles = {"Artillery", "Firing Line", "No Quarter"},
       .taunts = {"Form a line! Present! FIRE!", "Every gun in the fort! No quarter!"}},
      {.brain = Brain::BossVoss, .titles = {"Two Guns", "The Long Rifle", "Cold Steel"}, .tempo = {1, 1, 1}},
  });
}();

// Keeps each move with one boss, so that a move's number alone tells whose it is. A new boss needs
// moves of his own, even if they resemble another's.
static_assert(
    [] {
      for (const BossKit& kit : BossKits) {
        for (const int move : kit.moves.All()) {
          const auto makesIt = [&](const BossKit& k) { return Has(k.moves.All(), move); };
          // The kit at hand always counts itself, so one is the expected number and two means that
          // another boss has the move as well.
          if (std::count_if(BossKits.begin(), BossKits.end(), makesIt) > 1) return false;
        }
      }
      return true;
    }(),
    "a boss makes a move that is another one's own");

static_assert(std::all_of(BossKits.begin(), BossKits.end(),
                          [](const BossKit& kit) {
                            // A list that is too long would hide moves that never come up, and one
                            // that is too short would promise more than there are. BossTutor
                            // passes with two moves and 2 in the last phase. The last boss is
                            // exempt: his list is empty while `known` keeps its default of 6.
                            return kit.brain == Brain::BossVoss || kit.moves.count == kit.known[2];
                          }),
              "a boss has fewer or more moves than he knows");

// The kit of a boss; none for other enemies.
constexpr const BossKit* KitOf(Brain brain) {
  // The pointer leads into the constant table, so it stays valid for the whole program and nobody
  // has to free it. Callers must test it before use, as ordinary enemies get null.
  const auto kit = std::find_if(BossKits.begin(), BossKits.end(), [&](const BossKit& k) { return k.brain == brain; });
  return kit == BossKits.end() ? nullptr : &*kit;
}

}  // namespace Dravo::Sim
