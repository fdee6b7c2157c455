#include "view/world/WorldView.h"

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Bullet.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Npc.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"

namespace Dravo::View {

void WorldView::Bind(const WorldState& world) {
  w = &world;
  actors.clear();
  fired.clear();
  deadT = 0;
  roomCleared = gateNear = false;
  wasIn = nullptr;
  ground.Bake(world);
  fx.Enter(world, ground.floor);
  fog.Bind(world);
  outside.Bind(world, ground, fog);
  scenery.Bind(world, ground);
  BuildHuts();
  mount = {};
  montes.clear();
  burnt.clear();
  bossArms = {};  // numbers of bosses begin anew in each world
  std::vector<Lights::Lantern> lanterns;
  for (const Scenery::Lamp& lamp : scenery.Lamps()) {
    if (lamp.glow.on) lanterns.push_back({lamp.body.pos, lamp.seed});
  }
  lights.Hang(std::move(lanterns));

  doors.clear();
  entrances.clear();
  const std::string bars = "bars_" + (world.run.town ? std::string("desert") : world.CurBiome().Look());
  for (const Room& room : world.map->rooms) {
    const auto next = [&](Int2 tile, Int2 way) {
      return std::find(room.doors.begin(), room.doors.end(), tile + way) != room.doors.end();
    };
    for (const Int2 tile : room.doors) {
      Door& door = doors.emplace_back(Door{tile, {}});
      const bool north = next(tile, {0, 1}), south = next(tile, {0, -1});
      const bool west = next(tile, {-1, 0}), middle = (north && south) || (west && next(tile, {1, 0}));
      const char* part = middle ? "" : south || west ? "_far" : "_plain";
      const std::string look = bars + (north || south ? "_side" : "") + part;
      Show(door.bars, Art::Get(look), {float(tile.x) + 0.5f, float(tile.y) + 0.5f}, Order(float(tile.y), 10));
      if (!north && !south) continue;
      Show(door.shade, Art::Get("bars_shade"), door.bars.pos, CastOrder);
      door.shade.color.a = 0.7f * ground.sun.dark;
    }
    const bool boss = room.type == RoomType::Boss;
    if ((!boss && room.type != RoomType::Treasure) || room.doors.empty() || room.secret) continue;
    const Int2 tile = room.doors[room.doors.size() / 2];
    Entrance& e = entrances.emplace_back();
    Show(e.glow, Art::Glow(), {float(tile.x) + 0.5f, float(tile.y) + 0.5f}, Order(float(tile.y), -40));
    e.glow.shader = Shader::Additive;
    e.glow.scale = boss ? Vec2{5.5f, 5.5f} : Vec2{4, 4};
    e.color = boss ? Color{1, 0.22f, 0.1f, 0.18f} : Color{1, 0.8f, 0.3f, 0.45f};
    e.boss = boss;
    if (boss && world.Final()) HangLamps(e, tile);
  }
}

// Elsewhere fires stand before the gate of a boss. The last road is bare: red lamps on its wall cast the glow.
void WorldView::HangLamps(Entrance& e, Int2 door) {
  int wall = door.y;
  while (w->map->Get(door.x, wall) == Tile::Floor) wall++;
  const Vec2 at{float(door.x) + 0.5f, float(wall)};
  e.glow.pos = at + Down * 0.3f;
  e.glow.scale = {4, 2.6f};
  e.color.a = 0.4f;
  for (const float side : {-1.f, 1.f}) {
    SpriteItem& lamp = e.lamps.emplace_back();
    Show(lamp, Art::Get("sc_lantern"), at + Vec2{0.8f * side, 0.12f}, Order(at.y + 0.12f, 0));
    lamp.color = {1, 0.5f, 0.45f, 1};
    lamp.burns = true;
  }
}

bool WorldView::Near(Vec2 p, float side, float above, float below) const {
  return p.x > seen.x - side && p.x < seen.Right() + side && p.y > seen.y - below && p.y < seen.Top() + above;
}

// Bars in locked doorways, and a glow that tells what lies behind a door.
void WorldView::SyncDoors(float dt) {
  for (Door& door : doors) {
    if (!w->IsLockedDoor(door.tile.x, door.tile.y) || !Near(door.bars.pos, 2, 2, 3)) continue;
    scene->Draw(door.shade);
    scene->Draw(door.bars);
  }
  for (size_t i = 0; i < entrances.size(); i++) {
    Entrance& e = entrances[i];
    if (!Near(e.glow.pos, 6, 6, 6)) continue;
    e.glow.color = e.color.Fade(e.boss ? 0.7f + 0.3f * Wave(time, 3.2) : 0.8f + 0.2f * Wave(time, 2, double(i)));
    scene->Draw(e.glow);
    for (const SpriteItem& lamp : e.lamps) scene->Draw(lamp);
    const Vec2 at = e.glow.pos;
    if (e.boss && Often(4, dt)) {
      fx.Cinder(at + Disc() * 1.1f);
    } else if (!e.boss && Often(3, dt)) {
      fx.Puff(at + Disc() * 0.9f, "fx_glint", {1, 0.9f, 0.5f, 1}, 0.7f, {0, 0.6f});
    }
  }
}

void WorldView::SyncDecoy() {
  const Player& p = w->player;
  if (p.decoyT <= 0) return;
  SpriteItem hat;
  Show(hat, Art::Get("ut_decoyhat"), p.decoyPos, Order(p.decoyPos.y, 0));
  hat.scale = {1.5f, 1.5f};
  hat.color.a = Clamp01(2 * p.decoyT);
  scene->Draw(hat);
}

void WorldView::KeepOffDisplay() {
  // On phones there are buttons on the right.
  constexpr float rim = 0.25f;
  const float right = Engine::IsTouchDevice() ? 0.28f * seen.h : rim;
  written = Spacing({seen.x + rim, seen.y + rim, seen.w - rim - right, seen.h - 2 * rim});
  const Engine::Camera& camera = Engine::TheStage().camera;
  const auto world = [&](const Engine::Rect& box, float more) {
    const Vec2 low = camera.ToWorld({box.x, box.y}), high = camera.ToWorld({box.Right(), box.Top()});
    return Engine::Rect{low.x - more, low.y - more, high.x - low.x + 2 * more, high.y - low.y + 2 * more};
  };
  for (const Engine::Rect& box : hud.covers) written.Take(world(box, rim));
  if (hud.underRider) written.Take(world(*hud.underRider, 0.05f));
}

// Nothing that is written or counted lies on other words, on anybody's face or on the rider.
void WorldView::KeepOffPeople() {
  for (const Engine::Rect& plate : plates) written.Take(plate);
  plates.clear();
  const Vec2 rider = w->player.pos;
  written.Take({rider.x - 0.45f, rider.y - 0.1f, 0.9f, 1.45f});
  const auto keepOff = [&](int id) {
    constexpr float legs = 0.35f, slim = 0.35f, widest = 1.8f;  // what he holds to his side does not count
    const Actor* a = Shown(id);
    if (!a) return;
    const Engine::Rect shape = Shape(Body(*a));
    const float half = slim * std::min(widest, shape.w), low = shape.y + std::min(legs, shape.h / 2);
    written.Take({a->at.x - half, low, 2 * half, Top(*a) - low});
  };
  for (const Enemy* e : w->enemies) keepOff(e->id);
  for (const Ally* a : w->allies) keepOff(a->id);
}

// The sight closes round those it can hit, and beside the bar over somebody's head.
void WorldView::ShowToSight() {
  constexpr float beside = 0.54f;
  hud.targets.clear();
  for (const Enemy* e : w->enemies) {
    const Actor* a = e->Touchable() ? Shown(e->id) : nullptr;
    if (!a) continue;
    Engine::Rect shape = Shape(Body(*a));
    if (!e->def->boss) {
      const float x = a->at.x, left = std::min(shape.x, x - beside), right = std::max(shape.Right(), x + beside);
      shape.x = left, shape.w = right - left;
    }
    hud.targets.push_back(shape);
  }
}

void WorldView::Sync(float dt) {
  time += double(dt);
  stoodT = std::exchange(worldTime, w->time) < w->time ? 0 : stoodT + dt;
  Engine::Stage& stage = Engine::TheStage();
  scene = &stage.world;
  seen = stage.camera.Seen();
  KeepOffDisplay();
  // Of shadows, for a unit of height.
  const float longest = Lights::Indoors(*w) ? 0.35f : w->run.town ? 1.15f : w->Final() ? 1.3f : 0.95f;
  stage.world.sun = ground.sun.dir * std::min(ground.sun.length, longest);

  lights.Update(*w, fog, time, dt);
  for (auto& [id, actor] : actors) actor->seen = false;
  fog.Update(dt);
  SyncDecoy();
  SyncDoors(dt);
  SyncPlayer(dt);
  StandApart(dt);
  for (const Enemy* e : w->enemies) SyncEnemy(*e, dt);
  for (const Ally* a : w->allies) SyncAlly(*a, dt);
  for (const Bouncer* b : w->bouncers) SyncBouncer(*b, dt);
  for (const Bullet* b : w->bullets) {
    if (Near(b->pos, 2, 2, 2) || OnRope(*b)) SyncBullet(*b, dt);
  }
  fired.clear();
  // A hidden room keeps everything to itself: the light over a rare find would reach out of it. And nobody knows what
  // waits in the dusk of a room.
  for (const Prop* p : w->props) {
    if (Near(p->pos, 6, p->half.y + 2, 8) && !fog.Hides(p->pos)) SyncProp(*p, dt);
  }
  for (const Pickup* k : w->pickups) {
    if (Near(k->pos, 3, 3, 8) && !fog.Keeps(k->pos)) SyncPickup(*k, dt);
  }
  for (const Chest* c : w->chests) {
    if (Near(c->pos, 3, 3, 4) && !fog.Keeps(c->pos)) SyncChest(*c, dt);
  }
  for (const Hazard* h : w->hazards) {
    if (Near(h->pos, 3, 3, 4) && !fog.Keeps(h->pos)) SyncHazard(*h, dt);
  }
  SyncBurnt(dt);
  for (const Bomb* b : w->bombs) SyncBomb(*b, dt);
  SyncFalling();
  for (const Npc* n : w->npcs) {
    if (Near(n->pos, 3, 3, 4) && !fog.Keeps(n->pos)) SyncNpc(*n, dt);
  }
  for (const Npc* n : w->npcs) {
    if (n->kind == Interact::Monte) MonteOf(*n);
  }
  for (Monte& table : montes) SyncMonte(table, dt);
  for (const Rider* r : w->riders) SyncRider(*r, dt);
  SyncItemKit(dt);
  SpaceNameTags(dt);
  if (w->dog) SyncDog(*w->dog, dt);

  std::erase_if(actors, [](const auto& item) { return !item.second->seen; });
  bossArms.Forget(*w);
  if (pits.Update(*w)) fx.SinkBodies();
  water.Update(*w);
  LetThrough(dt);
  SyncHuts(dt);
  SyncRodeo();
  Weather(dt);
  TellWhenSafe();
  fx.Update(dt);

  outside.Draw(*scene, seen, fog);
  ground.Draw(*scene, seen);
  warnings.Draw(*scene, seen, ground, fog, dt);
  pits.Draw(*scene, seen);
  water.Draw(*scene, time);
  const bool runs = !Stands() && (LengthSq(w->player.vel) > 1 || w->player.Rolling());
  scenery.Draw(*scene, seen, time, dt, runs);
  KeepOffPeople();
  SpaceBars(dt);
  for (auto& [id, actor] : actors) Draw(*actor);
  ShowHero();
  ShowToSight();
  fx.Draw(*scene, {seen.x - 4, seen.y - 6, seen.w + 8, seen.h + 12}, fog, written);
  fog.Draw(*scene);
}

}  // namespace Dravo::View
