#include "view/pages/QuestionPage.h"

#include <cmath>
#include <optional>

#include "engine/Input.h"
#include "view/base/Snd.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using namespace UiKit;

// How far above the button's middle the mouse or finger is, in pixels, if it is on the button or so close that a small
// movement would bring it there.
static std::optional<float> PointerHeightOn(const Node& button) {
  const Engine::Rect place = OnScreen(button);
  const Engine::Mouse mouse = Engine::TheMouse();
  const Vec2 offset = (mouse.present ? mouse.pos : Touch::Pointing().at) - place.Centre();
  if (std::abs(offset.x) > (place.w + place.h) / 2 || std::abs(offset.y) > place.h) return {};
  return offset.y;
}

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
  // One press too many must not answer yes: the focus begins on the "no", and the card moves away from the pointer.
  yes.TheButton()->focusOrder = 2;
  if (const auto height = PointerHeightOn(yes)) card.pos.y -= std::copysign(yes.size.y * card.scale.y, *height);
}

}  // namespace Dravo::View
