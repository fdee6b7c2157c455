/*
 * Keeps the stack of open pages and passes each frame to the top one, as either Escape or an
 * update. Add puts a page on the stack before building it, so Build may already use `pages` and
 * `rootNode`. Back takes a page off but leaves its deletion to the end of Frame, because the call
 * may come from that page's own button.
 */
#include "view/pages/Pages.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View {

void Page::OnEscape() {
  pages->Back();
}

void Page::AddBackButton(Engine::Node& root, const UiKit::Spot& spot, int fontSize) {
  using namespace UiKit;
  const Spot corner = At(Edge().x, UpperEdge(), 240, FingerSize);
  OnPressBack(Button(root, "Back  [Esc]", Engine::IsTouchDevice() ? corner : spot, fontSize),
              [this] { pages->Back(); });
}

// Goes through the children in order, so an unchanged layout yields its lists in the same order
// each time.
static void FindLists(const Engine::Node& in, std::vector<Engine::ScrollView*>& lists) {
  for (const auto& child : in.Children()) {
    if (auto* list = dynamic_cast<Engine::ScrollView*>(child.get())) lists.push_back(list);
    FindLists(*child, lists);
  }
}

void Page::Rebuild() {
  if (!rootNode) return;
  std::vector<Engine::ScrollView*> lists;
  FindLists(*rootNode, lists);
  std::vector<float> scrolled;
  for (const Engine::ScrollView* list : lists) scrolled.push_back(list->Scrolled());
  const std::optional<Vec2> focus = Engine::FocusPoint();

  // Scroll positions and focus have to be read before this, as clearing removes the nodes that
  // hold them.
  rootNode->Clear();
  Build(*rootNode);
  lists.clear();
  FindLists(*rootNode, lists);
  // Lists are matched by their order alone.
  for (size_t i = 0; i < std::min(lists.size(), scrolled.size()); i++) lists[i]->ScrollTo(scrolled[i]);
  if (focus && pages->Top() == this) Engine::FocusNear(*focus);
}

Pages::Pages() : canvas(Engine::MakeCanvas("Pages", 20)) {}

Page& Pages::Add(std::unique_ptr<Page> page) {
  // Noted before the new page takes the focus, for Back to return to.
  if (!open.empty()) open.back()->focusedAt = Engine::FocusPoint(), open.back()->layoutKnown = true;
  Engine::Picture& rootNode = UiKit::Fill(canvas.root, {0, 0, 0, 0});
  rootNode.name = "Page";
  rootNode.takesHits = true;
  page->pages = this;
  page->rootNode = rootNode;
  page->pageId = ++lastId;
  open.push_back(std::move(page));
  Page& top = *open.back();
  top.Build(rootNode);
  FocusTopPage();
  return top;
}

void Pages::Back() {
  if (open.empty()) return;
  closed.push_back(std::move(open.back()));
  open.pop_back();
  Page& page = *closed.back();
  if (page.rootNode) page.rootNode->Destroy();
  FocusTopPage();
  if (!open.empty() && open.back()->focusedAt) Engine::FocusNear(*open.back()->focusedAt);
  // Comes last, when the stack and focus are settled, so the page may open another from here.
  page.OnClosed();
}

void Pages::CloseAll() {
  while (!open.empty()) Back();
}

void Pages::Show(bool on) {
  canvas.root.Show(on);
}

void Pages::FocusTopPage() const {
  if (open.empty()) return Engine::SetFocusPage(nullptr);
  Engine::SetFocusPage(open.back()->rootNode.Get(), open.back()->ownKeys);
}

bool Pages::Frame(float dt) {
  if (!canvas.root.Shown()) return true;
  // Read before the page runs: if it closes itself now, the world still waits for this frame.
  const bool anyOpen = !open.empty();
  if (!open.empty()) {
    Page& top = *open.back();
    top.age += dt;
    Engine::Pressed(Engine::Key::Escape) ? top.OnEscape() : top.Update(dt);
  }
  closed.clear();
  return anyOpen;
}

}  // namespace Dravo::View
