/*
 * Lets the player look through the riders, change kit and difficulty, and then ride out or return
 * to town. Build lays out the boards and keeps pointers to the parts that change; ShowRider,
 * ShowKit and the two Describe methods empty and refill those from `selected`, `loadout` and
 * `progress`. The chosen rider, unlike the kit and the difficulty, reaches `progress` only on the
 * way out, in RideOut or OnEscape. A locked rider can be looked at, but can neither ride out nor
 * take over in town.
 */
#include "view/pages/RidersPage.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/state/WorldState.h"
#include "view/base/ItemText.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;
using Engine::Key;

namespace {

constexpr Color Warning{1, 0.6f, 0.45f, 1};
constexpr float SideMargin = 83, BoardTop = 130, BoardHeight = 794;
constexpr float ButtonY = 36;  // above the lower edge
constexpr int OptionsInSlot = 2;
// Measured in the kit's own units, before it is scaled. The three rows of cards end at 2 * 128 +
// 122 = 378, and the plate of the active item follows 14 below, at 392, so a change to the height
// or pitch of the cards has to move ActiveTop as well.
constexpr float KitMargin = 33, KitCardX = 172, KitCardHeight = 122, KitCardPitch = 128, ActiveTop = 392,
                ActiveHeight = 80;
constexpr float AboutHeight = 196, AboutMargin = 22;

void AddBackdrop(Node& root) {
  Fill(root, {0.75f, 0.7f, 0.7f, 1}, Art::Get("ride_desert_sky"));
  Picture& hills = Draw(root, "ride_desert_far", FromBottom(0, 0, 560), {0.8f, 0.75f, 0.72f, 1});
  // The hills are drawn with a width of 0; tied to both sides of the root, they span it however
  // wide it is.
  hills.anchorMin.x = 0, hills.anchorMax.x = 1;
  // The dark veil comes last because it has to lie over both sky and hills, to keep the backdrop
  // behind the boards quiet.
  Fill(root, {0.05f, 0.025f, 0.02f, 0.62f});
}

void PlayRefusal() {
  Snd::Play("Fail", 0.5f, 1.3f);
}

}  // namespace

// If the recorded rider is locked or is not found among the heroes, `selected` stays 0. The kit is
// read only after the selection is settled, since LoadoutOf depends on the rider.
RidersPage::RidersPage(Progress& record, Actions callbacks) : progress(record), actions(std::move(callbacks)) {
  ownKeys = Engine::OwnKeys::Keyboard;
  const auto& riders = Content::Heroes;
  for (int i = 0; i < int(riders.size()); i++) {
    if (riders[size_t(i)].id == progress.rider && !progress.HeroLocked(riders[size_t(i)])) selected = i;
  }
  selectedFirst = selected;
  loadout = progress.LoadoutOf(Rider());
  Snd::Play("UiMove", 0.6f);
}

const HeroDef& RidersPage::Rider() const {
  return Content::Heroes[size_t(selected)];
}

void RidersPage::Build(Node& root) {
  AddBackdrop(root);
  Node& page = AddAt(root, "Boards", Centred(1920, 1080));  // on a wide screen the boards stay together
  // Lifts everything when the lower edge needs more room than ButtonY gives. With a root 1080 high
  // and an Edge().y of 50, the page rises by 50 - 36 = 14; on a higher root, the free strip below
  // the page is counted first.
  page.pos.y = std::max(0.f, Edge().y - ButtonY - (root.Size().y - 1080) / 2);
  // On touch devices the kit is larger, at the cost of the boards beside it.
  const bool touch = Engine::IsTouchDevice();
  const float riderWidth = touch ? 440 : 520, kitWidth = touch ? 1022 : 822, cardsWidth = 372, gap = touch ? 12 : 20;
  // Without touch this gives (1920 - 520 - 822 - 372 - 40) / 2 = 83, the same as SideMargin, so
  // the buttons at the bottom line up with the boards. With touch the boards are wider and the
  // margin shrinks to 31.
  const float margin = (1920 - riderWidth - kitWidth - cardsWidth - 2 * gap) / 2;
  const auto boardAt = [](float x, float width) { return At(x, BoardTop, width, BoardHeight); };
  Picture& riderBoard = PaperSheet(page, boardAt(margin, riderWidth));
  Picture& kitBoard = Boards(page, boardAt(margin + riderWidth + gap, kitWidth));
  Picture& cardsBoard = Boards(page, boardAt(1920 - margin - cardsWidth, cardsWidth));
  Write(page, "WHO RIDES OUT?", Headline(72), FromTop(44, 1600, 90));
  const float extraHeight = touch ? 0 : 50;  // of the figure; on touch devices the larger letters below it need this
  figure = &RiderStage(riderBoard, FromTop(40, riderWidth - 72, 420 + extraHeight), 3);
  details = &AddAt(riderBoard, "About", At(0, 80 + extraHeight, riderWidth, touch ? 714 : 634));
  const float kitScale = touch ? 1.1f : 1;
  // Divided by the scale, so that the kit fills the board between its margins once it is enlarged:
  // 756 units without touch, about 869 units at scale 1.1 with it.
  const float width = (kitWidth - 2 * KitMargin) / kitScale;
  kit = &AddAt(kitBoard, "Kit", At(KitMargin, 0, width, 0));
  about = &AddAt(kitBoard, "About", FromBottom(AboutMargin, width, AboutHeight));
  kit->scale = about->scale = {kitScale, kitScale};
  AddRiderCards(cardsBoard);

  // "DIFFICULTY" stands on the button: above it, it would look like the heading of the riders' cards.
  Picture& difficultyButton = Button(cardsBoard, "", FromTop(12, 320, touch ? 112 : 100));
  Write(difficultyButton, "DIFFICULTY", Label(20, Brass), FromTop(14, 300, 26));
  difficultyText = &Write(difficultyButton, "", Label(30), FromBottom(touch ? 10 : 4, 300, 62));
  // A press steps through the levels 0, 1, 2 and back to 0. Pointing at the button only explains
  // the current level.
  OnPointer(OnPress(difficultyButton, [this] { PickDifficulty((progress.difficulty + 1) % 3); })).enter = [this] {
    DescribeDifficulty();
  };

  rideButton = &Button(page, "Ride Out  [Enter]", {BottomRight, {-SideMargin, ButtonY}, {520, 100}}, 44);
  OnPress(*rideButton, [this] { RideOut(); }).TheButton()->focusOrder = 0;
  OnPressBack(Button(page, "Back  [Esc]", {BottomLeft, {SideMargin, ButtonY + 14}, {320, 72}}, 30),
              [this] { OnEscape(); });
  // These two come last because they write into parts made above: ShowRider needs the figure, the
  // details, the kit, the cards and the ride button, and ShowDifficulty needs its text.
  ShowRider();
  ShowDifficulty();
}

// Reads the keyboard itself, as the constructor claimed it. Riding out ends the method at once, so
// a direction pressed in the same frame no longer changes the selection. Up and down move by 2
// because the cards stand in two columns.
void RidersPage::Update(float) {
  using Engine::Pressed;
  const auto either = [](Key a, Key b) { return Pressed(a) || Pressed(b); };
  if (either(Key::Enter, Key::Space) || Pressed(Engine::PadButton::Start)) return RideOut();
  if (either(Key::A, Key::Left)) Select(selected - 1);
  if (either(Key::D, Key::Right)) Select(selected + 1);
  if (either(Key::W, Key::Up)) Select(selected - 2);
  if (either(Key::S, Key::Down)) Select(selected + 2);

  // Slot 1 holds the hat, and its options count from 0 while the pictures count from 1: option 1
  // shows the frames with "H2". The picture is looked up each frame, so a new rider or hat shows
  // without further calls.
  const int hat = loadout[1] + 1;  // the rider's picture wears the selected hat
  const std::string frames = "rider_" + Rider().sprite + "H" + std::to_string(hat) + "_walk";
  figure->sprite = Art::Seq(frames, Art::Steps)[size_t(age * 9) % Art::Steps];
}

// The player stays in town as the rider who was selected last, unless that one is locked.
void RidersPage::OnEscape() {
  // Coming back to the first rider after a look at others is no switch. The new name has to be in
  // `progress` before the save, and before switchRider takes the player back to town as that
  // rider.
  const bool switched = selected != selectedFirst && !Locked();
  if (switched) progress.rider = Rider().id, actions.save();
  pages->Back();
  if (switched) actions.switchRider();
}

// Stores the kit as well as the rider, because a kit that was never changed here has not passed
// through PickKit. Both must be in `progress` before rideOut, which starts with the rider named
// there.
void RidersPage::RideOut() {
  if (Locked()) return PlayRefusal();
  progress.rider = Rider().id;
  progress.loadouts[progress.rider] = loadout;
  actions.save();
  pages->Back();
  actions.rideOut();
}

// === The rider

void RidersPage::AddRiderCards(Node& board) {
  // The cards are added in the order of Content::Heroes, and ShowRider relies on it: the same
  // index finds the card and its hero.
  cards.clear();
  for (int i = 0; i < int(Content::Heroes.size()); i++) {
    const HeroDef& rider = Content::Heroes[size_t(i)];
    // Two columns, filled row by row: card 3 stands at x = 26 + 168 = 194 and y = 128 + 164 = 292.
    // The right column ends at 346, which leaves the same 26 on a board 372 wide.
    Picture& card = Button(board, "", At(26 + 168 * float(i % 2), 128 + 164 * float(i / 2), 152, 152));
    Picture& glow = Fill(card, {1, 0.72f, 0.34f, 0.8f}, Art::Sky());
    glow.Stretch(10);
    Picture& face = Icon(card, "ui_head_" + rider.sprite + "H1", Centred(128, 128, 0, 6));
    if (progress.HeroLocked(rider)) Symbol(card, "ui_lock", Centred(56, 56));
    // A press on another card selects it; a second press on the selected one rides out.
    OnPress(card, [this, i] { i == selected ? RideOut() : Select(i); });
    cards.push_back({&card, &glow, &face});
  }
}

// Adding `count` before the remainder makes steps below 0 wrap: from rider 0, a step of -1 gives
// count - 1. The kit of the rider left behind is not lost, because PickKit has already stored
// every change.
void RidersPage::Select(int rider) {
  const int count = int(Content::Heroes.size());
  selected = (rider + count) % count;
  loadout = progress.LoadoutOf(Rider());
  ShowRider();
  Snd::Play("UiMove", 0.6f);
}

// Brings everything that depends on the rider up to date. A locked one appears as a dark shape,
// with the condition for unlocking in place of hearts and perk, and ShowKit hides the kit.
void RidersPage::ShowRider() {
  const HeroDef& rider = Rider();
  const bool locked = Locked();
  for (int i = 0; i < int(cards.size()); i++) {
    const RiderCard& it = cards[size_t(i)];
    const bool isLocked = progress.HeroLocked(Content::Heroes[size_t(i)]);
    it.face->color = isLocked ? Color{0.1f, 0.08f, 0.07f, 1} : i == selected ? Color{} : Color{0.5f, 0.45f, 0.4f, 1};
    MarkChosen(*it.card, i == selected);
    it.glow->Show(i == selected);
  }
  figure->color = locked ? Color{0.07f, 0.05f, 0.04f, 1} : Color{};
  LabelColor(*rideButton, locked ? Faint : Paper);

  details->Clear();
  // What is left for text below y = 500, with 50 free at the bottom: 634 - 550 = 84 without touch,
  // 714 - 550 = 164 with it.
  const float width = details->size.x - 60, textHeight = details->size.y - 550;
  WritePlain(*details, rider.name, Label(46, Ink), FromTop(390, width + 20, 60));
  if (locked) {
    WritePlain(*details, "LOCKED", Body(24, InkRed), FromTop(500, width, 34));
    WritePlain(*details, Content::HeroLockText(rider), Body(24, InkRed), FromTop(534, width, textHeight - 34),
               Align::UpperCentre);
  } else {
    ShowHearts(*details);
    WritePlain(*details, rider.perk, Body(24, Ink), FromTop(500, width, textHeight));
  }
  ShowKit();
  Describe(ItemKind::Weapon, Content::LoadoutOpts(rider, 0)[size_t(loadout[0])]);
}

void RidersPage::ShowHearts(Node& parent) {
  const HeroDef& rider = Rider();
  // The hearts of armor follow the full ones in a single row, centred by the x below: four of them
  // stand at -57, -19, 19 and 57.
  const int full = rider.hearts + (progress.difficulty == WorldState::Easy), count = full + rider.armor;
  for (int i = 0; i < count; i++) {
    const float x = 38 * (float(i) - float(count - 1) / 2);
    Symbol(parent, i < full ? "ui_heart_full" : "ui_heart_armor", FromTop(455, 34, 34, x));
  }
}

// The order matters. ShowRider ends by describing the gun on the shared plate, so
// DescribeDifficulty has to come after it, and it copies the name and color that ShowDifficulty
// has set. `level` indexes tables and must be 0 to 2.
void RidersPage::PickDifficulty(int level) {
  progress.difficulty = level;
  actions.save();
  ShowDifficulty();
  ShowRider();  // its hearts change: an easy run starts with one more
  DescribeDifficulty();
  Snd::Play("UiMove", 0.6f);
}

void RidersPage::ShowDifficulty() {
  constexpr Color colors[] = {{0.66f, 0.95f, 0.58f, 1}, Paper, {1, 0.5f, 0.4f, 1}};
  difficultyText->text = WorldState::DifficultyName[size_t(progress.difficulty)];
  difficultyText->color = colors[progress.difficulty];
}

// Every description goes through here, so `about` holds one at a time. Anything placed there
// earlier is gone after the call.
Picture& RidersPage::EmptyPlate() {
  about->Clear();
  return Inset(*about, At(0, 0, about->size.x, AboutHeight), Recess, OpenRim);
}

void RidersPage::DescribeDifficulty() {
  const std::string_view words = WorldState::DifficultyText[size_t(progress.difficulty)];
  // Leaves before the plate is emptied, so a level without words keeps the description that is
  // already there.
  if (words.empty()) return;
  constexpr float margin = 20;
  Picture& plate = EmptyPlate();
  const float width = about->size.x - 2 * margin;
  Write(plate, difficultyText->text, Label(30, difficultyText->color), At(margin, 8, width, 40), Align::MiddleLeft);
  Write(plate, std::string(words), Body(24, Soft), At(margin, 60, width, AboutHeight - 70), Align::UpperLeft);
}

// === The rider's kit

void RidersPage::PickKit(int slot, int option) {
  if (!progress.LoadoutOpen(Rider(), slot, option)) return PlayRefusal();
  loadout[size_t(slot)] = option;
  progress.loadouts[Rider().id] = loadout;
  actions.save();
  ShowKit();
  Snd::Play("UiMove", 0.6f, 1.2f);
}

void RidersPage::ShowKit() {
  constexpr std::pair<const char*, const char*> slots[] = {
      {"GUN", "ui_slot_gun"}, {"HAT", "ui_slot_hat"}, {"AMULET", "ui_slot_amulet"}};
  // Clearing the kit removes the card that may hold the focus, so its place is remembered here,
  // and at the end the focus goes to whatever is nearest to it. That happens only while this page
  // is on top, so as not to take the focus from another.
  const std::optional<Vec2> focus = Engine::FocusPoint();
  const HeroDef& rider = Rider();
  kit->Clear();
  kit->Show(!Locked());
  about->Show(!Locked());
  const float high = rider.utility.empty() ? 2 * KitCardPitch + KitCardHeight : ActiveTop + ActiveHeight;
  // Leaves equal space above and below the kit. Without touch and without an active item, (378 +
  // 196 + 22 - 794) / 2 = -99: the kit begins 99 below the top of the board and ends 99 above the
  // description.
  kit->pos.y = (kit->scale.y * (high + AboutHeight) + AboutMargin - BoardHeight) / 2;  // centred above the description
  for (int slot = 0; slot < int(std::size(slots)); slot++) {
    const auto& [name, sign] = slots[slot];
    const float y = KitCardPitch * float(slot) + KitCardHeight / 2 - 20;
    Symbol(*kit, sign, At(0, y, 40, 40));
    Write(*kit, name, Label(22, Brass), At(48, y, 110, 40), Align::MiddleLeft);
    for (int option = 0; option < OptionsInSlot; option++) AddKitCard(slot, option);
  }
  if (!rider.utility.empty()) {
    const UtilityDef& item = Content::Utility(rider.utility);
    Write(*kit, "ACTIVE", Label(22, {0.55f, 0.85f, 1, 1}), At(0, ActiveTop + 20, 160, 40), Align::MiddleLeft);
    // The active item cannot be changed, but a gamepad can select it, too, to read about it.
    Picture& active = Inset(*kit, At(KitCardX, ActiveTop, kit->size.x - KitCardX, ActiveHeight), Recess, OpenRim);
    active.MakeButton().focused = FocusInRecess;
    WidenForFinger(active);
    Icon(active, item.sprite, {Left, {14, 0}, {64, 64}});
    Write(active, item.name + "  [Space]", Label(21), {Left, {92, 0}, {470, 40}}, Align::MiddleLeft);
    OnPointer(active).enter = [this, &item] { Describe(ItemKind::Utility, item.id); };
  }
  if (focus && pages->Top() == this) Engine::FocusNear(*focus);
}

// Builds one option of a slot. A closed one gets a smaller, darkened picture and a higher name,
// which makes room for the line about the missing wins; it can still be pointed at and read about,
// while PickKit refuses the press.
void RidersPage::AddKitCard(int slot, int option) {
  const HeroDef& rider = Rider();
  const std::string& id = Content::LoadoutOpts(rider, slot)[size_t(option)];
  const bool open = progress.LoadoutOpen(rider, slot, option), worn = option == loadout[size_t(slot)], gun = slot == 0;

  constexpr float gap = 12;
  const float width = (kit->size.x - KitCardX - gap) / OptionsInSlot;
  Picture& card =
      Button(*kit, "", At(KitCardX + (width + gap) * float(option), KitCardPitch * float(slot), width, KitCardHeight));
  MarkChosen(card, worn);
  ItemIcon(card, Content::ItemIcon(id), FromTop(4, width - 30, open ? 82 : 62),
           open ? Color{} : Color{0.14f, 0.12f, 0.1f, 1});
  Write(card, Content::ItemName(id), Label(24, open ? Paper : Color{0.55f, 0.5f, 0.45f, 1}),
        FromTop(open ? 84 : 60, width - 14, 34));
  if (worn) Symbol(card, "ui_tick", {TopRight, {-14, -14}, {34, 34}});
  if (!open) {
    // Counts slot + 1 wins as the price of a slot: with one win, the amulet in slot 2 says "beat 2
    // more bosses". LoadoutOpen decides by itself whether the option is open, so the two have to
    // agree.
    const int missing = slot + 1 - progress.Wins(rider.id);
    Symbol(card, "ui_lock", At(14, 92, 24, 24));
    Write(card, "beat " + std::to_string(missing) + " more boss" + (missing == 1 ? "" : "es"), Body(18, Warning),
          At(44, 90, 232, 28), Align::MiddleLeft)
        .wrap = false;
  }
  OnPointer(OnPress(card, [this, slot, option] { PickKit(slot, option); })).enter = [this, gun, id] {
    Describe(gun ? ItemKind::Weapon : ItemKind::Relic, id);
  };
}

void RidersPage::Describe(ItemKind kind, const std::string& id) {
  constexpr float beside = 132, column = 464, margin = 20;
  const ItemText item = View::Describe(kind, id);
  const bool gun = kind == ItemKind::Weapon;
  const Color color = RarityColor(item.rarity);
  // A gun shares the plate between its numbers on the left and its words from x = 464 on, so its
  // name gets only 464 - 132 - 10 = 322. Other items have no numbers: the name may run to the
  // right margin and the words go below it.
  const float right = about->size.x - margin, head = (gun ? column : right) - beside - 10;
  Picture& plate = EmptyPlate();
  ItemIcon(plate, item.sprite, At(margin, 10, 100, 62));
  Write(plate, item.name, Label(30, color), At(beside, 8, head, 40), Align::MiddleLeft).wrap = false;
  Write(plate, item.type, Body(21, color), At(beside, 46, head, 28), Align::MiddleLeft);
  if (gun) StatGrid(plate, {margin, -82}, Content::Weapon(id), 21, 218, 156, 32);
  const Spot words = gun ? At(column, 16, right - column, AboutHeight - 26) : At(margin, 88, right - margin, 98);
  Write(plate, item.desc, Body(gun ? 20 : 24, Soft), words, Align::UpperLeft);
}

}  // namespace Dravo::View
