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

// What the HUD is made of. Each part makes its widgets once and then keeps them true to the world; texts and
// pictures are laid out anew only where they changed. Each heading names its file.
namespace Dravo::View::HudParts {

using namespace UiKit;

inline constexpr double Never = -99;  // the start of what has not begun yet

// One frame, for all parts.
struct Context {
  const WorldState& w;
  const Player& p;
  const HudFrame& frame;
  double time;
  float dt;
  Vec2 screen;  // its size in the HUD's units
  float unit;   // pixels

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
  Picture& Board(Node& parent, const Spot& spot, float alpha = 1);     // what is said in the world keeps clear of it
  std::vector<Engine::Rect> VisibleBoards() const;                     // in pixels
  void UpdateBackdrops() const;  // shows them, or has the stage's grade darken the ground instead
  void FitToScreen();            // whose size may have changed

 private:
  Node& all;
  std::vector<Node*> safeLayers;
  std::vector<Picture*> backdrops, boards;
};

float SecondHeartRow(const Player& p);  // its height, by which everything below the hearts moves down; 0: there is none
float SuppliesEnd(const Player& p);     // how far from the upper edge the row of supplies ends

// --- Vitals.cpp: health and what is carried in the pockets
class Vitals {
 public:
  explicit Vitals(Sheet& sheet);
  void Bind(const WorldState& w);
  void Update(const Context& ctx);
  void ShowStatus(bool on) { statusOn = on; }
  double hurtAt = Never, healedAt = Never;

 private:
  void Hearts(const Context& ctx);
  void Gold(const Context& ctx);
  void Board(const Context& ctx);
  void Status(const Context& ctx);

  static constexpr int MaxHearts = 14;
  Picture& danger;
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

// --- WeaponPanels.cpp: the gun in hand, the others, the active item, a hand of poker
class WeaponPanels {
 public:
  explicit WeaponPanels(Sheet& sheet);
  void Bind();
  void Update(const Context& ctx, bool mapOpen);
  void ReloadToFront() { fullScreen.ToFront(); }  // a banner would hide its mark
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

  Picture &activeItem, &activeIcon, &shade;
  Text& activeState;
  std::vector<Picture*> pips;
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

  Picture &reload, &sweetSpot, &needle;
  Text& hint;  // that the gun is empty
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

// --- Messages.cpp: what passes over the screen and is gone, except a boss's words (Surroundings). Each kind has its
// own place, which the next one takes.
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
  void FlashToFront();  // and darkness, too
  float BannerAge(double time) const { return banner.Age(time); }

 private:
  void Flash(Color color, float life, const Sprite* shape);

  Node& safeArea;
  PassingLine toast, small, banner, bannerSub;
  Picture& noticeBox;
  PassingLine notice;

  Picture &flash, &sepia, &camp;
  Text& saving;
  double flashAt = Never, campAt = Never;
  float flashLife = 0, campLife = 1.5f;
  Color flashColor;
};

// --- Tasks.cpp: the boards headed TASK, for a quest in town and a lesson of the tutorial; and what people offer
class Tasks {
 public:
  explicit Tasks(Sheet& sheet);
  std::string UpdateQuest(const Context& ctx, Messages& messages, bool mapOpen);  // the new one's key, or empty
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
// Lays out words with the keys {E}, {LMB} and so on as pictures. Returns the height that they take.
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
  std::string itemShown;  // the item whose text it holds
  Picture& promptPanel;
  Text& prompt;
  std::string promptShown;  // the words that its board was made for: a gamepad's are shorter
};

// --- FloorPlan.cpp: the rooms of this floor, small in the corner or large beside the gear
class FloorPlan {
 public:
  explicit FloorPlan(Sheet& sheet);
  void Bind() { builtFor = 0, posterShown = -1; }
  void Update(const Context& ctx, bool mapOpen);  // mapOpen: in the last frame
  void Zoom(const Context& ctx, bool open);
  std::optional<int> Picked(const Context& ctx, bool open);  // the room that was clicked, to go there
  bool Large() const { return zoom >= 1.05f; }
  static float LargeReach(bool withPoster);  // how far the large map reaches from the right edge of the safe area

 private:
  void Build(const WorldState& w);
  void Add(const Room& room, Node& washes, Node& ink);
  void Rooms(const WorldState& w);
  void RiderMark(const Context& ctx);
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
    Vec2 dash;  // its size on the large map, where it looks like a road
  };
  struct Sign {
    const Room* room;
    Picture& picture;
    bool named = false;  // it shows which encounter is there
  };
  static constexpr float Rim = 8, Cell = 18, Pitch = 24;
  static float LargeTop() { return Engine::IsTouchDevice() ? 90 : 24; }  // the button that closes it lies above
  // Of its small size. A finger has to find each room.
  static float LargeScale() { return Engine::IsTouchDevice() ? 3.6f : 2.6f; }

  Node& safeArea;
  Picture& poster;
  Text& posterText;
  Picture& label;
  Text &time, &floorName;
  Picture &frame, &paper;  // the large map is drawn on paper
  Node &clip, &content;
  Text& travel;
  int posterShown = -1;  // how often the rider is wanted, on the poster

  uint32_t builtFor = 0;  // the map's serial number
  Vec2 origin;
  std::vector<Tile> tiles, edges;
  std::vector<Engine::WeakRef<Node>> paperOnly;  // layers of the large map
  std::vector<Door> doors;
  std::vector<Sign> signs;
  Engine::WeakRef<Picture> riderMark;
  float zoom = 1;    // of the frame
  float spread = 1;  // on the large map the rooms grow by so much more than their frame
  Vec2 pan, middle;  // of the rooms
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
  // Of the panel, from its upper left corner
  float width = 0, maxY = 0;  // how large it may become
  float nextY = 0;            // where the next thing goes
  float gunsEnd = 0;          // of the guns' row
  float minSlot = 0;          // 0: slots may be of any size

  std::vector<Picture*> strip;
  std::vector<const RelicDef*> stripShown;
};

std::string Recharge(int roomsLeft);  // what the active item's state reads (WeaponPanels.cpp)

}  // namespace Dravo::View::HudParts
