/*
 * Writes packs, reads them back, and damages them on purpose. The tests share a fixture that holds
 * the path and removes the file, and Blot gives them pictures that can be told apart. A sound pack
 * must return what was put in and come out the same whatever the order of adding; a broken one
 * must be refused by Open or still be readable without a crash.
 */
#include <gtest/gtest.h>
#include <unistd.h>
#include <zstd.h>
#include <climits>
#include <cstring>

#include "engine/Files.h"
#include "engine/Pack.h"

using namespace Engine;

namespace {

struct PackTest : testing::Test {
  std::string path = testing::TempDir() + "pack" + std::to_string(getpid());
  ~PackTest() override { unlink(path.c_str()); }
};

// A blot with an empty margin, different for each seed.
Image Blot(int w, int h, int seed, int colours) {
  Image image(w, h);
  for (int y = 2; y < h - 1; y++) {
    for (int x = 3; x < w - 2; x++) {
      // Numbers above 255 spill into green: 999 gives red 231 and green 3. So 1000 colours are
      // more than one byte can number.
      const int c = (x * 7 + y * seed) % colours;
      image.At(x, y) = {uint8_t(c), uint8_t(c >> 8), uint8_t(seed), 255};
    }
  }
  return image;
}

}  // namespace

TEST_F(PackTest, GivesBackWhatWasAdded) {
  struct Case {
    const char* name;
    Image image;
    PictureTraits traits;
  };
  const Case cases[] = {
      {"Chars/A_0", Blot(32, 48, 1, 20), {{16, 0}}},
      {"Chars/A_1", Blot(32, 48, 2, 20), {{16, 0}}},
      {"Chars/A_2", Blot(32, 48, 1, 20), {{15.5f, 4}, 16}},  // the pixels of A_0 again
      {"Art/many_colours", Blot(200, 90, 5, 1000), {{0, 0}, 32, {3, 4, 5, 6}}},
      {"Art/wide", Blot(1500, 20, 3, 9), {}},
      {"Art/backdrop", Blot(64, 64, 9, 50), {{32, 32}, 100, {}, true}},
      {"Art/empty", Image(12, 8), {{6, 4}}},
  };
  PackWriter writer;
  for (const Case& c : cases) writer.AddPicture(c.name, c.image, c.traits, std::string(c.name).substr(0, 4));
  writer.AddBytes("Texts/loc", "one\ttwo");
  writer.AddBytes("Texts/none", "");
  ASSERT_EQ(writer.Write(path), "");

  Pack pack;
  ASSERT_EQ(pack.Open(path), "");
  for (const Case& c : cases) {
    const Pack::Picture* found = pack.Find(c.name);
    ASSERT_TRUE(found) << c.name;
    EXPECT_EQ(found->traits, c.traits) << c.name;
    EXPECT_EQ(pack.ReadPicture(*found).px, c.image.px) << c.name;
  }
  // Equal pixels share one place even though the traits differ, so A_2 has the x of A_0. A mere
  // part of a name, such as Chars/A, finds nothing.
  EXPECT_EQ(pack.Find("Chars/A_0")->x, pack.Find("Chars/A_2")->x);
  EXPECT_EQ(pack.Find("Chars/A"), nullptr);
  EXPECT_EQ(pack.Bytes("Texts/loc"), "one\ttwo");
  // An entry that is empty still has a pointer, which is what tells it from a missing one.
  EXPECT_NE(pack.Bytes("Texts/none").data(), nullptr);
  EXPECT_EQ(pack.Bytes("Texts/absent").data(), nullptr);
}

TEST_F(PackTest, DependsOnContentAndNotOnOrder) {
  const auto write = [&](bool backwards) {
    PackWriter writer;
    for (int i = 0; i < 300; i++) {
      const int n = backwards ? 299 - i : i;
      // Width repeats every 30 and seed every 50, so p0 and p150 have the same pixels and the same
      // group, and the file may not depend on which of the two came first.
      writer.AddPicture("p" + std::to_string(n), Blot(20 + n % 30, 40, n % 50, 30), {}, "g" + std::to_string(n % 3));
      writer.AddBytes("b" + std::to_string(n), std::to_string(n));
    }
    EXPECT_EQ(writer.Write(path), "");
    return *ReadFile(path);
  };
  EXPECT_TRUE(write(false) == write(true));
}

TEST_F(PackTest, RefusesTwiceTheSameName) {
  PackWriter writer;
  writer.AddPicture("hat", Blot(9, 9, 1, 2), {}, "a");
  writer.AddPicture("hat", Blot(9, 9, 2, 2), {}, "b");
  EXPECT_NE(writer.Write(path).find("hat"), std::string::npos);
}

TEST_F(PackTest, ReportsADamagedFile) {
  PackWriter writer;
  for (int i = 0; i < 50; i++) writer.AddPicture("p" + std::to_string(i), Blot(30, 30, i, 30), {}, "g");
  ASSERT_EQ(writer.Write(path), "");
  const std::string sound = *ReadFile(path);
  Pack pack;
  EXPECT_NE(pack.Open(path + ".absent"), "");
  // Cuts at nothing, within the first bytes, right where the index begins, a little further on,
  // and one byte before the end. A failed Open must leave no pictures to find.
  for (size_t kept : {size_t(0), size_t(5), size_t(16), size_t(100), sound.size() - 1}) {
    ASSERT_EQ(WriteFile(path, sound.substr(0, kept)), "");
    EXPECT_NE(pack.Open(path), "") << kept;
    EXPECT_EQ(pack.Find("p1"), nullptr);
  }
  // Broken bytes anywhere may change pixels, but never crash.
  testing::internal::CaptureStderr();
  for (size_t at = 0; at < sound.size(); at += 17) {
    std::string broken = sound;
    broken[at] = char(broken[at] ^ 0x55);
    ASSERT_EQ(WriteFile(path, broken), "");
    if (pack.Open(path).empty()) {
      for (const Pack::Picture& p : pack.Pictures()) pack.ReadPicture(p);
    }
  }
  EXPECT_NE(testing::internal::GetCapturedStderr().find("damaged"), std::string::npos);
}

// The index is squeezed, so a size of which no picture can be made was written on purpose.
TEST_F(PackTest, RefusesAForgedSize) {
  PackWriter writer;
  Image image(30, 31);
  image.At(4, 4) = {1, 2, 3, 255};
  writer.AddPicture("p", image, {}, "g");
  ASSERT_EQ(writer.Write(path), "");
  const std::string sound = *ReadFile(path);
  const auto number = [&](size_t at) {
    uint32_t value;
    std::memcpy(&value, &sound[at], 4);
    return value;
  };
  const uint32_t packed = number(8), plain = number(12);
  // 30 is the true width: squeezed anew but unchanged, the pack must still open, so the others are
  // refused for their width and not for the repacking.
  for (const int width : {30, -30, INT_MIN, INT_MAX}) {
    std::string index(plain, 0);
    ASSERT_EQ(ZSTD_decompress(index.data(), plain, &sound[16], packed), plain);
    // Finds width 30 and height 31 as little-endian numbers side by side. The length is given
    // because the text contains zero bytes, at the first of which it would otherwise end.
    const size_t at = index.find(std::string("\x1e\0\0\0\x1f\0\0\0", 8));
    ASSERT_NE(at, std::string::npos);
    std::memcpy(&index[at], &width, 4);
    std::string squeezed(ZSTD_compressBound(plain), 0);
    squeezed.resize(ZSTD_compress(squeezed.data(), squeezed.size(), index.data(), plain, 1));
    // Four bytes replaced four, so the plain size at 12 stays right, while the packed size at 8
    // must follow the new length.
    std::string forged = sound.substr(0, 16) + squeezed + sound.substr(16 + packed);
    const uint32_t size = uint32_t(squeezed.size());
    std::memcpy(&forged[8], &size, 4);
    ASSERT_EQ(WriteFile(path, forged), "");
    Pack pack;
    EXPECT_EQ(pack.Open(path).empty(), width == 30) << width;
  }
}
