/*
 * Draws pickups, wares, prizes and chests from the state of the world. Once a frame Sync(dt) walks
 * both lists, passes over what is out of view or in the dark, and looks up a figure by id, which
 * keeps timers, fades and the lid's state between frames. For a pickup the picture, order and
 * height are settled first, since the shadow, glow, sparks and light beam are placed by them. Name
 * and price come last and depend on how near the player is. Chests take a path of their own, with
 * a leap when they open.
 */
#include "view/world/PickupView.h"

#include "engine/App.h"
#include "sim/content/Content.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/trail/Shops.h"
#include "view/base/Words.h"

namespace Dravo::View {

namespace {

constexpr float ReadingRange = 2.1f;  // within it the player sees what a ware is called and costs
// HoverHeight() starts from this height and Sync() takes it off again for the shadow, so that a
// pickup at rest does not count as raised.
constexpr float LowestHover = 0.25f;
constexpr float HopTime = 0.3f;  // in which a chest leaps as it opens
constexpr float Readable = 43;   // pixels to a unit: with fewer, names are enlarged

bool IsItem(const Pickup& pickup) {
  return pickup.kind == PickupKind::Item;
}

bool IsCoin(const Pickup& pickup) {
  return pickup.kind == PickupKind::Coin;
}

bool IsLegendary(const Pickup& pickup) {
  return IsItem(pickup) && pickup.ItemRarity() == Rarity::Legendary;
}

// The key of the plain picture. Armor has another key here than for its frames: PictureOf() looks
// for "pk_armor" first and falls back on this one. Items never get as far as this, as PictureOf()
// returns their own sprite before it asks.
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

Color ColorOf(const Pickup& pickup) {
  switch (pickup.kind) {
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
      return Art::ColorOf(Content::RarityColor(pickup.ItemRarity()));
    case PickupKind::Count:
      // Count is no real kind. It is listed instead of a default, so that a compiler can warn when
      // a new kind has no color.
      break;
  }
  return {};
}

// The name in English; ShowNameAndPrice() translates it before it measures and breaks it, since a
// translation may have another length.
std::string ShortName(const Pickup& pickup) {
  switch (pickup.kind) {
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
      return pickup.ItemName();
  }
}

// A long text is broken at the blank nearest to its middle. `widest` becomes the number of letters in its longest line.
std::string TwoLines(std::string text, int& widest) {
  const int length = widest = CountLetters(text);
  // Up to 13 letters stay on one line, and `widest` is then the whole length.
  if (length <= 13) return text;
  const std::string_view all = text;
  size_t best = text.npos;
  int before = 0;  // letters in front of that blank
  // With 18 letters and blanks after 6 and 13, the middle is 9. The first blank is 3 away and the
  // second 4, so the break comes after 6 and the longest line has max(6, 18 - 6 - 1) = 11. Of two
  // blanks equally near, the earlier one wins.
  for (size_t i = all.find(' '); i != text.npos; i = all.find(' ', i + 1)) {
    const int here = CountLetters(all.substr(0, i));
    if (best != text.npos && std::abs(here - length / 2) >= std::abs(before - length / 2)) continue;
    // An index into the string, whereas `before` is a count of letters; the two differ when a
    // letter takes several bytes.
    best = i;
    before = here;
  }
  if (best == text.npos) return text;
  text[best] = '\n';
  widest = std::max(before, length - before - 1);
  return text;
}

// Tries the richest picture first: an item's own sprite, the two frames of a large coin, the full
// animation, for coins a shorter one, and at last the plain picture. The id shifts the beat, so
// that neighbors do not move in step.
const Sprite* PictureOf(const Pickup& pickup, double time) {
  if (pickup.kind == PickupKind::Item) return Art::Get(pickup.ItemSprite());
  if (pickup.kind == PickupKind::Coin && pickup.amount >= NuggetValue) {
    if (const Art::Frames* big = Art::SeqOpt(pickup.amount >= BarValue ? "pk_goldbar" : "pk_nugget", 2)) {
      const double beat = 2 * time + 0.37 * pickup.id;
      // A beat lasts half a second, and frame 1 shows for the first 0.18 of it, about 0.09
      // seconds: a brief glint.
      return (*big)[beat - std::floor(beat) < 0.18 ? 1 : 0];
    }
  }
  const bool coin = pickup.kind == PickupKind::Coin;
  const int count = coin ? 8 : pickup.kind == PickupKind::Key ? 6 : 4;
  const std::string_view key = pickup.kind == PickupKind::Armor ? "pk_armor" : KeyOf(pickup.kind);
  if (const Art::Frames* f = Art::SeqOpt(key, count)) return (*f)[size_t(Beat(time, coin ? 12 : 7, pickup.id) % count)];
  // Coins without eight frames may still have four, which run a little slower.
  if (coin) {
    if (const Art::Frames* f = Art::SeqOpt(key, 4)) return (*f)[size_t(Beat(time, 10, pickup.id) % 4)];
  }
  return Art::Get(KeyOf(pickup.kind));
}

}  // namespace

// `at` is the middle of the plate. The rectangle added to `plates` starts at its lower left corner
// instead: a plate of 2 by 1 at (5, 3) is noted as (4, 2.5, 2, 1).
void PickupView::ShowPlate(SpriteItem& plate, Vec2 at, Vec2 size, Color c, int order) {
  Show(plate, Art::White(), at, order);
  plate.scale = size;
  plate.color = c;
  plates.push_back({at.x - size.x / 2, at.y - size.y / 2, size.x, size.y});
}

// The plates hang on the far side of a ware, so that the player does not cover what he reads. When he walks round
// it they fade out on one side and in on the other.
void PickupView::PlaceOnFarSide(PickupFigure& figure, const Pickup& pickup, float dt) {
  constexpr float fadeTime = 0.08f, turns = -0.2f;  // from here upwards, he would cover what hangs above the ware
  const float farSide = w->player.pos.y - pickup.pos.y > turns ? -1 : 1;
  // The player has just come into range: the plates appear at once on the right side, without a
  // fade.
  if (figure.side == 0) figure.side = farSide, figure.platesShown = 1;
  figure.platesShown = MoveTowards(figure.platesShown, figure.side == farSide ? 1 : 0, dt / fadeTime);
  // The side changes only when nothing is visible any more, so the plates never jump. With dt =
  // 0.016 the opacity moves by 0.2 a frame: about five frames to fade out and, from the next frame
  // on, five to fade in.
  if (figure.platesShown <= 0) figure.side = farSide;
}

// Needs figure.side to be 1 or -1 and platesShown to be up to date, so PlaceOnFarSide() has to run
// first. The price hangs next to the ware and the name beyond it.
void PickupView::ShowNameAndPrice(PickupFigure& figure, const Pickup& pickup, Color c) {
  const bool item = IsItem(pickup);
  int widest = 0;
  figure.label.text = TwoLines(Words::Translated(ShortName(pickup)), widest);
  const bool twoLines = figure.label.text.find('\n') != std::string::npos;
  // In a small window the letters are larger, or they could not be read, but no name grows into the next one.
  constexpr float maxWidth = 1.9f;  // the next ware is two tiles away
  const float width = 0.34f + 0.166f * float(widest);
  // With 36 pixels to a unit the wish is 43 / 36 = 1.19; with 54 it is below 1 and becomes 1. The
  // upper limit is 1.35 or what still fits into maxWidth: ten letters are 2 units wide already, so
  // they are not enlarged at all.
  const float zoom = Clamp(Readable * Engine::TheStage().camera.View().h / float(Engine::TheScreen().h), 1.f,
                           Clamp(maxWidth / width, 1.f, 1.35f));
  const float height = (twoLines ? 0.76f : 0.44f) * zoom;
  constexpr float belowWare = 0.31f, priceHeight = 0.7f;
  const float aboveWare = item ? 1.85f : 1.25f;  // clear of the ware and its table
  const float distance = figure.side > 0 ? aboveWare : belowWare;
  figure.label.em = 0.3072f * zoom;
  figure.label.color =
      item ? Color{c.r + (1 - c.r) / 4, c.g + (1 - c.g) / 4, c.b + (1 - c.b) / 4, 1} : Color{0.96f, 0.92f, 0.82f, 1};
  // For an item with its plates above, at zoom 1 and on one line, the price is centered at 1.85 +
  // 0.35 = 2.2 and the name at 1.85 + 0.7 + 0.22 = 2.77. Below the ware the sign turns both
  // downwards.
  figure.label.pos = pickup.pos + Up * (figure.side * (distance + priceHeight + height / 2));
  figure.label.order = PlateOrder + 1;
  // A name that would lie on the wares of the next row is not shown.
  const bool onNextRow = figure.side < 0 && std::ranges::any_of(w->pickups, [&](const Pickup* other) {
                           const Vec2 down = pickup.pos - other->pos;
                           return other->price > 0 && std::abs(down.x) < maxWidth && down.y > 0.5f && down.y < 3;
                         });
  figure.label.on = !onNextRow;
  if (figure.label.on) {
    ShowPlate(figure.labelPlate, figure.label.pos, {width * zoom, height}, {0.07f, 0.04f, 0.03f, 0.88f}, PlateOrder);
  }

  // pickup.price only marks it as a ware here; the sum shown, and the test whether he can pay,
  // both use what Price() returns.
  const int price = Price(*w, pickup);
  figure.signText.text = "$" + std::to_string(price);
  const Vec2 at = pickup.pos + Up * (figure.side * (distance + priceHeight / 2));
  // The plate grows with the text: "$25" has three characters and gets 3 * 0.34 + 0.42 = 1.44
  // units.
  const Vec2 size{0.34f * float(figure.signText.text.size()) + 0.42f, priceHeight};
  figure.signText.on = true;
  ShowPlate(figure.signPlate, at, size, {0.05f, 0.03f, 0.02f, 0.92f}, PriceOrder + 1);
  if (!IsLegendary(pickup)) {
    Show(figure.priceShadow, Art::White(), at + Vec2{0.07f, -0.08f}, PriceOrder);
    figure.priceShadow.scale = size;
    // Fades here, because the loop at the end leaves the shadow out.
    figure.priceShadow.color = {0, 0, 0, 0.45f * figure.platesShown};
  }
  figure.signText.em = 0.552f;
  // Gold if he can pay, and having exactly the price is enough; otherwise red.
  figure.signText.color = w->player.gold >= price ? Color{1, 0.86f, 0.36f, 1} : Color{1, 0.38f, 0.3f, 1};
  figure.signText.pos = at;
  figure.signText.order = PriceOrder + 2;
  // Has to come after the colors are set. Whatever is shown got its full opacity again above, so
  // the fade does not build up from frame to frame.
  for (Color* color : {&figure.label.color, &figure.signText.color, &figure.signPlate.color, &figure.labelPlate.color})
    color->a *= figure.platesShown;
}

// Timers of figures that are passed over here stand still, as nothing else in this class moves
// them on.
void PickupView::Sync(float dt) {
  for (const Pickup* pickup : w->pickups) {
    if (InView(pickup->pos, 3, 3, 8) && !fog.IsDark(pickup->pos)) Sync(*pickup, dt);
  }
  for (const Chest* chest : w->chests) {
    if (InView(chest->pos, 3, 3, 4) && !fog.IsDark(chest->pos)) Sync(*chest, dt);
  }
}

void PickupView::Sync(const Pickup& pickup, float dt) {
  PickupFigure& figure = figures.Get<PickupFigure>(pickup.id);
  figure.at = pickup.pos;
  figure.body.sprite = PictureOf(pickup, time);
  // Small change is drawn at its plain size, everything else half as large again.
  figure.body.scale = IsCoin(pickup) && pickup.amount < NuggetValue ? Vec2{1, 1} : Vec2{1.5f, 1.5f};
  figure.body.order = Order(pickup.pos.y, 5);
  // The table or pedestal adds to the hovering, so the picture, shadow, halo and glints all rise
  // with it.
  const float height = HoverHeight(pickup) + ShowPedestal(figure, pickup);
  figure.lift = {0, height};
  Shadow(figure, pickup.pos, IsCoin(pickup) ? 0.6f : 1, height - LowestHover);
  ShowGlow(figure, pickup, height);
  if (IsItem(pickup)) EmitSparks(figure, pickup, height, dt);
  ShowLightBeam(figure, pickup);
  ShowLabels(figure, pickup, dt);
}

// A pickup bobs up and down, after it has flown or popped out of where it came from.
float PickupView::HoverHeight(const Pickup& pickup) const {
  const float height = LowestHover + 0.06f * Wave(time, 4, pickup.id);
  // flyT runs from flyDur down to 0, so the sine makes an arc that starts and ends at the normal
  // height and is 1.15 higher halfway. A flight goes before the pop, and flyDur is a divisor only
  // while there is a flight.
  if (pickup.flyT > 0) return height + 1.15f * std::sin(Pi * (1 - pickup.flyT / pickup.flyDur));
  if (pickup.age < Pickup::PopTime)
    return height + (IsItem(pickup) ? 0.7f : 0.45f) * std::sin(Pi * pickup.age / Pickup::PopTime);
  return height;
}

// The pedestal below a prize, or the table below a ware. Returns by how much it raises them.
float PickupView::ShowPedestal(PickupFigure& figure, const Pickup& pickup) {
  figure.pedestal.on = false;
  // A pickup that has both a choice and a price counts as a prize.
  if (pickup.choice <= 0 && pickup.price <= 0) return 0;
  Show(figure.pedestal, Art::TryGet(pickup.choice > 0 ? "prop_pedestal" : "prop_displaytable"), pickup.pos,
       Order(pickup.pos.y, 1));
  // If Show() has left the part off, nothing is raised; otherwise the pickup would float above an
  // empty place.
  if (!figure.pedestal.on) return 0;
  return !IsItem(pickup) ? 0.5f : pickup.choice > 0 ? 0.85f : 0.7f;
}

// A halo around the pickup, and an aura on the ground.
void PickupView::ShowGlow(PickupFigure& figure, const Pickup& pickup, float height) {
  const bool item = IsItem(pickup), coin = IsCoin(pickup), legendary = IsLegendary(pickup);
  const Color c = ColorOf(pickup);
  // These values are for anything that is neither coin nor item; the branches below replace them.
  float size = 1.4f, strength = 0.26f;
  if (coin) {
    const bool big = pickup.amount >= NuggetValue;
    size = big ? 1.9f : 0.8f;
    strength = big ? 0.4f : 0.16f;
  } else if (item) {
    const bool common = pickup.ItemRarity() == Rarity::Common;
    size = legendary ? 2.8f + 0.3f * Wave(time, 5) : common ? 1.5f : 1.9f;
    strength = legendary ? 0.6f : common ? 0.2f : 0.32f;
  }
  ShowHalo(figure, pickup.pos + Up * (height + (coin ? 0 : 0.2f)), size,
           c.Fade(strength * (0.85f + 0.15f * Wave(time, 5, pickup.id))), figure.body.order - 1);
  // Coins have a halo but no aura on the ground.
  if (coin) return;
  const Art::Frames* aura = Art::SeqOpt("fx_aura", 4);
  const float scale = (item ? 1.5f : 1.25f) * (1 + 0.06f * Wave(time, 3, pickup.id));
  // The frames are drawn additively at full strength. Without them a still ring stands in, with
  // the plain shader and less opacity. `& 3` picks one of four frames.
  Show(figure.aura, aura ? (*aura)[size_t(Beat(time, 8, pickup.id) & 3)] : Art::Get("fx_ring"), pickup.pos + Up * 0.08f,
       AuraOrder);
  figure.aura.shader = aura ? Shader::Additive : Shader::Sprite;
  // Flattened, so that it seems to lie on the ground.
  figure.aura.scale = {scale, 0.6f * scale};
  figure.aura.color = c.Fade(aura ? 1 : 0.45f);
}

void PickupView::EmitSparks(PickupFigure& figure, const Pickup& pickup, float height, float dt) {
  figure.emitT -= dt;
  // One spark at most per call. Legendary items wait 0.07 seconds, which makes about 14 a second;
  // others wait a random time between 0.4 and 1.
  if (figure.emitT > 0) return;
  if (IsLegendary(pickup)) {
    figure.emitT = 0.07f;
    fx.Puff(pickup.pos + Vec2{Random(-0.4f, 0.4f), Random(0, 0.5f)}, "px", {1, 0.85f, 0.35f, 1},
            {.life = 1.1f, .vel = {0, Random(1.2f, 2.6f)}, .startScale = 0.6f, .endScale = 0.15f, .order = TopFxOrder});
  } else {
    figure.emitT = Random(0.4f, 1);
    fx.Puff(pickup.pos + Up * height + Disc() * 0.4f, "fx_glint", ColorOf(pickup),
            {.life = 0.45f, .order = figure.body.order + 1});
  }
}

void PickupView::ShowLightBeam(PickupFigure& figure, const Pickup& pickup) {
  figure.lightBeam.on = false;
  if (!IsLegendary(pickup)) return;
  const Sprite* spot = Art::TryGet("fx_spot");
  const float pulse = Wave(time, 2.2, pickup.id);
  // The white bar is 12 units high and placed by its middle, so 6 units up its foot stands on the
  // pickup's position.
  Show(figure.lightBeam, spot ? spot : Art::White(), pickup.pos + Up * (spot ? 3.75625f : 6), figure.body.order - 1);
  figure.lightBeam.shader = Shader::Additive;
  figure.lightBeam.scale = spot ? Vec2{1.2f * (1 + 0.04f * pulse), 1.25f} : Vec2{0.5f, 12};
  figure.lightBeam.color = spot ? Color{1, 0.8f, 0.38f, 0.5f + 0.06f * pulse} : Color{1, 0.78f, 0.3f, 0.28f};
}

void PickupView::ShowLabels(PickupFigure& figure, const Pickup& pickup, float dt) {
  // All off first, as the branches below switch on just what this frame needs.
  figure.label.on = figure.signText.on = figure.signPlate.on = figure.labelPlate.on = figure.priceShadow.on = false;
  const bool readable = pickup.price > 0 && DistSq(pickup.pos, w->player.pos) < ReadingRange * ReadingRange;
  // Forgets the side, so that the plates appear at once when he comes back.
  if (!readable) figure.side = 0;
  if (readable) {
    PlaceOnFarSide(figure, pickup, dt);
    ShowNameAndPrice(figure, pickup, ColorOf(pickup));
  } else if (pickup.choice >= 1 && !w->Final()) {
    ShowChoice(figure, pickup);
  }
}

// "CHOOSE ONE" over a whole row of prizes. The first prize that is left in the row has the text. The nearer of two rows
// has it below, as the other row lies behind it.
void PickupView::ShowChoice(Figure& figure, const Pickup& pickup) {
  const int room = w->map->RoomAt(pickup.pos);
  // Once the first prize is taken, the one with the next lowest slot finds none before it and
  // takes over the text.
  const bool first = std::none_of(w->pickups.begin(), w->pickups.end(), [&](const Pickup* other) {
    return other->choice == pickup.choice && other->choiceSlot < pickup.choiceSlot;
  });
  if (room < 0 || !first) return;
  const bool near = pickup.choice >= Pickup::FlawlessPrizes && pickup.choice < Pickup::ReturnedPrizes;
  figure.label.on = true;
  figure.label.text = Words::Translated(pickup.LeavesOthers(w->player.bargain) ? "CHOOSE ONE" : "TAKE ONE MORE");
  figure.label.font = Art::Label();
  figure.label.em = 0.704f;
  figure.label.color = Mix({1, 0.82f, 0.3f, 1}, {1, 1, 0.85f, 1}, std::abs(Wave(time, 3)));
  // Centered on the room and not on the prize, so the text does not shift sideways when another
  // prize takes it over.
  figure.label.pos = {w->map->rooms[size_t(room)].center.x, pickup.pos.y + (near ? -1 : 3.5f)};
  figure.label.order = PriceOrder + 2;
}

void PickupView::Sync(const Chest& chest, float dt) {
  ChestFigure& figure = figures.Get<ChestFigure>(chest.id);
  // Indexed by the tier, so the order must match the values of Rarity.
  const std::string_view names[] = {"chest_common", "chest_rare", "chest_epic", "chest_legendary"};
  const std::string key(names[size_t(chest.tier)]);
  const bool precious = chest.tier >= Rarity::Epic;

  // Leaps only if the figure has been seen closed. A chest that is already open when its figure is
  // new just stands open. This has to be tested before wasOpen and fresh are overwritten below.
  if (chest.opened && !figure.wasOpen && !figure.fresh) figure.openT = HopTime;
  figure.wasOpen = chest.opened;
  figure.fresh = false;
  figure.openT = std::max(0.f, figure.openT - dt);
  if (const Art::Frames* frames = Art::SeqOpt(key, 5)) {
    // Frame 0 is closed, 1 to 4 open the lid. Halfway through the leap, int(4 * 0.5 + 1) gives
    // frame 3; the clamp keeps the end from reaching 5.
    const int frame = !chest.opened ? 0 : figure.openT > 0 ? Clamp(int(4 * (1 - figure.openT / HopTime) + 1), 1, 4) : 4;
    figure.body.sprite = (*frames)[size_t(frame)];
  } else {
    figure.body.sprite = Art::Get(chest.opened ? key + "_open" : key);
  }
  figure.body.color = chest.supply ? Color{0.78f, 0.86f, 0.68f, 1} : Color{};
  figure.at = chest.pos + Down * 0.35f;
  figure.lift = {0, figure.openT > 0 ? 0.28f * std::sin(Pi * (1 - figure.openT / HopTime)) : 0};
  figure.body.order = Order(figure.at.y, 0);
  Shadow(figure, figure.at, 1.2f, 0);
  figure.glow.on = false;
  // The glow was switched off just before, so an open chest has neither halo nor glints.
  if (chest.opened) return;

  const Color light = chest.supply ? Color{0.7f, 0.9f, 0.6f, 1} : Art::ColorOf(Content::RarityColor(chest.tier));
  // Here legendary goes before supply, but for color and strength supply goes first: a legendary
  // supply chest would have a large, faint halo in the supply color.
  const float size = chest.tier == Rarity::Legendary ? 3.4f : chest.supply ? 2 : 2.6f;
  ShowHalo(figure, chest.pos + Down * 0.05f, size + 0.2f * Wave(time, 3),
           light.Fade(chest.supply ? 0.3f
                      : precious   ? 0.6f
                                   : 0.42f),
           figure.body.order - 1);
  figure.emitT -= dt;
  if (figure.emitT > 0) return;
  figure.emitT = Random(0.3f, 0.9f);
  fx.Puff(chest.pos + Vec2{Random(-0.4f, 0.4f), Random(-0.2f, 0.4f)}, "fx_glint", light,
          {.life = 0.5f, .order = figure.body.order + 1});
}

}  // namespace Dravo::View
