#pragma once
#include <functional>
#include <string>

#include "view/pages/Pages.h"

namespace Dravo::View {

class SettingsPage : public Page {
 public:
  struct Actions {
    std::function<void()> toggleDevMode, deleteSave, editTouchControls;
  };
  explicit SettingsPage(Actions what) : actions(std::move(what)) { layoutKnown = true; }
  void Build(Engine::Node& root) override;
  void OnClosed() override;

 private:
  using Value = std::function<std::string()>;
  using Change = std::function<void(int step)>;  // -1 or 1: by the left or the right arrow
  void AddRow(Engine::Node& root, const char* name, Value value, Change change);
  struct Range {
    float low, high, step;
    float perUnit;  // the value is rounded to this many steps per 1
  };
  void AddPercentage(Engine::Node& root, const char* name, float& value, const Range& range);
  void AddSwitch(Engine::Node& root, const char* name, bool& on, const char* yes = "On", const char* no = "Off");
  void ConfirmDelete();

  Actions actions;
  int rowCount = 0;
  int titleClicks = 0;  // five of them toggle developer mode when the page closes
};

}  // namespace Dravo::View
