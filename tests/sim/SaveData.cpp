#include <gtest/gtest.h>
#include <clocale>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <nlohmann/json.hpp>
#include <regex>

#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Gauge.h"
#include "sim/content/PropDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/RunState.h"
#include "sim/world/SaveData.h"
#include "sim/world/World.h"
#include "tests/sim/Resources.h"

using namespace Dravo::Sim;

namespace {

SaveData FullSave() {
  SaveData save;
  save.seed = "18446744073709551615";
  save.hero = "jim";
  save.difficulty = 2;
  save.floor = 3;
  save.biomeKey = "bayou";
  save.path = {"desert", "mine", "canyon"};
  save.seen = {"twins", "horn"};
  save.found = {"El Escorpión's Twins", "a \"quoted\" name\n"};
  save.statChanges = {StatChange::HeartLoss, StatChange::Heart, StatChange::HeartLoss};
  save.kills = 1'000'000;
  save.medalBase = -6;
  save.shopRobbed = save.bountyDone = true;
  save.time = 1234.5678f;
  save.pityLeg = 0.1f;
  save.encChance = std::numeric_limits<float>::denorm_min();
  save.trailLeg = 999'999.9f;
  save.bounty = "boss_gator";
  save.services = {"c_rites"};
  save.utility = "smoke";
  save.relics = {"poncho_wool", "flawless_eye", "flawless_eye"};
  save.guns = {{"st_pepper", 3, 0, 41, 1.25f}, {"twins", 8, 90, 0, 1.f / 3}};
  return save;
}

// A bare machine speaks no language but C: the test makes its own.
void Speak(const std::string& language) {
  const std::string folder = std::filesystem::temp_directory_path() / "cinderwake-locales";
  std::filesystem::create_directories(folder);
  const std::string make = "localedef -i " + language + " -f UTF-8 " + folder + "/" + language + ".UTF-8";
  if (!std::filesystem::exists(folder + "/" + language + ".UTF-8")) {
    ASSERT_EQ(std::system(make.c_str()), 0);
  }
  setenv("LOCPATH", folder.c_str(), 1);
  ASSERT_NE(std::setlocale(LC_ALL, (language + ".UTF-8").c_str()), nullptr);
}

std::string Complaint(const std::string& json) {
  try {
    SaveData::FromJson(json);
  } catch (const BadSave& bad) {
    return bad.what();
  }
  return "none";
}

}  // namespace

TEST(SaveData, SurvivesTheFileInEveryLanguage) {
  const SaveData save = FullSave();
  const std::string text = save.ToJson();
  const std::string rating = Content::Weapon("hangingjudge").Stats() + Gauge::Effects(Content::Weapon("hangingjudge"));
  for (const char* language : {"tr_TR", "de_DE"}) {
    Speak(language);
    EXPECT_EQ(save.ToJson(), text) << language;
    EXPECT_EQ(SaveData::FromJson(text), save) << language;
    BuildContent();
    EXPECT_EQ(Content::Enemy("militia").skin, "CH:ENMILITIA") << language;
    EXPECT_EQ(Content::Prop("fence")->half, (Vec2{0.5f, 0.12f})) << language;
    const WeaponDef& judge = Content::Weapon("hangingjudge");
    EXPECT_EQ(judge.Stats() + Gauge::Effects(judge), rating) << language;
    std::setlocale(LC_ALL, "C");
  }
}

TEST(SaveData, WritesEveryFieldInOrder) {
  SaveData save;
  save.guns = {{}};
  EXPECT_EQ(save.ToJson(),
            R"({"version":1,"seed":"","hero":"","difficulty":1,"floor":0,"biomeKey":"","path":[],"seen":[],"found":[],)"
            R"("boons":[],"secretsFound":0,"kills":0,"bossKills":0,"roomsVisited":0,"roomsCleared":0,"goldEarned":0,)"
            R"("hits":0,"chestsOpened":0,"shotsFired":0,"shopBuys":0,"shopItems":0,"wanted":0,"shopRobbed":false,)"
            R"("time":0.0,"pityLeg":0.0,"pityEpic":0.0,"pityRare":0.0,"trailLeg":0.0,"encChance":10.0,)"
            R"("contract":false,"tutorial":false,"bounty":"","bountyDone":false,"ritesUsed":false,"hunterRaids":0,)"
            R"("services":[],"hp":0,"armor":0,"keys":0,"dynamite":0,"gold":0,"cur":0,"utilCharge":0,"goldCounter":0,)"
            R"("hatKills":0,"rangerKills":0,"stChristopherUsed":false,"locketUsed":false,"medalBase":0,"posseRooms":0,)"
            R"("utility":"","relics":[],"guns":[{"id":"","mag":0,"ammo":0,"shots":0,"forge":1.0}],)"
            R"("bargain":false,"cheated":false,"killStreak":0,"apronStacks":0,"lastBulletBuff":false,"rollBuff":false,)"
            R"("reloadCritReady":false,"powderReady":false,"quietReady":false,"cards":[]})");
}

TEST(SaveData, ADamagedFileGivesASentenceAndNoRun) {
  const std::string text = FullSave().ToJson();
  for (size_t length = 0; length < text.size(); ++length) {
    EXPECT_NE(Complaint(text.substr(0, length)), "none") << length;
  }
  const struct {
    const char *json, *complaint;
  } cases[]{
      {R"([])", "The text holds no run."},
      {R"({"seed":"1","time":1e99})", "The text holds a number that is too large."},
      {R"({"hero":"jim"})", "The seed \"\" is not a number."},
      {R"({"seed":"-1"})", "The seed \"-1\" is not a number."},
      {R"({"seed":"18446744073709551616"})", "The seed \"18446744073709551616\" is not a number."},
      {R"({"seed":1})", "\"seed\" is not a text."},
      {R"({"seed":"1","kills":"7"})", "\"kills\" is not a whole number."},
      {R"({"seed":"1","kills":2147483648})", "\"kills\" is not a whole number."},
      {R"({"seed":"1","kills":18446744073709551615})", "\"kills\" is not a whole number."},
      {R"({"seed":"1","contract":0})", "\"contract\" is not true or false."},
      {R"({"seed":"1","boons":[0,null]})", "\"boons\" is not a whole number."},
      {R"({"seed":"1","guns":[{"id":"twins","mag":true}]})", "\"guns.mag\" is not a whole number."},
      {R"({"seed":"1","floor":6})", "There is no floor 6."},
      {R"({"seed":"1","floor":-1})", "There is no floor -1."},
      {R"({"seed":"1","utility":"raygun"})", "There is no active item called \"raygun\"."},
      {R"({"seed":"1","relics":["twins"]})", "There is no relic called \"twins\"."},
      {R"({"seed":"1","guns":[{}]})", "There is no weapon called \"\"."},
  };
  for (const auto& one : cases) EXPECT_EQ(Complaint(one.json), one.complaint) << one.json;
}

// One more coin, and the purse would be empty. Only what the world clamps by itself may be anything.
TEST(SaveData, ANumberThatNoRideReachesIsCutDown) {
  const NameSet anything{"version", "difficulty", "hp", "cur"};
  SaveData save;
  save.seed = "1";
  save.guns = {{"twins"}};
  const std::string text = save.ToJson();
  const std::regex whole("\"([a-zA-Z]+)\":[01][,}]"), huge("[0-9]{8}");
  int fields = 0;
  for (std::sregex_iterator field(text.begin(), text.end(), whole), end; field != end; ++field) {
    if (field->str(1) == "floor") continue;
    ++fields;
    for (const std::string absurd : {"2147483647", "-2147483648"}) {
      std::string spoiled = text;
      spoiled.replace(size_t(field->position(1) + field->length(1)) + 2, 1, absurd);
      const std::string read = SaveData::FromJson(spoiled).ToJson();
      EXPECT_EQ(std::regex_search(read, huge), anything.contains(field->str(1))) << spoiled;
    }
  }
  EXPECT_EQ(fields, 32);
  EXPECT_EQ(SaveData::FromJson(R"({"seed":"1","cards":[52,-1]})").cards, (std::vector{51, 0}));
}

TEST(SaveData, KeepsTheDefaultsOfWhatAFileDoesNotTell) {
  const SaveData save = SaveData::FromJson(R"({"seed":"7","hero":"nobody","newer":[1]})");
  EXPECT_EQ(save.seed, "7");
  EXPECT_EQ(save.difficulty, 1);
  EXPECT_EQ(save.encChance, 10);
  EXPECT_TRUE(save.utility.empty());
}

// As two older games wrote it: one knew nothing of streaks and cards, one counted kills toward a stick of dynamite.
TEST(SaveData, AnOlderRideGoesOn) {
  const std::string first =
      R"({"version":1,"seed":"77","hero":"jim","difficulty":2,"floor":3,"biomeKey":"bayou","path":["desert","mine",)"
      R"("canyon"],"seen":["twins"],"found":["Twins"],"boons":[5],"secretsFound":1,"kills":80,"bossKills":3,)"
      R"("roomsVisited":31,"roomsCleared":19,"goldEarned":410,"hits":9,"chestsOpened":7,"shotsFired":812,)"
      R"("shopBuys":2,"shopItems":1,"wanted":1,"shopRobbed":true,"time":1234.5,"pityLeg":2.0,"pityEpic":5.0,)"
      R"("pityRare":15.0,"trailLeg":10.0,"encChance":20.0,"contract":false,"tutorial":false,"bounty":"boss_gator",)"
      R"("bountyDone":false,"ritesUsed":true,"hunterRaids":1,"services":["c_rites"],"hp":3,"armor":1,"keys":2,)"
      R"("dynamite":4,"gold":56,"cur":0,"utilCharge":1,"goldCounter":33,"hatKills":12,"rangerKills":5,)"
      R"("stChristopherUsed":true,"locketUsed":true,"medalBase":-6,"posseRooms":2,"utility":"smoke",)"
      R"("relics":["poncho_wool"],"guns":[{"id":"twins","mag":3,"ammo":21,"shots":41,"forge":1.25}])";
  const std::string second = first + R"(,"killStreak":4,"cards":[51,0],"bargain":true,"cheated":true)";
  for (const std::string& text : {first + "}", second + R"(,"dynaCount":5})"}) {
    auto was = nlohmann::json::parse(text);
    was.erase("dynaCount");
    const auto w = World::Load(SaveData::FromJson(text));
    EXPECT_EQ(w->run.statChanges, std::vector{StatChange::Luck});
    const auto now = nlohmann::json::parse(w->floorSave->ToJson());
    for (const auto& [name, value] : was.items()) EXPECT_EQ(now.value(name, nlohmann::json()), value) << name;
  }
}

TEST(RunState, AScoreCountsTheWholeRide) {
  RunState run(1);
  run.kills = 12;
  run.bossKills = 1;
  run.floor = 2;
  run.goldEarned = 340;
  run.roomsCleared = 15;
  run.chestsOpened = 4;
  EXPECT_EQ(run.Score(), 3535);
  run.victory = true;
  run.time = 3599.5f;  // less than a second early counts for nothing
  EXPECT_EQ(run.Score(), 8535);
  run.time = 9000;
  EXPECT_EQ(run.Score(), 8535);
  run.time = 3500;
  EXPECT_EQ(run.Score(), 8735);
  EXPECT_EQ(RunState::SeedText(255), "000000FF");
  EXPECT_EQ(RunState::SeedText(0x123456789ABu), "123456789AB");
}
