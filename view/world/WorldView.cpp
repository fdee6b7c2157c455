/*
 * Mirrors the bound world onto the stage once a frame. Bind clears what belonged to the last floor
 * and readies ground, fog, scenery and lamps for the new one, so it has to come before the first
 * Sync, which reads the world through frame.w. Sync fills the shared Frame with clocks and the
 * view, lets the views bring their figures up to date and drops those left over. Only then does it
 * draw the land, gather the crosshair's targets, and draw figures, effects and fog.
 */
#include "view/world/WorldView.h"

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"

namespace Dravo::View {

namespace {

// Only red, green and blue are used: CastShadow works out the alpha for each shadow.
constexpr Color CastColor{0.07f, 0.03f, 0.04f, 1};

}  // namespace

void WorldView::Bind(const WorldState& world) {
  frame.w = &world;
  frame.figures.Clear();
  frame.ground.Bake(world);
  frame.fx.Clear();
  frame.fog.Bind(world);
  // Ground and fog are handed on here, so both have to be made ready for this world first.
  outside.Bind(world, frame.ground, frame.fog);
  scenery.Bind(world, frame.ground);
  huts.Build();
  playerView.Bind();
  monte.Clear();
  bossArms = {};  // ids begin anew in each world
  std::vector<Lights::Lantern> lanterns;
  // The lamps come from the fixtures that scenery.Bind has just placed, so this cannot move above
  // it.
  for (const Scenery::Fixture& fixture : scenery.Fixtures()) {
    if (fixture.glow.on) lanterns.push_back({fixture.body.pos, fixture.seed});
  }
  frame.lights.Bind(std::move(lanterns));

  doors.Bind();
}

void WorldView::SyncDecoy() {
  const Player& p = frame.w->player;
  if (p.decoyT <= 0) return;
  SpriteItem hat;
  Show(hat, Art::Get("ut_decoyhat"), p.decoyPos, Order(p.decoyPos.y, 0));
  hat.scale = {1.5f, 1.5f};
  // Full until half a second is left, then it fades: at 0.25 s the alpha is 0.5.
  hat.color.a = Clamp01(2 * p.decoyT);
  frame.scene->Draw(hat);
}

// The crosshair closes round an enemy that it can hit, but stays clear of the bar over his head.
void WorldView::FindTargets() {
  constexpr float beside = 0.54f, gap = 1 / 16.f;  // between an enemy and the crosshair around him
  frame.hud.aimHelp.targets.clear();
  for (const Enemy* e : frame.w->enemies) {
    const Figure* figure = e->Touchable() ? frame.figures.FindVisible(e->id) : nullptr;
    if (!figure) continue;
    Engine::Rect shape = Shape(Body(*figure));
    if (!e->def->boss) {
      // A thin enemy gets a frame at least 0.54 to each side of his figure's x. With a body 0.8
      // wide in the middle, the frame is 1.08 wide, and the gap makes it 1.205. A boss keeps the
      // bounds of his picture.
      const float x = figure->at.x, left = std::min(shape.x, x - beside), right = std::max(shape.Right(), x + beside);
      shape.x = left, shape.w = right - left;
    }
    frame.hud.aimHelp.targets.push_back(
        {{shape.x - gap, shape.y - gap, shape.w + 2 * gap, shape.h + 2 * gap}, Torso(*e), e->r});
  }
  frame.hud.aimHelp.breakables.clear();
  for (const Prop* p : frame.w->props) {
    const Figure* figure = p->destructible && p->blocksShots ? frame.figures.FindVisible(p->id) : nullptr;
    if (!figure) continue;
    const Engine::Rect shape = Shape(Body(*figure)),
                       base{p->pos.x - p->half.x, p->pos.y - p->half.y, 2 * p->half.x, 2 * p->half.y};
    // When the player leans on it from below, his gun reaches past it.
    if (!shape.Contains(frame.w->player.Hand())) frame.hud.aimHelp.breakables.push_back({shape, base});
  }
}

// A shadow in the shape of the body, away from the sun. It is faint where the ground lies in shade.
void WorldView::CastShadow(SpriteItem body) {
  const float shade = Lights::Indoors(*frame.w) ? 0 : frame.ground.ShadeAt(body.pos),
              strength = frame.lights.Enabled() && !frame.w->run.town ? 0.24f : frame.ground.sun.dark * 0.85f;
  body.shader = Shader::Cast;
  body.order = SunShadowOrder;
  body.flash = 0;
  body.shaded = body.insideMask = false;
  // In full shade a fifth is left: with a strength of 0.24 the alpha falls to 0.048.
  body.color = {CastColor.r, CastColor.g, CastColor.b, (1 - 0.8f * shade) * strength};
  frame.scene->Draw(body);
}

void WorldView::Draw(Figure& figure) {
  if (figure.body.on && figure.body.sprite) {
    const SpriteItem body = Body(figure);
    frame.scene->Draw(body);
    // The picture's own shadow decides for the other two: without it a body neither casts one nor
    // is mirrored in water.
    if (figure.shadow.on) {
      CastShadow(body);
      water.DrawMirrored(*frame.scene, body, figure.shadow.pos.y);
    }
  }
  Art::Sharpen(figure.glow);
  for (const SpriteItem* item : {&figure.shadow, &figure.glow, &figure.parts[0], &figure.bar, &figure.barFill,
                                 &figure.labelPlate, &figure.signPlate, &figure.parts[1], &figure.parts[2]}) {
    if (item->on && item->sprite) frame.scene->Draw(*item);
  }
  if (figure.line.on) frame.scene->Draw(figure.line);
  // A label with a plate behind it is drawn plain; without one it needs an edge to be legible.
  if (figure.label.on) figure.labelPlate.on ? frame.scene->Draw(figure.label) : DrawEdged(*frame.scene, figure.label);
  if (figure.signText.on) frame.scene->Draw(figure.signText);
}

void WorldView::Sync(float dt) {
  frame.time = Engine::Now();
  frame.enemyDt = frame.hud.mapOpen ? 0 : dt * frame.w->enemyTimeScale;
  // The clock of the world, not dt, tells whether it stands still. Each frame in which it does not
  // advance adds dt, and any advance starts the count anew. At 0.016 s a frame the seventh such
  // frame reaches 0.112 and counts as frozen, so one or two idle frames do not. In a pause dt is 0
  // and the count stays where it is.
  stoodT = std::exchange(worldTime, frame.w->time) < frame.w->time ? 0 : stoodT + dt;
  frame.frozen = stoodT > 0.1f;
  Engine::Stage& stage = Engine::TheStage();
  frame.scene = &stage.world;
  frame.viewRect = stage.camera.View();
  // The longest shadow that one unit of height throws.
  const float longest = Lights::Indoors(*frame.w) ? 0.35f : frame.w->run.town ? 1.15f : 0.95f;
  stage.world.sun = frame.ground.sun.dir * std::min(frame.ground.sun.length, longest);

  frame.lights.Update(*frame.w, frame.fog, frame.time, dt);
  frame.figures.BeginFrame();
  frame.plates.clear();
  frame.fog.Update(dt);
  SyncDecoy();
  doors.Sync(dt);
  playerView.Sync(dt);
  enemyView.Sync(dt);
  allyView.SyncAllies(dt);
  bulletView.Sync(dt);
  propView.Sync(dt);
  pickupView.Sync(dt);
  hazardView.Sync(dt);
  npcView.Sync(dt);
  monte.Sync(dt);
  allyView.SyncTroopers(dt);
  playerView.ShowItemEffects(dt);
  allyView.SyncDog(dt);

  // Must follow the views that show figures since BeginFrame, or figures still in use would count
  // as stale.
  frame.figures.RemoveStale();
  pits.Update(*frame.w);
  water.Update(*frame.w);
  silhouettes.Sync(dt);
  huts.Sync(dt);
  playerView.SyncRodeo();
  weather.Update(dt);
  frame.fx.Update(dt, frame.enemyDt);

  outside.Draw(*frame.scene, frame.viewRect, frame.fog);
  frame.ground.Draw(*frame.scene, frame.viewRect);
  pits.Draw(*frame.scene, frame.viewRect);
  water.Draw(*frame.scene, frame.time);
  // The squared speed is compared with 1, which is the same as a speed above 1 and saves the root.
  const bool runs = !frame.frozen && (LengthSq(frame.w->player.vel) > 1 || frame.w->player.Rolling());
  scenery.Draw(*frame.scene, frame.viewRect, frame.time, dt, runs);
  FindTargets();
  for (auto& [id, actor] : frame.figures) Draw(*actor);
  silhouettes.OutlinePlayer();
  // Effects reach beyond their middle, so the view is widened by 4 at each side and 6 above and
  // below: 30 by 17 becomes 38 by 29.
  frame.fx.Draw(*frame.scene, {frame.viewRect.x - 4, frame.viewRect.y - 6, frame.viewRect.w + 8, frame.viewRect.h + 12},
                frame.fog);
  frame.fog.Draw(*frame.scene);
}

}  // namespace Dravo::View
