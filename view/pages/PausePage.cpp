/*
 * Builds the pause menu and asks before a ride is given up. The options decide which buttons
 * exist, and all of them hang on one sign that is sized after the last button is placed. Forfeit
 * and quit go through a QuestionPage, which receives the option's callback as its answer for
 * "yes".
 */
#include "view/pages/PausePage.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View {

using namespace UiKit;

void PausePage::Build(Node& root) {
  constexpr float signTop = 410;
  Dim(root, 0.62f);
  Fill(root, {0, 0, 0, 0.5f}, Art::Vignette());
  Picture& sign = Boards(root, Centred(Engine::IsTouchDevice() ? 1060 : 560, 0));
  for (const float side : {-0.5f, 0.5f}) {
    // The half height of the screen less `signTop` is the space above the sign, and 8 more lets
    // the chain overlap it.
    const float x = side * (sign.size.x - 130), length = root.Size().y / 2 - signTop + 8;
    Picture& chain = Draw(root, "ui_chain", FromTop(0, 18, length, x));
    chain.mode = Picture::Mode::Sliced, chain.borderScale = 0.5f, chain.repeats = true;
  }
  Write(root, "PAUSED", Headline(96), Centred(500, 130, 0, 330));
  Draw(root, "ui_rule", Centred(384, 32, 0, 260));
  int count = 0;
  Node* last = nullptr;
  // `count` rises only for buttons that are shown, so those after a missing one move up. By touch
  // even numbers go left and odd ones right, two to a line.
  const auto addButton = [&](const char* label, bool available, std::function<void()> onClick) {
    if (!available) return;
    const int i = count++;
    const Spot spot = Engine::IsTouchDevice() ? Centred(480, 120, i % 2 ? 252.f : -252.f, 150 - 140 * float(i / 2))
                                              : Centred(400, 76, 0, 190 - 90 * float(i));
    last = &OnPress(Button(root, label, spot), std::move(onClick));
  };
  addButton("Resume", true, [this] { pages->Back(); });
  addButton("Settings", bool(options.settings), options.settings);
  addButton("Ledger", bool(options.almanac), options.almanac);
  addButton("Deeds", bool(options.deeds), options.deeds);
  addButton(options.tutorial ? "Retry Tutorial" : "Forfeit", options.forfeit && !options.town,
            [this] { ConfirmForfeit(); });
  addButton("Quit to Main Menu", bool(options.title), [this] { ConfirmQuit(); });
  if (Engine::IsTouchDevice() && count % 2) last->pos.x = 0;
  // By touch six buttons make three lines. The last lies at 150 - 280 = -130 and ends at -190, so
  // the sign is 410 + 190 + 44 = 644 high with its middle at 88.
  sign.size.y = signTop - (last->pos.y - last->size.y / 2) + 44;
  sign.pos.y = signTop - sign.size.y / 2;
  if (!options.devMode) return;
  Write(root, "Developer mode: F10 opens the test panel", Body(16, {0.9f, 0.7f, 0.5f, 0.6f}), FromBottom(24, 1800, 30));
}

void PausePage::Update(float) {
  // Only the gamepad's Start is read here, since Escape reaches a page through OnEscape.
  if (Engine::Pressed(Engine::PadButton::Start)) pages->Back();
}

void PausePage::ConfirmForfeit() {
  const QuestionPage::Question retry{"RETRY THE TUTORIAL?",
                                     "Are you sure you want to start the tutorial again from the beginning?", "Retry",
                                     "Keep riding"};
  const QuestionPage::Question forfeit{"FORFEIT?",
                                       "Are you sure you want to end this ride?\n"
                                       "Everything you carry is lost, and you ride back to Dusty Hollow.",
                                       "Forfeit", "Keep riding"};
  // An answer of "Keep riding" closes only the question and leads back to this menu.
  pages->Open<QuestionPage>(options.tutorial ? retry : forfeit, options.forfeit);
}

void PausePage::ConfirmQuit() {
  const QuestionPage::Question quit{"QUIT TO MAIN MENU?", SaveNote() + "\nAre you sure?", "Quit", "Stay"};
  pages->Open<QuestionPage>(quit, options.title);
}

// What a player who leaves now will find again.
std::string PausePage::SaveNote() const {
  // Town and tutorial are settled first, so an empty `camp` means an ordinary ride without a save.
  if (options.town) return "Everything you have done in Dusty Hollow is kept. You will be right where you left off.";
  if (options.tutorial) return "The tutorial is not saved. Next time you will start it from the beginning.";
  if (options.camp.empty()) return "Nothing on this ride has been saved. Quitting now loses it for good.";
  return "Your last save is the camp at the start of " + options.camp + " (stop " + std::to_string(options.campNumber) +
         "). Anything since then will be lost.";
}

}  // namespace Dravo::View
