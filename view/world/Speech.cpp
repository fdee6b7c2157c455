#include "engine/App.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "view/world/EnemyFigure.h"
#include "view/world/Feedback.h"

// Text in the world, and where it has room. Each text finds its place once, as it appears, where it hides the least.
// From then on it moves with its owner and never jumps, blinks or waits.
namespace Dravo::View {

namespace {

constexpr float TextMargin = 0.2f;  // between words and the one who must be seen

// What it costs a text to cover something. The duelists are the player and the boss. A text where the player may
// step next would soon cover him.
constexpr int DuelistCost = 100, TextCost = 10, WareCost = 5, PersonCost = 12, NextStepCost = 3, EnemyCost = 1;

}  // namespace

void Feedback::ShowSpeech(const Enemy* speaker, std::string_view text, const Effects::TextLook& look) {
  if (!speaker) return;
  if (speaker == Hud::WhoHasBossBar(*w)) return hud.BossSays(text, look.color, look.life);
  ShowText(speaker->id, {}, text, look);
}

void Feedback::ShowText(int ownerId, Vec2 at, std::string_view text, const Effects::TextLook& look) {
  PlaceText(fx.AddText(text, look), ownerId, at);
}

void Feedback::ShowPlayerText(std::string_view text, const Effects::TextLook& look) {
  ShowText(w->player.id, {}, text, look);
}

Engine::Rect Feedback::BodyBox(const Enemy& who) const {
  if (const Figure* figure = FindVisible(who.id)) return Shape(Body(*figure));
  const Vec2 size = Vec2{0.7f, 1.2f} * float(who.def->scale);
  return {who.pos.x - size.x / 2, who.pos.y, size.x, size.y};
}

// The owner of a text, with all that may hang over his head: his health bar, his name or price, an alert.
Engine::Rect Feedback::OwnerBox(int ownerId, Vec2 at) const {
  constexpr float halfWidth = 0.35f, alertHeight = 1.1f;
  if (ownerId == w->player.id)
    return {w->player.pos.x - halfWidth, w->player.pos.y, 2 * halfWidth, Hud::ReloadBarHeight + 0.2f};
  if (const Enemy* e = LivingFighter(ownerId)) {
    const Engine::Rect body = BodyBox(*e);
    return {body.x, body.y, body.w, AboveHead(*e).y + alertHeight - body.y};
  }
  const Figure* figure = FindVisible(ownerId);
  // A person whose service ended in this tick loses the plate with his name, but his figure still has it from the last
  // frame.
  const bool noPlate = std::ranges::any_of(w->npcs, [&](const Npc* n) { return n->id == ownerId && n->used; });
  if (!figure || noPlate) return {at.x, at.y, 0, 0};
  // A ware has one plate with its name and one with its price.
  for (const SpriteItem* plate : {&figure->labelPlate, &figure->signPlate}) {
    if (plate->on) at.y = std::max(at.y, plate->pos.y + plate->scale.y / 2);
  }
  return {figure->at.x - halfWidth, figure->at.y, 2 * halfWidth, at.y - figure->at.y};
}

void Feedback::AvoidHud(Spacing& spacing, const Engine::Rect& view) const {
  const float unit = view.h / float(Engine::TheScreen().h);
  for (const auto* boxes : {&hud.covered, &hud.bannerPlaces}) {
    for (const Engine::Rect& box : *boxes) {
      spacing.Take({view.x + box.x * unit, view.y + box.y * unit, box.w * unit, box.h * unit}, TextCost);
    }
  }
}

void Feedback::AvoidWorld(Spacing& spacing) const {
  spacing.Take(PlayerBox(), DuelistCost);
  for (const Npc* n : w->npcs) {
    if (n->creature == Creature::Person) spacing.Take({n->pos.x - 0.4f, n->pos.y, 0.8f, 1.5f}, PersonCost);
  }
  for (const Enemy* e : w->enemies) {
    if (e->InPlay()) spacing.Take(BodyBox(*e), e->def->boss ? DuelistCost : EnemyCost);
  }
  for (const Pickup* item : w->pickups) {
    if (item->choice > 0 || item->price > 0) spacing.Take({item->pos.x - 0.5f, item->pos.y, 1, 1.4f}, WareCost);
  }
  for (const auto& [id, figure] : figures) {
    if (figure->label.on && figure->label.order >= GlowOrder) spacing.Take(figure->label.Bounds(), TextCost);
  }
}

// The best place comes first: over the owner, or a line higher; then below his feet, beside him, and further and
// further off. `away` is the side to try first: 1 right, -1 left.
static std::vector<Engine::Rect> PlacesAround(const Engine::Rect& owner, Vec2 size, float line, float gap, float away) {
  constexpr int maxLines = 7;
  const float x = owner.Centre().x - size.x / 2, aside = (owner.w + size.x) / 2 + gap;
  std::vector<Engine::Rect> places;
  const auto add = [&](float from, float y) { places.push_back({from, y, size.x, size.y}); };
  for (const float reach : {0.5f * size.x, size.x}) {
    for (int i = 0; i < maxLines; i++) {
      for (const float side : {0.f, away, -away}) add(x + side * reach, owner.Top() + float(i) * line);
      if (i == 0) continue;
      for (const float side : {0.f, away, -away}) add(x + side * reach, owner.y - gap - size.y - float(i - 1) * line);
      if (i > 1) continue;
      for (const float side : {away, -away}) add(x + side * aside, owner.Centre().y - size.y / 2);
    }
  }
  return places;
}

void Feedback::PlaceText(Effects::Fx& text, int ownerId, Vec2 at) {
  constexpr float margin = 0.4f, pixel = 1.f / TilePixels;
  constexpr float aboveView = 4.5f;  // an owner who is no further above the view still has his text moved into it
  constexpr float step = 1.2f;       // of the player, to any side
  constexpr float apart = 0.5f;      // side by side, two texts would read as one; and their owners move
  const bool players = ownerId == w->player.id;
  const Engine::Rect owner = OwnerBox(ownerId, at), letters = text.words->Bounds(), player = PlayerBox();
  const Vec2 size{letters.w + Effects::PlateRim * 2, letters.h + text.vel.y * Effects::RiseTime};
  // The player's texts leave room for the boss, all others for the player.
  const float avoidedX = players && w->boss ? w->boss->pos.x : w->player.pos.x;
  const auto places = PlacesAround(owner, size, letters.h + pixel, TextMargin, owner.Centre().x < avoidedX ? -1 : 1);

  const Engine::Rect view = Engine::TheStage().camera.View();
  Engine::Rect best = places.front();
  if (Engine::Rect{view.x, view.y, view.w, view.h + aboveView}.Contains(owner.Centre())) {
    Spacing spacing({view.x + margin, view.y + margin, view.w - 2 * margin, view.h - 2 * margin});
    AvoidHud(spacing, view);
    AvoidWorld(spacing);
    for (const Engine::Rect& box : fx.TextBoxes(&text)) {
      spacing.Take({box.x - apart, box.y - apart, box.w + 2 * apart, box.h + 2 * apart}, TextCost);
    }
    if (!players)
      spacing.Take({player.x - step, player.y - step, player.w + 2 * step, player.h + 2 * step}, NextStepCost);
    best = spacing.Choose(places);
  }
  text.pos = text.words->pos = {best.Centre().x, best.y};
  text.Follow(players ? &w->player : static_cast<const Ent*>(LivingFighter(ownerId)));
}

}  // namespace Dravo::View
