/*
 * Plays one run tick by tick with a bot in the player's place and tells as text how it went. Soak
 * builds the world and the bot, then ticks until the player dies, the run is won, an exception
 * comes out of a tick or the time is up. A finished floor adds a line of its own and leads on to
 * the next. The helpers turn the state of the world into those lines, and TimedOut also asks the
 * bot for one more decision.
 */
#include "sim/bot/Soak.h"

#include <exception>

#include "sim/bot/Bot.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/floors/Setup.h"
#include "sim/state/Enemy.h"
#include "sim/state/Ent.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"

namespace Dravo::Sim {

namespace {

// The value of a RoomType is the index here, so the names must stand in the order of the enum. The
// assert notices a different count, but not a different order.
constexpr Id RoomNames[] = {"Start", "Combat", "Treasure", "Shop", "Encounter", "Boss", "Secret"};
static_assert(std::size(RoomNames) == size_t(RoomType::Count));
constexpr Id PickupNames[] = {"Coin", "Heart", "Key", "Dynamite", "Ammo", "Armor", "Item", "Paper"};
static_assert(std::size(PickupNames) == size_t(PickupKind::Count));

std::string Str(int n) {
  return std::to_string(n);
}
std::string Str(bool yes) {
  return yes ? "True" : "False";
}
std::string Str(Vec2 p) {
  return "(" + Fixed(double(p.x), 2) + ", " + Fixed(double(p.y), 2) + ")";
}
std::string Whole(float v) {
  return Fixed(double(v), 0);
}
// A null room reads as a corridor, so the result of CurRoom() can be passed on without a check.
std::string TypeOf(const Room* room) {
  return std::string(room ? RoomNames[int(room->type)] : Id{"corridor"});
}

std::string Died(const WorldState& w) {
  std::string line = "DIED on floor " + Str(w.run.floor + 1) + " (" + w.run.biomeKey + ") after " + Whole(w.run.time) +
                     "s, kills " + Str(w.run.kills) + ", in " + TypeOf(w.CurRoom());
  // The boss's health is cut down to a whole percent: 45 of 200 gives 22%.
  if (w.boss) line += " vs " + w.boss->def->id + " at " + Str(int(w.boss->hp / w.boss->maxHp * 100)) + "%";
  return line + "\n";
}

std::string FloorLine(const WorldState& w, int ticks) {
  std::string items;
  for (const std::string& name : w.run.found) items += (items.empty() ? "" : ", ") + name;
  // Sixty ticks make a second, so 5400 ticks read as 90s.
  return "floor " + Str(w.run.floor + 1) + " " + w.run.biomeKey + ": cleared in " + Whole(float(ticks) / 60) +
         "s, rooms " + Str(int(w.map->rooms.size())) + ", kills " + Str(w.run.kills) + ", hp " + Str(w.player.hp) +
         "/" + Str(w.player.maxHp) + ", items [" + items + "]\n";
}

// Where the bot got stuck, and what was around it.
std::string TimedOut(World& w, Bot& bot) {
  const Room* room = w.CurRoom();
  // In a corridor there is no room to ask, so locked falls back to False and waves to 0.
  std::string text = "TIMEOUT on floor " + Str(w.run.floor + 1) + ", room " + Str(w.curRoom) + " " + TypeOf(room) +
                     " locked=" + Str(room && room->fighting) + " waves=" + Str(room ? room->wavesLeft : 0) + ", pos " +
                     Str(w.player.pos) + ", keys " + Str(w.player.keys) + ", gold " + Str(w.player.gold) +
                     ", prompt '" + w.prompt + "', kills " + Str(w.run.kills) + "\n";
  for (const Enemy* e : w.enemies) {
    text += "  enemy " + e->def->id + " @" + Str(e->pos) + " room " + Str(e->room) + " state " + Str(e->state) +
            " hp " + Whole(e->hp) + " spawn " + Fixed(double(e->spawnT), 1) +
            " solid=" + Str(w.CircleBlocked(e->pos, e->r, true, e->def->flying)) + "\n";
  }
  const auto here = [&](const Ent& e) { return w.map->RoomAt(e.pos) == w.curRoom; };
  for (const Pickup* k : w.pickups) {
    // Items are listed whatever they cost, other pickups only if they have a price.
    if (!here(*k) || (k->kind != PickupKind::Item && k->price < 1)) continue;
    text += "  pickup " + std::string(PickupNames[int(k->kind)]) + " " + std::string(k->itemId) + " @" + Str(k->pos) +
            " $" + Str(k->price) + "\n";
  }
  for (const Chest* c : w.chests) {
    if (here(*c)) text += "  chest @" + Str(c->pos) + " opened=" + Str(c->opened) + "\n";
  }
  for (const Room& r : w.map->rooms) {
    if (r.visited) continue;
    text += "  unvisited room " + Str(r.id) + " " + TypeOf(&r) + " discovered=" + Str(r.discovered) + " center " +
            Str(r.center) + "\n";
  }
  // The bot's answer is only printed. No tick follows that would carry it out.
  const InputState input = bot.Think();
  const WeaponInst& gun = w.player.Weapon();
  return text + "  bot move " + Str(input.move) + " interact " + Str(input.interact) + " fire " + Str(input.fire) +
         " weapons " + Str(int(w.player.weapons.size())) + " cur " + gun.def->id + " mag " + Str(gun.mag) + " ammo " +
         Str(gun.ammo) + "\n";
}

}  // namespace

SoakReport Soak(const SoakOptions& options) {
  SoakReport report;
  World world(World::Start{options.seed, options.hero, options.difficulty, options.loadout});
  Bot bot(world, options.seed);
  world.god = options.god;
  // At 60 ticks a second, 30 minutes make 108000 ticks.
  const int limit = int(options.minutes * 3600);
  int floorStart = 0;
  for (int i = 0; i < limit; ++i) {
    try {
      BotTick(world, bot);
      // Nobody reads the events here, so they are dropped after each tick and do not pile up over
      // the run.
      world.events.clear();
      // Death is asked about first: a tick that both kills the player and finishes the floor ends
      // the run as a death.
      if (world.playerDead) {
        report.text += Died(world);
        return report;
      }
      if (!world.floorDone) continue;
      // This has to come before AdvanceFloor, because the line reads the number, the biome and the
      // rooms of the floor just finished.
      report.text += FloorLine(world, i - floorStart);
      if (world.run.victory) {
        report.text += "VICTORY in " + Whole(world.run.time) + "s, score " + Str(world.run.Score()) + "\n";
        return report;
      }
      const std::vector<const BiomeDef*> ways = NextBiomes(world);
      // RangeInt leaves out its upper bound, so the index stays inside the list. The list must not
      // be empty.
      AdvanceFloor(world, ways[size_t(bot.rng.RangeInt(0, int(ways.size())))]->key);
      // The old path leads over cells of the floor that was just left.
      bot.path.reset();
      floorStart = i;
    } catch (const std::exception& error) {
      report.text += "EXCEPTION on floor " + Str(world.run.floor + 1) + " (" + world.run.biomeKey + ") at " +
                     Whole(world.run.time) + "s in " + TypeOf(world.CurRoom()) + ": " + error.what() + "\n";
      // Only an exception counts as a failure. Death and a timeout leave `failed` false, and main
      // makes its exit code from it.
      report.failed = true;
      return report;
    }
  }
  report.text += TimedOut(world, bot);
  return report;
}

}  // namespace Dravo::Sim
