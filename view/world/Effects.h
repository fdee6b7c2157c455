#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "sim/world/Names.h"
#include "view/base/Art.h"
#include "view/land/Orders.h"
#include "view/world/BossArms.h"

namespace Dravo::View {

class Fog;
class Lights;

// Everything that is seen for a moment and gone: smoke, sparks, flashes, words, falling bodies. And what it leaves on
// the ground, where the oldest mark makes room for the newest.
class Effects {
 public:
  explicit Effects(Lights& lightMap) : lights(lightMap) {}

  struct Fx {
    SpriteItem item;
    std::unique_ptr<Engine::TextItem> words;  // instead of the picture
    bool mark = false;                        // a warning over a head
    bool said = false;                        // on a dark plate, with a tip towards whoever says it
    float damage = 0;                         // that a number tells of
    int shot = 0, wounded = 0;                // whose pellets it adds up, in whom
    Vec2 pos, vel;
    float t = 0, life = 1;
    float spin = 0;  // degrees a second
    float gravity = 0;
    float startScale = 1, endScale = 1;
    Vec2 stretch{1, 1};
    Color startColor, endColor;
    float hop = 0, hopFreq = 6;  // a bouncing walk
    float sway = 0, swayFreq = 3;
    bool bounce = false;
    float floorY = 0;
    Art::Frames frames;             // spread over its life
    bool body = false;              // somebody who falls
    bool rolls = false;             // over land, also where it hides a room
    bool warns = false;             // of a boss's blow
    bool slowed = false;            // runs on the enemies' time, which may be slowed
    float blast = 0;                // the reach of one that burns
    int layer = 0;                  // of such a fire: smoke, rims, hearts
    int barrel = 0;                 // whose barrel it stays at: the shooter's id
    const Ent* with = nullptr;      // whom it goes along with
    Vec2 was;                       // where he was in the last frame
    std::function<void(Fx&)> done;  // what it leaves

    void GoesWith(const Ent* who) {
      with = who;
      if (who) was = who->pos;
    }
  };

  // A new effect in its plainest state, good until the next one is made.
  Fx& New(Vec2 pos, const Sprite* sprite, float life, int order, bool additive = false);
  Fx& New(Vec2 pos, const Art::Frames& frames, float life, int order);  // animated

  // A picture that fades away.
  struct Particle {
    float life = 1;
    Vec2 vel;
    float startScale = 1, endScale = 1;
    int order = FxOrder;
    float spin = 0, gravity = 0;
  };
  void Puff(Vec2 at, std::string_view key, Color c, const Particle& particle);
  void Dust(Vec2 p, int n, float size, Vec2 drift = {});
  Color Earth() const { return dust; }             // of what is thrown up here
  void DustRing(Vec2 p, float scale);              // what comes down hard drives it outwards
  void Powder(Vec2 muzzle, Vec2 dir, int clouds);  // smoke of a shot
  void Flash(Vec2 p, float size, Color c, float life, int order = FlashOrder);
  Fx& ShotLight(Vec2 p, Color c, bool big = false);  // on the ground
  // An animation; false when there is none of that name.
  struct Animation {
    int frames = 1;
    float life = 1;
    int order = FxOrder;
    float scale = 1, angle = 0;
    bool flipX = false;
  };
  bool Play(Vec2 at, std::string_view prefix, const Animation& animation);
  Fx& Strike(Vec2 p, Vec2 dir, int size, int order = FxOrder + 60);  // of a bullet, bright for a blink; size: 0 to 3
  void Ghost(const SpriteItem& of, Color c, float life);             // an after-image, of one colour
  void Leaf(Vec2 p, std::string_view key = "fx_leaf", float burst = 0);  // or a feather; so fast apart
  static constexpr float RiseTime = 0.25f;                               // of words; then they stand, to be read
  static constexpr float PlateRim = 0.15f, PlateTip = 0.25f;             // of the plate under what is said
  Fx& Words(std::string_view text, Color c, float size, float life, float rise);  // Feedback finds their place
  std::vector<Engine::Rect> WordBoxes(const Fx* except = nullptr) const;
  // Jumps out of a wound. The pellets of one shot are told of together.
  void Number(const EnemyHurtEvent& e, const Enemy* alive, Color c, float size);
  void TakeBack(const Enemy& who, bool Fx::*what);  // the warning over his head, or what he has said
  void Bolt(Vec2 from, Vec2 to);
  void Rope(Vec2 from, Vec2 to, int dots, Color c, float life);

  // === Blasts.cpp: explosions, and what flies about a fire
  void Smoke(Vec2 p, Vec2 vel, Color c, float life, int order);
  void Embers(Vec2 p, int n, Vec2 speed, float gravity);      // from glowing to grey; speed: the least and the most
  void Cinder(Vec2 p);                                        // climbs out of a fire, swaying, and goes out
  Fx& Plume(Vec2 p, float life, int order = BlastOrder - 1);  // thick smoke over it
  void Explosion(Vec2 p, float radius, float height = 0);     // so high over the ground
  float Blazing(Vec2 p) const;                                // how brightly a blast lights who stands there, to 1

  // === Decals.cpp: what is left on the ground
  SpriteItem& Decal(const Sprite* sprite, Vec2 pos, float rot, Color c, int order, bool flipX = false, float scale = 1);
  void Blood(Vec2 p, float scale = 1, Vec2 way = {});  // its drops trail off that way, or any
  void Casing(Vec2 p, Vec2 aim, bool shell = false);
  void Debris(Vec2 p, std::string_view key, Color c, int n, float speed = 4, Vec2 drift = {});
  static constexpr float Thrown = 0.9f;  // so far does a shot throw whom it kills
  // What covers the ground about somebody who dies: his body keeps off it.
  void Beside(std::vector<Engine::Rect> covered) { things = std::move(covered); }
  // No further where a wall is in the way; the dye is that of his clothes, and an animal that looked to the
  // left still does.
  void Corpse(const EnemyDieEvent& e, bool slides, Color dye = {0, 0, 0}, bool left = false);
  void VanishCorpses(Vec2 centre, Vec2 half);

  void CancelWarnings();  // no blow follows: the boss is beaten, or begins a new phase
  void SinkBodies();      // into holes that have just opened under them

  void AtBarrel(int whose, const Muzzles& tips);  // flashes: each stays at the gun that it left

  void Update(float passed, float enemyDt);
  // What is written yields to whoever fights.
  void Draw(Engine::Scene& scene, const Engine::Rect& seen, const Fog& fog, std::span<const Engine::Rect> fighters);
  void Enter(const WorldState& world, Color floor);  // which is as clean as new

 private:
  friend struct Peek;  // of the tests
  Fx& Letters(Vec2 p, std::string text, float high, Color c, float life);
  void LightUp(Vec2 p, float size, Color c, float life);  // the dark

  // Some of what is shown at twice its size or more has finer pictures for it.
  static const Art::Frames* Find(std::string_view prefix, int frames, float scale);
  void AddFlamesOverRider();
  int JoinFires(Vec2 p, float radius, int order);
  void Scorch(Vec2 p, float radius);
  void SmokeLater(Vec2 p, float wait);
  void KeepSmokeGrey(Fx& smoke) const;
  void SpreadBlood(Vec2 p, float scale);
  void LayBody(const Fx& gone, Vec2 at, float rot = 0);
  struct Death;
  void DropFlyer(const Death& death);
  void ThrowBody(const Death& death, std::string_view name, int frames);
  void TipOver(const Death& death, std::string_view name);
  void BurstFeathers(Vec2 p, bool feathers);
  void Thud(Vec2 at, float scale);              // of a body that hits the ground
  bool OverPit(Vec2 p, float reach = 0) const;  // to both sides of it
  Vec2 OffWalls(Vec2 p, Vec2 reach) const;
  bool HasRoomToLie(Vec2 at, Vec2 reach) const;
  bool LiesOnAnother(Vec2 at, Vec2 reach) const;
  Vec2 FindPlaceToLie(Vec2 from, Vec2 p, float scale) const;
  void SinkIntoPit(Fx& fx);

  const WorldState* w = nullptr;
  Color dust;  // takes after the ground
  Lights& lights;
  std::vector<Fx> live;
  static constexpr size_t MostDecals = 280;
  std::vector<SpriteItem> decals;
  size_t nextDecal = 0;
  std::vector<Engine::Rect> things;
  std::vector<Engine::Rect> fallen;  // where the dead came to lie
};

// With a dark edge of one pixel of the world's art: bright letters would fade into bright ground.
void DrawEdged(Engine::Scene& scene, Engine::TextItem& words);
// One pixel wide, around the whole shape.
void DrawEdge(Engine::Scene& scene, SpriteItem shape, Color c, int order);

}  // namespace Dravo::View
