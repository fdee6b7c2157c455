/*
 * Draws the sheriff's book, with eight sketched houses on the left and the services and next job
 * of the selected one on the right, and takes the payment for that job. The selection is static,
 * so it outlasts the page, and Build settles it before any part reads it. A click on a house
 * changes the selection and a payment changes the record; both then call Rebuild, so that both
 * halves are drawn from the same state. Whether a job may start is decided by Town::CanInvest and
 * Town::Invest, and the actions pass the result on.
 */
#include "view/pages/TownLedgerPage.h"

#include <algorithm>

#include "sim/content/Town.h"
#include "sim/progress/Growth.h"
#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// Both rows share these places. The step is 210 between the first three houses and 290 before the
// fourth, which keeps that one clear of the fold.
constexpr float Columns[] = {90, 300, 510, 800};  // the fold of the book lies before the last one
constexpr struct {
  std::string_view houses[4];
  float ground;  // on which they stand
} Rows[] = {{{Town::House::Stable, Town::House::Store, Town::House::Saloon, Town::House::Doctor}, 330},
            {{Town::House::Bank, Town::House::Gunsmith, Town::House::Sheriff, Town::House::Church}, 664}};

// Four thin boxes make the frame, so its middle stays open and what was drawn there before still
// shows.
void AddFrame(Node& book, const Spot& spot, Color color, float thick) {
  const auto& [w, h] = spot.size;
  Node& frame = AddAt(book, "Frame", spot);
  for (const Spot& side :
       {At(0, 0, w, thick), At(0, h - thick, w, thick), At(0, 0, thick, h), At(w - thick, 0, thick, h)}) {
    Box(frame, side, color);
  }
}

void AddSketch(Node& book, const std::string& sprite, float x, float ground, float alpha) {
  // Subtracting the height sets the foot of the sprite on the ground line: one of 140 on ground
  // 330 starts at 190. A sprite that is not found is left out.
  if (const Sprite* s = Art::TryGet(sprite)) Draw(book, sprite, At(x, ground - s->h, s->w, s->h), {1, 1, 1, alpha});
}

// The services that a house offers as it grows. The Old Nag is always there, so it is not for sale here.
std::vector<const Town::Service*> PaidServicesOf(std::string_view house) {
  std::vector<const Town::Service*> services = Town::ServicesOf(house);
  std::erase_if(services, [](const Town::Service* service) { return service->id == Town::Service::OldNag; });
  return services;
}

// The job under way, or else the next house in the sheriff's plan.
std::string FirstSelected(const Progress& progress) {
  // Work under way comes first. After that the order of LedgerOrder decides, and the first house
  // whose plan is not done wins. With all of them done the sheriff's house is returned, so there
  // is an id in every case.
  if (const Town::Building* site = Town::SiteOf(progress)) return std::string(site->id);
  for (const std::string_view id : Town::LedgerOrder) {
    if (!Town::PlanFor(progress, id).done) return std::string(id);
  }
  return std::string(Town::House::Sheriff);
}

}  // namespace

void TownLedgerPage::Build(Node& root) {
  // The id may be left from an earlier visit. One that Town does not know is replaced here,
  // because the right-hand page looks the house up by it.
  if (!Town::Find(selected)) selected = FirstSelected(progress);
  OnClickOutside(root, 0.78f, [this] { pages->Back(); });
  Picture& book = GrowForTouch(Draw(root, "ui_ledger", Centred(1500, 860)));
  book.takesHits = true;

  WritePlain(book, "Dusty Hollow", Label(38, Ink), At(64, 42, 420, 50), Align::MiddleLeft);
  WritePlain(book, "as planned by A. Reed, Sheriff", Body(20, InkSoft), At(390, 56, 330, 30), Align::MiddleRight);
  Draw(book, "sk_street", At(52, 421, 932, 68), {1, 1, 1, 0.7f});
  WritePlain(book, "to the trail", Body(18, InkSoft), At(118, 444, 160, 24), Align::MiddleLeft);
  for (const auto& row : Rows) {
    for (size_t i = 0; i < std::size(Columns); i++) AddHouse(book, std::string(row.houses[i]), Columns[i], row.ground);
  }
  const bool busy = !progress.work.empty();
  WritePlain(book,
             busy ? "The carpenters are at work. It stands when you are back from your next ride."
             : Town::AnythingLeftToBuild(progress) ? "Pay for a line and the carpenters start today. One job at a time."
                                                   : "Every line is paid. Dusty Hollow is a town.",
             Body(22, busy ? InkRed : InkSoft), At(64, 752, 650, 64), Align::MiddleLeft);

  WritePlain(book, PaperDollars(progress.papers), Label(36, Ink), At(1036, 44, 200, 48), Align::MiddleLeft);
  // The houses take the focus orders 0 and 1, so the closing button has a number of its own after
  // them.
  OnPressBack(Button(book, "X", At(1400, 42, 52, 52), 28), [this] { pages->Back(); }).TheButton()->focusOrder = 2;
  AddServices(book);
  AddOffer(book);
}

// === Left: the street as the sheriff drew it

void TownLedgerPage::AddHouse(Node& book, const std::string& id, float x, float ground) {
  const bool built = progress.IsBuilt(id), raising = Town::Raising(progress, id);
  const bool underWay = raising || Town::Growing(progress, id);
  const Sprite* sketch = Art::TryGet("sk_" + id);
  // The frame and the touch area are measured from the sketch. Without one, 150 stands in for its
  // height, so the house can still be clicked.
  const float height = sketch ? sketch->h : 150;
  if (id == selected) AddFrame(book, At(x - 17, ground - height - 12, 210, height + 90), InkRed, 3);
  // The "skw_" layer belongs to a standing house only and goes beneath the "sk_" drawing. A house
  // that is neither built nor going up keeps just the faint drawing.
  if (built) AddSketch(book, "skw_" + id, x, ground, 1);
  AddSketch(book, "sk_" + id, x, ground, built || raising ? 1 : 0.42f);
  const float below = ground + 48;
  WritePlain(book, std::string(Town::Get(id).name), Body(19, built ? Ink : InkSoft), At(x - 10, ground + 4, 196, 46));

  const int lines = std::min(int(PaidServicesOf(id).size()), 3);
  // A built house has its first service at tier 0, hence the one added: tier 1 fills two boxes of
  // three. The minimum keeps a high tier within the boxes drawn, and a house not yet built fills
  // none.
  const int onShelf = built ? std::min(lines, Town::TierOf(progress, id) + 1) : 0;
  if (underWay || lines == 0) {
    WritePlain(book, underWay ? "Under way" : "The law", Body(18, underWay ? InkRed : InkSoft),
               At(x - 12, below, 200, 24));
  } else {
    for (int i = 0; i < lines; i++) {
      Box(book, At(x + 57 + 24 * float(i), below + 5, 14, 14), i < onShelf ? InkGreen : Ink.Fade(0.22f));
    }
  }
  // Added after the sketch and the words, so that it lies over the whole house. Its normal and
  // pressed colours have no alpha, which leaves the tint to the button's other states.
  Picture& touch = Box(book, At(x - 12, ground - height - 10, 200, height + 78), InkRed.Fade(0.2f));
  touch.takesHits = true;
  Engine::Button& press = touch.MakeButton();
  press.normal = press.pressed = {1, 1, 1, 0};
  press.focusOrder = id == selected ? 0 : 1;
  // The id is captured as a copy, since the parameter refers to a string that is gone once Build
  // has moved on to the next house.
  press.onClick = [this, id] {
    selected = id;
    Snd::Play("UiMove", 0.7f);
    Rebuild();
  };
}

// === Right: what the selected house sells, and what its next service costs

void TownLedgerPage::AddServices(Node& book) const {
  const Town::Building& house = Town::Get(selected);
  const Town::Plan plan = Town::PlanFor(progress, selected);
  const bool built = progress.IsBuilt(selected), raising = Town::Raising(progress, selected);
  const auto write = [&](std::string text, const Lettering& type, float y, float h) -> Text& {
    return WritePlain(book, std::move(text), type, At(1036, y, 400, h), Align::MiddleLeft);
  };
  write(std::string(house.name), Label(30, Ink), 122, 62);
  write(std::string(house.owner), Body(22, InkSoft), 186, 28);
  write(built ? "Stands." : raising ? "Going up." : "A staked lot.", Body(22, built ? InkGreen : InkRed), 214, 28);
  const std::vector<const Town::Service*> lines = PaidServicesOf(selected);
  const auto rule = [&](float y) { Box(book, At(1036, y, 400, 2), Ink.Fade(0.5f)); };
  rule(254);
  // A house with nothing to pay for gets a line of text and a large sketch in place of the list,
  // and AddOffer leaves it out by the same test.
  if (lines.empty()) {
    write("Posters, bounties and this book. Nothing here to pay for.", Body(22, InkSoft), 272, 84).align =
        Align::UpperLeft;
    for (const char* layer : {"skw_large", "sk_large"}) AddSketch(book, layer, 1042, 726, 1);
    return;
  }
  rule(572);
  const int onShelf = built ? Town::TierOf(progress, selected) + 1 : 0;
  for (int i = 0; i < std::min(int(lines.size()), 3); i++) {
    const Town::Service& line = *lines[size_t(i)];
    // The plan points at the service it will bring, so addresses are compared. Green means already
    // offered, red the one that the next payment brings, and the soft ink those that come later.
    const bool there = i < onShelf, next = !plan.done && plan.gives == &line;
    const Color color = there ? InkGreen : next ? InkRed : InkSoft;
    // Three lines fit between the rules: the last starts at 464 and its description ends at 552,
    // above the rule at 572.
    const float y = 272 + 96 * float(i);
    AddFrame(book, At(1036, y + 5, 22, 22), color, 2);
    if (there) Box(book, At(1041, y + 10, 12, 12), color);
    WritePlain(book, std::string(line.name), Label(22, there ? Ink : color), At(1072, y, 364, 32), Align::MiddleLeft);
    WritePlain(book, std::string(line.desc), Body(19, there ? Ink : InkSoft), At(1072, y + 38, 364, 50),
               Align::UpperLeft);
  }
}

void TownLedgerPage::AddOffer(Node& book) {
  if (PaidServicesOf(selected).empty()) return;
  const Town::Plan plan = Town::PlanFor(progress, selected);
  const auto status = [&](const char* text, Color color) {
    WritePlain(book, text, Label(26, color), At(1036, 590, 400, 40), Align::MiddleLeft);
  };
  // The three states without a price come first, and each ends the method. Only a plan that is
  // neither done, under way nor waiting gets a button.
  if (plan.done) return status("Finished.", InkGreen);
  if (plan.underWay) return status("Under way", InkRed);
  if (plan.waiting) return status("See it first", InkRed);
  status(plan.build ? "Build it" : "Extend it", Ink);
  if (plan.gives)
    WritePlain(book, std::string(plan.gives->name), Body(22, InkSoft), At(1036, 630, 400, 30), Align::MiddleLeft);
  Picture& price = Button(book, PaperDollars(plan.cost), At(1036, 676, 400, 72), 32);
  LabelColor(price, Gold);
  OnPress(price, [this] { Pay(); });
  // The button is made in any case, so the price can be read even when it cannot be paid. A job
  // under way is named as the reason before the lack of money.
  if (Town::CanInvest(progress, plan)) return;
  const bool busy = !progress.work.empty();
  Disable(price, busy ? Faint : Red);
  WritePlain(book, busy ? "One job at a time." : "Not enough money", Body(20, InkRed), At(1036, 756, 400, 28));
}

void TownLedgerPage::Pay() {
  // Invest has the last word, even though the button was disabled by CanInvest. If it refuses,
  // nothing is saved and no work is announced. Otherwise the record is saved first, and Rebuild
  // comes last so that the book shows the job.
  if (!Town::Invest(progress, selected)) return Snd::Play("Fail", 0.6f, 1.2f);
  actions.save();
  Snd::Play("Buy", 0.9f);
  actions.onWorkStarted();
  Rebuild();
}

}  // namespace Dravo::View
