/*
 * Brings the figures of pickups and chests up to date for a frame. Sync(dt) passes what is in view
 * and not hidden by fog to the Sync for its type, which fetches the figure by id and sets its
 * picture, height, light and sparks. A ware near the player goes on to HangOnFarSide and then to
 * NamePlate, which needs the side and opacity settled there; a prize goes on to ChooseOne. Timers
 * and the side of the plates live in the figure and are lost when it is removed.
 */
#include "view/world/Finds.h"

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "view/base/Words.h"

namespace Dravo::View {

namespace {

constexpr float NearEnough = 2.1f * 2.1f;  // to read what something is and costs, squared
constexpr float PopTime = 0.45f, HopTime = 0.3f;
constexpr float Readable = 43;  // pixels to a unit, for a name as it is written
constexpr int BigCoin = 25, GoldBar = 100;

std::string_view KeyOf(PickupKind kind) {
  switch (kind) {
    case PickupKind::Coin:
      return "pk_coin";
    case PickupKind::Heart:
      return "pk_whiskey";
    case PickupKind::Key:
      return "pk_key";
    case PickupKind::Dynamite:
      return "pk_dynamite";
    case PickupKind::Ammo:
      return "pk_ammo";
    case PickupKind::Armor:
      return "ui_heart_armor";
    default:
      return "pk_paper";
  }
}

Color ColorOf(const Pickup& k) {
  switch (k.kind) {
    case PickupKind::Coin:
      return {1, 0.82f, 0.3f, 1};
    case PickupKind::Heart:
      return {1, 0.4f, 0.35f, 1};
    case PickupKind::Key:
      return {1, 0.9f, 0.45f, 1};
    case PickupKind::Dynamite:
      return {1, 0.5f, 0.2f, 1};
    case PickupKind::Ammo:
      return {0.75f, 0.9f, 1, 1};
    case PickupKind::Armor:
      return {0.6f, 0.75f, 1, 1};
    case PickupKind::Paper:
      return {0.55f, 0.9f, 0.5f, 1};
    case PickupKind::Item:
      return Art::C(Content::RarityColor(k.ItemRarity()));
    case PickupKind::Count:
      break;
  }
  return {};
}

std::string ShortName(const Pickup& k) {
  switch (k.kind) {
    case PickupKind::Heart:
      return "Whiskey";
    case PickupKind::Key:
      return "Key";
    case PickupKind::Dynamite:
      return "Dynamite";
    case PickupKind::Ammo:
      return "Ammo";
    case PickupKind::Armor:
      return "Armor";
    case PickupKind::Paper:
      return "Paper Dollar";
    default:
      return k.ItemName();
  }
}

// Counts UTF-8 characters, not bytes: a byte of the form 10xxxxxx continues a character and is
// left out. An é is the bytes C3 A9 and counts once.
int Letters(std::string_view text) {
  return int(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

// Broken at the blank nearest to the middle when it is long. Widths are in letters.
std::string TwoLines(std::string text, int& widest) {
  const int length = widest = Letters(text);
  if (length <= 13) return text;
  const std::string_view all = text;
  size_t best = text.npos;
  int before = 0;  // letters in front of it
  for (size_t i = all.find(' '); i != text.npos; i = all.find(' ', i + 1)) {
    const int here = Letters(all.substr(0, i));
    // Of two blanks equally far from the middle the first is kept. "Silver Bullet Holder" has 20
    // letters and blanks after 6 and 13: these are 4 and 3 away from 10, so the second wins.
    if (best != text.npos && std::abs(here - length / 2) >= std::abs(before - length / 2)) continue;
    // A position in bytes, for the replacement, while `before` counts letters, for the width: the
    // two differ once a letter takes several bytes.
    best = i;
    before = here;
  }
  if (best == text.npos) return text;
  text[best] = '\n';
  // The blank has become the line break and counts in neither line: 20 letters broken after 13
  // leave 6, so the widest line has 13.
  widest = std::max(before, length - before - 1);
  return text;
}

// Falls back step by step where a sequence is missing: from a big coin to a plain one, from eight
// pictures of a coin to four, and at last to a still picture. The id shifts the beat, so that
// neighbours do not move in step.
const Sprite* PictureOf(const Pickup& k, double time) {
  if (k.kind == PickupKind::Item) return Art::Get(k.ItemSprite());
  if (k.kind == PickupKind::Coin && k.amount >= BigCoin) {
    if (const Art::Frames* big = Art::SeqOpt(k.amount >= GoldBar ? "pk_goldbar" : "pk_nugget", 2)) {
      // Two beats a second; the second picture shows for the first 0.18 of a beat, which is 0.09
      // seconds.
      const double beat = 2 * time + 0.37 * k.id;
      return (*big)[beat - std::floor(beat) < 0.18 ? 1 : 0];
    }
  }
  const bool coin = k.kind == PickupKind::Coin;
  const int count = coin ? 8 : k.kind == PickupKind::Key ? 6 : 4;
  const std::string_view key = k.kind == PickupKind::Armor ? "pk_armor" : KeyOf(k.kind);
  if (const Art::Frames* f = Art::SeqOpt(key, count)) return (*f)[size_t(Beat(time, coin ? 12 : 7, k.id) % count)];
  if (coin) {
    if (const Art::Frames* f = Art::SeqOpt(key, 4)) return (*f)[size_t(Beat(time, 10, k.id) % 4)];
  }
  return Art::Get(KeyOf(k.kind));
}

}  // namespace

void Finds::Plate(SpriteItem& plate, Vec2 at, Vec2 size, Color c, int order) {
  Show(plate, Art::White(), at, order);
  plate.scale = size;
  plate.color = c;
  // `at` is the middle of the plate, but the rectangle begins at a corner, half the size away.
  plates.push_back({at.x - size.x / 2, at.y - size.y / 2, size.x, size.y});
}

// The plates hang on a ware's far side, free of whoever stands before it and reads. As he walks round it they fade out
// there and in here: none jumps.
void Finds::HangOnFarSide(LootFigure& a, const Pickup& k, float dt) {
  constexpr float fadeTime = 0.12f;
  const float farSide = w->player.pos.y > k.pos.y ? -1 : 1;
  // Nothing hung here before, so there is nothing to fade: the plates appear at once.
  if (a.side == 0) a.side = farSide, a.platesShown = 1;
  // Fades out on the wrong side and in on the right one. If he turns back halfway, they fade in
  // again where they are.
  a.platesShown = Engine::MoveTowards(a.platesShown, a.side == farSide ? 1 : 0, dt / fadeTime);
  // The side changes when nothing is left to see, and the fade in starts with the next frame: a
  // whole change takes about 0.24 seconds.
  if (a.platesShown <= 0) a.side = farSide;
}

// What it is called and what it costs.
void Finds::NamePlate(LootFigure& a, const Pickup& k, Color c) {
  const bool item = k.kind == PickupKind::Item;
  int widest = 0;
  a.label.text = TwoLines(Words::Translated(ShortName(k)), widest);
  const bool two = a.label.text.find('\n') != std::string::npos;
  // In a small window its letters are larger, or nobody could read them; but two names do not run into one.
  constexpr float room = 1.9f;  // the next ware is two tiles away
  const float wide = 0.34f + 0.166f * float(widest);
  // Screen height over view height is the pixels to a unit: at 40 of them the letters grow by 43 /
  // 40 = 1.075. A name of 8 letters is 1.668 wide and may grow by 1.9 / 1.668 = 1.14 at most. The
  // inner clamp keeps that limit from falling below 1, so a long name is not made smaller.
  const float larger = Clamp(Readable * Engine::TheStage().camera.View().h / float(Engine::TheScreen().h), 1.f,
                             Clamp(room / wide, 1.f, 1.35f));
  const float high = (two ? 0.76f : 0.44f) * larger;
  constexpr float under = 0.31f, priceHigh = 0.5f;
  const float over = item ? 1.85f : 1.05f;  // its table and itself
  // The price hangs next to the ware and the name beyond it. Above an item, with one line of
  // normal letters, the price has its middle at 1.85 + 0.25 = 2.1 and the name at 1.85 + 0.5 +
  // 0.22 = 2.57.
  const float from = a.side > 0 ? over : under;
  a.label.charSize = 0.064f * larger;
  a.label.color =
      item ? Color{c.r + (1 - c.r) / 4, c.g + (1 - c.g) / 4, c.b + (1 - c.b) / 4, 1} : Color{0.96f, 0.92f, 0.82f, 1};
  a.label.pos = k.pos + Up * (a.side * (from + priceHigh + high / 2));
  a.label.order = PlateOrder + 1;
  a.label.on = true;
  Plate(a.labelPlate, a.label.pos, {wide * larger, high}, {0.07f, 0.04f, 0.03f, 0.88f}, PlateOrder);

  const int price = w->Price(k);
  a.signText.text = "$" + std::to_string(price);
  const Vec2 at = k.pos + Up * (a.side * (from + priceHigh / 2));
  const Vec2 size{0.27f * float(a.signText.text.size()) + 0.34f, priceHigh};
  a.signText.on = true;
  Plate(a.pricePlate, at, size, {0.05f, 0.03f, 0.02f, 0.92f}, PriceOrder + 1);
  // The shadow is the same part as the beam of a legendary item, which Sync has already filled in:
  // drawing both would overwrite the beam.
  if (!item || k.ItemRarity() != Rarity::Legendary) {
    Show(a.priceShadow, Art::White(), at + Vec2{0.07f, -0.08f}, PriceOrder);
    a.priceShadow.shader = Shader::Sprite;
    a.priceShadow.scale = size;
    a.priceShadow.color = {0, 0, 0, 0.45f * a.platesShown};
  }
  a.signText.charSize = 0.09f;
  a.signText.color = w->player.gold >= price ? Color{1, 0.86f, 0.36f, 1} : Color{1, 0.38f, 0.3f, 1};
  a.signText.pos = at;
  a.signText.order = PriceOrder + 2;
  // Has to come after these four colours are set. They are set anew in each call, or the product
  // would shrink from frame to frame. The shadow has this factor in its alpha already.
  for (Color* color : {&a.label.color, &a.signText.color, &a.pricePlate.color, &a.labelPlate.color})
    color->a *= a.platesShown;
}

void Finds::Sync(float dt) {
  for (const Pickup* k : w->pickups) {
    if (InView(k->pos, 3, 3, 8) && !fog.Conceals(k->pos)) Sync(*k, dt);
  }
  for (const Chest* c : w->chests) {
    if (InView(c->pos, 3, 3, 4) && !fog.Conceals(c->pos)) Sync(*c, dt);
  }
}

void Finds::Sync(const Pickup& k, float dt) {
  LootFigure& a = figures.Get<LootFigure>(k.id);
  const bool item = k.kind == PickupKind::Item, coin = k.kind == PickupKind::Coin, big = coin && k.amount >= BigCoin;
  const Rarity rarity = item ? k.ItemRarity() : Rarity::Common;
  const bool legendary = item && rarity == Rarity::Legendary;
  const Color c = ColorOf(k);
  a.at = k.pos;
  a.body.sprite = PictureOf(k, time);

  float height = 0.25f + 0.06f * Wave(time, 4, k.id);
  // A flight goes before the pop of a new pickup. Both are half a sine that starts and ends at the
  // resting height: with flyT at half of flyDur the arc adds its full 1.15.
  if (k.flyT > 0) {
    height += 1.15f * std::sin(Pi * (1 - k.flyT / k.flyDur));
  } else if (k.age < PopTime) {
    height += (item ? 0.7f : 0.45f) * std::sin(Pi * k.age / PopTime);
  }
  a.pedestal.on = false;
  if (k.choice > 0 || k.price > 0) {
    Show(a.pedestal, Art::TryGet(k.choice > 0 ? "prop_pedestal" : "prop_displaytable"), k.pos, Order(k.pos.y, 1));
    // Lift, shadow and halo are taken from the height further down, so it must be complete here.
    // Without a table to show, the pickup is not raised.
    if (a.pedestal.on) height += !item ? 0.5f : k.choice > 0 ? 0.85f : 0.7f;
  }
  a.lift = {0, height};
  a.body.scale = coin && !big ? Vec2{1, 1} : Vec2{1.5f, 1.5f};
  a.body.order = Order(k.pos.y, 5);
  Shadow(a, k.pos, coin ? 0.6f : 1, height - 0.25f);

  float size = 1.4f, strength = 0.26f;
  if (coin) {
    size = big ? 1.9f : 0.8f;
    strength = big ? 0.4f : 0.16f;
  } else if (item) {
    size = legendary ? 2.8f + 0.3f * Wave(time, 5) : rarity == Rarity::Common ? 1.5f : 1.9f;
    strength = legendary ? 0.6f : rarity == Rarity::Common ? 0.2f : 0.32f;
  }
  ShowHalo(a, k.pos + Up * (height + (coin ? 0 : 0.2f)), size, c.Fade(strength * (0.85f + 0.15f * Wave(time, 5, k.id))),
           a.body.order - 1);

  if (!coin) {
    const Art::Frames* aura = Art::SeqOpt("fx_aura", 4);
    const float m = (item ? 1.5f : 1.25f) * (1 + 0.06f * Wave(time, 3, k.id));
    // The mask fits the four pictures of the aura; without them a fainter ring takes its place.
    // Its height is 0.6 of its width, so that it seems to lie on the ground.
    Show(a.aura, aura ? (*aura)[size_t(Beat(time, 8, k.id) & 3)] : Art::Get("fx_ring"), k.pos + Up * 0.08f, AuraOrder);
    a.aura.shader = aura ? Shader::Additive : Shader::Sprite;
    a.aura.scale = {m, 0.6f * m};
    a.aura.color = c.Fade(aura ? 1 : 0.45f);
  }

  if (item) {
    // Gives off one puff a frame at most, however long the frame was: a legendary item after 0.07
    // seconds, another after 0.4 to 1.
    a.emitT -= dt;
    if (a.emitT <= 0 && legendary) {
      a.emitT = 0.07f;
      fx.Puff(
          k.pos + Vec2{Random(-0.4f, 0.4f), Random(0, 0.5f)}, "px", {1, 0.85f, 0.35f, 1},
          {.life = 1.1f, .vel = {0, Random(1.2f, 2.6f)}, .startScale = 0.6f, .endScale = 0.15f, .order = TopFxOrder});
    } else if (a.emitT <= 0) {
      a.emitT = Random(0.4f, 1);
      fx.Puff(k.pos + Up * height + Disc() * 0.4f, "fx_glint", c, {.life = 0.45f, .order = a.body.order + 1});
    }
  }
  // Switches off the shadow of the price too, as it is the same part; NamePlate puts it back while
  // the plates hang.
  a.lightBeam.on = false;
  if (legendary) {
    const Sprite* spot = Art::TryGet("fx_spot");
    const float q = Wave(time, 2.2, k.id);
    Show(a.lightBeam, spot ? spot : Art::White(), k.pos + Up * (spot ? 3.75625f : 6), a.body.order - 1);
    a.lightBeam.shader = Shader::Additive;
    a.lightBeam.scale = spot ? Vec2{1.2f * (1 + 0.04f * q), 1.25f} : Vec2{0.5f, 12};
    a.lightBeam.color = spot ? Color{1, 0.8f, 0.38f, 0.5f + 0.06f * q} : Color{1, 0.78f, 0.3f, 0.28f};
  }

  a.label.on = a.signText.on = a.pricePlate.on = a.labelPlate.on = false;
  const bool readable = k.price > 0 && DistSq(k.pos, w->player.pos) < NearEnough;
  // Forgets the side, so that the plates appear without a fade when he next comes near.
  if (!readable) a.side = 0;
  if (readable) {
    HangOnFarSide(a, k, dt);
    NamePlate(a, k, c);
  } else if (k.choice >= 1 && !w->Final()) {
    ChooseOne(a, k);
  }
}

// Over the whole row of prizes, from the first that is there to the last that is left; below the nearer row, as the
// other one lies behind.
void Finds::ChooseOne(Figure& a, const Pickup& k) {
  const int room = w->map->RoomAt(k.pos);
  // The prize with the lowest slot still there carries the heading, so a row has one. Of slots 0,
  // 1 and 2, taking 0 hands it on to 1.
  const bool first = std::none_of(w->pickups.begin(), w->pickups.end(), [&](const Pickup* other) {
    return other->choice == k.choice && other->choiceSlot < k.choiceSlot;
  });
  // Whoever stands at one of them reads in the prompt what becomes of the others.
  const bool atPrize = w->nearItem && w->nearItem->choice >= 1;
  if (room < 0 || !first || atPrize) return;
  const bool near = k.choice >= Pickup::FlawlessPrizes && k.choice < Pickup::ReturnedPrizes;
  a.label.on = true;
  a.label.text = Words::Translated(k.LeavesOthers(w->player.bargain) ? "CHOOSE ONE" : "TAKE ONE MORE");
  a.label.font = Art::Title();
  a.label.size = 64;
  a.label.charSize = 0.11f;
  a.label.color = Mix({1, 0.82f, 0.3f, 1}, {1, 0.95f, 0.65f, 1}, std::abs(Wave(time, 3)));
  // Across, it keeps to the middle of the room: placed by its prize, it would jump aside whenever
  // that one is taken.
  a.label.pos = {w->map->rooms[size_t(room)].center.x, k.pos.y + (near ? -1 : 2.2f)};
  a.label.order = PriceOrder + 2;
}

void Finds::Sync(const Chest& c, float dt) {
  ChestFigure& a = figures.Get<ChestFigure>(c.id);
  const std::string_view names[] = {"chest_common", "chest_rare", "chest_epic", "chest_legendary"};
  // Indexed by tier, so the names must keep to the order of Rarity.
  const std::string key(names[size_t(c.tier)]);
  const bool precious = c.tier >= Rarity::Epic;

  // Hops if it was closed when last drawn and is open now. A chest that is open when its figure is
  // made just lies there open. The two lines below must follow this test, as they overwrite what
  // it reads.
  if (c.opened && !a.wasOpen && !a.fresh) a.openT = HopTime;
  a.wasOpen = c.opened;
  a.fresh = false;
  a.openT = std::max(0.f, a.openT - dt);
  if (const Art::Frames* frames = Art::SeqOpt(key, 5)) {
    // With 0.15 of the 0.3 seconds left, 4 * 0.5 + 1 gives picture 3. Once at rest it stays at 4,
    // the last of the five.
    const int frame = !c.opened ? 0 : a.openT > 0 ? Clamp(int(4 * (1 - a.openT / HopTime) + 1), 1, 4) : 4;
    a.body.sprite = (*frames)[size_t(frame)];
  } else {
    a.body.sprite = Art::Get(c.opened ? key + "_open" : key);
  }
  a.body.color = c.supply ? Color{0.78f, 0.86f, 0.68f, 1} : Color{};
  a.at = c.pos + Down * 0.35f;
  a.lift = {0, a.openT > 0 ? 0.28f * std::sin(Pi * (1 - a.openT / HopTime)) : 0};
  a.body.order = Order(a.at.y, 0);
  Shadow(a, a.at, 1.2f, 0);
  a.glow.on = false;
  if (c.opened) return;

  const Color light = c.supply ? Color{0.7f, 0.9f, 0.6f, 1} : Art::C(Content::RarityColor(c.tier));
  // It lies on the ground: right behind the chest, little of it would be seen.
  Show(a.glow,
       Art::GroundLight(c.tier == Rarity::Legendary ? 108
                        : c.supply                  ? 64
                                                    : 84),
       a.at + Up * 0.1f, LightPoolOrder);
  a.glow.shader = Shader::Additive;
  // Supply goes before the tier: such a chest glows at 0.3, however precious it is.
  a.glow.color = light.Fade((c.supply ? 0.3f : precious ? 0.6f : 0.42f) * (1 + 0.15f * Wave(time, 3)));
  a.emitT -= dt;
  if (a.emitT > 0) return;
  a.emitT = Random(0.3f, 0.9f);
  fx.Puff(c.pos + Vec2{Random(-0.4f, 0.4f), Random(-0.2f, 0.4f)}, "fx_glint", light,
          {.life = 0.5f, .order = a.body.order + 1});
}

}  // namespace Dravo::View
