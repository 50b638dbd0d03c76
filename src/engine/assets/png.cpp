/*
 * Encodes a texture as an RGBA PNG in memory, with the simplified interface of libpng.
 */
#include "engine/assets/png.h"

#include <png.h>

#include <stdexcept>

namespace engine {

std::string toPng(const Texture& picture) {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  header.width = png_uint_32(picture.width);
  header.height = png_uint_32(picture.height);
  header.format = PNG_FORMAT_RGBA;
  if (picture.pixels.empty() || picture.pixels.size() != PNG_IMAGE_SIZE(header)) {
    throw std::invalid_argument("a picture without its pixels");
  }
  // Room for the worst case: `size` goes in as the room and comes out as the bytes used, to which
  // the string is then cut.
  std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(header), '\0');
  png_alloc_size_t size = bytes.size();
  // A negative stride tells libpng that the first row in memory is the bottom one.
  int lowestRowFirst = -int(PNG_IMAGE_ROW_STRIDE(header));
  if (!png_image_write_to_memory(&header, bytes.data(), &size, 0, picture.pixels.data(), lowestRowFirst, nullptr)) {
    throw std::runtime_error(header.message);
  }
  bytes.resize(size);
  return bytes;
}

}  // namespace engine
