/*
 * Draws a panel of cheats over the game and runs them on the world that Show was given. The frame,
 * the tab buttons and the info strip are made once, while the contents of a tab are thrown away
 * and made anew by Build when a click changes what they show. Clicks go to the Dev functions of
 * the simulation or to the callbacks in `actions`, and many of them report in the info strip. The
 * world pointer is set from Show to Close only, so a handler has to finish with it before it
 * closes the panel.
 */
#include "view/dev/DevPanel.h"

#include <algorithm>
#include <regex>

#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Rooms.h"
#include "sim/world/DevCommands.h"
#include "sim/world/World.h"
#include "view/base/ItemText.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// In the order of the enum Tab, whose last entry, Tabs, is their number. A name is looked up by
// the tab's index, so a new tab needs an entry at the same place in both.
constexpr const char* TabNames[] = {"Guns", "Passives", "Actives", "Enemies", "Bosses", "Places", "Extras"};
// Carried lies behind items that the player holds now, Plain behind the other cells.
constexpr Color Plain{0.2f, 0.13f, 0.08f, 0.95f}, Carried{0.62f, 0.44f, 0.14f, 1};

}  // namespace

DevPanel::DevPanel(Actions all) : actions(std::move(all)), canvas(Engine::MakeCanvas("Developer", 55)) {
  Fill(canvas.root, {0.03f, 0.015f, 0.01f, 0.7f}).takesHits = true;
  Picture& panel = Panel(canvas.root, Centred(1680, 920));
  Write(panel, "TEST PANEL", Label(40, Brass), At(40, 26, 520, 50), Align::UpperLeft);
  Write(panel, "F10 or Esc closes", Body(24, Muted), {TopRight, {-40, -36}, {420, 34}}, Align::UpperRight);
  // Seven buttons of 216 with gaps of 12: the last begins at 40 + 228 * 6 = 1408 and ends at 1624,
  // inside the panel's 1680. `i` is captured by value, because the loop's variable is gone when
  // the button is pressed.
  for (int i = 0; i < Tabs; i++) {
    Picture& button = Button(panel, TabNames[i], At(40 + 228 * float(i), 92, 216, 56), 28);
    OnPress(button, [this, i] {
      tab = i;
      Build();
    });
    tabs.push_back(&button);
  }
  content = &AddAt(panel, "Content", At(40, 168, 1600, 590));
  Picture& info = Box(panel, {BottomLeft, {40, 30}, {1600, 120}}, {0, 0, 0, 0.35f});
  infoTitle = &Write(info, "", Label(30), At(18, 10, 900, 38), Align::UpperLeft);
  infoBody = &Write(info, "", Body(23, Soft), At(18, 50, 1564, 66), Align::UpperLeft);
  // ShowInfo hands over finished text, often put together from several translated parts, so it
  // must not be looked up in the table a second time.
  infoBody->wrap = true, infoBody->translates = false;
  result = &Write(info, "", Label(28, Green), {TopRight, {-18, -10}, {640, 38}}, Align::UpperRight);
  canvas.root.Show(false);
}

// `world` has to be set before Build, which reads the player from it. The result of the last visit
// is wiped, while `tab` and `spawnCount` keep their values.
void DevPanel::Show(Sim::World& on) {
  world = &on;
  open = true;
  canvas.root.Show(true);
  ShowInfo("", Paper, Words::Translated("Point at a thing to read it. Click to take it, call it or go there."));
  ShowResult("");
  Build();
}

void DevPanel::Close() {
  open = false;
  world = nullptr;
  canvas.root.Show(false);
}

void DevPanel::Update() {
  if (Engine::Pressed(Engine::Key::F10) || Engine::Pressed(Engine::Key::Escape)) Close();
}

void DevPanel::ShowInfo(const std::string& title, Color color, const std::string& translated) {
  infoTitle->text = title, infoTitle->color = color;
  infoBody->text = translated;
}

void DevPanel::ShowResult(const std::string& english) {
  result->text = english;
}

// === Parts

void DevPanel::MarkTab(Picture& button, bool chosen) {
  // Also marks the chosen amount in EnemyGrid.
  button.color = chosen ? Color{1.25f, 1.1f, 0.8f, 1} : Color{0.7f, 0.66f, 0.6f, 1};
}

Picture& DevPanel::AddCell(const Spot& spot, Color back, Handler click, Handler hover) {
  Picture& cell = Box(*content, spot, back);
  OnPress(cell, std::move(click));
  OnPointer(cell).enter = std::move(hover);
  return cell;
}

Picture& DevPanel::AddButton(float x, float y, const std::string& label, Handler click, float width, int font) {
  return OnPress(Button(*content, label, At(x, y, width, 54), font), std::move(click));
}

bool DevPanel::InTown() const {
  return world->run.town;
}

bool DevPanel::NeedsRun() {
  if (InTown()) ShowResult("Ride out first");
  return InTown();
}

// === Tabs

void DevPanel::Build() {
  // Nothing is updated in place: which items are held, the amount to spawn and the state of god
  // mode are read afresh.
  content->Clear();
  for (size_t i = 0; i < tabs.size(); i++) MarkTab(*tabs[i], int(i) == tab);
  // These ids die with this call, and so do the lambdas below that tell what is held. ItemGrid
  // therefore asks them only while it makes the cells, and copies into its handlers what a later
  // click needs.
  std::vector<std::string> ids;
  const Player& player = world->player;
  switch (tab) {
    case Guns:
      for (const WeaponDef& gun : Content::Weapons) ids.push_back(gun.id);
      return ItemGrid(ItemKind::Weapon, ids, [&](std::string_view id) {
        return std::any_of(player.weapons.begin(), player.weapons.end(),
                           [&](const WeaponInst& gun) { return gun.def->id == id; });
      });
    case Passives: {
      // Sorted through pointers, which leaves the content table as it is. The sort is stable, so
      // relics of one rarity stay in the table's order.
      std::vector<const RelicDef*> relics;
      for (const RelicDef& relic : Content::Relics) relics.push_back(&relic);
      std::stable_sort(relics.begin(), relics.end(), [](auto* a, auto* b) { return a->rarity < b->rarity; });
      for (const RelicDef* relic : relics) ids.push_back(relic->id);
      return ItemGrid(ItemKind::Relic, ids, [&](std::string_view id) { return world->HasRelic(id); });
    }
    case Actives:
      for (const UtilityDef& item : Content::Utilities) {
        if (!item.retired) ids.push_back(item.id);
      }
      // With an empty slot the pointer is null and no cell is marked.
      return ItemGrid(ItemKind::Utility, ids,
                      [&](std::string_view id) { return player.utility && player.utility->id == id; });
    case Enemies:
      return EnemyGrid();
    case Bosses:
      return BossGrid();
    case Places:
      return PlaceList();
    default:
      return ExtraList();
  }
}

// The info strip is wide and low: lines of a text stand side by side in it.
static std::string InOneLine(const std::string& lines) {
  // A line break goes, and with it a spacer line that may follow, so either way five spaces are
  // left between two lines. The text is translated first, since its key in the table still has the
  // breaks.
  static const std::regex breaks("\n(<size=[0-9]+> </size>\n?)?");
  return std::regex_replace(Words::Translated(lines), breaks, "     ");
}

void DevPanel::ItemGrid(ItemKind kind, const std::vector<std::string>& ids,
                        const std::function<bool(std::string_view)>& held) {
  // Twenty cells of 80 fill the 1600 of `content`. Item 23, for example, has column 3 and row 1,
  // and so lies at 240, 80.
  constexpr int columns = 20;
  for (int i = 0; i < int(ids.size()); i++) {
    const std::string& id = ids[size_t(i)];
    const ItemText item = Describe(kind, id);
    const Color color = RarityColor(item.rarity);
    Picture& cell = AddCell(
        At(80 * float(i % columns), 80 * float(i / columns), 72, 72), held(id) ? Carried : Plain,
        [this, kind, id, name = item.name] {
          const std::string given = DevGive(*world, kind, id);  // "-NAME" when it took the item away
          // The English name is cut from the end and the translated one put there, which keeps the
          // sign: of "-Lantern", with its 7 letters cut, "-" stays.
          ShowResult(given.substr(0, given.size() - name.size()) + Words::Translated(name));
          // Moves the Carried colour, also on other cells: there is one slot for an active item,
          // so a new one takes the mark from the old.
          Build();
        },
        [this, item, color] {
          // Stats get a line of their own above the description; without stats there is no empty
          // line.
          const std::string stats = item.stats.empty() ? "" : InOneLine(item.stats) + "\n";
          ShowInfo(item.name, color, stats + InOneLine(item.desc));
        });
    Icon(cell, item.sprite, Centred(58, 58));
    Box(cell, FromBottom(3, 62, 4), color);
  }
}

void DevPanel::EnemyGrid() {
  constexpr int columns = 17;
  Write(*content, "How many", Label(28, Brass), At(0, 8, 180, 36), Align::UpperLeft);
  float x = 190;
  // A press stores the amount and builds the tab again, which moves the mark. The amount can be
  // chosen in town too, though the enemies are left out there.
  for (const int n : {1, 3, 6}) {
    MarkTab(AddButton(
                x, 0, "x" + std::to_string(n),
                [this, n] {
                  spawnCount = n;
                  Build();
                },
                100),
            n == spawnCount);
    x += 110;
  }
  if (InTown()) {
    Write(*content, "Ride out of Dusty Hollow first", Label(28, Brass), At(560, 8, 700, 36), Align::UpperLeft);
    return;
  }
  int i = 0;
  for (const EnemyDef& enemy : Content::Enemies) {
    // Bosses have a tab of their own. `i` counts just the cells that are made, so a skipped boss
    // leaves no hole.
    if (enemy.boss) continue;
    // `enemy` can be held by reference, as it is an entry of the content table and not a copy made
    // by the loop.
    const auto call = [this, &enemy] {
      const int came = DevSpawn(*world, enemy.id, spawnCount);
      ShowResult(came <= 0 ? "No room for them here"
                           : "+" + std::to_string(came) + "  " + Words::Translated(enemy.name));
    };
    const auto read = [this, &enemy] {
      ShowInfo(enemy.name, Paper, Words::Translated("HP " + std::to_string(int(enemy.hp))));
    };
    Picture& cell = AddCell(At(90 * float(i % columns), 90 * float(i / columns) + 70, 82, 82), Plain, call, read);
    Picture& face = Box(cell, Centred(0, 0), {});
    face.sprite = FrontView(enemy.sprite);
    FitFigure(face, {76, 76});
    i++;
  }
}

void DevPanel::BossGrid() {
  constexpr int columns = 6;
  int i = 0;
  for (const BiomeDef& stop : Content::Biomes) {
    // A stop has up to two bosses, and an empty id means that there is none. `id` lives in a list
    // made for this loop, so the handler takes a copy, while `stop` belongs to the content table.
    for (const std::string& id : {stop.boss, stop.boss2}) {
      if (id.empty()) continue;
      const EnemyDef& boss = Content::Enemy(id);
      const auto go = [this, &stop, id] {
        // The panel lets go of its world before the shell is asked to jump elsewhere. The callback
        // is copied first, so the call does not lean on the panel's member.
        const auto jump = actions.jump;
        Close();
        jump({.stop = stop.key, .boss = id, .place = "boss"});
      };
      const auto read = [this, &boss, &stop] {
        ShowInfo(boss.name, Blood * Color{1.3f, 1.3f, 1.3f, 1}, Words::Translated(stop.name));
      };
      Picture& cell = AddCell(At(268 * float(i % columns), 148 * float(i / columns), 256, 140), Plain, go, read);
      Picture& face = Box(AddAt(cell, "Face", FromTop(6, 240, 62)), Centred(0, 0), {});
      face.sprite = FrontView(boss.sprite);
      FitFigure(face, {240, 62});
      Write(cell, boss.name, Label(18), FromBottom(25, 246, 46));
      Write(cell, stop.name, Body(14, Muted), FromBottom(5, 246, 20));
      i++;
    }
  }
}

void DevPanel::PlaceList() {
  const auto heading = [&](const char* words, float x) {
    Write(*content, words, Label(28, Brass), At(x, 0, 520, 36), Align::UpperLeft);
  };
  heading("This floor", 0);
  if (InTown()) {
    Write(*content, "Dusty Hollow", Body(24), At(0, 46, 520, 30), Align::UpperLeft);
  } else {
    int i = 0;
    for (const auto& [key, label] : DevPlaces(*world)) {
      const auto go = [this, place = key] {
        // When the place is not here, the panel stays open with the message. Otherwise it closes
        // before the shell hears that the player has moved.
        if (!DevGoto(*world, place)) return ShowResult("Not on this floor");
        Close();
        actions.playerMoved();
      };
      AddButton(300 * float(i % 2), 46 + 62 * float(i / 2), std::string(label), go, 290, 22);
      i++;
    }
  }
  heading("Ride to", 620);
  int i = 0;
  // `i` grows in here, so the extra button for the bayou takes the next spot: number 3 lies at 620
  // + 490 = 1110 and 46 + 62 = 108.
  const auto addJump = [&](const std::string& label, const Jump& to) {
    const auto go = [this, to] {
      const auto jump = actions.jump;
      Close();
      jump(to);
    };
    AddButton(620 + 490 * float(i % 2), 46 + 62 * float(i / 2), label, go, 470);
    i++;
  };
  for (const BiomeDef& stop : Content::Biomes) {
    if (stop.boss.empty()) continue;
    addJump(stop.name, {.stop = stop.key});
    if (stop.biome == Biome::Bayou) addJump("Bayou with a lake", {.stop = stop.key, .place = "lake", .withLake = true});
  }
}

void DevPanel::ExtraList() {
  // For commands that need a run and end the visit. `then` must come before Close, which sets
  // `world` to null. Handlers below capture this helper by value, because it is gone when
  // ExtraList returns.
  const auto close = [this](auto&& then) {
    if (NeedsRun()) return;
    then(*world);
    Close();
  };
  const auto row = [&](int i, const std::string& label, Handler click) {
    AddButton(560 * float(i % 2), 62 * float(i / 2), label, std::move(click));
  };
  row(0, "Refill everything", [this] {
    DevRefill(*world);
    ShowResult("Refilled");
  });
  // The flag belongs to the shell, and its pointer must be set before this tab is built. The label
  // is fixed while building, so a press needs another Build to show the new state.
  row(1, *actions.god ? "God mode ON" : "God mode off", [this] {
    *actions.god = !*actions.god;
    Build();
  });
  row(2, "Clear this room", [=, this] {
    if (!InTown()) close([](World& w) { ForceClearRoom(w); });
  });
  row(3, "Reveal the map", [this] {
    // An unopened secret room can stay off the map all the same: see Shown in FloorPlan.cpp.
    for (Room& room : world->map->rooms) room.discovered = true;
    ShowResult("Map revealed");
  });
  row(4, "5 paper dollars on the ground", [=] { close([](World& w) { DevPapers(w, 5); }); });
  row(5, "Bounty on this floor's boss", [this] {
    // The name comes back empty when there is no run to put a bounty in.
    const std::string boss = DevBounty(*world);
    ShowResult(boss.empty() ? "Ride out first" : Words::Translated("Wanted") + ":  " + Words::Translated(boss));
  });
  row(6, "Unique chest", [=] {
    close([](World& w) { SpawnChest(w, w.ClosestFree(w.player.pos + Vec2{1.5f, 0}, 0.35f), Rarity::Legendary); });
  });
  row(7, "Replay the opening", [this] {
    const auto replay = actions.replayOpening;
    Close();
    replay();
  });
}

}  // namespace Dravo::View
