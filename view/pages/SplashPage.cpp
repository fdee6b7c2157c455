/*
 * Plays a sunrise with an emblem, then fades in a page of notices, and runs a callback once the
 * player goes on. Build lays out both halves at the start, the notices transparent and deaf to
 * input. Update drives them by the page's age: noticesAt stays below 0 during the sunrise, then
 * holds the moment of the switch, from which the second half counts its time. The button and
 * Update both end in Finish.
 */
#include "view/pages/SplashPage.h"

#include "engine/App.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr Color Dark{0.07f, 0.035f, 0.02f, 1}, Letters{0.09f, 0.04f, 0.02f, 1}, Warm{0.98f, 0.74f, 0.33f, 1};
// Seconds
constexpr float FadeIn = 0.5f, Hold = 5.95f, FadeOut = 0.6f;
constexpr float RiseStart = 0.35f, RiseTime = 2.1f;
constexpr float NoticesDelay = 1.2f;  // before a press closes them

constexpr float EmblemTop = 412, Horizon = -172;

constexpr const char* Texts[][2] = {
    {"PHOTOSENSITIVITY WARNING",
     "A very small number of people may have a seizure when they see certain flashing lights or patterns, even if they "
     "have never had one before. This game has muzzle flashes, explosions, fireworks and screen shake. If you feel "
     "dizzy, see strangely, twitch, lose track of where you are or move without meaning to, stop playing at once and "
     "see a doctor. Screen shake and screen effects can be turned down in Settings."},
    {"A WORK OF FICTION",
     "Cinderwake is a work of fiction set on the American frontier of the late 1800s. Its characters, places and "
     "events are made up, and any likeness to real people, living or dead, or to real events is a coincidence. The "
     "peoples and cultures of the time appear as part of an invented story, not as a historical record."},
    {"CONTENT",
     "The game shows frequent gun violence and blood, along with alcohol, tobacco and gambling. All gambling is with "
     "in-game money only: no real money can be spent or won. The game does not endorse any of it."},
    {"MADE WITH AI TOOLS",
     "Parts of this game, including some of its art and code, were made with the help of generative AI tools."},
};

// The emblem rises like a sun: it starts just below the horizon.
float EmblemY(float risen, float height) {
  // Both are heights of the emblem's middle, so half its height comes off. At a height of 400 it
  // climbs from -388, with its top 16 below the horizon, to 212, with its top at 412.
  const float low = Horizon - height / 2 - 16, high = EmblemTop - height / 2;
  return std::nearbyint(low + (high - low) * Clamp01(risen));
}

}  // namespace

void SplashPage::Build(Node& root) {
  ownKeys = Engine::OwnKeys::All;
  Fill(root, Dark);
  AddSunrise(root);
  AddNotices(root);
}

void SplashPage::AddSunrise(Node& root) {
  sunrise = &root.Add("Sunrise");
  sunrise->Stretch();
  // The layout is made for a height of 1080: at 1440 it grows by 1.33, and on a lower root it
  // keeps its size.
  const float scale = std::max(root.Size().y / 1080, 1.f);  // a tablet is higher
  sunrise->scale = {scale, scale};
  // Three times side by side, which fills the widest screen.
  const auto addLayer = [&](const char* sprite) {
    for (const float side : {-1.f, 0.f, 1.f}) Draw(*sunrise, sprite, Centred(1920, 1080, 1920 * side));
  };
  addLayer("studio_sky");
  // Drawn between sky and ground, so that the ground hides the emblem until it has risen.
  emblem = &Draw(*sunrise, "studio_emblem", Centred(1920, 1080));
  if (emblem->sprite) emblem->size = {emblem->sprite->w, emblem->sprite->h};
  addLayer("studio_ground");

  Text& name = WritePlain(*sunrise, "TAMSEK", Label(150, {0.97f, 0.89f, 0.69f, 1}), Centred(1400, 180, 0, -290));
  name.translates = false;
  name.effects = {{Letters, {3, -3}}, {Letters.Fade(0.75f), {6, -8}, false}};
  WritePlain(*sunrise, "G  A  M  I  N  G", Label(40, Warm), Centred(700, 60, 0, -410)).translates = false;
  for (const float x : {-330.f, 330.f}) Box(*sunrise, Centred(150, 4, x, -410), Warm);
  // Added last, so it covers the whole sunrise, and in the page's own colour, so the fade ends in
  // the plain background.
  veil = &Fill(*sunrise, Dark);
}

void SplashPage::AddNotices(Node& root) {
  constexpr float width = 1560, top = 165;
  const float barHeight = Engine::IsTouchDevice() ? std::max(0.f, Edge().y - 36) : 0,
              bottom = 830 - barHeight;  // barHeight: of the system's own bar
  notices = &root.Add("Notices");
  notices->Stretch();
  LamplitWall(*notices);
  PaperSheet(*notices, FromTop(top - 32, width + 110, bottom - top + 30));
  Write(*notices, "BEFORE YOU RIDE", Headline(64, {0.98f, 0.86f, 0.6f, 1}), FromTop(50, 1400, 90));

  // All notices have one letter size: the largest at which they fit in this language.
  std::vector<Text*> bodies;
  std::vector<Text*> headings;
  for (const auto& [heading, body] : Texts) {
    headings.push_back(&WritePlain(*notices, heading, Label(34, InkRed), FromTop(0, width, 48), Align::MiddleLeft));
    bodies.push_back(&WritePlain(*notices, body, Body(30, Ink), FromTop(0, width, 100), Align::UpperLeft));
    bodies.back()->bestFit = bodies.back()->cutLines = false;
    bodies.back()->lineSpacing = 1.1f;
  }
  // Stops at the first size that fits; if none does, the smallest stays. The size must be set
  // before PreferredHeight is asked, as the height depends on it. A body of 100 becomes 104 high
  // and moves the next heading down by 54 + 104 + 26 = 184.
  for (int size = 30; size >= (Engine::IsTouchDevice() ? int(LetterSize()) : 20); size--) {
    float y = top;
    for (size_t i = 0; i < bodies.size(); i++) {
      headings[i]->pos.y = -y;
      bodies[i]->fontSize = size;
      bodies[i]->size.y = bodies[i]->PreferredHeight(width) + 4;
      bodies[i]->pos.y = -y - 54;
      y += 54 + bodies[i]->size.y + 26;
    }
    // y already includes the gap of 26 after the last body, so this leaves at least 20 free above
    // bottom.
    if (y - 6 <= bottom) break;
  }

  const bool touch = Engine::IsTouchDevice();
  OnPress(Button(*notices, "Continue", FromBottom(barHeight + (touch ? 140 : 130), 360, touch ? FingerSize : 76), 36),
          [this] { Finish(); });
  Write(*notices,
        "Fonts: Rye and Sancreek (SIL Open Font License 1.1), Special Elite and Homemade Apple (Apache License 2.0), "
        "DejaVu Sans (Bitstream Vera License).",
        Body(18, {0.7f, 0.64f, 0.55f, 1}), FromBottom(barHeight + 70, 1600, touch ? 60 : 28));
  Write(*notices, "© 2026 TAMSEK. All rights reserved.", Body(20, {0.8f, 0.74f, 0.64f, 1}),
        FromBottom(barHeight + 36, 1600, 30));
  notices->alpha = 0;
  notices->takesInput = false;
}

void SplashPage::Update(float) {
  if (noticesAt < 0) {
    // The smaller of two ramps wins: one rises over FadeIn, the other falls after Hold. At 6.75 s
    // the second is 1 - 0.3 / 0.6 = 0.5, so the veil is half opaque.
    veil->color.a = 1 - Clamp01(std::min(age / FadeIn, 1 - (age - FadeIn - Hold) / FadeOut));
    emblem->pos.y = EmblemY(1 - std::pow(1 - Clamp01((age - RiseStart) / RiseTime), 3.f), emblem->size.y);
    if (age <= FadeIn + Hold + FadeOut && !(age > 0.3f && AnythingPressed())) return;
    noticesAt = age;
    sunrise->Show(false);
    notices->takesInput = true;
    return;
  }
  const float shownFor = age - noticesAt;
  notices->alpha = Clamp01((shownFor - 0.1f) * 2);
  if (shownFor > NoticesDelay && AnythingPressed()) Finish();
}

void SplashPage::Finish() {
  // Emptied before the call, so a second Finish, as from the button and Update on the same press,
  // does nothing. The local copy also lives on if the callback destroys the page.
  if (const auto then = std::exchange(onDone, {})) then();
}

}  // namespace Dravo::View
