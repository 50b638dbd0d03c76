#include "net/byte_array_buffer.h"

#include <cstring>

namespace client {

void ByteArrayBuffer::pushByteArray(std::string_view bytes) {
  // Not each time: then every byte moves once at most, however long a packet is.
  if (read_ > bytes_.size() / 2) {
    bytes_.erase(0, read_);
    read_ = 0;
  }
  bytes_ += bytes;
}

std::optional<std::string_view> ByteArrayBuffer::next() {
  std::string_view rest = std::string_view(bytes_).substr(read_);
  int32_t length;
  if (broken_ || rest.size() < sizeof length) return {};
  std::memcpy(&length, rest.data(), sizeof length);
  rest.remove_prefix(sizeof length);
  if (length < 0 || length > longestPacket) broken_ = length;
  if (broken_ || rest.size() < size_t(length)) return {};
  read_ += sizeof length + length;
  return rest.substr(0, length);
}

}  // namespace client
