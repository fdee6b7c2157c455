#pragma once
#include <functional>
#include <string>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

// The padlocks on what was unlocked since the player last looked: one after another, as they come into view, they
// shake, spring open and float away. A page keeps one of these and makes a new one each time it is built.
class Padlocks {
 public:
  explicit Padlocks(std::function<void(const std::string&)> whenSeen) : seen(std::move(whenSeen)) {}

  struct Look {
    Engine::Picture* icon = nullptr;  // goes from one colour to the other
    Color locked, open;
    float size = 48;
    std::function<void()> opened = {};
    std::vector<Engine::Graphic*> reveal = {};  // cannot be seen before
  };
  void Add(std::string key, Engine::Node& slot, const Look& look);
  void Clear();                           // the page is built anew
  void Update(const Engine::Node* view);  // only what has its middle in there starts

 private:
  struct Lock {
    std::string key;
    Engine::Ref<Engine::Node> slot;
    Engine::Ref<Engine::Picture> lock;
    Look look;
    float t = -1;  // seconds since it began to open
  };
  void Start(const Engine::Node* view);
  bool Advance(Lock& it, float dt);

  std::function<void(const std::string&)> seen;  // it is no longer fresh
  std::vector<Lock> locks;
  double nextAt = 0;
  int lastNote = -1;
};

}  // namespace Dravo::View
