/*
 * Turns what a person does inside a house into a Pose for one frame, with its drops, notes and
 * speech puffs. IndoorPose takes the value of Npc::indoor as an index into Acts and runs the Guest
 * method found there, which fills in the pose. Acts that go on and on follow the running time;
 * those with a beginning and an end follow `since`, the seconds since the act began. That clock
 * and `wait` live with the caller, who must advance the one and count down the other.
 */
#include <cmath>
#include <utility>

#include "sim/base/List.h"
#include "view/world/Acts.h"

namespace Dravo::View {

namespace {

constexpr Color Beer{0.85f, 0.6f, 0.16f, 1}, Rye{0.72f, 0.38f, 0.12f, 1};
constexpr Color Water{0.7f, 0.84f, 1, 0.85f}, Straw{0.87f, 0.73f, 0.38f, 1};

// Out and back again while t goes from 0 to 1.
float OutAndBack(float t) {
  // Clamped, so it stays at rest once t is past 1: Pour and Serve pass since / 2.4 and do their
  // movement just once.
  return std::sin(Pi * Clamp01(t));
}

// One person in a house for one frame.
struct Guest {
  const Performer& self;
  Pose pose;
  const Npc& n = self.n;
  const double t = self.time + 0.61 * n.id;
  const float since = self.clock;             // seconds since he began
  const float side = n.face.x >= 0 ? 1 : -1;  // 1: he faces right
  const bool fromBehind = n.face.y > 0.5f, sideways = std::abs(n.face.y) < 0.6f && std::abs(n.face.x) > 0.5f;
  const float seatDrop = SitsDown(n);
  const float step = std::abs(Wave(self.time + 0.61 * n.id, 9));

  // The drawing order of something on a counter or table, whose foot is so much higher than his own.
  int OrderOn(float height) const { return Order(n.pos.y + height, 0) + 3; }
  void Hold(std::string_view picture, Vec2 at, float angle = 0) {
    Hold(picture, at, angle, self.order + (fromBehind ? -1 : 2));
  }
  void Hold(std::string_view picture, Vec2 at, float angle, int order) { pose.hand = {picture, at, angle, order}; }
  void Put(std::string_view picture, Vec2 at, int order) { pose.second = {picture, at, 0, order}; }
  bool Every(float seconds) const {
    if (self.wait > 0) return false;
    self.wait = seconds;
    return true;
  }
  void Drop(Vec2 at, Color c, float life, Vec2 vel, int order) const {
    self.fx.Puff(n.pos + at, "px", c, {.life = life, .vel = vel, .order = order});
  }

  void Talk() const {
    // Within 3.4 seconds he speaks for the first 1.4 and then listens, so a turn gives at most
    // three puffs, 0.55 apart. Outside his turn Every is not asked.
    if (std::fmod(t, 3.4) >= 1.4 || !Every(0.55f)) return;
    self.fx.Puff(n.pos + Vec2{0.3f * side, 1.5f + seatDrop}, Art::TryGet("in_chat") ? "in_chat" : "px",
                 {1, 0.97f, 0.9f, 0.9f}, {.life = 0.5f, .vel = {0, 0.25f}, .order = self.order + 3});
  }

  void Mug() { Hold("in_mug", {fromBehind ? 0.2f : 0.2f * side, 0.46f + 0.02f * step}); }

  void Tend() {
    constexpr float each = 1.55f;
    constexpr std::string_view tools[] = {"in_cloth", "in_spoon", "in_steth"};
    // The tools take turns, 1.55 seconds each: at since = 4 the quotient is 2.58, so tool 2, the
    // third, 0.9 seconds into its movement.
    const int tool = int(since / each) % 3;
    const float w = OutAndBack(std::fmod(since, each) / each);
    Hold(tools[tool], {tool == 2 ? -0.02f : -0.34f, 0.08f - 0.3f * w}, 0, OrderOn(-0.8f));
    pose.body = Art::TryGet("in_tend_" + std::string(Art::PersonName(n.sprite)) + (w > 0.45f ? "_1" : "_0"));
    // Painted bending over he needs just a fixed shift; without such a picture the usual body has
    // to make the movement itself.
    pose.shift = pose.body ? Vec2{0, -0.1f} : Vec2{-0.03f, -0.16f - 0.1f * w};
  }

  void Rub(float height, float counter) {
    const float x = Wave(t, 4.6);
    Hold("in_cloth", {0.3f * x, height + 0.04f * Wave(t, 9.2, Pi / 2)}, 0, OrderOn(counter));
    pose.shift = {0.02f * x, -0.03f};
  }
  void Wipe() { Rub(-0.39f, -1.6f); }
  void Scrub() { Rub(-0.2f, -0.8f); }

  void Sing() {
    pose.shift.y = 0.02f * Wave(t, 4.2);
    if (!Every(Random(0.5f, 0.9f))) return;
    const std::string_view note = Chance(0.5f) ? "in_note_0" : "in_note_1";
    self.fx.Puff(n.pos + Vec2{Random(0.15f, 0.45f), 1.35f}, Art::TryGet(note) ? note : "px", {1, 0.93f, 0.75f, 0.95f},
                 {.life = 1.2f, .vel = {Random(0.1f, 0.5f), 0.7f}, .order = self.order + 3});
  }

  void Fork() {
    const float v = Wave(t, 3.2), w = Clamp01((v + 1) / 2);
    Hold("ch_fork", {0.12f * side, 0.5f + 0.1f * v}, -side * (112 - 74 * w), self.order + 2);
    pose.shift.y = 0.03f * std::max(v, 0.f);
    if (v <= 0.85f || !Every(0.9f)) return;
    for (int i = 0; i < 4; i++) {
      const Vec2 vel{side * Random(0.3f, 1.4f), Random(0.6f, 1.6f)};
      self.fx.Puff(n.pos + Vec2{0.9f * side, 1.1f}, "px", Straw,
                   {.life = Random(0.5f, 0.8f), .vel = vel, .order = self.order + 2, .gravity = 6});
    }
  }

  void Pump() {
    const float v = Wave(t, 6);
    Hold("ch_bucket", {0.5f * side, 0.02f}, 0, self.order + 2);
    pose.shift = {0.03f * side, 0.03f * v};
    if (v > 0.6f && Every(0.12f)) Drop({0.62f * side, 0.62f}, Water, 0.3f, {0, -1.6f}, self.order + 3);
  }

  void Chat() {
    // Nods during the same 1.4 of 3.4 seconds in which Talk lets him speak; the numbers must
    // agree.
    if (std::fmod(t, 3.4) < 1.4) pose.shift.y = 0.012f * Wave(t, 11);
    Talk();
  }

  void Tray() {
    if (n.load) Hold("in_tray", {fromBehind ? 0 : side * (sideways ? 0.2f : 0.16f), 0.56f + 0.02f * step});
  }

  void Reach() { pose.shift.y = 0.02f * std::max(Wave(t, 3.5), 0.f); }

  // A mug goes down the counter to the guest who ordered it.
  void Slide() {
    // The mug rests for 0.3 seconds, then travels for 0.9; `k` is 0 at both ends, so his body
    // follows the push and comes back.
    const float way = Smooth((since - 0.3f) / 0.9f), k = std::sin(Pi * way);
    Put("in_mug", {1.55f * way - 0.3f, -0.41f}, OrderOn(-1.6f));
    pose.shift = {0.03f * k, -0.02f * k};
  }

  void Pour() {
    const float w = OutAndBack(since / 2.4f);
    Hold("ch_bucket", {0.3f, 0.5f + 0.25f * w}, -75 * w, self.order + 1);
    if (w > 0.7f && Every(0.08f)) Drop({0.5f, 0.7f}, Water, 0.3f, {0.3f, -1.2f}, self.order + 2);
  }

  // Returns whether the mug is off its resting place, so that ChatAndDrink lets him talk only when
  // it is down. In a round of 6.5 seconds it rests until 4.9, rises in 0.3, stays at his mouth
  // until 6.1 and is back at 6.4; at 5.05 lift is 0.5.
  bool Sips() {
    const float p = float(std::fmod(t, 6.5));
    const float lift = p < 4.9f ? 0 : p < 5.2f ? (p - 4.9f) / 0.3f : p < 6.1f ? 1 : std::max(0.f, (6.4f - p) / 0.3f);
    Vec2 rest{0.22f * side, seatDrop + 0.5f};
    Vec2 mouth{0.2f * side, seatDrop + 0.75f};
    int order = self.order + 2;
    if (fromBehind) {
      rest = {n.seated ? 0.32f : 0.42f, 1.2f};
      mouth = {0.14f, seatDrop + 1.02f};
      order = OrderOn(0.3f);
    } else if (sideways && n.seated) {
      rest = {0.82f * side, 0.1f};  // on the table
      order = OrderOn(-0.5f);
    }
    // Past half way the mug is ranked with his body again; the rank of a table or counter would be
    // wrong at his mouth.
    if (lift > 0.5f) order = self.order + (fromBehind ? -1 : 2);
    const Vec2 at = rest + (mouth - rest) * lift;
    Hold("in_mug", at, lift * (fromBehind ? 38 : -38 * side), order);
    pose.shift.y = 0.015f * lift;
    return lift > 0;
  }
  void Drink() { Sips(); }
  void ChatAndDrink() {
    if (!Sips()) Talk();
  }

  void Carry() {
    if (n.load) Hold("ch_bucket", {fromBehind ? 0.22f : 0.22f * side, 0.26f + 0.03f * step});
  }

  // Everybody on the floor dances to one clock, each with his own steps.
  void Waltz() {
    if (!n.act) return;
    pose.body = Art::Actor(n.sprite, n.face, Beat(t, 5) & 7);
    // Uses self.time, not t, whose offset would make the dancers rise one after another.
    pose.shift.y = 0.025f * std::abs(Wave(self.time, 2.7));
  }

  void Write() { pose.shift = {0, -0.02f + 0.008f * Wave(t, 7)}; }

  void Serve() {
    const float w = OutAndBack(since / 2.4f);
    Hold("in_tray", {0.12f, 0.56f - 0.2f * w}, 0, OrderOn(-1.4f));
    pose.shift.y = -0.04f * w;
  }

  void Fill(float seconds, bool beer) {
    constexpr std::string_view glasses[] = {"in_pour_0", "in_pour_1", "in_pour_2", "in_pour_3"};
    // The glass starts to fill at 0.7 seconds. Beer after 2 seconds: 1.3 / 2.6 = 0.5, times 3.99
    // is 1.995, so in_pour_1; a full glass gives 3, the last picture.
    const float full = Clamp01((since - 0.7f) / seconds);
    Put(beer ? glasses[std::min(int(3.99f * full), 3)] : "in_glass", {-0.3f, -0.41f}, OrderOn(-1.6f));
    // The bottle is upright again at seconds + 1 and is put away 0.05 later, so it does not vanish
    // while tipped.
    if (since < seconds + 1.05f) {
      const float tilt = Smooth(since / 0.6f) * (1 - Smooth((since - 0.7f - seconds) / 0.3f));
      Hold("in_bottle", {0.03f, 0.44f - 0.2f * tilt}, 125 * tilt, self.order + 2);
      pose.shift.y = -0.03f * tilt;
    }
    if (since > 0.7f && full < 1 && Every(0.03f))
      Drop({-0.3f, 0}, beer ? Beer : Rye, 0.14f, {0, -1.2f}, OrderOn(-1.6f) + 1);
  }
  void PourBeer() { Fill(2.6f, true); }
  void PourRye() { Fill(1.3f, false); }
};

struct Act {
  Doing what;
  void (Guest::*play)();  // none: his hands are at rest
};
// A row's place is its number: IndoorPose looks up by index and does not compare `what`, so rows
// must follow the order of Doing.
constexpr Act Acts[] = {
    {Doing::None, nullptr},
    {Doing::Idle, nullptr},
    {Doing::Walk, nullptr},
    {Doing::Look, nullptr},
    {Doing::Take, nullptr},
    {Doing::Mug, &Guest::Mug},
    {Doing::Tend, &Guest::Tend},
    {Doing::Wipe, &Guest::Wipe},
    {Doing::Scrub, &Guest::Scrub},
    {Doing::Sing, &Guest::Sing},
    {Doing::Fork, &Guest::Fork},
    {Doing::Pump, &Guest::Pump},
    {Doing::Chat, &Guest::Chat},
    {Doing::Tray, &Guest::Tray},
    {Doing::Reach, &Guest::Reach},
    {Doing::Slide, &Guest::Slide},
    {Doing::Water, &Guest::Pour},
    {Doing::Drink, &Guest::Drink},
    {Doing::ChatDrink, &Guest::ChatAndDrink},
    {Doing::Carry, &Guest::Carry},
    {Doing::Waltz, &Guest::Waltz},
    {Doing::Write, &Guest::Write},
    {Doing::Serve, &Guest::Serve},
    {Doing::PourBeer, &Guest::PourBeer},
    {Doing::PourRye, &Guest::PourRye},
};
static_assert(InOrder(Acts, &Act::what), "something done in houses has no look");

}  // namespace

Pose IndoorPose(const Performer& self) {
  const int act = int(self.n.indoor);
  // lastAct is updated in the test itself. On a change both timers go to 0, so the new act starts
  // at its beginning and may let loose its first effect at once; this must come before the Guest
  // copies the clock.
  if (std::exchange(self.lastAct, act) != act) self.clock = self.wait = 0;
  Guest guest{self, {}};
  if (const auto play = Acts[act].play) (guest.*play)();
  return guest.pose;
}

}  // namespace Dravo::View
