/*
 * Turns names, directions and frame numbers into sprites and fonts. Pack pictures are found by
 * joining name parts into a path for Engine::FindSprite, often with a plainer picture to fall back
 * on when the first is missing. People's frames, animation lists and the shapes painted here are
 * kept in static tables once made, and a miss kept there is not looked up again. Those tables are
 * filled without a lock, so calls have to come from one thread.
 */
#include "view/base/Art.h"

#include <array>
#include <initializer_list>
#include <map>
#include <unordered_map>
#include <unordered_set>

#include "engine/Files.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"

namespace Dravo::View::Art {

namespace {

// Lets a map with string keys be searched by a string_view, without making a string.
struct Hash : std::hash<std::string_view> {
  using is_transparent = void;
};
template <class T>
using Named = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

// Adds up the sizes first, so that the text gets its memory once.
std::string Join(std::initializer_list<std::string_view> parts) {
  std::string text;
  size_t size = 0;
  for (const std::string_view part : parts) size += part.size();
  text.reserve(size);
  for (const std::string_view part : parts) text += part;
  return text;
}

std::string Number(int n) {
  return std::to_string(n);
}

constexpr std::array<std::string_view, 8> Dir8{"east", "north-east", "north", "north-west",
                                               "west", "south-west", "south", "south-east"};

const Sprite* File(std::initializer_list<std::string_view> parts) {
  return Engine::FindSprite(Join(parts));
}

// One person's pictures for each of the eight directions, looked up when first asked for.
struct Person {
  // Where each frame is in the list. Poses are Hurt to Hurt2.
  static constexpr int Standing = 0, Walk = 1, Poses = Walk + Steps, Idles = Poses + 5, Frames = Idles + IdleFrames;
  // Null here means either missing or not asked for yet; only the bits in lookedUp tell the two
  // apart. Frames is 1 + 8 + 5 + 4 = 18, and must not pass the 64 bits of one lookedUp entry.
  std::array<std::array<const Sprite*, Frames>, 8> pictures{};
  std::array<uint64_t, 8> lookedUp{};  // a bit for each frame
  int deathFrames = -1;                // below 0: not looked up yet
};

// The reference stays valid while people are added, because an unordered_map never moves its
// elements. The string is made only for a name that is new.
Person& PersonNamed(std::string_view name) {
  static Named<Person> people;
  const auto it = people.find(name);
  return it != people.end() ? it->second : people.try_emplace(std::string(name)).first->second;
}

// Here the fallbacks are decided: idle and aim fall back to standing, a second shot or hurt to the
// first. A missing walk, fire or hurt frame stays null. Both arguments of `either` are evaluated,
// so the spare is looked up even when it is not needed; Char does this once for each frame and
// direction.
const Sprite* FindFrame(std::string_view name, std::string_view dir, int slot) {
  const auto pose = [&](std::string_view what) { return File({"Chars/Pose/", name, "_", dir, "_", what}); };
  const auto standing = [&] { return File({"Chars/", name, "_", dir}); };
  const auto either = [](const Sprite* a, const Sprite* b) { return a ? a : b; };
  if (slot == Person::Standing) return standing();
  if (slot < Person::Poses) return File({"Chars/Walk/", name, "_", dir, "_", Number(slot - Person::Walk)});
  if (slot >= Person::Idles) {
    return either(File({"Chars/Idle/", name, "_", dir, "_", Number(slot - Person::Idles)}), standing());
  }
  // Undoes SlotOf: slot 9 is Hurt (100), slot 13 is Hurt2 (104). The poses must therefore stay
  // consecutive numbers in Art.h.
  switch (slot - Person::Poses + Hurt) {
    case Hurt:
      return pose("hurt");
    case Fire:
      return pose("fire");
    case Aim:
      return either(pose("aim"), standing());
    case Fire2:
      return either(pose("fire2"), pose("fire"));
    default:
      return either(pose("hurt2"), pose("hurt"));
  }
}

// Maps each int to a valid slot, so Char can index without a check. Stand (-1) gives 0, Aim (102)
// gives 9 + 2 = 11, and 250 is clamped to the last idle frame, 17. Anything else walks: frame 10
// becomes step 2, slot 3. The mask works only while Steps is a power of two.
int SlotOf(int frame) {
  if (frame < 0) return Person::Standing;
  if (frame >= Idle) return Person::Idles + Clamp(frame - Idle, 0, IdleFrames - 1);
  if (frame >= Hurt && frame <= Hurt2) return Person::Poses + frame - Hurt;
  return Person::Walk + (frame & (Steps - 1));
}

}  // namespace

const Sprite* TryGet(std::string_view key) {
  return key.empty() ? nullptr : File({"Art/", key});
}

const Sprite* Get(std::string_view key) {
  const Sprite* sprite = TryGet(key);
  if (!sprite && !key.empty()) {
    static std::unordered_set<std::string> warned;
    // emplace reports whether the key is new, which limits the warning to one for each name
    // although Get may run every frame.
    if (warned.emplace(key).second) Engine::Warn(Join({"Art: missing sprite ", key}));
  }
  return sprite;
}

const Frames& Seq(std::string_view prefix, int n) {
  static Named<Frames> found;
  // The count is part of the key, so the same prefix asked for with 4 and with 6 frames has two
  // separate lists.
  Frames& frames = found[Join({prefix, "*", Number(n)})];
  if (frames.empty()) {
    // A missing frame stays in the list as null, after a warning, so that an index still means the
    // same frame.
    for (int i = 0; i < n; i++) frames.push_back(Get(Join({prefix, "_", Number(i)})));
  }
  return frames;
}

const Frames* SeqOpt(std::string_view prefix, int n) {
  static Named<Frames> found;
  Frames& frames = found[Join({prefix, "*", Number(n)})];
  if (frames.empty()) {
    for (int i = 0; i < n; i++) {
      const Sprite* sprite = TryGet(Join({prefix, "_", Number(i)}));
      // With frames 0, 1 and 3 of 4 in the pack the list becomes 0, 1, 1, 3. Frame 0 has none
      // before it, so its null is stored, and that null marks the whole animation as missing. n
      // must be at least 1, or front() has nothing to read.
      frames.push_back(sprite || i == 0 ? sprite : frames.back());
    }
  }
  return frames.front() ? &frames : nullptr;
}

const Sprite* Gun(std::string_view key, std::string_view state) {
  // TryGet keeps a missing state silent; only a missing base picture is worth the warning from
  // Get.
  const Sprite* sprite = state.empty() ? nullptr : TryGet(Join({key, "_", state}));
  return sprite ? sprite : Get(key);
}

const Font* Label() {
  static const Font* font = Engine::FindFont("Fonts/Ostrel-Regular");
  return font;
}
const Font* Body() {
  static const Font* font = Engine::FindFont("Fonts/SpecialElite-Regular");
  return font;
}
const Font* Headline() {
  static const Font* font = Engine::FindFont("Fonts/Sancreek-Regular");
  return font;
}
const Font* FontNamed(std::string_view file) {
  const Font* font = Engine::FindFont(Join({"Fonts/", file}));
  return font ? font : Body();
}

Color ColorOf(uint32_t argb) {
  // The shift binds tighter than the mask. 0x80FF0000 gives red 1, green 0, blue 0 and alpha 128 /
  // 255, about 0.5.
  const auto channel = [argb](int shift) { return float(argb >> shift & 255) / 255; };
  return {channel(16), channel(8), channel(0), channel(24)};
}

namespace {

// White pixels whose opacity is the shape.
template <class Shape>
const Sprite* Paint(int w, int h, Vec2 pivot, float perUnit, Engine::Filter filter, Shape alpha) {
  std::vector<Engine::Rgba> pixels;
  for (int y = 0; y < h; y++) {
    // Row 0 is the bottom of the picture, as the gradient of Sky shows. The shape must return 0 to
    // 1: a product outside 0 to 255 does not fit the byte.
    for (int x = 0; x < w; x++) pixels.push_back({255, 255, 255, uint8_t(255 * alpha(float(x), float(y)))});
  }
  return Engine::KeepSprite(w, h, pixels, pivot, perUnit, filter);
}

}  // namespace

const Sprite* White() {
  static const Sprite* sprite = Paint(4, 4, {2, 2}, 4, Engine::Filter::Point, [](float, float) { return 1.f; });
  return sprite;
}

const Sprite* Glow() {
  // Its brightness falls in steps, as pixel art does.
  static const Sprite* sprite = Paint(32, 32, {16, 16}, 16, Engine::Filter::Point, [](float x, float y) {
    // Half a pixel is added to measure from pixel centres, which keeps the disc symmetric.
    // Clamping makes the corners, farther than 1 from the middle, fully clear.
    const float c = Clamp01(1 - std::hypot((x + 0.5f) / 16 - 1, (y + 0.5f) / 16 - 1));
    // Eight levels: c = 0.7 gives 8 * 0.49 = 3.92, cut to 3, so an opacity of 0.375.
    return std::floor(8 * c * c) / 8;
  });
  return sprite;
}

void Sharpen(SpriteItem& item) {
  static const Sprite* ring = TryGet("fx_ring");
  const float largest = std::max(std::abs(item.scale.x), std::abs(item.scale.y));
  // Below twice the size the ring stays as it is. An item already swapped no longer has this
  // sprite, so a second call changes nothing.
  if (!ring || item.sprite != ring || largest < 2) return;
  static std::array<const Sprite*, 5> finer{};
  // A scale of 5 has log2 2.3, so level 2 and a ring 32 << 2 = 128 pixels wide. From 16 on the
  // level stays 4, which limits the picture to 512 pixels.
  const int level = Clamp(int(std::log2(largest)), 1, 4), size = TilePixels << level;
  const Sprite*& sprite = finer[size_t(level)];
  if (!sprite) {
    const float middle = float(size) / 2, line = float(1 + level);
    sprite = Paint(size, size, {middle, middle}, TilePixels, Engine::Filter::Point, [&](float x, float y) {
      // The distance inward from the outer edge; the line is drawn from there towards the middle,
      // 1 + level pixels thick.
      const float in = middle - std::hypot(x + 0.5f - middle, y + 0.5f - middle);
      return in >= 0 && in < line ? 1.f : 0.f;
    });
  }
  item.sprite = sprite;
  // The new ring is 2^level units wide, so the scale shrinks by as much: 5 becomes 1.25. Dividing
  // keeps the sign, and with it any mirroring.
  item.scale = {item.scale.x / float(1 << level), item.scale.y / float(1 << level)};
}

const Sprite* Sky() {
  static const Sprite* sprite = Paint(1, 64, {0.5f, 0}, 100, Engine::Filter::Linear, [](float, float y) {
    const float c = 1 - y / 63;
    return c * c;
  });
  return sprite;
}

const Sprite* Vignette() {
  static const Sprite* sprite = Paint(128, 128, {64, 64}, 100, Engine::Filter::Linear, [](float x, float y) {
    const float u = (x + 0.5f) / 64 - 1, v = (y + 0.5f) / 64 - 1;
    // Clear in the middle, where the value is below 0 and Smooth clamps it. The factor 0.8 on u
    // makes the left and right edges fainter than top and bottom; the corners reach almost full
    // opacity.
    return Smooth((std::sqrt(v * v + 0.8f * u * u) - 0.55f) / 0.8f);
  });
  return sprite;
}

int Dir(float x, float y) {
  const float degrees = std::atan2(y, x) * Rad2Deg;
  // Adding 360 lifts the negative angles of atan2. The last % 8 closes the circle: -11 degrees
  // becomes 349, or 7.76 eighths, which rounds to 8 and so to 0, east.
  return RoundEven(std::fmod(std::fmod(degrees, 360.f) + 360, 360.f) / 45) % 8;
}

const Sprite* Char(std::string_view name, Vec2 dir, int frame) {
  Person& person = PersonNamed(name);
  const size_t d = size_t(Dir(dir.x, dir.y)), slot = size_t(SlotOf(frame));
  // Tests the bit and not the pointer, so a frame that the pack lacks is searched for once and not
  // at each draw.
  if (!(person.lookedUp[d] >> slot & 1)) {
    person.pictures[d][slot] = FindFrame(name, Dir8[d], int(slot));
    person.lookedUp[d] |= uint64_t{1} << slot;
  }
  return person.pictures[d][slot];
}

std::string_view PersonName(std::string_view key) {
  return key.starts_with("CH:") ? key.substr(3) : std::string_view{};
}

const Sprite* Actor(std::string_view key, Vec2 dir, int frame) {
  if (const std::string_view name = PersonName(key); !name.empty()) return Char(name, dir, frame);
  // Animals have four frames here. Standing shows frame 1, and a pose number is masked like any
  // other: Aim (102) shows frame 2.
  if (key.starts_with("an_")) return Get(Join({key, "_", Number(frame < 0 ? 1 : frame & 3)}));
  return Get(key);
}

float WalkBob(int frame) {
  constexpr std::array<float, 4> pixels{-1, -1, 1, 2};  // as the walk of riders and enemies is painted
  return frame < 0 || frame >= Hurt ? 0 : pixels[size_t(frame & 3)] / TilePixels;
}

int DeathCount(std::string_view name) {
  int& n = PersonNamed(name).deathFrames;
  if (n < 0) {
    // The last frame of the longer version is tested first, since both versions have a frame 0.
    // Only the south view is checked and stands for all eight.
    n = File({"Chars/Death/", name, "_south_7"}) ? 8 : File({"Chars/Death/", name, "_south_0"}) ? 5 : 0;
  }
  return n;
}

const Sprite* CharDeath(std::string_view name, Vec2 dir, int i) {
  const int count = DeathCount(name);
  if (!count) return nullptr;
  // Clamping holds the last frame once the animation is over.
  return File({"Chars/Death/", name, "_", Dir8[size_t(Dir(dir.x, dir.y))], "_", Number(Clamp(i, 0, count - 1))});
}

const Sprite* CharRoll(std::string_view name, Vec2 dir, int i) {
  return File({"Chars/Roll/", name, "_", Dir8[size_t(Dir(dir.x, dir.y))], "_", Number(Clamp(i, 0, 5))});
}

const Sprite* Fist(std::string_view name) {
  return File({"Chars/Fist/", name});
}

const Sprite* CharCast(std::string_view name, Vec2 dir, float t) {
  // Frames 0 and 1 play once, 0.09 seconds each; then 2 and 3 alternate every 0.07 seconds. At
  // 0.20, int(2.86) is even and gives 2; at 0.22, int(3.14) is odd and gives 3.
  const int k = t < 0.09f ? 0 : t < 0.18f ? 1 : 2 + (int(t / 0.07f) & 1);
  const std::string_view d = Dir8[size_t(Dir(dir.x, dir.y))];
  const Sprite* sprite = File({"Chars/Pose/", name, "_", d, "_cast", Number(k)});
  return sprite ? sprite : File({"Chars/Pose/", name, "_", d, "_cast"});
}

const Sprite* Beast(std::string_view key, Vec2 dir, Gait gait, int frame, bool& flipX) {
  const bool side = std::abs(dir.x) >= 0.9f * std::abs(dir.y);
  const std::string_view view = side ? "side" : dir.y < 0 ? "front" : "back";
  // In the order of Gait, whose value is the index.
  constexpr std::string_view names[] = {"idle", "run", "attack"};
  // The double remainder keeps n in range for negative frames, too: -1 of 12 becomes 11.
  const int count = gait == Gait::Runs ? 12 : 2, n = (frame % count + count) % count;
  // Seen from the front or the back the animal leans to one side, too. While it runs almost straight up or down it
  // keeps that side: else it would flip to and fro.
  constexpr float straight = 0.2f;
  if (side || std::abs(dir.x) > straight * std::abs(dir.y)) flipX = dir.x < 0;
  if (const Sprite* sprite = TryGet(Join({key, "_", view, "_", names[int(gait)], "_", Number(n)}))) return sprite;
  // The pictures that follow are side views, so the facing is set even where the lines above kept
  // the old one.
  flipX = dir.x < 0;
  // An animal without frames for each view has four, seen from the side. One without any looks like a wolf.
  const std::string step = Number(frame & 3);
  const Sprite* sprite = TryGet(Join({key, "_", step}));
  return sprite ? sprite : Get(Join({"an_wolf_", step}));
}

int Gallop(double time, float fps) {
  // The remainder is taken as a double, before the cast, so a long running time cannot overflow
  // the int. A negative time is lifted into range by the next line.
  const int frame = int(std::fmod(time * double(fps), double(GallopFrames)));
  return (frame + GallopFrames) % GallopFrames;
}

bool HasPictures(std::string_view key) {
  const std::string_view name = PersonName(key);
  if (name.empty()) return TryGet(key);
  // A sample: one standing and one walking frame, both facing south, vouch for the rest.
  return File({"Chars/", name, "_south"}) && File({"Chars/Walk/", name, "_south_0"});
}

}  // namespace Dravo::View::Art
