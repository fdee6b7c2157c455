/*
 * Builds the frame of the almanac: the title, a row of tabs, the back button and a scrolling list
 * that the chosen tab fills. Pressing a tab stores it and rebuilds the page, and the Add functions
 * return the height of their content, which sets how far the list scrolls. Update relies on Build
 * having made the tip.
 */
#include "view/pages/AlmanacPage.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// In the order of the enum Tab, whose values are the indices here.
constexpr const char* TabNames[] = {"GUNS", "ACTIVE ITEMS", "PASSIVE ITEMS", "ENEMIES", "BOSSES", "BIOMES", "LOGBOOK"};

}  // namespace

AlmanacPage::AlmanacPage(const Progress& record, std::function<void(const std::string& key)> onSeen,
                         TrailMap::Trail ride)
    : currentRide(std::move(ride)), progress(record), padlocks(std::move(onSeen)) {}

void AlmanacPage::Build(Node& root) {
  LamplitWall(root);
  const bool touch = Engine::IsTouchDevice();
  const float tabPitch = touch ? std::min(SafeArea().x / float(TabCount), 300.f) : 256;
  const float tabHeight = touch ? FingerSize : 60;
  Write(root, "THE LEDGER", Headline(64), FromTop(40, 1200, 80));
  for (int i = 0; i < TabCount; i++) {
    // Half of 7 tabs is 3 in whole numbers, so the offsets run from -3 to 3 and the fourth tab is
    // in the middle.
    const Spot spot = FromTop(touch ? 152 : 132, tabPitch - 10, tabHeight, tabPitch * float(i - TabCount / 2));
    Picture& button = Button(root, TabNames[i], spot, 20);
    MarkChosen(button, i == tab);
    OnPress(button,
            [this, i] {
              tab = i;
              Rebuild();
              if (view) view->ScrollTo(0);
              Snd::Play("UiMove", 0.6f);
            })
        .TheButton()
        ->focusOrder = i == tab ? 0 : 1;
  }
  AddBackButton(root, FromBottom(40, 360, 64), 28);

  // What belongs to the last build goes first, before new nodes are made for the list.
  map.reset();
  padlocks.Clear();
  tip.emplace(root);
  Engine::ScrollView& list = ScrollPage(root, touch ? 282 : 212, {1800, 762});
  view = list;
  const float height = tab <= PassiveItems ? AddItems(list.content)
                       : tab == Enemies    ? AddEnemies(list.content)
                       : tab == Bosses     ? AddBosses(list.content)
                       : tab == Stops      ? AddTrail(list.content)
                                           : AddLogbook(list.content);
  list.content.size.y = height + 10;
  if (tab < Stops) ShowWholeRows(list);
  // A logbook that is longer than the view scrolls from whole row to whole row.
  if (tab == Logbook && height > list.size.y) {
    // Shortens the view until whole rows are hidden: with a height of 1010, a view of 762 and rows
    // of 34, 248 are hidden, which is rounded up to 8 rows or 272, and the view becomes 738.
    list.size.y = height - LogRowHeight() * std::ceil((height - list.size.y) / LogRowHeight());
  }
}

void AlmanacPage::Update(float) {
  padlocks.Update(view.Get());
  if (map) map->Update();
  tip->Update();
}

}  // namespace Dravo::View
