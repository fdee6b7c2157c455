/*
 * Lays rails through rooms and moves the carts on them. Laying looks for a row of tiles, straight
 * or bent, then turns it into pictures for the tiles and a Track, a curve on which a cart's place
 * is a single distance s. From then on a cart has only s and a signed speed sv; position,
 * direction and shape follow from them. Each tick UpdateCarts settles who sits in which cart and
 * then rolls the carts, while RideCart turns the player's input into a wish to drive. Player::cart
 * and Player::leftCart tie the two sides together.
 */
#include "sim/floors/Rails.h"

#include <algorithm>

#include "sim/combat/Explosions.h"
#include "sim/combat/Hits.h"
#include "sim/floors/PropFactory.h"
#include "sim/player/Control.h"
#include "sim/player/Walking.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/Track.h"
#include "sim/world/World.h"

// Rails, and the carts that run on them.
namespace Dravo::Sim {

namespace {

constexpr float CartMax = 11;
// Changes of speed per second: driving on, braking against the way it rolls, rolling out with the
// player aboard, and rolling out empty.
constexpr float DriveAccel = 15, BrakeAccel = 34, Coast = 6, FreeCoast = 2.5f;
constexpr float KickSpeed = 6;
constexpr float LineEnd = 0.78f;  // how near a cart comes to the end of its line

using Path = std::vector<Int2>;

Vec2 AsVec(Int2 t) {
  return {float(t.x), float(t.y)};
}

Vec2 LeftOf(Vec2 v) {
  return {-v.y, v.x};
}

float SignOf(float v) {
  return v < 0 ? -1.f : 1.f;
}

// Whether rails can lie on this tile. `apart`: how many tiles stay free between it and other rails.
bool RailOk(World& w, const Room& room, Int2 t, int apart) {
  const Vec2 p = MiddleOf(t);
  if (w.map->Get(t.x, t.y) != Tile::Floor || w.IsPit(t.x, t.y)) return false;
  if (!room.Contains(p, 0.6f) || w.NearDoor(room, p, 1.7f)) return false;
  if (room.type == RoomType::Start && DistSq(p, room.center) < 2.2f) return false;
  for (const Npc* n : w.npcs) {
    if (Dist(n->pos, p) < 2) return false;
  }
  // Looks at a square around the tile. With apart = 1 that is 3 by 3 tiles, so not even the
  // corners of two lines touch.
  for (int j = -apart; j <= apart; ++j) {
    for (int i = -apart; i <= apart; ++i) {
      if (w.terrain->railTiles.count(w.map->Key(t.x + i, t.y + j))) return false;
    }
  }
  return std::none_of(w.props.begin(), w.props.end(),
                      [&](const Prop* prop) { return prop->blocksMove && prop->Overlaps(p, 0.5f); });
}

// One of the longest straight lines that fit; empty: none.
Path StraightLine(World& w, const Room& room, int apart, int least, bool alongX, bool alongY) {
  const IntRect& r = room.rect;
  std::vector<Path> runs;
  Path run;
  // Ends the current run and keeps it if it is long enough. The loops below also call it after
  // each row or column; otherwise a run could go on from the end of one row into the next.
  const auto close = [&] {
    if (int(run.size()) >= least) runs.push_back(run);
    run.clear();
  };
  const auto scan = [&](Int2 t) {
    if (RailOk(w, room, t, apart)) {
      run.push_back(t);
    } else {
      close();
    }
  };
  if (alongX) {
    for (int y = r.y + 1; y < r.y + r.h - 1; ++y, close()) {
      for (int x = r.x; x < r.x + r.w; ++x) scan({x, y});
    }
  }
  if (alongY) {
    for (int x = r.x + 1; x < r.x + r.w - 1; ++x, close()) {
      for (int y = r.y; y < r.y + r.h; ++y) scan({x, y});
    }
  }
  if (runs.empty()) return {};
  size_t longest = 0;
  for (const Path& p : runs) longest = std::max(longest, p.size());
  // Runs of at least 85 percent of the longest stay in the draw: with a longest run of 20 tiles,
  // those of 17 and more.
  std::erase_if(runs, [&](const Path& p) { return float(p.size()) < 0.85f * float(longest); });
  return w.rng.Pick(runs);
}

// Goes along x first and then along y, one tile at a time, without repeating the tile it starts
// from. The path must not be empty.
void WalkTo(Path& path, Int2 to) {
  while (path.back().x != to.x) path.push_back(path.back() + Int2{to.x > path.back().x ? 1 : -1, 0});
  while (path.back().y != to.y) path.push_back(path.back() + Int2{0, to.y > path.back().y ? 1 : -1});
}

// LayYard casts a number to this, so the order must match its weights.
enum Bend { L, Step, U, Loop };

// Draws up to 70 boxes, runs the shape along their edges and keeps the longest path on which rails
// can lie. Empty if none fits.
Path BentLine(World& w, const Room& room, Bend shape, int apart) {
  const IntRect& r = room.rect;
  const int xEnd = r.x + r.w, yEnd = r.y + r.h;
  Path best;
  for (int attempt = 0; attempt < 70; ++attempt) {
    const int x0 = w.rng.RangeInt(r.x + 1, xEnd - 6);
    const int x1 = w.rng.RangeInt(x0 + 5, xEnd - 1);
    const int y0 = w.rng.RangeInt(r.y + 1, yEnd - 5);
    const int y1 = w.rng.RangeInt(y0 + 4, yEnd - 1);
    if (x0 + 3 >= x1 || y0 + 2 >= y1) continue;
    // No shape has more than twice (width + height) tiles. If the best has 30, a box with a sum of
    // 15 cannot beat it and is skipped.
    if (!best.empty() && (x1 - x0) + (y1 - y0) <= int(best.size()) / 2) continue;
    const bool g = w.rng.Chance(0.5f);
    const bool h = w.rng.Chance(0.5f);
    // The two coin flips mirror the shape, so one list of corners serves four positions.
    const int xA = g ? x1 : x0, xB = g ? x0 : x1, yA = h ? y0 : y1, yB = h ? y1 : y0;
    Path path;
    const auto draw = [&](std::initializer_list<Int2> corners) {
      path.assign(1, *corners.begin());
      for (const Int2 corner : corners) WalkTo(path, corner);
    };
    switch (shape) {
      case L:
        draw({{xA, yA}, {xA, yB}, {xB, yB}});
        break;
      case Step:
        if (w.rng.Chance(0.6f)) {
          const int u = w.rng.RangeInt(x0 + 2, x1 - 1);
          draw({{xA, yB}, {u, yB}, {u, yA}, {xB, yA}});
        } else {
          const int u = w.rng.RangeInt(y0 + 1, y1);
          draw({{xA, yB}, {xA, u}, {xB, u}, {xB, yA}});
        }
        break;
      case U:
        if (w.rng.Chance(0.5f)) {
          draw({{xA, yA}, {xA, yB}, {xB, yB}, {xB, yA}});
        } else {
          draw({{xB, yB}, {xA, yB}, {xA, yA}, {xB, yA}});
        }
        break;
      case Loop:
        draw({{xA, yB}, {xB, yB}, {xB, yA}, {xA, yA}, {xA, yB}});
        // The way round ends on the tile it began with, which must not be there twice.
        path.pop_back();
        break;
    }
    // The cheap comparison comes first; only a longer path is tested tile by tile.
    if (path.size() <= best.size()) continue;
    if (std::all_of(path.begin(), path.end(), [&](Int2 t) { return RailOk(w, room, t, apart); })) best = path;
  }
  return best;
}

// Gets the step from the end tile to its only neighbour. A line that goes on towards greater x
// therefore has its west end here.
Id EndArt(Int2 out) {
  if (out.x != 0) return out.x > 0 ? "rail_end_w" : "rail_end_e";
  return out.y > 0 ? "rail_end_s" : "rail_end_n";
}

// Gets the sum of the steps to both neighbours: (1, 0) and (0, 1) give (1, 1), which is rail_ne.
Id BendArt(Int2 d) {
  if (d.y > 0) return d.x > 0 ? "rail_ne" : "rail_nw";
  return d.x > 0 ? "rail_se" : "rail_sw";
}

Track* Lay(World& w, const Path& path, bool loop) {
  Track* track = w.tracks.emplace_back(std::make_unique<Track>()).get();
  track->loop = loop;
  const size_t n = path.size();
  for (size_t i = 0; i < n; ++i) {
    const Int2 b = path[i];
    const bool first = i == 0 && !loop, last = i + 1 == n && !loop;
    // An end has only one neighbour, so the missing one is imagined opposite. The rail then runs
    // straight across the whole tile. Without a loop the path needs at least two tiles.
    const Int2 d = first ? b - path[1] : path[(i + n - 1) % n] - b;
    const Int2 e = last ? b - path[n - 2] : path[(i + 1) % n] - b;
    const bool straight = d == Int2{-e.x, -e.y};
    const Vec2 c = MiddleOf(b), toPrev = AsVec(d) / 2, toNext = AsVec(e) / 2;
    w.terrain->railTiles[w.map->Key(b.x, b.y)] = first      ? EndArt(e)
                                                 : last     ? EndArt(d)
                                                 : straight ? (d.x != 0 ? Id{"rail_h"} : Id{"rail_v"})
                                                            : BendArt(d + e);
    if (first || last || straight) {
      track->Add(c + toPrev);
      track->Add(c + toNext);
      continue;
    }
    // A quarter circle around the corner of the tile that both neighbours touch. At k = 0 the
    // point is c + toPrev, at k = 6 it is c + toNext, so the curve joins the next tiles without a
    // gap.
    const Vec2 corner = c + toPrev + toNext;
    for (int k = 0; k <= 6; ++k) {
      const float a = float(k) / 6 * Pi / 2;
      track->Add(corner - toNext * std::cos(a) - toPrev * std::sin(a));
    }
  }
  return track;
}

void SetCartShape(Prop& cart) {
  cart.axis = cart.track->Dir(cart.s);
  cart.half = std::abs(cart.axis.x) >= std::abs(cart.axis.y) ? Vec2{0.62f, 0.34f} : Vec2{0.42f, 0.56f};
}

void PutCart(World& w, const Room& room, Track* track, Id art) {
  for (int i = 0; i < 24; ++i) {
    // Not near the ends: on a line of length 10, between 1.2 and 8.8. After 24 failed tries the
    // track stays without this cart.
    const float s = track->length * w.rng.Range(0.12f, 0.88f);
    const Vec2 p = track->Pos(s);
    const bool crowded =
        std::any_of(w.carts.begin(), w.carts.end(), [&](const Prop* c) { return Dist(c->pos, p) < 3; });
    if (w.NearDoor(room, p, 2.6f) || Dist(p, room.center) < 1.4f || crowded) continue;
    Prop* cart = AddProp(w, art, p);
    // AddProp may move a prop to free floor, but a cart's position must be the one that belongs to
    // s.
    cart->pos = p;
    cart->pushable = true;
    cart->destructible = false;
    cart->track = track;
    cart->role = Prop::Cart;
    cart->s = s;
    cart->variant = 0;
    // Needs track and s, so it comes after both.
    SetCartShape(*cart);
    w.carts.push_back(cart);
    return;
  }
}

void LayYard(World& w, Room& room) {
  if (w.rng.Chance(0.1f)) return;
  // The weights add up to 100: 34 for a straight line, the others for the bends in the order of
  // Bend.
  const int kind = w.rng.Weighted(std::array<float, 5>{34, 14, 16, 14, 22});
  Path line;
  bool loop = false;
  if (kind >= 1) {
    line = BentLine(w, room, Bend(kind - 1), 1);
    loop = kind == 4;
    // A bent line of 11 tiles or fewer is given up for a straight one. The loop flag has to go
    // with it, or Lay would join the two ends of the straight line.
    if (line.size() <= 11) {
      line.clear();
      loop = false;
    }
  }
  if (line.empty()) line = StraightLine(w, room, 1, 7, /*alongX=*/true, /*alongY=*/true);
  if (line.empty()) return;
  Track* track = Lay(w, line, loop);
  if (w.rng.Chance(0.6f)) {
    PutCart(w, room, track, "railcart");
    if (track->length > 30 && w.rng.Chance(0.3f)) PutCart(w, room, track, "railcart");
  }
  // A room of one cell gets no further line, one of two cells one, and larger rooms two.
  const int more = std::min(int(room.cells.size()), 3) - 1;
  for (int i = 0; i < more; ++i) {
    const Path extra = StraightLine(w, room, 2, 9, /*alongX=*/true, /*alongY=*/true);
    if (extra.empty()) return;
    Track* siding = Lay(w, extra, false);
    if (w.rng.Chance(0.4f)) PutCart(w, room, siding, "railcart");
  }
}

void BoardCart(World& w, Prop& cart, Vec2 going) {
  Player& p = w.player;
  p.cart = &cart;
  p.rollT = 0;
  p.cartCd = BoardPause;
  p.leftCart = nullptr;
  // The rider's place is on the cart, so it stops blocking until LeaveCart turns both back on.
  // Other carts still run into it, since PropsInTheWay also looks at pushable props.
  cart.blocksMove = cart.blocksShots = false;
  cart.drive = 0;
  // Jumping in along the rails gives up to 5 more speed; boarding with `going` zero gives none.
  cart.sv += 5 * Dot(going, cart.track->Dir(cart.s));
  p.driveFrom = {};
  p.pos = cart.pos;
  p.vel = {};
  w.Emit(CartEvent{cart.pos, going});
}

bool BoxesTouch(Vec2 a, Vec2 ha, Vec2 b, Vec2 hb) {
  // Boxes that overlap by less than 0.04 do not count as touching, so things that stand side by
  // side do not stop a cart.
  return std::abs(a.x - b.x) < ha.x + hb.x - 0.04f && std::abs(a.y - b.y) < ha.y + hb.y - 0.04f;
}

void KickByPlayer(World& w, Prop& c, Vec2 dir) {
  const Player& p = w.player;
  if (&c == p.leftCart || p.Rolling() || std::abs(c.sv) >= 1) return;
  const Vec2 way = c.pos - p.pos;
  if (std::abs(way.x) > c.half.x + p.r + 0.12f || std::abs(way.y) > c.half.y + p.r + 0.12f) return;
  const float push = Dot(p.vel, dir);
  // He must walk along the rails faster than 1.5 and towards the cart. With dir = (1, 0) and the
  // cart on his right, a speed of 3 to the right kicks it and 3 to the left does not.
  if (std::abs(push) <= 1.5f || SignOf(push) != SignOf(Dot(dir, way))) return;
  c.sv = KickSpeed * SignOf(push);
  w.Emit(CartEvent{c.pos, dir * SignOf(push), CartEvent::Shoved});
}

float NewSpeed(World& w, Prop& c, Vec2 dir, float dt) {
  if (&c != w.player.cart) {
    KickByPlayer(w, c, dir);
    return MoveTowards(c.sv, 0, FreeCoast * dt);
  }
  if (c.drive == 0) return MoveTowards(c.sv, 0, Coast * dt);
  // Steering against the roll brakes more than twice as hard as driving on: from -5 with drive 1,
  // a tenth of a second gives -1.6.
  const float rate = c.sv * float(c.drive) < 0 ? BrakeAccel : DriveAccel;
  return MoveTowards(c.sv, float(c.drive) * CartMax, rate * dt);
}

bool PlayerInTheWay(World& w, Prop& c, Vec2 at, float dt) {
  Player& p = w.player;
  if (p.cart || p.Rolling() || &c == p.leftCart) return false;
  const Vec2 body{World::PropShare * p.r, World::PropShare * p.r};
  if (!BoxesTouch(at, c.half, p.pos, body)) return false;
  // The cart first shoves him ahead by a little more than its own step. Only if he is still in the
  // way then, for instance with a wall behind him, does he stop it.
  w.Move(p.pos, Normalized(p.pos - c.pos) * (std::abs(c.sv) * dt + 0.03f), p.r, {.cart = &c});
  return BoxesTouch(at, c.half, p.pos, body);
}

bool PropsInTheWay(World& w, Prop& c, Vec2 at) {
  for (size_t i = 0; i < w.props.size(); ++i) {
    Prop& other = *w.props[i];
    if (&other == &c || other.dead || (!other.blocksMove && !other.pushable)) continue;
    if (!BoxesTouch(at, c.half, other.pos, other.half)) continue;
    if (other.pushable && other.track) {
      // A cart behind this one is no obstacle; without this, two touching carts could not part.
      if (Dot(other.pos - c.pos, c.vel) <= 0) continue;
      // Passes on 90 percent of the speed, measured along the other cart's own track, whose s may
      // count the opposite way. This cart counts as blocked.
      other.sv = 0.9f * Dot(c.vel, other.track->Dir(other.s));
      return true;
    }
    if (!other.destructible) return true;
    DamageProp(w, other, 999);
    // Breakable things do not stop the cart, but each costs 15 percent: from 10 it falls to 8.5
    // with the first and to about 7.2 with the second.
    c.sv *= 0.85f;
  }
  return false;
}

void RunInto(World& w, Prop& c, float dt) {
  // On floor 2, a cart with speed 4 has mul 0.5 and deals (12 + 22) * 0.5 = 17 damage.
  const float mul = Clamp(std::abs(c.sv) / 8, 0.4f, 1.3f);
  const Vec2 going = Normalized(c.vel), side = LeftOf(c.axis);
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.InPlay() || e.def->flying) continue;
    if (!BoxesTouch(c.pos, c.half, e.pos, {e.r, e.r})) continue;
    // A slow cart hurts nobody, and the same enemy is hit at most once in half a second, though
    // the boxes may touch on every tick.
    if (std::abs(c.sv) > 2.5f && w.run.time - e.ails.cartAt >= 0.5f) {
      e.ails.cartAt = w.run.time;
      // Throws the enemy forwards at an angle, to the side of the cart on which he stands, and so
      // off the rails.
      const float turn = Dot(e.pos - c.pos, LeftOf(going)) >= 0 ? 55.f : -55.f;
      HurtEnemy(w, e, (6 * float(w.run.floor) + 22) * mul, Rot(going, turn) * 6);
      if (e.def->boss) {
        c.sv *= 0.3f;
      } else {
        e.ails.stun = std::max(e.ails.stun, 0.8f);
      }
      w.Emit(CartEvent{e.pos, going, CartEvent::Rammed});
    }
    // A ridden cart passes through, as it does not block. An empty one carries the living along
    // and pushes them sideways, so that they do not stay stuck in it.
    if (&c == w.player.cart || e.dead) continue;
    w.Move(e.pos, (c.vel + side * (5 * SignOf(Dot(e.pos - c.pos, side)))) * dt, e.r, {.cart = &c});
  }
}

void RollCart(World& w, Prop& c, float dt) {
  const bool ridden = &c == w.player.cart;
  const Vec2 dir = c.track->Dir(c.s);
  c.sv = NewSpeed(w, c, dir, dt);
  // Set before the tests for obstacles, which read c.vel.
  c.vel = dir * c.sv;
  if (std::abs(c.sv) < 0.02f) {
    c.sv = 0;
    if (ridden) {
      w.player.pos = c.pos;
      w.player.vel = {};
    } else if (&c != w.player.leftCart) {
      w.PushOutOf(c);  // the player or an enemy may be caught at its corners in a bend
    }
    return;
  }
  float q = c.s + c.sv * dt;
  bool end = false;
  if (!c.track->loop) {
    // An open line stops the cart before its end: on a length of 10, a step to 9.5 is held at
    // 9.22.
    const float held = Clamp(q, LineEnd, c.track->length - LineEnd);
    end = held != q;
    q = held;
  }
  const Vec2 at = c.track->Pos(q);
  // If the player blocks the cart, the props are not asked, so none of them is broken or pushed by
  // a step that does not happen.
  const bool blocked = PlayerInTheWay(w, c, at, dt) || PropsInTheWay(w, c, at);
  if (blocked || end) {
    if (std::abs(c.sv) > 2.5f) w.Emit(CartEvent{c.pos, Normalized(c.vel), CartEvent::Crashed});
    // Above 5 the cart bounces back with 18 percent of its speed, 10 becoming -1.8; below that it
    // stands.
    c.sv = std::abs(c.sv) > 5 ? -0.18f * c.sv : 0;
    // Something in the way leaves the cart where it was. At the end of the line it still rolls up
    // to the last allowed place.
    if (blocked) {
      if (ridden) w.player.pos = c.pos;
      return;
    }
  }
  // std::fmod keeps the sign, hence the second round: with length 40, -1 becomes 39 and 41 becomes
  // 1.
  if (c.track->loop) q = std::fmod(std::fmod(q, c.track->length) + c.track->length, c.track->length);
  c.s = q;
  c.pos = at;
  SetCartShape(c);
  if (ridden) {
    w.player.pos = c.pos;
    w.player.vel = c.vel;
    // Rails may carry him over a pit, which must not become the place he is put back to.
    if (!w.PitAt(c.pos)) w.player.safePos = c.pos;
  }
  RunInto(w, c, dt);
}

}  // namespace

void LayTrack(World& w, Room& room) {
  const Path line = StraightLine(w, room, 2, 6, /*alongX=*/true, /*alongY=*/true);
  if (!line.empty()) PutCart(w, room, Lay(w, line, false), "minecart");
}

void LayRailway(World& w, Room& room) {
  if (room.type == RoomType::Start) {
    const Path line = StraightLine(w, room, 1, 7, /*alongX=*/true, /*alongY=*/true);
    if (!line.empty()) PutCart(w, room, Lay(w, line, false), "railcart");
  } else if (room.type == RoomType::Boss) {
    for (int i = 0; i < 2; ++i) {
      // Only along x, and no carts. The second line finds the first one's tiles through RailOk and
      // keeps four tiles away from it.
      const Path line = StraightLine(w, room, 4, 10, /*alongX=*/true, /*alongY=*/false);
      if (!line.empty()) Lay(w, line, false);
    }
  } else {
    LayYard(w, room);
  }
}

Prop* VehicleBeside(const WorldState& w, Refs<Prop>& vehicles, float reach) {
  const Player& p = w.player;
  Prop* nearest = nullptr;
  for (Prop* prop : vehicles) {
    if (prop->dead || prop == p.leftCart) continue;
    // Measured to the edge of the vehicle's box and not to its middle: one tile to the right of a
    // cart with half width 0.62 is a distance of 0.38. The reach shrinks to the nearest one found
    // so far.
    const float dx = std::max(std::abs(p.pos.x - prop->pos.x) - prop->half.x, 0.f);
    const float dy = std::max(std::abs(p.pos.y - prop->pos.y) - prop->half.y, 0.f);
    const float d = Length({dx, dy});
    if (d >= reach) continue;
    reach = d;
    nearest = prop;
  }
  return nearest;
}

bool BoardCartNear(World& w, Vec2 move) {
  if (w.player.cart || w.player.boat || w.player.cartCd > 0 || w.run.town) return false;
  Prop* cart = VehicleBeside(w, w.carts, w.player.r + 0.5f);
  if (!cart) return false;
  // If he moves, it must be roughly towards the cart, within about 70 degrees. Standing still, he
  // can board from any side.
  if (Length(move) > 0.1f && Dot(Normalized(move), Normalized(cart->pos - w.player.pos)) < 0.35f) return false;
  BoardCart(w, *cart, {});
  return true;
}

void RollIntoCart(World& w) {
  if (w.player.cartCd > 0) return;
  Prop* cart = VehicleBeside(w, w.carts, w.player.r + 0.16f);
  if (cart && Dot(w.player.rollDir, Normalized(cart->pos - w.player.pos)) >= 0.3f)
    BoardCart(w, *cart, w.player.rollDir);
}

void LeaveCart(World& w) {
  if (!w.player.cart) return;
  Prop& cart = *w.player.cart;
  w.player.cart = nullptr;
  // Remembered until his roll is over: meanwhile this cart neither hits him nor is kicked or
  // boarded by him.
  w.player.leftCart = &cart;
  w.player.cartCd = LeavePause;
  cart.drive = 0;
  cart.blocksMove = cart.blocksShots = true;
  // While ridden the cart let enemies overlap it. Now that it blocks again, they are moved out
  // from under it.
  for (Enemy* e : w.enemies) {
    if (!e->dead && !e->def->flying && cart.Overlaps(e->pos, World::PropShare * e->r))
      e->pos = w.ClosestFree(e->pos, e->r);
  }
}

// Must be called only while the player sits in a cart. It sets just the wish to drive; UpdateCarts
// does the moving.
void RideCart(World& w, InputState& input, Vec2 move) {
  Prop& cart = *w.player.cart;
  w.player.vel = {};
  if (input.dodge && w.player.cartCd <= 0) {
    const Vec2 side = LeftOf(cart.axis);
    // Without a direction held he jumps off sideways, to the side he aims at.
    const Vec2 dir = Length(move) > 0.1f ? Normalized(move) : side * SignOf(Dot(w.player.aim, side));
    LeaveCart(w);
    StartRoll(w, dir);
    return;
  }
  if (LengthSq(move) < 0.05f) {
    cart.drive = 0;
    w.player.driveFrom = {};
    return;
  }
  // While he holds the same direction the cart keeps going, also around a bend.
  const Vec2 dir = Normalized(move);
  // Compared with the direction that started the drive, not with the rails. Holding right on a
  // cart that turns upwards would otherwise count as steering across.
  const bool same = cart.drive != 0 && w.player.driveFrom != Vec2{} && Dot(dir, w.player.driveFrom) > 0.8f;
  if (same && std::abs(cart.sv) > 0.8f) return;
  const float along = Dot(dir, cart.axis);
  // Steering almost across the rails changes nothing while the cart is fast; a slow one stops
  // being driven.
  if (std::abs(along) < 0.35f) {
    if (cart.drive == 0 || std::abs(cart.sv) < 0.8f) cart.drive = 0;
  } else {
    cart.drive = along < 0 ? -1 : 1;
    w.player.driveFrom = dir;
  }
}

void UpdateCarts(World& w, float dt) {
  if (w.player.cartCd > 0) w.player.cartCd -= dt;
  if (w.player.cart && (w.player.cart->dead || w.playerDead || Dist(w.player.pos, w.player.cart->pos) > 1)) {
    LeaveCart(w);
    // Thrown out or dead, he does not roll away from the cart, so it is forgotten at once.
    w.player.leftCart = nullptr;
  }
  // Once the roll is over the cart is solid for him again, so if he ended inside it he is first
  // moved to a place where he can walk.
  if (w.player.leftCart && !w.player.Rolling()) {
    if (w.player.leftCart->Overlaps(w.player.pos, World::PropShare * w.player.r))
      w.player.pos = ClosestWalkable(w, w.player.pos);
    w.player.leftCart = nullptr;
  }
  // The carts roll last, so they already see who has got off in this tick.
  for (size_t i = 0; i < w.carts.size(); ++i) {
    if (!w.carts[i]->dead) RollCart(w, *w.carts[i], dt);
  }
}

}  // namespace Dravo::Sim
