#pragma once
#include <functional>
#include <string>

#include "view/pages/Pages.h"

namespace Dravo::View {

// Asks before something that cannot be undone. Without a `no` it is a notice with a single button.
class QuestionPage : public Page {
 public:
  struct Question {
    std::string title, body, yes = "OK", no;
  };
  explicit QuestionPage(Question asked, std::function<void()> ifYes = {});
  void Build(Engine::Node& root) override;

 private:
  Question question;
  std::function<void()> onYes;
};

}  // namespace Dravo::View
