#include "view/pages/Ledger.h"

#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

static constexpr const char* TabNames[] = {"GUNS",   "ACTIVE ITEMS", "PASSIVE ITEMS", "ENEMIES",
                                           "BOSSES", "BIOMES",       "LOGBOOK"};

LedgerPage::LedgerPage(const Progress& record, std::function<void(const std::string&)> seen, TrailMap::Trail ride)
    : ridden(std::move(ride)), progress(record), padlocks(std::move(seen)) {}

void LedgerPage::Build(Node& root) {
  Backed(root);
  Write(root, "THE LEDGER", Poster(64), Under(40, 1600, 80));
  for (int i = 0; i < Tabs; i++) {
    Picture& ribbon = Button(root, TabNames[i], Under(132, 246, 60, 256 * float(i - 3)), 20);
    Choose(ribbon, i == tab);
    Press(ribbon, [this, i] {
      tab = i;
      Again();
      if (view) view->ScrollTo(0);
      Snd::Play("UiMove", 0.6f);
    });
  }
  Press(Button(root, "Back  [Esc]", Above(40, 360, 64), 28), [this] { pages->Back(); });

  map.reset();
  padlocks.Clear();
  tip.emplace(root);
  Engine::ScrollView& list = Scroll(root, Under(212, 1800, 740), 740);
  view = list;
  const float end = tab <= PassiveItems ? Items(list.content)
                    : tab == Enemies    ? EnemyRecords(list.content)
                    : tab == Bosses     ? BossPosters(list.content)
                    : tab == Stops      ? Trail(list.content)
                                        : LifeRecord(list.content);
  list.content.size.y = end + 10;
}

void LedgerPage::Update(float) {
  padlocks.Update(view.Get());
  if (map) map->Update();
  tip->Update();
}

}  // namespace Dravo::View
