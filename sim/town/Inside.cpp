/*
 * Fills a room with furniture, talkers and the owner of the house. PopulateInside picks one
 * function from a table by the room's interior id and gives it a Hall, which turns room places
 * into map places for the shared Put, Folk and Owner. Those who move about are placed first, then
 * passed to StartRound with a list of waypoints, or entered in the town's waltzes. The saloon also
 * shares out its places between riders and regulars.
 */
#include "sim/town/Inside.h"

#include <algorithm>
#include <cmath>

#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/state/Room.h"
#include "sim/town/Furnish.h"
#include "sim/town/Rounds.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// What stands in the houses, and who is at home.
namespace Dravo::Sim::Town {
namespace {

using Waypoint = TownLife::Waypoint;

// Puts things at places counted from a room's lower left corner.
struct Hall {
  // Hall keeps references, so it must not outlive the world or the room. room stands before
  // corner, W and H because members are set up in the order they are declared, and those three
  // read it.
  World& w;
  const Room& room;
  const Vec2 corner{float(room.rect.x), float(room.rect.y)};
  // Places written with W or H keep their distance from the right or back wall if the room changes
  // size; plain numbers count from the left or the front.
  const float W = float(room.rect.w), H = float(room.rect.h);

  // Gives a real place each time, unlike HousePlaces, whose places may be empty. The rooms below
  // count on that when they use a returned pointer at once.
  Vec2 ToMap(float x, float y) const { return corner + Vec2{x, y}; }
  // Town:: is needed in these bodies: a plain Put would find Hall's own members, which hide the
  // free functions of that name.
  Prop* Put(Id kind, float x, float y) const { return Town::Put(w, kind, ToMap(x, y)); }
  Prop* Put(Id kind, float x, float y, Vec2 half) const { return Town::Put(w, kind, ToMap(x, y), half); }
  Prop* PutAny(Id kind, float x, float y) const { return Town::PutAny(w, kind, ToMap(x, y)); }
  void Hang(Id kind, float x) const { Put(kind, x, H - 0.1f); }  // on the wall at the back
  Npc* Folk(Id sprite, Id name, Id line, float x, float y, Vec2 face, bool seated = false) const {
    return Town::Folk(w, sprite, name, line, ToMap(x, y), face, seated);
  }
  Npc* Owner(float x, float y) const { return Town::Owner(w, room.interior, ToMap(x, y)); }
};

constexpr bool Seated = true;

void Bank(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Put("vault", W - 3, H - 0.3f);
  in.Put("tellercage", 7, H - 3);
  in.Owner(7, H - 1.8f);
  in.Put("safe", 1.4f, H - 1);
  in.Hang("wall_painting", 3.8f);
  in.Put("desk", W - 3.6f, 5.4f);
  // The chair is 0.22 below its sitter, the same step as in Chair: 4.97 - 0.22 = 4.75. Move both
  // together.
  in.Put("chair_b", W - 3.6f, 4.75f);
  in.Folk("CH:TV53", "Horace Pym",
          "Every cent in this bank is accounted for. Twice, in the case of Mr. Grey's own cents.", W - 3.6f, 4.97f, Up,
          Seated);
  in.PutAny("bench", 3, 3.4f);
  in.Folk("CH:TV32", "Jack Moody", "Just opening an account. With cattle money. From cattle. That I bought.", 3, 3.5f,
          Down, Seated);
  in.Put("plant", W / 2 - 2.4f, 1.4f);
  in.Put("plant", W / 2 + 2.4f, 1.4f);
  in.Put("rug_red", W / 2, 4.2f);
}

void Store(const Hall& in) {
  const float W = in.W, H = in.H;
  for (const float x : {1.4f, 3.6f, W - 3.6f, W - 1.4f}) in.Put("shelves", x, H - 0.3f);
  in.Put("shopcounter", W / 2, H - 2.6f);
  in.Owner(W / 2, H - 1.5f);
  in.Hang("wall_clock", W / 2);
  in.Put("displaycase", 4.6f, 6.4f);
  in.Put("displaycase", W - 4.6f, 6.4f);
  in.Put("stove", W - 1.2f, 5.4f);
  in.Put("crackerbarrel", W - 3.6f, 3.4f);
  in.Folk("CH:TV54", "Ezekiel Marsh", "Don't move that piece. I'm thinking. I've been thinking since Tuesday.",
          W - 4.7f, 3.5f, Right, Seated);
  in.Folk("CH:TV37", "Judge Orville Babb", "He's been thinking since Tuesday. I've been winning since Monday.",
          W - 2.5f, 3.5f, Left, Seated);
  in.Put("chair_r", W - 4.85f, 3.56f);
  in.Put("chair_l", W - 2.35f, 3.56f);
  for (const float y : {2.6f, 3.8f, 5.f}) in.Put("shopsacks", 1.2f, y);
  in.Put("shopbarrel", 1.2f, 6.4f);
  in.Put("feedsacks", W - 1.4f, 1.4f);
  in.Put("rug_brown", W / 2, 3);
}

void Church(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Hang("wall_cross", W / 2);
  for (const float x : {2.2f, 4.4f, W - 4.4f, W - 2.2f}) in.Hang("wall_window", x);
  in.Put("altar", W / 2, H - 1.4f);
  in.Put("candles", W / 2 - 1.6f, H - 1.2f);
  in.Put("candles", W / 2 + 1.6f, H - 1.2f);
  in.Put("pulpit", W / 2 - 3.2f, H - 3);
  in.Owner(W / 2 - 3.2f, H - 2.4f);
  in.Put("organ", W - 2.2f, H - 1.6f);
  // People in church sit 0.3 above their pew: 4.9 for the row at 4.6, 6.7 for the row at 6.4. A
  // row that moves must take them along.
  for (const float y : {6.4f, 4.6f, 2.8f}) {
    in.Put("pew", 3.4f, y);
    in.Put("pew", W - 3.4f, y);
  }
  in.Folk("CH:TV58", "Widow Hatch",
          "Three husbands in that yard out there. I pray for each of them. The second one, I pray he stays put.",
          W - 3.4f, 4.9f, Up, Seated);
  in.Folk("CH:TV60", "Prudence Dell",
          "Thirty years I have sat in this pew. The sermons got shorter. The pew never got softer.", 3.4f, 6.7f, Up,
          Seated);
  in.Put("rug_red", W / 2, 4.6f);
}

void Sheriff(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Put("sheriffdesk", 5, H - 3.4f);
  in.Owner(5, H - 2.3f);
  in.Hang("wall_posters", 3);
  in.Hang("wall_posters", 7.4f);
  in.Put("riflerack", 8.4f, H - 0.3f, {0.42f, 0.14f});
  in.Put("coffeestove", 1.2f, H - 1.6f);
  in.Put("jailbars", W - 3, 6.6f);
  in.Put("cot", W - 3, H - 1.2f);
  // He stands behind the bars: y grows towards the back wall, and 7.4 lies beyond their 6.6.
  in.Folk("CH:TV38", "Otis Blum", "I'm not under arrest. I'm a guest of the county. The county serves breakfast.",
          W - 4.4f, 7.4f, Down);
  in.PutAny("bench", 3.4f, 1.6f);
  in.Put("hatrack", 0.7f, 3.4f);
  in.PutAny("barrel", W - 1.2f, 1.4f);
}

void Gunsmith(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Put("gunwall", 3.4f, H - 0.3f);
  in.Put("gunwall", W - 3.4f, H - 0.3f);
  in.Put("shopcounter", W / 2, H - 2.6f);
  in.Owner(W / 2, H - 1.5f);
  in.Hang("wall_lamp", W / 2 - 2);
  in.Hang("wall_lamp", W / 2 + 2);
  in.Put("guncase", W / 2 - 2, 5.6f);
  in.Put("guncase", W / 2 + 2, 5.6f);
  in.Put("workbench", 2.4f, 6.4f);
  in.Put("anvil", 3.8f, 2.3f);  // beside the forge, which would hide it
  in.PutAny("forge", 1.8f, 2.2f);
  in.PutAny("ammocrate", W - 1.6f, 2.6f);
  in.PutAny("ammocrate", W - 1.6f, 3.9f);
  in.PutAny("cratestack", W - 1.5f, 6.6f);
  in.Folk("CH:TV50", "Wes Harlan", "Waiting on a new mainspring. Ezra says Thursday. Ezra said Thursday last Thursday.",
          W - 4, 4.4f, {-1, 1});
  in.Put("rug_brown", W / 2, 2.6f);
}

// --- The saloon

struct Regular {
  Id sprite, name, line;
  Doing does;
};
// The order matters: Guests takes them from the top, the first four in any case and the last two
// only if the riders leave room.
constexpr Regular Regulars[] = {
    {"CH:TV47", "Lucius Vane", "Sit in for a hand, stranger? No? Then stop reading my cards over my shoulder.",
     Doing::Chat},
    {"CH:TV33", "Hank Dewey", "I'm not drunk. I'm resting my eyes with my mouth open.", Doing::Drink},
    {"CH:TV51", "Virgil Stokes", "Tell Wanda I paid. I didn't. Tell her anyway.", Doing::Drink},
    {"CH:TV40", "Shamus Clancy",
     "My brother Fergus says I drink too much. My brother Fergus is out there in the street, sober and wrong.",
     Doing::ChatDrink},
    {"CH:TV46", "Cyrus Pike", "Struck silver in '79. Spent it in here by '80. Best year of my life.", Doing::Drink},
    {"CH:TV42", "Reuben Slade", "I'm a cattle buyer. That's what it says on my card. Don't ask to see the card.",
     Doing::Chat},
};

struct Spot {
  Vec2 at, face;
  bool seated;
};
// Counted from the room's corner. The seats in Spots and the stops of the tray are worked out from
// these, so a table takes them along when it moves; they name it by its index, so the order must
// stay.
constexpr Vec2 Tables[] = {{18, 7}, {19.6f, 3.6f}, {7.6f, 6.2f}, {4.4f, 3.4f}};

// Places are filled in this order. The first ten alternate between a seat at a table and a
// standing place, so even a few guests spread over the room.
std::vector<Spot> Spots(float W, float H) {
  // way is -1 for the left side of the table and 1 for the right, and the guest looks the other
  // way, at the table. Table 0 at x 18 with way -1 gives a seat at 16.6, facing right.
  const auto side = [](int table, float way) {
    return Spot{Tables[table] + Vec2{1.4f * way, 0.1f}, {-way, 0}, Seated};
  };
  return {side(0, -1),
          {{3.6f, H - 3.95f}, Up, false},
          side(0, 1),
          {{0.75f, 6}, Right, false},
          side(1, -1),
          {{W - 0.75f, 7.4f}, Left, false},
          side(1, 1),
          {{5.8f, H - 3.95f}, Up, false},
          side(2, -1),
          {{W / 2 + 3, 1.3f}, {-1, 1}, false},
          {Tables[2] - Vec2{0, 0.8f}, Up, Seated},
          side(3, 1),
          side(2, 1),
          side(3, -1)};
}

// Puts the chair behind the sitter: by 0.15 for a sideways look, by 0.22 for an upward one. A seat
// that faces straight down would get none, and Spots has no such seat.
void Chair(const Hall& in, const Spot& spot) {
  const Vec2 at = spot.at;
  if (spot.face.x != 0) {
    in.Put(spot.face.x > 0 ? "chair_r" : "chair_l", at.x - 0.15f * spot.face.x, at.y + 0.06f);
  }
  if (spot.face.y > 0) in.Put("chair_b", at.x, at.y - 0.22f);
}

// Riders and regulars sit among each other: every third place is for a regular, as long as there are both.
void Guests(const Hall& in) {
  std::vector<const HeroDef*> riders;
  const std::vector<const HeroDef*> inTown = TownRiders(in.w);
  // Takes every second rider, at index 1, 3, 5 and so on; with one rider or none in town the list
  // stays empty.
  for (size_t i = 1; i < inTown.size(); i += 2) riders.push_back(inTown[i]);
  const std::vector<Spot> spots = Spots(in.W, in.H);
  // Regulars fill what the riders leave, but at least 4 and at most all 6. Of 14 places, 8 riders
  // leave 6 regulars, 9 leave 5, and 12 still leave 4, so two riders find no place. The casts to
  // int matter: with more riders than places the difference is negative, and as size_t it would
  // wrap to a huge number.
  const size_t regulars = size_t(Clamp(int(spots.size()) - int(riders.size()), 4, int(std::size(Regulars))));
  size_t rider = 0, regular = 0;
  // Ends when both lists are used up, so places left over get neither guest nor chair. With 3
  // riders and 6 regulars, riders take 0, 1 and 3, regulars 2 and 4 to 8, and the last five places
  // stay empty.
  for (size_t i = 0; i < spots.size() && (rider < riders.size() || regular < regulars); ++i) {
    const Spot& spot = spots[i];
    if (spot.seated) Chair(in, spot);
    const bool keepFree = i % 3 == 2 && regular < regulars;
    if (rider < riders.size() && !keepFree) {
      Npc* n = RiderInTown(in.w, *riders[rider++], in.ToMap(spot.at.x, spot.at.y));
      n->seated = spot.seated;
      n->face = spot.face;
    } else {
      const Regular& who = Regulars[regular++];
      in.Folk(who.sprite, who.name, who.line, spot.at.x, spot.at.y, spot.face, spot.seated)->indoor = who.does;
    }
  }
}

void Staff(const Hall& in) {
  const float W = in.W, H = in.H;
  Npc* nell = in.Folk("CH:TV57", "Nell Carver",
                      "Mind the tray, sugar. Two beers and a rye, and not one of them is yours.", 9.7f, H - 3.3f, Left);
  // The last number is the load: 1 as the bar stop ends, -1 as a table stop ends, so she is loaded
  // on the way out and not on the way back. The bar is listed twice because stops are taken
  // strictly in order.
  const Waypoint bar{in.ToMap(9.7f, H - 3.3f), Left, 3.2f, Doing::Take, 1};
  const auto table = [&](int i) {
    return Waypoint{in.ToMap(Tables[i].x, Tables[i].y + 0.95f), Down, 2.6f, Doing::Serve, -1};
  };
  StartRound(in.w, nell, Doing::Tray, 1.15f, {bar, table(0), bar, table(1)});

  Npc* raney = in.Folk("CH:TV36", "Dutch Raney", "Three girls on one stage. This town is coming up in the world.", 7.3f,
                       H - 3.95f, Up);
  StartRound(
      in.w, raney, Doing::Mug, 1.2f,
      {{in.ToMap(7.3f, H - 3.95f), Up, 7, Doing::Drink}, {in.ToMap(W - 8.4f, H - 4), {1, 0.55f}, 6.5f, Doing::Drink}});

  Npc* billy = in.Folk("CH:TV52", "Billy Tate",
                       "I can't talk and count at the same time. One, two, three. One, two, three.", 12.2f, 6.4f, Down);
  Npc* ada = in.Folk("CH:TV59", "Ada Mercer",
                     "He has stepped on my foot nine times. I'm keeping count for the wedding.", 12.8f, 6.4f, Down);
  billy->indoor = ada->indoor = Doing::Waltz;
  // The couple gets no round, since the waltz update sets both positions itself; the places given
  // above hold only until the first step of the dance.
  in.w.town->waltzes.push_back({.a = billy, .b = ada, .middle = in.ToMap(12.5f, 6.5f)});

  in.Folk("CH:TV48", "Gus Brauer", "I brew it, Wanda waters it, and they still ask for another. Honest work all round.",
          1.4f, 8.1f, Right)
      ->indoor = Doing::ChatDrink;
  in.Folk("CH:TV45", "Cornelius Stagg", "The railroad will be here in two years. I have been saying so for six.", 2.6f,
          8.1f, Left)
      ->indoor = Doing::Chat;
}

void Saloon(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Put("backbar", 5.4f, H - 0.3f);
  in.Put("longbar", 5.4f, H - 3.2f);
  in.Put("longbar_end", 8.4f, H - 3.2f);
  Npc* wanda = in.Owner(5.4f, H - 2.3f);
  const Vec2 behindBar = wanda->pos;
  // All stops share one place, so a speed of 0 is enough: Walk finds her already there and the
  // next task begins. A stop elsewhere would need a speed above 0, or the round would stick.
  StartRound(in.w, wanda, Doing::Walk, 0,
             {{behindBar, Down, 5.4f, Doing::PourBeer},
              {behindBar, Down, 2.4f, Doing::Slide},
              {behindBar, Down, 3.2f, Doing::Wipe},
              {behindBar, Down, 4.4f, Doing::PourRye},
              {behindBar, Down, 2.6f, Doing::Wipe}});
  in.Put("spittoon", 2.4f, H - 4.3f);
  in.Put("spittoon", 9.3f, H - 4.6f);
  in.Put("hatrack", 0.7f, H - 1.2f);
  in.Put("stage", W - 4.6f, H - 0.6f);
  in.Put("dancerb", W - 6.1f, H - 2.5f);
  in.PutAny("dancer", W - 4.6f, H - 2.8f)->variant = 0;
  in.Put("dancerc", W - 3.1f, H - 2.5f);
  in.PutAny("piano", W - 9.6f, H - 1.1f);
  in.PutAny("pianist", W - 9.6f, H - 1.8f);
  in.Folk("CH:TV56", "Clementine Ward", "I know forty songs. They only ever ask for the one about the dead horse.",
          W - 7.8f, H - 2.2f, Down)
      ->indoor = Doing::Sing;
  in.Hang("wall_mounthead", 9.6f);
  in.Hang("wall_clock", 1.6f);
  in.Hang("wall_lamp", 11.6f);
  in.Hang("wall_lamp", W - 7.8f);
  in.Put("rug_red", 12.5f, 6.4f);
  in.Put("rug_brown", 4.4f, 3);
  in.PutAny("lamp", W - 0.7f, 5.4f);
  in.PutAny("lamp", 0.7f, 4.4f);
  in.PutAny("barrel", 1.1f, 1.2f);
  in.PutAny("barrel", 1.8f, 0.9f);
  in.PutAny("cratestack", W - 1.6f, 1.5f);
  for (const Vec2 table : Tables) in.Put("cardtable", table.x, table.y);
  Guests(in);
  Staff(in);
}

// --- The stable

void Stalls(const Hall& in) {
  const float H = in.H;
  // One entry for each stall from left to right. An empty name means a stall without a horse; any
  // other becomes the end of the sprite name, as in horse_ns_black.
  static constexpr Id coats[] = {"dapple", "chestnut", "", "appaloosa", "thoroughbred", "black"};
  struct Pose {
    Id art;
    bool down = false;
  };
  static constexpr Pose poses[] = {
      {"ns"}, {"ne"}, {"nl", true}, {"ns"}, {"nz", true}};  // it stands, eats, lies, sleeps
  // Only the first pose is drawn, and the rest follow in turn. With first at 3 the horses take
  // poses 3, 4, 0, 1, 2.
  const int first = in.w.rng.RangeInt(0, 5);
  int horses = 0;
  for (int i = 0; i < 6; ++i) {
    const float t = 3 * float(i);
    in.Put("stallwall", t + 3, H - 1.5f);
    in.Put("stallrail", t + 0.5f, H - 3);
    in.Put("stallrail", t + 2.5f, H - 3);
    if (coats[i].empty()) {
      in.Put("stallgate_in", t + 1.06f, H - 2.95f);
      in.Put("strawpile", t + 2.1f, H - 1.2f);
      continue;
    }
    in.Put("stallgate", t + 1.5f, H - 3);
    // horses counts filled stalls only, so an empty one uses up no pose. The 5 must match the size
    // of poses. A lying horse is then set 0.4 tiles nearer the rail.
    const auto& [pose, down] = poses[(first + horses++) % 5];
    Extra(in.w, Creature::Horse, "horse_" + std::string(pose) + "_" + std::string(coats[i]),
          in.ToMap(t + 1.5f, H - (down ? 1.9f : 1.5f)), 1, i % 2 ? Left : Right);
    in.Put("bucket", t + 2.6f, H - 2.55f);
  }
}

void Stable(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Put("rug_stablefloor", W / 2, 0);
  for (int i = 0; i < 8; ++i) {
    // Eight panels of 3 tiles, centred at 1.5, 4.5 and so on to 22.5, cover 24 tiles. The first
    // six back the six stalls and alternate between two pictures; the last two are plain.
    in.Put(i < 6 ? "wall_barn" : "wall_barnplain", 1.5f + 3 * float(i), H)->variant = i < 6 ? i % 2 : 0;
  }
  Stalls(in);
  for (const float k : {1.f, 3.f, 5.f}) in.Put("wall_lamp", 3 * k, H - 3.14f, {0.1f, 0.02f});
  in.Put("wall_ladder", 18.8f, H - 0.69f);
  in.Hang("wall_lamp", 19.6f);
  in.Hang("tackwall", 22.3f);
  in.Put("blanketrail", 20.5f, H - 0.7f);
  in.Put("saddlerack", W - 1.1f, H - 2.2f);
  in.Put("saddlerack", W - 1.1f, H - 3.8f);
  in.Put("feedbin", W - 1.2f, 4.8f);
  in.Put("feedsacks", W - 1.3f, 3.3f);
  in.Put("groomkit", 19.4f, 6.1f);

  StartRound(in.w, in.Owner(20.6f, 6.9f), Doing::Walk, 1.1f,
             {{in.ToMap(20.6f, 6.9f), Down, 8},
              {in.ToMap(16.5f, H - 3.7f), Up, 5, Doing::Look},
              {in.ToMap(20.6f, 6.9f), Down, 6},
              {in.ToMap(20.2f, H - 1.5f), Up, 4, Doing::Reach}});

  in.Put("pumptrough", 2.6f, 3.6f);
  in.Put("wheelbarrow", 8.9f, 6.5f);
  in.PutAny("haystack", 16.4f, 1.4f);
  const Prop* hay = in.PutAny("hay", 14.6f, 1.3f);
  // Placed by the hay's own position and size, 0.03 in front of its lower edge, so the cat follows
  // if the hay moves. This is a map place already, so it goes to the free Put and not through
  // Hall.
  Put(in.w, "barncat", hay->pos + Vec2{0.1f, -hay->half.y - 0.03f});
  in.PutAny("hay", 15.4f, 2.5f);
  in.PutAny("hay", 1.2f, 1.3f);
  in.PutAny("wheel", 0.9f, 6.6f);
  in.PutAny("barrel", W - 1, 1.2f);

  Npc* toby = in.Folk("CH:TV35", "Toby Larkin",
                      "Six boxes, five horses, one fork. Guess which one of us does the work.", 7.6f, H - 1.7f, Left);
  // The stops with a place alone are corners at H - 3.6, outside the rails at H - 3: they lead him
  // straight out of the stall and straight back in. Pump turns the load on and Water turns it off,
  // so he is loaded on that one leg only.
  StartRound(in.w, toby, Doing::Carry, 1.25f,
             {{in.ToMap(7.6f, H - 1.7f), Left, 5.5f, Doing::Fork},
              {in.ToMap(7.6f, H - 3.6f)},
              {in.ToMap(8.1f, 6.4f), Right, 2.6f, Doing::Fork},
              {in.ToMap(4, 3.7f), Left, 3.4f, Doing::Pump, 1},
              {in.ToMap(1.5f, H - 3.6f), Up, 2.6f, Doing::Water, -1},
              {in.ToMap(7.6f, H - 3.6f)}});
}

// --- The doctor's

void Doctor(const Hall& in) {
  const float W = in.W, H = in.H;
  in.Put("medcabinet", 1.8f, H - 0.3f);
  in.Put("medcabinet", 3.6f, H - 0.3f);
  in.Hang("wall_eyechart", 5.5f);
  in.Hang("wall_anatomy", 7.5f);
  in.Hang("wall_clock", 8.5f);
  in.Hang("wall_lamp", 10);
  in.Hang("wall_painting", 14.2f);
  in.Put("desk", W - 4.4f, H - 2.6f);
  in.Put("optable", 5.4f, 6.2f);
  in.Put("screen", 7.9f, 6.5f, {0.6f, 0.2f});
  in.Put("skeleton", 1, 5.4f);
  in.Put("washstand", W - 0.8f, H - 2.2f);
  constexpr float beds[] = {5.5f, 3.6f, 1.7f};
  for (int i = 0; i < 3; ++i) in.Put("sickbed", W - 1.9f, beds[i])->variant = (i + 1) % 3;
  in.Put("medtable", W - 0.9f, 4.6f, {0.5f, 0.2f});
  in.Put("bedstool", W - 3.75f, 3.5f);
  in.Folk("CH:TV55", "Abigail Thorne",
          "He says he's dying. He said that last winter too, and the winter before. I bring soup either way.", W - 3.2f,
          3.3f, Right);
  in.PutAny("bench", 3.4f, 2);
  in.Folk("CH:TV31", "Lem Hobart", "It's only a flesh wound. The flesh is mine, though, and I'm attached to it.", 3,
          2.1f, Down, Seated);
  in.Put("plant", W / 2 + 2.2f, 1);
  in.Put("rug_brown", W / 2, 3.6f);

  // pass gives only a place and leaves the rest of the waypoint at its defaults. tend stands about
  // half a tile above a bed and looks down on it: 6 for the bed at 5.5, 4.15 for 3.6, 2.2 for 1.7.
  const auto pass = [&](float x, float y) { return Waypoint{in.ToMap(x, y)}; };
  const auto tend = [&](float y) { return Waypoint{in.ToMap(W - 2.15f, y), Down, 4.6f, Doing::Tend}; };
  // Between beds the way runs through a lane at W - 4.2: out from one, along the lane, in to the
  // next. Without these passes a straight line from tend to tend would cross a bed. The passes at
  // W - 6.1 lead round the desk.
  StartRound(in.w, in.Owner(W - 4.4f, H - 1.6f), Doing::Walk, 1.15f,
             {{in.ToMap(W - 4.4f, H - 1.6f), Down, 5, Doing::Write},
              pass(W - 6.1f, H - 1.6f),
              pass(W - 6.1f, 6),
              tend(6),
              pass(W - 4.2f, 6),
              pass(W - 4.2f, 4.15f),
              tend(4.15f),
              pass(W - 4.2f, 4.15f),
              pass(W - 4.2f, 2.2f),
              tend(2.2f),
              pass(W - 4.2f, 2.2f),
              pass(W - 6.1f, 7.2f),
              {in.ToMap(5.4f, 6.85f), Down, 3.2f, Doing::Scrub},
              {in.ToMap(2.7f, H - 1), Up, 2.6f, Doing::Reach},
              pass(W - 6.1f, H - 1.6f)});
}

}  // namespace

// An id that is not in the table leaves the room unfurnished, without an error. A new house needs
// a function above and a row here.
void PopulateInside(World& w, const Room& room) {
  static constexpr std::pair<Id, void (*)(const Hall&)> rooms[] = {
      {House::Bank, Bank},         {House::Store, Store},   {House::Church, Church}, {House::Sheriff, Sheriff},
      {House::Gunsmith, Gunsmith}, {House::Saloon, Saloon}, {House::Stable, Stable}, {House::Doctor, Doctor}};
  for (const auto& [id, furnish] : rooms) {
    if (id == room.interior) furnish(Hall{w, room});
  }
}

}  // namespace Dravo::Sim::Town
