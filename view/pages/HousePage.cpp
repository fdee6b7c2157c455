/*
 * Draws the board of one house in town and carries out the deal made there: the sheriff offers
 * posters of bosses, every other house offers services. A click on a card stores its id in
 * selected and rebuilds the page, which then shows either a confirm button or a note. Confirming
 * leads to Buy or TakeBounty, which change the progress and save it; after Buy the page stays
 * open, after TakeBounty it closes. The Town functions hold the rules on what is offered, unlocked
 * and already taken.
 */
#include "view/pages/HousePage.h"

#include <algorithm>
#include <utility>

#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/pages/TownLedgerPage.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// A card under the pointer turns white, the selected one amber, so that the two cannot be mixed up.
void MakeCardButton(Picture& card, bool selected, std::function<void()> onClick) {
  constexpr Color amber{1.05f, 0.92f, 0.6f, 1}, white{1.06f, 1.08f, 1.14f, 1};
  MarkChosen(card, selected);
  // OnPress has to come first, as it gives the card the button whose colours are set here. Focus
  // looks the same as the pointer, for players without a mouse, and a selected card stays amber
  // under both.
  Engine::Button& button = *OnPress(card, std::move(onClick)).TheButton();
  if (selected) button.normal = amber;
  button.over = button.focused = selected ? amber : white;
}

// The price stands on a dark strip at the foot of the paper, where its colour can be told.
void AddPrice(Picture& card, int dollars, Color color) {
  Picture& strip = Box(card, FromBottom(12, card.size.x - 44, 50), Tile);
  Write(strip, PaperDollars(dollars), Label(36, color), Centred(strip.size.x, 50));
}

}  // namespace

// Three wide cards or four narrow ones: both fill the same width.
struct HousePage::CardRow {
  // Three wide cards take 3 * 320 + 2 * 40 = 1040 units, four narrow ones 4 * 240 + 3 * 26 = 1038.
  static constexpr float Left = 400, RowWidth = 1040;
  bool wide;
  float Width() const { return wide ? 320 : 240; }
  // The member hides the function of the same name, so the call needs its namespace. The second
  // wide card starts at 400 + 360 = 760.
  Spot At(int i) const { return UiKit::At(Left + (Width() + (wide ? 40 : 26)) * float(i), 140, Width(), 428); }
};

void HousePage::Build(Node& root) {
  Picture& board = AddBoard(root);
  house.id == Town::House::Sheriff ? AddBounties(board) : AddServices(board);
}

Picture& HousePage::AddBoard(Node& root) {
  Picture& board = TownCard(*this, root, 1500, 740);
  Write(board, std::string(house.name), Label(52, Gold), At(CardRow::Left, 44, 760, 70), Align::MiddleLeft);
  Write(board, PaperDollars(progress.papers), Label(42), At(1220, 50, 180, 58), Align::MiddleLeft);
  const Sprite* portrait = Art::TryGet("owner_" + std::string(house.id));
  const Spot frame = At(54, 50, 292, 330);
  // Without a painted portrait, the owner's sprite seen from the front fills the frame.
  portrait ? HostPortrait(board, frame, *portrait) : FigureFrame(board, frame, FrontView(house.ownerSprite));
  Write(board, std::string(house.owner), Label(34), At(40, 398, 320, 48), Align::UpperCentre);
  Write(board, std::string(house.trade), Body(26, Muted), At(40, 452, 320, 36), Align::UpperCentre);
  return board;
}

// Notes and the confirm button share the place below the cards, so AddServices and AddBounties
// return right after a note.
void HousePage::AddNote(Node& board, std::string text) const {
  Write(board, std::move(text), Body(34, Gold), At(CardRow::Left, 616, CardRow::RowWidth, 60)).minSize = 16;
}

void HousePage::AddConfirmButton(Node& board, std::string label, bool enabled, std::function<void()> onClick) {
  // Centred below the cards: 400 + (1040 - 612) / 2 = 614.
  const Spot spot = At(CardRow::Left + (CardRow::RowWidth - 612) / 2, 590, 612, 94);
  Picture& button = Button(board, std::move(label), spot, 40);
  LabelColor(button, Gold);
  OnPress(button, std::move(onClick));
  if (!enabled) Disable(button);
}

// The choice is kept in the page, not in the card, so that it is still there when Rebuild draws
// the cards again.
void HousePage::Select(const std::string& id) {
  selected = id;
  Snd::Play("UiMove", 0.7f);
  Rebuild();
}

// === Services

static const char* PictureOf(const Town::Service& service) {
  using S = Town::Service;
  // Every service needs a row of its own here. The assertion below compares only the counts, and
  // the lookup uses its result without checking that it found one.
  static constexpr std::pair<Id, const char*> pictures[] = {
      {S::LooseTalk, "rl_amulet_oldmap"},
      {S::LuckyCoin, "rl_amulet_peso"},
      {S::HiredGun, "wp_winchester"},
      {S::OiledAction, "wp_peacemaker_open"},
      {S::HotLoads, "rl_bullet_twin"},
      {S::RackGun, "wp_coachgun"},
      {S::SpareKeys, "pk_key"},
      {S::PowderBox, "ut_dynabundle"},
      {S::RareFind, "rl_amulet_bearclaw"},
      {S::Laudanum, "rl_h_doc_am2"},
      {S::Tonic, "ut_tonic"},
      {S::SurgeonsKit, "mm_enc_doctor"},
      {S::SmallLoan, "bw_c_moneybag"},
      {S::LetterOfCredit, "prop_closednote"},
      {S::BankDraft, "pk_goldbar"},
      {S::Blessing, "rl_amulet_rosary"},
      {S::HolyWater, "bw_c_ether"},
      {S::LastRites, "prop_gravecross_v0"},
      {S::OldNag, "horse_c_dapple_0"},
      {S::Mustang, "horse_c_chestnut_0"},
      {S::Appaloosa, "horse_c_appaloosa_0"},
      {S::Thoroughbred, "horse_c_thoroughbred_0"},
  };
  static_assert(std::size(pictures) == std::tuple_size_v<decltype(Town::Services)>);
  return std::find_if(std::begin(pictures), std::end(pictures), [&](auto& p) { return p.first == service.id; })->second;
}

void HousePage::AddServices(Node& board) {
  const std::vector<const Town::Service*> services = Town::ServicesOf(house.id);
  // Up to three services get wide cards. With four the cards are narrow, and any beyond the fourth
  // are not shown.
  const CardRow row{.wide = services.size() < 4};
  for (size_t i = 0; i < std::min<size_t>(services.size(), 4); i++) AddService(board, row.At(int(i)), *services[i]);
  // A house sells one service for each ride, so after a purchase there is nothing left to confirm.
  if (Town::TakenFrom(progress, house.id)) return AddNote(board, "Paid for. Yours for the next ride.");
  const Town::Service* wanted = Town::FindService(selected);
  if (!wanted) return AddNote(board, "One service for each ride.");
  // Having exactly the price is enough. Otherwise the button still appears, but disabled and with
  // the reason as its label.
  const bool affordable = progress.papers >= wanted->cost;
  AddConfirmButton(board, affordable ? "Pay " + PaperDollars(wanted->cost) : "Not enough money", affordable,
                   [this] { Buy(); });
}

void HousePage::AddService(Node& board, const Spot& spot, const Town::Service& service) {
  // Here bought is about this service, and taken about any service of the house. Once one is
  // taken, the others turn dim and can't be selected.
  const bool bought = Town::IsOn(progress, service), open = Town::Unlocked(progress, service);
  const bool taken = Town::TakenFrom(progress, house.id) != nullptr;
  // Only decides the colours: a service that costs too much has faded text and a red price, yet it
  // can be selected, and then the confirm button tells why it can't be bought.
  const bool bright = bought || (open && !taken && progress.papers >= service.cost);
  const float w = spot.size.x;
  Picture& card = PaperSheet(board, spot);
  const std::string id(service.id);
  // Without a selection, or once the house has sold something, the mark shows what the player has;
  // before that it follows the selection. The handler keeps the values of this build, which is
  // enough because a purchase rebuilds the cards.
  MakeCardButton(card, taken || selected.empty() ? bought : selected == id, [this, taken, open, id] {
    if (taken || !open) return Snd::Play("Fail", 0.6f, 1.2f);
    if (id != Town::Service::OldNag) return Select(id);
    selected.clear();  // the old nag costs nothing: a player who takes no other horse rides it
    Rebuild();
  });
  const Color ink = !open ? InkFaded : bought ? InkGreen : Ink;
  // The descriptions on narrow cards are longer: there picture and letters are smaller.
  const bool wide = w > 300;
  // The name starts at 180 on wide cards and 158 on narrow ones. The description's height makes up
  // for it, so that it ends at 336 on both, just above the line at 338 on locked cards.
  const float pictureHeight = wide ? 146 : 124, nameY = 34 + pictureHeight;
  Picture& frame = Box(card, FromTop(28, w - 44, pictureHeight), {0.8f, 0.71f, 0.52f, 1});
  frame.effects.push_back({Ink, {2, 2}});
  ItemIcon(frame, PictureOf(service), Centred(w - 56, pictureHeight - 6),
           open ? Color{} : Color{0.3f, 0.24f, 0.18f, 1});
  WritePlain(card, std::string(service.name), Label(wide ? 34 : 28, ink), At(20, nameY, w - 40, 54));
  WritePlain(card, std::string(service.desc), Body(wide ? 29 : 23, bright ? Ink : InkFaded),
             At(20, nameY + 60, w - 40, 276 - nameY), Align::UpperCentre);
  // A locked service ends here, without price or tick.
  if (!open) {
    Symbol(frame, "ui_lock", Centred(56, 56));
    Box(card, FromTop(338, 60, 2), InkRed.Fade(0.4f));
    WritePlain(card, "Not on the shelf yet. See the town ledger.", Body(20, InkRed), At(22, 344, w - 44, 68));
    return;
  }
  // A free service has no price strip.
  if (service.cost > 0) AddPrice(card, service.cost, bright ? Gold : Red);
  if (bought) Symbol(card, "ui_tick", {BottomRight, {-18, 22}, {44, 44}});
}

void HousePage::Buy() {
  // BuyService has the last word. If it refuses, nothing is saved and the selection stays.
  if (!Town::BuyService(progress, selected)) return Snd::Play("Fail", 0.6f, 1.2f);
  // With the selection gone, the mark in AddService falls back to what was bought.
  selected.clear();
  actions.save();
  Snd::Play("Buy", 0.9f);
  Rebuild();
}

// === Bounties

void HousePage::AddBounties(Node& board) {
  const std::vector<std::string_view> bosses = Town::Board(progress);
  // A bounty carried over makes the cards narrow, which gives room for a fourth poster. Unlike
  // AddServices, the loop has no limit of its own, so the number of bosses has to suit the width.
  const CardRow row{.wide = Town::Carried(progress).empty()};
  for (size_t i = 0; i < bosses.size(); i++) AddPoster(board, row.At(int(i)), std::string(bosses[i]));
  if (progress.ledgerSeen) {
    Picture& ledger = Button(board, "Town Ledger", At(54, 584, 292, 86), 32);
    LabelColor(ledger, Gold);
    OnPress(ledger, [this] {
      Snd::Play("UiMove", 0.7f);
      Pages& all = *pages;
      all.Back();
      all.Open<TownLedgerPage>(progress, actions);
    });
    ledger.TheButton()->focusOrder = 2;  // so that down leads from a poster to "Take Bounty", not here
  }
  // Until a poster is clicked, the accepted bounty counts as chosen and the note appears. Choosing
  // another poster brings the button back, so an accepted bounty can be exchanged; with neither,
  // the button is disabled.
  const std::string& chosen = selected.empty() ? progress.accepted : selected;
  if (!chosen.empty() && chosen == progress.accepted) return AddNote(board, "Bounty taken.");
  AddConfirmButton(board, "Take Bounty", !chosen.empty(), [this] { TakeBounty(); });
}

// The name is split by length: WithoutEpithet leaves the 11 letters of "Silas Crowe", 2 more skip
// the comma and the space, and the epithet starts at 13. The min keeps substr within the text when
// a boss has no epithet, which then comes out empty.
void HousePage::AddPoster(Node& board, const Spot& spot, const std::string& id) {
  const EnemyDef& boss = Content::Enemy(id);
  const bool taken = id == progress.accepted;
  const float w = spot.size.x;
  Picture& card = PaperSheet(board, spot);
  MakeCardButton(card, selected.empty() ? taken : selected == id, [this, id] { Select(id); });
  WritePlain(card, id == Town::Carried(progress) ? "STILL WANTED" : "WANTED", Headline(44, Ink),
             At(22, 14, w - 44, 54));
  Mugshot(card, FromTop(70, 190, 158), boss, Ink);
  // The epithet stands on a line of its own, as in: Silas Crowe, the Mine Boss.
  const std::string whole = Words::Translated(boss.name), name = WithoutEpithet(whole),
                    epithet = whole.substr(std::min(name.size() + 2, whole.size()));
  const auto addText = [&](std::string text, const Lettering& type, float y, float h) -> Text& {
    Text& label = WritePlain(card, std::move(text), type, At(22, y, w - 44, h));
    // These texts are made from the translated name, so they must not be translated a second time.
    label.translates = false;
    return label;
  };
  // With an epithet the name gets one line of 38 units, and the epithet follows at 236 + 38 = 274.
  // Without one the name may wrap over the whole 92.
  Text& who = addText(name, Label(27, Ink), 236, epithet.empty() ? 92 : 38);
  who.wrap = epithet.empty(), who.align = Align::UpperCentre;
  if (!epithet.empty()) addText(epithet, Body(23, InkSoft), 274, 54).align = Align::UpperCentre;
  AddPrice(card, Town::BountyOf(id), Gold);
  if (taken) Symbol(card, "ui_tick", {Top, {66, -176}, {44, 44}});
}

// The button is enabled only for a selected poster that is not yet the accepted one. The choice is
// stored and saved before the page closes, and onBountyTaken is called last, when the new bounty
// is in place.
void HousePage::TakeBounty() {
  if (selected.empty()) return;
  progress.accepted = selected;
  actions.save();
  Snd::Play("Buy", 0.8f);
  pages->Back();
  actions.onBountyTaken(progress.accepted);
}

}  // namespace Dravo::View
