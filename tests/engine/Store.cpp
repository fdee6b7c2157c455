/*
 * Checks the store of named values and the file writing beneath it, by what is read back and what
 * lies on the disk. The tests work in a folder named by the process number and found through
 * CINDERWAKE_HOME, which is removed after each of them. CloseStore stands for the end of a
 * session: what is asked for after it has to come from the file. Damage is made by writing broken
 * text to store.json while the store is closed.
 */
#include <gtest/gtest.h>
#include <unistd.h>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/Files.h"
#include "engine/Store.h"
#include "engine/Subsystems.h"

using namespace Engine;

namespace {

struct StoreTest : testing::Test {
  std::string home = testing::TempDir() + "home" + std::to_string(getpid());
  StoreTest() { setenv("CINDERWAKE_HOME", home.c_str(), 1); }
  ~StoreTest() override {
    // The store is shared by the whole process, so it must be closed for the next test. It comes
    // first because closing still writes, and that has to land in this home.
    CloseStore();
    unsetenv("CINDERWAKE_HOME");
    std::filesystem::remove_all(home);
  }
};

}  // namespace

TEST_F(StoreTest, KeepsValuesByTypeBetweenSessions) {
  // Holds what JSON must escape, and letters of two and three bytes.
  const std::string odd = "tab\tline\nquote\" \xc4\x9f \xe2\x88\x9e";
  Store("whole", -7);
  Store("part", 0.1f);
  Store("text", odd);
  Store("empty", std::string());
  Store("gone", 1);
  Forget("gone");
  CloseStore();

  EXPECT_EQ(Stored("whole", 0), -7);
  EXPECT_EQ(Stored("part", 0.f), 0.1f);
  EXPECT_EQ(Stored("text", ""), odd);
  EXPECT_TRUE(IsStored("empty"));
  EXPECT_FALSE(IsStored("gone"));
  // The fallback's type decides what counts: -7 is a whole number, so asking with 2.5f gives 2.5f
  // back.
  EXPECT_EQ(Stored("whole", 2.5f), 2.5f);
  EXPECT_EQ(Stored("text", 3), 3);
}

TEST_F(StoreTest, SetsADamagedFileAside) {
  const std::string path = DataFolder() + "store.json";
  // The text breaks off within its second name. The 5 before it is not used either: the answer is
  // the fallback.
  ASSERT_EQ(WriteFile(path, "{\"best\": 5, \"he"), "");
  testing::internal::CaptureStderr();
  EXPECT_EQ(Stored("best", 1), 1);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("damaged"), std::string::npos);
  Store("best", 2);
  FlushStore();
  EXPECT_EQ(ReadFile(path + ".damaged"), "{\"best\": 5, \"he");
  CloseStore();
  EXPECT_EQ(Stored("best", 1), 2);

  // It happens again: the first one stays.
  CloseStore();
  // This is valid JSON, but a list has no names, so it counts as damaged too.
  ASSERT_EQ(WriteFile(path, "[]"), "");
  testing::internal::CaptureStderr();
  EXPECT_EQ(Stored("best", 1), 1);
  testing::internal::GetCapturedStderr();
  EXPECT_EQ(ReadFile(path + ".damaged"), "{\"best\": 5, \"he");
  EXPECT_EQ(ReadFile(path + ".damaged-2"), "[]");
}

TEST_F(StoreTest, ReadsAroundDamagedValues) {
  const std::string path = DataFolder() + "store.json";
  // The first number is too large for an int, the second for any signed 64 bits, and the name is a
  // list. Each gives its fallback without spoiling the 7 beside them.
  ASSERT_EQ(WriteFile(path, R"({"best": 99999999999, "worst": 18446744073709551615, "rides": 7, "name": [1]})"), "");
  EXPECT_EQ(Stored("best", 1), 1);
  EXPECT_EQ(Stored("worst", 1), 1);
  EXPECT_EQ(Stored("rides", 1), 7);
  EXPECT_EQ(Stored("name", "nobody"), "nobody");
}

TEST_F(StoreTest, KeepsWhatADamagedFileStillHas) {
  const std::string path = DataFolder() + "store.json";
  for (int i = 0; i < 5; i++) Store("deed" + std::to_string(i), i + 1);
  CloseStore();
  std::string text = ReadFile(path).value();
  // One before the name is its opening quote. Without it deed2 is lost, and the cut at the end
  // costs deed4; the others keep i + 1.
  text[text.find("deed2") - 1] = 'x';
  ASSERT_EQ(WriteFile(path, text.substr(0, text.size() - 6)), "");
  testing::internal::CaptureStderr();
  const int wanted[] = {1, 2, 0, 4, 0};
  for (int i = 0; i < 5; i++) EXPECT_EQ(Stored("deed" + std::to_string(i), 0), wanted[i]) << i;
  testing::internal::GetCapturedStderr();
  EXPECT_TRUE(FileExists(path + ".damaged"));
  CloseStore();
  EXPECT_EQ(Stored("deed3", 0), 4) << "written again without being asked";
}

// Two games that save at once: a reader finds one text or the other, whole.
TEST_F(StoreTest, NeverTearsAFile) {
  const std::string path = home + "/deep/inside/ride.json";
  // Length and letter both differ, so a mixture or a part equals neither text.
  const std::string a(300000, 'a'), b(200000, 'b');
  ASSERT_EQ(WriteFile(path, a), "");
  const auto write = [&](const std::string& text) {
    for (int i = 0; i < 40; i++) EXPECT_EQ(WriteFile(path, text), "");
  };
  std::thread one(write, a), two(write, b);
  for (int i = 0; i < 300; i++) {
    // A missing file reads as empty and fails too: the path must hold a whole text at every
    // moment.
    const std::string read = ReadFile(path).value_or("");
    ASSERT_TRUE(read == a || read == b) << read.size();
  }
  one.join(), two.join();
  // Only what was killed long ago is swept away.
  const std::string old = path + ".new-1", young = path + ".new-2";
  for (const std::string& left : {old, young}) ASSERT_EQ(WriteFile(left, "half"), "");
  // Only the age tells the two leftovers apart: a young one may belong to a game that is still
  // writing.
  std::filesystem::last_write_time(old, std::filesystem::file_time_type::clock::now() - std::chrono::hours(2));
  ASSERT_EQ(WriteFile(path, a), "");
  EXPECT_FALSE(FileExists(old));
  EXPECT_TRUE(FileExists(young));
}

TEST_F(StoreTest, FindsAHomeAndSaysWhichFolderFails) {
  unsetenv("CINDERWAKE_HOME");
  // Copies the value, since getenv's pointer need not outlast the changes below.
  const auto set = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
  const std::string mine = set("HOME"), data = set("XDG_DATA_HOME");
  unsetenv("HOME"), unsetenv("XDG_DATA_HOME");
  EXPECT_TRUE(DataFolder().ends_with("/.local/share/cinderwake/"));
  // With HOME gone, an empty home would give a path that starts at the root.
  EXPECT_FALSE(DataFolder().starts_with("/.local"));
  if (!mine.empty()) setenv("HOME", mine.c_str(), 1);
  if (!data.empty()) setenv("XDG_DATA_HOME", data.c_str(), 1);

  ASSERT_EQ(WriteFile(home + "/file", "x"), "");
  const std::string trouble = WriteFile(home + "/file/folder/save", "x");
  EXPECT_EQ(trouble, home + "/file/folder: Not a directory");
}

TEST_F(StoreTest, KeepsWhatTheDiskRefuses) {
  const std::string ride = home + "/ride.json", road = home + "/road.json";
  // A plain file takes the folder's place, so each write beneath it fails until it is removed.
  ASSERT_EQ(WriteFile(home, "a file where the folder should be"), "");
  testing::internal::CaptureStderr();
  Store("best", 4);
  FlushStore();
  // Of several texts for one path the last one counts, and nullopt means that no file shall be
  // there.
  for (const char* text : {"first", "second", "third"}) WriteLater(ride, text);
  WriteLater(road, "old");
  WriteLater(road, std::nullopt);
  EXPECT_FALSE(FileExists(ride));
  EXPECT_NE(WriteTrouble().find("Not a directory"), std::string::npos);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("Save failed: "), std::string::npos);

  // Nothing is saved anew from here on: what the checks find was kept from the failed writes.
  std::filesystem::remove(home);
  EXPECT_EQ(ReadFile(ride), "third");
  EXPECT_TRUE(FileExists(DataFolder() + "store.json"));
  EXPECT_FALSE(FileExists(road));
  EXPECT_EQ(WriteTrouble(), "");
}
