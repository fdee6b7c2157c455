/*
 * Plays the entrance of a boss on a canvas of its own. Show builds the card anew and starts the
 * clock, Update works out every size and fade from the time since then, and Hide merely notes when
 * the closing began. Update therefore has to keep running after Hide, as it is what finally hides
 * the root. Whether the root is shown is also the state behind IsOpen, which keeps Update away
 * from the node pointers until the first Show has set them.
 */
#include "view/pages/BossCard.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/content/EnemyDef.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float BarHeight = 170, LettersPerSecond = 46;

}  // namespace

BossCard::BossCard() : canvas(Engine::MakeCanvas("Boss card", 17)) {
  canvas.takesHits = false;
  canvas.root.Show(false);
}

void BossCard::Show(const EnemyDef& boss, int reward) {
  Node& root = canvas.root;
  root.Clear();
  openedAt = Engine::Now(), closingSince = -1;
  for (const Vec2 edge : {Top, Bottom}) {
    Picture& bar = Box(root, {edge, {}, {4000, BarHeight}}, {0, 0, 0, 1});
    // The brass line sits on the edge of the bar that faces the picture, hence the mirrored
    // anchor.
    Box(bar, {Vec2{1, 1} - edge, {}, {4000, 3}}, Brass.Fade(0.55f));
    bars[edge.y > 0 ? 0 : 1] = &bar;
  }
  rewardText =
      &Write(root, "WANTED — DEAD OR ALIVE — $" + WithCommas(reward) + " REWARD", Body(32), FromTop(85, 1600, 60));
  nameText = &Write(root, boss.name, Headline(84, Gold), FromBottom(70, 1900, 110));
  AddLine(boss);
  root.Show(true);
  // Needs the root to be shown already. It puts all parts in their starting state, so they do not
  // appear at full size first.
  Update();
}

void BossCard::AddLine(const EnemyDef& boss) {
  lineBox = &Panel(canvas.root, FromBottom(196, 1180, 128));
  Mugshot(*lineBox, {Left, {20, 0}, {100, 100}}, boss);
  // What the boss says stands in quotes. A *sound* that he makes does not.
  std::string said = Words::Translated(boss.line);
  if (said[0] != '*') said = "\"" + said + "\"";
  lineText = &Write(*lineBox, std::move(said), Body(30), {Left, {144, 0}, {1000, 100}}, Align::MiddleLeft);
  // The text is translated already and may have quotes added.
  lineText->translates = false;
  lineText->minSize = 18;
  lineText->lettersShown = lettersShown = 0;
  letterCount = CountLetters(lineText->ShownText());
}

void BossCard::Hide() {
  // A second call while the card is closing must not start the shrinking again.
  if (IsOpen() && closingSince < 0) closingSince = Engine::Now();
}

void BossCard::Update() {
  if (!IsOpen()) return;
  const bool closing = closingSince >= 0;
  const float age = float(Engine::Now() - openedAt);
  // Runs from 1 to 0 within a quarter of a second.
  const float left = closing ? 1 - Clamp01(4 * float(Engine::Now() - closingSince)) : 1;  // of its full size
  for (Picture* bar : bars) bar->size.y = BarHeight * (closing ? left : Clamp01(4 * age));
  // Starts after 0.15 s and takes 0.35 s; until then the easing gets a negative input, and the max
  // keeps the name from being scaled below zero.
  nameText->scale = Vec2{1, 1} * (std::max(EaseOutBack((age - 0.15f) / 0.35f), 0.f) * left);
  rewardText->alpha = closing ? left : Clamp01((age - 0.5f) / 0.3f);
  lineBox->scale.y = closing ? left : Clamp01((age - 0.55f) / 0.15f);
  TypeLine(age - 0.7f);
  if (left <= 0) canvas.root.Show(false);
}

void BossCard::TypeLine(float seconds) {
  // Before its start the time is negative, which the clamp turns into no letters. After 0.1 s it
  // is int(4.6) = 4.
  const int now = std::clamp(int(seconds * LettersPerSecond), 0, letterCount);
  if (now / 3 > lettersShown / 3) Snd::Play("TypeTick", 0.35f, 1.1f, 0.05f);  // every third letter
  lineText->lettersShown = lettersShown = now;
}

}  // namespace Dravo::View
