#pragma once
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Image.h"
#include "engine/Vec.h"

namespace Engine {

// Pixels at each side that a nine-slice picture does not stretch.
struct Border {
  int left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Border&) const = default;
};

// How a picture sits in the world and on a page.
struct PictureTraits {
  Vec2 pivot;           // pixels from the lower-left corner; whole numbers lie between two pixels
  float perUnit = 32;   // pixels to a world unit
  Border border = {};   // for nine-slice panels
  bool smooth = false;  // blended between pixels when scaled: painted backdrops, fades. Pixel art stays sharp.

  bool operator==(const PictureTraits&) const = default;
};

// Collects everything that the game reads and writes it as one file. The file depends only on what was added, never on
// the order, and pictures may be added from many threads.
class PackWriter {
 public:
  // Pictures of one group load together: give one character, one place or one set of small things a group.
  void AddPicture(std::string name, const Image& image, const PictureTraits& traits, std::string group);

  // Anything else by its name: texts, fonts, sounds.
  void AddBytes(std::string name, std::string_view bytes);

  // Returns an empty text, or what went wrong (a name added twice, a full disk).
  std::string Write(const std::string& path);

 private:
  struct Picture {
    std::string name, group;
    PictureTraits traits;
    int fullW = 0, fullH = 0, left = 0, top = 0;  // the picture's size, and where its visible part starts
    Image visible = {};
    int sheet = -1, x = 0, y = 0;  // where the visible part lies in the pack; sheet -1: nowhere
  };
  struct Sheet;
  std::vector<Sheet> FillSheets(std::vector<uint32_t> order);
  void Compress(Sheet& sheet) const;

  std::mutex adding;
  std::vector<Picture> pictures;
  std::vector<std::pair<std::string, std::string>> files;
};

// Adds the fonts of a folder as its fonts.txt names them, and a system font for the letters that they lack. Returns an
// empty text, or which file is missing.
std::string AddFonts(PackWriter& writer, const std::string& folder);

// The written file. Opening reads the index only; pixels come page by page, in well under a frame each.
class Pack {
 public:
  // One sheet of pixels that holds many pictures of one group.
  struct Page {
    std::string_view group;
    int w = 0, h = 0;
    bool smooth = false;
  };
  struct Picture {
    std::string_view name;
    int page = -1;                   // -1 when nothing of it is visible
    int x = 0, y = 0, w = 0, h = 0;  // its visible part on the page, rows from the top
    int fullW = 0, fullH = 0;        // the whole picture
    int left = 0, top = 0;           // where in the whole picture the visible part starts
    PictureTraits traits;
  };

  Pack();
  ~Pack();
  Pack(const Pack&) = delete;
  Pack& operator=(const Pack&) = delete;

  // Returns an empty text, or why the file cannot be used; nothing is found in it then.
  std::string Open(const std::string& path);

  // None when there is no such picture; asking costs one look into a table.
  const Picture* Find(std::string_view name) const;

  // The bytes of a text, font or sound; they stay valid as long as the pack is open. If it is absent, data() is null.
  std::string_view Bytes(std::string_view name) const;

  const std::vector<Page>& Pages() const { return pages; }
  const std::vector<Picture>& Pictures() const { return pictures; }

  // Unpacks one page.
  Image ReadPage(int page) const;

  // One whole picture as it was added. The last page read is kept, so its other pictures come cheap.
  Image ReadPicture(const Picture& picture) const;

 private:
  struct Stored {
    uint64_t offset = 0, size = 0;
  };
  struct File;
  bool ReadIndex();

  std::unique_ptr<File> file;
  std::vector<Page> pages;
  std::vector<Stored> pageData;
  std::vector<Picture> pictures;
  std::unordered_map<std::string_view, uint32_t> byName;
  std::unordered_map<std::string_view, Stored> bytesByName;
  mutable int lastPage = -1;
  mutable Image lastPixels;
};

}  // namespace Engine
