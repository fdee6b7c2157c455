#include "engine/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Gpu.h"

namespace Engine {

// Pages of the pack share the layers of one texture, so that a crowd is drawn without changing textures. A page takes a
// strip across a layer, as its pictures fill its width. A page that was not drawn for a while gives its room to the
// next; the less room there is, the sooner. When the player comes to a new place, all pages of the last one are idle at
// once, and go right away. This is done at most once in BetweenClearings frames: if room runs short again sooner, what
// is shown needs more of it, and a texture is added.
constexpr int SheetSide = 1024;
constexpr size_t FirstSheets = 8, MoreSheets = 2;  // in the first texture, and in each that a crowded place adds
constexpr uint64_t IdleFrames[] = {1200, 300, 75}, BetweenClearings = 120;

bool ShelfPacker::Place(int width, int height, int& x, int& y) {
  Row* best = nullptr;
  for (Row& row : rows) {
    const bool fits = row.h >= height && row.h <= height + height / 3 + 8 && row.x + width <= w;
    if (fits && (!best || row.h < best->h)) best = &row;
  }
  if (!best) {
    if (top + height > h || width > w) return false;
    best = &rows.emplace_back(Row{top, height, 0});
    top += height + 1;
  }
  x = best->x, y = best->y;
  best->x += width + 1;
  return true;
}

namespace {

unsigned MakeTextureArray(int w, int h, int layers, Filter filter, Wrap wrap) {
  unsigned array = 0;
  glGenTextures(1, &array);
  glBindTexture(GL_TEXTURE_2D_ARRAY, array);
  glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, w, h, layers, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  const int sampling = filter == Filter::Point ? GL_NEAREST : GL_LINEAR;
  const int edge = wrap == Wrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, sampling);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, sampling);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, edge);
  return array;
}

Rgba Premultiplied(Rgba c) {
  if (c.a == 255) return c;
  const auto part = [&](uint8_t v) { return uint8_t((v * c.a + 127) / 255); };
  return {part(c.r), part(c.g), part(c.b), c.a};
}

void Send(unsigned array, int layer, Rect where, std::span<const Rgba> pixels) {
  // A few rows at a time, so that the buffer that is kept for them stays small.
  static std::vector<Rgba> ready(1 << 16);
  const int x = int(where.x), y = int(where.y), w = int(where.w), h = int(where.h);
  const int most = std::max(1, int(ready.size()) / w);
  ready.resize(std::max(ready.size(), size_t(w)));
  glBindTexture(GL_TEXTURE_2D_ARRAY, array);
  for (int row = 0; row < h; row += most) {
    const int rows = std::min(most, h - row);
    const auto part = pixels.subspan(size_t(row) * size_t(w), size_t(rows) * size_t(w));
    std::transform(part.begin(), part.end(), ready.begin(), Premultiplied);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y + row, layer, w, rows, 1, GL_RGBA, GL_UNSIGNED_BYTE, ready.data());
  }
}

// A strip across a sheet.
struct Strip {
  size_t sheet = 0;
  int y = 0, h = 0;
};

struct LoadedPage {
  bool here = false;
  Strip strip;
  std::unique_ptr<Texture> own;  // of what is smooth, or larger than a sheet
  uint64_t drawn = 0;            // the last frame that showed it
};

struct Art {
  Pack pack;
  std::vector<std::unique_ptr<Sprite>> sprites;  // in the order of the pack's pictures
  std::vector<LoadedPage> pages;                 // in the order of the pack's pages, and one for KeepSprite
  std::vector<unsigned> arrays;  // textures, with FirstSheets sheets in the first and MoreSheets in each other
  std::vector<Strip> free;
  uint64_t nextClearing = 0;
  ShelfPacker keptRoom{SheetSide, SheetSide};  // on the first sheet, for KeepSprite
  std::vector<std::unique_ptr<Texture>> keptTextures;
  std::vector<std::unique_ptr<Sprite>> kept;
  const Sprite* white = nullptr;
};
std::unique_ptr<Art> art;

size_t ArrayNumber(const Strip& strip) {
  return strip.sheet < FirstSheets ? 0 : 1 + (strip.sheet - FirstSheets) / MoreSheets;
}

unsigned ArrayOf(const Strip& strip) {
  return art->arrays[ArrayNumber(strip)];
}

int LayerOf(const Strip& strip) {
  return int(strip.sheet < FirstSheets ? strip.sheet : (strip.sheet - FirstSheets) % MoreSheets);
}

void MakeSheets() {
  const size_t more = art->arrays.size(), count = more ? MoreSheets : FirstSheets;
  const size_t first = more ? FirstSheets + (more - 1) * MoreSheets : 0;
  art->arrays.push_back(MakeTextureArray(SheetSide, SheetSide, int(count), Filter::Point, Wrap::Clamp));
  for (size_t i = more ? 0 : 1; i < count; i++) art->free.push_back({first + i, 0, SheetSide});
}

void Release(const Strip& strip) {
  // Grows together with the free strips around it.
  Strip whole = strip;
  std::erase_if(art->free, [&](const Strip& s) {
    if (s.sheet != whole.sheet || (s.y + s.h != whole.y && whole.y + whole.h != s.y)) return false;
    whole.y = std::min(whole.y, s.y), whole.h += s.h;
    return true;
  });
  art->free.push_back(whole);
}

// The smallest free strip that is high enough, in the first texture that has one; none when h is 0.
Strip TakeStrip(int h) {
  Strip* best = nullptr;
  const auto order = [](const Strip& s) { return std::pair(ArrayNumber(s), s.h); };
  for (Strip& s : art->free) {
    if (s.h >= h && (!best || order(s) < order(*best))) best = &s;
  }
  if (!best) return {};
  const Strip taken{best->sheet, best->y, h};
  best->y += h, best->h -= h;
  if (best->h == 0) art->free.erase(art->free.begin() + (best - art->free.data()));
  return taken;
}

void DropIdlePages(uint64_t frames) {
  for (LoadedPage& page : art->pages) {
    if (!page.here || &page == &art->pages.back() || page.drawn + frames > FrameNumber()) continue;
    if (!page.own) Release(page.strip);
    page = {};
  }
}

// Textures that a crowded place has added go when they are empty again.
void DropIdleSheets() {
  if (art->arrays.size() == 1) return;
  DropIdlePages(IdleFrames[0]);
  const auto inLast = [](const Strip& s) { return s.h == SheetSide && ArrayNumber(s) == art->arrays.size() - 1; };
  while (art->arrays.size() > 1 && std::count_if(art->free.begin(), art->free.end(), inLast) == MoreSheets) {
    std::erase_if(art->free, inLast);
    glDeleteTextures(1, &art->arrays.back());
    art->arrays.pop_back();
  }
}

// The page's pixels from the lowest row up, with an empty edge at the right and on top: the room may hold old pixels.
Image Upright(const Image& page) {
  Image image(std::min(page.w + 1, SheetSide), page.h + 1);
  for (int y = 0; y < page.h; y++) std::copy_n(&page.At(0, page.h - 1 - y), page.w, &image.At(0, y));
  return image;
}

void Load(int index) {
  LoadedPage& page = art->pages[size_t(index)];
  const Pack::Page& facts = art->pack.Pages()[size_t(index)];
  page.here = true;
  if (facts.smooth || facts.w > SheetSide || facts.h >= SheetSide) {
    DropIdlePages(IdleFrames[0]);
    Image image = art->pack.ReadPage(index);
    for (int y = 0; y < image.h / 2; y++) {
      std::swap_ranges(&image.At(0, y), &image.At(0, y) + image.w, &image.At(0, image.h - 1 - y));
    }
    page.own = std::make_unique<Texture>(facts.w, facts.h, facts.smooth ? Filter::Linear : Filter::Point);
    page.own->Upload(image.px);
    return;
  }
  const Image image = Upright(art->pack.ReadPage(index));
  DropIdleSheets();
  page.strip = TakeStrip(image.h);
  for (size_t i = 0; !page.strip.h && i < std::size(IdleFrames); i++) {
    DropIdlePages(IdleFrames[i]);
    page.strip = TakeStrip(image.h);
  }
  if (!page.strip.h && FrameNumber() >= art->nextClearing) {
    art->nextClearing = FrameNumber() + BetweenClearings;
    DropIdlePages(1);
    page.strip = TakeStrip(image.h);
  }
  if (!page.strip.h) MakeSheets(), page.strip = TakeStrip(image.h);
  Send(ArrayOf(page.strip), LayerOf(page.strip), {0, float(page.strip.y), float(image.w), float(image.h)}, image.px);
}

Sprite MakeSprite(const Texture* texture, Rect pixels, Vec2 pivot, float perUnit) {
  Sprite sprite;
  sprite.texture = texture;
  sprite.w = pixels.w, sprite.h = pixels.h;
  sprite.visible = {0, 0, pixels.w, pixels.h};
  sprite.source = {pixels.x, pixels.y};
  sprite.pivot = pivot;
  sprite.perUnit = perUnit;
  return sprite;
}

// The rectangle around all pixels that show. For a glow, a third of its picture lies outside.
Rect Opaque(int w, int h, std::span<const Rgba> pixels) {
  int left = w, right = 0, low = h, top = 0;
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      if (!pixels[size_t(y * w + x)].a) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      low = std::min(low, y), top = std::max(top, y + 1);
    }
  }
  return right ? Rect{float(left), float(low), float(right - left), float(top - low)} : Rect();
}

}  // namespace

Texture::Texture(int width, int height, Filter filter, Wrap wrap) : w(width), h(height) {
  array = MakeTextureArray(w, h, 1, filter, wrap);
}

Texture::~Texture() {
  if (!GpuRunning()) return;
  glDeleteTextures(1, &array);
}

void Texture::Upload(std::span<const Rgba> pixels) {
  Upload(0, 0, w, h, pixels);
}

void Texture::Upload(int x, int y, int width, int height, std::span<const Rgba> pixels) {
  if (width <= 0 || height <= 0 || pixels.size() < size_t(width) * size_t(height)) return;
  Send(array, 0, {float(x), float(y), float(width), float(height)}, pixels.first(size_t(width) * size_t(height)));
}

std::string StartTextures(const std::string& pack) {
  art = std::make_unique<Art>();
  const std::string trouble = pack.empty() ? "" : art->pack.Open(pack);
  art->sprites.resize(art->pack.Pictures().size());
  art->pages.resize(art->pack.Pages().size() + 1);
  art->pages.back().here = true;
  MakeSheets();
  const std::vector<Rgba> white(16, {255, 255, 255, 255});
  art->white = KeepSprite(4, 4, white, {2, 2}, 4);
  return trouble;
}

void StopTextures() {
  if (!art) return;
  for (unsigned array : art->arrays) glDeleteTextures(1, &array);
  art.reset();
}

const Sprite* FindSprite(std::string_view name) {
  const Pack::Picture* found = art ? art->pack.Find(name) : nullptr;
  if (!found) return nullptr;
  std::unique_ptr<Sprite>& sprite = art->sprites[size_t(found - art->pack.Pictures().data())];
  if (sprite) return sprite.get();
  sprite = std::make_unique<Sprite>();
  sprite->name = name;
  sprite->w = float(found->fullW), sprite->h = float(found->fullH);
  sprite->pivot = found->traits.pivot;
  sprite->perUnit = found->traits.perUnit;
  sprite->border = found->traits.border;
  if (found->page >= 0) {
    const int pageHeight = art->pack.Pages()[size_t(found->page)].h;
    sprite->page = found->page;
    sprite->visible = {float(found->left), float(found->fullH - found->top - found->h), float(found->w),
                       float(found->h)};
    sprite->source = {float(found->x), float(pageHeight - found->y - found->h)};
  }
  return sprite.get();
}

std::vector<Rgba> ReadPixels(const Sprite& sprite) {
  const Pack::Picture* found = art ? art->pack.Find(sprite.name) : nullptr;
  if (!found) return {};
  const Image image = art->pack.ReadPicture(*found);
  std::vector<Rgba> pixels;
  pixels.reserve(image.px.size());
  for (int y = image.h - 1; y >= 0; y--) {
    pixels.insert(pixels.end(), image.px.begin() + y * image.w, image.px.begin() + (y + 1) * image.w);
  }
  return pixels;
}

const Sprite* KeepSprite(int w, int h, std::span<const Rgba> pixels, Vec2 pivot, float perUnit, Filter filter) {
  int x = 0, y = 0;
  Sprite& sprite = *art->kept.emplace_back(std::make_unique<Sprite>());
  if (filter == Filter::Point && art->keptRoom.Place(w, h, x, y)) {
    const Rect place{float(x), float(y), float(w), float(h)};
    Send(art->arrays[0], 0, place, pixels);
    sprite = MakeSprite(nullptr, place, pivot, perUnit);
    sprite.visible = Opaque(w, h, pixels);
    sprite.source = sprite.source + Vec2{sprite.visible.x, sprite.visible.y};
    sprite.page = int(art->pages.size()) - 1;
  } else {
    const Texture& own = *art->keptTextures.emplace_back(std::make_unique<Texture>(w, h, filter));
    art->keptTextures.back()->Upload(pixels);
    sprite = MakeSprite(own, pivot, perUnit);
  }
  return &sprite;
}

Surface SurfaceOf(const Sprite& sprite) {
  Surface surface;
  surface.corner = sprite.source;
  const Texture* own = sprite.texture;
  if (!own) {
    LoadedPage& page = art->pages[size_t(sprite.page)];
    page.drawn = FrameNumber();  // before Load, which would take the page for idle when it makes room
    if (!page.here) Load(sprite.page);
    own = page.own.get();
    if (!own) {
      surface.array = ArrayOf(page.strip);
      surface.layer = float(LayerOf(page.strip));
      surface.corner.y += float(page.strip.y);
      surface.texel = Vec2{1, 1} / SheetSide;
      return surface;
    }
  }
  surface.array = TextureAccess::Array(*own);
  surface.texel = {1 / float(own->w), 1 / float(own->h)};
  return surface;
}

const Sprite& WhiteSprite() {
  return *art->white;
}

Sprite MakeSprite(const Texture& texture, Vec2 pivot, float perUnit) {
  return MakeSprite(texture, {0, 0, float(texture.w), float(texture.h)}, pivot, perUnit);
}

Sprite MakeSprite(const Texture& texture, Rect pixels, Vec2 pivot, float perUnit) {
  return MakeSprite(&texture, pixels, pivot, perUnit);
}

Sprite Cut(const Sprite& sprite, Rect pixels, Vec2 pivot) {
  Sprite part = sprite;
  const Rect seen = Overlap(sprite.visible, pixels);
  part.name.clear();
  part.border = {};
  part.w = pixels.w, part.h = pixels.h;
  part.pivot = pivot;
  part.visible = {seen.x - pixels.x, seen.y - pixels.y, seen.w, seen.h};
  part.source = sprite.source + Vec2{seen.x - sprite.visible.x, seen.y - sprite.visible.y};
  if (seen.w <= 0 || seen.h <= 0) part.texture = nullptr, part.page = -1;
  return part;
}

std::string_view FindBytes(std::string_view name) {
  return art ? art->pack.Bytes(name) : std::string_view();
}

}  // namespace Engine
