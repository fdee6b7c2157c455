#include "sim/world/SaveData.h"

#include <charconv>
#include <cstdint>
#include <limits>
#include <nlohmann/json.hpp>
#include <tuple>

#include "sim/content/Content.h"

namespace Dravo::Sim {
namespace {

// With 32-bit floats, so that each is written short and read back exactly; and with the fields in their order.
using Json =
    nlohmann::basic_json<nlohmann::ordered_map, std::vector, std::string, bool, std::int64_t, std::uint64_t, float>;

// Far beyond what any run reaches, and far below what would overflow when runs are added up.
constexpr int Most = 1'000'000;

struct Range {
  int least = 0, most = Most;
};
// For numbers that are tested elsewhere: SaveData::Check refuses bad ones, or World::Restore corrects them. No rule
// reads the version.
constexpr Range Any{std::numeric_limits<int>::min(), std::numeric_limits<int>::max()};

template <class Owner, class Value>
struct Row {
  constexpr Row(const char* itsName, Value Owner::*itsField, Range itsRange = {})
      : name(itsName), field(itsField), range(itsRange) {}

  const char* name;
  Value Owner::*field;
  Range range;
};

constexpr std::tuple GunRows{
    Row{"id", &SavedGun::id},       Row{"mag", &SavedGun::mag},          Row{"ammo", &SavedGun::ammo},
    Row{"shots", &SavedGun::shots}, Row{"forge", &SavedGun::forge, Any},
};

// What a run's file holds, in this order. Fields that were added later stand at the end.
constexpr std::tuple Rows{
    Row{"version", &SaveData::version, Any},
    Row{"seed", &SaveData::seed},
    Row{"hero", &SaveData::hero},
    Row{"difficulty", &SaveData::difficulty, Any},
    Row{"floor", &SaveData::floor, Any},
    Row{"biomeKey", &SaveData::biomeKey},
    Row{"path", &SaveData::path},
    Row{"seen", &SaveData::seen},
    Row{"found", &SaveData::found},
    Row{"boons", &SaveData::statChanges},
    Row{"secretsFound", &SaveData::secretsFound},
    Row{"kills", &SaveData::kills},
    Row{"bossKills", &SaveData::bossKills},
    Row{"roomsVisited", &SaveData::roomsVisited},
    Row{"roomsCleared", &SaveData::roomsCleared},
    Row{"goldEarned", &SaveData::goldEarned},
    Row{"hits", &SaveData::timesHurt},
    Row{"chestsOpened", &SaveData::chestsOpened},
    Row{"shotsFired", &SaveData::shotsFired},
    Row{"shopBuys", &SaveData::shopBuys},
    Row{"shopItems", &SaveData::shopItems},
    Row{"wanted", &SaveData::wanted},
    Row{"shopRobbed", &SaveData::shopRobbed},
    Row{"time", &SaveData::time},
    Row{"pityLeg", &SaveData::pityLeg},
    Row{"pityEpic", &SaveData::pityEpic},
    Row{"pityRare", &SaveData::pityRare},
    Row{"trailLeg", &SaveData::trailLeg},
    Row{"encChance", &SaveData::encChance},
    Row{"contract", &SaveData::contract},
    Row{"tutorial", &SaveData::tutorial},
    Row{"bounty", &SaveData::bounty},
    Row{"bountyDone", &SaveData::bountyDone},
    Row{"ritesUsed", &SaveData::ritesUsed},
    Row{"hunterRaids", &SaveData::hunterRaids},
    Row{"services", &SaveData::services},
    Row{"hp", &SaveData::hp, Any},
    Row{"armor", &SaveData::armor},
    Row{"keys", &SaveData::keys},
    Row{"dynamite", &SaveData::dynamite},
    Row{"gold", &SaveData::gold},
    Row{"cur", &SaveData::cur, Any},
    Row{"utilCharge", &SaveData::utilCharge},
    Row{"goldCounter", &SaveData::goldCounter},
    Row{"hatKills", &SaveData::hatKills},
    Row{"rangerKills", &SaveData::rangerKills},
    Row{"stChristopherUsed", &SaveData::medalUsed},
    Row{"locketUsed", &SaveData::locketUsed},
    Row{"medalBase", &SaveData::medalBase, {-Most, 0}},
    Row{"posseRooms", &SaveData::starRiderRooms},
    Row{"utility", &SaveData::utility},
    Row{"relics", &SaveData::relics},
    Row{"guns", &SaveData::guns},

    Row{"bargain", &SaveData::bargain},
    Row{"cheated", &SaveData::cheated},
    Row{"killStreak", &SaveData::killStreak},
    Row{"apronStacks", &SaveData::apronStacks},
    Row{"lastBulletBuff", &SaveData::lastBulletBuff},
    Row{"rollBuff", &SaveData::rollBuff},
    Row{"reloadCritReady", &SaveData::reloadCritReady},
    Row{"powderReady", &SaveData::powderReady},
    Row{"quietReady", &SaveData::quietReady},
    Row{"cards", &SaveData::cards, {0, 51}},
};

// The number of fields of a record: the most values that it can be initialised with.
struct Anything {
  template <class T>
  operator T() const;
};
template <class T, class... Found>
constexpr size_t FieldsOf() {
  if constexpr (requires { T{Found{}..., Anything{}}; }) {
    return FieldsOf<T, Found..., Anything>();
  } else {
    return sizeof...(Found);
  }
}
static_assert(std::tuple_size_v<decltype(GunRows)> == FieldsOf<SavedGun>(), "a field of SavedGun has no row");
static_assert(std::tuple_size_v<decltype(Rows)> == FieldsOf<KeptRun>() + FieldsOf<KeptKit>() + FieldsOf<KeptBuffs>() +
                                                       FieldsOf<SaveData>() - 3,  // without its three bases
              "a field of a saved ride has no row");

template <class List, class Each>
void EachRow(const List& rows, Each each) {
  std::apply([&](const auto&... row) { (each(row), ...); }, rows);
}

template <class Value>
Json Write(const Value& value) {
  return value;
}
Json Write(const std::vector<SavedGun>& guns) {
  Json list = Json::array();
  for (const SavedGun& gun : guns) {
    Json one = Json::object();
    EachRow(GunRows, [&](const auto& row) { one[row.name] = gun.*row.field; });
    list.push_back(std::move(one));
  }
  return list;
}

[[noreturn]] void Wrong(const std::string& name, const std::string& what) {
  throw BadSave("\"" + name + "\" is not " + what + ".");
}

void Read(const Json& json, const std::string& name, std::string& value) {
  if (!json.is_string() && !json.is_null()) Wrong(name, "a text");
  value = json.is_null() ? "" : json.get<std::string>();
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
  EachRow(GunRows, [&](const auto& row) {
    if (json.contains(row.name)) Read(json[row.name], name + "." + row.name, gun.*row.field);
  });
}
void Read(const Json& json, const std::string& name, StatChange& change) {
  int number = 0;
  Read(json, name, number);
  change = StatChange(number);
}
template <class Value>
void Read(const Json& json, const std::string& name, std::vector<Value>& values) {
  if (!json.is_array()) Wrong(name, "a list");
  values.clear();
  for (const Json& one : json) Read(one, name, values.emplace_back());
}
void Read(const Json& json, const std::string& name, NameSet& values) {
  Names list;
  Read(json, name, list);
  values = NameSet(list.begin(), list.end());
}

template <class Value>
void KeepWithin(Value&, const Range&) {}  // no number
void KeepWithin(int& value, const Range& range) {
  value = Clamp(value, range.least, range.most);
}
void KeepWithin(float& value, const Range& range) {
  value = Clamp(value, float(range.least), float(range.most));
}
void KeepWithin(SavedGun& gun, const Range&) {
  EachRow(GunRows, [&](const auto& row) { KeepWithin(gun.*row.field, row.range); });
}
template <class Value>
void KeepWithin(std::vector<Value>& list, const Range& range) {
  for (Value& one : list) KeepWithin(one, range);
}

void MustExist(bool known, const char* what, const std::string& id) {
  if (!known) throw BadSave("There is no " + std::string(what) + " called \"" + id + "\".");
}

}  // namespace

// World::Restore corrects the rest.
void SaveData::Check() const {
  uint64_t number = 0;
  const char* end = seed.data() + seed.size();
  const auto [stop, error] = std::from_chars(seed.data(), end, number);
  if (error != std::errc{} || stop != end) throw BadSave("The seed \"" + seed + "\" is not a number.");
  if (floor < 0 || floor > Content::Stages) throw BadSave("There is no floor " + std::to_string(floor) + ".");
  MustExist(utility.empty() || Content::FindUtility(utility), "active item", utility);
  for (const std::string& relic : relics) MustExist(Content::FindRelic(relic), "relic", relic);
  for (const SavedGun& gun : guns) MustExist(Content::FindWeapon(gun.id), "weapon", gun.id);
}

std::string SaveData::ToJson() const {
  Json json = Json::object();
  EachRow(Rows, [&](const auto& row) { json[row.name] = Write(this->*row.field); });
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
  EachRow(Rows, [&](const auto& row) {
    if (json.contains(row.name)) Read(json[row.name], row.name, save.*row.field);
    KeepWithin(save.*row.field, row.range);
  });
  save.Check();
  return save;
}

}  // namespace Dravo::Sim
