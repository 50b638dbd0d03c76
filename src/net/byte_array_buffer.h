#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace client {

// Cuts what arrives from a server into packets. Before each packet stands its length, a 32-bit number.
class ByteArrayBuffer {
 public:
  static constexpr int32_t longestPacket = 1 << 20;

  void pushByteArray(std::string_view bytes);
  // The next packet, valid until the next push; none until its last byte has arrived.
  std::optional<std::string_view> next();
  // A length that has come and that no packet can have: whatever follows is of no use.
  std::optional<int32_t> broken() const { return broken_; }
  // More than the longest packet waits, so that the next one is whole.
  bool isFull() const { return bytes_.size() - read_ > sizeof(int32_t) + longestPacket; }
  void clear() { *this = {}; }

 private:
  std::string bytes_;
  size_t read_ = 0;
  std::optional<int32_t> broken_;
};

}  // namespace client
