#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/town/TownLife.h"
#include "sim/world/Enemy.h"
#include "sim/world/Grip.h"
#include "sim/world/Pickup.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/ItemText.h"
#include "view/base/Words.h"
#include "view/hud/Parts.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float CardWide = 860, CardLeft = 140, CardRight = 20, CardLow = 24, CardHigh = 216;
constexpr float CardLarge = 1.25f, CardNarrow = 660;  // on phones: as in the bag, and so it is no wider than this
constexpr float PromptRoom = 56;                      // above the card
constexpr float PromptLow = 204;                      // above guns and items: an offer may be long
constexpr float RiderFeet = 296;                      // on a phone: two lines lie below them
constexpr float StreetLow = 84;
constexpr float PromptWide = 1300, PromptLine = 40;
constexpr float GunEnds = 356;                     // where guns are shown on a phone, and a gap
constexpr float ThumbsLow = 24, OverItem = 176;    // on a phone: at the lower edge, and where the active item lies
constexpr float OverHat = 110;                     // from the rider's middle to what lies above him, with its prompt
constexpr float Body = 70;                         // of the rider and what lies before him, to each side
constexpr float SameThreat = 1.5f * 1.5f;          // squared
constexpr float BoardTop = 24;                     // behind a boss's name and health
constexpr float BoardHigh = 76, SlimHigh = 34;     // with a boss's name, and without
constexpr float BarHigh = 14, BarBelow = 48;       // its lower part: how far down
constexpr float SlimTime = 0.15f, SlimStays = 20;  // seconds; how far off somebody must be before it grows again
constexpr Vec2 ArrowEdge{0.455f, 0.43f};           // shares of the screen from its middle
constexpr float ArrowSize = 72;                    // twice its picture: every pixel of it is whole
constexpr float ArrowBeat = 24;                    // how far it beats towards the danger
constexpr float ArrowAside = 0.33f;                // of an arrow over somebody: how opaque
constexpr float ArrowFade = 0.15f;                 // seconds
constexpr float SignHigh = 1.3f;                   // of a key over the feet of what it is for
constexpr float FightReach = 14;                   // somebody further away is out of sight
constexpr float HeadHigh = 1.4f;                   // over somebody's feet: while it is in view, so is he

}  // namespace

Sights::Sights(Sheet& sheet)
    : all(sheet.Layer("Threats")),
      free(sheet.Free("Sights")),
      board(Panel(free, Under(BoardTop, BarWidth + 44, BoardHigh), 0.95f)),
      bar(Bar(board, Under(BarBelow, BarWidth, BarHigh), {0.12f, 0.05f, 0.03f, 0.9f})),
      health(Bar(bar, At(0, 0, BarWidth, BarHigh), Blood)),
      bossName(Write(board, "", Title(22), Under(10, BarWidth + 16, 30))),
      card(sheet.Yields(Panel(free, Above(CardLow, CardWide, 330)), true)),
      plate(sheet.Yields(Panel(free, Above(PromptLow, 0, 54), 0.95f), true)),
      prompt(Shadow(Write(plate, "", Title(30, {}), Above(7, PromptWide, PromptLine)), {3, 3})),
      sign(Draw(all, "", {BottomLeft, {}, {}})),
      signName(Write(all, "", Title(22), {BottomLeft, {}, {160, 28}})) {
  sign.pivot = signName.pivot = Middle;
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

void Sights::Update(const Now& now, bool announced) {
  Item(now, announced);
  Boss(now);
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

void Sights::UpdateThreats(const Now& now, const std::vector<Engine::Rect>& covers) {
  for (Mark& mark : marks) mark.t -= now.dt;
  std::erase_if(marks, [](const Mark& mark) { return mark.t <= 0; });
  const float pulse = 0.25f * (0.5f * std::abs(Wave(now.time, 12)) + 0.5f);
  size_t used = 0;
  for (Mark& mark : marks) {
    Follow(mark, now);
    const Engine::Camera& camera = Engine::TheStage().camera;
    const Vec2 view = camera.ToView(mark.pos), from = view - Middle;
    const float head = camera.ToView(mark.pos + Up * HeadHigh).y;
    const bool inView = view.x > 0 && view.x < 1 && head > 0.01f && view.y < 0.97f;
    if (inView && mark.alpha <= 0) continue;
    float reach =
        std::min(ArrowEdge.x / std::max(std::abs(from.x), 0.0001f), ArrowEdge.y / std::max(std::abs(from.y), 0.0001f));
    const auto covered = [&] {  // by something to read
      const Vec2 at = (now.screen * (Middle + from * reach) - Vec2{ArrowSize, ArrowSize} / 2) * now.unit;
      const Engine::Rect box{at.x, at.y, ArrowSize * now.unit, ArrowSize * now.unit};
      return std::any_of(covers.begin(), covers.end(), [&](const Engine::Rect& cover) { return cover.Touches(box); });
    };
    const float nearest = 0.5f * reach;
    while (reach > nearest && covered()) reach -= 0.02f * nearest;
    if (used == arrows.size()) {
      arrows.push_back(&Draw(all, "ui_threat", {BottomLeft, {}, {ArrowSize, ArrowSize}}));
      arrows.back()->pivot = Middle;
    }
    Picture& arrow = *arrows[used++];
    arrow.Show(true);
    arrow.pos = now.screen * (Middle + from * reach) + Normalized(from * now.screen) * (ArrowBeat * pulse);
    arrow.angle = Angle(from * now.screen);
    const Vec2 low = arrow.pos - Vec2{ArrowSize, ArrowSize} / 2;
    const bool over = now.AnyoneIn({low.x, low.y, ArrowSize, ArrowSize});
    mark.alpha = MoveTowards(mark.alpha, inView ? 0 : over ? ArrowAside : 1, (1 - ArrowAside) / ArrowFade * now.dt);
    arrow.color.a = mark.alpha * (0.75f + pulse) * Clamp01(4 * mark.t);
  }
  for (; used < arrows.size(); used++) arrows[used]->Show(false);
}

// === Who stands in the way

void Sights::Boss(const Now& now) {
  const Enemy* e = now.w.boss ? now.w.boss : now.w.miniBoss;
  const bool shown = e && e->InPlay() && !CardOnTop();
  board.Show(shown);
  if (!shown) return;
  if (Engine::IsTouchDevice()) LayBetween(free, board);
  const auto over = [&](float height) {  // somebody's head, with a board so high
    const Engine::Affine space = board.Space();
    const Vec2 size = board.Size();
    const Vec2 low = Vec2(space({0, size.y - height})) / now.unit, high = Vec2(space(size)) / now.unit;
    const Engine::Rect box{low.x, low.y, high.x - low.x, high.y - low.y};
    return now.RiderIn(box) || now.BossIn(box, e->pos);
  };
  // First it leaves out the name, and draws back to the edge.
  slim = MoveTowards(slim, over(BoardHigh + (slim > 0 ? SlimStays : 0)) ? 1 : 0, now.dt / SlimTime);
  board.alpha = now.Yielding(board.alpha, over(SlimHigh));
  board.size.y = std::lerp(BoardHigh, SlimHigh, slim);
  bar.pos.y = -std::lerp(BarBelow, (SlimHigh - BarHigh) / 2, slim);
  bossName.alpha = Clamp01(1 - 4 * slim);  // it has no room before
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

void Sights::Fill(const Pickup& item) {
  card.Clear();
  card.effects.clear();
  Polish(card, false);
  const ItemText text = Describe(item.itemKind, item.itemId);
  const Color color = RarityColor(text.rarity);
  card.size.x = Engine::IsTouchDevice() ? Clamp(RoomBetween(free).Wide() / CardLarge, CardNarrow, CardWide) : CardWide;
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

// The rider who stands at the item stays in sight: where the card would reach him it lies beside him.
void Sights::KeepOff(const Now& now) {
  if (Engine::IsTouchDevice()) {
    const float high = free.Size().y / 2 - OverHat;
    LayBetween(free, card, std::min(CardLarge, high / card.size.y));
    card.pos.y = free.Size().y - 24 - card.scale.y * card.size.y;
    return;
  }
  const Vec2 rider = now.Over(now.p.pos);
  const float middle = now.screen.x / 2, aside = CardWide / 2 + Body, most = middle - CardWide / 2 - 24;
  Spacing him({0, 0, now.screen.x, now.screen.y});
  him.Take({rider.x - Body, rider.y - Body, 2 * Body, 2 * Body});
  const Vec2 places[] = {{0, CardLow},
                         {std::max(rider.x - middle - aside, -most), CardHigh},
                         {std::min(rider.x - middle + aside, most), CardHigh}};
  Settle(now, him, card, {0, 0, CardWide, card.size.y + PromptRoom}, places);
}

bool Sights::CardOnTop() const {
  return Engine::IsTouchDevice() && card.Shown();
}

void Sights::Item(const Now& now, bool announced) {
  const Pickup* item = now.w.nearItem;
  if (now.w.playerDead) item = nullptr;
  card.Show(item && !now.frame.talking && !announced);
  if (!item) {
    placed = false;
    return;
  }
  if (cardFor != item->itemId) {
    cardFor = item->itemId;
    Fill(*item);
    placed = false;
  }
  if (!std::exchange(placed, true)) KeepOff(now);
  if (card.Shown()) now.room.Take(now.BoxOf(card), Written);
}

// The key that rolls also takes him into a cart or a boat.
static bool Boards(const WorldState& w) {
  return w.prompt.starts_with("[Right");
}

static bool InFight(const WorldState& w) {
  return std::any_of(w.enemies.begin(), w.enemies.end(),
                     [&](auto* e) { return e->InPlay() && Dist(e->pos, w.player.pos) < FightReach; });
}

// One key, one deed, free. What costs, or must be explained, says so with one of these signs.
static bool NeedsNoWords(std::string_view prompt) {
  return prompt.starts_with('[') && prompt.find_first_of("[(:$", 1) == prompt.npos;
}

// Where that is enough, no plate lies over a fight: only the key, small, over the thing itself.
void Sights::SignOver(const Now& now) {
  const bool shown = prompt.enabled && InFight(now.w) && NeedsNoWords(now.w.prompt);
  const bool phone = Engine::IsTouchDevice() && !Engine::TheGamepad().inUse;
  const bool busy = now.p.grip->reloading && !now.p.W().def->autoLoad;  // then he has eyes for that alone
  sign.enabled = shown && !busy && !phone, signName.enabled = shown && !busy && phone;
  if (!shown) return;
  prompt.enabled = false;
  const std::string key = now.w.prompt.substr(0, now.w.prompt.find(']') + 1);
  const bool boards = Boards(now.w);
  const Vec2 at = now.Over(now.w.promptAt + Vec2{0, boards ? SignHigh - 0.3f : SignHigh});
  sign.pos = signName.pos = at;
  signName.text = boards ? "ROLL" : "USE";
  const char* picture = Words::KeyPicture(key);
  sign.sprite = picture ? Art::TryGet(picture) : nullptr;
  if (sign.sprite) sign.size = Vec2{sign.sprite->w, sign.sprite->h} * 2;
  const Vec2 low = at - sign.size * 0.5f;
  now.room.Take({at.x - 40, at.y - 20, 80, 40}, Somebody);
  sign.alpha = signName.alpha = now.Yielding(sign.alpha, now.EnemyIn({low.x, low.y, sign.size.x, sign.size.y}));
}

void Sights::Prompt(const Now& now) {
  PlacePrompt(now);
  SignOver(now);
  plate.Show(prompt.enabled);
  if (!prompt.enabled) return;
  plate.pos.y -= 7;
  now.room.Take(now.BoxOf(plate), Written);
}

// Its board is as large as its words, which take a second line where there is no room for one.
void Sights::SetPrompt(float room) {
  const float wide = prompt.PreferredWidth(), even = 0.57f * wide;
  prompt.wrap = wide > room;
  if (prompt.wrap) room = std::min(room, prompt.PreferredHeight(even) < 2.2f * PromptLine ? even : room);
  prompt.size = {prompt.wrap ? room : wide + 4, prompt.wrap ? 2 * PromptLine : PromptLine};
  plate.size = prompt.size + Vec2{44, 14};
}

// It has its place below the rider, or at the card of an item. On a phone a long one takes the room between the sticks.
void Sights::PlacePrompt(const Now& now) {
  const bool away = now.frame.covered || now.Listens() || now.w.playerDead;
  prompt.enabled = !away && !now.w.prompt.empty();
  if (!prompt.enabled || prompt.text != now.w.prompt) promptPlace = 0;
  if (!prompt.enabled) return;
  prompt.text = now.w.prompt;
  const float overHat = now.Over(now.p.pos).y + OverHat;
  Vec2 own, atCard;
  float low = StreetLow, lower = StreetLow;
  if (Engine::IsTouchDevice()) {
    const Between thumbs = Thumbs(now);
    const bool middle = prompt.PreferredWidth() + 48 < 2 * thumbs.right - now.screen.x;
    SetPrompt(thumbs.Wide() - 48);
    own = {middle ? 0 : (thumbs.left + thumbs.right - now.screen.x) / 2,
           (prompt.wrap ? RiderFeet : 354) - plate.size.y};
    atCard = card.pos + Vec2{0, 2 - plate.size.y};
    low = OverItem, lower = ThumbsLow;
  } else {
    SetPrompt(PromptWide);
    // In town it lies between items and guns where it fits, clear of whoever is spoken to.
    const bool fits = plate.size.x < now.screen.x - 2 * GunEnds;
    own.y = now.w.run.town && fits ? StreetLow : PromptLow;
    atCard = {card.pos.x, std::max(card.pos.y + card.size.y + 12, own.y)};
    if (!fits) low = lower = own.y;
  }
  const Vec2 places[] = {card.Shown() ? atCard : own, own, {own.x, lower}, {own.x, low}, {own.x, overHat}};
  promptPlace = Settle(now, now.room, plate, {0, 0, plate.size.x, plate.size.y}, places, promptPlace);
}

}  // namespace Dravo::View::HudParts
