/*
 * Builds the almanac: ribbons for the tabs, then a scroll list filled by the method of the chosen
 * tab. Each of those methods returns the y where its drawing ends, and Build turns that into the
 * height of the content. A press on a ribbon stores the tab and calls Again, since ribbons and
 * list are drawn only in Build.
 */
#include "view/pages/Ledger.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

static constexpr const char* TabNames[] = {"GUNS",   "ACTIVE ITEMS", "PASSIVE ITEMS", "ENEMIES",
                                           "BOSSES", "BIOMES",       "LOGBOOK"};

LedgerPage::LedgerPage(const Progress& record, std::function<void(const std::string&)> seen, TrailMap::Trail ride)
    : ridden(std::move(ride)), progress(record), padlocks(std::move(seen)) {}

void LedgerPage::Build(Node& root) {
  LamplitWall(root);
  const bool touch = Engine::IsTouchDevice();
  // Seven ribbons share the safe width by finger, at most 300 each: 2240 / 7 = 320 becomes 300.
  const float pitch = touch ? std::min(SafeArea().x / float(Tabs), 300.f) : 256, tall = touch ? FingerSize : 60;
  Write(root, "THE ALMANAC", Poster(64), FromTop(40, 1200, 80));
  for (int i = 0; i < Tabs; i++) {
    // i - 3 puts the fourth of the seven ribbons in the middle.
    Picture& ribbon = Button(root, TabNames[i], FromTop(touch ? 152 : 132, pitch - 10, tall, pitch * float(i - 3)), 20);
    MarkChosen(ribbon, i == tab);
    Press(ribbon,
          [this, i] {
            tab = i;
            Again();
            if (view) view->ScrollTo(0);
            Snd::Play("UiMove", 0.6f);
          })
        .TheButton()
        ->turn = i == tab ? 0 : 1;
  }
  AddBack(root, FromBottom(40, 360, 64), 28);

  // These belong to the nodes of the last build, so they are renewed before the new list is
  // filled.
  map.reset();
  padlocks.Clear();
  tip.emplace(root);
  Engine::ScrollView& list = ScrollPage(root, touch ? 282 : 212, {1800, 762});
  view = list;
  const float end = tab <= PassiveItems ? Items(list.content)
                    : tab == Enemies    ? EnemyRecords(list.content)
                    : tab == Bosses     ? BossPosters(list.content)
                    : tab == Stops      ? Trail(list.content)
                                        : LifeRecord(list.content);
  list.content.size.y = end + 10;
  if (tab < Stops) ShowWholeRows(list);
  // The logbook is longer than its view only by finger; there the view ends after a whole ride.
  if (tab == Logbook && end > list.size.y) list.size.y = end - RideRow() * std::ceil((end - list.size.y) / RideRow());
}

void LedgerPage::Update(float) {
  padlocks.Update(view.Get());
  if (map) map->Update();
  tip->Update();
}

}  // namespace Dravo::View
