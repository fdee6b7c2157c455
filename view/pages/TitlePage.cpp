#include "view/pages/TitlePage.h"

#include "engine/App.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr Color Night{0.035f, 0.03f, 0.07f, 1}, Dawn{0.16f, 0.07f, 0.05f, 1}, Silhouette{0.08f, 0.04f, 0.02f, 1};
constexpr Color Plants{0.15f, 0.05f, 0.03f, 1}, RiderRim{1, 0.58f, 0.24f, 1};
constexpr Color SkyGlow{0.85f, 0.32f, 0.1f, 0.8f};
constexpr float Horizon = 440, TileWidth = 1920;  // the menu lies below the horizon, the rider above it

// Seconds after the page opened. Only the first opening after the start of the game is long.
struct Times {
  float sunriseEnd, rider, name, menu;
};
constexpr Times Long{3.2f, 1.6f, 2.6f, 3.2f}, Short{1.6f, 1.5f, 0.5f, 0};
constexpr float SecondHalfDelay = 0.28f;

// The left edge of the name and the menu, clear of a phone's notch.
float MenuX() {
  return std::max(70.f, Edge().x);
}

float Wrap(float x, float length) {
  return x - std::floor(x / length) * length;
}

// The rider gallops in, slows down to a steady ride, and from then on crosses the picture again and again.
float RiderX(float t, float edge) {
  constexpr float steady = 150, slowing = 2.2f, slowedAt = -723;
  if (t < 0) return -edge - 50;
  if (t >= slowing) return Wrap((t - slowing) * steady + slowedAt + edge, 2 * edge) - edge;
  const float brake = (edge + slowedAt - steady * slowing) / (slowing * slowing);
  return -edge + (steady + 2 * slowing * brake) * t - brake * t * t;
}

// Half of the game's name pops in white and too large, falls onto the page and cools to gold.
void Slam(Text& text, float t, float tilt) {
  const float rest = std::pow(1 - Clamp01(t / 0.16f), 3.f), cool = Clamp01((t - 0.06f) / 0.35f);
  text.scale = Vec2{1, 1} * (1 + 1.6f * rest);
  text.angle = tilt * rest;
  text.color = {1 - 0.02f * cool, 1 - 0.14f * cool, 1 - 0.4f * cool, Clamp01(t / 0.06f)};
}

}  // namespace

void TitlePage::Build(Node& root) {
  back = &Fill(root, Dawn);
  AddLandscape(root);
  AddName(root);
  AddMenu(root);
  EachFrame(*back, [this] { Animate(); });
  Animate();
}

void TitlePage::AddLandscape(Node& root) {
  glow = &Box(root, FromBottom(Horizon, 4000, 760), SkyGlow);
  glow->sprite = Art::Sky();
  sun = &Draw(root, "title_sun", Centred(618, 618));
  Box(root, FromBottom(0, 4000, Horizon), {0.13f, 0.06f, 0.03f, 1});
  land = &AddAt(root, "Land", FromBottom(0, 0, 0));
  for (const float side : {-1.f, 0.f, 1.f}) Draw(*land, "title_land", FromBottom(0, TileWidth, 1080, TileWidth * side));

  constexpr const char* plants[] = {"prop_cactus", "prop_deadtree", "prop_rock"};
  for (int i = -3; i < 10; i++) {
    const float x = -860 + 290 * float(i) + (i % 2 ? 60.f : 0);
    Picture& plant = Draw(*land, plants[(i + 3) % 3], FromBottom(Horizon - 12, 74, 110, x));
    if (plant.sprite) plant.size = Vec2{plant.sprite->w, plant.sprite->h} * 2;
    plant.flash = 1, plant.flashColor = Plants;
  }
  tumbleweed = &Draw(root, "fx_tumbleweed", FromBottom(Horizon - 40, 72, 72), Silhouette);
  tumbleweed->pivot = Middle;
  riderRim = &Box(root, FromBottom(Horizon - 28, 384, 288), {});
  riderRim->flash = 1;
  rider = &Box(root, FromBottom(Horizon - 28, 384, 288), Silhouette);
}

void TitlePage::AddName(Node& root) {
  const auto addHalf = [&](const char* text, int size, float y, float height) -> Text* {
    Text& name = WritePlain(root, text, Headline(size), At(MenuX(), y, 1100, height), Align::MiddleLeft);
    name.translates = false;
    name.effects = {{{0.09f, 0.04f, 0.02f, 1}, {4, -4}}, {{0.09f, 0.04f, 0.02f, 0.7f}, {8, -10}, false}};
    name.pivot = {0.2f, 0.5f};  // turns and grows about a point in its letters
    name.pos += {0.2f * 1100, -height / 2};
    return &name;
  };
  nameHalves[0] = addHalf("CINDER", 112, 36, 140);
  nameHalves[1] = addHalf("WAKE", 168, 160, 200);
  for (int i = 0; i < 2; i++) restPos[i] = nameHalves[i]->pos;
}

void TitlePage::AddMenu(Node& root) {
  menu = &root.Add("Menu");
  menu->Stretch();
  const bool touch = Engine::IsTouchDevice();
  const float width = touch ? 650 : 420, playHeight = touch ? FingerSize : 84, smallHeight = touch ? FingerSize : 64;
  // The rows of buttons, from below: quit, the other pages, and one or two to play. On touch devices quit stands in the
  // row of the other pages.
  constexpr float gap = 12;
  const float quitY = touch ? std::max(48.f, Edge().y) : 98, pagesY = touch ? quitY : quitY + smallHeight + gap,
              lowerPlayY = pagesY + smallHeight + gap, upperPlayY = lowerPlayY + playHeight + gap;
  const auto addButton = [&](const char* text, float x, float y, Vec2 size, int fontSize,
                             std::function<void()> onClick) {
    Picture& button = Button(*menu, text, {BottomLeft, {MenuX() + x, y}, size}, fontSize);
    Text* label = static_cast<Text*>(button.Children().back().get());
    OnPress(button, std::move(onClick));
    return label;
  };

  const char* play = options.savedRun || options.inTown ? "Continue" : "Start Game";
  addButton(play, 0, options.savedRun ? upperPlayY : lowerPlayY, {width, playHeight}, 42, options.play);
  if (options.savedRun) {
    const char* text = asksToConfirm ? Words::ClickAgain : "Return to Town";
    Text* town = addButton(text, 0, lowerPlayY, {width, playHeight}, 42, [this] {
      if (asksToConfirm) return options.toTown();
      asksToConfirm = true;
      revision++;
      Snd::Play("UiMove", 0.6f);
      Rebuild();
    });
    if (asksToConfirm) town->color = {1, 0.55f, 0.42f, 1};
  }
  constexpr float smallGap = 9;
  const int inRow = touch ? 4 : 3;
  const float smallWidth = (width - smallGap * float(inRow - 1)) / float(inRow);
  const auto addSmall = [&](const char* text, int place, std::function<void()> onClick) {
    const float x = (smallWidth + smallGap) * float(place);
    return addButton(text, x, pagesY, {smallWidth, smallHeight}, 22, std::move(onClick));
  };
  std::vector<Text*> labels{addSmall("Settings", 0, options.settings), addSmall("Ledger", 1, options.almanac),
                            addSmall("Deeds", 2, options.deeds)};
  if (touch) {
    labels.push_back(addSmall("Quit", 3, options.quit));
  } else {
    addButton("Quit", 0, quitY, {width, smallHeight}, 32, options.quit);
  }
  MatchSizes(*menu, std::move(labels));
}

// === The opening

void TitlePage::Animate() {
  const float now = float(Engine::Now() - openedAt);
  AnimateLandscape(now);
  AnimateName(now);
  const float shown = options.longOpening ? Clamp01((now - Long.menu) * 2) : 1;
  menu->alpha = shown;
  menu->takesInput = shown > 0.5f;
  menu->hitsPassThrough = !menu->takesInput;  // the player cannot press what he does not see yet
}

void TitlePage::AnimateLandscape(float now) {
  const Times& at = options.longOpening ? Long : Short;
  const float h = Clamp01(now / at.sunriseEnd), risen = options.longOpening ? Smooth(h) : 1 - std::pow(1 - h, 3.f);
  sun->pos.y = 3 * std::nearbyint((800 * risen - 700) / 3);
  sun->color = {0.8f + 0.2f * risen, 0.4f + 0.6f * risen, 0.4f + 0.6f * risen, 1};
  const float light = options.longOpening ? Clamp01((risen - 0.12f) / 0.7f) : 1;
  back->color = Mix(Night, Dawn, light);
  glow->color = SkyGlow.Fade(light);
  land->alpha = light;

  const float edge = std::max(1350.f, back->Size().x / 2 + 200);  // out of sight on any screen
  tumbleweed->pos = {Wrap(230 * now, 2 * edge) - edge, Horizon + 40 * std::abs(std::sin(5 * now))};
  tumbleweed->angle = -260 * now;
  rider->sprite = Art::Seq("horse_m_thoroughbred", Art::GallopFrames)[size_t(Art::Gallop(double(now), 25))];
  rider->pos.x = RiderX(now - at.rider, edge);
  // A bright edge on the side where the sun stands.
  riderRim->sprite = rider->sprite;
  riderRim->pos = rider->pos + Vec2{2 * std::clamp(std::nearbyint(-rider->pos.x / 250), -1.f, 1.f), 2};
  riderRim->flashColor = RiderRim, riderRim->color.a = light;
}

// Each half of the name lands with a shot that shakes both; the second shot is the louder one.
void TitlePage::AnimateName(float now) {
  const float at = (options.longOpening ? Long : Short).name;
  const float since0 = now - at, since1 = since0 - SecondHalfDelay;
  if (shotsFired == 0 && since0 >= 0) {
    Snd::Play("Gunshot", 0.75f, 1.1f, 0.04f);
    shake = 0.6f, shotsFired = 1;
  }
  if (shotsFired == 1 && since1 >= 0) {
    Snd::Play("Gunshot", 0.9f, 0.82f, 0.04f);
    Snd::Play("Boom", 0.25f, 1.5f, 0.05f);
    shake = 1, shotsFired = 2;
  }
  Slam(*nameHalves[0], since0, -5);
  Slam(*nameHalves[1], since1, 4);
  shake = MoveTowards(shake, 0, 3 * Engine::Delta());
  const float reach = 18 * shake * shake, x = Random(-1, 1), y = Random(-1, 1);
  for (int i = 0; i < 2; i++) nameHalves[i]->pos = restPos[i] + Vec2{x, y} * reach;
}

}  // namespace Dravo::View
