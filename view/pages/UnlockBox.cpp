/*
 * Shows unlocked things over a dark backdrop, in one of two modes: an animated poster for a rider,
 * or pages of cards for the rest. Show and ShowItems first close what is open, then build nodes
 * under content; Update animates them and handles the press to continue. Whether poster is set
 * decides which mode runs. Times are counted from openedAt, which is set anew for the poster and
 * for each page of cards. Cards that do not fit on a page stay in waiting until a press brings the
 * next one.
 */
#include "view/pages/UnlockBox.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/HeroDef.h"
#include "sim/state/Events.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float CardEvery = 0.11f, CardIn = 0.13f;     // seconds
constexpr float PosterDeaf = 0.8f, CardsDeaf = 0.15f;  // before a press counts
// The pitch leaves a gap of 12 between cards in both directions.
constexpr Vec2 CardSize{580, 160}, CardPitch{592, 172};
constexpr float Margin = 28;  // of the boards around the cards
constexpr float Gravity = 1500;
// A major pentatonic scale over two octaves, so notes that ring into each other still sound well
// together.
constexpr int Semitones[] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 21};
constexpr int NoteCount = int(std::size(Semitones));

}  // namespace

UnlockBox::UnlockBox() : canvas(Engine::MakeCanvas("Unlocks", 40)) {
  // The backdrop catches clicks that would otherwise reach the page below. It belongs to the root
  // and not to content, so it survives Close.
  Fill(canvas.root, {0.03f, 0.015f, 0.01f, 0.82f}).takesHits = true;
  canvas.root.Show(false);
}

int UnlockBox::PlayChime(int last, float volume) {
  int note = RandomInt(0, NoteCount - 1);
  if (last >= 0 && note >= last) note++;
  note = std::min(note, NoteCount - 1);
  // Twelve semitones double the speed: the first note plays at 0.75, the sixth at 1.5.
  Snd::Play("Ching", volume, 0.75f * std::pow(2.f, float(Semitones[note]) / 12), 0);
  return note;
}

// Cards, sparks and poster point to nodes under content, so they are dropped together with it. The
// other pointers keep their old values, but are not used until a new poster or page has set them
// again.
void UnlockBox::Close() {
  open = false;
  if (content) std::exchange(content, nullptr)->Destroy();
  cards.clear();
  sparks.clear();
  poster = nullptr;
  canvas.root.Show(false);
}

void UnlockBox::Update() {
  if (open) poster ? UpdatePoster() : UpdateCards();
}

// === A rider

void UnlockBox::Show(const Sim::HeroDef& rider) {
  Close();
  open = true;
  openedAt = Engine::Now();
  revision++, deafFor = PosterDeaf;
  shotsFired = 0;
  canvas.root.Show(true);
  content = &canvas.root.Add("Poster");
  content->Stretch();
  AddPoster(rider);
  for (int i = 0; i < 26; i++) {
    sparks.push_back({&Icon(*content, "fx_glint_0", Centred(14, 14), {1, 0.85f, 0.3f, 1}), {}});
    LaunchSpark(sparks.back(), 500, 700, 1250);
  }
  Snd::Play("StingLevel", 1, 1, 0);
}

// Sets the pointers that UpdatePoster follows without checking them. The pictures of the rider and
// the horse get their current frame there.
void UnlockBox::AddPoster(const Sim::HeroDef& rider) {
  Picture& sign = Boards(*content, Centred(1400, 840, 0, 26));
  poster = &sign;
  heading = &Write(sign, "A NEW RIDER JOINS YOU!", Headline(84, Gold), FromTop(34, 1300, 110));
  Picture& bill = PaperSheet(sign, FromBottom(44, 1300, 640));
  figure = &RiderStage(bill, At(40, 40, 600, 560), 4);
  standing = &Art::Seq("rider_" + rider.sprite + "H1", 2);
  galloping = &Art::Seq("horse_m_thoroughbred_" + rider.sprite, Art::GallopFrames);
  Node& about = AddAt(bill, "About", At(680, 40, 580, 560));
  WritePlain(about, rider.name, Label(72, Ink), FromTop(0, 580, 96));
  Draw(about, "ui_rule", FromTop(98, 384, 32), InkSoft);
  WritePlain(about, rider.perk, Body(30, Ink), FromTop(138, 560, 150), Align::UpperCentre);
  Box(about, FromBottom(10, 520, 4), InkSoft);
  horse = &Box(about, FromBottom(8, 384, 288), {});
}

// The middle of the screen is 0 and y goes up, so this is 60 below the lower edge.
float UnlockBox::BelowScreen() const {
  return -canvas.root.Size().y / 2 - 60;
}

// Throws a spark up from below the screen. With this gravity it rises by the square of its speed
// over 3000: about 163 at 700 and 521 at 1250.
void UnlockBox::LaunchSpark(Spark& spark, float spread, float minSpeed, float maxSpeed) {
  spark.picture->pos = {Random(-spread, spread), BelowScreen()};
  spark.speed.x = Random(-260, 260);
  spark.speed.y = Random(minSpeed, maxSpeed);
}

void UnlockBox::UpdatePoster() {
  const float age = float(Engine::Now() - openedAt), dt = Engine::Delta();
  // Grows from 0.4 to 1.08 in the first quarter of a second, then settles at 1 by 0.4 seconds. At
  // 0.125 seconds it is 0.74.
  const float grown = age < 0.25f  ? 0.4f + 0.68f * Clamp01(4 * age)
                      : age < 0.4f ? 1.08f - 0.08f * Clamp01((age - 0.25f) / 0.15f)
                                   : 1;
  poster->scale = {grown, grown};
  poster->angle = 1.2f * std::sin(2.2f * age) * Clamp01(age);
  const float swell = 1 + 0.04f * std::sin(6 * age);
  heading->scale = {swell, swell};
  figure->sprite = (*standing)[size_t(age * 1.2f) % 2];  // he breathes
  horse->sprite = (*galloping)[size_t(Art::Gallop(double(age), 25))];
  // Three shots, due at 0.3, 0.58 and 0.86 seconds, each a little higher in pitch. At most one is
  // fired per frame, so a slow frame delays them instead of playing them at once.
  if (shotsFired <= 2 && age > 0.3f + 0.28f * float(shotsFired)) {
    shotsFired++;
    Snd::Play("Gunshot", 0.8f, 1 + 0.05f * float(shotsFired), 0.03f);
  }
  for (size_t i = 0; i < sparks.size(); i++) {
    Spark& spark = sparks[i];
    spark.speed.y -= Gravity * dt;
    spark.picture->pos += spark.speed * dt;
    // After three seconds sparks are no longer thrown up again, and the last ones fall out of
    // sight.
    if (age < 3 && spark.picture->pos.y < BelowScreen() - 20) LaunchSpark(spark, 560, 800, 1300);
    spark.picture->angle = 300 * age + 40 * float(i);
  }
  // This has to come last, because Close destroys the nodes and empties the sparks used above.
  if (ContinuePressed()) Close();
}

// === Everything else

void UnlockBox::ShowItems(std::vector<Unlocked> items, const Sim::Progress& progress) {
  // An empty list leaves whatever is open as it is.
  if (items.empty()) return;
  Close();
  waiting = std::move(items);
  // Kept in the box because AddCard needs it for later pages too, after this call has returned.
  deedsDone = progress.deedsDone;
  open = true;
  canvas.root.Show(true);
  ShowNextCards();
}

void UnlockBox::ShowNextCards() {
  if (content) content->Destroy();
  content = &canvas.root.Add("Cards");
  content->Stretch();
  cardTable = &content->Add("Table");
  cardTable->Stretch();
  cards.clear();
  const int n = std::min(int(waiting.size()), Engine::IsTouchDevice() ? 6 : 15);
  // Seven cards make two columns and four rows at size 1; six make two columns and three rows,
  // which are enlarged by half.
  const int columns = n < 5 ? 1 : n < 11 ? 2 : 3;
  const int rows = (n + columns - 1) / columns;
  const float size = rows <= 3 && columns < 3 ? 1.5f : 1;
  cardTable->scale = {size, size};
  Boards(*cardTable, Centred(CardPitch.x * float(columns - 1) + CardSize.x + 2 * Margin,
                             CardPitch.y * float(rows - 1) + CardSize.y + 2 * Margin));
  for (int i = 0; i < n; i++) {
    // The last row may be shorter and is centred by its own count. With 11 cards in three columns
    // it holds two, at -0.5 and 0.5 of the pitch.
    const int row = i / columns, inRow = std::min(columns, n - columns * row);
    const Vec2 place{float(i % columns) - float(inRow - 1) / 2, float(rows - 1) / 2 - float(row)};
    AddCard(waiting[size_t(i)], {place.x * CardPitch.x, place.y * CardPitch.y}, 0.05f + CardEvery * float(i));
  }
  // Taken out only now, since the loop above reads them by index.
  waiting.erase(waiting.begin(), waiting.begin() + n);
  openedAt = Engine::Now();
  revision++, deafFor = CardsDeaf;
}

void UnlockBox::AddCard(const Unlocked& it, Vec2 at, float when) {
  const Sim::DeedDef* deed = nullptr;
  if (it.kind == Unlocked::Deed) {
    const auto& all = Sim::Content::Deeds;
    // Several deeds may give the same reward, so one that the player has done is preferred. If the
    // result is null, the card shows the item's name without a deed.
    const auto done = std::find_if(all.begin(), all.end(),
                                   [&](const auto& d) { return d.reward == it.id && deedsDone.contains(d.id); });
    deed = done == all.end() ? Sim::Content::DeedFor(it.id) : &*done;
  }
  Picture& card = PaperSheet(*cardTable, Centred(CardSize.x, CardSize.y, at.x, at.y));
  // Invisible until UpdateCards fades it in, or it would show before its turn.
  card.alpha = 0;
  Slot(card, At(22, 24, 112, 112), Sim::Content::ItemIcon(it.id), Ink);
  const auto addLine = [&](std::string text, const Lettering& type, float y) {
    WritePlain(card, std::move(text), type, At(154, y, 396, float(type.size) * 1.34f), Align::MiddleLeft).wrap = false;
  };
  addLine(it.kind == Unlocked::Deed  ? "DEED DONE!"
          : it.kind == Unlocked::Kit ? "A NEW KIT FOR YOUR RIDER!"
                                     : "NEW ITEM UNLOCKED!",
          Label(20, InkRed), 14);
  addLine(deed ? deed->name : Sim::Content::ItemName(it.id), Label(30, Ink), 44);
  if (deed) addLine(Sim::Content::ItemName(it.id), Body(24, InkGreen), 88);
  // The shop prefix is tested before the kind, so it wins for such an item. A deed's card has one
  // more line, which pushes this one down to 120.
  addLine(it.id.starts_with("shop_") ? "General stores stock more from now on!"
          : it.kind == Unlocked::Kit ? "Pick it on the hero screen!"
                                     : "It might show up in your next run!",
          Body(19, InkSoft), deed ? 120 : 96);
  cards.push_back({&card, when});
}

void UnlockBox::UpdateCards() {
  const float age = float(Engine::Now() - openedAt);
  bool allIn = true;
  for (Card& card : cards) {
    // Shrinks from 1.3 to 1, quickly at first: halfway in, the size is 1.075 and the card is
    // already opaque.
    const float in = Clamp01((age - card.at) / CardIn), size = 1.3f - 0.3f * (1 - (1 - in) * (1 - in));
    card.picture->alpha = Clamp01(2 * in);
    card.picture->scale = {size, size};
    allIn &= in >= 1;
    // The exchange marks the card as it asks, so it chimes once, in the first frame in which it
    // shows.
    if (in > 0 && !std::exchange(card.chimed, true)) lastNote = PlayChime(lastNote);
  }
  if (!ContinuePressed()) return;
  if (!allIn) {  // the first press shows the rest at once
    revision++, deafFor = 0;
    // Moves the start back far enough for the card to be fully in. At age 0.2 a card due at 0.6
    // gets 0.07. Marking them all as chimed keeps the rest from ringing at the same moment.
    for (Card& card : cards) card.chimed = true, card.at = std::min(card.at, age - CardIn);
  } else if (waiting.empty()) {
    Close();
  } else {
    ShowNextCards();
  }
}

}  // namespace Dravo::View
