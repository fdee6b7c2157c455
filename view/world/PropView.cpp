#include "view/world/PropView.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "view/base/Snd.h"

namespace Dravo::View {

namespace {

constexpr float RustleTime = 0.35f;
constexpr Color Litter{0.92f, 0.84f, 0.8f, 0.5f};  // pale, not to be taken for something to pick up

}  // namespace

// The rails of a fence end where the next piece begins. Where none does, they would look cut off.
bool PropView::StandsAlone(const Prop& piece) const {
  return std::none_of(w->props.begin(), w->props.end(), [&](const Prop* p) {
    const Vec2 off = p->pos - piece.pos;
    return p != &piece && p->art == piece.art && std::abs(off.x) < 1.2f && std::abs(off.y) < 0.2f;
  });
}

const Sprite* PropView::PictureOf(const Prop& p) const {
  if (p.art == "fence" && StandsAlone(p)) return Art::Get(p.id & 2 ? "prop_fence_alone_0" : "prop_fence_alone_1");
  if (p.flipped) return Art::Get("prop_table_flipped");
  if (p.kind == PropKind::Tombstone) return Art::Get("prop_tombstone");  // raised by the player's gun
  const std::string plain = "prop_" + std::string(p.art), end = "_v" + std::to_string(p.variant);
  std::string key = plain + end;
  if (p.art == "rock" || p.art == "boulder") {
    const std::string local = plain + "_" + w->CurBiome().Look() + end;
    if (Art::TryGet(local)) key = local;
  }
  if (const Art::Frames* frames = Art::SeqOpt(key, 6)) return (*frames)[size_t(Beat(time, 4.5, 0.7 * p.id) % 6)];
  if (const Sprite* sprite = Art::TryGet(key)) return sprite;
  if (const Sprite* sprite = Art::TryGet(plain)) return sprite;
  return Art::Get("prop_crate");
}

// A bush or cotton rustles and shakes when the player runs through it.
void PropView::Rustle(Thing& a, const Prop& p, float dt) {
  const Player& player = w->player;
  if (DistSq(player.pos, p.pos) < 0.4f && LengthSq(player.vel) > 1 && !frozen) {
    if (a.rustleT <= 0) {
      Snd::Play("Sand", 0.12f, 1.5f);
      if (p.kind == PropKind::Cotton) {
        fx.Puff(p.pos + Up * 0.5f, "px", {}, {.life = 1.2f, .vel = Disc() + Up, .startScale = 0.6f, .endScale = 0.4f});
      } else {
        fx.Leaves(p.pos + Up * 0.4f);
      }
    }
    a.rustleT = RustleTime;
  }
  a.rustleT -= dt;
  a.body.angle = a.rustleT > 0 ? 7 * Wave(time, 34) * a.rustleT / RustleTime : 0;
}

// Props show dimly in rooms that the player has not entered, but nothing of a secret room is shown.
void PropView::Sync(float dt) {
  for (const Prop* p : w->props) {
    if (InView(p->pos, 6, p->half.y + 2, 8) && !fog.InSecretRoom(p->pos)) Sync(*p, dt);
  }
}

void PropView::Sync(const Prop& p, float dt) {
  Thing& a = figures.Get<Thing>(p.id);
  SetFlash(a, p.flash > 0 ? 0.9f : 0, {});  // struck
  if (p.role == Prop::Cart) return SyncCart(p, a, dt);
  if (p.role == Prop::Boat) return SyncBoat(p, a, dt);
  if (!SyncInTown(a, p)) SyncScenery(p, a, dt);
}

void PropView::SyncScenery(const Prop& p, Thing& a, float dt) {
  const auto is = [&](std::string_view start) { return p.art.starts_with(start); };
  a.at = {p.pos.x, p.pos.y - p.half.y};
  a.body.sprite = PictureOf(p);
  const bool litter = is("lit_"), flat = litter || is("rug_");
  a.body.order = flat ? RugOrder : Order(a.at.y, 0);
  a.body.color = litter ? Litter : Color{};
  a.body.flipX = (litter || is("jk_")) && (p.id & 1);
  a.shadow.on = false;
  if (!flat && !is("wall_") && p.art != "jailbars") Shadow(a, a.at + Up * 0.05f, 2.6f * p.half.x, 0);
  if (p.burnT > 0) fireView.BurnProp(a, p, dt);
  // Struck, it shakes by a pixel to each side.
  a.lift = {p.flash > 0 ? (Engine::FrameNumber() & 2 ? -1.f : 1.f) / TilePixels : 0, 0};
  if (p.kind == PropKind::Bush || p.kind == PropKind::Cotton) Rustle(a, p, dt);
  if (p.kind == PropKind::Lamp) {
    ShowHalo(a, a.at + Up * 1.72f, 2.6f * (1 + 0.2f * Engine::Noise(6 * time, p.id)), {1, 0.5f, 0.16f, 0.2f},
             GlowOrder);
  }
}

}  // namespace Dravo::View
