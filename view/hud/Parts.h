#pragma once
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "sim/world/Names.h"
#include "sim/world/Player.h"
#include "view/base/ItemTip.h"
#include "view/base/Spacing.h"
#include "view/base/UiKit.h"
#include "view/hud/Hud.h"

// What the display is made of. Each part makes its widgets once and then keeps them true to the world; texts and
// pictures are laid out anew only where they changed. Each heading names its file.
namespace Dravo::View::HudParts {

using namespace UiKit;

inline constexpr double Never = -99;     // the start of what has not begun yet
inline constexpr float WantedWide = 46;  // the poster, beside the map
inline constexpr float GunWide = 320;    // the gun in hand

// What lies over somebody, or over what matters more, yields: its next opacity while it does, or no longer does.
float Yielding(float alpha, bool over, float dt);
bool LiesOver(const Node& node, const std::vector<Engine::Rect>& boxes);  // in pixels

// How bad it is when words lie over something: a prize, who offers something, the rider or his boss, and other words,
// as then nobody can read either.
enum Worth { Thing = 2, Somebody = 4, Hero = 16, Written = 64 };

// One frame, for all parts.
struct Now {
  const WorldState& w;
  const Player& p;
  const HudFrame& frame;
  double time;
  float dt;
  Vec2 screen;  // its size in the display's units
  float unit;   // pixels
  // Whom and what words may be about, and what is written already; in the display's units.
  Spacing& room;

  Vec2 Pointer() const { return frame.pointer / unit; }
  bool Listens() const;         // the rider: to somebody who speaks, also between two lines
  Vec2 Over(Vec2 world) const;  // where a place in the world lies on the screen
  bool RiderIn(const Engine::Rect& box) const;
  Engine::Rect Of(Vec2 feet, Vec2 size) const;  // somebody on the screen
  Engine::Rect BoxOf(const Node& board) const;
  Engine::Rect BoxOf(const Node& board, const Engine::Rect& part) const;
  bool BossIn(const Engine::Rect& box, Vec2 feet) const;  // the largest of them
  bool EnemyIn(const Engine::Rect& box) const;            // with his health above him
  bool AnyoneIn(const Engine::Rect& box) const;           // the rider, or an enemy
  float Yielding(float alpha, bool over) const { return HudParts::Yielding(alpha, over, dt); }
};

// The whole display. Each part lies in front of those that were made before it.
class Sheet {
 public:
  explicit Sheet(Node& canvasRoot) : all(canvasRoot) {}
  Node& Layer(std::string name);                                 // the whole screen
  Node& Free(std::string name);                                  // what a notch and the eye leave of it
  Picture& Ground(Node& parent, const Spot& spot, Color color);  // soft and dark, behind words on a bright world
  // Its ground lets through whoever is behind it; its words stay. `read`: only who fights, or nobody could read it.
  Picture& Yields(Picture& board, bool read = false);
  void LetThrough(const Now& now, const std::vector<Engine::Rect>& behind);
  void TakeBoards(const Now& now) const;  // those that always lie there: others find their place beside them
  void ShadeWorld() const;                // with those grounds
  void Fit();                             // to the screen as it is now
  void Cover(std::vector<Engine::Rect>& boxes) const;  // where there is something to read, in pixels

 private:
  Node& all;
  std::vector<Node*> inset;
  std::vector<Picture*> grounds;
  struct Board {
    Picture& picture;
    float whole;  // how opaque it is with nobody behind it
    bool read;
  };
  std::vector<Board> boards;
};

// Puts a board at the one of these places that Spacing chooses. `words`: the part of it that is seen. Returns which
// one, to begin with in the next frame.
size_t Settle(const Now& now, const Spacing& room, Node& board, const Engine::Rect& words, std::span<const Vec2> places,
              size_t from = 0);
// What thumbs leave free of a phone, from the left edge: of its lower part, and of the top, between the left corner and
// the buttons.
struct Between {
  float left, right;
  float Wide() const { return right - left; }
};
Between Thumbs(const Now& now);
float ThumbsHigh();  // that part, from the lower edge
Between RoomBetween(const Node& layer);
void LayBetween(const Node& layer, Node& wide, float most = 1);  // what hangs at the top, no larger than `most`

// How far down the second row of hearts pushes what hangs below them.
float SecondRow(const Player& p);
float SuppliesEnd(const Player& p);  // from the upper edge

// --- Vitals.cpp: health and what is carried in the pockets
class Vitals {
 public:
  explicit Vitals(Sheet& sheet);
  void Bind(const WorldState& w);
  void Update(const Now& now, float lessonEnd);
  void ShowStatus(bool on) { statusOn = on; }
  void StayLit() { free.Parent()->ToFront(); }  // when the map dims the rest
  double hurtT = Never, healT = Never;

 private:
  void Hearts(const Now& now);
  void Gold(const Now& now);
  void Board(const Now& now);
  void Status(const Now& now, float lessonEnd);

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
  void OverRider(std::vector<Engine::Rect>& boxes) const;  // in pixels
  void CardDrawn(int card);
  void HandCalled(std::string_view name, Color color);
  float Kick(double time) const;  // from 1 to 0 after a shot
  double firedT = Never, perfectT = Never;

 private:
  void Hint(const Now& now, bool fumbled);
  void Active(const Now& now);
  void Held(const Now& now);
  void Slots(const Now& now);
  void Hand(const Now& now);
  void Crack(const Grip& grip);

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
  Picture& hintBack;
  Text& hint;
};

// --- Messages.cpp: what passes over the screen and is gone
struct Message {
  enum Voice : uint8_t { Banner, News, Notice };
  Voice voice;
  std::string words, sub;
  Color color;
  float life;
  float asked = 0;
  double from = 0;
};

// One message speaks at a time, and not over whom it speaks of.
class Messages {
 public:
  explicit Messages(Sheet& sheet);
  void Bind(const WorldState& w);  // what was to be said elsewhere is old
  void Say(Message next);
  void Flash(Color color, float life, bool edges);
  void CampDark(float life);
  void Update(const Now& now, bool silent);  // silent: somebody else has the player's eye, and all messages wait
  void CoverAll();                           // flash and darkness lie over the parts that were made later, too
  bool Quiet() const { return !said && waiting.empty(); }
  bool Speaks() const { return band.Shown() && !read; }  // and has not been read yet
  bool OverCard() const;                                 // it lies where otherwise the card of a find does

 private:
  void Turn(const Now& now);
  void Lay();
  void LayShade();
  void Settle(const Now& now);

  Node &free, &band;
  Picture& shade;
  Text &banner, &bannerSub, &news, &newsSub;
  Picture& noticeBox;
  Text& notice;
  std::optional<Message> said;
  std::deque<Message> waiting;
  float played = 0;             // by the world's clock
  double since = 0, until = 0;  // of what is said
  bool read = false;            // it could be, by now
  size_t place = 0;             // where they lie
  Engine::Rect seen;            // the part of the band that words and their ground take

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
  void UpdateBubbles(const Now& now, bool gearOpen, std::vector<Engine::Rect>& covers);
  float QuestEnd() const;   // from the upper edge, in the corner
  float LessonEnd() const;  // the same

 private:
  struct Bubble {
    Picture &box, &tip;
    Text& words;
  };
  Bubble& NextBubble(size_t used);

  Node &all, &free;

  Picture& quest;
  Text &errand, &second;
  std::string questKey;
  size_t questPlace = 0;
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
  void UpdateThreats(const Now& now, const std::vector<Engine::Rect>& covers);  // which its arrows leave free
  void Update(const Now& now, bool announced);  // announced: a message lies where the card would
  bool CardOnTop() const;

 private:
  void Boss(const Now& now);
  void Item(const Now& now, bool announced);
  void Prompt(const Now& now);
  void PlacePrompt(const Now& now);
  void SetPrompt(float room);
  void SignOver(const Now& now);
  void Fill(const Pickup& item);
  void KeepOff(const Now& now);

  struct Mark {
    Vec2 pos;
    float t, alpha = 0;
  };
  static void Follow(Mark& mark, const Now& now);
  static constexpr size_t MaxMarks = 12;
  Node &all, &free;
  std::vector<Mark> marks;
  std::vector<Picture*> arrows;

  static constexpr float BarWidth = 720;
  Picture &board, &bar, &health;
  Text& bossName;
  float slim = 0;  // 1: only his health is left of the board

  Picture& card;
  std::string cardFor;  // the item whose text it holds
  bool placed = false;  // since it was opened
  Picture& plate;
  Text& prompt;
  size_t promptPlace = 0;
  Picture& sign;  // instead of them in a fight: the key, or on a phone the button's name
  Text& signName;
};

// --- FloorPlan.cpp: the rooms of this floor, small in the corner or large beside the gear
class FloorPlan {
 public:
  explicit FloorPlan(Sheet& sheet);
  void Bind() { builtFor = 0, wantedShown = -1, namedT = 0; }
  void Update(const Now& now, bool gearOpen);  // gearOpen: in the last frame
  void NameBelow(float y, float dt);
  void NameAside(const Now& now);
  void Zoom(const Now& now, bool open);
  std::optional<int> Picked(const Now& now, bool open);  // the room on the map that he wants to be taken to
  std::optional<Vec2> Rider() const;                     // on the screen, while rooms can be picked
  bool Large() const { return zoom >= 1.05f; }
  // Of the large map: how far it comes in from the right edge of what is free, and where its rooms begin below the
  // upper one.
  static float Reach();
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
  static constexpr float Side = 214, Rim = 8, Cell = 18, Pitch = 24;
  static float Top() { return ByFinger() ? 90 : 24; }       // the button that closes it lies above
  static float Full() { return ByFinger() ? 3.6f : 2.6f; }  // of its small size, so that a finger finds each room

  Node& free;
  Picture& wantedBack;
  Text& wanted;
  Picture& plate;
  Text &time, &place, &clock;
  Picture &clockIcon, &frame, &paper;  // the large map is drawn on paper
  Node &clip, &content;
  Text& travel;
  int wantedShown = -1;
  float namedT = 0;  // how long the town's name has been there

  std::optional<int> PointedAt(const Now& now) const;

  uint32_t builtFor = 0;
  Vec2 origin;
  std::optional<int> pointed;  // the room that a click would lead to
  std::vector<Tile> tiles, lines;
  std::vector<Engine::Ref<Node>> onPaper;  // only there
  std::vector<Door> doors;
  std::vector<Sign> signs;
  Engine::Ref<Picture> you;
  float zoom = 1, spread = 1;               // the rooms grow by so much more than their frame
  Vec2 pan, middle = {Side / 2, Side / 2};  // of the rooms
};

// --- Gear.cpp: all that the rider carries, while the map is large
class Gear {
 public:
  explicit Gear(Sheet& sheet);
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
