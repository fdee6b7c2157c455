// Floors, walls, what lies about, gates and rails.
#include <algorithm>
#include <array>
#include <cmath>

#include "forge/Jobs.h"
#include "forge/items/Art.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

struct Place {
  const char* key;
  Look (*look)();
  const char* gate;  // the wood of its barred doors
  std::vector<const char*> lying;
};

const std::vector<Place>& Places() {
  static const std::vector<Place> all{
      {"desert",
       Desert,
       "plank",
       {"pebbles", "twig", "cracked", "bones", "track", "cases", "horseshoe", "stick", "sandfan", "beetle"}},
      {"town",
       Perdition,
       "town.stone",
       {"card", "cigar", "splinters", "cork", "bullethole", "burn", "chip", "feather", "sawdust", "glove"}},
      {"forest",
       Forest,
       "bark",
       {"pinecone", "twig", "mushrooms", "berries", "barkstrip", "paws", "feather", "acorns", "mossstone", "furtuft"}},
      {"plantation",
       Plantation,
       "paint",
       {"petal", "whitefeather", "ball", "fluff", "fan", "gravel", "ribbon", "spoon", "rosehead", "snail"}},
      {"city",
       RailYards,
       "city.stone",
       {"drain", "paper", "coallumps", "bolt", "oilspot", "cigar", "ticket", "spike", "horseshoe", "straw"}},
      {"mine", Mine, "mine.stone", {"chips", "nail", "candle", "fuse", "crumb", "bootprint", "rope"}},
      {"canyon", Canyon, "canyon.stone", {"pebbles", "rope", "cases", "track", "dung", "thorns"}},
      {"bayou",
       Bayou,
       "bayou.stone",
       {"snail", "whitefeather", "fishbones", "float", "oyster", "knee", "frog", "leaf", "stopper", "claws"}},
      {"fort",
       Fort,
       "fort.wall",
       {"button", "musketball", "cases", "biscuit", "glove", "pipe", "straw", "nail", "horseshoe", "order"}},
  };
  return all;
}

Canvas Tile(const Paint& paint) {
  Canvas tile(32, 32);
  tile.Fill(paint);
  return tile;
}

// Its alpha tells from how much on a cell shows.
Engine::Image Strewn(const std::function<Loose(int x, int y)>& cover) {
  Engine::Image image = Tile([&](int x, int y) { return cover(x, y).ink; }).Plain();
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float from = cover(x, y).from;
      image.At(x, y).a = from > 1 ? 255 : uint8_t(100 + 60 * from);
    }
  }
  return image;
}

// The same wall top with a few chips, or with a short crack; its rim stays as it is, and nothing in it catches the eye
// when it comes again.
Canvas Aged(Canvas tile, bool cracked) {
  const Canvas fresh = tile;
  const auto darker = [&](int x, int y) {
    const Ink ink = fresh.Get(x, y);
    tile.Put(x, y, {ink.ramp, std::max(0, ink.step - 1)});
  };
  if (!cracked) {
    for (const auto& [x, y] : {std::pair{9, 8}, {21, 12}, {13, 22}, {24, 25}}) {
      for (int i = 0; i < 3; i++) darker(x + i, y);
      darker(x + 1, y + 1);
    }
    return tile;
  }
  int x = 19;
  for (int y = 9; y < 21; y++) {
    darker(x, y);
    if (Scatter(1, y, 8) < 0.5f) darker(--x, y);
  }
  return tile;
}

// A face begins with the edge of the wall's own top, so that a wall stays one wall where it turns.
Canvas Face(const Look& look) {
  Canvas face = Tile(look.face);
  for (int x = 0; x < 32; x++) {
    for (int y = 0; y < 5; y++) {
      const Ink ink = look.top(x, y);
      face.Put(x, y, {ink.ramp, std::min(4, ink.step + 1)});
    }
    face.Put(x, 5, {look.top(x, 5).ramp, 0});
  }
  return face;
}

void Surfaces(Engine::PackWriter& writer, const std::string& key, const Look& look, const std::string& top,
              const std::string& face) {
  const std::string group = "places/" + key;
  for (size_t i = 0; i < look.floors.size(); i++) {
    AddCentred(writer, Numbered("floor_" + key, i), Tile(look.floors[i]).Plain(), group);
  }
  AddCentred(writer, top, Tile(look.top).Plain(), group);
  AddCentred(writer, top + "_1", Aged(Tile(look.top), false).Plain(), group);
  AddCentred(writer, top + "_2", Aged(Tile(look.top), true).Plain(), group);
  const Canvas plain = Face(look);
  AddCentred(writer, face, plain.Plain(), group);
  for (const auto& [n, change] : look.faces) {
    Canvas tile = plain;
    change(tile);
    AddCentred(writer, Numbered(face, n), tile.Plain(), group);
  }
}

// A gate lies over the tiles of a doorway, pales in the wood of the place. Two steel rails and a padlock are the same
// everywhere: they mean locked. Only the middle tile has the padlock, so that three of them are one gate.
void Padlock(Canvas& gate, int x, int y) {
  const int brass = Ramp("brass");
  gate.Box(x, y, 8, 8, {brass, 0});
  gate.Box(x + 1, y + 1, 6, 6, {brass, 3});
  gate.Box(x + 1, y + 1, 5, 1, {brass, 4});
  gate.Box(x + 3, y + 3, 2, 3, {brass, 0});
}

// Stout and square, with a pale top.
void GatePost(Canvas& gate, int wood, int left, int foot) {
  constexpr int wide = 18, high = 34, cap = 9;
  gate.Box(left + 1, foot, wide, 1, {Ramp("coal"), 0});  // its shade on the ground
  for (int y = 0; y < high; y++) {
    for (int i = 0; i < wide; i++) {
      const bool rim = i == 0 || i == wide - 1 || y == 0 || y == cap || y == high - 1;
      const bool grain = Scatter(left + i, y / 5, 4) < 0.2f, worn = y < cap && Scatter(i / 3, y, 5) < 0.25f;
      gate.Put(left + i, foot - high + y,
               {wood, rim                            ? 0
                      : y < cap                      ? (worn ? 3 : 4)
                      : i > wide - 6 || y > high - 5 ? 1
                      : i == 1                       ? 4
                      : grain                        ? 2
                                                     : 3});
    }
  }
}

// The middle of a gate has the lock; its ends, the left one first or that nearest to the viewer, have the posts.
enum class Part { Lock, Near, Far };
constexpr int GateHeight = 38;

Canvas Gate(int wood, Part part) {
  constexpr int tile = 32, top = GateHeight - 29;
  const int steel = Ramp("steel"), shade = Ramp("coal");
  Canvas gate(tile, GateHeight);
  for (const int left : {1, 12, 23}) {
    gate.Box(left + 1, top + 27, 9, 1, {shade, 0});  // its shade on the ground
    for (int y = 0; y < 28; y++) {
      const int inset = std::max(0, 3 - y);
      for (int i = inset; i < 8 - inset; i++) {
        const bool grain = i > 1 && i < 6 && Scatter(left + i, y / 5, 4) < 0.2f;
        gate.Put(left + i, top + y,
                 {wood, i == 7                 ? 0
                        : i == 0 || y == inset ? 4
                        : y > 23               ? 1
                        : i == 6 || grain      ? 2
                                               : 3});
      }
    }
  }
  for (const int y : {7, 18}) {
    for (int j = 0; j < 3; j++) gate.Box(0, top + y + j, tile, 1, {steel, j == 0 ? 4 : j == 1 ? 2 : 0});
    for (const int x : {4, 15, 26}) gate.Put(x, top + y + 1, {steel, 4});
  }
  if (part == Part::Lock) Padlock(gate, 12, top + 10);
  if (part != Part::Lock) GatePost(gate, wood, part == Part::Near ? 0 : tile - 18, GateHeight - 2);
  return gate;
}

// In a side wall one would see no more of a gate than its edge, which looks like a pole. So it shows its face, turned:
// boards that end in points, hung on both posts by straps, with one steel bar for the two rails, which would look like
// a track.
constexpr int SideGateHeight = 64;

Canvas SideGate(int wood, Part part) {
  constexpr int tile = 32, back = SideGateHeight - tile, left = 3, wide = 26, board = 8,
                point[] = {3, 1, 0, 0, 0, 1, 3, 4};
  const int steel = Ramp("steel"), iron = Ramp("iron");
  Canvas gate(tile, SideGateHeight);
  if (part == Part::Near) {  // its post hides the boards
    GatePost(gate, wood, 7, SideGateHeight - 2);
    return gate;
  }
  const int from = part == Part::Far ? 3 : 0, to = part == Part::Lock ? tile - 3 : tile;  // behind the posts
  for (int y = from; y < to; y++) {
    const int v = y % board, inset = point[v];
    for (int i = inset; i < wide; i++) {
      const bool seam = v == board - 1 || i == wide - 1, grain = Scatter(i / 5, y, 4) < 0.2f;
      const int step = i < inset + 2 ? 4 : i > wide - 6 ? 1 : v == 0 ? 3 : grain ? 1 : 2;
      gate.Put(left + i, back + y, {wood, seam ? 0 : step});
    }
  }
  for (int i = 0; i < 4; i++) gate.Box(left + 9 + i, back + from, 1, to - from, {steel, 3 - i});
  const int strap = part == Part::Far ? back + 4 : back + 16;
  gate.Box(left + 16, strap, 4, 12, {iron, 0});
  gate.Box(left + 16, strap, 3, 11, {iron, 2});
  for (const int y : {2, 8}) gate.Put(left + 17, strap + y, {iron, 4});
  if (part == Part::Far) GatePost(gate, wood, 7, back + 4);
  if (part == Part::Lock) Padlock(gate, left + 7, back - 2);
  return gate;
}

// What such a gate throws beside it: its edge is ragged, like that of the walls.
void SideGateShade(Engine::PackWriter& writer) {
  constexpr int wide = 44, from = 18, solid = 35, to = 41;
  Canvas shade(wide, 32);
  shade.Fill([](int x, int y) {
    return x > from && Scatter(x, y, 7) < float(to - x) / (to - solid) ? Ink{Ramp("coal"), 0} : Ink{};
  });
  AddCentred(writer, "bars_shade", shade.Plain(), "places/gates");
}

// Six blades that sway once round.
void Tufts(Engine::PackWriter& writer, const std::string& key, int ramp, int from) {
  for (int v = 0; v < 4; v++) {
    for (int frame = 0; frame < 6; frame++) {
      Canvas tuft(13, 10);
      const float sway = std::sin(float(frame) * Pi / 3);
      const int blades = 4 + v % 2 * 2;
      for (int i = 0; i < blades; i++) {
        const float root = 3 + 7 * float(i) / float(blades - 1), height = 4 + 4.5f * Scatter(i, v, 3);
        const float lean = (float(i) / float(blades - 1) - 0.5f) * 4 + sway * height * 0.16f;
        tuft.Line(root, 10, root + lean, 10 - height, {ramp, from + (i + v) % 2}, 0.9f);
      }
      AddStanding(writer, Numbered(Numbered("sc_tuft_" + key, v), frame), tuft.Plain(), "places/" + key);
    }
  }
}

void MakePlace(Engine::PackWriter& writer, const Place& place, const std::string& decals) {
  const std::string key = place.key, group = "places/" + key;
  Surfaces(writer, key, place.look(), "wall_top_" + key, "wall_face_" + key);

  const Worn worn = WornOf(key);
  AddCentred(writer, "floor_" + key + "_way", Strewn(worn.way), group);
  AddCentred(writer, "floor_" + key + "_drift", Strewn(worn.drift), group);
  AddCentred(writer, "wall_top_" + key + "_aged", Strewn(AgedTop(key)), group);

  const Paintings paintings = ReadArt(decals, key);
  for (size_t i = 0; i < place.lying.size(); i++) {
    const Canvas& small = paintings.at(place.lying[i]).canvas;
    Canvas decal(16, 16);
    const int left = (16 - small.w) / 2, top = (16 - small.h) / 2;
    decal.Fill([&](int x, int y) { return small.Get(x - left, y - top); });
    AddCentred(writer, Numbered("dc_" + key, i), decal.Plain(), group);
  }
  const int wood = Ramp(place.gate);
  for (const auto& [end, part] : {std::pair{"", Part::Lock}, {"_plain", Part::Near}, {"_far", Part::Far}}) {
    Add(writer, "bars_" + key + end, Gate(wood, part).Plain(), 16, GateHeight - 15, group);
    Add(writer, "bars_" + key + "_side" + end, SideGate(wood, part).Plain(), 16, SideGateHeight - 16, group);
  }

  int crown = 0;
  for (const Change& paint : CrownsOf(key)) {
    Canvas tile(32, 32);
    paint(tile);
    AddCentred(writer, Numbered("wall_crown_" + key, crown++), tile.Plain(), group);
  }

  Canvas end(32, 32);
  EndOf(key, place.look())(end);
  AddCentred(writer, "wall_end_" + key, end.Plain(), group);

  const Colours c(key);
  const bool sand = key == "desert" || key == "town", dry = sand || key == "canyon";
  Tufts(writer, key, dry ? Ramp("last.plant") : c.plant, key == "plantation" || sand ? 3 : 2);
}

// Rails 5 cells off the middle line over sleepers; the line runs straight, round a corner or ends at a buffer.
void Rails(Engine::PackWriter& writer) {
  const int steel = Ramp("steel"), board = Ramp("board");
  const auto paint = [&](const char* name, auto&& place) {
    // place gives how far a cell lies along the line and aside from it.
    Canvas tile(32, 32);
    tile.Fill([&](int x, int y) {
      const auto [along, aside, end] = place(float(x) + 0.5f, float(y) + 0.5f);
      if (end < 32 && std::abs(aside) < 14 && along > end - 8) {  // a baulk, bolted to the rails
        const float in = along - end + 8;
        if (in > 8) return in < 10 ? Ink{board, 0} : Ink{};
        const bool bolt = std::abs(std::abs(aside) - 5) < 1.5f && in > 2 && in < 6;
        return bolt ? Ink{steel, 3}
                    : Ink{board, in < 1 || in > 7 || std::abs(aside) > 13 ? 0
                                 : in < 3                                 ? 4
                                 : in < 6                                 ? 3
                                                                          : 2};
      }
      if (along > end) return Ink{};
      const float off = std::abs(aside), from = std::fmod(along + 64, 16.f);
      if (std::abs(off - 5) < 1.5f) return Ink{steel, off < 4.5f ? 4 : off < 5.5f ? 3 : 1};
      if (off < 11 && from > 5 && from < 11) return Ink{board, from < 6 ? 3 : from > 10 ? 0 : 2};
      return Ink{};
    });
    AddCentred(writer, std::string("dc_rail_") + name, tile.Plain(), "places/rails");
  };
  using At = std::array<float, 3>;
  paint("h", [](float x, float y) { return At{x, y - 16, 99}; });
  paint("v", [](float x, float y) { return At{y, x - 16, 99}; });
  const auto bend = [&](const char* name, float cx, float cy) {
    paint(name, [=](float x, float y) {
      const float a = std::atan2(std::abs(y - cy), std::abs(x - cx));
      return At{a * 32 / Pi * 2, std::hypot(x - cx, y - cy) - 16, 99};
    });
  };
  bend("ne", 32, 0);
  bend("nw", 0, 0);
  bend("se", 32, 32);
  bend("sw", 0, 32);
  paint("end_e", [](float x, float y) { return At{x, y - 16, 26}; });
  paint("end_w", [](float x, float y) { return At{32 - x, y - 16, 26}; });
  paint("end_s", [](float x, float y) { return At{y, x - 16, 26}; });
  paint("end_n", [](float x, float y) { return At{32 - y, x - 16, 26}; });
}

// The back wall of a house in town, two tiles high: boards or paper above, panels of wood below. Calm, for posters,
// shelves and clocks hang on it; its one colour tells the houses apart.
struct BackWall {
  const char *house, *paint;
  int step;
  const char* wood;
  enum { Boards, Stripes, Sprigs, Blocks } kind;
};
constexpr BackWall BackWalls[] = {
    {"saloon", "town.wall", 2, "stain", BackWall::Sprigs},  {"bank", "canvas", 2, "stain", BackWall::Stripes},
    {"store", "hub.plant", 2, "plank", BackWall::Boards},   {"gunsmith", "slate", 2, "stain", BackWall::Boards},
    {"sheriff", "board", 2, "bark", BackWall::Boards},      {"doctor", "hub.wall", 3, "canvas", BackWall::Boards},
    {"church", "fort.stone", 2, "plank", BackWall::Blocks}, {"stable", "plank", 1, "bark", BackWall::Boards},
};

// The bank is built of stone, which shows above its back wall.
Ink StoneTop(int x, int y) {
  constexpr int course = 16, block = 32;
  const int row = y / course, u = (x + row * block / 2) % block, v = y % course;
  if (u == block - 1 || v == course - 1) return {Ramp("shop.stone"), 0};
  return {Ramp("shop.stone"), u == 0 || v == 0 || Scatter(x / 2, y / 2, 6) < 0.06f ? 2 : 1};
}

// What shows where the other walls are cut: a moulding towards the room, then boards along the wall, or blocks. x
// counts from the room outwards, y along the wall.
Canvas CutWall(bool stone) {
  constexpr int wide = 32, along = 128, board = 9, moulding = 6, rim = 29;
  const int ramp = Ramp("shop.stone");
  Canvas canvas(wide, along);
  canvas.Fill([=](int x, int y) {
    if (x < moulding) return Ink{ramp, x == 0 || x == moulding - 1 ? 0 : x < 3 ? 3 : 2};
    if (x >= rim) return Ink{ramp, x == rim ? 2 : x == rim + 1 ? 1 : 0};
    const int in = x - moulding;
    if (stone) {
      const int v = y % 32;
      return Ink{ramp, v == 31 ? 0 : v == 0 || in == 0 || Scatter(x / 2, y / 2, 6) < 0.06f ? 2 : 1};
    }
    const int row = in / board, v = (y + row * 53) % along;
    const bool nail = in % board == 4 && (v == 3 || v == along - 4), grain = Scatter(x, y / 11, 4) < 0.06f;
    return Ink{ramp, in % board == board - 1 || v == 0 || nail || grain ? 0 : in % board == 0 ? 2 : 1};
  });
  return canvas;
}

Canvas Painted(const BackWall& wall, const Look& look) {
  constexpr int cornice = 6, rail = 40, panels = 43, skirting = 58;
  const int paint = Ramp(wall.paint), wood = Ramp(wall.wood);
  const auto paper = [&](int x, int y) {
    const int u = x % 16, v = (y + x / 16 * 8) % 16;
    switch (wall.kind) {
      case BackWall::Boards:
        return x % 8 == 7 ? -1 : x % 8 == 0 ? 1 : 0;
      case BackWall::Stripes:
        return x % 8 < 3 ? 1 : 0;
      case BackWall::Sprigs: {
        const int d = std::abs(u - 8) + std::abs(v - 8);
        return d == 3 || d == 0 ? 1 : 0;
      }
      case BackWall::Blocks:
        return y % 10 == 9 || (x + y / 10 * 16) % 32 == 0 ? -1 : 0;
    }
    return 0;
  };
  Canvas canvas(32, 64);
  canvas.Fill([&](int x, int y) {
    if (y < 5) return wall.kind == BackWall::Stripes ? StoneTop(x, y) : look.top(x, y);
    if (y < cornice + 3) return Ink{wood, y == 5 ? 0 : y == cornice ? 3 : 2};
    if (y < rail) return Ink{paint, wall.step + paper(x, y)};
    if (y < panels) return Ink{wood, y == rail ? 4 : y == rail + 1 ? 3 : 0};
    if (y >= skirting) return Ink{wood, y == skirting ? 3 : 1};
    const int edge = std::min({x % 16, 15 - x % 16, y - panels, skirting - 1 - y});
    return Ink{wood, edge == 2 ? (x % 16 < 8 ? 1 : 3) : 2};
  });
  return canvas;
}

void Houses(Engine::PackWriter& writer) {
  const Look look = ShopInside();
  Surfaces(writer, "shop", look, "wall_top_shop", "wall_face_shop");
  for (const BackWall& wall : BackWalls)
    AddCentred(writer, std::string("wall_house_") + wall.house, Painted(wall, look).Plain(), "places/shop");
  AddCentred(writer, "wall_cut", CutWall(false).Plain(), "places/shop");
  AddCentred(writer, "wall_cut_bank", CutWall(true).Plain(), "places/shop");
  const int board = Ramp("board");
  for (int i = 0; i < 2; i++) {
    const Paint porch = [=](int x, int y) {
      const int dy = y % 8, end = (y / 8 * 11 + 6) % 32;
      const bool worn = i == 1 && Inside(x, y, 10) * Soft(float(x), float(y), 16, 8, 3) > 0.4f;
      return Ink{board, dy == 7 || x == end ? 2 : dy == 0 || worn ? 4 : 3};
    };
    AddCentred(writer, "floor_porch_" + std::to_string(i), Tile(porch).Plain(), "places/shop");
  }
  Canvas rug(96, 64);
  const Colours c("shop");
  const int brass = Ramp("brass");
  rug.Fill([&](int x, int y) {
    const int edge = std::min({x, 95 - x, y, 63 - y});
    if (edge < 2) return Ink{brass, x % 3 ? 2 : 1};
    if (edge < 5) return Ink{c.accent, 1};
    const int u = std::abs(x - 48) % 24, v = std::abs(y - 32) % 24;
    return Ink{c.accent, edge == 6 ? 3 : u + v == 12 || u + v == 24 ? 3 : u + v < 4 ? 1 : 2};
  });
  AddCentred(writer, "dc_shop_rug", rug.Plain(), "places/shop");
}

}  // namespace

void GroundJobs(Jobs& jobs, const std::string& resources) {
  const std::string decals = ArtFile(resources, "decals");
  for (const Place& place : Places()) {
    jobs.push_back(
        {std::string("places/") + place.key, [&place, decals](Engine::PackWriter& w) { MakePlace(w, place, decals); }});
  }
  jobs.push_back({"places/rails", Rails});
  jobs.push_back({"places/gates", SideGateShade});
  jobs.push_back({"places/shop", Houses});
}

}  // namespace Forge
