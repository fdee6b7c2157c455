#pragma once
#include <functional>
#include <string>

#include "view/pages/Pages.h"

namespace Dravo::View {

// Asks before something that cannot be undone. Without a "no" it is a notice.
class QuestionPage : public Page {
 public:
  struct Words {
    std::string title, body, yes = "OK", no;
  };
  explicit QuestionPage(Words what, std::function<void()> ifYes = {});
  void Build(Engine::Node& root) override;

 private:
  Words words;
  std::function<void()> yes;
};

class PausePage : public Page {
 public:
  // Where the game was stopped, and the ways out of it. One that leads nowhere has no button.
  struct Ride {
    bool town = false, tutorial = false;
    std::string camp;  // the stop of the saved ride; empty: nothing is saved
    int campNumber = 0;
    bool devMode = false;
    std::function<void()> settings, ledger, deeds, forfeit, title;
  };
  explicit PausePage(Ride what) : ride(std::move(what)) { familiar = true; }
  void Build(Engine::Node& root) override;
  void Update(float dt) override;

 private:
  std::string SaveNote() const;
  void AskForfeit();
  void AskTitle();
  Ride ride;
};

class SettingsPage : public Page {
 public:
  struct Ways {
    std::function<void()> flipDevMode, wipe, touchControls;
  };
  explicit SettingsPage(Ways what) : ways(std::move(what)) { familiar = true; }
  void Build(Engine::Node& root) override;
  void Gone() override;

 private:
  using Value = std::function<std::string()>;
  using Change = std::function<void(int way)>;
  void Row(Engine::Node& root, const char* name, Value value, Change change);
  void Share(Engine::Node& root, const char* name, float& share, float step, float grid, float low, float high);
  void Flag(Engine::Node& root, const char* name, bool& on, const char* yes = "On", const char* no = "Off");
  void AskWipe();
  Ways ways;
  int rows = 0;
  int titlePresses = 0;  // a handful of them switch developer mode when the page closes
};

class ControlsPage : public Page {
 public:
  ControlsPage() { familiar = true; }
  void Build(Engine::Node& root) override;
};

}  // namespace Dravo::View
