#include "engine/App.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Npc.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "view/world/Feedback.h"
#include "view/world/Foe.h"

// Words in the world, and where they have room. Each finds its place once, as it appears, where it hides the least;
// then it goes along with whom it belongs to and never jumps, blinks or waits. Whoever comes behind it later shows
// through.
namespace Dravo::View {

namespace {

// How much is lost if words lie there. Where the rider's next step takes him, they would soon lie on him.
constexpr int OnFighter = 100, OnWords = 10, OnFind = 5, OnNextStep = 3, OnLaterWords = 2, OnOther = 1;

}  // namespace

void Feedback::Says(const Enemy* who, std::string_view text, Color c, float life) {
  if (!who) return;
  fx.TakeBack(*who, &Effects::Fx::said);
  Effects::Fx& words = fx.Words(text, c, 1, life, 0);
  words.said = true;
  Place(words, who->id, {});
}

void Feedback::Tells(int who, Vec2 at, std::string_view text, Color c, float size, float life, float rise) {
  Place(fx.Words(text, c, size, life, rise), who, at);
}

void Feedback::OverRider(std::string_view text, Color c, float size, float life) {
  Tells(w->player.id, {}, text, c, size, life, 1);
}

Engine::Rect Feedback::BodyBox(const Enemy& who) const {
  if (const Figure* a = FindVisible(who.id)) return Shape(Body(*a));
  const Vec2 size = Vec2{0.7f, 1.2f} * float(who.def->scale);
  return {who.pos.x - size.x / 2, who.pos.y, size.x, size.y};
}

// Whom words belong to, with all that may stand over his head: his bar, his name or a price, the mark of a blow.
Engine::Rect Feedback::OwnerBox(int who, Vec2 at) const {
  constexpr float half = 0.35f, mark = 1.1f;
  if (who == w->player.id) return {w->player.pos.x - half, w->player.pos.y, 2 * half, Hud::ReloadBarHeight + 0.2f};
  if (const Enemy* e = LivingEnemy(who)) {
    const Engine::Rect body = BodyBox(*e);
    return {body.x, body.y, body.w, OverHead(*e).y + mark - body.y};
  }
  const Figure* a = FindVisible(who);
  const bool nameless = std::ranges::any_of(w->npcs, [&](const Npc* n) { return n->id == who && n->used; });
  if (!a || nameless) return {at.x, at.y, 0, 0};
  for (const SpriteItem* plate :  // with its name, and with its price
       {&a->labelPlate, &a->parts[1]}) {
    if (plate->on) at.y = std::max(at.y, plate->pos.y + plate->scale.y / 2);
  }
  return {a->at.x - half, a->at.y, 2 * half, at.y - a->at.y};
}

void Feedback::TakeDisplay(Spacing& free, const Engine::Rect& view, int worth) const {
  const float unit = view.h / float(Engine::TheScreen().h);
  for (const auto* boxes : {&hud.covered, &hud.titles}) {
    for (const Engine::Rect& box : *boxes) {
      free.Take({view.x + box.x * unit, view.y + box.y * unit, box.w * unit, box.h * unit}, worth);
    }
  }
}

void Feedback::TakeWorld(Spacing& free) const {
  free.Take(RiderBox(), OnFighter);
  for (const Enemy* e : w->enemies) {
    if (e->InPlay()) free.Take(BodyBox(*e), e->def->boss ? OnFighter : OnOther);
  }
  for (const Pickup* item : w->pickups) {
    if (item->choice > 0 || item->price > 0) free.Take({item->pos.x - 0.5f, item->pos.y, 1, 1.4f}, OnFind);
  }
  for (const auto& [id, a] : figures) {
    if (a->label.on && a->label.order >= GlowOrder) free.Take(a->label.Bounds(), OnWords);
  }
}

// The best first: over the owner, or a line higher; under his feet, beside him; and so on, further and further off.
static std::vector<Engine::Rect> PlacesAround(const Engine::Rect& owner, Vec2 size, float line, float gap, float away) {
  constexpr int mostLines = 7;
  const float x = owner.Centre().x - size.x / 2, aside = (owner.w + size.x) / 2 + gap;
  std::vector<Engine::Rect> places;
  const auto add = [&](float from, float y) { places.push_back({from, y, size.x, size.y}); };
  for (const float reach : {0.5f * size.x, size.x}) {
    for (int i = 0; i < mostLines; i++) {
      for (const float side : {0.f, away, -away}) add(x + side * reach, owner.Top() + float(i) * line);
      if (i == 0) continue;
      for (const float side : {0.f, away, -away}) add(x + side * reach, owner.y - gap - size.y - float(i - 1) * line);
      if (i > 1) continue;
      for (const float side : {away, -away}) add(x + side * aside, owner.Centre().y - size.y / 2);
    }
  }
  return places;
}

void Feedback::Place(Effects::Fx& words, int who, Vec2 at) {
  constexpr float rim = 0.4f, above = 4.5f, step = 1.2f, pixel = 1 / 32.f;
  const bool riders = who == w->player.id;
  const Engine::Rect owner = OwnerBox(who, at), text = words.words->Bounds(), rider = RiderBox();
  const Vec2 size{text.w + (words.said ? Effects::PlateRim * 2 : 0), text.h + words.vel.y * Effects::RiseTime};
  const float foe = riders && w->boss ? w->boss->pos.x : w->player.pos.x;
  const auto places =
      PlacesAround(owner, size, text.h + pixel, words.said ? Effects::PlateTip : 0, owner.Centre().x < foe ? -1 : 1);

  // The camera may be on its way to something, and comes back from there while one still reads.
  Engine::Camera camera = Engine::TheStage().camera;
  const Engine::Rect now = camera.View();
  if (feel.focusT > 0) camera.pos = feel.Focused(w->player.pos);
  const Engine::Rect view = camera.View();
  Engine::Rect best = places.front();
  if (Engine::Rect{view.x, view.y, view.w, view.h + above}.Contains(owner.Centre())) {
    Spacing free({view.x + rim, view.y + rim, view.w - 2 * rim, view.h - 2 * rim});
    TakeDisplay(free, view, OnWords);
    if (feel.focusT > 0) TakeDisplay(free, now, OnLaterWords);
    TakeWorld(free);
    for (const Engine::Rect& box : fx.WordBoxes(&words)) free.Take(box, OnWords);
    if (!riders) free.Take({rider.x - step, rider.y - step, rider.w + 2 * step, rider.h + 2 * step}, OnNextStep);
    best = free.Choose(places);
  }
  words.pos = words.words->pos = {best.Centre().x, best.y};
  words.GoesWith(riders ? &w->player : static_cast<const Ent*>(LivingEnemy(who)));
}

}  // namespace Dravo::View
