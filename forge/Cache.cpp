#include "forge/Cache.h"

#include <zstd.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <mutex>
#include <sstream>
#include <unordered_map>

namespace Forge::Cache {

namespace {

// A picture as it is stored: its size, its colours, and the number of one of them for each pixel.
using Packed = std::string;

std::mutex guard;
std::string file;
std::unordered_map<uint64_t, Packed> old, fresh;

struct Hash {
  uint64_t value = 1469598103934665603u;
  template <class T>
  void Add(const T& v) {
    unsigned char bytes[sizeof(T)];
    std::memcpy(bytes, &v, sizeof(T));
    for (const unsigned char b : bytes) value = (value ^ b) * 1099511628211u;
  }
  void Add(const V3& v) {
    Add(v.x);
    Add(v.y);
    Add(v.z);
  }
};

template <class T>
void Write(std::string& to, const T& v) {
  to.append(reinterpret_cast<const char*>(&v), sizeof v);
}
template <class T>
bool Read(std::string_view& from, T& v) {
  if (from.size() < sizeof v) return false;
  std::memcpy(&v, from.data(), sizeof v);
  from.remove_prefix(sizeof v);
  return true;
}

Packed Pack(const Engine::Image& image) {
  std::vector<Engine::Rgba> colours;
  std::string cells;
  for (const Engine::Rgba c : image.px) {
    auto it = std::find(colours.begin(), colours.end(), c);
    if (it == colours.end()) it = colours.insert(it, c);
    cells.push_back(char(it - colours.begin()));
  }
  if (colours.size() > 255) return {};
  Packed packed;
  Write(packed, uint16_t(image.w));
  Write(packed, uint16_t(image.h));
  Write(packed, uint16_t(colours.size()));
  for (const Engine::Rgba c : colours) Write(packed, c);
  return packed + cells;
}

std::optional<Engine::Image> Unpack(std::string_view packed) {
  uint16_t w = 0, h = 0, count = 0;
  if (!Read(packed, w) || !Read(packed, h) || !Read(packed, count)) return {};
  std::vector<Engine::Rgba> colours(count);
  for (Engine::Rgba& c : colours) {
    if (!Read(packed, c)) return {};
  }
  Engine::Image image(w, h);
  if (packed.size() != image.px.size()) return {};
  for (size_t i = 0; i < packed.size(); i++) {
    if (uint8_t(packed[i]) >= count) return {};
    image.px[i] = colours[uint8_t(packed[i])];
  }
  return image;
}

}  // namespace

uint64_t KeyOf(const Model& model, const Shot& shot) {
  Hash hash;
  hash.Add(uint64_t(LOOK_OF_SOLIDS));  // changes with the code that draws them
  for (const Solid& s : model.p) {
    hash.Add(s.kind);
    hash.Add(s.a);
    hash.Add(s.b);
    hash.Add(s.r1);
    hash.Add(s.r2);
    hash.Add(s.mat);
    hash.Add(s.e);
    hash.Add(s.pat);
    hash.Add(s.mat2);
    hash.Add(s.per);
    hash.Add(s.yaw);
  }
  for (const int n : {shot.w, shot.h, shot.foot}) hash.Add(n);
  for (const V3& v : {shot.stand.x, shot.stand.y, shot.stand.z, shot.stand.at}) hash.Add(v);
  return hash.value;
}

uint64_t KeyOf(const std::string& sound) {
  Hash hash;
  hash.Add(uint64_t(VOICE_OF_SOUNDS));
  for (const char c : sound) hash.Add(c);
  return hash.value;
}

std::optional<std::string> FindBytes(uint64_t key) {
  const std::lock_guard lock(guard);
  const auto it = old.find(key);
  if (it == old.end()) return {};
  fresh[key] = it->second;
  return it->second;
}

void KeepBytes(uint64_t key, const std::string& bytes) {
  const std::lock_guard lock(guard);
  if (!file.empty()) fresh[key] = bytes;
}

std::optional<Engine::Image> Find(uint64_t key) {
  const std::optional<std::string> packed = FindBytes(key);
  return packed ? Unpack(*packed) : std::nullopt;
}

void Keep(uint64_t key, const Engine::Image& image) {
  const Packed packed = Pack(image);
  if (!packed.empty()) KeepBytes(key, packed);
}

// A file that cannot be read is as good as none.
void Open(const std::string& path) {
  file = path;
  std::ifstream in(path, std::ios::binary);
  std::stringstream bytes;
  bytes << in.rdbuf();
  const std::string squeezed = bytes.str();
  const unsigned long long size = ZSTD_getFrameContentSize(squeezed.data(), squeezed.size());
  if (size == ZSTD_CONTENTSIZE_ERROR || size == ZSTD_CONTENTSIZE_UNKNOWN || size > (1u << 30)) return;
  std::string plain(size, 0);
  if (ZSTD_decompress(plain.data(), plain.size(), squeezed.data(), squeezed.size()) != size) return;
  std::string_view left = plain;
  uint64_t key = 0;
  uint32_t length = 0;
  while (Read(left, key) && Read(left, length) && left.size() >= length) {
    old.emplace(key, left.substr(0, length));
    left.remove_prefix(length);
  }
}

void Save() {
  std::string plain;
  for (const auto& [key, packed] : fresh) {
    Write(plain, key);
    Write(plain, uint32_t(packed.size()));
    plain += packed;
  }
  std::string squeezed(ZSTD_compressBound(plain.size()), 0);
  const size_t size = ZSTD_compress(squeezed.data(), squeezed.size(), plain.data(), plain.size(), 1);
  if (ZSTD_isError(size)) return;
  std::ofstream(file, std::ios::binary).write(squeezed.data(), std::streamsize(size));
}

}  // namespace Forge::Cache
