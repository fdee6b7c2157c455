#include "sim/combat/Hits.h"
#include "sim/content/Content.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/world/World.h"
#include "tests/view/Peek.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

// All words at once, while the player and the boss move: none gives way to another.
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

// They lie on each other, and the player picks all of them up in one step.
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
  play.autoplay = true;  // the bot skips talks and cards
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
