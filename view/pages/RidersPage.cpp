#include "view/pages/RidersPage.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/world/WorldState.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;
using Engine::Key;

namespace {

constexpr Color Warning{1, 0.6f, 0.45f, 1};
constexpr float Side = 83, Upper = 130, Tall = 794;  // of the three boards: they fill the page from side to side
constexpr float Low = 36;                            // where the buttons lie
constexpr int Options = 2;                           // in each slot of a kit
constexpr float KitHigh = 176, KitPitch = 200;       // of one of them

void Backdrop(Node& root) {
  Fill(root, {0.75f, 0.7f, 0.7f, 1}, Art::Get("ride_desert_sky"));
  Picture& hills = Draw(root, "ride_desert_far", FromBottom(0, 0, 560), {0.8f, 0.75f, 0.72f, 1});
  hills.anchorMin.x = 0, hills.anchorMax.x = 1;
  Fill(root, {0.05f, 0.025f, 0.02f, 0.62f});
}

void Refuse() {
  Snd::Play("Fail", 0.5f, 1.3f);
}

}  // namespace

RidersPage::RidersPage(Progress& all, Ways what) : progress(all), ways(std::move(what)) {
  ownKeys = Engine::OwnKeys::Keyboard;
  const auto& riders = Content::Heroes;
  for (int i = 0; i < int(riders.size()); i++) {
    if (riders[size_t(i)].id == progress.rider && !progress.HeroLocked(riders[size_t(i)])) chosen = i;
  }
  before = chosen;
  outfit = progress.LoadoutOf(Rider());
  Snd::Play("UiMove", 0.6f);
}

const HeroDef& RidersPage::Rider() const {
  return Content::Heroes[size_t(chosen)];
}

void RidersPage::Build(Node& root) {
  Backdrop(root);
  Node& page = AddAt(root, "Boards", Centred(1920, 1080));  // they stay together on a wide screen
  page.pos.y = std::max(0.f, Edge().y - Low - (root.Size().y - 1080) / 2);
  // By finger the kit is larger, and takes the room of its neighbours.
  const bool touch = Engine::IsTouchDevice();
  const float first = touch ? 440 : 520, second = touch ? 1022 : 822, third = 372, gap = touch ? 12 : 20;
  const float side = (1920 - first - second - third - 2 * gap) / 2;
  const auto at = [](float x, float wide) { return At(x, Upper, wide, Tall); };
  Picture& one = PaperSheet(page, at(side, first));
  Picture& outfits = Boards(page, at(side + first + gap, second));
  Picture& all = Boards(page, at(1920 - side - third, third));
  Write(page, "WHO RIDES OUT?", Poster(72), FromTop(44, 1600, 90));
  const float low = touch ? 0 : 50;  // a finger's letters need the room below
  figure = &RiderStage(one, FromTop(40, first - 72, 420 + low), 3);
  about = &AddAt(one, "About", At(0, 80 + low, first, touch ? 714 : 634));
  const float large = touch ? 1.1f : 1;
  kit = &AddAt(outfits, "Kit", At((second - 756 * large) / 2, 0, 740, 700));
  kit->scale = {large, large};
  tip.emplace(root);
  Heads(all);

  // Its name lies on it: over it, it would be the heading of the faces, too.
  Picture& harder = Button(all, "", FromTop(12, 320, touch ? 112 : 100));
  Write(harder, "DIFFICULTY", Title(20, Brass), FromTop(14, 300, 26));
  level = &Write(harder, "", Title(30), FromBottom(touch ? 10 : 4, 300, 62));
  Press(harder, [this] { PickDifficulty((progress.difficulty + 1) % 3); });

  ride = &Button(page, "Ride Out  [Enter]", {BottomRight, {-Side, Low}, {520, 100}}, 44);
  Press(*ride, [this] { RideOut(); }).TheButton()->turn = 0;
  PressBack(Button(page, "Back  [Esc]", {BottomLeft, {Side, Low + 14}, {320, 72}}, 30), [this] { Escape(); });
  ShowRider();
  ShowDifficulty();
}

void RidersPage::Update(float) {
  using Engine::Pressed;
  const auto either = [](Key a, Key b) { return Pressed(a) || Pressed(b); };
  if (either(Key::Enter, Key::Space) || Pressed(Engine::PadButton::Start)) return RideOut();
  if (either(Key::A, Key::Left)) Select(chosen - 1);
  if (either(Key::D, Key::Right)) Select(chosen + 1);
  if (either(Key::W, Key::Up)) Select(chosen - 2);
  if (either(Key::S, Key::Down)) Select(chosen + 2);

  // In the hat that he will wear; he breathes.
  const std::string painted = "rider_" + Rider().sprite + "H" + std::to_string(outfit[1] + 1);
  figure->sprite = Art::Seq(painted, 2)[size_t(age * 1.2f) % 2];
  tip->Update();
}

// Whoever was looked at last and can ride is the one who stays in town.
void RidersPage::Escape() {
  const bool other = chosen != before && !Locked();
  if (other) progress.rider = Rider().id, ways.keep();
  pages->Back();
  if (other) ways.stay();
}

void RidersPage::RideOut() {
  if (Locked()) return Refuse();
  progress.rider = Rider().id;
  progress.loadouts[progress.rider] = outfit;
  ways.keep();
  pages->Back();
  ways.rideOut();
}

// === Who

void RidersPage::Heads(Node& page) {
  heads.clear();
  for (int i = 0; i < int(Content::Heroes.size()); i++) {
    const HeroDef& rider = Content::Heroes[size_t(i)];
    Picture& card = Button(page, "", At(26 + 168 * float(i % 2), 128 + 164 * float(i / 2), 152, 152));
    Picture& lamp = Fill(card, {1, 0.72f, 0.34f, 0.8f}, Art::Sky());
    lamp.Stretch(10);
    Picture& face = Icon(card, "ui_head_" + rider.sprite + "H1", Centred(128, 128, 0, 6));
    if (progress.HeroLocked(rider)) Symbol(card, "ui_lock", Centred(56, 56));
    Press(card, [this, i] {
      if (i != chosen) {
        clickedAt = age;
        Select(i);
      } else if (age - clickedAt >= Engine::ReactionTime) {
        RideOut();
      }
    });
    heads.push_back({&card, &lamp, &face});
  }
}

void RidersPage::Select(int rider) {
  const int all = int(Content::Heroes.size());
  chosen = (rider + all) % all;
  outfit = progress.LoadoutOf(Rider());
  ShowRider();
  Snd::Play("UiMove", 0.6f);
}

void RidersPage::ShowRider() {
  const HeroDef& rider = Rider();
  const bool locked = Locked();
  for (int i = 0; i < int(heads.size()); i++) {
    const Head& head = heads[size_t(i)];
    const bool closed = progress.HeroLocked(Content::Heroes[size_t(i)]);
    head.face->color = closed ? Color{0.1f, 0.08f, 0.07f, 1} : i == chosen ? Color{} : Color{0.5f, 0.45f, 0.4f, 1};
    MarkChosen(*head.card, i == chosen);
    head.lamp->Show(i == chosen);
  }
  figure->color = locked ? Color{0.07f, 0.05f, 0.04f, 1} : Color{};
  LabelColor(*ride, locked ? Faint : Paper);

  about->Clear();
  const float room = about->size.x - 60, high = about->size.y - 550;
  WritePlain(*about, rider.name, Title(46, Ink), FromTop(390, room + 20, 60));
  if (locked) {
    WritePlain(*about, "LOCKED", Body(24, InkRed), FromTop(500, room, 34));
    WritePlain(*about, Content::HeroLockText(rider), Body(24, InkRed), FromTop(534, room, high - 34),
               Align::UpperCentre);
  } else {
    ShowHearts(*about);
    WritePlain(*about, rider.perk, Body(24, Ink), FromTop(500, room, high));
  }
  ShowKit();
}

void RidersPage::ShowHearts(Node& parent) {
  const HeroDef& rider = Rider();
  const int full = rider.hearts + (progress.difficulty == WorldState::Easy), all = full + rider.armor;
  for (int i = 0; i < all; i++) {
    const float x = 38 * (float(i) - float(all - 1) / 2);
    Symbol(parent, i < full ? "ui_heart_full" : "ui_heart_armor", FromTop(455, 34, 34, x));
  }
}

void RidersPage::PickDifficulty(int to) {
  progress.difficulty = to;
  ways.keep();
  ShowDifficulty();
  ShowRider();  // an easy ride starts with a heart more
  Snd::Play("UiMove", 0.6f);
}

void RidersPage::ShowDifficulty() {
  constexpr Color colors[] = {{0.66f, 0.95f, 0.58f, 1}, Paper, {1, 0.5f, 0.4f, 1}};
  level->text = WorldState::DifficultyName[size_t(progress.difficulty)];
  level->color = colors[progress.difficulty];
}

// === With what

void RidersPage::PickKit(int slot, int option) {
  if (!progress.LoadoutOpen(Rider(), slot, option)) return Refuse();
  outfit[size_t(slot)] = option;
  progress.loadouts[Rider().id] = outfit;
  ways.keep();
  ShowKit();
  Snd::Play("UiMove", 0.6f, 1.2f);
}

void RidersPage::ShowKit() {
  constexpr std::pair<const char*, const char*> slots[] = {
      {"GUN", "ui_slot_gun"}, {"HAT", "ui_slot_hat"}, {"AMULET", "ui_slot_amulet"}};
  const std::optional<Vec2> focus = Engine::FocusPoint();
  const HeroDef& rider = Rider();
  kit->Clear();
  kit->Show(!Locked());
  kit->pos.y = (kit->scale.y * (rider.utility.empty() ? 576 : 698) - Tall) / 2;  // in the middle of its board
  for (int slot = 0; slot < int(std::size(slots)); slot++) {
    const auto& [name, sign] = slots[slot];
    const float y = KitPitch * float(slot) + KitHigh / 2 - 20;
    Symbol(*kit, sign, At(0, y, 40, 40));
    Write(*kit, name, Title(22, Brass), At(48, y, 110, 40), Align::MiddleLeft);
    for (int option = 0; option < Options; option++) KitCard(slot, option);
  }
  if (!rider.utility.empty()) {
    const UtilityDef& item = Content::Utility(rider.utility);
    Write(*kit, "ACTIVE", Title(22, {0.55f, 0.85f, 1, 1}), At(0, 634, 160, 40), Align::MiddleLeft);
    Node& active = AddAt(*kit, "Active", At(172, 610, 568, 88));
    Icon(active, item.sprite, {Left, {14, 0}, {64, 64}});
    Write(active, item.name + "  [Space]", Title(21), {Left, {92, 0}, {470, 40}}, Align::MiddleLeft);
    tip->Add(active, {ItemKind::Utility, rider.utility});
  }
  if (focus && pages->Top() == this) Engine::FocusNear(*focus);
}

void RidersPage::KitCard(int slot, int option) {
  const HeroDef& rider = Rider();
  const std::string& id = Content::LoadoutOpts(rider, slot)[size_t(option)];
  const bool open = progress.LoadoutOpen(rider, slot, option), worn = option == outfit[size_t(slot)], gun = slot == 0;

  Picture& card = Button(*kit, "", At(172 + 298 * float(option), KitPitch * float(slot), 286, KitHigh));
  MarkChosen(card, worn);
  ItemIcon(card, Content::ItemIcon(id), FromTop(16, 256, 90), open ? Color{} : Color{0.14f, 0.12f, 0.1f, 1});
  Write(card, Content::ItemName(id), Title(24, open ? Paper : Color{0.55f, 0.5f, 0.45f, 1}),
        FromTop(108, 262, open ? 60 : 32));
  if (worn) Symbol(card, "ui_tick", {TopRight, {-14, -14}, {34, 34}});
  if (!open) {
    const int missing = slot + 1 - progress.Wins(rider.id);
    Symbol(card, "ui_lock", At(14, 142, 24, 24));
    Write(card, "beat " + std::to_string(missing) + " more boss" + (missing == 1 ? "" : "es"), Body(18, Warning),
          At(44, 140, 232, 28), Align::MiddleLeft)
        .wrap = false;
  }
  Press(card, [this, slot, option] { PickKit(slot, option); });
  tip->Add(card, {gun ? ItemKind::Weapon : ItemKind::Relic, id});
}

}  // namespace Dravo::View
