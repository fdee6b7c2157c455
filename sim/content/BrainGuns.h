#pragma once
#include <string_view>

#include "sim/content/EnemyDef.h"

namespace Dravo::Sim {

struct BrainGun {
  Brain brain;
  std::string_view picture;
};

// clang-format off
inline constexpr BrainGun BrainGuns[] = {
    {Brain::Gunman,       "wp_peacemaker"},
    {Brain::Shotgunner,   "wp_shotgun"},
    {Brain::Rifleman,     "wp_winchester"},
    {Brain::Dynamiter,    "pk_dynamite"},
    {Brain::Trapper,      "wp_spencer"},
    {Brain::Bottler,      "pj_bottle"},
    {Brain::Gatling,      "wp_gatling"},
    {Brain::Knifer,       "wp_throwknife"},
    {Brain::Officer,      "wp_navycolt"},
    {Brain::Kamikaze,     "pk_dynamite"},
    {Brain::Bola,         "wp_peacemaker"},
    {Brain::Shopkeeper,   "wp_coachgun"},
    // Only for a boss without pictures of his own. What the other bosses hold is in BossHands.cpp.
    {Brain::BossBandit,   "wp_lemat"},
    {Brain::BossMarshal,  "wp_navycolt"},
    {Brain::BossColonel,  "wp_coachgun"},
    {Brain::BossBaron,    "wp_gatling"},
    {Brain::BossMiner,    "wp_coachgun"},
    {Brain::BossRustler,  "wp_schofield"},
    {Brain::BossMadame,   "wp_derringer"},
    {Brain::BossGeneral,  "wp_navycolt"},
};
// clang-format on

// The picture of what an enemy with such a brain has in his hands, for the forge and the screen. Empty: nothing.
constexpr std::string_view GunOf(Brain brain) {
  for (const BrainGun& row : BrainGuns) {
    if (row.brain == brain) return row.picture;
  }
  return {};
}

}  // namespace Dravo::Sim
