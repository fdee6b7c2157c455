#include "view/pages/Pages.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View {

void Page::Escape() {
  pages->Back();
}

void Page::AddBack(Engine::Node& root, const UiKit::Spot& spot, int size) {
  using namespace UiKit;
  PressBack(
      Button(root, "Back  [Esc]", Engine::IsTouchDevice() ? At(Edge().x, UpperEdge(), 240, FingerSize) : spot, size),
      [this] { pages->Back(); });
}

static void FindLists(const Engine::Node& in, std::vector<Engine::ScrollView*>& lists) {
  for (const auto& child : in.Children()) {
    if (auto* list = dynamic_cast<Engine::ScrollView*>(child.get())) lists.push_back(list);
    FindLists(*child, lists);
  }
}

void Page::Again() {
  if (!sheet) return;
  std::vector<Engine::ScrollView*> lists;
  FindLists(*sheet, lists);
  std::vector<float> scrolled;
  for (const Engine::ScrollView* list : lists) scrolled.push_back(list->Scrolled());
  const std::optional<Engine::Vec2> focus = Engine::FocusPoint();

  sheet->Clear();
  Build(*sheet);
  lists.clear();
  FindLists(*sheet, lists);
  for (size_t i = 0; i < std::min(lists.size(), scrolled.size()); i++) lists[i]->ScrollTo(scrolled[i]);
  if (focus && pages->Top() == this) Engine::FocusNear(*focus);
}

Pages::Pages() : canvas(Engine::MakeCanvas("Pages", 20)) {}

Page& Pages::Add(std::unique_ptr<Page> page) {
  if (!open.empty()) open.back()->focusedAt = Engine::FocusPoint(), open.back()->familiar = true;
  Engine::Picture& sheet = UiKit::Fill(canvas.root, {0, 0, 0, 0});
  sheet.name = "Page";
  sheet.takesHits = true;
  page->pages = this;
  page->sheet = sheet;
  page->pageId = ++opened;
  open.push_back(std::move(page));
  Page& top = *open.back();
  top.Build(sheet);
  Focus();
  return top;
}

void Pages::Back() {
  if (open.empty()) return;
  closed.push_back(std::move(open.back()));
  open.pop_back();
  Page& page = *closed.back();
  if (page.sheet) page.sheet->Destroy();
  Focus();
  if (!open.empty() && open.back()->focusedAt) Engine::FocusNear(*open.back()->focusedAt);
  page.Gone();
}

void Pages::CloseAll() {
  while (!open.empty()) Back();
}

void Pages::Show(bool on) {
  canvas.root.Show(on);
}

void Pages::Focus() const {
  if (open.empty()) return Engine::SetFocusPage(nullptr);
  Engine::SetFocusPage(open.back()->sheet.Get(), open.back()->ownKeys);
}

bool Pages::Frame(float dt) {
  if (!canvas.root.Shown()) return true;
  const bool any = !open.empty();
  if (!open.empty()) {
    Page& top = *open.back();
    top.age += dt;
    Engine::Pressed(Engine::Key::Escape) ? top.Escape() : top.Update(dt);
  }
  closed.clear();
  return any;
}

}  // namespace Dravo::View
