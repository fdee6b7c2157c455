/*
 * Builds a pack file of pictures and raw bytes, and reads it back. Pictures are trimmed as they
 * are added; Write then sorts them, lays them out on sheets, compresses the sheets on several
 * threads and puts an index before the data. Open maps such a file and checks the whole index
 * once, so that later lookups and pixel copies can use its numbers unchecked. The fields carry no
 * tags: Write and ReadIndex must keep the same order, and so must PixelBytes and ReadPage.
 */
#include "engine/Pack.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zstd.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <numeric>
#include <sstream>
#include <thread>

#include "engine/Files.h"

namespace Engine {

// The file: the magic word, the sizes of the index compressed and plain, the compressed index, then the data that it
// points to. All numbers are little-endian.
constexpr char Magic[8] = {'C', 'w', 'P', 'a', 'c', 'k', '0', '1'};
constexpr size_t HeadSize = sizeof Magic + 8;
constexpr int PageSide = 1024, LargestSide = 16384;
constexpr int PackingLevel = 15;

namespace {

struct Writer {
  std::string out;
  void U32(uint64_t v) {
    for (int i = 0; i < 4; i++) out += char(v >> (8 * i));
  }
  void U64(uint64_t v) {
    U32(v);
    U32(v >> 32);
  }
  void F32(float v) {
    uint32_t bits;
    std::memcpy(&bits, &v, 4);
    U32(bits);
  }
  void Text(std::string_view v) {
    U32(v.size());
    out += v;
  }
};

// Reading past the end gives zeros and clears `ok`, so one check at the end is enough.
struct Reader {
  std::string_view in;
  bool ok = true;

  std::string_view Take(size_t n) {
    if (n > in.size()) {
      ok = false;
      in = {};
      return {};
    }
    const std::string_view part = in.substr(0, n);
    in.remove_prefix(n);
    return part;
  }
  uint32_t U32() {
    const std::string_view part = Take(4);
    uint32_t v = 0;
    for (size_t i = 0; i < part.size(); i++) v |= uint32_t(uint8_t(part[i])) << (8 * i);
    return v;
  }
  int Int() { return int(U32()); }
  uint64_t U64() {
    // A statement of its own: within one expression the order of the two U32 calls is not fixed,
    // and the halves could swap.
    const uint64_t low = U32();
    return low | uint64_t(U32()) << 32;
  }
  float F32() {
    const uint32_t bits = U32();
    float v;
    std::memcpy(&v, &bits, 4);
    return v;
  }
  std::string_view Text() { return Take(U32()); }
  // How many records follow, given the least size of one.
  uint32_t Count(size_t least) {
    // A damaged count is refused before anything is reserved for it. With 640 bytes left and
    // records of at least 32, a count of 20 passes; 21 clears `ok` and gives 0, so the caller's
    // loop does not run.
    const uint32_t n = U32();
    if (n > in.size() / least) ok = false;
    return ok ? n : 0;
  }
};

std::string Compressed(std::string_view plain) {
  std::string out(ZSTD_compressBound(plain.size()), 0);
  out.resize(ZSTD_compress(out.data(), out.size(), plain.data(), plain.size(), PackingLevel));
  return out;
}

uint32_t Bits(Rgba c) {
  return uint32_t(c.r) | uint32_t(c.g) << 8 | uint32_t(c.b) << 16 | uint32_t(c.a) << 24;
}

// Up to 256 colours: the colours, then a byte for each pixel. Otherwise four bytes for each pixel.
std::string PixelBytes(const Image& page) {
  // The number in front tells ReadPage which form follows; 0 is free to mean plain pixels, as a
  // page with pixels has at least one colour. A page of 1024 by 1024 takes 4 + 1024 + 1048576
  // bytes with 256 colours, but 4 + 4194304 with more.
  std::vector<uint32_t> colours;
  std::unordered_map<uint32_t, int> places;
  for (const Rgba& c : page.px) {
    if (places.try_emplace(Bits(c), 0).second) colours.push_back(Bits(c));
    if (colours.size() > 256) break;
  }
  Writer w;
  if (colours.size() > 256) {
    w.U32(0);
    for (const Rgba& c : page.px) w.U32(Bits(c));
    return w.out;
  }
  std::sort(colours.begin(), colours.end());
  w.U32(colours.size());
  for (size_t i = 0; i < colours.size(); i++) {
    places[colours[i]] = int(i);
    w.U32(colours[i]);
  }
  for (const Rgba& c : page.px) w.out += char(places[Bits(c)]);
  return w.out;
}

}  // namespace

void PackWriter::AddPicture(std::string name, const Image& image, const PictureTraits& traits, std::string group) {
  Picture p{std::move(name), std::move(group), traits, image.w, image.h};
  // The box starts inside out, so the first visible pixel sets all four sides, and `right` stays 0
  // when there is none. Visible columns 10 to 19 give left 10 and right 20, a width of 10.
  int left = image.w, right = 0, top = image.h, bottom = 0;
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      if (image.At(x, y).a == 0) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  }
  // The edge of a smooth picture blends with what lies beside it, so it keeps its own margin.
  if (traits.smooth && right > 0) left = top = 0, right = image.w, bottom = image.h;
  if (right > 0) {
    p.left = left, p.top = top;
    p.visible = Image(right - left, bottom - top);
    for (int y = top; y < bottom; y++) {
      for (int x = left; x < right; x++) {
        // Pixels with alpha 0 are left out and lose their hidden colours. So pictures that look
        // the same compare as equal and can share a place, and no such colour takes up room in the
        // palette.
        if (image.At(x, y).a) p.visible.At(x - left, y - top) = image.At(x, y);
      }
    }
  }
  // Only the list needs the lock, so several threads can trim pictures at once. The order in which
  // they finish does not matter, since Write sorts by name.
  std::lock_guard lock(adding);
  pictures.push_back(std::move(p));
}

void PackWriter::AddBytes(std::string name, std::string_view bytes) {
  std::lock_guard lock(adding);
  files.emplace_back(std::move(name), bytes);
}

namespace {

// The numbers of a list's members, sorted by their names. `duplicate` gets a name that comes more than once.
template <class List, class Name>
std::vector<uint32_t> SortedByName(const List& list, Name name, std::string& duplicate) {
  std::vector<uint32_t> order(list.size());
  std::iota(order.begin(), order.end(), 0u);
  std::sort(order.begin(), order.end(), [&](uint32_t a, uint32_t b) { return name(list[a]) < name(list[b]); });
  for (size_t i = 1; i < order.size(); i++) {
    if (name(list[order[i]]) == name(list[order[i - 1]])) duplicate = name(list[order[i]]);
  }
  return order;
}

int Compare(const Image& a, const Image& b) {
  // Meaningful only for images of the same size: callers compare width and height first, or memcmp
  // could read past the shorter one.
  return std::memcmp(a.px.data(), b.px.data(), a.px.size() * sizeof(Rgba));
}

}  // namespace

struct PackWriter::Sheet {
  // Points into a member of `pictures`, so that list must not grow while sheets exist.
  const std::string* group;
  bool smooth;
  int w = 0, h = 0;
  std::vector<uint32_t> members = {};  // its pictures, without those that share the place of an equal one
  std::string compressed = {};
};

// Tall pictures come first, in rows. Sorting brings equal pictures together, and they share one place.
std::vector<PackWriter::Sheet> PackWriter::FillSheets(std::vector<uint32_t> order) {
  // The numbers arrive sorted by name and the sort is stable, so the same pictures give the same
  // layout, whichever was added first.
  std::stable_sort(order.begin(), order.end(), [&](uint32_t ia, uint32_t ib) {
    const Picture &a = pictures[ia], &b = pictures[ib];
    if (a.group != b.group) return a.group < b.group;
    if (a.traits.smooth != b.traits.smooth) return b.traits.smooth;
    if (a.visible.h != b.visible.h) return a.visible.h > b.visible.h;
    if (a.visible.w != b.visible.w) return a.visible.w > b.visible.w;
    return Compare(a.visible, b.visible) < 0;
  });
  std::vector<Sheet> sheets;
  int x = 0, y = 0, rowHeight = 0;
  const Picture* before = nullptr;
  for (uint32_t i : order) {
    Picture& p = pictures[i];
    const int w = p.visible.w, h = p.visible.h;
    if (w == 0) continue;
    // `before` is the last picture that got a place of its own, and `sheets.back()` is its sheet.
    // Equal pictures are neighbours after the sort, so looking back at this one is enough; equal
    // smooth ones share, too.
    const bool sameSheet = before && before->group == p.group && before->traits.smooth == p.traits.smooth;
    if (sameSheet && before->visible.w == w && before->visible.h == h && Compare(before->visible, p.visible) == 0) {
      p.sheet = before->sheet, p.x = before->x, p.y = before->y;
      continue;
    }
    before = &p;
    // Take widths of 500, 500 and 100 and heights of 60, 60 and 20. The second starts at x 501;
    // the third would end at 1102, past 1024, so it opens a row at x 0, y 61. The spare pixel
    // keeps neighbours apart.
    if (x + w > PageSide) x = 0, y += rowHeight + 1, rowHeight = 0;
    // A smooth picture would blend with its neighbours, so it has a sheet of its own.
    if (!sameSheet || p.traits.smooth || y + h > PageSide) {
      sheets.push_back({&p.group, p.traits.smooth});
      x = y = rowHeight = 0;
    }
    Sheet& sheet = sheets.back();
    p.sheet = int(sheets.size()) - 1, p.x = x, p.y = y;
    sheet.members.push_back(i);
    sheet.w = std::max(sheet.w, x + w), sheet.h = std::max(sheet.h, y + h);
    rowHeight = std::max(rowHeight, h);
    x += w + 1;
  }
  return sheets;
}

void PackWriter::Compress(Sheet& sheet) const {
  Image page(sheet.w, sheet.h);
  for (uint32_t i : sheet.members) {
    const Picture& p = pictures[i];
    for (int row = 0; row < p.visible.h; row++) {
      std::copy_n(&p.visible.At(0, row), p.visible.w, &page.At(p.x, p.y + row));
    }
  }
  sheet.compressed = Compressed(PixelBytes(page));
}

std::string PackWriter::Write(const std::string& path) {
  // Held to the end, since the workers read `pictures` without a lock and the sheets point into
  // it. A thread that adds something meanwhile waits until the file is written.
  const std::lock_guard lock(adding);
  std::string duplicate;
  const auto pictureOrder = SortedByName(
      pictures, [](const Picture& p) -> auto& { return p.name; }, duplicate);
  const auto fileOrder = SortedByName(
      files, [](const auto& f) -> auto& { return f.first; }, duplicate);
  if (!duplicate.empty()) return duplicate + " was added twice";

  std::vector<Sheet> sheets = FillSheets(pictureOrder);
  std::atomic<size_t> next = 0;
  std::vector<std::thread> workers(std::max(1u, std::thread::hardware_concurrency()));
  for (std::thread& worker : workers) {
    worker = std::thread([&] {
      // `next++` hands each number to one worker only, and Compress changes no sheet but the one
      // it is given.
      for (size_t i; (i = next++) < sheets.size();) Compress(sheets[i]);
    });
  }
  for (std::thread& worker : workers) worker.join();

  Writer index;
  // Counts from the end of the index, whose compressed size is unknown until it is complete.
  // Sheets of 100 and 50 bytes get the offsets 0 and 100, and the first file gets 150; the data
  // must be appended below in this same order.
  uint64_t offset = 0;
  index.U32(sheets.size());
  for (const Sheet& sheet : sheets) {
    index.Text(*sheet.group);
    index.U32(sheet.w), index.U32(sheet.h), index.U32(sheet.smooth);
    index.U64(offset), index.U64(sheet.compressed.size());
    offset += sheet.compressed.size();
  }
  index.U32(pictures.size());
  for (uint32_t i : pictureOrder) {
    const Picture& p = pictures[i];
    index.Text(p.name);
    index.U32(uint32_t(p.sheet)), index.U32(p.x), index.U32(p.y), index.U32(p.visible.w), index.U32(p.visible.h);
    index.U32(p.fullW), index.U32(p.fullH), index.U32(p.left), index.U32(p.top);
    index.F32(p.traits.pivot.x), index.F32(p.traits.pivot.y), index.F32(p.traits.perUnit);
    const Border& b = p.traits.border;
    index.U32(b.left), index.U32(b.bottom), index.U32(b.right), index.U32(b.top);
  }
  index.U32(files.size());
  for (uint32_t i : fileOrder) {
    index.Text(files[i].first);
    index.U64(offset), index.U64(files[i].second.size());
    offset += files[i].second.size();
  }

  Writer out;
  const std::string packedIndex = Compressed(index.out);
  out.out.reserve(HeadSize + packedIndex.size() + offset);
  out.out.assign(Magic, sizeof Magic);
  out.U32(packedIndex.size()), out.U32(index.out.size());
  out.out += packedIndex;
  for (const Sheet& sheet : sheets) out.out += sheet.compressed;
  for (uint32_t i : fileOrder) out.out += files[i].second;
  return WriteFile(path, out.out);
}

std::string AddFonts(PackWriter& writer, const std::string& folder) {
  const auto add = [&](const std::string& name, const std::string& path) {
    const std::optional<std::string> bytes = ReadFile(path);
    if (bytes) writer.AddBytes("Fonts/" + name, *bytes);
    return bytes ? std::string() : "the font " + path + " is missing";
  };
  // A missing list counts as an empty one and leaves just the fallback font. The line `Title a.ttf
  // b.ttf` adds Fonts/Title and Fonts/Title.ext; a line with fewer than two words is skipped.
  std::istringstream lines(ReadFile(folder + "/fonts.txt").value_or(""));
  std::string line, trouble = add("Fallback", FallbackFont);
  while (std::getline(lines, line) && trouble.empty()) {
    std::istringstream words(line);
    std::string name, file, more;
    if (!(words >> name >> file) || name[0] == '#') continue;
    trouble = add(name, folder + "/" + file);
    if (words >> more && trouble.empty()) trouble = add(name + ".ext", folder + "/" + more);
  }
  return trouble;
}

// The system reads only those parts of the file that are used, so a large pack costs nothing to open.
struct Pack::File {
  std::string index;
  std::string_view all, data;
  ~File() {
    if (!all.empty()) munmap(const_cast<char*>(all.data()), all.size());
  }
};

Pack::Pack() = default;
Pack::~Pack() = default;

std::string Pack::Open(const std::string& path) {
  // Replacing the old file unmaps it, which ends every view that Bytes gave out before. Without
  // the reset of `lastPage`, a picture of the new pack could be cut from a cached page of the old
  // one.
  file = std::make_unique<File>();
  lastPage = -1;
  const int handle = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  struct stat status;
  std::string trouble;
  if (handle < 0 || fstat(handle, &status) != 0) {
    trouble = path + ": " + std::strerror(errno);
  } else if (status.st_size > 0) {
    void* at = mmap(nullptr, size_t(status.st_size), PROT_READ, MAP_PRIVATE, handle, 0);
    if (at != MAP_FAILED) file->all = {static_cast<const char*>(at), size_t(status.st_size)};
  }
  if (handle >= 0) close(handle);
  pages.clear(), pageData.clear(), pictures.clear(), byName.clear(), bytesByName.clear();
  if (!trouble.empty() || ReadIndex()) return trouble;
  // ReadIndex may have stored entries before it met the damage, and none of them may be found.
  pages.clear(), pageData.clear(), pictures.clear(), byName.clear(), bytesByName.clear();
  return path + ": not a pack, or damaged";
}

// Every number is checked here, so that no other code has to.
bool Pack::ReadIndex() {
  Reader head{file->all};
  if (head.Take(sizeof Magic) != std::string_view(Magic, sizeof Magic)) return false;
  const uint32_t compressed = head.U32(), plain = head.U32();
  const std::string_view packedIndex = head.Take(compressed);
  if (!head.ok || plain > (1u << 30)) return false;
  file->data = head.in;
  file->index.resize(plain);
  // An error from zstd is a number far above the 1 GiB allowed for `plain`, so this one comparison
  // catches errors as well as a wrong length.
  if (ZSTD_decompress(file->index.data(), plain, packedIndex.data(), compressed) != plain) return false;

  Reader in{file->index};
  const auto readPlace = [&] {
    Stored s;
    s.offset = in.U64(), s.size = in.U64();
    // Subtracted rather than added, since a sum could wrap: offset 8 and size 2^64 - 4 would add
    // up to 4 and seem to fit.
    in.ok &= s.offset <= file->data.size() && s.size <= file->data.size() - s.offset;
    return s;
  };
  // The least size is that of a record with an empty name: here 4 for its length, 3 * 4 and 2 * 8,
  // so 32. A picture takes 4 + 16 * 4 = 68, a file 4 + 2 * 8 = 20. A new field in Write changes
  // these.
  for (uint32_t left = in.Count(32); left > 0; left--) {
    Page p;
    p.group = in.Text();
    p.w = in.Int(), p.h = in.Int(), p.smooth = in.U32() != 0;
    in.ok &= p.w > 0 && p.h > 0 && p.w <= LargestSide && p.h <= LargestSide;
    pages.push_back(p), pageData.push_back(readPlace());
  }
  const uint32_t count = in.Count(68);
  pictures.reserve(count), byName.reserve(count);
  for (uint32_t i = 0; i < count && in.ok; i++) {
    Picture p;
    p.name = in.Text();
    p.page = in.Int(), p.x = in.Int(), p.y = in.Int(), p.w = in.Int(), p.h = in.Int();
    p.fullW = in.Int(), p.fullH = in.Int(), p.left = in.Int(), p.top = in.Int();
    p.traits.pivot.x = in.F32(), p.traits.pivot.y = in.F32(), p.traits.perUnit = in.F32();
    Border& b = p.traits.border;
    b.left = in.Int(), b.bottom = in.Int(), b.right = in.Int(), b.top = in.Int();
    const auto fits = [](int from, int size, int all) { return from >= 0 && size >= 0 && from <= all - size; };
    if (p.page >= 0 && size_t(p.page) < pages.size()) {
      const Page& page = pages[size_t(p.page)];
      p.traits.smooth = page.smooth;
      in.ok &= fits(p.x, p.w, page.w) && fits(p.y, p.h, page.h);
    } else {
      in.ok &= p.page == -1 && p.w == 0 && p.h == 0;
    }
    in.ok &= in.ok && fits(0, p.fullW, LargestSide) && fits(0, p.fullH, LargestSide);
    // Asks `ok` again because fullW and fullH must have passed the line before: a huge negative
    // one could overflow in `all - size`.
    in.ok &= in.ok && fits(p.left, p.w, p.fullW) && fits(p.top, p.h, p.fullH);
    pictures.push_back(p);
    byName.emplace(p.name, i);
  }
  for (uint32_t left = in.Count(20); left > 0; left--) {
    const std::string_view name = in.Text();
    bytesByName.emplace(name, readPlace());
  }
  return in.ok;
}

const Pack::Picture* Pack::Find(std::string_view name) const {
  const auto found = byName.find(name);
  return found == byName.end() ? nullptr : &pictures[found->second];
}

std::string_view Pack::Bytes(std::string_view name) const {
  // An unknown name gives an empty view, just as a stored file without bytes does. The view reads
  // straight from the mapping, so it must not be used after the next Open.
  const auto found = bytesByName.find(name);
  return found == bytesByName.end() ? std::string_view() : file->data.substr(found->second.offset, found->second.size);
}

Image Pack::ReadPage(int page) const {
  const Page& p = pages[size_t(page)];
  const std::string_view compressed = file->data.substr(pageData[size_t(page)].offset, pageData[size_t(page)].size);
  Image image(p.w, p.h);
  const size_t count = image.px.size();
  // Room for the larger of the two forms: 16 by 16 pixels need 4 + 1024 as plain pixels or up to 4
  // + 1024 + 256 with a palette, so 1284. Data that unpacks to more makes zstd return an error.
  const size_t room = 4 + std::max(count * 4, 1024 + count);
  const auto plain = std::make_unique_for_overwrite<char[]>(room);  // most pages need a quarter of it
  const size_t size = ZSTD_decompress(plain.get(), room, compressed.data(), compressed.size());
  // The system keeps what it has read as long as it has room, but no longer counts it as the game's memory.
  madvise(const_cast<char*>(file->all.data()), file->all.size(), MADV_DONTNEED);
  const auto broken = [&] {
    Warn("Pack: a page of " + std::string(p.group) + " is damaged");
    return Image(p.w, p.h);
  };
  if (ZSTD_isError(size)) return broken();
  Reader in{std::string_view(plain.get(), size)};
  const uint32_t colours = in.U32();
  if (colours == 0) {
    if (in.in.size() != count * 4) return broken();
    for (size_t i = 0; i < count; i++) {
      const char* c = in.in.data() + i * 4;
      image.px[i] = {uint8_t(c[0]), uint8_t(c[1]), uint8_t(c[2]), uint8_t(c[3])};
    }
    return image;
  }
  // All 256 places exist, so a pixel byte beyond `colours` picks a zero entry instead of reading
  // outside the array.
  Rgba palette[256] = {};
  if (colours > 256) return broken();
  for (uint32_t i = 0; i < colours; i++) {
    const uint32_t c = in.U32();
    palette[i] = {uint8_t(c), uint8_t(c >> 8), uint8_t(c >> 16), uint8_t(c >> 24)};
  }
  // This also catches a palette that was cut short: the failed read has emptied `in`, and `count`
  // is at least 1.
  if (in.in.size() != count) return broken();
  for (size_t i = 0; i < count; i++) image.px[i] = palette[uint8_t(in.in[i])];
  return image;
}

Image Pack::ReadPicture(const Picture& picture) const {
  Image whole(picture.fullW, picture.fullH);
  if (picture.page < 0) return whole;
  // Pictures of one sheet that are read in a row cost a single decompression. The cache changes
  // although the method is const, so threads that share a Pack must take turns.
  if (lastPage != picture.page) {
    lastPixels = ReadPage(picture.page);
    lastPage = picture.page;
  }
  for (int row = 0; row < picture.h; row++) {
    std::copy_n(&lastPixels.At(picture.x, picture.y + row), picture.w, &whole.At(picture.left, picture.top + row));
  }
  return whole;
}

}  // namespace Engine
