#include "forge/town/Strays.h"

#include <cmath>

namespace Forge {

namespace {

// A tumbleweed. No side of it is lit, because it rolls.
Canvas Tumbleweed() {
  Canvas c(20, 20);
  const int bark = Ramp("bark"), twig = Ramp("desert.accent"), dry = Ramp("straw");
  for (int i = 0; i < 34; i++) {
    const float a = float(i) * 2.4f, b = a + 1.5f + 1.5f * Hash(i, 1, 3), r = 8.2f + 1.6f * Hash(i, 2, 3);
    const float bend = 3 * (Hash(i, 3, 3) - 0.5f);
    const Ink ink = i < 14 ? Ink{bark, 1} : i < 24 ? Ink{twig, 1 + i % 2} : i < 31 ? Ink{dry, 1} : Ink{dry, 2};
    for (int k = 0; k <= 40; k++) {
      const float t = float(k) / 40, out = bend * std::sin(3.14f * t);
      const float x = std::cos(a) * r * (1 - t) + std::cos(b) * r * t,
                  y = std::sin(a) * r * (1 - t) + std::sin(b) * r * t;
      c.Set(10 + x + out * std::cos((a + b) / 2), 10 + y + out * std::sin((a + b) / 2), ink);
    }
  }
  return c;
}

Canvas Leaf(int kind) {
  Canvas c(7, 6);
  const int green = Ramp("moss"), straw = Ramp("straw"), rust = Ramp("rust");
  const std::vector<std::string> rows[] = {{"....ddd", "..dddcd", ".ddcddb", "bdcdbb.", ".cbb...", "c......"},
                                           {"......d", "...ddd.", ".ddcdb.", "ccccb..", ".bb....", "......."},
                                           {"..d..d.", "d.ddcd.", ".ddcdd.", "ddcddbb", "..cbb..", ".b....."}};
  const int ramp = kind == 0 ? green : kind == 1 ? straw : rust;
  c.Sprite(0, 0, rows[kind], [&](char k) { return k == '.' ? Ink{} : Ink{ramp, k - 'a' + (kind == 0)}; });
  return c;
}

}  // namespace

std::map<std::string, Stray, std::less<>> Strays(const std::string& art) {
  std::map<std::string, Stray, std::less<>> all;
  for (const auto& [name, p] : ReadArt(art)) {
    // Straw and stains have no outline: they are too thin and too flat for one.
    const bool bare = name == "lit_straw" || name == "lit_ash" || name == "lit_stain";
    all.emplace(name, bare ? Stray{p.canvas.ToImage(), p.pivotX, p.pivotY}
                           : Stray{p.canvas.ToOutlinedImage(), p.pivotX + 1, p.pivotY + 1});
  }
  all.emplace("fx_tumbleweed", Stray{Tumbleweed().ToImage(), 10, 10});
  for (int i = 0; i < 3; i++) all.emplace("fx_leaf_" + std::to_string(i), Stray{Leaf(i).ToImage(), 3.5f, 3});
  return all;
}

}  // namespace Forge
