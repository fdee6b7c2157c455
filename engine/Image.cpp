/*
 * Packs raw pixels into one zstd frame and unpacks them again, and writes pictures as PNG; the
 * frame holds no width or height, so the caller must keep them.
 */
#include "engine/Image.h"

#include <zstd.h>

#include <memory>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace Engine {

std::string Compress(std::span<const Rgba> pixels) {
  // Each thread keeps its own: making it anew for each picture would cost more than the compression.
  struct Workshop {
    std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> tools{ZSTD_createCCtx(), ZSTD_freeCCtx};
    std::string room;
  };
  static thread_local Workshop shop;
  const size_t bytes = pixels.size_bytes();
  // Grows to zstd's worst case and never shrinks, so the output fits even where pixels don't
  // compress.
  shop.room.resize(std::max(shop.room.size(), ZSTD_compressBound(bytes)));
  const size_t size = ZSTD_compressCCtx(shop.tools.get(), shop.room.data(), shop.room.size(), pixels.data(), bytes, 1);
  return shop.room.substr(0, size);
}

void Decompress(std::string_view compressed, std::vector<Rgba>& pixels) {
  // The frame's header records the unpacked size in bytes: 400 make 100 pixels.
  pixels.resize(size_t(ZSTD_getFrameContentSize(compressed.data(), compressed.size())) / sizeof(Rgba));
  ZSTD_decompress(pixels.data(), pixels.size() * sizeof(Rgba), compressed.data(), compressed.size());
}

bool SavePng(const Image& image, const std::string& path) {
  // Rows have no padding, so each is w * 4 bytes long.
  return stbi_write_png(path.c_str(), image.w, image.h, 4, image.px.data(), image.w * 4) != 0;
}

}  // namespace Engine
