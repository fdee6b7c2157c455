/*
 * Collects what a frame draws as quads in one batch and replays it, sorted, once the camera is
 * known. Most drawings append their vertices at once and leave a command with a sort key; a text
 * is stored whole until its size on the screen is known, and masks go to a list of their own.
 * Render paints the haze, sorts the keys, passes what is in view to the batch, draws that into the
 * target and forgets the frame. Commands, keys, masks, texts and vertices refer to each other by
 * index, so they have to be emptied together.
 */
#include "engine/Scene.h"

#include <epoxy/gl.h>

#include <bit>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/Glyphs.h"
#include "engine/Gpu.h"
#include "engine/Haze.h"

namespace Engine {

Affine Transform::ToWorld() const {
  return Placed(pos, angle, scale);
}

// Returns where the letters of the layout lie, for an item that lies in `space`.
static Affine SetLetters(const TextItem& item, const Affine& space, TextLayout& layout) {
  // Texts are laid out with an em of 48 and scaled afterwards: an em of 0.336 makes one unit of
  // the layout 0.007 units of the world.
  constexpr float size = 48;
  LayOut(item.text, {item.font, size, item.align, item.rich}, layout);
  return space * Placed({}, 0, Vec2{1, 1} * (item.em / size));
}

Rect TextItem::Bounds() const {
  // Kept between calls for its memory, so only one thread at a time may ask for bounds.
  static TextLayout layout;
  const Affine space = SetLetters(*this, ToWorld(), layout);
  const Rect& b = layout.box;
  // A turned text has a slanted box, so all four corners are needed to find the upright box around
  // it.
  const Vec2 corners[] = {space({b.x, b.y}), space({b.Right(), b.y}), space({b.x, b.Top()}),
                          space({b.Right(), b.Top()})};
  Vec2 low = corners[0], high = corners[0];
  for (Vec2 c : corners) {
    low = {std::min(low.x, c.x), std::min(low.y, c.y)};
    high = {std::max(high.x, c.x), std::max(high.y, c.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float Camera::Aspect() const {
  const Screen& screen = TheScreen();
  // A screen without height gives 1, which avoids a division by zero.
  return screen.h > 0 ? float(screen.w) / float(screen.h) : 1;
}

Rect Camera::View() const {
  // The height is fixed and the width follows the screen: a half height of 8.4375 at 16:9 gives 15
  // to each side, a view of 30 by 16.875 units.
  const float wide = halfHeight * Aspect();
  return {pos.x - wide, pos.y - halfHeight, wide * 2, halfHeight * 2};
}

Vec2 Camera::ToView(Vec2 world) const {
  const Rect seen = View();
  return {(world.x - seen.x) / seen.w, (world.y - seen.y) / seen.h};
}

Vec2 Camera::ToScreen(Vec2 world) const {
  return ToView(world) * Vec2{float(TheScreen().w), float(TheScreen().h)};
}

Vec2 Camera::ToWorld(Vec2 screen) const {
  if (TheScreen().h <= 0) return pos;
  // One scale serves both axes, because View takes its width from the same aspect. With a half
  // height of 8.4375 and 1080 rows, a pixel is 1/64 of a unit.
  const float perPixel = 2 * halfHeight / float(TheScreen().h);
  return pos + (screen - Vec2{float(TheScreen().w), float(TheScreen().h)} * 0.5f) * perPixel;
}

Rect Camera::BoxOnScreen(const Rect& inWorld) const {
  // The camera does not turn, so two opposite corners are enough.
  const Vec2 low = ToScreen({inWorld.x, inWorld.y}), high = ToScreen({inWorld.Right(), inWorld.Top()});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

namespace {

// What one Draw has queued: some quads that follow each other in the batch. A text has none before the camera is known.
struct Command {
  uint32_t firstVertex = 0, quads = 0;
  uint32_t text = 0;  // its number among the texts
  DrawState state;
  int16_t order = 0;
  bool insideMask = false;
  // The upright box around the vertices in the world, by which Render skips what is out of view.
  // It stays empty for a text.
  float left = 0, bottom = 0, right = 0, top = 0;

  // Zero quads is the mark of a text, so every other drawing must queue at least one; the Draw
  // methods return early when they have nothing to add.
  bool IsText() const { return quads == 0; }
  Rect Box() const { return {left, bottom, right - left, top - bottom}; }
  // Boxes that merely share an edge do not touch.
  bool Touches(const Rect& r) const { return left < r.Right() && right > r.x && bottom < r.Top() && top > r.y; }
};

Rect Union(const Rect& a, const Rect& b) {
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

// Sorting moves these small pairs instead of whole commands; `command` is an index into the list
// of commands.
struct Key {
  uint64_t key;
  uint32_t command;
};

// Order first, then from high to low; equal keys keep the order in which they came.
uint64_t KeyOf(int order, float y) {
  uint32_t bits = std::bit_cast<uint32_t>(y + 0.f);  // no negative zero
  // The bits of a positive float grow with its value, so they are inverted to put higher things
  // first. Those of a negative one already grow as it falls, and its sign bit puts it after the
  // positive ones. Thus 2 gives 0x3fffffff, 1 gives 0x407fffff and -1 gives 0xbf800000.
  bits = bits & 0x80000000u ? bits : ~bits & 0x7fffffffu;
  // The shift by 32768 makes the lowest order 0 and the highest 65535, so negative orders compare
  // correctly without a sign. The key fills 48 bits.
  return uint64_t(uint32_t(std::clamp(order, -32768, 32767) + 32768)) << 32 | bits;
}

// A radix sort, one byte at a time from the lowest. Each pass keeps the order of equal bytes,
// which is what lets later passes build on earlier ones and leaves equal keys as they came. The
// list must not be empty, since the first key is read.
void Sort(std::vector<Key>& keys, std::vector<Key>& spare) {
  spare.resize(keys.size());
  for (int shift = 0; shift < 48; shift += 8) {
    uint32_t counts[256] = {};
    for (const Key& k : keys) counts[k.key >> shift & 255]++;
    // When all keys share this byte, the pass would change nothing.
    if (counts[keys[0].key >> shift & 255] == keys.size()) continue;
    uint32_t at = 0;
    // Turns the counts into the places where each byte value starts: 3, 0, 2 become 0, 3, 3.
    for (uint32_t& count : counts) at += std::exchange(count, at);
    for (const Key& k : keys) spare[counts[k.key >> shift & 255]++] = k;
    // After each pass the result is in `keys` again, however many passes were skipped.
    keys.swap(spare);
  }
}

// The first row places the area, with the inverse of its size, so neither side may be zero. The
// second is the tint multiplied by its alpha, with the alpha itself last, where BatchQuads reads
// it back for haze.
Params GroundParams(const Rect& area, Color tint) {
  const float a = tint.a;
  return {{{area.x, area.y, 1 / area.w, 1 / area.h}, {tint.r * a, tint.g * a, tint.b * a, a}}};
}

// The four corners of what is visible of a picture, counter-clockwise from the lower left.
void AddQuad(std::vector<Vertex>& out, const Sprite& s, const Surface& surface, bool flipX, bool flipY,
             const Affine& space, const Vertex& look) {
  const float k = 1 / s.perUnit;
  // Measured from the pivot, in units of the world: with 32 pixels to a unit, a visible part that
  // starts at 8 and a pivot at 16 give -0.25.
  Rect r{(s.visible.x - s.pivot.x) * k, (s.visible.y - s.pivot.y) * k, s.visible.w * k, s.visible.h * k};
  const float sx = flipX ? -1.f : 1.f, sy = flipY ? -1.f : 1.f;
  const float u0 = surface.corner.x * surface.texel.x, u1 = (surface.corner.x + s.visible.w) * surface.texel.x;
  const float v0 = surface.corner.y * surface.texel.y, v1 = (surface.corner.y + s.visible.h) * surface.texel.y;
  // The rectangle is measured from the pivot, so reversing an axis mirrors the picture about it.
  const Vec2 right = space.right * sx, up = space.up * sy;
  const Vec2 low = space.at + right * r.x + up * r.y, wide = right * r.w, tall = up * r.h;
  const size_t first = out.size();
  // The new corners start as copies of `look`, which brings the layer and tint along. The pointer
  // is taken only afterwards, because growing may move the vertices.
  out.resize(first + 4, look);
  Vertex* v = &out[first];
  v[0].x = low.x, v[0].y = low.y, v[0].u = u0, v[0].v = v0;
  v[1].x = low.x + wide.x, v[1].y = low.y + wide.y, v[1].u = u1, v[1].v = v0;
  v[2].x = v[1].x + tall.x, v[2].y = v[1].y + tall.y, v[2].u = u1, v[2].v = v1;
  v[3].x = low.x + tall.x, v[3].y = low.y + tall.y, v[3].u = u0, v[3].v = v1;
}

}  // namespace

struct Scene::Impl {
  Batch batch;
  std::vector<Command> commands;
  std::vector<Key> keys, spareKeys;
  // Laid out when the camera is known.
  struct QueuedText {
    TextItem item;
    Affine space;
  };
  std::vector<QueuedText> texts;
  // How many entries of `texts` belong to this frame; those behind them are kept for their
  // strings.
  size_t textCount = 0;
  // Holds a copy of its command, which is not in the list of commands and so is not drawn as a
  // picture itself.
  struct Mask {
    Command command;
    float cutoff;
    bool hole;
    int from, to;
  };
  std::vector<Mask> masks;
  HazePicture haze;

  // Takes the last `quads` of the batch as one command.
  Command& AddCommand(uint32_t quads, const DrawState& state, int order, float y) {
    // The vertices must be final by now, since the box is measured from them. The returned
    // reference holds only until the next command is added.
    Command command;
    command.quads = quads;
    command.firstVertex = uint32_t(batch.vertices.size()) - quads * 4;
    command.state = state;
    command.order = int16_t(std::clamp(order, -32768, 32767));
    const Vertex* v = &batch.vertices[command.firstVertex];
    command.left = command.right = v->x, command.bottom = command.top = v->y;
    for (const Vertex* end = v + quads * 4; v < end; v++) {
      command.left = std::min(command.left, v->x), command.right = std::max(command.right, v->x);
      command.bottom = std::min(command.bottom, v->y), command.top = std::max(command.top, v->y);
    }
    // The index is taken before the command is appended, so it is the command's own.
    keys.push_back({KeyOf(order, y), uint32_t(commands.size())});
    return commands.emplace_back(command);
  }

  // Sets places only; tint and area travel in the params of the command.
  void AddRects(std::span<const Rect> rects) {
    for (const Rect& r : rects) {
      for (const Vec2 corner : {Vec2{r.x, r.y}, Vec2{r.Right(), r.y}, Vec2{r.Right(), r.Top()}, Vec2{r.x, r.Top()}}) {
        Vertex& v = batch.vertices.emplace_back();
        v.x = corner.x, v.y = corner.y;
      }
    }
  }

  // === The steps of Render

  struct Pass {
    Rect view;  // of the world
    float pixelsPerUnit;
    int litBelow;
    bool hazeIsFresh;  // the haze's picture was painted in this pass
  };
  bool PaintHaze(const Haze& look, const Rect& view);
  void BatchText(const Command& command, const Pass& pass);
  void BatchQuads(const Command& command, const Pass& pass);
  bool DrawMasksFor(const Command& command, const Rect& view);

  // Kept from frame to frame for their memory.
  std::vector<Vertex> hazeVertices;
  TextLayout layout;
  // The second list tells what the mask buffer holds at this point of the replay, and is valid
  // within one Render only.
  std::vector<uint32_t> masksWanted, masksInBuffer;  // by their number in `masks`
};

Scene::Scene() : impl(std::make_unique<Impl>()) {}
Scene::~Scene() = default;

void Scene::Draw(const SpriteItem& item) {
  if (!item.sprite || !item.sprite->Visible() || !item.on) return;
  const Surface surface = SurfaceOf(*item.sprite);
  const Affine space = item.ToWorld();
  Vertex look;
  look.layer = surface.layer;
  Color color = item.color;
  // Alpha is left alone: shade and strength darken or brighten, but do not fade.
  const float share = item.shaded ? shade * strength : strength;
  if (share != 1) color.r *= share, color.g *= share, color.b *= share;
  const bool cast = item.shader == Shader::Cast, shines = item.shader == Shader::Additive;
  // A shadow is flashed fully to its own colour, so that only the shape of the picture is left.
  SetTint(look, color, cast ? 1 : item.flash, cast ? color : item.flashColor, shines);
  AddQuad(impl->batch.vertices, *item.sprite, surface, item.flipX, item.flipY, space, look);
  if (cast) {
    // What stands up from the pivot lies down along the sun, fainter towards the top.
    for (Vertex* v = &impl->batch.vertices.back() - 3; v <= &impl->batch.vertices.back(); v++) {
      // Corners below the pivot count as height 0 and end up level with it.
      const float height = std::max(v->y - space.at.y, 0.f);
      // With a reach of 2.6, a corner 1.3 high keeps 0.75 of its alpha, and from 2.6 upwards it
      // keeps half. The lower limit avoids a division by zero.
      const float fade = 1 - 0.5f * std::min(height / std::max(sunReach, 0.01f), 1.f);
      v->x += sun.x * height;
      // With a sun of (0.5, -0.3), a corner 2 units above the pivot moves 1 to the right and comes
      // to lie 0.6 below the pivot.
      v->y = space.at.y + sun.y * height;
      SetTint(*v, color.Fade(fade), 1, color);
    }
  }
  DrawState state;
  state.array = surface.array;
  if (item.unlit) state.blend = Blend::Unlit;
  // Sorted by the height of the pivot, not of the box, so a shadow or a tall picture is ordered by
  // where it stands.
  impl->AddCommand(1, state, item.order, space.at.y).insideMask = item.insideMask;
}

void Scene::Draw(const LineItem& item) {
  const size_t count = item.points.size();
  if (!item.on || count < 2 || item.width <= 0) return;
  float whole = 0;
  for (size_t i = 1; i < count; i++) whole += Length(item.points[i] - item.points[i - 1]);
  // Points that all coincide have no length to divide by.
  if (whole <= 0) return;
  const Surface white = SurfaceOf(WhiteSprite());
  Vertex look;
  look.layer = white.layer;
  // Every corner samples the same point in the middle of the white picture, so that nothing beside
  // it on its sheet shows.
  look.u = (white.corner.x + WhiteSprite().w / 2) * white.texel.x;
  look.v = (white.corner.y + WhiteSprite().h / 2) * white.texel.y;
  const auto direction = [&](size_t i) {  // of the piece from point i to the next
    const Vec2 d = item.points[i + 1] - item.points[i];
    const float length = Length(d);
    // Two equal points give no direction instead of a division by zero.
    return length > 1e-6f ? d / length : Vec2{};
  };
  float done = 0;
  Vertex before[2];
  for (size_t i = 0; i < count; i++) {
    // At a corner both pieces share the two outer points, so that the ribbon has no gap; sharp corners stay short.
    const Vec2 in = direction(i > 0 ? i - 1 : 0), out = direction(i + 1 < count ? i : i - 1);
    Vec2 across{-in.y - out.y, in.x + out.x};
    const float length = Length(across);
    // `across` is the sum of both pieces' normals, and the factor stretches it so that the ribbon
    // keeps its width around the corner. On a straight run the sum is 2 long and becomes 1; at a
    // right angle it is 1.41 long and stays so. At 0.5 or less the corner would stick out four
    // times the half width or more, so the next piece's normal is used alone.
    across = length > 0.5f ? across * (2 / (length * length)) : Vec2{-out.y, out.x};
    if (i > 0) done += Length(item.points[i] - item.points[i - 1]);
    const float t = done / whole;
    const Color a = item.from, b = item.to;
    const Color color{a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
    SetTint(look, color, 0, {}, item.shader == Shader::Additive);
    Vertex now[2] = {look, look};
    const Vec2 p = item.points[i], off = across * (item.width / 2);
    now[0].x = p.x - off.x, now[0].y = p.y - off.y;
    now[1].x = p.x + off.x, now[1].y = p.y + off.y;
    // Each point after the first closes one quad with the pair before it, which makes one quad
    // fewer than points.
    if (i > 0) impl->batch.vertices.insert(impl->batch.vertices.end(), {before[0], now[0], now[1], before[1]});
    before[0] = now[0], before[1] = now[1];
  }
  DrawState state;
  state.array = white.array;
  impl->AddCommand(uint32_t(count) - 1, state, item.order, item.points[0].y);
}

void Scene::Draw(const TextItem& item) {
  if (!item.on || item.text.empty() || !item.font || item.color.a <= 0) return;
  // The strings of earlier frames are used again.
  if (impl->textCount == impl->texts.size()) impl->texts.emplace_back();
  Impl::QueuedText& queued = impl->texts[impl->textCount];
  queued.item = item;
  queued.space = item.ToWorld();
  impl->keys.push_back({KeyOf(item.order, queued.space.at.y), uint32_t(impl->commands.size())});
  // No quads and no box are set: that marks it as a text, and Render passes it on without a test
  // against the view.
  Command& command = impl->commands.emplace_back();
  command.order = int16_t(std::clamp(item.order, -32768, 32767));
  command.text = uint32_t(impl->textCount++);
}

std::vector<TextItem> Scene::Texts() const {
  std::vector<TextItem> all;
  for (size_t i = 0; i < impl->textCount; i++) {
    all.push_back(impl->texts[i].item);
    all.back().pos = impl->texts[i].space.at;
  }
  return all;
}

void Scene::Draw(const GroundItem& item) {
  if (!item.texture || item.rects.empty() || item.tint.a <= 0) return;
  impl->AddRects(item.rects);
  DrawState state;
  state.program = item.steps > 0 ? Program::Dithered : Program::Ground;
  // Overwriting what lies behind is right only if nothing may shine through, so a tint that fades
  // rules it out even for solid land.
  state.blend = item.solid && item.tint.a >= 1 ? Blend::Replaces : Blend::Over;
  state.array = TextureAccess::Array(*item.texture);
  state.params = int16_t(impl->batch.params.size());
  impl->batch.params.push_back(GroundParams(item.area, item.tint));
  impl->batch.params.back()[2][0] = item.steps;
  impl->AddCommand(uint32_t(item.rects.size()), state, item.order, item.rects[0].y);
}

void Scene::Draw(const HazeItem& item) {
  // The field must be set before haze is drawn, or the item is dropped here; the rest of the look
  // is read in Render.
  if (!haze.field || item.rects.empty() || item.alpha <= 0) return;
  impl->AddRects(item.rects);
  DrawState state;
  state.program = Program::Haze;
  state.params = int16_t(impl->batch.params.size());
  // Only the alpha matters here. The area is a placeholder until BatchQuads knows where the
  // painted picture lies.
  impl->batch.params.push_back(GroundParams({0, 0, 1, 1}, Color().Fade(item.alpha)));
  impl->AddCommand(uint32_t(item.rects.size()), state, item.order, item.rects[0].y);
}

void Scene::Draw(const MaskItem& item) {
  if (!item.sprite || !item.sprite->Visible() || !item.on) return;
  const Surface surface = SurfaceOf(*item.sprite);
  Vertex look;
  look.layer = surface.layer;
  AddQuad(impl->batch.vertices, *item.sprite, surface, /*flipX=*/false, /*flipY=*/false, item.ToWorld(), look);
  DrawState state;
  state.array = surface.array;
  // AddCommand is used to measure the box; command and key are then withdrawn, while the vertices
  // stay in the batch. The copy is needed because the list gives up its own entry.
  const Command command = impl->AddCommand(1, state, 0, 0);
  impl->commands.pop_back();
  impl->keys.pop_back();
  impl->masks.push_back({command, item.cutoff, item.hole, item.from, item.to});
}

// All haze of a frame is one picture, painted for the area that is in view. False: there is none, or the last one is
// still right.
bool Scene::Impl::PaintHaze(const Haze& look, const Rect& view) {
  hazeVertices.clear();
  for (const Command& command : commands) {
    if (command.state.program != Program::Haze || !command.Touches(view)) continue;
    const auto first = batch.vertices.begin() + command.firstVertex;
    // Gathers the visible quads side by side, as they may be scattered over the batch.
    hazeVertices.insert(hazeVertices.end(), first, first + command.quads * 4);
  }
  return !hazeVertices.empty() && haze.Paint(look, view, hazeVertices);
}

// Letters are chosen for their size on the screen, so a text waits until the camera is known.
void Scene::Impl::BatchText(const Command& command, const Pass& pass) {
  const auto& [item, space] = texts[command.text];
  const float scale = pass.pixelsPerUnit;
  const Vec2 origin{pass.view.x, pass.view.y};
  // Moves the lower-left corner of the view to 0 and makes a unit as large as its pixels, so that
  // PlaceLetters works in pixels of the target.
  const Affine toPixels{{scale, 0}, {0, scale}, origin * -scale};
  const Affine letterSpace = toPixels * SetLetters(item, space, layout);
  for (const PlacedLetter& letter : PlaceLetters(layout, letterSpace)) {
    const uint32_t first = uint32_t(batch.vertices.size());
    for (Vertex v : letter.corners) {
      // Back from pixels to the world, in which the batch keeps its vertices.
      v.x = v.x / scale + origin.x, v.y = v.y / scale + origin.y;
      const Color own = letter.picture ? Color() : letter.color;
      // Pictures among the letters and letters with a colour of their own take only the alpha of
      // the item; the others take its whole colour.
      const Color color = letter.picture || letter.colored ? own.Fade(item.color.a) : item.color;
      SetTint(v, color);
      batch.vertices.push_back(v);
    }
    DrawState state;
    state.array = letter.array;
    if (item.unlit || command.order >= pass.litBelow) state.blend = Blend::Unlit;
    batch.Use(state);
    batch.Quad(first);
  }
}

void Scene::Impl::BatchQuads(const Command& command, const Pass& pass) {
  DrawState state = command.state;
  // Replaces whatever blend the item asked for, also that of solid land.
  if (command.order >= pass.litBelow) state.blend = Blend::Unlit;
  if (state.program == Program::Haze) {  // shows its part of the picture that PaintHaze has made
    Params& params = batch.params[size_t(state.params)];
    state.program = Program::Ground;
    state.array = haze.Array();
    state.fresh = pass.hazeIsFresh;
    // The alpha left by Draw is read before the params are overwritten.
    params = GroundParams(haze.Area(), Color().Fade(params[1][3]));
  }
  if (command.insideMask) {
    // Must happen before the batch is told this command's state, since writing masks changes the
    // state of the batch.
    if (!DrawMasksFor(command, pass.view)) return;
    state.masked = true;
  }
  batch.Use(state);
  for (uint32_t i = 0; i < command.quads; i++) batch.Quad(command.firstVertex + i * 4);
}

// Writes the masks that count at the order of a command, unless the mask buffer still holds them. False: there are
// none, and the command shows nowhere.
bool Scene::Impl::DrawMasksFor(const Command& command, const Rect& view) {
  masksWanted.clear();
  // The masks stay in the order in which they were drawn, on which holes depend: a later hole also
  // hides what an earlier mask shows.
  for (size_t i = 0; i < masks.size(); i++) {
    const Mask& mask = masks[i];
    if (command.order >= mask.from && command.order <= mask.to && mask.command.Touches(view))
      masksWanted.push_back(uint32_t(i));
  }
  if (masksWanted.empty()) return false;
  // Commands that follow each other under the same masks share one writing of the buffer.
  if (masksInBuffer == masksWanted) return true;

  Rect bounds = masks[masksWanted[0]].command.Box();
  for (const uint32_t i : masksWanted) bounds = Union(bounds, masks[i].command.Box());
  const Mask* last = nullptr;
  for (const uint32_t i : masksWanted) {
    const Mask& mask = masks[i];
    // Neighbouring masks with the same state, cutoff and kind go into one run. The last argument
    // of BeginMask is true for the first run alone.
    const bool alike =
        last && last->cutoff == mask.cutoff && last->hole == mask.hole && last->command.state == mask.command.state;
    if (!alike) batch.BeginMask(mask.command.state, mask.cutoff, mask.hole, bounds, !last);
    batch.Quad(mask.command.firstVertex);
    last = &mask;
  }
  batch.EndMask();
  masksInBuffer = masksWanted;
  return true;
}

void Scene::Render(const Camera& camera, const Target& target, int litBelow) {
  Impl& p = *impl;
  const Rect view = camera.View();
  const float pixelsPerUnit = float(target.h) / view.h;
  // The haze is painted before anything is batched, because BatchQuads needs its array and area.
  const Impl::Pass pass{view, pixelsPerUnit, litBelow, p.PaintHaze(haze, view)};

  if (!p.keys.empty()) Sort(p.keys, p.spareKeys);
  // What the buffer held in the last frame says nothing about this one, as the masks have been
  // numbered anew.
  p.masksInBuffer.clear();
  for (const Key& key : p.keys) {
    const Command& command = p.commands[key.command];
    if (command.IsText()) {
      p.BatchText(command, pass);
    } else if (command.Touches(view)) {
      p.BatchQuads(command, pass);
    }
  }

  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  const Color c = camera.clear;
  glClearColor(c.r, c.g, c.b, c.a);
  glClear(GL_COLOR_BUFFER_BIT);
  // Both scales are given because the view has the screen's aspect, while the target has a size of
  // its own.
  p.batch.Draw(target, {view.x, view.y}, {float(target.w) / view.w, pixelsPerUnit});
  EndPass();
  Forget();
}

void Scene::Forget() {
  impl->batch.Clear();
  impl->commands.clear(), impl->keys.clear(), impl->masks.clear();
  // The texts themselves stay, so that the next frame can use their memory.
  impl->textCount = 0;
}

}  // namespace Engine
