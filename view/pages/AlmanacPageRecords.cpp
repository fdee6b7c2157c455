/*
 * Fills the almanac's tabs of enemies, bosses and the logbook from the player's progress. Enemies
 * are grouped by stop on cards, bosses hang as posters in the order of the trail, and the logbook
 * lists totals and past rides. What the player has not met or visited is shown with question
 * marks, as decided by Met and StopName. Each tab moves a y downwards as it adds nodes and returns
 * the height that the page needs for scrolling.
 */
#include <string_view>

#include "engine/App.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Tally.h"
#include "sim/enemies/Spawning.h"
#include "sim/progress/History.h"
#include "sim/progress/Marks.h"
#include "sim/trail/Pickups.h"
#include "view/base/Words.h"
#include "view/pages/AlmanacPage.h"
#include "view/pages/Killers.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1800, Inner = Width - 8;
constexpr float HeadingHeight = 76;

// The cards of enemies
constexpr int Columns = 3;
// Three cards and two gaps fill the inner width: (1792 - 24) / 3 is a little over 589.
constexpr float Gap = 12, CardHeight = 168, CardWidth = (Inner - 2 * Gap) / Columns;

// Rounds up to whole rows: 7 cards need 3 rows, which take 3 * 180 + 22 = 562.
float EndOfCards(float y, size_t n) {
  return y + (CardHeight + Gap) * float((n + Columns - 1) / Columns) + 22;
}

void AddEnemyCard(Node& list, const EnemyDef& who, bool met, const Progress& progress, const std::string& where,
                  float y, size_t i) {
  constexpr float portrait = CardHeight - 24, x = CardHeight + 4, w = CardWidth - x - 20;
  const Spot spot = At(4 + (CardWidth + Gap) * float(i % Columns), y + (CardHeight + Gap) * float(i / Columns),
                       CardWidth, CardHeight);
  // Leaves before the name, the counts and the places are written, so an unmet enemy gives nothing
  // away.
  if (!met) {
    Picture& card = Inset(list, spot, Tile.Fade(0.8f), ClosedRim);
    Symbol(Inset(card, At(12, 12, portrait, portrait), Recess, ClosedRim), "ui_unknown",
           Centred(portrait - 12, portrait - 12));
    Write(card, "? ? ?", Label(28, Faint), At(x, 14, w, 32), Align::MiddleLeft);
    return;
  }
  Picture& card = PaperSheet(list, spot);
  Mugshot(card, At(12, 12, portrait, portrait), who, InkSoft);
  WritePlain(card, who.name, Label(26, Ink), At(x, 14, w, 32), Align::MiddleLeft);
  // The label gets two thirds of the line and the number the rest, so a long label cannot run into
  // the number.
  const auto addCount = [&](const char* label, int n, float lineY, Color color) {
    WritePlain(card, label, Body(22, InkSoft), At(x, lineY, 0.66f * w, 32), Align::MiddleLeft);
    WritePlain(card, std::to_string(n), Label(22, color), At(x + 0.66f * w, lineY, 0.34f * w, 32), Align::MiddleRight);
  };
  const int killedYou = CountOf(progress.deaths, who.id);
  addCount("Put down", progress.KillsOf(who.id), 46, Ink);
  addCount("Killed you", killedYou, 74, killedYou > 0 ? InkRed : Ink);
  Text& place = WritePlain(card, where, Body(18, InkSoft), At(x, 106, w, 58), Align::MiddleLeft);
  // `where` comes in already translated, in pieces, so it must not be looked up again as a whole.
  place.minSize = 14, place.translates = false;
}

// A boss that was not met hangs on the dark poster with question marks. `paid` has no effect
// there, because the stamp comes after the early return.
void AddPoster(Node& list, const EnemyDef& boss, const BiomeDef& stop, bool met, bool paid, Vec2 at) {
  constexpr Color shaded{0.13f, 0.09f, 0.07f, 1};
  Picture& poster = Draw(list, met ? "ui_poster" : "ui_poster_dark", At(at.x, at.y, 304, 456));
  const auto line = [&](std::string text, const Lettering& type, float y, float h) {
    WritePlain(poster, std::move(text), type, FromTop(y, 282, h)).minSize = 14;
  };
  line("WANTED", Headline(44, met ? Ink : shaded), 27, 58);
  const Spot frame = FromTop(88, 200, 200);
  if (!met) {
    Symbol(Inset(poster, frame, {0.24f, 0.19f, 0.14f, 1}, shaded, 3), "ui_unknown", Centred(192, 192));
    return line("? ? ?", Label(24, shaded), 304, 40);
  }
  Mugshot(poster, frame, boss, Ink).effects[0].offset = {3, 3};
  Text& name = WritePlain(poster, PosterName(boss), Label(20, Ink), FromTop(296, 282, 54));
  name.minSize = 14, name.translates = false;
  // The reward goes by the stage of the stop, so two bosses of one stop are worth the same.
  line(Money(RewardAt(stop.stage)) + " REWARD", Headline(30, InkRed), 359, 40);
  line("HP " + std::to_string(PosterHp(boss)), Body(20, Ink), 400, 22);
  line(stop.name, Body(18, InkSoft), 422, 20);
  if (paid) Stamp(poster, "PAID", 40, {Top, {56, -256}, {170, 50}});
}

}  // namespace

// Bosses and other enemies are recorded under different prefixes, so the key has to follow the
// kind.
bool AlmanacPage::Met(const EnemyDef& who) const {
  return HasSeen(progress, (who.boss ? "boss:" : "enemy:") + who.id);
}

std::string AlmanacPage::StopName(const BiomeDef& stop) const {
  return HasSeen(progress, "biome:" + stop.key) ? stop.name : "? ? ?";
}

float AlmanacPage::AddEnemies(Node& list) const {
  // Names every stop where this enemy lives, but only those the player has seen. An enemy of two
  // stops has a card under both headings, and each card lists both stops.
  const auto stopsOf = [&](const std::string& id) {
    std::string text;
    for (const BiomeDef& stop : Content::Biomes) {
      const bool there = Has(stop.enemies, id);
      if (!there || !HasSeen(progress, "biome:" + stop.key)) continue;
      // Stages count from 0 and the player from 1. The name and the number are translated apart,
      // as the joined text is in no dictionary.
      text += (text.empty() ? "" : ", ") + Words::Translated(stop.name) + " (" +
              Words::Translated("stop " + std::to_string(stop.stage + 1)) + ")";
    }
    return text;
  };
  float y = 6;
  // Moves the shared y past the heading and then past the cards, so the groups follow one another
  // in the order of the calls. `where` is a template parameter, since the two functions passed in
  // have different types.
  const auto addGroup = [&](const std::string& heading, const Names& ids, const auto& where) {
    Heading(list, heading, y, 4, Inner);
    y += HeadingHeight;
    for (size_t i = 0; i < ids.size(); i++) {
      const EnemyDef& who = Content::Enemy(ids[i]);
      AddEnemyCard(list, who, Met(who), progress, where(ids[i]), y, i);
    }
    y = EndOfCards(y, ids.size());
  };
  for (const BiomeDef& stop : Content::Biomes) {
    if (!stop.enemies.empty()) addGroup(StopName(stop), stop.enemies, stopsOf);
  }
  // These belong to no stop. The hunter flag of each decides which of the two explanations its
  // card gets.
  addGroup("ANYWHERE", {"hunter_sniper", "hunter", "hunter_brawler", "shopkeeper"}, [](const std::string& id) {
    return Words::Translated(Content::Enemy(id).hunter ? "Any stop, when you are WANTED"
                                                       : "Any general store, if you rob it");
  });
  return y;
}

float AlmanacPage::AddBosses(Node& list) const {
  constexpr float poster = 304, pitch = 328;
  float y = 6;
  for (int stage = 0; stage <= progress.LastStage(); stage++) {
    const std::vector<const BiomeDef*> stops = Content::Route(stage);
    if (stops.empty()) continue;
    Write(list, StopNumber(progress, stage), Body(20, Muted), At(4, y, Inner, 26));
    y += 30;
    // Stops that lie at the same stage share the width evenly, side by side.
    const float column = Inner / float(stops.size());
    for (size_t j = 0; j < stops.size(); j++) {
      const BiomeDef& stop = *stops[j];
      const float x = 4 + column * float(j);
      Heading(list, StopName(stop), y, x, column);
      const int n = stop.boss2.empty() ? 1 : 2;
      // Centres the posters in the column. A single stop with two posters has a column of 1792, so
      // they start at (1792 - 656 + 24) / 2 = 580. They are 632 wide, which leaves 580 on the
      // right as well.
      const float left = x + (column - pitch * float(n) + pitch - poster) / 2;
      for (int i = 0; i < n; i++) {
        const EnemyDef& boss = Content::Enemy(i ? stop.boss2 : stop.boss);
        AddPoster(list, boss, stop, Met(boss), progress.beaten.contains(boss.id),
                  {left + pitch * float(i), y + HeadingHeight});
      }
    }
    // The heading takes 76 and the poster 456, which leaves 34 before the next stage.
    y += 566;
  }
  return y;
}

// Build uses the same height to scroll by whole rows, so both must take it from here.
float AlmanacPage::LogRowHeight() {
  return Engine::IsTouchDevice() ? 34 : 58.8f;
}

// An old ride in three lines: the rider and how the ride ended, the stop, then the time and the kills.
static void AddOldRide(Node& page, const std::string& ride, const Spot& spot) {
  // A ride with fewer parts than expected gets empty texts instead of a read beyond the end.
  const auto text = [parts = LogParts(ride)](size_t i) { return i < parts.size() ? std::string(parts[i]) : ""; };
  const float half = spot.size.x / 2, line = 29;
  Node& row = AddAt(page, "Ride", spot);
  WritePlain(row, text(0), Label(22, Ink), At(0, 0, half, line), Align::MiddleLeft);
  WritePlain(row, text(4), Body(17, InkSoft), At(half, 1, half, line), Align::MiddleRight);
  WritePlain(row, text(1), Body(20, Ink), At(0, line, 2 * half, line), Align::MiddleLeft);
  WritePlain(row, text(2) + std::string(LogDot) + text(3), Body(20, InkSoft), At(0, 2 * line, 2 * half, line),
             Align::MiddleLeft);
}

// An open book: totals on the left page, the last rides on the right. On touch devices it is one long page.
float AlmanacPage::AddLogbook(Node& list) const {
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
  const float rowHeight = LogRowHeight(), room = book ? 740 : 1680;
  // The book has a fixed height. The sheet starts with none and gets its own at the end, when the
  // number of rows is known.
  Node& page = book ? Book(list, At(0, 0, Width, 740)) : PaperSheet(list, At(0, 0, Width, 0));

  float x = 70, y = book ? 42 : 22;
  const auto addHeading = [&](const char* words) {
    WritePlain(page, words, Label(30, InkRed), At(x, y, room, 44));
    y += 52;
  };
  const auto addRule = [&] { Box(page, At(x, y, room, 2), RuledLine); };
  addHeading("LIFETIME");
  const int columns = book ? 1 : 2;
  // One column of 740 in the book. On touch devices there are two of 1680 / 2 - 20 = 820, and the
  // second starts 860 further right, which leaves 40 between them.
  const float column = room / float(columns) - 20 * float(columns - 1);
  for (int i = 0; i < count; i++) {
    const auto& [name, tally] = counters[i];
    const float at = x + float(i % columns) * (room - column);
    WritePlain(page, name, Body(26, Ink), At(at, y + 4, 0.7f * column, rowHeight - 4), Align::MiddleLeft);
    WritePlain(page, std::to_string(progress.Stat(tally)), Label(26, Ink),
               At(at + 0.7f * column, y + 4, 0.3f * column, rowHeight - 4), Align::MiddleRight);
    // Only the last column of a row moves y on. The number of counters must therefore be a
    // multiple of the columns, or the last row would be written over; 10 works for both layouts.
    if (i % columns < columns - 1) continue;
    y += rowHeight;
    addRule();
  }
  // The right page: it starts at 1800 - 70 - 740 = 990, and y returns to the top.
  if (book) x = Width - 70 - room, y = 42;
  y += book ? 0 : 30;
  addHeading("LAST RIDES");
  if (rides.empty())
    WritePlain(page, "No rides yet.", Body(24, InkSoft), At(x, y + 4, room, rowHeight - 4), Align::MiddleLeft);
  if (book) {
    constexpr int rowsInColumn = 6;
    constexpr float gap = 44, rideHeight = 98;
    const float rideWidth = (room - gap) / 2;
    // The newest ride is last in the list and comes first here. Six go into each column, so the
    // seventh newest starts the second one, at 990 + 348 + 44 = 1382.
    for (int i = 0; i < int(rides.size()); i++) {
      const float left = x + float(i / rowsInColumn) * (rideWidth + gap),
                  top = y + rideHeight * float(i % rowsInColumn);
      AddOldRide(page, rides[rides.size() - 1 - size_t(i)], At(left, top + 6, rideWidth, rideHeight - 8));
      Box(page, At(left, top + rideHeight, rideWidth, 2), RuledLine);
    }
    return 730;
  }
  for (auto ride = rides.rbegin(); ride != rides.rend(); ++ride) {
    // Without wrapping, each ride keeps to one row, as the rules between the rows and the
    // scrolling by rows need it.
    WritePlain(page, *ride, Body(22, Ink), At(x, y + 4, room, rowHeight - 4), Align::MiddleLeft).wrap = false;
    y += rowHeight;
    addRule();
  }
  // With no rides the loop above adds nothing, so the row for the words "No rides yet." is added
  // here.
  page.size.y = y + (rides.empty() ? rowHeight : 0) + 30;
  return page.size.y;
}

}  // namespace Dravo::View
