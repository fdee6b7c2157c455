/*
 * Fills the outdoor part of the town from the player's progress. PopulateStreet gives each lot a
 * front with doors, a building site or stakes, then adds the furniture, animals and people around
 * the houses, the square and the graveyard. Workers join their sites only after DealChores, and
 * errands, visitors and litter come last. Places beside houses come from HousePlaces, which is
 * made from the same progress, and can be empty.
 */
#include "sim/town/Street.h"

#include "sim/progress/Growth.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/town/Chores.h"
#include "sim/town/Edges.h"
#include "sim/town/Errands.h"
#include "sim/town/Furnish.h"
#include "sim/town/Litter.h"
#include "sim/town/People.h"
#include "sim/town/Sites.h"
#include "sim/town/TownLife.h"
#include "sim/town/Traffic.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"

// The main street: the fronts of the houses with their doors, and the things and people before them.
namespace Dravo::Sim::Town {
namespace {

const Room* Inside(const WorldState& w, std::string_view house) {
  for (const Room& room : w.map->rooms) {
    if (room.interior == house) return &room;
  }
  return nullptr;
}

// A door is a person of kind Door: `to` is where it leads, and `index` tells UpdateDoors which
// rule of entering applies.
void Door(World& w, const Lot& lot, int index, Vec2 at, Vec2 to) {
  Npc* n = AddPerson(w, Interact::Door, at, {}, Get(lot.id).name, {}, 0);
  n->of = lot.id;
  n->index = index;
  n->to = to;
}

void Front(World& w, const Lot& lot) {
  PutFront(w, Prop::HouseFront, lot.id, {lot.x, lot.feet + lot.deep * 0.5f}, {lot.hw - 0.15f, lot.deep * 0.5f});
  // A built house must have its room on the map by now, as the result is used at once.
  const IntRect& rect = Inside(w, lot.id)->rect;
  const float x = float(rect.x) + float(rect.w) * 0.5f, y = float(rect.y);
  // With a room at x 80, y 112 and w 14, the street door leads to 87, 112.9, which is 1.25 from
  // the inner door at y 111.65. The way out ends 1.2 before the street door. Both distances lie
  // beyond the reach that UpdateDoors tests, so a player who has just come through is not sent
  // straight back.
  Door(w, lot, StreetDoor, {lot.x, lot.feet - 0.3f}, {x, y + 0.9f});
  Door(w, lot, InnerDoor, {x, y - 0.35f}, {lot.x, lot.feet - 1.5f});
}

// Horses before the houses, each with a different coat.
struct Tethered {
  World& w;
  std::vector<Id> coats{"black", "white", "chestnut", "palomino", "pinto", "dapple"};
  size_t next = 0;

  // `next` moves on only when a horse is really put, and it wraps: after six horses the first coat
  // comes again.
  void Horse(Place at, Vec2 face) {
    if (at) Extra(w, Creature::Horse, "horse_c_" + std::string(coats[next++ % coats.size()]), *at, 1, face);
  }
  void Hitched(Place at, Vec2 face) {
    if (!at) return;
    PutAny(w, "hitch", at);
    Horse(*at - Vec2{0, 0.08f}, face);
  }
};

void Roamers(World& w) {
  const std::vector<const HeroDef*> riders = TownRiders(w);
  // Riders 0, 2 and 4 get roam points 3, 17 and 31 and waits of 1, 3 and 5, so that they do not
  // all set off together.
  for (size_t i = 0; i < riders.size(); i += 2) {  // the others sit in the saloon
    Npc* n = RiderInTown(w, *riders[i], RoamPoint(3 + 7 * int(i)));
    n->roam = true;
    n->waitT = float(i) + 1;
  }
}

void Dress(World& w, const HousePlaces& by) {
  Tethered tethered{w};
  w.town->visitRng.Shuffle(tethered.coats);
  // Takes a null person too, so that a resident who was not put up simply gets no chore.
  const auto does = [](Npc* n, Id chore) {
    if (n) n->chore = chore;
  };

  Put(w, "trailsign", Vec2{77.1f, 3.4f})->role = Prop::TrailSign;
  PutAny(w, "cowskull", Vec2{76, 2.6f});
  PutAny(w, "lanternpost", Vec2{75.4f, 8.2f});
  PutAny(w, "lanternpost", Vec2{84.6f, 8.2f});
  Roamers(w);

  PutAny(w, "haystack", by.West(House::Stable, -2.9f, 1.6f));
  PutAny(w, "hay", by.West(House::Stable, 0.5f, -1.4f));
  PutAny(w, "hay", by.West(House::Stable, 1.4f, -1.9f));
  PutAny(w, "trough", by.Front(House::Stable, 4.9f, -1));
  tethered.Horse(by.Front(House::Stable, 3.2f, -1.2f), Right);

  tethered.Hitched(by.Front(House::Sheriff, 2.9f, -1.6f), Left);
  PutAny(w, "wantedboard", by.East(House::Sheriff, 0.8f, -0.6f));
  Folk(w, "CH:TV01", "Eli Dewey",
       "Deputy Dewey. Pa says the trail eats men. I say it ain't met the right man yet. Pa says that's what the last "
       "one said.",
       by.Front(House::Sheriff, -2.5f, -0.9f), Down);

  PutAny(w, "wagon", by.West(House::Store, -2.1f, -1.1f));
  PutAny(w, "cratestack", by.West(House::Store, -2.9f, 1.4f));
  PutAny(w, "crate", by.West(House::Store, -0.5f, -2.4f));
  Put(w, "feedsacks", by.West(House::Store, -4.2f, -2.5f));
  PutAny(w, "bench", by.Front(House::Store, 3.1f, -0.9f));
  does(Folk(w, "CH:TV19", "Abner Pruitt",
            "Forty years I panned that creek. Found enough gold to fill a tooth. Not my tooth, either.",
            by.Front(House::Store, 3.1f, -0.8f), Down, true),
       "whittle");

  PutAny(w, "ammocrate", by.East(House::Gunsmith, 0.8f, 0.8f));
  PutAny(w, "ammocrate", by.East(House::Gunsmith, 0.8f, 2.1f));
  PutAny(w, "barrel", by.East(House::Gunsmith, 1.8f, 1.3f));

  tethered.Hitched(by.Front(House::Saloon, 3.6f, -1.5f), Left);
  PutAny(w, "trough", by.West(House::Saloon, 0.9f, -2.2f));
  PutAny(w, "barrelrow", by.West(House::Saloon, -2.7f, 1.4f));
  does(Folk(w, "CH:TV21", "Fergus Clancy",
            "The Lucky Dollar is named for the only dollar anybody ever won in there. Wanda keeps it in a frame over "
            "the bar.",
            by.Front(House::Saloon, -3.2f, -0.8f), Right),
       "swig");

  PutAny(w, "lanternpost", by.Front(House::Bank, -2.6f, -0.6f));
  PutAny(w, "lanternpost", by.Front(House::Bank, 2.6f, -0.6f));

  PutAny(w, "bench", by.Front(House::Doctor, 2.6f, -0.8f));
  PutAny(w, "woodpile", by.West(House::Doctor, -2.7f, 1.2f));
  does(Folk(w, "CH:TV02", "Amos Tibbet",
            "Third week I've sat here. The doctor says it's nothing. My wife says it's the chair I'm after.",
            by.Front(House::Doctor, 2.6f, -0.7f), Down, true),
       "read");
}

void TheSquare(World& w) {
  const Vec2 s = Square();
  PutAny(w, "well", s);
  PutAny(w, "trough", s + Vec2{-2.6f, -1.6f});
  PutAny(w, "watertower", s + Vec2{4.4f, 3.6f});
  Folk(w, "CH:TV04", "Tom McGowan", "Best water in the county, this well. Only water in the county, but still.",
       s + Vec2{-1.6f, 0.6f}, Right)
      ->chore = "smoke";
}

void Graveyard(World& w, const HousePlaces& by) {
  PutAny(w, "lanternpost", by.Front(House::Church, -3.4f, -0.8f));
  PutAny(w, "lanternpost", by.Front(House::Church, 3.4f, -0.8f));

  const Vec2 corner = YardCorner();
  for (int i = 0; i < 11; ++i) PutAny(w, "fence", corner + Vec2{float(i) - 0.8f, 0});
  // Fifteen graves in three rows of five, with the even ones moved by 0.3. Grave 7 is in column 2
  // of the second row, at 4, 3.4 from the corner, and 7 % 3 is 1, so it is a tombstone.
  for (int k = 0; k < 15; ++k) {
    constexpr float rows[] = {1.5f, 3.4f, 5.3f};
    const Vec2 at{2 * float(k % 5) + (k % 2 == 0 ? 0.3f : 0), rows[k / 5]};
    PutAny(w, k % 3 == 1 ? "tombstone" : "gravecross", corner + at);
  }
  for (const float x : {6.6f, 8.6f, 10.6f}) PutAny(w, "gravecross", by.Front(House::Church, x, 3.4f));
  PutAny(w, "tombstone", by.Front(House::Church, 12.6f, 3.4f));
}

}  // namespace

void PopulateStreet(World& w) {
  const Progress& p = *w.progress;
  for (const Lot& lot : Lots) {
    // A built house keeps its front even while it is being extended; the second loop adds the
    // scaffold.
    if (p.IsBuilt(lot.id)) {
      Front(w, lot);
    } else if (Raising(p, lot.id)) {
      // No crew yet: AddBuilder enters its workers in the chores itself, so they are added once
      // DealChores has run.
      RaiseSite(w, lot, false);
    } else {
      StakeLot(w, lot);
    }
  }
  const HousePlaces by{p};
  Dress(w, by);
  TheSquare(w);
  Graveyard(w, by);
  PopulateEdges(w);
  DealChores(w);
  for (const Lot& lot : Lots) {
    if (Raising(p, lot.id)) {
      SiteCrew(w, lot);
    } else if (Growing(p, lot.id) && p.IsBuilt(lot.id)) {
      GrowSite(w, lot);
    }
  }
  SendOnErrands(w);
  ExpectVisitors(w);
  // Has no place of its own: ReadStones brings it to the player when he is among the graves and
  // takes it off the street again.
  Npc* stones = AddPerson(w, Interact::Graves, {}, {}, "the graveyard", {}, 0);
  LeaveStreet(w, stones);
  w.town->stones = stones;
  Litter(w);
}

}  // namespace Dravo::Sim::Town
