#pragma once
#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

#include "sim/state/Enemy.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"
#include "view/world/WorldView.h"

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
