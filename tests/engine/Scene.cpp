/*
 * Draws small scenes and compares single pixels of the captured picture with colours worked out
 * beforehand. Many tests go through Pixels::Draw, which sets up the camera and hands over the
 * scene with a ready item; its lambda runs once a frame and describes the scene afresh. At then
 * turns a world position into a picture row. The other tests run the frames themselves, to watch
 * how the picture changes over time, how pages come and go, and what is allocated.
 */
#include <gtest/gtest.h>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "engine/Scene.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

static size_t allocations = 0;
#ifndef __SANITIZE_ADDRESS__  // which watches over memory itself
// Replaces new for the whole program, so that AllocatesNothingForACrowd can count. A size of zero
// asks for one byte, since malloc(0) may return null, which would be taken for a lack of memory.
void* operator new(size_t size) {
  allocations++;
  if (void* p = std::malloc(size ? size : 1)) return p;
  throw std::bad_alloc();
}
void operator delete(void* p) noexcept {
  std::free(p);
}
void operator delete(void* p, size_t) noexcept {
  std::free(p);
}
#endif

namespace {

constexpr Rgba Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255}, Black{0, 0, 0, 255};

// A world of one unit to a pixel with its lower-left corner at (0, 0), and a white square of 8 x 8 around its pivot.
struct Pixels {
  const Sprite* square = nullptr;

  // Runs draw in two frames and returns the second picture. A half height of 16 shows 32 units in
  // 32 rows, and the centre (32, 16) puts (0, 0) in the lower-left corner; the grade is off so
  // that colours arrive unchanged. The item handed over covers 4 to 12 on both axes.
  Image Draw(std::function<void(Scene&, SpriteItem)> draw) {
    const auto start = [&] { square = KeepSprite(8, 8, std::vector<Rgba>(64, {255, 255, 255, 255}), {4, 4}, 1); };
    return RunFrames({.w = 64, .h = 32, .frames = 2}, start, [&] {
      Stage& stage = TheStage();
      stage.grade.on = false;
      stage.camera.pos = {32, 16}, stage.camera.halfHeight = 16;
      SpriteItem item;
      item.sprite = square;
      item.pos = {8, 8};
      draw(stage.world, item);
    });
  }
};

// Pictures count rows from the top, the world from below.
Rgba At(const Image& picture, int x, int y) {
  return picture.At(x, picture.h - 1 - y);
}

void ExpectNear(Rgba got, Rgba wanted, const char* what) {
  const int off = std::max({std::abs(got.r - wanted.r), std::abs(got.g - wanted.g), std::abs(got.b - wanted.b)});
  EXPECT_LE(off, 1) << what << ": " << int(got.r) << " " << int(got.g) << " " << int(got.b);
}

SpriteItem With(SpriteItem item, Color color, int order, Vec2 pos) {
  item.color = color, item.order = order, item.pos = pos;
  return item;
}

}  // namespace

TEST(Scene, BlendsAsThePalettesExpect) {
  struct Case {
    const char* what;
    Color below;
    void (*change)(SpriteItem&);
    Rgba wanted;
  };
  // Light adds colour times alpha to what is below: red is 0.2 + 1 * 0.5 = 0.7, or 179, and green
  // 0.2 + 0.5 * 0.5 = 0.45, or 115. Red at 1.4 is cut off at 255.
  const Case cases[] = {
      {"colour",
       {1, 0, 0, 1},
       [](SpriteItem& i) {
         i.color = {0.2f, 0.4f, 0.6f, 1};
       },
       {51, 102, 153, 255}},
      {"alpha",
       {1, 0, 0, 1},
       [](SpriteItem& i) {
         i.color = {0, 0, 1, 0.5f};
       },
       {128, 0, 128, 255}},
      {"no alpha",
       {1, 0, 0, 1},
       [](SpriteItem& i) {
         i.color = {0, 0, 1, 0};
       },
       Red},
      {"light",
       {0.2f, 0.2f, 0, 1},
       [](SpriteItem& i) {
         i.color = {1, 0.5f, 0, 0.5f}, i.shader = Shader::Additive;
       },
       {179, 115, 0, 255}},
      {"flash",
       {1, 0, 0, 1},
       [](SpriteItem& i) {
         i.color = {0, 0, 0, 1}, i.flash = 0.5f, i.flashColor = {1, 1, 0, 1};
       },
       {128, 128, 0, 255}},
      {"shade",
       {1, 0, 0, 1},
       [](SpriteItem& i) {
         i.color = {1, 1, 1, 1}, i.shaded = true;
       },
       {128, 128, 128, 255}},
      {"brighter than white",
       {0, 0, 0, 1},
       [](SpriteItem& i) {
         i.color = {1.4f, 0.7f, 0, 1};
       },
       {255, 179, 0, 255}},
      {"switched off", {1, 0, 0, 1}, [](SpriteItem& i) { i.on = false; }, Red},
  };
  for (const Case& c : cases) {
    const Image picture = Pixels().Draw([&](Scene& scene, SpriteItem item) {
      scene.shade = 0.5f;
      scene.Draw(With(item, c.below, 0, {8, 8}));
      item.order = 1;
      c.change(item);
      scene.Draw(item);
    });
    ExpectNear(At(picture, 8, 8), c.wanted, c.what);
    ExpectNear(At(picture, 3, 8), Black, c.what);
  }
}

TEST(Scene, SortsByOrderThenHeightThenAge) {
  const Image picture = Pixels().Draw([](Scene& scene, SpriteItem item) {
    // The higher order wins, whichever is drawn first and wherever it stands.
    scene.Draw(With(item, {1, 0, 0, 1}, 5, {8, 12}));
    scene.Draw(With(item, {0, 1, 0, 1}, -30000, {8, 8}));
    // With equal orders the lower one stands in front,
    scene.Draw(With(item, {0, 1, 0, 1}, 3, {24, 8}));
    scene.Draw(With(item, {1, 0, 0, 1}, 3, {24, 12}));
    // also below the zero line,
    scene.Draw(With(item, {0, 0, 1, 1}, 3, {40, -1}));
    scene.Draw(With(item, {1, 0, 0, 1}, 3, {40, 1}));
    // and at the same height the later one.
    scene.Draw(With(item, {1, 0, 0, 1}, 3, {54, 8}));
    scene.Draw(With(item, {0, 1, 0, 1}, 3, {56, 8}));
    scene.Draw(With(item, {0, 0, 1, 1}, 3, {58, 8}));
  });
  // Row 10 lies in both squares of the first two pairs, 4 to 12 and 8 to 16, so the colour shows
  // which is in front. Column 57 lies in all three squares of the last group, column 53 in the
  // first two.
  EXPECT_EQ(At(picture, 8, 10), Red);
  EXPECT_EQ(At(picture, 24, 10), Green);
  EXPECT_EQ(At(picture, 40, 1), Blue);
  EXPECT_EQ(At(picture, 57, 8), Blue);
  EXPECT_EQ(At(picture, 53, 8), Green);
}

TEST(Scene, ShowsReflectionsOnlyInsideMasks) {
  const Image picture = Pixels().Draw([](Scene& scene, SpriteItem item) {
    MaskItem mask;
    mask.sprite = item.sprite, mask.from = 0, mask.to = 10;
    for (float x : {10.f, 30.f}) {
      mask.pos = {x, 8};
      scene.Draw(mask);
    }
    // The hole still has the position from the loop's last round, (30, 8), and covers 28 to 32 of
    // the mask's 26 to 34; that is why 27 is red and 30 black.
    mask.hole = true, mask.scale = {0.5f, 0.5f};
    scene.Draw(mask);
    item.insideMask = true;
    item.scale = {8, 1};
    scene.Draw(With(item, {1, 0, 0, 1}, 5, {32, 8}));
    scene.Draw(With(item, {0, 1, 0, 1}, 50, {32, 8}));  // no mask counts for this one
    item.insideMask = false, item.scale = {1, 1};
    scene.Draw(With(item, {0, 0, 1, 1}, 6, {50, 8}));
  });
  EXPECT_EQ(At(picture, 7, 8), Red);
  EXPECT_EQ(At(picture, 27, 8), Red);
  EXPECT_EQ(At(picture, 30, 8), Black);  // in the hole
  EXPECT_EQ(At(picture, 20, 8), Black);
  EXPECT_EQ(At(picture, 50, 8), Blue);
}

TEST(Scene, LaysShadowsAlongTheSun) {
  const Image picture = Pixels().Draw([](Scene& scene, SpriteItem item) {
    scene.sun = {1, 0.5f}, scene.sunReach = 1000;
    item.shader = Shader::Cast;
    item.pos = {16, 8};
    item.color = {1, 0, 0, 1};
    item.scale = {1, 2};
    scene.Draw(item);
  });
  // The foot stays, the head (8 units up) lies 8 to the right and 4 up.
  EXPECT_EQ(At(picture, 16, 8), Red);
  ExpectNear(At(picture, 23, 11), Red, "head");
  // These three points would be red if the square stood upright; the last one also shows that what
  // lies below the pivot casts nothing there.
  EXPECT_EQ(At(picture, 13, 11), Black);
  EXPECT_EQ(At(picture, 16, 13), Black);
  EXPECT_EQ(At(picture, 16, 6), Black);
}

TEST(Scene, IsLitByLampsThatAddUp) {
  const Image picture = Pixels().Draw([](Scene& scene, SpriteItem item) {
    Stage& stage = TheStage();
    stage.ambient = Color{0.25f, 0.25f, 0.25f, 1};
    stage.litBelow = 2;
    item.scale = {16, 16};
    scene.Draw(With(item, {1, 1, 0, 1}, 0, {32, 16}));
    item.scale = {1, 1};
    scene.Draw(With(item, {0, 0, 1, 1}, 2, {56, 8}));
    item.unlit = true;
    scene.Draw(With(item, {0, 0, 1, 1}, 1, {56, 24}));
    item.shader = Shader::Additive;
    item.scale = {4, 4};
    stage.lights.Draw(With(item, {1, 0.75f, 0, 1}, 0, {8, 8}));
  });
  ExpectNear(At(picture, 30, 20), {64, 64, 0, 255}, "ambient");
  // Ambient 0.25 and the lamp give 1.25 red and 1 green. Both are divided by 1.25, which keeps the
  // hue: 1 and 0.8, or 255 and 204.
  ExpectNear(At(picture, 8, 8), {255, 204, 0, 255}, "lit by more than there is room for: still amber");
  EXPECT_EQ(At(picture, 56, 8), Blue) << "above the light";
  EXPECT_EQ(At(picture, 56, 24), Blue) << "unlit";
}

// Behind a page the world moves on in steps; the page itself does not wait.
TEST(Scene, KeepsACalmPicture) {
  int changes = 0;
  Rgba before;
  RunFrames(
      {.w = 64, .h = 32, .frames = 61}, [] {},
      [&] {
        Stage& stage = TheStage();
        stage.calm = true;
        stage.grade.on = false;
        stage.camera.clear = {0, float(FrameNumber()) / 100, 0, 1};
        // Capture shows the frame before, so frame 0 has nothing to look at. The clear colour
        // differs in each of the 60 frames after it, but the picture may change just 8 to 12
        // times.
        if (FrameNumber() == 0) return;
        const Rgba now = Capture().At(32, 16);
        changes += !(now == before);
        before = now;
      });
  EXPECT_GE(changes, 8);
  EXPECT_LE(changes, 12);
}

// More pages than there is room for, some of them gone for long.
TEST(Scene, BringsPagesWhenTheyAreDrawn) {
  constexpr int Pages = 24, AtOnce = 18;
  const std::string pack = testing::TempDir() + "pages.pack";
  PackWriter writer;
  const auto colour = [](int page) { return Rgba{uint8_t(10 * page), 200, uint8_t(page * page % 251), 255}; };
  for (int i = 0; i < Pages; i++) {
    Image image(900, 700);
    std::fill(image.px.begin(), image.px.end(), colour(i));
    const std::string name = std::to_string(i);
    PictureTraits traits{{450, 350}, 1};
    traits.smooth = i % 4 == 0;  // these have a texture of their own
    writer.AddPicture(name, image, traits, name);
  }
  ASSERT_EQ(writer.Write(pack), "");
  int wrong = 0, shown = -1;
  RunFrames(
      {.w = 16, .h = 16, .pack = pack, .frames = 2900}, [] {},
      [&] {
        // The picture is that of the frame before, so it is compared before shown moves on.
        if (shown >= 0) wrong += !(Capture().At(8, 8) == colour(shown));
        Stage& stage = TheStage();
        stage.grade.on = false;
        const int frame = int(FrameNumber());
        // Frames 0 to 17 show pages 0 to 17, frames 1400 to 1417 pages 6 to 23, and frames 2800 to
        // 2817 pages 0 to 17 again. In between page 3 is shown, so the others go undrawn for more
        // than a thousand frames.
        shown = frame % 1400 < AtOnce ? frame % 1400 + (frame / 1400 == 1 ? Pages - AtOnce : 0) : 3;
        SpriteItem item;
        item.sprite = FindSprite("3");
        item.order = -1;
        stage.world.Draw(item);
        item.sprite = FindSprite(std::to_string(shown));
        item.order = 0;
        stage.world.Draw(item);
        item.pos = {900, 0};  // a page that has just come stays for the other items that show it
        stage.world.Draw(item);
      });
  EXPECT_EQ(wrong, 0);
  std::remove(pack.c_str());
}

TEST(Scene, DrawsLinesGroundAndPaintedTextures) {
  std::unique_ptr<Texture> texture;
  const Image picture = Pixels().Draw([&](Scene& scene, SpriteItem) {
    if (!texture) {
      texture = std::make_unique<Texture>(2, 2, Filter::Point, Wrap::Repeat);
      texture->Upload(std::vector<Rgba>{Red, Green, Blue, Blue});
      texture->Upload(1, 1, 1, 1, std::vector<Rgba>{Black});
    }
    const Rect land[] = {{0, 0, 16, 16}, {32, 0, 8, 8}};
    // The texture repeats every 8 units, 4 to a texel, with its first row at the bottom. So (5,
    // 10) falls on column 1 of row 0, which is green, and (6, 14) on column 1 of row 1, which the
    // second upload made black.
    scene.Draw(GroundItem{land, 0, texture.get(), {0, 0, 8, 8}});
    const Vec2 points[] = {{16, 24}, {48, 24}};
    scene.Draw(LineItem{true, points, 4, {1, 0, 0, 1}, {0, 0, 1, 1}, 0, Shader::Sprite});
  });
  texture.reset();  // may outlive the engine
  for (int x : {1, 9, 33}) EXPECT_EQ(At(picture, x, 2), Red) << x;
  EXPECT_EQ(At(picture, 5, 10), Green);
  EXPECT_EQ(At(picture, 2, 6), Blue);
  EXPECT_EQ(At(picture, 6, 14), Black);
  EXPECT_EQ(At(picture, 20, 2), Black);
  // The line runs from 16 to 48 and the pixel's centre is 32.5, a little past the middle: red is
  // 255 * (1 - 16.5 / 32) = 123.5 and blue the rest.
  ExpectNear(At(picture, 32, 24), {124, 0, 131, 255}, "middle of the line");
  EXPECT_EQ(At(picture, 32, 26), Black);
  EXPECT_EQ(At(picture, 32, 21), Black);
}

TEST(Scene, GradesThePictureOfTheWorld) {
  struct Case {
    const char* what;
    void (*change)(Grade&);
    Rgba wanted;
  };
  // Exposure and filter work on light, not on the stored number: half the light makes 102 *
  // 0.5^(1/2.2) = 74, and a filter of 0.25 makes 54. Contrast works on the number itself: 0.4 lies
  // 0.1 below the middle, 50 stretches that to 0.15, and 0.35 is 89.
  const Case cases[] = {
      {"neutral", [](Grade&) {}, {102, 51, 153, 255}},
      {"a stop down", [](Grade& g) { g.exposure = -1; }, {74, 37, 112, 255}},
      {"filter",
       [](Grade& g) {
         g.filter = {0.25f, 1, 0, 1};
       },
       {54, 51, 0, 255}},
      {"grey", [](Grade& g) { g.saturation = -500; }, {69, 69, 69, 255}},
      {"contrast", [](Grade& g) { g.contrast = 50; }, {89, 13, 166, 255}},
  };
  for (const Case& c : cases) {
    const Image picture = Pixels().Draw([&](Scene& scene, SpriteItem item) {
      Grade& grade = TheStage().grade;
      grade.on = true, grade.bloom = 0;
      c.change(grade);
      item.scale = {16, 16};
      scene.Draw(With(item, {0.4f, 0.2f, 0.6f, 1}, 0, {32, 16}));
    });
    ExpectNear(At(picture, 32, 16), c.wanted, c.what);
  }
}

TEST(Scene, AllocatesNothingForACrowd) {
  size_t before = 0, during = 1;
  int frame = 0;
  const Sprite* white = nullptr;
  RunFrames(
      {.frames = 6},
      [&] {
        white = KeepSprite(2, 2, std::vector<Rgba>(4, Red), {0, 0}, 32);
      },
      [&] {
        // The first four frames may allocate. The count then runs from here in frame 4 to the same
        // place in frame 5, so it takes in the drawing of a whole frame. With the address
        // sanitizer on, new is not replaced and the difference is simply 0. Since during starts at
        // 1, a run that ends before frame 5 fails.
        if (frame == 4) before = allocations;
        if (frame == 5) during = allocations - before;
        for (int i = 0; i < 2000; i++) {
          SpriteItem item;
          item.sprite = white;
          item.pos = {float((i * 7 + frame) % 29) - 14, float(i * 13 % 17) - 8};
          item.order = i % 100;
          TheStage().world.Draw(item);
        }
        frame++;
      });
  EXPECT_EQ(during, 0u);
}
