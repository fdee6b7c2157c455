// Weapons, relics, active items, projectiles, pickups and chests: painted in text files, and animated here.
#include <cmath>
#include <memory>
#include <stdexcept>

#include "forge/Jobs.h"
#include "forge/items/BossWeapons.h"
#include "forge/items/PixelArt.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/content/WeaponDef.h"

namespace Forge {

namespace {

constexpr const char* Group = "items";

void AddStill(Engine::PackWriter& writer, const std::string& name, const Painting& p) {
  Add(writer, name, p.canvas.ToOutlinedImage(), p.pivotX + 1, p.pivotY + 1, Group);
}
void AddAnimated(Engine::PackWriter& writer, const std::string& name, int i, const Canvas& canvas) {
  AddCentred(writer, Numbered(name, i), canvas.ToOutlinedImage(), Group);
}

// --- Weapons in the hand

// A weapon seen from above: flatter, and without its grip.
Canvas FromAbove(const Canvas& side, int axis) {
  const int height = std::max(2, side.h / 2);
  Canvas top(side.w, height + 1);
  top.Fill([&](int x, int y) {
    const int from = std::min(side.h - 1, y * 2), rows = std::min(axis + 1, side.h);
    for (int i = 0; i < 3; i++) {
      if (const Ink ink = side.Get(x, std::min(from + i, rows - 1)); ink.Opaque()) return ink;
    }
    return Ink{};
  });
  return top;
}

// Break-action guns open at a hinge in front of the trigger. The barrel is a picture of its own, which the game
// rotates, since rotated pixel art is jagged.
Canvas PartOf(const Canvas& side, int hinge, int axis, bool barrel) {
  Canvas part(side.w, side.h);
  part.Fill([&](int x, int y) {
    const int from = y > axis + 1 ? hinge + 3 : hinge;  // the trigger guard belongs to the rear part
    return (x >= from) == barrel ? side.Get(x, y) : Ink{};
  });
  return part;
}

// A gun that has just fired, with a glowing muzzle.
Canvas JustFired(const Canvas& side) {
  Canvas fired = side;
  const int glow = Ramp("i.fire");
  for (int y = 0; y < side.h; y++) {
    for (int x = side.w - 2; x < side.w; x++) {
      if (side.Get(x, y).Opaque()) fired.Set(x, y, {glow, x == side.w - 1 ? 4 : 3});
    }
  }
  return fired;
}

void Weapons(Engine::PackWriter& writer, const Paintings& all) {
  for (const auto& [name, p] : all) AddStill(writer, name, p);
  using Dravo::Sim::Missile;
  for (const auto& def : Dravo::Sim::Content::Weapons) {
    const std::string name = "wp_" + def.id;
    const auto it = all.find(name);
    if (it == all.end()) throw std::runtime_error("no picture of " + name);
    const bool thrown =
        def.missile == Missile::Hatchet || def.missile == Missile::Pickaxe || def.missile == Missile::Bola;
    if (def.HandToHand() || def.hold != Dravo::Sim::HoldMode::None || thrown || def.missile == Missile::Arrow) continue;
    const Painting& p = it->second;
    const int axis = std::max(int(p.pivotY) - 2, 0), hinge = int(p.pivotX) + 1;
    const auto add = [&](const char* state, const Canvas& canvas, float pivotY) {
      if (!all.contains(name + state)) AddStill(writer, name + state, {canvas, p.pivotX, pivotY});
    };
    add("_fire", JustFired(p.canvas), p.pivotY);
    if (!all.contains(name + "_open")) {
      add("_open", PartOf(p.canvas, hinge, axis, false), p.pivotY);
      add("_barrel", PartOf(p.canvas, hinge, axis, true), p.pivotY);
    }
    const Canvas above = FromAbove(p.canvas, axis + 1);
    add("_top", above, float(above.h) / 2);
  }
}

// --- Projectiles

void Shots(Engine::PackWriter& writer, const Paintings& all) {
  for (const auto& [name, p] : all) AddCentred(writer, name, p.canvas.ToOutlinedImage(), Group);
  const auto of = [&](const char* name) -> const Canvas& { return all.at(name).canvas; };

  for (const char* name : {"pj_hatchet", "pj_knife", "pj_bottle", "pj_dynamite"}) {
    for (int i = 0; i < 8; i++) AddAnimated(writer, name, i, of(name).Rotated(float(i) * Pi / 4));
  }
  for (const char* name : {"pj_pickaxe", "pj_bola", "pj_shell"}) {
    for (int i = 0; i < 4; i++) AddAnimated(writer, name, i, of(name).Rotated(float(i) * Pi / 2));
  }
  // Cards spin as they fly.
  constexpr float faces[] = {1, 0.7f, 0.3f, 0.7f};
  for (int i = 0; i < 4; i++) AddAnimated(writer, "pj_card", i, of("pj_card").SqueezedX(faces[i]));
  // These have a moving highlight.
  for (const auto& [name, frames] :
       {std::pair{"pj_bullet", 4}, {"pj_gold", 4}, {"pj_pellet", 2}, {"pj_cannonball", 2}, {"pj_w_undertaker", 2}}) {
    const Canvas& canvas = of(name);
    for (int i = 0; i < frames; i++) {
      const float at = float(canvas.w + canvas.h / 2) * (float(i) + 0.5f) / float(frames);
      AddAnimated(writer, name, i, i == 0 ? canvas : canvas.WithGleam(at, 1.2f));
    }
  }
}

// --- Pickups

void Pickups(Engine::PackWriter& writer, const Paintings& all) {
  const auto of = [&](const char* name) -> const Canvas& { return all.at(name).canvas; };
  for (const auto& [name, p] : all) {
    if (!name.starts_with("chest_")) AddCentred(writer, name, p.canvas.ToOutlinedImage(), Group);
  }
  for (const auto& [name, frames] : {std::pair{"pk_coin", 8}, {"pk_key", 6}}) {
    for (int i = 0; i < frames; i++) {
      const float turn = std::cos(float(i) * 2 * Pi / float(frames));
      AddAnimated(writer, name, i, of(name).SqueezedX(std::max(0.22f, std::abs(turn))));
    }
  }
  for (const char* name : {"pk_whiskey", "pk_dynamite", "pk_ammo", "pk_armor", "pk_paper"}) {
    const Canvas& canvas = of(name);
    for (int i = 0; i < 4; i++) {
      AddAnimated(writer, name, i, i == 0 ? canvas : canvas.WithGleam(float((canvas.w + canvas.h / 2) * i) / 4, 1.1f));
    }
  }
  for (const char* name : {"pk_nugget", "pk_goldbar"}) {
    AddAnimated(writer, name, 0, of(name));
    AddAnimated(writer, name, 1, of(name).WithGleam(float(of(name).w) * 0.6f, 1.6f));
  }
}

// The lid opens, and light comes out of the chest.
Canvas Opened(const Canvas& shut, int lid, int step) {
  if (step == 0) return shut;
  constexpr int room = 12;
  const int lift = step * 2 + (lid > 6 ? 0 : 1), lidHeight = std::max(3, lid - step * lid / 7);
  Canvas open(shut.w, shut.h + room);
  const int dark = Ramp("i.black"), glow = Ramp("i.gold");
  const int edge = lid + room;  // the row at which the body begins
  for (int y = 0; y < lift; y++) {
    for (int x = 3; x < shut.w - 3; x++) {
      const bool bright = step > 2 && y < step - 1 && Hash(x / 2, y, step) < 0.7f;
      open.Set(x, edge - 1 - y, bright ? Ink{glow, y == 0 ? 3 : 2} : Ink{dark, 0});
    }
  }
  for (int y = 0; y < lidHeight; y++) {
    for (int x = 0; x < shut.w; x++) {
      if (const Ink ink = shut.Get(x, y * lid / lidHeight); ink.Opaque()) open.Set(x, edge - lift - lidHeight + y, ink);
    }
  }
  for (int y = lid; y < shut.h; y++) {
    for (int x = 0; x < shut.w; x++) {
      if (const Ink ink = shut.Get(x, y); ink.Opaque()) open.Set(x, y + room, ink);
    }
  }
  return open;
}

void Chests(Engine::PackWriter& writer, const Paintings& all) {
  for (const auto& [kind, lid] : {std::pair{"common", 4}, {"rare", 4}, {"epic", 11}, {"legendary", 11}}) {
    const std::string name = std::string("chest_") + kind;
    const Painting& p = all.at(name);
    for (int i = 0; i < 5; i++) {
      const Engine::Image image = Opened(p.canvas, lid, i).ToOutlinedImage();
      Add(writer, Numbered(name, i), image, p.pivotX + 1, float(image.h), Group);
    }
  }
}

}  // namespace

void ItemJobs(Jobs& jobs, const std::string& resources) {
  using Make = void (*)(Engine::PackWriter&, const Paintings&);
  const auto from = [&](const char* file, std::initializer_list<Make> makers) {
    const auto all = std::make_shared<const Paintings>(ReadArt(ArtFile(resources, file)));
    for (const Make make : makers) {
      jobs.push_back({std::string("items/") + file, [all, make](Engine::PackWriter& writer) { make(writer, *all); }});
    }
  };
  const Make stills = [](Engine::PackWriter& writer, const Paintings& all) {
    for (const auto& [name, p] : all) AddCentred(writer, name, p.canvas.ToOutlinedImage(), Group);
  };
  from("weapons", {Weapons, BossWeapons});
  from("relics", {stills});
  from("utilities", {stills});
  from("shots", {Shots});
  from("pickups", {Pickups, Chests});
}

}  // namespace Forge
