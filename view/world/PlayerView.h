#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/Ui.h"
#include "view/world/PropView.h"

namespace Dravo::View {

// The player: he himself, what he holds and what he rides.
class PlayerView : Painter {
 public:
  PlayerView(Frame& f, const PropView& things) : Painter(f), propView(things) {}

  void Bind();
  void Sync(float dt);
  void ShowItemEffects(float dt);  // around him
  void SyncRodeo();                // while the bull runs, all is grey but the enemy that it is after

  Fighter& Self() const;
  std::array<const SpriteItem*, 4> HandItems() const { return {&barrel, &hand, &otherHand, &round}; }

  // Feedback calls these as the player does something.
  void Fires(bool big) { recoil = big ? 1.6f : 1; }
  void Throws() { throwT = 0.16f; }
  void SpinsGun(float seconds) { spin = seconds; }
  void Strikes(std::string_view weapon, Vec2 dir, float reach, float seconds) {
    stroke = {std::string(weapon), dir, reach, seconds, seconds};
  }
  void BreaksOff() { stroke.t = 0; }

 private:
  friend struct Peek;  // of the tests

  struct Person : Fighter {
    SpriteItem& bowGlow = parts[1];  // while the bow is fully drawn
    SpriteItem& arrow = parts[2];
  };
  Vec2 Board(const Prop& vehicle, float dt);
  void SitIn(Person& a, const Prop& vehicle);
  void MoveHeld(Person& a, int order);
  void Animate(Person& a, Vec2 at, float dt);
  int PoseFor(const Person& a, bool walking) const;  // on foot: a frame for Art::Char
  void PoseDead(Person& a, Vec2 at, float dt);
  void PoseFalling(Person& a, Vec2 at);  // into a hole
  void PoseKnockedDown(Person& a);
  float PoseRoll(Person& a, Vec2 at, std::string_view skin, float dt);
  float PoseDive(Person& a, std::string_view skin, float done);
  std::string_view Skin() const;
  std::string_view StepSound() const;

  // === PlayerViewHands.cpp: what he holds, and his hands on it
  struct Hold;
  void ShowArms(Person& a, Vec2 feet, float dt);
  bool IsStriking(const Hold& h) const;
  void PoseStroke(Person& a, Hold& h);
  static void PoseWhip(Person& a, Hold& h);
  void PoseThrown(Hold& h) const;
  static void PoseBow(Person& a, Hold& h, int order);
  void ShowAim(Person& a, const Hold& h, float dt);
  void ShowWeapon(Person& a, const Hold& h, int order, float dt);
  void ShowHands(Person& a, const Hold& h);
  std::array<SpriteItem*, 4> HandItems() { return {&barrel, &hand, &otherHand, &round}; }
  void RattleRing(float dt);
  void CompassNeedle();

  // === PlayerViewMount.cpp: the horse or the bull under the player. `feet` is where his own would be without the
  // animal.
  struct MountLook {
    const Art::Frames* frames = nullptr;
    const Art::Frames* overPlayer = nullptr;  // the part of the animal that is drawn over him
  };
  float MountLift() const;
  void SyncMount(Person& a, Vec2 feet, float dt);
  int MountKind() const;
  void TurnMount();
  MountLook LookOfMount(const std::string& coat);
  void DrawMount(const MountLook& look, Vec2 feet);
  void MountDust(float dt);
  void PosePlayer(Person& a);
  void HoofBeats(float dt);
  void LetMountRun(const Art::Frames* run);

  const PropView& propView;

  const Prop* lastVehicle = nullptr;  // the cart or boat of the last frame
  Vec2 lastPlace;                     // where the player was in the last frame
  Vec2 boardOffset;                   // from the seat to where he leapt off
  float boardT = 0;                   // seconds left of that leap
  bool rollLanded = false;            // the dive of his roll is over, and he tumbles
  float deadT = 0;                    // seconds since he died
  int bodyPose = 0;                   // what PoseFor said last
  float recoil = 0;                   // from 1, or more for a big gun, down to 0
  float spin = 0;                     // seconds for which he still spins his gun round a finger
  float throwT = 0;                   // seconds left of a throw
  struct Stroke {
    std::string weapon;
    Vec2 dir;
    float reach = 0, t = 0, length = 0.16f;  // t: what is left of its length, in seconds
  } stroke;
  SpriteItem barrel, hand, otherHand, round;  // barrel: of a gun that he reloads; round: for it
  float rattleT = 0, sparkT = 0;  // seconds until his boots next rattle, and until an open vault next sparkles

  struct Mount {
    enum { None, Horse, Bull, Arriving };
    enum View { Side, Front, Back };
    int kind = None;
    View view = Side;
    int order = 0;
    bool moving = false;
    float side = 1;   // -1: it looks to the left
    float hoofT = 0;  // until the next hoof beat
    SpriteItem item;
    const Art::Frames* frames = nullptr;
  } mount;
  Engine::Picture* rodeoMark = nullptr;  // the enemy that the bull is after, red over the grey picture
};

}  // namespace Dravo::View
