#pragma once
#include <functional>

#include "view/pages/Pages.h"

namespace Dravo::View {

// The maker's sunrise, then what one should know before the first ride.
class SplashPage : public Page {
 public:
  explicit SplashPage(std::function<void()> after) : done(std::move(after)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void Escape() override { Update(0); }

 private:
  void Sunrise(Engine::Node& root);
  void Notices(Engine::Node& root);
  void Finish();

  std::function<void()> done;
  Engine::Node *sunrise = nullptr, *notices = nullptr;
  Engine::Picture *emblem = nullptr, *veil = nullptr;
  float turned = -1;  // when the notices came; below 0: not yet
};

}  // namespace Dravo::View
