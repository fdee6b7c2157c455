#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The whole file, or none when it cannot be read.
std::optional<std::string> ReadFile(const std::string& path);

// Writes a new file beside the old one, then gives it the old one's name: a reader finds the old text or the new one,
// never half of it. Missing folders are made. Returns an empty text, or what went wrong.
std::string WriteFile(const std::string& path, std::string_view text);

// Writes the file in the background, so that no frame waits for the disk; without a text it erases the file. Files
// change in the order of the calls: what the disk refuses is tried again before any later call. ReadFile, WriteFile,
// FileExists and SetAside first wait until the disk has taken, or refused, all of this.
void WriteLater(const std::string& path, std::optional<std::string> text);

bool AllWritten();  // whether the disk has taken every WriteLater; does not wait for it

// Which file the disk has refused last, and why; empty when it refused none since the last call.
std::string WriteTrouble();

bool FileExists(const std::string& path);

// Renames a damaged file within its folder, so that nothing overwrites it. Returns the new path, or an empty text when
// the file cannot be renamed.
std::string SetAside(const std::string& path);

// Where the player's data lies: $CINDERWAKE_HOME, else the desktop's folder for such things in the player's home. Ends
// in a slash.
std::string DataFolder();

// Has the letters that a display font may lack.
inline constexpr char FallbackFont[] = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

// One line to the log that players can send us (standard error).
void Warn(std::string_view message);

}  // namespace Engine
