#pragma once
#include <optional>
#include <string>

#include "forge/Solid.h"

// Pictures of solids and sounds from the last time that the maker ran: only what has changed is made again.
namespace Forge::Cache {

void Open(const std::string& path);
void Save();  // what was asked for since then

uint64_t KeyOf(const Model& model, const Shot& shot);
std::optional<Engine::Image> Find(uint64_t key);
void Keep(uint64_t key, const Engine::Image& image);

uint64_t KeyOf(const std::string& sound);
std::optional<std::string> FindBytes(uint64_t key);
void KeepBytes(uint64_t key, const std::string& bytes);

}  // namespace Forge::Cache
