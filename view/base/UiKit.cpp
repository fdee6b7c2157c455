#include "view/base/UiKit.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Gauge.h"
#include "sim/content/HeroDef.h"
#include "view/base/Words.h"

namespace Dravo::View::UiKit {

// === For touch devices

float LetterSize() {
  // A tablet's screen is larger than a phone's, and not as wide for its height.
  const bool phone = float(Engine::TheScreen().w) > 1.7f * float(Engine::TheScreen().h);
  return phone ? 25 : 21.5f;
}

float ScaleOnPage(const Node& node) {
  return Length(node.ToScreen().up) / Engine::UnitScale();
}

Vec2 SafeArea() {
  return Vec2{float(Engine::TheScreen().w), float(Engine::TheScreen().h)} / Engine::UnitScale() - Edge() * 2;
}

Picture& GrowForTouch(Picture& card, float most) {
  if (!Engine::IsTouchDevice()) return card;
  const Engine::Screen& screen = Engine::TheScreen();
  const float whole = float(screen.h) / Engine::UnitScale();
  const Vec2 room{SafeArea().x, whole - 40}, size = card.Size();
  const float fits = std::max(std::min({room.x / size.x, room.y / size.y, most}), 1.f);
  card.scale = {fits, fits};
  // Centred in what the system's own bars leave free, as far as the whole card stays on the screen.
  const float up = (screen.safe.y + screen.safe.h / 2) / Engine::UnitScale() - whole / 2,
              rest = (whole - fits * size.y) / 2;
  card.pos.y += Clamp(up, -rest, rest);
  return card;
}

// === Text

Text& WritePlain(Node& parent, std::string text, const Lettering& type, const Spot& spot, Align align) {
  Text& label = AddAt<Text>(parent, "Text", spot);
  label.text = std::move(text), label.font = type.font, label.color = type.color, label.align = align;
  label.wordGap = type.wordGap;
  label.fontSize = label.maxSize = type.size, label.minSize = std::max(type.size * 2 / 3, 12);
  if (Engine::IsTouchDevice())
    label.readableSize = int(std::ceil(LetterSize() / std::max(ScaleOnPage(parent), 0.1f) - 0.05f));
  label.bestFit = label.cutLines = true;
  label.wrap = label.text.find(' ') != std::string::npos;  // a single word shrinks, it never breaks
  return label;
}

Text& Write(Node& parent, std::string text, const Lettering& type, const Spot& spot, Align align) {
  Text& label = WritePlain(parent, std::move(text), type, spot, align);
  label.effects.push_back({Soot, {1.2f, -1.2f}});
  return label;
}

Text& Outline(Text& text, Vec2 offset, Color color) {
  text.effects = {{color, offset}};
  return text;
}

// === Pictures

Picture& Fill(Node& parent, Color color, const Sprite* sprite) {
  Picture& picture = parent.Add<Picture>("Fill");
  picture.Stretch();
  picture.color = color, picture.sprite = sprite;
  return picture;
}

Picture& Draw(Node& parent, std::string_view sprite, const Spot& spot, Color color) {
  Picture& picture = AddAt<Picture>(parent, std::string(sprite), spot);
  picture.sprite = Art::Get(sprite), picture.color = color;
  picture.enabled = picture.sprite != nullptr;
  return picture;
}

Picture& Box(Node& parent, const Spot& spot, Color color) {
  Picture& box = AddAt<Picture>(parent, "Box", spot);
  box.color = color;
  return box;
}

Picture& Symbol(Node& parent, std::string_view sprite, const Spot& spot, Color color) {
  Picture& sign = Draw(parent, sprite, spot, color);
  sign.keepAspect = true;
  return sign;
}

Picture& Icon(Node& parent, std::string_view sprite, const Spot& spot, Color color) {
  Node& box = AddAt(parent, "Icon", spot);
  Picture& icon = AddAt<Picture>(box, std::string(sprite), Centred(spot.size.x, spot.size.y));
  icon.color = color;
  ChangeIcon(icon, sprite.empty() ? nullptr : Art::Get(sprite));
  return icon;
}

static void SetIcon(Picture& icon, const Sprite* sprite, Vec2 largest) {
  icon.sprite = sprite;
  icon.enabled = sprite != nullptr;
  if (!sprite) return;
  const Vec2 box = icon.Parent()->size;
  const auto fits = [&](float w, float h) { return std::min(box.x / w, box.y / h); };
  // A scale just short of a whole number is rounded up: the picture then reaches a little over its box.
  const float room = fits(sprite->w, sprite->h),
              whole = std::floor(fits(std::max(sprite->w, largest.x), std::max(sprite->h, largest.y)) + 0.12f);
  icon.size = Vec2{sprite->w, sprite->h} * (room < 1 ? room : std::max(whole, 1.f));
}

void ChangeIcon(Picture& icon, const Sprite* sprite) {
  SetIcon(icon, sprite, {});
}

Picture& ItemIcon(Node& parent, std::string_view sprite, const Spot& spot, Color color) {
  constexpr Vec2 longestGun{33, 21}, largestItem{22, 21};  // pixels of their pictures
  const Sprite* found = Art::TryGet(sprite);
  Picture& icon = Icon(parent, found ? sprite : "ui_slot", spot, color);
  if (found) SetIcon(icon, found, sprite.starts_with("wp_") ? longestGun : largestItem);
  return icon;
}

void FitFigure(Picture& figure, Vec2 box) {
  if (!figure.sprite) return;
  const Sprite& s = *figure.sprite;
  float k = std::min(box.x / s.visible.w, box.y / s.visible.h);
  if (k > 2) k = std::floor(k + 0.12f);  // when pixels are this large, one sees that some are larger than others
  figure.size = Vec2{s.w, s.h} * k;
  figure.pos = Vec2{s.w / 2 - s.visible.Centre().x, s.h / 2 - s.visible.Centre().y} * k;
}

Engine::ScrollView& Scroll(Node& parent, const Spot& spot, float length) {
  Engine::ScrollView& view = AddAt<Engine::ScrollView>(parent, "Scroll", spot);
  view.content.size.y = length;
  view.fade = 24;
  return view;
}

Engine::ScrollView& ScrollPage(Node& root, float y, Vec2 size) {
  if (!Engine::IsTouchDevice()) return Scroll(root, FromTop(y, size.x, size.y), size.y);
  const float fits = std::min(SafeArea().x / size.x, 1.25f), high = (root.Size().y - y - Edge().y) / fits;
  Engine::ScrollView& view = Scroll(root, FromTop(y, size.x, high), high);
  view.scale = {fits, fits};
  return view;
}

void ShowWholeRows(Engine::ScrollView& view) {
  const float room = view.Size().y;
  float& length = view.content.size.y;
  if (length <= room) return;
  const auto& rows = view.content.Children();
  const auto nextFrom = [&](float y) {  // where the first row begins that lies below
    float next = length;
    for (const auto& row : rows) {
      if (-row->pos.y >= y) next = std::min(next, -row->pos.y);
    }
    return next;
  };
  float last = 0;
  for (const auto& row : rows) {
    const float end = row->size.y - row->pos.y;
    if (end <= room - view.fade) last = std::max(last, end);
  }
  view.size.y = std::min(nextFrom(last) + view.fade, room);
  length = std::max(length, nextFrom(length - view.size.y + view.fade) - view.fade + view.size.y);
}

// === Surfaces

// Light on the upper part, shade on the lower one, and a shadow on what lies behind: each by its opacity.
static void Polish(Picture& picture, float light, float shade, float shadow, float drop) {
  Node& finish = picture.Add("Finish");
  finish.Stretch(4);
  finish.clips = true;
  const auto fade = [&](float from, float to, bool down, Color color) {
    Picture& layer = finish.Add<Picture>("Fade");
    layer.anchorMin = {0, from}, layer.anchorMax = {1, to}, layer.size = {0, 0};
    layer.sprite = Art::Sky(), layer.color = color;
    if (down) layer.scale.y = -1;
  };
  fade(0.45f, 1, true, {1, 0.95f, 0.8f, light});
  fade(0, 0.5f, false, {0, 0, 0, shade});
  picture.effects.push_back({{0, 0, 0, shadow}, {0, -drop}, false});
}

void PolishPanel(Picture& picture) {
  Polish(picture, 0.07f, 0.22f, 0.4f, 4);
}

// A nine-slice picture: its corners keep their size, its edges and its middle are stretched.
static Picture& Sliced(Node& parent, std::string_view sprite, const Spot& spot, float borders, Color plain) {
  Picture& picture = Draw(parent, sprite, spot);
  picture.mode = Picture::Mode::Sliced, picture.borderScale = borders;
  if (!picture.sprite) picture.enabled = true, picture.color = plain;
  return picture;
}

Picture& Panel(Node& parent, const Spot& spot, float alpha) {
  Picture& panel = Sliced(parent, "ui_panel9", spot, 1, {0.09f, 0.05f, 0.03f, 0.97f});
  panel.color.a *= alpha;
  PolishPanel(panel);
  return panel;
}

// A nine-slice picture whose middle repeats, at two pixels to a unit, like all pictures that are painted for pages.
static Picture& Material(Node& parent, std::string_view sprite, const Spot& spot, Color plain) {
  Picture& picture = Sliced(parent, sprite, spot, 0.5f, plain);
  picture.repeats = true;
  return picture;
}

Picture& Boards(Node& parent, const Spot& spot) {
  Picture& boards = Material(parent, "ui_sign9", spot, Leather);
  PolishPanel(boards);
  return boards;
}

Picture& PaperSheet(Node& parent, const Spot& spot) {
  Picture& sheet = Material(parent, "ui_sheet9", spot, {0.92f, 0.86f, 0.73f, 1});
  sheet.effects.push_back({{0, 0, 0, 0.45f}, {3, -5}, false});
  // A tall card is pinned with one tack in the middle, a wide one at its corner, a large sheet at both corners.
  const bool large = spot.size.x > 360 && spot.size.y > 200, tall = spot.size.y > spot.size.x;
  const float aside = large ? spot.size.x / 2 - 24 : tall ? 0 : spot.size.x / 2 - 14, low = large ? 12 : 3;
  Draw(sheet, "ui_tack", FromTop(low, 16, 18, aside));
  if (large) Draw(sheet, "ui_tack", FromTop(low, 16, 18, -aside));
  return sheet;
}

Picture& Book(Node& parent, const Spot& spot) {
  constexpr float rim = 24;
  Picture& cover = Material(parent, "ui_cover9", spot, Leather);
  cover.effects.push_back({{0, 0, 0, 0.5f}, {4, -6}, false});
  const Vec2 leaf{spot.size.x / 2 - rim, spot.size.y - 2 * rim};
  Picture& right = Material(cover, "ui_leaf9", {Right, {-rim, 0}, leaf}, UiKit::Paper);
  right.pivot = Left, right.scale.x = -1;
  Material(cover, "ui_leaf9", {Left, {rim, 0}, leaf}, UiKit::Paper);
  return cover;
}

Picture& Button(Node& parent, std::string label, const Spot& spot, int size) {
  const bool tall = spot.size.y > 300;
  Picture& button = Sliced(parent, tall ? "ui_card9" : "ui_btn9", spot, tall ? 1.6f : 1.3f, Leather);
  button.effects.push_back({Brass, {2, 2}});
  Polish(button, 0.16f, 0.34f, 0.55f, 6);
  if (!label.empty()) {
    Text& text = Write(button, std::move(label), Label(size), Centred(spot.size.x - 16, spot.size.y));
    text.wrap = false, text.minSize = 10;
  }
  return button;
}

void LabelColor(Picture& button, Color color) {
  for (const auto& child : button.Children()) {
    if (Text* text = dynamic_cast<Text*>(child.get())) text->color = color;
  }
}

void MarkChosen(Picture& card, bool on) {
  card.effects[0] = on ? Engine::Effect{ChosenRim, {5, 5}} : Engine::Effect{OpenRim, {2, 2}};
}

Picture& Inset(Node& parent, const Spot& spot, Color color, Color rim, float wide) {
  Picture& plate = Box(parent, spot, color);
  plate.effects.push_back({rim, {wide, wide}});
  Picture& shade = plate.Add<Picture>("Shade");
  shade.anchorMin = {0, 1}, shade.anchorMax = {1, 1}, shade.pivot = Bottom, shade.scale.y = -1;  // hangs down
  shade.size = {0, std::min(spot.size.y / 2, 26.f)};
  shade.sprite = Art::Sky(), shade.color = {0, 0, 0, 0.45f};
  return plate;
}

static Picture& Frame(Node& parent, const Spot& spot, Color ground, Color rim) {
  Picture& frame = Inset(parent, spot, ground, rim);
  frame.clips = true;
  return frame;
}
// Puts a figure's head and shoulders on the lower edge of a frame, scaled by a whole number. A small frame shows the
// face alone.
static void AddBust(Picture& frame, const Sprite* bust) {
  if (!bust) return;
  const float room = std::min(frame.size.x, frame.size.y),
              side = bust->w * std::max(std::floor(room / bust->w + 0.4f), 1.f);
  Box(frame, side > 1.2f * room ? Centred(side, side) : FromBottom(0, side, side), {}).sprite = bust;
}
static void AddFigure(Picture& frame, const Sprite* figure) {
  if (!figure) return;
  const Vec2 room = frame.size;
  Picture& who = Box(frame, Centred(0, 0), {});
  who.sprite = figure;
  FitFigure(who, room * 0.92f);
  // A figure that would be tiny is shown at twice its size and cut off. Of a tall one the upper part is seen, of a low
  // animal the middle.
  if (who.size.x >= 2 * figure->w || figure->visible.h > 0.85f * room.y) return;
  const float above = figure->visible.y + figure->visible.h - figure->h / 2, half = room.y / 2;
  who.size = Vec2{figure->w, figure->h} * 2;
  who.pos.x = 2 * (figure->w / 2 - figure->visible.Centre().x);
  who.pos.y = figure->visible.h < half ? 2 * (figure->h / 2 - figure->visible.Centre().y) : half - 4 - 2 * above;
}
// Light from below, so that dark coats stand out from the ground.
static Picture& Lit(Picture& frame) {
  Fill(frame, {0.75f, 0.45f, 0.22f, 0.4f}, Art::Sky());
  return frame;
}

Picture& FigureFrame(Node& parent, const Spot& spot, const Sprite* figure, Color rim) {
  Picture& frame = Lit(Frame(parent, spot, Recess, rim));
  AddFigure(frame, figure);
  return frame;
}

Picture& Portrait(Node& parent, const Spot& spot, const Sim::HeroDef& rider, Color rim) {
  Picture& frame = Lit(Frame(parent, spot, Recess, rim));
  AddBust(frame, Art::Get("ui_head_" + rider.sprite + "H1"));
  return frame;
}

Picture& RiderStage(Node& parent, const Spot& spot, float pixel) {
  Picture& stage = Box(parent, spot, Ink);
  stage.effects.push_back({Ink, {2, 2}});
  Node& view = AddAt(stage, "View", Centred(spot.size.x / pixel, spot.size.y / pixel));
  view.scale = {pixel, pixel};
  view.clips = true;
  Draw(view, "ride_desert_sky", FromBottom(-33, 427, 240, 67));
  Draw(view, "ride_desert_far", FromBottom(-33, 427, 133, 67));
  Box(view, FromBottom(2, 87, 15), {0.1f, 0.04f, 0.02f, 0.75f}).sprite = Art::Glow();
  return Box(view, FromBottom(0, 140, 140), {});
}

Picture& HostPortrait(Node& parent, const Spot& spot, const Sprite& bust) {
  constexpr float times = 3;
  Picture& frame = Lit(Frame(parent, spot, Recess, Brass));
  const Engine::Rect& seen = bust.visible;
  Picture& who = Box(frame, FromBottom(-times * seen.y, times * bust.w, times * bust.h), {});
  who.pos.x = times * (bust.w / 2 - seen.Centre().x);
  who.sprite = &bust;
  return frame;
}

Picture& Mugshot(Node& parent, const Spot& spot, const Sim::EnemyDef& who, Color rim) {
  const Sprite* printed = Art::TryGet("pt_" + std::string(who.animal ? who.sprite : Art::PersonName(who.sprite)));
  Picture& frame = Frame(parent, spot, {0.8f, 0.71f, 0.52f, 1}, rim);
  printed ? AddBust(frame, printed) : AddFigure(frame, FrontView(who.sprite));
  return frame;
}

Picture& Slot(Node& parent, const Spot& spot, std::string_view sprite, Color rim) {
  Picture& slot = Inset(parent, spot, Tile, rim);
  ItemIcon(slot, sprite, Centred(spot.size.x - 12, spot.size.y - 12));
  return slot;
}

// === What pages have in common

void LamplitWall(Node& root) {
  Picture& wall = Material(root, "ui_wall", Centred(0, 0), {0.09f, 0.045f, 0.03f, 1});
  wall.Stretch();
  Picture& lamp = Fill(root, {0.9f, 0.45f, 0.15f, 0.2f}, Art::Sky());
  lamp.scale.y = -1;
  Fill(root, {0, 0, 0, 0.5f}, Art::Vignette());
}

void Dim(Node& root, float alpha) {
  Fill(root, {0.02f, 0.01f, 0.005f, alpha});
}

void OnClickOutside(Node& root, float alpha, std::function<void()> close) {
  OnPointer(Fill(root, {0.02f, 0.01f, 0.005f, alpha})).click = std::move(close);
}

void Heading(Node& parent, std::string text, float y, float x, float w) {
  Write(parent, std::move(text), Label(28, Brass), At(x, y, w, 40));
  Draw(parent, "ui_rule", At(x + (w - 384) / 2, y + 40, 384, 32), {1, 1, 1, 0.9f});
}

Picture& Card(Node& root, float w, float h, std::function<void()> close) {
  Dim(root);
  Picture& card = GrowForTouch(Boards(root, Centred(w, h)));
  OnPressBack(Button(card, "X", At(w - 78, 30, 52, 52), 28), std::move(close)).TheButton()->focusOrder = 2;
  return card;
}

Text& Stamp(Node& paper, std::string word, int size, const Spot& spot) {
  Text& stamp = WritePlain(paper, std::move(word), Headline(size, {0.7f, 0.12f, 0.1f, 0.9f}), spot);
  stamp.pivot = Middle, stamp.angle = 14;
  stamp.effects.push_back({{0.93f, 0.86f, 0.7f, 0.8f}, {2, 2}});
  return stamp;
}

float StatGrid(Node& parent, Vec2 topLeft, const Sim::WeaponDef& weapon, int font, float column, float label, float row,
               float forge) {
  const auto cells = Sim::Gauge::Cells(weapon, forge);
  const float height = float((cells.size() + 1) / 2) * row;
  Node& grid = AddAt(parent, "StatGrid", {TopLeft, topLeft, {2 * column, height}});
  const int dots = int(std::nearbyint(float(font) * 1.55f));
  for (size_t i = 0; i < cells.size(); i++) {
    const float x = float(i % 2) * column, y = float(i / 2) * row;
    WritePlain(grid, cells[i].first, Body(font, Straw), At(x, y, label, row), Align::MiddleLeft);
    Text& marks = WritePlain(grid, Sim::Gauge::Dots(cells[i].second, dots), Body(font, {}),
                             At(x + label, y, column - label, row), Align::MiddleLeft);
    marks.wrap = marks.bestFit = marks.cutLines = false;
  }
  return height;
}

// A margin beside the part of a phone's screen that the system keeps for itself, in units of a page.
static float MarginBeside(float pixels) {
  return std::max(28.f, pixels / Engine::UnitScale() + 8);
}

Vec2 Edge() {
  const Engine::Screen& screen = Engine::TheScreen();
  const float w = float(screen.w), h = float(screen.h), scale = Engine::UnitScale();
  if (w <= 0 || h <= 0) return {24, 24};
  if (!Engine::IsTouchDevice()) {
    constexpr float inches = 0.3f / 2.54f;  // 3 mm
    const float margin = std::max(24.f, (screen.dpi > 1 ? screen.dpi : 96) * inches / scale);
    return {margin, margin};
  }
  const Engine::Rect& safe = screen.safe;
  return {MarginBeside(std::max(safe.x, w - safe.x - safe.w)), MarginBeside(std::max(safe.y, h - safe.y - safe.h))};
}

Engine::Rect OnScreen(const Node& node) {
  const Engine::Affine space = node.ToScreen();
  const Vec2 low = space({0, 0}), high = space(node.Size());
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float UpperEdge() {
  if (!Engine::IsTouchDevice()) return Edge().y;
  const Engine::Screen& screen = Engine::TheScreen();
  return MarginBeside(float(screen.h) - screen.safe.y - screen.safe.h);
}

Color RarityColor(Sim::Rarity rarity) {
  return Art::ColorOf(Sim::Content::RarityColor(rarity));
}

const Sprite* FrontView(std::string_view figure) {
  if (const std::string_view name = Art::PersonName(figure); !name.empty()) return Art::Char(name, Down, Art::Stand);
  const std::string key(figure);
  for (const char* pose : {"_front_idle_0", "_0", ""}) {
    if (const Sprite* found = Art::TryGet(key + pose)) return found;
  }
  return nullptr;
}

std::string WithCommas(int number) {
  std::string text = std::to_string(number);
  for (int at = int(text.size()) - 3; at > 0; at -= 3) text.insert(size_t(at), ",");
  return text;
}

std::string Money(int gold) {
  return "$" + std::to_string(gold);
}

std::string PaperDollars(int amount) {
  return std::string(Words::Banknote) + " " + std::to_string(amount);
}

std::string Clock(int seconds) {
  return std::to_string(seconds / 60) + (seconds % 60 < 10 ? ":0" : ":") + std::to_string(seconds % 60);
}

}  // namespace Dravo::View::UiKit
