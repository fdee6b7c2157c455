#pragma once
#include <functional>

#include "view/pages/Pages.h"

namespace Dravo::View {

// The studio's logo as a sunrise, then warnings and notices.
class SplashPage : public Page {
 public:
  explicit SplashPage(std::function<void()> then) : onDone(std::move(then)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void OnEscape() override { Update(0); }

 private:
  void AddSunrise(Engine::Node& root);
  void AddNotices(Engine::Node& root);
  void Finish();

  std::function<void()> onDone;
  Engine::Node *sunrise = nullptr, *notices = nullptr;
  Engine::Picture *emblem = nullptr, *veil = nullptr;
  float noticesAt = -1;  // the page's age when the notices came; below 0: not yet
};

}  // namespace Dravo::View
