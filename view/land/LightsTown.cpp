/*
 * Adds the lights of the town and answers which picture a house front shows. AddTown lays broad
 * glows over the room or the view, then goes through the props near the view: HousePicture names
 * the picture of a house, and AddFacade looks up its windows and lamps by that name. The table
 * behind this lookup is parsed once from a text resource.
 */
#include <charconv>
#include <map>

#include "engine/App.h"
#include "engine/Texture.h"
#include "sim/base/Vec.h"
#include "sim/combat/Hazards.h"
#include "sim/progress/Growth.h"
#include "sim/state/Prop.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/Lights.h"

// Evening in town: lit windows, lamps, and what falls out of them onto the street.
namespace Dravo::View {

namespace {

constexpr Color RoomGlow{0.4f, 0.336f, 0.24f}, Doorstep{0.3f, 0.15f, 0.075f};
constexpr Color LowSun{0.26f, 0.182f, 0.104f}, Night{0.04f, 0.048f, 0.096f};
constexpr Color PaneLight{0.5f, 0.4f, 0.25f}, Spill{0.3f, 0.18f, 0.084f};
constexpr Color LampHead{0.6f, 0.432f, 0.228f}, LampGround{0.42f, 0.2688f, 0.126f};

// Takes the first field off a line.
std::string_view TakeField(std::string_view& rest, char end) {
  // Without `end` in the text, find gives npos, and min turns that into the whole rest. "a;b"
  // gives "a" and leaves "b"; a further call gives "b" and leaves nothing.
  const size_t at = std::min(rest.find(end), rest.size());
  const std::string_view part = rest.substr(0, at);
  rest.remove_prefix(std::min(at + 1, rest.size()));
  return part;
}

}  // namespace

// Parsed on the first call and unchanged afterwards, so the returned reference stays valid. A line
// such as "home_a;1.5;2;0.8;1;l" gives the key home_a, a light at {1.5, 2} of size {0.8, 1}, and a
// lamp because of the l. Lines with a bad number or nothing after the fourth are skipped.
const std::vector<Lights::FacadeLight>& Lights::FacadeLightsOf(const std::string& house) {
  static const std::map<std::string, std::vector<FacadeLight>, std::less<>> all = [] {
    std::map<std::string, std::vector<FacadeLight>, std::less<>> panes;
    for (std::string_view text = Engine::FindBytes("facade_lights"); !text.empty();) {
      std::string_view line = Trim(TakeField(text, '\n'));
      const std::string_view key = TakeField(line, ';');
      float n[4]{};
      bool whole = true;
      for (float& value : n) {
        const std::string_view number = TakeField(line, ';');
        whole &= std::from_chars(number.data(), number.data() + number.size(), value).ec == std::errc{};
      }
      if (whole && !line.empty()) panes[std::string(key)].push_back({{n[0], n[1]}, {n[2], n[3]}, line[0] == 'l'});
    }
    return panes;
  }();
  static const std::vector<FacadeLight> none;
  const auto found = all.find(house);
  return found == all.end() ? none : found->second;
}

bool Lights::Indoors(const WorldState& w) {
  const Room* room = w.run.town ? w.CurRoom() : nullptr;
  return room && !room->interior.empty();
}

// The result is also the key for FacadeLightsOf, so the names built here must match those in its
// table.
std::string Lights::HousePicture(const WorldState& w, const Prop& p) {
  if (p.role == Prop::HomeFront) return "home_" + std::string(p.house);
  if (p.role != Prop::HouseFront) return {};
  return "fc_" + std::string(p.house) + (Town::LooksRich(*w.progress, p.house) ? "_2" : "_1");
}

void Lights::AddFacade(const Prop& house, const std::string& picture, double time) {
  const std::vector<FacadeLight>& all = FacadeLightsOf(picture);
  const Vec2 foot{house.pos.x, house.pos.y - house.half.y};
  for (size_t i = 0; i < all.size(); i++) {
    const FacadeLight& light = all[i];
    const float flicker = 1 + 0.05f * (Engine::Noise(2.3 * time, 7.1 * double(i) + house.id) - 0.5f);
    // A window of 1 by 1.6 gets 1.6 * 0.75 + 0.9 = 2.1.
    const float radius = light.lamp ? 2.2f : std::max(light.size.x, light.size.y) * 0.75f + 0.9f;
    Add(foot + light.at, radius * flicker, PaneLight);
    // Only low windows throw light onto the street, in front of the house's foot.
    const bool lightsStreet = !light.lamp && light.at.y < 2.6f;
    if (lightsStreet) Add(foot + Vec2{light.at.x, -0.7f}, 0.4f * light.size.x + 1.9f, Spill);
  }
}

void Lights::AddTown(const Moment& m) {
  const WorldState& w = m.w;
  const Vec2 c = m.view.Centre();
  const float halfHeight = m.view.h / 2, halfWidth = m.view.w / 2;
  if (Indoors(w)) {
    const Room& room = *w.CurRoom();
    Add(room.center + Vec2{0, 0.5f}, 0.72f * float(std::max(room.rect.w, room.rect.h)), RoomGlow);
    Add({room.center.x, float(room.rect.y)}, 4.2f, Doorstep);
  } else {
    // These two hang on the view and not on the world, so they move along with the camera.
    Add(c + Vec2{-0.95f * halfWidth, 0.35f * halfHeight}, 1.35f * halfWidth, LowSun);
    Add(c + Vec2{halfWidth, -0.5f * halfHeight}, 0.9f * halfWidth, Night);
  }
  for (const Prop* p : w.props) {
    // The margins are wide because a house's lights can lie far from its position.
    if (std::abs(p->pos.x - c.x) > halfWidth + 8 || std::abs(p->pos.y - c.y) > halfHeight + 9) continue;
    if (const std::string house = HousePicture(w, *p); !house.empty()) {
      AddFacade(*p, house, m.time);
    } else if (p->Lit()) {
      const float flicker = 1 + 0.06f * (m.Flicker(4, p->id) - 0.5f);
      const Vec2 foot{p->pos.x, p->pos.y - p->half.y};
      Add(foot + Vec2{0, 1.5f}, 2.6f * flicker, LampHead);
      Add(foot + Vec2{0, 0.1f}, 3.6f * flicker, LampGround);
    }
  }
}

}  // namespace Dravo::View
