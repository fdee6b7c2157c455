/*
 * Lights the town for one frame. InTown first sets broad light: the glow of a room when Indoors,
 * otherwise low sun from the left and night from the right, sized to the view. It then goes
 * through the props near the view and puts light on house fronts, lamps and wells with At.
 * HouseKey turns a front into the key under which PanesOf finds its windows and lamps, in a table
 * that is read once. The time drives nothing but the flicker.
 */
#include <charconv>
#include <map>

#include "engine/App.h"
#include "engine/Texture.h"
#include "sim/base/Vec.h"
#include "sim/progress/Growth.h"
#include "sim/world/Prop.h"
#include "sim/world/Room.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/land/Lights.h"

// Evening in town: lit windows, lamps, and what falls out of them onto the street.
namespace Dravo::View {

namespace {

// The grade deepens the hue of bright light: these are paler than the amber that they give.
constexpr Color RoomGlow{0.36f, 0.36f, 0.33f}, Doorstep{0.16f, 0.15f, 0.12f};
constexpr Color LowSun{0.26f, 0.22f, 0.14f}, Night{0.04f, 0.048f, 0.096f};
constexpr Color PaneLight{0.5f, 0.48f, 0.3f}, Spill{0.66f, 0.54f, 0.3f};
constexpr Color LampHead{0.6f, 0.57f, 0.36f}, LampGround{0.42f, 0.38f, 0.25f};

// Takes the next part of a line off it.
std::string_view Next(std::string_view& rest, char end) {
  // Without the end mark the whole rest is taken and rest becomes empty, so a last line needs no
  // newline. "a;b" gives "a" and leaves "b".
  const size_t at = std::min(rest.find(end), rest.size());
  const std::string_view part = rest.substr(0, at);
  rest.remove_prefix(std::min(at + 1, rest.size()));
  return part;
}

}  // namespace

const std::vector<Lights::Pane>& Lights::PanesOf(const std::string& house) {
  static const std::map<std::string, std::vector<Pane>, std::less<>> all = [] {
    std::map<std::string, std::vector<Pane>, std::less<>> panes;
    for (std::string_view text = Engine::FindBytes("facade_lights"); !text.empty();) {
      std::string_view line = Trim(Next(text, '\n'));
      const std::string_view key = Next(line, ';');
      // A line is key, x, y, width, height and kind, parted by semicolons: "k;1;2;0.5;1;l" is a
      // lamp. A line with a bad number or no kind is left out.
      float n[4]{};
      bool whole = true;
      for (float& value : n) {
        const std::string_view number = Next(line, ';');
        whole &= std::from_chars(number.data(), number.data() + number.size(), value).ec == std::errc{};
      }
      if (whole && !line.empty()) panes[std::string(key)].push_back({{n[0], n[1]}, {n[2], n[3]}, line[0] == 'l'});
    }
    return panes;
  }();
  static const std::vector<Pane> none;
  const auto found = all.find(house);
  return found == all.end() ? none : found->second;
}

bool Lights::Indoors(const WorldState& w) {
  const Room* room = w.run.town ? w.CurRoom() : nullptr;
  return room && !room->interior.empty();
}

std::string Lights::HouseKey(const WorldState& w, const Prop& p) {
  if (p.role == Prop::HomeFront) return "home_" + std::string(p.house);
  if (p.role != Prop::HouseFront) return {};
  return "fc_" + std::string(p.house) + (Town::Lvl(*w.progress, p.house) ? "_2" : "_1");
}

void Lights::Panes(const Prop& house, const std::string& front, double time) {
  const std::vector<Pane>& panes = PanesOf(front);
  const Vec2 foot{house.pos.x, house.pos.y - house.half.y};
  float glass = 0;  // that faces the street
  for (size_t i = 0; i < panes.size(); i++) {
    const Pane& pane = panes[i];
    if (!pane.lamp && pane.at.y < LowWindow) glass += pane.size.x;
    // The index and the id shift the noise, so that panes do not flicker in step.
    const float n = 1 + 0.05f * (Engine::Noise(2.3 * time, 7.1 * double(i) + house.id) - 0.5f);
    // A window of 0.8 by 1.2 gets a radius of 0.75 * 1.2 + 0.9 = 1.8 before the flicker.
    At(foot + pane.at, (pane.lamp ? 2.2f : std::max(pane.size.x, pane.size.y) * 0.75f + 0.9f) * n, PaneLight);
  }
  // Light on the street grows with the joint width of the low windows: 2 tiles give half of Spill,
  // 4 or more all of it.
  At(foot + Vec2{0, -0.4f}, 3.4f, Mix({0, 0, 0}, Spill, Clamp01(glass / 4)), (house.half.x + 1.8f) / 3.4f);
}

void Lights::InTown(const WorldState& w, const Engine::Rect& view, double time) {
  const Vec2 c = view.Centre();
  const float up = view.h / 2, side = view.w / 2;
  if (Indoors(w)) {
    const Room& room = *w.CurRoom();
    At(room.center + Vec2{0, 0.5f}, 0.72f * float(std::max(room.rect.w, room.rect.h)), RoomGlow);
    At({room.center.x, float(room.rect.y)}, 4.2f, Doorstep);
  } else {
    At(c + Vec2{-0.95f * side, 0.35f * up}, 1.35f * side, LowSun);
    At(c + Vec2{side, -0.5f * up}, 0.9f * side, Night);
  }
  for (const Prop* p : w.props) {
    // Props up to 8 or 9 tiles outside the view are kept, as their light can still reach into it.
    if (std::abs(p->pos.x - c.x) > side + 8 || std::abs(p->pos.y - c.y) > up + 9) continue;
    if (const std::string house = HouseKey(w, *p); !house.empty()) {
      Panes(*p, house, time);
    } else if (p->Lit() || p->art == "well") {
      const float n = 1 + 0.06f * (Engine::Noise(4 * time, p->id) - 0.5f);
      const Vec2 foot{p->pos.x, p->pos.y - p->half.y};
      At(foot + Vec2{0, 1.5f}, 2.6f * n, LampHead);
      At(foot + Vec2{0, 0.1f}, 3.6f * n, LampGround);
    }
  }
}

}  // namespace Dravo::View
