#include "engine/Store.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/Files.h"
#include "engine/Stages.h"

using namespace Engine;

namespace {

struct StoreTest : testing::Test {
  std::string home = testing::TempDir() + "home" + std::to_string(getpid());
  StoreTest() { setenv("CINDERWAKE_HOME", home.c_str(), 1); }
  ~StoreTest() override {
    CloseStore();
    unsetenv("CINDERWAKE_HOME");
    std::filesystem::remove_all(home);
  }
};

}  // namespace

TEST_F(StoreTest, KeepsValuesByTypeBetweenSessions) {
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
  EXPECT_EQ(Stored("whole", 2.5f), 2.5f);
  EXPECT_EQ(Stored("text", 3), 3);
}

TEST_F(StoreTest, SetsADamagedFileAside) {
  const std::string path = DataFolder() + "store.json";
  ASSERT_EQ(WriteFile(path, "{\"best\": 5, \"he"), "");
  testing::internal::CaptureStderr();
  EXPECT_EQ(Stored("best", 1), 1);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("damaged"), std::string::npos);
  Store("best", 2);
  EXPECT_TRUE(FlushStore());
  EXPECT_EQ(ReadFile(path + ".damaged"), "{\"best\": 5, \"he");
  CloseStore();
  EXPECT_EQ(Stored("best", 1), 2);
}

TEST_F(StoreTest, KeepsWhatTheDiskRefuses) {
  ASSERT_EQ(WriteFile(home, "a file where the folder should be"), "");
  Store("best", 4);
  testing::internal::CaptureStderr();
  EXPECT_FALSE(FlushStore());
  EXPECT_NE(testing::internal::GetCapturedStderr().find("not saved"), std::string::npos);
  std::filesystem::remove(home);
  EXPECT_TRUE(FlushStore());
  EXPECT_TRUE(FileExists(DataFolder() + "store.json"));
}
