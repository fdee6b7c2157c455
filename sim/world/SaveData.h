#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "sim/state/Buffs.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"

namespace Dravo::Sim {

// A stored run that cannot be used; what() is a sentence for the log.
struct BadSave : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct SavedGun {
  std::string id;
  int mag = 0, ammo = 0, shots = 0;
  float forge = 1;
  bool operator==(const SavedGun&) const = default;
};

// A run as it was when its floor began. view/shell/GameRootSavedRun.cpp keeps it on the disk.
struct SaveData : KeptRun, KeptKit, KeptBuffs {
  std::string seed;  // decimal digits
  std::string hero;
  std::string utility;
  Names relics;
  std::vector<SavedGun> guns;
  int version = 1;

  bool operator==(const SaveData&) const = default;

  std::string ToJson() const;
  static SaveData FromJson(std::string_view text);  // throws BadSave
  void Check() const;                               // throws BadSave where no world could be built from it
};

}  // namespace Dravo::Sim
