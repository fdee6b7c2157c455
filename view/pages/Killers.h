#pragma once
#include <string>
#include <string_view>

#include "sim/state/Names.h"
#include "view/base/Common.h"

// How bosses appear on their posters, and who or what killed the player.
namespace Dravo::View {

int PosterHp(const EnemyDef& boss);

std::string PosterName(const EnemyDef& who);  // translated; a nickname in quotes is not broken over two lines

struct Killer {
  const Sprite* picture = nullptr;
  std::string name, epitaph;
  const EnemyDef* enemy = nullptr;  // null: a danger, such as fire
};
// Both take a cause of death as the world and the records name it: an enemy's id, or one of `Cause`.
Killer KillerOf(std::string_view cause);
std::string_view CauseGroup(std::string_view cause);  // causes with the same killer are counted as one

}  // namespace Dravo::View
