#pragma once
#include <optional>
#include <string>

#include "forge/Solid.h"

// Pictures of solids from the last time that the maker ran: only what has changed is drawn again.
namespace Forge::Cache {

void Open(const std::string& path);
void Save();  // what was asked for since then

uint64_t KeyOf(const Model& model, const Shot& shot);
std::optional<Engine::Image> Find(uint64_t key);
void Keep(uint64_t key, const Engine::Image& image);

}  // namespace Forge::Cache
