/*
 * Builds small trees of nodes on a canvas and checks where they stand, which colours they draw and
 * how they answer mouse, keys, gamepad and finger. The tests of input are lists of steps, one for
 * each frame: a step sends something, and a later one checks what came of it. So the order of the
 * steps matters, and the number of frames is the number of steps, which keeps the index inside the
 * list. WeakRefs carry the nodes from the start function to the steps. Places count from the lower
 * left corner.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Pack.h"
#include "engine/Ui.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

namespace {

constexpr Rgba Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255}, Black{0, 0, 0, 255};

// The picture's rows count from the top and the nodes from the bottom, so y is turned over: in
// 1080 rows, y = 100 is row 979.
Rgba At(const Image& picture, int x, int y) {
  return picture.At(x, picture.h - 1 - y);
}

// The anchor is a point of the parent, from 0 to 1 each way; pos leads from there to the box's own
// pivot.
Picture& Box(Node& in, Vec2 anchor, Vec2 pivot, Vec2 pos, Vec2 size, Color color = {1, 0, 0, 1}) {
  Picture& p = in.Add<Picture>("Box");
  p.SetAnchor(anchor);
  p.pivot = pivot, p.pos = pos, p.size = size, p.color = color;
  return p;
}

// The node's corners on the screen: lower left, then upper right.
void ExpectCorners(const Node& node, Vec2 low, Vec2 high, const char* what) {
  // These are the node's own corners. Once it is turned, its lower left one may lie above or to
  // the right of the other on the screen.
  const Vec2 a = node.ToScreen()({0, 0}), b = node.ToScreen()(node.Size());
  EXPECT_NEAR(a.x, low.x, 0.01f) << what;
  EXPECT_NEAR(a.y, low.y, 0.01f) << what;
  EXPECT_NEAR(b.x, high.x, 0.01f) << what;
  EXPECT_NEAR(b.y, high.y, 0.01f) << what;
}

// Notes what happens to its node.
struct Diary : Behaviour {
  // Must be set before anything happens to the node, and the text must outlive it: the notes are
  // written without a check.
  std::string* page = nullptr;
  void Enter() override { *page += "enter "; }
  void Exit() override { *page += "exit "; }
  void Hidden() override { *page += "hidden "; }
};

}  // namespace

TEST(Ui, PlacesRectangles) {
  RunFrames({.w = 1920, .h = 1080}, {}, [] {
    Node& root = MakeCanvas("Test", 1).root;
    ExpectCorners(root, {0, 0}, {1920, 1080}, "root");
    // The right edge lies at 1920 - 24 = 1896 and the left one 320 before it; the height runs from
    // 24 to 156.
    Node& corner = Box(root, {1, 0}, {1, 0}, {-24, 24}, {320, 132});
    ExpectCorners(corner, {1576, 24}, {1896, 156}, "corner");
    // Hangs from the corner's upper right at (1896, 156): 18 and 14 less give (1878, 142), and its
    // size leads down to (1708, 106).
    Node& inner = Box(corner, {1, 1}, {1, 1}, {-18, -14}, {170, 36});
    ExpectCorners(inner, {1708, 106}, {1878, 142}, "inner");
    Node& stretched = corner.Add("Stretched");
    stretched.Stretch(10);
    ExpectCorners(stretched, {1586, 34}, {1886, 146}, "stretched");
    corner.pivot = {0, 0};  // only the pivot changes, so the node moves
    ExpectCorners(corner, {1896, 24}, {2216, 156}, "other pivot");
    corner.pivot = {1, 0};
    // Turns against the clock about (1896, 24). The lower left corner was 320 to the left and is
    // now 320 below, at -296; the upper right was 132 above and is now 132 to the left, at 1764.
    corner.angle = 90;
    ExpectCorners(corner, {1896, -296}, {1764, 24}, "turned about its lower right corner");
    // Twice as long, the inner box covers x from 1778 to 1814 and y from -334 to 6. Without the
    // scale it would end at -164 and miss the first point; the second lies beside it.
    inner.scale = {2, 1};
    EXPECT_TRUE(inner.Contains({1790, -300}));
    EXPECT_FALSE(inner.Contains({1770, -300}));
  });
}

TEST(Ui, GivesPagesTheirRoomOnEveryScreen) {
  struct Case {
    int w, h;
    Vec2 room;
  };
  // A page has at least 1920 by 1080, and the tighter side sets the scale. For 1200 by 1200 that
  // is 1200 / 1920 = 0.625, so the height becomes 1200 / 0.625 = 1920.
  for (const Case& c : {Case{1280, 720, {1920, 1080}}, {2560, 1080, {2560, 1080}}, {1200, 1200, {1920, 1920}}}) {
    RunFrames({.w = c.w, .h = c.h}, {}, [&] {
      const Vec2 size = MakeCanvas("Test", 1).root.Size();
      EXPECT_NEAR(size.x, c.room.x, 0.01f) << c.w;
      EXPECT_NEAR(size.y, c.room.y, 0.01f) << c.w;
    });
  }
}

TEST(Ui, DrawsWhatItSays) {
  const Sprite* frame = nullptr;
  const auto start = [&] {
    // A red frame of one pixel around green.
    std::vector<Rgba> px(16, Red);
    for (int i : {5, 6, 9, 10}) px[size_t(i)] = Green;
    Sprite* made = const_cast<Sprite*>(KeepSprite(4, 4, px, {2, 2}, 32));
    made->border = {1, 1, 1, 1};
    frame = made;
    px[5] = px[9] = Blue;  // and the left half of that blue
    made = const_cast<Sprite*>(KeepSprite(4, 4, px, {2, 2}, 32));
    made->border = {1, 1, 1, 1};
    const Sprite* boards = made;
    Node& root = MakeCanvas("Test", 1).root;
    const auto place = [&](float x, Vec2 size) -> Picture& { return Box(root, {0, 0}, {0, 0}, {x, 100}, size, {}); };
    Picture& sliced = place(100, {60, 40});
    // A border of one pixel at a scale of 0.1 is 10 wide. So red ends at 110 from the left, and
    // the top border begins at 130.
    sliced.sprite = frame, sliced.mode = Picture::Mode::Sliced, sliced.borderScale = 0.1f;
    Picture& repeated = place(700, {60, 40});
    repeated.sprite = boards, repeated.mode = Picture::Mode::Sliced, repeated.borderScale = 0.1f;
    // The middle's two pixels make a tile 20 wide: blue from 710, green from 720, and blue again
    // from 730.
    repeated.repeats = true;
    Picture& kept = place(200, {80, 40});
    // The square sprite gets 40 of the 80 and stands at the pivot, so it ends at 240.
    kept.sprite = frame, kept.keepAspect = true;
    Picture& filled = place(300, {40, 40});
    // Filling goes from the top down: a quarter of 40 is the strip from 130 to 140.
    filled.color = {1, 0, 0, 1}, filled.mode = Picture::Mode::Filled, filled.fill = 0.25f;
    Picture& outlined = place(400, {40, 40});
    // The outline also goes to the lower left, where (398, 98) lies outside the box itself. It
    // takes over the picture's half alpha, so green is 128.
    outlined.color = {1, 0, 0, 0.5f}, outlined.effects = {{{0, 1, 0, 1}, {4, 4}}};
    // A clip that stands on its corner; what lies in it is much larger.
    Picture& clip = place(500, {40, 40});
    // The clip is not drawn, yet it still cuts its children. On its corner it reaches 20 times the
    // root of 2, about 28, from the middle along the axes: 26 up is inside, but 19 across and 19
    // up is not.
    clip.pivot = {0.5f, 0.5f}, clip.angle = 45, clip.enabled = false, clip.clips = true;
    Box(clip, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {400, 400});
    Picture& faded = place(600, {40, 40});
    // The alpha goes on to the children: green at one half lies over red at one half, which leaves
    // 128 green and 64 red.
    faded.color = {1, 0, 0, 1}, faded.alpha = 0.5f;
    Box(faded, {0, 0}, {0, 0}, {}, {40, 20}, {0, 1, 0, 1});
    ScrollView& list = root.Add<ScrollView>("List");
    list.SetAnchor({0, 0}), list.pivot = {0, 0}, list.pos = {800, 100}, list.size = {40, 100};
    // The content is twice as high as the window, so there is more below but nothing above. Only
    // the lower edge fades: 20 up in a fade of 40 shows about half.
    list.fade = 40, list.content.size.y = 200;
    Box(list.content, {0, 0}, {0, 0}, {}, {40, 200}, {1, 0, 0, 1});
  };
  // Grading would change the colours, so it is off and the pixels can be compared with what was
  // set.
  const Image picture = RunFrames({.w = 1920, .h = 1080}, start, [] { TheStage().grade.on = false; });
  struct Spot {
    const char* what;
    int x, y;
    Rgba wanted;
  };
  const Spot spots[] = {
      {"border keeps its size", 109, 120, Red},
      {"middle stretches", 111, 120, Green},
      {"also at the top", 130, 129, Green},
      {"top border", 130, 131, Red},
      {"a middle that repeats", 715, 120, Blue},
      {"is shown whole", 725, 120, Green},
      {"and begins again", 735, 120, Blue},
      {"up to the border", 755, 120, Red},
      {"kept aspect stays at the pivot", 200, 120, Red},
      {"kept aspect leaves the rest", 245, 120, Black},
      {"filled part", 320, 131, Red},
      {"unfilled part", 320, 129, Black},
      {"outline outside", 398, 98, {0, 128, 0, 255}},
      {"clipped middle", 500, 100, Red},
      {"clipped corner", 500, 126, Red},
      {"outside of the turned clip", 519, 119, Black},
      {"faded", 620, 130, {128, 0, 0, 255}},
      {"faded inside", 620, 110, {64, 128, 0, 255}},
      {"a list begins as it is", 820, 199, Red},
      {"and fades where there is more", 820, 120, {131, 0, 0, 255}},
  };
  for (const Spot& s : spots) {
    const Rgba got = At(picture, s.x, s.y);
    // One step of difference is allowed, because halves may be rounded either way.
    const int off = std::max(std::abs(got.r - s.wanted.r), std::abs(got.g - s.wanted.g));
    EXPECT_LE(off, 1) << s.what << ": " << int(got.r) << " " << int(got.g) << " " << int(got.b);
  }
}

TEST(Ui, ClicksWhatWasPressed) {
  std::string clicked, diary;
  WeakRef<Picture> page, button, cover;
  std::vector<std::function<void()>> steps = {
      [&] {
        SendMouse({100, 100});
      },
      [&] {
        EXPECT_EQ(diary, "enter ");
        // Pressed and released between two frames still counts.
        Send(MouseButton::Left, true), Send(MouseButton::Left, false);
      },
      [&] {
        EXPECT_EQ(clicked, "button ");
        // The button goes down here and is let go in the next frame, after the cover has come
        // between.
        Send(MouseButton::Left, true);
      },
      // A page that opens under a held button is not clicked by the release, nor is what it covers.
      [&] { cover->Show(true), Send(MouseButton::Left, false); },
      [&] {
        EXPECT_EQ(clicked, "button ");
        EXPECT_EQ(diary, "enter exit ");
        cover->Show(false);
      },
      [&] {
        EXPECT_EQ(diary, "enter exit enter ");
        // A page that takes no input keeps its buttons from being clicked, but the pointer does
        // not leave them: the diary gets no further exit.
        page->takesInput = false;
        Send(MouseButton::Left, true), Send(MouseButton::Left, false);
      },
      [&] {
        EXPECT_EQ(clicked, "button ");
        page->takesInput = true;
        // The button destroys itself in the middle of its own click, and the rest of the function
        // must still run: "gone " is added afterwards. Its diary then ends with hidden and not
        // with exit.
        button->TheButton()->onClick = [&] {
          button->Destroy();
          clicked += "gone ";
        };
        Send(MouseButton::Left, true), Send(MouseButton::Left, false);
      },
      [&] {
        EXPECT_EQ(clicked, "button gone ");
        EXPECT_EQ(diary, "enter exit enter hidden ");
        EXPECT_FALSE(button);
        EXPECT_TRUE(page);
      },
  };
  size_t step = 0;
  const auto start = [&] {
    Node& root = MakeCanvas("Test", 1).root;
    page = Box(root, {0, 0}, {0, 0}, {}, {1000, 1000});
    // Has no colour at all and still catches the pointer, since takesHits decides and not what is
    // seen.
    button = Box(*page, {0, 0}, {0, 0}, {50, 50}, {100, 100}, {0, 0, 0, 0});
    button->takesHits = true;
    button->MakeButton().onClick = [&] { clicked += "button "; };
    button->Attach<Diary>().page = &diary;
    // The label catches nothing; its button does.
    Box(*button, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {80, 80});
    // Added after the page, so it lies above it and takes the pointer from the button when it is
    // shown.
    cover = Box(root, {0, 0}, {0, 0}, {}, {1920, 1080});
    cover->takesHits = true;
    cover->MakeButton().onClick = [&] { clicked += "cover "; };
    cover->Show(false);
  };
  RunFrames({.w = 1920, .h = 1080, .frames = steps.size()}, start, [&] { steps[step++](); });
}

TEST(Ui, WalksWithAGamepad) {
  std::string clicked;
  std::vector<std::function<void()>> steps;
  // Takes keys and pad buttons alike and needs two frames, one down and one up.
  const auto press = [&](auto b) {
    steps.push_back([b] { Send(b, true); });
    steps.push_back([b] { Send(b, false); });
  };
  WeakRef<Node> page;
  // A column of three, the middle one disabled, and one far to the right of the first.
  const auto start = [&] {
    page = MakeCanvas("Test", 1).root.Add("Page");
    const Vec2 spots[] = {{-300, 100}, {-300, 0}, {-300, -100}, {400, 120}};
    for (int i = 0; i < 4; i++) {
      Picture& b = Box(*page, {0.5f, 0.5f}, {0.5f, 0.5f}, spots[i], {200, 60});
      b.MakeButton().onClick = [&clicked, i] { clicked += std::to_string(i); };
      b.TheButton()->enabled = i != 1;
      // The lowest order gets the focus first. Three share the 1: the second is disabled, and of
      // the other two the earlier wins, which is number 2.
      b.TheButton()->focusOrder = i == 0 ? 2 : 1;  // the focus begins below it
    }
    SetFocusPage(page.Get());
  };
  press(Key::Enter);  // the focus is there from the start
  steps.push_back([] { SendMouse({10, 10}); });
  steps.push_back([] { SendMouse({60, 10}); });
  press(PadButton::South);  // and after the mouse, which has none, it is not yet seen
  press(PadButton::South);
  press(PadButton::Up);
  press(PadButton::South);
  press(PadButton::Right);
  press(PadButton::South);
  press(PadButton::Left);  // back to where it came from, though another one counts as nearer
  press(PadButton::South);
  // The pad's East button arrives as the Escape key, and the empty step gives it a frame to do so.
  steps.push_back([] { Send(PadButton::East, true); });
  steps.push_back([] {});
  steps.push_back([] { EXPECT_TRUE(Pressed(Key::Escape)); });
  size_t step = 0;
  RunFrames({.frames = steps.size()}, start, [&] { steps[step++](); });
  // Enter gives 2. After the mouse the first South only shows the focus, and the second gives 2
  // again. Up skips the disabled 1 and gives 0, Right gives 3, and Left returns to 0.
  EXPECT_EQ(clicked, "22030");
}

TEST(Ui, ScrollsLongPages) {
  std::string clicked;
  WeakRef<ScrollView> list;
  WeakRef<Node> below;
  int updates = 0;
  struct Counter : Behaviour {
    int* updates = nullptr;
    void Update() override { ++*updates; }
  };
  // Fifty rows of 100, of which four and a half show, and a button below them.
  const auto start = [&] {
    Node& page = MakeCanvas("Test", 1).root.Add("Page");
    page.Stretch();
    list = page.Add<ScrollView>("List");
    list->SetAnchor({0, 0}), list->pivot = {0, 0}, list->pos = {100, 200}, list->size = {400, 450};
    list->content.size.y = 5000;
    for (int i = 0; i < 50; i++) {
      // Rows hang from the content's top, so row i covers 100 * i to 100 * i + 100, counted
      // downwards.
      Picture& row = Box(list->content, {0, 1}, {0, 1}, {0, -100.f * float(i)}, {400, 100});
      row.takesHits = true;
      row.Attach<Counter>().updates = &updates;
      row.MakeButton().onClick = [&clicked, i] { clicked += std::to_string(i) + " "; };
    }
    below = Box(page, {0, 0}, {0, 0}, {100, 50}, {400, 100});
    // The WeakRef knows only a Node, but takesHits belongs to Graphic. The cast holds because Box
    // made a Picture.
    static_cast<Graphic&>(*below).takesHits = true;
    below->MakeButton().onClick = [&] { clicked += "below "; };
    SetFocusPage(&page);
  };
  const auto click = [] { Send(MouseButton::Left, true), Send(MouseButton::Left, false); };
  std::vector<std::function<void()>> steps;
  const auto tap = [&](Key key) {
    steps.push_back([key] { Send(key, true); });
    steps.push_back([key] { Send(key, false); });
  };
  // The pointer is 60 below the list's top edge at 650. Scrolling up at the very top must change
  // nothing.
  steps.push_back([&] { SendMouse({300, 590}), SendScroll(3); });
  steps.push_back([&] {
    // Five rows touch the window; all fifty would count far more.
    EXPECT_LT(updates, 7) << "rows out of sight rest";
    EXPECT_EQ(list->Scrolled(), 0);
    SendScroll(-3);
  });
  steps.push_back([&] {
    // One notch moves 110. The pointer is then at 330 + 60 = 390 of the content, which is row 3.
    EXPECT_EQ(list->Scrolled(), 330);
    click();
  });
  steps.push_back([&] {
    EXPECT_EQ(clicked, "3 ");
    SendScroll(-1000);
  });
  steps.push_back([&] {
    // Scrolling stops at 5000 - 450, and the pointer's 4550 + 60 lies in row 46.
    EXPECT_EQ(list->Scrolled(), 4550);
    click();
  });
  // From the row under the pointer; rows out of sight come into it.
  tap(Key::Up);
  tap(Key::Enter);
  steps.push_back([&] {
    EXPECT_EQ(clicked, "3 46 45 ");
    list->ScrollTo(0);
    // This is 420 below the list's top, in row 4, so two steps down lead to row 6. The empty step
    // lets the new place take effect before the keys come.
    SendMouse({300, 230});
  });
  steps.push_back([] {});
  tap(Key::Down);
  tap(Key::Down);
  tap(Key::Enter);
  steps.push_back([&] {
    EXPECT_EQ(clicked, "3 46 45 6 ");
    // Row 6 ends at 700, so 250 would just show it; 24 more are left free below it.
    EXPECT_EQ(list->Scrolled(), 274);
    SendMouse({300, 100});
  });
  // Row 7 shows only its first 24 here, so row 6 is the lowest that is seen whole.
  tap(Key::Up);  // from below only to what is in sight
  tap(Key::Enter);
  steps.push_back([&] { EXPECT_EQ(clicked, "3 46 45 6 6 "); });
  size_t step = 0;
  RunFrames({.w = 1920, .h = 1080, .frames = steps.size()}, start, [&] { steps[step++](); });
}

TEST(Ui, ScrollsWithAFinger) {
  // Has to be set before the engine starts, and is removed at the end so that later tests run
  // without it.
  setenv("CINDERWAKE_TOUCH", "1", 1);
  int clicks = 0;
  WeakRef<ScrollView> list;
  const auto start = [&] {
    Node& page = MakeCanvas("Test", 1).root.Add("Page");
    page.Stretch();
    list = page.Add<ScrollView>("List");
    list->Stretch();
    list->content.size.y = 5000;
    Picture& row = Box(list->content, {0, 1}, {0, 1}, {}, {1920, 5000});
    row.takesHits = true;
    row.MakeButton().onClick = [&] { clicks++; };
    SetFocusPage(&page);
  };
  std::vector<std::function<void()>> steps = {
      [&] {
        SendTouch(5, Phase::Began, {300, 400});
      },
      [&] {
        // The finger goes up by 100 pixels and draws the list along.
        SendTouch(5, Phase::Moved, {300, 500});
      },
      [&] {
        EXPECT_EQ(list->Scrolled(), 200);  // half the screen's height, half the scale
        SendTouch(5, Phase::Ended, {300, 500});
      },
      [&] {
        EXPECT_EQ(clicks, 0) << "a finger that moved the list pressed nothing";
        SendTouch(6, Phase::Began, {300, 400});
      },
      [&] {
        // One pixel is still a tap and no scrolling, so the row is clicked.
        SendTouch(6, Phase::Ended, {300, 401});
      },
      [&] { EXPECT_EQ(clicks, 1); },
  };
  size_t step = 0;
  RunFrames({.w = 1200, .h = 540, .frames = steps.size()}, start, [&] { steps[step++](); });
  unsetenv("CINDERWAKE_TOUCH");
}

TEST(Ui, SpeaksThePlayersLanguage) {
  const std::string path = testing::TempDir() + "words" + std::to_string(getpid());
  PackWriter writer;
  ASSERT_EQ(AddFonts(writer, "resources/fonts"), "");
  ASSERT_EQ(writer.Write(path), "");
  int lookUps = 0;
  WeakRef<Text> button, tale, name;
  std::vector<std::function<void()>> steps;
  float english = 0;
  steps.push_back([&] {
    EXPECT_EQ(button->ShownText(), "Go");
    EXPECT_EQ(button->ShownSize(), 30);
    english = button->PreferredWidth();
    SetTranslation([&](const std::string& text) {
      lookUps++;
      // A text without a translation comes back as it is.
      return text == "Go" ? "Atlara binin gidelim" : text == "Once" ? "Bir varm\u0131\u015F bir yokmu\u015F" : text;
    });
  });
  steps.push_back([&] {
    EXPECT_EQ(button->ShownText(), "Atlara binin gidelim");
    EXPECT_EQ(name->ShownText(), "Go");
    EXPECT_GT(button->PreferredWidth(), 3 * english);
    EXPECT_LT(button->ShownSize(), 30) << "shrinks to its box";
    EXPECT_GE(button->ShownSize(), 16) << "but not to nothing";
    // Go and Once are looked up; the name is also Go but does not translate, so it asks for
    // nothing.
    EXPECT_EQ(lookUps, 2) << "once for each text, however often it is drawn";
    // A new text is looked up once more, and as it is short it gets its full size back.
    button->text = "3";
  });
  steps.push_back([&] {
    EXPECT_EQ(lookUps, 3);
    EXPECT_EQ(button->ShownSize(), 30);
    // The translation holds a reference to a counter of this test and must not outlive it. The old
    // words are back at once, in the same frame.
    SetTranslation(nullptr);
    EXPECT_EQ(tale->ShownText(), "Once");
  });
  size_t step = 0;
  const auto start = [&] {
    Node& root = MakeCanvas("Test", 1).root;
    const auto write = [&](const char* words, float y) -> Text& {
      Text& text = root.Add<Text>("Text");
      text.text = words, text.font = FindFont("Fonts/SpecialElite-Regular"), text.fontSize = 30;
      text.pos.y = y, text.size = {150, 40};
      return text;
    };
    button = write("Go", 0), tale = write("Once", 100), name = write("Go", 200);
    name->translates = false;
  };
  RunFrames({.w = 1920, .h = 1080, .pack = path, .frames = steps.size()}, start, [&] { steps[step++](); });
  unlink(path.c_str());
}

// The letters that are typed already stand where they stay.
TEST(Ui, TypesInPlace) {
  const std::string path = testing::TempDir() + "typed" + std::to_string(getpid());
  PackWriter writer;
  ASSERT_EQ(AddFonts(writer, "resources/fonts"), "");
  ASSERT_EQ(writer.Write(path), "");
  // Draws the same text with so many of its letters shown; -1 shows all.
  const auto film = [&](int letters) {
    const auto start = [&] {
      Text& text = MakeCanvas("Test", 1).root.Add<Text>("Text");
      text.text = "Dust <i>and</i> \u015Eerif on every road", text.font = FindFont("Fonts/SpecialElite-Regular");
      text.fontSize = 60, text.size = {700, 400}, text.lettersShown = letters;
    };
    return RunFrames({.w = 800, .h = 450, .pack = path}, start, [] { TheStage().grade.on = false; });
  };
  // Blanks count as letters and tags do not, so 28 is the whole text and 10 ends with the first
  // letter of the third word.
  const Image whole = film(-1), all = film(28), part = film(10), none = film(0);
  int ink = 0, typed = 0;
  for (size_t i = 0; i < whole.px.size(); i++) {
    ink += whole.px[i].r > 0, typed += part.px[i].r > 0;
    // A pixel is either still black or already has its final value: a letter that moved or was
    // laid out differently would give a third one.
    ASSERT_TRUE(part.px[i].r == 0 || part.px[i].r == whole.px[i].r) << "nothing moves";
    ASSERT_EQ(all.px[i].r, whole.px[i].r);
    ASSERT_EQ(none.px[i].r, 0);
  }
  // Eight of the 23 letters that leave ink are shown, about a third.
  EXPECT_GT(typed, ink / 5);
  EXPECT_LT(typed, ink / 2);
  unlink(path.c_str());
}

TEST(Ui, KeepsTheTreeInOrder) {
  RunFrames({}, {}, [] {
    Node& root = MakeCanvas("Test", 1).root;
    const auto order = [&] {
      std::string names;
      for (const auto& child : root.Children()) names += child->name;
      return names;
    };
    root.Add("a");
    Node &b = root.Add("b"), &c = root.Add("c");
    // The children are drawn in their order, so the front is the end of the list.
    b.ToFront();
    EXPECT_EQ(order(), "acb");
    WeakRef<Node> inner = c.Add("inner");
    std::string diary;
    inner->Attach<Diary>().page = &diary;
    b.Destroy();
    c.Show(false);
    // Hiding twice is told once, and it reaches a child whose parent was hidden.
    c.Show(false);
    EXPECT_EQ(diary, "hidden ");
    // Takes the inner node along. Both nodes leave the list at once and not at the end of the
    // frame, so b and c may not be used after this.
    c.Destroy();
    EXPECT_FALSE(inner);
    EXPECT_EQ(order(), "a");
  });
}
