#include <map>

#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Moves.h"

// Which moves a boss has, when it makes them, and how it goes from phase to phase.
namespace Dravo::Sim {

namespace {

using Kit = std::array<BossPhase, 3>;

// Two moves to start with, four in the second phase, all six in the last, each phase a little faster.
Kit MakeKit(std::string_view first, std::string_view second, std::string_view third, std::vector<int> moves) {
  const auto upTo = [&](int n) { return std::vector<int>(moves.begin(), moves.begin() + n); };
  return {BossPhase{std::string(first), 1, upTo(2)}, BossPhase{std::string(second), 1.12f, upTo(4)},
          BossPhase{std::string(third), 1.25f, moves}};
}

const std::map<Brain, Kit>& Kits() {
  using namespace Move;
  static const std::map<Brain, Kit> kits{
      {Brain::BossVoss,
       {BossPhase{"Two Guns", 1, {VLeftRight}}, BossPhase{"The Long Rifle", 1, {VBuffalo}},
        BossPhase{"Cold Steel", 1, {VClose}}}},
      {Brain::BossTutor,
       {BossPhase{"Road Agent", 1, {TutorShots, TutorRush}}, BossPhase{"Sore Loser", 1.1f, {TutorShots, TutorRush}},
        BossPhase{"Last Two Bits", 1.2f, {TutorShots, TutorRush}}}},
      {Brain::BossBandit, MakeKit("The Gunfighter", "Short Fuse", "El Escorpión",
                                  {Fan, Akimbo, BanditRoll, BanditSting, BanditBundle, BanditPinwheel})},
      {Brain::BossProphet,
       MakeKit("The Sermon", "Fire and Brimstone", "Revelation", {Slam, FireLine, Ring, Locusts, PillarFire, Parting})},
      {Brain::BossMarshal,
       MakeKit("The Law", "The Posse", "Judge and Jury", {Quick, Deadeye, Posse, Warrant, FanHammer, TrickShot})},
      {Brain::BossDentist, MakeKit("A Friendly Game", "This Won't Hurt", "All In",
                                   {Knives, Spiral, DealCards, LaughingGas, PullTooth, AllIn})},
      {Brain::BossBear,
       MakeKit("Hungry", "The Pack", "Old Scratch", {Maul, Pounce, Roar, PineShake, Rampage, Earthshaker})},
      {Brain::BossTrapper,
       MakeKit("Snares", "The Hunt", "Skinning Season", {Traps, Hatchets, WolfWhistle, ThrowNet, Ambush, LongRifle})},
      {Brain::BossColonel, MakeKit("Southern Hospitality", "Burn It Down", "Last Stand",
                                   {Lunge, Bottles, SabreSweep, Hounds, TorchRing, TenPaces})},
      {Brain::BossLady, MakeKit("Afternoon Tea", "The Help", "Mistress of the House",
                                {Swipe, Teacups, TheHelp, ParasolSpin, Faint, RoseHedge})},
      {Brain::BossBaron, MakeKit("Hired Guns", "Heavy Industry", "Everything Has a Price",
                                 {HiredGuns, GatlingSweep, GoldRain, Express, RailSpikes, MarketCrash})},
      {Brain::BossChief, MakeKit("By the Book", "The Whole Precinct", "Off the Books",
                                 {Truncheon, Wall, Rally, Dragnet, RiotVolley, WarningShots})},
      {Brain::BossMiner, MakeKit("Company Man", "Cave-In", "Buried Alive",
                                 {PickThrow, OreCart, CaveIn, LanternSmash, Tunnel, StrikeVein})},
      {Brain::BossPowder, MakeKit("Short Fuses", "The Whole Magazine", "Widow's Wake",
                                  {Rain, PowderKeg, Move::ChainBlast, PowderTrail, WidowsVeil, BigCharge})},
      {Brain::BossRustler, MakeKit("Rope Trick", "Stampede", "King of Thieves",
                                   {Lasso, BrandingIron, Stampede, RideCircle, RopeSweep, DynamiteSteer})},
      {Brain::BossBison, MakeKit("The Herd Bull", "Thunder", "White Fury",
                                 {Charge, HornToss, TripleCharge, Thunder, HerdCall, DustCircuit})},
      {Brain::BossMadame, MakeKit("Gone Fishing", "Feeding Time", "The Catfish Widow",
                                  {FishHook, Gumbo, Summon, LineWhip, BaitBall, MuddyWaves})},
      {Brain::BossGator,
       MakeKit("Still Water", "The Nest", "Old Ironjaw", {TailSpin, Jaws, Submerge, DeathRoll, Leap, Wake})},
      {Brain::BossGeneral, MakeKit("Artillery", "Firing Line", "No Quarter",
                                   {Cannonade, Grapeshot, FiringLine, BugleCharge, Move::Cross, ChainShot})},
      {Brain::BossSergeant, MakeKit("Colour Sergeant", "Fire for Effect", "Hold the Line",
                                    {Mortar, Bayonet, Grenades, Drill, Suppress, LastBelt})},
  };
  return kits;
}

constexpr MoveScript SharedScripts[] = {
    Scripts::Fan,          Scripts::Rain,     Scripts::Charge,       Scripts::Summon,   Scripts::Ring,
    Scripts::Spiral,       Scripts::Quick,    Scripts::Swipe,        Scripts::Roar,     Scripts::Bottles,
    Scripts::GatlingSweep, Scripts::Wall,     Scripts::Mortar,       Scripts::Cross,    Scripts::Leap,
    Scripts::Knives,       Scripts::Stampede, Scripts::Lasso,        Scripts::FishHook, Scripts::Cannonade,
    Scripts::PickThrow,    Scripts::Traps,    Scripts::TripleCharge, Scripts::Maul,     Scripts::Pounce,
    Scripts::CaveIn,       Scripts::TailSpin, Scripts::Submerge,     Scripts::FireLine, Scripts::Lunge,
    Scripts::Akimbo,       Scripts::Deadeye,  Scripts::Rally,        Scripts::Slam,
};
static_assert(std::size(SharedScripts) == Move::Slam + 1);

constexpr MoveScript SignatureScripts[] = {
    Scripts::BanditRoll,   Scripts::BanditSting, Scripts::BanditBundle, Scripts::BanditPinwheel, Scripts::Locusts,
    Scripts::PillarFire,   Scripts::Parting,     Scripts::Posse,        Scripts::Warrant,        Scripts::FanHammer,
    Scripts::TrickShot,    Scripts::DealCards,   Scripts::LaughingGas,  Scripts::PullTooth,      Scripts::AllIn,
    Scripts::PineShake,    Scripts::Rampage,     Scripts::Earthshaker,  Scripts::Hatchets,       Scripts::WolfWhistle,
    Scripts::ThrowNet,     Scripts::Ambush,      Scripts::LongRifle,    Scripts::SabreSweep,     Scripts::Hounds,
    Scripts::TorchRing,    Scripts::TenPaces,    Scripts::Teacups,      Scripts::TheHelp,        Scripts::ParasolSpin,
    Scripts::Faint,        Scripts::RoseHedge,   Scripts::HiredGuns,    Scripts::GoldRain,       Scripts::Express,
    Scripts::RailSpikes,   Scripts::MarketCrash, Scripts::Truncheon,    Scripts::Dragnet,        Scripts::RiotVolley,
    Scripts::WarningShots, Scripts::OreCart,     Scripts::LanternSmash, Scripts::Tunnel,         Scripts::StrikeVein,
    Scripts::PowderKeg,    Scripts::ChainBlast,  Scripts::PowderTrail,  Scripts::WidowsVeil,     Scripts::BigCharge,
    Scripts::BrandingIron, Scripts::RideCircle,  Scripts::RopeSweep,    Scripts::DynamiteSteer,  Scripts::HornToss,
    Scripts::Thunder,      Scripts::HerdCall,    Scripts::DustCircuit,  Scripts::Gumbo,          Scripts::LineWhip,
    Scripts::BaitBall,     Scripts::MuddyWaves,  Scripts::DeathRoll,    Scripts::Wake,           Scripts::Jaws,
    Scripts::Grapeshot,    Scripts::FiringLine,  Scripts::BugleCharge,  Scripts::ChainShot,      Scripts::Bayonet,
    Scripts::Grenades,     Scripts::Drill,       Scripts::Suppress,     Scripts::LastBelt,       Scripts::TutorShots,
    Scripts::TutorRush,
};
static_assert(std::size(SignatureScripts) == Move::TutorRush - Move::BanditRoll + 1);

MoveScript ScriptOf(int move) {
  if (move >= 0 && move <= Move::Slam) return SharedScripts[move];
  if (move >= Move::BanditRoll && move <= Move::TutorRush) return SignatureScripts[move - Move::BanditRoll];
  return nullptr;
}

struct BossTalk {
  Brain brain;
  std::string_view second, third;  // said when that phase begins
  std::string_view minion;
};
constexpr BossTalk Talk[] = {
    {Brain::BossBandit, "You like fireworks, gringo?", "¡Ya basta! Now you die slow.", "bandit"},
    {Brain::BossMarshal, "Deputies! Earn your pay!", "I am the law in Perdition. And the law is tired.", "gunslinger"},
    {Brain::BossBear, "*a roar that shakes the pines*", "*blood on its muzzle, it rears up*", "wolf"},
    {Brain::BossColonel, "Somebody fetch the torches. And the dogs.", "This house stands, sir. This house stands!",
     "hound"},
    {Brain::BossMiner, "This mountain's eaten better men than you.", "Then we both stay down here!", "bat"},
    {Brain::BossRustler, "Open the gates, boys! Let 'em run!", "Nobody takes what's mine.", "desperado"},
    {Brain::BossMadame, "Here, babies! Supper is on the line!", "The bayou keeps what it catches, cher.", "gator"},
    {Brain::BossGeneral, "Form a line! Present! FIRE!", "Every gun in the fort! No quarter!", "trooper"},
    {Brain::BossProphet, "The desert is a furnace, and you are the offering.", "I have seen your grave. It is shallow.",
     "pistolero"},
    {Brain::BossDentist, "Hold still. I am a professional.", "I never fold. Never.", "cardsharp"},
    {Brain::BossPowder, "My husband died down here. So will you.", "Light them all!", "powdermonkey"},
    {Brain::BossTrapper, "Here, boys. Supper.", "I'll hang your hide on my wall.", "wolf"},
    {Brain::BossBison, "*the ground begins to shake*", "*it lowers its horns and bellows*", "bison"},
    {Brain::BossLady, "Somebody see this gentleman out. In pieces.", "You have tracked mud on my carpet, sir.",
     "hound"},
    {Brain::BossGator, "*the water around you starts to move*", "*jaws wide, it lunges*", "gator"},
    {Brain::BossChief, "Every man on the street. Now!", "There won't be a report on this one.", "copper"},
    {Brain::BossSergeant, "Range four hundred! Fire for effect!", "I've got one belt left, and it's yours.", "trooper"},
    {Brain::BossTutor, "Now you've gone and made me sore.", "That's my last two bits you're shooting at!", "pinkerton"},
    {Brain::BossBaron, "Do you know what this costs me per minute?", "Everything has a price. Yours is a pine box.",
     "pinkerton"},
};
const BossTalk& TalkOf(const Enemy& e) {
  for (const BossTalk& talk : Talk) {
    if (talk.brain == e.def->brain) return talk;
  }
  return Talk[std::size(Talk) - 1];
}

}  // namespace

const std::array<BossPhase, 3>& World::Phases(const EnemyDef& def) {
  const auto kit = Kits().find(def.brain);
  return kit == Kits().end() ? Kits().at(Brain::BossBandit) : kit->second;
}

const std::string& World::PhaseTitle(const Enemy& e) {
  return Phases(*e.def)[size_t(Clamp(e.phase, 0, 2))].title;
}
static std::string_view Taunt(const Enemy& e) {
  return e.phase == 1 ? TalkOf(e).second : TalkOf(e).third;
}
std::string_view World::Minion(const Enemy& e) {
  return TalkOf(e).minion;
}

// Between moves a boss walks about the player at a distance, then chooses.
static void Rest(World& w, Enemy& e, const BossPhase& phase, float dt) {
  e.t -= phase.speed * dt;
  if (e.t2 <= 0) {
    for (int i = 0; i < 10; ++i) {
      const float angle = w.rng.Range(0, 360);
      const float distance = w.rng.Range(4, 6);
      const Vec2 p = w.player.pos + Rot(Right, angle) * distance;
      if (!w.map->rooms[size_t(e.room)].Contains(p, 1.5f) || w.CircleBlocked(p, e.r, true, false)) continue;
      e.target = p;
      break;
    }
    e.t2 = 1.6f;
  }
  w.Walk(e, e.target, e.def->speed, dt);
  if (e.t > 0) return;

  int move = phase.moves[0];
  if (e.phase == 0) {
    if (move == w.lastMove) move = phase.moves[1];
  } else {
    move = w.rng.Pick(phase.moves);
    for (int i = 0; i < 4 && move == w.lastMove; ++i) move = w.rng.Pick(phase.moves);
  }
  w.lastMove = e.state = move;
  e.counter = 0;
  e.t = 0;
  e.telegraph = false;
}

static float RestAfter(World& w, int phase) {
  if (phase == 0) return w.rng.Range(1.3f, 1.7f);
  if (phase == 1) return w.rng.Range(0.75f, 1.05f);
  return w.rng.Chance(0.45f) ? 0.22f : w.rng.Range(0.5f, 0.8f);
}

void World::BossTick(Enemy& e, float dt) {
  e.armT += dt;
  if (introT > 0 && &e == boss) {
    e.vel = {};
    return;
  }
  if (e.def->brain == Brain::BossVoss) return VossTick(e, dt);
  if (e.transT > 0) {
    e.transT -= dt;
    if (e.transT <= 0) Shockwave(e.pos, 5.5f, 6.5f, 1.3f);
    return;
  }
  const BossPhase& phase = Phases(*e.def)[size_t(Clamp(e.phase, 0, 2))];
  if (e.state == Move::Idle) return Rest(*this, e, phase, dt);

  const float before = e.t;
  e.t += phase.speed * dt;
  MoveFrame frame(*this, e, map->rooms[size_t(e.room)], before, dt);
  const size_t bullets0 = bullets.size(), bombs0 = bombs.size(), events0 = events.size();
  const bool tele0 = e.telegraph;
  const MoveScript script = ScriptOf(e.state);
  const bool ended = !script || script(frame);
  if (frame.Cut()) return;
  ArmsAfter(e, frame.torso, bullets0, bombs0, events0, tele0);
  if (!ended) return;
  e.state = Move::Idle;
  e.t = RestAfter(*this, e.phase);
  e.telegraph = false;
  e.air = 0;
  e.hidden = false;
}

static void ArenaShift(World& w, Enemy& e);

void World::BeginPhase(Enemy& e) {
  e.transT = PhaseTime;
  e.state = Move::Idle;
  ++e.phase;
  e.t = 1;
  e.telegraph = false;
  // A leap that is cut short ends where it is, and that may be in a rock.
  if (e.air > 0 && CircleBlocked(e.pos, e.r, true, false)) e.pos = ClosestFree(e.pos, e.r);
  e.air = 0;
  e.burnStep = 0;
  e.poison = e.burn = e.stun = 0;
  e.vel = {};
  ClearShots();
  for (Bomb* b : bombs) b->dead |= !b->byPlayer;
  WipeBossFx();
  e.hidden = false;
  if (e.def->brain == Brain::BossVoss) return VossPhase(e);
  Emit(Ev::BossPhase, e.pos, {}, float(e.phase), PhaseTitle(e));
  Emit(Ev::Text, e.pos + Vec2{0, 3}, {}, 2.6f, Taunt(e), Salmon);
  if (e.phase == 1 && e.def->brain != Brain::BossTutor) ArenaShift(*this, e);
}

namespace {

// How an arena changes when its boss first bleeds.
struct Shift {
  World& w;
  Enemy& e;
  struct Room& room;
  const Vec2 c;
  std::vector<Vec2> blocking;  // where something now stands or gapes

  bool Open(Vec2 q) const {
    return room.Contains(q, 1.2f) && w.map->Get(FloorInt(q.x), FloorInt(q.y)) == Tile::Floor &&
           Dist(q, w.PlayerPlace()) > 2.2f && Dist(q, e.pos) > 2.2f;
  }
  bool Clear(Vec2 q) const { return Open(q) && !w.PropAt(q, 0.6f); }
  // Three by two tiles.
  std::array<Vec2, 6> Patch(Vec2 offset) const {
    const float x = std::floor(c.x + offset.x) + 0.5f, y = std::floor(c.y + offset.y) + 0.5f;
    return {Vec2{x - 1, y}, {x - 1, y + 1}, {x, y}, {x, y + 1}, {x + 1, y}, {x + 1, y + 1}};
  }

  std::string_view Quicksand() {
    for (int i = 0; i < 6; ++i) {
      const Vec2 p = c + Rot(Right, 20 + 60 * float(i)) * 5.2f;
      if (Clear(p)) w.LayHazard(HazardKind::Quicksand, p, 0.8f);
    }
    return "The sand opens up.";
  }

  std::string_view Fire() {
    for (int i = 0; i < 16; ++i) {
      if (i % 4 == 3) continue;
      const Vec2 way = Rot(Right, 22.5f * float(i));
      const Vec2 p = c + Vec2{8.5f * way.x, 6.5f * way.y};
      if (Clear(p)) w.LayHazard(HazardKind::Fire, p, 0.5f);
    }
    return "Fire takes the edges.";
  }

  std::string_view Pits() {
    const size_t hazards0 = w.hazards.size();
    std::vector<int> dug;
    for (const Vec2 offset : {Vec2{-5.5f, -3.5f}, {5.5f, -3.5f}, {-5.5f, 3.5f}, {5.5f, 3.5f}}) {
      const std::array<Vec2, 6> patch = Patch(offset);
      const auto key = [&](Vec2 p) { return w.map->Key(FloorInt(p.x), FloorInt(p.y)); };
      if (!std::all_of(patch.begin(), patch.end(), [&](Vec2 p) { return Open(p) && !w.pits.Has(key(p)); })) continue;
      for (const Vec2 p : patch) {
        w.pits.Add(key(p));
        dug.push_back(key(p));
        blocking.push_back(p);
        w.LayHazard(HazardKind::Pit, p, 0.5f);
      }
    }
    if (!dug.empty() && !w.RoomWalkable(room)) {
      for (const int tile : dug) w.pits.Remove(tile);
      w.hazards.resize(hazards0);
      blocking.clear();
    }
    for (const Vec2 p : blocking) SwallowCover(p);
    SaveLoot();
    return "The floor gives way.";
  }
  // What stood on a tile that is gone went with it.
  void SwallowCover(Vec2 tile) const {
    for (Prop* prop : w.propGrid.Near(w.props, tile, 0.5f)) {
      if (prop->dead) continue;
      prop->dead = true;
      w.Emit(PropBreakEvent{prop->pos, prop->kind});
    }
  }

  // Nobody gets at what lies over a hole: it hops to the edge.
  void SaveLoot() const {
    for (Pickup* k : w.pickups) {
      if (!w.PitAt(k->Rest())) continue;
      k->from = k->pos;
      k->to = w.ClosestFree(k->Rest(), 0.3f);
      k->flyT = k->flyDur = 0.4f;
    }
  }

  // May rise under anybody.
  std::string_view Water() {
    for (const Vec2 offset : {Vec2{-5, 0}, {5, 0}, {0, -3.5f}, {0, 3.5f}}) {
      for (const Vec2 p : Patch(offset)) {
        if (room.Contains(p, 1) && w.map->Get(FloorInt(p.x), FloorInt(p.y)) == Tile::Floor) {
          w.LayHazard(HazardKind::Water, p, 0.5f);
        }
      }
    }
    w.wetCount = -1;
    return "The water rises.";
  }

  std::string_view Barricades() {
    const Id cover = w.rng.Pick(w.CurBiome().cover);
    const auto raise = [&](Id kind, Vec2 offset) {
      if (!Clear(c + offset)) return;
      w.AddProp(kind, c + offset);
      blocking.push_back(c + offset);
    };
    for (const Vec2 offset : {Vec2{-6, 0}, {6, 0}, {0, -4.5f}, {0, 4.5f}}) raise(cover, offset);
    raise("tnt", {-3.5f, 3});
    raise("tnt", {3.5f, -3});
    return "Barricades!";
  }

  // Whoever stands where the ground went or a crate came would never move again.
  void FreeTheStuck() const {
    const auto free = [&](Vec2& pos, float r) {
      const bool close = std::any_of(blocking.begin(), blocking.end(), [&](Vec2 p) { return Dist(p, pos) < 1.5f + r; });
      if (close && w.CircleBlocked(pos, r, true, false)) pos = w.ClosestFree(pos, r);
    };
    for (Enemy* other : w.enemies) {
      if (!other->dead && !other->def->flying) free(other->pos, other->r);
    }
    for (Ally* ally : w.allies) {
      if (!ally->dead && !ally->def->flying) free(ally->pos, ally->r);
    }
    if (w.dog) free(w.dog->pos, w.dog->r);
  }
};

}  // namespace

static void ArenaShift(World& w, Enemy& e) {
  if (e.room < 0 || size_t(e.room) >= w.map->rooms.size()) return;
  struct Room& room = w.map->rooms[size_t(e.room)];
  Shift shift{w, e, room, room.center, {}};
  std::string_view message;
  switch (w.CurBiome().biome) {
    case Biome::Desert:
      message = shift.Quicksand();
      break;
    case Biome::Forest:
    case Biome::Plantation:
      message = shift.Fire();
      break;
    case Biome::Mine:
    case Biome::Canyon:
      message = shift.Pits();
      break;
    case Biome::Bayou:
      message = shift.Water();
      break;
    case Biome::Town:
    case Biome::City:
    case Biome::Fort:
      message = shift.Barricades();
      break;
  }
  shift.FreeTheStuck();
  w.Emit(Ev::Slam, room.center);
  w.Emit(Ev::Text, room.center + Vec2{0, 4.2f}, {}, 2.4f, message, 0xFFFFD080);
}

}  // namespace Dravo::Sim
