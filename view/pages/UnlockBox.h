#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"
#include "sim/state/Events.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

struct Unlocked {
  using enum UnlockEvent::Kind;
  std::string id;
  UnlockEvent::Kind kind = Weapon;
  bool operator==(const Unlocked&) const = default;
};

// Announces what was unlocked for good, above every page: a new rider on a poster of his own, everything else on cards.
class UnlockBox {
 public:
  UnlockBox();

  void Show(const Sim::HeroDef& rider);
  void ShowItems(std::vector<Unlocked> items, const Sim::Progress& progress);
  void Update();  // once a frame

  bool open = false;
  uint32_t revision = 0;  // goes up whenever the box shows something new
  float deafFor = 0;      // seconds after that in which presses are ignored

  // One random note, never the same twice in a row: takes the last note, or -1, and returns the one that it plays.
  static int PlayChime(int last, float volume = 0.5f);

 private:
  struct Spark {
    Engine::Picture* picture;
    Vec2 speed;
  };
  struct Card {
    Engine::Picture* picture;
    float at;  // when it appears, in seconds after its page opened
    bool chimed = false;
  };
  void AddPoster(const Sim::HeroDef& rider);
  float BelowScreen() const;
  void LaunchSpark(Spark& spark, float spread, float minSpeed, float maxSpeed);
  void ShowNextCards();
  void AddCard(const Unlocked& it, Vec2 at, float when);
  void UpdatePoster();
  void UpdateCards();
  void Close();

  Engine::Canvas& canvas;
  Engine::Node* content = nullptr;    // what is shown now
  Engine::Node* cardTable = nullptr;  // the part of it that holds the cards
  Engine::Node* poster = nullptr;
  Engine::Text* heading = nullptr;
  Engine::Picture *figure = nullptr, *horse = nullptr;  // the rider on foot and on his way
  const Art::Frames *standing = nullptr, *galloping = nullptr;
  std::vector<Spark> sparks;
  std::vector<Card> cards;
  std::vector<Unlocked> waiting;  // to be shown on the next cards
  Sim::NameSet deedsDone;
  double openedAt = 0;
  int shotsFired = 0, lastNote = -1;
};

}  // namespace Dravo::View
