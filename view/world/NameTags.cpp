/*
 * Labels people with name and trade, then spreads the labels so that they don't overlap. Write
 * fills in one figure's label and plate and queues the figure in tagged. KeepApart then settles
 * the whole queue in one go and empties it, so it has to follow the last Write of a frame. The
 * queue holds plain pointers, so the figures must stay where they are until then.
 */
#include "view/world/NameTags.h"

#include <algorithm>

#include "sim/base/Vec.h"
#include "sim/content/Town.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"
#include "view/base/Spacing.h"
#include "view/base/Words.h"

namespace Dravo::View {

namespace {

constexpr float TagGap = 0.08f, MaxLift = 0.95f;

// An empty result means that this kind carries no tag; Write then switches label and plate off.
std::string_view Trade(const Npc& n) {
  switch (n.kind) {
    case Interact::Shopkeeper:
      return "Storekeeper";
    case Interact::Smith:
      return "Blacksmith";
    case Interact::Board:
      return "Clerk";
    case Interact::Doctor:
      return "Doctor";
    case Interact::Peddler:
      return "Peddler";
    case Interact::Prospector:
      return "Prospector";
    case Interact::Widow:
      return "Widow";
    case Interact::HighCard:
      return "Gambler";
    case Interact::Armorer:
      return "Armorer";
    case Interact::Town:
      return Town::Trade(n.of);
    default:
      return {};
  }
}

}  // namespace

void NameTags::Write(Figure& figure, const Npc& n) {
  const std::string_view trade = Trade(n);
  figure.label.on = !trade.empty() && !n.name.empty() && n.creature == Creature::Person && !n.used;
  figure.labelPlate.on = figure.label.on;
  if (!figure.label.on) return;
  figure.label.text = Words::Translated(n.name) + "\n<size=34>" + Words::Translated(std::string(trade)) + "</size>";
  figure.label.font = Art::Label();
  figure.label.em = 0.3168f;
  figure.label.align = Engine::Align::LowerCentre;
  figure.label.rich = true;
  figure.label.color = {1, 0.87f, 0.5f, 1};
  figure.label.pos = n.pos + Up * (n.seated ? 1.5f : 1.85f);
  figure.label.order = GlowOrder + 11;
  // Measured only now, because the box depends on the text, font, size, alignment and position set
  // above.
  const Engine::Rect box = figure.label.Bounds();
  Show(figure.labelPlate, Art::White(), box.Centre(), GlowOrder + 9);
  figure.labelPlate.scale = {box.w + 0.3f, box.h + 0.1f};
  figure.labelPlate.color = {0, 0, 0, 0.5f};
  tagged.push_back(&figure);
}

// The names nearest to the player keep their place. The others move up, and those that would have to move too far
// vanish.
void NameTags::KeepApart() {
  const Vec2 player = w->player.pos;
  // Places are handed out first come, first served, so the sort decides who keeps his.
  std::sort(tagged.begin(), tagged.end(), [&](const Figure* one, const Figure* other) {
    return DistSq(one->label.pos, player) < DistSq(other->label.pos, player);
  });
  Spacing spacing(viewRect);
  for (const Engine::Rect& box : plates) spacing.Take(box);
  for (Figure* figure : tagged) {
    const Vec2 size = figure->labelPlate.scale, low = figure->labelPlate.pos - size * 0.5f;
    const auto place = spacing.Above({low.x, low.y, size.x, size.y}, TagGap, MaxLift);
    figure->label.on = figure->labelPlate.on = place.has_value();
    if (!place) continue;
    // Label and plate rise by the same amount, which keeps the text on its plate.
    figure->label.pos.y += place->y - low.y;
    figure->labelPlate.pos.y += place->y - low.y;
    spacing.Take(*place);
    plates.push_back(*place);
  }
  // Otherwise the next frame would place these figures a second time.
  tagged.clear();
}

}  // namespace Dravo::View
