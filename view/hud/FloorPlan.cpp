/*
 * Draws the small map of the floor, the large paper map it grows into, and what stands around it:
 * the bounty poster, the name of the place and the clocks. Build makes one set of pictures for
 * each new floor, and both maps use it; from then on the frames change visibility, colour and
 * size. Positions are computed for a square of Side at zoom 1, and Zoom scales and shifts them as
 * a whole. The lists of pictures point into the floor's own rooms and links, so Update compares
 * the floor's serial before it touches them.
 */
#include "view/hud/FloorPlan.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "sim/base/List.h"
#include "sim/content/Stats.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Touch.h"
#include "view/base/Words.h"
#include "view/hud/Places.h"

namespace Dravo::View::HudParts {

namespace {

constexpr int PosterType = 24;
// The clock's colours: normal, in the last minute, and after it has been lost.
constexpr Color Ticking{1, 0.86f, 0.45f, 1}, Hurry{1, 0.4f, 0.3f, 1}, Late{0.75f, 0.45f, 0.4f, 1};
constexpr float Side = Places::MapSide;

// Null for rooms without a sign. There is no default case, so a compiler can warn when a new type
// is missing here.
const char* SignOf(RoomType type) {
  switch (type) {
    case RoomType::Start:
      return "mm_start";
    case RoomType::Treasure:
      return "mm_chest";
    case RoomType::Shop:
      return "mm_shop";
    case RoomType::Encounter:
      return "mm_unknown";
    case RoomType::Boss:
      return "mm_boss";
    case RoomType::Secret:
      return "mm_secret";
    case RoomType::Combat:
    case RoomType::Count:
      break;
  }
  return nullptr;
}

// Being discovered is not enough for a secret room: it must be opened too, or be sensed by the
// player. A vault cannot be sensed, so it stays hidden until it is opened.
bool Shown(const WorldState& w, const Room& room) {
  return room.discovered && (!room.secret || room.opened || (w.player.st->secretSense && !room.vault));
}

// On the large paper map: a wash of colour for each kind of room, thin where the player has not been yet.
Color Washed(const WorldState& w, const Room& room) {
  // The player's room returns early and so keeps its strong colour, without the fading below.
  if (room.id == w.curRoom) return {0.98f, 0.72f, 0.2f, 0.85f};
  const auto wash = [&]() -> Color {
    switch (room.type) {
      case RoomType::Start:
        return {0.5f, 0.58f, 0.34f, 1};
      case RoomType::Treasure:
        return {0.86f, 0.62f, 0.2f, 1};
      case RoomType::Shop:
        return {0.38f, 0.55f, 0.62f, 1};
      case RoomType::Encounter:
        return {0.34f, 0.56f, 0.47f, 1};
      case RoomType::Boss:
        return {0.72f, 0.26f, 0.18f, 1};
      case RoomType::Secret:
        return {0.56f, 0.4f, 0.58f, 1};
      case RoomType::Combat:
      case RoomType::Count:
        break;
    }
    // Rooms without a colour of their own show their state instead: redder when the player has
    // been there and enemies may remain.
    return room.visited && !room.cleared ? Color{0.8f, 0.4f, 0.26f, 1} : Color{0.7f, 0.5f, 0.28f, 1};
  };
  return wash().Fade(room.visited ? 0.6f : 0.2f);
}

Color ColorOf(const WorldState& w, const Room& room) {
  const bool here = room.id == w.curRoom;
  Color color = here                           ? Color{1, 0.96f, 0.82f, 1}
                : room.visited && room.cleared ? Color{0.6f, 0.5f, 0.35f, 1}
                : room.visited                 ? Color{0.75f, 0.4f, 0.28f, 1}
                                               : Color{0.34f, 0.29f, 0.22f, 1};
  // Less green and blue makes the boss's room redder: an unvisited one goes from 0.34, 0.29, 0.22
  // to about 0.34, 0.2, 0.15. The room the player is in stays bright, so that it can be found.
  if (room.type == RoomType::Boss && !here) color.g *= 0.7f, color.b *= 0.7f;
  return room.secret ? Mix(color, {1, 0.82f, 0.35f, 1}, 0.5f) : color;
}

// False for a room without chests as well, so a treasure room keeps its closed sign until there
// was something to open.
bool AllOpened(const WorldState& w, const Room& room) {
  int chests = 0;
  for (const Chest* chest : w.chests) {
    if (w.map->RoomAt(chest->pos) != room.id) continue;
    if (!chest->opened) return false;
    chests++;
  }
  return chests > 0;
}

Int2 CellOf(const Player& p) {
  // Rounded down and not towards zero: a position just below 0 belongs to cell -1, not to cell 0.
  return {FloorInt(p.pos.x / FloorMap::CellW), FloorInt(p.pos.y / FloorMap::CellH)};
}

// The letters of a word, one below the other.
std::string Stacked(std::string_view word) {
  std::string stack;
  while (!word.empty()) {
    const std::string_view before = word;
    // NextLetter takes one letter off the front, and the difference in length tells how many bytes
    // it had. A letter of several bytes thus stays whole. "AB" becomes A, break, B, break.
    Engine::NextLetter(word);
    stack += before.substr(0, before.size() - word.size());
    stack += '\n';
  }
  return stack;
}

}  // namespace

FloorPlan::FloorPlan(Sheet& sheet)
    : safeArea(sheet.SafeLayer("Map")),
      poster(Panel(safeArea, PlaceOf(Part::Poster))),
      posterText(WritePlain(poster, "", Label(PosterType, {1, 0.9f, 0.75f, 1}), Centred(poster.size.x, 210))),
      label(sheet.Board(safeArea, PlaceOf(Part::FloorLabel), 0.95f)),
      time(Write(label, "", Label(22, {0.86f, 0.8f, 0.68f, 1}),
                 {TopRight, {-16, Engine::IsTouchDevice() ? -10.f : -42.f}, {200, 28}}, Align::UpperRight)),
      floorName(Write(label, "", Label(24), {TopRight, {-16, -8}, {620, 32}}, Align::UpperRight)),
      clock(Write(label, "", Label(26, Ticking), {TopRight, {-16, 0}, {200, 32}}, Align::UpperRight)),
      clockIcon(Icon(label, "rl_amulet_hourglass", {TopRight, {-96, 0}, {34, 34}})),
      frame(sheet.Board(safeArea, PlaceOf(Part::Map), 0.8f)),
      paper(PaperSheet(frame, Centred(0, 0))),
      clip(AddAt(frame, "Clip", Centred(Side - 2 * Rim, Side - 2 * Rim))),
      content(AddAt(clip, "Rooms", {BottomLeft, {}, {Side, Side}})),
      travel(Write(safeArea, Words::PickARoom, Label(24, {1, 0.85f, 0.4f, 1}),
                   Engine::IsTouchDevice() ? Spot{TopRight, {-424, -48}, {380, 34}}
                                           : Spot{TopRight, {-24, -34 - Side * LargeScale()}, {556, 34}},
                   Align::UpperRight)) {
  paper.Stretch(-3);
  // The rooms are moved and scaled behind this window, and whatever passes its edge is cut.
  clip.clips = true;
  Picture& key = Icon(frame, "", UiKit::At(8, 8, 60, 36));
  // Looked up each frame, because the player can change to another device at any time. The large
  // map and touch devices show no key.
  EachFrame(key, [this, &key] {
    ChangeIcon(key, Large() || Touch::InUse() ? nullptr : Art::TryGet(Words::KeyPicture("{TAB}")));
  });
  Outline(clock, {2, 2});
  // Poster translates the word before it stacks the letters, and chooses the type size by itself,
  // so the text's own translating, wrapping and fitting are off.
  posterText.lineSpacing = 0.78f, posterText.translates = false;
  posterText.wrap = posterText.bestFit = posterText.cutLines = false;
}

// === The rooms

Vec2 FloorPlan::CellCentre(Int2 cell) const {
  // Measured from the lower left corner of `content`, before any zoom.
  return origin + Vec2{float(cell.x), float(cell.y)} * Pitch + Vec2{Cell / 2, Cell / 2};
}

void FloorPlan::Build(const WorldState& w) {
  const FloorMap& map = *w.map;
  builtFor = map.serial;
  // The lists refer to pictures under `content`, so they are emptied along with it.
  tiles.clear(), edges.clear(), doors.clear(), signs.clear();
  content.Clear();
  // Centres the whole grid, with its unused cells. The large map is centred on the rooms alone, by
  // `middle`.
  origin = (Vec2{Side, Side} - Vec2{float(map.gridW), float(map.gridH)} * Pitch + Vec2{6, 6}) * 0.5f;
  const auto spot = [](Vec2 at, Vec2 size) { return Spot{BottomLeft, at - size * 0.5f, size}; };

  Vec2 low{Side, Side}, high;
  for (const Room& room : map.rooms) {
    for (const Int2 c : room.cells) {
      low = {std::min(low.x, CellCentre(c).x), std::min(low.y, CellCentre(c).y)};
      high = {std::max(high.x, CellCentre(c).x), std::max(high.y, CellCentre(c).y)};
    }
  }
  middle = (low + high) * 0.5f;
  // On a phone the rooms fill the large map. Elsewhere its signs are scaled by a whole number, if there is room.
  const float fits = (Side - 2 * Rim) / (std::max(high.x - low.x, high.y - low.y) + Cell + 2), whole = 3 / LargeScale();
  // `spread` is multiplied with the zoom once the map is fully grown. With `whole` this gives
  // LargeScale() * 3 / LargeScale() = 3, so the signs' pixels stay even. `fits` adds a cell to the
  // distance between the outermost centres, since half a cell sticks out on either side.
  spread = Engine::IsTouchDevice() ? Clamp(fits, 1.f, 1.5f) : fits >= whole ? whole : 1;

  // Washes of colour, places that the brush left bare, and lines of ink
  const auto layer = [&](const char* name) -> Node& { return AddAt(content, name, {BottomLeft, {}, {Side, Side}}); };
  Node &washes = layer("Washes"), &bare = layer("Bare"), &ink = layer("Ink");
  for (const Room& room : map.rooms) Add(room, washes, ink);
  for (const Vec2 corner : {BottomLeft, BottomRight, TopLeft, TopRight}) {
    Draw(bare, "map_bare", {corner, {}, {Side / 2, Side / 2}}, {1, 1, 1, 0.3f});
  }
  // The washes are not in this list: on the small map the same tiles carry the colours of ColorOf.
  paperOnly = {bare, ink};
  for (const Link& link : map.links) {
    const Int2 way = link.cellB - link.cellA;
    // Lies halfway between the two cells and has no size yet. Its pivot is the middle, so Rooms
    // can switch between dot and dash without moving it. The dash runs along the way through the
    // door.
    Picture& door = Box(content, spot((CellCentre(link.cellA) + CellCentre(link.cellB)) * 0.5f, {}), {});
    door.pivot = Middle;
    doors.push_back({&link, door, way.x != 0 ? Vec2{Pitch - Cell, 2} : Vec2{2, Pitch - Cell}});
  }
  for (const Room& room : map.rooms) {
    const char* sign = SignOf(room.type);
    // A room without cells would divide by zero below. A sign without art is left out, because
    // Rooms reads the size of its sprite.
    if (!sign || room.cells.empty() || !Art::TryGet(sign)) continue;
    Vec2 at;
    // The average of the centres: in a room of two cells the sign stands on the gap between them.
    for (const Int2 c : room.cells) at += CellCentre(c) * (1 / float(room.cells.size()));
    Picture& picture = Draw(content, sign, spot(at, {}));
    picture.pivot = Middle;
    signs.push_back({&room, picture});
  }
  riderMark = &Draw(content, "mm_you", {BottomLeft, {}, {Cell, Cell}});
  riderMark->pivot = Middle;
}

// Draws the room's cells and what lies between them, and a line wherever the room ends.
void FloorPlan::Add(const Room& room, Node& washes, Node& ink) {
  constexpr float line = 0.67f;  // how thick a line is, and how far two of them cross at a corner
  const auto add = [&](Node& layer, std::vector<Tile>& list, Vec2 at, Vec2 size) {
    list.push_back({&room, Box(layer, {BottomLeft, at - size * 0.5f, size}, {})});
  };
  // x and y count half pitches: an odd number lies between two cells.
  const auto inside = [&](int x, int y) {
    // An even number asks for one cell, an odd one for both neighbours: x = 3 needs cells 1 and 2.
    // With x and y odd, all four cells around the crossing must belong to the room. The shift
    // rounds down, so -1 lies between cells -1 and 0.
    return Has(room.cells, Int2{x >> 1, y >> 1}) && Has(room.cells, Int2{(x + 1) >> 1, y >> 1}) &&
           Has(room.cells, Int2{x >> 1, (y + 1) >> 1}) && Has(room.cells, Int2{(x + 1) >> 1, (y + 1) >> 1});
  };
  for (const Int2 cell : room.cells) {
    // Four pieces for a cell: itself, the gap to its right, the gap above, and the crossing of the
    // two. Gaps to the left and below belong to the neighbours there, so no piece is drawn twice.
    for (int i = 0; i < 4; i++) {
      const int x = 2 * cell.x + i % 2, y = 2 * cell.y + i / 2;
      if (!inside(x, y)) continue;
      const Vec2 at = CellCentre(cell) + Vec2{float(i % 2), float(i / 2)} * (Pitch / 2);
      const Vec2 size{i % 2 ? Pitch - Cell : Cell, i / 2 ? Pitch - Cell : Cell};
      add(washes, tiles, at, size);
      for (const int way : {-1, 1}) {
        const float side = float(way) / 2;
        // A line goes where the next half step leaves the room. Between two joined cells there is
        // none, but the gap piece that joins them gets its own lines above and below. The extra
        // length closes the corners.
        if (!inside(x + way, y)) add(ink, edges, at + Vec2{side * size.x, 0}, {line, size.y + 2 * line});
        if (!inside(x, y + way)) add(ink, edges, at + Vec2{0, side * size.y}, {size.x + 2 * line, line});
      }
    }
  }
}

void FloorPlan::Rooms(const WorldState& w) {
  for (const Tile& tile : tiles) {
    tile.picture.enabled = Shown(w, *tile.room);
    if (!tile.picture.enabled) continue;
    tile.picture.color = Large() ? Washed(w, *tile.room) : ColorOf(w, *tile.room);
  }
  for (const auto& layer : paperOnly) layer->Show(Large());
  for (const Tile& line : edges) {
    // The layer of these lines is hidden on the small map, so the work is saved.
    if (!Large()) break;
    line.picture.enabled = Shown(w, *line.room);
    line.picture.color = Ink.Fade(line.room->visited ? 0.85f : 0.4f);
  }
  for (const Door& door : doors) {
    // Links name their rooms by index into `rooms`. A door appears once the rooms on both sides
    // are discovered, so it gives away nothing beyond them.
    const auto known = [&](int room) { return w.map->rooms[size_t(room)].discovered; };
    door.picture.color = Large() ? InkSoft : Color{0.8f, 0.7f, 0.5f, 1};
    door.picture.size = Large() ? door.dash : Vec2{4, 4};
    door.picture.enabled = !door.link->sealedShut && known(door.link->a) && known(door.link->b);
  }
  for (Sign& sign : signs) {
    const Room& room = *sign.room;
    sign.picture.Show(Shown(w, room));
    if (!sign.picture.Shown()) continue;
    const Sprite* sprite = nullptr;
    // Asked again each frame, as a chest may be opened or a new one appear. An encounter keeps its
    // unknown sign until the first visit and is then looked up once; `named` is set even if there
    // is no such picture, and the old sign stays.
    if (room.type == RoomType::Treasure) {
      sprite = Art::TryGet(AllOpened(w, room) ? "mm_chest_open" : "mm_chest");
    } else if (room.type == RoomType::Encounter && room.visited && !sign.named) {
      sprite = Art::TryGet("mm_enc_" + std::string(room.EncounterName()));
      sign.named = true;
    }
    if (sprite) sign.picture.sprite = sprite;
    // Signs differ in size, so it follows whichever sprite is set now.
    sign.picture.size = {sign.picture.sprite->w, sign.picture.sprite->h};
  }
}

// === Where the player is

void FloorPlan::PlayerMark(const Context& ctx) {
  const float hop = Wave(ctx.time, 5), size = 1.05f + 0.12f * hop;
  // The absolute value makes the mark bounce upwards from the cell's centre and never dip below
  // it.
  riderMark->pos = CellCentre(CellOf(ctx.p)) + Vec2{0, 3 * std::abs(hop)};
  riderMark->scale = {size, size};
}

// The map makes room for the poster.
void FloorPlan::Poster(const Context& ctx) {
  const int count = ctx.w.run.wanted;
  // The layout changes only with the number. Without a poster the map moves into its place.
  if (count != posterShown) {
    posterShown = count;
    poster.Show(count > 0);
    frame.pos.x = PlaceOf(count > 0 ? Part::Map : Part::Poster).pos.x;
  }
  if (count <= 0) return;
  const std::string words = Stacked(Words::Localized("WANTED")) + "\nx" + std::to_string(count);
  if (posterText.text != words) {
    posterText.text = words;
    // The height must be measured at full size, or an earlier reduction would count twice. A stack
    // 280 high gives 196 / 280 = 0.7, and 24 * 0.7 is cut to 16; one of 196 or less keeps 24.
    posterText.fontSize = PosterType;  // a longer word is set smaller
    posterText.fontSize = int(PosterType * std::min(1.f, 196 / posterText.PreferredHeight(Side)));
  }
  const float glow = 0.5f + 0.5f * Wave(ctx.time, 4);
  poster.color = {1, 0.55f + 0.3f * glow, 0.5f + 0.3f * glow, 0.95f + 0.05f * glow};
}

void FloorPlan::Times(const Context& ctx, bool mapOpen) {
  const WorldState& w = ctx.w;
  time.enabled = !mapOpen && !w.run.town;
  if (time.enabled) time.text = Clock(int(w.run.time));
  // A negative floorClock means that this floor has no clock. A won clock disappears, while a lost
  // one stays in view, greyed.
  const bool ticking = w.floorClock >= 0 && !w.clockWon && !w.run.town && !mapOpen;
  clock.enabled = ticking;
  clockIcon.Parent()->Show(ticking);
  if (!ticking) return;
  clock.text = Clock(int(w.floorClock));
  clock.color = Ticking;
  if (w.floorClock < 60) clock.color = Mix(Hurry, Ticking, 0.5f + 0.5f * Wave(ctx.time, 8));
  // Comes last, so that a lost clock does not pulse although it is below 60.
  if (w.clockLost) clock.color = Late;
  clockIcon.color = w.clockLost ? Color{0.6f, 0.6f, 0.6f, 0.7f} : Color{};
}

void FloorPlan::Update(const Context& ctx, bool mapOpen) {
  const WorldState& w = ctx.w;
  if (builtFor != w.map->serial) Build(w);
  Poster(ctx);
  frame.Show(!w.run.town);
  if (!w.run.town) {
    Rooms(w);
    PlayerMark(ctx);
  }
  // On the small map the player's cell is moved to the middle; the large map does not follow the
  // player.
  const Vec2 target = mapOpen ? Vec2{} : Vec2{Side / 2, Side / 2} - CellCentre(CellOf(ctx.p));
  // Covers the same share of the way in the same time at any frame rate: about 18% in a sixtieth
  // of a second, and two such steps equal one of a thirtieth.
  pan += (target - pan) * Clamp01(1 - std::exp(-12 * ctx.dt));
  Times(ctx, mapOpen);
  // After Times, which decides whether the two clocks take up room on the label.
  FitLabel(w);
}

// The label is as large as what is on it. On a phone the time stands beside the name: there is more room to the side
// than below.
void FloorPlan::FitLabel(const WorldState& w) {
  constexpr float row = 34, rim = 16, gap = 20;
  label.Show(!Large());
  label.pos = PlaceOf(w.run.town ? Part::TownLabel : Part::FloorLabel).pos;
  floorName.text = w.run.tutorial ? "Tutorial" : w.PlaceName();
  label.size = {floorName.PreferredWidth() + 2 * rim, row + 6};
  if (time.enabled && Engine::IsTouchDevice()) {
    // A name 100 wide gives a label of 132 and reaches from -16 to -116. The time then ends at 16
    // - 132 - 20 = -136, a gap of 20 to its left. The label must be widened afterwards, as its old
    // width is used here.
    time.pos.x = rim - label.size.x - gap;
    label.size.x += gap + time.PreferredWidth();
  } else if (time.enabled) {
    label.size.y += row;
  }
  if (!clock.enabled) return;
  // Placed from the height so far, then the label grows by the row: with the time below the name
  // it is 74 high, the clock goes to -72, and the label ends at 108.
  clock.pos.y = 2 - label.size.y, clockIcon.Parent()->pos.y = 4 - label.size.y;
  label.size.y += row;
}

float FloorPlan::LargeReach(bool withPoster) {
  return -PlaceOf(withPoster ? Part::Map : Part::Poster).pos.x + Side * LargeScale();
}

// The frame grows, its moulding does not.
void FloorPlan::Zoom(const Context& ctx, bool open) {
  paper.Show(Large());
  const float target = open ? LargeScale() : 1, step = 14 * ctx.dt;
  // A steady speed of 14 a second; the clamp keeps the last step from overshooting.
  zoom += Clamp(target - zoom, -step, step);
  frame.size = Vec2{Side, Side} * zoom;
  // Shrinks the window by the rim times zoom, so it grows in step with the rooms and shows the
  // same part of them.
  clip.size = frame.size - Vec2{Rim, Rim} * (2 * zoom);
  // LargeScale() must not be 1, or this divides by zero.
  const float grown = (zoom - 1) / (LargeScale() - 1);  // from 0 to 1
  frame.pos.y = Lerp(PlaceOf(Part::Map).pos.y, -LargeTop(), grown);
  content.scale = Vec2{zoom, zoom} * Lerp(1, spread, grown);
  // At `grown` 0 the player's cell lands at Side / 2 - Rim, the middle of the window. At 1, with
  // `pan` back at zero, `middle` lands at (Side / 2 - Rim) * zoom, which is the middle of the
  // grown window.
  content.pos = (pan - Vec2{Rim, Rim} + (Vec2{Side / 2, Side / 2} - middle * spread) * grown) * zoom;
}

std::optional<int> FloorPlan::Picked(const Context& ctx, bool open) {
  // The hint and the permission are one: rooms can be picked only while it is shown, with the map
  // open and the boss dead.
  travel.enabled = open && ctx.w.run.bossDead;
  if (!travel.enabled || !ctx.frame.clicked) return {};
  for (const auto& [room, picture] : tiles) {
    // Relies on Rooms having set `enabled`, so a hidden room cannot be picked. The pieces in the
    // gaps count as part of the room; a click beside the rooms gives nothing.
    if (picture.enabled && room->visited && OnScreen(picture).Contains(ctx.frame.pointer)) return room->id;
  }
  return {};
}

}  // namespace Dravo::View::HudParts
