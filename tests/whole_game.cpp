// Plays the whole game as a regular player does: from the first start through the tutorial into town, on rides that end
// in every way, with pages opened and pressed at random between them.
//   whole_game [--rides 3] [--thanks] [--first] [--last] [--seed 1] [--turkish] [--hands keys|pad] [--window]
//     [--draw 1] [--out FOLDER] [--every SECONDS] [--size 1280x720] [--pack FILE] [--patience 900]
// --thanks plays on until the last page of the story, --first only until he is out on his first ride, and --last begins
// at the gate of the last boss, in a town of its own. --hands sends what he does on a ride through keys and mouse or a
// gamepad, at 60 steps a second, where it otherwise goes straight to the rider. --draw 20 draws one frame of 20, for
// long play. With a folder it saves pictures: of each new page, and every few seconds. It fails when something throws,
// is lost, or holds him up for longer than his patience, in seconds of the game; then stuck.png, in the folder, shows
// where.
#include <unistd.h>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "engine/App.h"
#include "engine/Input.h"
#include "engine/Scene.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/player/PlayerHurt.h"
#include "sim/progress/Growth.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/town/Scenes.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Tutorial.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"
#include "view/base/ProgressStore.h"
#include "view/base/Settings.h"
#include "view/pages/GallopPage.h"
#include "view/pages/RoutePage.h"
#include "view/pages/ThanksPage.h"
#include "view/shell/GameRoot.h"

namespace {

using namespace Dravo::View;
using Engine::Key;
using Engine::PadButton;

// What would end the play, or this player.
const std::set<std::string> Forbidden{"Quit", "Delete save file", "Yes, delete it", "Touch controls"};
// What leads on from pages that Escape does not leave.
constexpr const char* Onward[] = {"Ride Out  [Enter]",    "Continue", "Start Game", "Resume", "Back to Town  [R]",
                                  "Back to Dusty Hollow", "OK"};

constexpr double TownVisit = 240;  // then he rides out, whatever is left to do
constexpr float ReachOut = 1.7f;   // from where he speaks to people

struct Regular : GameRoot {
  std::string folder, hands;
  double every = 0, nextPicture = 0;
  int rides = 3;
  double patience = 900;  // seconds in one room, in town or on one page
  bool untilThanks = false, untilRide = false, last = false, turkish = false;
  Dravo::Sim::Rng dice{1};

  int ended = 0, thanked = 0, taken = 0;
  bool failed = false;

  void Start() override {
    GameRoot::Start();
    if (turkish) Settings::language = Settings::Turkish, Settings::Apply();
    if (hands.empty()) testInput = [this](World& w) { return Hands(w); };
    if (last) LastStop();
  }

  // With all who are his friends by then.
  void LastStop() {
    using namespace Dravo::Sim;
    progress.tutorialDone = progress.arrived = true;
    for (const BiomeDef& stop : Content::Biomes) progress.beaten.insert({stop.boss, stop.boss2});
    DevJump(Content::FinalKey, {}, false, "boss");
  }

  void Frame() override {
    Watch();
    if (Engine::FrameNumber() % (hands.empty() ? 3 : 20) == 0) Press();
    if (!hands.empty()) Play();
    GameRoot::Frame();
  }

  // === What he presses

  template <class KeyOrButton>
  static void Tap(KeyOrButton key) {
    Engine::Send(key, true);
    Engine::Send(key, false);
  }
  void GoOn(Key key) { hands == "pad" ? Tap(PadButton::South) : Tap(key); }
  static void Click(const Engine::Node& button) {
    Engine::SendMouse(button.ScreenCentre());
    Engine::Send(Engine::MouseButton::Left, true);
    Engine::Send(Engine::MouseButton::Left, false);
  }

  static std::string LabelOf(const Engine::Node& button) {
    for (const auto& child : button.Children()) {
      if (const auto* text = dynamic_cast<const Engine::Text*>(child.get())) return text->text;
    }
    return {};
  }
  static void Buttons(const Engine::Node& in, std::vector<const Engine::Node*>& found) {
    if (!in.Shown()) return;
    const Engine::Button* button = in.TheButton();
    if (button && button->enabled && button->onClick && !Forbidden.contains(LabelOf(in))) found.push_back(&in);
    for (const auto& child : in.Children()) Buttons(*child, found);
  }

  void Press() {
    if (Engine::Held(Key::Tab)) return Engine::Send(Key::Tab, false);
    if (talk->open || unlocks->open || OwnerId() == Card) return GoOn(Key::E);
    Page* page = pages->Top();
    if (!page) {
      if (state == State::Play && dice.Chance(0.02f * Engine::Delta())) Tap(Key::Escape);
      return;
    }
    if (page != lastPage) lastPage = page, curiosity = dice.Range(0, 12);
    if (dynamic_cast<GallopPage*>(page)) return GoOn(Key::Enter);
    if (dynamic_cast<ThanksPage*>(page)) return GoOn(Key::R);
    if (dynamic_cast<RoutePage*>(page)) return Tap(dice.Chance(0.5f) ? Key::Digit1 : Key::Digit2);
    std::vector<const Engine::Node*> buttons;
    Buttons(*page->rootNode, buttons);
    if (buttons.empty()) return Tap(Key::Enter);
    if (curiosity < -20) curiosity = dice.Range(0, 12);  // what he chose last may be what keeps him here
    if (--curiosity >= 0) return Click(*buttons[size_t(dice.Range(0, int(buttons.size())))]);
    for (const char* label : Onward) {
      for (const Engine::Node* button : buttons) {
        if (LabelOf(*button) == label) return Click(*button);
      }
    }
    dice.Chance(0.5f) ? Tap(Key::Escape) : Click(*buttons[size_t(dice.Range(0, int(buttons.size())))]);
  }
  const Page* lastPage = nullptr;
  int curiosity = 0;

  // === How he holds the devices

  void Play() {
    InputState wish;
    if (world && state == State::Play && pages->Empty() && !talk->open && !unlocks->open) wish = Hands(*world);
    hands == "pad" ? PlayPad(wish) : PlayKeys(wish);
  }

  void PlayKeys(const InputState& wish) {
    // Keys know eight ways: whoever leans on something with them tries another for a moment.
    Vec2 to = wish.move;
    const Vec2 at = world ? world->player.pos : Vec2();
    const bool stands = Dist(std::exchange(stood, at), at) < 0.01f;
    if (leaning >= 0) leaning = to != Vec2() && stands ? leaning + 1 : 0;
    if (leaning > 30) leaning = -20, aside = {dice.Range(-1.f, 1.f), dice.Range(-1.f, 1.f)};
    if (leaning < 0) to = aside, leaning++;
    // Perhaps it is near enough. But it may be somebody who talks, time and again, and then he never gets away.
    if (leaning == -10 && dice.Chance(0.5f)) Tap(Key::E);
    constexpr float Enough = 0.38f;  // of a way between two keys
    Engine::Send(Key::D, to.x > Enough), Engine::Send(Key::A, to.x < -Enough);
    Engine::Send(Key::W, to.y > Enough), Engine::Send(Key::S, to.y < -Enough);
    if (wish.aimPoint != Vec2()) Engine::SendMouse(Engine::TheStage().camera.ToScreen(wish.aimPoint));
    if (wish.firePressed) Engine::Send(Engine::MouseButton::Left, false);
    Engine::Send(Engine::MouseButton::Left, wish.fire);
    Engine::Send(Engine::MouseButton::Right, false);  // only a new press lets him out of a boat
    Engine::Send(Engine::MouseButton::Right, wish.dodge);
    const std::pair<bool, Key> presses[] = {
        {wish.reload, Key::R}, {wish.dynamite, Key::Q}, {wish.utility, Key::Space}, {wish.interact, Key::E}};
    for (const auto& [wanted, key] : presses) {
      if (wanted) Tap(key);
    }
    if (wish.next || wish.prev) Engine::SendScroll(wish.next ? -1 : 1);
    if (wish.slot > 0) Tap(Key(int(Key::Digit0) + wish.slot));
  }

  Vec2 stood, aside;
  int leaning = 0;  // frames against something; below 0: frames to go aside

  void PlayPad(const InputState& wish) {
    const Vec2 aim = world && wish.aimPoint != Vec2() ? wish.aimPoint - world->player.pos - Vec2{0, 0.5f} : Vec2();
    Engine::SendSticks(wish.move, Dravo::Sim::Normalized(aim));
    if (wish.firePressed) Engine::Send(PadButton::RightTrigger, false);
    Engine::Send(PadButton::RightTrigger, wish.fire);
    const std::pair<bool, PadButton> presses[] = {{wish.dodge, PadButton::East},
                                                  {wish.reload, PadButton::West},
                                                  {wish.dynamite, PadButton::RightShoulder},
                                                  {wish.utility, PadButton::LeftShoulder},
                                                  {wish.interact, PadButton::North},
                                                  {wish.next, PadButton::Right},
                                                  {wish.prev, PadButton::Left}};
    for (const auto& [wanted, button] : presses) {
      Engine::Send(button, false);
      if (wanted) Engine::Send(button, true);
    }
  }

  // === How he plays

  InputState Hands(World& w) {
    if (const std::string broken = w.Check(); !broken.empty() && !std::exchange(failed, true)) {
      std::printf("broken: %s\n", broken.c_str());
    }
    if (w.run.town) return InTown(w);
    god = w.run.tutorial || !mortal;
    oneShot = !w.run.tutorial;
    if (mortal && w.run.time > lifetime) HurtPlayer(w, 99, {}, {.what = "bandit"});
    InputState input = session.bot->Think();
    if (w.run.tutorial) Lesson(w, input);
    return input;
  }

  // What the bot never does by itself: the lessons whose rooms stay shut until they are learned.
  void Lesson(World& w, InputState& input) {
    enum { Shooting = 1, Reloading = 2, Chests = 3, Store = 4, Secret = 6 };
    if (w.curRoom == Store && !w.tut->gear && Engine::FrameNumber() % 30 == 0) Engine::Send(Key::Tab, true);
    const int shut = w.tut->gateRoom;
    if (shut < 0 || w.map->rooms[size_t(shut)].fighting) return;
    ++beat;
    if (shut == Chests) {
      const bool left = std::any_of(w.chests.begin(), w.chests.end(), [&](const Dravo::Sim::Chest* chest) {
        return !chest->opened && w.map->RoomAt(chest->pos) == Chests;
      });
      if (!left && w.run.secretsFound == 0) input = BlowWall(w);
      if (!left && w.run.secretsFound > 0) input = OpenPrize(w, w.map->rooms[Secret]);
    }
    if (shut == Shooting) input.fire = input.firePressed = beat % 20 == 0, input.dodge = beat % 50 == 1;
    if (shut == Reloading) input.fire = input.firePressed = beat % 200 < 60, input.reload = beat % 200 == 100;
  }

  InputState BlowWall(World& w) {
    for (const Dravo::Sim::Link& link : w.map->links) {
      if (!link.sealedShut) continue;
      const Vec2 wall = link.Door();
      InputState input = WalkTo(w, link.EntryTo(w.tut->gateRoom));
      input.aimPoint = wall;
      input.dynamite = Dist(w.player.pos, wall) < 4 && beat % 90 == 0;
      return input;
    }
    return {};
  }

  // This chest needs no key, and without one the bot looks at none.
  InputState OpenPrize(World& w, const Dravo::Sim::Room& room) {
    for (const Dravo::Sim::Chest* chest : w.chests) {
      if (chest->opened || w.map->RoomAt(chest->pos) != room.id) continue;
      InputState input = WalkTo(w, chest->pos);
      input.interact = beat % 20 == 0;
      return input;
    }
    return WalkTo(w, room.center);
  }

  InputState WalkTo(World& w, Vec2 to) {
    const Vec2 at = w.player.pos;
    if (++steps % 10 == 0 && !NavPath(w, NavClass(w.player.r), at, to, way, 1000000)) way = {to};
    // A way often begins a little behind him: without the second rule he would turn back for that for ever.
    const auto passed = [&] { return Dist(way[0], at) <= 0.3f || Dist(way[1], at) < Dist(way[1], way[0]); };
    while (way.size() > 1 && passed()) way.erase(way.begin());
    const Vec2 next = way.empty() || Dist(way[0], at) <= 0.3f ? to : way[0];
    InputState input;
    input.move = Dravo::Sim::Normalized(next - at);
    input.aimPoint = to;
    return input;
  }

  // To somebody who is asked for, or anybody; then out on the trail.
  InputState InTown(World& w) {
    using namespace Dravo::Sim;
    if (Town::Escorting(w) || Town::Arriving(w)) return {};
    if (w.serial != townSerial) townSerial = w.serial, calls = 0, house.clear(), leaveAt = Engine::Now() + TownVisit;
    if (house.empty()) ChooseHouse(w);
    const Town::Lot* here = nullptr;
    for (const Town::Lot& lot : Town::Lots) {
      if (lot.inside.Contains({FloorInt(w.player.pos.x), FloorInt(w.player.pos.y)})) here = &lot;
    }
    if (here && house != here->id) return Through(w, here->id, Town::InnerDoor);
    if (house == "trail") return WalkTo(w, w.town->trailArmed ? Town::TrailHead : Town::TownStart);
    if (!here) return Through(w, house, Town::StreetDoor);
    for (const Npc* n : w.npcs) {
      if (n->kind != Interact::Town || n->of != house) continue;
      if (Dist(n->pos, w.player.pos) > ReachOut) return WalkTo(w, n->pos);
      InputState input;
      input.aimPoint = n->pos;
      input.interact = ++beat % 30 == 0;
      if (input.interact && ++words >= 3) house.clear();
      return input;
    }
    house.clear();  // nobody is in
    return {};
  }

  void ChooseHouse(World& w) {
    using namespace Dravo::Sim;
    words = 0;
    const auto quest = Town::NextQuest(progress);
    const std::string key = quest ? quest->key : "";
    const bool sheriff = key == "sheriff" || key == "report" || key.starts_with("new:") || key == "invest";
    if (Engine::Now() > leaveAt || ++calls > 4) {
      house = "trail";
    } else if (calls == 1 || sheriff) {
      house = "sheriff";
    } else if (key.starts_with("meet:")) {
      house = key.substr(5);
    } else {
      const Names& built = progress.built;
      house = built[size_t(dice.Range(0, int(built.size())))];
    }
    const bool there = std::any_of(w.npcs.begin(), w.npcs.end(),
                                   [&](const Npc* n) { return n->kind == Interact::Door && n->of == house; });
    if (!there) house = "trail";
  }

  InputState Through(World& w, std::string_view door, int side) {
    using namespace Dravo::Sim;
    const std::string key = std::string(door) + std::to_string(side);
    if (std::exchange(pushed, key) != key) pushing = 0;  // or he walks back in where he has just come out
    for (const Npc* n : w.npcs) {
      if (n->kind != Interact::Door || n->of != door || n->index != side) continue;
      const Vec2 push{0, side == Town::StreetDoor ? 1.f : -1.f}, before = n->pos - push * 0.9f;
      if (Dist(w.player.pos, before) < 0.45f) pushing = 60;
      if (--pushing <= 0) return WalkTo(w, before);
      InputState input;
      input.move = push;
      return input;
    }
    house = "trail";
    return {};
  }

  std::vector<Vec2> way;
  std::string house, pushed;  // where he wants to be, and the door that he leans on
  uint32_t townSerial = 0;
  int calls = 0, words = 0, beat = 0, steps = 0, pushing = 0;
  double leaveAt = 0;

  // === What he notices

  void Watch() {
    if (world && world->serial != serial) {
      serial = world->serial;
      mortal = !untilThanks && dice.Chance(0.6f);
      lifetime = dice.Range(5.f, 300.f);
    }
    const std::string there = Place(), now = there + Open();
    if (now != place) {
      if (!folder.empty() && !place.empty()) Picture();
      std::printf("%7.0f %s\n", Engine::Now(), now.c_str());
      std::fflush(stdout);
      place = now, since = Engine::Now();
    }
    if (there != spot) spot = there, arrived = Engine::Now();
    if (every > 0 && Engine::Now() >= nextPicture) Picture(), nextPicture = Engine::Now() + every;
    if (state == State::End && was != State::End) {
      ended++;
      thanked += pages->Find<ThanksPage>() != nullptr;
    }
    was = state;
    if (Engine::Now() - (world ? arrived : since) > patience) {
      const Vec2 at = world ? world->player.pos : Vec2();
      const std::string picture = (folder.empty() ? "" : folder + "/") + "stuck.png";
      std::printf("stuck: %s at %.2f %.2f, see %s\n", now.c_str(), at.x, at.y, picture.c_str());
      Engine::SavePng(Engine::Capture(), picture);
      failed = true;
    }
    const bool done = untilThanks ? thanked > 0 : ended >= rides;
    const bool out = untilRide && world && !world->run.town && !world->run.tutorial && world->run.roomsCleared > 0;
    if (failed || out || (done && world && world->run.town)) Engine::Quit();
  }

  std::string Place() const {
    std::string now;
    if (world) now = world->run.town ? "town" : world->run.tutorial ? "tutorial" : world->run.biomeKey;
    if (world && !world->run.town) now += " " + std::to_string(world->curRoom);
    if (world && world->run.town) now += " " + house;
    return now;
  }
  std::string Open() const {
    std::string now;
    if (const Page* page = pages->Top()) now += std::string(" ") + typeid(*page).name();
    if (talk->open) now += " talk";
    if (unlocks->open) now += " unlocks";
    return now;
  }
  void Picture() {
    char name[32];
    std::snprintf(name, sizeof name, "/%04d.png", taken++);
    Engine::SavePng(Engine::Capture(), folder + name);
    std::printf("        picture%s\n", name);
  }
  std::string place, spot;  // with what is open, and without
  double since = 0, arrived = 0;
  uint32_t serial = 0;
  State was = State::Title;
  bool mortal = false;
  float lifetime = 0;
};

}  // namespace

int main(int count, char** words) {
  Regular game;
  Engine::Options options;
  options.headless = true;
  options.width = 320, options.height = 180;
  options.frameTime = 0.1f;
  options.pack = (std::filesystem::path(words[0]).parent_path() / "../cinderwake.pack").lexically_normal().string();
  for (int i = 1; i < count; i++) {
    const std::string_view word = words[i];
    const char* value = i + 1 < count ? words[i + 1] : "0";
    if (word == "--rides") game.rides = std::atoi(value);
    if (word == "--seed") game.dice = Dravo::Sim::Rng(std::strtoull(value, nullptr, 10));
    if (word == "--window") options.headless = false;
    if (word == "--thanks") game.untilThanks = true;
    if (word == "--first") game.untilRide = true;
    if (word == "--last") game.last = game.untilThanks = true, game.firstRun.seed = 1;
    if (word == "--patience") game.patience = std::atof(value);
    if (word == "--turkish") game.turkish = true;
    if (word == "--out") game.folder = value;
    if (word == "--every") game.every = std::atof(value);
    if (word == "--pack") options.pack = value;
    if (word == "--hands") game.hands = value, options.frameTime = 1 / 60.f;
    if (word == "--draw") options.drawEvery = std::atoi(value);
    if (word == "--size") std::sscanf(value, "%dx%d", &options.width, &options.height);
  }
  if (!game.folder.empty()) std::filesystem::create_directories(game.folder);
  const std::filesystem::path home =
      std::filesystem::temp_directory_path() / ("cinderwake_last" + std::to_string(getpid()));
  if (game.last) setenv("CINDERWAKE_HOME", home.c_str(), 1);
  const int result = Engine::Run(game, options);
  if (game.last) std::filesystem::remove_all(home);
  return game.failed ? 1 : result;
}
