#pragma once
#include <optional>
#include <string>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

// The tooltip of a page: what the item is that the player points at.
class ItemTip {
 public:
  struct Item {
    ItemKind kind;
    std::string id;
    float forge = 1;                   // the smith's factor on a gun's damage
    std::string foot = {};             // the last line: how it is unlocked
    std::string mag = {}, spare = {};  // the rounds of a gun that the player carries
    // Fresh: unlocked, but the player has not opened its padlock yet. Only a known item is described.
    enum { Known, Fresh, Locked } state = Known;
  };
  // On touch devices the tip is up to `growthForTouch` times as large.
  explicit ItemTip(Engine::Node& page, float growthForTouch = 1.25f);

  // Shows the item's tip while the player points at this node. A gamepad can move its focus there.
  void Add(Engine::Node& node, Item item);

  // Once a frame. The pointer is the mouse, a finger or a gamepad's focus, if none is given.
  void Update();
  void Update(Vec2 pointer);

 private:
  struct Target {
    Engine::WeakRef<Engine::Node> node;
    Item item;
  };
  void FollowFinger();
  void Hide();
  Engine::Picture& AddPanel(Vec2 size);
  void Build(const Item& item);
  void BuildUnknown(const Item& item);
  void PutBeside(Vec2 pointer);

  Engine::WeakRef<Engine::Node> page, panel, shown;  // `shown` is the target that the panel describes
  float growthForTouch;
  std::vector<Target> targets;
};

}  // namespace Dravo::View
