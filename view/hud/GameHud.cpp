#include "view/hud/GameHud.h"

#include "engine/App.h"
#include "sim/content/EnemyDef.h"
#include "sim/enemies/Voss.h"
#include "sim/town/TownLife.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/PostFx.h"
#include "view/hud/Places.h"

namespace Dravo::View {

const Hud::Target* Hud::TargetAt(Vec2 at) const {
  const Target* nearest = nullptr;
  float best = 0;
  for (const Target& target : targets) {
    const float far = DistSq(at, target.bounds.Centre());
    if (!target.bounds.Contains(at) || (nearest && far >= best)) continue;
    best = far, nearest = &target;
  }
  return nearest;
}

Vec2 Hud::AimPoint(Vec2 pointer) const {
  if (const Target* target = TargetAt(pointer)) {
    return target->hitCentre + Capped(pointer - target->hitCentre, target->hitRadius);
  }
  const Breakable* front = nullptr;
  for (const Breakable& thing : breakables) {
    if (thing.bounds.Contains(pointer) && (!front || thing.base.y < front->base.y)) front = &thing;
  }
  if (!front) return pointer;
  const Engine::Rect& base = front->base;
  const float margin = std::min(base.w, base.h) / 2;  // shots scatter
  return {Clamp(pointer.x, base.x + margin, base.Right() - margin), base.Centre().y};
}

using namespace UiKit;

namespace HudParts {

Vec2 Context::ToScreen(Vec2 world) const {
  return Engine::TheStage().camera.ToScreen(world) / unit;
}

bool Context::IsListening() const {
  return frame.talking || Town::Escorting(w) || VossStaged(w);
}

Engine::Rect Context::BodyOnScreen(Vec2 feet, Vec2 size) const {
  const Vec2 low = ToScreen(feet - Vec2{size.x / 2, 0.3f}), high = ToScreen(feet + Vec2{size.x / 2, size.y});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
bool Context::TouchesRider(const Engine::Rect& box) const {
  return box.Touches(BodyOnScreen(p.pos, {0.9f, 1.4f}));
}
bool Context::TouchesEnemy(const Engine::Rect& box) const {
  return std::any_of(w.enemies.begin(), w.enemies.end(), [&](const Enemy* e) {
    const float size = float(e->def->scale);
    return e->InPlay() && box.Touches(BodyOnScreen(e->pos, Vec2{0.9f, 1.65f} * size));
  });
}

float FadeWhileCovering(float alpha, bool covers, float dt) {
  constexpr float faint = 0.35f;
  return MoveTowards(alpha, covers ? faint : 1, (1 - faint) / FadeTime * dt);
}

bool Covers(const Node& node, const std::vector<Engine::Rect>& boxes) {
  const Engine::Rect here = OnScreen(node);
  return std::any_of(boxes.begin(), boxes.end(), [&](const Engine::Rect& box) { return box.Touches(here); });
}

Node& Sheet::Layer(std::string name) {
  Node& layer = all.Add(std::move(name));
  layer.Stretch();
  return layer;
}

Node& Sheet::SafeLayer(std::string name) {
  safeLayers.push_back(&Layer(std::move(name)));
  return *safeLayers.back();
}

Picture& Sheet::SoftBackdrop(Node& parent, const Spot& spot, Color color) {
  Picture& backdrop = Box(parent, spot, color);
  backdrop.sprite = Art::Glow();
  backdrops.push_back(&backdrop);
  return backdrop;
}

Picture& Sheet::SeeThrough(Picture& board, FadesOver whom) {
  boards.push_back({board, board.color.a, whom});
  return board;
}

void Sheet::FadeBoards(const Context& now, const std::vector<Engine::Rect>& everybody) {
  for (const Board& board : boards) {
    Node& finish = *board.picture.Children().front();
    const Engine::Rect box = OnScreen(board.picture);
    const float unit = 1 / now.unit;
    const bool covers = board.whom == FadesOver::Everybody
                            ? Covers(board.picture, everybody)
                            : now.TouchesEnemy({box.x * unit, box.y * unit, box.w * unit, box.h * unit});
    finish.alpha = FadeWhileCovering(finish.alpha, board.picture.Visible() && covers, now.dt);
    board.picture.color.a = board.opacity * finish.alpha;
  }
}

std::vector<Engine::Rect> Sheet::VisibleBoards() const {
  std::vector<Engine::Rect> boxes;
  for (const Board& board : boards) {
    if (board.picture.Visible()) boxes.push_back(OnScreen(board.picture));
  }
  return boxes;
}

// Where the world is graded, the grade darkens it below these backdrops, and they are not drawn.
void Sheet::ShadeWorld() const {
  Engine::Grade& grade = Engine::TheStage().grade;
  grade.shades.clear();
  const bool able = grade.on && Engine::CanGrade();
  for (Picture* backdrop : backdrops) {
    backdrop->alpha = able ? 0 : 1;
    if (!able || !backdrop->enabled || !backdrop->Visible()) continue;
    float strength = backdrop->color.a;
    for (const Node* around = backdrop->Parent(); around; around = around->Parent()) strength *= around->alpha;
    const Engine::Affine space = backdrop->ToScreen();
    const Engine::Vec2 low = space({0, 0}), high = space(backdrop->Size());
    if (strength <= 0) continue;
    grade.shades.push_back({backdrop->sprite, {low.x, low.y, high.x - low.x, high.y - low.y}, strength});
  }
}

// Places are given for a screen that keeps 24 units free at its edges.
void Sheet::FitToScreen() {
  const Vec2 rim = Edge() - Vec2{24, 24};
  const float above = UpperEdge() - 24;
  for (Node* layer : safeLayers) layer->size = {-2 * rim.x, -rim.y - above}, layer->pos.y = (rim.y - above) / 2;
}

}  // namespace HudParts

GameHud::GameHud()
    : canvas(Engine::MakeCanvas("HUD", 10, Engine::IsTouchDevice() ? Vec2{1600, 900} : Vec2{1920, 1080})),
      sheet(canvas.root),
      vignette(Fill(sheet.Layer("Vignette"), {0.08f, 0.04f, 0.02f, 0.35f}, Art::Vignette())),
      pockets(sheet.SafeLayer("Passive")),
      tasks(sheet),
      vitals(sheet),
      weapons(sheet),
      surroundings(sheet),
      messages(sheet),
      gear(sheet, pockets),
      plan(sheet),
      cursor(Draw(sheet.Layer("Cursor"), "ui_cursor_0", {BottomLeft, {}, {}})),
      debug(Write(sheet.Layer("Debug"), "", Body(14, {1, 0.5f, 0.4f, 1}), FromTop(4, 600, 18))) {
  debug.translates = false;
  canvas.takesHits = false;
  cursor.pivot = Middle;
  cursor.color = {1, 0.97f, 0.88f, 1};
  for (Picture*& corner : corners) {
    corner = &Draw(*cursor.Parent(), "ui_sight_corner", {BottomLeft, {}, {14, 14}});
    corner->pivot = Middle;
  }
  vitals.StayLit();
  weapons.ReloadOverAll();
  surroundings.ArrowsOverAll();
  gear.TipOverAll();
  messages.CoverAll();
  cursor.Parent()->ToFront();
}

void GameHud::Bind(const WorldState& world) {
  w = &world;
  vitals.Bind(world);
  weapons.Bind();
  plan.Bind();
}

void GameHud::Show(bool on) {
  canvas.root.Show(on);
  if (on) return;
  PostFx::SetRim(0);
  Engine::TheStage().grade.shades.clear();
  w = nullptr;
  gear.Close();
  mapOpen = mapHold = false;
  travelTo.reset();
}

// Where words appear without a board behind them. In pixels.
static std::vector<Engine::Rect> TitlePlaces(const HudParts::Context& now) {
  using HudParts::Part;
  std::vector<Engine::Rect> places;
  for (const Part part : {Part::Banner, Part::BannerSub, Part::Toast, Part::SmallLine}) {
    const Spot& spot = HudParts::PlaceOf(part);
    const Vec2 low = (Vec2(spot.anchor) * (now.screen - spot.size) + spot.pos) * now.unit;
    places.push_back({low.x, low.y, spot.size.x * now.unit, spot.size.y * now.unit});
  }
  return places;
}

static Engine::Rect TargetBox(const HudParts::Context& now, const Hud::Target& target) {
  const Engine::Rect box = Engine::TheStage().camera.BoxOnScreen(target.bounds);
  return {box.x / now.unit, box.y / now.unit, box.w / now.unit, box.h / now.unit};
}

void GameHud::Update(const HudFrame& frame) {
  const Engine::Screen& screen = Engine::TheScreen();
  announcedQuest.clear();
  if (!w || screen.w <= 0 || screen.h <= 0) return;
  canvas.root.Show(!frame.bossEnters);
  const float unit = canvas.Scale();
  const Vec2 size{float(screen.w), float(screen.h)};
  const HudParts::Context now{*w, w->player, frame, Engine::Now(), Engine::Delta(), size / unit, unit};
  sheet.FitToScreen();
  weapons.Update(now, gear.IsOpen());
  CollectKeepVisible(now);
  vignette.Show(!PostFx::SetRim(vignette.color.a));
  announcedQuest = tasks.UpdateQuest(now, messages, gear.IsOpen());
  vitals.Update(now);
  Map(now);
  const bool large = gear.IsOpen() || plan.Large();
  tasks.UpdateLesson(now, large);
  gear.UpdateStrip(now);
  surroundings.Update(now);
  const Target* aimed = mapOpen ? nullptr : TargetAt(Engine::TheStage().camera.ToWorld(frame.pointer));
  std::vector<Engine::Rect> foes;
  for (const Target& target : targets) foes.push_back(TargetBox(now, target));
  weapons.UpdateReload(now, aimed ? TargetBox(now, *aimed) : std::optional<Engine::Rect>(), foes, large);
  messages.Update(now);
  covered = sheet.VisibleBoards();
  for (const auto& boxes : {weapons.BadgeBoxes(), frame.covered}) {
    covered.insert(covered.end(), boxes.begin(), boxes.end());
  }
  titles = TitlePlaces(now);
  announced = messages.WordBoxes();
  Spacing free({0, 0, now.screen.x, now.screen.y});
  const auto take = [&](const std::vector<Engine::Rect>& boxes) {
    for (const Engine::Rect& box : boxes) free.Take({box.x / unit, box.y / unit, box.w / unit, box.h / unit});
  };
  take(covered);
  tasks.UpdateBubbles(now, free, announced, gear.IsOpen());
  take(announced);
  surroundings.UpdateThreats(now, free, large);
  for (const Engine::Rect& bubble : tasks.BubbleBoxes()) keepVisible.push_back(bubble);
  sheet.FadeBoards(now, keepVisible);
  // Controls let words through. Boards do not: two texts would mix.
  for (const Engine::Rect& box : wordsInWorld) {
    keepVisible.push_back(Engine::TheStage().camera.BoxOnScreen(box));
  }
  sheet.ShadeWorld();

  Crosshair(now);
  debug.text =
      std::string(frame.god ? "GOD  " : "") + (frame.bot ? "AUTOPLAY  " : "") + (frame.oneShot ? "ONE-SHOT" : "");
}

// The rider, his enemies and what there is to go to, but not what a roof hides. In town nothing is urgent, and boards
// stay as they are.
void GameHud::CollectKeepVisible(const HudParts::Context& now) {
  constexpr Vec2 person{0.9f, 1.3f}, horse{2.4f, 1.6f};
  keepVisible.clear();
  if (w->run.town || mapOpen) return;
  const bool inside = w->InHut(w->player.pos);
  const auto add = [&](const Ent& e, Vec2 size) {
    const int room = w->map->RoomAt(e.pos);
    if (w->InHut(e.pos) != inside || (room >= 0 && !w->map->rooms[size_t(room)].visited)) return;
    const Engine::Rect box = now.BodyOnScreen(e.pos, size);
    keepVisible.push_back({box.x * now.unit, box.y * now.unit, box.w * now.unit, box.h * now.unit});
  };
  add(w->player, person);
  for (const Enemy* e : w->enemies) {
    if (e->InPlay()) add(*e, e->def->boss ? Vec2{2, 3.1f} : Vec2{0.9f, 1.65f} * float(e->def->scale));
  }
  for (const Chest* chest : w->chests) {
    if (!chest->opened) add(*chest, person);
  }
  for (const Pickup* item : w->pickups) add(*item, person);
  for (const Npc* npc : w->npcs) add(*npc, npc->kind == Interact::Stable ? horse : person);
}

// Whether a corner of the crosshair lies on the rider, or on an enemy other than its target.
bool GameHud::CoversAnother(const HudParts::Context& now, const Picture& corner, const Target& target) const {
  const Vec2 low = corner.pos - corner.size * 0.5f;
  const Engine::Rect box{low.x, low.y, corner.size.x, corner.size.y};
  return now.TouchesRider(box) || std::any_of(targets.begin(), targets.end(), [&](auto& other) {
           return &other != &target && TargetBox(now, other).Touches(box);
         });
}

// The crosshair is a ring, which each shot opens a little. Over an enemy four corners close around him instead.
void GameHud::Crosshair(const HudParts::Context& now) {
  constexpr int widths = 5;  // pictures of the ring, from closed to open
  constexpr float restingWidth = 2, closingRate = 20, widestGap = 12;
  constexpr Color gold{1, 0.8f, 0.34f, 1};
  const Vec2 at = now.Pointer();
  const Target* target = mapOpen ? nullptr : TargetAt(Engine::TheStage().camera.ToWorld(now.frame.pointer));
  const float closing = std::min(1.f, closingRate * now.dt);
  ringWidth = target ? 0 : ringWidth + ((mapOpen ? 0 : restingWidth) - ringWidth) * closing;
  const int frame = Clamp(RoundEven(ringWidth + 2 * weapons.Kick(now.time)), 0, widths - 1);
  cursor.sprite = Art::Seq("ui_cursor", widths)[size_t(frame)];
  if (cursor.sprite) cursor.size = Vec2{cursor.sprite->w, cursor.sprite->h} * 2;
  cursor.pos = at;

  cornerGap += ((target ? 0 : widestGap) - cornerGap) * closing;
  const Engine::Rect aimed = target ? TargetBox(now, *target) : Engine::Rect{};
  for (size_t i = 0; i < corners.size(); i++) {
    const bool right = i % 2, low = i / 2;
    Picture& corner = *corners[i];
    corner.pos = {right ? aimed.Right() + cornerGap : aimed.x - cornerGap,
                  low ? aimed.y - cornerGap : aimed.Top() + cornerGap};
    corner.scale = {right ? -1.f : 1.f, low ? -1.f : 1.f};
    corner.color =
        gold.Fade(HudParts::FadeWhileCovering(corner.color.a, target && CoversAnother(now, corner, *target), now.dt));
  }

  // Whoever reads has an ordinary pointer.
  cursor.Show(!now.frame.talking && !target);
  for (Picture* corner : corners) corner->Show(!now.frame.talking && target);
}

void GameHud::Map(const HudParts::Context& now) {
  plan.Update(now, gear.IsOpen());
  mapOpen = !now.frame.paused && !now.frame.bossEnters && (mapHold || now.frame.mapHeld);
  if (mapOpen != gear.IsOpen()) mapOpen ? gear.Open(now) : gear.Close();
  plan.Zoom(now, mapOpen);
  vitals.ShowStatus(!mapOpen);
  gear.Hover(now);
  travelTo = plan.Picked(now, mapOpen);
  riderOnMap = plan.RiderOnScreen();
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
