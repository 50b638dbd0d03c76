#include "engine/files/gzip.h"

#include <zlib.h>

#include <cstdint>
#include <memory>
#include <stdexcept>

namespace engine {
namespace {

constexpr int gzipFormat = 16 + MAX_WBITS;

// Lets `work` (deflate or inflate) go through all bytes.
std::string run(int (*work)(z_stream*, int), z_stream& stream, std::string_view bytes, size_t mostBytes) {
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = uInt(bytes.size());
  std::string result;
  char part[16384];
  int state = Z_OK;
  while (state == Z_OK) {
    stream.next_out = reinterpret_cast<Bytef*>(part);
    stream.avail_out = sizeof part;
    state = work(&stream, Z_FINISH);
    if (state == Z_BUF_ERROR && stream.avail_out == 0) state = Z_OK;  // there is more to come
    result.append(part, sizeof part - stream.avail_out);
    if (result.size() > mostBytes) throw std::runtime_error("the compressed data unpacks to too many bytes");
  }
  if (state != Z_STREAM_END) throw std::runtime_error(stream.msg ? stream.msg : "the compressed data ends too soon");
  return result;
}

}  // namespace

std::string gzip(std::string_view bytes) {
  z_stream stream{};
  deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY);
  std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
  return run(deflate, stream, bytes, SIZE_MAX);
}

std::string gunzip(std::string_view zipped, size_t mostBytes) {
  z_stream stream{};
  inflateInit2(&stream, gzipFormat);
  std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
  return run(inflate, stream, zipped, mostBytes);
}

}  // namespace engine
