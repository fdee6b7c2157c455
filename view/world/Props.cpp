#include "view/world/Props.h"

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "view/base/Snd.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr Color Litter{0.92f, 0.84f, 0.8f, 0.5f};  // not to be taken for something to pick up
constexpr int RolledUp = 2;                        // among the variants of blankets
constexpr float RustleTime = 0.35f;
constexpr float FadeTime = 0.25f;
constexpr float LampFadesBy = 0.65f;                // before a face
constexpr float RamReach = 0.05f, RamForce = 1.8f;  // off a boss who charges
constexpr float HidesLegsWithin = 0.45f;            // of a boss behind a wagon
constexpr float CavingInTime = 0.1f;
constexpr Color Canvas{0.95f, 0.9f, 0.78f, 1};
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

// What blocks nobody need not stand in a ruler's line.
Vec2 OffGrid(const Prop& p) {
  constexpr float most = 4;  // pixels
  const uint32_t chance = HashBits(uint32_t(p.id));
  return {std::round(most * (float(chance & 15) / 7.5f - 1)) / 32,
          std::round(most * (float(chance >> 4 & 15) / 7.5f - 1)) / 32};
}

}  // namespace

const Sprite* Props::PictureOf(const Prop& p) const {
  if (p.art == "fence" && w->Final()) {
    if (w->map->RoomAt(p.pos) == w->map->boss) return Art::Get("prop_roadpost");
    return Art::Get("prop_roadfence_" + std::to_string(HashBits(uint32_t(p.id)) % 3));
  }
  if (p.art == "rug_red" || p.art == "rug_brown") {  // some houses have their own
    const int room = w->map->RoomAt(p.pos);
    const Sprite* own = room < 0 ? nullptr : Art::TryGet("prop_rug_" + w->map->rooms[size_t(room)].interior);
    if (own) return own;
  }
  if (p.art == "hitch" && w->run.town) return Art::Get("prop_hitchrail");
  if (p.art == "lanternpost" && w->CurBiome().biome == Biome::Town && w->Indoor()) return Art::Get("prop_standinglamp");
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

// A boss who charges into what stands in his way knocks pieces off it.
void Props::ShatterIfRammed(Thing& a, const Prop& p) {
  const Enemy* boss = w->boss;
  const bool hit = boss && boss->aimHeld && p.blocksMove && p.Overlaps(boss->pos, boss->r + RamReach);
  if (hit && !a.rammed) Shatter(PropBreakEvent{a.at + Down * 0.1f, p.kind}, RamForce);  // before it
  a.rammed = hit;
}

// What would hide the legs of a boss caves in as he comes up behind it, and stays so.
void Props::CaveIn(Thing& a, const Prop& p, float dt) {
  const Enemy* boss = w->boss;
  const bool hidesLegs = boss && !boss->hidden && boss->spawnT <= 0 && p.blocksMove && boss->pos.y > p.pos.y &&
                         p.Overlaps(boss->pos, boss->r + HidesLegsWithin);
  if ((!hidesLegs && !a.cavedIn) || !a.body.sprite) return;
  const Sprite* low = Engine::FindSprite(a.body.sprite->name + "_low");
  if (!low) return;
  if (!std::exchange(a.cavedIn, true)) {
    const Vec2 away = boss ? Normalized(p.pos - boss->pos) * 3 : Vec2{};
    Shatter(PropBreakEvent{a.at + Down * 0.1f, p.kind}, 1);
    if (p.kind == PropKind::Wagon) ShatterWagon(a, away);
  }
  a.cavedInFor += dt;
  const Sprite* caving = a.cavedInFor < CavingInTime ? Engine::FindSprite(a.body.sprite->name + "_caves") : nullptr;
  a.body.sprite = caving ? caving : low;
}

// All along it, away from the blow.
void Props::ShatterWagon(const Thing& a, Vec2 away) {
  for (int i = -2; i <= 2; i++) {
    const Vec2 part = a.at + Vec2{0.4f * float(i), 0.5f}, speed = away + Vec2{1.8f * float(i), 0};
    fx.Debris(part, "fx_plank", {}, 2, 1.5f, speed);
    for (int k = 0; k < 2; k++) {
      fx.Puff(part + Up * 0.4f, "fx_chip_" + std::to_string(k), Canvas,
              {.life = Random(0.45f, 0.7f),
               .vel = speed * Random(0.6f, 1) + Up * Random(2, 4),
               .startScale = 2,
               .endScale = 2,
               .spin = float(RandomInt(-600, 600)),
               .gravity = 9});
    }
  }
}

// The post of a lamp hides nobody, but one must see who it is.
bool Props::CrossesFace(const Thing& post) const {
  constexpr float near = 3;
  const Engine::Rect shape = Shape(Body(post));
  const auto crossed = [&](const Ent* who) {
    if (who->pos.y <= post.at.y || DistSq(who->pos, post.at) > near * near) return false;
    const Figure* figure = FindVisible(who->id);
    if (!figure) return false;
    const Engine::Rect body = Shape(Body(*figure));
    return shape.Touches({who->pos.x - 0.15f, body.y + 0.5f * body.h, 0.3f, 0.3f * body.h});
  };
  const auto any = [&](const auto& list) { return std::any_of(list.begin(), list.end(), crossed); };
  return crossed(&w->player) || any(w->enemies) || any(w->allies) || any(w->npcs);
}

// On which side of a rail the horse stands.
bool Props::TiedOnRight(const Prop& rail) const {
  return std::any_of(w->npcs.begin(), w->npcs.end(), [&](const Npc* n) {
    return n->creature == Creature::Horse && n->pos.x > rail.pos.x && DistSq(n->pos, rail.pos) < 1.5f;
  });
}

void Props::Shatter(const PropBreakEvent& e, float force) {
  constexpr float speed = 4, ofStraw = 3;
  const Vec2 p = e.at;
  Snd::Play("HitThud", 0.7f, 1.1f);
  Snd::Play("Sand", 0.4f);
  fx.Dust(p, 4, 1);
  switch (e.kind) {
    case PropKind::Rock:
    case PropKind::Tombstone:
      fx.Debris(p, "fx_chip", {0.55f, 0.52f, 0.5f, 1}, 8, speed * force);
      break;
    case PropKind::Hay:
      fx.Debris(p, "fx_chip", {0.85f, 0.72f, 0.35f, 1}, 12, ofStraw * force);
      break;
    case PropKind::Bush:
    case PropKind::Cotton:
      fx.Leaves(p);
      fx.Leaves(p);
      break;
    default:
      fx.Debris(p, "fx_plank", {}, RoundEven(6 * force), speed * force);
      break;
  }
}

// A hidden room keeps everything to itself: the light over a rare find would reach out of it. And nobody knows what
// waits in the dusk of a room.
void Props::Sync(float dt) {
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
  if (p.kind == PropKind::Bush || (!p.blocksMove && !p.blocksShots && !w->run.town)) a.at += OffGrid(p);
  a.body.sprite = PictureOf(p);
  CaveIn(a, p, dt);
  const bool litter = is("lit_"), flat = litter || is("rug_"), bed = is("bedroll") && VariantOf(p) != RolledUp;
  a.body.order = flat ? RugOrder : bed ? BedOrder : Order(a.at.y, 0);
  a.body.color = litter ? Litter : Color{};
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
  ShatterIfRammed(a, p);
  if (p.burnT > 0) blazes.BurnProp(a, p, a.burningFor += dt, dt);
  Fade(a, p, flat, dt);
  // Struck, it shakes by a pixel to each side.
  a.lift = {p.flash > 0 ? (Engine::FrameNumber() & 2 ? -1.f : 1.f) / 32 : 0, 0};
  if (p.kind == PropKind::Bush || p.kind == PropKind::Cotton) Rustle(a, p, dt);
  if (p.kind == PropKind::Lamp) {
    ShowHalo(a, a.at + Up * 1.72f, 2.6f * (1 + 0.2f * Engine::Noise(6 * time, p.id)), {1, 0.5f, 0.16f, 0.2f},
             GlowOrder);
  }
}

void Props::Fade(Thing& a, const Prop& p, bool flat, float dt) {
  // On his card a boss has the ground about him to himself, or things seem to grow out of his hips.
  const bool onCard = w->boss && w->introWait && !flat && std::abs(p.pos.x - w->boss->pos.x) < 2 &&
                      p.pos.y > w->boss->pos.y - 1 && p.pos.y < w->boss->pos.y + 2.2f;
  a.cleared = Clamp01(a.cleared + (onCard ? dt : -dt) / FadeTime);
  a.faint = Clamp01(a.faint + (p.Lit() && a.body.sprite && CrossesFace(a) ? dt : -dt) / FadeTime);
  a.body.color.a *= (1 - a.cleared) * (1 - LampFadesBy * a.faint);
  a.shadow.color.a *= 1 - a.cleared;
}

}  // namespace Dravo::View
