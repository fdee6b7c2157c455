#pragma once
#include <gtest/gtest.h>
#include <algorithm>
#include <cstdlib>
#include <string>
#include <string_view>

#include "engine/Input.h"
#include "view/pages/Pages.h"

// What a player presses, clicks and taps, and what he reads on the screen.

// While one of these exists, a game that starts takes itself for one on a phone or tablet.
class TouchDevice {
 public:
  explicit TouchDevice(bool isTouch = true) {
    if (isTouch) setenv("CINDERWAKE_TOUCH", "1", 1);
  }
  ~TouchDevice() { unsetenv("CINDERWAKE_TOUCH"); }
  TouchDevice(const TouchDevice&) = delete;
  TouchDevice& operator=(const TouchDevice&) = delete;
};

// Each of these is pressed and let go of within a frame; the game hears of it in the next one.
template <class KeyOrButton>
void Tap(KeyOrButton key) {
  Engine::Send(key, true);
  Engine::Send(key, false);
}
inline void ClickMouse() {
  Engine::Send(Engine::MouseButton::Left, true);
  Engine::Send(Engine::MouseButton::Left, false);
}
inline void ClickAt(Engine::Vec2 pixel) {
  Engine::SendMouse(pixel);
  ClickMouse();
}
inline void TapAt(Engine::Vec2 pixel, int64_t finger) {
  Engine::SendTouch(finger, Engine::Phase::Began, pixel);
  Engine::SendTouch(finger, Engine::Phase::Ended, pixel);
}

inline Engine::Node* FindButton(Engine::Node& in, std::string_view label) {
  for (const auto& child : in.Children()) {
    const auto* text = dynamic_cast<const Engine::Text*>(child.get());
    if (text && text->text == label && in.TheButton()) return &in;
    if (Engine::Node* found = FindButton(*child, label)) return found;
  }
  return nullptr;
}

inline const Engine::Node* FindNode(const Engine::Node& in, std::string_view name) {
  if (in.name == name) return &in;
  for (const auto& child : in.Children()) {
    if (const Engine::Node* found = FindNode(*child, name)) return found;
  }
  return nullptr;
}

inline const Engine::Node* FindWords(const Engine::Node& in, std::string_view words) {
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text == words) return &in;
  for (const auto& child : in.Children()) {
    if (const Engine::Node* found = FindWords(*child, words)) return found;
  }
  return nullptr;
}

// Whether one of the texts in the node, or the node itself, has exactly these words.
inline bool Reads(const Engine::Node& in, std::string_view words) {
  return FindWords(in, words) != nullptr;
}

// Clicks a button of the page by its label.
inline void Click(Dravo::View::Page* page, const std::string& label) {
  Engine::Node* button = page ? FindButton(*page->rootNode, label) : nullptr;
  ASSERT_TRUE(button) << "there is no button " << label;
  ClickAt(button->ScreenCentre());
}
