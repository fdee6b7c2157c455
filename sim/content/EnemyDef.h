#pragma once
#include <cstdint>
#include <string>

#include "sim/base/Strings.h"
#include "sim/content/Kinds.h"

namespace Dravo::Sim {

enum class Brain {
  Gunman,
  Shotgunner,
  Rifleman,
  Dynamiter,
  Brawler,
  Biter,
  Flyer,
  Trapper,
  Bottler,
  Gatling,
  Knifer,
  Brute,
  Officer,
  Kamikaze,
  Bola,
  Pouncer,
  Mortar,
  Shopkeeper,
  BossBandit,  // from here on, bosses
  BossMarshal,
  BossBear,
  BossColonel,
  BossBaron,
  BossMiner,
  BossRustler,
  BossMadame,
  BossGeneral,
  BossProphet,
  BossDentist,
  BossPowder,
  BossTrapper,
  BossBison,
  BossLady,
  BossGator,
  BossChief,
  BossSergeant,
  BossTutor,
  BossVoss,
  Count,  // stays last: how many there are
};

// What a kind of enemy is. How it thinks is up to its brain.
struct EnemyDef {
  std::string id, name;
  std::string sprite;  // CH: and a name for a person, any other picture for an animal
  Brain brain = Brain::Gunman;
  int hp = 10, cost = 2;  // cost: what he takes from the budget of a wave
  int gold = 2;           // what he carries; a boss leaves a reward instead, which grows with each floor
  float speed = 2.2f;     // tiles a second
  float radius = 0.32f;
  float fireEvery = 2.2f;    // seconds between attacks
  float telegraph = 0.55f;   // seconds of warning before an attack
  int burst = 1, shots = 1;  // how often he fires in one attack, and how many bullets leave each time
  float spread = 10;         // the whole angle, in degrees; WeaponDef has the half
  float bulletSpeed = 7;
  uint32_t tint = 0xFFFFFFFF;  // 0xAARRGGBB
  bool boss = false, flying = false, animal = false;
  bool hunter = false;    // comes for a wanted player
  bool venomous = false;  // cannot hurt a player who is immune to poison
  bool slithers = false;  // is shown moving even while it lies still
  int wingBeat = 22;      // of a flying animal: pictures a second
  Missile missile{};
  std::string signature;  // of a boss: the item he is tied to, which his biome unlocks
  std::string skin;       // the picture of his own that replaces `sprite` if the pack has it
  std::string line;       // what a boss greets the player with
  int scale = 1;          // how large he is drawn; a boss has 2

  // A boss's own piece: boss_bandit fights to Mus_boss_BossBandit.
  std::string Music() const { return "Mus_boss_Boss" + Upper(id.substr(5, 1)) + id.substr(6); }
};

}  // namespace Dravo::Sim
