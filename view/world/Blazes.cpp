#include "view/world/Blazes.h"

#include "sim/world/Bomb.h"
#include "sim/world/Enemy.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "view/world/Scenery.h"

// Blazes that lie side by side are one fire: a common bed of embers, a few tall tongues, licks at its rim.
namespace Dravo::View {

namespace {

constexpr int Beats = 12;                                                    // pictures of a flame
constexpr int Tallest = 3;                                                   // of the heights that flames have
constexpr float Grows = 20;                                                  // heights a second
constexpr float Ducks = 25;                                                  // before somebody who runs through
constexpr float BesideRider = 1.2f, BesideBoss = 1.7f, BesideOthers = 0.7f;  // so near a tall flame would cover them
constexpr float Duels = 4;          // so near each other a boss and the rider have only low flames between them
constexpr float Hems = 0.2f;        // over his feet: only these burn on a boss who stands in a fire
constexpr float CatchesIn = 0.35f;  // before that it lights nothing
constexpr float GoesOut = 0.3f;     // before its end: what is left are embers
constexpr float Holds = 0.4f;       // until cloth and straw begin to fall to pieces
constexpr float HalfGone = 1.5f;    // until nothing is left of them
constexpr float CharTime = 3.2f;    // after that
constexpr float ScorchStays = 0.8f, ScorchTime = 4.5f;
constexpr Color Scorched{0.3f, 0.15f, 0.08f, 0.34f}, Charred{0.24f, 0.12f, 0.08f, 0.42f};

const Sprite* Flame(int height, int own, double time) {
  const Art::Frames& frames = Art::Seq("hz_fire" + std::to_string(height) + std::to_string(own % 3), Beats);
  const double rate = 11 + 3 * OwnPart(own, 4) - height;
  return frames[size_t(Beat(time, rate, Beats * OwnPart(own, 5)) % Beats)];
}

}  // namespace

// A warning lies there, which is to be clearer than the fire.
bool Blazes::Aimed(Vec2 at) const {
  return std::any_of(w->bombs.begin(), w->bombs.end(),
                     [&](const Bomb* b) { return !b->dead && !b->byPlayer && Dist(b->to, at) < b->radius + 0.4f; });
}

// Nobody sinks in flames: they duck in front of whoever stands in them, and where something will strike.
int Blazes::FlameRoom(Vec2 foot) const {
  const auto room = [&](Vec2 body, float wide) {
    const float behind = body.y - foot.y;
    if (std::abs(body.x - foot.x) > wide || behind < -0.1f || behind > 1.9f) return Tallest;
    return behind < 0.8f ? 0 : behind < 1.4f ? 1 : 2;
  };
  if (Aimed(foot)) return 0;
  int least = room(w->player.pos, BesideRider);
  if (const Enemy* boss = w->boss; boss && !boss->hidden && Dist(boss->pos, w->player.pos) < Duels) {
    const Vec2 middle = (boss->pos + w->player.pos) * 0.5f;
    if (Dist(foot, middle) < Duels / 2) least = 1;
  }
  for (const Enemy* e : w->enemies) {
    if (!e->dead && !e->hidden) least = std::min(least, room(e->pos, e->def->boss ? BesideBoss : BesideOthers));
  }
  return least;
}

// Right behind a boss its foot would be at his hip, and it would hang there in the air; before him it would hide his
// legs.
bool Blazes::OverBoss(Vec2 foot) const {
  constexpr float wide = 1.1f, tall = 2.2f, before = 0.7f;
  const Enemy* boss = w->boss;
  if (!boss || boss->hidden || boss->def->animal) return false;
  const Vec2 off = foot - boss->pos;
  return std::abs(off.x) < wide && (off.y > 0.15f ? off.y < tall : off.y < 0 && off.y > -before);
}

// It would hang over the flames of what burns before it.
bool Blazes::BehindBurning(Vec2 foot) const {
  constexpr float beside = 0.4f, tall = 2;
  return std::any_of(w->props.begin(), w->props.end(), [&](const Prop* p) {
    const Vec2 off = foot - p->pos;
    return p->burnT > 0 && std::abs(off.x) < p->half.x + beside && off.y > 0 && off.y < tall;
  });
}

// Coals on charred ground, and the light around them.
void Blazes::FireBed(Fire& a, const Hazard& h, Vec2 at, float light) {
  const Bed bed{{std::nearbyint(32 * at.x) / 32, std::nearbyint(32 * at.y) / 32}, h.id % 4, a.body.flipX};
  const std::string shape = std::to_string(bed.shape);
  const bool out = h.life > 0 && h.life < GoesOut;
  if (out && !a.out) {
    burnt.push_back(bed);
    fx.BurntOut(bed.at, Art::Seq("hz_ember" + shape, 8), bed.flipX);
  }
  a.out = out;
  if (!out) Char(bed);
  const Art::Frames& coals = Art::Seq("hz_coals" + shape, 4);
  Show(a.tag, out ? nullptr : coals[size_t(Beat(time, 5, 4 * OwnPart(h.id, 7)) & 3)], bed.at, BurntOrder + 2);
  a.tag.flipX = bed.flipX;
  a.tag.burns = true;
  a.tag.color = Aimed(at) ? Color{0.6f, 0.4f, 0.4f, 0.5f} : Color{};
  a.glow.on = false;
  if (light <= 0) return;
  Glow(a, h.pos, light * (h.life > 0 ? Clamp01(h.life / 0.9f) : 1));
  a.glow.color = {1, 0.5f, 0.18f, a.glow.color.a};
  a.glow.order = BurntOrder - 1;
}

// Where it counts for the two tones of burnt ground. It thins in steps, so that beds that went out together are drawn
// together.
void Blazes::Char(const Bed& bed) {
  constexpr float steps = 24, rim = 0.08f, burntThrough = 0.3f;
  Engine::MaskItem mask;
  mask.sprite = Art::Get("hz_bed_" + std::to_string(bed.shape));
  mask.pos = bed.at;
  if (bed.flipX) mask.scale.x = -1;
  const auto fill = [&](int order, float thick) {
    if (thick >= 1) return;
    mask.cutoff = std::ceil(steps * thick) / steps;
    mask.from = mask.to = order;
    scene->Draw(mask);
  };
  fill(BurntOrder, rim + std::max(0.f, bed.t - ScorchStays) / (ScorchTime - ScorchStays));
  fill(BurntOrder + 1, burntThrough + bed.t / CharTime);
  charred = true;
}

// Char shrinks to the middle of a bed and goes first; a light scorch stays a while.
void Blazes::SyncBurnt(float dt) {
  for (Bed& bed : burnt) {
    bed.t += dt;
    if (Near(bed.at, 1, 1, 1) && !fog.Hides(bed.at)) Char(bed);
  }
  std::erase_if(burnt, [](const Bed& bed) { return bed.t > ScorchTime; });
  const Sprite* dot = Art::Get("px");
  if (!std::exchange(charred, false) || !dot) return;
  SpriteItem tone;
  Show(tone, dot, {seen.x + seen.w / 2, seen.y + seen.h / 2}, BurntOrder);
  const Vec2 size = dot->Size();
  tone.scale = {2 * seen.w / size.x, 2 * seen.h / size.y};
  tone.insideMask = true;
  tone.color = Scorched;
  scene->Draw(tone);
  tone.order = BurntOrder + 1;
  tone.color = Charred;
  scene->Draw(tone);
}

void Blazes::Sync(Fire& a, const Hazard& h, float dt) {
  const Lights::Fire fire = lights.Of(h);
  const auto about = [&](int which, float reach) {
    return Vec2{OwnPart(h.id, which) - 0.5f, OwnPart(h.id, which + 1) - 0.5f} * reach;
  };
  // Rules lay blazes on a grid: its corners are drawn in, no further than it hurts, and flames stand where they like.
  const Vec2 at = h.pos + fire.inward * (0.7f * Length(fire.inward)) + about(8, 0.22f);
  a.at = at + about(1, fire.leads ? 0.3f : 0.6f) + Down * 0.3f;

  const float middle = Clamp01((fire.crowd - 2) / 4), own = OwnPart(h.id, 3) - 0.5f;
  // A few large flames say more than many small ones: of those beside them most are only embers.
  // Behind a large one a small one would hang in the air over its tips.
  const bool licks = fire.leads || (fire.inward.y > 0 && OwnPart(h.id, 10) < 0.35f);
  float high = !licks ? -1 : fire.leads ? 2.1f + 1.5f * middle + 0.9f * own : 0.4f + middle + 0.8f * own;
  if (h.life > 0) high = std::min(high, 2.5f * (h.life - GoesOut) - 0.5f);
  const int room = BehindBurning(a.at) ? 0 : FlameRoom(a.at);
  high = (!fire.leads && room == 0) || OverBoss(a.at) ? -1 : std::min(high, float(room));
  a.flare = a.fresh ? (h.t < 0.3f ? std::min(0.f, high) : high)
                    : MoveTowards(a.flare, high, (high < a.flare ? Ducks : Grows) * dt);
  if (a.fresh) scenery.BurnGrass(at);
  a.fresh = false;

  a.body.on = a.flare > -0.5f;
  a.body.sprite = Flame(Clamp(RoundEven(a.flare), 0, Tallest), h.id, time);
  a.body.flipX = OwnPart(h.id, 6) < 0.5f;
  a.body.order = Order(a.at.y, 0);
  a.body.burns = true;
  // A light is wide: that of the tall flames reaches over those beside them.
  FireBed(a, h, at, fire.leads ? std::min(1.f, 2 * fire.Share()) * Clamp01(h.t / CatchesIn) : 0);
  if (Often(fire.leads ? 5 : 1.5f, dt)) fx.Cinder(a.at + Vec2{Random(-0.4f, 0.4f), Random(0.2f, 0.9f)});
  // Smoke stands behind a fire: over its flames it would make them pale.
  const bool farRim = fire.inward.y < (fire.crowd > 3.5f ? -0.15f : 0.15f);
  if (farRim && a.flare > 0.5f && Often(1.6f, dt)) {
    fx.Plume(a.at + Up * (0.6f + 0.45f * a.flare), Random(1.5f, 2.2f), a.body.order - 1);
  }
}

void Blazes::Burn(Vec2 foot, int height, int own, int order) {
  SpriteItem flame;
  Show(flame, Flame(height, own, time), foot, order);
  flame.flipX = own & 1;
  flame.burns = true;
  scene->Draw(flame);
}

// A large flame stands behind its outline and two small ones on the ground before it: each has its foot somewhere.
void Blazes::BurnProp(Figure& a, const Prop& p, float since, float dt) {
  const auto look = [&](const char* end) {
    return since > Holds && a.body.sprite ? Engine::FindSprite(a.body.sprite->name + end) : nullptr;
  };
  const Sprite *half = since < HalfGone ? look("_half") : nullptr, *black = half ? nullptr : look("_burnt");
  if (half || black) a.body.sprite = half ? half : black;
  a.body.color = half    ? Color{0.88f, 0.78f, 0.7f, 1}
                 : black ? Color{0.62f, 0.54f, 0.5f, 1}
                         : Mix({0.25f, 0.18f, 0.14f, 1}, {1, 0.85f, 0.7f, 1}, p.burnT / 4);
  const int own = p.id * 4, room = FlameRoom(a.at), tall = std::min(2, room);
  const Sprite* sprite = a.body.sprite;
  const float side = std::min(0.7f, p.half.x), top = sprite ? std::min(1.6f, sprite->visible.h / sprite->perUnit) : 1;
  Burn(a.at + Vec2{-0.2f * side, 0.4f * top}, tall, own, a.body.order - 1);
  Burn(a.at + Vec2{0.6f * side, -0.05f}, std::min(1, tall), own + 2, a.body.order + 2);
  Burn(a.at + Vec2{-0.75f * side, -0.05f}, 0, own + 3, a.body.order + 2);
  if (Often(9, dt)) fx.Cinder(p.pos + Vec2{Random(-p.half.x, p.half.x), Random(0, 0.9f)});
  if (room == Tallest && Often(2.5f, dt)) fx.Plume(p.pos + Up * 1.2f, Random(1, 1.6f));  // nobody is lost in it
}

bool Blazes::InFlames(const Enemy& e) const {
  return std::any_of(w->hazards.begin(), w->hazards.end(),
                     [&](const Hazard* h) { return h->kind == HazardKind::Fire && Dist(h->pos, e.pos) < h->r; }) ||
         std::any_of(w->props.begin(), w->props.end(),
                     [&](const Prop* p) { return p->burnT > 0 && p->Overlaps(e.pos, e.r + 0.1f); });
}

// Uneven licks rise from behind his dark outline, and stream back when he runs; one low one burns before his boots.
// Each goes out now and then.
void Blazes::BurnBody(const Figure& a, const Enemy& e, int behind, float dt) {
  if (!a.body.sprite || e.hp <= 0 || e.tripT > 0) return;
  struct Lick {
    float x, y;  // from his feet; of an animal, parts of its size
    int size;
    bool before = false;
  };
  constexpr std::array<Lick, 7> person{{{-0.3f, -0.12f, 3},
                                        {0.31f, -0.11f, 3},
                                        {0.02f, -0.08f, 0},
                                        {-0.42f, -0.16f, 2},
                                        {0.44f, -0.15f, 1},
                                        {0.2f, -0.02f, 2},
                                        {-0.14f, -0.16f, 0, true}}};
  constexpr std::array<Lick, 7> beast{{{-0.12f, 0.66f, 2},
                                       {0.24f, 0.5f, 1},
                                       {0.06f, 0.7f, 2},
                                       {-0.2f, 0.6f, 1},
                                       {0.17f, 0.6f, 1},
                                       {-0.3f, 0.5f, 1},
                                       {0.32f, 0.1f, 0, true}}};
  const Engine::Rect shape = a.body.sprite->visible;
  const float perUnit = a.body.sprite->perUnit;
  const Vec2 size = e.def->animal ? Vec2{shape.w / perUnit, shape.h / perUnit}
                    : e.def->boss ? Vec2{0.95f, 1.2f}
                                  : Vec2{1, 1};
  const bool runs = std::abs(e.vel.x) > 1.2f;
  SpriteItem item;
  item.burns = true;
  for (size_t i = 0; i < person.size(); i++) {
    const Lick& lick = (e.def->animal ? beast : person)[i];
    if (e.burn <= 0 && lick.y > Hems) continue;
    if (e.def->boss && !e.def->animal && !lick.before && std::abs(lick.x) < 0.25f) continue;  // his legs stay apart
    const double beat = time * (0.9 + 0.13 * double(i)) + 0.37 * double(i) + OwnPart(e.id, 1),
                 part = beat - std::floor(beat);
    if (part > 0.82) continue;
    const int more = e.def->boss && e.burn <= 0 ? -2 : e.def->boss && e.def->animal ? 1 : -1;
    const int full = lick.before ? 0 : lick.size + more;  // before him he stays readable
    const int large = Clamp(full - (part < 0.12 || part > 0.68), 0, 3);
    const Art::Frames& frames = Art::Seq("st_flame" + std::to_string(large) + (runs ? "_blown" : ""), Beats);
    item.sprite = frames[size_t(Beat(time, 14, e.id + 3.7 * double(i)) % Beats)];
    item.pos = a.at + a.lift + Vec2{lick.x * size.x, lick.y * size.y} * a.body.scale.y;
    item.order = lick.before ? a.body.order + 2 : behind;
    item.flipX = runs ? e.vel.x > 0 : i & 1;
    scene->Draw(item);
  }
  const float tall = float(e.def->scale);
  if (Often(6, dt)) fx.Cinder(e.pos + Vec2{Random(-0.25f, 0.25f) * tall, Random(0.3f, 1) * tall});
  if (Often(1.6f, dt)) fx.Plume(e.pos + Up * (1.2f * tall), Random(0.8f, 1.2f), behind);
}

}  // namespace Dravo::View
