/*
 * Lays a few lines of thanks over galloping riders, lets them appear one after another and leads
 * back to town. The fades are worked out anew from the page's age, with no progress kept between
 * frames, so Animate can run in Build for the first picture and again in every Update. Keys and
 * button alike are refused until Ready.
 */
#include "view/pages/ThanksPage.h"

#include <algorithm>

#include "engine/Input.h"
#include "view/pages/GallopPage.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float ButtonStart = 4.4f;  // seconds

}  // namespace

void ThanksPage::Build(Node& root) {
  constexpr float textY = 125;  // above the riders
  ownKeys = Engine::OwnKeys::All;
  AddGallop(root, background.scene);
  heading = &root.Add("Heading");
  heading->Stretch();
  AddGallopHeading(*heading, background.title, background.subtitle);
  dim = &Fill(root, {0.05f, 0.02f, 0.01f, 0}, Art::Sky());  // behind the words: the riders keep their colours
  dim->anchorMin.y = -0.3f, dim->scale.y = -1;

  const auto addLine = [&](const char* words, int size, Color color, float y, float height) -> Text& {
    Text& text = Write(root, words, Body(size, color), Centred(1700, height, 0, y + textY));
    text.wrap = false, text.minSize = 14;
    return Outline(text, {2, 2}, {0.1f, 0.05f, 0.02f, 0.9f});
  };
  // The first words start at 0.9 s, when the old heading, gone by 0.7 s, has made room.
  FadeIn(Outline(Write(root, "THANK YOU FOR PLAYING", Headline(108, Gold), Centred(1700, 150, 0, 150 + textY)), {4, 4}),
         0.9f, 1.6f);
  FadeIn(Draw(root, "ui_rule", Centred(576, 48, 0, 62 + textY)), 1.7f, 1.2f);
  FadeIn(addLine("Harlan Voss is in the dirt, and Dusty Hollow sleeps sound tonight.", 38, Paper, -10, 60), 2.3f, 1.4f);
  FadeIn(addLine("The trails are still out there. Ride on from where you left off, as long and as often as you like.",
                 32, Soft, -82, 56),
         3.3f, 1.4f);
  FadeIn(OnPress(Button(root, "Back to Dusty Hollow", FromBottom(std::max(58.f, Edge().y + 18), 520, 84)),
                 [this] {
                   if (Ready()) toTown();
                 }),
         ButtonStart, 0.9f);
  Animate();
}

// The list keeps plain pointers, so a node given here must not be removed while the page animates.
void ThanksPage::FadeIn(Node& node, float start, float time) {
  parts.push_back({&node, node.pos, start, time});
}

void ThanksPage::Animate() {
  heading->alpha = 1 - Clamp01(age / 0.7f);
  dim->color.a = 0.9f * Smooth(age / 1.6f);
  for (const FadingPart& part : parts) {
    // The title, with a start of 0.9 and a time of 1.6, is halfway through at 1.7 s.
    const float shown = Smooth((age - part.fadeStart) / part.fadeTime);
    part.node->alpha = shown;
    part.node->takesInput = shown > 0.6f;
    part.node->pos.y = part.restPos.y - 18 * (1 - shown);
  }
}

bool ThanksPage::Ready() const {
  return age > ButtonStart + 0.4f;
}

void ThanksPage::Update(float) {
  using Engine::Key;
  Animate();
  if (!Ready()) return;
  for (const Key key : {Key::R, Key::E, Key::Enter, Key::Space}) {
    // Returns at once, so that one pass calls toTown only once even if two keys go down together.
    if (Engine::Pressed(key)) return toTown();
  }
  if (Engine::Pressed(Engine::PadButton::South)) toTown();
}

}  // namespace Dravo::View
