#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Settings and progress by key, kept between sessions. They live in memory and reach the disk with FlushStore, which
// also runs when the program ends. A value stored as another type reads as the fallback.

int Stored(std::string_view key, int fallback);
float Stored(std::string_view key, float fallback);
std::string Stored(std::string_view key, const std::string& fallback);

void Store(std::string_view key, int value);
void Store(std::string_view key, float value);
void Store(std::string_view key, const std::string& value);

bool IsStored(std::string_view key);
void Forget(std::string_view key);

// Writes what has changed, in the background.
void FlushStore();

}  // namespace Engine
