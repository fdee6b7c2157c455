/*
 * Simulates and paints a particle show on the processor. Each frame, Update counts down to the
 * next rocket, wipes the pixel buffer, moves and draws the particles, and uploads the result to
 * the texture behind a single sprite. Rockets, sparks and flashes live together in one list; when
 * a rocket's time is up, Burst puts rings of sparks and a flash in its place. Positions count from
 * the middle of the page with y pointing up, and DrawSquare turns them into buffer indices.
 */
#include "view/pages/Fireworks.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;
using Engine::Rgba;

namespace {

constexpr float PixelSize = 3;  // in units of a page
constexpr float RocketGravity = 170, SparkGravity = 80, SparkDrag = 1.5f;
constexpr int Shades = 5;

// Each row is one colour, from white heat to the last glow.
constexpr Rgba Colors[][Shades] = {
    {{255, 246, 206, 255}, {255, 214, 102, 255}, {240, 158, 52, 255}, {186, 92, 36, 210}, {120, 52, 30, 120}},
    {{255, 232, 208, 255}, {255, 132, 88, 255}, {226, 66, 50, 255}, {160, 36, 40, 210}, {92, 20, 30, 120}},
    {{255, 255, 248, 255}, {250, 236, 208, 255}, {214, 190, 156, 255}, {146, 122, 104, 210}, {84, 68, 66, 120}},
    {{236, 252, 250, 255}, {150, 216, 222, 255}, {82, 158, 188, 255}, {50, 100, 142, 210}, {34, 58, 92, 120}},
    {{248, 252, 212, 255}, {196, 222, 120, 255}, {124, 176, 84, 255}, {72, 122, 70, 210}, {42, 72, 50, 120}},
};
constexpr int Golden = 0;

// Rounds up so that the art covers the page to its edge: 1000 units need 334 pixels, which span
// 1002.
int PixelsFor(float length) {
  return int(std::ceil(length / PixelSize));
}

}  // namespace

Fireworks::Fireworks(Node& page, float firstX, float secondX)
    : launchX{firstX, secondX},
      texture(PixelsFor(page.Size().x), PixelsFor(page.Size().y)),
      sprite(Engine::MakeSprite(texture, {}, 1)),
      pixels(size_t(texture.w) * size_t(texture.h)) {
  Picture& picture = Box(page, Centred(PixelSize * float(texture.w), PixelSize * float(texture.h)), {});
  // The picture keeps a pointer to a member and the frame callback holds this, so the object must
  // stay at its address for as long as the page runs them.
  picture.sprite = &sprite;
  sparks.reserve(1000);
  texture.Upload(pixels);
  EachFrame(picture, [this] { Update(Engine::Delta()); });
}

void Fireworks::Launch() {
  const float halfWidth = float(texture.w) / 2, x = launchX[Chance(0.5f) ? 0 : 1];
  // A rocket is still climbing when it bursts: at 350 pixels per second and 0.95 s it has risen
  // about 256 pixels and still does 188.
  sparks.push_back({.pos = {(x + Random(-0.16f, 0.16f)) * halfWidth, float(-texture.h) / 2},
                    .speed = {Random(-14, 14), Random(330, 370)},
                    .lifetime = Random(0.85f, 1.05f),
                    .color = Golden,
                    .trailTime = 0.1f,
                    .rocket = true});
  Snd::Play("Whoosh", 0.25f, Random(1.6f, 2), 0.05f);
}

void Fireworks::AddRing(const Spark& rocket, int count, float speed, int color) {
  const float first = Random(0, 360);
  for (int i = 0; i < count; i++) {
    // Even steps around the circle, shaken by up to 4 degrees: 36 sparks stand about 10 degrees
    // apart. The random first angle keeps rings of one burst from lining up.
    const float turn = first + 360 * float(i) / float(count) + Random(-4, 4);
    sparks.push_back({.pos = rocket.pos,
                      .speed = Direction(turn) * speed * Random(0.85f, 1.05f),
                      .lifetime = Random(1.1f, 1.7f),
                      .color = color,
                      .trailTime = color == Golden ? 0.32f : 0.2f});  // gold hangs down like a willow
  }
}

// The rocket must not be an element of the list, since push_back may move the elements while the
// reference is still in use. Update passes a copy.
void Fireworks::Burst(const Spark& rocket) {
  constexpr int count = int(std::size(Colors));
  // The offset runs from 1 to count - 1, so the inner ring never has the outer colour: outer 3 and
  // offset 4 give 7 % 5 = 2.
  const int outer = RandomInt(0, count), inner = (outer + RandomInt(1, count)) % count;
  const float speed = Random(120, 165);
  AddRing(rocket, RandomInt(30, 38), speed, outer);
  AddRing(rocket, RandomInt(18, 24), 0.7f * speed, outer);
  AddRing(rocket, RandomInt(12, 18), 0.4f * speed, inner);
  // Added last, so that the flash is drawn behind the sparks.
  sparks.push_back({.pos = rocket.pos, .lifetime = 0.25f, .flash = true});
  Snd::Play("Boom", 0.35f, Random(1.2f, 1.6f), 0.1f);
}

void Fireworks::Update(float dt) {
  nextRocketIn -= dt;
  if (nextRocketIn <= 0) nextRocketIn = Random(0.35f, 0.9f), Launch();
  std::fill(pixels.begin(), pixels.end(), Rgba{});
  // Going backwards also keeps erase from skipping a spark, as only sparks already handled move
  // down. Later entries are painted first, so earlier ones cover them.
  for (size_t i = sparks.size(); i-- > 0;) {  // backwards: the sparks that a burst appends move from the next frame on
    Spark& spark = sparks[i];
    spark.age += dt;
    spark.speed.y -= (spark.rocket ? RocketGravity : SparkGravity) * dt;
    // Drag takes a share of the speed: a frame of 1/60 s leaves 0.975 of it. Rockets are spared,
    // so their height depends on launch speed and gravity alone.
    if (!spark.rocket) spark.speed = spark.speed * (1 - SparkDrag * dt);
    spark.pos = spark.pos + spark.speed * dt;
    if (spark.age < spark.lifetime) {
      Draw(spark);
      continue;
    }
    // Copied before the erase, which leaves the reference pointing at another spark or past the
    // end.
    const Spark gone = spark;
    sparks.erase(sparks.begin() + ptrdiff_t(i));
    if (gone.rocket) Burst(gone);
  }
  texture.Upload(pixels);
}

void Fireworks::DrawFlash(const Spark& spark) {
  constexpr float radius = 60 / PixelSize;
  const float left = 1 - spark.age / spark.lifetime;
  for (float y = -radius; y <= radius; y++) {
    for (float x = -radius; x <= radius; x++) {
      const float distance = Length(Vec2{x, y}) / radius;
      // Opacity falls both with age and towards the rim: halfway out at half its life, it is 230 *
      // 0.5 * 0.5, cut to 57.
      if (distance < 1) DrawSquare(spark.pos + Vec2{x, y}, 1, {255, 242, 204, uint8_t(230 * left * (1 - distance))});
    }
  }
}

// A square head, and behind it a trail of single pixels that cool down.
void Fireworks::Draw(const Spark& spark) {
  if (spark.flash) return DrawFlash(spark);
  // A rocket keeps t at 0, so its head stays in the hottest shade and it never flickers.
  const float t = spark.rocket ? 0 : spark.age / spark.lifetime, speed = Length(spark.speed);
  if (t > 0.6f && Chance(t - 0.6f)) return;  // it flickers before it goes out
  // The trail grows with age until t is 0.225, then has its full length: at t 0.1, speed 120 and
  // trailTime 0.2 it is 24 * 0.5 = 12 pixels. Without speed it is 0, so the loop below never
  // divides by zero.
  const int trailLength = int(spark.trailTime * speed * std::min(1.f, 4 * t + (spark.rocket ? 1.f : 0.1f)));
  const auto shade = [&](float cooled) { return std::min(int(cooled * Shades), Shades - 1); };
  // From the tail to the head, so that hotter pixels overwrite cooler ones.
  for (int i = trailLength; i > 0; i--) {
    const float back = float(i) / float(trailLength + 1);
    DrawSquare(spark.pos - spark.speed * (float(i) / speed), back < 0.4f && t < 0.5f ? 2 : 1,
               Colors[spark.color][shade(0.7f * t + 0.15f + 0.75f * back)]);
  }
  // The head stops at the fourth shade, because 0.7 * t stays below 0.7; the last glow shows in
  // trails only.
  DrawSquare(spark.pos, t < 0.7f ? 2 : 1, Colors[spark.color][shade(0.7f * t)]);
}

void Fireworks::DrawSquare(Vec2 at, int size, Rgba color) {
  // Rounding must go down, not towards zero: -0.5 belongs to pixel -1, and a plain cast would put
  // it on 0 along with 0.5.
  const int left = int(std::floor(at.x)) + texture.w / 2, low = int(std::floor(at.y)) + texture.h / 2;
  // The loop bounds clip the square, so sparks may leave the page without writing outside the
  // buffer.
  for (int y = std::max(low, 0); y < std::min(low + size, texture.h); y++) {
    for (int x = std::max(left, 0); x < std::min(left + size, texture.w); x++) {
      pixels[size_t(y) * size_t(texture.w) + size_t(x)] = color;
    }
  }
}

}  // namespace Dravo::View
