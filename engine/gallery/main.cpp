// Every feature of the engine on one screen.
//   gallery              opens a window; the pointer, keys and a gamepad work
//   gallery picture.png [width height]
//                        draws without a window and saves what a player would see
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Pack.h"
#include "engine/Scene.h"
#include "engine/Ui.h"

using namespace Engine;

namespace {

constexpr Rgba Ink{43, 26, 20, 255}, Skin{214, 160, 118, 255}, Hat{110, 72, 40, 255}, Coat{158, 60, 44, 255};
constexpr Rgba Boot{62, 40, 30, 255}, Sand{198, 156, 100, 255}, Brass{219, 168, 82, 255};

// Pixels off the image are skipped, so a block may hang over an edge. Later blocks paint over
// earlier ones, so the order of the calls below shapes each picture.
void Fill(Image& image, int x0, int y0, int w, int h, Rgba color) {
  for (int y = y0; y < y0 + h; y++) {
    for (int x = x0; x < x0 + w; x++) {
      if (image.Inside(x, y)) image.At(x, y) = color;
    }
  }
}

// A rider, block by block.
Image Rider(Rgba coat) {
  // Ink goes down first and each colour is laid a pixel inside it, which leaves an outline: ink
  // covers columns 9 to 22, the coat 10 to 21.
  Image image(32, 48);
  Fill(image, 9, 6, 14, 40, Ink);
  Fill(image, 4, 11, 24, 4, Ink);
  Fill(image, 5, 12, 22, 2, Hat);
  // Painted after the brim, the crown covers the brim's ink in row 11, so no line parts the two.
  Fill(image, 10, 7, 12, 5, Hat);
  Fill(image, 10, 15, 12, 6, Skin);
  Fill(image, 13, 17, 2, 2, Ink);
  Fill(image, 18, 17, 2, 2, Ink);
  Fill(image, 10, 22, 12, 13, coat);
  Fill(image, 15, 22, 2, 13, Ink);
  Fill(image, 10, 36, 5, 9, Boot);
  Fill(image, 17, 36, 5, 9, Boot);
  return image;
}

Image Panel() {
  Image image(48, 48, Ink);
  Fill(image, 2, 2, 44, 44, Brass);
  Fill(image, 4, 4, 40, 40, {66, 42, 28, 255});
  // The first pair is spelled out because the type of the braced ones is deduced from it. The
  // studs end 9 pixels from the edges, within the border of 12 that WritePack gives this picture.
  for (const auto& [x, y] : {std::pair(6, 6), {39, 6}, {6, 39}, {39, 39}}) Fill(image, x, y, 3, 3, Brass);
  return image;
}

Image Pool() {
  Image image(128, 64);
  for (int y = 0; y < 64; y++) {
    for (int x = 0; x < 128; x++) {
      // Below 1 inside an ellipse with radii 62 and 30. The paler rim begins at 0.9, so it is
      // about 6 pixels thick at the sides but only 3 at the top and bottom.
      const float far = std::hypot(float(x - 64) / 62, float(y - 32) / 30);
      if (far < 1) image.At(x, y) = far > 0.9f ? Rgba{96, 150, 170, 255} : Rgba{44, 96, 128, 255};
    }
  }
  return image;
}

// Trouble with the fonts or the file only causes a warning; the path is returned all the same.
std::string WritePack() {
  PackWriter writer;
  const Rgba coats[] = {Coat, {66, 98, 120, 255}, {92, 110, 60, 255}};
  // The names end in 0, 1 and 2. Frame and BuildPage look the riders up by them, so a change here
  // must be made there too.
  for (int i = 0; i < 3; i++) writer.AddPicture("Art/rider" + std::to_string(i), Rider(coats[i]), {{16, 2}}, "riders");
  writer.AddPicture("Art/panel", Panel(), {{24, 24}, 32, {12, 12, 12, 12}}, "interface");
  writer.AddPicture("Art/pool", Pool(), {{64, 32}}, "places");
  Image disc(64, 64);
  for (int i = 0; i < 64 * 64; i++) {
    // 31.5 is the middle between pixels 31 and 32, which keeps the disc symmetrical. In the
    // corners the distance exceeds 1, hence the clamp in the next line.
    const float far = std::hypot(float(i % 64) - 31.5f, float(i / 64) - 31.5f) / 32;
    const float a = std::max(1 - far, 0.f);
    // Only alpha varies, so the colour of whoever draws it decides the tint. The curve is flat at
    // both ends: a = 0.25 gives 39, a = 0.5 gives 127.
    disc.px[size_t(i)] = {255, 255, 255, uint8_t(a * a * (3 - 2 * a) * 255)};
  }
  writer.AddPicture("Art/disc", disc, {{32, 32}, 32, {}, true}, "lights");
  const std::string fonts = AddFonts(writer, "resources/fonts");
  if (!fonts.empty()) Warn(fonts);
  const std::string path = (std::filesystem::temp_directory_path() / "cinderwake-gallery.pack").string();
  const std::string trouble = writer.Write(path);
  if (!trouble.empty()) Warn(trouble);
  return path;
}

// Enter and Exit come from MovePointer, which treats the node in focus like one under the pointer,
// so a gamepad makes a button grow just as the mouse does.
struct Grow : Behaviour {
  bool over = false;
  void Enter() override { over = true; }
  void Exit() override { over = false; }
  void Hidden() override { over = false; }
  void Update() override {
    const float to = over ? 1.06f : 1.f;
    // Covers a share of the remaining way that depends on the time passed, so the speed is the
    // same at any frame rate: about 26% in 1/60 s. The distance is read from x but added to y,
    // which is right only while both are equal; the assignment keeps them so.
    node->scale.x = node->scale.y += (to - node->scale.x) * (1 - std::exp(-18 * Delta()));
  }
};

struct Gallery : Game {
  // Where Quitting saves the picture; empty when a window is open. Set it before Run.
  std::string save;
  const Font *title = nullptr, *body = nullptr, *poster = nullptr;
  // Frame passes bare pointers to these, so they must live until the last frame is drawn.
  std::unique_ptr<Texture> ground, field;
  int clicks = 0;
  WeakRef<Text> counter;
  WeakRef<Picture> iris;

  void Start() override {
    // The fonts must be found before BuildPage, which hands these pointers to its labels.
    title = FindFont("Fonts/Ostrel-Regular");
    body = FindFont("Fonts/SpecialElite-Regular");
    poster = FindFont("Fonts/Sancreek-Regular");
    PaintLand();
    BuildPage();
    Stage& stage = TheStage();
    // Twice this is 16.875 units, so a picture 1080 pixels high has 64 pixels to the unit.
    stage.camera.halfHeight = 8.4375f;
    stage.ambient = Color{0.56f, 0.5f, 0.62f, 1};
    stage.grade.vignette = 0.3f;
    stage.grade.contrast = 8;
    stage.grade.saturation = 6;
    stage.grade.filter = {1, 0.97f, 0.9f, 1};
  }

  void PaintLand() {
    std::vector<Rgba> px(64 * 64);
    for (int i = 0; i < 64 * 64; i++) {
      // A fixed pattern from 0 to 16 instead of chance, so every run paints the same land: (5, 0)
      // gives 1, a dark grain; (10, 0) gives 2, a light one; (1, 0) gives 7, plain sand.
      const int x = i % 64, y = i / 64, grain = (x * 7 + y * 13 + x * y) % 17;
      px[size_t(i)] = grain < 2 ? Rgba{178, 136, 86, 255} : grain < 3 ? Rgba{216, 176, 120, 255} : Sand;
    }
    ground = std::make_unique<Texture>(64, 64, Filter::Point, Wrap::Repeat);
    ground->Upload(px);
    // The floor measures 24 x 14 units, in the middle of 60 x 40 units of land.
    px.assign(60 * 40, {});
    for (int i = 0; i < 60 * 40; i++) {
      const int x = i % 60, y = i / 60;
      // How many pixels a place lies outside the floor, along the axis where it is farther out; 0
      // on the floor itself. For (15, 30) that is max(3, 4) = 4.
      const int out = std::max({18 - x, x - 41, 13 - y, y - 26, 0});
      // Red falls by 60 with each pixel outwards: 195, 135, 75, 15, then 0. Without the max, the
      // cast to a byte would wrap round to bright values again.
      px[size_t(i)] = out == 0 ? Rgba{255, 255, 0, 255} : Rgba{uint8_t(std::max(0, 255 - out * 60)), 0, 0, 255};
    }
    field = std::make_unique<Texture>(60, 40, Filter::Linear);
    field->Upload(px);
  }

  Text& Label(Node& in, std::string text, const Font* font, int size, Vec2 anchor, Vec2 pos, Vec2 box,
              Align align = Align::MiddleCentre) {
    Text& t = in.Add<Text>("Label");
    t.SetAnchor(anchor);
    // The anchor is the pivot too, so pos leads from a point of the parent to the same point of
    // the box. At a right or top edge, negative values therefore lead inwards.
    t.pivot = anchor, t.pos = pos, t.size = box;
    t.text = std::move(text), t.font = font, t.fontSize = size, t.align = align;
    t.color = {0.95f, 0.89f, 0.76f, 1};
    t.effects.push_back({{0.05f, 0.03f, 0.02f, 1}, {1.2f, -1.2f}});
    return t;
  }

  Picture& Box(Node& in, Vec2 anchor, Vec2 pos, Vec2 size, Color color, const char* sprite = nullptr) {
    Picture& p = in.Add<Picture>("Box");
    p.SetAnchor(anchor);
    p.pivot = anchor, p.pos = pos, p.size = size, p.color = color;
    if (sprite) p.sprite = FindSprite(sprite);
    return p;
  }

  void BuildPage() {
    Node& root = MakeCanvas("Gallery", 20).root;
    Text& name = Label(root, "CINDERWAKE", poster, 110, {0.5f, 1}, {0, -24}, {1400, 130});
    name.color = {0.98f, 0.86f, 0.6f, 1};
    name.effects = {{{0.09f, 0.04f, 0.02f, 1}, {4, -4}}, {{0.09f, 0.04f, 0.02f, 0.7f}, {8, -10}, false}};
    Label(root, "A rider, a seed, and a <color=#DBA852>frontier</color> that <i>shoots</i> <size=40>back</size>", body,
          28, {0.5f, 1}, {0, -150}, {1400, 50});

    Picture& panel = Box(root, {0, 1}, {40, -220}, {480, 420}, {}, "Art/panel");
    panel.mode = Picture::Mode::Sliced;
    panel.borderScale = 0.5f;
    panel.effects.push_back({{0, 0, 0, 0.4f}, {0, -6}, false});
    Label(panel, "Best fit keeps this long sentence inside its box, whatever is said in it.", body, 28, {0.5f, 1},
          {0, -30}, {420, 90})
        .bestFit = true;
    for (int i = 0; i < 3; i++) {
      // The tops lie at -140, -216 and -292, with gaps of 14. The last button ends at -354 of 420,
      // just clear of the counter, so a fourth would not fit.
      Picture& b = Box(panel, {0.5f, 1}, {0, -140.f - 76 * float(i)}, {300, 62}, {0.17f, 0.1f, 0.06f, 0.92f});
      b.takesHits = true;
      b.effects.push_back({{0.86f, 0.66f, 0.32f, 1}, {2, 2}});
      b.Attach<Grow>();
      Button& button = b.MakeButton();
      // One colour for both, so a button does not change when the player goes from mouse to
      // gamepad. Tint tests disabled first, then pressed, focused and over.
      button.over = button.focused = {1.4f, 1.2f, 1, 1};
      button.pressed = {0.7f, 0.6f, 0.5f, 1};
      // The counter is made only after this loop. That works because the member is read at the
      // click, not when the function is stored.
      button.onClick = [this] { counter->text = "Clicked " + std::to_string(++clicks) + " times"; };
      const char* const names[] = {"Start Game", "Settings", "Quit"};
      Label(b, names[i], title, 30, {0.5f, 0.5f}, {}, {280, 60});
      if (i == 2) button.enabled = false;
    }
    counter = Label(panel, "Not clicked yet", body, 22, {0.5f, 0}, {0, 28}, {420, 30});
    // Without a page MoveFocus drops the focus and returns early, so neither keys nor gamepad
    // could reach these buttons.
    SetFocusPage(&panel);

    // A card that hangs at an angle and cuts off what it holds.
    Picture& card = Box(root, {1, 1}, {-90, -260}, {300, 380}, {0.95f, 0.89f, 0.76f, 1});
    card.angle = -7, card.clips = true;
    card.effects.push_back({{0, 0, 0, 0.5f}, {6, -8}, false});
    // Larger than the card on purpose, to show the clipping: it juts out by 60 on each side, 30 at
    // the top and 10 at the bottom.
    Picture& rider = Box(card, {0.5f, 0.5f}, {0, 10}, {420, 420}, {}, "Art/rider0");
    rider.keepAspect = true;
    Text& wanted = Label(card, "WANTED", poster, 64, {0.5f, 1}, {0, -6}, {300, 70});
    // Label gives every text a shadow; dark writing on the pale card goes without.
    wanted.color = {0.16f, 0.1f, 0.06f, 1}, wanted.effects.clear();
    Text& reward = Label(card, "$1,500 reward", title, 34, {0.5f, 0}, {0, 10}, {300, 44});
    reward.color = {0.55f, 0.1f, 0.06f, 1}, reward.effects.clear();

    for (int i = 0; i < 4; i++) {
      Picture& charge = Box(root, {1, 0}, {-60.f - 90 * float(i), 60}, {76, 76}, {0.86f, 0.66f, 0.32f, 1});
      Picture& left = charge.Add<Picture>("Shade");
      left.Stretch();
      left.color = {0.04f, 0.02f, 0.01f, 0.72f};
      left.mode = Picture::Mode::Filled, left.fill = 0.25f + 0.25f * float(i);
    }
    Label(root, "\u2665\u2665\u2665 \u2680\u2684 \u221E \u27A4 \u015Eerif \u0130yi ak\u015Famlar, \u011Fe\u00E7it yok",
          body, 30, {0, 0}, {40, 40}, {900, 44}, Align::LowerLeft);
    Label(root, "\u015Eerif da\u011F\u0131 DA\u011E \u0130yi i\u015F", title, 40, {0, 0}, {600, 100}, {700, 60},
          Align::LowerLeft);
    Label(root, "Line one\nLine two <size=18>with a small end</size>\nLine three", title, 26, {0, 0}, {40, 100},
          {500, 120}, Align::LowerLeft);

    Node& ring = MakeCanvas("Iris", 15).root;
    Picture& hole = ring.Add<Picture>("Iris");
    hole.Stretch();
    hole.color = {0, 0, 0, 1};
    hole.shader = Shader::Iris;
    hole.irisRadius = 0.95f;
    iris = hole;
  }

  void Person(const char* sprite, Vec2 at, float flash = 0, Color color = {}) {
    Stage& stage = TheStage();
    SpriteItem person;
    person.sprite = FindSprite(sprite);
    person.pos = at, person.color = color;
    // Whoever stands lower is drawn in front: y = -2.2 gives 70, y = -2.4 gives 77. The fixed
    // orders of shadow and reflection stay far below these for anyone on the land.
    person.order = int(std::nearbyint(-32 * at.y));
    person.flash = flash;
    stage.world.Draw(person);
    SpriteItem cast = person;
    // The copy carries the flash along, so it is cleared here. The order lies above the ground and
    // the pool, but below the people.
    cast.shader = Shader::Cast, cast.order = -30990, cast.flash = 0;
    cast.color = {0.07f, 0.03f, 0.04f, 0.45f};
    stage.world.Draw(cast);
    SpriteItem mirror = person;
    // This order must stay between the mask's from and to in Frame, and above the pool's -31502,
    // or the reflection is not confined to the water.
    mirror.order = -31495, mirror.flipY = true, mirror.insideMask = true;
    mirror.color = {0.62f, 0.78f, 0.88f, 0.5f};
    stage.world.Draw(mirror);
  }

  void Frame() override {
    Stage& stage = TheStage();
    // MoveFocus sends Escape for the gamepad's east button while the page is visible.
    if (Pressed(Key::Escape)) Quit();
    const float t = float(Now());
    stage.world.sun = {0.6f, -0.25f};

    // As many units as the haze field has pixels, so its floor comes to lie from -12 to 12 across
    // and from -7 to 7 upwards.
    const Rect land[] = {{-30, -20, 60, 40}};
    stage.world.Draw(GroundItem{land, -32760, ground.get(), {0, 0, 2, 2}});
    stage.world.haze = {field.get(), land[0], {0.38f, 0.28f, 0.19f, 1}, {0.89f, 0.77f, 0.59f, 1}, 0, 0.82f, 1, 0.3f,
                        6,           0.45f};
    stage.world.Draw(HazeItem{land, -32040});

    SpriteItem pool;
    pool.sprite = FindSprite("Art/pool");
    pool.pos = {2, -3.6f}, pool.order = -31502, pool.scale = {2, 1.4f};
    stage.world.Draw(pool);
    MaskItem mask;
    // Sprite, place and scale are the pool's own, so that the mask ends where the water does.
    // Change them together.
    mask.sprite = pool.sprite, mask.pos = pool.pos, mask.scale = pool.scale, mask.from = -31497, mask.to = -31493;
    stage.world.Draw(mask);

    // The heights repeat 0, 0.2, 0.4, so the overlapping riders show the sorting: the third has
    // order -13 and stands behind its neighbours.
    for (int i = 0; i < 5; i++) Person("Art/rider1", {-6.f + 0.6f * float(i), 0.2f * float(i % 3)});
    Person("Art/rider0", {1, -2.2f});
    Person("Art/rider0", {3, -2.4f}, 0.7f);
    Person("Art/rider2", {4.4f, -2.2f}, 0, {1, 0.6f, 0.5f, 1});
    SpriteItem turned;
    turned.sprite = FindSprite("Art/rider2");
    turned.pos = {7.5f, 0}, turned.angle = 90, turned.scale = {1.5f, 1.5f};
    stage.world.Draw(turned);

    std::vector<Vec2> rope;
    // Neighbouring points are one radian apart, so the 14 points show about two waves, which move
    // with the time.
    for (int i = 0; i < 14; i++) rope.emplace_back(-3.f + 0.35f * float(i), 2.5f + 0.4f * std::sin(t * 3 + float(i)));
    stage.world.Draw(LineItem{true, rope, 0.12f, {1, 0.9f, 0.5f, 1}, {1, 0.3f, 0.1f, 0.2f}});

    SpriteItem glow;
    glow.sprite = FindSprite("Art/disc");
    glow.shader = Shader::Additive;
    glow.pos = {6, 3}, glow.order = 24000, glow.color = {1, 0.7f, 0.3f, 0.9f};
    stage.world.Draw(glow);
    glow.pos = {6.6f, 3.2f};
    stage.world.Draw(glow);

    TextItem plate;
    plate.text = "Quill's General Store\n<size=30>open till dusk</size>";
    plate.font = title, plate.rich = true, plate.pos = {-3, 4.2f}, plate.em = 0.48f;
    plate.color = {0.98f, 0.9f, 0.7f, 1};
    stage.world.Draw(plate);
    // Measured only once text, font, size and place are set. The board then stands out by 0.15 at
    // the sides and 0.1 above and below.
    const Rect box = plate.Bounds();
    SpriteItem board;
    board.sprite = KeptWhite();
    board.pos = box.Centre(), board.scale = {box.w + 0.3f, box.h + 0.2f};
    board.color = {0.2f, 0.12f, 0.08f, 0.85f}, board.order = 25901;
    stage.world.Draw(board);

    // The board's order, 25901, is just past this limit, while the glow's 24000 is under it.
    stage.litBelow = 25900;
    SpriteItem light;
    light.sprite = glow.sprite, light.shader = Shader::Additive;
    light.pos = {1.5f, -1}, light.scale = {6, 6}, light.color = {1, 0.86f, 0.62f, 1};
    stage.lights.Draw(light);
    light.pos = {-5, 2}, light.scale = {4, 4};
    stage.lights.Draw(light);
  }

  const Sprite* KeptWhite() {
    static const Sprite* white = nullptr;
    // Frame asks for this each time it runs, so the sprite is made once and kept.
    if (!white) white = KeepSprite(4, 4, std::vector<Rgba>(16, {255, 255, 255, 255}), {2, 2}, 4);
    return white;
  }

  void Quitting() override {
    // Released here because the Gallery itself lives in main until after Run has returned.
    ground.reset(), field.reset();
    if (!save.empty()) SavePng(Capture(), save);
  }
};

}  // namespace

int main(int count, char** words) {
  Gallery gallery;
  Options options;
  options.title = "Gallery";
  options.width = 1920, options.height = 1080;
  options.pack = WritePack();
  if (count > 1) {
    gallery.save = words[1];
    options.headless = true;
    // With a fixed step, 30 frames are half a second of play, however long the drawing takes.
    options.frameTime = 1 / 60.f;
    options.frames = 30;
    // The size counts only when both numbers are given; a width alone leaves 1920 x 1080.
    if (count > 3) options.width = std::atoi(words[2]), options.height = std::atoi(words[3]);
  }
  return Run(gallery, options);
}
