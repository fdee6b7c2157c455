/*
 * Fades a closing message in over a riding scene and returns to town on a press. Build places the
 * nodes and registers those that fade through Add; Move then sets their state from the page's age,
 * at first in Build and later in each Update. Ready guards both ways out, the button and the keys.
 */
#include "view/pages/Thanks.h"

#include <algorithm>

#include "engine/Input.h"

namespace Dravo::View {

using namespace UiKit;

static constexpr float ButtonAt = 4.4f;

void ThanksPage::Build(Node& root) {
  constexpr float up = 125;  // clear of the riders' hats
  ownKeys = Engine::OwnKeys::All;
  Cross(root, ride.land);
  heading = &root.Add("Heading");
  heading->Stretch();
  RideHeading(*heading, ride.title, ride.sub);
  dim = &Fill(root, {0.05f, 0.02f, 0.01f, 0}, Art::Sky());  // behind the words: the riders keep their colours
  dim->anchorMin.y = -0.3f, dim->scale.y = -1;

  const auto line = [&](const char* words, int size, Color color, float y, float height) -> Text& {
    Text& text = Write(root, words, Body(size, color), Centred(1700, height, 0, y + up));
    text.wrap = false, text.minSize = 14;
    return Shadow(text, {2, 2}, {0.1f, 0.05f, 0.02f, 0.9f});
  };
  Add(Shadow(Write(root, "THANK YOU FOR PLAYING", Poster(108, Gold), Centred(1700, 150, 0, 150 + up)), {4, 4}), 0.9f,
      1.6f);
  Add(Draw(root, "ui_rule", Centred(576, 48, 0, 62 + up)), 1.7f, 1.2f);
  Add(line("Harlan Voss is in the dirt, and Dusty Hollow sleeps sound tonight.", 38, Paper, -10, 60), 2.3f, 1.4f);
  Add(line("The trails are still out there. Ride on from where you left off, as long and as often as you like.", 32,
           Soft, -82, 56),
      3.3f, 1.4f);
  Add(Press(Button(root, "Back to Dusty Hollow", FromBottom(std::max(58.f, Edge().y + 18), 520, 84)),
            [this] {
              if (Ready()) town();
            }),
      ButtonAt, 0.9f);
  Move();
}

// Takes the present position as the node's home, so place the node before adding it.
void ThanksPage::Add(Node& node, float at, float length) {
  parts.push_back({&node, node.pos, at, length});
}

void ThanksPage::Move() {
  heading->alpha = 1 - Clamp01(age / 0.7f);
  dim->color.a = 0.9f * Smooth(age / 1.6f);
  for (const Part& part : parts) {
    // While this goes from 0 to 1, the part climbs 18 units to its home; at 0.5 it is 9 below.
    const float here = Smooth((age - part.at) / part.length);
    part.node->alpha = here;
    part.node->takesInput = here > 0.6f;
    part.node->pos.y = part.home.y - 18 * (1 - here);
  }
}

bool ThanksPage::Ready() const {
  // True after 4.8 s, 0.4 s from when the button starts to appear, so a hasty press cannot skip
  // the message.
  return age > ButtonAt + 0.4f;
}

void ThanksPage::Update(float) {
  using Engine::Key;
  Move();
  if (!Ready()) return;
  for (const Key key : {Key::R, Key::E, Key::Enter, Key::Space}) {
    if (Engine::Pressed(key)) return town();
  }
  if (Engine::Pressed(Engine::PadButton::South)) town();
}

}  // namespace Dravo::View
