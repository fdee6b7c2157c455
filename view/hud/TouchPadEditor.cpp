/*
 * Lets the player drag and resize the touch controls, and keeps the layout in the store as text.
 * BeginEdit shows a dark ground, all controls and a row of buttons; from then on Update calls Edit
 * each frame to pick and drag. Changes act on the live controls at once but are written only by
 * EndEdit, through Save. Load reads the same text when the pad is made.
 */
#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/App.h"
#include "engine/Store.h"
#include "sim/base/Strings.h"
#include "view/hud/TouchPad.h"

namespace Dravo::View {

namespace {

constexpr float Smallest = 0.6f, Largest = 1.6f;

// As short as it can be said: 258, not 258.0.
std::string Short(float value, int decimals) {
  std::string text = Sim::Fixed(value, decimals);
  // Needs a text with a decimal point, so decimals must be at least 1: "100" would shrink to "1".
  // A tiny negative value such as -0.04 passes through "-0.0" and "-0" to "0".
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text == "-0" ? "0" : text;
}

bool Read(std::string_view text, float& value) {
  text = Sim::Trim(text);
  // from_chars takes no leading plus. It does take "inf" and "nan", which the last check refuses.
  // After a failure such as "12x" value may already be changed, so callers must not use it.
  if (text.starts_with('+')) text.remove_prefix(1);
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() && std::isfinite(value);
}

std::vector<std::string_view> Split(std::string_view text, char by) {
  std::vector<std::string_view> parts;
  // Keeps empty parts and returns at least one, so the first part can be read without a check:
  // "a;" gives "a" and "". The parts point into the text, which must outlive them.
  for (size_t end; (end = text.find(by)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

}  // namespace

// The layout has name, place and size of each control: "dodge:-138:158:1;". What does not parse leaves its control
// alone.
void TouchPad::Load() {
  const std::string stored = Engine::Stored("touch.layout", std::string());
  for (const std::string_view entry : Split(stored, ';')) {
    const std::vector<std::string_view> fields = Split(entry, ':');
    const auto it = std::find_if(controls.begin(), controls.end(),
                                 [&](const Control& c) { return ControlRows[int(c.id)].name == fields[0]; });
    float x = 0, y = 0, scale = 0;
    // The empty part after the last semicolon ends here too, as it has only one field.
    if (fields.size() != 4 || it == controls.end()) continue;
    if (!Read(fields[1], x) || !Read(fields[2], y) || !Read(fields[3], scale)) continue;
    // Set only once all three numbers have parsed, so an entry is taken whole or not at all. home
    // stays untouched for Reset.
    it->pos = {x, y};
    it->scale = Clamp(scale, Smallest, Largest);
  }
  for (const Control& control : controls) Place(control);
}

void TouchPad::Save() const {
  std::string text;
  for (const Control& c : controls) {
    text += std::string(ControlRows[int(c.id)].name) + ":" + Short(c.pos.x, 1) + ":" + Short(c.pos.y, 1) + ":" +
            Short(c.scale, 2) + ";";
  }
  Engine::Store("touch.layout", text);
  Engine::FlushStore();
}

void TouchPad::MakeEditor() {
  using namespace UiKit;
  dim = &Engine::MakeCanvas("Touch editor's ground", 60);
  Fill(dim->root, {0.05f, 0.03f, 0.02f, 0.85f}).takesHits = true;
  editor = &Engine::MakeCanvas("Touch editor", 62);
  Write(editor->root, "Drag the controls where your thumbs want them. Tap one, then make it bigger or smaller.",
        Body(30), Centred(1300, 90, 0, 120));
  // Four buttons 200 wide, 220 apart, at -330, -110, 110 and 330, are centred as a row.
  float x = -330;
  const auto button = [&](const char* label, std::function<void()> go) {
    UiKit::OnPress(Button(editor->root, label, Centred(200, 80, x, 0), 28), std::move(go));
    x += 220;
  };
  button("Smaller", [this] { Resize(-0.1f); });
  button("Bigger", [this] { Resize(0.1f); });
  button("Reset", [this] {
    for (Control& control : controls) {
      control.pos = control.home, control.scale = 1;
      Place(control);
    }
  });
  button("Done", [this] { EndEdit(); });
}

void TouchPad::BeginEdit(std::function<void()> done) {
  editDone = std::move(done);
  editing = true;
  picked = nullptr;
  if (!editor) MakeEditor();
  editor->root.Show(true);
  dim->root.Show(true);
  canvas.order = 61;  // between the dark ground and the editor's buttons
  canvas.root.Show(true);
  // editing must be set by now: it makes ShowControls show everything, whatever the game state
  // says.
  ShowControls({});
  for (const Control& control : controls) Place(control);
}

void TouchPad::Edit() {
  const float scale = std::max(canvas.Scale(), 0.01f);
  for (const Engine::Touch& finger : Engine::Touches()) {
    if (finger.phase == Engine::Phase::Began) {
      Control* nearest = nullptr;
      float best = 0;
      for (Control& control : controls) {
        const float far = Length(MiddleOf(control) - finger.pos);
        // Among overlapping controls the nearest middle wins. Sticks can be picked as well, unlike
        // in ButtonAt.
        if (far >= scale * 0.55f * control.disc->size.x * control.scale || (nearest && far >= best)) continue;
        nearest = &control, best = far;
      }
      if (nearest) picked = nearest;
      // A touch beside all controls ends the drag but leaves picked, so that Smaller and Bigger
      // still have their control.
      dragging = nearest ? finger.id : -1;
    } else if (finger.id == dragging && picked) {
      // Pixels to canvas units: 30 pixels at scale 1.5 move the control by 20.
      picked->pos += finger.moved * (1 / scale);
      Place(*picked);
    }
    if (finger.phase == Engine::Phase::Ended && finger.id == dragging) dragging = -1;
  }
  for (const Control& control : controls) {
    if (control.knob) continue;
    control.disc->color = &control == picked ? Color{0.9f, 0.6f, 0.25f, 0.9f} : Color{0.12f, 0.07f, 0.04f, 0.75f};
  }
}

void TouchPad::Resize(float by) {
  // With nothing picked yet, the dodge button is resized. The constructor adds it, so it is found.
  const auto roll =
      std::find_if(controls.begin(), controls.end(), [](const Control& c) { return c.id == ControlId::Dodge; });
  Control& control = picked ? *picked : *roll;
  control.scale = Clamp(control.scale + by, Smallest, Largest);
  Place(control);
}

void TouchPad::EndEdit() {
  editing = false;
  picked = nullptr;
  Save();
  editor->root.Show(false);
  dim->root.Show(false);
  canvas.order = 12;
  // Matches no situation, so the next ShowControls hides again what only the editor showed.
  shownFor = "none";
  for (Control& control : controls) control.lit = 0;
  canvas.root.Show(false);
  // Called last, when the state is stored and the editor is closed.
  if (editDone) editDone();
}

}  // namespace Dravo::View
