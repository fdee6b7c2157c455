/*
 * Draws the enemy cards, the boss posters and the logbook from the player's progress. What the
 * player has not met or seen is drawn in a closed form with question marks, decided by Met and
 * NameOf. The list methods carry a running y downwards, add what each block takes and return the
 * end, from which the page sets its scroll height. The logbook has two layouts, an open book and
 * one long sheet by finger, and RideRow gives both the height of a row.
 */
#include <string_view>

#include "engine/App.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Tally.h"
#include "sim/enemies/BossFight.h"
#include "sim/progress/Marks.h"
#include "view/base/Words.h"
#include "view/pages/Faces.h"
#include "view/pages/Ledger.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1800, Inner = Width - 8;
constexpr float HeadHeight = 76;

// Records stand in rows of three.
constexpr int Columns = 3;
constexpr float Gap = 12, CardHeight = 168, CardWidth = (Inner - 2 * Gap) / Columns;

// Rounds the rows up: 4 cards take 2 rows, so y moves by 2 * 180 + 22 = 382. With no cards only
// the 22 is added.
float AfterRecords(float y, size_t n) {
  return y + (CardHeight + Gap) * float((n + Columns - 1) / Columns) + 22;
}

void Record(Node& list, const EnemyDef& who, bool met, const Progress& progress, const std::string& where, float y,
            size_t i) {
  constexpr float side = CardHeight - 24, x = CardHeight + 4, w = CardWidth - x - 20;
  const Spot spot = At(4 + (CardWidth + Gap) * float(i % Columns), y + (CardHeight + Gap) * float(i / Columns),
                       CardWidth, CardHeight);
  if (!met) {
    Picture& card = Inset(list, spot, Tile.Fade(0.8f), ClosedRim);
    Symbol(Inset(card, At(12, 12, side, side), Recess, ClosedRim), "ui_unknown", Centred(side - 12, side - 12));
    Write(card, "? ? ?", Title(28, Faint), At(x, 14, w, 32), Align::MiddleLeft);
    return;
  }
  Picture& card = PaperSheet(list, spot);
  Mugshot(card, At(12, 12, side, side), who, InkSoft);
  WritePlain(card, who.name, Title(26, Ink), At(x, 14, w, 32), Align::MiddleLeft);
  const auto count = [&](const char* label, int n, float below, Color color) {
    WritePlain(card, label, Body(22, InkSoft), At(x, below, 0.66f * w, 32), Align::MiddleLeft);
    WritePlain(card, std::to_string(n), Title(22, color), At(x + 0.66f * w, below, 0.34f * w, 32), Align::MiddleRight);
  };
  const int killedYou = CountOf(progress.deaths, who.id);
  count("Put down", progress.KillsOf(who.id), 46, Ink);
  count("Killed you", killedYou, 74, killedYou > 0 ? InkRed : Ink);
  Text& place = WritePlain(card, where, Body(18, InkSoft), At(x, 106, w, 58), Align::MiddleLeft);
  // The caller has translated the places already, so they are not translated again.
  place.minSize = 14, place.translates = false;
}

void WantedPoster(Node& list, const EnemyDef& boss, const BiomeDef& stop, bool met, bool paid, Engine::Vec2 at) {
  constexpr Color shaded{0.13f, 0.09f, 0.07f, 1};
  Picture& poster = Draw(list, met ? "ui_poster" : "ui_poster_dark", At(at.x, at.y, 304, 456));
  const auto line = [&](std::string text, const Type& type, float y, float h) {
    WritePlain(poster, std::move(text), type, FromTop(y, 282, h)).minSize = 14;
  };
  line("WANTED", Poster(44, met ? Ink : shaded), 27, 58);
  const Spot frame = FromTop(88, 200, 200);
  if (!met) {
    Symbol(Inset(poster, frame, {0.24f, 0.19f, 0.14f, 1}, shaded, 3), "ui_unknown", Centred(192, 192));
    return line("? ? ?", Title(24, shaded), 304, 40);
  }
  Mugshot(poster, frame, boss, Ink).effects[0].offset = {3, 3};
  Text& name = WritePlain(poster, NameOnPaper(boss), Title(20, Ink), FromTop(296, 282, 54));
  name.minSize = 14, name.translates = false;
  // In gold: the sheriff pays in paper, and less.
  Text& reward =
      WritePlain(poster, Money(BountyAt(stop.stage)) + " REWARD", Poster(30, InkRed), FromTop(359, 228, 40, 18));
  reward.minSize = 14;
  // The coin follows the text's measured width, capped at the 228 of its box: a width of 160 puts
  // it at -84, and the cap keeps it at -118 or nearer.
  Icon(poster, "pk_coin", FromTop(363, 32, 32, -std::min(reward.PreferredWidth(), 228.f) / 2 - 4));
  line("HP " + std::to_string(BossHp(boss)), Body(20, Ink), 400, 22);
  line(stop.name, Body(18, InkSoft), 422, 20);
  if (paid) Stamp(poster, "PAID", 40, {Top, {56, -256}, {170, 50}});
}

}  // namespace

// The prefix must fit the kind, because bosses and other enemies are looked up under different
// marks.
bool LedgerPage::Met(const EnemyDef& who) const {
  return HasSeen(progress, (who.boss ? "boss:" : "enemy:") + who.id);
}

std::string LedgerPage::NameOf(const BiomeDef& stop) const {
  return HasSeen(progress, "biome:" + stop.key) ? stop.name : "? ? ?";
}

// Each stop with enemies gets a group of them, followed by one group for those that are tied to no
// stop. An enemy that lives at two stops has a card under both, with the same list of places.
float LedgerPage::EnemyRecords(Node& list) const {
  const auto places = [&](const std::string& id) {
    std::string text;
    for (const BiomeDef& stop : Content::Biomes) {
      const bool there = Has(stop.enemies, id);
      // Only stops the player has seen are named, so a card gives no other stop away.
      if (!there || !HasSeen(progress, "biome:" + stop.key)) continue;
      text += (text.empty() ? "" : "\n") + Words::Translated(stop.name) + " (" +
              Words::Translated("stop " + std::to_string(stop.stage + 1)) + ")";
    }
    return text;
  };
  float y = 6;
  // The lambda moves the shared y, so the order of the calls is the order on the page.
  const auto group = [&](const std::string& heading, const Names& ids, const auto& where) {
    Heading(list, heading, y, 4, Inner);
    y += HeadHeight;
    for (size_t i = 0; i < ids.size(); i++) {
      const EnemyDef& who = Content::Enemy(ids[i]);
      Record(list, who, Met(who), progress, where(ids[i]), y, i);
    }
    y = AfterRecords(y, ids.size());
  };
  for (const BiomeDef& stop : Content::Biomes) {
    if (!stop.enemies.empty()) group(NameOf(stop), stop.enemies, places);
  }
  group("ANYWHERE", {"hunter_sniper", "hunter", "hunter_brawler", "shopkeeper"}, [](const std::string& id) {
    return Words::Translated(Content::Enemy(id).hunter ? "Any stop, when you are WANTED"
                                                       : "Any general store, if you rob it");
  });
  return y;
}

// Stages count from 0 up to and including LastStage, and one without stops takes no room. Stops of
// the same stage share the width as equal columns.
float LedgerPage::BossPosters(Node& list) const {
  constexpr float poster = 304, pitch = 328;
  float y = 6;
  const int last = progress.LastStage();
  for (int stage = 0; stage <= last; stage++) {
    const std::vector<const BiomeDef*> stops = Content::Route(stage);
    if (stops.empty()) continue;
    Write(list, "Stop " + std::to_string(stage + 1) + " of " + std::to_string(last + 1), Body(20, Muted),
          At(4, y, Inner, 26));
    y += 30;
    const float column = Inner / float(stops.size());
    for (size_t j = 0; j < stops.size(); j++) {
      const BiomeDef& stop = *stops[j];
      const float x = 4 + column * float(j);
      Heading(list, NameOf(stop), y, x, column);
      const int n = stop.boss2.empty() ? 1 : 2;
      // n posters take 328 * n - 24, as the last has no gap behind it. Two in a column of 896 take
      // 632 and start 132 in.
      const float left = x + (column - pitch * float(n) + pitch - poster) / 2;
      for (int i = 0; i < n; i++) {
        const EnemyDef& boss = Content::Enemy(i ? stop.boss2 : stop.boss);
        WantedPoster(list, boss, stop, Met(boss), progress.beaten.contains(boss.id),
                     {left + pitch * float(i), y + HeadHeight});
      }
    }
    // 76 for the heading, 456 for the poster and 34 of space below.
    y += 566;
  }
  return y;
}

// By finger, Build also cuts the logbook's view by this height, so the rows of rides must keep to
// it.
float LedgerPage::RideRow() {
  return Engine::IsTouchDevice() ? 34 : 58.8f;
}

// Who rode and how it ended, below it where, and how long and how hard.
static void OldRide(Node& page, const std::string& ride, const Spot& spot) {
  constexpr std::string_view dot = "   ·   ";
  std::vector<std::string> parts;
  // find gives npos at the last field; substr then takes the rest and the loop ends.
  for (size_t from = 0, to = 0; to != ride.npos; from = to + dot.size()) {
    to = ride.find(dot, from);
    parts.push_back(ride.substr(from, to - from));
  }
  // Exactly five fields from here on: a shorter entry gets empty ones, so the fixed indexes below
  // stay in range.
  parts.resize(5);
  const float half = spot.size.x / 2, line = 29;
  Node& row = AddAt(page, "Ride", spot);
  WritePlain(row, parts[0], Title(22, Ink), At(0, 0, half, line), Align::MiddleLeft);
  WritePlain(row, parts[4], Body(17, InkSoft), At(half, 1, half, line), Align::MiddleRight);
  WritePlain(row, parts[1], Body(20, Ink), At(0, line, 2 * half, line), Align::MiddleLeft);
  WritePlain(row, parts[2] + std::string(dot) + parts[3], Body(20, InkSoft), At(0, 2 * line, 2 * half, line),
             Align::MiddleLeft);
}

// A book: on one page all that was ever done, on the other one the rides. By finger it is a single long page.
float LedgerPage::LifeRecord(Node& list) const {
  constexpr std::pair<const char*, Tally> counters[] = {{"Rides finished or lost", Tally::Runs},
                                                        {"Trails completed", Tally::Wins},
                                                        {"Enemies put down", Tally::Kills},
                                                        {"Rooms cleared", Tally::Rooms},
                                                        {"Bosses beaten", Tally::Bosses},
                                                        {"Chests opened", Tally::Chests},
                                                        {"Gold earned", Tally::Gold},
                                                        {"Secret rooms found", Tally::Secrets},
                                                        {"Items bought", Tally::ShopItems},
                                                        {"Furthest stop", Tally::Floor}};
  constexpr int count = int(std::size(counters));
  const std::vector<std::string>& rides = progress.log.list;
  const bool book = !Engine::IsTouchDevice();
  const float row = RideRow(), room = book ? 740 : 1680;
  // The finger sheet starts with height 0, since its length is known only after the last ride;
  // page.size.y is set at the end.
  Node& page = book ? Book(list, At(0, 0, Width, 740)) : PaperSheet(list, At(0, 0, Width, 0));

  float x = 70, y = book ? 42 : 22;
  const auto head = [&](const char* words) {
    WritePlain(page, words, Title(30, InkRed), At(x, y, room, 44));
    y += 52;
  };
  const auto rule = [&] { Box(page, At(x, y, room, 2), RuledLine); };
  head("LIFETIME");
  const int columns = book ? 1 : 2;
  // Two columns get 840 - 20 = 820 each and leave 40 between them; a single one gets the whole
  // room.
  const float column = room / float(columns) - 20 * float(columns - 1);
  for (int i = 0; i < count; i++) {
    const auto& [name, tally] = counters[i];
    const float at = x + float(i % columns) * (room - column);
    WritePlain(page, name, Body(26, Ink), At(at, y + 4, 0.7f * column, row - 4), Align::MiddleLeft);
    WritePlain(page, std::to_string(progress.Stat(tally)), Title(26, Ink),
               At(at + 0.7f * column, y + 4, 0.3f * column, row - 4), Align::MiddleRight);
    // y moves on only after the last column, so the ten counters must fill whole rows.
    if (i % columns < columns - 1) continue;
    y += row;
    rule();
  }
  // The right page starts at 1800 - 70 - 740 = 990, level with the left one.
  if (book) x = Width - 70 - room, y = 42;
  y += book ? 0 : 30;
  head("LAST RIDES");
  if (rides.empty())
    WritePlain(page, "No rides yet.", Body(24, InkSoft), At(x, y + 4, room, row - 4), Align::MiddleLeft);
  if (book) {  // in two columns
    constexpr int rows = 6;
    constexpr float gap = 44, high = 98;
    const float wide = (room - gap) / 2;
    // Filled column by column from the back of the list: i = 6 opens the second column, and twelve
    // rides fill both.
    for (int i = 0; i < int(rides.size()); i++) {
      const float left = x + float(i / rows) * (wide + gap), top = y + high * float(i % rows);
      OldRide(page, rides[rides.size() - 1 - size_t(i)], At(left, top + 6, wide, high - 8));
      Box(page, At(left, top + high, wide, 2), RuledLine);
    }
    // Build adds 10, which gives the 740 of the book.
    return 730;
  }
  for (auto ride = rides.rbegin(); ride != rides.rend(); ++ride) {
    // A wrapped entry would run into the next row, as the height of a row is fixed.
    WritePlain(page, *ride, Body(22, Ink), At(x, y + 4, room, row - 4), Align::MiddleLeft).wrap = false;
    y += row;
    rule();
  }
  page.size.y = y + (rides.empty() ? row : 0) + 30;
  return page.size.y;
}

}  // namespace Dravo::View
