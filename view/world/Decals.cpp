#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Prop.h"
#include "sim/world/WorldState.h"
#include "view/base/Snd.h"
#include "view/land/Lights.h"
#include "view/land/Pixels.h"
#include "view/world/Effects.h"

namespace Dravo::View {

namespace {

constexpr Color Tarnished{0.56f, 0.52f, 0.5f, 1};  // what glitters is to be picked up
constexpr Color Wet{1, 1, 1, 0.85f};               // blood
constexpr float FlyerHeight = 0.9f;                // over its shadow
constexpr float BodyReach = 0.6f;                  // from its middle
constexpr Vec2 LyingReach{0.95f, 0.35f};           // with his hat
constexpr float ThrowDistance = 0.9f;              // how far a shot throws whoever it kills
constexpr float BodyGravity = 17;

// The dead are darker than the living, but one still knows them by their clothes.
Color Lying(Color c) {
  return {0.74f * c.r, 0.7f * c.g, 0.68f * c.b, 1};
}

}  // namespace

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

void Effects::Blood(Vec2 p, float scale, Vec2 way) {
  constexpr int ways = 8, shapes = 2;
  const int eighth = way == Vec2{} ? RandomInt(0, ways) : RoundEven(Angle(way) / 360 * ways) & (ways - 1);
  const int picture = eighth + ways * RandomInt(0, shapes);
  const Sprite* sprite = Art::Get((scale >= 2 ? "dc_blood_big_" : "dc_blood_") + std::to_string(picture));
  Decal(sprite, p + Disc() * 0.15f, 0, Wet, DecalOrder, false, scale);
}

// Spreads under who lies there.
void Effects::SpreadBlood(Vec2 p, float scale) {
  const Art::Frames* pool = FindFrames("dc_pool" + std::to_string(RandomInt(0, 2)), 5, scale);
  if (!pool) return;
  Fx& fx = New(p, *pool, 1.8f, DecalOrder);
  fx.startColor = fx.endColor = Wet;
  fx.startScale = fx.endScale = scale;
  fx.item.flipX = Chance(0.5f);
  fx.onEnd = [this, scale](Fx& gone) {
    Decal(gone.frames.back(), gone.pos, 0, Wet, DecalOrder, gone.item.flipX, scale);
  };
}

void Effects::Casing(Vec2 p, Vec2 aim, bool shell) {
  const Art::Frames& f = Art::Seq(shell ? "fx_shell" : "fx_casing", 4);
  const float back = Random(0.2f, 2.4f), out = Random(0.1f, 2), up = Random(2, 4.2f), side = aim.x >= 0 ? 1 : -1;
  const Sprite* rest = f[size_t(RandomInt(0, 4))];
  const int first = RandomInt(0, 4), turns = RandomInt(5, 12), way = Chance(0.5f) ? 1 : 3;  // of four pictures
  Art::Frames tumbles;
  for (int i = 0; i < turns; i++) tumbles.push_back(f[size_t((first + way * i) % 4)]);
  Fx& fx = New(p, tumbles, Random(0.5f, 0.65f), Order(p.y - 0.4f, -2));  // behind his face
  fx.vel = Vec2{-aim.y, aim.x} * (side * out) - aim * back + Up * up;
  fx.gravity = 16;
  fx.bounce = true;
  fx.floorY = p.y - 0.45f;
  fx.onEnd = [this, rest](Fx& gone) { Decal(rest, gone.pos, 0, Tarnished, CasingOrder, Chance(0.5f)); };
}

void Effects::Debris(Vec2 p, std::string_view key, Color c, int n, float speed) {
  const Art::Frames& pieces = Art::Seq(key, 3);
  for (int i = 0; i < n; i++) {
    const Sprite* sprite = pieces[size_t(i % 3)];
    Fx& fx = New(p + Up * 0.3f, sprite, Random(0.5f, 0.8f), Order(p.y, 3));
    fx.vel = Disc() * speed + Up * Random(2, 4);
    fx.gravity = 14;
    fx.bounce = true;
    fx.spin = float(RandomInt(-900, 900));
    fx.floorY = p.y + Random(-0.5f, 0.3f);
    fx.startColor = fx.endColor = c;
    fx.onEnd = [this, sprite, c](Fx& gone) {
      Decal(sprite, gone.pos, float(RandomInt(0, 360)), {0.8f * c.r, 0.8f * c.g, 0.8f * c.b, 1}, DebrisOrder);
    };
  }
}

// What lies or burns there leaves the top of a wall as it is.
Vec2 Effects::OffWalls(Vec2 p, Vec2 reach) const {
  constexpr float step = 0.125f;
  for (const Vec2 way : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}, Vec2{0.7f, 0.7f}, Vec2{-0.7f, 0.7f},
                         Vec2{0.7f, -0.7f}, Vec2{-0.7f, -0.7f}}) {
    const Vec2 edge{way.x * reach.x, way.y * reach.y};
    for (float moved = 0; moved < reach.x && w->SolidAt(p + edge) && !w->SolidAt(p - edge); moved += step) {
      p -= way * step;
    }
  }
  return p;
}

bool Effects::OverPit(Vec2 p, float reach) const {
  return w->PitAt(p) || (reach > 0 && (w->PitAt(p - Vec2{reach, 0}) || w->PitAt(p + Vec2{reach, 0})));
}

// Down a hole, smaller and darker on the way.
void Effects::SinkIntoPit(Fx& fx) {
  fx.startColor = fx.item.color;
  fx.endColor = {0, 0, 0, 0.6f};
  fx.endScale = 0.25f * fx.startScale;
  fx.age = fx.gravity = fx.hop = 0;
  fx.life = 0.4f;
  fx.vel = Down * 0.5f;
  if (fx.corpse) fx.frames.clear();  // it stays as it fell
  fx.bounce = fx.corpse = false;
  fx.onEnd = nullptr;
}

void Effects::SinkBodies() {
  for (size_t i = 0; i < decals.size(); i++) {
    SpriteItem& decal = decals[i];
    if (!decal.on || decal.order != CorpseOrder || !OverPit(decal.pos, BodyReach * decal.scale.x)) continue;
    decal.on = false;
    Fx& fx = New(decal.pos, decal.sprite, 1, GroundFxOrder);
    fx.item = decal;
    fx.item.order = GroundFxOrder;
    fx.stretch = decal.scale;
    fx.corpse = true;
    SinkIntoPit(fx);
    fx.spin = Random(-200, 200);
  }
}

void Effects::LayBody(const Fx& gone, Vec2 at, float rot) {
  const Sprite* sprite = gone.frames.empty() ? gone.item.sprite : gone.frames.back();
  const float scale = gone.stretch.x;
  if (OverPit(at, BodyReach * scale)) {
    Fx& fx = New(at, sprite, 1, GroundFxOrder);
    fx.item = gone.item;
    fx.item.sprite = sprite;
    fx.item.order = GroundFxOrder;
    fx.item.angle = rot;
    fx.item.color = gone.endColor;
    fx.stretch = gone.stretch;
    fx.corpse = true;
    return SinkIntoPit(fx);
  }
  SpreadBlood(at, scale);
  Decal(sprite, at, rot, gone.endColor, CorpseOrder, gone.item.flipX, scale);
}

void Effects::Thud(Vec2 at, float scale) {
  if (OverPit(at, BodyReach * scale)) return;
  const size_t first = live.size();
  Dust(at, 7, 1.9f);
  for (size_t i = first; i < live.size(); i++) live[i].item.order = GroundFxOrder - 2;  // he shows before it
  Snd::Play("HitThud", 0.35f, 0.7f);
}

// A bird bursts in a cloud of down, and its feathers sail to the ground.
void Effects::BurstFeathers(Vec2 p, bool feathers) {
  constexpr Color down{0.42f, 0.35f, 0.33f, 1};
  for (int i = 0; i < 4; i++) {
    const Vec2 out = Direction(90 * float(i) + Random(0, 60));
    Fx& fx = New(p + out * 0.25f, Art::Seq("fx_dust_m", 6), Random(0.4f, 0.6f), FxOrder);
    fx.vel = out * 0.9f;
    fx.item.flipX = Chance(0.5f);
    fx.startColor = down;
    fx.endColor = fx.startColor.Fade(0.5f);
    if (feathers) Leaves(p, "fx_feather", 2.2f);
  }
}

struct Effects::Death {
  const EnemyDieEvent& event;
  Vec2 dir;     // of the shot
  bool slides;  // away from it, unless a wall is in the way
  bool facedLeft;
  float scale;
  Color alive, lying;  // how it is tinted
};

void Effects::Corpse(const EnemyDieEvent& e, bool facesLeft) {
  Vec2 dir = e.dir;
  if (LengthSq(dir) < 0.01f) dir = {Chance(0.5f) ? 1.f : -1.f, 0};
  const Color alive = Art::C(e.tint);
  const float scale = e.build == EnemyDieEvent::Boss ? 2 : 1;
  const bool slides = !w->SolidAt(e.at + dir * ThrowDistance);
  const Death death{e, dir, slides, facesLeft, scale, alive, Lying(alive)};
  if (e.build == EnemyDieEvent::Flyer) return DropFlyer(death);
  const std::string_view name = e.sprite.substr(std::min<size_t>(3, e.sprite.size()));
  const int frames = e.animal ? 4 : Art::DeathCount(name);
  if (frames) {
    ThrowBody(death, name, frames);
  } else {
    TipOver(death, name);
  }
}

// Thrown up and over, it hits the ground, bounces once and lies.
void Effects::DropFlyer(const Death& death) {
  const EnemyDieEvent& e = death.event;
  const Vec2 p = e.at;
  const Art::Frames& f = Art::Seq(std::string(e.sprite) + "_fall", 4);
  BurstFeathers(p + Up * FlyerHeight, e.sprite != "an_bat");
  Fx& fx = New(p + Up * FlyerHeight, {f[0], f[1], f[1], f[2], f[2], f[3], f[3], f[3]}, 0.8f, Order(p.y, 0));
  fx.startColor = death.alive;
  fx.endColor = death.lying;
  fx.item.flipX = death.facedLeft;
  fx.stretch = {death.scale, death.scale};
  fx.vel = {death.slides ? 1.6f * death.dir.x : 0, 2.4f};
  fx.gravity = BodyGravity;
  fx.bounce = fx.corpse = true;
  fx.floorY = p.y;
  fx.onEnd = [this](Fx& gone) { LayBody(gone, {gone.pos.x, gone.floorY}); };
}

// The shot throws him off his feet; he comes down in a cloud of dust, slides on and lies.
void Effects::ThrowBody(const Death& death, std::string_view name, int frames) {
  const EnemyDieEvent& e = death.event;
  const Vec2 p = e.at;
  const float scale = death.scale;
  // A man falls away from the shot, but each in his own way: several whom one blast kills must not lie alike.
  const bool mirrored = e.animal ? death.facedLeft : Chance(0.5f);
  const float turns = 45 * float(Engine::RandomInt(-2, 3));
  Art::Frames fall;
  // Its forelegs give way under it, then it rolls on its side.
  if (e.animal) fall = Art::Seq(std::string(e.sprite) + "_fall", frames);
  for (int i = 0; i < frames && !e.animal; i++) {  // he looks at whoever shot him, and turns as his knees go
    Vec2 faces = Rot(-death.dir, turns * std::min(1.f, float(i) / 2));
    if (mirrored) faces.x = -faces.x;
    fall.push_back(Art::CharDeath(name, faces, i));
  }
  const float airTime = e.animal && scale == 1 ? 0.18f : 0.26f;
  constexpr float slideTime = 0.36f, slideSpeed = 0.25f;  // of the speed in the air
  const auto landing = fall.begin() + frames / 2;
  Fx& fx = New(p, Art::Frames(fall.begin(), landing), airTime, Order(p.y, 0));
  fx.startColor = fx.endColor = death.alive;
  fx.item.flipX = mirrored;
  fx.stretch = {scale, scale};
  fx.hop = e.animal ? 0.06f : 0.3f, fx.hopFreq = Pi / airTime;
  const Vec2 rests = OffWalls(death.slides ? p + death.dir * ThrowDistance : p, LyingReach * scale);
  fx.vel = (rests - p) / (airTime + slideSpeed * slideTime);
  fx.corpse = true;
  fx.onEnd = [this, lying = death.lying, scale, rest = Art::Frames(landing, fall.end())](Fx& up) {
    const Vec2 at = up.pos;
    Fx& down = New(at, rest, slideTime, GroundFxOrder);  // whoever stands there stands before him
    down.startColor = down.endColor = lying;
    down.item.flipX = up.item.flipX;
    down.stretch = up.stretch;
    down.vel = up.vel * slideSpeed;
    down.corpse = true;
    down.onEnd = [this](Fx& gone) { LayBody(gone, gone.pos); };
    Blood(at + up.vel * (slideSpeed * slideTime), scale, up.vel);  // at once, or it would seem to float
    Thud(at, scale);
  };
}

// Whoever has no pictures of his fall turns over as he stands.
void Effects::TipOver(const Death& death, std::string_view name) {
  const Vec2 p = death.event.at;
  const float side = death.dir.x >= 0 ? 1 : -1;
  Fx& fx = New(p, Art::Char(name, {-side, -0.2f}, Art::Stand), 0.3f, Order(p.y, 0));
  fx.startColor = death.alive;
  fx.endColor = death.lying;
  fx.stretch = {death.scale, death.scale};
  fx.vel = {death.slides ? 3.2f * death.dir.x : 0, 2.6f};
  fx.gravity = BodyGravity;
  fx.spin = -300 * side;
  fx.corpse = true;
  fx.onEnd = [this, scale = death.scale, ground = p.y, angle = -90 * side](Fx& gone) {
    const Vec2 at{gone.pos.x, ground};
    LayBody(gone, at, angle);
    Thud(at, scale);
  };
}

void Effects::VanishCorpses(Vec2 centre, Vec2 half) {
  const auto inside = [&](Vec2 p) { return std::abs(p.x - centre.x) <= half.x && std::abs(p.y - centre.y) <= half.y; };
  for (Fx& fx : live) {
    if (!fx.corpse || !inside(fx.pos)) continue;
    fx.onEnd = nullptr;
    fx.endColor = fx.startColor.Fade(0);
  }
  for (size_t i = 0; i < decals.size(); i++) {
    SpriteItem& decal = decals[i];
    if (!decal.on || decal.order != CorpseOrder || !inside(decal.pos)) continue;
    decal.on = false;
    Fx& fx = New(decal.pos, decal.sprite, 0.9f, CorpseOrder);
    fx.item = decal;
    fx.item.on = true;
    fx.corpse = true;
    fx.stretch = decal.scale;
    fx.startColor = decal.color;
    fx.endColor = decal.color.Fade(0);
    Dust(decal.pos, 2, 0.9f, {0, 0.4f});
  }
}

}  // namespace Dravo::View
