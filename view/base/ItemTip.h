#pragma once
#include <string>
#include <string_view>

#include "view/base/UiKit.h"

namespace Dravo::View {

// What an item is, beside the pointer. It lies in one page and is built anew only for another item.
class ItemTip {
 public:
  explicit ItemTip(Engine::Node& page) : root(page) {}
  struct Ammo {
    std::string mag, spare;  // of a gun that somebody carries
  };
  void Show(ItemKind kind, std::string_view id, float forge, Engine::Vec2 pointer, const std::string& foot = {},
            const Ammo& ammo = {});
  void Hide();

 private:
  void Build(ItemKind kind, std::string_view id, float forge, const std::string& foot, const Ammo& ammo);
  Engine::Ref<Engine::Node> root, tip;
  std::string shown;
};

}  // namespace Dravo::View
