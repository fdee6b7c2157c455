#include "view/pages/TrailMap.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/App.h"
#include "engine/Pack.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// === Where things lie on the sheet, measured from its middle

struct Layout {
  Engine::Vec2 size{1320, 800};
  std::map<std::string, Spot, std::less<>> places;
};

const Layout& TheLayout() {
  static const Layout layout = [] {
    Layout l;
    std::istringstream lines{std::string(Engine::FindBytes("map_layout"))};
    for (std::string line; std::getline(lines, line);) {
      if (line.starts_with('#')) continue;
      std::istringstream words(line);
      words.imbue(std::locale::classic());
      std::string name;
      Engine::Vec2 at, size;
      if (!(words >> name >> at.x >> at.y)) continue;
      if (name == "size") l.size = at;
      if (words >> size.x >> size.y) l.places[name] = Centred(size.x, size.y, at.x, at.y);
    }
    for (auto& [name, spot] : l.places) spot.pos = {spot.pos.x - l.size.x / 2, l.size.y / 2 - spot.pos.y};
    return l;
  }();
  return layout;
}

const Spot* Find(const std::string& name) {
  const auto it = TheLayout().places.find(name);
  return it == TheLayout().places.end() ? nullptr : &it->second;
}

constexpr Color Ground{0.94f, 0.85f, 0.66f, 1};  // of the paper

constexpr std::pair<const char*, const char*> Names[] = {
    {"home", "Dusty Hollow"},       {"desert", "Muerto Desert"},     {"town", "Perdition"},
    {"forest", "Bitterroot Woods"}, {"plantation", "Magnolia Hall"}, {"city", "St. Louis"},
    {"mine", "Lucky Strike Mine"},  {"canyon", "Diablo Canyon"},     {"bayou", "Bayou Noir"},
    {"fort", "Fort Defiance"},      {"outskirts", "The Hollow Road"}};
constexpr std::pair<const char*, const char*> Ways[] = {
    {"home", "desert"},       {"desert", "town"},     {"desert", "mine"},   {"town", "forest"},
    {"forest", "plantation"}, {"plantation", "city"}, {"mine", "canyon"},   {"canyon", "bayou"},
    {"bayou", "fort"},        {"city", "outskirts"},  {"fort", "outskirts"}};

// On one trail or the other: not where they part, and not where they meet.
bool OnATrail(const std::string& key) {
  return key != TrailMap::Home && key != Sim::Content::FinalKey && Sim::Content::BiomeByKey(key).stage >= 1;
}

}  // namespace

Engine::Vec2 TrailMap::Size() {
  return TheLayout().size;
}

TrailMap::TrailMap(Node& parent, const Sim::Progress& record, Trail what, Engine::Vec2 middle, float scale)
    : progress(record), trail(std::move(what)) {
  const Engine::Vec2 size = Size();
  sheet = &UiKit::AddAt(parent, "TrailMap", Centred(size.x, size.y, middle.x, middle.y));
  sheet->scale = {scale, scale};
  Draw(*sheet, "map_paper", Centred(size.x, size.y, 9, -12), {0, 0, 0, 0.5f});
  Draw(*sheet, "map_paper", Centred(size.x, size.y)).takesHits = true;  // a click on it is none beside it
  WritePlain(*sheet, "The Trail", Hand(34, Ink), Centred(380, 70, 218 - size.x / 2, size.y / 2 - 96)).angle = 3;
  for (const auto& [from, to] : Ways) Road(from, to);
  for (const auto& [key, name] : Names) Stop(key, name);
  Markers();
  for (const auto& [key, name] : Names) {
    if (const Spot* spot = Find(std::string("map_bio_") + key)) Listen(key, *spot);
  }
  Update();
}

TrailMap::Look TrailMap::LookOf(const std::string& key) const {
  const bool last = key == Sim::Content::FinalKey;
  Look look;
  look.drawn = !last || progress.FinalKnown();
  look.known = key == Home || last || Has(trail.options, key) || Has(trail.path, key) || trail.known(key);
  if (!OnATrail(key)) return look;
  const bool second = Sim::Content::OnSecondTrail(key);
  const auto ridden = std::find_if(trail.path.rbegin(), trail.path.rend(), OnATrail);
  look.faded = ridden != trail.path.rend() && Sim::Content::OnSecondTrail(*ridden) != second;
  look.sealed = second && !progress.SecondTrailOpen();
  if (look.sealed) look.known = false, look.faded = true;
  return look;
}

bool TrailMap::Ridden(const std::string& from, const std::string& to) const {
  const auto at = std::find(trail.path.begin(), trail.path.end(), to);
  return at != trail.path.end() && (at == trail.path.begin() ? from == Home : from == at[-1]);
}

void TrailMap::Road(const std::string& from, const std::string& to) {
  const Spot* spot = Find("map_way_" + from + "_" + to);
  const Look look = LookOf(to);
  if (!spot || !look.drawn) return;
  const bool ridden = Ridden(from, to);
  const bool dim = look.faded || !look.known || (to == Sim::Content::FinalKey && LookOf(from).faded);
  Draw(*sheet, (ridden ? "map_rid_" : "map_way_") + from + "_" + to, *spot, {1, 1, 1, ridden ? 1 : dim ? 0.38f : 0.9f});
}

void TrailMap::Stop(const std::string& key, const char* name) {
  const Spot* spot = Find("map_bio_" + key);
  const Look look = LookOf(key);
  if (!spot || !look.drawn) return;
  const auto& [x, y] = spot->pos;
  const float alpha = look.faded ? 0.4f : 1;
  const auto option = std::find(trail.options.begin(), trail.options.end(), key);
  const bool offered = option != trail.options.end() && !look.sealed;
  const float most = Size().x / 2 - 24 - 128;  // within the drawn frame
  // Its name lies below.
  Picture& ring = Draw(*sheet, "map_ring", Centred(248, 152, Clamp(x, -most, most), y + 16));
  Picture& drawing = look.known ? Draw(*sheet, "map_bio_" + key, *spot, {1, 1, 1, alpha})
                                : Draw(*sheet, "map_unknown", Centred(130, 110, x, y), {1, 1, 1, 0.85f * alpha});
  if (look.known) {
    // Written large, a name takes two lines.
    const float below = y - spot->size.y / 2;
    const Spot place =
        Engine::IsTouchDevice() ? Centred(256, 80, Clamp(x, -most, most), below - 44) : Centred(236, 36, x, below - 20);
    const Align align = Engine::IsTouchDevice() ? Align::UpperCentre : Align::MiddleCentre;
    Text& label = WritePlain(*sheet, name, Hand(20, Ink.Fade(alpha)), place, align);
    // A long one keeps its line where there is room to its left, and stays on the paper at the right.
    const float wide = label.PreferredWidth() * float(std::max(label.least, 20)) / 20;
    if (!Engine::IsTouchDevice()) {
      label.pos.x -= std::max(0.f, x + wide / 2 + 46 - Size().x / 2);
    } else if (wide > 256 && wide < 310 && x < -150) {
      label.size.x = wide + 6, label.pos.x -= (wide - 256) / 2 + 12;
    }
    Shadow(label, {4, 3}, Ground).lineSpacing = 0.75f;
  }
  if (offered) {
    const std::string number = "[" + std::to_string(option - trail.options.begin() + 1) + "]";
    WritePlain(*sheet, number, Title(28, InkRed), Centred(70, 40, x - 92, y + 100));
  }
  places[key] = {spot->pos, &ring, &drawing, offered, trail.pickable(key) && !look.sealed};
}

void TrailMap::Markers() {
  if (const auto it = places.find(trail.bounty); it != places.end()) {
    Picture& poster = Draw(*sheet, "map_wanted", Centred(86, 112, it->second.at.x + 80, it->second.at.y + 84));
    poster.angle = -8;
    Text& wanted = WritePlain(poster, "WANTED", Poster(18, InkRed), FromTop(13, 78, 22));
    wanted.name = "Printed", wanted.minSize = 8, wanted.least = 0;
  }
  const auto it = places.find(trail.here);
  if (it == places.end()) return;
  const Engine::Vec2 at = it->second.at;
  const float half = Find("map_bio_" + trail.here)->size.y / 2;
  const bool above = trail.here == Home || at.y - half - 58 < 60 - Size().y / 2;
  const float clear = trail.bounty == trail.here ? 124 : 68;  // of his poster, or of the ring
  const float y = above ? at.y + half + clear : at.y - half - 58;
  here = &Draw(*sheet, "map_here", Centred(44, 44, at.x - 82, y));
  Text& words = WritePlain(*sheet, "you are here", Hand(18, InkRed), Centred(190, 40, at.x + 43, y), Align::MiddleLeft);
  const bool onRoad = std::any_of(std::begin(Ways), std::end(Ways), [&](const auto& way) {
    const Spot* road = Find(std::string("map_way_") + way.first + "_" + way.second);
    return road && LookOf(way.second).drawn && std::abs(road->pos.x - at.x) < road->size.x / 2 &&
           std::abs(road->pos.y - y) < road->size.y / 2;
  });
  if (!onRoad) return;
  const float wide = words.PreferredWidth() * float(std::max(words.least, 18)) / 18;
  const float aside = wide - 28;  // they end left of it
  here->pos.x -= aside, words.pos.x -= aside;
}

void TrailMap::Listen(const std::string& key, const Spot& spot) {
  const auto it = places.find(key);
  if (it == places.end() || !it->second.pickable) return;
  Picture& touch = Box(*sheet, Centred(spot.size.x + 10, spot.size.y + 44, spot.pos.x, spot.pos.y - 14), {0, 0, 0, 0});
  touch.takesHits = true;
  Pointer& pointer = touch.Attach<Pointer>();
  pointer.enter = [this, key] {
    if (hover == key) return;
    hover = key;
    if (onHover) onHover(key);
  };
  pointer.exit = [this, key] {
    if (hover != key) return;
    hover.clear();
    if (onHover) onHover("");
  };
  touch.MakeButton().onClick = [this, key] {
    if (onPick) onPick(key);
  };
}

void TrailMap::Update() {
  const double now = Engine::Now();
  const float step = 0.6f * std::max(Engine::Delta(), 0.001f);
  for (const auto& [key, place] : places) {
    const bool pointed = key == hover && place.pickable, chosen = key == selected;
    place.ring->Show(place.offered || pointed || chosen);
    const float pulse = Wave(now, 4.2, 0.01 * place.at.x) * 0.5f + 0.5f;
    place.ring->color.a = pointed || chosen ? 1 : 0.55f + 0.35f * pulse;
    const float size = pointed ? 1.04f : chosen || !place.offered ? 1 : 1 + 0.025f * pulse;
    place.ring->scale = {size, size};
    const float grown = Engine::MoveTowards(place.drawing->scale.x, pointed ? 1.07f : 1, step);
    place.drawing->scale = {grown, grown};
  }
  if (here) {
    const float beat = 1 + 0.06f * Wave(now, 3.2);
    here->scale = {beat, beat};
  }
}

}  // namespace Dravo::View
