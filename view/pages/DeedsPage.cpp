/*
 * Lists the deeds in groups of two columns on a scrolling page, with a count for each group and
 * one for all. Build asks DeedsOf for the sorted deeds of a group, draws a band for it and lets
 * AddDeed make each card, while y runs down the content and ends up as its height. Cards of
 * freshly done deeds are also handed to padlocks, which Update drives on later frames together
 * with the scroll view kept in list.
 */
#include "view/pages/DeedsPage.h"

#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1780, Height = 800;
constexpr float Rim = 4;  // room for the outlines of the cards at the edge of the view

void AddProgressBar(Node& row, int value, int goal) {
  Write(row, std::to_string(value) + " / " + std::to_string(goal), Label(20), At(570, 12, 290, 30), Align::MiddleRight);
  Picture& bar = Inset(row, At(570, 50, 290, 14), {0.05f, 0.03f, 0.02f, 1}, {0.35f, 0.26f, 0.16f, 1}, 1.5f);
  // 286 is the width of the bar less 2 on both sides: 5 of 20 fills 71.5. A start that would be
  // too thin to see gets 3. The goal must not be 0, which the caller sees to.
  if (value > 0) Box(bar, At(2, 2, std::max(3.f, 286 * float(value) / float(goal)), 10), Brass);
}

}  // namespace

// A deed that is done is a sheet of paper, the others are dark boards.
void DeedsPage::AddDeed(Node& content, const DeedDef& deed, const Spot& spot) {
  constexpr Color lockedColor{0.14f, 0.12f, 0.1f, 1};
  const bool done = progress.Done(deed.id);
  Picture& row = done ? PaperSheet(content, spot) : Inset(content, spot, Tile.Fade(0.8f), {0.3f, 0.22f, 0.15f, 1});
  Picture& slot = Inset(row, At(8, 10, 80, 64), Recess, done ? Brass : ClosedRim);
  Picture& icon = ItemIcon(slot, Content::ItemIcon(deed.reward), Centred(72, 56), done ? Color{} : lockedColor);
  // The paper of a done deed and the dark board of an open one take different writing functions;
  // both are called in the same way below.
  const auto write = done ? WritePlain : Write;
  write(row, deed.name, Label(24, done ? Ink : Paper), At(98, 6, 470, 34), Align::MiddleLeft);
  write(row, deed.desc, Body(19, done ? InkSoft : Soft.Fade(0.85f)), At(98, 47, 470, 30), Align::MiddleLeft);
  if (!done) {
    Symbol(slot, "ui_lock", Centred(30, 30));
    // The value is capped at the goal, so the bar cannot run past its frame: 35 of 20 shows as 20
    // / 20.
    return AddProgressBar(row, std::min(deed.goal, progress.DeedValue(deed, nullptr, nullptr)), std::max(deed.goal, 1));
  }
  Text& reward =
      WritePlain(row, Content::ItemName(deed.reward), Body(20, InkGreen), At(566, 12, 246, 60), Align::MiddleRight);
  Picture& tick = Symbol(row, "ui_tick", At(826, 22, 40, 40));
  const std::string key = "deed:" + deed.id;
  // The rest is just for a deed whose unlocking is still marked as fresh. Older ones stay as drawn
  // above.
  if (!progress.fresh.contains(key)) return;
  padlocks.Add(key, slot,
               {.icon = &icon, .locked = lockedColor, .open = {}, .lockSize = 30, .reveal = {&reward, &tick}});
}

// The deeds of a group, sorted by what they count, then by how much of it they need.
static std::vector<const DeedDef*> DeedsOf(const Content::DeedGroup& group) {
  std::vector<std::pair<size_t, const DeedDef*>> deeds;
  for (const DeedDef& deed : Content::Deeds) {
    // The place of the stat in the group becomes the first sorting key, so the order of
    // group.stats is the order on the page.
    const auto stat = std::find(group.stats.begin(), group.stats.end(), deed.stat);
    if (stat != group.stats.end()) deeds.push_back({size_t(stat - group.stats.begin()), &deed});
  }
  std::sort(deeds.begin(), deeds.end(), [](const auto& a, const auto& b) {
    // Pairs compare their first part first: stat 0 with goal 50 comes before stat 1 with goal 10.
    return std::pair(a.first, a.second->goal) < std::pair(b.first, b.second->goal);
  });
  std::vector<const DeedDef*> sorted;
  for (const auto& [stat, deed] : deeds) sorted.push_back(deed);
  return sorted;
}

void DeedsPage::Build(Node& root) {
  // Padlocks were given pointers to the icons and texts of the last build, so they go before new
  // cards are added.
  padlocks.Clear();
  LamplitWall(root);
  Write(root, "DEEDS", Headline(72), FromTop(40, 1200, 90));
  AddBackButton(root, FromBottom(44, 360, 64), 28);
  // The view is larger by Rim on all sides and begins that much higher, while the cards start at
  // Rim inside it. So they stay where they would be without the rim.
  Engine::ScrollView& scroll = ScrollPage(root, 150 - Rim, {Width + 2 * Rim, Height + 2 * Rim});
  Node& content = scroll.content;
  list = scroll;

  float y = Rim;
  int total = 0;
  for (const Content::DeedGroup& group : Content::DeedGroups) {
    const std::vector<const DeedDef*> deeds = DeedsOf(group);
    if (deeds.empty()) continue;
    const int n = int(deeds.size());
    const int done =
        int(std::count_if(deeds.begin(), deeds.end(), [&](auto* deed) { return progress.Done(deed->id); }));
    // Summed over the groups but shown against the number of all deeds, so the two fit together
    // when each stat belongs to exactly one group.
    total += done;
    Picture& band = Inset(content, At(Rim, y, Width, 52), {0.2f, 0.12f, 0.07f, 1}, {0.55f, 0.4f, 0.2f, 1});
    Icon(band, group.icon, At(12, 8, 36, 36));
    Write(band, group.title, Label(28, Brass), At(62, 6, 900, 40), Align::MiddleLeft);
    Write(band, std::to_string(done) + " / " + std::to_string(n), Label(24, done == n ? Green : Gold),
          At(1464, 6, 300, 40), Align::MiddleRight);
    y += 64;
    for (int i = 0; i < n; i++) {
      // Two cards of 880 and a gap of 20 make up Width; rows are 84 high with 10 between them.
      AddDeed(content, *deeds[size_t(i)], At(Rim + 900 * float(i % 2), y + 94 * float(i / 2), 880, 84));
    }
    // An odd last card takes a whole row: 5 deeds need 3 rows, 282, and 22 before the next band.
    y += 94 * float((n + 1) / 2) + 22;
  }
  content.size.y = y;
  ShowWholeRows(scroll);
  // Its right edge lines up with the cards even when the view is scaled: at scale 1 the middle is
  // at 890 - 150 = 740, and half of its own width brings it back to 890.
  Write(root, std::to_string(total) + " / " + std::to_string(Content::Deeds.size()), Label(30, Gold),
        FromTop(54, 300, 40, Width * scroll.scale.x / 2 - 150), Align::MiddleRight);
}

}  // namespace Dravo::View
