#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "view/base/ItemTip.h"
#include "view/hud/Sheet.h"

namespace Dravo::View::HudParts {

// All that the player carries, while the map is large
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
  // The panel's layout, measured from its upper left corner
  float width = 0, maxY = 0;  // how large the panel may become
  float nextY = 0;            // where the next thing goes
  float gunsEnd = 0;
  float minSlot = 0;  // the smallest slot that a finger hits; 0: slots may be of any size

  std::vector<Picture*> strip;
  std::vector<const RelicDef*> stripShown;
};

}  // namespace Dravo::View::HudParts
