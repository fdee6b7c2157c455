/*
 * Lists the player's past runs on leaves of nine rows, below a tally of what killed him. Build
 * fetches the runs, brings the open leaf into range, and draws the card, the tally and the rows of
 * that leaf; the arrows change the leaf and ask for a rebuild. The leaf is static, so it outlives
 * the page and may be out of range for the list that Build finds next time.
 */
#include "view/pages/GraveyardPage.h"

#include <algorithm>
#include <map>

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/History.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/pages/Killers.h"
#include "view/pages/TownCommon.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// Nine rows fit the shorter sheet, the one with arrows below it: the last starts at 570 and ends
// at 632 of 646.
constexpr int RowsPerLeaf = 9;

void AddRide(Node& page, const OldRun& run, int line) {
  Node& row = AddAt(page, "Grave", At(18, 10 + 70 * float(line), 1160, 62));
  if (line < RowsPerLeaf - 1) Box(row, FromBottom(-5, 1160, 2), Ink.Fade(0.28f));
  const auto& riders = Content::Heroes;
  // A run keeps only the hero's name. If no hero in the content has it, the row shows an empty
  // frame beside the name.
  const auto rider = std::find_if(riders.begin(), riders.end(), [&](const HeroDef& r) { return r.name == run.hero; });
  const Spot portrait = At(6, 4, 54, 54);
  rider == riders.end() ? FigureFrame(row, portrait, nullptr, OpenRim) : Portrait(row, portrait, *rider, OpenRim);
  WritePlain(row, run.hero, Label(22, Ink), At(72, 1, 190, 30), Align::MiddleLeft);

  // On touch devices the letters are larger, so the stop stands on the first line, beside the rider's name.
  const std::string stop = Words::Translated(run.biome), where = Engine::IsTouchDevice() ? "" : "  ·  " + stop;
  if (Engine::IsTouchDevice())
    WritePlain(row, stop, Body(20, InkSoft), At(262, 1, 330, 30), Align::MiddleRight).translates = false;
  // The ending for any run neither won nor lost; the cases below replace it. It is put together
  // from pieces already translated, so the label must not be translated again.
  std::string end = Words::Translated("Turned back") + where;
  Color color = InkSoft;
  if (run.how == RideEnd::Won) {
    end = Words::Translated("Rode the whole trail and came home."), color = InkGreen;
  } else if (run.how == RideEnd::Lost) {
    end = Words::Translated("Died") + where, color = InkRed;
    // A lost run without a recorded cause keeps the plain "Died". A killer with neither enemy nor
    // picture is named but gets no frame.
    if (!run.cause.empty()) {
      const Killer killer = KillerOf(run.cause);
      const std::string who = Words::Translated(killer.name);
      end = Words::Translated("Killed by") + " " + WithoutEpithet(who) + where;
      const Spot frame = At(604, 4, 54, 54);
      if (killer.enemy) {
        Mugshot(row, frame, *killer.enemy, OpenRim);
      } else if (killer.picture) {
        FigureFrame(row, frame, killer.picture, OpenRim);
      }
    }
  }
  Text& ending = WritePlain(row, end, Body(20, color), At(72, 34, 520, 26), Align::MiddleLeft);
  ending.translates = ending.wrap = false;

  // The numbers are set from left to right, and x moves on by each width: kills at 690, gold at
  // 798, time at 930. Without gold the time moves up to 798, while the score keeps its place at
  // the right edge.
  float x = 690;
  const auto addNumber = [&](const char* icon, const std::string& value, float width) {
    if (icon) Icon(row, icon, At(x, 15, 32, 32));
    WritePlain(row, value, Label(22, Ink), At(icon ? x + 38 : x, 14, width - 42, 34), Align::MiddleLeft);
    x += width;
  };
  addNumber("ui_skull", std::to_string(run.kills), 108);
  // A negative gold or score means that there is none to show; 0 is shown.
  if (run.gold >= 0) addNumber("pk_coin", Money(run.gold), 132);
  addNumber(nullptr, Clock(run.secs), 118);
  if (run.score >= 0)
    WritePlain(row, WithCommas(run.score), Label(22, InkRed), At(1020, 14, 128, 34), Align::MiddleRight);
}

}  // namespace

// How many runs ended in death, and the five killers with the most of them.
void GraveyardPage::AddDeathTally(Node& card) const {
  // Several causes can belong to one group, so their counts are added up. The keys only view their
  // text, which has to stay alive until the tiles are built.
  std::map<std::string_view, int> deaths;
  for (const auto& [cause, times] : progress.deaths) deaths[CauseGroup(cause)] += times;
  std::vector<std::pair<std::string_view, int>> killers(deaths.begin(), deaths.end());
  // The map hands over the groups in order of name, and a stable sort keeps that order among equal
  // counts, so ties always come out the same way.
  std::stable_sort(killers.begin(), killers.end(), [](const auto& a, const auto& b) { return a.second > b.second; });
  int total = 0;
  // Counts every group, also those that get no tile below.
  for (const auto& [cause, times] : killers) total += times;
  Symbol(card, "ui_skull", At(600, 40, 46, 46));
  Write(card, std::to_string(total), Label(34), At(654, 40, 80, 46), Align::MiddleLeft);
  for (size_t i = 0; i < std::min<size_t>(killers.size(), 5); i++) {
    const Killer killer = KillerOf(killers[i].first);
    const Spot frame = At(740 + 82 * float(i), 28, 72, 72);
    Picture& tile =
        killer.enemy ? Mugshot(card, frame, *killer.enemy, OpenRim) : FigureFrame(card, frame, killer.picture, OpenRim);
    Picture& count = Box(tile, {BottomRight, {}, {34, 24}}, {0.05f, 0.03f, 0.02f, 0.8f});
    Write(count, "x" + std::to_string(killers[i].second), Label(17, Gold), Centred(34, 24));
  }
}

void GraveyardPage::Build(Node& root) {
  const std::vector<OldRun> runs = OldRuns(progress);
  // Rounds up: 18 runs fill 2 leaves, 19 need 3, and none give 0.
  const int leaves = (int(runs.size()) + RowsPerLeaf - 1) / RowsPerLeaf;
  // The inner max keeps the upper bound at 0 when there are no runs. If leaf was 2 and only 9 runs
  // are listed, it becomes 0.
  leaf = Sim::Clamp(leaf, 0, std::max(leaves - 1, 0));

  Picture& card = TownCard(*this, root, 1240, 860);
  Write(card, "The Graveyard", Label(40, Gold), At(44, 30, 520, 52), Align::MiddleLeft);
  Write(card, "Your old adventures, newest first.", Body(22, Muted), At(46, 84, 520, 30), Align::MiddleLeft);
  AddDeathTally(card);
  // With one leaf the sheet takes the room of the arrows; with more it ends at 768, just above
  // them at 776.
  Picture& stones = PaperSheet(card, At(22, 122, 1196, leaves < 2 ? 708 : 646));
  if (runs.empty()) {
    Icon(stones, "prop_gravecross_v0", Centred(260, 260, 0, 70));
    WritePlain(stones, "No stone has your name on it yet. Ride out, and one will.", Body(30, Ink),
               Centred(1152, 60, 0, -130));
  }
  // The second condition ends the last leaf early: with 19 runs, leaf 2 shows only run 18, counted
  // from 0.
  for (int i = 0; i < RowsPerLeaf && i + leaf * RowsPerLeaf < int(runs.size()); i++) {
    AddRide(stones, runs[size_t(i + leaf * RowsPerLeaf)], i);
  }
  if (leaves < 2) return;
  const auto addArrow = [&](const char* label, float x, int step, bool enabled) {
    Picture& button = Button(card, label, At(x, 776, 64, 52), 28);
    // The step needs no check here: an arrow that would leave the range is disabled below, and
    // Build clamps the leaf as well.
    OnPress(button, [this, step] {
      leaf += step;
      Snd::Play("UiMove", 0.7f);
      Rebuild();
    });
    if (!enabled) Disable(button);
  };
  addArrow("<", 470, -1, leaf > 0);
  Write(card, std::to_string(leaf + 1) + " / " + std::to_string(leaves), Label(24), At(550, 776, 140, 52));
  addArrow(">", 706, 1, leaf < leaves - 1);
}

}  // namespace Dravo::View
