#include "view/world/NameTags.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/town/Town.h"
#include "sim/town/TownLife.h"
#include "sim/world/Enemy.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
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

// What one reads on the wall of a house, and what burns beside an altar.
bool Read(const Prop& p) {
  return p.art == "wall_clock" || p.art == "wall_posters" || p.art == "wall_eyechart" || p.art == "candles";
}

bool Touch(const Engine::Rect& a, const Engine::Rect& b) {
  return a.x < b.Right() + TagGap && b.x < a.Right() + TagGap && a.y < b.Top() + TagGap && b.y < a.Top() + TagGap;
}

}  // namespace

// How far a name moves, down or aside, to leave free what one reads on the wall behind it.
Vec2 NameTags::OffWall(Engine::Rect box) const {
  constexpr float down = 0.12f;  // at most, or it would lie on his hat
  for (const Prop* p : w->props) {
    if (!Read(*p) || DistSq(p->pos, box.Centre()) > 25) continue;
    const Figure* a = Find(p->id);
    const Sprite* s = a ? a->body.sprite : nullptr;
    if (!s) continue;
    const Vec2 low = a->at + (Vec2{s->visible.x, s->visible.y} - s->pivot) / s->perUnit;
    const Engine::Rect own{low.x, low.y, s->visible.w / s->perUnit, s->visible.h / s->perUnit};
    if (!Touch(box, own)) continue;
    if (const float over = box.Top() + TagGap - own.y; over < down) return Down * over;
    const float right = own.Right() + TagGap - box.x, left = box.Right() + TagGap - own.x;
    return right < left ? Vec2{right, 0} : Vec2{-left, 0};
  }
  return {};
}

// A name over somebody else's head would be taken for theirs. People in bed and horses count, too.
bool NameTags::HidesFace(const Engine::Rect& plate, const Npc& own) const {
  const auto face = [&](Vec2 at) { return Touch(plate, {at.x - 0.3f, at.y - 0.3f, 0.6f, 0.6f}); };
  const auto stands = [&](const Npc* n) {
    return n != &own && n->creature == Creature::Person && !n->sprite.empty() &&
           face(n->pos + Up * (n->seated ? 0.7f : 1));
  };
  const auto lies = [&](const Prop* p) {
    return p->art == "sickbed" && p->variant && face(p->pos + Vec2{0.45f, 0.75f});
  };
  const auto horse = [&](const Npc* n) {
    return n->creature == Creature::Horse && Touch(plate, {n->pos.x - 1, n->pos.y, 2, 1.2f});
  };
  // What lies open on a desk stays free as well.
  const auto desk = [&](const Prop* p) {
    return p->art == "desk" && Touch(plate, {p->pos.x - 0.9f, p->pos.y, 1.8f, 1.1f});
  };
  return std::any_of(w->npcs.begin(), w->npcs.end(), [&](const Npc* n) { return stands(n) || horse(n); }) ||
         std::any_of(w->props.begin(), w->props.end(), [&](const Prop* p) { return lies(p) || desk(p); });
}

void NameTags::Write(Figure& a, const Npc& n, float dt) {
  const std::string_view trade = Trade(n);
  // While the sheriff shows the town there are no names: his own stands over what he says, and he may walk below it.
  a.label.on = !trade.empty() && !n.name.empty() && n.creature == Creature::Person && !n.used && !Town::Escorting(*w);
  a.tag.on = a.label.on;
  if (!a.label.on) return;
  a.label.text = Words::Translated(n.name) + "\n<size=34>" + Words::Translated(std::string(trade)) + "</size>";
  a.label.font = Art::Title();
  a.label.charSize = 0.066f;
  a.label.align = Engine::Align::LowerCentre;
  a.label.rich = true;
  a.label.color = {1, 0.87f, 0.5f, 1};
  const bool indoors = Lights::Indoors(*w);
  a.label.pos = n.pos + Up * (n.seated ? 1.5f : indoors ? 1.65f : 1.85f);
  a.label.order = GlowOrder + 11;
  Engine::Rect box = a.label.Bounds();
  if (indoors) {
    const Vec2 aside = OffWall({box.x - 0.15f, box.y - 0.05f, box.w + 0.3f, box.h + 0.1f});
    a.label.pos = a.label.pos + aside;
    box.x += aside.x, box.y += aside.y;
    if (box.Top() > Engine::TheStage().camera.Seen().Top()) {
      a.label.on = a.tag.on = false;
      return;
    }
  }
  const bool hides = indoors && HidesFace(box, n);
  constexpr float fade = 0.25f;
  a.named = Clamp01(a.named + (hides ? -dt : dt) / fade);
  a.label.on = a.tag.on = a.named > 0;
  if (!a.label.on) return;
  Show(a.tag, Art::White(), box.Centre(), GlowOrder + 9);
  a.tag.scale = {box.w + 0.3f, box.h + 0.1f};
  a.label.color.a = a.named;
  a.tag.color = {0, 0, 0, 0.5f * a.label.color.a};
  tagged.push_back(&a);
}

// The nearest names keep their place; the others move up, or go where there is no room.
void NameTags::Space() {
  const Vec2 hero = w->player.pos;
  std::sort(tagged.begin(), tagged.end(),
            [&](const Figure* a, const Figure* b) { return DistSq(a->label.pos, hero) < DistSq(b->label.pos, hero); });
  for (Figure* a : tagged) {
    Engine::Rect box = a->label.Bounds();
    box = {box.x - 0.15f, box.y - 0.05f, box.w + 0.3f, box.h + 0.1f};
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
    if (lift > TagStepMost || touched() != plates.end()) {
      a->label.on = a->tag.on = false;
      continue;
    }
    a->label.pos.y += lift;
    a->tag.pos.y += lift;
    plates.push_back(box);
  }
  tagged.clear();
  plates.clear();
}

}  // namespace Dravo::View
