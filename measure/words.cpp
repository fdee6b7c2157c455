// Watches every text over the game, from its first frame to its last, while the game plays itself: through all bosses
// and what they leave, stores, the first lesson and the town. A text has one place, on the screen or with a person, and
// is there for as long as it has something to say. And nothing lies on anything else: a last table says for how much of
// its time each kind of text lies on each other, on the fighters, on what there is to take, or under a thumb. Who
// fights is hidden only by a text that does not let him through, and words only by a control that does not let them
// through; how long one lies on the other at all stands in brackets.
//   measure_words [phone] [tr] [only=PLACE] [pictures=FOLDER [row=SECONDS]]
// PLACE: a boss, a biome, shop, lesson or home. The pictures show what was wrong, each in the frame in which it was; or
// they are a row, a tenth of a second apart, from so many seconds after the beginning of each place.
// Needs the game's pack: run it from the root of the repository after a build.
#include <unistd.h>
#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/App.h"
#include "engine/Input.h"
#include "engine/Scene.h"
#include "engine/Ui.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/town/Scenes.h"
#include "sim/town/Talk.h"
#include "sim/trail/Shops.h"
#include "sim/world/DevCommands.h"
#include "sim/world/World.h"
#include "view/base/Settings.h"
#include "view/base/Words.h"
#include "view/land/Orders.h"
#include "view/shell/GameRoot.h"

namespace {

using namespace Dravo::View;
using Dravo::Sim::Enemy;
using Dravo::Sim::Pickup;
using Engine::Rect;

constexpr float Unit = 64;         // of the world, in units of the HUD; all lengths here are such
constexpr float Still = 3;         // how far off its way a text may be in a frame
constexpr int Arrives = 15;        // frames in which what the HUD says may fly to its place
constexpr int Blink = 30;          // frames: what is back by then has blinked
constexpr int Soon = 15;           // frames until something must be there, or until it matters that it is hidden
constexpr float Readable = 0.25f;  // how opaque a text must be
constexpr float Faint = 0.65f;     // one that is less opaque hides no fighter
constexpr float LineGap = 0.15f;   // of a line, above and below its letters
constexpr float Touching = 0.08f;  // of the smaller of two, that lies under the other

enum Kind {
  Title,
  Boss,
  Prompt,
  Find,
  Task,
  Offer,
  Reload,
  Line,
  Carried,
  Speech,
  Ware,
  Prizes,
  Number,
  Name,
  Other,
  Kinds,
  // No texts, but these lie on them.
  PlayerBody = Kinds,
  EnemyBody,
  Thing,
  Thumb,
  All
};
constexpr const char* Names[] = {"title",
                                 "a boss's name and phase",
                                 "prompt",
                                 "card of a find",
                                 "task",
                                 "offer over somebody",
                                 "reload",
                                 "other lines",
                                 "guns, items and map",
                                 "a boss's words",
                                 "ware",
                                 "prizes",
                                 "damage",
                                 "names over people",
                                 "other words in the world",
                                 "the rider",
                                 "the boss",
                                 "what there is to take",
                                 "a thumb's button or stick"};

struct Written {
  Kind kind;
  std::string words;
  bool inWorld;  // or on the screen
  Vec2 at;       // there
  Rect box;      // on the screen
  float alpha;
  float size;            // in the world it may fall; what is larger is said anew
  int ware = 0;          // whose name or price it is
  bool covered = false;  // or off the screen
  Rect whole = box;      // with the board on which it is written
  const void* board = nullptr;
};

// Something on the screen that had better be free of all others.
struct Lying {
  Kind kind;
  Rect box;
  int ware;           // what is for sale, and its name and price
  const void* board;  // what is written on the same one belongs together
  std::string words;
  bool faint = false;  // what lies behind it is seen
};

struct Track : Written {
  Vec2 step;  // in the last frame
  int age = 0, gone = 0, hidden = 0;
  bool moved = false, blinked = false, wasHidden = false, replaced = false;
  // How little it looks like the same text, a frame later.
  float Unlike(const Written& text) const { return Length(text.at - at - step) + 500 * (size - text.size); }
};

struct Row {
  int texts = 0, moved = 0, blinked = 0, hidden = 0;
  int wanted = 0, missing = 0;  // frames
  // Frames: in which one was seen, in which one lay on each kind, and in which it hid that.
  int there = 0, over[All] = {}, hides[All] = {};
};

struct Visit {
  std::string stop, boss, where;
  float seconds;
};

int Letters(std::string_view words) {
  return int(std::count_if(words.begin(), words.end(), [](char c) { return std::isalpha(uint8_t(c)); }));
}

float Shared(const Rect& a, const Rect& b) {
  const float wide = std::min(a.Right(), b.Right()) - std::max(a.x, b.x);
  const float high = std::min(a.Top(), b.Top()) - std::max(a.y, b.y);
  return wide > 0 && high > 0 ? wide * high : 0;
}

struct Watch : GameRoot {
  Engine::Options options;
  std::vector<Visit> visits;
  std::string folder, only;
  bool turkish = false;
  float rowFrom = -1;

  size_t next = 0;
  Vec2 aim;
  double began = 0;
  uint32_t floor = 0;
  Row rows[Kinds];
  int noted[Kinds] = {};
  std::map<std::string, int> pairs;  // what lay on what, and for how many frames
  std::string picture;               // that this frame becomes

  std::vector<Written> now;
  std::vector<Lying> boards;  // of what is written, where that is not followed
  struct Control {
    Rect box;
    float alpha;  // less while it lets through what is behind it
  };
  std::vector<Control> thumbs;
  std::vector<Track> tracks;
  std::map<int, Vec2> stood, moved;  // the people who can have words, in the last frame

  std::map<std::pair<Kind, std::string>, std::pair<uint64_t, int>> wanted;  // last frame, and how many so far
  struct Told {
    Kind kind;
    std::string words;
    double until;
  };
  std::vector<Told> told;
  std::set<std::string> bag;
  int phase = 0, reloads = 0;
  bool tried = false;

  // === Where it plays

  const Visit& Here() const { return visits[next - 1]; }
  float Played() const { return float(Engine::Now() - began); }

  void Next() {
    for (const Track& track : tracks) Close(track);
    if (next == visits.size()) {
      Report();
      return Engine::Quit();
    }
    const Visit& place = visits[next++];
    tracks.clear(), stood.clear(), moved.clear(), told.clear();
    progress.tutorialDone = place.where != "lesson";
    progress.arrived = progress.ledgerSeen = progress.sheriffPaid = true;
    progress.sheriffMet = place.where != "walk";
    progress.built = {"sheriff", "saloon", "store"};
    if (place.where == "home" || place.where == "walk") {
      EnterTown();
      if (place.where == "walk") Dravo::Sim::Town::StartSheriffWelcome(*world);
    } else if (place.where == "lesson") {
      NewRun({});
    } else {
      NewRun({.seed = 3});
      DevFloor(*world, place.stop, place.boss, false);
      EnterFloor();
      DevGoto(*world, place.where);
      for (const Dravo::Sim::Room& room : world->map->rooms) {
        if (place.where.empty() && room.type == Dravo::Sim::RoomType::Boss) {
          world->player.pos = room.center - Vec2{0, 3};
        }
      }
    }
    // What was announced where he was before.
    hud->Banner("", "", {}, 0), hud->Toast("", {}), hud->SmallLine("");
    world->player.gold = 40;
    began = Engine::Now(), floor = world->map->serial;
    phase = 0, bag = Bag();
  }

  // Every boss loses a little all the time, so that each fight shows its phases and what he leaves. The player hits and
  // misses the mark of a reload in turn, and goes from ware to ware, from prize to prize, from door to door.
  InputState Play(World& w) {
    InputState input = session.bot->Think();
    const Dravo::Sim::TriggerState& trigger = *w.player.trigger;
    input.reload =
        trigger.reloading ? trigger.reloadT > (reloads % 2 ? 0.2f : 0.5f) * trigger.reloadTotal : input.reload;
    if (w.run.tutorial) input.fire = true, input.dodge = int(Played() * 60) % 200 == 0;  // it wants to see both
    if (Enemy* boss = w.boss) {
      boss->hp = std::min(boss->hp, boss->maxHp * std::max(0.01f, 1 - Played() / 55));
      return input;
    }
    std::vector<Vec2> sights;
    for (const Pickup* item : w.pickups) {
      if (item->choice > 0 || item->price > 0) sights.push_back(item->pos + Vec2{0, item->id % 2 ? -0.8f : 0.7f});
    }
    for (const auto* npc : w.npcs) {
      if (w.run.town) sights.push_back(npc->pos + Vec2{0, -1});
    }
    std::erase_if(sights, [&](Vec2 at) { return Length(at - w.player.pos) > 14; });
    if (sights.empty() || Played() > Here().seconds - 5) return input;
    const Vec2 to = sights[size_t(Played() / 2.5f) % sights.size()] - w.player.pos;
    return {.move = Length(to) > 0.3f ? Normalized(to) : Vec2{}, .aimPoint = w.player.pos + to};
  }

  void Start() override {
    GameRoot::Start();
    for (const auto& stop : Dravo::Sim::Content::Biomes) {
      for (const std::string& boss : {stop.boss, stop.boss2}) {
        if (!boss.empty()) visits.push_back({stop.key, boss, "", 75});
      }
      if (!stop.boss2.empty()) visits.push_back({stop.key, "", "shop", 20});
    }
    visits.push_back({"", "", "lesson", 90});
    visits.push_back({"", "", "home", 60});
    visits.push_back({"", "", "walk", 90});
    std::erase_if(visits, [&](const Visit& at) {
      return !only.empty() && only != at.stop && only != at.boss && only != at.where;
    });
    Settings::language = turkish;
    Words::Refresh();
    testInput = [this](World& w) {
      const InputState input = Play(w);
      // As a player would, not where the bot leads his shots
      aim = NamedEnemy() ? NamedEnemy()->pos + Vec2{0, 0.8f} : input.aimPoint;
      return input;
    };
  }

  void Frame() override {
    if (!picture.empty()) Engine::SavePng(Engine::Capture(), picture);
    picture.clear();
    if (next == 0 || state != State::Play || world->map->serial != floor || Played() > Here().seconds) Next();
    if (!Engine::IsTouchDevice()) Engine::SendMouse(Engine::TheStage().camera.ToScreen(aim));
    GameRoot::Frame();
    if (state == State::Play) {
      Read();
      Lie();
      Follow();
      Ask();
    }
    const int frame = int(std::nearbyint((Played() - rowFrom) * 60));
    if (rowFrom >= 0 && frame >= 0 && frame < 120 && frame % 6 == 0) {
      char name[32];
      std::snprintf(name, sizeof name, "-%04.1f.png", Played());
      picture = folder + "/" + Here().boss + Here().where + name;
    }
    options.drawEvery = picture.empty() ? 1 << 30 : 1;
  }

  // === What is written

  void Read() {
    now.clear(), boards.clear(), thumbs.clear();
    const Engine::Camera& camera = Engine::TheStage().camera;
    const auto canvases = Engine::Canvases();
    const Engine::Canvas& hudCanvas =
        **std::find_if(canvases.begin(), canvases.end(), [](auto* canvas) { return canvas->root.name == "HUD"; });
    const std::vector<Engine::TextItem> items = Engine::TheStage().world.Texts();
    for (size_t i = 0; i < items.size(); i++) {
      const Engine::TextItem& item = items[i];
      const Engine::TextItem* after = i + 1 < items.size() ? &items[i + 1] : nullptr;
      const bool edge =
          after && after->text == item.text && after->order >= item.order && Length(after->pos - item.pos) < 0.1f;
      if (edge || item.order < Dravo::View::GlowOrder) continue;  // or written on a house
      const Rect box = item.Bounds();
      const Vec2 low = camera.ToScreen({box.x, box.y}), high = camera.ToScreen({box.Right(), box.Top()});
      const Pickup* ware = WareAt(item.pos);
      const Kind kind = ware ? Ware : item.order < Dravo::View::PriceOrder ? Name : KindOf(item.text);
      now.push_back({kind, item.text, true, item.pos * Unit, OnHud(hudCanvas, low, high), item.color.a, item.scale.y,
                     ware ? ware->id : 0});
    }
    Read(hudCanvas, hudCanvas.root, {});
    for (const Engine::Canvas* pad : canvases) {
      if (pad->root.name != "Touch" || !pad->root.Shown()) continue;
      for (const auto& control : pad->root.Children()) {
        if (!control->Shown()) continue;
        const Rect box = OnHud(hudCanvas, control->ToScreen()({0, 0}), control->ToScreen()(control->Size()));
        const bool stick = control->Children().empty();
        thumbs.push_back({box, (stick ? *control : *control->Children().front()).alpha});
        Cover(box, false);
      }
    }
    if (!hudCanvas.root.Shown()) std::erase_if(tracks, [](const Track& track) { return !track.inWorld; });
    const Engine::Screen& screen = Engine::TheScreen();
    const Rect whole = OnHud(hudCanvas, {}, {float(screen.w), float(screen.h)});
    // A person who leaves the picture takes his name with him.
    for (Written& text : now) {
      text.covered |= text.kind != Name && Shared(text.box, whole) < 0.7f * text.box.w * text.box.h;
    }
  }

  void Cover(const Rect& box, bool all) {
    for (Written& text : now) {
      text.covered |= (all || !text.inWorld) && Shared(text.box, box) > 0.3f * text.box.w * text.box.h;
    }
  }

  static Rect OnHud(const Engine::Canvas& hudCanvas, Vec2 low, Vec2 high) {
    const float unit = hudCanvas.Scale();
    return {low.x / unit, low.y / unit, (high.x - low.x) / unit, (high.y - low.y) / unit};
  }

  struct Around {
    float alpha = 1;
    bool carried = false;
    const Engine::Node* board = nullptr;
    Rect box = {};  // of the board
  };

  // True: it names a find, and the rest of its card goes with the name.
  bool Read(const Engine::Canvas& hudCanvas, const Engine::Node& node, Around around) {
    if (!node.Shown() || node.name == "Debug" || node.name == "Word") return false;  // a piece of the lesson's lines
    const float alpha = around.alpha *= node.alpha;
    for (const char* part : {"Weapons", "Vitals", "Map"}) around.carried |= node.name == part;
    const Engine::Affine space = node.ToScreen();
    const auto* board = dynamic_cast<const Engine::Picture*>(&node);
    if (board && board->enabled && board->mode == Engine::Picture::Mode::Sliced) {
      const Rect box = OnHud(hudCanvas, space({0, 0}), space(node.Size()));
      if (alpha * board->color.a > 0.85f) Cover(box, true);
      if (!around.board) around.board = &node, around.box = box;
    }
    const auto* text = dynamic_cast<const Engine::Text*>(&node);
    if (text && text->text == "TASK") return false;  // pops up with each new line of the lesson
    if (node.name == "Words") boards.push_back({Task, around.box, 0, around.board, "TASK"});
    if (text && text->enabled && Letters(text->ShownText()) > 2 && alpha * text->color.a > 0.02f) {
      const Rect lines = text->Extent();
      const Vec2 middle = space(lines.Centre());
      const Kind kind = around.carried ? Carried : KindOf(*text);
      const bool along = kind == Offer || kind == Reload;  // with a person
      const Rect box = OnHud(hudCanvas, space({lines.x, lines.y}), space({lines.Right(), lines.Top()}));
      now.push_back(
          {kind, text->ShownText(), along, along ? Engine::TheStage().camera.ToWorld(middle) * Unit : box.Centre(), box,
           alpha * text->color.a, float(text->fontSize), 0, false, around.board ? around.box : box, around.board});
      return kind == Find;
    }
    for (const auto& child : node.Children()) {
      if (Read(hudCanvas, *child, around)) break;
    }
    return false;
  }

  const Enemy* NamedEnemy() const { return world->boss ? world->boss : world->robbedKeeper; }

  // Without "the Mine Boss", which is left out where there is no room.
  static std::string NameOf(const Enemy& enemy) {
    const std::string all = Words::Translated(enemy.def->name);
    return all.substr(0, all.find(','));
  }

  Kind KindOf(const Engine::Text& text) const {
    const std::string& words = text.ShownText();
    if (text.name == "said") return Speech;
    if (NamedEnemy() && words.starts_with(NameOf(*NamedEnemy()))) return Boss;
    if (words == Words::Localized(world->prompt)) return Prompt;
    if (world->nearItem && words == Words::Localized(world->nearItem->ItemName())) return Find;
    if (words.starts_with("•")) return Task;
    for (const char* offer : {"Ride on to the next biome", "Ride into the sunset", "Ride to Dusty Hollow",
                              "A second prize for 1 heart", "Save your run here"}) {
      if (words.starts_with(Words::Localized(offer))) return Offer;
    }
    for (const char* hint : {"Fumbled!", "Perfect reload!", "NO AMMO", "RELOAD  [R]"}) {
      if (words == Words::Localized(hint)) return Reload;
    }
    return text.fontSize >= 60 ? Title : Line;
  }

  // Whose name or price stands there.
  const Pickup* WareAt(Vec2 at) const {
    const Pickup* nearest = nullptr;
    for (const Pickup* item : world->pickups) {
      const Vec2 off = item->pos + Vec2{0, 0.8f} - at;
      if (item->price < 1 || std::abs(off.x) > 1 || std::abs(off.y) > 2.5f) continue;
      if (!nearest || std::abs(off.x) < std::abs(nearest->pos.x - at.x)) nearest = item;
    }
    return nearest;
  }

  Kind KindOf(const std::string& words) const {
    for (const char* head : {"CHOOSE ONE", "TAKE ONE MORE"}) {
      if (words == Words::Translated(head)) return Prizes;
    }
    for (const char* hint : {"Fumbled!", "Perfect reload!"}) {
      if (words == Words::Translated(hint)) return Reload;
    }
    for (const auto* friendly : world->allies) {
      if (!friendly->name.empty() && words == Words::Translated(friendly->name)) return Name;
    }
    if (Letters(words) == 0) return Number;
    return Other;
  }

  // === What lies on what

  void Lie() {
    const auto canvases = Engine::Canvases();
    const Engine::Canvas& hudCanvas =
        **std::find_if(canvases.begin(), canvases.end(), [](auto* canvas) { return canvas->root.name == "HUD"; });
    if (!hudCanvas.root.Shown()) return;
    const Engine::Camera& camera = Engine::TheStage().camera;
    const auto inWorld = [&](const Rect& box) {
      return OnHud(hudCanvas, camera.ToScreen({box.x, box.y}), camera.ToScreen({box.Right(), box.Top()}));
    };
    std::vector<Lying> all = boards;
    for (const Written& text : now) {
      if (text.alpha < Readable) continue;
      Rect box = text.whole;
      if (!text.board) box.y += LineGap * box.h, box.h -= 2 * LineGap * box.h;
      all.push_back({text.kind, box, text.ware, text.board, text.words});
      all.back().faint = text.alpha < Faint;
    }
    const size_t texts = all.size();
    const Vec2 feet = world->player.pos;
    if (!world->playerDead)
      all.push_back({Kind::PlayerBody, inWorld({feet.x - 0.35f, feet.y, 0.7f, 1.3f}), 0, nullptr, ""});
    for (const auto& [seen, body, reach] : hud->aimHelp.targets) {
      if (NamedEnemy() && seen.Contains(NamedEnemy()->pos + Vec2{0, 0.5f}))
        all.push_back({Kind::EnemyBody, inWorld(seen), 0, nullptr, ""});
    }
    for (const Pickup* item : world->pickups) {
      if (item->choice < 1 && item->price < 1) continue;
      all.push_back({Thing, inWorld({item->pos.x - 0.35f, item->pos.y + 0.45f, 0.7f, 0.7f}), item->id, nullptr, ""});
    }
    for (const Control& thumb : thumbs) {
      all.push_back({Thumb, thumb.box, 0, nullptr, ""});
      all.back().faint = thumb.alpha < 0.5f;
    }

    bool there[Kinds] = {}, lies[Kinds][All] = {}, hides[Kinds][All] = {};
    for (size_t i = 0; i < texts; i++) {
      const Lying& text = all[i];
      there[text.kind] = true;
      for (size_t j = 0; j < all.size(); j++) {
        const Lying& other = all[j];
        const bool one = i == j || (text.board && text.board == other.board) || (text.ware && text.ware == other.ware);
        const float least = std::min(text.box.w * text.box.h, other.box.w * other.box.h);
        if (one || Shared(text.box, other.box) < Touching * least) continue;
        if (!std::exchange(lies[text.kind][other.kind], true)) rows[text.kind].over[other.kind]++;
        const bool fights = other.kind == Kind::PlayerBody || other.kind == Kind::EnemyBody;
        const bool shows = other.faint || (fights && text.faint);
        if (shows || std::exchange(hides[text.kind][other.kind], true)) continue;
        rows[text.kind].hides[other.kind]++;
        if ((j < i && j < texts) || text.kind == Number || other.kind == Number) continue;
        const std::string what = "lies on " + std::string(Names[other.kind]) + " " + other.words;
        if (pairs[Here().stop + " " + Here().boss + Here().where + ": " + Names[text.kind] + " \"" + text.words +
                  "\" " + what]++ == Soon) {
          Note(text.kind, text.words, what.c_str(), 0);
        }
      }
    }
    for (int kind = 0; kind < Kinds; kind++) rows[kind].there += there[kind];
  }

  // === From frame to frame

  void Follow() {
    std::map<int, Vec2> stand{{-1, {}}, {-2, Engine::TheStage().camera.pos}}, moves;  // the ground and the screen
    stand[world->player.id] = world->player.pos;
    for (const auto* e : world->enemies) stand[e->id] = e->pos;
    for (const auto* e : world->npcs) stand[e->id] = e->pos;
    for (const auto* e : world->allies) stand[e->id] = e->pos;
    stand.insert(stood.begin(), stood.end());  // the dead lie where they fell
    for (const auto& [id, at] : stand) {
      if (stood.contains(id)) moves[id] = (at - stood[id]) * Unit;
    }
    for (Track& track : tracks) track.gone++;
    for (const Written& text : now) {
      Track* same = nullptr;
      for (Track& track : tracks) {
        if (track.gone == 0 || track.words != text.words || track.inWorld != text.inWorld) continue;
        if (track.ware != text.ware || text.size > track.size + 0.001f) continue;
        if (!text.inWorld && text.size < track.size) continue;
        const float far = track.Unlike(text);
        if ((!text.inWorld || far < 3 * Unit) && (!same || far < same->Unlike(text))) same = &track;
      }
      same ? Compare(*same, text, moves) : tracks.push_back({text});
    }
    for (Track& old : tracks) {
      old.replaced |= old.gone == 1 && std::any_of(tracks.begin(), tracks.end(), [&](const Track& track) {
                        return track.age == 0 && track.kind == old.kind && track.words != old.words &&
                               (!old.inWorld || Length(track.at - old.at) < Unit);
                      });
    }
    // What has faded was said to its end, and may be said again. Some texts come and go with where the player stands.
    std::erase_if(tracks, [&](const Track& track) {
      const bool his = track.kind == Prompt || track.kind == Find || track.kind == Ware;
      const bool ended = his || track.replaced || track.covered || track.alpha < Readable;
      if (track.gone <= (ended ? 0 : Blink)) return false;
      Close(track);
      return true;
    });
    stood = std::move(stand), moved = std::move(moves);
  }

  // A text keeps its pace: with the screen, the ground or a person.
  void Compare(Track& track, const Written& text, const std::map<int, Vec2>& moves) {
    const Vec2 step = text.at - track.at;
    float off = Length(step - track.step);
    for (const auto& [id, move] : moves) {
      const auto before = moved.find(id);
      if (text.inWorld && before != moved.end()) {
        // At the edge of the screen it stops with that.
        off = std::min({off, Length(step - track.step - (move - before->second)), Length(step - move)});
      }
    }
    const bool back = track.gone > 1, anew = back && text.alpha < Readable;  // fades in
    if (anew) track.age = 0;
    if (back && !anew && !std::exchange(track.blinked, true))
      Note(track.kind, text.words, "is back after frames:", track.gone);
    const bool settled = ++track.age > (text.inWorld ? 1 : Arrives);
    if (!back && settled && !text.covered && off > Still && !std::exchange(track.moved, true)) {
      Note(track.kind, text.words, "moves by", off);
    }
    track.hidden = text.covered ? track.hidden + 1 : 0;
    if (track.hidden == Soon && !std::exchange(track.wasHidden, true)) Note(track.kind, text.words, "is hidden", 0);
    const Kind kind = track.kind;
    static_cast<Written&>(track) = text;
    track.kind = kind, track.step = back ? Vec2{} : step, track.gone = 0;
  }

  void Close(const Track& track) {
    Row& row = rows[track.kind];
    row.texts++;
    row.moved += track.moved, row.blinked += track.blinked, row.hidden += track.wasHidden;
  }

  // === What should be written

  void Ask() {
    if (talk->open || Dravo::Sim::Town::Escorting(*world)) return;
    if (shown.cardUnread || bossCard->IsOpen() || !pages->Empty() || unlocks->open || world->playerDead) return;
    const double time = Engine::Now();
    const Dravo::Sim::TriggerState& trigger = *world->player.trigger;
    if (const Enemy* enemy = NamedEnemy(); enemy && !enemy->dead && enemy->spawnT <= 0) {
      Want(Boss, NameOf(*enemy));
      if (enemy->phase > phase) told.push_back({Title, enemy->phase > 1 ? "PHASE III" : "PHASE II", time + 2});
      phase = enemy->phase;
    }
    if (const auto task = Dravo::Sim::Town::NextQuest(progress); world->run.town && task && Played() > 6) {
      Want(Task, Words::Translated(task->title));
    }
    if (!world->prompt.empty()) Want(Prompt, Words::Localized(world->prompt));
    if (world->nearItem) Want(Find, Words::Localized(world->nearItem->ItemName()));
    if (trigger.perfectTried && !std::exchange(tried, trigger.perfectTried)) {
      told.push_back({Reload, trigger.reloading ? "Fumbled!" : "Perfect reload!", time + 0.6});
      reloads++;
    }
    tried = trigger.perfectTried;
    for (const Pickup* item : world->pickups) {
      if (item->price < 1 || Length(item->pos - world->player.pos) > 2.1f) continue;
      Want(Ware, "$" + std::to_string(Price(*world, *item)), item);
      const bool below = item->pos.y > world->player.pos.y;    // he is; else there is room for its price alone
      const bool prompted = !below || !world->prompt.empty();  // then that names what he can buy, and nothing else
      if (item->kind == Dravo::Sim::PickupKind::Item && !prompted) {
        Want(Ware, Words::Translated(item->ItemName()), item);
      }
    }
    for (const std::string& thing : Bag()) {
      if (!bag.contains(thing)) told.push_back({Line, thing, time + 0.8});
    }
    bag = Bag();
    std::erase_if(told, [&](const Told& news) { return news.until < time; });
    for (const Told& news : told) Want(news.kind, Words::Translated(news.words));
  }

  std::set<std::string> Bag() const {
    std::set<std::string> all;
    for (const auto& gun : world->player.weapons) all.insert(gun.def->name);
    for (const auto* relic : world->player.relics) all.insert(relic->name);
    if (world->player.utility) all.insert(world->player.utility->name);
    return all;
  }

  void Want(Kind kind, const std::string& words, const Pickup* of = nullptr) {
    auto& [last, frames] = wanted[{kind, words + (of ? std::to_string(of->id) : "")}];
    frames = last + 1 == Engine::FrameNumber() ? frames + 1 : 0;
    last = Engine::FrameNumber();
    if (frames < Soon) return;
    rows[kind].wanted++;
    for (const Written& text : now) {
      std::string flat = text.words;
      std::replace(flat.begin(), flat.end(), '\n', ' ');
      const bool its = of ? text.ware == of->id : kind == Line ? text.kind != Prompt : text.kind == kind;
      if (its && text.alpha > Readable && flat.find(words) != flat.npos) return;
    }
    if (rows[kind].missing++ % 60 == 0) Note(kind, words, "is missing", 0);
  }

  // === What it found

  void Note(Kind kind, std::string words, const char* what, float much) {
    std::replace(words.begin(), words.end(), '\n', ' ');
    std::printf("%s %s%s, %.1f s: %s \"%s\" %s %.1f\n", Here().stop.c_str(), Here().boss.c_str(), Here().where.c_str(),
                Played(), Names[kind], words.c_str(), what, much);
    if (folder.empty() || rowFrom >= 0 || noted[kind]++ >= 8) return;
    picture = folder + "/" + Names[kind] + std::to_string(noted[kind]) + ".png";
  }

  void Report() const {
    std::printf("\n| | texts | moved | blinked | hidden | missing, s |\n|---|---|---|---|---|---|\n");
    for (int kind = 0; kind < Kinds; kind++) {
      const Row& row = rows[kind];
      std::printf("| %s | %d | %d | %d | %d | ", Names[kind], row.texts, row.moved, row.blinked, row.hidden);
      row.wanted ? std::printf("%.1f of %.0f |\n", row.missing / 60., row.wanted / 60.) : std::printf("- |\n");
    }
    std::printf("\n| | there, s | lies on, %% of that |\n|---|---|---|\n");
    for (int kind = 0; kind < Kinds; kind++) {
      const Row& row = rows[kind];
      std::printf("| %s | %.0f | ", Names[kind], row.there / 60.);
      const char* comma = "";
      for (int other = 0; other < All; other++) {
        const double all = 100. * row.over[other] / std::max(row.there, 1);
        const double share = 100. * row.hides[other] / std::max(row.there, 1);
        if (all < 0.05 || other == Number) continue;
        std::printf("%s%s %.1f", std::exchange(comma, ", "), Names[other], share);
        if (row.over[other] > row.hides[other]) std::printf(" (%.1f)", all);
      }
      std::printf(" |\n");
    }
    std::vector<std::pair<int, std::string>> longest;
    for (const auto& [what, frames] : pairs) longest.push_back({frames, what});
    std::sort(longest.rbegin(), longest.rend());
    std::printf("\nWhat lay there for longest, s:\n");
    for (auto [frames, what] : longest) {
      if (frames < Soon) break;
      std::replace(what.begin(), what.end(), '\n', ' ');
      std::printf("%.1f %s\n", frames / 60., what.c_str());
    }
  }
};

}  // namespace

int main(int count, char** words) {
  Watch watch;
  Engine::Options& options = watch.options;
  options.headless = true;
  options.frameTime = 1 / 60.f;
  options.pack = "build/cinderwake.pack";
  for (int i = 1; i < count; i++) {
    const std::string_view word = words[i];
    if (word == "phone") setenv("CINDERWAKE_TOUCH", "1", 1), options.width = 1266, options.height = 585;
    if (word == "tr") watch.turkish = true;
    if (word.starts_with("only=")) watch.only = word.substr(5);
    if (word.starts_with("row=")) watch.rowFrom = float(std::atof(words[i] + 4));
    if (word.starts_with("pictures=")) std::filesystem::create_directories(watch.folder = word.substr(9));
  }
  // The player's own settings and town have no part in it.
  const std::filesystem::path home =
      std::filesystem::temp_directory_path() / ("cinderwake_words" + std::to_string(getpid()));
  setenv("XDG_DATA_HOME", home.c_str(), 1);
  watch.autoplay = watch.god = true;
  watch.firstRun.seed = 3;
  const int result = Engine::Run(watch, options);
  std::filesystem::remove_all(home);
  return result;
}
