/*
 * Builds the panels for the gun in hand, the other guns, the active item and a row of poker cards,
 * and refreshes them from the player's state. The constructor makes a fixed set of nodes once, and
 * later calls reuse them. Update() fills the panels near the edges, while UpdateReload() drives
 * the reload bar over the player and the hint at the pointer, which share a layer of their own.
 * Icons are looked up again only when the definition behind them changes. CardDrawn(), PokerHand()
 * and Bind() share cardsShown, which decides when a new row of cards begins.
 */
#include "view/hud/WeaponPanels.h"

#include <array>
#include <cmath>

#include "engine/App.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Trigger.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/state/WorldState.h"
#include "view/base/Words.h"
#include "view/hud/Places.h"
#include "view/hud/Vitals.h"

namespace Dravo::View::HudParts {

namespace {

constexpr Color Resting{0.1f, 0.06f, 0.04f, 0.7f}, Lit{0.45f, 0.33f, 0.16f, 0.9f};  // behind the small guns
constexpr float HandTime = 3, HandStay = 2.4f;  // seconds until a poker hand's name is gone, and until it fades
constexpr float ReloadWidth = 96, ReloadHeight = 10;
constexpr float Tap = 0.16f;  // seconds; a shorter pull of the trigger shows no bar

// The absolute value keeps the result from falling below 0, so callers can add it to a base
// brightness or size.
float Flicker(double time, double speed) {
  return std::abs(Wave(time, speed));
}

}  // namespace

// 0 gives "READY", 1 gives "1 ROOM" and 2 gives "2 ROOMS". A negative number would be printed as
// it is, so ActiveItem() stops at 0 first.
std::string Recharge(int roomsLeft) {
  if (!roomsLeft) return "READY";
  return std::to_string(roomsLeft) + (roomsLeft == 1 ? " ROOM" : " ROOMS");
}

// Members are initialised in the order of their declaration in the header, and later ones use
// earlier ones: the shade copies the place and size of activeIcon, and the needle is put into its
// bar. Moving a declaration can therefore break this list.
WeaponPanels::WeaponPanels(Sheet& sheet)
    : phone(Engine::IsTouchDevice()),
      fullScreen(sheet.Layer("Reload")),
      safeArea(sheet.SafeLayer("Weapons")),
      column(safeArea.Add("Column")),
      activeItem(sheet.Board(column, PlaceOf(Part::ActiveItem))),
      activeIcon(Icon(activeItem, "", phone ? FromBottom(42, 54, 54) : FromBottom(50, 68, 68))),
      shade(Icon(activeItem, "", {Bottom, activeIcon.pos, activeIcon.size}, {0.02f, 0.01f, 0.01f, 0.75f})),
      activeState(Write(activeItem, "", Label(20), FromBottom(phone ? 4 : 6, 120, 26))),
      gunPanel(sheet.Board(column, PlaceOf(Part::Gun))),
      gunIcon(Icon(gunPanel, "", At(14, 14, 104, 52))),
      gunName(Write(gunPanel, "", Label(22), {BottomLeft, {18, phone ? 8.f : 14.f}, {284, 30}}, Align::LowerLeft)),
      ammo(Write(gunPanel, "", Label(30), {TopRight, {-18, -14}, {170, 36}}, Align::UpperRight)),
      pokerHand(Write(safeArea, "", Label(24), PlaceOf(Part::PokerHand), Align::LowerRight)),
      reload(Box(fullScreen, Centred(ReloadWidth, ReloadHeight), {0.1f, 0.06f, 0.03f, 0.85f})),
      sweetSpot(Box(reload, {Left, {}, {0, ReloadHeight}}, {1, 0.8f, 0.3f, 0.9f})),
      needle(Box(reload, {Left, {}, {4, 18}}, {})),
      hint(Write(fullScreen, "", Label(20), {BottomLeft, {}, {240, 26}})) {
  column.Stretch();
  // The position then means the middle of the text, which centres it under the pointer in Hint().
  hint.pivot = Middle;
  gunName.wrap = true;  // else a long name would leave its panel instead of shrinking
  shade.mode = Picture::Mode::Filled;
  if (!phone) {
    Picture& key = Icon(activeItem, "", At(6, 6, 34, 24));
    EachFrame(key, [&key] { ChangeIcon(key, Art::TryGet(Words::KeyPicture("{SPACE}"))); });
  }
  // As many pips as an item can ever show are made here; ActiveItem() hides the spare ones and
  // shares out the width.
  for (int i = 0; i < MaxPips; i++)
    pips.push_back(&Box(activeItem, {BottomLeft, {12, phone ? 31.f : 34.f}, {18, 8}}, {}));
  for (int i = 0; i < MaxSlots; i++) {
    const Spot& row = PlaceOf(Part::GunBadges);
    Picture& back = Box(column, {row.anchor, row.pos + Vec2{64 * float(i), 0}, {56, row.size.y}}, Resting);
    slots.push_back({back, Box(back, Centred(0, 0), {})});
    if (!phone) Write(back, std::to_string(i + 1), Body(12, {1, 1, 1, 0.7f}), At(5, 4, 14, 14));
  }
  for (int i = 0; i < MaxCards; i++) {
    const Spot& row = PlaceOf(Part::PokerCards);
    // The row ends at its spot: the first of five cards lies 200 units to the left of it, the last
    // exactly on it.
    const Vec2 at = row.pos - Vec2{50 * float(MaxCards - 1 - i), 0};
    Picture& back = Box(safeArea, {row.anchor, at, {42, row.size.y}}, {0.97f, 0.95f, 0.88f, 1});
    back.effects.push_back({Ink, {1.5f, 1.5f}});
    cards.push_back({back, WritePlain(back, "", Label(18), Centred(42, 56))});
  }
  Bind();
}

// Empties the row, so that the next card drawn takes the first place. The constructor calls it
// last because the cards must exist by then.
void WeaponPanels::Bind() {
  cardsShown = 0;
  for (const Card& card : cards) card.back.Show(false);
}

// Falls evenly over a tenth of a second: 0.05 s after firedAt it gives 0.5, for which GunInHand()
// shifts the icon by 3 units and enlarges the ammo by a tenth.
float WeaponPanels::Kick(double time) const {
  return Clamp01(1 - float((time - firedAt) / 0.1));
}

void WeaponPanels::Update(const Context& ctx, bool mapOpen) {
  safeArea.Show(!phone || !mapOpen);  // on a phone the open map's gear lies there
  // Moves item, gun and badges together, as all of them hang on the column. The cards and the name
  // of the hand hang on safeArea and stay.
  if (phone) column.pos.y = -SecondHeartRow(ctx.p);
  ActiveItem(ctx);
  GunInHand(ctx);
  Slots(ctx);
  Cards(ctx);
}

void WeaponPanels::ActiveItem(const Context& ctx) {
  const UtilityDef* item = ctx.p.utility;
  activeItem.Show(item != nullptr);
  if (!item) return;
  // At least one pip also keeps the width below from a division by zero, while `left` counts the
  // rooms beyond five too. An item of 4 rooms with a charge of 1 has 3 left: the shade covers 0.75
  // and the text is "3 ROOMS".
  const int rooms = std::clamp(item->rooms, 1, MaxPips), left = std::max(0, item->rooms - ctx.p.utilCharge);
  if (activeShown != item) {
    activeShown = item;
    ChangeIcon(activeIcon, Art::Get(item->sprite));
    ChangeIcon(shade, activeIcon.sprite);
    // Pips and the gaps of 4 between them fill 108 units: three pips are about 33.3 wide and start
    // at 12, 49.3 and 86.7.
    const float wide = (108 - 4 * float(rooms - 1)) / float(rooms);
    for (int i = 0; i < MaxPips; i++) {
      pips[size_t(i)]->Show(i < rooms);
      pips[size_t(i)]->pos.x = 12 + (wide + 4) * float(i), pips[size_t(i)]->size.x = wide;
    }
  }
  shade.enabled = left > 0 && shade.sprite;
  shade.fill = Clamp01(float(left) / float(std::max(item->rooms, 1)));
  activeState.text = Recharge(left);
  const float glow = Flicker(ctx.time, 4), swell = left ? 1 : 1 + 0.06f * Flicker(ctx.time, 3);
  activeState.color = left ? Color{0.8f, 0.72f, 0.6f, 1} : Color{1, 0.82f + 0.18f * glow, 0.3f + 0.5f * glow, 1};
  activeIcon.scale = {swell, swell};
  for (int i = 0; i < rooms; i++) {
    const Color full = left ? Brass : Color{1, 0.85f, 0.35f, 1};
    pips[size_t(i)]->color = i < ctx.p.utilCharge ? full : Color{0.25f, 0.2f, 0.15f, 1};
  }
}

void WeaponPanels::GunInHand(const Context& ctx) {
  const WeaponInst& gun = ctx.p.Weapon();
  if (gunShown != gun.def) {
    gunShown = gun.def;
    ChangeIcon(gunIcon, Art::Get(gun.def->Sprite()));
    gunName.text = gun.def->name;
    gunName.color = RarityColor(gun.def->rarity);
  }
  const float kick = Kick(ctx.time);
  gunIcon.pos.x = -6 * kick;
  gunIcon.angle = ctx.p.trigger->reloading ? 3 * Wave(ctx.time, 30) : 0;
  ammo.scale = Vec2{1, 1} * (1 + 0.2f * kick);

  // Set afresh on each call, or the warning colours below would outlast their cause.
  ammo.color = Paper;
  if (gun.def->HandToHand()) {
    ammo.text = "MELEE";
    return;
  }
  ammo.text = std::to_string(gun.mag) + " / " + (gun.Infinite() ? "∞" : std::to_string(gun.ammo));
  if (gun.mag <= 0) {
    ammo.color = {1, 0.4f + 0.4f * Flicker(ctx.time, 8), 0.3f, 1};
  } else if (!gun.Infinite() && gun.ammo <= 0) {
    ammo.color = {1, 0.6f, 0.4f, 1};
  }
}

void WeaponPanels::Slots(const Context& ctx) {
  const int count = std::min(int(ctx.p.weapons.size()), MaxSlots);
  for (int i = 0; i < MaxSlots; i++) {
    Slot& slot = slots[size_t(i)];
    const bool underSpeech = ctx.frame.speech && ctx.frame.speech->Touches(OnScreen(slot.back));
    // A single gun needs no badges. A badge under speech vanishes alone: places depend on index
    // and count, so the others do not close the gap.
    const bool shown = count > 1 && i < count && !underSpeech;
    slot.back.Show(shown);
    if (!shown) continue;
    // Counted back from the last gun: three guns stand at -152, -88 and -24. On a phone the places
    // from the constructor remain.
    if (!phone) slot.back.pos.x = -24 - 64 * float(count - 1 - i);
    const WeaponInst& gun = ctx.p.weapons[size_t(i)];
    if (slot.shown != gun.def) {
      slot.shown = gun.def;
      slot.icon.sprite = Art::Get(gun.def->Sprite());
      slot.icon.enabled = slot.icon.sprite != nullptr;
      // A gun that is drawn smaller than its pixels falls apart; on a phone a unit is less than a pixel.
      if (const Sprite* s = slot.icon.sprite) {
        // On a phone a sprite 30 pixels wide becomes 45 units wide, and one of 60 is held to 54,
        // within the badge's 56.
        slot.icon.size = Vec2{s->w, s->h} * (phone ? std::min(1.5f, 54 / float(s->w)) : 1);
      }
      // Measured from the badge's middle. An icon up to 34 wide sits 9 to the right; a wider one
      // moves left so that its right edge stays at 26, as 40 wide gives 6.
      slot.icon.pos = phone ? Vec2{} : Vec2{std::min(9.f, 26 - slot.icon.size.x / 2), -3};  // beside its number
    }
    const bool held = i == ctx.p.cur;
    slot.back.color = held ? Lit : Resting;
    slot.icon.color = gun.Empty() ? Color{0.9f, 0.4f, 0.35f, 0.7f} : Color{1, 1, 1, held ? 1 : 0.55f};
  }
}

std::vector<Engine::Rect> WeaponPanels::BadgeBoxes() const {
  std::vector<Engine::Rect> boxes;
  for (const Slot& slot : slots) {
    if (slot.back.Visible()) boxes.push_back(OnScreen(slot.back));
  }
  for (const Card& card : cards) {
    if (card.back.Visible()) boxes.push_back(OnScreen(card.back));
  }
  return boxes;
}

// === The gun that deals poker

void WeaponPanels::CardDrawn(int card) {
  if (cardsShown >= MaxCards) Bind();
  static constexpr std::array<const char*, 13> ranks{"2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K", "A"};
  static constexpr std::array<const char*, 4> suits{"♠", "♥", "♦", "♣"};
  const int suit = card % 4;
  const Card& next = cards[size_t(cardsShown++)];
  next.text.text = std::string(ranks.at(size_t(card / 4))) + "\n" + suits.at(size_t(suit));
  next.text.color = suit == 1 || suit == 2 ? Color{0.75f, 0.1f, 0.1f, 1} : Color{0, 0, 0, 1};
  next.back.Show(true);
}

void WeaponPanels::PokerHand(std::string_view words, Color color) {
  pokerHand.text = words;
  pokerHandColor = color;
  // Cards() subtracts this from ctx.time to get the hand's age, so both must run on the same
  // clock.
  pokerHandAt = Engine::Now();
  cardsShown = MaxCards;  // the next card begins a new row, even if this hand began on the last floor
}

// The name is opaque for 2.4 s and then fades evenly, to one half at 2.7 s and nothing at 3 s.
// Putting the gun away hides it at once.
void WeaponPanels::Cards(const Context& ctx) {
  const float age = float(ctx.time - pokerHandAt);
  pokerHand.enabled = age < HandTime && ctx.p.Weapon().def->special == WeaponSpecial::DeadMansHand;
  pokerHand.color = pokerHandColor.Fade(age < HandStay ? 1 : 1 - (age - HandStay) / (HandTime - HandStay));
}

// === Beside the player and the crosshair, where he looks in a fight

void WeaponPanels::UpdateReload(const Context& ctx, bool mapLarge) {
  fullScreen.Show(!mapLarge);
  const Player& p = ctx.p;
  const WeaponInst& gun = p.Weapon();
  const bool charging =
      p.trigger->charge > 0 && !p.trigger->reloading && (gun.def->hold != HoldMode::Draw || p.trigger->heldT > Tap);
  const bool shown = charging || (p.trigger->reloading && !gun.def->autoLoad);
  reload.Show(shown);
  if (shown) {
    // The bar is anchored to the middle of the screen, so half the screen is taken off.
    reload.pos = ctx.ToScreen(p.pos + Vec2{0, Hud::ReloadBarHeight}) - ctx.screen * 0.5f;
    const float done = charging                     ? p.trigger->charge
                       : p.trigger->reloadTotal > 0 ? p.trigger->reloadT / p.trigger->reloadTotal
                                                    : 0;
    // Half the needle's width is taken off so that its middle marks the progress: at 0.5 it starts
    // at 46 and is centred on 48 of 96.
    needle.pos.x = ReloadWidth * Clamp01(done) - needle.size.x / 2;
    needle.color = Paper;
    // While charging, the mark starts at about 93.1 and is 4.8 wide, so it reaches a little past
    // the bar's end.
    const float from = charging ? 0.97f : SweetStart(ctx.w), to = charging ? 1.02f : SweetEnd(ctx.w);
    sweetSpot.pos.x = ReloadWidth * from, sweetSpot.size = {ReloadWidth * (to - from), ReloadHeight};
    sweetSpot.enabled = charging ? p.trigger->charge < 1 : !p.trigger->perfectTried;
    if (charging && p.trigger->charge >= 1) {
      const float glow = Flicker(ctx.time, 14);
      needle.color = {1, 1 - 0.15f * glow, 1 - 0.6f * glow, 1};
    }
  }
  Hint(ctx);
}

// Shows for an empty magazine, unless the gun is already reloading or has none to fill. A gun that
// loads by itself gets the hint only when Empty() holds, since no key press is needed before that.
void WeaponPanels::Hint(const Context& ctx) {
  const WeaponInst& gun = ctx.p.Weapon();
  hint.enabled =
      gun.mag <= 0 && !ctx.p.trigger->reloading && !gun.def->HandToHand() && (!gun.def->autoLoad || gun.Empty());
  if (!hint.enabled) return;
  hint.text = gun.Empty() ? "NO AMMO" : "RELOAD  [R]";
  hint.color = {1, 0.4f + 0.4f * Flicker(ctx.time, 8), 0.3f, 1};
  hint.pos = ctx.Pointer() - Vec2{0, 38};
}

}  // namespace Dravo::View::HudParts
