#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Input.h"
#include "view/base/Snd.h"
#include "view/base/Touch.h"
#include "view/base/UiKit.h"

// Buttons and behaviour. All of it runs on real time, so it goes on while the game is paused.
namespace Dravo::View::UiKit {

namespace {

struct Hover : Engine::Behaviour {
  bool over = false;

  void Enter() override {
    over = true;
    Snd::Play("UiMove", 0.35f);
  }
  void Exit() override { over = false; }
  void Hidden() override {
    over = false;
    node->scale = {1, 1};
  }
  void Update() override {
    const float now = node->scale.x, wanted = over ? 1.06f : 1;
    const float next = now + (wanted - now) * Clamp01(1 - std::exp(-18 * Engine::Delta()));
    node->scale = {next, next};
  }
};

// A band of light crosses the button when the pointer comes onto it.
struct Shine : Engine::Behaviour {
  static constexpr float Length = 0.42f;
  Picture* band = nullptr;
  float t = -1;  // seconds since it began; below 0: no band is seen

  void Enter() override { t = 0; }
  void Hidden() override {
    t = -1;
    band->Show(false);
  }
  void Update() override {
    if (t < 0) return;
    t += Engine::Delta();
    const float way = t / Length;
    band->Show(way < 1);
    band->pos.x = (node->Size().x + 180) * Clamp01(way) - 90;
    if (way >= 1) t = -1;
  }
};

struct TextBinding : Engine::Behaviour {
  std::function<std::string()> words;
  void Update() override {
    Text& text = static_cast<Text&>(*node);
    std::string now = words();
    if (now != text.text) text.text = std::move(now);
  }
};

struct FrameStep : Engine::Behaviour {
  std::function<void()> step;
  void Update() override { step(); }
};

struct SizeMatcher : Engine::Behaviour {
  std::vector<Engine::WeakRef<Text>> labels;
  void LateUpdate() override {
    int smallest = 1000;
    for (const auto& label : labels) {
      if (label) smallest = std::min(smallest, label->ShownSize());
    }
    for (const auto& label : labels) {
      if (!label) continue;
      const float share = float(smallest) / float(std::max(label->ShownSize(), 1));
      label->scale = {share, share};
    }
  }
};

void Run(const std::function<void()>& action) {
  if (action) action();
}

}  // namespace

void WidenForFinger(Picture& picture) {
  const Vec2 size = picture.Size();
  const float least = Engine::IsTouchDevice() ? FingerSize / std::max(ScaleOnPage(picture), 0.1f) : 0;
  if (size.x >= least && size.y >= least) return;
  Picture& area = AddAt<Picture>(picture, "Finger", Centred(std::max(size.x, least), std::max(size.y, least)));
  area.color = {0, 0, 0, 0}, area.takesHits = true;
}

Picture& OnPress(Picture& button, std::function<void()> go) {
  button.takesHits = true;
  button.pos += (Middle - button.pivot) * button.size;  // so that it grows about its middle, and covers no neighbour
  button.pivot = Middle;
  Engine::Button& push = button.MakeButton();
  push.over = push.focused = {1.4f, 1.2f, 1, 1};
  push.pressed = {0.7f, 0.6f, 0.5f, 1};
  push.onClick = [go = std::move(go)] {
    Snd::Play("UiConfirm", 0.7f);
    Run(go);
  };
  button.Attach<Hover>();
  WidenForFinger(button);
  for (const auto& child : button.Children()) {
    if (child->name != "Finish") continue;
    Picture& band = AddAt<Picture>(*child, "Shine", {Left, {-200, 0}, {70, 400}});
    band.pivot = Middle, band.angle = -22;
    band.color = {1, 1, 0.9f, 0.22f};
    band.Show(false);
    button.Attach<Shine>().band = &band;
    break;
  }
  return button;
}

Picture& OnPressBack(Picture& button, std::function<void()> close) {
  OnPress(button, std::move(close)).TheButton()->isBack = true;
  return button;
}

void Disable(Picture& button, Color label) {
  button.color = {0.78f, 0.78f, 0.78f, 0.6f};
  if (!button.effects.empty()) button.effects[0].color = ClosedRim;
  LabelColor(button, label);
  if (Engine::Button* push = button.TheButton()) {
    push->enabled = false;
    push->disabled = {};  // the colours above say it already
  }
}

Text& BindText(Text& text, std::function<std::string()> words) {
  text.text = words();
  text.Attach<TextBinding>().words = std::move(words);
  return text;
}

Pointer& OnPointer(Engine::Graphic& node) {
  node.takesHits = true;
  return node.Attach<Pointer>();
}
void Pointer::Enter() {
  Run(enter);
}
void Pointer::Exit() {
  Run(exit);
}
void Pointer::Click() {
  Run(std::function<void()>(click));  // a copy: it may destroy the node
}

void MatchSizes(Node& parent, std::vector<Text*> labels) {
  parent.Attach<SizeMatcher>().labels.assign(labels.begin(), labels.end());
}

bool ContinuePressed() {
  using Engine::Key;
  for (const Key key : {Key::E, Key::Enter, Key::Space, Key::Escape}) {
    if (Engine::Pressed(key)) return true;
  }
  if (Engine::Pressed(Engine::PadButton::South)) return true;
  return Engine::IsTouchDevice() ? Touch::Pointing().tapped : Engine::TheMouse().leftPressed;
}

bool AnythingPressed() {
  for (int key = 0; key < int(Engine::Key::Count); key++) {
    if (Engine::Pressed(Engine::Key(key))) return true;
  }
  for (const Engine::Touch& touch : Engine::Touches()) {
    if (touch.phase == Engine::Phase::Began) return true;
  }
  if (Engine::Pressed(Engine::PadButton::South) || Engine::Pressed(Engine::PadButton::Start)) return true;
  const Engine::Mouse& mouse = Engine::TheMouse();
  return mouse.leftPressed || mouse.rightPressed;
}

void EachFrame(Node& node, std::function<void()> step) {
  node.Attach<FrameStep>().step = std::move(step);
}

}  // namespace Dravo::View::UiKit
