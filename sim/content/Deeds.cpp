/*
 * Builds the two lists behind the deeds: what has to be counted, how far and for which reward, and
 * under which headings the deeds are shown. Content's Build stores both as they come, and DeedFor
 * searches the first by reward to find the deed that opens an item. The lists meet only in the
 * stat: a deed names no group, and a group claims whatever deeds count one of its stats. Nothing
 * here counts or unlocks; a row holds the goal to compare a total with, not the total itself.
 */
#include "sim/content/DeedDef.h"
#include "sim/content/Tables.h"
#include "sim/content/Tally.h"

namespace Dravo::Sim::Content {
namespace {

using enum Tally;

// Turns one line of the table into a record. The reward comes as a view because rows pass two
// kinds: most give a literal, the last two the constants MoreSupplies and MoreItems, which are
// views themselves. A string does not form from a view by itself, hence the explicit conversion.
// The record owns copies of all four texts; the three pointers must not be null. The initialisers
// have to keep the order in which DeedDef declares its fields. Id, name and text share one type,
// so a row that swaps two of them still compiles.
DeedDef D(const char* id, const char* name, const char* desc, Tally stat, int goal, std::string_view reward) {
  return {.id = id, .name = name, .desc = desc, .reward = std::string(reward), .stat = stat, .goal = goal};
}

}  // namespace

// clang-format off
std::vector<DeedDef> DeedTable() {
  // Rows with the same stat stand apart and in no rising order, so a goal not yet reached says
  // nothing about the rows below it. At 300 kills four rows have enough: kills1 (50), kills2
  // (200), kills_g1 (100) and kills_g2 (300). The number in an id is no rank either: kills_g4 asks
  // for 400, kills_g3 for 600. Each text states its goal too, so change both together. Floor goals
  // count from 1: the second biome is 2, though BiomeDef::stage starts at 0. Keep each reward to
  // one row, since DeedFor stops at the first match.
  return {
  D("kills1",    "First Blood",                   "Put down 50 men or beasts.",                Kills,     50,   "amulet_whetstone"),
  D("rooms1",    "Trail Hand",                    "Clear 5 rooms.",                            Rooms,     5,    "hat_lampcap"),
  D("chests1",   "Lock Picker",                   "Open 2 chests.",                            Chests,    2,    "amulet_compass"),
  D("gold1",     "Pocket Money",                  "Earn $75.",                                 Gold,      75,   "amulet_goldtooth"),
  D("boss1",     "Bounty Paid",                   "Beat a boss.",                              Bosses,    1,    "star_bounty"),
  D("floor2",    "Greenhorn No More",             "Reach the second biome.",                   Floor,     2,    "hat_coonskin"),
  D("kills2",    "Gun Hand",                      "Put down 200.",                             Kills,     200,  "bullet_wadcutter"),
  D("secret1",   "Something Behind the Wall",     "Blast your way into a secret room.",        Secrets,   1,    "amulet_mirror"),
  D("rooms2",    "Long Rider",                    "Clear 40 rooms.",                           Rooms,     40,   "amulet_dice"),
  D("floor3",    "Halfway to Nowhere",            "Reach the third biome.",                    Floor,     3,    "poncho_oilskin"),
  D("chests2",   "Strongbox Man",                 "Open 12 chests.",                           Chests,    12,   "hat_derby"),
  D("boss2",     "Bounty Hunter",                 "Beat 4 bosses.",                            Bosses,    4,    "star_sheriff"),
  D("gold2",     "Well Heeled",                   "Earn $750.",                                Gold,      750,  "bullet_poison"),
  D("floor5",    "End of the Line",               "Reach the last biome.",                     Floor,     5,    "bullet_salt"),
  D("secret2",   "Powder Monkey",                 "Find 5 secret rooms.",                      Secrets,   5,    "poncho_preacher"),
  D("kills3",    "Widow Maker",                   "Put down 500.",                             Kills,     500,  "amulet_bearclaw"),
  D("win1",      "Cinderwake",                    "Ride the trail to its end.",                Wins,      1,    "star_posse"),
  D("boss3",     "Scourge of the Territory",      "Beat 12 bosses.",                           Bosses,    12,   "bullet_frag"),
  D("rooms3",    "Saddle Sore",                   "Clear 120 rooms.",                          Rooms,     120,  "star_railroad"),
  D("gold3",     "Cattle Baron",                  "Earn $3000.",                               Gold,      3000, "amulet_hourglass"),
  D("kills4",    "Legend of the West",            "Put down 700.",                             Kills,     700,  "bullet_explosive"),
  D("heroes4",   "Every Kind of Trouble",         "Finish the trail with 4 different riders.", HeroWins,  4,    "poncho_mourning"),
  D("hard1",     "The Hard Way",                  "Finish the trail on Hard.",                 HardWins,  1,    "hat_undertaker"),
  D("kills_g1",  "Steady Hand",                   "Put down 100.",                             Kills,     100,  "schofield"),
  D("kills_g2",  "Gunfighter",                    "Put down 300.",                             Kills,     300,  "henry"),
  D("kills_g3",  "Buffalo Hunter",                "Put down 600.",                             Kills,     600,  "sharps"),
  D("rooms_g1",  "Saddle Tramp",                  "Clear 15 rooms.",                           Rooms,     15,   "winchester"),
  D("rooms_g2",  "Pathfinder",                    "Clear 90 rooms.",                           Rooms,     90,   "volcanic"),
  D("chests_g1", "Light Fingers",                 "Open 5 chests.",                            Chests,    5,    "lightning"),
  D("chests_g2", "Safecracker",                   "Open 25 chests.",                           Chests,    25,   "maresleg"),
  D("gold_g1",   "A Fistful of Dollars",          "Earn $250.",                                Gold,      250,  "buntline"),
  D("boss_g1",   "Double Bounty",                 "Beat 2 bosses.",                            Bosses,    2,    "dragoon"),
  D("boss_g2",   "Man Hunter",                    "Beat 8 bosses.",                            Bosses,    8,    "elephant"),
  D("boss_g3",   "The Undertaker's Friend",       "Beat 20 bosses.",                           Bosses,    20,   "undertaker"),
  D("secret_g1", "Tunnel Rat",                    "Find 3 secret rooms.",                      Secrets,   3,    "dynabow"),
  D("wins_g1",   "Twice Around",                  "Finish the trail 2 times.",                 Wins,      2,    "dragonsbreath"),
  D("wins_g2",   "Old Hand",                      "Finish the trail 5 times.",                 Wins,      5,    "ironhorse"),
  D("runs_g1",   "Back in the Saddle",            "Ride out 5 times.",                         Runs,      5,    "machete"),
  D("kills5",    "Thousand Yard Stare",           "Put down 800.",                             Kills,     800,  "widowmaker"),
  D("boss4",     "Every Face on the Wall",        "Beat 35 bosses.",                           Bosses,    35,   "undertakerderr"),
  D("wins3",     "Trail Worn",                    "Finish the trail 10 times.",                Wins,      10,   "surveyor"),
  D("gold4",     "Railroad Money",                "Earn $7500.",                               Gold,      7500, "bullet_golden"),
  D("secret3",   "Mole",                          "Find 15 secret rooms.",                     Secrets,   15,   "coyotebow"),
  D("kills_g4",  "Notches on the Grip",           "Put down 400.",                             Kills,     400,  "howdah"),
  D("rooms4",    "Every Corner of the Territory", "Clear 150 rooms.",                          Rooms,     150,  "huntersharps"),
  D("chests3",   "Strongbox Collector",           "Open 50 chests.",                           Chests,    50,   "amulet_stchristopher"),
  D("chests_g3", "Bank Job",                      "Open 100 chests.",                          Chests,    100,  "volleygun"),
  D("gold_g2",   "Silver Spurs",                  "Earn $1500.",                               Gold,      1500, "hat_tophat"),
  D("boss_g4",   "Wanted Posters",                "Beat 6 bosses.",                            Bosses,    6,    "star_marshal"),
  D("secret_g2", "Dynamite Diviner",              "Find 8 secret rooms.",                      Secrets,   8,    "kerosene"),
  D("floor4",    "Deep Country",                  "Reach the fourth biome.",                   Floor,     4,    "bullet_incendiary"),
  D("runs2",     "Regular on the Trail",          "Ride out 15 times.",                        Runs,      15,   "telegraph"),
  D("runs3",     "Can't Stay Away",               "Ride out 30 times.",                        Runs,      30,   "harpoon"),
  D("hard2",     "Harder Still",                  "Finish the trail on Hard 3 times.",         HardWins,  3,    "stelmo"),
  D("shop3",     "Quill's Best Customer",         "Buy 25 items at general stores.",           ShopItems, 25,   "deck"),
  D("buys1",     "Spendthrift",                   "Buy 40 things at general stores.",          Buys,      40,   "bandolier"),
  D("shop1",     "Regular Customer",              "Buy 5 items at general stores.",            ShopItems, 5,    MoreSupplies),
  D("shop2",     "Big Spender",                   "Buy 10 items at general stores.",           ShopItems, 10,   MoreItems),
  };
}
// clang-format on

std::vector<DeedGroup> DeedGroupTable() {
  // Every stat that a deed above counts stands in exactly one group. A deed whose stat is listed
  // nowhere would belong to no group, and a stat listed twice would put its deeds in two, so a new
  // kind of count needs one entry here as well. GENERAL STORE, for example, takes in shop1, shop2
  // and shop3 through ShopItems and buys1 through Buys, while THE TRAIL joins five stats and with
  // them 14 deeds. The fields go by position: title, stats, icon. Title and icon are both text, so
  // a row with the two swapped would still compile.
  return {
      {"THE TRAIL", {Floor, Runs, Wins, HardWins, HeroWins}, "mm_horse"},
      {"KILLS", {Kills}, "ui_skull"},
      {"BOSSES", {Bosses}, "mm_boss"},
      {"ROOMS CLEARED", {Rooms}, "mm_start"},
      {"SECRET ROOMS", {Secrets}, "mm_secret"},
      {"CHESTS", {Chests}, "mm_chest"},
      {"GOLD", {Gold}, "pk_coin"},
      {"GENERAL STORE", {ShopItems, Buys}, "mm_shop"},
  };
}

}  // namespace Dravo::Sim::Content
