#pragma once
#include <functional>
#include <vector>

#include "view/pages/Riding.h"

namespace Dravo::View {

// After the last ride of all, while the riders still cross the evening.
class ThanksPage : public Page {
 public:
  struct Ride {
    std::string title, sub;  // what stood over it until now
    Crossing land;
  };
  ThanksPage(Ride what, std::function<void()> toTown) : ride(std::move(what)), town(std::move(toTown)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void Escape() override {}

 private:
  struct Part {
    Engine::Node* node;
    Engine::Vec2 home;
    float at, length;  // seconds
  };
  void Add(Engine::Node& node, float at, float length);
  void Move();
  bool Ready() const;

  Ride ride;
  std::function<void()> town;
  Engine::Node* heading = nullptr;
  Engine::Picture* dim = nullptr;
  std::vector<Part> parts;
};

}  // namespace Dravo::View
