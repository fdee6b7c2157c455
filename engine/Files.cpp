/*
 * Reads, writes and erases whole files and finds the folder for stored data. Saves can be queued:
 * one background thread takes the jobs in order, while reading, testing for a file and direct
 * writing first wait until the queue is empty or stuck. A failed job stays at the head and holds
 * up those behind it until Add or Finish allows another try. Text goes into a temporary file
 * first, which then takes the target's name.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <filesystem>
#include <mutex>
#include <random>
#include <thread>
#include <utility>

#include "engine/Subsystems.h"

namespace Engine {

namespace fs = std::filesystem;

std::optional<std::string> ReadFile(const std::string& path) {
  FinishWrites();
  FILE* file = std::fopen(path.c_str(), "rb");
  if (!file) return {};
  std::string text;
  char part[65536];
  size_t got;
  while ((got = std::fread(part, 1, sizeof part, file)) > 0) text.append(part, got);
  // A read error also ends the loop, and the part read so far must not pass for the whole file. An
  // empty file gives an empty string, not none.
  const bool failed = std::ferror(file);
  std::fclose(file);
  if (failed) return {};
  return text;
}

namespace {

std::string Failure(const std::string& path, int code) {
  return path + ": " + std::strerror(code);
}

// Erases what a program left behind that was killed in the middle of writing. Files of the last hour stay: another
// program may be writing them.
void SweepUnfinished(const fs::path& folder, const std::string& start) {
  std::error_code error;
  fs::directory_iterator entry(folder.empty() ? "." : folder, error);
  for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
    if (!entry->path().filename().string().starts_with(start)) continue;
    // The file may vanish during the sweep. Then it has no age, hence the test of error below.
    const auto age = fs::file_time_type::clock::now() - entry->last_write_time(error);
    if (!error && age > std::chrono::hours(1)) unlink(entry->path().c_str());
  }
}

std::string WriteNow(const std::string& path, std::string_view text) {
  const fs::path target(path), folder = target.parent_path();
  std::error_code error;
  if (!folder.empty()) fs::create_directories(folder, error);
  if (error) return Failure(folder.string(), error.value());
  // Two programs may write at once, so each has a file of its own to write into.
  const std::string unfinished = target.filename().string() + ".new-";
  SweepUnfinished(folder, unfinished);
  std::string temporary;
  int file = -1;
  do {
    temporary = (folder / (unfinished + std::to_string(std::random_device()()))).string();
    file = open(temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644);
  } while (file < 0 && errno == EEXIST);
  if (file < 0) return Failure(temporary, errno);
  int code = 0;
  // One call may take only a part: if it takes 4 bytes of 10, the next round offers the other 6.
  // An interrupted call is repeated.
  while (!text.empty() && !code) {
    const ssize_t wrote = write(file, text.data(), text.size());
    if (wrote >= 0) {
      text.remove_prefix(size_t(wrote));
    } else if (errno != EINTR) {
      code = errno;
    }
  }
  // The bytes must reach the disk before the name points to them, or a power cut could leave a
  // broken file in place of a good one. The first error is kept and prevents the rename, so the
  // target keeps its former contents.
  if (!code && fsync(file) != 0) code = errno;
  if (close(file) != 0 && !code) code = errno;
  if (!code && std::rename(temporary.c_str(), path.c_str()) != 0) code = errno;
  if (!code) return {};
  unlink(temporary.c_str());
  return Failure(path, code);
}

std::string EraseNow(const std::string& path) {
  // A file that is already gone counts as erased.
  return unlink(path.c_str()) == 0 || errno == ENOENT ? "" : Failure(path, errno);
}

// Some launchers start programs without HOME; the system knows it all the same.
std::string Home() {
  const char* home = std::getenv("HOME");
  if (home && *home) return home;
  const passwd* me = getpwuid(getuid());
  return me && me->pw_dir && *me->pw_dir ? me->pw_dir : ".";
}

struct WriteJob {
  std::string path;
  std::optional<std::string> text;  // none: the file is erased
};

// Writes while the game goes on.
class BackgroundWriter {
 public:
  ~BackgroundWriter() {
    Finish();
    {
      const std::lock_guard lock(mutex);
      stop = true;
    }
    wake.notify_all();
    if (thread.joinable()) thread.join();
  }

  // With A and B waiting, a new B replaces the old one. With A, B and C it goes behind C, since
  // only the last job is compared; so the order between files is kept.
  void Add(WriteJob next) {
    const std::lock_guard lock(mutex);
    // A newer text takes the place of one that still waits. Only the first job stays, as it may be running already.
    if (waiting.size() > 1 && waiting.back().path == next.path) waiting.pop_back();
    waiting.push_back(std::move(next));
    refused = false;
    if (!thread.joinable()) thread = std::thread([this] { Work(); });
    wake.notify_all();
  }

  void Finish() {
    std::unique_lock lock(mutex);
    if (waiting.empty()) return;
    refused = false;
    wake.notify_all();
    // A refusal ends the wait too, with the jobs still in the queue. Otherwise a full disk would
    // block the caller for good.
    done.wait(lock, [this] { return waiting.empty() || refused; });
  }

  bool Idle() {
    const std::lock_guard lock(mutex);
    return waiting.empty();
  }

  std::string Trouble() {
    const std::lock_guard lock(mutex);
    return std::exchange(trouble, "");
  }

 private:
  void Work() {
    std::unique_lock lock(mutex);
    while (true) {
      // After a refusal the thread sleeps until the flag is cleared, instead of trying the disk
      // without pause.
      wake.wait(lock, [this] { return stop || (!waiting.empty() && !refused); });
      if (stop) return;
      // The reference holds without the lock: Add never removes the first job, and adding at the
      // end of a deque moves no element.
      const WriteJob& next = waiting.front();
      lock.unlock();
      const std::string failure = next.text ? WriteNow(next.path, *next.text) : EraseNow(next.path);
      lock.lock();
      refused = !failure.empty();
      if (refused) {
        Warn("Save failed: " + (trouble = failure));
      } else {
        waiting.pop_front();
      }
      done.notify_all();
    }
  }

  std::mutex mutex;
  std::condition_variable wake, done;
  std::deque<WriteJob> waiting;
  bool refused = false, stop = false;  // refused: the first job failed; the next Add or Finish tries it again
  std::string trouble;
  std::thread thread;
};
BackgroundWriter writer;

}  // namespace

void FinishWrites() {
  writer.Finish();
}

std::string WriteFile(const std::string& path, std::string_view text) {
  FinishWrites();
  return WriteNow(path, text);
}

void WriteLater(const std::string& path, std::optional<std::string> text) {
  writer.Add({path, std::move(text)});
}

bool AllWritten() {
  return writer.Idle();
}

std::string WriteTrouble() {
  return writer.Trouble();
}

bool FileExists(const std::string& path) {
  FinishWrites();
  struct stat status;
  return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

std::string SetAside(const std::string& path) {
  std::string name = path + ".damaged";
  // Takes the first free name, as rename would replace an existing file: x.damaged, then
  // x.damaged-2, x.damaged-3.
  for (int n = 2; FileExists(name); n++) name = path + ".damaged-" + std::to_string(n);
  return std::rename(path.c_str(), name.c_str()) == 0 ? name : "";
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
    if (folder.empty() || folder[0] != '/') folder = Home() + "/.local/share";
    folder += "/cinderwake";
  }
  // With only HOME=/home/me set, this gives /home/me/.local/share/cinderwake/.
  return folder.back() == '/' ? folder : folder + "/";
}

void Warn(std::string_view message) {
  // A string_view need not end in a zero byte, so its length goes along.
  std::fprintf(stderr, "%.*s\n", int(message.size()), message.data());
}

}  // namespace Engine
