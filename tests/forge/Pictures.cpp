// Everything that can come onto a floor has its picture. Reads the pack that the build makes.
#include <gtest/gtest.h>
#include <algorithm>
#include <filesystem>
#include <numbers>
#include <regex>
#include <set>
#include <sstream>

#include "engine/Files.h"
#include "engine/Pack.h"
#include "forge/Jobs.h"
#include "forge/beasts/Beast.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/BrainGuns.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/PropDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Town.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/progress/Growth.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/world/World.h"

namespace Content = Dravo::Sim::Content;
using namespace Dravo::Sim;

namespace {

class Pictures : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_EQ(pack.Open(PACK), "");
    for (const auto& picture : pack.Pictures()) names.emplace(picture.name);
    Content::Build(*Engine::ReadFile("resources/props_manifest.txt"),
                   *Engine::ReadFile("resources/props_manifest3.txt"));
  }
  void TearDown() override {
    std::string list;
    for (const std::string& name : missing) list += "  " + name + "\n";
    EXPECT_TRUE(missing.empty()) << "no picture of\n" << list;
  }

  bool Has(const std::string& name) const { return names.contains(name); }
  void Need(const std::string& name) {
    if (!Has(name)) missing.insert(name);
  }
  void Art(const std::string& key) { Need("Art/" + key); }
  void Frames(const std::string& key, int count) {
    for (int i = 0; i < count; i++) Art(key + "_" + std::to_string(i));
  }
  // One picture, or a movement of six.
  void Thing(const std::string& key) {
    if (Has("Art/" + key + "_0")) return Frames(key, 6);
    Art(key);
  }

  void Person(const std::string& name, const std::vector<std::string>& poses) {
    for (const char* d : {"east", "north-east", "north", "north-west", "west", "south-west", "south", "south-east"}) {
      const std::string who = name + "_" + d;
      Need("Chars/" + who);
      for (int i = 0; i < 8; i++) Need("Chars/Walk/" + who + "_" + std::to_string(i));
      for (const std::string& pose : poses) {
        const auto cut = pose.find('/');
        Need(cut == pose.npos ? "Chars/Pose/" + who + "_" + pose
                              : "Chars/" + pose.substr(0, cut + 1) + who + "_" + pose.substr(cut + 1));
      }
    }
  }
  void Animal(const std::string& key) {
    for (const std::string view : {"_side", "_front", "_back"}) {
      Frames(key + view + "_run", 12);
      Frames(key + view + "_idle", 2);
      Frames(key + view + "_attack", 2);
    }
    Frames(key, 4);
    Frames(key + "_fall", 4);
  }

  Engine::Pack pack;
  std::set<std::string, std::less<>> names;
  std::set<std::string> missing;
};

TEST_F(Pictures, OfEverybody) {
  for (const HeroDef& hero : Content::Heroes) {
    for (const char* hat : {"", "H1", "H2"}) {
      Person(hero.sprite + hat, {"hurt", "fire", "aim", "Death/0", "Death/4", "Roll/0", "Roll/5"});
      Person(hero.sprite + hat + "_GUN", {});
      Person(hero.sprite + hat + "_LONG", {"fire"});
      Person(hero.sprite + hat + "_BACK", {});
      Need("Chars/Fist/" + hero.sprite + hat);
    }
  }
  for (const EnemyDef& enemy : Content::Enemies) {
    // The sprite stands in where a skin is not complete.
    const std::string& key = enemy.skin.empty() ? enemy.sprite : enemy.skin;
    if (key.starts_with("an_")) Animal(key);
    if (key.starts_with("CH:") && enemy.boss) {
      Person(key.substr(3), {"Idle/0", "Idle/3", "Death/0", "Death/4", "cast0", "cast3"});
      Person(key.substr(3) + "_BARE", {"Idle/3", "hurt", "fire", "aim"});  // the game draws arms that do something
    } else if (key.starts_with("CH:")) {
      Person(key.substr(3), {"hurt", "hurt2", "fire", "fire2", "aim", "Idle/0", "Idle/3", "Death/0", "Death/4"});
      const std::string gun(GunOf(enemy.brain));
      if (!gun.empty()) Art(gun), Need("Chars/Fist/" + key.substr(3));  // or his weapon floats before him
    }
    if (enemy.sprite.starts_with("CH:")) Person(enemy.sprite.substr(3), {"hurt"});
  }
  Animal("an_dog");
}

TEST_F(Pictures, OfEveryItem) {
  for (const WeaponDef& weapon : Content::Weapons) Art(weapon.Sprite());
  for (const RelicDef& relic : Content::Relics) Art(relic.Sprite());
  for (const UtilityDef& utility : Content::Utilities) Art("ut_" + utility.id);
  // Light that is put in its place by its middle: otherwise it hangs over the find that it shines on.
  for (const auto& picture : pack.Pictures()) {
    if (picture.name != "Art/fx_spot" && !picture.name.starts_with("Art/fx_aura_")) continue;
    EXPECT_FLOAT_EQ(picture.traits.pivot.y, float(picture.fullH) / 2) << picture.name;
  }
}

TEST_F(Pictures, OfEveryPlaceAndWhatStandsThere) {
  for (const BiomeDef& biome : Content::Biomes) {
    const std::string look = biome.Look();
    for (const char* tile : {"wall_top_", "wall_face_", "bars_"}) Art(tile + look);
    for (const char* worn : {"_way", "_drift"}) Art("floor_" + look + worn);
    Frames("left_" + look, 5);
    Frames("floor_" + look, 4);
    Frames("dc_" + look, 6);
    for (const Names& pool : {biome.cover, biome.decor}) {
      for (const std::string& name : pool) {
        if (!Content::Prop(name)) Art("prop_" + name);
      }
    }
  }
  for (const EnemyDef& enemy : Content::Enemies) {
    if (enemy.boss) Art("floor_" + enemy.id), Art("wall_" + enemy.id);
  }
  for (const PropDef* prop : Content::PropDefs()) {
    const std::string key = "prop_" + prop->name;
    if (prop->variants == 1 && Has("Art/" + key)) continue;
    for (int i = 0; i < prop->variants; i++) Thing(key + "_v" + std::to_string(i));
  }
}

TEST_F(Pictures, OfThePages) {
  for (const char* name :
       {"ui_panel9",      "ui_btn9",        "ui_card9",      "ui_slot",    "ui_slot_gun",   "ui_slot_hat",
        "ui_slot_amulet", "ui_rule",        "ui_lock",       "ui_lock_1",  "ui_unlock",     "ui_tick",
        "ui_paper",       "ui_skull",       "ui_cursor_0",   "ui_threat",  "ui_heart_full", "ui_heart_half",
        "ui_heart_empty", "ui_heart_armor", "ui_key_space",  "ui_key_tab", "ui_key_lmb",    "ui_key_rmb",
        "ui_poster",      "ui_poster_dark", "ui_unknown",    "ui_ledger",  "map_sheet",     "map_paper",
        "map_note",       "map_wanted",     "map_ring",      "map_here",   "map_unknown",   "mm_start",
        "mm_shop",        "mm_chest",       "mm_chest_open", "mm_horse",   "mm_secret",     "mm_boss",
        "mm_unknown",     "mm_you",         "title_sun",     "title_land", "studio_sky",    "studio_emblem",
        "studio_ground"}) {
    Art(name);
  }
  for (const char key : std::string("wasdeqrf")) Art(std::string("ui_key_") + key);
  for (const char* button : {"north", "west", "east", "south", "lshoulder", "rshoulder", "ltrigger", "rtrigger",
                             "lstick", "rstick", "back", "start"}) {
    Art(std::string("ui_pad_") + button);
  }
  for (const char* meeting : {"camp", "smith", "gallery", "monte", "board", "pan", "doctor", "peddler", "prospector",
                              "widow", "highcard", "challenge", "casino"}) {
    Art(std::string("mm_enc_") + meeting);
  }
  for (const HeroDef& hero : Content::Heroes) Art("ui_head_" + hero.sprite + "H1");
  for (const EnemyDef& enemy : Content::Enemies) {
    if (enemy.boss && enemy.skin.starts_with("CH:BOSS")) Art("pt_" + enemy.skin.substr(3));
  }
  for (const std::string coat : {"dapple", "chestnut", "appaloosa", "thoroughbred"}) {
    Frames("horse_m_" + coat, 15);
    for (const HeroDef& hero : Content::Heroes) {
      for (const char* hat : {"", "H2"}) Frames("horse_m_" + coat + "_" + hero.sprite + hat, 15);
    }
  }
  for (const BiomeDef& biome : Content::Biomes) {
    for (const char* strip : {"_sky", "_far", "_mid", "_near"}) Art("ride_" + biome.key + strip);
  }

  // The map's layout names its places and roads.
  std::istringstream layout(*Engine::ReadFile("resources/map_layout.txt"));
  int named = 0;
  for (std::string line; std::getline(layout, line);) {
    if (!line.starts_with("map_")) continue;
    const std::string name = line.substr(0, line.find(' '));
    Art(name);
    if (name.starts_with("map_way_")) Art("map_rid_" + name.substr(8));
    named++;
  }
  EXPECT_EQ(named, 22);
}

TEST_F(Pictures, OfTheTown) {
  for (const Town::Building& building : Town::Buildings) {
    const std::string house(building.id);
    for (const char* look : {"_1", "_2"}) {
      Art("fc_" + house + look);
      Art("fcg_" + house + look);
    }
    Art("owner_" + house);
    for (const char* part : {"_left", "_right", "_back"}) Art("yard_" + house + part);
    // What is painted for a room is as large as the room.
    const IntRect room = Town::LotOf(house).inside;
    const Engine::Pack::Picture *front = pack.Find("Art/yard_" + house + "_front"),
                                *floor = pack.Find("Art/floor_house_" + house);
    ASSERT_TRUE(front) << house;
    EXPECT_EQ(front->fullW, 32 * (room.w + 2)) << house;
    if (floor) {
      EXPECT_EQ(std::pair(floor->fullW, floor->fullH), std::pair(32 * room.w, 32 * room.h)) << house;
    }
    if (Progress{}.IsBuilt(house)) continue;
    Art("site_" + house);
    Art("lot_" + house);
  }
  Frames("home", 4);
  Frames("homeg", 4);
  for (const char* thing :
       {"ch_axe",      "ch_broom",     "ch_bucket",     "ch_crate",      "ch_fork",        "ch_hammer",
        "ch_pole",     "ch_sack",      "ch_n_beater",   "ch_n_bottle",   "ch_n_bow",       "ch_n_brush",
        "ch_n_cloth",  "ch_n_dasher",  "ch_n_fiddle",   "ch_n_hoe",      "ch_n_paper",     "ch_n_paperopen",
        "ch_n_parcel", "ch_n_plank",   "ch_n_saw",      "ch_n_shovel",   "ch_n_whittle",   "in_bottle",
        "in_chat",     "in_cloth",     "in_glass",      "in_mug",        "in_spoon",       "in_steth",
        "in_tray",     "pk_monte_ace", "pk_monte_back", "pk_monte_lady", "pk_monte_seven", "sc_montecloth"}) {
    Art(thing);
  }
  Frames("in_pour", 4);
  Frames("in_note", 2);
  Frames("in_tend_DOC", 2);

  // Every lit pane belongs to a house and lies on it.
  std::istringstream lights{std::string(pack.Bytes("facade_lights"))};
  std::set<std::string> lit;
  for (std::string line; std::getline(lights, line);) {
    const std::string name = line.substr(0, line.find(';'));
    float x = 0, y = 0, w = 0, h = 0;
    char kind = 0;
    ASSERT_EQ(std::sscanf(line.c_str() + name.size(), ";%f;%f;%f;%f;%c", &x, &y, &w, &h, &kind), 5) << line;
    const Engine::Pack::Picture* house = pack.Find("Art/" + name);
    ASSERT_TRUE(house) << line;
    const float halfWidth = float(house->w) / 64, height = float(house->h) / 32;
    EXPECT_TRUE(std::abs(x) + w / 2 <= halfWidth && y - h / 2 >= 0 && y + h / 2 <= height) << line;
    lit.insert(name);
  }
  EXPECT_EQ(lit.size(), 20u);
}

// Once while the first house is being built, and once with all of them, of which one grows.
TEST_F(Pictures, OfWhatStandsInTownAndWhoGoesThere) {
  for (const bool grown : {false, true}) {
    Progress progress;
    progress.stats["runs"] = 1;
    if (grown) Town::GrandfatherAll(progress);
    progress.work = grown ? "grow:bank" : "build:store";
    const World town({.seed = 1, .progress = &progress, .town = true});
    for (const Prop* prop : town.props) {
      if (prop->art == "front") continue;  // a house
      const std::string key = "prop_" + std::string(prop->art), look = key + "_v" + std::to_string(prop->variant);
      if (!Has("Art/" + look) && !Has("Art/" + look + "_0")) Art(key);
    }
    for (const Npc* n : town.npcs) {
      if (n->creature == Creature::Traveler) {
        for (const char* view : {"_side", "_front", "_back"}) Frames(n->sprite + view, 8);
      } else if (n->sprite.starts_with("CH:")) {
        Person(n->sprite.substr(3), {});
      } else if (!n->sprite.empty() && !Has("Art/" + n->sprite + "_0")) {
        Art(n->sprite);
      }
    }
  }
}

// Names that stand in the code: in the fights what is held, in the view everything else. Some are only the start of
// several; the horses' large stand-bys need not be there.
TEST_F(Pictures, OfEveryNameInTheCode) {
  const std::regex held("\"((bw|pj|pk|wp)_\\w+)\""),
      shown("\"((an|bars|bw|cr|dc|floor|fx|hz|pj|pk|prop|rl|sc|ut|wp)_\\w+)\""),
      sequence("Art::Seq(Opt)?\\(\"(\\w+)\", (\\d+)\\)");
  std::set<std::string> asked;
  const auto read = [&](const char* room, const std::regex& key) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(room)) {
      const std::string text = *Engine::ReadFile(file.path().string());
      for (std::sregex_iterator i(text.begin(), text.end(), key), end; i != end; ++i) asked.insert((*i)[1]);
      for (std::sregex_iterator i(text.begin(), text.end(), sequence), end; i != end; ++i) {
        Frames((*i)[2], std::stoi((*i)[3]));
      }
    }
  };
  read("sim/enemies", held);
  read("view/world", shown);
  EXPECT_GT(asked.size(), 120u);
  for (const std::string& name : asked) {
    const std::string whole = "Art/" + name;
    const bool start = name.ends_with('_');
    bool found = false;
    for (auto i = names.lower_bound(whole); !found && i != names.end() && i->starts_with(whole); ++i) {
      found = start || !std::isalpha(uint8_t(i->c_str()[whole.size()]));
    }
    if (!found) missing.insert("Art/" + name);
  }
}

// In a picture with more room, none of a boss animal shows that is missing otherwise.
TEST(GreatBeasts, AreNotCutByTheirPictures) {
  const auto gator = [](const Forge::BeastPose& pose) { return Forge::Gator(0, 1, 2, pose); };
  const auto covered = [](const Forge::Model& model, const Forge::Framing& framing) {
    const Engine::Image image = Forge::Render(model, framing);
    return std::count_if(image.px.begin(), image.px.end(), [](Engine::Rgba p) { return p.a > 0; });
  };
  constexpr float quarter = std::numbers::pi_v<float> / 2;
  const std::pair<Forge::View, float> views[] = {
      {Forge::View::Side, 0}, {Forge::View::Front, -0.65f * quarter}, {Forge::View::Back, 0.65f * quarter}};
  for (Forge::Model (*body)(const Forge::BeastPose&) : {Forge::WhiteBison, Forge::Grizzly, +gator}) {
    for (const auto& [from, turn] : views) {
      for (const Forge::BeastPose& pose :
           {Forge::BeastPose{.run = true, .phase = quarter, .view = from},
            Forge::BeastPose{.run = true, .phase = 3 * quarter, .view = from},
            Forge::BeastPose{.attack = 2, .view = from}, Forge::BeastPose{.attack = 3, .view = from}}) {
        const Forge::Model model = body(pose);
        const Forge::Framing framing = Forge::FramingFor(model, Forge::Transform::Yaw(turn), 64);
        Forge::Framing roomy = framing;
        roomy.w += 64, roomy.h += 64, roomy.pivotY += 32;
        EXPECT_EQ(covered(model, framing), covered(model, roomy)) << int(from) << " " << pose.attack;
      }
    }
  }
}

// The same code gives the same bytes, whatever was made first.
TEST(Pack, IsTheSameEveryTime) {
  const auto make = [](const std::string& file, bool backwards) {
    Forge::Jobs all, jobs;
    Forge::PeopleJobs(all);
    Forge::BeastJobs(all);
    Forge::EffectJobs(all);
    Forge::ItemJobs(all, "resources");
    Forge::GroundJobs(all, "resources");
    Forge::InterfaceJobs(all, "resources");
    Forge::TownJobs(all, "resources");
    const std::set<std::string> samples{"people/DOC", "beasts/an_wolf", "beasts/tr_stage"};
    for (const Forge::Job& job : all) {
      const bool model = job.name.starts_with("people/") || job.name.starts_with("beasts/");
      if (!model || samples.contains(job.name)) jobs.push_back(job);
    }
    if (backwards) std::reverse(jobs.begin(), jobs.end());
    Engine::PackWriter writer;
    for (const Forge::Job& job : jobs) job.make(writer);
    const std::string path = testing::TempDir() + file;
    EXPECT_EQ(writer.Write(path), "");
    const std::string bytes = *Engine::ReadFile(path);
    std::filesystem::remove(path);
    return bytes;
  };
  const std::string once = make("once.pack", false), again = make("again.pack", true);
  EXPECT_GT(once.size(), 100000u);
  EXPECT_TRUE(once == again);
}

}  // namespace
