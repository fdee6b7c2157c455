/*
 * Makes the HUD's layers, boards and backdrops, and remembers those that need work in each frame.
 * FitToScreen sizes the safe layers and FadeBoards dims the boards. UpdateBackdrops copies
 * positions and alphas as they stand, so a later change counts only at its next call. Nothing
 * leaves these lists: a remembered node must live as long as the sheet is used.
 */
#include "view/hud/Sheet.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/town/Scenes.h"
#include "view/base/PostFx.h"

namespace Dravo::View::HudParts {

Vec2 Context::ToScreen(Vec2 world) const {
  return Engine::TheStage().camera.ToScreen(world) / unit;
}

bool Context::IsListening() const {
  return frame.speech || Town::Escorting(w);
}

Node& Sheet::Layer(std::string name) {
  Node& layer = all.Add(std::move(name));
  layer.Stretch();
  return layer;
}

Node& Sheet::SafeLayer(std::string name) {
  safeLayers.push_back(&Layer(std::move(name)));
  return *safeLayers.back();
}

Picture& Sheet::SoftBackdrop(Node& parent, const Spot& spot, Color color) {
  Picture& backdrop = Box(parent, spot, color);
  backdrop.sprite = Art::Glow();
  backdrops.push_back(&backdrop);
  return backdrop;
}

Picture& Sheet::Board(Node& parent, const Spot& spot, float alpha) {
  Picture& picture = Panel(parent, spot, alpha);
  boards.push_back({picture, picture.color.a});
  return picture;
}

void Sheet::FadeBoards(const Context& ctx, const AimHelp& enemies, bool mapLarge) {
  constexpr float faint = 1 / 3.f, fadeTime = 0.15f;
  // A full fade takes 0.15 seconds: with a dt of 0.03 the step is 0.2, five frames from 1 to 0.
  const float step = ctx.dt / fadeTime;
  for (const auto& [picture, opacity] : boards) {
    const Engine::Rect place = OnScreen(picture);
    const bool hidesEnemy = std::ranges::any_of(enemies.targets, [&](const AimHelp::Target& enemy) {
      return Engine::TheStage().camera.BoxOnScreen(enemy.bounds).Touches(place);
    });
    const bool underSpeech = ctx.frame.speech && ctx.frame.speech->Touches(place);
    // This fade takes the words along; the one below leaves them readable.
    picture.alpha = MoveTowards(picture.alpha, underSpeech && !mapLarge ? 0 : 1, step);
    Node& polish = *picture.Children().front();
    polish.alpha = MoveTowards(polish.alpha, hidesEnemy && !mapLarge ? faint : 1, step);
    // Starts from the stored opacity, as scaling color.a itself would shrink it further in each
    // frame. An opacity of 0.9 falls to 0.3 and can return.
    picture.color.a = opacity * polish.alpha;
  }
}

std::vector<Engine::Rect> Sheet::VisibleBoards() const {
  std::vector<Engine::Rect> boxes;
  for (const auto& [picture, opacity] : boards) {
    if (picture.Visible()) boxes.push_back(OnScreen(picture));
  }
  return boxes;
}

// Where the world is graded, the grade darkens it below these backdrops, and they are not drawn.
void Sheet::UpdateBackdrops() const {
  Engine::Grade& grade = Engine::TheStage().grade;
  grade.shades.clear();
  const bool able = PostFx::DarkensForHud();
  for (Picture* backdrop : backdrops) {
    backdrop->alpha = able ? 0 : 1;
    if (!able || !backdrop->enabled || !backdrop->Visible()) continue;
    float strength = backdrop->color.a;
    // Begins at the parent, since the backdrop's own alpha was just set to 0.
    for (const Node* around = backdrop->Parent(); around; around = around->Parent()) strength *= around->alpha;
    const Engine::Affine space = backdrop->ToScreen();
    const Vec2 low = space({0, 0}), high = space(backdrop->Size());
    if (strength <= 0) continue;
    grade.shades.push_back({backdrop->sprite, {low.x, low.y, high.x - low.x, high.y - low.y}, strength});
  }
}

// Places are given for a screen that keeps 24 units free at its edges.
void Sheet::FitToScreen() {
  const Vec2 rim = Edge() - Vec2{24, 24};
  const float above = UpperEdge() - 24;
  // A negative size shrinks a stretched layer. With rim.y 20 and above 0 it loses 20 units of
  // height and moves up by 10, so only its lower edge comes in.
  for (Node* layer : safeLayers) layer->size = {-2 * rim.x, -rim.y - above}, layer->pos.y = (rim.y - above) / 2;
}

}  // namespace Dravo::View::HudParts
