#include "view/pages/QuestionPage.h"

#include "view/base/Snd.h"

namespace Dravo::View {

using namespace UiKit;

QuestionPage::QuestionPage(Question asked, std::function<void()> ifYes)
    : question(std::move(asked)), onYes(std::move(ifYes)) {
  Snd::Play("UiMove", 0.7f);
}

void QuestionPage::Build(Node& root) {
  Dim(root, 0.6f);
  Picture& card = GrowForTouch(Boards(root, Centred(900, 420)), 1.5f);
  Write(card, question.title, Headline(54, {0.98f, 0.86f, 0.6f, 1}), FromTop(36, 820, 70));
  Write(card, question.body, Body(28), FromTop(120, 800, 170), Align::UpperCentre);
  const bool hasNo = !question.no.empty();
  Picture& yes = OnPress(Button(card, question.yes, FromBottom(40, 360, 76, hasNo ? -200 : 0)), [this] {
    const std::function<void()> then = onYes;  // outlives this page, and may open the next question
    pages->Back();
    if (then) then();
  });
  if (!hasNo) return;
  OnPressBack(Button(card, question.no, FromBottom(40, 360, 76, 200)), [this] { pages->Back(); });
  yes.TheButton()->focusOrder = 2;  // one press too many must not answer yes
}

}  // namespace Dravo::View
