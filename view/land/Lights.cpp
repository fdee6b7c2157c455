#include "view/land/Lights.h"

#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Bullet.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Fog.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr Color OwnLantern{1, 0.86f, 0.62f}, OnGrass{1, 0.79f, 0.68f}, MineDim{0.25f, 0.2125f, 0.175f};
constexpr Color LampHead{0.7f, 0.574f, 0.364f}, LampGround{1, 0.74f, 0.44f}, CartLight{0.85f, 0.714f, 0.476f};
constexpr Color Arriving{1, 0.72f, 0.62f}, FireLight{1, 0.66f, 0.4f}, SunSpot{1, 0.76f, 0.58f},
    MoonSpot{0.5f, 0.84f, 0.96f}, WallLight{1, 0.78f, 0.5f}, RoomLantern{0.2f, 0.18f, 0.13f};
constexpr Color DuskOut{0.77f, 0.66f, 0.7f}, DuskIn{0.74f, 0.7f, 0.66f};        // it is always evening in town
constexpr Color LastEvening{0.63f, 0.5f, 0.58f}, LastSun{0.34f, 0.23f, 0.15f};  // over the last road
constexpr Color LastLamp{0.35f, 0.335f, 0.255f};
constexpr Color LastLantern{0.2f, 0.2f, 0.17f};   // and around the rider: more would glow orange on red earth
constexpr Color UnderTrees{1.06f, 0.91f, 1.12f};  // takes half of the green from skin and clothes
constexpr Color InWoods{1.06f, 0.97f, 1};         // the rider's lantern has less of it there
constexpr float HueTakenBack = 1;                 // as the finished light has about the square of a lamp's hue
constexpr Color OwnShot{1, 0.9f, 0.6f}, EnemyShot{1, 0.5f, 0.35f};
constexpr float ShotReach = 1.5f;
constexpr float ColorStrength = 0.55f;  // of lights outside the mine

Color Scaled(Color c, float k) {
  return {c.r * k, c.g * k, c.b * k, 1};
}

// A disc of radius 1 that fades softly to its edge.
const Sprite* SoftDisc() {
  static const Sprite* sprite = [] {
    std::vector<Engine::Rgba> pixels;
    for (int i = 0; i < 128 * 128; i++) {
      const float u = (float(i % 128) + 0.5f) / 64 - 1, v = (float(i / 128) + 0.5f) / 64 - 1;
      pixels.push_back({255, 255, 255, uint8_t(Smooth(1 - std::hypot(u, v)) * 255)});
    }
    return Engine::KeepSprite(128, 128, pixels, {64, 64}, 64, Engine::Filter::Linear);
  }();
  return sprite;
}

// What leaves let through: the same disc, broken into flecks.
const Sprite* DappledDisc() {
  static const Sprite* sprite = [] {
    constexpr int size = 128;
    std::vector<Engine::Rgba> pixels;
    for (int i = 0; i < size * size; i++) {
      const float x = float(i % size), y = float(i / size);
      const float u = (x + 0.5f) * 2 / size - 1, v = (y + 0.5f) * 2 / size - 1;
      const float gap = Smooth(Clamp01(3.4f * (SoftNoise(x / 13 + 0.3f * y / 13, y / 10) - 0.4f)));
      pixels.push_back({255, 255, 255, uint8_t(std::sqrt(Smooth(Clamp01(1 - std::hypot(u, v)))) * gap * 255)});
    }
    return Engine::KeepSprite(size, size, pixels, {size / 2, size / 2}, size / 2, Engine::Filter::Linear);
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
      return {0.68f, 0.82f, 0.84f};
    default:
      return {};
  }
}

void Lights::AddFlash(Vec2 at, float radius, Color c, float life) {
  if (enabled) flashes.push_back({at, radius, 0, std::max(life, 0.05f), c});
}

void Lights::Add(Vec2 p, float radius, Color c, float stretch) {
  Add(SoftDisc(), p, radius, c, stretch);
}

void Lights::Add(const Sprite* shape, Vec2 p, float radius, Color c, float stretch) {
  SpriteItem disc;
  disc.sprite = shape;
  disc.shader = Shader::Additive;
  disc.pos = p;
  disc.scale = {radius * stretch, radius};
  disc.color = {c.r, c.g, c.b, 1};
  Engine::TheStage().lights.Draw(disc);
  if (dyesFigures) discs.push_back({p, {radius * stretch, radius}, c});
}

Color Lights::FigureTint(Vec2 at) const {
  if (discs.empty()) return figureTint;
  Color light = AmbientFor(Biome::Mine);
  for (const Disc& d : discs) {
    const float k = Smooth(Clamp01(1 - std::hypot((at.x - d.at.x) / d.reach.x, (at.y - d.at.y) / d.reach.y)));
    light = {light.r + k * d.c.r, light.g + k * d.c.g, light.b + k * d.c.b, 1};
  }
  const float most = std::max({light.r, light.g, light.b});
  const auto complement = [most](float channel) { return std::min(1.5f, std::pow(most / channel, HueTakenBack)); };
  const Color c{complement(light.r), complement(light.g), complement(light.b), 1};
  const float even = 1 / (0.3f * c.r + 0.59f * c.g + 0.11f * c.b);  // no brighter than before
  return figureTint * Color{even * c.r, even * c.g, even * c.b, 1};
}

void Lights::FindFires(const WorldState& w, const Engine::Rect& view) {
  constexpr float crowdReach = 2.2f, beside = 1.15f;
  constexpr float glow = 6;  // beyond it nothing of a fire is seen
  fires.clear();
  for (const Hazard* h : w.hazards) {
    if (h->kind != HazardKind::Fire) continue;
    if (view.Touches({h->pos.x - glow, h->pos.y - glow, 2 * glow, 2 * glow})) fires.push_back({h});
  }
  for (Fire& fire : fires) {
    const uint32_t own = HashBits(uint32_t(fire.hazard->id));
    fire.crowd = 0;
    for (const Fire& other : fires) {
      const float away = Dist(fire.hazard->pos, other.hazard->pos);
      const float near = Clamp01(1 - away / crowdReach);
      fire.crowd += near;
      // Tall flames one behind the other would be a pillar.
      const Vec2 off = other.hazard->pos - fire.hazard->pos;
      if (std::hypot(off.x, 0.5f * off.y) < beside && HashBits(uint32_t(other.hazard->id)) > own) fire.tallest = false;
    }
  }
}

Lights::Fire Lights::FireOf(const Hazard& fire) const {
  const auto found = std::find_if(fires.begin(), fires.end(), [&](const Fire& f) { return f.hazard == &fire; });
  return found == fires.end() ? Fire{} : *found;
}

Vec2 Lights::TowardsFire(Vec2 at) const {
  constexpr float reach = 2.6f;
  Vec2 way;
  for (const Fire& fire : fires) {
    const Vec2 off = fire.hazard->pos - at;
    way += off * (2 * Clamp01(1 - Length(off) / reach));
  }
  return way;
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
  const Moment m{w, fog, stage.camera.View(), time, biome, mine, w.Final(), mine ? 1 : ColorStrength};
  FindFires(w, m.view);
  discs.clear();
  dyesFigures = !town && mine;
  if (!SetAmbient(w, dt)) {
    flashes.clear();
    return;
  }
  if (town) {
    AddTown(m);
  } else {
    if (!w.playerDead) AddRider(m);
    if (m.final) Add(m.view.Centre() + Vec2{-0.5f * m.view.w, 0.2f * m.view.h}, 0.75f * m.view.w, LastSun);
  }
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
    dusk = dusk.a > 0 ? Mix(target, dusk, std::exp(-6 * dt)) : target;
  }
  const Color ambient = town ? dusk : w.Final() ? LastEvening : AmbientFor(biome);
  enabled = Engine::CanGrade() && !(ambient == Color{});  // else nothing would light it

  // In the mine the rider's lantern does it already.
  const float fill = enabled && !town && biome != Biome::Mine ? 1.2f : 1;
  const bool green = biome == Biome::Forest || biome == Biome::Bayou;
  figureTint = (town || !green ? Color{} : biome == Biome::Forest ? InWoods : UnderTrees) * Color{fill, fill, fill, 1};
  if (!enabled) {
    stage.ambient.reset();
    return false;
  }
  stage.ambient = ambient;
  stage.litBelow = town ? TownLightOrder : UnlitOrder;  // over everything but the words
  return true;
}

void Lights::AddRider(const Moment& m) {
  const Vec2 chest = m.w.player.pos + Up * 0.5f;
  const float radius = (m.mine ? 9.5f : 7) * (1 + 0.03f * Wave(m.time, 9) + 0.03f * m.Flicker(4, 3));
  // Yellow light on green would glow like acid, and pale light on blue rock be grey.
  const Color own = m.biome == Biome::Forest ? OnGrass : m.mine ? LampGround : OwnLantern;
  Add(chest, radius, m.final ? LastLantern : Scaled(own, m.strength));
  if (!m.final) Add(chest, 4.5f, Scaled(own, 0.5f * m.strength));
}

void Lights::AddLanterns(const Moment& m) {
  const Color c = m.w.run.town ? RoomLantern : Scaled(WallLight, 0.95f * m.strength);
  for (const Lantern& l : lanterns) {
    if (!m.Near(l.at, 7) || m.fog.InSecretRoom(l.at)) continue;
    Add(l.at + Up * 0.3f, (0.9f + 0.2f * m.Flicker(5, l.seed)) * 6.5f, c);
  }
}

void Lights::AddProps(const Moment& m) {
  for (const Prop* prop : m.w.props) {
    const bool fire = prop->Campfire();
    if (!m.Near(prop->pos, 5) || !(fire || prop->Lit()) || m.fog.InSecretRoom(prop->pos)) continue;
    const float flicker = 1 + 0.06f * (m.Flicker(4, prop->id) - 0.5f);
    if (fire) {
      Add(prop->pos, 3.6f * flicker, Scaled(FireLight, 0.8f * m.strength));
    } else if (m.final) {
      for (const float radius : {1.7f, 3.1f, 6.f})
        Add(prop->pos + Up * (2 - 0.3f * radius), radius * flicker, LastLamp);
    } else {
      const bool street = m.biome == Biome::City;  // grey stone has no warmth of its own
      Add(prop->pos + Up * 1.5f, 2.4f * flicker, LampHead);
      Add(prop->pos + Up * 0.2f, (street ? 8 : 5.4f) * flicker,
          Scaled(LampGround, m.mine   ? 0.8f
                             : street ? 0.72f
                                      : 0.62f));
    }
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

void Lights::AddFiresAndShots(const Moment& m) {
  for (const Fire& fire : fires) {
    const Hazard& h = *fire.hazard;
    if (!m.Near(h.pos, 4)) continue;
    Add(h.pos, 3.2f + 0.3f * Wave(m.time, 11, h.id), Scaled(FireLight, 0.7f * m.strength * fire.LightShare()));
  }
  for (const Bullet* b : m.w.bullets) {
    if (b->dead || !m.Near(b->pos, ShotReach)) continue;
    Add(b->pos, ShotReach, Scaled(b->enemy ? EnemyShot : OwnShot, 0.45f * m.strength));
  }
}

void Lights::AddFlashes(const Moment& m, float dt) {
  for (FlashLight& f : flashes) {
    f.t += dt;
    if (f.t >= f.life) continue;
    const float left = m.strength * (1 - f.t * f.t / (f.life * f.life));
    Add(f.pos, f.radius, Scaled(f.c, 0.3f * left));  // one disc alone would have a rim
    Add(f.pos, 0.6f * f.radius, Scaled(f.c, 0.7f * left));
  }
  std::erase_if(flashes, [](const FlashLight& f) { return f.t >= f.life; });
}

// Sun or moon that falls through leaves. The spots stay where they are and breathe slowly.
void Lights::AddDapples(const Moment& m) {
  const WorldState& w = m.w;
  if (dappleMap != w.map->serial) {
    dappleMap = w.map->serial;
    dappleRoom = -1;
  }
  if (w.curRoom >= 0) dappleRoom = w.curRoom;
  if (dappleRoom < 0) return;
  const Room& room = w.map->rooms[size_t(dappleRoom)];
  const bool moon = m.biome == Biome::Bayou;
  const Color spot = Scaled(moon ? MoonSpot : SunSpot, moon ? 0.42f : 0.26f);  // two that meet stay a glade and no lamp
  uint32_t state = uint32_t(room.id) * 7919 + 13;
  const auto next = [&state] {
    state = state * 1664525 + 1013904223;
    return float(state >> 8 & 0xFFFF) / 65535;
  };
  const int count = 3 * int(room.cells.size()) + 5;
  for (int i = 0; i < count; i++) {
    const float x = next(), y = next(), size = next();
    const float breath = 1 + 0.05f * Wave(m.time, 0.5, 1.7 * i);
    Add(DappledDisc(), {float(room.rect.x) + x * float(room.rect.w), float(room.rect.y) + y * float(room.rect.h)},
        breath * (1.3f + 2.2f * size), spot, 1);
  }
}

}  // namespace Dravo::View
