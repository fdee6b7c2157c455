#include "sim/world/SaveData.h"

#include <charconv>
#include <cstdint>
#include <limits>
#include <nlohmann/json.hpp>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/world/RunState.h"

namespace Dravo::Sim {
namespace {

// With 32-bit floats, so that each is written short and read back exactly; and with the fields in their order.
using Json =
    nlohmann::basic_json<nlohmann::ordered_map, std::vector, std::string, bool, std::int64_t, std::uint64_t, float>;

// The one list of what a run file holds, for writing and for reading.
template <class Gun, class Each>
void EachGunField(Gun& gun, Each each) {
  each("id", gun.id);
  each("mag", gun.mag);
  each("ammo", gun.ammo);
  each("shots", gun.shots);
  each("forge", gun.forge);
}

template <class Save, class Each>
void EachField(Save& save, Each each) {
  each("version", save.version);
  each("seed", save.seed);
  each("hero", save.hero);
  each("difficulty", save.difficulty);
  each("floor", save.floor);
  each("biomeKey", save.biomeKey);
  each("path", save.path);
  each("seen", save.seen);
  each("found", save.found);
  each("boons", save.boons);
  each("secretsFound", save.secretsFound);
  each("kills", save.kills);
  each("bossKills", save.bossKills);
  each("roomsVisited", save.roomsVisited);
  each("roomsCleared", save.roomsCleared);
  each("goldEarned", save.goldEarned);
  each("hits", save.hits);
  each("chestsOpened", save.chestsOpened);
  each("shotsFired", save.shotsFired);
  each("shopBuys", save.shopBuys);
  each("shopItems", save.shopItems);
  each("wanted", save.wanted);
  each("shopRobbed", save.shopRobbed);
  each("time", save.time);
  each("pityLeg", save.pityLeg);
  each("pityEpic", save.pityEpic);
  each("pityRare", save.pityRare);
  each("trailLeg", save.trailLeg);
  each("encChance", save.encChance);
  each("contract", save.contract);
  each("tutorial", save.tutorial);
  each("bounty", save.bounty);
  each("bountyDone", save.bountyDone);
  each("ritesUsed", save.ritesUsed);
  each("hunterRaids", save.hunterRaids);
  each("services", save.services);
  each("hp", save.hp);
  each("armor", save.armor);
  each("keys", save.keys);
  each("dynamite", save.dynamite);
  each("gold", save.gold);
  each("cur", save.cur);
  each("utilCharge", save.utilCharge);
  EachKeptBoon(save.kept, each);
  each("utility", save.utility);
  each("relics", save.relics);
  each("guns", save.guns);
  each("bargain", save.bargain);
  each("cheated", save.cheated);
}

template <class Value>
Json Write(const Value& value) {
  return value;
}
Json Write(const std::vector<SavedGun>& guns) {
  Json list = Json::array();
  for (const SavedGun& gun : guns) {
    Json one = Json::object();
    EachGunField(gun, [&](const char* name, const auto& value) { one[name] = value; });
    list.push_back(std::move(one));
  }
  return list;
}

[[noreturn]] void Wrong(const std::string& name, const std::string& what) {
  throw BadSave("\"" + name + "\" is not " + what + ".");
}

void Read(const Json& json, const std::string& name, std::string& value) {
  if (!json.is_string()) Wrong(name, "a text");
  value = json.get<std::string>();
}
void Read(const Json& json, const std::string& name, bool& value) {
  if (!json.is_boolean()) Wrong(name, "true or false");
  value = json.get<bool>();
}
void Read(const Json& json, const std::string& name, float& value) {
  if (!json.is_number()) Wrong(name, "a number");
  value = json.get<float>();
}
void Read(const Json& json, const std::string& name, int& value) {
  using Limits = std::numeric_limits<int>;
  const bool fits = json.is_number_integer() && (!json.is_number_unsigned() || json.get<uint64_t>() <= Limits::max()) &&
                    json.get<int64_t>() >= Limits::min() && json.get<int64_t>() <= Limits::max();
  if (!fits) Wrong(name, "a whole number");
  value = json.get<int>();
}
void Read(const Json& json, const std::string& name, SavedGun& gun) {
  if (!json.is_object()) Wrong(name, "a gun");
  EachGunField(gun, [&](const char* field, auto& value) {
    if (json.contains(field)) Read(json[field], name + "." + field, value);
  });
}
template <class Value>
void Read(const Json& json, const std::string& name, std::vector<Value>& values) {
  if (!json.is_array()) Wrong(name, "a list");
  values.clear();
  for (const Json& one : json) Read(one, name, values.emplace_back());
}

// Far beyond what any ride reaches, and far below what would overflow when rides are added up.
constexpr int Most = 1'000'000;

template <class Value>
void MustBeReal(const std::string&, const Value&) {}  // neither a number nor a list of them

void MustBeReal(const std::string& name, int value) {
  const int least = name == "medalBase" ? -Most : 0;
  if (value < least || value > Most) Wrong(name, "a number that a ride could reach");
}
void MustBeReal(const std::string& name, float value) {
  if (!(value >= 0 && value <= float(Most))) Wrong(name, "a number that a ride could reach");
}
void MustBeReal(const std::string& name, const std::vector<int>& list) {
  const int most = name == "cards" ? 51 : int(StatBoon::HeartLoss);
  for (const int one : list) {
    if (one < 0 || one > most) Wrong(name, "a list of " + name);
  }
}
void MustBeReal(const std::string& name, const std::vector<SavedGun>& guns) {
  for (const SavedGun& gun : guns) {
    EachGunField(gun, [&](const char* field, const auto& value) { MustBeReal(name + "." + field, value); });
  }
}

void MustExist(bool known, const char* what, const std::string& id) {
  if (!known) throw BadSave("There is no " + std::string(what) + " called \"" + id + "\".");
}

}  // namespace

// The rest the world puts right by itself.
void SaveData::Check() const {
  uint64_t number = 0;
  const char* end = seed.data() + seed.size();
  const auto [stop, error] = std::from_chars(seed.data(), end, number);
  if (error != std::errc{} || stop != end) throw BadSave("The seed \"" + seed + "\" is not a number.");
  if (floor < 0 || floor > Content::Stages) throw BadSave("There is no floor " + std::to_string(floor) + ".");
  EachField(*this, [](const char* name, const auto& value) { MustBeReal(name, value); });
  MustExist(biomeKey.empty() || Content::BiomeByKey(biomeKey).key == biomeKey, "stop", biomeKey);
  MustExist(bounty.empty() || Content::FindEnemy(bounty), "boss", bounty);
  MustExist(utility.empty() || Content::FindUtility(utility), "active item", utility);
  for (const std::string& relic : relics) MustExist(Content::FindRelic(relic), "relic", relic);
  for (const SavedGun& gun : guns) MustExist(Content::FindWeapon(gun.id), "weapon", gun.id);
}

std::string SaveData::ToJson() const {
  Json json = Json::object();
  EachField(*this, [&](const char* name, const auto& value) { json[name] = Write(value); });
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

SaveData SaveData::FromJson(std::string_view text) {
  Json json;
  try {
    json = Json::parse(text);
  } catch (const Json::parse_error& error) {
    throw BadSave("The text is cut off or damaged at character " + std::to_string(error.byte) + ".");
  } catch (const Json::exception&) {
    throw BadSave("The text holds a number that is too large.");
  }
  if (!json.is_object()) throw BadSave("The text holds no run.");
  SaveData save;
  EachField(save, [&](const char* name, auto& value) {
    if (json.contains(name)) Read(json[name], name, value);
  });
  save.Check();
  return save;
}

}  // namespace Dravo::Sim
