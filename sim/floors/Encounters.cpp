/*
 * Puts people, games and furniture into the room of an encounter. PopulateEncounter draws one
 * `pick`, lets IndoorSwap change the encounter, and then runs the method of EncounterRoom that
 * belongs to it. These methods place things at fixed offsets from the middle `c`, with y growing
 * away from the viewer's side where the doorways are. Dwell adds a roof where one fits, judged by
 * the people and props already standing, so the order of calls within a method matters. Where a
 * method calls Decor, it does so last, and the random rows take the space that remains.
 */
#include "sim/floors/Encounters.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/floors/Dressing.h"
#include "sim/floors/PropFactory.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/trail/Casino.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"

// Who camps by the road, and what stands around them.
namespace Dravo::Sim {

namespace {

// For props with a size of their own instead of one from a definition. They cannot be destroyed. A
// place that is not floor is moved to the closest free one, but other props on the floor are not
// checked.
Prop* Fixture(World& w, Id art, Vec2 p, float halfX, float halfY, bool blocksMove, bool blocksShots, int variant) {
  if (w.map->Get(p) != Tile::Floor) p = w.ClosestFree(p, 0.4f);
  Prop* prop = w.Make<Prop>();
  prop->kind = PropKind::Scenery;
  prop->art = art;
  prop->pos = p;
  prop->half = {halfX, halfY};
  prop->blocksMove = blocksMove;
  prop->blocksShots = blocksShots;
  prop->destructible = false;
  prop->variant = variant;
  return prop;
}

// What people by the road sleep or work under.
enum class Roof { None, Tent, ArmyTent, Cart, Wagon, Cabin, Shack, LeanTo };

// None indoors, which turns Dwell into a no-op there. `pick` also decides on the extra bystanders,
// who mostly come with 1, so a forest cabin, which needs 0, stands without them.
Roof LocalRoof(const WorldState& w, int pick) {
  if (w.Indoor()) return Roof::None;
  switch (w.CurBiome().biome) {
    case Biome::Forest:
      return pick == 0 ? Roof::Cabin : Roof::Tent;
    case Biome::Plantation:
      return pick == 0 ? Roof::Tent : Roof::Cart;
    case Biome::City:
      return Roof::Wagon;
    case Biome::Bayou:
      return Roof::Shack;
    case Biome::Fort:
      return Roof::ArmyTent;
    default:
      return pick == 0 ? Roof::Tent : Roof::Wagon;
  }
}

// Tries the spots in order and uses the first that fits, so list the preferred one first. False
// means that nothing was built, either because there is no roof to build or because each spot was
// refused.
bool Dwell(World& w, Room& room, Vec2 c, Roof roof, const std::vector<Vec2>& spots) {
  if (roof == Roof::None) return false;
  // Indexed by the value of Roof, so both lists must keep the same order. The empty first entry
  // belongs to None, which has already returned.
  static constexpr Id kinds[] = {{}, "tent", "tentarmy", "cart", "wagon", "cabin", "shack", "leanto"};
  const Id kind = kinds[size_t(roof)];
  for (const Vec2 offset : spots) {
    const Vec2 p = c + offset;
    // Only people placed before this call count. Someone within 1.5 across and 0.9 along y rules
    // the spot out.
    const bool taken = std::any_of(w.npcs.begin(), w.npcs.end(), [&](const Npc* n) {
      return std::abs(n->pos.x - p.x) < 1.5f && std::abs(n->pos.y - p.y) < 0.9f;
    });
    if (taken || !w.FreeSpot(room, p, 1.3f, false, 0.9f) || Crowded(w, kind, p)) continue;
    if (roof == Roof::LeanTo) {
      Fixture(w, kind, p, 1.9f, 0.22f, /*blocksMove=*/true, /*blocksShots=*/true, 0);
    } else {
      AddProp(w, kind, p);
    }
    return true;
  }
  return false;
}

// Replaces an encounter that does not fit under a roof: there is no gold to pan in a saloon.
void IndoorSwap(World& w, Room& room) {
  // Asks for Perdition, not for Indoor(): elsewhere Pan and Prospector stay, and their methods
  // have an indoor branch.
  if (!w.InPerdition()) return;
  using enum Encounter;
  if (room.encounter != Pan && room.encounter != Prospector) return;
  std::vector<Encounter> left{HighCard, Doctor, Peddler, Monte, Gallery, Smith, Board};
  for (const Room& other : w.map->rooms) {
    // Avoids a second room of the same kind. With a Doctor and a Smith elsewhere, five choices are
    // left. If none is left, HighCard may appear twice.
    if (&other != &room) std::erase(left, other.encounter);
  }
  room.encounter = left.empty() ? HighCard : w.rng.Pick(left);
}

// Furnishes an encounter's room: one function for each, and what they share. Places are offsets from the middle.
struct EncounterRoom {
  World& w;
  Room& room;
  const Vec2 c;
  // Drawn once for the room, so that roof and bystanders follow from the same number.
  const int pick;
  const bool indoor, inPerdition;
  const Roof roof;

  // Puts the price in place of {0}. Other numbers in the lines, such as seconds, bottles or hands,
  // are plain text and must be changed by hand along with the rules they describe.
  static std::string Priced(std::string_view line, int price) {
    return Fill(std::string(line), {std::to_string(price)});
  }
  // Give Fee the same `kind` as this call, or the line quotes the price of another service. Where
  // `uses` is set, the spoken text names the same number.
  Npc* Serve(Interact kind, std::string_view sprite, std::string_view name, Vec2 at, std::string_view line,
             int uses = 0) {
    return AddPerson(w, kind, c + at, sprite, name, line, uses);
  }
  void Chat(std::string_view sprite, std::string_view name, Vec2 at, std::string_view line) {
    AddBystander(w, c + at, sprite, name, line);
  }
  // Takes a full art name such as "prop_campfire_v0", whereas Prop takes a bare kind such as
  // "log".
  Npc* Thing(Interact kind, std::string_view art, Vec2 at, float r, int uses = 0) {
    return AddThing(w, kind, c + at, art, r, uses);
  }
  // Skips the checks of TryProp, so the offsets themselves must leave enough space. Inside this
  // struct the name hides the type Prop.
  void Prop(Id kind, Vec2 at) { AddProp(w, kind, c + at); }
  // Needs the Sim:: prefix: without it the name finds this method, whose parameters do not match.
  bool Dwell(Roof over, const std::vector<Vec2>& spots) { return Sim::Dwell(w, room, c, over, spots); }
  void Decor(const std::vector<Id>& kinds, int runs) { DecorRun(w, room, kinds, runs); }
  // Cabins and shacks stay, and everything else becomes a tent, even None. Call it only outdoors,
  // as Prospector and Pan do, or a tent ends up inside a building.
  Roof DiggersRoof() const { return roof == Roof::Cabin || roof == Roof::Shack ? roof : Roof::Tent; }

  // The barrel is the card table, between the dealer and the two stools. The 3 at the end of Serve
  // matches the three hands he promises.
  void HighCard() {
    Serve(Interact::HighCard, "CH:DEWEY", "Lucky Dewey Rawlins", {0, 1.6f},
          Priced("High card takes the pot. {0} dollars a hand, and if you draw higher you win double. Three hands, "
                 "then I go and lose it somewhere else.",
                 Fee(w, Interact::HighCard)),
          3);
    Prop("barrel", {0, 0.6f});
    Prop("stool", {-0.9f, 0.2f});
    Prop("stool", {0.9f, 0.2f});
    if (pick == 1) {
      Chat("CH:CLANCY", "Shorty Briggs", {-2, 1.4f},
           "He is called Lucky because he is still alive. It is not on account of the cards.");
    }
    Dwell(roof, {{2.8f, 2.8f}, {-2.8f, 2.9f}});
    Decor({"crate", "stool", "barrel"}, 2);
  }

  void Doctor() {
    Serve(Interact::Doctor, "CH:DOC", "Dr. Ambrose Fenwick", {0, 1},
          Priced("Fenwick, physician and surgeon, late of the Union Army. I will dig out the lead and stitch what is "
                 "left: three hearts' worth, for {0} dollars. The whiskey is extra.",
                 Fee(w, Interact::Doctor)));
    Prop("medtable", {1.5f, 1.4f});
    if (indoor) {
      // Indoors, two screens replace the roof. They stop people but let shots through.
      for (const float x : {-4.f, 4.f})
        Fixture(w, "screen", c + Vec2{x, -1.1f}, 0.7f, 0.14f, /*blocksMove=*/true, /*blocksShots=*/false, 0);
    } else {
      Dwell(roof, {{-0.4f, 3.1f}, {2.8f, 3}, {-2.8f, 3}});
    }
    for (const float x : {-2.6f, 0.f, 2.6f}) {
      // Each cot is tested by itself, so a tight room gets fewer than three.
      if (w.FreeSpot(room, c + Vec2{x, -1.4f}, 1.2f, false, 0.8f)) Prop("cot", {x, -1.4f});
    }
    if (pick == 1) {
      Chat("CH:WIDOW", "Sister Agnes Doyle", {-1.8f, 1.2f},
           "Doctor Fenwick's hands only shake before noon. You are in luck: it is past noon somewhere.");
    } else {
      Chat("CH:CLANCY", "Private Orville Tate", {-2.6f, -0.4f},
           "Took a Comanche arrow in the leg and a dose of the Doctor's tonic in the other. I can feel neither.");
    }
  }

  // He trades for a key, not for dollars, so the line is not run through Priced. The 2 matches his
  // "twice".
  void Peddler() {
    Serve(Interact::Peddler, "CH:TOWNSMAN", "Isaac Lowenstein", {0, 1},
          "Pots, rope, liniment and blasting powder for the discerning traveller. I am short of keys. Give me one key "
          "and I give you three sticks of dynamite, fair and square. Twice, then I am out.",
          2);
    Prop("wares", {-1.6f, 1.2f});
    Prop(indoor ? "cratestack" : "wagon", {1.5f, 2.3f});
    if (indoor) Prop("luggage", {2.9f, 1.9f});
    if (pick == 1) {
      Chat("CH:DEWEY", "Little Sam Lowenstein", {2.6f, 0.4f},
           "Papa says the dynamite is the only thing on the cart that works as advertised.");
    }
    Decor({"crate", "luggage", "barrel"}, 2);
  }

  // The Professor and Miss Pruitt stand 3.2 to either side, which leaves the space in front of the
  // stand open.
  void Gallery() {
    Serve(Interact::Gallery, "CH:BARKEEP", "Professor Thaddeus Pruitt", {-3.2f, -0.4f},
          Priced("Step right up! Five bottles on the rail, six seconds on my watch. Break all five and a prize is "
                 "yours. {0} dollars a try.",
                 Fee(w, Interact::Gallery)));
    if (pick == 1) {
      Chat("CH:WIDOW", "Miss Lottie Pruitt", {3.2f, -0.4f},
           "The Professor's watch runs fast, mister. I would shoot quick.");
    }
    Prop("gallerystand", {0, 2.6f});
    Prop("easel", {-3.2f, 1.2f});
    Decor({"crate", "luggage", "barrel"}, 2);
  }

  // PopulateCasino sets up the room; only the hostess is added here. `pick` and `roof` play no
  // part.
  void Casino() {
    PopulateCasino(w, room);
    Chat("CH:GAMBLER", "Madame Josephine Lacroix", {0, -2.2f},
         "Welcome to the Golden Garter. Red pays double on the wheel, the big wheel pays in prizes, and the machine "
         "pays when it feels like it. The house thanks you either way.");
  }

  // Someone sits by the fire whatever `pick` is: two cowhands for 1, one old man otherwise.
  void CampFire() {
    Thing(Interact::Camp, inPerdition ? "prop_potstove" : "prop_campfire_v0", {0, 0.4f}, 0.5f);
    if (pick == 1) {
      Chat("CH:COWHAND", "Amos Pike", {-1.6f, 0.8f},
           "We are driving four hundred head to Abilene, and tonight we are driving nothing. Pull up a log. A night by "
           "the fire puts the blood back in a man.");
      Chat("CH:CLANCY", "Lefty Dunn", {1.7f, 0.9f},
           "Amos snores like a steam engine. If you mean to rest here, rest fast.");
    } else {
      Chat("CH:COWHAND", "Old Jeb Calloway", {-1.5f, 0.9f},
           "Sit a spell, stranger. The coffee is bitter and the beans are worse, but the fire is warm. Rest by it and "
           "you will ride out two hearts lighter of trouble.");
    }
    if (indoor) {
      Prop("cot", {-0.3f, 2.3f});
      Prop("bedroll", {1.7f, -0.4f});
      Prop(inPerdition ? "stool" : "crate", {-1.9f, -0.4f});
      Decor({"crate", "bedroll", "barrel"}, 3);
    } else {
      // If neither spot passes the checks, a tent goes between them unchecked, so that a camp
      // outdoors still has its shelter.
      if (!Dwell(roof, {{-0.3f, 2.6f}, {-0.3f, 2.2f}})) Prop("tent", {-0.3f, 2.4f});
      Prop("bedroll", {1.7f, -0.4f});
      Prop("log", {-1.9f, -0.4f});
      Decor({"woodpile", "bedroll", "hitch", "barrel"}, 3);
    }
  }

  void Challenge() {
    Thing(Interact::Challenge, "prop_challengebell", {0, 0.8f}, 0.6f);
    Chat("CH:BOONE", "Captain Cyrus Bell", {-2.2f, 1},
         "Ring that bell and two waves of hired guns come through the doors. Put them all down inside forty seconds "
         "and the prize is yours. Take longer and you get what is left.");
    // Needs no indoor branch: `roof` is None there and Dwell does nothing.
    Dwell(roof, {{-2.6f, 2.8f}, {2.6f, 2.8f}});
    Decor({"sandbags", "crate", "barrel"}, 3);
  }

  void Board() {
    Thing(Interact::Board, "prop_wantedboard", {0, 0.8f}, 0.6f);
    Chat("CH:BOONE", "Deputy Hiram Stokes", {1.9f, 0.6f},
         "Take a contract off the board and the next fight is a hard one: an extra wave, and a bounty at the end. If "
         "there is a price on your own head, this is where you pay it off.");
    if (indoor) {
      Prop("table", {3.1f, 1.2f});
      Prop("stool", {3.1f, 0.5f});
      Decor({"barrel", "crate"}, 2);
    } else {
      Dwell(roof, {{-2.8f, 2.7f}, {2.9f, 2.9f}});
      Decor({"hitch", "barrel"}, 2);
    }
  }

  // Two services in one room, each with its own fee: the father works on guns and the son sells
  // plate. The father, at x = 0.9, faces along +x to the anvil at 2.
  void Smith() {
    Serve(Interact::Smith, "CH:BLACKSMITH", "Gus Halvorsen", {0.9f, 0.3f},
          Priced("Halvorsen is the name, iron is the trade. Give me the gun in your hand and {0} dollars, and I will "
                 "file the action and bore her true. She will hit a quarter harder for as long as you carry her.",
                 Fee(w, Interact::Smith)))
        ->face = {1, 0};
    Serve(Interact::Armorer, "CH:TOWNSMAN", "Tommy Halvorsen", {-3, -0.6f},
          Priced("Pa does the guns. I do the plate: boiler steel, cut and beaten to sit under a coat. {0} dollars buys "
                 "you one, and it will stop one bullet that had your name on it.",
                 Fee(w, Interact::Armorer)));
    Prop("anvil", {2, 0.5f});
    Fixture(w, "platerack", c + Vec2{-4.1f, 0.2f}, 0.55f, 0.16f, /*blocksMove=*/true, /*blocksShots=*/false, 0);
    if (indoor) {
      Prop("toolbench", {2, 2.3f});
    } else {
      // Always a lean-to, whatever the biome's own roof is. The spots move closer, from 3.1 to
      // 2.6, for rooms with little depth.
      Dwell(Roof::LeanTo, {{0, 3.1f}, {0, 2.9f}, {0, 2.6f}});
    }
    // Stays behind the Dwell call: the forge is only 1.2 from the first spot along y, and Dwell
    // could refuse the lean-to because of it.
    Prop("forge", {-0.6f, 1.9f});
    Decor({"toolbench", "woodpile", "barrel", "crate"}, 2);
  }

  void Widow() {
    Serve(Interact::Widow, "CH:WIDOW", "Mrs. Cora Whitfield", {0, 0.9f},
          Priced("My Henry was buried on Tuesday. I have no use for his gun and every use for {0} dollars. Take it, "
                 "and take better care than he did.",
                 Fee(w, Interact::Widow)));
    Prop("coffin", {1.8f, 1.3f});
    if (pick == 1) {
      Chat("CH:BOONE", "Reverend Silas Crane", {-1.6f, -0.2f},
           "Henry Whitfield was a good man with a quick temper and a slow draw. The Lord has opinions about the "
           "second.");
    }
    if (indoor) {
      Prop("bench", {-1.9f, 1.6f});
      Prop("bench", {-1.9f, -1.3f});
      Decor({"stool", "crate"}, 2);
    } else {
      Prop("gravecross", {-1.8f, 1.6f});
      // Tries behind the widow first, then the far left and the far right.
      Dwell(roof, {{-0.2f, 3.2f}, {-3.4f, 2.8f}, {3.4f, 2.8f}});
      Decor({"gravecross", "tombstone"}, 2);
    }
  }

  void Monte() {
    Serve(Interact::Monte, "CH:GAMBLER", "Vincent Moreau", {0, 0.9f},
          Priced("Three cards, one queen. Watch my hands, friend, and point at the lady when they stop. {0} dollars "
                 "says you cannot find her; find her and a prize is yours.",
                 Fee(w, Interact::Monte)));
    if (pick == 1) {
      Chat("CH:DEWEY", "Cousin Earl Moreau", {2.6f, 0.9f},
           "I won twice already! On my mother's grave. She is not dead, but she would be proud.");
    }
    // Stops people but not shots. Variant 1 is the indoor one.
    Fixture(w, "stall", c + Vec2{0, 2.3f}, 1, 0.22f, /*blocksMove=*/true, /*blocksShots=*/false, indoor ? 1 : 0);
    for (int i = 0; i < 3; ++i) {
      // The cards lie at x = -1.4, 0 and 1.4 for i = 0, 1, 2, and `index` tells them apart.
      Npc* card = Thing(Interact::MonteCard, "pj_card", {1.4f * float(i - 1), -0.5f}, 0.4f);
      card->index = i;
      card->used = true;  // until the dealer is paid
    }
    Decor({"stool", "barrel", "luggage"}, 2);
  }

  void Prospector() {
    Serve(Interact::Prospector, "CH:MINER", "Hezekiah Moss", {0, 0.8f},
          "The vein is right behind that rock, I can smell it. Lend me one stick of dynamite and I will blow her open. "
          "You take the gold; I take the satisfaction.");
    Prop("rockpile", {0, 2.6f});
    Prop("rocker", {-1.9f, 0.3f});
    if (indoor) {
      Prop("bedroll", {2.6f, 1.6f});
    } else {
      // To the left or right only, because the rock he wants to blow up lies in the middle at the
      // same height.
      Dwell(DiggersRoof(), {{-3, 2.6f}, {3, 2.6f}});
    }
    if (pick == 1) {
      Chat("CH:COWHAND", "Dutch Kessler", {2.2f, 0.3f},
           "Six years we have been partners. Six years he has smelled gold behind every rock in the territory.");
    }
    Decor({"orepile", "pickrack", "barrel"}, 2);
  }

  // The sluice is the encounter itself, good for 3 uses; Ezra only talks.
  void Pan() {
    Thing(Interact::Pan, "prop_sluice_v0", {0, 0.4f}, 0.9f, 3);
    Chat("CH:MINER", "Ezra Whitlock", {-2.2f, 0.9f},
         "Three weeks on this creek and I have panned enough gold to fill one tooth. Go on, try the sluice. Maybe it "
         "likes you better.");
    Prop("rocker", {2.2f, 0.6f});
    if (indoor) {
      Prop("bedroll", {-0.4f, 2.4f});
    } else if (!Dwell(DiggersRoof(), {{-0.4f, 2.8f}, {-0.4f, 2.4f}})) {
      // The condition above has already built a roof if one fitted. This tent is the unchecked
      // fallback, as in CampFire.
      Prop("tent", {-0.4f, 2.6f});
    }
    Decor({"orepile", "barrel", "crate"}, 2);
  }
};

}  // namespace

void PopulateEncounter(World& w, Room& room, Vec2 c) {
  const int pick = w.rng.RangeInt(0, 2);
  // Must run before the switch, since it may change room.encounter. The draw of `pick` comes
  // first, so it is the same with or without a swap.
  IndoorSwap(w, room);
  EncounterRoom place{w, room, c, pick, w.Indoor(), w.InPerdition(), LocalRoof(w, pick)};
  switch (room.encounter) {
    case Encounter::Camp:
      return place.CampFire();
    case Encounter::Smith:
      return place.Smith();
    case Encounter::Gallery:
      return place.Gallery();
    case Encounter::Monte:
      return place.Monte();
    case Encounter::Board:
      return place.Board();
    case Encounter::None:  // does not happen: each of these rooms has its kind
    case Encounter::Count:
    // None and Count fall through to here, so the switch has an answer for them too.
    case Encounter::Pan:
      return place.Pan();
    case Encounter::Doctor:
      return place.Doctor();
    case Encounter::Peddler:
      return place.Peddler();
    case Encounter::Prospector:
      return place.Prospector();
    case Encounter::Widow:
      return place.Widow();
    case Encounter::HighCard:
      return place.HighCard();
    case Encounter::Challenge:
      return place.Challenge();
    case Encounter::Casino:
      return place.Casino();
  }
}

}  // namespace Dravo::Sim
