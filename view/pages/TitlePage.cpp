#include "view/pages/TitlePage.h"

#include "engine/App.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr Color Night{0.035f, 0.03f, 0.07f, 1}, Dawn{0.16f, 0.07f, 0.05f, 1}, Shape{0.08f, 0.04f, 0.02f, 1};
constexpr Color Far{0.15f, 0.05f, 0.03f, 1}, Rim{1, 0.58f, 0.24f, 1};
constexpr Color Glowing{0.85f, 0.32f, 0.1f, 0.8f};
constexpr float Horizon = 440, Wide = 1920;  // the menu lies on the ground: nobody rides behind it

// Seconds from the start. After the first time one wants to play.
struct Times {
  float sunrise, rider, name, menu;
};
constexpr Times Long{3.2f, 1.6f, 2.6f, 3.2f}, Short{1.6f, 1.5f, 0.5f, 0};
constexpr float SecondHalf = 0.28f;

// Where the words and buttons begin: not in the notch.
float WordsFrom() {
  return std::max(70.f, Edge().x);
}

float Wrap(float x, float length) {
  return x - std::floor(x / length) * length;
}

// He gallops in, slows down to a steady ride, and then crosses the picture for ever.
float RiderAt(float t, float edge) {
  constexpr float steady = 150, slowing = 2.2f, slowedAt = -723;
  if (t < 0) return -edge - 50;
  if (t >= slowing) return Wrap((t - slowing) * steady + slowedAt + edge, 2 * edge) - edge;
  const float brake = (edge + slowedAt - steady * slowing) / (slowing * slowing);
  return -edge + (steady + 2 * slowing * brake) * t - brake * t * t;
}

// Pops in white and too large, falls onto the page and cools to gold.
void Slam(Text& text, float t, float tilt) {
  const float rest = std::pow(1 - Clamp01(t / 0.16f), 3.f), cool = Clamp01((t - 0.06f) / 0.35f);
  text.scale = Vec2{1, 1} * (1 + 1.6f * rest);
  text.angle = tilt * rest;
  text.color = {1 - 0.02f * cool, 1 - 0.14f * cool, 1 - 0.4f * cool, Clamp01(t / 0.06f)};
}

}  // namespace

void TitlePage::Build(Node& root) {
  back = &Fill(root, Dawn);
  Land(root);
  Name(root);
  Menu(root);
  EachFrame(*back, [this] { Move(); });
  Move();
}

void TitlePage::Land(Node& root) {
  glow = &Box(root, FromBottom(Horizon, 4000, 760), Glowing);
  glow->sprite = Art::Sky();
  sun = &Draw(root, "title_sun", Centred(618, 618));
  Box(root, FromBottom(0, 4000, Horizon), {0.13f, 0.06f, 0.03f, 1});
  land = &AddAt(root, "Land", FromBottom(0, 0, 0));
  for (const float side : {-1.f, 0.f, 1.f}) Draw(*land, "title_land", FromBottom(0, Wide, 1080, Wide * side));

  constexpr const char* plants[] = {"prop_cactus", "prop_deadtree", "prop_rock"};
  for (int i = -3; i < 10; i++) {
    const float x = -860 + 290 * float(i) + (i % 2 ? 60.f : 0);
    Picture& plant = Draw(*land, plants[(i + 3) % 3], FromBottom(Horizon - 12, 74, 110, x));
    if (plant.sprite) plant.size = Engine::Vec2{plant.sprite->w, plant.sprite->h} * 2;
    plant.flash = 1, plant.flashColor = Far;
  }
  weed = &Draw(root, "fx_tumbleweed", FromBottom(Horizon - 40, 72, 72), Shape);
  weed->pivot = Middle;
  rim = &Box(root, FromBottom(Horizon - 28, 384, 288), {});
  rim->flash = 1;
  rider = &Box(root, FromBottom(Horizon - 28, 384, 288), Shape);
}

void TitlePage::Name(Node& root) {
  const auto half = [&](const char* text, int size, float y, float height) -> Text* {
    Text& name = WritePlain(root, text, Title(size), At(WordsFrom(), y, 1100, height), Align::MiddleLeft);
    name.translates = false;
    name.effects = {{{0.09f, 0.04f, 0.02f, 1}, {4, -4}}, {{0.09f, 0.04f, 0.02f, 0.7f}, {8, -10}, false}};
    name.pivot = {0.2f, 0.5f};  // turns and grows about a point in its letters
    name.pos += {0.2f * 1100, -height / 2};
    return &name;
  };
  halves[0] = half("CINDER", 112, 36, 140);
  halves[1] = half("WAKE", 168, 160, 200);
  for (int i = 0; i < 2; i++) homes[i] = halves[i]->pos;
}

void TitlePage::Menu(Node& root) {
  menu = &root.Add("Menu");
  menu->Stretch();
  const bool touch = Engine::IsTouchDevice();
  const float wide = touch ? 650 : 420, tall = touch ? FingerSize : 84, low = touch ? FingerSize : 64;
  // Rows of buttons, from the last one up: quit, the three pages, the ways to play. By finger they are higher, and quit
  // stands beside the pages.
  const float quit = touch ? std::max(48.f, Edge().y) : 68, others = touch ? quit : quit + low + 12,
              last = others + low + 12, first = last + tall + 12;
  const auto button = [&](const char* words, float x, float y, Vec2 size, int type, std::function<void()> go) {
    Picture& made = Button(*menu, words, {BottomLeft, {WordsFrom() + x, y}, size}, type);
    Text* label = static_cast<Text*>(made.Children().back().get());
    Press(made, std::move(go));
    return label;
  };

  const char* play = ways.savedRide || ways.beenHere ? "Continue" : "Start Game";
  button(play, 0, ways.savedRide ? first : last, {wide, tall}, 42, ways.play);
  if (ways.savedRide) {
    Text* town = button(sure ? "Sure? Click again" : "Return to Town", 0, last, {wide, tall}, 42, [this] {
      if (sure) return ways.toTown();
      sure = true;
      revision++;
      Snd::Play("UiMove", 0.6f);
      Again();
    });
    if (sure) town->color = {1, 0.55f, 0.42f, 1};
  }
  const int beside = touch ? 4 : 3;
  const float part = (wide - 9 * float(beside - 1)) / float(beside);
  const auto small = [&](const char* words, int place, std::function<void()> go) {
    return button(words, (part + 9) * float(place), others, {part, low}, 22, std::move(go));
  };
  std::vector<Text*> labels{small("Settings", 0, ways.settings), small("Almanac", 1, ways.ledger),
                            small("Deeds", 2, ways.deeds)};
  if (touch) {
    labels.push_back(small("Quit", 3, ways.quit));
  } else {
    button("Quit", 0, quit, {wide, low}, 32, ways.quit);
  }
  MatchSizes(*menu, std::move(labels));
}

// === The opening

void TitlePage::Move() {
  const float now = float(Engine::Now() - since);
  MoveLand(now);
  MoveName(now);
  const float shown = ways.night ? Clamp01((now - Long.menu) * 2) : 1;
  menu->alpha = shown;
  menu->takesInput = shown > 0.5f;
}

void TitlePage::MoveLand(float now) {
  const Times& at = ways.night ? Long : Short;
  const float h = Clamp01(now / at.sunrise), risen = ways.night ? Smooth(h) : 1 - std::pow(1 - h, 3.f);
  sun->pos.y = 3 * std::nearbyint((800 * risen - 700) / 3);
  sun->color = {0.8f + 0.2f * risen, 0.4f + 0.6f * risen, 0.4f + 0.6f * risen, 1};
  const float light = ways.night ? Clamp01((risen - 0.12f) / 0.7f) : 1;
  back->color = Mix(Night, Dawn, light);
  glow->color = Glowing.Fade(light);
  land->alpha = light;

  const float edge = std::max(1350.f, back->Size().x / 2 + 200);  // out of sight on any screen
  weed->pos = {Wrap(230 * now, 2 * edge) - edge, Horizon + 40 * std::abs(std::sin(5 * now))};
  weed->angle = -260 * now;
  rider->sprite = Art::Seq("horse_m_thoroughbred", Art::GallopFrames)[size_t(Art::Gallop(double(now), 25))];
  rider->pos.x = RiderAt(now - at.rider, edge);
  // The sun draws an edge on him, on the side where it stands.
  rim->sprite = rider->sprite;
  rim->pos = rider->pos + Engine::Vec2{2 * std::clamp(std::nearbyint(-rider->pos.x / 250), -1.f, 1.f), 2};
  rim->flashColor = Rim, rim->color.a = light;
}

// The first half lands with a shot, the second with a louder one; both shake.
void TitlePage::MoveName(float now) {
  const float at = (ways.night ? Long : Short).name;
  const float since0 = now - at, since1 = since0 - SecondHalf;
  if (shots == 0 && since0 >= 0) {
    Snd::Play("Gunshot", 0.75f, 1.1f, 0.04f);
    kick = 0.6f, shots = 1;
  }
  if (shots == 1 && since1 >= 0) {
    Snd::Play("Gunshot", 0.9f, 0.82f, 0.04f);
    Snd::Play("Boom", 0.25f, 1.5f, 0.05f);
    kick = 1, shots = 2;
  }
  Slam(*halves[0], since0, -5);
  Slam(*halves[1], since1, 4);
  kick = Engine::MoveTowards(kick, 0, 3 * Engine::Delta());
  const float reach = 18 * kick * kick, x = Random(-1, 1), y = Random(-1, 1);
  for (int i = 0; i < 2; i++) halves[i]->pos = homes[i] + Engine::Vec2{x, y} * reach;
}

}  // namespace Dravo::View
