#include "view/pages/BossCard.h"

#include <algorithm>

#include "engine/App.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;

// === The card

namespace {

constexpr float BarHeight = 170, LettersPerSecond = 46;
constexpr float WordsLow = BarHeight + 3, WordsHigh = 128;

}  // namespace

BossCard::BossCard() : canvas(Engine::MakeCanvas("Boss card", 17)) {
  canvas.takesHits = false;
  canvas.root.Show(false);
}

void BossCard::Show(const std::string& name, const std::string& sub, std::string_view line, const EnemyDef* boss) {
  Node& root = canvas.root;
  root.Clear();
  since = Engine::Now(), leaving = -1;
  for (const Vec2 edge : {Vec2(Top), Vec2(Bottom)}) {
    Picture& bar = Box(root, {edge, {}, {4000, BarHeight}}, {0, 0, 0, 1});
    Box(bar, {Vec2{1, 1} - edge, {}, {4000, 3}}, Brass.Fade(0.55f));
    bars[edge.y > 0 ? 0 : 1] = &bar;
  }
  reward = &Write(root, sub, Body(32), FromTop(85, 1600, 60));
  title = &Write(root, name, Poster(84, Gold), FromBottom((BarHeight - 110) / 2, 1900, 110));
  title->pivot = Middle, title->pos.y += 55;
  goOn = &ContinuePrompt(root, {BottomRight, {-Edge().x, Engine::IsTouchDevice() ? Edge().y : 24}, {400, 32}});
  box = nullptr;
  if (!line.empty()) Say(line, boss);
  root.Show(true);
  Update();
}

void BossCard::Say(std::string_view line, const EnemyDef* boss) {
  box = &Panel(canvas.root, FromBottom(WordsLow, 1180, WordsHigh));
  if (boss) Mugshot(*box, {Left, {20, 0}, {100, 100}}, *boss);
  // *Sounds* are told, words are said.
  std::string said = Words::Translated(std::string(line));
  if (said[0] != '*') said = "\"" + said + "\"";
  words = &Write(*box, std::move(said), Body(30), {Left, {144, 0}, {1000, 100}}, Align::MiddleLeft);
  words->translates = false;
  words->minSize = 18;
  words->letters = letters = 0;
  length = 0;
  for (const char c : words->Words()) length += (c & 0xC0) != 0x80;  // each letter has one first byte
}

void BossCard::Hide() {
  if (Open() && leaving < 0) leaving = Engine::Now();
}

void BossCard::Update(bool waits) {
  if (!Open()) return;
  goOn->Show(waits);
  const float age = float(Engine::Now() - since);
  const float left = leaving < 0 ? 1 : 1 - Clamp01(4 * float(Engine::Now() - leaving));
  for (Picture* bar : bars) bar->size.y = BarHeight * (leaving < 0 ? Clamp01(4 * age) : left);
  title->scale = Vec2{1, 1} * (std::max(EaseOutBack((age - 0.15f) / 0.35f), 0.f) * left);
  reward->alpha = leaving < 0 ? Clamp01((age - 0.5f) / 0.3f) : left;
  if (box) {
    box->scale.y = leaving < 0 ? Clamp01((age - 0.55f) / 0.15f) : left;
    Type(age - 0.7f);
  }
  if (left <= 0) canvas.root.Show(false);
}

void BossCard::Type(float age) {
  const int now = std::clamp(int(age * LettersPerSecond), 0, length);
  if (now / 3 > letters / 3) Snd::Play("TypeTick", 0.35f, 1.1f, 0.05f);
  words->letters = letters = now;
}

// === The iris

IrisWipe::IrisWipe() : canvas(Engine::MakeCanvas("Iris", 15)), hole(Fill(canvas.root, {0, 0, 0, 1})) {
  canvas.takesHits = false;
  hole.shader = Shader::Iris;
  hole.Show(false);
}

void IrisWipe::To(float wanted, float seconds, std::optional<Vec2> middle, std::optional<float> from) {
  if (from) radius = *from;
  if (middle) hole.irisCentre = *middle;
  target = wanted;
  speed = std::abs(target - radius) / std::max(seconds, 0.01f);
}

void IrisWipe::Update(float dt) {
  radius = Engine::MoveTowards(radius, target, speed * dt);
  hole.irisRadius = radius;
  hole.Show(radius < Open - 0.01f);
}

}  // namespace Dravo::View
