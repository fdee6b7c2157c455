/*
 * Answers events of the world with sound, effects, words and shaking of the view. Each On takes
 * one kind of event and turns its place, kind and rarity into calls to the sounds, effects, camera
 * feel and HUD. Some also set other painters to work: the ground is baked again, the doors give
 * off dust, or the game of monte starts. The handlers hold no state of their own between events.
 */
#include "sim/content/Content.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"
#include "view/world/Doors.h"
#include "view/world/Feedback.h"
#include "view/world/Monte.h"

// Loot, doors, folk, and words in the air.
namespace Dravo::View {

void Feedback::On(const TextEvent& e) {
  // The event may ask for more time than ReadTime but does not get less. Above LargeAbove the
  // words are also larger, judged by the seconds asked for and not by the life they end up with.
  Effects::TextLook look{
      .color = Art::ColorOf(e.color), .life = std::max(WorldState::ReadTime, e.seconds), .rise = 0.5f};
  if (e.seconds > WorldState::LargeAbove) look.size = 1.1f;
  // Spoken words go to the fighter who says them, not to the place in the event.
  if (e.said) return ShowSpeech(LivingFighter(e.who), e.words, look);
  ShowText(e.who, e.at, e.words, look);
}

void Feedback::On(const DeniedEvent& e) {
  Snd::Play("Fail", 0.5f, 1.2f);
  // A refusal without words still makes its sound.
  if (e.words.empty()) return;
  ShowText(e.who, e.at + Up * 1.3f, e.words, {.color = {0.95f, 0.6f, 0.5f, 1}, .life = 0.9f});
}

void Feedback::On(const NoticeEvent& e) {
  Snd::Play("Fail", 0.5f, 1.1f);
  hud.Notice(e.words, 3.2f);
}

void Feedback::On(const PickupEvent& e) {
  const Vec2 p = e.at;
  // Coins leave early: they get a sound and one glint, but no flash, name or toast.
  if (e.kind == PickupKind::Coin) {
    Snd::Play("Coin", 0.5f, 1, 0.08f, 0.03f);
    fx.Puff(p + Up * 0.3f, "fx_glint", {1, 0.9f, 0.4f, 1}, {.life = 0.25f, .vel = Up});
    return;
  }
  // Stays for the kinds not named below, such as armor and paper.
  std::string_view name = "Ui_click";
  if (e.kind == PickupKind::Heart) name = "Bottle";
  if (e.kind == PickupKind::Key) name = "Key";
  if (e.kind == PickupKind::Dynamite || e.kind == PickupKind::Ammo) name = "Ammo";
  if (e.kind == PickupKind::Item) {
    constexpr std::string_view byRarity[] = {"Item_common", "Item_rare", "Item_epic", "Item_unique"};
    // The four names must keep to the order of Rarity, which is the index.
    name = byRarity[size_t(e.rarity)];
  }
  Snd::Play(name, 0.8f, 1, 0.03f);
  const Color c = Art::ColorOf(e.color);
  fx.Flash(p + Up * 0.3f, 2.5f, c.Fade(0.6f), 0.25f);
  for (int i = 0; i < 5; i++) fx.Puff(p + Up * 0.3f, "fx_glint", c, {.life = 0.4f, .vel = Disc() * 2});
  ShowPlayerText(e.name, {.color = c, .life = 1.2f});
  if (e.kind == PickupKind::Item) hud.Toast(e.name, c);
}

void Feedback::On(const LegendaryEvent& e) {
  Snd::Play("Item_unique", 1, 1, 0);
  hud.Banner("UNIQUE", e.name, {1, 0.8f, 0.25f, 1}, 2.6f);
  feel.SlowMo(0.3f, 0.8f);
  fx.Flash(e.at, 9, {1, 0.8f, 0.3f, 0.9f}, 0.7f);
}

void Feedback::On(const ChestOpenEvent& e) {
  const Vec2 p = e.at;
  const float tier = float(int(e.tier));
  const Color c = Art::ColorOf(Content::RarityColor(e.tier));
  Snd::Play("Chest_open", 1, 1, 0.03f);
  // Grows with the tier, as does the shake below: tier 0 gives a flash of 5 and a shake of 0.12,
  // tier 3 gives 9.5 and 0.3.
  fx.Flash(p + Up * 0.2f, 1.5f * tier + 5, {c.r, c.g, c.b, 0.9f}, 0.5f);
  for (int i = 0; i < 14; i++) {
    fx.Puff(p + Up * 0.3f, "fx_glint", c, {.life = Random(0.5f, 0.9f), .vel = Disc() * 3 + Up * 2.5f, .gravity = 4});
  }
  fx.Dust(p + Down * 0.3f, 4, 1);
  feel.Shake(0.06f * tier + 0.12f);
}

// What a beaten boss leaves, one prize after the other.
void Feedback::On(const RevealEvent& e) {
  const Vec2 p = e.at;
  // Relies on the order of the enum: what stands before Prize is an opening, and the rest are
  // prizes. A new value has to go on the right side of it.
  const bool opening = e.what < RevealEvent::Prize;
  if (opening) {
    fx.VanishCorpses(p, e.half);
    // The corpses vanish even if there is no prize; the camera and the sting are kept for when
    // something follows.
    if (e.what == RevealEvent::OpensOnNothing) return;
    feel.Focus(p, e.what == RevealEvent::OpensFlawless ? 4.2f : 2.8f);
    Snd::Play("StingLevel", 0.9f, 1, 0);
    return;
  }
  const bool flawless = e.what == RevealEvent::FlawlessPrize;
  fx.Flash(p + Up * 0.6f, flawless ? 3.4f : 2.4f, flawless ? Color{1, 0.85f, 0.35f, 0.8f} : Color{1, 0.95f, 0.8f, 0.6f},
           0.6f);
  for (int i = 0; i < (flawless ? 22 : 12); i++) {
    fx.Puff(p + Vec2{Random(-0.5f, 0.5f), Random(0, 1.2f)}, "fx_glint",
            flawless ? Color{1, 0.85f, 0.3f, 1} : Color{1, 0.95f, 0.8f, 1},
            {.life = Random(0.5f, 0.9f), .vel = {Random(-1.5f, 1.5f), Random(1, 3.5f)}});
  }
  fx.Dust(p, 5, 1.1f);
  feel.Shake(flawless ? 0.3f : 0.15f);
  flawless ? Snd::Play("Legendary", 1, 1, 0.05f) : Snd::Play("Chest_open", 0.7f, 1.15f, 0.05f);
  if (!e.words.empty())
    ShowText(0, p + Up * 2.2f, e.words, {.color = {1, 0.86f, 0.4f, 1}, .size = 1.1f, .life = 2.4f, .rise = 0.6f});
}

void Feedback::On(const HourglassEvent& e) {
  // Two moments share this event: the return of the prizes, told by a banner, and before it the
  // promise, written at the place itself.
  if (e.back) {
    hud.Banner("THE HOURGLASS TURNS", "The prizes you left are back where the boss fell: take one more",
               {1, 0.85f, 0.4f, 1}, 2.6f);
    Snd::Play("StingLevel", 0.9f, 1.1f);
  } else {
    ShowText(0, e.at + Up * 1.6f, "Clear every room: the others come back",
             {.color = {1, 0.86f, 0.45f, 1}, .life = 2.2f});
  }
}

void Feedback::On(const BuyEvent&) {
  Snd::Play("Buy", 0.9f, 1, 0.03f);
}

void Feedback::On(const StableEvent&) {
  Snd::Play("Cue", 0.75f);
}

void Feedback::On(const EncounterEvent& e) {
  if (e.kind == EncounterEvent::Smith) {
    Snd::Play("HammerCock", 1, 0.6f);
    Snd::Play("CylinderClose", 0.9f, 0.7f);
    for (int i = 0; i < 10; i++) {
      fx.Puff(e.at + Up * 0.5f, "px", {1, 0.7f, 0.25f, 1},
              {.life = 0.45f,
               .vel = Disc() * 3 + Up * 2,
               .startScale = 0.7f,
               .endScale = 0.2f,
               .order = TopFxOrder,
               .gravity = 8});
    }
  } else if (e.kind == EncounterEvent::Pan) {
    Snd::Play("CoinPickup", 0.8f, 1.2f, 0.1f);
  } else if (e.kind == EncounterEvent::Armor) {
    Snd::Play("MeleeClang", 0.7f, 0.8f, 0.06f);
    Snd::Play("UiConfirm", 0.6f);
  } else if (e.kind == EncounterEvent::Monte) {
    // Makes no sound here: the painter of the game takes over from this place.
    monte.Start(e.at);
  } else {
    // Any kind not named above gets a plain confirming sound.
    Snd::Play("UiConfirm", 0.8f);
  }
}

void Feedback::On(const DoorsLockEvent&) {
  Snd::Play("Door_lock", 1, 1, 0.03f);
  feel.Shake(0.2f);
  doors.AddDust();
}

void Feedback::On(const DoorsOpenEvent&) {
  Snd::Play("Door_open", 0.8f, 1, 0.03f);
}

void Feedback::On(const RoomClearEvent&) {
  hud.SmallLine("Room cleared");
  Snd::Play("StingWin", 0.35f, 1.2f);
}

void Feedback::On(const SecretOpenEvent& e) {
  const Vec2 p = e.door;
  // The ground around the door is baked again, as it does not look the same once the wall is open.
  ground.Rebake(p, 3);
  fx.Dust(p, 14, 2.4f);
  feel.Shake(0.5f);
  hud.Toast(e.vault ? "THE VAULT" : "SECRET ROOM", {1, 0.85f, 0.4f, 1});
  Snd::Play("StingLevel", 0.8f, 1.1f);
}

void Feedback::On(const VaultEvent& e) {
  hud.ScreenFlash({1, 0.85f, 0.4f, 0.35f}, 0.5f);
  Snd::Play("Chest_open", 0.9f, 0.8f);
  Snd::Play("Coin", 0.8f, 0.9f);
  for (int i = 0; i < 26; i++) {
    fx.Puff(e.middle + Disc() * 3, "fx_glint", {1, 0.86f, 0.4f, 1},
            {.life = Random(0.5f, 1.1f), .vel = Up * Random(0.2f, 1), .order = TopFxOrder});
  }
}

void Feedback::On(const RebakeEvent& e) {
  // A small change still renews a radius of 2: an event with 0.5 gets 2, one with 3 keeps 3.
  ground.Rebake(e.middle, std::max(2.f, e.radius));
}

void Feedback::On(const CartEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  // Full up to 3.6 units from the player, half at 9.6 and silent from 15.6. It dampens the crash
  // of a cart and the stop of a boat; the other cases are as strong at any distance.
  const float loud = Clamp01(1.3f - Dist(p, w->player.pos) / 12);
  // Rings in the ground's order, spread at random within `reach` of the place and growing from 0.3
  // to `size`.
  const auto ripples = [&](int n, Vec2 at, float reach, float life, float size) {
    for (int i = 0; i < n; i++) {
      fx.Puff(at + Disc() * reach, "fx_ring", {0.8f, 0.95f, 1, 0.6f},
              {.life = life, .startScale = 0.3f, .endScale = size, .order = GroundFxOrder});
    }
  };
  switch (e.what) {
    case CartEvent::Boarded:
      Snd::Play("Cart_board", 0.8f, 1, 0.05f);
      fx.Dust(p, 4, 0.8f);
      feel.Shake(0.06f);
      break;
    case CartEvent::Crashed:
      Snd::Play("Cart_bang", 0.9f * loud);
      // Thrown from a little ahead in the direction of travel, where the cart struck, and not from
      // its middle.
      fx.Debris(p + d * 0.6f, "fx_chip", {1, 0.8f, 0.4f, 1}, 10, 3);
      feel.Shake(0.16f * loud);
      break;
    case CartEvent::Shoved:
      Snd::Play("Cart_push", 0.6f, 1, 0.08f);
      fx.Dust(p, 3, 0.7f);
      break;
    case CartEvent::Rammed:
      Snd::Play("HitThud", 0.9f, 0.8f);
      fx.Dust(p, 5, 1.2f, d);
      feel.Shake(0.14f);
      break;
    case CartEvent::BoatBoarded:
      Snd::Play("Splash", 0.7f, 0.9f, 0.05f);
      ripples(4, p, 0.6f, 0.6f, 1.6f);
      break;
    case CartEvent::BoatStopped:
      Snd::Play("HitThud", 0.5f * loud, 1.2f);
      ripples(3, p + d * 0.7f, 0.3f, 0.5f, 1.4f);
      break;
  }
}

void Feedback::On(const TravelEvent& e) {
  fx.Dust(e.at, 10, 1.6f);
  Snd::Play("Whoosh", 0.7f, 1.2f, 0.05f);
}

void Feedback::On(const SavedEvent& e) {
  hud.CampDark(e.seconds);
  fx.Flash(e.at + Up * 0.6f, 5, {0.7f, 1, 0.6f, 0.6f}, 0.5f);
}

}  // namespace Dravo::View
