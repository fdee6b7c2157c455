#pragma once

// The bosses' moves by name. Each name here becomes a number for MoveState::id and a function, the script of the move.
namespace Dravo::Sim {

// clang-format off
// A line for each boss. His scripts stand in the file that is named after his biome. The moves with a V belong to Voss,
// the last boss; their scripts stand in VossFight.cpp.
#define BOSS_MOVES(MOVE) \
  MOVE(Fan) MOVE(Akimbo) MOVE(BanditRoll) MOVE(BanditSting) MOVE(BanditBundle) MOVE(BanditPinwheel) \
  MOVE(Slam) MOVE(FireLine) MOVE(Ring) MOVE(Locusts) MOVE(PillarFire) MOVE(Parting) \
  MOVE(Quick) MOVE(Deadeye) MOVE(CallLawmen) MOVE(Warrant) MOVE(FanHammer) MOVE(TrickShot) \
  MOVE(Knives) MOVE(Spiral) MOVE(DealCards) MOVE(LaughingGas) MOVE(PullTooth) MOVE(AllIn) \
  MOVE(TutorShots) MOVE(TutorRush) \
  MOVE(Maul) MOVE(Pounce) MOVE(Roar) MOVE(PineShake) MOVE(Rampage) MOVE(Earthshaker) \
  MOVE(Traps) MOVE(Hatchets) MOVE(WolfWhistle) MOVE(ThrowNet) MOVE(Ambush) MOVE(LongRifle) \
  MOVE(Lunge) MOVE(Bottles) MOVE(SabreSweep) MOVE(Hounds) MOVE(TorchRing) MOVE(TenPaces) \
  MOVE(CoachGun) MOVE(Teacups) MOVE(TheHelp) MOVE(ParasolSpin) MOVE(Faint) MOVE(RoseHedge) \
  MOVE(HiredGuns) MOVE(GatlingSweep) MOVE(GoldRain) MOVE(Express) MOVE(RailSpikes) MOVE(MarketCrash) \
  MOVE(Truncheon) MOVE(Wall) MOVE(Rally) MOVE(Dragnet) MOVE(RiotVolley) MOVE(WarningShots) \
  MOVE(PickThrow) MOVE(OreCart) MOVE(CaveIn) MOVE(LanternSmash) MOVE(Tunnel) MOVE(StrikeVein) \
  MOVE(Rain) MOVE(PowderKeg) MOVE(ChainBlast) MOVE(PowderTrail) MOVE(WidowsVeil) MOVE(BigCharge) \
  MOVE(Lasso) MOVE(BrandingIron) MOVE(Stampede) MOVE(RideCircle) MOVE(RopeSweep) MOVE(DynamiteSteer) \
  MOVE(Charge) MOVE(HornToss) MOVE(TripleCharge) MOVE(Thunder) MOVE(HerdCall) MOVE(DustCircuit) \
  MOVE(FishHook) MOVE(Gumbo) MOVE(Summon) MOVE(LineWhip) MOVE(BaitBall) MOVE(MuddyWaves) \
  MOVE(TailSpin) MOVE(Jaws) MOVE(Submerge) MOVE(DeathRoll) MOVE(Leap) MOVE(Wake) \
  MOVE(Cannonade) MOVE(Grapeshot) MOVE(FiringLine) MOVE(BugleCharge) MOVE(Cross) MOVE(ChainShot) \
  MOVE(Mortar) MOVE(Bayonet) MOVE(Grenades) MOVE(Drill) MOVE(Suppress) MOVE(LastBelt) \
  MOVE(VLeftRight) MOVE(VCrossfire) MOVE(VFan) MOVE(VRollFire) MOVE(VBuffalo) MOVE(VLever) MOVE(VThrough) \
  MOVE(VFallBack) MOVE(VClose) MOVE(VWaltz) MOVE(VThrow) MOVE(VFetch) MOVE(VRollThrough) MOVE(VLunge) MOVE(VLoad)

namespace Move {

#define MOVE_NAME(name) name,
enum : int {
  Idle = -1,
  BOSS_MOVES(MOVE_NAME)
};
// clang-format on
#undef MOVE_NAME

}  // namespace Move

// One tick of a move. Returns whether it has ended.
struct MoveFrame;
using MoveScript = bool (*)(MoveFrame&);
namespace Scripts {
#define MOVE_SCRIPT(name) bool name(MoveFrame&);
BOSS_MOVES(MOVE_SCRIPT)
#undef MOVE_SCRIPT
}  // namespace Scripts

}  // namespace Dravo::Sim
