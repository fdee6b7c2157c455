#pragma once
#include <optional>
#include <string>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

// What an item is, beside whoever points at it. It lies in one page.
class ItemTip {
 public:
  struct Item {
    ItemKind kind;
    std::string id;
    float forge = 1;
    std::string foot = {};                        // how it is unlocked
    std::string mag = {}, spare = {};             // of a gun that somebody carries
    enum { Known, Fresh, Locked } state = Known;  // only what is known is told about
  };
  explicit ItemTip(Engine::Node& page);

  // From now on `place` stands for the item, and can be in focus.
  void Add(Engine::Node& place, Item item);

  // Once a frame: for the mouse, a finger or the focus of a page, or for another pointer.
  void Update();
  void Update(Engine::Vec2 pointer);

 private:
  struct Place {
    Engine::Ref<Engine::Node> at;
    Item item;
  };
  void FollowFinger();
  void Hide();
  Engine::Picture& Sheet(Engine::Vec2 size);
  void Build(const Item& item);
  void BuildUnknown(const Item& item);
  void Lay(const Engine::Node& place);

  Engine::Ref<Engine::Node> root, tip, shown;  // the page, the panel, and the place that it tells about
  std::optional<Engine::Vec2> laidFor;         // where the middle of that place was then
  std::vector<Place> places;
  std::optional<Engine::Vec2> resting;  // where the mouse lay when the page came up under it
};

}  // namespace Dravo::View
