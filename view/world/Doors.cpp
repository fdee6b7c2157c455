/*
 * Bars the locked doorways and puts a glow at the doors of boss and treasure rooms. Bind builds
 * both lists from the map and must run again when the map changes, for Sync and AddDust only walk
 * those lists. Whether a door is locked is asked anew at each call, so bars come and go without
 * another Bind.
 */
#include "view/world/Doors.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"

namespace Dravo::View {

void Doors::Bind() {
  doors.clear();
  entrances.clear();
  const std::string bars = "bars_" + (w->run.town ? std::string("desert") : w->CurBiome().Look());
  for (const Room& room : w->map->rooms) {
    const auto hasNeighbour = [&](Int2 tile, Int2 way) {
      return std::find(room.doors.begin(), room.doors.end(), tile + way) != room.doors.end();
    };
    for (const Int2 tile : room.doors) {
      Door& door = doors.emplace_back(Door{tile, {}});
      // A doorway may be several tiles wide, and the neighbours pick the picture. In a column of
      // three from south to north the endings are _side_plain, _side and _side_far; a lone tile
      // gets _plain.
      const bool north = hasNeighbour(tile, {0, 1}), south = hasNeighbour(tile, {0, -1});
      const bool west = hasNeighbour(tile, {-1, 0}), middle = (north && south) || (west && hasNeighbour(tile, {1, 0}));
      const char* part = middle ? "" : south || west ? "_far" : "_plain";
      const std::string look = bars + (north || south ? "_side" : "") + part;
      Show(door.bars, Art::Get(look), MiddleOf(tile), Order(float(tile.y), 10));
      if (!north && !south) continue;
      Show(door.shade, Art::Get("bars_shade"), door.bars.pos, SunShadowOrder);
      // The sun's darkness is read here once; Sync does not update it.
      door.shade.color.a = 0.7f * ground.sun.dark;
    }
    const bool boss = room.type == RoomType::Boss;
    if ((!boss && room.type != RoomType::Treasure) || room.doors.empty() || room.secret) continue;
    // The middle of the list, index 1 of three; the test above makes sure that the list is not
    // empty.
    const Int2 tile = room.doors[room.doors.size() / 2];
    Entrance& e = entrances.emplace_back();
    Show(e.glow, Art::Glow(), MiddleOf(tile), Order(float(tile.y), -40));
    e.glow.shader = Shader::Additive;
    e.glow.scale = boss ? Vec2{5.5f, 5.5f} : Vec2{4, 4};
    e.color = boss ? Color{1, 0.22f, 0.1f, 0.55f} : Color{1, 0.8f, 0.3f, 0.45f};
    e.boss = boss;
  }
}

void Doors::Sync(float dt) {
  for (Door& door : doors) {
    if (!w->IsLockedDoor(door.tile.x, door.tile.y) || !InView(door.bars.pos, 2, 2, 3)) continue;
    scene->Draw(door.shade);
    scene->Draw(door.bars);
  }
  for (size_t i = 0; i < entrances.size(); i++) {
    Entrance& e = entrances[i];
    if (!InView(e.glow.pos, 6, 6, 6)) continue;
    // The index shifts the phase, so treasure glows do not pulse together.
    e.glow.color = e.color.Fade(e.boss ? 0.7f + 0.3f * Wave(time, 3.2) : 0.8f + 0.2f * Wave(time, 2, double(i)));
    scene->Draw(e.glow);
    const Vec2 at = e.glow.pos;
    if (e.boss && Often(4, dt)) {
      fx.Puff(at + Disc() * 1.1f, "px", {1, 0.35f, 0.1f, 1}, {.life = 0.9f, .vel = {0, 1.2f}, .endScale = 0.4f});
    } else if (!e.boss && Often(3, dt)) {
      fx.Puff(at + Disc() * 0.9f, "fx_glint", {1, 0.9f, 0.5f, 1}, {.life = 0.7f, .vel = {0, 0.6f}});
    }
  }
}

// Call it when the doors already count as locked, or no dust rises.
void Doors::AddDust() {
  for (const Door& door : doors) {
    if (w->IsLockedDoor(door.tile.x, door.tile.y)) fx.Dust(door.bars.pos - Vec2{0, 0.3f}, 2, 0.8f);
  }
}

}  // namespace Dravo::View
