/*
 * Holds settings and progress in one map that is filled from a JSON file at the first access and
 * then serves reads and writes from memory. Set and Forget mark the map as changed, and FlushStore
 * hands the whole of it to a background write when that mark is up. LockStore takes a lock on the
 * data folder, which CloseStore gives back after the last write has finished.
 */
#include "engine/Store.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <climits>
#include <cmath>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>
#include <variant>

#include "engine/Files.h"
#include "engine/Subsystems.h"

namespace Engine {

using Value = std::variant<int, float, std::string>;

namespace {

struct StoredValues {
  std::map<std::string, Value, std::less<>> values;
  bool loaded = false, changed = false;
  int lockedFolder = -1;
};
StoredValues store;

std::string Path() {
  return DataFolder() + "store.json";
}

// Adds to the map and clears nothing, so Salvage can call it line by line. Values other than
// strings and numbers are skipped; false means that the text is no JSON object.
bool Read(const std::string& text) {
  const nlohmann::json all = nlohmann::json::parse(text, nullptr, false);
  if (!all.is_object()) return false;
  for (const auto& [key, value] : all.items()) {
    if (value.is_string()) store.values[key] = value.get<std::string>();
    // Compared as a double before it is narrowed, so 3000000000 is dropped and does not wrap
    // around.
    if (value.is_number_integer() && std::abs(value.get<double>()) <= INT_MAX) store.values[key] = value.get<int>();
    if (value.is_number_float()) store.values[key] = value.get<float>();
  }
  return true;
}

// A damaged file still has whole lines, and each holds one value.
void Salvage(const std::string& text) {
  // A line such as "volume": 0.5, loses its comma and gets braces, which makes it an object of its
  // own. Lines that still do not parse add nothing.
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    if (line.ends_with(',')) line.pop_back();
    Read("{" + line + "}");
  }
}

// Marked as loaded before the file is read, so a failed read is not repeated.
std::map<std::string, Value, std::less<>>& Values() {
  if (store.loaded) return store.values;
  store.loaded = true;
  const std::string path = Path();
  const std::optional<std::string> text = ReadFile(path);
  if (!text && !FileExists(path)) return store.values;  // nothing has been stored yet
  if (text && Read(*text)) return store.values;
  // The player may still get something out of the file, so it is moved and not overwritten.
  const std::string aside = SetAside(path);
  if (text) Salvage(*text);
  // Puts what was rescued into a new file at the next flush.
  store.changed = !store.values.empty();
  Warn("The stored settings and progress are damaged. They were moved to " + aside +
       "; the game goes on with what could be read.");
  return store.values;
}

template <class T>
T Get(std::string_view key, T fallback) {
  const auto found = Values().find(key);
  const T* value = found == Values().end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}

void Set(std::string_view key, Value value) {
  auto& values = Values();
  const auto found = values.find(key);
  // The comparison includes the type: an int 1 replaces a float 1, while an equal value causes no
  // write.
  if (found != values.end() && found->second == value) return;
  values.insert_or_assign(std::string(key), std::move(value));
  store.changed = true;
}

}  // namespace

int Stored(std::string_view key, int fallback) {
  return Get(key, fallback);
}
float Stored(std::string_view key, float fallback) {
  return Get(key, fallback);
}
std::string Stored(std::string_view key, const std::string& fallback) {
  return Get(key, fallback);
}
void Store(std::string_view key, int value) {
  Set(key, value);
}
void Store(std::string_view key, float value) {
  Set(key, value);
}
void Store(std::string_view key, const std::string& value) {
  Set(key, value);
}

bool IsStored(std::string_view key) {
  return Values().contains(key);
}

void Forget(std::string_view key) {
  const auto found = Values().find(key);
  if (found == Values().end()) return;
  Values().erase(found);
  store.changed = true;
}

void FlushStore() {
  if (!store.changed) return;
  store.changed = false;
  nlohmann::json all = nlohmann::json::object();
  for (const auto& entry : store.values) {
    std::visit([&](const auto& value) { all[entry.first] = value; }, entry.second);
  }
  // The indent puts each value on its own line, which Salvage relies on. Broken UTF-8 is replaced,
  // as dump would otherwise throw.
  WriteLater(Path(), all.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
}

// The system lets go of the lock when a program ends, however it ends. A folder that cannot be opened takes no progress
// either, so none can be lost there.
bool LockStore() {
  std::error_code ignored;
  std::filesystem::create_directories(DataFolder(), ignored);
  store.lockedFolder = open(DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  return store.lockedFolder < 0 || flock(store.lockedFolder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

void CloseStore() {
  FlushStore();
  // The lock is held until the writes are done, or another program could start on the old file.
  FinishWrites();
  if (store.lockedFolder >= 0) close(store.lockedFolder);
  store = {};
}

}  // namespace Engine
