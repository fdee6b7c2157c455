/*
 * Throws random input, page changes, drawings and sounds at the running engine and expects it to
 * reach its last frame. The test first writes a pack of three pictures, a sound and the fonts, and
 * Start looks up sprites and fonts once the engine runs with it. After that a frame sends four
 * inputs, changes a node, queues drawings and uses one voice. These steps share one generator, so
 * a single added or dropped throw changes everything that follows it.
 */
#include <gtest/gtest.h>
#include <unistd.h>
#include <cstdlib>
#include <random>

#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Pack.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/Ui.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

namespace {

// A player who presses everything at once, on pages that grow, change and vanish under the pointer.
struct RandomPlayer {
  // A fixed seed gives the same numbers in every run, so a crash can be met again.
  std::mt19937 chance{7};
  std::vector<const Sprite*> sprites;
  std::vector<const Font*> fonts;
  std::vector<WeakRef<Node>> nodes;
  std::vector<std::unique_ptr<Voice>> voices;
  Node* root = nullptr;

  // Gives 0 to sides - 1. Zero sides would divide by zero, which is why Meddle throws for an index
  // only when the list has something in it.
  int Die(int sides) { return int(chance() % uint32_t(sides)); }
  float Part() { return float(Die(1001)) / 1000; }
  Vec2 Spot() { return {Part() * 320, Part() * 180}; }
  Color Paint() { return {Part() * 1.5f, Part(), Part(), Part()}; }

  void Start() {
    for (int i = 0; i < 3; i++) sprites.push_back(FindSprite("s" + std::to_string(i)));
    for (const char* name : {"Ostrel-Regular", "SpecialElite-Regular", "absent"}) {
      fonts.push_back(FindFont(std::string("Fonts/") + name));
    }
    for (int i = 0; i < 5; i++) voices.push_back(std::make_unique<Voice>());
    root = &MakeCanvas("Fuzz", 1).root;
    MakeCanvas("Above", 2).root.Add<Picture>("Cover").hitsPassThrough = true;
  }

  // Joins 0 to 11 pieces, so tags may open without closing or close without opening, and one piece
  // is a byte that UTF-8 does not allow.
  std::string Words() {
    static const char* const parts[] = {
        "dust ",  "\n",   "<size=40>", "</size>", "<i>",   "</color>", "<color=#ff0000>",
        "\u015F", "\xff", "gun",       "   ",     "1,500", "<",        "\u2665"};
    std::string text;
    for (int n = Die(12); n > 0; n--) text += parts[Die(int(std::size(parts)))];
    return text;
  }

  void Dress(Node& n) {
    n.pos = {Part() * 800 - 400, Part() * 600 - 300}, n.size = {Part() * 500 - 20, Part() * 300 - 20};
    n.angle = Die(3) ? 0 : Part() * 360;
    n.scale = {Part() * 3 - 1, Part() * 2};
    n.clips = !Die(4), n.takesInput = Die(9), n.hitsPassThrough = !Die(9), n.alpha = Part();
    if (!Die(5)) n.Stretch(Part() * 20);
    if (auto* picture = dynamic_cast<Picture*>(&n)) {
      picture->sprite = Die(4) ? sprites[size_t(Die(3))] : nullptr;
      picture->mode = Picture::Mode(Die(3)), picture->keepAspect = Die(2), picture->fill = Part();
      picture->borderScale = Part() * 2, picture->color = Paint(), picture->takesHits = Die(3);
      picture->shader = Die(9) ? Shader::Sprite : Shader::Iris;
    }
    if (auto* text = dynamic_cast<Text*>(&n)) {
      text->text = Words(), text->font = fonts[size_t(Die(3))], text->fontSize = Die(60);
      text->align = Align(Die(9)), text->bestFit = Die(2), text->cutLines = Die(2), text->wrap = Die(2);
      text->effects.assign(size_t(Die(3)), {Paint(), {2, -2}, Die(2) == 0});
    }
  }

  // Works on a random node, or on the root while the list is empty or the reference picked is
  // dead. Three of twelve throws add a child; 6, 9, 10 and 11 have no case of their own and dress
  // the node anew.
  void Meddle() {
    const WeakRef<Node> some = nodes.empty() ? WeakRef<Node>() : nodes[size_t(Die(int(nodes.size())))];
    Node& in = some ? *some : *root;
    switch (Die(12)) {
      case 0:
      case 1:
      case 2: {
        Node& n = Die(3) ? static_cast<Node&>(in.Add<Picture>("p")) : in.Add<Text>("t");
        Dress(n);
        // A click changes the page while the engine is still handling it, and may destroy the very
        // button that was clicked. The handler holds this, so the player must outlive any click.
        if (Die(2)) n.MakeButton().onClick = [this] { Meddle(), Meddle(); };
        nodes.emplace_back(n);
        break;
      }
      case 3:
        in.Destroy();
        break;
      case 4:
        in.Show(!in.Shown());
        break;
      case 5:
        in.ToFront();
        break;
      case 7:
        SetFocusPage(Die(3) ? &in : nullptr);
        break;
      case 8:
        SetWindow(40 + Die(400), 30 + Die(300), false);
        break;
      default:
        Dress(in);
        break;
    }
    // The sweep has to come first: nodes[0] has then just passed the test when it is followed
    // below.
    std::erase_if(nodes, [](const WeakRef<Node>& n) { return !n; });
    if (nodes.size() > 150) nodes[0]->Destroy();
  }

  // Key and state are thrown apart, so releases without a press and repeated presses occur. Losing
  // the focus is rare, 1 in 8 times 1 in 20, or about once in 40 frames at four presses a frame.
  void Press() {
    switch (Die(8)) {
      case 0:
        Send(Key(Die(int(Key::Count))), Die(2));
        break;
      case 1:
        Send(PadButton(Die(int(PadButton::Count))), Die(2));
        break;
      case 2:
        SendSticks({Part() * 2 - 1, Part() * 2 - 1}, {Part() * 2 - 1, Part() * 2 - 1});
        break;
      case 3:
        SendScroll(Part() * 4 - 2);
        break;
      case 4:
        SendTouch(Die(3), Phase(Die(4)), Spot());
        break;
      case 5:
        SendMouse(Spot());
        break;
      case 6:
        Send(MouseButton(Die(2)), Die(2));
        break;
      default:
        if (!Die(20)) SendFocusLost();
    }
  }

  void Draw() {
    Stage& stage = TheStage();
    stage.camera.pos = {Part() * 4, Part() * 4};
    stage.grade.on = Die(2), stage.grade.fringe = Part(), stage.grade.bloom = Part();
    stage.ambient.reset();
    if (Die(2)) stage.ambient = Paint();
    for (int i = 0; i < 40; i++) {
      SpriteItem item;
      item.sprite = sprites[size_t(Die(3))];
      item.pos = {Part() * 20 - 10, Part() * 20 - 10}, item.angle = Part() * 360, item.scale = {Part() * 4 - 2, Part()};
      // Orders run from -35000 to 34999, past both ends of a signed 16-bit number.
      item.order = Die(70000) - 35000, item.color = Paint(), item.flash = Part();
      item.shader = Shader(Die(7)), item.insideMask = !Die(5);
      (Die(5) ? stage.world : stage.lights).Draw(item);
      if (Die(9)) continue;
      MaskItem mask;
      mask.sprite = item.sprite, mask.pos = item.pos, mask.from = -40000, mask.to = Die(2) ? 40000 : 0;
      stage.world.Draw(mask);
      TextItem text;
      text.font = fonts[size_t(Die(3))], text.text = Words(), text.rich = Die(2), text.em = Part();
      text.Bounds();
      stage.world.Draw(text);
      // Two equal points make a piece without length, and taking 0 to 4 of them also gives an
      // empty line and a single point.
      const Vec2 points[] = {{Part(), Part()}, {1, 1}, {1, 1}, {Part(), 3}};
      stage.world.Draw(LineItem{true, std::span(points, size_t(Die(5)))});
    }
  }

  void Play() {
    Voice& voice = *voices[size_t(Die(5))];
    voice.clip = FindClip(Die(3) ? "mono" : "absent");
    voice.loop = Die(2);
    voice.SetPitch(Part() * 3);
    voice.SetVolume(Part() * 2 - 0.5f);
    if (Die(4)) voice.Play(Die(30000));
    EXPECT_GE(voice.Position(), 0);
  }
};

}  // namespace

// Runs for ten seconds of play; CINDERWAKE_SOAK asks for more.
TEST(Fuzz, RandomInputBreaksNothing) {
  const char* wish = std::getenv("CINDERWAKE_SOAK");
  const uint64_t seconds = wish ? std::strtoull(wish, nullptr, 10) : 10;
  const std::string path = testing::TempDir() + "robot" + std::to_string(getpid());
  PackWriter writer;
  for (int i = 0; i < 3; i++) {
    Image image(20 + i * 9, 30, {200, 90, uint8_t(i * 90), 255});
    writer.AddPicture("s" + std::to_string(i), image, {{4, 4}, 32, {5, 6, 7, 8}, i == 2}, "all");
  }
  writer.AddBytes("mono", ReadFile("tests/engine/sounds/mono.ogg").value());
  EXPECT_EQ(AddFonts(writer, "resources/fonts"), "");
  ASSERT_EQ(writer.Write(path), "");

  RandomPlayer robot;
  uint64_t frame = 0;
  RunFrames(
      {.pack = path, .frames = seconds * 60}, [&] { robot.Start(); },
      [&] {
        for (int i = 0; i < 4; i++) robot.Press();
        robot.Meddle();
        robot.Draw();
        robot.Play();
        // The player outlives the engine's run, so the voices are let go in the last frame, while
        // the engine still runs, and after Play, which indexes them.
        if (++frame == seconds * 60) robot.voices.clear();
      });
  EXPECT_EQ(frame, seconds * 60);
  unlink(path.c_str());
}
