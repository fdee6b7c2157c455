#pragma once
#include <gtest/gtest.h>

#include <string>

#include "engine/Input.h"
#include "view/pages/Pages.h"

// What a player's hands do.

// Presses a key for one frame; the next one sees it.
template <class KeyOrButton>
void Tap(KeyOrButton key) {
  Engine::Send(key, true);
  Engine::Send(key, false);
}

inline Engine::Node* FindButton(Engine::Node& in, const std::string& label) {
  for (const auto& child : in.Children()) {
    const auto* text = dynamic_cast<const Engine::Text*>(child.get());
    if (text && text->text == label && in.TheButton()) return &in;
    if (Engine::Node* found = FindButton(*child, label)) return found;
  }
  return nullptr;
}

// Moves the mouse there and clicks, as a player does: the frame after the next one has it done.
inline void Click(Dravo::View::Page* page, const std::string& label) {
  Engine::Node* button = page ? FindButton(*page->sheet, label) : nullptr;
  ASSERT_TRUE(button) << "there is no button " << label;
  Engine::SendMouse(button->Space()(button->Size() * 0.5f));
  Engine::SendMouseButton(false, true);
  Engine::SendMouseButton(false, false);
}
