/*
 * Shows riders galloping through a moving landscape, and a page that uses it to fill the time
 * between two places. Cross attaches a Scene to a page; the Scene builds its strips, horses and
 * dust once and then places them anew from the time since `since`, without keeping positions of
 * its own. RidePage lays the heading, the strip of stops and the story over it, waits until its
 * time is up or a press cuts it short, darkens if asked to, and then calls `arrive` a single time.
 */
#include "view/pages/Riding.h"

#include "engine/App.h"
#include "engine/Input.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float TileWidth = 1920;
constexpr float DarkTime = 0.15f;
constexpr int DustFrames = 6;
constexpr Color Silhouette{0.07f, 0.03f, 0.03f, 1};

struct Strip {
  Node* node;
  float speed, width;  // it repeats after its width
};

// The painted strips of a stop, or three plain ones.
class Scene : public Engine::Behaviour {
 public:
  // The picture of the far layer decides: with it the land is painted, even if other layers are
  // missing, and without it the plain one is built. Update follows at once, so that everything is
  // in place before the first frame.
  void Build(const Crossing& how) {
    ride = how;
    if (Art::TryGet("ride_" + ride.land + "_far")) {
      Painted();
    } else {
      Plain();
    }
    Update();
  }

  void Update() override {
    const double age = Engine::Now() - ride.since;
    // Each strip slides left and jumps back after its width, which goes unseen because its content
    // repeats there. At speed 260 and width 1920, an age of 10 s gives 2600 - 1920 = 680 to the
    // left.
    for (const Strip& strip : strips) strip.node->pos.x = -float(std::fmod(age * double(strip.speed), strip.width));

    const float behind = float(horses.size()) - 1;
    // A lone rider keeps left of the middle, at -200. A group moves its leader to the right to
    // make room for those 275 behind each other: with Wave at 0, two ride at 195 and -80, three at
    // 300, 25 and -250.
    const float lead = ride.aside + (behind < 1 ? 60 * Wave(age, 0.8) - 200 : 30 * Wave(age, 0.8) + 105 * behind + 90);
    for (int i = 0; i < int(horses.size()); i++) {
      // The shift of 0.11 s for each horse keeps them from galloping in step.
      horses[size_t(i)]->sprite = (*gallops[size_t(i)])[size_t(Art::Gallop(age + 0.11 * i, 28))];
      horses[size_t(i)]->pos = i == 0 ? Engine::Vec2{lead, hooves}
                                      : Engine::Vec2{lead - 275 * float(i) + 16 * Wave(age, 0.9, 1.7 * (i - 1)),
                                                     hooves + (i % 2 ? 16.f : -8.f)};
    }
    // Each puff stays behind where a hoof threw it up, and thins out.
    const Art::Frames& puff = Art::Seq("fx_dust_m", DustFrames);
    for (int i = 0; i < int(dust.size()); i++) {
      // Each puff lives 1 / 1.6 = 0.625 s, and the seven start evenly spread over that time. At t
      // = 0.8 a puff shows frame 4, is 364 behind the lead before rounding to steps of 3 pixels,
      // and its alpha is down to 0.5.
      const float t = float(std::fmod(1.6 * age + i / double(dust.size()), 1.0));
      dust[size_t(i)]->sprite = puff[size_t(t * DustFrames)];
      dust[size_t(i)]->pos = {3 * std::nearbyint((lead - 100 - 330 * t) / 3), hooves - 3 + (i % 2 ? 12.f : 0)};
      dust[size_t(i)]->color.a = 0.9f - 0.5f * t;
    }
  }

 private:
  void Painted() {
    constexpr struct {
      const char* name;
      float height, speed;
    } layers[] = {{"_far", 600, 90}, {"_mid", 440, 260}, {"_near", 280, 620}};
    const std::string art = "ride_" + ride.land;
    hooves = 236;
    Fill(*node, {}, Art::TryGet(art + "_sky"));
    // The riders go between the middle and the near layer if both exist. Otherwise they are added
    // after the loop, in front of whatever was found, so each land gets them exactly once.
    const bool whole = Art::TryGet(art + "_mid") && Art::TryGet(art + "_near");
    for (const auto& layer : layers) {
      const Sprite* picture = Art::TryGet(art + layer.name);
      if (whole && layer.speed > 600) Riders();  // behind what is near
      if (!picture) continue;
      Node& strip = AddAt(*node, "Strip", FromBottom(0, 0, layer.height));
      strips.push_back({&strip, layer.speed, TileWidth});
      // Four tiles, centred at -1920, 0, 1920 and 3840, cover -2880 to 4800. Shifted left by
      // almost a whole tile, they still reach 2880 to the right of the middle.
      for (int i = -1; i < 3; i++) {  // they reach the right edge of the widest screen
        Box(strip, FromBottom(0, TileWidth, layer.height, TileWidth * float(i)), {}).sprite = picture;
      }
    }
    if (!whole) Riders();
  }

  void Plain() {
    constexpr const char* things[] = {"prop_rock", "prop_cactus", "prop_deadtree"};
    constexpr Color colors[] = {{0.75f, 0.38f, 0.22f, 1}, {0.5f, 0.24f, 0.14f, 1}, {0.28f, 0.13f, 0.07f, 1}};
    hooves = 150;
    Fill(*node, {0.95f, 0.6f, 0.3f, 1});
    Box(*node, FromBottom(300, 4000, 800), {1, 0.86f, 0.5f, 0.75f}).sprite = Art::Sky();
    Draw(*node, "fx_disc", Centred(380, 380, 380, 120), {1, 0.88f, 0.55f, 1});
    for (int k = 0; k < 3; k++) {
      if (k == 2) Riders();
      Node& layer = AddAt(*node, "Layer", FromBottom(0, 4000, 600));
      // The width must stay 3 * 470 = 1410: the things stand 470 apart and take turns in threes,
      // so only after three of them does the same picture return to the same place.
      strips.push_back({&layer, 160 + 260 * float(k), 1410});
      Box(layer, FromBottom(0, 7000, 340 - 120 * float(k)), colors[k]);
      const float size = 90 + 70 * float(k);
      const Color shade = Color{0.7f, 0.7f, 0.7f, 1} * colors[k];
      for (int i = 0; i < 12; i++) {
        const float x = 470 * float(i) + 90 * float(k) - 1900;
        // The things stand 5 pixels below the top edge of their ground, 335 against 340 in the
        // farthest layer, so that they do not float.
        Symbol(layer, things[(i + k) % 3], FromBottom(335 - 120 * float(k), size, size * 1.4f, x), shade);
      }
    }
  }

  // Goes from the last rider to the hero, so that the hero is drawn over the others; inserting at
  // the front still leaves him at index 0 in both lists, as Update expects. With no riders named,
  // a single horse is shown.
  void Riders() {
    if (ride.riders.empty()) ride.riders.emplace_back();
    for (size_t i = ride.riders.size(); i-- > 0;) {
      const std::string horse = "horse_m_" + (i == 0 ? ride.coat : "thoroughbred");
      // Looks for the horse with this rider first, then for the horse alone, and at last takes the
      // thoroughbred. The coat applies to the hero's horse only.
      const Art::Frames* gallop = Art::SeqOpt(horse + "_" + ride.riders[i], Art::GallopFrames);
      if (!gallop) gallop = Art::SeqOpt(horse, Art::GallopFrames);
      gallops.insert(gallops.begin(), gallop ? gallop : &Art::Seq("horse_m_thoroughbred", Art::GallopFrames));
      Picture& picture = Box(*node, FromBottom(hooves, 384, 288), ride.evening ? Silhouette : Color{});
      if (ride.riders.size() > 1) picture.scale = {0.8f, 0.8f};
      horses.insert(horses.begin(), &picture);
    }
    const Color light = ride.evening ? Color{0.6f, 0.38f, 0.34f, 1} : Color{0.9f, 0.8f, 0.68f, 1};
    for (int i = 0; i < 7; i++) dust.push_back(&Box(*node, FromBottom(0, 60, 42), light));
  }

  Crossing ride;
  // Height above the lower edge. Painted and Plain must set it before they call Riders, which
  // places the horses by it.
  float hooves = 0;
  std::vector<Strip> strips;
  std::vector<const Art::Frames*> gallops;  // the hero's horse first
  std::vector<Picture*> horses, dust;
};

}  // namespace

// Call it before adding anything else to the page: what is added later lies over the land.
void Cross(Node& page, const Crossing& how) {
  Node& land = page.Add("Crossing");
  land.Stretch();
  land.Attach<Scene>().Build(how);
}

// === The stops, as beads on a string

static void StopStrip(Node& root, const std::vector<std::string>& names, int count) {
  const int now = int(names.size()) - 1;
  const float apart = count > 5 ? 196 : 230, left = -apart * float(count - 1) / 2;
  // Written large it would hide the riders and their road: there it hangs in the sky, under the title.
  Picture& strip = Panel(root, Engine::IsTouchDevice() ? FromTop(290, 1200, 170) : FromBottom(70, 1200, 170), 0.92f);
  GrowForTouch(strip, 1.3f);
  // Draws from the first bead to bead `to`. With five stops, 230 apart from -460 on, road(2) is
  // 460 long and centred at -230. The brass part is drawn second, over the dark one.
  const auto road = [&](int to, Color color) {
    const float length = apart * float(to);
    Box(strip, Centred(length, 6, left + length / 2, 22), color);
  };
  road(count - 1, {0.35f, 0.26f, 0.16f, 1});
  if (now > 0) road(now, Brass);
  for (int i = 0; i < count; i++) {
    const float x = left + apart * float(i), size = i == now ? 64 : 52;
    const Color color = i < now ? Brass : i == now ? Color{1, 0.9f, 0.55f, 1} : Color{0.3f, 0.23f, 0.16f, 1};
    Picture& bead = Draw(strip, "fx_disc", Centred(size, size, x, 22), color);
    bead.effects.push_back({Ink, {1, 1}});
    WritePlain(bead, std::to_string(i + 1), Title(i == now ? 34 : 28, i > now ? Muted : Ink), Centred(size, size));
    if (i <= now) Write(strip, names[size_t(i)], Body(18, i == now ? Gold : Paper), Centred(220, 50, x, -48));
  }
}

// === The page

void RideHeading(Node& page, std::string title, std::string sub) {
  Shadow(Write(page, std::move(title), Poster(96), FromTop(130, 1800, 130)), {4, 4});
  Shadow(Write(page, std::move(sub), Body(36), FromTop(240, 1600, 100)), {2, 2}, {0.1f, 0.05f, 0.02f, 0.9f});
}

void RidePage::Build(Node& root) {
  // The darkening is part of the ride's time: a ride of 2 s starts to darken at 1.85 and is black
  // at 2.
  leaves = way.seconds - (way.intoDark ? DarkTime : 0);
  Cross(root, way.land);
  RideHeading(root, way.title, way.sub);
  if (!way.stops.empty()) StopStrip(root, way.stops, way.stopCount);
  if (!way.story.empty()) {
    Picture& box = Panel(root, FromBottom(36, 1320, 196), 0.96f);
    Write(box, way.story, Body(32), Centred(1240, 140, 0, 16));
    if (way.canCut) ContinuePrompt(box, {BottomRight, {-28, 10}, {400, 32}});
  }
  dark = &Fill(root, {0, 0, 0, 0});
}

void RidePage::Update(float) {
  // A press moves the departure to this moment, so a ride that ends in the dark still darkens
  // fully. Later presses change nothing.
  if (age < leaves && Cut()) leaves = age;
  if (age < leaves) return;
  const float gone = way.intoDark ? (age - leaves) / DarkTime : 1;
  dark->color.a = way.intoDark ? Clamp01(gone) : 0;
  if (gone < 1) return;
  // `arrive` is emptied before it is called, so it cannot run again in a later frame, and
  // Arrived() is already true while it runs.
  if (const auto then = std::exchange(way.arrive, {})) then();
}

// Lets Escape count as a press for whoever is reading, under the same conditions as in Cut.
// Without a story it does nothing.
void RidePage::Escape() {
  if (!way.story.empty()) Update(0);
}

bool RidePage::Cut() const {
  if (!way.canCut) return false;
  // The first 0.8 s do not count, so that a press still meant for the page before does not skip
  // the story unread.
  if (!way.story.empty()) return age > 0.8f && AnythingPressed();
  if (Engine::Pressed(Engine::Key::Space) || Engine::Pressed(Engine::Key::Enter)) return true;
  return Engine::Pressed(Engine::PadButton::South) || (Engine::IsTouchDevice() && Touch::Pointing().tapped);
}

}  // namespace Dravo::View
