/*
 * Draws everything that lies over the running game, by handing one Context of the frame to the
 * parts in a fixed order. Update does nothing until Bind has set the world, and Show(false) drops
 * it again, so the next game needs a new Bind. Map decides in the middle of Update whether the map
 * is open: parts updated before it work with the last frame's mapOpen, later ones with the new
 * value. The crosshair comes after them, as it needs that value too.
 */
#include "view/hud/GameHud.h"

#include <algorithm>

#include "engine/App.h"
#include "sim/state/WorldState.h"
#include "view/base/PostFx.h"
#include "view/hud/Places.h"

namespace Dravo::View {

using namespace UiKit;

GameHud::GameHud()
    : canvas(Engine::MakeCanvas("HUD", 10, Engine::IsTouchDevice() ? Vec2{1600, 900} : Vec2{1920, 1080})),
      sheet(canvas.root),
      vignette(Fill(sheet.Layer("Vignette"), {0.08f, 0.04f, 0.02f, 0.35f}, Art::Vignette())),
      stripLayer(sheet.SafeLayer("Passive")),
      tasks(sheet),
      vitals(sheet),
      weapons(sheet),
      surroundings(sheet),
      messages(sheet),
      gear(sheet, stripLayer),
      plan(sheet),
      cursor(Draw(sheet.Layer("Cursor"), "ui_cursor_0", {BottomLeft, {}, {}})),
      debug(Write(sheet.Layer("Debug"), "", Body(14, {1, 0.5f, 0.4f, 1}), FromTop(4, 600, 18))) {
  debug.translates = false;
  canvas.takesHits = false;
  cursor.pivot = Middle;
  cursor.color = {1, 0.97f, 0.88f, 1};
  for (Picture*& corner : corners) {
    corner = &Draw(*cursor.Parent(), "ui_sight_corner", {BottomLeft, {}, {14, 14}}, {1, 0.8f, 0.34f, 1});
    corner->pivot = Middle;
  }
  // The order counts: what comes to the front later lies over what came before, so the cursor's
  // layer is last and ends above the debug text as well.
  weapons.ReloadToFront();
  surroundings.ArrowsToFront();
  gear.TipToFront();
  messages.FlashToFront();
  cursor.Parent()->ToFront();
}

// Keeps a pointer, so the world has to live until Show(false) or the next Bind.
void GameHud::Bind(const WorldState& world) {
  w = &world;
  vitals.Bind(world);
  weapons.Bind();
  plan.Bind();
}

void GameHud::Show(bool on) {
  canvas.root.Show(on);
  if (on) return;
  // The rim and the shades belong to the whole stage, not to this canvas, so hiding the canvas
  // would leave them on the picture.
  PostFx::SetRim(0);
  Engine::TheStage().grade.shades.clear();
  w = nullptr;
  gear.Close();
  mapOpen = mapPinned = false;
  travelTo.reset();
}

// Where words appear without a board behind them. In pixels.
static std::vector<Engine::Rect> BannerPlaces(const HudParts::Context& ctx) {
  using HudParts::Part;
  std::vector<Engine::Rect> places;
  for (const Part part : {Part::Banner, Part::BannerSub, Part::Toast, Part::SmallLine}) {
    const Spot& spot = HudParts::PlaceOf(part);
    // The anchor shares out the free space around the spot. With a screen 1920 wide, a spot 600
    // wide, anchor 0.5 and no offset, low.x is 660, or 1320 pixels at a unit of 2.
    const Vec2 low = (spot.anchor * (ctx.screen - spot.size) + spot.pos) * ctx.unit;
    places.push_back({low.x, low.y, spot.size.x * ctx.unit, spot.size.y * ctx.unit});
  }
  return places;
}

void GameHud::Update(const HudFrame& frame) {
  const Engine::Screen& screen = Engine::TheScreen();
  // Cleared before the early return, so that a key never outlasts the frame that set it.
  newQuestKey.clear();
  if (!w || screen.w <= 0 || screen.h <= 0) return;
  canvas.root.Show(!frame.bossEnters);
  const float unit = canvas.Scale();
  const Vec2 size{float(screen.w), float(screen.h)};
  const HudParts::Context ctx{*w, w->player, frame, Engine::Now(), Engine::Delta(), size / unit, unit};
  sheet.FitToScreen();
  weapons.Update(ctx, mapOpen);
  PostFx::SetRim(vignette.color.a);
  vignette.Show(!PostFx::DarkensForHud());
  newQuestKey = tasks.UpdateQuest(ctx, messages, mapOpen);
  vitals.Update(ctx);
  Map(ctx);
  const bool mapLarge = mapOpen || plan.Large();  // also while a closed map still shrinks
  sheet.FadeBoards(ctx, aimHelp, mapLarge);
  tasks.UpdateLesson(ctx, mapLarge);
  gear.UpdateStrip(ctx);
  surroundings.Update(ctx);
  weapons.UpdateReload(ctx, mapLarge);
  messages.Update(ctx);
  // Starts anew from the visible boards, so no box of the last frame is left in the list.
  covered = sheet.VisibleBoards();
  for (const auto& boxes : {weapons.BadgeBoxes(), frame.controls}) {
    covered.insert(covered.end(), boxes.begin(), boxes.end());
  }
  if (frame.speech) covered.push_back(*frame.speech);
  bannerPlaces = BannerPlaces(ctx);
  tasks.UpdateBubbles(ctx, mapOpen);
  surroundings.UpdateThreats(ctx, mapLarge);
  sheet.UpdateBackdrops();

  Crosshair(ctx);
  debug.text =
      std::string(frame.god ? "GOD  " : "") + (frame.autoplay ? "AUTOPLAY  " : "") + (frame.oneShot ? "ONE-SHOT" : "");
}

// The crosshair is a ring, which each shot opens a little. Over an enemy it gives way to four corners that close around
// him.
void GameHud::Crosshair(const HudParts::Context& ctx) {
  constexpr int widths = 5, restingWidth = 2;  // pictures of the ring, from closed to open
  constexpr float closingRate = 20, widestGap = 12;
  const Vec2 at = ctx.Pointer();
  const AimHelp::Target* target =
      mapOpen ? nullptr : aimHelp.TargetAt(Engine::TheStage().camera.ToWorld(ctx.frame.pointer));
  // A kick of 0 gives picture 2 and a kick of 1 gives picture 4, the last of the five. The index
  // isn't checked, so the kick must stay within -1 and 1.
  const int width = restingWidth + RoundEven(2 * weapons.Kick(ctx.time));
  cursor.sprite = Art::Seq("ui_cursor", widths)[size_t(width)];
  if (cursor.sprite) cursor.size = Vec2{cursor.sprite->w, cursor.sprite->h} * 2;
  cursor.pos = at;

  // Goes a part of the remaining way: at 60 frames a second a third, so 12 becomes 8, then 5.3.
  // The limit of 1 keeps a frame longer than 0.05 seconds from overshooting.
  cornerGap += ((target ? 0 : widestGap) - cornerGap) * std::min(1.f, closingRate * ctx.dt);
  const Engine::Rect aimed = target ? Engine::TheStage().camera.BoxOnScreen(target->bounds) : Engine::Rect{};
  for (size_t i = 0; i < corners.size(); i++) {
    // Counts upper left, upper right, lower left, lower right. One picture serves for all four,
    // mirrored by a negative scale.
    const bool right = i % 2, low = i / 2;
    Picture& corner = *corners[i];
    corner.pos = Vec2{right ? aimed.Right() : aimed.x, low ? aimed.y : aimed.Top()} * (1 / ctx.unit) +
                 Vec2{right ? cornerGap : -cornerGap, low ? -cornerGap : cornerGap};
    corner.scale = {right ? -1.f : 1.f, low ? -1.f : 1.f};
  }

  cursor.Show(!target);
  for (Picture* corner : corners) corner->Show(target);
}

// An open window beats both the pinned and the held map. The plan is updated with the old mapOpen
// first, then zoomed and asked for a click with the new one.
void GameHud::Map(const HudParts::Context& ctx) {
  plan.Update(ctx, mapOpen);
  mapOpen = !ctx.frame.anythingOpen && (mapPinned || ctx.frame.mapHeld);
  if (mapOpen != gear.IsOpen()) mapOpen ? gear.Open(ctx) : gear.Close();
  plan.Zoom(ctx, mapOpen);
  vitals.ShowStatus(!mapOpen);
  gear.Hover(ctx);
  travelTo = plan.Picked(ctx, mapOpen);
}

void GameHud::Fired() {
  weapons.firedAt = Engine::Now();
}
void GameHud::Hurt() {
  vitals.hurtAt = Engine::Now();
  PostFx::Hit(1);
}
void GameHud::Healed() {
  vitals.healedAt = Engine::Now();
}

}  // namespace Dravo::View
