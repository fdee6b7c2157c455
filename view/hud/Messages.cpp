#include "engine/App.h"
#include "view/hud/Parts.h"

namespace Dravo::View::HudParts {

namespace {

constexpr double ToastLife = 2.2, SmallLife = 1.6;
constexpr double SubLater = 0.25;  // after the banner above it
constexpr Color Sepia{0.5f, 0.35f, 0.15f, 0.16f};

// Falls into place from above.
float Drop(double age, double time, float from) {
  return age < time ? from * (1 - float(age / time)) : 0;
}

// On phones the tasks reach further down.
float NoticeTop() {
  return Engine::IsTouchDevice() ? 254 : 210;
}

}  // namespace

Messages::Messages(Sheet& sheet)
    : free(sheet.Free("Messages")),
      middle(sheet.Layer("Banner")),
      noticeBox(Panel(free, Under(NoticeTop(), 860, 96), 0.97f)),
      notice(Write(noticeBox, "", Body(28, {1, 0.9f, 0.66f, 1}), Centred(800, 80))),
      toast(Write(free, "", Title(34), Under(140, 900, 50))),
      small(Write(free, "", Title(28, {0.9f, 0.85f, 0.7f, 1}), Under(200, 900, 40))),
      banner(Write(middle, "", Poster(96), Centred(1300, 130, 0, 150))),
      bannerSub(Write(middle, "", Body(28), Centred(1300, 44, 0, 56))),
      flash(Fill(sheet.Layer("Flash"), {})),
      camp(Fill(sheet.Layer("CampDark"), {0, 0, 0, 1})),
      saving(Write(camp, "Saving...", Title(34, {1, 0.9f, 0.66f, 1}), {BottomRight, {-48, 40}, {420, 48}},
                   Align::LowerRight)) {
  notice.wrap = true;
  banner.minSize = 48, bannerSub.minSize = 16;
}

void Messages::CoverAll() {
  flash.Parent()->ToFront();
  camp.Parent()->ToFront();
}

void Messages::Toast(std::string_view words, Color color) {
  toast.text = words, toast.color = color, toastT = Engine::Now();
}
void Messages::Small(std::string_view words) {
  small.text = words, smallT = Engine::Now();
}
void Messages::Banner(std::string_view words, std::string_view sub, Color color, float life) {
  banner.text = words, banner.color = color, bannerSub.text = sub;
  bannerLife = life, bannerT = Engine::Now();
}
void Messages::Notice(std::string_view words, float life) {
  notice.text = words, noticeLife = life, noticeT = Engine::Now();
}
void Messages::Flash(Color color, float life) {
  flashColor = color, flashLife = life, flashT = Engine::Now();
}
void Messages::CampDark(float life) {
  campLife = life, campT = Engine::Now();
}

void Messages::Fade(Text& text, double age, double life) {
  text.enabled = age >= 0 && age <= life;
  if (text.enabled) text.color.a = Clamp01(float((life - age) / 0.4)) * Clamp01(float(age / 0.12));
}

void Messages::Update(const Now& now) {
  const double noticeAge = now.time - noticeT;
  noticeBox.Show(noticeAge < noticeLife);
  if (noticeBox.Shown()) {
    noticeBox.alpha = Clamp01(float(noticeAge / 0.15)) * Clamp01((noticeLife - float(noticeAge)) / 0.4f);
    noticeBox.pos.y = -NoticeTop() + Drop(noticeAge, 0.18, 24);
  }

  const double toastAge = now.time - toastT, bannerAge = now.time - bannerT;
  Fade(toast, toastAge, ToastLife);
  toast.pos.y = -140 + Drop(toastAge, 0.2, 20);
  Fade(small, now.time - smallT, SmallLife);
  Fade(banner, bannerAge, bannerLife);
  Fade(bannerSub, bannerAge - SubLater, bannerLife - SubLater);
  // A phone has no room for both.
  if (Engine::IsTouchDevice() && noticeBox.Shown()) {
    banner.color.a *= 1 - noticeBox.alpha;
    bannerSub.color.a *= 1 - noticeBox.alpha;
  }
  // It lands, and then swells slowly.
  const float size = bannerAge < 0.2 ? 1.6f - 0.6f * float(bannerAge / 0.2) : 1 + 0.012f * float(bannerAge);
  if (banner.enabled) banner.scale = {size, size};

  const float left = flashLife > 0 ? 1 - float(now.time - flashT) / flashLife : 0;
  flash.color = left > 0 ? flashColor.Fade(left) : Sepia;
  flash.enabled = left > 0 || now.w.slowT > 0;

  const float campAge = float(now.time - campT);
  camp.Show(campAge < campLife);
  camp.alpha = Clamp01(4 * campAge) * Clamp01(4 * (campLife - campAge));
}

}  // namespace Dravo::View::HudParts
