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

// The picture of the world. In each frame the game draws everything into TheStage() anew, land, sprites and texts in
// any order; the engine sorts, lights, grades and shows it, and then forgets it. So nothing ever has to be removed from
// the stage: what the game no longer draws is gone.
namespace Engine {

// Where something is: moved, turned counter-clockwise in degrees and scaled.
struct Transform {
  Vec2 pos;
  float angle = 0;
  Vec2 scale{1, 1};
  bool on = true;  // off: it is not drawn

  Affine ToWorld() const;  // from its own coordinates to the world's
};

// What the pixels of a thing do to the picture behind them.
enum class Shader : uint8_t {
  Sprite,    // covers it: picture times colour, mixed towards the flash colour
  Additive,  // brightens it
  Cast,      // a shadow of the picture, laid on the ground along the scene's sun
  Iris,      // covers it with one plain colour around a round hole; only for pictures of the interface
};

struct SpriteItem : Transform {
  const Sprite* sprite = nullptr;
  int order = 0;  // low orders are drawn first (Scene)
  Color color;
  bool flipX = false, flipY = false;  // about the pivot
  Shader shader = Shader::Sprite;
  float flash = 0;  // 0 to 1: how far the picture turns to flashColor; below 0: away from it
  Color flashColor;
  bool shaded = false;      // Scene::shade darkens it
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

// Letters in the world. In a rich text, <size=N> makes letters N / 48 as high as `em`.
struct TextItem : Transform {
  std::string text;
  const Font* font = nullptr;
  float em = 0.336f;                  // the em's height, in units of the world
  Align align = Align::MiddleCentre;  // which point of the text lies on `pos`
  bool rich = false;
  Color color;
  int order = 26000;
  bool unlit = false;  // shows its own colours in every light

  Rect Bounds() const;  // the part of the world that the text covers
};

// Land without a picture of its own: rectangles of the world, filled from a texture that is laid over an area.
struct GroundItem {
  std::span<const Rect> rects;
  int order = 0;
  const Texture* texture = nullptr;
  Rect area{0, 0, 32, 32};  // of the world that the texture covers once; it may repeat
  Color tint;               // its alpha fades
  bool solid = false;       // no pixel of it lets anything shine through
  float steps = 0;          // above 0: it fades in so many steps, in the pixels of the world's art; 0: smoothly
};

// Haze over rectangles of the land. Scene::haze says what it looks like.
struct HazeItem {
  std::span<const Rect> rects;
  int order = 0;
  float alpha = 1;
};
struct Haze {
  const Texture* field = nullptr;  // its red is 1 beside the floor, and less and less farther out
  Rect area;                       // of the world that the field covers
  Color haze, fog;                 // fog: the colour of the wisps in the haze
  float start = 0;                 // how thick the haze is beside the floor, 0 to 1
  float amount = 0;                // how thick it is far away
  float fullAt = 1;                // where `amount` is reached; 1: where the field's red has fallen to 0
  float wisps = 0, wispSize = 6;   // how thick the wisps are, 0 to 1; about how many units of the world they measure
  float edge = 0;                  // how dark it is right around the floor, 0 to 1
  bool operator==(const Haze&) const = default;
};

// Items marked insideMask show only where the picture of a mask is at least as opaque as `cutoff`. The mask counts for
// items whose order lies between `from` and `to`.
struct MaskItem : Transform {
  const Sprite* sprite = nullptr;
  float cutoff = 0.9f;
  bool hole = false;  // hides the items there instead, also where an earlier mask shows them
  int from = 0, to = 0;
};

struct Camera {
  Vec2 pos;
  float halfHeight = 8.4375f;  // of the view, in units of the world
  Color clear{0, 0, 0, 1};     // seen where nothing is drawn

  // Screen points are pixels from the lower-left corner; view points run from 0 to 1.
  Vec2 ToScreen(Vec2 world) const;
  Vec2 ToWorld(Vec2 screen) const;
  Rect BoxOnScreen(const Rect& inWorld) const;
  Vec2 ToView(Vec2 world) const;
  float Aspect() const;
  Rect View() const;  // the part of the world that is seen
};

// All that one frame shows. Low orders are drawn first (-32768 to 32767). Of two things with the same order, the one
// whose pivot is higher up in the world lies behind; at the same height, the one that was drawn earlier.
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
  float shade = 1;        // multiplies the colour of items marked `shaded`; 1 changes nothing
  float strength = 1;     // multiplies the colour of every sprite
  Haze haze;

  // Only for the engine: draws what the camera sees and empties the list. Items whose order is `litBelow` or higher
  // clear the alpha of the pixels that they cover, and lights leave such pixels as they are.
  void Render(const Camera& camera, const struct Target& target, int litBelow = 32767);

  // Empties the list without drawing it.
  void Forget();

  // The texts that were drawn so far in this frame, each at its place in the world: for programs that measure what can
  // be read.
  std::vector<TextItem> Texts() const;

 private:
  struct Impl;
  std::unique_ptr<Impl> impl;
};

// Darkens the world softly behind a part of the interface: in the shape of the sprite's alpha, in the colour of the
// vignette.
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
  // What is brighter than bloomAbove glows: how strongly, and how far around it (0 to 1).
  float bloomAbove = 0.9f, bloom = 0.75f, bloomSpread = 0.55f;
  Color vignetteColor{0.1f, 0.04f, 0.02f, 1};
  float vignette = 0, vignetteSoftness = 0.45f;
  float rim = 0;  // another, softer darkening towards the edges, in the same colour
  std::vector<Shade> shades;
  float fringe = 0;  // how far red and blue part towards the edges, 0 to 1
};

// What is shown after each frame of the game: the world, multiplied by the lights when there is an ambient colour, its
// grade, and the interface on top.
struct Stage {
  Scene world, lights;  // through the same camera
  Camera camera;
  // The light where no lamp shines. Lamps, which are sprites, add to it, until a place is as bright as it was painted;
  // more of them only change its hue. Without an ambient colour, everything is shown as it was painted.
  std::optional<Color> ambient;
  int litBelow = 32767;  // what has this order or a higher one shows its own colours
  Grade grade;

  // To be set in each frame in which nothing in the world moves fast, as behind a page. Then the picture of the world
  // is painted anew only a few times a second. While the player touches nothing, whole frames are as rare, too.
  bool calm = false;
};
Stage& TheStage();  // its code, and that of CanGrade, is in Grade.cpp

// False when this device cannot run the grade; the world is then shown as it is.
bool CanGrade();

}  // namespace Engine
