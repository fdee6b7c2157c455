#include <algorithm>
#include <memory>
#include <set>

#include "sim/combat/Hits.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Town.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Setup.h"
#include "sim/player/Walking.h"
#include "sim/progress/Growth.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/TriggerState.h"
#include "sim/town/Furnish.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"
#include "view/world/Acts.h"
#include "view/world/WorldView.h"

using namespace Dravo::View;

// What stands on the screen after a frame.
namespace Dravo::View {
struct Peek {
  WorldView& view;

  const Figure& Of(const Ent& e) const { return *view.frame.figures.Find(e.id); }
  float Recoil(const Enemy& e) const { return view.frame.figures.Find<EnemyFigure>(e.id)->recoil; }
  Vec2 At(int id) const { return view.frame.figures.Find(id)->at; }
  bool Shows(const Ent& e) const { return view.frame.figures.Find(e.id); }
  const SpriteItem& Hand() const { return view.playerView.hand; }
  const SpriteItem& OtherHand() const { return view.playerView.otherHand; }
  std::array<const SpriteItem*, 2> StoreFront() const {
    const Huts::Hut& hut = view.huts.All().at(0);
    return {&hut.roof, &hut.door};
  }
  int LadysPlace() const {
    const auto& table = view.monte.tables.at(0);
    return table.place[size_t(table.lady)];
  }
  std::vector<Vec2> Dressing() const {
    std::vector<Vec2> places;
    for (const auto& tuft : view.scenery.tufts) places.push_back(tuft.item.pos);
    for (const auto& fixture : view.scenery.fixtures) places.push_back(fixture.body.pos);
    for (const auto& animal : view.scenery.critters) places.push_back(animal.home);
    return places;
  }
  const auto& Animals() const { return view.scenery.critters; }
  template <class Animal>
  static bool Crow(const Animal& a) {
    return a.kind == Scenery::Kind::Crow;
  }
  template <class Animal>
  static bool Gone(const Animal& a) {
    return a.state == Scenery::Gone;
  }
  const auto* Written(std::string_view words) const {
    const auto fx =
        std::ranges::find_if(view.frame.fx.live, [&](const auto& f) { return f.words && f.words->text == words; });
    return fx == view.frame.fx.live.end() ? nullptr : &*fx;
  }
  size_t Numbers() const {
    return size_t(std::ranges::count_if(view.frame.fx.live, [](const auto& fx) { return fx.number; }));
  }
  // Where walls hide the floor, in the world's pixels from a lower-left corner on.
  static std::vector<bool> WallsIn(const Ground& ground, int left, int low, int side) {
    std::vector<bool> found(size_t(side * side));
    const auto mark = [&](const Engine::Rect& r) {
      const auto clamped = [&](float edge, int from) {
        return std::clamp(RoundEven(TilePixels * edge) - from, 0, side);
      };
      for (int y = clamped(r.y, low); y < clamped(r.Top(), low); y++) {
        for (int x = clamped(r.x, left); x < clamped(r.Right(), left); x++) found[size_t(y * side + x)] = true;
      }
    };
    for (const auto& [cell, chunk] : ground.chunks) {
      for (const auto* part : {&chunk.walls, &chunk.edges}) std::ranges::for_each(*part, mark);
    }
    return found;
  }
  static int DarkAt(const Fog& fog, int key) { return fog.pixels[size_t(key)].a; }
  int Marked() const {
    return int(std::ranges::count_if(view.frame.fx.live, [](const auto& fx) { return fx.alert; }));
  }
  size_t Effects() const { return view.frame.fx.live.size(); }
  double Time() const { return view.frame.time; }
  std::vector<float> MarkAges() const {  // of a blow that comes
    std::vector<float> ages;
    for (const auto& fx : view.frame.fx.live) {
      if (fx.warning) ages.push_back(fx.age);
    }
    return ages;
  }
  bool Sorted() const {
    std::vector<int> ids;
    for (const auto& [id, actor] : view.frame.figures) ids.push_back(id);
    return std::is_sorted(ids.begin(), ids.end());
  }
};
}  // namespace Dravo::View

// All of it at once, while the rider and his boss run: nothing gives way to anything else.
TEST(WorldView, WordsOverSomebodyStayWhereTheyAppeared) {
  enum Whose { Nobodys, Riders, Bosses };
  struct Row {
    const char* words;
    Color color;
    float seconds;
    Whose whose;
    SimEvent happens;
  };
  const auto rows = [](const World& w) {
    const Vec2 p = w.player.pos, b = w.boss->pos;
    constexpr uint32_t danger = 0xFFFF4030, gold = 0xFFFFD080, blue = 0xFF5AA0FF;
    return std::vector<Row>{
        {"DANGER", Art::ColorOf(danger), 2.6f, Nobodys, TextEvent{0, p + Vec2{0, 2.3f}, 2.6f, "DANGER", danger}},
        {"Perfect reload!", {1, 0.85f, 0.3f, 1}, 0.8f, Riders, PerfectReloadEvent{}},
        {"Tangled! Roll!", {1, 0.7f, 0.4f, 1}, 1.1f, Riders, RootEvent{}},
        {"DAZED", {1, 1, 0.6f, 1}, 2, Bosses, DazeEvent{b, 2}},
        {"Key", Art::ColorOf(gold), 1.2f, Riders, PickupEvent{p, PickupKind::Key, "Key", gold}},
        {"Bowler", Art::ColorOf(blue), 1.2f, Riders, PickupEvent{p, PickupKind::Item, "Bowler", blue}},
        {"You've no blood to spare",
         {0.95f, 0.6f, 0.5f, 1},
         0.9f,
         Nobodys,
         DeniedEvent{0, p, "You've no blood to spare"}},
        {"+1 ♥", {0.6f, 1, 0.6f, 1}, 0.9f, Riders, HealEvent{p, 2}},
        {"Not a scratch on you",
         {1, 0.86f, 0.4f, 1},
         2.4f,
         Nobodys,
         RevealEvent{p, RevealEvent::FlawlessPrize, "Not a scratch on you"}},
    };
  };
  constexpr int begins = 5;
  constexpr float frame = 1 / 60.f;
  std::vector<Row> all;
  std::map<std::string_view, Vec2> first;
  Play play;
  play.god = true;
  play.frame = [&](Play& p) {
    World& w = *p.world;
    const int now = int(Engine::FrameNumber());
    if (now < begins) return;
    if (now == begins) {
      w.boss = SpawnEnemy(w, Content::Enemy("boss_bandit"), w.player.pos + Vec2{4, 0}, w.curRoom, 0);
      all = rows(w);
      for (const Row& row : all) p.HandleEvent(row.happens);
    }
    const float age = float(now - begins) * frame;
    for (const Row& row : all) {
      SCOPED_TRACE(testing::Message() << row.words << " after " << age << " s");
      const auto* words = Peek{*p.view}.Written(row.words);
      EXPECT_TRUE(std::abs(age - row.seconds) < 2 * frame || (words != nullptr) == (age < row.seconds));
      if (!words) continue;
      const Ent* owner = row.whose == Riders ? &w.player : row.whose == Bosses ? static_cast<Ent*>(w.boss) : nullptr;
      EXPECT_EQ(words->follows, owner);
      EXPECT_EQ(words->startColor, row.color);
      const Vec2 off = words->pos - (owner ? owner->pos : Vec2{});
      const Vec2 moved = off - first.try_emplace(row.words, off).first->second;
      EXPECT_NEAR(moved.x, 0, 0.01f);
      EXPECT_GE(moved.y, -0.01f);
      EXPECT_LE(moved.y, age + 0.01f);
    }
    w.boss->ails.stun = 9;
    w.player.pos += Vec2{1, 0.5f} * frame;
    w.boss->pos += Vec2{0, 1} * frame;
  };
  play.Run({.w = 1280, .h = 720, .frames = 200, .fonts = true});
}

// They lie on each other, and the rider runs over them in one step.
TEST(WorldView, NamesOfWhatIsPickedUpAtOnceDoNotOverlap) {
  Play play;
  play.frame = [](Play& p) {
    if (Engine::FrameNumber() != 5) return;
    const char* names[] = {"Key", "Ammo", "Whiskey"};
    for (const char* name : names) p.HandleEvent(PickupEvent{p.world->player.pos, PickupKind::Key, name});
    for (int i = 1; i < 3; i++) {
      const auto box = [&](int line) { return Peek{*p.view}.Written(names[line])->words->Bounds(); };
      for (int other = 0; other < i; other++) EXPECT_FALSE(box(i).Touches(box(other)));
    }
  };
  play.Run({.w = 1280, .h = 720, .frames = 6, .fonts = true});
}

TEST(WorldView, EachWoundHasItsNumberInItsOwnColour) {
  Play play;
  play.frame = [](Play& p) {
    if (Engine::FrameNumber() != 5) return;
    const Vec2 torso = p.world->player.pos + Vec2{2, 0.5f};
    struct {
      float damage;
      Wound kind;
      const char* number;
      Color color;
    } const wounds[] = {{6.2f, Wound::Plain, "7", {1, 0.95f, 0.85f, 1}},
                        {0, Wound::Plain, "0", {1, 0.95f, 0.85f, 1}},
                        {12, Wound::Crit, "12", {1, 0.85f, 0.2f, 1}},
                        {0.2f, Wound::Burn, "1", {1, 0.55f, 0.15f, 1}},
                        {2, Wound::Poison, "2", {0.55f, 1, 0.35f, 1}}};
    const size_t before = Peek{*p.view}.Numbers();
    for (const auto& wound : wounds) {
      for (int i = 0; i < 2; i++) p.HandleEvent(EnemyHurtEvent{torso, {1, 0}, wound.damage, wound.kind});
      const auto* words = Peek{*p.view}.Written(wound.number);
      ASSERT_TRUE(words) << wound.number;
      EXPECT_EQ(words->startColor, wound.color) << wound.number;
      EXPECT_LT(Dist(words->pos, torso + Vec2{0, 0.4f}), 0.21f) << wound.number;
    }
    EXPECT_EQ(Peek{*p.view}.Numbers() - before, 2 * std::size(wounds));
  };
  play.Run({.frames = 6});
}

namespace {

// Whatever a field of an event holds. The first place is near the player, the others are directions.
struct AnyField {
  Vec2 at;
  int value;
  const char* text;

  operator std::string() const { return text; }
  operator Vec2() { return std::exchange(at, value == 0 ? Vec2{} : value == 1 ? Vec2{1, 0} : Vec2{-0.6f, 0.8f}); }
  template <class T>
  requires std::is_arithmetic_v<T>
  operator T() const { return T(value); }
  template <class T>
  requires std::is_enum_v<T>
  operator T() const {
    return T(std::is_convertible_v<T, int> ? value == 1 : value);  // some of the events' own enums have two values
  }
};

template <class Event, class... Fields>
Event Fill(AnyField& any, Fields&... fields) {
  if constexpr (requires { Event{fields..., any}; }) {
    return Fill<Event>(any, fields..., any);
  } else {
    return Event{fields...};
  }
}

template <class... Events>
std::vector<SimEvent> OneOfEach(const std::variant<Events...>&, const AnyField& any) {
  return {[field = any]() mutable { return Fill<Events>(field); }()...};
}

}  // namespace

// Whatever happens in a world, with whatever words, is shown or ignored; nothing falls over for want of a picture.
TEST(WorldView, SurvivesEveryEvent) {
  Play play;
  play.autoplay = true;  // nobody has to read what is said
  size_t shown = 0;
  play.frame = [&](Play& p) {
    if (Engine::FrameNumber() < 2) return;
    const Vec2 at = p.world->player.pos + Vec2{1, 0.5f};
    for (const char* text : {"", "none", "an_wolf", "CH:NOBODY", "revolver", "st_whip", "crit", "absent"}) {
      for (const int value : {0, 1, 2, 3}) {
        const std::vector<SimEvent> events = OneOfEach(SimEvent(), {at, value, text});
        if (shown == events.size()) return;
        if (std::holds_alternative<TownMenuEvent>(events[shown])) continue;  // its words must name a house
        p.HandleEvent(events[shown]);
      }
    }
    ++shown;
  };
  play.end = [&](Play&) { EXPECT_EQ(shown, std::variant_size_v<SimEvent::variant>); };
  play.Run({.w = 160, .h = 90, .frames = 110});
}

// The nine looks after each other, as on a long ride: nothing of the last floor may be looked at on the next one.
TEST(WorldView, ChangesFloors) {
  Play play;
  play.autoplay = play.god = true;
  play.autoSpeed = 4;
  size_t floors = 0;
  play.frame = [&](Play& p) {
    constexpr std::string_view stops[] = {"desert", "town",   "forest", "plantation", "city",
                                          "mine",   "canyon", "bayou",  "fort"};
    if (Engine::FrameNumber() % 15 != 14 || floors == std::size(stops)) return;
    p.HandleEvent(LandingMarkEvent{p.world->player.pos, 9});
    p.HandleEvent(ShockEvent{p.world->player.pos, 1, 9});
    NewFloor(*p.world, p.world->run.floor, std::string(stops[floors++]));
    p.EnterFloor();
    EXPECT_TRUE(Peek{*p.view}.MarkAges().empty());
  };
  play.end = [&](Play&) { EXPECT_EQ(floors, 9u); };
  play.Run({.frames = 160});
}

// The ground is painted by several threads, and parts of it again in the middle of a fight.
TEST(Ground, IsPaintedTheSameEachTime) {
  struct Bare : Play {
    Ground ground;
    std::vector<Engine::Image> pictures;
    void Frame() override {
      const int now = int(Engine::FrameNumber()) - 90;  // until what covers the start has gone
      if (now < 0) return Play::Frame();
      if (now > 0) pictures.push_back(Engine::Capture());
      const Vec2 at = world->map->rooms[0].center;
      if (now < 2) ground.Bake(*world);
      if (now == 2) ground.Rebake(at, 20);
      if (now == 3) {
        world->run.seed++;
        ground.Bake(*world);
      }
      Engine::Stage& stage = Engine::TheStage();
      stage.grade.on = false;
      stage.camera.pos = at;
      stage.camera.halfHeight = 12;
      ground.Draw(stage.world, stage.camera.View());
    }
  } play;
  play.end = [&](Play&) {
    ASSERT_EQ(play.pictures.size(), 4u);
    EXPECT_TRUE(play.pictures[0].px == play.pictures[1].px) << "baked again";
    EXPECT_TRUE(play.pictures[0].px == play.pictures[2].px) << "painted again in part";
    EXPECT_FALSE(play.pictures[0].px == play.pictures[3].px) << "another run looks the same";
  };
  play.Run({.frames = 95,
            .pictures = {"Art/floor_desert_0", "Art/floor_desert_1", "Art/wall_top_desert", "Art/wall_face_desert"}});
}

// The rider feels walls where he sees them: on every stop he slides along what is drawn and never steps into it.
TEST(Ground, WallsStopTheRiderWhereTheyAreDrawn) {
  constexpr float pixel = 1 / 32.f, corner = 0.22f;  // an outer corner is drawn round, and passed in steps
  Play play;
  play.start = [](Play&) {
    World w(World::Start{.seed = 5});
    Player& rider = w.player;
    Ground ground;
    const auto toWall = [&](Vec2 at) {  // as drawn
      constexpr int reach = 32;
      const int left = int(at.x / pixel) - reach, low = int(at.y / pixel) - reach, side = 2 * reach + 1;
      const std::vector<bool> walls = Peek::WallsIn(ground, left, low, side);
      float nearest = 1;
      for (int i = 0; i < side * side; i++) {
        if (!walls[size_t(i)]) continue;
        const Vec2 there = Vec2{float(left + i % side) + 0.5f, float(low + i / side) + 0.5f} * pixel;
        nearest = std::min(nearest, Dist(there, at));
      }
      return nearest;
    };
    for (const Dravo::Sim::BiomeDef& stop : Dravo::Sim::Content::Biomes) {
      SCOPED_TRACE(stop.key);
      NewFloor(w, stop.stage, stop.key);
      for (Prop* prop : w.props) prop->blocksMove = false;
      w.hazards.clear();
      w.pickups.clear();
      w.chests.clear();
      w.terrain->water.Changed();
      w.terrain->pits.Clear();
      ground.Bake(w);
      Dravo::Sim::Rng rng(3);
      int slid = 0;
      for (int tries = 0; tries < 60000 && slid < 400; tries++) {
        const float x = rng.Range(1, float(w.map->w - 1));
        const float y = rng.Range(1, float(w.map->h - 1));
        const Vec2 from{x, y}, step = Dravo::Sim::Rot({0.1f, 0}, float(tries) * 11.25f);
        // Beside a wall, but in none of its nooks: whoever is there may stay.
        if (w.WallBlocked(from, 1) || !w.WallBlocked(from, 1.3f)) continue;
        rider.pos = from;
        Vec2 before;
        for (int i = 0; i < 20; i++) before = rider.pos, Dravo::Sim::MovePlayer(w, step, w.OnFoot());
        const float off = toWall(rider.pos);
        ASSERT_GT(off, rider.r - 3 * pixel) << "in the wall at " << rider.pos.x << ", " << rider.pos.y;
        if (Dist(rider.pos, before + step) < 0.01f) continue;
        slid++;
        ASSERT_LT(off, rider.r + corner) << "nothing is drawn at " << rider.pos.x << ", " << rider.pos.y;
      }
      EXPECT_GT(slid, 100);
    }
  };
  play.Run({.frames = 1, .pictures = {"Art/floor_desert_0",     "Art/wall_top_desert",     "Art/wall_face_desert",
                                      "Art/floor_town_0",       "Art/wall_top_town",       "Art/wall_face_town",
                                      "Art/floor_forest_0",     "Art/wall_top_forest",     "Art/wall_face_forest",
                                      "Art/floor_plantation_0", "Art/wall_top_plantation", "Art/wall_face_plantation",
                                      "Art/floor_city_0",       "Art/wall_top_city",       "Art/wall_face_city",
                                      "Art/floor_mine_0",       "Art/wall_top_mine",       "Art/wall_face_mine",
                                      "Art/floor_canyon_0",     "Art/wall_top_canyon",     "Art/wall_face_canyon",
                                      "Art/floor_bayou_0",      "Art/wall_top_bayou",      "Art/wall_face_bayou",
                                      "Art/floor_fort_0",       "Art/wall_top_fort",       "Art/wall_face_fort"}});
}

// Round the street only the wall itself passes for open land; the country begins behind it.
TEST(Ground, TheWallAroundTheTownLooksLikeOpenLand) {
  Play play;
  play.start = [](Play&) {
    World town(World::Start{.town = true});
    Ground ground;
    ground.Bake(town);
    EXPECT_EQ(ground.VisibleTile(38, 30), Dravo::Sim::Tile::Floor);
    EXPECT_EQ(ground.VisibleTile(37, 30), Dravo::Sim::Tile::Void);
    EXPECT_EQ(ground.VisibleTile(60, -1), Dravo::Sim::Tile::Void);
  };
  play.Run({.frames = 1});
}

// Walls shade what lies to their right and below, and a short way only; the town's houses reach into the street.
TEST(Ground, ShadeFallsAwayFromTheSun) {
  Play play;
  play.start = [](Play& p) {
    Ground ground;
    ground.Bake(*p.world);
    const FloorMap& map = *p.world->map;
    int under = 0, open = 0;
    for (int y = 0; y < map.h; y++) {
      for (int x = 0; x < map.w; x++) {
        if (map.Get(x, y) != Tile::Floor) continue;
        bool free = true;
        for (int i = 0; i < 9; i++) free &= map.Get(x - i % 3, y + i / 3) == Tile::Floor;
        const Vec2 at{float(x), float(y)};
        const bool slanted = !p.world->terrain->outline.Near({x, y}).empty();
        if (free) {
          open++;
          EXPECT_EQ(ground.ShadeAt(at + Vec2{0.1f, 0.9f}), 0);
        } else if (map.Get(x, y + 1) == Tile::Wall && map.Get(x - 1, y + 1) == Tile::Wall && !slanted &&
                   !ground.HasPlanks(map.Key(x, y))) {
          under++;
          EXPECT_GT(ground.ShadeAt(at + Vec2{0.5f, 0.9f}), 0.8f);
        }
      }
    }
    EXPECT_GT(under, 0);
    EXPECT_GT(open, 0);

    // A wall that is blown up takes its shade along.
    const Room& room = p.world->map->rooms[0];
    const Int2 hole{int(room.center.x), int(room.center.y)};
    const Vec2 below = MiddleOf(hole) + Vec2{0.2f, -0.7f};
    for (const bool stands : {true, false}) {
      p.world->map->Set(hole.x, hole.y, stands ? Tile::Wall : Tile::Floor);
      ground.Rebake(MiddleOf(hole), 2);
      EXPECT_EQ(ground.ShadeAt(below) > 0.3f, stands);
    }

    World town(World::Start{.town = true});
    ground.Bake(town);
    int fronts = 0;
    for (const Prop* house : town.props) {
      if (house->role != Prop::HouseFront) continue;
      fronts++;
      const Vec2 foot{house->pos.x, house->pos.y - house->half.y};
      EXPECT_GT(ground.ShadeAt(foot + Vec2{house->half.x + 0.3f, 2.5f}), 0.5f) << house->house;
      EXPECT_GT(ground.ShadeAt(foot + Vec2{0, -0.5f}), 0.5f) << house->house;  // the sun stands behind it
      EXPECT_EQ(ground.ShadeAt(foot + Vec2{-house->half.x - 0.3f, 1}), 0) << house->house;
    }
    EXPECT_GT(fronts, 0);
  };
  play.Run({.frames = 1});
}

// A man fights at his boss's side, nearer to where all of it happens than the boss's own chest.
TEST(WorldView, AShotIsShownOnWhoeverFiredIt) {
  Play play;
  Enemy *boss = nullptr, *man = nullptr;
  play.frame = [&](Play& p) {
    World& w = *p.world;
    const Peek peek{*p.view};
    if (Engine::FrameNumber() == 5) {
      const Vec2 at = w.player.pos + Vec2{2, 0};
      boss = w.boss = SpawnEnemy(w, Content::Enemy("boss_bandit"), at, w.curRoom, 0);
      man = SpawnEnemy(w, Content::Enemy("bandit"), at + Vec2{0.2f, 0.4f}, w.curRoom, 0);
      boss->ails.stun = man->ails.stun = 9;
    }
    if (Engine::FrameNumber() == 20) {
      HurtEnemy(w, *man, 1);
      w.Emit(EnemyShotEvent{man->id, Torso(*boss), {1, 0}});
    }
    if (Engine::FrameNumber() == 21) {
      EXPECT_GT(peek.Recoil(*man), 0);
      EXPECT_EQ(peek.Recoil(*boss), 0);
    }
  };
  play.Run({.frames = 22});
}

// However close they stand to each other.
TEST(WorldView, EachOfACrowdHasHisRingHisBarAndHisWarning) {
  Play play;
  std::vector<Enemy*> men;
  float ring = 9;
  play.frame = [&](Play& p) {
    World& w = *p.world;
    const Peek peek{*p.view};
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) {
      for (int i = 0; i < 4; i++) {
        men.push_back(SpawnEnemy(w, Content::Enemy("bandit"), w.player.pos + Vec2{2 + 0.3f * float(i), 0}, 0, 0.5f));
        men.back()->ails.stun = 9, men.back()->alerted = true;
      }
    }
    if (frame > 6 && men[0]->spawnT > 0) {
      EXPECT_TRUE(peek.Of(*men[0]).glow.on);
      EXPECT_LT(peek.Of(*men[0]).glow.scale.x, ring);
      ring = peek.Of(*men[0]).glow.scale.x;
    }
    if (frame == 50) {
      for (const Enemy* man : men) {
        EXPECT_TRUE(peek.Of(*man).bar.on);
        EXPECT_GT(peek.Of(*man).bar.color.a, 0.9f);
        w.Emit(AlertEvent{man->id, Torso(*man), 0.5f, AlertEvent::Fuse});
      }
    }
    if (frame == 52) {
      EXPECT_EQ(peek.Marked(), 4);
    }
  };
  play.Run({.w = 1280,
            .h = 720,
            .frames = 54,
            .pictures = {"Art/fx_ring", "Chars/BOONE_west", "Chars/BOONE_east", "Chars/BOONE_south"}});
}

// What moves by itself goes on. What flies off it would pile up: nothing comes down meanwhile.
TEST(WorldView, TownsfolkWorkOnDuringAPause) {
  Play play;
  double began = 0;
  size_t sparks = 0;
  play.start = [](Play& p) {
    p.progress.tutorialDone = true;
    p.EnterTown();
    for (const Npc* n : p.world->npcs) {
      if (n->kind == Interact::Smith) p.world->player.pos = n->pos + Vec2{3, 0};
    }
  };
  play.frame = [&](Play& p) {
    const Peek peek{*p.view};
    if (Engine::FrameNumber() == 100) p.OpenPause();
    if (Engine::FrameNumber() == 102) began = peek.Time(), sparks = peek.Effects();
    if (Engine::FrameNumber() != 402) return;
    EXPECT_NEAR(peek.Time() - began, 5, 0.01);
    EXPECT_EQ(peek.Effects(), sparks);
  };
  play.Run({.w = 1280, .h = 720, .frames = 404});
}

// Else a ring passes harmlessly, and an invisible wave hurts after it.
TEST(WorldView, WarningsAreSlowedWithWhatTheyAnnounce) {
  constexpr float delay = 3, speed = 6;
  Play play;
  play.god = true;
  play.frame = [&](Play& p) {
    World& w = *p.world;
    const Vec2 at = w.player.pos + Vec2{1, 1};
    if (Engine::FrameNumber() == 5) {
      w.enemiesSlowT = 9;
      w.bossDangers->shocks.push_back({.pos = at, .speed = speed, .max = 9});
      w.bossDangers->falling.push_back({at + Vec2{3, 0}, delay});
      w.bossDangers->cannonShots.push_back({at, {1, 0}, delay});
      w.Emit(ShockEvent{at, speed, 9});
      w.Emit(LandingMarkEvent{at + Vec2{3, 0}, delay});
      w.Emit(LaneEvent{at, {1, 0}, delay});
    }
    if (Engine::FrameNumber() != 45) return;
    constexpr float frames = 0.05f;                            // seconds
    const std::vector<float> ages = Peek{*p.view}.MarkAges();  // the wave has two rings
    ASSERT_EQ(ages.size(), 4u);
    EXPECT_NEAR(ages[0], (w.bossDangers->shocks.at(0).r - Dravo::Sim::Shock::StartRadius) / speed, frames);
    EXPECT_NEAR(ages[2], delay - w.bossDangers->falling.at(0).t, frames);
    EXPECT_NEAR(ages[3], delay - w.bossDangers->cannonShots.at(0).t, frames);
  };
  play.Run({.frames = 50});
}

// A floor is dressed the same each time; its animals keep to their rooms and out of walls, however often they flee, and
// a crow flies off only where somebody has been.
TEST(Scenery, KeepsToItsPlace) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    const Peek peek{*p.view};
    int crows = 0;
    for (const char* stop : {"plantation", "city", "bayou"}) {
      NewFloor(w, w.run.floor, stop);
      p.EnterFloor();
      const std::vector<Vec2> places = peek.Dressing();
      p.view->Bind(w);
      EXPECT_TRUE(places == peek.Dressing()) << stop;
      for (const bool visited : {false, true}) {
        for (Room& room : w.map->rooms) room.visited = visited;
        for (const auto& animal : peek.Animals()) {
          const IntRect room = w.map->rooms[size_t(animal.room)].rect;
          for (int i = 0; i < 40; i++) {
            w.player.pos = animal.pos + Vec2{0.5f, 0};
            p.view->Sync(0.1f);
            if (Peek::Crow(animal)) continue;
            if (animal.lift > 0) continue;  // butterflies dance over walls, too
            EXPECT_TRUE(room.Contains({FloorInt(animal.pos.x), FloorInt(animal.pos.y)})) << stop;
            EXPECT_FALSE(w.Blocked(animal.pos, 0.15f)) << stop;
          }
          if (!Peek::Crow(animal)) continue;
          EXPECT_EQ(Peek::Gone(animal), visited) << stop;
          crows++;
        }
      }
    }
    EXPECT_GT(crows, 0);
  };
  play.Run({.w = 160, .h = 90, .frames = 2});
}

// A house is there as long as its porch or its roof reaches into the picture.
TEST(WorldView, HousesAreDrawnUntilTheyLeaveThePicture) {
  Play play;
  play.end = [](Play& p) {
    p.progress.built.clear();
    for (const auto& house : Town::Buildings) p.progress.built.emplace_back(house.id);
    World town(World::Start{.progress = &p.progress, .town = true});
    p.view->Bind(town);
    Engine::Camera& camera = Engine::TheStage().camera;
    int houses = 0;
    for (const Prop* front : town.props) {
      if (front->role != Prop::HouseFront) continue;
      const auto& lot = Town::LotOf(front->house);
      for (const float y : {lot.feet + 0.5f - camera.halfHeight, lot.feet + lot.tall - 0.5f + camera.halfHeight}) {
        camera.pos = {lot.x, y};
        p.view->Sync(0);
        EXPECT_TRUE(Peek{*p.view}.Shows(*front)) << lot.id << ' ' << y;
      }
      houses++;
    }
    EXPECT_EQ(houses, 8);
  };
  play.Run({.frames = 2});
}

// Houses without a picture or a painted sign of their own still have a front with a name.
TEST(WorldView, EveryFrontHasAName) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    for (const auto& [house, name] :
         {std::pair{"doctor", "DR. PRATT"}, {"bank", "FIRST BANK OF DUSTY HOLLOW"}, {"mill", "MILL"}}) {
      Prop* front = NewScenery(w, "front", w.player.pos + Vec2{0, 2}, {5, 1});
      front->role = Prop::HouseFront;
      front->house = house;
      w.props = {front};
      p.view->Sync(0);
      const auto& actor = Peek{*p.view}.Of(*front);
      EXPECT_TRUE(actor.body.sprite) << house;
      EXPECT_EQ(actor.signText.text, name);
      EXPECT_LE(actor.signText.Bounds().w, 5.41f) << house;
    }
  };
  play.Run({.frames = 2, .pictures = {"Art/sc_storefront"}});
}

// Who keeps a house in town wears his name and his trade, as people on the road do.
TEST(WorldView, OwnersWearTheirTrade) {
  Play play;
  play.end = [](Play& p) {
    for (const auto& house : Town::Buildings) {
      p.world->npcs.clear();  // tags keep clear of each other
      const Npc* owner = Town::Owner(*p.world, house.id, p.world->player.pos + Vec2{0, -1});  // the rider is behind him
      p.view->Sync(0);
      const auto& tag = Peek{*p.view}.Of(*owner).label;
      EXPECT_TRUE(tag.on) << house.id;
      EXPECT_EQ(tag.text, std::string(house.owner) + "\n<size=34>" + std::string(house.trade) + "</size>");
    }
  };
  play.Run({.frames = 2});
}

TEST(Fog, RoomsThatWereNotVisitedAreDark) {
  Play play;
  play.end = [](Play& p) {
    const Dravo::Sim::FloorMap& map = *p.world->map;
    Fog fog;
    fog.Bind(*p.world);
    int dark = 0;
    for (int key = 0; key < int(map.tiles.size()); key++) {
      const int room = map.roomOf[size_t(key)];
      const Vec2 at{float(key % map.w) + 0.5f, float(key / map.w) + 0.5f};
      if (room < 0 || map.rooms[size_t(room)].visited || map.rooms[size_t(room)].secret) continue;
      if (Dist(at, p.world->player.pos) < 6.2f || map.Get(key % map.w, key / map.w) != Dravo::Sim::Tile::Floor)
        continue;
      EXPECT_EQ(Peek::DarkAt(fog, key), int(0.93f * 255));
      dark++;
    }
    EXPECT_GT(dark, 100);
  };
  play.Run({.frames = 1});
}

// Nothing may tell where a secret room lies until it is found: no light, and no gap in its cover.
TEST(Fog, HidesSecretRooms) {
  int secrets = 0;
  for (uint64_t seed = 1; seed < 6; seed++) {
    Play play;
    play.start = [&](Play& p) {
      Fog fog;
      fog.Bind(*p.world);
      for (Room& room : p.world->map->rooms) {
        if (!room.secret) {
          EXPECT_FALSE(fog.InSecretRoom(room.center));
          continue;
        }
        secrets++;
        EXPECT_TRUE(fog.InSecretRoom(room.center));
        EXPECT_TRUE(fog.IsDark(room.center));
        room.opened = true;
        for (int i = 0; i < 30; i++) fog.Update(1 / 60.f);
        EXPECT_FALSE(fog.InSecretRoom(room.center));
        EXPECT_FALSE(fog.IsDark(room.center));
      }
    };
    play.end = [&](Play&) { EXPECT_GT(secrets, 0); };
    play.Run({.frames = 1, .seed = seed});
  }
}

// Sleeve, weapon and hand lie over each other in this order, all in front of the body or all behind it.
// The arms are painted: a rider never has one more than two.
TEST(Hero, HoldsTheWeaponWithHisOwnArms) {
  struct Case {
    const char* weapon;
    float size;
    const char* way;
    bool winds = false;
  };
  constexpr Case cases[] = {{"pocket38", 1, "_GUN"},  {"winchester", 1, "_LONG"},
                            {"sabre", 1.35f, "_GUN"}, {"st_hammer", 1.35f, "_GUN"},
                            {"lance", 1.35f, "_GUN"}, {"st_tomahawk", 1.35f, "_BACK", true}};
  Play play;
  play.frame = [&](Play& p) {
    Player& rider = p.world->player;
    const Case& c = cases[Engine::FrameNumber() / 2 % std::size(cases)];
    rider.weapons = {WeaponInst(Content::Weapon(c.weapon))};
    rider.aim = Engine::FrameNumber() % 2 ? Vec2{0, 1} : Vec2{0, -1};
    rider.trigger->charge = c.winds;
    p.view->Sync(0);
    const Peek peek{*p.view};
    const auto& actor = peek.Of(rider);
    ASSERT_TRUE(actor.body.sprite);
    EXPECT_NE(actor.body.sprite->name.find(c.way), std::string::npos) << c.weapon << actor.body.sprite->name;
    EXPECT_EQ(peek.OtherHand().on, c.way == std::string_view("_LONG")) << c.weapon;
    const int body = actor.body.order, gun = actor.parts[0].order, hand = peek.Hand().order;
    EXPECT_TRUE(peek.Hand().on && gun < hand);
    EXPECT_TRUE(rider.aim.y > 0 ? hand < body : body < gun) << c.weapon;
    EXPECT_FLOAT_EQ(Vec2(actor.parts[0].scale).x, c.size) << c.weapon;

    p.world->playerDead = true;
    p.view->Sync(0);
    EXPECT_EQ(Vec2(actor.parts[0].scale).x, 1) << "what a dead rider drops";
    p.world->playerDead = false;
  };
  play.Run(
      {.frames = 2 * std::size(cases),
       .pictures = {"Chars/Fist/PONCHO", "Chars/PONCHO_south", "Chars/PONCHO_north", "Chars/PONCHO_GUN_south",
                    "Chars/PONCHO_GUN_north", "Chars/PONCHO_LONG_south", "Chars/PONCHO_LONG_north",
                    "Chars/PONCHO_BACK_south", "Chars/PONCHO_BACK_north", "Chars/Walk/PONCHO_GUN_south_3",
                    "Chars/Walk/PONCHO_GUN_north_3", "Chars/Walk/PONCHO_LONG_south_3", "Chars/Walk/PONCHO_LONG_north_3",
                    "Chars/Walk/PONCHO_BACK_south_3", "Chars/Walk/PONCHO_BACK_north_3"}});
}

// A boss's own pictures show him at ease and with his hands up. For everything else his arms are drawn.
TEST(WorldView, ABossHasArmsOfTheirOwnWhileHeUsesThem) {
  using Dravo::Sim::Brain;
  namespace Move = Dravo::Sim::Move;
  constexpr auto Weapons = BossArms::Drawn::Weapons, Arms = BossArms::Drawn::Arms;
  const struct {
    const char* what;
    Brain boss;
    int move;
    float acted;  // so many seconds ago; 0: not yet
    bool winds;
    BossArms::Drawn drawn;
  } rows[] = {{"at ease", Brain::BossProphet, Move::Idle, 0, false, Weapons},
              {"before a slam", Brain::BossProphet, Move::Slam, 0, true, Arms},
              {"right after it", Brain::BossProphet, Move::Slam, 0.1f, false, Arms},
              {"upright again", Brain::BossProphet, Move::Slam, 0.6f, false, Weapons},
              {"nobody painted him with his hands up", Brain::BossChief, Move::Wall, 0, false, Arms}};
  Play play;
  play.end = [&](Play& p) {
    for (const auto& row : rows) {
      Dravo::Sim::EnemyDef boss;
      boss.brain = row.boss, boss.boss = true;
      Enemy e;
      e.def = &boss;
      e.move.id = row.move;
      e.telegraph = row.winds;
      BossArms arms;
      const auto draw = [&] { return arms.Draw(Engine::TheStage().world, *p.world, e, {1, 0}, {}, 0); };
      draw();
      if (row.acted > 0) e.arms.strokes++, e.arms.t = row.acted;
      EXPECT_EQ(draw(), row.drawn) << row.what;
    }
  };
  play.Run({.frames = 2});
}

// The front of a store and its door are drawn in layers, and so is whoever holds something.
TEST(WorldView, NobodyIsDrawnHalfBeforeTheDoorThatHeWalksThrough) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    NewFloor(w, 1, "desert");
    ASSERT_FALSE(w.huts.empty());
    const IntRect hut = w.huts.begin()->second;
    Enemy* man = SpawnEnemy(w, Content::Enemy("bandit"), w.player.pos, w.curRoom, 0);
    p.EnterFloor();
    const Peek peek{*p.view};
    for (const bool rides : {false, true}) {
      w.player.horseT = rides ? 9 : 0;
      for (const Vec2 aim : {Vec2{0, 1}, Vec2{0, -1}, Vec2{1, 0}}) {
        for (int pixel = -32; pixel <= 48; pixel++) {
          SCOPED_TRACE(testing::Message() << pixel << " pixels in, aims " << aim.x << " " << aim.y);
          w.player.pos = man->pos = {float(hut.x) + 5, float(hut.y) + float(pixel) / 32};
          w.player.aim = man->aim = aim;
          Engine::TheStage().camera.pos = w.player.pos;
          p.view->Sync(0);
          const Figure &rider = peek.Of(w.player), &foe = peek.Of(*man);
          const std::vector<std::vector<int>> wholes{{rider.body.order, rider.parts[0].order, peek.Hand().order},
                                                     {foe.body.order, foe.parts[0].order}};
          for (const SpriteItem* part : peek.StoreFront()) {
            for (const std::vector<int>& whole : wholes) {
              const auto before = std::ranges::count_if(whole, [&](int order) { return order > part->order; });
              EXPECT_TRUE(before == 0 || before == std::ssize(whole));
            }
          }
        }
      }
    }
  };
  play.Run({.frames = 2,
            .pictures = {"Art/sc_hut", "Art/sc_hutdoor_0", "Art/wp_peacemaker", "Chars/Fist/PONCHO",
                         "Chars/PONCHO_south", "Chars/PONCHO_north", "Chars/PONCHO_east"}});
}

TEST(WorldView, TheRiderIsSeenBehindAWheelOfFortune) {
  Play play;
  play.frame = [](Play& p) {
    World& w = *p.world;
    if (Engine::FrameNumber() == 5)
      AddThing(w, Interact::Wheel, w.player.pos + Vec2{0, -0.2f}, "prop_fortunewheel", 0, 5);
    if (Engine::FrameNumber() == 30) {
      EXPECT_EQ(Peek{*p.view}.Of(w.player).silhouette, 1);
    }
  };
  play.Run({.frames = 31,
            .pictures = {"Art/prop_fortunewheel", "Chars/PONCHO_south", "Chars/PONCHO_east",
                         "Chars/Walk/PONCHO_south_3", "Chars/Walk/PONCHO_east_3"}});
}

TEST(WorldView, OfTwoAtOneHeightTheSameStaysInFront) {
  Play play;
  play.end = [](Play& p) { EXPECT_TRUE(Peek{*p.view}.Sorted()); };
  play.Run({.frames = 3});
}

TEST(WorldView, PlatesAreAsWideAsTheLettersOfAName) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    Pickup* ware = SpawnPickup(w, PickupKind::Item, w.player.pos + Vec2{1.9f, 0});
    ware->itemKind = ItemKind::Weapon;
    ware->itemId = "twins";
    ware->price = 9;
    p.view->Sync(0);
    const auto& actor = Peek{*p.view}.Of(*ware);
    EXPECT_EQ(actor.label.text, "El Escorpión's\nTwins");
    EXPECT_FLOAT_EQ(Vec2(actor.labelPlate.scale).x, 0.34f + 14 * 0.166f);
  };
  play.Run({.w = 480, .h = 1080, .frames = 2});  // in a small one they are larger
}

// Also of the ware before which he stands: it is the one that he would buy.
TEST(WorldView, EachWareNearTheRiderHasItsNameAndItsPrice) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    w.player.gold = 10;
    w.prompt = "[E] Buy Key for $9";
    for (const auto& [off, price] : {std::pair{Vec2{0, 0.7f}, 9}, {Vec2{1.3f, 0}, 40}, {Vec2{0, 2.2f}, 9}}) {
      Pickup* ware = SpawnPickup(w, PickupKind::Key, w.player.pos + off);
      ware->price = price;
      p.view->Sync(0);
      const Figure& plates = Peek{*p.view}.Of(*ware);
      const bool near = off.y < 2.1f;
      EXPECT_EQ(plates.label.on, near);
      EXPECT_EQ(plates.signText.on, near);
      if (!near) continue;
      EXPECT_EQ(plates.label.text, "Key");
      EXPECT_EQ(plates.signText.text, "$" + std::to_string(Price(w, *ware)));
      EXPECT_EQ(plates.signText.color, price > 10 ? (Color{1, 0.38f, 0.3f, 1}) : (Color{1, 0.86f, 0.36f, 1}));
    }
  };
  play.Run({.frames = 2});
}

// They come out one by one, and may be taken in any order.
TEST(WorldView, ChooseOneStandsOverTheWholeRowWhicheverIsLeft) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    const Vec2 middle = w.map->rooms[size_t(w.curRoom)].center;
    std::vector<Pickup*> row;
    const auto written = [&] {
      p.view->Sync(0);
      std::vector<Vec2> places;
      for (const Pickup* k : row) {
        const Figure& a = Peek{*p.view}.Of(*k);
        if (a.label.on) places.push_back(a.label.pos);
      }
      EXPECT_EQ(places.size(), 1u);
      return places.empty() ? Vec2{} : places[0];
    };
    Vec2 first;
    for (int slot = 0; slot < 3; slot++) {
      row.push_back(SpawnPickup(w, PickupKind::Item, middle + Vec2{2.6f * float(slot - 1), 0}));
      row.back()->itemKind = ItemKind::Weapon, row.back()->itemId = "twins";
      row.back()->choice = Pickup::BossPrizes, row.back()->choiceSlot = slot, row.back()->age = 2;
      w.nearItem = row.back();  // he stands at it
      if (slot == 0) first = written();
      EXPECT_EQ(written(), first);
    }
    EXPECT_EQ(first.x, middle.x);
    row[0]->choice = 0;  // as if it were taken
    EXPECT_EQ(written(), first);
  };
  play.Run({.frames = 2});
}

// Whoever follows the cards with his eyes must be right.
TEST(WorldView, TheLadyEndsWhereTheDealerPutHer) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    const Vec2 at = w.player.pos;
    const Npc* dealer = AddPerson(w, Interact::Monte, at, "CH:TV01", "Dealer", "", 0);
    for (int i = 0; i < 3; i++) {
      AddPerson(w, Interact::MonteCard, at + Vec2{0.4f * float(i - 1), -0.5f}, "pj_card", "", "", 0)->index = i;
    }
    int& dealt = w.map->rooms[size_t(w.map->RoomAt(at))].monte.queen;
    for (int game = 0; game < 30; game++) {
      dealt = 1 + game % 3;
      p.HandleEvent(EncounterEvent{dealer->pos, EncounterEvent::Monte});
      for (int i = 0; i < 100; i++) p.view->Sync(0.03f);
      EXPECT_EQ(Peek{*p.view}.LadysPlace(), dealt - 1);
    }
  };
  play.Run({.frames = 2});
}

// The jobs of the street and what is seen of them stand in two tables.
TEST(WorldView, WhoHasAJobInTownIsSeenAtIt) {
  Play play;
  play.end = [](Play& p) {
    Progress grown;
    Town::GrandfatherAll(grown);
    std::set<std::string> jobs;
    for (uint64_t visit = 0; visit < 20; ++visit) {
      const World town(World::Start{.seed = 1, .progress = &grown, .town = true, .visit = visit});
      for (const auto& chore : town.town->chores) {
        if (!jobs.insert(chore.n->chore).second) continue;
        Npc worker = *chore.n;
        worker.act = worker.load = true;
        float wait = 0, clock = 0;
        int lastAct = 0;
        const Pose pose = ChorePose({worker, p.view->Fx(), 1, 0, 5, wait, clock, lastAct});
        const bool throwsGrain = wait > 0;
        EXPECT_TRUE(throwsGrain || !pose.hand.picture.empty())
            << worker.chore << " is no job in view/world/ActsChores.cpp";
      }
    }
    EXPECT_GE(jobs.size(), 20u);
  };
  play.Run({.w = 160, .h = 90, .frames = 2});
}

// Who whittles on his bench has no place to work at, and his knife is never still for long.
TEST(WorldView, ShavingsFlyFromAWhittlerAtRest) {
  Play play;
  play.end = [](Play& p) {
    Npc n;
    n.chore = "whittle";
    n.seated = true;
    float wait = 0, clock = 0;
    int lastAct = 0, shavings = 0;
    for (double time = 0; time < 10; time += 1 / 60.0) {
      wait -= 1 / 60.f;
      ChorePose({n, p.view->Fx(), time, 0, 5, wait, clock, lastAct});
      if (wait > 0.34f) shavings++;
    }
    EXPECT_GT(shavings, 10);
  };
  play.Run({.w = 160, .h = 90, .frames = 2});
}
