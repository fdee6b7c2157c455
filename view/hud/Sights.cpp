#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/world/Enemy.h"
#include "sim/world/Pickup.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/ItemText.h"
#include "view/hud/Parts.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float CardWide = 860, CardNarrow = 660, CardLeft = 140, CardRight = 20;
constexpr float CardLow = 24;                      // so low it seldom lies on what it speaks of
constexpr float PromptLine = 40, PromptRoom = 60;  // over the card
constexpr float SameThreat = 1.5f * 1.5f;          // squared
constexpr float BoardTop = 24, BoardHigh = 76;     // behind a boss's name and health
constexpr float BarHigh = 14, BarBelow = 48;       // its lower part: how far down
constexpr Vec2 ArrowEdge{0.455f, 0.43f};           // shares of the screen from its middle
constexpr float ArrowSize = 72;                    // twice its picture: every pixel of it is whole
constexpr float ArrowBeat = 24;                    // how far it beats towards the danger
constexpr Vec2 Thing{0.9f, 1.3f};                  // to use or to take

}  // namespace

Sights::Sights(Sheet& sheet)
    : all(sheet.Layer("Threats")),
      free(sheet.Free("Sights")),
      board(sheet.Yields(Panel(free, Under(BoardTop, BarWidth + 44, BoardHigh), 0.95f))),
      bar(Bar(board, Under(BarBelow, BarWidth, BarHigh), {0.12f, 0.05f, 0.03f, 0.9f})),
      health(Bar(bar, At(0, 0, BarWidth, BarHigh), Blood)),
      bossName(Write(board, "", Title(22), Under(10, BarWidth + 16, 30))),
      card(sheet.Yields(Panel(free, Above(0, CardWide, 330)), true)),
      plate(sheet.Yields(Panel(free, Above(0, 0, 54), 0.95f), true)),
      prompt(Shadow(Write(plate, "", Title(30, {}), Above(7, 0, PromptLine)), {3, 3})) {
  bar.effects.push_back({Brass, {2, 2}});
  Shadow(bossName, {2, 2});
  bossName.minSize = 14;
  const auto sheen = [&](float bottom, float top, Color color) {
    Picture& part = health.Add<Picture>("Sheen");
    part.anchorMin = {0, bottom}, part.anchorMax = {1, top}, part.size = {}, part.color = color;
  };
  sheen(0.65f, 0.85f, {1, 0.75f, 0.55f, 0.45f});
  sheen(0, 0.3f, {0.2f, 0, 0.02f, 0.45f});
  for (const float third : {1.f, 2.f}) Bar(bar, At(BarWidth * third / 3 - 1.5f, -3, 3, 20), {1, 0.9f, 0.6f, 0.9f});
}

void Sights::Update(const Now& now) {
  Boss(now);
  Item(now);
  Prompt(now);
}

// === Danger out of sight

void Sights::Threat(Vec2 at, float life) {
  for (Mark& mark : marks) {
    if (LengthSq(mark.pos - at) >= SameThreat) continue;
    mark.pos = at;
    mark.t = std::max(mark.t, life);
    return;
  }
  if (marks.size() < MaxMarks) marks.push_back({at, life});
}

// It was set where he stood, or at the end of his gun.
void Sights::Follow(Mark& mark, const Now& now) {
  float nearest = SameThreat;
  Vec2 feet = mark.pos;
  for (const Enemy* e : now.w.enemies) {
    const float far = LengthSq(e->pos - mark.pos);
    if (!e->InPlay() || far >= nearest) continue;
    nearest = far, feet = e->pos;
  }
  mark.pos = feet;
}

void Sights::UpdateThreats(const Now& now, const Spacing& view, bool mapOpen) {
  all.Show(!mapOpen);
  for (Mark& mark : marks) mark.t -= now.dt;
  std::erase_if(marks, [](const Mark& mark) { return mark.t <= 0; });
  const float pulse = 0.25f * (0.5f * std::abs(Wave(now.time, 12)) + 0.5f);
  size_t used = 0;
  for (Mark& mark : marks) {
    Follow(mark, now);
    const Vec2 at = Engine::TheStage().camera.ToView(mark.pos), from = at - Middle;
    if (at.x > 0.02f && at.x < 0.98f && at.y > 0.03f && at.y < 0.97f) continue;
    const float reach =
        std::min(ArrowEdge.x / std::max(std::abs(from.x), 0.0001f), ArrowEdge.y / std::max(std::abs(from.y), 0.0001f));
    if (used == arrows.size()) {
      arrows.push_back(&Draw(all, "ui_threat", {BottomLeft, {}, {ArrowSize, ArrowSize}}));
      arrows.back()->pivot = Middle;
    }
    Picture& arrow = *arrows[used++];
    arrow.Show(true);
    const Vec2 way = Normalized(from * now.screen);
    arrow.pos =
        InSight(now, view, now.screen * (Middle + from * reach), {ArrowSize, ArrowSize}) + way * (ArrowBeat * pulse);
    arrow.angle = Angle(from * now.screen);
    arrow.color.a = (0.75f + pulse) * Clamp01(4 * mark.t);
  }
  for (; used < arrows.size(); used++) arrows[used]->Show(false);
}

// === Who stands in the way

void Sights::Boss(const Now& now) {
  const Enemy* e = now.w.boss ? now.w.boss : now.w.miniBoss;
  board.Show(e && e->InPlay());
  if (!board.Shown()) return;
  LayIn(UpperRoom(free), board);
  health.size.x = e->maxHp > 0 ? BarWidth * Clamp01(e->hp / e->maxHp) : 0;
  const bool changing = e->def->boss && e->transT > 0;
  bossName.text = e->def->name;
  if (changing) {
    bossName.text += "   ·   cannot be hurt";
  } else if (e->def->boss) {
    constexpr const char* numerals[] = {"I", "II", "III"};
    bossName.text += std::string("   ·   ") + numerals[e->phase] + "  ";
    bossName.text += PhaseTitle(*e);
  }
  const float glow = std::abs(Wave(now.time, 9));
  health.color = changing ? Color{1, 0.85f + 0.15f * glow, 0.35f + 0.55f * glow, 1} : Blood;
  bossName.color = changing ? Color{1, 0.88f, 0.5f, 1} : Paper;
}

// === Something to take

void Sights::Fill(const Pickup& item, float room) {
  card.Clear();
  card.effects.clear();
  Polish(card, false);
  const ItemText text = Describe(item.itemKind, item.itemId);
  const Color color = RarityColor(text.rarity);
  card.size.x = Clamp(room, CardNarrow, CardWide);
  const float wide = card.size.x - CardLeft - CardRight;
  Icon(card, text.sprite, {Left, {24, 0}, {96, 96}});
  Write(card, text.name, Title(32, color), At(CardLeft, 14, wide, 44), Align::MiddleLeft).minSize = 12;
  Write(card, text.type, UiKit::Body(21, color), At(CardLeft, 60, wide, 28), Align::MiddleLeft).minSize = 12;
  float y = 98;
  if (item.itemKind == ItemKind::Weapon) {
    y = 100 + StatGrid(card, {CardLeft, -90}, Content::Weapon(item.itemId), 21, std::min(330.f, wide / 2));
  }
  Text& desc = Write(card, text.desc, UiKit::Body(24, Soft), At(CardLeft, y, wide, 190), Align::UpperLeft);
  desc.wrap = true, desc.minSize = 14;
  desc.size.y = std::min(desc.PreferredHeight(wide), 190.f);
  card.size.y = std::max(y + desc.size.y + 22, 140.f);
}

// What is spoken of, and all that one chooses it from.
static bool Hides(const Now& now, const Engine::Rect& box, Vec2 thing) {
  const Pickup* item = now.w.nearItem;
  return box.Touches(now.Of(thing, Thing)) ||
         (item && item->choice > 0 && std::any_of(now.w.pickups.begin(), now.w.pickups.end(), [&](const Pickup* other) {
            return other->choice > 0 && box.Touches(now.Of(other->pos, Thing));
          }));
}

// A ware's name and price hang below it, and so may what is written over a row of prizes.
static bool HidesWords(const Now& now, const Engine::Rect& box) {
  return std::any_of(now.w.pickups.begin(), now.w.pickups.end(), [&](const Pickup* k) {
    return (k->price > 0 || k->choice > 0) && box.Touches(now.Of(k->pos - Vec2{0, 1.2f}, {1.4f, 1}));
  });
}

// At the lower edge; only if it would hide there what it is about, at the upper one.
void Sights::PutCard(const Now& now, const Pickup& item) {
  card.pos.y = CardLow;
  LayIn(LowerRoom(now), card);
  Engine::Rect both = now.BoxOf(card);
  both.h += PromptRoom;
  cardOnTop = Hides(now, both, item.pos);
  if (!cardOnTop) return;
  LayIn(UpperRoom(free), card);
  card.pos.y = free.Size().y - BoardTop - (board.Shown() ? BoardHigh + 12 : 0) - card.scale.y * card.size.y;
}

void Sights::Item(const Now& now) {
  const Pickup* item = now.w.nearItem;
  if (now.w.playerDead) item = nullptr;
  card.Show(item && !now.frame.talking);
  if (!item) return cardFor.clear();
  if (cardFor == item->itemId) return;
  cardFor = item->itemId;
  Fill(*item, LowerRoom(now).Wide());
  PutCard(now, *item);
}

// It has its place below the rider, or over the card of an item. Where it would hide what it is about, or the
// names and prices beside it, it lies lower.
void Sights::Prompt(const Now& now) {
  const bool away = now.frame.covered || now.Listens() || now.w.playerDead;
  plate.Show(!away && !now.w.prompt.empty());
  if (!plate.Shown()) return promptRead.clear();
  const bool phone = Engine::IsTouchDevice(), overCard = card.Shown() && !cardOnTop;
  const Vec2 places = phone ? Vec2{293, 176} : Vec2{117, 24};
  prompt.text = now.w.prompt;
  if (promptRead != prompt.Words()) {
    promptRead = prompt.Words();
    const Between room = overCard && !phone ? Between{-650, 650} : LowerRoom(now);
    SetPrompt(room.Wide() - 48);
    LayIn(room, plate);
    plate.pos.y = places.x;
    const Engine::Rect box = now.BoxOf(plate);
    promptLow = Hides(now, box, now.w.promptAt) || HidesWords(now, box);
  }
  plate.pos.y = overCard ? card.pos.y + card.scale.y * card.size.y + 6 : promptLow ? places.y : places.x;
}

// Its board is as large as its words, which take a second line where there is no room for one.
void Sights::SetPrompt(float room) {
  const float wide = prompt.PreferredWidth(), even = 0.57f * wide;
  prompt.wrap = wide > room;
  if (prompt.wrap) room = std::min(room, prompt.PreferredHeight(even) < 2.2f * PromptLine ? even : room);
  prompt.size = {prompt.wrap ? room : wide + 4, prompt.wrap ? 2 * PromptLine : PromptLine};
  plate.size = prompt.size + Vec2{44, 14};
}

}  // namespace Dravo::View::HudParts
