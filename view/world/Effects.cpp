/*
 * Keeps the short-lived effects: puffs, flashes, animations, floating words. Each starts in New,
 * which puts it at the end of the live list, and the caller then sets speed, colours and the rest.
 * Update ages and moves them, calls onEnd for those that are over and sweeps them out; Draw works
 * out size, colour and picture from the share of life that has passed. Decals are a list apart,
 * drawn first and not touched by Update itself.
 */
#include "view/world/Effects.h"

#include "engine/App.h"
#include "sim/state/Enemy.h"
#include "view/base/Words.h"
#include "view/land/Fog.h"
#include "view/land/Lights.h"
#include "view/land/Pixels.h"
#include "view/world/Figure.h"

namespace Dravo::View {

// Treat the reference as good only until the next effect is added, since the list may then move
// its elements.
Effects::Fx& Effects::New(Vec2 pos, const Sprite* sprite, float life, int order, Shader shader) {
  Fx& effect = live.emplace_back();
  effect.item.sprite = sprite;
  effect.item.order = order;
  effect.item.shader = shader;
  effect.pos = pos;
  effect.life = life;
  return effect;
}

Effects::Fx& Effects::New(Vec2 pos, const Art::Frames& frames, float life, int order) {
  Fx& effect = New(pos, frames.front(), life, order);
  effect.frames = frames;
  return effect;
}

void Effects::Puff(Vec2 at, std::string_view key, Color c, const Particle& particle) {
  Fx& effect = New(at, Art::Get(key), particle.life, particle.order);
  effect.startColor = c;
  effect.endColor = c.Fade(0);
  effect.vel = particle.vel;
  effect.startScale = particle.startScale;
  effect.endScale = particle.endScale;
  effect.spin = particle.spin;
  effect.gravity = particle.gravity;
}

void Effects::Dust(Vec2 p, int n, float size, Vec2 drift) {
  // Half of n, rounded up, and at least one: 7 gives four clouds, 2 gives one, and so does 0. The
  // ring at the end needs more than three clouds, so it starts at n = 7.
  const int count = std::max(1, (n + 1) / 2);
  const float scale = size > 1.8f ? 2 : 1;
  for (int i = 0; i < count; i++) {
    Fx* cloud = Play(
        p + Disc() * (0.15f * size), size > 0.9f ? "fx_dust_m" : "fx_dust_s",
        {.frames = 6, .life = Random(0.32f, 0.5f), .order = Order(p.y, -2), .scale = scale, .flipX = Chance(0.5f)});
    if (!cloud) return;
    cloud->vel = drift * 0.6f + Disc() * (0.5f * size + 0.3f) + Up * 0.25f;
    cloud->startColor = cloud->endColor = {1, 1, 1, 0.9f};
  }
  if (count > 3) Play(p, "fx_land", {.frames = 6, .life = 0.38f, .order = GroundFxOrder, .scale = scale});
}

void Effects::SlamRing(Vec2 p, float scale) {
  Play(p, "fx_slam", {.frames = 6, .life = 0.4f, .order = GroundFxOrder, .scale = scale});
}

void Effects::Flash(Vec2 p, float size, Color c, float life, int order) {
  Fx& effect = New(p, Art::Glow(), life, order, Shader::Additive);
  effect.startColor = {c.r, c.g, c.b, c.a * (lights.Enabled() ? 0.45f : 1)};
  effect.endColor = c.Fade(0);
  effect.startScale = 0.4f * size;
  effect.endScale = 0.55f * size;
  const float a = std::min(1.f, 1.2f * c.a);
  // The light lasts longer than the glow, 0.24 seconds for a life of 0.16, and no less than 0.12.
  lights.AddFlash(p, 1.6f * size, {c.r * a, c.g * a, c.b * a, a}, std::max(0.12f, 1.5f * life));
}

const Art::Frames* Effects::FindFrames(std::string_view prefix, int frames, float scale) {
  // Large effects prefer the _big pictures and fall back on the usual ones. The result may be
  // null, and then Play returns null too, so its callers must test before they use it.
  const Art::Frames* fine = scale >= 2 ? Art::SeqOpt(std::string(prefix) + "_big", frames) : nullptr;
  return fine ? fine : Art::SeqOpt(prefix, frames);
}

Effects::Fx* Effects::Play(Vec2 at, std::string_view prefix, const Animation& animation) {
  const Art::Frames* frames = FindFrames(prefix, animation.frames, animation.scale);
  if (!frames) return nullptr;
  Fx& effect = New(at, *frames, animation.life, animation.order);
  effect.startScale = effect.endScale = animation.scale;
  effect.item.flipX = animation.flipX;
  effect.item.angle = animation.angle;
  return &effect;
}

void Effects::Afterimage(const SpriteItem& of, Color c, float life) {
  Fx& effect = New(of.pos, of.sprite, life, of.order - 1);
  effect.item.angle = of.angle;
  effect.item.flipX = of.flipX;
  effect.stretch = of.scale;
  effect.startColor = c;
  effect.endColor = c.Fade(0);
}

void Effects::Leaves(Vec2 p, std::string_view key) {
  const Art::Frames& kinds = Art::Seq(key, 3);
  for (int i = 0; i < 3; i++) {
    Fx& effect = New(p + Disc() * 0.3f, kinds[size_t(RandomInt(0, 3))], Random(0.8f, 1.4f), Order(p.y, 4));
    effect.vel = {Random(-0.8f, 0.8f), Random(0.2f, 1.2f)};
    effect.gravity = 1.5f;
    effect.spin = float(RandomInt(-300, 300));
    effect.sway = 0.15f;
    effect.swayFreq = float(RandomInt(4, 8));
    effect.endColor = {1, 1, 1, 0};
  }
}

// A long line is faster to read as two.
static std::string SplitLongLine(std::string text) {
  constexpr size_t longest = 38;
  if (text.size() <= longest || text.find('\n') != text.npos) return text;
  // Looks for the space nearest the middle: with 40 characters and spaces at 15 and 22 the break
  // goes to 22, two away rather than five. A tie goes to the later one, and text without spaces
  // stays whole. Sizes count bytes, not letters.
  const size_t half = text.size() / 2, before = text.rfind(' ', half), after = text.find(' ', half);
  if (before == text.npos && after == text.npos) return text;
  const bool early = after == text.npos || (before != text.npos && half - before < after - half);
  text[early ? before : after] = '\n';
  return text;
}

Effects::Fx& Effects::NewText(Vec2 p, std::string text, float size, Color c, float life) {
  Fx& effect = New(p, nullptr, life, WordsOrder);
  effect.words = std::make_unique<Engine::TextItem>();
  effect.words->pos = p;
  effect.words->text = std::move(text);
  effect.words->font = Art::Label();
  effect.words->em = 0.384f * size;
  effect.words->order = WordsOrder;
  effect.startColor = c;
  effect.endColor = c.Fade(0);
  return effect;
}

Effects::Fx& Effects::AddText(std::string_view text, const TextLook& look) {
  // Translated first, so that the length that counts is that of the words shown. It starts at the
  // origin; the caller has to place it.
  Fx& effect = NewText({}, SplitLongLine(Words::Translated(std::string(text))), look.size, look.color, look.life);
  effect.words->align = Engine::Align::LowerCentre;
  effect.vel = {0, look.rise};
  return effect;
}

std::vector<Engine::Rect> Effects::TextBoxes(const Fx* except) const {
  std::vector<Engine::Rect> boxes;
  for (const Fx& effect : live) {
    // Bounds come from words->pos, which DrawText refreshes, so a box can lag behind effect.pos
    // until the next drawing. Damage numbers do not count.
    if (effect.words && !effect.number && &effect != except) boxes.push_back(effect.words->Bounds());
  }
  return boxes;
}

void Effects::DamageNumber(Vec2 at, float damage, Color c, float size) {
  Fx& effect = NewText(at, std::to_string(CeilInt(damage)), size, c, 0.6f);
  effect.number = true;
  // Rises for about 0.54 seconds (2.7 / 5), nearly its whole life, so it hardly falls again.
  effect.vel = {Random(-0.6f, 0.6f), 2.7f};
  effect.gravity = 5;
  effect.startScale = 1.5f, effect.endScale = 0.9f;
}

// Update reads through follows, so an alert must be gone before its enemy is. onEnd does not run
// for what is removed this way.
void Effects::RemoveAlert(const Enemy& owner) {
  std::erase_if(live, [&](const Fx& effect) { return effect.alert && effect.follows == &owner; });
}

void Effects::Lightning(Vec2 from, Vec2 to) {
  const Vec2 d = to - from;
  // Pieces of about 0.7: a length of 3 makes five, a very short one still two, a very long one 14.
  const int n = Clamp(CeilInt(Length(d) / 0.7f), 2, 14);
  const Vec2 across = Normalized({-d.y, d.x});
  Vec2 last = from;
  for (int i = 1; i <= n; i++) {
    // The last piece ends exactly at the target; the others are thrown to the side by up to 0.32.
    const Vec2 next = i == n ? to : from + d * (float(i) / float(n)) + across * Random(-0.32f, 0.32f);
    for (int layer = 0; layer < 2; layer++) {
      Fx& effect = New((last + next) * 0.5f, Art::White(), 0.16f, TopFxOrder + 1 + layer, Shader::Additive);
      effect.item.angle = Angle(next - last);
      effect.stretch = {Dist(last, next) + 0.05f, layer ? 0.04f : 0.12f};
      effect.startColor = layer ? Color{0.9f, 0.97f, 1, 1} : Color{0.2f, 0.5f, 1, 0.8f};
      effect.endColor = {0.2f, 0.45f, 1, 0};
    }
    last = next;
  }
  Play(to, "fx_elec", {.frames = 4, .life = 0.24f, .order = TopFxOrder + 3});
  Flash(to, 1.6f, {0.35f, 0.65f, 1, 0.7f}, 0.16f);
  for (int i = 0; i < 4; i++) {
    Puff(to + Disc() * 0.4f, "px", {0.6f, 0.85f, 1, 1},
         {.life = 0.25f, .vel = Disc() * 3, .startScale = 0.7f, .endScale = 0.2f, .order = TopFxOrder});
  }
}

void Effects::Rope(Vec2 from, Vec2 to, int dots, Color c, float life) {
  // Starts at 1, so the near end gets no dot while the far end does: four dots sit at 1/4, 1/2,
  // 3/4 and 1.
  for (int i = 1; i <= dots; i++) {
    Puff(Lerp(from, to, float(i) / float(dots)), "px", c, {.life = life, .order = TopFxOrder});
  }
}

void Effects::CancelWarnings() {
  std::erase_if(live, [](const Fx& effect) { return effect.warning; });
}

static float HeightOffGround(const Effects::Fx& effect) {
  // The absolute value makes a row of arcs; with hopFreq = Pi / airTime it is a single one over
  // that time. Only the drawn place rises, while pos stays on the ground.
  return effect.hop * std::abs(std::sin(effect.age * effect.hopFreq));
}

void Effects::Update(float frameDt, float enemyDt) {
  // onEnd may add more effects: they come to the end of the list and move from the next frame on.
  const size_t count = live.size();
  for (size_t i = 0; i < count; i++) {
    Fx& effect = live[i];
    const float dt = effect.onEnemyTime ? enemyDt : frameDt;
    effect.age += dt;
    if (effect.alert && effect.follows->dead) effect.life = 0;  // a dead enemy is no threat
    // Written so that a life of zero, or one that is not a number, ends as well; Draw divides by
    // it.
    if (!(effect.life > 0) || effect.age >= effect.life) {
      effect.item.on = false;
      if (!effect.onEnd) continue;
      // Moved out first: onEnd may add effects, and a list that grows could leave the reference
      // hanging. The emptied slot stays until the sweep at the end, so the indices hold.
      Fx gone = std::move(effect);
      gone.onEnd(gone);
      continue;
    }
    if (effect.words && !effect.number && effect.age > RiseTime) effect.vel = {};
    effect.vel.y -= effect.gravity * dt;
    effect.pos += effect.vel * dt;
    if (effect.follows) {
      // Adds only how far the followed one has moved, so the effect keeps its own motion as well.
      // followedPos must be set when it starts to follow, or it jumps.
      effect.pos += effect.follows->pos - effect.followedPos;
      if (effect.item.order < SilhouetteOrder)
        effect.item.order += Order(effect.follows->pos.y, 0) - Order(effect.followedPos.y, 0);
      effect.followedPos = effect.follows->pos;
    }
    if (effect.bounce && effect.pos.y < effect.floorY && effect.vel.y < 0) {
      effect.pos.y = effect.floorY;
      // A speed of (2, -4) becomes (1.2, 1.8). Only a falling thing bounces, or it would be turned
      // back on its way up.
      effect.vel = {effect.vel.x * 0.6f, effect.vel.y * -0.45f};
      effect.spin *= 0.5f;
    }
    effect.item.angle += effect.spin * dt;
  }
  std::erase_if(live, [](const Fx& effect) { return !effect.item.on; });
}

void DrawEdged(Engine::Scene& scene, Engine::TextItem& words) {
  const float pixel =
      (words.em < 0.45f ? 1 : 1.4f) / TilePixels;  // thin strokes that are moved further would leave gaps
  const Vec2 at = words.pos;
  const Color color = words.color;
  // The copies overlap. Together they are no darker than a single one, or the letters would look muddy.
  const float once = 1 - std::pow(1 - color.a * color.a, 0.2f);
  // The power 0.2 is for five overlapping copies: with color.a at 0.5 each gets about 0.056, and
  // five of them build up to 0.25, its square.
  words.color = Color{0.07f, 0.03f, 0.02f, 1}.Fade(once);
  words.order--;
  for (const float x : {-pixel, 0.f, pixel}) {
    for (const float y : {-pixel, 0.f, pixel}) {
      words.pos = at + Vec2{x, y};
      if (x != 0 || y != 0) scene.Draw(words);
    }
  }
  words.pos = at, words.color = color, words.order++;
  scene.Draw(words);
}

void DrawEdge(Engine::Scene& scene, SpriteItem shape, Color c, int order) {
  constexpr float pixel = 1.f / TilePixels;
  const Vec2 at = shape.pos;
  // Painted in one colour and drawn four times, one pixel off; with an order behind the shape
  // itself only a rim shows. The shape is taken by value, so the caller's item stays as it was.
  shape.flash = 1;
  shape.flashColor = {c.r, c.g, c.b, 1};
  shape.unlit = true;
  shape.shaded = false;
  shape.order = order;
  shape.color = {1, 1, 1, c.a};
  for (const Vec2 side : {Up, Down, Vec2{1, 0}, Vec2{-1, 0}}) {
    shape.pos = at + side * pixel;
    scene.Draw(shape);
  }
}

static void DrawText(Engine::Scene& scene, const Effects::Fx& effect) {
  const float scale = std::lerp(effect.startScale, effect.endScale, Clamp01(effect.age / effect.life));
  Engine::TextItem& words = *effect.words;
  words.pos = effect.pos;
  words.scale = {scale, scale};
  // Text stays opaque while it is read, and fades only at the end.
  words.color = Mix(effect.endColor, effect.startColor, (effect.life - effect.age) / std::min(0.25f, effect.life / 6));
  if (!effect.number) {
    constexpr float rim = Effects::PlateRim;
    const Engine::Rect letters = words.Bounds();
    SpriteItem plate;
    plate.sprite = Art::White();
    plate.pos = letters.Centre();
    plate.scale = {letters.w + 2 * rim, letters.h};
    plate.order = WordsOrder - 1;
    plate.color = Color{0.07f, 0.04f, 0.03f, 0.55f * words.color.a * words.color.a};  // gone before its words
    scene.Draw(plate);
  }
  DrawEdged(scene, words);
}

void Effects::Draw(Engine::Scene& scene, const Engine::Rect& view, const Fog& fog) {
  for (const SpriteItem& decal : decals) {
    if (decal.on && view.Contains(decal.pos)) scene.Draw(decal);
  }
  for (Fx& effect : live) {
    if (effect.words) {
      if (view.Contains(effect.pos)) DrawText(scene, effect);
      continue;
    }
    const float f = Clamp01(effect.age / effect.life),
                scale = effect.startScale + (effect.endScale - effect.startScale) * f;
    const float reach =
        scale * std::max(effect.stretch.x, effect.stretch.y) / 2;  // a large one reaches into view from far outside
    if (!view.Touches({effect.pos.x - reach, effect.pos.y - reach, 2 * reach, 2 * reach})) continue;
    // What lies above the fog would shine through the dark, so it is left out there, except when
    // it follows someone.
    if (effect.item.order > FogOrder && !effect.follows && fog.IsDark(effect.pos)) continue;
    Vec2 at = effect.pos;
    at.y += HeightOffGround(effect);
    if (effect.sway > 0) at.x += effect.sway * std::sin(effect.age * effect.swayFreq);
    if (!effect.frames.empty()) {
      // With six pictures f = 0.5 shows the fourth; min guards the end, where f = 1 would give
      // index 6.
      effect.item.sprite = effect.frames[std::min(effect.frames.size() - 1, size_t(f * float(effect.frames.size())))];
    }
    if (!effect.item.sprite) continue;
    effect.item.pos = at;
    effect.item.scale = effect.stretch * scale;
    effect.item.color = Mix(effect.startColor, effect.endColor, f);
    // A copy, so that the changed order and what Sharpen does are not kept in the effect.
    SpriteItem item = effect.item;
    if (effect.tumbleweed && (fog.InSecretRoom(at - Vec2{0.5f, 0}) || fog.InSecretRoom(at + Vec2{0.5f, 0})))
      item.order = WeatherOrder;
    Art::Sharpen(item);
    scene.Draw(item);
  }
}

void Effects::Clear() {
  // No onEnd runs here, so nothing is left behind as a decal.
  live.clear();
  decals.clear();
  nextDecal = 0;
}

}  // namespace Dravo::View
