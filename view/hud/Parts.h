#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "sim/state/Names.h"
#include "sim/state/Player.h"
#include "view/base/ItemTip.h"
#include "view/base/UiKit.h"
#include "view/hud/Hud.h"

// What the HUD is made of. Each part makes its widgets once and then keeps them true to the world; texts and
// pictures are laid out anew only where they changed. Each heading names the .cpp file of the part below it.
namespace Dravo::View::HudParts {

using namespace UiKit;

inline constexpr double Never = -99;  // seconds: the time of what has not happened yet, long before the game began

// One frame, for all parts.
struct Context {
  const WorldState& w;
  const Player& p;
  const HudFrame& frame;
  double time;
  float dt;
  Vec2 screen;  // its size in the HUD's units
  float unit;   // how many pixels one of the HUD's units has

  Vec2 Pointer() const { return frame.pointer / unit; }
  bool IsListening() const;         // the rider listens to somebody, also between two lines
  Vec2 ToScreen(Vec2 world) const;  // in the HUD's units
};

// The canvas of the HUD. Each layer lies in front of those that were made before it.
class Sheet {
 public:
  explicit Sheet(Node& canvasRoot) : all(canvasRoot) {}
  Node& Layer(std::string name);                                       // the whole screen
  Node& SafeLayer(std::string name);                                   // without a notch and a margin
  Picture& SoftBackdrop(Node& parent, const Spot& spot, Color color);  // darkens the world behind words
  Picture& Board(Node& parent, const Spot& spot, float alpha = 1);  // a dark plate; words in the world keep clear of it
  // The wood of a board fades while an enemy is behind it. A board under somebody's words is gone.
  void FadeBoards(const Context& ctx, const AimHelp& enemies, bool mapLarge);
  std::vector<Engine::Rect> VisibleBoards() const;  // in pixels
  void UpdateBackdrops() const;  // draws them, or has the colour grading darken the world there instead
  void FitToScreen();            // once a frame, as the screen's size may change

 private:
  Node& all;
  std::vector<Node*> safeLayers;
  std::vector<Picture*> backdrops;
  struct FadingBoard {
    Picture& picture;
    float opacity;  // with nobody behind it
  };
  std::vector<FadingBoard> boards;
};

float SecondHeartRow(const Player& p);  // its height, by which everything below the hearts moves down; 0: there is none
float SuppliesEnd(const Player& p);     // how far from the upper edge the row of supplies ends

// --- Vitals.cpp: health and what is carried in the pockets
class Vitals {
 public:
  explicit Vitals(Sheet& sheet);
  void Bind(const WorldState& w);
  void Update(const Context& ctx);
  void ShowStatus(bool on) { statusOn = on; }  // the list of effects that act on the rider
  double hurtAt = Never, healedAt = Never;

 private:
  void Hearts(const Context& ctx);
  void Gold(const Context& ctx);
  void Board(const Context& ctx);
  void Status(const Context& ctx);

  static constexpr int MaxHearts = 14;
  Picture& danger;  // a red rim around the screen at low health
  Node& safeArea;
  Picture& board;
  Node &carried, &supplies;
  std::vector<Picture*> hearts;
  Text &keys, &dynamite, &gold, &papers;
  Node& statusArea;
  Picture& statusBoard;
  Text& status;
  bool statusOn = true;
  float goldShown = 0;
};

// --- WeaponPanels.cpp: the gun in hand, the other guns, the active item, a hand of poker
class WeaponPanels {
 public:
  explicit WeaponPanels(Sheet& sheet);
  void Bind();
  void Update(const Context& ctx, bool mapOpen);
  void ReloadToFront() { fullScreen.ToFront(); }  // else a banner would hide the reload bar
  void UpdateReload(const Context& ctx, bool mapLarge);
  std::vector<Engine::Rect> BadgeBoxes() const;  // of the guns and of the cards drawn, in pixels
  void CardDrawn(int card);
  void PokerHand(std::string_view name, Color color);
  float Kick(double time) const;  // from 1 to 0 after a shot
  double firedAt = Never;

 private:
  void Hint(const Context& ctx);
  void ActiveItem(const Context& ctx);
  void GunInHand(const Context& ctx);
  void Slots(const Context& ctx);
  void Cards(const Context& ctx);

  struct Slot {
    Picture &back, &icon;
    const WeaponDef* shown = nullptr;
  };
  struct Card {
    Picture& back;
    Text& text;
  };
  static constexpr int MaxSlots = 9, MaxPips = 5, MaxCards = 5;
  const bool phone;
  Node &fullScreen, &safeArea, &column;

  Picture &activeItem, &activeIcon, &shade;  // the shade covers as much of the icon as still has to recharge
  Text& activeState;
  std::vector<Picture*> pips;  // one for each room that it takes to recharge
  const UtilityDef* activeShown = nullptr;

  Picture &gunPanel, &gunIcon;
  Text &gunName, &ammo;
  const WeaponDef* gunShown = nullptr;
  std::vector<Slot> slots;

  std::vector<Card> cards;
  int cardsShown = 0;
  Text& pokerHand;
  Color pokerHandColor;
  double pokerHandAt = Never;

  Picture &reload, &sweetSpot, &needle;  // a bar over the rider; the needle crosses it
  Text& hint;                            // that the gun is empty
};

// Words that pass over the screen and are gone (Messages.cpp).
struct PassingLine {
  Picture* backdrop;  // or none
  Text& label;
  float life = 0;
  double shownAt = Never;
  void Say(std::string_view words, float seconds, double startAt);
  float Age(double time) const { return float(time - shownAt); }
  float Opacity(double time) const;
};

// --- Messages.cpp: what passes over the screen and is gone, except a boss's words (Surroundings). Each kind of message
// has its own place, where a new one replaces the old.
class Messages {
 public:
  explicit Messages(Sheet& sheet);
  void Toast(std::string_view words, Color color);
  void SmallLine(std::string_view words);
  void Notice(std::string_view words, float life);
  void Banner(std::string_view words, std::string_view sub, Color color, float life);
  void ScreenFlash(Color color, float life) { Flash(color, life, nullptr); }
  void EdgeFlash(Color color, float life) { Flash(color, life, Art::Vignette()); }
  void CampDark(float life);
  void Update(const Context& ctx);
  void FlashToFront();  // and the camp's darkness, too
  float BannerAge(double time) const { return banner.Age(time); }

 private:
  void Flash(Color color, float life, const Sprite* shape);

  Node& safeArea;
  PassingLine toast, small, banner, bannerSub;
  Picture& noticeBox;
  PassingLine notice;

  Picture &flash, &sepia, &camp;  // sepia: while enemies are slowed down
  Text& saving;
  double flashAt = Never, campAt = Never;
  float flashLife = 0, campLife = 0;
  Color flashColor;
};

// --- Tasks.cpp: the boards headed TASK, for a quest in town and a lesson of the tutorial; the bubbles over people
class Tasks {
 public:
  explicit Tasks(Sheet& sheet);
  std::string UpdateQuest(const Context& ctx, Messages& messages, bool mapOpen);  // a new quest's key, or empty
  void UpdateLesson(const Context& ctx, bool mapLarge);
  void UpdateBubbles(const Context& ctx, bool mapOpen);

 private:
  struct Bubble {
    Picture& box;
    Text& words;
  };
  Bubble& NextBubble(size_t used);

  Node &bubbleLayer, &safeArea;

  Picture& quest;
  Text &questTitle, &questDetail;
  std::string questKey;
  double questAt = Never;

  Picture& lesson;
  Node& lessonWords;
  std::string lessonShown;
  double lessonAt = Never;

  std::vector<Bubble> bubbles;
};

// The hint for a step of the tutorial, in the words for this device; empty: there is none.
std::string TutorialText(const std::string& step);
// Lays out words with the keys {E}, {LMB} and so on as pictures, whose pixels are `pixel` units large. Returns the
// height of it all.
float LayKeyText(Node& box, const std::string& text, const Lettering& type, int pixel = 2);

// --- Surroundings.cpp: what the rider faces: danger out of sight, a boss, something to take
class Surroundings {
 public:
  explicit Surroundings(Sheet& sheet);
  void Threat(Vec2 at, float life);
  void ArrowsToFront() { threatLayer.ToFront(); }
  void UpdateThreats(const Context& ctx, bool mapLarge);
  void BossSays(std::string_view words, Color color, float life);
  void Update(const Context& ctx);

 private:
  void Boss(const Context& ctx);
  void BossWords(const Context& ctx);
  void ItemCard(const Context& ctx);
  void FillItemCard(const Pickup& item);
  void Prompt(const Context& ctx);

  struct ThreatMark {
    Vec2 pos;
    float t;  // seconds left
  };
  static constexpr size_t MaxMarks = 12;
  Node &threatLayer, &safeArea;
  std::vector<ThreatMark> marks;
  std::vector<Picture*> arrows;

  Picture &bossPanel, &healthBar, &health;
  Text& bossName;
  Picture& saidBoard;
  PassingLine said;  // by the boss

  Picture& itemCard;
  std::string itemShown;  // the id of the item that the card describes
  Picture& promptPanel;
  Text& prompt;
  std::string promptShown;  // the words for which its board was sized; a gamepad's are shorter
};

// --- FloorPlan.cpp: the rooms of this floor, small in the corner or large beside the gear
class FloorPlan {
 public:
  explicit FloorPlan(Sheet& sheet);
  void Bind() { builtFor = 0, posterShown = -1; }
  void Update(const Context& ctx, bool mapOpen);  // mapOpen: whether it was open in the last frame
  void Zoom(const Context& ctx, bool open);
  std::optional<int> Picked(const Context& ctx, bool open);  // the room that was clicked, to go there
  bool Large() const { return zoom >= 1.05f; }
  static float LargeReach(bool withPoster);  // how far the large map reaches from the right edge of the safe area

 private:
  void Build(const WorldState& w);
  void Add(const Room& room, Node& washes, Node& ink);
  void Rooms(const WorldState& w);
  void RiderMark(const Context& ctx);
  void Times(const Context& ctx, bool mapOpen);
  void FitLabel(const WorldState& w);
  void Poster(const Context& ctx);
  Vec2 CellCentre(Int2 cell) const;

  struct Tile {
    const Room* room;
    Picture& picture;
  };
  struct Door {
    const Link* link;
    Picture& picture;
    Vec2 dash;  // the door's size on the large map, where it looks like a road
  };
  struct Sign {
    const Room* room;
    Picture& picture;
    bool named = false;  // its picture already shows which encounter is there
  };
  // On the small map: the frame, a cell, and the way from a cell to the next.
  static constexpr float Rim = 8, Cell = 18, Pitch = 24;
  static float LargeTop() { return Engine::IsTouchDevice() ? 90 : 24; }  // on a phone the map's button lies above
  // How many times larger than the small map the large one is. A finger has to find each room.
  static float LargeScale() { return Engine::IsTouchDevice() ? 3.6f : 2.6f; }

  Node& safeArea;
  Picture& poster;
  Text& posterText;
  Picture& label;
  Text &time, &floorName, &clock;
  Picture &clockIcon, &frame, &paper;  // the large map is drawn on paper
  Node &clip, &content;
  Text& travel;
  int posterShown = -1;  // the number on the poster; below 0: not set yet

  uint32_t builtFor = 0;  // serial number of the floor's map that is drawn
  Vec2 origin;
  std::vector<Tile> tiles, edges;
  std::vector<Engine::WeakRef<Node>> paperOnly;  // layers that only the large map shows
  std::vector<Door> doors;
  std::vector<Sign> signs;
  Engine::WeakRef<Picture> riderMark;
  float zoom = 1;    // of the frame: 1 on the small map, LargeScale on the large one
  float spread = 1;  // how many times more than their frame the rooms grow on the large map
  Vec2 pan, middle;  // how far the rooms are moved, and the middle of them all
};

// --- Gear.cpp: all that the rider carries, while the map is large
class Gear {
 public:
  Gear(Sheet& sheet, Node& stripLayer);
  void Open(const Context& ctx);
  void Close();
  void Hover(const Context& ctx);
  bool IsOpen() const { return bool(page); }
  void TipToFront() { tips.ToFront(); }
  void UpdateStrip(const Context& ctx);  // the passive items, small in the corner

 private:
  void Heading(const char* text, Color color);
  Picture& Add(const Spot& spot, std::string_view sprite, Rarity rarity, ItemTip::Item item, bool lit);
  void Guns(const Player& p);
  void Active(const Player& p);
  void Passive(const Player& p);

  Node& corner;
  Node &layer, &tips;
  Engine::WeakRef<Node> page, panel;
  std::optional<ItemTip> tip;
  // The panel's layout, measured from its upper left corner
  float width = 0, maxY = 0;  // how large the panel may become
  float nextY = 0;            // where the next thing goes
  float gunsEnd = 0;
  float minSlot = 0;  // the smallest slot that a finger hits; 0: slots may be of any size

  std::vector<Picture*> strip;
  std::vector<const RelicDef*> stripShown;
};

std::string Recharge(int roomsLeft);  // READY, or the rooms that the active item still needs (WeaponPanels.cpp)

}  // namespace Dravo::View::HudParts
