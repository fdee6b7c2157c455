/*
 * Shows what threatens or tempts the player: arrows to dangers outside the view, a boss's health
 * and words, a card for the item at hand, and the prompt. The constructor makes the boards once,
 * and later calls fill, size, move and show them. Threat and BossSays take in events when they
 * happen, while UpdateThreats and Update carry them through the frames. Update runs Boss first
 * because BossWords and Prompt ask whether the boss's panel is shown. The card and the prompt
 * remember what they were laid out for, so unchanged words are not laid out again.
 */
#include "view/hud/Surroundings.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/state/Enemy.h"
#include "sim/state/Pickup.h"
#include "sim/state/WorldState.h"
#include "view/base/ItemText.h"
#include "view/base/Words.h"
#include "view/hud/Places.h"
#include "view/hud/Vitals.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float HealthWidth = 720;  // of a boss's bar, where there is room for it
constexpr float PromptLine = 40;
constexpr Vec2 PromptRim{44, 14};
constexpr float SameThreat = 1.5f * 1.5f;  // tiles, squared: closer dangers share one arrow
constexpr Vec2 ArrowEdge{0.455f, 0.43f};   // how far from the screen's middle arrows lie, as shares of its size
constexpr float ArrowSize = 72;

}  // namespace

// Members are initialised in the order of their declaration in the class, so bossPanel must be
// declared before healthBar, and healthBar before health: each takes its width from the one
// before. A panel 500 wide gives a bar of 456, one of 800 the full 720.
Surroundings::Surroundings(Sheet& sheet)
    : threatLayer(sheet.Layer("Threats")),
      safeArea(sheet.SafeLayer("Sights")),
      bossPanel(sheet.Board(safeArea, PlaceOf(Part::BossBar), 0.95f)),
      healthBar(
          Box(bossPanel, FromBottom(9, std::min(HealthWidth, bossPanel.size.x - 44), 12), {0.12f, 0.05f, 0.03f, 0.9f})),
      health(Box(healthBar, At(0, 0, healthBar.size.x, healthBar.size.y), Blood)),
      bossName(Write(bossPanel, "", Label(22), FromTop(5, bossPanel.size.x - 12, 28))),
      saidBoard(sheet.Board(safeArea, PlaceOf(Part::BossWords), 0.9f)),
      said{nullptr, Write(saidBoard, "", Label(Engine::IsTouchDevice() ? 30 : 26), Centred(0, 0))},
      itemCard(sheet.Board(safeArea, PlaceOf(Part::ItemCard))),
      promptPanel(sheet.Board(safeArea, PlaceOf(Part::Prompt), 0.95f)),
      prompt(Outline(Write(promptPanel, "", UiKit::Body(32, {}), FromBottom(7, 0, PromptLine)), {3, 3})) {
  healthBar.effects.push_back({Brass, {2, 2}});
  Outline(bossName, {2, 2});
  bossName.minSize = 14;
  Outline(said.label, {2, 2}).minSize = 16;
  said.label.name = "said";
  prompt.minSize = 20;
  said.label.wrap = Engine::IsTouchDevice();
  const auto sheen = [&](float bottom, float top, Color color) {
    Picture& part = health.Add<Picture>("Sheen");
    part.anchorMin = {0, bottom}, part.anchorMax = {1, top}, part.size = {}, part.color = color;
  };
  sheen(0.65f, 0.85f, {1, 0.75f, 0.55f, 0.45f});
  sheen(0, 0.3f, {0.2f, 0, 0.02f, 0.45f});
  for (const float third : {1.f, 2.f})
    Box(healthBar, At(healthBar.size.x * third / 3 - 1.5f, -3, 3, healthBar.size.y + 6), {1, 0.9f, 0.6f, 0.9f});
}

void Surroundings::Update(const Context& ctx) {
  Boss(ctx);
  BossWords(ctx);
  ItemCard(ctx);
  Prompt(ctx);
}

// === Danger out of sight

void Surroundings::Threat(Vec2 at, float life) {
  for (ThreatMark& mark : marks) {
    // A danger reported again nearby moves its mark instead of adding one, and the longer life
    // wins: with 0.4 seconds left, a new life of 1 gives 1, but one of 0.2 leaves 0.4. Where no
    // mark is near and 12 are in use, the new danger is dropped.
    if (LengthSq(mark.pos - at) >= SameThreat) continue;
    mark.pos = at;
    mark.t = std::max(mark.t, life);
    return;
  }
  if (marks.size() < MaxMarks) marks.push_back({at, life});
}

void Surroundings::UpdateThreats(const Context& ctx, bool mapLarge) {
  threatLayer.Show(!mapLarge);
  for (ThreatMark& mark : marks) mark.t -= ctx.dt;
  std::erase_if(marks, [](const ThreatMark& mark) { return mark.t <= 0; });
  const float pulse = 0.25f * (0.5f * std::abs(Wave(ctx.time, 12)) + 0.5f);
  size_t used = 0;
  for (const ThreatMark& mark : marks) {
    const Vec2 at = Engine::TheStage().camera.ToView(mark.pos), from = at - Middle;
    if (at.x > 0.02f && at.x < 0.98f && at.y > 0.03f && at.y < 0.97f) continue;
    // Shrinks the way from the middle until it meets the nearer edge of the arrows' frame. For
    // from = {0.91, 0.2} the factors are 0.5 and 2.15; 0.5 wins, and the arrow lies {0.455, 0.1}
    // from the middle. The floor of 0.0001 prevents a division by zero for a danger straight above
    // or beside.
    const float reach =
        std::min(ArrowEdge.x / std::max(std::abs(from.x), 0.0001f), ArrowEdge.y / std::max(std::abs(from.y), 0.0001f));
    if (used == arrows.size()) {
      arrows.push_back(&Draw(threatLayer, "ui_threat", {BottomLeft, {}, {ArrowSize, ArrowSize}}));
      arrows.back()->pivot = Middle;
    }
    Picture& arrow = *arrows[used++];
    arrow.Show(true);
    arrow.pos = ctx.screen * (Middle + from * reach);
    arrow.scale = Vec2{1, 1} * (0.9f + pulse);
    arrow.angle = Angle(from * ctx.screen);
    // Fades over the last quarter of a second: with 0.1 seconds left the factor is 0.4.
    arrow.color.a = (0.75f + pulse) * Clamp01(4 * mark.t);
  }
  for (; used < arrows.size(); used++) arrows[used]->Show(false);
}

// === The boss

void Surroundings::Boss(const Context& ctx) {
  const Enemy* e = Hud::WhoHasBossBar(ctx.w);
  bossPanel.Show(e && e->InPlay());
  // Past this line e is not null, because the panel is shown only for an enemy in play.
  if (!bossPanel.Shown()) return;
  health.size.x = e->maxHp > 0 ? healthBar.size.x * Clamp01(e->hp / e->maxHp) : 0;
  const bool changing = e->def->boss && e->phaseRestT > 0;
  std::string state, phase;
  if (changing) {
    state = "   ·   cannot be hurt";
  } else if (e->def->boss) {
    state = "   ·   " + PhaseNumeral(e->phase);
    phase = "  " + std::string(PhaseTitle(*e));
  }
  // Measured with the phase's title first. If that is too wide, both the title and the epithet go,
  // while the numeral or the note that the boss cannot be hurt stays.
  bossName.text = e->def->name + state + phase;
  // A phone has no room for "Miss Eudora Calhoun, Lady of the House".
  if (bossName.PreferredWidth() > bossName.size.x) bossName.text = WithoutEpithet(e->def->name) + state;
  const float glow = std::abs(Wave(ctx.time, 9));
  health.color = changing ? Color{1, 0.85f + 0.15f * glow, 0.35f + 0.55f * glow, 1} : Blood;
  bossName.color = changing ? Color{1, 0.88f, 0.5f, 1} : Paper;
}

// The board is as large as the words. On a phone it begins where the boss's bar does: bosses come there least often.
void Surroundings::BossSays(std::string_view words, Color color, float life) {
  constexpr Vec2 rim{28, 2};
  const Vec2 room = PlaceOf(Part::BossWords).size - rim;
  said.Say(words, life, Engine::Now());
  said.label.color = color;
  said.label.size = room;
  const float wide = said.label.PreferredWidth() + 4, line = said.label.PreferredHeight(wide);
  // Words wider than the room get two lines where they may wrap: 900 wide in a room of 600 gives
  // 600 by two line heights, if the room is that high. Otherwise they keep one line, and its width
  // stops at the room's.
  said.label.size = {std::min(wide, room.x), std::min(wide > room.x && said.label.wrap ? 2 * line : line, room.y)};
  saidBoard.size = said.label.size + rim;
  if (Engine::IsTouchDevice()) saidBoard.pos.x = bossPanel.pos.x + (saidBoard.size.x - bossPanel.size.x) / 2;
}

void Surroundings::BossWords(const Context& ctx) {
  saidBoard.alpha = bossPanel.Shown() ? said.Opacity(ctx.time) : 0;
  saidBoard.Show(saidBoard.alpha > 0);
}

// === Something to take

// Without the empty lines that only keep other lines apart
static std::string Dense(std::string text) {
  for (const std::string_view gap : {"\n<size=9> </size>", "\n<size=12> </size>"}) {
    for (size_t at; (at = text.find(gap)) != text.npos;) text.erase(at, gap.size());
  }
  return text;
}

// A list as one paragraph
static std::string Sentences(const std::string& list) {
  std::string all;
  for (size_t from = 0; from < list.size();) {
    // The last line may have no line break after it, so the end of the list ends it too. The lines
    // "- Fast" and "- Loud." become "Fast. Loud."
    const size_t to = std::min(list.find('\n', from), list.size());
    std::string_view line = std::string_view(list).substr(from, to - from);
    if (line.starts_with("- ")) line.remove_prefix(2);
    all.append(all.empty() ? "" : " ").append(line).append(line.ends_with('.') ? "" : ".");
    from = to + 1;
  }
  return all;
}

// There is little room beside the item's picture, so longer texts lie below it.
void Surroundings::FillItemCard(const Pickup& item) {
  itemCard.Clear();
  itemCard.effects.clear();
  PolishPanel(itemCard);
  const ItemText text = Describe(item.itemKind, item.itemId);
  const Color color = RarityColor(text.rarity);
  constexpr float left = 24, beside = 124;
  const float right = itemCard.size.x - 20;
  Icon(itemCard, text.sprite, At(left, 6, 88, 56));
  Write(itemCard, text.name, Label(32, color), At(beside, 2, right - beside, 40), Align::MiddleLeft).minSize = 12;
  Write(itemCard, text.type, UiKit::Body(21, color), At(beside, 36, right - beside, 26), Align::MiddleLeft).minSize =
      12;
  float y = 64;
  if (item.itemKind == ItemKind::Weapon) {
    const Sim::WeaponDef& gun = Content::Weapon(item.itemId);
    y += 2 + StatGrid(itemCard, {left, -y}, gun, 21, (right - left) / 2, 152, 23);
  }
  // The height left is counted from the place, since the card's own height may still be that of
  // the item shown before.
  Text& desc = Write(itemCard, Dense(text.desc), UiKit::Body(24, Soft),
                     At(left, y, right - left, PlaceOf(Part::ItemCard).size.y - y - 10), Align::UpperLeft);
  desc.wrap = true, desc.minSize = 14;
  if (desc.PreferredHeight(right - left) > desc.size.y) {  // as one paragraph its short lines need not shrink
    // Sentences gets the text in the player's language already, so it must not be translated
    // again.
    desc.text = Sentences(Words::Localized(desc.text)), desc.translates = false;
  }
  desc.size.y = std::min(desc.PreferredHeight(right - left), desc.size.y);
  itemCard.size.y = y + desc.size.y + 14;
}

void Surroundings::ItemCard(const Context& ctx) {
  const Pickup* item = ctx.w.nearItem;
  itemCard.Show(item && !ctx.frame.speech);
  // Forgetting the id makes the card be laid out afresh when the player comes back, even to the
  // same item. A speech merely hides it.
  if (!item) return itemShown.clear();
  if (itemShown == item->itemId) return;
  itemShown = item->itemId;
  FillItemCard(*item);
  itemCard.pos.y = PlaceOf(Part::ItemCard).pos.y - SecondHeartRow(ctx.p);
}

// The board is as large as the words. They take a second line where they are too long for one and there is room.
void Surroundings::Prompt(const Context& ctx) {
  const bool away = ctx.frame.pageOpen || ctx.IsListening();
  promptPanel.Show(!away && !ctx.w.prompt.empty());
  if (!promptPanel.Shown()) return promptShown.clear();
  prompt.text = ctx.w.prompt;
  const Spot& place = PlaceOf(bossPanel.Shown() ? Part::FightPrompt : Part::Prompt);
  // The place can change when a boss's panel comes or goes, so the same words may still need a new
  // layout.
  if (promptShown == prompt.ShownText() && promptPanel.pos == place.pos) return;
  promptShown = prompt.ShownText();
  promptPanel.pos = place.pos;
  const Vec2 room = place.size - PromptRim;
  // Two even lines are tried at 0.57 of the full width, a little over half because words seldom
  // break right in the middle. Words 1000 wide in a room of 800 become 570, and their panel 614 by
  // 94. A height below 88 shows that no third line was needed; otherwise the lines take the room's
  // whole width.
  const float wide = prompt.PreferredWidth() + 4, half = 0.57f * wide;
  prompt.wrap = wide > room.x && room.y >= 2 * PromptLine;
  const bool even = prompt.wrap && half < room.x && prompt.PreferredHeight(half) < 2.2f * PromptLine;
  prompt.size = {std::min(even ? half : wide, room.x), PromptLine * (prompt.wrap ? 2 : 1)};
  promptPanel.size = prompt.size + PromptRim;
}

}  // namespace Dravo::View::HudParts
