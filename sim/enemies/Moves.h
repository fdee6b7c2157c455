#pragma once

// The bosses' moves by name. What a move is called here is its number in MoveState::id, and the name of its script.
namespace Dravo::Sim {

// clang-format off
// In BasicMoves.cpp, each in one kit. Some call that boss's own helpers
#define BASIC_MOVES(MOVE) \
  MOVE(Fan) MOVE(Rain) MOVE(Charge) MOVE(Summon) MOVE(Ring) MOVE(Spiral) \
  MOVE(Quick) MOVE(CoachGun) MOVE(Roar) MOVE(Bottles) MOVE(GatlingSweep) MOVE(Wall) \
  MOVE(Mortar) MOVE(Cross) MOVE(Leap) MOVE(Knives) MOVE(Stampede) MOVE(Lasso) \
  MOVE(FishHook) MOVE(Cannonade) MOVE(PickThrow) MOVE(Traps) MOVE(TripleCharge) MOVE(Maul) \
  MOVE(Pounce) MOVE(CaveIn) MOVE(TailSpin) MOVE(Submerge) MOVE(FireLine) MOVE(Lunge) \
  MOVE(Akimbo) MOVE(Deadeye) MOVE(Rally) MOVE(Slam)

// Moves of a single boss, a line for each boss, in the files that are named after where they live. V: of Voss
#define OWN_MOVES(MOVE) \
  MOVE(BanditRoll) MOVE(BanditSting) MOVE(BanditBundle) MOVE(BanditPinwheel) \
  MOVE(Locusts) MOVE(PillarFire) MOVE(Parting) \
  MOVE(CallLawmen) MOVE(Warrant) MOVE(FanHammer) MOVE(TrickShot) \
  MOVE(DealCards) MOVE(LaughingGas) MOVE(PullTooth) MOVE(AllIn) \
  MOVE(PineShake) MOVE(Rampage) MOVE(Earthshaker) \
  MOVE(Hatchets) MOVE(WolfWhistle) MOVE(ThrowNet) MOVE(Ambush) MOVE(LongRifle) \
  MOVE(SabreSweep) MOVE(Hounds) MOVE(TorchRing) MOVE(TenPaces) \
  MOVE(Teacups) MOVE(TheHelp) MOVE(ParasolSpin) MOVE(Faint) MOVE(RoseHedge) \
  MOVE(HiredGuns) MOVE(GoldRain) MOVE(Express) MOVE(RailSpikes) MOVE(MarketCrash) \
  MOVE(Truncheon) MOVE(Dragnet) MOVE(RiotVolley) MOVE(WarningShots) \
  MOVE(OreCart) MOVE(LanternSmash) MOVE(Tunnel) MOVE(StrikeVein) \
  MOVE(PowderKeg) MOVE(ChainBlast) MOVE(PowderTrail) MOVE(WidowsVeil) MOVE(BigCharge) \
  MOVE(BrandingIron) MOVE(RideCircle) MOVE(RopeSweep) MOVE(DynamiteSteer) \
  MOVE(HornToss) MOVE(Thunder) MOVE(HerdCall) MOVE(DustCircuit) \
  MOVE(Gumbo) MOVE(LineWhip) MOVE(BaitBall) MOVE(MuddyWaves) \
  MOVE(DeathRoll) MOVE(Wake) MOVE(Jaws) \
  MOVE(Grapeshot) MOVE(FiringLine) MOVE(BugleCharge) MOVE(ChainShot) \
  MOVE(Bayonet) MOVE(Grenades) MOVE(Drill) MOVE(Suppress) MOVE(LastBelt) \
  MOVE(TutorShots) MOVE(TutorRush) \
  MOVE(VLeftRight) MOVE(VCrossfire) MOVE(VFan) MOVE(VRollFire) MOVE(VBuffalo) MOVE(VLever) MOVE(VThrough) \
  MOVE(VFallBack) MOVE(VClose) MOVE(VWaltz) MOVE(VThrow) MOVE(VFetch) MOVE(VRollThrough) MOVE(VLunge) MOVE(VLoad)

namespace Move {

#define MOVE_NAME(name) name,
enum : int {
  Idle = -1,
  BASIC_MOVES(MOVE_NAME)
  BeforeOwn,
  OWN_MOVES(MOVE_NAME)
};
// clang-format on
#undef MOVE_NAME

}  // namespace Move

// One tick of a move. Returns whether it has ended.
struct MoveFrame;
using MoveScript = bool (*)(MoveFrame&);
namespace Scripts {
#define MOVE_SCRIPT(name) bool name(MoveFrame&);
BASIC_MOVES(MOVE_SCRIPT)
OWN_MOVES(MOVE_SCRIPT)
#undef MOVE_SCRIPT
}  // namespace Scripts

}  // namespace Dravo::Sim
