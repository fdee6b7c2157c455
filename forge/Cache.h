#pragma once
#include <optional>
#include <string>

#include "forge/Solid.h"

// Keeps rendered models and encoded sounds from one build to the next, so that only what has changed is made again. A
// key covers what is drawn and a hash of the code that draws it.
namespace Forge::Cache {

void Open(const std::string& path);
void Save();  // only what was found or stored since Open, so that the file does not grow for ever

uint64_t KeyOf(const Model& model, const Framing& framing);
std::optional<Engine::Image> Find(uint64_t key);
void Store(uint64_t key, const Engine::Image& image);

uint64_t KeyOf(const std::string& sound);
std::optional<std::string> FindBytes(uint64_t key);
void StoreBytes(uint64_t key, const std::string& bytes);

}  // namespace Forge::Cache
