/*
 * Fills a floor with decoration and small animals, then animates and draws them. Bind comes first:
 * it keeps a pointer to the world, which must outlive its use here, empties the lists and fills
 * them from the map, while the ground is needed just during that call. Places and kinds are taken
 * from hashes of tile or room numbers, not from Random. Draw then runs once a frame, counts the
 * timers down, and moves the animals before it draws them. Scare only notes a place and a time,
 * which the animals look at in the following draws.
 */
#include "view/world/Scenery.h"

#include "engine/App.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/land/Lights.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr float ScareTime = 1.2f, ScareReach = 8;
constexpr int TuftFrames = 6;  // of those that are painted in full; the others have 3
// Fixed, unlike the orders of fronts and posts, which follow from their height on the map.
constexpr int StoreBoardOrder = 18200;
constexpr Color LanternGlow{1, 0.5f, 0.16f, 0.17f};
constexpr Color SignWords{0.2f, 0.09f, 0.05f, 1};

// On average one free floor tile in this many gets a tuft, so a lower number means denser growth.
// GrowTufts divides by it, so it must not be 0.
int TilesPerTuft(Biome biome) {
  switch (biome) {
    case Biome::Desert:
      return 15;
    case Biome::Town:
      return 42;
    case Biome::Forest:
    case Biome::Bayou:
      return 6;
    case Biome::Plantation:
      return 9;
    case Biome::City:
      return 48;
    case Biome::Mine:
      return 40;
    case Biome::Canyon:
      return 14;
    case Biome::Fort:
      break;
  }
  return 26;
}

SpriteItem Item(const Sprite* sprite, Vec2 at, int order) {
  SpriteItem item;
  item.sprite = sprite;
  item.pos = at;
  item.order = order;
  return item;
}

}  // namespace

// True for any tile inside a hut's bounds, not just its walls; HangOnWalls has made sure of the
// wall before it asks.
bool Scenery::IsHutWall(int x, int y) const {
  for (const auto& [room, hut] : w->huts) {
    if (hut.Contains({x, y})) return true;
  }
  return false;
}

// One scare is remembered at a time: a new one replaces the place and starts the time anew.
void Scenery::Scare(Vec2 at) {
  scarePos = at;
  scareT = ScareTime;
}

void Scenery::Bind(const WorldState& world, const Ground& ground) {
  w = &world;
  tufts.clear();
  fixtures.clear();
  critters.clear();
  storeParts.clear();
  storeNames.clear();
  // A shot on the last floor must not startle the animals of this one.
  scareT = 0;
  GrowTufts(ground);
  HangOnWalls(ground);
  FurnishShops();
  NameStores();
  AddCritters();
}

void Scenery::GrowTufts(const Ground& ground) {
  const BiomeDef& biome = w->CurBiome();
  if (w->InPerdition()) return;  // nothing grows on boards
  std::vector<const Art::Frames*> sets;
  for (int v = 0; v < 4; v++) {
    const std::string key = "sc_tuft_" + biome.Look() + "_" + std::to_string(v);
    // The first and the sixth picture stand for a full set of six. Variants 0 and 1 fall back to
    // three pictures, while 2 and 3 are left out if not painted. So there are at least two sets,
    // and the remainder taken by sets.size() below can't divide by zero. The tufts keep pointers
    // to these sets, which must therefore stay where they are.
    if (Art::TryGet(key + "_0") && Art::TryGet(key + "_5")) {
      sets.push_back(&Art::Seq(key, TuftFrames));
    } else if (v < 2) {
      sets.push_back(&Art::Seq(key, 3));
    }
  }
  for (int y = 0; y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++) {
      if (w->map->Get(x, y) != Tile::Floor || ground.HasBoards(w->map->Key(x, y)) || w->Wet(MiddleOf({x, y}))) continue;
      // One hash decides everything about a tuft: whether it grows, its place, its set and its
      // phase. Bits 8 to 11 give x and bits 12 to 15 give y in sixteenths: a value of 8 puts x at
      // 0.2 + 0.6 * 8 / 16 = 0.5 of the tile. The highest value, 15, gives 0.7625, so the foot
      // stays within its tile.
      const int chance = TileHash(x + 91, y + 17);
      if (chance % TilesPerTuft(biome.biome)) continue;
      const Vec2 at{float(x) + 0.2f + 0.6f * float((chance >> 8) & 15) / 16,
                    float(y) + 0.15f + 0.6f * float((chance >> 12) & 15) / 16};
      const Art::Frames* frames = sets[size_t(chance >> 5) % sets.size()];
      tufts.push_back({Item((*frames)[1], at, Order(at.y, 0)), frames, float((chance >> 16) % 100) * 0.1f});
    }
  }
}

void Scenery::HangOnWalls(const Ground& ground) {
  const Biome biome = w->CurBiome().biome;
  const bool lit = biome == Biome::Town || biome == Biome::Plantation || biome == Biome::City || biome == Biome::Mine ||
                   biome == Biome::Fort;
  // A wall that can be blown up would leave in the air what hangs on it.
  const auto canBeBlownUp = [&](Int2 tile) {
    return std::any_of(w->map->links.begin(), w->map->links.end(),
                       [&](const Link& link) { return link.sealedShut && Has(link.tiles, tile); });
  };
  // Starts at row 1 because each wall is judged by the tile at y - 1. In a biome that is not lit
  // the loop doesn't run at all.
  for (int y = 1; lit && y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++) {
      const bool showsFace = w->map->Get(x, y) == Tile::Wall && w->map->Get(x, y - 1) == Tile::Floor;
      if (!showsFace || IsHutWall(x, y) || ground.IsTownBorder(x, y)) continue;
      if (Ground::HasVariedFace(x, y) || canBeBlownUp({x, y})) continue;
      // Lanterns go first, and the continue keeps a sign from landing on the same wall.
      if (TileHash(x + 5, y + 3) % 6 == 0) {
        AddLantern({x, y});
        continue;
      }
      const int chance = TileHash(x + 11, y + 29);
      const bool sign = biome == Biome::City && chance % 19 == 0 && !ground.HasPlanks(w->map->Key(x, y - 1));
      if (sign) AddCitySign({x, y}, chance);
    }
  }
}

void Scenery::AddLantern(Int2 wall) {
  const Vec2 at{float(wall.x) + 0.5f, float(wall.y) + 0.12f};
  Fixture& lantern = fixtures.emplace_back();
  lantern.body = Item(Art::Get("sc_lantern"), at, Order(at.y, 0));
  lantern.glow = Item(Art::Glow(), at + Up * 0.28f, GlowOrder);
  lantern.glow.shader = Shader::Additive;
  lantern.glow.color = LanternGlow;
  // May be null; DrawFixtures then keeps the single picture set above.
  lantern.frames = Art::SeqOpt("sc_lantern", 4);
  lantern.framesPerSecond = 7;
  // Sets neighbours out of step: the wall at x 4, y 3 gets (39 + 28) % 50 = 17, the one to its
  // right 24.
  lantern.seed = float((13 * wall.y + 7 * wall.x) % 50);
}

void Scenery::AddCitySign(Int2 wall, int chance) {
  const Art::Frames* frames = Art::SeqOpt("sc_sign_" + std::to_string((chance >> 4) & 3), 4);
  // Checked before the fixture is added, so that a sign without pictures leaves no empty entry in
  // the list.
  if (!frames) return;
  const Vec2 at{float(wall.x) + 0.5f, float(wall.y) + 0.05f};
  Fixture& sign = fixtures.emplace_back();
  sign.body = Item((*frames)[0], at, Order(at.y, 0));
  sign.glow.on = false;
  sign.frames = frames;
  sign.framesPerSecond = 3;
  sign.swings = true;
  sign.seed = float((3 * wall.y + 5 * wall.x) % 40);
}

void Scenery::FurnishShops() {
  const Sprite* rug = Art::TryGet("dc_shop_rug");
  for (const Room& room : w->map->rooms) {
    if (room.type == RoomType::Shop && rug)
      storeParts.push_back(Item(rug, {room.center.x, room.center.y - 1}, RugOrder));
  }
}

// Puts a name over the door of a store that has no hut: on its front if the door is in its lower or upper wall, else on
// a board.
void Scenery::NameStores() {
  const FloorMap& map = *w->map;
  const Sprite *front = Art::TryGet("sc_storefront"), *board = Art::TryGet("sc_storeboard"),
               *post = Art::TryGet("sc_storepost");
  // The text stays empty here; Draw fills it in. The order is one above that of the front or board
  // it is written on.
  const auto addName = [&](Vec2 at, int order) {
    Engine::TextItem& text = storeNames.emplace_back();
    text.font = Art::Label();
    text.em = 0.32f;
    text.color = SignWords;
    text.pos = at;
    text.order = order + 1;
  };
  for (const Link& link : map.links) {
    const Room &a = map.rooms[size_t(link.a)], &b = map.rooms[size_t(link.b)];
    // Goes on only with open links of more than two tiles that join a store to a room of another
    // type. Two stores side by side get no name between them.
    if (link.sealedShut || link.tiles.size() <= 2 || (a.type == RoomType::Shop) == (b.type == RoomType::Shop)) continue;
    const bool firstIsStore = a.type == RoomType::Shop;
    if (w->huts.count(firstIsStore ? a.id : b.id)) continue;
    // Points from the store to the other room, whichever end of the link the store is. Below, just
    // its signs are used, so dx and dy are -1, 0 or 1.
    const Int2 d = firstIsStore ? link.cellB - link.cellA : link.cellA - link.cellB;
    const float dx = float((d.x > 0) - (d.x < 0)), dy = float((d.y > 0) - (d.y < 0));
    const auto [x, y] = link.Door();
    // A door in the lower or upper wall gets a board too if the front has no picture. The front
    // stands half a unit outside the door: with the door at y 10 and the other room above, at
    // 10.5.
    if (dy != 0 && front) {
      const float at = y + 0.5f * dy;
      storeParts.push_back(Item(front, {x, at}, Order(at, 20)));
      addName({x, at + 1.375f}, Order(at, 20));
    } else if (board) {
      const Vec2 at = dx != 0 ? Vec2{x + 3.2f * dx, y + 1.62f} : Vec2{x, y + 2.2f * dy + 0.2f};
      storeParts.push_back(Item(board, at, StoreBoardOrder));
      addName(at + Up * 0.5f, StoreBoardOrder);
      // Posts hold up the board beside a side door only. They are sorted by their own foot, not
      // with the board.
      for (const float away : {1.1f, 4.6f}) {
        if (dx != 0 && post) storeParts.push_back(Item(post, {x + away * dx, y + 1.45f}, Order(y + 1.45f, 0)));
      }
    }
  }
}

Scenery::Kind Scenery::CritterFor(int chance) const {
  // Comes before the biome is asked, so outdoors one number in five gives a crow everywhere.
  if (chance % 5 == 0 && !w->Indoor()) return Kind::Crow;
  switch (w->CurBiome().biome) {
    case Biome::Town:
      return w->Indoor() ? Kind::Rat : Kind::Chicken;
    case Biome::Forest:
    case Biome::Bayou:
      return Kind::Butterfly;
    case Biome::City:
    case Biome::Mine:
      return Kind::Rat;
    case Biome::Fort:
      return Kind::Chicken;
    case Biome::Plantation:
      return chance & 64 ? Kind::Chicken : Kind::Butterfly;
    case Biome::Desert:
    case Biome::Canyon:
      break;
  }
  return Kind::Lizard;
}

void Scenery::AddCritters() {
  const Biome biome = w->CurBiome().biome;
  const bool lively = biome == Biome::Forest || biome == Biome::Plantation;
  const auto framesOf = [](Kind kind, int chance) -> const Art::Frames& {
    switch (kind) {
      case Kind::Lizard:
        return Art::Seq("cr_lizard", 2);
      case Kind::Chicken:
        return Art::Seq("cr_chicken", 4);
      case Kind::Rat:
        return Art::Seq("cr_rat", 2);
      case Kind::Butterfly:
        return Art::Seq("cr_butterfly" + std::to_string((chance >> 5) % 3), 2);
      case Kind::Crow:
        break;
    }
    return Art::Seq("cr_crow", 4);
  };
  for (const Room& room : w->map->rooms) {
    if (room.type == RoomType::Shop || room.type == RoomType::Boss || room.secret || !room.interior.empty()) continue;
    // None to two, and one more where it is lively: a remainder of 2 in a forest makes three.
    const int count = TileHash(7 * room.id + 3, w->run.floor + 11) % 3 + lively;
    for (int k = 0; k < count; k++) {
      const int chance = TileHash(31 * room.id + k, w->run.floor + 77);
      const IntRect r = room.rect;
      // Keeps 1.2 units off the edges of the room: in one that starts at x 20 and is 10 wide, x
      // runs from 21.2 to just under 28.8.
      const Vec2 at{float(r.x) + 1.2f + float((chance >> 3) % 100) / 100 * (float(r.w) - 2.4f),
                    float(r.y) + 1.2f + float((chance >> 11) % 100) / 100 * (float(r.h) - 2.4f)};
      // There is no second try, so a room can end up with fewer animals than count.
      if (w->Blocked(at, 0.3f)) continue;
      const Kind kind = CritterFor(chance);
      const Art::Frames& frames = framesOf(kind, chance);
      critters.push_back({.item = Item(frames[0], at, Order(at.y, 0)),
                          .frames = &frames,
                          .kind = kind,
                          .room = room.id,
                          .pos = at,
                          .home = at,
                          .stateT = 1 + 0.1f * float((chance >> 9) % 30),
                          .seed = 0.1f * float((chance >> 7) % 100),
                          .lift = kind == Kind::Butterfly ? 0.6f : 0});
    }
  }
}

void Scenery::Draw(Engine::Scene& scene, const Engine::Rect& view, double time, float dt, bool playerRuns) {
  // Two units wider on each side, since things are tested by their foot and their pictures can
  // reach into view from outside.
  const Engine::Rect near{view.x - 2, view.y - 2, view.w + 4, view.h + 4};
  scareT = std::max(0.f, scareT - dt);
  DrawTufts(scene, near, time, dt, playerRuns);
  DrawFixtures(scene, near, time);
  for (const SpriteItem& item : storeParts) scene.Draw(item);
  for (Engine::TextItem& name : storeNames) {
    if (!near.Contains(name.pos)) continue;
    name.text = Words::Translated("GENERAL STORE");
    scene.Draw(name);
  }
  for (Critter& c : critters) {
    if (c.state == Gone) continue;
    // Animals out of view are updated as well, so they go on wandering and fleeing there. The
    // state is tested again afterwards because a crow may have just gone.
    UpdateCritter(c, time, dt);
    if (c.state == Gone || !near.Contains({c.pos.x, c.pos.y})) continue;
    c.item.pos = c.pos + Up * c.lift;
    // An animal that hardly moves sideways keeps facing the way it last went.
    if (std::abs(c.vel.x) > 0.05f) c.item.flipX = c.vel.x < 0;
    c.item.order = Order(c.pos.y, c.lift > 0 ? 30 : 0);
    scene.Draw(c.item);
  }
}

void Scenery::DrawTufts(Engine::Scene& scene, const Engine::Rect& near, double time, float dt, bool playerRuns) {
  for (Tuft& t : tufts) {
    // A tuft that is skipped here doesn't count down its rustling either; it goes on once it is
    // back in view.
    if (!near.Contains(t.item.pos) || w->PitAt(t.item.pos)) continue;
    const bool full = t.frames->size() == TuftFrames;
    if (playerRuns && DistSq(w->player.pos, t.item.pos) < 0.2f) t.rustleT = 0.4f;
    int frame = 0;
    if (t.rustleT > 0) {
      t.rustleT -= dt;
      // A full set runs through all six pictures; a set of three jumps between its outer ones, 0
      // and 2.
      frame = full ? Beat(time, 22) % TuftFrames : 2 * (Beat(time, 16) & 1);
    } else {
      constexpr int sway[] = {1, 0, 1, 2};
      frame = full ? Beat(time, 4, t.phase) % TuftFrames : sway[Beat(time, 1.5, t.phase) & 3];
    }
    t.item.sprite = (*t.frames)[size_t(frame)];
    scene.Draw(t.item);
  }
}

void Scenery::DrawFixtures(Engine::Scene& scene, const Engine::Rect& near, double time) {
  for (Fixture& fixture : fixtures) {
    if (!near.Contains(fixture.body.pos)) continue;
    if (fixture.frames) {
      // Swings there and back through four pictures in six beats, two seconds at 3 beats a second.
      // Lanterns instead repeat 0 to 3 in a circle.
      constexpr int swing[] = {0, 1, 2, 3, 2, 1};
      const int beat = Beat(time, fixture.framesPerSecond, fixture.seed);
      fixture.body.sprite = (*fixture.frames)[size_t(fixture.swings ? swing[beat % 6] : beat & 3)];
    }
    scene.Draw(fixture.body);
    // The painted glow is drawn only while the lights are not enabled.
    if (!fixture.glow.on || lights.Enabled()) continue;
    const float size = 1.15f + 0.3f * Engine::Noise(float(5 * time), fixture.seed);
    fixture.glow.scale = {size, size};
    scene.Draw(fixture.glow);
  }
}

// === Small animals

void Scenery::UpdateCritter(Critter& c, double time, float dt) {
  const float toPlayer = Dist(w->player.pos, c.pos);
  const bool heardShot = scareT > 0 && Dist(scarePos, c.pos) < ScareReach;
  // During a scare the animal flees from the place of the scare, unless the player is within 2.5
  // units: then he is the nearer worry.
  const Vec2 danger = toPlayer > 2.5f && scareT > 0 ? scarePos : w->player.pos;
  const Scared scared{toPlayer < (c.kind == Kind::Crow ? 3.2f : 1.9f) || heardShot, Normalized(c.pos - danger)};
  c.stateT -= dt;
  switch (c.kind) {
    case Kind::Butterfly:
      return UpdateButterfly(c, scared, time, dt);
    case Kind::Crow:
      return UpdateCrow(c, scared, time, dt);
    default:
      return UpdateRunner(c, scared, time, dt);
  }
}

void Scenery::UpdateButterfly(Critter& c, const Scared& scared, double time, float dt) {
  const IntRect r = w->map->rooms[size_t(c.room)].rect;
  // Fright moves the home, not the butterfly, which then drifts after it. The clamp below keeps
  // the home a unit inside the room, so it can't be driven out.
  if (scared.startled) c.home += scared.away * (2.5f * dt);
  c.home = {Clamp(c.home.x, float(r.x + 1), float(r.x + r.w - 1)),
            Clamp(c.home.y, float(r.y + 1), float(r.y + r.h - 1))};
  // This is the whole gap to the point it circles towards, not a speed. The next line closes a
  // share of it that doesn't depend on the frame rate: about 5% in a sixtieth of a second, 95% in
  // a full one. Draw takes the facing from it.
  c.vel = c.home + Vec2{1.6f * Wave(time, 0.9, c.seed), 0.8f * Wave(time, 1.7, 2 * c.seed)} - c.pos;
  c.pos += c.vel * Clamp01(1 - std::exp(-3 * dt));
  c.item.sprite = (*c.frames)[size_t(Beat(time, 11, c.seed) & 1)];
  c.lift = 0.6f + 0.1f * Wave(time, 5, c.seed);
}

void Scenery::UpdateCrow(Critter& c, const Scared& scared, double time, float dt) {
  // Flies on through walls and out of the room, rising ever faster, and is gone for good after 3.5
  // seconds, until Bind adds new ones.
  if (c.state == Fleeing) {
    c.pos += c.vel * dt;
    c.lift += 3.5f * dt;
    c.vel.y += 2 * dt;
    c.item.sprite = (*c.frames)[size_t(2 + (Beat(time, 9) & 1))];
    if (c.stateT <= 0) c.state = Gone;
    return;
  }
  // In a room not yet visited it stays put, even if a shot falls close by.
  if (scared.startled && w->map->rooms[size_t(c.room)].visited) {
    c.state = Fleeing;
    c.stateT = 3.5f;
    c.vel = {scared.away.x >= 0 ? 4.5f : -4.5f, 2.5f};
    Snd::Play("Whoosh", 0.25f, 1.6f, 0.06f);
    fx.Puff(c.pos + Up * 0.2f, "px", {0.12f, 0.11f, 0.14f, 1},
            {.life = 0.9f, .vel = {Random(-1, 1), 1.5f}, .order = Order(c.pos.y, 3), .spin = 300, .gravity = 5});
    return;
  }
  // Shows the second picture for half a second in about every 4.3: 0.35 / 0.7 and 3 / 0.7.
  c.item.sprite = (*c.frames)[size_t(std::fmod(0.7 * time + c.seed, 3) < 0.35)];
}

void Scenery::UpdateRunner(Critter& c, const Scared& scared, double time, float dt) {
  const bool hen = c.kind == Kind::Chicken;
  const float wander = hen ? 1 : c.kind == Kind::Lizard ? 3.2f : 2.4f, flee = hen ? 4.2f : 6;
  // One that flees already keeps its course, or it would get a new random direction in each frame.
  // When its time is up it rests for one frame, and if the danger is still near it bolts again in
  // the next.
  if (scared.startled && c.state != Fleeing) {
    c.state = Fleeing;
    c.stateT = Random(0.6f, 1.1f);
    c.vel = Rot(scared.away, Random(-35, 35)) * flee;
    if (hen) {
      Snd::Play("Sand", 0.2f, 2, 0.06f);
      fx.Puff(c.pos + Up * 0.3f, "px", {},
              {.life = 0.8f, .vel = Up + Disc(), .order = Order(c.pos.y, 3), .spin = 200, .gravity = 3});
    }
  } else if (c.stateT <= 0) {
    // Rest follows both wandering and fleeing; after a rest it wanders in a new direction.
    const bool rests = c.state != Resting;
    c.state = rests ? Resting : Wandering;
    c.stateT = rests ? Random(0.8f, 3) : hen ? Random(0.6f, 1.4f) : Random(0.2f, 0.5f);
    c.vel = rests ? Vec2{} : Direction(Random(0, 360)) * wander;
  }
  if (c.state == Resting) {
    // The test for a hen also guards the index: lizards and rats have just two pictures, so 2
    // would be out of range.
    c.item.sprite = (*c.frames)[hen && std::fmod(c.seed + time, 2.2) < 0.3 ? 2 : 0];
    return;
  }
  const IntRect r = w->map->rooms[size_t(c.room)].rect;
  Vec2 next = c.pos + c.vel * dt;
  // Stops at the edge and turns back: at 9.7 with a limit of 9.5 it is set to 9.5, and a speed of
  // 2 becomes -2.
  const auto keep = [](float& at, float& speed, float low, float high) {
    if (at >= low && at <= high) return;
    at = Clamp(at, low, high);
    speed = -speed;
  };
  keep(next.x, c.vel.x, float(r.x) + 0.5f, float(r.x + r.w) - 0.5f);
  keep(next.y, c.vel.y, float(r.y) + 0.5f, float(r.y + r.h) - 0.5f);
  if (w->Blocked(next, 0.15f)) {
    // It stays where it is for this frame and tries the new way in the next. Repeated turns of 110
    // degrees give 110, 220, 330, then 80, so it doesn't just go to and fro in a corner.
    c.vel = Rot(c.vel, 110);
  } else {
    c.pos = next;
  }
  // The remainder fits both the sets of two and the hen's four pictures.
  c.item.sprite = (*c.frames)[size_t(Beat(time, c.state == Fleeing ? 16 : 9, c.seed)) % c.frames->size()];
}

}  // namespace Dravo::View
