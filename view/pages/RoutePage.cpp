#include "view/pages/RoutePage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/progress/Marks.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

using namespace UiKit;
using Engine::Key;
using Engine::PadButton;

// Map and notes leave the window's edges free.
static constexpr float MapScale = 0.92f, NotesAt = 622;
static constexpr float KeysFrom = 0.5f;  // seconds until directions and Enter choose

static float NoteSize() {
  return Engine::IsTouchDevice() ? 1.3f : 1;
}

RoutePage::RoutePage(const Progress& record, Choice what, std::function<void(int)> take)
    : progress(record), choice(std::move(what)), pick(std::move(take)) {
  ownKeys = Engine::OwnKeys::All;
  if (choice.stops.size() == 1) chosen = 0;
}

void RoutePage::Build(Node& root) {
  const int n = int(choice.stops.size());
  LamplitWall(root);
  Text& heading = Write(root, n > 1 ? "The trail forks" : "The trail ahead", Poster(72), FromTop(120, 1800, 110));
  float mapAt = -286, mapScale = MapScale;
  notesAt = NotesAt;
  if (Engine::IsTouchDevice()) {  // larger notes, and the map takes what they leave
    const float wide = TrailMap::Size().x, note = 540 * NoteSize(), room = std::min(SafeArea().x, 2080.f) - note - 16;
    mapScale = std::min(1.f, room / wide);
    const float whole = wide * mapScale + 16 + note;
    mapAt = (wide * mapScale - whole) / 2, notesAt = (whole - note) / 2;
    heading.pos.x = mapAt;
  }
  map.emplace(root, progress, choice.trail, Engine::Vec2{mapAt, -86}, mapScale);
  const auto numberOf = [this](const std::string& key) {
    const auto it =
        std::find_if(choice.stops.begin(), choice.stops.end(), [&](auto* stop) { return stop->key == key; });
    return it == choice.stops.end() ? -1 : int(it - choice.stops.begin());
  };
  map->onPick = [this, numberOf](const std::string& key) { Take(numberOf(key)); };
  map->onHover = [this, numberOf](const std::string& key) { Point(numberOf(key)); };
  notes.clear();
  for (int i = 0; i < n; i++) Note(root, i);
}

void RoutePage::Note(Node& root, int i) {
  const BiomeDef& stop = *choice.stops[size_t(i)];
  Picture& note = Draw(root, "map_note", Centred(540, 330, notesAt, -1200));
  note.scale = Vec2{1, 1} * NoteSize();
  note.effects.push_back({{0, 0, 0, 0.5f}, {7, -9}, false});
  note.takesHits = true;
  Pointer& pointer = note.Attach<Pointer>();
  pointer.click = [this, i] { Take(i); };
  pointer.enter = [this, i] { Point(i); };
  pointer.exit = [this, i] {
    if (chosen == i) Point(-1);
  };
  notes.push_back(&note);

  Text& number = WritePlain(note, "", Title(30, InkRed), FromTop(22, 70, 44, -222));
  EachFrame(number, [this, i, &number] {
    const bool answers = i == chosen && Engine::TheGamepad().inUse;
    number.text = answers ? "[South]" : "[" + std::to_string(i + 1) + "]";
  });
  WritePlain(note, stop.name, Title(30, Ink), FromTop(22, 380, 44, 26));
  WritePlain(note, stop.tagline, Hand(17, InkSoft), FromTop(68, 500, 62)).lineSpacing = 1.15f;
  const bool plain = stop.perk.empty();
  WritePlain(note, plain ? "No bonus on this trail." : stop.perk, Body(23, plain ? InkFaded : InkGreen),
             FromTop(142, 472, 66));
  if (choice.bounty && choice.bountyStop) return BountyLine(note, stop);
  WritePlain(note, "Stop " + std::to_string(stop.stage + 1) + " of " + std::to_string(progress.LastStage() + 1),
             Body(20, InkFaded), FromTop(256, 472, 30));
}

void RoutePage::BountyLine(Node& note, const BiomeDef& stop) {
  if (!choice.leadsToBounty(stop)) {
    WritePlain(note, "Your bounty is not on this trail. It will wait.", Body(19, InkFaded), FromTop(250, 500, 44));
    return;
  }
  Mugshot(note, {BottomLeft, {34, 26}, {74, 74}}, *choice.bounty, Ink);
  const auto line = [&](std::string text, const Type& type, float y) -> Text& {
    return WritePlain(note, std::move(text), type, FromTop(y, 418, float(type.size) * 1.3f, 55), Align::MiddleLeft);
  };
  const BiomeDef& there = *choice.bountyStop;
  line("YOUR BOUNTY IS THIS WAY", Title(21, InkRed), 216);
  const std::string& name = choice.bounty->name;
  line(Engine::IsTouchDevice() ? name.substr(0, name.find(',')) : name, Body(20, Ink),
       252);  // written large, there is room for one
  const std::string number = std::to_string(there.stage + 1);
  line(&stop == &there ? "He is at the very next stop." : "Stop " + number + ": " + Words::Translated(there.name),
       Body(19, InkSoft), 282);
}

void RoutePage::Point(int i) {
  if (Engine::TheGamepad().inUse) return;         // the mouse lies there by chance
  if (i < 0 && choice.stops.size() == 1) return;  // a single way stays chosen
  if (i == std::exchange(chosen, i) || i < 0) return;
  Snd::Play("UiMove", 0.35f);
}

void RoutePage::Take(int i, bool click) {
  if (!pick || i < 0 || i >= int(choice.stops.size())) return;
  if (click) Snd::Play("UiConfirm", 0.7f);
  std::exchange(pick, nullptr)(i);
}

void RoutePage::Keys() {
  const int n = int(choice.stops.size());
  for (int i = 0; i < n && i < 3; i++) {
    if (Engine::Pressed(Key(int(Key::Digit1) + i)) || Engine::Pressed(Key(int(Key::Pad1) + i))) return Take(i, false);
  }
  if (age <= KeysFrom) return;
  const auto any = [](auto... keys) { return (Engine::Pressed(keys) || ...); };
  int way = 0;
  if (any(Key::Up, Key::Left, Key::W, Key::A, PadButton::Up, PadButton::Left)) way = -1;
  if (any(Key::Down, Key::Right, Key::S, Key::D, PadButton::Down, PadButton::Right)) way = 1;
  const Engine::Vec2 stick = Engine::TheGamepad().left;
  const float push = std::abs(stick.y) > std::abs(stick.x) ? -stick.y : stick.x;
  if (std::abs(push) < 0.4f) {
    stickHeld = false;
  } else if (!std::exchange(stickHeld, true)) {
    way = push > 0 ? 1 : -1;
  }
  if (way) {
    chosen = chosen < 0 ? (way > 0 ? 0 : n - 1) : (chosen + way + n) % n;
    Snd::Play("UiMove", 0.6f);
  }
  if (chosen >= 0 && any(Key::Enter, PadButton::South)) Take(chosen);
}

void RoutePage::Update(float dt) {
  const int n = int(notes.size());
  const float large = NoteSize(), step = std::min(372 * large, 760 * large / float(std::max(n, 1)));
  const float top = (n > 1 ? 186 * large - 60 : -60) + (Engine::IsTouchDevice() ? Edge().y - 28 : 0);
  for (int i = 0; i < n; i++) {
    // They fly in one after the other, fanned out, and a little too far.
    const float flown = age - 0.15f - 0.13f * float(i), in = Clamp01(flown / 0.4f), home = top - step * float(i);
    if (flown > 0 && flown <= dt) Snd::Play("UiMove", 0.7f, 0.8f + 0.12f * float(i));
    Picture& note = *notes[size_t(i)];
    note.pos = {notesAt, home - 1200 * (1 - EaseOutBack(in))};
    note.angle = (1 - in) * (float(i) - float(n - 1) / 2) * -14;
    const float wanted = i == chosen ? 1.05f * large : large;
    const float size = note.scale.x + (wanted - note.scale.x) * Clamp01(1 - std::exp(-18 * dt));
    note.scale = {size, size};
  }
  map->Sheet().alpha = Clamp01(age / 0.35f);
  map->hover = chosen >= 0 ? choice.stops[size_t(chosen)]->key : "";
  map->Update();
  if (pick) Keys();
}

// === In town

void TownMapPage::Build(Node& root) {
  OnClickOutside(root, 0.82f, [this] { pages->Back(); });
  const auto known = [this](const std::string& key) {
    return key == Sim::Content::FinalKey || HasSeen(progress, "biome:" + key) ||
           progress.BiomeCleared(Sim::Content::BiomeByKey(key));
  };
  const Engine::Vec2 size = TrailMap::Size(), room = SafeArea();
  const float fits = Engine::IsTouchDevice() ? std::min(room.x / size.x, room.y / size.y) : 1;
  map.emplace(root, progress, TrailMap::Trail{.here = std::string(TrailMap::Home), .known = known}, Engine::Vec2(),
              fits);
  map->selected = Sim::Content::FinalKey;
  map->Update();
  PressBack(Button(map->Sheet(), "X", {TopRight, {-44, -40}, {52, 52}}, 28), [this] { pages->Back(); });
  Snd::Play("Cue", 0.7f, 1, 0.06f);
}

}  // namespace Dravo::View
