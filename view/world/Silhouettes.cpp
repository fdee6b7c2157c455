#include "view/world/Silhouettes.h"

#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "view/world/PlayerView.h"

namespace Dravo::View {

namespace {

// The share of the player, or of others, that must be covered before they get a silhouette. They lose it when no more
// than InSight is covered.
constexpr float PlayerHidden = 0.5f, OthersHidden = 0.6f, InSight = 0.4f;
constexpr float NarrowestCover = 0.8f;  // in width; posts do not count
constexpr float FadeTime = 0.2f;
constexpr float InsideOpacity = 0.25f, EdgeOpacity = 0.95f;
constexpr Color Red{1, 0.45f, 0.3f, 1}, Pale{1, 0.93f, 0.74f, 1};

// A mask in the shape of a thing. At that order, items with insideMask show only inside it.
Engine::MaskItem ShapeOf(const SpriteItem& thing, int order) {
  Engine::MaskItem shape;
  static_cast<Engine::Transform&>(shape) = thing;
  shape.sprite = thing.sprite;
  if (thing.flipX) shape.scale.x = -shape.scale.x;
  if (thing.flipY) shape.scale.y = -shape.scale.y;
  shape.from = shape.to = order;
  return shape;
}

// A mask counts for all that is drawn at its order. Edges and insides, of enemies and of the player, have every fourth
// order to themselves, or they would mix where two things stand almost side by side.
enum Layer { EnemyEdge, EnemyInside, PlayerEdge, PlayerInside };
int OrderOver(const SpriteItem& thing, int layer) {
  const int next = thing.order + 1;
  return next + ((layer - next) & 3);
}

}  // namespace

Engine::Rect Silhouettes::PersonAt(Vec2 feet) {
  constexpr float wide = 0.7f, tall = 1.25f;
  return {feet.x - wide / 2, feet.y, wide, tall};
}

// The share of a shape that lies behind what is visible of a thing.
float Silhouettes::CoveredShare(const SpriteItem& thing, const Engine::Rect& shape) {
  const Engine::Rect covered = Engine::Overlap(Shape(thing), shape);
  return covered.w * covered.h / (shape.w * shape.h);
}

void Silhouettes::FindCandidates() {
  candidates.clear();
  enum Size { PlainPerson, AsDrawn };
  const auto add = [&](int id, Size size, const Enemy* boss = nullptr) {
    Figure* figure = FindVisible(id);
    if (!figure || !viewRect.Contains(figure->at)) return;
    candidates.push_back(
        {figure, size == PlainPerson ? PersonAt(figure->at + figure->lift) : Shape(Body(*figure)), boss});
  };
  if (w->player.fallT <= 0) add(w->player.id, PlainPerson);
  for (const Enemy* e : w->enemies) {
    const bool boss = e->def->boss;
    if (!e->hidden && e->spawnT <= 0) add(e->id, boss ? AsDrawn : PlainPerson, boss ? e : nullptr);
  }
  for (const Hazard* h : w->hazards) {
    if (h->kind == HazardKind::Trap && !h->sprung) add(h->id, AsDrawn);
  }
}

// The thing stays whole. The silhouettes lie over it: pale for the player, red for enemies and traps.
void Silhouettes::DrawOn(const SpriteItem& thing) {
  if (!thing.on || !thing.sprite || thing.color.a <= 0 || Shape(thing).w < NarrowestCover) return;
  const Figure* player = &playerView.Self();
  float playerOpacity = 0, enemyOpacity = 0;
  for (Candidate& one : candidates) {
    const Figure& figure = *one.figure;
    const float share = thing.order > figure.body.order ? CoveredShare(thing, one.shape) : 0;
    one.covered = std::max(one.covered, share);
    if (share <= 0 || figure.silhouette <= 0) continue;
    float& most = &figure == player ? playerOpacity : enemyOpacity;
    most = std::max(most, figure.silhouette);
    const int edge = &figure == player ? PlayerEdge : EnemyEdge;
    MaskBody(one, OrderOver(thing, edge), OrderOver(thing, edge + 1));
  }
  const auto draw = [&](float opacity, const Color& c, int layer) {
    SpriteItem over = thing;
    over.insideMask = true;
    over.flash = 1, over.flashColor = c;
    over.unlit = true;  // seen in the dark, too
    for (const float strength : {EdgeOpacity, InsideOpacity}) {
      over.order = OrderOver(thing, layer++);
      over.color = Color().Fade(strength * Smooth(opacity));
      scene->Draw(over);
    }
  };
  if (enemyOpacity > 0) draw(enemyOpacity, Red, EnemyEdge);
  if (playerOpacity > 0) draw(playerOpacity, Pale, PlayerEdge);
}

// Masks his edge, one pixel wide, at one order, and his whole body at the other, both with what he holds.
void Silhouettes::MaskBody(const Candidate& one, int edgeOrder, int insideOrder) {
  constexpr float pixel = 1.f / TilePixels;
  std::vector<SpriteItem> parts{Body(*one.figure), one.figure->parts[0]};
  if (one.boss) {
    for (const SpriteItem& part : bossArms.Parts(*one.boss)) parts.push_back(part);
  }
  if (one.figure == &playerView.Self()) {
    for (const SpriteItem* held : playerView.HandItems()) parts.push_back(*held);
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

void Silhouettes::Sync(float dt) {
  FindCandidates();
  for (const Prop* p : w->props) {
    const Figure* figure = Painter::Find(p->id);
    if (!figure || !figure->body.sprite || p == w->player.cart || p == w->player.boat) continue;
    DrawOn(Body(*figure));
  }
  for (const Npc* n : w->npcs) {  // wheels of fortune, coaches, cows
    const Figure* figure = n->creature == Creature::Person ? nullptr : FindVisible(n->id);
    if (figure) DrawOn(Body(*figure));
  }
  for (const Huts::Hut& hut : huts.All()) DrawOn(hut.roof);
  // The player gets his silhouette sooner, so that one never loses sight of him.
  const Figure* player = &playerView.Self();
  for (const Candidate& one : candidates) {
    Figure& figure = *one.figure;
    figure.occluded = one.covered > (figure.occluded ? InSight : &figure == player ? PlayerHidden : OthersHidden);
    figure.silhouette = MoveTowards(figure.silhouette, figure.occluded ? 1 : 0, dt / FadeTime);
  }
}

// A pale edge, one pixel wide, sets him off from any ground. Through a boss he is seen in his own colours.
void Silhouettes::OutlinePlayer() {
  const Figure* figure = Painter::Find(w->player.id);
  if (!figure || w->playerDead || w->player.fallT > 0) return;
  SpriteItem body = Body(*figure);
  if (!body.on || !body.sprite) return;
  // The edge would shine through a faint body.
  if (body.color.a == 1) DrawEdge(*scene, body, Pale.Fade(0.8f), body.order - 1);
  for (const Enemy* e : w->enemies) {
    const Figure* boss = e->def->boss && e->pos.y <= w->player.pos.y ? Painter::Find(e->id) : nullptr;
    if (!boss) continue;
    const SpriteItem thing = Body(*boss);
    if (!thing.on || !thing.sprite || thing.order <= body.order || CoveredShare(thing, PersonAt(body.pos)) < InSight)
      continue;
    scene->Draw(ShapeOf(thing, SilhouetteOrder));
    body.insideMask = true;
  }
  if (!body.insideMask) return;
  body.order = SilhouetteOrder;
  body.color.a *= 0.6f;
  scene->Draw(body);
}

}  // namespace Dravo::View
