#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The whole file, or none when it cannot be read.
std::optional<std::string> ReadFile(const std::string& path);

// Writes beside the file, flushes and renames: a reader finds the old text or the new one, never half of it. Folders on
// the way are made. Returns an empty text, or what went wrong.
std::string WriteFile(const std::string& path, std::string_view text);

// The same without a frame that waits for the disk, or erases the file when there is no text. Everything happens in the
// order of the calls: what the disk refuses is tried again before anything that came later. The other functions here
// see files as if all that was done.
void WriteLater(const std::string& path, std::optional<std::string> text);

bool AllWritten();  // does not wait

// What the disk refused since the last question; empty when all went well.
std::string WriteTrouble();

bool FileExists(const std::string& path);

// Gives a file that cannot be used a name of its own beside the old one, so that nothing overwrites it. Returns that
// name, or none when it stays.
std::string SetAside(const std::string& path);

// Where the player's data lies: $CINDERWAKE_HOME, else the desktop's folder for such things in the player's home. Ends
// in a slash.
std::string DataFolder();

// Has the letters that a display font may lack.
inline constexpr char FallbackFont[] = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

// One line to the log that players can send us (standard error).
void Warn(std::string_view message);

}  // namespace Engine
