/*
 * Builds a paper map with its roads, stops and markers, then animates it and reports hovering and
 * clicks on the stops. The constructor does the drawing in one pass: positions come from a text
 * resource that is parsed once, and the look of a road or stop comes from StateOf, which weighs
 * the page's trail data against the player's progress. AddStop records what it drew in places,
 * which AddMarkers, AddHitArea and Update read, so it has to run before them. Progress made after
 * that pass does not change what an existing map has drawn.
 */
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

// Where things lie on the paper, measured from its middle: read from resources/map_layout.txt.
struct Layout {
  Vec2 size{1320, 800};
  std::map<std::string, Spot, std::less<>> places;
};

// Parsed on the first call and kept until the program ends, so pointers from Find stay valid. A
// line is a name, x and y, then optionally width and height; without the last two it makes no
// place. Empty or malformed lines are skipped.
const Layout& TheLayout() {
  static const Layout layout = [] {
    Layout l;
    std::istringstream lines{std::string(Engine::FindBytes("map_layout"))};
    for (std::string line; std::getline(lines, line);) {
      if (line.starts_with('#')) continue;
      std::istringstream words(line);
      // With another locale, a decimal point in the file could be misread.
      words.imbue(std::locale::classic());
      std::string name;
      Vec2 at, size;
      if (!(words >> name >> at.x >> at.y)) continue;
      if (name == "size") l.size = at;
      if (words >> size.x >> size.y) l.places[name] = Centred(size.x, size.y, at.x, at.y);
    }
    // The file measures from the top left corner with y downwards, the paper from its middle with
    // y upwards. On 1320 x 800, the point 100, 100 becomes -560, 300. This waits until all lines
    // are read, so the size line may stand anywhere in the file.
    for (auto& [name, spot] : l.places) spot.pos = {spot.pos.x - l.size.x / 2, l.size.y / 2 - spot.pos.y};
    return l;
  }();
  return layout;
}

const Spot* Find(const std::string& name) {
  const auto it = TheLayout().places.find(name);
  return it == TheLayout().places.end() ? nullptr : &it->second;
}

constexpr Color PaperColor{0.94f, 0.85f, 0.66f, 1};

constexpr std::pair<const char*, const char*> StopNames[] = {
    {"home", "Dusty Hollow"},       {"desert", "Muerto Desert"},     {"town", "Perdition"},
    {"forest", "Bitterroot Woods"}, {"plantation", "Magnolia Hall"}, {"city", "St. Louis"},
    {"mine", "Lucky Strike Mine"},  {"canyon", "Diablo Canyon"},     {"bayou", "Bayou Noir"},
    {"fort", "Fort Defiance"},      {"outskirts", "The Hollow Road"}};
constexpr std::pair<const char*, const char*> Roads[] = {
    {"home", "desert"},       {"desert", "town"},     {"desert", "mine"},   {"town", "forest"},
    {"forest", "plantation"}, {"plantation", "city"}, {"mine", "canyon"},   {"canyon", "bayou"},
    {"bayou", "fort"},        {"city", "outskirts"},  {"fort", "outskirts"}};

// False for the stops that both trails share: where they part, and where they meet again.
bool OnOneTrail(const std::string& key) {
  // Home is ruled out before the lookup, as it is no biome's key. Stages count from 0, so stage 0
  // is the first stop after home, which both trails share.
  return key != TrailMap::Home && key != Sim::Content::FinalKey && Sim::Content::BiomeByKey(key).stage >= 1;
}

}  // namespace

// Both stages count from 0: stage 1 with a last stage of 4 gives "Stop 2 of 5".
std::string StopNumber(const Sim::Progress& progress, int stage) {
  return "Stop " + std::to_string(stage + 1) + " of " + std::to_string(progress.LastStage() + 1);
}

Vec2 TrailMap::Size() {
  return TheLayout().size;
}

// The record is held by reference and must outlive the map. The pointer callbacks capture this, so
// the map must also stay at the same address while its nodes can still be clicked.
TrailMap::TrailMap(Node& parent, const Sim::Progress& record, Trail what, Vec2 middle, float scale)
    : progress(record), trail(std::move(what)) {
  const Vec2 size = Size();
  paper = &UiKit::AddAt(parent, "TrailMap", Centred(size.x, size.y, middle.x, middle.y));
  paper->scale = {scale, scale};
  Draw(*paper, "map_paper", Centred(size.x, size.y, 9, -12), {0, 0, 0, 0.5f});
  // A click beside the map may close its page, so the paper catches all clicks on the map.
  Draw(*paper, "map_paper", Centred(size.x, size.y)).takesHits = true;
  WritePlain(*paper, "The Trail", Hand(34, Ink), Centred(380, 70, 218 - size.x / 2, size.y / 2 - 96)).angle = 3;
  for (const auto& [from, to] : Roads) AddRoad(from, to);
  for (const auto& [key, name] : StopNames) AddStop(key, name);
  AddMarkers();
  // Hit areas come after all stops and markers, so that no later picture lies over them.
  for (const auto& [key, name] : StopNames) {
    if (const Spot* spot = Find(std::string("map_bio_") + key)) AddHitArea(key, *spot);
  }
  Update();
}

// Starts from a plain, known stop and takes away from it. Home and the last stop return early,
// since fading and locking concern a single trail.
TrailMap::StopState TrailMap::StateOf(const std::string& key) const {
  const bool last = key == Sim::Content::FinalKey;
  StopState state;
  state.drawn = !last || progress.FinalKnown();
  state.known = key == Home || last || Has(trail.options, key) || Has(trail.path, key) || trail.known(key);
  if (!OnOneTrail(key)) return state;
  const bool second = Sim::Content::OnSecondTrail(key);
  // The latest ridden stop that belongs to one trail decides which trail this run follows. Until
  // there is one, nothing fades for this reason.
  const auto ridden = std::find_if(trail.path.rbegin(), trail.path.rend(), OnOneTrail);
  state.faded = ridden != trail.path.rend() && Sim::Content::OnSecondTrail(*ridden) != second;
  state.locked = second && !progress.SecondTrailOpen();
  // Being locked wins over the rest: even a stop that was offered or ridden shows as unknown and
  // faded.
  if (state.locked) state.known = false, state.faded = true;
  return state;
}

// A road counts as ridden when its two ends follow each other in the path, with home before the
// first entry. For the path desert, mine these are home to desert and desert to mine, but not
// desert to town.
bool TrailMap::Ridden(const std::string& from, const std::string& to) const {
  const auto at = std::find(trail.path.begin(), trail.path.end(), to);
  return at != trail.path.end() && (at == trail.path.begin() ? from == Home : from == at[-1]);
}

void TrailMap::AddRoad(const std::string& from, const std::string& to) {
  const Spot* spot = Find("map_way_" + from + "_" + to);
  const StopState state = StateOf(to);
  if (!spot || !state.drawn) return;
  const bool ridden = Ridden(from, to);
  // The last stop is on both trails and so does not fade itself. The road to it takes the fading
  // of the stop where it starts, which dims the one from the other trail.
  const bool dim = state.faded || !state.known || (to == Sim::Content::FinalKey && StateOf(from).faded);
  Draw(*paper, (ridden ? "map_rid_" : "map_way_") + from + "_" + to, *spot, {1, 1, 1, ridden ? 1 : dim ? 0.38f : 0.9f});
}

void TrailMap::AddStop(const std::string& key, const char* name) {
  const Spot* spot = Find("map_bio_" + key);
  const StopState state = StateOf(key);
  if (!spot || !state.drawn) return;
  const auto& [x, y] = spot->pos;
  const float alpha = state.faded ? 0.4f : 1;
  const auto option = std::find(trail.options.begin(), trail.options.end(), key);
  const bool offered = option != trail.options.end() && !state.locked;
  // On a paper 1320 wide this is 508: half the width, less 24 for the frame and 128 for half of
  // the widest name box.
  const float maxX = Size().x / 2 - 24 - 128;  // keeps ring and name within the frame that is drawn on the paper
  Picture& ring = Draw(*paper, "map_ring", Centred(248, 152, Clamp(x, -maxX, maxX), y + 16));
  Picture& drawing = state.known ? Draw(*paper, "map_bio_" + key, *spot, {1, 1, 1, alpha})
                                 : Draw(*paper, "map_unknown", Centred(130, 110, x, y), {1, 1, 1, 0.85f * alpha});
  if (state.known) {
    // The name lies below the drawing. On touch devices its letters are larger, and it may take two lines.
    const float bottom = y - spot->size.y / 2;
    const Spot place = Engine::IsTouchDevice() ? Centred(256, 80, Clamp(x, -maxX, maxX), bottom - 44)
                                               : Centred(236, 36, x, bottom - 20);
    const Align align = Engine::IsTouchDevice() ? Align::UpperCentre : Align::MiddleCentre;
    Text& label = WritePlain(*paper, name, Hand(20, Ink.Fade(alpha)), place, align);
    // A long name keeps to one line where there is room to its left, and stays on the paper at the right edge.
    const float width = label.PreferredWidth() * float(std::max(label.readableSize, 20)) / 20;
    if (!Engine::IsTouchDevice()) {
      // Measured from the paper's middle: at x = 540 a name 200 wide moves left by 540 + 100 + 46
      // - 660 = 26. A negative result means that it fits, and it stays centred.
      label.pos.x -= std::max(0.f, x + width / 2 + 46 - Size().x / 2);
    } else if (width > 256 && width < 310 && x < -150) {
      // The box grows to the left. For a width of 300 it becomes 306 wide and moves by 34, so its
      // right edge ends 9 further left than before.
      label.size.x = width + 6, label.pos.x -= (width - 256) / 2 + 12;
    }
    Outline(label, {4, 3}, PaperColor).lineSpacing = 0.75f;
  }
  if (offered) {
    const std::string number = "[" + std::to_string(option - trail.options.begin() + 1) + "]";
    WritePlain(*paper, number, Label(28, InkRed), Centred(70, 40, x - 92, y + 100));
  }
  // Only stops that were drawn get an entry. A stop without a spot, or a last stop still unknown
  // to the player, is therefore passed over by the markers and hit areas.
  places[key] = {spot->pos, &ring, &drawing, offered, trail.pickable(key) && !state.locked};
}

void TrailMap::AddMarkers() {
  // An empty or undrawn bounty is not found here and gets no poster.
  if (const auto it = places.find(trail.bounty); it != places.end()) {
    Picture& poster = Draw(*paper, "map_wanted", Centred(86, 112, it->second.at.x + 80, it->second.at.y + 84));
    poster.angle = -8;
    Text& wanted = WritePlain(poster, "WANTED", Headline(18, InkRed), FromTop(13, 78, 22));
    wanted.name = "Printed", wanted.minSize = 8, wanted.readableSize = 0;
  }
  const auto it = places.find(trail.here);
  if (it == places.end()) return;
  const Vec2 at = it->second.at;
  // Find cannot return null here, because AddStop makes an entry in places only after it has found
  // this same spot.
  const float half = Find("map_bio_" + trail.here)->size.y / 2;
  // The marker goes below the stop unless that would bring it within 60 of the paper's lower edge.
  // On a height of 800 the limit is y = -340.
  const bool above = trail.here == Home || at.y - half - 58 < 60 - Size().y / 2;
  const float distance = trail.bounty == trail.here ? 124 : 68;  // clear of the wanted poster, or of the ring
  const float y = above ? at.y + half + distance : at.y - half - 58;
  hereMarker = &Draw(*paper, "map_here", Centred(44, 44, at.x - 82, y));
  Text& words = WritePlain(*paper, "you are here", Hand(18, InkRed), Centred(190, 40, at.x + 43, y), Align::MiddleLeft);
  const bool onRoad = std::any_of(std::begin(Roads), std::end(Roads), [&](const auto& way) {
    const Spot* road = Find(std::string("map_way_") + way.first + "_" + way.second);
    return road && StateOf(way.second).drawn && std::abs(road->pos.x - at.x) < road->size.x / 2 &&
           std::abs(road->pos.y - y) < road->size.y / 2;
  });
  if (!onRoad) return;
  const float width = words.PreferredWidth() * float(std::max(words.readableSize, 18)) / 18;
  // The words start 52 left of the stop's middle. At a width of 120 they move by 92 and then end
  // 24 left of it.
  const float shift = width - 28;  // then the words end left of the road
  hereMarker->pos.x -= shift, words.pos.x -= shift;
}

void TrailMap::AddHitArea(const std::string& key, const Spot& spot) {
  const auto it = places.find(key);
  if (it == places.end() || !it->second.pickable) return;
  Picture& hitArea =
      Box(*paper, Centred(spot.size.x + 10, spot.size.y + 44, spot.pos.x, spot.pos.y - 14), {0, 0, 0, 0});
  Pointer& pointer = OnPointer(hitArea);
  pointer.enter = [this, key] {
    if (hovered == key) return;
    hovered = key;
    if (onHover) onHover(key);
  };
  pointer.exit = [this, key] {
    // The pointer may enter the next stop before it leaves this one. Without this check the late
    // exit would clear the newer stop.
    if (hovered != key) return;
    hovered.clear();
    if (onHover) onHover("");
  };
  hitArea.MakeButton().onClick = [this, key] {
    // The callbacks are looked up when the event comes, so a page can set them after it has made
    // the map.
    if (onPick) onPick(key);
  };
}

void TrailMap::Update() {
  const double now = Engine::Now();
  // At 0.6 per second a drawing takes about 0.12 seconds to grow from 1 to 1.07.
  const float step = 0.6f * std::max(Engine::Delta(), 0.001f);
  for (const auto& [key, place] : places) {
    const bool pointed = key == hovered && place.pickable, isSelected = key == selected;
    place.ring->Show(place.offered || pointed || isSelected);
    // The phase depends on x, so that rings side by side do not pulse in step.
    const float pulse = Wave(now, 4.2, 0.01 * place.at.x) * 0.5f + 0.5f;
    place.ring->color.a = pointed || isSelected ? 1 : 0.55f + 0.35f * pulse;
    const float size = pointed ? 1.06f : isSelected || !place.offered ? 1 : 1 + 0.025f * pulse;
    place.ring->scale = {size, size};
    const float scale = MoveTowards(place.drawing->scale.x, pointed ? 1.07f : 1, step);
    place.drawing->scale = {scale, scale};
  }
  if (hereMarker) {
    const float beat = 1 + 0.06f * Wave(now, 3.2);
    hereMarker->scale = {beat, beat};
  }
}

}  // namespace Dravo::View
