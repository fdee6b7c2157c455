#pragma once
#include <array>
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// Three-card monte: a dealer shuffles three cards, and the player bets on which of them is the lady.
class Monte : Painter {
 public:
  explicit Monte(Frame& f) : Painter(f) {}

  void Start(Vec2 at);
  void Sync(float dt);
  void Clear() { tables.clear(); }

 private:
  friend struct Peek;  // of the tests
  struct Table {
    enum State { Open, Shuffling, Waiting, Turned };
    const Npc* dealer = nullptr;
    std::array<const Npc*, 3> cards{};  // the things at the three places on the cloth
    std::array<int, 3> place{0, 1, 2};  // where each card lies now
    int lady = 1;                       // which card is the lady
    int state = Open, swapsMade = 0;
    std::vector<Int2> swaps;  // each of them between two places
    float t = 0;              // seconds in this state
  };
  int LadysPlace(const Table& table) const;  // the place where she ends, from 1; 0: there is no game
  Table* TableOf(const Npc& dealer);
  static void MakeSwaps(Table& table, int until);
  void Sync(Table& table, float dt);

  std::vector<Table> tables;
};

}  // namespace Dravo::View
