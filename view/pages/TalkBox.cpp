#include "view/pages/TalkBox.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Input.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float PerLetter = 1 / 44.f, Comma = 0.11f, Stop = 0.24f;  // seconds
constexpr float LeadIn = 0.08f;                                     // before the first letter
constexpr double RestSeen = 0.18;                                   // after a press showed it
constexpr double EndSeen = 0.3;  // after the last letter, since a press may still have meant the rest

// A pause belongs to the end of a sentence, not to the point in a number.
float TimeOf(std::u32string_view text, size_t at) {
  const bool ends = at + 1 >= text.size() || text[at + 1] == U' ' || text[at + 1] == U'"';
  if (!ends) return PerLetter;
  switch (text[at]) {
    case U'.':
    case U'!':
    case U'?':
      return PerLetter + Stop;
    case U',':
    case U';':
    case U':':
      return PerLetter + Comma;
    default:
      return PerLetter;
  }
}

bool Spoken(char32_t letter) {
  return (letter >= U'0' && letter <= U'9') || (letter >= U'A' && letter <= U'Z') ||
         (letter >= U'a' && letter <= U'z') || (letter >= 0xC0 && letter < 0x2000);
}

std::u32string Letters(std::string_view text) {
  std::u32string letters;
  while (!text.empty()) letters.push_back(Engine::NextLetter(text));
  return letters;
}

// Everybody has a voice of his own, and keeps it.
float VoiceOf(std::string_view name) {
  uint32_t hash = 17;
  for (const char32_t letter : Letters(name)) hash = 31 * hash + uint32_t(letter);
  return 0.78f + 0.5f * float(hash & 1023) / 1023;
}

}  // namespace

TalkBox::TalkBox()
    : canvas(Engine::MakeCanvas("Talk", 18)),
      box(Panel(canvas.root, FromBottom(60, 1180, 236))),
      name(Write(box, "", Title(36, Gold), At(40, 22, 1100, 48), Align::UpperLeft)),
      body(Write(box, "", Body(28), At(40, 80, 1100, 110), Align::UpperLeft)),
      rule(Box(box, At(40, 70, 1100, 2), Brass.Fade(0.35f))),
      turn(ContinuePrompt(box, {BottomRight, {-40, 12}, {400, 32}})),
      skip(Panel(box, {TopRight, {0, 54}, {170, 52}})) {
  Write(skip, "Skip  [E]", Title(26, Gold), Centred(150, 40));
  body.wrap = true, body.minSize = 16;
  canvas.root.Show(false);
}

void TalkBox::Lay(bool thought) {
  const bool phone = Engine::IsTouchDevice(), between = phone && thought;  // thoughts keep clear of the touch sticks
  box.size = {between ? 900.f : phone ? 1400.f : 1180.f, thought ? 150.f : 236.f};
  box.pos = {0, between ? 270.f : 60.f};
  body.fontSize = body.maxSize = phone ? 34 : 28;
  body.pos = {40, thought ? -14.f : -80.f};
  body.size = {box.size.x - 80, thought ? 122.f : 110.f};
  rule.size.x = box.size.x - 80;
  body.align = thought ? Align::MiddleLeft : Align::UpperLeft;
  turn.Show(false);
  skip.Show(thought);
  name.Show(!thought);
  rule.Show(!thought);
}

void TalkBox::Begin(std::string_view words) {
  body.text = words;
  letters = Letters(body.Words());
  budget = -LeadIn;
  whole = letters.empty() || letters.find(U'<') != std::u32string::npos;  // tags are not typed
  Reveal(whole ? -1 : 0);
  ShowBox();
}

void TalkBox::Show(std::string_view line, Sim::Vec2 speaker) {
  const size_t bar = line.find('|');
  Lay(false);
  name.text = bar == line.npos ? "" : line.substr(0, bar);
  pitch = VoiceOf(name.Words());
  focus = speaker;
  open = true;
  openedAt = Engine::Now();
  revision++;
  Begin(bar == line.npos ? line : line.substr(bar + 1));
  Snd::Play("UiMove", 0.7f);
}

float TalkBox::Covers() const {
  return (box.pos.y + box.size.y) / canvas.root.Size().y;
}

void TalkBox::Narrate(std::string_view words) {
  if (open) return;
  Lay(true);
  pitch = 0.7f;
  if (!narrating) openedAt = Engine::Now();
  narrating = true;
  Begin(words);
}

void TalkBox::EndNarration() {
  narrating = false;
  ShowBox();
}

void TalkBox::Close() {
  open = narrating = false;
  ShowBox();
}

void TalkBox::Hide(bool on) {
  hidden = on;
  ShowBox();
}

void TalkBox::ShowBox() {
  canvas.root.Show((open || narrating) && !hidden);
}

void TalkBox::Reveal(int count) {
  if (open) turn.Show(count < 0);
  shown = count < 0 ? letters.size() : size_t(count);
  body.letters = count;
}

void TalkBox::Type(float dt) {
  if (whole) return;
  budget += std::min(dt, 0.1f);
  bool blip = false;
  while (budget >= 0 && shown < letters.size()) {
    budget -= TimeOf(letters, shown);
    blip |= Spoken(letters[shown]) && shown % 2 == 1;
    shown++;
  }
  if (blip) Snd::Play("Talk_tick", 0.32f, pitch, 0.05f, 0.04f);
  whole = shown == letters.size();
  if (whole) closesFrom = Engine::Now() + EndSeen;
  Reveal(whole ? -1 : int(shown));
}

void TalkBox::Tick() {
  if (!open && !narrating) return;
  const float pop = 0.92f + 0.08f * Clamp01(float((Engine::Now() - openedAt) / 0.12));
  box.scale = {pop, pop};
  if (!hidden) Type(Engine::Delta());
}

void TalkBox::Update() {
  const double now = Engine::Now();
  if (!open || hidden || now < closesFrom || !ContinuePressed()) return;
  if (whole) return Close();
  whole = true;
  closesFrom = now + RestSeen;
  Reveal(-1);
}

}  // namespace Dravo::View
