#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/Input.h"
#include "view/pages/Pages.h"

// What a player's hands do.

// Presses a key for one frame; the next one sees it.
template <class KeyOrButton>
void Tap(KeyOrButton key) {
  Engine::Send(key, true);
  Engine::Send(key, false);
}

inline Engine::Node* FindButton(Engine::Node& in, std::string_view label) {
  for (const auto& child : in.Children()) {
    const auto* text = dynamic_cast<const Engine::Text*>(child.get());
    if (text && text->text == label && in.TheButton()) return &in;
    if (Engine::Node* found = FindButton(*child, label)) return found;
  }
  return nullptr;
}

inline bool Reads(const Engine::Node& in, std::string_view words) {
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text == words) return true;
  return std::any_of(in.Children().begin(), in.Children().end(),
                     [&](const auto& child) { return Reads(*child, words); });
}

// Moves the mouse there and clicks, as a player does: the frame after the next one has it done.
inline void Click(Dravo::View::Page* page, const std::string& label) {
  Engine::Node* button = page ? FindButton(*page->rootNode, label) : nullptr;
  ASSERT_TRUE(button) << "there is no button " << label;
  Engine::SendMouse(button->ScreenCentre());
  Engine::SendMouseButton(false, true);
  Engine::SendMouseButton(false, false);
}
