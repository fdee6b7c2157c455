#pragma once
#include <string>
#include <string_view>

#include "sim/world/Names.h"
#include "view/base/Common.h"

// Who a ride was about: those who are wanted, and whoever or whatever put the rider in the ground.
namespace Dravo::View {

int BossHp(const EnemyDef& boss);  // as printed on a poster

std::string NameOnPaper(const EnemyDef& who);  // translated; what he is called stays on one line

struct Killer {
  const Sprite* face = nullptr;
  std::string who, line;  // the line is for the gravestone
  const EnemyDef* enemy = nullptr;
};
std::string_view Blamed(std::string_view cause);  // two causes may be one killer
Killer KillerOf(std::string_view cause);          // an enemy or a danger, as the world and the records name it

}  // namespace Dravo::View
