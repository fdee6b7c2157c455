#include "view/hud/Messages.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/state/WorldState.h"
#include "view/hud/Places.h"

namespace Dravo::View::HudParts {

namespace {

constexpr float ToastLife = 2.2f, SmallLineLife = 1.6f;
constexpr float SubDelay = 0.25f;  // the line below a banner comes later
constexpr float FadeIn = 0.12f, FadeOut = 0.4f, LandingTime = 0.2f;
constexpr Color Sepia{0.5f, 0.35f, 0.15f, 0.16f};
// Behind words, which could not be read on pale sand and snow.
constexpr Color BackdropColor{0.07f, 0.03f, 0.02f, 0.85f};

// On a phone the corner is full of buttons.
Spot SavingSpot() {
  return Engine::IsTouchDevice() ? FromBottom(40, 200, 48) : Spot{BottomRight, {-48, 40}, {420, 48}};
}

// A new line drops into its place. Returns how far above it the line still is.
float DropIn(float height, float age) {
  return height * Clamp01(1 - age / LandingTime);
}

// A banner appears too large, shrinks to its size as it lands, and then swells slowly.
float BannerScale(float age) {
  constexpr float largest = 1.6f, swelling = 0.012f;  // swelling: per second
  return age < LandingTime ? Lerp(largest, 1, age / LandingTime) : 1 + swelling * age;
}

}  // namespace

Messages::Messages(Sheet& sheet)
    : safeArea(sheet.SafeLayer("Messages")),
      toast{&sheet.SoftBackdrop(safeArea, PlaceOf(Part::Toast), BackdropColor),
            Write(safeArea, "", Label(34), PlaceOf(Part::Toast))},
      small{&sheet.SoftBackdrop(safeArea, PlaceOf(Part::SmallLine), BackdropColor),
            Write(safeArea, "", Label(28, {0.9f, 0.85f, 0.7f, 1}), PlaceOf(Part::SmallLine), Align::UpperCentre)},
      banner{nullptr, Write(safeArea, "", Headline(Engine::IsTouchDevice() ? 72 : 96), PlaceOf(Part::Banner))},
      bannerSub{&sheet.SoftBackdrop(safeArea, PlaceOf(Part::BannerSub), BackdropColor),
                Write(safeArea, "", Body(28), PlaceOf(Part::BannerSub), Align::UpperCentre)},
      noticeBox(Panel(safeArea, PlaceOf(Part::Notice), 0.97f)),
      notice{nullptr, Write(noticeBox, "", Body(28, {1, 0.9f, 0.66f, 1}), Centred(noticeBox.size.x - 30, 68))},
      flash(Fill(sheet.Layer("Flash"), {})),
      sepia(Fill(*flash.Parent(), Sepia)),
      camp(Fill(sheet.Layer("CampDark"), {0, 0, 0, 1})),
      saving(Write(camp, "Saving...", Label(34, {1, 0.9f, 0.66f, 1}), SavingSpot(), Align::LowerRight)) {
  for (const PassingLine* line : {&toast, &small, &bannerSub}) Outline(line->label, {3, 3});
  Outline(banner.label, {5, 5}, Soot).effects.push_back({.color = Soot, .offset = {0, -9}, .outline = false});
  // Write turns wrapping on only for a text that has a space in it, and these are still empty.
  notice.label.wrap = true;
  small.label.wrap = bannerSub.label.wrap = Engine::IsTouchDevice();  // on a phone there is less room to the sides
  banner.label.minSize = 40, bannerSub.label.minSize = 16;
  banner.label.pivot = Middle, banner.label.pos.y -= banner.label.size.y / 2;  // so that it swells from its middle
  // Room to swell in (BannerScale). Its place is as high as capitals are, but a line of text needs more.
  constexpr float swollen = 1.04f, lineHeight = 1.2f;
  banner.label.size = {banner.label.size.x / swollen, lineHeight * float(banner.label.fontSize)};
  flash.scale = {1.15f, 1.15f};  // an EdgeFlash leaves more of the middle clear than the HUD's vignette
  for (const PassingLine* line : {&toast, &small, &bannerSub}) line->backdrop->pivot = Middle;
}

void Messages::FlashToFront() {
  flash.Parent()->ToFront();
  camp.Parent()->ToFront();
}

void Messages::Flash(Color color, float life, const Sprite* shape) {
  flash.sprite = shape;
  flashColor = color, flashLife = life, flashAt = Engine::Now();
}
void Messages::CampDark(float life) {
  campLife = life, campAt = Engine::Now();
}

void PassingLine::Say(std::string_view words, float seconds, double startAt) {
  label.text = words, life = seconds, shownAt = startAt;
}

float PassingLine::Opacity(double time) const {
  const float age = float(time - shownAt);
  return age < 0 ? 0 : Clamp01(age / FadeIn) * Clamp01((life - age) / FadeOut);
}

void Messages::Toast(std::string_view words, Color color) {
  toast.Say(words, ToastLife, Engine::Now());
  toast.label.color = color;
}
void Messages::SmallLine(std::string_view words) {
  small.Say(words, SmallLineLife, Engine::Now());
}
void Messages::Notice(std::string_view words, float life) {
  notice.Say(words, life, Engine::Now());
}
void Messages::Banner(std::string_view words, std::string_view sub, Color color, float life) {
  const double time = Engine::Now();
  banner.Say(words, life, time);
  banner.label.color = color;
  bannerSub.Say(sub, life - SubDelay, time + SubDelay);
}

void Messages::Update(const Context& ctx) {
  for (const PassingLine* line : {&toast, &small, &banner, &bannerSub}) {
    line->label.color.a = line->Opacity(ctx.time);
    if (!line->backdrop) continue;
    line->backdrop->enabled = !line->label.text.empty();
    const Engine::Rect letters = line->label.Extent();
    line->backdrop->color.a = BackdropColor.a * line->label.color.a;
    line->backdrop->size = {1.3f * letters.w + 120, letters.h + 90};  // a backdrop fades out long before its edge
    // `letters` is measured from the text's lower left corner, `pos` from the middle of its upper edge.
    line->backdrop->pos = line->label.pos + letters.Centre() - Vec2{line->label.size.x / 2, line->label.size.y};
  }
  noticeBox.alpha = notice.Opacity(ctx.time);
  toast.label.pos.y = DropIn(20, toast.Age(ctx.time)) + PlaceOf(Part::Toast).pos.y;
  noticeBox.pos.y = DropIn(24, notice.Age(ctx.time)) + PlaceOf(Part::Notice).pos.y;
  banner.label.scale = Vec2{1, 1} * BannerScale(banner.Age(ctx.time));

  const float shine = flashLife > 0 ? 1 - float(ctx.time - flashAt) / flashLife : 0;
  flash.enabled = shine > 0;
  flash.color = flashColor.Fade(Clamp01(shine));
  sepia.enabled = !flash.enabled && ctx.w.enemiesSlowT > 0;

  const float campAge = float(ctx.time - campAt);
  camp.Show(campAge < campLife);
  camp.alpha = Clamp01(4 * campAge) * Clamp01(4 * (campLife - campAge));
}

}  // namespace Dravo::View::HudParts
