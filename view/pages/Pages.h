#pragma once
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "view/base/UiKit.h"

namespace Dravo::View {

class Pages;

// A full-screen menu, map or question over the game. It lives as long as it is open, so it shows what is true when it
// opens; what it must remember for the next time belongs to progress. It is handed data and callbacks when it is made,
// never the shell, and keeps no pointer into a world.
//
//   struct Greeting : Page {
//     void Build(Engine::Node& root) override {
//       UiKit::Dim(root);
//       UiKit::OnPress(UiKit::Button(root, "Howdy", UiKit::Centred(400, 76)), [this] { pages->Back(); });
//     }
//   };
//   pages->Open<Greeting>();
class Page {
 public:
  virtual ~Page() = default;
  virtual void Build(Engine::Node& root) = 0;  // `root` is as large as the screen and takes all clicks
  virtual void Update(float /*dt*/) {}         // each frame while it is the top page, in real time
  virtual void OnEscape();                     // on Escape or a gamepad's east button; closes the page
  virtual void OnClosed() {}

  // Adds the button that closes the page. On touch devices it lies in the upper left corner, where it leaves long pages
  // more room.
  void AddBackButton(Engine::Node& root, const UiKit::Spot& spot, int fontSize = 34);

  // Clears the page and calls Build again, after something on it has changed. Lists stay scrolled and the focus stays
  // where it was. To change only a text or two, make them `BindText`.
  void Rebuild();

  Pages* pages = nullptr;  // the stack that this page is on
  Engine::WeakRef<Engine::Node> rootNode;
  float age = 0;                  // seconds since it opened
  uint32_t pageId = 0;            // unique
  std::optional<Vec2> focusedAt;  // where its focus was when another page opened over it

  // Count it up when buttons appear or move: presses are ignored until the player has had time to see that.
  uint32_t revision = 0;
  // The player knows where its buttons are, since it is one of the game's menus or was open before: presses count
  // sooner.
  bool layoutKnown = false;
  bool followsTalk = false;  // it opened as a talk ended, which the player may still be skipping

  // Which keys `Update` reads itself. The others move the focus from button to button.
  Engine::OwnKeys ownKeys = Engine::OwnKeys::None;
};

// The open pages, the latest on top. No page reads the Escape key itself: only the top page gets `OnEscape`.
class Pages {
 public:
  Pages();

  template <class P, class... Args>
  P& Open(Args&&... args) {
    return static_cast<P&>(Add(std::make_unique<P>(std::forward<Args>(args)...)));
  }
  void Back();  // closes the top page
  void CloseAll();
  void Show(bool on);  // hidden pages still stop the world, for an editor that needs the whole screen

  bool Empty() const { return open.empty(); }
  Page* Top() const { return open.empty() ? nullptr : open.back().get(); }
  template <class P>
  P* Find() const {  // the open page of that class, or null
    for (const auto& page : open) {
      if (P* found = dynamic_cast<P*>(page.get())) return found;
    }
    return nullptr;
  }

  // Once a frame. Returns whether a page was open, which stops the world.
  bool Frame(float dt);

 private:
  Page& Add(std::unique_ptr<Page> page);
  void FocusTopPage() const;

  Engine::Canvas& canvas;
  std::vector<std::unique_ptr<Page>> open;
  std::vector<std::unique_ptr<Page>> closed;  // deleted after the frame: a button may close its own page
  uint32_t lastId = 0;
};

}  // namespace Dravo::View
