/*
 * Builds the pages of the town's houses and the graveyard from the player's record. In a house,
 * the pointer or a led focus names a card, Choice and Pick turn that into the picked id, and the
 * page is laid out again around it; Buy or Hunt then changes the record and calls keep. An empty
 * pick means that the cards show what the record already holds. The graveyard changes nothing in
 * the record: it counts deaths by who is to blame and lists the old runs leaf by leaf.
 */
#include "view/pages/TownPages.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/progress/History.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/pages/Faces.h"

namespace Dravo::View {

using namespace UiKit;

// A card on a dim town. A click beside it closes the page.
static Picture& TownCard(Page& page, Node& root, float w, float h) {
  OnClickOutside(root, 0, [&page] { page.pages->Back(); });
  Picture& card = Card(root, w, h, [&page] { page.pages->Back(); });
  // The card takes the clicks that land on it, so that they do not count as clicks beside it.
  card.takesHits = true;
  return card;
}

// What is pointed at turns white. The chosen one is amber, so that no other looks like it.
static void PressPaper(Picture& card, bool chosen, std::function<void()> go) {
  MarkChosen(card, chosen);
  Engine::Button& push = *Press(card, std::move(go)).TheButton();
  // This must come before the next line, which copies the normal colour: a chosen card looks the
  // same whether it is pointed at or not.
  if (chosen) push.normal = {1.05f, 0.92f, 0.6f, 1};
  push.over = push.focused = chosen ? push.normal : Color{1.06f, 1.08f, 1.14f, 1};
}

// On a dark strip at the foot of the paper, where its colour is seen.
static void Price(Picture& card, int dollars, Color color, const char* sign = "") {
  Box(card, FromBottom(12, card.size.x - 44, 50), Tile);
  PaperDollars(card, dollars, Title(40, color), FromBottom(14, 114, 46), sign);
}

// Notes the id only if the focus was led there, so a mouse passing over the cards picks nothing.
// The callback keeps a pointer to this Choice, which therefore has to live as long as the thing.
void Choice::Add(Node& thing, const std::string& id) {
  thing.Attach<Pointer>().enter = [this, id] {
    if (Engine::FocusWasLed()) reached = id;
  };
}

// Reading also empties it, so each move of the focus is answered once.
std::string Choice::Reached() {
  return std::exchange(reached, {});
}

void Choice::LeadOn(Page& page) const {
  // Without a focus there is nothing to lead, and without a button nothing can be taken; in both
  // cases the focus stays where it is.
  if (!Engine::FocusPoint() || !button) return;
  Engine::FocusNear(button->ScreenCentre());
  page.revision++;
}

// === A house and its owner

// Three wide cards or four narrow ones: both fill the same width.
struct HousePage::Row {
  // Three cards of 320 with gaps of 40 make 1040; four of 240 with gaps of 26 make 1038.
  static constexpr float Left = 400, Whole = 1040;
  bool wide;
  float Width() const { return wide ? 320 : 240; }
  Spot At(int i) const { return UiKit::At(Left + (Width() + (wide ? 40 : 26)) * float(i), 140, Width(), 428); }
};

void HousePage::Build(Node& root) {
  // Only Settle sets the button again, and only if the thing can be taken. Without this reset a
  // press could lead on to a button of the previous layout.
  choice.button = {};
  Picture& page = Office(root);
  house.id == Town::House::Sheriff ? Bounties(page) : Services(page);
}

Picture& HousePage::Office(Node& root) {
  Picture& card = TownCard(*this, root, 1500, 740);
  Write(card, std::string(house.name), Title(52, Gold), At(Row::Left, 44, 760, 70), Align::MiddleLeft);
  PaperDollars(card, progress.papers, Title(46), At(1220, 50, 180, 58));
  const Sprite* painted = Art::TryGet("owner_" + std::string(house.id));
  const Spot frame = At(54, 50, 292, 330);
  painted ? HostPortrait(card, frame, *painted) : FigureFrame(card, frame, FrontView(house.ownerSprite));
  Write(card, std::string(house.owner), Title(34), At(40, 398, 320, 48), Align::UpperCentre);
  Write(card, std::string(house.trade), Body(26, Muted), At(40, 452, 320, 36), Align::UpperCentre);
  return card;
}

// Stands in the place of the button that Settle would put there, so a page shows one or the other.
// The small minimum size lets a long text shrink.
void HousePage::Note(Node& card, std::string text) const {
  Write(card, std::move(text), Body(34, Gold), At(Row::Left, 616, Row::Whole, 60)).minSize = 16;
}

void HousePage::Settle(Node& card, std::string label, bool can, std::function<void()> go) {
  // Centred below the cards: (1040 - 612) / 2 is 214, so the button begins at 614.
  Picture& button = Button(card, std::move(label), At(Row::Left + (Row::Whole - 612) / 2, 590, 612, 94), 40);
  LabelColor(button, Gold);
  Press(button, std::move(go));
  can ? void(choice.button = button) : Disable(button);
}

void HousePage::Pick(const std::string& id) {
  picked = id;
  Snd::Play("UiMove", 0.7f);
  Again();
}

void HousePage::Take(const std::string& id) {
  // A led focus has often picked the card before it is pressed. Picking it again would only repeat
  // the sound and the layout, so the press then just leads on.
  if (id != picked) Pick(id);
  choice.LeadOn(*this);
}

void HousePage::Update(float) {
  const std::string id = choice.Reached();
  if (id.empty()) return;
  // Coming to a service that is not for sale clears the pick, so the button never offers the card
  // left behind. At the sheriff's any poster will do.
  const std::string wanted = house.id == Town::House::Sheriff || ForSale(id) ? id : "";
  if (wanted != picked) Pick(wanted);
}

// === Services

// What one takes home, or what does the work.
static const char* PictureOf(const Town::Service& service) {
  using S = Town::Service;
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
  // This compares only the number of entries. The search below reads its result without a test for
  // the end, so each service id must also stand in the table once.
  static_assert(std::size(pictures) == std::tuple_size_v<decltype(Town::Services)>);
  return std::find_if(std::begin(pictures), std::end(pictures), [&](auto& p) { return p.first == service.id; })->second;
}

void HousePage::Services(Node& page) {
  const std::vector<const Town::Service*> services = Town::ServicesOf(house.id);
  const Row row{.wide = services.size() < 4};
  // Four cards are the most that the row holds; further services are not shown.
  for (size_t i = 0; i < std::min<size_t>(services.size(), 4); i++) AddService(page, row.At(int(i)), *services[i]);
  if (Town::TakenFrom(progress, house.id)) return Note(page, "Paid for. Yours for the next ride.");
  const Town::Service* wanted = Town::FindService(picked);
  if (!wanted) return Note(page, "One service for each ride.");
  // Money is checked here for the label and the button only; BuyService decides again when it is
  // pressed.
  const bool can = progress.papers >= wanted->cost;
  Settle(page, can ? "Pay " + Money(wanted->cost) : "Not enough money", can, [this] { Buy(); });
}

// The horse that costs nothing is there for whoever picks no other.
bool HousePage::ForSale(const std::string& id) const {
  // FindService comes last and its result is read at once, so the id must be that of an existing
  // service.
  return id != Town::Service::OldNag && !Town::TakenFrom(progress, house.id) &&
         Town::Unlocked(progress, *Town::FindService(id));
}

void HousePage::AddService(Node& page, const Spot& spot, const Town::Service& service) {
  const bool on = Town::IsOn(progress, service), open = Town::Unlocked(progress, service);
  const bool taken = Town::TakenFrom(progress, house.id) != nullptr;
  // Bright is what the player has or could pay for now. Once something was taken from this house,
  // its other cards go dim even if there is money for them.
  const bool bright = on || (open && !taken && progress.papers >= service.cost);
  const float w = spot.size.x;
  Picture& card = PaperSheet(page, spot);
  const std::string id(service.id);
  // With nothing picked, or the house already paid, the record tells which card is chosen. Before
  // that, the pick does.
  PressPaper(card, taken || picked.empty() ? on : picked == id, [this, taken, id] {
    // The free horse is never bought: to choose it is to drop any other pick.
    if (!taken && id == Town::Service::OldNag) {
      picked.clear();
      return Again();
    }
    if (!ForSale(id)) return Snd::Play("Fail", 0.6f, 1.2f);
    Take(id);
  });
  choice.Add(card, id);
  card.TheButton()->turn = bright && !on ? 0 : 1;
  const Color ink = !open ? InkFaded : on ? InkGreen : Ink;
  // A narrow card has longer words to say: its picture and letters are smaller.
  const bool wide = w > 300;
  // The picture's height moves everything below it, but the description ends at 336 on both cards,
  // since its height is 276 less the same offset. The price strip and the note of a locked card
  // follow under that.
  const float high = wide ? 146 : 124, below = 34 + high;
  Picture& frame = Box(card, FromTop(28, w - 44, high), {0.8f, 0.71f, 0.52f, 1});
  frame.effects.push_back({Ink, {2, 2}});
  ItemIcon(frame, PictureOf(service), Centred(w - 56, high - 6), open ? Color{} : Color{0.3f, 0.24f, 0.18f, 1});
  WritePlain(card, std::string(service.name), Title(wide ? 34 : 28, ink), At(20, below, w - 40, 54));
  WritePlain(card, std::string(service.desc), Body(wide ? 29 : 23, bright ? Ink : InkFaded),
             At(20, below + 60, w - 40, 276 - below), Align::UpperCentre);
  if (!open) {
    Symbol(frame, "ui_lock", Centred(56, 56));
    Box(card, FromTop(338, 60, 2), InkRed.Fade(0.4f));
    WritePlain(card, "Not on the shelf yet. See the town ledger.", Body(20, InkRed), At(22, 344, w - 44, 68));
    return;
  }
  // Red also marks the other services of a house that has been paid, not only a lack of money.
  if (service.cost > 0) Price(card, service.cost, bright ? Gold : Red);
  if (on) Symbol(card, "ui_tick", {BottomRight, {-18, 22}, {44, 44}});
}

void HousePage::Buy() {
  if (!Town::BuyService(progress, picked)) return Snd::Play("Fail", 0.6f, 1.2f);
  // With the pick cleared, the cards show what the record says, which now includes the purchase.
  // That is done before keep and the new layout.
  picked.clear();
  deals.keep();
  Snd::Play("Buy", 0.9f);
  Again();
}

// === Bounties

void HousePage::Bounties(Node& page) {
  const std::vector<std::string_view> board = Town::Board(progress);
  // A carried bounty switches to the narrow cards, which leaves room for a fourth poster. The loop
  // has no limit of its own, so the board must not be longer than the row.
  const Row row{.wide = Town::Carried(progress).empty()};
  for (size_t i = 0; i < board.size(); i++) AddPoster(page, row.At(int(i)), std::string(board[i]));
  if (progress.ledgerSeen) {
    Picture& ledger = Button(page, "Town Ledger", At(54, 584, 292, 86), 32);
    LabelColor(ledger, Gold);
    Press(ledger, [this] {
      Snd::Play("UiMove", 0.7f);
      Pages& all = *pages;
      // Back comes before Open, so that the ledger takes the place of this page and does not open
      // on top of it.
      all.Back();
      all.Open<TownLedgerPage>(progress, deals);
    });
    ledger.TheButton()->turn = 2;  // below a poster lies what takes it
  }
  // Without a pick the accepted bounty counts as chosen, and the note replaces the button. Picking
  // another poster brings the button back, so a bounty can be exchanged.
  const std::string& chosen = picked.empty() ? progress.accepted : picked;
  if (!chosen.empty() && chosen == progress.accepted) return Note(page, "Bounty taken.");
  Settle(page, "Take Bounty", !chosen.empty(), [this] { Hunt(); });
}

void HousePage::AddPoster(Node& page, const Spot& spot, const std::string& id) {
  const EnemyDef& boss = Content::Enemy(id);
  const bool taken = id == progress.accepted;
  const float w = spot.size.x;
  Picture& card = PaperSheet(page, spot);
  PressPaper(card, picked.empty() ? taken : picked == id, [this, id] { Take(id); });
  if (taken) card.TheButton()->turn = 0;
  choice.Add(card, id);
  WritePlain(card, id == Town::Carried(progress) ? "STILL WANTED" : "WANTED", Poster(44, Ink), At(22, 14, w - 44, 54));
  Mugshot(card, FromTop(70, 190, 158), boss, Ink);
  // Silas Crowe, the Mine Boss; Ramón "El Escorpión" Vega: the name on a line, what he is called below it.
  std::string name = Words::Translated(boss.name), called;
  // A comma splits first: "Silas Crowe, the Mine Boss" becomes "Silas Crowe" and "the Mine Boss".
  // Otherwise a quoted part followed by a space is lifted out with its quotes, and one space goes
  // with it, which leaves "Ramón Vega". A name with neither stays whole, because both searches
  // then give npos and from < to fails.
  if (const size_t comma = name.find(", "); comma != name.npos) {
    called = name.substr(comma + 2), name.resize(comma);
  } else if (const size_t from = name.find('"'), to = name.rfind("\" "); from < to && to != name.npos) {
    called = name.substr(from, to + 1 - from), name.erase(from, to + 2 - from);
  }
  const auto words = [&](std::string text, const Type& type, float y, float h) -> Text& {
    Text& label = WritePlain(card, std::move(text), type, At(22, y, w - 44, h));
    // The name was translated before it was split, and its pieces are not to be looked up again.
    label.translates = false;
    return label;
  };
  // A whole name may wrap over 92; a split one gets 38 on one line, with the byname from 274. Both
  // end at 328.
  Text& who = words(name, Title(27, Ink), 236, called.empty() ? 92 : 38);
  who.wrap = called.empty(), who.align = Align::UpperCentre;
  if (!called.empty()) words(called, Body(23, InkSoft), 274, 54).align = Align::UpperCentre;
  const BiomeDef& stop = *Town::BiomeOfBoss(id);
  // Stages count from zero: stage 2 is shown as stop 3.
  std::string where = "Stop " + std::to_string(stop.stage + 1) + ": " + stop.name;
  if (Engine::IsTouchDevice())
    where = "Stop " + std::to_string(stop.stage + 1) + " of " + std::to_string(progress.LastStage() + 1);
  WritePlain(card, std::move(where), Body(20, InkSoft), At(22, 322, w - 44, 44));
  Price(card, Town::Reward(id), Gold, "+");
  if (taken) Symbol(card, "ui_tick", {Top, {66, -176}, {44, 44}});
}

void HousePage::Hunt() {
  // The button is also made when nothing is picked, though disabled, so the empty case ends here.
  // The bounty is recorded and kept before the page closes, and hunted is called last because it
  // expects the page to be closed.
  if (picked.empty()) return;
  progress.accepted = picked;
  deals.keep();
  Snd::Play("Buy", 0.8f);
  pages->Back();
  deals.hunted(progress.accepted);
}

// === The graveyard

static constexpr int RowsPerLeaf = 9;

static void Grave(Node& page, const OldRun& run, int line) {
  Node& row = AddAt(page, "Grave", At(18, 10 + 70 * float(line), 1160, 62));
  // The line between two graves is left out below the ninth, where the leaf ends.
  if (line < RowsPerLeaf - 1) Box(row, FromBottom(-5, 1160, 2), Ink.Fade(0.28f));
  const auto& riders = Content::Heroes;
  const auto rider = std::find_if(riders.begin(), riders.end(), [&](const HeroDef& r) { return r.name == run.hero; });
  const Spot portrait = At(6, 4, 54, 54);
  // Runs keep the rider's name, not an index. A name that no hero bears gets an empty frame.
  rider == riders.end() ? FigureFrame(row, portrait, nullptr, OpenRim) : Portrait(row, portrait, *rider, OpenRim);
  WritePlain(row, run.hero, Title(22, Ink), At(72, 1, 190, 30), Align::MiddleLeft);

  // Written large, the stop stands beside the rider's name.
  const std::string stop = Words::Translated(run.biome), where = Engine::IsTouchDevice() ? "" : "  ·  " + stop;
  if (Engine::IsTouchDevice())
    WritePlain(row, stop, Body(20, InkSoft), At(262, 1, 330, 30), Align::MiddleRight).translates = false;
  std::string end = Words::Translated("Turned back") + where;
  Color color = InkSoft;
  if (run.how == RideEnd::Won) {
    end = Words::Translated("Rode the whole trail and came home."), color = InkGreen;
  } else if (run.how == RideEnd::Lost) {
    end = Words::Translated("Died") + where, color = InkRed;
    if (!run.cause.empty()) {
      const Killer killer = KillerOf(run.cause);
      const std::string who = Words::Translated(killer.who);
      // Only the part before a comma or a bracket is shown. If neither is found, both searches
      // give npos, the largest value, and the name stays whole.
      end = Words::Translated("Killed by") + " " + who.substr(0, std::min(who.find(','), who.find(" ("))) + where;
      const Spot frame = At(604, 4, 54, 54);
      if (killer.enemy) {
        Mugshot(row, frame, *killer.enemy, OpenRim);
      } else if (killer.face) {
        FigureFrame(row, frame, killer.face, OpenRim);
      }
    }
  }
  Text& ending = WritePlain(row, end, Body(20, color), At(72, 34, 520, 26), Align::MiddleLeft);
  // The sentence is put together from translated pieces, so it must not be translated as a whole.
  ending.translates = ending.wrap = false;

  float x = 690;
  const auto number = [&](const char* icon, const std::string& value, float width) {
    if (icon) Icon(row, icon, At(x, 15, 32, 32));
    WritePlain(row, value, Title(22, Ink), At(icon ? x + 38 : x, 14, width - 42, 34), Align::MiddleLeft);
    // Each number moves the next one on: kills at 690, money at 798, time at 930. A run with
    // negative gold has no money column, and its time moves up to 798.
    x += width;
  };
  number("ui_skull", std::to_string(run.kills), 108);
  if (run.gold >= 0) number("pk_coin", Money(run.gold), 132);
  number(nullptr, Clock(run.secs), 118);
  if (run.score >= 0)
    WritePlain(row, WithCommas(run.score), Title(22, InkRed), At(1020, 14, 128, 34), Align::MiddleRight);
}

// How often a ride ended in death, and who is to blame most.
void GraveyardPage::Tally(Node& card) const {
  std::map<std::string_view, int> blamed;
  // Several causes can lead to the same culprit, so their counts are added up before sorting.
  for (const auto& [cause, times] : progress.deaths) blamed[Blamed(cause)] += times;
  std::vector<std::pair<std::string_view, int>> killers(blamed.begin(), blamed.end());
  // Equal counts keep the order of the map, which is by name, so the faces do not change places
  // between visits.
  std::stable_sort(killers.begin(), killers.end(), [](const auto& a, const auto& b) { return a.second > b.second; });
  int total = 0;
  // The total takes in all culprits, also those beyond the five that are shown.
  for (const auto& [cause, times] : killers) total += times;
  Symbol(card, "ui_skull", At(600, 40, 46, 46));
  Write(card, std::to_string(total), Title(34), At(654, 40, 80, 46), Align::MiddleLeft);
  for (size_t i = 0; i < std::min<size_t>(killers.size(), 5); i++) {
    const Killer killer = KillerOf(killers[i].first);
    const Spot frame = At(740 + 82 * float(i), 28, 72, 72);
    Picture& tile =
        killer.enemy ? Mugshot(card, frame, *killer.enemy, OpenRim) : FigureFrame(card, frame, killer.face, OpenRim);
    Picture& count = Box(tile, {BottomRight, {}, {34, 24}}, {0.05f, 0.03f, 0.02f, 0.8f});
    Write(count, "x" + std::to_string(killers[i].second), Title(17, Gold), Centred(34, 24));
  }
}

void GraveyardPage::Build(Node& root) {
  const std::vector<OldRun> runs = OldRuns(progress);
  // Rounds up: 9 runs fill one leaf, 10 need two, and none give zero.
  const int leaves = (int(runs.size()) + RowsPerLeaf - 1) / RowsPerLeaf;
  // The leaf is static and may come from an earlier visit with more runs. The inner maximum keeps
  // the upper bound at 0 when there are none.
  leaf = Sim::Clamp(leaf, 0, std::max(leaves - 1, 0));

  Picture& card = TownCard(*this, root, 1240, 860);
  Write(card, "The Graveyard", Title(40, Gold), At(44, 30, 520, 52), Align::MiddleLeft);
  Write(card, "Your old adventures, newest first.", Body(22, Muted), At(46, 84, 520, 30), Align::MiddleLeft);
  Tally(card);
  // With several leaves the paper ends at 768, which leaves room for the buttons at 776.
  Picture& stones = PaperSheet(card, At(22, 122, 1196, leaves < 2 ? 708 : 646));
  if (runs.empty()) {
    Icon(stones, "prop_gravecross_v0", Centred(260, 260, 0, 70));
    WritePlain(stones, "No stone has your name on it yet. Ride out, and one will.", Body(30, Ink),
               Centred(1152, 60, 0, -130));
  }
  // On leaf 1 the first row shows run 9. The second test ends a last leaf that is not full.
  for (int i = 0; i < RowsPerLeaf && i + leaf * RowsPerLeaf < int(runs.size()); i++) {
    Grave(stones, runs[size_t(i + leaf * RowsPerLeaf)], i);
  }
  if (leaves < 2) return;
  const auto turn = [&](const char* label, float x, int way, bool can) {
    Picture& button = Button(card, label, At(x, 776, 64, 52), 28);
    // The way is captured as a copy, since the button outlives this call. The buttons at either
    // end are disabled, and Build clamps the leaf again.
    Press(button, [this, way] {
      leaf += way;
      Snd::Play("UiMove", 0.7f);
      Again();
    });
    if (!can) Disable(button);
  };
  turn("<", 470, -1, leaf > 0);
  Write(card, std::to_string(leaf + 1) + " / " + std::to_string(leaves), Title(24), At(550, 776, 140, 52));
  turn(">", 706, 1, leaf < leaves - 1);
}

}  // namespace Dravo::View
