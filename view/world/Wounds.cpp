#include "engine/App.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossFx.h"
#include "sim/enemies/Duel.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/Reach.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/Player.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/world/Signs.h"
#include "view/world/WorldView.h"

// Hits, wounds, deaths, and how enemies attack.
namespace Dravo::View {

namespace {

constexpr Color Blood{0.6f, 0.08f, 0.06f, 1};
constexpr Vec2 Chest{0, 0.45f};  // over his feet
constexpr float Reach = 0.35f;   // from an enemy's torso to where his shots begin
constexpr Color Cloth{0.5f, 0.42f, 0.36f, 1}, Lining{0.92f, 0.86f, 0.74f, 1};

// How the number over a wound looks.
struct WoundLook {
  Wound wound;
  Color color;
  float size;
};
constexpr WoundLook WoundLooks[] = {
    {Wound::Plain, {1, 0.95f, 0.85f, 1}, 1},    {Wound::Crit, {1, 0.85f, 0.2f, 1}, 1.1f},
    {Wound::Burn, {1, 0.55f, 0.15f, 1}, 0.9f},  {Wound::Poison, {0.55f, 1, 0.35f, 1}, 0.9f},
    {Wound::Blast, {1, 0.35f, 0.25f, 1}, 0.9f}, {Wound::Arc, {0.5f, 0.8f, 1, 1}, 0.9f},
};
static_assert(InOrder(WoundLooks, &WoundLook::wound));

}  // namespace

// The colour of the thing that stands there, or else of the walls.
Color WorldView::StuffAt(Vec2 p) const {
  constexpr float reach = 0.3f;
  for (const Prop* prop : w->props) {
    const Vec2 off = prop->pos - p;
    if (std::abs(off.x) > prop->half.x + reach || std::abs(off.y) > prop->half.y + reach) continue;
    const auto it = actors.find(prop->id);
    if (prop->blocksShots && it != actors.end() && it->second->body.sprite) return Art::Stuff(*it->second->body.sprite);
  }
  return Stone();
}

Color WorldView::Stone() const {
  const Sprite* wall = Art::TryGet("wall_face_" + std::string(w->CurBiome().Look()));
  return wall ? Art::Stuff(*wall) : ground.floor;
}

void WorldView::OnHit(const HitEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  const bool spark = e.on == HitEvent::Metal, wood = e.on == HitEvent::Wood;
  const WeaponDef* weapon = Content::FindWeapon(e.weapon);
  if (weapon && weapon->pin) Snd::Play("Spike_bam", 0.7f, 1, 0.05f);
  const bool wall = spark && w->SolidAt(p - d * 0.25f);  // where an enemy's shot ends
  const Vec2 face = p + d * 0.25f;                       // not on top of the wall
  if (spark)
    fx.Play(face, "fx_hit_spark", 4, Random(0.12f, 0.2f), FxOrder, 1, 90.f * float(RandomInt(0, 4)), Chance(0.5f));
  if (wall || (!spark && e.on != HitEvent::Heavy)) {
    // No two alike, or a volley leaves a row of blots.
    const Art::Frames& burst = Art::Seq("fx_hit_chips" + std::to_string(RandomInt(0, 3)), 5);
    Effects::Fx& chips = fx.New(p + d * 0.2f, burst, Random(0.2f, 0.36f), Order(p.y - 0.5f, 2));
    chips.item.angle = Angle(d) + Random(-25, 25);
    const Color stuff = StuffAt(p);
    chips.c0 = chips.c1 = stuff;
    for (int i = 0; i < 3; i++) {  // pieces that are seen to be stone or wood: they fly back, fall and are gone
      fx.Puff(face, "fx_chip_" + std::to_string(i), stuff, Random(0.4f, 0.6f), d * Random(0.8f, 2.6f) + Disc() + Up * 2,
              1, 1, Order(p.y - 0.5f, 3), float(RandomInt(-700, 700)), 11);
    }
  }
  if (!spark && e.on != HitEvent::Heavy) fx.Strike(p + d * 0.1f, d, 1);
  if (e.on == HitEvent::Dirt) {
    if (const Sprite* hole = Art::TryGet("dc_hole_" + std::to_string(RandomInt(0, 3)))) {
      fx.Decal(hole, p, 0, {}, HoleOrder);
    }
  }
  fx.Flash(face, wall ? 0.7f : 1.2f, spark ? Color{1, 0.4f, 0.2f, 0.5f} : Color{1, 0.9f, 0.6f, 0.5f}, 0.08f);
  if (e.on == HitEvent::Heavy) {
    feel.Shake(0.35f);
    Snd::Play("HitThud", 0.8f, 0.6f);
    fx.Dust(p, 6, 1.2f, d);
  } else {
    Snd::Play(wood ? "Hit_wood" : !spark && Chance(0.22f) ? "Ricochet" : "Hit_dirt", 0.28f, 1, 0.1f, 0.04f);
  }
}

// What a bullet tears off: a bird's feathers; scraps and dust of a coat.
void WorldView::Sheds(const Enemy* who, Vec2 at, Vec2 away) {
  if (who && who->def->flying) {
    if (who->def->sprite != "an_bat") fx.Leaf(at, "fx_feather");
    return;
  }
  fx.Dust(at, 1, 0.6f, away * 2);
  if (who && who->def->animal) return;
  for (int i = 0; i < 3; i++) {
    fx.Puff(at, "fx_chip_" + std::to_string(i), i ? Cloth : Lining, Random(0.3f, 0.5f),
            Rot(away, Random(-35, 35)) * Random(2, 4.5f) + Up * 1.5f, 1, 1, FxOrder, float(RandomInt(-700, 700)), 10);
  }
}

// Where a way from the middle of somebody leaves his outline: beside his face, never over it.
static Vec2 Outline(const Engine::Rect& shape, Vec2 middle, Vec2 way) {
  constexpr float coat = 0.38f, flank = 0.46f;  // shares of what is seen of him
  constexpr float shoulder = 0.25f, steepest = 0.6f, corners = 0.4f;
  if (way.y > steepest) way = {way.x < 0 ? -0.8f : 0.8f, steepest};
  // Coats and skirts are nearly as wide at their hem.
  way = way * std::lerp(1.f, 1 / std::max({std::abs(way.x), std::abs(way.y), 0.5f}), corners);
  const float hem = 0.75f * (middle.y - shape.y);
  return middle + Vec2{way.x * shape.w * (shape.w > shape.h ? flank : coat), way.y * (way.y < 0 ? hem : shoulder)};
}

// Just inside the trunk of an animal: between its legs, under its tail and beside its wings there is nothing to hit.
static Vec2 Flank(const Engine::Rect& shape, Vec2 trunk, Vec2 way, bool flies) {
  const Vec2 reach = flies ? Vec2{0.14f, 0.08f} : Vec2{0.36f * shape.w, 0.2f * shape.h};
  return trunk + Vec2{way.x * reach.x, way.y * reach.y};
}

void WorldView::OnEnemyHurt(const EnemyHurtEvent& e) {
  const bool crit = e.kind == Wound::Crit,
             boss = w->boss && DistSq(Torso(*w->boss), e.at) < 1;  // he may have walked on
  const Vec2 d = e.dir, feet = boss ? w->boss->pos : Drawn(e.at - Chest);
  const Enemy* who = boss ? w->boss : Whose(e.at);
  if (who && !who->def->boss) Get(who->id).shoved = d * 0.12f;
  const Actor* body = boss ? &Get(w->boss->id) : Struck(e.at);
  const Engine::Rect shape =
      body && body->body.sprite ? Shape(Body(*body)) : Engine::Rect{feet.x - 0.4f, feet.y, 0.8f, 1.2f};
  // A man's chest, or the flank of a beast; a bird is hit up in the air.
  const Vec2 p{shape.x + shape.w / 2, shape.y + shape.h * (shape.w > shape.h ? 0.55f : 0.36f)};
  const int order = body ? body->body.order : Order(feet.y, 0);
  // Shots fly low, also at somebody tall. Blood leaves on the far side, behind him: none lies on his coat.
  constexpr float flight = 0.55f;
  const Vec2 middle{p.x, Clamp(feet.y + flight, shape.y + 0.2f * shape.h, p.y)};
  const bool animal = who && who->def->animal, flies = animal && who->def->flying && body;
  const Vec2 trunk = flies ? Body(*body).pos + Up * 0.42f : Vec2{p.x, shape.y + 0.55f * shape.h};
  const auto edge = [&](Vec2 way) { return animal ? Flank(shape, trunk, way, flies) : Outline(shape, middle, way); };
  const auto stays = [&](Effects::Fx& mark) {  // or it would hang in the air behind a charge
    mark.speaker = who;
    if (who) mark.heard = who->pos;
  };
  const Vec2 out = edge(d);
  constexpr int behind = 12;  // layers, also while he is thrown back
  for (int i = 0; i < (crit ? 6 : 3); i++) {
    fx.Puff(out, "px", Blood, Random(0.3f, 0.5f), d * Random(2, 5) + Disc() * 1.5f, 0.7f, 0.4f, order - behind, 0, 8);
  }
  const bool left = d.x < 0;
  const float along = Angle(left ? -d : d);
  Effects::Fx& blood = fx.New(out, Art::Seq("fx_hit_blood", 5), 0.26f, order - behind);
  blood.item.angle = along;
  blood.item.flipX = left;
  stays(blood);
  if (e.kind == Wound::Plain || crit) {
    // Right before the muzzle it leaves room for the flash.
    constexpr float close = 1.3f;  // from his side
    constexpr int hands = 6;       // in front of what he holds, but behind the rider in a melee
    const int wide = shape.w < 1.3f ? 1 : shape.w < 2.4f ? 2 : 3;
    const bool pointBlank = Dist(w->player.pos, feet) < close + shape.w / 2;
    const Vec2 in = edge(-d);
    stays(fx.Strike(in, -d, wide - pointBlank, order + hands));
    Sheds(who, in, -d);
  }
  if (Chance(crit ? 0.8f : 0.3f)) fx.Blood(feet + d * 0.3f);
  const int damage = CeilInt(e.damage);
  if (Settings::damageNumbers && damage > 0) {
    const WoundLook& look = WoundLooks[size_t(e.kind)];
    const Enemy* whose = boss ? w->boss : Whose(e.at, 0.35f);  // the dead have nobody beside them who takes over
    // Over his bar, and aside: the middle is for a warning.
    const Vec2 beside{feet.x < w->player.pos.x ? -0.2f : 0.2f, 0.45f};
    fx.Number(whose, p, Vec2{feet.x, shape.Top()} + beside, damage, look.color, look.size);
  }
  Snd::Play("HitThud", 0.35f, crit ? 1 : 1.3f, 0.15f, 0.03f);
  if (crit) {
    Snd::Play("Crit", 0.5f, 1, 0.05f, 0.05f);
    feel.HitStop(0.03f);
  }
}

// Also who has just died of it.
const WorldView::Actor* WorldView::Struck(Vec2 torso) const {
  const Actor* nearest = nullptr;
  float best = 0.3f * 0.3f;
  for (const auto& [id, a] : actors) {
    if (!a->body.on || !a->body.sprite) continue;
    const float far = DistSq(a->at - a->apart + Vec2{0, Chest.y * a->body.scale.y}, torso);
    if (far < best) best = far, nearest = a.get();
  }
  return nearest;
}

// The dead are no longer among the enemies.
const Enemy* WorldView::Whose(Vec2 torso, float reach) const {
  const Enemy* nearest = nullptr;
  float best = reach * reach;
  for (const Enemy* e : w->enemies) {
    const float far = DistSq(Torso(*e), torso);
    if (far < best) best = far, nearest = e;
  }
  return nearest;
}

// Also of somebody who has just died.
Vec2 WorldView::Drawn(Vec2 feet) const {
  constexpr float near = 0.2f;
  float best = near * near;
  Vec2 apart;
  for (const auto& [id, a] : actors) {
    const float far = DistSq(a->at - a->apart, feet);
    if (far < best && a->apart != Vec2()) best = far, apart = a->apart;
  }
  return feet + apart;
}

// Above the bar of whoever has his torso there.
Vec2 WorldView::OverHead(Vec2 torso, float room) const {
  constexpr float tall = 0.5f, bar = 0.25f;
  const Enemy* nearest = Whose(torso);
  const auto it = nearest ? actors.find(nearest->id) : actors.end();
  const bool known = it != actors.end() && it->second->body.sprite;
  return {torso.x + (known ? it->second->apart.x : 0), (known ? Top(*it->second) : torso.y + tall) + bar + room};
}

// The things around a place, with all that is visible of them: who lies behind them is hidden, too.
std::vector<Engine::Rect> WorldView::Covering(Vec2 p) const {
  constexpr float around = 6;
  std::vector<Engine::Rect> things;
  for (const Prop* thing : w->props) {
    if (!thing->blocksMove || !thing->Overlaps(p, around)) continue;
    const Vec2 half = thing->half;
    things.push_back({thing->pos.x - half.x, thing->pos.y - half.y, 2 * half.x, 2 * half.y});
    const auto it = actors.find(thing->id);
    if (it != actors.end() && it->second->body.on && it->second->body.sprite)
      things.push_back(Shape(Body(*it->second)));
  }
  return things;
}

void WorldView::OnEnemyDie(const EnemyDieEvent& e) {
  EnemyDieEvent falls = e;
  falls.at = Drawn(e.at);
  const Actor* armed = nullptr;
  Color dye{0, 0, 0};
  for (const auto& [id, a] : actors) {
    if (DistSq(a->at - a->apart, e.at) >= 0.04f) continue;
    if (a->dye != Color{0, 0, 0}) dye = a->dye;
    if (a->armed && a->extra.on) armed = a.get();
  }
  const Vec2 p = falls.at, d = e.dir;
  const Vec2 rest = p + d * Effects::Thrown;
  fx.Beside(Covering(p));
  fx.Corpse(falls, !w->Solid(FloorInt(rest.x), FloorInt(rest.y)), dye);
  if (armed) fx.DropGun(armed->extra, p, d);
  for (int i = 0; i < 8; i++) {
    fx.Puff(p + Up * 0.4f, "px", {0.55f, 0.07f, 0.05f, 1}, Random(0.4f, 0.7f), Disc() * 4 + d * 2, 0.8f, 0.4f, FxOrder,
            0, 9);
  }
  feel.Shake(0.14f);
  feel.HitStop(0.045f);
  Snd::Play("HitThud", 0.7f, 0.8f);
  Snd::Play(e.animal ? "Growl" : "Die", 0.4f, 1, 0.1f, 0.05f);
  Snd::Play("Kill", 0.85f, 1, 0.07f, 0.03f);
}

void WorldView::OnPlayerHurt(const SimEvent& e) {
  const Vec2 p = e.pos;
  feel.Shake(0.5f);
  feel.HitStop(0.13f);
  hud.EdgeFlash({0.8f, 0.05f, 0.02f, 0.45f}, 0.35f);
  hud.Hurt();
  for (int i = 0; i < 8; i++) {
    fx.Puff(p + Up * 0.5f, "px", {0.7f, 0.08f, 0.06f, 1}, 0.5f, Disc() * 4 + e.dir * 2, 0.8f, 0.4f, FxOrder, 0, 9);
  }
  fx.Blood(p);
  Snd::Play("Hit_flesh", 1, 0.75f);
  Snd::Play("HitThud", 0.9f, 0.6f);
}

void WorldView::OnPlayerDie(const SimEvent& e) {
  feel.Shake(0.8f);
  Snd::Play("StingLose");
  fx.Blood(e.pos, 2);
}

void WorldView::OnExplosion(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.Explosion(p, std::max(1.2f, e.value));
  scenery.Scare(p);
  feel.Shake(0.55f);
  feel.HitStop(0.06f);
  Snd::Play(e.value > 2.8f ? "Boom_big" : "Boom", 1, 1, 0.05f, 0.05f);
}

void WorldView::OnRoll(const SimEvent& e) {
  if (e.value == 0) swing.t = 0;  // a blow that he breaks off does not go on after it
  Snd::Play("Whoosh", 0.5f, 1.2f);
  fx.Dust(e.pos, 4, 0.9f, e.dir * -1.5f);
}

void WorldView::OnRoot() {
  OverRider("Tangled! Roll!", {1, 0.7f, 0.4f, 1}, 0.9f, 1.1f);
  Snd::Play("KnifeHit", 0.7f, 0.7f);
  feel.Shake(0.2f);
}

void WorldView::OnHeal(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.Play(p + Up * 0.7f, "fx_heal", 6, 0.6f, Above);
  Snd::Play("Gulp", 0.9f);
  const int halves = int(e.value);
  fx.Words(p + Up * 1.4f, "+" + std::to_string(halves / 2) + (halves & 1 ? ".5" : "") + " ♥", {0.6f, 1, 0.6f, 1}, 0.8f,
           0.9f);
  for (int i = 0; i < 6; i++) {
    fx.Puff(p + Vec2{Random(-0.3f, 0.3f), Random(0.1f, 0.9f)}, "fx_glint", {0.5f, 1, 0.5f, 1}, 0.6f, Up * 1.5f);
  }
  hud.Healed();
}

void WorldView::OnRevive(const SimEvent& e) {
  const Vec2 p = e.pos;
  hud.ScreenFlash({1, 0.95f, 0.7f, 0.9f}, 0.8f);
  hud.Banner("NOT TODAY", e.text, {1, 0.85f, 0.4f, 1}, 2);
  Snd::Play("StingLevel");
  feel.SlowMo(0.8f, 0.3f);
  fx.Flash(p + Up * 0.5f, 12, {1, 0.9f, 0.6f, 1}, 0.8f);
  if (e.value < 9) return;
  feel.Shake(1.2f);
  Snd::Play("Boom", 1, 0.7f);
  fx.Flash(p, 40, {1, 1, 1, 0.9f}, 0.5f);
  for (int j = 0; j < 3; j++) {
    const float n = float(j);
    fx.Puff(p, "fx_ring", {1, 0.95f, 0.75f, 0.9f - 0.2f * n}, 0.7f + 0.15f * n, {}, 1, 26 + 8 * n, Above);
  }
}

void WorldView::OnRicochet(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("KnifeHit", 0.3f, 1.8f, 0.2f);
  fx.Puff(p, "fx_spark", {}, 0.1f);
  fx.Flash(p, 1, {1, 1, 0.8f, 0.5f}, 0.06f);
}

void WorldView::OnHooked(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("Whoosh", 0.9f, 1.4f);
  Snd::Play("KnifeHit", 0.6f, 0.8f);
  fx.Rope(p + Up * 0.5f, p + Up * 0.5f + e.dir, 10, {0.9f, 0.85f, 0.7f, 1}, 0.4f);
  if (e.value > 0) {
    OverRider("HOOKED!", {1, 0.6f, 0.4f, 1}, 1.1f, 1);
    feel.Shake(0.4f);
  }
}

void WorldView::OnFall(const SimEvent& e) {
  const Vec2 p = e.pos;
  if (e.value < 0.5f) {
    Snd::Play("Whoosh", 1, 0.55f);
    Snd::Play("Sand", 0.7f, 0.8f);
    fx.Dust(p, 6, 1.1f);
    for (int i = 0; i < 9; i++) {
      fx.Puff(p + Disc() * 0.5f, "px", {0.45f, 0.3f, 0.2f, 1}, 0.6f, Disc() * 1.6f + Up * 1.2f, 1.6f, 0.4f, FxOrder, 0,
              7);
    }
    feel.Shake(0.25f);
  } else {
    Snd::Play("HitThud", 1, 0.7f);
    fx.Dust(p, 8, 1.4f);
    feel.Shake(0.45f);
  }
}

void WorldView::OnGore(const SimEvent& e) {
  const Vec2 p = e.pos, d = e.dir;
  for (int i = 0; i < CeilInt(9 * e.value); i++) {
    fx.Puff(p, "px", {Random(0.5f, 0.72f), 0.06f, 0.05f, 1}, Random(0.35f, 0.65f),
            Rot(d, Random(-38, 38)) * Random(2.5f, 6.5f), Random(0.8f, 1.5f), 0.4f, FxOrder, 0, 9);
  }
  fx.Play(p + d * 0.2f, "fx_hit_blood", 5, 0.28f, FxOrder + 60, 2, 0, d.x < 0);
  fx.Blood(p + Down * 0.45f + d * Random(0.4f, 1));
  if (e.value > 1) fx.Blood(p + Down * 0.4f + d * 1.3f, 1.4f);
}

void WorldView::OnGib(const SimEvent& e) {
  const Vec2 p = e.pos;
  for (int i = 0; i < 34; i++) {
    fx.Puff(p, "px", {Random(0.4f, 0.75f), 0.06f, 0.05f, 1}, Random(0.5f, 1), Disc() * 7 + e.dir * 2 + Up * 2,
            Random(1, 2.6f), 0.5f, FxOrder, 0, 11);
  }
  for (int i = 0; i < 5; i++) fx.Blood(p + Disc() * 1.3f + Down * 0.3f, 1.5f);
  fx.VanishCorpses(p, {1.2f, 1.2f});
  feel.Shake(0.5f);
  Snd::Play("Hit_flesh", 1, 0.6f);
  Snd::Play("HitThud", 1, 0.5f);
}

void WorldView::OnStick(const SimEvent& e) {
  const Vec2 p = e.pos, d = e.dir;
  Effects::Fx& f = fx.New(p + d * 0.12f, Art::Get("pj_hatchet_0"), 7, Order(p.y - 0.2f, 0));
  f.item.angle = Angle(d) - (e.value > 0 ? 50.f : 0.f);
  f.c1 = {1, 1, 1, 0.9f};
  f.s0 = f.s1 = 2;
  Snd::Play("Hit_wood", 0.8f, 0.85f, 0.06f);
  fx.Dust(p, 1, 0.5f, -d);
}

void WorldView::OnArc(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.Bolt(p, p + e.dir);
  Snd::Play("Zap", 0.6f, 1, 0.08f, 0.05f);
}

void WorldView::OnVenom(const SimEvent& e) {
  const Vec2 p = e.pos, d = e.dir;
  for (int j = 1; j <= 9; j++) {
    const float t = float(j) / 9;
    fx.Puff(p + d * t + Up * (0.5f * std::sin(Pi * t)), "px", {0.45f, 1, 0.3f, 1}, 0.45f, Up * 0.4f, 1.4f, 0.4f, Above);
  }
  fx.Play(p + d, "fx_poison", 4, 0.35f, Above);
  Snd::Play("Rattle", 0.35f, 1.4f, 0.05f, 0.05f);
}

void WorldView::OnWrap(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("KnifeSwish", 0.9f, 0.6f);
  fx.Dust(p, 5, 1.1f);
  feel.Shake(0.12f);
  const Art::Frames& b = Art::Seq("pj_bola", 4);
  Effects::Fx& f = fx.New(p + Up * 0.18f, Art::Frames{b[0], b[1], b[2], b[3], b[0]}, e.value, Order(p.y, 3));
  f.stretch = {1, 0.6f};
  f.s0 = f.s1 = 2;
}

void WorldView::OnCannonFire(const SimEvent& e) {
  const Vec2 d = e.dir;
  Art::Frames frames(12, Art::Get("prop_cannon_v0"));
  const size_t k = size_t(Clamp(RoundEven(12 * e.value / (e.value + 0.7f)), 1, 11));
  frames[k] = frames[std::min<size_t>(k + 1, 11)] = Art::Get("prop_cannon_fire");
  Effects::Fx& f = fx.New(e.pos - d * 0.9f + Down * 0.3f, frames, e.value + 0.7f, Order(e.pos.y - 0.3f, 0));
  f.item.flipX = d.x < -0.5f;
  if (std::abs(d.y) > 0.5f && !f.item.flipX) f.item.angle = d.y > 0 ? 90 : -90;
}

// The one who has just fired jerks back: his number, or 0 when nobody is seen there.
template <class List>
int WorldView::Recoil(const List& bodies, Vec2 muzzle) {
  float best = 2.5f * 2.5f;
  int id = 0;
  for (const auto* body : bodies) {
    const float far = DistSq(Torso(*body), muzzle);
    if (far >= best) continue;
    best = far;
    id = body->id;
  }
  const auto it = actors.find(id);
  if (it == actors.end()) return 0;
  it->second->recoil = 1;
  return id;
}

template <class List>
void WorldView::Fires(const List& bodies, Vec2 muzzle, Vec2 dir, std::string_view whose, Color light, float pellets) {
  const int by = Recoil(bodies, muzzle - dir * Reach);  // of several in one spot just him
  const Actor* a = by ? actors.at(by).get() : nullptr;
  const bool rifle = a && a->extra.on && a->extra.sprite && a->extra.sprite->w >= LongGun;
  const bool beside = fx.FlashBeside(muzzle, by);
  if (!beside) fx.ShotLight(muzzle, light).barrel = by;
  const std::string_view kind = !rifle ? "pistol" : pellets > 2 ? "shotgun" : "rifle";
  Effects::Fx& flash =
      Muzzle(muzzle, dir, std::string(whose) + std::string(kind), a ? FlashOrderOf(*a, dir) : Above, beside ? 2 : 3);
  if (!a) return;
  flash.barrel = by;
  fired.push_back({by, muzzle, muzzle, !whose.empty()});
}

void WorldView::OnEnemyShot(const EnemyShotEvent& e) {
  const Vec2 p = e.muzzle, d = e.dir;
  if (e.ally) {
    Snd::Play("Gunshot", 0.26f, 1.15f, 0.08f);
    Fires(w->allies, p, d, "", {1, 0.8f, 0.45f, 0.5f}, e.bullets);
    return;
  }
  hud.Threat(p);
  scenery.Scare(p);
  Snd::Play("Shot_enemy", 0.32f, 1, 0.08f, 0.04f);
  Fires(w->enemies, p, d, "enemy_", {1, 0.5f, 0.3f, 0.65f}, e.bullets);
}

void WorldView::OnBossPhase(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.CallOff();
  warnings.CallOff();
  // He answers in the announcement, not over the fight.
  const BossKit* kit = w->boss ? KitOf(w->boss->def->brain) : nullptr;
  hud.Banner(e.text, kit ? kit->taunts[e.value >= 2] : "", {1, 0.82f, 0.4f, 1}, 2.6f);
  hud.EdgeFlash({1, 0.9f, 0.6f, 0.7f}, 0.5f);
  feel.SlowMo(0.9f, 0.25f);
  feel.Shake(0.9f);
  // The last boss runs for his next weapon: he and the rider stay in the picture.
  feel.Focus(w->voss ? Lerp(w->player.pos, w->duel->lastCover, 0.6f) : p, 2.6f);
  fx.Play(p + Up * 0.8f, "fx_phase", 8, 0.7f, Order(p.y, -4), 2);  // behind him: his shape stays
  fx.Flash(p + Up, 8, {1, 0.85f, 0.4f, 0.6f}, 0.6f, GroundFx);
  fx.Dust(p, 12, 2.2f);
  Snd::Play("Boss_phase", 1, 1, 0);
  Snd::Play("HitThud", 1, 0.4f);
}

void WorldView::OnSlam(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.DustRing(p, 2);
  fx.Dust(p, 8, 2);
  feel.Shake(0.5f);
  Snd::Play("HitThud", 1, 0.5f);
}

// How far from a place that a boss marks the rider is hit.
float WorldView::HarmAt(Vec2 marked) const {
  for (const Falling& falling : w->bossFx->falling) {
    if (DistSq(falling.pos, marked) < 0.0001f) return falling.Reach();
  }
  constexpr float ofShots = 0.8f;  // that go there, or leave from there
  const float blow = w->boss ? MarkedReach(w->boss->state) : 0;
  return blow > 0 ? blow : ofShots;
}

void WorldView::OnTarget(const SimEvent& e) {
  warnings.Warn(e.pos, HarmAt(e.pos), std::max(0.3f, e.value));
}

// Where the shot will pass, as far as the wall.
void WorldView::OnLane(const SimEvent& e) {
  const Vec2 d = e.dir, end = w->SightEnd(e.pos, d, 40, false);
  const float length = Dist(e.pos, end), life = std::max(0.3f, e.value);
  const auto warn = [&](const Sprite* sprite, Vec2 at, float first, float last) -> Effects::Fx& {
    Effects::Fx& f = fx.New(at, sprite, life, GroundFx);
    f.c0.a = first, f.c1.a = last;
    f.warns = true;
    return f;
  };
  const auto band = [&](float aside, float wide, Color c) {
    Effects::Fx& f = warn(Art::White(), Lerp(e.pos, end, 0.5f) + Vec2{-d.y, d.x} * aside, 0, 0);
    f.item.angle = Angle(d);
    f.stretch = {length, wide};
    f.c0 = f.c1 = c;
  };
  constexpr float half = 0.55f, pixel = 1 / 32.f, step = 1.1f;
  band(0, 2 * half, {0.9f, 0.2f, 0.12f, 0.14f});
  for (const float side : {-1.f, 1.f}) {
    band(side * half, 2 * pixel, {0.9f, 0.2f, 0.12f, 0.9f});
    band(side * (half + 1.5f * pixel), pixel, {0.2f, 0.03f, 0.05f, 0.8f});
  }
  for (float at = step / 2; at < length; at += step) {
    warn(Signs::Pointing(Signs::Mark::Chevron, d), e.pos + d * at, 0.45f, 1);
  }
  Snd::Play("HammerCock", 0.5f, 0.7f);
}

void WorldView::OnThrow(const ThrowEvent& e) {
  const Vec2 p = e.from;
  Snd::Play("KnifeSwish", 0.45f, 1.1f, 0.12f);
  if (Dist(p, w->player.pos) > 0.1f) {
    Recoil(w->enemies, p);
  } else if (e.what == ThrowEvent::Wolf) {
    Snd::Play("Growl", 0.7f, 1.2f, 0.06f);
    fx.Dust(p, 4, 1);
  }
}

void WorldView::OnRockFall(const SimEvent& e) {
  const Vec2 p = e.pos;
  const Art::Frames& rock = Art::Seq("hz_rock", 2);
  const int order = Order(p.y, 0);
  const Color stone = Stone();
  Effects::Fx& lands = fx.New(p, rock[0], 0.1f, order);
  lands.item.flipX = Chance(0.5f);
  lands.stretch = {1.25f, 0.74f};  // under its own weight
  lands.c0 = lands.c1 = stone;
  lands.done = [this, order, &rock, stone](Effects::Fx& gone) {
    Effects::Fx& cracks = fx.New(gone.pos, rock[1], 0.14f, order);
    cracks.item.flipX = gone.item.flipX;
    cracks.c0 = cracks.c1 = stone;
    cracks.done = [this, stone](Effects::Fx& broken) {
      const Vec2 lies = broken.pos;
      fx.Debris(lies, "hz_shard", stone, 6, 2.5f);
      fx.Dust(lies, 5, 1.2f);
    };
  };
  Effects::Fx& shadow = fx.New(p, Art::Get("fx_shadow"), 0.3f, ShadowOrder);
  shadow.c1 = Faded(shadow.c0);
  fx.DustRing(p, 3);
  fx.Dust(p, 9, 2.2f);
  fx.Debris(p, "fx_chip", stone, 8, 5);
  feel.Shake(0.3f);
  Snd::Play("HitThud", 0.9f, 0.55f);
}

void WorldView::OnRally(const SimEvent& e) {
  const Vec2 p = e.pos;
  const float life = 0.6f + 0.05f * float(e.text.size());
  if (time >= shoutEnds) {  // of two that call at once one is heard
    shoutEnds = time + life;
    Says(Whose(p + Up * 0.45f), OverHead(p + Up * 0.45f, 0.3f), e.text, {1, 0.88f, 0.66f, 1}, 0.9f, life);
  }
  fx.Flash(p + Up * 0.5f, 5, {1, 0.7f, 0.3f, 0.16f}, 0.4f, GroundFx);  // more would dye all his men
  Snd::Play("Cue", 0.6f, 1.1f);
}

// Goes along with whom it warns of, who is in sight. In a group one is enough: each has his red edge.
void WorldView::Mark(Vec2 torso, Color c, float life, float rise) {
  const Enemy* who = Whose(torso);
  if (!who || !seen.Contains(torso) || fx.Marked(torso)) return;
  Effects::Fx& mark = fx.Words(OverHead(torso, 0.45f), "!", c, 1.6f, life, rise);
  mark.mark = true;
  mark.speaker = who;
  mark.heard = who->pos;
}

void WorldView::OnTelegraph(const SimEvent& e) {
  const Vec2 p = e.pos;
  for (const Enemy* enemy : w->enemies) {
    const auto it = DistSq(Torso(*enemy), p) < 0.01f ? actors.find(enemy->id) : actors.end();
    if (it != actors.end()) it->second->warned = e.value;
  }
  Snd::Play("Alert", 0.4f, 1, 0.08f, 0.06f);
  Mark(p, {1, 0.25f, 0.15f, 1}, 0.45f, 0.2f);
  fx.Flash(p, 1.8f, {1, 0.4f, 0.3f, 0.12f}, 0.2f, GroundFx);  // on him it would hide his colours
}

void WorldView::OnSpawn() {
  Snd::Play("Sand", 0.25f);
}

void WorldView::OnFire(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("Whoosh", 0.8f, 0.6f);
  if (w->SolidAt(p)) return;                                   // in a wall nothing burns
  fx.Flash(p, 3.5f, {1, 0.5f, 0.15f, 0.25f}, 0.3f, GroundFx);  // more would hide the flames
  fx.Embers(p + Up * 0.3f, 6, {0.6f, 1.8f}, -2);
}

void WorldView::OnBite(const BiteEvent& e) {
  const bool trap = e.what == BiteEvent::TrapShuts;
  Snd::Play(trap ? "KnifeHit" : "KnifeSwish", 0.6f, 0.9f);
  if (!trap) return;
  fx.Puff(e.at, "fx_spark", {}, 0.15f, {}, 2, 2);
  feel.Shake(0.2f);
}

void WorldView::OnSwipe() {
  Snd::Play("Whoosh", 1, 0.5f);
  feel.Shake(0.3f);
}

void WorldView::OnCharge(const ChargeEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  switch (e.what) {
    case ChargeEvent::SetsOff:
      for (int i = 0; i < 8; i++) fx.Dust(p + Disc() * 0.6f, 2, 1.2f, -d);
      Snd::Play("Roar", 0.8f, 0.7f);
      Snd::Play("Whoosh", 1, 0.6f);
      Snd::Play("HitThud", 0.7f, 0.6f);
      feel.Shake(0.5f);
      break;
    case ChargeEvent::Rams:
      for (int i = 0; i < 5; i++) fx.Dust(p + Disc() * 0.4f, 2, 1.1f, d * 2);
      Snd::Play("HitThud", 0.9f, 0.7f, 0.1f);
      Snd::Play("MeleeBonk", 0.5f, 0.7f, 0.1f);
      feel.Shake(0.35f);
      fx.DustRing(p, 2);
      break;
    case ChargeEvent::Ends:
      for (int i = 0; i < 6; i++) fx.Dust(p + Disc() * 0.5f, 2, 1.1f, Disc());
      Snd::Play("Whoosh", 0.6f, 0.8f);
      break;
  }
}

// What a boss calls out stays over his hat, wherever he runs.
bool WorldView::BossSays(const SimEvent& e, float life) {
  for (const Enemy* boss : w->enemies) {
    const Vec2 up = e.pos - boss->pos;
    if (!boss->def->boss || boss->dead || std::abs(up.x) > 0.3f || up.y < 2 || up.y > 3.3f) continue;
    Says(boss, OverHead(Torso(*boss), 0.2f), e.text, {1, 0.94f, 0.8f, 1}, 0.85f, life);
    return true;
  }
  return false;
}

void WorldView::Says(const Enemy* who, Vec2 at, std::string_view text, Color c, float size, float life) {
  if (!who || !seen.Contains(Torso(*who))) return;  // words belong to somebody
  Effects::Fx& words = fx.Words(at, text, c, size, life, 0);
  words.said = true;
  words.speaker = who;
  words.heard = who->pos;
}

void WorldView::OnOrder(const SimEvent& e) {
  BossSays(e, std::max(1.2f, e.value));
  Snd::Play("Cue", 0.8f);
}

void WorldView::OnAlert(const AlertEvent& e) {
  const Vec2 p = e.at;
  Mark(p, {1, 0.3f, 0.2f, 1}, std::max(0.6f, e.seconds), 0.15f);
  if (e.kind == AlertEvent::Fuse) {
    Snd::Play("Fuse", 0.7f, 1.3f, 0.1f);
    for (int i = 0; i < 5; i++) {
      fx.Puff(p + Up * 0.3f, "px", {1, 0.85f, 0.35f, 1}, 0.3f, Disc() * 1.5f + Up, 0.5f, 0.15f, Above);
    }
  } else if (e.kind == AlertEvent::Growl) {
    Snd::Play("Growl", 0.7f, 0.7f, 0.1f);
  } else {
    Snd::Play("KnifeSwish", 0.55f, 1.6f, 0.1f);
    fx.Puff(p + Up * 0.1f, "fx_glint", {1, 1, 0.9f, 1}, 0.35f, {}, 1.5f, 1, Above);
  }
}

void WorldView::OnShock(const SimEvent& e) {
  warnings.Spread(e.pos, e.value, std::max(0.1f, e.dir.x));
  Snd::Play("HitThud", 0.8f, 0.5f, 0.05f);
}

void WorldView::OnDaze(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.Words(p + Up * 2.6f, "DAZED", {1, 1, 0.6f, 1}, 1.2f, std::max(1.f, e.value), 0.2f);
  for (int j = 0; j < 6; j++) {
    fx.Puff(p + Up * 2.1f + Disc() * 0.6f, "fx_glint", {1, 1, 0.6f, 1}, 0.15f * float(j) + 0.5f * e.value,
            Disc() * 0.4f, 1.2f, 0.6f, Above);
  }
}

// Where its picture has the snout.
WorldView::Snout WorldView::SnoutOf(const Actor& a) {
  // As shares of what is seen of it.
  constexpr Snout aside{{0.97f, 0.45f}, -8}, front{{0.8f, 0.1f}, -60}, back{{0.88f, 0.9f}, 60};
  const Snout& snout = Art::FromSide(a.looks, true) ? aside : a.looks.y < 0 ? front : back;
  const Engine::Sprite& art = *a.body.sprite;
  const Vec2 at =
      Vec2{art.visible.x + art.visible.w * snout.at.x, art.visible.y + art.visible.h * snout.at.y} - art.pivot;
  const float side = a.body.flipX ? -1.f : 1.f;
  return {Vec2{side * at.x * a.body.scale.x, at.y * a.body.scale.y} * (1 / art.perUnit), snout.heads};
}

// Teeth before its snout.
bool WorldView::Snap(const Enemy& e) {
  const auto it = actors.find(e.id);
  if (it == actors.end() || !it->second->body.sprite) return false;
  const Actor& a = *it->second;
  const Snout snout = SnoutOf(a);
  const float side = a.body.flipX ? -1.f : 1.f;
  const Vec2 ahead = Direction(snout.heads);
  return fx.Play(e.pos + snout.at + Vec2{side * ahead.x, ahead.y} * 0.2f, "fx_bite", 4, 0.1f, Above, 1,
                 side * snout.heads, a.body.flipX);
}

void WorldView::OnMaul(const MaulEvent& e) {
  const Vec2 p = e.middle, d = e.dir;
  const Enemy* by = nullptr;
  for (const Enemy* boss : w->enemies) {
    if (boss->def->boss && (!by || DistSq(Torso(*boss), p) < DistSq(Torso(*by), p))) by = boss;
  }
  if (e.around) {
    constexpr int eighths = 8;
    const Art::Frames& all = Art::Seq("fx_whirl", eighths + 2);
    const int from = RoundEven((180 - Angle(d)) / 360 * eighths) + eighths;  // a tail is behind its owner
    Art::Frames frames;
    for (int i = 0; i < eighths; i++) frames.push_back(all[size_t((from + i) % eighths)]);
    frames.insert(frames.end(), all.end() - 2, all.end());
    fx.New(p + Down * 0.3f, frames, WhirlTime * 1.25f, Order(p.y, -30));
    const auto it = by && by->def->animal ? actors.find(by->id) : actors.end();
    if (it != actors.end()) it->second->whirlT = WhirlTime;
  } else if (by && BossArms::Human(*by)) {
    bossArms.Struck(*by);
  } else {
    const float ahead = (Art::FromSide(d, true) ? 0.65f : 0.5f) * e.reach;  // before its nose
    if (!by || !by->def->jaws || !Snap(*by)) fx.Play(p + d * ahead, "fx_claws", 5, 0.24f, Above, 1, 0, d.x < 0);
  }
  Snd::Play("Whoosh", 1, 0.55f, 0.08f);
  feel.Shake(0.25f);
}

void WorldView::OnSpawnMark(const SimEvent& e) {
  // A wave leaves from here, also if whoever stamped has walked on by then.
  const std::vector<Shock>& shocks = w->bossFx->shocks;
  if (std::any_of(shocks.begin(), shocks.end(), [&](const Shock& o) { return o.wait > 0 && o.pos == e.pos; })) {
    fx.Cracks(e.pos, e.value);
  }
  // Who drops in brings his own.
  const bool drops = std::any_of(w->enemies.begin(), w->enemies.end(),
                                 [&](const Enemy* o) { return o->spawnT > 0 && DistSq(o->pos, e.pos) < 0.1f; });
  if (!drops) warnings.Warn(e.pos, 1, e.value);
}

void WorldView::OnSmoke(const SimEvent& e) {
  const Art::Frames& cloud = Art::Seq("fx_smokecloud", 6);
  for (int i = 0; i < 14; i++) {
    const Vec2 at = e.pos + Disc() * 5;
    Art::Frames thrice;
    for (size_t k = 0; k < 18; k++) thrice.push_back(cloud[k % 6]);
    Effects::Fx& f = fx.New(at, thrice, e.value, Above - 5);
    f.c0 = {1, 1, 1, 0.8f};
    f.c1 = {1, 1, 1, 0};
    f.vel = Disc() * 0.3f;
  }
  Snd::Play("Whoosh", 0.8f, 0.6f);
}

void WorldView::OnLasso(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("Whoosh", 0.8f, 1.3f);
  if (e.value <= 0) fx.Rope(p + Up * 0.5f, p + Up * 0.5f + e.dir, 8, {0.85f, 0.7f, 0.45f, 1}, 0.35f);
}

void WorldView::OnBugle() {
  Snd::Play("Cue", 0.9f);
  hud.Banner("CHARGE!", "The cavalry rides", {0.8f, 0.85f, 1, 1}, 1.4f);
}

void WorldView::OnFlash(const SimEvent& e) {
  hud.ScreenFlash({1, 1, 1, 0.95f}, 0.6f);
  Snd::Play("Gunshot", 0.6f, 1.6f);
  fx.Flash(e.pos, 16, {}, 0.5f);
}

void WorldView::OnSlowTime() {
  Snd::Play("Cue", 0.7f, 0.8f);
}

}  // namespace Dravo::View
