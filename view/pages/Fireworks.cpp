#include "view/pages/Fireworks.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;
using Engine::Rgba;

namespace {

constexpr float Cell = 3;
constexpr float Falls = 80, Brakes = 1.5f;  // sparks, in cells and parts of their speed each second
constexpr int Shades = 5;

// From white heat to the last glow
constexpr Rgba Colors[][Shades] = {
    {{255, 246, 206, 255}, {255, 214, 102, 255}, {240, 158, 52, 255}, {186, 92, 36, 210}, {120, 52, 30, 120}},
    {{255, 232, 208, 255}, {255, 132, 88, 255}, {226, 66, 50, 255}, {160, 36, 40, 210}, {92, 20, 30, 120}},
    {{255, 255, 248, 255}, {250, 236, 208, 255}, {214, 190, 156, 255}, {146, 122, 104, 210}, {84, 68, 66, 120}},
    {{236, 252, 250, 255}, {150, 216, 222, 255}, {82, 158, 188, 255}, {50, 100, 142, 210}, {34, 58, 92, 120}},
    {{248, 252, 212, 255}, {196, 222, 120, 255}, {124, 176, 84, 255}, {72, 122, 70, 210}, {42, 72, 50, 120}},
};
constexpr int Golden = 0;

}  // namespace

static int CellsOf(float length) {
  return int(std::ceil(length / Cell));
}

Fireworks::Fireworks(Node& page, Engine::Vec2 where)
    : places(where),
      sky(CellsOf(page.Size().x), CellsOf(page.Size().y)),
      picture(Engine::MakeSprite(sky, {}, 1)),
      cells(size_t(sky.w) * size_t(sky.h)) {
  Picture& seen = Box(page, Centred(Cell * float(sky.w), Cell * float(sky.h)), {});
  seen.sprite = &picture;
  sparks.reserve(1000);
  sky.Upload(cells);
  EachFrame(seen, [this] { Update(Engine::Delta()); });
}

void Fireworks::Launch() {
  const float reach = float(sky.w) / 2, place = Chance(0.5f) ? places.x : places.y;
  sparks.push_back({.pos = {(place + Random(-0.16f, 0.16f)) * reach, float(-sky.h) / 2},
                    .speed = {Random(-14, 14), Random(330, 370)},
                    .life = Random(0.85f, 1.05f),
                    .color = Golden,
                    .trails = 0.1f,
                    .rocket = true});
  Snd::Play("Whoosh", 0.25f, Random(1.6f, 2), 0.05f);
}

void Fireworks::Ring(const Spark& rocket, int count, float speed, int color) {
  const float first = Random(0, 360);
  for (int i = 0; i < count; i++) {
    const float turn = first + 360 * float(i) / float(count) + Random(-4, 4);
    sparks.push_back({.pos = rocket.pos,
                      .speed = Direction(turn) * speed * Random(0.85f, 1.05f),
                      .life = Random(1.1f, 1.7f),
                      .color = color,
                      .trails = color == Golden ? 0.32f : 0.2f});  // gold hangs down like a willow
  }
}

void Fireworks::Burst(const Spark& rocket) {
  constexpr int all = int(std::size(Colors));
  const int outer = RandomInt(0, all), inner = (outer + RandomInt(1, all)) % all;
  const float speed = Random(120, 165);
  Ring(rocket, RandomInt(30, 38), speed, outer);
  Ring(rocket, RandomInt(18, 24), 0.7f * speed, outer);
  Ring(rocket, RandomInt(12, 18), 0.4f * speed, inner);
  sparks.push_back({.pos = rocket.pos, .life = 0.25f, .flash = true});  // last, and so behind them
  Snd::Play("Boom", 0.35f, Random(1.2f, 1.6f), 0.1f);
}

void Fireworks::Update(float dt) {
  next -= dt;
  if (next <= 0) next = Random(0.35f, 0.9f), Launch();
  std::fill(cells.begin(), cells.end(), Rgba{});
  for (size_t i = sparks.size(); i-- > 0;) {  // a burst adds sparks behind, which move from the next frame on
    Spark& spark = sparks[i];
    spark.age += dt;
    spark.speed.y -= (spark.rocket ? 170 : Falls) * dt;
    if (!spark.rocket) spark.speed = spark.speed * (1 - Brakes * dt);
    spark.pos = spark.pos + spark.speed * dt;
    if (spark.age < spark.life) {
      Paint(spark);
      continue;
    }
    const Spark gone = spark;
    sparks.erase(sparks.begin() + ptrdiff_t(i));
    if (gone.rocket) Burst(gone);
  }
  sky.Upload(cells);
}

void Fireworks::Shine(const Spark& spark) {
  constexpr float reach = 60 / Cell;
  const float left = 1 - spark.age / spark.life;
  for (float up = -reach; up <= reach; up++) {
    for (float aside = -reach; aside <= reach; aside++) {
      const float far = Length(Vec2{aside, up}) / reach;
      if (far < 1) Put(spark.pos + Vec2{aside, up}, 1, {255, 242, 204, uint8_t(230 * left * (1 - far))});
    }
  }
}

// A square head, and behind it a tail of single cells that cool down.
void Fireworks::Paint(const Spark& spark) {
  if (spark.flash) return Shine(spark);
  const float t = spark.rocket ? 0 : spark.age / spark.life, speed = Length(Vec2(spark.speed));
  if (t > 0.6f && Chance(t - 0.6f)) return;  // it flickers before it goes out
  const int length = int(spark.trails * speed * std::min(1.f, 4 * t + (spark.rocket ? 1.f : 0.1f)));
  const auto shade = [&](float cooled) { return std::min(int(cooled * Shades), Shades - 1); };
  for (int i = length; i > 0; i--) {
    const float back = float(i) / float(length + 1);
    Put(spark.pos - spark.speed * (float(i) / speed), back < 0.4f && t < 0.5f ? 2 : 1,
        Colors[spark.color][shade(0.7f * t + 0.15f + 0.75f * back)]);
  }
  Put(spark.pos, t < 0.7f ? 2 : 1, Colors[spark.color][shade(0.7f * t)]);
}

void Fireworks::Put(Vec2 at, int size, Rgba color) {
  const int left = int(std::floor(at.x)) + sky.w / 2, low = int(std::floor(at.y)) + sky.h / 2;
  for (int y = std::max(low, 0); y < std::min(low + size, sky.h); y++) {
    for (int x = std::max(left, 0); x < std::min(left + size, sky.w); x++) {
      cells[size_t(y) * size_t(sky.w) + size_t(x)] = color;
    }
  }
}

}  // namespace Dravo::View
