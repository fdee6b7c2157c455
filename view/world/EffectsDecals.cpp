/*
 * Leaves marks on the ground and throws the things that turn into such marks. Casing, Debris and
 * Corpse start a moving effect whose onEnd lays a Decal when its life is over, while Blood lays
 * one directly. The decals share one store of limited size, which Decal fills and reuses.
 * VanishCorpses fades bodies out again, both those still falling and those already laid.
 */
#include "sim/state/Events.h"
#include "view/base/Snd.h"
#include "view/world/Effects.h"

namespace Dravo::View {

static constexpr float FlyerHeight = 0.9f;

// Fills the store up to MaxDecals, then goes round it: the 281st decal takes index 0, the oldest,
// and the 282nd takes index 1. The slot is reset first, so that nothing of its former picture
// stays. The reference is good until the next call, which may move or reuse the slots.
SpriteItem& Effects::Decal(const Sprite* sprite, Vec2 pos, float rot, Color c, int order, bool flipX, float scale) {
  if (decals.size() < MaxDecals) {
    decals.emplace_back();
    nextDecal = decals.size() - 1;
  } else {
    nextDecal = (nextDecal + 1) % MaxDecals;
  }
  SpriteItem& decal = decals[nextDecal];
  decal = SpriteItem{};
  decal.sprite = sprite;
  decal.on = sprite != nullptr;
  decal.pos = pos;
  decal.angle = rot;
  decal.scale = {scale, scale};
  decal.color = c;
  decal.order = order;
  decal.flipX = flipX;
  return decal;
}

void Effects::Blood(Vec2 p, float scale) {
  const Sprite* sprite = Art::Get((scale >= 2 ? "dc_blood_big_" : "dc_blood_") + std::to_string(RandomInt(0, 8)));
  Decal(sprite, p + Disc() * 0.15f, 0, {1, 1, 1, 0.85f}, DecalOrder, Chance(0.5f), scale);
}

void Effects::Casing(Vec2 p, Vec2 aim, bool shell) {
  const Art::Frames& f = Art::Seq(shell ? "fx_shell" : "fx_casing", 4);
  Fx& effect = New(p, {f[0], f[1], f[2], f[3], f[0], f[1], f[2], f[3], f[0]}, 0.55f, Order(p.y - 0.5f, 2));
  const float side = aim.x >= 0 ? 1 : -1;
  // The sign of side makes the sideways push point up whether the aim is left or right: (1, 0) and
  // (-1, 0) both give (0, 1). The case also flies back, against the aim.
  effect.vel = Vec2{-aim.y, aim.x} * (side * Random(0.5f, 1.5f)) - aim * Random(0.5f, 1.5f) + Up * Random(2.5f, 4);
  effect.gravity = 16;
  effect.bounce = true;
  effect.floorY = p.y - 0.45f;
  effect.onEnd = [this, rest = f[size_t(RandomInt(0, 4))]](Fx& gone) {
    Decal(rest, gone.pos, 0, {0.85f, 0.8f, 0.7f, 1}, CasingOrder, Chance(0.5f));
  };
}

void Effects::Debris(Vec2 p, std::string_view key, Color c, int n, float speed) {
  const Art::Frames& pieces = Art::Seq(key, 3);
  for (int i = 0; i < n; i++) {
    const Sprite* sprite = pieces[size_t(i % 3)];
    Fx& effect = New(p + Up * 0.3f, sprite, Random(0.5f, 0.8f), Order(p.y, 3));
    effect.vel = Disc() * speed + Up * Random(2, 4);
    effect.gravity = 14;
    effect.bounce = true;
    effect.spin = float(RandomInt(-900, 900));
    effect.floorY = p.y + Random(-0.5f, 0.3f);
    effect.startColor = effect.endColor = c;
    effect.onEnd = [this, sprite, c](Fx& gone) {
      Decal(sprite, gone.pos, float(RandomInt(0, 360)), {0.8f * c.r, 0.8f * c.g, 0.8f * c.b, 1}, DebrisOrder);
    };
  }
}

// A killed enemy is thrown back by the shot, falls, and remains as a decal, darker than the living.
void Effects::Corpse(const EnemyDieEvent& e, Vec2 rest) {
  const Vec2 p = e.at, dir = e.dir;
  const Color c = Art::ColorOf(e.tint);
  const float scale = e.build == EnemyDieEvent::Boss ? 2 : 1;
  Art::Frames fall;
  if (e.animal) {
    fall = Art::Seq(std::string(e.sprite) + "_fall", 4);
  } else {
    const std::string_view name = Art::PersonName(e.sprite);
    // At least one picture, since onEnd takes the last of them for the decal.
    for (int i = 0; i < std::max(Art::DeathCount(name), 1); i++) fall.push_back(Art::CharDeath(name, -dir, i));
  }
  Fx& effect = New(p, fall, e.animal ? 0.3f : fall.size() < 6 ? 0.5f : 0.68f, Order(p.y, 0));
  if (e.build == EnemyDieEvent::Flyer) effect.pos.y += FlyerHeight;
  // Reaches rest in exactly the effect's life, so it must come after the lift of a flyer. An
  // animal's hop adds 2.6 * 0.3 = 0.78 upwards, and gravity takes back about 17 * 0.3 * 0.3 / 2 =
  // 0.765.
  effect.vel = (rest - effect.pos) / effect.life;
  if (e.animal) {
    effect.vel.y += 2.6f;
    effect.gravity = 17;
    effect.item.flipX = dir.x < 0;
  }
  effect.startColor = effect.endColor = c;
  effect.stretch = {scale, scale};
  effect.corpse = true;
  effect.onEnd = [this, c, scale, at = rest](Fx& gone) {
    const Color dark{0.74f * c.r, 0.7f * c.g, 0.68f * c.b, 1};
    Blood(at + Down * 0.05f, scale);
    Decal(gone.frames.back(), at, 0, dark, CorpseOrder, gone.item.flipX, scale);
    Dust(at, 3, 0.8f * scale);
    Snd::Play("HitThud", 0.35f, 0.7f);
  };
  if (e.sprite == "an_vulture") Leaves(p + Up * FlyerHeight, "fx_feather");
}

void Effects::VanishCorpses(Vec2 centre, Vec2 half) {
  const auto inside = [&](Vec2 p) { return std::abs(p.x - centre.x) <= half.x && std::abs(p.y - centre.y) <= half.y; };
  for (Fx& effect : live) {
    if (!effect.corpse || !inside(effect.pos)) continue;
    // Without onEnd a body still in the air leaves no decal, blood or thud.
    effect.onEnd = nullptr;
    effect.endColor = effect.startColor.Fade(0);
  }
  for (size_t i = 0; i < decals.size(); i++) {
    SpriteItem& decal = decals[i];
    if (!decal.on || decal.order != CorpseOrder || !inside(decal.pos)) continue;
    // Switched off but not erased, so the slots keep their order of age. The effect below copies
    // this state too, and must be switched on again.
    decal.on = false;
    Fx& effect = New(decal.pos, decal.sprite, 0.9f, CorpseOrder);
    effect.item = decal;
    effect.item.on = true;
    effect.stretch = decal.scale;
    effect.startColor = decal.color;
    effect.endColor = decal.color.Fade(0);
    Dust(decal.pos, 2, 0.9f, {0, 0.4f});
  }
}

}  // namespace Dravo::View
