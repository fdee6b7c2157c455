#include "view/pages/Pages.h"

#include "engine/Input.h"

namespace Dravo::View {

void Page::Escape() {
  pages->Back();
}

void Page::Again() {
  if (!sheet) return;
  while (!sheet->Children().empty()) sheet->Children().back()->Destroy();
  Build(*sheet);
}

Pages::Pages() : canvas(Engine::MakeCanvas("Pages", 20)) {}

Page& Pages::Add(std::unique_ptr<Page> page) {
  Engine::Picture& sheet = UiKit::Fill(canvas.root, {0, 0, 0, 0});
  sheet.name = "Page";
  sheet.takesHits = true;
  page->pages = this;
  page->sheet = sheet;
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
  page.Gone();
}

void Pages::CloseAll() {
  while (!open.empty()) Back();
}

void Pages::Focus() const {
  Engine::SetFocusPage(open.empty() ? nullptr : open.back()->sheet.Get());
}

bool Pages::Frame(float dt) {
  const bool any = !open.empty() || !closed.empty();
  if (!open.empty()) {
    Page& top = *open.back();
    top.age += dt;
    Engine::Pressed(Engine::Key::Escape) ? top.Escape() : top.Update(dt);
  }
  closed.clear();
  return any;
}

}  // namespace Dravo::View
