/*
 * Types a line of speech or narration into a box letter by letter and lets a press finish or close
 * speech. Show and Narrate set the layout and the pitch, then hand the words to StartTyping, which
 * resets the typing state. From then on Animate spends each frame's time on letters through
 * TypeOn, while Update answers presses. The flags open, narrating and hidden together decide
 * whether the box is seen, so a method that changes one calls UpdateVisibility, directly or
 * through StartTyping.
 */
#include "view/pages/TalkBox.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Input.h"
#include "view/base/Snd.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// Seconds
constexpr float LetterTime = 1 / 44.f, CommaPause = 0.11f, SentencePause = 0.24f;
constexpr float FirstLetterDelay = 0.08f;
constexpr double CloseDelay = 0.18;  // after a press that showed the whole line
constexpr int AllLetters = -1;

// The time that a letter takes, with the pause after it. A point pauses at the end of a word, not in a number.
float TimeOf(std::u32string_view text, size_t at) {
  // In "3.50" the point is followed by a digit and takes 1/44 s, while a point before a space
  // takes 1/44 + 0.24 = 0.26 s. Of three points in a row only the last can pause.
  const bool endsWord = at + 1 >= text.size() || text[at + 1] == U' ' || text[at + 1] == U'"';
  if (!endsWord) return LetterTime;
  switch (text[at]) {
    case U'.':
    case U'!':
    case U'?':
      return LetterTime + SentencePause;
    case U',':
    case U';':
    case U':':
      return LetterTime + CommaPause;
    default:
      return LetterTime;
  }
}

bool IsSpoken(char32_t letter) {
  return (letter >= U'0' && letter <= U'9') || (letter >= U'A' && letter <= U'Z') ||
         (letter >= U'a' && letter <= U'z') || (letter >= 0xC0 && letter < 0x2000);
}

std::u32string Letters(std::string_view text) {
  std::u32string letters;
  while (!text.empty()) letters.push_back(Engine::NextLetter(text));
  return letters;
}

// Each speaker has a pitch of his own, made from his name.
float PitchOf(std::string_view name) {
  uint32_t hash = 17;
  // Unsigned, so an overflow just wraps. The low ten bits spread over 0.78 to 1.28: "Bo" gives
  // 18494, of which 62 remains, so the pitch is about 0.81.
  for (const char32_t letter : Letters(name)) hash = 31 * hash + uint32_t(letter);
  return 0.78f + 0.5f * float(hash & 1023) / 1023;
}

}  // namespace

TalkBox::TalkBox()
    : canvas(Engine::MakeCanvas("Talk", 18)),
      box(Panel(canvas.root, FromBottom(60, 1180, 236))),
      name(Write(box, "", Label(36, Gold), At(40, 22, 1100, 48), Align::UpperLeft)),
      body(Write(box, "", Body(28), At(40, 80, 1100, 110), Align::UpperLeft)),
      rule(Box(box, At(40, 70, 1100, 2), Brass.Fade(0.35f))) {
  body.wrap = true, body.minSize = 16;
  canvas.root.Show(false);
}

void TalkBox::Arrange(bool narration) {
  const bool phone = Engine::IsTouchDevice();
  const bool betweenSticks = phone && narration;  // the player can walk meanwhile
  box.size = {betweenSticks ? 900.f : phone ? 1400.f : 1180.f, narration ? 150.f : 236.f};
  box.pos = {0, betweenSticks ? 270.f : 60.f};
  body.fontSize = body.maxSize = phone ? 34 : 28;
  body.pos = {40, narration ? -14.f : -80.f};
  body.size = {box.size.x - 80, narration ? 122.f : 110.f};
  rule.size.x = box.size.x - 80;
  body.align = narration ? Align::MiddleLeft : Align::UpperLeft;
  name.Show(!narration);
  rule.Show(!narration);
}

void TalkBox::StartTyping(std::string_view words) {
  body.text = words;
  // Read back from the body, so its text must be set first. Decoded letters, not bytes, are what
  // lettersShown counts.
  letters = Letters(body.ShownText());
  typingTime = -FirstLetterDelay;
  complete = letters.empty() || letters.find(U'<') != std::u32string::npos;  // a line with tags is shown at once
  ShowLetters(complete ? AllLetters : 0);
  UpdateVisibility();
}

void TalkBox::Show(std::string_view line, Sim::Vec2 speaker) {
  const size_t bar = line.find('|');
  Arrange(false);
  name.text = bar == line.npos ? "" : line.substr(0, bar);
  pitch = PitchOf(name.ShownText());
  focus = speaker;
  open = true;
  openedAt = Engine::Now();
  revision++;
  StartTyping(bar == line.npos ? line : line.substr(bar + 1));
  Snd::Play("UiMove", 0.7f);
}

void TalkBox::Narrate(std::string_view words) {
  if (open) return;
  Arrange(true);
  pitch = 0.7f;
  // Further words in the same narration keep the old time, so the box does not pop up again.
  if (!narrating) openedAt = Engine::Now();
  narrating = true;
  StartTyping(words);
}

void TalkBox::EndNarration() {
  narrating = false;
  UpdateVisibility();
}

void TalkBox::Close() {
  open = narrating = false;
  UpdateVisibility();
}

void TalkBox::Hide(bool on) {
  hidden = on;
  UpdateVisibility();
}

void TalkBox::UpdateVisibility() {
  canvas.root.Show((open || narrating) && !hidden);
}

void TalkBox::ShowLetters(int count) {
  lettersShown = count == AllLetters ? letters.size() : size_t(count);
  body.lettersShown = count;
}

void TalkBox::TypeOn(float dt) {
  if (complete) return;
  typingTime += std::min(dt, 0.1f);
  bool blip = false;
  // A letter may push the time below 0, which is the wait before the next one, and the remainder
  // carries over to later frames. With the cap of 0.1 s a slow frame types at most five letters
  // instead of a burst.
  while (typingTime >= 0 && lettersShown < letters.size()) {
    typingTime -= TimeOf(letters, lettersShown);
    blip |= IsSpoken(letters[lettersShown]) && lettersShown % 2 == 1;  // every other letter
    lettersShown++;
  }
  if (blip) Snd::Play("Talk_tick", 0.32f, pitch, 0.05f, 0.04f);
  complete = lettersShown == letters.size();
  ShowLetters(complete ? AllLetters : int(lettersShown));
}

void TalkBox::Animate() {
  if (!open && !narrating) return;
  // Grows from 0.92 to full size within 0.12 s; at 0.06 s it is 0.96.
  const float pop = 0.92f + 0.08f * Clamp01(float((Engine::Now() - openedAt) / 0.12));
  box.scale = {pop, pop};
  if (!hidden) TypeOn(Engine::Delta());
}

void TalkBox::Update() {
  const double now = Engine::Now();
  // The button that began the talk, a gamepad's north, goes on with it, too.
  const bool goesOn = ContinuePressed() || Engine::Pressed(Engine::PadButton::North);
  // Narration alone leaves open false, so a press gets no further than this.
  if (!open || hidden || now < closableFrom || !goesOn) return;
  if (complete) return Close();
  complete = true;
  closableFrom = now + CloseDelay;
  ShowLetters(AllLetters);
}

}  // namespace Dravo::View
