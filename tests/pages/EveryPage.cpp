// Opens every page of the game as it looks with the real letters, on phones, tablets and desktops, and measures what
// lies on it. With CINDERWAKE_PICTURES=FOLDER it also saves a picture of each, and with CINDERWAKE_PAGE=NAME it opens
// only that one.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <regex>
#include <typeinfo>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Prizes.h"
#include "sim/world/DevCommands.h"
#include "sim/world/World.h"
#include "tests/pages/Measure.h"
#include "tests/view/PlayerInput.h"
#include "view/base/Settings.h"
#include "view/base/Words.h"
#include "view/pages/AlmanacPage.h"
#include "view/pages/GallopPage.h"
#include "view/shell/GameRoot.h"

using namespace Dravo;
using namespace Dravo::View;
using Engine::Node;
namespace Content = Sim::Content;

namespace {

// Declared ahead, because a Scene holds functions that take an Album and an Album holds a list of
// Scenes.
struct Album;

// One thing to open and look at. The lists below fill it by position, so a new field belongs at
// the end, with a default, or the entries after it shift. The name serves in messages, as the name
// of the picture and as the value of CINDERWAKE_PAGE; it is a bare pointer, so it has to be a
// literal or something else that outlives the run.
struct Scene {
  const char* name;
  std::function<void(Album&)> open;
  double wait = 1;                         // seconds, until all of it is there
  std::vector<const char*> canvases = {};  // none: the top page
  // Decided by whether the device has touch, so keyboard and gamepad runs count as Mouse.
  enum { Everywhere, Touch, Mouse } where = Everywhere;
  std::function<void(Album&)> then = {};  // half a second before the look at it
};

// Adds to the list, parents before children, and goes on inside a list that it has found, so
// nested lists are turned over as well.
void FindLists(Node& in, std::vector<Engine::ScrollView*>& lists) {
  if (auto* list = dynamic_cast<Engine::ScrollView*>(&in)) lists.push_back(list);
  for (const auto& child : in.Children()) FindLists(*child, lists);
}

// The game itself, which leafs through the scenes: open one, let its time pass, run its `then`,
// look, scroll and look again until nothing moves, and go on to the next. Scenes share one
// progress, one world and one state, and only pages, the developer panel and devMode are put back
// between them; whatever else a scene changes is still there in the next.
struct Album : GameRoot {
  Album(const ::Screen& on, std::vector<Scene> all) : screen(on), scenes(std::move(all)) {}
  // Only referred to, so it has to outlive the album. The tests pass parameters of the suite or
  // static constants.
  const ::Screen& screen;
  std::vector<Scene> scenes;
  std::string folder;
  size_t scene = 0;
  int leaf = 0;
  bool pointed = false;
  // When to look at the open scene, in the engine's time. Below zero no scene is open, and the
  // next frame picks one.
  double at = -1;
  // `told` keeps a fault from being reported again on each leaf of a long page. `opened` holds the
  // type names of the pages that were on top, for ExpectAllKinds.
  std::set<std::string> told, opened;
  Engine::Options options{.frameTime = 0.05f};

  void Start() override {
    GameRoot::Start();
    god = true;
    Settings::language = screen.turkish ? 1 : 0;
    Settings::Apply();
    hud->Show(true);
  }

  // What was read aloud to a translator in vain.
  void Quitting() override {
    GameRoot::Quitting();
    EXPECT_EQ(Words::Missing(), std::set<std::string>());
    // Only on screens without touch, where no page is left out, and not when CINDERWAKE_PAGE has
    // cut the list down to one scene, as the other pages would then all be missed.
    if (screen.inches == 0 && scenes.size() > 1) ExpectAllKinds();
  }

  // A phone has no page for its keys; everything else is opened everywhere.
  void ExpectAllKinds() const {
    // Reads the classes out of the source, so a new page without a scene fails here without being
    // listed anywhere. It finds those that name Page directly as their base, with a space after
    // it; a class derived from another page is not asked for.
    const std::regex kind("\n *(?:class|struct) (\\w+)[^\n]*: (?:public )?Page ");
    // The path is relative, so the tests have to run from the root of the source tree.
    for (const auto& file : std::filesystem::directory_iterator("view/pages")) {
      const std::string code = Engine::ReadFile(file.path().string()).value();
      for (std::sregex_iterator found(code.begin(), code.end(), kind), end; found != end; ++found) {
        // In a mangled type name the length stands before the name: GallopPage becomes
        // "10GallopPage". Searching with the length keeps a longer name with the same ending from
        // passing for it.
        const std::string name = found->str(1), mangled = std::to_string(name.size()) + name;
        EXPECT_TRUE(
            std::any_of(opened.begin(), opened.end(), [&](auto& page) { return page.find(mangled) != page.npos; }))
            << name << " is opened by no scene";
      }
    }
  }

  // One step of the album after each frame of the game. `at` is set when a scene opens; half a
  // second before it `then` runs once, and when it is reached the scene is looked at. A scene that
  // waits 1 second at 0.05 s a frame thus gets about 20 frames, the last ten of them after `then`.
  void Frame() override {
    if (screen.gamepad) Engine::SendSticks({}, {0.5f, 0});
    GameRoot::Frame();
    // The exchange marks it as done at the first try. TurnOver moves `at` on but leaves `pointed`
    // alone, so `then` is not run again for the later leaves.
    if (at >= 0 && Engine::Now() > at - 0.5 && !std::exchange(pointed, true) && scenes[scene].then) {
      scenes[scene].then(*this);
    }
    if (at >= 0 && Engine::Now() < at) return;
    if (at >= 0) {
      Look();
      // A page that could be scrolled has a new time to be looked at, and the scene stays the
      // same.
      if (TurnOver()) return;
      scene++;
      at = -1;
    }
    if (unlocks->open) {  // they go on by a press
      // Down on odd frames and up on even ones, so that each press is a new one and not a key held
      // down. No scene opens until the last unlock is gone.
      Engine::Send(Engine::Key::E, Engine::FrameNumber() % 2);
      return;
    }
    const int hand = Engine::IsTouchDevice() ? Scene::Touch : Scene::Mouse;
    while (scene < scenes.size() && scenes[scene].where != Scene::Everywhere && scenes[scene].where != hand) scene++;
    // Scenes for the other kind of device were stepped over just before, which may have used up
    // the list.
    if (scene == scenes.size()) return Engine::Quit();
    leaf = 0;
    // Cleared before the next scene opens, since a page left on top would be taken for the new one
    // by Look and Press.
    pages->CloseAll();
    if (devPanel->open) devPanel->Close();
    progress.devMode = false;
    pointed = false;
    scenes[scene].open(*this);
    at = Engine::Now() + scenes[scene].wait;
  }

  // Measures what the scene names, or the top page if it names no canvas or none of them is found.
  // A single missing canvas is no fault, which lets one scene name "Touch" for desktops, too; it
  // fails only if nothing at all is there to measure.
  void Look() {
    const Scene& here = scenes[scene];
    std::vector<Node*> roots;
    for (const char* name : here.canvases) {
      for (Engine::Canvas* canvas : Engine::Canvases()) {
        if (canvas->root.name == name) roots.push_back(&canvas->root);
      }
    }
    if (roots.empty() && pages->Top()) roots.push_back(pages->Top()->rootNode.Get());
    EXPECT_FALSE(roots.empty()) << here.name << " did not open";
    if (const Page* page = pages->Top()) opened.insert(typeid(*page).name());
    for (const std::string& fault : Faults(roots, screen)) {
      if (told.insert(here.name + (": " + fault)).second) ADD_FAILURE() << here.name << ": " << fault;
    }
    // On touch screens the distance between two rooms, 24 units of the map turned into pixels by
    // the scale of the "Rooms" node, must come to at least 7 mm.
    if (hud->mapOpen && screen.inches > 0) {
      constexpr float apart = 24;  // two rooms
      const Node* rooms = FindNode(*roots.front(), "Rooms");
      // Leaves Look at once if it fails, so no picture is saved of that scene.
      ASSERT_TRUE(rooms);
      EXPECT_GE(apart * Length(rooms->ToScreen().up), 7 * screen.PerMm()) << "rooms are small for a finger";
    }
    if (folder.empty()) return;
    // The first leaf is saved as "deeds.png", the next as "deeds 2.png", and so on.
    Engine::SavePng(Engine::Capture(),
                    folder + "/" + here.name + (leaf ? " " + std::to_string(leaf + 1) : "") + ".png");
  }

  // Long pages are read to their end.
  bool TurnOver() {
    // Leaf 12 may still be turned and leaf 13 may not, so a page gets at most 14 looks, even if it
    // never came to an end.
    if (!pages->Top() || leaf > 12) return false;
    std::vector<Engine::ScrollView*> lists;
    FindLists(*pages->Top()->rootNode, lists);
    bool moved = false;
    for (Engine::ScrollView* list : lists) {
      const float before = list->Scrolled();
      // Seven tenths of the visible height, so that three tenths of one look are seen again in the
      // next, and a line cut by the edge of one leaf is whole on another.
      list->ScrollTo(before + 0.7f * list->Size().y);
      // A list at its end stays where it was. The page counts as read when that is true of each of
      // its lists; a short list beside a long one does not stop the turning.
      moved |= list->Scrolled() != before;
    }
    if (!moved) return false;
    leaf++;
    // Four frames at 0.05 s, for the scrolled list to be laid out before it is measured.
    at = Engine::Now() + 0.2;
    return true;
  }

  // Calls the button's own function, without any input, so it works alike with keys, pad, mouse
  // and finger. If the button is missing, only Press is left: the test has failed, but the scene
  // carries on.
  void Press(std::string_view label) {
    Node* button = pages->Top() ? FindButton(*pages->Top()->rootNode, label) : nullptr;
    ASSERT_TRUE(button) << "there is no button " << label;
    button->TheButton()->onClick();
  }
  void Title() {
    state = State::Title;
    ToTitle();
  }
  // With the seed that Play has set, so the ride is the same in each run.
  void Trail() { NewRun(firstRun); }

  // A player who has been everywhere.
  void Veteran() {
    // Starts from nothing, so whoever wants other progress has to set it after this call. Town and
    // Grown come through here, too.
    progress = {};
    progress.tutorialDone = progress.arrived = progress.sheriffMet = progress.ledgerSeen = true;
    progress.papers = 12;
    for (const auto& enemy : Content::Enemies) {
      progress.seen.insert((enemy.boss ? "boss:" : "enemy:") + enemy.id);
      progress.enemyKills[enemy.id] = 1234;
      progress.deaths[enemy.id] = 12;
      if (enemy.boss) progress.beaten.insert(enemy.id);
    }
    for (const auto& stop : Content::Biomes) progress.seen.insert("biome:" + stop.key);
    for (const auto& deed : Content::Deeds) {
      // Stops with nine deeds still undone, so that the page has both kinds to show.
      if (progress.deedsDone.size() < Content::Deeds.size() - 9) progress.deedsDone.insert(deed.id);
    }
    for (const auto& rider : Content::Heroes) progress.heroWins[rider.id] = 5;
    progress.stats["finalKnown"] = 1;
    // The same runs in two forms: fields parted by tabs in oldRuns for all 24, and a readable line
    // in the log for the first 12. The 3723 seconds of the one are the 62:03 of the other, 62 * 60
    // + 3. Runs 3, 10 and 17 are finished; they keep an empty field where the others name the
    // enemy, so the fields after it stay in place.
    for (int i = 0; i < 24; i++) {
      const auto& enemy = Content::Enemies[size_t(i * 3) % Content::Enemies.size()];
      const auto& rider = Content::Heroes[size_t(i) % Content::Heroes.size()];
      const auto& stop = Content::Biomes[size_t(i) % Content::Biomes.size()];
      progress.oldRuns += (i ? "\n" : "") + rider.name + "\t" + stop.name + "\t3723\t412\t" +
                          (i % 7 == 3 ? "Finished the trail\t" : "Died\t" + enemy.id) + "\t2345\t118250";
      if (i < 12) {
        progress.log.list.push_back(rider.name + "   ·   " + stop.name + "   ·   62:03   ·   412 kills   ·   " +
                                    (i % 7 == 3 ? "Finished the trail" : "Died"));
      }
    }
  }
  // Everything is empty except that the lesson is behind him. The scene of the lesson empties this
  // as well.
  void Stranger() {
    progress = {};
    progress.tutorialDone = true;
  }
  void Town() {
    Veteran();
    EnterTown();
  }

  // Everything that he can carry.
  void Load(int guns, int relics) {
    // Guns are taken from every third place and relics from every second, for a mixture. The
    // content has to be long enough: 6 guns reach index 15, and 40 relics reach index 78.
    Trail();
    world->run.bounty = Content::BiomeByKey("plantation").boss2;
    for (int i = 0; i < guns; i++) DevGive(*world, Sim::ItemKind::Weapon, Content::Weapons[size_t(i) * 3].id);
    for (int i = 0; i < relics; i++) DevGive(*world, Sim::ItemKind::Relic, Content::Relics[size_t(i) * 2].id);
    DevGive(*world, Sim::ItemKind::Utility, Content::Utilities.front().id);
  }

  // Nothing moves from now on, so it stays offered.
  void Offer(const char* prompt) {
    shown.feel.hitStop = 1;
    world->prompt = prompt;
    world->player.trigger->perfectBuff = true;
  }

  void Grown(Sim::TownMenuEvent::Page page, const std::string& house = {}) {
    // Town has to come first, because it empties progress and would take the houses away again.
    Town();
    progress.built = {"sheriff", "saloon", "church", "stable", "store", "doctor", "bank", "gunsmith"};
    for (const auto& built : progress.built) progress.tier[built] = 2;
    OpenTownPage(page, house);
  }

  void PointAt(size_t number) { PointAt(*pages->Top()->rootNode, number); }
  // Counted from zero, a parent before its children, and skipping whatever is hidden with all that
  // lies in it. Such a thing has a button but no function for a press, as it only shows a tip. A
  // change in the layout of a page can make the same number mean another thing.
  void PointAt(Node& on, size_t number) {  // the n-th thing there that has no label
    std::vector<Node*> found;
    const std::function<void(Node&)> look = [&](Node& in) {
      if (!in.Shown()) return;
      if (in.TheButton() && !in.TheButton()->onClick) found.push_back(&in);
      for (const auto& child : in.Children()) look(*child);
    };
    look(on);
    ASSERT_GT(found.size(), number);
    PointAt(*found[number]);
  }
  // Each device has its own way to ask for a tip: the pad moves its focus, the mouse hovers, and a
  // finger taps.
  void PointAt(const Node& node) {
    const Engine::Vec2 to = node.ScreenCentre();
    if (screen.gamepad) return Engine::FocusNear(to);
    if (!Engine::IsTouchDevice()) return Engine::SendMouse(to);
    TapAt(to, 1);
  }
};

// What may be offered in the most words.
const std::pair<const char*, const char*> LongPrompts[] = {
    {"a locked chest", "Locked: needs a key. Dynamite [Q] blows it open, but only the supplies survive"},
    {"a contract", "[E] Take the contract: the next fight has an extra wave and pays a bounty"},
    {"a gallery", "[E] Shooting gallery: $30. Break 5 bottles in 6 seconds, win a prize"},
    {"a ware", "[E] Buy Railroad Detective's Shield for $120   ·   [R] Swap it for something else, free"},
};

// The order matters. Many scenes build on what the one before has left, be it the ride, the saved
// game or the progress, and some begin by closing what the last one opened. A new scene should set
// up what it needs itself, and should not be put between two that belong together.
std::vector<Scene> Everything() {
  std::vector<Scene> all{
      // --- Before a ride
      {"sunrise", [](Album& a) { a.state = GameRoot::State::Title, a.OpenSplash(); }, 3},
      {"notices", [](Album& a) { a.OpenSplash(); }, 9},
      {"title", [](Album& a) { a.savedRun.reset(), a.Title(); }, 4},
      {"title with a ride",
       [](Album& a) {
         a.Trail();
         // The title offers a ride only if there is a saved one. It is kept for the next scene,
         // which presses "Return to Town" on that same title.
         a.savedRun = *a.world->floorSave;
         a.Title();
       },
       4},
      {"title, sure", [](Album& a) { a.Title(), a.Press("Return to Town"); }, 1},
      {"notice",
       [](Album& a) {
         a.state = GameRoot::State::Title,
         a.ToTitle("The saved ride cannot be read. Its file stays where it is, in case somebody can.");
       }},
      {"story", [](Album& a) { a.OpenTutorialLoading(); }},
      // --- On a ride
      {"pause", [](Album& a) { a.Stranger(), a.Trail(), a.OpenPause(); }},
      {"forfeit", [](Album& a) { a.OpenPause(), a.Press("Forfeit"); }},
      {"quit", [](Album& a) { a.savedRun = *a.world->floorSave, a.OpenPause(), a.Press("Quit to Main Menu"); }},
      {"settings", [](Album& a) { a.OpenSettings(); }},
      {"delete", [](Album& a) { a.OpenSettings(), a.Press("Delete save file"); }},
      {"controls", [](Album& a) { a.OpenSettings(), a.Press("Controls"); }, 1, {}, Scene::Mouse},
      {"touch editor",
       [](Album& a) {
         a.OpenSettings();
         a.Press("Touch controls");
       },
       1,
       {"Touch", "Touch editor"},
       Scene::Touch},
      {"deeds of a stranger",
       [](Album& a) {
         // Ends the editing that the touch editor has begun; without touch there is no pad. The
         // progress is still that of the stranger from "pause".
         if (a.touchPad) a.touchPad->EndEdit();
         a.OpenDeeds();
       }},
      {"deeds", [](Album& a) { a.Veteran(), a.OpenDeeds(); }},
      {"boss card",
       [](Album& a) {
         // Static, because the world keeps its address long after this function has returned. The
         // next scene takes it out of the world before it starts a ride.
         static Sim::Enemy boss;
         boss.def = &Content::Enemy(Content::BiomeByKey("desert").boss);
         a.Trail();
         a.world->boss = &boss;
         a.world->entranceT = Sim::BossEntrance::Lasts;
         a.StartBossEntrance(*boss.def, {});
       },
       3,
       {"Boss card"}},
      {"talk",
       [](Album& a) {
         a.world->boss = nullptr, a.shown.cardUnread = false, a.world->entranceT = 0;
         a.Trail();
         a.OpenTalk(
             "Barnaby Quill|That is your last warning. One more shot in my store and you will be paying for it in "
             "blood.",
             a.world->player.pos);
       },
       8,
       {"Talk"}},
      {"a house is shown",
       [](Album& a) {
         a.talk->Close();
         a.Town();
         a.world->player.pos = {79.2f, 33.5f};  // in the street, beside the sheriff
         a.OpenTalk(
             "Sheriff Amos Reed|Across the way, the Lucky Dollar. Wanda Pierce pours, and half the riders in the "
             "territory drink at her tables. Buy the right one a drink and he might ride with you.",
             {70.2f, 40});
       },
       9,
       {"HUD", "Talk"}},
      {"thought",
       [](Album& a) {
         a.talk->Close();
         a.Narrate(
             "They say Two-Bit Krell robs every rider on this road. You have been tracking him for a while, and at "
             "last you have come upon his camp. You have a feeling your paths will cross soon...");
       },
       5,
       {"Talk"}},
      {"trail ahead",
       [](Album& a) {
         a.Narrate("");
         a.Trail();
         a.state = GameRoot::State::Route;
         a.session.stopsToPick = {Content::Route(1).front()};
         a.world->run.bountyDone = true;
         a.OpenRoute();
       },
       2},
      {"trail forks",
       [](Album& a) {
         // Still the ride and the state of "trail ahead", now with the whole choice of stops
         // instead of the first alone.
         a.world->run.bounty = Content::BiomeByKey("canyon").boss;
         a.session.stopsToPick = Content::Route(1);
         a.OpenRoute();
       },
       2},
      {"ride", [](Album& a) { a.OpenGallop(&Content::BiomeByKey("forest"), 5); }},
      {"sunset", [](Album& a) { a.OpenGallop(nullptr, 5); }},
      {"lost",
       [](Album& a) {
         // "won" shows the end of this same heavily loaded ride, and "won with little" starts a
         // new one to compare.
         a.Load(6, 40);
         a.world->lastHurtBy = "bandit";
         a.state = GameRoot::State::End;
         a.OpenEnd(false);
       },
       5},
      {"won", [](Album& a) { a.OpenEnd(true); }, 5},
      {"won with little",
       [](Album& a) {
         a.Trail();
         a.state = GameRoot::State::End;
         a.OpenEnd(true);
       },
       5},
      {"thanks", [](Album& a) { a.OpenThanks(); }, 7},
      {"new rider",
       [](Album& a) {
         a.Town();
         a.unlocks->Show(Content::Heroes.back());
       },
       2,
       {"Unlocks"}},
      // --- In town
      {"riders", [](Album& a) { a.OpenHeroSelect(); }},
      {"rider with an active item",
       [](Album& a) {
         a.Veteran();
         a.progress.rider = "doc";
         a.progress.loadouts["doc"] = {1, 0, 0};
         a.OpenHeroSelect();
       }},
      {"an easy ride",
       [](Album& a) { a.OpenHeroSelect(); },
       1,
       {},
       Scene::Everywhere,
       [](Album& a) {
         // Pressed only now, when the page has stood for half a second. Press looks for the button
         // anew each time, so it does not matter if the first press rebuilds the page.
         for (int press = 0; press < 2; press++) a.Press("DIFFICULTY");
       }},
      {"riders of a stranger", [](Album& a) { a.Stranger(), a.OpenHeroSelect(); }},
      {"graveyard", [](Album& a) { a.Grown(Sim::TownMenuEvent::Graveyard); }},
      {"empty graveyard", [](Album& a) { a.Stranger(), a.OpenTownPage(Sim::TownMenuEvent::Graveyard); }},
      {"town ledger", [](Album& a) { a.Grown(Sim::TownMenuEvent::Ledger); }},
      {"town ledger of a stranger",
       [](Album& a) { a.Stranger(), a.progress.papers = 9, a.OpenTownPage(Sim::TownMenuEvent::Ledger); },
       1,
       {},
       Scene::Everywhere,
       [](Album& a) {
         const Engine::Vec2 bank = FindWords(*a.pages->Top()->rootNode, "First Bank of Dusty Hollow")->ScreenCentre();
         Engine::IsTouchDevice() ? TapAt(bank, 1) : ClickAt(bank);
       }},
      {"a service to pay for",
       [](Album& a) { a.Grown(Sim::TownMenuEvent::House, "bank"), a.Press("Letter of Credit"); }},
      {"town map", [](Album& a) { a.Grown(Sim::TownMenuEvent::Map); }},
      {"sheriff",
       [](Album& a) {
         a.Town();
         a.progress.offers = {"boss_bandit", Content::BiomeByKey("mine").boss, Content::BiomeByKey("fort").boss2};
         a.progress.stillOpen = Content::BiomeByKey("bayou").boss;
         a.OpenTownPage(Sim::TownMenuEvent::House, "sheriff");
       }},
  };
  // The sheriff is not among them: his house has a scene of its own, with contracts on offer.
  for (const char* house : {"saloon", "church", "stable", "store", "doctor", "bank", "gunsmith"}) {
    all.push_back({house, [house](Album& a) { a.Grown(Sim::TownMenuEvent::House, house); }});
  }
  all.push_back({"new stable", [](Album& a) {
                   a.Town();
                   a.progress.built = {"stable"};
                   a.OpenTownPage(Sim::TownMenuEvent::House, "stable");
                 }});
  for (const int n : {1, 6, 15}) {
    static const char* names[] = {"one unlock", "six unlocks", "fifteen unlocks"};
    // Division picks the name: 1 / 6 is 0, 6 / 6 is 1 and 15 / 6 is 2. Another count needs a look
    // at this as well.
    all.push_back({names[n / 6],
                   [n](Album& a) {
                     a.Town();
                     std::vector<Unlocked> items;
                     for (int i = 0; i < n; i++) {
                       // Every third deed, so fifteen of them reach index 42. Of each three
                       // rewards the last is shown as a weapon and the others as deeds.
                       const auto& deed = Content::Deeds[size_t(i) * 3];
                       items.push_back({deed.reward, i % 3 == 2 ? Unlocked::Weapon : Unlocked::Deed});
                     }
                     a.unlocks->ShowItems(items, a.progress);
                   },
                   4,
                   {"Unlocks"}});
  }
  static const std::pair<const char*, const char*> tabs[] = {
      {"GUNS", "guns"},     {"ACTIVE ITEMS", "actives"}, {"PASSIVE ITEMS", "passives"}, {"ENEMIES", "enemies"},
      {"BOSSES", "bosses"}, {"BIOMES", "biomes"},        {"LOGBOOK", "logbook"}};
  for (const auto& [label, name] : tabs) {
    // The label is copied into the function, which runs long after this loop is over.
    all.push_back({name, [label = label](Album& a) {
                     a.Veteran();
                     a.Trail();
                     a.OpenAlmanac();
                     a.Press(label);
                   }});
  }
  all.push_back({"ledger of a stranger", [](Album& a) { a.Stranger(), a.OpenAlmanac(), a.Press("GUNS"); }});
  // A scene that points at the thing with the number `of` after 4.5 seconds and is looked at after
  // 5. `of` is copied, since the helper is gone by then.
  const auto tip = [&](const char* name, std::function<void(Album&)> open, size_t of) {
    all.push_back({name, std::move(open), 5, {}, Scene::Everywhere, [of](Album& a) { a.PointAt(of); }});
  };
  tip(
      "tip of a gun", [](Album& a) { a.Veteran(), a.OpenAlmanac(), a.Press("GUNS"); }, 5);
  tip(
      "tip of an item", [](Album& a) { a.OpenAlmanac(), a.Press("PASSIVE ITEMS"); }, 33);
  tip(
      "tip of a locked item", [](Album& a) { a.Stranger(), a.OpenAlmanac(), a.Press("PASSIVE ITEMS"); }, 99);
  tip(
      "tip at the end",
      [](Album& a) {
        a.Load(6, 40);
        a.world->lastHurtBy = "bandit";
        a.state = GameRoot::State::End;
        a.OpenEnd(false);
      },
      12);
  all.push_back({"tip of a rider's kit",
                 [](Album& a) { a.Trail(), a.Town(), a.OpenHeroSelect(); },
                 2,
                 {},
                 Scene::Everywhere,
                 [](Album& a) { a.PointAt(*FindButton(*a.pages->Top()->rootNode, "Dusty Brim")); }});
  static const char* const panel[] = {"Guns", "Passives", "Actives", "Enemies", "Bosses", "Places", "Extras"};
  for (const char* label : panel) {
    all.push_back({label,
                   [label](Album& a) {
                     a.Trail();
                     // Album::Frame turns it off again before the next scene.
                     a.progress.devMode = true;  // or it closes at once
                     a.devPanel->Show(*a.world);
                     // The panel is a canvas and not a page, so Press, which searches the top
                     // page, cannot find its tabs.
                     for (Engine::Canvas* canvas : Engine::Canvases()) {
                       Node* tab = canvas->root.name == "Developer" ? FindButton(canvas->root, label) : nullptr;
                       if (tab) tab->TheButton()->onClick();
                     }
                   },
                   1,
                   {"Developer"},
                   Scene::Mouse});
  }
  all.push_back({"something to take",
                 [](Album& a) {
                   a.Load(3, 9);
                   SpawnItem(*a.world, {Sim::ItemKind::Weapon, Content::Weapons[7].id}, a.world->player.pos);
                   for (const auto& npc : a.world->npcs) npc->used = true;  // what they offer goes along with them
                   if (a.touchPad) a.touchPad->aimDir = {0, 1};             // at the item's card
                 },
                 5,
                 {"HUD", "Touch"}});
  // Prompt, item, toast, small line and banner are raised together, after the ride has settled, so
  // that a single look measures them next to each other at their fullest.
  all.push_back(
      {"all that is said",
       [](Album& a) {
         a.Load(6, 9);
         a.world->player.gold = 18250;
       },
       5,
       {"HUD", "Touch"},
       Scene::Everywhere,
       [](Album& a) {
         const Sim::Vec2 rider = a.world->player.pos;
         for (const auto& npc : a.world->npcs) npc->used = true;  // what they offer goes along with them
         a.Offer("[E] Take Railroad Spike Gun  (the other prizes are left behind)");
         a.world->nearItem = SpawnItem(*a.world, {Sim::ItemKind::Relic, Content::Relics[7].id}, rider);
         a.world->robbedKeeper = SpawnEnemy(*a.world, Content::Enemy("boss_madame"), rider + Sim::Vec2{0, -9}, 0, 0);
         a.hud->Toast("Railroad Detective's Shield", {});
         a.hud->SmallLine("Continue from the title screen. It starts again from this camp.");
         a.hud->Banner("THE HOURGLASS TURNS", "The prizes you left are back where the boss fell: take one more", {}, 3);
       }});
  all.push_back({"a closed door",
                 [](Album& a) { a.Town(); },
                 9,
                 {"HUD", "Touch"},
                 Scene::Everywhere,
                 [](Album& a) {
                   a.hud->Notice("You should find the sheriff first before you go knocking on doors.", 3);
                   a.hud->Banner("Dusty Hollow", "", {}, 3);
                 }});
  all.push_back({"a task in town", [](Album& a) { a.Town(); }, 9, {"HUD", "Touch"}});
  all.push_back({"a house under way",
                 [](Album& a) {
                   a.Town();
                   a.progress.stats["runs"] = 3;
                   a.progress.work = "build:bank";
                 },
                 9,
                 {"HUD", "Touch"}});
  all.push_back({"a lesson",
                 [](Album& a) {
                   a.progress = {};
                   a.NewRun({});
                 },
                 5,
                 {"HUD", "Touch"},
                 Scene::Everywhere,
                 [](Album& a) { a.world->player.trigger->perfectBuff = true; }});
  for (const auto& [name, prompt] : LongPrompts) {
    all.push_back({name,
                   [](Album& a) { a.Load(3, 9); },
                   5,
                   {"HUD", "Touch"},
                   Scene::Everywhere,
                   [prompt = prompt](Album& a) { a.Offer(prompt); }});
  }
  // With each room known the map is at its largest; this is also what the distance between rooms
  // is measured on. No scene unpins the map again, so the two that pin it stand last.
  all.push_back({"map and gear",
                 [](Album& a) {
                   a.Load(6, 40);
                   for (auto& room : a.world->map->rooms) room.discovered = room.visited = room.cleared = true;
                   a.world->run.bossDead = true;
                 },
                 5,
                 {"HUD", "Touch"},
                 Scene::Everywhere,
                 [](Album& a) { a.hud->mapPinned = true; }});
  all.push_back({"tip of what he carries",
                 [](Album& a) {
                   a.Load(2, 2);
                   a.hud->mapPinned = true;
                 },
                 5,
                 {"HUD", "Touch"},
                 Scene::Everywhere,
                 [](Album& a) {
                   for (Engine::Canvas* canvas : Engine::Canvases()) {
                     if (canvas->root.name == "HUD") a.PointAt(canvas->root, 4);
                   }
                 }});
  return all;
}

// Somebody in a hurry: he was pressing in a rhythm when something opened, and goes on. Nobody hears of it before he can
// have seen what is there, and whatever he presses after a pause is heard. Every other scene takes half a second to
// open, of which he sees nothing.
struct Hasty : Album {
  // The tests pass these as the numbers 0 to 3, and they also shift which rhythm and which length
  // of frame a scene gets.
  enum Hand { Keys, Pad, Mouse, Finger } hand;
  Hasty(const ::Screen& on, std::vector<Scene> all, Hand by) : Album(on, std::move(all)), hand(by) {
    options.frameTime = float(Tick);
  }

  static constexpr float Rhythms[] = {0.1f, 0.2f, 0.35f, 0.12f};  // the last is a double click
  // Two frames short of the reaction time, so that neither rounding nor the frame between sending
  // and hearing puts a press on the wrong side of the limit.
  static constexpr double Tick = 1 / 60., Unseen = Engine::ReactionTime - 2 * Tick, Pause = 1;
  size_t rhythm = 0;
  double opensAt = 0, nextPress = 0;  // the second is counted from the first
  bool isOpen = false, asked = false;
  State before = State::Title;
  Engine::InputOwner owner;
  int pressed = 0;

  // What a stray press could change for good. It is compared before and after a frame of the game.
  auto Chosen() const {
    return std::tuple(state, progress.papers, progress.accepted, progress.work, progress.rider, progress.difficulty);
  }

  void Start() override {
    Album::Start();
    Prepare();
  }
  // What is sent in one frame is heard in the next. Hence the steps at the end, one frame apart:
  // ask after Pause, expect it to be heard a tick later, and leave a tick after that.
  void Frame() override {
    const double age = Engine::Now() - opensAt;
    if (age > Pause + 2 * Tick) return Leave();
    // Half a tick of tolerance, as the sums of frame times are not exact: the scene opens in the
    // frame whose age is nearest to zero.
    if (age >= -Tick / 2 && !isOpen) Open();
    // Only for owners of the input that ask for a grace time; the others may hear at once.
    if (age > Tick / 2 && age < Unseen && CurrentOwner().graceTime > 0) {
      EXPECT_FALSE(Hears()) << Where() << " heard after " << age;
    }
    if (age > Pause + Tick) {
      EXPECT_TRUE(Heard()) << Where() << " a press after a pause is lost";
    }
    // Sent a frame ahead, so that it is heard on the beat. With nextPress 0 it goes out at an age
    // of about -1/60, and the press meets the scene just as it opens.
    if (age < Unseen && age + 1.5 * Tick > nextPress) {
      Beat();
      // A double click is two presses, at 0 and at 0.12; adding 9 then puts the next out of reach.
      // The other rhythms repeat: 0.2 gives -0.4, -0.2, 0, 0.2 and so on.
      const bool twice = rhythm == 3 && nextPress > 0;
      nextPress += twice ? 9 : double(Rhythms[rhythm]);
    }
    if (age > Pause && !std::exchange(asked, true)) Ask();
    // Taken after Open, because a scene changes these things itself, and before the game's frame,
    // because only what that frame does with the presses is in question.
    const auto record = Chosen();
    const bool opens = isOpen && age < Tick / 2;
    GameRoot::Frame();
    // Changes after four scenes and not after each, because the rhythm goes round in four: within
    // eight scenes each rhythm comes once with the long frame and once without.
    const float passes = opens && (scene / std::size(Rhythms) + size_t(hand)) % 2 ? 0.5f : float(Tick);
    options.frameTime = passes;
    // Takes the long frame out of the age. After half a second opensAt moves on by 0.4833, so the
    // next age is still 1/60 and the grace time is tested from the first moment that he can see
    // something.
    opensAt += double(passes) - Tick;
    if (opens) owner = CurrentOwner();
    if (const Page* page = pages->Top()) opened.insert(typeid(*page).name());
    if (!isOpen || opens || age > Unseen) return;
    // The same owner as after the opening frame, or else a press has closed the scene or opened
    // something over it.
    EXPECT_EQ(CurrentOwner().id, owner.id) << Where() << " gone after " << age;
    EXPECT_EQ(Chosen(), record) << Where() << " chosen after " << age;
  }

  std::string Where() const {
    return std::string(scenes[scene].name) + ", pressed every " + std::to_string(Rhythms[rhythm]) + " s:";
  }

  void Open() {
    isOpen = true;
    // Gives back the state that Prepare has put aside, since some scenes rely on the one left by
    // the scene before.
    state = before;
    scenes[scene].open(*this);
  }

  void Leave() {
    // Called in each frame until the unlocks are gone, and so it has to run the game's frame
    // itself. One press in 60 frames is a second apart, slow enough not to be taken for a hasty
    // one.
    if (unlocks->open) {
      Engine::Send(Engine::Key::E, Engine::FrameNumber() % 60 == 0);
      return GameRoot::Frame();
    }
    scene++;
    const auto there = [&](const Scene& it) {
      return it.where == Scene::Everywhere || it.where == (hand == Finger ? Scene::Touch : Scene::Mouse);
    };
    while (scene < scenes.size() && !there(scenes[scene])) scene++;
    scene == scenes.size() ? Engine::Quit() : Prepare();
  }

  // What stands between two scenes takes no presses.
  void Prepare() {
    if (devPanel->open) devPanel->Close();
    pages->CloseAll();
    before = std::exchange(state, State::Title);
    rhythm = (scene + size_t(hand)) % std::size(Rhythms);
    isOpen = asked = false;
    opensAt = Engine::Now() + 1;
    // Two beats before the opening, so that he is already in his rhythm; the double click begins
    // at the opening itself.
    nextPress = rhythm == 3 ? 0 : -2 * double(Rhythms[rhythm]);
    if (hand == Keys) Engine::Send(Engine::Key::W, true);  // whoever walks on presses nothing
  }

  // Everything at once, but for what leads back from a page. On a menu that he knows, Start does, too.
  const std::vector<Engine::Key> keys{Engine::Key::E, Engine::Key::Enter,  Engine::Key::Space, Engine::Key::R,
                                      Engine::Key::D, Engine::Key::Digit1, Engine::Key::Escape};
  // Here the last two count: East is left out on a page, and Start as well on a known menu.
  const std::vector<Engine::PadButton> buttons{Engine::PadButton::South, Engine::PadButton::North,
                                               Engine::PadButton::West,  Engine::PadButton::RightTrigger,
                                               Engine::PadButton::Start, Engine::PadButton::East};
  // Before the opening nothing is left out. On a page he presses 6 of the 7 keys or 5 of the 6
  // buttons, on a menu 4 of the buttons; in a dialogue it is all of them again.
  void Beat() {
    const bool page = isOpen && owner.kind != Engine::InputOwner::Dialogue,
               known = page && owner.kind == Engine::InputOwner::Menu;
    const Engine::Vec2 place{0.5f * float(screen.w), 0.4f * float(screen.h)};
    for (size_t i = 0; hand == Keys && i < keys.size() - page; i++) Tap(keys[i]);
    for (size_t i = 0; hand == Pad && i < buttons.size() - page - known; i++) Tap(buttons[i]);
    if (hand == Mouse) {
      ClickAt(place);
    }
    if (hand == Finger) {
      // Each tap has a new number, so it is not taken for the last finger moving on.
      Engine::SendTouch(++pressed, Engine::Phase::Began, place),
          Engine::SendTouch(pressed, Engine::Phase::Ended, place);
    }
  }
  // With something that does nothing.
  void Ask() {
    if (hand == Keys) Tap(Engine::Key::B);
    if (hand == Pad) Tap(Engine::PadButton::LeftStick);
    if (hand == Mouse) Engine::Send(Engine::MouseButton::Right, true), Engine::Send(Engine::MouseButton::Right, false);
    // Goes down in the corner and is not lifted here; Heard does that.
    if (hand == Finger) Engine::SendTouch(++pressed, Engine::Phase::Began, {1, 1});
  }
  // Looks first and only then lets go of everything, so that nothing held is carried into the next
  // scene.
  bool Heard() {
    const bool heard = Hears() || Engine::Pressed(Engine::Key::B) || Engine::Pressed(Engine::PadButton::LeftStick) ||
                       Engine::TheMouse().rightPressed;
    Engine::SendFocusLost();  // the finger, too
    return heard;
  }
  bool Hears() const {
    const auto heard = [](auto it) { return Engine::Pressed(it); };
    const auto begins = [](const Engine::Touch& finger) { return finger.phase == Engine::Phase::Began; };
    const std::vector<Engine::Touch> fingers = Engine::Touches();
    return std::any_of(keys.begin(), keys.end(), heard) || std::any_of(buttons.begin(), buttons.end(), heard) ||
           Engine::TheMouse().leftPressed || std::any_of(fingers.begin(), fingers.end(), begins);
  }
};

// Somebody who pressed on, too, but knows at once that he wants to go back: no page keeps him that would let him go
// later.
struct Leaving : Hasty {
  Leaving(const ::Screen& on, std::vector<Scene> all) : Hasty(on, std::move(all), Keys) {}

  const Page* page = nullptr;
  int tried = 0;

  void Frame() override {
    const double age = Engine::Now() - opensAt, soon = 0.15, done = 5 * Tick;
    // Every sixth frame, so a press each 0.1 s until the scene opens.
    if (age < 0 && Engine::FrameNumber() % 6 == 0) Tap(Engine::Key::E);
    if (age >= 0 && !isOpen) {
      Open();
      tried = 0, page = pages->Top();
      if (page) opened.insert(typeid(*page).name());
      if (dynamic_cast<const GallopPage*>(page)) page = nullptr;  // leads on, and not back
    }
    if (isOpen) {
      const bool left = pages->Top() != page;
      // Nothing to leave, gone at the first try, or five frames past the second: the scene is over
      // in each case.
      if (!page || (tried == 1 && left) || age > Pause + done) {
        EXPECT_FALSE(left && tried == 2) << scenes[scene].name << " lets nobody go at once";
        return Leave();
      }
      // `tried` picks the time of the next attempt: 0.15 s, then 1 s, then 9 s, which is never
      // reached because the scene is over before.
      if (age > (tried == 0 ? soon : tried == 1 ? Pause : 9)) GoBack(), tried++;
    }
    GameRoot::Frame();
  }

  void GoBack() {
    // The scenes take turns: Escape, East on the pad, and a click on the button that leads back.
    // Where a page has no such button, Escape is pressed instead.
    const Node* button = scene % 3 == 2 ? WayBack(*page->rootNode) : nullptr;
    if (button) {
      ClickAt(button->ScreenCentre());
    } else {
      scene % 3 == 1 ? Tap(Engine::PadButton::East) : Tap(Engine::Key::Escape);
    }
  }
  static const Node* WayBack(Node& in) {
    if (in.TheButton() && in.TheButton()->isBack) return &in;
    for (const auto& child : in.Children()) {
      if (const Node* found = WayBack(*child)) return found;
    }
    return nullptr;
  }
};

// In a process of its own.
void Play(const ::Screen& screen, const std::function<std::unique_ptr<Album>(std::vector<Scene>)>& make) {
  // Whatever is still in the buffers would be copied by the fork and printed twice.
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child == 0) {
    const std::string home = testing::TempDir() + "pages" + std::to_string(getpid());
    std::filesystem::create_directories(home);
    setenv("CINDERWAKE_HOME", home.c_str(), 1);
    setenv("CINDERWAKE_TOUCH", screen.inches > 0 ? "1" : "0", 1);
    if (screen.notch) setenv("CINDERWAKE_NOTCH", screen.notch, 1);
    std::vector<Scene> scenes = Everything();
    if (const char* only = std::getenv("CINDERWAKE_PAGE")) {
      std::erase_if(scenes, [&](const Scene& scene) { return std::string_view(scene.name) != only; });
      EXPECT_FALSE(scenes.empty()) << "there is no page " << only;
    }
    const std::unique_ptr<Album> made = make(std::move(scenes));
    Album& album = *made;
    album.firstRun.seed = 5;
    Engine::Options& options = album.options;
    options.headless = true;
    options.width = screen.w, options.height = screen.h;
    options.frames = 100000;
    options.pack = PACK;
    // More than the number of frames in the whole run, as drawing is only needed when pictures are
    // wanted.
    options.drawEvery = 1000000;
    if (const char* pictures = std::getenv("CINDERWAKE_PICTURES")) {
      album.folder = std::string(pictures) + "/" + screen.name;
      std::filesystem::create_directories(album.folder);
      options.drawEvery = 6;
    }
    EXPECT_EQ(Engine::Run(album, options), 0);
    std::filesystem::remove_all(home);
    // _exit does not empty the buffers, so messages about failures would be lost without this. It
    // is used so that the copy of the test program ends here and does not go on to the other
    // tests.
    std::fflush(nullptr);
    _exit(testing::Test::HasFailure() ? 1 : 0);
  }
  int status = 0;
  waitpid(child, &status, 0);
  // A failed child ends with 1, and a crash leaves a status other than 0 as well, so both fail the
  // test here.
  EXPECT_EQ(status, 0);
}

// A size in inches makes it a touch device; without one it is a desktop. The names become part of
// the test names, so they need to be distinct and made of letters, digits and underscores.
const ::Screen Screens[] = {
    {"phone", 2340, 1080, 6.5f, "90,0,0,0"},
    {"phone_turkish", 2340, 1080, 6.5f, "90,0,0,0", true},
    {"tablet_1280x720", 1280, 720, 8.3f},
    {"phone_with_bar", 2340, 1080, 6.5f, "90,50,0,0"},
    {"tablet_1024x768", 1024, 768, 8},
    {"tablet_1280x800", 1280, 800, 8},
    {"tablet_1920x1200", 1920, 1200, 8},
    {"tablet_turkish", 1024, 768, 8, nullptr, true},
    {"desktop_1280x720", 1280, 720},
    {"desktop_1920x1080", 1920, 1080},
    {"desktop_2560x1080", 2560, 1080},
    {"desktop_turkish", 1920, 1080, 0, nullptr, true},
    {"gamepad", 1280, 720, 0, nullptr, false, true},
    {"gamepad_turkish", 1920, 1080, 0, nullptr, true, true},
};

}  // namespace

// Googletest finds this by the namespace of its argument, so it stands outside the unnamed one,
// next to the global Screen. Without it a parameter would be printed as raw bytes.
static void PrintTo(const ::Screen& on, std::ostream* out) {
  *out << on.name;
}

class EveryPage : public testing::TestWithParam<::Screen> {};
TEST_P(EveryPage, Fits) {
  Play(GetParam(), [](std::vector<Scene> all) { return std::make_unique<Album>(GetParam(), std::move(all)); });
}
INSTANTIATE_TEST_SUITE_P(On, EveryPage, testing::ValuesIn(Screens),
                         [](const auto& on) { return std::string(on.param.name); });

class EveryDevice : public testing::TestWithParam<int> {};
TEST_P(EveryDevice, PressesNothingBeforeItIsSeen) {
  const auto hand = Hasty::Hand(GetParam());
  // Static, because the album keeps only a reference to its screen.
  static constexpr ::Screen desktop{"desktop", 1280, 720}, phone{"phone", 2340, 1080, 6.5f};
  const ::Screen& screen = hand == Hasty::Finger ? phone : desktop;
  Play(screen, [&](std::vector<Scene> all) { return std::make_unique<Hasty>(screen, std::move(all), hand); });
}
// The end is not included: 0 to 3 are Keys, Pad, Mouse and Finger. Another Hand needs a wider
// range.
INSTANTIATE_TEST_SUITE_P(By, EveryDevice, testing::Range(0, 4));

TEST(EveryDevice, LeavesEveryPageAtOnce) {
  static constexpr ::Screen desktop{"desktop", 1280, 720};
  Play(desktop, [](std::vector<Scene> all) { return std::make_unique<Leaving>(desktop, std::move(all)); });
}
