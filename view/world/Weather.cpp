/*
 * Fills the air in view with what suits the biome, and now and then sends a tumbleweed across. Two
 * countdowns drive it: when one runs out, a single thing is added and the countdown starts again,
 * with a pause that depends on the biome. Everything added is an effect that gets its speed,
 * colours and life at birth and is not touched here again. A roof stops the tumbleweed, but not
 * the specks in the air.
 */
#include "view/world/Weather.h"

#include "sim/content/BiomeDef.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "view/base/Snd.h"

// What is in the air of each place: sand, soot, leaves, fireflies. And the tumbleweed.
namespace Dravo::View {

namespace {

// Sets both the speed and the life of the tumbleweed, so that it gets across a view of any width.
constexpr float WeedSpeed = 4.5f;

// A speck that the air carries.
struct Mote {
  enum From { Anywhere, LeftEdge, Top } from = Anywhere;
  // The lower bound is in x and the upper in y, here for seconds as well as for speeds.
  Vec2 life, along, rise;  // seconds and speeds, each between two values
  Color color;
  float endAlpha = 0;
  float size = 1, sway = 0;
  int longest = 0;  // above 0: drawn out by the wind, to so many times its width
};

// What comes from an edge starts a little outside the view, so that it drifts in instead of
// popping up.
Vec2 PlaceOf(Mote::From from, const Engine::Rect& viewRect) {
  const float x = Random(viewRect.x, viewRect.Right()), y = Random(viewRect.y, viewRect.Top());
  return from == Mote::LeftEdge ? Vec2{viewRect.x - 1, y}
         : from == Mote::Top    ? Vec2{x, viewRect.Top() + 0.5f}
                                : Vec2{x, y};
}

Effects::Fx& Blow(Effects& fx, const Engine::Rect& viewRect, const Mote& m) {
  Effects::Fx& f = fx.New(PlaceOf(m.from, viewRect), Art::Get("px"), Random(m.life.x, m.life.y), WeatherOrder);
  const float along = Random(m.along.x, m.along.y), rise = Random(m.rise.x, m.rise.y);
  f.vel = {along, rise};
  f.startColor = f.endColor = m.color;
  // Only the opacity changes with time. As endAlpha is 0 unless given, a speck fades out
  // completely by default.
  f.endColor.a = m.endAlpha;
  f.startScale = f.endScale = m.size;
  f.sway = m.sway;
  if (m.sway > 0) f.swayFreq = Random(1, 2);
  // The upper bound is exclusive, hence the + 1: with longest at 5, a streak is 2, 3, 4 or 5 times
  // as wide, and half as high. A longest of 1 would leave no number to draw.
  if (m.longest > 0) f.stretch = {float(RandomInt(2, m.longest + 1)), 0.5f};
  return f;
}

void Firefly(Effects& fx, const Engine::Rect& viewRect, Color tint, float drift, bool endsInSpark) {
  Effects::Fx& f =
      fx.New(PlaceOf(Mote::Anywhere, viewRect), Art::Glow(), Random(2.5f, 5), WeatherOrder + 10, Shader::Additive);
  f.vel = Disc() * drift;
  f.sway = 0.4f;
  f.swayFreq = Random(1, 2.5f);
  f.hop = 0.3f;
  f.hopFreq = Random(1, 2);
  f.startScale = 0.05f;
  f.endScale = 0.08f;
  // It starts invisible and brightens until its end. Without a spark it goes out at its brightest.
  f.startColor = tint.Fade(0);
  f.endColor = tint.Fade(0.55f);
  if (!endsInSpark) return;
  f.item.pos = f.pos;  // where its spark begins, even if the firefly is never drawn
  // This runs after the function has returned, so the tint is copied. The effects are held by
  // reference and must outlive the firefly.
  f.onEnd = [&fx, tint](Effects::Fx& last) {
    Effects::Fx& spark = fx.New(last.item.pos, Art::Glow(), 0.8f, WeatherOrder + 10, Shader::Additive);
    // The spark takes over the firefly's last size and opacity, 0.08 and 0.55, so that the change
    // doesn't show, and then dies down.
    spark.startScale = 0.08f;
    spark.endScale = 0.04f;
    spark.startColor = tint.Fade(0.55f);
    spark.endColor = tint.Fade(0);
  };
}

// Smog and mist: it spreads as it thins out.
void Haze(Effects& fx, const Engine::Rect& viewRect, Color c, Vec2 life, Vec2 along, Vec2 rise, float size) {
  fx.Puff(PlaceOf(Mote::Anywhere, viewRect), "fx_smoke", c,
          {.life = Random(life.x, life.y),
           .vel = {Random(along.x, along.y), Random(rise.x, rise.y)},
           .startScale = size,
           .endScale = size + 3,
           .order = WeatherOrder - 10});
}

void FallingLeaf(Effects& fx, const Engine::Rect& viewRect) {
  // One of three pictures, 0 to 2.
  const Sprite* leaf = Art::Get("fx_leaf_" + std::to_string(RandomInt(0, 3)));
  Effects::Fx& f = fx.New(PlaceOf(Mote::Top, viewRect), leaf, Random(4, 7), WeatherOrder);
  const float along = Random(-0.8f, -0.2f), rise = Random(-1.6f, -0.8f);
  f.vel = {along, rise};
  f.sway = 0.5f;
  f.swayFreq = Random(1.5f, 3);
  f.spin = float(RandomInt(-160, 160));
  f.endColor = {1, 1, 1, 0.6f};
}

// Adds one thing to the air. Returns the seconds until the next one.
float AddToAir(Effects& fx, const Engine::Rect& viewRect, Biome biome) {
  constexpr Color dust{1, 0.92f, 0.75f, 0.35f};
  // Gives the last argument of Firefly a name where it is called.
  constexpr bool endsInSpark = true;
  switch (biome) {
    case Biome::Desert:
      Blow(fx, viewRect,
           {.from = Mote::LeftEdge,
            .life = {1.2f, 2.2f},
            .along = {9, 15},
            .rise = {-0.6f, 0.6f},
            .color = {1, 0.9f, 0.7f, 0.28f},
            .longest = 5});
      return 0.05f;
    case Biome::Town:
      Blow(fx, viewRect,
           {.life = {2, 4}, .along = {0.2f, 0.8f}, .rise = {-0.1f, 0.3f}, .color = dust, .size = 0.5f, .sway = 0.2f});
      return 0.12f;
    case Biome::Forest:
      // Six in ten are leaves, the rest fireflies.
      Chance(0.6f) ? FallingLeaf(fx, viewRect) : Firefly(fx, viewRect, {0.8f, 1, 0.4f, 1}, 0.5f, endsInSpark);
      return 0.14f;
    case Biome::Plantation: {
      const bool fluff = Chance(0.4f);  // of cotton
      // The end colour is replaced afterwards, so that pollen turns white as it fades, just like
      // the cotton.
      Blow(fx, viewRect,
           {.life = {3, 6},
            .along = {0.3f, 1},
            .rise = {0.1f, 0.5f},
            .color = fluff ? Color{1, 1, 1, 0.7f} : Color{1, 0.9f, 0.5f, 0.5f},
            .size = fluff ? 1 : 0.5f,
            .sway = 0.35f})
          .endColor = {1, 1, 1, 0};
      return 0.1f;
    }
    case Biome::City:
      // Mostly soot, which is still faintly visible at its end; about one in seven is smog.
      if (Chance(0.85f)) {
        Blow(fx, viewRect,
             {.from = Mote::Top,
              .life = {3, 5},
              .along = {-0.6f, -0.1f},
              .rise = {-2.2f, -1.2f},
              .color = {0.12f, 0.11f, 0.12f, 0.6f},
              .endAlpha = 0.3f,
              .size = 0.5f,
              .sway = 0.2f});
      } else {
        Haze(fx, viewRect, {0.8f, 0.8f, 0.85f, 0.16f}, {2.5f, 4}, {0.2f, 0.6f}, {0.6f, 1.2f}, 2);
      }
      return 0.07f;
    case Biome::Mine:
      Blow(fx, viewRect,
           {.from = Mote::Top,
            .life = {2, 4},
            .along = {-0.1f, 0.1f},
            .rise = {-1.6f, -0.7f},
            .color = {0.8f, 0.72f, 0.6f, 0.5f},
            .size = 0.5f});
      return 0.16f;
    case Biome::Canyon:
      Blow(fx, viewRect,
           {.from = Mote::LeftEdge,
            .life = {1, 1.8f},
            .along = {11, 17},
            .rise = {-1, 0.4f},
            .color = {1, 0.7f, 0.5f, 0.3f},
            .longest = 6});
      return 0.045f;
    case Biome::Bayou:
      if (Chance(0.7f)) {
        Firefly(fx, viewRect, {0.7f, 1, 0.5f, 1}, 0.4f, !endsInSpark);
      } else {
        Haze(fx, viewRect, {0.75f, 0.9f, 0.8f, 0.1f}, {3, 5}, {0.2f, 0.5f}, {0, 0}, 3);
      }
      return 0.2f;
    case Biome::Fort:
      Blow(fx, viewRect,
           {.life = {2, 4}, .along = {0.6f, 1.6f}, .rise = {-0.1f, 0.3f}, .color = dust, .size = 0.5f, .sway = 0.2f});
      return 0.1f;
  }
  // A biome without a case gets nothing and is asked again after a second.
  return 1;
}

}  // namespace

void Weather::Update(float dt) {
  // While time stands still, nothing is added and both countdowns wait.
  if (dt <= 0) return;
  const Biome biome = w->CurBiome().biome;
  const Room* room = w->CurRoom();
  airT -= dt;
  // One thing at most per call, and the time overrun is dropped. With steps of 0.02 s, a pause of
  // 0.05 s lasts three steps, or 0.06 s.
  if (airT <= 0) airT = AddToAir(fx, viewRect, biome);

  const bool windy = biome == Biome::Desert || biome == Biome::Canyon || w->run.town;
  const bool roofed = w->Indoor() || (room && !room->interior.empty()) || w->InHut(w->player.pos);
  // The countdown of the tumbleweed stands still meanwhile and goes on from there in the open.
  if (!windy || roofed) return;
  weedT -= dt;
  if (weedT > 0) return;
  weedT = biome == Biome::Desert ? Random(3, 8) : Random(7, 14);
  RollTumbleweed();
}

void Weather::RollTumbleweed() {
  // It starts one unit left of the view, and keeps a tenth of the height away from the top and
  // bottom edges.
  const Vec2 at{viewRect.x - 1, viewRect.Centre().y + Random(-0.4f, 0.4f) * viewRect.h};
  // It lives for the width of the view plus 3 units, so it vanishes 2 units beyond the right edge:
  // with a width of 18, after 21 / 4.5, or about 4.7 seconds.
  Effects::Fx& weed = fx.New(at, Art::Get("fx_tumbleweed"), (viewRect.w + 3) / WeedSpeed, Order(at.y, 0));
  weed.vel = {WeedSpeed, Random(-0.3f, 0.3f)};
  weed.spin = -300;
  weed.hop = 0.5f;
  weed.hopFreq = Random(4, 6);
  weed.tumbleweed = true;
}

}  // namespace Dravo::View
