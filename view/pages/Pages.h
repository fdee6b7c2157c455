#pragma once
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

class Pages;

// Something that lies over the game and has the player's attention: a menu, a map, a talk, a question. It lives as long
// as it is open, so it shows what is true when it opens; what it must remember for the next time belongs to progress.
// It is handed data and actions when it is made, never the shell, and keeps no pointer into a world.
//
//   struct Greeting : Page {
//     void Build(Engine::Node& root) override {
//       UiKit::Dim(root);
//       UiKit::Press(UiKit::Button(root, "Howdy", UiKit::Centred(400, 76)), [this] { pages->Back(); });
//     }
//   };
//   pages->Open<Greeting>();
class Page {
 public:
  virtual ~Page() = default;
  virtual void Build(Engine::Node& root) = 0;  // as large as the screen; what lies behind it takes no clicks
  virtual void Update(float /*dt*/) {}         // each frame while it lies on top, in real time
  virtual void Escape();                       // the key, or a gamepad's east button; closes it
  virtual void Gone() {}                       // closed, by whatever way

  // The button that closes it. By finger it is in the upper left corner, where it leaves long pages more room.
  void AddBack(Engine::Node& root, const UiKit::Spot& spot, int size = 34);

  // Builds it anew, in its place: something on it was bought, chosen or turned over. Lists and a gamepad's focus
  // stay where they were. A text or two are better `Live`.
  void Again();

  Pages* pages = nullptr;  // where it lies
  Engine::Ref<Engine::Node> sheet;
  float age = 0;                          // seconds since it opened
  uint32_t pageId = 0;                    // no two pages have the same
  std::optional<Engine::Vec2> focusedAt;  // where its focus was when another page opened over it

  uint32_t revision =
      0;  // counts up when buttons have come or changed their places: until that is seen, no press counts
  bool familiar = false;  // what is on it: a menu of the game, or a page that was under another one

  // Which keys `Update` reads by itself. The others walk from button to button.
  Engine::OwnKeys ownKeys = Engine::OwnKeys::None;
};

// The open pages, the latest on top. Escape is asked for here and nowhere else: it reaches the top page alone.
class Pages {
 public:
  Pages();

  template <class P, class... What>
  P& Open(What&&... what) {
    return static_cast<P&>(Add(std::make_unique<P>(std::forward<What>(what)...)));
  }
  void Back();  // closes the top page
  void CloseAll();
  void Show(bool on);  // off: they wait out of sight for something that needs the whole screen, and so does the game

  bool Empty() const { return open.empty(); }
  Page* Top() const { return open.empty() ? nullptr : open.back().get(); }
  template <class P>
  P* Find() const {  // the open page of that kind, or none
    for (const auto& page : open) {
      if (P* found = dynamic_cast<P*>(page.get())) return found;
    }
    return nullptr;
  }

  // Once a frame. False: there was no page, and the game goes on.
  bool Frame(float dt);

 private:
  Page& Add(std::unique_ptr<Page> page);
  void Focus() const;

  Engine::Canvas& canvas;
  std::vector<std::unique_ptr<Page>> open;
  uint32_t opened = 0;                        // so many until now
  std::vector<std::unique_ptr<Page>> closed;  // until their own code has returned: a click may close its own page
};

}  // namespace Dravo::View
