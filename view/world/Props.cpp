#include "view/world/Props.h"

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "view/base/Snd.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr int RolledUp = 2;  // among the variants of blankets
constexpr float RustleTime = 0.35f;
constexpr float DeepestShadow = 1.5f;  // what is long throws no deeper shadow for it

// Many of a kind stand in one room. Side by side their pictures take turns; elsewhere chance will do.
struct VariedProp {
  std::string_view art;
  bool inTurn;
  int variants = 1;  // as many as were painted
};
std::vector<VariedProp> CountVariants() {
  std::vector<VariedProp> all;
  for (const char* art :
       {"rock", "boulder", "hoodoo", "cactus", "bush", "scrub", "fern", "stalagmite", "magnolia", "mangrove", "table",
        "crate", "cratestack", "shelves", "brandfire", "medcabinet", "gunwall", "adobe"})
    all.push_back({.art = art, .inTurn = true});
  for (const char* art : {"tent", "bedroll", "jk_pail", "jk_cans", "lit_hat", "campfire", "jk_boxes", "jk_bottles"})
    all.push_back({.art = art, .inTurn = false});
  for (VariedProp& prop : all) {
    const std::string start = "prop_" + std::string(prop.art) + "_v";
    const auto painted = [&](const std::string& key) { return Art::TryGet(key) || Art::TryGet(key + "_0"); };
    while (painted(start + std::to_string(prop.variants))) prop.variants++;
  }
  return all;
}

int VariantOf(const Prop& p) {
  static const std::vector<VariedProp> varied = CountVariants();
  const uint32_t chance = HashBits(uint32_t(p.id));
  if (p.art == "cow" && chance % 5 < 2) return p.variant + 2;  // grazes
  for (const VariedProp& row : varied) {
    if (row.art == p.art) return row.inTurn ? p.id % row.variants : p.variant + int(chance >> 7) % row.variants;
  }
  return p.variant;
}

}  // namespace

const Sprite* Props::PictureOf(const Prop& p) const {
  if (p.art == "rug_red" || p.art == "rug_brown") {  // some houses have their own
    const int room = w->map->RoomAt(p.pos);
    const Sprite* own = room < 0 ? nullptr : Art::TryGet("prop_rug_" + w->map->rooms[size_t(room)].interior);
    if (own) return own;
  }
  if (p.art == "hitch" && w->run.town) return Art::Get("prop_hitchrail");
  if (p.art == "lanternpost" && w->InPerdition()) return Art::Get("prop_standinglamp");
  if (p.art == "medtable" && w->run.town) return Art::Get("prop_nightstand");
  if (p.flipped) return Art::Get("prop_table_flipped");
  if (p.kind == PropKind::Tombstone) return Art::Get("prop_tombstone");  // that a gun has raised
  const int variant = VariantOf(p);
  const std::string plain = "prop_" + std::string(p.art), end = "_v" + std::to_string(variant);
  std::string key = plain + end;
  if (p.art == "rock" || p.art == "boulder" || p.art == "rockpile") {
    const std::string local = plain + "_" + w->CurBiome().Look() + end;
    if (Art::TryGet(local)) key = local;
  }
  if (p.art == "cactus" && w->Solid(FloorInt(p.pos.x), FloorInt(p.pos.y) + 1)) key = "prop_cactus_young" + end;
  const double pace = p.art == "cow" ? 1.6 : 4.5;
  if (const Art::Frames* frames = Art::SeqOpt(key, 6)) return (*frames)[size_t(Beat(time, pace, 0.7 * p.id) % 6)];
  if (const Sprite* sprite = Art::TryGet(key)) return sprite;
  if (const Sprite* sprite = Art::TryGet(plain)) return sprite;
  return Art::Get("prop_crate");
}

// Somebody who runs through a bush or cotton is heard and seen.
void Props::Rustle(Thing& a, const Prop& p, float dt) {
  const Player& hero = w->player;
  if (DistSq(hero.pos, p.pos) < 0.4f && LengthSq(hero.vel) > 1 && !frozen) {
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

// On which side of a rail the horse stands.
bool Props::TiedOnRight(const Prop& rail) const {
  return std::any_of(w->npcs.begin(), w->npcs.end(), [&](const Npc* n) {
    return n->creature == Creature::Horse && n->pos.x > rail.pos.x && DistSq(n->pos, rail.pos) < 1.5f;
  });
}

// A hidden room keeps everything to itself: the light over a rare find would reach out of it. And nobody knows what
// waits in the dusk of a room.
void Props::Sync(float dt) {
  hud.sight.breakables.clear();
  for (const Prop* p : w->props) {
    if (InView(p->pos, 6, p->half.y + 2, 8) && !fog.InSecretRoom(p->pos)) Sync(*p, dt);
  }
}

void Props::Sync(const Prop& p, float dt) {
  Thing& a = figures.Get<Thing>(p.id);
  SetFlash(a, p.flash > 0 ? 1 : 0, {});  // struck
  if (p.role == Prop::Cart) return SyncCart(p, a, dt);
  if (p.role == Prop::Boat) return SyncBoat(p, a, dt);
  if (!SyncInTown(a, p)) SyncScenery(p, a, dt);
}

void Props::SyncScenery(const Prop& p, Thing& a, float dt) {
  const auto is = [&](std::string_view start) { return p.art.starts_with(start); };
  a.at = {p.pos.x, p.pos.y - p.half.y};
  a.body.sprite = PictureOf(p);
  const bool litter = is("lit_"), flat = litter || is("rug_"), bed = is("bedroll") && VariantOf(p) != RolledUp;
  a.body.order = flat ? RugOrder : bed ? BedOrder : Order(a.at.y, 0);
  a.body.color = {};
  a.body.flipX = ((litter || is("jk_")) && (p.id & 1)) || (p.art == "cow" && HashBits(uint32_t(p.id)) >> 8 & 1);
  if (p.art == "hitch") a.body.flipX = TiedOnRight(p);
  a.shadow.on = false;
  const bool fire = p.Campfire();
  a.castsShadow = !fire;  // it lights the ground around it
  if (fire) ShowFirelight(a, a.at + Up * 0.2f, is("brandfire") ? 0.35f : 0.65f);
  if (!flat && !is("wall_") && p.art != "jailbars" && p.art != "n_grave") {
    const float wide = a.body.sprite ? a.body.sprite->Bounds().w : 0;
    Shadow(a, a.at + Up * 0.05f, std::min(2.6f * p.half.x, 1.5f * wide), 0);
    a.shadow.scale.y = std::min(a.shadow.scale.y, DeepestShadow);
  }
  if (p.burnT > 0) blazes.BurnProp(a, p, dt);
  // Struck, it shakes by a pixel to each side.
  a.lift = {p.flash > 0 ? (Engine::FrameNumber() & 2 ? -1.f : 1.f) / 32 : 0, 0};
  if (p.kind == PropKind::Bush || p.kind == PropKind::Cotton) Rustle(a, p, dt);
  if (p.kind == PropKind::Lamp) {
    ShowHalo(a, a.at + Up * 1.72f, 2.6f * (1 + 0.2f * Engine::Noise(6 * time, p.id)), {1, 0.5f, 0.16f, 0.2f},
             GlowOrder);
  }
  if (a.body.sprite && p.destructible && p.blocksShots && !w->run.town && InSight(p.pos)) {
    hud.sight.breakables.push_back(
        {Shape(Body(a)), {p.pos.x - p.half.x, p.pos.y - p.half.y, 2 * p.half.x, 2 * p.half.y}});
  }
}

// Whether no wall stands between the rider's hand and the place.
bool Props::InSight(Vec2 at) const {
  const Vec2 hand = w->player.Hand(), end = w->SightEnd(hand, Normalized(at - hand), Dist(hand, at), false);
  return DistSq(end, at) < 0.01f;
}

}  // namespace Dravo::View
