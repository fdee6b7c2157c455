#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/Ui.h"
#include "view/world/BossArms.h"
#include "view/world/Props.h"
#include "view/world/Shots.h"

namespace Dravo::View {

// The rider: he himself, what he holds and what he rides.
class Hero : Painter {
 public:
  Hero(Frame& f, const BossArms& arms, const Props& things, Shots& flying)
      : Painter(f), bossArms(arms), props(things), shots(flying) {}

  void Bind();
  void Sync(float dt);
  void SyncItemKit(float dt);  // what his items show around him
  void SyncRodeo();            // while the bull runs, all is grey but the enemy that it is after

  Fighter& Self() const;
  std::array<const SpriteItem*, 4> Hands() const { return {&barrel, &hand, &otherHand, &round}; }
  Vec2 BarrelEnd(Vec2 muzzle, Vec2 aim) const;  // also before he is drawn with that gun

  // What he does, as it happens.
  void Fires(bool big) { recoil = big ? 1.6f : 1; }
  void Throws() { throwT = 0.16f; }
  void SpinsGun(float seconds) { spin = seconds; }
  void Strikes(std::string_view weapon, Vec2 dir, float reach, float seconds) {
    swing = {std::string(weapon), dir, reach, seconds, seconds};
  }
  void BreaksOff() { swing.t = 0; }

 private:
  friend struct Peek;  // of the tests

  struct Person : Fighter {
    Art::WalkCycle stride;
  };
  int OrderAt(Vec2 at) const;
  void Moves(Person& a, Vec2 at, float dt);
  void Dead(Person& a, Vec2 at, float dt);
  void Falls(Person& a, Vec2 at);
  float Rolls(Person& a, Vec2 at, std::string_view skin, float dt);
  std::string_view Skin() const;
  std::string_view StepSound() const;

  // === Hands.cpp: what he holds, and his hands on it
  struct Hold;
  void ShowArms(Person& a, Vec2 feet, float dt);
  bool Strikes(const Hold& h) const;
  void Strike(Person& a, Hold& h);
  static void WhirlWhip(Person& a, Hold& h);
  void HoldThrown(Hold& h) const;
  static void DrawBow(Person& a, Hold& h, int order);
  void ShowWeapon(Person& a, const Hold& h, int order, float dt);
  void ShowHands(Person& a, const Hold& h);
  std::array<SpriteItem*, 4> OwnHands() { return {&barrel, &hand, &otherHand, &round}; }

  // === Mount.cpp: the horse or the bull under him
  struct MountLook {
    const Art::Frames* frames = nullptr;
    const Art::Frames* over = nullptr;  // what of the animal lies over the rider
  };
  float MountLift() const;
  void SyncMount(Person& a, Vec2 real, float dt);
  int MountKind() const;
  void TurnMount();
  MountLook LookOfMount(const std::string& coat);
  void DrawMount(const MountLook& look, Vec2 real);
  void MountDust(float dt);
  void Seat(Person& a);
  void Hooves(float dt);
  void MountLeaves(const Art::Frames* run);

  const BossArms& bossArms;
  const Props& props;
  Shots& shots;

  Vec2 viewPos, boardFrom;
  float boardT = 0;
  const Prop* wasIn = nullptr;  // the cart or boat of the last frame
  bool diveDown = false;
  float deadT = 0;
  int bodyFrame = 0;  // the picture of his body
  float recoil = 0, spin = 0, throwT = 0;
  struct Swing {
    std::string id;
    Vec2 dir;
    float reach = 0, t = 0, length = 0.16f;
  } swing;
  SpriteItem barrel, hand, otherHand, round;
  float ringT = 0, sparkT = 0;  // of his items

  struct Mount {
    enum { None, Horse, Bull, Arriving };
    int kind = None;
    int view = 0;  // from the side, the front, the back
    int order = 0;
    bool moving = false;
    float face = 1, hoofT = 0;
    SpriteItem item;
    const Art::Frames* frames = nullptr;
  } mount;
  Engine::Picture* rodeoMark = nullptr;  // the bull over the grey picture
};

}  // namespace Dravo::View
