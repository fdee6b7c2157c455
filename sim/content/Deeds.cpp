#include "sim/content/Tables.h"

namespace Dravo::Sim::Content {
namespace {

DeedDef D(const char* id, const char* name, const char* desc, const char* stat, int goal, const char* reward) {
  return {.id = id, .name = name, .desc = desc, .reward = reward, .stat = stat, .goal = goal};
}

}  // namespace

// clang-format off
std::vector<DeedDef> DeedTable() {
  return {
  D("kills1",    "First Blood",                   "Put down 50 men or beasts.",                "kills",     50,   "amulet_whetstone"),
  D("rooms1",    "Trail Hand",                    "Clear 5 rooms.",                            "rooms",     5,    "hat_lampcap"),
  D("chests1",   "Lock Picker",                   "Open 2 chests.",                            "chests",    2,    "amulet_compass"),
  D("gold1",     "Pocket Money",                  "Earn $75.",                                 "gold",      75,   "amulet_goldtooth"),
  D("boss1",     "Bounty Paid",                   "Beat a boss.",                              "bosses",    1,    "star_bounty"),
  D("floor2",    "Greenhorn No More",             "Reach the second biome.",                   "floor",     2,    "hat_coonskin"),
  D("kills2",    "Gun Hand",                      "Put down 200.",                             "kills",     200,  "bullet_wadcutter"),
  D("secret1",   "Something Behind the Wall",     "Blast your way into a secret room.",        "secrets",   1,    "amulet_mirror"),
  D("rooms2",    "Long Rider",                    "Clear 40 rooms.",                           "rooms",     40,   "amulet_dice"),
  D("floor3",    "Halfway to Nowhere",            "Reach the third biome.",                    "floor",     3,    "poncho_oilskin"),
  D("chests2",   "Strongbox Man",                 "Open 12 chests.",                           "chests",    12,   "hat_derby"),
  D("boss2",     "Bounty Hunter",                 "Beat 4 bosses.",                            "bosses",    4,    "star_sheriff"),
  D("gold2",     "Well Heeled",                   "Earn $750.",                                "gold",      750,  "bullet_poison"),
  D("floor5",    "End of the Line",               "Reach the last biome.",                     "floor",     5,    "bullet_salt"),
  D("secret2",   "Powder Monkey",                 "Find 5 secret rooms.",                      "secrets",   5,    "poncho_preacher"),
  D("kills3",    "Widow Maker",                   "Put down 500.",                             "kills",     500,  "amulet_bearclaw"),
  D("win1",      "Cinderwake",                    "Ride the trail to its end.",                "wins",      1,    "star_posse"),
  D("boss3",     "Scourge of the Territory",      "Beat 12 bosses.",                           "bosses",    12,   "bullet_frag"),
  D("rooms3",    "Saddle Sore",                   "Clear 120 rooms.",                          "rooms",     120,  "star_railroad"),
  D("gold3",     "Cattle Baron",                  "Earn $3000.",                               "gold",      3000, "amulet_hourglass"),
  D("kills4",    "Legend of the West",            "Put down 700.",                             "kills",     700,  "bullet_explosive"),
  D("heroes4",   "Every Kind of Trouble",         "Finish the trail with 4 different riders.", "heroWins",  4,    "poncho_mourning"),
  D("hard1",     "The Hard Way",                  "Finish the trail on Hard.",                 "hardWins",  1,    "hat_undertaker"),
  D("kills_g1",  "Steady Hand",                   "Put down 100.",                             "kills",     100,  "schofield"),
  D("kills_g2",  "Gunfighter",                    "Put down 300.",                             "kills",     300,  "henry"),
  D("kills_g3",  "Buffalo Hunter",                "Put down 600.",                             "kills",     600,  "sharps"),
  D("rooms_g1",  "Saddle Tramp",                  "Clear 15 rooms.",                           "rooms",     15,   "winchester"),
  D("rooms_g2",  "Pathfinder",                    "Clear 90 rooms.",                           "rooms",     90,   "volcanic"),
  D("chests_g1", "Light Fingers",                 "Open 5 chests.",                            "chests",    5,    "lightning"),
  D("chests_g2", "Safecracker",                   "Open 25 chests.",                           "chests",    25,   "maresleg"),
  D("gold_g1",   "A Fistful of Dollars",          "Earn $250.",                                "gold",      250,  "buntline"),
  D("boss_g1",   "Double Bounty",                 "Beat 2 bosses.",                            "bosses",    2,    "dragoon"),
  D("boss_g2",   "Man Hunter",                    "Beat 8 bosses.",                            "bosses",    8,    "elephant"),
  D("boss_g3",   "The Undertaker's Friend",       "Beat 20 bosses.",                           "bosses",    20,   "undertaker"),
  D("secret_g1", "Tunnel Rat",                    "Find 3 secret rooms.",                      "secrets",   3,    "dynabow"),
  D("wins_g1",   "Twice Around",                  "Finish the trail 2 times.",                 "wins",      2,    "dragonsbreath"),
  D("wins_g2",   "Old Hand",                      "Finish the trail 5 times.",                 "wins",      5,    "ironhorse"),
  D("runs_g1",   "Back in the Saddle",            "Ride out 5 times.",                         "runs",      5,    "machete"),
  D("kills5",    "Thousand Yard Stare",           "Put down 800.",                             "kills",     800,  "widowmaker"),
  D("boss4",     "Every Face on the Wall",        "Beat 35 bosses.",                           "bosses",    35,   "undertakerderr"),
  D("wins3",     "Trail Worn",                    "Finish the trail 10 times.",                "wins",      10,   "surveyor"),
  D("gold4",     "Railroad Money",                "Earn $7500.",                               "gold",      7500, "bullet_golden"),
  D("secret3",   "Mole",                          "Find 15 secret rooms.",                     "secrets",   15,   "coyotebow"),
  D("kills_g4",  "Notches on the Grip",           "Put down 400.",                             "kills",     400,  "howdah"),
  D("rooms4",    "Every Corner of the Territory", "Clear 150 rooms.",                          "rooms",     150,  "huntersharps"),
  D("chests3",   "Strongbox Collector",           "Open 50 chests.",                           "chests",    50,   "amulet_stchristopher"),
  D("chests_g3", "Bank Job",                      "Open 100 chests.",                          "chests",    100,  "volleygun"),
  D("gold_g2",   "Silver Spurs",                  "Earn $1500.",                               "gold",      1500, "hat_tophat"),
  D("boss_g4",   "Wanted Posters",                "Beat 6 bosses.",                            "bosses",    6,    "star_marshal"),
  D("secret_g2", "Dynamite Diviner",              "Find 8 secret rooms.",                      "secrets",   8,    "kerosene"),
  D("floor4",    "Deep Country",                  "Reach the fourth biome.",                   "floor",     4,    "bullet_incendiary"),
  D("runs2",     "Regular on the Trail",          "Ride out 15 times.",                        "runs",      15,   "telegraph"),
  D("runs3",     "Can't Stay Away",               "Ride out 30 times.",                        "runs",      30,   "harpoon"),
  D("hard2",     "Harder Still",                  "Finish the trail on Hard 3 times.",         "hardWins",  3,    "stelmo"),
  D("shop3",     "Quill's Best Customer",         "Buy 25 items at general stores.",           "shopItems", 25,   "deck"),
  D("buys1",     "Spendthrift",                   "Buy 40 things at general stores.",          "buys",      40,   "bandolier"),
  D("shop1",     "Regular Customer",              "Buy 5 items at general stores.",            "shopItems", 5,    "shop_supply"),
  D("shop2",     "Big Spender",                   "Buy 10 items at general stores.",           "shopItems", 10,   "shop_item"),
  };
}
// clang-format on

std::vector<DeedGroup> DeedGroupTable() {
  return {
      {"THE TRAIL", {"floor", "runs", "wins", "hardWins", "heroWins"}, "mm_horse"},
      {"KILLS", {"kills"}, "ui_skull"},
      {"BOSSES", {"bosses"}, "mm_boss"},
      {"ROOMS CLEARED", {"rooms"}, "mm_start"},
      {"SECRET ROOMS", {"secrets"}, "mm_secret"},
      {"CHESTS", {"chests"}, "mm_chest"},
      {"GOLD", {"gold"}, "pk_coin"},
      {"GENERAL STORE", {"shopItems", "buys"}, "mm_shop"},
  };
}

}  // namespace Dravo::Sim::Content
