/*
 * Keeps the town's next quest and the tutorial's lesson on two boards, and lets bubbles over
 * people's heads say what they offer. The quest and the lesson each remember what was shown last,
 * and a change starts their motion: a slide for the quest, a short growth for the lesson.
 * UpdateQuest returns a key just in the frame in which it raises a new quest's banner, and an
 * empty string otherwise. UpdateLesson gets its words from TutorialText and has LayKeyText set
 * them, which mixes letters with pictures of keys. Bubbles are a pool that UpdateBubbles hands out
 * anew in each frame.
 */
#include "view/hud/Tasks.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "sim/town/Talk.h"
#include "sim/trail/Tutorial.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/hud/Places.h"

namespace Dravo::View::HudParts {

namespace {

constexpr Color Tag{0.85f, 0.62f, 0.32f, 1}, Speech{1, 0.86f, 0.45f, 0.98f};
// Seconds. The player first reads the town's name, then a new quest's banner; then the quest's board slides in.
constexpr float ArrivalRead = Hud::PlaceNameTime + 0.2f;
constexpr float QuestRead = 2.4f;
constexpr double QuestSlide = 0.5;
constexpr float Near = 1.6f, Far = 9;  // tiles: a bubble is shown while the player is between these distances
constexpr float Hop = 10;              // of the bubble over the horse

void AddHeading(Picture& box) {
  Write(box, "TASK", Label(20, Tag), At(26, Engine::IsTouchDevice() ? 6 : 14, 430, 28), Align::MiddleLeft);
}

std::string_view NpcLine(const WorldState& w, const Npc& npc) {
  switch (npc.kind) {
    case Interact::Stable:
      if (w.run.tutorial) return "Ride to Dusty Hollow  [E]";
      return w.Final() ? "Ride into the sunset  [E]" : "Ride on to the next biome  [E]";
    case Interact::Bargain:
      return "A second prize for 1 heart";
    case Interact::SaveTent:
      return "Save your run here";
    default:
      return "";
  }
}

}  // namespace

Tasks::Tasks(Sheet& sheet)
    : bubbleLayer(sheet.Layer("Bubbles")),
      safeArea(sheet.SafeLayer("Tasks")),
      quest(sheet.Board(safeArea, PlaceOf(Part::Quest), 0.95f)),
      questTitle(Write(quest, "", Label(32, {1, 0.9f, 0.62f, 1}), At(26, 44, 430, 40), Align::MiddleLeft)),
      questDetail(Write(quest, "", Label(24, Tag), At(50, 84, 400, 32), Align::MiddleLeft)),
      lesson(sheet.Board(safeArea, PlaceOf(Part::Lesson), 0.95f)),
      lessonWords(AddAt(lesson, "Words", At(26, Engine::IsTouchDevice() ? 32 : 48, lesson.size.x - 52, 100))) {
  questTitle.minSize = questDetail.minSize = 14;
  questTitle.translates = false;  // UpdateQuest translates it: the table has the title without the dot in front
  AddHeading(quest);
  AddHeading(lesson);
  quest.Show(false);
  lesson.Show(false);
}

// === What the town wants next

// A new quest has a banner before its board slides in.
std::string Tasks::UpdateQuest(const Context& ctx, Messages& messages, bool mapOpen) {
  // Hidden first, so that the early returns below leave no board behind.
  quest.Show(false);
  const std::optional<Town::Quest> next = ctx.w.run.town ? Town::NextQuest(*ctx.w.progress) : std::nullopt;
  if (!next) {
    questKey.clear();
    return {};
  }
  if (ctx.frame.anythingOpen || mapOpen || ctx.IsListening()) return {};  // a talk lies over the board's place
  std::string newQuestKey;
  if (next->key != questKey) {
    const bool justArrived = questKey.empty();
    // questKey stays empty while the player reads the town's name, so the quest is tried again in
    // the next frame.
    if (justArrived && messages.BannerAge(ctx.time) < ArrivalRead) return {};
    questKey = next->key;
    questAt = ctx.time;
    if (ctx.w.progress->knownQuest != questKey) {
      newQuestKey = questKey;
      // The slide's start now lies in the future. Until then left stays at 1 and the board hidden,
      // while a quest that is already known slides in at once.
      questAt += QuestRead;
      messages.Banner("NEW QUEST", next->title, {1, 0.84f, 0.4f, 1}, QuestRead);
      Snd::Play("Cue", 0.7f, 1, 0.06f);
    }
  }
  questTitle.text = "•  " + Words::Localized(next->title);
  questDetail.text = next->subtitle;
  const float height = questDetail.text.empty() ? 100 : 132, most = 400 * ctx.dt;
  quest.size.y += Clamp(height - quest.size.y, -most, most);
  // Falls from 1 to 0 in half a second, and its cube makes the board slow down as it arrives: at
  // half time 0.125 of 544, or 68 units, remain.
  const float left = 1 - Clamp01(float((ctx.time - questAt) / QuestSlide));
  quest.pos.x = PlaceOf(Part::Quest).pos.x - 544 * left * left * left;
  quest.Show(left < 1);
  return newQuestKey;
}

// === What the tutorial teaches

std::string TutorialText(const std::string& step) {
  static const std::map<std::string, std::string, std::less<>> lines = [] {
    std::map<std::string, std::string, std::less<>> read;
    Words::EachRow(Engine::FindBytes("tutorial"),
                   [&](const std::string& key, std::string words) { read[key] = std::move(words); });
    return read;
  }();
  if (step.empty()) return {};
  auto found = lines.end();
  if (Engine::TheGamepad().inUse) {
    // The most special key wins and the bare step is the last resort. With free aim on a touch
    // screen the order is "touchfree.", "touch.", then the step alone. A gamepad in use goes
    // before touch.
    found = lines.find("pad." + step);
  } else if (Engine::IsTouchDevice()) {
    if (Settings::aimMode == Settings::FreeAim) found = lines.find("touchfree." + step);
    if (found == lines.end()) found = lines.find("touch." + step);
  }
  if (found == lines.end()) found = lines.find(step);
  // An entry that exists but is blank ends the search with no lesson, so a blank line for one
  // device silences the step there instead of falling back.
  return found == lines.end() || Trim(found->second).empty() ? "" : found->second;
}

// Sets the text word by word into the box and returns the height used, which is one line for an
// empty text. Blanks and line breaks part words alike, so a break in the text starts no new line.
float LayKeyText(Node& box, const std::string& text, const Lettering& type, int pixel) {
  box.Clear();
  // A line must hold both letters and keys. Size 25 with pixel 2 gives 36.25 against 40, so 40; on
  // a phone with pixel 1 it is 31 against 24, so 31.
  const float line = std::max((Engine::IsTouchDevice() ? 1.24f : 1.45f) * float(type.size), float(16 * pixel + 8)),
              blank = 0.34f * float(type.size);
  float x = 0, y = 0;
  for (size_t from = 0; from < text.size();) {
    const size_t to = std::min(text.find_first_of(" \n", from), text.size());
    if (to == from) {
      from++;
      continue;
    }
    // The pieces of a word lie in a node of their own, which moves to the next line when it does not fit.
    Node& word = AddAt(box, "Word", At(x, y, 0, line));
    for (size_t at = from; at < to;) {
      const size_t closed = text[at] == '{' ? text.find('}', at) : text.npos;
      const char* key = closed < to ? Words::KeyPicture(std::string_view(text).substr(at, closed + 1 - at)) : nullptr;
      const Sprite* cap = key ? Art::TryGet(key) : nullptr;
      if (cap) {
        Draw(word, key, {Left, {word.size.x, 0}, Vec2{cap->w, cap->h} * float(pixel)});
        word.size.x += float(cap->w * pixel + 3);
        at = closed + 1;
        continue;
      }
      // The search starts one character further on, so a brace that yields no picture is drawn as
      // letters and the loop still moves ahead.
      const size_t end = std::min(text.find('{', at + 1), to);
      Text& letters =
          Write(word, text.substr(at, end - at), type, {Left, {word.size.x, 0}, {box.size.x, line}}, Align::MiddleLeft);
      letters.wrap = letters.bestFit = letters.cutLines = letters.translates = false;
      word.size.x += letters.PreferredWidth();
      at = end;
    }
    // A word wider than the box stays put when it begins a line, as a new line would give it no
    // more room.
    if (x > 0 && x + word.size.x > box.size.x) {
      x = 0, y += line;
      word.pos = {x, -y};
    }
    x += word.size.x + blank;
    from = to + 1;
  }
  return y + line;
}

void Tasks::UpdateLesson(const Context& ctx, bool mapLarge) {
  const std::string text = TutorialText(std::string(TutorialStep(ctx.w)));
  const std::string words = text.empty() ? "" : Words::Localized(text);
  // The words are stored even when empty, so a lesson that returns after a pause counts as new,
  // and grows and sounds again. One hidden by the map keeps its words and comes back silently.
  if (words != std::exchange(lessonShown, words) && !words.empty()) {
    lessonAt = ctx.time;
    const int pixel = Engine::IsTouchDevice() ? 1 : 2;  // a phone has room for three lines
    const float high = LayKeyText(lessonWords, words, Body(25, {1, 0.93f, 0.78f, 1}), pixel);
    lesson.size.y = high - lessonWords.pos.y + (Engine::IsTouchDevice() ? 6.f : 20.f);
    Snd::Play("UiMove", 0.5f, 1.3f, 0.06f);
  }
  const bool underItemCard = Engine::IsTouchDevice() && ctx.w.nearItem;
  lesson.Show(!words.empty() && !mapLarge && !underItemCard);
  lesson.scale = Vec2{1, 1} * (0.85f + 0.15f * Clamp01(float(ctx.time - lessonAt) / 0.2f));
}

// === What people offer, over their heads

Tasks::Bubble& Tasks::NextBubble(size_t used) {
  if (used < bubbles.size()) return bubbles[used];
  Picture& box = Box(bubbleLayer, {BottomLeft, {}, {300, 44}}, Speech);
  box.pivot = Bottom;
  box.effects.push_back({Ink, {2, 2}});
  Text& words = WritePlain(box, "", Body(24, Ink), Centred(300, 44));
  words.wrap = words.bestFit = words.cutLines = words.shrinks = words.translates = false;
  bubbles.push_back({box, words});
  return bubbles.back();
}

void Tasks::UpdateBubbles(const Context& ctx, bool mapOpen) {
  size_t used = 0;
  for (const Npc* npc : ctx.w.npcs) {
    if (mapOpen || ctx.w.playerDead) break;
    const std::string line = Words::Localized(std::string(NpcLine(ctx.w, *npc)));
    if (line.empty() || npc->used || !npc->Arrived()) continue;
    const bool stable = npc->kind == Interact::Stable;
    const float far = Length(npc->pos - ctx.p.pos);
    // A stable calls from any distance, as long as its bubble's place is on the screen.
    if (!stable && (far < Near || far > Far)) continue;
    const Vec2 at = ctx.ToScreen(npc->pos + Vec2{0, stable ? 2.7f : 2.2f});
    if (!Engine::Rect{0, 0, ctx.screen.x, ctx.screen.y}.Contains(at)) continue;
    Bubble& bubble = NextBubble(used++);
    // A bubble may pass from one person to another between frames, so its width is measured again
    // where the words differ.
    if (bubble.words.text != line) {
      bubble.words.text = line;
      bubble.box.size.x = bubble.words.size.x = bubble.words.PreferredWidth() + 36;
    }
    bubble.box.Show(true);
    bubble.box.pos = at + Vec2{0, stable ? Hop * std::abs(Wave(ctx.time, 4)) : 0};
    bubble.box.scale = Vec2{1, 1} * (stable ? 1.15f : 1);
  }
  for (; used < bubbles.size(); used++) bubbles[used].box.Show(false);
}

}  // namespace Dravo::View::HudParts
