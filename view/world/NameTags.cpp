#include "view/world/NameTags.h"

#include <algorithm>

#include "sim/base/Vec.h"
#include "sim/town/Town.h"
#include "sim/town/TownLife.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/WorldState.h"
#include "view/base/Words.h"

namespace Dravo::View {

namespace {

constexpr float TagGap = 0.08f, TagStepMost = 0.95f;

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

bool Touch(const Engine::Rect& a, const Engine::Rect& b) {
  return a.x < b.Right() + TagGap && b.x < a.Right() + TagGap && a.y < b.Top() + TagGap && b.y < a.Top() + TagGap;
}

}  // namespace

void NameTags::Write(Figure& a, const Npc& n) {
  const std::string_view trade = Trade(n);
  // While the sheriff shows the town there are no names: his own stands over what he says, and he may walk below it.
  a.label.on = !trade.empty() && !n.name.empty() && n.creature == Creature::Person && !n.used && !Town::Escorting(*w);
  a.labelPlate.on = a.label.on;
  if (!a.label.on) return;
  a.label.text = Words::Translated(n.name) + "\n<size=34>" + Words::Translated(std::string(trade)) + "</size>";
  a.label.font = Art::Title();
  a.label.charSize = 0.066f;
  a.label.align = Engine::Align::LowerCentre;
  a.label.rich = true;
  a.label.color = {1, 0.87f, 0.5f, 1};
  a.label.pos = n.pos + Up * (n.seated ? 1.5f : 1.85f);
  a.label.order = GlowOrder + 11;
  const Engine::Rect box = a.label.Bounds();
  Show(a.labelPlate, Art::White(), box.Centre(), GlowOrder + 9);
  a.labelPlate.scale = {box.w + 0.3f, box.h + 0.1f};
  a.labelPlate.color = {0, 0, 0, 0.5f};
  tagged.push_back(&a);
}

// The nearest names keep their place; the others move up, or go where there is no room.
void NameTags::Space() {
  const Vec2 hero = w->player.pos;
  std::sort(tagged.begin(), tagged.end(),
            [&](const Figure* a, const Figure* b) { return DistSq(a->label.pos, hero) < DistSq(b->label.pos, hero); });
  for (Figure* a : tagged) {
    const Vec2 size = a->labelPlate.scale;
    Engine::Rect box{a->labelPlate.pos.x - size.x / 2, a->labelPlate.pos.y - size.y / 2, size.x, size.y};
    float lift = 0;
    const auto touched = [&] {
      return std::find_if(plates.begin(), plates.end(), [&](const Engine::Rect& p) { return Touch(box, p); });
    };
    for (int pass = 0; pass < 3; pass++) {
      const auto hit = touched();
      if (hit == plates.end()) break;
      const float by = hit->Top() + 0.09f - box.y;
      box.y += by;
      lift += by;
    }
    a->label.on = a->labelPlate.on = lift <= TagStepMost && touched() == plates.end();
    if (!a->label.on) continue;
    a->label.pos.y += lift;
    a->labelPlate.pos.y += lift;
    plates.push_back(box);
  }
  tagged.clear();
}

}  // namespace Dravo::View
