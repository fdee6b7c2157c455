/*
 * Builds the table of enemies and bosses, one EnemyDef to a row, as plain data without behaviour.
 * A row for an ordinary enemy goes through Foe and one for a boss through Boss. Both take a partly
 * filled EnemyDef as their last argument, write the row's values over it and finish by asking Skin
 * for the picture key, which depends on what was written before. Whatever neither the row nor the
 * helper sets keeps its default from EnemyDef. EnemyTable is the only function visible outside,
 * and it keeps no state between calls.
 */
#include "sim/base/Strings.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Kinds.h"
#include "sim/content/Missile.h"
#include "sim/content/Tables.h"

namespace Dravo::Sim::Content {
namespace {

using enum Brain;

// The key of a person's own picture, named after his id. If the pack lacks it, he keeps his sprite and tint.
std::string Skin(const EnemyDef& def) {
  // The prefix alone decides whether there is a key; the animal flag plays no part. The wolf,
  // drawn with an_wolf, gets an empty key, and so does a boss like the bear with an_bossbear. The
  // test is exact about case, so a person's sprite written with ch: would be taken for an animal's
  // picture and lose his own skin.
  if (!def.sprite.starts_with("CH:")) return "";
  // Cutting five characters removes boss_, so boss_bandit becomes CH:BOSSBANDIT while the ordinary
  // bandit becomes CH:ENBANDIT, and the two stay apart. The prefix is not checked: an id of
  // another form loses its first five characters all the same, and one shorter than five makes
  // substr throw std::out_of_range. EnemyDef::Music cuts the id at the same place, so a new boss
  // has to keep the prefix. Renaming an id also changes the key of the picture.
  return def.boss ? "CH:BOSS" + Upper(def.id.substr(5)) : "CH:EN" + Upper(def.id);
}

// An enemy's cost to a wave is also the gold that he carries.
EnemyDef Foe(const char* id, const char* name, const char* sprite, Brain brain, int hp, int cost, float speed,
             float radius, float fireEvery, float telegraph, int burst, int shots, float spread, float bulletSpeed,
             uint32_t tint, EnemyDef rest = {}) {
  // The last argument is the function's own copy, in which a row names the few fields that have no
  // column, as the bat does with flying, animal and wingBeat. Those names must follow the order of
  // the fields in EnemyDef, or the row does not compile. Everything that has a column is
  // overwritten from here on, so an hp or a tint given in the braces is lost.
  rest.id = id;
  rest.name = name;
  // Several rows share a sprite: bandit, hunter, bushwhacker and desperado all have CH:BOONE.
  // Their skins still differ, because Skin builds the key from the id. The sprite of
  // hunter_brawler, CH:ENBODYGUARD, is the very key that Skin makes for the bodyguard.
  rest.sprite = sprite;
  rest.brain = brain;
  // From here to bulletSpeed the arguments are bare numbers that convert into one another, so a
  // row with two of them swapped can still compile. Keep new rows aligned with the heading above
  // the table, which names the columns in the order of the parameters.
  rest.hp = hp;
  // A row cannot set the two apart, since a gold given in the braces is overwritten here. The
  // bounty hunters and the shopkeeper, with a cost of 99, therefore have 99 gold as well, and any
  // change to a cost changes what the enemy carries.
  rest.cost = rest.gold = cost;
  rest.speed = speed;
  rest.radius = radius;
  rest.fireEvery = fireEvery;
  rest.telegraph = telegraph;
  // Burst and shots multiply: the pistolero fires 2 times with 2 bullets each, 4 in one attack,
  // while the desperado reaches the same 4 with 4 single bullets. The shotgunner sends his 6 off
  // at once, as a burst of 1 with 6 shots. Raising either number on a row that has both above 1
  // therefore adds more than one bullet.
  rest.burst = burst;
  rest.shots = shots;
  // Degrees from edge to edge, so the shotgunner's 40 means 20 to either side of his aim. Halve
  // the number when comparing it with a WeaponDef, and double it when copying one from there.
  rest.spread = spread;
  rest.bulletSpeed = bulletSpeed;
  // Rows give the colour as 0xRRGGBB, and this fills the top byte, which holds the alpha: 0xD8C8B8
  // is stored as 0xFFD8C8B8. Without it the alpha would be 0, fully transparent. Because the bits
  // are joined with OR, no row can ask for a translucent enemy.
  rest.tint = 0xFF000000 | tint;
  // Has to come after id and sprite, which Skin reads; called at the top it would see no CH:
  // prefix and return an empty key. It also reads the boss flag, which no row of Foe sets, so
  // these keys begin with CH:EN. A skin given in the braces is overwritten.
  rest.skin = Skin(rest);
  return rest;
}

// Without the numbers for attacks that Foe takes: a boss attacks with the moves of its BossKit.
EnemyDef Boss(const char* id, const char* name, const char* sprite, Brain brain, int hp, float speed, float radius,
              uint32_t tint, const char* signature, const char* line, EnemyDef def = {}) {
  // As in Foe, the values below win over the braces, which the bear, the bison and the gator use
  // only to set animal. Fields that get no value here, such as fireEvery, burst, bulletSpeed and
  // cost, keep the defaults of EnemyDef, so a boss has a cost of 2 that says nothing about his
  // strength.
  def.id = id;
  def.name = name;
  def.sprite = sprite;
  // The brain and the boss flag are set independently, and nothing compares them. A boss needs
  // both this helper and one of the brains from BossBandit onwards in the enumeration; the
  // shopkeeper, tough as he is, has neither and is a Foe.
  def.brain = brain;
  def.hp = hp;
  def.gold = 35;
  def.speed = speed;
  def.radius = radius;
  def.tint = 0xFF000000 | tint;
  // Must be set before Skin is called. With the flag still false, boss_bandit would get the key
  // CH:ENBOSS_BANDIT instead of CH:BOSSBANDIT, and his own picture would not be found under it.
  def.boss = true;
  // This and the line are copied from C strings, so a boss without one passes an empty string; a
  // null pointer would be undefined behaviour in std::string.
  def.signature = signature;
  def.line = line;
  // The same for each boss, and braces cannot change it. The radius is a separate number that does
  // not follow from the scale: the human bosses have 0.55 or 0.6, the three animals 0.9 or 0.95. A
  // boss who should be drawn larger needs a change here, one who should take up more room a change
  // in his row.
  def.scale = 2;
  def.skin = Skin(def);
  return def;
}

}  // namespace

// clang-format off
std::deque<EnemyDef> EnemyTable() {
  // Each call builds a new deque, so a pointer into one result does not lead into another. The
  // heading fits the rows of Foe only: Boss takes hp, speed, radius and tint, with no cost between
  // hp and speed, then the signature and the greeting. A number copied from one kind of row to the
  // other lands in the wrong field.
  return {
  //  id                name                        sprite            brain       hp   cost speed radius every warn   burst shot deg  bullet tint
  Foe("bandit",         "Bandit",                   "CH:BOONE",       Gunman,     12,  2,   2.2f, 0.32f, 2.4f, 0.55f, 3,    1,   10,  7,     0xFFFFFF),
  Foe("rattler",        "Rattlesnake",              "an_snake",       Biter,      6,   1,   2.6f, 0.26f, 2.2f, 0.45f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true, .venomous = true, .slithers = true}),
  Foe("vulture",        "Vulture",                  "an_vulture",     Flyer,      7,   2,   3.2f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF, {.flying = true, .animal = true}),
  Foe("dynamiter",      "Prospector",               "CH:MINER",       Dynamiter,  14,  3,   2.2f, 0.32f, 3.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF),
  Foe("gunslinger",     "Gunslinger",               "CH:GAMBLER",     Gunman,     15,  2,   2.2f, 0.32f, 1.8f, 0.55f, 2,    1,   10,  8.5f,  0xFFFFFF),
  Foe("hunter",         "Bounty Hunter",            "CH:BOONE",       Gunman,     40,  99,  3.3f, 0.32f, 0.7f, 0.35f, 4,    1,   10,  16,    0xD8C8B8, {.hunter = true}),
  Foe("hunter_sniper",  "Bounty Hunter (long gun)", "CH:MCGOWAN",     Rifleman,   34,  99,  2.8f, 0.32f, 1.1f, 0.5f,  1,    1,   10,  32,    0xD8C8B8, {.hunter = true}),
  Foe("hunter_brawler", "Bounty Hunter (fists)",    "CH:ENBODYGUARD", Brawler,    55,  99,  5.4f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xD8C8B8, {.hunter = true}),
  Foe("shopkeeper",     "The Shopkeeper",           "CH:BARKEEP",     Shopkeeper, 170, 99,  5.2f, 0.4f,  2.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF),
  Foe("shotgunner",     "Shotgun Deputy",           "CH:BLACKSMITH",  Shotgunner, 20,  3,   1.9f, 0.32f, 2.6f, 0.55f, 1,    6,   40,  7,     0xFFFFFF),
  Foe("drunk",          "Saloon Brawler",           "CH:CLANCY",      Brawler,    22,  2,   2,    0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF),
  Foe("rifleman",       "Rooftop Rifleman",         "CH:TOWNSMAN",    Rifleman,   12,  3,   2.2f, 0.32f, 3,    1,     1,    1,   10,  15,    0xFFFFFF),
  Foe("wolf",           "Grey Wolf",                "an_wolf",        Biter,      12,  2,   3.6f, 0.32f, 2.2f, 0.32f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true}),
  Foe("trapper",        "Trapper",                  "CH:DEWEY",       Trapper,    18,  3,   2.2f, 0.32f, 2.6f, 0.55f, 2,    1,   10,  7,     0xFFFFFF),
  Foe("mountainman",    "Mountain Man",             "CH:MCGOWAN",     Shotgunner, 26,  3,   2.2f, 0.32f, 2.4f, 0.55f, 1,    5,   34,  7,     0xC8B8A8),
  Foe("coyote",         "Coyote",                   "an_coyote",      Biter,      8,   1,   3.9f, 0.32f, 2.2f, 0.32f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true}),
  Foe("overseer",       "Overseer",                 "CH:CRANE",       Brawler,    26,  3,   2.3f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF),
  Foe("hound",          "Bloodhound",               "an_hound",       Biter,      10,  1,   4,    0.32f, 2.2f, 0.32f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true}),
  Foe("militia",        "Hired Rifle",              "CH:COWHAND",     Rifleman,   16,  3,   2.2f, 0.32f, 2.6f, 0.85f, 1,    1,   10,  15,    0xFFFFFF),
  Foe("torcher",        "Torch Man",                "CH:JIM",         Bottler,    18,  3,   2.2f, 0.32f, 3,    0.55f, 1,    1,   10,  7,     0xE0C8A8),
  Foe("pinkerton",      "Pinkerton Agent",          "CH:BARKEEP",     Gunman,     22,  3,   2.2f, 0.32f, 1.7f, 0.55f, 3,    1,   6,   9.5f,  0xFFFFFF),
  Foe("gatlinggunner",  "Gatling Crew",             "CH:BLACKSMITH",  Gatling,    34,  5,   1.2f, 0.32f, 4,    0.55f, 1,    1,   10,  7,     0xA8B0C8),
  Foe("streetthug",     "Bowery Tough",             "CH:CLANCY",      Brawler,    26,  2,   2.5f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xB8C0D0),
  Foe("anarchist",      "Anarchist Bomber",         "CH:MINER",       Dynamiter,  18,  3,   2.2f, 0.32f, 2.6f, 0.55f, 1,    1,   10,  7,     0x9098A8),

  Boss("boss_tutor",    "Tobias \"Two-Bit\" Krell",               "CH:BOONE",      BossTutor,    412,  2.2f, 0.55f, 0xFFC8B8, "",
       "Toll road, friend. Two bits a head. Yours included."),
  Boss("boss_bandit",   "Ramón \"El Escorpión\" Vega",            "CH:BOONE",      BossBandit,   275,  2.4f, 0.55f, 0xFFD8B0, "twins",
       "You walked a long way to die in my desert, gringo."),
  Boss("boss_marshal",  "Marshal Elias Thorne",                   "CH:CRANE",      BossMarshal,  495,  2.6f, 0.55f, 0xFFFFFF, "star_ranger",
       "This is my town. The law here is whatever I say it is."),
  Boss("boss_bear",     "Old Scratch, the Grizzly",               "an_bossbear",   BossBear,     742,  3,    0.9f,  0xFFFFFF, "poncho_bear",
       "*A roar that shakes the needles off the pines.*", {.animal = true}),
  Boss("boss_colonel",  "Colonel Beauregard Calhoun",             "CH:DOC",        BossColonel,  962,  2.2f, 0.55f, 0xF8F0E0, "sabre",
       "The war is not over, sir. Not on my land."),
  Boss("boss_baron",    "Cornelius Vandermeer, Railroad Baron",   "CH:GAMBLER",    BossBaron,    1182, 1.8f, 0.6f,  0xE8E0FF, "gatling",
       "Every man has his price. Yours is one bullet."),

  Foe("scorpion",       "Bark Scorpion",            "an_scorpion",    Biter,      8,   1,   3,    0.28f, 2.2f, 0.32f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true, .venomous = true}),
  Foe("pistolero",      "Pistolero",                "CH:COWHAND",     Gunman,     14,  3,   2.2f, 0.32f, 2,    0.55f, 2,    2,   16,  8,     0xE8C8A0),
  Foe("cardsharp",      "Card Sharp",               "CH:GAMBLER",     Knifer,     13,  2,   3,    0.32f, 1.7f, 0.55f, 1,    1,   10,  9.5f,  0xD8C0F0, {.missile = Missile::Card}),
  Foe("powderkid",      "Powder Kid",               "CH:DEWEY",       Kamikaze,   9,   2,   4.1f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xFFB0A0),
  Foe("claimjumper",    "Claim Jumper",             "CH:MINER",       Gunman,     15,  2,   2.2f, 0.32f, 2.2f, 0.55f, 3,    1,   10,  7,     0xC8D0E0),
  Foe("pickman",        "Pick Man",                 "CH:BLACKSMITH",  Brawler,    24,  2,   2.2f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xD0C0B0),
  Foe("blaster",        "Powder Man",               "CH:MINER",       Dynamiter,  16,  3,   2.2f, 0.32f, 2.8f, 0.55f, 1,    1,   10,  7,     0xFFFFFF),
  Foe("bat",            "Cave Bat",                 "an_bat",         Flyer,      5,   1,   3.8f, 0.24f, 1.6f, 0.55f, 1,    1,   10,  7,     0xFFFFFF, {.flying = true, .animal = true, .wingBeat = 40}),
  Foe("foreman",        "Shift Foreman",            "CH:MCGOWAN",     Officer,    20,  4,   2.2f, 0.32f, 2.4f, 0.55f, 2,    1,   10,  7,     0xE0D0B0),
  Foe("powdermonkey",   "Powder Monkey",            "CH:DEWEY",       Kamikaze,   10,  2,   4.2f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xA0A8B8),
  Foe("cougar",         "Cougar",                   "an_cougar",      Pouncer,    16,  3,   3.4f, 0.36f, 1.8f, 0.55f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true}),
  Foe("poacher",        "Poacher",                  "CH:COWHAND",     Rifleman,   14,  3,   2.2f, 0.32f, 2.8f, 0.9f,  1,    1,   10,  15,    0xB8D0A8),
  Foe("rustler",        "Rustler",                  "CH:COWHAND",     Bola,       16,  3,   2.2f, 0.32f, 2.6f, 0.55f, 1,    1,   10,  9,     0xF0C8A8),
  Foe("bushwhacker",    "Bushwhacker",              "CH:BOONE",       Rifleman,   15,  3,   2.2f, 0.32f, 2.6f, 0.85f, 1,    1,   10,  16,    0xE0B090),
  Foe("bison",          "Bison",                    "an_bison",       Brawler,    34,  4,   2.4f, 0.6f,  2.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true}),
  Foe("desperado",      "Desperado",                "CH:BOONE",       Gunman,     18,  3,   2.2f, 0.32f, 2.1f, 0.55f, 4,    1,   8,   9,     0xB0A0A0),
  Foe("duelist",        "Duelist",                  "CH:DOC",         Knifer,     18,  3,   3.2f, 0.32f, 1.5f, 0.55f, 1,    1,   10,  10.5f, 0xF0E8D8),
  Foe("butler",         "House Guard",              "CH:BARKEEP",     Shotgunner, 22,  3,   2,    0.32f, 2.4f, 0.55f, 1,    6,   36,  7,     0xD8D8E8),
  Foe("gator",          "Alligator",                "an_gator",       Pouncer,    30,  4,   2,    0.55f, 2.2f, 0.55f, 1,    1,   10,  7,     0xFFFFFF, {.animal = true}),
  Foe("moonshiner",     "Moonshiner",               "CH:CLANCY",      Bottler,    20,  3,   2.2f, 0.32f, 2.8f, 0.55f, 1,    1,   10,  7,     0xC0D8B8),
  Foe("riverpirate",    "River Pirate",             "CH:JIM",         Knifer,     18,  3,   3,    0.32f, 1.6f, 0.55f, 1,    1,   10,  10,    0xB8C8B0),
  Foe("swamptrapper",   "Swamp Trapper",            "CH:DEWEY",       Trapper,    20,  3,   2.2f, 0.32f, 2.5f, 0.55f, 2,    1,   10,  7,     0xA8C8A0),
  Foe("cottonmouth",    "Cottonmouth",              "an_snake",       Biter,      9,   1,   3,    0.26f, 2.2f, 0.32f, 1,    1,   10,  7,     0x88A878, {.animal = true, .venomous = true}),
  Foe("copper",         "Beat Copper",              "CH:TOWNSMAN",    Officer,    24,  4,   2.2f, 0.32f, 2.2f, 0.55f, 2,    1,   10,  9,     0xA8B8E8),
  Foe("bodyguard",      "Bodyguard",                "CH:BLACKSMITH",  Brute,      46,  5,   1.9f, 0.4f,  2.2f, 0.55f, 1,    1,   10,  7,     0x9098A8),
  Foe("trooper",        "Trooper",                  "CH:COWHAND",     Gunman,     20,  3,   2.2f, 0.32f, 1.9f, 0.55f, 3,    1,   6,   9.5f,  0xA0B4E8),
  Foe("sergeant",       "Sergeant",                 "CH:MCGOWAN",     Officer,    28,  4,   2.2f, 0.32f, 2.2f, 0.55f, 2,    1,   10,  9.5f,  0xA0B4E8),
  Foe("cannoncrew",     "Mortar Crew",              "CH:BLACKSMITH",  Mortar,     26,  4,   1.4f, 0.32f, 3.4f, 0.55f, 1,    2,   10,  7,     0xA0B4E8),
  Foe("saber",          "Cavalry Saber",            "CH:JIM",         Brawler,    24,  3,   2.8f, 0.32f, 2.2f, 0.55f, 1,    1,   10,  7,     0xA0B4E8),
  Foe("sharpshooter",   "Sharpshooter",             "CH:TOWNSMAN",    Rifleman,   16,  3,   2.2f, 0.32f, 2.4f, 0.8f,  1,    1,   10,  17,    0xA0B4E8),

  Boss("boss_prophet",  "Brother Ezekiel, the Desert Prophet",    "CH:DOC",        BossProphet,  275,  2.2f, 0.55f, 0xF0E0C0, "bullet_judgement",
       "I asked the Lord for rain. He sent me a sinner instead."),
  Boss("boss_dentist",  "Doc Hargrove, Gambler and Dentist",      "CH:GAMBLER",    BossDentist,  495,  2.7f, 0.55f, 0xE0D0F0, "deadmanshand",
       "Sit down. This will only hurt until you stop moving."),
  Boss("boss_powder",   "Mother Lode, the Powder Widow",          "CH:WIDOW",      BossPowder,   495,  2.3f, 0.55f, 0xE0C8B0, "preacher",
       "Careful where you shoot, dear. Half of this room is powder."),
  Boss("boss_trapper",  "Jeremiah Stone, the Trapper King",       "CH:DEWEY",      BossTrapper,  742,  2.6f, 0.55f, 0xC8D8B8, "trapgun",
       "Mind your step. Everything in these woods is mine, and all of it bites."),
  Boss("boss_bison",    "Thunderhoof, the White Bison",           "an_bossbison",  BossBison,    742,  3,    0.95f, 0xFFFFFF, "horn",
       "*It paws the ground. The whole canyon hears it.*", {.animal = true}),
  Boss("boss_lady",     "Miss Eudora Calhoun, Lady of the House", "CH:WIDOW",      BossLady,     962,  2.4f, 0.55f, 0xF0D8E8, "ladyluck",
       "You are tracking mud across my floor. Hobbs! The good rifle."),
  Boss("boss_gator",    "Old Ironjaw",                            "an_bossgator",  BossGator,    962,  2.6f, 0.95f, 0xC8E0B8, "amulet_gator",
       "*The water goes still. Then it does not.*", {.animal = true}),
  Boss("boss_chief",    "Captain Josiah Rourke, Chief of Police", "CH:TOWNSMAN",   BossChief,    1182, 2.3f, 0.55f, 0xA8B8F0, "star_chief",
       "You are under arrest. Resisting is the part I enjoy."),
  Boss("boss_sergeant", "Sergeant-Major 'Iron' Kowalski",         "CH:BLACKSMITH", BossSergeant, 1182, 1.9f, 0.6f,  0xA0B4E8, "bugle",
       "On your feet, maggot! Nobody gave you leave to breathe."),
  Boss("boss_miner",    "Silas Crowe, the Mine Boss",             "CH:BLACKSMITH", BossMiner,    495,  2.3f, 0.55f, 0xD8C8B0, "pickaxe",
       "Nobody leaves my mine with full pockets. Most do not leave at all."),
  Boss("boss_rustler",  "Dutch Hollister, King of the Rustlers",  "CH:COWHAND",    BossRustler,  742,  2.7f, 0.55f, 0xF0C090, "themule",
       "That is a fine horse you rode in on. I will take good care of it."),
  Boss("boss_madame",   "Mad Marguerite, the Catfish Widow",      "CH:WIDOW",      BossMadame,   962,  2.3f, 0.55f, 0xD8F0D0, "rod",
       "The swamp keeps what it is given, chéri. Tonight I give it you."),
  Boss("boss_general",  "General Ambrose Stroud",                 "CH:MCGOWAN",    BossGeneral,  1182, 2,    0.6f,  0xA8B8F0, "cannon",
       "Gentlemen, a deserter. Make an example of him."),
  Boss("boss_voss",     "Harlan Voss, the Deacon",                "CH:GAMBLER",    BossVoss,     2062, 3.7f, 0.55f, 0xE8E0D8, "",
       "Every man you buried on those trails worked for me. I have come to collect."),
  };
}
// clang-format on

}  // namespace Dravo::Sim::Content
