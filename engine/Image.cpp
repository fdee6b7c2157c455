#include "engine/Image.h"

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace Engine {

bool SavePng(const Image& image, const std::string& path) {
  return stbi_write_png(path.c_str(), image.w, image.h, 4, image.px.data(), image.w * 4) != 0;
}

}  // namespace Engine
