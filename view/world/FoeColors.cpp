#include "view/world/Foes.h"

#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"

namespace Dravo::View {

namespace {

constexpr float Flashes = 0.6f;  // of a recoil: above it a boss stands in the light of his own shot
constexpr Color MuzzleLight{1.16f, 1.06f, 0.9f, 1};
constexpr float OffGround = 0.15f;               // how much further from the ground's colour everybody's clothes are
constexpr float GreatOffGround = 0.08f;          // a great beast is seen anyhow, and keeps the colour of its fur
constexpr Color Gap{0.06f, 0.03f, 0.05f, 0.9f};  // between him and whom he stands before
constexpr Color BossEdge{0.08f, 0.03f, 0.05f, 0.9f};  // sets a boss off from flames and wagons

// Added to dark clothes, so that several of a kind can be told apart; skin is too pale to show it.
constexpr std::array<Color, 5> Dyes{
    {{0, 0, 0}, {0.13f, 0.02f, 0.01f}, {-0.03f, 0.03f, 0.08f}, {0.11f, 0.07f, 0}, {-0.01f, 0.08f, 0.02f}}};
constexpr Color Invulnerable{1, 0.86f, 0.4f, 1};  // of a boss who changes his phase
constexpr Color Cool{0.66f, 0.7f, 0.74f, 1};      // of light on others: the rider alone has a warm and bright outline
constexpr Color Firelight{1, 0.62f, 0.2f, 1};
constexpr float BossFlash = 0.5f, BossFlashTime = 0.12f;  // of white as he is hit: face and arms stay to be seen

Color Suffering(const Enemy& e) {
  Color c;
  if (e.ails.poison > 0) c = c * Color{0.62f, 1, 0.5f, 1};
  if (e.ails.stun > 0) c = c * Color{0.7f, 0.7f, 0.85f, 1};
  if (e.ails.brand > 0) c = c * Color{1, 0.78f, 0.62f, 1};
  return c;
}

}  // namespace

// His own colours in this light, a little away from the ground's; all of him blinks with what he is about to do, and
// with what befalls him.
void Foes::SetColors(Foe& a, const Enemy& e, bool friendly) {
  const EnemyDef& def = *e.def;
  const Color c = Art::C(def.tint) * Suffering(e);
  a.body.color = c;
  a.body.halfLit = def.boss;
  if (BossArms::Human(e) && a.recoil > Flashes) a.body.color = c * MuzzleLight;
  const float off = def.boss && def.animal ? GreatOffGround : OffGround;
  const bool oneOfMany = !def.boss && !def.animal && !friendly;
  const Color own = oneOfMany ? Dyes[size_t(e.id) % Dyes.size()] : Color{0, 0, 0}, dye = own * c,
              &floor = ground.floorColor;
  SetFlash(a, -off, {floor.r - dye.r / off, floor.g - dye.g / off, floor.b - dye.b / off, 1});
  if (oneOfMany || def.animal) a.dye = {own.r - off * floor.r, own.g - off * floor.g, own.b - off * floor.b};
  if (e.transT > 0) {
    SetFlash(a, 0.45f + 0.4f * Wave(time, 12), Invulnerable);
  } else if (e.flash > 0 && !def.boss) {
    SetFlash(a, 1, {});
  } else if (e.telegraph) {
    SetFlash(a, 0.35f + 0.35f * Wave(time, 40), {1, 0.25f, 0.15f, 1});
  } else if (e.flash > 0 && a.hurtT < BossFlashTime) {  // once, however fast he is hit
    SetFlash(a, BossFlash * (1 - a.hurtT / BossFlashTime), {});
  } else if (e.ails.burn > 0) {
    SetFlash(a, 0.25f + 0.2f * Wave(time, 25), {1, 0.55f, 0.1f, 1});
  }
}

// With no alpha he has none. Whoever cannot be hurt has a golden one all the time: he only blinks with that colour. A
// boss has a white one while he is hit: all of him in white would hide what he is about to do.
Color Foes::OutlineOf(const Foe& a, const Enemy& e) const {
  if (e.transT > 0) return Invulnerable;
  if (e.flash > 0 && e.def->boss) return {};
  const bool burns = e.ails.burn > 0 || a.inFlames;
  return burns || (e.def->boss && !lights.Enabled()) ? BossEdge : Color{1, 1, 1, 0};
}

// What shows around him from behind: his outline, light on it, and flames.
void Foes::DrawOutline(const Foe& a, const Enemy& e, Color outline, float dt) {
  const int behind = a.body.order + (e.def->boss ? BossBody::OutlineOrder : -1);
  SpriteItem body = Body(a);
  if (outline.a > 0) {
    DrawEdge(*scene, body, outline, behind);
  } else if (lights.Enabled()) {
    // A dark line around the light one parts him from whoever stands behind him.
    if (a.crowded > 0) {
      for (const Vec2 side : {Vec2{-2, 1}, Vec2{-1, 2}, Vec2{2, 0}, Vec2{0, 2}})
        DrawRim(body, behind, side, Gap.Fade(a.crowded));
    }
    // Light from the upper left catches his outline: black clothes would be lost on dark ground. Among the rubble of
    // the mine it catches both of his sides, as it does where he stands before somebody else: two in black would be
    // one. A boss is large enough to be seen: a bright rim would make a sticker of him.
    const float strength = e.def->boss ? 0.5f : 1, lower = w->CurBiome().biome == Biome::Mine ? 1 : a.crowded;
    DrawRim(body, behind, {-1, 1}, Cool.Fade(0.9f * strength));
    if (lower > 0) DrawRim(body, behind, {1, 0}, Cool.Fade(0.54f * lower * strength));
  } else if (a.crowded > 0) {
    DrawEdge(*scene, body, Gap.Fade(a.crowded), behind);
  }
  const Vec2 fire = lights.TowardsFire(e.pos);
  if (outline.a <= 0 && LengthSq(fire) > 1) {
    body.unlit = true;
    DrawRim(body, behind, {fire.x < 0 ? -1.f : 1.f, fire.y > std::abs(fire.x) ? 1.f : 0.f}, Firelight);
  }
  if (e.ails.burn > 0 || a.inFlames) blazes.BurnBody(a, e, behind - 1, dt);
}

}  // namespace Dravo::View
