#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/world/Boons.h"
#include "sim/world/Bullet.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"
#include "view/base/Snd.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

constexpr float BoardTime = 0.17f;
constexpr float Reels = 0.1f;                // left of the time that he is red: from then on he finds his feet
constexpr float Dive = 0.08f, Land = 0.42f;  // shares of the roll
constexpr float SettleTime = 0.14f;          // from his last step until he stands still
constexpr int FeetTogether = 2;              // of the four frames of a step
constexpr Color Hurt{1, 0.3f, 0.25f, 1}, Pale{1, 0.93f, 0.74f, 1}, Blaze{1, 0.56f, 0.16f, 1};
constexpr float Seldom = 0.4f, Half = 0.5f, Mostly = 0.6f;  // shares of somebody that are covered
constexpr float Narrow = 0.8f;                              // posts hide nobody
constexpr float House = 0.9f;                               // half the width of the least of them
constexpr float AppearsTime = 0.2f;                         // of somebody behind a thing
constexpr float Shimmers = 0.25f, EdgeShimmers = 0.95f;     // so strongly
constexpr Color Foe{1, 0.45f, 0.3f, 1};
constexpr Color Gap{0.06f, 0.03f, 0.05f, 1};  // between him and those around him
// Somebody who stands before the rider as closely as this would hide most of him.
constexpr Vec2 Melee{0.8f, 0.6f};
constexpr int BeforeHands = 8;  // layers that a body and what it holds take up

float Side(Vec2 aim) {
  return aim.x < 0 ? -1 : 1;
}

// Lets show, at one order, only what lies within a thing.
Engine::MaskItem ShapeOf(const SpriteItem& thing, int order) {
  Engine::MaskItem shape;
  static_cast<Engine::Place&>(shape) = thing;
  shape.sprite = thing.sprite;
  if (thing.flipX) shape.scale.x = -shape.scale.x;
  if (thing.flipY) shape.scale.y = -shape.scale.y;
  shape.from = shape.to = order;
  return shape;
}

// A mask counts for all that is drawn at its order. Edges and insides, of enemies and of the rider, have every fourth
// order to themselves, or they would mix where two things stand almost side by side.
enum Shimmer { FoeEdge, FoeInside, RiderEdge, RiderInside };
int OrderOver(const SpriteItem& thing, int kind) {
  const int next = thing.order + 1;
  return next + ((kind - next) & 3);
}

}  // namespace

std::string_view WorldView::StepSound() const {
  switch (w->CurBiome().biome) {
    case Biome::Town:
    case Biome::Bayou:
      return "Step_wood";
    case Biome::Forest:
    case Biome::Plantation:
      return "Step_grass";
    case Biome::City:
    case Biome::Mine:
      return "Step_stone";
    default:
      return "Step_dirt";
  }
}

// A rider who wears one of the hats of the outfit is drawn in it.
std::string_view WorldView::HeroSkin() const {
  const Player& p = w->player;
  for (size_t i = 0; i < p.hero->hatOpts.size(); i++) {
    for (const RelicDef* relic : p.relics) {
      if (relic->id != p.hero->hatOpts[i]) continue;
      const Id skin = Intern(p.hero->sprite + "H" + std::to_string(i + 1));
      if (Art::Char(skin, Down, Art::Stand)) return skin;
    }
  }
  return p.hero->sprite;
}

void WorldView::SyncPlayer(float dt) {
  const Player& p = w->player;
  Actor& a = Get(p.id);
  a.extra.on = a.tag.on = a.tag2.on = a.line.on = false;
  for (SpriteItem* item : HeroHands()) item->on = false;

  const Prop* in = p.cart ? p.cart : p.boat;
  Vec2 at = p.pos;
  if (in) {
    if (!wasIn) {
      boardFrom = viewPos - p.pos;
      boardT = Length(boardFrom) > 3 ? 0 : BoardTime;
    }
    boardT = std::max(0.f, boardT - dt);
    const float k = boardT / BoardTime;
    at = p.pos + Up * SeatLift(*in) + boardFrom * k;
    if (boardT > 0) at.y += 0.4f * std::sin((1 - k) * Pi);
    at.y += Rumble(*in);
  }
  wasIn = in;
  const Vec2 real = at;
  at.y += MountLift();

  if (w->playerDead) {
    HeroDead(a, at, dt);
  } else if (p.fallT > 0) {
    HeroFalls(a, at);
  } else {
    HeroBody(a, at, dt);
  }

  SyncMount(a, real, dt);
  if (in) {
    // Into the seat: between the back of the vehicle and its front. Who goes down there falls over the side.
    const int front = Order(in->pos.y + (Across(*in) ? -0.3f : -0.56f), 0),
              seat = w->playerDead || p.downT > 0 ? front + 1 : Order(in->pos.y + SeatLift(*in), 0) - 3;
    const int held = p.aim.y < 0.45f ? front + 3 : seat - 2, shift = held - a.extra.order;
    a.body.order = seat;
    a.shadow.on = false;
    for (SpriteItem* item : {&a.extra, &a.tag, &a.tag2}) item->order += shift;
    for (SpriteItem* item : HeroHands()) item->order += shift;
  }
  if (p.downT > 0 && !w->playerDead) {
    const float k = Clamp01(p.downT / 0.15f);
    a.body.sprite = Art::CharDeath(HeroSkin(), p.aim, RoundEven(4 * k));
    a.body.color = {0.8f, 0.8f, 0.86f, 1};
    if (p.horseT > 0) a.body.order += 4;  // across the saddle
    a.extra.on = a.tag.on = a.tag2.on = a.line.on = false;
    for (SpriteItem* item : HeroHands()) item->on = false;
  }
  viewPos = p.pos + (in ? Up * SeatLift(*in) : Vec2{});
  for (const SpriteItem* item : HeroHands()) {
    if (item->on) scene->Draw(*item);
  }
}

void WorldView::HeroDead(Actor& a, Vec2 at, float dt) {
  const Player& p = w->player;
  if (deadT == 0) fx.Dust(at, 6, 1.2f);
  deadT += std::max(Engine::Delta() / 2, dt);
  const float k = Clamp01(deadT / 0.45f), side = Side(p.aim);
  const std::string_view skin = HeroSkin();
  a.at = at;
  a.lift = {};
  a.body.angle = 0;
  a.body.scale = {1, 1};
  a.body.color = {};
  a.body.sprite = Art::CharDeath(skin, p.aim, std::min(int(deadT / 0.11f), 4));
  if (!a.body.sprite) {
    a.body.sprite = Art::Char(skin, {side, -0.2f}, Art::Stand);
    a.body.angle = k * side * 90;
    a.lift = {-0.5f * k * side, 0.5f * std::sin(k * Pi)};
  }
  a.body.order = Order(at.y, 0);
  SetFlash(a, (1 - k) * 0.5f, Hurt);
  Shadow(a, at, 1.2f + k, 0);
  // Out of his hand, once round and flat on the ground.
  const Vec2 held{0.22f * side, 0.42f}, lies{1.1f * side, 0.05f};
  Show(a.extra, Art::Get(p.W().def->Sprite()), at + Lerp(held, lies, k) + Up * (0.6f * std::sin(k * Pi)),
       a.body.order - 1);
  a.extra.angle = Lerp(Angle(p.aim), side < 0 ? 540 : 360, k);
  a.extra.flipY = side < 0;
  a.extra.scale = {1, 1};
}

void WorldView::HeroFalls(Actor& a, Vec2 at) {
  const Player& p = w->player;
  const float v = Clamp01(1 - p.fallT), rise = Clamp01(v / 0.16f), drop = Clamp01((v - 0.16f) / 0.7f);
  const float d = drop * drop, size = 1 - 0.88f * std::min(d, 1.f), grey = 1 - 0.85f * d;
  a.at = at;
  a.body.sprite = Art::Char(HeroSkin(), p.rollDir, Art::Hurt);
  a.body.angle = -d * Side(p.rollDir) * 400;
  a.body.scale = {size, size};
  a.lift = {0, 0.22f * std::sin(rise * Pi / 2) * (1 - d) - 0.35f * d + 0.3f * (1 - size)};
  a.body.color = {grey, grey, grey, v < 0.88f ? 1 : Clamp01((1 - v) / 0.12f)};
  a.body.order = Order(at.y, 0);
  a.shadow.on = false;
  SetFlash(a, 0, {});
}

// The dive and the tumble after it. Returns how high the rider is off the ground.
float WorldView::HeroRolls(Actor& a, Vec2 at, std::string_view skin, float dt) {
  const Player& p = w->player;
  const float k = 1 - p.rollT / std::max(p.rollTotal, 0.01f);
  const float after = (k - Land) / (1 - Land);
  constexpr int gathers = 0, dives = 1, last = 6;
  const int frame = k < Dive ? gathers : k < Land ? dives : std::min(int(after * (last - dives)) + dives + 1, last);
  const float arc = k < Land ? std::sin(Clamp01((k - Dive) / (Land - Dive)) * Pi) : 0;
  if (k >= Land && !diveDown) {
    fx.Dust(at + p.rollDir * 0.2f, 5, 0.9f, p.rollDir * 1.5f);
    Snd::Play(StepSound(), 0.3f, 0.7f, 0.1f);
  }
  diveDown = k >= Land;
  a.body.sprite = Art::CharRoll(skin, p.rollDir, frame);
  a.lift = {0, 0.3f * arc + (diveDown ? 0.1f * std::sin(after * Pi) : 0)};
  a.ghostT -= dt;
  if (a.ghostT <= 0) {
    a.ghostT = 0.035f;
    fx.Ghost(Body(a), {0.98f, 0.9f, 0.72f, 0.3f}, 0.22f);
    if (diveDown) fx.Dust(at, 1, 0.7f, p.rollDir * -0.8f);
  }
  return arc;
}

// In a melee he is drawn before whoever, or whatever weapon, would hide him.
int WorldView::HeroOrder(Vec2 at) const {
  int order = Order(at.y, 0);
  for (const Enemy* e : w->enemies) {
    const auto it = actors.find(e->id);
    if (e->def->boss) order = bossArms.Before(*e, at, order);
    if (e->def->boss || !e->Touchable() || it == actors.end()) continue;
    const Vec2 off = at - it->second->at, reach = Melee * float(e->def->scale);
    if (off.y >= 0 && off.y < reach.y && std::abs(off.x) < reach.x) {
      order = std::max(order, it->second->body.order + BeforeHands);
    }
  }
  return order;
}

void WorldView::HeroBody(Actor& a, Vec2 at, float dt) {
  const Player& p = w->player;
  const std::string_view skin = HeroSkin();
  const bool riding = p.cart || p.boat || p.horseT > 0 || p.chargeT > 0;
  const bool afoot = !p.Rolling() && !riding && !Stands(), goes = afoot && LengthSq(p.vel) > 0.5f;
  a.moveT = goes ? 1 : (int(a.walkT) & 3) == FeetTogether ? 0 : a.moveT;  // he ends his step before he stands
  const bool walking = afoot && a.moveT > 0;
  a.landT = walking ? SettleTime : std::max(0.f, a.landT - dt);
  if (!goes && walking) {
    a.walkT = std::fmod(a.walkT + 22 * dt, 8.f);
  } else if (goes) {
    a.stride = Art::StrideOf(p.aim, p.vel);
    const float way = a.stride.backwards ? -1 : 1;
    a.walkT = std::fmod(a.walkT + 8 + way * dt * 18 * Clamp(Length(p.vel) / 5, 0.6f, 1.4f), 8.f);
  }

  a.at = at;
  a.lift = {};
  a.body.angle = 0;
  a.body.scale = {1, 1};
  a.body.order = HeroOrder(at);
  float lift = 0;
  if (p.Rolling()) {
    lift = HeroRolls(a, at, skin, dt);
  } else {
    const float jolted = walking ? 0.65f : 0.5f;  // whoever walks walks on
    heroFrame = p.flash > Reels               ? Art::Hurt
                : p.flash > 0                 ? Art::Hurt2
                : recoil > jolted             ? Art::Fire
                : walking                     ? a.stride.first + (int(a.walkT) & 7)
                : recoil > 0                  ? Art::Fire2
                : a.landT > 0                 ? Art::Ready
                : w->enemies.empty()          ? Art::Rest(1.3 * time)
                : std::fmod(time, 1.5) < 0.75 ? Art::Idle
                                              : Art::Stand;
    a.body.sprite = Art::Char(skin, p.aim, heroFrame);
  }
  if (goes) {
    const int step = int(a.walkT) & 7;
    if (step != a.lastStep && (step & 3) == 0) {
      fx.Dust(at + Up * 0.05f, 1, 0.5f, Normalized(p.vel) * -0.6f);
      Snd::Play(StepSound(), 0.16f, 1, 0.12f);
    }
    a.lastStep = step;
  }
  Shadow(a, at, 1.2f, lift);

  // Not while he reddens: pale as well, he would be lost among the shots.
  const bool blinks = p.iframes > 0 && p.flash <= 0 && !p.Rolling() && p.chargeT <= 0 && w->introT <= 0;
  a.body.color = lights.OnFigures(a.at).Fade(blinks && !(Beat(time, 18) & 1) ? 0.5f : 1);
  if (p.flash > 0) {
    SetFlash(a, 0.55f, Hurt);
  } else {
    SetFlash(a, 0.26f * fx.Blazing(a.at), Blaze);
  }
  recoil = std::max(0.f, recoil - 7 * dt);
  spin = std::max(0.f, spin - dt);
  if (!p.Rolling() && !w->run.town) HeroWeapon(a, at, dt);
}

// Friends' horses come and go through the gate in which he may stand. It lies west of the room: they keep to two lanes,
// one for each way, beside him and off its walls.
void WorldView::KeepLane(Actor& horse, bool comes) const {
  if (!w->voss) return;
  constexpr float apart = 0.7f, rim = 0.2f, leap = 0.3f;
  constexpr float fansOut = 1.2f, free = 3.2f;  // behind the gate: from there on it runs where it likes
  const float past = (horse.at.x - w->voss->entry.x) * w->voss->inward.x;
  if (past >= free) return;
  const Int2 door{FloorInt(w->voss->door.x), FloorInt(w->voss->door.y)};
  int low = door.y, high = door.y + 1;
  while (w->map->Get(door.x, low - 1) == Tile::Floor) low--;
  while (w->map->Get(door.x, high) == Tile::Floor) high++;
  const float front = float(low) + rim, back = float(high) - rim - leap, hero = w->player.pos.y;
  float in = front, out = back;
  if (back - hero > 2 * apart) {
    in = hero + apart;
  } else if (hero - front > 2 * apart) {
    in = hero - apart, out = front;
  }
  horse.at.y = Lerp(horse.at.y, comes ? in : out, Smooth(Clamp01((free - past) / (free - fansOut))));
}

// Where somebody of plain size is seen.
Engine::Rect WorldView::FigureAt(Vec2 feet) {
  constexpr float wide = 0.7f, tall = 1.25f;
  return {feet.x - wide / 2, feet.y, wide, tall};
}

// The share of him that lies behind what is visible of a thing.
float WorldView::Covered(const SpriteItem& thing, const Engine::Rect& who) {
  const Engine::Rect shape = Shape(thing);
  const float x = std::min(shape.Right(), who.Right()) - std::max(shape.x, who.x);
  const float y = std::min(shape.Top(), who.Top()) - std::max(shape.y, who.y);
  return std::max(x, 0.f) * std::max(y, 0.f) / (who.w * who.h);
}

// Who may be lost behind something: the rider and whoever is after him.
void WorldView::FindHidden() {
  mayBeLost.clear();
  const auto add = [&](int id, const Enemy* boss = nullptr) {
    const auto it = actors.find(id);
    if (it == actors.end() || !it->second->body.on || !it->second->body.sprite) return;
    if (seen.Contains(it->second->at)) mayBeLost.push_back({it->second.get(), boss});
  };
  if (w->player.fallT <= 0) add(w->player.id);
  for (const Enemy* e : w->enemies) {
    if (!e->hidden && e->spawnT <= 0) add(e->id, e->def->boss ? e : nullptr);
  }
}

// Whoever is lost shimmers through what stands before him, which stays whole: his shape lies over it, pale, or red if
// he is an enemy.
void WorldView::ShineThrough(const SpriteItem& thing) {
  if (!thing.on || !thing.sprite || thing.color.a <= 0 || Shape(thing).w < Narrow) return;
  const Actor* rider = &Get(w->player.id);
  float riders = 0, foes = 0;
  for (Hidden& one : mayBeLost) {
    const Actor& who = *one.who;
    const Engine::Rect shown = one.boss ? Shape(Body(who)) : FigureAt(who.at + who.lift);
    const float share = thing.order > who.body.order ? Covered(thing, shown) : 0;
    one.covered = std::max(one.covered, share);
    if (share <= 0 || who.appears <= 0) continue;
    float& most = &who == rider ? riders : foes;
    most = std::max(most, who.appears);
    const int edge = &who == rider ? RiderEdge : FoeEdge;
    MaskBody(one, OrderOver(thing, edge), OrderOver(thing, edge + 1));
  }
  const auto shimmer = [&](float shown, const Color& c, int kind) {
    SpriteItem over = thing;
    over.insideMask = true;
    over.flash = 1, over.flashColor = c;
    over.burns = true;  // a foe in the dark, too
    for (const float strength : {EdgeShimmers, Shimmers}) {
      over.order = OrderOver(thing, kind++);
      over.color = Color().Fade(strength * Smooth(shown));
      scene->Draw(over);
    }
  };
  if (foes > 0) shimmer(foes, Foe, FoeEdge);
  if (riders > 0) shimmer(riders, Pale, RiderEdge);
}

// At one order his edge, one pixel wide, and at the other he himself, both with what he holds.
void WorldView::MaskBody(const Hidden& one, int edgeOrder, int insideOrder) {
  constexpr float pixel = 1 / 32.f;
  std::vector<SpriteItem> parts{Body(*one.who), one.who->extra};
  if (one.boss) {
    for (const SpriteItem& part : bossArms.Parts(*one.boss)) parts.push_back(part);
  }
  if (one.who == &Get(w->player.id)) {
    for (const SpriteItem* held : HeroHands()) parts.push_back(*held);
  }
  std::erase_if(parts, [](const SpriteItem& part) { return !part.on; });
  for (const SpriteItem& part : parts) {
    for (const Vec2 side : {Up, Down, Vec2{1, 0}, Vec2{-1, 0}}) {
      Engine::MaskItem edge = ShapeOf(part, edgeOrder);
      edge.pos = edge.pos + side * pixel;
      scene->Draw(edge);
    }
  }
  for (const SpriteItem& part : parts) {
    Engine::MaskItem inside = ShapeOf(part, edgeOrder);
    inside.hole = true;
    scene->Draw(inside);
    scene->Draw(ShapeOf(part, insideOrder));
  }
}

// A shot behind a house is fainter than one before it.
void WorldView::DimShots(const Engine::Rect& house, float from) {
  for (const Bullet* b : w->bullets) {
    if (b->pos.y <= from || !house.Contains(b->pos)) continue;
    const auto it = actors.find(b->id);
    if (it == actors.end()) continue;
    it->second->body.color.a *= 0.65f;
    if (!b->enemy) it->second->glow.color.a *= 0.4f;
  }
}

// Low over the ground, a shot passes behind a wagon and not over its roof. Those near a rider who is behind it himself
// stay in sight.
void WorldView::HideShots(const SpriteItem& wagon) {
  constexpr float height = 0.45f, around = 2;
  const Engine::Rect shape = Shape(wagon);
  const Vec2 rider = w->player.pos;
  const bool behind = rider.y > wagon.pos.y && rider.y < shape.Top() + around && rider.x > shape.x - around &&
                      rider.x < shape.Right() + around;
  if (behind) return;
  for (const Bullet* b : w->bullets) {
    if (b->pos.y - height <= wagon.pos.y || !shape.Contains(b->pos)) continue;
    const auto it = actors.find(b->id);
    if (it == actors.end()) continue;
    SpriteItem &body = it->second->body, &glow = it->second->glow;
    body.order = std::min(body.order, wagon.order - 1);
    glow.order = std::min(glow.order, wagon.order - 2);
  }
}

void WorldView::LetThrough(float dt) {
  FindHidden();
  for (const Prop* p : w->props) {
    const auto it = actors.find(p->id);
    if (it == actors.end()) continue;
    const SpriteItem& body = it->second->body;
    if (p == w->player.cart || p == w->player.boat || !body.sprite) continue;
    const SpriteItem thing = Body(*it->second);
    ShineThrough(thing);
    const bool wagon = p->kind == PropKind::Wagon || p->art == "boxcar";
    if (wagon) HideShots(thing);
    if (p->half.x >= House && !wagon) DimShots(Shape(thing), p->pos.y);
  }
  for (HutView& hut : huts) ShineThrough(hut.roof);
  // He is shown until he has come well out from behind. The rider is shown sooner: one must not lose oneself.
  const Actor* rider = &Get(w->player.id);
  for (const Hidden& one : mayBeLost) {
    Actor& who = *one.who;
    who.lost = one.covered > (who.lost ? Seldom : &who == rider ? Half : Mostly);
    who.appears = MoveTowards(who.appears, who.lost ? 1 : 0, dt / AppearsTime);
  }
}

// A pale edge, one pixel wide, sets him off from any ground; among others a dark one around it, too. Through a boss he
// is seen in his own colours.
void WorldView::ShowHero() {
  const auto it = actors.find(w->player.id);
  if (it == actors.end() || w->playerDead || w->player.fallT > 0) return;
  SpriteItem body = Body(*it->second);
  if (!body.on || !body.sprite) return;
  if (body.color.a == 1) {  // when he blinks it would shine through him
    const float crowded = it->second->before;
    Edge(body, Pale.Fade(std::lerp(0.8f, 1.f, crowded)));
    for (const Vec2 side : {Up, Down, Vec2{1, 0}, Vec2{-1, 0}}) {
      if (crowded > 0) DrawRim(body, body.order - 2, side * 2, Gap.Fade(crowded));
    }
  }

  for (const Enemy* e : w->enemies) {
    const auto boss = e->def->boss && e->pos.y <= w->player.pos.y ? actors.find(e->id) : actors.end();
    if (boss == actors.end()) continue;
    const SpriteItem thing = Body(*boss->second);
    if (!thing.on || !thing.sprite || thing.order <= body.order || Covered(thing, FigureAt(body.pos)) < Seldom)
      continue;
    scene->Draw(ShapeOf(thing, ShapeOrder));
    body.insideMask = true;
  }
  if (!body.insideMask) return;
  body.order = ShapeOrder;
  body.color.a *= 0.6f;
  scene->Draw(body);
}

}  // namespace Dravo::View
