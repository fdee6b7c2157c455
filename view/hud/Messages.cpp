#include <algorithm>

#include "engine/App.h"
#include "sim/world/Enemy.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/hud/Parts.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float BandTop = 130, BandWide = 920, BandHigh = 146;  // below the boss's health, between purse and map
constexpr float BandLow = 260;  // above the lower edge, when somebody is under the upper one
constexpr float Beside = 400;   // to the left or right, when that is taken as well
constexpr double Lead = 0.35;   // one sees what happened, and the camera gets there; then one reads of it
constexpr float Mourned = 4;    // so long a beaten boss counts as somebody
constexpr float FadeIn = 0.12f, FadeOut = 0.25f;
// What had to wait for longer is no news any more. While the game stands still, so does the news.
constexpr float Patience = 8, ShortPatience = 2.5f;
constexpr float ShadeAlpha = 0.82f;
constexpr int BandPixel = 3;       // units that a pixel of the ground under the words takes
constexpr Vec2 ShadeRim{110, 12};  // beyond the words, to each side
constexpr Color Sepia{0.5f, 0.35f, 0.15f, 0.16f};

// Long enough to be read, when others want to speak.
float Reading(const Message& message) {
  return 1 + 0.03f * float(message.words.size() + message.sub.size());
}

// By finger the corner is full of buttons.
Spot SavingSpot() {
  return Engine::IsTouchDevice() ? Above(40, 200, 48) : Spot{BottomRight, {-48, 40}, {420, 48}};
}

}  // namespace

Messages::Messages(Sheet& sheet)
    : free(sheet.Free("Messages")),
      band(Place(free, "Band", Under(BandTop, BandWide, BandHigh))),
      shade(Draw(band, "ui_band9", Centred(0, 0))),
      banner(Shadow(Write(band, "", Poster(80), Under(0, 720, 96)), {4, 4})),
      bannerSub(Shadow(Write(band, "", Title(28), Under(106, BandWide, 40)), {3, 3})),
      news(Shadow(Write(band, "", Title(36), Under(4, BandWide, 48)), {3, 3})),
      newsSub(Shadow(Write(band, "", Title(26), Under(54, BandWide, 38)), {3, 3})),
      noticeBox(Panel(band, Under(0, 860, 96), 0.97f)),
      notice(Write(noticeBox, "", Body(28, {1, 0.9f, 0.66f, 1}), Centred(800, 80))),
      flash(Fill(sheet.Layer("Flash"), {})),
      sepia(Fill(*flash.Parent(), Sepia)),
      camp(Fill(sheet.Layer("CampDark"), {0, 0, 0, 1})),
      saving(Write(camp, "Saving...", Title(34, {1, 0.9f, 0.66f, 1}), SavingSpot(), Align::LowerRight)) {
  notice.wrap = true;
  for (Text* line : {&banner, &bannerSub, &news, &newsSub}) line->wrap = false;
  banner.minSize = 40, bannerSub.minSize = newsSub.minSize = 16;
  shade.mode = Picture::Mode::Sliced, shade.borderScale = 1.f / BandPixel, shade.repeats = true;
  flash.scale = {1.15f, 1.15f};
  band.Show(false);
}

void Messages::Bind(const WorldState& world) {
  said.reset();
  waiting.clear();
  played = world.time;
  bossT = -Mourned;
}

void Messages::CoverAll() {
  flash.Parent()->ToFront();
  camp.Parent()->ToFront();
}

void Messages::Flash(Color color, float life, bool edges) {
  flash.sprite = edges ? Art::Vignette() : nullptr;
  flashColor = color, flashLife = life, flashT = Engine::Now();
}
void Messages::CampDark(float life) {
  campLife = life, campT = Engine::Now();
}

// === Taking turns

void Messages::Say(Message next) {
  next.asked = played;
  if (next.voice == Message::Banner) next.from = Engine::Now() + Lead;
  // A banner that names a find says it for both.
  const auto named = [&](const Message& m) { return m.sub == next.words; };
  if ((said && named(*said)) || std::any_of(waiting.begin(), waiting.end(), named)) return;
  const auto passing = [](const Message& m) { return m.voice != Message::Banner; };
  const bool latest = passing(next);
  if (latest) std::erase_if(waiting, passing);
  if (latest && said && passing(*said)) said.reset();
  waiting.push_back(std::move(next));
}

void Messages::Turn(const Now& now) {
  const double time = now.time;
  if (said && !waiting.empty()) until = std::min(until, std::max(time + FadeOut, since + Reading(*said)));
  if (said && time < until) return;
  said.reset();
  while (!said && !waiting.empty() && time >= waiting.front().from) {
    Message& next = waiting.front();
    if (played - next.asked < (next.voice == Message::Banner ? Patience : ShortPatience)) said = std::move(next);
    waiting.pop_front();
  }
  if (!said) return;
  since = time, until = time + said->life;
  Lay();
  low = false, band.pos.x = 0;
}

// They stay where they are until somebody comes under them; then they have another place, at once.
void Messages::Settle(const Now& now) {
  if (Engine::IsTouchDevice()) return;
  if (Covers(now, low, band.pos.x)) {
    const float beside = said->voice == Message::News ? Beside : 0;
    const std::pair<bool, float> places[] = {{false, 0}, {false, -beside}, {false, beside}, {true, 0}};
    for (const auto& [below, aside] : places) {
      if (Covers(now, below, aside)) continue;
      low = below, band.pos.x = aside;
      break;
    }
  }
  band.SetAnchor(low ? Bottom : Top);
  band.pivot = low ? Bottom : Top;
  band.pos.y = !low ? -BandTop : said->voice == Message::Banner ? BandLow : BandLow - 50;  // news need less room
}

// Whether the rider or his boss would be under the words there.
bool Messages::Covers(const Now& now, bool below, float aside) const {
  const bool brief = said->voice == Message::News;
  const float wide =
      brief ? std::max(news.PreferredWidth(), said->sub.empty() ? 0 : newsSub.PreferredWidth()) : BandWide;
  const float high = !brief ? BandHigh : said->sub.empty() ? 56 : 96;  // from the band's upper edge
  const float top = below ? BandLow - (brief ? 50 : 0) + BandHigh : now.screen.y - BandTop;
  const Engine::Rect words{(now.screen.x - wide) / 2 + aside, top - high, wide, high};
  return now.RiderIn(words) || (now.w.time - bossT < Mourned && now.BossIn(words, boss));
}

void Messages::Lay() {
  const auto write = [&](Message::Voice voice, Text& words, Text* sub) {
    const bool speaks = said->voice == voice;
    words.enabled = speaks;
    if (speaks) words.text = said->words;
    if (sub) sub->enabled = speaks;
    if (sub && speaks) sub->text = said->sub;
  };
  write(Message::Banner, banner, &bannerSub);
  write(Message::News, news, &newsSub);
  write(Message::Notice, notice, nullptr);
  noticeBox.Show(notice.enabled);
  banner.color = news.color = said->color;
  LayShade();
}

// Under the words, whatever ground they lie on; a notice has its own.
void Messages::LayShade() {
  shade.enabled = !notice.enabled;
  const bool brief = news.enabled, two = !said->sub.empty();
  const float high = brief ? (two ? 96.f : 56.f) : two ? BandHigh : 96;
  const float wide = brief ? news.PreferredWidth() : banner.PreferredWidth();
  const float sub = two ? (brief ? newsSub : bannerSub).PreferredWidth() : 0;
  shade.size = Vec2{std::max(wide, sub), high} + ShadeRim * 2;
  shade.pos = {0, (BandHigh - high) / 2};
}

void Messages::Update(const Now& now, bool silent) {
  played = now.w.time;
  if (now.w.boss) boss = now.w.boss->pos, bossT = played;
  if (silent || camp.Shown()) {
    if (said && now.time - since > Reading(*said)) said.reset();  // read already
    since += now.dt, until += now.dt;
  } else {
    Turn(now);
  }
  read = said && now.time - since > Reading(*said);
  band.Show(said && !silent && !camp.Shown());
  if (band.Shown()) {
    Settle(now);
    if (Engine::IsTouchDevice()) LayBetween(free, band);
    const float age = float(now.time - since), left = float(until - now.time);
    const float alpha = Clamp01(age / FadeIn) * Clamp01(left / FadeOut);
    for (Text* line : {&banner, &bannerSub, &news, &newsSub}) line->color.a = alpha;
    noticeBox.alpha = alpha;
    shade.color = Color{}.Fade(ShadeAlpha * alpha);
    // It lands, and then swells slowly.
    banner.scale = Vec2{1, 1} * (age < 0.2f ? 1.1f - 0.5f * age : 1 + 0.012f * age);
  }

  const float shine = flashLife > 0 ? 1 - float(now.time - flashT) / flashLife : 0;
  flash.enabled = shine > 0;
  flash.color = flashColor.Fade(Clamp01(shine));
  sepia.enabled = now.w.slowT > 0;

  const float campAge = float(now.time - campT);
  camp.Show(campAge < campLife);
  camp.alpha = Clamp01(4 * campAge) * Clamp01(4 * (campLife - campAge));
}

}  // namespace Dravo::View::HudParts
