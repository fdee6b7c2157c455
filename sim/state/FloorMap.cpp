#include "sim/state/FloorMap.h"

#include <atomic>

namespace Dravo::Sim {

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
