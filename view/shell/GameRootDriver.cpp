#include "view/shell/GameRoot.h"

#include <utility>

#include "engine/Input.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/town/Scenes.h"
#include "sim/world/World.h"
#include "view/base/Bindings.h"
#include "view/base/Touch.h"

namespace Dravo::View {

using Engine::Key;
using Engine::PadButton;

namespace {

constexpr float UntilHePauses = 1e6f;  // seconds of grace time: only a pause in the player's presses ends it
constexpr float TalkPace = 1.5f;       // seconds: the longest pause between two presses of a player who skips a talk
constexpr float MaxFrameTime = 0.1f;   // after a longer frame the game slows down instead of catching up
constexpr float DeathTime = 2.1f;      // seconds from the death of the player to the last page
// The screen closes to a hole around the dead player: its radius in heights of the screen, and the seconds it takes.
constexpr float DeathIris = 0.42f, DeathIrisTime = 1.2f;
constexpr float LeftDeadZoneSq = 0.04f, RightDeadZoneSq = 0.1f;  // squares of a stick's push that is too small to count

}  // namespace

Engine::InputOwner GameRoot::CurrentOwner() const {
  using Engine::InputOwner;
  if (unlocks->open) {
    return {.id = Unlocks, .revision = unlocks->revision, .kind = InputOwner::Dialogue, .deafFor = unlocks->deafFor};
  }
  if (devPanel->open) return {.id = Developer, .kind = InputOwner::Menu};
  if (const Page* page = pages->Top()) {
    InputOwner owner{.id = FirstPage + page->pageId,
                     .revision = page->revision,
                     .kind = page->layoutKnown ? InputOwner::Menu : InputOwner::Page};
    // A player who is still skipping the talk must not press a button of the page that opened after it.
    if (page->followsTalk && page->revision == 0) owner.graceTime = UntilHePauses, owner.repeatGap = TalkPace;
    return owner;
  }
  if (state != State::Play) return {.id = Nobody};
  if (hud->mapOpen) return {.id = Map, .kind = InputOwner::Menu};
  if (talk->open) {
    return {.id = Talker,
            .revision = talk->revision,
            .kind = InputOwner::Dialogue,
            .deafFor = TalkBox::DeafFor,
            .graceTime = 0};
  }
  // Once the card takes a press, its revision changes: a player who has been hammering a key since before is ignored
  // for a moment, as on a page.
  if (shown.cardUnread) return {.id = Card, .revision = BossCardTakesPress()};
  return {.id = Playing, .kind = InputOwner::Play};
}

// Runs as many ticks as fit into the frame; then handles the player's death or the end of the floor, if it has come.
void GameRoot::AdvanceWorld(float dt) {
  if (OwnerId() == Playing && !testInput && !autoplay) LatchPresses();
  float simTime = hud->mapOpen ? 0 : dt;
  if (shown.feel.hitStop > 0) {
    shown.feel.hitStop -= dt;
    simTime = 0;
  }
  const float speed = autoplay ? autoSpeed : 1;
  session.acc += std::min(simTime * shown.feel.Pace() * speed, MaxFrameTime * speed);
  shown.feel.slowMoT -= dt;
  while (session.acc >= World::DT) {
    session.acc -= World::DT;
    if (!Tick()) return;
    // An open page stops the world, and so does a talk or an announcement.
    if (!pages->Empty() || talk->open || unlocks->open) {
      session.acc = 0;  // the rest of this frame's time is dropped, not simulated when the page closes
      break;
    }
    if (world->playerDead || world->floorDone) break;
  }

  if (world->playerDead) {
    if (session.untilLastPage < 0) {
      EndRun(/*victory=*/false);
      session.untilLastPage = DeathTime;
      Iris(DeathIris, DeathIrisTime, Engine::TheStage().camera.ToView(world->player.pos + Up * 0.4f));
    }
    session.untilLastPage -= dt;
    if (session.untilLastPage <= 0) ShowEnd(/*victory=*/false);
  } else if (world->floorDone) {
    FloorDone();
  }
}

// One tick of the world. Returns false if an event has replaced the world.
bool GameRoot::Tick() {
  InputState input = testInput ? testInput(*world) : autoplay ? session.bot->Think() : TakeInput();
  input.readsCard = shown.cardUnread;
  world->god = god;
  world->oneShot = oneShot;
  const bool escorted = Town::Escorting(*world);
  world->Tick(input);
  // Stores that the sheriff's tour is over, or he would repeat it after a restart.
  saveProgressSoon |= escorted && !Town::Escorting(*world);
  // Handling the events of this tick may add new ones, which belong to the next.
  std::vector<SimEvent> events;
  events.swap(world->events);
  const uint32_t serial = world->serial;
  for (const SimEvent& e : events) {
    HandleEvent(e);
    if (!world || world->serial != serial) return false;
  }
  return true;
}

// A press in a frame without a tick still reaches the next tick.
void GameRoot::LatchPresses() {
  const Engine::Mouse mouse = Engine::TheMouse();
  session.latched.firePressed |= mouse.leftPressed || Bindings::Fire.Pressed();
  session.latched.dodge |= mouse.rightPressed || Bindings::Roll.Pressed() || Engine::Pressed(PadButton::LeftTrigger);
  session.latched.reload |= Bindings::Reload.Pressed();
  session.latched.dynamite |= Bindings::Dynamite.Pressed();
  session.latched.utility |= Bindings::Utility.Pressed();
  session.latched.interact |= Bindings::Interact.Pressed();
  session.latched.next |= mouse.scroll < 0 || Engine::Pressed(PadButton::Right);
  session.latched.prev |= mouse.scroll > 0 || Engine::Pressed(PadButton::Left);
  for (int i = 1; i <= 9; i++) {
    if (Engine::Pressed(Key(int(Key::Digit0) + i))) session.latched.slot = i;
  }
  if (touchPad) LatchTouchPresses();
}

bool GameRoot::PadAims() {
  const Engine::Gamepad& pad = Engine::TheGamepad();
  return pad.present && LengthSq(pad.right) > RightDeadZoneSq;
}

// Clears the latched presses: after this tick the input may belong to something else.
InputState GameRoot::TakeInput() {
  const auto held = [](Key a, Key b) { return Engine::Held(a) || Engine::Held(b) ? 1.f : 0.f; };
  const Engine::Mouse mouse = Engine::TheMouse();
  const Engine::Gamepad& pad = Engine::TheGamepad();
  const Player& p = world->player;

  InputState input = std::exchange(session.latched, {});
  input.move = {held(Key::D, Key::Right) - held(Key::A, Key::Left), held(Key::W, Key::Up) - held(Key::S, Key::Down)};
  const Vec2 left = pad.left;
  if (pad.present && LengthSq(left) > LeftDeadZoneSq) input.move = left;
  if (LengthSq(input.move) > 1) input.move = Normalized(input.move);  // doors in town read `move.y` alone

  const Vec2 hand = p.Hand();
  if (PadAims() || pad.inUse || !mouse.present) {
    const Vec2 dir = PadAims() ? hud->aimHelp.AimDir(hand, Normalized(pad.right)) : p.aim;
    input.aimPoint = hand + dir * PadAimDistance();
  } else {
    input.aimPoint = hud->aimHelp.AimPoint(Engine::TheStage().camera.ToWorld(mouse.pos));
  }
  // A press that is already over still fires.
  input.fire = input.firePressed || mouse.leftHeldByOwner || Engine::HeldByOwner(Bindings::Fire.button);
  if (Touch::InUse()) AddTouchInput(input);
  session.quickShot = false;  // a tap while the gamepad plays must not fire later
  return input;
}

}  // namespace Dravo::View
