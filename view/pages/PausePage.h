#pragma once
#include <functional>
#include <string>

#include "view/pages/QuestionPage.h"

namespace Dravo::View {

class PausePage : public Page {
 public:
  struct Options {
    bool town = false, tutorial = false;
    std::string camp;  // the floor where the run was last saved; empty: it was not
    int campNumber = 0;
    bool devMode = false;
    std::function<void()> settings, almanac, deeds, forfeit, title;  // one that is missing has no button
  };
  explicit PausePage(Options from) : options(std::move(from)) { layoutKnown = true; }
  void Build(Engine::Node& root) override;
  void Update(float dt) override;

 private:
  std::string SaveNote() const;
  void ConfirmForfeit();
  void ConfirmQuit();
  Options options;
};

}  // namespace Dravo::View
