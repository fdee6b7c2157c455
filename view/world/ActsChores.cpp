/*
 * Turns a person's chore into a Pose for one frame and sets off the dust, chips and sounds that go
 * with it. ChorePose builds a Worker and runs the method that Chores lists under the chore's name;
 * that method fills in the pose. Movement is computed from the running time and the person's id,
 * so the only memory is `wait` and `clock`, which belong to the caller and outlive the Worker.
 * `wait` is set and read here but not counted down: the caller must do that between frames.
 */
#include <cmath>
#include <utility>

#include "view/base/Snd.h"
#include "view/world/Acts.h"

namespace Dravo::View {

namespace {

struct Range {
  float low, high;
  // Rolls a new number at each conversion, so a Range that is passed on as a Range is still
  // undecided.
  operator float() const { return Random(low, high); }
};

// Earth, straw, chips: small things that fly up and fall.
struct Spray {
  int count;
  Color color;
  Vec2 at;
  Range life, along, up;  // seconds; speeds to the right and upwards
  float weight;           // how fast they fall
};

// One person at work for one frame.
struct Worker {
  // Must stay first: the members below are initialised in the order of declaration and read
  // `self`, then `n`.
  const Performer& self;
  Pose pose;
  const Npc& n = self.n;
  const double t = self.time + 0.37 * n.id;   // neighbours do not move in step
  const float side = n.face.x >= 0 ? 1 : -1;  // 1: he faces right
  const bool fromBehind = n.face.y > 0.5f, sits = n.seated && n.face.y<-0.5f, walks = n.speed> 0;
  const float loadBounce = walks ? 0.03f * std::abs(Wave(self.time + 0.37 * n.id, 9)) : 0;

  // Phase of a movement that repeats `rate` times a second: at rate 0.5 and t = 3 it is 0.5. The
  // remainder is taken in double, as a float would lose the fraction once t grows large.
  float Cycle(double rate) const { return float(std::fmod(t * rate, 1.0)); }
  float Sway(double speed) const { return Wave(t, speed); }

  // Replaces the whole of pose.hand, so a size or colour has to be set after this call, as Groom
  // and Window do. `front` false puts the thing behind his body.
  void Hold(std::string_view picture, Vec2 at, float angle = 0, bool front = true) {
    pose.hand = {picture, at, angle, self.order + (front ? 2 : -1)};
  }
  void Lift(float by) { pose.shift.y = by; }

  // True once in each swing, as its phase passes a point.
  bool Passes(float phase, float point) const {
    // The phase is stored even while `wait` holds the effect back; otherwise the same swing could
    // count later. With point 0.6, going from 0.58 to 0.61 is a pass, from 0.61 to 0.64 is not,
    // and the wrap from 0.98 to 0.02 only gets ready for the next.
    const float before = std::exchange(self.clock, phase);
    return phase >= point && before < point && self.wait <= 0;
  }
  // A true answer starts the wait anew, so it stands last in a condition: asked before the phase
  // of the movement, it would use up the wait with nothing to show.
  bool Every(float seconds) const {
    if (self.wait > 0) return false;
    self.wait = seconds;
    return true;
  }
  void Throw(const Spray& p, int above = 2) const {
    for (int i = 0; i < p.count; i++) {
      // Converted inside the loop, so that the bits part ways; outside it they would fly as one.
      const float life = p.life, along = p.along, rise = p.up;
      self.fx.Puff(n.pos + p.at, "px", p.color,
                   {.life = life, .vel = {along, rise}, .order = self.order + above, .gravity = p.weight});
    }
  }
  // Mirrored for somebody facing left with the ends swapped, so that low stays below high: 0.4 to
  // 1.6 becomes -1.6 to -0.4.
  Range Ahead(float low, float high) const { return side > 0 ? Range{low, high} : Range{-high, -low}; }
  void Sound(std::string_view name, float volume, float pitch, float variation, float reach) const {
    if (self.playerDist < reach) Snd::Play(name, volume, pitch, variation);
  }

  void Dig() {
    if (!n.act) return Hold("ch_n_shovel", {0.3f * side, 0.3f}, 180 - 6 * side, !fromBehind);
    // One dig takes 2 seconds. Until p = 0.35 the shovel is pushed in and eased off, by 0.6 it has
    // risen, until 0.8 it stays up, then it sinks back to 0 at p = 1, where the next dig begins
    // without a jump.
    const float p = Cycle(0.5), push = p < 0.35f ? std::sin(Pi * p / 0.35f) : 0;
    const float lift = p < 0.35f ? 0 : p < 0.6f ? Smooth((p - 0.35f) * 4) : p < 0.8f ? 1 : 1 - (p - 0.8f) / 0.2f;
    Hold("ch_n_shovel", {side * (0.2f + 0.06f * lift), 0.6f - 0.1f * push + 0.12f * lift}, -side * (152 - 90 * lift),
         !fromBehind);
    Lift(-0.03f * push);
    if (Passes(p, 0.6f)) {
      Throw({6, {0.42f, 0.28f, 0.17f}, {0.9f * side, 0.9f}, {0.45f, 0.7f}, Ahead(0.4f, 1.6f), {1, 2.4f}, 9});
    }
  }

  void Hay() {
    if (!n.act) return Hold("ch_fork", {0.3f * side, 0.2f}, 0, !fromBehind);
    const float m = Sway(3.2), lift = Clamp01((m + 1) / 2);
    Hold("ch_fork", {0.12f * side, 0.5f + 0.1f * m}, -side * (112 - 74 * lift), !fromBehind);
    Lift(0.03f * std::max(m, 0.f));
    if (m > 0.85f && Every(0.9f)) {
      Throw({4, {0.87f, 0.73f, 0.38f}, {0.9f * side, 1.1f}, {0.5f, 0.8f}, Ahead(0.3f, 1.4f), {0.6f, 1.6f}, 6});
    }
  }

  // How high a tool is raised, 0 to 1: slowly up until the phase `top`, then quickly down until `hit`.
  static float Blow(float p, float top, float hit) {
    // Falls in a straight line and stays at 0 from `hit` to the end of the phase. With top 0.6 and
    // hit 0.7, p = 0.65 gives 0.5. `top` must be above 0 and below `hit`, as both make divisors.
    return p < top ? Smooth(p / top) : p < hit ? 1 - (p - top) / (hit - top) : 0;
  }

  void Hoe() {
    if (!n.act) return Hold("ch_n_hoe", {0.3f * side, 0.2f}, 0, !fromBehind);
    const float p = Cycle(0.9), k = Blow(p, 0.55f, 0.68f);
    Hold("ch_n_hoe", {0.16f * side, 0.5f + 0.22f * k}, -side * (118 - 80 * k), !fromBehind);
    Lift(0.03f * k);
    // The phase is the `hit` given to Blow above, so the dust rises as the hoe lands. Change both
    // together; Rug and Chop pair their numbers in the same way.
    if (Passes(p, 0.68f)) self.fx.Dust(n.pos + Vec2{side, 0.1f}, 2, 0.6f, {0.3f * side, 0.4f});
  }

  void Rug() {
    if (!n.act) return Hold("ch_n_beater", {0.22f * side, 0.36f}, 180);
    const float p = Cycle(1.25), k = Blow(p, 0.6f, 0.72f);
    Hold("ch_n_beater", {0.22f * side, 0.74f}, -side * (92 - 102 * k));
    if (!Passes(p, 0.72f)) return;
    for (int i = 0; i < 4; i++) {
      const Vec2 at{side * Random(0.9f, 1.3f), Random(0.7f, 1.2f)},
          drift{side * Random(0.2f, 0.8f), Random(0.1f, 0.5f)};
      self.fx.Puff(
          n.pos + at, "fx_smoke", {0.72f, 0.62f, 0.48f, 0.5f},
          {.life = Random(0.7f, 1.1f), .vel = drift, .startScale = 0.5f, .endScale = 1.3f, .order = self.order + 3});
    }
    Sound("HitThud", 0.16f, 0.8f, 0.08f, 9);
  }

  void Saw() {
    if (!n.act) return Hold("ch_n_saw", {0.24f * side, 0.34f}, 180);
    const float m = Sway(8.5);
    Hold("ch_n_saw", {side * (0.34f + 0.15f * m), 0.62f}, -104 * side);
    Lift(0.012f * m);
    if (m > 0.8f && Every(0.28f)) {
      Throw({2, {0.9f, 0.78f, 0.5f}, {0.95f * side, 0.5f}, {0.4f, 0.6f}, {-0.3f, 0.3f}, {-0.2f, 0.3f}, 5});
    }
  }

  void Read() {
    const float glance = Cycle(0.11) > 0.85f ? 0.1f : 0;  // he looks over his paper
    Hold("ch_n_paperopen", {0, (sits ? 0.1f : 0.52f) - glance});
  }

  void Feed() {
    if (n.act && Every(0.7f)) {
      Throw({5, {0.93f, 0.82f, 0.45f}, {0.3f * side, 0.7f}, {0.4f, 0.65f}, Ahead(0.6f, 1.8f), {0.4f, 1.3f}, 7});
    }
  }

  void Shoe() {
    if (!n.act) return Hold("ch_hammer", {0.22f * side, 0.36f}, 180);
    // Three swings in the first 0.6 of the phase, with peaks at p = 0.1, 0.3 and 0.5, then a rest.
    const float p = Cycle(1.3), m = p < 0.6f ? std::abs(std::sin(3 * Pi * p / 0.6f)) : 0;
    Hold("ch_hammer", {0.3f * side, 0.4f}, -side * (128 - 62 * m));
    Lift(-0.03f);
    if (m > 0.95f && Every(0.18f)) {
      self.fx.Puff(n.pos + Vec2{0.62f * side, 0.2f}, "fx_glint", {1, 0.85f, 0.5f, 1},
                   {.life = 0.2f, .startScale = 0.6f, .endScale = 0.6f, .order = self.order + 2});
      Sound("MeleeClang", 0.07f, 1.7f, 0.1f, 8);
    }
  }

  void Swig() {
    // The id is added once more to what `t` holds, which puts neighbours 1.37 seconds apart. The
    // bottle goes up in 0.35 seconds, stays at his mouth until 1.5, is down at 1.85 and rests
    // until 7.5.
    const float p = float(std::fmod(t + n.id, 7.5));
    const float lift = p < 1.5f ? std::min(p / 0.35f, 1.f) : std::max(0.f, 1 - (p - 1.5f) / 0.35f);
    Hold("ch_n_bottle", {side * (0.22f - 0.02f * lift), 0.36f + 0.57f * lift}, 125 * side * lift);
    if (lift > 0.9f) Lift(0.012f);
  }

  void Nail() {
    if (!n.act) return Hold("ch_hammer", {0.22f * side, 0.4f}, 180);
    const float p = Cycle(1.5), m = p < 0.5f ? std::abs(std::sin(6 * Pi * p)) : 0, k = fromBehind ? 1 : side;
    Hold("ch_hammer", {0.24f * k, fromBehind ? 0.78f : 0.6f}, -k * (18 + 62 * (1 - m)));
  }

  void Chop() {
    if (!n.act) return Hold("ch_axe", {0.28f * side, 0.42f}, 180 - 8 * side, !fromBehind);
    const float p = Cycle(0.75), k = Blow(p, 0.6f, 0.7f);
    Hold("ch_axe", {0.14f * side, 0.52f + 0.34f * k}, -side * (104 - 132 * k), !fromBehind);
    Lift(0.04f * k);
    if (!Passes(p, 0.7f)) return;
    Throw({5, {0.86f, 0.7f, 0.45f}, {0.95f * side, 0.55f}, {0.35f, 0.6f}, {-1.6f, 1.6f}, {1, 2.6f}, 9});
    Sound("HitThud", 0.22f, 1.5f, 0.08f, 9);
  }

  void News() {
    const std::string waving = std::string(Art::PersonName(n.sprite)) + "_NEWS";
    if (n.act) pose.body = Art::Char(waving, n.face, WalkFrame(n, self.time));
    // No body means that he is not acting or that there is no picture of him waving; either way
    // the paper stays at his side.
    if (!pose.body) return Hold("ch_n_paper", {0.26f * (fromBehind ? 1 : side), 0.4f + loadBounce}, 0, !fromBehind);
    Hold("ch_n_paper", {0.2f * (n.face.x + n.face.y), 1.24f + loadBounce}, -14 * side * Sway(6));
  }

  void Smoke() {
    if (!Every(Random(2.2f, 3.4f))) return;
    self.fx.Puff(
        n.pos + Vec2{0.2f * side, 1.08f}, "fx_smoke", {0.82f, 0.8f, 0.76f, 0.45f},
        {.life = 1.6f, .vel = {0.12f * side, 0.45f}, .startScale = 0.25f, .endScale = 0.8f, .order = self.order + 3});
  }

  void Plank() {
    if (n.load) Hold("ch_n_plank", {0, 0.86f + loadBounce}, 0, !fromBehind);
  }

  void Groom() {
    if (!n.act) return;
    // Both waves have the same speed and lie a quarter turn apart, so the brush goes round in a
    // flat oval.
    Hold("px", {side * (0.62f + 0.24f * Sway(3.4)), 0.82f + 0.05f * Wave(t, 3.4, Pi / 2)});
    pose.hand.size = {0.2f, 0.11f};
    pose.hand.color = {0.45f, 0.28f, 0.16f, 1};
  }

  void Churn() {
    const float m = n.act ? Sway(6.5) : 0;
    Hold("ch_n_dasher", {0.42f, 0.34f + 0.13f * m});
    Lift(0.012f * m);
  }

  void Sweep() {
    if (!n.act) return Hold("ch_broom", {0.16f * side, 0.66f}, 180 + 8 * side, !fromBehind);
    const float m = Sway(5.5);
    Hold("ch_broom", {0.16f * side, 0.66f}, 180 + side * (24 + 20 * m), !fromBehind);
    if (m > 0.9f && Every(0.45f)) self.fx.Dust(n.pos + Vec2{0.6f * side, 0.05f}, 1, 0.5f, {0.6f * side, 0.2f});
  }

  void Water() {
    // `act` and `load` together pick one of three: not at work with the bucket low, drawing while
    // he has no load, and pouring once he has.
    if (!n.act) return Hold("ch_bucket", {0.26f * side, 0.14f + loadBounce}, 0, !fromBehind);
    if (!n.load) return Hold("ch_bucket", {0.5f * side, 0.5f + 0.32f * Sway(1.9)});  // drawn from the well
    Hold("ch_bucket", {0.34f, 0.78f}, -100);
    if (Every(0.07f)) {
      const float x = Random(0.56f, 0.68f);
      Throw({1, {0.5f, 0.68f, 0.86f, 0.9f}, {x, 0.86f}, {0.45f, 0.45f}, {-0.2f, 0.2f}, {0.2f, 0.2f}, 9});
    }
  }

  void Lamps() {
    if (!n.act) return Hold("ch_pole", {0.12f * side, 0.42f}, -24 * side, !fromBehind);
    Hold("ch_pole", {0.3f * side, 0.7f + 0.05f * Sway(3)}, -6 * side);
  }

  void Paint() {
    if (!n.act) return Hold("ch_n_brush", {0.24f, 0.4f}, 180, !fromBehind);
    Hold("ch_n_brush", {0.26f + 0.22f * Sway(0.7), 0.72f + 0.2f * Sway(3.4)});
  }

  void Carry() {
    const std::string_view load = n.uses % 2 ? "ch_sack" : "ch_crate";
    const float x = fromBehind ? 0 : 0.2f * side, bend = n.act && !walks ? 0.5f + 0.5f * Sway(2.4) : 0;
    // With no load yet the thing shows only in the lower half of the bend, at a height of 0.21 or
    // less, as if it were just being picked up or set down.
    if (n.load || (n.act && bend >= 0.5f)) Hold(load, {x, 0.36f - 0.3f * bend + loadBounce}, 0, !fromBehind);
  }

  void Errand() {
    if (n.load) Hold("ch_n_parcel", {fromBehind ? 0 : 0.2f * side, 0.4f + loadBounce}, 0, !fromBehind);
  }

  void Fiddle() {
    Lift(0.015f * Sway(3.75));
    // Goes into pose.second at order + 1, which leaves the hand free for the bow, drawn over it at
    // + 2.
    const auto fiddle = [&](Vec2 at, float angle) { pose.second = {"ch_n_fiddle", at, angle, self.order + 1}; };
    if (!n.act) return fiddle({-0.26f, 0.5f}, 180);
    const float m = Sway(7.5);
    Hold("ch_n_bow", {0.34f + 0.1f * m, 0.8f + 0.04f * m}, 38 + 9 * m);
    fiddle({-0.05f, 0.88f}, -98);
    if (Every(Random(0.5f, 0.9f))) {
      self.fx.Puff(n.pos + Vec2{Random(0.2f, 0.5f), 1.25f}, Art::TryGet("fx_n_note") ? "fx_n_note" : "px",
                   {1, 0.93f, 0.75f, 0.9f}, {.life = 1.1f, .vel = {Random(0.1f, 0.5f), 0.7f}, .order = self.order + 3});
    }
  }

  void Window() {
    if (!n.act) return;
    Hold("px", {0.34f + 0.24f * Wave(t, 4.2, Pi / 2), 1.22f + 0.2f * Sway(4.2)});
    pose.hand.size = {0.22f, 0.18f};
    pose.hand.color = {0.93f, 0.91f, 0.85f, 1};
  }

  void Laundry() {
    // On the move he shows cloth only if loaded, and standing idle none. At work the direction he
    // faces decides: away from us he holds it up high, otherwise he rubs it low down and drops
    // fly.
    if (walks || !n.act) {
      if (n.load && walks) Hold("ch_n_cloth", {fromBehind ? 0 : 0.18f * side, 0.4f + loadBounce}, 0, !fromBehind);
    } else if (fromBehind) {
      Hold("ch_n_cloth", {0.12f * Sway(2.2), 1.12f + 0.05f * Sway(4.4)});
    } else {
      Hold("ch_n_cloth", {0.5f * side, 0.5f + 0.09f * Sway(9)});
      Lift(-0.02f);
      if (Every(0.3f)) {
        Throw({1, {0.86f, 0.92f, 1, 0.8f}, {0.7f * side, 0.62f}, {0.4f, 0.4f}, {-0.5f, 0.5f}, {0.5f, 1.1f}, 7});
      }
    }
  }

  void Whittle() {
    // In a round of 3.3 seconds the knife strokes for 2.3 seconds, nearly 7 times, and then rests
    // for one.
    const float p = Cycle(0.3), u = p < 0.7f ? std::sin(60 * p) : 0, lap = sits ? 0.14f : 0.5f;
    Hold("ch_n_whittle", {0.05f + 0.03f * u, lap + 0.01f * u}, 7 * u - 62);
    if (u > 0.9f && Every(0.35f)) {
      Throw({1, {0.9f, 0.8f, 0.58f}, {0.2f, lap + 0.05f}, {0.5f, 0.5f}, {0.2f, 0.8f}, {0.3f, 0.9f}, 8}, 3);
    }
  }
};

struct Chore {
  std::string_view name;
  void (Worker::*work)();
};
constexpr Chore Chores[] = {
    {"dig", &Worker::Dig},       {"hay", &Worker::Hay},         {"hoe", &Worker::Hoe},
    {"rug", &Worker::Rug},       {"saw", &Worker::Saw},         {"read", &Worker::Read},
    {"feed", &Worker::Feed},     {"shoe", &Worker::Shoe},       {"swig", &Worker::Swig},
    {"rail", &Worker::Nail},     {"post", &Worker::Nail},       {"chop", &Worker::Chop},
    {"news", &Worker::News},     {"smoke", &Worker::Smoke},     {"plank", &Worker::Plank},
    {"groom", &Worker::Groom},   {"churn", &Worker::Churn},     {"sweep", &Worker::Sweep},
    {"water", &Worker::Water},   {"lamps", &Worker::Lamps},     {"paint", &Worker::Paint},
    {"carry", &Worker::Carry},   {"errand", &Worker::Errand},   {"fiddle", &Worker::Fiddle},
    {"window", &Worker::Window}, {"laundry", &Worker::Laundry}, {"whittle", &Worker::Whittle},
};

}  // namespace

Pose ChorePose(const Performer& self) {
  Worker worker{self, {}};
  for (const Chore& chore : Chores) {
    // The loop runs on after a match, so names must be unique: a second row of the same name would
    // run too and write over the pose. A name that is not listed, or an empty one, leaves the
    // default pose with empty hands.
    if (chore.name == self.n.chore) (worker.*chore.work)();
  }
  return worker.pose;
}

}  // namespace Dravo::View
