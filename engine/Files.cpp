#include "engine/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace Engine {

namespace fs = std::filesystem;

std::optional<std::string> ReadFile(const std::string& path) {
  FILE* file = std::fopen(path.c_str(), "rb");
  if (!file) return {};
  std::string text;
  char part[65536];
  size_t got;
  while ((got = std::fread(part, 1, sizeof part, file)) > 0) text.append(part, got);
  const bool failed = std::ferror(file);
  std::fclose(file);
  if (failed) return {};
  return text;
}

static std::string Failure(const std::string& path, int code) {
  return path + ": " + std::strerror(code);
}

std::string WriteFile(const std::string& path, std::string_view text) {
  const fs::path folder = fs::path(path).parent_path();
  std::error_code error;
  if (!folder.empty()) fs::create_directories(folder, error);
  const std::string beside = path + ".new";
  const int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return Failure(beside, errno);
  int code = 0;
  while (!text.empty() && !code) {
    const ssize_t wrote = write(file, text.data(), text.size());
    if (wrote >= 0) {
      text.remove_prefix(size_t(wrote));
    } else if (errno != EINTR) {
      code = errno;
    }
  }
  if (!code && fsync(file) != 0) code = errno;
  if (close(file) != 0 && !code) code = errno;
  if (!code && std::rename(beside.c_str(), path.c_str()) != 0) code = errno;
  if (!code) return {};
  unlink(beside.c_str());
  return Failure(path, code);
}

bool FileExists(const std::string& path) {
  struct stat facts;
  return stat(path.c_str(), &facts) == 0 && S_ISREG(facts.st_mode);
}

bool EraseFile(const std::string& path) {
  return unlink(path.c_str()) == 0 || errno == ENOENT;
}

std::string DataFolder() {
  const auto set = [](const char* name) {
    const char* value = std::getenv(name);
    return std::string(value ? value : "");
  };
  std::string folder = set("CINDERWAKE_HOME");
  if (folder.empty()) {
    // A relative path here is to be ignored, by the desktop's own rules.
    folder = set("XDG_DATA_HOME");
    if (folder.empty() || folder[0] != '/') folder = set("HOME") + "/.local/share";
    folder += "/cinderwake";
  }
  return folder.back() == '/' ? folder : folder + "/";
}

void Warn(std::string_view message) {
  std::fprintf(stderr, "%.*s\n", int(message.size()), message.data());
}

}  // namespace Engine
