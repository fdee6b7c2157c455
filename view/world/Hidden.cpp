#include "view/world/Hidden.h"

#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "view/world/Hero.h"

namespace Dravo::View {

namespace {

constexpr float Seldom = 0.4f, Half = 0.5f, Mostly = 0.6f;  // shares of somebody that are covered
constexpr float Narrow = 0.8f;                              // posts hide nobody
constexpr float AppearsTime = 0.2f;                         // of somebody behind a thing
constexpr float Shimmers = 0.25f, EdgeShimmers = 0.95f;     // so strongly
constexpr Color Red{1, 0.45f, 0.3f, 1}, Pale{1, 0.93f, 0.74f, 1};
constexpr Color Gap{0.06f, 0.03f, 0.05f, 1};  // between him and those around him

// Lets show, at one order, only what lies within a thing.
Engine::MaskItem ShapeOf(const SpriteItem& thing, int order) {
  Engine::MaskItem shape;
  static_cast<Engine::Transform&>(shape) = thing;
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

// Where somebody of plain size is seen.
Engine::Rect Hidden::FigureAt(Vec2 feet) {
  constexpr float wide = 0.7f, tall = 1.25f;
  return {feet.x - wide / 2, feet.y, wide, tall};
}

// The share of him that lies behind what is visible of a thing.
float Hidden::Covered(const SpriteItem& thing, const Engine::Rect& who) {
  const Engine::Rect shape = Shape(thing);
  const float x = std::min(shape.Right(), who.Right()) - std::max(shape.x, who.x);
  const float y = std::min(shape.Top(), who.Top()) - std::max(shape.y, who.y);
  return std::max(x, 0.f) * std::max(y, 0.f) / (who.w * who.h);
}

// Who may be lost behind something: the rider, whoever is after him, and set traps.
void Hidden::Find() {
  mayBeLost.clear();
  const auto add = [&](int id, bool plain, const Enemy* boss = nullptr) {
    Figure* a = FindVisible(id);
    if (!a || !viewRect.Contains(a->at)) return;
    mayBeLost.push_back({a, plain ? FigureAt(a->at + a->lift) : Shape(Body(*a)), boss});
  };
  if (w->player.fallT <= 0) add(w->player.id, true);
  for (const Enemy* e : w->enemies) {
    const bool boss = e->def->boss;
    if (!e->hidden && e->spawnT <= 0) add(e->id, !boss, boss ? e : nullptr);
  }
  for (const Hazard* h : w->hazards) {
    if (h->kind == HazardKind::Trap && !h->sprung) add(h->id, false);
  }
}

// Whoever is lost shimmers through what stands before him, which stays whole: his shape lies over it, pale, or red if
// he is an enemy.
void Hidden::ShineThrough(const SpriteItem& thing) {
  if (!thing.on || !thing.sprite || thing.color.a <= 0 || Shape(thing).w < Narrow) return;
  const Figure* rider = &hero.Self();
  float riders = 0, foes = 0;
  for (Person& one : mayBeLost) {
    const Figure& who = *one.who;
    const float share = thing.order > who.body.order ? Covered(thing, one.shape) : 0;
    one.covered = std::max(one.covered, share);
    if (share <= 0 || who.silhouette <= 0) continue;
    float& most = &who == rider ? riders : foes;
    most = std::max(most, who.silhouette);
    const int edge = &who == rider ? RiderEdge : FoeEdge;
    MaskBody(one, OrderOver(thing, edge), OrderOver(thing, edge + 1));
  }
  const auto shimmer = [&](float shown, const Color& c, int kind) {
    SpriteItem over = thing;
    over.insideMask = true;
    over.flash = 1, over.flashColor = c;
    over.unlit = true;  // a foe in the dark, too
    for (const float strength : {EdgeShimmers, Shimmers}) {
      over.order = OrderOver(thing, kind++);
      over.color = Color().Fade(strength * Smooth(shown));
      scene->Draw(over);
    }
  };
  if (foes > 0) shimmer(foes, Red, FoeEdge);
  if (riders > 0) shimmer(riders, Pale, RiderEdge);
}

// At one order his edge, one pixel wide, and at the other he himself, both with what he holds.
void Hidden::MaskBody(const Person& one, int edgeOrder, int insideOrder) {
  constexpr float pixel = 1 / 32.f;
  std::vector<SpriteItem> parts{Body(*one.who), one.who->extra};
  if (one.boss) {
    for (const SpriteItem& part : bossArms.Parts(*one.boss)) parts.push_back(part);
  }
  if (one.who == &hero.Self()) {
    for (const SpriteItem* held : hero.Hands()) parts.push_back(*held);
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

void Hidden::LetThrough(float dt) {
  Find();
  for (const Prop* p : w->props) {
    const Figure* a = Painter::Find(p->id);
    if (!a || !a->body.sprite || p == w->player.cart || p == w->player.boat) continue;
    ShineThrough(Body(*a));
  }
  for (const Huts::Hut& hut : huts.All()) ShineThrough(hut.roof);
  // He is shown until he has come well out from behind. The rider is shown sooner: one must not lose oneself.
  const Figure* rider = &hero.Self();
  for (const Person& one : mayBeLost) {
    Figure& who = *one.who;
    who.occluded = one.covered > (who.occluded ? Seldom : &who == rider ? Half : Mostly);
    who.silhouette = MoveTowards(who.silhouette, who.occluded ? 1 : 0, dt / AppearsTime);
  }
}

// A pale edge, one pixel wide, sets him off from any ground; among others a dark one around it, too. Through a boss he
// is seen in his own colours.
void Hidden::ShowRider() {
  const Figure* a = Painter::Find(w->player.id);
  if (!a || w->playerDead || w->player.fallT > 0) return;
  SpriteItem body = Body(*a);
  if (!body.on || !body.sprite) return;
  if (body.color.a == 1) {  // when he blinks it would shine through him
    const float crowded = hero.Self().crowded;
    DrawEdge(*scene, body, Pale.Fade(std::lerp(0.8f, 1.f, crowded)), body.order - 1);
    for (const Vec2 side : {Up, Down, Vec2{1, 0}, Vec2{-1, 0}}) {
      if (crowded > 0) DrawRim(body, body.order - 2, side * 2, Gap.Fade(crowded));
    }
  }

  for (const Enemy* e : w->enemies) {
    const Figure* boss = e->def->boss && e->pos.y <= w->player.pos.y ? Painter::Find(e->id) : nullptr;
    if (!boss) continue;
    const SpriteItem thing = Body(*boss);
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
