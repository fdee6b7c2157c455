#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "view/hud/Sheet.h"

namespace Dravo::View::HudParts {

// The gun in hand, the other guns, the active item, a hand of poker
class WeaponPanels {
 public:
  explicit WeaponPanels(Sheet& sheet);
  void Bind();
  void Update(const Context& ctx, bool mapOpen);
  void ReloadToFront() { fullScreen.ToFront(); }  // else a banner would hide the reload bar
  void UpdateReload(const Context& ctx, bool mapLarge);
  std::vector<Engine::Rect> BadgeBoxes() const;  // of the guns and of the cards drawn, in pixels
  void CardDrawn(int card);
  void PokerHand(std::string_view name, Color color);
  float Kick(double time) const;  // from 1 to 0 after a shot
  double firedAt = Never;

 private:
  void Hint(const Context& ctx);
  void ActiveItem(const Context& ctx);
  void GunInHand(const Context& ctx);
  void Slots(const Context& ctx);
  void Cards(const Context& ctx);

  struct Slot {
    Picture &back, &icon;
    const WeaponDef* shown = nullptr;
  };
  struct Card {
    Picture& back;
    Text& text;
  };
  static constexpr int MaxSlots = 9, MaxPips = 5, MaxCards = 5;
  const bool phone;
  Node &fullScreen, &safeArea, &column;

  Picture &activeItem, &activeIcon, &shade;  // the shade covers as much of the icon as still has to recharge
  Text& activeState;
  std::vector<Picture*> pips;  // one for each room that it takes to recharge
  const UtilityDef* activeShown = nullptr;

  Picture &gunPanel, &gunIcon;
  Text &gunName, &ammo;
  const WeaponDef* gunShown = nullptr;
  std::vector<Slot> slots;

  std::vector<Card> cards;
  int cardsShown = 0;
  Text& pokerHand;
  Color pokerHandColor;
  double pokerHandAt = Never;

  Picture &reload, &sweetSpot, &needle;  // a bar over the player; the needle crosses it
  Text& hint;                            // that the gun is empty
};

std::string Recharge(int roomsLeft);  // READY, or the rooms that the active item still needs

}  // namespace Dravo::View::HudParts
