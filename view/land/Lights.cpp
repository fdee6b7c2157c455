/*
 * Gathers the lights of a frame as soft additive discs in the stage's light picture and sets the
 * ambient colour that goes with them. Update first lets SetAmbient decide whether the place is
 * drawn with lights; if not, it drops the flashes and stops. Otherwise it packs the frame's inputs
 * into a Moment and passes that to one method per kind of light source, and these end in Add.
 * Flashes come in through AddFlash between updates and age here, while lanterns stay until the
 * next Bind.
 */
#include "view/land/Lights.h"

#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "sim/trail/Shops.h"
#include "view/land/Fog.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr Color OwnLantern{1, 0.86f, 0.62f}, MineDim{0.25f, 0.2125f, 0.175f};
constexpr Color LampHead{0.7f, 0.574f, 0.364f}, LampGround{1, 0.74f, 0.44f}, CartLight{0.85f, 0.714f, 0.476f};
constexpr Color Arriving{1, 0.72f, 0.62f}, FireLight{1, 0.6f, 0.3f}, WallLight{1, 0.78f, 0.5f};
constexpr Color SunSpot{1, 0.95f, 0.72f};
constexpr Color DuskOut{0.79f, 0.69f, 0.76f}, DuskIn{0.8f, 0.72f, 0.64f};  // it is always evening in town
constexpr Color OwnShot{1, 0.9f, 0.6f}, EnemyShot{1, 0.5f, 0.35f};
constexpr float ShotReach = 1.5f;
constexpr float ColorStrength = 0.55f;  // of lights outside the mine

// Dims the colour and leaves alpha at 1, because additive light gets weaker through smaller colour
// values.
Color Scaled(Color c, float k) {
  return {c.r * k, c.g * k, c.b * k, 1};
}

// A disc of radius 1 that fades softly to its edge.
const Sprite* SoftDisc() {
  static const Sprite* sprite = [] {
    std::vector<Engine::Rgba> pixels;
    for (int i = 0; i < 128 * 128; i++) {
      const float u = (float(i % 128) + 0.5f) / 64 - 1, v = (float(i / 128) + 0.5f) / 64 - 1;
      // In the corners hypot exceeds 1 and the argument drops below 0. Smooth has to give 0 there,
      // or the square would show around the disc.
      pixels.push_back({255, 255, 255, uint8_t(Smooth(1 - std::hypot(u, v)) * 255)});
    }
    return Engine::KeepSprite(128, 128, pixels, {64, 64}, 64, Engine::Filter::Linear);
  }();
  return sprite;
}

}  // namespace

Color Lights::AmbientFor(Biome biome) {
  switch (biome) {
    case Biome::Forest:
      return {0.56f, 0.66f, 0.6f};
    case Biome::City:
      return {0.68f, 0.68f, 0.78f};
    case Biome::Mine:
      return {0.62f, 0.6f, 0.66f};
    case Biome::Bayou:
      return {0.7f, 0.8f, 0.72f};
    default:
      // SetAmbient compares with this same empty colour, so a biome without a case here gets no
      // lights.
      return {};
  }
}

// `enabled` is the result of the last Update, so flashes in a bright place are dropped at once.
// The least life keeps t / life in AddFlashes from dividing by zero.
void Lights::AddFlash(Vec2 at, float radius, Color c, float life) {
  if (enabled) flashes.push_back({at, radius, 0, std::max(life, 0.05f), c});
}

void Lights::Add(Vec2 p, float radius, Color c) {
  SpriteItem disc;
  disc.sprite = SoftDisc();
  disc.shader = Shader::Additive;
  disc.pos = p;
  disc.scale = {radius, radius};
  disc.color = {c.r, c.g, c.b, 1};
  Engine::TheStage().lights.Draw(disc);
}

bool Lights::Moment::Near(Vec2 p, float margin) const {
  return p.x > view.x - margin && p.x < view.Right() + margin && p.y > view.y - margin && p.y < view.Top() + margin;
}

float Lights::Moment::Flicker(double speed, double seed) const {
  return Engine::Noise(time * speed, seed);
}

void Lights::Update(const WorldState& w, const Fog& fog, double time, float dt) {
  Engine::Stage& stage = Engine::TheStage();
  const Biome biome = w.CurBiome().biome;
  const bool town = w.run.town, mine = biome == Biome::Mine;
  const Moment m{w, fog, stage.camera.View(), time, biome, mine, mine ? 1 : ColorStrength};
  if (!SetAmbient(w, dt)) {
    // Flashes age only in AddFlashes, which is not reached from here; kept ones would flare up
    // late once lights return.
    flashes.clear();
    return;
  }
  if (town) AddTown(m);
  if (!town && !w.playerDead) AddPlayer(m);
  AddLanterns(m);
  if (!town) AddProps(m);
  for (const Prop* cart : w.carts) Add(cart->pos + Up * 0.2f, 2.8f, CartLight);
  if (!town && (biome == Biome::Forest || biome == Biome::Bayou)) AddDapples(m);
  AddEnemies(m);
  AddFiresAndShots(m);
  AddFlashes(m, dt);
}

// False where it is so bright that nothing is drawn with lights.
bool Lights::SetAmbient(const WorldState& w, float dt) {
  Engine::Stage& stage = Engine::TheStage();
  const Biome biome = w.CurBiome().biome;
  const bool town = w.run.town;
  if (town) {
    const Color target = Indoors(w) ? DuskIn : DuskOut;
    // A clear dusk takes the target at once. Later the old colour keeps the share exp(-6 * dt),
    // which makes the change equally fast at any frame rate: at dt = 0.1 about 55 % of it is left.
    dusk = dusk.a > 0 ? Mix(target, dusk, std::exp(-6 * dt)) : target;
  }
  const Color ambient = town ? dusk : AmbientFor(biome);
  // A device that cannot grade shows no lights, so the floor has to stay bright there.
  enabled = Engine::CanGrade() && !(ambient == Color{});
  if (!enabled) {
    stage.ambient.reset();
    return false;
  }
  stage.ambient = ambient;
  stage.litBelow = town ? TownLightOrder : UnlitOrder;  // elsewhere, the lights colour all but the words
  return true;
}

void Lights::AddPlayer(const Moment& m) {
  const Vec2 chest = m.w.player.pos + Up * 0.5f;
  const float radius = (m.mine ? 9.5f : 7) * (1 + 0.03f * Wave(m.time, 9) + 0.03f * m.Flicker(4, 3));
  // The two discs add up at the chest: red reaches about 1.5 in the mine, but 0.55 + 0.275 = 0.825
  // elsewhere.
  Add(chest, radius, Scaled(OwnLantern, m.strength));
  Add(chest, 4.5f, Scaled(OwnLantern, 0.5f * m.strength));
}

void Lights::AddLanterns(const Moment& m) {
  const Color c = Scaled(WallLight, 0.95f * m.strength);
  for (const Lantern& l : lanterns) {
    // Lights colour what lies below UnlitOrder, and that includes the land over a secret room, so
    // a lantern inside would give the room away.
    if (!m.Near(l.at, 7) || m.fog.InSecretRoom(l.at)) continue;
    Add(l.at + Up * 0.3f, (0.9f + 0.2f * m.Flicker(5, l.seed)) * 6.5f, c);
  }
}

void Lights::AddProps(const Moment& m) {
  for (const Prop* prop : m.w.props) {
    if (!m.Near(prop->pos, 5) || m.fog.InSecretRoom(prop->pos)) continue;
    // This does not exclude the lamp below: a prop that burns and is lit gets both lights.
    if (prop->burnT > 0 || prop->art == "campfire" || prop->art == "brandfire") AddFire(m, *prop);
    if (!prop->Lit()) continue;
    const float flicker = 1 + 0.06f * (m.Flicker(4, prop->id) - 0.5f);
    Add(prop->pos + Up * 1.5f, 2.4f * flicker, LampHead);
    Add(prop->pos + Up * 0.2f, 5.4f * flicker, Scaled(LampGround, m.mine ? 0.8f : 0.62f));
  }
}

void Lights::AddEnemies(const Moment& m) {
  for (const Enemy* e : m.w.enemies) {
    if (e->dead || e->hidden || !m.Near(e->pos, 6)) continue;
    if (e->spawnT > 0) {
      Add(e->pos + Up * 0.3f, e->def->boss ? 5.5f : 3.4f, Arriving);
    } else if (m.mine) {
      Add(e->pos + Up * 0.5f, 2.6f, MineDim);
    }
  }
}

// Shared by props, hazards and camps. The colour leaves out m.strength, so a fire is as bright
// outside the mine as in it.
void Lights::AddFire(const Moment& m, const Ent& fire) {
  if (m.Near(fire.pos, 4)) Add(fire.pos, 3.2f + 0.3f * Wave(m.time, 11, fire.id), Scaled(FireLight, 0.7f));
}

void Lights::AddFiresAndShots(const Moment& m) {
  for (const Hazard* h : m.w.hazards) {
    if (h->kind == HazardKind::Fire) AddFire(m, *h);
  }
  for (const Npc* npc : m.w.npcs) {
    if (npc->kind == Interact::Camp) AddFire(m, *npc);
  }
  for (const Bullet* b : m.w.bullets) {
    if (b->dead || !m.Near(b->pos, ShotReach)) continue;
    Add(b->pos, ShotReach, Scaled(b->enemy ? EnemyShot : OwnShot, 0.45f * m.strength));
  }
}

void Lights::AddFlashes(const Moment& m, float dt) {
  // Ageing and erasing come before drawing, so t is below life and the factor stays above 0. With
  // a life of 0.2, a flash at t = 0.05 has 0.75 of its strength.
  for (FlashLight& f : flashes) f.t += dt;
  std::erase_if(flashes, [](const FlashLight& f) { return f.t >= f.life; });
  for (const FlashLight& f : flashes) Add(f.pos, f.radius, Scaled(f.c, m.strength * (1 - f.t / f.life)));
}

// Sun that falls through leaves. The spots stay where they are and breathe slowly.
void Lights::AddDapples(const Moment& m) {
  const WorldState& w = m.w;
  // While curRoom is negative, the spots of the last room stay. Bind sets -1 again, so an index
  // from the old floor is not used on the new map.
  if (w.curRoom >= 0) dappleRoom = w.curRoom;
  if (dappleRoom < 0) return;
  const Room& room = w.map->rooms[size_t(dappleRoom)];
  const Color spot = Scaled(SunSpot, m.biome == Biome::Forest ? 0.36f : 0.3f);
  // The generator restarts from the room's id on each call, so the same spots come out every frame
  // without being stored. Another order or number of next() calls would move them.
  uint32_t state = uint32_t(room.id) * 7919 + 13;
  const auto next = [&state] {
    state = state * 1664525 + 1013904223;
    return float(state >> 8 & 0xFFFF) / 65535;
  };
  const int count = 3 * int(room.cells.size()) + 5;
  for (int i = 0; i < count; i++) {
    const float x = next(), y = next(), size = next();
    const float breath = 1 + 0.05f * Wave(m.time, 0.5, 1.7 * i);
    Add({float(room.rect.x) + x * float(room.rect.w), float(room.rect.y) + y * float(room.rect.h)},
        breath * (2.6f + 2.6f * size), spot);
  }
}

}  // namespace Dravo::View
