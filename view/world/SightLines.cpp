#include "view/world/SightLines.h"

#include "sim/content/EnemyDef.h"
#include "sim/enemies/Brains.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "view/world/Beasts.h"
#include "view/world/Signs.h"

namespace Dravo::View {

// Dashes run towards whoever is aimed at, faint at first and full just before the shot. A warning that ends in the open
// says so: exactly there does the danger end.
void SightLines::Draw(Vec2 from, Vec2 end, const Aim& aim) {
  constexpr float gap = 0.56f, speed = 2.8f, faint = 0.65f, pixel = 1 / 32.f;
  const Vec2 ahead = Normalized(end - from);
  const float length = Dist(from, end), strength = std::lerp(faint, 1.f, aim.passed);
  // Around the rider they are faint, and none touches his bar. Who aims from close by keeps some of his line.
  constexpr float clear = 1.5f, outline = 0.95f, veiled = 0.38f, barBelow = 0.25f;
  const Vec2 rider = Torso(w->player);
  const float off = Clamp(0.5f * Dist(from, rider), outline, clear);
  // They shine through what stands over the line.
  const Engine::Rect along{std::min(from.x, end.x), std::min(from.y, end.y), std::abs(end.x - from.x),
                           std::abs(end.y - from.y)};
  std::vector<const Figure*> over;
  for (const Prop* p : w->props) {
    const Figure* thing = Shown(p->id);
    if (thing && thing->body.order > GroundFx + 2 && along.Touches(Shape(Body(*thing)))) over.push_back(thing);
  }
  const auto draw = [&](Signs::Mark mark, float at, float alpha) {
    const Vec2 place = from + ahead * at;
    const Vec2 bar = place - w->player.pos - Down * barBelow;
    if (std::abs(bar.x) < 0.7f && std::abs(bar.y) < 0.25f) return;
    SpriteItem item;
    Show(item, Signs::Pointing(mark, ahead), {std::round(place.x / pixel) * pixel, std::round(place.y / pixel) * pixel},
         GroundFx + 2);  // nobody has it over his face
    item.color.a = Dist(place, rider) < off ? veiled * alpha : alpha;
    item.burns = true;
    scene->Draw(item);
    for (const Figure* thing : over) {
      if (!Shape(Body(*thing)).Contains(place)) continue;
      item.order = thing->body.order + 1;
      item.color.a = veiled * alpha;
      scene->Draw(item);
      break;
    }
  };
  const float last = length - (aim.ends ? 0.5f : 0.1f);
  for (float at = float(std::fmod(speed * time, gap)); at < last; at += gap) {
    draw(aim.boss ? Signs::Mark::Bolt : Signs::Mark::Dash, at, strength * std::lerp(1.f, aim.fades, at / length));
  }
  if (aim.ends) draw(Signs::Mark::Tip, length, std::max(strength, 0.85f));
}

void SightLines::Sync(Foe& a, const Enemy& e, Vec2 dir) {
  a.line.on = false;
  a.line.order = LineOrder;
  const Vec2 from = Torso(e);
  const bool aims = e.def->boss ? e.teleLine : RowOf(e.def->brain).sightLine;
  if (e.telegraph && aims) {
    const Vec2 ahead = Normalized(dir);
    BossArms::Warning line{from + ahead * 0.8f, from, BossArms::SightLine};
    if (e.def->boss) {
      line = bossArms.Warns(e, ahead);
      if (e.def->animal && a.body.sprite) line.from = a.at + Beasts::SnoutOf(a).at;
    } else if (const Sprite* gun = a.extra.on ? a.extra.sprite : nullptr) {
      line.from = a.extra.pos + ahead * ((gun->visible.Right() - gun->pivot.x) / gun->perUnit * a.extra.scale.x);
    }
    const Vec2 end = w->SightEnd(line.path, ahead, line.reach, false);
    const float length = Dist(line.path, end);
    Draw(line.from, end,
         {.boss = e.def->boss,
          .ends = e.teleReach > 0 && length > line.reach - 0.1f,
          .passed = a.warned > 0 ? Clamp01(a.castT / a.warned) : 1,
          .fades = Clamp01(1 - length / BossArms::SightLine)});
  } else if (e.ropeT > 0 || e.ropeHold > 0) {
    const float out = e.ropeT > 0 ? Clamp01(1 - e.ropeT / std::max(e.ropeDur, 0.01f)) : 1;
    constexpr Color rope{0.86f, 0.66f, 0.4f, 1};
    Line(a, Torso(w->player), Lerp(Torso(w->player), from, out), 0.07f, rope, rope);
  } else if (e.reelT > 0) {
    constexpr Color cord{0.9f, 0.85f, 0.7f, 0.9f};
    Line(a, Torso(w->player), from, 0.04f, cord, cord);
  }
}

}  // namespace Dravo::View
