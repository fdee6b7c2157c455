/*
 * Draws the player's hearts, keys, dynamite, gold and papers, the list of active effects, and the
 * red rim at low health. The constructor builds all pictures and texts once; Update then refills
 * them each frame from the context. Bind should come first for a world, so that the gold starts at
 * its true number. The hurt and heal animations run from hurtAt and healedAt, which are set from
 * outside. What lies below the hearts shifts down when they need a second row.
 */
#include "view/hud/Vitals.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "sim/combat/Damage.h"
#include "sim/content/Stats.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/state/WorldState.h"
#include "sim/trail/Wanted.h"
#include "view/base/Words.h"
#include "view/hud/Places.h"

namespace Dravo::View::HudParts {

namespace {

constexpr double Shake = 0.45, Hop = 0.5;        // seconds
constexpr float SlowestRoll = 30, RollRate = 6;  // of the gold: dollars a second, and shares of the gap a second
constexpr Color None{0.7f, 0.6f, 0.5f, 1};       // of a count that is 0
constexpr float Rim = 12;                        // of the board behind what the player carries
constexpr float StatusRim = 14;
constexpr float SuppliesAt = 80, PapersAt = 388;

// Returns the text, but callers also use its parent, the pair, to move icon and number together.
// The number starts 40 from the pair's left, and Board and Gold reckon with the same 40.
Text& Count(Node& strip, const char* icon, Vec2 at, float width, Color color = UiKit::Paper) {
  Node& pair = AddAt(strip, "Count", At(at.x, at.y, 40 + width, 38));
  Icon(pair, icon, At(0, 0, 34, 34));
  return Outline(Write(pair, "", Label(30, color), At(40, -2, width, 38), Align::MiddleLeft), {3, 3});
}

// A line for each effect on the player; on a phone all are in one line, as the gun lies below. Each is translated here:
// the table does not know the whole list.
std::string StatusOf(const WorldState& w) {
  const Player& p = w.player;
  std::string line;
  const auto tell = [&](bool holds, const std::string& part) {
    if (!holds) return;
    if (!line.empty()) line += Engine::IsTouchDevice() ? "   " : "\n";
    line += Words::Localized(part);
  };
  const float left = ChallengeLeft(w);
  tell(left >= 0, "CHALLENGE " + std::to_string(CeilInt(left)) + "s");
  // Takes the gain alone, which is why factors are passed less 1: a factor of 1.25 comes out as
  // "25".
  const auto percent = [](float more) { return std::to_string(RoundEven(100 * more)); };
  tell(p.buffs->killStreak >= 1, "Bounty +" + percent(StreakDamage * float(p.buffs->killStreak)) + "% dmg");
  tell(p.trigger->perfectBuff, "+" + percent(PerfectDamage - 1) + "% dmg (perfect reload)");
  tell(p.st->bloodPoncho && p.hp < PonchoHealth, "Blood-Red: +" + percent(PonchoDamage - 1) + "% dmg");
  if (w.enemiesSlowT > 0) tell(true, "Slow time " + Fixed(w.enemiesSlowT, 1) + "s");
  if (p.buffs->tonicT > 0) tell(true, "Tonic " + Fixed(p.buffs->tonicT, 1) + "s");
  tell(p.rootT > 0, "Tangled: roll to break free");
  tell(p.buffs->lastBulletBuff, "Next shot x" + std::to_string(RoundEven(LastBulletDamage)));
  return line;
}

}  // namespace

float SecondHeartRow(const Player& p) {
  // maxHp counts half hearts: 16 with 3 armor makes 8 + 3 = 11 hearts, one more than a row holds.
  // The 50 equals the distance between rows in the constructor.
  return p.maxHp / 2 + p.armor > 10 ? 50 : 0;
}
float SuppliesEnd(const Player& p) {
  return SuppliesAt + 38 + SecondHeartRow(p);
}

// The members are built in the order of their declaration, and later ones hang on earlier ones, so
// that order must stay. The offset of "Carried" undoes that of the board, so positions on it count
// from the safe area's corner: 12 - 12 = 0.
Vitals::Vitals(Sheet& sheet)
    : danger(Fill(sheet.Layer("Danger"), {}, Art::Vignette())),
      safeArea(sheet.SafeLayer("Vitals").Add("Health")),
      board(sheet.Board(safeArea, At(24 - Rim, 24 - Rim, 0, 0), 0.95f)),
      carried(AddAt(board, "Carried", At(Rim - 24, Rim - 24, 1, 1))),
      supplies(AddAt(carried, "Supplies", At(0, 0, 1, 1))),
      keys(Count(supplies, "pk_key", {24, SuppliesAt}, 64)),
      dynamite(Count(supplies, "pk_dynamite", {132, SuppliesAt}, 64)),
      gold(Count(supplies, "pk_coin", {240, SuppliesAt}, 100, {1, 0.85f, 0.4f, 1})),
      papers(Count(supplies, "ui_paper", {PapersAt, SuppliesAt}, 70)),
      statusArea(safeArea.Add("Status")),
      statusBoard(sheet.Board(statusArea, At(24, SuppliesAt + 46, 0, 0), 0.95f)),
      status(Write(statusBoard, "", Body(24, {1, 0.8f, 0.5f, 1}), At(StatusRim, 5, 0, 0), Align::UpperLeft)) {
  safeArea.Stretch(), statusArea.Stretch();
  safeArea.pos = {Rim, Engine::IsTouchDevice() ? 0 : -Rim};
  danger.scale = {1.35f, 1.35f};
  gold.pivot = Left, gold.pos.y -= gold.size.y / 2;  // so that it swells from its left end
  // StatusOf has already translated each part, and Status sizes the text to its content, so the
  // text must neither translate, wrap nor shrink by itself.
  status.wrap = status.translates = status.bestFit = status.cutLines = false;
  for (int i = 0; i < MaxHearts; i++) {
    // Ten to a row: heart 11 stands at x = 24 + 52 = 76 and y = 20 + 50 = 70.
    hearts.push_back(&Icon(carried, "", At(24 + 52 * float(i % 10), 20 + 50 * float(i / 10), 48, 48)));
  }
}

void Vitals::Bind(const WorldState& w) {
  // Without this the number would roll up from 0, or from the gold of the world before.
  goldShown = float(w.player.gold);
}

void Vitals::Update(const Context& ctx) {
  const Player& p = ctx.p;
  Hearts(ctx);
  // Only for the last heart, whole or half; at 0 the rim is off.
  danger.enabled = p.hp == 1 || p.hp == 2;
  danger.color = {0.7f, 0.04f, 0.03f, 0.15f + 0.07f * Wave(ctx.time, 3.2)};
  supplies.pos.y = statusArea.pos.y = -SecondHeartRow(p);
  const auto count = [](Text& text, int n) {
    text.text = std::to_string(n);
    text.color = n ? Paper : None;
  };
  count(keys, p.keys);
  count(dynamite, p.dynamite);
  // Before Board, which measures the gold text and the place of the papers that are set here.
  Gold(ctx);
  papers.text = std::to_string(ctx.w.progress->papers);
  Board(ctx);
  Status(ctx);
}

void Vitals::Status(const Context& ctx) {
  const std::string lines = statusOn ? StatusOf(ctx.w) : "";
  statusBoard.Show(!lines.empty());
  if (lines.empty()) return;
  status.text = lines;
  const Vec2 size{status.PreferredWidth(), status.PreferredHeight(status.PreferredWidth() + 1)};
  status.size = size;
  statusBoard.size = size + Vec2{2 * StatusRim, 12};
}

// As wide as what lies on it. On phones the gun's board hangs right below, and this one is at least as wide.
void Vitals::Board(const Context& ctx) {
  const bool phone = Engine::IsTouchDevice();
  // The right end of the last heart in the first row: ten hearts give 52 * 10 + 20 = 540, the same
  // as 24 + 9 * 52 + 48.
  float end = 52 * float(std::min(ctx.p.maxHp / 2 + ctx.p.armor, 10)) + 20;
  for (const Text* count : {&gold, &papers}) {
    // A count that is hidden must not widen the board.
    if (!count->Visible()) continue;
    end = std::max(end, count->Parent()->pos.x + 40 + count->PreferredWidth());
  }
  const float wide = end - 24 + 2 * Rim;
  board.size = {phone ? std::max(wide, PlaceOf(Part::Gun).size.x) : wide,
                SuppliesEnd(ctx.p) - 24 + Rim + (phone ? 4 : Rim)};
}

void Vitals::Hearts(const Context& ctx) {
  const Player& p = ctx.p;
  const int full = p.maxHp / 2;
  const double hurt = ctx.time - hurtAt, healed = ctx.time - healedAt;
  Color tint;
  // A fresh hurt hides the tint of a heal. Both tints return to plain just as their time runs out.
  if (hurt < Shake) {
    tint.g = tint.b = 0.5f + 0.5f * Clamp01(float(hurt / Shake));
  } else if (healed < Hop) {
    tint.r = tint.b = 0.6f + 0.4f * Clamp01(float(2 * healed));
  }
  for (int i = 0; i < MaxHearts; i++) {
    Picture& heart = *hearts[size_t(i)];
    const bool shown = i < full + p.armor;
    heart.Parent()->Show(shown);
    if (!shown) continue;
    // What is left for this heart, in halves. With hp 5 the hearts see 5, 3, 1 and -1: full, full,
    // half, empty. Armor follows after the hearts of maxHp and is drawn whole.
    const int halves = p.hp - 2 * i;
    const Sprite* sprite = Art::Get(i >= full    ? "ui_heart_armor"
                                    : halves > 1 ? "ui_heart_full"
                                    : halves > 0 ? "ui_heart_half"
                                                 : "ui_heart_empty");
    if (heart.sprite != sprite) ChangeIcon(heart, sprite);
    heart.color = tint;
    // Shake and hop are worked out anew each frame from here, so no offset is left behind when
    // they end.
    heart.pos = {};
    if (hurt < Shake) {
      const float k = 1 - float(hurt / Shake);
      // The index shifts the phase, so that the hearts don't shake as one block; k lets it die
      // away.
      heart.pos = Vec2{6 * Wave(ctx.time, 90, 2 * i), 4 * Wave(ctx.time, 70, 3 * i + Pi / 2)} * k;
    }
    // They hop one after another.
    if (healed < Hop) heart.pos.y += 8 * std::sin(Pi * Clamp01((float(healed) - 0.05f * float(i)) / 0.3f));
    const float pulse = i == 0 && (p.hp == 1 || p.hp == 2) ? 0.15f * std::abs(Wave(ctx.time, 6)) : 0;
    heart.scale = {1 + pulse, 1 + pulse};
  }
}

// The number on the screen runs after the player's gold: fast at first, but never slower than SlowestRoll.
void Vitals::Gold(const Context& ctx) {
  // At a gap of 100 the rate is 600 a second, so a frame of 0.02 s moves it by 12. Below a gap of
  // 5 the steady 30 takes over, which makes the number arrive.
  const float target = float(ctx.p.gold), gap = std::abs(target - goldShown),
              step = ctx.dt * std::max(SlowestRoll, RollRate * gap);
  // Taken before goldShown moves, so the last step still swells. The tolerance grows with the
  // amount, as floats get coarser.
  const bool rolling = gap >= 1e-6f * std::max({target, goldShown, 1.f});
  // Landing on the target when a step would reach it keeps the number from swinging around it.
  if (gap <= step) {
    goldShown = target;
  } else {
    goldShown += target > goldShown ? step : -step;
  }
  gold.text = Money(RoundEven(goldShown));
  const float swell = rolling ? 1.15f : 1;
  gold.scale = {swell, swell};
  // The gold number starts at 240 + 40 = 280. Once it is wider than 90, it pushes the papers
  // right: a width of 100 puts them at 398 instead of 388.
  papers.Parent()->pos.x = std::max(PapersAt, 280 + gold.PreferredWidth() + 18);
}

}  // namespace Dravo::View::HudParts
