#pragma once
#include <string>
#include <string_view>

#include "dice.h"
#include "net/proto/proto_factory.h"

namespace client {

// Makes up what a server might say in the full world. Most of it makes sense, going by the names of the fields; every
// fourth body has wild numbers, and some of those a wrong byte as well.
class RandomNotices {
 public:
  // Of the scene objects that come and go. Only ids that begin with 50 get speech bubbles. Drops have the next four.
  static constexpr int firstId = 500, lastId = 509;

  explicit RandomNotices(Dice& dice) : dice_(dice) {}

  std::string bodyOf(int messageId);

 private:
  void fill(const ProtoClass& type, void* object);
  void fillValue(const ProtoField& field, void* value);
  int64_t integerFor(std::string_view field, bool isLong);
  float number();

  Dice& dice_;
  bool isWild_ = false;
};

}  // namespace client
