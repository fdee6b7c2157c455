#include "engine/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/Files.h"
#include "engine/Gpu.h"

namespace Engine {

// Pages of the pack share large sheets, so that a crowd is drawn without changing textures. Four sheets at a time:
// nothing that is loaded ever has to move.
static constexpr int SheetSide = 2048, SheetsAtOnce = 4;

bool Shelves::Place(int width, int height, int& x, int& y) {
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

static unsigned MakeArray(int w, int h, int layers, Filter filter, Wrap wrap) {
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

static Rgba WithAlpha(Rgba c) {
  if (c.a == 255) return c;
  const auto part = [&](uint8_t v) { return uint8_t((v * c.a + 127) / 255); };
  return {part(c.r), part(c.g), part(c.b), c.a};
}

static void Send(unsigned array, int layer, Rect where, std::span<const Rgba> pixels) {
  static std::vector<Rgba> ready;
  ready.resize(pixels.size());
  std::transform(pixels.begin(), pixels.end(), ready.begin(), WithAlpha);
  glBindTexture(GL_TEXTURE_2D_ARRAY, array);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, int(where.x), int(where.y), layer, int(where.w), int(where.h), 1, GL_RGBA,
                  GL_UNSIGNED_BYTE, ready.data());
}

Texture::Texture(int width, int height, Filter filter, Wrap wrap) : w(width), h(height) {
  array = MakeArray(w, h, 1, filter, wrap);
}

Texture::Texture(int width, int height, unsigned sharedArray, int sharedLayer)
    : w(width), h(height), array(sharedArray), layer(sharedLayer), shared(true) {}

Texture::~Texture() {
  if (!GpuRuns()) return;
  if (framebuffer) glDeleteFramebuffers(1, &framebuffer);
  if (!shared) glDeleteTextures(1, &array);
}

unsigned TextureAccess::Framebuffer(const Texture& t) {
  if (t.framebuffer) return t.framebuffer;
  glGenFramebuffers(1, &t.framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, t.framebuffer);
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, t.array, 0, t.layer);
  return t.framebuffer;
}

void Texture::Upload(std::span<const Rgba> pixels) {
  Upload(0, 0, w, h, pixels);
}

void Texture::Upload(int x, int y, int width, int height, std::span<const Rgba> pixels) {
  if (width <= 0 || height <= 0 || pixels.size() < size_t(width) * size_t(height)) return;
  Send(array, layer, {float(x), float(y), float(width), float(height)}, pixels.first(size_t(width) * size_t(height)));
}

namespace {

struct Sheet {
  std::unique_ptr<Texture> texture;
  Shelves room{SheetSide, SheetSide};
};

struct LoadedPage {
  const Texture* texture = nullptr;
  int x = 0, y = 0;
};

struct Art {
  Pack pack;
  std::vector<std::unique_ptr<Sprite>> sprites;  // as the pack's pictures
  std::vector<LoadedPage> pages;                 // as the pack's pages
  std::vector<Sheet> sheets;
  std::vector<unsigned> arrays;
  std::vector<std::unique_ptr<Texture>> ownTextures;
  std::vector<std::unique_ptr<Sprite>> kept;
  const Sprite* white = nullptr;
};
std::unique_ptr<Art> art;

void MakeSheets() {
  const unsigned array = MakeArray(SheetSide, SheetSide, SheetsAtOnce, Filter::Point, Wrap::Clamp);
  art->arrays.push_back(array);
  for (int i = 0; i < SheetsAtOnce; i++) {
    art->sheets.emplace_back().texture = TextureAccess::Part(SheetSide, SheetSide, array, i);
  }
}

// Puts pixels on the first sheet with room; what is too large for sharing gets a texture of its own.
const Texture* OntoSheet(int w, int h, std::span<const Rgba> pixels, Filter filter, int& x, int& y) {
  if (filter == Filter::Linear || w > SheetSide / 2 || h > SheetSide / 2) {
    art->ownTextures.push_back(std::make_unique<Texture>(w, h, filter));
    art->ownTextures.back()->Upload(pixels);
    x = y = 0;
    return art->ownTextures.back().get();
  }
  for (size_t i = 0;; i++) {
    if (i == art->sheets.size()) MakeSheets();
    if (!art->sheets[i].room.Place(w, h, x, y)) continue;
    art->sheets[i].texture->Upload(x, y, w, h, pixels);
    return art->sheets[i].texture.get();
  }
}

const LoadedPage& Load(int index) {
  LoadedPage& page = art->pages[size_t(index)];
  if (page.texture) return page;
  const Pack::Page& facts = art->pack.Pages()[size_t(index)];
  Image image = art->pack.ReadPage(index);
  for (int y = 0; y < image.h / 2; y++) {
    std::swap_ranges(&image.At(0, y), &image.At(0, y) + image.w, &image.At(0, image.h - 1 - y));
  }
  page.texture = OntoSheet(facts.w, facts.h, image.px, facts.smooth ? Filter::Linear : Filter::Point, page.x, page.y);
  return page;
}

}  // namespace

std::string StartTextures(const std::string& pack) {
  art = std::make_unique<Art>();
  const std::string trouble = pack.empty() ? "" : art->pack.Open(pack);
  art->sprites.resize(art->pack.Pictures().size());
  art->pages.resize(art->pack.Pages().size());
  const std::vector<Rgba> white(16, {255, 255, 255, 255});
  art->white = KeepSprite(4, 4, white, {2, 2}, 4);
  return trouble;
}

void StopTextures() {
  if (!art) return;
  art->sheets.clear();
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
    const LoadedPage& page = Load(found->page);
    const int pageHeight = art->pack.Pages()[size_t(found->page)].h;
    sprite->texture = page.texture;
    sprite->visible = {float(found->left), float(found->fullH - found->top - found->h), float(found->w),
                       float(found->h)};
    sprite->source = {float(page.x + found->x), float(page.y + pageHeight - found->y - found->h)};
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
  const Texture* texture = OntoSheet(w, h, pixels, filter, x, y);
  const Rect place{float(x), float(y), float(w), float(h)};
  art->kept.push_back(std::make_unique<Sprite>(MakeSprite(*texture, place, pivot, perUnit)));
  return art->kept.back().get();
}

const Sprite& WhiteSprite() {
  return *art->white;
}

Sprite MakeSprite(const Texture& texture, Vec2 pivot, float perUnit) {
  return MakeSprite(texture, {0, 0, float(texture.w), float(texture.h)}, pivot, perUnit);
}

Sprite MakeSprite(const Texture& texture, Rect pixels, Vec2 pivot, float perUnit) {
  Sprite sprite;
  sprite.texture = &texture;
  sprite.w = pixels.w, sprite.h = pixels.h;
  sprite.visible = {0, 0, pixels.w, pixels.h};
  sprite.source = {pixels.x, pixels.y};
  sprite.pivot = pivot;
  sprite.perUnit = perUnit;
  return sprite;
}

Sprite Cut(const Sprite& sprite, Rect pixels, Vec2 pivot) {
  Sprite part = sprite;
  const Rect seen = Overlap(sprite.visible, pixels);
  part.name.clear();
  part.border = {};
  part.w = pixels.w, part.h = pixels.h;
  part.pivot = pivot;
  part.visible = {seen.x - pixels.x, seen.y - pixels.y, seen.w, seen.h};
  part.source = sprite.source + Vec2(seen.x - sprite.visible.x, seen.y - sprite.visible.y);
  if (seen.w <= 0 || seen.h <= 0) part.texture = nullptr;
  return part;
}

std::string_view FindBytes(std::string_view name) {
  return art ? art->pack.Bytes(name) : std::string_view();
}

}  // namespace Engine
