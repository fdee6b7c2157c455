#pragma once
#include "sim/base/Strings.h"

// What bosses hold in their hands; each text is the name of a picture. BossHands.cpp says who holds what in which move,
// and where the muzzle is. The screen draws it.
namespace Dravo::Sim::InHand {

inline constexpr Id Bayonet = "bw_bayonet", Blunderbuss = "bw_blunderbuss", Bowie = "bw_bowie", Brand = "bw_brand",
                    Cane = "bw_cane", Cannon = "bw_cannon", Cards = "bw_cards", Censer = "bw_censer",
                    CoachGun = "bw_coachgun", Derringer = "bw_derringer", Flag = "bw_flag", Forceps = "bw_forceps",
                    Gatling = "bw_gatling", Hatchet = "bw_hatchet", Knife = "bw_knife", LadyLuck = "bw_ladyluck",
                    LeMat = "bw_lemat", NavyColt = "bw_navycolt", Parasol = "bw_parasol",
                    OpenParasol = "bw_parasol_open", Peacemaker = "bw_peacemaker", Pickaxe = "bw_pickaxe",
                    Rod = "bw_rod", Sabre = "bw_sabre", Schofield = "bw_schofield", Sharps = "bw_sharps",
                    Shotgun = "bw_shotgun", Staff = "bw_staff", Torch = "bw_torch", Truncheon = "bw_truncheon",
                    Winchester = "bw_winchester";

// Small things lie in the fist and are never turned; what starts with bw_g_ stands on the ground.
inline constexpr Id Bait = "bw_c_bait", Bottle = "bw_c_bottle", Dynamite = "bw_c_dynamite", Ether = "bw_c_ether",
                    Keg = "bw_c_keg", Lantern = "bw_c_lantern", Loop = "bw_c_loop", MoneyBag = "bw_c_moneybag",
                    Net = "bw_c_net", Pot = "bw_c_pot", Spike = "bw_c_spike", Teacup = "bw_c_teacup",
                    Trap = "bw_c_trap", Mortar = "bw_g_mortar";

}  // namespace Dravo::Sim::InHand
