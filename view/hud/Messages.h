#pragma once
#include <string_view>

#include "view/hud/Sheet.h"

namespace Dravo::View::HudParts {

// Words that pass over the screen and are gone.
struct PassingLine {
  Picture* backdrop;  // or none
  Text& label;
  float life = 0;
  double shownAt = Never;
  void Say(std::string_view words, float seconds, double startAt);
  float Age(double time) const { return float(time - shownAt); }
  float Opacity(double time) const;
};

// What passes over the screen and is gone, except a boss's words (Surroundings). Each kind of message
// has its own place, where a new one replaces the old.
class Messages {
 public:
  explicit Messages(Sheet& sheet);
  void Toast(std::string_view words, Color color);
  void SmallLine(std::string_view words);
  void Notice(std::string_view words, float life);
  void Banner(std::string_view words, std::string_view sub, Color color, float life);
  void ScreenFlash(Color color, float life) { Flash(color, life, nullptr); }
  void EdgeFlash(Color color, float life) { Flash(color, life, Art::Vignette()); }
  void CampDark(float life);
  void Update(const Context& ctx);
  void FlashToFront();  // and the camp's darkness, too
  float BannerAge(double time) const { return banner.Age(time); }

 private:
  void Flash(Color color, float life, const Sprite* shape);

  Node& safeArea;
  PassingLine toast, small, banner, bannerSub;
  Picture& noticeBox;
  PassingLine notice;

  Picture &flash, &sepia, &camp;  // sepia: while enemies are slowed down
  Text& saving;
  double flashAt = Never, campAt = Never;
  float flashLife = 0, campLife = 0;
  Color flashColor;
};

}  // namespace Dravo::View::HudParts
