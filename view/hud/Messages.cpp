#include <algorithm>

#include "engine/App.h"
#include "sim/world/Enemy.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/hud/Parts.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float BandTop = 130, BandWide = 920, BandHigh = 146;  // below the boss's health, between purse and map
constexpr float BandLow = 260, ThumbsLow = 40;  // above the lower edge; on a phone below the rider and his prompt
constexpr float Beside = 400;                   // to the left or right
constexpr float OverItem = 144;                 // above that: the active item lies there on a phone
constexpr double Lead = 0.35;  // one sees what happened, and the camera gets there; then one reads of it
constexpr float FadeIn = 0.12f, FadeOut = 0.25f;
// What had to wait for longer is no news any more. While the game stands still, so does the news.
constexpr float Patience = 8, ShortPatience = 2.5f;
constexpr float ShadeAlpha = 0.82f;
constexpr int BandPixel = 3;       // units that a pixel of the ground under the words takes
constexpr Vec2 ShadeRim{110, 12};  // beyond the words, to each side; less beside long ones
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
      shade(Draw(band, "ui_band9", Under(-ShadeRim.y, 0, 0))),
      banner(Shadow(Write(shade, "", Poster(80), Under(ShadeRim.y, 720, 96)), {4, 4})),
      bannerSub(Shadow(Write(shade, "", Title(28), Under(ShadeRim.y + 106, BandWide, 40)), {3, 3})),
      news(Shadow(Write(shade, "", Title(36), Under(ShadeRim.y + 4, BandWide, 48)), {3, 3})),
      newsSub(Shadow(Write(shade, "", Title(26), Under(ShadeRim.y + 54, BandWide, 38)), {3, 3})),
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
  place = 0;
}

// Their own place comes first, then those beside it, then the lower one. Once they are read they leave it only for the
// rider or his boss.
void Messages::Settle(const Now& now) {
  const Engine::Rect here = now.BoxOf(band, seen);
  if (since < now.time && now.room.Hides(here) < Hero) return now.room.Take(here, Written);
  float middle = 0, left = 0, right = 0, aside = 0, above = BandLow;
  if (Engine::IsTouchDevice()) {
    LayBetween(free, band);
    const Between thumbs = Thumbs(now), top = RoomBetween(free);
    const float half = band.scale.x * seen.w / 2, centre = free.Size().x / 2;
    middle = band.pos.x, left = top.left + half - centre, right = top.right - half - centre;
    aside = (thumbs.left + thumbs.right - now.screen.x) / 2, above = ThumbsLow;
  } else if (said->voice == Message::News) {
    left = -Beside, right = Beside;
  }
  const float low = above + band.scale.y * BandHigh - free.Size().y;
  const Vec2 places[] = {
      {middle, -BandTop}, {left, -BandTop}, {right, -BandTop}, {aside, low}, {aside, low + OverItem}};
  place = HudParts::Settle(now, now.room, band, seen, places, place);
  now.room.Take(now.BoxOf(band, seen), Written);
}

// On a phone that lies at the top, elsewhere at the bottom.
bool Messages::OverCard() const {
  return Engine::IsTouchDevice() == (place < 3);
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
  const float wide = notice.enabled ? noticeBox.size.x : brief ? news.PreferredWidth() : banner.PreferredWidth();
  const float sub = two ? (brief ? newsSub : bannerSub).PreferredWidth() : 0;
  const Vec2 words{std::min(std::max(wide, sub), BandWide), high};
  const Vec2 rim = notice.enabled ? Vec2{} : Vec2{std::min(ShadeRim.x, (BandWide - words.x) / 2), ShadeRim.y};
  shade.size = words + rim * 2;
  seen = {(BandWide - shade.size.x) / 2, BandHigh - high - rim.y, shade.size.x, shade.size.y};
}

void Messages::Update(const Now& now, bool silent) {
  played = now.w.time;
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
