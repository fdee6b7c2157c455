#pragma once
#include <string_view>

#include "sim/base/List.h"
#include "sim/content/EnemyDef.h"

// How somebody with a brain is drawn and what he holds, for the forge and the screen.
namespace Dravo::Sim {

// The shape of an enemy's shots. The last three come from no gun.
enum class ShotLook {
  Plain,  // of lead; that of soldiers and agents is faster, and longer
  Slug,
  Buckshot,
  Tracer,
  Spirit,
  Claw,
  Spark,
};

struct BrainLook {
  Brain brain;
  std::string_view gun;  // the picture in his hands; empty: he fights without
  ShotLook shot;

  // All three, or the game does not build.
  constexpr BrainLook(Brain who, std::string_view holds, ShotLook fires) : brain(who), gun(holds), shot(fires) {}
};

// clang-format off
inline constexpr BrainLook BrainLooks[] = {
    {Brain::Gunman,       "wp_peacemaker",  ShotLook::Plain},
    {Brain::Shotgunner,   "wp_shotgun",     ShotLook::Buckshot},
    {Brain::Rifleman,     "wp_winchester",  ShotLook::Plain},
    {Brain::Dynamiter,    "pk_dynamite",    ShotLook::Plain},
    {Brain::Brawler,      "",               ShotLook::Plain},
    {Brain::Biter,        "",               ShotLook::Plain},
    {Brain::Flyer,        "",               ShotLook::Plain},
    {Brain::Trapper,      "wp_spencer",     ShotLook::Plain},
    {Brain::Bottler,      "pj_bottle",      ShotLook::Plain},
    {Brain::Gatling,      "wp_gatling",     ShotLook::Tracer},
    {Brain::Knifer,       "wp_throwknife",  ShotLook::Plain},
    {Brain::Brute,        "",               ShotLook::Plain},
    {Brain::Officer,      "wp_navycolt",    ShotLook::Slug},
    {Brain::Kamikaze,     "pk_dynamite",    ShotLook::Plain},
    {Brain::Bola,         "wp_peacemaker",  ShotLook::Plain},
    {Brain::Pouncer,      "",               ShotLook::Plain},
    {Brain::Mortar,       "",               ShotLook::Plain},
    // What bosses do with their arms stands in BossHands.cpp; these are for one without a picture of his own.
    {Brain::BossBandit,   "wp_lemat",       ShotLook::Plain},
    {Brain::BossMarshal,  "wp_navycolt",    ShotLook::Slug},
    {Brain::BossBear,     "",               ShotLook::Claw},
    {Brain::BossColonel,  "wp_coachgun",    ShotLook::Plain},
    {Brain::BossBaron,    "wp_gatling",     ShotLook::Tracer},
    {Brain::BossMiner,    "wp_coachgun",    ShotLook::Spark},
    {Brain::BossRustler,  "wp_schofield",   ShotLook::Plain},
    {Brain::BossMadame,   "wp_derringer",   ShotLook::Spirit},
    {Brain::BossGeneral,  "wp_navycolt",    ShotLook::Slug},
    {Brain::BossProphet,  "",               ShotLook::Spirit},
    {Brain::BossDentist,  "",               ShotLook::Plain},
    {Brain::BossPowder,   "",               ShotLook::Spark},
    {Brain::BossTrapper,  "",               ShotLook::Plain},
    {Brain::BossBison,    "",               ShotLook::Claw},
    {Brain::BossLady,     "",               ShotLook::Buckshot},
    {Brain::BossGator,    "",               ShotLook::Claw},
    {Brain::BossChief,    "",               ShotLook::Slug},
    {Brain::BossSergeant, "",               ShotLook::Slug},
    {Brain::Shopkeeper,   "wp_coachgun",    ShotLook::Plain},
    {Brain::BossTutor,    "",               ShotLook::Plain},
    {Brain::BossVoss,     "",               ShotLook::Plain},
};
// clang-format on
static_assert(InOrder(BrainLooks, &BrainLook::brain), "a brain has no looks, or those of another");

constexpr const BrainLook& LooksOf(Brain brain) {
  return BrainLooks[size_t(brain)];
}

}  // namespace Dravo::Sim
