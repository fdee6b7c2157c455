/*
 * Turns a finished run into text and shows it on a sheet that uncovers itself piece by piece.
 * RunResult does the reading from the world; the page works from that result alone. Build lays
 * everything out and lists what has to appear in `parts`, with a time beside it, and Reveal walks
 * that list as the page ages. Reveal stops at the first part that is not due, so parts must be
 * added in the order of their times. Build has to come before Update, which uses `heading` and
 * `tip` unchecked.
 */
#include "view/pages/RunEnded.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/progress/Progress.h"
#include "sim/world/Events.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/ItemText.h"
#include "view/base/Snd.h"
#include "view/pages/Faces.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float RowEvery = 0.16f;

}  // namespace

// === What it tells

static std::string BountyWord(const WorldState& world) {
  const std::string& boss = world.run.bounty;
  if (boss.empty()) return "-";
  return world.run.bountyDone || world.progress->earned.contains(boss) ? "Cleared" : "Got away";
}

static std::string Death(const WorldState& world) {
  const EnemyDef* killer = Content::FindEnemy(world.killedBy);
  // Only shots and blows are worded differently for an animal; one that kills with fire still
  // gives "Burned to death". If no enemy is found, the killer counts as no animal.
  const bool beast = killer && killer->animal;
  switch (world.killedHow) {
    case Harm::Shot:
      return beast ? "Bitten to death" : "Shot dead";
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
    case Harm::Blow:
      return beast ? "Bitten to death" : "Cut down";
  }
  return "Dead";
}

RunResult::RunResult(const WorldState& world, bool victory, int stops, int papers)
    : won(victory), killedBy(victory ? "" : world.killedBy) {
  const RunState& run = world.run;
  const std::string& place = world.CurBiome().name;
  epitaph = "Five bounties. One rider. No one will ever know your name.";
  if (!victory) {
    // Without a hero the sentence falls back to "him". The kills have to pass 30: exactly 30 still
    // reads "Didn't take many with", 31 reads "Took plenty with".
    const bool woman = world.player.hero && world.player.hero->woman;
    epitaph = Death(world) + " in " + place + ". " + (run.kills > 30 ? "Took plenty with " : "Didn't take many with ") +
              (woman ? "her." : "him.");
  }
  const auto number = [](int n) { return std::to_string(n); };
  rows = {{"Floor reached", number(run.floor + 1) + " / " + number(stops) + "   (" + place + ")"},
          {"Enemies defeated", number(run.kills)},
          {"Bosses", number(run.bossKills)},
          {"Rooms cleared", number(run.roomsCleared)},
          {"Chests opened", number(run.chestsOpened)},
          {"Gold earned", Money(run.goldEarned)},
          {"Times hit", number(run.hits)},
          {"Time", Clock(int(run.time))},
          {"Bounty", BountyWord(world)},
          {"Gold changed", papers >= 1 ? "+" + Money(papers) + " paper" : "-"}};

  const Player& rider = world.player;
  for (const WeaponInst& gun : rider.weapons) carried.push_back({ItemKind::Weapon, gun.def->id, gun.forge});
  if (rider.utility) carried.push_back({ItemKind::Utility, rider.utility->id});
  for (const RelicDef* relic : rider.relics) carried.push_back({ItemKind::Relic, relic->id});
}

// === The page

// Returns where it ends. In two columns, which leaves room for larger belongings.
float RunEndedPage::Table(Node& column, float y) {
  // Rounded up, so an odd number would give the left column one row more. Ten rows make five
  // lines: 0 to 4 stand left, 5 to 9 right.
  const int n = int(result.rows.size()), lines = (n + 1) / 2;
  // What stands left is longer: the name of a place.
  constexpr float wide[] = {650, 356}, names[] = {232, 188}, gap = 18;
  const float high = Engine::IsTouchDevice() ? 36 : 42;
  Node& table = AddAt(column, "Table", FromTop(y, 1020, high * float(lines)));
  std::vector<Text*> labels;
  for (int i = 0; i < n; i++) {
    const auto& [name, value] = result.rows[size_t(i)];
    const int side = i / lines;
    const float all = wide[side], half = names[side];
    Node& row = AddAt(table, "Row", At(side ? 1020 - all : 0, high * float(i % lines), all, high));
    Text& label = WritePlain(row, name, Body(27, InkSoft), {Left, {half, 0}, {half, high}}, Align::MiddleRight);
    label.pivot = Right;  // where it ends when it is made smaller
    labels.push_back(&label);
    WritePlain(row, value, Body(27, Ink), {Right, {}, {all - half - gap, high}}, Align::MiddleLeft);
    parts.push_back({&row, 0.7f + RowEvery * float(i + 1)});
  }
  MatchSizes(table, std::move(labels));
  return y + high * float(lines);
}

// A gun is as long as two other things, and lies in as much room.
static int Columns(const ItemTip::Item& item) {
  return item.kind == ItemKind::Weapon ? 2 : 1;
}

// How many columns each row takes.
static std::vector<int> Rows(const std::vector<ItemTip::Item>& things, int most) {
  // Starts with one open row that has no columns yet. `most` must be at least 2, or a gun that
  // comes first would leave that row empty; pitches from 90 down to 36 give 11 to 28.
  std::vector<int> rows{0};
  for (const ItemTip::Item& item : things) {
    if (rows.back() + Columns(item) > most) rows.push_back(0);
    rows.back() += Columns(item);
  }
  return rows;
}

// Returns where it ends.
float RunEndedPage::Belongings(Node& page, float y) {
  const std::vector<ItemTip::Item>& things = result.carried;
  if (things.empty()) return y;
  // Measures against the full height of the page, so it has to run before Build shortens the
  // sheet. By mouse 880 - 430 - 128 leaves 322; the 128 keep clear of the buttons, which take the
  // lowest 110.
  Node& block = AddAt(page, "Carried", FromTop(y, 1020, page.size.y - y - 128));
  WritePlain(block, "CARRIED", Title(22, InkRed), FromTop(0, 600, 30));
  // As large as there is room. What is still too much is a list, and its look ends after a whole row.
  const float room = block.size.y - 40;
  const auto rowsOf = [&](float pitch) { return Rows(things, int(1020 / pitch)); };
  // Smaller things make more columns and so fewer rows. By mouse 282 units are free: three rows of
  // 90 take 270 and fit, a fourth would make 360, so the size falls until the rows fit or it
  // reaches 36. By finger it stays 90, and the list scrolls instead.
  float pitch = 90;
  while (!Engine::IsTouchDevice() && pitch > 36 && pitch * float(rowsOf(pitch).size()) > room) pitch--;
  const std::vector<int> rows = rowsOf(pitch);
  const float size = pitch - (Engine::IsTouchDevice() ? 2 : 6),
              seen = std::min(float(rows.size()), std::floor(room / pitch));
  Node& list = Scroll(block, FromTop(34, 1020, 3 + pitch * seen), 3 + pitch * float(rows.size())).content;
  size_t row = 0;
  int column = 0;
  for (const ItemTip::Item& item : things) {
    if (column == rows[row]) row++, column = 0;
    const ItemText about = Describe(item.kind, item.id);
    // `x` runs from the middle of the row to the middle of the thing, which centres a row that is
    // not full. A gun and then a relic take 3 columns: the gun lies at (2 - 3) / 2 = -0.5, the
    // relic at 2 + (1 - 3) / 2 = 1, both times the pitch.
    const float wide = float(Columns(item)), x = pitch * (float(column) + (wide - float(rows[row])) / 2);
    const Spot spot = FromTop(3 + pitch * float(row), size + pitch * (wide - 1), size, x);
    tip->Add(Slot(list, spot, about.sprite, RarityColor(about.rarity)), item);
    column += Columns(item);
  }
  parts.push_back({&block, 0.7f + RowEvery * float(result.rows.size() + 1)});
  return y + 37 + pitch * seen;
}

void RunEndedPage::KillerCard(Node& plate) {
  const Killer killer = KillerOf(result.killedBy);
  Picture& card = Box(plate, {Right, {-44, 30}, {390, 600}}, {0.88f, 0.8f, 0.63f, 1});
  card.effects.push_back({Ink, {2, 2}});
  WritePlain(card, "PUT IN THE GROUND BY", Title(24, InkRed), FromTop(28, 352, 34));
  const Spot frame = FromTop(76, 280, 280);
  const std::string sprite = killer.enemy ? killer.enemy->sprite : "";
  // A painting is looked for only if the sprite begins with "CH:", under what follows those three
  // characters. Without one the frame gets a mugshot, or a figure when there is no enemy.
  const Sprite* painted = sprite.starts_with("CH:") ? Art::TryGet("killer_" + sprite.substr(3)) : nullptr;
  if (painted) {
    Box(Inset(card, frame, {0.8f, 0.71f, 0.52f, 1}, Ink), Centred(280, 280), {}).sprite = painted;
  } else {
    killer.enemy ? Mugshot(card, frame, *killer.enemy, Ink) : FigureFrame(card, frame, killer.face, Ink);
  }
  WritePlain(card, killer.who, Title(30, Ink), FromTop(374, 352, 76));
  WritePlain(card, killer.line, Body(22, InkSoft), FromTop(456, 340, 116), Align::UpperCentre);
}

void RunEndedPage::Build(Node& root) {
  // Whoever won is seen riding home beside the page, below the fireworks. By finger it needs the whole screen.
  const float aside = result.won && !Engine::IsTouchDevice() ? 350 : 0;
  land.aside = -1.1f * aside;
  if (result.won) Cross(root, land);
  Fill(root, result.won ? Color{0.05f, 0.02f, 0.01f, 0.25f} : Color{0.07f, 0.03f, 0.02f, 0.94f});
  if (result.won) fireworks.emplace(root, aside > 0 ? Vec2{-0.74f, -0.46f} : Vec2{-0.76f, 0.76f});
  tip.emplace(root);
  const bool card = !result.killedBy.empty();
  const float high = Engine::IsTouchDevice() ? 840 : 880;
  // With the card the sheet is 1540 wide: the column, moved 210 to the left, ends 300 right of the
  // middle, and the card begins at 336. `aside` is 0 then, since a victory has no killer.
  Picture& plate = GrowForTouch(PaperSheet(root, Centred(card ? 1540 : 1100, high, aside)));
  if (card) KillerCard(plate);
  Node& column = AddAt(plate, "Column", FromTop(0, 1020, high, card ? -210 : 0));
  heading = &WritePlain(column, result.won ? "THE FRONTIER IS SAFE ONCE MORE" : "HERE LIES A STRANGER",
                        Poster(96, result.won ? Ink : InkRed), FromTop(30, 1020, 100));
  heading->minSize = 36;
  Text& epitaph = WritePlain(column, "<i>" + result.epitaph + "</i>", Body(28, Ink), FromTop(136, 1020, 40));
  epitaph.minSize = 16;
  // Before the rest: a gamepad starts here, and nobody waits for his numbers.
  Node& ways = AddAt(column, "Ways", FromBottom(34, 880, 76));
  // This assignment replaces the whole list, so it must stand before Table and Belongings, which
  // append to it. Table is the inner call below and runs first, which keeps the times rising.
  parts = {{&ways, 0.5f}, {&epitaph, 0.66f}};
  Press(Button(ways, "Back to Town  [R]", {Left, {}, {420, 76}}), town);
  Press(Button(ways, "Main Menu", {Right, {}, {420, 76}}), title);
  const float end = Belongings(column, Table(column, 198) + 22);
  // The sheet ends with what there is to tell.
  if (!Engine::IsTouchDevice()) plate.size.y = column.size.y = std::max(end + 140, card ? 700.f : 0);
  for (const auto& [node, at] : parts) node->Show(false);
}

void RunEndedPage::Reveal() {
  heading->scale = Vec2{1, 1} * (1.15f - 0.15f * EaseOutBack(2 * age));
  while (shown < parts.size() && age >= parts[shown].second) {
    parts[shown].first->Show(true);
    if (shown++ == 0) revision++;  // the ways out
    Snd::Play("TypeTick", 0.5f, shown == parts.size() ? 0.9f : 1.2f);
  }
}

void RunEndedPage::Update(float) {
  // Asked before Reveal, so R counts from the frame after the buttons came up. It returns at once,
  // and nothing of the page is used after `town`.
  if (Engine::Pressed(Engine::Key::R) && shown > 0) return town();
  Reveal();
  tip->Update();
}

}  // namespace Dravo::View
