#pragma once
#include <functional>
#include <vector>

#include "view/pages/GallopScene.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// The last page after the last boss.
class ThanksPage : public Page {
 public:
  // What the page before this one showed: the heading fades out, and the riders ride on.
  struct Background {
    std::string title, subtitle;
    GallopScene scene;
  };
  ThanksPage(Background what, std::function<void()> onTown) : background(std::move(what)), toTown(std::move(onTown)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void OnEscape() override {}

 private:
  struct FadingPart {
    Engine::Node* node;
    Vec2 restPos;
    float fadeStart, fadeTime;  // seconds
  };
  void FadeIn(Engine::Node& node, float start, float time);
  void Animate();
  bool Ready() const;

  Background background;
  std::function<void()> toTown;
  Engine::Node* heading = nullptr;
  Engine::Picture* dim = nullptr;
  std::vector<FadingPart> parts;
};

}  // namespace Dravo::View
