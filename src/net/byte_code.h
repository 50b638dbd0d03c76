#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace client {

// One packet as a server sent it: the message id, an error code and the message's body. Handlers may keep a copy.
class ByteCode {
 public:
  static constexpr size_t headSize = 8;

  ByteCode() = default;  // no packet, see MsgUtil
  explicit ByteCode(std::string_view packet) : packet_(packet) {}

  int32_t getTypeId() const { return number(0); }
  int32_t getErrorCode() const { return number(4); }  // 0 when all is well
  std::string_view getBody() const { return std::string_view(packet_).substr(headSize); }
  std::string_view packet() const { return packet_; }

 private:
  int32_t number(size_t place) const {
    int32_t number;
    std::memcpy(&number, packet_.data() + place, sizeof number);
    return number;
  }
  std::string packet_ = std::string(headSize, '\0');
};

}  // namespace client
