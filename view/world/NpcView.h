#pragma once
#include <map>

#include "view/world/NameTags.h"

namespace Dravo::View {

// People who do not fight, their animals and coaches, and things that are used like people: pumps, cards, doors.
class NpcView : Painter {
 public:
  explicit NpcView(Frame& f) : Painter(f), names(f) {}

  void Sync(float dt);

 private:
  struct Resident : Figure {
    SpriteItem& tool = parts[0];
    SpriteItem& second = parts[2];  // what else he holds, his legs while he sits, or the iron on a smith's anvil
    float workT = 0;                // Performer::clock (Acts.h); of a smith, where his swing was in the last frame
    int lastAct = 0;                // Performer::lastAct
    float arrivedT = 0;             // seconds since the horse that takes the player on has arrived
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
  void SitSideways(Resident& a, const Npc& n);
  void ShowWork(Resident& a, const Npc& n, float dt);  // what he holds and does

  NameTags names;
  struct SeatedParts {
    Sprite upper, lower, thighs;  // thighs: only of a person who sits sideways
  };
  std::map<const Sprite*, SeatedParts> seated;  // by the picture of the same person standing
};

}  // namespace Dravo::View
