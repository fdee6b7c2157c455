#pragma once
// Inside the engine only: what drawing, the pointer and the focus need of the tree.
#include <memory>
#include <vector>

#include "engine/Glyphs.h"
#include "engine/Ui.h"

namespace Engine {

class UiTree {
 public:
  static std::vector<std::unique_ptr<Canvas>> canvases;  // the lowest first

  static Affine SpaceIn(const Node& node, Vec2 parentSize) { return node.ToParent(parentSize); }
  static Vec2 SizeIn(const Node& node, Vec2 parentSize) { return node.SizeIn(parentSize); }
  static const TextLayout& LayoutOf(const Text& text);
  // Rows of a long page that are out of sight are skipped.
  static bool InView(const Node& parent, const Node& child) { return !parent.view || parent.view->Shows(child); }

  // The nodes from the hit one up to the root; empty when the pointer is on nothing.
  static std::vector<WeakRef<Node>> HitTest(Vec2 screen);
  static bool TakesClicks(const Node& node);
  static bool TakesInput(const Node& node);  // whether it is seen, and it and everything around it take input
  static void Click(Node& node);

  static void Notify(const WeakRef<Node>& node, void (Behaviour::*what)());
  static void NotifySeen(Node& root, void (Behaviour::*what)());  // everything in it that is seen

  static void ListButtons(Node& node, std::vector<Node*>& out);
  static void ListScrollViews(Node& node, std::vector<ScrollView*>& out);
  static bool CanFocus(const Node& node, const Node& page);

 private:
  static Node* HitIn(Node& node, const Affine& space, Vec2 size, Vec2 screen);
};

// The point of a box that a text is aligned to.
Vec2 PointOf(Align align, Vec2 size);

// What the pointer and the focus do in a frame, and how buttons show it.
void UpdatePointerAndFocus();
void TintButtons();
void ForgetPointerAndFocus();

}  // namespace Engine
