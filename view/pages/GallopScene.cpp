/*
 * Shows riders galloping in place while layers of landscape scroll past them. Build picks painted
 * art or plain shapes, and both ways put the riders in between the layers, since what is added
 * later is drawn in front. From then on Update works out positions and frames afresh from the time
 * since startedAt. Nothing is summed up from frame to frame, so a scene built elsewhere with the
 * same startedAt carries on at the same point.
 */
#include "view/pages/GallopScene.h"

#include <cmath>

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float TileWidth = 1920;
constexpr int DustFrames = 6;
constexpr Color Silhouette{0.07f, 0.03f, 0.03f, 1};

struct ScrollingLayer {
  Node* node;
  float speed, period;  // its picture repeats after this width
};

class Gallop : public Engine::Behaviour {
 public:
  void Build(const GallopScene& what) {
    scene = what;
    // The far picture alone decides; AddPaintedLayers copes with a missing middle or near one.
    if (Art::TryGet("ride_" + scene.stop + "_far")) {
      AddPaintedLayers();
    } else {
      AddPlainLayers();
    }
    // Puts everything in place before the first frame is drawn. It needs the horses, which either
    // branch above has added.
    Update();
  }

  void Update() override {
    const double age = Engine::Now() - scene.startedAt;
    for (const ScrollingLayer& layer : layers) {
      // The jump back by one period is unseen because the picture repeats: at speed 90 and period
      // 1920, 22 s give 1980 and so x = -60. The sum is done in double to stay smooth when age is
      // large.
      layer.node->pos.x = -float(std::fmod(age * double(layer.speed), layer.period));
    }

    const float followers = float(horses.size()) - 1;
    // A lone rider sways around -200. A leader moves right to make room: with two followers he
    // sways around 105 * 2 + 90 = 300, before offsetX.
    const float leaderX =
        scene.offsetX + (followers < 1 ? 60 * Wave(age, 0.8) - 200 : 30 * Wave(age, 0.8) + 105 * followers + 90);
    for (int i = 0; i < int(horses.size()); i++) {
      // Each horse is 0.11 s further in its stride than the one before it, so they don't run in
      // step.
      horses[size_t(i)]->sprite = (*gallops[size_t(i)])[size_t(Art::Gallop(age + 0.11 * i, 28))];
      horses[size_t(i)]->pos =
          i == 0 ? Vec2{leaderX, groundY}
                 : Vec2{leaderX - 275 * float(i) + 16 * Wave(age, 0.9, 1.7 * (i - 1)), groundY + (i % 2 ? 16.f : -8.f)};
    }
    // Each puff of dust stays where a hoof threw it up, and thins out.
    const Art::Frames& puff = Art::Seq("fx_dust_m", DustFrames);
    for (int i = 0; i < int(dust.size()); i++) {
      // The puffs share one cycle of 0.625 s, evenly spaced: with seven, each is a seventh of it
      // ahead of the one before. At t = 0.5 a puff shows frame 3 and lies 265 units behind the
      // leader.
      const float t = float(std::fmod(1.6 * age + i / double(dust.size()), 1.0));
      dust[size_t(i)]->sprite = puff[size_t(t * DustFrames)];
      // Rounded to steps of 3 units, so the dust moves on a coarse grid.
      dust[size_t(i)]->pos = {3 * std::nearbyint((leaderX - 100 - 330 * t) / 3), groundY - 3 + (i % 2 ? 12.f : 0)};
      dust[size_t(i)]->color.a = 0.9f - 0.5f * t;
    }
  }

 private:
  void AddPaintedLayers() {
    constexpr struct {
      const char* name;
      float height, speed;
    } pictures[] = {{"_far", 600, 90}, {"_mid", 440, 260}, {"_near", 280, 620}};
    const std::string art = "ride_" + scene.stop;
    // Must be set before AddRiders, which places the horses by it.
    groundY = 236;
    Fill(*node, {}, Art::TryGet(art + "_sky"));
    // The riders go behind the near layer only if both nearer pictures exist. Otherwise they are
    // added after the loop, in front of everything, so AddRiders runs exactly once.
    const bool complete = Art::TryGet(art + "_mid") && Art::TryGet(art + "_near");
    for (const auto& picture : pictures) {
      const Sprite* sprite = Art::TryGet(art + picture.name);
      if (complete && picture.name == std::string_view("_near")) AddRiders();  // behind the nearest layer
      if (!sprite) continue;
      Node& layer = AddAt(*node, "Strip", FromBottom(0, 0, picture.height));
      layers.push_back({&layer, picture.speed, TileWidth});
      // At the largest shift, just under 1920, the copies that began at 1920 and 3840 stand near 0
      // and 1920.
      for (int i = -1; i < 3; i++) {  // enough to reach the right edge of the widest screen
        Box(layer, FromBottom(0, TileWidth, picture.height, TileWidth * float(i)), {}).sprite = sprite;
      }
    }
    if (!complete) AddRiders();
  }

  void AddPlainLayers() {
    constexpr const char* scenery[] = {"prop_rock", "prop_cactus", "prop_deadtree"};
    constexpr Color colors[] = {{0.75f, 0.38f, 0.22f, 1}, {0.5f, 0.24f, 0.14f, 1}, {0.28f, 0.13f, 0.07f, 1}};
    groundY = 150;
    Fill(*node, {0.95f, 0.6f, 0.3f, 1});
    Box(*node, FromBottom(300, 4000, 800), {1, 0.86f, 0.5f, 0.75f}).sprite = Art::Sky();
    Draw(*node, "fx_disc", Centred(380, 380, 380, 120), {1, 0.88f, 0.55f, 1});
    for (int k = 0; k < 3; k++) {
      if (k == 2) AddRiders();
      Node& layer = AddAt(*node, "Layer", FromBottom(0, 4000, 600));
      // The period is three steps of 470, because the scenery below repeats after three items.
      // Changing the spacing or the number of kinds means changing it too.
      layers.push_back({&layer, 160 + 260 * float(k), 1410});
      Box(layer, FromBottom(0, 7000, 340 - 120 * float(k)), colors[k]);
      const float size = 90 + 70 * float(k);
      const Color shade = Color{0.7f, 0.7f, 0.7f, 1} * colors[k];
      for (int i = 0; i < 12; i++) {
        const float x = 470 * float(i) + 90 * float(k) - 1900;
        Symbol(layer, scenery[(i + k) % 3], FromBottom(335 - 120 * float(k), size, size * 1.4f, x), shade);
      }
    }
  }

  void AddRiders() {
    // Without any riders one nameless rider stands in, so there is always a leader for Update to
    // follow.
    if (scene.riders.empty()) scene.riders.emplace_back();
    // Backwards, so that the player's horse is added last and drawn in front, while inserting at
    // the beginning keeps the lists in the order of scene.riders.
    for (size_t i = scene.riders.size(); i-- > 0;) {
      const std::string horse = "horse_m_" + (i == 0 ? scene.coat : "thoroughbred");
      const Art::Frames* gallop = Art::SeqOpt(horse + "_" + scene.riders[i], Art::GallopFrames);
      // Falls back from this horse with its rider to the horse alone, and then to the
      // thoroughbred. Only the player's horse uses scene.coat.
      if (!gallop) gallop = Art::SeqOpt(horse, Art::GallopFrames);
      gallops.insert(gallops.begin(), gallop ? gallop : &Art::Seq("horse_m_thoroughbred", Art::GallopFrames));
      Picture& picture = Box(*node, FromBottom(groundY, 384, 288), scene.evening ? Silhouette : Color{});
      if (scene.riders.size() > 1) picture.scale = {0.8f, 0.8f};
      horses.insert(horses.begin(), &picture);
    }
    const Color light = scene.evening ? Color{0.6f, 0.38f, 0.34f, 1} : Color{0.9f, 0.8f, 0.68f, 1};
    for (int i = 0; i < 7; i++) dust.push_back(&Box(*node, FromBottom(0, 60, 42), light));
  }

  GallopScene scene;
  float groundY = 0;  // where the hooves are
  std::vector<ScrollingLayer> layers;
  std::vector<const Art::Frames*> gallops;  // the player's horse first, as in the lists below
  std::vector<Picture*> horses, dust;
};

}  // namespace

void AddGallop(Node& page, const GallopScene& scene) {
  Node& node = page.Add("Crossing");
  node.Stretch();
  node.Attach<Gallop>().Build(scene);
}

}  // namespace Dravo::View
