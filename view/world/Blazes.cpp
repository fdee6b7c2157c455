/*
 * Draws what burns in three ways. Sync renews the whole look of a blaze on the ground in each
 * frame, while BurnProp and BurnBody strew short-lived flames, sparks and smoke over things and
 * enemies. A blaze's lasting traits come from its id through RandomOf, as Random would make it
 * jump about from frame to frame.
 */
#include "view/world/Blazes.h"

#include "sim/world/Bomb.h"
#include "sim/world/Enemy.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"

namespace Dravo::View {

namespace {

constexpr int FlameFrames = 12;
constexpr float GoesOutIn = 0.6f;  // seconds before its end its flames begin to fade
constexpr Color Scorched{0.3f, 0.12f, 0.06f, 0.7f};

const Sprite* FlamePicture(int height, int id, double time) {
  const Art::Frames& frames = Art::Seq("hz_fire" + std::to_string(height) + std::to_string(id % 3), FlameFrames);
  // Pace and starting picture differ by id, so that neighbours do not flicker in step; the higher
  // flames run one picture a second slower.
  const double rate = 10 + 3 * RandomOf(id, 4) - height;
  return frames[size_t(Beat(time, rate, FlameFrames * RandomOf(id, 5)) % FlameFrames)];
}

}  // namespace

void Blazes::Sync(Fire& a, const Hazard& h, float dt) {
  // Rules lay blazes on a grid; flames stand where they like.
  const Vec2 off{RandomOf(h.id, 1) - 0.5f, RandomOf(h.id, 2) - 0.5f};
  // The flame strays up to 0.2 each way from the blaze and then stands 0.3 lower, while the
  // charred ground stays at h.pos.
  a.at = h.pos + off * 0.4f + Down * 0.3f;
  const int height = RoundEven(RandomOf(h.id, 3));
  // With 0.3 seconds to live, flames, ground and light are at half strength. A life of zero or
  // less counts as full strength.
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
  // The glow goes just under the charred ground, which is drawn at BurntOrder.
  a.glow.order = BurntOrder - 1;
  if (Often(5, dt)) fx.Cinder(a.at + Vec2{Random(-0.4f, 0.4f), Random(0.2f, 0.9f)});
  if (Often(1, dt)) fx.Plume(a.at + Up * 1.2f, Random(1.5f, 2.2f), GroundFxOrder + 4);  // behind all flames
}

// The further it has burnt down, the blacker it is.
void Blazes::BurnProp(Figure& a, const Prop& p, float dt) {
  a.body.color = Mix({0.25f, 0.18f, 0.14f, 1}, {1, 0.85f, 0.7f, 1}, p.burnT / 4);
  a.emitT -= dt;
  if (a.emitT > 0) return;
  // The wait starts afresh instead of being added up, so a long frame gives one spark, not
  // several.
  a.emitT = 0.05f;
  const Vec2 at = p.pos + Vec2{Random(-p.half.x, p.half.x), Random(0, 0.9f)};
  fx.Puff(at, "px", {1, Random(0.4f, 0.75f), 0.1f, 1},
          {.life = Random(0.35f, 0.6f),
           .vel = {Random(-0.3f, 0.3f), Random(1.2f, 2.2f)},
           .startScale = 1.4f,
           .endScale = 0.3f});
  if (Chance(0.3f)) {
    fx.Puff(at + Up * 0.6f, "px", {0.25f, 0.22f, 0.2f, 0.7f},
            {.life = 1.1f, .vel = {Random(-0.2f, 0.2f), 1.2f}, .startScale = 1.6f, .endScale = 2.4f});
  }
}

void Blazes::BurnBody(const Enemy& e, float dt) {
  const auto somewhere = [&](float aside, float low, float high) {
    // Only the height grows with the enemy's scale; the spread to the sides stays the same.
    return e.pos + Vec2{Random(-aside, aside), Random(low, high) * float(e.def->scale)};
  };
  // Twelve a second, each lasting 0.32 seconds, keep about four flames on the body at once,
  // whatever the frame rate.
  if (Often(12, dt)) {
    Effects::Fx& flame =
        fx.New(somewhere(0.28f, 0.1f, 0.8f), Art::Seq("st_flame", FlameFrames), 0.32f, Order(e.pos.y, 4));
    flame.endScale = 0.6f;
    flame.endColor = {1, 0.7f, 0.4f, 0.2f};
    flame.vel = Up * 1.3f;
    flame.item.unlit = true;
  }
  if (Often(14, dt)) {
    fx.Puff(somewhere(0.25f, 0.2f, 0.9f), "px", {1, 0.55f, 0.15f, 1},
            {.life = 0.45f, .vel = Up * 2, .startScale = 0.7f, .endScale = 0.2f, .order = TopFxOrder});
  }
}

}  // namespace Dravo::View
