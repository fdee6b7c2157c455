/*
 * Puts the result of a run into words and numbers and lets them come up one after another on a
 * sheet of paper. The RunResult constructor reads the world; the page works from that result
 * alone. Build places the heading and the buttons, which are not held back, and queues the
 * epitaph, the stats and the items in `parts`. RevealParts goes through that queue by the page's
 * age and waits at the first part that is not due, so a part must be queued behind those with an
 * earlier time. Update relies on what Build has set up.
 */
#include "view/pages/RunEndedPage.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/progress/Progress.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/ItemText.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/pages/Killers.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// The queue is not sorted, so these have to keep the first row behind the epitaph: the epitaph is
// due at 0.66, the first row at 0.7 + 0.16 = 0.86.
constexpr float FirstRowAt = 0.7f, RowInterval = 0.16f;  // seconds
constexpr float ColumnWidth = 1020;

}  // namespace

// === The result

static std::string BountyResult(const WorldState& w) {
  const std::string& boss = w.run.bounty;
  if (boss.empty()) return "-";
  return w.run.bountyDone || w.progress->earned.contains(boss) ? "Cleared" : "Got away";
}

static const char* CauseOfDeath(const WorldState& w) {
  const EnemyDef* killer = Content::FindEnemy(w.lastHurtBy);
  // Has to come before the switch, which does not ask about animals and would call a bite "Cut
  // down" or "Shot dead". Other harm, such as Burn, keeps its own words even when an animal did
  // it.
  if (killer && killer->animal && (w.lastHarm == Harm::Blow || w.lastHarm == Harm::Shot)) return "Bitten to death";
  switch (w.lastHarm) {
    case Harm::Blow:
      return "Cut down";
    case Harm::Shot:
      return "Shot dead";
    case Harm::Blast:
      return "Blown up";
    case Harm::Burn:
      return "Burned to death";
    case Harm::Fall:
      return "Lost down a hole";
    case Harm::Trap:
      return "Caught in a trap";
    case Harm::Rock:
      return "Crushed";
  }
  return "";
}

RunResult::RunResult(const WorldState& w, bool victory, int stopCount, int papers)
    : won(victory), killedBy(victory ? "" : w.lastHurtBy) {
  const RunState& run = w.run;
  const std::string& place = w.CurBiome().name;
  // The brackets around " in " + place are needed: CauseOfDeath returns a plain pointer, and C++
  // cannot add two of those, but it can add one to the std::string that the brackets yield.
  epitaph = victory ? "Five bounties. One rider. No one will ever know your name."
                    : CauseOfDeath(w) + (" in " + place) + ". " +
                          (run.kills > 30 ? "Took plenty with him." : "Didn't take many with him.");
  const auto number = [](int n) { return std::to_string(n); };
  // `floor` counts from 0, so floor 2 of 5 stops reads "3 / 5".
  stats = {{"Floor reached", number(run.floor + 1) + " / " + number(stopCount) + "   (" + place + ")"},
           {"Enemies defeated", number(run.kills)},
           {"Bosses", number(run.bossKills)},
           {"Rooms cleared", number(run.roomsCleared)},
           {"Chests opened", number(run.chestsOpened)},
           {"Gold earned", Money(run.goldEarned)},
           {"Times hit", number(run.timesHurt)},
           {"Time", Clock(int(run.time))},
           {"Bounty", BountyResult(w)},
           {"Gold changed", papers >= 1 ? "+" + PaperDollars(papers) : "-"}};

  const Player& player = w.player;
  for (const WeaponInst& gun : player.weapons) carried.push_back({ItemKind::Weapon, gun.def->id, gun.forge});
  if (player.utility) carried.push_back({ItemKind::Utility, player.utility->id});
  for (const RelicDef* relic : player.relics) carried.push_back({ItemKind::Relic, relic->id});
}

// === The page

// In two columns; the left one is wider, because one of its values names a place.
float RunEndedPage::AddStats(Node& column, float y) {
  const int n = int(result.stats.size()), lines = (n + 1) / 2;
  constexpr float widths[] = {650, 356}, nameWidths[] = {232, 188}, gap = 18;
  const float rowHeight = Engine::IsTouchDevice() ? 36 : 42;
  Node& table = AddAt(column, "Table", FromTop(y, ColumnWidth, rowHeight * float(lines)));
  std::vector<Text*> labels;
  for (int i = 0; i < n; i++) {
    const auto& [name, value] = result.stats[size_t(i)];
    const int side = i / lines;
    const float width = widths[side], nameWidth = nameWidths[side];
    // The right column starts at 1020 - 356 = 664, which is 14 past the end of the left one. `i %
    // lines` starts again at the top, so of ten rows number 5 stands beside number 0.
    Node& row = AddAt(table, "Row", At(side ? ColumnWidth - width : 0, rowHeight * float(i % lines), width, rowHeight));
    Text& label =
        WritePlain(row, name, Body(27, InkSoft), {Left, {nameWidth, 0}, {nameWidth, rowHeight}}, Align::MiddleRight);
    label.pivot = Right;  // a label that `MatchSizes` makes smaller still ends beside its value
    labels.push_back(&label);
    WritePlain(row, value, Body(27, Ink), {Right, {}, {width - nameWidth - gap, rowHeight}}, Align::MiddleLeft);
    parts.push_back({&row, FirstRowAt + RowInterval * float(i + 1)});
  }
  MatchSizes(table, std::move(labels));
  return y + rowHeight * float(lines);
}

// A gun takes the room of two other items.
static int ColumnsOf(const ItemTip::Item& item) {
  return item.kind == ItemKind::Weapon ? 2 : 1;
}

// Breaks the items into rows, and returns how many columns each row takes.
static std::vector<int> RowsOf(const std::vector<ItemTip::Item>& items, int maxColumns) {
  std::vector<int> rows{0};
  for (const ItemTip::Item& item : items) {
    if (rows.back() + ColumnsOf(item) > maxColumns) rows.push_back(0);
    rows.back() += ColumnsOf(item);
  }
  return rows;
}

float RunEndedPage::AddItems(Node& column, float y) {
  const std::vector<ItemTip::Item>& items = result.carried;
  if (items.empty()) return y;
  // Measured from the column's first height, so this has to run before Build shrinks it. The 128
  // left free hold the buttons, which reach 34 + 76 = 110 above the lower edge.
  Node& block = AddAt(column, "Carried", FromTop(y, ColumnWidth, column.size.y - y - 128));
  WritePlain(block, "CARRIED", Label(22, InkRed), FromTop(0, 600, 30));
  // The items are as large as they fit. If even the smallest size is too large, the list scrolls, and shows whole rows.
  const float room = block.size.y - 40;
  const auto rowsAt = [&](float pitch) { return RowsOf(items, int(ColumnWidth / pitch)); };
  // Goes down one unit at a time. Take forty relics by mouse, with 282 units of room: 73 still
  // gives 13 columns and 4 rows, 292 high; 72 gives 14 columns and 3 rows, 216 high, and ends the
  // search. On touch devices the size stays 90.
  float pitch = 90;
  while (!Engine::IsTouchDevice() && pitch > 36 && pitch * float(rowsAt(pitch).size()) > room) pitch--;
  const std::vector<int> rows = rowsAt(pitch);
  const float size = pitch - (Engine::IsTouchDevice() ? 2 : 6),
              visible = std::min(float(rows.size()), std::floor(room / pitch));
  Node& list = Scroll(block, FromTop(34, ColumnWidth, 3 + pitch * visible), 3 + pitch * float(rows.size())).content;
  size_t row = 0;
  int used = 0;  // columns of this row
  for (const ItemTip::Item& item : items) {
    // `rows` was counted from the same items in the same order, so a full row is met exactly. The
    // step is taken only when another item follows, so `row` does not run past the end.
    if (used == rows[row]) row++, used = 0;
    const ItemText about = Describe(item.kind, item.id);
    const float columns = float(ColumnsOf(item)), x = pitch * (float(used) + (columns - float(rows[row])) / 2);
    // A gun's slot is one pitch wider, which also covers the gap between two slots: at a pitch of
    // 90 by mouse it is 84 + 90 = 174, just as much as 84 + 6 + 84.
    const Spot spot = FromTop(3 + pitch * float(row), size + pitch * (columns - 1), size, x);
    tip->Add(Slot(list, spot, about.sprite, RarityColor(about.rarity)), item);
    used += ColumnsOf(item);
  }
  parts.push_back({&block, FirstRowAt + RowInterval * float(result.stats.size() + 1)});
  return y + 37 + pitch * visible;
}

void RunEndedPage::AddKiller(Node& paper) {
  const Killer killer = KillerOf(result.killedBy);
  Picture& card = Box(paper, {Right, {-44, 30}, {390, 600}}, {0.88f, 0.8f, 0.63f, 1});
  card.effects.push_back({Ink, {2, 2}});
  WritePlain(card, "PUT IN THE GROUND BY", Label(24, InkRed), FromTop(28, 352, 34));
  const Spot frame = FromTop(76, 280, 280);
  const std::string name(killer.enemy ? Art::PersonName(killer.enemy->sprite) : "");
  // An empty name, which is also what a missing enemy gives, skips the search. Without a portrait
  // the frame shows a mugshot of the enemy, or the killer's picture if there is no enemy.
  const Sprite* portrait = name.empty() ? nullptr : Art::TryGet("killer_" + name);
  if (portrait) {
    Box(Inset(card, frame, {0.8f, 0.71f, 0.52f, 1}, Ink), Centred(280, 280), {}).sprite = portrait;
  } else {
    killer.enemy ? Mugshot(card, frame, *killer.enemy, Ink) : FigureFrame(card, frame, killer.picture, Ink);
  }
  WritePlain(card, killer.name, Label(30, Ink), FromTop(374, 352, 76));
  WritePlain(card, killer.epitaph, Body(22, InkSoft), FromTop(456, 340, 116), Align::UpperCentre);
}

void RunEndedPage::Build(Node& root) {
  // Beside the paper one sees the winner riding home, below the fireworks. On touch devices the paper fills the screen.
  const float offsetX = result.won && !Engine::IsTouchDevice() ? 350 : 0;
  scene.offsetX = -1.1f * offsetX;
  if (result.won) AddGallop(root, scene);
  Fill(root, result.won ? Color{0.05f, 0.02f, 0.01f, 0.25f} : Color{0.07f, 0.03f, 0.02f, 0.94f});
  if (result.won) offsetX > 0 ? fireworks.emplace(root, -0.74f, -0.46f) : fireworks.emplace(root, -0.76f, 0.76f);
  tip.emplace(root);
  const bool killed = !result.killedBy.empty();
  const float height = Engine::IsTouchDevice() ? 840 : 880;
  Picture& paper = GrowForTouch(PaperSheet(root, Centred(killed ? 1540 : 1100, height, offsetX)));
  if (killed) AddKiller(paper);
  Node& column = AddAt(paper, "Column", FromTop(0, ColumnWidth, height, killed ? -210 : 0));
  heading = &WritePlain(column, result.won ? "THE FRONTIER IS SAFE ONCE MORE" : "HERE LIES A STRANGER",
                        Headline(96, result.won ? Ink : InkRed), FromTop(30, ColumnWidth, 100));
  heading->minSize = 36;
  Text& epitaph = WritePlain(column, "<i>" + result.epitaph + "</i>", Body(28, Ink), FromTop(136, ColumnWidth, 40));
  epitaph.minSize = 16;
  Node& buttons = AddAt(column, "Ways", FromBottom(34, 880, 76));
  // Starts the queue afresh, so it must stand before AddStats and AddItems, which append to it.
  // `buttons` is left out on purpose of the order below: what is not in the queue is not hidden at
  // the end of Build.
  parts = {{&epitaph, 0.66f}};
  OnPress(Button(buttons, Words::BackToTown, {Left, {}, {420, 76}}), toTown);
  OnPress(Button(buttons, "Main Menu", {Right, {}, {420, 76}}), toTitle);
  const float end = AddItems(column, AddStats(column, 198) + 22);
  // The 140 leave 30 between the content and the buttons. With ten stats, no items and no killer
  // the paper is 430 + 140 = 570 high; with a killer it is at least 700, because the card alone
  // takes 600.
  if (!Engine::IsTouchDevice()) paper.size.y = column.size.y = std::max(end + 140, killed ? 700.f : 0);
  for (const Part& part : parts) part.node->Show(false);
}

void RunEndedPage::RevealParts() {
  heading->scale = Vec2{1, 1} * (1.15f - 0.15f * EaseOutBack(2 * age));
  while (revealed < parts.size() && age >= parts[revealed].at) {
    parts[revealed].node->Show(true);
    revealed++;
    Snd::Play("TypeTick", 0.5f, revealed == parts.size() ? 0.9f : 1.2f);
  }
}

void RunEndedPage::Update(float) {
  constexpr size_t readable = 2;  // the epitaph and the first number: the last reload of a fight closes nothing
  // The first number comes at 0.86 seconds, and R is asked before RevealParts, so it works from
  // the next frame on. Nothing of the page is used after `toTown`.
  if (revealed >= readable && Engine::Pressed(Engine::Key::R)) return toTown();
  RevealParts();
  tip->Update();
}

}  // namespace Dravo::View
