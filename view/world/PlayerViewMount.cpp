/*
 * Shows the animal that the player rides, that is coming to him or that runs off without him, and
 * marks the prey of the bull in the grey rodeo picture. Each frame SyncMount reads the kind from
 * the player's state, turns the animal, picks its pictures, draws it and then fits the player to
 * it. The steps share `mount` and depend on their order: picking the pictures may change the view,
 * which the drawing then uses, and the player's shadow follows the item just drawn. SyncRodeo
 * works apart from these steps.
 */
#include "engine/App.h"
#include "sim/player/Utilities.h"
#include "sim/progress/Growth.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "view/base/PostFx.h"
#include "view/base/Snd.h"
#include "view/world/GunGrips.h"
#include "view/world/Huts.h"
#include "view/world/PlayerView.h"

// The horse or the bull under the player.
namespace Dravo::View {

namespace {

// How high he sits: from the side, the front and the back.
constexpr float HorseSeat[] = {0.6f, 0.72f, 0.62f}, BullSeat[] = {0.44f, 0.4f, 0.38f};

// The names stand in order of preference; the result is null if no strip is found.
const Art::Frames* FirstFound(std::initializer_list<std::pair<std::string, int>> names) {
  for (const auto& [name, count] : names) {
    if (const Art::Frames* frames = Art::SeqOpt(name, count)) return frames;
  }
  return nullptr;
}

const Art::Frames* Running(const std::string& coat) {
  return FirstFound({{"horse_r_" + coat, 15}, {"horse_big_run", 15}, {"horse_ride", 15}});
}

}  // namespace

// The seat tables are indexed by mount.view, so they must keep the order Side, Front, Back. The
// kind is worked out afresh here, but the view is the one that SyncMount left last.
float PlayerView::MountLift() const {
  switch (MountKind()) {
    case Mount::Bull:
      return BullSeat[mount.view] + std::abs(Wave(time, 34)) * 0.05f + std::max(0.f, Wave(time, 13)) * 0.16f;
    case Mount::Horse:
      return HorseSeat[mount.view] + (LengthSq(w->player.vel) > 1 ? std::abs(Wave(time, 15)) * 0.06f : 0);
    default:
      return 0;
  }
}

// Left to itself, the animal runs off.
void PlayerView::LetMountRun(const Art::Frames* run) {
  // mount.kind still has to hold the old animal here, which is why SyncMount overwrites it only
  // after this call. One that was still arriving just vanishes.
  if ((mount.kind == Mount::Horse || mount.kind == Mount::Bull) && mount.item.sprite && !w->playerDead) {
    // Standing strips have 4 pictures and running ones 12 or 15, so the length tells whether the
    // last strip can be used for the run. If not, `run` serves, or else the single last picture.
    const bool ran = mount.frames && mount.frames->size() > 4;
    const Art::Frames once = ran ? *mount.frames : run ? *run : Art::Frames{mount.item.sprite};
    Art::Frames twice = once;
    twice.insert(twice.end(), once.begin(), once.end());
    Effects::Fx& f = fx.New(mount.item.pos, twice, 0.9f, mount.item.order);
    f.item.flipX = mount.item.flipX;
    f.vel = mount.view == Mount::Front  ? Vec2{0, -13}
            : mount.view == Mount::Back ? Vec2{0, 13}
                                        : Vec2{13 * mount.side, 0};
    f.startColor = mount.item.color;
    f.endColor = f.startColor.Fade(0);
  }
  mount.view = Mount::Side;
  // With the sprite gone, the same animal cannot run off twice.
  mount.item.sprite = nullptr;
}

int PlayerView::MountKind() const {
  const Player& p = w->player;
  // The order of these tests is the precedence: cart, boat and death rule out any animal, and the
  // bull goes before the horse if both times are running.
  if (p.cart || p.boat || w->playerDead) return Mount::None;
  if (p.rodeoT > 0) return Mount::Bull;
  if (p.horseT > 0) return Mount::Horse;
  return p.horseWait > 0 ? Mount::Arriving : Mount::None;
}

void PlayerView::SyncMount(Person& a, Vec2 feet, float dt) {
  const int kind = MountKind();
  const std::string coat(Town::Coat(w->run.services));
  if (kind == Mount::None && mount.kind != Mount::None) LetMountRun(Running(coat));
  mount.kind = kind;
  if (kind == Mount::None) return;
  mount.moving = mount.kind == Mount::Horse  ? LengthSq(w->player.vel) > 1 && !frozen
                 : mount.kind == Mount::Bull ? w->entranceT <= 0
                                             : true;
  TurnMount();
  const MountLook look = LookOfMount(coat);
  // Without pictures the player is not fitted to the animal either, though the kind is already
  // noted.
  if (!look.frames) return;
  // Kept for LetMountRun, which goes on with this strip once the ride is over.
  mount.frames = look.frames;
  mount.order = Huts::ClearOfFront(*w, feet, Order(feet.y, 0));
  DrawMount(look, feet);
  MountDust(dt);
  if (mount.kind == Mount::Arriving) return;
  PosePlayer(a);
  HoofBeats(dt);
}

void PlayerView::TurnMount() {
  const Player& p = w->player;
  const Vec2 dir = mount.kind == Mount::Bull ? p.rodeoDir : LengthSq(p.vel) > 1 ? p.vel : p.aim;
  // When he moves almost straight up or down, the animal keeps its last side instead of flickering
  // between both.
  if (std::abs(dir.x) > 0.15f) mount.side = dir.x < 0 ? -1 : 1;
  if (mount.kind == Mount::Arriving) {
    mount.view = Mount::Side;
  } else if (mount.moving) {
    // The two limits stop the view from flipping back and forth on a diagonal. With dir {1, 1}, an
    // animal seen from the side stays so, as 1 is not above 1.5, and one seen from the front or
    // back stays so too, as 1 is above 0.75.
    const bool steep = std::abs(dir.y) > std::abs(dir.x) * (mount.view != Mount::Side ? 0.75f : 1.5f);
    mount.view = !steep ? Mount::Side : dir.y < 0 ? Mount::Front : Mount::Back;
  }
}

// From the front and the back only where there are pictures of it; else from the side.
PlayerView::MountLook PlayerView::LookOfMount(const std::string& coat) {
  const bool bull = mount.kind == Mount::Bull;
  MountLook look;
  if (mount.view != Mount::Side) {
    const std::string end = (mount.view == Mount::Front ? "f_" : "b_") + coat;
    look.frames = bull ? Art::SeqOpt(mount.view == Mount::Front ? "an_bison_front_ride" : "an_bison_back_ride", 12)
                  : mount.moving ? Art::SeqOpt("horse_r" + end, 15)
                                 : Art::SeqOpt("horse_c" + end, 4);
    if (mount.view == Mount::Back) {
      look.overPlayer = bull           ? Art::SeqOpt("an_bison_back_ride_over", 12)
                        : mount.moving ? Art::SeqOpt("horse_rbo_" + coat, 15)
                                       : Art::SeqOpt("horse_cbo_" + coat, 4);
    }
    // The view itself goes back to Side, so that seat height, flip and shadow fit the picture that
    // is used instead.
    if (!look.frames) mount.view = Mount::Side;
  }
  if (!look.frames && bull) look.frames = Art::SeqOpt("an_bison_side_run", 12);
  if (!look.frames && !bull && !mount.moving) look.frames = FirstFound({{"horse_c_" + coat, 4}, {"horse_big_idle", 4}});
  // The last resort for all, even a standing horse or a bull; it can still be null, which
  // SyncMount checks.
  if (!look.frames) look.frames = Running(coat);
  return look;
}

void PlayerView::DrawMount(const MountLook& look, Vec2 feet) {
  const Player& p = w->player;
  const bool arrives = mount.kind == Mount::Arriving;
  const int beat = mount.kind == Mount::Bull ? Beat(time, 34) : mount.moving ? Art::Gallop(time, 30) : Beat(time, 2.5);
  // An arriving animal starts 11 units behind his back and closes in as horseWait runs down: when
  // he aims right with half the wait left, it is 5.5 units to his left.
  const float from = arrives ? (p.aim.x < 0 ? 1 : -1) * 11 * p.horseWait / HorseArrives : 0;
  // With a part to go over him, the animal lies at -6, the player at -3 and that part at 0, so he
  // sits between the two. Without it the animal is at 0 and covers his legs.
  Show(mount.item, (*look.frames)[size_t(beat) % look.frames->size()], feet + Vec2{from, -0.2f},
       mount.order - (look.overPlayer ? 6 : 0));
  mount.item.flipX = mount.view == Mount::Side && (arrives ? p.aim.x < 0 : mount.side < 0);
  scene->Draw(mount.item);
  if (!look.overPlayer) return;
  SpriteItem hind = mount.item;
  // Uses the same beat as the animal below, so that both parts stay in step.
  hind.sprite = (*look.overPlayer)[size_t(beat) % look.overPlayer->size()];
  hind.order += 6;
  scene->Draw(hind);
}

void PlayerView::MountDust(float dt) {
  if (!mount.moving || frozen || !Often(26, dt)) return;
  const Vec2 behind = mount.view == Mount::Front ? Up : mount.view == Mount::Back ? Down : Vec2{-mount.side, 0};
  fx.Dust(mount.item.pos + behind * 0.7f + Up * 0.15f, 1, mount.kind == Mount::Bull ? 1.3f : 0.9f, behind * 1.5f);
}

// The animal lies over the player's legs; what is held lies over both.
void PlayerView::PosePlayer(Person& a) {
  a.shadow.on = true;
  a.shadow.pos = mount.item.pos + Up * 0.1f;
  a.shadow.scale = mount.view != Mount::Side ? Vec2{1.5f, 2.8f} : Vec2{2.4f, 2.4f};
  a.shadow.color = {};
  if (mount.kind == Mount::Bull) a.body.angle = 13 * Wave(time, 13);
  a.body.order = mount.order - 3;
  // Held behind him, things lie 5 below mount.order, which is still above an animal drawn at -6.
  MoveHeld(a, HeldBehind(w->player.aim) ? a.body.order - 2 : mount.order + 3);
}

void PlayerView::HoofBeats(float dt) {
  if (!mount.moving || frozen) return;
  mount.hoofT -= dt;
  if (mount.hoofT > 0) return;
  const bool bull = mount.kind == Mount::Bull;
  mount.hoofT = bull ? 0.09f : 0.14f;
  Snd::Play(StepSound(), bull ? 0.34f : 0.26f, bull ? 0.6f : 0.8f, 0.12f);
}

// Everything is grey while the bull runs, but for the enemy that it is after.
void PlayerView::SyncRodeo() {
  const Player& p = w->player;
  const bool riding = p.rodeoT > 0 && !w->playerDead;
  // Called in every frame, also with false, which ends the grey once the ride is over or he is
  // dead.
  PostFx::Rodeo(riding);
  const Figure* hunted = riding && p.bullAt ? FindVisible(p.bullAt->id) : nullptr;
  if (rodeoMark) rodeoMark->Show(hunted);
  if (!hunted) return;

  // The canvas is made once, at the first hunt, and is shared by all objects of this class,
  // whereas rodeoMark belongs to one.
  static Engine::Canvas& canvas = Engine::MakeCanvas("Rodeo", 5);
  if (!rodeoMark) {
    rodeoMark = &canvas.root.Add<Engine::Picture>("Target");
    rodeoMark->SetAnchor({0, 0});
    rodeoMark->flashColor = {1, 0.06f, 0.03f, 1};
  }
  const SpriteItem body = Body(*hunted);
  const Engine::Camera& camera = Engine::TheStage().camera;
  // Canvas units for one unit of the world: a screen 1080 high, a halfHeight of 6 and a canvas
  // scale of 2 give 1080 / 12 / 2 = 45.
  const float unit = float(Engine::TheScreen().h) / (2 * camera.halfHeight) / std::max(canvas.Scale(), 0.01f);
  const Vec2 at = camera.ToScreen(body.pos);
  rodeoMark->sprite = body.sprite;
  // The sprite's pivot is in pixels, while the mark takes it as a share of the picture's size.
  rodeoMark->pivot = {body.sprite->pivot.x / body.sprite->w, body.sprite->pivot.y / body.sprite->h};
  rodeoMark->size = {unit * body.sprite->Size().x, unit * body.sprite->Size().y};
  rodeoMark->pos = {at.x / canvas.Scale(), at.y / canvas.Scale()};
  rodeoMark->angle = body.angle;
  // A flip becomes a negative width, so the mark covers the enemy exactly as it is drawn.
  rodeoMark->scale = {body.scale.x * (body.flipX ? -1.f : 1.f), body.scale.y};
  rodeoMark->flash = 0.8f + 0.16f * Wave(time, 16);
}

}  // namespace Dravo::View
