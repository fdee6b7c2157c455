#include "forge/town/HeldThings.h"

#include <algorithm>
#include <cmath>

#include "forge/people/PersonModel.h"

namespace Forge {

namespace {

const int Paper = Ramp("i.paper"), Ink1 = Ramp("i.black"), Red = Ramp("i.red"), Blue = Ramp("i.indigo"),
          Gold = Ramp("i.gold"), Baize = Ramp("baize"), Skin = Ramp("fair"), Hair = Ramp("rust");

void Heart(Canvas& c, float x, float y, float r, Ink ink) {
  c.Circle(x - r * 0.5f, y - r * 0.3f, r * 0.62f, ink);
  c.Circle(x + r * 0.5f, y - r * 0.3f, r * 0.62f, ink);
  for (float d = 0; d < r * 1.3f; d += 0.5f) c.Rect(int(x - r + d * 0.8f), int(y + d), int(2 * (r - d * 0.8f)), 1, ink);
}
void Spade(Canvas& c, float x, float y, float r, Ink ink) {
  for (float d = 0; d < r * 1.5f; d += 0.5f)
    c.Rect(int(x - d * 0.72f), int(y - r * 1.3f + d), std::max(1, int(2 * d * 0.72f)), 1, ink);
  c.Circle(x - r * 0.52f, y + r * 0.35f, r * 0.62f, ink);
  c.Circle(x + r * 0.52f, y + r * 0.35f, r * 0.62f, ink);
  c.Line(x, y + r * 0.5f, x, y + r * 1.6f, ink, 1.6f);
}

// A card of 24 x 32 pixels with its outline.
Canvas Card(const std::function<void(Canvas&)>& face) {
  Canvas c(22, 30);
  c.Fill([](int x, int y) {
    const bool corner = (x == 0 || x == 21) && (y == 0 || y == 29);
    return corner ? Ink{} : Ink{Paper, x == 21 || y == 29 ? 3 : 4};
  });
  face(c);
  return c;
}

void Back(Canvas& c) {
  c.Fill([](int x, int y) {
    if (x < 2 || x > 19 || y < 2 || y > 27) return Ink{};
    const int u = std::abs(x * 2 - 21) / 2, v = std::abs(y * 2 - 29) / 2;
    if (x == 2 || x == 19 || y == 2 || y == 27) return Ink{Red, 1};
    return Ink{Red, (u + v) % 5 == 0 ? 4 : (u + 5 - v % 5) % 5 == 0 ? 3 : 2};
  });
  c.Circle(11, 15, 3.4f, {Gold, 3});
  c.Circle(11, 15, 1.8f, {Red, 1});
}

// The lady, who is recognised by her red hair and her crown.
void Lady(Canvas& c) {
  c.Ellipse(11, 12, 7, 8, {Hair, 2});
  for (const int x : {4, 15}) c.Rect(x, 11, 3, 11, {Hair, 2});
  for (const int x : {4, 15}) c.Rect(x, 12, 1, 9, {Hair, 3});
  c.Rect(9, 17, 4, 5, {Skin, 3});  // neck and shoulders
  c.Ellipse(11, 25, 8, 4.6f, {Skin, 4});
  c.Ellipse(11, 12.5f, 4.2f, 5.6f, {Skin, 4});
  c.Rect(8, 6, 6, 3, {Hair, 3});
  c.Rect(2, 24, 18, 5, {Blue, 2});
  c.Rect(8, 23, 6, 3, {Skin, 4});
  c.Rect(2, 24, 5, 1, {Gold, 3});
  c.Rect(15, 24, 5, 1, {Gold, 3});
  c.Rect(10, 22, 2, 2, {Red, 3});
  for (const int x : {8, 12}) c.Rect(x, 12, 2, 1, {Ink1, 0});
  for (const int x : {7, 14}) c.Set(x, 14, {Skin, 3});
  c.Rect(10, 16, 2, 1, {Red, 3});
  c.Rect(6, 4, 10, 2, {Gold, 3});
  for (const int x : {6, 10, 14}) c.Rect(x, 2, 2, 2, {Gold, 4});
  Heart(c, 3, 4, 1.8f, {Red, 2});
}

void Ace(Canvas& c) {
  Spade(c, 11, 15, 6, {Ink1, 0});
  Spade(c, 4, 5, 1.8f, {Ink1, 0});
  Spade(c, 18, 25, 1.8f, {Ink1, 0});
}

void Seven(Canvas& c) {
  for (const auto& [x, y] : {std::pair{6, 5}, {16, 5}, {11, 10}, {6, 15}, {16, 15}, {6, 25}, {16, 25}}) {
    for (int d = -3; d <= 3; d++) c.Rect(x - (3 - std::abs(d)), y + d, 2 * (3 - std::abs(d)) + 1, 1, {Blue, 2});
  }
}

// The cloth on the table of three-card monte.
Canvas Cloth() {
  Canvas c(126, 60);
  c.Fill([](int x, int y) {
    const int rim = std::min({x, 125 - x, y, 59 - y});
    const float wave = 1.6f * Noise(float(x) * 0.09f, float(y) * 0.09f, 5);
    if (float(rim) < wave) return Ink{};
    if (rim < 4) return Ink{Gold, (x + y) % 4 < 2 ? 3 : 1};
    if (rim == 4) return Ink{Baize, 0};
    const bool worn = std::abs(float(y) - 30) < 5 + 3 * Noise(float(x) * 0.1f, 3, 2) && std::abs(x - 63) < 50;
    const bool fold = x == 42 || x == 84;
    return Ink{Baize, fold ? 1 : worn ? 3 : (x + y * 3) % 11 == 0 ? 1 : 2};
  });
  return c;
}

}  // namespace

Paintings HandThings(const std::string& art) {
  Paintings all = ReadArt(art);
  const std::pair<const char*, void (*)(Canvas&)> cards[] = {
      {"back", Back}, {"lady", Lady}, {"ace", Ace}, {"seven", Seven}};
  for (const auto& [name, face] : cards) {
    all.emplace(std::string("pk_monte_") + name, Painting{Card(face), 11, 15});
  }
  all.emplace("sc_montecloth", Painting{Cloth(), 63, 60});
  return all;
}

Engine::Image Tending(int low) {
  for (const Person& person : Townsfolk()) {
    if (person.id != "DOC") continue;
    Transform stand = Transform::Yaw(0);
    return Render(Build(person, {.leanBack = low ? -0.42f : -0.2f, .pointAhead = low ? 0.5f : 0.35f}),
                  {48, 48, TendingFoot, stand});
  }
  return {};
}

}  // namespace Forge
