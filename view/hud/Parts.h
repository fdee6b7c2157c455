#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "sim/world/Names.h"
#include "sim/world/Player.h"
#include "view/base/ItemTip.h"
#include "view/base/UiKit.h"
#include "view/hud/Hud.h"

// What the display is made of. Each part makes its widgets once and then keeps them true to the world; texts and
// pictures are laid out anew only where they changed. Each heading names its file.
namespace Dravo::View::HudParts {

using namespace UiKit;

inline constexpr double Never = -99;  // the start of what has not begun yet

// The next opacity of something that becomes faint while it covers somebody.
inline constexpr float FadeTime = 0.15f;
float FadeWhileCovering(float alpha, bool covers, float dt);
Engine::Rect OnScreen(const Node& node);                                // in pixels
bool Covers(const Node& node, const std::vector<Engine::Rect>& boxes);  // in pixels

// One frame, for all parts.
struct Now {
  const WorldState& w;
  const Player& p;
  const HudFrame& frame;
  double time;
  float dt;
  Vec2 screen;  // its size in the display's units
  float unit;   // pixels

  Vec2 Pointer() const { return frame.pointer / unit; }
  bool Listens() const;  // the rider: to somebody who speaks, also between two lines
  // From the world, in the display's units
  Vec2 ToScreen(Vec2 world) const;
  Engine::Rect BodyOnScreen(Vec2 feet, Vec2 size) const;
  bool TouchesRider(const Engine::Rect& box) const;
  bool TouchesEnemy(const Engine::Rect& box) const;  // or the health above him
};

// The whole display. Each part lies in front of those that were made before it.
class Sheet {
 public:
  explicit Sheet(Node& canvasRoot) : all(canvasRoot) {}
  Node& Layer(std::string name);                                 // the whole screen
  Node& Free(std::string name);                                  // what a notch and the eye leave of it
  Picture& Ground(Node& parent, const Spot& spot, Color color);  // soft and dark, behind words on a bright world
  // A board whose ground becomes faint while it covers somebody; its words stay.
  enum class FadesOver { Everybody, Enemies };  // long texts only fade over who fights, or nobody could read them
  Picture& SeeThrough(Picture& board, FadesOver whom = FadesOver::Everybody);
  void FadeBoards(const Now& now, const std::vector<Engine::Rect>& everybody);
  std::vector<Engine::Rect> VisibleBoards() const;  // in pixels
  void ShadeWorld() const;                          // with those grounds
  void Fit();                                       // to the screen as it is now

 private:
  Node& all;
  std::vector<Node*> inset;
  std::vector<Picture*> grounds;
  struct Board {
    Picture& picture;
    float opacity;  // with nobody behind it
    FadesOver whom;
  };
  std::vector<Board> boards;
};

// Where a box of this size can be seen: at its own place, or towards the middle of the screen, past what covers it.
// `covered`, in pixels: where nothing can be seen.
Vec2 MoveIntoView(const Now& now, const std::vector<Engine::Rect>& covered, Vec2 middle, Vec2 size);

// How far down the second row of hearts pushes what hangs below them.
float SecondRow(const Player& p);
float SuppliesEnd(const Player& p);  // from the upper edge

// --- Vitals.cpp: health and what is carried in the pockets
class Vitals {
 public:
  explicit Vitals(Sheet& sheet);
  void Bind(const WorldState& w);
  void Update(const Now& now);
  void ShowStatus(bool on) { statusOn = on; }
  void StayLit() { free.Parent()->ToFront(); }  // when the map dims the rest
  double hurtT = Never, healT = Never;

 private:
  void Hearts(const Now& now);
  void Gold(const Now& now);
  void Board(const Now& now);
  void Status(const Now& now);

  static constexpr int MaxHearts = 14;
  Picture &danger, &ground;
  Node& free;
  Picture& board;
  Node &carried, &low;
  std::vector<Picture*> hearts;
  Text &keys, &dynamite, &gold, &papers;
  Node& below;
  Picture& statusBoard;
  Text& status;
  bool statusOn = true;
  float goldShown = 0;
};

// --- Weapons.cpp: the gun in hand, the others, the active item, a hand of poker
class Weapons {
 public:
  explicit Weapons(Sheet& sheet);
  void Bind();
  void Update(const Now& now, bool gearOpen);
  void UpdateReload(const Now& now);
  void CardDrawn(int card);
  void HandCalled(std::string_view name, Color color);
  float Kick(double time) const;          // from 1 to 0 after a shot
  static bool Recovers(const Player& p);  // from a blow, before he can strike again
  double firedT = Never;

 private:
  void Hint(const Now& now);
  void Active(const Now& now);
  void Held(const Now& now);
  void Slots(const Now& now);
  void Hand(const Now& now);
  void Crack(const Now& now);

  struct Note {
    Picture& back;
    Text& text;
    void Say(std::string_view words, Color color, Vec2 at) const;
  };
  static Note NoteOn(Node& layer);
  struct Slot {
    Picture &back, &icon;
    const WeaponDef* shows = nullptr;
  };
  struct Card {
    Picture& back;
    Text& text;
  };
  static constexpr int MaxSlots = 9, MaxPips = 5, MaxCards = 5;
  const bool phone;
  Node &over, &free, &column;

  Picture &active, &activeIcon, &shade;
  Text& state;
  std::vector<Picture*> pips;
  const UtilityDef* activeShows = nullptr;

  Picture &panel, &icon;
  Text &name, &ammo;
  const WeaponDef* shows = nullptr;
  std::vector<Slot> slots;

  std::vector<Card> cards;
  int cardsShown = 0;
  Text& hand;
  Color handColor;
  double handT = Never;

  Picture &reloadBack, &reload, &sweet, &needle;
  float missedAt = -1;  // seconds into this reload; below 0: not missed
  const Note overRider, atPointer;
};

// --- Messages.cpp: what passes over the screen and is gone. Each kind has its own place, which the next one takes.
class Messages {
 public:
  explicit Messages(Sheet& sheet);
  void Toast(std::string_view words, Color color);
  void Small(std::string_view words);
  void Notice(std::string_view words, float life);
  void Banner(std::string_view words, std::string_view sub, Color color, float life);
  void Flash(Color color, float life, bool edges);
  void CampDark(float life);
  void Update(const Now& now);
  void CoverAll();  // flash and darkness lie over the parts that were made later, too
  double BannerSince() const { return banner.since; }

 private:
  struct Line {
    Picture* ground;  // or none
    Text& text;
    float life = 0;
    double since = Never;
    void Say(std::string_view words, float seconds, double from);
    float Age(double time) const { return float(time - since); }
    float Seen(double time) const;
  };
  Node& free;
  Line toast, small, banner, bannerSub;
  Picture& noticeBox;
  Line notice;

  Picture &flash, &sepia, &camp;
  Text& saving;
  double flashT = Never, campT = Never;
  float flashLife = 0, campLife = 1.5f;
  Color flashColor;
};

// --- Tasks.cpp: what to do next, and what people offer
class Tasks {
 public:
  explicit Tasks(Sheet& sheet);
  std::string UpdateQuest(const Now& now, Messages& messages, bool gearOpen);  // the one announced now; empty: none
  void UpdateHint(const Now& now, bool mapLarge);
  void UpdateBubbles(const Now& now, const std::vector<Engine::Rect>& covered, bool gearOpen);
  std::vector<Engine::Rect> Offers() const;  // on the screen, in pixels

 private:
  struct Bubble {
    Picture& box;
    Text& words;
  };
  Bubble& NextBubble(size_t used);

  Node &all, &free;

  Picture& quest;
  Text &errand, &second;
  std::string questKey;
  double questT = Never;

  Picture& hint;
  Node& hintWords;
  std::string hintShown;
  double hintT = Never;

  std::vector<Bubble> bubbles;
};

// The hint for a step of the tutorial, in the words for this device; empty: there is none.
std::string TutorialText(const std::string& step);
// Lays out words with the keys {E}, {LMB} and so on as pictures. Returns the height that they take.
float LayKeyText(Node& box, const std::string& text, const Type& type, int pixel = 2);

// --- Sights.cpp: what the rider faces: danger out of sight, a boss, something to take
class Sights {
 public:
  explicit Sights(Sheet& sheet);
  void Threat(Vec2 at, float life);
  void ArrowsOverAll() { all.ToFront(); }
  void UpdateThreats(const Now& now, const std::vector<Engine::Rect>& covered, bool mapOpen);
  void Update(const Now& now);

 private:
  void Boss(const Now& now);
  void Item(const Now& now);
  void Fill(const Pickup& item);
  void Prompt(const Now& now);

  struct Mark {
    Vec2 pos;
    float t;
  };
  static void Follow(Mark& mark, const Now& now);
  static constexpr size_t MaxMarks = 12;
  Node &all, &free;
  std::vector<Mark> marks;
  std::vector<Picture*> arrows;

  Picture &board, &bar, &health;
  Text& bossName;

  Picture& card;
  std::string cardFor;  // the item whose text it holds
  Picture& plate;
  Text& prompt;
  std::string promptRead;  // the words that its board was made for: a gamepad's are shorter
};

// --- FloorPlan.cpp: the rooms of this floor, small in the corner or large beside the gear
class FloorPlan {
 public:
  explicit FloorPlan(Sheet& sheet);
  void Bind() { builtFor = 0, wantedShown = -1; }
  void Update(const Now& now, bool gearOpen);  // gearOpen: in the last frame
  void Zoom(const Now& now, bool open);
  std::optional<int> Picked(const Now& now, bool open);  // the room on the map that he wants to be taken to
  std::optional<Vec2> Rider() const;                     // on the screen, while rooms can be picked
  bool Large() const { return zoom >= 1.05f; }
  // Of the large map: how far it comes in from the right edge of what is free, and where its rooms begin below the
  // upper one.
  static float Reach(bool wanted);
  static float RoomsFrom() { return Top() + Rim * Full(); }

 private:
  void Build(const WorldState& w);
  void Outline(const Room& room, Node& washes, Node& ink);
  void Rooms(const WorldState& w);
  void You(const Now& now);
  void Times(const Now& now, bool gearOpen);
  void Wanted(const Now& now);
  Vec2 At(Int2 cell) const;

  struct Tile {
    const Room* room;
    Picture& picture;
  };
  struct Door {
    const Link* link;
    Picture& picture;
    Vec2 dash;  // as a road on paper
  };
  struct Sign {
    const Room* room;
    Picture& picture;
    bool named = false;  // by what is there
  };
  static constexpr float Rim = 8, Cell = 18, Pitch = 24;
  static float Top() { return Engine::IsTouchDevice() ? 90 : 24; }  // the button that closes it lies above
  static float Full() {
    return Engine::IsTouchDevice() ? 3.6f : 2.6f;
  }  // of its small size, so that a finger finds each room

  Node& free;
  Picture& wantedBack;
  Text& wanted;
  Picture& plate;
  Text &time, &place, &clock;
  Picture &clockIcon, &frame, &paper;  // the large map is drawn on paper
  Node &clip, &content;
  Text& travel;
  int wantedShown = -1;

  const Room* PointedAt(const Now& now) const;
  static const char* Refusal(const WorldState& w, const Room& room);  // why nobody can go there now, or none

  std::string refusal;  // of the last click
  double refusedT = Never;
  uint32_t builtFor = 0;
  Vec2 origin;
  std::optional<int> pointed;  // the room that a click would lead to
  std::vector<Tile> tiles, lines;
  std::vector<Engine::Ref<Node>> onPaper;  // only there
  std::vector<Door> doors;
  std::vector<Sign> signs;
  Engine::Ref<Picture> you;
  float zoom = 1, spread = 1;  // the rooms grow by so much more than their frame
  Vec2 pan, middle;            // of the rooms
};

// --- Gear.cpp: all that the rider carries, while the map is large
class Gear {
 public:
  Gear(Sheet& sheet, Node& pockets);
  void Open(const Now& now);
  void Close();
  void Hover(const Now& now);
  bool IsOpen() const { return bool(page); }
  void TipOverAll() { tips.ToFront(); }
  void UpdateStrip(const Now& now);  // the passive items, small in the corner

 private:
  void Head(const char* text, Color color);
  Picture& Add(const Spot& spot, std::string_view sprite, Rarity rarity, ItemTip::Item item, bool lit);
  void Guns(const Player& p);
  void Active(const Player& p);
  void Bounty(const RunState& run);
  void Passive(const Player& p);

  Node& corner;
  Picture& tray;
  Node &all, &tips;
  Engine::Ref<Node> page, panel;
  std::optional<ItemTip> tip;
  float y = 0, bottom = 0;                 // of the panel: down to where it is filled, and may be
  float wide = 0, least = 0, gunsEnd = 0;  // its width, the smallest slot, and where the guns' row ends

  std::vector<Picture*> strip;
  std::vector<const RelicDef*> stripShows;
};

std::string Recharge(int roomsLeft);  // what the active item's state reads

}  // namespace Dravo::View::HudParts
