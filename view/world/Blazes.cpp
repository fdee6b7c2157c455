#include "view/world/Blazes.h"

#include "sim/world/Bomb.h"
#include "sim/world/Enemy.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"

// Whatever burns has flames for as long as it burns, and none after that.
namespace Dravo::View {

namespace {

constexpr int FlameFrames = 12;
constexpr float GoesOutIn = 0.6f;  // seconds before its end its flames begin to fade
constexpr Color Scorched{0.3f, 0.12f, 0.06f, 0.7f};
constexpr float CharsAfter = 0.4f;      // seconds until cloth and straw begin to fall to pieces
constexpr float BurntDownAfter = 1.5f;  // until nothing is left of them

const Sprite* FlamePicture(int height, int id, double time) {
  const Art::Frames& frames = Art::Seq("hz_fire" + std::to_string(height) + std::to_string(id % 3), FlameFrames);
  const double rate = 11 + 3 * RandomOf(id, 4) - height;
  return frames[size_t(Beat(time, rate, FlameFrames * RandomOf(id, 5)) % FlameFrames)];
}

}  // namespace

void Blazes::Sync(Fire& a, const Hazard& h, float dt) {
  // Rules lay blazes on a grid; flames stand where they like.
  const Vec2 off{RandomOf(h.id, 1) - 0.5f, RandomOf(h.id, 2) - 0.5f};
  a.at = h.pos + off * 0.4f + Down * 0.3f;
  const int height = 1 + RoundEven(RandomOf(h.id, 3));
  const float left = h.life > 0 ? Clamp01(h.life / GoesOutIn) : 1;
  a.body.sprite = FlamePicture(height, h.id, time);
  a.body.flipX = RandomOf(h.id, 6) < 0.5f;
  a.body.scale = {1, 1};
  a.body.order = Order(a.at.y, 0);
  a.body.color = {1, 1, 1, left};
  a.body.unlit = true;
  Show(a.charredGround, Art::Get("hz_bed_" + std::to_string(h.id % 4)), h.pos, BurntOrder);
  a.charredGround.flipX = a.body.flipX;
  a.charredGround.color = Scorched.Fade(left);
  ShowFirelight(a, h.pos, left);
  a.glow.order = BurntOrder - 1;
  if (Often(5, dt)) fx.Cinder(a.at + Vec2{Random(-0.4f, 0.4f), Random(0.2f, 0.9f)});
  if (Often(1, dt)) fx.Plume(a.at + Up * 1.2f, Random(1.5f, 2.2f), GroundFxOrder + 4);  // behind all flames
}

void Blazes::DrawFlame(Vec2 foot, int height, int id, int order) {
  SpriteItem flame;
  Show(flame, FlamePicture(height, id, time), foot, order);
  flame.flipX = id & 1;
  flame.unlit = true;
  scene->Draw(flame);
}

// A large flame stands behind its outline and two small ones on the ground before it: each has its foot somewhere.
void Blazes::BurnProp(Figure& a, const Prop& p, float burningFor, float dt) {
  const auto charred = [&](const char* end) {
    return burningFor > CharsAfter && a.body.sprite ? Engine::FindSprite(a.body.sprite->name + end) : nullptr;
  };
  const Sprite *half = burningFor < BurntDownAfter ? charred("_half") : nullptr,
               *black = half ? nullptr : charred("_burnt");
  if (half || black) a.body.sprite = half ? half : black;
  a.body.color = half    ? Color{0.88f, 0.78f, 0.7f, 1}
                 : black ? Color{0.62f, 0.54f, 0.5f, 1}
                         : Mix({0.25f, 0.18f, 0.14f, 1}, {1, 0.85f, 0.7f, 1}, p.burnT / 4);
  const int id = p.id * 4;
  const Sprite* sprite = a.body.sprite;
  const float side = std::min(0.7f, p.half.x), top = sprite ? std::min(1.6f, sprite->visible.h / sprite->perUnit) : 1;
  DrawFlame(a.at + Vec2{-0.2f * side, 0.4f * top}, 2, id, a.body.order - 1);
  DrawFlame(a.at + Vec2{0.6f * side, -0.05f}, 1, id + 2, a.body.order + 2);
  DrawFlame(a.at + Vec2{-0.75f * side, -0.05f}, 0, id + 3, a.body.order + 2);
  if (Often(9, dt)) fx.Cinder(p.pos + Vec2{Random(-p.half.x, p.half.x), Random(0, 0.9f)});
  if (Often(2.5f, dt)) fx.Plume(p.pos + Up * 1.2f, Random(1, 1.6f));
}

// Uneven flames rise from behind him, and stream back when he runs; one low one burns before his boots. Each goes out
// now and then.
void Blazes::BurnBody(const Figure& a, const Enemy& e, float dt) {
  if (!a.body.sprite || e.hp <= 0 || e.ails.tripT > 0) return;
  struct Flame {
    float x, y;  // from his feet; of an animal, parts of its size
    int size;
    bool before = false;
  };
  constexpr std::array<Flame, 7> person{{{-0.3f, -0.12f, 3},
                                         {0.31f, -0.11f, 3},
                                         {0.02f, -0.08f, 0},
                                         {-0.42f, -0.16f, 2},
                                         {0.44f, -0.15f, 1},
                                         {0.2f, -0.02f, 2},
                                         {-0.14f, -0.16f, 0, true}}};
  constexpr std::array<Flame, 7> beast{{{-0.12f, 0.66f, 2},
                                        {0.24f, 0.5f, 1},
                                        {0.06f, 0.7f, 2},
                                        {-0.2f, 0.6f, 1},
                                        {0.17f, 0.6f, 1},
                                        {-0.3f, 0.5f, 1},
                                        {0.32f, 0.1f, 0, true}}};
  const Engine::Rect shape = a.body.sprite->visible;
  const float perUnit = a.body.sprite->perUnit;
  const Vec2 size = e.def->animal ? Vec2{shape.w / perUnit, shape.h / perUnit}
                    : e.def->boss ? Vec2{0.95f, 1.2f}
                                  : Vec2{1, 1};
  const bool runs = std::abs(e.vel.x) > 1.2f;
  const int behind = a.body.order - BodyLayers;
  SpriteItem item;
  item.unlit = true;
  for (size_t i = 0; i < person.size(); i++) {
    const Flame& flame = (e.def->animal ? beast : person)[i];
    const double cycle = time * (0.9 + 0.13 * double(i)) + 0.37 * double(i) + RandomOf(e.id, 1),
                 phase = cycle - std::floor(cycle);
    if (phase > 0.82) continue;
    const int full = flame.before ? 0 : flame.size + (e.def->boss && e.def->animal ? 1 : -1);
    const int large = Clamp(full - (phase < 0.12 || phase > 0.68), 0, 3);
    const Art::Frames& frames = Art::Seq("st_flame" + std::to_string(large) + (runs ? "_blown" : ""), FlameFrames);
    item.sprite = frames[size_t(Beat(time, 14, e.id + 3.7 * double(i)) % FlameFrames)];
    item.pos = a.at + a.lift + Vec2{flame.x * size.x, flame.y * size.y} * a.body.scale.y;
    item.order = flame.before ? a.body.order + 2 : behind;
    item.flipX = runs ? e.vel.x > 0 : i & 1;
    scene->Draw(item);
  }
  const float tall = float(e.def->scale);
  if (Often(6, dt)) fx.Cinder(e.pos + Vec2{Random(-0.25f, 0.25f) * tall, Random(0.3f, 1) * tall});
  if (Often(1.6f, dt)) fx.Plume(e.pos + Up * (1.2f * tall), Random(0.8f, 1.2f), behind);
}

}  // namespace Dravo::View
