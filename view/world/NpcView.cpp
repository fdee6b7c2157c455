/*
 * Turns the people, animals, coaches and doors in view into sprites, frame by frame. The public
 * Sync fetches a lasting Resident for each visible one by its id, clears what the last frame left
 * on, and passes it to one routine chosen by kind first and by creature after that. For people the
 * steps build on each other: the walking picture comes first, then the work pose, the anvil and
 * the cut for sitting, and later steps replace sprite, lift or order of earlier ones. The timers
 * in Resident carry over between frames, and emitT and workT mean different things in different
 * routines. Name tags are settled after the loop.
 */
#include "view/world/NpcView.h"

#include "sim/progress/Growth.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "view/base/Snd.h"
#include "view/world/Acts.h"

namespace Dravo::View {

namespace {

constexpr int Knee = 9, Hip = 16;  // pixels above the feet; what lies between is hidden when a person sits
// How far the feet of a seated person lie above his place, and the front of his bench below it.
constexpr float FeetOfSeated = -0.2f, BenchFront = 0.36f;
constexpr float ChairFront = 0.16f;  // the same of a chair that is seen from the side
constexpr float RoadFade = 1.8f;     // coaches come out of the haze at both ends of the street

// Prefers a sequence of four frames, into which the mask wraps the counter: 6 gives frame 2.
// Without a sequence it falls back to the single picture, which may be missing, so callers must
// expect null.
const Sprite* Still(std::string_view key, int frame) {
  const Art::Frames* frames = Art::SeqOpt(key, 4);
  return frames ? (*frames)[size_t(frame & 3)] : Art::TryGet(key);
}

bool IsWagon(std::string_view key) {
  for (const std::string_view big : {"tr_freight", "tr_covered", "tr_stage", "tr_buck"}) {
    if (key == big) return true;
  }
  return false;
}

const Prop* AnvilNear(const WorldState& w, Vec2 at) {
  const Prop* best = nullptr;
  // A squared distance: the search reaches about 2.55 units. It shrinks with each find, so the
  // closest anvil wins, and of two equally close ones the first.
  float nearest = 6.5f;
  for (const Prop* p : w.props) {
    if (p->art != "anvil" || DistSq(p->pos, at) >= nearest) continue;
    nearest = DistSq(p->pos, at);
    best = p;
  }
  return best;
}

}  // namespace

void NpcView::Sync(float dt) {
  for (const Npc* n : w->npcs) {
    // Whoever is skipped here is not updated at all: his timers stand still and he queues no name.
    if (InView(n->pos, 3, 3, 4) && !fog.IsDark(n->pos)) Sync(*n, dt);
  }
  names.KeepApart();
}

void NpcView::Sync(const Npc& n, float dt) {
  Resident& a = figures.Get<Resident>(n.id);
  a.at = n.pos;
  a.lift = {};
  a.body.order = Order(n.pos.y, 0);
  // The Resident is kept from frame to frame, so its parts must be off before a routine turns on
  // what it needs.
  a.shadow.on = a.glow.on = a.tool.on = a.second.on = false;
  a.body.on = !n.sprite.empty();
  // Doors and the stable come before the test for an empty sprite, since they choose their own
  // pictures and switch the body on themselves.
  if (n.kind == Interact::Door) return SyncDoor(a, n);
  if (n.kind == Interact::Stable) return SyncBoughtHorse(a, n, dt);
  if (n.sprite.empty()) return;
  if (n.creature == Creature::Thing || n.creature == Creature::Person) return SyncPerson(a, n, dt);
  if (n.creature == Creature::Traveler) return SyncTraveller(a, n, dt);
  SyncAnimal(a, n);
}

void NpcView::SyncPerson(Resident& a, const Npc& n, float dt) {
  const bool person = n.creature == Creature::Person;
  names.Write(a, n);
  a.lift = {0, SitsDown(n)};
  if (person) {
    // For 0.6 of every 2.6 seconds. The id shifts the phase, so that neighbours don't fidget
    // together: time plus id at 8.0 leaves 0.2, which is within the fidget.
    const bool fidgets = n.face.y < -0.5f && std::fmod(time + n.id, 2.6) < 0.6;
    const int frame = n.speed <= 0 && fidgets ? 3 : WalkFrame(n, time);
    const std::string_view name = Art::PersonName(n.sprite);
    a.body.sprite = Art::Char(name, n.face, frame);
    if (!a.body.sprite) a.body.sprite = Art::Char(name, Down, Art::Stand);
  } else {
    a.body.sprite = Still(n.sprite, n.kind == Interact::MonteCard ? 0 : Beat(time, 6, n.id));
    if (!a.body.sprite) a.body.sprite = Art::Get("prop_crate");
  }
  const float grey = n.used ? 0.6f : 1;
  a.body.color = {grey, grey, grey, n.fade};
  Shadow(a, n.pos, 1.2f, 0);
  if (!person && !n.used) {
    a.emitT -= dt;
    if (a.emitT <= 0) {
      a.emitT = Random(0.4f, 1);
      fx.Puff(n.pos + Vec2{Random(-0.4f, 0.4f), Random(0.3f, 1.1f)}, "fx_glint", {1, 0.9f, 0.6f, 1},
              {.life = 0.5f, .order = a.body.order + 1});
    }
  }
  const bool sideways = person && n.seated && std::abs(n.face.x) > 0.5f;
  // Must be set before ShowWork, which takes the body's order for what he does. ChairFront is
  // worth about 5 order steps towards the viewer.
  if (sideways) a.body.order = Order(n.pos.y - ChairFront, 0);
  ShowWork(a, n, dt);
  if (sideways) SitSideways(a, n);
  if (n.kind == Interact::Smith) SyncSmith(a, n, dt);
  if (person && n.seated && n.face.y < -0.5f) SitFacingUs(a, n);
  if (!n.used && n.kind != Interact::Shopkeeper) {
    ShowHalo(a, n.pos + Up * 0.6f, 2.6f, {1, 0.85f, 0.5f, 0.16f + 0.06f * Wave(time, 3, n.id)}, a.body.order - 1);
  }
}

void NpcView::ShowWork(Resident& a, const Npc& n, float dt) {
  if (n.chore.empty() && n.indoor == Doing::None) return;
  a.emitT = dt > 0 ? a.emitT - dt : std::max(a.emitT, 0.001f);  // in a pause they work on, but nothing flies
  if (n.indoor != Doing::None) a.workT += dt;
  // What flies off his lap flies in front of him.
  const bool perched = n.seated && n.face.y < -0.5f;
  // The same order that SitFacingUs gives the upper body later on. The body's own order can't be
  // used for him yet, because that step is still to come.
  const int order = perched ? Order(n.pos.y - BenchFront, 1) : a.body.order;
  const Performer performer{n, fx, time, order, Dist(w->player.pos, n.pos), a.emitT, a.workT, a.lastAct};
  const Pose pose = n.indoor == Doing::None ? ChorePose(performer) : IndoorPose(performer);
  // This also takes away the grey that SyncPerson gave to someone used; only the fade is kept.
  if (n.indoor == Doing::None) a.body.color = {1, 1, 1, n.fade};
  if (pose.body) a.body.sprite = pose.body;
  a.lift = a.lift + pose.shift;
  const auto hold = [&](SpriteItem& item, const Held& held) {
    const Sprite* picture = held.picture.empty() ? nullptr : Art::TryGet(held.picture);
    Show(item, picture, n.pos + held.at, held.order);
    if (!picture) return;
    const Vec2 size = picture->Size();
    item.shader = Shader::Sprite;
    item.angle = held.angle;
    // A width of 0 or less asks for the picture's natural size. Otherwise the scale is wanted size
    // over real size: 0.5 wanted from a picture 0.25 wide gives 2.
    item.scale = held.size.x > 0 ? Vec2{held.size.x / size.x, held.size.y / size.y} : Vec2{1, 1};
    item.color = held.color.Fade(n.fade);
  };
  hold(a.tool, pose.hand);
  hold(a.second, pose.second);
}

// A seated person who faces the viewer is a standing figure without its thighs.
void NpcView::SitFacingUs(Resident& a, const Npc& n) {
  // Always the plain standing picture, whatever pose the work chose, so one cut per person is
  // enough.
  const Sprite* standing = Art::Char(Art::PersonName(n.sprite), Down, Art::Stand);
  if (!standing) return;
  auto found = seated.find(standing);
  if (found == seated.end()) {
    const float foot = std::nearbyint(standing->pivot.y), tall = standing->h;
    // The limits leave both pieces at least one row on a short picture. With the foot at 4 and a
    // height of 40, the knee is at 13 and the hip at 20: rows 0 to 12 become the legs, 20 to 39
    // the upper body, and the 7 rows between are dropped.
    const float knee = std::min(foot + Knee, tall - 2), hip = std::min(foot + Hip, tall - 1);
    // Sprites are later handed out as pointers into this map. That works because std::map leaves
    // its entries in place when others are inserted.
    found = seated
                .insert({standing,
                         {Engine::Cut(*standing, {0, hip, standing->w, tall - hip}, {standing->w / 2, 0}),
                          Engine::Cut(*standing, {0, 0, standing->w, knee}, {standing->w / 2, foot}),
                          {}}})
                .first;
  }
  // In front of the seat: its own picture begins lower than his feet.
  const int order = Order(n.pos.y - BenchFront, 0);
  const Color color = a.body.color;
  a.at = n.pos;
  // The upper piece has its pivot at its lower edge, so it has to be raised by the knee's height
  // to meet the legs. At 32 pixels to a unit that is 9 / 32 - 0.2, about 0.08.
  a.lift = {0, FeetOfSeated + Knee / standing->perUnit};
  a.body.sprite = &found->second.upper;
  a.body.order = order + 1;
  // The legs take over the part that ShowWork may have used for a second held thing, so that thing
  // is not seen while he sits this way.
  Show(a.second, &found->second.lower, n.pos + Up * FeetOfSeated, order);
  a.second.angle = 0;
  a.second.scale = {1, 1};
  a.second.shader = Shader::Sprite;
  a.second.color = color;
  a.shadow.on = false;
  a.tool.order = order + 3;
}

// Seen from the side, his thighs lie over the seat, and his feet are before it.
void NpcView::SitSideways(Resident& a, const Npc& n) {
  // Cuts the picture the body has at this moment, work pose included, so it must run after
  // ShowWork. The pieces are kept per picture.
  const Sprite* standing = a.body.sprite;
  if (!standing) return;
  const float foot = std::nearbyint(standing->pivot.y), side = n.face.x < 0 ? -1 : 1, pixel = 1 / standing->perUnit;
  const auto cut = [&](float from, float to) {
    return Engine::Cut(*standing, {0, from, standing->w, to - from}, {standing->w / 2, 0});
  };
  auto found = seated.find(standing);
  if (found == seated.end()) {
    // The shin reaches 3 pixels into the thighs, so no gap opens at the knee when the pieces are
    // shifted. With the foot at 4, the legs are rows 0 to 15, the thighs 13 to 19, and the upper
    // body starts at 20.
    const float shin = foot + Knee + 3;
    found = seated.insert({standing, {cut(foot + Hip, standing->h), cut(0, shin), cut(foot + Knee, foot + Hip)}}).first;
  }
  // Legs and thighs go straight to the scene as copies of the body, which gives them its colour
  // and order. Offsets are in pixels, and side mirrors them to the way he looks.
  const auto draw = [&](const Sprite& part, float ahead, float up, int above) {
    SpriteItem item = a.body;
    item.sprite = &part;
    item.pos = n.pos + Vec2{side * ahead, up} * pixel;
    item.order += above;
    scene->Draw(item);
  };
  draw(found->second.lower, 7, -12, 0);
  draw(found->second.thighs, 4, 1, 1);
  a.body.sprite = &found->second.upper;
  // Only after both draws, since they copy the body's order: legs at the bottom, thighs one above,
  // upper body on top. The lift below replaces what SyncPerson and the pose had set.
  a.body.order += 2;
  a.lift = Vec2{-2 * side, 6} * pixel;
}

void NpcView::SyncAnimal(Resident& a, const Npc& n) {
  const bool small = n.creature == Creature::Hen || n.creature == Creature::Pig, cow = n.creature == Creature::Cow;
  a.body.sprite = Still(n.sprite, Beat(time, 2.5, n.id));
  if (n.creature == Creature::Mount && !n.Arrived()) {  // gallops home, once its rider is off
    const Art::Frames* run = Art::SeqOpt("horse_r_thoroughbred", Art::GallopFrames);
    // The id shifts the phase, so horses running side by side are out of step.
    if (run) a.body.sprite = (*run)[size_t(Art::Gallop(time + 0.07 * n.id, 30))];
  }
  a.body.flipX = n.face.x < 0;
  a.body.color = {};
  Shadow(a, a.at, small ? 0.9f : cow ? 1.6f : 2.8f, 0);
}

// Coaches and riders who pass through.
void NpcView::SyncTraveller(Resident& a, const Npc& n, float dt) {
  const bool heavy = IsWagon(n.sprite), moves = !n.Arrived();
  // On an exact diagonal the side view wins.
  const bool side = std::abs(n.face.x) >= std::abs(n.face.y);
  const std::string key = n.sprite + (side ? "_side" : n.face.y < 0 ? "_front" : "_back");
  const Art::Frames* frames = Art::SeqOpt(key, 8);
  // Whoever stands shows frame 0. Without the sequence there is no picture at all, as nothing
  // stands in for it.
  a.body.sprite = frames ? (*frames)[size_t(moves ? Beat(time, 9, n.id) & 7 : 0)] : nullptr;
  a.body.flipX = side && n.face.x < 0;
  Shadow(a, a.at + Up * (heavy && !side ? 0.4f : 0), side ? (heavy ? 4.6f : 2.8f) : heavy ? 2.4f : 1.6f, 0);
  if (moves && !frozen && Often(heavy ? 3 : 1.6f, dt))
    fx.Dust(a.at - n.face * (heavy ? 2 : 0.9f), 1, 0.7f, n.face * -0.4f);
  // Measured to the nearer end of the street: 0.9 units inside gives 0.5, and at or beyond the end
  // it is 0. The shadow, set above, is dropped again until the figure is fully opaque.
  const float fade = std::max(0.f, std::min(n.pos.x - Town::WestEnd, Town::EastEnd - n.pos.x) / RoadFade);
  a.body.color = {1, 1, 1, std::min(1.f, fade)};
  a.shadow.on &= fade >= 1;
}

// The horse that was bought for this run comes at a gallop, and rears now and then.
void NpcView::SyncBoughtHorse(Resident& a, const Npc& n, float dt) {
  const std::string coat(Town::Coat(w->run.services));
  const bool big = Art::TryGet("horse_big_run_0");
  const auto either = [](const std::string& own, const char* plain, int frames) {
    const Art::Frames* found = Art::SeqOpt(own, frames);
    return found ? found : Art::SeqOpt(plain, frames);
  };
  const Art::Frames* run = either("horse_r_" + coat, big ? "horse_big_run" : "horse_run", Art::GallopFrames);
  const Art::Frames* stand = either("horse_c_" + coat, big ? "horse_big_idle" : "horse_idle", 4);
  const Art::Frames* rear = either("horse_w_" + coat, "horse_big_rear", 6);

  constexpr float rearing = 1.2f, between = 6;
  const bool here = n.Arrived();
  a.arrivedT = here ? a.arrivedT + dt : 0;
  // He rears at once on arrival, then in the last 1.2 of every 6 seconds; a negative t means that
  // he stands. At 6.5 seconds, 5.3 - 4.8 gives 0.5 and so frame 2; at 3 seconds, 1.8 - 4.8 is
  // negative.
  const float t = a.arrivedT < rearing ? a.arrivedT : std::fmod(a.arrivedT - rearing, between) - (between - rearing);
  const int up = here && rear && t >= 0 && t < rearing ? std::min(int(t / 0.2f), 5) : -1;
  // Set only on the way, so on arrival he keeps the direction he came in.
  if (!here) a.body.flipX = n.to.x < n.pos.x;
  if (!here && run) {
    a.body.sprite = (*run)[size_t(Art::Gallop(time, 30))];
  } else if (up >= 0) {
    a.body.sprite = (*rear)[size_t(up)];
  } else {
    a.body.sprite = stand ? (*stand)[size_t(Beat(time, 2.5) & 3)] : Art::TryGet("horse_ride_0");
  }
  a.body.on = true;
  a.body.color = {};
  Shadow(a, n.pos, big ? 2.8f : 2.2f, 0);
  if (here) {
    // While he stands, emitT is a flag and is not counted down. The neigh at frame 3 sets it to 1,
    // and only the standing time between two rearings clears it, so each rearing neighs once
    // however many frames it lasts.
    if (up < 0) a.emitT = std::min(a.emitT, 0.f);
    if (up == 3 && a.emitT <= 0) {
      a.emitT = 1;
      Snd::Play("Neigh", 0.6f, 1.3f);
    }
    ShowHalo(a, n.pos + Up * 0.8f, 3.5f, {1, 0.8f, 0.4f, 0.22f + 0.08f * Wave(time, 3)}, a.body.order - 1);
    return;
  }
  a.emitT -= dt;
  if (a.emitT > 0 || frozen) return;
  a.emitT = 0.035f;
  const float behind = a.body.flipX ? 1 : -1, far = Random(0.6f, 1.2f);
  fx.Dust(n.pos + Vec2{behind * far, Random(-0.1f, 0.2f)}, 2, 1.3f, {1.5f * behind, 0.6f});
}

void NpcView::SyncSmith(Resident& a, const Npc& n, float dt) {
  const Prop* anvil = AnvilNear(*w, n.pos);
  const Sprite* tool = Art::TryGet("ch_hammer");
  // Without an anvil close by or a hammer picture he remains an ordinary person.
  if (!anvil || !tool) return;
  const float s = anvil->pos.x >= n.pos.x ? 1 : -1;
  const Vec2 strike = anvil->pos + Vec2{-0.1f * s, 0.58f};
  float beat = 0;
  // A squared distance, so about 1.55 units.
  if (DistSq(w->player.pos, n.pos) < 2.4f) {  // he rests his hammer while the player is with him
    Show(a.tool, tool, n.pos + Vec2{0.28f * s, 0.5f}, a.body.order + 1);
    a.tool.angle = 180 - 12 * s;
  } else {
    // One swing takes 0.8 seconds, and one beat in four is a pause with the hammer held slightly
    // up. The id keeps two smiths out of step.
    const double clock = time * 1.25 + n.id * 0.31;
    beat = float(std::fmod(clock, 1.0));
    const bool pause = Beat(clock, 1) % 4 == 3;
    float up = 0.15f;
    if (!pause) {
      // The hammer rises during the first half, falls to 0 by 0.62, and then bounces weakly until
      // the swing ends. At 0.56 it is halfway down.
      up = beat < 0.5f    ? Smooth(2 * beat)
           : beat < 0.62f ? 1 - (beat - 0.5f) / 0.12f
                          : (1 - beat) * 0.04f * std::max(0.f, std::sin((beat - 0.62f) * 26));
    }
    const Vec2 grip = n.pos + Vec2{0.34f * s, 0.78f};
    Show(a.tool, tool, grip + Vec2{-0.1f * s * up, 0.14f * up}, a.body.order + 1);
    a.tool.angle = 105 * s * up + Angle(strike - grip) - 90;
    a.lift.y += 0.03f * up;
    // The blow falls in the one frame in which the beat passes 0.62. With 0.60 stored and 0.63
    // now, the sparks fly; in the next frame 0.63 is stored and they don't.
    if (!pause && beat >= 0.62f && a.workT < 0.62f && dt > 0) {
      for (int i = 0; i < 6; i++) {
        const float life = Random(0.25f, 0.45f), along = Random(-2.2f, 2.2f), rise = Random(1, 3);
        fx.Puff(strike, "px", {1, 0.72f, 0.25f, 1},
                {.life = life,
                 .vel = {along, rise},
                 .startScale = 0.7f,
                 .endScale = 0.2f,
                 .order = a.body.order + 3,
                 .gravity = 8});
      }
      if (Dist(w->player.pos, n.pos) < 12) Snd::Play("MeleeClang", 0.16f, 1.55f, 0.1f);
    }
  }
  // Stored after the test above, which needs the previous frame's value. While the hammer rests
  // this is 0, so the next swing starts fresh.
  a.workT = beat;
  const float hot = 0.82f + 0.18f * Wave(time, 5, n.id);
  Show(a.second, Art::TryGet("fx_hotiron"), strike + Vec2{0.12f * s, -0.02f}, Order(anvil->pos.y - 0.22f, 1));
  a.second.flipX = s > 0;
  a.second.color = {1, hot, hot, 1};
}

// === Doors

void NpcView::LightDoorstep(Resident& a, const Npc& n) {
  ShowHalo(a, n.pos + Up * 0.5f, 2.2f, {1, 0.8f, 0.45f, 0.12f + 0.04f * Wave(time, 2, n.id)}, a.body.order - 1);
}

// A door is marked by an arrow on the ground. Seen from inside the house, it also lets daylight in.
void NpcView::SyncDoor(Resident& a, const Npc& n) {
  const bool street = n.index == Town::StreetDoor;
  const float bright = 0.93f + 0.07f * Wave(time, 2.6, n.id);
  a.body.on = true;
  a.body.shaded = false;
  a.body.sprite = Art::TryGet("ui_doorarrow");
  a.body.flipY = !street;
  a.body.color = {bright, bright, bright, 1};
  a.lift = {0, street ? -0.4f : 1.35f};
  if (street) {
    LightDoorstep(a, n);
  } else {
    const Sprite* light = Art::TryGet("fx_doorlight");
    // Adding the pivot's height puts the lower edge of the picture 0.65 below the door, wherever
    // its pivot lies.
    Show(a.glow, light, n.pos + Up * ((light ? light->pivot.y / light->perUnit : 0) - 0.65f), DebrisOrder - 1);
    a.glow.shader = Shader::Additive;
    a.glow.scale = {1, 1};
    a.glow.color = {1, 0.93f, 0.8f, 0.82f + 0.05f * Wave(time, 1.3)};
  }
  // Last, because the halo of LightDoorstep still uses the order by height. The arrow itself lies
  // flat among the ground layers.
  a.body.order = DebrisOrder;
}

}  // namespace Dravo::View
