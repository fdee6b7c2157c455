#pragma once
#include <functional>
#include <string>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

// The padlocks on whatever was unlocked since the player last looked. As they come into view, one after another shakes,
// springs open and floats away. A page keeps one of these, clears it each time it is built, and adds its locks anew.
class Padlocks {
 public:
  explicit Padlocks(std::function<void(const std::string& key)> whenSeen) : onSeen(std::move(whenSeen)) {}

  struct Item {
    Engine::Picture* icon = nullptr;  // fades from the locked to the open colour
    Color locked, open;
    float lockSize = 48;
    std::function<void()> onOpened = {};
    std::vector<Engine::Graphic*> reveal = {};  // invisible until the lock is open
  };
  void Add(std::string key, Engine::Node& slot, const Item& item);
  void Clear();
  void Update(const Engine::Node* view);  // locks open only while the middle of their slot is in `view`

 private:
  struct Lock {
    std::string key;
    Engine::WeakRef<Engine::Node> slot;
    Engine::WeakRef<Engine::Picture> lock;
    Item item;
    float age = -1;  // seconds since it began to open; below 0: not yet
  };
  void StartNext(const Engine::Node* view);
  bool Animate(Lock& it, float dt);

  std::function<void(const std::string& key)> onSeen;
  std::vector<Lock> locks;
  double nextStart = 0;  // when the next lock may begin to open
  int lastNote = -1;
};

}  // namespace Dravo::View
