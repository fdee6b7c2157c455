// Floor and wall tiles, decals, gates, rails, and the walls of houses.
#include <algorithm>
#include <array>
#include <cmath>

#include "forge/Jobs.h"
#include "forge/items/PixelArt.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

struct Place {
  const char* key;
  Tileset (*tileset)();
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

Canvas Tile(const Shader& paint) {
  Canvas tile(32, 32);
  tile.Fill(paint);
  return tile;
}

// The game reads the threshold of each pixel from its alpha.
Engine::Image CoverImage(const std::function<CoverPixel(int x, int y)>& cover) {
  Engine::Image image = Tile([&](int x, int y) { return cover(x, y).ink; }).ToImage();
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float from = cover(x, y).threshold;
      image.At(x, y).a = from > 1 ? 255 : uint8_t(100 + 60 * from);
    }
  }
  return image;
}

// Variants of a wall top, with a few chips or with a short crack. Faint, so that one does not notice when they repeat.
Canvas WornWallTop(Canvas tile, bool cracked) {
  const Canvas fresh = tile;
  const auto darker = [&](int x, int y) {
    const Ink ink = fresh.Get(x, y);
    tile.Set(x, y, {ink.ramp, std::max(0, ink.step - 1)});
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
    if (Hash(1, y, 8) < 0.5f) darker(--x, y);
  }
  return tile;
}

// The first rows of a face are those of the wall's top, so that both look like one wall at a corner.
Canvas WallFace(const Tileset& tiles) {
  Canvas face = Tile(tiles.wallFace);
  for (int x = 0; x < 32; x++) {
    for (int y = 0; y < 5; y++) {
      const Ink ink = tiles.wallTop(x, y);
      face.Set(x, y, {ink.ramp, std::min(4, ink.step + 1)});
    }
    face.Set(x, 5, {tiles.wallTop(x, 5).ramp, 0});
  }
  return face;
}

void AddTiles(Engine::PackWriter& writer, const std::string& key, const Tileset& tiles, const std::string& top,
              const std::string& face) {
  const std::string group = "places/" + key;
  for (size_t i = 0; i < tiles.floors.size(); i++) {
    AddCentred(writer, Numbered("floor_" + key, i), Tile(tiles.floors[i]).ToImage(), group);
  }
  AddCentred(writer, top, Tile(tiles.wallTop).ToImage(), group);
  AddCentred(writer, top + "_1", WornWallTop(Tile(tiles.wallTop), false).ToImage(), group);
  AddCentred(writer, top + "_2", WornWallTop(Tile(tiles.wallTop), true).ToImage(), group);
  const Canvas plain = WallFace(tiles);
  AddCentred(writer, face, plain.ToImage(), group);
  for (const auto& [n, change] : tiles.wallFaces) {
    Canvas tile = plain;
    change(tile);
    AddCentred(writer, Numbered(face, n), tile.ToImage(), group);
  }
}

// A gate is made of several tiles and closes a doorway. Its boards are of the wood of the place; the steel rails and
// the padlock are the same everywhere, since they tell the player that it is locked.
void Padlock(Canvas& gate, int x, int y) {
  const int brass = Ramp("brass");
  gate.Rect(x, y, 8, 8, {brass, 0});
  gate.Rect(x + 1, y + 1, 6, 6, {brass, 3});
  gate.Rect(x + 1, y + 1, 5, 1, {brass, 4});
  gate.Rect(x + 3, y + 3, 2, 3, {brass, 0});
}

// A thick square post with a pale top.
void GatePost(Canvas& gate, int wood, int left, int foot) {
  constexpr int wide = 18, high = 34, cap = 9;
  gate.Rect(left + 1, foot, wide, 1, {Ramp("coal"), 0});  // shadow on the ground
  for (int y = 0; y < high; y++) {
    for (int i = 0; i < wide; i++) {
      const bool rim = i == 0 || i == wide - 1 || y == 0 || y == cap || y == high - 1;
      const bool grain = Hash(left + i, y / 5, 4) < 0.2f, worn = y < cap && Hash(i / 3, y, 5) < 0.25f;
      gate.Set(left + i, foot - high + y,
               {wood, rim                            ? 0
                      : y < cap                      ? (worn ? 3 : 4)
                      : i > wide - 6 || y > high - 5 ? 1
                      : i == 1                       ? 4
                      : grain                        ? 2
                                                     : 3});
    }
  }
}

// The middle tile of a gate has the padlock, the others a post. Near is the left end, or in a side wall the lower one.
enum class GatePart { Lock, Near, Far };
constexpr int GateHeight = 38;

Canvas Gate(int wood, GatePart part) {
  constexpr int tile = 32, top = GateHeight - 29;
  const int steel = Ramp("steel"), shade = Ramp("coal");
  Canvas gate(tile, GateHeight);
  for (const int left : {1, 12, 23}) {
    gate.Rect(left + 1, top + 27, 9, 1, {shade, 0});  // shadow on the ground
    for (int y = 0; y < 28; y++) {
      const int inset = std::max(0, 3 - y);
      for (int i = inset; i < 8 - inset; i++) {
        const bool grain = i > 1 && i < 6 && Hash(left + i, y / 5, 4) < 0.2f;
        gate.Set(left + i, top + y,
                 {wood, i == 7                 ? 0
                        : i == 0 || y == inset ? 4
                        : y > 23               ? 1
                        : i == 6 || grain      ? 2
                                               : 3});
      }
    }
  }
  for (const int y : {7, 18}) {
    for (int j = 0; j < 3; j++) gate.Rect(0, top + y + j, tile, 1, {steel, j == 0 ? 4 : j == 1 ? 2 : 0});
    for (const int x : {4, 15, 26}) gate.Set(x, top + y + 1, {steel, 4});
  }
  if (part == GatePart::Lock) Padlock(gate, 12, top + 10);
  if (part != GatePart::Lock) GatePost(gate, wood, part == GatePart::Near ? 0 : tile - 18, GateHeight - 2);
  return gate;
}

// A gate in a wall that runs north-south. Only its narrow edge would be visible, so it is drawn with its face turned to
// the viewer, and with one steel bar, because two look like a railway.
constexpr int SideGateHeight = 64;

Canvas SideGate(int wood, GatePart part) {
  constexpr int tile = 32, back = SideGateHeight - tile, left = 3, wide = 26, board = 8,
                point[] = {3, 1, 0, 0, 0, 1, 3, 4};
  const int steel = Ramp("steel"), iron = Ramp("iron");
  Canvas gate(tile, SideGateHeight);
  if (part == GatePart::Near) {  // the post hides the boards
    GatePost(gate, wood, 7, SideGateHeight - 2);
    return gate;
  }
  const int from = part == GatePart::Far ? 3 : 0, to = part == GatePart::Lock ? tile - 3 : tile;  // behind the posts
  for (int y = from; y < to; y++) {
    const int v = y % board, inset = point[v];
    for (int i = inset; i < wide; i++) {
      const bool seam = v == board - 1 || i == wide - 1, grain = Hash(i / 5, y, 4) < 0.2f;
      const int step = i < inset + 2 ? 4 : i > wide - 6 ? 1 : v == 0 ? 3 : grain ? 1 : 2;
      gate.Set(left + i, back + y, {wood, seam ? 0 : step});
    }
  }
  for (int i = 0; i < 4; i++) gate.Rect(left + 9 + i, back + from, 1, to - from, {steel, 3 - i});
  const int strap = part == GatePart::Far ? back + 4 : back + 16;
  gate.Rect(left + 16, strap, 4, 12, {iron, 0});
  gate.Rect(left + 16, strap, 3, 11, {iron, 2});
  for (const int y : {2, 8}) gate.Set(left + 17, strap + y, {iron, 4});
  if (part == GatePart::Far) GatePost(gate, wood, 7, back + 4);
  if (part == GatePart::Lock) Padlock(gate, left + 7, back - 2);
  return gate;
}

// The shadow of such a gate, with a ragged edge like those of walls.
void SideGateShade(Engine::PackWriter& writer) {
  constexpr int wide = 44, from = 18, solid = 35, to = 41;
  Canvas shade(wide, 32);
  shade.Fill([](int x, int y) {
    return x > from && Hash(x, y, 7) < float(to - x) / (to - solid) ? Ink{Ramp("coal"), 0} : Ink{};
  });
  AddCentred(writer, "bars_shade", shade.ToImage(), "places/gates");
}

// Grass that sways, as a loop of six frames.
void Tufts(Engine::PackWriter& writer, const std::string& key, int ramp, int from) {
  for (int v = 0; v < 4; v++) {
    for (int frame = 0; frame < 6; frame++) {
      Canvas tuft(13, 10);
      const float sway = std::sin(float(frame) * Pi / 3);
      const int blades = 4 + v % 2 * 2;
      for (int i = 0; i < blades; i++) {
        const float root = 3 + 7 * float(i) / float(blades - 1), height = 4 + 4.5f * Hash(i, v, 3);
        const float lean = (float(i) / float(blades - 1) - 0.5f) * 4 + sway * height * 0.16f;
        tuft.Line(root, 10, root + lean, 10 - height, {ramp, from + (i + v) % 2}, 0.9f);
      }
      AddStanding(writer, Numbered(Numbered("sc_tuft_" + key, v), frame), tuft.ToImage(), "places/" + key);
    }
  }
}

void MakePlace(Engine::PackWriter& writer, const Place& place, const std::string& decals) {
  const std::string key = place.key, group = "places/" + key;
  AddTiles(writer, key, place.tileset(), "wall_top_" + key, "wall_face_" + key);

  const FloorCover worn = FloorCoverOf(key);
  AddCentred(writer, "floor_" + key + "_way", CoverImage(worn.path), group);
  AddCentred(writer, "floor_" + key + "_drift", CoverImage(worn.drift), group);
  AddCentred(writer, "wall_top_" + key + "_aged", CoverImage(WallTopWear(key)), group);

  const Paintings paintings = ReadArt(decals, key);
  for (size_t i = 0; i < place.lying.size(); i++) {
    const Canvas& small = paintings.at(place.lying[i]).canvas;
    Canvas decal(16, 16);
    const int left = (16 - small.w) / 2, top = (16 - small.h) / 2;
    decal.Fill([&](int x, int y) { return small.Get(x - left, y - top); });
    AddCentred(writer, Numbered("dc_" + key, i), decal.ToImage(), group);
  }
  const int wood = Ramp(place.gate);
  for (const auto& [end, part] : {std::pair{"", GatePart::Lock}, {"_plain", GatePart::Near}, {"_far", GatePart::Far}}) {
    Add(writer, "bars_" + key + end, Gate(wood, part).ToImage(), 16, GateHeight - 15, group);
    Add(writer, "bars_" + key + "_side" + end, SideGate(wood, part).ToImage(), 16, SideGateHeight - 16, group);
  }

  int crown = 0;
  for (const Overlay& paint : WallTopDecor(key)) {
    Canvas tile(32, 32);
    paint(tile);
    AddCentred(writer, Numbered("wall_crown_" + key, crown++), tile.ToImage(), group);
  }

  Canvas end(32, 32);
  WallEndOf(key, place.tileset())(end);
  AddCentred(writer, "wall_end_" + key, end.ToImage(), group);

  const PlaceRamps c(key);
  const bool sand = key == "desert" || key == "town", dry = sand || key == "canyon";
  Tufts(writer, key, dry ? Ramp("last.plant") : c.plant, key == "plantation" || sand ? 3 : 2);
}

// Mine rails with sleepers: straight, curved, and ending at a buffer. The rails lie 5 pixels beside the middle line.
void Rails(Engine::PackWriter& writer) {
  const int steel = Ramp("steel"), board = Ramp("board");
  const auto paint = [&](const char* name, auto&& place) {
    // place gives how far a pixel lies along the line and beside it, and where the line ends.
    Canvas tile(32, 32);
    tile.Fill([&](int x, int y) {
      const auto [along, aside, end] = place(float(x) + 0.5f, float(y) + 0.5f);
      if (end < 32 && std::abs(aside) < 14 && along > end - 8) {  // the beam of the buffer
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
    AddCentred(writer, std::string("dc_rail_") + name, tile.ToImage(), "places/rails");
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

// The back wall in a house of the town, two tiles high: boards or wallpaper above, wooden panels below. Each house has
// its own colour. Low in contrast, since posters, shelves and clocks hang on it.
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

// The top of the bank's back wall.
Ink StoneTop(int x, int y) {
  constexpr int course = 16, block = 32;
  const int row = y / course, u = (x + row * block / 2) % block, v = y % course;
  if (u == block - 1 || v == course - 1) return {Ramp("shop.stone"), 0};
  return {Ramp("shop.stone"), u == 0 || v == 0 || Hash(x / 2, y / 2, 6) < 0.06f ? 2 : 1};
}

// The tops of the other walls, which are cut away: a moulding on the side of the room, then boards or stone blocks. x
// runs outwards from the room, y along the wall.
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
      return Ink{ramp, v == 31 ? 0 : v == 0 || in == 0 || Hash(x / 2, y / 2, 6) < 0.06f ? 2 : 1};
    }
    const int row = in / board, v = (y + row * 53) % along;
    const bool nail = in % board == 4 && (v == 3 || v == along - 4), grain = Hash(x, y / 11, 4) < 0.06f;
    return Ink{ramp, in % board == board - 1 || v == 0 || nail || grain ? 0 : in % board == 0 ? 2 : 1};
  });
  return canvas;
}

Canvas PaintBackWall(const BackWall& wall, const Tileset& tiles) {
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
    if (y < 5) return wall.kind == BackWall::Stripes ? StoneTop(x, y) : tiles.wallTop(x, y);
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
  const Tileset tiles = ShopInside();
  AddTiles(writer, "shop", tiles, "wall_top_shop", "wall_face_shop");
  for (const BackWall& wall : BackWalls)
    AddCentred(writer, std::string("wall_house_") + wall.house, PaintBackWall(wall, tiles).ToImage(), "places/shop");
  AddCentred(writer, "wall_cut", CutWall(false).ToImage(), "places/shop");
  AddCentred(writer, "wall_cut_bank", CutWall(true).ToImage(), "places/shop");
  const int board = Ramp("board");
  for (int i = 0; i < 2; i++) {
    const Shader porch = [=](int x, int y) {
      const int dy = y % 8, end = (y / 8 * 11 + 6) % 32;
      const bool worn = i == 1 && EdgeFade(x, y, 10) * TileNoise(float(x), float(y), 16, 8, 3) > 0.4f;
      return Ink{board, dy == 7 || x == end ? 2 : dy == 0 || worn ? 4 : 3};
    };
    AddCentred(writer, "floor_porch_" + std::to_string(i), Tile(porch).ToImage(), "places/shop");
  }
  Canvas rug(96, 64);
  const PlaceRamps c("shop");
  const int brass = Ramp("brass");
  rug.Fill([&](int x, int y) {
    const int edge = std::min({x, 95 - x, y, 63 - y});
    if (edge < 2) return Ink{brass, x % 3 ? 2 : 1};
    if (edge < 5) return Ink{c.accent, 1};
    const int u = std::abs(x - 48) % 24, v = std::abs(y - 32) % 24;
    return Ink{c.accent, edge == 6 ? 3 : u + v == 12 || u + v == 24 ? 3 : u + v < 4 ? 1 : 2};
  });
  AddCentred(writer, "dc_shop_rug", rug.ToImage(), "places/shop");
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
