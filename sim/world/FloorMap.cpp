#include "sim/world/FloorMap.h"

#include <atomic>

#include "sim/world/Track.h"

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

void Track::Add(Vec2 p) {
  const float step = pts.empty() ? 0 : Dist(pts.back(), p);
  if (!pts.empty() && step < 0.001f) return;
  length += step;
  pts.push_back(p);
  at.push_back(length);
}

int Track::Seg(float& s) const {
  if (loop) {
    s = std::fmod(s, length);
    if (s < 0) s += length;
  } else {
    s = Clamp(s, 0.f, length);
  }
  int lo = 0, hi = int(pts.size()) - 2;
  while (lo < hi) {
    const int mid = (lo + hi + 1) / 2;
    if (at[size_t(mid)] <= s) {
      lo = mid;
    } else {
      hi = mid - 1;
    }
  }
  return lo;
}

Vec2 Track::Pos(float s) const {
  const size_t i = size_t(Seg(s));
  const float t = Clamp01((s - at[i]) / (at[i + 1] - at[i]));
  return Lerp(pts[i], pts[i + 1], t);
}

Vec2 Track::Dir(float s) const {
  const size_t i = size_t(Seg(s));
  return Normalized(pts[i + 1] - pts[i]);
}

}  // namespace Dravo::Sim
