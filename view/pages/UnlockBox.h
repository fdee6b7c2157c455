#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"
#include "sim/world/Events.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

struct Unlocked {
  using enum UnlockEvent::Kind;
  std::string id;
  UnlockEvent::Kind kind = Weapon;
  bool operator==(const Unlocked&) const = default;
};

// What has opened for good, above every page: a new rider on a poster of his own, everything else on cards.
class UnlockBox {
 public:
  UnlockBox();

  void Show(const Sim::HeroDef& rider);
  void ShowItems(std::vector<Unlocked> items, const Sim::Progress& progress);
  void Update();  // once a frame

  bool open = false;
  uint32_t revision = 0;  // counts what was shown
  float deafFor = 0;      // seconds before a press counts there

  // One note of the chime that every opening shares, never the same twice in a row. Returns the note for the next call.
  static int Ching(int last, float volume = 0.5f);

 private:
  struct Spark {
    Engine::Picture* picture;
    Engine::Vec2 speed;
  };
  struct Card {
    Engine::Picture* picture;
    float at;  // seconds after its page opened
    bool rung = false;
  };
  void Poster(const Sim::HeroDef& rider);
  float BelowScreen() const;
  void Throw(Spark& spark, float across, float least, float most);
  void NextPage();
  void Deal(const Unlocked& it, Engine::Vec2 at, float when);
  void UpdatePoster();
  void UpdateCards();
  void Close();

  Engine::Canvas& canvas;
  Engine::Node* sheet = nullptr;  // what is shown now
  Engine::Node* table = nullptr;  // of it, what the cards lie on
  Engine::Node* poster = nullptr;
  Engine::Text* heading = nullptr;
  Engine::Picture *figure = nullptr, *horse = nullptr;  // the rider on foot and on his way
  const Art::Frames *look = nullptr, *gallop = nullptr;
  std::vector<Spark> sparks;
  std::vector<Card> cards;
  std::vector<Unlocked> waiting;
  Sim::NameSet deedsDone;
  double openedAt = 0;
  int shots = 0, lastNote = -1;
};

}  // namespace Dravo::View
