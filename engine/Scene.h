#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Text.h"
#include "engine/Texture.h"
#include "engine/Vec.h"

// The picture of the world. The game fills TheStage() in each frame, in any order of kinds; the engine sorts, draws,
// lights and grades it, and forgets it. So nothing has to be taken away when it is over: it is only not drawn again.
namespace Engine {

// Where something is: moved, turned counter-clockwise in degrees and scaled.
struct Transform {
  Vec2 pos;
  float angle = 0;
  Vec2 scale{1, 1};
  bool on = true;

  Affine ToWorld() const;  // from its own coordinates to the world's
};

// What the pixels of a thing do to the picture behind them.
enum class Shader : uint8_t {
  Sprite,    // covers it: picture times colour, mixed towards the flash colour
  Additive,  // brightens it
  Cast,      // a shadow of the picture, laid on the ground along the scene's sun
  Iris,      // black with a round hole; for interface pictures
};

struct SpriteItem : Transform {
  const Sprite* sprite = nullptr;
  int order = 0;
  Color color;
  bool flipX = false, flipY = false;  // about the pivot
  Shader shader = Shader::Sprite;
  float flash = 0;  // up to 1, how far towards flashColor; away from it below 0
  Color flashColor;
  bool shaded = false;      // takes the scene's ground shade
  bool insideMask = false;  // shows only where a mask is
  bool unlit = false;       // shows its own colours in every light
};

// A ribbon through points of the world; the colour runs from the first to the last.
struct LineItem {
  bool on = true;
  std::span<const Vec2> points;
  float width = 0.05f;
  Color from, to;
  int order = 25000;
  Shader shader = Shader::Additive;
};

// Letters in the world. In a rich text, <size=N> makes them N / 48 of an em.
struct TextItem : Transform {
  std::string text;
  const Font* font = nullptr;
  float em = 0.336f;                  // its height
  Align align = Align::MiddleCentre;  // the point of the text that lies on the place
  bool rich = false;
  Color color;
  int order = 26000;
  bool unlit = false;  // shows its own colours in every light

  Rect Bounds() const;  // the world box of the text as it is now
};

// Land without a picture of its own: rectangles of the world, filled from a texture that is laid over an area.
struct GroundItem {
  std::span<const Rect> rects;
  int order = 0;
  const Texture* texture = nullptr;
  Rect area{0, 0, 32, 32};  // of the world that the texture covers once; it may repeat
  Color tint;               // its alpha fades
  bool solid = false;       // no pixel of it lets anything shine through
  float steps = 0;          // from clear to opaque, in the pixels of the world's art; 0: smooth
};

// Haze over rectangles of the land. What it looks like stands in the scene's own `haze`.
struct HazeItem {
  std::span<const Rect> rects;
  int order = 0;
  float alpha = 1;
};
struct Haze {
  const Texture* field = nullptr;  // red: closeness to the floor
  Rect area;                       // of the world that the field covers
  Color haze, fog;
  float start = 0;   // how much there is beside the floor
  float amount = 0;  // and far away
  float fullAt = 1;  // how far out that begins, as a share of the field's reach
  float wisps = 0, wispSize = 6;
  float edge = 0;  // darkness around the floor
  bool operator==(const Haze&) const = default;
};

// Lets items marked insideMask show where its picture is at least so opaque. Counts for the orders from..to.
struct MaskItem : Transform {
  const Sprite* sprite = nullptr;
  float cutoff = 0.9f;
  bool hole = false;  // hides them there instead, whatever mask was drawn before it
  int from = 0, to = 0;
};

struct Camera {
  Vec2 pos;
  float halfHeight = 8.4375f;  // of the view, in units of the world
  Color clear{0, 0, 0, 1};

  // Screen points are pixels from the lower-left corner; view points run from 0 to 1.
  Vec2 ToScreen(Vec2 world) const;
  Vec2 ToWorld(Vec2 screen) const;
  Rect BoxOnScreen(const Rect& inWorld) const;
  Vec2 ToView(Vec2 world) const;
  float Aspect() const;
  Rect View() const;  // of the world
};

// One frame's things. Low orders are drawn first (-32768 to 32767);
// with equal orders the thing whose pivot is higher up the world lies behind, then the one that was drawn earlier.
class Scene {
 public:
  Scene();
  ~Scene();
  void Draw(const SpriteItem& item);
  void Draw(const LineItem& item);
  void Draw(const TextItem& item);
  void Draw(const GroundItem& item);
  void Draw(const HazeItem& item);
  void Draw(const MaskItem& item);

  Vec2 sun{0.5f, -0.3f};  // how far a shadow falls for each unit of height
  float sunReach = 2.6f;  // the height whose shadow has faded to half
  float shade = 1;        // of the ground, on shaded items; 1 changes nothing
  Haze haze;

  // The engine's own: draws what the camera sees and empties the list. Items from `litBelow` on make their place opaque
  // to the light by clearing its alpha.
  void Render(const Camera& camera, const struct Target& target, int litBelow = 32767);

  // Empties the list without drawing it.
  void Forget();

  // What is written in it so far, each at its place in the world: for programs that measure what can be read.
  std::vector<TextItem> Texts() const;

 private:
  struct Impl;
  std::unique_ptr<Impl> impl;
};

// A soft dark ground under a part of the interface: the picture's alpha, in the colour of the vignette.
struct Shade {
  const Sprite* sprite = nullptr;
  Rect area;  // pixels of the screen
  float strength = 1;
};

// What happens to the finished picture of the world; the interface stays as it is. Saturation and contrast run from
// -100 to 100, exposure counts in stops.
struct Grade {
  bool on = true;
  Color filter;
  float exposure = 0, saturation = 0, contrast = 0;
  float bloomAbove = 0.9f, bloom = 0.75f, bloomSpread = 0.55f;
  Color vignetteColor{0.1f, 0.04f, 0.02f, 1};
  float vignette = 0, vignetteSoftness = 0.45f;
  float rim = 0;  // another, softer darkening towards the edges, in the same colour
  std::vector<Shade> shades;
  float fringe = 0;
};

// What is shown after each frame of the game: the world, multiplied by the lights when there is an ambient colour, its
// grade, and the interface on top.
struct Stage {
  Scene world, lights;  // through the same camera
  Camera camera;
  // Lamps add up on top of it, until a place is as bright as it was painted.
  std::optional<Color> ambient;
  int litBelow = 32767;  // what has this order or a higher one shows its own colours
  Grade grade;

  // Nothing in the world moves fast, as behind a page: its picture is kept and made anew a few times a second. While
  // the player touches nothing, frames are as rare. Counts for one frame.
  bool calm = false;
};
Stage& TheStage();

// False when this device cannot run the grade; the world is then shown as it is.
bool CanGrade();

}  // namespace Engine
