// How well heroes, enemies and shots stand out from the ground of each place, in its own light and grade: the share of
// their pixels that differ clearly from the ground around them.
//   measure_contrast [RUNS [FOLDER for pictures of what was measured]]
// Rooms differ, and so do the figures of a single run: by up to eight points. Compare over ten.
// Needs the game's pack: run it from the root of the repository after a build.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Scene.h"
#include "sim/combat/Firing.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Missile.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Setup.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "view/hud/Hud.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {
struct Peek {
  WorldView& view;
  SpriteItem Body(int id) const { return View::Body(*view.frame.figures.Find(id)); }
};
}  // namespace Dravo::View

namespace {

using namespace Dravo::View;

constexpr int Width = 1920, Height = 1080;  // two pixels of the screen for each that was painted
constexpr float Clear = 20;                 // distance in Lab from which two colours are clearly different
constexpr float Enough = 2 / 3.f;           // share of a figure's pixels that should be clear
constexpr int Rooms = 3;                    // looked at in each place, and the boss's ground

// A colour as the eye compares them: lightness, green to red, blue to yellow.
struct Lab {
  float l = 0, a = 0, b = 0;
  float From(const Lab& o) const { return std::hypot(l - o.l, a - o.a, b - o.b); }
};

Lab LabOf(Engine::Rgba c) {
  static const std::array<float, 256> linear = [] {
    std::array<float, 256> all{};
    for (size_t i = 0; i < 256; i++) {
      const float v = float(i) / 255;
      all[i] = v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f);
    }
    return all;
  }();
  const float r = linear[c.r], g = linear[c.g], b = linear[c.b];
  const auto f = [](float t) { return t > 0.008856f ? std::cbrt(t) : 7.787f * t + 16 / 116.f; };
  const float x = f((0.4124f * r + 0.3576f * g + 0.1805f * b) / 0.9505f),
              y = f(0.2126f * r + 0.7152f * g + 0.0722f * b), z = f((0.0193f * r + 0.1192f * g + 0.9505f * b) / 1.089f);
  return {116 * y - 16, 500 * (x - y), 200 * (y - z)};
}

// The median of each channel.
Lab MedianColor(std::vector<Lab>& all) {
  Lab middle;
  for (float Lab::*part : {&Lab::l, &Lab::a, &Lab::b}) {
    const auto half = all.begin() + long(all.size() / 2);
    std::nth_element(all.begin(), half, all.end(), [part](const Lab& p, const Lab& q) { return p.*part < q.*part; });
    middle.*part = (*half).*part;
  }
  return middle;
}

// Of one figure over one kind of ground.
enum Kind { Players, Enemies, Missiles, Strangers };
struct Sum {
  Kind kind = Players;
  int count = 0;
  float apart = 0;
};

struct Scenes : GameRoot {
  static constexpr const char* Stops[] = {"desert", "town",   "forest", "plantation", "city",
                                          "mine",   "canyon", "bayou",  "fort"};
  enum Step { Settle, Bare, Full };
  std::string folder;
  int rides = 1, stop = -1, room = 0, frame = 0, taken = 0;
  size_t looks = 0;  // at this room
  Step step = Settle;
  size_t next = 0;
  std::vector<Vec2> spots;
  std::vector<std::pair<std::string, int>> shown;  // name and id
  Engine::Image bare;
  std::map<std::string, std::array<Sum, std::size(Stops)>> sums;

  void Frame() override {
    if (stop < 0) {
      Engine::SetWindow(Width, Height, false);  // whatever the player's settings say
      NextStop();
    }
    if (step == Settle) {
      GameRoot::Frame();
      if (++frame < 30) return;
      hud->Show(false);
      world->props.clear();
      world->pickups.clear();
      FindSpots();
      next = 0, frame = 0, step = Bare;
    } else if (step == Bare && frame++ > 0) {
      bare = Engine::Capture();
      step = Full;
    } else if (step == Full) {
      Measure();
      Clean();
      if (++looks < Content::Heroes.size() && next >= Everybody()) next = 0;  // until every hero has been here
      if (next >= Everybody()) {
        if (++room <= Rooms) {
          Enter();
        } else if (!NextStop()) {
          Report();
          return Engine::Quit();
        }
        return GameRoot::Frame();
      }
    }
    Clean();
    if (step == Full) Fill();
    view->Sync(0.2f);  // shots are out of the flash
  }

  bool NextStop() {
    if (++stop == int(std::size(Stops))) {
      if (--rides == 0) return false;
      stop = 0;
      ++*firstRun.seed;
      NewRun(firstRun);
    }
    NewFloor(*world, world->run.floor, Stops[stop]);
    EnterFloor();
    room = 0;
    Enter();
    return true;
  }

  void Enter() {
    std::vector<Room*> fights;
    for (Room& r : world->map->rooms) {
      if (r.type == RoomType::Combat) fights.push_back(&r);
    }
    Room& here = room < Rooms ? *fights[size_t(room) % fights.size()] : world->map->rooms[size_t(world->map->bossRoom)];
    here.cleared = true;  // the boss stays away
    world->player.pos = world->ClosestFree(here.center, 0.35f);
    step = Settle, frame = 0, looks = 0;
  }

  void Clean() {
    world->enemies.clear();
    world->bullets.clear();
    world->boss = nullptr;
    shown.clear();
  }

  // Open floor around the player.
  void FindSpots() {
    spots.clear();
    for (int i = 0; i < 9 * 3; i++) {
      const Vec2 at = world->player.pos + Vec2{float(i % 9 - 4) * 2, float(i / 9 - 1) * 3};
      bool open = i != 13;
      for (int k = 0; k < 9; k++) {
        open &= world->map->Get(FloorInt(at.x) + k % 3 - 1, FloorInt(at.y) + k / 3 - 1) == Dravo::Sim::Tile::Floor;
      }
      if (open) spots.push_back(at);
    }
  }

  struct Shot {
    const char* name;
    Missile kind;
    bool theirs;
  };
  static constexpr Shot Shots[] = {{"our bullet", Missile::Bullet, false}, {"their bullet", Missile::Bullet, true},
                                   {"our arrow", Missile::Arrow, false},   {"their venom", Missile::Venom, true},
                                   {"their card", Missile::Card, true},    {"their bola", Missile::Bola, true},
                                   {"their knife", Missile::Knife, true}};
  static size_t Everybody() { return Content::Enemies.size() + std::size(Shots); }

  void Fill() {
    Player& p = world->player;
    const HeroDef& hero = Content::Heroes[size_t(taken++) % Content::Heroes.size()];
    p.hero = &hero, p.aim = {0, -1}, p.iframes = p.flash = 0;
    shown.emplace_back(hero.name, p.id);
    for (const Vec2 at : spots) {
      if (next >= Everybody()) break;
      const size_t i = next++;
      if (i < std::size(Shots)) {
        const auto& [name, kind, theirs] = Shots[i];
        Bullet* b = FireBullet(*world, at, {1, 0}, 10, 1, theirs, 9);
        b->missile = kind;
        shown.emplace_back(name, b->id);
        sums[shown.back().first][size_t(stop)].kind = Missiles;
        continue;
      }
      const EnemyDef& def = Content::Enemies[i - std::size(Shots)];
      if (def.boss && int(std::abs(at.x - p.pos.x) + 0.5f) % 4) {  // it needs more room
        next--;
        continue;
      }
      Enemy* e = SpawnEnemy(*world, def, at, -1, 0);
      if (!e) continue;
      e->spawnT = e->hp = 0, e->aim = {0, -1};  // without a bar over it
      shown.emplace_back(def.name, e->id);
      const Dravo::Sim::BiomeDef& here = world->CurBiome();
      const bool met = std::find(here.enemies.begin(), here.enemies.end(), def.id) != here.enemies.end() ||
                       here.boss == def.id || here.boss2 == def.id || def.id.starts_with("hunter");
      sums[def.name][size_t(stop)].kind = met ? Enemies : Strangers;
    }
    if (shown.size() == 1) next++;  // there is no room for it here
  }

  void Measure() {
    const Engine::Image now = Engine::Capture();
    for (const auto& [name, id] : shown) Measure(now, name, Peek{*view}.Body(id));
    if (!folder.empty()) {
      Engine::SavePng(now, folder + "/" + Stops[stop] + "_" + std::to_string(taken) + ".png");
    }
  }

  void Measure(const Engine::Image& now, const std::string& name, const SpriteItem& body) {
    if (!body.sprite || !body.sprite->Visible()) return;
    Sum& sum = sums[name][size_t(stop)];
    const Sprite& sprite = *body.sprite;
    const std::vector<Engine::Rgba> pixels = Engine::ReadPixels(sprite);
    const Vec2 scale = body.scale;
    const auto painted = [&](int x, int y) {  // at a pixel of the screen
      const Vec2 at = Engine::TheStage().camera.ToWorld({float(x) + 0.5f, float(Height - y) - 0.5f}) - body.pos;
      const Vec2 to{at.x / scale.x * (body.flipX ? -1.f : 1.f), at.y / scale.y};
      const int px = FloorInt(sprite.pivot.x + to.x * sprite.perUnit),
                py = FloorInt(sprite.pivot.y + to.y * sprite.perUnit);
      return px >= 0 && py >= 0 && px < int(sprite.w) && py < int(sprite.h) &&
             pixels[size_t(py) * size_t(sprite.w) + size_t(px)].a > 127;
    };
    constexpr int Reach = 12;  // of the ground around it
    const Vec2 foot = Engine::TheStage().camera.ToScreen(body.pos), size = sprite.Size() * scale.y * 64;
    const int x0 = int(foot.x - size.x) - Reach, x1 = int(foot.x + size.x) + Reach;
    const int y0 = Height - int(foot.y + size.y) - Reach, y1 = Height - int(foot.y - size.y) + Reach;
    if (x0 < 0 || y0 < 0 || x1 >= Width || y1 >= Height) return;
    const int w = x1 - x0;
    std::vector<char> mask(size_t(w) * size_t(y1 - y0));
    for (int y = y0; y < y1; y++) {
      for (int x = x0; x < x1; x++) mask[size_t((y - y0) * w + x - x0)] = painted(x, y);
    }
    std::vector<Lab> figure, ground;
    for (int y = y0 + Reach; y < y1 - Reach; y++) {
      for (int x = x0 + Reach; x < x1 - Reach; x++) {
        const auto in = [&](int dx, int dy) { return mask[size_t((y + dy - y0) * w + x + dx - x0)] != 0; };
        if (in(0, 0)) {
          figure.push_back(LabOf(now.At(x, y)));
        } else if (in(Reach, 0) || in(-Reach, 0) || in(0, Reach) || in(0, -Reach)) {
          ground.push_back(LabOf((sum.kind == Missiles ? bare : now).At(x, y)));  // a shot's own glow is part of it
        }
      }
    }
    if (figure.empty() || ground.empty()) return;
    const Lab around = MedianColor(ground);
    const auto apart =
        std::count_if(figure.begin(), figure.end(), [&](const Lab& c) { return c.From(around) > Clear; });
    sum.count++;
    sum.apart += float(apart) / float(figure.size());
  }

  // The least visible of each kind, and how many of the rest are below the mark where they are never met.
  void Report() const {
    std::printf("| | rider | enemy | shot |\n|---|---|---|---|\n");
    int strangers = 0, lost = 0;
    std::string names;
    for (size_t i = 0; i < std::size(Stops); i++) {
      std::array<std::pair<float, std::string>, 3> least;
      least.fill({2, ""});
      for (const auto& [name, places] : sums) {
        const Sum& sum = places[i];
        if (sum.count == 0) continue;
        const float apart = sum.apart / float(sum.count);
        if (sum.kind == Strangers) {
          strangers++;
          if (apart >= Enough) continue;
          lost++;
          names += "  " + std::to_string(int(apart * 100)) + " %, " + name + ", " + Stops[i] + "\n";
        } else {
          least[sum.kind] = std::min(least[sum.kind], {apart, name});
        }
      }
      std::printf("| %s |", Stops[i]);
      for (const auto& [apart, name] : least) std::printf(" %.0f %%, %s |", apart * 100, name.c_str());
      std::printf("\n");
    }
    std::printf("Enemies over ground where they are never met: %d of %d below %.0f %%\n%s", lost, strangers,
                Enough * 100, names.c_str());
  }
};

}  // namespace

int main(int count, char** words) {
  // The player's own settings and town have no part in it.
  const std::filesystem::path home = std::filesystem::temp_directory_path() / "cinderwake_contrast";
  std::filesystem::remove_all(home);
  setenv("XDG_DATA_HOME", home.c_str(), 1);
  Scenes show;
  show.god = true;
  show.firstRun.seed = 3;
  if (count > 1) show.rides = std::max(1, std::atoi(words[1]));
  if (count > 2) {
    show.folder = words[2];
    std::filesystem::create_directories(show.folder);
  }
  Engine::Options options;
  options.headless = true;
  options.width = Width, options.height = Height;
  options.frameTime = 0.1f;
  options.pack = "build/cinderwake.pack";
  const int result = Engine::Run(show, options);
  std::filesystem::remove_all(home);
  return result;
}
