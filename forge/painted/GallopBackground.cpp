#include "forge/painted/GallopBackground.h"

#include <algorithm>
#include <cmath>

#include "forge/painted/Buildings.h"
#include "forge/painted/Nature.h"

namespace Forge {

namespace {

// Small tufts on open ground, between two heights.
void Sprinkle(Scene& scene, int ramp, int count, int low, int high, int height, int step) {
  for (int i = 0; i < count; i++)
    Grass(scene, ramp, int(Hash(i, 1, 5) * float(scene.w)), low + i % (high - low + 1), height, 8, i, step);
}

// Larger ones on the bank that passes before the horse.
void Overgrow(Scene& scene, int ramp, const Ground& bank, int count, int height, int step) {
  for (int i = 0; i < count; i++) {
    const int x = int(Hash(i, 3, 7) * float(scene.w));
    Grass(scene, ramp, x, EdgeOf(scene, bank, x) - 3 - int(Hash(i, 4, 7) * 26), height, 14, i, step);
  }
}

// Muerto Desert: rusty rocks under a dusty sky, an hour before sunset.
void Desert(GallopBackground& ride) {
  const int sand = Ramp("desert.ground"), ledge = Ramp("desert.wall"), stone = Ramp("desert.stone"),
            green = Ramp("desert.plant"), dry = Ramp("last.plant");
  Paint(ride.sky, Sky{.bands = {0x3A4A62, 0x4F5A6C, 0x6B6A72, 0x8C7A74, 0xAE8870, 0xCE9868, 0xE6AC6A, 0xF4C47C,
                                0xFADC9C, 0xFDEEC0},
                      .horizon = 262,
                      .sunX = 178,
                      .sunY = 196,
                      .sunR = 26,
                      .sun = 0xFFFAE0,
                      .sunLow = 0xFFDE8C,
                      .reach = 230,
                      .lift = 2.6f});
  Paint(ride.sky, Cloudbank{.top = 96,
                            .bottom = 206,
                            .length = 190,
                            .height = 17,
                            .cover = 0.49f,
                            .tones = {0x9A7270, 0xC08A6E, 0xE6AA74, 0xFFE6AC},
                            .sunX = -0.4f,
                            .sunY = 1,
                            .seed = 31});

  const Air hour{Hex(0xFFE2C0), Hex(0xE8A468)};
  Scene& far = ride.far;
  far.air = hour.AtDepth(0.66f);
  Paint(far, Range{.ramp = ledge, .low = 96, .high = 128, .length = 150, .step = 2, .rough = 0.7f, .seed = 3});
  far.air = hour.AtDepth(0.46f);
  for (const Butte& b : {Butte{ledge, stone, 70, 60, 112, 62, 190, 1}, Butte{ledge, stone, 172, 60, 92, 16, 74, 2},
                         Butte{ledge, stone, 372, 60, 78, 86, 200, 4}, Butte{ledge, stone, 560, 60, 102, 34, 120, 5}})
    Paint(far, b);
  far.air = hour.AtDepth(0.34f);
  Paint(far, Range{.ramp = ledge, .low = 84, .high = 100, .length = 110, .step = 3, .rough = 0.5f, .seed = 8});

  Scene& mid = ride.mid;
  mid.air = hour.AtDepth(0.2f);
  for (const Butte& b : {Butte{ledge, stone, 520, 80, 46, 52, 116, 14}, Butte{ledge, stone, 596, 80, 30, 14, 48, 15}})
    Paint(mid, b);
  mid.air = hour.AtDepth(0.06f);
  const Ground ground{.ramp = sand, .top = 95, .wave = 3, .far = 3, .near = 1, .streak = 46, .seed = 12};
  Paint(mid, ground);
  Paint(mid, Road{.ramp = sand, .step = 2, .top = 86, .bottom = 66, .seed = 3});
  Sprinkle(mid, dry, 32, 87, 92, 6, 3);
  for (const auto& [x, height] : {std::pair{64, 44}, {92, 24}, {236, 36}, {330, 50}, {352, 20}, {438, 30}})
    Saguaro(mid, green, x, 90, height, x, 2);
  for (const int x : {140, 282, 470}) Stones(mid, ledge, x, 89, 7, x, 3);
  mid.Draw(PropFromSide("deadtree", 0.9f), 190, mid.h - 89);
  mid.Draw(PropFromSide("cowskull", 0.6f), 400, mid.h - 84);

  Scene& near = ride.near;
  near.air = {Hex(0x9C6A68), {}, 0};
  const Ground bank{.ramp = sand, .top = 42, .wave = 6, .far = 2, .near = 0, .streak = 70, .strewn = 0.03f, .seed = 21};
  Paint(near, bank);
  for (const int x : {60, 322, 548}) Stones(near, ledge, x, 36, 16, x, 2);
  Overgrow(near, dry, bank, 44, 17, 2);
  near.Draw(PropFromSide("cowskull", 1.9f), 190, near.h - 26);
  Saguaro(near, green, 452, 34, 56, 9, 1);
}

// Perdition: lamps at dusk.
void Town(GallopBackground& ride) {
  const int sand = Ramp("hub.ground"), hill = Ramp("hub.shadow"), teal = Ramp("hub.wall"), wood = Ramp("hub.stone"),
            green = Ramp("town.wall"), red = Ramp("town.accent"), plank = Ramp("plank"), board = Ramp("board"),
            cream = Ramp("shop.wall"), stain = Ramp("stain");
  Paint(ride.sky, Sky{.bands = {0x1B1838, 0x241C46, 0x342454, 0x4C2E62, 0x6C3A6A, 0x90486A, 0xB85C62, 0xDA7A58,
                                0xF0A05A, 0xF8C878},
                      .horizon = 268,
                      .sunX = 150,
                      .sunY = 286,
                      .reach = 300,
                      .lift = 2.4f});
  Stars(ride.sky, 150, 90, Hex(0xF6E4D8), 5);
  Paint(ride.sky, Cloudbank{.top = 108,
                            .bottom = 226,
                            .length = 230,
                            .height = 18,
                            .cover = 0.5f,
                            .tones = {0x3E2A58, 0x64386A, 0xA8506A, 0xF08C5C},
                            .sunX = -0.5f,
                            .sunY = 1,
                            .seed = 77});

  const Air dusk{Hex(0xB48CA8), Hex(0x9C4C6C)};
  Scene& far = ride.far;
  far.air = dusk.AtDepth(0.6f);
  Paint(far, Range{.ramp = hill, .low = 128, .high = 178, .length = 210, .step = 2, .jagged = 0.6f, .seed = 5});
  // The upper town on its hill
  far.air = dusk.AtDepth(0.4f);
  const Ground slope{.ramp = hill, .top = 136, .wave = 9, .far = 1, .near = 1, .streak = 60, .seed = 6};
  Paint(far, slope);
  far.air = dusk.AtDepth(0.3f);
  for (int i = 0; i < 17; i++) {
    const int x = i * 37 + int(Hash(i, 1, 3) * 14), up = EdgeOf(far, slope, x + 8) - 2 - i % 3 * 2;
    if (i != 3 && i != 4 && i != 10)
      Gabled(far, i % 2 ? plank : teal, stain, x, up, 15 + i % 3 * 3, 10 + i % 2 * 4, i % 4 != 1, 1);
  }
  Church(far, cream, stain, 132, EdgeOf(far, slope, 132) - 3, 56, 1);
  far.Draw(PropFromSide("watertower", 0.5f), 380, far.h - EdgeOf(far, slope, 380) + 2);

  Scene& mid = ride.mid;
  mid.air = {Hex(0xC49CB0), Hex(0x6C3A6A), 0.06f};
  Paint(mid, Ground{.ramp = sand, .top = 93, .wave = 0, .far = 1, .near = 0, .streak = 50, .seed = 4});
  const FalseFront street[] = {
      {teal, wood, 12, 92, 74, 44, true, true, red, 3},     {plank, wood, 100, 92, 44, 34, false, false, -1, 4},
      {green, cream, 148, 92, 56, 46, true, false, -1, 5},  {red, wood, 222, 92, 48, 36, false, true, -1, 6},
      {board, wood, 274, 92, 52, 44, true, false, -1, 8},   {cream, stain, 346, 92, 46, 32, false, true, -1, 7},
      {teal, cream, 396, 92, 62, 46, true, false, red, 10}, {wood, plank, 478, 92, 46, 34, false, false, -1, 11},
      {plank, stain, 530, 92, 58, 44, true, true, -1, 12}};
  for (const FalseFront& front : street) Paint(mid, front);
  Gabled(mid, board, stain, 596, 92, 30, 22, true, 2);
  Paint(mid, Road{.ramp = sand, .step = 1, .top = 84, .bottom = 62, .seed = 3});
  for (const int x : {92, 212, 338, 468, 592}) Lamp(mid, x, 88, 30, 22);
  mid.air = {Hex(0xB08CA4), {}, 0};
  const auto thing = [&](const char* name, float size, int x, int up) {
    mid.Draw(PropFromSide(name, size), x, mid.h - up);
  };
  thing("barrel", 0.55f, 146, 89);
  thing("crate", 0.55f, 272, 89);
  thing("wagon", 0.62f, 366, 87);
  thing("hitch", 0.6f, 50, 88);
  thing("hitch", 0.6f, 430, 88);
  thing("trough", 0.6f, 300, 88);

  Scene& near = ride.near;
  near.air = {Hex(0x6C4C78), {}, 0};
  Paint(near, Ground{.ramp = sand, .top = 38, .wave = 3, .far = 1, .near = 0, .streak = 70, .seed = 9});
  Rails(near, board, 40, 34, 210, 30, 42, 2);
  Rails(near, board, 400, 34, 168, 30, 42, 2);
  near.Draw(PropFromSide("barrel", 1.5f), 276, near.h - 30);
  near.Draw(PropFromSide("cratestack", 1.4f), 340, near.h - 30);
  for (const int x : {24, 380, 600}) Lamp(near, x, 30, 60, 34);
}

// Bitterroot Woods: morning mist. Each row of trees is paler than the one before it.
void Forest(GallopBackground& ride) {
  const int pine = Ramp("forest.plant"), moss = Ramp("forest.ground"), bark = Ramp("bark"), rock = Ramp("forest.stone"),
            berry = Ramp("forest.accent");
  Paint(ride.sky,
        Sky{.bands = {0x1C3234, 0x284442, 0x385A52, 0x4E7262, 0x688C74, 0x86A688, 0xA6BE9C, 0xC6D4B0, 0xE0E6C6},
            .horizon = 300,
            .sunX = 196,
            .sunY = 150,
            .sunR = 12,
            .sun = 0xF0F2DC,
            .sunLow = 0xE0E8C8,
            .reach = 200,
            .lift = 3.6f});
  const Air morning{Hex(0xC8E0D8), Hex(0x9CBCA0)};
  // Large trees near the edges, of which only the trunk and the lowest branches show.
  for (const float depth : {0.8f, 0.5f}) {
    ride.sky.air = Air{Hex(0x9CB8B0), Hex(0x4E7262)}.AtDepth(depth);
    const bool back = depth > 0.6f;
    for (const int x : back ? std::vector{44, 88, 548, 590, 508} : std::vector{-4, 22, 620, 572}) {
      Trunk(ride.sky, bark, float(x), 0, 380, back ? 11 : 20 + float(x % 5), 0, 2);
      for (int i = 0; i < 7; i++) {  // drooping boughs
        const float side = i % 2 ? 1 : -1, y = float(i) * 19 + 16 * Hash(i, x, 2),
                    out = (back ? 34 : 56) * (1 - float(i) * 0.09f);
        for (int k = 0; k < int(out); k++) {
          const float t = float(k) / out, drop = 13 * t * t;
          const int deep = int((1 - t) * 9 + 4 * Hash(k / 2, i, x)) + 2;
          for (int j = 0; j < deep; j++)
            ride.sky.Set(x + int(side * float(k)), int(y + drop) + j, Ink{pine, j < 2 ? 3 : j < deep / 2 ? 2 : 1});
        }
      }
    }
  }

  Scene& far = ride.far;
  const auto rank = [&](Scene& scene, float depth, int foot, int tall, int apart, int seed, int step) {
    scene.air = morning.AtDepth(depth);
    for (int i = 0; i * apart < scene.w; i++) {
      const int x = i * apart + int(Hash(i, 1, seed) * float(apart));
      Pine(scene, pine, x, foot - int(Hash(i, 3, seed) * 6), int(float(tall) * (0.7f + 0.45f * Hash(i, 2, seed))),
           seed + i, step);
    }
  };
  far.air = morning.AtDepth(0.8f);
  Paint(far, Range{.ramp = pine, .low = 110, .high = 140, .length = 150, .step = 2, .rough = 0.4f, .seed = 2});
  rank(far, 0.74f, 106, 64, 13, 11, 2);
  Mist(far, Hex(0xC6D4B0), 84, 136, 0.75f, 4);
  rank(far, 0.52f, 92, 78, 21, 12, 2);
  Mist(far, Hex(0xB4C8A4), 78, 122, 0.6f, 5);
  rank(far, 0.3f, 78, 84, 38, 13, 2);
  Mist(far, Hex(0xA6BE9C), 70, 108, 0.5f, 6);

  Scene& mid = ride.mid;
  mid.air = morning.AtDepth(0.1f);
  const Ground floor{.ramp = moss, .top = 94, .wave = 3, .far = 1, .near = 0, .streak = 30, .strewn = 0.06f, .seed = 8};
  Paint(mid, floor);
  Paint(mid, Road{.ramp = Ramp("forest.wall"), .step = 3, .top = 85, .bottom = 66, .seed = 5});
  for (const auto& [x, height] : {std::pair{30, 46},
                                  {58, 54},
                                  {132, 50},
                                  {210, 40},
                                  {236, 55},
                                  {342, 48},
                                  {366, 38},
                                  {452, 54},
                                  {540, 46},
                                  {566, 55},
                                  {612, 40}})
    Pine(mid, pine, x, 90, height, x, 1);
  mid.air = morning.AtDepth(0.04f);
  Sprinkle(mid, pine, 40, 87, 92, 7, 3);
  mid.Draw(PropFromSide("stump", 0.8f), 164, mid.h - 88);
  mid.Draw(PropFromSide("fallentree", 0.9f), 288, mid.h - 87);
  mid.Draw(PropFromSide("cabin", 0.62f), 408, mid.h - 90);
  mid.Glow(412, float(mid.h) - 98, 18, Hex(0xFFB850), 0.4f);
  for (const int x : {96, 500}) Stones(mid, rock, x, 88, 7, x, 2);

  Scene& near = ride.near;
  near.air = {Hex(0x5C7C78), {}, 0};
  const Ground bank{.ramp = moss, .top = 42, .wave = 6, .far = 1, .near = 0, .streak = 40, .strewn = 0.08f, .seed = 31};
  Paint(near, bank);
  for (const int x : {90, 350, 520}) Stones(near, rock, x, 34, 17, x, 1);
  for (int i = 0; i < 60; i++) {
    const int x = int(Hash(i, 3, 7) * 640), foot = EdgeOf(near, bank, x) - 3 - int(Hash(i, 4, 7) * 26);
    Grass(near, pine, x, foot, 20, 15, i, 3);
    if (i % 9 == 0) near.Rect(x, near.h - foot - 14, 2, 2, {berry, 3});
  }
  near.Draw(PropFromSide("log", 1.5f), 210, near.h - 34);
}

// Magnolia Hall: white buildings in golden light.
void Plantation(GallopBackground& ride) {
  const int lawn = Ramp("plantation.ground"), leaf = Ramp("plantation.plant"), white = Ramp("plantation.wall"),
            blossom = Ramp("plantation.accent"), bark = Ramp("bark"), earth = Ramp("canyon.wall");
  Paint(ride.sky,
        Sky{.bands = {0x4A6E8E, 0x628096, 0x82949A, 0xA8A898, 0xCCB892, 0xE8C688, 0xF6D68E, 0xFCE6AC, 0xFEF2CC},
            .horizon = 268,
            .sunX = 120,
            .sunY = 190,
            .sunR = 22,
            .sun = 0xFFFBE6,
            .sunLow = 0xFFEDB0,
            .reach = 250,
            .lift = 2.6f});
  Paint(ride.sky, Cloudbank{.top = 84,
                            .bottom = 222,
                            .length = 106,
                            .height = 30,
                            .cover = 0.42f,
                            .tones = {0xB08C94, 0xD8A898, 0xF6CCA0, 0xFFF2D0},
                            .sunX = -0.6f,
                            .sunY = -0.8f,
                            .seed = 14});
  const Air gold{Hex(0xFFE4B4), Hex(0xECC088)};
  Scene& far = ride.far;
  far.air = gold.AtDepth(0.66f);
  Paint(far, Range{.ramp = leaf, .low = 110, .high = 128, .length = 170, .step = 3, .rough = 0.4f, .seed = 3});
  const auto wood = [&](float depth, int foot, int tall, int apart, int seed) {
    far.air = gold.AtDepth(depth);
    for (int i = 0; i * apart < far.w; i++)
      Broadleaf(far, leaf, bark, i * apart + int(Hash(i, 1, seed) * float(apart)), foot,
                int(float(tall) * (0.75f + 0.4f * Hash(i, 2, seed))), seed + i);
  };
  wood(0.54f, 96, 34, 22, 20);
  far.air = gold.AtDepth(0.3f);
  Paint(far, Ground{.ramp = lawn, .top = 102, .wave = 2, .far = 3, .near = 2, .streak = 60, .seed = 3});
  far.air = gold.AtDepth(0.12f);
  Mansion(far, 470, 98, 148, 76);
  for (const int x : {358, 386, 554, 586}) Broadleaf(far, leaf, bark, x, 97, x % 4 ? 44 : 52, x);
  for (const int x : {20, 66, 112, 170, 222, 270, 628}) Broadleaf(far, leaf, bark, x, 95, 48 + x % 9, x);

  Scene& mid = ride.mid;
  mid.air = gold.AtDepth(0.08f);
  Paint(mid, Ground{.ramp = lawn, .top = 96, .wave = 1, .far = 2, .near = 1, .streak = 34, .strewn = 0.05f, .seed = 5});
  // Cotton in rows, down to the lower edge
  for (int row = 0; row < 5; row++) {
    const int up = 58 - row * 9, apart = 8 + row;
    for (int x = 0; x < 640 / apart * apart; x += apart) {
      const float at = float(x + row * 3), y = float(mid.h - up), r = 3.4f + 0.5f * float(row);
      Leaves(mid, leaf, {{at, y, r}}, x, 1);
      for (int k = 0; k < 3; k++)
        mid.Rect(int(at - r + 2 * r * Hash(x, k, row)), int(y - r + r * Hash(x, k, row + 9)), 2, 2, {white, 4 - k % 2});
    }
  }
  Paint(mid, Road{.ramp = earth, .step = 3, .top = 85, .bottom = 64, .seed = 6});
  Pickets(mid, white, 0, 86, 640, 10, 3);
  for (const int x : {290, 606}) {
    Broadleaf(mid, leaf, bark, x, 88, 56, x);
    for (int i = 0; i < 16; i++)
      mid.Rect(x - 20 + int(Hash(i, 1, x) * 40), mid.h - 142 + int(Hash(i, 2, x) * 26), 2, 2, {blossom, 3 + i % 2});
  }
  mid.Draw(PropFromSide("cart", 0.8f), 130, mid.h - 86);
  mid.Draw(PropFromSide("cottonbale", 0.8f), 176, mid.h - 86);

  Scene& near = ride.near;
  near.air = {Hex(0xA4946C), {}, 0};
  const Ground bank{.ramp = lawn, .top = 40, .wave = 3, .far = 1, .near = 0, .streak = 46, .strewn = 0.08f, .seed = 7};
  Paint(near, bank);
  for (int i = 0; i < 34; i++) {
    const float x = float(i) * 18.8f, r = 9 + 3 * Hash(i, 1, 3), y = float(near.h) - 44 + 5 * Hash(i, 2, 3);
    Leaves(near, leaf, {{x, y, r}, {x + 8, y + 8, r}}, i, 1);
    for (int k = 0; k < 5; k++) {
      const int cx = int(x) - 7 + int(Hash(i, k, 5) * 18), cy = int(y) - 8 + int(Hash(i, k, 6) * 16);
      near.Rect(cx, cy, 4, 3, {white, 3});
      near.Rect(cx + 1, cy - 1, 2, 1, {white, 4});
      near.Set(cx + 3, cy + 2, Ink{white, 1});
    }
  }
}

// St. Louis: rail yards under smoke at sunset.
void City(GallopBackground& ride) {
  const int cobble = Ramp("city.ground"), slate = Ramp("city.stone"), brick = Ramp("city.wall"),
            smoke = Ramp("city.shadow"), iron = Ramp("iron");
  Paint(ride.sky,
        Sky{.bands = {0x25273E, 0x34344E, 0x48445E, 0x60566A, 0x7C6A72, 0x9C8276, 0xBE9C76, 0xDCB87C, 0xEED292},
            .horizon = 262,
            .sunX = 210,
            .sunY = 214,
            .sunR = 18,
            .sun = 0xFBE6B0,
            .sunLow = 0xF0BE7C,
            .reach = 230,
            .lift = 2.2f});
  Paint(ride.sky, Cloudbank{.top = 66,
                            .bottom = 206,
                            .length = 240,
                            .height = 24,
                            .cover = 0.45f,
                            .tones = {0x3C3A52, 0x5A5064, 0x7E6C72, 0xC8A078},
                            .sunX = -0.3f,
                            .sunY = 1,
                            .seed = 40});
  const Air soot{Hex(0xB4A8C0), Hex(0x8E7874)};
  Scene& far = ride.far;
  far.air = soot.AtDepth(0.68f);
  for (int i = 0; i < 16; i++) {  // roofs and stacks behind roofs
    const int x = i * 40 + int(Hash(i, 1, 4) * 16), tall = 48 + int(Hash(i, 2, 4) * 34);
    far.Rect(x, far.h - 84 - tall, 34, tall, {slate, 2});
    far.Rect(x, far.h - 84 - tall, 34, 1, {slate, 3});
    far.Rect(x + 8, far.h - 102 - tall, 4, 20, {slate, 2});
    if (i % 3 == 0) Smoke(far, smoke, float(x + 10), float(102 + tall), 60, 7, i, 3);
  }
  far.air = soot.AtDepth(0.42f);
  Factory(far, 30, 84, 118, 66, 3, 3, 2);
  Factory(far, 214, 84, 84, 53, 2, 5, 2);
  Factory(far, 420, 84, 138, 72, 4, 7, 2);
  far.Draw(PropFromSide("watertower", 1), 184, far.h - 104);
  far.Draw(PropFromSide("watertower", 0.9f), 592, far.h - 104);
  far.air = soot.AtDepth(0.36f);
  Paint(far, Ground{.ramp = slate, .top = 90, .wave = 1, .far = 2, .near = 1, .streak = 40, .seed = 2});
  // A gas holder in its frame
  for (int i = 0; i < 62; i++) {
    const int tone = i < 9 ? 3 : i < 36 ? 2 : 1;
    far.Rect(326 + i, far.h - 146, 1, 60, {iron, tone});
    if (i % 12 == 0) far.Rect(326 + i, far.h - 164, 1, 78, {iron, 4});
  }
  for (const int up : {164, 146, 128}) far.Rect(324, far.h - up, 66, 1, {iron, 4});

  Scene& mid = ride.mid;
  mid.air = Air{Hex(0xB8B0CC), Hex(0x5C5468)}.AtDepth(0.08f);
  Paint(mid,
        Ground{.ramp = cobble, .top = 94, .wave = 0, .far = 1, .near = 0, .streak = 20, .strewn = 0.1f, .seed = 3});
  for (const auto& [x, width, height] : {std::array{150, 92, 34}, {470, 112, 38}}) {
    Wall(mid, brick, x, 92, width, height, 2, Grain::Brick, x);
    mid.Rect(x - 2, mid.h - 92 - height - 3, width + 4, 3, {slate, 2});
    mid.Rect(x - 2, mid.h - 92 - height - 3, width + 4, 1, {slate, 4});
    for (int i = 0; i * 14 + 14 < width; i++) Pane(mid, x + 5 + i * 14, 92 + height - 15, 6, 9, Hash(i, x, 2) < 0.6f);
    for (int i = 0; i * 28 + 24 < width; i++) {
      mid.Rect(x + 10 + i * 28, mid.h - 92 - 13, 12, 13, {Ramp("stain"), 1});
      mid.Rect(x + 10 + i * 28, mid.h - 92 - 13, 12, 1, {slate, 3});
    }
  }
  Track(mid, 91);
  for (const int x : {40, 104, 300, 364, 426}) mid.Draw(PropFromSide("boxcar", 0.62f), x, mid.h - 87);
  mid.Draw(PropFromSide("signal", 0.8f), 260, mid.h - 86);
  for (const int x : {8, 140, 278, 456, 600}) Lamp(mid, x, 84, 40, 26);
  Heap(mid, Ramp("coal"), 212, 83, 46, 15, 4, 2);

  Scene& near = ride.near;
  near.air = {Hex(0x686884), {}, 0};
  Paint(near,
        Ground{.ramp = cobble, .top = 40, .wave = 1, .far = 1, .near = 0, .streak = 18, .strewn = 0.16f, .seed = 4});
  Track(near, 22);
  Heap(near, Ramp("coal"), 110, 26, 110, 40, 5, 2);
  near.Draw(PropFromSide("cratestack", 1.5f), 330, near.h - 34);
  near.Draw(PropFromSide("barrel", 1.5f), 366, near.h - 33);
  for (const int x : {220, 470, 620}) Lamp(near, x, 36, 57, 36);
  for (int x = 500; x < 600; x += 6) {
    near.Rect(x, near.h - 60, 2, 28, {iron, 2});
    near.Set(x, near.h - 61, Ink{iron, 4});
  }
  for (const int up : {56, 38}) near.Rect(498, near.h - up, 102, 1, {iron, 3});
}

// Lucky Strike: a cold mountain with warm lamps and glittering silver.
void Mine(GallopBackground& ride) {
  const int rock = Ramp("mine.wall"), slate = Ramp("mine.ground"), timber = Ramp("mine.stone"),
            silver = Ramp("mine.accent"), snow = Ramp("paint"), stain = Ramp("stain"), pine = Ramp("forest.plant");
  Paint(ride.sky,
        Sky{.bands = {0x0B0F28, 0x101736, 0x182246, 0x223058, 0x30426C, 0x425882, 0x587298, 0x748EAC, 0x98AEC0},
            .horizon = 300,
            .sunX = 150,
            .sunY = 128,
            .sunR = 21,
            .sun = 0xF8FAF4,
            .sunLow = 0xD2DEE8,
            .reach = 170,
            .lift = 2.8f});
  for (const auto& [x, y, r] :
       {std::array{144.f, 122.f, 4.f}, {156.f, 134.f, 5.f}, {158.f, 119.f, 2.5f}, {143.f, 138.f, 3.f}})
    ride.sky.Ellipse(x, y, r, r * 0.8f, {silver, 3});
  Stars(ride.sky, 230, 170, Hex(0xE8F0FF), 9);
  Paint(ride.sky, Cloudbank{.top = 120,
                            .bottom = 230,
                            .length = 210,
                            .height = 15,
                            .cover = 0.42f,
                            .tones = {0x263660, 0x3A4E7C, 0x5A729C, 0xA8BCD0},
                            .sunX = -0.4f,
                            .sunY = -1,
                            .seed = 18});
  const Air night{Hex(0xA8B8E8), Hex(0x40567F)};
  Scene& far = ride.far;
  far.air = night.AtDepth(0.55f);
  Paint(far, Range{.ramp = rock,
                   .low = 116,
                   .high = 198,
                   .length = 150,
                   .step = 2,
                   .rough = 1,
                   .jagged = 1,
                   .seed = 12,
                   .snow = snow,
                   .snowLine = 142});
  far.air = night.AtDepth(0.36f);
  Paint(
      far,
      Range{.ramp = rock, .low = 96, .high = 136, .length = 130, .step = 2, .rough = 0.9f, .jagged = 0.7f, .seed = 13});
  for (int i = 0; i < 34; i++) {
    far.air = night.AtDepth(0.3f);
    Pine(far, pine, i * 19 + int(Hash(i, 1, 3) * 14), 92 + int(Hash(i, 3, 3) * 14), 18 + int(Hash(i, 2, 3) * 14), i, 1);
  }
  far.air = Air{Hex(0xD8C8E0), Hex(0x40567F)}.AtDepth(0.1f);
  HeadFrame(far, 420, 92, 78);
  Gabled(far, timber, stain, 470, 92, 46, 36, true, 2);
  Gabled(far, timber, stain, 374, 92, 30, 28, true, 2);
  far.Glow(420, float(far.h) - 160, 20, Hex(0xFFB850), 0.5f);

  Scene& mid = ride.mid;
  mid.air = Air{Hex(0x98A4D4), Hex(0x30426C)}.AtDepth(0.08f);
  Paint(mid,
        Ground{.ramp = slate, .top = 94, .wave = 2, .far = 1, .near = 0, .streak = 26, .strewn = 0.08f, .seed = 6});
  Heap(mid, rock, 90, 90, 92, 30, 3, 2);  // a heap of waste rock
  Heap(mid, rock, 430, 90, 104, 25, 4, 2);
  Gabled(mid, timber, stain, 250, 91, 34, 18, true, 2);
  Gabled(mid, timber, stain, 286, 91, 22, 13, true, 2);
  // A trestle that ends above the heap
  for (int x = 320; x < 420; x += 14) {
    mid.Rect(x, mid.h - 118, 2, 28, {timber, 2});
    mid.Line(float(x), float(mid.h) - 116, float(x) + 14, float(mid.h) - 92, {timber, 1}, 0.8f);
  }
  mid.Rect(316, mid.h - 120, 108, 2, {timber, 3});
  for (const int x : {342, 372}) mid.Draw(PropFromSide("minecart", 0.7f), x, mid.h - 120);
  Gabled(mid, timber, stain, 520, 91, 40, 20, true, 2);
  Wall(mid, timber, 562, 91, 26, 14, 2, Grain::Upright);
  Paint(mid, Road{.ramp = slate, .step = 1, .top = 84, .bottom = 64, .seed = 2});
  for (const int x : {30, 236, 470, 606}) Lamp(mid, x, 87, 26, 26);
  for (int i = 0; i < 70; i++) mid.Set(int(Hash(i, 1, 8) * 640), mid.h - 30 - int(Hash(i, 2, 8) * 60), Ink{silver, 4});

  Scene& near = ride.near;
  near.air = {Hex(0x5C6494), {}, 0};
  const Ground bank{.ramp = slate, .top = 40, .wave = 5, .far = 1, .near = 0, .streak = 30, .strewn = 0.1f, .seed = 17};
  Paint(near, bank);
  for (const int x : {60, 190, 420, 560}) Stones(near, rock, x, 32, 15 + x % 7, x, 2);
  for (int i = 0; i < 60; i++) near.Set(int(Hash(i, 3, 8) * 640), near.h - 6 - int(Hash(i, 4, 8) * 36), Ink{silver, 4});
  near.Draw(PropFromSide("minecart", 1.7f), 320, near.h - 30);
  Lamp(near, 260, 34, 50, 38);
}

// Diablo Canyon: a strip of sky between high walls.
void Canyon(GallopBackground& ride) {
  const int wall = Ramp("canyon.wall"), cream = Ramp("canyon.stone"), dust = Ramp("canyon.ground"),
            sage = Ramp("canyon.plant");
  Paint(ride.sky, Sky{.bands = {0x2C6478, 0x42788A, 0x608E96, 0x86A49A, 0xB0B898, 0xD6C896, 0xF0D49A, 0xFAE2B2},
                      .horizon = 250,
                      .sunX = 250,
                      .sunY = 190,
                      .reach = 230,
                      .lift = 1.8f});
  Paint(ride.sky, Cloudbank{.top = 96,
                            .bottom = 180,
                            .length = 150,
                            .height = 13,
                            .cover = 0.44f,
                            .tones = {0xB8A890, 0xDCC09A, 0xF4D8AC, 0xFFF2D2},
                            .sunX = -0.5f,
                            .sunY = 0.6f,
                            .seed = 8});
  const Air evening{Hex(0xFFD8BC), Hex(0xE89C78)};
  // The nearest walls, which reach above the picture.
  ride.sky.air = evening.AtDepth(0.5f);
  for (const Butte& b : {Butte{wall, cream, -30, 0, 352, 150, 330, 3}, Butte{wall, cream, 668, 0, 340, 170, 360, 6},
                         Butte{wall, cream, 92, 0, 268, 60, 170, 7}, Butte{wall, cream, 560, 0, 250, 66, 170, 9}})
    Paint(ride.sky, b);
  Scene& far = ride.far;
  far.air = evening.AtDepth(0.42f);
  for (const Butte& b : {Butte{wall, cream, 60, 50, 132, 120, 210, 21}, Butte{wall, cream, 330, 50, 104, 96, 190, 23},
                         Butte{wall, cream, 520, 50, 142, 90, 190, 24}})
    Paint(far, b);
  far.air = evening.AtDepth(0.24f);
  for (const Butte& b : {Butte{wall, cream, 196, 50, 98, 74, 160, 31}, Butte{wall, cream, 424, 50, 84, 60, 150, 32},
                         Butte{wall, cream, 632, 50, 92, 70, 150, 33}})
    Paint(far, b);

  Scene& mid = ride.mid;
  mid.air = evening.AtDepth(0.06f);
  for (const Butte& b : {Butte{wall, cream, 96, 84, 56, 12, 30, 41}, Butte{wall, cream, 122, 84, 40, 9, 24, 42},
                         Butte{wall, cream, 246, 84, 52, 11, 32, 45}, Butte{wall, cream, 398, 84, 58, 13, 34, 43},
                         Butte{wall, cream, 560, 84, 46, 52, 104, 44}})
    Paint(mid, b);
  Paint(mid, Ground{.ramp = dust, .top = 94, .wave = 3, .far = 2, .near = 1, .streak = 44, .seed = 6});
  for (const int x : {40, 320, 470}) Stones(mid, wall, x, 89, 9, x, 2);
  Sprinkle(mid, sage, 36, 87, 93, 6, 3);
  Paint(mid, Road{.ramp = dust, .step = 2, .top = 85, .bottom = 65, .seed = 8});

  Scene& near = ride.near;
  near.air = {Hex(0x9C5C5C), {}, 0};
  const Ground bank{.ramp = dust, .top = 42, .wave = 7, .far = 1, .near = 0, .streak = 70, .strewn = 0.03f, .seed = 5};
  Paint(near, bank);
  for (const int x : {30, 214, 452, 566}) Stones(near, wall, x, 32, 19 + x % 6, x, 2);
  Overgrow(near, sage, bank, 40, 15, 2);
}

// Bayou Noir: moonlight through trees and mist.
void Bayou(GallopBackground& ride) {
  const int moss = Ramp("bayou.plant"), root = Ramp("bayou.wall"), cypress = Ramp("bayou.stone"),
            water = Ramp("bayou.shadow"), mud = Ramp("bayou.ground"), fever = Ramp("bayou.accent");
  Paint(ride.sky,
        Sky{.bands = {0x16261F, 0x22382C, 0x344E38, 0x4C6846, 0x6A8454, 0x8C9E62, 0xAEB674, 0xCECC8C, 0xE6DEA8},
            .horizon = 290,
            .sunX = 196,
            .sunY = 168,
            .sunR = 27,
            .sun = 0xF6F2C4,
            .sunLow = 0xD8D48C,
            .reach = 210,
            .lift = 2.8f});
  const Air mist{Hex(0xC4D8B4), Hex(0x93A668)};
  const auto tree = [&](Scene& scene, int x, int foot, int tall, int seed) {
    const float fx = float(x), thick = float(tall) * 0.11f;
    Trunk(scene, cypress, fx, float(foot), float(tall) * 0.92f, thick, 0, 2);
    for (const float side : {-1.f, 1.f}) {  // knees
      for (int j = 0; j < tall / 7; j++)
        scene.Rect(int(fx + side * thick * (1.5f - float(j) * 3.5f / float(tall))) - 1, scene.h - foot - j, 3, 1,
                   {cypress, side < 0 ? 3 : 1});
    }
    std::vector<Leafage> crown;
    for (int i = 0; i < 7; i++) {  // boughs reach out level, one over the other
      const float side = i % 2 ? 1.f : -1.f, up = 0.99f - 0.055f * float(i),
                  reach = (0.2f + 0.16f * Hash(i, 5, seed)) * float(tall);
      for (int k = 0; k < 6; k++) {
        const float out = float(k) / 5;
        crown.push_back({fx + side * reach * out,
                         float(scene.h - foot) - float(tall) * (up - 0.03f * out * out) - 2 * Hash(i, k, seed),
                         float(tall) * (0.062f - 0.022f * out)});
      }
    }
    for (int i = 0; i < 10; i++) {
      const Leafage& bough = crown[size_t(i * 17 + 4) % crown.size()];
      const int wide = std::max(3, tall / 14);
      Moss(scene, root, int(bough.x) - wide / 2, int(bough.y), wide, int(float(tall) * 0.34f), seed + i, 3);
    }
    Leaves(scene, moss, crown, seed, 1);
  };
  // Trees that frame the picture stand still, like the moon.
  ride.sky.air = Air{Hex(0x94A888), Hex(0x3A5640)}.AtDepth(0.5f);
  for (const int x : {24, 606}) tree(ride.sky, x, 40, 296, x);
  Scene& far = ride.far;
  far.air = mist.AtDepth(0.74f);
  for (int i = 0; i < 18; i++) tree(far, i * 36 + int(Hash(i, 1, 3) * 22), 88, 50 + int(Hash(i, 2, 3) * 26), i);
  Mist(far, Hex(0xCECC8C), 84, 118, 0.7f, 2);
  far.air = mist.AtDepth(0.46f);
  for (int i = 0; i < 8; i++) tree(far, i * 80 + int(Hash(i, 4, 3) * 44), 84, 76 + int(Hash(i, 5, 3) * 34), 30 + i);
  far.air = mist.AtDepth(0.4f);
  for (int x = 0; x < far.w; x++) {
    for (int up = 96; up > 0; up--) {  // the trees are reflected in the water
      const Rgba over = far.At(x, far.h - std::min(199, 96 + (96 - up) * 2));
      const bool gap = Noise(float(x) * 58 / float(far.w), float(up) / 1.3f, 6, 58) > 0.66f;
      far.Set(x, far.h - up, over.a && !gap ? Lerp(over, Hex(0x3C5A3E), 0.35f) : gap ? Hex(0xB8BC7C) : Hex(0x93A668));
    }
  }
  Mist(far, Hex(0xC4C484), 84, 110, 0.6f, 9);

  Scene& mid = ride.mid;
  mid.air = mist.AtDepth(0.1f);
  for (int x = 0; x < mid.w; x++) {
    for (int up = 97; up > 0; up--) {
      const float n = Noise(float(x) * 40 / 640, float(up) * 0.9f, 5, 40);
      mid.Set(x, mid.h - up, Ink{water, n > 0.72f ? 4 : n > 0.5f ? 3 : 2});
    }
  }
  for (const int x : {70, 250, 424, 580}) tree(mid, x, 91, 52 - x % 5, x);
  mid.Draw(PropFromSide("shack", 0.62f), 336, mid.h - 92);
  mid.Glow(338, float(mid.h) - 106, 18, Hex(0xFFB850), 0.45f);
  Paint(mid, Ground{.ramp = mud, .top = 87, .wave = 2, .far = 2, .near = 0, .streak = 32, .strewn = 0.06f, .seed = 14});
  Paint(mid, Road{.ramp = mud, .step = 2, .top = 82, .bottom = 64, .seed = 5});
  Sprinkle(mid, moss, 46, 84, 87, 9, 3);
  mid.Draw(PropFromSide("canoe", 0.7f), 160, mid.h - 88);

  Scene& near = ride.near;
  near.air = {Hex(0x647C60), {}, 0};
  const Ground bank{.ramp = root, .top = 36, .wave = 4, .far = 2, .near = 1, .streak = 34, .strewn = 0.06f, .seed = 12};
  Paint(near, bank);
  for (int i = 0; i < 64; i++) {
    const int x = int(Hash(i, 3, 7) * 640), foot = EdgeOf(near, bank, x) - 2 - int(Hash(i, 4, 7) * 22);
    Grass(near, moss, x, foot, i % 5 ? 20 : 38, i % 5 ? 13 : 7, i, 3);
    if (i % 5 == 0) near.Rect(x - 1, near.h - foot - 40, 2, 7, {Ramp("bark"), 2});  // a reed mace
  }
  for (int i = 0; i < 26; i++) {  // fireflies
    const int x = int(Hash(i, 5, 7) * 640), y = near.h - 44 - int(Hash(i, 6, 7) * 40);
    near.Glow(float(x) + 0.5f, float(y) + 0.5f, 5, Shade(fever, 3), 0.4f);
    near.Set(x, y, Shade(fever, 4));
  }
}

// Fort Defiance: a clear morning.
void Fort(GallopBackground& ride) {
  const int gravel = Ramp("fort.ground"), grass = Ramp("fort.plant"), log = Ramp("fort.wall"),
            pine = Ramp("forest.plant"), rock = Ramp("slate"), snow = Ramp("paint"), blue = Ramp("fort.accent"),
            lime = Ramp("fort.stone");
  Paint(ride.sky, Sky{.bands = {0x33679C, 0x447AAA, 0x5C90B8, 0x7AA6C2, 0x9CBCCA, 0xBED0D0, 0xDCE0D4, 0xF0ECDA},
                      .horizon = 258,
                      .sunX = 60,
                      .sunY = 120,
                      .reach = 260,
                      .lift = 1.2f});
  Paint(ride.sky, Cloudbank{.top = 74,
                            .bottom = 216,
                            .length = 120,
                            .height = 34,
                            .cover = 0.46f,
                            .tones = {0x9CB0C4, 0xC4D0D6, 0xE8ECE6, 0xFFFFFA},
                            .sunX = -0.6f,
                            .sunY = -0.7f,
                            .seed = 51});
  const Air clear{Hex(0xFFFFF4), Hex(0xA8C0CC)};
  Scene& far = ride.far;
  far.air = clear.AtDepth(0.6f);
  Paint(far, Range{.ramp = rock,
                   .low = 116,
                   .high = 188,
                   .length = 170,
                   .step = 2,
                   .rough = 1,
                   .jagged = 1,
                   .seed = 44,
                   .snow = snow,
                   .snowLine = 148});
  far.air = clear.AtDepth(0.42f);
  Paint(
      far,
      Range{
          .ramp = pine, .low = 104, .high = 138, .length = 140, .step = 3, .rough = 0.6f, .jagged = 0.3f, .seed = 45});
  far.air = clear.AtDepth(0.26f);
  Paint(far, Range{.ramp = grass, .low = 90, .high = 108, .length = 170, .step = 3, .rough = 0.4f, .seed = 46});
  for (int i = 0; i < 30; i++)
    Pine(far, pine, i * 21 + int(Hash(i, 1, 3) * 16), 92 + int(Hash(i, 3, 3) * 6), 12 + int(Hash(i, 2, 3) * 9), i, 2);

  Scene& mid = ride.mid;
  mid.air = clear.AtDepth(0.04f);
  Paint(mid,
        Ground{.ramp = grass, .top = 95, .wave = 1, .far = 3, .near = 2, .streak = 40, .strewn = 0.05f, .seed = 6});
  Gabled(mid, log, Ramp("stain"), 190, 106, 44, 12, true, 2);
  Gabled(mid, lime, Ramp("stain"), 312, 106, 50, 10, false, 2);
  Palisade(mid, 110, 91, 320, 28, 3);
  // The gate between its two towers, and the colours over it
  for (const int x : {110, 236, 306, 430}) {
    Palisade(mid, x - 10, 91, 20, 38, x);
    Wall(mid, log, x - 12, 128, 24, 6, 3, Grain::Upright, x);
    for (int j = 0; j < 7; j++) mid.Rect(x - 13 + j * 2, mid.h - 135 - j, 26 - j * 4, 1, {Ramp("stain"), 3 - (j % 2)});
    mid.Rect(x - 4, mid.h - 131, 8, 3, {log, 0});
  }
  mid.Rect(250, mid.h - 112, 42, 21, {log, 1});
  for (int i = 0; i < 42; i += 5) mid.Rect(250 + i, mid.h - 112, 4, 21, {log, i == 20 ? 0 : 2});
  mid.Rect(246, mid.h - 115, 50, 3, {log, 4});
  mid.Rect(271, mid.h - 146, 1, 32, {lime, 3});
  for (int i = 0; i < 20; i++) {
    const int wave = int(std::lround(std::sin(float(i) * 0.5f) * 1.3f));
    mid.Rect(272 + i, mid.h - 145 + wave, 1, 9, {blue, i % 7 < 4 ? 3 : 2});
    mid.Set(272 + i, mid.h - 141 + wave, Ink{snow, 4});
  }
  for (const int x : {474, 510, 546, 582, 36}) mid.Draw(PropFromSide("tentarmy", 0.62f), x, mid.h - 89);
  Paint(mid, Road{.ramp = gravel, .step = 2, .top = 85, .bottom = 64, .seed = 4});
  mid.Draw(PropFromSide("cannon", 0.72f), 350, mid.h - 86);
  mid.Draw(PropFromSide("cannon", 0.72f), 180, mid.h - 86);
  mid.Draw(PropFromSide("haystack", 0.7f), 76, mid.h - 87);

  Scene& near = ride.near;
  near.air = {Hex(0x98A090), {}, 0};
  const Ground bank{
      .ramp = grass, .top = 40, .wave = 4, .far = 2, .near = 1, .streak = 46, .strewn = 0.08f, .seed = 12};
  Paint(near, bank);
  Rails(near, log, 60, 34, 176, 28, 44, 2);
  near.Draw(PropFromSide("sandbags", 1.7f), 330, near.h - 30);
  near.Draw(PropFromSide("cannonballs", 1.6f), 398, near.h - 29);
  Overgrow(near, grass, bank, 56, 17, 3);
}

// The Hollow Road: a black gate against a red sky.
void Outskirts(GallopBackground& ride) {
  const int earth = Ramp("last.shadow"), sand = Ramp("last.ground"), dry = Ramp("last.plant"), white = Ramp("paint"),
            black = Ramp("last.accent"), board = Ramp("last.stone");
  Paint(ride.sky, Sky{.bands = {0x140A18, 0x220E20, 0x381226, 0x561828, 0x7C2228, 0xA63426, 0xCC5028, 0xE87834,
                                0xF8A850, 0xFCCE7C},
                      .horizon = 268,
                      .sunX = 210,
                      .sunY = 246,
                      .sunR = 40,
                      .sun = 0xFFE69C,
                      .sunLow = 0xF08038,
                      .reach = 250,
                      .lift = 1.8f});
  Paint(ride.sky, Cloudbank{.top = 30,
                            .bottom = 226,
                            .length = 230,
                            .height = 22,
                            .cover = 0.47f,
                            .tones = {0x1C0C1C, 0x3A1424, 0x7C2428, 0xF07C38},
                            .sunX = -0.2f,
                            .sunY = 1,
                            .seed = 66});
  const Air last{Hex(0xC87868), Hex(0x8C2C28)};
  Scene& far = ride.far;
  far.air = last.AtDepth(0.5f);
  Paint(far, Range{.ramp = earth, .low = 98, .high = 132, .length = 190, .step = 1, .rough = 0.6f, .seed = 9});
  far.air = last.AtDepth(0.26f);
  Paint(far, Range{.ramp = earth, .low = 86, .high = 110, .length = 140, .step = 0, .rough = 0.6f, .seed = 10});
  far.air = Air{Hex(0x4C2C34), Hex(0x8C2C28)}.AtDepth(0.16f);
  for (int i = 0; i < 7; i++) {  // a field of crosses on the hill
    const int x = 236 + i * 11 + int(Hash(i, 1, 3) * 5), up = TopOf(far, x);
    far.Rect(x, far.h - up - 9, 1, 10, {black, 0});
    far.Rect(x - 2, far.h - up - 6, 5, 1, {black, 0});
  }
  for (const auto& [x, size] : {std::pair{60, 1.3f}, {196, 0.9f}, {326, 1.4f}, {566, 1}})
    far.Draw(PropFromSide("deadtree", size), x, far.h - std::min(TopOf(far, x - 10), TopOf(far, x + 10)) + 3);
  Scene& mid = ride.mid;
  mid.air = Air{Hex(0xB87474), Hex(0x561828)}.AtDepth(0.08f);
  Paint(mid, Ground{.ramp = earth, .top = 94, .wave = 2, .far = 3, .near = 1, .streak = 46, .seed = 12});
  Sprinkle(mid, dry, 40, 88, 93, 7, 2);
  Rails(mid, white, 40, 89, 176, 12, 22, 3);
  Rails(mid, white, 250, 89, 132, 12, 22, 3);
  BlackGate(mid, 452, 88, 92, 46);
  mid.Draw(PropFromSide("wagon", 0.85f), 120, mid.h - 88);
  mid.Draw(PropFromSide("wagon", 0.85f), 290, mid.h - 88);
  mid.Draw(PropFromSide("hay", 0.7f), 168, mid.h - 88);
  mid.Draw(PropFromSide("signpost", 0.9f), 560, mid.h - 87);
  for (const int x : {30, 226, 390, 513, 610}) Lamp(mid, x, 87, 28, 24);
  Paint(mid, Road{.ramp = sand, .step = 0, .top = 84, .bottom = 64, .seed = 8});

  Scene& near = ride.near;
  near.air = {Hex(0x6C3C4C), {}, 0};
  const Ground bank{.ramp = earth, .top = 42, .wave = 5, .far = 1, .near = 0, .streak = 60, .strewn = 0.04f, .seed = 3};
  Paint(near, bank);
  Rails(near, board, 90, 32, 176, 34, 44, 1);
  Rails(near, board, 420, 32, 132, 34, 44, 1);
  Overgrow(near, dry, bank, 60, 20, 1);
  near.Draw(PropFromSide("tombstone", 1.6f), 330, near.h - 34);
  Lamp(near, 380, 32, 54, 34);
}

}  // namespace

std::vector<GallopPainter> GallopPainters() {
  return {{"desert", Desert}, {"town", Town},          {"forest", Forest}, {"plantation", Plantation},
          {"city", City},     {"mine", Mine},          {"canyon", Canyon}, {"bayou", Bayou},
          {"fort", Fort},     {"outskirts", Outskirts}};
}

}  // namespace Forge
