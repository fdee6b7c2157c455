#pragma once
#include <array>
#include <cstdint>

// The kinds of things. Their numbers are stored in files and drive tables: append, never reorder.
namespace Dravo::Sim {

enum class Rarity { Common, Rare, Epic, Legendary };

enum class Biome { Desert, Town, Forest, Plantation, City, Mine, Canyon, Bayou, Fort };

enum class RelicSlot { Poncho, Hat, Star, Bullet, Amulet };

// Where a relic comes from.
enum class Origin {
  Trail,     // found, bought or unlocked
  Kit,       // of a rider
  Quest,     // asked for in town
  Flawless,  // a boss who never hit
};

enum class ItemKind { Weapon, Relic, Utility };

// How the fire button drives a weapon.
enum class HoldMode {
  None,   // fires while held; a semi weapon only on presses
  Draw,   // hold to charge, release to fire; a tap fires uncharged
  Must,   // fires on release only when fully charged
  Throw,  // hold to wind up, release to throw
  Both,   // hold to charge, release to fire the whole magazine
};

enum class WeaponSpecial {
  None,
  Gatling,       // the interval shortens the longer the trigger is held
  Widowmaker,    // first and last bullet of a magazine deal triple damage and jump to 3 enemies
  DeadMansHand,  // every 5th shot is an exploding poker hand
  Undertaker,    // passes walls and cover; kills leave a tombstone
  Preacher,      // kills explode
  LeMat,         // every 5th shot is a shotgun blast
  Knives,
  Explosive,
  Dragon,    // sets enemies on fire
  LadyLuck,  // each shot rolls a die for its damage
  Mule,      // throws enemies into walls
  Spike,     // pierces everything and pins enemies
  Twins,     // alternates poison and fire
  Boomerang,
  Sabre,  // a swing that blocks bullets
  Hook,   // pulls enemies to the player
  Cannon,
  Melee,  // a swing that blocks bullets
  Ramp,   // each shot flies faster than the last
  Harpoon,
  TrapShot,  // places a bear trap
};

// What flies. The screen knows the looks of each.
enum class Missile : uint8_t {
  Bullet,
  Pellet,
  Slug,
  Arrow,
  FireArrow,
  Hatchet,
  Knife,
  Card,
  Bola,
  Pickaxe,
  Spike,
  Harpoon,
  Hook,
  CannonBall,
  FirePellet,
  Flare,
  Venom,
  Ember,
  Gold,
  Rock,
  Dynamite,
  Bottle,
  Splinter,   // of a bullet that burst
  Judgement,  // comes out of somebody who died
  Count,      // stays last
};

// What a weapon does in the hand that swings it, as it is seen and heard.
enum class Blow : uint8_t { Club, Blade, Knife, Lance, Whip, Pick, Hammer, Count };

enum class UtilityKind {
  SnakeOil,
  PocketWatch,
  FlashPowder,
  Kerosene,
  Bugle,
  BearTrap,
  Smoke,
  DynaBundle,
  Lasso,
  Tonic,
  Bandolier,
  Deck,
  Horn,
  Plate,
  WhiskeyBarrel,
  Telegraph,
  DecoyHat,
  MedWagon,
  Stampede,
};

enum class Brain {
  Gunman,
  Shotgunner,
  Rifleman,
  Dynamiter,
  Brawler,
  Biter,
  Flyer,
  Trapper,
  Bottler,
  Gatling,
  Knifer,
  Brute,
  Officer,
  Kamikaze,
  Bola,
  Pouncer,
  Mortar,
  BossBandit,
  BossMarshal,
  BossBear,
  BossColonel,
  BossBaron,
  BossMiner,
  BossRustler,
  BossMadame,
  BossGeneral,
  BossProphet,
  BossDentist,
  BossPowder,
  BossTrapper,
  BossBison,
  BossLady,
  BossGator,
  BossChief,
  BossSergeant,
  Shopkeeper,
  BossTutor,
  BossVoss,
  Count,  // stays last: how many there are
};

enum class PropKind {
  Crate,
  Barrel,
  Tnt,
  Table,
  Rock,
  Hay,
  Stump,
  Bush,
  Wagon,
  Cactus,
  Pine,
  DeadTree,
  Cotton,
  Lamp,
  Tombstone,
  Scenery,  // everything that the prop tables add
};

enum class PickupKind { Coin, Heart, Key, Dynamite, Ammo, Armor, Item, Paper };

enum class HazardKind { Quicksand, Trap, Fire, Water, Rockfall, Pit, Oil };

// What the ground of a stop threatens with.
enum class Danger { Quicksand, Rockfall, Trap, Fire, Tnt, Water };

enum class BombKind { Dynamite, Bottle, Shell, Trap };

// The service that somebody offers when spoken to.
enum class Interact {
  None,
  Stable,
  Shopkeeper,
  Bargain,
  Camp,
  Smith,
  Gallery,
  Monte,
  MonteCard,
  Board,
  Pan,
  SaveTent,
  Doctor,
  Peddler,
  Prospector,
  Widow,
  HighCard,
  Challenge,
  Roulette,
  Wheel,
  PokerMachine,
  Chat,
  Town,
  Door,
  Hero,
  Trail,
  Graves,
  Armorer,
};

// What is counted over all rides, for deeds and for the town.
enum class Tally {
  Kills,
  Rooms,
  Chests,
  Gold,
  Bosses,
  Buys,
  ShopItems,
  Secrets,
  Runs,
  Floor,  // the farthest
  Wins,
  HardWins,
  HeroWins,    // riders who came home
  SecondTold,  // the sheriff has spoken of the second trail
  FinalKnown,  // and of its end
  Count,       // stays last
};

enum class StatBoon { Heart, Damage, FireRate, Speed, Reload, Luck, HeartLoss };

enum class Tile : uint8_t { Void, Floor, Wall, Cracked };

enum class RoomType { Start, Combat, Treasure, Shop, Encounter, Boss, Secret };

// Whom or what the rider comes upon in a room of that type.
enum class Encounter {
  None,
  Camp,
  Smith,
  Gallery,
  Monte,
  Board,
  Pan,
  Doctor,
  Peddler,
  Prospector,
  Widow,
  HighCard,
  Challenge,
  Casino,
};

enum class RoomShape { Rect, Chamfer, Round, Cave };

using Loadout = std::array<int, 3>;  // which of the weapons, hats and amulets that a rider may choose from

}  // namespace Dravo::Sim
