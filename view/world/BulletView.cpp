/*
 * Draws the shots in flight, with their ropes, smoke and light. Sync goes through the world's
 * bullets and refreshes the Figure kept under each one's id, skipping those out of view unless
 * they hang on a rope. What a shot looks like comes from a table indexed by its missile kind, or,
 * where that names no picture, from its weapon and effects. The steps build on each other: the
 * picture comes first, a big rock then replaces it with a cart, and the glow takes its drawing
 * order from the result.
 */
#include "view/world/BulletView.h"

#include "sim/base/List.h"
#include "sim/content/Missile.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"

namespace Dravo::View {

namespace {

// How each missile looks. Its picture is turned along its flight, unless its frames show it tumbling. One without
// `art` looks as its weapon and its effects have it (PictureOf).
struct Look {
  Missile kind;
  std::string_view art = {};
  int frames = 1;
  double rate = 0;  // frames a second
  bool tumbles = false;
  bool large = false;
};
// Names for the two flags at the end of an entry, so that !Tumbles, Large reads clearly.
constexpr bool Tumbles = true, Large = true;
// Lookups use the missile's number as the index, so each entry must stand at the place of its
// kind. A hatchet's 8 frames at 22 a second make 2.75 rounds a second.
constexpr Look Looks[] = {
    {Missile::Bullet},
    {Missile::Pellet, "pj_pellet"},
    {Missile::Slug, "pj_slug"},
    {Missile::Arrow, "pj_arrow"},
    {Missile::FireArrow, "pj_firearrow", 2, 12},
    {Missile::Hatchet, "pj_hatchet", 8, 22, Tumbles, Large},
    {Missile::Knife, "pj_knife", 8, 22, Tumbles},
    {Missile::Card, "pj_card", 4, 22, Tumbles},
    {Missile::Bola, "pj_bola", 4, 22, Tumbles},
    {Missile::Pickaxe, "pj_pickaxe", 4, 22, Tumbles, Large},
    {Missile::Spike, "pj_spike"},
    {Missile::Harpoon, "pj_harpoon"},
    {Missile::Hook, "pj_hook", 1, 0, !Tumbles, Large},
    {Missile::CannonBall, "pj_cannonball", 2, 12, !Tumbles, Large},
    {Missile::FirePellet, "pj_firepellet", 2, 12},
    {Missile::Flare, "pj_flare", 2, 12},
    {Missile::Venom, "pj_venom", 2, 12},
    {Missile::Ember, "pj_ember", 2, 12},
    {Missile::Gold, "pj_gold"},
    {Missile::Rock, "pj_rock"},
    {Missile::Dynamite, "pj_dynamite"},
    {Missile::Bottle, "pj_bottle"},
    {Missile::Splinter, "pj_frag"},
    {Missile::Judgement},
};
static_assert(InOrder(Looks, &Look::kind), "something that flies has no looks, or those of something else");

bool IsSkull(const Bullet& b) {
  return b.wdef && b.wdef->skull;
}

struct Picture {
  const Sprite* sprite = nullptr;
  bool alongFlight = true;  // turned that way
  bool gold = false;
};

// The n-th frame of an animation that may be absent.
const Sprite* NthFrame(std::string_view prefix, int count, int n) {
  // A beat may grow without end: with 8 frames, beat 19 shows frame 3. Null tells the caller to
  // find another picture.
  const Art::Frames* frames = Art::SeqOpt(prefix, count);
  return frames ? (*frames)[size_t(n % count)] : nullptr;
}

// The first match wins: the missile's own look, an enemy's shot, the weapon's own picture, a
// thrown blade, gold, and last the slug, pellet or bullet that its effects suggest.
Picture PictureOf(const Bullet& b, double time) {
  const auto beat = [&](double rate) { return Beat(time, rate, b.id); };
  const Look& look = Looks[int(b.missile)];
  Picture pic;
  if (!look.art.empty()) {
    if (look.frames > 1) {
      pic = {NthFrame(look.art, look.frames, beat(look.rate)), !look.tumbles};
    } else {
      pic = {Art::TryGet(b.missile == Missile::Arrow && b.impact.strong ? "pj_arrow_full" : look.art), !look.tumbles};
    }
    if (!pic.sprite) pic = {Art::Get("pj_player")};
    return pic;
  }
  if (b.enemy) return {NthFrame("pj_enemy", 4, beat(14)), false};
  if (b.wdef && !b.looksGolden) {
    // A skull is not turned; ShowPicture mirrors it instead, so it stays upright. A weapon without
    // such a picture goes on to the cases below.
    const bool skull = IsSkull(b);
    if (const Sprite* own = NthFrame("pj_w_" + b.wdef->id, 2, beat(14))) return {own, !skull};
  }
  if (b.impact.thrownBlade) {
    if (const Sprite* blade = NthFrame("pj_knife", 8, beat(24))) return {blade, false};
    // A single still picture cannot tumble, so it is turned along the flight.
    return {Art::Get("pj_knife")};
  }
  if (b.looksGolden) {
    // The gold flag is set only when a golden picture was found. Without it ShowPicture makes up
    // for the lack with double size and, for a plain bullet, a golden tint.
    if (const Sprite* gold = NthFrame("pj_gold", 4, beat(14))) return {gold, true, true};
    return {Art::Get("pj_player")};
  }
  // Heavy piercing or flight through walls counts before knock, so a shot with both looks like a
  // slug.
  const bool likeSlug = b.impact.pierce > 50 || b.flight.throughWalls, likePellet = b.impact.knock >= 3;
  if (likeSlug) {
    const Sprite* slug = Art::TryGet("pj_slug");
    return {slug ? slug : Art::Get("pj_player")};
  }
  pic.sprite = likePellet ? NthFrame("pj_pellet", 2, beat(14)) : NthFrame("pj_bullet", 4, beat(14));
  if (!pic.sprite) pic.sprite = Art::Get("pj_player");
  return pic;
}

}  // namespace

// A shot on a rope is shown wherever it flies: the rope may cross the view.
static bool HasRope(const Bullet& b) {
  return b.missile == Missile::Hook || b.missile == Missile::Harpoon;
}

void BulletView::Sync(float dt) {
  for (const Bullet* b : w->bullets) {
    if (InView(b->pos, 2, 2, 2) || HasRope(*b)) Sync(*b, dt);
  }
}

void BulletView::Sync(const Bullet& b, float dt) {
  Figure& a = figures.Get<Figure>(b.id);
  a.at = b.pos;
  const float degrees = Angle(b.vel);
  ShowPicture(a, b, degrees);
  constexpr float largestStone = 0.4f;  // what is larger is a cart
  if (b.missile == Missile::Rock && b.r > largestStone) ShowOreCart(a, b, dt);
  ShowRope(a, b);
  AddSmoke(b, dt);
  // Switched off first, because a plain arrow never reaches ShowGlow and would otherwise keep
  // whatever glow its figure had.
  a.glow.on = false;
  if (b.missile != Missile::Arrow || b.impact.strong) ShowGlow(a, b, degrees, dt);
}

void BulletView::ShowPicture(Figure& a, const Bullet& b, float degrees) {
  const Picture pic = PictureOf(b, time);
  const bool skull = IsSkull(b), lacksGoldPicture = b.looksGolden && !pic.gold;
  a.body.sprite = pic.sprite;
  a.body.shaded = false;
  // A harpoon on its way back is pulled tail first. Thrown to the right, it returns at 180
  // degrees, and the added 180 keeps its point to the right.
  a.body.angle = b.flight.course == Course::Harpoon && b.flight.homeward ? degrees + 180
                 : pic.alongFlight                                       ? degrees
                                                                         : 0;
  a.body.flipX = skull && b.vel.x < 0;
  const bool twin = b.missile == Missile::Venom || b.missile == Missile::Ember, own = b.wdef != nullptr;
  // Any one of these doubles the size. Venom and embers need a strong impact for it, and a bola
  // needs a weapon behind it.
  const bool large = lacksGoldPicture || Looks[int(b.missile)].large || (twin && b.impact.strong) ||
                     (b.missile == Missile::Bola && own);
  a.body.scale = large ? Vec2{2, 2} : Vec2{1, 1};
  a.body.color = lacksGoldPicture && b.missile == Missile::Bullet ? Color{1, 0.82f, 0.25f, 1} : Color{};
  a.body.order = b.enemy ? EnemyShotOrder : ShotOrder;
}

void BulletView::ShowOreCart(Figure& a, const Bullet& b, float dt) {
  // The larger part of the speed chooses the side view or the end view; a tie gives the side view.
  const std::string cart = std::abs(b.vel.x) >= std::abs(b.vel.y) ? "prop_trackcart_mine_h" : "prop_trackcart_mine_v";
  a.at = b.pos + Down * 0.6f;
  a.body.sprite = Art::Get(cart + (Beat(time, 12, b.id) & 1 ? "_f1" : "_f0"));
  a.body.angle = 0;
  // Sorted by its place on the ground, not with the shots, so it can pass behind things that stand
  // nearer.
  a.body.order = Order(a.at.y, 0);
  Show(a.parts[0], Art::Get(cart + "_b"), a.at, a.body.order - 1);
  for (const SpriteItem& part : {a.parts[0], Body(a)}) {
    // The red edge lies below both halves of the cart, the back one being at -1, so only its rim
    // shows around them.
    DrawEdge(*scene, part, {1, 0.25f, 0.1f, 0.9f}, a.body.order - 2);
  }
  Shadow(a, a.at + Up * 0.12f, 1.5f, 0);
  if (Often(20, dt)) fx.Dust(a.at - Normalized(b.vel) * 0.5f, 1, 0.8f);
}

void BulletView::ShowRope(Figure& a, const Bullet& b) {
  a.line.on = false;
  if (!HasRope(b)) return;
  // An enemy's rope starts at the boss. With no boss both ends coincide and the line has no
  // length.
  const Vec2 from = !b.enemy ? Torso(w->player) : w->boss ? Torso(*w->boss) : b.pos;
  constexpr Color rope{0.9f, 0.85f, 0.7f, 0.9f};
  Line(a, from, b.pos, 0.04f, rope, rope);
}

void BulletView::AddSmoke(const Bullet& b, float dt) {
  const bool flare = b.missile == Missile::Flare;
  // Only the player's shots trail smoke, while the sparks further down come from an enemy's flare
  // as well.
  if (!b.enemy && (flare || IsSkull(b)) && Often(45, dt)) {
    fx.Puff(b.pos, "fx_smoke", flare ? Color{0.95f, 0.62f, 0.5f, 0.55f} : Color{0.55f, 0.55f, 0.6f, 0.5f},
            {.life = flare ? 0.7f : 0.5f,
             .vel = Up * 0.35f + Disc() * 0.2f,
             .startScale = 0.35f,
             .order = ShotOrder - 500});
  }
  if (flare && Often(30, dt)) {
    fx.Puff(b.pos, "px", {1, 0.6f, 0.25f, 1},
            {.life = 0.3f, .vel = Disc() * 1.2f, .startScale = 0.6f, .endScale = 0.2f, .order = ShotOrder - 100});
  }
}

// An enemy's shot has red light around it, whatever it is; the player's own have a streak behind them.
void BulletView::ShowGlow(Figure& a, const Bullet& b, float degrees, float dt) {
  // The streak grows with speed: 20 gives 0.9. Below about 11 it stays at 0.5 and above about 31
  // at 1.4. Gold then makes it half as long again.
  const float length =
      (b.impact.thrownBlade ? 0.3f : Clamp(0.045f * Length(b.vel), 0.5f, 1.4f)) * (b.looksGolden ? 1.5f : 1);
  // The streak is centred a little under half its length behind the shot, so its front end just
  // covers it. An enemy's light is centred on the shot itself.
  const Vec2 behind = b.enemy ? Vec2{} : Normalized(b.vel) * (0.45f * length);
  Show(a.glow, Art::Glow(), b.pos - behind, a.body.order - 1);
  a.glow.shader = b.enemy ? Shader::Sprite : Shader::Additive;  // red light alone is lost on pale sand
  if (b.enemy) {
    const float size = 0.55f + 0.08f * Wave(time, 22, b.id);
    a.glow.scale = {size, size};
    a.glow.color = {1, 0.25f, 0.08f, 0.65f};
    return;
  }
  a.glow.angle = degrees;
  a.glow.scale = {0.5f * length, b.looksGolden ? 0.2f : 0.11f};
  // Gold outranks a critical hit, so a golden shot keeps its colour.
  a.glow.color = b.looksGolden   ? Color{1, 0.75f, 0.2f, 0.9f}
                 : b.impact.crit ? Color{1, 0.6f, 0.3f, 0.8f}
                                 : Color{1, 0.85f, 0.5f, 0.6f};
  if (b.looksGolden && Often(30, dt))
    fx.Puff(b.pos + Disc() * 0.1f, "fx_glint", {1, 0.85f, 0.4f, 1}, {.life = 0.3f, .order = ShotOrder + 500});
}

}  // namespace Dravo::View
