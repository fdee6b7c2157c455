/*
 * Lets the player choose the next stop, on a map or on the notes beside it. Both lead to the same
 * Hover and Pick, and ReadKeys adds keyboard and gamepad; they share `selected`, an index in
 * offer.stops that is negative while nothing is selected. Update moves the notes, marks the
 * selection on the map and reads input until Pick has used up `onPick`, so only one choice gets
 * through.
 */
#include "view/pages/RoutePage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;
using Engine::Key;
using Engine::PadButton;

namespace {

constexpr float MapScale = 0.92f, MapY = -86, NotesX = 622;
constexpr float KeyDelay = 0.5f;  // seconds until directions and Enter count

// Build and Update both size the notes by this, and the layout fits only if they agree.
float NoteScale() {
  return Engine::IsTouchDevice() ? 1.3f : 1;
}

}  // namespace

RoutePage::RoutePage(const Progress& record, Offer what, std::function<void(int stop)> picked)
    : progress(record), offer(std::move(what)), onPick(std::move(picked)) {
  ownKeys = Engine::OwnKeys::All;
  // A single stop is selected from the start, so Enter works without a direction first.
  if (offer.stops.size() == 1) selected = 0;
}

void RoutePage::Build(Node& root) {
  const int n = int(offer.stops.size());
  LamplitWall(root);
  Text& heading = Write(root, n > 1 ? "The trail forks" : "The trail ahead", Headline(72), FromTop(120, 1800, 110));
  float mapX = -286, mapScale = MapScale;
  notesX = NotesX;
  if (Engine::IsTouchDevice()) {  // the notes are larger, and the map fills what they leave
    constexpr float gap = 16;
    const float noteWidth = 540 * NoteScale(), room = std::min(SafeArea().x, 2080.f) - noteWidth - gap;
    mapScale = std::min(1.f, room / TrailMap::Size().x);
    const float mapWidth = TrailMap::Size().x * mapScale, whole = mapWidth + gap + noteWidth;
    // Centres map and notes as one group. For a map 1000 wide and notes of 702, the whole is 1718:
    // the map is centred at -359 and the notes at 508, with the gap of 16 between them.
    mapX = (mapWidth - whole) / 2, notesX = (whole - noteWidth) / 2;
    heading.pos.x = mapX;
  }
  map.emplace(root, progress, offer.trail, Vec2{mapX, MapY}, mapScale);
  // The map names stops by key, the page by index. A stop on the map that is not on offer becomes
  // -1, which Pick ignores and Hover takes as pointing at nothing.
  const auto indexOf = [this](const std::string& key) {
    const auto it = std::find_if(offer.stops.begin(), offer.stops.end(), [&](auto* stop) { return stop->key == key; });
    return it == offer.stops.end() ? -1 : int(it - offer.stops.begin());
  };
  map->onPick = [this, indexOf](const std::string& key) { Pick(indexOf(key)); };
  map->onHover = [this, indexOf](const std::string& key) { Hover(indexOf(key)); };
  notes.clear();
  for (int i = 0; i < n; i++) AddNote(root, i);
}

void RoutePage::AddNote(Node& root, int i) {
  const BiomeDef& stop = *offer.stops[size_t(i)];
  // Starts far below; from then on Update sets the place, angle and scale in every frame.
  Picture& note = Draw(root, "map_note", Centred(540, 330, notesX, -1200));
  note.scale = Vec2{1, 1} * NoteScale();
  note.effects.push_back({{0, 0, 0, 0.5f}, {7, -9}, false});
  Pointer& pointer = OnPointer(note);
  pointer.click = [this, i] { Pick(i); };
  pointer.enter = [this, i] { Hover(i); };
  pointer.exit = [this, i] {
    // Clears the selection only if it is still this note's: the pointer may have entered the next
    // note already, or a key may have moved on.
    if (selected == i) Hover(-1);
  };
  notes.push_back(&note);

  WritePlain(note, "[" + std::to_string(i + 1) + "]", Label(30, InkRed), FromTop(22, 70, 44, -222));
  WritePlain(note, stop.name, Label(30, Ink), FromTop(22, 380, 44, 26));
  WritePlain(note, stop.tagline, Hand(17, InkSoft), FromTop(68, 500, 62)).lineSpacing = 1.15f;
  const bool plain = stop.perk.empty();
  WritePlain(note, plain ? "No bonus on this trail." : stop.perk, Body(23, plain ? InkFaded : InkGreen),
             FromTop(142, 472, 66));
  if (offer.bounty && offer.bountyStop) return AddBountyLine(note, stop);
  WritePlain(note, StopNumber(progress, stop.stage), Body(20, InkFaded), FromTop(256, 472, 30));
}

// Needs both the bounty and its stop, which AddNote checks before the call.
void RoutePage::AddBountyLine(Node& note, const BiomeDef& stop) {
  if (!offer.leadsToBounty(stop)) {
    WritePlain(note, "Your bounty is not on this trail. It will wait.", Body(19, InkFaded), FromTop(250, 500, 44));
    return;
  }
  Mugshot(note, {BottomLeft, {34, 26}, {74, 74}}, *offer.bounty, Ink);
  const auto addLine = [&](std::string text, const Lettering& type, float y) -> Text& {
    return WritePlain(note, std::move(text), type, FromTop(y, 418, float(type.size) * 1.3f, 55), Align::MiddleLeft);
  };
  const BiomeDef& there = *offer.bountyStop;
  addLine("YOUR BOUNTY IS THIS WAY", Label(21, InkRed), 216);
  std::string name = offer.bounty->name;
  if (Engine::IsTouchDevice()) name = WithoutEpithet(std::move(name));  // the larger letters leave no room for it
  addLine(name, Body(20, Ink), 252);
  // Stages count from 0, stops from 1: stage 3 is "Stop 4".
  const std::string number = std::to_string(there.stage + 1);
  addLine(&stop == &there ? "He is at the very next stop." : "Stop " + number + ": " + Words::Translated(there.name),
          Body(19, InkSoft), 282);
}

void RoutePage::Hover(int i) {
  if (Engine::TheGamepad().inUse) return;        // the mouse lies there by chance
  if (i < 0 && offer.stops.size() == 1) return;  // a single stop stays selected
  // Stores the new selection and compares it with the old one in one step. There is a sound only
  // for a stop that was not selected before, and none when the selection is cleared.
  if (i == std::exchange(selected, i) || i < 0) return;
  Snd::Play("UiMove", 0.35f);
}

void RoutePage::Pick(int i, bool withSound) {
  if (!onPick || i < 0 || i >= int(offer.stops.size())) return;
  if (withSound) Snd::Play("UiConfirm", 0.7f);
  // Takes the callback out before calling it. Further picks then return at the top, even one made
  // while it runs, and Update stops reading keys.
  std::exchange(onPick, nullptr)(i);
}

void RoutePage::ReadKeys() {
  const int n = int(offer.stops.size());
  // The number keys name a stop outright, so they count from the first frame, even before the
  // notes have landed.
  for (int i = 0; i < n && i < 3; i++) {
    if (Engine::Pressed(Key(int(Key::Digit1) + i)) || Engine::Pressed(Key(int(Key::Keypad1) + i)))
      return Pick(i, false);
  }
  if (age <= KeyDelay) return;
  const auto any = [](auto... keys) { return (Engine::Pressed(keys) || ...); };
  int step = 0;
  if (any(Key::Up, Key::Left, Key::W, Key::A, PadButton::Up, PadButton::Left)) step = -1;
  if (any(Key::Down, Key::Right, Key::S, Key::D, PadButton::Down, PadButton::Right)) step = 1;
  const Vec2 stick = Engine::TheGamepad().left;
  // The axis pushed farther wins, and up counts as back: a stick at (0.2, 0.7) gives -0.7, a step
  // of -1. It has to return below 0.4 before it can step again, so holding it does not race
  // through the stops.
  const float push = std::abs(stick.y) > std::abs(stick.x) ? -stick.y : stick.x;
  if (std::abs(push) < 0.4f) {
    stickHeld = false;
  } else if (!std::exchange(stickHeld, true)) {
    step = push > 0 ? 1 : -1;
  }
  if (step) {
    // With nothing selected, a step forward takes the first stop and a step back the last one.
    // Otherwise it wraps: with two stops, back from 0 gives (0 - 1 + 2) % 2 = 1.
    selected = selected < 0 ? (step > 0 ? 0 : n - 1) : (selected + step + n) % n;
    Snd::Play("UiMove", 0.6f);
  }
  if (selected >= 0 && any(Key::Enter, PadButton::South)) Pick(selected);
}

void RoutePage::Update(float dt) {
  const int n = int(notes.size());
  // More notes move closer together: without touch, two stand 372 apart, but three only 760 / 3 =
  // 253, so they overlap, being 330 high.
  const float scale = NoteScale(), pitch = std::min(372 * scale, 760 * scale / float(std::max(n, 1)));
  float top = n > 1 ? 126 : -60;  // the middle of the highest note
  if (Engine::IsTouchDevice()) top = (pitch * float(n - 1) + Edge().y - UpperEdge()) / 2;
  for (int i = 0; i < n; i++) {
    // The notes fly in one after the other, fanned out, and a little too far.
    const float since = age - 0.15f - 0.13f * float(i), in = Clamp01(since / 0.4f), restY = top - pitch * float(i);
    // True in just the one frame in which the note sets off, so its sound plays once.
    if (since > 0 && since <= dt) Snd::Play("UiMove", 0.7f, 0.8f + 0.12f * float(i));
    Picture& note = *notes[size_t(i)];
    note.pos = {notesX, restY - 1200 * (1 - EaseOutBack(in))};
    // Three notes start at angles of 14, 0 and -14 and are straight when they land.
    note.angle = (1 - in) * (float(i) - float(n - 1) / 2) * -14;
    const float wanted = i == selected ? 1.05f * scale : scale;
    // Closes a share of the remaining distance that depends on dt, about 26% at 60 frames a
    // second, so the growth looks the same at any frame rate.
    const float now = note.scale.x + (wanted - note.scale.x) * Clamp01(1 - std::exp(-18 * dt));
    note.scale = {now, now};
  }
  map->Root().alpha = Clamp01(age / 0.35f);
  map->hovered = selected >= 0 ? offer.stops[size_t(selected)]->key : "";
  map->Update();
  // Comes last because a pick runs the callback, which may leave this page; by then nothing here
  // is left to do.
  if (onPick) ReadKeys();
}

}  // namespace Dravo::View
