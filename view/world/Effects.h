#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "sim/state/Ent.h"
#include "view/base/Art.h"
#include "view/land/Orders.h"

namespace Dravo::View {

class Fog;
class Lights;

// Everything that is seen for a moment and gone: smoke, sparks, flashes, floating text, falling bodies. Also the decals
// that remain on the ground, such as blood and the dead: when there are too many, a new one replaces the oldest.
class Effects {
 public:
  explicit Effects(Lights& lightMap) : lights(lightMap) {}

  struct Fx {
    SpriteItem item;
    std::unique_ptr<Engine::TextItem> words;  // drawn in place of the item
    bool alert = false;                       // the sign of Feedback::ShowAlertSign
    bool number = false;                      // the words are the damage of a wound
    Vec2 pos, vel;
    float age = 0, life = 1;  // in seconds
    float spin = 0;           // degrees a second
    float gravity = 0;
    float startScale = 1, endScale = 1;
    Vec2 stretch{1, 1};
    Color startColor, endColor;
    float hop = 0, hopFreq = 6;    // how high it hops, and how fast, in radians a second
    float sway = 0, swayFreq = 3;  // the same from side to side
    bool bounce = false;           // it bounces off the ground, which is at floorY
    float floorY = 0;
    Art::Frames frames;            // spread over its life
    bool corpse = false;           // an enemy who falls dead
    bool tumbleweed = false;       // rolls on over the land that covers a hidden room
    bool warning = false;          // of an attack: CancelWarnings removes it
    bool onEnemyTime = false;      // ages as the enemies do, who may be slowed
    const Ent* follows = nullptr;  // it moves along with him
    Vec2 followedPos;              // where he was in the last frame
    std::function<void(Fx&)> onEnd;

    void Follow(const Ent* who) {
      follows = who;
      if (who) followedPos = who->pos;
    }
  };

  // A new effect in its plainest state. The reference is good until the next one is made.
  Fx& New(Vec2 pos, const Sprite* sprite, float life, int order, Shader shader = Shader::Sprite);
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
  // Spreads from where something heavy lands.
  void SlamRing(Vec2 p, float scale);
  void Flash(Vec2 p, float size, Color c, float life, int order = FlashOrder);
  // An animation; null when there is none of that name.
  struct Animation {
    int frames = 1;
    float life = 1;
    int order = FxOrder;
    float scale = 1, angle = 0;
    bool flipX = false;
  };
  Fx* Play(Vec2 at, std::string_view prefix, const Animation& animation);
  void Afterimage(const SpriteItem& of, Color c, float life);
  void Leaves(Vec2 p, std::string_view key = "fx_leaf");  // three of them, or of feathers
  void Lightning(Vec2 from, Vec2 to);
  void Rope(Vec2 from, Vec2 to, int dots, Color c, float life);

  // === Text in the world. Feedback finds a free place for it.
  struct TextLook {
    Color color;
    float size = 1.05f;  // the smallest that can be read in a small window
    float life = 1;
    float rise = 1;  // how fast the text rises for RiseTime seconds; then it stands still, to be read
  };
  static constexpr float RiseTime = 0.25f;
  static constexpr float PlateRim = 0.15f;  // so much wider than the text is the dark plate behind it, on each side
  Fx& AddText(std::string_view text, const TextLook& look);
  std::vector<Engine::Rect> TextBoxes(const Fx* except = nullptr) const;
  void DamageNumber(Vec2 at, float damage, Color c, float size);  // jumps out of a wound
  void RemoveAlert(const Enemy& owner);

  // === EffectsBlasts.cpp: explosions, and what flies about a fire
  Fx& Smoke(Vec2 p, Vec2 vel, Color c, float life, int order);
  void Embers(Vec2 p, int n, Vec2 speed, float gravity);  // their speeds lie between speed.x and speed.y
  void Explosion(Vec2 p, float radius);

  // === EffectsDecals.cpp: what is left on the ground
  SpriteItem& Decal(const Sprite* sprite, Vec2 pos, float rot, Color c, int order, bool flipX = false, float scale = 1);
  void Blood(Vec2 p, float scale = 1);
  void Casing(Vec2 p, Vec2 aim, bool shell = false);  // of a bullet, or the larger one of a shotgun
  void Debris(Vec2 p, std::string_view key, Color c, int n, float speed = 4);
  void Corpse(const EnemyDieEvent& e, Vec2 rest);  // rest: where he comes to lie
  void VanishCorpses(Vec2 centre, Vec2 half);

  // === Effects.cpp
  void CancelWarnings();  // no blow follows: the boss is beaten, or begins a new phase

  void Update(float frameDt, float enemyDt);
  void Draw(Engine::Scene& scene, const Engine::Rect& view, const Fog& fog);
  void Clear();  // a new floor, on which nothing lies yet

 private:
  friend struct Peek;  // of the tests
  Fx& NewText(Vec2 p, std::string text, float size, Color c, float life);

  // Some animations have finer pictures for twice their size or more.
  static const Art::Frames* FindFrames(std::string_view prefix, int frames, float scale);

  Lights& lights;
  std::vector<Fx> live;
  static constexpr size_t MaxDecals = 280;
  std::vector<SpriteItem> decals;
  size_t nextDecal = 0;
};

// Draws letters with a dark edge of about one pixel of the world's art: without it, bright letters would fade into
// bright ground.
void DrawEdged(Engine::Scene& scene, Engine::TextItem& words);
// Draws only an edge around the whole shape, one pixel wide.
void DrawEdge(Engine::Scene& scene, SpriteItem shape, Color c, int order);

}  // namespace Dravo::View
