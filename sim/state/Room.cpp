/*
 * Answers questions about rooms and links from their own fields and the map's room ids.
 */
#include "sim/state/Room.h"

#include "sim/state/FloorMap.h"

namespace Dravo::Sim {

std::string_view Room::EncounterName() const {
  static constexpr std::string_view names[] = {"",      "camp",     "smith",     "gallery", "monte",
                                               "board", "pan",      "doctor",    "peddler", "prospector",
                                               "widow", "highcard", "challenge", "casino"};
  static_assert(std::size(names) == size_t(Encounter::Count));
  return names[size_t(encounter)];
}

// An inset above 0 also asks for the four points that far from p along the axes; at 0 or below, p
// alone decides.
bool Room::Contains(Vec2 p, float inset) const {
  if (map->RoomAt(p) != id) return false;
  return inset <= 0 || (map->RoomAt(p + Vec2{inset, 0}) == id && map->RoomAt(p - Vec2{inset, 0}) == id &&
                        map->RoomAt(p + Vec2{0, inset}) == id && map->RoomAt(p - Vec2{0, inset}) == id);
}

// Needs at least two tiles; of a doorway's three, tiles[1] is the middle one.
Vec2 Link::Door() const {
  return MiddleOf(tiles[1]);
}

Vec2 Link::EntryTo(int room) const {
  // Points from the other side's cell into this room; an id other than a counts as b. With cellA
  // (3,2) and cellB (2,2), room a gives (1,0), a point 1.5 tiles from the door's middle.
  const Int2 inward = room == a ? cellA - cellB : cellB - cellA;
  return Door() + Vec2{float(inward.x), float(inward.y)} * 1.5f;
}

}  // namespace Dravo::Sim
