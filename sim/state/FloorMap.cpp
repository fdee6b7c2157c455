#include "sim/state/FloorMap.h"

#include <atomic>

#include "sim/state/Track.h"

namespace Dravo::Sim {

std::string_view Room::EncounterName() const {
  static constexpr std::string_view names[] = {"",      "camp",     "smith",     "gallery", "monte",
                                               "board", "pan",      "doctor",    "peddler", "prospector",
                                               "widow", "highcard", "challenge", "casino"};
  static_assert(std::size(names) == size_t(Encounter::Count));
  return names[size_t(encounter)];
}

bool Room::Contains(Vec2 p, float inset) const {
  if (map->RoomAt(p) != id) return false;
  return inset <= 0 || (map->RoomAt(p + Vec2{inset, 0}) == id && map->RoomAt(p - Vec2{inset, 0}) == id &&
                        map->RoomAt(p + Vec2{0, inset}) == id && map->RoomAt(p - Vec2{0, inset}) == id);
}

Vec2 Link::Door() const {
  return MiddleOf(tiles[1]);
}

Vec2 Link::EntryTo(int room) const {
  const Int2 inward = room == a ? cellA - cellB : cellB - cellA;
  return Door() + Vec2{float(inward.x), float(inward.y)} * 1.5f;
}

int FloorMap::RoomAt(Vec2 p) const {
  // Negated, so that NaN counts as outside.
  if (!(p.x >= 0 && p.y >= 0 && p.x < float(w) && p.y < float(h))) return -1;
  return roomOf[size_t(Key(int(p.x), int(p.y)))];
}

Room* FloorMap::OpenSecret(Link& link) {
  if (!link.sealedShut) return nullptr;
  link.sealedShut = false;
  for (const Int2 tile : link.tiles) Set(tile.x, tile.y, Tile::Floor);
  Room& behind = rooms[size_t(link.b)];
  rooms[size_t(link.a)].links.push_back(link.b);
  behind.links.push_back(link.a);
  behind.opened = behind.discovered = true;
  return &behind;
}

uint32_t FloorMap::NextSerial() {
  static std::atomic<uint32_t> last{0};
  return ++last;
}

}  // namespace Dravo::Sim
