#pragma once
#include <map>

#include "view/world/NameTags.h"

namespace Dravo::View {

// Everybody who is no enemy, their animals, coaches and doors.
class Townsfolk : Painter {
 public:
  explicit Townsfolk(Frame& f) : Painter(f), names(f) {}

  void Sync(float dt);

 private:
  struct Resident : Figure {
    SpriteItem& tool = parts[0];
    SpriteItem& second = parts[2];  // what else he holds; of who sits, his legs; of a smith, the iron on his anvil
    float workT = 0;                // the clock of what somebody does
    int lastAct = 0;
    float arrivedT = 0;  // since a horse that was bought has arrived
  };
  void Sync(const Npc& n, float dt);
  void SyncPerson(Resident& a, const Npc& n, float dt);
  void SyncAnimal(Resident& a, const Npc& n);
  void SyncTraveller(Resident& a, const Npc& n, float dt);
  void SyncBoughtHorse(Resident& a, const Npc& n, float dt);
  void SyncDoor(Resident& a, const Npc& n);
  void SyncSmith(Resident& a, const Npc& n, float dt);  // at his anvil
  void LightDoorstep(Resident& a, const Npc& n);
  void SitFacingUs(Resident& a, const Npc& n);
  void ShowWork(Resident& a, const Npc& n, float dt);  // what he holds and does

  NameTags names;
  struct SeatedParts {
    Sprite upper, lower;
  };
  std::map<const Sprite*, SeatedParts> seated;  // of people who sit
};

}  // namespace Dravo::View
