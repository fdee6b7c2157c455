#include "view/pages/GallopPage.h"

#include "engine/App.h"
#include "engine/Input.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// The stops of the trail, as beads on a string.
void AddStopStrip(Node& root, const std::vector<std::string>& names, int count) {
  const int current = int(names.size()) - 1;
  const float apart = count > 5 ? 196 : 230, left = -apart * float(count - 1) / 2;
  // On touch devices the strip is so large that it would hide the riders: there it hangs in the sky, below the title.
  Picture& strip = Panel(root, Engine::IsTouchDevice() ? FromTop(290, 1200, 170) : FromBottom(70, 1200, 170), 0.92f);
  GrowForTouch(strip, 1.3f);
  const auto addRoad = [&](int to, Color color) {
    const float length = apart * float(to);
    Box(strip, Centred(length, 6, left + length / 2, 22), color);
  };
  addRoad(count - 1, {0.35f, 0.26f, 0.16f, 1});
  if (current > 0) addRoad(current, Brass);
  for (int i = 0; i < count; i++) {
    const float x = left + apart * float(i), size = i == current ? 64 : 52;
    const Color color = i < current ? Brass : i == current ? Color{1, 0.9f, 0.55f, 1} : Color{0.3f, 0.23f, 0.16f, 1};
    Picture& bead = Draw(strip, "fx_disc", Centred(size, size, x, 22), color);
    bead.effects.push_back({Ink, {1, 1}});
    WritePlain(bead, std::to_string(i + 1), Label(i == current ? 34 : 28, i > current ? Muted : Ink),
               Centred(size, size));
    if (i <= current) Write(strip, names[size_t(i)], Body(18, i == current ? Gold : Paper), Centred(220, 50, x, -48));
  }
}

}  // namespace

void AddGallopHeading(Node& page, std::string title, std::string subtitle) {
  Outline(Write(page, std::move(title), Headline(96), FromTop(130, 1800, 130)), {4, 4});
  Outline(Write(page, std::move(subtitle), Body(36), FromTop(240, 1600, 100)), {2, 2}, {0.1f, 0.05f, 0.02f, 0.9f});
}

void GallopPage::Build(Node& root) {
  AddGallop(root, options.scene);
  AddGallopHeading(root, options.title, options.subtitle);
  if (!options.stops.empty()) AddStopStrip(root, options.stops, options.stopCount);
  if (!options.story.empty()) {
    Picture& box = Panel(root, FromBottom(36, 1320, 170), 0.96f);
    Write(box, options.story, Body(32), Centred(1240, 140));
  }
}

void GallopPage::Update(float) {
  if (age < options.seconds && !SkipPressed()) return;
  if (const auto onArrival = std::exchange(options.onArrival, {})) onArrival();
}

void GallopPage::OnEscape() {
  if (!options.story.empty()) Update(0);  // any key skips a story, this one too
}

bool GallopPage::SkipPressed() const {
  constexpr float seen = 0.8f;  // seconds before a press counts: it may still be meant for the last page
  if (!options.canSkip || age <= seen) return false;
  if (!options.story.empty()) return AnythingPressed();
  if (Engine::Pressed(Engine::Key::Space) || Engine::Pressed(Engine::Key::Enter)) return true;
  return Engine::Pressed(Engine::PadButton::South) || (Engine::IsTouchDevice() && Touch::Pointing().tapped);
}

}  // namespace Dravo::View
